// The explorer's movements, as timed inputs in small rooms.
#include "engine/input/input.hpp"
#include "game/services/items.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/rides.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/shots/shot.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

namespace {
// "10+jump 25-jump 60": presses at the 10th step, lets go at the 25th, looks on until the 60th.
struct Seen {
  // The first three are the furthest that he got at any step, x and y are where he was at the last
  // one. As y grows downwards, rise is its negative.
  double rise = 0, drop = 0, right = 0, x = 0, y = 0; // in pixels from where he began
  double fastest = 0;                                 // px/s
};
// Runs the keys against a room that is already set up and measures from where he stands at the
// call. Keys that a case holds before it stay held meanwhile.
Seen play(Bench &b, const std::string &keys) {
  Player &p = *b.explorer;
  Vec2 from = p.pos;
  Seen s;
  // Goes step by step, since a peak between two keys would otherwise be missed. The steps count
  // from the start, not from the last key: in "0+jump 25-jump 60" he is watched for 25 steps, then
  // for 35 more.
  auto run_to = [&](int step, int &at) {
    for (; at < step; at++) {
      b.run(1);
      Vec2 by = p.pos - from;
      s.rise = max(s.rise, -by.y), s.drop = max(s.drop, by.y);
      s.right = max(s.right, by.x);
      s.x = by.x, s.y = by.y;
      s.fastest = max(s.fastest, abs(p.velocity.x));
    }
  };
  int at = 0;
  for (const std::string &key : split(keys, " ")) {
    size_t n = key.find_first_of("+-");
    // Two keys with the same number have no step between them, so "22-jump 22+jump" lets go and
    // presses again within one step.
    run_to(std::stoi(key.substr(0, n)), at);
    // An entry without a sign ends the run; what follows it would not be read.
    if (n == std::string::npos) break;
    std::string action = key.substr(n + 1);
    key[n] == '+' ? b.hold(action.c_str()) : b.release(action.c_str());
  }
  // This also lets go of what the case itself held before the call.
  input::release_all();
  return s;
}
// Each case calls this after it has built its Bench, and once more after building a second one.
void learn(const std::string &abilities) {
  for (const std::string &a : split(abilities, " ")) GameState::abilities.set(a, true);
}

// Row 0 is the roof and row 10 the floor, so whoever stands there is in row 9; columns 1 to 28 are
// free. Cases that need more copy it and put in '#' for rock, '=' for boards or '~' for water.
const std::vector<std::string> OPEN = {
  "##############################",
  "#                            #",
  "#                            #",
  "#                            #",
  "#                            #",
  "#                            #",
  "#                            #",
  "#                            #",
  "#                            #",
  "#                            #",
  "##############################",
};
} // namespace

TEST_CASE("He runs, jumps, dashes, glides and climbs as far as the buttons say") {
  const struct {
    const char *what, *knows;
    int x; // column that he begins in
    const char *keys;
    // Which of the measures the row is about; it has to lie between from and to, both included.
    double Seen::*seen;
    double from, to;
  } ROWS[] = {
    {"a full jump", "", 9, "0+jump 60", &Seen::rise, 117, 126},
    {"a tapped one", "", 9, "0+jump 3-jump 60", &Seen::rise, 25, 60},
    {"only one jump", "", 9, "0+jump 15-jump 20+jump 60", &Seen::rise, 95, 126},
    {"two with the boots", "double_jump", 9, "0+jump 22-jump 23+jump 80", &Seen::rise, 200, 225},
    {"two at once", "double_jump", 9, "0+jump 22-jump 22+jump 80", &Seen::rise, 200, 225},
    {"at full speed soon", "", 9, "0+move_right 12", &Seen::fastest, 259, 261},
    {"he stops soon", "", 9, "0+move_right 30-move_right 45", &Seen::x, 110, 135},
    {"a dash", "dash", 9, "0+dash 2-dash 11", &Seen::right, 88, 110},
    {"one dash in the air", "dash", 9, "0+jump 14+dash 16-dash 39+dash 42", &Seen::right, 180, 215},
    {"a jump out of a dash", "dash", 9, "0+dash 5+jump 40", &Seen::rise, 110, 126},
    {"both at once", "dash", 9, "0+jump 0+dash 60", &Seen::rise, 110, 126},
    {"and as far", "dash", 9, "0+jump 0+dash 60", &Seen::right, 80, 300},
    {"the dash a step sooner", "dash", 9, "0+dash 1+jump 60", &Seen::right, 80, 300},
    {"and with Down, where nothing lets him through", "dash", 9, "0+move_down 0+dash 2+jump 12", &Seen::rise, 60, 126},
    {"wings keep him up", "glide", 9, "0+jump 15-jump 30+jump 60", &Seen::y, -126, -20},
    {"a wall jump", "wall_grip", 1, "0+jump 0+move_left 35-jump 36+jump 60", &Seen::right, 40, 200},
  };
  // The limits of one row lean on those of another: a second press without the boots must not lift
  // him over the 126 of one full jump, while with them he must reach 200.
  for (auto &r : ROWS) {
    CAPTURE(r.what);
    Bench b(OPEN);
    learn(r.knows);
    // The five steps let him settle on the floor, so that play measures from rest.
    b.player(r.x, 9).run(5);
    double got = play(b, r.keys).*r.seen;
    CHECK(got >= r.from);
    CHECK(got <= r.to);
  }
}

