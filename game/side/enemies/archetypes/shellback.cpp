// Crawlers under a shell that turns shots: from behind, from above or with a charged one they are hurt.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"

namespace {
// Describes an armoured walker built on CRAWLER: it supplies numbers, a picture and a guard
// against hits, but no behave of its own. paint draws one of four walking frames from a packed
// colour and a frame number, back to front: legs, plated shell, then the head plate over its front
// edge. With rushes and turns_on_hit off, crawl keeps to its patrol and rile returns at once.
constexpr int STEPS[] = {0, 1, 0, -1};
constexpr int PLATES[] = {5, 10, 16, 22, 28, 34, 38}; // where they begin

Canvas paint(const int *k) {
  Color color = unpack(k[0]);
  int f = k[1];
  Ramp m = material_ramp(color), dark = material_ramp(darken(color, .4)),
       plate = material_ramp(mix(color, Color("#c8d4e4"), .35)), shell = lit(m), face = lit(plate);
  Canvas c(40, 28);
  for (int i = 0; i < 4; i++) {
    int x = 12 + 7 * i, s = STEPS[(f + i) % 4];
    c.line({x, 21}, {x + s, 25}, dark[2], 2).dot({x + s - 1, 26}, dark[4]).dot({x + s, 26}, dark[3]);
  }
  c.rect(8, 19, 29, 4, dark[1]);
  for (int i = 0; i < 6; i++)
    for (int x = PLATES[i]; x < PLATES[i + 1]; x++) {
      double k = (x - 21.5) / 16.5;
      // The arch: at x 5, k is -1 and top is 20, the base line; near x 21 the root is almost 1 and
      // top is 4.
      int top = int(std::lround(20 - 16 * std::sqrt(max(0, 1 - k * k))));
      double across = double(x - PLATES[i]) / (PLATES[i + 1] - PLATES[i]);
      for (int y = top; y <= 20; y++) {
        // At x 5 top is already 20, so the divisor is held at 1 or it would be zero.
        double depth = double(y - top) / max(20 - top, 1);
        c.set_px(x, y, pick(shell, .95 - .5 * depth - .3 * across - .006 * (x - 5), x, y, SOFT));
      }
      c.set_px(x, top, m[across < .5 && x < 26 ? 5 : 4]);
      if (i && x == PLATES[i]) c.line({x, top + 1}, {x, 20}, m[0]);
    }
  c.line({5, 20}, {37, 20}, m[1]);
  c.poly({{0, 17}, {8, 4}, {15, 7}, {15, 13}, {9, 21}},
    [&](double, double, int x, int y) { return pick(face, .95 - .035 * (y - 4) - .025 * x, x, y, SOFT); });
  c.line({15, 7}, {15, 13}, m[0]).line({15, 13}, {9, 21}, plate[1]).line({1, 16}, {8, 5}, plate[5]);
  for (Vec2 rivet : {Vec2{9, 8}, {6, 13}, {11, 14}}) c.dot(rivet, plate[1]).dot(rivet - Vec2{1, 1}, plate[5]);
  c.rect(8, 20, 3, 1, "#d83a3a").dot({9, 20}, "#ffd0c0");
  return c.outline(INK);
}
} // namespace

const Kind SHELLBACK{"shellback", &CRAWLER, 4, {32, 22}, "#6d7a8a",
  {.contact_damage = 2,
    .speed = 45,
    .rushes = false,
    .turns_on_hit = false,
    .draw =
      [](Creature &c, Pen &p) {
        p.blit("shellback", {pack(c.color), int(c._t * 8) % 4}, paint, {0, -3});
      },
    .blocks = [](Creature &c, const Impact &hit) { return c.guards(hit, .8); }}};
namespace {
const Rows<Kind> here{SHELLBACK};
}
