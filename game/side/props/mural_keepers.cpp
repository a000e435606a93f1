// What some worlds are known for, as large as its box: the cradle in which Cirrus kept its sun, and a kite that fetches
// light meanwhile; the magnet that has Zevezud's nails, and where they went; a chair that waited until it took root on
// Mycel; and what a photographer left standing on Wane.
#include "game/fx/contact.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/sculpt.hpp"
using PIX::noise, PIX::snoise;

namespace {
// Fixes the last two arguments of tone, so that plain parts match; parts that need others call
// tone themselves.
Tone of(const Ramp &r, double shade = .5) { return tone(r, shade, .18, .15); }

// Hangs by two chains from the picture's head. Its hoops once held the curtain, so that Cirrus could sleep.
Image cradle(const Mural &m) {
  const Ramp wicker = material_ramp("#a87c44"), iron = material_ramp("#8a8478"), quilt = material_ramp("#5a78b4"),
             gold = material_ramp("#e8b84a");
  // All is measured up from the foot: with w 200 and h 190 the rim is at 90 and the basket ends at
  // 158, which leaves 32 rows for the legs and the bow. A taller box only gives longer chains.
  double w = m.w(), h = m.h(), top = h - .5 * w, deep = .34 * w, mid = w / 2;
  Canvas c(m.w(), m.h());
  for (double side : {-1., 1.})
    for (int k = 0; k * 13 < top + 12; k++)
      if (Vec2 at{mid + side * .36 * w, top - 13. * k}; k % 2)
        c.oval(at, {3, 9}, of(iron, .4));
      else
        c.oval(at, {7, 9}, of(iron, .6)).oval(at, {3, 5}, Rgba{});
  for (double r : {.44, .34}) // the hoops of its hood
    for (int k = 0; k <= 180; k++) {
      // Angles from PI to two PI have a negative sine, which is upward here, so only the upper
      // half of each hoop is drawn. Its ends come below the rim's top and are covered by the
      // basket and the rim.
      double a = PI * k / 180. + PI;
      c.disc(int(mid + r * w * std::cos(a)), int(top + 6 + .52 * r * w * std::sin(a)), 4, of(wicker, .45));
    }
  auto woven = [&](double dx, double dy, int x, int y) {
    int row = y / 13;
    // Both sines are 0 at the border of a 22 by 13 cell and 1 in its middle, so each cell bulges.
    // Odd rows are shifted by 11, half a cell, as in real wickerwork.
    double bow = std::sin(PI * mod((x + 11 * (row % 2)) / 22., 1.)), rod = std::sin(PI * mod(y / 13., 1.));
    return pick(wicker, .18 + .3 * bow * rod + .14 * (1 - abs(dx)) - .12 * dx - .12 * dy, x, y);
  };
  for (int y = 0; y < deep; y++) { // a boat of wickerwork
    // The cube keeps the sides nearly upright at first and draws them in late: half the width is
    // .46 w at the rim, about .44 w halfway down and .24 w at the bottom.
    double t = y / deep, half = .46 * w * std::sqrt(1 - .72 * t * t * t);
    // Each row is a rectangle of its own, so its dy can't tell how deep it lies in the basket. 2 *
    // t - 1 takes its place and runs from -1 at the rim to nearly 1 at the bottom.
    c.rect(int(mid - half), int(top) + y, int(2 * half), 1,
      [&](double dx, double, int x, int v) { return woven(dx, 2 * t - 1, x, v); });
  }
  for (int k = 0; k <= 120; k++) { // it rocks on a bow
    // u runs from -1 to 1. The square raises both ends by .09 w over the middle, which is 18
    // pixels at w 200.
    double u = k / 60. - 1;
    c.disc(int(mid + u * .45 * w), int(h - 9 - .09 * w * u * u), 7, of(ramp_of(WOOD), .5));
  }
  for (double side : {-.28, .28})
    c.rect(int(mid + side * w) - 5, int(top + deep) - 12, 10, int(.1 * w), of(ramp_of(WOOD), .42));
  // The rim comes after the basket and the hoops to cover where they meet, and before the quilt,
  // which hangs over it.
  c.rect(int(.03 * w), int(top) - 5, int(.94 * w), 13, of(wicker, .66));
  c.poly({{.55 * w, top - 9}, {.84 * w, top - 9}, {.82 * w, top + .2 * w}, {.72 * w, top + .17 * w},
           {.64 * w, top + .21 * w}, {.57 * w, top + .16 * w}},
    [&](double dx, double dy, int x, int y) {
      // Stars sit in 9-pixel cells whose column is odd and whose column and row add up to a
      // multiple of 4, such as 1 and 3. That is one cell in eight.
      bool star = (x / 9 + y / 9) % 4 == 0 && (x / 9) % 2;
      return pick(star ? gold : quilt, .55 - .15 * dx - .15 * dy + .1 * std::sin(x / 7.), x, y);
    });
  double plate = .3 * w;
  // The name plate's text goes to the larger size only above a width of 300, and its distance from
  // the plate's top grows with it.
  c.rect(int(plate - .15 * w), int(top + .09 * w), int(.3 * w), int(.1 * w) + 4, of(gold, .5));
  print(c, "MORNING", {plate, top + .09 * w + (w > 300 ? 16 : 11)}, "#3a2410", w > 300 ? 2 : 1);
  return behind(c);
}

// Patched from whatever was at hand, with a copper string that leads down out of the picture. Its number: which one.
Image kite(const Mural &m) {
  const Ramp cloths[] = {material_ramp("#c84a3a"), material_ramp("#e0a83a"), material_ramp("#4a86b0"),
    material_ramp("#d8ccb0"), material_ramp("#6a9a5a")};
  const Ramp spar = material_ramp("#8a6438"), copper = material_ramp("#c87a40");
  int v = m.args.empty() ? 0 : m.args[0];
  // The sail ends at 1.3 w, or at .72 h in a low box, so that at least .28 h is left for the
  // string. With w 100 and h 200 it ends at 130, and the cross spar is at 46.8.
  double w = m.w(), sail = min(1.3 * w, .72 * m.h()), mid = w / 2, bar = .36 * sail;
  Canvas c(m.w(), m.h());
  const Vec2 tip{mid, 4}, left{5, bar}, right{w - 5, bar}, foot{mid, sail};
  const Vec2 corners[] = {tip, right, foot, left};
  // Four triangles share the crossing of the spars and go round from the tip by the right. Numbers
  // 1 and 2 are the lower ones and are kept darker.
  for (int k = 0; k < 4; k++)
    c.poly({{mid, bar}, corners[k], corners[(k + 1) % 4]}, [&](double, double, int x, int y) {
      // Patches are cells of 46 by 38. Some move on by two cloths, which among five is never the
      // same cloth again. The kite's number shifts the order and also seeds the noise, so each
      // kite is patched in its own way.
      const Ramp &r = cloths[(k + v + (noise(x / 46, y / 38, v) > .72 ? 2 : 0)) % 5];
      bool stitch = (x % 46 < 2 && y % 6 < 3) || (y % 38 < 2 && x % 6 < 3);
      return pick(r, stitch ? .85 : .62 - .16 * (k == 1 || k == 2) + .1 * std::sin((x + y) / 17.), x, y);
    });
  c.line(tip, foot, spar[4], 4).line(left, right, spar[3], 4);
  double r = .13 * w; // whom it flies for
  for (int k = 0; k < 12; k++)
    c.line(Vec2{mid, bar} + polar(TAU * k / 12, 1.2 * r), Vec2{mid, bar} + polar(TAU * k / 12, 1.7 * r), "#ffe08a", 4);
  c.disc(int(mid), int(bar), r, tone(material_ramp("#f4c04a"), .7, .2, .2));
  // The sine is 0 at y = sail, so the string starts exactly at the foot of the kite. Odd numbers
  // swing the other way.
  auto tail = [&](double y) { return mid + (v % 2 ? -.17 : .17) * w * std::sin((y - sail) / (.3 * w)); };
  for (double y = sail; y < m.h(); y++) c.rect(int(tail(y)) - 1, int(y), 3, 1, copper[3]);
  for (double y = sail + 22; y < m.h() - 12; y += 40) {
    // Bows are 40 apart and the index divides by 40, so each takes the cloth after that of the one
    // above.
    const Ramp &bow = cloths[size_t(y / 40 + v) % 5];
    c.poly({{tail(y), y}, {tail(y) - 15, y - 9}, {tail(y) - 15, y + 9}}, of(bow, .6));
    c.poly({{tail(y), y}, {tail(y) + 15, y - 9}, {tail(y) + 15, y + 9}}, of(bow, .45));
  }
  return behind(c);
}

// What somebody missed: a bucket, a pan, a spoon, a key, a belt, or nails. It points along `a`.
void lost(Canvas &c, Vec2 at, double a, double s, int what) {
  const Ramp steel = material_ramp("#8e98a4"), brass = material_ramp("#c09a48"), tin = material_ramp("#a4acb0");
  // Turns a place in the object's own frame into one on the canvas; `across` is a quarter turn on
  // from `along`.
  auto to = [&](double along, double across) { return at + polar(a, along * s) + polar(a + PI / 2, across * s); };
  switch (what) {
  case 0: // buckets
    c.poly({to(0, -9), to(0, 9), to(22, 12), to(22, -12)}, of(tin, .55)).line(to(22, -12), to(22, 12), tin[5], 3);
    break;
  case 1: // pans
    c.line(to(0, 0), to(20, 0), steel[1], 4).disc(int(to(28, 0).x), int(to(28, 0).y), 11 * s, of(steel, .3));
    break;
  case 2: // spoons
    c.line(to(0, 0), to(18, 0), tin[4], 2).disc(int(to(21, 0).x), int(to(21, 0).y), 4, of(tin, .8));
    break;
  case 3: // a key
    // The bit is at the near end and the ring at the far one, its middle cleared after it is
    // drawn.
    c.line(to(0, 0), to(18, 0), brass[3], 3)
      .line(to(3, 0), to(3, 6), brass[3], 3)
      .line(to(8, 0), to(8, 6), brass[3], 3);
    c.disc(int(to(23, 0).x), int(to(23, 0).y), 6, of(brass, .6)).disc(int(to(23, 0).x), int(to(23, 0).y), 2.5, Rgba{});
    break;
  case 4: // a belt
    for (int t = 0; t < 26; t++)
      c.disc(int(to(t, 5 * std::sin(t / 4.)).x), int(to(t, 5 * std::sin(t / 4.)).y), 2, of(ramp_of(WOOD), .45));
    c.disc(int(to(0, 0).x), int(to(0, 0).y), 5, of(brass, .7));
    break;
  // Any number from 5 up ends here. For n = -1, 0 and 1 the remainder is -1, 0 and 1, which gives
  // lengths of 10, 13 and 16, and the 5 and 6 make the points spread.
  default: // nails
    for (int n = -2; n <= 2; n++) c.line(to(0, 5 * n), to(13 + 3 * (n % 2), 6 * n), steel[n % 2 ? 2 : 4], 2);
  }
}

// A horseshoe one walks through. Towards its ends hangs all that a village ever missed.
Image magnet(const Mural &m) {
  const Ramp red = material_ramp("#a83428"), steel = material_ramp("#8e98a4");
  // The centre of the bend lies 8 below where the outer radius alone would put it, so the top of
  // the arch stays 8 pixels clear of the head.
  double w = m.w(), h = m.h(), out = .42 * w, in = .22 * w, mid = w / 2, bend = out + 8;
  Canvas c(m.w(), m.h());
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++) {
      // Above the bend the distance is measured from its centre, below it only sideways. At y =
      // bend both give the same value, so arch and legs join without a step. With w 200 the metal
      // lies between 44 and 84.
      double off = y < bend ? distance({double(x), double(y)}, {mid, bend}) : abs(x - mid);
      if (off < in || off > out) continue;
      double round = (off - in) / (out - in), wear = snoise(x / 23., y / 31., m.seed);
      // The direction outwards from the middle of the bar, flat in the legs because min makes its
      // y 0 there. Dividing by `off` can't go wrong, as values below `in` have been skipped.
      double facing = dot(Vec2{x - mid, min(0, y - bend)} / off, {-.7, -.7});
      // The sign of round - .5 turns the light over between the outer and the inner half of the
      // bar, which makes it look round. The light comes from the upper left.
      double lit = .48 + .4 * (round - .5) * facing + (abs(round - .5) > .42 ? .14 : 0);
      // Below .66 h the paint gives way to bare steel, with a dark line where they meet.
      c.set_px(x, y,
        rusty(y > .66 * h ? steel : red, wear - .72, lit + .08 * (wear - .5) - (abs(y - .66 * h) < 3 ? .3 : 0), x, y));
    }
  // .32 w is halfway between .22 and .42, so each letter stands in the middle of its leg.
  print(c, "N", {mid - .32 * w, .56 * h + 20}, "#e8dcc8", 4),
    print(c, "S", {mid + .32 * w, .56 * h + 20}, "#e8dcc8", 4);
  // The seed comes from the mural, so the same one hangs the same things each time. One more or
  // one fewer draw in the loop would move all that follow.
  Rng rng(uint64_t(m.seed + 5));
  for (int k = 0; k < 46; k++) {
    double side = k % 2 ? 1 : -1, edge = rng.chance(.6) ? out : in;
    Vec2 at{mid + side * (edge + rng.real(-8, 8)), h * mix(.64, .97, rng.real())};
    // Things point away from the metal: to the right from the right leg's outer edge and from the
    // left leg's inner one, to the left from the other two, give or take .7. The test for equality
    // is exact, because edge is a copy of out or in.
    double a = (side * (edge == out ? 1 : -1) > 0 ? 0 : PI) + rng.real(-.7, .7), s = rng.real(.8, 1.3);
    // Both 5 and 6 are nails to lost, so they turn up twice as often as each other thing.
    lost(c, at, a, s, k % 7);
  }
  return behind(c);
}

