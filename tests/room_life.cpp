// What a room has beside its cells: its boss and what comes after, finds, decor, people of the lodge, light and sound.
#include "engine/render/particles.hpp"
#include "game/activities/omens.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/audio.hpp"
#include "game/services/discovery.hpp"
#include "game/services/options.hpp"
#include "game/services/records.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/props/decor.hpp"
#include "game/side/room/finds.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

using Words = std::vector<std::string>;

namespace {
// Z sits in column 5 of row 2, the same cell the reward test hands to BossMark as {5, 2}. The
// decor test uses these rows wherever it wants a room with a mark in it.
const Words ARENA{"          ", "          ", " P   Z    ", "##########"};
// They outlive a test case, so a test empties its log or swaps it out before it relies on what
// stands there.
Words came, asked, grown; // after a boss; finds; decor: what the rows of these tests did

// A plain Boss without behaviour of its own is enough here, since these tests end it through
// fell() and not by fighting.
const Rows<BossRow> beasts{{"paper_tiger", [] { return std::unique_ptr<Boss>(make<Boss>()); }}};
// The third value says when a row is due: 0 is at once, 1 is a second after the fall, NEXT_VISIT
// is not before the room is entered again. The first row also logs just_fell, which tells the
// moment of the fall ("falls") from a later visit ("lies").
const Rows<AfterBoss> after_boss{
  {"test_now", 1, 0, [](Level &, const BossMark &m) { came.push_back(m.just_fell ? "falls" : "lies"); }},
  {"test_soon", 2, 1, [](Level &, const BossMark &) { came.push_back("soon"); }},
  {"test_later", 3, NEXT_VISIT, [](Level &, const BossMark &) { came.push_back("later"); }},
};
void fell(Boss &b) { // as every boss ends
  GameState::flags.set(b.defeat_flag, true);
  b.defeated(b.pos);
}

Words yes; // finds that are due
// The question is logged before it is answered, so `asked` shows which rows were consulted and in
// what order, even where the answer is no.
bool due(const char *find) {
  asked.push_back(find);
  return std::find(yes.begin(), yes.end(), find) != yes.end();
}
void place(Level &, Cell c) { asked.push_back(format("at %d %d", {c.x, c.y})); }
// The flags at the end set the rows apart. The one on test_b makes it stand back once another find
// has been placed on this visit; the one on test_c keeps the find in its place over later visits
// until find_used() is called.
const Rows<ChanceFind> finds{
  {"test_a", 1, [](Level &) { return due("a"); }, place},
  {"test_b", 2, [](Level &) { return due("b"); }, place, true},
  {"test_c", 3, [](Level &) { return due("c"); }, place, false, true},
};
// WHEN is a template argument because the table takes a plain function, which could not otherwise
// tell for which row it runs. The random number is logged too, so that two visits can be compared
// for equal seeds and not just for equal rows.
template <int WHEN> void grow(DecorRoom &, Rng &rng) { grown.push_back(format("%d %d", {WHEN, rng.u32()})); }
const Rows<Decor> decor{{"test_any", 1, 0, grow<0>}, {"test_looks", 2, FOR_LOOKS, grow<FOR_LOOKS>},
  {"test_out", 3, OUTDOORS, grow<OUTDOORS>}, {"test_cave", 4, IN_CAVES, grow<IN_CAVES>},
  {"test_no_boss", 5, NO_BOSS, grow<NO_BOSS>}, {"test_no_mark", 6, NO_MARK, grow<NO_MARK>}};
} // namespace

