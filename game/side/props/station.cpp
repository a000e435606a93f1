// Fittings of stations and laboratories, and two things of villages: hives and a fountain.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
// A line runs down a screen, with a lamp that blinks in its corner.
void run_screen(const PropSite &s, Rect screen, Color tint) {
  // A start between 0 and 39 taken from the place, so that screens side by side don't run in step:
  // x 50 gives 18, x 150 gives 55 % 40 = 15.
  int late = int(.37 * s.at.x) % 40;
  s.draw(7, [=](Pen &p, double t) {
    // The round is six steps longer than the screen is high, which leaves a pause between two
    // lines. At a height of 12 it takes 18 steps, and the last five show no line at all.
    int n = int(7 * t) + late, y = n % (int(screen.h) + 6);
    if (y < screen.h) p.rect({screen.x, screen.y + y, screen.w, 1}, fade(lighten(tint, .5), .5));
    // The fainter trail lies one row above the line. It is still drawn when y equals the height,
    // as its own row is then the last one on the screen.
    if (y > 0 && y <= screen.h) p.rect({screen.x, screen.y + y - 1, screen.w, 1}, fade(lighten(tint, .3), .22));
    if (n % 6 < 3) p.rect({screen.x + 2, screen.bottom() - 3, 2, 2}, fade(lighten(tint, .6), .9));
  });
}

PropArt hive(const PropLook &how) {
  int v = how.v;
  Sculpt s(96, 48);
  s.rect(4, 34, 88, 3, .55, WOOD).rect(8, 37, 3, 11, .4, WOOD).rect(84, 37, 3, 11, .4, WOOD);
  // Look 0 has three rounded hives of rope, any other two painted boxes with lids. The holes
  // further down repeat this choice and must follow the places used here.
  if (v == 0)
    for (int x : {20, 48, 76}) {
      s.blob({x, 22}, {11, 13}, .62, ROPE);
      for (int y = 10; y < 34; y += 4) s.add(x - 12, y, -.12, 24);
    }
  else
    for (int x : {14, 54}) {
      s.rect(x, 12, 28, 22, .55, x == 14 ? PAINT : TEAL).rect(x - 2, 8, 32, 5, .6, WOOD);
      s.rect(x, 19, 28, 1, .3, WOOD).rect(x, 26, 28, 1, .3, WOOD);
    }
  Canvas c = s.render(5 * v + 17);
  // The entrances are set after the render, so they stay flat and dark whatever the relief does.
  // Each is centred on its hive: 19 to 21 for the one at 20, 27 to 29 for the box that covers 14
  // to 41.
  for (int x : v ? std::vector{27, 67} : std::vector{19, 47, 75}) c.rect(x, 31, 3, 2, "#1a1208");
  return {c};
}
void bees(const PropSite &s) {
  s.emit({s.image.w / 2., .55 * s.image.h},
    {.amount = 7,
      .lifetime = 1.8,
      .preprocess = 1.8,
      .spread = 180,
      .speed = {14, 30},
      .orbit = {-140, 140},
      .radial = {-6, 10},
      .colors = {"#ffd84a", "#f0b020", "#ffd84a", "#3a2a10"},
      .z = 1});
}

