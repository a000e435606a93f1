// A hard landing shakes the ground.
#include "game/side/mods/mod.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double FALL = 420, HARD = 170, REACH = 84;
constexpr Color DUST = "#ffb070";

void quake(Player &p, double fall) {
  double power = mod_value("landing_quake");
  if (fall <= FALL || power <= 0 || !p.liquid_kind().empty()) return;
  bool dazes = mod_value("quake_daze") > 0;
  double reach = REACH * (dazes ? 1.3 : 1), up = .6 * reach, down = 24;
  Vec2 at = p.pos + Vec2{0, 14};
  play({.snd = {{"explosion", -6, 1.4}}, .boom = {18, DUST}, .kick = .3}, at);
  for (int side : {-1, 1})
    PFX::burst(*p.parent(), at,
      {.tex = "spark_long",
        .amount = 10,
        .lifetime = .35,
        .dir = {side, -.12},
        .spread = 8,
        .speed = {140, 320},
        .damping = {300, 500},
        .align = true,
        .colors = {{}, "#ffe0b0", DUST, {"#a86a3a", .5}},
        .z = 4});
  strike(Shape::box(2 * reach, up + down, {0, (down - up) / 2}), at,
    {.creature = p.shot_damage(power * (1 + clamp((fall - FALL) / HARD, 0, 2))),
      .mine = true,
      .fade = .4,
      .shove = {1, -.3},
      .daze = dazes ? 1. : 0,
      .touch = true});
}
const Rows<PlayerExtra> here{{.key = "landing_quake", .order = 1, .landed = quake}};
const Rows<EffectKey> effects{{"landing_quake", "moving"}, {"quake_daze"}};
} // namespace
