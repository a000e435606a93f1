// Seven worlds made of one body. The ground is alike; what grows out of it tells where one is.
#include "game/side/backdrop/scenery.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

namespace {
// Paints a row of huge things standing on uneven ground, for one layer of a backdrop. `build`
// reads the size and colours, lays out the ground line in `tops`, lets the derived type's `grow`
// paint its things, and only then paints the ground over their feet. That order hides every
// cut-off base, so whatever `grow` puts down must reach below the ground line. `grow` may also
// change `tops`, and the ground painted afterwards follows the change. `Blood` is the exception:
// it replaces `build` and ends with a sea instead of ground.
struct Giant : Scenery {
  double size = 1; // .6 far away, 1.7 near
  Ramp flesh;      // of the ground; `pal` is that of what stands on it
  // One y for each column of the picture, where the ground begins. A larger value is lower down.
  Tops tops;
  virtual void grow() = 0;
  void build() override {
    size = num("size", 1), flesh = colors("land");
    tops = skyline(h - 52, {{2, 16}, {5, 10}, {13, 4}});
    grow();
    if (size > 1.5)
      ground(tops, flesh);
    else
      land(tops, flesh, hazy(34));
  }
  // Wraps x into the picture, so a thing that runs past the right edge still finds a column: x = w
  // + 10 reads column 10. The 6 extra pixels sink the foot under the ground that `build` paints
  // last. It needs `tops` filled.
  double foot(double x) const { return tops[size_t(mod(int(x), w))] + 6; }
};

// Somebody lay down here: ribs as high as houses, and snow in the hollows.
struct Marrow : Giant {
  // Ten points from root (t = 0) to tip (t = 1). Sideways the rib swings out to about .8 of
  // `reach` near t = .63 and returns to .45 at the tip. Its height peaks near t = .9, so the tip
  // droops a little. The thickness shrinks from .075 to .02 of `high`.
  void rib(double x, double high, double reach) {
    std::vector<Vec2> along;
    std::vector<double> wide;
    for (int i = 0; i <= 9; i++) {
      double t = i / 9.;
      along.push_back({x + reach * (std::sin(t * 2.3) - .3 * t), foot(x) - high * std::sin(t * 1.75)});
      wide.push_back(high * mix(.075, .02, t));
    }
    limb(along, wide, tone(pal, .52, .12, .38, SEAM));
  }
  void grow() override {
    if (size > 1.5)
      return march(90, 260, [&] { // a joint, worn by the wind
        double r = real(14, 30);
        // The knobs are centred up to 2.6 r above the foot, so a limit of foot / 3.3 keeps .7 r
        // free over that centre.
        r = min(r, foot(x + r) / 3.3); // whole below the picture's edge
        body(x + r, int(foot(x + r) - 2.4 * r), int(foot(x + r)), r * .4, r * .55, pal, .12);
        blob({x + r * .55, foot(x + r) - 2.6 * r}, {r * .62, r * .5}, pal),
          blob({x + r * 1.5, foot(x + r) - 2.5 * r}, {r * .55, r * .46}, pal);
        return int(2 * r);
      });
    march(int(60 * size), int(240 * size), [&] {
      int n = dice(5, 9);
      double high = real(90, 150) * size, apart = high * .24;
      for (int i = 0; i < n; i++) {
        // An arch over the row of ribs: with n = 5 it runs .5, .87, 1, .87, .5, which makes the
        // outer ribs three quarters as high as the middle one.
        double part = std::sin(PI * (i + 1.) / (n + 1));
        rib(x + i * apart, high * (.5 + .5 * part), high * .42);
        blob({x + i * apart - 2, foot(x + i * apart) - 3 * size}, {apart * .42, 7 * size}, pal); // the spine
      }
      // The added .4 of `high` makes room for the last rib, which curves out beyond its own foot.
      return int(n * apart + high * .4);
    });
  }
};

// A lake that beats.
struct Blood : Giant {
  // Walks in steps of 4 pixels, turning a little at each, and thins by a twentieth every time.
  // `depth` limits the branching: started with 2, a vein has branches and those have branches, but
  // no further.
  void vein(Vec2 at, Vec2 way, double thick, int depth) {
    for (int i = 0; i < 26 && thick > .5; i++, thick *= .95) {
      way = unit(way + Vec2{real(-.4, .4), real(-.3, .3)});
      Vec2 next = at + way * 4;
      // Ends the vein where the flesh ends, so the body must be painted before its veins.
      if (!filled(int(next.x), int(next.y))) return;
      // A dark, wider stroke first, then a bright one a pixel higher, which leaves a shadow along
      // the lower side.
      stroke(at, next, pal[0], int(thick) + 1), stroke(at - Vec2{0, 1}, next - Vec2{0, 1}, pal[4], max(int(thick), 1));
      at = next;
      // Branches leave at a right angle after steps 8 and 17. From a start of 3 the thickness is
      // then about 2 at the first, and the branch begins with 1.4.
      if (depth && i % 9 == 8) vein(at, {-way.y, way.x}, thick * .7, depth - 1);
    }
  }
  // Takes the place of the common `build`: there is no skyline here, `tops` stays empty, and so
  // `foot` must not be called. Everything is placed from the fixed water line instead.
  void build() override {
    size = num("size", 1), flesh = colors("land");
    int line = h - 56;
    march(size < .8 ? 400 : int(70 * size), size < .8 ? 620 : int(240 * size), [&] {
      double r = size < .8 ? real(80, 110) : real(12, 34) * size;
      Vec2 at{x + r, line + r * .1};
      blob(at - Vec2{r * .3, 0}, {r * .72, r * .8}, pal),
        blob(at + Vec2{r * .32, r * .08}, {r * .66, r * .66}, pal, -.05);
      // Only big hearts get vessels and veins. Far ones have r from 80 to 110 and always do; at
      // size 1 r ends at 34 and none does.
      if (r > 40) {
        body(at.x - r * .3, int(at.y - r * 1.25), int(at.y - r * .5), r * .16, r * .24, pal, .1, r * .3);
        body(at.x + r * .1, int(at.y - r * 1.05), int(at.y - r * .5), r * .12, r * .2, pal, .1, -r * .2);
        for (int i = 0; i < 7; i++) vein(at + Vec2{r * real(-.5, .5), -r * real(.2, .6)}, {real(-1, 1), 1}, 3, 2);
      }
      return int(2 * r);
    });
    // Comes last, so that the water covers the lower part of each heart.
    sea(line, flesh, colors("thing", pal)[4]);
  }
  // This `build` never calls it, but without a body for it the type would stay abstract and could
  // not be made.
  void grow() override {}
};

// Hills that think.
struct Brain : Giant {
  void lobe(Vec2 at, Vec2 half) {
    // A seed for each lobe, so that neighbours don't share one pattern of folds.
    int s = dice(0, 9999);
    oval(at, half, [&](double dx, double dy, int x, int y) {
      // Its folds wind round each other: wherever a slow field passes a step there is a furrow.
      double field = std::sin(17 * along(x, 17 * size, y / (13 * size), s));
      // Light falls from the upper left. The middle has .62, which becomes .36 in a furrow and .67
      // beside it.
      double round = .62 - .24 * dx - .4 * dy - .16 * (dx * dx + dy * dy);
      return pick(pal, round + (abs(field) < .4 ? -.26 : .05), x, y, SEAM);
    });
  }
  void grow() override {
    march(int(30 * size), int(150 * size), [&] {
      double r = min(real(34, 74) * size, h * .42);
      // The two side lobes come first and the large middle one last, so that it overlaps both.
      for (auto [dx, dy, part] : {std::tuple{-.75, .1, .7}, {.8, .14, .66}, {0., -.12, 1.}})
        lobe({x + r + dx * r, foot(x + r) - r * .2 + dy * r}, {r * part, r * part * .72});
      if (chance(.5)) { // a thought
        Vec2 at{x + r * real(.5, 1.5), foot(x + r) - r * real(.4, .8)};
        halo(at, 6 + 6 * size, color("light"), .5);
        rect(int(at.x) - 1, int(at.y), 3, 1, color("light")), rect(int(at.x), int(at.y) - 1, 1, 3, color("light"));
      }
      return int(2.2 * r);
    });
  }
};

// A bite that never closed.
struct Teeth : Giant {
  void grow() override {
    Ramp stain = colors("rock", pal);
    // Hides the member inside this method only. `build` still tests the true size when it chooses
    // how to paint the ground.
    double size = this->size > 1.5 ? .8 : this->size; // the nearest are milk teeth: one sees the others over them
    march(int(2 * size), int(70 * size), [&] {
      bool molar = chance(.55);
      double half = (molar ? real(22, 34) : real(11, 17)) * size, high = half * (molar ? real(2, 2.7) : real(4, 6)),
             lean = real(-.08, .08) * high;
      double at = x + half, low = foot(at) + 8, phase = real(0, TAU);
      for (int dx = -int(half); dx <= half; dx++) { // cusps: one, or three with a valley between
        // `u` runs from -1 to 1 across the tooth, and `cusp` is the part of the height missing
        // there. A molar with phase 0 has its points at u = 0 and about two thirds to each side,
        // with valleys of about .1 at a third. A fang loses .23 halfway out and .7 at its edge.
        double u = dx / half,
               cusp = molar ? .1 * (1 - std::cos(3 * PI * u + .3 * std::sin(phase))) * .5 + .06 * u * u
                            : .7 * std::pow(abs(u), 1.6);
        int top = int(low - high * (1 - cusp));
        for (int y = top; y < low; y++) {
          // The tooth narrows towards the root: a column at u = .9 stops being painted once `down`
          // passes about .71.
          double down = (y - top) / high, waist = 1 - .2 * down * down;
          if (abs(u) > waist) continue;
          double shade =
            .82 - .44 * (u / waist + 1) / 2 - .3 * down * down + .1 * (snoise(dx * .5, y / 30., seed) - .5);
          // The stain sets in at .68 of the way down and thickens: the threshold is .44 at .85,
          // where the darker shade takes over.
          bool stained = dither(dx, y) < 2.6 * (down - .68);
          set_px(int(at + dx + lean * (1 - down)), y,
            stained      ? stain[down < .85 ? 3 : 2]
              : y == top ? pal[5]
                         : pick(pal, shade, int(at) + dx, y, SEAM));
        }
      }
      for (int i = dice(2, 4); i > 0; i--) { // cracks
        double u = real(-.6, .6), from = real(.2, .4);
        // One pixel row at a time, over half the tooth's height. The lean is the same as for the
        // tooth, so the crack stays on it.
        for (double t = from; t < from + .5; t += 1 / high) {
          u += real(-.8, .8) / half;
          Vec2 p{at + u * half + lean * (1 - t), low - high * (1 - t)};
          if (filled(int(p.x), int(p.y))) dot(p, pal[1]);
        }
      }
      blob({at, low - 1}, {half * 1.25, 7 * size}, flesh, .06); // the gum
      return int(2 * half);
    });
  }
};

// What one takes for trunks has roots of another kind.
struct Hair : Giant {
  void grow() override {
    march(int(9 * size), int(64 * size), [&] {
      double at = x, half = real(2.4, 5) * size, bend = real(.06, .34) * h, sway = real(4, 12), phase = real(0, TAU);
      int low = int(foot(at)), tip = dice(0, h / 5);
      // Centre and half width at t, from the tip (0) to the root (1). The bend grows with the
      // square of the distance from the root, so the foot stands still and the tip hangs over. The
      // width is 0 at the tip, about .54 of `half` at a sixth of the way, and full at the root.
      auto strand = [&](double t) {
        double up = 1 - t;
        return Vec2{at + bend * up * up + sway * std::sin(3 * up + phase), half * (.45 * min(6 * t, 1) + .55 * t)};
      };
      body(tip, low, pal, .1, strand);
      // Only hairs with `half` over 3 have scales. They ask `strand` for the middle and width at
      // their row, and so follow the bend.
      for (double y = low; half > 3 && y > tip + 20; y -= 1.6 * half) { // its scales
        auto [middle, wide] = strand((y - tip) / (low - tip));
        stroke({middle - wide + 1, y}, {middle + wide - 2, y - wide * .7}, pal[2]);
      }
      blob({at + sway * std::sin(phase), low}, {half * 2.6, half * 1.5}, flesh, .08);
      return int(half * 2);
    });
  }
};

// A rampart, and who it was built against.
struct Wall : Giant {
  void watcher(double x, double high, bool lifts) { // only his back: shoulders, neck, a helmet
    double low = h;
    Ramp far = in_haze(pal, color("mist"), .45);
    body(int(low - high * .62), int(low), far, .03, [&](double t) {
      return Vec2{x, high * (.2 + .26 * std::pow(t, .4))};
    });
    blob({x, low - high * .72}, {high * .09, high * .13}, far);
    body(int(low - high * .87), int(low - high * .74), far, .02, [&](double t) {
      return Vec2{x, high * .12 * std::sqrt(t)};
    });
    rect(int(x - high * .13), int(low - high * .74), int(high * .26), 3, far[1]);
    for (int side : {-1, 1}) {
      Vec2 shoulder{x + side * high * .36, low - high * .54},
        elbow{x + side * high * .46, low - high * (lifts ? .78 : .3)},
        hand{x + side * high * (lifts ? .16 : .4), low - high * (lifts ? .97 : .1)};
      limb({shoulder, elbow, hand}, {high * .08, high * .065, high * .05}, tone(far, .5, .1, .2, SEAM));
      Vec2 horn{x + side * high * .1, low - high * .78};
      limb({horn, horn + Vec2{side * .09, -.01} * high, horn + Vec2{side * .12, -.1} * high},
        {high * .03, high * .024, high * .006}, tone(far, .6, .1, .2, SEAM));
    }
    if (lifts) boulder({x, low - high * 1.04}, high * .18, far); // for whoever is on the wall
  }
  void grow() override {
    if (size < .8) {
      bool lifts = false;
      return march(120, 240, [&] {
        // Flipped before use, so the first one lifts and then they alternate.
        lifts = !lifts;
        // Those who lift are kept smaller because the boulder reaches 1.22 of their height: at .75
        // of the picture that is .92, while at .9 it would leave the top.
        return watcher(x + 90, (lifts ? real(.7, .75) : real(.76, .9)) * h, lifts), 180;
      });
    }
    int top = h - int(size > 1.5 ? 84 : 76), merlon = int(16 * size), course = int(9 * size);
    for (int y = top; y < h; y++)
      for (int x = 0; x < w; x++) {
        int row = (y - top) / course, in = (y - top) % course,
            along = mod(x + row % 2 * merlon / 2 + int(4 * noise(row, 1, seed)), w) % merlon;
        double shade = .46 + .22 * (noise((x + row % 2 * merlon / 2) / merlon, row, seed) - .5) - .0016 * (y - top);
        set_px(x, y,
          pick(pal,
            in == 0                            ? shade + .14
              : in == course - 1 || along == 0 ? shade - .24
                                               : shade,
            x, y, SEAM));
      }
    // A step of two merlons leaves gaps as wide as the merlons themselves.
    for (int x = 0; x < w; x += 2 * merlon) {
      if (noise(x, 3, seed) < .14) continue; // fallen
      rect(x, top - merlon, merlon, merlon, tone(pal, .52, .14, .1, SEAM)), rect(x, top - merlon, merlon, 2, pal[4]);
    }
    if (size < 1.5)
      march(230, 430, [&] {
        int wide = int(56 * size), high = int(46 * size);
        rect(x, top - high, wide, h, tone(pal, .44, .22, .1, SEAM)),
          rect(x - 4, top - high, wide + 8, int(6 * size), pal[3]);
        for (int k = 0; k < 4; k++)
          rect(x - 4 + k * (wide + 8) / 4, top - high - int(9 * size), int(9 * size), int(9 * size), pal[2]);
        rect(x + wide / 2 - 3, top - high + int(16 * size), max(4, int(4 * size)), int(13 * size), "#ffb060");
        return wide;
      });
    // Pushes the ground line down to the last 26 rows at most. Otherwise the ground that `build`
    // paints next would cover much of the wall.
    for (int x = 0; x < w; x++) tops[size_t(x)] = max(tops[size_t(x)], h - 26);
  }
};

// The forge before the fire.
struct Ember : Giant {
  void grow() override {
    if (size < .8) {
      int at = w * 2 / 5, high = h - 118;
      // The smoke goes first, so that the mountain hides where it begins.
      plume({at, h - high + 6}, 34, in_haze(flesh, color("mist"), .2), .5);
      peak(tops, at, high, high * 1.4, 5), peak(tops, at + w / 2, high * .55, high * .8, 5);
      // Cuts the crater into the summit, which lies at y = 118: the middle goes down to 132 and
      // the rim, 15 columns away, to 127.
      for (int k = -15; k <= 15; k++) tops[size_t(mod(at + k, w))] = h - high + 14 - abs(k) / 3;
      // The mountain is painted here, not left to `build`, because lava, glow and flames have to
      // lie on top of it.
      land(tops, flesh, {.mist = color("mist"), .deep = 44});
      for (int i = 0; i < 5; i++) {
        Vec2 p{at + (i - 2) * 5., h - high + 12.};
        double way = (i - 2) * .55 + real(-.1, .1);
        // Each step goes down by at least 5, so the stream always gets to the bottom.
        while (p.y < h - 34) {
          Vec2 next = p + Vec2{way * 7 + real(-3, 3), real(5, 9)};
          stroke(p, next, pal[4], p.y < h - 110 ? 3 : 2), stroke(p, next, pal[5]);
          p = next;
        }
      }
      halo({at, h - high + 8}, 44, pal[4], .5), rect(at - 14, h - high + 10, 29, 3, pal[5]);
      for (int i = 0; i < 34; i++) { // the fire has never gone out
        // Flames are tallest in the middle of the crater and shrink to nothing at its sides.
        double out = real(-1, 1), up = 78 * (1 - abs(out)) * real(.5, 1);
        Vec2 foot{at + 15 * out, h - high + 13.};
        poly({foot - Vec2{4, 0}, foot + Vec2{4, 0}, foot + Vec2{real(-4, 9), -up}}, pal[abs(out) < .2 ? 5 : 4]);
      }
      for (int i = 0; i < 26; i++) dot({at + real(-40, 60), h - high - real(0, 60)}, pal[size_t(dice(4, 5))]);
      // A new, lower line for the ground in front, which `build` paints over the ends of the
      // streams.
      tops = skyline(h - 30, {{5, 14}, {11, 6}});
      return;
    }
    march(int(24 * size), int(150 * size), [&] { // slag, still hot inside
      double r = real(24, 56) * size;
      // Starts with every column at h, which means empty. `peak` raises some, and the loop below
      // skips the rest.
      Tops heap(size_t(w), h);
      peak(heap, int(x + r), min(h - foot(x + r) + r * 1.1, h * .86), r * 1.4, 5);
      for (int k = 0; k < w; k++)
        for (int y = heap[size_t(k)]; y < h; y++) {
          int deep = y - heap[size_t(k)];
          // Cracks run where the field comes close to .5: within .03 they glow, within .012 they
          // are brightest. The top few pixels stay whole as a crust.
          double crack = abs(along(k, 9 * size, y / (7 * size), seed) - .5),
                 lit = .34 - .004 * deep + .1 * (noise(k / 3, y / 2, seed) - .5);
          set_px(k, y,
            crack < .03 && deep > 3 ? pal[crack < .012 ? 5 : 4]
                                    : pick(in_haze(pal, flesh[1], 0), min(lit, .55), k, y, SEAM));
        }
      return int(2 * r);
    });
  }
};

// The types never see these names. Far, middle and near share one type, and what differs comes
// through `size` and the colours.
const Rows<Art> here{{"marrow_far", "thing land", art<Marrow>}, {"marrow_mid", "thing land", art<Marrow>},
  {"marrow_near", "thing land", art<Marrow>}, {"blood_far", "thing land", art<Blood>},
  {"blood_mid", "thing land", art<Blood>}, {"blood_near", "thing land", art<Blood>},
  {"brain_far", "thing land *light", art<Brain>}, {"brain_mid", "thing land *light", art<Brain>},
  {"brain_near", "thing land *light", art<Brain>}, {"teeth_far", "thing land rock", art<Teeth>},
  {"teeth_mid", "thing land rock", art<Teeth>}, {"teeth_near", "thing land rock", art<Teeth>},
  {"hair_far", "thing land", art<Hair>}, {"hair_mid", "thing land", art<Hair>}, {"hair_near", "thing land", art<Hair>},
  {"wall_far", "thing land", art<Wall>}, {"wall_mid", "thing land", art<Wall>}, {"wall_near", "thing land", art<Wall>},
  {"ember_far", "*thing land", art<Ember>}, {"ember_mid", "*thing land", art<Ember>},
  {"ember_near", "*thing land", art<Ember>}};
} // namespace
