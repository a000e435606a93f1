// How the explorer is hurt and healed, what turns a blow away, his death; and the liquids he wades through.
#include "engine/scene/near.hpp"
#include "game/activities/bout.hpp"
#include "game/activities/grudges.hpp"
#include "game/activities/waves.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/services/audio.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/flow.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/items.hpp"
#include "game/services/records.hpp"
#include "game/services/surge.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/rides.hpp"
#include "game/side/room/strike.hpp"

using GameState::mod_value;

namespace GameState {
FIELD(
  double, _harm_spare, 0.0, KEEP | UNSAVED); // what blows took too much, as points are whole: the next one is lighter
}

namespace {
constexpr double DEATH_SLOW = .3, DEATH_TIME = 1.15, CLOSE_CALL_EVERY = 2.5, CLOSE_CALL_SCALE = .3, LEVEL_FLARE = 130,
                 GRUDGE_REACH = 220;
// Counted in real time, so the slow motion at his death doesn't stretch the wait that ends it.
constexpr Waits REAL{.real = true};

const Cue HIT{.snd = {}, .kick = .4, .stop = .06};
const Cue GUARD{.snd = {{"shield_hit", -4, 1.3}}, .sparkle = {8, 8, 0, "#ffe08a"}};
const Cue GLINT{.snd = {{"plink", -10, 1.6}}, .sparkle = {8, 10, 0, "#9fe8ff"}};
const Cue CLOSE_CALL{.snd = {{"shield_up", -4, 1.7}}, .sparkle = {18, 16, 0, "#c8f0ff"}, .flash = {.35, "#c8f0ff"}};
const Cue DEATH{.snd = {{"player_death"}},
  .sparks = {22, 220, 80, "#ffb040"},
  .smoke = {8, 30, 0, "#4a4450"},
  .sparkle = {16, 14, 0, "#7ad0ff"},
  .kick = .6};
const Cue PUT_BACK{.sparkle = {14, 14, 0, "#7ad0ff"}, .flash = {.85, "#05060a"}};
} // namespace

// The tests run from the broadest shield to the narrowest, and each one that holds returns before
// lose() takes any health. A respawn passes nearly all of them, because he must be put back at
// spawn_point even when the fall costs him nothing.
void Explorer::hurt(int amount, Vec2 from, bool respawn, bool hazard) {
  bool blow = !respawn && !hazard; // an ordinary one: it can be dodged and turned
  // Read before anything else changes, because lose() itself sets _invulnerable and a later look
  // would give the wrong answer.
  bool open = _invulnerable <= 0;
  // The guard of a sliding kick stops ordinary blows only; spikes and falls still count.
  if (_dying || GameState::_fading || (blow && _kick_guard > 0)) return; // who leaves the room is out of it
  // In a pod he can be reached only by a respawn. The pod has to let go of him first, or it would
  // still hold him when he is moved.
  if (is_in_pod()) {
    if (!respawn) return;
    _pod.get()->let_go(*this);
    _pod = {};
  }
  // Nothing is lost here, but whoever fell is still put back, or he would stay where he fell.
  if (GameState::god_mode) {
    if (respawn) stand_at(spawn_point);
    return;
  }
  if (GameState::surge_guard() && !respawn) {
    if (!open) return;
    // A short pause, so that a lasting touch doesn't play the guard's cue at each step. The cue
    // appears toward the source, at most 12 px from him.
    _invulnerable = .3;
    return play(GUARD, pos + ::aim(pos, from) * min(distance(pos, from), 12));
  }
  // These are asked before the test of _invulnerable, so a dash through a blow counts as a close
  // call even while he can't be hurt.
  if (blow) {
    if (ask(&PlayerExtra::turns_blow, *this, from)) return;
    if (is_dashing()) {
      _phase_glint();
      return _close_call();
    }
    // A stomp isn't stopped by what lies under him: y grows downward, so this is a source more
    // than 4 px below.
    if (_stomping && from.y > pos.y + 4) return;
    // Asked only when the blow would really land, so nothing soaks up a hit that his
    // invulnerability turns away anyway.
    if (open && ask(&PlayerExtra::soaks, *this)) return;
  }
  // From here on a respawn may still pass without loss: the next line takes health only if he was
  // open.
  if (!open && !respawn) return;
  if (open) lose(amount, from, respawn, blow);
  if (health <= 0) return _die(from, blow);
  Audio::play("player_hit");

  _dash_left = 0;
  if (respawn) {
    _let_go();
    stand_at(spawn_point);
    _invulnerable = max(_invulnerable, invulnerable_time); // also who was spared as he fell
    play(PUT_BACK, pos);
  } else {
    auto &how = GameState::difficulty_info();
    double push = mod_value("knockback_mult");
    // Away from the source and upward: with the source on his right, side_of is 1 and he flies
    // left. The stun shrinks and grows with the same push, so a weaker throw also gives him back
    // control sooner.
    velocity = Vec2{-280 * side_of(from), -320} * (how.knockback * push);
    _stun = how.stun * push;
  }
  health_changed(health, max_health);
}

