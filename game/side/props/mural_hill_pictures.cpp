// Framed pictures of one hill. Seen in a row, the chalk horse on it gets up, shakes itself and runs off to the right.
#include "game/fx/solid.hpp"
#include "game/side/props/mural.hpp"

namespace {
constexpr int RIM = 6;
constexpr Color CHALK = "#f2eee0", TURF = "#2e4a24";
using Strokes = std::vector<std::vector<Vec2>>; // round the middle of the hill's brow

// A pose is a list of strokes, and a stroke a line through its points, in unscaled pixels with y
// downward. The offsets run from 48 left to 80 right, so a narrow picture cuts the last horse off.
// The fifth pose is empty and leaves the hill bare.
const Strokes POSES[] = {{{{-46, 20}, {-34, 10}, {-8, 6}, {18, 8}, {32, -4}, {46, 4}},
                           {{-30, 12}, {-12, 22}, {-30, 24}}, {{16, 9}, {34, 20}, {14, 24}}},
  {{{-48, 24}, {-28, 18}, {-14, 0}, {6, -14}, {18, -32}, {34, -26}}, {{-26, 18}, {-6, 14}, {0, 24}},
    {{6, -14}, {14, 4}, {12, 24}}, {{2, -10}, {4, 6}, {24, 22}}},
  {{{-46, -18}, {-30, -6}, {-4, -2}, {18, -6}, {30, -24}, {44, -14}}, {{-30, -6}, {-34, 8}, {-28, 24}},
    {{-24, -4}, {-18, 10}, {-22, 24}}, {{16, -5}, {12, 10}, {16, 24}}, {{18, -6}, {26, 8}, {24, 24}},
    {{-18, -18}, {-22, -26}}, {{-2, -16}, {-2, -26}}, {{12, -20}, {16, -30}}, {{48, -26}, {56, -32}}},
  {{{54, 0}, {60, -9}, {70, -9}, {76, 0}, {73, 12}, {57, 12}, {54, 0}}, {{57, 12}, {54, 28}}, {{73, 12}, {80, 24}},
    {{65, -8}, {62, 4}, {66, 18}}, {{66, -9}, {72, -22}}, {{72, -22}, {70, -28}}, {{72, -22}, {77, -27}}},
  {}};

Image hill_picture(const Mural &m) { // number: which of them, from the left
  // Without a number the first pose is shown; one out of range is clamped to 0 to 4, so 9 gives
  // the bare hill and the index into POSES stays valid.
  int w = m.w(), h = m.h(), n = m.args.empty() ? 0 : clamp(m.args[0], 0, int(std::size(POSES)) - 1);
  Canvas c(w, h);
  const Ramp gilt = material_ramp("#a8782e");
  c.rect(0, 0, w, h, tone(gilt, .55, .2, .3));
  Vec2 brow{w / 2., .62 * h};
  for (int y = RIM; y < h - RIM; y++)
    for (int x = RIM; x < w - RIM; x++) {
      // The brow is a parabola: .36 of the height in the middle, .635 at the sides, where u is .5.
      double u = (x - brow.x) / w, top = .36 * h + 1.1 * h * u * u, paint = .08 * PIX::noise(x / 3, y / 2, n);
      Color sky = mix(Color("#7a8ec0"), "#f4b878", clamp(y / (.7 * h), 0, 1));
      Color grass = mix(Color("#86a850"), "#4a6e34", clamp((y - top) / (.6 * h), 0, 1));
      c.set_px(x, y, darken(y < top ? sky : grass, paint + (x == RIM || y == RIM ? .4 : 0)));
    }
  // The whole horse is laid down in dark turf before the chalk goes over it; stroke by stroke, a
  // later dark edge would cut through chalk already drawn.
  for (auto [ink, wide] : {std::pair{TURF, 7}, {CHALK, 4}})
    for (const std::vector<Vec2> &stroke : POSES[n])
      for (size_t i = 1; i < stroke.size(); i++) c.line(brow + stroke[i - 1], brow + stroke[i], ink, wide);
  return c.outline(INK);
}
const Rows<MuralKind> here{{"hill_picture", hill_picture}};
} // namespace
