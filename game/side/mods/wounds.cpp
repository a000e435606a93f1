// What a blow brings about that hurts him, or nearly does.
#include "game/services/surge.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/mods/mod.hpp"
#include "game/side/player/player.hpp"

namespace {
// --- Who stands still may stand fast

constexpr double FASTEST = .75; // whatever he wears together, or nothing would ever reach him

bool stand_fast(Player &p) {
  if (!p.on_floor || abs(p.velocity.x) >= 12 || !rnd.chance(min(.3 * mod_value("standfast"), FASTEST))) return false;
  p._invulnerable = .35;
  play({.snd = {{"shield_hit", -6, .7}}, .sparkle = {8, 10, 0, "#c8e8ff"}}, p.pos);
  return true;
}

// --- Steam bursts out of the suit

void scald(Player &p, bool blow) {
  double power = mod_value("scald");
  if (!blow || power <= 0) return;
  double reach = 96 + 24 * power;
  play({.snd = {{"hiss", -2, 1.2}}, .smoke = {10, 60, 0, "#d8f0ec"}, .sparkle = {16, reach / 3, 0, "#c8f4f0"}}, p.pos);
  strike(Shape::circle(reach), p.pos, {.creature = 2 * power * mod_value("damage_mult"), .mine = true});
}

// --- Who touches him pays for it

void prick(Player &, Creature &c) {
  double thorns = mod_value("thorns");
  if (thorns <= 0) return;
  PFX::sparks(*c.parent(), c.pos, "#9ae07a", {0, -1}, 6);
  c._damage(thorns);
}

// --- A blow that he dashes through keeps him keen for longer, and he may dash again

void sharpen(Player &p) {
  double more = mod_value("keen_time");
  if (more <= 0) return;
  GameState::_keen += more;
  p.air_dash = true;
}

const Rows<PlayerExtra> here{{.key = "standfast", .soaks = stand_fast}, {.key = "scald", .wounded = scald},
  {.key = "thorns", .touched = prick}, {.key = "keen_time", .slipped = sharpen}};
const Rows<EffectKey> effects{
  {"damage_mult", "attack"}, {"keen_time", "attack"}, {"scald", "guard"}, {"standfast", "guard"}, {"thorns", "guard"}};
} // namespace
