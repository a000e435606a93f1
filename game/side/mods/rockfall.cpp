// A charged hit brings a rock down on whoever took it.
#include "game/side/enemies/creature.hpp"
#include "game/side/mods/mod.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr double HIGH = 260, RADIUS = 11;

void drop_rock(Player &, Shot &s, Creature &c) {
  double weight = mod_value("rockfall"), high = HIGH;
  if (!s.charged || weight <= 0) return;
  if (auto roof = ray(c.pos, c.pos - Vec2{0, HIGH + RADIUS}, 1, {.skip = &c})) // then it breaks off there
    high = max(c.pos.y - roof->at.y - RADIUS - 1, 0);
  fire(*s.parent(), c.pos - Vec2{0, high}, {0, 80},
    {.weapon_id = "rockfall",
      .damage = 3 * weight * mod_value("damage_mult"),
      .lifetime = 1.6,
      .color = "#c8925a",
      .radius = RADIUS,
      .fall = 1400,
      .hang = .25});
}
const Rows<PlayerExtra> here{{.key = "rockfall", .met = drop_rock}};
const Rows<EffectKey> effects{{"rockfall", "attack"}};
} // namespace
