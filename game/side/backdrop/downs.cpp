// Country that people have worked for so long that it looks as if it had grown that way.
#include "game/side/backdrop/landmarks.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
// Slopes in fields, with hedges between them; furrows run down the hill.
void fields(Scenery &s, const Tops &tops, const Ramp &ramp, double wide, int own) {
  for (int x = 0; x < s.w; x++) {
    // Compares the ground 8 to either side, with mod so that the ends of the picture meet. A
    // positive slope falls to the right and is darkened below: 10 takes .12 off the shade.
    int top = tops[size_t(x)], slope = tops[size_t(mod(x + 8, s.w))] - tops[size_t(mod(x - 8, s.w))];
    for (int y = max(top, 0); y < s.h; y++) {
      int deep = y - top;
      // across counts fields along the hill and down counts them from the skyline, both in units
      // of a field. The sine makes two whole waves over the width, so the slant of the hedges is
      // the same at both ends.
      double across = (x + deep * .5 * std::sin(TAU * 2 * x / s.w + own)) / wide,
             down = deep / (wide * .46) + .35 * std::sin(across * 1.3 + own);
      // The crop, 0 to 4, depends only on field, row and own, so all pixels of a field agree.
      // Wrapping field by the number that fit in the width keeps it the same across the seam; wide
      // must not exceed s.w, or that number is 0.
      int field = int(std::floor(across)), row = int(std::floor(down + 9)),
          kind = int(hash(mod(field, int(s.w / wide)), row, own) % 5);
      double shade = .62 - .012 * slope - .002 * deep + (kind - 2) * .07;
      // Kind 1 has furrows every fourth pixel, slanting with depth, and kind 3 has level lines
      // every third row. The other kinds stay plain.
      if (kind == 1 && (x + deep / 3) % 4 == 0) shade -= .1;
      if (kind == 3 && y % 3 == 0) shade -= .08;
      // Whole numbers are the borders, so a small remainder means a hedge. It is about 1.6 pixels
      // across and 1.2 down, since a row is only .46 of wide. The hedge replaces the shade,
      // furrows and all.
      bool hedge = mod(across, 1.) < 1.6 / wide || mod(down, 1.) < 2.6 / wide;
      if (hedge) shade = .18 + .16 * noise(x / 2, y / 2, own);
      s.set_px(x, y, deep == 0 ? ramp[4] : pick(ramp, shade, x, y, SEAM));
    }
  }
}

struct Downs : Scenery {
  void build() override {
    Ramp rock = colors("rock");
    Tops tops = skyline(h - 62, {{2, h * .34}, {5, h * .13}});
    // These stand on the skyline, and the fields painted afterwards cover their feet.
    crests(tops);
    fields(*this, tops, pal, 44, seed);
    march(150, 430, [&] { // where the turf has slipped the chalk shows
      // Starts 12 to 34 below the skyline, so that the scar lies in the slope and does not break
      // the edge.
      int at = x + 20, y = tops[size_t(mod(at, w))] + dice(12, 34), half = dice(12, 34);
      oval({at, y}, {half, half * .3}, tone(rock, .8, .1, .2, SEAM)),
        oval({at + 2, y + 3}, {half * .8, half * .16}, rock[2]);
      return 2 * half;
    });
    mist(40, color("mist"));
  }
};

