// What stands on the shelves of the lodge's trophy hall.
#pragma once
#include "engine/render/draw.hpp"
#include "game/fx/pix.hpp"

struct Trophy { // a kind: its picture, 30 px about its middle, and what is said of it
  const char *key;
  bool plaque;                                                               // it hangs on one
  void (*paint)(Canvas &c, const Ramp &r, const std::vector<Color> &colors); // r: the first of them, dark to light
  void (*live)(Draw &d, Color c, double t);                                  // what moves
  const char *line;
};
extern const Trophy TROPHIES[42];
void draw_trophy(Draw &d, Vec2 at, const Trophy &kind, const std::vector<Color> &colors, double t);
