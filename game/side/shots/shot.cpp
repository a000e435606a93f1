// The life of a shot: its flight, what it meets, its end.
#include "game/side/shots/shot.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/people.hpp"
#include "game/side/enemies/boss.hpp"
#include "game/side/level.hpp"

namespace {
constexpr double ENTRY_GRACE = .6, OFFSCREEN_GRACE = 12, FLIGHT_CAP = 4, ROOM_MARGIN = 48;
}

Shot::Shot() { sweeps = true; }

bool Shot::struck(const Owner &o) const { return std::find(_hit.begin(), _hit.end(), o.id) != _hit.end(); }
Vec2 Shot::flight(Vec2 otherwise) const { return velocity == Vec2{} ? otherwise : unit(velocity); }
bool Shot::ranged_effect(std::string_view e) { return e != "slash" && e != "pin" && e != "reel" && e != "rift"; }
Impact Shot::impact() {
  return {.at = pos,
    .effect = effect,
    .weapon_id = weapon_id,
    .ricochet =
      [s = Ref<Shot>(this)] {
        if (s) s.get()->ricochet();
      },
    .velocity = velocity,
    .damage = damage,
    .from_player = from_player,
    .charged = charged,
    .heavy = heavy,
    .swing = swing,
    .element = GameState::shot_element(effect, weapon_id, from_player),
    .color = color,
    .art = art,
    .cast = cast,
    .daze = daze,
    .lantern = lantern,
    .shot = this};
}

bool Shot::_held_fire() const {
  if (always_flies || bosses.first()) return false;
  if (camera() && !camera()->seen().grow(OFFSCREEN_GRACE).has(pos)) return true;
  return player() && player()->_room_t < ENTRY_GRACE;
}
bool Shot::_left_room() const {
  Vec2 room = level() ? level()->level_size : Vec2{};
  return room != Vec2{} &&
    !Rect{-ROOM_MARGIN, -4 * ROOM_MARGIN, room.x + 2 * ROOM_MARGIN, room.y + 5 * ROOM_MARGIN}.has(pos);
}

void Shot::enter() {
  if (!from_player && _held_fire()) return free();
  shape = Shape::circle(radius);
  mask = from_player ? (ghost ? 4 : 1 | 4) : (ghost ? 2 : 1 | 2);
  (from_player ? player_shots : enemy_shots).join(*this);
  if (!from_player && player())
    if (double far = distance(player()->pos, pos); far < 800)
      Audio::play("enemy_shot", -5 - far / 60, fall > 0 ? .8 : 1);
}

void Shot::step(double dt) {
  _shot_age += dt;
  if (hang > 0) {
    hang -= dt;
    return;
  }
  velocity.y += fall * dt;
  pos += velocity * dt;
  lifetime -= dt;
  if (flies_on && !_bounced) {
    lifetime = max(lifetime, .2);
    if (_shot_age >= FLIGHT_CAP || _left_room()) return free();
  }
  if (lifetime <= 0) free();
}
void Shot::frame(double) {}

void Shot::_on_body_entered(Body &b) {
  auto *hit = as<Hittable>(&b);
  auto *him = as<Player>(&b);
  if (_bounced) return free();
  if (struck(b)) return;
  _hit.push_back(b.id);
  if (from_player && hit) {
    hit->take_hit(impact());
    if (_bounced || (pierce && as<Creature>(&b))) return;
  } else if (!from_player && him) {
    him->hurt(1, pos);
    if (him->is_dashing()) return;
  }
  pop();
}

void Shot::pop() {
  if (freed()) return;
  Audio::play("impact", from_player ? 0 : -6, radius < 8 ? 1 : .7);
  explosion(pos, 2.5 * radius, color);
  free();
}

void Shot::ricochet() {
  if (effect == "slash") return free();
  int back = velocity.x > 0 ? -1 : 1;
  _bounced = true;
  velocity = {back * rnd.real(160, 240), -rnd.real(220, 320)};
  fall = 1100;
  lifetime = .45;
  color = mix(color, Color("#c8ccd4"), .5);
  mask = 1;
  pos.x += 6 * back;
}

void Shot::draw(Draw &d) { d.disc({}, radius, color); }

void fan(Node &room, Vec2 from, Vec2 aim, int n, double gap, double speed, const ShotSpec &spec) {
  for (int k = 0; k < n; k++) fire(room, from, aim.turned((k - (n - 1) / 2.) * gap) * speed, spec);
}
void fire_ring(Node &room, Vec2 from, int n, double speed, const ShotSpec &spec, double turned) {
  for (int k = 0; k < n; k++) fire(room, from, polar(turned + TAU * k / n, speed), spec);
}
Shot &lob(Node &room, Vec2 from, Vec2 to, double secs, const ShotSpec &spec) {
  return fire(room, from, lob_speed(to - from, secs, spec.fall), spec);
}
