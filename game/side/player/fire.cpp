// The guns: what a button does that is pressed, held and let go, and the shots that come of it.
#include "engine/input/input.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/surge.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/player/cuts.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/release.hpp"
#include "game/side/shots/kinds.hpp"

using GameState::mod_value;

namespace {
constexpr double CLEAN_WINDOW = .16, CLEAN_BONUS = 1.35, SPIN_UP = 1.8;

struct GunSound {
  const char *weapon, *id;
};
constexpr GunSound SOUNDS[] = {{"rapid", "shot_rapid"}, {"fire", "shot_fire"}, {"ice", "shot_ice"},
  {"triple", "shot_triple"}, {"thornbloom", "shot_seed"}, {"seam_charge", "shot_seam"}, {"sickle", "slash"}};

bool automatic(const Value &w) { return w("pattern", "single") == "auto"; }
bool has_charge() { return GameState::ground_weapons.has("charge"); }
bool has_form(const std::string &weapon) { return row<ChargeForm>(weapon); }
bool crosses(double from, double dt, double mark) { return from < mark && from + dt >= mark; }
} // namespace

// A tap fires; with the Charge Beam it does so when the button is let go, since it might have been held. Automatic guns
// fire all the while.
void Explorer::_handle_button(const char *action, const Value &w, const std::string &weapon, bool pulled, double dt) {
  bool held = input::held(action), spins = automatic(w);
  double &early = gun.buffer[action];
  auto shoot = [&] {
    early = gun.cd > 0 && !spins ? INPUT_BUFFER : 0;
    _try_fire(w, weapon, false);
  };
  if (early > 0 && !spins) {
    early -= dt;
    if (gun.cd <= 0) shoot();
  }
  if (!has_charge() || spins) {
    if (pulled || (spins && held)) shoot();
    if (spins && has_charge() && has_form(weapon)) _spin_up(action, w, weapon, dt);
    return;
  }

  if (pulled && gun.button.empty()) gun.button = action, gun.let_go = !held, charge = 0;
  if (gun.button != action) return;
  double full = charge_time();
  if (held && !gun.let_go) {
    if (crosses(charge, dt, .18)) Audio::play("charge_up", -5);
    if (crosses(charge, dt, full))
      play({.snd = {{"charge_ready", -2}}, .sparkle = {8, 9}}, muzzle(), _charge_colors().second);
    charge += dt;
    return;
  }
  if (!gun.let_go) {
    // Nothing goes off as a menu closes.
  } else if (charge >= full) {
    gun.cd = 0;
    gun.clean = charge - full <= CLEAN_WINDOW + .06 * mod_value("clean_window");
    if (gun.button == "special" && has_form(weapon))
      _fire_special_charge(w, weapon);
    else
      _try_fire(GameState::data("ground_weapons")["charge"], "charge", true);
    gun.clean = false;
  } else {
    shoot();
  }
  charge = 0;
  gun.button = held ? action : ""; // it may be pressed anew by now
  gun.let_go = false;
}

// An automatic gun goes on firing while its other form gathers.
void Explorer::_spin_up(const char *action, const Value &w, const std::string &weapon, double dt) {
  double full = charge_time() * SPIN_UP;
  if (input::held(action)) {
    if (gun.button.empty()) gun.button = action, gun.let_go = input::released(action), charge = 0;
    if (gun.button != action) return;
    if (crosses(charge, dt, full)) Audio::play("charge_ready", -2, .8);
    charge += dt;
  } else if (gun.button == action) {
    if (charge >= full && gun.let_go) {
      gun.clean = false;
      gun.cd = 0;
      _fire_special_charge(w, weapon);
    }
    charge = 0;
    gun.button = "";
  }
}

