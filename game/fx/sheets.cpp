/*
 * Paints sample sheets of the drawing tools and effects, so that they can be looked at side by
 * side. pens runs the Pen's shapes through four columns with different settings, particles lays
 * the named textures out in rows, and explosions and blasts show one effect at several ages. The
 * table at the end pairs each sheet's name with its function.
 */
#include "game/fx/contact.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"

namespace {
constexpr Color HIDE = "#6a7078", LIGHT = "#a8b0b8", EYE = "#ffe080", RUST = "#a86a3a", BELLY = "#d8b898";

void beast(Pen p, double t) {
  // The far legs come before the body, which covers their tops, and the near ones after it. Half a
  // turn between the two phases makes the pairs step in turn.
  p.legs({-34, 22}, 8, 30, t + PI, 9, 8, darken(HIDE, .4));
  p.limb({{-40, 4}, {-62, 0}, {-78, -12}}, 12, 3, HIDE);
  p.dome({0, 14}, 44, 34, HIDE).blob({0, 10}, {42, 10}, darken(HIDE, .2), 3);
  p.legs({-26, 30}, 8, 30, t, 9, 8, HIDE);
  p.beads({-30, -6}, {30, -6}, 7, 2.5, RUST).strands({-24, 16}, {24, 16}, 7, 10, t, BELLY);
  p.limb({30, 0}, {44, -8}, {54, -4}, 18, 12, LIGHT).poly({{50, -12}, {72, 0}, {52, 4}}, LIGHT);
  p.eyes({50, -9}, {6, 1}, 2, 2, INK, "#9ad8ff").raw().disc({64, -1}, 1, EYE);
}
void moth(const Pen &p, double t) {
  double beat = std::sin(t) * 10;
  p.halo({}, 40, {"#ffd27a", .4});
  // As `beat` grows the lower tips sink and the upper ones rise, so the wings spread and close
  // together.
  p.wings({{3, 2}, {30, 4}, {34, 22 + beat / 2}, {4, 16}}, "#5a4a7a", "#2a2040");
  p.wings({{3, -6}, {44, -28 - beat}, {46, -6}, {6, 4}}, "#b8a8c8", "#7a6a8a");
  p.blob({0, 4}, {6, 16}, "#c8b8d8").disc({0, -12}, 6, "#b8a8c8").feelers({2, -17}, {16, -34}, "#7a6a8a", 4);
  p.eyes({-3, -13}, {6, 0}, 2, 1.5, INK, EYE);
}

Image pens() {
  // The columns differ by `i`: odd ones face left and use a grid of 2, the last one flashes, and
  // the third has its moth turned.
  return contact::drawing({630, 320}, 2, [](Draw &d) {
    for (int i = 0; i < 4; i++) {
      Pen p(d);
      p.at = {90 + 155 * i, 50};
      p.dir = i % 2 ? -1 : 1;
      p.flash = i == 3;
      beast(p, i * .9);
      p.at = {80 + 155 * i, 130};
      moth(i == 2 ? p.turned({}, .5) : p, i * 1.6);
      // The flash is for the two creatures; the plain shapes below keep their colours.
      p.flash = false;
      p.grid = 1 + i % 2;
      p.at = {80 + 155 * i, 200};
      // Radii run from .5 to 5.5, which shows how small discs and rings round to pixels.
      for (int r = 0; r < 6; r++) p.disc({-40 + 13 * r, 0}, .5 + r, LIGHT).ring({-40 + 13 * r, 16}, .5 + r, EYE);
      p.line({-40, 28}, {30, 34}, RUST)
        .line({-40, 34}, {30, 44}, RUST, 3)
        .path({{-40, 50}, {0, 44}, {20, 60}, {36, 44}}, {"#7fdcff", .5}, 4);
      p.arc({0, 70}, 12, PI, 1.7 * PI, EYE, 3)
        .stars({30, 68}, 14, 4, 3, i, "#fff0a0")
        .floor_mark({-30, 80}, 18, i / 3., "#ff5a4a");
      p.box({-46, 58, 20, 12}, EYE, 2);
    }
  });
}
Image particles() {
  return contact::drawing({420, 150}, 3, [](Draw &d) {
    Pen p(d);
    double x = 4;
    for (const char *name : {"px1", "px2", "px3", "mote", "star", "spark", "spark_long", "drop", "flake", "leaf",
           "leaf2", "ring", "chunk", "chunk_big", "ember", "smoke", "wisp", "puff"}) {
      Texture t = PFX::tex(name);
      d.pic(t, {x, 4});
      x += t.w() + 8;
    }
    x = 10;
    for (const char *name : {"glow8", "glow16", "glow32", "glow64"}) {
      Texture t = PFX::tex(name);
      d.pic(t, {x, 44 - t.h() / 4.}, "#ffd27a");
      x += t.w() + 8;
    }
  });
}
Image explosions() {
  auto row = [](Vec2 size, double r, Color tint) {
    return contact::ages(size, 2, {.02, .07, .13, .2, .3, .42, .55, .75}, [=] { explosion({}, r, tint); });
  };
  return contact::column({row({40, 30}, 5, "#7fffd4"), row({70, 50}, 14, "#ff6a4a"),
    contact::ages({78, 70}, 3, {.02, .07, .13, .2, .3}, [=] { explosion({}, 30, "#ffb347"); }),
    row({78, 70}, 30, "#8ad0ff")});
}
Image blasts() {
  return contact::column({contact::ages({300, 220}, 1, {.05, .2, .4, .7}, [] { explosion({}, 60, "#ffb347"); }),
    contact::ages({300, 300}, 1, {.1, .3, .6, 1}, [] { explosion({}, 120, "#b070ff"); })});
}
// The sheet functions are local to this namespace, so this table is the way to reach them.
const Rows<Contact> here{{"pen", pens}, {"particles", particles}, {"explosions", explosions}, {"blasts", blasts}};
} // namespace