TEST_CASE("Jump and dash at once are a leap off an edge and a wall, too, and cost no jump in mid-air") {
  for (auto [where, knows] :
    {std::pair<std::string, const char *>{"edge", "dash"}, {"wall", "dash wall_grip"}, {"air", "dash double_jump"}})
    for (int steps : {-1, 0, 2}) { // from the jump to the dash
      CAPTURE(where);
      CAPTURE(steps);
      std::vector<std::string> room = OPEN;
      // A ledge over columns 0 to 4, on which he begins in row 4. He runs off its right end, or is
      // put at the wall beneath it.
      room[5] = "#####                        #";
      Bench b(room);
      learn(knows);
      b.player(2, 4).run(5);
      if (where == "wall") {
        b.explorer->jump_to({TILE + 11, 8 * TILE});
        b.hold("move_left").run(12);
        REQUIRE(b.explorer->is_wall_gripping());
      } else {
        b.hold("move_right");
        while (b.explorer->on_floor) b.run(1);
        // Two steps after the edge a jump still counts as one from the floor. After twelve it
        // doesn't, as the case about edges shows with eight, so there the boots have to give it.
        b.run(where == "air" ? 12 : 2);
      }
      // The dash is given back by hand, so that each way begins with one to spend.
      b.explorer->air_dash = true;
      b.hold(steps < 0 ? "dash" : "jump");
      // With -1 he holds dash and "1+jump 40" follows, with 2 he holds jump and "2+dash 40"
      // follows. With 0 both keys come before the same step.
      Seen s = play(b, format(steps < 0 ? "%d+jump 40" : "%d+dash 40", {abs(steps)}));
      CHECK(s.rise > 60);
      CHECK(s.right > 140);
    }
}

TEST_CASE("Edges forgive: a jump counts a little after the floor and a little before it") {
  for (auto [late, jumps] : {std::pair{5, true}, {8, false}}) {
    Bench b(
      {"#            #", "#####        #", "#            #", "#            #", "#            #", "##############"});
    b.player(3, 0).run(5).hold("move_right");
    while (b.explorer->on_floor) b.run(1);
    // The loop has already run one step without floor, so with late at 5 four more follow, and the
    // jump comes after five.
    b.run(late - 1).hold("jump").run(1);
    CHECK((b.explorer->velocity.y < -500) == jumps);
  }
  for (auto [early, jumps] : {std::pair{6, true}, {9, false}}) {
    int lands = 0;
    // The first pass counts the steps until he lands, the second falls the same way in a new room
    // and presses that much earlier. This needs falls that are the same each time.
    for (int pass = 0; pass < 2; pass++) {
      Bench b(OPEN);
      b.player(9, 5);
      if (!pass) {
        while (!b.explorer->on_floor || lands < 2) b.run(1), lands++;
        continue;
      }
      // With early at 6 he presses six steps before the landing and is looked at three steps after
      // it, when a jump that was remembered has him rising. The first pass counts at least two
      // steps, so that on_floor from before the first step can't end it.
      b.run(lands - early).hold("jump").run(early + 3);
      CHECK((b.explorer->velocity.y < 0) == jumps);
    }
  }
}

TEST_CASE("He slips past the corner of a ceiling, and over a low lip") {
  for (auto [under, passes] : {std::pair{7, true}, {11, false}}) {
    Bench b({"#        #", "#        #", "#        #", "####     #", "#        #", "#        #", "##########"});
    // He is 20 wide and 30 high, so his left side is at 4 * TILE - under: that many pixels of him
    // are beneath the ceiling, whose corner is at 4 * TILE. His feet are on the floor.
    b.explorer->jump_to({4 * TILE - under + 10., 6 * TILE - 15});
    b.run(2);
    CHECK((play(b, "0+jump 25").rise > 80) == passes);
  }
  for (auto [below, pops] : {std::pair{4, true}, {9, false}}) {
    Bench b({"#        #", "#        #", "#        #", "#   ##   #", "#   ##   #", "#   ##   #", "##########"});
    // His right side touches the block and his feet are that many pixels below its top.
    b.explorer->jump_to({4 * TILE - 10, 3 * TILE + below - 15});
    b.hold("move_right").run(12);
    // His middle begins above the block's top in both rows, 6 pixels above it with below at 9. It
    // takes the twelve steps for the fall to bring him under it if he isn't lifted.
    CHECK((b.explorer->pos.y < 3 * TILE) == pops);
  }
}

