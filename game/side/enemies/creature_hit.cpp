// How creatures are hurt: what turns a blow away, what makes it count for more, what elements do to one another.
#include "game/fx/effects.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/particles.hpp"
#include "game/services/arts.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/documents.hpp"
#include "game/services/feats.hpp"
#include "game/services/hud.hpp"
#include "game/services/records.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/surge.hpp"
#include "game/services/titles.hpp"
#include "game/services/vows.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/affix.hpp"
#include "game/side/enemies/harm.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/enemies/status.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double BURN_TIME = 3, FREEZE_TIME = 4, BAR_TIME = 2.5, HAZARD_COOLDOWN = .5;
// _flash has to run below zero by the rest time before _damage() lights it again, so quick blows
// don't keep a body white. One whose longer side reaches LARGE waits .27 s instead of .06.
constexpr double FLASH = .08, FLASH_REST = .06, LARGE = 80, LARGE_REST = .27; // between two flashes
constexpr double AMBUSH_MULT = 3;
constexpr double STEPS_BACK = .4; // so long whoever cuts down what bursts has to get away from it
constexpr double FLASHOVER_REACH = 80;
constexpr double LITTLE = .4; // of a blow: less of it tells on armour

const std::vector<Color> GOLD{{}, "#ffe890", "#ffc040", {"#ffc040", 0}}, GREY{"#b0b0b0", "#707078"};
const Cue WEAK{.snd = {{"impact", -8, 1.5}}, .burst = {PFX::pixels(7, GOLD)}};
const Cue RESISTED{.burst = {PFX::pixels(4, GREY)}};
const Cue ARMOUR{.snd = {{"plink", -10, .7}}, .burst = {PFX::pixels(4, GREY)}};
const Cue CRITICAL{.snd = {{"impact", -6, 1.8}}, .sparks = {10, 0, 0, "#ffe080"}, .stop = .025};
const Cue STEAM{.snd = {{"hiss", -2, 1.2}},
  .burst = {{.tex = "mote",
    .amount = 16,
    .lifetime = .7,
    .radius = 10,
    .spread = 40,
    .speed = {30, 80},
    .colors = {"#e8f0f8", "#b8c8d8", {1, 1, 1, .5}}}}};

// An element that has no entry is passed over before learn_element() is asked, and the toast comes
// only when that call says the fact is new.
void tell_element(Creature &c, const std::string &element, const char *what, const char *text) {
  const GameState::Element *e = GameState::by_id(GameState::ELEMENT_NAMES, element);
  if (e && GameState::learn_element(c.creature_id(), what))
    toast(format(text, {GameState::creature(c.creature_id())("name", "It"), lower(e->name)}));
}

// What a blow took: a closed boss loses less than was dealt, an open one more. Answers whether armour took most of it.
bool show_harm(Creature &c, const Impact &hit, Vec2 at, double before, double dealt, const std::string &how) {
  // A killing blow shows all that was dealt, not the little health that was left. Otherwise the
  // number is the health really lost: if 3 of a 10 point blow tell, 3 is under 10 * .4, so it is
  // drawn as "resist" and the caller is told that armour held. Blows marked "crit" or "resist"
  // never count as armoured.
  double taken = c.hp > 0 && c.hp < before ? before - c.hp : dealt;
  bool armoured = (how.empty() || how == "weak") && taken < LITTLE * hit.damage;
  damage_number(at, taken, armoured ? "resist" : how, &c, hit.heavy);
  return armoured;
}

// Any blow of his feeds his fury, and what it came from is remembered.
void note_blow(Creature &c, const Impact &hit) {
  using namespace GameState;
  // Must run before the damage, which may end in perish(): by then these fields already speak of
  // the blow that kills. An empty weapon id leaves the last gun as it was.
  if (!hit.weapon_id.empty()) _last_gun = hit.weapon_id;
  c._last_charged = hit.charged, c._last_art = !hit.art.empty(), c._lantern_id = hit.lantern;
  if (hit.cast) art_struck(hit.art, hit.cast, c.id);
  add_fury(SURGE_HIT);
}
} // namespace

