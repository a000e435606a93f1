// The steps in which a room is built; each stands in the file of what it adds:
//   const Rows<RoomStep> here{{"backdrop", RoomStage::DISTANCE, build}};
#pragma once
#include "engine/core/rows.hpp"
#include <cstdint>

struct Level;

enum class RoomStage : uint8_t {
  SHAPE,     // where its rock ends, what its doors are like; then come the cells, and whatever stands in them
  GROUND,    // the rock as it is painted
  WALLS,     // what is behind the rock and in it: back walls, pools, windows, murals
  FURNITURE, // what stands and hangs there
  WAYS,      // stairs, lifts, inner doors
  PEOPLE,
  DISTANCE,
  EXPLORER, // with camera and HUD
  RULES,    // what they note of his coming
  VISITORS, // each may keep the next away
  FINDS,    // what he may come upon
  PASTIMES, // where he may fish and dig
  AIR,      // weather, lamps, machines
  GROWTH,
  LIGHT,
  ARRIVAL, // he steps out of his ship
  SOUND,
  DARKNESS,
  SAVE,
  STORY
};
struct RoomStep {
  const char *key;
  RoomStage order;
  void (*build)(Level &level);
  const char *after = ""; // another step of its stage, or of an earlier one
};
