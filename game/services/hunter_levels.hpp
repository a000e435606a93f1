// Hunter levels. Each past the first gives a point: for an attunement while steps are left, then for an honour.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(int64_t, hunter_xp, 0, CARRY); // toward the next level
FIELD(int64_t, rested, 0, PLAIN);    // so much further experience counts double

struct HunterRank {
  const char *name;
  int level;
  Color metal; // of the suit's pauldron; transparent for none
};
constexpr HunterRank HUNTER_RANKS[] = {{"", 1, "#00000000"}, {"Bronze", 8, "#c8884a"}, {"Cobalt", 16, "#4a86f0"},
  {"Starmetal", 24, "#c890ff"}, {"Sunmetal", 32, "#ffcc4a"}, {"Voidsteel", 45, "#8a9ec8"}, {"Rimefire", 60, "#7fffd4"},
  {"Emberheart", 75, "#ff6a3a"}, {"Skarnforged", 90, "#c058ff"}, {"Ymirbone", 99, "#f4f0e8"}};
constexpr int SURTR_LEVEL = 99;
const HunterRank &hunter_rank();
int64_t xp_to_next();
double kill_xp_mult(const std::string &id); // a kind killed often teaches less
void gain_xp(int64_t amount);
void call_to_rift(); // Garrow does, once the story is over and the hunter ready
int danger();        // of this world
double danger_hp_mult(), danger_xp_mult();
int danger_hit(); // points that each blow costs more
} // namespace GameState
