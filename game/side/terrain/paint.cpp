// From cells to the finished ground: the picture that each cell shows, all of them laid out, their outline, their
// light. Whatever takes time runs on all cores.
#include "engine/core/recent.hpp"
#include "engine/core/work.hpp"
#include "game/side/terrain/light.hpp"
#include "game/side/terrain/outline.hpp"
#include "game/side/terrain/terrain.hpp"

namespace {
constexpr int N = 8, CHUNK = N * TILE; // side of a finished piece, in cells and in pixels
constexpr int RING = 44;               // laid out round it, for what the outline reads from beside it

// Rounds an inner corner, where two walls meet.
void paint_fillet(Tile tile, const TerrainStyle &style, const Image &pattern, Vec2 square, Canvas &c) {
  bool left = tile.sides & LEFT, up = tile.sides & UP;
  auto in = [&](int x, int y) {
    // Distances run from a point 7 pixels in from the corner, and what a circle round it leaves
    // over is filled. At the upper left, pixel (1, 1) is hypot(6, 6) = 8.5 away and becomes rock;
    // (2, 2), at 7.07, stays open.
    int dx = left ? 7 - x : x - 24, dy = up ? 7 - y : y - 24;
    return dx > 0 && dy > 0 && std::hypot(dx, dy) > 7.35;
  };
  for (int y = 0; y < TILE; y++)
    for (int x = 0; x < TILE; x++)
      if (in(x, y)) {
        // in() also holds just past the tile's border, so the sides that lean on the walls get no
        // outline, only the curve does.
        bool edge = !in(x - 1, y) || !in(x + 1, y) || !in(x, y - 1) || !in(x, y + 1);
        c.set_px(x, y, edge ? style.r[0] : pattern.get(int(square.x) + x, int(square.y) + y));
      }
}

Painted paint_tile(Tile tile, const TerrainStyle &style, const Painted &pattern) {
  Canvas color(TILE_W, TILE_H, TILE_AT), glow(TILE_W, TILE_H, TILE_AT);
  // Undoes the numbering of tile_at: with 4 cells across, quad 5 is column 1, row 1 of the
  // pattern.
  int across = style.size / TILE, quad = int(tile.quad);
  Rect square{quad % across * TILE, quad / across * TILE, TILE, TILE};
  if (tile.kind == TileKind::PLATFORM)
    paint_platform(style, tile, color, glow);
  else if (tile.kind == TileKind::FILLET)
    paint_fillet(tile, style, pattern.color, square.at(), color);
  else {
    color.image.copy(pattern.color, square, TILE_AT);
    glow.image.copy(pattern.glow, square, TILE_AT);
    if (tile.kind == TileKind::DRESSED) dress_tile(style, tile, color, glow);
  }
  // A glow of no width tells piece() that there is nothing to blend, which also spares it clearing
  // its glow buffer next time.
  if (!style.glow || glow.image.empty()) glow.image = {};
  return {std::move(color.image), std::move(glow.image)};
}

// The room with its secrets open, or closed.
struct Room {
  const TerrainStyle &style;
  // The order of these members matters: the outline is built from `cells`, and tile_at asks the
  // outline. The outline also keeps references to the plan's floor and roof lines, so the plan has
  // to outlive the room.
  Grid cells;
  Outline outline;
  PerCell<std::optional<Tile>> tiles;
  // Points into the pictures that paint() holds; null where the cell shows nothing.
  PerCell<const Painted *> shows;

  Room(const GroundPlan &plan, Grid grid)
    : style(plan.style), cells(std::move(grid)), outline(cells, style.kind, plan.floor, plan.roof), tiles(cells),
      shows(cells) {
    for (int y = 0; y < cells.h; y++)
      for (int x = 0; x < cells.w; x++) tiles(x, y) = tile_at(x, y);
  }
  bool rock(int x, int y) const { return outline.solid(x, y); }
  // Cells outside the room count as rock, so one at the room's border can be deep too.
  bool deep(int x, int y) const {
    for (int j = y - 1; j <= y + 1; j++)
      for (int i = x - 1; i <= x + 1; i++)
        if (!rock(i, j)) return false;
    return true;
  }

