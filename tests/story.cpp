/*
 * Plays cutscenes made up for the test and checks their gifts, their pages, where they lead and
 * how they treat the room beneath them. Told swaps the game's story for a single tale,
 * play_cutscene or play_over starts it, and playing() finds it once it is on. From then on time
 * and key presses drive it, just as they would for a player. The last case leaves the story as it
 * is and paints the pictures it names.
 */
#include "engine/render/recorded.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/ships.hpp"
#include "game/story/cutscene.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

using namespace std::string_literals;

namespace {
// One cutscene, "tale", in place of the game's own.
struct Told {
  // GameState hands its data out as const, so the cast is what lets the story be replaced in
  // place. was is declared after doc, and so copies the old story before the constructor
  // overwrites it; the destructor puts it back for later tests.
  Value &doc = const_cast<Value &>(GameState::data("story"));
  Value was = doc;
  explicit Told(const std::string &tale) { doc = json(R"({"cutscenes": {"tale": )" + tale + "}}"); }
  ~Told() { doc = was; }
};
// Null while no cutscene is on, so a test asks for it anew after each run and doesn't keep the
// pointer.
Cutscene *playing() { return cutscenes.first(); }
} // namespace

TEST_CASE("a cutscene gives its gifts once and leads on each time, however early it is skipped") {
  Started s;
  // The tale names itself as the next one, so the second showing follows the first without help,
  // and the gifts can be told from the leading on.
  Told t(R"({"panels": [{"text": "So."}], "next": "cutscene:tale", "grant_ground_weapon": "blaster",
    "grant_ship": "wayfinder", "grant_credits": 300, "grant_items": {"medkit": 2}, "grant_flags": ["told"]})");
  GameState::credits = 0;
  GameState::play_cutscene("tale");
  while (!playing()) s.app.steps(1);
  // The screen is still fading when the skip comes, which is as early as one can be.
  CHECK(GameState::_fading);
  s.app.press("menu_back");
  CHECK(GameState::credits == 300);
  CHECK(GameState::ship_id == "wayfinder");
  // Ship and flag are changed between the showings. If the gifts came twice, the ship would be the
  // wayfinder again and the flag would be back.
  GameState::ship_id = "another";
  GameState::flags.erase("told");
  // Both showings carry the same tale, so the number of the node is what tells them apart.
  uint64_t first = playing()->Node::id;
  s.app.run(1);
  REQUIRE(playing());
  CHECK(playing()->Node::id != first);
  s.app.press("menu_back");
  CHECK(GameState::credits == 300);
  CHECK(GameState::items("medkit", 0) == 2);
  CHECK(GameState::ship_id == "another");
  CHECK(GameState::flags("told", false));
}

TEST_CASE("a cutscene without a panel to show only leads on") {
  // No panels, no object at all, an empty list, a text in place of the list, and a list whose
  // entries aren't objects. With no "next" in any of them, each leads to the title and still
  // counts as seen.
  for (const char *tale : {"{}", "7", R"({"panels": []})", R"({"panels": "So."})", R"({"panels": ["So.", 3]})"}) {
    CAPTURE(tale);
    Started s;
    Told t(tale);
    GameState::play_cutscene("tale");
    s.app.run(1.5);
    CHECK(GameState::flags("seen_tale", false));
    CHECK(GameState::current_scene == GameState::TITLE_SCENE);
  }
}

