// Dazed, it slides to a halt and stands open to everything.
#include "game/side/enemies/status.hpp"

namespace {
constexpr double BRAKE = 900;

void reel(Creature &c) {
  if (c.uses_gravity) {
    c.velocity.y = min(c.velocity.y + c.gravity * c.dt, Creature::FALL_MOST);
    c.brake(BRAKE);
  } else
    c.velocity = toward(c.velocity, {}, BRAKE * c.dt);
  c.slide();
}
void draw(Creature &c, Pen &p, const Rect &box) {
  if (c.alive()) c.draw_daze(p, {0, box.y - 10});
}
const Rows<Status> here{
  {.key = "daze", .order = 5, .hold = reel, .opens = [](const Impact &) { return 1.33; }, .height = 7, .draw = draw}};
} // namespace

void Creature::draw_daze(Pen &p, Vec2 at) { p.stars(at + Vec2{0, 4}, 7, 2, 3, _t * 6, "#fff2a0"); }
