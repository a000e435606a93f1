// The field guide: how a thing of the game works, told by whoever wrote its rule. A topic stands in the file of its
// rule:
//   const Rows<Topic> topic{{"Fishing", 4, [] { return gear.has("angler_rod"); }, "Press {down} at the water."}};
#pragma once
#include "game/services/game_state.hpp"

struct Topic {
  const char *key; // its title
  double order;
  GameState::When met; // until then nobody hears of it
  const char *text;    // {jump} stands for what to press
};
