// Driven on by its leader, it acts more often.
#include "game/side/enemies/status.hpp"

namespace {
constexpr Color GOLD = "#ffc850";

void draw(Creature &c, Pen &p, const Rect &box) {
  if (!c.alive()) return;
  p.rect({-3, box.y - 7, 2, 1}, GOLD).rect({1, box.y - 7, 2, 1}, GOLD).rect({-1, box.y - 6, 2, 1}, GOLD);
}
const Rows<Status> here{{.key = "rally", .order = 4, .always = true, .hurry = 1 / 3., .height = 6, .draw = draw}};
} // namespace