TEST_CASE("Down and jump drop him through platforms, unless a foot stands on rock") {
  std::vector<std::string> room{
    "#          #", "#          #", "#####===   #", "#          #", "#          #", "############"};
  // In turn: amid the boards, across a seam between two of them, half a pixel from leaving their
  // outer end, and with one half on rock.
  for (auto [x, drops] :
    {std::pair{6.5 * TILE, true}, {7 * TILE - 9.5, true}, {8 * TILE + 9.5, true}, {5. * TILE, false}}) {
    Bench b(room);
    b.explorer->jump_to({x, 2 * TILE - 15});
    b.run(2);
    Seen s = play(b, "0+move_down 1+jump 40");
    CHECK((s.drop > 60) == drops);
    // Whoever doesn't drop has to jump: the key must not be lost.
    CHECK((s.rise > 60) != drops);
  }
}

TEST_CASE("He runs and dashes from deck to deck, also where the next is a little higher or has drifted off") {
  // In pixels: the space between the two decks, and how much higher the next one is; a negative
  // one lies lower.
  struct Case {
    double gap, up;
  };
  for (Case c : {Case{0, 0}, {0, 6}, {0, -6}, {3, 4}, {15, 0}, {15, 3}, {15, -6}})
    for (int way : {1, -1})
      for (bool dashes : {false, true}) {
        CAPTURE(c.gap);
        CAPTURE(c.up);
        CAPTURE(way);
        CAPTURE(dashes);
        Bench b(OPEN);
        learn("dash");
        double wide = 120, middle = 15 * TILE;
        deck(*b.level, {middle - wide / 2, 200, wide, 8});
        // To the right with a gap of 3 and 4 up, its left end is at middle + 63, 3 beyond the
        // first one's end at middle + 60, and its top at 196 instead of 200.
        Body &next = deck(*b.level, {middle - wide / 2 + way * (wide + c.gap), 200 - c.up, wide, 8});
        b.explorer->jump_to({middle + way * 20, 184});
        b.run(4).hold(way > 0 ? "move_right" : "move_left").run(3);
        if (dashes) b.press("dash");
        // Until he is 30 pixels beyond the gap, but for 60 steps at most, so that one who gets
        // stuck fails the check instead of running on for ever.
        for (int i = 0; i < 60 && abs(b.explorer->pos.x - middle) < wide / 2 + c.gap + 30; i++) b.run(1);
        b.release(way > 0 ? "move_right" : "move_left").run(12);
        // It has to be this very deck, so one who fell to the room's floor or stayed behind is
        // found out.
        CHECK(b.explorer->floor() == &next);
      }
}

TEST_CASE("A dash flies through screens, stops at walls, and never ends inside") {
  // He starts in column 4. The screens in column 6 let him through, even three in a row, though he
  // has to come out behind the last. With rock right behind a screen he has to be left in front of
  // it.
  const struct {
    const char *row;
    double from, to; // where he is afterwards, in cells
  } ROWS[] = {
    {"#     p          #", 6.9, 9},
    {"#     ppp        #", 9, 12},
    {"#     ##         #", 4.5, 5.8},
    {"#     p##        #", 2.5, 5.8},
  };
  for (auto &r : ROWS) {
    CAPTURE(r.row);
    Bench b({"##################", r.row, "##################"});
    learn("dash");
    // One step to the right gives the dash its direction. Then the key is let go, so that running
    // adds nothing to where the dash ends.
    b.player(4, 1).run(2).hold("move_right").run(1).hold("dash").release("move_right").run(80);
    CHECK(b.explorer->pos.x / TILE > r.from);
    CHECK(b.explorer->pos.x / TILE < r.to);
    CHECK(b.explorer->fits({}, b.explorer->pos));
  }
}

TEST_CASE("Whoever dashes at a screen passes it, also with a jump, or when he clings to it") {
  const std::vector<std::string> ROOM{"####################", "#      p           #", "#      p           #",
    "#      p           #", "#      p           #", "####################"};
  for (int steps : {-1, 0, 1, 3}) { // from the dash to the jump
    CAPTURE(steps);
    Bench b(ROOM);
    learn("dash");
    b.player(4, 4).run(10).hold("move_right").run(5);
    // With -1 the jump comes first and the dash a step later; with 3 he dashes for three steps and
    // then jumps. The screen fills column 7, so beyond 8 he is through.
    b.hold(steps < 0 ? "jump" : "dash").run(abs(steps)).hold(steps < 0 ? "dash" : "jump").run(40);
    CHECK(b.explorer->pos.x / TILE > 8);
  }
  for (bool jumps : {false, true}) {
    CAPTURE(jumps);
    Bench b(ROOM);
    learn("dash wall_grip");
    b.player(6, 2).hold("move_right").run(12);
    REQUIRE(b.explorer->is_wall_gripping());
    // The dash is given back while he clings, so that a refusal can't come from a spent one.
    b.explorer->refill_air();
    if (jumps) b.hold("jump");
    b.press("dash").run(20);
    CHECK(b.explorer->pos.x / TILE > 8);
  }
  Bench b(ROOM); // whom he could kick off is behind him
  learn("dash kickoff");
  b.player(5, 4).run(10).hold("jump").run(12);
  // In mid-air the dash key can also kick off a shot nearby. This one is 40 pixels to his left
  // while he presses right, so the key has to mean the dash.
  fire(*b.level, b.explorer->pos - Vec2{40, 0}, {0, 10}, {.from_player = false, .always_flies = true});
  b.hold("move_right").press("dash").run(20);
  CHECK(b.explorer->pos.x / TILE > 8);
}

