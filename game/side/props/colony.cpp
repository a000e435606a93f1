// The buildings of settlers: a module, a dome, a stack of two, a bunker and a greenhouse, in what the place offers.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
// One colony's dress: its five materials and the colour its windows shine in. Building keeps a
// reference to a row, not a copy.
struct Look {
  const char *key;
  Mat body, accent, trim, cap, pad;
  Color window;
};
// The last row doubles as the default: Building's search stops before it, so its key is never
// compared. A new colony goes in above it, or it would become the look of unknown places.
const Look LOOKS[] = {{"town", STEEL, TEAL, PAINT, BARE, CONCRETE, "#f2c878"},
  {"garden", OLIVE, STEEL, HAZARD, MOSS, CONCRETE, "#f0d890"},
  {"country", OLIVE, STEEL, PAINT, MOSS, CONCRETE, "#f0d890"},
  {"desert", PLASTER, REBAR, PAINT, BARE, SANDSTONE, "#ffd890"},
  {"ice", HULL, REDPAINT, HAZARD, SNOW, CONCRETE, "#ffe0a0"}, {"lava", IRON, STEEL, HAZARD, BARE, BASALT, "#ff9a40"},
  {"alien", HULL, TEAL, PAINT, BARE, CONCRETE, "#b8f0e8"}};

constexpr int DOOR = 36, DOOR_HIGH = 58; // its hole, in the middle
constexpr int ROOF = 12;                 // room for a mast's beacon

// Work runs in two stages. Shapes are first put into s, then light() renders them into c, and the
// glass, the lettering and finish() paint on c and glow. Both canvases have no size before
// light(), so painting can't come earlier, and shapes added later would not show.
struct Building {
  const Look &look;
  int v, foot; // height of the pad
  Sculpt s;
  Mat pipes, metal;
  Canvas c{0, 0}, glow{0, 0};
  // Remembered here because the canvas does not exist yet while shapes are made; finish() paints
  // it.
  std::optional<Vec2> beacon = {};

  // If no key matches, find_if returns the end of its range, which here is the last row of the
  // table and so still valid to dereference. look must stay declared before s, pipes and metal:
  // members are initialised in order of declaration, and these three read it.
  Building(const PropLook &how, int w, int h, int foot)
    : look(*std::find_if(std::begin(LOOKS), std::end(LOOKS) - 1, [&](const Look &l) { return how.colony == l.key; })),
      v(how.v), foot(foot), s(w, h, look.cap), pipes(look.body == IRON ? IRON : look.trim),
      metal(look.body == IRON ? IRON : STEEL) {}

