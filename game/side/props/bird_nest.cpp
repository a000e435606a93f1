// Sticks and straw, trodden into a bowl. Some birds will be back soon.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
enum { LEFT, EGGS, CLUTCH }; // in one that was left lies a feather

PropArt bird_nest(const PropLook &how) {
  const Ramp twig{"#3a2a18", "#5a4226", "#7a5c36", "#9c7c4c", "#c0a06a", "#dcc490"};
  constexpr int W = 44, H = 20, MID = W / 2;
  Canvas c(W, H);
  if (how.v == LEFT)
    c.line({MID - 3, 9}, {MID + 4, 1}, "#e8ece8", 2).line({MID - 4, 10}, {MID + 5, 0}, "#9aa4a4");
  else
    for (int k = 0; k <= how.v; k++) {
      int x = MID - 4 * how.v + 8 * k;
      c.oval({x, 7}, {3.4, 4.4}, "#c4d8d0").rect(x - 2, 4, 2, 2, "#f0f8f4").dot({x + 1, 6}, "#6a7a70");
    }
  c.oval({MID, 13}, {17, 6}, twig[1]);
  for (int i = 0; i < 70; i++) { // each lies along the bowl, and some stick out
    double u = 2 * noise(i, 1, how.v) - 1, high = noise(i, 2, how.v), half = 3 + 3 * noise(i, 3, how.v);
    Vec2 mid{MID + 15 * u, 18 - 3 * u * u - (9 - 3 * u * u) * high};
    Vec2 way{half, half * (.5 * (noise(i, 4, how.v) - .5) - .5 * u)};
    c.line(mid - way, mid + way, twig[size_t(1 + 3.9 * clamp(.8 * high + .3 * (noise(i, 5, how.v) - .5), 0, 1))]);
  }
  return {c.outline(OUTLINE)};
}
const Rows<Prop> here{{"bird_nest", bird_nest, 3}};
} // namespace
