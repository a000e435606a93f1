/*
 * Plays the console the way a player or a script would: keys and text go in as input events or
 * through Console::run, and the results are read from the drawn texts, Console::entries, GameState
 * and the pause flag. The in-game cases start from Opened, whose shows and last both step the app
 * before they look, so what was just logged or typed has a frame to arrive. The last case runs
 * whole scripts through play and compares their printed output. State is shared within a case, so
 * the order of its commands matters.
 */
#include "game/services/console.hpp"
#include "game/services/ships.hpp"
#include "game/ui/pause_menu.hpp"
#include "tests/played.hpp"
#include "tests/started.hpp"
#include <doctest/doctest.h>

namespace {
// Starts the console but leaves its panel shut. Cases that need the panel open it themselves,
// while Console::run works either way.
struct Opened : Started {
  Opened() {
    Console::start();
    app.steps(1);
    // Comes after a step, so that lines logged during the start are dropped too and a case can
    // count entries from zero.
    Console::run("clear");
  }
  // Compares whole drawn texts, so a longer text that merely contains the wanted one does not
  // count.
  bool shows(std::string_view text) {
    app.steps(1);
    for (const Drawn &d : app.drawn())
      if (d.text == text) return true;
    return false;
  }
  // An empty log and an empty last entry both give "", so a case that expects "" clears the log
  // beforehand.
  std::string last() {
    app.steps(1);
    return Console::entries.empty() ? "" : Console::entries.back().text;
  }
};
} // namespace

TEST_CASE("the log has an entry for each line, and a badge counts errors until somebody looks") {
  Opened s;
  // One call is one error for the badge, though it makes three entries: "one", "" and "three".
  // Line ends at the tail add nothing, and neither does the blank log that follows.
  error("one\n\nthree\n\n");
  log(" \n");
  CHECK(s.shows("1 new error  (press ~ to see)"));
  CHECK(Console::entries.size() == 3);
  CHECK(Console::entries[1].text == "");
  error("again [b]");
  CHECK(s.shows("2 new errors  (press ~ to see)"));
  Console::open();
  CHECK(s.shows("again [b]"));
  // With the panel open the errors count as seen, so the badge must be gone while the text itself
  // is drawn, its brackets untouched.
  CHECK(!s.shows("2 new errors  (press ~ to see)"));
}

TEST_CASE("a full log keeps its newest lines, and the panel stays at its end unless it is read") {
  Opened s;
  Console::open();
  for (int i = 1; i <= 3500; i++) log(std::to_string(i));
  CHECK(s.shows("3500"));
  CHECK(Console::entries.size() == 3500);
  // Trimming happens in one go. 3500 entries are still kept, and the next one cuts the log down to
  // 502 up to 3501, which is 3000 entries.
  log("3501");
  CHECK(s.shows("3501"));
  CHECK(Console::entries.size() == Console::MAX_LINES);
  CHECK(Console::entries[0].text == "502");
  // Scrolls back over the panel. From here a new line must not pull the view down, so 3502 stays
  // out of sight and 3450 is in it.
  input::send({.kind = Event::WHEEL, .value = 10, .at = {600, 200}});
  log("3502");
  CHECK(!s.shows("3502"));
  CHECK(s.shows("3450"));
}

TEST_CASE("the key that opens the console holds the game, and types nothing") {
  Opened s;
  // A press sends the character along as well, as a keyboard does, so the console has to swallow
  // the text besides acting on the key.
  auto grave = [](bool down, bool repeat = false) {
    input::send({.code = KEY_GRAVE, .down = down, .repeat = repeat});
    if (down) input::send({.kind = Event::TEXT, .text = "`"});
  };
  // Closing must give back the pause state found at opening, so both are tried.
  for (bool paused : {false, true}) {
    tree.paused = paused;
    grave(true);
    // Repeats of a held key must not toggle. One press and five repeats would make six toggles and
    // leave the console shut.
    for (int i = 0; i < 5; i++) grave(true, true);
    grave(false);
    CHECK(Console::is_open);
    CHECK(tree.paused);
    s.app.type("where");
    CHECK(s.shows("where"));
    s.app.key(KEY_ENTER);
    // Enter logs the command first and its reply after it, which puts the typed line second from
    // the end.
    CHECK(Console::entries.end()[-2].text == "where");
    s.app.key(KEY_ESCAPE);
    CHECK(!Console::is_open);
    CHECK(tree.paused == paused);
  }
}