// All of it, in neat rings round whatever wanted it so much. A number: in the dark.
Image hoard(const Mural &m) {
  Canvas c(m.w(), m.h());
  Vec2 mid{m.w() / 2., m.h() / 2.};
  // Only the height decides how many rings there are: 264 gives 3, with radii 14, 58 and 102 and
  // with 8, 13 and 18 things.
  for (int ring = 1, most = int(mid.y / 44); ring <= most; ring++)
    for (int k = 0, all = 5 * ring + 3; k < all; k++) {
      // Odd rings are turned by half a step, so things don't line up from one ring to the next.
      double a = TAU * (k + .5 * (ring % 2)) / all;
      // A ring holds one kind of thing: spoons, then belts, then buckets, then spoons again. They
      // point outwards and reach less than 30 pixels, so they end before the next ring, 44 further
      // out.
      lost(c, mid + polar(a, 44. * ring - 30), a, 1, (ring * 2) % 6);
    }
  // It is enough that there is a number; its value isn't read. Only filled pixels are darkened, so
  // the gaps stay clear.
  for (int y = 0; y < c.height && !m.args.empty(); y++)
    for (int x = 0; x < c.width; x++)
      if (c.filled(x, y)) c.set_px(x, y, mix(Color(c.get_px(x, y)), "#1c2228", .62));
  return behind(c);
}

