// What a kitchen serves.
#pragma once
#include "game/services/game_state.hpp"
#include "game/services/record.hpp"

namespace GameState {
FIELD(std::string, meal, "", PLAIN); // eaten: it lasts through one more landing
struct Dish {
  const char *id, *name, *good;
  int price;
  Effects effects;
};
std::vector<const Dish *> menu(const std::string &place); // three, as long as the hunter doesn't rise
void eat(const Dish &dish);
std::string pushes_out(const Dish &dish); // "In place of the Ashroot Stew.", or ""
bool full_of(const Dish &dish);           // eaten since the last landing: what is older may be had again
} // namespace GameState
