// Traits that make elites fight differently. One is a row: what it does when its bearer is made, in each step, when it
// has hurt the explorer, when it dies. Those that mind blows are asked by the rules of hits.
#include "game/fx/effects.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/hunter.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/hazards/lightning.hpp"
#include "game/side/hazards/patch.hpp"
#include "game/side/objects/shade.hpp"
#include "game/side/player/player.hpp"
#include "game/ui/hud.hpp"

namespace {
constexpr double MIRROR_EVERY = 4, MIRROR_TIME = 1.3, MIRROR_WARN = .45, BLINK_EVERY = 2.2, MOLTEN_EVERY = .45;
constexpr double STORM_EVERY = 4.5, STORM_REACH = 520, SHROUD_REACH = 150, RALLY_REACH = 190, GRASP_REACH = 150;
constexpr double PULL = 420, HEALS_AFTER = 2, WARD_REGROW = 3.5, BURST_REACH = 64;
constexpr int WARDS = 3;

// True in one step of each period, the first after _t passes a multiple of secs. It needs steps
// shorter than secs; at .25 s and 60 steps a second that is one step in fifteen.
bool every(const Creature &c, double secs) { return mod(c._t, secs) < c.dt; }
void show_bar(Creature &c) {
  if (std::string title = c.hud_title(); !title.empty()) hud.call(&Hud::set_boss, title, c.hp, c.max_hp);
}

void heal_slowly(Creature &c) {
  // Any time below HEALS_AFTER since _unhurt last began again holds the healing back; trait_step
  // adds to that clock.
  if (c.hp >= c.max_hp || c._unhurt <= HEALS_AFTER) return;
  // Six percent of full health a second, or three for one with a _poster: of 100 that is 6 or 3
  // each second, never beyond the maximum.
  c.hp = min(c.hp + c.max_hp * (c._poster.empty() ? .06 : .03) * c.dt, c.max_hp);
  show_bar(c);
  if (every(c, .4)) PFX::sparkle(*c.parent(), c.anywhere() - Vec2{0, c.size.y / 4}, "#9ae07a", 2, 4);
}
void regrow_ward(Creature &c) {
  // With all wards up the clock stands still, and break_ward sets it back to 0. From none to three
  // takes 3 * 3.5 = 10.5 s without a blow on a ward.
  if (c._aw >= WARDS || (c._aw_t += c.dt) < WARD_REGROW) return;
  c._aw_t = 0;
  c._aw++;
  play({.snd = {{"shield_up", -14, 1.6}}, .sparkle = {6, max(c.size.x, c.size.y) / 2, 0, "#7ad0ff"}}, c.pos);
}
void rage(Creature &c) { // the step itself lets it act more often
  // Once for each bearer, even if it heals and falls below half again: a second pass would
  // multiply the tint anew and add another emitter.
  if (c._frenzy_shown || c.hp >= c.max_hp / 2) return;
  c._frenzy_shown = true;
  c.tint = c.tint * Color{1.15, .8, .75};
  play({.snd = {{"enemy_hit", -2, .55}},
         .burst = {PFX::pixels(12, {{}, "#ff8a6a", "#d03a2a", {"#d03a2a", 0}}, {40, 110}, .45)}},
    c.pos);
  PFX::emitter(c, {},
    {.tex = "mote",
      .amount = 6,
      .lifetime = .7,
      .rect = c.size * .35,
      .spread = 25,
      .speed = {14, 30},
      .colors = {{"#ff6a4a", 0}, {"#ff6a4a", .8}, {"#a02010", 0}},
      .add = true});
}
void rally(Creature &c) {
  if (!every(c, .25)) return;
  // The mark of .4 is longer than the .25 between two rounds, so whoever stays in reach keeps it
  // without a gap. Champions and bosses are not led.
  for (Creature *o : enemy)
    if (o != &c && !o->_champion && !o->boss() && distance(o->pos, c.pos) < RALLY_REACH) o->_rally = .4;
}
void pull(Creature &c) {
  Player *p = c.foe();
  double far = p ? distance(p->pos, c.pos) : 0;
  // Without a foe this is false before far or p is used, so the line below may rely on p.
  c._grasp_on = p && c._frozen <= 0 && c._boss_daze <= 0 && far > 18 && far < GRASP_REACH && !p->is_dashing();
  // Sideways only, and weaker with distance: at 75 px it is 420 * .75 = 315 px/s for each second,
  // at the edge of its reach about half of 420.
  if (c._grasp_on) p->velocity.x += unit(c.pos - p->pos).x * PULL * c.dt * (1 - far / GRASP_REACH / 2);
}
void drip(Creature &c) {
  // due is asked only while it moves faster than 20 px/s, so standing still does not bring the
  // next puddle closer.
  if (c.velocity.length() <= 20 || !due(c._trait_drip_t, c.dt, MOLTEN_EVERY) || !c.uses_gravity || !c.on_floor) return;
  lay(*c.parent(), "ember_puddle", c.pos + Vec2{0, c.size.y / 2 * c.scale.y - 2});
}
void call_lightning(Creature &c) {
  // A frozen bearer does not get as far as due, so its timer rests. The distance is tested after
  // it, so the timer runs on while the explorer is far away.
  if (c._frozen > 0 || !due(c._trait_storm_t, c.dt, STORM_EVERY) || !c.near(STORM_REACH)) return;
  call_down(*c.parent(), c.foe()->pos + Vec2{rnd.real(-10, 10), -10});
  PFX::sparks(*c.parent(), c.pos - Vec2{0, c.size.y / 2}, "#8affc8", {0, -1}, 8, 160, 60);
}
void shroud(Creature &c) {
  bool seen = c._unhurt < 2 || c.near(SHROUD_REACH);
  // It shows itself faster than it hides: from .14 to 1 takes .86 / 4, about .2 s, and the way
  // back .86 / 1.2, about .7 s.
  c.tint.a = float(toward(c.tint.a, seen ? 1 : .14, (seen ? 4 : 1.2) * c.dt));
}
void turn_mirror(Creature &c) {
  double before = c._mirror_t;
  c._mirror_on = max(c._mirror_on - c.dt, 0);
  c._mirror_t -= c.dt;
  // Comparing with the value before this step makes the warning sound once, in the step that
  // crosses the mark.
  if (before > MIRROR_WARN && c._mirror_t <= MIRROR_WARN) Audio::play("shield_up", -10, 1.9);
  if (c._mirror_t <= 0) {
    // Counted from one rise to the next, so the time that the mirror is up is added: 5.3 s in all,
    // of which it is down for 4.
    c._mirror_t = MIRROR_EVERY + MIRROR_TIME;
    c._mirror_on = MIRROR_TIME;
  }
  if ((c._mirror_on > 0 || c._mirror_t <= MIRROR_WARN) && every(c, .12))
    PFX::sparkle(*c.parent(), c.anywhere(), "#e8f0ff", c._mirror_on > 0 ? 3 : 1, 4);
}

void feed(Creature &c) {
  c.hp = min(c.hp + .2 * c.max_hp, c.max_hp);
  play({.snd = {{"heartbeat", -6, 1.3}}, .burst = {PFX::pixels(10, {"#ff8a8a", "#d02030", {"#501018", 0}})}}, c.pos);
  show_bar(c);
}

void burst(Creature &c) {
  explosion(c.pos, 70, "#ff9040");
  play({.snd = {{"explosion", -4, 1.1}}, .kick = .35}, c.pos);
  // The harm reaches a little less far than the picture, 64 px against 70.
  if (c.near(BURST_REACH)) c.foe()->hurt(1, c.pos);
}
void split(Creature &c) {
  // Only those that walk about split, and bosses never do.
  if (!c._walks_about || c.boss()) return; // there is only one of those
  play({.snd = {{"enemy_hit", -2, .7}}, .smoke = {6, 30, 0, darken(c.color, .3)}}, c.pos);
  for (int side : {-1, 1}) {
    Vec2 at = c.pos + Vec2{side * max(.4 * c.size.x, 8), -4};
    // The halves come later, when the fallen one may be gone. So the id and the place are copied
    // and c itself is not captured; the room is held by reference and must still be there.
    later(*c.parent(), [side, at, id = c.creature_id(), &room = *c.parent()] {
      Creature *half = spawn(room, id, at, [](Creature &c) { c.no_champion = true; });
      // Sets both: a kind with 40 health gives halves with 24 of 24.
      half->hp = half->max_hp *= .6;
      half->scale = half->scale * .8;
      half->direction = side;
      half->_walks_about = true;
      half->_take_shove({side, -.4}, false);
    });
  }
}
void raise_shades(Creature &c) {
  for (int side : {-1, 1})
    later(*c.parent(), [&room = *c.parent(), at = c.pos + Vec2{16. * side, -12}] { raise_shade(room, at); });
}
void falter(Creature &c) {
  int n = 0;
  for (Creature *o : enemy) {
    // Only those under its rally falter. The mark is cleared as well, so the drive ends with the
    // leader and not when it would have run out.
    if (o == &c || o->_rally <= 0 || o->boss()) continue;
    o->_rally = 0;
    o->_daze(1.6);
    n++;
  }
  if (n) toast("The packleader falls, and the pack falters.");
}

using Trait = void (*)(Creature &c);
struct Affix {
  const char *key, *name;
  Trait made = nullptr, step = nullptr, touched = nullptr, fell = nullptr; // `step` only while it lives
};
// Hooks left unset are skipped. A row without any, as for ironhide and blinking, still gives the
// name and can be drawn by any_affix.
const Affix AFFIXES[] = {{.key = "ironhide", .name = "Ironhide"},
  {.key = "volatile", .name = "Volatile", .fell = burst},
  {.key = "regrowing", .name = "Regrowing", .step = heal_slowly},
  {.key = "thorned", .name = "Thorned", .made = [](Creature &c) { c.contact_damage++; }},
  {.key = "warded", .name = "Warded", .made = [](Creature &c) { c._aw = WARDS; }, .step = regrow_ward},
  {.key = "frenzied", .name = "Frenzied", .step = rage}, {.key = "splitting", .name = "Splitting", .fell = split},
  {.key = "commanding", .name = "Packleader", .step = rally, .fell = falter},
  {.key = "grasping", .name = "Grasping", .step = pull}, {.key = "blinking", .name = "Blinking"},
  {.key = "molten", .name = "Molten", .step = drip}, {.key = "bloodthirsty", .name = "Bloodthirsty", .touched = feed},
  {.key = "stormcaller", .name = "Stormcalling", .step = call_lightning},
  {.key = "shrouded", .name = "Shrouded", .step = shroud}, {.key = "mirrored", .name = "Mirrored", .step = turn_mirror},
  {.key = "vengeful", .name = "Vengeful", .fell = raise_shades}};

// `does` names the hook to run. Two traits on one bearer run in the order of the table, not in the
// order they were taken. An empty _affix means none at all, since take_affix fills that one first.
void each_trait(Creature &c, Trait Affix::*does) {
  if (c._affix.empty()) return;
  for (const Affix &a : AFFIXES)
    if (a.*does && c._has_affix(a.key)) (a.*does)(c);
}
} // namespace

