/*
 * Checks how raw key, stick and pad events become named actions, and which node hears of a press
 * first. Each case builds a Stage, which binds test_jump and puts a Player into the global tree.
 * Events go in through input::send, tree.advance runs the steps and frames, and the Player writes
 * down what it polls in them. Takers log presses on their way and may swallow them. The tree and
 * the input state are global, so a Stage clears the one and releases the other when it ends.
 */
#include "engine/input/input.hpp"
#include "engine/core/core.hpp"
#include "game/services/planes.hpp"
#include <SDL.h>
#include <doctest/doctest.h>

namespace {
struct Player : Node { // what the rules and the pictures see
  std::string steps, frames;
  // P and R are the edges, h is the state, and a dot means not held. "Ph" is a fresh press, "R." a
  // release, and "PR." a tap that began and ended since the last look.
  static std::string look(const char *action) {
    return std::string(input::pressed(action) ? "P" : "") + (input::released(action) ? "R" : "") +
      (input::held(action) ? "h" : ".");
  }
  void step(double) override { steps += look("test_jump") + " "; }
  void frame(double) override { frames += look("test_jump") + " "; }
};
struct Taker : Node { // takes or only hears of presses
  std::string *log = nullptr;
  std::string name;
  bool takes = false, takes_early = false, unpauses = false;
  bool early(const Event &e) override { return hear(e, "early ", takes_early); }
  bool input(const Event &e) override { return hear(e, "", takes); }
  // Logs the press before it answers, so whoever takes it is in the log too. Releases pass
  // unlogged, and a press with its release leaves one entry per phase.
  bool hear(const Event &e, const char *phase, bool take) {
    if (!e.down) return false;
    *log += phase + name + " ";
    // The pause ends while the press is still being handed round, so the press has to count as
    // taken although the game runs again by the next step.
    if (take && unpauses) tree.paused = false;
    return take;
  }
};
struct Stage {
  std::string log;
  Player &player = tree.root.add<Player>();
  Stage() { input::add("test_jump", {KEY_SPACE, KEY_K}, {PAD_BOTTOM, STICK_UP}); }
  // The body runs while log still exists, to which the Takers in the tree point. A key left down
  // would count as held in the next case.
  ~Stage() {
    tree.clear();
    input::release_all();
  }
  Taker &taker(Node &to, const char *name, int plane = SAME_PLANE) {
    return to.add<Taker>([&](Taker &t) { t.log = &log, t.name = name, t.plane = plane; });
  }
  static void key(int code, bool down) { input::send({.kind = Event::KEY, .code = code, .down = down}); }
  // Up is negative on this axis. Turning the sign here lets the cases write 1 for fully up.
  static void stick_up(double value) { input::send({.kind = Event::AXIS, .code = 1, .value = -value}); }
};
} // namespace

TEST_CASE("steps and frames each see an edge once, whatever their ratio") {
  struct Case {
    const char *what;
    double frame; // seconds
    const char *steps, *frames;
  };
  // Two advances follow one press: half a step each makes one step and two frames, two steps each
  // make four steps and two frames. P may stand only in the first entry of either list, so a frame
  // without a step must not use up the edge that the step still needs.
  for (Case c : {Case{"a frame without a step", STEP / 2, "Ph ", "Ph h "}, {"one each", STEP, "Ph h ", "Ph h "},
         {"two steps in a frame", 2 * STEP, "Ph h h h ", "Ph h "}}) {
    CAPTURE(c.what);
    Stage s;
    s.key(KEY_SPACE, true);
    tree.advance(c.frame);
    tree.advance(c.frame);
    CHECK(s.player.frames == c.frames);
    CHECK(s.player.steps == c.steps);
  }
}

