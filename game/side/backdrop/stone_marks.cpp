// More of what one knows far worlds by: what stands in their water, and what their stone has come to look like.
#include "game/side/backdrop/landmarks.hpp"
using PIX::noise;

namespace {
const Ramp WOOD{"#140e0c", "#2a1e18", "#463228", "#6a5040", "#947660", "#c0a488"};

// A ship that the tide brought, and what it has left of her: keel and ribs, a mast, planks at the bow.
void stranded(Landmarks &l, int x, int wide) {
  Ramp wood = in_haze(WOOD, l.pal[3], .35);
  double lean = l.real(-.12, .12), high = wide * .3;
  auto at = [&](double t, double up) { // t along her, up from the keel
    double keel = 10 * std::pow(2 * t - 1, 2) * (t < .5 ? 1 : 2.4);
    return Vec2{x + wide * t + lean * up * high, l.foot + 2 - keel - up * high * (.72 + .5 * std::pow(2 * t - 1, 2))};
  };
  for (int i = 0; i <= 14; i++) { // the far side first
    double t = .04 + .92 * i / 14;
    l.limb({at(t, 0), at(t, .5) + Vec2{9, 0}, at(t, l.real(.6, .95)) + Vec2{5, 0}}, {3, 3, 1.6}, wood[1]);
  }
  for (double up = .04; up < .62; up += .13) // planks still hold at the bow
    for (double t = l.real(.5, .72); t < .97; t += .02) l.stroke(at(t, up), at(t + .02, up), wood[up < .3 ? 2 : 3], 4);
  for (int i = 0; i <= 14; i++) {
    double t = .03 + .94 * i / 14, to = t > .7 ? 1. : l.real(.45, 1);
    l.limb({at(t, 0), at(t, to * .5) - Vec2{5, 0}, at(t, to)}, {4, 3.4, 2}, tone(wood, .62, .3, .2, SEAM));
  }
  for (double t = 0; t < .98; t += .02) l.stroke(at(t, 0), at(t + .02, 0), wood[3], 4);
  Vec2 mast = at(.42, .1), tip = mast + Vec2{-26 - 40 * lean, -high * 2.1};
  l.limb({mast, tip}, {4, 2}, tone(wood, .55, .3, 0, SEAM));
  Vec2 yard = mix(mast, tip, .7);
  l.stroke(yard - Vec2{34, -9}, yard + Vec2{30, -12}, wood[2], 2);
  l.poly(
    {yard - Vec2{30, -9}, yard + Vec2{4, -1}, yard + Vec2{-2, 30}, yard + Vec2{-20, 20}}, mix("#c8bca0", l.pal[3], .4));
  l.stroke(tip, at(.98, 1), wood[1]), l.stroke(tip, at(.02, .9), wood[1]);
}

// Houses on legs, as high as the highest tide, with a light for whoever comes home.
void harbour(Landmarks &l, int x, int wide) {
  Ramp wood = in_haze(WOOD, l.pal[3], .3);
  int deck = l.foot - 30;
  for (int k = 0; k <= wide; k += 13) l.rect(x + k, deck, 3, 34, wood[k % 2 ? 1 : 2]);
  for (int k = 6; k < wide - 13; k += 26) l.stroke({x + k, deck + 6}, {x + k + 14, l.foot}, wood[1]);
  l.rect(x - 6, deck - 3, wide + 12, 4, wood[2]).rect(x - 6, deck - 3, wide + 12, 1, wood[4]);
  for (int at = x; at < x + wide - 24;) {
    int w = l.dice(24, 36), high = l.dice(22, 40), top = deck - 3 - high;
    l.rect(at, top, w, high, wood[2]).rect(at, top, 2, high, wood[3]).rect(at + w - w / 4, top, w / 4, high, wood[1]);
    for (int i = 0; i < w / 2 + 4; i++)
      l.rect(at - 4 + i, top - i * 2 / 3, w + 8 - 2 * i, 1, i % 4 ? wood[1] : wood[0]);
    for (int y = top + 7; y < deck - 10; y += 13)
      for (int k = 5; k < w - 8; k += 10)
        if (l.chance(.6)) l.windows(at + k, y, 4, 5, 4);
    if (l.chance(.25))
      l.plume({at + w - 7., top - w / 3.}, 2, in_haze({l.pal[2], l.pal[3], l.pal[4]}, l.pal[4], .4), .4);
    at += w + l.dice(2, 12);
  }
  int post = x + wide + 2;
  l.rect(post, deck - 34, 2, 32, wood[1]).rect(post - 2, deck - 40, 6, 7, l.lamp);
  l.halo({post + 1, deck - 37}, 22, l.lamp, .45);
  for (int side : {-30, wide + 16}) { // boats that wait for water
    for (int k = 0; k < 7; k++) l.rect(x + side + k, l.foot - 6 + k, 26 - 2 * k, 1, wood[k ? 1 : 4]);
  }
}

// A nest on a needle of rock, and who owns the wind.
void eyrie(Landmarks &l, int x, int wide) {
  double cx = x + wide / 2., top = l.foot - 150;
  l.body(int(top), l.foot + 4, l.pal, .2, [&](double t) { return Vec2{cx + 5 * std::sin(4 * t), 9 + 20 * t * t}; });
  for (int i = 0; i < 60; i++) {
    Vec2 a{cx + l.real(-30, 30), top + l.real(-7, 7)};
    l.stroke(a, a + Vec2{l.real(-14, 14), l.real(-5, 4)}, l.pal[size_t(l.dice(0, 2))], 2);
  }
  Vec2 b{cx, top - 20};      // larger than any bird should be
  for (int side : {-1, 1}) { // wings half open
    auto at = [&](double u, double v) { return b + Vec2{side * u, v}; };
    l.poly({at(5, -14), at(26, -34), at(52, -40), at(70, -30), at(60, -24), at(62, -14), at(50, -13), at(50, -3),
             at(38, -4), at(35, 6), at(22, 3), at(8, 14)},
      tone(l.pal, side < 0 ? .5 : .36, .1, .3, SEAM));
    for (int k = 0; k < 5; k++) l.stroke(at(24 + 7 * k, -27 - k), at(22 + 9 * k, 1 - 5 * k), l.pal[0]);
  }
  l.blob(b, {11, 20}, l.pal, -.06), l.blob(b + Vec2{3, -23}, {8, 7}, {l.pal[3], l.pal[4], l.pal[5]}); // a pale head
  l.poly({b + Vec2{9, -26}, b + Vec2{20, -20}, b + Vec2{16, -15}, b + Vec2{9, -19}}, "#d8a040");
  l.rect(int(b.x) + 5, int(b.y) - 25, 2, 2, l.pal[0]);
}

// A ridge that lies in the sun, and that nobody has ever seen move.
void basker(Landmarks &l, int x, int wide) {
  double s = wide / 200.;
  Vec2 o{double(x), l.foot - 16.};
  auto p = [&](double u, double v) { return o + Vec2{u, v} * s; };
  l.limb({p(0, 14), p(26, 8), p(56, -2), p(82, -14)}, {2, 6 * s, 13 * s, 20 * s}, tone(l.pal, .5, .1, .35, SEAM));
  l.limb({p(76, -14), p(108, -24), p(140, -16)}, {24 * s, 33 * s, 24 * s}, tone(l.pal, .54, .1, .4, SEAM));
  l.limb({p(140, -20), p(164, -36), p(178, -38)}, {22 * s, 17 * s, 15 * s}, tone(l.pal, .56, .1, .35, SEAM));
  l.poly({p(172, -47), p(206, -38), p(204, -32), p(172, -29)}, tone(l.pal, .56, .1, .35, SEAM));
  l.stroke(p(176, -33), p(203, -34), l.pal[0]);
  for (double u : {92., 136.})
    l.limb({p(u, -10), p(u + 14, 4), p(u + 8, 18), p(u + 20, 20)}, {13 * s, 10 * s, 7 * s, 4 * s},
      tone(l.pal, .46, .2, .3, SEAM));
  for (double u = 30; u < 160; u += 9) { // a crest of slabs
    double v = u < 80 ? mix(2, -24, (u - 30) / 50) : u < 120 ? -40 : -36;
    l.poly({p(u, v + 4), p(u + 8, v + 4), p(u + 2, v - 11)}, l.pal[4]);
  }
  l.rect(int(p(180, -43).x), int(p(180, -43).y), 4, 2, l.lamp);
}

// Forks of glass as tall as towers: when one sounds, all of them do.
void forks(Landmarks &l, int x, int wide) {
  for (int i = 0; i < 3; i++) {
    double high = (i == 1 ? 190 : 128) * l.real(.9, 1), cx = x + wide * (.16 + .34 * i), half = high * .11,
           neck = l.foot - high * .4;
    l.body(cx, int(neck), l.foot + 4, 4, 6, l.pal, .02);
    std::vector<Vec2> u;
    for (int k = 0; k <= 10; k++)
      u.push_back({cx - half * std::cos(PI * k / 10), neck - 12 + half * .9 * std::sin(PI * k / 10)});
    l.limb(u, {5}, tone(l.pal, .5, .3, .2, SEAM));
    for (int side : {-1, 1}) {
      l.body(cx + side * half, int(l.foot - high), int(neck - 10), 4, 4.6, l.pal, .02);
      l.rect(int(cx + side * half) - 2, int(l.foot - high), 1, int(high * .5), l.pal[5]);
      for (int ring = 1; ring < 4; ring++) // what one would hear
        for (int a = -6; a <= 6; a++)
          if (a % 3)
            l.dot(
              {cx + side * (half + 7. * ring * std::cos(a * .12)), l.foot - high + 12 + 7 * ring * std::sin(a * .12)},
              fade(l.pal[5], .5 - .12 * ring));
    }
    l.halo({cx, l.foot - high * .6}, half * 1.5, l.pal[5], .2);
  }
}

const Rows<Landmark> here{{"stranded", 170, 240, stranded}, {"harbour", 170, 250, harbour, true},
  {"eyrie", 80, 90, eyrie}, {"basker", 190, 230, basker}, {"forks", 150, 180, forks}};

// The roof of a world that is one hollow stone: crystals point down from it.
struct Vault : Scenery {
  void build() override {
    Ramp stone = colors("stone");
    Tops tops = skyline(30, {{2, 16}, {5, 8}, {13, 3}});
    march(16, 90, [&] {
      int n = dice(3, 7);
      double most = real(.35, .95) * (h - 46);
      for (int i = 0; i < n; i++) {
        Vec2 root{x + 13. * i, tops[size_t(mod(x + 13 * i, w))] - 8.};
        double long_ = most * (1 - .26 * abs(i - n / 2)) * real(.8, 1);
        crystal(root, root + Vec2{(i - n / 2) * 7., long_}, 4 + long_ * .06, pal);
      }
      return 13 * n;
    });
    for (int x = 0; x < w; x++)
      for (int y = 0; y < tops[size_t(x)]; y++)
        set_px(x, y, pick(stone, .25 + .5 * y / 46. + .2 * (noise(x / 4, y / 3, seed) - .5), x, y, SEAM));
  }
};
const Rows<Art> art_here{{"vault_far", "gem stone", art<Vault>}};
} // namespace
