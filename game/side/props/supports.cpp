// What holds the boards that one jumps up through, where they touch neither rock nor a column: ropes, stakes, brackets
// in the wall behind them.
#include "game/services/rooms/keys.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"

namespace {
constexpr double IN = 5, UNDER = 8, SUNK = 6;       // px from a board's end; its thickness; into the rock
constexpr double ROPE = 9 * TILE, STAKE = 6 * TILE; // at most so long
constexpr int BRACKET = 18;
const Ramp WOOD = material_ramp("#6a4a2e"), STEEL = material_ramp("#5a606a"), PALE = material_ramp("#8aa4b8"),
           HEMP = material_ramp("#a08850");

struct Supports : Node {
  struct End {
    Vec2 at; // on the board
    double roof = 0, floor = 0;
  };
  std::vector<End> all;
  const Ramp *stuff = &WOOD;
  bool walled = false; // there is a wall behind them

  void settle() override {
    for (End &e : all) {
      auto up = ray(e.at - Vec2{0, 3}, e.at - Vec2{0, ROPE}), down = ray(e.at + Vec2{0, 20}, e.at + Vec2{0, STAKE});
      bool hung = up && !up->body.get()->one_way; // nothing hangs from another board, but it may stand on one
      double over = hung ? e.at.y - up->at.y : INFINITY, under = down ? down->at.y - e.at.y : INFINITY;
      if (walled || (over == INFINITY && under == INFINITY)) continue;
      (over < under ? e.roof : e.floor) = min(over, under);
    }
  }
  void draw(Draw &d) override {
    const Ramp &r = *stuff;
    for (const End &e : all) {
      double x = std::round(e.at.x), y = e.at.y;
      if (e.roof) {
        const Ramp &line = stuff == &WOOD ? HEMP : r;
        double top = y - e.roof - SUNK;
        d.rect({x - 1, top, 3, y - top + 2}, INK).rect({x, top, 1, y - top + 2}, line[3]);
        for (double k = top; k < y; k += 4) d.rect({x, k, 1, 2}, line[4]); // its twist
        d.rect({x - 2, y - 4, 5, 4}, INK).rect({x - 1, y - 3, 3, 2}, line[4]);
      } else if (e.floor) {
        double high = e.floor + SUNK;
        d.rect({x - 3, y + 4, 7, high - 4}, INK).rect({x - 2, y + 4, 5, high - 4}, r[2]);
        d.rect({x - 2, y + 4, 1, high - 4}, r[4]).rect({x + 2, y + 4, 1, high - 4}, r[1]);
        for (double k = y + 24; k < y + high - 8; k += 38) d.rect({x - 1, k, 2, 1}, r[1]); // grain
      } else if (walled) {
        for (int k = 0; k < BRACKET; k++) {
          double half = k < 5 ? 3 : 3 - 2. * (k - 5) / (BRACKET - 5);
          double left = x - std::round(half), wide = 2 * std::round(half) + 1;
          d.rect({left - 1, y + UNDER - 2 + k, wide + 2, 1}, INK).rect({left, y + UNDER - 2 + k, wide, 1}, r[2]);
          d.rect({left, y + UNDER - 2 + k, 1, 1}, r[4]);
        }
        d.rect({x, y + UNDER + 2, 1, 1}, r[5]);
      }
    }
  }
};

void hold_up(Level &l) {
  const Grid &g = l.grid;
  std::vector<Rect> hung; // what hangs on the wall there holds them, or is a board itself
  for (const char *list : {"mural", "window"})
    for (const std::string &line : l.file.list(list))
      for (const Rec &r : recs(split(line, "|")[0], 5))
        hung.push_back({r.r(1), r.r(2), r.r(3) - r.r(1) + 1, r.r(4) - r.r(2) + 1});
  std::vector<Supports::End> all;
  for (int y = 1; y < g.h - 1; y++)
    for (int x = 0; x < g.w; x++) {
      if (g.at(x, y) != '=' || g.at(x - 1, y) == '=') continue;
      int end = x;
      while (g.at(end + 1, y) == '=') end++;
      auto holds = [&](int side) {
        return closed(g, side, y) || std::string_view("Nn:").find(g.at(side, y)) != std::string_view::npos;
      };
      bool held = holds(x - 1) || holds(end + 1);
      for (int i = x; i <= end; i++) held |= g.at(i, y - 1) == ':' || g.at(i, y + 1) == ':';
      Rect run(x, y, end - x + 1, 1);
      for (Rect r : hung) held |= r.grow(.5).meets(run);
      if (held) continue;
      all.push_back({{x * TILE + IN, y * TILE}}), all.push_back({{(end + 1) * TILE - IN, y * TILE}});
    }
  if (all.empty()) return;
  l.add<Supports>([&](Supports &s) {
    s.z = -1, s.redraw = ONCE, s.all = std::move(all);
    s.walled = l.look.place == Place::HALL || l.look.place == Place::WORKS;
    if (among(l.look.theme, "station city radioactive")) s.stuff = &STEEL;
    if (l.look.theme == "ice") s.stuff = &PALE;
  });
}
const Rows<RoomStep> here{{"supports", RoomStage::FURNITURE, hold_up}};
} // namespace
