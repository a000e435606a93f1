// What grows and lies in caves, swamps and deserts. Some of it shines.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
// Draws the plants, glowing growths and rubble of wild places, choosing shape and colour by the
// variant and varying details by noise that takes the variant as an argument. Shining things are
// painted on a canvas while a glow canvas is filled at the same coordinates, so the two must keep
// the same size and offsets. Stones and pads are shaped as a Sculpt from materials, trimmed flat
// at the foot and then rendered. Where an outline is used it goes on last, around the finished
// picture, and the glow gets none. The table at the end ties each drawer to its prop name.
constexpr struct {
  Color dark, mid, light;
} CAPS[] = {{"#1c5a62", "#2e9aa0", "#7ef0e0"}, {"#3a5a14", "#76a81c", "#d8ff6a"}, {"#42206a", "#8a4ad0", "#e0a8ff"},
  {"#5a3010", "#c07018", "#ffd070"}},
  ORES[] = {{"#14444a", "#2a9aa0", "#a0fff0"}, {"#4a2a08", "#c08020", "#ffe490"}, {"#3a1050", "#9040c0", "#f0b0ff"}};

// A variant is a colour and, from 4 on, the other shape.
PropArt glowcaps(const PropLook &how) {
  constexpr double SHAPES[][4][3] = {{{8, 9, 4}, {17, 13, 5}, {24, 6, 3}, {4, 5, 2.5}}, // column, height, radius
    {{6, 12, 4.5}, {14, 7, 3}, {21, 11, 4.5}, {26, 4, 2.5}}};
  constexpr Color STALK[] = {"#6a6a5c", "#a8a490", "#d4d0b8"};
  auto hue = CAPS[how.v % 4];
  Canvas c(30, 22), glow(30, 22);
  for (int k = 0; k < 4; k++) {
    auto [cx, high, r] = SHAPES[how.v / 4][k];
    double lean = k % 2 ? -.1 : .12;
    // mid repeats the stalk's own formula at its top row, so the cap sits on the stalk whichever
    // way it leans. For a height of 13 and a lean of -.1 both shift by int(-1.3) = -1.
    int top = 21 - int(high), mid = int(cx) + int(high * lean);
    for (int y = top; y < 21; y++) {
      int x = int(cx) + int((21 - y) * lean);
      c.set_px(x - 1, y, STALK[2]).set_px(x, y, STALK[1]);
      if (r >= 4) c.set_px(x + 1, y, STALK[0]);
    }
    for (int dy = -int(r) - 1; dy < 2; dy++)
      for (int dx = -int(r) - 1; dx <= int(r) + 1; dx++) {
        // The half pixels centre the ellipse between two columns. It is about .67 * r high above
        // the stalk, and the loop ends at dy = 1, which cuts it to a dome with two dark rows
        // beneath.
        double e = std::pow(dx + .5, 2) / (r * r) + std::pow(dy + .5, 2) / (.45 * r * r);
        if (e > 1) continue;
        c.set_px(mid + dx, top + dy, dy >= 0 ? hue.dark : e < .35 && dx <= 0 ? hue.light : hue.mid);
        glow.set_px(mid + dx, top + dy, fade(hue.light, dy < 0 ? .9 : .5));
      }
    c.set_px(mid - 1, top - int(.55 * r), mix(Color(), hue.light, .3));
    for (int dx = -int(r) + 1; dx < int(r); dx++)
      if ((dx + k) % 2 == 0) c.set_px(mid + dx, top + 1, hue.light);
  }
  for (int x = 2; x < 28; x++) {
    if (noise(x, 3, how.v) < .55) c.set_px(x, 21, noise(x, 4, how.v) < .5 ? Color("#1e2a16") : Color("#2c3c1c"));
    if (noise(x, 5, how.v) < .2) c.set_px(x, 20, Color("#2c3c1c"));
  }
  return {c.outline(OUTLINE), glow};
}