TEST_CASE("over a window the console takes clicks and the pad, and the game goes on once both are closed") {
  Opened s;
  s.enter("jungle_crash");
  pause_menu().open("inventory");
  s.app.steps(5);
  Console::open();
  s.app.steps(5);
  for (bool down : {true, false}) // on "Back"
    input::send({.kind = Event::MOUSE, .code = MOUSE_LEFT, .down = down, .at = {640, 620}});
  input::send({.kind = Event::BUTTON, .code = PAD_START, .down = true});
  input::send({.kind = Event::BUTTON, .code = PAD_START});
  // Neither the click on the button underneath nor the pad's start button may reach the menu while
  // the console lies over it.
  CHECK(pause_menu().page == "inventory");
  pause_menu().close(); // by itself, as somebody is sent elsewhere
  s.app.key(KEY_ESCAPE);
  CHECK(!Console::is_open);
  // The pause belonged to a menu that has closed meanwhile, so restoring what held at opening
  // would leave the game stuck in a pause.
  CHECK(!tree.paused);
}

TEST_CASE("Tab completes, Up and Down bring back what was typed") {
  Opened s;
  Console::open();
  struct Case {
    const char *typed, *becomes, *lists;
  };
  // becomes is the field after Tab and lists is what Tab logged. A single match is filled in with
  // a blank behind it, several are listed, and a wrong capital matches nothing.
  for (Case c : {Case{"wa", "warp ", ""}, {"s", "s", "save  space  state  speed"}, {"Wa", "Wa", ""},
         {"give ab", "give ability ", ""}, {"give ability dou", "give ability double_jump ", ""},
         {"give part pulse", "give part pulse_blaster ", ""}, {"space verd", "space verdant ", ""},
         {"difficulty ", "difficulty ", "easy  normal  hard"}, {"god x", "god x", ""}}) {
    CAPTURE(c.typed);
    Console::run("clear");
    s.app.type(c.typed);
    s.app.key(KEY_TAB);
    // Marks the end of the field, so that the blank behind a finished word shows up in an exact
    // comparison.
    s.app.type("|");
    CHECK(s.shows(c.becomes + std::string("|")));
    CHECK(s.last() == c.lists);
    // Empties the field for the next case. The longest one, "give ability double_jump |", has 26
    // characters, so forty presses suffice.
    for (int i = 0; i < 40; i++) input::send({.code = KEY_BACKSPACE, .down = true, .repeat = i > 0});
    input::send({.code = KEY_BACKSPACE});
  }
  for (const char *line : {"where", "where", "fps"}) {
    s.app.type(line);
    s.app.key(KEY_ENTER);
  }
  // Types a mark to find the field and takes it out again. The walk through the history relies on
  // this not losing its place.
  auto typed = [&] { // the last text drawn is the field's
    s.app.type("|");
    std::string text;
    for (const Drawn &d : s.app.drawn())
      if (ends(d.text, "|")) text = d.text;
    s.app.key(KEY_BACKSPACE);
    return text;
  };
  CHECK(typed() == "|");
  // "where" was entered twice but is kept once: the third Up stays on the oldest line, and a
  // single Down from there already gives "fps". Going down past the newest line empties the field
  // and stays there.
  for (auto [key, text] : {std::pair{KEY_UP, "fps|"}, {KEY_UP, "where|"}, {KEY_UP, "where|"}, {KEY_DOWN, "fps|"},
         {KEY_DOWN, "|"}, {KEY_DOWN, "|"}}) {
    s.app.key(key);
    CHECK(typed() == text);
  }
}

