// A goddess of stone, many times as high as the explorer, in slow fog. She is painted in letters in
// data/art/goddess.txt.
#include "engine/core/files.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"

namespace {
using PIX::noise;
constexpr int FINE = 3; // pixels of the texture for each cell of the picture, across and down
// Nine shades from dark to light. Letters::shade() caps its result at 8, the last index here.
const Ramp STONE{"#121a16", "#24302a", "#344138", "#425046", "#506055", "#5d6e62", "#6a7c6f", "#79897a", "#8e9e8c"};

struct Letters { // a header "a deepest shadow", a line "@@", then its rows
  // The place in the header is the shade, 0 for the first letter. If a letter comes twice, emplace
  // keeps its first shade.
  std::map<char, int> shades;
  std::vector<std::string> rows;
  Letters() {
    bool picture = false;
    // An unreadable file counts as empty text, which leaves no rows; build() tests for that and
    // puts up nothing.
    for (const std::string &line : split(files::read("data/art/goddess.txt").value_or(""), "\n"))
      if (trim(line) == "@@")
        picture = true;
      else if (picture && !line.empty())
        rows.push_back(line);
      else if (!picture && line.size() > 2 && line[0] != '#')
        shades.emplace(line[0], int(shades.size()));
  }
  int w() const { return rows.empty() ? 0 : int(rows[0].size()); }
  int h() const { return int(rows.size()); }
  // The first row sets the width, so longer rows are cut and shorter ones end in air. A letter
  // that the header doesn't name is air too.
  int shade(int x, int y) const { // -1: air
    if (y < 0 || y >= h() || x < 0 || x >= min(w(), int(rows[size_t(y)].size()))) return -1;
    auto s = shades.find(rows[size_t(y)][size_t(x)]);
    return s == shades.end() ? -1 : int(min(s->second, 8));
  }
};

Image weathered(const Letters &art, const std::vector<Vec2> &palms, Color sky) {
  const Ramp &moss = PIX::ramp_colors("moss"), &glow = PIX::ramp_colors("glow"), &toxic = PIX::ramp_colors("toxic");
  return paint(art.w(), art.h(), [&](int x, int y) -> Color {
    int s = art.shade(x, y);
    if (s < 0) return {0, 0, 0, 0};
    // Each spot is an ellipse 7 cells to either side and 2 up and down, in three bands, the
    // brightest on top. It returns early, so neither moss nor haze dulls it.
    for (Vec2 p : palms) // what the rain has left there glows
      if (double u = (x + .5 - p.x) / 7, v = (y + .5 - p.y) / 2; u * u + v * v <= 1)
        return v < -.3 ? glow[4] : v < .3 ? glow[3] : toxic[3];
    Color c = STONE[size_t(s)];
    // Moss needs air one or two cells above, so it sits on ledges, more thinly in the second row.
    // Shade 0, the deepest shadow, gets none.
    bool under_air = art.shade(x, y - 1) < 0, near_air = art.shade(x, y - 2) < 0;
    if (double grows = noise(x / 3, y / 3, 11); s && under_air && grows > .25)
      c = moss[noise(x, y, 12) > .6 ? 3 : 2];
    else if (s && near_air && grows > .6)
      c = moss[2];
    else if (s > 1 && noise(x, 0, 14) > .9 && noise(x, y / 12, 15) > .5) // rain ran down here
      c = STONE[size_t(s) - 1];
    // The haze thickens downwards, from .14 at the head to almost .26 at the foot.
    return mix(c, mix(sky, Color("#a8c8b8"), .18), .14 + .12 * y / art.h());
  });
}

// Three times as fine: corners are cut, the edges between shades are rough.
Image refined(const Image &from) {
  // Clamping repeats the border cells, so a cell at the edge of the picture still has four
  // neighbours.
  auto at = [&](int x, int y) { return from.get(int(clamp(x, 0, from.w - 1)), int(clamp(y, 0, from.h - 1))); };
  // This is the Scale3x rule: a cell becomes three by three pixels, and dx and dy from -1 to 1
  // tell which of them is being painted.
  Image cut = paint(FINE * from.w, FINE * from.h, [&](int x, int y) {
    int cx = x / FINE, cy = y / FINE, dx = x % FINE - 1, dy = y % FINE - 1;
    Rgba mid = at(cx, cy), up = at(cx, cy - 1), left = at(cx - 1, cy), right = at(cx + 1, cy), down = at(cx, cy + 1);
    if (up == down || left == right || (!dx && !dy)) return mid;
    auto corner = [&](int sx, int sy) { // the two neighbours there are alike, and unlike those across
      return (sx < 0 ? left : right) == (sy < 0 ? up : down);
    };
    auto beyond = [&](int sx, int sy) { return at(cx + sx, cy + sy); };
    if (dx && dy) return corner(dx, dy) ? (dx < 0 ? left : right) : mid;
    for (int s : {-1, 1}) // the middle of a side follows a corner beside it
      if (int sx = dx ? dx : s, sy = dy ? dy : s; corner(sx, sy) && mid != beyond(dx ? dx : -s, dy ? dy : -s))
        return dx ? (dx < 0 ? left : right) : (dy < 0 ? up : down);
    return mid;
  });
  // Reads come from cut and writes go to out, so a changed pixel can't spread on to its
  // neighbours.
  Image out = cut;
  // Near neighbours come first, because the search stops at the first other colour: an edge one
  // pixel away is crossed for r below .38, one two pixels away for r below .16. Air is neither
  // read nor painted, so the silhouette holds. The loops keep two pixels from the border for the
  // far entries.
  constexpr Cell ROUND[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}, {2, 0}, {0, 2}, {-2, 0}, {0, -2}};
  for (int y = 2; y < cut.h - 2; y++)
    for (int x = 2; x < cut.w - 2; x++) {
      double r = noise(x, y, 48);
      Rgba here = cut.get(x, y);
      if (!here.a || r >= .38) continue;
      for (int i = 0; i < 8; i++)
        if (Rgba c = cut.get(x + ROUND[i].x, y + ROUND[i].y); c.a && c != here) {
          if (i < 4 || r < .16) out.set(x, y, c);
          break;
        }
    }
  return out;
}