// It has waited so long that it has taken root. Its cushion lies a third above its feet.
Image chair(const Mural &m) {
  const Ramp stalk = material_ramp("#9a8aa0"), cap = material_ramp("#b8608e"), spots = material_ramp("#e8dce0"),
             moss = material_ramp("#4a8a7a");
  double w = m.w(), h = m.h(), seat = .62 * h;
  Canvas c(m.w(), m.h());
  auto grown = [&](double dx, double, int x, int y) {
    return pick(stalk, .5 - .24 * dx + .16 * (snoise(x / 4., y / 26., m.seed) - .5), x, y);
  };
  // The two great stalks run from under the crown to the floor and are thickest at the foot. The
  // thinner, darker pair between them stops at .9 h, which sets it further back.
  for (double x : {.16, .84})
    c.limb({{x * w, .08 * h}, {(x + .02) * w, .5 * h}, {x * w, h - 4}}, {.045 * w, .04 * w, .07 * w}, grown);
  for (double x : {.3, .7}) c.limb({{x * w, seat}, {x * w, .9 * h}}, {.03 * w, .045 * w}, tone(stalk, .25, .1));
  for (int k = 0; k < 5; k++) { // its back
    // Five staves from .27 to .73 of the width, with their middles pushed left and right by turns
    // so that they look grown and not sawn.
    double x = mix(.27, .73, k / 4.);
    c.limb({{x * w, .14 * h}, {(x + .02 * (k % 2 ? 1 : -1)) * w, .36 * h}, {x * w, seat}},
      {.022 * w, .028 * w, .022 * w}, grown);
  }
  auto spotted = [&](double dx, double dy, int x, int y) {
    bool spot =
      distance({mod(x + 17 * (y / 34 % 2), 47), mod(y, 34)}, {20, 16}) < 4 + 6 * noise(x / 47, y / 34, m.seed);
    return pick(spot ? spots : cap, .66 - .18 * dx - .3 * dy, x, y);
  };
  c.oval({w / 2, .16 * h}, {.46 * w, .14 * h}, spotted, -1, .3);
  // The cushion is drawn after the staves and the rear legs and covers the height of .62 h at
  // which both of them end.
  c.oval({w / 2, seat + .06 * h}, {.47 * w, .11 * h}, spotted, -1, .35);
  for (int k = 0; k < 26; k++) { // roots and moss
    // Even and odd k share the roots out between the left and the right stalk.
    double x = (k % 2 ? .84 : .16) * w + .1 * w * (noise(k, 3, m.seed) - .5);
    c.line({x, .95 * h}, {x + .18 * w * (noise(k, 4, m.seed) - .5), h - 2}, stalk[2], 3);
    c.disc(int(x), int(.9 * h + .08 * h * noise(k, 6)), 4, of(moss, .5));
  }
  return behind(c);
}

