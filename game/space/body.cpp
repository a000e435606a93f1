/*
 * Moves a body for one step, bounces it off what it meets, and works out for ships how to turn,
 * thrust and aim ahead.
 */
#include "game/space/body.hpp"
#include "game/services/galaxy.hpp"

constexpr double SHOT_SPEED = 800; // of a gun that names none

std::optional<Touch> SpaceBody::fly(double dt, double bounce) {
  auto touch = shift(velocity * dt);
  if (!touch) return {};
  // One that is pushed out of something already flies away from it.
  if (double in = dot(velocity, touch->normal); in < 0) velocity = (velocity - touch->normal * (2 * in)) * bounce;
  return touch;
}

bool on_our_side(const std::string &faction) {
  return faction == "player" || !GameState::faction(faction)("hostile", true);
}

double steer(SpaceBody &b, Vec2 aim, double throttle, const Pilot &p, double dt) {
  double want = angle(aim - b.pos), missing = turn_between(b.turn, want);
  b.turn += clamp(missing, -p.turn * dt, p.turn * dt);
  missing = abs(turn_between(b.turn, want));
  if (missing < p.cone) b.velocity += polar(b.turn, throttle * p.thrust * dt);
  // Capped first, then slowed: 350 with a top speed of 300, drag 40 and dt .1 becomes 296.
  b.velocity = toward(toward({}, b.velocity, p.max_speed), {}, p.drag * dt);
  b.touched.clear();
  b.fly(dt, p.bounce);
  return missing;
}

Vec2 lead(Vec2 from, const SpaceBody &target, double shot_speed) {
  // Uses the distance as it is now: 400 pixels at speed 800 add half a second of the target's way.
  return target.pos + target.velocity * (distance(from, target.pos) / (shot_speed > 0 ? shot_speed : SHOT_SPEED));
}
