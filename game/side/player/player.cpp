#include "game/side/player/player.hpp"
#include "engine/input/input.hpp"
#include "engine/render/draw.hpp"
#include "game/fx/figure.hpp"
#include "game/services/goods.hpp"
#include "game/services/hunter.hpp"

Player::Player() {
  layer = 2;
  mask = 1;
  z = 2;
  shapes = {Shape::box(20, 30)};
}
void Player::enter() {
  players.join(*this);
  spawn_point = pos;
  max_health = GameState::ground_max_health();
  health_changed.on(*this, [](int health, int) { GameState::ground_health = health; });
  health = GameState::ground_health > 0 ? min(int(GameState::ground_health), max_health) : max_health;
}
void Player::settle() {}
void Player::_apply_mods() {}
void Player::leave() {}
bool Player::input(const Event &) { return false; }

void Player::step(double dt) {
  for (double *t : {&_phase_cd, &_close_cd, &_clutch_cd, &_invulnerable, &_kick_guard, &_stun, &_fire_cd, &_muzzle})
    *t -= dt;
  _tick_ward(dt);
  if (_dying) _sputter(dt);
  _room_t += dt;
  double way = controls_locked || _stun > 0 ? 0 : input::axis("move_left", "move_right");
  if (way != 0) facing = sign(way);
  aim = {facing, 0};
  if (!controls_locked) {
    if (input::pressed("surge") && GameState::surge_ready()) _surge();
    _handle_weapons(dt);
  }
  _surge_glow(dt);
  velocity.x = toward(velocity.x, way * run_speed, (on_floor ? ground_accel : air_accel) * dt);
  if (!on_floor) velocity.y = min(velocity.y + gravity * dt, max_fall_speed);
  if (!controls_locked && on_floor && input::pressed("jump")) velocity.y = jump_velocity;
  if (velocity.y < 0 && input::released("jump")) velocity.y *= jump_cut;
  slide(dt);
  if (pos.y > _fall_limit) hurt(1, pos, true);
}

void Player::_handle_weapons(double dt) {
  const Value &guns = GameState::data("ground_weapons");
  if (!GameState::ground_weapons.has("blaster")) return;
  std::string special = GameState::current_special_weapon();
  _handle_button("fire", guns["blaster"], "blaster", dt);
  _handle_button("special", guns[special.empty() ? "blaster" : special], special.empty() ? "blaster" : special, dt);
}

void Player::frame(double dt) { _anim_t += dt; }

void Player::draw(Draw &d) {
  Look look{.hero = true,
    .suit = GameState::suit_color(),
    .skin = GameState::skin_color,
    .hair = GameState::hair_color,
    .style = GameState::hair_style};
  Pose pose = PERSON::pose(velocity, _anim_t, on_floor, {}, facing);
  d.place(round(pos) - pos, 0, {facing, 1}).pic(PIXEL::frame(pose, look), PIXEL::OFFSET);
}

void Player::face_camera(double) {}
void Player::cheer(double) {}
bool Player::is_cannonball() const { return _no_cut > 0 && !on_floor && velocity.length() > 420 && !is_in_pod(); }

double Player::shot_damage(double base) const {
  using GameState::mod_value;
  return base * mod_value("damage_mult") * (health <= int(mod_value("last_stand")) ? 2 : 1);
}
double Player::charge_time() const {
  return GameState::data("ground_weapons")["charge"]("charge_time", .7) * GameState::mod_value("charge_time_mult");
}
