#include "game/side/player.hpp"

void Player::heal(int points) {
  health = min(health + points, max_health);
  health_changed(health, max_health);
}
