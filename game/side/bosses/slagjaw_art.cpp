/*
 * Paints the parts of the forge as canvases, built up from outlined iron plates with rivets,
 * cracks and glowing spots on top. Later strokes cover earlier ones, so the order of calls decides
 * what lies in front. The numbers handed in carry packed colours, a finger pose or a radius, and a
 * picture depends on nothing else. What moves freely, such as the eyes, the fire in the throat and
 * the heart, is left to the drawing code of the boss, which lays it over or behind these pictures.
 */
#include "game/side/bosses/slagjaw.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
// Holds the canvas by reference, so it must not outlive it.
struct Smith { // shapes on one canvas, each with its own outline
  Canvas &c;
  // The shape is cut out as a mask with the canvas's own origin, then shaded into a part of the
  // same size and outlined by itself, which gives overlapping plates a dark edge between them. The
  // part has its origin at the top left, hence the shift by -ox, -oy when it is put back.
  void plate(const std::vector<Vec2> &points, const Ramp &ramp, int seed = 1) const {
    Canvas mask(c.width, c.height, {c.ox, c.oy}), part(c.width, c.height);
    mask.poly(points, INK);
    ::plate(part, mask, ramp, {.grain = .2, .seed = seed});
    c.put(part.outline(INK), -c.ox, -c.oy);
  }
  void block(double x, double y, double w, double h, const Ramp &ramp, int seed = 1) const {
    plate({{x, y}, {x + w, y}, {x + w, y + h}, {x, y + h}}, ramp, seed);
  }
  void rivet(double x, double y, const Ramp &ramp) const {
    // The dark square is one pixel larger than the bright one, which leaves a shadow to the right
    // and below.
    c.rect(int(x), int(y), 3, 3, ramp[1]).rect(int(x), int(y), 2, 2, ramp[5]);
  }
};
} // namespace

