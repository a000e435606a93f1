// The rock of a room: its natural lines, what holds there, its picture, and what looks like rock and is none.
#include "game/fx/cue.hpp"
#include "game/services/game_state.hpp"
#include "game/side/level.hpp"
#include "game/side/liquid.hpp"
#include "game/side/terrain/terrain.hpp"

void GroundLayer::draw(Draw &d) {
  double pulse = .625 + .375 * std::cos(now.live * PI / 1.1);
  for (const GroundPiece &p : pieces) {
    d.pic(p.color, p.at);
    if (p.glow) d.alpha(pulse).pic(p.glow, p.at).alpha(1);
  }
}

void GroundLayer::draw_part(Draw &d, Rect cell) const {
  for (const GroundPiece &p : pieces)
    if (Rect(p.at, p.color.size()).has(cell.centre())) d.part(p.color, cell.moved(p.at * -1), cell);
}

bool Level::hidden(Cell c) const { return grid.at(c.x, c.y) == 'h' || covers.at(c) >= 0; }

namespace {
const Cue FOUND{.snd = {{"pickup_data", -6, .8}},
  .dust = {8, 30, 180, "#b8b0a0", {0, -8}},
  .sparkle = {10, 12, 0, "#ffe08a", {0, -10}}};

// Rock that one can walk into, and then see through.
struct Secret : GroundLayer {
  int n = 0; // of the cells it covers
  bool found = false;
  Secret() { z = 5; }
  void frame(double dt) override {
    Player *p = player();
    Level &l = *level();
    auto in = [&](Vec2 by) { return l.covers.at(cell_of(p->pos + by)) == n; };
    bool inside = p && (in({}) || in({-9, -12}) || in({9, -12}) || in({-9, 12}) || in({9, 12}));
    tint.a = float(toward(tint.a, inside ? .18 : 1, (inside ? 4 : 1.5) * dt));
    if (inside && !std::exchange(found, true)) play(FOUND, p->pos);
  }
};

bool hollow(const Level &l, Cell c) { // rock that breaks at a blow, and has not yet
  return l.grid.at(c.x, c.y) == 'h' && !GameState::collected.has(l.cell_key(c));
}

// Numbers the patches of cells that hang together behind one piece of false rock.
void find_hidden(Level &l) {
  Grid hides = l.grid; // h and ?, blanks elsewhere
  for (int y = 0; y < hides.h; y++)
    for (int x = 0; x < hides.w; x++)
      if (!hollow(l, {x, y}) && hides.at(x, y) != '?') hides.set(x, y, ' ');
  for (const std::string &line : l.file.list("secret"))
    for (const Rec &box : recs(line, 4))
      for (int y = box.i(1); y <= box.i(3); y++)
        for (int x = box.i(0); x <= box.i(2); x++)
          if (!l.grid.is(x, y, ROCK) && hides.at(x, y) == ' ') hides.set(x, y, '?');

  l.covers = PerCell<int>(l.grid, -1);
  int n = 0;
  for (int y = 0; y < hides.h; y++)
    for (int x = 0; x < hides.w; x++)
      if (char c = hides.at(x, y); c != ' ' && l.covers.at(x, y) < 0) {
        hides.flood(
          {x, y}, [&](int i, int j) { return hides.at(i, j) == c; }, [&](Cell o) { l.covers(o.x, o.y) = n; });
        n++;
      }
}

void lay_out(Level &l) {
  std::vector<Rect> keep{l.piece_rect("anvil"), l.piece_rect("hull")};
  l.ground_line = Contour(l.grid, l.look.style.kind, keep, hash(l.id()));
  l.ceiling_line = Contour(l.grid, l.look.style.kind, keep, hash(l.id() + "|ceiling"), true);
  find_hidden(l);
}

void build_ground(Level &l) {
  Grid open = l.grid;
  std::vector<bool> walls; // of each layer: a hollow wall, not a secret
  for (int y = 0; y < open.h; y++)
    for (int x = 0; x < open.w; x++) {
      if (l.covers.at(x, y) == int(walls.size())) walls.push_back(hollow(l, {x, y}));
      if (char c = open.at(x, y); c == '?' || c == 'h') open.set(x, y, ' ');
    }
  for (std::string_view piece : {"anvil", "hull"}) { // plates cover rock, but not what would grow out into the air
    Rect r = l.piece_rect(piece);
    for (int y = int(r.y); y < r.bottom(); y++)
      for (int x = int(r.x); x < r.right(); x++) {
        auto air = [&](int dx, int dy) { return !(cell_bits(l.grid.at(x + dx, y + dy, '#')) & ROCK); };
        bool shows = piece == "anvil" || air(0, -1) || air(0, 1) || air(-1, 0) || air(1, 0);
        if (open.at(x, y) == '#' && shows) open.set(x, y, ' ');
      }
  }
  int layers = int(walls.size());
  const Liquid &pool = liquid_of(l);
  Color shine = fade(pool.ramp[4], pool.light);
  GroundPicture picture(size_t(layers + 1));
  if (screen::is_open())
    picture = paint_ground({open, l.look.style, l.ground_line, l.ceiling_line, shine, l.covers, layers, l.id()});
  l.ground = &l.add<GroundLayer>([&](GroundLayer &g) { g.pieces = std::move(picture[0]); });
  l.place_child(*l.ground, 0);
  for (int i = 0; i < layers; i++)
    if (!walls[i])
      l.add<Secret>([&](Secret &s) {
        s.pieces = std::move(picture[i + 1]);
        s.n = i;
      });

  for (const Contour *line : {&l.ground_line, &l.ceiling_line})
    if (!line->runs.empty())
      l.add<Body>([&](Body &b) {
        b.terrain = true;
        b.shapes = line->solid();
      });
}

const Rows<RoomStep> steps{{"lay of the land", -.5, lay_out}, {"ground", 0, build_ground}};
} // namespace
