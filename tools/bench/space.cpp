// A star system with traffic: one step of a fight in it, and a frame beside a world.
#include "game/fx/pix.hpp"
#include "game/services/documents.hpp"
#include "game/space/bolt.hpp"
#include "game/space/drift/rocks.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/foe.hpp"
#include "game/space/ships/player.hpp"
#include "tools/bench/bench.hpp"
#include <epoxy/gl.h>

namespace {
constexpr int SHIPS = 20, SHOTS = 60, ROCKS = 100;

void fill_system() {
  GameState::start();
  GameState::current_system = "threshold";
  GameState::space_location = "verdant";
  tree.change([] {
    GameState::current_scene = GameState::SPACE_SCENE;
    return make<Sector>();
  });
  tree.advance(0);
  rnd.seed(5);
  Vec2 here = player_ship()->pos;
  auto &types = GameState::data("galaxy")["enemy_types"].items();
  for (size_t i = 0; i < SHIPS; i++)
    add_foe(*sector(), types[i % types.size()].first, here, 600, here + polar(double(i), 150. + 20. * double(i)));
  add_field(*sector(), {.centre = here, .radius = 1500, .count = ROCKS});
  for (int s = 0; s < 60; s++) tree.advance(STEP);
  PIX::wait_for_jobs();
}

double flight() {
  fill_system();
  GameState::god_mode = true;
  double secs = median([] {
    for (int i = 0; i < 60; i++) { // each shot flies for a second
      for (int n = 0; n < SHOTS / 60; n++)
        shoot(*sector(), player_ship()->pos, polar(2.4 * i, 600), {.damage = 0, .lifetime = 1});
      tree.advance(STEP);
    }
  });
  tree.clear();
  GameState::god_mode = false;
  return secs / 60;
}
// Whoever jumps waits for this behind a dark view: the first step and frame of the system that takes longest, with all
// the shaders that are new in it.
double opening() {
  static const std::string fault = screen::open("bench", true);
  if (!fault.empty()) return NAN;
  GameState::start();
  double most = 0;
  for (auto &[id, info] : GameState::data("galaxy")["systems"].items()) {
    GameState::current_system = id;
    GameState::space_location = "";
    double secs = median(
      [] {
        tree.change([] {
          GameState::current_scene = GameState::SPACE_SCENE;
          return make<Sector>();
        });
        tree.advance(STEP);
        screen::draw();
        glFinish();
      },
      1);
    most = max(most, secs);
    PIX::wait_for_jobs();
  }
  tree.clear();
  return most;
}
const Rows<Measure> here{{"flight", 63, "one step of 20 ships in a fight, 60 shots and 100 rocks", 1, 'N', flight},
  {"opening", 63.5, "the fullest star system opens", 1500, 'N', opening},
  {"space", 64, "a frame of it, beside a world", 20, 'F', [] { return frame(fill_system); }}};
} // namespace