TEST_CASE("a boss stands at its mark; what it leaves comes in time, and lies there on later visits") {
  came.clear();
  // The empty part between the two bars of boss_lines is dropped, which leaves two lines and not
  // three.
  const char *META = "boss: paper_tiger\nboss_lines: Rrr. | | Grr.\nboss_escape: 60 verdant_out | Run!";
  Bench b(ARENA, META);
  Boss &boss = *bosses.first();
  CHECK(boss.lines == Words{"Rrr.", "Grr."});
  CHECK(came.empty());
  fell(boss);
  CHECK(escape_running());
  b.run(2);
  CHECK(came == Words{"falls"});
  // The second of waiting counts from the fall: after 2 steps just "falls" is there, after 62
  // steps "soon" has joined it, and "later" is still held back.
  b.run(60);
  CHECK(came == Words{"falls", "soon"});
  end_escape();
  came.clear();
  b.come_back();
  CHECK(!bosses.first());
  CHECK(!escape_running());
  // On a return nothing is waited for: the row with a delay of 1 and the one for the next visit
  // run as the room is set up, in table order.
  CHECK(came == Words{"lies", "soon", "later"});
  // The pass with `out` false has to come first, because rooms_seen is not reset between the two.
  // Entering by "savestate" starts the clock again as long as verdant_out, the room named in
  // boss_escape, has not been seen.
  for (bool out : {false, true}) { // who quit before he was out still has to run
    if (out) GameState::rooms_seen.set("verdant_out", true);
    GameState::enter_room("verdant_test", "savestate");
    b.run(90);
    CHECK(escape_running() == !out);
    end_escape();
  }
}

TEST_CASE("the scene after a boss is not lost to who leaves before it") {
  Bench b(ARENA, "boss: paper_tiger\nboss_cutscene: rift_opened");
  fell(*bosses.first());
  b.run(170); // the defeat has been saved
  // set_room() has to come before enter_room(), which finds the text under that id. The room away
  // has no cutscene of its own, so the game staying in SIDE_SCENE shows that the pending story
  // does not break in there; it starts on the return.
  set_room(parse_room("verdant_away", "   \n###"));
  GameState::enter_room("verdant_away", "");
  b.run(120);
  CHECK(GameState::current_scene == GameState::SIDE_SCENE);
  GameState::enter_room("verdant_test", "");
  b.run(90);
  CHECK(GameState::pending_cutscene == "rift_opened");
}

// Two gifts lie 56 apart about the boss, at -28 and 28. Places are dealt out before taken gifts
// are left away: with number 0 gone the tank stays at 28 and does not move to the middle. An
// energy tank is added to a reward that lacks one, and one that is named already is not doubled.
TEST_CASE("what a boss gives lies side by side, and what was taken leaves a gap") {
  struct Case {
    const char *reward, *taken, *left;
  };
  for (Case c : {Case{"", "", "energy_tank:boss 0"}, {"ability:dash", "", "ability:dash -28 energy_tank:boss 28"},
         {"ability:dash", "0", "energy_tank:boss 28"}, {"energy_tank, relic", "1", "energy_tank:boss -28"},
         {"energy_tank:boss", "", "energy_tank:boss 0"}}) {
    CAPTURE(c.reward);
    Bench b(ARENA, std::string("boss_reward: ") + c.reward);
    // Gifts are recorded by their index in the list. With `taken` empty the key ends in a colon
    // and matches no gift, so nothing counts as taken.
    GameState::collected.set(std::string("verdant_test:reward:") + c.taken, true);
    Words left;
    for (auto &r : BossMark{"thornmaw", {5, 2}, {100, 100}}.rewards(*b.level))
      left.push_back(r.kind + " " + number(r.at.x - 100));
    CHECK(join(left, " ") == c.left);
  }
}

TEST_CASE("finds are asked for in wild rooms only, and stand on level ground with room about them") {
  const Words WILD{"               ", "    E          ", "               ", "  ####  ###    ", "###############"};
  struct Case {
    Words yes;
    const char *meta;
    std::string asked;
  };
  // The spot 9 2 is the middle of the ledge in columns 8 to 10, with ground on both sides. Once a
  // is placed, b is not even asked, while c still is. b and c can share the spot because place()
  // puts nothing there. A room with a talk line asks for no finds at all.
  for (const Case &c : {Case{{}, "", "a b c"}, {{"a", "b"}, "", "a at 9 2 c"}, {{"b", "c"}, "", "a b at 9 2 c at 9 2"},
         {{"a"}, "talk: Ann: Oh!", ""}}) {
    yes = c.yes;
    asked.clear();
    Bench b(WILD, c.meta);
    CHECK(join(asked, " ") == c.asked);
  }
  // The list is shared, and a yes left in it would let finds turn up in the rooms of later tests.
  yes.clear();
}