namespace forge {
Canvas head(const int *k) {
  Ramp iron = material_ramp(unpack(k[0])), dark = material_ramp(darken(unpack(k[0]), .3));
  Canvas c(148, 128, {74, 80});
  Smith s{c};
  for (double x : {-44., 0., 44.}) { // chimneys
    s.block(x - 7, -72, 14, 26, dark, 2);
    s.block(x - 9, -77, 18, 7, iron, 3);
    c.rect(int(x) - 5, -76, 10, 2, "#100606");
  }
  s.plate({{-60, -32}, {-44, -52}, {44, -52}, {60, -32}, {52, 30}, {-52, 30}}, iron, 4);
  s.plate({{-54, -38}, {54, -38}, {58, -27}, {0, -20}, {-58, -27}}, iron, 5); // a heavy brow
  s.plate({{-8, -52}, {8, -52}, {6, -18}, {0, -8}, {-6, -18}}, dark, 6);
  for (int side : {-1, 1}) {
    // The sockets stay dark. The burning eyes are drawn over them by Slagjaw::_draw_body(), since
    // they move and change colour.
    c.poly({{10 * side, -19}, {44 * side, -24}, {40 * side, -8}, {14 * side, -6}}, "#0c0404")
      .line({10 * side, -19}, {44 * side, -24}, iron[0], 2);
    for (int i = 0; i < 4; i++) { // cheek slats
      double y = 0 + 7 * i, out = 46 - 2 * i;
      c.line({14 * side, y}, {out * side, y - 2}, iron[0], 3).line({14 * side, y + 2}, {out * side, y}, iron[5]);
    }
  }
  for (auto [x, y] :
    {std::array{-50, -44}, {48, -44}, {-30, -48}, {28, -48}, {-54, -10}, {52, -10}, {-50, 20}, {48, 20}})
    s.rivet(x, y, iron);
  // Upper teeth, centred at -36, -18, 0, 18 and 36.
  for (int i = -2; i <= 2; i++)
    s.plate({{18. * i - 8, 26}, {18. * i + 8, 26}, {18. * i, 42}}, lit(material_ramp("#8a7c70")), 7);
  return c.outline(INK);
}
Canvas jaw(const int *k) { // its colour; that of its cracks
  Ramp iron = material_ramp(darken(unpack(k[0]), .08));
  Color glow = unpack(k[1]);
  Canvas c(132, 56, {66, 24});
  Smith s{c};
  // Lower teeth, centred at -27, -9, 9 and 27, so they fit between the upper ones. They come
  // before the jaw plate, which covers their roots.
  for (int i = -2; i < 2; i++)
    s.plate({{18. * i + 1, -4}, {18. * i + 17, -4}, {18. * i + 9, -19}}, lit(material_ramp("#8a7c70")), 7);
  s.plate({{-54, -8}, {-42, -3}, {42, -3}, {54, -8}, {46, 18}, {24, 26}, {-24, 26}, {-46, 18}}, iron, 3);
  for (int i : {-1, 0, 1}) {
    double x = 28 * i;
    // Each stretch of a crack is a wide dark line with a thin glowing one on top.
    for (auto [a, b] : {std::pair<Vec2, Vec2>{{x, 2}, {x + 5, 9}}, {{x + 5, 9}, {x, 14}}, {{x, 14}, {x + 4, 20}}})
      c.line(a, b, darken(glow, .45), 4).line(a, b, glow, 2);
  }
  return c.outline(INK);
}
Canvas fist(const int *k) {
  Ramp iron = material_ramp(unpack(k[0]));
  Color hot = unpack(k[1]);
  Canvas c(116, 100, {58, 56});
  Smith s{c};
  s.block(-21, -50, 42, 20, material_ramp(darken(unpack(k[0]), .2)), 2);
  c.rect(-19, -40, 38, 3, hot).rect(-19, -37, 38, 1, darken(hot, .5));
  s.plate({{-42, -30}, {42, -30}, {47, -22}, {47, 24}, {40, 34}, {-40, 34}, {-47, 24}, {-47, -22}}, iron, 3);
  for (int i = 0; i < 4; i++) {
    // Four fingers, 18 wide and 21 apart; the changing seed gives each its own grain.
    s.plate({{-42. + 21 * i, 8}, {-24. + 21 * i, 8}, {-23. + 21 * i, 32}, {-41. + 21 * i, 32}}, iron, 4 + i);
    s.rivet(-34 + 21 * i, 13, iron);
  }
  s.plate({{-52, -24}, {-32, -26}, {-8, -10}, {-8, 2}, {-34, 4}, {-52, -2}}, iron, 9);
  for (auto [a, b] :
    {std::pair<Vec2, Vec2>{{-4, -24}, {12, -16}}, {{12, -16}, {38, -20}}, {{12, -16}, {8, 4}}, {{30, -18}, {36, 0}}})
    c.line(a, b, darken(hot, .5), 4).line(a, b, hot, 2);
  return c.outline(INK);
}
Canvas palm(const int *k) { // iron, what glows, how its fingers stand
  Ramp iron = material_ramp(unpack(k[0]));
  Color hot = unpack(k[1]);
  Canvas c(116, 108, {58, 56});
  Smith s{c};
  s.block(-21, -50, 42, 20, material_ramp(darken(unpack(k[0]), .2)), 2);
  c.rect(-19, -40, 38, 3, hot).rect(-19, -37, 38, 1, darken(hot, .5));
  for (int i = 0; i < 4; i++) {
    // The pose turns the sine by a quarter each time, so pose 4 would equal pose 0 and the cycle
    // of four closes without a jump. A finger reaches from 28 to 36, and i sets it off from its
    // neighbour.
    double x = -42 + 22 * i, reach = 32 + 4 * std::sin(k[2] * PI / 2 + i);
    s.plate({{x, 4}, {x + 18, 4}, {x + 17, reach}, {x + 10, reach + 9}, {x + 3, reach}}, iron, 4 + i);
    c.line({x + 3, 18}, {x + 15, 18}, iron[0], 2);
    s.rivet(x + 7, 22, iron);
  }
  // Painted after the fingers, to hide where they begin.
  s.plate({{-44, -30}, {44, -30}, {48, -20}, {46, 12}, {-46, 12}, {-48, -20}}, iron, 9);
  c.disc(0, -9, 17, iron[0])
    .disc(0, -9, 15, "#1a0804")
    .disc(0, -9, 12, darken(hot, .35))
    .disc(0, -9, 9, hot)
    .disc(0, -9, 5, lighten(hot, .7));
  // Eight rivets on an oval around the glowing eye at {0, -9}; the further 1 taken off centres
  // their small squares.
  for (int i = 0; i < 8; i++)
    s.rivet(std::round(21 * std::cos(i * PI / 4)) - 1, std::round(18 * std::sin(i * PI / 4)) - 10, iron);
  return c.outline(INK);
}
// The furnace: a cage in its breast stands open, and the heart is drawn behind it.
Canvas torso(const int *) {
  Ramp iron = material_ramp("#3a2e28"), dark = material_ramp("#2a201c");
  Canvas c(700, 330, {350, 165}), mask(700, 330, {350, 165});
  std::vector<Vec2> hull;
  // Down the right side here and up the left in the next loop, so that the points run round the
  // hull in order.
  for (Vec2 v : {Vec2{262, -156}, {340, -80}, {334, -40}, {268, 154}}) hull.push_back(v);
  for (Vec2 v : {Vec2{-268, 154}, {-334, -40}, {-340, -80}, {-262, -156}}) hull.push_back(v);
  mask.poly(hull, INK);
  plate(c, mask, dark, {.grain = .14, .seed = 3});
  for (int row = 0; row < 6; row++) { // armour, row over row, riveted
    int y = -150 + 52 * row;
    for (int x = -340; x < 340; x++) {
      // Both ends of the three-pixel seam must lie on iron, or it would stick out over the slanted
      // sides.
      if (c.filled(x, y) && c.filled(x, y + 2))
        c.set_px(x, y, dark[0]).set_px(x, y + 1, dark[5]).set_px(x, y + 2, dark[4]);
      if (mod(x, 16) == 0 && c.filled(x, y + 26)) c.rect(x, y + 26, 2, 2, dark[5]).set_px(x + 1, y + 27, dark[0]);
    }
    // Every other row is shifted by half a plate, 32 of 64, like bricks.
    for (int x = -320 + 32 * (row % 2); x < 330; x += 64)
      for (int j = 2; j < 52; j++)
        if (c.filled(x, y + j)) c.set_px(x, y + j, dark[0]).set_px(x + 1, y + j, dark[4]);
  }
  // Cut clear through the finished armour, so that the heart drawn earlier by draw_furnace()
  // shows. The bars and the frame come afterwards, or they would be cut away too.
  for (int y = -82; y < 92; y++)
    for (int x = -112; x < 112; x++) c.set_px(x, y, Rgba{});
  Smith s{c};
  for (int i = 0; i < 8; i++) s.block(-112 + 31 * i, -84, 8, 178, iron, i);
  for (int y : {-88, 84}) s.block(-122, y, 244, 12, iron, 2);
  for (int x : {-122, 112}) s.block(x, -88, 12, 184, iron, 5);
  for (int i = 0; i < 9; i++) s.rivet(-118 + 29 * i, -84, iron), s.rivet(-118 + 29 * i, 88, iron);
  return c.outline(INK);
}
Canvas stack(const int *) {
  Ramp dark = material_ramp("#2a201c");
  Canvas c(60, 96, {30, 48}), mask(60, 96, {30, 48});
  mask.rect(-24, -48, 48, 96, INK);
  // Lightest at x = -8 and darker to both sides, which makes the flat piece look round.
  for (int x = -24; x < 24; x++)
    for (int y = -48; y < 48; y++) c.set_px(x, y, pick(lit(dark), .72 - abs(x + 8) / 34., x, y));
  // Bands at -48 and 0 stay 48 apart from one piece to the next when the pieces are stacked every
  // 96.
  for (int y : {-48, 0}) {
    c.rect(-27, y, 54, 7, dark[2]).rect(-27, y, 54, 1, dark[5]).rect(-27, y + 6, 54, 1, dark[0]);
    for (int x : {-22, -7, 8, 20}) c.rect(x, y + 2, 2, 2, dark[5]);
  }
  // Not outlined, unlike the other parts: a line around each piece would show at every join of the
  // chimney.
  return c;
}
Canvas joint(const int *k) { // colour, radius
  // Three pixels to spare on each side of the ball, with the origin in its middle: radius 12 makes
  // a canvas of 30.
  Canvas c(2 * k[1] + 6, 2 * k[1] + 6, {k[1] + 3, k[1] + 3});
  Ramp iron = material_ramp(unpack(k[0]));
  fill_ball(c, {0, 0}, {k[1], k[1]}, lit(iron), .04);
  // Of the sizes the furnace asks for, 20 and 36 get rivets, while the arm links of 12 and 15 stay
  // plain.
  if (k[1] > 16)
    for (int i = 0; i < 8; i++) {
      Vec2 at = polar(i * PI / 4, k[1] - 6);
      c.rect(int(at.x) - 1, int(at.y) - 1, 3, 3, iron[1]).set_px(int(at.x) - 1, int(at.y) - 1, iron[5]);
    }
  return c.outline(INK);
}
} // namespace forge