PropArt bigcap(const PropLook &how) {
  constexpr Color STALK[] = {"#5a584c", "#8e8a76", "#c4c0a8", "#e4e0cc"};
  auto hue = CAPS[how.v % 4];
  // Colour goes by v % 4 and side by v % 2, so a colour always leans the same way, and v and v + 4
  // differ only in where the noise puts the spots.
  int side = how.v % 2 ? -1 : 1, mid = 20 + 3 * side;
  Canvas c(40, 44), glow(40, 44);
  for (int y = 14; y < 44; y++) {
    // The stalk thickens from 2.5 to almost 4 on each side and leans towards the cap: at row 14
    // its axis is at 23.6 for side 1, close to mid = 23.
    double half = 2.5 + 1.5 * (y - 14) / 30, at = 20 + .12 * side * (44 - y);
    for (int x = int(at - half); x <= int(at + half); x++) {
      double u = (x + .5 - at) / half;
      c.set_px(x, y, STALK[u < -.5 ? 3 : u < .1 ? 2 : u < .6 ? 1 : 0]);
    }
  }
  c.rect(mid - 5, 18, 11, 1, STALK[2]).rect(mid - 5, 19, 11, 1, STALK[0]).rect(mid - 3, 19, 7, 1, STALK[1]);
  for (int dy = -12; dy < 3; dy++)
    for (int dx = -17; dx < 18; dx++) {
      // 256 and 110 are squared radii, 16 across and about 10.5 up. Between e = .3 and .6
      // dithering breaks up the border of the lit side.
      double e = std::pow(dx + .5, 2) / 256 + std::pow(dy + .5, 2) / 110;
      if (e > 1) continue;
      bool lit = (e < .3 && dx < 2) || (e < .6 && dx < 4 && PIX::dither(dx, dy) < .5);
      c.set_px(mid + dx, 12 + dy, dy >= 0 ? hue.dark : lit ? hue.light : hue.mid);
      glow.set_px(mid + dx, 12 + dy, fade(hue.light, dy < 0 ? .85 : .6));
    }
  for (int k = 0; k < 5; k++) {
    // The sine scatters the spots over the dome: for k = 0 to 4 they lie in rows 9, 4, 6, 5 and 4.
    // Noise moves them sideways only.
    int x = mid - 10 + 5 * k + int(3 * noise(k, 1, how.v)), y = 9 - int(6 * abs(std::sin(1.3 * k)));
    c.set_px(x, y, mix(Color(), hue.light, .4)).set_px(x + 1, y, hue.light);
  }
  for (int dx = -14; dx < 15; dx += 2) c.set_px(mid + dx, 13, hue.light), glow.set_px(mid + dx, 13, hue.light);
  return {c.outline(OUTLINE), glow};
}

PropArt glowworms(const PropLook &how) {
  constexpr int LENGTHS[][4] = {{22, 40, 30, 16}, {34, 18, 46, 26}, {14, 30, 24, 38}};
  Color mid = how.v < 3 ? Color("#8af0ff") : Color("#c8ff7a"), light = how.v < 3 ? Color("#e8ffff") : Color("#f4ffd8");
  Canvas c(26, 50), glow(26, 50);
  for (int k = 0; k < 4; k++) {
    // Two variables make six variants: v % 3 picks the lengths, and v below 3 or not the colour.
    // The longest thread, 46, puts its drop in rows 46 and 47, still inside the picture of 50.
    int x = 4 + 6 * k + int(2 * noise(k, 1, how.v)), length = LENGTHS[how.v % 3][k];
    c.rect(x, 0, 1, length, Color(.62, .72, .74, .55))
      .set_px(x - 1, 0, Color("#5a6a6a"))
      .set_px(x + 1, 0, Color("#5a6a6a"));
    // 3 * k staggers the beads, so neighbouring threads don't light up in the same rows: the first
    // hangs them at 5, 10, 15, the second at 7, 12, 17.
    for (int y = 4; y < length; y++)
      if ((y + 3 * k) % 5 == 0) {
        c.set_px(x, y, mid), glow.set_px(x, y, fade(light, .9));
        if (y > length - 6) glow.set_px(x, y + 1, fade(mid, .7));
      }
    c.set_px(x, length, light).set_px(x, length + 1, mid);
    glow.set_px(x, length, light).set_px(x, length + 1, fade(mid, .8));
  }
  return {c, glow};
}