  // Shapes.
  void pad(int inset = 2) {
    s.rect(inset, s.h - foot, s.w - 2 * inset, foot, .48, look.pad);
    s.rect(inset, s.h - foot, s.w - 2 * inset, 2, .62, look.pad);
  }
  // Fills x0 to x1 and y0 to y1, ends excluded, with plates of wide by high pixels. Inside, v is
  // the row within a plate and hides the building's v, which is why callers hand their seed in as
  // n.
  void panels(int x0, int y0, int x1, int y1, Mat m, double shade, int n, int wide = 34, int high = 28) {
    for (int y = y0; y < y1; y++)
      for (int x = x0; x < x1; x++) {
        int i = (x - x0) / wide, j = (y - y0) / high, u = (x - x0) % wide, v = (y - y0) % high;
        bool rivet = (u == 3 || u == wide - 4) && (v == 3 || v == high - 4);
        // Noise taken per plate, not per pixel, gives a plate one tone; the whole wall also
        // darkens by .14 from left to right. With x0 = 8 and wide = 34, x = 41 gives u = 33 and is
        // cut as a seam, and x = 42 begins the next plate.
        s.px(x, y, shade + .1 * (noise(i, j, n + 11) - .5) - .14 * (x - x0) / (x1 - x0) + .22 * rivet, m);
        if (u == wide - 1 || v == high - 1) s.cut(x, y);
      }
  }
  // Call it after the walls and pipes around the middle, as its frame of 50 by 70 pixels covers
  // them and its hole must go through whatever was drawn there.
  void airlock() {
    int mid = s.w / 2, top = s.h - 70;
    s.rect(mid - 25, top, 50, 70 - foot, .5, STEEL);
    for (int y = top + 8; y < s.h - foot; y++)
      for (int x = 0; x < 6; x++)
        for (int i : {mid - 25 + x, mid + 19 + x}) {
          // Adding i and y makes the bands run diagonally, five pixels wide, on both jambs.
          bool stripe = (i + y) / 5 % 2;
          s.px(i, y, stripe ? .62 : .3, stripe ? look.trim : METAL);
        }
    s.rect(mid - 25, top, 50, 6, .66, STEEL).rect(mid - 9, s.h - 78, 18, 7, .45, METAL);
    // The hole reaches down through the pad as well. door_lights() fills exactly this rectangle,
    // so the two share DOOR and DOOR_HIGH.
    s.clear(mid - DOOR / 2, s.h - DOOR_HIGH, DOOR, DOOR_HIGH);
  }
  // Leaves a hole in a frame three pixels wide, with a sill below. Give glass() the same x, y, w
  // and h after light(), or the hole stays empty.
  void window(int x, int y, int w, int h, Mat m) {
    s.rect(x - 3, y - 3, w + 6, h + 6, .55, m).rect(x - 4, y + h + 2, w + 8, 3, .7, m).clear(x, y, w, h);
  }
  void mast(int x, int top, int to) {
    s.post(x, top, to, 1.2, .6, METAL).rect(x - 2, top - 3, 5, 3, .4, METAL);
    for (int y = top + 8; y < to - 4; y += 9) s.rect(x - 4, y, 9, 1, .55, METAL);
    // Five pixels above the top, so top must be at least 5 for the beacon to stay in the picture.
    beacon = {x, top - 5};
  }
  void flue(int x, int top, int to) {
    s.post(x, top, to, 4.5, .5, METAL);
    for (int y = top + 4; y < to; y += 6) s.add(x - 4, y, -.15, 9);
    s.rect(x - 7, top - 2, 15, 3, .62, METAL);
  }
  void fan(int x, int y, int w, int h) {
    s.rect(x, y, w, h, .52, STEEL).rect(x, y, w, 2, .7, STEEL);
    for (int j = y; j < y + h; j++)
      for (int i = x; i < x + w; i++) {
        double dx = i + .5 - x - w / 2., dy = j - .5 - y - h / 2., d = std::hypot(dx, dy);
        // Cuts rings where the whole part of the distance is 0, 3, 6 and so on, and an upright bar
        // through the hub. A box of 34 by 16 gives a radius of .36 * 16 = 5.76, hence a hub and
        // one ring.
        if (d < .36 * min(w, h) && (int(d) % 3 == 0 || abs(dx) < 1)) s.cut(i, j);
      }
  }
  void solar(int x, int y, int w, int h) {
    for (int j = 0; j < h; j++)
      for (int i = 0, at = x + int(.8 * j); i < w; i++) {
        s.px(at + i, y + j, .3 + ((i + 2 * j) % 23 < 2 ? .25 : 0), CLOTH_BLUE);
        if (i % 8 == 7 || j % 5 == 4) s.cut(at + i, y + j);
      }
    for (int k = 0; k < 3; k++) s.rect(x + 6 + int(.8 * h) + k * (w / 2 - 3), y + h, 1, 6, .5, METAL);
  }
  void pipe(int x, int top, int to, int end) {
    s.post(x, top, to, 2.5, .55, pipes);
    for (int y = top + 6; y < to; y += 16) s.rect(x - 4, y, 9, 3, .5, METAL);
    // min and abs let the lower run turn to either side. Its five rows go from .78 at the top to
    // .46 below, which makes it look round.
    for (int j = -2; j <= 2; j++) s.rect(min(x, end), to + j, abs(end - x), 1, .62 - .08 * j, pipes);
    s.rect(end - 1, to - 3, 3, 7, .5, METAL);
  }
  void vent(int x, int y, int w, int h) {
    s.rect(x - 1, y - 1, w + 2, h + 2, .6, METAL);
    for (int j = 0; j < h; j++) s.rect(x, y + j, w, 1, j % 3 ? .46 : .3, METAL);
  }

