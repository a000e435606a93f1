// A shot that is cut out of the air flies back.
#include "game/side/enemies/creature.hpp"
#include "game/side/mods/mod.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr double REACH = 420, SPEED = 620;

void send_back(Player &, Shot &s) {
  double power = mod_value("riposte");
  if (power <= 0) return;
  Creature *c = nearest_seen(s.pos, REACH);
  Vec2 way = c ? aim(s.pos, c->pos) : s.velocity.length() < 1 ? Vec2{1, 0} : -s.flight();
  fire(*s.parent(), s.pos, way * SPEED,
    {.weapon_id = "riposte",
      .damage = 2 * power * mod_value("damage_mult"),
      .lifetime = .9,
      .color = "#ffe8a0",
      .radius = clamp(s.radius, 3, 8)});
  Audio::play("slash", -6, 1.9);
}
const Rows<PlayerExtra> here{{.key = "riposte_cut", .caught = send_back}};
const Rows<EffectKey> effects{{"riposte", "guard"}};
} // namespace