  std::optional<Tile> tile_at(int x, int y) const {
    int across = style.size / TILE;
    // It has to fit a byte, which it does up to 16 cells across: the last number is then 255.
    auto quad = uint8_t(x % across + y % across * across);
    if (cells.at(x, y) == '=') {
      int ends = (cells.at(x - 1, y) == '=' ? 0 : LEFT) | (cells.at(x + 1, y) == '=' ? 0 : RIGHT);
      return Tile{TileKind::PLATFORM, uint8_t(ends), 0, 0, uint8_t(x % 4)};
    }
    if (!rock(x, y)) {
      // A fillet needs rock on two adjoining sides and on the diagonal between them, with the
      // opposite sides open. That rules out slots, and lets at most one of the four corners match.
      for (int dy : {-1, 1})
        for (int dx : {-1, 1})
          if (rock(x + dx, y) && rock(x, y + dy) && rock(x + dx, y + dy) && !rock(x - dx, y) && !rock(x, y - dy))
            return Tile{TileKind::FILLET, uint8_t((dx < 0 ? LEFT : RIGHT) | (dy < 0 ? UP : DOWN)), 0, 0, quad};
      return {};
    }
    // Without sides, specks or vines, deep cells differ by their place in the pattern alone, so
    // they share few pictures.
    if (deep(x, y)) return Tile{.quad = quad};

    uint8_t sides = 0, vines = 0;
    if (!rock(x, y - 1)) sides |= UP;
    if (!rock(x, y + 1)) sides |= DOWN;
    // Where the floor or ceiling goes on a step away there is no wall to dress, though the
    // neighbour is open.
    if (!rock(x - 1, y) && !outline.goes_on({x, y}, -1)) sides |= LEFT;
    if (!rock(x + 1, y) && !outline.goes_on({x, y}, 1)) sides |= RIGHT;
    // A wall carries its vine all the way down, or none.
    if (sides & LEFT && PIX::noise(x, 0, 77) < style.vines) vines |= VINE_LEFT;
    if (sides & RIGHT && PIX::noise(x, 1, 77) < style.vines) vines |= VINE_RIGHT;
    if (char above = cells.at(x, y - 1); above == '~' || above == 'L')
      vines |= UNDER_LIQUID;
    else if (sides & UP && style.vines > 0 && style.kind == "temple" && PIX::noise(x, y, 78) < .35)
      vines |= VINE_TOP;
    // A noise of .9 gives speck 1, .8 gives 2, and .5 none.
    double speck = cells.at(x, y) == '!' ? 0 : PIX::noise(x, y, 5); // a carved rune has its rock to itself
    return Tile{TileKind::DRESSED, sides, uint8_t(speck > .86 ? 1 : speck > .72 ? 2 : 0), vines, quad};
  }
};

// What the pieces are made from.
struct Ground {
  const Painted &pattern;
  GroundLight light;
  std::vector<Buried> buried;

