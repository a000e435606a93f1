// Worlds of glass and crystal.
#include "game/side/backdrop/scenery.hpp"
using PIX::noise, PIX::snoise;

namespace {
// Six-sided columns, cut slantwise, that hold the light of the sky.
void prism(Scenery &s, Vec2 foot, double high, double half, double lean, const Ramp &glass) {
  // `mid` is the edge turned to the viewer: a quarter of the half width left of the centre and 3
  // pixels lower, which makes the right face the wider one.
  Vec2 up{lean * high, -high}, left{-half, 0}, mid{-half * .25, 3}, right{half, 0};
  // The slanted cut: left, middle, right and back corners end at .94, .9, 1 and 1.03 of the
  // height.
  Vec2 tl = foot + left + up * .94, tm = foot + mid + up * .9, tr = foot + right + up,
       back = foot + up * 1.03 + Vec2{half * .2, -half * .3};
  s.poly({foot + left, foot + mid, tm, tl}, tone(glass, .72, .1, .3, SEAM));
  s.poly({foot + mid, foot + right, tr, tm}, tone(glass, .36, .1, .26, SEAM));
  s.poly({tl, tm, tr, back}, glass[5]);
  s.stroke(foot + mid, tm, glass[4]);
  // Each line rises by .12 of the height from the front edge to the right one.
  for (double t : {.3, .62})
    s.stroke(mix(foot + mid, tm, t), mix(foot + right, tr, t + .12), glass[3]); // what is inside
}
struct Prisms : Scenery {
  void build() override {
    Ramp rock = colors("rock");
    bool near = num("size", 1) >= 1;
    Tops tops = skyline(h - 44, {{3, 16}, {8, 7}, {21, 3}});
    march(near ? 50 : 20, near ? 260 : 150, [&] {
      int n = dice(3, 7);
      double most = real(.5, .98) * (h - 60), lean = real(-.2, .2), apart = near ? 20 : 11;
      for (int i = 0; i < n; i++) {
        // The column at n / 2 has the full height and the others .3 to .8 of it, so a group has
        // one clear peak.
        double high = most * (i == n / 2 ? 1 : real(.3, .8));
        prism(*this, {x + i * apart, tops[size_t(mod(int(x + i * apart), w))] + 8.}, high, (near ? 7 : 4) + high * .035,
          lean + .05 * (i - n / 2), pal);
      }
      return int(n * apart);
    });
    // Painted after the prisms, whose feet reach 8 pixels below the ground line.
    land(tops, rock, {.mist = color("mist"), .deep = 30});
  }
};
struct GlassGround : Scenery {
  void build() override {
    Ramp glass = colors("glass");
    Tops tops = skyline(h - 66, {{3, 20}, {8, 8}, {23, 3}});
    march(50, 230, [&] {
      int n = dice(2, 5);
      for (int i = 0; i < n; i++)
        prism(
          *this, {x + i * 15., tops[size_t(mod(x + i * 15, w))] + 8.}, real(20, 70), real(5, 9), real(-.4, .4), glass);
      return n * 15;
    });
    // Boulders come after the prisms and so cover them; the ground then covers the feet of both.
    march(20, 120, [&] {
      double r = real(10, 26);
      boulder({x + r, tops[size_t(mod(int(x + r), w))] + 5.}, r, pal);
      return int(2 * r);
    });
    ground(tops, pal);
    // Splinters lie on the finished ground, so they have to follow it.
    for (int i = 0; i < 120; i++) {
      int at = dice(0, w - 1), y = tops[size_t(at)] + dice(3, 50);
      stroke({at, y}, {at + dice(2, 7), y - dice(1, 4)}, glass[size_t(dice(2, 4))]);
    }
  }
};

// Needles that ring with each other: far off as thin as strings.
struct Spires : Scenery {
  void build() override {
    // Three pictures from one type: under .8 a line of thin needles, over 1.5 low shards, between
    // them tall clusters.
    bool near = num("size", 1) > 1.5, far = num("size", 1) < .8;
    Tops tops = skyline(h - (near ? 60 : 42), {{3, 14}, {7, 8}});
    march(near ? 10 : 8,
      near    ? 90
        : far ? 60
              : 170,
      [&] {
        if (far) {
          // A slow field along x scales the height, so needles stand in tall and short stretches
          // instead of an even fence.
          double high = real(.2, .95) * (h - 60) * (.4 + .6 * along(x, 130., 0, seed));
          Vec2 foot{x, tops[size_t(mod(x, w))] + 4.};
          crystal(foot, foot - Vec2{0, high}, 2 + high * .03, pal), halo(foot - Vec2{0, high}, 5, pal[5], .6);
          return 6;
        }
        int n = near ? 4 : 7;
        for (int i = 0; i < n; i++) {
          // A fan around straight up. Seven needles lean up to .9 radians to each side, four up to
          // .51. Length drops by .09 for each place away from n / 2, so the first of seven has at
          // most .73.
          double a = -PI / 2 + (i - (n - 1) / 2.) * (near ? .34 : .3),
                 high = real(.6, 1) * (near ? 44 : h - 76) * (1 - .09 * abs(i - n / 2));
          Vec2 foot{x + 22., tops[size_t(mod(x + 22, w))] + 9.};
          crystal(foot + Vec2{(i - n / 2) * 5., 0}, foot + polar(a, high), 3 + high * .05, pal);
        }
        return 46;
      });
    if (near)
      ground(tops, colors("rock"));
    else
      land(tops, colors("rock"), hazy(26));
  }
};
// The last three names all lead to `Spires`, which tells them apart by `size` alone.
const Rows<Art> here{{"prisms_far", "glass rock", art<Prisms>}, {"prisms_mid", "glass rock", art<Prisms>},
  {"glass_near", "rock glass", art<GlassGround>}, {"spires_far", "geode rock", art<Spires>},
  {"clusters_mid", "geode rock", art<Spires>}, {"shards_near", "geode rock", art<Spires>}};
} // namespace
