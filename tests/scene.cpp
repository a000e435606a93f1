/*
 * Checks the node tree through what its nodes write down. Probe nodes add a mark to one shared
 * string at each stage of their life, so a single comparison covers both what happened and in
 * which order. Time passes only when a case calls tree.advance, mostly by one STEP, a sixtieth of
 * a second; tree.flush carries out queued work without a step.
 */
#include "engine/core/core.hpp"
#include "game/services/planes.hpp"
#include <doctest/doctest.h>

namespace {
// Marks are + for enter, ! for settle and - for leave. The log pointer has to be set before the
// node enters, because enter() already writes through it.
struct Probe : Node {
  std::string *log = nullptr;
  std::string name;
  std::function<void(Probe &)> on_step;
  void enter() override { *log += name + "+"; }
  void settle() override { *log += name + "!"; }
  void step(double) override {
    if (on_step) on_step(*this);
  }
  void leave() override { *log += name + "-"; }
};
struct Stage { // a scene of its own for each test
  std::string log;
  // Runs before the log member is destroyed, so nodes leaving here can still write to it.
  ~Stage() { tree.clear(); }
  Probe &add(Node &to, const char *name) {
    // The setup function runs before enter(), which is why the name is already there in "a+".
    return to.add<Probe>([&](Probe &p) { p.log = &log, p.name = name; });
  }
};
} // namespace

TEST_CASE("nodes enter before their children, settle once together, and leave after them") {
  Stage s;
  Probe &a = s.add(tree.root, "a");
  s.add(a, "b");
  CHECK(s.log == "a+b+");
  tree.advance(STEP);
  CHECK(s.log == "a+b+a!b!");
  a.free();
  tree.flush();
  CHECK(s.log == "a+b+a!b!b-a-");
}

TEST_CASE("slow motion makes fewer steps of the same length, and a long stall no avalanche") {
  struct Case {
    double scale, frame;
    int frames, steps;
  };
  // At scale .05, 60 frames give 60 * .05 = 3 steps. Frames of .0164 s add up to 9.84 s, about 590
  // steps by the clock, yet 600 are expected: a frame so near to one step counts as one. A stall
  // of 2 s owes 120 steps and gets 6.
  for (Case c : {Case{1, 1 / 60., 60, 60}, {.05, 1 / 60., 60, 3}, {4, 1 / 60., 60, 240}, {1, 1 / 144., 144, 60},
         {1, .01640, 600, 600}, {1, 2, 1, 6}, {4, 2, 1, 8}}) {
    Stage s;
    now.scale = c.scale;
    for (int i = 0; i < c.frames; i++) tree.advance(c.frame);
    CAPTURE(c.scale);
    CAPTURE(c.frame);
    // The count has to begin at 0 for each case, so the Stage is made inside the loop.
    CHECK(now.steps == uint64_t(c.steps));
  }
}

TEST_CASE("an object freed twice while its group is walked leaves once, and the loop reaches the rest") {
  Stage s;
  static Group<Probe> group{"test"};
  Probe *p[3];
  for (int i = 0; i < 3; i++) group.join(*(p[i] = &s.add(tree.root, i == 0 ? "a" : i == 1 ? "b" : "c")));
  Ref<Probe> b = p[1];
  int met = 0;
  // Runs in a's step, with b between a and c in the group. Both rounds free b twice through the
  // raw pointer, so the object must outlive the step, though the Ref is empty at once.
  p[0]->on_step = [&](Probe &) {
    for (Probe *q : group) {
      met++;
      p[1]->free();
      p[1]->free();
      CHECK(q != p[1]);
      CHECK(!b);
    }
  };
  tree.advance(STEP);
  // The walk meets a and c.
  CHECK(met == 2);
  CHECK(s.log == "a+b+c+a!b!c!b-");
  CHECK(group.size() == 2);
}

TEST_CASE("deferred calls run in the same flush as what they queue, and not for a freed owner") {
  Stage s;
  Probe &a = s.add(tree.root, "a"), &b = s.add(tree.root, "b");
  std::string got;
  later(a, [&] {
    got += "1";
    later(a, [&] { got += "2"; });
  });
  later(b, [&] { got += "b"; });
  b.free();
  tree.flush();
  // The inner call was queued while the flush was running and still ran in it; b's was dropped.
  CHECK(got == "12");
}

TEST_CASE("timers count steps, stand still with a paused owner, and end with it") {
  Stage s;
  Probe &a = s.add(tree.root, "a"), &gone = s.add(tree.root, "gone");
  std::string got;
  a.on_step = [&](Probe &p) {
    // Started in step 1 for 30 steps. The 30 paused steps still raise now.steps but not this
    // timer, so it fires at 1 + 30 + 30 = 61.
    if (now.steps == 1) after(p, .5, [&] { got += std::to_string(now.steps) + " "; });
  };
  after(gone, .1, [&] { got += "never"; });
  gone.free();
  tree.advance(STEP);
  tree.paused = true;
  after(a, .1, [&] { got += "always "; }, {.always = true});
  for (int i = 0; i < 30; i++) tree.advance(STEP);
  CHECK(got == "always ");
  tree.paused = false;
  for (int i = 0; i < 31; i++) tree.advance(STEP);
  CHECK(got == "always 61 ");
}

TEST_CASE("the old scene has left before the new one is made") {
  Stage s;
  auto scene = [&](const char *name) {
    tree.change([&s, name] {
      s.log += "make ";
      return make<Probe>([&](Probe &p) { p.log = &s.log, p.name = name; });
    });
    tree.advance(STEP);
  };
  scene("a");
  scene("b");
  // "a-" stands before "make b": the function given to change() is not called until the old scene
  // is gone.
  CHECK(s.log == "make a+a!a-make b+b!");
}

TEST_CASE("an animation runs its parts in turn and side by side, and can be cut short") {
  Stage s;
  Probe &a = s.add(tree.root, "a");
  bool done = false;
  auto run = anim(a).to(.5, a.pos.x, 10).with(.25, a.pos.y, 4).wait(.5).to(.5, a.pos.x, 0).then([&] { done = true; });
  // 15 steps are .25 s: x is halfway to 10, while y, with half the time, has arrived. After 45
  // steps, .75 s, the wait is on.
  for (int i = 0; i < 15; i++) tree.advance(STEP);
  CHECK(a.pos.x == doctest::Approx(5));
  CHECK(a.pos.y == 4);
  for (int i = 0; i < 30; i++) tree.advance(STEP);
  CHECK(a.pos.x == 10);
  // Jumps to the end of the whole chain, the closing call included.
  run.now();
  CHECK(a.pos.x == 0);
  CHECK(done);
  CHECK(!run.running());
}

TEST_CASE("places hang on the parents' up to the node that names its plane") {
  Stage s;
  Probe &a = s.add(tree.root, "a"), &b = s.add(a, "b"), &c = s.add(b, "c");
  a.pos = {100, 0}, a.turn = PI / 2, b.pos = {10, 0}, b.scale = {2, 2}, c.pos = {1, 0};
  // The quarter turn of a carries b's (10, 0) to (100, 10); b's scale doubles c's 1 to 2, which
  // gives (100, 12).
  CHECK(distance(c.world_pos(), {100, 12}) < 1e-9);
  CHECK(distance(c.to_local(c.to_world({3, 4})), {3, 4}) < 1e-9);
  b.plane = Plane::HUD;
  CHECK(b.world_pos() == Vec2{10, 0});
}
