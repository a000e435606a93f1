#include "engine/input/input.hpp"
#include "engine/ui/ui.hpp"
#include <map>

namespace {
constexpr double DEAD_ZONE = .4, LETS_GO = .35; // a stick that trembles on the edge presses once
constexpr double FULL = .85;                    // many sticks reach no further, and who runs slower jumps short
constexpr double TAKES_OVER = 1.3;              // times as far as the other way that a stick is pushed
constexpr double SPRINGS = .08, MEANT = .7;     // so many s it may fly past its middle once let go, but not so far
constexpr double AGAIN = .4;                    // s: a second press to leave that comes so soon was for what is gone
constexpr int CODES = MOUSE_MIDDLE + 1;

struct {
  bool down = false;
  bool taken = false;  // somebody consumed the press, so no action has it until it is released
  bool paused = false; // it was pressed while the game stood still
  double value = 1;    // how far, of a stick or trigger
  bool counts() const { return down && !taken; }
} keys[CODES];

struct Edges {
  int pressed = 0; // the number of the press, counted over all actions
  bool released = false;
};
struct Action {
  std::vector<int> codes;
  bool held = false;
  Edges next[2], seen[2]; // for steps and for frames: what comes with the next one, and what the running one sees
};
std::map<std::string, Action, std::less<>> actions;

enum Reader { STEPS, FRAMES, NOBODY } reader = NOBODY;
bool was_paused = false;
Vec2 mouse_at, sticks[2];
struct Axis {
  double at = 0; // as the pad tells it
  int back = 0;  // the way in which it may fly past its middle
  double until = 0;
  bool flies = false; // it counts as at rest
} axes[4];
double backed = -AGAIN; // when a window was last left
int leaning = 0;        // the one way in which windows see the left stick pushed: no thumb holds it level

const Action *find(std::string_view name) {
  auto it = actions.find(name);
  return it == actions.end() ? nullptr : &it->second;
}
// Edges are for steps and frames, and end with the pause that begins or ends in the midst of one.
const Action *seeing(std::string_view name) {
  return reader == NOBODY || tree.paused != was_paused ? nullptr : find(name);
}

// The two directions of an axis as the pad counts them; triggers have only one.
struct Ways {
  int less, more;
};
constexpr Ways AXES[] = {{STICK_LEFT, STICK_RIGHT}, {STICK_UP, STICK_DOWN}, {LOOK_LEFT, LOOK_RIGHT},
  {LOOK_UP, LOOK_DOWN}, {0, PAD_LEFT_TRIGGER}, {0, PAD_RIGHT_TRIGGER}};

void set_strength(int axis, double value) {
  for (auto [code, far] : {std::pair{AXES[axis].less, -value}, {AXES[axis].more, value}})
    if (code) keys[code].value = clamp((far - DEAD_ZONE) / (FULL - DEAD_ZONE), 0, 1);
}
// Sticks move in a circle: aslant both ways count in full, or a ship would turn or thrust by half.
void set_strengths(int stick) {
  Vec2 at = sticks[stick];
  at *= at.length() / max(max(abs(at.x), abs(at.y)), .01);
  set_strength(2 * stick, at.x);
  set_strength(2 * stick + 1, at.y);
}

// As it tells, but for a moment at rest once it was let go.
double settled(int axis, double value) {
  Axis &a = axes[axis];
  double other = axis % 2 ? sticks[axis / 2].x : sticks[axis / 2].y;
  if (!a.flies && abs(a.at) > DEAD_ZONE && value * sign(a.at) <= DEAD_ZONE)
    a.back = -sign(a.at), a.until = now.real + SPRINGS;
  a.at = value;
  bool past = value * a.back > DEAD_ZONE;
  if (past && std::hypot(value, other) >= MEANT) a.back = 0; // it was pushed there, and comes back from there
  a.flies = past && a.back && now.real < a.until;
  return a.flies ? 0 : value;
}

// Another way takes over only while it is pushed farther, not while the stick goes back.
void lean(int axis, double to, double from) {
  auto [less, more] = AXES[axis];
  int way = to < 0 ? less : more;
  if (leaning == less || leaning == more) {
    if (leaning == way && abs(to) > LETS_GO) return;
    leaning = 0;
  }
  double other = abs(axis ? sticks[0].x : sticks[0].y);
  if (abs(to) > max(DEAD_ZONE, abs(from)) && abs(to) > (leaning ? TAKES_OVER : 1) * other) leaning = way;
}

// The nodes that may want an event, first who comes first: higher planes, then later nodes.
std::vector<Node *> listeners() {
  std::vector<std::pair<int, Node *>> all;
  auto walk = [&](auto &self, Node &n, int plane) -> void {
    if (n.plane != SAME_PLANE) plane = n.plane;
    all.push_back({plane, &n});
    for (Node *c : n.children()) self(self, *c, plane);
  };
  walk(walk, tree.root, WORLD_PLANE);
  std::stable_sort(all.begin(), all.end(), [](auto &a, auto &b) { return a.first < b.first; });
  std::vector<Node *> nodes;
  for (size_t i = all.size(); i-- > 0;) nodes.push_back(all[i].second);
  return nodes;
}

bool consumed(const Event &e) {
  auto nodes = listeners();
  auto any = [&](bool (Node::*wants)(const Event &)) {
    return std::any_of(
      nodes.begin(), nodes.end(), [&](Node *n) { return !n->freed() && !n->halted() && (n->*wants)(e); });
  };
  return any(&Node::early) || ui_event(e) || any(&Node::input);
}

void update_actions() {
  static int presses = 0;
  presses++;
  for (auto &[name, a] : actions) {
    bool held = std::any_of(a.codes.begin(), a.codes.end(), [](int c) { return keys[c].counts(); });
    if (held == a.held) continue;
    a.held = held;
    for (Edges &e : a.next)
      if (held)
        e.pressed = presses;
      else
        e.released = true;
  }
}

// Who leaves a window easily presses the button once too often, and would fire a gun with it.
bool left(const Event &e) {
  if (e.is("ui_cancel")) backed = now.real;
  return true;
}
bool too_much(const Event &e) { return e.is("ui_cancel") && now.real < std::exchange(backed, -AGAIN) + AGAIN; }

void press(const Event &e) {
  auto &key = keys[e.code];
  if (e.repeat) {
    consumed(e);
  } else if (e.down != key.down) {
    bool paused = tree.paused;
    key.taken = (consumed(e) ? left(e) : too_much(e)) && e.down;
    key.down = e.down;
    key.paused = paused;
    update_actions();
  }
}

// A window took what moved in it. Whoever still pushes that way as it closes wants to be off.
void run_on() {
  for (int code : {+KEY_LEFT, +KEY_RIGHT, +STICK_LEFT, +STICK_RIGHT, +DPAD_LEFT, +DPAD_RIGHT}) keys[code].taken = false;
  update_actions();
}

void begin(Reader who) {
  for (int i = 0; i < 4; i++)
    if (axes[i].flies && now.real >= axes[i].until) input::send({.kind = Event::AXIS, .code = i, .value = axes[i].at});
  if (tree.paused != was_paused) {
    if (!tree.paused) run_on();
    input::drop_edges();
  }
  reader = who;
  for (auto &[name, a] : actions) a.seen[who] = std::exchange(a.next[who], {});
}
} // namespace

