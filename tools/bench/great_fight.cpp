// The greatest fight there is: Surtr, his ships, and all who help against him.
#include "game/fx/pix.hpp"
#include "game/services/game_state.hpp"
#include "game/space/sector.hpp"
#include "tools/bench/bench.hpp"

namespace {
void meet_surtr() {
  GameState::start();
  GameState::god_mode = true;
  tree.change([] {
    GameState::current_scene = GameState::SPACE_SCENE;
    return make<Sector>([](Sector &s) { s.system = json(R"({"arena": {"boss": "surtr"}})"); });
  });
  // Takes no time, but brings the new scene in, so that sector() is there for the next line.
  tree.advance(0);
  sector()->put_ship({300, 200});
  // Long enough for the fight to be under way before it is timed or drawn.
  for (int s = 0; s < 600; s++) tree.advance(STEP);
  PIX::wait_for_jobs();
}
double fight() {
  meet_surtr();
  double secs = median([] {
    for (int i = 0; i < 60; i++) tree.advance(STEP);
  });
  tree.clear();
  // This is shared by the whole program and outlives the tree, so rows that run later would
  // inherit it.
  GameState::god_mode = false;
  return secs / 60;
}
const Rows<Measure> here{{"surtr", 65, "one step of Surtr's fight, with his ships and all who help", .5, 'N', fight},
  {"surtr_drawn", 66, "a frame of it", 20, 'F', [] { return frame(meet_surtr); }}};
} // namespace
