/*
 * Moves, draws and heals the figure that the player steers; enter() puts him into the players
 * group. step() turns input into velocity before slide() carries him along, and frame() keeps the
 * clock and facing that draw() poses him by. With controls_locked he brakes to a stand and can't
 * start a jump.
 */
#include "game/side/player.hpp"
#include "engine/input/input.hpp"
#include "engine/render/draw.hpp"
#include "game/fx/figure.hpp"
#include "game/services/goods.hpp"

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
  // Letting go of the button cuts any rise, a spike's throw too: -590 becomes -265.5, so a short
  // press makes a lower jump.
  if (velocity.y < 0 && input::released("jump")) velocity.y *= .45;
  slide(dt);
}

void Player::frame(double dt) {
  _t += dt;
  if (abs(velocity.x) > 12) facing = sign(velocity.x);
}

void Player::draw(Draw &d) {
  Look look{.hero = true,
    .suit = GameState::suit_color(),
    .skin = GameState::skin_color,
    .hair = GameState::hair_color,
    .style = GameState::hair_style};
  Pose pose = PERSON::pose(velocity, _t, on_floor, {}, facing);
  d.place(round(pos) - pos, 0, {facing, 1}).pic(PIXEL::frame(pose, look), PIXEL::OFFSET);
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
