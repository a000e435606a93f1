/*
 * Checks that a game's record survives being reset, saved, loaded, damaged, renamed and carried
 * into a new cycle. The record is a set of variables shared by the whole namespace, so the tests
 * change them between saving and loading to see which come back. Where a running game is needed, a
 * Started supplies the folder for the files and the app that moves time on. Entering a room or
 * loading starts a fade that holds back the next move, which is why the app is run on after many
 * of them. The later tests turn to rules that read the record: the hunt's effects, the choice of
 * weapon, air and wild rooms.
 */
#include "game/activities/fervor.hpp"
#include "game/activities/omens.hpp"
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/past.hpp"
#include "game/services/saves.hpp"
#include "game/services/ships.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/tonics.hpp"
#include "game/services/words.hpp"
#include "tests/started.hpp"
#include <doctest/doctest.h>
#include <fstream>

namespace GameState {
// The last "sum " is searched from the end, so the same letters earlier in the record don't cut it
// short. The save must exist, as the result of reading is used unasked.
static std::string text_of(const std::string &save) { // without its last line, which is its sum
  std::string text = *user::read(save);
  return text.substr(0, text.rfind("sum "));
}

TEST_CASE("a new game's record is whole, and the same each time") {
  Started s;
  // Two values are spoilt first, so that reset has something to undo.
  credits = 50;
  flags.set("has_ship", true);
  reset();
  CHECK(credits == 0);
  CHECK(fuel == 4);
  CHECK(owned.size() == 4);
  CHECK(current_system == data("galaxy")("start_system", ""));
  Value first = Value::dict(), second = Value::dict();
  // The comparison goes through the list of fields, so a field added later is covered without
  // touching this test.
  for (const Field &f : fields()) first.set(f.name, f.get());
  reset();
  for (const Field &f : fields()) second.set(f.name, f.get());
  CHECK(first == second);
}

TEST_CASE("no two fields of the record have one name") {
  Value names = Value::dict();
  for (const Field &f : fields()) {
    INFO(f.name);
    CHECK(!names.has(f.name));
    names.set(f.name, true);
  }
}

TEST_CASE("while a scene fades, another move is refused and leaves no trace") {
  Started s;
  enter_level("jungle_crash");
  tree.paused = true;
  // The refused move still lifts the pause, but leaves the level as it was. After the fade the
  // same call goes through and notes the way walked as "from>to".
  enter_room("temple_altar", "left");
  CHECK(!tree.paused);
  CHECK(current_level == "jungle_crash");
  bool after = false;
  after_fade([&] { after = true; });
  CHECK(!after);
  s.app.run(.6);
  CHECK(after);
  CHECK(on_foot());
  enter_room("temple_altar", "left");
  CHECK(current_level == "temple_altar");
  CHECK(field("links_walked")->get().has("jungle_crash>temple_altar"));
}

TEST_CASE("a slot keeps the game, the save before it, and its own difficulty") {
  Started s;
  // No slot is chosen and no room entered yet, so nothing is written.
  CHECK(!save_game());
  save_slot = 2;
  s.enter("jungle_crash");
  difficulty = "hard";
  credits = 100;
  hair_color = "#123456";
  checkpoint.set("pos", Vec2{3, 4.5});
  CHECK(save_game());
  credits = 200;
  // The second save moves the first to the .bak file: 200 is now in the slot and 100 behind it.
  CHECK(save_game());
  CHECK(latest_slot() == 2);
  CHECK(free_slot() == 1);

  // The record is emptied and the difficulty changed, so that what the checks find can only have
  // come from the file. Each subcase below runs the test again from the top.
  reset();
  difficulty = "easy";
  CHECK(load_game(2));
  CHECK(credits == 200);
  CHECK(difficulty == "hard");
  CHECK(hair_color == Color("#123456"));
  CHECK(checkpoint("pos", Vec2()) == Vec2{3, 4.5});
  s.app.run(.6);

  SUBCASE("a file cut short falls back to the one before") {
    for (int n : {100, 200}) { // the room that was entered has saved, too
      credits = n;
      CHECK(save_game());
    }
    // 300 bytes cut the text off in the middle. Loading then takes the .bak, which the loop has
    // left at 100.
    std::filesystem::resize_file(s.folder + "/saves/slot_2.save", 300);
    CHECK(load_game(2));
    CHECK(credits == 100);
  }
  SUBCASE("and so does one with a number that isn't what was saved") {
    for (int n : {100, 200}) {
      credits = n;
      items = Value::dict({{"medkit", 3}});
      CHECK(save_game());
    }
    std::string text = *user::read("saves/slot_2.save"), path = s.folder + "/saves/slot_2.save";
    size_t at = text.find("medkit") + 6;
    while (!std::isdigit(text[at])) at++;
    // The 3 becomes a 9, so the text still reads well and only the sum tells that it was changed.
    // The older file gives back 100 credits and 3 medkits.
    std::ofstream(path) << text.replace(at, 1, "9");
    CHECK(load_game(2));
    CHECK(credits == 100);
    CHECK(items("medkit", 0) == 3);
  }
  SUBCASE("with both gone the slot says so, no new game takes it, and loading changes nothing") {
    for (const char *end : {"", ".bak"}) std::filesystem::resize_file(s.folder + "/saves/slot_2.save" + end, 300);
    CHECK(game_slots()[2].damaged);
    CHECK(!game_slots()[2].used);
    save_slot = 1;
    CHECK(save_game());
    // Slot 1 has just been taken and slot 2 is damaged, so 3 is the next one free. Offering 2
    // would let a new game overwrite files that might still be rescued.
    CHECK(free_slot() == 3);
    CHECK(!load_game(2));
    CHECK(credits == 200);
  }
  SUBCASE("deleting leaves nothing behind") {
    delete_game(2);
    // The slot that was being played is gone and no other is left, so none is chosen.
    CHECK(save_slot == 0);
    CHECK(user::list("saves").empty());
  }
  SUBCASE("a value of another kind is not taken over") {
    Value v = parse(text_of("saves/slot_2.save"));
    // The text and the number don't fit their fields, which keep an empty record's values, while 7
    // is taken. The largest integer must come in reduced, or doubling it below would overflow.
    v.edit("vars").set("credits", "many").set("items", 3).set("scrap", 7).set("relics", INT64_MAX);
    user::write("saves/slot_2.save", write(v));
    CHECK(load_game(2));
    CHECK(credits == 0);
    CHECK(items.kind() == Value::DICT);
    CHECK(scrap == 7);
    CHECK(relics + relics > 0); // still a number to reckon with
  }
}

TEST_CASE("three games lie side by side") {
  Started s;
  s.enter("jungle_crash");
  for (int slot : {1, 2, 3}) {
    save_slot = slot;
    player_name = "Mara " + std::to_string(slot);
    hunter_level = slot * 10;
    CHECK(save_game());
    std::string file = format("saves/slot_%d.save", {slot}); // the second was played last
    Value v = parse(text_of(file));
    // The stamps are set by hand, as three saves in a row may fall into one second. Slot 2 is one
    // second later than the other two.
    user::write(file, write(v.set("saved", slot == 2 ? "2031-05-02 10:00:01" : "2031-05-02 10:00:00")));
  }
  CHECK(free_slot() == 0);
  CHECK(latest_slot() == 2);
  delete_game(2);
  CHECK(save_slot == 3);
  CHECK(free_slot() == 2);
  CHECK(latest_slot() == 1); // the lower of two from the same second
  CHECK(load_game(1));
  CHECK(player_name == "Mara 1");
  CHECK(save_slot == 1);
  CHECK(game_slots()[3].name == "Mara 3");
  CHECK(game_slots()[3].level == 30);
  s.app.run(1);
  // Slot 3 now bears a stamp far ahead. The save made after it in slot 1 must still count as the
  // latest.
  Value ahead = parse(text_of("saves/slot_3.save")); // then the clock was set right
  user::write("saves/slot_3.save", write(ahead.set("saved", "2060-01-01 00:00:00")));
  CHECK(save_game());
  CHECK(latest_slot() == 1);
}

TEST_CASE("a save state that is loaded loses nobody's game") {
  struct Case {
    const char *what, *now;
    double played; // by then
    bool title;
    int64_t goes_on;
    std::string kept;
  };
  // The state is taken at 100 seconds. At 130 so little is lost that nothing is kept, at 9000 the
  // running game is set aside first. Another name or another beginning counts as another game,
  // however short it was. From the title the state goes on in slot 2, so it is Mara's game there
  // that is kept, not Ada's.
  for (const Case &c :
    {Case{"a moment later", "Mara", 130, false, 1, ""}, {"hours later", "Mara", 9000, false, 1, "Mara"},
      {"another explorer", "Ada", 10, false, 1, "Ada"}, {"a new game of the same name", "Mara", 30, false, 1, "Mara"},
      {"at the title, after another's game", "Ada", 9000, true, 2, "Mara"}}) {
    CAPTURE(c.what);
    Started s;
    s.enter("jungle_crash");
    save_slot = c.title ? 2 : 1;
    player_name = "Mara", play_time = 100;
    save_state();
    play_time = 500;
    if (c.title) save_game();
    save_slot = 1, player_name = c.now, play_time = c.played;
    // Name and slot are the same here, so the beginning is what tells the two games apart.
    if (begins(c.what, "a new game")) field("begun")->set("later");
    save_game();
    if (c.title) {
      go_to("title");
      s.app.run(1);
    }
    std::string said = load_state();
    s.app.run(1);
    CHECK(holds(said, "Before Load") == !c.kept.empty());
    CHECK(save_slot == c.goes_on);
    // The state's own 100 seconds, and a little for the time run since.
    CHECK(play_time < 110);
    if (c.kept.empty()) continue;
    for (int i = 0; i < 2; i++) { // twice more, and it is still there
      // Far enough from the state for another copy to be set aside each time. The first one moves
      // back to the third place, where it is looked for below.
      play_time = 9000;
      load_state();
      s.app.run(1);
    }
    load_state("before_load_3");
    s.app.run(1);
    CHECK(player_name == c.kept);
    CHECK(play_time >= (c.title ? 500 : c.played));
  }
}

TEST_CASE("a save state lies over the running game, and its name stays in its folder") {
  Started s;
  CHECK(save_state() == "Save states work on foot or in space, not here.");
  CHECK(load_state("x") == "No save state 'x'. Press F5 or type 'state save x' first.");
  s.enter("jungle_crash");
  difficulty = "hard";
  credits = 10;
  CHECK(save_state("../a/b") == "Saved state '../a/b' (jungle_crash).");
  CHECK(save_states().size() == 1);
  // The slashes and dots of the name must not lead out of the folder. The player still reads the
  // name as it was typed.
  const std::string file = "savestates/" + safe_name("../a/b") + ".state";
  CHECK(std::filesystem::exists(s.folder + "/" + file));
  Value older = parse(text_of(file)); // from before there was scrap
  older.edit("vars").erase("scrap");
  user::write(file, write(older));
  difficulty = "easy";
  credits = 99;
  scrap = 7;
  _tonics.set("storm_vial", 60.); // drunk since: it is in the bag again
  save_slot = 2;
  enter_space(); // loading waits until this has faded
  CHECK(load_state("../a/b") == "Loaded state '../a/b' (jungle_crash).");
  // The load has been accepted but waits for the fade, so the old credits are still there.
  CHECK(credits == 99);
  s.app.run(1.2);
  CHECK(credits == 10);
  // The older state has no scrap, and the 7 from the running game must not shine through.
  // Difficulty and slot stay those of the running game, as a state doesn't bring them along.
  CHECK(scrap == 0);
  CHECK(difficulty == "easy");
  CHECK(_tonics.size() == 0);
  CHECK(save_slot == 2);
}

TEST_CASE("a finished game goes on in a new cycle, and its file stays until the new one is saved") {
  Started s;
  // There is no finished save in the slot yet.
  CHECK(!start_new_game_plus(1));
  save_slot = 1;
  s.enter("jungle_crash");
  for (const char *done : {"game_finished", "fire_told"}) flags.set(done, true);
  player_name = "Mara";
  relics = 12;
  credits = 500;
  ng_plus = 2;
  difficulty = "hard";
  CHECK(save_game());
  difficulty = "easy"; // of another game, played since
  CHECK(start_new_game_plus(1));
  // The difficulty comes from the file and not from what was played since. Name, relics and
  // lessons go along, credits and the ending don't.
  CHECK(difficulty == "hard");
  CHECK(player_name == "Mara");
  CHECK(relics == 12);
  CHECK(credits == 0);
  CHECK(!flags.has("game_finished"));
  CHECK(flags.has("fire_told")); // lessons were learnt
  CHECK(ng_hp_mult() == 2.5);
  CHECK(game_slots()[1].finished);
  s.app.run(1);
  // Starting in a taken slot leaves its file alone. Mara is still listed until Ada's first save
  // replaces her.
  start_new_game("Ada", {}, 1); // in its place
  CHECK(game_slots()[1].name == "Mara");
  s.app.run(1);
  s.enter("jungle_crash");
  CHECK(save_game());
  CHECK(game_slots()[1].name == "Ada");
}

// A row gives the old name, the new one and, where the value lies inside a dictionary, the name of
// that dictionary.
const Rows<Past> past{{"test_bones", "relics"}, {"test_won", "game_finished", "flags"}};
TEST_CASE("what older saves call otherwise is there under its new name, in the game and in a new cycle") {
  Started s;
  save_slot = 1;
  s.enter("jungle_crash");
  relics = 12;
  flags.set("game_finished", true);
  CHECK(save_game());
  const std::string file = "saves/slot_1.save";
  Value old = parse(text_of(file)), &vars = old.edit("vars");
  // The old save is made by hand: the value is copied under the old name before the new one is
  // erased.
  vars.set("test_bones", vars["relics"]).erase("relics");
  vars.edit("flags").set("test_won", true).erase("game_finished");
  CHECK(user::write(file, write(old)) == "");
  CHECK(load_game(1));
  s.app.run(1);
  CHECK(relics == 12);
  CHECK(flags("game_finished", false));
  CHECK(!flags.has("test_won"));
  // A new cycle reads the file anew, so the old names have to be understood on this way too.
  CHECK(start_new_game_plus(1));
  CHECK(relics == 12);
}

TEST_CASE("an old ship's parts find their slots") {
  Started s;
  std::string core = data("shop")["jump_cores"].items().at(0).first;
  equipped = Value::dict({{"engine", core}});
  gear.set("reserve_tank", true);
  // The core sits in the engine's place. It moves to the jump slot, the plain engine takes its
  // place, and the tank changes from gear to a part that raises the fuel capacity to 8.
  migrate_ship();
  CHECK(equipped("jump", "") == core);
  CHECK(equipped("engine", "") == "ion_drive");
  CHECK(fuel_capacity() == 8);
  CHECK(!gear.has("reserve_tank"));
}

TEST_CASE("what goes on out there tells on the hunt, not on the ship") {
  struct Case {
    void (*given)();
    const char *key;
    double factor;
  };
  // Fervor 4 raises the loot but not yet the damage, which starts at 5 with a tenth. The ship's
  // damage stays at 1 even then.
  for (Case c : {Case{[] {}, "loot_mult", 1}, {[] { hunters_moon = space_location; }, "loot_mult", 1.25},
         {[] { field("_pit_call")->set("blood"); }, "damage_taken_mult", 2}, {[] { _fervor = 4; }, "loot_mult", 1.2},
         {[] { _fervor = 4; }, "damage_mult", 1}, {[] { _fervor = 5; }, "damage_mult", 1.1},
         {[] { _fervor = 5; }, "ship_damage_mult", 1}}) {
    CAPTURE(c.key);
    Started s;
    current_scene = SIDE_SCENE;
    c.given();
    CHECK(mod_value(c.key) == doctest::Approx(c.factor));
  }
}

TEST_CASE("special weapons are chosen among themselves") {
  Started s;
  CHECK(current_ground_weapon() == "");
  for (const char *id : {"blaster", "rapid", "fire", "ice"}) give_ground_weapon(id);
  CHECK(current_ground_weapon() == "ice");
  // The blaster isn't a special and is passed over: forward from ice wraps to rapid, and back from
  // there wraps to ice again.
  cycle_ground_weapon();
  CHECK(current_ground_weapon() == "rapid");
  cycle_ground_weapon(-1);
  CHECK(current_ground_weapon() == "ice");
  give_ground_weapon("fire");
  CHECK(current_ground_weapon() == "fire");
  // An index beyond the list falls back to the last special.
  ground_weapon_index = 99;
  CHECK(current_special_weapon() == "ice");
}

TEST_CASE("air, and what counts as a wild room") {
  struct Case {
    const char *room, *air;
    bool has;
  };
  // The room's own entry goes before what its world says, and is read without regard to spaces or
  // capitals. Without one, Myr has no air and Haven has.
  for (Case c : {Case{"myr_cave", nullptr, false}, {"myr", nullptr, false}, {"myr_cave", "yes", true},
         {"haven_port", " No ", false}, {"haven_port", "0", false}, {"haven_port", nullptr, true}}) {
    CAPTURE(c.room);
    Value meta = Value::dict();
    if (c.air) meta.set("air", c.air);
    CHECK(has_air(c.room, meta) == c.has);
  }
  CHECK(!wild_world(Value::dict({{"id", "haven"}, {"kind", "planet"}})));
  CHECK(wild_room(Value::dict({{"theme", "jungle"}})));
  // The key alone makes it an inside room, even with nothing written in it.
  CHECK(!wild_room(Value::dict({{"theme", "jungle"}, {"inside", ""}})));
}
} // namespace GameState