  // Light and age.
  void light(int seed) {
    // From here on s has done its work, and changes to it no longer reach the picture.
    c = s.render(seed);
    glow = Canvas(s.w, s.h);
  }
  void glass(int x, int y, int w, int h, int n) {
    for (int j = 0; j < h; j++)
      for (int i = 0; i < w; i++) {
        // Bars stand in every twelfth column and in the middle row. A width of 36 gives three
        // panes of 11 pixels, with bars at 11, 23 and 35.
        if (i % 12 == 11 || j == h / 2) {
          c.set_px(x + i, y + j, Color("#1a1e24"));
          continue;
        }
        // Noise is asked by pane, i / 12, so a blind covers the upper half of a whole pane. The
        // brackets keep the glint out of the choice of colour, so blinds glint too.
        bool blind = j < h / 2 && noise(i / 12, 0, n + 3) < .3, glint = (i + j) % 9 == 0;
        Color pane = blind ? darken(look.window, .45) : look.window;
        c.set_px(x + i, y + j, glint ? lighten(pane, .25) : pane);
        glow.set_px(x + i, y + j, fade(look.window, blind ? .18 : .45));
      }
  }
  // Ages whatever is on c at the time of the call, glass and lettering included. Empty pixels and
  // the outline are left alone, which keeps the silhouette crisp.
  void weather(Color rust) {
    int ground = s.h - foot - 14;
    for (int x = 0; x < s.w; x++) {
      // x / 3 makes a streak three pixels wide. Above .9 it is rust, from .82 to .9 a mere
      // darkening, and both fade to nothing along their length.
      double streak = noise(x / 3, 1, v + 21), length = 8 + int(34 * noise(x / 3, 3, v + 23));
      double from = int(.6 * noise(x / 3, 2, v + 22) * s.h);
      for (int y = 0; y < s.h; y++) {
        Rgba is = c.get_px(x, y);
        if (!is.a || is == to8(OUTLINE)) continue;
        Color k = is;
        if (streak > .82 && y > from && y < from + length) {
          double f = 1 - (y - from) / length;
          k = streak > .9 ? mix(k, rust, .28 * f) : darken(k, .16 * f);
        }
        // Dirt thickens towards the pad: the threshold climbs from about .06 in the highest of
        // these rows to .74 in the lowest.
        if (y > ground && y < ground + 14 && noise(x, y, v + 24) < .8 * (y - ground) / 14) k = darken(k, .18);
        c.set_px(x, y, k);
      }
    }
  }
  void letters(int x, int y, const std::string &text, Color ink) {
    stencil(text, x, y, 4, [&](int i, int j) { // whole: bridges would leave nothing to read of letters so small
      // Ink lands only on filled pixels, so text that runs past a wall is cut off there and
      // doesn't float in the air.
      if (c.filled(i, j)) c.set_px(i, j, mix(Color(c.get_px(i, j)), ink, .8));
    });
  }
  void number(int x, int y, const std::string &kind) {
    // The figure hangs on v and the length of kind, so a building keeps its number whenever it is
    // painted again. Since kinds of one letter share a length, D and M get the same figure for the
    // same v.
    letters(x, y, format("%s-%d", {kind, 10 + int(89 * noise(v, 7, int64_t(kind.size())))}),
      look.body == PLASTER ? Color("#5a2a14") : Color("#e8e0c8"));
  }
  void door_lights() {
    int mid = s.w / 2;
    const Ramp &leaf = ramp_of(METAL); // shut, where the room has no way in
    c.rect(mid - DOOR / 2, s.h - DOOR_HIGH, DOOR, DOOR_HIGH, "#080a0e");
    // Leaves of 15 pixels start at mid - 16 and mid + 1, which leaves the dark ground showing for
    // two pixels between them.
    for (int x : {mid - 16, mid + 1}) {
      c.rect(x, s.h - DOOR_HIGH + 3, 15, DOOR_HIGH - 5, leaf[1]).rect(x, s.h - DOOR_HIGH + 3, 15, 1, leaf[3]);
      c.rect(x, s.h - DOOR_HIGH + 3, 1, DOOR_HIGH - 5, leaf[2])
        .rect(x + 3, s.h - 48, 9, 6, mix(look.window, "#10141a", .55));
      for (int y = s.h - 32; y < s.h - 8; y += 8) c.rect(x + 2, y, 11, 1, leaf[0]).rect(x + 2, y + 1, 11, 1, leaf[2]);
    }
    glow.rect(mid - 14, s.h - 72, 28, 6, fade(look.window, .18));
    // The lamp lies two pixels inside the housing that airlock() set above the frame.
    c.rect(mid - 7, s.h - 76, 14, 3, lighten(look.window, .3));
    glow.rect(mid - 7, s.h - 76, 14, 3, fade(look.window, .85));
    c.set_px(mid + 22, s.h - 44, Color("#6aff8a")).set_px(mid + 22, s.h - 41, Color("#ffb040"));
    glow.set_px(mid + 22, s.h - 44, Color("#6aff8a", .9)).set_px(mid + 22, s.h - 41, Color("#ffb040", .7));
  }
  // The order matters: weather() comes first so that no streaks run over the door and its lamps,
  // and the beacon is painted last for the same reason.
  PropArt finish() {
    weather(look.body == IRON ? Color("#2a1410") : Color("#7a3a18"));
    door_lights();
    if (beacon) {
      c.rect(int(beacon->x), int(beacon->y), 2, 2, "#ff5a48");
      glow.rect(int(beacon->x), int(beacon->y), 2, 2, Color("#ff3a2a", .95));
    }
    return {c, glow};
  }
};

