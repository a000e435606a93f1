// What shots look like. Each is a few small pictures by its style, its colours, its size and where it heads.
#include "game/fx/fx.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr Color HOT = "#fffbe8", EDGE = "#1a1420", BRIGHT = "#fffff8";
// TRAIL_LIFE is in seconds, FRAMES in pictures a second.
constexpr double TRAIL_LIFE = .22, FRAMES = 16;
// A full turn in steps of 22.5 degrees.
constexpr int HEADINGS = 16;

// The order is shared with COUNT below and RULES in paint_shot: a new style needs its entry at the
// same place in all three.
enum Style { BOLT, NEEDLE, LANCE, PLASMA, CHARGE, NOVA, FIRE, ICE, DROP, ORB };
constexpr int COUNT[] = {2, 2, 2, 4, 4, 6, 3, 4, 2, 2}; // frames of each

// A pixel as a painter sees it: where on the canvas, how far along the heading, across it and from the middle; in radii
// along and away.
struct Dot {
  int x, y;
  // In pixels; the rules scale them by the radius. s has no sign, so both flanks look alike,
  // except for ICE.
  double a, s, d;
};
struct Look {
  // Without an accent both ramps come from the main colour.
  Ramp ramp, second;
  Color color, accent;
  double r;
  int frame;
  // The same pixel in the same frame gets the same noise, so a picture can be painted again alike.
  // In frame 0 the seed makes no difference.
  double crackle(Dot p, int seed) const { return PIX::noise(p.x, p.y, seed * frame); }
};
using Pixel = std::optional<Color>;
constexpr Pixel NONE = std::nullopt;
// Shifted by the frame, the pattern moves along x, and a thinned tail seems to flicker.
double thin(Dot p, int shift = 0) { return PIX::dither(p.x + shift, p.y); }

