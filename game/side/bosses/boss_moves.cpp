// What bosses fight with: announced blows, parts that can be struck, trails, shots that fall and run along the floor.
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/affix.hpp"
#include "game/side/enemies/harm.hpp"
#include "game/side/enemies/status.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double SEARCH = 240, SEARCH_STEP = 12; // for free places
constexpr double BELOW_ROOF = 12, OPEN_SKY = 600;
constexpr double FALLS_FOR = .65; // seconds at least: under a low roof it hangs there first
constexpr int UNTOLD = -1;
constexpr double LONGEST_LEAP = 3; // seconds
constexpr double COMES_FOR = 8;
constexpr double STUMBLES = 6;       // px: so high a bump holds up no leap
constexpr double HEAD = 15;          // the explorer's, above his middle
constexpr double CLEAR_OF_HIM = 24;  // who is called never appears upon him
constexpr double LETS_OUT = 400;     // px/s
constexpr double GETS_AWAY = .8;     // seconds
constexpr double STRIKES_FROM = 160; // px from its body
constexpr double JUST_OUT = 40;      // px: who has only just left its mark isn't struck by what rises at his feet
constexpr Vec2 HIM{13, 18};          // half of him, and a little

bool open(Vec2 at, Vec2 size) { return bodies(Shape::box(size.x, size.y), at, 1).empty(); }
} // namespace

// Blows that are announced.
void Boss::step_marks() {
  for (size_t i = 0; i < marks.size(); i++) {
    Mark &m = marks[i];
    bool warned = m.t < m.wait;
    m.t += dt;
    bool there = m.stands() > .3 && abs(foe.pos.x - m.at.x) < m.half && foe.pos.y > m.at.y - m.high * m.stands() &&
      foe.pos.y - HEAD < m.at.y; // who stands in a dip of the ground isn't under it
    harm(there, m.at + Vec2{0, 20});
    if (Mark due = m; warned && due.t >= due.wait && due.kind > UNTOLD) falls(due); // it may lay others
  }
  std::erase_if(marks, [](const Mark &m) { return m.t >= m.wait + m.live; });
}
void Boss::let_fall(double x, const ShotSpec &s) {
  x = arena.in(x, 12);
  Vec2 from{x, min(pos.y, arena.floor - 40)};
  if (!open(from, {4, 4})) from.y = arena.floor - 40; // there the roof is lower than it hovers
  auto roof = ray(from, from - Vec2{0, 900}, 1, {.one_way = false});
  double top = (roof ? roof->at.y : from.y - OPEN_SKY) + BELOW_ROOF, floor = floor_y(from, 900, arena.floor);
  double pull = max(s.fall, 1), speed = 60,
         secs = (std::sqrt(speed * speed + 2 * pull * max(floor - top, 0)) - speed) / pull;
  double hangs = max(s.hang, FALLS_FOR - secs);
  fire({x, top}, {0, speed}, s).hang = hangs;
  // A frenzied one's own clock runs faster; what falls doesn't.
  marks.push_back(
    {.at = {x, floor}, .wait = (hangs + secs) * (1 + hurry), .half = s.radius + 5, .kind = UNTOLD, .loose = true});
}
void Boss::rain(int n, double spread, const ShotSpec &s) {
  for (int i = 0; i < n; i++) let_fall(foe.pos.x + rnd.real(-spread, spread), s);
}
bool Boss::in_sight(double by) const {
  return !camera() || camera()->seen().grow(-by).has({pos.x, camera()->centre().y});
}
Vec2 Boss::into_sight(Vec2 at, double by) const {
  if (!camera()) return at;
  Rect seen = camera()->seen().grow(-by);
  return {clamp(at.x, seen.x, seen.right()), clamp(at.y, seen.y, seen.bottom())};
}
bool Boss::comes(double speed) {
  if (!foe || in_sight(40)) return false;
  face();
  _unseen += dt * (blocked() ? 10 : 1);
  if (_unseen > COMES_FOR) return false; // what can't get there fights from where it is
  drive(direction * speed, 900);
  _state_time = max(_state_time, .4); // he sees it for a moment before it begins
  return true;
}
void Boss::mark_landing(double half) {
  double secs = -2 * velocity.y / gravity;
  Vec2 at{arena.in(pos.x + velocity.x * secs, size.x / 2), pos.y};
  if (fits({}, pos)) { // hanging rock, walls and ledges cut a leap short
    Vec2 v = velocity;
    for (at = pos, secs = 0; secs < LONGEST_LEAP; secs += STEP) {
      v.y = min(v.y + gravity * STEP, FALL_MOST);
      bool open = fits({0, v.y * STEP}, at);
      if (!open && v.y > 0) break;
      if (!open)
        for (v.y = 0; fits({0, -1}, at);) at.y--; // up to the roof, along which a step may hold it
      at.y += v.y * STEP;
      Vec2 on{v.x * STEP, 0};
      if (!fits(on, at) && !fits(on, at - Vec2{0, STUMBLES})) v.x = 0;
      at.x += v.x * STEP;
    }
  }
  marks.push_back(
    {.at = {at.x, floor_y(at, 600, arena.floor)}, .wait = max(secs, .1), .half = half, .kind = UNTOLD, .loose = true});
}

