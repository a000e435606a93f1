// Pipes, mine carts, and pieces of a ship that came down.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
PropArt pipes(const PropLook &how) {
  const Make &m = *how.make;
  auto [upper, lower] = m.pipes;
  int v = how.v, valve = 22 + 7 * v;
  Sculpt s(64, 28);
  s.barrel(0, 64, 5, 4, .3, upper, v).barrel(0, 64, 14, 3, .25, lower, v + 3);
  for (int i = 0; i < 6; i++) // they come out of the roof, and go back into it
    for (int x : {i, 58 + i}) s.rect(x, 0, 1, i % 5 ? 18 : 17, .3 + .32 * std::cos((i / 3. - .5) * PI / 2), lower);
  s.rect(10 + 4 * (v % 2), 0, 4, 18, .55, upper).rect(40, 0, 4, 18, .55, upper);
  // Forty points on a flattened circle make the wheel, open in the middle so the pipes show
  // through.
  for (int k = 0; k < 40; k++)
    s.px(int(valve + 5.9 * std::cos(TAU * k / 40)), int(19 + 4.9 * std::sin(TAU * k / 40)), .6,
      m.is("war") ? REDPAINT : PAINT);
  s.rect(valve - 1, 14, 2, 6, .5, upper);
  Canvas c = s.render(9 * v + 13, false);
  if (m.is("scrap swamp")) { // they rust and drip
    for (int x = 0; x < 64; x++)
      for (int y = 9; noise(x, v, 161) > .7 && y < 12 + int(4 * noise(x, 1, 162)); y++)
        if (c.filled(x, y)) c.set_px(x, y, Color("#6a3214"));
    bool ooze = m.is("swamp");
    c.set_px(50 - 3 * v, 18, ooze ? Color("#5ac010") : Color("#8a6a40"));
    c.set_px(50 - 3 * v, 19, ooze ? Color("#9af020") : Color("#a08050"));
  }
  return {c};
}

void rails(Sculpt &s, double sleepers) {
  for (int x = 2; x < 64; x += 10) s.rect(x, 38, 6, 2, sleepers, WOOD);
}
PropArt minecart(const PropLook &how) {
  int v = how.v;
  Sculpt s = how.sculpt(64, 40);
  if (v == 3) { // off its buckled rails
    // The rail rises to a bend 4 pixels high at x 40 and is flat again 14 pixels to either side.
    for (int x = 0; x < 64; x++) s.rect(x, 37 - int(4 * max(0., 1 - abs(x - 40) / 14.)), 1, 3, .45, METAL);
    rails(s, .3);
    // The tub lies upside down: 40 wide at y 16 and 48 at the bottom, the reverse of the upright
    // one below.
    for (int y = 16; y < 36; y++)
      for (int in = int(.25 * (35 - y)), x = 6 + in; x < 54 - in; x++) s.px(x, y, .42 - (x - 30) / 90., IRON);
    s.rect(6, 35, 48, 1, .6, IRON);
    // Bites a ragged half circle out of the edge, about 6 deep at x 40 and shallower toward both
    // ends. The max keeps the root from getting a negative number.
    for (int x = 30; x < 50; x++)
      s.clear(x, 16, 1, int(6 * std::sqrt(max(0., 1 - std::pow((x - 40) / 10., 2))) + 2 * noise(x, v, 92)));
    s.rect(10, 15, 22, 2, .5, METAL);
    for (Vec2 at : {Vec2{16, 12}, {26, 12}, {58, 34}})
      s.blob(at, {4.5, 4.5}, .42, METAL).blob(at, {1.5, 1.5}, .7, METAL);
    for (int k = 0; k < 4; k++) s.blob({4 + 3 * k, 36}, {2.5, 2}, .45, SHALE, .3, k);
    return {s.render(v + 93)};
  }
  s.rect(0, 37, 64, 3, .45, METAL);
  rails(s, .35);
  // Only even variants carry a load. It is drawn before the tub, so the tub's front hides its
  // lower part.
  for (int k = 0; k < 7 && v % 2 == 0; k++) s.blob({14 + 6 * k, 10 - k % 3}, {4, 3.5}, .5, SHALE, .3, k + v);
  for (int y = 12; y < 31; y++)
    for (int in = int(.25 * (y - 12)), x = 8 + in; x < 56 - in; x++) s.px(x, y, .45 - (x - 32) / 90., IRON);
  s.rect(8, 12, 48, 1, .65, IRON).rect(8, 13, 48, 1, .55, IRON);
  for (int x : {14, 26, 38, 49}) s.rect(x, 14, 1, 16, .58, IRON);
  for (int x : {18, 46}) s.blob({x, 33}, {5, 5}, .4, METAL).blob({x, 33}, {1.5, 1.5}, .7, METAL);
  Canvas c = s.render(v + 91);
  for (int k = 0; k < 5 && v % 2 == 0; k++) c.set_px(16 + 7 * k, 8 + k % 3, Color("#e0c050"));
  return {c};
}

