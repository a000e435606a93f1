// The dig in the jungle, on the morning when the door moved.
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/backdrop/scenery.hpp"
#include "game/story/cast.hpp"

namespace {
constexpr int W = 320, H = 180, GROUND = 114; // rows of the picture
// Added to a picture position, this gives its place in the scene: the ground row 114 becomes y 46
// and the door's column 250 becomes x 90. dig_camp uses it to put people and light on the painted
// ground.
constexpr Vec2 CORNER{-160, -68};
constexpr int DOOR = 250;

struct Camp : Scenery {
  Ramp stone = shades("#5a6a62"), moss = shades("#3e7a34");

  void ruin() { // steps of a buried temple, and the door at their foot
    for (int i = 0; i < 5; i++) {
      // The half widths shrink 78, 66, 54, 42, 30 while the tops climb 94, 74, 54, 34, 14. Slabs
      // are 21 high on steps of 20, so neighbours overlap by a row and no gap shows.
      int half = 78 - 12 * i, y = GROUND - 20 * (i + 1);
      slab(DOOR - half, y, 2 * half, 21, stone);
      for (int x = DOOR - half + 6 + 7 * (i % 2); x < DOOR + half - 4; x += 15) rect(x, y + 2, 1, 18, stone[1]);
      rect(DOOR - half, y + 10, 2 * half, 1, stone[1]);
      for (int x = DOOR - half; x < DOOR + half; x += dice(3, 12)) leaves({x, y}, {dice(3, 9), dice(2, 3)}, moss, .05);
    }
    slab(DOOR - 22, GROUND - 46, 44, 46, shades("#6e7c70"));
    rect(DOOR - 26, GROUND - 50, 52, 6, stone[3]).rect(DOOR - 26, GROUND - 45, 52, 1, stone[0]);
    rect(DOOR - 14, GROUND - 38, 28, 38, "#0a1210"); // the door, black, with a seam
    for (int s : {-1, 1}) rect(DOOR + s * 18 - 1, GROUND - 38, 2, 34, stone[0]);
  }
  void tent(int x, const Ramp &cloth) {
    for (int y = 0; y < 34; y++) {
      // Grows from 2 at the top to about 35 in the last row; the square term flares the hem.
      double half = 2 + .8 * y + .006 * y * y;
      for (int dx = -int(half); dx <= int(half); dx++) {
        double fold = .12 * std::sin(dx * .35 + y * .05);
        // The left half is lit at .8 and the right at .34, so the ridge reads as an edge. The sine
        // adds folds that slant with y, and the last term darkens the cloth by .13 toward the
        // ground.
        set_px(x + dx, GROUND - 34 + y, pick(cloth, (dx < 0 ? .8 : .34) + fold - .004 * y, x + dx, y, SEAM));
      }
    }
    poly({{x - 6, GROUND}, {x, GROUND - 22}, {x + 6, GROUND}}, "#ffc870"); // a lamp inside
    poly({{x - 3, GROUND}, {x, GROUND - 14}, {x + 3, GROUND}}, "#fff0b8");
    line({x, GROUND - 34}, {x, GROUND - 38}, "#2a1c12");
  }
  void crate(int x, int y) {
    slab(x, y, 15, 13, shades("#7a5a34"));
    box_edge(x, y, 15, 13, "#3a2818");
    line({x + 1, y + 11}, {x + 13, y + 1}, "#4a3420");
  }
  void box_edge(int x, int y, int w, int h, Color c) {
    rect(x, y, w, 1, c).rect(x, y + h - 1, w, 1, c).rect(x, y, 1, h, c).rect(x + w - 1, y, 1, h, c);
  }

