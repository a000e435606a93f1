// What the white fleet's rows came to beyond the Rift: stones for all that was buried, wells that were wished into, and
// those who were told to stand still.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
PropArt headstone(const PropLook &how) {
  int v = how.v, w = 26 + 4 * (v % 2), top = 4 + 5 * (v == 2);
  auto lean = [v](int up) { return v == 1 ? up / 6 : v == 2 ? -up / 9 : 0; };
  Sculpt s(48, 46, MOSS);
  s.mossy();
  for (int y = top; y < 44; y++) {
    double round =
      v == 3 ? max(0, 8 - (y - top)) : max(0, 12 - std::sqrt(max(0, 24. * (y - top) - .5 * std::pow(y - top, 2))));
    int half = int(w / 2. - min(round, w / 2. - 2));
    s.rect(24 + lean(44 - y) - half, y, 2 * half, 1, .52 + .1 * noise(v, y / 7), STONE);
  }
  s.rect(24 - w / 2 - 4, 41, w + 8, 4, .42, STONE).mossy(false);
  for (int row = 0; row < 4; row++) // a few words
    for (int x = 0; x < w - 12; x++)
      if (x % 4 != 3 && noise(x / 4, row, v) > .25)
        s.cut(24 + lean(28 - 6 * row) - w / 2 + 6 + x, top + 11 + 6 * row, 1, 2);
  return {s.render(3 * v + 8)};
}

PropArt well(const PropLook &how) {
  int v = how.v, bucket = v == 2 ? 58 : 48;
  Sculpt s(84, 92, MOSS);
  for (int x : {14, 66}) s.post(x + 2, 22, 66, 2.5, .42, WOOD);
  s.barrel(16, 68, 34, 4, .45, WOOD, v); // the winch
  for (int y = 0; y < 24; y++) {         // a roof of boards
    int half = 8 + int(1.4 * y);
    s.rect(42 - half, y, 2 * half, 1, .36 + .16 * (y % 6 < 2) + .1 * noise(y / 6, v), WOOD);
  }
  for (int x = 6; x < 78; x += 9) s.cut(x, 18, 1, 6);
  s.rect(42, 38, 1, bucket - 36, .5, ROPE);
  s.mossy();
  for (int row = 0; row < 4; row++)
    for (int k = 0; k < 7; k++) {
      int x = 6 + k * 11 - 5 * (row % 2);
      s.rect(max(x, 7), 64 + 7 * row, min(x + 10, 77) - max(x, 7), 6, .4 + .2 * noise(k, row, v), STONE);
    }
  s.rect(4, 60, 76, 5, .6, STONE).mossy(false);
  Canvas c = s.render(5 * v + 1);
  c.rect(37, bucket, 11, 9, "#5a4630").rect(37, bucket, 11, 2, "#8a6c48");
  return {c};
}

// Whoever stands long enough on Audhumla has salt for a coat. The hats are still theirs.
PropArt salt_man(const PropLook &how) {
  int v = how.v;
  Sculpt s(34, 66);
  s.lathe(
    17, 20, 66, .62, SNOW, [&](double t) { return t < .12 ? 5 + 40 * t : 10 - 2.4 * std::sin(t * 3) + 4 * t * t; });
  s.blob({17, 15}, {6.5, 7.5}, .66, SNOW, .04, v);
  for (int k = 0; k < 9; k++) { // it has run down him
    int x = 8 + int(18 * noise(k, v, 4)), y = 28 + int(26 * noise(k, v, 5));
    s.rect(x, y, 1, 7, .85, SNOW);
  }
  s.rect(8, 30, 2, 18, .34, SNOW).rect(25, 30, 2, 18, .34, SNOW); // arms at his sides
  if (v == 0) s.rect(9, 8, 17, 3, .5, CLOTH_BLUE).rect(11, 2, 12, 7, .58, CLOTH_BLUE);
  if (v == 1) s.rect(7, 9, 20, 2, .4, IRON).rect(11, 0, 12, 9, .45, IRON);
  if (v == 2) s.blob({17, 8}, {8, 5}, .5, CLOTH).rect(16, 1, 3, 3, .8, SNOW);
  if (v == 3) s.blob({17, 9}, {11, 3}, .55, WICKER).blob({17, 6}, {6, 4}, .6, WICKER);
  Canvas c = s.render(9 * v + 2);
  c.rect(12, 15, 3, 1, "#6a7480").rect(19, 15, 3, 1, "#6a7480").rect(15, 20, 4, 1, "#7a8490"); // eyes shut
  return {c};
}
const Rows<Prop> here{{"headstone", headstone}, {"well", well}, {"salt_man", salt_man}};
} // namespace
