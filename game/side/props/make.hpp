// How the people of a place build: a crate is a nailed box in the woods and a steel case in orbit. The world's sheet
// says who lives there, as `make` and `colony`; else the room's theme does.
#pragma once
#include "game/side/props/sculpt.hpp"

struct Make {
  const char *key;
  Mat frame = WOOD;                 // of furniture
  bool wooden = true;               // boxes, casks and poles are
  Mat rubble = STONE, crust = BARE; // what their walls leave, and what grows on that
  Mat cairn = STONE, suit = CLOTH, flag = PAINT, console = METAL;
  Mat tent[2] = {CLOTH, CLOTH_BLUE}, locker[2] = {WOOD, WOOD}, pipes[2] = {STEEL, TEAL}; // by turns
  bool is(std::string_view list) const { return among(key, list); }
};
const Make &make_for(const std::string &room_id, const std::string &theme);

// What their buildings are made of: "town", "garden", "desert", "ice", "lava" or "alien".
std::string_view colony_for(const std::string &room_id, const std::string &theme);
