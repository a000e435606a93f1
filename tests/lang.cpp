/*
 * Checks how a line of speech is taken apart, how alien words are made and how names are fitted
 * into a sentence. A line and its room's language give the language, the speaker and the text;
 * whether the text is readable then depends on the translator in the shared gear, which the first
 * test puts in and takes out again for each line. The other two tests compare plain strings.
 */
#include "game/services/lang.hpp"
#include "game/services/words.hpp"
#include "tests/started.hpp"
#include <doctest/doctest.h>

TEST_CASE("speech: who says it, in which language, and what the player hears") {
  Started s;
  struct Case {
    const char *line, *room, *language, *who, *plain, *speaker;
  };
  // A tag at the front goes before the room's language, and "[note]" means no language at all.
  // Empty or long brackets are no tag and stay in the text. A speaker's name may have 29 letters,
  // as "The one who waits at the gate" has, but not 30, though parts still splits it off.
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
    // Without the translator a line in a language must come out changed and with a note; one
    // without a language stays as it was.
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
    // "Hello," and "hello..." must become the same word: the first in small letters equals the
    // fourth with its three dots cut off and a comma put on.
    CHECK(lower(words[0]) == words[3].substr(0, words[3].size() - 3) + ",");
    CHECK(words[1].front() == '\'');
    CHECK(words[2].back() == '\'');
    CHECK(words[4].back() == '!');
    CHECK((words[4].find('-') != std::string::npos) == (std::string(id) == "nahl"));
  }
  CHECK(LANG::sounds("Welcome.", "qeru") != LANG::sounds("Welcome.", "nahl"));
}

TEST_CASE("names and things stand in a sentence as one says them") {
  struct Case {
    std::string said, wanted;
  };
  for (const Case &c :
    {Case{amid("The Hornbeam"), "the Hornbeam"}, {amid("A ship"), "a ship"}, {amid("Thornmaw"), "Thornmaw"},
      {with_the("Moon Antler"), "the Moon Antler"}, {with_the("The Skarnmaker"), "the Skarnmaker"},
      {with_the("Vey's Spur"), "Vey's Spur"}, {with_the("King's Eye"), "the King's Eye"},
      {with_article("ember wisp"), "an ember wisp"}, {with_article("Lantern Oil"), "some Lantern Oil"},
      {several("shingle calf"), "shingle calves"}, {several("lime lotus"), "lime lotuses"},
      {small_letter("More loot, and Pip is proud"), "more loot, and Pip is proud"}, {small_letter(""), ""}})
    CHECK(c.said == c.wanted);
}
