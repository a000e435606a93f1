#include "game/side/player/player.hpp"
#include "engine/input/input.hpp"
#include "engine/render/draw.hpp"
#include "game/fx/figure.hpp"
#include "game/services/goods.hpp"

Player::Player() {
  layer = 2;
  mask = 1;
  z = 2;
  shapes = {Shape::box(20, 30)};
}
void Player::enter() {
  players.join(*this);
  spawn_point = pos;
}
void Player::settle() {}
void Player::leave() {}
bool Player::input(const Event &) { return false; }

void Player::step(double dt) {
  _room_t += dt;
  _invulnerable -= dt;
  double way = controls_locked ? 0 : input::axis("move_left", "move_right");
  velocity.x = toward(velocity.x, way * run_speed, (on_floor ? ground_accel : air_accel) * dt);
  if (!on_floor) velocity.y = min(velocity.y + gravity * dt, max_fall_speed);
  if (!controls_locked && on_floor && input::pressed("jump")) velocity.y = jump_velocity;
  if (velocity.y < 0 && input::released("jump")) velocity.y *= jump_cut;
  slide(dt);
}

void Player::frame(double dt) {
  _anim_t += dt;
  if (abs(velocity.x) > 12) facing = sign(velocity.x);
}

void Player::draw(Draw &d) {
  Look look{.hero = true,
    .suit = GameState::suit_color(),
    .skin = GameState::skin_color,
    .hair = GameState::hair_color,
    .style = GameState::hair_style};
  Pose pose = PERSON::pose(velocity, _anim_t, on_floor, {}, facing);
  d.place(round(pos) - pos, 0, {facing, 1}).pic(PIXEL::frame(pose, look), PIXEL::OFFSET);
}

void Player::heal(int points) {
  health = min(health + points, max_health);
  health_changed(health, max_health);
}
void Player::heal_full() { heal(max_health); }
void Player::level_up() {}
void Player::face_camera(double) {}
void Player::cheer(double) {}
bool Player::is_cannonball() const { return _no_cut > 0 && !on_floor && velocity.length() > 420 && !is_in_pod(); }

void Player::hurt(int amount, Vec2 from, bool, bool) {
  if (_invulnerable > 0 || _dying) return;
  health -= amount;
  _invulnerable = invulnerable_time;
  velocity = {pos.x < from.x ? -280 : 280, -320};
  health_changed(health, max_health);
}

void Player::spike_hit(Vec2 at, bool hanging) {
  if (_dying) return;
  hurt(1, at, false, true);
  velocity = {pos.x < at.x ? -320 : 320, hanging ? 380 : -660};
}
