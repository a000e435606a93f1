#include "engine/physics/space.hpp"

namespace {
constexpr double STRIDE = 2; // px that a body goes at a time

int strides(Vec2 by) { return int(max(1, std::ceil(max(abs(by.x), abs(by.y)) / STRIDE))); }

struct Hit {
  double depth = 0;
  Vec2 out;
  const Piece *mine = nullptr;
};
Hit press(const Mover &m, const Placed &self, const Piece &p, Vec2 to_p) {
  Hit most;
  for (const Piece &mine : self.pieces)
    if (space.counts(m, mine)) {
      Vec2 out;
      double depth = overlap(mine, p, to_p, &out);
      if (depth > most.depth) most = {depth, out, &mine};
    }
  return most;
}

// A body's way through what stands around it, in strides and by overlap tests alone: no contact normal is ever guessed,
// so the joints of boxes, ramps and segments cannot trip it.
struct Walk {
  struct Near {
    const Piece *piece;
    Body *body;
    Vec2 at; // from where the walk began
    bool carrier;
  };
  Mover &m;
  const Placed &self;
  Vec2 start, at; // where it began, and how far it has come
  std::vector<Near> near;
  double climb;                // px up for each across
  double sunk = SKIN;          // how deep it may get into something
  const Body *floor = nullptr; // bears it from the start
  const Node *carrier;         // takes it along just now
  bool off_carrier;            // and does not stand in its way meanwhile

  Walk(Mover &m, Vec2 start, double far, const Node *carrier = nullptr)
    : m(m), self(space.where(m)), start(start), climb(std::tan(m.steepest)), carrier(carrier), off_carrier(carrier) {
    look(far);
  }
  void look(double far) {
    near.clear();
    space.near(self.box.moved(start + at).grow(far), m.mask, [&](Body &b, const Piece &p, Vec2 place) {
      if (!hangs_on(&b, m) && !m.ignores(b)) near.push_back({&p, &b, place - start, carrier && hangs_on(&b, *carrier)});
    });
  }

  Hit hit(const Near &n, Vec2 to) const { return press(m, self, *n.piece, n.at - to); }
  // One-way platforms hold what comes down on them, and whom they bear also on its way up their slope; but nobody who
  // is in them already.
  bool holds(const Near &n, bool down) const {
    if (n.carrier && off_carrier) return false;
    return !n.body->one_way || ((down || n.body == floor) && hit(n, at).depth <= INSIDE);
  }
  bool free(Vec2 to, bool down = false) const {
    for (const Near &n : near)
      if (hit(n, to).depth > sunk && holds(n, down)) return false;
    return true;
  }
  void reach(Vec2 by, bool down = false) { // as far as it can
    double far = 0, blocked = 1, length = by.length();
    while ((blocked - far) * length > SKIN) {
      double k = (far + blocked) / 2;
      (free(at + by * k, down) ? far : blocked) = k;
    }
    at += by * far;
  }

  bool straight(Vec2 by) {
    bool down = by.y > 0;
    if (free(at + by, down)) {
      at += by;
      return true;
    }
    reach(by, down);
    return false;
  }
  // A stride across, also over what is no steeper than it can climb; in the air, too, or a landing on a slope stops it.
  bool across(double x) {
    Vec2 by{x, 0}, up{0, -abs(x) * climb - 2 * SKIN};
    if (!free(at + by) && free(at + up) && free(at + up + by)) {
      at += up + by;
      reach({0, SKIN - up.y}, true);
      return true;
    }
    return straight(by);
  }
  bool lower(double by) { // to the floor, if there is one so near
    if (free(at + Vec2{0, by}, true)) return false;
    reach({0, by}, true);
    return true;
  }
  void along(Vec2 by) {
    int n = strides(by);
    for (Vec2 d = by / n; n; n--) {
      if (d.x && !across(d.x)) d.x = 0;
      if (d.y && !straight({0, d.y})) d.y = 0;
    }
  }

