// Rock that is none. A secret can be walked into and is then seen through; a hollow wall breaks at the first blow.
#include "game/fx/cue.hpp"
#include "game/services/discovery.hpp"
#include "game/services/hero.hpp"
#include "game/services/items.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/impact.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/terrain/terrain.hpp"

namespace {
const Cue FOUND{.snd = {{"pickup_data", -6, .8}},
  .dust = {8, 30, 180, "#b8b0a0", {0, -8}},
  .sparkle = {10, 12, 0, "#ffe08a", {0, -10}}};
const Cue BROKEN{.snd = {{"stone_break", -1, 1.1}, {"pickup_data", -8, .8}}};
const Cue RUBBLE{.dust = {4, 40, 180}, .debris = {6, 180}, .boom = {10}};
constexpr double LAMP = 190; // from so far a lamp shows the cracks

// Each frame asks whether the player is inside and fades the rock to match. The first time he is,
// it plays its cue and floods the room once to fill `open`; from then on that map helps to decide
// what counts as inside.
struct Secret : FalseRock {
  bool found = false;
  PerCell<char> open; // cells that he could have come to without passing false rock
  Secret() { z = 5; }
  void enter() override { false_rocks.join(*this); }
  void frame(double dt) override {
    Player *p = player();
    // Until it is found, only touching its cells counts. `found` must be tested before `open`,
    // which look_about() fills in the same frame that sets `found`.
    bool inside = p && (in_it(*p) || (found && (below(*p) || !open.at(cell_of(p->pos)))));
    tint.a = float(toward(tint.a, inside ? .18 : 1, (inside ? 4 : 1.5) * dt));
    if (!inside || std::exchange(found, true)) return;
    play(FOUND, p->pos);
    look_about(p->spawn_point);
  }
  // His centre and four points, 9 to the side and 12 up or down, are tried, so the rock gives way
  // as soon as an edge of him enters it.
  bool in_it(const Node &who) const {
    auto in = [&](Vec2 by) { return level()->covers.at(cell_of(who.pos + by)) == n; };
    return in({}) || in({-9, -12}) || in({9, -12}) || in({-9, 12}) || in({9, 12});
  }
  bool below(const Node &who) const { // whoever fell through it sees the way out again
    Level &l = *level();
    // Climbs from his cell through open, uncovered ones. Solid rock, another cover or the top row
    // ends it, and then only a cover of this number counts.
    Cell c = cell_of(who.pos);
    while (c.y > 0 && l.covers.at(c) < 0 && !l.grid.is(c.x, c.y, SOLID)) c.y--;
    return l.covers.at(c) == n;
  }
  void look_about(Vec2 from) { // elsewhere this rock would be all that he sees of his way back
    Level &l = *level();
    open = PerCell<char>(l.grid);
    open.outside = true; // whoever leaps out of the room's top is not shut in
    if (Cell c = cell_of(from); open.in(c.x, c.y))
      l.grid.flood(
        c, [&](int x, int y) { return open.in(x, y) && !l.grid.is(x, y, SOLID) && l.covers.at(x, y) < 0; },
        [&](Cell c) { open(c.x, c.y) = true; });
  }
};

struct HollowWall : Body, Hittable {
  std::vector<Cell> cells;
  bool broken = false;
  double lit = 0;
  void enter() override {
    for (Cell c : cells) shapes.push_back(Shape::box(TILE, TILE, c.centre() - pos));
    reshape();
  }
  void take_hit(const Impact &) override {
    // All cells break at one blow. Blows that land before the shapes are gone find `broken` set
    // and neither play nor count again.
    if (std::exchange(broken, true)) return;
    Level &l = *level();
    for (Cell c : cells) {
      // Kept for each cell under the same key that hollow() asks for, so find_hidden() numbers no
      // hollow wall here the next time.
      GameState::collected.set(l.cell_key(c), true);
      play(RUBBLE, c.centre(), lighten(l.look.ground, .25));
    }
    play(BROKEN, cells[0].centre());
    GameState::discover("secret");
    later(*this, [this] {
      shapes.clear();
      reshape();
    });
    anim(*this).to(.25, tint.a, 0).then([this] { free(); });
  }
  void frame(double dt) override {
    Node *p = hero();
    bool near = p && !broken && GameState::has_ability("lamp") &&
      std::any_of(cells.begin(), cells.end(), [&](Cell c) { return distance(c.centre(), p->pos) < LAMP; });
    lit = toward(lit, near ? 1 : 0, 2 * dt);
  }
  // Over its rock, which is a child behind it.
  void draw(Draw &d) override {
    for (Cell c : cells) {
      // A number from 0 to 96 that stays with the cell, so its crack is the same in each frame.
      // Cell (2, 1) gives 297 mod 97 = 6: its crack starts at (14, 6) in the cell, and as 6
      // divides by 3 its dark line shows even without a lamp.
      int h = mod(73 * c.x + 151 * c.y, 97);
      double dark = .45 * (h % 3 ? lit : 1);
      Vec2 p = Vec2{c.x * TILE + 8 + h % 14, c.y * TILE + 6 + h / 7 % 10} - pos;
      for (int i = 0; i < 4; i++) {
        Vec2 q = p + Vec2{3 + (h >> i) % 3, 2 + (h >> (i + 1)) % 3};
        d.line(p, q, {0, 0, 0, dark}).line(p - Vec2{0, 1}, q - Vec2{0, 1}, {1, .82, .5, .55 * lit});
        p = q;
      }
    }
  }
};

bool hollow(const Level &l, Cell c) { // it has not been broken yet
  return l.grid.at(c.x, c.y) == 'h' && !GameState::collected.has(l.cell_key(c));
}
} // namespace

