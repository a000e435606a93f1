/*
 * Keeps the books of bodies and answers rays and overlaps from them. A body that joins waits in
 * `fresh` until settle files it: into the grid if neither it nor a body it hangs on moves, else
 * into `moving`. Space::near settles first, so queries see newcomers. The grid stores pointers to
 * pieces and copies of their boxes, so a body has to leave it before its pieces change.
 */
#include "engine/physics/space.hpp"

Space space;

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
  // The cells are found from the boxes as booked, so this must run before `_placed` follows the
  // body anew.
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
  // Backward, because reshape takes b out of `fixed`: what slides into its slot has been looked at
  // already.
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
  // One that is still fresh or moving keeps its entry; `stale` alone makes its next follow rebuild
  // the pieces.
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
  auto meet = [&](double t, Vec2 normal, Body &b) {
    // On a tie the first found stays, and a hit exactly at the end, t 1, still counts.
    if (t > nearest || (first && t == nearest)) return;
    nearest = t;
    first = {from + way * t, normal, b};
  };
  struct Skimmed {
    Skim how;
    double t;
    Vec2 normal;
    Body *body;
  };
  std::vector<Skimmed> skimmed;
  Rect box{min(from.x, to.x), min(from.y, to.y), abs(way.x), abs(way.y)};
  space.near(box.grow(INSIDE), mask, [&](Body &b, const Piece &p, Vec2 at) {
    if (&b == options.skip || (b.one_way && !options.one_way)) return;
    Vec2 normal;
    Skim skim;
    double t = enters(p, from - at, way, normal, skim);
    if (t > 1) return;
    if (skim.side == Vec2{}) return meet(t, normal, b);
    // A wall does not stop what runs along it, but two that touch are one: no ray slips through between them.
    for (const Skimmed &o : skimmed)
      if (dot(o.how.side, skim.side) < -.999 && max(t, o.t) < min(skim.until, o.how.until))
        t > o.t ? meet(t, normal, b) : meet(o.t, o.normal, *o.body);
    // Kept because near may bring its partner later. Two boxes side by side have seam normals {1,
    // 0} and {-1, 0}; a ray down the seam stops where the later of them begins.
    skimmed.push_back({skim, t, normal, &b});
  });
  return first;
}

std::vector<Body *> bodies_in(const Placed &place, uint32_t mask, const Body *skip) {
  std::vector<Body *> found;
  space.near(place.bounds(), mask, [&](Body &b, const Piece &p, Vec2 at) {
    if (&b == skip || std::find(found.begin(), found.end(), &b) != found.end()) return;
    if (place.touches(p, at - place.at)) found.push_back(&b);
  });
  return found;
}
std::vector<Body *> bodies(const Shape &shape, Vec2 at, uint32_t mask, const Body *skip) {
  return bodies_in(Placed(shape, at), mask, skip);
}
