// Where the room's boss stands, and what stands there once it has fallen.
#pragma once
#include "engine/scene/node.hpp"
#include "game/services/rooms/grid.hpp"

struct Level;
struct Sheet;

struct BossMark {
  std::string id; // the boss's
  Cell cell;
  Vec2 at;
  bool just_fell = false; // before the player's eyes: on later visits all of it simply stands there

  struct Reward {
    std::string kind, key; // of pickup; what the room remembers it by
    Vec2 at;
  };
  std::vector<Reward> rewards(const Level &l) const; // that nobody has taken yet
};

// A thing that comes after a boss: const Rows<AfterBoss> here{{"pad", 1, 2, place_pad}};
struct AfterBoss {
  const char *key;
  double order, secs; // from the fall until it comes; NEXT_VISIT for what is only there later
  void (*place)(Level &l, const BossMark &mark);
};
constexpr double NEXT_VISIT = -1;

// What belongs to its place and outlasts it, like a rock that it lay on: the one that is there, or a new one.
template <class T> T &lasting(Node &room, Vec2 near) {
  for (Node *n : room.children())
    if (T *here = as<T>(n); here && !here->freed()) return *here;
  return room.add<T>([&](T &t) { t.pos = near; });
}
bool risen(); // the boss is up: what is left of it, or where it lay, is not to be seen
void lay_remains(Node &room, const Sheet &sheet, Vec2 near, int looked = 0); // as it fell; 0: on later visits