// Where the water that falls from the bowl is by then, left or right.
int fall_at(int side, int y) { return int(56 + side * (20 + 14 * (y - 26) / 50.)); }
// The still water and the moving glints of spray both take their x from fall_at, so a change there
// moves them together. On the right it goes from 76 at y 26, just inside the bowl's rim, to 89 at
// y 75, where the basin's surface lies.
PropArt fountain(const PropLook &how) {
  int v = how.v;
  Sculpt s(112, 96);
  s.barrel(6, 106, 84, 10, .45, STONE).post(56, 30, 76, 6, .45, STONE).barrel(34, 78, 30, 6, .5, STONE);
  s.blob({56, 18}, {6, 8}, .6, STONE);
  Canvas c = s.render(3 * v + 9), glow(112, 96);
  c.rect(10, 75, 92, 1, "#b0e0f8")
    .rect(10, 76, 92, 1, Color("#5aa8d8", .85))
    .rect(37, 25, 38, 1, "#b0e0f8")
    .rect(56, 6, 1, 6, "#b0e0f8");
  // One row in three is left out, which breaks the stream into drops; v shifts which rows those
  // are.
  for (int y = 26; y < 76; y++)
    for (int side : {-1, 1})
      if (int x = fall_at(side, y); (y + v) % 3)
        c.set_px(x, y, Color("#9ad4f0", .7)), glow.set_px(x, y, Color("#c0ecff", .2));
  return {c, glow};
}
void spray(const PropSite &s) {
  s.emit({s.image.w / 2., 4},
    {.amount = 16,
      .lifetime = .9,
      .preprocess = .9,
      .spread = 22,
      .speed = {50, 80},
      .gravity = {0, 160},
      .colors = {{"#e8f8ff", .9}, {"#a8d8f0", .8}, {"#6aa8d8", .6}},
      .z = 1});
  // The offset goes 0, 3, 6, 9 and back to 0 while the glints stand 12 apart. By the time it
  // wraps, each has come to where the next one was, so the fall looks endless.
  s.draw(15, [](Pen &p, double t) { // glints run down with the water
    for (int y = 26 + 3 * int(15 * t) % 12; y < 75; y += 12)
      for (int side : {-1, 1}) p.rect({fall_at(side, y), y, 1, 3}, {"#e8f8ff", .9});
  });
}

constexpr Color LEDS[] = {"#5af07a", "#ffb040", "#60c8ff"};
PropArt server(const PropLook &how) {
  int v = how.v;
  Sculpt s(44, 84);
  s.rect(2, 2, 40, 82, .46, STEEL).rect(4, 0, 36, 4, .6, STEEL);
  for (int y = 8; y < 75; y += 9) s.rect(6, y, 32, 7, .22, STEEL).cut(6, y + 7, 32);
  s.cut(v % 2 ? 4 : 22, 4, 1, 78).rect(4, 76, 36, 6, .32, METAL);
  Canvas c = s.render(5 * v + 81), glow(44, 84);
  for (int r = 0; r < 7; r++) {
    for (int k = 0; k < 4; k++)
      if (int x = 9 + 4 * k, y = 12 + 9 * r; noise(r, k, v + 3) > .35) {
        // The factor stays just below 3 so that noise of a full 1 still gives index 2, the last of
        // the three colours.
        Color led = LEDS[int(2.99 * noise(k, r, v + 4))];
        c.set_px(x, y, led);
        glow.set_px(x, y, fade(led, .9)).set_px(x + 1, y, fade(led, .35));
      }
    for (int x = 26; x < 35; x++) c.set_px(x, 13 + 9 * r, x % 2 ? Color("#0e1418") : Color("#28323a"));
  }
  return {c, glow};
}
void blink(const PropSite &s) {
  // For the 84 px of the painted rack this gives (84 - 18) / 9 = 7, the number of rows that server
  // draws. The dots below stand on the same grid of 9 + 4k and 12 + 9r; whoever moves one must
  // move the other.
  int rows = (s.image.h - 18) / 9, late = int(.37 * s.at.x) % 40;
  s.draw(7, [=](Pen &p, double t) {
    for (int r = 0; r < rows; r++)
      for (int k = 0; k < 4; k++) {
        // Each lamp holds its state for 2 to 6 ticks, by its place, so they don't all switch at
        // once. The division below keeps the hash unchanged for that long: at a pace of 3, ticks
        // 6, 7 and 8 all give 2.
        int pace = 2 + (3 * r + k) % 5;
        bool on = hash(int(7 * t) / pace, 7 * r + 13 * k + late) % 97 > 40;
        // Dark lamps have to be drawn too, since the still picture beneath may show a lit one at
        // that spot.
        p.dot({9 + 4 * k, 12 + 9 * r}, on ? LEDS[(r + k) % 3] : Color("#0e1418"));
      }
  });
}

