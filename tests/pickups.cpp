// What lies about, and what it gives.
#include "game/services/events.hpp"
#include "game/services/items.hpp"
#include "game/services/mods.hpp"
#include "game/services/planes.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/objects/power_card.hpp"
#include "tests/bench.hpp"
#include <doctest/doctest.h>

using namespace GameState;

namespace {
const std::vector<std::string> FIELD{"              ", "              ", "              ", "##############"};
}

TEST_CASE("Pickups give what they are, say so, and are remembered") {
  // given is called after the pickup was taken and reads the state of that row's own Bench. Each
  // starts anew: relics is 1 after the relic, yet 3 and not 4 after the spare mod.
  struct Row {
    const char *kind, *says;
    std::function<bool()> given;
  };
  // 250 credits come out as 125 here, and an amount that is no number counts as 0, yet is still
  // taken and announced.
  std::vector<Row> rows{
    {"credits:250", "Found 125 credits", [] { return credits == 125; }},
    {"credits:x", "Found 0 credits", [] { return credits == 0; }},
    {"relic", "Ancient relic recovered (1)", [] { return relics == 1; }},
    {"salvage:3", "Salvage (3)", [] { return scrap == 3; }},
    {"keelstone:2", "Keelstone (2)", [] { return items["keelstone"](0) == 2; }},
    {"energy_tank", "Energy Tank piece 1 of 5", [] { return tank_pieces == 1; }},
    {"energy_tank:boss", "Energy Tank: max health up", [] { return energy_tanks == 1; }},
    {"mod:hares_foot", "Relic mod: Hare's Foot. Fitted.", [] { return mods_owned.has("hares_foot"); }},
    {"mod:swallowtail", "Another Swallowtail: you take it apart for 3 relics", [] { return relics == 3; }}, // he has it
    {"key:red", "Red keycard", [] { return keycards[keycard_id("red")](false); }},
  };
  for (const Row &r : rows) {
    CAPTURE(r.kind);
    Bench b(FIELD);
    credits = 0;
    mods_owned.set("swallowtail", true);
    b.player(3, 2).run(2);
    b.said.clear();
    drop(*b.level, Cell{3, 2}.centre(), r.kind, {.save_key = "verdant_test:1"});
    b.run(3);
    CHECK(b.said.back() == r.says);
    CHECK(r.given());
    CHECK(collected.has("verdant_test:1"));
    CHECK(!pickups.first());
  }
}

TEST_CASE("What he draws near comes over the humps of natural ground, not through walls") {
  // post stands three rows high at column 9, between him at 7 and the orb at 11; hump is one row
  // high there.
  const std::string open = "                    ", rock = "####################", post = "         #          ",
                    hump = "         ##         ";
  for (bool wall : {false, true}) {
    CAPTURE(wall);
    Bench b({open, open, wall ? post : open, wall ? post : open, wall ? post : hump, rock, rock}, "tiles: jungle");
    b.player(7, 4).run(10);
    b.explorer->health = 2;
    drop(*b.level, Cell{11, 4}.centre(), "health");
    b.run(120);
    CHECK(bool(pickups.first()) == wall);
  }
}

TEST_CASE("What falls among spikes or on what burns comes to who stands at the brink") {
  for (const char *pit : {"####^^^^######", "####~~~~######"}) {
    CAPTURE(pit);
    Bench b(
      {"              ", "              ", "              ", "              ", pit, "##############"}, "liquid: acid");
    b.player(3, 3).run(2);
    // Column 6 is inside the pit of columns 4 to 7, while he is put at 3. Full health at the end
    // shows that he did not pay for the salvage by going in.
    drop(*b.level, Cell{6, 1}.centre(), "salvage:1");
    b.run(180);
    CHECK(!pickups.first());
    CHECK(b.explorer->health == b.explorer->max_health);
  }
}

TEST_CASE("A health orb waits under who is well, and is his as soon as he is hurt") {
  Bench b(FIELD);
  b.player(3, 2).run(2);
  drop(*b.level, b.explorer->pos, "health");
  b.run(40);
  // Still there after 40 steps at full health, so its absence further on means that the hurt
  // explorer took it. One orb gives 1: 2 becomes 3.
  REQUIRE(pickups.first());
  b.explorer->health = 2;
  b.run(2);
  CHECK(!pickups.first());
  CHECK(b.explorer->health == 3);
}

