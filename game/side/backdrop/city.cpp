// Vantage: rain on rented balconies, and over all of them the tower of those who own them.
#include "game/side/backdrop/backdrop.hpp"
using PIX::dither, PIX::noise;

namespace {
// Skyline::building hangs this on its masts and BoardTower on its tip, so a change here shows in
// both.
constexpr Color BEACON = "#ff4a3a";

// The same few colours feed two separate layer lists; ids with the marble prefix return early with
// the first. The keys are what the painters read back through num, color and colors, so a key
// renamed here must be renamed in the matching build as well.
Layers vantage(const Outlook &o) {
  bool white = begins(o.id, "calder"); // the old capital's marble
  // Brightness climbs with o.v up to a cap: at v = .2 both cities get .54, then the plain one
  // stops at .62 from about v = .24 and the marble one at .68 from about .27.
  Color low = white ? o.tone("#c8d0f0", .45, min(1.9 * o.v + .16, .68), .5)
                    : o.tone("#e08a50", .45, min(1.9 * o.v + .16, .62), .75);
  Color mist = mix(low, o.sky, .35), lamp = white ? Color("#ffe8b0") : Color("#ffb040"),
        wall = white ? Color("#e0e0f0") : Color("#4e4a5c");
  // Layers at one depth start from the same brightness, and more lifts a single layer out of it:
  // the board tower asks for .05 where the skyline at the same depth asks for 0, so the two don't
  // melt together.
  auto city = [&](Depth d, double more) {
    return shades(o.tone(wall, .5, o.bright(d) + more + .14 * white, white ? .35 : .55), .65);
  };
  if (white)
    return {o.sky_layer(low, {{"clouds", .6}}),
      {.gen = "clouds",
        .w = 1152,
        .h = 130,
        .scroll = {.06, .15},
        .lift = -214,
        .keys = {{"pal", shades(mix(o.sky, "#eceaf8", .4 + .25 * o.v), .6)}, {"glow", mix(low, "#fff0d8", .3)}},
        .screen = true,
        .fill = false,
        .drift = 3},
      {.gen = "skyline",
        .w = 1280,
        .h = 300,
        .scroll = FAR,
        .lift = -2,
        .keys = {{"pal", city(AT_FAR, 0)}, {"mist", mist}, {"lamp", lamp}, {"least", 50}, {"most", 150}, {"lit", .05}}},
      {.gen = "archives",
        .w = 1536,
        .h = 300,
        .scroll = MID,
        .lift = -20,
        .keys = {{"pal", city(AT_MID, .08)}, {"mist", mist}, {"lamp", lamp}, {"lit", .06}}},
      {.gen = "colonnade",
        .w = 1280,
        .h = 220,
        .scroll = NEAR,
        .lift = -70,
        .keys = {{"pal", city(AT_NEAR, .08)}, {"leaf", o.dye("#2a4a3a", AT_NEAR, .6)}}}};
  return {
    o.sky_layer(low, {{"stars", 30}, {"clouds", .6}}),
    {.gen = "planet",
      .w = 76,
      .h = 76,
      .scroll = {.02, .04},
      .lift = -268,
      .keys = {{"color", darken("#9ab8c8", .35)}, {"deep", o.sky}},
      .screen = true,
      .fill = false,
      .single = 470},
    {.gen = "skyline",
      .w = 1280,
      .h = 300,
      .scroll = FAR,
      .lift = -2,
      .keys = {{"pal", city(AT_FAR, 0)}, {"mist", mist}, {"lamp", lamp}, {"least", 50}, {"most", 150}, {"lit", .07}}},
    {.gen = "board_tower",
      .w = 1536,
      .h = 236,
      .scroll = {.2, .26},
      .lift = 4,
      .keys = {{"pal", city(AT_MID, .05)}, {"mist", mist}, {"lamp", lamp}},
      .fill = false},
    {.gen = "skyline",
      .w = 1152,
      .h = 300,
      .scroll = MID,
      .lift = -40,
      .keys = {{"pal", city(AT_MID, 0)}, {"mist", mix(mist, o.sky, .5)}, {"lamp", lamp}, {"least", 80}, {"most", 160},
        {"lit", .2}, {"close", 1}}},
    {.gen = "balconies",
      .w = 1280,
      .h = 260,
      .scroll = NEAR,
      .lift = -126,
      .keys = {{"pal", city(AT_NEAR, 0)}, {"lamp", lamp}, {"leaf", o.dye("#2a4a2a", AT_NEAR, .6)}}},
  };
}

struct Skyline : Scenery {
  struct Tower {
    // x is the left edge and top the row of the main roof, so a larger top means a lower house.
    // Setbacks may rise above it.
    int x, wide, top;
  };
  void build() override {
    Color lamp = color("lamp");
    // One of the three skyline layers sets this key, the middle one of the plain city. It brings
    // wider houses, bigger windows and bridges.
    bool near = num("close");
    Ramp back = shades(mix(pal[2], color("mist"), .4), .5);
    std::vector<Tower> front;
    for (const Ramp *ramp : {&back, &pal}) {
      // The address tells the rows apart. The hazy row goes first, so the row in pal covers it.
      bool linked = near && ramp == &pal;
      // Linked towers ask march for 18 to 40, well inside the 8 to 60 that link accepts as a
      // bridge.
      march(linked ? 18 : -6,
        linked   ? 40
          : near ? 30
                 : 8,
        [&] {
          // With least 80 and most 160, close towers reach 120 to 200 before a back row of 80 to
          // 160. Without "close" the front row is 20 lower than the roll, so the back row shows
          // over it.
          int wide = dice(near ? 34 : 16, near ? 66 : 40),
              high = dice(int(num("least")), int(num("most"))) +
            (linked            ? 40
                : ramp == &pal ? -20
                               : 0);
          building(wide, high, *ramp, lamp, near ? 7 : 4);
          if (linked) front.push_back({x, wide, h - high});
          return wide;
        });
    }
    // Bridges wait until both rows stand, or later walls would paint over them. The last tower is
    // paired with the first because the picture repeats sideways; with no towers recorded the loop
    // body, and its remainder by zero, is not reached.
    for (size_t i = 0; i < front.size(); i++) link(front[i], front[(i + 1) % front.size()], lamp);
    mist(80, color("mist"));
  }
  // Whoever can pay for it never comes down to the street. A cable hangs over each bridge, also over those that fell.
  void link(const Tower &a, const Tower &b, Color lamp) {
    // mod carries the gap over the seam: with w = 1152, from = 1130 and b.x = 18 it is 40. The
    // larger top belongs to the lower house, so the deck starts below both roofs.
    int from = a.x + a.wide, gap = mod(b.x - from, w), y = max(a.top, b.top) + dice(10, 22);
    if (gap < 8 || gap > 60) return;
    if (chance(.45)) {
      // A gap of 8, the smallest let through, still leaves a stub one pixel long; a gap of 40
      // leaves 17. The far end hangs from the other tower instead.
      int half = gap / 2 - 3;
      rect(from, y, half, 4, pal[2]).rect(from, y, half, 1, pal[3]);
      for (int k = 0; k < 14; k++) rect(from + gap - 4 - k / 3, y + k, 4, 1, pal[1]);
    } else {
      rect(from, y, gap, 6, pal[2]).rect(from, y, gap, 1, pal[3]).rect(from, y + 6, gap, 1, pal[0]);
      for (int k = 2; k < gap - 2; k += 4)
        rect(from + k, y + 2, 2, 2, chance(.3) ? mix(lamp, pal[2], .3) : Color(pal[0]));
    }
    // The cable starts 12 pixels above the deck and sags to 2 above it in the middle, since the
    // sine adds up to 10.
    for (int k = 0; k < gap; k++) set_px(from + k, y - 12 + int(10 * std::sin(PI * k / gap)), pal[1]);
  }
  // Takes its left edge from the scenery's x, so it has to be called from inside a march callback.
  void building(int wide, int high, const Ramp &ramp, Color lamp, int step) {
    int top = h - high;
    // Counting down puts the narrow, high blocks behind and the full body last. A house 40 wide
    // with two setbacks gets 24, then 32, then 40, with the first block 24 pixels above the main
    // roof.
    for (int i = dice(0, 2); i >= 0; i--) // setbacks
      slab(x + i * 4, top - i * 12, wide - i * 8, high + i * 12, ramp);
    if (chance(.35)) {
      int mast = x + wide / 2;
      // Fifty pixels clear even the highest setback by 26. On very tall houses the light is held
      // at row 0.
      rect(mast, top - 50, 1, 50, ramp[1]), blinks(mast, max(top - 51, 0), BEACON);
    }
    bool bands = chance(.3);
    for (int y = top + 6; y < h - 20; y += step + 1)
      for (int at = x + 3; at < x + wide - 4; at += step) {
        // y grows by step + 1, so this quotient goes up by one per floor and every second floor
        // stays blank.
        if (bands && y / (step + 1) % 2) continue;
        bool on = chance(num("lit"));
        rect(at, y, step - 2, step - 2, on ? mix(lamp, ramp[2], real(.1, .5)) : Color(ramp[1]));
        // It fades to the colour of the unlit panes, so a window that goes out looks like its
        // neighbours.
        if (on && chance(.3)) goes_dark(at, y, step - 2, step - 2, ramp[1]);
      }
  }
};

// Seen from every window in the city, which is why the rents are what they are.
struct BoardTower : Scenery {
  void build() override {
    Color lamp = color("lamp");
    int cx = w * 3 / 10, foot = h - 14;
    for (int y = 24; y < foot; y++) { // it leans on the sky like a blade
      // The square keeps the shaft slim for long and flares it at the foot: half is 11 at the top,
      // 18.5 halfway and nearly 41 at the bottom.
      double t = double(y - 24) / (foot - 24), half = 11 + 30 * t * t;
      for (int dx = -int(half); dx <= half; dx++) {
        double u = dx / half;
        bool seam = y % 26 == 0 || abs(abs(u) - .34) < .03;
        Color c = pick(pal, seam ? .1 : u < -.34 ? .8 : u < .34 ? .58 : .3, cx + dx, y, SEAM);
        // Adding 200 keeps the remainder positive left of the middle, where dx goes down to about
        // -40. Three columns in five are glass, and the threshold falls from .8 to .7 on the way
        // down, so the lower floors are busier.
        if (!seam && y % 26 > 4 && (dx + 200) % 5 > 1 && noise(dx / 5 + 40, y / 4, seed) > .8 - .1 * t)
          c = mix(lamp, c, .45);
        set_px(cx + dx, y, c);
      }
    }
    for (int k = 0; k < 3; k++) rect(cx - 9 + 2 * k, 24 - 7 * (k + 1), 19 - 4 * k, 7, pal[2 - k % 2]);
    rect(cx, 0, 1, 6, pal[1]), blinks(cx, 1, BEACON);
    // Order makes the ring: dark rim, lit disc, dark core, then the bar across it.
    disc(cx, 50, 12, pal[0]), disc(cx, 50, 10, lamp), disc(cx, 50, 6, pal[0]),
      rect(cx - 1, 41, 3, 19, lamp); // their sign
    halo({cx, 50}, 40, lamp, .25);
    int rail = foot - 84; // the line that brings the clerks
    rect(0, rail, w, 7, pal[2]).rect(0, rail, w, 1, pal[3]).rect(0, rail + 6, w, 2, pal[0]);
    // With w = 1536 there are sixteen pillars, and the last stands 96 pixels before the first one
    // of the next repeat, so the seam doesn't show.
    for (int at = 30; at < w; at += 96) slab(at, rail + 8, 9, h, pal), rect(at - 7, rail + 7, 23, 5, pal[1]);
    for (int i = 0; i < 3; i++) {
      int at = cx + 180 + i * 62;
      slab(at, rail - 20, 58, 19, pal);
      for (int k = at + 5; k < at + 52; k += 9) rect(k, rail - 16, 6, 7, lamp);
    }
    for (int i = 0; i < 5; i++) { // and what it advertises
      int at = dice(0, w - 1), high = dice(70, 130), wide = dice(60, 100);
      // A board whose middle lies within 130 pixels of the tower is dropped and not rolled again,
      // so there may be fewer than five.
      if (abs(at + wide / 2 - cx) < 130) continue;
      slab(at + wide / 2 - 5, foot - high, 10, high, pal);
      rect(at, foot - high - 44, wide, 46, pal[0]),
        rect(at + 3, foot - high - 41, wide - 6, 40, mix(lamp, pal[1], .55));
      disc(at + 22, foot - high - 21, 13, mix(lamp, pal[1], .2));
      for (int k = 0; k < 4; k++)
        rect(at + 42, foot - high - 35 + 8 * k, dice(8, max(9, wide - 50)), 4, mix(lamp, pal[0], .3 + .1 * k));
    }
    mist(64, color("mist"));
  }
};

// Across the street.
struct Balconies : Scenery {
  void build() override {
    Color lamp = color("lamp");
    Ramp leaf = colors("leaf");
    // This dark base closes the gaps between the houses, which are painted over it.
    rect(0, h - 90, w, 90, pal[0]);
    march(2, 16, [&] {
      int wide = dice(80, 150), top = h - 130 - dice(10, 74);
      Ramp wall = shades(mix(pal[2], pal[1], real(0, .7)), .7);
      slab(x, top, wide, h - top, wall);
      rect(x - 3, top, wide + 6, 5, wall[3]).rect(x - 3, top + 5, wide + 6, 2, wall[0]);
      roof(x, top, wide);
      // The bound of 26 leaves room for the balcony, which reaches 21 pixels right of at.
      for (int y = top + 18; y < h - 30; y += 40)
        for (int at = x + 10; at < x + wide - 26; at += 34) {
          bool on = chance(.42);
          rect(at, y, 16, 22, wall[0])
            .rect(at + 1, y + 1, 14, 20, on ? mix(lamp, wall[1], real(.1, .4)) : Color(wall[0]));
          if (on) goes_dark(at + 1, y + 1, 14, 20, wall[0]);
          if (on && chance(.5))
            rect(at + dice(3, 8), y + 9, 4, 12, wall[0]).rect(at + 4, y + 6, 3, 4, wall[0]); // somebody looks out
          rect(at + 8, y, 1, 22, wall[0]);
          rect(at - 4, y + 22, 25, 3, wall[3]).rect(at - 4, y + 25, 25, 1, wall[0]);
          for (int k = at - 4; k < at + 21; k += 3) rect(k, y + 13, 1, 9, wall[1]);
          rect(at - 4, y + 13, 25, 1, wall[2]);
          // Three in ten balconies get plants, three in ten of the rest washing, so about half
          // stay bare.
          if (chance(.3))
            leaves({at + dice(0, 14), y + 18}, {7, 5}, leaf);
          else if (chance(.3))
            rect(at + 2, y + 14, 7, 9,
              mix(rng.pick({Color("#a05a4a"), Color("#5a7a9a"), Color("#c8b890")}), wall[1], .5)); // washing
        }
      return wide;
    });
  }
  // Positions follow the width, so the tank fits the narrowest house too: at 80 wide its lid ends
  // at 69.
  void roof(int at, int top, int wide) {
    slab(at + wide / 5, top - 17, 16, 17, pal);
    int tank = at + wide * 3 / 5;
    for (int k : {0, 16}) rect(tank + k, top - 10, 2, 10, pal[1]);
    body(tank + 9, top - 32, top - 9, 11, 11, pal, .05), rect(tank - 3, top - 35, 24, 4, pal[1]);
    for (int k = 0; k < 3; k++)
      rect(at + 8 + 6 * k, top - 22 - 6 * k, 1, 22 + 6 * k, pal[0]),
        rect(at + 5 + 6 * k, top - 20 - 6 * k, 7, 1, pal[0]);
  }
};

// These names are the ones vantage writes into gen, and both sides must agree.
const Rows<Art> art_here{
  {"skyline", "pal", art<Skyline>}, {"board_tower", "pal", art<BoardTower>}, {"balconies", "pal", art<Balconies>}};
const Rows<Recipe> here{{"vantage", vantage}};
} // namespace
