// A far row of things that people built, each known by its outline.
//   const Rows<Landmark> here{{"crane", 90, 140, [](Landmarks &l, int x, int wide) { ... }}};
#pragma once
#include "game/side/backdrop/scenery.hpp"

struct Landmarks : Scenery {
  int foot = 0; // where they stand
  Color lamp;
  void build() override;
  void beacon(int x, int y);                                // a red lamp that blinks
  void windows(int x, int y, int wide, int high, int step); // a lit band, of which now and then some go dark
};
struct Landmark {
  const char *key;
  int least, most; // how wide
  void (*paint)(Landmarks &l, int x, int wide);
  bool afloat = false; // stands in the sea
};
