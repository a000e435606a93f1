/*
 * Plays the interface of a side-view room and checks it by what was drawn: texts, widths of
 * coloured bars, sizes and planes. Most tests build a small room, speak to its interface or to the
 * message log, let some time pass and then look at the drawing. A change shows only after a step,
 * so each check needs at least one between it and the call. The log is not part of the room and is
 * emptied at the start of each such test. Several checks rest on exact times, so a change to how
 * long something is shown will move them.
 */
#include "game/fx/escape_clock.hpp"
#include "game/services/actions.hpp"
#include "game/services/controls.hpp"
#include "game/services/message_log.hpp"
#include "game/services/news.hpp"
#include "game/services/options.hpp"
#include "game/services/planes.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/ui/pause_menu.hpp"
#include "game/ui/side_hud.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
// Finds the interface among all that are registered, and requires that there is one. Clearing the
// log last also removes whatever building the room may have told.
struct Seen : Bench {
  SideHud *h = nullptr;
  Seen() : Bench({"#          #", "#          #", "############"}, "name: The Hollow\n") {
    for (Hud *one : hud)
      if (auto *found = as<SideHud>(one)) h = found;
    REQUIRE(h);
    MessageLog::clear();
  }
  // Takes the planes from the interface upwards, so the log is included. The rows come in the
  // order in which they were drawn, so a text with line breaks in it checks that rows follow each
  // other.
  std::string texts() { // of the interface, each on its line
    std::string all;
    for (const Drawn &d : app.drawn())
      if (d.plane >= Plane::HUD && !d.text.empty()) all += d.text + "\n";
    return all;
  }
  bool shows(std::string_view text) { return holds(texts(), text); }
  // Counts the plane of the interface alone, and only the exact colour. For a bar the sum is its
  // length in pixels.
  double wide(Color c) { // all that is drawn in this colour
    double w = 0;
    for (const Drawn &d : app.drawn())
      if (d.plane == Plane::HUD && d.color == c) w += d.bounds.w;
    return w;
  }
  // A burst has the size of a pip, 18 by 18, but no texture, which tells the two apart.
  int bursts() { // the flash over pips that were lost or won
    int n = 0;
    for (const Drawn &d : app.drawn()) n += d.plane == Plane::HUD && d.bounds.size() == Vec2{18, 18} && !d.tex;
    return n;
  }
};
using Texts = std::vector<std::string>;
std::string words(int n) {
  std::string all = "Tahm:";
  for (int i = 0; i < n; i++) all += " word";
  return all;
}
} // namespace

TEST_CASE("the room's name stands over it, all other news goes to the log") {
  Seen s;
  s.app.run(4);
  // The name is hidden first, so that its showing further down can only come from the toast.
  hud.call(&Hud::hide_info, true, 9.);
  s.app.steps(1);
  CHECK(!s.shows("The Hollow"));
  toast("The Hollow", true);
  toast("Checkpoint", true, "#7fe09a");
  toast("Press {jump} to jump");
  // Nothing but white space is no news: it must not leave an empty row in the log.
  toast("  \n ");
  s.app.steps(2);
  CHECK(MessageLog::messages() == Texts{"Checkpoint", "Press Space to jump"});
  CHECK(s.shows("The Hollow\n"));
  CHECK(s.wide("#7fe09a") == 0); // on the plane of the log
  hud.call(&Hud::clear_toast);
  s.app.run(.2);
  CHECK(!s.shows("The Hollow\n"));
}

TEST_CASE("a message of many rows can be read from its first one on") {
  Seen s;
  std::string text;
  // Fifty letters after each number make every word fill a row of its own, so one message takes
  // five rows.
  for (int row = 1; row <= 5; row++) text += format("row%d", {row}) + std::string(50, 'm') + " ";
  MessageLog::add("before");
  MessageLog::add(text);
  // Three rows are in sight at a time. For 2 that means rows 2 and 4 show, while 1 and 5 don't.
  auto at = [&](int first) {
    return s.shows(format("row%d", {first})) && s.shows(format("row%d", {first + 2})) &&
      !s.shows(format("row%d", {first - 1})) && !s.shows(format("row%d", {first + 3}));
  };
  s.app.run(3);
  CHECK(at(1));
  s.app.run(2);
  CHECK(at(2));
  s.app.run(3);
  CHECK(at(3));
  s.app.run(3);
  // Row 3 is the last that can stand on top, as rows 3 to 5 end the message; more time must not
  // scroll beyond it.
  CHECK(at(3));
}

