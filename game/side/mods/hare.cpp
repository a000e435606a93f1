// The heels of his second jump burn whoever is below.
#include "game/side/enemies/creature.hpp"
#include "game/side/mods/mod.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double BESIDE = 56, BELOW = 110;

void kick(Player &p) {
  double power = mod_value("hare");
  if (power <= 0) return;
  Vec2 at = p.feet();
  play({.burst = {{.tex = "ember",
          .amount = 12,
          .lifetime = .5,
          .dir = {0, 1},
          .spread = 60,
          .speed = {80, 200},
          .gravity = {0, 200},
          .colors = {"#fff0a0", "#ff9030", {.8, .2, 0, 0}},
          .z = 3}}},
    at);
  // y grows downward: this takes in whoever is less than 56 px to either side, from 10 px above
  // his feet to 110 below. An amount of 2 does 3 damage.
  for (Creature *c : enemy)
    if (Vec2 to = c->pos - at; abs(to.x) < BESIDE && to.y > -10 && to.y < BELOW) c->hurt_later(1.5 * power);
}
const Rows<PlayerExtra> here{{.key = "hare", .sprang = kick}};
const Rows<EffectKey> effects{{"hare", "attack"}};
} // namespace
