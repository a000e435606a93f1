// Marked by the crew: the explorer's blows find its weak spots.
#include "game/side/enemies/status.hpp"

namespace {
constexpr Color RED{"#ff5a4a", .85};
constexpr double ENDS = 2; // so long it blinks before

double opens(const Impact &hit) { return hit.from_player ? 1.33 : 1; }
void draw(Creature &c, Pen &p, const Rect &box) {
  if (c.suffers("mark") <= ENDS && int(c._t * 8) % 2) return;
  Rect m = box.grow(4);
  for (double x : {m.x, m.right()})
    for (double y : {m.y, m.bottom()}) {
      bool right = x > m.x, low = y > m.y;
      p.rect({x - (right ? 4 : 0), y - (low ? 1 : 0), 4, 1}, RED)
        .rect({x - (right ? 1 : 0), y - (low ? 4 : 0), 1, 4}, RED);
    }
}
const Rows<Status> here{{.key = "mark", .order = 3, .always = true, .opens = opens, .draw = draw}};
} // namespace
