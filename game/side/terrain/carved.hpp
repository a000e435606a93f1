// Things that are made of a room's rock: "carved: pew 5 14 5 16". A kind is a painter and a row at the end of its file.
#pragma once
#include "game/fx/pix.hpp"

struct Carved {
  const char *key;
  void (*paint)(Canvas &c, int w, int h, int v, const Ramp &bone); // upright, its root below, from 0, 0 to w, h
  bool lit = false;                                                // at its free end
  bool hollows = false; // one sees through it where somebody has hollowed it out
  bool lining = false;  // it lies on rock, which stays
  bool stands = false;  // its foot is below, whatever rock there is beside it
  bool bends = false;   // painted with its foot on the left; mirrored where that is open
  int over = 0;         // px that it reaches up beyond its box
};