// Fresh and dry reeds differ in their ramps alone; the same v gives the same stems.
PropArt stems(int v, bool dry) {
  const Ramp blade = dry ? Ramp{"#5a4a1a", "#8a7a2a", "#c8b058"} : Ramp{"#2a4418", "#46681e", "#7a9a34"},
             head = dry ? Ramp{"#3a2a10", "#6a5020", "#9a7a3a"} : Ramp{"#2a1408", "#5a2e14", "#8a4e24"};
  int n = 5 + v % 3;
  Canvas c(26, 40);
  for (int k = 0; k < n; k++) {
    double x0 = 3 + 20. * k / n + 2 * noise(k, 2, v), bend = 7 * (noise(k, 4, v) - .5);
    int high = 18 + int(19 * noise(k, 3, v));
    for (int y = 0; y < high; y++) {
      double t = double(y) / high;
      // Squaring t keeps the foot upright and leaves most of the bend to the tip.
      int x = int(x0 + bend * t * t);
      c.set_px(x, 39 - y, blade[t < .7 ? 1 : 2]);
      if (t < .25) c.set_px(x + 1, 39 - y, blade[0]);
    }
    // Every other stem bears a head if it is tall enough. At .8 of the height the stem has bent by
    // .64 * bend, so .7 keeps the head within a quarter pixel of it.
    if (int x = int(x0 + .7 * bend), y = 39 - int(.8 * high); k % 2 == 0 && high > 24)
      c.rect(x, y - 4, 1, 6, head[1]).rect(x + 1, y - 4, 1, 6, head[0]).set_px(x, y - 4, head[2]);
  }
  return {c.outline(OUTLINE)};
}
PropArt reeds(const PropLook &how) { return stems(how.v, false); }
PropArt reeds_dry(const PropLook &how) { return stems(how.v, true); }

PropArt scrub(const PropLook &how) {
  const Ramp twig{"#3a2e24", "#5e4c3a", "#8a7458"}, sage{"#4a5a3a", "#6a7a50", "#9aa872"};
  int v = how.v, n = 7 + v % 3;
  Canvas c(36, 28);
  for (int k = 0; k < n; k++) {
    // Rows count downwards, so these negative angles fan the twigs upwards from left to right. The
    // noise moves a twig by at most .6 of a step, which keeps them in order.
    double a = std::lerp(-2.7, -.45, (k + .6 * noise(k, 1, v)) / n), reach = 12 + 13 * noise(k, 2, v);
    // The clamp leaves room for the leaves, which reach 2.8 pixels to either side of the tip.
    Vec2 from{17 + k % 3, 27}, to{clamp(from.x + reach * std::cos(a), 4, 31), from.y + .9 * reach * std::sin(a)},
      m = mix(from, to, .6);
    c.line(from, to, twig[k % 2 ? 0 : 1])
      .line(m, m + Vec2{std::cos(a + .6), std::sin(a + .6)} * 5, twig[0])
      .dot(to, twig[2]);
    if (noise(k, 6, v) < .65)
      c.oval(to, {2.8, 1.8}, sage[1]).oval(to - Vec2{1, 1}, {1.8, 1}, sage[2]).oval(m, {1.5, 1.5}, sage[0]);
  }
  return {c.outline(OUTLINE)};
}

PropArt succulent(const PropLook &how) {
  constexpr int PADS[][4] = {{8, 18, 5, 7}, {19, 17, 5, 8}, {14, 13, 4, 9}};
  Sculpt s(28, 26);
  for (int i = 0; i < 3; i++) {
    auto [x, y, rx, ry] = PADS[i];
    s.blob({x + (!i && how.v % 2), y}, {rx, ry}, .5, AGAVE);
    // Notches down the middle of each pad, cut before the next pad is laid over it.
    for (int j = y - ry + 2; j < y + ry - 1; j += 3) s.cut(x, j);
  }
  Canvas c = s.clear(0, 24, 28, 2).render(5 * how.v + 3);
  if (how.v != 2)
    c.rect(14, 1, 1, 6, "#4a5a2a")
      .set_px(13, 0, Color("#f0709a"))
      .set_px(14, 0, Color("#ffb0c8"))
      .set_px(15, 0, Color("#c0406a"));
  return {c};
}