// Parts.
HitPart &Boss::part(double r, std::function<bool(const Impact &)> struck) {
  HitPart &p = add<HitPart>([&](HitPart &p) {
    p.shapes = {Shape::circle(r)};
    p.struck = std::move(struck);
    p.layer = 0, p.moves = true;
  });
  _parts.push_back(p);
  return p;
}
void HitPart::put(Vec2 at, bool out) {
  pos = parent()->to_local(at);
  layer = out ? 4 : 0;
}
void HitPart::take_hit(const Impact &hit) {
  if (struck) {
    _through = struck(hit);
    return;
  }
  Shot *s = hit.shot.get();
  _through = s && s->pierce;
  auto *boss = static_cast<Boss *>(parent());
  if (s && s->struck(*boss)) return;
  if (s) s->_hit.push_back(boss->id);
  if (!bare)
    boss->take_hit(hit);
  else if (!boss->turned(hit))
    lose(*boss, hit, hit.damage);
}
// A shot ends at the edge of the body: from there its way is followed inward.
bool Boss::meets(const Impact &hit, Vec2 at, double r) {
  Vec2 way = hit.velocity.length() > 1 ? unit(hit.velocity) : Vec2{};
  return distance(hit.at + way * max(dot(at - hit.at, way), 0), at) < r;
}
void Boss::touch_parts() {
  for (auto &part : _parts)
    if (HitPart *p = part.get(); p && p->layer && p->touch) {
      Shape shape = p->shapes[0];
      for (Vec2 &at : shape.points) at = at.turned(p->turn);
      for (Body *b : bodies(shape, p->world_pos(), 2)) harm(b == foe.body, p->world_pos(), p->touch + thorns(*this));
    }
}

void Boss::spare(bool now, int touch) {
  Vec2 half = size / 2 * scale + HIM, to = foe.pos - pos;
  bool inside = foe && abs(to.x) < half.x && to.y < half.y; // or over it: who jumps out of it comes down again
  _sparing = now ? GETS_AWAY : inside ? max(_sparing - dt, 0) : 0;
  contact_damage = _sparing > 0 || untouchable() ? 0 : touch;
}

// Whoever it has struck against a wall is pushed out past it, or it would stand there and strike again and again.
void Boss::let_out() {
  Player *p = player();
  Vec2 half = size / 2 * scale + HIM, to = p ? p->pos - pos : half;
  auto beside = [&](double more) { return p && abs(to.x) < half.x + more && abs(to.y) < half.y + more; };
  // It wakes in the middle of what it did, a charge perhaps, and he may have come near to strike it.
  if (const Status *s = held(); s && suffers(s->key) < 2 * dt && beside(STRIKES_FROM))
    p->_invulnerable = max(p->_invulnerable, GETS_AWAY);
  if (!contact_damage || !beside(0) || p->_invulnerable <= 0) return;
  auto way = [&](int side) { return Vec2{side * half.x - to.x, 0}; };
  auto shut = [&](int side) { // not by a step or a slope of the ground
    return !p->fits(way(side), p->pos) && !p->fits(way(side), p->pos - Vec2{0, 1.5 * TILE});
  };
  int side = shut(-1) - shut(1);
  if (!side || in_harm(p->feet() + way(side) + Vec2{0, TILE / 2})) return;
  p->wind += side * LETS_OUT;
  p->velocity.x = side * max(side * p->velocity.x, 0); // who runs from it into the corner would outrun that
}

