#include "game/fx/escape_clock.hpp"
#include "game/services/goods.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace GameState {

TEST_CASE("of two games loaded while a scene fades, the later one is played, where it was saved") {
  Started s;
  s.enter("jungle_crash");
  credits = 1;
  save_state("ground");
  enter_space("haven");
  s.app.run(.6);
  credits = 2;
  save_state("space");
  enter_level("jungle_crash");
  load_state("ground");
  load_state("space");
  s.app.run(2);
  CHECK(credits == 2);
  CHECK(in_space());
}

TEST_CASE("a recall flare burns only where the ship's beam can find it") {
  struct Case {
    const char *meta;
    void (*given)();
    const char *answer; // how it begins
  };
  for (Case c : {Case{"boss: thornmaw", [] {}, "The flare sputters"},
         {"", [] { start_escape(60, "haven_port"); }, "The flare can't find the beam"},
         {"", [] { ::player()->controls_locked = true; }, "Not now."},
         {"", [] { current_level = location("verdant")("level", ""); }, "Your ship is right here."}, {"", [] {}, ""}}) {
    CAPTURE(c.answer);
    Bench b({"#    #", "# P  #", "######"}, c.meta);
    space_location = "verdant";
    c.given();
    CHECK(!use_recall_flare()); // nobody has one
    add_item(RECALL_FLARE);
    bool burns = !*c.answer;
    CHECK(use_recall_flare() == burns);
    CHECK(items(RECALL_FLARE, 0) == !burns);
    b.app.run(.6);
    CHECK(begins(b.said.back(), burns ? "The flare burns white" : c.answer));
    if (burns) CHECK(current_level == location("verdant")("level", ""));
  }
}
} // namespace GameState