TEST_CASE("whatever is told at once can be read, and soon what came last") {
  Seen s;
  for (int i = 1; i <= 5; i++) MessageLog::add(format("news%d", {i}));
  s.app.run(1.5);
  CHECK(s.shows("news1\nnews2\nnews3\n"));
  s.app.run(1);
  CHECK(s.shows("news3\nnews4\nnews5\n"));
  s.app.run(2);
  // A change of device has the messages written anew, which must not make those already read wait
  // for their turn again.
  Controls::device_switched();
  MessageLog::add("It's barred."); // all was read: this shows at once
  s.app.steps(1);
  CHECK(s.shows("It's barred."));
  for (int i = 0; i < 50; i++) MessageLog::add(format("a shower of %d", {i}));
  // Fifty at once may not take fifty turns: nine seconds have to do for reaching the last.
  s.app.run(9);
  CHECK(s.shows("a shower of 49"));
  // Three long ones take longer than three short ones.
  for (int i = 0; i < 5; i++) MessageLog::add(format("long%d ", {i}) + std::string(50, 'm'));
  // The short ones had moved on after two and a half seconds; here the first is still there after
  // three.
  s.app.run(3);
  CHECK(s.shows("long0"));
  s.app.run(3);
  CHECK(!s.shows("long0"));
  CHECK(s.shows("long1"));
}

TEST_CASE("what is of use only now is read before all that waits") {
  Seen s;
  for (int i = 0; i < 9; i++) MessageLog::add(format("news%d ", {i}) + std::string(40, 'm'));
  s.app.run(3);
  toast_now("Hot!");
  toast_now("Hotter!");
  MessageLog::add("And more.");
  // The same words again move to the end instead of standing there twice, hence "Hotter!" comes
  // first below.
  toast_now("Hot!");
  s.app.steps(1);
  CHECK(s.shows("Hotter!\nHot!\n")); // once, and not counted: another came in between
  CHECK(!s.shows("And more."));
  // The urgent ones go after their time, and the reading of what waited goes on where it was
  // broken off.
  s.app.run(6);
  CHECK(!s.shows("Hot!"));
  CHECK(s.shows("news"));
  s.app.run(30);
  CHECK(s.shows("And more."));
}

TEST_CASE("what one gathers in one go is a single row, and pushes nothing else out") {
  Seen s;
  MessageLog::add("A lesson");
  // The two kinds take turns, so a new count has to find its earlier row even when it is not the
  // last one. Only the number differs between them.
  for (int i = 1; i <= 20; i++) {
    MessageLog::add(format("Salvage (%d)", {i}));
    MessageLog::add(format("Fuel cell collected (%d / 30)", {i}));
  }
  s.app.steps(1);
  CHECK(s.shows("A lesson\nSalvage (20)\nFuel cell collected (20 / 30)\n"));
  s.app.run(9);
  MessageLog::add("Salvage (21)"); // later, it is news again
  // The lesson, the two rows of the first go, and a fresh one, since nine seconds have passed.
  CHECK(MessageLog::messages().size() == 4);
}

