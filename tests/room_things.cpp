// What stands in rooms and is opened, used, struck or read.
#include "game/services/galaxy.hpp"
#include "game/services/items.hpp"
#include "game/side/doors/hatch_art.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/objects/recall_pad.hpp"
#include "game/side/objects/watch_lamp.hpp"
#include "game/side/player/ways.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/terrain/terrain.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

TEST_CASE("the doors of a room are made of what suits it") {
  struct Case {
    const char *id, *meta, *family, *variant;
  };
  // The theme picks the family and a doors line overrides it, but an unknown name such as brass
  // falls back to the theme's root. The variant is settled apart from that: doors: ice changes the
  // gut's family from bone to ice and leaves flesh as it was.
  for (Case c : {Case{"verdant_gate", "theme: jungle", "root", "temple"},
         {"verdant_gate", "theme: jungle\ndoors: iron", "iron", "temple"},
         {"verdant_gate", "theme: jungle\ndoors: brass", "root", "temple"},
         {"rustfang_hold", "theme: station\ntiles: rusty", "steel", "rusty"},
         {"anomaly_leviathan_gut", "theme: station", "bone", "flesh"},
         {"anomaly_leviathan_gut", "theme: station\ndoors: ice", "ice", "flesh"}}) {
    CAPTURE(c.meta);
    DoorLook look = Bench({"   ", "###"}, c.meta, c.id).level->door_look;
    CHECK(look.family == c.family);
    CHECK(look.variant == c.variant);
  }
}

TEST_CASE("a door's leaf goes where its kind of door takes it") {
  struct Case {
    const char *family;
    double open;
    std::vector<std::pair<double, double>> rows; // that the leaf's parts fill, from the door's middle
  };
  // There is no Bench in this test, so it switches the recording of drawn things on itself, and
  // off again at the end.
  screen::keeps_drawn = true;
  // Half open, the wood leaf keeps its place above the middle and the stone one below it, while
  // steel parts into two strips of 22. At .01 the leaf still fills its full 88, and at 1 nothing
  // of it is drawn.
  for (const Case &c : {Case{"wood", 0, {{-44, 44}}}, {"wood", .01, {{-44, 44}}}, {"wood", .5, {{-44, 0}}},
         {"stone", .5, {{0, 44}}}, {"steel", .5, {{-44, -22}, {22, 44}}}, {"wood", 1, {}}, {"steel", 1, {}}}) {
    CAPTURE(c.family);
    CAPTURE(c.open);
    struct Door : Node {
      const Case *c = nullptr;
      void draw(Draw &d) override {
        DoorLook look = HATCH_ART::look_for({}, c->family);
        HATCH_ART::draw_hatch(d, 3, look, look.light, c->open, 0);
      }
    };
    tree.change([&] {
      return make<Door>([&](Door &d) {
        d.pos = {100, 100};
        d.c = &c;
      });
    });
    // A step of no length puts the new scene in place without any time passing for the door.
    tree.advance(0);
    screen::draw(false);
    std::vector<std::pair<double, double>> rows;
    for (const Drawn &d : screen::drawn())
      if (d.kind == Drawn::PICTURE && d.bounds.w == 24) rows.emplace_back(d.bounds.y - 100, d.bounds.bottom() - 100);
    CHECK(rows == c.rows);
  }
  screen::keeps_drawn = false;
  tree.clear();
}

TEST_CASE("a wreck is plated where its part of the room is rock") {
  // The hull spans columns 2 to 7 and rows 1 to 2, so its picture is six tiles by two. Columns 4
  // and 5 of row 1 are ledge and not rock, and must stay empty in it.
  Bench b({"          ", "  ##==##  ", "  ######  ", "##########"}, "hull: 2,1,7,2");
  screen::draw(false);
  Image hull;
  for (const Drawn &d : screen::drawn())
    if (d.kind == Drawn::PICTURE && d.tex.size() == Vec2{6 * TILE, 2 * TILE}) hull = d.tex.image();
  REQUIRE(hull.w);
  for (int y : {1, 2})
    for (int x = 2; x < 8; x++) {
      // The picture starts at the hull's corner, cell 2 1, hence the offsets when a cell of the
      // room is looked up in it.
      Rect cell((x - 2) * TILE, (y - 1) * TILE, TILE, TILE);
      CHECK(hull.crop(cell).empty() == (b.level->grid.at(x, y) != '#'));
    }
  // Plated rock is taken out of what the ground draws, or it would be painted twice; the ledge is
  // not plated and so has to remain.
  CHECK(left_to_ground(*b.level).rows[1] == "    ==    "); // a ledge between them stays in sight
}