TEST_CASE("what was found waits for whoever comes back, until it is used") {
  yes = {"c"}, asked.clear();
  Bench b({std::string(60, ' '), std::string(60, ' '), std::string(60, ' '), std::string(60, '#')});
  std::string at = asked.back();
  // With nobody saying yes any more, the find can come back only from what was remembered. c is
  // then placed without being asked, so the log reads "a b" and the old spot.
  yes.clear();
  for (int i = 0; i < 3; i++) {
    asked.clear();
    b.come_back();
    CHECK(join(asked, " ") == "a b " + at);
  }
  // From here on the find is forgotten: c is asked again like the others, gets a no, and no spot
  // follows.
  find_used("test_c");
  asked.clear();
  b.come_back();
  CHECK(join(asked, " ") == "a b c");
}

TEST_CASE("who is to be met later stands rather far away") {
  Bench b(
    {std::string(60, ' '), std::string(60, ' '), std::string(4, ' ') + "###" + std::string(40, ' ') + "###          "});
  // Furniture takes up ground, and the far ledge has just one spot that suits, so what stands
  // about is cleared away before the spot is asked for.
  for (Body *urn : bodies(Shape::box(2000, 200), {960, 48}, 4)) urn->free();
  b.player(5, 1).run(2);
  // The ledges fill columns 4 to 6 and 47 to 49. The explorer stands on the middle of the near
  // one, so with a least distance of 300 just column 48 is left. The choice is random, hence the
  // twenty draws.
  for (int i = 0; i < 20; i++) CHECK(free_spot(*b.level, 300)->x == 48);
}

TEST_CASE("no find lies behind a gate that is bolted from the other side") {
  std::string air = std::string(20, ' ') + "}" + std::string(20, ' ');
  Bench b({std::string(41, '#'), air, air, air, std::string(41, '#')});
  b.player(5, 3);
  // The gate fills column 20, so from column 5 a spot is within reach if x is below 20.
  for (int i = 0; i < 20; i++) CHECK(free_spot(*b.level)->x < 20);
  b.player(36, 3).run(1); // from this side it opens
  int beyond = 0;
  // Both halves are now allowed and single draws may fall on either, so it is enough that one of
  // the twenty lies beyond the gate.
  for (int i = 0; i < 20; i++) beyond += free_spot(*b.level)->x < 20;
  CHECK(beyond > 0);
}

TEST_CASE("finds stand clear of furniture, and of where the key does something already") {
  std::string air(40, ' ');
  Bench b({air, air, air, air, std::string(40, '#')}, "prop: crates 8 3\nprop: bench 20 3\nspar: 14 3");
  for (int i = 0; i < 40; i++) {
    int x = free_spot(*b.level)->x;
    for (int taken : {8, 14, 20}) CHECK(x != taken);
  }
}

TEST_CASE("decor grows where it suits the room, the same on each visit") {
  struct Case {
    const char *meta;
    bool fx, mark;
    std::string grown;
  };
  // The numbers are the values of the flags. An open room with effects on and no mark gets 0 1 2 8
  // 16; switching effects off takes away 1, a mark takes away 16, a boss takes away 8, and a cave
  // trades 2 for 4. A hall gets neither 2 nor 4.
  for (const Case &c :
    {Case{"", true, false, "0 1 2 8 16"}, {"", false, false, "0 2 8 16"}, {"", true, true, "0 1 2 8"},
      {"inside: cave\nboss: paper_tiger", true, true, "0 1 4"}, {"inside: hall", true, false, "0 1 8 16"}}) {
    Options::set_value("screen_fx", c.fx);
    Words first;
    for (int visit = 0; visit < 2; visit++) {
      // The log is moved out before the room is built, so after the second pass `first` holds the
      // first visit and `grown` the second. What the first pass moves out is a leftover and is
      // overwritten.
      first = std::exchange(grown, {});
      Bench b(c.mark ? ARENA : Words{"    ", "####"}, c.meta);
    }
    CHECK(grown == first);
    // The random numbers have served the comparison of the visits; what remains is the flag of the
    // row.
    for (std::string &s : grown) s = split(s, " ")[0];
    CHECK(join(grown, " ") == c.grown);
  }
  Options::set_value("screen_fx", true);
}

