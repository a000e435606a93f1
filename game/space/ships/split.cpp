// The split drive of the explorer's ship: it spools, tears away, and flies straight on until something stops it.
#include "engine/input/input.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/services/audio.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "game/ui/hud.hpp"

constexpr double SPOOL_TIME = 1.6, RAMP = 900, STEERS = .35; // px/s each second; what is left of its turning
constexpr double COLLISION = 30, AFTERWARDS = 1.2;           // of its top speed

static void sparks(PlayerShip &s, Vec2 way, int amount, double spread, Range speed) {
  PFX::burst(*s.parent(), s.pos,
    {.tex = "spark_long",
      .amount = amount,
      .lifetime = .6,
      .radius = 8,
      .dir = way,
      .spread = spread,
      .speed = speed,
      .damping = {700, 1200},
      .scale = {1, 2},
      .align = true,
      .colors = {{}, "#bfe8ff", "#5ab8ff", {"#2a4a8a", .4}},
      .add = true,
      .z = 10});
}

double PlayerShip::split_amount() const {
  if (split != CRUISING) return 0;
  return clamp((_cruise - stats.max_speed) / max(stats.split - stats.max_speed, 1), 0, 1);
}

bool PlayerShip::start_split() {
  if (dead || split) return false;
  if (std::string why = sector() ? sector()->split_blocked() : ""; !why.empty()) {
    toast(why);
    Audio::play("plink", -4, .6);
    return false;
  }
  spool = 0;
  Audio::play("teleport_out", -6, .55);
  split_changed(split = SPOOLING);
  return true;
}

// Answers whether the ship still flies by itself in this step.
bool PlayerShip::spool_up(double dt) {
  spool += dt / SPOOL_TIME;
  SHAKE::kick(.04 + .06 * spool);
  if (spool < 1) return true;
  spool = 1;
  _cruise = max(velocity.length(), stats.max_speed);
  ramming = false;
  Audio::play("charge_shot", -6, .5);
  SHAKE::kick(.35);
  sparks(*this, -polar(turn), 50, 25, {500, 1200});
  split_changed(split = CRUISING);
  return false;
}

void PlayerShip::cruise(double dt) {
  if (input::pressed("move_down")) return drop_split();
  turn += input::axis("move_left", "move_right") * stats.turn * STEERS * dt;
  _cruise = min(_cruise + RAMP * dt, stats.split);
  velocity = polar(turn, _cruise);
  _thrusts = true;
  boost = min(boost + 18 * dt, 100);
  if (fly(dt, .2)) {
    take_damage(COLLISION, "impact", pos);
    drop_split("Collision! The split drive cut out.");
  }
  if (!dead) mend_shield(dt);
}

void PlayerShip::drop_split(const std::string &why) {
  if (!split) return;
  bool flew = split == CRUISING;
  spool = _cruise = 0;
  split = OFF;
  if (flew) {
    velocity = toward({}, velocity, stats.max_speed * AFTERWARDS);
    Audio::play("teleport_in", -6, .6);
    SHAKE::kick(.3);
    sparks(*this, polar(turn), 40, 40, {400, 1000});
  }
  if (!why.empty()) toast(why);
  split_changed(split);
}
