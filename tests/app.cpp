/*
 * Plays a game of one scene, first through the app step by step and then by scripts, and checks
 * what is drawn, printed and reported. The scene counts its steps, switches a light on an action,
 * and writes typed text and clicks into a static string. OtherGame puts that scene into the global
 * game and has to live for as long as a script plays, since its end brings the old game back.
 */
#include "tests/played.hpp"
#include <doctest/doctest.h>

namespace {
// A game of one scene, in place of the real one.
struct Lamp : Node {
  int steps = 0;
  bool lit = false;
  void step(double) override {
    steps++;
    if (input::pressed("test_light")) lit = !lit;
  }
  void draw(Draw &d) override {
    if (lit) d.text("light", {100, 100});
  }
  bool input(const Event &e) override {
    if (e.kind == Event::KEY && e.down && e.code == KEY_ESCAPE) quit(7);
    if (e.kind == Event::TEXT) heard += e.text;
    if (e.kind == Event::MOUSE && e.down) heard += "(" + number(e.at.x) + " " + number(e.at.y) + ")";
    return false;
  }
  static inline std::string heard;
};
std::string events;
struct OtherGame {
  // Copied before the constructor's body replaces the global, so the destructor gives back what
  // was there before.
  Game was = game;
  OtherGame() {
    // Both strings outlive a test, so what an earlier one left in them has to go.
    events = Lamp::heard = "";
    input::add("test_light", {KEY_L});
    game = {.start =
              [] {
                events += "start ";
                tree.change([] { return make<Lamp>(); });
              },
      .finish = [] { events += "finish "; },
      .tell = [](const std::string &name) -> std::optional<std::string> {
        if (name != "steps") return {};
        return number(as<Lamp>(tree.scene)->steps);
      }};
  }
  ~OtherGame() { game = was; }
};
} // namespace

TEST_CASE("a key pressed is seen in the very next frame drawn") {
  App app;
  input::add("test_light", {KEY_L});
  tree.root.add<Lamp>();
  app.steps(1);
  CHECK(app.drawn().empty());
  app.hold("test_light");
  app.steps(1);
  REQUIRE(app.drawn().size() == 1);
  CHECK(app.drawn()[0].text == "light");
}

TEST_CASE("a script plays the game") {
  OtherGame other;
  Played p =
    play("# a lamp\n\nprint scene\nrun 10\ntap test_light\nprint steps\ntext Mára\nclick 640 360\nprint nodes\n");
  CHECK(p.fault == "");
  CHECK(p.code == 0);
  // At the first print no step has run since the change of scene was asked for, hence none. Ten
  // steps of run and one for the tap make eleven.
  CHECK(p.out == "scene = none\nsteps = 11\nnodes = 2\n");
  CHECK(Lamp::heard == "Mára(640 360)");
  CHECK(events == "start finish ");
  CHECK(tree.root.children().empty());
}

TEST_CASE("a script ends at its first fault with a line that tells where, or as the game asks") {
  OtherGame other;
  struct Case {
    const char *script;
    int code;
    const char *fault;
  };
  // A fault in the script gives code 2, Escape gives the 7 of Lamp's own quit, and the word quit
  // gives 0. In the last two "walk 5" is never read, so no fault is told.
  for (Case c : {Case{"run 1\nwalk 5", 2, "FILE:2: there is no word \"walk\"\n"},
         {"tap test_nothing", 2, "FILE:1: there is no action \"test_nothing\"\n"},
         {"key Wrong", 2, "FILE:1: there is no key \"Wrong\"\n"},
         {"run far", 2, "FILE:1: run takes a number of steps\n"}, {"click 3 x", 2, "FILE:1: click takes two numbers\n"},
         {"run 2\nprint nothing", 2, "FILE:2: nothing is known of \"nothing\"\n"}, {"run 1\nkey Escape\nwalk 5", 7, ""},
         {"quit\nwalk 5", 0, ""}}) {
    CAPTURE(c.script);
    Played p = play(c.script);
    CHECK(p.code == c.code);
    CHECK(p.fault == c.fault);
  }
  Played none = play_file("/nowhere/at/all");
  CHECK(none.code == 2);
  CHECK(none.fault == "FILE cannot be read\n");
}
