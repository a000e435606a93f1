// What one knows a far world by: the word "mark" in its file names one of these.
#include "game/side/backdrop/landmarks.hpp"
using PIX::noise, PIX::snoise;

namespace {
// The halo goes first, so that the core of 3 by 3 keeps its full colour on top.
void shine(Landmarks &l, Vec2 at, double r, Color c) {
  l.halo(at, r, c, .4);
  l.rect(int(at.x) - 1, int(at.y) - 1, 3, 3, c);
}
// From dark to bright. The flames use the upper three; the forge takes the whole ramp for its
// mouths.
const Ramp FIRE{"#8a2010", "#e05a18", "#ffa030", "#fff0b0"};
// Two tongues for each pixel of wide, thrown at random places. Near the middle they are taller and
// paler, towards the sides low and red. The halo comes last and grows with the height: a fire of
// 34 gets a radius of about 56.
void flames(Landmarks &l, Vec2 foot, double wide, double high) {
  for (int i = 0; i < wide * 2; i++) {
    double out = l.real(-1, 1), up = high * (1 - abs(out)) * l.real(.4, 1);
    Vec2 at = foot + Vec2{out * wide, 0};
    l.poly({at - Vec2{2, 0}, at + Vec2{2, 0}, at + Vec2{l.real(-2, 3), -up}},
      FIRE[size_t(abs(out) < .3 ? 3
          : abs(out) < .6       ? 2
                                : 1)]);
  }
  l.halo(foot - Vec2{0, high / 2}, high * 1.4 + 8, FIRE[2], .4);
}

void thorns(Landmarks &l, int x, int wide) { // arches of briar; what hangs in them was tidy once
  std::vector<Vec2> along;
  std::vector<double> thick;
  double high = l.real(90, 140);
  // Thirteen points along half a sine, so both ends lie 6 below the foot. The second sine makes
  // the arch lopsided. The stem thins from 7 at the ends to 4 at the crown.
  for (int i = 0; i <= 12; i++) {
    double t = i / 12.;
    along.push_back({x + wide * t, l.foot + 6 - high * std::sin(PI * t) * (1 + .1 * std::sin(7 * t))});
    thick.push_back(7 - 3 * std::sin(PI * t));
  }
  l.limb(along, thick, tone(l.pal, .4, .1, .3, SEAM));
  // Each thread is the arch itself, drawn towards a point below the crown by .1, .4 and .7. The
  // last index is held back by one, so the silk ends at point 10.
  for (int k = 0; k < 3; k++) // silk across the arch
    for (size_t i = 2; i < 11; i++)
      l.stroke(mix(along[i], along[6] + Vec2{0, high * .5}, .3 * k + .1),
        mix(along[i + 1 - (i == 10)], along[6] + Vec2{0, high * .5}, .3 * k + .1), fade(l.pal[5], .5));
  for (size_t i = 1; i < 12; i++) {
    // Seen from a point in the middle, 30 above the ground, so the thorns point away from the
    // opening all round.
    Vec2 out = unit(along[i] - Vec2{x + wide / 2., l.foot - 30.});
    l.poly({along[i] - Vec2{4, 0}, along[i] + Vec2{4, 0}, along[i] + out * 19}, l.pal[2]);
    // Points 3, 6 and 9 carry something on a thread.
    if (i % 3) continue;
    int drop = l.dice(12, 34);
    l.stroke(along[i], along[i] + Vec2{0, drop}, l.pal[4]),
      l.blob(along[i] + Vec2{0, drop + 9.}, {5, 11}, {l.pal[2], l.pal[4], l.pal[5]});
  }
}
void hagstone(Landmarks &l, int x, int wide) { // whoever looks through sees the way
  int high = l.dice(78, 110), top = l.foot - high;
  double cx = x + wide / 2.;
  // The function gets t from 0 at the top to 1 at the foot and returns the middle and half the
  // width. With 60 wide that half is 30 at a third of the height and 18 near the foot.
  l.body(top, l.foot + 4, l.pal, .16, [&](double t) {
    return Vec2{cx + 4 * t, wide * (.3 + .2 * std::sin(PI * min(1.2 * t + .1, 1)))};
  });
  // Nothing is cut out: the hole is a bright oval with a darker one on it, shifted by a pixel, so
  // a lit rim remains at the upper left.
  Vec2 hole{cx + 1, top + high * .36};
  l.oval(hole, {wide * .2, wide * .23}, "#c8ffe0"), l.oval(hole + Vec2{1, 1}, {wide * .15, wide * .18}, "#6ad0b0");
  l.halo(hole, wide * .9, "#a0ffd0", .35);
}
void burning(Landmarks &l, int x, int wide) { // a line of it walks over the hill, as it does each year
  // A fire every 15 pixels. The sine lets the line rise and sink by 4, as if it followed the
  // ground.
  for (int k = 0; k < wide; k += 15) flames(l, {x + k, l.foot - 2. + 4 * std::sin(k * .1)}, 8, l.real(12, 30));
  l.plume({x + wide * .4, l.foot - 26.}, 20, in_haze({l.pal[1], l.pal[2], l.pal[3]}, l.pal[3], .3), .55);
}
void beacon(Landmarks &l, int x, int wide) {
  int high = l.dice(90, 130), cx = x + wide / 2, top = l.foot - high;
  for (int side : {-1, 1}) l.stroke({cx + side * 15, l.foot + 3}, {cx + side * 3, top}, l.pal[1], 3);
  // The braces widen like the legs: 3 to either side at the top and 12 more at the foot, which
  // meets the 15 there.
  for (int y = top + 14; y < l.foot; y += 17)
    l.stroke({cx - 3 - (y - top) * 12. / high, y}, {cx + 3 + (y - top) * 12. / high, y + 8}, l.pal[1]);
  l.poly({{cx - 14, top - 15}, {cx + 15, top - 15}, {cx + 8, top}, {cx - 7, top}}, l.pal[0]);
  // Starts one pixel below the rim of the basket, so the fire sits in it.
  flames(l, {cx, top - 14.}, 12, 34);
}
void sluice(Landmarks &l, int x, int wide) {
  int high = l.dice(64, 84), top = l.foot - high;
  for (int k : {0, wide / 2, wide - 8}) l.rect(x + k, top, 8, high + 4, tone(l.pal, .4, .3, 0, SEAM));
  l.rect(x - 6, top - 7, wide + 12, 8, l.pal[2]).rect(x - 6, top - 7, wide + 12, 1, l.pal[4]);
  for (int k : {8, wide / 2 + 8}) {
    // How far the gate hangs below the beam. Five boards of 6 follow, so its lower edge is at gate
    // + 30.
    int gate = l.dice(12, 34);
    for (int i = 0; i < 5; i++) l.rect(x + k, top + gate + i * 6, wide / 2 - 8, 5, l.pal[size_t(i % 2 ? 1 : 2)]);
    l.rect(x + k + wide / 4 - 5, top, 2, gate, l.pal[1]);
    // The water begins under the last board. Its height is what remains down to 4 below the foot,
    // where the posts end too: 30 and high - gate - 26 add up to high + 4 - gate.
    l.fall({x + k + wide / 4. - 4, top + gate + 30.}, wide / 2. - 14, high - gate - 26,
      {"#5a6a60", "#8a9a90", "#c0d0c4", "#eef4ec"});
  }
  l.disc(x + wide / 2 + 4, top - 18, 10, l.pal[1]), l.disc(x + wide / 2 + 4, top - 18, 7, l.pal[3]),
    l.disc(x + wide / 2 + 4, top - 18, 2, l.pal[0]);
}
void wisps(Landmarks &l, int x, int wide) { // dead trees, and a light that wants one closer
  for (int i = 0; i < 4; i++) {
    Vec2 at{x + i * wide / 4., l.foot + 3.};
    double lean = l.real(-10, 10);
    // Each piece starts where the last one ended. The widths go 4, 4, 3, 3, 1, and branches grow
    // from the third piece on.
    for (int k = 0; k < 5; k++) {
      Vec2 next = at + Vec2{lean / 5 + l.real(-4, 4), -l.real(11, 21)};
      l.stroke(at, next, l.pal[1], 4 - k / 2 - k / 4), at = next;
      if (k > 1) l.stroke(at, at + Vec2{l.real(-24, 24), -l.real(4, 16)}, l.pal[1]);
    }
  }
  for (int i = 0; i < 3; i++) {
    Vec2 at{x + l.real(0, wide), l.foot - l.real(14, 60)};
    // A solid core, then a wider disc over it: dx and dy run to 1 at the edge, so beyond about .63
    // of the radius the light is half transparent.
    l.disc(int(at.x), int(at.y), 3, "#f0ffb0"), l.disc(int(at.x), int(at.y), 5, [](double dx, double dy, int, int) {
      return dx * dx + dy * dy > .4 ? Color{.78, 1, .5, .5} : Color("#f0ffb0");
    });
  }
}
void pollards(Landmarks &l, int x, int wide) { // cut to the same fist each winter
  for (int i = 0; i < 3; i++) {
    int cx = x + 12 + i * wide / 3, high = l.dice(34, 50);
    l.body(cx, l.foot - high, l.foot + 4, 7, 8, l.pal, .4);
    l.blob({cx, l.foot - high}, {11, 8}, l.pal, -.1);
    for (int k = 0; k < 22; k++) {
      // The shoots all leave the head of the trunk and spread up to .8 radians to either side of
      // straight up.
      Vec2 from{cx + l.real(-8, 8), l.foot - high - 2.}, to = from + polar(-PI / 2 + l.real(-.8, .8), l.real(26, 56));
      l.stroke(from, to, l.pal[size_t(l.dice(1, 4))]);
    }
  }
}
void lamps(Landmarks &l, int x, int wide) { // from each one just sees the next
  for (int i = 0; i < 4; i++) {
    // The row goes off into the distance: the posts are 112, 92, 72 and 52 high, and the halos and
    // cores shrink along with them.
    int at = x + i * wide / 4, high = 112 - 20 * i, y = l.foot - high;
    l.rect(at, y, 3, high + 4, l.pal[1]).rect(at, y, 12, 2, l.pal[1]).rect(at + 8, y + 2, 7, 9, l.pal[0]);
    l.halo({at + 11, y + 6}, 52 - 9. * i, "#ffe8a0", .45);
    shine(l, {at + 11, y + 6}, 20 - 3. * i, "#fff4c8");
  }
}
void bells(Landmarks &l, int x, int wide) { // buoys; the swell rings them
  for (int i = 0; i < 2; i++) {
    double lean = l.real(-.2, .2), s = i ? 1 : 1.5;
    // The first buoy is half as large again as the second, and s scales all its parts. Its mast is
    // 111 high, the other one's 74, and the bell hangs on the leaning line between foot and top.
    Vec2 foot{x + 24 + i * wide * .6, l.foot + 2.}, top = foot + Vec2{lean * 74, -74} * s;
    for (int side : {-1, 1}) l.stroke(foot + Vec2{side * 17 * s, -10 * s}, top, l.pal[1], 2);
    l.blob(foot - Vec2{0, 6 * s}, {23 * s, 9 * s}, l.pal);
    Vec2 bell = mix(foot, top, .56);
    // Half the width goes from 3 to 10 and grows with the square of t, which gives the flare of a
    // bell.
    l.body(int(bell.y - 10 * s), int(bell.y + 9 * s), {l.pal[2], "#8a7a4a", "#c0a860"}, .02, [&](double t) {
      return Vec2{bell.x, (3 + 7 * t * t) * s};
    });
    shine(l, top, 12, "#c8e8ff");
  }
}
void horns(Landmarks &l, int x, int wide) { // on cliffs of concrete, all of them toward the sea
  l.slab(x, l.foot - 34, wide, 40, l.pal);
  for (int i = 0; i < 3; i++) {
    // They start 6 above the concrete, on posts that reach down into it. Each next one points more
    // steeply, with a rise of 30, 36 and 42.
    Vec2 from{x + 16. + i * wide / 3., l.foot - 40.}, to = from + Vec2{36, -30 - 6. * i};
    l.limb({from, mix(from, to, .6), to}, {3, 6, 17}, tone(l.pal, .54, .1, .3, SEAM));
    l.oval(to + Vec2{3, -2}, {8, 16}, l.pal[0]);
    l.rect(int(from.x) - 3, int(from.y), 6, 12, l.pal[1]);
  }
}
void mounds(Landmarks &l, int x, int wide) { // a city, if one is the size of a beetle
  for (int i = 0; i < 7; i++) {
    // out runs from -1 to 1 across the group. The outermost mounds keep .4 of their height, so the
    // middle towers over the rest.
    double out = 2. * i / 6 - 1, high = l.real(80, 180) * (1 - .6 * abs(out)), phase = l.real(0, 9);
    double cx = x + wide * (.5 + .42 * out);
    l.body(int(l.foot - high), l.foot + 4, l.pal, .3, [&](double t) {
      // The last sine counts in pixels of height, t * high, so the bulges are about 38 apart on
      // tall and low mounds alike.
      return Vec2{cx + 3 * std::sin(6 * t + phase), 2 + 13 * std::pow(t, .8) + 2 * std::sin(t * high / 6)};
    });
    for (int k = 0; k < high / 16; k++)
      l.rect(int(cx + l.real(-7, 4)), int(l.foot - l.real(.1, .7) * high), 3, 4, l.pal[0]);
  }
}
void balloons(Landmarks &l, int x, int wide) {
  for (int i = 0; i < 3; i++) {
    double r = l.real(13, 21);
    Vec2 at{x + r + i * wide / 3., l.foot - l.real(90, 180)};
    // The rope comes before the balloon and the basket, which cover its upper end.
    l.stroke(at + Vec2{0, r * 1.6}, {at.x - 12, l.foot + 2.}, l.pal[1]);
    l.oval(at, {r, r * 1.15}, [&](double dx, double dy, int px, int py) {
      // Turns the place across the disc into an angle around a ball, so the stripes crowd towards
      // the sides. The .05 avoids a division by 0 at the poles, and the clamp keeps asin within
      // its range.
      double turn = std::asin(clamp(dx / std::sqrt(max(1 - dy * dy, .05)), -1, 1));
      // Adding PI keeps the number positive. Otherwise the rounding towards 0 would make one
      // stripe in the middle twice as wide.
      Color c = int((turn + PI) * 2.6) % 2 ? Color("#b85a4a") : Color("#e0d8c0");
      return mix(c, l.pal[size_t(dx + dy < 0 ? 4 : 1)], .3 + .1 * ((px + py) & 1));
    });
    l.poly({at + Vec2{-r * .5, r}, at + Vec2{r * .5, r}, at + Vec2{2, r * 1.5}, at + Vec2{-2, r * 1.5}}, l.pal[1]);
    l.rect(int(at.x) - 4, int(at.y + r * 1.6), 8, 5, l.pal[0]);
  }
}
void lighthouse(Landmarks &l, int x, int wide) { // the keepers' rock
  int high = l.dice(130, 160), cx = x + wide / 2, top = l.foot - high;
  // The rocks lie first, and the tower is set on them.
  for (int i = 0; i < 7; i++) l.boulder({x + l.real(0, wide), l.foot - l.real(0, 8)}, l.real(9, 22), l.pal);
  l.body(cx, top, l.foot, 8, 16, l.pal, .03);
  for (int y = top + 24; y < l.foot - 20; y += 34) l.rect(cx - 2, y, 3, 6, l.lamp);
  l.rect(cx - 12, top - 2, 25, 3, l.pal[1])
    .rect(cx - 6, top - 15, 13, 13, "#fff0b0")
    .rect(cx - 8, top - 18, 17, 4, l.pal[1]);
  // Two cones of light, 1 wider to each side for every 9 pixels outwards. The dither thins them
  // until nothing is left at 130. Pixels already filled are spared, so the beam runs behind the
  // tower and what stands there.
  for (int side : {-1, 1}) // it reaches as far as one can see
    for (int k = 8; k < 130; k++)
      for (int dy = -k / 9; dy <= k / 9; dy++)
        if ((1 - k / 130.) * .8 > PIX::dither(cx + k * side, top + dy) && !l.filled(cx + side * k, top - 9 + dy))
          l.set_px(cx + side * k, top - 9 + dy, Color{1, .94, .7, .3});
  l.halo({cx, top - 9}, 34, "#fff0b0", .5);
}
void skeps(Landmarks &l, int x, int wide) { // each as large as a house, and nobody goes near at noon
  for (int i = 0; i < 3; i++) {
    int cx = x + 22 + i * wide / 3, high = l.dice(46, 74);
    for (int y = 0; y < high; y++) {
      // Half the width swells quickly from 1 at the top to 26 at the foot. The added 1 also keeps
      // the division by half below from being one by 0.
      double t = double(y) / high, half = 25 * std::sqrt(1 - std::pow(1 - t, 2.4)) + 1,
             coil = .5 - .5 * std::cos(TAU * y / 7.);
      for (int dx = -int(half); dx <= half; dx++)
        l.set_px(cx + dx, l.foot + 2 - high + y,
          pick({"#4a3010", "#8a6020", "#c89838", "#f0d070"}, .25 + .4 * coil - .3 * dx / half, dx, y, SEAM));
    }
    l.oval({cx, l.foot}, {6, 9}, "#2a1808", -1, 0);
    for (int k = 0; k < 15; k++) l.set_px(cx + l.dice(-34, 34), l.foot - l.dice(4, high + 20), "#ffd860");
  }
}
void forge(Landmarks &l, int x, int wide) { // it works on, for whom it may concern
  l.slab(x, l.foot - 54, wide, 60, l.pal);
  for (int i = 0; i < 3; i++) {
    int at = x + 14 + i * (wide - 20) / 3, high = 84 + 17 * i;
    // The smoke first, then the stack in front of it. The stacks are 84, 101 and 118 high and
    // reach 4 pixels into the hall, so no gap shows.
    l.plume({at + 5, l.foot - high}, 10, in_haze({l.pal[0], l.pal[1], l.pal[2]}, l.pal[3], .25), .5);
    l.body(at + 5, l.foot - high, l.foot - 50, 5, 7, l.pal, .08), l.rect(at, l.foot - high - 2, 11, 2, FIRE[2]);
  }
  for (int k = 10; k < wide - 16; k += 26)
    l.oval({x + k + 8, l.foot + 3}, {9, 30}, tone(FIRE, .7, 0, .4, SEAM), -1, 0),
      l.halo({x + k + 8, l.foot - 8}, 26, FIRE[2], .35);
}
void ice_hut(Landmarks &l, int x, int wide) { // one hut, one hole
  int high = 30, top = l.foot - high;
  l.rect(x, top, wide, high + 3, [&](double, double, int px, int py) {
    // Works with pixels of the picture: a dark joint in every sixth row, and the left third of the
    // wall lighter.
    return l.pal[size_t(py % 6 == 0 ? 0 : px - x < wide / 3 ? 2 : 1)];
  });
  // Each row loses an 18th of the width and moves in by a 36th, so the gable stays centred. For 50
  // wide the eaves take 60 and row 9 takes 30. Above the lowest four rows lies the pale colour.
  for (int i = 0; i < 17; i++)
    l.rect(x - 5 + i * (wide + 10) / 36, top - i, wide + 10 - i * (wide + 10) / 18, 1,
      i > 3 ? Color(l.pal[5]) : Color(l.pal[1]));
  l.rect(x + wide - 12, top - 26, 5, 18, l.pal[1]), l.rect(x + 8, top + 9, 9, 8, l.lamp),
    l.halo({x + 12, top + 13}, 26, l.lamp, .4);
  // The rod goes up, the line comes down from its tip, and the hole lies where the line ends.
  l.stroke({x + wide + 10, l.foot}, {x + wide + 34, top - 8}, l.pal[1], 2),
    l.stroke({x + wide + 34, top - 8}, {x + wide + 36, l.foot}, l.pal[3]);
  l.oval({x + wide + 36, l.foot}, {8, 2}, l.pal[0]);
}
void balanced(Landmarks &l, int x, int wide) { // it has always been about to
  double cx = x + wide / 2.;
  // The foot swells from 6 to 28 to either side. The stones overlap: the large one reaches down to
  // 52 above the ground while the pillar ends at 62, and the small one sinks into the large one.
  l.body(l.foot - 62, l.foot + 4, l.pal, .2, [&](double t) { return Vec2{cx, 6 + 22 * t * t}; });
  l.boulder({cx + 7, l.foot - 88.}, 36, l.pal), l.boulder({cx - 4, l.foot - 130.}, 17, l.pal);
}
void heron(Landmarks &l, int x, int wide) { // of stone, people say
  // All parts are measured from the hip, so the bird moves as a whole.
  Vec2 hip{x + wide / 2., l.foot - 62.};
  for (int dx : {-3, 5}) l.stroke(hip + Vec2{dx, 0}, {hip.x + dx * 1.4, l.foot + 3.}, l.pal[0], 2);
  l.oval(hip - Vec2{4, 10}, {25, 14}, tone(l.pal, .52, .2, .4, SEAM)),
    l.poly({hip + Vec2{-18, -12}, hip + Vec2{-42, 5}, hip + Vec2{-10, 1}}, l.pal[1]);
  l.limb({hip + Vec2{15, -16}, hip + Vec2{26, -34}, hip + Vec2{15, -52}, hip + Vec2{22, -70}}, {6, 4, 3, 4},
    tone(l.pal, .56, .2, .2, SEAM));
  l.poly({hip + Vec2{22, -74}, hip + Vec2{50, -66}, hip + Vec2{22, -67}}, l.pal[1]), l.dot(hip + Vec2{23, -71}, l.lamp);
}
// Also the ground under the chalk horse. It spreads 1.15 times wide to either side of the middle,
// well beyond the width it was given.
void bare_hill(Landmarks &l, int x, int wide) {
  double half = wide / 2.;
  l.oval({x + half, l.foot + 6}, {half * 2.3, 160},
    tone({"#4a7a34", "#5a8a3e", "#6a9a4a", "#8ab862"}, .6, .3, .3, SEAM), -1, 0);
}
void chalk_horse(Landmarks &l, int x, int wide) { // cut into the turf before anybody could write
  bare_hill(l, x, wide);
  Vec2 o{x + wide / 2., l.foot - 112.};
  // Takes its line by value, as it shifts the points from around o to their place. Each line needs
  // as many widths as points.
  auto cut = [&](std::vector<Vec2> line, std::vector<double> thick) {
    for (Vec2 &p : line) p = o + p;
    l.limb(line, thick, "#f4f2e8");
  };
  cut({{-44, 4}, {-20, -8}, {10, -4}, {32, -14}, {44, -24}, {56, -20}}, {1, 4, 4.4, 3.4, 2.6, 1.4});
  cut({{-20, -6}, {-34, 13}, {-50, 17}}, {2.6, 1.8, 1}), cut({{-14, -5}, {-8, 15}, {-20, 25}}, {2.6, 1.8, 1});
  cut({{12, -3}, {24, 15}, {18, 27}}, {2.6, 1.8, 1}), cut({{18, -6}, {42, 5}, {54, 15}}, {2.6, 1.8, 1});
}
void pulsar(Landmarks &l, int x, int wide) { // black needles that keep the beat of a dead star
  for (int i = 0; i < 3; i++) {
    // The middle needle is 190 high and the outer ones 110.
    double cx = x + wide * (.2 + .3 * i), high = i == 1 ? 190 : 110;
    l.body(int(l.foot - high), l.foot + 4, l.pal, .04, [&](double t) { return Vec2{cx, .6 + 10 * t}; });
    // Five bars at sevenths of the height. Their length grows by the same 10 to either side as the
    // needle's own width, so they stay close to its outline.
    for (int k = 1; k < 6; k++)
      l.rect(int(cx - 10. * k / 7), int(l.foot - high + high * k / 7), int(20. * k / 7), 1, "#c8a8ff");
    // The lamp that Landmarks has for blinking, not the fire basket of the same name above.
    l.beacon(int(cx), int(l.foot - high) - 1);
  }
}
void great_ribs(Landmarks &l, int x, int wide) { // something swam here when there was a sea of another kind
  for (int i = 0; i < 7; i++) {
    // The sine is even around the fourth rib: that one is 130 high, the first and the last about
    // 56.
    double at = x + i * wide / 7., high = 130 * std::sin(PI * (i + 1.2) / 8.4);
    l.limb({{at, l.foot + 5.}, {at - 9, l.foot - high * .5}, {at + 7, l.foot - high * .9}, {at + 28, l.foot - high}},
      {6, 5, 3.4, 1}, tone({l.pal[2], l.pal[4], l.pal[5]}, .5, .2, .3, SEAM));
  }
}
// A row holds the word, the least and the greatest width, and the painter. The trailing true marks
// what stands in the sea. The painters keep their main body near x to x + wide, but some reach
// out: the ice hut's rod, the lighthouse's beam and the hill.
const Rows<Landmark> here{{"thorns", 130, 190, thorns}, {"hagstone", 50, 70, hagstone}, {"burning", 120, 220, burning},
  {"beacon", 40, 50, beacon}, {"sluice", 90, 120, sluice}, {"wisps", 110, 170, wisps}, {"pollards", 110, 150, pollards},
  {"lamps", 170, 240, lamps}, {"bells", 90, 130, bells, true}, {"horns", 120, 150, horns}, {"mounds", 110, 170, mounds},
  {"balloons", 130, 200, balloons}, {"lighthouse", 70, 90, lighthouse, true}, {"skeps", 150, 190, skeps},
  {"forge", 110, 150, forge}, {"ice_hut", 44, 54, ice_hut}, {"balanced", 80, 100, balanced}, {"heron", 90, 100, heron},
  {"chalk_horse", 150, 170, chalk_horse}, {"bare_hill", 150, 170, bare_hill}, {"pulsar", 70, 90, pulsar},
  {"great_ribs", 170, 240, great_ribs}};
} // namespace
