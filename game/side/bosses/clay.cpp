#include "game/side/bosses/clay.hpp"

std::vector<Vec2> soft(std::vector<Vec2> corners) {
  for (int pass = 0; pass < 3; pass++) { // each corner is cut off at a quarter of its edges
    std::vector<Vec2> cut;
    for (size_t i = 0; i < corners.size(); i++) {
      Vec2 a = corners[i], b = corners[(i + 1) % corners.size()];
      cut.push_back(mix(a, b, .25)), cut.push_back(mix(a, b, .75));
    }
    corners = std::move(cut);
  }
  return corners;
}

Clay &Clay::lay(const Canvas &mask, const Ramp &ramp, double round, double grain) {
  Canvas part(width, height);
  Lit how{.grain = grain, .seed = ++_parts};
  if (round > 0)
    dome(part, mask, ramp, round, how);
  else
    plate(part, mask, ramp, how);
  put(part.outline(INK), -ox, -oy);
  return *this;
}
Clay &Clay::lump(const std::vector<Vec2> &corners, const Ramp &ramp, double round, double grain) {
  return lay(mask().poly(soft(corners), INK), ramp, round, grain);
}
Clay &Clay::slab(const std::vector<Vec2> &corners, const Ramp &ramp, double round, double grain) {
  return lay(mask().poly(corners, INK), ramp, round, grain);
}
Clay &Clay::ball(Vec2 at, Vec2 half, const Ramp &ramp, double round, double grain) {
  return lay(mask().oval(at, half, INK), ramp, round, grain);
}
Clay &Clay::tube(
  const std::vector<Vec2> &way, const std::vector<double> &widths, const Ramp &ramp, double round, double grain) {
  return lay(mask().limb(way, widths, INK), ramp, round, grain);
}
Clay &Clay::mark(Vec2 at, Vec2 size, Color c) {
  for (int y = int(at.y); y < at.y + size.y; y++)
    for (int x = int(at.x); x < at.x + size.x; x++)
      if (filled(x, y) && filled(x - 1, y) && filled(x + 1, y) && filled(x, y + 1)) set_px(x, y, c);
  return *this;
}
Clay &Clay::crease(Vec2 from, Vec2 to, const Ramp &ramp, int size) {
  int steps = int(max(abs(to.x - from.x), abs(to.y - from.y))) + 1;
  for (int i = 0; i <= steps; i++) {
    Vec2 at = round(mix(from, to, double(i) / steps));
    mark(at, {size, size}, ramp[1]).mark(at + Vec2{0, size}, {size, 1}, ramp[ramp.size() - 2]);
  }
  return *this;
}