bool Event::is(const char *action) const {
  const Action *a = down && !repeat && (kind == KEY || kind == BUTTON || kind == MOUSE) ? find(action) : nullptr;
  bool pushed = code >= STICK_LEFT && code <= STICK_DOWN;
  if (pushed && leaning && code != leaning && std::string_view(action).starts_with("ui_")) return false;
  return a && std::find(a->codes.begin(), a->codes.end(), code) != a->codes.end();
}

namespace input {
std::function<void(const Event &)> sees;
std::function<void()> quit_asked, left_alone;

void add(const std::string &action, std::vector<int> codes, std::vector<int> more) {
  auto &all = actions[action].codes;
  codes.insert(codes.end(), more.begin(), more.end());
  for (int c : codes)
    if (std::find(all.begin(), all.end(), c) == all.end()) all.push_back(c);
}
bool exists(const std::string &action) { return actions.contains(action); }
const std::vector<int> &codes(const std::string &action) {
  static const std::vector<int> none;
  const Action *a = find(action);
  return a ? a->codes : none;
}

int press_order(const char *action) {
  const Action *a = seeing(action);
  return a ? a->seen[reader].pressed : 0;
}
bool pressed(const char *action) { return press_order(action) > 0; }
bool released(const char *action) {
  const Action *a = seeing(action);
  return a && a->seen[reader].released;
}
bool held(const char *action) {
  const Action *a = find(action);
  return a && a->held;
}
double strength(const char *action) {
  double most = 0;
  if (const Action *a = find(action))
    for (int c : a->codes)
      if (keys[c].counts()) most = max(most, keys[c].value);
  return most;
}
double axis(const char *less, const char *more) { return strength(more) - strength(less); }
Vec2 stick(Side side) { return sticks[side]; }
Vec2 mouse() { return mouse_at; }
Vec2 mouse_world() { return to_world(mouse_at); }
bool key_held(int code) { return keys[code].down; }

void send(const Event &e) {
  if (sees) sees(e);
  switch (e.kind) {
  case Event::MOUSE: mouse_at = e.at; [[fallthrough]];
  case Event::KEY:
  case Event::BUTTON: press(e); break;
  case Event::MOVE: mouse_at = e.at; [[fallthrough]];
  case Event::WHEEL:
  case Event::TEXT: consumed(e); break;
  case Event::DEVICE: break;
  case Event::AXIS:
    int was = leaning;
    double value = e.value;
    if (e.code < 4) {
      double &side = e.code % 2 ? sticks[e.code / 2].y : sticks[e.code / 2].x;
      value = settled(e.code, value);
      double before = std::exchange(side, value);
      if (e.code < 2) lean(e.code, value, before);
      set_strengths(e.code / 2);
    } else {
      set_strength(e.code, value);
    }
    // It was pushed less far until now, and nobody listened; but what opened a window doesn't also move in it.
    if (leaning && leaning != was && keys[leaning].down && keys[leaning].paused == tree.paused)
      consumed({.kind = Event::BUTTON, .code = leaning, .down = true});
    auto push = [&](int code, double far) {
      if (code) press({.kind = Event::BUTTON, .code = code, .down = far > (keys[code].down ? LETS_GO : DEAD_ZONE)});
    };
    push(AXES[e.code].less, -value);
    push(AXES[e.code].more, value);
  }
}

void drop_edges() {
  was_paused = tree.paused;
  for (auto &[name, a] : actions)
    for (int who : {STEPS, FRAMES}) a.next[who] = {};
}
void release_all() {
  for (auto &c : keys) c = {};
  for (auto &[name, a] : actions) a.held = false;
  sticks[LEFT] = sticks[RIGHT] = {};
  for (Axis &a : axes) a = {};
  leaning = 0, backed = -AGAIN;
  drop_edges();
}
void begin_step() { begin(STEPS); }
void begin_frame() { begin(FRAMES); }
void end_step() { reader = NOBODY; }
void end_frame() { reader = NOBODY; }
} // namespace input
