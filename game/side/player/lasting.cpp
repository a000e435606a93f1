#include "game/side/player/lasting.hpp"
#include "engine/scene/near.hpp"
#include "game/side/enemies/creature.hpp"

void Lasting::step(double dt) {
  _t += dt;
  if (!out) act(dt);
  if (!out && _t >= life) over();
}
void Lasting::draw(Draw &d) {
  Pen p(d, *this);
  show(p);
}
void Lasting::put_out(double secs) {
  if (std::exchange(out, true)) return;
  anim(*this).to(secs, tint.a, 0).then([this] { free(); });
}

std::vector<Creature *> creatures_within(Vec2 at, double reach) {
  return within(enemy, at, reach, [](Creature &c) { return c.reachable(); });
}
bool loose(const Creature &c) { return !c.boss() && c.can_shove && c._walks_about; }