struct Meadow : Scenery {
  void build() override {
    Ramp bloom = colors("bloom"), straw = colors("straw");
    // From the back to the front: the haze goes .30, .16, .02 and each fold lies 27 lower,
    // covering the lower part of the one before.
    for (int fold = 0; fold < 3; fold++) {
      Ramp here = in_haze(pal, color("mist"), .3 - .14 * fold);
      Tops tops = skyline(h - 86 + 27 * fold, {{2. + fold, 16}, {5, 6}});
      march(50, 240, [&] {
        int foot = tops[size_t(mod(x, w))];
        // Only the middle fold has haystacks, three of them 17 apart. They and the trees precede
        // the land, which hides their lowest rows.
        if (fold == 1 && chance(.4)) { // what was cut last week
          for (int i = 0; i < 3; i++)
            blob({x + i * 17., foot - 3.}, {8, 7}, straw), rect(x + i * 17 - 1, foot - 12, 3, 3, straw[3]);
          return 50;
        }
        rect(x, foot - 9, 2, 11, here[0]), crown({x + 1, foot - 15.}, {real(9, 17), real(8, 13)}, here, -.16);
        return 16;
      });
      land(tops, here, {.smooth = true});
      for (int i = 0; i < w / 5; i++) { // they grow in drifts, each of one kind
        int at = dice(0, w - 1), y = tops[size_t(at)] + dice(2, 40);
        double drift = along(at, 60., y / 18., seed + fold);
        // One noise says where flowers stand, and a slower one says which kind, so a whole drift
        // has one colour. The remainder catches an index of 5, should the noise reach 1.
        if (drift > .5) set_px(at, y, bloom[size_t(int(along(at, 130., 3, seed) * 5)) % 5]);
      }
    }
    mist(22, color("mist"));
  }
};

struct Hedge : Scenery {
  void build() override {
    Ramp bloom = colors("bloom");
    Tops tops = skyline(h - 68, {{3, 14}, {8, 9}, {23, 4}});
    march(130, 420, [&] {
      // Trunks start 8 below the top of the hedge, and the thicket drawn after them closes over
      // that.
      int foot = tops[size_t(mod(x, w))] + 8;
      limb({{x, foot}, {x + 4, foot - 24}}, {4, 3}, pal[0]),
        crown({x + 4, foot - 36.}, {real(22, 34), real(15, 22)}, pal, -.1);
      return 50;
    });
    thicket(tops, pal, .02);
    for (int i = 0; i < w / 2; i++) {
      // The square crowds the blossom toward the top: half of the tries land in the upper 8 or so
      // of 34 rows.
      int at = dice(0, w - 1), y = tops[size_t(at)] + int(34 * std::pow(rng.real(), 2));
      if (along(at, 26., y / 16., seed) < .5) continue;
      // Drawings may bring a different number of blooms, so the count is taken from the ramp; the
      // max keeps the remainder from dividing by zero.
      Rgba c = bloom[size_t(int(along(at, 90., 1, seed) * 5)) % max(bloom.size(), size_t(1))];
      rect(at, y, 2, 2, c), set_px(at + (i & 1), y + 1, mix(Color(c), pal[2], .5));
    }
    tufts(tops, pal, .3, 2, 6);
  }
};

// The slopes of Downs with wider fields, 58 against 44, and no chalk showing.
struct Fields : Scenery {
  void build() override {
    Tops tops = skyline(h - 66, {{2, h * .22}, {5, 10}});
    crests(tops);
    fields(*this, tops, pal, 58, seed);
    mist(34, color("mist"));
  }
};
struct Orchard : Scenery { // in rows, as somebody set them
  void build() override {
    Ramp apple = colors("apple");
    for (int row = 0; row < 4; row++) {
      // Nearer rows lie lower and further apart, and big grows from .6 to 1.26 with them, which
      // gives the depth.
      int foot = h - 84 + 22 * row, apart = 34 + 9 * row, from = dice(0, apart);
      Tops tops = skyline(foot, {{2, 8}});
      double big = .6 + .22 * row;
      Ramp leaf =
        in_haze({apple[0], apple[1], apple[2], mix(Color(apple[2]), "#a0b050", .4)}, color("mist"), .36 - .12 * row);
      land(tops, in_haze(colors("farm"), color("mist"), .3 - .1 * row), {.smooth = true});
      // Only whole trees are counted and the remainder is shared out, so the gap at the seam is
      // like the others. With w at 1280 and apart at 34 there are 37, spaced 34.6.
      int n = w / apart;
      for (int i = 0; i < n; i++) {
        double at = from + double(i) * w / n;
        int y = tops[size_t(mod(int(at), w))] + 3;
        if (noise(i, row, seed) < .1) continue; // one that fell
        limb({{at, y}, {at + 1, y - 13 * big}}, {2.4 * big, 1.6 * big}, leaf[0]);
        crown({at, y - 21 * big}, {15 * big, 12 * big}, leaf);
        for (int k = 0; k < 7; k++) dot({at + real(-11, 11) * big, y - real(13, 30) * big}, apple[size_t(dice(3, 4))]);
      }
    }
    mist(18, color("mist"));
  }
};

