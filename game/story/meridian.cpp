// The ring station, and what somebody keeps writing on its dock wall.
#include "game/fx/pixel_font.hpp"
#include "game/story/cast.hpp"

namespace {
constexpr Color WINDOW = "#ffe0a0", PAINT = "#e8e2d0";

Canvas paint_station(const int *) {
  // M is the middle of the canvas, so the picture's centre is the ring's centre. The scene writes
  // the radii 150 and 40 again for its lamps; change them together.
  constexpr Vec2 M{170, 112}, RING{150, 40};
  const Ramp steel{"#10141e", "#222a3a", "#3c4860", "#62728c", "#93a4ba", "#ccd8e4"};
  Canvas c(341, 224);
  // Draws one half of the ring at a time, so that spokes and spindle can go between: the far half
  // first, the near half last. Rows grow downward, so a positive sine is the near side.
  auto ring = [&](bool near) {
    // At 2400 steps two neighbours are at most about .4 pixels apart, which leaves no gaps in the
    // ring.
    for (int i = 0; i < 2400; i++) {
      double a = TAU * i / 2400;
      if ((std::sin(a) > 0) != near) continue;
      // 24 sections of 100 steps each, the first three of them darkened as a joint.
      int wide = near ? 8 : 5, part = i % 100;
      Vec2 p = M + polar(a) * RING;
      for (int d = -wide; d <= wide; d++) {
        double shade = .62 - .3 * std::cos(a) - .3 * d / wide - (near ? 0 : .26);
        if (part < 3) shade -= .2;
        if (d == -wide) shade += .25;
        Rgba face = pick(steel, shade, int(p.x), int(p.y) + d, SOFT);
        bool lit = (d == -2 || d == 2) && part % 12 < 5 && PIX::noise(i / 12, d, 343) > (near ? .35 : .55);
        c.set_px(int(p.x), int(p.y) + d, lit ? to8(near ? WINDOW : darken(WINDOW, .45)) : face);
      }
    }
  };
  ring(false);
  for (int i = 0; i < 4; i++) // spokes
    for (int d = -2; d <= 2; d++) {
      Vec2 end = M + polar(PI / 4 + i * PI / 2) * RING;
      // The five rows take the colours 3, 3, 3, 2 and 1, so the spoke is shaded underneath.
      c.line(M + Vec2{0, d}, end + Vec2{0, d}, steel[size_t(3 - (d > 0) - (d == 2))]);
    }
  for (int y = 8; y < 216; y++) { // the spindle
    // Tapers to 6 at both ends and is 20 wide from row 20 to row 199. It never gets to zero, which
    // the division by half below relies on.
    int half = int(min(20, min(6 + (y - 8) * 1.2, 6 + (215 - y) * .9)));
    for (int x = -half; x <= half; x++) {
      double u = double(x) / half, shade = .6 - .36 * u - .18 * u * u - (y % 16 < 1 ? .22 : y % 16 == 1 ? -.1 : 0);
      // mod is used because x runs below zero, where % would give negative remainders and crowd
      // the windows on the left.
      bool lit =
        (y % 16 == 7 || y % 16 == 10) && mod(x, 4) < 2 && abs(x) < half - 3 && PIX::noise(x / 4, y / 3, 8) > .4;
      c.set_px(int(M.x) + x, y, lit ? to8(WINDOW) : pick(steel, shade, x + 200, y, SOFT));
    }
  }
  for (int y : {58, 168}) // arms with berths, some of them taken
    for (int s : {-1, 1}) {
      c.rect(int(M.x) + (s < 0 ? -62 : 20), y, 42, 3, steel[3])
        .rect(int(M.x) + (s < 0 ? -62 : 20), y + 2, 42, 1, steel[1]);
      c.oval({M.x + s * 62, y + 1}, {12, 6}, tone(steel, .62, .2, .35));
      // True for the upper left and the lower right berth only, since s and y - 100 must have the
      // same sign.
      if (s * (y - 100) > 0)
        c.rect(int(M.x) + s * 40 - 9, y + 4, 18, 5, "#c87838").rect(int(M.x) + s * 40 - 9, y + 4, 18, 1, "#f0b070");
    }
  for (int x = -16; x <= 16; x++) c.rect(int(M.x) + x, 2 + x * x / 34, 1, 2, steel[x < 0 ? 5 : 3]); // a dish
  c.line({M.x, 4}, {M.x, 10}, steel[3], 2);
  ring(true);
  return c.outline(INK);
}

void station(const View &v, Vec2 at) {
  v.pic(sprite("meridian", {}, paint_station), at);
  for (int i = 0; i < 6; i++) {
    bool lit = std::sin(3 * v.lasting + 1.3 * i) > .2;
    // The angles run from .35 to 2.8, all on the near half, and 12 down puts the lamps just under
    // the ring's 8 pixel half width.
    Vec2 lamp = floor(at + polar(.35 + i * .49) * Vec2{150, 40} + Vec2{0, 12});
    if (lit) v.light(lamp, {10, 10}, fade("#ff6a5a", .6));
    v.rect({lamp, Vec2{2, 2}}, lit ? Color("#ff6a5a") : "#5a1a1a");
  }
  auto craft = [&](Vec2 p, double size, int way) {
    v.here(p)
      .rect({0, 0, 5 * size, 2 * size}, "#c8ccd4")
      .rect({0, 0, 5 * size, size}, "#f0f4f8")
      .rect({way > 0 ? -2 : 5 * size, size / 2, 2, 1}, "#7ab8ff");
  };
  // Each course runs from 0 to 1 and begins anew; the added parts have all three craft already
  // under way at the start.
  double in = mod(.08 * v.lasting + .35, 1.), out = mod(.11 * v.lasting + .4, 1.), slow = mod(.03 * v.lasting + .2, 1.);
  craft(at + Vec2{-320 + 240 * in, -90 + 60 * in}, 2, 1);
  craft(at + Vec2{60 + 240 * out, 70 - 50 * out}, 1, 1);
  craft(at + Vec2{330 - 300 * slow, -40 - 20 * slow}, 1, -1);
}
void sunrise(const View &v) { // the side that costs extra
  v.light({-330, -70}, {360, 300}, fade("#ffb870", .34))
    .light({-330, -70}, {190, 170}, fade("#ffe0a8", .7))
    .light({-330, -70}, {90, 90}, {});
}

void meridian(const View &v) {
  sunrise(v);
  v.pic(ice_disc(34), {236, -84});
  station(v, {30, -6});
}

// The dock wall: panels, rust, and the pale places where it was scrubbed.

constexpr int WALL = 400, QUAY = 90; // its width; the row of its foot, from the heart of the picture
// Used for the painting of the words and again by the scene for the drips and the reply, which
// therefore fit only while the wall is drawn at the picture's corner.
constexpr Vec2 WORDS{22, 44};        // on the wall

// Painted by hand, with a broad brush, in the night.
void write(Canvas &c, std::string_view words, Vec2 at, double size, Color color) {
  // Doubled twice with smoothed corners before size is applied, so at 1.5 one dot of the font
  // becomes 6 pixels.
  auto letters = PixelFont::scale2x(PixelFont::scale2x(PixelFont::mask(words)));
  // Two pixels of margin on every side, because waver and thickness carry the paint past the
  // letters.
  for (int y = -2; y < letters.h * size + 2; y++)
    for (int x = -2; x < letters.w * size + 2; x++) {
      double wave = 1.6 * (PIX::snoise(x, y, 5, 9) - .5), thick = size * (.85 + .7 * PIX::snoise(x, y, 6, 14));
      bool ink = false;
      // A pixel is inked if it or a neighbour at the brush's thickness, in any of four directions,
      // belongs to a letter. That fattens the strokes unevenly, as the thickness varies from place
      // to place.
      for (double d : {-thick, 0., thick})
        ink |= letters.at(int((x + wave + d) / size), int((y + wave) / size)) ||
          letters.at(int((x + wave) / size), int((y + wave + d) / size));
      double dry = PIX::snoise(x * .4, y * 3, 7, 4); // the brush ran out here and there
      if (ink)
        c.set_px(int(at.x) + x, int(at.y) + y, dry > .82 ? darken(color, .3) : dry < .25 ? lighten(color, .2) : color);
    }
}
Canvas paint_wall(const int *) {
  const Ramp steel{"#141a24", "#263040", "#3c4a5c", "#56687a", "#7488a0", "#9eb2c4"};
  Canvas c(paint(WALL + 30, int(View::ALL.h), [&](int x, int y) -> Color {
    // Turns the quay's row in the scene into a row of this picture, whose upper edge is the
    // view's.
    int foot = QUAY - int(View::ALL.y);
    if (y >= foot + 8) return {0, 0, 0, 0};
    if (x > WALL + 6 * PIX::noise(0, y / 30, 3)) return {0, 0, 0, 0};
    int px = mod(x, 50), py = mod(y, 36);
    double shade = .5 - y / 900. + .1 * (PIX::noise(x / 50, y / 36, 344) - .5) + .1 * (PIX::snoise(x, y, 9, 6) - .5) -
      .3 * x / WALL + .08;
    if (!px || !py) shade -= .25;
    if (px == 1 || py == 1) shade += .14;
    if ((px == 5 || px == 45) && py % 9 == 5) shade += .25;
    // The scrubbing fades to nothing 90 rows above and below row 110. There a noise of .34 is
    // enough to show a pale place, but at row 65 it takes .68.
    double scrubbed = PIX::snoise(x, y * 1.6, 12, 44) * (1 - abs(y - 110) / 90.);
    if (scrubbed > .34) shade += .1;
    if (y > foot - 14)
      return ((x + y) / 10) % 2 ? darken(Color("#e0b020"), .2 + .4 * PIX::snoise(x, y, 4, 5)) : "#1a1a1a";
    // Stretched ten times as far down as across, so the rust runs in streaks.
    double rust = PIX::snoise(x * 2.2, y * .22, 14, 11);
    Color p = pick(steel, shade, x, y, SOFT);
    return rust > .72 && py > 3 ? mix(p, Color("#8a4a28"), .45) : p;
  }));
  // Written on a canvas apart and then blended, so that an alpha of .1 leaves the steel visible;
  // the fresh words go on after it and cover it.
  for (Vec2 at : {Vec2{34, 24}, {8, 78}, {70, 60}}) { // what was scrubbed off can still be read
    Canvas ghost(c.width, 200);
    write(ghost, "KEEP IT", at, 1.35, {.75, .82, .9, .1});
    c.image.blend(ghost.image, {0, 0, ghost.width, ghost.height}, {});
  }
  write(c, "KEEP IT", WORDS, 1.5, PAINT);
  write(c, "SHUT", WORDS + Vec2{44, 54}, 1.5, PAINT);
  return c;
}
Canvas paint_reply(const int *) {
  Canvas c(230, 50);
  write(c, "BOTH SIDES.", {4, 4}, .8, PAINT);
  return c;
}
Canvas paint_quay(const int *) {
  const Ramp steel{"#0c1018", "#1a2230", "#2c384a", "#435468", "#6a7e94"};
  return Canvas(paint(640, 140, [&](int x, int y) -> Color {
    if (y < 2) return steel[4];
    double far = 6 / (y + 4.), across = (x - 250) * far;
    // A cross joint falls where the whole part of 30 * far differs from that of the row above: at
    // y = 57 it goes from 3 to 2. The joints thus spread out toward the viewer as the planks do.
    bool joint = mod(across, 3.) < .12 || int(30 * far) != int(30 * 6 / (y + 3.));
    return joint ? steel[0] : pick(steel, .6 - y / 150. + .1 * (PIX::snoise(x, y * 3, 4, 6) - .5), x, y, SOFT);
  }));
}

void meridian_wall(const View &v) {
  // One scene serves two moments, and its words tell them apart: with the reply on the wall, the
  // woman and her rope are left out.
  bool second = holds(v.words, "BOTH SIDES");
  sunrise(v);
  station(v, {232, -50});
  Vec2 corner = View::ALL.at(), words = corner + WORDS;
  v.d->pic(sprite("dock_wall", {}, paint_wall), corner);
  for (int i = 0; i < 12; i++) { // the paint runs
    // The runs are drawn here and not in the wall's picture because they grow, by up to 12 pixels.
    // The second time they start nearly full, at 10.
    double run = 5 + 16 * PIX::noise(i, 3, 342) + (second ? 10 : 3 * min(v.lasting, 4));
    v.rect({words.x + 6 + (i < 6 ? 0 : 44) + (i < 6 ? 230 : 136) * PIX::noise(i, 2, 342), words.y + (i < 6 ? 40 : 94),
             i % 3 ? 1 : 2, run},
      fade(PAINT, second ? .7 : 1));
  }
  if (second) {
    Texture reply = sprite("both_sides", {}, paint_reply);
    // The reply appears from left to right. Source and target have the same width, so it is
    // uncovered, not stretched, and a drip waits until the writing has passed it.
    double k = min(v.t / 1.6, 1), shown = std::ceil(reply.w() * k);
    Vec2 at = words + Vec2{20, 110};
    v.d->part(reply, {0, 0, shown, reply.h()}, {at, {shown, reply.h()}});
    for (int i = 0; i < 6; i++)
      if (double x = 10 + 190 * PIX::noise(i, 5, 343); x < shown)
        v.rect({at.x + x, at.y + 26, 1, 3 + 6 * PIX::noise(i, 6, 343) + 1.6 * min(v.t, 4)}, PAINT);
  }

  // Drawn after the wall to cover the 8 rows that reach below the quay's edge.
  v.d->pic(sprite("quay", {}, paint_quay), Vec2{corner.x, QUAY});
  v.light({-120, QUAY + 8}, {170, 14}, fade("#ffd890", .3));
  // If this same scene came before, the player turns from the wall to the woman.
  bool listens = !second && v.before == "meridian_wall";
  person(v, my_look(), {70, QUAY + 18}, {.head_tilt = listens ? 0 : -.5}, {.facing = listens ? 1 : -1});
  if (second) return;
  // One swing drives her lean, both arms in opposite directions and the height of her hand, so the
  // rope's end stays with her.
  double haul = .3 * std::sin(2.2 * v.t);
  Vec2 feet{118, QUAY + 20}, hand = feet + Vec2{-8, -14 + 2 * haul};
  for (double x = hand.x; x < 320; x++) { // her rope goes up to a ship that one doesn't see
    // The rope rises 50 in all but sags by 22 in the middle, where it is only 3 pixels above her
    // hand.
    double k = (x - hand.x) / (320 - hand.x);
    v.rect(
      {x, std::round(hand.y - 50 * k + 22 * std::sin(PI * k)), 1, 2}, int(x) % 4 < 2 ? Color("#b89a66") : "#6e583a");
  }
  person(v, PERSON::look("lise"), feet,
    {.lean = .05 * haul,
      .arm_back = {.9 - haul, .6},
      .arm_front = {.9 + haul, .6},
      .head_tilt = v.t > 3 && v.t < 5 ? -1 : 0.},
    {.facing = -1});
}

// The second name is also compared with v.before above, so it must be changed in both places.
const Rows<Tableau> here{{"meridian", meridian}, {"meridian_wall", meridian_wall}};
} // namespace
