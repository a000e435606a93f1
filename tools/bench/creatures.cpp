// A room full of creatures that are being shot at.
#include "game/fx/pix.hpp"
#include "game/services/game_state.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/room/level.hpp"
#include "tools/bench/bench.hpp"

namespace {
constexpr int CREATURES = 60, SHOTS = 40;

double fight() {
  GameState::start();
  GameState::current_level = "jungle_crash";
  tree.change([] {
    GameState::current_scene = GameState::SIDE_SCENE;
    return make<Level>();
  });
  tree.advance(0);
  Level &room = *level();
  std::vector<const char *> kinds;
  for (auto &k : rows<Kind>()) kinds.push_back(k.key);
  for (int i = 0; i < CREATURES; i++) {
    // Spread evenly and clear of both edges: the first at 1/61 of the width, the last at 60/61.
    double x = room.level_size.x * (i + 1) / (CREATURES + 1);
    Cell over{int(x / TILE), 0};
    while (over.y < room.grid.h && room.solid_at(over.centre())) over.y++;
    Creature *c =
      spawn(room, kinds[size_t(i) % kinds.size()], over.centre(), [](Creature &c) { c.no_champion = true; });
    // Nobody may die of the shots, or later runs would have fewer creatures to step.
    c->max_hp = c->hp = 1e9;
  }
  auto second = [&] {
    for (int i = 0; i < 60; i++) {
      // Fills up to 40 shots of both sides together in each step; even n are the explorer's, odd
      // ones the enemies'.
      for (int n = int(player_shots.size() + enemy_shots.size()); n < SHOTS; n++) {
        Creature *at = enemy.first();
        // The last one to win the roll is the target, and the first in the list if nobody does.
        for (Creature *c : enemy)
          if (rnd.chance(.05)) at = c;
        fire(room, at->pos - Vec2{200, 10}, {400, 0}, {.from_player = n % 2 == 0, .always_flies = true});
      }
      tree.advance(STEP);
    }
  };
  second(); // all have landed
  // Processor time counts all threads, so painting still under way would be added to the fight.
  PIX::wait_for_jobs();
  double secs = median(second) / 60;
  tree.clear();
  return secs;
}
const Rows<Measure> here{{"fight", 62, "one step of 60 creatures and 40 shots in a room", .5, 'N', fight}};
} // namespace
