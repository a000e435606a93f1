// The hall below the jungle: the crystal is lifted, read, and cheered.
#include "game/fx/runes.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/backdrop/scenery.hpp"
#include "game/story/cast.hpp"
#include "game/story/crystal.hpp"

namespace {
constexpr int W = 320, H = 180, GROUND = 118; // rows of the hall
constexpr Color GLOVE = "#3a3f4e", SCREEN = "#7fe0ff";
const Ramp SANDSTONE{"#22221e", "#3e3c34", "#625c4c", "#8a8068", "#b4a886", "#dcd2ae"};

void carve(Canvas &c, int rune, int x, int y, int height, Color face, Color shade) {
  Image r = Runes::rune_image(Runes::FUTHARK[size_t(mod(rune, 24))], height, {});
  // The shade is set one pixel ahead of the scan, down and to the right. Where the rune goes on
  // there, a later step paints the face over it, so shade is left only along the outer edge.
  for (int dy = 0; dy < r.h; dy++)
    for (int dx = 0; dx < r.w; dx++)
      if (r.get(dx, dy).a > 127) c.set_px(x + dx + 1, y + dy + 1, shade).set_px(x + dx, y + dy, face);
}

struct Hall : Scenery {
  const Ramp wall{"#0a0f14", "#121b21", "#1f2c33", "#304148", "#465c60", "#6a8280"};
  Ramp moss = shades("#4a8a38");

