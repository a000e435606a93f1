// What forty small ships left behind: the rack for their crews' mugs, on which one still hangs, and the last of them.
#include "game/fx/contact.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/sculpt.hpp"
using PIX::noise, PIX::snoise;

namespace {
// Forty hooks, in rows of eight. Below the last mug stands a name.
Image mugs(const Mural &m) {
  constexpr int ACROSS = 8, DOWN = 5, WIDE = 30, HIGH = 32;
  const Ramp wood = ramp_of(WOOD), brass = material_ramp("#a8823a"), blue = material_ramp("#4a7aa0");
  Canvas c(m.w(), m.h());
  // 12 pixels stay free at each side, and 48 rows are kept back, the lower ones for the name. At
  // 384 by 288 each hook gets 45 by 48, and the last one hangs at x 349, y 206.
  double pitch_x = (m.w() - 24.) / ACROSS, pitch_y = (m.h() - 48.) / DOWN;
  c.rect(0, 0, m.w(), m.h(), [&](double dx, double dy, int x, int y) {
    bool joint = y % 46 < 2;
    return pick(wood, .3 - .06 * dx - .1 * dy - (joint ? .25 : 0) + .14 * (snoise(x / 40., y / 3., 5) - .5), x, y);
  });
  c.rect(0, 0, m.w(), 4, wood[3]);
  for (int i = 0; i < ACROSS * DOWN; i++) {
    // i / ACROSS is a division of whole numbers and gives the row, so it has to come before
    // pitch_y turns the result into a double.
    int x = int(12 + (i % ACROSS + .5) * pitch_x), y = int(14 + i / ACROSS * pitch_y);
    for (int k = 0; k < HIGH; k++) // the wall is paler where a mug has hung for years
      for (int u = -WIDE / 2; u < WIDE / 2; u++)
        if (noise(x + u, y + k, 3) > .4) c.set_px(x + u, y + 8 + k, pick(wood, .48, x + u, y + k));
    c.rect(x - 1, y, 3, 9, brass[4]).rect(x - 1, y + 8, 7, 3, brass[3]).rect(x + 4, y + 4, 3, 6, brass[4]);
    // Every hook gets its pale patch and its brass; only number 39, the last, goes on to the mug.
    if (i < ACROSS * DOWN - 1) continue;
    c.line({x + 3., y + 10.}, {x - 1., y + 17.}, "#d8c8a0", 2); // it hangs by a loop of string
    c.disc(x + 14, y + 28, 9, tone(blue, .5, .2, .3)).disc(x + 14, y + 28, 5, wood[2]);
    c.rect(x - 14, y + 17, 26, 25, tone(blue, .6, .3, .1)).rect(x - 14, y + 17, 26, 3, blue[5]);
    c.rect(x - 14, y + 25, 26, 2, "#f0e8d0").rect(x - 14, y + 35, 26, 2, "#f0e8d0");
  }
  // This is the middle of the last column: 384 - 12 - 22.5 is 349.5, so the name stands under the
  // mug at any width.
  print(c, m.text, {m.w() - 12 - pitch_x / 2, m.h() - 12.}, "#f0e0b0");
  return c.outline(OUTLINE);
}

// A ship for one, and a lamp in her window.
constexpr Vec2 WINDOW{.66, .4};
Image small_ship(const Mural &m) {
  const Ramp paint = material_ramp("#a85a3c"), steel = material_ramp("#7a8288"), dark = material_ramp("#343a42");
  double w = m.w(), h = m.h();
  Canvas c(m.w(), m.h());
  auto at = [&](double x, double y) { return Vec2{x * w, y * h}; };
  // Shared by the fin and the body. Seams, rivets and chips go by the pixel in the picture and not
  // by the place in the shape, so they run on from one to the other.
  auto hull = [&](double dx, double dy, int x, int y) {
    bool seam = mod(x, 61) < 2 || mod(y, 47)<2, rivet = mod(x, 61)> 4 && mod(x, 61) < 7 && mod(y, 11) < 2;
    double chipped = .55 * snoise(x / 21., y / 13., 4) + .45 * snoise(x / 5., y / 4., 5) - .66; // bare, with an edge
    return pick(chipped > 0 ? steel : paint,
      .6 - .1 * dx - .34 * dy * abs(dy) - (seam ? .2 : 0) + (rivet ? .14 : 0) + .1 * (snoise(x / 30., y / 2., 6) - .5) -
        (abs(chipped - .01) < .01 ? .25 : 0),
      x, y);
  };
  // Engine, fin and legs come before the body, which covers their roots.
  c.poly({at(.02, .3), at(.13, .36), at(.13, .72), at(.02, .78)}, tone(dark, .6, .3, .2)); // the engine
  c.poly({at(.12, .26), at(.04, .02), at(.14, .02), at(.32, .24)}, hull);                  // her fin
  c.limb({at(.2, .86), at(.16, .98), at(.28, .98)}, {5, 5, 4}, steel[2])
    .limb({at(.72, .86), at(.78, .98), at(.66, .98)}, {5, 5, 4}, steel[2]);
  c.poly({at(.1, .34), at(.2, .22), at(.5, .16), at(.72, .16), at(.86, .28), at(.97, .5), at(.98, .62), at(.88, .78),
           at(.7, .88), at(.3, .88), at(.14, .76)},
    hull);
  c.disc(int(WINDOW.x * w), int(WINDOW.y * h), .17 * h, tone(steel, .6, .3, .3))
    .disc(int(WINDOW.x * w), int(WINDOW.y * h), .13 * h, "#3a2414");
  c.poly({at(.24, .36), at(.35, .34), at(.36, .56), at(.25, .57)}, tone(steel, .56, .2, .2)); // mended
  print(c, m.text, at(.46, .7), "#f4ead0");
  return c.outline(OUTLINE);
}
// Draws round its own origin, so it has to sit on the middle of the window. Six large, faint discs
// overlap, which makes the glow stronger towards the glass, and the bars come last so that they
// stand dark before the light.
struct WindowLamp : Node {
  double r = 0;
  void draw(Draw &d) override {
    double flicker = .85 + .1 * std::sin(7 * now.live) * std::sin(3.1 * now.live);
    for (int i = 6; i > 0; i--) d.disc({}, r * (1 + .32 * i), fade("#ffb050", .035 * flicker));
    d.disc({}, r, fade("#ffc868", .8 * flicker)).disc({0, .25 * r}, .32 * r, fade("#fff4d0", flicker));
    d.rect({-1.5, -r, 3, 2 * r}, "#4a3a30").rect({-r, -1.5, 2 * r, 3}, "#4a3a30");
  }
};
void keep_lamp(Node &on, const Mural &m) {
  // The share .13 is that of the dark glass in `small_ship`, so the light fills it to the rim.
  // Whoever changes one has to change the other.
  on.add<WindowLamp>([&](WindowLamp &l) { l.pos = round(WINDOW * Vec2{m.w(), m.h()}), l.r = .13 * m.h(); });
}

const Rows<Contact> sheets{{"murals_shepherd", [] {
                              return mural_sheet({{"mugs", 12, 9, {}, "ANNIE"}, {"small_ship", 14, 7, {}, "ANNIE"}});
                            }}};
const Rows<MuralKind> here{{"mugs", mugs}, {"small_ship", small_ship, keep_lamp}};
} // namespace