TEST_CASE("a hatch opens to a touch or a shot, leads on, and never shuts on anybody") {
  const std::vector<std::string> ROOM{"############", "#          N", "#          N", "############"};
  // The hatch fills rows 1 and 2 of column 11, so y = 2 is the border between them and the middle
  // of the hatch.
  Vec2 door = Vec2{11.5, 2} * TILE;
  Bench b(ROOM, "door: verdant_next");
  b.player(2, 2).run(5);
  CHECK(solid(door));
  CHECK(strike(door) == 1);
  b.run(5);
  CHECK(!solid(door));
  b.run(160);
  CHECK(solid(door));

  b.player(9, 2).hold("move_right").run(60); // he does not even stop
  CHECK(GameState::current_level == "verdant_next");
  // The entry names the room he came from, which is how the next room finds the door to put him
  // at.
  CHECK(GameState::room_entry == "door:verdant_test");

  Bench inner({"#     #", "#     #", "#######"}, "inner_door: 3 1 2"); // it leads nowhere
  // Twenty steps of running bring him into the doorway, where he is left standing for 300, far
  // longer than the 160 after which the first hatch had shut. It closes only once he has been
  // moved away.
  inner.player(1, 1).hold("move_right").run(20).release("move_right").run(300);
  CHECK(!solid(Vec2{3.5, 1} * TILE));
  CHECK(abs(inner.explorer->pos.x - 3.5 * TILE) < 40);
  inner.player(1, 1).run(200);
  CHECK(solid(Vec2{3.5, 1} * TILE));
}

TEST_CASE("what flees to an open hatch stays in the room, and so does its loot") {
  Bench b({"N              #", "N              #", "N              #", "################"}, "door: verdant_next");
  Creature *c = spawn(*b.level, "glimmerkin", Cell{2, 2}.centre());
  b.player(7, 2).run(120);
  // A blow on each step keeps the hatch open, so what holds the creature back is not a closed
  // leaf. Column 0 is the doorway, and it must not get past TILE.
  for (int i = 0; i < 60; i++) {
    strike(Vec2{.5, 2} * TILE);
    b.run(1);
    REQUIRE(c->pos.x > TILE);
  }
  c->hurt_later(100);
  b.run(60);
  CHECK(pickups.size() > 3);
  // Loot is thrown out where the creature died, right beside the opening, and must come to rest
  // well inside the room.
  for (Pickup *p : pickups) CHECK(p->pos.x > 2 * TILE);
}

TEST_CASE("whoever comes in by a door looks into the room, and shoots there") {
  Bench b({"####################", "N                  N", "N                  N", "####################"},
    "door: left verdant_a\ndoor: right verdant_b");
  // The id is copied because enter_room() replaces the level it is read from.
  const std::string id = b.level->id();
  // The entry names the room he left: verdant_a lies behind the left door, so he faces right, and
  // the aim has to follow the facing.
  for (auto &[way, looks] : {std::pair{"door:verdant_a", 1}, {"door:verdant_b", -1}}) {
    CAPTURE(std::string(way));
    GameState::enter_room(id, way);
    b.run(60);
    CHECK(player()->facing == looks);
    CHECK(player()->aim == Vec2{double(looks), 0});
  }
}

TEST_CASE("whoever dashes at a hatch isn't thrown back by it") {
  // A dash covers many pixels in a step, so how close he gets before the hatch reacts depends on
  // the starting pixel. Ten offsets try the different distances.
  for (int off = 0; off < 10; off++) {
    CAPTURE(off);
    Bench b({"#             #", "#             #", "###############"}, "inner_door: 7 1 2");
    GameState::abilities.set("dash", true);
    b.player(2, 1).run(3);
    b.explorer->jump_to({5 * TILE + off, b.explorer->pos.y});
    b.hold("move_right").press("dash");
    double slowest = INFINITY;
    // The lowest speed of the twenty steps counts: a single step at 0 or backwards would mean he
    // had struck the leaf.
    for (int i = 0; i < 20; i++) b.run(1), slowest = min(slowest, b.explorer->velocity.x);
    CHECK(slowest > 0);
  }
}

