/*
 * Runes are kept as lines between points in a box one high, and scaled to pixels only when an
 * image is made. The widest point of a rune sets the width of its image, then each line is drawn
 * as a close row of square dots. A name that is not in the table has no strokes and gives a blank
 * image.
 */
#include "game/fx/runes.hpp"

namespace Runes {
const std::map<std::string, std::vector<Stroke>, std::less<>> SHAPES{
  {"f", {{{0, 0}, {0, 1}}, {{0, .4}, {.5, 0}}, {{0, .75}, {.5, .35}}}},
  {"u", {{{0, 1}, {0, 0}, {.55, .35}, {.55, 1}}}},
  {"th", {{{0, 0}, {0, 1}}, {{0, .2}, {.4, .5}, {0, .8}}}},
  {"a", {{{0, 0}, {0, 1}}, {{0, 0}, {.5, .3}}, {{0, .35}, {.5, .65}}}},
  {"r", {{{0, 1}, {0, 0}, {.45, .25}, {0, .5}, {.45, 1}}}},
  {"k", {{{.45, .1}, {0, .5}, {.45, .9}}}},
  {"g", {{{0, 0}, {.6, 1}}, {{.6, 0}, {0, 1}}}},
  {"w", {{{0, 1}, {0, 0}, {.4, .25}, {0, .5}}}},
  {"h", {{{0, 0}, {0, 1}}, {{.5, 0}, {.5, 1}}, {{0, .35}, {.5, .65}}}},
  {"n", {{{.25, 0}, {.25, 1}}, {{0, .35}, {.5, .65}}}},
  {"i", {{{.3, 0}, {.3, 1}}}},
  {"j", {{{.25, 0}, {0, .25}, {.25, .5}}, {{.35, .5}, {.6, .75}, {.35, 1}}}},
  {"ei", {{{.275, 0}, {.275, 1}}, {{.275, 0}, {.55, .25}}, {{.275, 1}, {0, .75}}}},
  {"p", {{{0, 0}, {0, 1}}, {{0, 0}, {.25, .25}, {.5, 0}}, {{0, 1}, {.25, .75}, {.5, 1}}}},
  {"z", {{{.3, 0}, {.3, 1}}, {{0, 0}, {.3, .4}, {.6, 0}}}},
  {"s", {{{.5, 0}, {0, .35}, {.5, .65}, {0, 1}}}},
  {"t", {{{.3, 0}, {.3, 1}}, {{0, .35}, {.3, 0}, {.6, .35}}}},
  {"b", {{{0, 0}, {0, 1}}, {{0, 0}, {.4, .25}, {0, .5}, {.4, .75}, {0, 1}}}},
  {"e", {{{0, 1}, {0, 0}, {.275, .3}, {.55, 0}, {.55, 1}}}},
  {"m", {{{0, 0}, {0, 1}}, {{.55, 0}, {.55, 1}}, {{0, 0}, {.55, .5}}, {{.55, 0}, {0, .5}}}},
  {"l", {{{0, 1}, {0, 0}, {.45, .35}}}},
  {"ng", {{{.3, .2}, {.6, .5}, {.3, .8}, {0, .5}, {.3, .2}}}},
  {"d", {{{0, 1}, {0, 0}, {.6, 1}, {.6, 0}, {0, 1}}}},
  {"o", {{{0, 1}, {.6, .4}, {.3, 0}, {0, .4}, {.6, 1}}}},
};

// The empty list is static because a reference to it is returned. The map's std::less<> lets it be
// searched by string_view without building a string.
static const std::vector<Stroke> &strokes(std::string_view rune) {
  static const std::vector<Stroke> none;
  auto found = SHAPES.find(rune);
  return found == SHAPES.end() ? none : found->second;
}

double width_of(std::string_view rune) {
  // Narrow and unknown runes still take .3 of the height.
  double w = .3;
  for (const Stroke &stroke : strokes(rune))
    for (Vec2 p : stroke) w = max(w, p.x);
  return w;
}

Image rune_image(std::string_view rune, int height, Color color, int thickness) {
  Image out(int(std::ceil(width_of(rune) * (height - 1))) + 3 + thickness, height + 2 + thickness);
  auto dot = [&](Vec2 p) {
    for (int y = 0; y < thickness; y++)
      for (int x = 0; x < thickness; x++)
        out.set(clamp(int(p.x) + x, 0, out.w - 1), clamp(int(p.y) + y, 0, out.h - 1), color);
  };
  for (const Stroke &stroke : strokes(rune))
    for (size_t i = 1; i < stroke.size(); i++) {
      // Scaling by height - 1 puts the lowest point on the last row inside the margin: with a
      // height of 11, y runs from 1 to 11.
      Vec2 a = stroke[i - 1] * (height - 1) + Vec2{1, 1}, b = stroke[i] * (height - 1) + Vec2{1, 1};
      // One step more than the longer side has whole pixels keeps each step under a pixel, so the
      // line has no gaps: 10 rows are walked in 11 steps.
      int n = int(max(abs(b.x - a.x), abs(b.y - a.y))) + 1;
      for (int k = 0; k <= n; k++) dot(round(mix(a, b, double(k) / n)));
    }
  return out;
}
} // namespace Runes
