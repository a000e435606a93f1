// What lives in a room, all of it in one view.
#include "game/fx/pix.hpp"
#include "game/services/game_state.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/room/level.hpp"
#include "tools/bench/bench.hpp"

namespace {
double meadow() {
  GameState::start();
  set_room(room_file("jungle_crash"));
  GameState::current_level = "jungle_crash";
  tree.change([] { return make<Level>(); });
  tree.advance(STEP);
  screen::draw(false);
  PIX::wait_for_jobs();
  std::vector<Living *> all;
  for (Node *n : level()->children())
    if (auto *l = as<Living>(n)) all.push_back(l);
  // Steps the living things directly and not through the tree, so nothing else in the room is
  // stepped. Hidden, they are neither stepped nor drawn, which leaves the cost of drawing the
  // rest.
  auto whole = [&](bool shown) {
    for (Living *l : all) l->visible = shown;
    return median(
      [&] {
        for (int i = 0; i < 60; i++) {
          if (shown)
            for (Living *l : all) l->frame(STEP), l->step(STEP);
          screen::draw(false);
        }
      },
      15);
  };
  // The difference is what they alone cost. Either call may run first, as each sets visible for
  // itself.
  double secs = whole(true) - whole(false);
  tree.clear();
  return secs;
}
const Rows<Measure> here{{"meadow", 62, "60 steps and drawings of what lives in a meadow", 3, 'N', meadow}};
} // namespace
