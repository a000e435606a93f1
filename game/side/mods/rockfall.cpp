// A charged hit brings a rock down on whoever took it.
#include "game/side/enemies/creature.hpp"
#include "game/side/mods/mod.hpp"
#include "game/side/shots/shot.hpp"

namespace {
void drop_rock(Player &, Shot &s, Creature &c) {
  double weight = mod_value("rockfall");
  if (!s.charged || weight <= 0) return;
  fire(*s.parent(), c.pos - Vec2{0, 260}, {0, 80},
    {.weapon_id = "rockfall",
      .damage = 3 * weight * mod_value("damage_mult"),
      .lifetime = 1.6,
      .color = "#c8925a",
      .radius = 11,
      .fall = 1400,
      .hang = .25});
}
const Rows<PlayerExtra> here{{.key = "rockfall", .met = drop_rock}};
const Rows<EffectKey> effects{{"rockfall", "attack"}};
} // namespace