  void pillar(int x, int half) {
    body(x, 0, GROUND - 6, half, half, Ramp{wall[0], wall[1], wall[3], wall[4]}, .12);
    // The shaft ends at GROUND - 6 while the base drawn last begins at GROUND - 10, which hides
    // where it stops.
    for (int y : {24, 28, 84})
      rect(x - half - 2, y, 2 * half + 4, 3, wall[3])
        .rect(x - half - 2, y, 2 * half + 4, 1, wall[5])
        .rect(x + half, y, 3, 3, wall[1]);
    for (int i = 0; i < 4; i++) carve(*this, x + 5 * i, x - 3, 34 + 12 * i, 9, wall[1], wall[4]);
    slab(x - half - 4, GROUND - 10, 2 * half + 8, 10, Ramp{wall[0], wall[1], wall[3], wall[5]});
  }
  void build() override {
    rect(0, 0, w, GROUND, [&](double, double, int x, int y) { // bricks, brighter where the daylight falls
      // Bricks are 26 by 10 pixels, with odd rows moved by half a brick. The same shift has to go
      // into column and across, otherwise the tone would change in the middle of a brick.
      int row = y / 10, column = (x + 13 * (row % 2)) / 26, across = mod(x + 13 * (row % 2), 26);
      // The brightest line leans by .18 a row, the mean lean of light_shaft, so the painted light
      // agrees with the shaft drawn over it.
      double lit = .58 - 1.3 * abs(x - 150 - .18 * y) / w - .1 * y / h;
      double shade = lit + .16 * (noise(column, row, 61) - .5) + .16 * (PIX::snoise(x, y, 62, 6) - .5);
      // The dark joint and the lighter row and column next to it make each brick look raised.
      if (y % 10 == 0 || !across) shade -= .22;
      if (y % 10 == 1 || across == 1) shade += .1;
      return pick(wall, shade, x, y, SOFT);
    });
    // Nothing is carved near the middle, where the altar and the people stand: of the nine places,
    // 120, 150 and 180 are left out.
    for (int i = 0; i < 9; i++) // what they wanted to be remembered
      if (int x = 30 + i * 30; abs(x - 160) > 40) carve(*this, 7 * i + 2, x, 58 + 14 * (i % 2), 13, "#0d1418", wall[4]);
    for (int x : {20, 84, 236, 300}) pillar(x, x % 5 ? 9 : 12);
    const Ramp &st = SANDSTONE;
    rect(0, GROUND, w, h - GROUND, [&](double, double, int x, int y) { // flags that run away from the eye
      // The logarithm makes the rows of flags higher as they come closer: row 0 takes 2 pixel
      // rows, row 7 takes 13.
      int row = int(std::log(1 + (y - GROUND) / 5.) * 3.4);
      // The flags also widen downward, from 18 pixels by .8 for each row, about the middle of the
      // hall. That makes across negative on the left, which is why it is floored below: a plain
      // cast would join the two flags on either side of zero.
      double across = (x - 160) / (18. + (y - GROUND) * .8) + .5 * (row % 2);
      double shade =
        .62 - 1.1 * abs(x - 170) / w - (y - GROUND) / 90. + .14 * (noise(int(std::floor(across)), row, 67) - .5);
      // A joint across the hall shows where the pixel row above belongs to another row of flags.
      bool joint = mod(across, 1.) < .05 || int(std::log(1 + (y - 1 - GROUND) / 5.) * 3.4) != row;
      return joint ? st[0] : pick(st, shade, x, y, SOFT);
    });
    for (int i = 0; i < 26; i++)
      vine({dice(0, w), 0}, dice(14, 70), real(1, 3), real(0, TAU), moss[0], moss[i % 3 ? 1 : 3]);
    for (int i = 0; i < 8; i++) crown({i * 46 + dice(-12, 12), -4}, {dice(16, 30), dice(7, 14)}, moss, -.1);
    for (int x = 0; x < w; x += dice(3, 12)) leaves({x, GROUND}, {dice(2, 6), 2}, moss, -.1);
  }
  static double noise(int x, int y, int s) { return PIX::noise(x, y, s); }
};
Canvas paint_hall(const int *) { return Canvas(Hall().paint({.gen = "", .w = W, .h = H, .seed = 9}, "").image); }

void hall(const View &v, double floor) {
  // Puts the hall's row GROUND on the row asked for. With a floor of 50 its top comes to -68,
  // which is the upper edge of the view at a zoom of 2, and its 320 columns just fill the width.
  v.d->pic(sprite("story_hall", {}, paint_hall), Vec2{-W / 2, floor - GROUND});
  light_shaft(v, -28, floor - GROUND, floor + 4, 1.3);
}
// Behind what is held close to the eye the hall is large and dim.
void blurred_hall(const View &v) {
  // Stretches the hall to twice its size for scenes with a zoom of 1, then covers two thirds of it
  // with near black so that the thing in front stands out.
  v.d->pic(sprite("story_hall", {}, paint_hall), View::ALL).rect(View::ALL, {.01, .02, .03, .66});
  light_shaft(v, -60, View::ALL.y, 160, .7);
}
void crystal(const View &v, Vec2 at, int half, double glow) {
  int pulse = v.turn(4, PULSES);
  // The ovals grow with the crystal: for a half of 13 they reach 78 by 65 and about 34 by 42. The
  // glow changes them alone, not the crystal's own picture, and may go above 1.
  v.light(at, Vec2{6, 5} * half, fade(TEAL, .22 * glow)).light(at, Vec2{2.6, 3.2} * half, fade(TEAL, .55 * glow));
  v.pic(sprite("crystal", {half, pulse}, paint_crystal), at);
}

// The altar, seen by who stands at it.

Canvas paint_altar(const int *) {
  constexpr int AW = 170;
  const Ramp &st = SANDSTONE, moss = PIX::ramp_colors("moss");
  Canvas c(AW, 120);
  c.rect(1, 22, AW - 2, 98, [&](double dx, double, int x, int y) {
    // Blocks are 32 by 13 with odd rows moved by 16. The noise below divides the shifted x by 32
    // as a whole number, so one block has one tone.
    int row = (y - 22) / 13, across = mod(x + 16 * (row % 2), 32);
    double shade = .72 - .26 * dx - .008 * (y - 22) + .2 * (PIX::noise((x + 16 * (row % 2)) / 32, row, 74) - .5) +
      .16 * (PIX::snoise(x, y, 75, 5) - .5);
    return (y - 22) % 13 == 0 || !across ? st[1] : pick(st, shade, x, y, SOFT);
  });
  c.rect(0, 18, AW, 6, st[4]).rect(0, 18, AW, 1, st[5]).rect(0, 23, AW, 1, st[1]);
  for (int i = 0; i < 7; i++) carve(c, 5 * i + 2, 16 + 21 * i, 40, 13, GOLD, st[0]);
  for (int x = 0; x < AW; x++) {
    // Moss is there or missing for four columns at a time, but each column has its own length of 1
    // to 7 pixels or so, which gives a ragged edge under solid patches.
    if (PIX::noise(x / 4, 1, 76) < .45) continue;
    int drip = 1 + int(7 * PIX::noise(x, 2, 76));
    c.rect(x, 18, 1, drip, moss[3]).set_px(x, 18, moss[5]).set_px(x, 18 + drip, moss[1]);
  }
  int m = AW / 2; // the cradle: two stone hands on a stem
  c.rect(m - 4, 12, 9, 6, st[3]).rect(m - 9, 15, 19, 3, st[4]);
  for (int s : {-1, 1}) c.limb({{m + s * 3, 12}, {m + s * 12, 7}, {m + s * 13, 0}}, {5, 4, 2}, s < 0 ? st[5] : st[3]);
  return c.outline(INK);
}

// The explorer's left hand and forearm, from the palm at 14, 14 down to the left.
constexpr Rect HAND{200, 16, 230, 230}; // its origin in the picture, and how large that is
Canvas paint_hand(const int *k) {
  // The suit's colour is the sprite's key, so another suit gets a hand of its own instead of the
  // one painted earlier.
  const Ramp sleeve = material_ramp(unpack(k[0])), glove = material_ramp(GLOVE);
  Canvas c(HAND.w, HAND.h, HAND.at());
  c.limb({{-160, 202}, {-22, 22}}, {60, 19}, [&](double dx, double dy, int x, int y) { // on below the picture's edge
    // A fold darkens 2 of every 12 units across the sleeve; the sine bends it so that the stripes
    // do not look ruled.
    double fold = mod(.6 * x - .5 * y + 2 * std::sin(x * .2), 12.) < 2 ? .2 : 0;
    return pick(sleeve, .7 + .33 * dy - .5 * (dx + dy) - fold, x, y, SOFT);
  });
  c.limb({{-23, 23}, {-17, 16}}, {21, 20}, glove[1]).limb({{-15, 14}, {-5, 5}}, {17, 17}, tone(glove, .6, .25, .35));
  // Each finger lies 5 pixels higher than the last and is .07 darker, from .72 to .51, which keeps
  // them apart without lines. The thumb follows and lies over them.
  for (int f = 0; f < 4; f++)
    c.limb({{-6, 9 - 5 * f}, {3, 8 - 5 * f}, {9, 4 - 5 * f}}, {5.5, 5, 3.6}, tone(glove, .72 - .07 * f, .2, .5));
  c.limb({{-12, 2}, {-6, -8}, {1, -11}}, {6, 5.5, 4}, tone(glove, .82, .2, .4));
  return c.outline(INK);
}

void altar_lift(const View &v) {
  hall(v, 50);
  constexpr Vec2 CRADLE{0, 8};
  double k = smoothstep(.3, 2.4, v.t);
  v.light({0, 20}, {110, 40}, fade(TEAL, .3)).pic(sprite("altar", {}, paint_altar), {0, 66});
  // Rises from row 2 to row -24 between .3 and 2.4 seconds. It sways only once smoothstep has
  // reached 1, which it does exactly, as it holds its end value.
  Vec2 gem = round(CRADLE - Vec2{0, 6 + 26 * k} + Vec2{0, k == 1 ? 1.5 * std::sin(1.6 * v.t) : 0});
  crystal(v, gem, 13, .6 + .5 * k);
  if (v.t > .3) // sand that lay on it since they left
    for (int i = 0; i < 22; i++) {
      auto n = [i](int k) { return PIX::noise(i, k, 73); };
      // Each grain starts at its own phase, falls 40 pixels from below the gem and fades out
      // before it starts again. The grains follow gem.y and so come from wherever the crystal is.
      double age = mod(.6 * v.t + n(1), 1.);
      v.dot({-13 + 26 * n(2) + 2 * std::sin(i + v.t), gem.y + 18 + 40 * age}, fade(SANDSTONE[5], .9 * (1 - age)));
    }
  Texture hand = sprite("story_hand", {pack(GameState::suit_color())}, paint_hand);
  for (int s : {-1, 1}) {
    // One painted hand serves for both: s of 1 flips it for the right side. It is drawn from
    // -HAND.at(), so that the flip turns about the palm, and the bare place() ends the transform.
    v.d->place(gem + Vec2{14 * s, 4}, 0, {-s, 1});
    v.d->pic(hand, -HAND.at()).place();
  }
}

// The writing in it.

Canvas paint_engraved(const int *sweep) {
  constexpr int X = 46, Y = 88;
  // A stencil and not a picture: the runes are set here and later asked for with filled, so they
  // can take the colour of the facet that they lie on.
  Canvas runes(2 * X + 1, 2 * Y + 1);
  for (int r = -7; r <= 7; r++)
    for (int x = 4, n = 0; x < 2 * X - 6; n++) {
      // The sum is negative in the upper rows, -19 at r = -7 and n = 0, and mod brings it to 5. It
      // has to be in range because it also picks the width below.
      int rune = mod(7 * r + 5 * n + 30, 24);
      carve(runes, rune, x, Y + 12 * r - 4, 8, {}, {0, 0, 0, 0});
      x += int(std::ceil(Runes::width_of(Runes::FUTHARK[rune]) * 7)) + 5;
    }
  Canvas c(paint(2 * X + 1, 2 * Y + 1, [&](int px, int py) -> Color {
    // The sum of the two distances is 1 along the outline of the diamond, and .62 along the inner
    // one, whose facets swap left and right so that it stands out.
    double x = (px - X) / (X + .5), y = (py - Y) / (Y + .5), near = abs(x) + abs(y);
    if (near > 1) return {0, 0, 0, 0};
    bool inner = near < .62;
    int facet = y < 0 ? (x < 0 ? 3 : 4) : x < 0 ? 2 : 1;
    if (inner) facet = y < 0 ? (x < 0 ? 4 : 3) : x < 0 ? 1 : 2;
    // The gleam crosses in frames 2 to 20 and is beyond the edge in the other nine of 28, which
    // makes a pause between two sweeps.
    bool band = abs(x + .6 * y - (-1.3 + .12 * *sweep)) < .16;
    // Runes are two tones darker than their facet and stop at the darkest, but turn bright under
    // the gleam, so they seem to light up one after another.
    if (near < .93 && runes.filled(px, py)) return band ? GLEAM : Color(CRYSTAL[size_t(max(facet - 2, 0))]);
    // Band and dither each add one tone when true. Without the limit the lightest facet, 4, would
    // come to 6, past the last colour.
    return CRYSTAL[size_t(min(facet + band + (PIX::dither(px, py) > 1.1 - .4 * (1 - near)), 5))];
  }));
  c.line({X, 1}, {X, 2 * Y - 1}, CRYSTAL[4]);
  for (int s : {-1, 1})
    for (int u : {-1, 1}) c.line({X, Y + u * .62 * Y}, {X + s * .62 * X, Y}, CRYSTAL[u < 0 ? 5 : 3]);
  return c.outline(INK);
}

void altar_runes(const View &v) {
  blurred_hall(v);
  double beat = .8 + .2 * std::sin(TAU * v.t);
  v.light({}, {250, 170}, fade(TEAL, .35 * beat)).light({}, {110, 130}, fade(TEAL, .6 * beat));
  // 28 frames at 7 a second make a sweep of four seconds. The count has to cover the range that
  // paint_engraved steps through, or the gleam would stop half way.
  v.pic(sprite("engraved", {v.turn(7, 28)}, paint_engraved), {0, -14});
  for (int i = 0; i < 8; i++) {
    // A glint shows for a third of the time, with its phase set by its number, so a few of the
    // eight are lit at once.
    if (std::sin(3 * v.t + 2 * i) <= .5) continue;
    Vec2 at = floor(polar(TAU * i / 8 + .3 * v.t) * Vec2{60, 96} - Vec2{0, 14});
    v.rect({at.x - 2, at.y, 5, 1}, fade(GLEAM, .8)).rect({at.x, at.y - 2, 1, 5}, fade(GLEAM, .8));
  }
}

// The tablet that reads it. The words are English, in their letters.
constexpr const char *INSCRIPTION =
  "keep the key keep the lamp keep the watch keep it shut it is old and if it wakes be gentle";

std::vector<int> in_runes(std::string_view word) { // as numbers of the alphabet
  std::vector<int> all;
  // Looks the rune up in the alphabet; a letter that has none there adds nothing.
  auto add = [&](std::string_view rune) {
    for (int i = 0; i < int(std::size(Runes::FUTHARK)); i++)
      if (Runes::FUTHARK[i] == rune) all.push_back(i);
  };
  // Pairs are tried first, as th and ng are one rune. The i++ in the pair's branch skips its
  // second letter: "the" gives two runes, not three.
  for (size_t i = 0; i < word.size(); i++)
    if (word.substr(i, 2) == "th" || word.substr(i, 2) == "ng")
      add(word.substr(i++, 2));
    else
      add(word[i] == 'y' ? "j" : word[i] == 'c' ? "k" : word[i] == 'v' ? "f" : word.substr(i, 1));
  return all;
}
Canvas paint_small_rune(const int *k) { return Canvas(Runes::rune_image(Runes::FUTHARK[k[0]], 13, GOLD)); }

constexpr int TABLET_W = 300, ARMS = 96; // beside it: they go on below the picture's edge
Canvas paint_tablet(const int *) {
  const Ramp &metal = PIX::ramp_colors("metal"), coat = material_ramp("#e6e9ee"), skin = material_ramp("#7a4e30");
  Canvas c(TABLET_W + 2 * ARMS, 212, {ARMS, 2});
  // Arms and fingers come before the tablet, which covers their inner ends, and the thumbs after
  // it, so the hands close round the edge. side mirrors an x for the right: 2 becomes 298.
  for (int s : {0, 1}) { // Okafor holds it
    auto side = [&](double x) { return s ? TABLET_W - x : x; };
    c.limb({{side(2), 74}, {side(-68), 214}}, {24, 54}, [&](double dx, double, int x, int y) {
      return pick(coat, .66 - (s ? .3 : -.1) * dx - .14 * (y % 13 < 2), x, y, SOFT);
    });
    c.limb({{side(3), 70}, {side(0), 76}}, {22, 25}, coat[1]);
    for (int f = 0; f < 4; f++)
      c.limb({{side(8), 42 + 7 * f}, {side(-5), 43 + 7 * f}}, {7, 6}, tone(skin, .62, .2, .4));
  }
  c.rect(0, 0, TABLET_W, 84, metal[3])
    .rect(0, 0, TABLET_W, 2, metal[5])
    .rect(0, 0, 2, 84, metal[4])
    .rect(0, 82, TABLET_W, 2, metal[1])
    .rect(TABLET_W - 2, 0, 2, 84, metal[1]);
  c.rect(8, 7, TABLET_W - 16, 68, "#06141a").rect(8, 7, TABLET_W - 16, 8, "#0e2a34").rect(11, 10, 18, 3, SCREEN);
  for (int y = 17; y < 74; y += 2) c.rect(9, y, TABLET_W - 18, 1, "#09202a");
  for (int i = 0; i < 3; i++) c.rect(TABLET_W - 14 - 6 * i, 9, 3, 3, i ? Color("#2a5a66") : "#7cf29a");
  for (int s : {0, 1}) { // thumbs
    // in points from the edge toward the middle of the tablet, so the same three joints bend
    // inward on both sides.
    double x = s ? TABLET_W - 5 : 5, in = s ? -8 : 8;
    c.limb({{x - in, 62}, {x, 56}, {x + in * .6, 48}}, {10, 9, 7}, tone(skin, .72, .25, .35));
  }
  return c.outline(INK);
}

void altar_reading(const View &v) {
  blurred_hall(v);
  constexpr Vec2 GEM{0, -62};
  crystal(v, GEM, 24, 1);
  double scan = GEM.y - 40 + mod(36 * v.t, 80.), top = 16;
  v.rect({-30, scan, 61, 1}, fade(SCREEN, .9)).rect({-34, scan - 2, 69, 5}, fade(SCREEN, .2));
  // The beam widens from 6 to 116 on either side between the crystal and the tablet's upper edge,
  // its rows alternating in strength like a screen's.
  for (double y = GEM.y + 42; y < top; y++) { // what it sees falls onto the screen
    double half = std::floor(6 + 110 * (y - GEM.y - 42) / (top - GEM.y - 42));
    v.rect({-half, y, 2 * half, 1}, fade(SCREEN, int(y) % 2 ? .14 : .07));
  }
  Vec2 at{-TABLET_W / 2, top};
  // Takes back the origin that paint_tablet gave its canvas, so that at is the corner of the
  // tablet and not of the sleeves.
  v.d->pic(sprite("tablet", {}, paint_tablet), at - Vec2{ARMS, 2});

  double x = 18, y = 18;
  // Four words appear each second. The whole text is laid out afresh in every frame, so nothing
  // has to be remembered about how far it has come.
  int shown = int(4 * v.t), n = 0;
  auto word_at = [&] { return at + Vec2{x, y}; };
  for (const std::string &word : split(INSCRIPTION, " ")) {
    std::vector<Texture> runes;
    double wide = 0;
    // The whole word is measured before any rune is drawn, since the line must break ahead of a
    // word that would pass 284.
    for (int r : in_runes(word))
      runes.push_back(sprite("inscription", {r}, paint_small_rune)), wide += runes.back().w();
    if (x + wide > TABLET_W - 16) x = 18, y += 14;
    if (++n > shown) break;
    if (n == shown) v.rect({word_at() + Vec2{0, 13}, Vec2{wide, 1}}, SCREEN);
    for (const Texture &r : runes) v.d->pic(r, word_at()), x += r.w();
    x += 7;
  }
  // The loop leaves n above shown while words are still to come, so the cursor blinks only after
  // the last one: with 21 words, from 5.5 seconds on.
  if (n < shown && v.turn(2, 2) == 0) v.rect({word_at() + Vec2{0, 1}, Vec2{2, 12}}, SCREEN);
}

// Everybody round the dais.

constexpr int FLOOR = 50, STEP = 12, TIERS[] = {236, 192, 148, 104, 64};

Canvas paint_dais(const int *) {
  const Ramp &st = SANDSTONE, &moss = PIX::ramp_colors("moss");
  constexpr int M = TIERS[0] / 2 + 1, HIGH = STEP * 5;
  Canvas c(2 * M + 1, HIGH + 8);
  for (int i = 0; i < 5; i++) {
    // The steps are laid from the widest at the bottom to the narrowest: their tops are at 54, 42,
    // 30, 18 and 6 on the canvas.
    int half = TIERS[i] / 2, top = HIGH - STEP * (i + 1) + 6;
    c.rect(M - half, top, 2 * half + 1, STEP, [&](double dx, double, int x, int y) {
      // The shift differs for each step and each course, so that the joints do not line up from
      // one to the next.
      int row = (y - top) / 6, across = mod(x + 8 * i + 9 * row, 18);
      double shade = .66 - .3 * dx - .02 * (y - top) + .2 * (PIX::noise((x + 8 * i + 9 * row) / 18, y / 6, 69) - .5);
      return (y - top) % 6 == 5 || !across ? st[1] : pick(st, shade, x, y, SOFT);
    });
    c.rect(M - half, top, 2 * half + 1, 1, st[5]);
    for (int x = M - half; x <= M + half; x++)
      if (PIX::noise(x / 3, i, 70) > .55)
        c.rect(x, top, 1, 1 + int(4 * PIX::noise(x, i, 71)), moss[2])
          .set_px(x, top, moss[PIX::noise(x, i, 72) > .4 ? 3 : 4]);
    for (int s : {0, 1}) carve(c, 5 * i + 6 * s, M + (s ? half - 14 : 8 - half), top + 2, 7, GOLD, st[0]);
  }
  return c.outline(INK);
}

struct Guest {
  const char *who;
  int tier; // -1 stands on the floor
  double x;
  int facing;
};
// The place in this list is also the phase of a guest's movements and the order of drawing. The
// names are compared in team, where they choose the pose.
constexpr Guest GUESTS[] = {{"brenn", 2, -64, 1}, {"okafor", 2, 64, -1}, {"arnesen", 1, -86, 1}, {"moss", 1, 86, -1},
  {"varn", -1, -144, 1}, {"pell", 0, 104, -1}, {"sana", -1, -124, 1}, {"rafe", -1, 142, -1}};
// Tier 0 gives row 42 and tier 4 row -6, each STEP higher than the one below, as paint_dais builds
// them.
Vec2 on_tier(int tier, double x) { return {x, FLOOR + 4 - STEP * (tier + 1)}; }

void wrench(const View &v, Vec2 feet, int facing, bool raised) {
  Pen p = v.here(feet + Vec2{facing * (raised ? 8 : 9), raised ? -29 : -19});
  p.rect({0, -6, 1, 7}, "#9aa4b4").rect({-1, -8, 3, 2}, "#9aa4b4").dot({0, -8}, INK);
}

// The explorer with the crystal before the chest.
void holder(const View &v, Vec2 feet, Pose pose = {}) {
  Color sleeve = PIX::shift(GameState::suit_color(), -.2);
  // Follows the bob of the pose, so that crystal, sleeves and gloves move with the body. They are
  // drawn after the person and lie before the chest.
  Vec2 gem = feet - Vec2{0, 17 - pose.bob};
  v.light(gem, {56, 48}, fade(TEAL, .5)).light(gem, {26, 26}, fade(TEAL, .6));
  person(v, my_look(), feet, pose, {.front = true});
  for (int s : {-1, 1})
    v.rect({gem.x + (s < 0 ? -7 : 4), gem.y + 1, 4, 2}, sleeve)
      .rect({gem.x + (s < 0 ? -6 : 4), gem.y - 1, 2, 3}, GLOVE);
  v.pic(sprite("crystal", {4, v.turn(4, PULSES)}, paint_crystal), gem);
}

void team(const View &v, bool cheer) {
  double t = v.t;
  hall(v, FLOOR);
  v.pic(sprite("dais", {}, paint_dais), {0, FLOOR - 29});
  for (int i = 0; i < int(std::size(GUESTS)); i++) {
    const Guest &g = GUESTS[i];
    std::string_view who = g.who;
    auto is = [&](auto... names) { return ((who == names) || ...); };
    bool tablet = is("okafor", "moss", "arnesen"), raised = false;
    double ground = 0;
    Vec2 feet = g.tier < 0 ? Vec2{g.x, FLOOR + 3} : on_tier(g.tier, g.x);
    Pose p{.lean = .03 * std::sin(t * (.7 + .09 * i) + 2.1 * i),
      .bob = double(std::sin(2 * t + 1.3 * i) > .5),
      .arm_back = {.1, .25},
      .arm_front = {-.05, .3}};
    if (tablet) p.arm_front = {int(5 * t + i) % 7 ? 1. : 1.12, 1.2};
    if (is("rafe")) p.arm_front = {.7, .9};

    if (!cheer) { // they change their minds about how to stand
      // A stance lasts 2.6 seconds and the guests are .37 of one apart, so they do not change
      // together. Stances 1 and 3 keep the pose from above.
      int turn = int(t / 2.6 + .37 * i) % 4;
      if (turn == 0 && !tablet && !is("rafe")) p.arm_front = {.6 + .15 * std::sin(7 * t + i), 1}, p.lean = .08;
      if (turn == 2 && !is("brenn")) p.lean = -.07, p.head_tilt = -1;
      if (is("brenn")) p.arm_back = {-.35, -.6}, p.arm_front = {-.3, -.5};
    } else {
      double beat = 3 * t + .8 * i;
      bool hop = int(beat) % 2;
      if (is("brenn")) { // he had to sit down
        bool laugh = int(6 * t) % 3 == 0;
        // Seated, the feet hang 7 rows below the step, so ground is -7. Feet plus ground give the
        // level that a guest rests on, and the hop below keeps to the same rule with 3 and a lift
        // of 3.
        feet = on_tier(0, -20) + Vec2{0, 7}, ground = -7;
        p = {.lean = .1 + .04 * laugh,
          .bob = double(laugh),
          .legs = {PI / 2, PI / 2, PI / 2 - .15, PI / 2 - .1},
          .arm_back = {1.3, -.5},
          .arm_front = {1.4, -.6},
          .eye = "closed"};
      } else if (is("pell", "sana", "varn")) {
        double pump = .25 * std::sin(PI * beat);
        ground = 3 * hop;
        feet.y -= ground;
        p.arm_front = {1.6 + pump, 0}, p.arm_back = {-2.3 - pump, 0}, p.lean = -.06; // the face stays free
        if (hop) p.legs = {.35, .9, -.25, .5};
      } else if (is("okafor", "moss")) {
        // A raised tablet is taken from the person and drawn by hand above the head further down;
        // otherwise it would show twice.
        raised = true;
        p.arm_front = {2, .2}, p.arm_back = {.4 + .2 * std::sin(2 * beat), .6}, p.lean = -.05;
      } else if (is("arnesen")) {
        bool clap = int(8 * t + i) % 2;
        tablet = false;
        p.arm_front = {.9, clap ? .9 : .4}, p.arm_back = {.8, clap ? 1. : .6};
      } else {
        p.arm_front = {2 + .15 * std::sin(8 * t), .6}, p.arm_back = {.3, .5};
      }
    }
    person(v, PERSON::look(g.who), feet, p, {.facing = g.facing, .tablet = tablet && !raised, .ground = ground});
    if (raised)
      v.here(feet + Vec2{9 * g.facing - (g.facing < 0 ? 3 : 2), -32})
        .rect({0, 0, 6, 5}, INK)
        .rect({1, 1, 4, 3}, SCREEN);
    if (is("rafe")) wrench(v, feet, g.facing, cheer);
  }
  // Comes last, so the explorer and the crystal's light lie over the guests.
  holder(v, on_tier(4, 0));
}
void altar_team(const View &v) { team(v, false); }
void altar_cheer(const View &v) { team(v, true); }

void altar_held(const View &v) {
  constexpr int GROUND = 30;
  hall(v, GROUND);
  double t = v.t;
  person(v, PERSON::look("brenn"), {-22, GROUND + 4},
    {.lean = .04, .arm_back = {-.2, .3}, .arm_front = {.55 + .12 * (int(5 * t) % 4 == 1), 1}, .head_tilt = -.1});
  Vec2 me{18, GROUND + 4};
  // Closes the eyes once, for about a third of a second, early in the panel.
  bool breath = std::sin(1.8 * t) > .3, moved = t > 2 && t < 2.35;
  holder(v, me, {.bob = double(breath), .eye = moved ? "closed" : "open"});
  for (int i = 0; i < 5; i++) {
    // The five sparks circle on a flat oval. Those with a positive sine are on its near side and
    // brighter, which makes the ring seem to go round. The 17 matches the height at which holder
    // puts the crystal.
    double a = TAU * i / 5 + .8 * t;
    v.dot(me + Vec2{0, breath - 17.} + polar(a) * Vec2{14, 5}, fade(GLEAM, std::sin(a) > 0 ? .9 : .3));
  }
}

// Has to stand above the rows: they copy it, and objects at this level are set up in the order in
// which they are written.
const std::vector<Emit> MOTES{GOLDEN_MOTES};
const Rows<Tableau> here{{"altar_lift", altar_lift, MOTES, 2}, {"altar_runes", altar_runes, MOTES},
  {"altar_reading", altar_reading, MOTES}, {"altar_team", altar_team, MOTES, 2}, {"altar_cheer", altar_cheer, MOTES, 2},
  {"altar_held", altar_held, MOTES, 3}};
} // namespace
