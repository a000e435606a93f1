// What closes a way until the right thing opens it, what breaks under one's feet, and where one comes back to.
#include "game/services/items.hpp"
#include "game/side/doors/switches.hpp"
#include "game/side/objects/blocks.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/shots/kinds.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

// A door is tried with a blow and with someone who walks up to it, in one go: what it doesn't care
// for must leave it shut.
TEST_CASE("each door opens to what its kind wants, and stays open") {
  const std::vector<std::string> ROOM{"#    D   #", "#P   D   #", "##########"};
  struct Case {
    char door;
    Impact hit;
    const char *keycard; // colour, and where it is good
    bool opens;
  };
  // The blast door D wants a charged blow and takes no card. R and B want the card of their colour
  // from the world where one is, so haven:red does nothing in verdant.
  for (const Case &c : {Case{'D', {}, "", false}, {'D', {.charged = true}, "", true},
         {'R', {.charged = true}, "", false}, {'R', {}, "verdant:red", true}, {'R', {}, "verdant:blue", false},
         {'R', {}, "haven:red", false}, {'B', {}, "verdant:blue", true}, {'D', {}, "verdant:red", false}}) {
    CAPTURE(c.door);
    CAPTURE(c.keycard);
    std::vector<std::string> rows = ROOM;
    for (std::string &row : rows) row = replace(row, "D", std::string(1, c.door));
    Bench b(rows);
    GameState::space_location = "verdant";
    GameState::keycards.set(c.keycard, true);
    Vec2 top = Cell{5, 0}.centre(), foot = Cell{5, 1}.centre();
    // The upper cell alone is struck, and he stands beside the lower one. Either way both cells
    // have to open.
    strike(top, c.hit);
    b.player(4, 1).run(5);
    CHECK(solid(top) == !c.opens); // the whole run is one door
    CHECK(solid(foot) == !c.opens);
    // The room is built anew from its text, with the door in it, so it stays open only if the
    // opening was kept outside the room.
    b.come_back();
    CHECK(solid(top) == !c.opens);
  }
}

TEST_CASE("a checkpoint heals, saves and is where one comes back to") {
  Bench b({"#          #", "#P  C   C  #", "############"});
  Vec2 first = Cell{4, 1}.centre(), second = Cell{8, 1}.centre();
  b.explorer->health = 1;
  b.player(4, 1).run(3);
  CHECK(b.explorer->health == b.explorer->max_health);
  CHECK(b.explorer->spawn_point == first);
  CHECK(GameState::checkpoint_is(first));
  b.player(8, 1).run(3);
  CHECK(GameState::checkpoint_is(second));
  b.player(4, 1).run(3); // lit before: it works, and says nothing
  CHECK(GameState::checkpoint_is(first));
  // Three visits but two words: the first beacon speaks once, though it counts again as the place
  // to come back to.
  CHECK(b.said == std::vector<std::string>{"Checkpoint", "Checkpoint"});

  b.player(1, 1).run(3);
  GameState::return_to_checkpoint();
  b.run(60);
  // The way back may have made a new explorer, so he is asked for again instead of taken from the
  // bench.
  REQUIRE(player());
  CHECK(distance(player()->pos, first) < 4);
  CHECK(b.said.size() == 2);
}

TEST_CASE("who has walked back to his ship comes back there, not at a beacon far off") {
  Bench b({"#                #", "#                #", "# P        S     #", "##################"});
  // A checkpoint in another level. If standing at the ship didn't replace it, he would end up
  // there and the level's name below would differ.
  GameState::checkpoint = Value::dict({{"level", "verdant_far"}, {"pos", Vec2{900, 60}}});
  b.player(11, 2).run(5);
  Vec2 ship = b.explorer->pos;
  GameState::return_to_checkpoint();
  b.run(60);
  CHECK(GameState::current_level == "verdant_test");
  CHECK(distance(player()->pos, ship) < 64);
}

