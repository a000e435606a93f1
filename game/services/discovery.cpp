// Rooms found, troves, and the tally of the hunt.
#include "game/services/hunter.hpp"

namespace GameState {
void _seed_rooms_seen() {
  rooms_seen = Value::dict();
  for (auto &[key, _] : collected.items()) rooms_seen.set(key.substr(0, key.find(':')), true);
  if (!current_level.empty()) rooms_seen.set(current_level, true);
}
} // namespace GameState
