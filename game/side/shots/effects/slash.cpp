// A cut from above throws the explorer up again.
#include "game/fx/cue.hpp"
#include "game/side/player/player.hpp"
#include "game/side/shots/shot.hpp"

namespace {
void throw_up(Shot &s, Creature &) {
  Player *p = player();
  // The explorer must be in the air and the cut steep: (100, 130) counts, (100, 110) does not. The
  // last test also turns away a velocity of zero, which the one before lets by.
  if (!p || p->on_floor || s.velocity.y < 1.2 * abs(s.velocity.x) || s.velocity.y <= 0) return;
  p->bounce();
  play({.snd = {{"jump", -6, 1.4}},
         .burst = {{.tex = "px2",
           .lifetime = .3,
           .spread = 60,
           .speed = {80, 160},
           .gravity = {0, 400},
           .colors = {{}, "#e8f4ff", "#a0c8ff", {"#a0c8ff", 0}},
           .add = true,
           .z = 4}}},
    s.pos);
}
const Rows<ShotEffect> here{{.key = "slash", .near = true, .hit = throw_up}};
} // namespace
