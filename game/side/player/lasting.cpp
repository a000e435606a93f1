#include "game/side/player/lasting.hpp"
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

Vec2 way_to(const Creature &c, Vec2 from) {
  constexpr double SKIN_DEEP = 13;
  Vec2 half = c.size * c.scale / 2, way = from - c.pos;
  auto inner = [](double to, double half) {
    double most = max(half - SKIN_DEEP, 0);
    return clamp(to, -most, most);
  };
  return Vec2{inner(way.x, half.x), inner(way.y, half.y)} - way;
}
double away(const Creature &c, Vec2 from) { return way_to(c, from).length(); }
std::vector<Creature *> creatures_within(Vec2 at, double reach) {
  std::vector<Creature *> all;
  for (Creature *c : enemy)
    if (c->reachable() && away(*c, at) <= reach) all.push_back(c);
  std::stable_sort(all.begin(), all.end(), [&](Creature *a, Creature *b) { return away(*a, at) < away(*b, at); });
  return all;
}
Vec2 beside(Vec2 him, Vec2 by) {
  auto wall = ray(him, him + by * 1.4, 1, {.one_way = false});
  return him + (wall ? (wall->at - him) * .6 : by);
}
bool can_aim(Vec2 from, const Creature &c) {
  return c.boss() || !ray(from, c.pos, 1, {.skip = &c}); // a boss is large: its middle may lie in the rock
}
bool loose(const Creature &c) { return !c.boss() && c.can_shove && c._walks_about; }
