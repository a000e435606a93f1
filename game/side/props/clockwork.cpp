// What a world leaves lying about that somebody winds.
#include "game/side/props/prop.hpp"

namespace {
// A great gear, half in the ground.
PropArt cog(const PropLook &how) {
  // The hub lies r / 4 rows below the sheet's lower edge, so less than half the gear shows. For v
  // = 0, r is 52, the sheet 120 by 47 and the hub at row 60. The 8 leaves room for teeth that
  // reach r + 5.
  int v = how.v, r = std::array{52, 34, 44, 26}[size_t(v)], teeth = r / 4, w = 2 * r + 16, foot = r + 8 - r / 4;
  double turn = .3 * v;
  Mat of = v == 2 ? VERDIGRIS : BRASS;
  Sculpt s = how.sculpt(w, foot);
  Vec2 hub{w / 2., r + 8.};
  for (int y = 0; y < foot; y++)
    for (int x = 0; x < w; x++) {
      Vec2 out = Vec2{x + .5, y + .5} - hub;
      double d = std::hypot(out.x, out.y), a = std::atan2(out.y, out.x) + turn;
      // teeth is whole, so the pattern closes where atan2 jumps. The sine is 0 every 72 degrees,
      // which makes five spokes, and multiplying by d keeps them about equally wide all along.
      bool tooth = std::cos(a * teeth) > .1, spoke = std::abs(std::sin(a * 2.5)) * d < 4.5;
      double light = .5 - .25 * out.y / r - .12 * out.x / r;
      // From the inside out: a solid hub, spokes up to .68 r, a solid rim up to r - 4, then teeth.
      if (d < r * .24)
        s.px(x, y, light + (d < r * .1 ? -.3 : .12), of);
      else if (d < r * .68 ? spoke : d < r - 4 || (tooth && d < r + 5))
        s.px(x, y, light + (d > r * .68 && d < r * .72 ? .2 : d > r * .86 ? -.08 : 0), of);
    }
  return {s.render(v + 31)};
}

// The key for it, as long as an oar. It leans.
PropArt windkey(const PropLook &how) {
  int v = how.v;
  Sculpt s = how.sculpt(62, 96);
  auto at = [&](double along, double across) { // from its foot up, and to its side
    double lean = v % 2 ? -.22 : .22;
    // The two directions are at right angles, so the key leans without skewing. Taking off lean *
    // 40 lets its axis cross x = 31, the middle, at along = 40.
    return Vec2{31 - lean * 40 + lean * along + across, 95 - along + lean * across};
  };
  for (double t = 0; t < 62; t += .5) s.line(at(t, -2), at(t, 2), .5, BRASS);
  for (double t : {56., 60.}) s.line(at(t, -5), at(t, 5), .65, BRASS).line(at(t + 1, -5), at(t + 1, 5), .5, BRASS);
  for (double t = 5; t < 17; t += .5) // its bit
    if (t < 9 || t > 12) s.line(at(t, 2), at(t, 11), .42, BRASS);
  for (int side : {-1, 1})
    for (int k = 0; k < 160; k++) {
      Vec2 ring = polar(TAU * k / 160);
      for (double r = 7; r < 12; r += .5) {
        // The rings' centres are 10 off the axis and their radii reach 11.5, so they overlap
        // there.
        Vec2 p = at(74 + ring.y * r * 1.15, side * 10 + ring.x * r);
        s.px(int(p.x), int(p.y), .55 + .2 * ring.y - .1 * ring.x, BRASS);
      }
    }
  return {s.render(v + 41)};
}

// One of those that stand in streets. Noon, or a second before it.
PropArt clock(const PropLook &how) {
  int v = how.v;
  Sculpt s = how.sculpt(34, 84);
  s.lathe(17, 34, 84, .45, IRON, [](double t) { return t > .9 ? 8 : t > .82 ? 5 : t < .06 ? 5 : 2.2; });
  s.blob({17, 18}, {16, 16}, .5, BRASS).rect(13, 0, 8, 3, .65, BRASS);
  Canvas c = s.render(v + 51);
  c.disc(17, 18, 12.5, "#f0e4c8").disc(17, 18, 11, "#fff8e4");
  for (int k = 0; k < 12; k++) c.dot(Vec2{17, 18} + polar(TAU * k / 12, 9.5), "#4a3420");
  c.line({17, 18}, Vec2{17, 18} + polar(-PI / 2 - .1, 9), "#2a1c10")
    .line({17, 18}, Vec2{17, 18} + polar(-PI / 2, 6), "#2a1c10", 2);
  // Apart from the seed, this hand is all that differs between looks: upright for v = 0, then 1.5
  // radians on for each.
  c.line({17, 18}, Vec2{17, 18} + polar(-PI / 2 + 1.5 * v, 8), "#c03020");
  Canvas glow(34, 84);
  glow.disc(17, 18, 12, "#fff0c0");
  return {c, glow};
}

const Rows<Prop> here{{"cog", cog, 4, SETTLES}, {"windkey", windkey, 2, SETTLES}, {"clock", clock, 4, SETTLES}};
} // namespace