// The blow lands.
void Explorer::lose(int amount, Vec2 from, bool respawn, bool blow) {
  play(HIT, pos);
  PFX::sparks(*parent(), pos, "#ff6a5a", -::aim(pos, from), 12, 200, 50);
  PFX::impact(*parent(), pos + ::aim(pos, from) * 8, "#ff6a5a", 2);
  SHAKE::punch(::aim(pos, from), 5);
  screen_grade.call(&ScreenGrade::hurt_flash, 1.);

  int loss = amount;
  // A respawn costs exactly the given amount; difficulty, modifiers and the spare are left alone.
  if (!respawn) {
    // Example with amount 1 and both multipliers together .75: the dues are .75, .5, .25 and 0, so
    // the losses are 1, 1, 1 and 0. Four blows cost 3 points, which is 4 times .75.
    double due = amount * GameState::difficulty_info().damage * mod_value("damage_taken_mult") - GameState::_harm_spare;
    // The tiny subtraction keeps a rounding error from turning a due just above a whole number
    // into one more point.
    loss = int(std::ceil(due - 1e-6));
    // Taken before the extras below, which are whole points and must not be paid back by the next
    // blow.
    GameState::_harm_spare = loss - due;
    if (blow) loss += GameState::danger_hit();
    // The reduction never brings a loss under 1 and leaves a loss of 1 as it is: 3 less 5 gives 1.
    // What damage_add brings comes afterwards and isn't reduced.
    if (loss >= 2) loss = max(1, loss - int(mod_value("damage_reduce")));
    loss += int(mod_value("damage_add"));
  }
  health -= loss;
  wounded_at = GameState::_wounded_at = now.live;
  GameState::_hits_taken++;
  GameState::add_fury(GameState::SURGE_HURT);
  _invulnerable = invulnerable_time;
  _hurt_t = HURT_TIME;
  act.flip = 0;
  // Health may already be at 0 or below here, as hurt() looks at it only after this returns.
  if (!respawn) ask(&PlayerExtra::wounded, *this, blow);
}

// By the time he comes back the room is as it was: what those whom he brought down have left comes along.
static void wake_elsewhere() {
  // The return comes first; he is looked up only afterwards and may be absent. Finds that belong
  // to the room, the placed ones, stay where they are.
  GameState::return_to_checkpoint();
  Player *p = player();
  for (Pickup *f : pickups)
    if (p && !f->placed() && among(f->type(), "relic credits keelstone salvage reagent mod")) f->jump_to(p->pos);
}
static void up_again() {
  GameState::ground_health = -1;
  GameState::enter_room("haven_lodge", "door:haven_port");
}
void Explorer::_die(Vec2 from, bool blow) {
  // A fall or a spike has no one to blame.
  if (blow) _note_grudge(from);
  play(DEATH, pos);
  // From now on _dying keeps out hurt(), heal(), spike_hit() and level_up(), so he can't die twice
  // while the wait runs.
  _dying = controls_locked = true;
  _let_go();
  velocity = {};
  _dash_left = 0;
  // Shown as 0, as health itself may have gone below.
  health_changed(0, max_health);
  bool yields = GameState::current_level == "haven_lodge" && GameState::bout_on(); // nobody dies of those
  toast_now(yields                                 ? "You yield. Ines has put the kettle on."
      : GameState::current_level == "dustmere_pit" ? "Down you go. The crowd carries you up to the bar."
                                                   : "Suit failure. Back to the last checkpoint.");
  screen_grade.call(&ScreenGrade::drain, .9);
  // The fatal hit may have just stopped the clock for a moment, which must not prevent the slow
  // motion; any other change of speed is left alone.
  if (now.scale == 1 || now.scale == SHAKE::STOP_SCALE) SHAKE::slow(DEATH_SLOW, .5);
  after(*this, DEATH_TIME, yields ? up_again : wake_elsewhere, REAL);
}

