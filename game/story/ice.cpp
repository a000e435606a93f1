// Myr: the white fleet measures the ice, and who stands in it.
#include "game/fx/trooper_art.hpp"
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/backdrop/scenery.hpp"
#include "game/story/cast.hpp"

namespace {
// From dark to light; it is shaded through pick and also indexed directly, so a change in its
// number of colours shifts both.
const Ramp ICE{"#050d1e", "#0c2444", "#184a7a", "#3a80b4", "#82c4e8", "#d8f2ff"};

// The plain, at dusk.

constexpr int W = 320, H = 180, GROUND = 112;
struct Plain : Scenery {
  void build() override {
    // The sky brightens downward, and most around column 210, where the sun went down; at column 0
    // the shade is .17 lower on the same row.
    rect(0, 0, w, h, [](double, double, int x, int y) { // the last light
      return pick(
        Ramp{"#060a1c", "#0e1c3c", "#1e3a64", "#4a6c94", "#a88ca4", "#e8b4a0"}, y / 104. - .0008 * abs(x - 210), x, y);
    });
    // The row is rolled once because it is used twice: it also sets how strongly the star shows,
    // half as much at row 35 as at the top.
    for (int i = 0; i < 70; i++)
      if (int y = dice(0, 60); true)
        set_px(dice(0, w), y, mix(Color("#1e3a64"), Color(), real(.3, .9) * (1 - y / 70.)));
    // Each curtain blends into the pixel that is already there, so stars and other curtains show
    // through. That is why it comes after the sky and before the mountains. The dither threshold
    // sinks from .6 to zero at the eighteenth row, which frays the lower edge.
    for (int i = 0; i < 3; i++) { // northern lights
      for (int x = 0; x < w; x++) {
        int top = int(18 + 10 * i + 9 * std::sin(x * .021 + 2 * i) + 4 * std::sin(x * .07 + i));
        for (int y = 0; y < 22; y++)
          if (PIX::dither(x, top + y) < .6 - y / 30.)
            set_px(x, top + y, mix(Color(get_px(x, top + y)), i % 2 ? Color("#7fffd4") : "#9a8cff", .28));
      }
    }
    Tops far = skyline(GROUND - 12, {{3, 10}, {7, 6}});
    for (int i = 0; i < 6; i++) peak(far, 20 + 56 * i, 84 + dice(0, 22), 44);
    land(far, shades("#4a6a94", .8), {.mist = "#8a9cb8", .deep = 70, .snow = "#c8d8ec", .snow_line = GROUND - 12});
    // Covers whatever the mountains left below the horizon. Multiplying y by 4 flattens the noise
    // into long drifts, and the shade sinks from .84 at the horizon to about .28 at the lower
    // edge.
    rect(0, GROUND, w, h - GROUND, [](double, double, int x, int y) {
      double drifts = PIX::snoise(x + 2 * y, y * 4, 5, 22);
      return pick(ICE, .84 - (y - GROUND) / 120. + .3 * (drifts - .5), x, y, SOFT);
    });
    for (int i = 0; i < 12; i++) { // what sticks out of it
      int x = dice(0, w), high = dice(3, 12);
      poly({{x - high * .5, GROUND + 2}, {x - 1, GROUND - high}, {x + high * .4, GROUND + 2}}, ICE[3]);
      line({x - 1, GROUND - high}, {x - high * .4, GROUND + 1}, ICE[5]);
    }
  }
};
Canvas paint_plain(const int *) { return Canvas(Plain().paint({.gen = "", .w = W, .h = H, .seed = 4}, "").image); }

Canvas paint_lander(const int *) {
  const Ramp white = material_ramp("#d8dde6");
  Canvas c(120, 56);
  for (int x = 0; x < 104; x++) {
    // The two slopes meet near row 11 at x = 70; from there the nose falls to about row 25. The
    // hull's underside is row 37 throughout.
    int top = int(x < 70 ? 20 - .13 * x : 11 + .42 * (x - 70));
    c.rect(x + 6, top, 1, 38 - top, [&](double, double, int px, int y) {
      return y < top + 2
        ? white[5]
        : pick(white, .86 - .018 * (y - top) - (y > 32 ? .3 : 0) - (x % 17 == 0 ? .15 : 0), px, y, SOFT);
    });
  }
  for (int x = 16; x < 80; x += 12) c.rect(x, 25, 7, 3, "#2a3040").rect(x, 25, 3, 1, "#ffd890");
  c.poly({{82, 18}, {92, 18}, {101, 25}, {84, 25}}, "#7fd8ff").line({83, 18}, {91, 18}, "#e8f8ff");
  // The feet end on row 48 of 56, 20 below the middle, so the scene can set the picture at FLOOR -
  // 20 and have it stand on the ice.
  for (int x : {18, 56, 94}) c.rect(x, 38, 3, 10, white[0]).rect(x - 3, 47, 9, 2, white[1]);
  c.line({8, 34}, {1, 46}, white[1], 2);
  return c.outline(INK);
}

void myr_landing(const View &v) {
  constexpr int FLOOR = GROUND - 68;
  v.backdrop("myr_plain", paint_plain);
  v.rect({-148, FLOOR, 106, 3}, fade(ICE[1], .5));
  v.pic(sprite("lander", {}, paint_lander), {-96, FLOOR - 20});
  v.light({-40, FLOOR + 2}, {60, 12}, fade("#ffe0b0", .35 + .05 * std::sin(9 * v.t)));
  // The troopers walk 32 pixels and stop. The same value freezes their step below, where march <
  // 32 turns the frame counter into zero.
  double march = 4 * min(v.t, 8);
  for (int i = 0; i < 3; i++) {
    // Rounded to whole pixels, so that figure, shadow and instrument move together without
    // smearing.
    Vec2 at = floor({18 + 46 * i - march, FLOOR - 30 + i % 2});
    v.rect({at.x + 8, at.y + 35, 24, 2}, fade(ICE[1], .6));
    v.d->pic(sprite("trooper", {pack(TROOPER_WHITE), (v.turn(6, 4) * (march < 32) + 2 * i) % 4}, paint_trooper), at);
    // Lit for two of four quarters, each trooper a quarter ahead of the one before, so the three
    // never blink as one.
    bool lit = (int(4 * v.t) + i) % 4 < 2; // what it holds hums at the ice
    v.here(at + Vec2{1, 14})
      .rect({0, 0, 14, 11}, INK)
      .rect({1, 1, 12, 9}, "#8a8474")
      .rect({3, 3, 8, 1}, lit ? GOLD : darken(GOLD, .4))
      .rect({4, 6, 6, 1}, lit ? GOLD : darken(GOLD, .4));
    if (lit) v.light(at + Vec2{6, 32}, {20, 8}, fade(GOLD, .5));
  }
}

// Below it.

Canvas paint_cave(const int *) {
  constexpr int CW = 214, CH = 120;
  Canvas c(paint(CW, CH, [](int x, int y) -> Rgba {
    double behind = 1 - std::hypot((x - 107) / 95., (y - 40) / 62.); // daylight from above, through metres of ice
    // The fold is a contour: only where the noise passes close to .5 is it under .03, which draws
    // thin bright veins through the ice.
    double wall = PIX::snoise(x + .5 * y, y * .45, 361, 13), fold = abs(PIX::snoise(x, y * .5, 362, 24) - .5);
    double shade = .16 + .5 * max(behind, 0) + .26 * (wall - .5) + (fold < .03 ? .18 : 0);
    // The floor replaces the wall's shade rather than adding to it, so the daylight above has no
    // part in it.
    if (y > 86)
      shade = .5 - (y - 86) / 60. - abs(x - 107) / 260. + .16 * (PIX::snoise(x, y * 4, 5, 12) - .5); // the floor
    return pick(ICE, shade, x, y, SOFT);
  }));
  for (int i = 0; i < 26; i++) { // icicles
    // Within 34 columns of the middle the length is held to 6, which leaves the view of the figure
    // free.
    int x = int(CW * PIX::noise(i, 7, 362)), length = 6 + int(22 * PIX::noise(i, 8, 362)) * (abs(x - 107) > 34 ? 1 : 0);
    for (int y = 0; y < length; y++) {
      int half = (length - y) / 7;
      c.rect(x - half, y, 2 * half + 1, 1, ICE[2]).rect(x - half, y, half + 1, 1, ICE[4]);
    }
    c.set_px(x, length, ICE[5]);
  }
  return c;
}

constexpr int BW = 64, BH = 84;
Canvas paint_block(const int *) {
  return Canvas(paint(BW, BH, [](int x, int y) -> Color {
    auto n = [](int a, int b) { return PIX::noise(a, b, 14); };
    // The distance to the nearest side, less a chip that changes every few pixels, so the outline
    // breaks in steps. Negative means outside.
    double edge = min(
      min(x - 4 * n(y / 9, 1), BW - 1 - x - 4 * n(y / 7, 2)), min(y - 3 * n(x / 8, 3), BH - 1 - y - 4 * n(x / 10, 4)));
    // Cuts the four corners by different amounts. The factor .7 turns a sum of x and y into a
    // distance across the slant: at (4, 4) it gives (8 - 12) * .7 = -2.8, which is outside.
    edge = min(edge, min(min(x + y - 12, BW - 1 - x + y - 16), min(x + BH - 1 - y - 8, BW + BH - 2 - x - y - 6)) * .7);
    if (edge < 0) return {0, 0, 0, 0};
    // The 40 keeps the second cell index positive, at least 14 before the division, since
    // truncation toward zero would otherwise make a double-sized facet.
    double facet = PIX::noise(int((x + .5 * y) / 16), int((y - .4 * x + 40) / 20), 13),
           shade = .36 + .3 * facet - y / 350.;
    // Thin in the middle, so the figure drawn beneath can be seen, and nearly opaque at the rim,
    // which gives the block its edge.
    double alpha = edge > 9 ? .2 + .12 * facet : .6;
    if (edge < 3) shade += .34, alpha = .95;
    Color p = pick(Ramp{ICE[2], ICE[3], ICE[4], ICE[5], to8(Color())}, shade, x, y);
    return fade(p, alpha);
  }));
}

void ice_figure(const View &v) {
  v.backdrop("ice_cave", paint_cave);
  constexpr Vec2 AT{0, -2};
  v.light(AT, {76, 60}, fade(FROST, .5)).rect({-34, 38, 68, 3}, fade(ICE[0], .4));
  Look him = PERSON::look("moss");
  Draw &d = *v.d;
  // The place without arguments at the end of this chain puts the drawing position back, or what
  // follows would be shifted too.
  d.place(AT + Vec2{0, 4}, 0, {1, 1});
  d.pic(
     PIXEL::frame({.lean = -.08, .arm_back = {.5, .5}, .arm_front = {.9, 1.1}, .head_tilt = -.5, .eye = "closed"}, him),
     PIXEL::OFFSET, {.62, .82, 1})
    .place();
  double beat = envelope(v.t, 2.6, .12, .1, .9); // once, and then for a long time nothing
  v.light(AT + Vec2{-1, 2}, {16, 14}, {1, .45, .35, .8 * beat});
  // The block goes over both the figure and the heart's light, so that they seem to be inside it.
  v.pic(sprite("ice_block", {}, paint_block), AT);

  int cracks = v.panel > 1 ? 8 : min(int(4 * v.t), 8); // it gives a little as you come near, and stays so
  // Six cracks spread from one point; 6 * 1.05 is about a full turn. Each further point is
  // measured from that start and not from the last point, so a crack can waver but not curl back.
  for (int i = 0; i < 6; i++) {
    std::vector<Vec2> line{AT + Vec2{12, 20}};
    for (int j = 0; j < cracks; j++) {
      Vec2 p = line[0] + polar(1.05 * i + .3 + .3 * std::sin(2.1 * i + j), 5 + 4.5 * j);
      // The block reaches 32 by 42 from its middle; stopping at 27 by 36 keeps the cracks off its
      // ragged rim.
      if (abs(p.x - AT.x) > 27 || abs(p.y - AT.y) > 36) break;
      line.push_back(p);
    }
    // Before the first step there is only the starting point, which makes no line.
    if (line.size() > 1) v.path(line, {1, 1, 1, .75});
  }
}

const Rows<Tableau> here{
  {"myr_landing", myr_landing,
    {{.tex = "flake",
      .amount = 60,
      .lifetime = 7,
      .dir = {-1, .35},
      .spread = 14,
      .speed = {30, 80},
      .colors = PFX::fade_in_out("#e8f6ff", .7)}},
    2},
  {"ice_figure", ice_figure,
    {{.tex = "flake",
       .amount = 50,
       .lifetime = 8,
       .dir = {.3, 1},
       .spread = 20,
       .speed = {15, 35},
       .colors = PFX::fade_in_out("#e8f6ff", .8)},
      {.tex = "star",
        .amount = 10,
        .lifetime = 1.2,
        .rect = {70, 90},
        .colors = PFX::fade_in_out(lighten(FROST, .4), .9)}},
    3},
};
} // namespace
