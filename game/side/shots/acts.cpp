// What the fields of a shot switch on: how it flies, what it does to whom it strikes, what it leaves.
#include "engine/scene/near.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/services/audio.hpp"
#include "game/services/game_state.hpp"
#include "game/services/surge.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/objects/shade.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/lasting.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/strike.hpp"

namespace {
constexpr double HOMING_REACH = 420, FLING_REACH = 520, CHAIN_REACH = 230;
constexpr double CLEAR = 60;      // px that what circled him has before it, or it turns off the ground
constexpr double TURNS_ROUND = 9; // what seeks as hard as this goes for who is behind it, too
constexpr double HEART = 4;       // of a thick shot, else half of it: the rest gives way
constexpr double ROLL_SLOWEST = 220, ROLL_FASTEST = 760, ROLL_PULL = 1400, NEAR_FLOOR = 5;
constexpr Color SPECTRUM[] = {"#ff6a6a", "#ffb04a", "#fff06a", "#8aff8a", "#6ad8ff", "#8a8aff", "#e08aff"};

bool walkable(const std::optional<Touch> &hit) { return hit && hit->normal.y <= -.5; }
// Somebody in plain sight, or it would fly into the rock before him, past the switch that it was aimed at. What glances
// off rock may find a way round.
template <class F> Creature *goal(const Shot &s, double reach, F ok) {
  Creature *seen = nearest(enemy, s.pos, reach, [&](Creature &c) { return ok(c) && can_aim(s.pos, c); });
  return seen || s.bounces <= 0 ? seen : nearest(enemy, s.pos, reach, ok);
}
} // namespace

// Flight.

// Round the explorer, cutting what comes near; then away.
void Shot::_orbit_on(double dt) {
  orbit -= dt;
  _shot_age += dt;
  Player *p = player();
  if (!p) {
    orbit = 0;
    return;
  }
  orbit_a += orbit_spin * dt;
  Vec2 before = pos;
  pos = p->pos + Vec2{0, -6} + polar(orbit_a, orbit_r);
  velocity = (pos - before) / max(dt, .001);
  _rehit_tick(dt);
  if (freed()) return;
  _cut_shots();
  if (accent.a > 0) _update_motes(dt);
  if (orbit > 0) return;
  double speed = max(velocity.length() / 2, 420);
  Vec2 middle = p->pos - Vec2{0, 6};
  for (Body *b : inside()) forget(*b); // rock holds it up from now on
  if (!bodies(Shape::circle(radius + 1), pos).empty() || ray(middle, pos)) jump_to(middle); // in the floor, past a door
  velocity = {launch.x * p->facing, launch.y};
  if (launch == Vec2{}) {
    Creature *c = homing > 0 ? nearest_seen(pos, FLING_REACH) : nullptr;
    velocity = (c ? aim(pos, c->pos) : polar(orbit_a)) * speed;
    if (auto wall = ray(pos, pos + flight() * CLEAR); wall && !c) // nor does it fly into that
      velocity -= wall->normal * (2 * dot(velocity, wall->normal));
  }
  _hit.clear();
  Audio::play("dash", -12, 1.6);
}

void Shot::_rehit_tick(double dt) {
  if (rehit <= 0 || !due(_rehit_t, dt, rehit)) return;
  _hit.clear();
  if (!mask) return;
  for (Body *b : inside())
    if (whose(*b) && !b->freed()) {
      met(*b);
      if (freed()) return;
    }
}

void Shot::_zap() {
  Creature *c = nearest_creature(pos, zap_reach);
  if (!c) return;
  zap(*parent(), pos, c->pos, accent.a > 0 ? accent : color);
  bear(c->pos, {0, 1},
    sting({.weapon_id = weapon_id, .damage = .35 * damage, .color = color, .radius = 6, .pierce = true}));
  Audio::play("buzz", -10, fx_rnd.real(1.6, 2));
}