PropArt tank(const PropLook &how) {
  // The surface in the gauge, counted from the top, so a higher v is an emptier tank. The gauge's
  // window covers rows 31 to 68: v 0 starts the fluid at 44, v 2 at 56, with 13 of the 38 rows
  // filled.
  int v = how.v, level = 44 + 6 * v;
  Mat m = v % 2 ? STEEL : TEAL;
  Color fluid = v == 2 ? Color("#ff9a3a") : Color("#5af0c8");
  Sculpt s(60, 92);
  s.post(30, 12, 80, 22, .42, m).blob({30, 13}, {22, 8}, .55, m).blob({30, 79}, {22, 6}, .32, m);
  s.cut(8, 28, 45).cut(8, 54, 45).rect(12, 80, 5, 12, .4, METAL).rect(44, 80, 5, 12, .4, METAL);
  s.rect(26, 0, 8, 8, .5, STEEL).rect(14, 34, 10, 10, .6, STEEL).rect(36, 30, 8, 40, .15, METAL);
  Canvas c = s.render(7 * v + 83), glow(60, 92);
  for (int y = 31; y < 69; y++)
    for (int x = 37; x < 43; x++) {
      c.set_px(x, y, y < level ? Color("#0a1214") : darken(fluid, (x + y) % 2 ? .15 : .3));
      if (y >= level) glow.set_px(x, y, fade(fluid, .5));
    }
  c.rect(37, 31, 1, 38, mix(Color("#c8ffff"), Color("#0a1214"), .4));
  glow.disc(40, level + 6, 9, soft(fade(fluid, .12)));
  c.set_px(19, 39, Color("#e8e8e0")).set_px(18, 37, Color("#e8e8e0")).set_px(17, 36, Color("#ff4a3a"));
  return {c, glow};
}

PropArt cargo(const PropLook &how) {
  int v = how.v;
  // v is the index into this table and into that of the numbers below, each with four entries, so
  // it must stay within 0 to 3.
  Mat m = std::array{PAINT, TEAL, STEEL, PAINT}[size_t(v)];
  Sculpt s(104, 62);
  s.rect(2, 2, 100, 60, .48, m);
  for (int x = 8; x < 92; x += 8) s.add(x, 6, .14, 1, 50).add(x + 1, 6, .08, 1, 50).add(x + 5, 6, -.12, 1, 50);
  s.cut(74, 3, 1, 58);
  for (int x : {2, 96}) s.rect(x, 2, 6, 6, .6, METAL).rect(x, 54, 6, 6, .4, METAL);
  Canvas c = s.render(11 * v + 85);
  stencil(std::array{"7", "12", "3", "40"}[size_t(v)], 14, 16, 4, [&](int x, int y) {
    for (int k = 0; k < 6; k++) { // large, and worn
      // Each pixel of the small lettering becomes a block two wide and three high, counted from
      // the corner at 14, 16. The pixel at 15, 17 fills columns 16 and 17 and rows 19 to 21. Noise
      // then leaves single pixels out, and what is under the paint shows through a little.
      int i = 14 + 2 * (x - 14) + k % 2, j = 16 + 3 * (y - 16) + k / 2;
      if (noise(i, j, v) > .15) c.set_px(i, j, mix(Color("#e8e0c8"), Color(c.get_px(i, j)), .15));
    }
  });
  for (int x = 78; x < 94; x++)
    for (int y = 44; y < 50; y++) c.set_px(x, y, (x + y) % 6 < 3 ? Color("#e0a020") : Color("#1e1a16"));
  return {c};
}