  // The piece whose top left cell this is.
  Painted piece(const Room &room, Cell first) const {
    // Large and wanted for every piece, so each worker keeps its own.
    static thread_local Image layout(LAID, LAID), glows(LAID, LAID);
    static thread_local std::vector<Seen> seen(size_t(W) * W);
    static thread_local bool lit = false;
    std::fill(layout.px.begin(), layout.px.end(), Rgba{});
    // `lit` remembers whether this worker's last piece drew any glow. If not, the buffer is still
    // blank and need not be cleared.
    if (std::exchange(lit, false)) std::fill(glows.px.begin(), glows.px.end(), Rgba{});

    // The room's pixel that lies at (0, 0) of the layout; for the first pieces it is negative.
    int x0 = first.x * TILE - RING, y0 = first.y * TILE - RING;
    auto lay = [&](const Painted &art, int x, int y) {
      Rect all{0, 0, art.color.w, art.color.h};
      layout.blend(art.color, all, {x - x0, y - y0});
      if (!art.glow.w) return;
      glows.blend(art.glow, all, {x - x0, y - y0});
      lit = true;
    };
    bool empty = true;
    // Pictures are larger than their cells and the outline reads from beside the piece, so cells
    // two further out are laid as well.
    for (int y = first.y - 2; y < first.y + N + 2; y++)
      for (int x = first.x - 2; x < first.x + N + 2; x++)
        if (const Painted *art = room.shows.at(x, y)) {
          lay(*art, x * TILE - int(TILE_AT.x), y * TILE - int(TILE_AT.y));
          empty = false;
        }
    if (empty) return {};
    // Laid after the cells, or the rock would cover them.
    for (const Buried &b : buried) lay(*b.art, b.x, b.y);

    int size = pattern.color.w, left = first.x * TILE - 1, top = first.y * TILE - 1;
    for (int j = 0; j < W; j++)
      for (int i = 0; i < W; i++) {
        // The extra pixel round the piece is clamped into the room, so at the room's border a
        // pixel is its own neighbour and bare rock gets no outline there.
        int x = int(clamp(left + i, 0, room.cells.w * TILE - 1)), y = int(clamp(top + j, 0, room.cells.h * TILE - 1));
        Outline::Read r = room.outline.at(x, y);
        Seen &s = seen[size_t(j) * W + size_t(i)];
        s = {};
        if (r.from == Outline::Read::LAYOUT) {
          int u = x + r.dx, v = y + r.dy;
          s.color = layout.get(u - x0, v - y0);
          if (lit) s.glow = glows.get(u - x0, v - y0);
          // Dressings move, the rock itself stays.
          if ((r.dx || r.dy) && s.color.a && s.color == pattern.color.get(u % size, v % size))
            r.from = Outline::Read::PATTERN;
        }
        // Not an else: the test above may just have turned a moved pixel into plain pattern. Here
        // it is read at its own place, so the rock does not shift with the edge.
        if (r.from == Outline::Read::PATTERN)
          s = {pattern.color.get(x % size, y % size), pattern.glow.get(x % size, y % size), true};
      }

    Painted done{Image(CHUNK, CHUNK), {}};
    for (int y = 0; y < CHUNK; y++)
      for (int x = 0; x < CHUNK; x++) {
        const Seen *s = &seen[size_t(y + 1) * W + size_t(x + 1)];
        // The last pieces may reach past the room, where `seen` only repeats the border. A room 20
        // cells wide takes three pieces, and the third has four columns to leave blank.
        if (!s->color.a || left + x + 1 >= room.cells.w * TILE || top + y + 1 >= room.cells.h * TILE) continue;
        Seen now = *s;
        if (now.bare && (!s[-1].color.a || !s[1].color.a || !s[-W].color.a || !s[W].color.a))
          now = {room.style.r[0], {}};
        // Back to pixels of the room, so that noise and light run on across the seams between
        // pieces.
        int u = left + 1 + x, v = top + 1 + y;
        // Glow from a buried thing counts as molten, which keeps fall_on from cooling it along
        // with the fissures of the rock.
        bool pocket = now.glow.a && std::any_of(buried.begin(), buried.end(), [&](const Buried &b) {
          return b.art->glow.get(u - b.x, v - b.y).a > 0;
        });
        light.fall_on(now.color, now.glow, u, v, pocket);
        done.color.set(x, y, now.color);
        if (!now.glow.a) continue;
        if (!done.glow.w) done.glow = Image(CHUNK, CHUNK);
        done.glow.set(x, y, now.glow);
      }
    return done;
  }