TEST_CASE("rivers and bogs have shores") {
  // The third river entry, "x", holds no numbers and is dropped, so two rivers are left. The word
  // lava belongs to the entry it stands in, the second.
  Bench b({"   ", "###"}, "river: 3,2;5,1,lava;x\nbog: 7, 1");
  DecorRoom r(*b.level);
  CHECK(r.shores == std::vector<double>{260, 132});
  REQUIRE(r.rivers.size() == 2);
  CHECK(r.rivers[0].speed == 300);
  CHECK(r.rivers[1].lava);
}

TEST_CASE("people of the lodge know what the explorer did") {
  Bench b({"            ", "############"},
    "lodge_npc: 0 3 0 lodge, jobs | Old Hunter Garrow: Sit.\nlodge_npc: 0 5 0 | Young Hunter Pip: Hi!\n"
    "lodge_npc: 0 7 0 | Moot-crier Ragna: Oi!\nlodge_npc: 2 9 0 | Lamp-keeper Orla: Dusk.");
  using namespace GameState;
  auto there = [] {
    Words all;
    for (Npc *n : npcs) all.push_back(n->speaker());
    return all;
  };
  // Ragna is missing until hunter_level reaches MOOT_LEVEL. Orla, whose entry begins with 2 and
  // not with 0, appears on neither visit.
  CHECK(there() == Words{"Old Hunter Garrow", "Young Hunter Pip"});
  Npc *garrow = npcs.first();
  CHECK(garrow->lines == Words{"Old Hunter Garrow: Sit."});
  CHECK(garrow->shop == Words{"lodge", "jobs"});
  CHECK(garrow->pos == Cell{3, 0}.centre() + Vec2{0, 2});

  // Who is present is settled as the room is built, so the state is changed first and come_back()
  // follows. The old pointer belongs to the room that was left and is fetched anew below.
  hunter_level = MOOT_LEVEL;
  pip_trip = Value::dict({{"home", "haven"}});
  records = Value::dict({{"wagers", 4}, {"crowned", 1}});
  race_wins = 1;
  b.come_back();
  CHECK(there() == Words{"Old Hunter Garrow", "Moot-crier Ragna"});
  garrow = npcs.first(); // the latest news first, his own words last
  REQUIRE(garrow->lines.size() == 4);
  for (auto [n, word] : {std::pair{0, "crowns"}, {1, "Vey Sallow"}, {2, "4 wagers"}, {3, "Sit."}})
    CHECK(holds(garrow->lines[size_t(n)], word));

  // This time the room is not entered again: talk() has to gather the news itself, and the new
  // line takes index 1, where Vey Sallow's was.
  moot_wins = 1; // before his eyes
  garrow->shop = {};
  garrow->talk();
  CHECK(holds(garrow->lines[1], "champion on his back"));
}

TEST_CASE("what a place sounds like") {
  struct Case {
    const char *id, *theme, *inside, *bed;
  };
  // Inside beats theme: myr_ledge is cold_wind in the open and cave in a cave. The id counts as
  // well, since skull_brow has the same ice theme and yet gets void.
  for (Case c : {Case{"myr_ledge", "ice", "", "cold_wind"}, {"myr_ledge", "ice", "cave", "cave"},
         {"twain_dial", "station", "", "hum"}, {"haven_port", "town", "", "wind"}, {"skull_brow", "ice", "", "void"},
         {"sedge_pool", "garden", "", "swamp"}, {"verdant_falls", "jungle", "", "jungle"}}) {
    CAPTURE(c.id);
    RoomFile r = parse_room(c.id, format("#\n@@\ntheme: %s\ninside: %s", {c.theme, c.inside}));
    CHECK(ambience_for(RoomLook(r, {})) == c.bed);
  }
}