std::string affix_name(std::string_view key) {
  for (const Affix &a : AFFIXES)
    if (a.key == key) return a.name;
  return "";
}
std::string any_affix(std::string_view but) {
  const Affix *a;
  // Draws again until the key differs from `but`, so a second trait never repeats the first.
  do a = &rnd.pick(AFFIXES);
  while (a->key == but);
  return a->key;
}
// The first call fills _affix, the next _affix2, and a further one would replace the second.
// `made` runs at once and only for the new key, so what the first trait set up is not done twice.
void Creature::take_affix(const std::string &key) {
  (_affix.empty() ? _affix : _affix2) = key;
  for (const Affix &a : AFFIXES)
    if (a.made && a.key == key) a.made(*this);
}

void Creature::trait_step() {
  _unhurt += dt;
  _trait_blink_cd -= dt;
  // The two clocks above run on in a dead one; the traits do not.
  if (hp > 0) each_trait(*this, &Affix::step);
}
void Creature::touched_foe() { each_trait(*this, &Affix::touched); }
void Creature::fell() { each_trait(*this, &Affix::fell); }

// A charged shot breaks the mirror, the others it turns.
bool Creature::turned_by_mirror(const Impact &hit, Vec2 at) {
  if (hit.charged) {
    // _mirror_t is left alone, so a broken mirror rises again when it would have anyway. Whether
    // it is up is not tested here: the caller has to ask first.
    _mirror_on = 0;
    GameState::feat("shatterpoint");
    play({.snd = {{"ice_crack", -4, 1.3}}, .burst = {PFX::pixels(14, {{}, "#d8e8ff", {"#d8e8ff", 0}})}}, at);
    return false;
  }
  play({.snd = {{"plink", -2, 1.6}}, .sparkle = {4, 6, 0, "#e8f0ff"}}, at);
  if (hit.ricochet) hit.ricochet();
  return true;
}
void Creature::break_ward(const Impact &hit) {
  // Expects at least one ward: from 0 a plain shot would lead to -1, which the tests below take
  // for wards left.
  _aw = hit.charged ? 0 : _aw - 1;
  _aw_t = 0;
  _flash = .05;
  play({.burst = {PFX::pixels(_aw ? 8 : 18, {{}, "#bfe8ff", "#7ad0ff", {"#7ad0ff", 0}})}}, hit.at);
  if (_aw)
    Audio::play("plink", -2, .8);
  else {
    play({.snd = {{"shield_down", -4, 1.2}}, .kick = .1}, hit.at);
    toast("Its ward breaks.");
  }
  damage_number(hit.at, 0, "resist", this);
}
void Creature::blink_away() {
  if (_trait_blink_cd > 0 || hp <= 0 || _frozen > 0) return;
  // Set before a place is found, so six failed tries cost the full wait as well.
  _trait_blink_cd = BLINK_EVERY;
  for (int i = 0; i < 6; i++) {
    Vec2 by{rnd.real(70, 120) * (rnd.chance(.5) ? 1 : -1), 0};
    // The place must have room for it, and a walker needs ground: if it could still move 8 px down
    // from there, it would hang over a drop.
    if (!fits(by, pos) || (uses_gravity && fits({0, 8}, pos + by))) continue;
    double r = max(size.x, size.y) / 2;
    PFX::sparkle(*parent(), pos, "#c8a8ff", 10, r);
    jump_to(pos + by);
    PFX::sparkle(*parent(), pos, "#c8a8ff", 8, r);
    return Audio::play("teleport_out", -10, 1.4);
  }
}