// Harm without an Impact behind it: it feeds no fury and isn't remembered as a blow. The number
// stops at what health there was, so 10 against 7 shows 7. The creature is read again after
// _damage(), so a death in there must not destroy it on the spot.
void lose(Creature &c, double amount) {
  double before = c.hp;
  c._damage(amount);
  if (double taken = before - max(c.hp, 0); taken > 0) damage_number(c.pos, taken, "", &c);
}
void lose(Creature &c, const Impact &hit, double amount) {
  double before = c.hp;
  if (hit.from_player) note_blow(c, hit);
  c._damage(amount);
  if (hit.from_player) show_harm(c, hit, hit.at, before, amount, "");
}

bool Creature::_blocks(const Impact &hit) { return kind && kind->blocks && kind->blocks(*this, hit); }

// Works out the factor for one blow, but also sets _hit_kind, plays the cues and rolls for a
// critical. Call it once for each portion of damage, as a second call rolls and sounds again.
double Creature::_hit_mult(const Impact &hit) {
  using namespace GameState;
  _hit_kind = "";
  double k = element_mult(creature_id(), hit.element);
  // An affix may change the factor, which is why the resist branch below asks element_mult()
  // again: only a resistance of the creature's own is taught to the player, not one that its affix
  // lends.
  for (const Affix &a : rows<Affix>())
    if (a.yields && _has_affix(a.key)) k = a.yields(*this, k);
  if (k > 1) {
    _hit_kind = "weak";
    play(WEAK, hit.at);
    tell_element(*this, hit.element, "weak", "%s: weak to %s");
  } else if (k < 1) {
    _hit_kind = "resist";
    play(RESISTED, hit.at);
    if (element_mult(creature_id(), hit.element) < 1) tell_element(*this, hit.element, "resist", "%s: shrugs off %s");
  }
  if (hit.from_player) {
    // While _keen is above zero the blow is critical without a roll. "crit" replaces "weak" or
    // "resist" here, so the number is drawn as critical even if the element was resisted.
    if (_keen > 0 || rnd.chance(mod_value("crit_chance"))) {
      k *= 2;
      _hit_kind = "crit";
      play(CRITICAL, hit.at);
    }
    // The parts multiply: a critical with elite_damage .2 and an elite_mult of 1.5 gives 2 * 1.2 *
    // 1.5 = 3.6. A weapon without elite_mult counts as 1.
    if (elite() || (boss() && static_cast<Boss *>(this)->echo))
      k *= (1 + mod_value("elite_damage")) * data("ground_weapons")[hit.weapon_id]("elite_mult", 1.);
  }
  for (const Suffered &s : _suffers)
    if (s.what->opens) k *= s.what->opens(hit);
  return k * _finisher_mult * study_mult(creature_id());
}

// struck is called after take() however that ended, so it also hears of blows that were blocked,
// turned, soaked or deadly.
void Creature::take_hit(const Impact &hit) {
  take(hit);
  if (kind && kind->struck) kind->struck(*this, hit);
}