  // Out of what it is in: the short way; where that leads into something else, to the nearest free place.
  void squeeze_out(double far) {
    if (free(at)) return;
    constexpr int FAR = 64;
    look(2 * FAR);
    Vec2 from = at;
    for (int i = 0; i < 8 && !free(at); i++) {
      Hit most;
      for (const Near &n : near)
        if (Hit h = hit(n, at); h.depth > most.depth && holds(n, false)) most = h;
      at += most.out * (most.depth - SKIN / 2);
    }
    for (int i = 1; i <= FAR && !free(at); i++)
      for (Vec2 way : {Vec2{0, -1}, {-1, 0}, {1, 0}, {0, 1}})
        if (free(from + way * i)) {
          at = from + way * i;
          break;
        }
    if (!free(at)) at = from;
    look(far);
  }

  // Notes all bodies that it touches on this side; the answer is the one that it presses on most.
  std::optional<Touch> touch(Vec2 way) {
    Vec2 to = at + way * (4 * SKIN);
    size_t noted = m.touched.size();
    std::optional<Touch> most;
    double depth = SKIN;
    for (const Near &n : near) {
      Hit h = hit(n, to);
      if (h.depth <= SKIN || !holds(n, way.y > 0)) continue;
      Vec2 normal = surface(*h.mine, *n.piece, n.at - to, -way);
      Touch t{start + to + meeting(*h.mine, *n.piece, n.at - to, normal), normal, n.body};
      if (std::none_of(m.touched.begin() + noted, m.touched.end(), [&](Touch &o) { return o.body == n.body; }))
        m.touched.push_back(t);
      if (h.depth > depth) depth = h.depth, most = t;
    }
    return most;
  }
};
} // namespace

Mover::Mover() = default;
Mover::~Mover() { stand_on(nullptr); }

void Mover::slide(double dt, Vec2 push) {
  Vec2 way = (velocity + push) * dt;
  bool falls = way.y >= 0, grounded = on_floor && falls; // who jumps is not drawn back to the floor
  if (grounded && floor()) way += floor()->belt * dt;
  on_floor = on_wall = on_ceiling = false;
  touched.clear();

  double far = way.length() + snap + 4 * STRIDE;
  Walk walk(*this, space.where(*this).at, far);
  if (grounded) walk.floor = floor();
  walk.squeeze_out(far);
  double reach = max(snap, abs(way.x) * walk.climb + 1); // down to the floor, in all: over a steep bank it flies off
  int n = strides(way);
  for (Vec2 d = way / n; n; n--) {
    if (d.x && !walk.across(d.x)) {
      auto wall = walk.touch({sign(d.x), 0});
      on_wall = true;
      wall_normal = wall ? wall->normal : Vec2{-sign(d.x), 0};
      if (velocity.x * d.x > 0) velocity.x = 0;
      d.x = 0;
    }
    if (d.y && !walk.straight({0, d.y})) {
      if (d.y < 0) walk.touch({0, -1});
      (d.y > 0 ? grounded : on_ceiling) = true;
      if (velocity.y * d.y > 0) velocity.y = 0;
      d.y = 0;
    } else if (grounded) {
      double from = walk.at.y;
      grounded = walk.lower(reach);
      reach -= walk.at.y - from;
    }
  }

  auto under = falls ? walk.touch({0, 1}) : std::nullopt;
  stand_on(under ? under->body.get() : nullptr);
  if (under) floor_normal = under->normal;
  on_floor = grounded || under;
  if (on_floor) velocity.y = min(velocity.y, 0);
  go(walk.at);
}

std::optional<Touch> Mover::shift(Vec2 by) {
  touched.clear();
  bool stands = on_floor && by.y == 0 && velocity.y >= 0; // it goes along the floor, up and down its slopes
  double far = (stands ? 1 + std::tan(steepest) : 1) * by.length() + 2 * STRIDE;
  Walk walk(*this, space.where(*this).at, far);
  if (stands) walk.floor = floor();
  walk.squeeze_out(far);
  std::optional<Touch> hit;
  int n = strides(by);
  for (Vec2 d = by / n; n && !hit; n--) {
    if (!(stands ? walk.across(d.x) : walk.straight(d))) hit = walk.touch(unit(by));
    if (stands) walk.lower(abs(d.x) * walk.climb);
  }
  go(walk.at);
  return hit;
}

