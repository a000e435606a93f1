// What the doors set into a room's rock are made of.
#pragma once
#include "game/fx/pix.hpp"

struct DoorLook {
  std::string family;  // steel iron stone wood root ice bone
  std::string variant; // the room's rock, "flesh" in a living one; "rusty" and "derelict" steel shows it
  Ramp m, m2;          // six shades each of what it is made of, and of what is on it
  Color light;         // the lamp of a door that will open
  std::string key;     // names the whole look
};
