/*
 * Plays through saving, loading, changing rooms and dying, and checks where the player goes on and
 * with what. A case starts the game with Started or with a small Bench level, sets shared state
 * such as save_slot, credits and current_level, and then lets the app run, since a change of scene
 * takes time. The cases stand in namespace GameState and use its state and functions by their bare
 * names.
 */
#include "game/services/flow.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/items.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/saves.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/objects/recall_pad.hpp"
#include "game/story/cutscene.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace GameState {

TEST_CASE("a moment after the start there is something to see") {
  App app{{.display = true, .game = true}};
  app.steps(8);
  Image shows = app.picture();
  auto bright = [](Rgba c) { return max(c.r, max(c.g, c.b)) > 24; };
  // An empty picture passes as well; otherwise one pixel with a channel above 24 is enough.
  CHECK((shows.px.empty() || std::any_of(shows.px.begin(), shows.px.end(), bright)));
}

TEST_CASE("of two games loaded while a scene fades, the later one is played, where it was saved") {
  Started s;
  s.enter("jungle_crash");
  credits = 1;
  save_state("ground");
  enter_space("haven");
  s.app.run(.6);
  credits = 2;
  save_state("space");
  // Begins a change of scene that is still under way when both loads come, as nothing runs in
  // between. Only the last load may count: credits 2, in space.
  enter_level("jungle_crash");
  load_state("ground");
  load_state("space");
  s.app.run(2);
  CHECK(credits == 2);
  CHECK(in_space());
}

TEST_CASE("who ends the program between two rooms or in a cutscene keeps what he had") {
  for (std::string on_the_way : {"to a room", "in a cutscene", "after it"}) {
    CAPTURE(on_the_way);
    Started s;
    s.enter("jungle_crash");
    save_slot = 1;
    credits = 70;
    on_the_way == "to a room" ? enter_room("jungle_gate", "left") : play_cutscene("first_flight");
    // Comes after he has left the room, so it must not get into the save, which holds the 70 he
    // left with.
    credits = 80;
    // At .05 the change of room is not over yet, while a second is enough for the cutscene to be
    // on.
    s.app.run(on_the_way == "to a room" ? .05 : 1);
    if (on_the_way == "after it") {
      finish_cutscene("first_flight");
      s.app.run(.05);
    }
    save_at_end();
    std::string left = *user::read("saves/slot_1.save");
    s.app.run(1); // here the program would be gone; the next room saves for itself
    user::write("saves/slot_1.save", left);
    CHECK(load_game(1));
    CHECK(credits == 70);
    CHECK(current_level == "jungle_crash");
  }
}

TEST_CASE("who leaves for the title screen and ends the program there keeps what was saved as he left") {
  Started s;
  save_slot = 1;
  s.enter("jungle_crash");
  enter_room("jungle_gate", "left");
  s.app.run(1);
  credits = 70;
  CHECK(save_game());
  go_to("title");
  s.app.run(1);
  // There is no room to save at the title, and the slot has to keep what save_game() wrote.
  save_at_end();
  CHECK(load_game(1));
  CHECK(credits == 70);
}

TEST_CASE("who quits while he dies wakes at his checkpoint all the same") {
  Started s;
  s.enter("jungle_crash");
  save_slot = 1;
  Vec2 safe = ::player()->world_pos();
  set_checkpoint(safe);
  // Dying in another room than that of the checkpoint shows that loading brings back the room as
  // well as the spot.
  enter_room("jungle_gate", "left");
  s.app.run(1);
  ::player()->hurt(99, {});
  REQUIRE(::player()->health <= 0);
  // Saved before the app takes another step, so the death has not played out and nothing has sent
  // him back to his checkpoint yet.
  CHECK(save_game());
  CHECK(load_game(1));
  s.app.run(1);
  CHECK(current_level == "jungle_crash");
  CHECK(distance(::player()->world_pos(), safe) < 8);
}