PropArt pebbles(const PropLook &how) {
  int v = how.v, n = 2 + v % 3;
  Sculpt s(36, 14);
  for (int k = 0; k < n; k++) {
    double x = 5 + 26. * k / n + 5 * noise(k, 1, v), r = 2.6 + 3.2 * noise(k, 2, v) + (k ? 0 : 1.5);
    // The stone's lower end is at 13.5 + .05 * r, just past row 13, which is cleared afterwards so
    // that it rests flat. With r = 4 it ends at 13.7.
    s.blob({x, 13.5 - .85 * r}, {r, .9 * r}, .5, how.of, .25, k + 3 * v);
    if (noise(k, 9, v) < .6) s.px(int(x + r + 2), 12, .55, how.of).px(int(x + r + 3), 12, .4, how.of);
  }
  return {s.clear(0, 13, 36).render(3 * v + 29)};
}

PropArt ore(const PropLook &how) {
  constexpr double SPIKES[][3] = {{13, 7, -.3}, {18, 10, 0}, {23, 6, .35}, {28, 4, .5}}; // column, height, lean
  auto hue = ORES[how.v];
  Sculpt s(40, 26);
  Canvas c = s.blob({20, 19}, {15, 8}, .45, SHALE, .25, how.v + 1).clear(0, 25, 40).render(7 * how.v + 13),
         glow(40, 26);
  // The crystals are painted on the rendered rock, so they keep their plain colours. Their feet
  // start inside the stone, which hides where they begin.
  for (int k = 0; k < 4; k++) {
    auto [from, high, lean] = SPIKES[k];
    int foot = k == 1 ? 13 : 14;
    for (int y = 0; y < int(high); y++) {
      int x = int(from) + int(lean * y);
      c.set_px(x, foot - y, y > high - 3 || y % 3 == 0 ? hue.light : hue.mid).set_px(x + 1, foot - y, hue.dark);
      glow.set_px(x, foot - y, fade(hue.light, .8)).set_px(x + 1, foot - y, fade(hue.mid, .5));
    }
    c.set_px(int(from) + int(lean * high), foot - int(high), OUTLINE);
  }
  return {c, glow};
}

PropArt debris(const PropLook &how) {
  constexpr int BLOCKS[][4] = {{3, 18, 16, 11}, {17, 13, 15, 16}, {33, 20, 12, 9}, {44, 23, 8, 6}},
                BARS[][4] = {{22, 13, -6, -9}, {27, 13, 4, -11}, {9, 18, -3, -12}, {39, 20, 7, -7}};
  int v = how.v;
  Sculpt s(54, 30);
  // An odd variant lacks the last, smallest block.
  for (int i = 0; i < 4 - v % 2; i++) {
    auto [x, y, w, h] = BLOCKS[i];
    s.rect(x, y, w, h, .42 + .16 * noise(i, v, 2), CONCRETE);
    for (int k = x; k < x + w; k++) {
      s.clear(k, y, 1, int(4 * noise(k, i, v + 4)) - 1);
      // Only the two blocks wider than 12 get a crack, and it stops three pixels short of their
      // sides.
      if (w > 12 && k > x + 2 && k < x + w - 3) s.cut(k, y + 5 + int(1.2 * std::sin(.7 * k + i)));
    }
  }
  // The rods come after the blocks and point upwards out of them: the first runs from 22, 13 to
  // 16, 4. Variant 0 goes without the third.
  for (int i = 0; i < 4; i++)
    if (auto [x, y, dx, dy] = BARS[i]; i != 2 || v) s.line({x, y}, {x + dx, y + dy}, .5, REBAR, 14);
  return {s.clear(0, 28, 54, 2).render(11 * v + 7)};
}

// SHAPES[how.v / 4] and ORES[how.v] are read without wrapping, so glowcaps bears v up to 7 and ore
// up to 2. Keep the 8 and the 3 here in step with those tables.
const Rows<Prop> here{{"glowcaps", glowcaps, 8, 0, spores}, {"bigcap", bigcap, 8, 0, spores},
  {"glowworms", glowworms, 6, HANGS | SWAYS}, {"reeds", reeds, 3, SWAYS}, {"reeds_dry", reeds_dry, 3, SWAYS},
  {"scrub", scrub, 3, SWAYS}, {"succulent", succulent, 3}, {"pebbles@", pebbles}, {"ore", ore, 3},
  {"debris", debris, 3, SETTLES}};
} // namespace
