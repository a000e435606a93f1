#include "engine/physics/space.hpp"

Space &space = *new Space; // never destroyed: bodies may outlive it at the program's end

Vec2 pos_at(const Node &n, Vec2 world) {
  return n.parent() && n.plane == SAME_PLANE ? n.parent()->to_local(world) : world;
}

bool hangs_on(const Node *n, const Node &top) {
  while (n && n != &top) n = n->parent();
  return n;
}

void Space::remove(Body &b) {
  for (auto *list : {&fresh, &fixed, &moving}) std::erase(*list, &b);
  if (!std::exchange(b._fixed, false)) return;
  for (Piece &p : b._placed->pieces)
    each_cell(
      p.box.moved(b._placed->at), [&](auto &cell) { std::erase_if(cell, [&](Fixed &f) { return f.body == &b; }); });
}

void Space::settle() {
  for (Body *b : fresh) {
    b->_placed->follow(*b, b->shapes);
    bool moves = false; // by itself, or with what it hangs on
    for (Node *n = b; n && !moves; n = n->parent()) {
      Body *carrier = as<Body>(n);
      moves = carrier && (carrier->moves || as<Mover>(carrier));
    }
    if (moves) {
      moving.push_back(b);
      continue;
    }
    b->_fixed = true;
    fixed.push_back(b);
    for (Piece &p : b->_placed->pieces) {
      Rect box = p.box.moved(b->_placed->at);
      each_cell(box, [&](auto &cell) { cell.push_back({box, &p, b}); });
    }
  }
  fresh.clear();
}

void Space::look_over() {
  for (size_t i = fixed.size(); i-- > 0;) {
    Body &b = *fixed[i];
    const Placed &p = *b._placed;
    if (b.world_pos() == p.at && b.world_turn() == p.turn && b.world_scale() == p.scale) continue;
    b.moves = true;
    b.reshape();
  }
  settle();
}

Body::Body() : _placed(std::make_unique<Placed>()) {}
Body::~Body() = default;

void Body::booked(bool joined) { joined ? space.add(*this) : space.remove(*this); }

void Body::resize(double w, double h, Vec2 centre) {
  shapes = {Shape::box(w, h, centre)};
  reshape();
}

void Body::reshape() {
  if (_fixed) {
    space.remove(*this);
    space.add(*this);
  }
  _placed->stale = true;
}

std::optional<Touch> ray(Vec2 from, Vec2 to, uint32_t mask, RayOptions options) {
  Vec2 way = to - from;
  std::optional<Touch> first;
  double nearest = 1;
  Rect box{min(from.x, to.x), min(from.y, to.y), abs(way.x), abs(way.y)};
  space.near(box.grow(SKIN), mask, [&](Body &b, const Piece &p, Vec2 at) {
    if (&b == options.skip || (b.one_way && !options.one_way)) return;
    Vec2 normal;
    double t = enters(p, from - at, way, normal);
    if (t > nearest || (first && t == nearest)) return;
    nearest = t;
    first = {from + way * t, normal, b};
  });
  return first;
}

static void add_once(std::vector<Body *> &list, Body *b) {
  if (std::find(list.begin(), list.end(), b) == list.end()) list.push_back(b);
}

static std::vector<Body *> bodies_in(const Placed &place, uint32_t mask, const Body *skip) {
  std::vector<Body *> found;
  space.near(place.bounds(), mask, [&](Body &b, const Piece &p, Vec2 at) {
    if (&b == skip) return;
    for (const Piece &mine : place.pieces)
      if (overlap(mine, p, at - place.at) > INSIDE) return add_once(found, &b);
  });
  return found;
}
std::vector<Body *> bodies(const Shape &shape, Vec2 at, uint32_t mask, const Body *skip) {
  return bodies_in(Placed(shape, at), mask, skip);
}

Area::Area() = default;
Area::~Area() = default;

void Area::booked(bool joined) {
  if (!joined) return void(std::erase(space.areas, this));
  space.areas.push_back(this);
  start_way();
}
void Area::start_way() { _from = world_pos(), _from_jumps = _jumps; }
Vec2 Area::way_began() const { return sweeps && _from_jumps == _jumps ? _from : world_pos(); }

std::vector<Body *> Area::inside() {
  Placed place;
  place.follow(*this, {&shape, 1});
  return shape.on ? bodies_in(place, mask, nullptr) : std::vector<Body *>{};
}

void Area::forget(Body &b) {
  std::erase_if(_in, [&](auto &r) { return r == &b; });
}

// How much of its way an area has gone when it first touches the piece; 2 if it does not.
static double first_touch(const Placed &area, Vec2 from, const Piece &p, Vec2 at) {
  Vec2 way = area.at - from;
  auto touches = [&](double t) {
    return std::any_of(area.pieces.begin(), area.pieces.end(),
      [&](const Piece &mine) { return overlap(mine, p, at - from - way * t) > INSIDE; });
  };
  if (touches(0)) return 0;
  for (double n = std::ceil(way.length()), i = 1; i <= n; i++) {
    if (!touches(i / n)) continue;
    double before = (i - 1) / n, t = i / n;
    for (int k = 0; k < 8; k++) (touches((before + t) / 2) ? t : before) = (before + t) / 2;
    return t;
  }
  return 2;
}

// First everything is found out, then told: what one contact changes cannot hide another.
void step_contacts() {
  struct Contact {
    Ref<Area> area;
    Ref<Body> body;
    bool in;
    Vec2 at; // where the area was then
  };
  std::vector<Contact> contacts;
  space.look_over();
  for (Body *b : space.moving) space.where(*b);
  space.still = true;
  for (Area *a : space.areas) {
    if (a->freed() || a->halted()) continue;
    Placed place;
    place.follow(*a, {&a->shape, 1});
    Vec2 from = a->way_began();
    std::vector<std::pair<Body *, double>> found;
    if (a->shape.on)
      space.near(around(place.bounds(), place.box.moved(from)), a->mask, [&](Body &b, const Piece &p, Vec2 at) {
        double t = first_touch(place, from, p, at);
        if (t > 1) return;
        auto known = std::find_if(found.begin(), found.end(), [&](auto &f) { return f.first == &b; });
        if (known == found.end())
          found.push_back({&b, t});
        else
          known->second = min(known->second, t);
      });
    std::stable_sort(found.begin(), found.end(), [](auto &a, auto &b) { return a.second < b.second; });

    auto is_in = [&](const Ref<Body> &r) {
      return std::any_of(found.begin(), found.end(), [&](auto &f) { return r == f.first; });
    };
    for (auto &r : a->_in)
      if (r && !is_in(r)) contacts.push_back({a, r, false, {}});
    std::erase_if(a->_in, [&](auto &r) { return !is_in(r); });
    for (auto [b, t] : found)
      if (std::find(a->_in.begin(), a->_in.end(), b) == a->_in.end())
        contacts.push_back({a, b, true, from + (place.at - from) * t});
  }
  space.still = false;

  const Area *glanced = nullptr;
  for (Contact &c : contacts) {
    Area *a = c.area.get();
    Body *b = c.body.get();
    if (!a || !b || a == glanced) continue;
    if (!c.in) {
      a->left(*b);
      continue;
    }
    a->_in.push_back(b);
    Vec2 end = a->pos;
    if (a->sweeps) a->pos = pos_at(*a, c.at);
    Vec2 touched = a->pos;
    a->met(*b);
    if (a->freed() || !a->sweeps) continue;
    if (a->pos == touched)
      a->pos = end;
    else
      glanced = a;
  }
  for (Area *a : space.areas) a->start_way();
}