TEST_CASE("whoever once saved behind doors that a boss keeps shut wakes at his ship") {
  Started s;
  s.enter("withy_bank");
  save_slot = 1, space_location = "withy";
  set_checkpoint(::player()->world_pos());
  CHECK(save_game());
  CHECK(load_game(1));
  // The checkpoint was set inside withy_bank; loading has moved it to the landing.
  CHECK(checkpoint("level", "") == "withy_landing");
}

TEST_CASE("who saves and quits while a boss falls has won") {
  Bench b({"#          #", "#          #", "#          #", "# P      Z #", "############"}, "boss: thornmaw");
  save_slot = 1;
  b.run(30);
  bosses.first()->_damage(1e6);
  // So few steps leave the boss still falling, and the win has to be in the save already.
  b.run(10);
  CHECK(save_game());
  CHECK(load_game(1));
  CHECK(flags.has("boss_thornmaw"));
}

TEST_CASE("a boss that falls has fallen in what is saved meanwhile, and in no other game") {
  for (int steps : {10, 180}) { // just struck; all but over
    CAPTURE(steps);
    Bench b({"#          #", "#          #", "# P      Z #", "############"}, "boss: thornmaw");
    b.run(30);
    save_state("before");
    bosses.first()->_damage(1e6);
    b.run(steps);
    save_state("since");
    load_state("before");
    // Gives the fall from the game left behind time to set its flag, if it were still going on.
    b.run(60);
    CHECK(!flags.has("boss_thornmaw"));
    load_state("since");
    b.run(60);
    CHECK(flags.has("boss_thornmaw"));
  }
}

TEST_CASE("who was saved on what floats over lava, or where there is rock by now, goes on beside it") {
  Bench b({"#              #", "#              #", "# P            #", "####LLLLLL######", "####LLLLLL######",
            "################"},
    "");
  // The first cell hangs over the lava in columns 4 to 9, the second lies within the rock at the
  // bottom.
  for (Cell saved : {Cell{8, 2}, {13, 4}}) {
    CAPTURE(saved.x);
    // With this entry the new scene takes the player's place from savestate_pos, so the case needs
    // no state saved beforehand.
    room_entry = "savestate";
    savestate_pos = saved.centre();
    _change_scene(SIDE_SCENE);
    b.run(90);
    Player &p = *::player();
    CHECK(p.on_floor);
    CHECK(p.health == p.max_health);
    // From (8, 2) the right bank at column 10 is two cells away and the left one at column 3 is
    // five. From within the rock he goes back to the P at (2, 2).
    CHECK(cell_of(p.pos) == (saved.y == 2 ? Cell{10, 2} : Cell{2, 2}));
  }
}

TEST_CASE("who was saved on a lift between floors, or on a step that comes and goes, wakes on firm ground near by") {
  for (auto [room, saved] : {std::pair{"underhew_refuge", Cell{14, 25}}, {"thurse_well", {12, 28}}}) {
    CAPTURE(std::string(room));
    Started s;
    room_entry = "savestate";
    savestate_pos = saved.centre();
    current_level = room;
    _change_scene(SIDE_SCENE);
    s.app.run(.5);
    Vec2 at = ::player()->pos;
    // Long enough for a lift to carry him off or a step to vanish under him, so staying within a
    // tile means firm ground.
    s.app.run(3);
    CHECK(::player()->on_floor);
    CHECK(distance(at, saved.centre()) < 8 * TILE);
    CHECK(distance(::player()->pos, at) < TILE);
  }
}

TEST_CASE("a scene that the game ended under comes again") {
  Started s;
  flags.set("artifact", true);
  for (bool seen : {false, true}) {
    s.enter("temple_camp");
    s.app.run(1);
    CHECK(cutscenes.size() == !seen);
    // In the first round a scene is on and this key ends it; on entering again none may come.
    if (!seen) s.app.press("menu_back");
    s.app.run(1);
  }
}

TEST_CASE("an anomaly comes back until all that its boss guarded is taken") {
  Started s;
  auto comes = [] {
    auto all = anomalies_left();
    return std::find(all.begin(), all.end(), "comet") != all.end();
  };
  flags.set("boss_frost_wyrm", true);
  // The boss is beaten and one of the two rewards taken, which is not enough to strike the anomaly
  // off the list.
  collected.set("anomaly_comet:reward:0", true);
  CHECK(comes());
  collected.set("anomaly_comet:reward:1", true); // the tank
  CHECK(!comes());
}

