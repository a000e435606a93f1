// The end of a creature: it bursts to pieces or lies there for a moment, and drops what it had.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/mods.hpp"
#include "game/services/ships.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double CORPSE_TIME = .6, CORPSE_FADE = .36, TURNS_OVER = .35; // part of the time

double drop_chance() {
  Player *p = player();
  // At a third of full health or below, health drops more often: with 2 of 6 the chance is .55,
  // with 3 of 6 it is .3, as it is without a player.
  return p && p->health * 3 <= p->max_health ? .55 : .3;
}
} // namespace

void Creature::_death_fx() {
  double big = max(size.x, size.y);
  PFX::debris(*parent(), pos, color, int(clamp(big / 3, 6, 18)), 120 + 2 * big, 520, big > 40);
  PFX::debris(*parent(), pos, darken(color, .35), int(clamp(big / 6, 3, 8)), 100 + big, 520);
  PFX::smoke(*parent(), pos, mix(darken(color, .55), "#3a3a40", .5), int(clamp(big / 10, 2, 6)), 30);
}

void Creature::die() {
  // The mark is set before `_die` runs, so a second call, even from within the first, does
  // nothing.
  if (!std::exchange(_died, true)) _die();
}
void Creature::_die() {
  // `_last_sprite` is what the last drawing left. Without a texture there is nothing to shatter,
  // so the body stays as a corpse and is freed by `corpse_step`.
  bool lies = !_last_sprite.tex;
  explosion(pos, max(size.x, size.y) * (lies ? .5 : 1), lighten(color, .3));
  shatter(*parent(), _last_sprite.tex, pos + _last_sprite.at * scale, _last_sprite.mirrored, _death_push, scale.y);
  // Loot and `died` come while the creature still has its place, room and groups.
  loot();
  died();
  if (lies)
    become_corpse();
  else
    free();
}

void Creature::loot() {
  using namespace GameState;
  Node &room = *parent();
  if (rnd.chance(drop_chance() + mod_value("orb_chance"))) drop(room, pos, "health");

  if (Player *p = player()) ask(&PlayerExtra::looted, *p, *this);

  double luck = mod_value("loot_mult") * (mastered(creature_id()) ? 1.25 : 1);
  int n = 0;
  // Each entry is rolled by itself, so several may drop. A chance of .4 becomes .5 for a mastered
  // kind if `loot_mult` is 1. Mods already owned are passed over.
  for (auto &[kind, chance] : creature(creature_id())["loot"].items()) {
    bool owned = begins(kind, "mod:") && mods_owned.has(kind.substr(4));
    if (owned || !rnd.chance(chance(0.) * luck)) continue;
    std::string what = kind == "salvage" ? format("salvage:%d", {rnd.whole(1, 3)})
      : kind == "keelstone"              ? "keelstone:1"
                                         : kind;
    // `n` counts only what drops, so the pieces lie at -10, 10, 30 and so on, without gaps.
    drop(room, pos + Vec2{-10 + 20 * n++, -6}, what, {.loot_from = creature_id()});
  }
}

// Who isn't painted has no pieces to fly about: walkers roll on their backs, flyers fall.
void Creature::become_corpse() {
  GroupBase::forget(*this);
  layer = 0;
  for (Shape &s : shapes) s.on = false;
  _corpse = CORPSE_TIME, _corpse_y = pos.y;
  // From here on the flag picks the branch in `corpse_step`: rolling over on the ground, or
  // falling.
  if (!on_floor) uses_gravity = false; // shot out of its leap it falls, too
  _corpse_spin = rnd.real(-7, 7);
  velocity = {clamp(_death_push.x, -1, 1) * 40, -40};
}
void Creature::corpse_step() {
  _corpse -= dt;
  double k = 1 - _corpse / CORPSE_TIME;
  if (uses_gravity) {
    // The first .21 of the .6 seconds turn it over, the rest flatten it to .7 of its height.
    double over = clamp(k / TURNS_OVER, 0, 1), shrinks = clamp((k - TURNS_OVER) / (1 - TURNS_OVER), 0, 1);
    double flat = mix(1, -1, over) * (1 - .3 * shrinks);
    // Keeps the height from passing through zero, where the body would vanish for a moment.
    if (abs(flat) < .2) flat = over < .5 ? .2 : -.2;
    scale.y = scale.x * flat;
    // Scaling works about the middle, so the body is lowered by what it lost: 18 high at half
    // height, it sinks 4.5.
    pos.y = _corpse_y + size.y / 2 * scale.x * (1 - abs(flat)); // on the ground
  } else {
    velocity.y = min(velocity.y + 900 * dt, 500);
    // Moved directly, without `slide`, so the ground doesn't stop it.
    pos += velocity * dt;
    turn += _corpse_spin * dt;
  }
  // Opaque for the first .24 seconds, then it fades until it is freed.
  tint.a = clamp(_corpse / CORPSE_FADE, 0, 1);
  if (_corpse > 0) return;
  PFX::dust(*parent(), pos + Vec2{0, .3 * size.y}, darken(color, .3), 3, 14);
  free();
}
void Creature::draw_corpse(Pen &p) {
  p.flash = _corpse > .88 * CORPSE_TIME;
  _draw_body(p);
}
const Rows<EffectKey> effects{{"loot_mult", "hunting"}, {"orb_chance", "guard"}};
