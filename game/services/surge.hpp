// The surge: fighting fills the gem with fury, a full one burns for some seconds. The arts are paid from it too.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
FIELD(std::string, surge_art, "burst", CARRY);  // the chosen one
FIELD(Value, surge_uses, Value::dict(), CARRY); // id to uses
FIELD(double, _fury, 0.0, UNSAVED);             // 0 to 1, then it can burn
FIELD(double, _surge_left, 0.0, UNSAVED);       // seconds

FIELD(double, _keen, 0.0, KEEP | UNSAVED); // seconds in which every hit is critical

struct SurgeArt {
  const char *id, *name;
  int level;
  const char *good;
  Effects effects; // while it burns
};
extern const SurgeArt SURGE_ARTS[7];
constexpr int SURGE_LEVEL = 3;
constexpr double SURGE_TIME = 6;                                       // seconds that it burns at first
constexpr double SURGE_KILL = .09, SURGE_HIT = .012, SURGE_HURT = .08; // fury for a kill, a hit landed, a blow taken
constexpr double KEEN_TIME = 1.5; // seconds after a close call in which every shot is critical
constexpr double SURGE_RATE = .6; // on the special's cooldown while it burns
bool surge_known(), surge_ready(), surging();
std::vector<std::string> surge_arts_known();
constexpr int SURGE_PRACTICE[] = {12, 30}; // uses for ranks II and III
const SurgeArt &surge_def();               // the chosen one
int surge_rank(const std::string &id);
bool surge_guard(); // blows glance off
double fury_frac(), surge_left();
bool pick_surge_art(const std::string &id), start_surge();
void add_fury(double amount);
bool spend_fury(double cost); // free while the surge burns
void surge_kill(), tick_surge(double delta);
} // namespace GameState