void Shot::_split_fan() {
  for (int k = 0; k < split_n; k++) {
    double t = split_n > 1 ? double(k) / (split_n - 1) : .5;
    bear(pos, velocity.turned((t - .5) * split_fan) * 1.15,
      {.weapon_id = weapon_id,
        .damage = .7 * damage,
        .color = SPECTRUM[std::lround(t * 6)],
        .accent = {},
        .radius = max(3, .6 * radius),
        .charged = true,
        .pierce = true,
        .flies_on = flies_on},
      true);
  }
  play({.snd = {{"plink", -4, 2}, {"pickup_artifact", -10, 1.8}}, .sparkle = {16, 12}, .boom = {2 * radius, "#fff8e0"}},
    pos);
  free();
}

void Shot::_home_in(double dt) {
  Vec2 way = flight();
  Body *to = player();
  auto turns_to = [&](Vec2 at) { return charged || homing >= TURNS_ROUND || dot(way, aim(pos, at)) > -.2; };
  auto may = [&](Creature &c) { return c.reachable() && !struck(c) && turns_to(c.pos); };
  if (from_player) to = ghost ? nearest(enemy, pos, HOMING_REACH, may) : goal(*this, HOMING_REACH, may);
  if (from_player && !to)
    to = nearest(shades, pos, HOMING_REACH, [&](Shade &s) { return !s.gone() && turns_to(s.pos); });
  if (!to) return;
  double most = homing * dt;
  velocity = velocity.turned(clamp(turn_between(angle(velocity), angle(to->pos - pos)), -most, most));
}

std::optional<Touch> Shot::_settle(double under) {
  auto floor = ray(pos - Vec2{0, radius + 10}, pos + Vec2{0, radius + under});
  if (!walkable(floor)) return {};
  pos.y = floor->at.y + (radius + 1.5) / floor->normal.y; // clear of a slope, too
  return floor;
}
// Along the floor, over humps and through dips. His own run faster downhill.
void Shot::_roll_on(double dt) {
  if (!_grounded && velocity.y < -60) return; // thrown up
  auto floor = _settle(_grounded ? NEAR_FLOOR + 2 * abs(velocity.x) * dt : NEAR_FLOOR);
  if (!floor) {
    if (std::exchange(_grounded, false) && fall <= 0) velocity = {sign(velocity.x) * velocity.length(), 0};
    return;
  }
  _grounded = true;
  Vec2 n = floor->normal, along{-n.y, n.x};
  double speed = dot(velocity, along);
  if (from_player)
    speed = clamp(abs(speed + ROLL_PULL * n.x * dt), ROLL_SLOWEST, ROLL_FASTEST) * sign(speed);
  else if (fall <= 0)
    speed = velocity.length() * sign(speed);
  velocity = along * speed;
  if (rnd.chance(10 * dt)) PFX::dust(*parent(), floor->at, "#a8a49a", 1, 30);
}
// What rolls comes down on floors and climbs slopes; only walls stop it.
bool Shot::_rolls_over() {
  if (!hug) return false;
  auto ahead = ray(pos, pos + Vec2{sign(velocity.x) * (radius + 8), 0});
  return ahead ? walkable(ahead) : bool(_settle(NEAR_FLOOR));
}

void Shot::_ghost_dust() {
  for (Body *b : bodies(Shape::circle(0), pos))
    if (b->terrain) return PFX::dust(*parent(), pos, "#a89a80", 2, 40);
}

// Contact.

bool Shot::_glance() {
  if (velocity == Vec2{}) return false;
  for (Vec2 way : {flight(), Vec2{0, 1}, Vec2{sign(velocity.x), 0}, Vec2{0, velocity.y < 0 ? -1. : 0}}) {
    auto wall = way == Vec2{} ? std::nullopt : ray(pos - way * (radius + 14), pos + way * (radius + 6));
    if (!wall) continue;
    velocity = velocity - wall->normal * (2 * dot(velocity, wall->normal));
    if (fall > 0 && wall->normal.y < -.5) velocity.y *= .8;
    pos = wall->at + wall->normal * (radius + 1);
    bounces--, glances++;
    lifetime = max(lifetime, .35);
    Audio::play("plink", -6, fx_rnd.real(1.1, 1.3));
    PFX::sparks(*parent(), wall->at, color, wall->normal, 4, 120, 60);
    return true;
  }
  return false;
}

