// A bout: somebody steps aside for his fighting self, and is back once that yields. The fighters know no rules; these
// stand with whoever arranges the bout.
//   bout(&garrow, "garrow_spar", at, [](bool clean) { return spar_won(); }, {.greets = spar_line("meet")});
#pragma once
#include "engine/core/core.hpp"

struct Creature;
struct Node;
struct Npc;

namespace GameState {
struct BoutMore {
  std::string greets = {};         // what he says as it begins
  bool loud = false;               // as a headline
  std::function<void()> over = {}; // it has ended, somehow: he yielded, or there is nobody left to fight
  bool *landing = nullptr;         // then set: the landing's only one was had. Who quits meanwhile may have it yet
};
// `won` is told whether the explorer took no blow, pays him, and answers what is said. Nobody comes without such a
// kind.
Creature *bout(
  Npc *who, const char *kind, Vec2 at, std::function<std::string(bool clean)> won, const BoutMore &more = {});
inline Group<Node> contests{"contest"};   // other things for which one is timed or counted, while they go on
bool bout_on();                           // one of them does, or somebody duels: nothing else begins
bool night_on();                          // the Long Night is being kept in this cellar
void step_aside(Npc &who, Node &fighter); // he is hidden until that has gone
// So far beside the explorer, toward the middle of the room.
Vec2 across_from(Vec2 him, double away);
} // namespace GameState