PropArt bigscreen(const PropLook &how) {
  constexpr Color S[] = {"#06222a", "#0e3a44", "#1a6a74", "#3ab0b8", "#9af0f0"};
  int v = how.v;
  Sculpt s(120, 96);
  s.rect(2, 2, 116, 66, .5, STEEL).rect(54, 68, 12, 22, .42, STEEL).rect(34, 90, 52, 6, .45, METAL);
  s.rect(6, 6, 108, 58, .04, STEEL);
  Canvas c = s.render(3 * v + 87), glow(120, 96);
  for (int y = 7; y < 63; y++)
    for (int x = 7; x < 113; x++) {
      // The ground is a checkerboard of the two darkest tones; the views below only raise single
      // pixels above it. Look 3 comes back to the data of look 0, with other noise.
      int k = (x + y) % 2 ? 0 : 1;
      if (v % 3 == 0) { // data
        if ((y - 7) % 11 == 0 && x % 3) k = 2;
        if (noise(x / 4, y / 4, v) > .93) k = 4;
      } else if (v % 3 == 1) { // a range
        // Stretching y by 1.6 flattens the circles into ellipses. The next line draws them where
        // the distance is close to 8, 24, 40 and so on.
        double d = std::hypot(x - 60, 1.6 * (y - 35));
        if (abs(std::fmod(d, 16) - 8) < .8 || x == 60 || y == 35) k = 2;
        if (d < 6) k = 3;
      } else { // a planet
        double d = std::hypot(x - 44, y - 36);
        // The sum of both offsets falls towards the upper left, so that side of the disc gets the
        // lighter tone.
        if (d < 20) k = x - 44 + y - 36 < -6 ? 3 : 2;
        if (abs(d - 30) < .7 && x % 2 == 0) k = 3;
      }
      if (y == 60 && noise(x / 6, 0, v + 9) > .4) k = 3;
      c.set_px(x, y, S[k]);
    }
  glow.rect(4, 4, 112, 62, Color(.3, .85, .9, .06));
  return {c, glow};
}
void big_runs(const PropSite &s) {
  // The same area that bigscreen fills, columns 7 to 112 and rows 7 to 62; a line would otherwise
  // run over the frame.
  run_screen(s, {7, 7, s.image.w - 14., 56}, "#3ab0b8");
  lights_up(s, {s.image.w / 2., 36}, 56, "#3ab0b8", .16);
}

constexpr Color HOLO = "#7af0ff";
PropArt holotable(const PropLook &how) {
  Sculpt s(92, 84);
  s.rect(6, 50, 80, 8, .6, STEEL).rect(10, 58, 72, 6, .38, STEEL).rect(38, 64, 16, 16, .42, STEEL);
  s.rect(26, 80, 40, 4, .45, METAL).cut(12, 53, 68);
  Canvas c = s.render(13 * how.v + 89), glow(92, 84);
  // A cone of light that widens upwards from the table: half of it is 6 px at y 50 and about 35 at
  // y 8. The low threshold on the dither leaves just a thin scatter of dots. project computes its
  // line's width by the same formula.
  for (int y = 8; y < 50; y++)
    for (int x = int(46 - 6 - .7 * (50 - y)); x < int(46 + 6 + .7 * (50 - y)); x++)
      if (PIX::dither(x, y) < .12) glow.set_px(x, y, fade(HOLO, .25));
  // A circle seen at a slant, 24 px by 7 around 46, 26. The dots that project sends round use
  // these radii and this centre as well.
  auto on_ring = [](double a) { return Vec2{46 + 24 * std::cos(a), 26 + 7 * std::sin(a)}; };
  for (int k = 0; k < 4; k++) {
    Vec2 to = on_ring(TAU * k / 4 + .4 * how.v);
    for (int i = 0; i < 12; i++) c.dot(mix(to, Vec2{46, 26}, i / 12.), fade(HOLO, .8));
  }
  for (int a = 0; a < 64; a++) c.dot(on_ring(TAU * a / 64), HOLO), glow.dot(on_ring(TAU * a / 64), fade(HOLO, .9));
  c.rect(46, 18, 1, 18, HOLO), glow.rect(46, 18, 1, 18, fade(HOLO, .8));
  return {c, glow};
}
void project(const PropSite &s) {
  Vec2 ring{s.image.w / 2., 26};
  s.draw(8, [=](Pen &p, double t) {
    int n = int(8 * t);
    // The picture dims for a single tick whenever n is a multiple of 37 or 53, which hardly looks
    // regular. Meanwhile the line climbs from y 50 to nearly 8 in 24 ticks, three seconds, then
    // starts at the table again.
    double k = n % 37 && n % 53 ? 1 : .45, y = 50 - n % 24 / 24. * 42, half = 6 + .7 * (50 - y); // it flickers
    p.rect({std::round(ring.x - half), std::round(y), std::round(2 * half), 1}, fade(HOLO, .35 * k));
    for (double a : {TAU * n / 40, TAU * n / 40 + PI}) {
      Vec2 at = round(ring + Vec2{24 * std::cos(a), 7 * std::sin(a)}) - Vec2{1, 1};
      // A positive sine is the lower half of the ellipse, the side nearer to the eye, so the dot
      // is bigger and whiter there. The other dot is half a turn away and so at the back; a round
      // takes 40 ticks, five seconds.
      if (std::sin(a) > 0)
        p.rect({at, {3, 3}}, {1, 1, 1, .95 * k});
      else
        p.rect({at, {2, 2}}, fade(HOLO, .6 * k));
    }
    if (n % 6 < 3) p.rect({ring - Vec2{1, 1}, {2, 2}}, {1, 1, 1, .8 * k});
  });
}