TEST_CASE("a sealed hatch refuses, and says so now and then") {
  Bench b({"######", "#    N", "######"}, "door: verdant_next\nlock_hatches_until: boss_x");
  b.player(2, 1).hold("move_right").run(110);
  // He pushes against the hatch for 110 steps, yet the words come once. They must not be repeated
  // on each step of contact.
  CHECK(b.said == std::vector<std::string>{"The way is sealed."});
  CHECK(GameState::current_level == "verdant_test");
  GameState::flags.set("boss_x", true);
  // The key has been held all along, so the hatch opens to the same push as soon as the flag is
  // set, without a new press.
  b.run(40);
  CHECK(GameState::current_level == "verdant_next");
}

TEST_CASE("who comes in by a hatch stands beside it, and it lets him be") {
  set_room(parse_room("verdant_next", "########\nN      #\nN      #\n########\n@@\ntiles: temple\ndoor: verdant_test"));
  Bench b({"######", "#    N", "######"}, "door: verdant_next");
  // He arrives by the hatch in the left wall and at once holds the key that leads back through it.
  b.player(2, 1).hold("move_right").run(30).release("move_right").hold("move_left").run(40);
  Player *p = player();
  CHECK(GameState::current_level == "verdant_next");
  CHECK(p->pos.x < 64);
  CHECK(p->pos.x > 32); // it has shut behind him
  b.run(80);
  CHECK(GameState::current_level == "verdant_next"); // he has only kept running
  // A key held since before the arrival does not count as wanting to leave. It has to be let go,
  // here for 3 steps, and pressed anew.
  b.release("move_left").run(3).hold("move_left").run(90);
  CHECK(GameState::current_level == "verdant_test"); // until he means it
}

// Being carried into the open way is not enough, whether by one push of 500 or by wind on each of
// 150 steps. The last check shows that the way does work as soon as he walks himself.
TEST_CASE("neither a blow nor a gust throws anybody out of a room") {
  for (bool gust : {false, true}) {
    CAPTURE(gust);
    Bench b({"############", "#          N", "#          N", "############"}, "door: verdant_next");
    b.player(9, 2).run(5);
    Player *p = b.explorer;
    if (!gust) {
      // The blow comes from 20 to his left, so it drives him towards the hatch on the right.
      p->hurt(1, p->pos - Vec2{20, 0});
      p->velocity.x = 500;
    }
    for (int i = 0; i < 150; i++) {
      if (gust) p->wind += 400;
      b.run(1);
    }
    CHECK(GameState::current_level == "verdant_test");
    CHECK(p->pos.x < 12 * TILE);
    b.hold("move_right").run(30);
    CHECK(GameState::current_level == "verdant_next");
  }
}

TEST_CASE("who falls in a way out wakes at his checkpoint, whatever he presses") {
  for (const char *way : {"door: verdant_next", "exit_right: verdant_next"}) {
    CAPTURE(std::string(way));
    // The first letter tells the two ways apart: 'd' for a hatch in column 11, otherwise an open
    // edge at the right.
    std::string row = way[0] == 'd' ? "#          N" : "#           ";
    Bench b({"############", row, "  P " + row.substr(4), "############"}, way);
    GameState::checkpoint = Value::dict({{"level", "verdant_test"}});
    Player *p = b.explorer;
    p->health = 1;
    p->hurt(1, p->pos);
    // He had 1 health and lost it, so he is already falling when he is put into the way out. Forty
    // steps of holding the key must not change the room before the checkpoint takes him.
    p->jump_to({way[0] == 'd' ? 11.5 * TILE : 12 * TILE - 11, 2.5 * TILE}); // a raft or a blow brought him there
    b.hold("move_right").run(40);
    CHECK(GameState::current_level == "verdant_test");
    b.release("move_right").run(60);
    CHECK(GameState::room_entry == "checkpoint");
  }
}

