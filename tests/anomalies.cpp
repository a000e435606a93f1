// Sites that come and go: found in space, entered, cleared and left.
#include "game/services/rooms/keys.hpp"
#include "game/services/spoils.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/objects/recall_pad.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"
#include "tests/in_space.hpp"
#include <doctest/doctest.h>

namespace {
// Where one drops from the shelf to whoever lives below: the first open shaft beside the ship's floor.
Cell way_down(const Grid &grid) {
  Cell ship = things(grid, "SC").at(0), den = things(grid, "Z").at(0);
  for (int x = ship.x + 8; x < grid.w; x++) {
    int y = ship.y;
    while (y < den.y && !closed(grid, x, y)) y++;
    if (y == den.y) return {x, ship.y};
  }
  return {};
}
} // namespace

TEST_CASE("An anomaly is found in space, entered, cleared and left for good, whatever form it has") {
  for (const char *type : {"research_lab", "drifting_freighter", "mining_rig", "split_world"}) {
    INFO(type);
    InSpace s;
    auto until = [&](auto done, double secs) {
      for (int i = 0; i < 60 * secs && !done(); i++) s.app.steps(1);
      return done();
    };
    GameState::flags.set("has_ship", true);
    GameState::give_ground_weapon("blaster");
    GameState::roll_anomaly("threshold", true, type);
    s.fly("{}");
    const Value &site = GameState::anomaly_def(type);
    s.place(GameState::anomaly("pos", Vec2()) - Vec2{site("radius", 0.) + 150, 0});
    s.app.run(.2);
    s.app.press("interact");
    REQUIRE(tree.paused);
    s.app.press("ui_accept"); // into the page, then its one button
    s.app.press("ui_accept");
    REQUIRE(until([&] { return GameState::current_level == site("level", "") && player(); }, 8));
    s.app.run(1);

    Boss *boss = bosses.first();
    REQUIRE(boss);
    CHECK(boss->_t == 0); // asleep, as long as he is up there
    GameState::god_mode = true;
    player()->jump_to(way_down(level()->grid).centre());
    REQUIRE(until([&] { return player()->on_floor && player()->pos.y > boss->pos.y - 200; }, 5));
    player()->jump_to({boss->pos.x - 120, player()->pos.y});
    s.app.run(2);
    boss->_damage(boss->hp - 1);
    Ref<Boss> it = *boss;
    for (int i = 0; i < 200 && it && it.get()->alive(); i++) {
      Vec2 at = to_view(it.get()->pos);
      s.app.tap(at.x, at.y);
      s.app.steps(14);
    }
    CHECK((!it || !it.get()->alive()));
    REQUIRE(until([] { return !bosses.first(); }, 6));
    CHECK(GameState::anomaly_cleared(type));
    s.app.run(5);
    CHECK(pickups.first());

    // The pad's beam takes him to the ship, and that into space.
    auto offers = [&](const char *what) { return until([&] { return holds(s.hears.prompt, what); }, 8); };
    player()->jump_to(recall_spot(*level(), things(level()->grid, "Z").at(0)).value().centre());
    REQUIRE(offers("beam back"));
    s.app.press("interact");
    REQUIRE(offers("launch into space"));
    s.app.press("interact");
    CHECK(until([] { return !GameState::on_foot(); }, 8));
    auto told = [] { return GameState::location(GameState::ANOMALY_SITE)("description", ""); };
    CHECK(holds(told(), "still lies there")); // he came for the fight alone
    for (auto &s : GameState::spoils_left(room_file(site("level", "")))) GameState::collected.set(s.key, true);
    CHECK(holds(told(), "already dealt with"));
    GameState::god_mode = false;
  }
}
