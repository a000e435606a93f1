/*
 * Finds which bodies an area touches and tells it of those that come and go. Once a step,
 * step_contacts lets each active area sense its contacts in the order of its way, and only then
 * are they told through met and left. The list _in carries over who was inside, so a body that
 * stays is not met again. A sweeping area is tested along its whole way since the last step, so a
 * fast one passes through nothing unnoticed.
 */
#include "engine/physics/space.hpp"

Area::Area() = default;
Area::~Area() = default;

void Area::booked(bool joined) {
  if (!joined) return void(std::erase(space.areas, this));
  space.areas.push_back(this);
  start_way();
}
void Area::start_way() { _from = world_pos(), _from_jumps = _jumps; }

std::vector<Body *> Area::inside() {
  Placed place;
  place.follow(*this, {&shape, 1});
  return shape.on ? bodies_in(place, mask) : std::vector<Body *>{};
}

void Area::forget(Body &b) {
  std::erase_if(_in, [&](auto &r) { return r == &b; });
}

// How much of the way from there has gone by when an area first touches the piece; 2 if it does not.
static double first_touch(const Placed &area, Vec2 from, const Piece &p, Vec2 at) {
  Vec2 way = area.at - from;
  auto touches = [&](double t) { return area.touches(p, at - from - way * t); };
  if (touches(0)) return 0;
  // Tried at most a pixel apart, then halved eight times between the last miss and the first
  // touch. On a way of 10 px first touching at .4, the answer lies between .3 and .4, to within .1
  // / 256. It is always a place that touches.
  for (double n = std::ceil(way.length()), i = 1; i <= n; i++) {
    if (!touches(i / n)) continue;
    double before = (i - 1) / n, t = i / n;
    for (int k = 0; k < 8; k++) (touches((before + t) / 2) ? t : before) = (before + t) / 2;
    return t;
  }
  return 2;
}

struct Area::Contact {
  Body *body;
  double way; // how much of it had gone by
  Vec2 at;    // where the area was then
};

// Whom it touches on the way that it has come, in order.
std::vector<Area::Contact> Area::sense() {
  std::vector<Contact> found;
  if (!shape.on) return found;
  Placed place;
  place.follow(*this, {&shape, 1});
  // After a jump, or without sweeping, the way has no length and only the present place is tested.
  Vec2 from = sweeps && _from_jumps == _jumps ? _from : place.at;
  space.near(around(place.bounds(), place.box.moved(from)), mask, [&](Body &b, const Piece &p, Vec2 at) {
    double way = first_touch(place, from, p, at);
    if (way > 1) return;
    Contact c{&b, way, from + (place.at - from) * way};
    // A body may have several pieces; the one touched first stands for it.
    auto known = std::find_if(found.begin(), found.end(), [&](Contact &o) { return o.body == &b; });
    if (known == found.end())
      found.push_back(c);
    else if (way < known->way)
      *known = c;
  });
  std::stable_sort(found.begin(), found.end(), [](const Contact &a, const Contact &b) { return a.way < b.way; });
  return found;
}

void Area::tell(const std::vector<Contact> &contacts) {
  // A copy, because _in is brought up to date before any call to left, which may change it again.
  std::vector<Ref<Body>> before = _in;
  std::erase_if(_in, [&](auto &r) {
    return std::none_of(contacts.begin(), contacts.end(), [&](const Contact &c) { return r == c.body; });
  });
  for (auto &r : before)
    if (Body *b = r.get(); b && !freed() && std::find(_in.begin(), _in.end(), b) == _in.end()) left(*b);

  for (const Contact &c : contacts) {
    if (freed()) return;
    if (c.body->freed() || std::find(_in.begin(), _in.end(), c.body) != _in.end()) continue;
    _in.push_back(c.body);
    if (!sweeps) {
      met(*c.body);
      continue;
    }
    // While met runs, the area stands where it touched, not at the end of its way. If met moves or
    // frees it, that holds: the end is not restored and later contacts are dropped.
    Vec2 end = std::exchange(pos, pos_at(*this, c.at)), touched = pos;
    met(*c.body);
    if (freed() || pos != touched) return;
    pos = end;
  }
}

// First everything is found out, then told: what one contact changes cannot hide another.
void step_contacts() {
  space.look_over();
  for (Body *b : space.moving) space.where(*b);
  space.still = true;
  std::vector<std::pair<Area *, std::vector<Area::Contact>>> all;
  for (Area *a : space.areas)
    if (!a->freed() && !a->halted()) all.push_back({a, a->sense()});
  space.still = false;
  for (auto &[a, contacts] : all) a->tell(contacts);
  // Only after the telling, so that the next way begins where the calls left the area.
  for (Area *a : space.areas) a->start_way();
}