Pixel bolt(const Look &l, Dot p) {
  double r = l.r;
  // Behind the body only a checkered line of sparks is left, which swaps its squares with each
  // frame.
  if (p.a < -2.2 * r) return p.a > -3 * r && p.s < .6 && (p.x + p.y + l.frame) % 2 ? Pixel(l.ramp[2]) : NONE;
  // Full width ahead of -.8 r, then narrower down to .3 of it. With r = 4 the half width is 3 at
  // the front and .9 at the tail. Past .85 r the distance is taken from a point, which rounds the
  // nose; it ends at 1.6 r.
  double half = .75 * r * clamp((p.a + 2.2 * r) / (1.4 * r), .3, 1), nose = p.a - .85 * r;
  double t = (nose > 0 ? std::hypot(nose, p.s) : p.s) / half;
  if (t > 1 || (p.a < -1.2 * r && thin(p, 2 * l.frame) < .4)) return NONE;
  return t <= .35 ? p.a > -.4 * r ? HOT : Color(l.ramp[4]) : t <= .75 ? l.color : Color(l.ramp[1]);
}
Pixel needle(const Look &l, Dot p) {
  double r = l.r;
  // The width is fixed in pixels: a larger radius makes a needle longer, not thicker.
  if (p.s > 1.1 || p.a < -2.6 * r || p.a > 1.4 * r || (p.a < -1.6 * r && (p.x + p.y + l.frame) % 2)) return NONE;
  return p.s < .5 && p.a > -.5 * r ? HOT : p.a > -1.6 * r ? l.color : Color(l.ramp[2]);
}
Pixel lance(const Look &l, Dot p) {
  // Widest at the middle, it closes 1.6 r ahead and 2.4 r behind. Beyond these ends half is
  // negative, and the next test has to catch that before it is divided by.
  double r = l.r, half = .85 * r * (p.a > 0 ? 1 - p.a / (1.6 * r) : 1 + p.a / (2.4 * r));
  if (half <= 0 || p.s > half)
    return p.a < -2.4 * r && p.a > -3.4 * r && p.s < .8 && (p.x + p.y + l.frame) % 2 ? Pixel(l.color) : NONE;
  double t = p.s / half;
  return t <= .35 ? HOT : t <= .75 ? l.color : Color(l.ramp[1]);
}
Pixel charge(const Look &l, Dot p) {
  // The noise throws hot specks into the ball and loose sparks up to 1.4 r round it.
  double r = l.r, t = p.d / r, spark = l.crackle(p, 31);
  if (t <= 1)
    return t < .35 || (t > .4 && spark > .86) ? HOT : t < .6 ? Color(l.ramp[4]) : t < .85 ? l.color : Color(l.ramp[2]);
  if (t <= 1.4 && spark > .82) return spark > .92 ? Color(l.ramp[4]) : l.color;
  // 0 at the middle, 1 at the tail's end. The tail narrows with it and loses more pixels: halfway
  // along, those with a pattern value under .45 go.
  double back = -p.a / (2.6 * r);
  if (back < 0 || back > 1 || p.s > .75 * r * (1 - back) || thin(p, l.frame) < .9 * back) return NONE;
  return back < .4 ? l.color : Color(l.ramp[2]);
}
Pixel fire(const Look &l, Dot p) {
  double r = l.r, back = -p.a / (2.4 * r), heat = 1 - p.d / (.8 * r);
  if (heat < 0) {
    // The tail sways by a sine. Three frames of 2.1 make 6.3, almost a full turn, so the last
    // picture leads into the first.
    double wobble = abs(p.s - std::sin(.9 * p.a + 2.1 * l.frame));
    if (back < 0 || back > 1 || wobble > .8 * r * (1 - back)) return NONE;
    if (back > .5 && PIX::dither(p.x, p.y + 2 * l.frame) < .5) return NONE;
    // The tail starts cooler than the ball's heart and cools to nothing; the ball itself runs from
    // 1 in the middle to .45 at its rim. One scale of heat then colours both.
    heat = .55 * (1 - back);
  } else
    heat = .45 + .55 * heat;
  return heat > .7 ? HOT : heat > .45 ? Color("#ffdc50") : heat > .2 ? l.color : Color(l.ramp[1]);
}
Pixel ice(const Look &l, Dot p) {
  // Four frames make a quarter turn, after which a star of four points looks the same again.
  double r = l.r, turn = l.frame * PI / 8 + PI / 4;
  Vec2 at = Vec2{p.a, p.s}.turned(turn);
  double u = abs(at.x), v = abs(at.y);
  if (min(u, v) < .6 && max(u, v) <= 1.2 * r) return HOT;
  // The lesser of two crossed diamonds, each 1.5 r long and .45 r wide; up to 1 the pixel lies in
  // the star.
  double star = min(u / (1.5 * r) + v / (.45 * r), v / (1.5 * r) + u / (.45 * r));
  if (star <= 1) return star > .8 ? Color(l.ramp[1]) : star > .4 ? l.color : Color(l.ramp[4]);
  return u + v < .9 * r ? Pixel(l.ramp[3]) : NONE;
}
Pixel drop(const Look &l, Dot p) {
  // Round ahead of the middle, a cone behind it that closes at -2.2 r.
  double r = l.r, t = p.a > 0 ? p.d / r : p.s / (r * (1 + p.a / (2.2 * r)));
  if (p.a < -2.2 * r || t > 1) return NONE;
  // Light and shade go by x and y on the canvas, not by the heading: the glint stays at the upper
  // left wherever the drop flies.
  if (std::hypot(p.x + .35 * r, p.y + .35 * r) < .3 * r + .4 * l.frame) return BRIGHT;
  return Color(pick(l.ramp, .6 - (p.x + p.y) / (3 * r), p.x, p.y));
}
Pixel orb(const Look &l, Dot p) {
  double r = l.r;
  // Outside the ball only the arms of a cross remain, up to 1.5 r along the heading and across it.
  if (p.d > r) return min(p.s, abs(p.a)) < .6 && p.d <= 1.5 * r ? Pixel(l.ramp[3]) : NONE;
  if (std::hypot(p.x + .3 * r, p.y + .3 * r) < .35 * r) return BRIGHT;
  return Color(pick(l.ramp, .75 - (p.x + p.y) / (3 * r) - .3 * p.d / r, p.x, p.y));
}
Pixel plasma(const Look &l, Dot p) {
  // Built like the bolt, but longer: from -2.8 r to a round nose that ends at 1.8 r.
  double r = l.r, half = .85 * r * clamp((p.a + 2.8 * r) / (2 * r), .2, 1), nose = p.a - .95 * r;
  double out = nose > 0 ? std::hypot(nose, p.s) : p.s, t = out / half;
  if (p.a >= -2.8 * r && t <= 1) {
    if (p.a < -1.6 * r && thin(p, 3 * l.frame) < .45) return NONE;
    return t > .8               ? Color(l.ramp[0])
      : t > .5                  ? Color(l.ramp[2])
      : t > .2 || p.a < -.6 * r ? Color(l.ramp[4])
                                : Color("#fff4ff");
  }
  // A faint skin just outside the body. It is not opaque, so neither rim nor helix takes it for
  // solid.
  if (p.a > -1.7 * r && out - half < 1.2) return fade(l.ramp[1], .35);
  double spark = l.crackle(p, 17);
  // Loose sparks trail as far as -4.6 r, which is why paint_shot gives this style a larger canvas.
  if (p.a > -2.8 * r || p.a < -4.6 * r || p.s > .8 * r || spark < .82) return NONE;
  return Color(spark > .91 ? l.second[3] : l.ramp[3]);
}
Pixel nova(const Look &l, Dot p) {
  double r = l.r, t = p.d / r, spin = l.frame * TAU / 6, spark = l.crackle(p, 29);
  Vec2 on = Vec2{double(p.x), double(p.y)}.turned(spin / 2); // a tilted ring about the core
  // An ellipse 1.35 r long and .45 of that high. Dividing by .45 stretches heights more than
  // twofold, so the flat stretches above and below need the larger tolerance, or they would break
  // up.
  bool ring = abs(std::hypot(on.x, on.y / .45) - 1.35 * r) < (abs(on.y) > .3 * r ? 1.4 : .8);
  // The near half is painted before the core is asked, the far half only after it: so the ring
  // passes before the core and behind it.
  if (ring && on.y > 0) return Color(l.second[spark > .5 ? 4 : 3]);
  if (t <= 1) {
    // The sine of three times the angle gives three arms, bent by the distance; over six frames
    // they move through one whole period.
    double arm = abs(std::sin(3 * std::atan2(p.y, p.x) + spin) * r - 1.4 * (p.d - .2 * r));
    if (arm < .7 && t > .35 && spark > .3) return Color(l.second[4]);
    return t < .3 ? Color("#f4fffd") : Color(l.ramp[t < .55 ? 4 : t < .8 ? 3 : 1]);
  }
  if (t <= 1.25 && spark > .8) return Color(spark > .9 ? l.second[4] : l.ramp[4]);
  if (ring) return Color(l.second[2]);
  double back = -p.a / (2.8 * r);
  if (back < 0 || back > 1 || p.s > .85 * r * (1 - back) || thin(p, l.frame) < .9 * back) return NONE;
  // Every third step along the tail is a stripe. As the frame grows they run backwards, and six
  // frames fit that period twice.
  if (mod(int(std::lround(p.a)) + l.frame, 3) == 0) return Color(l.second[3]);
  return Color(l.ramp[back < .3 ? 3 : 1]);
}

