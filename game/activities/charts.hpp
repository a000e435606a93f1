// Treasure charts: each marks a buried cache in a room that he has walked.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
constexpr int CHART_MAX = 3;
FIELD(Value, charts, Value::list(), PLAIN); // held, each {"level", "x", "y"}
std::string new_chart();                    // its clue, or "" if there is none to be had
std::string chart_clue(const Value &chart);
std::vector<std::string> rare_mods(); // that creatures carry, and he lacks
} // namespace GameState
