// In New Game+ the great beasts wear crowns.
#pragma once
#include <string>
#include <vector>

namespace GameState {
std::vector<std::string> boss_traits(const std::string &boss); // of its crown, the same throughout a cycle
std::string crown_trait(int n);                                // any one of them
void crowned_boss_beaten(const std::vector<std::string> &traits);
} // namespace GameState