TEST_CASE("the ship heals, and takes off from where it may") {
  const std::vector<std::string> ROOM{"#          #", "#          #", "# P  S     #", "############"};
  Bench b(ROOM, "exit_requires: artifact\nexit_locked: Not without it.");
  GameState::space_location = "verdant";
  b.explorer->health = 1;
  CHECK(b.hears.prompt == "");
  b.player(5, 2).run(25);
  CHECK(b.explorer->health == b.explorer->max_health);
  // The spawn point lies 40 to the side of the ship's cell, so whoever returns stands beside the
  // hull.
  CHECK(b.explorer->spawn_point == Cell{5, 2}.centre() + Vec2{40, -4});
  CHECK(b.hears.prompt == "Press {interact} to launch into space");
  b.press("interact").run(90);
  CHECK(b.said == std::vector<std::string>{"Not without it."});
  CHECK(b.explorer->visible);

  GameState::flags.set("artifact", true);
  b.press("interact").run(30);
  // The start takes a while: after 30 steps he is aboard and out of sight, with no prompt left,
  // but the game is still on foot. Space comes within the next 60.
  CHECK(!b.explorer->visible);
  CHECK(b.hears.prompt == "");
  CHECK(GameState::on_foot());
  b.run(60);
  CHECK(GameState::in_space());

  Bench elsewhere(ROOM, "exit: level:verdant_next\nship_style: shuttle");
  elsewhere.player(5, 2).run(3);
  // Presses 6 steps apart keep the ship from taking off. The key has to rest first, as it does in
  // the 20 steps below, before a press counts.
  for (int i = 0; i < 10; i++) elsewhere.press("interact").run(6); // who still hammers the key as he lands stays
  CHECK(GameState::current_level == "verdant_test");
  elsewhere.run(20).press("interact").run(90);
  CHECK(GameState::current_level == "verdant_next");
}

TEST_CASE("the recall pad comes down after a boss, and beams the explorer to his ship") {
  const std::vector<std::string> ROOM{"#                  #", "#P     Z           #", "####################"};
  Bench b(ROOM);
  GameState::space_location = "verdant";
  // Without has_ship the call leaves nothing behind, so a press on the spot locks no controls.
  place_recall_pad(*b.level, {7, 1}, true); // no ship, no pad
  b.player(11, 1).run(90).press("interact").run(5);
  CHECK(!b.explorer->controls_locked);
  GameState::flags.set("has_ship", true);
  place_recall_pad(*b.level, {7, 1}, true);
  b.run(60).press("interact").run(5); // not while it is on its way
  CHECK(!b.explorer->controls_locked);
  b.run(20);
  CHECK(b.said.back() == "Recall beacon ready");
  b.press("interact").run(70);
  // Leaving takes two stages: by step 70 he has all but faded while still in the old room, and by
  // step 90 he stands in the room that the location gives as its level.
  CHECK(b.explorer->tint.a < .1);
  CHECK(GameState::current_level == "verdant_test");
  b.run(20);
  CHECK(GameState::room_entry == "ship");
  CHECK(GameState::current_level == GameState::location("verdant")("level", ""));
  b.run(30); // there he takes shape
  // The new room has a player of its own, so from here on he is fetched through player() and no
  // longer through b.explorer.
  REQUIRE(player());
  CHECK(player()->controls_locked);
  b.run(80);
  CHECK(!player()->controls_locked);
  CHECK(player()->tint == Color{});
}

TEST_CASE("a boss's story is told on the next visit to those who left before it") {
  const std::vector<std::string> ROOM{"#P     Z  #", "###########"};
  // The flag "x" means nothing to the game and stands for a story not yet seen; "seen_fall" marks
  // the cutscene fall as told, so it is not queued again.
  for (const char *seen : {"x", "seen_fall"}) {
    Bench b(ROOM, "boss_cutscene: fall");
    // The room names no boss, and its mark then counts as thornmaw's, so this is the flag that
    // says he has fallen.
    GameState::flags.set("boss_thornmaw", true);
    GameState::flags.set(seen, true);
    GameState::enter_room("verdant_test", "");
    b.run(90);
    CHECK((GameState::pending_cutscene == "fall") == (seen[0] == 'x'));
  }
}