PropArt module(const PropLook &how) {
  Building b(how, 160, 136, 8);
  Sculpt &s = b.s;
  const Look &look = b.look;
  b.pad();
  b.panels(8, 52, 152, 128, look.body, .56, b.v);
  // Row k loses 9 - k pixels at either end, nine at the top and one in the last row. The new slant
  // is light on the left and dark on the right, to agree with the falling tone of the panels.
  for (int k = 0; k < 9; k++) { // bevelled corners
    s.clear(8, 52 + k, 9 - k).px(17 - k, 52 + k, .75, look.body);
    s.clear(143 + k, 52 + k, 9 - k).px(142 + k, 52 + k, .32, look.body);
  }
  s.mossy().rect(16, 52, 128, 6, .6, look.accent).mossy(false).rect(16, 52, 128, 1, .78, look.accent);
  s.rect(8, 118, 144, 3, .4, look.accent);
  b.fan(22, 30 + 6, 34, 16), b.solar(60, 38, 30, 10);
  // Both places for the mast, 34 and 46, lie over the fan's box, whose top is at 36, where the
  // mast ends.
  b.mast(b.v % 2 ? 46 : 34, ROOF, 36), b.flue(130, 18, 52);
  b.window(18, 70, 36, 16, look.accent), b.window(106, 70, 36, 16, look.accent);
  b.pipe(147, 48, 106, 110);
  b.vent(20, 60, 18, 6);
  b.airlock();
  b.light(19 * b.v + 3);
  b.glass(18, 70, 36, 16, b.v), b.glass(106, 70, 36, 16, b.v + 5);
  b.number(108, 60, "HB");
  return b.finish();
}

