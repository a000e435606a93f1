// What a dash does to those whom it passes: each of it once.
#include "game/side/enemies/creature.hpp"
#include "game/side/mods/mod.hpp"
#include "game/side/player/lasting.hpp"
#include "game/side/player/player.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr double BURN_REACH = 36, GORE_REACH = 40, TOUCH = 31;
constexpr Color PHANTOM = "#8ad0ff";

using Ids = std::vector<uint64_t>;
// One list for each effect, so the same creature can be burnt, gored and cut in one dash, but not
// twice by the same one.
struct Passed { // by the present dash
  Ids lit, gored, cut;
};
// Asking also writes the creature down, so callers must test the distance first, or one still out
// of reach would be used up. An unreachable one is not noted and can be met later in the dash.
bool anew(Ids &ids, const Creature &c) {
  if (!c.reachable() || std::find(ids.begin(), ids.end(), c.id) != ids.end()) return false;
  ids.push_back(c.id);
  return true;
}

void set_fire(Player &p, Ids &lit) {
  double heat = mod_value("dash_fire");
  if (heat <= 0) return;
  // True about once in .05 s of game time, which thins the embers out to some 20 bursts a second.
  if (mod(now.game, .05) < STEP)
    PFX::burst(*p.parent(), p.pos,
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
  for (Creature *c : enemy) {
    if (away(*c, p.pos - Vec2{0, 10}) > BURN_REACH || !anew(lit, *c)) continue;
    c->suffer("burn", 3);
    // An amount of 1 only sets alight; 3 adds 2 * (3 - 1) = 4 damage.
    if (heat > 1) c->hurt_later(2 * (heat - 1));
    Audio::play("ignite", -10, 1.3);
  }
}

void gore(Player &p, Ids &gored) {
  double depth = mod_value("gore");
  if (depth <= 0) return;
  for (Creature *c : enemy) {
    if (away(*c, p.pos - Vec2{0, 10}) > GORE_REACH || !anew(gored, *c)) continue;
    c->hurt_later(2 * depth);
    c->_take_shove({p.side_of(c->pos), -.7}, true);
    play({.snd = {{"impact", -6, 1.4}}, .dust = {6, 60, 180, "#a8684a"}}, c->pos);
  }
}

void phantom_cut(Player &p, int way) {
  double strength = mod_value("dash_strike");
  if (strength <= 0) return;
  for (Creature *c : enemy) {
    if (away(*c, p.pos) > TOUCH || !anew(p.own<Passed>().cut, *c)) continue;
    // The cut is a real shot, put right on the creature. At 200 px/s for .08 s it moves just 16
    // px, so it stays a touch.
    fire(*p.parent(), c->pos, {200 * way, 0},
      {.weapon_id = "phantom_step",
        .damage = strength * mod_value("damage_mult"),
        .lifetime = .08,
        .color = PHANTOM,
        .radius = 10,
        .effect = "slash"});
    play({.snd = {{"slash", -8, 1.6}}, .sparks = {8, 180, 40, PHANTOM, {}, {way, 0}}}, c->pos);
  }
}

// Runs as a step hook and looks anew at who is near for as long as the dash lasts.
void pass(Player &p, double) {
  if (!p.is_dashing()) return;
  set_fire(p, p.own<Passed>().lit);
  gore(p, p.own<Passed>().gored);
}
// Clears all three lists together, so the next dash can strike the same creatures again.
void forget(Player &p, double) { p.own<Passed>() = {}; }

const Rows<PlayerExtra> here{{.key = "dash", .step = pass, .walked = forget, .dashed = phantom_cut}};
const Rows<EffectKey> effects{
  {"ignite", "attack"}, {"dash_fire", "moving"}, {"gore", "moving"}, {"dash_strike", "attack"}};
} // namespace
