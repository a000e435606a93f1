// A bout: somebody steps aside for his fighting self, and is back once that yields. The fighters know no rules; these
// stand with whoever arranges the bout.
#pragma once
#include "game/services/news.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/people/npc.hpp"

namespace GameState {
// `won` is told whether the explorer took no blow, pays him, and answers what is said. Nobody comes without such a
// kind.
Creature *bout(
  Npc *who, const char *kind, Vec2 at, std::function<std::string(bool clean)> won, Color tint = TOAST_GOLD);
} // namespace GameState