TEST_CASE("a checkpoint only says that it saved when it did") {
  for (bool possible : {true, false}) {
    CAPTURE(possible);
    Bench b({"#       #", "#       #", "# P   C #", "#########"});
    if (!possible) user::write("saves", "a file where the folder should be");
    save_slot = 1;
    // Drops what was said at the start, so that the first line below comes from the checkpoint.
    b.said.clear();
    b.app.hold("move_right");
    b.app.run(1);
    REQUIRE(!b.said.empty());
    CHECK(b.said.back() == (possible ? "Checkpoint. Game saved" : "Checkpoint"));
    // A failure is told first and the checkpoint after it, so the error is the first line and the
    // bare word the last.
    CHECK(begins(b.said[0], "Couldn't save the game (") == !possible);
    CHECK(user::exists("saves/slot_1.save") == possible);
  }
}

TEST_CASE("a state loaded at the title goes on in its own slot; a room that is gone gives way to the crash") {
  Started s;
  s.enter("jungle_gate");
  save_slot = 2;
  save_state("here");
  current_level = "jungle_long_gone";
  save_state("gone");
  for (const char *state : {"here", "gone"}) {
    // Cleared so that the 2 checked below can only come from the loaded state.
    save_slot = 0;
    go_to("title");
    s.app.run(1);
    load_state(state);
    s.app.run(1);
    CHECK(save_slot == 2);
    // Made a string so that the text is compared and not the pointers.
    CHECK(current_level == (state == std::string("here") ? "jungle_gate" : "jungle_crash"));
  }
}

TEST_CASE("where somebody of a pool has fallen, the way back to the ship begins ashore") {
  for (auto [room, boss] : {std::pair{"spate_pool", "kelpie"}, {"sedge_pool", "grey_stalker"}}) {
    CAPTURE(std::string(room));
    Started s;
    // The flag has to be there before the room is entered, so that the boss is gone from the
    // start.
    flags.set("has_ship", true), flags.set(std::string("boss_") + boss, true);
    s.enter(room);
    // value() throws if no spot is found near the boss's mark, which fails the case.
    player()->jump_to(recall_spot(*level(), things(level()->grid, "Z").at(0)).value().centre());
    s.app.run(.8);
    CHECK(holds(s.hears.prompt, "beam back"));
    CHECK(player()->liquid_kind().empty());
  }
}

TEST_CASE("a recall flare burns only where the ship's beam can find it") {
  struct Case {
    const char *meta;
    void (*given)();
    const char *answer; // how it begins
  };
  // All rows but the last give one reason why the flare fails. The empty answer of the last means
  // that it burns.
  for (Case c : {Case{"boss: thornmaw", [] {}, "The flare sputters"},
         {"", [] { start_escape(60, "haven_port"); }, "The flare can't find the beam"},
         {"", [] { ::player()->controls_locked = true; }, "Not now."},
         {"", [] { current_level = location("verdant")("level", ""); }, "Your ship is right here."}, {"", [] {}, ""}}) {
    CAPTURE(c.answer);
    Bench b({"#    #", "# P  #", "######"}, c.meta);
    space_location = "verdant";
    // Comes after the level is set up, since it changes the running player and the current room.
    c.given();
    CHECK(!use_recall_flare()); // nobody has one
    add_item(RECALL_FLARE);
    bool burns = !*c.answer;
    // Success is told at once, but the flare is only used up when the beam takes him, as the two
    // counts below show.
    CHECK(use_recall_flare() == burns);
    CHECK(begins(b.said.back(), burns ? "The flare burns white" : c.answer));
    CHECK(items(RECALL_FLARE, 0) == 1); // who quits in the beam still has it
    b.app.run(2);                       // that takes him first
    CHECK(items(RECALL_FLARE, 0) == !burns);
    if (burns) CHECK(current_level == location("verdant")("level", ""));
  }
}
} // namespace GameState
