// What nature adds to a room beside its ground: plants, water's life, small animals, growth in caves. A kind of decor
// is a row in its own file:
//   const Rows<Decor> here{{"berries", 71, FOR_LOOKS | OUTDOORS, [](DecorRoom &r, Rng &rng) { ... }}};
// Its dice fall the same way on each visit. What it looks like, if it grows there at all, the world's sheet says.
#pragma once
#include "game/services/rooms/lie.hpp"
#include "game/side/room/look.hpp"
#include "game/side/terrain/contour.hpp"

struct Level;

struct DecorRoom {
  Level &level;
  const RoomLook &look;
  const PerCell<char> lie;        // MACHINE, WET ... of each cell
  std::vector<Contour::Run> line; // natural floors to stand on: dry, and none of them gives a secret away
  std::vector<Contour::Run> beds; // the same, and where they go on under water
  struct River {
    int row;
    double speed;
    bool lava;
  };
  std::vector<River> rivers;
  std::vector<double> shores; // heights at which water stands or flows
  std::vector<Vec2> perches;  // the tips of reeds, for dragonflies
  std::vector<Rect> menhirs;  // no tree may hide them

  DecorRoom(Level &level);
  template <class T, class F> T &add(F &&fields) { return _room.add<T>(fields); } // into the room

private:
  Node &_room;
};

bool built_over(Vec2 ground); // by a stair

enum DecorWhen {
  FOR_LOOKS = 1, // only with screen effects on
  OUTDOORS = 2,
  IN_CAVES = 4,
  NO_BOSS = 8, // not where one lives
  NO_MARK = 16 // nor where one stands, named or not
};
struct Decor {
  const char *key;
  double order;
  int when;
  void (*make)(DecorRoom &room, Rng &rng);
};