// Two strands of the second colour wind about the body; the far half of each turn lies behind it.
void helix(Canvas &c, const Look &l, double turn) {
  double r = l.r;
  // The far halves go first, so that the near ones can cross them.
  for (bool near : {false, true})
    for (int strand = 0; strand < 2; strand++)
      for (double a = -3.6 * r; a < 1.8 * r - .5; a += .25) {
        // A quarter turn a frame closes after the four frames of PLASMA; the second strand runs
        // half a turn behind the first. They swing out to 1.15 r, beyond the body's .85 r, or the
        // far halves would not show.
        double phase = .42 * a + l.frame * PI / 2 + strand * PI, side = std::sin(phase);
        Vec2 at = round(Vec2{a, side * 1.15 * r}.turned(turn));
        // A far piece gives way to whatever is already opaque there.
        if ((std::cos(phase) > 0) != near || (!near && c.get_px(int(at.x), int(at.y)).a == 255)) continue;
        c.dot(at, !near ? Color(l.second[2]) : abs(side) < .45 ? Color("#eafffb") : Color(l.second[4]));
      }
}

// A dark edge, or pale ones vanish before snow and sky. Sparks and thinned tails have none.
void rim(Canvas &c) {
  // Read from a copy: edge pixels set on the way would otherwise count as solid and grow edges of
  // their own.
  const Canvas was = c;
  auto solid = [&](int x, int y) { return was.get_px(x, y).a == 255; };
  auto beside = [](int x, int y, auto what) {
    return what(x - 1, y) + what(x + 1, y) + what(x, y - 1) + what(x, y + 1);
  };
  // Two solid neighbours at least, counted along rows and columns. A pixel in a checkered tail has
  // none there and gets no edge.
  auto body = [&](int x, int y) { return solid(x, y) && beside(x, y, solid) > 1; };
  for (int y = -c.oy; y < c.height - c.oy; y++)
    for (int x = -c.ox; x < c.width - c.ox; x++)
      if (!solid(x, y) && beside(x, y, body)) c.set_px(x, y, EDGE);
}

