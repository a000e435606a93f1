// The people of the pictures. The expedition of eight are brenn okafor arnesen varn sana pell rafe moss, as
// PERSON::look knows them everywhere.
#pragma once
#include "game/fx/figure.hpp"
#include "game/story/tableau.hpp"

Look my_look(); // the player's explorer, in the colours of the weapon in hand

struct Stance {
  int facing = 1;                     // -1 to the left
  bool front = false, tablet = false; // seen from the front; with a small screen before the chest
  double ground = 0;                  // so far below the feet: of who jumps
};
void person(const View &v, const Look &look, Vec2 feet, Pose pose = {}, Stance how = {});
