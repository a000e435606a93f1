// The scene: a tree of nodes, the order in which they live, and time.
//
// One frame: events; 0 to 8 steps of exactly 1/60 s of scaled time, each followed by its timers; `frame` of every node;
// a change of scene; layout, camera, drawing. After each step and after `frame` come deferred calls, then removals.
// Nodes step in the order of adding, and nothing may depend on it.
#pragma once
#include "engine/scene/owner.hpp"

struct Draw;
struct Event;
struct Material;

constexpr double STEP = 1 / 60.;

enum Pausing : uint8_t { INHERIT, STOPS, ALWAYS };
enum Blend : uint8_t { MIX, ADD };
enum Redraw : uint8_t { EACH_FRAME, ONCE };

// Higher planes lie over lower ones. A node that names one starts a picture of its own: its place no longer hangs on
// its parents'.
constexpr int SAME_PLANE = -1000, WORLD_PLANE = 0;

struct Node : Owner {
  Vec2 pos;
  double turn = 0;
  Vec2 scale{1, 1};
  Pausing pausing = INHERIT;

  // How it is drawn. Tint and opacity pass down to children and may exceed 1; material and blend are its own.
  int plane = SAME_PLANE;
  bool follows_camera = false; // on a plane of its own; the world always does
  int z = 0;                   // added to the parent's unless z_fixed
  bool z_fixed = false;
  bool behind = false; // drawn just before its parent's own drawing
  bool visible = true;
  Color tint;
  Blend blend = MIX;
  Material *material = nullptr;
  Material *filter = nullptr; // the whole subtree is drawn apart, then through this
  bool reads_screen = false;  // its material sees what was drawn so far
  int coarse = 1;             // 2: drawn at half size and doubled
  Redraw redraw = EACH_FRAME;
  double redraw_hz = 0; // 7: drawn anew seven times a second
  void dirty() { _dirty = true; }

  Node();
  ~Node() override;
  virtual void enter() {}                             // joined the tree, with its fields set; parents before children
  virtual void settle() {}                            // once, when all that was added with it exists
  virtual void step(double) {}                        // the rules: 60 times a second
  virtual void frame(double) {}                       // what only shows
  virtual void draw(Draw &) {}                        // once a frame while visible, with a display or without
  virtual void leave() {}                             // removed, whatever the reason; children before parents
  virtual bool early(const Event &) { return false; } // before the interface: console, cutscenes. true = consumed
  virtual bool input(const Event &) { return false; } // after it: windows, menus, the scene

  // A child, its fields set before it joins: room.add<Crawler>([&](Crawler &c) { c.pos = at; });
  template <class T> T &add() {
    return add<T>([](T &) {});
  }
  template <class T, class F> T &add(F &&fields) {
    auto t = std::make_unique<T>();
    fields(*t);
    return static_cast<T &>(add(std::unique_ptr<Node>(std::move(t))));
  }
  Node &add(std::unique_ptr<Node> child);
  void free(); // removed at the end of this step or frame; handles, groups, steps and queries skip it at once

  Node *parent() const { return _parent; }
  const std::vector<Node *> &children() const { return _children; }
  void place_child(Node &child, int index);
  bool in_tree() const { return _in_tree; }
  bool halted() const override;
  bool shown() const; // it and all above it are visible
  int drawn_plane() const;

  Vec2 world_pos() const { return to_world({}); }
  double world_turn() const;
  Vec2 world_scale() const;
  Vec2 to_world(Vec2 p) const;
  Vec2 to_local(Vec2 p) const;
  void jump_to(Vec2 at) { // without having been anywhere between: sweeping areas start a new path
    pos = at;
    _jumps++;
  }

private:
  friend struct Tree;
  friend struct Painter;
  friend struct Area;
  Node *_parent = nullptr;
  std::vector<Node *> _children;
  bool _in_tree = false, _settled = false, _dirty = true;
  uint32_t _jumps = 0;
  std::shared_ptr<struct Recorded> _kept; // its drawing, where it is not drawn anew each frame
  void join_tree();
  void mark_freed();
  virtual void booked(bool) {} // joined or left the tree: for bodies and areas, since games keep enter() and leave()
};

// Detached: drawn by Draw::node, never stepped, in no group and no room.
template <class T, class F> std::unique_ptr<T> make(F &&fields) {
  auto t = std::make_unique<T>();
  fields(*t);
  return t;
}
template <class T> std::unique_ptr<T> make() { return std::make_unique<T>(); }

// The one test of what a node is, for contacts and the like.
template <class T> T *as(Node *n) { return dynamic_cast<T *>(n); }

struct Tree {
  std::unique_ptr<Node> own_root;
  Node &root;            // services are its children, before the scene
  Node *scene = nullptr; // the room, the title, space
  bool paused = false;   // who pauses puts back what was
  bool ending = false;   // the program is closing: leave hooks run no rules
  Tree();

  // At the end of the frame. The old scene is gone, its leave hooks run, before the new one is made.
  void change(std::function<std::unique_ptr<Node>()> make);

  void advance(double secs); // one frame that took so long: steps, frames, a change of scene; no drawing
  void settle();             // what was added since
  void flush();              // deferred calls, removals, log lines
  void clear();              // everything but the root; clocks, pauses and slow motion are as at the start

private:
  friend struct Node;
  std::function<std::unique_ptr<Node>()> _change;
  double _owed = 0; // time not yet stepped
  std::vector<Node *> _gone, _order;
  bool _stale = true; // _order is not the tree's
  const std::vector<Node *> &order();
  void one_step();
  void remove(Node &n);
};
extern Tree tree;

// Clocks, in seconds. Drawings read `live`; slow motion, cards and sound go by `real`.
struct Clock {
  double game = 0;  // scaled, stands still in a pause
  double live = 0;  // real, stands still in a pause
  double real = 0;  // never stops
  double scale = 1; // slow motion
  uint64_t steps = 0, frames = 0;
  double fps = 60;
};
inline Clock now;
