// Windows in a room's back wall: "window: rose 21 1 25 5". A kind is a picture for an opening of that size, and a row:
//   const Rows<WindowKind> here{{"stained", stained}, {"view", frame, look_out}};
#pragma once
#include "game/side/backdrop/backdrop.hpp"

struct Level;

constexpr int RIM = 6, SILL = 5; // of the frame round the opening, and below that
struct WindowBox {
  Rect box; // in the room's pixels
  bool drift = false;
};
struct WindowKind {
  const char *key;
  Canvas (*paint)(
    const int *k); // numbers: width and height of the opening, the stone round it, what the room is made of
  // What one sees through all those of a room. Without it they are of glass, and let light fall in.
  void (*behind)(Level &l, const std::vector<WindowBox> &all) = nullptr;
};

// Layers of the distance that only show in the openings.
struct Outside : Node {
  std::vector<WindowBox> openings;
  void draw(Draw &d) override;
};
Outside &look_through(Level &l, const std::vector<WindowBox> &all, const Layers &layers);

// How deep inside an opening a place is; below 0, how far beyond its edge. Without a round head it is a disc.
double depth_in(Vec2 p, Vec2 size, bool disc = false);
// Stone round glass: what `glass` answers for a place in the opening.
Canvas in_stone(const int *k, bool disc, const std::function<Color(Vec2 p)> &glass);
constexpr Color LEAD = "#141010";
