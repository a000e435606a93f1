/*
 * Paints a row of separate buildings and machines along a strip of ground. The build method
 * shuffles the wanted kinds, walks from left to right, looks each one up in the table at the end
 * and calls its painter with a left edge and a width. Painters share the foot line and the lamp
 * colour, which build sets beforehand, and draw upward from the foot. Windows and warning lights
 * go through two common helpers, which also note where light changes.
 */
#include "game/side/backdrop/landmarks.hpp"
using PIX::dither, PIX::noise;

void Landmarks::build() {
  foot = h - 14, lamp = color("lamp", "#ffb050");
  // Kinds are dealt in shuffled order and start again at the end, so none returns before all have
  // had a turn. The list must not be empty, as its size is the divisor.
  std::vector<std::string> kinds = split(word("kinds"), " ");
  rng.shuffle(kinds);
  size_t n = 0;
  int gap = int(num("gap", 60));
  march(gap, 3 * gap + 20, [&] {
    const Landmark *l = row<Landmark>(kinds[n++ % kinds.size()]);
    // An unknown name gives width 0 and paints nothing, but still uses up its turn.
    int wide = l ? dice(l->least, l->most) : 0;
    // A landmark that would come within 20 of w is left out, so none is cut by the edge.
    if (l && x + wide < w - 20) l->paint(*this, x, wide);
    return wide;
  });
  // Ground goes over the landmarks, to settle their feet in it.
  land(skyline(h - 12, {{3, 6}, {8, 3}, {19, 2}}), colors("ground", pal));
  if (has("mist")) mist(44, color("mist"));
}

void Landmarks::beacon(int x, int y) {
  set_px(x, y, "#a03a30");
  blinks(x, y, "#ff4a3a");
}
void Landmarks::windows(int x, int y, int wide, int high, int step) {
  for (int at = x; at < x + wide; at += step) {
    // One column stays free between panes, and the last is cut to fit: wide = 20 and step = 6 give
    // panes of 5, 5, 5 and 2. Step must be at least 2 for a pane to show.
    int each = min(step - 1, x + wide - at);
    rect(at, y, each, high, mix(lamp, pal[1], .2));
    goes_dark(at, y, each, high, pal[0]);
  }
}