// style color accent radius frame heading
Canvas paint_shot(const int *k) {
  constexpr Pixel (*RULES[])(const Look &, Dot) = {bolt, needle, lance, plasma, charge, nova, fire, ice, drop, orb};
  Color color = unpack(k[1]), accent = unpack(k[2]);
  // Below 2 the shapes would fall apart, so smaller radii are painted as 2.
  Look l{hue_ramp(color), hue_ramp(accent.a > 0 ? accent : color), color, accent, max(k[3], 2) * 1., k[4]};
  // Room for the longest tail and the edge: with a radius of 5 that is 16 + 3 = 19 to each side,
  // for PLASMA 23 + 3 = 26. The odd width leaves one pixel exactly in the middle.
  int half = int(std::ceil((k[0] == PLASMA ? 4.6 : 3.2) * l.r)) + 3;
  double turn = k[5] * TAU / HEADINGS;
  Canvas c(2 * half + 1, 2 * half + 1, {half, half});
  for (int y = -half; y <= half; y++)
    for (int x = -half; x <= half; x++) {
      // The pixel is turned back by the heading, so each rule can paint as if the shot flew to the
      // right. Noise, dither and light still get the unturned x and y.
      Vec2 on = Vec2{x, y}.turned(-turn);
      if (Pixel p = RULES[k[0]](l, {x, y, on.x, k[0] == ICE ? on.y : abs(on.y), std::hypot(x, y)})) c.set_px(x, y, *p);
    }
  // Before the rim, so that the strands get their dark edge too.
  if (k[0] == PLASMA) helix(c, l, turn);
  k[0] == DROP || k[0] == ORB ? void(c.outline(INK)) : rim(c);
  return c;
}

// A cut: a crescent that sweeps open, then thins out. color radius frame way heavy chained heading
Canvas paint_cut(const int *k) {
  Color color = unpack(k[0]);
  Ramp ramp = hue_ramp(color);
  int r = k[1], frame = k[2], half = r + 5;
  bool heavy = k[4], chained = k[5];
  // Half the angle of the crescent in radians: a heavy cut covers 3.5, well over half a circle.
  double turn = k[6] * TAU / HEADINGS, span = heavy ? 1.75 : chained ? 1.45 : 1.2;
  // Frame 0 stops shortly past the heading, the later ones sweep through to the end.
  double end = frame ? span : chained ? .1 : .2, broad = heavy ? 13 : chained ? 10 : 8;
  return Canvas(paint(2 * half + 1, 2 * half + 1, [&](int px, int py) -> Pixel {
    int x = px - half, y = py - half;
    // Measured from the heading; k[3] flips the sign, so the cut can sweep either way round.
    double a = turn_between(turn, std::atan2(y, x)) * k[3], d = std::hypot(x, y);
    double along = (a + span) / (end + span), depth = r + 2 - d;
    if (along < 0 || along > 1 || depth < 0) return NONE;
    // Thickest halfway along and nothing at both tips, hence the floor of .01 under the division.
    // A heavy cut is 13 px thick there, in its last frame 7.15.
    double thick = broad * std::sin(along * PI) * (frame == 2 ? .55 : 1), in = depth / max(thick, .01);
    double grain = PIX::dither(px, py);
    // Cells of about 4 px along the arc and 2 px deep share one value, so whole streaks drop out.
    // The 99 keeps the number above zero, where int would otherwise merge two cells into one.
    bool torn = frame == 2 && PIX::noise(int(a * r / 4 + 99), int(depth / 2), 5) < .45; // into streaks
    if (depth > thick + 1 || (in > 1 && grain > .4) || torn) return NONE;
    return in < .2 ? Color{} : in < .45 ? Color(ramp[4]) : in < .8 ? color : Color(ramp[1]);
  }));
}