TEST_CASE("an action is held while any of its keys is, and a short tap between two steps is not lost") {
  Stage s;
  s.key(KEY_SPACE, true);
  s.key(KEY_K, true);
  tree.advance(STEP);
  s.key(KEY_SPACE, false);
  tree.advance(STEP);
  s.key(KEY_K, false);
  tree.advance(STEP);
  s.key(KEY_K, true);
  s.key(KEY_K, false);
  tree.advance(STEP);
  // Both keys go down (Ph), K alone still holds (h), K goes up as well (R.), and a tap that is
  // over before its step shows both edges with nothing held (PR.).
  CHECK(s.player.steps == "Ph h R. PR. ");
}

TEST_CASE("an event goes to higher planes first, then to later nodes, and ends with the first who takes it") {
  Stage s;
  Taker &low = s.taker(tree.root, "low"), &hud = s.taker(tree.root, "hud", Plane::HUD);
  s.taker(hud, "child");
  Taker &late = s.taker(tree.root, "late");
  auto press = [&] {
    s.log.clear();
    s.key(KEY_A, true);
    s.key(KEY_A, false);
    return s.log;
  };
  // The child shares the hud's plane and is asked before it. The early round passes everybody
  // before the second one starts, so a take in it silences the whole second round, while late's
  // take further down only spares low.
  CHECK(press() == "early child early hud early late early low child hud late low ");
  late.takes = true;
  CHECK(press() == "early child early hud early late early low child hud late ");
  hud.takes_early = true;
  CHECK(press() == "early child early hud ");
  // In a pause only nodes that run ALWAYS are asked. The hud would still take early, but it is
  // passed over, so low hears both rounds.
  tree.paused = true;
  low.pausing = ALWAYS;
  CHECK(press() == "early low low ");
}

TEST_CASE("a press that somebody took reaches no action until the key is pressed anew") {
  Stage s;
  Taker &overlay = s.taker(tree.root, "overlay", Plane::STORY);
  overlay.pausing = ALWAYS;
  overlay.takes = overlay.unpauses = true;
  tree.paused = true;
  s.key(KEY_SPACE, true); // ends the overlay and the pause
  overlay.takes = false;
  tree.advance(STEP);
  // The overlay takes nothing any more, so only the memory that this key's press was taken keeps
  // the repeat from the action.
  input::send({.kind = Event::KEY, .code = KEY_SPACE, .down = true, .repeat = true});
  tree.advance(STEP);
  s.key(KEY_SPACE, false);
  tree.advance(STEP);
  CHECK(s.player.steps == ". . . ");
  s.key(KEY_SPACE, true);
  tree.advance(STEP);
  CHECK(s.player.steps == ". . . Ph ");
  CHECK(s.player.frames == ". . . Ph ");
}

TEST_CASE("edges end when a pause begins or ends") {
  Stage s;
  s.key(KEY_SPACE, true);
  tree.paused = true;
  tree.advance(STEP);
  tree.paused = false;
  tree.advance(STEP);
  s.key(KEY_SPACE, false);
  tree.paused = true;
  tree.advance(STEP);
  tree.paused = false;
  tree.advance(STEP);
  // The Player doesn't step in a pause and writes nothing there. After the first one it finds the
  // key down without a P, after the second one up without an R.
  CHECK(s.player.steps == "h . ");

  struct Ender : Node { // polls, and ends the pause in the midst of a step
    void step(double) override {
      if (input::pressed("test_jump")) tree.paused = false;
    }
  };
  Stage later;
  // As the first child it steps before the Player and ends the pause on the P it sees. The Player
  // then runs in that same step and may find only h, or one press would serve both.
  tree.root.place_child(tree.root.add<Ender>([](Ender &e) { e.pausing = ALWAYS; }), 0);
  tree.paused = true;
  tree.advance(STEP);
  later.key(KEY_SPACE, true);
  tree.advance(STEP);
  CHECK(!tree.paused);
  CHECK(later.player.steps == "h ");
  CHECK(later.player.frames == "h ");
}

