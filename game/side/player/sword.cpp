// What strikes with the body: the sword's chain of cuts, and what relics add to landings and dashes.
#include "game/fx/cue.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/game_state.hpp"
#include "game/side/player/cuts.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/room/strike.hpp"

using GameState::mod_value;

namespace {
constexpr double COMBO_WINDOW = .6;
constexpr double QUAKE_REACH = 84, BURN_REACH = 36, GORE_REACH = 40;

// Creatures that this dash has not struck yet, each once; without a reach, those that he touches.
template <class F> void each_new(std::vector<uint64_t> &struck, Vec2 at, double reach, F f) {
  for (Creature *c : enemy) {
    double far = reach > 0 ? reach : 18 + c->size.x / 2;
    if (!c->reachable() || distance(c->pos, at) > far) continue;
    if (std::find(struck.begin(), struck.end(), c->id) != struck.end()) continue;
    struck.push_back(c->id);
    f(*c);
  }
}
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
  gun.cd += c.cooldown;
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

// A hard landing shakes the ground.
void Explorer::_quake(double fall) {
  bool dazes = mod_value("quake_daze") > 0;
  double reach = QUAKE_REACH * (dazes ? 1.3 : 1), up = .6 * reach, down = 24;
  Vec2 at = pos + Vec2{0, 14};
  play({.snd = {{"explosion", -6, 1.4}}, .boom = {18, "#ffb070"}, .kick = .3}, at);
  for (int side : {-1, 1})
    PFX::burst(*parent(), at,
      {.tex = "spark_long",
        .amount = 10,
        .lifetime = .35,
        .dir = {side, -.12},
        .spread = 8,
        .speed = {140, 320},
        .damping = {300, 500},
        .align = true,
        .colors = {{}, "#ffe0b0", "#ffb070", {"#a86a3a", .5}},
        .z = 4});
  strike(Shape::box(2 * reach, up + down, {0, (down - up) / 2}), at,
    {.creature = shot_damage(mod_value("landing_quake") * (1 + clamp((fall - 420) / 170, 0, 2))),
      .mine = true,
      .fade = .4,
      .shove = {1, -.3},
      .daze = dazes ? 1. : 0});
}

void Explorer::_dash_fire() {
  Vec2 middle = pos - Vec2{0, 10};
  if (mod(body.clock, .05) < STEP)
    PFX::burst(*parent(), pos,
      {.tex = "ember",
        .amount = 3,
        .lifetime = .45,
        .rect = {8, 12},
        .spread = 40,
        .speed = {15, 50},
        .gravity = {0, -60},
        .colors = {"#fff0a0", "#ffb040", "#e05a10", {"#7a2008", .5}},
        .add = true,
        .z = 3});
  double more = (mod_value("dash_fire") - 1) * 2;
  each_new(dash.lit, middle, BURN_REACH, [&](Creature &c) {
    c._burn = max(c._burn, 3);
    if (more > 0) c.hurt_later(more);
    Audio::play("ignite", -10, 1.3);
  });
}

void Explorer::_dash_gore() {
  each_new(dash.gored, pos - Vec2{0, 10}, GORE_REACH, [&](Creature &c) {
    c.hurt_later(2 * mod_value("gore"));
    int side = sign(c.pos.x - pos.x);
    c._take_shove({side ? side : _move_facing, -.7}, true);
    play({.snd = {{"impact", -6, 1.4}}, .dust = {6, 60, 180, "#a8684a"}}, c.pos);
  });
}

void Explorer::_phantom_cut() {
  each_new(dash.cut, pos, 0, [&](Creature &c) {
    ::fire(*parent(), c.pos, {_move_facing * 200, 0},
      {.weapon_id = "phantom_step",
        .damage = mod_value("dash_strike") * mod_value("damage_mult"),
        .lifetime = .08,
        .color = "#8ad0ff",
        .radius = 10,
        .effect = "slash"});
    play({.snd = {{"slash", -8, 1.6}}, .sparks = {8, 180, 40, "#8ad0ff", {}, {_move_facing, 0}}}, c.pos);
  });
}