Image paint_statue(const std::vector<Vec2> &palms, Color sky) {
  constexpr int COURSE = 26, BLOCK = 53;
  // The empty braces build a Letters, which reads the file again at this point.
  Image c = refined(weathered({}, palms, sky));
  Color rim = mix(sky, Color("#c8e8d8"), .5);
  return paint(c.w, c.h, [&](int x, int y) -> Color {
    Color p = c.get(x, y);
    // Bright green spots are light and not masonry, so they get no joints.
    if (!p.a || (p.g > 1.6 * p.r && p.g > .5)) return p;
    // The remainder is taken before x is added: course 1 is shifted by 29, course 2 by 58 % 53 =
    // 5, which staggers the joints.
    int course = y / COURSE, along = x + course * 29 % BLOCK, jx = along % BLOCK, jy = y % COURSE;
    bool worn = noise(x / 5, y / 5, 47) > .35;
    double tone = .08 * (noise(along / BLOCK, course, 41) - .5);
    if (worn && (!jy || !jx))
      p = darken(p, .09);
    else if (worn && (jy == 1 || jx == 1))
      p = lighten(p, .03);
    else {
      p = tone > 0 ? lighten(p, tone) : darken(p, -tone);
      if (noise(x / 2, y, 43) > .86) p = darken(p, .08);
    }
    return !c.get(x, y - 1).a || !c.get(x + 1, y).a ? mix(p, rim, .3) : p;
  });
}

Canvas paint_puff(const int *k) {
  Canvas c(96, 48);
  return c.rect(0, 0, 96, 48, [&](double u, double v, int x, int y) {
    double d = std::hypot(u, v) + .12 * std::sin(7 * u + 1.3) + .1 * std::sin(5 * v + 3 * u);
    // Opacity comes in quarters, and the dither decides between two neighbours: .6 gives 2.4,
    // which ends as 2 or 3 quarters. The factor .999 keeps a clear pixel clear even where the
    // dither is 1.
    return fade(unpack(*k), std::floor(4 * smoothstep(0, 1, 1 - d) + .999 * PIX::dither(x, y)) / 4);
  });
}

struct Statue : Node {
  Texture art;
  Vec2 size;
  // pos is the middle of her foot, so the picture extends upwards and to both sides.
  void draw(Draw &d) override { d.pic(art, {{-size.x / 2, -size.y}, size}); }
};

void build(Level &l, const Recs &recs) {
  Letters art;
  if (recs.empty() || !art.h()) return;
  const Rec &r = recs[0];
  // Without a height the cells are square. At the default of 6 one pixel of the texture covers two
  // on the screen, as a cell has FINE = 3 of them.
  double across = max(r.i(2, 6), 1), down = max(r.i(3, int(across)), 1);
  Vec2 size{art.w() * across, art.h() * down}, foot{r.i(0) * TILE, r.i(1) * TILE};
  std::vector<Vec2> palms;
  for (const std::string &line : l.file.list("colossus_hand"))
    for (const Rec &p : ::recs(line, 2)) palms.push_back({p.r(0), p.r(1)});
  Color sky = l.look.sky;
  l.add<Statue>([&](Statue &s) {
    s.pos = foot, s.z = -1, s.size = size, s.redraw = ONCE;
    // The key holds the sky and the palm lines, which paint_statue() depends on. Another input
    // must go into it as well, or an old picture would be shown.
    s.art = PIX::cached(
      "colossus|" + hex(sky) + "|" + join(l.file.list("colossus_hand"), ";"), [&] { return paint_statue(palms, sky); });
  });

  Rect fog{foot.x - .75 * size.x, foot.y - size.y - 60, 1.5 * size.x, size.y + 80};
  struct Band {
    double top, bottom;
    int puffs, way;
    double peak;
  };
  // The three bands overlap a little, drift in turn to either side, and grow denser and more
  // opaque towards the ground.
  for (const Band &b : {Band{0, .4, 12, 1, .4}, {.35, .75, 16, -1, .5}, {.7, 1, 20, 1, .6}})
    PFX::emitter(l, {fog.centre().x, fog.y + fog.h * (b.top + b.bottom) / 2},
      {.amount = b.puffs,
        .lifetime = 28,
        .preprocess = 28,
        .rect = {fog.w / 2, fog.h * (b.bottom - b.top) / 2},
        .dir = {b.way, 0},
        .spread = 12,
        .speed = {6, 16},
        .scale = {2, 4},
        .grow = {.7, 1},
        .colors = {{1, 1, 1, 0}, {1, 1, 1, b.peak}, {1, 1, 1, b.peak}, {1, 1, 1, 0}},
        .smooth = true,
        .z = -1,
        .pic = sprite("colossus_puff", {pack(mix(sky, Color("#b8d8c8"), .38))}, paint_puff)});
}
const Rows<RoomSetting> here{
  {"colossus",
    "x y across>=1? down>=1?: a goddess of stone stands on this row, so many pixels to a cell "
    "of her picture",
    build},
  {"colossus_hand", "column line+: where something glows in her palm, in cells of her picture"}};
} // namespace
