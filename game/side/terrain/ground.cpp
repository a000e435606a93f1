// The rock of a room: its natural lines, what holds there, and its picture.
#include "game/side/level.hpp"

namespace {
void draw_lines(Level &l) {
  std::vector<Rect> keep{l.piece_rect("anvil"), l.piece_rect("hull")};
  l.ground_line = Contour(l.grid, l.look.style.kind, keep, hash(l.id()));
  l.ceiling_line = Contour(l.grid, l.look.style.kind, keep, hash(l.id() + "|ceiling"), true);
}

void harden_lines(Level &l) {
  for (const Contour *line : {&l.ground_line, &l.ceiling_line})
    if (!line->runs.empty())
      l.add<Body>([&](Body &b) {
        b.terrain = true;
        b.shapes = line->solid();
      });
}

const Rows<RoomStep> steps{{"ground lines", -.5, draw_lines}, {"ground", 0, harden_lines}};
} // namespace