namespace {
void com_tower(Landmarks &l, int x, int wide) {
  // The top is that of the cabin part, not of the whole: the aerial and its beacon reach 31 rows
  // higher.
  int high = l.dice(170, 230), cx = x + wide / 2, top = l.foot - high;
  l.body(cx, top + 34, l.foot, 5, 11, l.pal, .05);
  for (int y = top + 50; y < l.foot - 10; y += 16)
    l.rect(cx - 3, y, 3, 2, l.chance(.4) ? mix(l.lamp, l.pal[0], .4) : Color(l.pal[0]));
  l.oval({cx, top + 24}, {wide / 2., 10}, tone(l.pal, .5, .3, .3, SEAM));
  l.rect(x + 2, top + 14, wide - 4, 8, l.pal[2]).rect(x + 4, top + 12, wide - 8, 2, l.pal[3]);
  l.windows(x + 2, top + 21, wide - 4, 3, 5);
  l.rect(cx, top - 30, 1, 44, l.pal[1]).rect(cx - 4, top - 14, 9, 1, l.pal[1]).rect(cx - 2, top - 6, 5, 18, l.pal[2]);
  l.beacon(cx, top - 31);
}
void hab_dome(Landmarks &l, int x, int wide) {
  int r = wide / 2, base = l.foot - 16;
  l.oval({x + r, base}, {r - 4., r * .78}, tone(l.pal, .54, .3, .32, SEAM), -1, 0);
  for (double row : {.3, .56}) {
    // Half the width of the dome at that height, less a margin so the lights stay inside: for r =
    // 64 and row = .56 it is about 46.
    double half = (r - 4) * std::sqrt(1 - row * row) * .92;
    l.windows(int(x + r - half), int(base - r * .78 * row), int(2 * half), 2, 6);
  }
  // Five ribs run from the crown to the base like lines of longitude; the middle one is straight.
  // Those on the right are dark, the others light.
  for (int k : {-2, -1, 0, 1, 2})
    for (int i = 0; i < 60; i++) {
      double a = PI / 2 * i / 60;
      l.dot({x + r + std::sin(k * .52) * std::sin(a) * (r - 4), base - std::cos(a) * r * .78}, l.pal[k < 1 ? 3 : 1]);
    }
  // The base comes after the dome and ribs and covers their lower ends.
  l.slab(x, base, wide, 18, l.pal);
  for (int k = x + 8; k < x + wide - 6; k += 14) l.rect(k, base + 4, 6, 10, l.pal[1]);
  l.rect(x + r, int(base - r * .78) - 14, 1, 14, l.pal[1]);
  l.beacon(x + r, int(base - r * .78) - 15);
}
void water_tower(Landmarks &l, int x, int wide) {
  int high = l.dice(90, 124), top = l.foot - high, cx = x + wide / 2;
  // The legs lean inward, ending at .8 of their distance from the middle, and run up to row 30,
  // behind the tank that is painted next.
  for (int at : {x + 6, cx - 1, x + wide - 9}) l.stroke({at, l.foot}, {cx + (at - cx) * .8, top + 30}, l.pal[1], 3);
  l.stroke({x + 7, l.foot - 10}, {x + wide - 9, top + 40}, l.pal[1]),
    l.stroke({x + wide - 9, l.foot - 10}, {x + 8, top + 40}, l.pal[1]);
  l.body(cx, top, top + 34, wide / 2., wide / 2., l.pal, 0);
  // The roof loses a twentieth of wide on either side per row: at wide = 60 it shrinks from 62 to
  // 8 in ten rows.
  for (int k = 0; k < 10; k++)
    l.rect(x + k * wide / 20 - 1, top - k, wide + 2 - k * wide / 10, 1, l.pal[k < 2 ? 1 : 2]);
  l.rect(x - 2, top + 33, wide + 4, 2, l.pal[1]);
}
void crane(Landmarks &l, int x, int wide) {
  int high = l.dice(170, 230), top = l.foot - high, mast = x + 16;
  for (int y = top; y < l.foot; y += 9)
    l.stroke({mast, y}, {mast + 7, y + 9}, l.pal[1]), l.stroke({mast + 7, y}, {mast, y + 9}, l.pal[1]);
  l.rect(mast, top, 1, high, l.pal[2]).rect(mast + 7, top, 1, high, l.pal[1]);
  l.rect(x - 14, top - 5, wide + 14, 2, l.pal[2]).rect(x - 14, top, wide + 14, 1, l.pal[1]);
  for (int k = x - 14; k < x + wide; k += 8) l.stroke({k, top}, {k + 4, top - 5}, l.pal[1]);
  l.rect(x - 14, top, 12, 9, l.pal[1]);
  for (int end : {x - 10, x + wide - 8}) l.stroke({mast + 4, top - 24}, {end, top - 5}, l.pal[1]);
  l.rect(mast + 3, top - 24, 2, 20, l.pal[1]);
  // The hook ends at least 60 above the foot. As high is 170 or more, the upper bound is at least
  // 110 and the range is never turned around.
  int hook = x + wide - l.dice(14, 40), drop = l.dice(40, high - 60);
  l.rect(hook, top, 1, drop, l.pal[1]).rect(hook - 4, top + drop, 9, 4, l.pal[1]);
  l.beacon(mast + 4, top - 25);
}
void mast(Landmarks &l, int x, int wide) {
  int high = l.dice(170, 240), cx = x + wide / 2, top = l.foot - high;
  // The wires land a full wide to either side of the middle, so they reach half of wide into the
  // gaps next door.
  for (int side : {-1, 1}) l.stroke({cx, top + high * .3}, {cx + side * wide, l.foot}, mix(l.pal[1], l.pal[2], .5));
  l.rect(cx - 1, top, 3, high, l.pal[1]).rect(cx - 1, top, 1, high, l.pal[2]);
  for (int k = 0; k < 3; k++) l.rect(cx - 8 + 2 * k, top + 18 + 20 * k, 17 - 4 * k, 2, l.pal[2]);
  l.beacon(cx, top - 1);
}
void silo(Landmarks &l, int x, int wide) {
  for (int k = 0; k < 2; k++) {
    // Two tanks side by side, with heights of their own: for wide = 80 half is 19 and the centres
    // are at 19 and 59, which leaves a slit between them.
    int high = l.dice(70, 120), half = wide / 4 - 1, cx = x + half + k * wide / 2;
    l.body(cx, l.foot - high, l.foot, half, half, l.pal, .04);
    l.oval({cx, l.foot - high}, {half, 7.}, tone(l.pal, .6, .3, .3, SEAM), -1, 0);
    for (int y = l.foot - high + 14; y < l.foot; y += 20) l.rect(cx - half, y, 2 * half, 1, l.pal[1]);
  }
}
// The two numbers bound the width that build rolls, and the names are the words it expects in
// kinds.
const Rows<Landmark> here{{"comtower", 44, 60, com_tower}, {"habdome", 120, 170, hab_dome},
  {"watertower", 46, 64, water_tower}, {"crane", 100, 150, crane}, {"mast", 30, 46, mast}, {"silo", 60, 90, silo}};
const Rows<Art> art_here{{"landmarks", "pal", art<Landmarks>}};
} // namespace