TEST_CASE("What is pressed in a dash or a stomp comes right after it") {
  Bench b(OPEN);
  learn("dash grapple");
  b.player(9, 6).run(1);
  // He begins in mid-air without having stood anywhere, so the dash has to be given to him.
  b.explorer->refill_air();
  b.press("dash").run(2);
  REQUIRE(b.explorer->is_dashing());
  b.press("grapple");
  // The key must not cut the dash short; it is kept and throws the line once the dash is over.
  CHECK(!b.explorer->is_hooked());
  b.run(10);
  CHECK(b.explorer->is_hooked());

  Bench s(OPEN);
  learn("stomp");
  s.player(9, 1).run(1).hold("move_down").press("jump").release("move_down");
  while (s.explorer->pos.y < 200) s.run(1);
  // Pressed late in the fall, as a press is kept for a short while only. The stomp has to be still
  // on, or the jump would prove nothing.
  s.press("jump");
  REQUIRE(s.explorer->_stomping);
  while (s.explorer->_stomping) s.run(1);
  s.run(8); // it shakes the world for a moment
  CHECK(s.explorer->velocity.y < -300);
}

TEST_CASE("Down and jump in a dash take him down after it: through boards, or in a stomp") {
  for (bool stands : {true, false}) {
    CAPTURE(stands);
    std::vector<std::string> room = OPEN;
    // Boards from wall to wall in row 5. He stands on them in row 4, or begins in the air in row
    // 2.
    std::fill(room[5].begin() + 1, room[5].end() - 1, '=');
    Bench b(room);
    learn("dash double_jump stomp");
    b.player(9, stands ? 4 : 2).run(stands ? 5 : 1);
    b.explorer->refill_air();
    b.press("dash").run(2);
    REQUIRE(b.explorer->is_dashing());
    b.hold("move_down").press("jump").release("move_down").run(10);
    // On the boards the keys take him through them and start no stomp. In the air they start a
    // stomp, which is still on ten steps later with the boards yet beneath him.
    CHECK(b.explorer->is_stomping() != stands);
    CHECK((b.explorer->pos.y > 5 * TILE) == stands);
  }
}

TEST_CASE("Medkits and tonics also help in a dash, in a stomp and on a line") {
  for (const char *in : {"dash", "stomp", "line"}) {
    CAPTURE(in);
    Bench b(OPEN);
    learn("dash stomp");
    for (const char *item : {"medkit", "redcap_tonic"}) GameState::add_item(item, 1);
    b.player(9, 3).run(1);
    b.explorer->refill_air();
    if (in == std::string("dash")) b.press("dash");
    if (in == std::string("stomp")) b.hold("move_down").press("jump").release("move_down");
    if (in == std::string("line"))
      b.explorer->ride_zip(b.level->add<ZipLine>([](ZipLine &l) { l.from = {160, 70}, l.to = {900, 200}; }), 30, 100);
    // Set last, after the dash, stomp or ride has begun, so that full health can come only from
    // the medkit.
    b.explorer->health = 1;
    b.press("use_medkit").press("use_tonic").run(20);
    CHECK(b.explorer->health == b.explorer->max_health);
    CHECK(GameState::items("redcap_tonic", 0) == 0);
  }
}

TEST_CASE("A shot let go in a dash is fired, also when the button is held again by then") {
  Bench b(OPEN);
  learn("dash");
  for (const char *gun : {"blaster", "charge"}) GameState::ground_weapons.set(gun, true);
  // Fifty steps gather the charge, and the button is let go within the dash. It is down again two
  // steps later, so the shot has to be remembered from the release: the button's state after the
  // dash would say that he is still charging.
  b.player(5, 9).run(6).hold("fire").run(50).press("dash").release("fire").run(2).hold("fire").run(10);
  REQUIRE(player_shots.first());
  CHECK(player_shots.first()->charged);
  b.run(50);
  CHECK(b.explorer->charge > .7); // and the next one gathers
}

TEST_CASE("What is pressed just before a sequence holds him doesn't come after it") {
  Bench b(OPEN);
  b.player(9, 6).run(6).press("jump");
  // He has to be in the air at the press, or he would simply jump and nothing would be left to
  // forget.
  REQUIRE(!b.explorer->on_floor);
  b.explorer->controls_locked = true;
  // Long enough for him to land while he is held; a press that was kept would lift him in the
  // steps after.
  b.run(60);
  b.explorer->controls_locked = false;
  CHECK(play(b, "20").rise < 1);
}

