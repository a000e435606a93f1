#include "game/space/ships/player.hpp"
#include "engine/input/input.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/services/audio.hpp"
#include "game/space/bolt.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/hulls.hpp"
#include "game/ui/hud.hpp"

namespace {
constexpr double BODY = 13, BUBBLE = 24;    // radii at size 1
constexpr double BRAKES = 700, COASTS = 35; // px/s each second: above its top speed, and with the engine off
constexpr double REVERSE = .6;              // of its thrust
constexpr double BOOST_THRUST = 1.8, BOOST_SPEED = 1.5, BOOST_DRAIN = 40, BOOST_REFILL = 18;
constexpr double HARD_KNOCK = 180, KNOCK_DAMAGE = .06;
constexpr double KIT_HULL = 50;
constexpr Color SHIELD{.5, .8, 1};

HullLook look_of(const GameState::ShipStats &s) { return {s.shape, s.color, s.size}; }
} // namespace

double PlayerShip::hull() const {
  double now = GameState::ship_hull;
  return dead ? 0 : now < 0 ? stats.hull : min(now, stats.hull);
}

void PlayerShip::enter() {
  space_player.join(*this);
  faction = "player";
  layer = SHIP;
  mask = FOE | ROCK;
  read_stats();
  shield = stats.shield;
  aim = turn;
  GameState::changed.on(*this, [this] { read_stats(); });
  paint_ahead(look_of(stats));
}
void PlayerShip::leave() { use_crosshair(false); }

void PlayerShip::read_stats() {
  stats = GameState::ship_stats();
  shield = min(shield, stats.shield);
  shapes = {Shape::circle(BODY * stats.size)};
  reshape();
}

void PlayerShip::step(double dt) {
  if (dead || sector()->scripted) return;
  _flash -= dt;
  _glow = max(_glow - 2 * dt, 0);
  jammed -= dt;
  if (input::pressed("split_drive")) split ? drop_split() : void(start_split());
  if (split == CRUISING) return cruise(dt);
  if (split == SPOOLING && !spool_up(dt)) return;
  fly_on(dt);
  fire(dt);
  mend_shield(dt);
  if (input::pressed("use_repair") && hull() < stats.hull && GameState::use_item("repair_kit")) {
    GameState::ship_hull = min(hull() + KIT_HULL, stats.hull);
    Audio::play("pickup_health", -2, .75);
    PFX::sparkle(*parent(), pos, "#7fff9a", 18, 18);
    toast("Repair kit used: +50 hull");
    GameState::changed();
  }
}

void PlayerShip::fly_on(double dt) {
  double way = input::axis("move_left", "move_right"), thrust = input::axis("move_down", "move_up");
  bool wants = input::held("boost") && thrust > 0, boosts = wants && boost > 0;
  if (boosts && !_boosting)
    play({.snd = {{"dash", -3, .6}}, .kick = .06, .punch = polar(turn, -4)}, pos);
  else if (wants && !boosts && _boosting)
    Audio::play("plink", -8, .6);
  _boosting = boosts;

  turn += way * stats.turn * dt;
  Vec2 ahead = polar(turn);
  velocity += ahead * (thrust * stats.thrust * (boosts ? BOOST_THRUST : 1) * (thrust < 0 ? REVERSE : 1) * dt);
  double top = stats.max_speed * (boosts ? BOOST_SPEED : 1);
  if (velocity.length() > top) velocity = toward(velocity, unit(velocity) * top, BRAKES * dt);
  if (thrust == 0) velocity = toward(velocity, {}, COASTS * dt);
  _thrusts = thrust > 0;
  boost = clamp(boost + (boosts ? -BOOST_DRAIN : BOOST_REFILL) * dt, 0, 100);

  Vec2 before = velocity;
  if (auto touch = fly(dt, .5))
    if (double hit = -dot(before, touch->normal); hit > HARD_KNOCK) take_damage(hit * KNOCK_DAMAGE, "impact", pos);
}

void PlayerShip::fire(double dt) {
  _cooldown -= dt;
  aim = turn;
  if (!input::held("space_fire") || _cooldown > 0) return;
  _cooldown = fire_guns(*this, stats.weapon, {.mounts = stats.mounts, .size = stats.size, .aim = aim});
}

void PlayerShip::mend_shield(double dt) {
  _shield_wait -= dt;
  if (_shield_wait <= 0 && jammed <= 0) shield = min(shield + stats.shield_regen * dt, stats.shield);
  if (stats.shield > 0 && shield < stats.shield / 2) _shield_low = true;
  if (!_shield_low || shield < stats.shield) return;
  _shield_low = false;
  Audio::play("shield_up", -6);
}

void PlayerShip::take_damage(double amount, const std::string &source, Vec2 at) {
  if (dead || source == faction || GameState::god_mode) return;
  if (Sector *s = sector(); s && s->scripted) return;
  bool hazard = source == "hazard";
  _shield_wait = stats.shield_delay;
  if (split == SPOOLING && !hazard) drop_split("Hit! The split drive lost its spool.");
  if (shield > 0) {
    double held = min(shield, amount);
    shield -= held;
    amount -= held;
    if (shield <= 0) {
      _shield_low = true;
      Audio::play("shield_down", -2);
    } else if (amount <= 0 && !hazard) {
      Audio::play("shield_hit", -4);
    }
    _glow = 1;
    SHAKE::kick(.12);
  }
  if (amount <= 0) return;
  double left = max(hull() - amount, 0);
  _flash = .08;
  if (!hazard) {
    SHAKE::kick(clamp(amount / 25, .15, .5));
    SHAKE::punch(::aim(pos, at), clamp(amount / 6, 2, 6));
    screen_grade.call(&ScreenGrade::hurt_flash, clamp(amount / 20, .4, 1));
  }
  GameState::ship_hull = left;
  if (left > 0) return Audio::play("player_hit", -2, .9);
  Audio::play("player_death", 0, .85);
  die();
}

void PlayerShip::die() {
  dead = true;
  if (split) split_changed(split = OFF);
  SHAKE::kick(.9);
  explosion(pos, 70);
  visible = false;
  layer = 0;
  destroyed();
}

void PlayerShip::draw(Draw &d) {
  draw_ship(d, *this, look_of(stats), _thrusts, _flash > 0);
  if (_glow > 0) draw_shield(d, *this, BUBBLE * stats.size, stats.reflect > 0 ? "#ffd870" : SHIELD, .8 * _glow);
}