PropArt chair(const PropLook &how) {
  // v holds two choices for a wooden chair: odd or even says which way it faces, and from 2 on the
  // seat takes the make's suit instead of its wood.
  if (how.make->wooden) {
    Mat wood = how.make->frame;
    Sculpt s(30, 46);
    s.rect(4, 2, 3, 42, .56, wood)
      .rect(20, 26, 3, 18, .5, wood)
      .rect(9, 28, 2, 15, .34, wood)
      .rect(16, 28, 2, 15, .34, wood);
    for (int y : {5, 12, 19}) s.rect(6, y, 2, 4, .44, wood); // a ladder of slats, seen from its side
    s.rect(3, 24, 21, 4, .66, how.v / 2 ? how.make->suit : wood).rect(6, 35, 15, 2, .42, wood);
    Canvas c = s.render(how.v + 91);
    return {how.v % 2 ? Image(c) : c.image.flip()};
  }
  // Here the same odd or even sets both the cloth and the way it faces; looks 0 and 2 differ just
  // by the number given to render.
  Mat m = how.v % 2 ? CLOTH : CLOTH_BLUE;
  Sculpt s(34, 50);
  s.rect(6, 2, 10, 26, .5, m).rect(6, 24, 22, 8, .55, m).rect(24, 18, 6, 4, .5, STEEL).rect(14, 32, 5, 12, .42, STEEL);
  s.rect(6, 44, 22, 4, .45, METAL);
  for (int y = 4; y < 24; y += 6) s.cut(7, y, 8);
  Canvas c = s.render(how.v + 91);
  return {how.v % 2 ? Image(c) : c.image.flip()};
}

