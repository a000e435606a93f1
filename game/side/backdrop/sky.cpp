// The sky, and what hangs in the air.
#include "game/side/backdrop/backdrop.hpp"
using PIX::dither, PIX::noise;

// A "top" among the caller's keys replaces the colour derived from `sky`; such a key must hold at
// least one colour. The same colour goes into `fill_up`, so the view above the picture carries on
// from its first row.
LayerSpec Outlook::sky_layer(Color low, std::vector<Named> keys) const {
  Color top = PIX::shift(sky, -.5);
  for (const Named &k : keys)
    if (k.name == "top") top = k.colors[0];
  keys.insert(keys.end(), {{"top", top}, {"mid", sky}, {"low", low}});
  return {.gen = "sky",
    .w = 1024,
    .h = 380,
    .scroll = SKY,
    .lift = 20,
    .keys = std::move(keys),
    .screen = true,
    .fill_up = top};
}

namespace {
// Bands of colour that run into each other, from the top of the view down to the horizon.
struct Sky : Scenery {
  // The order matters: stars, nebula, clouds and smoke each mix their colour into the pixel
  // already there, so a later one veils those before it. Their noise seeds run from seed + 3 to
  // seed + 10 without a repeat, which keeps the shapes from coinciding.
  void build() override {
    Color top = color("top"), mid = color("mid"), low = color("low");
    Ramp bands;
    for (int i = 0; i < 12; i++) {
      double t = i / 11.;
      // Twelve bands, two blends joined at t = .5: i = 5 gives t = .45 and mix(top, mid, .91), i =
      // 6 gives t = .55 and mix(mid, low, .09).
      bands.colors.push_back(to8(t < .5 ? mix(top, mid, 2 * t) : mix(mid, low, 2 * t - 1)));
    }
    // `down` reaches 1 at .42 of the height, row 160 of 380, not at the lower edge. The power
    // holds the upper colours longer: at row 80 it is only .41.
    for (int y = 0; y < h; y++)
      for (double x = 0, down = std::pow(y / (.42 * h), 1.3); x < w; x++)
        set_px(int(x), y, pick(bands, down, int(x), y, {.5, .75}));
    for (int i = 0; i < num("stars"); i++) star(dice(0, w - 1), dice(0, int(.7 * h)));
    if (has("nebula")) haze(color("nebula"));
    clouds(bands);
    if (has("smoke")) smoke(color("smoke"));
  }
  void smoke(Color c) { // banks of it, thick above
    for (int y = 0; y < h / 2; y++)
      for (int x = 0; x < w; x++) {
        double n =
          .6 * cloud(x, y, 4, 7, seed + 8) + .3 * cloud(x, y, 13, 18, seed + 9) + .1 * cloud(x, y, 40, 40, seed + 10);
        // The bar rises with y: `n` must pass .3 in the top row and .3 + .35 = .65 at half height,
        // where the loop ends.
        double thick = n - .3 - .7 * y / h;
        if (thick * 5 > dither(x, y)) set_px(x, y, mix(get_px(x, y), c, thick > .16 ? .75 : .45));
      }
  }
  void star(int x, int y) {
    // One number decides both brightness and arms, so a star with arms is also one of the bright
    // ones.
    double b = rng.real();
    set_px(x, y, mix(get_px(x, y), "#e8e8ff", b < .7 ? .35 : .8));
    if (b > .95)
      for (Vec2 o : {Vec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
        int sx = x + int(o.x), sy = y + int(o.y);
        set_px(sx, sy, mix(get_px(sx, sy), "#e8e8ff", .3));
      }
  }
  void haze(Color c) {
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++) {
        double n = .65 * cloud(x, y, 4, 3, seed + 3) + .35 * cloud(x, y, 12, 8, seed + 4) - .52;
        if (n * 4 > dither(x, y)) set_px(x, y, mix(get_px(x, y), c, n > .12 ? .34 : .2));
      }
  }
  // Long, quiet streaks: lit from below near the horizon, thin above.
  void clouds(const Ramp &bands) {
    double much = num("clouds", .5);
    for (int y = 0; y < h; y++) {
      // The cloud takes a band 1.6 steps further toward the horizon than its row, which makes it
      // look lit from below. With h = 380, row 80 gives .41 * 12 + 1.6 = 6.5, so band 6; the clamp
      // keeps the index within the twelve bands.
      Color here = bands[size_t(clamp(std::pow(y / (.42 * h), 1.3) * 12 + 1.6, 0, 11))];
      for (int x = 0; x < w; x++) {
        // The weights .6, .28 and .12 go with the two early exits: -.4 is what the last two can
        // still add, -.12 what the last can. Change a weight and the exits must follow, or clouds
        // get cut off. At the default `much` of .5 the noise has to pass .72 - .09 = .63.
        double thick = .6 * cloud(x, y, 5, 14, seed + 5) - .72 + .18 * much;
        if (thick < -.4) continue; // the finer shapes can't make up for it
        thick += .28 * cloud(x, y, 14, 30, seed + 6);
        if (thick < -.12) continue;
        thick += .12 * cloud(x, y, 40, 60, seed + 7);
        if (thick > 0 && thick * 14 >= dither(x, y)) set_px(x, y, mix(get_px(x, y), here, thick > .07 ? .8 : .45));
      }
    }
  }
};

// A field of stars that thins out toward the horizon; some twinkle from one picture to the next.
struct NightStars : Scenery {
  void build() override {
    constexpr Color TINTS[] = {"#e8ecff", "#fff4dc", "#cfe0ff", "#ffe0c8"};
    double glow = clamp(num("glow", 1), .25, 1);
    // Every number is drawn before the first `continue` and none depends on the frame. With equal
    // seeds the pictures of an animation therefore hold the same stars, and only the twinkling
    // differs.
    for (int i = 0; i < 260; i++) {
      int x = dice(0, w - 1), y = dice(0, h - 1);
      double b = rng.real(), up = 1 - double(y) / h;
      Color tint = rng.pick(TINTS);
      // A star stays with a chance of 1.2 * up: surely in the top sixth, .6 at half height, almost
      // never at the foot.
      bool twinkles = chance(.3), gone = rng.real() > 1.2 * up;
      if (gone) continue;
      double a = (.3 + .5 * b * b) * glow * clamp(1.5 * up, .3, 1);
      // Frame 0 shows the plain brightness; in other frames odd stars flare and even ones dim. A
      // flare can bring .8 to 1.28, hence the min() below.
      if (twinkles && spec.frame) a *= i % 2 ? 1.6 : .35;
      set_px(x, y, fade(tint, min(a, 1)));
      if (b < .93) continue;
      Color arm = fade(tint, min(1, a * (twinkles && spec.frame && i % 2 ? .7 : .45)));
      set_px(x - 1, y, arm), set_px(x + 1, y, arm), set_px(x, y - 1, arm), set_px(x, y + 1, arm);
    }
  }
};

// Drifts along the foot of a ridge.
struct Mist : Scenery {
  void build() override {
    Color air = color("air");
    bool near = num("near");
    int high = near ? 40 : 64;
    for (int x = 0; x < w; x++) {
      double u = TAU * x / w;
      // Whole cycles, 3, 7 and 13, make the ends meet; the amplitudes add up to .5, so `lump`
      // stays between 0 and 1.
      double lump = .5 + .25 * std::sin(3 * u + seed) + .15 * std::sin(7 * u + .3 * seed) + .1 * std::sin(13 * u);
      for (int y = 0; y < high; y++) {
        double body = 1 - abs((y + .5) / high - .55) / .45, a = clamp(1.3 * body * lump - .15, 0, 1);
        // Cuts the opacity into thirds, with the dither choosing between neighbours: a = .5 gives
        // 1.5 and lands on 1/3 or 2/3. The .999 keeps a = 0 from ever being lifted to a step.
        double step = std::floor(3 * a + .999 * dither(x, y)) / 3;
        if (step > 0) set_px(x, h - high + y, fade(air, step * (near ? .28 : .4)));
      }
    }
  }
};

// What lies below the foot of the nearest layer, as light and shade over any colour: beds of earth, drifts of snow or
// sand, fields between hedges, a cracked salt pan.
constexpr Color light_by(double a) { return {1, 1, 1, a}; }
constexpr Color dark_by(double a) { return {0, 0, 0, a}; }

struct Drifts : Scenery {
  void build() override {
    int i = 0;
    for (double y = 6, apart; y < h; y += apart, i++) {
      // Bands widen toward the viewer: 16 to 25 rows for the first, 34 to 43 for the fourth.
      apart = 16 + 6 * i + 3 * (hash(i, 1) % 4);
      for (int x = 0; x < w; x++) {
        double u = TAU * x / w;
        int top =
              int(y + (2 + .8 * i) * std::sin((2 + i % 3) * u + i) + (1 + .3 * i) * std::sin((7 + i % 4) * u + 2 * i)),
            lee = int(3 + apart * (.22 + .12 * std::sin((4 + i % 3) * u + 3 * i)));
        // Runs 30 rows past the band's end, because the next crest may dip below its own `y` by up
        // to 3 + 1.1 * i rows. The next band then paints over the surplus.
        for (int row = max(top, 0); row < min(h, int(y + apart) + 30); row++) {
          int d = row - top, ragged = int(hash(x, row) % 4);
          // Below the lit crest lies the shadow, darker in its upper half. Past `lee` it frays:
          // the row at `lee` is still full, then three, two and one in four pixels remain.
          set_px(x, row,
            d == 0                              ? light_by(.16)
              : d < lee / 2                     ? dark_by(.11)
              : d < lee || ragged < lee + 4 - d ? dark_by(.05)
              : hash(x / 3, row) % 53           ? light_by(.05)
                                                : light_by(.16));
        }
        // The middle column of each five stands highest, 3 + v rows above the crest, and the outer
        // ones two rows lower.
        if (int v = int(hash(x / 5, i + 300) % 151); v < 2 && i) // a rock breaks through
          for (int row = max(top - 3 - v + abs(x % 5 - 2), 0); row < min(top + 2, h); row++)
            set_px(x, row, dark_by(.42));
      }
    }
  }
};

struct Folds : Scenery {
  void build() override {
    constexpr Color TONES[] = {light_by(.06), dark_by(.07), light_by(.03), dark_by(.03), CLEAR}, HEDGE = dark_by(.26);
    int i = 0;
    for (double y = 0, apart; y < h; y += apart, i++) {
      apart = 34 + 9 * i + 3 * (7 * i % 4);
      // A whole number of fields fits the width, so that no field is cut at the seam: w = 1024 and
      // a divisor of 4 * 36 give 7 fields of 146 pixels.
      int fields = max(3, w / (4 * (22 + 9 * i + int(hash(i, 41) % 12)))); // side by side, so that they repeat
      double wide = double(w) / fields, lean = .12 * (int(hash(i, 45) % 13) - 6);
      for (int x = 0; x < w; x++) {
        double u = TAU * (x / 4 * 4) / w;
        int top =
          int(y + (2 + .9 * i) * std::sin(u * (1 + i % 2) + 2.1 * i) + 1.2 * std::sin(u * (3 + i % 3) + 1.3 * i));
        bool tuft = i && hash(x / 8, i) % 97 < 11;
        // A tuft starts above `top`, where `deep` is negative, and so is painted as hedge.
        for (int row = max(top - tuft * (2 + i), 0); row < min(h, int(y + apart) + 40); row++) {
          // Position across the slanted, bent fields. It wraps at `w` before the division, so a
          // field that crosses the seam keeps one number and one tone.
          double q = mod(x + (row - top) * lean + 12 * std::sin(2 * u + i), double(w));
          // The first band gets tone 4, which is CLEAR, and no hedges, so the fields begin only
          // with the second.
          int tone = i ? int(hash(int(q / wide), 7 * i + 1) % 5) : 4, deep = row - top, speck = int(hash(x, row) % 7);
          bool hedge = i && (deep <= 0 || (mod(q, wide) < 1 && deep < apart));
          bool furrow = tone == 1 && deep % (3 + i / 3) == 0,
               stubble = tone == 2 && deep % (4 + i / 3) == 0 && speck < 5;
          set_px(x, row, hedge ? HEDGE : furrow ? dark_by(.13) : stubble ? light_by(.08) : TONES[tone]);
        }
      }
    }
  }
};

struct SaltPan : Scenery {
  void build() override {
    double up = 0, apart = 3;
    int row = 0;
    // `up` must take the old `y` before `y` moves on: the cracks between plates run back to that
    // row. Gaps grow by 1.28 each time, 3.84, 4.92, 6.29.
    for (double y = 4; y < h; up = y, apart *= 1.28, y += apart, row++) {
      int plates = max(4, int(w / (apart * (4 + int(hash(row + 5, 0) % 3)))));
      double wide = double(w) / plates, from = wide * double(hash(row, 0) % 97) / 97;
      for (int c = 0; c < plates; c++) {
        double x = from + c * wide, jog = (int(hash(c, row) % 7) - 3) * .22 * apart;
        // Only the middle of an edge is jogged; its ends stay on `y`, where the neighbouring
        // plates join.
        std::vector<Vec2> edge{{x, y}, {x + wide / 2, y + jog}, {x + wide, y}};
        // Shadow first, one row lower, then the light over it; rows with a gap of 5 or less, the
        // first three, get no shadow.
        for (int k = apart > 5; k >= 0; k--) // what has risen throws a shadow
          for (int n : {0, 1})
            line(edge[size_t(n)] + Vec2{0, k}, edge[size_t(n + 1)] + Vec2{0, k}, k ? dark_by(.07) : light_by(.13));
        if (row && hash(c, row + 77) % 4)
          line({x + wide, y}, {x + wide + (int(hash(c, row + 999) % 5) - 2) * .15 * apart, up}, light_by(.13));
      }
    }
  }
};

struct Strata : Scenery {
  void build() override {
    constexpr Color LIP{1, 1, 1, .075}, PALE{1, 1, 1, .03}, UNDER{0, 0, 0, .15}, SOFT{0, 0, 0, .06};
    auto wave = [&](int x, int s, int cycles, double high) {
      return high * std::sin(TAU * (double(cycles) * x / w + noise(s, cycles)));
    };
    // The two waves with s = 1 are shared, so all beds bend together; the two with 10 + n give
    // each bed its own small unevenness.
    auto top = [&](int x, int n, double y) {
      return int(std::lround(
        y + wave(x, 1, 2, 4) + wave(x, 1, 5, 1.5) + wave(x, 10 + n, 3 + n % 4, 1.2) + wave(x, 10 + n, 9 + n % 5, .6)));
    };
    double y = 8;
    // Goes on past the lower edge because the waves can lift a bed by up to 7.3 rows into view.
    for (int n = 0; y < h + 20; n++) {
      double next = y + 5 + int(hash(n, 3)) % 9 + .05 * y;
      int kind = int(hash(n, 17)) % 5;
      for (int x = 0; x < w; x++)
        for (int from = max(top(x, n, y), 0), to = min(top(x, n + 1, next), h), row = from; row < to; row++) {
          Color c = kind < 2 ? row == from ? LIP
              : row == from + 1            ? UNDER
                                           : CLEAR
            : kind == 2      ? hash(x, row) % 3 ? SOFT : CLEAR
            : kind == 3      ? PALE
                             : CLEAR;
          set_px(x, row, hash(7 * x + 1, row) % 41 ? c : UNDER);
        }
      y = next;
    }
  }
};

// A layer's `gen` is looked up by the first word of a row; "sky" must stay the same as in
// sky_layer().
const Rows<Art> here{{"sky", "", art<Sky>}, {"night_stars", "", art<NightStars>}, {"mist", "", art<Mist>},
  {"strata", "", art<Strata>}, {"drifts", "", art<Drifts>}, {"folds", "", art<Folds>}, {"saltpan", "", art<SaltPan>}};
} // namespace