TEST_CASE("A stick that leans a little down as he runs doesn't stomp") {
  // The first leans about 30 degrees below level, the second 45, the third straight down.
  for (auto [across, down, stomps] : {std::tuple{.87, .5, false}, {.7, .7, true}, {0., 1., true}}) {
    CAPTURE(down);
    Bench b(OPEN);
    // With double_jump the key has something else to do in mid-air when it doesn't stomp.
    learn("double_jump stomp");
    b.player(9, 6).run(1);
    b.explorer->refill_air();
    input::send({.kind = Event::AXIS, .code = 0, .value = across});
    input::send({.kind = Event::AXIS, .code = 1, .value = down});
    b.press("jump");
    CHECK(b.explorer->_stomping == stomps);
    input::release_all();
  }
}

TEST_CASE("From a wall that he grips he dashes away") {
  Bench b(OPEN);
  learn("dash wall_grip");
  b.player(1, 5).run(1).hold("move_left").run(8);
  b.explorer->refill_air();
  REQUIRE(b.explorer->is_wall_gripping());
  // Left is still held, towards the wall, and yet the dash has to go right.
  CHECK(play(b, "0+dash 12").right > 80);
}

TEST_CASE("Who stands dashes where he looks, who runs where he runs, wherever the mouse is") {
  for (bool runs : {false, true}) {
    Bench b(OPEN);
    learn("dash");
    b.player(15, 9).run(2).hold("move_right").run(10);
    if (!runs) b.release("move_right").run(20);
    // The pointer goes to the left edge, so he looks left in both rounds. Only the one who runs
    // still dashes right.
    input::send({.kind = Event::MOVE, .at = {0, 300}});
    b.run(2);
    REQUIRE(b.explorer->facing < 0);
    double x = b.explorer->pos.x;
    b.press("dash").run(5);
    CHECK((b.explorer->pos.x > x) == runs);
  }
}

TEST_CASE("Wind that blew all through a dash doesn't throw him after it") {
  Bench b(OPEN);
  learn("dash");
  b.player(4, 9).run(2).hold("dash");
  for (int i = 0; i < 40; i++) {
    double x = b.explorer->pos.x;
    // Added anew before each step. If the dash stored it up, ten steps would leave 1200 to throw
    // him with at its end; the limit on each single step would show that.
    b.explorer->wind += 120;
    b.run(1);
    CHECK(b.explorer->pos.x - x < 13);
  }
}

TEST_CASE("Crouched on a slope he slides down, faster and faster, and kicks over who stands there") {
  std::vector<std::string> room(14, "#" + std::string(38, ' ') + "#");
  // Each row of rock reaches two cells further than the one above: to column 7 in row 3, to column
  // 9 in row 4. From row 12 on it fills the whole width.
  for (int y = 3; y < 14; y++)
    for (int x = 1; x < 39; x++)
      if (x < 8 + 2 * (y - 3) || y > 11) room[size_t(y)][size_t(x)] = '#';
  Bench b(room, "tiles: jungle\n");
  b.player(7, 2).run(10).hold("move_right").run(25).release("move_right");
  // As far ahead and down as the slope falls, about one down for two across, so that he meets it
  // as he slides.
  Creature &c = *spawn(*b.level, "crawler", b.explorer->pos + Vec2{220, 100});
  // Enough to outlive the kick, so that the loss can be read off afterwards.
  c.hp = 100;
  Seen s = play(b, "0+move_down 150");
  // Running alone gives 260, as the first case shows, so this speed has to come from the slope.
  CHECK(s.fastest > 330);
  CHECK(s.drop > 100);
  CHECK(c.hp < 100);
  CHECK(b.explorer->health == b.explorer->max_health);
}

TEST_CASE("A slide goes on after a hop") {
  // The same slope, but from row 11 on its foot stays at column 23, with open space beside it and
  // the ground lower down. He leaves it there over a drop, which is the hop.
  std::vector<std::string> room(17, "#" + std::string(48, ' ') + "#");
  for (int y = 3; y < 17; y++)
    for (int x = 1; x < 49; x++)
      if (x < 8 + 2 * (min(y, 11) - 3) || y > 13)
        room[size_t(y)][size_t(x)] = '#';
      else if (y == 13)
        room[size_t(y)][size_t(x)] = '.'; // level ground
  Bench b(room, "tiles: jungle\n");
  b.player(7, 2).run(10).hold("move_right").run(25).release("move_right").hold("move_down");
  int slid = 0;
  for (int i = 0; i < 150; i++) {
    b.run(1);
    // Counts the steps in which he slides beyond column 25, so past the drop. What he slid on the
    // slope itself doesn't count.
    slid += b.explorer->pos.x > 25 * TILE && static_cast<Explorer *>(b.explorer)->is_sliding();
  }
  CHECK(slid > 20);
}