void Trail::push(Vec2 p, double gap, size_t most) {
  _tip = p;
  if (!_way.empty() && distance(_way.back(), p) <= gap) return;
  if (_way.size() >= most) _way.erase(_way.begin());
  _way.push_back(p);
}
Vec2 Trail::place(double back) const {
  Vec2 at = _tip;
  for (size_t i = _way.size(); i-- > 0; at = _way[i]) {
    double step = distance(at, _way[i]);
    if (step >= back) return toward(at, _way[i], back);
    back -= step;
  }
  return at;
}

// Shots and blows.
void Boss::harm(bool there, Vec2 from, int points) {
  if (there && foe && !_felled) player()->hurt(points, from);
}
void Boss::harm_along(Vec2 from, Vec2 to, double reach) {
  Vec2 way = to - from, at = from + way * clamp(dot(foe.pos - from, way) / max(dot(way, way), 1), 0, 1);
  harm(distance(foe.pos, at) < reach, at);
}
Vec2 Boss::dive_at(Vec2 at) const {
  Vec2 way = aim(pos, at, {0, 1});
  return unit({way.x, max(way.y, .2)});
}
void Boss::lob(Vec2 from, Vec2 to, double secs, const ShotSpec &s) {
  fire(from, lob_speed(to - from, secs, s.fall), s);
}
void Boss::waves(Vec2 foot, double apart, double speed, ShotSpec s) {
  s.hug = true;
  for (int side : {-1, 1}) {
    Shot &wave = fire(foot + Vec2{side * apart, 0}, {side * speed, 0}, s);
    if (foe && abs(foe.pos.x - wave.pos.x) < JUST_OUT) wave._hit.push_back(foe.body->id);
  }
}

// Places.
void Boss::glide(Vec2 to, double speed) {
  steer(aim(pos, to) * min(speed, 3 * distance(pos, to)), 2.5);
  if (abs(velocity.x) > 8) direction = sign(velocity.x);
}
void Boss::grow(Vec2 to) {
  pos.y -= (to.y - size.y) / 2;
  size = to;
  resize(to.x, to.y);
}
Vec2 Boss::room_for(double x) const {
  for (double off = 0; off < arena.right - arena.left; off += SEARCH_STEP)
    for (double side : {-1., 1.}) {
      double to = arena.in(x + side * off, size.x / 2 + 4), floor = INFINITY;
      for (double part : {-.5, -.25, 0., .25, .5}) // it stands on the highest ground under it
        floor = min(floor, floor_y({to + part * size.x, min(pos.y, arena.floor - 20)}, 900, arena.floor));
      Vec2 at{to, floor - size.y / 2 - 1};
      if (open(at, size)) return at;
    }
  return pos;
}
Vec2 Boss::free_place(Vec2 at, Vec2 size) const {
  Vec2 half = size / 2;
  for (double off = 0; off <= SEARCH; off += SEARCH_STEP)
    for (int i = 0; i < (off ? 12 : 1); i++) {
      Vec2 to = at + polar(-PI / 2 + TAU * i / 12, off);
      to = {arena.in(to.x, half.x), clamp(to.y, arena.roof + half.y, arena.floor - half.y)};
      if (open(to, size) && bodies(Shape::box(size.x + 2 * CLEAR_OF_HIM, size.y + 2 * CLEAR_OF_HIM), to, 2).empty())
        return to;
    }
  return at;
}
