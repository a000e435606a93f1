// What a death is good for: money, health, a bee, a burst that hurts the others.
#include "game/side/enemies/creature.hpp"
#include "game/side/mods/mod.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/player.hpp"
#include "game/side/shots/shot.hpp"

namespace GameState {
FIELD(int64_t, mod_kills, 0, PLAIN); // toward the next heal
}

namespace {
constexpr double BURST_REACH = 72;

void coins(Player &, Creature &c) {
  double many = mod_value("credit_drops");
  if (many <= 0 || !rnd.chance(.35 * many)) return;
  drop(*c.parent(), c.pos + Vec2{rnd.real(-8, 8), -6}, format("credits:%d", {5 * rnd.whole(1, 2 + int(c.max_hp / 2))}));
}
void feed(Player &p, Creature &c) {
  int every = int(mod_value("kill_heal"));
  if (every <= 0 || ++GameState::mod_kills < every || p.health >= p.max_health) return;
  GameState::mod_kills = 0;
  p.heal(1);
  Audio::play("pickup_health", -6, 1.2);
  PFX::sparkle(*c.parent(), p.pos, "#ff7a9a", 10);
}
void bee(Player &, Creature &c) {
  double angry = mod_value("swarm");
  if (angry <= 0 || !rnd.chance(.45 * angry)) return;
  fire(*c.parent(), c.pos, Vec2{0, -240}.turned(rnd.real(-.9, .9)),
    {.damage = 2 * angry, .lifetime = 2.6, .color = "#f0b020", .radius = 3, .homing = 6});
}
void burst(Player &, Creature &dead) {
  double power = mod_value("death_burst");
  if (power <= 0) return;
  explosion(dead.pos, 46, "#c8e040");
  for (Creature *c : enemy)
    if (c != &dead && distance(c->pos, dead.pos) < BURST_REACH) c->hurt_later(power);
}
const Rows<PlayerExtra> here{{.key = "credit_drops", .order = 1, .looted = coins},
  {.key = "kill_heal", .order = 2, .looted = feed}, {.key = "swarm", .order = 3, .looted = bee},
  {.key = "death_burst", .order = 4, .looted = burst}};
const Rows<EffectKey> effects{
  {"credit_drops", "hunting"}, {"death_burst", "attack"}, {"kill_heal", "guard"}, {"swarm", "attack"}};
} // namespace
