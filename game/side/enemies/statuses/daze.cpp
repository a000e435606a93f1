// Dazed, it slides to a halt and stands open to everything.
#include "game/side/enemies/status.hpp"

namespace {
constexpr double BRAKE = 900;

void reel(Creature &c) {
  if (c.uses_gravity) {
    // The hold replaces all else in a step, so gravity and its limit have to be applied here, or a
    // dazed walker would hang in the air.
    c.velocity.y = min(c.velocity.y + c.gravity * c.dt, Creature::FALL_MOST);
    c.brake(BRAKE);
  } else
    c.velocity = toward(c.velocity, {}, BRAKE * c.dt);
  c.slide();
}
void draw(Creature &c, Pen &p, const Rect &box) {
  if (!c.alive()) return;
  Vec2 at{0, box.y - 10}, head = c.boss() ? c._tell_at() : Vec2{};
  // A longer side of 40 would give 10, which is raised to 16. A head more than a quarter of the
  // width off the middle gets the stars right above it; otherwise they clear both head and box.
  double over = clamp(max(box.w, box.h) / 4, 16, 32);
  if (head != Vec2{} && box.grow(60).has(head)) // signs also show elsewhere
    at = {head.x, abs(head.x) > box.w / 4 ? head.y - over : min(at.y, head.y - over)};
  c.draw_daze(p, at);
}
const Rows<Status> here{
  {.key = "daze", .order = 5, .hold = reel, .opens = [](const Impact &) { return 1.33; }, .height = 7, .draw = draw}};
} // namespace

void Creature::draw_daze(Pen &p, Vec2 at) { p.stars(at + Vec2{0, 4}, 7, 2, 3, _t * 6, "#fff2a0"); }