TEST_CASE("What falls into rock comes out of it, unless a room put it there") {
  {
    Bench cave({"          ", "##########", "          ", "##########"}); // what clung to the roof lets it fall
    CHECK(drop(*cave.level, {100, 60}, "relic").pos.y > 64);
  }
  Bench b({"          ", "##########", "##########", "##########"});
  b.player(8, 0);
  Vec2 deep = Cell{3, 2}.centre();
  CHECK(drop(*b.level, deep, "relic").pos.y < 32);
  // With a save_key the pickup counts as placed by the room and stays in solid rock. No step is
  // run: drop has settled the position when it returns.
  CHECK(drop(*b.level, deep, "relic", {.save_key = "x"}).pos == deep);
}

TEST_CASE("What falls into the corner of a ceiling and a thin outer wall comes out into the room") {
  Bench b({"##########", "##########", "##      ##", "##      ##", "##########"});
  // The point is in cell 1, 1. The next cell to the right is still ceiling and the next below
  // still wall, so neither way alone leads out; both together reach cell 2, 2.
  Pickup &p = drop(*b.level, {60, 60}, "relic");
  CHECK(cell_of(p.pos).x == 2);
  CHECK(cell_of(p.pos).y == 2);
}

TEST_CASE("A new power stops the game until it has been read") {
  Bench b(FIELD);
  b.player(3, 2).run(2);
  drop(*b.level, b.explorer->pos, "ability:dash", {.save_key = "x"});
  b.run(3);
  CHECK(has_ability("dash"));
  REQUIRE(tree.paused);
  b.press("jump").run(60);
  CHECK(tree.paused); // not read yet
  b.run(90);
  // The loop takes later drawings as lying over earlier ones: one on the REVEAL plane as wide as
  // the view hides the text before it and sets told back.
  bool told = false; // how to go on, with nothing wide over it
  for (const Drawn &d : b.app.drawn())
    if (d.kind == Drawn::TEXT)
      told |= holds(d.text, "to continue");
    else if (d.plane == Plane::REVEAL && d.bounds.w >= VIEW.x)
      told = false;
  CHECK(told);
  b.press("jump").run(30);
  CHECK(!tree.paused);
}

TEST_CASE("What fell on a lift rides up and down with it") {
  std::vector<std::string> rows(8, "#                  #");
  rows.push_back("####################");
  Bench b(rows);
  b.player(2, 7);
  Body &lift = b.level->add<Body>([](Body &l) { l.pos = {340, 200}, l.shapes = {Shape::box(96, 12)}, l.moves = true; });
  Ref<Pickup> found = drop(*b.level, {340, 150}, "relic");
  b.run(60);
  // Measured once the relic has settled. The lift then goes 40 * 2.5 = 100 px up and the same
  // down, and two further steps let the relic catch up before the gap is compared.
  double above = lift.pos.y - found.get()->pos.y;
  for (double way : {-2.5, 2.5}) {
    for (int i = 0; i < 40; i++) lift.pos.y += way, b.run(1);
    b.run(2);
    CHECK(lift.pos.y - found.get()->pos.y == doctest::Approx(above));
  }
}

TEST_CASE("What is rare comes along through a door, with the ship's beam, and into a game that is left") {
  const std::function<void()> ways[] = {[] { enter_room("temple_camp", ""); }, recall_to_ship, save_at_end,
    [] {
      // Paused, saving takes along what lies about; unpaused, the same call at the checkpoint
      // below leaves it.
      tree.paused = true;
      tell(&Activity::saving);
    }};
  for (auto &go : ways) {
    Bench b(FIELD);
    b.player(3, 2).run(2);
    drop(*b.level, Cell{11, 2}.centre(), "relic");
    b.run(3);
    tell(&Activity::saving); // at a checkpoint it goes on lying there
    CHECK(relics == 0);
    // Done twice, for the relic must not be counted again. It lies eight columns from him, out of
    // his reach.
    for (int twice = 0; twice < 2; twice++) go();
    CHECK(relics == 1);
  }
}