TEST_CASE("what can be read says what it is") {
  struct Case {
    const char *meta, *prompt, *text;
  };
  // The number after log_look is the index of the log: a look for 1 leaves the single log 0 with
  // its plain prompt. A bare "wall" changes nothing either. A prefix in brackets such as [note] is
  // cut from the text, and {name} is filled in.
  for (Case c : {Case{"", "log", "The screen is blank."}, {"log: Dig, {name}.", "log", "Dig, Mara."},
         {"log: x\nlog_look: 0 stone rune", "carving", "x"}, {"log: x\nlog_look: 0 crate tally", "marks", "x"},
         {"log: x\nlog_look: 1 crate tally", "log", "x"}, {"log: x\nlog_look: 0 sheet chart wall", "chart", "x"},
         {"log: x\nlog_look: 0 none paint", "painting", "x"}, {"log: x\nlog_look: 0 wall", "log", "x"},
         {"log: [note] Keep out", "log", "Keep out"}, {"log: x\nlanguage: qeru", "tablet", nullptr}}) {
    CAPTURE(c.meta);
    Bench b({"#P  T     #", "###########"}, c.meta);
    GameState::player_name = "Mara";
    b.come_back().player(4, 0).run(3);
    CHECK(b.hears.prompt == "Press {interact} to read the " + std::string(c.prompt));
    b.press("interact");
    if (c.text) CHECK(b.hears.reading == c.text);
    if (!c.text) CHECK(b.hears.reading.ends_with("\n(You don't speak Qeru.)"));
    // Reading makes an entry in the journal under room and index, even where the screen is blank
    // or the language is foreign.
    CHECK(GameState::flags.has("journal|verdant_test|log|0"));
    // Walking off closes both the words and the prompt without a key.
    b.player(8, 0).run(3);
    CHECK(b.hears.reading == "");
    CHECK(b.hears.prompt == "");
  }
}

TEST_CASE("a notice knows of a change that was made beside it") {
  Bench b({"#P      T #", "###########"}, "log: Closed.\nlater_log: 0 flag:open | Open, {name}!");
  GameState::player_name = "Mara";
  b.player(8, 0).run(3).press("interact");
  CHECK(b.hears.reading == "Closed.");
  GameState::flags.set("open", true);
  // He neither left nor came back, so the condition of later_log has to be looked up at the press
  // and not when the room was built.
  b.press("interact");
  CHECK(b.hears.reading == "Open, Mara!");
}

TEST_CASE("where two things are in reach, the key is for the one last come to") {
  Bench b({"#P TT      #", "############"}, "log: one\nlog: two");
  UseSpot &view = spot(
    *b.level->children().front(), {0, 0, 12 * TILE, TILE}, [] { return "view"; }, [&] { b.hears.reading = "view"; });
  // This spot covers the whole room and would otherwise be in reach everywhere. Being modest, it
  // gives way to the notices and gets the key only at column 9, where neither of them reaches.
  view.modest = true;
  // He reaches the first notice at column 3 and the second only by the nudge of 16 that follows,
  // so there the second is the one last come to.
  b.player(1, 0).run(2).player(3, 0).run(2);
  b.explorer->jump_to(b.explorer->pos + Vec2{16, 0}); // between them
  b.run(2).press("interact");
  CHECK(b.hears.reading == "two");
  b.explorer->jump_to(b.explorer->pos - Vec2{30, 0}); // out of reach of the second
  b.run(2).press("interact");
  CHECK(b.hears.reading == "one");
  b.player(9, 0).run(3).press("interact"); // what is everywhere has it only where nothing else is
  CHECK(b.hears.reading == "view");
}

// The switches are in columns 3 and 7 and the gate in column 5, so column 1 is before the gate and
// column 8 beyond it.
static const std::vector<std::string> GATES{"#    |    #", "#P & | &  #", "###########"};
// The check makes sure the blow landed, so that a gate which stays shut is not put down to a
// switch that was missed.
static void light(int x) { CHECK(strike(Cell{x, 1}.centre()) == 1); }
static bool gate_open() { return !solid(Cell{5, 1}.centre()); }

