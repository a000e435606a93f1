// Half the blows that hurt it find it elsewhere afterwards.
#include "game/side/enemies/affix.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double EVERY = 2.2, APART = 56; // s; px from the explorer, or it would strike him out of nowhere
constexpr Color VIOLET = "#c8a8ff";

struct Blink {
  double at = -EVERY; // by its own age
};

void blink_away(Creature &c) {
  double &last = c.own<Blink>().at;
  if (c._t - last < EVERY || !c.alive() || c.is_frozen()) return;
  last = c._t;
  auto held = [&](Vec2 by, double way) { return !c.fits({0, way}, c.pos + by); };
  auto inside = [](Vec2 at) { return !level() || Rect({}, level()->level_size).has(at); };
  bool stands = c.uses_gravity || held({}, 8), hangs = !c.uses_gravity && held({}, -8);
  for (int i = 0; i < 6; i++) {
    Vec2 by{rnd.real(70, 120) * (rnd.chance(.5) ? 1 : -1), 0};
    if (c.foe() && distance(c.pos + by, c.foe()->pos) < APART) continue;
    if (!c.fits(by, c.pos) || !inside(c.pos + by) || (stands && !held(by, 8)) || (hangs && !held(by, -8))) continue;
    double r = max(c.size.x, c.size.y) / 2;
    PFX::sparkle(*c.parent(), c.pos, VIOLET, 10, r);
    c.jump_to(c.pos + by);
    PFX::sparkle(*c.parent(), c.pos, VIOLET, 8, r);
    return Audio::play("teleport_out", -10, 1.4);
  }
}
const Rows<Affix> here{{.key = "blinking", .name = "Blinking", .hurt = [](Creature &c) {
                          if (rnd.chance(.5)) later(c, [&c] { blink_away(c); });
                        }}};
} // namespace
