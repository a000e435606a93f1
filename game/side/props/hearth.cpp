// A fireplace of field stones, built into a wall that hides its flue: a house that has one is somebody's home.
#include "game/fx/pix.hpp"
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
constexpr int WIDE = 88, HIGH = 84, COURSE = 10, SHELF = 9; // pixels: of its picture, a row of stones, below its top
constexpr int MOUTH = 22, MOUTH_HIGH = 42;                  // half as wide as it is open
constexpr Color FIRE = "#ff9a3a";

PropArt hearth(const PropLook &how) {
  Sculpt s = how.sculpt(WIDE, HIGH);
  int middle = WIDE / 2;
  s.rect(8, SHELF + 4, WIDE - 16, HIGH - SHELF - 4, .1, SANDSTONE); // mortar
  for (int y = SHELF + 10, row = 0; y < HIGH; y += COURSE, row++)
    for (int x = 14 + row % 2 * 6, i = 0; x < WIDE - 10; x += 12, i++)
      s.blob({double(x), double(y)}, {6.2, 4.8}, .3 + .16 * noise(row, i, 3), SANDSTONE, .2, 9 * row + i);
  for (int i = 0; i < 7; i++) { // an arch over the fire
    Vec2 at = Vec2{double(middle), HIGH - MOUTH_HIGH + 18.} + polar(-PI * (i + .5) / 7, MOUTH + 4);
    s.blob(at, {6, 6}, .56, SANDSTONE, .15, i + 80);
  }
  s.blob({double(middle), HIGH - MOUTH_HIGH + 20.}, {MOUTH, 20}, .08, ASH);
  s.rect(middle - MOUTH, HIGH - MOUTH_HIGH + 20, 2 * MOUTH, MOUTH_HIGH - 20, .08, ASH);
  s.rect(2, SHELF, WIDE - 4, 6, .55, WOOD).rect(6, SHELF + 6, WIDE - 12, 2, .25, WOOD);
  s.rect(14, 1, 6, 8, .5, BRASS).rect(62, 3, 12, 6, .45, CLAY).rect(26, 5, 14, 4, .6, WOOD); // what collects there
  for (int k : {0, 1}) s.rect(middle - 14, HIGH - 7 + 3 * k, 28, 3, .4 - .1 * k, WOOD);
  Canvas c = s.render(how.v + 51), glow(WIDE, HIGH);
  glow.disc(middle, HIGH - 16, 22, soft(Color(1, .55, .2, .5)));
  return {c, glow};
}
void burns(const PropSite &s) {
  lights_up(s, {WIDE / 2, HIGH - 18}, 80, FIRE, .6);
  s.draw(9, [](Pen &p, double t) {
    for (int k = 0; k < 5; k++) p.pic(PIX::flame(int(9 * t) + 2 * k), {WIDE / 2 - 16 + 7 * k, HIGH - 12 - 3 * (k % 2)});
  });
}
const Rows<Prop> here{{"hearth", hearth, 1, MADE, burns}};
} // namespace