TEST_CASE("a lamp of the Watch can be put out, and a blow lights it again") {
  Bench b({"#      #", "#      #", "#P     #", "########"}, "watch_lamp: 4 1");
  WatchLamp &lamp = *watch_lamps.first();
  // The light reaches between 140 and 160 from the lamp.
  CHECK(lamp.lights(lamp.pos + Vec2{140, 0}));
  CHECK(!lamp.lights(lamp.pos + Vec2{160, 0}));
  CHECK(strike(lamp.pos) == 0); // shots fly through its light
  // Smothering counts only when it is complete: at .9 the lamp is still lit, at 1 it is out. Then
  // it can be struck, which a burning lamp cannot, and the blow lights it again.
  lamp.smother(.9);
  CHECK(lamp.lit);
  lamp.smother(1);
  CHECK(!lamp.lights(lamp.pos));
  b.run(1);
  CHECK(strike(lamp.pos) == 1);
  CHECK(lamp.lit);
}

TEST_CASE("all switches lit together open the gates for good") {
  Bench b(GATES, "switch_timer: 1");
  light(3);
  // Seventy steps are more than the one second a switch stays lit, so switch 7 is alone when it is
  // struck. Striking 3 again 5 steps later has both lit together.
  b.run(70); // too slow: it has gone dark
  light(7);
  b.run(5);
  CHECK(!gate_open());
  light(3);
  b.run(5);
  CHECK(gate_open());
  CHECK(b.said.front() == "One lit. The gate waits for all its switches.");
  CHECK(b.said.back() == "Gate open");
  b.run(120);
  b.come_back();
  CHECK(gate_open());
  // The blows still land, as light() checks, but the last words stay the same and the gate is not
  // shut again.
  light(3), light(7); // dark on later visits, and without effect
  b.run(5);
  CHECK(b.said.back() == "Gate open");
  CHECK(gate_open());
}

TEST_CASE("who tries a switch by hand is told what it takes, and where it opens a gate beyond the picture") {
  const std::string wide(40, ' '), floor(47, '#');
  // The gate is in column 44, some forty tiles from the switch, so its opening cannot be seen from
  // there and has to be told.
  Bench b({"#   " + wide + "| #", "#P& " + wide + "| #", floor});
  b.run(5).press("interact").run(5);
  CHECK(b.said.back() == "Not by hand. A shot would do it.");
  light(2);
  b.run(5);
  CHECK(b.said.back() == "It's further to the right.");
}

TEST_CASE("gates on a timer stay open for those who make it through") {
  Bench b(GATES, "gate_timer: 2");
  auto race = [&](int x) {
    light(3), light(7);
    b.run(5);
    CHECK(b.said.back() == "Gate open! 2 seconds...");
    // Two seconds are 120 steps. With the 5 before, 155 have passed, so the time is well over when
    // the gate is looked at.
    b.player(x, 1).run(150);
  };
  race(1);
  CHECK(!gate_open());
  // The gate does not close on him, but standing in it does not win: as soon as he goes back to
  // column 1 it shuts. Only the far side, column 8, keeps it open.
  race(5); // in the gate itself
  CHECK(gate_open());
  b.player(1, 1).run(5);
  CHECK(!gate_open());
  race(8);
  CHECK(gate_open());
  CHECK(b.said.back() == "You made it through. The gate stays open.");
}

TEST_CASE("whoever stands in a gate as its time ends may go on, and has won") {
  Bench b(GATES, "gate_timer: 2");
  light(3), light(7);
  b.player(5, 1).run(150).player(8, 1).run(5);
  CHECK(gate_open());
  CHECK(b.said.back() == "You made it through. The gate stays open.");
}

TEST_CASE("whoever is through a gate and out of the room before its time is up has won, too") {
  Bench b(GATES, "gate_timer: 2");
  // Column 1 has to be tried first: winning is for good, and the gate would stay open for the pass
  // after it. Five steps are well inside the two seconds, so it is the return that settles the
  // matter.
  for (int x : {1, 8}) {
    light(3), light(7);
    b.player(x, 1).run(5).come_back();
    CHECK(gate_open() == (x == 8));
  }
}