PropArt dome(const PropLook &how) {
  Building b(how, 160, 136, 8);
  Sculpt &s = b.s;
  const Look &look = b.look;
  constexpr int MID = 80, BASE = 98;
  // Ribs as shares of the half width at a given height. Scaling them by half(y) draws them
  // together towards the top: at BASE the third runs at 80 + 66 / 2.6, which is x 105.
  constexpr double MERIDIANS[] = {-2 / 2.6, -1 / 2.6, 1 / 2.6, 2 / 2.6};
  // Half the width of an ellipse 66 wide to each side and 74 high. At y = 61 it is 66 * sqrt(.75),
  // about 57; at y = 24 it is 0, and max keeps the root from a negative number above that.
  auto half = [](int y) { return 66 * std::sqrt(max(0., 1 - std::pow((BASE - y) / 74., 2))); };
  b.pad();
  b.panels(10, BASE, 150, 128, look.accent, .5, b.v, 20, 30);
  s.mossy();
  for (int y = 24; y <= BASE; y++)
    for (int x = int(MID - half(y)); x <= int(MID + half(y)); x++) {
      double dx = (x + .5 - MID) / 66, dy = (y + .5 - BASE) / 74;
      // The root is the depth of a round surface towards the viewer, 1 in the middle and 0 at the
      // rim. The last two terms bring the light from the upper left.
      s.px(x, y, .3 + .3 * std::sqrt(max(0., 1 - dx * dx - dy * dy)) - .16 * dx - .06 * dy, look.body);
    }
  s.mossy(false);
  for (int y : {75, 44}) s.cut(int(MID - half(y)) + 1, y, int(2 * half(y)) - 1);
  for (int y = 26; y < BASE; y++)
    for (double m : MERIDIANS) s.cut(int(MID + m * half(y)), y);
  s.blob({80, 28}, {12, 5}, .62, STEEL).rect(79, 12, 3, 12, .55, METAL).blob({86, 14}, {10, 4}, .6, STEEL);
  b.flue(108, 20, 46);
  int tank = b.v % 2 ? 130 : 14;
  s.barrel(tank, tank + 16, 112, 12, .5, b.pipes)
    .rect(tank + 2, 122, 1, 6, .4, METAL)
    .rect(tank + 13, 122, 1, 6, .4, METAL);
  s.rect(48, 54, 64, 74, .54, look.body).rect(46, 52, 68, 5, .72, look.accent);
  b.airlock();
  // There is no mast() here to set it, so it is placed by hand right above the post that starts at
  // y 12.
  b.beacon = {80, 10};
  b.light(23 * b.v + 7);
  for (int y = 46; y <= 60; y++) // a band of glass
    for (int x = int(MID - half(y) + 6); x <= int(MID + half(y) - 6); x++) {
      if (y >= 52 && x >= 45 && x < 115) continue; // the porch stands before it
      bool bar = y == 46 || x == MID;
      // The same sum as for the cut ribs, so that the bars continue them.
      for (double m : MERIDIANS) bar |= x == int(MID + m * half(y));
      Color pane = darken(look.window, .15 + .25 * (y - 46) / 14);
      // 300 keeps the left side positive: x = 29, y = 60 would give -31, whose remainder is
      // negative and thus below 2, and the whole patch would be lit.
      if ((x - y + 300) % 17 < 2) pane = lighten(pane, .3);
      b.c.set_px(x, y, bar ? Color("#22262e") : pane);
      if (!bar) b.glow.set_px(x, y, fade(look.window, .4));
    }
  b.number(100, 60, "D");
  return b.finish();
}

PropArt stack(const PropLook &how) {
  Building b(how, 128, 184, 8);
  Sculpt &s = b.s;
  const Look &look = b.look;
  b.pad(0);
  b.panels(6, 96, 122, 176, look.body, .56, b.v);
  s.mossy().rect(2, 92, 124, 4, .62, STEEL).mossy(false);
  for (int x = 4; x < 124; x += 4) s.cut(x, 93);
  // The upper storey starts 20 pixels further right than the lower one, which leaves a ledge for
  // the rail and for the ladder to the roof.
  b.panels(26, 34, 122, 92, look.accent, .54, b.v + 5, 32, 30);
  s.mossy().rect(24, 30, 100, 5, .66, look.body).mossy(false);
  for (int x : {4, 10, 16}) s.rect(x, 80, 1, 12, .55, METAL);
  s.rect(2, 80, 22, 2, .6, METAL);
  for (int y = 40; y < 88; y += 4) s.rect(122, y, 5, 2, .5, METAL);
  s.rect(18, 28, 1, 64, .55, METAL).rect(23, 28, 1, 64, .42, METAL);
  for (int y = 30; y < 92; y += 6) s.rect(18, y, 6, 1, .6, METAL);
  b.fan(30, 16, 26, 14), b.mast(66, ROOF - 4, 30), b.flue(106, 8, 30);
  b.window(36, 48, 72, 14, look.body), b.window(14, 110, 20, 16, look.accent);
  b.vent(96, 106, 16, 10);
  b.pipe(118, 98, 156, 92);
  b.airlock();
  b.light(29 * b.v + 11);
  b.glass(36, 48, 72, 14, b.v), b.glass(14, 110, 20, 16, b.v + 1);
  b.number(10, 100, "M");
  return b.finish();
}