Canvas paint_spark(const int *k) { // color radius spin
  int half = k[1] + 3;
  // A line through the middle looks the same after half a turn, so four steps of an eighth are
  // enough.
  Vec2 tip = polar(k[2] * PI / 4, k[1] + 2);
  Canvas c(2 * half + 1, 2 * half + 1, {half, half});
  c.line(-tip, tip, unpack(k[0])).rect(0, 0, 2, 2, Color{});
  return c;
}
Canvas paint_stone(const int *k) { // color accent radius step
  Color color = unpack(k[0]), moss = color.b > color.r ? darken(color, .25) : Color("#8a9a4a"); // none on ice
  // The crack and the moss turn with the step, while the shading and the light spot stay at the
  // upper left: that makes it roll rather than spin like a disc.
  double r = k[2] + 1, a = k[3] * TAU / 8;
  int half = int(r) + 2;
  Canvas c(2 * half + 1, 2 * half + 1, {half, half});
  c.disc(0, 0, r, tone(material_ramp(color), .55, .25, .3));
  if (Color light = unpack(k[1]); light.a > 0) c.disc(int(-.3 * r), int(-.3 * r), .45 * r, light);
  c.line(polar(a, .8 * r), polar(a + PI, .3 * r), darken(color, .45));
  Vec2 at = round(polar(a + 2, .5 * r));
  // The outline comes last, round all that was painted before.
  c.disc(int(at.x), int(at.y), max(.22 * r, .8), moss).outline(EDGE);
  return c;
}
// What creatures throw, turning as it flies: color accent radius step
Canvas paint_seed(const int *k) {
  Ramp r = hue_ramp(unpack(k[0]));
  double a = k[3] * TAU / 8, size = k[2] + .5;
  int half = int(1.5 * size) + 2;
  Canvas c(2 * half + 1, 2 * half + 1, {half, half});
  // The tip lies 1.5 sizes out, and half is reckoned from that. A longer seed needs a larger
  // canvas.
  Vec2 way = polar(a, 1.5 * size), side = polar(a + PI / 2, .8 * size);
  c.poly({way, way * .3 + side, way * -.7 + side * .7, way * -.9, way * -.7 - side * .7, way * .3 - side},
    tone(r, .55, .25, .35));
  return c.line(way * -.5, way * .6, r[1]).dot(way * -1, r[4]).outline(EDGE);
}
Canvas paint_bone(const int *k) {
  Ramp r = hue_ramp(unpack(k[0]));
  Vec2 end = polar(k[3] * TAU / 8, k[2] + 1), side = unit(end).turned(PI / 2) * 1.3;
  int half = k[2] + 4;
  Canvas c(2 * half + 1, 2 * half + 1, {half, half});
  c.line(-end, end, r[3], 2);
  // Whichever knobs are above the middle get the light shade, so the light stays overhead as the
  // bone turns.
  for (Vec2 knob : {end + side, end - side, side - end, -end - side})
    c.disc(int(std::lround(knob.x)), int(std::lround(knob.y)), 1.4, r[knob.y < 0 ? 4 : 2]);
  return c.outline(EDGE);
}
Canvas paint_thorn(const int *k) { // bent, with a broad foot
  Ramp r = hue_ramp(unpack(k[0]));
  // The bent tip lies hypot(1.9, .5), about 1.97 radii, from the middle; the canvas reaches 2
  // radii and 3 px.
  Vec2 way = polar(k[3] * TAU / 8, k[2]), side = way.turned(PI / 2), tip = way * 1.9 + side * .5;
  int half = 2 * k[2] + 3;
  Canvas c(2 * half + 1, 2 * half + 1, {half, half});
  c.poly({tip, way * .3 + side * .55, way * -1.3 + side * .9, way * -1.1 - side * .8, way * .4 - side * .25}, r[3]);
  return c.line(way * -1 + side * .5, tip, r[4]).dot(tip, Color{}).outline(EDGE);
}
Canvas paint_shell(const int *k) {
  Ramp r = hue_ramp(unpack(k[0]));
  double size = k[2] + 1, turn = k[3] * TAU / 8;
  int half = k[2] + 3;
  Canvas c(2 * half + 1, 2 * half + 1, {half, half});
  c.disc(0, 0, size, [&](double dx, double dy, int x, int y) { // it winds inward
    // The dark band takes 1.3 of the 6.28 radians of a turn. Its angle shifts by 3.5 from the
    // middle to the rim, which bends it into a spiral.
    double winds = mod(std::atan2(y, x) - turn - 3.5 * std::hypot(x, y) / size, TAU);
    return winds < 1.3 ? r[1] : pick(r, .7 - .25 * dx - .3 * dy, x, y);
  });
  return c.outline(EDGE);
}
Canvas paint_bubble(const int *k) { // its skin shines as it turns
  Ramp r = hue_ramp(unpack(k[0]));
  double size = k[2] + 1, turn = k[3] * TAU / 8;
  int half = k[2] + 3;
  Canvas c(2 * half + 1, 2 * half + 1, {half, half});
  c.disc(0, 0, size, [&](double dx, double dy, int, int) {
    double out = std::hypot(dx, dy), shine = std::cos(std::atan2(dy, dx) - turn);
    // The skin is opaque and the inside mostly clear, so the room shows through. The lit part of
    // the skin goes round with the step.
    return out > .78 ? Color(r[shine > .2 ? 4 : 3]) : fade(Color(r[2]), out > .5 ? .45 : .25);
  });
  // This reflection doesn't turn, unlike the shine.
  Vec2 glint = round(Vec2{-.4, -.45} * size);
  return c.rect(int(glint.x), int(glint.y), 2, 1, Color{}).dot(glint + Vec2{0, 1}, Color{}).outline(INK);
}
Canvas paint_cog(const int *k) { // color accent radius step
  constexpr Color TEETH = "#8a5a1e", HUB = "#5a3a14";
  Color color = unpack(k[0]), light = unpack(k[1]);
  double r = k[2] + 1;
  int half = int(std::ceil(r + 2.5)) + 2;
  Canvas c(2 * half + 1, 2 * half + 1, {half, half});
  for (int i = 0; i < 8; i++) {
    // A step is a quarter of the gap between two teeth. After four steps each tooth stands where
    // the next one stood, so four pictures make up the whole turn.
    Vec2 way = polar((k[3] / 4. + i) * TAU / 8);
    c.line(way * (r - 1), way * (r + 2), TEETH, 2);
  }
  // The lighter disc is set up and to the left, then the next one covers most of it: a lit sliver
  // is left at that rim.
  c.disc(0, 0, r, color).disc(-1, -1, max(r - 2, 1), light.a > 0 ? light : lighten(color, .45));
  c.disc(0, 0, r - 1.5, color).disc(0, 0, max(.35 * r, 1), HUB).outline(EDGE);
  return c;
}

