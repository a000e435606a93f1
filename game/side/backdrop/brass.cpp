// Worlds that are wound up: wheels half sunk in the ground, and arms that carry moons of stone over the sky.
#include "game/side/backdrop/landmarks.hpp"

namespace {
// Judges each pixel by its distance and angle from the centre, so rim, teeth, spokes and hub come
// out of one pass. Gears and the sunk_wheel landmark both paint with it. Rows are clipped to the
// picture; columns go to set_px as they come.
void wheel(Scenery &s, Vec2 at, double r, const Ramp &brass) {
  int teeth = 2 * int(r / 9), spokes = s.dice(5, 7);
  double turn = s.real(0, TAU);
  for (int y = max(int(at.y - r - 8), 0); y < s.h; y++)
    for (int x = int(at.x - r - 8); x <= at.x + r + 8; x++) {
      Vec2 p = Vec2{x, y} - at;
      // max(d, 1) keeps the middle pixel from dividing by zero.
      double d = p.length(), a = mod(angle(p) - turn, TAU), light = .5 - .22 * p.x / max(d, 1) - .26 * p.y / max(d, 1);
      // How many pixels lie between this point and the middle of the nearest spoke, along the arc.
      // With 6 spokes and d = 60 a sector is 63 long; .05 off its middle makes 3.1, inside the 3.6
      // allowed when r is 100.
      double spoke = abs(mod(a * spokes / TAU, 1.) - .5) * TAU * d / spokes;
      bool rim = d < r && d > r - 13, tooth = d >= r && d < r + 7 && mod(a * teeth / TAU, 1.) < .5;
      if (rim)
        light += d > r - 3 ? .22 : d < r - 11 ? -.2 : 0;
      else if (d < r * .17)
        light += d > r * .14 ? .25 : d < r * .05 ? -.5 : .05;
      else if (!tooth && (d > r || spoke > 4.5 - 1.5 * d / r))
        continue;
      else if (!tooth)
        light -= .12;
      s.set_px(x, y, pick(brass, light, x, y, SEAM));
    }
}

struct Gears : Scenery {
  void build() override {
    bool near = num("size", 1) >= 1;
    int n = near ? 3 : 5;
    for (int i = 0; i < n; i++) {
      double r = near ? real(96, 150) : real(60, 118), low = real(.1, .45);
      Vec2 at{(i + real(.2, .8)) * w / n, h - r * low};
      wheel(*this, at, r, pal);
      // Placed so that the teeth mesh: for r = 100 the centres lie about 137 apart and the radii
      // add up to 136, while teeth reach 7 further.
      if (chance(.7)) wheel(*this, at + Vec2{r * 1.3 + 6, r * .2}, r * .36, pal); // which it drives
    }
    Tops tops = skyline(h - 34, {{3, 16}, {8, 8}, {21, 3}});
    crests(tops);
    land(tops, colors("rock"), hazy(30));
  }
};

// They come from somewhere above, and never stop.
struct Arms : Scenery {
  void build() override {
    Ramp rock = colors("rock");
    for (int i = 0; i < 4; i++) {
      Vec2 from{(i + real(-.3, .6)) * w / 4, -8}, to{from.x + real(120, 330) * (i % 2 ? 1 : -1), h * real(.4, .78)};
      double r = real(12, 26), thick = real(3, 5);
      Vec2 joint = mix(from, to, .55) + Vec2{0, real(-26, -10)};
      for (auto [a, b] : {std::pair{from, joint}, std::pair{joint, to}}) {
        limb({a, b}, {thick, thick * .8}, tone(pal, .5, 0, .3, SEAM));
        stroke(a - Vec2{0, thick * .6}, b - Vec2{0, thick * .6}, pal[4]);
      }
      disc(int(joint.x), int(joint.y), thick + 4, tone(pal, .6, .2, .2, SEAM));
      disc(int(joint.x), int(joint.y), 2, pal[0]);
      disc(int(to.x), int(to.y), r + 3, tone(pal, .66, .2, .2, SEAM));
      disc(int(to.x), int(to.y), r, tone(rock, .5, .34, .34, SEAM));
      for (int k = 0; k < 5; k++) { // it has been struck, too
        // A crater's centre keeps within .7 of the radius: on the smallest moon that is 8.4, and
        // 3.4 more still stays inside 12.
        Vec2 c = to + polar(real(0, TAU), real(0, r * .7));
        disc(int(c.x), int(c.y), real(1, 3.4), rock[1]), dot(c + Vec2{1, 2}, rock[4]);
      }
    }
  }
};
void sunk_wheel(Landmarks &l, int x, int wide) {
  double r = wide / 2.;
  wheel(l, {x + r, l.foot - r * .35}, r, l.pal);
}
const Rows<Landmark> marks{{"wheel", 110, 170, sunk_wheel}};
const Rows<Art> here{{"gears_far", "brass rock", art<Gears>}, {"gears_mid", "brass rock", art<Gears>},
  {"arms_far", "brass rock", art<Arms>}};
} // namespace