bool Level::hidden(Cell c) const { return grid.at(c.x, c.y) == 'h' || covers.at(c) >= 0; }

void find_hidden(Level &l) {
  Grid hides = l.grid; // h and ?, blanks elsewhere
  for (int y = 0; y < hides.h; y++)
    for (int x = 0; x < hides.w; x++)
      if (!hollow(l, {x, y}) && hides.at(x, y) != '?') hides.set(x, y, ' ');
  // Boxes include their last row and column and are clipped to the grid. Rock is left out, and
  // cells already marked h keep their letter, so a box may span a hollow wall.
  for (const std::string &line : l.file.list("secret"))
    for (const Rec &box : recs(line, 4))
      for (int y = max(box.i(1), 0); y <= min(box.i(3), l.grid.h - 1); y++)
        for (int x = max(box.i(0), 0); x <= min(box.i(2), l.grid.w - 1); x++)
          if (!l.grid.is(x, y, ROCK) && hides.at(x, y) == ' ') hides.set(x, y, '?');

  l.covers = PerCell<int>(l.grid, -1);
  int n = 0;
  for (int y = 0; y < hides.h; y++)
    for (int x = 0; x < hides.w; x++)
      if (char c = hides.at(x, y); c != ' ' && l.covers.at(x, y) < 0) {
        // Touching cells of one letter become one layer; the test for a negative number keeps a
        // group from being numbered twice. A lone row `hh ?` gives 0 0 -1 1.
        hides.flood(
          {x, y}, [&](int i, int j) { return hides.at(i, j) == c; }, [&](Cell o) { l.covers(o.x, o.y) = n; });
        n++;
      }
}

void add_false_rock(Level &l, int n, std::vector<GroundPiece> pieces) {
  if (auto plates = plates_over(l, n); !plates.empty()) pieces = std::move(plates);
  std::vector<Cell> cells;
  for (int y = 0; y < l.grid.h; y++)
    for (int x = 0; x < l.grid.w; x++)
      if (l.covers.at(x, y) == n) cells.push_back({x, y});
  // A layer holds one letter only, so its first cell speaks for all. Number n must cover at least
  // one cell.
  if (!hollow(l, cells[0])) {
    l.add<Secret>([&](Secret &s) { s.n = n, s.pieces = std::move(pieces); });
    return;
  }
  Rect all; // its middle is where blades look for it
  for (Cell c : cells) all = join(all, {Vec2{c.x, c.y} * TILE, {TILE, TILE}});
  l.add<HollowWall>([&](HollowWall &w) { w.cells = cells, w.pos = all.centre(); })
    .add<GroundLayer>([&](GroundLayer &r) {
      // The pieces are placed in the room's pixels, but their parent stands at the wall's middle;
      // this shift cancels that.
      r.pos = all.centre() * -1;
      r.behind = true;
      r.pieces = std::move(pieces);
    });
}

const static Rows<Legend> cells{
  {"?", "open, but painted over with rock until somebody comes in"}, {"h", "a hollow wall, which shots break"}};
const static Rows<RoomSetting> settings{{.key = "secret",
  .form = "x y x y+: a box whose open cells are painted over with rock",
  .wrong = [](const RoomFile &room, const Rec &r) -> std::string {
    if (place_of(room.id, room.text("theme"), trim(room.text("inside"))) != Place::OUT) return "";
    // In each column the first floor from the top must lie no deeper than the box's top row: for a
    // box from row 5, a floor at row 8 is refused and one at row 4 passes.
    for (int x = r.i(0); x <= r.i(2); x++)
      if (room.grid.floor_below(x, 0) > r.i(1))
        return format("it reaches into the open in column %d, where its rock would hang in the air", {x});
    return "";
  }}};