// The order matters. A block ends everything first; then an affix may turn a blow of the player's
// before it is noted, or soak it after, so a soaked blow still feeds fury and a turned one
// doesn't. Only then come factors, reaction and damage, and recoil and lasting effects reach
// survivors alone.
void Creature::take(const Impact &hit) {
  using namespace GameState;
  bool mine = hit.from_player, flies = hit.velocity.length() > 1, cuts = hit.effect == "slash";
  Vec2 way = flies ? unit(hit.velocity) : Vec2{0, -1};
  // A swing's sparks are drawn 35% of the way from the creature's centre to the contact point.
  Vec2 at = hit.swing >= 0 ? mix(pos, hit.at, .35) : hit.at;

  if (!held() && _blocks(hit)) {
    play({.snd = {{"plink"}}, .boom = {5, "#ffffff"}}, at);
    if (flies) _take_shove(way * .4, false);
    if (hit.ricochet) hit.ricochet();
    return;
  }
  if (mine) {
    if (ask(&Affix::turns, *this, hit, at)) return;
    if (Player *p = player()) ask(&PlayerExtra::struck, *p, *this);
    note_blow(*this, hit);
    if (hit.daze > 0 && !boss()) daze(hit.daze);
    // The shot itself remembers whom it went through, so striking one creature twice counts once.
    // Testing for exactly 3 grants the feat a single time per shot.
    if (Shot *s = hit.shot.get(); s && hit.art == "dawnbreak" &&
        std::find(s->run_through.begin(), s->run_through.end(), id) == s->run_through.end()) {
      s->run_through.push_back(id);
      if (s->run_through.size() == 3) feat("sunrise");
    }
    if (ask(&Affix::soaks, *this, hit)) return;
  }

  double factor = kind && kind->hit_factor ? kind->hit_factor(*this, hit) : 1;
  // A factor of .5 takes a 10 point shot down to 5 for whatever it meets next too. Factors above 1
  // count for this creature only.
  if (factor < 1 && hit.shot) hit.shot.get()->damage *= factor; // what has spent itself stays weak
  double blow = hit.damage * factor;
  _death_push = way * (hit.charged ? 420 : 260);
  // This is damage on top of the ordinary blow below, with a _hit_mult() of its own, so either
  // part may be critical. If it kills, the second _damage() finds no health and returns.
  if (hit.charged && is_frozen() && !boss()) { // the ice is chipped, and holds
    _thaw_burst();
    play({.snd = {{"impact", -2, 1.4}}}, at);
    _damage(blow * _hit_mult(hit));
  }
  Reaction reacts = reaction(hit);
  double dealt = blow * _hit_mult(hit);
  // With no bonus, 10 becomes 20. "crit" is set for the look of the number; the harmed hook
  // further down tests for THERMAL so that it isn't told of a critical.
  if (reacts == THERMAL) {
    dealt *= 2 + mod_value("reaction");
    _hit_kind = "crit";
  } else if (reacts == FLASHOVER)
    flashover(dealt);
  if (mine && (aimed(hit) || hit.lantern)) note_hit(dealt); // what the ship's guns do is no record of his
  double before = hp;
  std::string how = _hit_kind;
  _damage(dealt);
  if (mine && show_harm(*this, hit, at, before, dealt, how)) play(ARMOUR, at);
  if (mine && hp > 0) count_elements(hit, dealt);
  if (Player *p = player(); mine && p)
    ask(&PlayerExtra::harmed, *p, *this, dealt, _hit_kind == "crit" && reacts != THERMAL);
  if (hp <= 0) {
    // max() keeps a longer spell of invulnerability that is already running.
    if (Player *p = player(); p && cuts && kind && kind->death && aimed(hit))
      p->_invulnerable = max(p->_invulnerable, STEPS_BACK);
    return;
  }

  bool hard = (hit.charged || cuts) && aimed(hit); // a familiar's knife never rests: it would shake him all the time
  if (!boss())
    _hit_recoil = way * (hit.charged ? 5 : 3);
  else if (hard)
    _hit_recoil = way * 2;
  _take_shove(way, hit.charged || hit.heavy);
  if (mine) ask(&Affix::hurt, *this);
  if (hard) play({.snd = {{"impact", -5, .75}}, .kick = .12, .stop = boss() ? .05 : .035}, at);
  PFX::impact(*parent(), at, hit.color, hit.charged ? 2 : 1);
  PFX::burst(*parent(), at,
    {.tex = "px1",
      .amount = 4,
      .lifetime = .35,
      .dir = way,
      .spread = 50,
      .speed = {60, 140},
      .gravity = {0, 400},
      .colors = {{}, lighten(color, .2), color, darken(color, .3)},
      .z = 10});
  // Otherwise the fire that has just thawed it would set it alight, or the cold that put out its
  // flames would freeze it.
  if (reacts == THERMAL) return;
  if (hit.effect == "burn") suffer("burn", BURN_TIME);
  if (hit.effect == "freeze") freeze(FREEZE_TIME);
}