// Red plains.
struct Kopjes : Scenery {
  void build() override {
    Ramp granite = colors("granite");
    Tops tops = skyline(h - 94, {{2, 14}, {7, 5}});
    // tops stays as it was for the land, while piled rises with each stone and tells where the
    // next can rest.
    Tops piled = tops;
    march(130, 380, [&] {
      int half = dice(30, 76);
      for (int i = 0; i < 16; i++) {
        // up can be large only near the middle, where out is near 0, so the stones make a heap and
        // not a wall.
        double out = real(-1, 1), up = (1 - abs(out)) * half * .8 * rng.real(), high = real(8, 17);
        int at = x + half + int(out * half), top = piled[size_t(mod(at, w))];
        // None hangs in the air.
        double y = max(tops[size_t(mod(x + half, w))] + 4 - up, top - .6 * high);
        blob({at, y}, {real(9, 22), high}, granite, real(-.1, .1));
        // Raises 17 columns to a little below the stone's top, so that the next one sinks in
        // slightly.
        for (int dx = -8; dx <= 8; dx++) {
          int &under = piled[size_t(mod(at + dx, w))];
          under = min(under, int(y - .6 * high));
        }
      }
      return 2 * half;
    });
    double at = w * .7; // dust goes up where nobody walks
    for (int y = 4; y < h - 88; y++) {
      // up is 0 at the ground and grows with height. The column widens from about 3 to each side
      // and sways, while the test against the dither thins it upward and toward its edges.
      double up = double(h - 88 - y) / h, half = 3 + 17 * up + 4 * snoise(y / 9., 0, seed),
             c = at + 26 * std::sin(up * 4);
      for (int px = int(c - half); px <= c + half; px++)
        if ((1 - abs(px - c) / half) * (.9 - .7 * up) > dither(px, y)) set_px(px, y, fade(Color(pal[4]), .6));
    }
    land(tops, pal, hazy(26));
    for (int dx = -150; dx <= 150; dx++) { // it comes from a lake that left its salt
      // Half an ellipse, 11 deep in the middle. Dividing by 151 keeps the root above 0 at the
      // ends, where one row is still left.
      int x = int(at) + dx, from = tops[size_t(mod(x, w))] + 4, deep = int(11 * std::sqrt(1 - std::pow(dx / 151., 2)));
      for (int y = from; y < from + deep; y++)
        set_px(x, y, mix(noise(x / 3, y, seed) < .2 ? Color("#e0d8c8") : Color("#f4f0e8"), color("mist"), .25));
    }
  }
};
struct Savanna : Scenery {
  void build() override {
    Ramp thorn = colors("thorn");
    Tops tops = skyline(h - 74, {{2, 18}, {5, 8}});
    march(110, 340, [&] {
      int foot = tops[size_t(mod(x, w))] + 4;
      if (chance(.3)) { // what builds these nobody has seen by day
        double high = real(30, 62);
        // The half width goes from 2.5 at the tip to 13.5 at the foot, most of it low down because
        // t is squared.
        body(int(foot - high), foot, pal, .3, [&](double t) {
          return Vec2{x + 12 + 3 * std::sin(9 * t), 2.5 + 11 * t * t};
        });
        return 30;
      }
      double high = real(46, 82), lean = real(-9, 9);
      Vec2 top{x + 20 + lean, foot - high};
      // The middle joint is pushed sideways by the whole lean, half of which the straight line
      // already had, so the trunk bends and does not just tilt.
      limb({{x + 20, foot}, mix(Vec2{x + 20, foot}, top, .5) + Vec2{lean, 0}, top}, {3.4, 2.4, 1.4}, thorn[0]);
      // Five ribs fan out from 15 below the top to 28 on either side, so that the flat crown has
      // something to rest on.
      for (int i = -2; i <= 2; i++) stroke(top + Vec2{0, 15}, top + Vec2{i * 14, 2}, thorn[0]);
      for (int i = 0; i < 5; i++)
        leaves(top + Vec2{real(-24, 24), real(-4, 3)}, {real(15, 25), real(4, 6)}, thorn, .1); // flat, as if ironed
      return 50;
    });
    land(tops, pal, hazy(24));
    patches(tops, in_haze(pal, pal[4], .5), .3, 40);
  }
};
struct TallGrass : Scenery {
  void build() override {
    Tops tops = skyline(h - 50, {{2, 14}, {6, 7}});
    ground(tops, pal);
    for (int row = 0; row < 3; row++) {
      // A new number for each row, or the same gust would show in all three.
      int s = dice(0, 9999);
      for (int x = 0; x < w; x++) {
        // One wave sets both height and lean, so tall grass bends right, by up to 6, and short
        // grass a little left, by up to 3.
        double wave = along(x, 70., row, s), high = (16 + 26 * wave) * real(.6, 1.1), lean = 9 * (wave - .3);
        int foot = tops[size_t(x)] + 17 * row + 5;
        // The square leaves the blade upright at its foot: halfway up it has a quarter of its
        // lean. Comparing x % 7 with row below sets the seed heads of each row one column further.
        for (int i = 0; i < high; i++)
          set_px(
            int(x + lean * std::pow(i / high, 2)), foot - i, pick(pal, .12 + .1 * row + .55 * i / high, x, i, SEAM));
        if (x % 7 == row) rect(int(x + lean), foot - int(high) - 2, 1, 4, pal[4]);
      }
    }
  }
};