// The bed of somebody who outgrew it. He has left his blanket.
Image sickbed(const Mural &m) {
  const Ramp iron = material_ramp("#c8d0cc"), linen = material_ramp("#d8d4dc"), wool = material_ramp("#6a8aa8"),
             stripe = material_ramp("#c86a8a"), cap = material_ramp("#b8608e"), stalk = material_ramp("#c8b8c0");
  // Everything is measured from the top of the mattress. The order of drawing is the order of
  // depth: headboard, springs, mattress, pillow, footboard, and then the blanket, which falls over
  // the footboard too.
  double w = m.w(), h = m.h(), top = .56 * h;
  Canvas c(m.w(), m.h());
  auto board = [&](double x, double high, double wide) { // of bars, with a knob on each post
    // k % 4 is 0 for the first and the last bar, and these become the thick, light posts.
    for (int k = 0; k < 5; k++)
      c.limb({{x + wide * k / 4, high + .05 * h}, {x + wide * k / 4, .9 * h}}, {k % 4 ? 2.5 : 5.},
        of(iron, k % 4 ? .4 : .6));
    c.limb({{x, high + .05 * h}, {x + wide / 2, high}, {x + wide, high + .05 * h}}, {4, 5, 4}, of(iron, .65));
    for (double at : {x, x + wide})
      c.disc(int(at), int(high + .04 * h), 8, of(iron, .7)).disc(int(at), int(.95 * h), 9, of(wool, .2));
  };
  board(.03 * w, .06 * h, .09 * w);
  int rail = int(top + .2 * h);
  // Points swing between 10 and 26 below the rail, so lines from one to the next make a zigzag.
  auto spring = [&](int k) { return Vec2{.05 * w + 10 * k, rail + (k % 2 ? 10. : 26.)}; };
  for (int k = 0; .05 * w + 10 * (k + 1) < .93 * w; k++) c.line(spring(k), spring(k + 1), iron[1], 3);
  c.rect(int(.05 * w), int(top), int(.9 * w), int(.2 * h), [&](double, double dy, int x, int y) { // ticking
    return pick(x % 12 < 2 ? wool : linen, .68 - .26 * dy - (dy > .86 ? .2 : 0), x, y);
  });
  c.rect(int(.05 * w), rail, int(.88 * w), 9, of(iron, .5));
  for (int y : {int(top) + 12, rail - 16}) // tufts
    for (double x = .08 * w + y % 2 * 12; x < .9 * w; x += 24) c.disc(int(x), y, 2, of(linen, .3));
  auto pillow = [&](Vec2 by) {
    std::vector<Vec2> all;
    // The root, with its sign kept, swells a circle towards a square: at 45 degrees .71 becomes
    // .84. That gives the pillow full corners while its sides stay where they were.
    auto full = [](double x) { return std::copysign(std::pow(abs(x), .5), x); };
    for (int k = 0; k < 40; k++)
      all.push_back(Vec2{.19 * w, top - .03 * h} + by +
        Vec2{full(std::cos(TAU * k / 40)) * .085 * w, full(std::sin(TAU * k / 40)) * .09 * h});
    return all;
  };
  c.poly(pillow({4, 5}), of(linen, .15)).poly(pillow({}), [&](double, double dy, int x, int y) {
    // 1 in the middle of the hollow, 0 on its rim and negative outside, where the clamp below
    // leaves the linen as it is. The clamp also stops at .5, so the bottom of the hollow is evenly
    // .3 darker.
    double dent = 1 - Vec2{(x - .2 * w) / (.06 * w), (y - top + .07 * h) / (.055 * h)}.length(); // where a head lay
    return pick(linen, .84 - .34 * dy - .6 * clamp(dent, 0, .5) + .1 * std::sin(x / 11. - y / 6.), x, y);
  });
  board(.88 * w, .3 * h, .08 * w);
  auto upper = [&](double k) { return Vec2{mix(.34, .99, k / 12) * w, top - .07 * h + 5 * std::sin(2 * k)}; };
  auto hem = [&](double k) { return Vec2{mix(.31, .99, k / 12) * w, .84 * h + 7 * std::sin(1.7 * k)}; };
  // Goes along the upper edge as far as `to` and comes back along the hem, which closes the
  // outline. 12 is the whole blanket, 1 only the strip at its left end. Steps of .5 are exact in a
  // double, so both edges reach their last point.
  auto cloth = [&](double to, Vec2 by) {
    std::vector<Vec2> all;
    for (double k = 0; k <= to; k += .5) all.push_back(upper(k) + by);
    for (double k = to; k >= 0; k -= .5) all.push_back(hem(k) + by);
    return all;
  };
  c.poly(cloth(12, {-5, 4}), of(wool, 0)); // it lies on the bed, and hangs before it
  // The fringe comes before the blanket, which then covers the upper ends of the threads.
  for (double k = .1; k < 12; k += .2) c.line(hem(k), hem(k) + Vec2{std::sin(9 * k), 8}, stripe[k > 6 ? 2 : 3], 2);
  c.poly(cloth(12, {}), [&](double, double dy, int x, int y) { // knitted
    // Bands are 22 wide in every 64 and waver by 4. The stitches are zigzags 6 wide, repeated
    // every 5 rows; x and y are whole, so the comparison with 0 holds.
    bool band = mod(x + 4 * std::sin(y / 13.), 64.) < 22, seam = mod(y + abs(mod(x, 6) - 3), 5) == 0;
    // Multiplied by its own absolute value below, the sine keeps its sign but flattens near 0, so
    // folds become narrower than a plain wave would make them.
    double fold = std::sin(x / 19. + y / 40.);
    return pick(band ? stripe : wool, .58 - .26 * dy + .3 * fold * abs(fold) - .16 * seam, x, y);
  });
  c.poly(cloth(1, {-3, -3}), [&](double, double dy, int x, int y) { // the sheet, turned back over it
    return pick(linen, .74 - .2 * dy + .16 * std::sin(x / 5. + y / 17.), x, y);
  });
  for (int k = 0; k < 7 && m.args.empty(); k++) { // what he coughed; with a number nobody was ill
    // k % 3 deals the seven out to three places .24 w apart. The first group grows at the
    // mattress's top edge, the others .06 h higher, on the blanket.
    double x = mix(.1, .3, noise(k, 1, m.seed)) * w + (k % 3) * .24 * w, y = k % 3 ? top - .06 * h : top,
           r = 5 + 7 * noise(k, 2, m.seed);
    c.limb({{x, y}, {x, y - 1.8 * r}}, {.3 * r}, of(stalk, .6))
      .oval({x, y - 1.8 * r}, {r, .8 * r}, of(cap, .6), -1, .2);
  }
  return behind(c);
}

