// Relic shards: mods with drawn effects, of four grades.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
FIELD(Value, shards, Value::dict(), CARRY); // mod id to what was drawn for it

constexpr int SHARD_MAX = 12;
struct ShardTier {
  const char *name;
  Color color;
  int affixes;
  double power;
  int relics; // when it is broken down
};
constexpr ShardTier SHARD_TIERS[] = {
  {"Worn", "#b8b0a0", 1, 0, 1},
  {"Fine", "#7cf29a", 2, .25, 1},
  {"Exquisite", "#7ab8ff", 3, .55, 2},
  {"Razer-wrought", "#ffd070", 4, .85, 3},
};
constexpr int SHARD_COMMISSION[] = {0, 20, 40, 75}; // relics a tinker asks, by grade; nobody makes a worn one
std::string roll_shard(int tier);                   // its id, or "" when the bag is full
std::string commission_blocked(int tier), commission_shard(int tier);        // the id, or ""
int reforge_cost(const std::string &id), refine_cost(const std::string &id); // in relics
std::string rework_shard(const std::string &id, bool up = false);            // up: a grade finer
int break_shard(const std::string &id);                                      // answers the relics
std::string shard_said(const std::string &id);
} // namespace GameState