TEST_CASE("sticks press once past their dead zone, and tell how far") {
  Stage s;
  std::string seen;
  for (double v : {.2, .45, .38, .7, 1., .3, .45}) {
    s.stick_up(v);
    tree.advance(STEP);
    seen += std::to_string(int(std::lround(input::strength("test_jump") * 100))) + " ";
  }
  // At .38 the strength is 0 but the action is still held: it lets go lower than it presses. The
  // strengths fit a rise from 0 at .4 to 1 at .85, so .45 gives .05 / .45, or 11, and .7 gives .3
  // / .45, or 67.
  CHECK(s.player.steps == ". Ph h h h R. Ph ");
  CHECK(seen == "0 11 0 67 100 0 11 ");
  CHECK(input::stick(input::LEFT) == Vec2{0, -.45});
}

TEST_CASE("a stick that is let go and flies past its middle presses nothing; one that stays there does") {
  Stage s;
  s.stick_up(-1); // down
  tree.advance(STEP);
  // All five arrive between two steps. From rest .45 was enough for a press in the case before,
  // but here .5 is only the swing back from below.
  for (double v : {-.6, .1, .5, .2, 0.}) s.stick_up(v);
  tree.advance(STEP);
  CHECK(s.player.steps == ". . ");
  s.stick_up(-1);
  // The same .5 counts once it stays: no event follows, so the passing steps alone must turn it
  // into a press.
  s.stick_up(.5);
  for (int i = 0; i < 6; i++) tree.advance(STEP);
  CHECK(input::held("test_jump"));
  s.stick_up(-1);
  // This far out it counts at once, with no step in between.
  s.stick_up(.9);
  CHECK(input::held("test_jump"));
}

TEST_CASE("a stick that is pushed aslant counts in full both ways") {
  Stage s;
  input::add("test_run", {STICK_RIGHT});
  // .72 both ways is a length of about 1.02, the rim of a round stick, so each way counts in full.
  // With the other axis back at 0, the same .72 is worth .32 / .45, or .71.
  for (int axis : {0, 1}) input::send({.kind = Event::AXIS, .code = axis, .value = axis ? -.72 : .72});
  CHECK(input::strength("test_run") == 1);
  CHECK(input::strength("test_jump") == 1);
  s.stick_up(0);
  CHECK(input::strength("test_run") == doctest::Approx(.71).epsilon(.02));
}

TEST_CASE("windows see a stick pushed one way at a time, the one in which it is pushed farthest") {
  struct Window : Node {
    std::string ways;
    bool input(const Event &e) override {
      for (const char *way : {"ui_left", "ui_right", "ui_up", "ui_down"})
        if (e.is(way)) ways += way[3];
      return false;
    }
  };
  input::add("ui_left", {STICK_LEFT});
  input::add("ui_right", {STICK_RIGHT});
  input::add("ui_up", {STICK_UP});
  input::add("ui_down", {STICK_DOWN});
  // Down is positive here. At {.9, .42} only r counts, as x is farther; at {-.7, -.7} neither is,
  // and the way already pressed stays. In the roll, d comes once y overtakes x. A return to the
  // middle lets the same way count again.
  for (auto [what, way, seen] : {std::tuple{"pushed right, a little low", std::vector<Vec2>{{.5, .2}, {.9, .42}}, "r"},
         {"and let go", {{.9, .42}, {.5, .41}, {.2, .1}, {}}, "r"}, {"up to the left", {{-.5, -.45}, {-.7, -.7}}, "l"},
         {"rolled from right to down", {{1, 0}, {.8, .6}, {.4, .9}, {0, 1}}, "rd"},
         {"twice", {{0, 1}, {}, {.1, 1}, {}}, "dd"}}) {
    CAPTURE(std::string(what));
    Stage s;
    Window &w = tree.root.add<Window>();
    // The axes arrive one by one, x first, so the window also meets mixtures: {.4, .6} on the way
    // from {.8, .6} to {.4, .9}.
    for (Vec2 at : way)
      for (int axis : {0, 1}) input::send({.kind = Event::AXIS, .code = axis, .value = axis ? at.y : at.x});
    CHECK(w.ways == seen);
  }
}