PropArt wreck(const PropLook &how) {
  int v = how.v;
  Sculpt s(72, 40);
  if (v == 0) // a plate that leans
    for (int y = 4; y < 40; y++) {
      // The plate moves left as it goes down, from x 28 at y 4 to x 16 at the bottom. Its top is
      // cut to a taper: 20 wide at y 4, the full 32 from y 10.
      int x = 16 + (40 - y) / 3, w = 32 - 2 * max(10 - y, 0);
      for (int i = 0; i < w; i++) s.px(x + i, y, .7 - .008 * i - .004 * y, SNOW);
      if (y > 19 && y < 23) s.rect(x, y, w, 1, .5, CLOTH_BLUE);
    }
  else if (v == 1) // a torn ring
    for (int a = 0; a < 60; a++) {
      // Runs from PI over .8 of a half turn, which is up and over because y points down. The
      // centre at y 44 lies below the picture, so the ring seems sunk in the ground.
      Vec2 out{std::cos(PI + .8 * PI * a / 59), std::sin(PI + .8 * PI * a / 59)};
      for (int d = 0; d < 7; d++) {
        Vec2 p = Vec2{36, 44} + out * Vec2{32, 30} + out * (d - 3);
        s.rect(int(p.x), int(p.y), 2, 1, .75 - .1 * abs(d - 2), d == 3 ? METAL : SNOW);
      }
    }
  else if (v == 2) { // a piece of the hull
    for (int y = 16; y < 38; y++)
      for (int x = 4; x < 66; x++)
        if (y >= 16 + abs(x - 30) / 6)
          s.px(x, y, y == 30 ? .5 : y == 31 ? .45 : .62 - .006 * y, y == 30 || y == 31 ? CLOTH_BLUE : SNOW);
    for (int x : {20, 44}) s.blob({x, 25}, {4, 4}, .3, METAL).blob({x, 25}, {2.5, 2.5}, .05, STEEL);
  } else { // an engine's bell
    for (int x = 10; x < 60; x++) {
      double r = 6 + .28 * (x - 10);
      for (int y = int(26 - r); y < min(int(26 + r), 39); y++) s.px(x, y, .65 - .45 * (y - 26 + r) / (2 * r), METAL);
    }
    s.blob({60, 26}, {2.5, 13}, .06, STEEL);
  }
  Canvas c = s.render(7 * v + 171);
  // Edges and colours are read from this untouched copy, so scorching one pixel cannot affect the
  // test for the next.
  const Image was = c.image;
  for (int y = 0; y < 40; y++) // scorched where it tore
    for (int x = 0; x < 72; x++) {
      bool edge = false;
      for (Cell d : {Cell{-2, 0}, {2, 0}, {0, -2}, {0, 2}}) edge |= was.get(x + d.x, y + d.y).a < 128;
      // A pixel counts as edge if the picture is empty two pixels away in one of four directions.
      // The noise is taken in blocks of 3 by 3, which makes the scorching patchy and not an even
      // border.
      if (c.filled(x, y) && edge && noise(x / 3, y / 3, 172 + v) > .45)
        c.set_px(x, y, mix(Color(was.get(x, y)), "#16120e", .75));
    }
  return {c};
}

const Rows<Prop> here{{"pipes", pipes, 4, MADE | HANGS}, {"minecart", minecart, 4, MADE}, {"wreck", wreck, 4, SETTLES}};
} // namespace
