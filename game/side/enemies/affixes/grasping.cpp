// It drags the explorer in.
#include "game/side/enemies/affix.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double REACH = 150, PULL = 160; // px, px/s: he still gets away at a run
constexpr Color SHADE = "#6a3a8a";

bool reaches(Creature &c) { // not through a floor
  double far = c.to_foe().length();
  return c.foe() && !c.held() && far > 18 && far < REACH && !player()->is_dashing() && c.line_of_sight(*c.foe());
}
void pull(Creature &c) {
  Vec2 to = c.to_foe();
  if (reaches(c)) player()->magnet_pull -= unit(to).x * PULL * (1 - to.length() / REACH / 2);
}
void draw(Creature &c, Pen &p) {
  if (!reaches(c)) return;
  for (int i = 0; i < 3; i++) {
    Vec2 from{0, (i - 1) * 4}, far = c.to_foe() * .55, bend = far / 2 + Vec2{0, 5 * std::sin(c._t * 9 + i)};
    p.line(from, bend, fade(SHADE, .7)).line(bend, far + from / 2, fade(SHADE, .4));
  }
}
const Rows<Affix> here{{.key = "grasping", .name = "Grasping", .step = pull, .draw = draw}};
} // namespace
