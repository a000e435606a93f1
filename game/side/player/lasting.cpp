#include "game/side/player/lasting.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/player/player.hpp"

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

std::vector<Limb> limbs(const Creature &c) {
  std::vector<Limb> all;
  for (Node *n : c.children())
    if (auto *p = as<HitPart>(n); p && p->layer && !p->struck) {
      Shape shape = p->shapes[0];
      for (Vec2 &at : shape.points) at = at.turned(p->turn);
      Rect box = shape.bounds();
      all.push_back({p, Rect(p->world_pos() + Vec2{box.x, box.y}, box.size())});
    }
  return all;
}
Vec2 way_to(const Creature &c, Vec2 from) {
  constexpr double SKIN_DEEP = 13;
  auto inner = [](double to, double size) {
    double most = max(size / 2 - SKIN_DEEP, 0);
    return clamp(to, -most, most);
  };
  auto to_part = [&](Vec2 middle, Vec2 size) {
    Vec2 way = from - middle;
    return Vec2{inner(way.x, size.x), inner(way.y, size.y)} - way;
  };
  Vec2 best = to_part(c.pos, c.size * c.scale);
  for (const Limb &l : limbs(c))
    if (Vec2 way = to_part(l.box.centre(), l.box.size()); way.length() < best.length()) best = way;
  return best;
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
// Who is frozen is solid, but neither ground nor a wall.
static std::optional<Touch> rock(Vec2 from, Vec2 to, RayOptions how = {}) {
  auto met = ray(from, to, 1, how);
  while (met && as<Creature>(met->body.get())) // several may stand there; a ray passes over what holds its start
    met = ray(toward(met->at, to, 1), to, 1, how);
  return met;
}
std::optional<Vec2> ground_at(Vec2 at, double up, double down) {
  auto met = rock(at - Vec2{0, up}, at + Vec2{0, down});
  if (!met || met->normal.y > -.5) return {};
  for (Body *b : bodies(Shape::circle(0), met->at - Vec2{0, 4}))
    if (!as<Creature>(b)) return {};
  return met->at;
}
bool parted(Vec2 foot, Vec2 next) {
  constexpr Vec2 KNEE{0, 20};
  double top = min(foot.y, next.y); // level over a step, along a slope under a low roof
  auto shut = [&](Vec2 a, Vec2 b) { return bool(rock(a - KNEE, b - KNEE, {.one_way = false})); };
  return shut({foot.x, top}, {next.x, top}) && shut(foot, next);
}
bool can_aim(Vec2 from, const Creature &c) {
  return c.boss() || !ray(from, c.pos, 1, {.skip = &c}); // a boss is large: its middle may lie in the rock
}
Vec2 uphill(const Player &p) {
  constexpr double REACH = 64, CLEARS = 110, STEEP = .15;
  constexpr Vec2 KNEE{0, 7};
  Vec2 level{double(p.facing), 0}, there = p.pos + level * REACH, from = p.pos + KNEE;
  auto hill = p.on_floor ? rock(there - Vec2{0, REACH}, there) : std::nullopt;
  if (!hill || hill->normal.x * p.facing > -STEEP) return level; // on a step there may be something to break
  for (double up = 0; up < 1; up += .05) // no steeper than it takes, or it would pass over who stands on top
    if (Vec2 way = level.turned(-up * p.facing); !rock(from, from + way * CLEARS)) return way;
  return level;
}
bool loose(const Creature &c) { return !c.boss() && c.can_shove && c._walks_about; }