TEST_CASE("a press completes the text, the next one turns the page") {
  Started s;
  // The second text is a number, so that page has nothing to type and is complete from the start.
  Told t(R"({"panels": [{"text": "It has been a long road, {name}."}, {"text": 12}, {"text": "The end of it."}]})");
  GameState::player_name = "Mara";
  GameState::play_cutscene("tale");
  s.app.run(.6);
  REQUIRE(playing());
  CHECK(playing()->panel() == 0);
  CHECK(playing()->typing());
  CHECK(std::any_of(
    s.app.drawn().begin(), s.app.drawn().end(), [](auto &d) { return d.text == "It has been a long road, Mara."; }));
  s.app.press("jump");
  CHECK(playing()->panel() == 0);
  CHECK(!playing()->typing());
  s.app.press("interact");
  CHECK(playing()->panel() == 1);
  CHECK(!playing()->typing());                                                        // nothing to type
  // A repeated key press must not turn the page, or a key held down from before would leaf through
  // the tale.
  input::send({.kind = Event::KEY, .code = KEY_ENTER, .down = true, .repeat = true}); // still held from elsewhere
  CHECK(playing()->panel() == 1);
  s.app.key(KEY_ENTER);
  CHECK(playing()->panel() == 2);
  // Two seconds let the last text finish by itself, so the single tap that follows ends the tale
  // instead of completing the text.
  s.app.run(2);
  CHECK(!playing()->typing());
  s.app.tap(640, 360);
  s.app.run(1);
  CHECK(GameState::current_scene == GameState::TITLE_SCENE);
}

TEST_CASE("a cutscene over a room holds it still, then gives it back as it was") {
  // Whatever the pause was before has to be back afterwards: a room that was already paused must
  // not start to run.
  for (bool paused : {false, true}) {
    CAPTURE(paused);
    Bench b({"#P    #", "#######"});
    Told t(R"({"music": "temple", "grant_credits": 300, "panels": [{"text": "Look."}]})");
    GameState::credits = 0;
    Audio::start();
    Audio::music("verdant");
    b.run(30);
    tree.paused = paused;
    play_over("tale", "It's warm.");
    b.run(30);
    CHECK(tree.paused);
    CHECK(Audio::current_music == "temple");
    // The second argument of play_over is held back until the cutscene is over.
    CHECK(b.said.empty());
    Vec2 at = player()->pos;
    // The first press completes the text and the second one closes the only page.
    b.press("jump").press("jump").run(30);
    CHECK(!playing());
    CHECK(tree.paused == paused);
    CHECK(player()->pos == at); // the presses were not for the explorer
    CHECK(Audio::current_music == "verdant");
    CHECK(b.said == std::vector{"It's warm."s});
    CHECK(GameState::flags("seen_tale", false));
    // Shown over a room, a tale marks itself as seen but hands out nothing, though this one names
    // 300 credits.
    CHECK(GameState::credits == 0);
  }
}

TEST_CASE("a room that is left under a cutscene leaves no pause behind") {
  Bench b({"#P    #", "#######"});
  Told t(R"({"panels": [{"text": "Look."}]})");
  play_over("tale");
  b.run(10);
  // The room is replaced while the cutscene still holds the pause, so the cutscene has to lift it
  // as it goes.
  tree.change([] { return make<Node>(); });
  b.run(2);
  CHECK(!tree.paused);
}

TEST_CASE("every picture that the story asks for can be painted, however long it is looked at") {
  Rng dice;
  for (auto &[id, scene] : GameState::data("story")["cutscenes"].items()) {
    // Holds the picture of the page before. It begins empty for each cutscene, so that a first
    // page has nothing to come from.
    std::string before;
    for (auto &[_, panel] : scene["panels"].items()) {
      std::string art = panel("art", "");
      CAPTURE(art);
      const Tableau *t = row<Tableau>(art);
      REQUIRE(t);
      // The first moment, a few seconds in, and an hour: a picture whose motion grows with time
      // would have left the view by then.
      for (double secs : {0., 4.4, 3600.}) {
        Recorded drawn;
        Draw d(drawn, dice);
        t->paint({d, {.t = secs, .panel = 2, .cutscene = id, .words = panel("text", ""), .before = before}});
        drawn.finish();
        // What has been drawn must overlap the view, so a picture that paints nothing or paints
        // beside it is found out.
        CHECK(common(drawn.bounds, View::ALL).w > 0);
      }
      before = art;
    }
  }
}