// The suit fails: sparks out of its seams, now and then smoke.
void Explorer::_sputter(double dt) {
  if (!due(harm.sputter, dt, rnd.real(.08, .2))) return;
  Vec2 at = pos + Vec2{rnd.real(-6, 6), rnd.real(-14, 6)};
  PFX::sparks(*parent(), at, rnd.chance(.5) ? Color("#7ad0ff") : Color("#ffd27a"), {0, -1}, 4, 110);
  if (rnd.chance(.4)) PFX::smoke(*parent(), at, "#3a3440", 1, 18);
}

// Whoever felled him is remembered by its kind. Hunters have no kind, in a ring it's nothing personal, and those that
// never come back larger would keep his purse for good: a boss's helpers, and who takes no notice of anybody.
void Explorer::_note_grudge(Vec2 from) {
  // Searched around the place the blow came from, not around him: the nearest fitting creature
  // within 220 px is blamed.
  Creature *c = nearest(enemy, from, GRUDGE_REACH, [](Creature &c) {
    return !c.boss() && !called_up.has(c) && !boss_minions.has(c) && c.notices && c.kind && !c.kind->no_champion &&
      bool(GameState::creature(c.creature_id()));
  });
  if (c) GameState::note_grudge(c->creature_id());
}

// What turns a blow away.

void Explorer::_phase_glint() {
  if (phase.cd > 0) return;
  // A dash may meet a blow at many steps in a row; the glint is shown at most every .2 s.
  phase.cd = .2;
  play(GLINT, pos);
}
void Explorer::_close_call() {
  // The reward has a longer pause than the glint, so staying among blows with repeated dashes
  // earns it once in 2.5 s.
  if (harm.close_cd > 0) return;
  harm.close_cd = CLOSE_CALL_EVERY;
  GameState::_keen = GameState::KEEN_TIME;
  ask(&PlayerExtra::slipped, *this);
  play(CLOSE_CALL, pos);
  if (SHAKE::enabled() && now.scale == 1) SHAKE::slow(CLOSE_CALL_SCALE, .3);
}

// Healing.

void Explorer::heal(int points) {
  if (_dying) return;
  health = min(health + points, max_health);
  health_changed(health, max_health);
  _heal_fx();
}
void Explorer::heal_full() {
  if (_dying) return;
  int before = health;
  // The maximum is read anew as well, so a raised one takes effect here. The glow is shown only if
  // health really rose.
  health = max_health = GameState::ground_max_health();
  health_changed(health, max_health);
  if (health > before) _heal_fx();
}
void Explorer::_heal_fx() {
  if (in_tree()) PFX::burst(*parent(), pos, PFX::rising(12, "#7fff9a", "#4adc78"));
}

void Explorer::level_up() {
  if (_dying || !in_tree()) return;
  constexpr Color GOLD = "#ffe08a";
  heal_full();
  play({.snd = {{"powerup", -4, 1.25}},
         .sparkle = {16, 14},
         .burst = {PFX::rising(26, "#fff0c0", GOLD),
           {.tex = "mote",
             .amount = 36,
             .lifetime = .5,
             .radius = 10,
             .ring = true,
             .spread = 180,
             .speed = {10, 20},
             .radial = {500, 560},
             .colors = {{}, GOLD, fade(GOLD, .3)},
             .add = true,
             .z = 4}}},
    pos, GOLD);
  light_pillar(*parent(), feet(), "#ffd27a");
  float_text(pos, format("Level %d!", {GameState::hunter_level}), GOLD, true);
  // Never shortens a longer invulnerability that he already has.
  _invulnerable = max(_invulnerable, 1);
  harm.shine_until = now.live + 1;
  for (Creature *c : within(enemy, pos, LEVEL_FLARE, [](Creature &c) { return !c.boss(); }))
    c->_take_shove(unit({side_of(c->pos), -.4}), true);
}

