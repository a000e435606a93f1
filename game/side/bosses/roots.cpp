/*
 * Paints a thorny root once for each colour, height and width, and slides it up out of the ground
 * at each mark whose wait is over.
 */
#include "game/side/bosses/roots.hpp"

constexpr double BESIDE = 9; // px from his middle to his side: so much wider than a root is where it strikes

static Canvas paint_root(const int *k) { // colour, height, width
  int high = k[1], wide = k[2], knots = high / 20;
  Canvas c(wide + 24, high + 4, {wide / 2 + 12, 0}), mask(wide + 24, high + 4, {wide / 2 + 12, 0});
  std::vector<Vec2> way;
  std::vector<double> widths;
  // Widens from 3 px at the tip to `wide` at the foot. `high` must be at least 20, or there is no
  // knot to divide by.
  for (int i = 0; i <= knots; i++)
    way.push_back({3 * std::sin(i * 1.1) * (i > 0), 3 + 20 * i}), widths.push_back(3 + (wide - 3.) * i / knots);
  mask.limb(way, widths, INK);
  for (int i = 1; i < knots; i++) { // thorns
    double x = way[size_t(i)].x, y = 20 * i, s = i % 2 ? 1 : -1, w = widths[size_t(i)] / 2;
    mask.poly({{x + s * (w - 1), y + 9}, {x + s * (w + 5), y - 3}, {x + s * (w - 1), y}}, INK);
  }
  dome(c, mask, material_ramp(unpack(k[0])), 7, {.grain = .5, .seed = 4});
  return c.outline(INK);
}
void draw_roots(const Pen &p, const std::vector<Mark> &marks, Color c, int high, double rise) {
  Pen room = p.room();
  for (const Mark &m : marks) {
    if (m.t < m.wait || m.live <= 0) continue;
    // With a height of 100 and a rise of .5, it stands 50 px out after .25 s; in the last .2 s it
    // sinks again.
    double up = high * min((m.t - m.wait) / rise, 1) * clamp((m.wait + m.live - m.t) / .2, 0, 1);
    // The clip ends at the ground, which hides what hasn't risen yet.
    room.clip({m.at.x - 40, m.at.y - high - 20, 80, high + 20.})
      .blit("root", {pack(c), high, max(int(2 * (m.half - BESIDE)), 16)}, paint_root, m.at + Vec2{0, high / 2 - up})
      .clip({});
  }
}
