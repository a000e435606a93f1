// The sword's chain of cuts.
#include "game/side/player/cuts.hpp"
#include "game/side/player/explorer.hpp"

namespace {
constexpr double COMBO_WINDOW = .6;
} // namespace

int Explorer::_start_swing() {
  int cut = 0;
  if (!on_floor && aim.y > .8)
    cut = DOWNWARD;
  else if ((sword.combo == 0 || sword.combo == 1) && body.clock - sword.combo_at < COMBO_WINDOW)
    cut = sword.combo + 1;
  const Cut &c = CUTS[cut];
  sword.combo = cut == DOWNWARD ? -1 : cut;
  sword.combo_at = body.clock;
  sword.cut = cut;
  sword.arc = c.arc;
  sword.length = c.time;
  sword.t = c.time + SWING_HOLD;
  gun.flash = 0;
  return cut;
}

// Where the blade points now: fast at first, then easing out. Nowhere when nothing swings.
Vec2 Explorer::_swing_aim(Vec2 local_aim) const {
  if (sword.t <= 0) return {};
  double k = ease((sword.length + SWING_HOLD - sword.t) / sword.length, .45);
  Vec2 arc = sword.arc * (abs(local_aim.y) > .7 ? .6 : 1);
  return polar(angle(local_aim) + mix(arc.x, arc.y, k));
}