PropArt bunker(const PropLook &how) {
  Building b(how, 160, 136, 6);
  Sculpt &s = b.s;
  // string_view compares the text; two plain pointers would compare addresses. Metal is IRON only
  // for a look with an IRON body, so it stands in for that test.
  Mat rock = b.look.key == std::string_view("desert") ? SANDSTONE
    : b.metal == IRON                                 ? BASALT
                                                      : STONE,
      block = b.metal == IRON ? BASALT : CONCRETE;
  s.mossy();
  // The heap goes in before the walls, which then hide its lower part. Blobs 3 to 6 are raised by
  // 16 to make the hump.
  for (int i = 0; i < 9; i++) // heaped over its roof
    s.blob({26 + 13.5 * i, 48 + 10 * noise(i, 3, b.v) - (i > 2 && i < 7 ? 16 : 0)},
      {16 + 8 * noise(i, 4, b.v), 14 + 6 * noise(i, 5, b.v)}, .48, rock, .25, b.v + i);
  s.blob({15, 96}, {12, 38}, .42, rock, .2, b.v + 9).blob({145, 96}, {12, 38}, .42, rock, .2, b.v + 10).mossy(false);
  for (int y = 54; y < s.h - b.foot; y++) {
    // The wall leans inwards: the inset is 16 at the ground and 16 + int(.12 * 76) = 25 at y 54.
    // Odd courses shift by half a block, so joints don't line up.
    int course = (y - 54) / 14, shift = course % 2 * 16, inset = 16 + int(.12 * (s.h - b.foot - y));
    for (int x = inset; x < s.w - inset; x++) {
      s.px(x, y, .5 + .12 * noise((x + shift) / 32, course, b.v) - .14 * x / s.w, block);
      if ((y - 54) % 14 == 13 || (x + shift) % 32 == 31) s.cut(x, y);
    }
  }
  s.rect(10, 46, 140, 9, .58, b.metal).rect(10, 46, 140, 2, .74, b.metal);
  b.flue(126, 8, 46);
  b.vent(28, 60, 22, 8);
  for (int x : {30, 98}) s.rect(x - 4, 74, 40, 14, .62, b.metal).clear(x, 78, 32, 6);
  s.rect(2, s.h - b.foot, s.w - 4, b.foot, .45, b.look.pad);
  b.airlock();
  b.light(13 * b.v + 71);
  for (int x : {30, 98})
    for (int j = 0; j < 6; j++)
      for (int i = 0; i < 32; i++) {
        // True for x from 55 to 104, just the 50 pixels of the frame. glass() has no such test and
        // would paint over it, hence this loop.
        if (abs(x + i - 79.5) < 25) continue; // the door's frame stands before it
        bool bar = i % 11 == 10;
        b.c.set_px(x + i, 78 + j, bar ? Color("#14100c") : darken(b.look.window, j ? 0 : .25));
        if (!bar) b.glow.set_px(x + i, 78 + j, fade(b.look.window, .55));
      }
  b.letters(112, 60, format("B-%d", {10 + int(89 * noise(b.v, 7, 1))}), "#d8c8a0");
  return b.finish();
}