bool Mover::fits(Vec2 by, Vec2 from) {
  Vec2 start = parent() && plane == SAME_PLANE ? parent()->to_world(from) : from;
  Walk walk(*this, start, by.length() + STRIDE);
  walk.sunk = INSIDE;
  int n = strides(by);
  bool free = walk.free({});
  for (Vec2 d = by / n; n && free; n--) free = walk.straight(d);
  return free;
}

void Mover::ignore(Body &b, bool yes) {
  std::erase_if(_ignored, [&](auto &r) { return !r || r == &b; });
  if (yes) _ignored.push_back(b);
}
bool Mover::ignores(const Body &b) const {
  return std::any_of(_ignored.begin(), _ignored.end(), [&](auto &r) { return r == &b; });
}

void Mover::stand_on(Body *b) {
  if (_on == b) return;
  if (_on) _on.get()->_bears--;
  _on = b;
  if (b) b->_bears++;
}

void Mover::go(Vec2 by) {
  if (by == Vec2{}) return;
  Vec2 to = pos_at(*this, world_pos() + by);
  if (_bears)
    carry_to(*this, to, turn);
  else
    pos = to;
}

void Body::move_to(Vec2 pos, double turn) { carry_to(*this, pos, turn); }

namespace {
// A body that has just been moved, and where it was.
struct Carrier {
  Body &body;
  Placed was;
  const Node &top; // what it was moved with

  Hit press(const Mover &m, const Placed &self, Vec2 moved, const Placed &place) const {
    Hit most;
    for (const Piece &p : place.pieces)
      if (space.counts(body, p))
        if (Hit h = ::press(m, self, p, place.at - self.at - moved); h.depth > most.depth) most = h;
    return most;
  }

  // Answers how far it takes m along.
  Vec2 take(Mover &m) const {
    const Placed &self = space.where(m), &is = space.where(body);
    if (press(m, self, {}, was).depth > INSIDE) return {}; // it was in there already
    bool rides = m.floor() == &body && press(m, self, {0, 1}, was).depth > 0;
    Hit now = press(m, self, {}, is);
    if (!rides && (now.depth <= SKIN || as<Mover>(&body))) return {}; // movers push nobody

    double spin = is.turn - was.turn, raised = 0;
    Vec2 foot{self.at.x, self.bounds().bottom()}, by = is.at + (foot - was.at).turned(spin) - foot;
    // What has turned under it is not quite where its foot went: it is set down on it again from a little above.
    if (spin) raised = abs(spin) * self.box.w + INSIDE;
    Walk walk(m, self.at, by.length() + 2 * raised + 4 * STRIDE, &top);
    if (rides)
      walk.along(by - Vec2{0, raised});
    else if (!body.one_way) {
      walk.along(now.out * (now.depth - SKIN / 2));
      return walk.at;
    } else { // picked up, if the top has passed its feet
      raised = INSIDE - by.y;
      if (raised <= INSIDE) return {};
      walk.along({0, -raised});
      if (press(m, self, walk.at, is).depth > SKIN) return {};
    }
    walk.off_carrier = false;
    if (raised && !walk.lower(2 * raised)) walk.at.y += raised;
    return walk.at;
  }
};
} // namespace

void carry_to(Node &top, Vec2 pos, double turn) {
  std::vector<Carrier> carriers;
  auto collect = [&](auto &self, Node &n) -> void {
    if (Body *b = as<Body>(&n); b && b->in_tree() && !b->freed()) {
      b->moves = true;
      if (b->_fixed) b->reshape(); // out of the grid
      carriers.push_back({*b, space.where(*b), top});
      b->_under_way = true;
    }
    for (Node *c : n.children()) self(self, *c);
  };
  collect(collect, top);
  top.pos = pos;
  top.turn = turn;

  space.settle();
  for (const Carrier &c : carriers) {
    Rect way = around(c.was.bounds(), space.where(c.body).bounds()).grow(STRIDE);
    for (Body *b : space.moving) {
      if (!(b->mask & c.body.layer) || !space.where(*b).bounds().meets(way)) continue;
      Mover *m = as<Mover>(b);
      if (m && !m->freed() && !m->_under_way && !m->ignores(c.body)) m->go(c.take(*m));
    }
  }
  for (const Carrier &c : carriers) c.body._under_way = false;
}