TEST_CASE("A stomp strikes who is under it and throws him up again") {
  Bench b(OPEN);
  learn("stomp");
  Creature &c = *spawn(*b.level, "crawler", Cell{9, 9}.foot() - Vec2{0, 9});
  // One blow must not kill it, so that the damage can be measured.
  c.hp = c.max_hp = 100;
  // Both keys stay down through all 30 steps: the fall, the blow and the beginning of the throw
  // upwards.
  b.player(9, 3).run(1).hold("move_down").hold("jump").run(30);
  CHECK(c.hp < 95);
  CHECK(b.explorer->velocity.y < 0);
  CHECK(b.explorer->health == b.explorer->max_health);
}

TEST_CASE("The clamp holds to the roof, he swings there, and a jump lets go") {
  Bench b(OPEN);
  learn("grapple");
  // Letting go of the key doesn't let go of the roof; he hangs on until he jumps or presses it
  // again.
  b.player(9, 6).run(2).hold("grapple").run(2).release("grapple");
  REQUIRE(b.explorer->is_hooked());
  b.hold("move_right").run(25);
  // However he swings, he stays within the rope's length of the hook, with one pixel to spare for
  // the step's inaccuracy.
  CHECK(distance(b.explorer->pos, b.explorer->_hook) <= static_cast<Explorer *>(b.explorer)->rope.length + 1);
  CHECK(!b.explorer->on_floor);
  b.hold("jump").run(1);
  CHECK(!b.explorer->is_hooked());
  CHECK(b.explorer->velocity.y < -250);
}

TEST_CASE("Who throws the line as he jumps hangs on it") {
  // The lower seven rows, with the first made into a roof: he stands in row 5 under little room,
  // and both keys come before the same step.
  std::vector<std::string> low(OPEN.begin() + 4, OPEN.end());
  low[0] = OPEN[0];
  Bench b(low);
  learn("grapple");
  b.player(9, 5).run(5).hold("jump").hold("grapple").run(20);
  CHECK(b.explorer->is_hooked());
  CHECK(!b.explorer->on_floor);
}

TEST_CASE("The clamp slips off what can be struck but not stood on, and holds to the rock behind") {
  Bench b(OPEN);
  learn("grapple");
  int struck = 0;
  b.player(9, 6).run(2);
  // A plate 120 wide, from 80 to 60 pixels above him, right between him and the roof. The hook has
  // to end at the roof's underside, at TILE, and the plate must not feel a blow.
  target(*b.level, Rect(b.explorer->pos + Vec2{-60, -80}, {120, 20}), [&](const Impact &) { struck++; });
  b.run(1).hold("grapple").run(2);
  REQUIRE(b.explorer->is_hooked());
  CHECK(b.explorer->_hook.y == doctest::Approx(TILE).epsilon(.05));
  CHECK(struck == 0);
}

TEST_CASE("The clamp's line catches on an edge that he swings under, and goes on holding him") {
  std::vector<std::string> beam = OPEN;
  // The beam fills columns 12 to 15 of row 4, to the right of him and below the roof.
  beam[4].replace(12, 4, "####");
  Bench b(beam);
  learn("grapple");
  b.player(9, 6).run(2).hold("grapple").run(2).release("grapple");
  REQUIRE(b.explorer->is_hooked());
  CHECK(b.explorer->_hook.y == doctest::Approx(TILE).epsilon(.05));
  b.run(60);
  REQUIRE(b.explorer->is_hooked());
  // The point that he hangs from has moved from the roof to the beam, since row 4 begins at 4 *
  // TILE. So _hook is where the line is held now, not where it was thrown.
  CHECK(b.explorer->_hook.y > 4 * TILE);
}

TEST_CASE("The clamp goes along with what it holds to, and drops him when that is gone") {
  Bench b(OPEN);
  learn("grapple");
  Body &ledge = deck(*b.level, {8 * TILE, 3 * TILE, 5 * TILE, 12});
  b.player(9, 6).run(2).hold("grapple").run(2).release("grapple");
  REQUIRE(b.explorer->is_hooked());
  Vec2 held = b.explorer->_hook;
  ledge.move_to(ledge.pos + Vec2{20, -10});
  b.run(1);
  // The hook has to move by just as much as the deck did, within a single step.
  CHECK(distance(b.explorer->_hook, held + Vec2{20, -10}) < .01);
  // The deck is still there but no longer solid, which has to count as gone.
  ledge.shapes[0].on = false;
  b.run(1);
  CHECK(!b.explorer->is_hooked());
}