TEST_CASE("commands answer") {
  Opened s;
  s.enter("jungle_crash");
  // Entering the room may have changed the state. From a reset, 250 given credits make exactly
  // 250.
  GameState::reset();
  struct Case {
    const char *line, *reply;
  };
  // The lines run in order on one state. The third part finds no free slot because of those fitted
  // before it, and the second delete fails because of the first. Command names ignore capitals,
  // ids do not. Amounts are clamped: fuel to 4 cells, salvage to 1000000000, speed to between 0.05
  // and 4.
  for (Case c : std::initializer_list<Case>{
         {"  ", ""},
         {"GOD", "God mode ON: no damage, endless double jumps."},
         {"god", "God mode OFF."},
         {"nothing at all", "Unknown command 'nothing'. Type help."},
         {"give credits", "Usage: give <weapon|ability|gear|part|item|credits|salvage|fuel> <id or amount> [count]"},
         {"give credits 250", "+250 credits."},
         {"give fuel 99", "Fuel: 4 cells."},
         {"give salvage 99999999999999999999", "+1000000000 salvage."},
         {"give weapon Fire", "No weapon 'Fire'. Tab lists them."},
         {"give weapon fire", "Gave weapon fire."},
         {"give item medkit 3", "Gave item medkit."},
         {"give part reserve_tank", "Gave part reserve_tank, fitted."},
         {"give part gimbal_mount", "Gave part gimbal_mount, fitted."},
         {"give part lodestar_rack", "Gave part lodestar_rack (in the hangar: No free utility slot)."},
         {"give moon 1", "Can't give a 'moon'."},
         {"warp ../../tests/x", "No room '../../tests/x'. Type rooms to list them."},
         {"rooms no_such_room", ""},
         {"anomaly nowhere", "No anomaly called 'nowhere'."},
         {"flag has_ship", "has_ship: off"},
         {"flag has_ship yes", "has_ship: on"},
         {"flag", "has_ship"},
         {"flag has_ship off", "has_ship: off"},
         {"difficulty brutal", "Usage: difficulty <easy|normal|hard>"},
         {"difficulty hard", "Difficulty: Hard."},
         {"speed 10", "Game speed 4.00."},
         {"speed 0", "Game speed 0.05."},
         {"speed 1", "Game speed 1.00."},
         {"speed", "Game speed is 1.00."},
         {"state", "No save states yet. Press F5 or type 'state save <name>'."},
         {"state load", "No save state 'quick'. Press F5 or type 'state save quick' first."},
         {"state delete", "Usage: state delete <name>"},
         {"state save", "Saved state 'quick' (jungle_crash)."},
         {"state delete quick", "Deleted 'quick'."},
         {"state delete quick", "No save state 'quick'."},
       }) {
    CAPTURE(c.line);
    CHECK(Console::run(c.line) == c.reply);
  }
  CHECK(GameState::credits == 250);
  CHECK(GameState::items("medkit", 0) == 3);
  CHECK(GameState::ground_weapons.has("fire"));
  CHECK(GameState::owned.has("lodestar_rack"));

  CHECK(Console::run("save") == "Saved to " + s.folder + "/console_log.txt");
  std::string file = user::read("console_log.txt").value_or("");
  CHECK(holds(file, "  command  god\n"));
  CHECK(holds(file, "  warning  Unknown command 'nothing'. Type help.\n"));
  Console::run("clear");
  CHECK(s.last() == "");
}

TEST_CASE("what leaves the scene closes the console first") {
  Opened s;
  s.enter("jungle_crash");
  Console::run("state save here");
  Console::run("state save");
  // Closing by Escape would keep this pause. Leaving the scene has to lift it, or the next scene
  // would stand still.
  tree.paused = true; // by a menu
  Console::open();
  s.app.key(KEY_F9);
  CHECK(!Console::is_open);
  CHECK(!tree.paused);
  // Lets the change of scene finish before the next one is asked for.
  s.app.run(.6);
  for (const char *line : {"space", "state load here", "title"}) {
    CAPTURE(line);
    Console::open();
    Console::run(line);
    CHECK(!Console::is_open);
    CHECK(!tree.paused);
    s.app.run(.6);
  }
  Console::open();
  // There is no such state, so nothing leaves the scene and the console stays open to show the
  // answer.
  Console::run("state load elsewhere");
  CHECK(Console::is_open);
}

TEST_CASE("a script begins a new game, and the console's commands shape it") {
  // The folder is shared by the whole program, so the old one is remembered and put back after the
  // script.
  std::string was = user::folder(), folder = std::filesystem::temp_directory_path() / "script_saves";
  user::set_folder(folder);
  // The saved state holds 300 + 10000 = 10300 credits. The 50 given later vanish with the load,
  // while god mode outlasts it. Nothing after quit is carried out, so the last print leaves no
  // output.
  Played p = play(R"(
new Mara
print player_name
print ground_weapons
print abilities
console give credits 300
console give weapon rapid
console unlock
console give ability dash
console difficulty hard
console speed 2
console god
console state save camp
console give credits 50
console space verdant
print space_location
console state load camp
print room
print credits
console heal
console save
console title
console where
console quit
print credits
)");
  std::filesystem::remove_all(folder);
  user::set_folder(was);
  CHECK(p.fault == "");
  CHECK(p.code == 0);
  CHECK(replace(p.out, folder, "FOLDER") == R"(player_name = "Mara"
ground_weapons = []
abilities = {}
+300 credits.
Gave weapon rapid.
Everything unlocked, +10000 credits.
Gave ability dash.
Difficulty: Hard.
Game speed 2.00.
God mode ON: no damage, endless double jumps.
Saved state 'camp' (temple_camp).
+50 credits.
space_location = "verdant"
Loaded state 'camp' (temple_camp).
room = temple_camp
credits = 10300
Healed.
Saved to FOLDER/console_log.txt
Scene: title   Room: temple_camp   System: threshold   Location: verdant   God mode: on
)");
  // What gets a mere warning at the panel is a fault in a script, reported with the script's line.
  CHECK(play("new\nconsole wrap somewhere").fault == "FILE:2: the console has no command \"wrap\"\n");
}