// Centred on the shot and floored to whole pixels, or the small pictures would blur between them.
void blit(Draw &d, const Texture &t) { d.pic(t, floor(t.size() * -.5)); }
} // namespace

// Earlier tests win: what burns or freezes looks so whether it is charged or not, and whoever shot
// it. An accent turns a charge into a NOVA and the explorer's plain shot into PLASMA.
static Style style_of(const Shot &s) {
  bool second = s.accent.a > 0;
  if (s.effect == "burn") return FIRE;
  if (s.effect == "freeze") return ICE;
  if (s.look == "splinter") return NEEDLE;
  if (s.charged) return second ? NOVA : CHARGE;
  if (!s.from_player) return s.fall > 0 && s.radius <= 8 ? DROP : ORB;
  if (second) return PLASMA;
  if (s.weapon_id == "rapid" || s.weapon_id == "thorn" || s.weapon_id == "echo") return NEEDLE;
  return s.weapon_id == "triple" ? LANCE : BOLT;
}

// Of hunter's arts: a great curved edge, and a ray that tapers behind its tip.
static void draw_crescent(Draw &d, const Shot &s) {
  double r = s.radius, beat = .1 * std::sin(30 * s._shot_age);
  d.place({}, angle(s.velocity));
  for (double i : {0., 1., 2., 3.}) {
    // Each further arc is shorter, lies 2 px farther back and is paler: the bends run 1.25, 1.09,
    // .93, .77.
    double bend = 1.25 - .16 * i;
    d.arc({-1.3 * r - 2 * i, 0}, (2.1 + beat) * r, -bend, bend, i ? fade(s.color, .9 - .25 * (i - 1)) : Color(), 3);
  }
}
static void draw_lance(Draw &d, const Shot &s) {
  // The tail grows with the way flown, or it would stick out behind the place where the ray began.
  // With a radius of 6 it has its full 54 px after .06 s.
  double r = s.radius, tail = -min(900 * s._shot_age, 9 * r);
  d.place({}, angle(s.velocity));
  for (auto [wide, color] : {std::pair{.7, fade(s.accent, .35)}, {.45, s.color}, {.18, Color()}})
    d.poly({{tail, 0}, {0, -wide * r}, {1.4 * r, 0}, {0, wide * r}}, color);
}

// A shock that runs along the floor and throws it up. Its crest is pale, or it would be lost in grass.
static void draw_surge(Draw &d, const Shot &s) {
  constexpr double TEETH[] = {.5, .9, 1.5, 2.1, 1.3};
  double r = s.radius, tread = 1.9 * r / 5;
  d.place({}, 0, {s.velocity.x < 0 ? -1 : 1, 1});
  // Three layers from back to front: the ink, larger by 2 px, makes the outline, then come the
  // pale crest and the coloured body at .6 of its height.
  for (auto [more, part, c] : {std::tuple{2., 1., Color(INK)}, {0., 1., lighten(s.color, .55)}, {0., .6, s.color}}) {
    std::vector<Vec2> edge{{-r - more, r + 1}};
    for (int i = 0; i < 5; i++) {
      // The teeth sway one after the other. With a radius of 10 the tallest stands 21 px high,
      // give or take 2.2.
      double x = tread * i - r, high = part * r * (TEETH[i] + .22 * std::sin(24 * s._shot_age + 2.1 * i));
      edge.push_back({x + .6 * tread, r - high - more});
      // A dip at .55 of the tooth's height. After the last tooth there is none: the edge runs
      // straight down to the floor.
      if (i < 4) edge.push_back({x + tread, r - .55 * high - more});
    }
    edge.push_back({r + more, r + 1});
    d.poly(edge, c);
  }
  for (int i = 0; i < 4; i++) { // crumbs fly off behind its crest
    // Each crumb lives a third of a second and starts over, shifted against the others by .27 of
    // that.
    double k = mod(3 * s._shot_age + .27 * i, 1.);
    d.rect({round(Vec2{.3 * r - 2.2 * r * k, r - 2.2 * r * (1 - k * k) - 2. * i}), {2, 2}}, fade(s.color, 1 - k));
  }
}

