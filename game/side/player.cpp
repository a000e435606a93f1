#include "game/side/player.hpp"
#include "engine/input/input.hpp"
#include "engine/render/draw.hpp"

namespace {
constexpr double GRAVITY = 1400, FALL = 700, JUMP = 590, GROUND_GRIP = 1800, AIR_GRIP = 1100;
}

Player::Player() {
  layer = 2;
  mask = 1;
  shapes = {Shape::box(20, 30)};
}
void Player::enter() { players.join(*this); }

void Player::step(double dt) {
  double way = controls_locked ? 0 : input::axis("move_left", "move_right");
  velocity.x = toward(velocity.x, way * run_speed, (on_floor ? GROUND_GRIP : AIR_GRIP) * dt);
  if (!on_floor) velocity.y = min(velocity.y + GRAVITY * dt, FALL);
  if (!controls_locked && on_floor && input::pressed("jump")) velocity.y = -JUMP;
  if (velocity.y < 0 && input::released("jump")) velocity.y *= .45;
  slide(dt);
}

void Player::draw(Draw &d) {
  d.rect({-10, -15, 20, 30}, "#17181e").rect({-8, -13, 16, 26}, "#cfcabd").rect({0, -10, 8, 6}, "#6fd0e8");
}

void Player::heal(int points) {
  health = min(health + points, max_health);
  health_changed(health, max_health);
}

void Player::spike_hit(Vec2 at, bool hanging) {
  if (_dying) return;
  hurt(1, at, false, true);
  velocity = {pos.x < at.x ? -320 : 320, hanging ? 380 : -660};
}