  // The same with what covers it, each layer by itself.
  std::vector<Painted> layers(
    const Room &open, const Room &shut, const PerCell<int> &covers, int count, Cell first) const {
    std::vector<Painted> out(size_t(1 + count));
    // A reference into `out`, which therefore must not grow below.
    Painted &room = out[0] = piece(open, first);
    auto layer = [&](int x, int y) { return covers.at(first.x + x / TILE, first.y + y / TILE); }; // of this pixel
    bool hides = false;
    for (int c = 0; c < N * N; c++) hides |= layer(c % N * TILE, c / N * TILE) >= 0;
    // Most of the cost is in piece(), so the closed room is painted only where one of the 64 cells
    // has a cover.
    if (!hides) return out;
    // A layer takes every pixel that tells the open room from the closed one.
    Painted full = piece(shut, first);
    for (int y = 0; y < CHUNK; y++)
      for (int x = 0; x < CHUNK; x++) {
        int n = layer(x, y);
        Rgba color = full.color.get(x, y), glow = full.glow.get(x, y);
        if (n < 0 || (color == room.color.get(x, y) && glow == room.glow.get(x, y))) continue;
        if (!color.a) { // nothing can hide what stands out into the air
          room.color.set(x, y, Rgba{});
          room.glow.set(x, y, Rgba{});
          continue;
        }
        Painted &cover = out[size_t(1 + n)];
        if (!cover.color.w) cover.color = Image(CHUNK, CHUNK);
        if (glow.a && !cover.glow.w) cover.glow = Image(CHUNK, CHUNK);
        cover.color.set(x, y, color);
        cover.glow.set(x, y, glow);
      }
    return out;
  }

private:
  static constexpr int LAID = CHUNK + 2 * RING;
  static constexpr int W = CHUNK + 2; // a pixel more on each side: bare rock that meets the air gets an outline
  struct Seen {
    Rgba color, glow;
    bool bare = false;
  };
};

// Each number also takes the free cells round it: there the rock's edge depends on what is hidden.
void grow(PerCell<int> &covers) {
  // Reads from a copy, so that a number spreads by one cell a call and does not run on along the
  // scan. Where several meet, the last one read wins, toward the lower right.
  PerCell<int> old = covers;
  for (int y = 0; y < old.h; y++)
    for (int x = 0; x < old.w; x++)
      for (int j = y - 1; j <= y + 1 && old.at(x, y) < 0; j++)
        for (int i = x - 1; i <= x + 1; i++)
          if (old.at(i, j) >= 0) covers(x, y) = old.at(i, j);
}

// Paints the room twice, open and with its covers turned to rock, from one shared set of tile
// pictures. Ground::layers then compares the two piece by piece, and what differs goes to the
// covers.
GroundPicture paint(const GroundPlan &plan) {
  const Painted &pattern = pattern_of(plan.style);
  Grid closed = plan.cells;
  PerCell<int> covers = plan.layers ? plan.covers : PerCell<int>(plan.cells, -1);
  for (int y = 0; y < covers.h; y++)
    for (int x = 0; x < covers.w; x++)
      if (covers.at(x, y) >= 0) closed.set(x, y, '#');
  // Only after `closed` is filled: grown earlier, the covers would wall up free cells. Two rounds
  // take in the cells up to two away.
  grow(covers);
  grow(covers);
  Room open(plan, plan.cells), shut(plan, closed);

  std::vector<Tile> wanted;
  for (Room *room : {&open, &shut})
    for (auto &t : room->tiles.all)
      if (t) wanted.push_back(*t);
  // Both unique and the lower_bound below need the order. Each different tile is painted once,
  // however many cells of either room show it.
  std::sort(wanted.begin(), wanted.end());
  wanted.erase(std::unique(wanted.begin(), wanted.end()), wanted.end());
  // Sized beforehand: each worker writes to its own slot, and the pointers in `shows` stay valid
  // as long as it is not resized.
  std::vector<Painted> pictures(wanted.size());
  each(int(wanted.size()), [&](int i) { pictures[i] = paint_tile(wanted[i], plan.style, pattern); });
  for (Room *room : {&open, &shut})
    for (size_t i = 0; i < room->tiles.all.size(); i++)
      if (auto &t = room->tiles.all[i])
        room->shows.all[i] = &pictures[std::lower_bound(wanted.begin(), wanted.end(), *t) - wanted.begin()];

  uint32_t seed = 0;
  for (const std::string &row : plan.cells.rows) seed = hash(seed, hash(row));
  // Asks the open room, which has the least rock, so a buried thing lies deep in the closed one as
  // well.
  auto holds_things = [&](int x, int y) {
    auto here = [&](const Rect &r) { return r.has({x + .5, y + .5}); };
    return open.deep(x, y) && open.cells.at(x, y) != '!' &&
      std::none_of(plan.written.begin(), plan.written.end(), here);
  };
  // Both rooms are lit as the closed one. Were each lit by its own cells, the shade would differ
  // around a secret, and layers() would take those pixels for the cover.
  Ground ground{pattern, GroundLight(closed, plan.style, plan.pool),
    plan_buried(closed.w, closed.h, holds_things, plan.style, int(seed % 100000))};

  int across = (closed.w + N - 1) / N, count = across * ((closed.h + N - 1) / N);
  std::vector<std::vector<Painted>> done(count);
  each(count, [&](int i) {
    done[i] = ground.layers(open, shut, covers, plan.layers, {i % across * N, i / across * N});
  });

  // The room comes first and cover n at 1 + n, as layers() returns them. Pieces with no pixels are
  // left out, so a cover lists only those it touches.
  GroundPicture all(size_t(1 + plan.layers));
  for (int i = 0; i < count; i++)
    for (size_t n = 0; n < all.size(); n++) {
      Painted &p = done[i][n];
      if (p.color.empty()) continue;
      Texture glow = p.glow.empty() ? Texture() : Texture(std::move(p.glow));
      all[n].push_back({Vec2{i % across, i / across} * CHUNK, Texture(std::move(p.color)), glow});
    }
  return all;
}
} // namespace

const Painted &pattern_of(const TerrainStyle &style) {
  // Looked up by key alone: styles that share a key share a pattern.
  static Recent<Painted> patterns{24};
  return patterns.get(style.key, [&] { return paint_pattern(style); });
}

// A plan without a name is painted afresh on each call. For the others the key holds name, style,
// cells and covers, where -1 is written as '/' and 0 as '0'. Plans that differ in anything else,
// such as the pool's colour, count as the same room.
GroundPicture paint_ground(const GroundPlan &plan) {
  if (plan.name.empty()) return paint(plan);
  std::string key = plan.name + "|" + plan.style.key;
  for (const std::string &row : plan.cells.rows) key += "\n" + row;
  for (int n : plan.covers.all) key += char('0' + n);
  static Recent<GroundPicture> rooms{4};
  return rooms.get(key, [&] { return paint(plan); });
}