void mill(Landmarks &l, int x, int wide) { // its sails have stood since the last wind that anybody wanted
  int high = l.dice(66, 88), cx = x + wide / 2, top = l.foot - high;
  l.body(cx, top, l.foot, 8, 14, l.pal, .05);
  l.blob({cx, top}, {10, 8}, l.pal, -.1);
  double turn = l.real(.2, 1.2);
  for (int i = 0; i < 4; i++) {
    // side is out turned by a quarter and cut to .17, about 7.5 of the 44, so it gives the width
    // of the sail at whatever angle the arm has.
    Vec2 out = polar(turn + TAU * i / 4, 44), side = Vec2{-out.y, out.x} * .17, hub{cx, top};
    l.stroke(hub, hub + out, l.pal[1], 2);
    for (double t = .25; t <= 1; t += .15) l.stroke(hub + out * t, hub + out * t + side, l.pal[2]);
    l.stroke(hub + out * .25 + side, hub + out + side, l.pal[2]);
  }
  l.rect(cx - 2, l.foot - 12, 5, 12, l.pal[0]);
}
const Rows<Landmark> marks{{"mill", 60, 80, mill}};
// Hedge serves two names, with the colours of the downs or of the farm. Nothing in it may
// therefore count on one set of colours.
const Rows<Art> here{{"downs_far", "downs rock", art<Downs>}, {"meadow_mid", "downs bloom straw", art<Meadow>},
  {"hedge_near", "downs *bloom", art<Hedge>}, {"fields_far", "farm", art<Fields>},
  {"orchard_mid", "farm apple", art<Orchard>}, {"briar_near", "farm *bloom", art<Hedge>},
  {"kopjes_far", "savanna granite", art<Kopjes>}, {"savanna_mid", "savanna thorn", art<Savanna>},
  {"grass_near", "savanna", art<TallGrass>}};
} // namespace