PropArt hydroponics(const PropLook &how) {
  Building b(how, 192, 120, 10);
  constexpr int MID = 96, FLOOR = 110;
  // The fourth power keeps the roof flat in the middle and drops it steeply at the ends: 14 at x
  // 96, about 20 at x 51, 92 at x 6.
  auto top = [](int x) { return 14 + 70 * std::pow((x - MID) / 90., 4) + 8 * std::pow((x - MID) / 90., 2); };
  b.s.cap = BARE;
  b.pad();
  // Merely a silhouette to be rendered and outlined. The loop after light() repaints what lies
  // inside the outline.
  for (int x = 6; x < 186; x++) b.s.rect(x, int(top(x)), 1, FLOOR - int(top(x)), .5, STEEL);
  b.light(7 * b.v + 41);
  Canvas &c = b.c, &glow = b.glow;
  for (int x = 6; x < 186; x++)
    for (int y = int(top(x)); y < FLOOR; y++) {
      if (!c.filled(x, y) || c.get_px(x, y) == to8(OUTLINE)) continue;
      double in = y - top(x);
      int bay = (x - 6) % 22;
      if (in < 3 || bay < 2 || y >= FLOOR - 5) {
        c.set_px(x, y, in < 1.5 || bay == 0 ? Color("#7a8a96") : Color("#3a4450"));
        continue;
      }
      Color k = mix(Color("#2a3a48"), Color("#4a2a5a"), .5 * min(1., in / 50));
      if ((y - 14) % 26 == 0) k = "#3a4450";
      if (y >= 76) { // beds
        // One cell of three by three pixels in four stays bare, and noise makes the upper edge of
        // the leaves ragged.
        bool plant = (x / 3 + 2 * (y / 3) + b.v) % 4 && y - 76 > int(10 * noise(x / 4, 0, b.v));
        k = !plant ? Color("#1e3a24") : (x + y) % 7 ? Color("#3e8a3a") : Color("#8ad05a");
        glow.set_px(x, y, Color("#d070ff", .14));
      }
      if ((x - y + 400) % 26 < 3) {
        k = mix(k, "#e8f4ff", .55);
        glow.set_px(x, y, Color("#e8f4ff", .18));
      }
      c.set_px(x, y, k);
    }
  // Lamps keep the spacing of the ribs. The test on y drops one where the roof is too low: at x 17
  // it would hang at 71.
  for (int x = 17; x < 171; x += 22) // grow lights
    if (int y = int(top(x)) + 10; y < 70) c.rect(x, y, 12, 1, "#ff9af0"), glow.rect(x, y, 12, 1, Color("#ff70e8", .8));
  c.rect(65, 43, 62, FLOOR - 43, OUTLINE);
  for (int x = 66; x < 126; x++)
    for (int y = 44; y < FLOOR; y++) { // the porch
      bool hazard = abs(x - MID) >= 20 && y >= 56 && (x + y) / 5 % 2;
      c.set_px(x, y, y < 50 ? Color("#8a96a2") : hazard ? Color("#d0a418") : darken("#5a6672", .3 * (x - 66) / 60));
      // Wipes the glow of beds and lamps behind the porch, or it would shine through its front.
      // finish() adds the door's own light afterwards.
      glow.set_px(x, y, Rgba{});
    }
  c.rect(128, 96, 23, 9, "#3a4450"); // a plate before the leaves
  b.letters(130, 98, format("HYD-%d", {2 + b.v}), "#e8e0c8");
  return b.finish();
}

// Taking the painter as a template argument makes home<bunker> a plain function with the signature
// the table wants. In the country the croft is looked up by name, so a row of that name has to
// exist.
template <PropArt paint(const PropLook &)> PropArt home(const PropLook &how) {
  return how.colony == "country" ? row<Prop>("croft")->paint(how) : paint(how);
}

// The glow serves as a mask of what was lit: those pixels are mixed 85% towards near black. It can
// therefore be emptied only after the loop.
PropArt nobody_home(const PropLook &how) { // with its lights out
  PropArt art = home<bunker>(how);
  for (int y = 0; y < art.glow.h; y++)
    for (int x = 0; x < art.glow.w; x++)
      if (art.glow.get(x, y).a) art.image.set(x, y, mix(Color(art.image.get(x, y)), Color("#10141c"), .85));
  art.glow = {};
  return art;
}

// The rows that name dome and stack directly, without home, look like a colony's buildings even in
// the country.
const Rows<Prop> here{{"house", home<bunker>, 2, COLONY | ALOFT | HEWN, smokes},
  {"dark_house", nobody_home, 2, COLONY | ALOFT | HEWN}, {"cottage", home<module>, 4, COLONY | ALOFT | HEWN, smokes},
  {"cottage_blue", dome, 4, COLONY | ALOFT | HEWN, smokes}, {"townhouse", stack, 4, COLONY | ALOFT | HEWN, smokes},
  {"greenhouse", hydroponics, 3, COLONY | ALOFT | HEWN}};
} // namespace