TEST_CASE("the log counts repeats, breaks long lines and scrolls back") {
  Seen s;
  for (int i = 0; i < 3; i++) MessageLog::add("It's barred.");
  s.app.steps(2);
  CHECK(MessageLog::messages().size() == 1);
  CHECK(s.shows("It's barred. x3"));
  MessageLog::add("Something else.");
  MessageLog::add("It's barred.");
  // Only a repeat of the last message is counted. With another in between, the same words make a
  // new row.
  CHECK(MessageLog::messages().size() == 3);
  s.app.run(20);
  MessageLog::add("It's barred.");
  // Here it does repeat the last one, but twenty seconds later, so it is told again instead of
  // counted.
  CHECK(MessageLog::messages().size() == 4);

  for (int i = 0; i < 160; i++) MessageLog::add(format("line %d", {i}));
  // The log keeps the last 150 and drops the oldest.
  CHECK(MessageLog::messages().size() == 150);
  s.app.run(9); // the last of them are still being read
  MessageLog::add("A long one " + std::string(40, 'm') + " " + std::string(30, 'm'));
  s.app.steps(1);
  CHECK(s.shows("line 159\nA long one"));
  // What is broken off a long line goes on in the next row, set in by three spaces.
  CHECK(s.shows("\n   mmm"));
  s.app.key(KEY_PAGE_UP);
  // One press goes back by the three rows in sight: from 159 and the two rows of the long one to
  // 156 up to 158.
  CHECK(s.shows("line 156\nline 157\nline 158\n"));
  s.app.key(KEY_PAGE_UP);
  CHECK(s.shows("line 153\nline 154\nline 155\n"));
  // Whoever has scrolled back is brought to the end again by anything new.
  MessageLog::add("new");
  s.app.steps(1);
  CHECK(s.shows("new\n"));

  CHECK(MessageLog::panel_rect().w > 0);
  pause_menu().open("main");
  s.app.steps(2);
  CHECK(MessageLog::panel_rect().w > 0);
  pause_menu().close();
  GameState::current_scene = GameState::TITLE_SCENE;
  s.app.steps(2);
  // On the title screen the panel is gone, but its messages are kept.
  CHECK(MessageLog::panel_rect() == Rect());
  CHECK(!MessageLog::messages().empty());
}

TEST_CASE("prompts and the log show the buttons of the device, and a prompt waits while it is hushed") {
  Seen s;
  s.h->set_prompt("Press {interact} to rest");
  s.app.steps(1);
  // Looks for the picture that belongs to the present device, so the same check serves for keys
  // and for the pad.
  auto key = [&] {
    for (const Drawn &d : s.app.drawn())
      if (d.plane == Plane::HUD && d.tex == Controls::glyph(Controls::name_of("interact"))) return true;
    return false;
  };
  CHECK(s.shows("to rest"));
  CHECK(key());
  // Of two wordings in braces the first is for keys and the second for the pad. The log changes
  // even what was already told when the device is switched.
  toast("{A and D run|The left stick runs}, {jump} jumps.");
  CHECK(MessageLog::messages().back() == "A and D run, Space jumps.");
  Options::using_joypad = true;
  Controls::device_switched();
  s.app.steps(1);
  CHECK(key());
  CHECK(s.shows("The left stick runs, A jumps."));
  Options::using_joypad = false;
  Controls::device_switched();

  s.h->hush_prompt(.5);
  s.app.run(.4);
  CHECK(!s.shows("to rest"));
  tree.paused = true;
  // The hush counts only time that is played: .4 seconds are over, a whole second of pause adds
  // nothing, and the next .2 bring it past .5.
  s.app.run(1);
  CHECK(!s.shows("to rest"));
  tree.paused = false;
  s.app.run(.2);
  CHECK(s.shows("to rest"));
  pause_menu().open();
  s.app.run(.2);
  CHECK(!s.shows("to rest"));
  pause_menu().close();
  s.app.steps(1);
  CHECK(s.shows("to rest"));
}

TEST_CASE("who speaks is told by colour") {
  Seen s;
  // A name ends at a colon with a space after it, must not be empty, has no full stop in it and is
  // at most 47 letters long. Only then does its colour appear.
  struct {
    std::string text;
    bool named;
  } const LINES[] = {{"Tahm: Sit [down].", true}, {"It is late. Note: sleep.", false}, {": nobody", false},
    {std::string(47, 'n') + ": yes", true}, {std::string(48, 'n') + ": no", false}, {"12:30 at the gate", false}};
  for (auto &line : LINES) {
    CAPTURE(line.text);
    s.h->show_log(line.text, {});
    s.app.steps(1);
    CHECK((s.wide("#e8c070") > 0) == line.named);
    CHECK(!s.shows("Difficulty"));
  }
  s.h->show_log("", {});
  s.app.steps(1);
  // An empty line ends the talk, and what had made room for it comes back.
  CHECK(s.shows("Difficulty"));
}