// The first look that fits ends the method, so the order is one of rank: cuts and spent shots come
// before a picture of the shot's own, and that before any named look. Each list of numbers given
// to sprite has to keep the order in which its painter reads k.
void Shot::draw(Draw &d) {
  int r = int(std::lround(radius));
  int way = heading(HEADINGS);
  if (effect == "slash") {
    // 45 ms half open, then whole; the torn frame comes once no more than .1 s of its life is
    // left.
    int frame = min(int(_shot_age / .045), lifetime > .1 ? 1 : 2); // whole until its last moment
    return blit(d, sprite("slash", {pack(color), r, frame, swing_dir, heavy, swing >= 0, way}, paint_cut));
  }
  if (_bounced) {
    // Blinks before it goes out, 25 ms on and 25 ms off.
    if (lifetime < .15 && int(40 * lifetime) % 2 == 0) return;
    return blit(d, sprite("spark", {pack(color), r, int(30 * lifetime / (PI / 4)) % 4}, paint_spark));
  }
  if (picture) {
    Pen p(d, *this);
    return picture(*this, p);
  }
  if (look == "none") return;
  constexpr struct {
    const char *look;
    Paints paint;
  } THROWN[] = {{"stone", paint_stone}, {"seed", paint_seed}, {"bone", paint_bone}, {"thorn", paint_thorn},
    {"shell", paint_shell}, {"bubble", paint_bubble}};
  for (auto &t : THROWN)
    if (look == t.look) {
      // Twelve steps a second, eight to a turn; what flies to the left turns the other way.
      int step = mod(int(12 * _shot_age) * (velocity.x < 0 ? -1 : 1), 8);
      return blit(d, sprite(t.look, {pack(color), pack(accent), r, step}, t.paint));
    }
  if (surges()) return draw_surge(d, *this);
  if (look == "wave") return _draw_wave(d);
  if (look == "cloud") return _draw_cloud(d);
  if (look == "crescent") return draw_crescent(d, *this);
  if (look == "lance") return draw_lance(d, *this);
  if (effect == "roll") {
    // Distance over radius is the angle of a wheel that doesn't slip: at 200 px a second and a
    // radius of 8, .1 s gives 20 / 8 = 2.5 radians, which is step 3 of 8.
    int step = mod(int(std::lround(_shot_age * velocity.x / max(radius, 1) / TAU * 8)), 8);
    return blit(d, sprite("stone", {pack(color), pack(accent), r, step}, paint_stone));
  }
  if (weapon_id == "cogsling") {
    // 18 radians a second, counted in quarters of a tooth's gap: after .1 s that is 9, so picture
    // 1 of the four.
    int step = mod(int(std::lround(18 * _shot_age * (velocity.x < 0 ? -1 : 1) / (TAU / 8) * 4)), 4);
    return blit(d, sprite("cog", {pack(color), pack(accent), r, step}, paint_cog));
  }
  // Drawn first, so that they lie behind the body.
  _draw_motes(d);
  Style style = style_of(*this);
  int frame = int(FRAMES * _shot_age) % COUNT[style];
  if (style == ICE) way = 0;
  // One step of way is 22.5 degrees, so it swings between 0 and 45. The frame goes back to 0
  // because the heading already tells the two pictures apart.
  if (style == ORB) way = 2 * frame, frame = 0; // its cross turns to and fro
  blit(d, sprite("gshot", {style, pack(color), pack(accent), r, frame, way}, paint_shot));
}