TEST_CASE("a stick that is still pushed aside as a window closes counts again, a button doesn't") {
  Stage s;
  input::add("test_right", {STICK_RIGHT});
  Taker &window = s.taker(tree.root, "window");
  window.pausing = ALWAYS;
  window.takes = tree.paused = true;
  tree.advance(STEP);
  // The window takes both presses, and no event follows after it closes, so the stick has to count
  // from where it still stands.
  input::send({.kind = Event::AXIS, .value = 1});
  s.key(KEY_SPACE, true);
  window.free();
  tree.paused = false;
  tree.advance(STEP);
  CHECK(input::held("test_right"));
  CHECK(!input::held("test_jump"));
}

TEST_CASE("a second press that comes right after a window was left does nothing; a third one does") {
  Stage s;
  input::add("ui_cancel", {PAD_RIGHT});
  input::add("test_launch", {PAD_RIGHT});
  Taker &window = s.taker(tree.root, "window");
  window.takes = true;
  auto launches = [&] {
    input::send({.kind = Event::BUTTON, .code = PAD_RIGHT, .down = true});
    // Has to be read before the release below, which ends the hold.
    bool held = input::held("test_launch");
    input::send({.kind = Event::BUTTON, .code = PAD_RIGHT});
    tree.advance(STEP);
    return held;
  };
  CHECK(!launches());
  window.free();
  tree.advance(STEP);
  // Nobody takes this press any more; it is refused only because it follows so soon on the
  // window's end.
  CHECK(!launches());
  CHECK(launches());
}

TEST_CASE("an event tells which action it is, and repeats and releases are none") {
  Stage s;
  CHECK(Event{.kind = Event::KEY, .code = KEY_K, .down = true}.is("test_jump"));
  CHECK(!Event{.kind = Event::KEY, .code = KEY_K, .down = true, .repeat = true}.is("test_jump"));
  CHECK(!Event{.kind = Event::KEY, .code = KEY_K}.is("test_jump"));
  CHECK(!Event{.kind = Event::KEY, .code = KEY_J, .down = true}.is("test_jump"));
  CHECK(!Event{.kind = Event::KEY, .code = KEY_K, .down = true}.is("test_nothing"));
}

TEST_CASE("the pad that is used counts, and lets go of everything when it is pulled out") {
  struct Pad { // without a hand
    // Has to stand before stick, which is opened by it. SDL's device indices move up when an
    // earlier device goes, so the pad attached last is pulled first: hand, then table.
    int index = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, 6, 15, 0);
    SDL_Joystick *stick = SDL_JoystickOpen(index);
    void axis(int i, double v) { SDL_JoystickSetVirtualAxis(stick, i, Sint16(v * 32767)); }
    void pull() { SDL_JoystickDetachVirtual(index); }
  };
  Stage s;
  std::string devices;
  input::sees = [&](const Event &e) {
    if (e.kind == Event::DEVICE) devices += e.down ? "+" : "-";
  };
  input::pump();
  // A virtual pad's values arrive only with a pump. Emptying steps leaves each look with the
  // letters of its own step.
  auto look = [&] {
    input::pump();
    tree.advance(STEP);
    return std::exchange(s.player.steps, "");
  };
  int before = input::pads();
  Pad table, hand;
  CHECK(look() == ". ");
  CHECK(input::pads() == before + 2);
  CHECK(devices == "++");
  hand.axis(1, -1); // up
  CHECK(look() == "Ph ");
  // Inside the dead zone, so it must not make this the pad that counts, or the hand's stick would
  // be let go.
  table.axis(1, -.1); // it trembles
  CHECK(look() == "h ");
  CHECK(input::stick(input::LEFT) == Vec2{0, -1});
  hand.pull();
  CHECK(look() == "R. ");
  SDL_JoystickSetVirtualButton(table.stick, SDL_CONTROLLER_BUTTON_A, 1);
  CHECK(look() == "Ph ");
  table.pull();
  CHECK(look() == "R. ");
  CHECK(devices == "++--");
  // The hook refers to the local devices and would outlive it.
  input::sees = nullptr;
}