// Plays for whoever still looks for a seat.
Image gramophone(const Mural &m) {
  const Ramp wood = material_ramp("#7a4a34"), brass = material_ramp("#c8a050"), wax = material_ramp("#2e2a38");
  double w = m.w(), h = m.h();
  Canvas c(m.w(), m.h());
  auto at = [&](double x, double y) { return Vec2{x * w, y * h}; };
  c.rect(int(.12 * w), int(.74 * h), int(.62 * w), int(.2 * h), of(wood))
    .rect(int(.08 * w), int(.93 * h), int(.7 * w), int(.06 * h), of(wood, .35));
  c.rect(int(.08 * w), int(.71 * h), int(.7 * w), int(.04 * h), of(wood, .7));
  for (double x : {.2, .34, .48, .62}) c.oval(at(x, .84), at(.045, .055), of(wood, .25));
  c.oval(at(.4, .69), at(.26, .035), of(wax, .6)).oval(at(.4, .685), at(.07, .012), "#b84a4a");
  c.limb({at(.7, .72), at(.74, .56), at(.6, .5), at(.46, .68)}, {.022 * w, .02 * w, .016 * w, .02 * w}, of(brass));
  const Vec2 throat = at(.74, .56);
  for (int k = 0; k < 11; k++) { // the horn, in eleven petals
    // Point n of eleven on the rim of the horn. Point 11 is a full turn on from point 0, so the
    // last petal closes the ring.
    auto lip = [&](int n) { return at(.42, .26) + polar(TAU * n / 11 + .2, 1) * at(.36, .24); };
    c.poly({throat, lip(k), lip(k + 1)}, tone(brass, .35 + .05 * (k % 2), .1, .1));
  }
  // The inside is drawn over the outside, from a centre moved towards the throat, so the horn
  // seems to open to the upper left. Eleven is odd, so petals 10 and 0 lie side by side in the
  // same shade.
  for (int k = 0; k < 11; k++) {
    auto lip = [&](int n, double r) { return at(.42, .26) + polar(TAU * n / 11 + .2, r) * at(.36, .24); };
    c.poly({at(.52, .34), lip(k, 1), lip(k + 1, 1)}, tone(brass, k % 2 ? .66 : .52, -.15, -.2))
      .line(lip(k, 1), lip(k + 1, 1), brass[5], 4);
  }
  // Covers the point where all the petals meet.
  c.oval(at(.52, .34), at(.07, .055), of(wax, .2));
  return behind(c);
}