// Fire and cold undo each other, shock and blast set a fire free.
Creature::Reaction Creature::reaction(const Impact &hit) {
  // Thermal wins over flashover. Charged fire on ice is left out, as take() chips the ice with
  // charged blows instead. Either reaction uses up the burning, so the next one needs a new fire,
  // and blows not from the player set off neither.
  const std::string &e = hit.element;
  bool burns = suffers("burn") > 0;
  bool thermal = (e == "ice" && burns) || (e == "fire" && !hit.charged && is_frozen());
  bool flashover = !thermal && burns && (e == "shock" || e == "blast");
  if (!hit.from_player || (!thermal && !flashover)) return NO_REACTION;
  recover("burn");
  if (thermal && is_frozen()) thaw();
  if (rnd.chance(GameState::mod_value("reaction_orb"))) drop(*parent(), pos - Vec2{0, 8}, "health");
  if (flashover) {
    hint("reaction_flashover", "Flashover: shock or blast on a burning creature sets off the flames round it.");
    return FLASHOVER;
  }
  play(STEAM, pos);
  hint("reaction_thermal", "Thermal shock: fire and cold together hit twice as hard.");
  return THERMAL;
}
// With 20 dealt and a reaction bonus of .5, each neighbour in reach loses 20 * (.6 + .2) = 16, and
// at least 1. hurt_later() puts the harm off, so nobody dies while the enemy list is being walked.
void Creature::flashover(double dealt) {
  double reaction = GameState::mod_value("reaction");
  explosion(pos, max(size.x, size.y) + 34, "#ffa040");
  play({.snd = {{"ignite", -2, .9}}, .kick = .15}, pos);
  for (Creature *c : enemy) {
    if (c == this || !c->reachable() || distance(c->pos, pos) >= FLASHOVER_REACH) continue;
    c->hurt_later(max(1, dealt * (.6 + .4 * reaction)));
    c->suffer("burn", 1.5);
  }
}

// Only where it can be seen: or half a room's creatures would be dead, and paid for, before anybody gets there.
void Creature::hazard_hurt(double amount) {
  // The view is grown by the creature's own width, so one just past the edge still counts. Without
  // a camera the test of sight is skipped.
  if (_hazard_cooldown > 0 || !reachable() || (camera() && !camera()->seen().grow(size.x).has(pos))) return;
  _hazard_cooldown = HAZARD_COOLDOWN;
  // Raised only round this call: if the tick kills, style_mult() runs inside it and finds the
  // flag.
  _by_hazard = true;
  _damage(amount);
  _by_hazard = false;
}
void Creature::hurt_later(double amount) {
  if (_untouchable) return;
  later(*this, [this, amount] { lose(*this, amount); });
}

// The kind's own hook changes the amount first, then a sleeper takes three times the result: 10
// becomes 30, once, since the blow wakes it. The check at the top keeps the dead from perishing
// twice.
void Creature::_damage(double amount) {
  if (hp <= 0) return;
  if (kind && kind->hurt) amount = kind->hurt(*this, amount);
  if (first_hurt < 0) first_hurt = now.live;
  if (std::exchange(_asleep, false)) {
    amount *= AMBUSH_MULT;
    _ambush_hits = GameState::_hits_taken;
  }
  // A boss fight is timed from the first harm, and the vows are copied then. Each later blow keeps
  // just those still held, so a vow taken halfway never gets in.
  if (boss_first < 0 && boss()) {
    boss_first = now.live;
    if (_boss_hits_at < 0) _boss_hits_at = GameState::_hits_taken;
    _boss_vows = GameState::vows;
  } else if (_boss_vows.size()) { // one that was broken on the way counts no more
    Value kept = Value::list();
    for (const std::string &vow : _boss_vows.texts())
      if (GameState::vows.has(vow)) kept.add(vow);
    _boss_vows = kept;
  }
  hp -= amount;
  if (_flash <= -(max(size.x, size.y) < LARGE ? FLASH_REST : LARGE_REST)) _flash = FLASH;
  _unhurt = 0;
  // What a blow took stays for a moment in the bar that is already there.
  double left = clamp(hp / max_hp, 0, 1);
  // The trail is set only when the bar wasn't showing. From 10 health a blow of 2 sets it to .8; a
  // blow of 3 soon after leaves .5 in the bar and the stretch up to .8 pale.
  if (_bar_t <= 0) _bar_trail = left;
  _bar_t = BAR_TIME, _bar_hold = .25;
  if (std::string title = hud_title(); !title.empty()) hud.call(&Hud::set_boss, title, max(hp, 0), max_hp);
  if (hp <= 0) return perish();
  play({.snd = {{"enemy_hit", 0, 1 + .25 * (1 - left)}}}, pos);
}
const Rows<EffectKey> effects{
  {"crit_chance", "attack"}, {"elite_damage", "attack"}, {"reaction", "attack"}, {"reaction_orb"}};