TEST_CASE("a crumbling block falls, and comes back once nobody is in its place") {
  Bench b({"#P      #", "###%#####", "#########"});
  Vec2 block = Cell{3, 1}.centre();
  b.run(60);
  CHECK(solid(block));
  // After 20 steps under his weight it still holds, and after 40 it is gone.
  b.player(3, 0).run(20);
  CHECK(solid(block));
  b.run(20);
  CHECK(!solid(block));
  // He stands in the gap for 240 steps, far longer than the block needs once he has left. To come
  // back now would shut him into rock.
  b.player(3, 1).run(240); // he fell in
  CHECK(!solid(block));
  b.player(1, 0).run(5);
  CHECK(solid(block));
}

TEST_CASE("fire runs through a growth that hangs together") {
  // In the order of the letters below: the top one, three in a row under it, and one that touches
  // the row's right end at a corner only.
  const std::vector<Cell> CELLS{{3, 0}, {2, 1}, {3, 1}, {4, 1}, {5, 2}};
  Bench b({"#  t     #", "# ttt  P #", "#    t   #", "##########"});
  strike(Cell{2, 1}.centre(), {.effect = "freeze"});
  b.run(10);
  CHECK(which_stand(CELLS, 't') == "ttttt");
  strike(Cell{2, 1}.centre(), {.effect = "burn"});
  b.run(2);
  // The struck cell goes first, then its neighbour, then the two beside that one. The strings show
  // it as t.ttt, t..tt and ....t.
  CHECK(which_stand(CELLS, 't') == "t.ttt");
  b.run(5);
  CHECK(which_stand(CELLS, 't') == "t..tt");
  b.run(10);
  CHECK(which_stand(CELLS, 't') == "....t"); // it never jumps a corner
  b.come_back();
  CHECK(which_stand(CELLS, 't') == "....t");
}

TEST_CASE("cracked rock gives way to weight from above and to a charge nearby") {
  const std::vector<Cell> CELLS{{2, 1}, {3, 1}, {4, 1}, {7, 1}};
  Bench b({"#P       #", "##kkk##k##", "##########"});
  strike(CELLS[0].centre(), {.charged = true});
  CHECK(which_stand(CELLS, 'k') == "kkkk");
  // A stomp breaks the block under his feet and no other, though the three hang together.
  stomp_blocks(Cell{2, 0}.foot());
  b.run(1);
  CHECK(which_stand(CELLS, 'k') == ".kkk");
  // From the cell up and to the right, a reach of 40 takes the nearest block. The one beyond it
  // and the one at column 7 stay.
  blast_blocks(Cell{5, 0}.centre(), 40);
  b.run(1);
  CHECK(which_stand(CELLS, 'k') == ".k.k");
  b.come_back();
  CHECK(which_stand(CELLS, 'k') == ".k.k");
}

TEST_CASE("a charge also sets off what it lands beside, but nothing behind rock") {
  Bench b({"##############", "#     #   |  #", "#  &  #&  |  #", "##############"});
  // Both switches are two cells from the charge, one to each side. The rock between it and the
  // right one makes all the difference.
  fire<SeamCharge>(*b.level, Cell{5, 2}.centre(), {0, 200}, {.weapon_id = "seam_charge"});
  b.run(60);
  std::vector<bool> lit;
  for (Switch *s : switches) lit.push_back(s->lit);
  CHECK(lit == std::vector<bool>{true, false});
}

TEST_CASE("ore breaks into keelstones, into more of them under a charge, and is there again next time") {
  Bench b({"#P  o  o #", "##########"});
  Vec2 near = Cell{4, 0}.centre() + Vec2{0, 8}, far = Cell{7, 0}.centre() + Vec2{0, 8};
  strike(near, {.charged = true});
  CHECK(pickups.size() == 0);
  // strike() tells how many took the blow, so 1 means that the ore still stood after the charged
  // one, and 0 further down that it is gone.
  CHECK(strike(near) == 1);
  b.run(2);
  CHECK(strike(near) == 0);
  CHECK(pickups.size() == 2);
  blast_blocks(far, 76);
  b.run(2);
  CHECK(strike(far) == 0);
  // Two stones came from the plain blow, so the charge made three.
  CHECK(pickups.size() == 5);
  // Unlike doors and cracked rock, broken ore isn't remembered.
  b.come_back();
  CHECK(strike(near) == 1);
}