void Explorer::_fire_special_charge(const Value &w, const std::string &weapon) {
  const ChargeForm &form = *row<ChargeForm>(weapon);
  Color color = w("color", Color("#ffe08a")), accent = w("accent", Color());
  form.fire({*this, weapon, w, gun.clean ? CLEAN_BONUS + mod_value("clean_bonus") : 1, color, accent});
  play({.snd = form.snd,
         .burst = {{.tex = "mote",
           .amount = 14,
           .lifetime = .4,
           .dir = aim,
           .spread = 60,
           .speed = {60, 200},
           .damping = {150, 260},
           .colors = {{}, lighten(color, .3), accent},
           .add = true,
           .z = 3}},
         .kick = .14},
    muzzle());
  if (gun.clean) Audio::play("impact", -6, 1.7);
  gun.flash = .14;
  gun.flash_color = color;
  gun.shot_at = now.live;
  gun.cd = .25;
}

double Explorer::_charge_full() const {
  std::string special = _charging_special();
  bool spins = !special.empty() && automatic(GameState::data("ground_weapons")[special]);
  return charge_time() * (spins ? SPIN_UP : 1);
}
std::string Explorer::_charging_special() const {
  std::string special = gun.button == "special" ? GameState::current_special_weapon() : "";
  return has_form(special) ? special : "";
}
std::pair<Color, Color> Explorer::_charge_colors() const {
  std::string special = _charging_special();
  const Value &w = GameState::data("ground_weapons")[special.empty() ? "charge" : special];
  Color core = w("color", Color("#33e6d2"));
  return {core, w("accent", special.empty() ? Color("#b45cff") : lighten(core, .55))};
}

void Explorer::_apply_perk(Shot &s, const Value &perk) const {
  if (perk("pierce", 0.) > 0) s.pierce = true;
  s.bounces += perk("bounces", 0);
  s.chain += perk("chain", 0);
  s.homing += perk("homing", 0.);
  s.radius *= perk("radius_mult", 1.);
  s.lifetime *= perk("lifetime_mult", 1.);
  s.velocity = s.velocity * perk("speed_mult", 1.);
  s.damage *= perk("damage_mult", 1.) * (s.charged ? perk("charged_damage_mult", 1.) : 1);
}

// As much of the view round him as one usually sees: a wide one would hold up the next shot.
static Rect usual_view(Vec2 from) {
  constexpr Vec2 SIZE = VIEW / 2;
  Vec2 at = from - SIZE / 2;
  if (!camera()) return {at, SIZE};
  Rect all = camera()->seen();
  return {clamp(at.x, all.x, max(all.right() - SIZE.x, all.x)), clamp(at.y, all.y, max(all.bottom() - SIZE.y, all.y)),
    SIZE.x, SIZE.y};
}