TEST_CASE("a latched gate opens from its own side only, and for good") {
  // This latch opens from the left, side -1. There he has opened it by walking up, so the blow
  // finds nothing to glance off; from the right it stays solid and throws the shot back.
  for (int side : {-1, 1}) {
    Bench b({"#P   {   #", "##########"});
    b.player(5 + side, 0).run(10);
    CHECK(solid(Cell{5, 0}.centre()) == (side > 0));
    bool glanced = false;
    strike(Cell{5, 0}.centre(), {.ricochet = [&] { glanced = true; }});
    CHECK(glanced == (side > 0));
    b.come_back();
    CHECK(solid(Cell{5, 0}.centre()) == (side > 0));
  }
}

TEST_CASE("a blade breaks a rune seal and all that touch it") {
  // The first four cells touch side by side and make one seal; 7 1 stands apart and must survive.
  const std::vector<Cell> CELLS{{3, 0}, {3, 1}, {4, 1}, {4, 2}, {7, 1}};
  Bench b({"#  w     #", "#P ww  w #", "#   w    #", "##########"});
  bool glanced = false;
  strike(Cell{3, 0}.centre(), {.weapon_id = "blaster", .ricochet = [&] { glanced = true; }});
  b.run(10);
  CHECK(glanced);
  CHECK(which_stand(CELLS, 'w') == "wwwww");
  strike(Cell{3, 0}.centre(), {.effect = "slash"});
  b.run(2);
  // The break spreads with time: after 2 steps only the struck cell is gone, and the cells joined
  // to it follow within the next 30.
  CHECK(which_stand(CELLS, 'w') == ".wwww");
  b.run(30);
  CHECK(which_stand(CELLS, 'w') == "....w");
  b.come_back();
  CHECK(which_stand(CELLS, 'w') == "....w");
}

TEST_CASE("spikes throw off who touches them, away from their points") {
  for (bool hanging : {false, true}) {
    Bench b(hanging ? std::vector<std::string>{"#########", "#P  ^   #", "#       #", "#       #", "#########"}
                    : std::vector<std::string>{"#       #", "#       #", "#P  ^   #", "#########"});
    // He is set 8 to the right of the spike's middle, so he must be thrown to the right. Up or
    // down depends on the points: a hanging spike throws him down, which is a positive y, a
    // standing one up.
    b.explorer->jump_to(Cell{4, hanging ? 1 : 2}.centre() + Vec2{8, 0});
    b.run(3);
    CHECK(b.explorer->velocity.x > 200);
    CHECK(b.explorer->velocity.y * (hanging ? 1 : -1) > 300);
    Creature &mite = *spawn(*b.level, "crawler", Cell{4, hanging ? 1 : 2}.centre());
    mite.hp = 9;
    b.run(20);
    // One hit of 2 takes 9 to 7. Twenty steps are less than half a second, so a second hit cannot
    // have come yet.
    CHECK(mite.hp == 7); // once every half a second
  }
}

TEST_CASE("a front door leads in and back out, unless it is shut") {
  set_room(
    parse_room("verdant_next", "########\n#      #\n#P   n #\n########\n@@\ntiles: temple\nentrance: verdant_test"));
  // The entrance lines go to the doors from left to right: column 2 leads on, 7 to the cellar, 10
  // nowhere.
  Bench b({"############", "#          #", "# n    n  n#", "############"},
    "entrance: verdant_next\nentrance: haven_lodge_cellar\nentrance: none");
  // The door that works comes last, because going through it leaves the room. The check at the
  // head of the loop then also proves that Up did nothing at the two shut ones.
  for (auto [x, says] : {std::pair{7, "A low iron door, chained shut. The chain's older than Haven."},
         {10, "The door is shut fast."}, {2, "Press {up} to go in"}}) {
    CHECK(GameState::current_level == "verdant_test");
    b.player(x, 2).run(5);
    CHECK(b.hears.prompt == says);
    b.press("move_up").run(60);
  }
  CHECK(GameState::current_level == "verdant_next");
  REQUIRE(player());
  // He comes out at column 5, where the next room has the door whose entrance names the room he
  // left.
  CHECK(abs(player()->pos.x - 5.5 * TILE) < 2);
}

