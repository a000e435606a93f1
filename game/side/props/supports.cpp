// What holds the boards that one jumps up through, where they touch neither rock nor a column: ropes, stakes, brackets
// in the wall behind them.
#include "game/services/rooms/lie.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"

namespace {
constexpr double IN = 5, UNDER = 8, SUNK = 6; // px from a board's end; its thickness; into the rock
constexpr int BRACKET = 18;
constexpr Color WOOD = "#6a4a2e", HEMP = "#a08850", STEEL = "#5a606a", PALE = "#8aa4b8";

struct Supports : Node {
  struct End {
    Vec2 at; // on the board
    double roof = 0, floor = 0;
  };
  std::vector<End> all; // two for each board
  Ramp stake = material_ramp(WOOD), rope = material_ramp(HEMP);
  bool walled = false; // there is a wall behind them

  // Both ends hang from ropes, or both stand on stakes, whichever is shorter; each as it can where neither does for both.
  void settle() override {
    if (walled) return;
    for (size_t i = 0; i + 1 < all.size(); i += 2) {
      double over[2], under[2];
      for (size_t k : {0, 1}) {
        Vec2 at = all[i + k].at;
        auto up = ray(at - Vec2{0, 3}, at - Vec2{0, ROPES * TILE}),
             down = ray(at + Vec2{0, 20}, at + Vec2{0, STAKES * TILE});
        bool hung = up && !up->body.get()->one_way; // nothing hangs from another board, but it may stand on one
        over[k] = hung ? at.y - up->at.y : INFINITY, under[k] = down ? down->at.y - at.y : INFINITY;
      }
      double ropes = over[0] + over[1], stakes = under[0] + under[1];
      for (size_t k : {0, 1}) {
        bool hangs = min(ropes, stakes) < INFINITY ? ropes < stakes : over[k] < under[k];
        double far = hangs ? over[k] : under[k];
        if (far < INFINITY) (hangs ? all[i + k].roof : all[i + k].floor) = far;
      }
    }
  }
  void draw(Draw &d) override {
    const Ramp &r = stake;
    for (const End &e : all) {
      double x = std::round(e.at.x), y = e.at.y;
      if (e.roof) {
        double top = y - e.roof - SUNK;
        d.rect({x - 1, top, 3, y - top + 2}, INK).rect({x, top, 1, y - top + 2}, rope[3]);
        for (double k = top; k < y; k += 4) d.rect({x, k, 1, 2}, rope[4]); // its twist
        d.rect({x - 2, y - 4, 5, 4}, INK).rect({x - 1, y - 3, 3, 2}, rope[4]);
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
  std::vector<Supports::End> all;
  for (Rect run : loose_boards(l.file)) {
    Rect px{run.at() * TILE, run.size() * TILE};
    all.push_back({px.at() + Vec2{IN, 0}}), all.push_back({{px.right() - IN, px.y}});
  }
  if (all.empty()) return;
  l.add<Supports>([&](Supports &s) {
    s.z = -1, s.redraw = ONCE, s.all = std::move(all);
    s.walled = l.look.place == Place::HALL || l.look.place == Place::WORKS;
    auto of = [&](Color c) { s.stake = s.rope = material_ramp(c); };
    if (among(l.look.theme, "station city radioactive")) of(STEEL);
    if (l.look.theme == "ice") of(PALE);
    if (among(l.look.style.kind, "clot cerebral enamel scalp brow"))
      of(lighten(l.look.ground, .2)); // in a giant: sinews
  });
}
const Rows<RoomStep> here{{"supports", RoomStage::FURNITURE, hold_up}};
} // namespace