// One volley, if the gun is ready.
void Explorer::_try_fire(const Value &w, const std::string &weapon, bool charged) {
  if (gun.cd > 0) return;
  Rect seen = usual_view(pos).grow(16);
  int flying = 0, own = w("bounces", 0); // what glances on by a relic or practice no longer holds up the next
  for (Shot *s : player_shots)
    flying += s->weapon_id == weapon && !s->charged && s->glances <= own && (!s->flies_on || seen.has(s->pos));
  if (!charged && !gun.echoing && flying >= w("max_on_screen", 3)) return;

  std::string pattern = w("pattern", "single"), effect = w("effect", "");
  bool slash = effect == "slash", main = weapon == "blaster" || weapon == "charge";
  Color color = w("color", Color("#ffe08a"));
  double waits = (main ? 1 : mod_value("special_cooldown_mult")) * (GameState::surging() ? GameState::SURGE_RATE : 1);
  gun.cd = w("cooldown", .2) * waits;
  gun.flash = charged ? .12 : .06;
  gun.flash_color = color;
  gun.shot_at = now.live;
  if (main && !gun.echoing) gun.main_at = now.live;
  if (!gun.echoing) act.mend = act.drink = act.comm = act.roar = 0; // his hands are at the gun again
  npcs.call(&Npc::heard_shot, pos);
  if (!slash) muzzle_flash(w, charged);
  int cut = slash ? _start_swing() : -1;
  if (slash) gun.cd += CUTS[cut].cooldown * waits;
  shot_sound(weapon, pattern, charged, cut, color);

  std::vector<double> angles{0};
  if (double side = deg(w("spread", 14.)); pattern == "triple")
    angles = {-side, 0, side};
  else if (w.has("spread"))
    angles = {rnd.real(-side, side)};

  bool lobbed = !charged && (pattern == "lob" || pattern == "sticky");
  bool returns = !charged && pattern == "boomerang";
  const ShotEffect *does = row<ShotEffect>(effect);
  double speed = slash ? 70 : w("speed", 700.);
  for (double a : angles) {
    auto dress = [&](Shot &s) {
      static_cast<ShotSpec &>(s) = shot_spec(w, weapon, charged, cut);
      s.flies_on = !lobbed && !returns && !(does && does->near);
      if (lobbed || (!charged && w.has("fall"))) s.fall = w("fall", 950.);
      s.pos = pos - Vec2{0, 4};
      s.velocity = aim.turned(a) * speed;
      if (GameState::has_perk(weapon)) _apply_perk(s, GameState::perk_of(weapon));
      if (GameState::has_master(weapon)) _apply_perk(s, w["master"]);
      if (s.fall > 0) s.velocity.y -= w("lift", 120.);
    };
    Node &room = *parent();
    Shot &s = returns    ? room.add<Sickle>(dress)
      : !lobbed          ? room.add<Shot>(dress)
      : pattern == "lob" ? static_cast<Shot &>(room.add<SeedShot>(dress))
                         : room.add<SeamCharge>(dress);
    s.pos = s.pos + aim * (slash ? 8 : 18); // after it joined: nothing is too near for the gun to hit
  }

  if (cut == FINISHER) {
    SHAKE::kick(.16);
    SHAKE::punch(aim, 2);
    double way = sign(aim.x);
    bool edge = fits({0, 4}, pos + Vec2{4 * way, 0}); // nobody cuts himself off a ledge
    if (on_floor && abs(aim.y) < .7 && !edge) velocity.x += 150 * way;
  }
  if (!gun.echoing) ask(&PlayerExtra::fired, *this, weapon, w, charged);
}

// What a shot is before its gun's tricks: what he wears, how he stands and how he moves all count.
ShotSpec Explorer::shot_spec(const Value &w, const std::string &weapon, bool charged, int cut) {
  bool slash = cut >= 0;
  ShotSpec s{.weapon_id = weapon,
    .damage = shot_damage(w(charged ? "charge_damage" : "damage", charged ? 4. : 1.)) * GameState::weapon_mult(weapon) *
      GameState::mastery_mult(weapon),
    .lifetime = w("lifetime", .6),
    .color = w("color", Color("#ffe08a")),
    .accent = w("accent", UNSET),
    .radius = w(charged ? "charge_size" : "size", charged ? 10. : 4.),
    .effect = w("effect", ""),
    .element = w("element", ""),
    .charged = charged,
    .pierce = charged || w("pierce", false)};
  if (!charged) s.bounces = w("bounces", 0), s.chain = w("chain", 0), s.homing = w("homing", 0.);
  if (slash) {
    const Cut &c = CUTS[cut];
    s.damage *= c.damage;
    s.radius *= c.reach;
    s.swing = cut;
    bool right = abs(aim.x) < .1 ? facing > 0 : aim.x > 0;
    s.swing_dir = (cut == 1 ? -1 : 1) * (right ? 1 : -1);
    s.heavy = cut == FINISHER;
    if (s.heavy) s.lifetime *= 1.35;
  }
  if (charged && gun.clean) {
    s.damage *= CLEAN_BONUS + mod_value("clean_bonus");
    s.radius *= 1.15;
  }
  ask(&PlayerExtra::shot, *this, s, w);
  if (!slash && GameState::ascended.has(weapon)) s.accent = "#ffd870";
  return s;
}