TEST_CASE("On a pad the line's key drinks a tonic only together with Down") {
  Bench b(OPEN);
  learn("grapple");
  GameState::add_item("redcap_tonic", 2);
  auto left = [] { return GameState::items("redcap_tonic", 0); };
  // Both actions go down together, as when one button of a pad stands for the two.
  auto press = [&] { b.hold("grapple").hold("use_tonic").run(2).release("grapple").release("use_tonic").run(20); };
  b.player(9, 6).run(2);
  press(); // throws it
  CHECK((b.explorer->is_hooked() && left() == 2));
  // Down stays held from here on: while he hangs, the button still lets go of the line, and only
  // the next press, with no line out, drinks.
  b.hold("move_down").run(2);
  press(); // and lets go, also while he reels
  CHECK((!b.explorer->is_hooked() && left() == 2));
  press();
  CHECK((!b.explorer->is_hooked() && left() == 1));
}

TEST_CASE("The clamp flies where the right stick points") {
  for (double x : {-.4, 0., .4}) {
    CAPTURE(x);
    Bench b(OPEN);
    learn("grapple");
    b.player(9, 6).run(2).hold("move_right").run(1).release("move_right");
    // Axis 2 points across and axis 3 up, as y grows downwards.
    for (int axis : {2, 3}) input::send({.kind = Event::AXIS, .code = axis, .value = axis == 2 ? x : -.9});
    b.run(2).hold("grapple").run(2);
    REQUIRE(b.explorer->is_hooked());
    // The line leaves at the stick's slant and is taken to rise about 150 pixels: .4 across to .9
    // up puts the hook some 67 pixels aside, give or take 40.
    CHECK(abs(b.explorer->_hook.x - b.explorer->pos.x - x / .9 * 150) < 40);
    input::release_all();
  }
}

TEST_CASE("The dead don't hang on the clamp's rope") {
  Bench b(OPEN);
  learn("grapple");
  b.player(9, 6).run(2).hold("grapple").run(2);
  REQUIRE(b.explorer->is_hooked());
  b.explorer->hurt(99, b.explorer->pos);
  // No step runs between the blow and this check, so the hit itself has to let go of the rope.
  CHECK(!b.explorer->is_hooked());
}

TEST_CASE("A stick that leans keeps him on a line that he slides along; pushed down, it lets go") {
  Bench b(OPEN);
  b.player(5, 3);
  ZipLine &line = b.level->add<ZipLine>([](ZipLine &l) { l.from = {160, 70}, l.to = {900, 200}; });
  b.explorer->ride_zip(line, 30, 100);
  auto stick = [](double x, double y) {
    for (int axis : {0, 1}) input::send({.kind = Event::AXIS, .code = axis, .value = axis ? y : x});
  };
  // About 29 degrees below level, much as a thumb leans when it follows the line. The second, at
  // about 72 degrees, means down.
  stick(.88, .48);
  b.run(10);
  CHECK(b.explorer->is_zipping());
  stick(.3, .9);
  b.run(1);
  CHECK(!b.explorer->is_zipping());
  input::release_all();
}

// The left stick pulled down, 25 degrees aslant, as a thumb does; the button comes with its first movement.
static void pull_down(Bench &b, int button, int steps) {
  for (int i = 1; i <= steps; i++) {
    // The stick takes three steps to its full .95: .32, .63, then .95. So at the first step, when
    // the button comes, it is only .29 down.
    double far = .95 * min(i / 3., 1);
    for (int axis : {0, 1}) input::send({.kind = Event::AXIS, .code = axis, .value = far * (axis ? .9 : .43)});
    // Sent after the stick but before the step, so both arrive together. A button of 0 stands for
    // none.
    if (button && i == 1) input::send({.kind = Event::BUTTON, .code = button, .down = true});
    b.run(1);
  }
  input::release_all();
}

TEST_CASE("Who pulls the stick down together with a button means both, and stays where he stands") {
  std::vector<std::string> room = OPEN;
  // Boards in columns 10 to 19 of row 6; he stands on them in row 5.
  for (int x = 10; x < 20; x++) room[6][size_t(x)] = '=';
  Bench b(room);
  learn("double_jump stomp grapple");
  GameState::add_item("redcap_tonic", 2);
  b.player(14, 5).run(30);
  double x = b.explorer->pos.x;
  pull_down(b, 0, 30);
  // Exactly equal: the slant of the stick must not move him at all.
  CHECK(b.explorer->pos.x == x);
  pull_down(b, PAD_LEFT_SHOULDER, 10);
  CHECK((GameState::items("redcap_tonic", 0) == 1 && !b.explorer->is_hooked()));
  pull_down(b, PAD_BOTTOM, 40);
  CHECK(b.explorer->pos.y > 7 * TILE);
  // From the floor into the air, where the same pull and button have to mean a stomp and not a way
  // through boards.
  b.press("jump").run(12);
  pull_down(b, PAD_BOTTOM, 8);
  CHECK(static_cast<Explorer *>(b.explorer)->_stomping);
}

