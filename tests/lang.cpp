#include "game/services/lang.hpp"
#include "tests/started.hpp"
#include <doctest/doctest.h>

TEST_CASE("speech: who says it, in which language, and what the player hears") {
  Started s;
  struct Case {
    const char *line, *room, *language, *who, *plain, *speaker;
  };
  for (Case c : {Case{"[qeru] Tahm: Welcome.", "", "qeru", "Tahm", "Welcome.", "Tahm"},
         {" [Nahl]  Come in. ", "", "nahl", "", "Come in.", ""},
         {"Captain: Hello.", "nahl", "nahl", "Captain", "Hello.", "Captain"},
         {"[note] Keep out", "qeru", "", "", "Keep out", ""}, {"[] What", "", "", "", "[] What", ""},
         {"[a long remark] What", "", "", "", "[a long remark] What", ""},
         {"12:30 sharp", "", "", "", "12:30 sharp", "12"},
         {"The one who waits at the gate: Hm.", "", "", "The one who waits at the gate", "Hm.",
           "The one who waits at the gate"},
         {"The one who waits at the gates: Hm.", "", "", "The one who waits at the gates", "Hm.", ""}}) {
    CAPTURE(c.line);
    CHECK(LANG::language_of(c.line, c.room) == c.language);
    GameState::gear.set("translator", true);
    LANG::Parts p = LANG::parts(c.line, c.room);
    CHECK(p.who == c.who);
    CHECK(p.text == c.plain);
    CHECK(LANG::speaker(c.line, c.room) == c.speaker);
    GameState::gear.erase("translator");
    p = LANG::parts(c.line, c.room);
    CHECK((p.text == c.plain) == !*c.language);
    CHECK((p.note == "") == !*c.language);
  }
}

TEST_CASE("alien words keep their shape and always sound the same") {
  for (const char *id : {"qeru", "nahl"}) {
    std::string all = LANG::sounds("Hello, 'don't go' hello... Extraordinary!", id);
    auto words = split(all, " ");
    REQUIRE(words.size() == 5);
    CHECK(lower(words[0]) == words[3].substr(0, words[3].size() - 3) + ",");
    CHECK(words[1].front() == '\'');
    CHECK(words[2].back() == '\'');
    CHECK(words[4].back() == '!');
    CHECK((words[4].find('-') != std::string::npos) == (std::string(id) == "nahl"));
  }
  CHECK(LANG::sounds("Welcome.", "qeru") != LANG::sounds("Welcome.", "nahl"));
}