TEST_CASE("pips burst when they are lost or won, but not as a room begins") {
  Seen s;
  // The first value sets the pips without a burst, as nothing was lost or won. From then on the
  // difference counts: 3 to 1 gives two, 1 to 5 gives four.
  s.h->set_health(3, 5);
  s.app.steps(1);
  CHECK(s.bursts() == 0);
  s.app.run(.6);
  s.h->set_health(1, 5);
  s.app.steps(1);
  CHECK(s.bursts() == 2);
  s.app.run(1);
  s.h->set_health(5, 5);
  s.app.steps(1);
  CHECK(s.bursts() == 4);
  s.app.run(1);
  // One more pip to fill is no health won, so a higher limit alone doesn't burst.
  s.h->set_health(5, 6);
  s.app.steps(1);
  CHECK(s.bursts() == 0);
}

TEST_CASE("however much health one has gathered, all of it and what stands beside it shows") {
  Seen s;
  GameState::dev_unlock_all();
  // The widest case: everything unlocked and a two-digit number of medkits beside the pips.
  GameState::items.set("medkit", 99);
  for (int most : {5, 24, 25, 99}) {
    CAPTURE(most);
    s.h->set_health(2, most);
    s.app.steps(1);
    int pips = 0;
    for (const Drawn &d : s.app.drawn()) {
      if (d.plane != Plane::HUD) continue;
      CHECK(d.bounds.right() <= VIEW.x);
      // Pips come in two sizes, 18 and 9, and both count, full or empty. Asking for a texture
      // keeps the bursts out.
      pips += d.tex && d.bounds.y < 40 && (d.bounds.size() == Vec2{18, 18} || d.bounds.size() == Vec2{9, 9});
    }
    CHECK(pips == most);
  }
}

TEST_CASE("what a blow took from a boss shows until it drains") {
  Seen s;
  constexpr Color LOST = "#fff4e0", GREEN = "#e4ff9a";
  auto check = [&](double life, double lost) {
    s.app.steps(1);
    CHECK(s.wide(LOST) == doctest::Approx(lost).epsilon(.03));
    if (life >= 0) CHECK(s.wide(GREEN) == life);
  };
  s.h->set_boss("Thornmaw", 100, 100);
  check(520, 0);
  s.h->set_boss("Thornmaw", 75, 100);
  // The whole bar is 520 wide: 75 of 100 leave 390, and the 130 that were lost stay in the pale
  // colour.
  check(390, 130);
  s.app.run(.3);
  s.h->set_boss("Thornmaw", 50, 100);
  s.app.run(.35);
  check(260, 260); // the second blow held it
  s.app.run(.35);
  // It drains by half a bar, 260, in a second. Of the .7 seconds since the second blow .43 are
  // waiting and .27 draining, which leaves about 190.
  check(260, 260 - 520 * .5 * .27);
  s.app.run(1);
  check(260, 0);
  s.h->set_boss("Thornmaw", 90, 100);
  // Health won back leaves nothing pale behind.
  check(468, 0);

  // Crowned, it keeps its colour; another one has its own, and greys are none.
  struct {
    const char *name;
    Color tint;
    bool green;
  } const STEPS[] = {{"Thornmaw", "#ff7a3a", false}, {"Thornmaw, swift", {}, false}, {"Oskra", {}, true},
    {"Oskra", "#808488", true}, {"Oskra", "#3a86ff", false}, {"Oskra and Vey", {}, false}, {"Vey", {}, true}};
  // The tint outlasts a step as long as the new name begins with the old one, as with "Thornmaw,
  // swift". "Vey" does not begin with "Oskra and Vey" and starts in green again. A grey tint is
  // passed over.
  for (auto &step : STEPS) {
    CAPTURE(std::string(step.name));
    s.h->set_boss(step.name, 100, 100);
    if (step.tint != Color()) s.h->set_boss_tint(step.tint);
    s.app.steps(1);
    CHECK((s.wide(GREEN) > 0) == step.green);
  }
  s.h->set_boss("", 0, 1);
  s.app.steps(1);
  CHECK(!s.shows("VEY"));
}