PropArt generator(const PropLook &how) {
  Color core = how.v % 2 ? Color("#ffb060") : Color("#7ad8ff");
  Sculpt s(84, 70);
  s.rect(4, 20, 76, 46, .44, STEEL).blob({42, 22}, {38, 10}, .6, STEEL).rect(0, 64, 84, 6, .38, METAL);
  for (int y : {26, 36, 46, 56}) s.cut(6, y, 72);
  s.rect(28, 30, 28, 22, .1, METAL);
  for (int k = 0; k < 3; k++) s.rect(10 + 6 * k, 8, 4, 14, .5, PAINT);
  Canvas c = s.render(17 * how.v + 93), glow(84, 70);
  for (int x = 29; x < 55; x++)
    for (int y = 31; y < 51; y++) {
      double d = std::hypot(x - 42, 1.2 * (y - 41));
      // The grille spares the middle, so the bright core isn't crossed by dark dots.
      bool grille = (x + y) % 4 == 0 && d > 8;
      c.set_px(x, y, grille ? Color("#0a1014") : d < 5 ? lighten(core, .5) : d < 10 ? core : darken(core, .5));
    }
  glow.disc(42, 41, 20, soft(fade(core, .2))).disc(42, 41, 9, fade(core, .5));
  return {c, glow};
}
void turn_core(const PropSite &s) {
  // The colour is read back from the glow that generator painted, at the centre of its discs, and
  // made opaque. So this needs no choice by v of its own, but the centre must stay at 42, 41.
  Color core = fade(Color(s.glow.get(42, 41)), 1);
  int late = int(.37 * s.at.x) % 40;
  lights_up(s, {42, 41}, 40, core, .3);
  s.draw(7, [=](Pen &p, double t) {
    int n = int(7 * t);
    double surge = (n + late) % 50 < 12 ? 2 : 1;
    for (int k = 0; k < 3; k++) {
      // The angle moves in sixteenths of a turn, so the dots jump from place to place rather than
      // glide. The three are a third of a turn apart, each with a dimmer one trailing .4 radians
      // behind.
      double a = std::round((.9 * surge * t + k / 3.) * 16) / 16 * TAU;
      auto at = [&](double a) { return round(Vec2{42 + 11 * std::cos(a), 41 + 8 * std::sin(a)}); };
      p.rect({at(a), {2, 2}}, fade(lighten(core, .7), .95)).dot(at(a - .4), fade(core, .7));
    }
    if (n % 8 < 2) p.rect({40, 39, 4, 4}, Color(1, 1, 1, .55));
  });
}

PropArt medbed(const PropLook &how) {
  Sculpt s(80, 60);
  s.rect(8, 34, 56, 6, .55, STEEL).rect(10, 28, 52, 6, .65, CLOTH).blob({16, 27}, {7, 4}, .75, CLOTH);
  s.rect(10, 40, 4, 18, .42, METAL).rect(58, 40, 4, 18, .42, METAL).rect(70, 4, 3, 54, .45, METAL);
  s.rect(66, 4, 10, 2, .5, METAL).blob({72, 12}, {4, 6}, .7, GLAZE).rect(66, 56, 11, 3, .4, METAL);
  Canvas c = s.render(19 * how.v + 95), glow(80, 60);
  // Only even looks have the blanket. Its upper edge follows half a sine wave: y 25 at the ends
  // and 23 in the middle, at x 41, as if somebody lay under it.
  for (int x = 20; x < 62 && how.v % 2 == 0; x++)
    for (int y = 25 - int(2 * std::sin(PI * (x - 20) / 42)); y < 32; y++)
      c.set_px(x, y, (x + y) % 3 ? Color("#b8b8ac") : Color("#9a9a90"));
  glow.set_px(72, 15, Color("#7af0a0", .6));
  return {c, glow};
}