void Explorer::spike_hit(Vec2 at, bool hanging) {
  if (_dying) return;
  hurt(1, at, false, true);
  // Asked again, because the hurt() above may have killed him, and the dead are not thrown.
  if (_dying) return;
  double side = pos.x - at.x;
  // Within 4 px the offset gives no clear side, so his speed decides, or his facing if he hardly
  // moves.
  if (abs(side) < 4) side = abs(velocity.x) > 10 ? -velocity.x : -facing;
  // Replaces the knockback of hurt() and happens even if that took nothing, so he can't rest on
  // spikes: down from hanging ones, up from the others.
  velocity = {320 * sign(side), hanging ? 380 : -660};
  _stun = max(_stun, .15);
  _dash_left = 0;
  _hurt_t = max(_hurt_t, .25);
}

// Liquids.

void Explorer::enter_liquid(Node &area, const Wet &wet) {
  // Taken out first, so no area is listed twice; one entered again moves to the end with its new
  // values.
  exit_liquid(area);
  _liquids.push_back({area, wet});
  // Only who was dry makes a splash. At 300 px/s its strength is .75; from 600 px/s on it stays at
  // 1.5.
  if (wet.surface && _liquid_was.empty() && abs(velocity.y) > 60) _splash(wet, clamp(abs(velocity.y) / 400, .4, 1.5));
}
void Explorer::exit_liquid(Node &area) {
  std::erase_if(_liquids, [&](auto &l) { return l.first == &area; });
}
// The area entered last counts, except that lava wins over whatever came after it. The result
// points into _liquids, so don't keep it across enter_liquid() or exit_liquid().
const Player::Wet *Explorer::_wet() const {
  const Wet *in = nullptr;
  for (auto &[area, wet] : _liquids)
    if (area && !(in && in->kind == "lava")) in = &wet;
  return in;
}
std::string Explorer::liquid_kind() const {
  const Wet *in = _wet();
  return in ? in->kind : "";
}

// Strength drives loudness, pitch and drops together: at 1.5 the sound is at -3.5 with pitch .925,
// and 21 drops fly. It all starts at the liquid's surface, not at his middle.
void Explorer::_splash(const Wet &wet, double strength) {
  bool lava = wet.kind == "lava";
  play({.snd = {{lava ? "ignite" : "splash", -8 + 3 * strength, 1.15 - .15 * strength}},
         .smoke = {lava ? 3 : 0, 22, 0, "#5d1e14"},
         .burst = {{.tex = "px2",
           .amount = int(std::lround(14 * strength)),
           .lifetime = .55,
           .rect = {9, 1},
           .spread = 35,
           .speed = {80, 200 * strength},
           .gravity = {0, 520},
           .colors = {lava ? Color("#fffbe0") : wet.drops[0], wet.drops[1], wet.drops[2]},
           .z = 4}}},
    {pos.x, wet.top});
}
void Explorer::_stroke_bubbles() {
  const Wet *in = _wet();
  if (!in) return;
  // Pushed downward from under him, then drawn up by the negative gravity. Lava replaces the
  // shape, amount and colours below.
  Emit e{.tex = "px2",
    .amount = 7,
    .lifetime = .7,
    .rect = {7, 2},
    .dir = {0, 1},
    .spread = 40,
    .speed = {15, 45},
    .gravity = {0, -90},
    .z = 4};
  if (in->kind == "lava") {
    e.tex = "ember", e.amount = 6, e.gravity = {0, -60}, e.add = true;
    e.colors = {"#fff0a0", "#ffb040", "#e05a10", {"#7a2008", .4}};
  } else {
    e.tex = "ring";
    e.colors = {fade(in->drops[0], .9), fade(in->drops[1], .8), fade(in->drops[1], .5)};
  }
  PFX::burst(*parent(), pos + Vec2{0, 11}, e);
}

void Explorer::bounce() {
  toss(.7 * jump_velocity);
  air_dash = true;
  ask(&PlayerExtra::bounced, *this);
}
// These are the very strings that hurt() and lose() give to mod_value; rename one only together
// with its use.
const Rows<EffectKey> effects{
  {"damage_add"}, {"damage_reduce", "guard"}, {"damage_taken_mult", "guard", LESS}, {"knockback_mult", "guard", LESS}};
