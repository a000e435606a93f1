/*
 * A thrown blade that slows down on its way out, turns after half a second or at something solid,
 * and flies back to the explorer's hand. step() does not call Shot::step(), so ageing, repeated
 * hits, movement and lifetime are all handled here. turn_home() is the one switch between the two
 * ways: it empties the list of those struck, so that they can be cut again on the way back. On
 * both ways it destroys small enemy shots near it.
 */
#include "game/fx/cue.hpp"
#include "game/fx/pix.hpp"
#include "game/services/audio.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/shots/kinds.hpp"

namespace {
constexpr double OUT_TIME = .5, HOME_SPEED = 760, HOME_PULL = 2600, CATCH = 22, LIFE = 3;
constexpr double BLADE = 10; // of its picture, from the middle to the edge

// A crescent, and the ghost of the place where it just was.
Canvas paint(const int *k) { // color, eighths of a turn
  Ramp ramp = material_ramp(unpack(k[0]));
  Canvas c(23, 23, {11, 11});
  double turn = k[1] * TAU / 8;
  // A disc of radius 10 less one of radius 8 whose middle is 4.5 to the right. That leaves 6.5 px
  // of blade on the left (-10 to -3.5) and nothing on the right.
  auto blade = [](Vec2 p) { return p.length() <= BLADE && distance(p, {4.5, 0}) > 8; };
  for (int y = -11; y <= 11; y++)
    for (int x = -11; x <= 11; x++) {
      // The pixel is turned back instead of the blade forward, so each pixel is tested once and no
      // holes appear.
      Vec2 p = Vec2{x, y}.turned(-turn);
      if (blade(p))
        c.set_px(x, y, pick(ramp, .55 - y / 30. + (p.length() > 8.6 ? .3 : 0), x, y));
      else if (p.length() > 8 && blade(p.turned(.45)))
        c.set_px(x, y, fade(ramp[4], .35));
    }
  return c.outline(fade(INK, .9));
}
} // namespace

// Scale of the picture, in halves to keep its pixels even: radius 7 gives 1, 10 gives 1.5, 14
// gives 2.
double Sickle::size() const { return radius > 8 ? std::round(radius / 7 * 2) / 2 : 1; }

// Piercing and lifetime are set after the spec was copied in, so they override whatever it says.
// The starting speed is kept because step() rewrites the velocity from it.
void Sickle::enter() {
  Shot::enter();
  pierce = true;
  _speed0 = velocity.length();
  lifetime = LIFE;
}

void Sickle::step(double dt) {
  _shot_age += dt;
  _spin += 26 * dt;
  if (due(_whirr, dt, .16)) Audio::play("dash", -20, 2.4);
  Player *p = player();
  if (!_home) {
    _out += dt;
    // Speed falls from full to 15%: after .25 s it is at .575. It must not reach zero, since the
    // direction is read from the velocity again in the next step.
    velocity = flight() * (_speed0 * (.15 + .85 * clamp(1 - _out / OUT_TIME, 0, 1)));
    if (_out >= OUT_TIME) turn_home();
  } else if (p) {
    Vec2 hand = p->pos - Vec2{0, 4};
    if (distance(pos, hand) < CATCH) {
      play({.snd = {{"plink", -8, .55}}, .sparkle = {5, 6}}, pos, color);
      return free();
    }
    // The velocity changes by a limited amount per step, so it swings round in a curve instead of
    // snapping towards him.
    velocity = toward(velocity, aim(pos, hand) * HOME_SPEED, HOME_PULL * dt);
  }
  pos += velocity * dt;
  _rehit_tick(dt);
  if (freed() || meets_drawn(*this, dt, BLADE * size())) return;
  cut_shots();
  lifetime -= dt;
  // The three seconds cover both ways, so one that cannot reach him still ends.
  if (lifetime <= 0 || !p) pop();
}

void Sickle::turn_home() {
  if (std::exchange(_home, true)) return;
  _hit.clear();
  mask = 4; // back through walls: the whole blade cuts
  shape = Shape::circle(max(radius, BLADE * size()));
}

// Whoever can be hit is cut once per way. Creatures and what lets it through don't stop it; a
// standing door or bare rock sends it home, but not when it is already on its way or when the body
// is the player.
void Sickle::_on_body_entered(Body &b) {
  auto *hit = as<Hittable>(&b);
  if (hit) {
    if (struck(b)) return;
    _hit.push_back(b.id);
    hit->take_hit(impact());
    if (!struck(b)) _hit.push_back(b.id);                             // it rang off: that isn't the way back yet
    bool stands = b.layer & 1 && !b.shapes.empty() && b.shapes[0].on; // a door, cracked rock
    if (!stands || as<Creature>(&b) || hit->lets_through()) return;
  }
  if (_home || as<Player>(&b)) return;
  if (!hit && _grazes()) return forget(b);
  play({.snd = {{"plink", -4, .8}}, .sparks = {5, 120, 70, "#fff0c0", {}, back()}}, pos);
  if (hit) velocity = -velocity; // over a bump in the ground its swing still carries it on
  turn_home();
}

void Sickle::cut_shots() {
  // With radius 7 it cuts shots of radius 8 at most, and one of radius 4 from 15 px away. Bigger
  // ones pass.
  for (Shot *s : enemy_shots) {
    if (s->radius > radius + 1 || distance(s->pos, pos) > radius + s->radius + 4) continue;
    play(
      {.snd = {{"plink", -3, 1.4}}, .sparks = {6, 150, 80, {}, {}, s->back()}, .boom = {2 * s->radius, color}}, s->pos);
    s->free();
  }
}

void Sickle::draw(Draw &d) {
  // _spin grows by 26 a second and each whole number is an eighth of a turn, so it goes round a
  // little over three times a second with eight pictures.
  Texture t = sprite("sickle", {pack(color), int(_spin) % 8}, paint);
  d.place({}, 0, {size(), size()}).pic(t, floor(t.size() * -.5));
}