TEST_CASE("what is carried shows for some seconds after it changed") {
  Seen s;
  s.app.run(1);
  CHECK(s.shows("Difficulty"));
  s.app.run(6);
  CHECK(!s.shows("Difficulty"));
  // Being told of a change is not enough: the values themselves must differ from those last shown.
  GameState::changed();
  s.app.steps(1);
  CHECK(!s.shows("Difficulty"));
  GameState::relics = 3;
  GameState::changed();
  s.app.steps(1);
  CHECK(s.shows("Difficulty"));
  s.h->hide_info(false, 0);
  s.app.run(.45);
  CHECK(!s.shows("Difficulty"));
  s.h->hide_info(true, 1);
  GameState::relics = 4;
  GameState::changed();
  // A change that falls into the hidden second is used up by it and doesn't show afterwards. Only
  // the next one does.
  s.app.run(1.1);
  CHECK(!s.shows("Difficulty"));
  GameState::relics = 5;
  GameState::changed();
  s.app.steps(1);
  CHECK(s.shows("Difficulty"));

  s.h->set_boss("Vey", 9, 9); // in a fight it hides nobody, unless somebody asks for it
  s.app.run(.45);
  GameState::relics = 6;
  GameState::changed();
  // Another key leaves it hidden, even after a change; Tab is what asks for it.
  s.app.key(KEY_Q);
  CHECK(!s.shows("Difficulty"));
  s.app.key(KEY_TAB);
  CHECK(s.shows("Difficulty"));
}

TEST_CASE("the bar of a beast that was left behind goes, and comes back with the next blow") {
  // Walls at columns 49 and 61 pen the beast in, so it can't follow him when he is put at column
  // 3.
  std::string air = "#" + std::string(48, ' ') + "#" + std::string(11, ' ') + "#", rock(62, '#');
  Bench b({air, air, air, rock});
  Creature &beast = *spawn(*b.level, "crawler", Cell{55, 2}.centre(), [](Creature &c) { c.title = "Old Tusk"; });
  // Enough health that the two blows of 1 don't come near killing it, which would end the bar for
  // another reason.
  beast.hp = beast.max_hp = 99;
  // Joins the names of all interfaces, so an empty answer means that none has a bar.
  auto bar = [] {
    std::string name;
    for (Hud *h : hud) name += h->_boss_name;
    return name;
  };
  for (int i = 0; i < 2; i++) {
    beast.take_hit({.damage = 1});
    b.player(53, 2).run(60);
    CHECK(bar() == "Old Tusk");
    b.player(3, 2).run(60);
    CHECK(bar() == "Old Tusk");
    // A second away is not enough to lose the bar; after nine in all it has to be gone. The second
    // round shows that a blow brings it back.
    b.run(480);
    CHECK(bar() == "");
  }
}

// Late in the game, whatever else shows at the time.
TEST_CASE("no words lie over others") {
  // Each thing is one bit, so counting from 0 to 63 goes through every mixture of the six, from
  // none to all at once.
  enum { FIGHT = 1, RESULT = 2, TALK = 4, PROMPT = 8, ESCAPE = 16, NEWS = 32, ALL = 64 };
  for (int mix = 0; mix < ALL; mix++) {
    CAPTURE(mix);
    Seen s;
    GameState::dev_unlock_all();
    s.app.run(3);
    for (int i = 0; i < 3; i++) toast(format("Something came up %d times.", {i}));
    if (mix & FIGHT) s.h->set_boss("Thornmaw, swift and vast", 5, 9);
    if (mix & RESULT) s.h->boss_result("Thornmaw down", "0:42   ·   untouched   ·   +120 experience");
    if (mix & TALK) s.h->show_log(words(40), Speaker());
    if (mix & PROMPT) s.h->set_prompt("Press {interact} to talk to Tahm (Trade, Repair)");
    if (mix & ESCAPE) start_escape(40, "haven_port");
    if (mix & NEWS) GameState::relics++, GameState::changed();
    s.app.run(2);
    std::vector<Drawn> all;
    for (const Drawn &d : s.app.drawn())
      if (d.kind == Drawn::TEXT && d.plane >= Plane::HUD && d.color.a > 0 && !trim(d.text).empty()) all.push_back(d);
    for (size_t i = 0; i < all.size(); i++)
      for (size_t j = 0; j < i; j++) {
        Rect both = common(all[i].bounds, all[j].bounds);
        // Bounds may touch a little: an overlap 200 wide and 5 high passes, one 6 high doesn't.
        // Both sides have to reach 6 to count.
        CHECK_MESSAGE(min(both.w, both.h) < 6, all[i].text, " lies over ", all[j].text);
      }
    // Ends the escape in every round, so that its clock doesn't run on into a mixture without one.
    end_escape();
  }
}
