/*
 * Splits a room's boss_reward list into pickups, adds an energy tank if none is listed, and leaves
 * out those whose key is in collected.
 */
#include "game/services/spoils.hpp"
#include "game/services/record.hpp"

namespace GameState {
std::vector<Spoil> spoils_left(const RoomFile &room) {
  std::string list = room.text("boss_reward");
  if (!holds(list, "energy_tank")) list += ",energy_tank"; // always a whole one
  std::vector<std::string> kinds;
  for (const std::string &kind : split(list, ","))
    if (std::string k = trim(kind); !k.empty()) kinds.push_back(k);
  std::vector<Spoil> left;
  for (size_t i = 0; i < kinds.size(); i++) {
    // Key and place count from the full list, so taking one moves no other: three spoils stand at
    // -1, 0 and 1. Reordering the list changes what each key stands for.
    std::string key = format("%s:reward:%d", {room.id, i});
    if (!collected.has(key))
      left.push_back({kinds[i] == "energy_tank" ? "energy_tank:boss" : kinds[i], key, i - (kinds.size() - 1) / 2.});
  }
  return left;
}
} // namespace GameState