PropArt specimen(const PropLook &how) {
  int v = how.v;
  const Ramp fluid =
    v % 2 ? Ramp{"#2a1a3a", "#4a2a6a", "#7a4aa8", "#c8a0f0"} : Ramp{"#0c3a2a", "#1a6a48", "#3aa070", "#8af0b0"};
  Sculpt s(44, 90);
  s.rect(4, 0, 36, 10, .5, STEEL).rect(2, 76, 40, 14, .45, STEEL).cut(4, 82, 36);
  Canvas c = s.render(23 * v + 97), glow(44, 90);
  for (int x = 7; x < 37; x++)
    for (int y = 10; y < 76; y++) {
      // The sine makes the fluid brightest halfway between the walls, and noise clouds it. The sum
      // can leave the range of 0 to 1, hence the clamp before a tone is picked.
      double t = .35 + .4 * std::sin(PI * (x - 7) / 30) + .3 * (noise(x / 3, (y + 5 * v) / 3, 7) - .5);
      c.set_px(x, y, x == 8 ? fluid[3] : pick(fluid, clamp(t, 0, .999), x, y, SOFT));
      glow.set_px(x, y, fade(Color(fluid[2]), .22));
    }
  c.rect(6, 10, 1, 66, OUTLINE).rect(37, 10, 1, 66, OUTLINE);
  double low = 46 + 4 * (v % 3);
  auto curl = [&](double fat, Color ink) { // it sleeps, its tail under its chin
    // From the tail to the head, so that the larger discs of the head, the last three, lie over
    // the rest. The radius grows on the way, from about 4 by 5.5 px to 8 by 11, which winds the
    // tail inside.
    for (int a = 39; a >= 0; a--) {
      double turn = .8 * TAU * a / 40 - .9;
      c.disc(int(21 + (8 - .1 * a) * std::cos(turn)), int(low + (11 - .14 * a) * std::sin(turn)),
        fat + (a < 3 ? 4.2 : 3.2 - .06 * a), ink);
    }
  };
  // The same curl three times, each thinner than the last: a dark rim one pixel wider, the body,
  // then a lighter core. In another order the wide rim would cover the others.
  curl(1, Color(fluid[0]));
  curl(0, "#a8a090");
  curl(-.9, "#d8d0c0");
  c.rect(27, int(low) - 9, 2, 2, OUTLINE);
  return {c, glow};
}
void bubbles(const PropSite &s) {
  // Taken from the middle of the glow, which specimen fills with its fluid, so the bubbles match
  // either colour.
  Color fluid = lighten(fade(Color(s.glow.get(s.image.w / 2, s.image.h / 2)), 1), .85);
  std::vector<Vec2> from;
  // Five sources in a row just above the base: at a width of 44 they stand at x 10, 16, 22, 28 and
  // 34, all between the glass walls, at y 74.
  for (int k = 0; k < 5; k++) from.push_back({10 + k * (s.image.w - 20) / 4., s.image.h - 16.});
  s.emit({},
    {.tex = "px2",
      .amount = 8,
      .lifetime = 5.2,
      .life_random = .2,
      .preprocess = 5.2,
      .points = from,
      .spread = 3,
      .speed = {10, 13},
      .colors = {fade(fluid, 0), fade(fluid, .9), fade(fluid, .8), fade(fluid, .6), fade(fluid, 0)},
      .z = 1});
}

PropArt planter(const PropLook &how) {
  const Ramp &leaf = ramp_of(MOSS);
  Sculpt s(76, 60);
  s.rect(4, 38, 68, 18, .45, STEEL).rect(0, 56, 76, 4, .4, METAL).rect(2, 0, 72, 5, .55, STEEL);
  s.rect(6, 5, 3, 33, .45, METAL).rect(67, 5, 3, 33, .45, METAL).cut(6, 44, 64);
  Canvas c = s.render(29 * how.v + 99), glow(76, 60);
  for (int k = 0; k < 9; k++) {
    int x = 10 + 7 * k, h = 10 + int(15 * noise(k, how.v, 4));
    c.rect(x, 38 - h, 1, h, leaf[2]);
    for (int i = 2; i < h; i += 4) { // pairs of leaves
      int wide = i < h / 2 ? 3 : 2;
      // The right leaf sits one pixel higher than the left, and pairs in the upper half are
      // narrower, so the plant tapers.
      c.rect(x - wide, 37 - i, wide, 2, leaf[4]).rect(x + 1, 36 - i, wide, 2, leaf[3]);
    }
    c.rect(x - 1, 36 - h, 3, 2, leaf[5]);
  }
  c.rect(8, 5, 60, 1, "#f0b0ff"), glow.rect(8, 5, 60, 1, Color("#e080ff", .8));
  for (int x = 8; x < 68; x++)
    for (int y = 6; y < 34; y++)
      if (PIX::dither(x, y) < .08) glow.set_px(x, y, Color("#e080ff", .18));
  return {c, glow};
}