// What only touches a bump or a ledge's edge with its rim passes over it: beside its line, or as thick as fits.
bool Shot::_grazes() {
  double heart = min(HEART, radius / 2);
  bool skips = bounces > 0 && radius <= HEART; // off a floor, but not off the edge that it leaves behind
  if (!from_player || effect == "slash" || (fall > 0 && !hug) || radius <= heart || velocity == Vec2{}) return false;
  Vec2 way = flight(), side{-way.y, way.x};
  double open = (skips ? 9 : 4) * HEART; // so far ahead nothing may lie in the way of its middle
  if (auto met = ray(pos, pos + way * (radius + open)); met && !as<Creature>(met->body.get())) return false;
  auto fits = [](double r, Vec2 at) { // whom ice holds is solid, but nothing to turn away from
    auto there = bodies(Shape::circle(r), at);
    return std::all_of(there.begin(), there.end(), [](Body *b) { return as<Creature>(b); });
  };
  for (double r = radius; r >= heart; r--)
    for (double off = 0; off <= radius - heart; off += 2)
      for (Vec2 at : {pos + side * off, pos - side * off})
        if (fits(r, at) && fits(r, at + way * r)) {
          pos = at, radius = r;
          shape = Shape::circle(r);
          return true;
        }
  return false;
}

bool Shot::_blade_in(Body &b) const {
  auto all = bodies(Shape::circle(0), pos + flight() * (.3 * radius), b.layer);
  return std::find(all.begin(), all.end(), &b) != all.end();
}
void Shot::_clang() {
  Vec2 at = pos + flight({1, 0}) * (.6 * radius);
  play({.snd = {{"plink", -3, {.75, .85}}},
         .sparks = {7, 150, 70, "#fff4d8", {}, back()},
         .boom = {8, "#ffffff"},
         .kick = .05},
    at);
  free();
}

// Cuts, charged shots and whatever circles the explorer clear the air of creatures' shots.
void Shot::_cut_shots() {
  bool cut = effect == "slash";
  for (Shot *s : enemy_shots) {
    if (distance(s->pos, pos) > radius + s->radius + 4 || (!cut && s->radius > radius)) continue;
    Audio::play("plink", -2, 1.5);
    if (Player *p = player(); cut && p) ask(&PlayerExtra::caught, *p, *s);
    play({.sparks = {8, 170, 80, {}, {}, s->back()}, .boom = {2 * s->radius, color}, .kick = .08, .stop = .03}, s->pos);
    s->free();
  }
}
void Shot::_arc_on(Creature &from) {
  Creature *c = nearest(enemy, from.pos, CHAIN_REACH,
    [&](Creature &c) { return c.reachable() && &c != &from && !struck(c) && can_aim(from.pos, c); });
  if (!c) return;
  zap(*parent(), from.pos, c->pos, color);
  bear(from.pos, aim(from.pos, c->pos) * 900,
    {.weapon_id = weapon_id,
      .damage = damage,
      .lifetime = .3,
      .color = color,
      .radius = radius,
      .chain = chain - 1,
      .flies_on = flies_on},
    true);
}

// End.

void Shot::_shatter() {
  for (int k = 0; k < shards; k++) {
    Vec2 way = polar(TAU * (k + rnd.real(-.2, .2)) / shards);
    bear(pos + way * 4, way * rnd.real(320, 420),
      {.weapon_id = weapon_id, .damage = .35 * damage, .lifetime = .3, .color = color, .radius = 3, .effect = effect});
  }
  Audio::play(effect == "freeze" ? "ice_crack" : "stone_break", -4, 1.3);
}
