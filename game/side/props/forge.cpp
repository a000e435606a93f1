// Of fire worlds and workshops: rocks with embers in them, anvils, bells and a still.
#include "game/side/props/prop.hpp"
using PIX::noise;

namespace {
const Ramp &SLAG_HOT = ramp_of(SLAG);
constexpr Color HEAT{1, .55, .15, .8};

// Glowing veins in the lower half of a finished picture.
Image veins(Image &rock, int seed, int count) {
  // The rock is changed in place, while the light goes to a picture of its own of the same size. A
  // caller must therefore keep using the rock it passed in, not an earlier copy.
  Image glow(rock.w, rock.h);
  for (int k = 0; k < count; k++) {
    // Starts stay 4 pixels off the sides and in the lower half: at a height of 18, y is 9 plus at
    // most 5.
    int x = 4 + int(noise(k, 1, seed) * (rock.w - 8)), y = rock.h / 2 + int(noise(k, 2, seed) * (rock.h / 2 - 4));
    for (int i = 0; i < 6 + int(8 * noise(k, 3, seed)) && rock.in(x, y); i++) {
      // Clear pixels and the outline are passed over, not painted, but the walk goes on beyond
      // them. So a vein can have gaps and the rock's edge stays whole.
      if (Rgba is = rock.get(x, y); is.a && is != to8(OUTLINE)) {
        rock.set(x, y, SLAG_HOT[i % 3 ? 4 : 5]);
        glow.set(x, y, HEAT);
      }
      // Each step goes right or stays, never left, and moves at most one pixel up or down. All
      // noise comes from k, i and the seed, so the same variant gets the same veins.
      x += noise(k, i, seed) > .4;
      y += noise(i, k, seed + 1) > .6 ? -1 : noise(i, k, seed + 2) > .7;
    }
  }
  return glow;
}

// Borrows the painter of the row "boulder@", which must exist under that key, and changes only the
// material in a copy of the look. The veins go in last because they need the finished picture.
PropArt crag(const PropLook &how) {
  PropLook rock = how;
  rock.of = BASALT;
  PropArt art = row<Prop>("boulder@")->paint(rock);
  art.glow = veins(art.image, how.v + 3, 3);
  return art;
}
PropArt pillar(const PropLook &how) {
  PropLook rock = how;
  rock.of = BASALT;
  return row<Prop>("column")->paint(rock);
}

PropArt cinders(const PropLook &how) {
  int v = how.v;
  Sculpt s(40, 18);
  // Four or five lumps, each reaching slightly below row 16: centre 16 - .6r plus half height .7r
  // gives 16 + .1r. Clearing the two rows from 16 on cuts them all flat at the same floor.
  for (int k = 0; k < 4 + v % 2; k++) {
    double r = 3 + 3 * noise(k, v, 5);
    s.blob({6 + 8 * k + 3 * noise(k, v, 4), 16 - .6 * r}, {r, .7 * r}, .45, k % 2 ? ASH : BASALT, .25, k + v);
  }
  Image image = s.clear(0, 16, 40, 2).render(3 * v + 11);
  Image glow = veins(image, v + 9, 2);
  return {std::move(image), std::move(glow)};
}

PropArt shards(const PropLook &how) {
  constexpr double BLADES[][3] = {{10, 30, 4}, {17, 38, 5}, {25, 26, 4}, {5, 18, 3}, {30, 16, 3}}; // foot, height, half
  Sculpt s(36, 40);
  for (int k = 0; k < 4 + how.v % 2; k++) { // they lean away from the middle
    auto [foot, high, wide] = BLADES[k];
    // A foot at 10 leans 2 pixels to the left at the tip, one at 30 leans 3 to the right; at 18 a
    // blade would stand upright.
    double lean = .25 * (foot - 18);
    for (int y = 0; y < high; y++) {
      // y counts up from the foot. As high is a double, t is a true fraction, and the half width
      // shrinks evenly from wide + .5 towards .5.
      double t = y / high, half = wide * (1 - t) + .5, mid = foot + lean * t;
      for (int x = int(mid - half); x <= int(mid + half); x++)
        s.px(x, 39 - y, .55 - .3 * (x + .5 - mid) / max(half, .6) + .2 * t, how.of);
      // A dark ridge along the middle, left out at the foot and the tip.
      if (y > 1 && y < high - 2) s.cut(int(mid), 39 - y);
    }
  }
  return {s.render(7 * how.v + 2, false)};
}
PropArt obsidian(const PropLook &how) {
  PropLook glass = how;
  glass.of = OBSIDIAN;
  return shards(glass);
}
PropArt ice_shards(const PropLook &how) {
  PropLook ice = how;
  ice.of = ICE;
  Canvas glow(36, 40);
  glow.disc(18, 26, 14, soft(Color(.6, .9, 1, .18)));
  return {shards(ice).image, glow};
}
PropArt crystals(const PropLook &how) {
  PropLook crystal = how;
  crystal.of = CRYSTAL;
  PropArt art = shards(crystal);
  // The glow follows the rendered shading: only solid pixels whose strongest channel is above 107
  // shine, so the dark sides of the blades stay dull.
  art.glow = paint(art.image.w, art.image.h, [&](int x, int y) {
    Rgba c = art.image.get(x, y);
    return c.a > 128 && max(c.r, max(c.g, c.b)) > 107 ? Color(.85, .6, 1, .75) : Color(0, 0, 0, 0);
  });
  return art;
}

PropArt anvil(const PropLook &how) {
  Sculpt s(64, 50);
  s.rect(14, 30, 34, 20, .42, BASALT).cut(14, 38, 34).rect(22, 22, 18, 8, .4, IRON).rect(10, 12, 44, 10, .55, IRON);
  // The horn widens towards the block: at x = 0 it covers rows 14 and 15, at x = 9 rows 12 to 19.
  for (int x = 0; x < 10; x++)
    for (int y = 12 + (9 - x) / 4; y < 16 + x / 2; y++) s.px(x, y, .6 - .01 * x, IRON); // its horn
  s.rect(54, 12, 6, 6, .5, IRON).cut(46, 14, 2, 2);
  Canvas c = s.render(5 * how.v + 4);
  for (int x = 12; x < 52; x++) c.set_px(x, 12, (x + how.v) % 5 ? Color("#c89060") : Color("#e8b880"));
  return {c};
}

PropArt crucible(const PropLook &how) {
  Sculpt s(40, 44);
  // The lathe's function gives the radius by depth, t from 0 at the top to 1 at the bottom: 15 at
  // the rim, 13.5 halfway, 9 at the base.
  s.lathe(20, 6, 36, .5, IRON, [](double t) { return 15 - 6 * t * t; }).rect(3, 4, 34, 4, .6, IRON).cut(6, 20, 28);
  for (int x : {9, 20, 31}) s.rect(x - 1, 36, 3, 8, .4, IRON);
  Canvas c = s.render(11 * how.v + 6), glow(40, 44);
  for (int x = 6; x < 34; x++) c.set_px(x, 4, SLAG_HOT[(x + how.v) % 4 ? 5 : 4]).set_px(x, 5, SLAG_HOT[4]);
  glow.disc(20, 4, 12, soft(Color(1, .5, .15, .4)));
  return {c, glow};
}
// {20, 4} is the middle of the melt and of the glow that crucible() paints, so the three have to
// be moved together.
void hot(const PropSite &s) { lights_up(s, {20, 4}, 40, "#ff8a30", .35); }

PropArt chain(const PropLook &how) {
  // The picture grows with the variant: v = 0 has 6 links in 54 pixels, v = 2 has 12 in 108, and
  // 16 more are kept for the hook.
  int links = 6 + 3 * how.v, end = 9 * links;
  Sculpt s(16, end + 16);
  // Links come every 9 pixels but are 10 or 12 long, so they overlap. Even ones face the viewer: a
  // dark slot is drawn first, then a smaller hole cleared in it, which leaves a dark pixel above
  // and below. Odd ones are seen edge on.
  for (int k = 0; k < links; k++)
    if (int y = 9 * k; k % 2)
      s.rect(7, y - 1, 2, 12, .45, IRON);
    else
      s.rect(5, y, 6, 10, .55, IRON).rect(7, y + 2, 2, 6, 0, IRON).clear(7, y + 3, 2, 4);
  s.rect(3, end + 8, 10, 1, .5, IRON).rect(12, end, 1, 9, .5, IRON).rect(3, end + 4, 1, 5, .45, IRON); // a hook
  return {s.render(how.v + 31, false)};
}

PropArt bell(const PropLook &how) {
  Sculpt s(52, 64);
  s.rect(4, 0, 44, 6, .45, IRON).rect(23, 6, 6, 6, .5, IRON);
  // The radius grows from 9 to nearly 19, then the last tenth jumps out by 3 to form the lip.
  s.lathe(26, 12, 58, .55, HEART, [](double t) { return 9 + 12 * t * t + (t > .9 ? 3 : 0); });
  s.cut(6, 48, 41).cut(14, 30, 25);
  Canvas c = s.render(3 * how.v + 61, false);
  // Tarnish on the lip is painted after rendering, so clear pixels and the outline have to be left
  // out by hand.
  for (int y = 52; y < 58; y++)
    for (int x = 0; x < 52; x++)
      if (Rgba is = c.get_px(x, y); is.a && is != to8(OUTLINE) && noise(x, y, how.v) > .45)
        c.set_px(x, y, (x + y) % 2 ? Color("#4a8e70") : Color("#2e6a5a"));
  return {c};
}

PropArt wheel(const PropLook &how) {
  Sculpt s(72, 96);
  s.rect(32, 30, 8, 66, .45, IRON).rect(20, 84, 32, 12, .4, BASALT);
  // The rim is the ring between 23 and 30 pixels from the hub at (36, 30). Its shade falls to the
  // right and downwards, as if lit from the upper left.
  for (int y = 0; y < 62; y++)
    for (int x = 0; x < 72; x++)
      if (double d = std::hypot(x + .5 - 36, y + .5 - 30); d > 23 && d < 30)
        s.px(x, y, .6 - (x - 36) / 120. - (y - 30) / 120., IRON);
  for (int k = 0; k < 6; k++)
    for (int t = 4; t < 24; t++) {
      // Six spokes, 60 degrees apart; each variant turns them by .3 radians, so the wheel seems to
      // have stopped elsewhere. They run up to the rim's inner edge.
      double a = k * PI / 3 + .3 * how.v;
      int x = int(36 + t * std::cos(a)), y = int(30 + t * std::sin(a));
      s.px(x, y, .5, IRON).px(x + 1, y, .44, IRON);
    }
  s.blob({36, 30}, {6, 6}, .6, IRON);
  for (int y = 46; y < 75; y += 4) s.rect(30, y, 12, 2, .55, METAL);
  return {s.render(5 * how.v + 83)};
}

// A furnace under a pot, an arm, a tub, and a jug for what comes out.
PropArt still(const PropLook &how) {
  int v = how.v;
  Sculpt s(112, 96);
  s.rect(2, 30, 26, 46, .42, STEEL);
  for (int y = 36; y < 60; y += 3) s.cut(6, y, 18);
  s.blob({15, 47}, {8, 8}, .3, METAL).rect(4, 66, 22, 8, .55, STEEL);
  for (int k = 0; k < 6; k++) s.cut(15 + int(6 * std::cos(1.05 * k)), 47 + int(6 * std::sin(1.05 * k)));
  for (int x = 24; x < 34; x++)
    for (int d = 0; d < 5; d++) s.px(x, 40 - int(6 * std::sin(.3 * (x - 24))) + d, .5 - .06 * d, METAL);

  for (int y = 70; y < 95; y++)
    for (int x = 30; x < 70; x++) {
      s.px(x, y, .36 + .1 * noise(x / 6, y / 4, v), CLAY);
      // Joints of a brick wall: a line every 5 rows, and uprights every 12 pixels, shifted by 6 in
      // every other course. Rows 70 to 74 have them at x = 30, 42, 54 and 66, rows 75 to 79 at 36,
      // 48 and 60.
      if (y % 5 == 0 || (x - 30 - 6 * ((y - 70) / 5 % 2)) % 12 == 0) s.cut(x, y);
    }
  s.rect(42, 80, 16, 12, .08, IRON);
  s.post(50, 34, 72, 22, .5, COPPER).blob({50, 34}, {22, 6}, .62, COPPER).blob({50, 72}, {22, 4}, .4, COPPER);
  s.cut(29, 44, 43).cut(29, 60, 43);
  for (int x = 31; x < 70; x += 5)
    for (int y : {42, 46, 58, 62}) s.add(x, y, .3);
  // Verdigris goes only on what is already there, with a lower threshold in the rows just below
  // the two seams, where it gathers. The patch, the pot's head and the arm are drawn afterwards
  // and so stay free of it.
  for (int y = 44; y < 72; y++)
    for (int x = 30; x < 70; x++)
      if (s.filled(x, y) && noise(x / 2, y / 3, v + 11) > (y == 45 || y == 61 ? .66 : .78)) s.px(x, y, .45, VERDIGRIS);
  s.rect(54 - 16 * (v % 2), 50, 9, 7, .55, STEEL);

  s.blob({50, 26}, {12, 10}, .6, COPPER).post(50, 14, 22, 3, .6, COPPER);
  // The arm rises from the head as a sine, while the square term pulls it down: its upper edge is
  // at 14 for x = 50, at 12 for x = 71 and at 32 for x = 91, where it meets the pipe of the tub.
  for (int x = 50; x < 92; x++)
    for (int d = 0; d < 4; d++) {
      double t = (x - 50) / 42.;
      s.px(x, 14 - int(8 * std::sin(.9 * PI * t)) + int(22 * t * t) + d, .62 - .1 * d, COPPER);
    }
  s.post(96, 40, 86, 12, .42, WOOD);
  for (int x = 84; x < 108; x += 5) s.cut(x, 40, 1, 46);
  s.rect(83, 46, 26, 3, .4, IRON).rect(83, 78, 26, 3, .4, IRON);
  s.barrel(86, 106, 38, 2, .5, COPPER).post(92, 34, 40, 2, .6, COPPER);
  s.rect(106, 74, 6, 3, .55, COPPER).rect(109, 77, 2, 3, .5, BRASS);
  s.post(104, 84, 95, 5, .5, v % 2 ? GLAZE : CLAY).rect(86, 86, 4, 9, .3, IRON);
  Canvas c = s.render(13 * v + 91), glow(112, 96);
  // The fire fills the dark opening made in the sculpt. It is painted after rendering to keep its
  // full brightness, and the bars come last so that they stand in front.
  c.rect(45, 87, 10, 4, SLAG_HOT[3]).rect(47, 86, 6, 4, SLAG_HOT[4]).rect(49, 87, 3, 3, SLAG_HOT[5]);
  for (int x = 43; x < 58; x += 3) c.rect(x, 82, 1, 9, "#0e0a0a");
  c.set_px(110, 81, Color("#a8d8e8"));
  return {c};
}

const Rows<Prop> here{{"crag", crag, 3, 0, embers}, {"pillar", pillar, 3}, {"cinders", cinders, 3, 0, embers},
  {"shards", obsidian, 3}, {"ice_shards", ice_shards, 3}, {"crystals", crystals, 3}, {"anvil", anvil, 3},
  {"crucible", crucible, 3, 0, hot}, {"chain", chain, 3, HANGS | SWAYS}, {"bell", bell, 3, HANGS},
  {"wheel", wheel, 2, ALOFT}, {"still", still}};
} // namespace