// On three legs, with its cloth over its back, aimed at the sky.
Image camera(const Mural &m) {
  const Ramp wood = material_ramp("#7a4a34"), brass = material_ramp("#c8a050"), cloth = material_ramp("#3a3448"),
             glass = material_ramp("#7a90e0");
  double w = m.w(), h = m.h();
  Canvas c(m.w(), m.h());
  auto at = [&](double x, double y) { return Vec2{x * w, y * h}; };
  Vec2 hub = at(.46, .48);
  // The middle foot is darker, so that leg seems to stand behind. Each leg has a brass joint at
  // .55 of its length, and body, cloth and hub are drawn over the upper ends later.
  for (double foot : {.1, .5, .88}) {
    c.limb({hub, at(foot, .99)}, {.022 * w, .016 * w}, tone(wood, foot == .5 ? .3 : .5, .2));
    c.disc(int(mix(hub, at(foot, .99), .55).x), int(mix(hub, at(foot, .99), .55).y), .03 * w, of(brass));
  }
  c.poly({at(.1, .22), at(.36, .14), at(.46, .44), at(.2, .52)}, of(wood));
  c.poly({at(.04, .26), at(.26, .15), at(.34, .5), at(.22, .66), at(.14, .58), at(.05, .68)},
    [&](
      double dx, double, int x, int y) { return pick(cloth, .45 - .1 * dx + .2 * std::sin(x / 9. + y / 60.), x, y); });
  for (int k = 0; k < 9; k++) { // bellows
    // A fold runs from t to u along the top and the bottom edge. Its far side stands 4 pixels
    // further out than its near side, so nine of them make a sawtooth, and the bellows narrow
    // towards the lens.
    double t = k / 9., u = (k + 1) / 9.;
    c.poly({mix(at(.36, .15), at(.7, .09), t), mix(at(.36, .15), at(.7, .09), u) - Vec2{0, 4},
             mix(at(.46, .42), at(.76, .27), u) + Vec2{0, 4}, mix(at(.46, .42), at(.76, .27), t)},
      tone(cloth, k % 2 ? .7 : .4, .1, .2));
  }
  c.poly({at(.69, .05), at(.76, .03), at(.83, .28), at(.76, .31)}, of(wood, .6));
  c.limb({at(.77, .17), at(.9, .13)}, {.075 * w, .085 * w}, of(brass, .55));
  c.oval(at(.91, .126), {.045 * w, .085 * w}, of(glass, .6)).oval(at(.9, .1), {.012 * w, .02 * w}, "#f0f4ff");
  c.disc(int(hub.x), int(hub.y), .04 * w, of(brass, .6));
  return behind(c);
}

