#include "game/activities/pip.hpp"
#include "game/activities/activity.hpp"

namespace GameState {
constexpr int PIP_EVERY = 3; // hauls for a rank

constexpr const char *RANKS[PIP_TOP] = {
  "I found the way home by myself! Twice. The first time I'd only got as far as the gate.",
  "Ines lets me sharpen things now. I've sharpened nearly all of them.",
  "I can tell what it was from what it left on the path. I can also tell when to stop telling people.",
  "Garrow asked me which way the wind was. He asked me! I said north. It was north!",
  "Rank five! Garrow says there isn't a six. I've started one.",
};

int pip_rank() { return int(min(PIP_TOP, 1 + pip_trips / PIP_EVERY)); }
std::string pip_line() {
  return pip_spoils.size() ? "I'm back! Ines has the haul, because of what I did with the last one."
                           : line(RANKS, pip_rank() - 1);
}
} // namespace GameState