  // Paints from far to near, since later shapes cover earlier ones: mist, two rows of trees, the
  // temple, big trunks and hanging leaves, then tents and crates. The soil comes late and covers
  // what reaches below GROUND, such as the last row of the lowest slab.
  void build() override {
    rect(0, 0, w, h, [&](double, double, int x, int y) { // morning mist among far trees
      return pick(
        Ramp{"#2c5a4c", "#4a7e64", "#78a87c", "#aed098", "#e0ecb8"}, 1 - y / 150. - .0012 * abs(x - 90), x, y);
    });
    Ramp far = shades("#5e9470", .6), mid = shades("#2e6444", .8), near = shades("#143624", .9);
    for (int i = 0; i < 13; i++) body(dice(0, w), 0, GROUND, 2, 4, far, .1);
    thicket(skyline(GROUND - 34, {{5, 14}, {13, 8}}), far);
    for (int i = 0; i < 6; i++) body(i * 60 + dice(0, 30), 0, GROUND, 4, 9, mid, .2, dice(-8, 8));
    thicket(skyline(GROUND - 16, {{4, 12}, {11, 7}}), mid);
    ruin();
    for (int x : {8, 176}) body(x, 0, GROUND + 4, 8, 17, shades("#3a3222"), .2, 6);
    for (int i = 0; i < 9; i++)
      crown({i * 42 + dice(-8, 8), dice(-8, 6)}, {dice(22, 36), dice(10, 18)}, i % 2 ? near : mid, .04);
    for (int i = 0; i < 16; i++) vine({dice(0, w), 0}, dice(20, 66), real(1, 3), real(0, TAU), near[1], near[3]);
    tent(46, shades("#c8b080")), tent(96, shades("#8aa070"));
    crate(122, GROUND - 13), crate(138, GROUND - 13), crate(130, GROUND - 26);
    for (int x : {71, 206}) { // lamps on poles
      rect(x, GROUND - 30, 2, 30, "#2a1c12")
        .rect(x - 2, GROUND - 37, 6, 7, "#2a1c12")
        .rect(x - 1, GROUND - 36, 4, 5, "#ffe49a");
      halo({x + 1, GROUND - 33}, 26, "#ffd890", .35);
    }
    const Ramp soil{"#150d08", "#2a1c10", "#46301c", "#6a4c2c", "#8a6a3e"};
    rect(0, GROUND, w, h - GROUND, [&](double, double, int x, int y) {
      // The shade starts at .8 and runs out about 35 rows down; tripling y in the noise makes its
      // patches wide and flat.
      return pick(soil, .8 - (y - GROUND) / 44. + .3 * (snoise(x, y * 3) - .5), x, y);
    });
    for (int x = 0; x < w; x += dice(2, 7))
      if (abs(x - DOOR) > 16) leaves({x, GROUND}, {dice(2, 5), dice(1, 3)}, shades("#3e7a34"), .05);
    // These share their columns with the two tents and follow the soil, so the lamps light the
    // ground before them.
    halo({46, GROUND + 4}, 26, "#ffd890", .4), halo({96, GROUND + 4}, 26, "#ffd890", .4);
  }
  static double snoise(double x, double y) { return PIX::snoise(x, y, 77, 7); }
};
Canvas paint_camp(const int *) { return Canvas(Camp().paint({.gen = "", .w = W, .h = H, .seed = 5}, "").image); }

// Leaves that are so near that they are only dark.
struct Frond : Scenery {
  void build() override {
    Ramp dark = shades("#0c2418", .7);
    for (int i = 0; i < 7; i++) {
      // Even clumps go to the left edge and odd ones to the right, the first four also at the top,
      // which leaves the middle open for the figures behind.
      int side = i % 2 ? w : 0;
      crown({side + dice(-16, 16), h - dice(0, 34)}, {dice(20, 40), dice(12, 22)}, dark, -.1);
      if (i < 4) crown({side + dice(-10, 10), dice(-8, 12)}, {dice(24, 40), dice(10, 16)}, dark, -.1);
    }
  }
};
Canvas paint_frond(const int *) { return Canvas(Frond().paint({.gen = "", .w = W, .h = H, .seed = 2}, "").image); }

// Shakes by a pixel: the pen goes up by thump while the outline grows by as much, so its foot
// stays on the ground. The smoke is placed from at itself and does not shake.
void generator(const View &v, Vec2 at) {
  int thump = v.turn(8, 2);
  Pen p = v.here(at - Vec2{0, thump});
  p.rect({-1, -13, 22, 13 + thump}, INK)
    .rect({0, -12, 20, 11}, "#c8742c")
    .rect({0, -12, 20, 1}, "#eaa050")
    .rect({2, -8, 9, 1}, "#5a3010");
  p.rect({2, -6, 9, 1}, "#5a3010")
    .rect({15, -10, 3, 3}, v.turn(2, 2) ? Color("#2a5a30") : "#7aff9a")
    .rect({4, -17, 2, 4}, INK);
  drift(4, .5, v.t, [&](int i, double k) {
    v.light(at + Vec2{5 + 8 * k + i, -18 - 24 * k}, {4 + 8 * k, 4 + 6 * k}, {.75, .75, .7, .5 * (1 - k)});
  });
}

// The order of calls is the depth: the painted camp, the door's light and the shafts, then the
// machine, the people, and the dark leaves last, over them all.
void dig_camp(const View &v) {
  constexpr double FLOOR = GROUND + CORNER.y;
  v.backdrop("story_camp", paint_camp);
  Vec2 door = CORNER + Vec2{DOOR, GROUND};
  // Swings between .1 and 1, about once in 2.6 seconds, and drives both the halo and the colour of
  // the seam.
  double hum = .55 + .45 * std::sin(2.4 * v.t); // it hums, and a seam of light shows
  v.light(door - Vec2{0, 18}, {40, 40}, fade(TEAL, .45 * hum))
    .rect({door.x - 1, door.y - 38, 2, 38}, mix(Color("#1a5a50"), TEAL, hum));
  light_shaft(v, -96, -68, FLOOR + 8, 1.4);
  light_shaft(v, 20, -68, FLOOR + 2, .9);

  generator(v, {14, FLOOR + 2});
  // The name's hash gives a phase below 5, so that the figures need not bob in step: 137 gives
  // 1.85. An empty name draws the player. The facing argument replaces the one in how.
  auto stands = [&](const char *who, Vec2 feet, int facing, Pose pose, Stance how = {}) {
    double own = hash(who) % 100 / 20.;
    pose.bob = std::sin(2 * v.t + own) > .5;
    how.facing = facing;
    person(v, *who ? PERSON::look(who) : my_look(), feet, pose, how);
  };
  stands("okafor", {4, FLOOR + 5}, 1, {.arm_front = {1.4, .4}});
  stands("arnesen", {66, FLOOR + 4}, 1, {.arm_front = {1.5, .2}});
  stands("sana", {112, FLOOR + 4}, -1, {.arm_front = {.3, .6}, .head_tilt = -.2});
  stands(
    "brenn", {-30, FLOOR + 9}, -1, {.arm_back = {-.35, -.6}, .arm_front = {.5 + .3 * max(0, std::sin(1.7 * v.t)), .9}});
  stands("", {-56, FLOOR + 10}, 1, {}, {.front = true, .tablet = true});
  v.backdrop("story_frond", paint_frond);
}

// The key is what a story panel names as its art; the cutscene looks the picture up by it.
const Rows<Tableau> here{{"dig_camp", dig_camp,
  {{.tex = "leaf",
    .amount = 14,
    .lifetime = 9,
    .dir = {.4, 1},
    .spread = 20,
    .speed = {14, 30},
    .spin = {-60, 60},
    .colors = PFX::fade_in_out("#8ac85a", .8)}},
  2}};
} // namespace
