#include "game/side/player/ways.hpp"
#include "engine/input/input.hpp"
#include "game/side/player/extra.hpp"
#include <string_view>

namespace {
constexpr double STEEP = .5, STAYS = .3; // of how far it is pushed aside: a stick on the edge pushes once

struct Push {
  const char *way;
  bool there = false, fresh = false;
} pushes[] = {{"move_up"}, {"move_down"}};

void look() {
  static int64_t seen = -1;
  if (std::exchange(seen, int64_t(now.steps)) == int64_t(now.steps)) return;
  double aside = abs(input::axis("move_left", "move_right"));
  for (Push &p : pushes) {
    bool pressed = input::pressed(p.way), was = p.there;
    p.there = input::held(p.way) && input::strength(p.way) >= (was ? STAYS : STEEP) * aside;
    p.fresh = (p.there && (!was || pressed)) || (pressed && !input::held(p.way)); // the last was a tap within one step
  }
}
const Rows<PlayerExtra> here{{.key = "ways", .step = [](Player &, double) { look(); }}};
} // namespace

bool pushed(const char *way) {
  look();
  for (const Push &p : pushes)
    if (std::string_view(p.way) == way) return p.fresh;
  return false;
}
