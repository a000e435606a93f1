// Mends the ship's hull, or as much of it as one can pay for.
#include "game/services/ships.hpp"
#include "game/services/words.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
// Shows how much of the hull is left and sells repairs by the point. build works out the missing
// points and the price of one, PER_POINT times the price modifier, and draws the bar through
// draw_hull. The button then mends everything, or as much as the credits cover, and changes
// credits and ship_hull.
constexpr double PER_POINT = 4; // credits

void draw_hull(Draw &d, double w, double part) {
  // Widths are cut to even pixels to match the bar's 2-pixel steps: 101 becomes 100, and half a
  // hull then fills 48 of the 96 inside the frame.
  w = std::floor(w / 2) * 2;
  d.rect({0, 0, w, 20}, "#17181e").rect({2, 2, w - 4, 16}, "#0a0c16");
  double fill = std::floor((w - 4) * clamp(part, 0, 1) / 2) * 2, y = 2;
  for (Color c : std::initializer_list<Color>{
         "#ff9a8a", "#e8505a", "#c83a4a", "#c83a4a", "#c83a4a", "#9a2434", "#9a2434", "#6a1424"}) {
    d.rect({2, y, fill, 2}, c);
    y += 2;
  }
  for (double x = 22; x < fill; x += 20) d.rect({x, 4, 2, 12}, {0, 0, 0, .35});
}

void build(PageHost &p) {
  double most = ship_stats().hull, now = hull_left(most);
  // Less than one point missing counts as whole, so missing becomes exactly 0 and the tests on it
  // below hold.
  if (most - now < 1) now = most; // nobody charges for a scratch
  double missing = most - now;
  // Points are rounded up first and credits after: 10.2 missing at 3.6 each is 11 points, 39.6, so
  // 40 credits.
  double point = PER_POINT * mod_value("price_mult"), cost = std::ceil(std::ceil(missing) * point);
  bool whole = credits >= cost;
  p.section("Hull", "repair");
  p.inset([&] {
    p.text(format("Hull: %d / %d", {now, most}));
    p.canvas(20, [=](Draw &d, double w) { draw_hull(d, w, now / max(most, 1)); });
    if (!missing) return p.text("Your ship is in perfect shape.", GOOD);
    p.text(format("Full repair costs %d credits.", {cost}), MILD);
    if (whole) return;
    int can = int(double(credits) / point);
    p.text(can ? format("You can pay for %d point%s of it.", {can, plural(can)}) : "You can't pay for any of it.",
      can ? TEXT : BAD);
  });
  if (!missing) return;
  p.button({.text = whole ? "Repair" : "Repair what I can",
    .act =
      [=] {
        double points = min(missing, double(credits) / point);
        // Rounding up may ask for one credit more than there is, so the result stops at 0.
        credits = max(credits - int64_t(std::ceil(points * point)), 0);
        // Within half a point of the top, -1 is stored instead of a number: 99.6 of 100 is written
        // as -1.
        ship_hull = now + points >= most - .5 ? -1 : now + points;
      },
    .snd = {{"switch", -6, .8}},
    .icon = "repair",
    .tag = "repair",
    .barred = credits <= 0});
}
const Rows<Page> here{{"repair", "Repair", "repair", build}};
} // namespace
} // namespace GameState
