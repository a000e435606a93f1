// What lies behind and about the flight: the sky, and a sun that fills half the view.
#include "game/fx/pix.hpp"
#include "game/services/game_state.hpp"
#include "game/space/sector.hpp"
#include "tools/bench/bench.hpp"

static void fly_to_sun() {
  GameState::start();
  GameState::current_system = "threshold";
  tree.change([] {
    GameState::current_scene = GameState::SPACE_SCENE;
    return make<Sector>();
  });
  tree.advance(0);
  sector()->put_ship({330, 60});
  for (int i = 0; i < 60; i++) tree.advance(STEP);
  PIX::wait_for_jobs();
}
static const Rows<Measure> here{
  {"sun", 65, "a frame of a star system, before its sun", 20, 'F', [] { return frame(fly_to_sun); }}};