TEST_CASE("music goes on from room to room, and a room without a track leaves it") {
  Bench b({"   ", "###"});
  Audio::start();
  GameState::space_location = "";
  // The order matters: a room that names no track proves something only while alarm is still
  // playing from the one before. Only "none" brings silence.
  for (auto [music, plays] : {std::pair{"music: alarm", "alarm"}, {"", "alarm"}, {"music: none", ""}}) {
    set_room(parse_room("verdant_next", std::string("   \n###\n@@\n") + music));
    GameState::enter_room("verdant_next", "");
    b.run(60);
    CHECK(Audio::current_music == plays);
  }
}

TEST_CASE("whoever stands or falls throws a shadow on the ground below") {
  Bench b({"          ", "          ", "          ", "          ", "##########"});
  struct Case {
    double above;
    int wide;
    double alpha;
  };
  // The values are height above the ground, width and opacity. At 67 the shadow is not just faint
  // but absent, so both stay at the 0 they start from.
  for (Case c : {Case{0, 14, .32}, {40, 10, .18}, {67, 0, 0}}) {
    CAPTURE(c.above);
    // 4 * TILE is the top of the floor and 15 the distance from the explorer's middle to his feet.
    // He is drawn without a step in between, so he cannot fall from the height under test.
    b.explorer->jump_to({100, 4 * TILE - 15 - c.above});
    b.explorer->velocity = {};
    screen::draw(false);
    double wide = 0, alpha = 0;
    // The shadow is known by its red value of .02. Where several pieces share it, the widest
    // counts, along with its own opacity.
    for (const Drawn &d : b.app.drawn())
      if (d.color.r == .02f && d.bounds.w > wide) wide = d.bounds.w, alpha = d.color.a;
    CHECK(wide == doctest::Approx(c.wide * 2)); // as the camera enlarges it
    CHECK(alpha == doctest::Approx(c.alpha));
  }
}

TEST_CASE("an edge that is reached while the scene changes still leads on") {
  Bench b({"      ", "      ", " P    ", "######"}, "exit_right: verdant_next");
  GameState::_fading = true;
  b.hold("move_right").run(120);
  CHECK(GameState::current_level == "verdant_test");
  // The key is still held, and two steps are enough: the exit was put off during the fade, not
  // used up.
  GameState::_fading = false;
  b.run(2);
  CHECK(GameState::current_level == "verdant_next");
}

TEST_CASE("Whoever is thrown up still sees where he flies; a small jump leaves the view where it is") {
  std::vector<std::string> rows(60, "#" + std::string(50, ' ') + "#");
  for (size_t y = 50; y < 60; y++) rows[y] = std::string(52, '#');
  for (double speed : {1100., 800., 0.}) {
    Bench b(rows);
    b.player(25, 49).run(60);
    double before = camera()->seen().y, least = INFINITY;
    speed > 0 ? b.explorer->toss(-speed) : void(b.press("jump"));
    // The gap between the explorer and the upper edge of the view is taken after each step,
    // because a single frame with him out of sight would be lost in a check at the end. y grows
    // downwards, so a rising view has a smaller y.
    for (int i = 0; i < 30; i++) b.run(1), least = min(least, b.explorer->pos.y - camera()->seen().y);
    CHECK(least > 70);
    CHECK((camera()->seen().y < before - 100) == (speed > 0));
  }
}

