/*
 * Keeps the tree of nodes and drives it through time. Tree::advance() turns a frame's seconds into
 * fixed steps, then runs the frame's own calls and at last a change of scene. free() only marks a
 * node and its children; flush() later lets them leave and deletes them, so a walk over order()
 * can go on past them. Whatever adds, moves or deletes nodes in the tree sets _stale, or order()
 * would keep giving the old list.
 */
#include "engine/scene/node.hpp"
#include "engine/core/log.hpp"
#include "engine/input/input.hpp"
#include "engine/physics/physics.hpp"
#include "engine/scene/calls.hpp"

Node::Node() = default;
Node::~Node() {
  // Deleted some other way, a listed node would leave flush() a dead pointer.
  if (freed()) std::erase(tree._gone, this);
  for (Node *c : _children) delete c;
}

Node &Node::add(std::unique_ptr<Node> child) {
  Node &c = *child.release();
  c._parent = this;
  _children.push_back(&c);
  if (freed()) c.mark_freed();
  if (_in_tree) c.join_tree();
  return c;
}

void Node::join_tree() {
  _in_tree = true;
  tree._stale = true;
  enter();
  booked(true);
  // _in_tree is set before enter(), so children added there join through add() and are skipped
  // here.
  for (size_t i = 0; i < _children.size(); i++) // more may come meanwhile
    if (!_children[i]->_in_tree) _children[i]->join_tree();
}

void Node::free() {
  if (freed() || !_parent) return;
  mark_freed();
  tree._gone.push_back(this);
}

void Node::mark_freed() {
  _life->alive = false;
  for (Node *c : _children) c->mark_freed();
}

void Node::place_child(Node &child, int index) {
  std::erase(_children, &child);
  _children.insert(_children.begin() + clamp(index, 0, int(_children.size())), &child);
  tree._stale = true;
}

bool Node::halted() const {
  if (!tree.paused) return false;
  for (const Node *n = this; n; n = n->_parent)
    if (n->pausing != INHERIT) return n->pausing == STOPS;
  return true;
}

bool Node::shown() const {
  for (const Node *n = this; n; n = n->_parent)
    if (!n->visible) return false;
  return true;
}

int Node::drawn_plane() const {
  for (const Node *n = this; n; n = n->_parent)
    if (n->plane != SAME_PLANE) return n->plane;
  return WORLD_PLANE;
}

// Places hang on the parents' up to the node that names its plane.
Vec2 Node::to_world(Vec2 p) const {
  for (const Node *n = this; n; n = n->plane == SAME_PLANE ? n->_parent : nullptr) {
    p = p * n->scale;
    p = (n->turn ? p.turned(n->turn) : p) + n->pos;
  }
  return p;
}
Vec2 Node::to_local(Vec2 p) const {
  // Undoes to_world() in reverse, the parent's place first. With pos.x 10 and scale 2, local 3 is
  // world 16, and (16 - 10) / 2 is 3 again. No scale may be zero.
  if (_parent && plane == SAME_PLANE) p = _parent->to_local(p);
  p = p - pos;
  return (turn ? p.turned(-turn) : p) / scale;
}
double Node::world_turn() const {
  double a = 0;
  for (const Node *n = this; n; n = n->plane == SAME_PLANE ? n->_parent : nullptr) a += n->turn;
  return a;
}
Vec2 Node::world_scale() const {
  Vec2 s{1, 1};
  for (const Node *n = this; n; n = n->plane == SAME_PLANE ? n->_parent : nullptr) s = s * n->scale;
  return s;
}

Tree tree;
Tree::Tree() : own_root(std::make_unique<Node>()), root(*own_root) { root._in_tree = root._settled = true; }

// All nodes, parents before children. Whoever walks this list may add and free: it only changes when asked for again.
const std::vector<Node *> &Tree::order() {
  if (!_stale) return _order;
  _stale = false;
  _order.clear();
  auto walk = [this](auto &self, Node &n) -> void {
    _order.push_back(&n);
    for (Node *c : n.children()) self(self, *c);
  };
  walk(walk, root);
  return _order;
}

void Tree::settle() {
  // A node's settle() may add others, which makes the list stale again; _settled keeps each to one
  // call.
  while (_stale)
    for (Node *n : order())
      if (!n->_settled && !n->freed()) {
        n->_settled = true;
        n->settle();
      }
}

void Tree::one_step() {
  now.steps++;
  if (!paused) now.game += STEP;
  input::begin_step();
  settle();
  for (Node *n : order())
    if (!n->freed() && !n->halted()) n->step(STEP);
  step_contacts();
  run_timers(STEP, false);
  input::end_step();
  flush();
}

void Tree::advance(double secs) {
  // A 60 Hz screen's frames are not quite even; without this some would hold no step and some two.
  double sixtieths = std::round(secs * 60);
  // A frame of .0175 s is 1.05 sixtieths and counts as 1 / 60; one of .02 s is 1.2 and stays.
  if (sixtieths >= 1 && abs(secs * 60 - sixtieths) < .1) secs = sixtieths / 60;
  double real = min(secs, .1), scaled = real * now.scale;
  now.frames++;
  now.real += secs;
  if (secs > 0) now.fps += (1 / secs - now.fps) * min(secs * 4, 1);
  if (!paused) now.live += real;

  _owed += scaled;
  int steps = int(_owed * 60 + 1e-6);
  // All whole steps are taken off, though at most 8 run: at scale 2 a frame of .1 s owes 12, and
  // four are dropped, not caught up later.
  _owed = max(_owed - steps / 60., 0);
  for (int i = min(steps, 8); i > 0; i--) one_step();

  input::begin_frame();
  settle();
  for (Node *n : order())
    if (!n->freed() && !n->halted()) n->frame(scaled);
  run_timers(real, true);
  run_anims(scaled, real);
  input::end_frame();
  flush();

  // _change is emptied first, so a change asked for while this one runs waits for the next frame.
  // The old scene is deleted before make() builds the new one, and scene is set before add(), so
  // enter() can read it.
  if (auto make = std::exchange(_change, nullptr)) {
    if (scene) scene->free();
    scene = nullptr;
    flush();
    auto fresh = make();
    scene = fresh.get();
    root.add(std::move(fresh));
    flush();
  }
  settle();
}

void Tree::change(std::function<std::unique_ptr<Node>()> make) { _change = std::move(make); }

void Tree::remove(Node &n) {
  for (size_t i = 0; i < n._children.size(); i++) remove(*n._children[i]);
  if (n._in_tree) {
    n.leave();
    n.booked(false);
  }
  n._in_tree = false;
}

void Tree::flush() {
  do {
    run_deferred();
    auto gone = std::exchange(_gone, {});
    std::erase_if(gone, [](Node *n) { return n->parent()->freed(); }); // they go with their parents
    // All leave before any is deleted, so leave() can still reach the others. Nodes freed
    // meanwhile land in the new _gone, for another round.
    for (Node *n : gone) remove(*n);
    for (Node *n : gone) {
      std::erase(n->_parent->_children, n);
      _stale = true;
      delete n;
    }
  } while (!_gone.empty());
  flush_log();
}

void Tree::clear() {
  for (size_t i = root.children().size(); i-- > 0;) root.children()[i]->free();
  scene = nullptr;
  _change = nullptr;
  flush();
  drop_calls();
  paused = false;
  _owed = 0;
  now = {};
}