TEST_CASE("who shoots only aims with Up; who flees goes through a door by it, but begins no trial") {
  set_room(parse_room("verdant_next", "########\n#      #\n#P   n #\n########\n@@\nentrance: verdant_test"));
  Bench b({"############", "#          #", "# P  n     #", "############"}, "entrance: verdant_next");
  auto here = [&] { return GameState::current_level == "verdant_test"; };
  // While fire is held Up belongs to aiming, so the door asks for the other key, and the prompt
  // has to say so. Up comes back some time after fire is let go.
  b.player(5, 2).run(5).hold("fire").run(2).press("move_up").run(60);
  CHECK(here());
  CHECK(b.hears.prompt == "Press {interact} to go in");
  b.release("fire").run(60);
  CHECK(b.hears.prompt == "Press {up} to go in");
  Creature *c = spawn(*b.level, "crawler", Cell{9, 2}.centre());
  REQUIRE(c);
  c->_alert = 0;
  GameState::god_mode = true;
  b.run(2);
  // With the creature roused up_uses() is false, yet the door keeps its Up prompt and still lets
  // him through.
  CHECK(!up_uses());
  CHECK(b.hears.prompt == "Press {up} to go in");
  b.press("move_up").run(60);
  CHECK(!here());
}

TEST_CASE("words stay for who hops before them, and go with who walks off") {
  Bench b({"############", "#          #", "#          #", "#          #", "#P    T    #", "############"}, "log: one");
  b.player(6, 4).run(2).press("interact").run(2);
  CHECK(b.hears.reading == "one");
  b.hold("jump").run(20);
  CHECK(!b.explorer->on_floor);
  // In the air the prompt goes, since nothing can be used from there, but the text being read
  // stays. Only distance closes it, as the walk to column 2 shows.
  CHECK(b.hears.prompt.empty());
  CHECK(b.hears.reading == "one");
  b.release("jump").run(60);
  CHECK(b.hears.reading == "one");
  b.player(2, 4).run(3);
  CHECK(b.hears.reading.empty());
}

TEST_CASE("a hasty second press for what is gone doesn't use what stands beside it") {
  Bench b({"#P       #", "##########"});
  int taken = 0, left = 0;
  Node &ship = b.level->add<Node>(), &bloom = b.level->add<Node>();
  ship.pos = bloom.pos = Cell{5, 0}.centre();
  spot(
    ship, {-40, -16, 80, 32}, [] { return "ship"; }, [&] { left++; });
  UseSpot &s = spot(bloom, {-10, -16, 20, 32}, [] { return "bloom"; });
  // The action frees its own spot and so needs the reference that spot() returns; that is why it
  // is set afterwards. The ship's wider area covers the same place and is what a second press
  // would reach.
  s.use = [&] { taken++, s.free(); };
  b.player(3, 0).run(3).player(5, 0).run(3);
  CHECK(b.hears.prompt == "bloom");
  // The second press comes 8 steps after the first and must go nowhere, though the ship is now the
  // only thing in reach. After a further pause the same key works on the ship.
  b.press("interact").run(8).press("interact").run(8);
  CHECK(taken == 1);
  CHECK(left == 0);
  b.run(20).press("interact").run(2);
  CHECK(left == 1);
}

TEST_CASE("whoever shoots in vain at what closes a way learns what opens it") {
  struct Case {
    const char *thing, *told;
    Impact opens;
  };
  for (const Case &c : {Case{"t", "Fire", {.effect = "burn"}}, {"w", "Razer Blade", {.effect = "slash"}},
         {"k", "Seam Charge", {}}, {"p", "Phase Dash", {}}}) {
    CAPTURE(c.thing);
    Bench b({"            ", std::string("       ") + c.thing + "    ", "############"});
    b.player(2, 1).run(5);
    Vec2 at = Cell{7, 1}.centre();
    strike(at);
    strike(at);
    b.run(5);
    // Two vain shots, one hint: it must not be repeated with the second.
    CHECK(std::count_if(b.said.begin(), b.said.end(), [&](auto &s) { return s.find(c.told) != s.npos; }) == 1);
    CHECK(solid(at));
    // An empty effect marks the two that no blow opens, so for these the test ends with the hint.
    if (c.opens.effect.empty()) continue; // a charge sticks to it, a dash passes
    strike(at, c.opens);
    b.run(30);
    CHECK(!solid(at));
  }
}