TEST_CASE("the wide view shows a room as its file says, and nothing beyond its ends") {
  struct Case {
    const char *meta;
    size_t rows;
    double wide, usual;
  };
  // A room of 24 rows is shown at 1.5. At that zoom one of 12 rows would end before the picture
  // does, so it stays at 1.875. A camera_zoom in the file is taken as it is in the wide view.
  for (Case c : {Case{"", 24, 1.5, 2}, {"camera_zoom: 1.2", 24, 1.2, 1}, {"", 12, 1.875, 2}}) {
    std::vector<std::string> room(c.rows, std::string(40, ' '));
    room.back() = std::string(40, '#');
    Bench b(room, c.meta);
    Options::set_value("wide_view", true);
    CHECK(b.level->view->zoom == doctest::Approx(c.wide));
    Options::set_value("wide_view", false);
    CHECK(b.level->view->zoom == c.usual);
  }
}

// All particles that live in a node and below.
static size_t living(const Node &n) {
  // A node that is no Emitter counts as 0, but its children are still visited, since emitters may
  // hang at any depth.
  auto *e = dynamic_cast<const Emitter *>(&n);
  size_t all = e ? e->living() : 0;
  for (const Node *c : n.children()) all += living(*c);
  return all;
}

TEST_CASE("the day's omen hangs about the explorer, in the wild") {
  for (auto [meta, shown] : {std::pair{"", true}, {"inside: cave", false}}) {
    Bench b({"   ", "###"}, meta);
    GameState::omen = "gilded";
    // An omen holds for one world, so it is tied to the one the room lies in. Both are set after
    // the room was built and show only once it is entered again.
    GameState::omen_world = GameState::space_location;
    b.come_back();
    CHECK((living(*player()) > 0) == shown);
  }
}

TEST_CASE("a lamp lights a dark room, whatever the player has switched off") {
  for (auto [key, off, on] :
    {std::tuple<const char *, Value, Value>{"screen_fx", false, true}, {"particles", "off", "high"}}) {
    CAPTURE(key);
    // The option is switched before the room is built, so lamp and darkness are made under it, and
    // put back at the end for the tests that follow.
    Options::set_value(key, off);
    Bench b({"        ", "        ", "########"}, "dark: true\nprop: lamp 4 1");
    CHECK(SCREEN_FX::darkened.size() == 1);
    int lit = 0;
    for (PFX::Light *l : PFX::lights) lit += l->shown();
    CHECK(lit > 0);
    Options::set_value(key, on);
  }
}

TEST_CASE("the air of a room is as its world has it, and full when one comes in") {
  Words ROOM(12, "                              ");
  // Two solid rows above and one below leave nine rows of air, 2 to 10.
  for (int y : {0, 1, 11}) ROOM[size_t(y)] = std::string(30, '#');
  struct Case {
    const char *id, *meta;
    bool lamps, beams;
  };
  for (Case c : {Case{"verdant_glade", "sky: #a0c0e0", false, true}, {"temple_hall", "inside: hall", false, true},
         {"haven_inn", "inside: hall", true, false}, {"haven_inn", "inside: hall\ndark: true", false, false},
         {"underhew_drift", "inside: cave", false, false}, {"rustfang_hold", "inside: cave", true, false},
         {"myr_ledge", "", false, true}}) {
    CAPTURE(c.id);
    Bench b(ROOM, c.meta, c.id);
    // No step has run yet, so these particles must have been there from the first moment and not
    // have drifted in over time.
    CHECK(living(*b.level) > 20);
    auto shows = [&](double w, double h) {
      auto &all = b.app.drawn();
      return std::any_of(all.begin(), all.end(), [&](const Drawn &d) {
        // Width may lie anywhere from w to just under 2 * w, while the height must match exactly;
        // that is what tells lamps (280) from beams (384).
        return d.kind == Drawn::PICTURE && d.tex.w() >= w && d.tex.w() < 2 * w && d.tex.h() == h;
      });
    };
    CHECK(shows(72, 280) == c.lamps);
    CHECK(shows(100, 384) == c.beams);
  }
  Options::set_value("particles", "off");
  CHECK(living(*Bench(ROOM).level) == 0);
  Options::set_value("particles", "high");
}