// A desk's screen shows a text, a curve or a map, or nothing any more.
PropArt console(const PropLook &how) {
  const Make &m = *how.make;
  // Look 3 is the broken one: no lamp is lit, no glow is laid, and console_runs tests for the same
  // number to keep the line off it.
  bool dead = how.v == 3;
  int v = how.v;
  const Ramp screen = m.is("steel") ? Ramp{"#0e3a3a", "#1a6a64", "#3ab0a0", "#9af0dc"}
    : m.is("scrap")                 ? Ramp{"#0a2a0e", "#164a18", "#50c040", "#b0ff90"}
                                    : Ramp{"#2a1a06", "#5a3a0c", "#d08a20", "#ffd080"};
  Mat f = m.console;
  Sculpt s = how.sculpt(44, 50);
  s.rect(8, 22, 28, 28, .42, f).rect(4, 6, 36, 18, .5, f).cut(8, 30, 28).rect(12, 34, 8, 6, .3, f);
  if (m.is("scrap")) s.rect(26, 36, 8, 8, .45, METAL);
  s.rect(7, 8, 30, 14, .05, STEEL);
  Canvas c = s.render(5 * v + 29), glow(44, 50);
  for (int x = 8; x < 36; x++)
    for (int y = 9; y < 21; y++) {
      Color k = screen[(x + y) % 2 ? 0 : 1];
      // Every third row is a line of text that ends where noise says, between x 12 and 34, so the
      // right margin is ragged.
      if (v == 0 && (y - 9) % 3 == 0 && x < 12 + int(22 * noise(y, v, 3))) k = screen[2];
      if (v == 1 && y == 15 + int(3 * std::sin(.55 * x) + 1.5 * std::sin(1.7 * x))) k = screen[2];
      if (v == 2) {
        if ((x - 8) % 6 == 0 || (y - 9) % 4 == 0) k = mix(Color(screen[1]), Color(screen[2]), .4);
        if (noise(x / 3, y / 3, 5) > .62) k = screen[2];
        if ((x == 25 || x == 26) && (y == 13 || y == 14)) k = screen[3];
      }
      // This comes after the three views so that it replaces whatever tone was chosen before.
      if (dead) k = (x + y) % 2 ? Color("#0c0f10") : Color("#12161a");
      c.set_px(x, y, k);
    }
  // Four cracks fan out from one point at 30, 11, mostly to the left and down, and stop at the
  // screen's lower edge.
  for (int k = 0; dead && k < 4; k++) // cracked
    for (int r = 0; r < 14; r++)
      if (int x = int(30 - r * std::cos(.3 + .45 * k)), y = 11 + int(.7 * r * std::sin(.3 + .45 * k)); y < 21)
        c.set_px(x, y, Color("#5a6a70"));
  for (int k = 0; k < 3; k++)
    c.set_px(14 + 6 * k, 26, dead ? Color("#2a2a2a") : k == v ? Color("#ff5a40") : Color("#60d080"));
  if (!dead) glow.disc(22, 14, 18, soft(fade(Color(screen[2]), .22)));
  return {c, glow};
}
void console_runs(const PropSite &s) {
  const Make &m = *s.look.make;
  if (s.look.v != 3)
    run_screen(s, {8, 9, 28, 12},
      m.is("steel")     ? Color("#3ab0a0")
        : m.is("scrap") ? Color("#50c040")
                        : Color("#d08a20"));
}

// Each row ties a name to what paints it and, where something moves, to what runs on top. MADE
// stands with chair and console, the two painters here that read how.make. Rows that end early
// leave the rest to Prop's defaults.
const Rows<Prop> here{{"hive", hive, 2, 0, bees}, {"fountain", fountain, 3, 0, spray}, {"server", server, 4, 0, blink},
  {"tank", tank}, {"cargo", cargo}, {"bigscreen", bigscreen, 4, 0, big_runs}, {"holotable", holotable, 4, 0, project},
  {"chair", chair, 4, MADE}, {"generator", generator, 4, 0, turn_core}, {"medbed", medbed},
  {"specimen", specimen, 4, 0, bubbles}, {"planter", planter}, {"console", console, 4, MADE, console_runs}};
} // namespace