TEST_CASE("A line carries him down its slope until a jump, a blow or a wall takes him off") {
  for (const char *end : {"jump", "blow", "wall"}) {
    CAPTURE(end);
    std::vector<std::string> room = OPEN;
    // Rock in column 20 across the height at which the line passes, so that he runs into it on the
    // way.
    if (end == std::string("wall")) room[4][20] = room[5][20] = room[6][20] = '#';
    Bench b(room);
    b.player(5, 3);
    ZipLine &line = b.level->add<ZipLine>([](ZipLine &l) { l.from = {160, 70}, l.to = {900, 200}; });
    static_cast<Explorer &>(*b.explorer).jump.buffer = .1; // he had jumped for it
    b.explorer->ride_zip(line, 30, 100);
    b.run(60);
    REQUIRE(b.explorer->is_zipping());
    CHECK(b.explorer->velocity.x > 150);
    if (end == std::string("jump")) b.hold("jump").run(2);
    // Sets the time that a blow leaves behind, without the blow itself; the next step has to react
    // to it.
    if (end == std::string("blow")) b.explorer->_hurt_t = .4, b.run(1);
    if (end == std::string("wall")) b.run(100);
    CHECK(!b.explorer->is_zipping());
    // Whatever took him off, he must not catch the same line again at once, and the old press must
    // not turn into a jump.
    CHECK(!b.explorer->can_catch_zip());
    CHECK(static_cast<Explorer &>(*b.explorer).jump.buffer <= 0);
  }
}

TEST_CASE("A pod's shot can't be steered, but the jump after it can") {
  Bench b(OPEN);
  b.player(9, 9).run(5);
  auto &he = static_cast<Explorer &>(*b.explorer);
  he.pod_fire({0, -300});
  b.hold("move_right").run(15);
  // Exactly zero although right is held: the throw went straight up, so any sideways speed would
  // be steering.
  CHECK(he.velocity.x == 0);
  b.release("move_right");
  while (!he.on_floor) b.run(1);
  b.press("jump").hold("move_right").run(15);
  CHECK(!he.on_floor);
  CHECK(he.velocity.x > 200);

  b.release("move_right").run(60);
  fling(he, {0, -300}, 2); // nor does any other throw outlast the landing
  // Two steps first, as on_floor may still be set from before the throw and would end the loop at
  // once.
  b.run(2);
  while (!he.on_floor) b.run(1);
  b.run(1).press("jump").hold("move_right").run(15);
  CHECK(he.velocity.x > 200);
}

TEST_CASE("In the air he kicks off a shot, which flies back harder") {
  Bench b(OPEN);
  learn("kickoff");
  b.player(9, 4).hold("jump").run(12);
  // 40 pixels beneath him and almost at rest, so that it is within reach when he presses.
  fire(*b.level, b.explorer->pos + Vec2{0, 40}, {0, 10}, {.damage = 2, .from_player = false, .always_flies = true});
  b.hold("dash").run(1);
  CHECK(b.explorer->velocity.y < -700);
  REQUIRE(player_shots.first());
  // Three times the 2 that it came with; it also changes sides, so no enemy shot is left.
  CHECK(player_shots.first()->damage == 6);
  CHECK(player_shots.first()->velocity.y > 700);
  CHECK(!enemy_shots.first());
  // Letting go of jump cuts a jump short, as the tapped one in the first case shows. The kick must
  // keep its speed all the same.
  b.release("jump").run(5); // it had nothing to do with this
  CHECK(b.explorer->velocity.y < -500);

  std::vector<std::string> wall = OPEN;
  // A wall in column 10 over the whole height, with him on its left in column 9 and the shot
  // beyond it.
  for (std::string &row : wall) row[10] = '#';
  Bench w(wall);
  learn("kickoff");
  w.player(9, 4).run(2);
  fire(*w.level, w.explorer->pos + Vec2{56, 0}, {0, 10}, {.damage = 2, .from_player = false, .always_flies = true});
  w.hold("dash").run(1);
  CHECK(enemy_shots.first()); // not through rock
}

TEST_CASE("Light worlds let him jump higher, and water bears him up") {
  Bench b(OPEN);
  b.player(9, 9).run(5);
  double usual = play(b, "0+jump 60").rise;
  b.explorer->set_low_gravity(.6);
  // Put back and given 60 steps to come to rest, since he falls more slowly now and play measures
  // from where he is.
  b.player(9, 9).run(60);
  // Higher by about a third: 120 pixels would become 162, give or take three in a hundred.
  CHECK(play(b, "0+jump 90").rise == doctest::Approx(usual * 1.35).epsilon(.03));

  std::vector<std::string> pool = OPEN;
  for (int y = 3; y < 10; y++) std::fill(pool[size_t(y)].begin() + 1, pool[size_t(y)].end() - 1, '~');
  Bench w(pool, "liquid: spring");
  w.player(9, 6).run(30);
  // After 30 steps of sinking his fall has to be braked to this speed.
  CHECK(w.explorer->velocity.y <= 170);
  // Three short strokes, each held for two steps or more. On dry ground a tapped jump rises 60 at
  // most, so more than 90 means that they add up.
  CHECK(play(w, "0+jump 2-jump 20+jump 22-jump 40+jump 42-jump 55").rise > 90); // stroke after stroke
}
