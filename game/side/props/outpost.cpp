// Camps and outposts in the cold and elsewhere, and what hangs and lies in cold caves.
#include "game/side/props/prop.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
using PIX::noise;

namespace {
constexpr Color FRAME = "#1a1c22";

// Variants are 26, 38 and 50 pixels long. The added .6 in the half width keeps even the last rows
// of the tip at least a pixel wide, and v in the sine bends each variant differently.
PropArt spike(const PropLook &how) { // hangs from a cave's roof
  int v = how.v, length = 26 + 12 * v;
  Sculpt s(24, length);
  for (int y = 0; y < length; y++) {
    double t = double(y) / length, half = 9 * (1 - t) * (1 - .3 * t) + .6, mid = 12 + 1.5 * std::sin(3 * t + v);
    // The brightness falls by .5 from the left edge to the right, as if lit from the left, and by
    // another .1 towards the tip.
    for (int x = int(mid - half); x <= int(mid + half); x++)
      s.px(x, y, .5 - .25 * (x + .5 - mid) / max(half, .6) - .1 * t, how.of);
    // Even variants get a second spike, two pixels thin and half as long. At the root it lies
    // within the big one, and stands free only where that has tapered away.
    if (v % 2 == 0 && y < length / 2) s.px(4, y, .4, how.of).px(5, y, .45, how.of);
  }
  return {s.render(3 * v + 17, false)};
}
// The look comes by value, so the material can be overwritten here without touching the caller's.
// The row "stalactite@" goes to spike directly and keeps the material it was given.
PropArt stalactite(PropLook how) { return how.of = BASALT, spike(how); }
PropArt icicle(PropLook how) { return how.of = ICE, spike(how); }

PropArt drift(const PropLook &how) {
  int v = how.v;
  Sculpt s(70, 24);
  for (int x = 0; x < 70; x++) {
    // At both ends the sine is 0 and the snow begins at row 22. In the middle it rises 8.4 to 14
    // pixels, depending on the slower wave that v shifts.
    double top = 22 - 14 * std::sin(PI * x / 70) * (.8 + .2 * std::sin(.2 * x + v));
    // A hollow 20 pixels wide and up to 6 deep, further right by 4 for each variant. Its sine
    // starts and ends at 0, so no step shows at its rims.
    if (abs(x - 40 - 4 * v) < 10) top += 6 * std::sin(PI * clamp((x - 30 - 4 * v) / 20., 0, 1));
    for (int y = int(top); y < 24; y++) s.px(x, y, .75 - .02 * (y - top) - .002 * x, SNOW);
  }
  return {s.render(2 * v + 41)};
}
// Borrows the boulder's painter with ice as the material and lays a faint glow over the result.
PropArt berg(PropLook how) {
  how.of = ICE;
  PropArt art = row<Prop>("boulder@")->paint(how);
  // The glow must be as large as the picture, so it takes its size before the picture is moved out
  // below.
  Canvas glow(art.image.w, art.image.h);
  glow.disc(29, 24, 18, soft(Color(.6, .9, 1, .12)));
  return {std::move(art.image), glow};
}
PropArt drift_small(PropLook how) { return how.of = SNOW, row<Prop>("rubble@")->paint(how); }

PropArt sledge(const PropLook &how) {
  Sculpt s(96, 44);
  s.rect(6, 30, 84, 5, .5, STEEL).rect(16, 35, 4, 5, .42, STEEL).rect(72, 35, 4, 5, .42, STEEL);
  s.rect(2, 41, 90, 1, .6, METAL).rect(2, 40, 90, 1, .52, METAL);
  // The runner's tip bends up: six pixels, one row higher each, but one column further only at
  // every second.
  for (int k = 0; k < 6; k++) s.px(min(92 + k / 2, 95), 40 - k, .6, METAL);
  s.rect(14, 8, 62, 22, .6, ICE)
    .rect(14, 8, 62, 1, .72, ICE)
    .rect(28, 6, 3, 25, .5, PAINT)
    .rect(60, 6, 3, 25, .5, PAINT);
  Canvas c = s.render(3 * how.v + 17);
  // A rope's end trails at the left, from (5, 37) down to (1, 40).
  for (int t = 0; t < 20; t++) c.set_px(max(0, 5 - t / 4), 37 + t / 6, Color("#a89870"));
  return {c};
}

PropArt tent(const PropLook &how) {
  int v = how.v;
  // Only two cloths for four variants: 0 and 2 share one, 1 and 3 the other, and the creases below
  // tell them apart.
  Mat cloth = how.make->tent[v % 2];
  Sculpt s = how.sculpt(116, 78);
  for (int y = 0; y < 66; y++) {
    // The half width grows from 4 at the ridge to 55 in the last row, which spans columns 3 to 112
    // of 116.
    int half = 4 + 52 * y / 66;
    for (int x = 58 - half; x < 58 + half; x++) {
      double u = (x - 58.) / half;
      // The left slope starts at .56 and the right at .34, so the ridge shows as a hard edge
      // between light and shade.
      s.px(x, y + 10, (u < 0 ? .56 : .34) + .06 * std::sin(9 * u) - .06 * abs(u) + .002 * y, cloth);
    }
  }
  // Four creases fan out from the ridge and end about 18 and 6 pixels to either side of the
  // middle. The noise leaves gaps, or they would look like ruled lines.
  for (int k = 0; k < 4; k++)
    for (int y = 16; y < 76; y++)
      if (noise(k, y, v) < .75) s.cut(int(58 + (12 * k - 18) * (y - 16) / 60.), y);
  for (int y = 48; y < 76; y++) {
    // The doorway widens from 6 to 18 pixels on either side. Two brighter pixels along its left
    // edge are the flap turned back.
    int half = int(.45 * (y - 48)) + 6;
    s.rect(58 - half, y, 2 * half - 2, 1, .04, cloth).px(57 - half, y, .7, cloth).px(56 - half, y, .62, cloth);
  }
  s.post(58, 2, 12, 1.6, .5, WOOD);
  Canvas c = s.render(9 * v + 1);
  // The ropes are drawn after rendering, so they keep their flat colour and get no shading from
  // the sculpt.
  c.line({4, 77}, {22, 52}, "#a89870").line({112, 77}, {94, 52}, "#a89870");
  return {c};
}
void somebody_in(const PropSite &s) { // where people are, a lamp burns in it
  if (!s.level.look.people) return;
  lights_up(s, {57, 70}, 32, "#ffb860", .3);
  // The light is a wedge inside the dark doorway that tent paints, so both must change together.
  // It is 8 pixels to a side at most, where the doorway has 18.
  s.draw(1, [](Pen &p, double) {
    for (int y = 55; y < 76; y++) {
      double half = .4 * (y - 55), core = half - 3;
      p.rect({std::round(57 - half), y, std::round(2 * half), 1}, "#8a5a2a");
      // The bright core is 3 pixels narrower on each side and would have a negative width near the
      // top. It starts at row 63, where half is 3.2.
      if (core > 0) p.rect({std::round(57 - core), y, std::round(2 * core), 1}, "#ffc870");
    }
  });
}

PropArt mast(const PropLook &how) {
  Sculpt s(42, 202);
  s.post(21, 8, 202, 1.6, .5, METAL);
  for (int y = 20; y < 190; y += 16) // rungs, and what holds them
    s.rect(16, y, 11, 1, .5, METAL).line({16, y}, {20, y + 8}, .38, METAL).line({26, y}, {22, y + 8}, .32, METAL);
  s.rect(7, 30, 28, 2, .5, METAL);
  Canvas c = s.render(how.v + 1), glow(42, 202);
  // The lamp's centre has x + y = 26, so pixels with a sum up to 24 are its upper left, and
  // lighter.
  c.disc(21, 5, 2, [](double, double, int x, int y) { return x + y <= 24 ? Color("#ff8a70") : Color("#d04030"); });
  glow.disc(21, 5, 7, soft(Color(1, .3, .2, .6)));
  return {c, glow};
}
// Needs at least one entry in s.spots(), as it takes the first without a check.
void beacon(const PropSite &s) {
  Vec2 top = s.spots()[0];
  std::vector<Color> colors{"#ffffff", "#ff6a5a", {"#c02a1a", .5}}; // lit for three eighths of each turn
  // The five added colours are fully transparent: they are the dark part of the blink. A longer
  // list would shorten the flash without changing the rhythm.
  colors.resize(8, Color{1, 1, 1, 0});
  // One particle with a fixed life of 1.5 makes the blink regular. Its start depends on where the
  // mast stands, so neighbours are out of step, yet the same mast begins alike each time.
  s.emit(top + Vec2{0, 6},
    {.tex = "star",
      .amount = 1,
      .lifetime = 1.5,
      .life_random = 0,
      .preprocess = std::fmod(.21 * (s.at.x + top.x), 1.5),
      .explosive = 1.,
      .speed = 0,
      .colors = colors,
      .add = true,
      .z = 1});
}

PropArt pod(const PropLook &how) {
  Sculpt s(48, 50);
  s.blob({24, 24}, {17, 16}, .6, HULL).rect(7, 24, 35, 22, .55, HULL).cut(7, 36, 35).rect(9, 26, 9, 20, .04, HULL);
  s.rect(4, 27, 1, 19, .5, HULL).rect(5, 27, 1, 19, .7, HULL).rect(6, 27, 1, 19, .6, HULL).clear(0, 46, 48, 4);
  Canvas c = s.render(how.v + 21);
  // Beyond a squared distance of 16 lies the frame. The glass within is cut into three diagonal
  // bands, lightest at the upper left.
  c.disc(30, 24, 5, [](double, double, int x, int y) -> Color {
    int dx = x - 30, dy = y - 24;
    if (dx * dx + dy * dy > 16) return FRAME;
    return dx + dy > 2 ? Color("#0e3a5a") : dx + dy > -2 ? Color("#1e6a92") : Color("#4ab0e0");
  });
  c.rect(28, 21, 2, 1, "#bfeaff");
  for (int k = 0; k < 30; k++) { // scorched by its landing
    int x = 18 + int(20 * noise(k, 1, how.v)), y = 10 + int(30 * noise(k, 2, how.v));
    // Specks land only on painted pixels, or they would float beside the hull, and stay more than
    // 6 away from the centre of the window, whose radius is 5.
    if (c.filled(x, y) && std::hypot(x - 30, y - 24) > 6) c.set_px(x, y, Color("#2a2a2a"));
  }
  return {c};
}

// The parity of v chooses two things: even ones are steel with the window at the left, odd ones
// teal with it at the right.
PropArt hab(const PropLook &how) {
  int v = how.v, window = v % 2 ? 114 : 32;
  Sculpt s(160, 104);
  for (int x = 6; x < 154; x++) {
    // A parabola makes the roof: row 18 in the middle, where u is 0, and row 64 at the left edge,
    // where u is -1. Every 22 columns a rib 3 wide is brighter by .08.
    double u = (x - 80) / 74., top = 18 + 46 * u * u;
    for (int y = int(top); y < 98; y++)
      s.px(x, y, .62 - .2 * u + ((x - 6) % 22 < 3 ? .08 : 0) - .0015 * (y - top), v % 2 ? TEAL : STEEL);
  }
  s.rect(4, 98, 152, 6, .4, METAL).post(52, 0, 30, 1.2, .6, METAL).rect(46, 4, 14, 3, .6, METAL);
  s.post(112, 8, 32, 3.5, .5, METAL).rect(107, 6, 11, 3, .62, METAL); // a flue, or the aerial would smoke
  Canvas c = s.render(17 * v + 5), glow(160, 104);
  // The window's box is 16 by 16, so its centre lies at 7.5, between pixels, and the circle comes
  // out even. Within 6 is lit glass, which also goes into the glow; from there to 8 is the frame;
  // the corners keep the wall.
  for (int x = window; x < window + 16; x++)
    for (int y = 50; y < 66; y++)
      if (double d = std::hypot(x - window - 7.5, y - 57.5); d < 6)
        c.set_px(x, y, Color("#ffd27a")), glow.set_px(x, y, Color("#ffb040", .5));
      else if (d < 8)
        c.set_px(x, y, Color("#46505e"));
  c.rect(60, 44, 40, 54, "#46505e").rect(62, 46, 36, 52, "#0a0e14").rect(62, 46, 36, 2, "#1c242e");
  // Two door leaves, 15 wide each. Columns 79 and 80 between them stay dark and make the gap.
  for (int x : {64, 81})
    c.rect(x, 49, 15, 48, "#232c36").rect(x, 49, 1, 48, "#3a4652").rect(x + 3, 56, 9, 6, "#6a5a38");
  for (int x = 104; x < 116; x++)
    for (int y = 54; y < 62; y++)
      if ((x + y) / 3 % 2) c.set_px(x, y, Color("#d07a22"));
  return {c, glow};
}

PropArt dish(const PropLook &how) {
  Sculpt s(140, 120);
  Vec2 mid{70, 54}, horn{44, 4};
  s.rect(62, 84, 16, 36, .45, STEEL).rect(50, 112, 40, 8, .4, METAL).rect(56, 74, 28, 12, .5, STEEL);
  for (int y = 0; y < 120; y++)
    for (int x = 0; x < 140; x++) {
      // q is the pixel in the dish's own axes, turned by half a radian. The ellipse and its ribs
      // can then be computed as if the dish were level.
      Vec2 p = Vec2{x + .5, y + .5} - mid,
           q{p.x * std::cos(.5) + p.y * std::sin(.5), p.y * std::cos(.5) - p.x * std::sin(.5)};
      // The half axes are 62 and 20, squared here. From 1 on the pixel lies outside.
      double e = q.x * q.x / 3844 + q.y * q.y / 400;
      if (e >= 1) continue;
      // A parabola parts the hollow from the back. Below it the hollow brightens downwards and has
      // a rib at every 14 units of q.x; above it is the back, darker towards the rim.
      bool inside = q.y > -2 + q.x * q.x / 260;
      s.px(x, y, inside ? .45 + q.y / 60 + (int(q.x) % 14 ? 0 : .08) : .7 - .25 * e, STEEL);
    }
  // The struts come after the dish because they run in front of it, from three points on it to the
  // horn.
  for (Vec2 foot : {Vec2{18, 42}, {100, 64}, {64, 56}}) s.line(horn, foot, .55, METAL);
  s.blob(horn, {5, 4}, .6, METAL);
  Canvas c = s.render(7 * how.v + 43), glow(140, 120);
  for (int t = 0; t < 30; t++) c.set_px(int(44 + 2 * std::sin(.3 * t)), t + 8, Color("#1a1a20"));
  // Two glowing pixels just under the loose cable, which ends in row 37. dish_sparks takes the
  // last of s.spots() as the place where it sparks.
  glow.set_px(45, 39, Color("#ffe080")).set_px(43, 40, Color("#ffb040"));
  return {c, glow};
}
// A loose end.
void sparks(const PropSite &s, Vec2 at) {
  // Both emitters below share this start and the same lifetime of 2.1, so the flash and the sparks
  // come together. With different values they would drift apart. The position keeps several loose
  // ends from firing at once.
  double beat = std::fmod(.37 * (s.at.x + at.x), 2.1);
  std::vector<Color> hot{"#ffffff", "#fff2a0", "#ffb040", {"#e05a10", 0}}, flash{"#ffffff", {"#bfe8ff", .6}};
  // Transparent colours fill up both lists, so the particles are visible early in their lives and
  // gone for the rest. The flash shows 2 colours of 10, the sparks 4 of 8, hence the flash is
  // shorter.
  hot.resize(8, Color{1, 1, 1, 0}), flash.resize(10, Color{1, 1, 1, 0});
  s.emit(at,
    {.tex = "spark",
      .amount = 9,
      .lifetime = 2.1,
      .preprocess = beat,
      .explosive = .95,
      .dir = {0, 1},
      .spread = 75,
      .speed = {30, 80},
      .gravity = {0, 300},
      .damping = {10, 20},
      .align = true,
      .colors = hot,
      .add = true,
      .z = 1});
  // This call gets s.at + at, while s.emit above gets at alone.
  PFX::emitter(s.node, s.at + at,
    {.tex = "star",
      .amount = 1,
      .lifetime = 2.1,
      .life_random = 0,
      .preprocess = beat,
      .explosive = 1.,
      .speed = 0,
      .colors = flash,
      .add = true,
      .z = 1});
}
void dish_sparks(const PropSite &s) { sparks(s, s.spots().back()); }

PropArt cables(const PropLook &how) {
  constexpr Color RUBBER[] = {"#202830", "#3a4652", "#5a2c1a", "#1e4448"};
  Canvas c(70, 30);
  for (int k = 0; k < 3; k++)
    for (int x = 0; x < 70; x++) {
      // The product 4 * t * (1 - t) is 0 at both ends and 1 in the middle, so sag is the depth in
      // pixels. For k = 2 and v = 2 it is 24, and the cable's lower pixel reaches row 29, the last
      // of the canvas: more sag needs a higher one.
      double t = x / 69., sag = 10 + 5 * k + 2 * how.v;
      int y = int(2 + 1.2 * k + 4 * sag * t * (1 - t));
      Color of = RUBBER[(k + how.v) % 4];
      c.set_px(x, y, of).set_px(x, y + 1, darken(of, .3));
    }
  return {c.outline(OUTLINE)};
}
void cables_spark(const PropSite &s) { // in wrecks, and not all
  const std::string &room = s.level.id();
  bool wreck = begins(room, "derelict") || begins(room, "halcyon") || holds(room, "freighter");
  // The column decides, so the same cables spark on each visit; of three neighbouring columns one
  // stays dead.
  if (!wreck || int(s.at.x / TILE) % 3 == 1) return;
  Vec2 tip{s.image.w / 2., 0};
  // Looks for the lowest solid pixel, where the loose end is. Each column is searched only below
  // the best so far, so of equal depths the leftmost wins. With no solid pixel it stays at the top
  // middle.
  for (int x = 0; x < s.image.w; x++)
    for (int y = int(tip.y); y < s.image.h; y++)
      if (s.image.get(x, y).a > 128 && y + 1 > tip.y) tip = {x + .5, y + 1.};
  sparks(s, tip);
}

// Rows take painters with a const look. This wraps those that want a copy of their own to change.
template <PropArt (*F)(PropLook)> PropArt of(const PropLook &how) { return F(how); }
// The number after a painter is how many variants it has. Painters rely on v staying below it, for
// the size of a canvas among others, so raise it only after checking them.
const Rows<Prop> here{{"stalactite", of<stalactite>, 3, HANGS}, {"stalactite@", spike, 3, HANGS},
  {"icicle", of<icicle>, 3, HANGS}, {"drift", drift, 3}, {"drift_small", of<drift_small>, 3}, {"berg", of<berg>, 3},
  {"sledge", sledge, 2}, {"tent", tent, 4, MADE, somebody_in}, {"mast", mast, 4, 0, beacon}, {"pod", pod},
  {"hab", hab, 2, ALOFT, smokes}, {"dish", dish, 2, 0, dish_sparks}, {"cables", cables, 3, HANGS, cables_spark}};
} // namespace