void Explorer::muzzle_flash(const Value &w, bool charged) {
  Color c = gun.flash_color;
  PFX::burst(*parent(), muzzle(),
    {.tex = "px2",
      .amount = charged ? 6 : 3,
      .lifetime = .16,
      .dir = aim,
      .spread = 26,
      .speed = {90, 190},
      .damping = {300, 500},
      .colors = {{}, lighten(c, .3), c},
      .add = true,
      .z = 3});
  element_muzzle(*parent(), muzzle(), element_of(w("element", ""), w("effect", "")), aim, c);
  if (!charged) return;
  SHAKE::kick(.12);
  SHAKE::punch(aim, 3);
  PFX::smoke(*parent(), muzzle(), mix(c, Color("#c8c8d8"), .6), 3, 26);
}

void Explorer::shot_sound(const std::string &weapon, const std::string &pattern, bool charged, int cut, Color c) {
  if (cut >= 0) return Audio::play("slash", cut == FINISHER ? 2 : 0, cut == FINISHER ? .72 : cut == DOWNWARD ? 1.1 : 1);
  if (charged) {
    Audio::play("charge_shot");
    if (!gun.clean) return;
    Audio::play("impact", -6, 1.7);
    PFX::burst(*parent(), muzzle(),
      {.tex = "mote",
        .amount = 12,
        .lifetime = .4,
        .dir = aim,
        .spread = 70,
        .speed = {60, 160},
        .damping = {150, 260},
        .colors = {{}, "#fff8d0", lighten(c, .4)},
        .add = true,
        .z = 3});
    return;
  }
  for (const GunSound &s : SOUNDS)
    if (weapon == s.weapon) return Audio::play(s.id, -2);
  if (pattern == "lob") return Audio::play("blaster", -4, .6);
  if (pattern == "sticky") return Audio::play("blaster", -4, .45);
  Audio::play("blaster", pattern == "auto" ? -3 : 0);
}

void Explorer::fire_again(const std::string &weapon) {
  double was = std::exchange(gun.cd, 0);
  gun.echoing = true;
  _try_fire(GameState::data("ground_weapons")[weapon], weapon, false);
  gun.echoing = false;
  gun.cd = was;
}
const Rows<DataKey> keys{
  {"ground_weapons", "$=<gun>: each by its id"},
  {"gun.color", "#!: of its shots"},
  {"gun.accent", "#: of their hearts"},
  {"gun.damage", "points!"},
  {"gun.cooldown", "seconds: from shot to shot"},
  {"gun.speed", "pixels: a second"},
  {"gun.size", "pixels: of a shot, from the middle"},
  {"gun.lifetime", "seconds: it flies"},
  {"gun.max_on_screen", "count>=1: flying at once"},
  {"gun.pattern", "auto/boomerang/lob/sticky/triple: how it shoots, if not one by one"},
  {"gun.spread", "degrees: of three"},
  {"gun.fall", "pixels: its weight"},
  {"gun.lift", "pixels: thrown up so fast"},
  {"gun.effect", "$shot_effect: what a hit does"},
  {"gun.element", "$element"},
  {"gun.pierce", "yes: through creatures"},
  {"gun.bounces", "count: off walls"},
  {"gun.chain", "count: to the next creatures"},
  {"gun.homing", "strength"},
  {"gun.charge_damage", "points: of a charged shot"},
  {"gun.charge_size", "pixels: the same"},
  {"gun.charge_time", "seconds>=.1: to hold"},
  {"perk.bounces", "count: more, as all of these"},
  {"perk.chain", "count"},
  {"perk.pierce", "count: then it does"},
  {"perk.homing", "strength"},
  {"perk.radius_mult", "factor"},
  {"perk.lifetime_mult", "factor"},
  {"perk.speed_mult", "factor"},
  {"perk.damage_mult", "factor"},
  {"perk.charged_damage_mult", "factor"},
  {"gun.elite_mult", "factor: against champions"},
};
const Rows<EffectKey> effects{
  {"clean_bonus", "attack"}, {"clean_window", "attack"}, {"special_cooldown_mult", "attack", LESS}};
