// What somebody has left standing about who is a good deal larger: a ball on its tee, a hook on its line, a bottle, a
// letter.
#include "game/fx/contact.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/sculpt.hpp"
using PIX::noise;
using PIX::snoise;

namespace {
Image golf_ball(const Mural &m) {
  const Ramp rubber = material_ramp("#d0d2c4"), wood = material_ramp("#b04a3a"), mud = material_ramp("#6a6a4a");
  // The ball takes .82 h at most, so there is room for the tee below it. With w and h both 100, r
  // is 41 and the ball reaches down to 84.
  double w = m.w(), h = m.h(), r = min(.48 * w, .41 * h), mid = w / 2;
  Canvas c(m.w(), m.h());
  // The cup of the tee starts at 1.84 r, above the lowest point of the ball. The ball is drawn
  // second and so sits in it.
  c.poly({{mid - .5 * r, 1.84 * r}, {mid + .5 * r, 1.84 * r}, {mid + .13 * r, 2.15 * r}, {mid + .07 * r, h},
           {mid - .07 * r, h}, {mid - .13 * r, 2.15 * r}},
    [&](double, double, int x, int y) { return pick(wood, .6 - (x - mid) / r, x, y); });
  c.disc(int(mid), int(r) + 2, r, [&](double dx, double dy, int x, int y) {
    // How far the surface stands out towards the viewer, 1 in the middle and 0 on the rim. The max
    // keeps the root from a negative number at the very edge.
    double bulge = std::sqrt(max(0, 1 - dx * dx - dy * dy)), light = .34 + .38 * bulge - .2 * dx - .26 * dy;
    double u = 9 * std::atan2(dx, bulge + .2), v = 9 * std::asin(clamp(dy, -1, 1)); // its dimples crowd toward the rim
    // Odd rows of dimples are shifted by half a cell. The floor comes before the cast because a
    // cast alone would round -.5 and .5 to the same row 0. Both parts then run from -.5 to .5
    // round a dimple's middle.
    Vec2 in{mod(u + (int(std::floor(v)) % 2 ? .5 : 0), 1) - .5, mod(v, 1) - .5};
    // The floor of a dimple is darker, its lower lip lighter and its upper lip darkest, as if lit
    // from above; this is what makes it look hollow.
    if (double off = std::hypot(in.x, in.y); off < .38) light += off < .26 ? -.13 : in.y > 0 ? .12 : -.2;
    bool weed = dy + .5 * snoise(x / 19., y / 13., m.seed) > 1.02; // the tide comes up to there
    return pick(weed ? mud : rubber, clamp(light, .04, .97), x, y);
  });
  return behind(c);
}

Image fish_hook(const Mural &m) { // its line comes down from wherever the box begins
  const Ramp steel = material_ramp("#8c98a4"), red = material_ramp("#c0483a"), line = material_ramp("#c8c4a8");
  // The hook's size comes from the width alone, and it is measured up from the bottom, so a taller
  // box only gives a longer line. The shank at .72 w less twice the bow is 0, which puts the point
  // at the left edge of the box.
  double w = m.w(), h = m.h(), bow = .36 * w, x = .72 * w, eye = h - 4.2 * bow;
  Canvas c(m.w(), m.h());
  for (int y = 0; y < eye; y++) c.rect(int(x) - 1, y, 3, 1, line[y % 7 < 3 ? 4 : 2]);
  auto metal = [&](double dx, double, int x, int y) {
    return pick(noise(x / 3, y / 4, m.seed) > .9 ? red : steel, .62 - .36 * dx, x, y);
  };
  std::vector<Vec2> bend{{x, eye + 14}};
  std::vector<double> thick{6};
  // Fifteen points go half round from the shank, by the bottom, to the left side. The thickness is
  // 8 up to k = 10 and then falls by 1.5 a step to 2, and the point gets 1. Each point needs its
  // own entry in thick.
  for (int k = 0; k <= 14; k++)
    bend.push_back(Vec2{x - bow, h - bow - 9} + polar(PI * k / 14, bow)),
      thick.push_back(k < 11 ? 8 : 8 - 1.5 * (k - 10));
  bend.push_back({x - 2 * bow + 2, h - 2.3 * bow}), thick.push_back(1);
  c.disc(int(x), int(eye) + 6, 11, [&](double dx, double dy, int x, int y) {
    // The middle of the eye is filled with the line's own colour, as though the line went through
    // it.
    return std::hypot(dx, dy) < .45 ? Color(line[1]) : Color(pick(steel, .6 - .3 * dx, x, y));
  });
  c.limb(bend, thick, metal);
  c.poly({{x - 2 * bow + 2, h - 2.2 * bow}, {x - 1.45 * bow, h - 1.35 * bow}, {x - 1.9 * bow, h - 1.45 * bow}}, metal);
  for (int k = 0; k < 6; k++) // what was to look like a feather
    c.limb({{x, eye + 22}, {x + 10 + 5 * k, eye + 44 + 6 * k}, {x + 4 + 7 * k, eye + 84 - 2 * k}}, {3, 5, 1},
      [&](double dx, double, int x, int y) { return pick(red, .35 + .1 * k - .2 * dx, x, y); });
  return behind(c);
}

Image bottle(const Mural &m) { // its label says the year
  const Ramp glass = material_ramp("#3e5c34"), cork = material_ramp("#a8804e"), paper = material_ramp("#d8cbae");
  int w = m.w(), h = m.h(), mid = w / 2;
  Canvas c(w, h);
  for (int y = 0; y < h; y++) {
    // shoulder goes from 0 to 1 between .24 and .38 of the height, and its cubic smooths both
    // ends. The half width goes from .12 w in the neck to .47 w in the body and is .295 w at t =
    // .31.
    double t = double(y) / h, shoulder = clamp((t - .24) / .14, 0, 1);
    double half = w * (t < .05 ? .1 : t < .09 ? .14 : .12 + .35 * shoulder * shoulder * (3 - 2 * shoulder));
    for (int x = int(mid - half); x < mid + half; x++) {
      double across = (x - mid) / half, light = .5 - .3 * across - .22 * across * across;
      // Noise in the two limits makes the label's upper and lower edge uneven.
      bool label = t > .53 + .01 * snoise(x, 0, m.seed, 9) && t < .8 - .02 * snoise(x, 1, m.seed, 6);
      // Replaces the shading in a narrow strip on the left, but not on the label, since paper
      // doesn't shine.
      if (!label && across > -.62 && across < -.46) light = .92; // the sky in it
      c.set_px(x, y, pick(t < .05 ? cork : label ? paper : glass, clamp(light + .22 * label, .04, .96), x, y));
    }
  }
  // .665 is halfway between .53 and .8, the label's edges.
  print(c, m.text, {mid, .665 * h}, "#6a2a30", 4);
  return behind(c);
}

Image letter(const Mural &m) { // hornets have read it first
  const Ramp paper = material_ramp("#cfc6ae"), stamp = material_ramp("#a8443c");
  int w = m.w(), h = m.h();
  Canvas c(w, h);
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++) {
      double edge = min(min(x, w - 1 - x), min(y, h - 1 - y)), bite = snoise(x, y, m.seed, 24);
      // Only where the noise is above .55 is anything eaten: .95 takes the paper away up to 10.4
      // pixels from the nearest edge, and .5 takes nothing.
      if (edge < 26 * (bite - .55)) continue;
      // The bracket is 0 at both sides and 1 in the middle, so the flap's edge runs from the upper
      // corners down to .62 h. Within 2 pixels of it the paper is darker, and in the next 2
      // lighter, like a crease.
      double fold = abs(y - .62 * h * (1 - abs(2. * x / w - 1))); // the flap's edge
      bool at_stamp = x > .8 * w && x < .93 * w && y > .1 * h && y < .36 * h;
      double light = .66 - .14 * y / h - (fold < 2 ? .25 : fold < 4 ? -.12 : 0) - .08 * noise(x / 9, y / 2, m.seed);
      c.set_px(x, y, pick(at_stamp ? stamp : paper, light, x, y));
    }
  print(c, m.text, {.46 * w, .78 * h}, "#3a3450", 3);
  return behind(c);
}

const Rows<Contact> sheets{{"murals_pastimes", [] {
                              return mural_sheet({{"golf_ball", 6, 7}, {"fish_hook", 5, 9},
                                {"bottle", 5, 12, {}, "'59"}, {"letter", 9, 5, {}, "ADA"}});
                            }}};
const Rows<MuralKind> here{{"golf_ball", golf_ball}, {"fish_hook", fish_hook}, {"bottle", bottle}, {"letter", letter}};
} // namespace