// Motes of the second colour stay behind.
void Shot::_update_motes(double dt) {
  for (Mote &m : _motes) m.age += dt, m.at += m.velocity * dt;
  // Dropped at the age at which _draw_motes would have faded them to nothing.
  std::erase_if(_motes, [](const Mote &m) { return m.age >= TRAIL_LIFE; });
  if (!due(_motes_t, dt, charged ? .012 : .02)) return;
  Vec2 behind = -flight(), side{-behind.y, behind.x};
  // Spread across the line of flight. The same offset serves as their speed, so those farther out
  // drift apart faster.
  Vec2 off = side * (fx_rnd.real(-1, 1) * (charged ? .9 : .6) * radius);
  _motes.push_back(
    {pos + behind * (1.2 * radius) + off, off * 2 + behind * 20, 0, _motes.size() % 2 ? lighten(color, .25) : accent});
}
void Shot::_draw_motes(Draw &d) {
  for (const Mote &m : _motes) {
    double size = charged && m.age < .4 * TRAIL_LIFE ? 2 : 1;
    // Motes keep their place in the room, while drawing is relative to the shot: hence the
    // position is taken off.
    d.rect({round(m.at) - pos, {size, size}}, fade(m.color, 1 - m.age / TRAIL_LIFE));
  }
}

// A wall of water that curls over at its front.
void Shot::_draw_wave(Draw &d) const {
  constexpr Color DEEP = "#1a4a6a";
  double r = radius, bob = 1.5 * std::sin(18 * _shot_age), crest = .35 * r;
  Color mid = mix(color, Color("#3a8ab8"), .55);
  d.place({}, 0, {velocity.x < 0 ? -1 : 1, 1});
  std::vector<Vec2> top;
  // One column for each pixel, from the long back to the foot of the front.
  for (double x = std::round(-1.8 * r); x <= .9 * r; x++) {
    double up = smoothstep(-1.8 * r, crest, x), h = 1.9 * r * up * up + bob * up;
    // Ahead of the crest the height falls by a cube from 1.65 r to .15 r: with a radius of 20 from
    // 33 px to 3, within 11 px.
    if (x > crest) h = r * (.15 + 1.5 * std::pow(1 - (x - crest) / (.55 * r), 3)); // hollow before it
    d.rect({x, r - h, 1, h}, fade(mid, .9)).rect({x, r - .45 * h, 1, .45 * h}, fade(DEEP, .55));
    if (h > 3) d.rect({x, r - h + 2, 1, 1}, fade(lighten(color, .4), .7));
    // Only the back is gathered for the pale line; its last point is the crest, from which the lip
    // hangs.
    if (x <= crest) top.push_back({x, r - h});
  }
  Vec2 lip = top.back() + Vec2{0, .45 * r};
  d.arc(lip, .45 * r - 1, -PI / 2, .45 * PI, color, 3).arc(lip, .45 * r, -PI / 2, .5 * PI, {}).path(top, {1, 1, 1, .8});
  for (int k = 0; k < 6; k++) { // spray
    double phase = 9 * _shot_age + 1.3 * k;
    // The two waves run at different speeds, so the drops wander about the lip instead of circling
    // it.
    Vec2 at = lip + Vec2{.4 + .5 * std::sin(phase), -.2 + .4 * std::cos(1.4 * phase)} * r;
    d.rect({round(at), {1. + k % 2, 1. + k % 2}}, {1, 1, 1, .85});
  }
  d.line({-1.6 * r, r - 1}, {r, r - 1}, {1, 1, 1, .6});
}

void Shot::_draw_cloud(Draw &d) const {
  double r = radius;
  // Lit for 36 ms out of every 200.
  bool flash = mod(5 * _shot_age, 1.) < .18;
  Color body = flash ? Color("#8aa8d8") : Color("#3a4a6a");
  auto lobes = [&](Vec2 off, double size, Color c) {
    for (int k = 0; k < 6; k++) d.disc(off + polar(k * TAU / 6 + 1.5 * _shot_age, .55 * r), size * r, c);
  };
  // From dark and wide to light and small, each set a little higher up: that gives the cloud its
  // round body.
  lobes({0, 1}, .6, fade(darken(body, .55), .9));
  lobes({0, 0}, .52, darken(body, .25));
  d.disc({}, .75 * r, body);
  lobes({-1, -2}, .24, lighten(body, .12));
  d.disc({-.2 * r, -.25 * r}, .4 * r, lighten(body, .2));
  // Within a flash this count is four times the flash's number, so a bolt shows in every third
  // flash only, once in .6 s.
  if (!flash || int(20 * _shot_age) % 3) return;
  Vec2 from = polar(d.rnd.real(0, TAU), .2 * r), mid = from + polar(d.rnd.real(0, TAU), .5 * r);
  d.line(from, mid, color, 1.5).line(mid, mid + Vec2{0, .6 * r}, {});
}