// A roll of painted canvas, let down behind whoever sits for his portrait: 0 a beach, 1 a ballroom, 2 a harbour, 3 a
// lawn.
Image backdrop(const Mural &m) {
  // Without a number it is the beach. The sky is chosen by v % 4 but the scene by v itself, and
  // any v other than 0, 1 or 2 gets the lawn.
  int w = m.w(), h = m.h(), v = m.args.empty() ? 0 : m.args[0];
  const Ramp skies[] = {
    material_ramp("#e8a070"), material_ramp("#8a3a48"), material_ramp("#5a86b0"), material_ramp("#a8c8c0")};
  const Ramp sand = material_ramp("#d8b878"), sea = material_ramp("#3a8a9a"), leaf = material_ramp("#4a8a4a"),
             gold = material_ramp("#d8b050"), wall = material_ramp("#8a6a5a"), pale = material_ramp("#d8d0c0");
  Canvas c(w, h);
  c.rect(6, 8, w - 12, h - 12, tone(skies[v % 4], .55, 0, -.2));
  double mid = w / 2., low = .7 * h;
  // Beach and harbour share the sea, which fills everything below .55 h; on the beach, sand then
  // covers it from 14 below .7 h. On every seventh row noise picks stretches of 9 pixels to
  // glitter.
  if (v == 0 || v == 2)
    c.rect(6, int(.55 * h), w - 12, int(.45 * h) - 4,
      [&](double, double, int x, int y) { return pick(sea, y % 7 == 0 && noise(x / 9, y) > .5 ? .85 : .5, x, y); });
  if (v == 0) {
    c.disc(int(.7 * w), int(.4 * h), .11 * w, "#fff0c0")
      .rect(6, int(low) + 14, w - 12, h - int(low) - 18, of(sand, .6));
    c.limb({{.24 * w, .92 * h}, {.28 * w, .55 * h}, {.38 * w, .3 * h}}, {6, 4, 3}, of(wall));
    for (double a : {-2.9, -2.3, -1.2, -.5, .2, 2.9})
      c.limb({{.38 * w, .3 * h}, Vec2{.38 * w, .27 * h} + polar(a, .12 * w), Vec2{.38 * w, .34 * h} + polar(a, .2 * w)},
        {4, 4, 1}, of(leaf, .6));
  } else if (v == 1) {
    c.rect(6, h - 26, w - 12, 22, [&](double, double, int x, int) { return (x / 14 % 2 ? pale : wall)[3]; });
    for (double x : {.14, .38, .62, .86})
      c.rect(int(x * w) - 6, 20, 12, h - 46, of(pale, .6)).rect(int(x * w) - 10, 16, 20, 6, of(gold));
    c.line({mid, 8}, {mid, .24 * h}, gold[2], 2).oval({mid, .3 * h}, {.15 * w, .07 * h}, of(gold, .6));
    for (int k = -3; k <= 3; k++) c.rect(int(mid + k * .045 * w) - 1, int(.24 * h), 3, 9, "#fff4c8");
  } else if (v == 2) {
    c.poly({{.2 * w, .62 * h}, {.8 * w, .62 * h}, {.72 * w, .74 * h}, {.28 * w, .74 * h}}, of(wall));
    c.line({mid, .14 * h}, {mid, .62 * h}, wall[1], 4)
      .poly({{mid + 5, .17 * h}, {mid + 5, .58 * h}, {.76 * w, .58 * h}}, of(pale, .7));
    c.poly({{mid - 5, .22 * h}, {mid - 5, .58 * h}, {.3 * w, .58 * h}}, of(pale, .55));
  } else {
    c.rect(6, int(low) - 8, w - 12, h - int(low) + 4, of(leaf, .6)).disc(int(.3 * w), int(low) - 24, 24, of(leaf, .45));
    c.limb({{.68 * w, .86 * h}, {.7 * w, .62 * h}}, {13, 9}, of(pale, .6)); // a hare, from a stencil
    for (double x : {.67, .71}) c.limb({{.7 * w, .56 * h}, {x * w, .36 * h}}, {4, 3}, of(pale, .7));
    c.disc(int(.715 * w), int(.58 * h), 10, of(pale, .65)).disc(int(.74 * w), int(.57 * h), 1.5, INK);
  }
  for (int x = 6; x < w - 6; x++) // worn, and holed by the beam
    for (int y = 8; y < h - 4; y++) {
      // Holes come only in the lowest 40 rows. Every 37th column is darkened as a crease, unless
      // the pixel is a hole. The rods are drawn afterwards and so stay whole.
      if (snoise(x / 13., y / 17., m.seed + v) > .86 && y > h - 40)
        c.set_px(x, y, Rgba{});
      else if (x % 37 == 0)
        c.set_px(x, y, darken(Color(c.get_px(x, y)), .2));
    }
  c.rect(0, 2, w, 8, of(ramp_of(WOOD), .5)).rect(3, h - 8, w - 6, 5, of(ramp_of(WOOD), .4));
  return behind(c);
}

const Rows<Contact> sheets{
  {"murals_keepers", [] {
     // The hoard and the sickbed are given a 0, which still counts as a number, so the sheet shows
     // one in the dark and the other without its mushrooms.
     return mural_sheet({{"cradle", 14, 13, {0}}, {"chair", 8, 12, {0}}, {"kite", 7, 14, {0}}, {"kite", 5, 12, {1}},
       {"magnet", 16, 15, {0}}, {"hoard", 14, 14, {0}}, {"backdrop", 7, 5, {0}}, {"backdrop", 7, 5, {1}},
       {"backdrop", 7, 5, {2}}, {"backdrop", 7, 5, {3}}, {"sickbed", 16, 8, {0}}, {"camera", 10, 12, {0}},
       {"gramophone", 11, 13, {0}}});
   }}};

const Rows<MuralKind> here{{"cradle", cradle}, {"kite", kite}, {"magnet", magnet}, {"hoard", hoard}, {"chair", chair},
  {"sickbed", sickbed}, {"camera", camera}, {"gramophone", gramophone}, {"backdrop", backdrop}};
} // namespace
