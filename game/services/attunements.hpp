// What the points of hunter levels buy: steps along paths, then honours.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(Value, attuned, Value::dict(), CARRY); // path id to steps taken
FIELD(Value, honours, Value::dict(), CARRY); // id to points spent

// Honours.
constexpr int HONOUR_CAP = 10;
struct Honour {
  const char *id, *name, *good, *key;
  double per; // each point's share
  int cap = HONOUR_CAP;
  bool deep = false; // opens when the others are full
};
constexpr Honour HONOURS[] = {
  {"edge", "Edge", "shots 1% harder", "damage_mult", .01},
  {"fortune", "Plunder", "loot 1.5% more often", "loot_mult", .015},
  {"insight", "Insight", "1.5% more experience", "xp_mult", .015},
  {"ferocity", "Ferocity", "fury fills 2% faster", "fury_mult", .02},
  {"bulwark", "Bulwark", "blows take 1% less", "damage_taken_mult", -.01, 17, true},
  {"slayer", "Slayer", "bosses take 1.5% more", "boss_damage_mult", .015, 17, true},
};
int64_t honour_points();
int honour_cap(const std::string &id);
bool honour_open(const std::string &id), honour_room();
std::string take_honour(const std::string &id);

// Attunements: paths of steps, bought one after another.
int64_t attune_total(), attune_spent(), attune_points();
const Value &attune_step(const std::string &path_id); // the next; empty at the end
std::string attune(const std::string &path_id);
void unattune();
} // namespace GameState
