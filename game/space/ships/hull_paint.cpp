// How small ships look: plated hulls, flames, shields, turrets. Whatever they are made of is lit anew for each heading.
#include "game/fx/contact.hpp"
#include "game/fx/pen.hpp"
#include "game/space/ships/hulls.hpp"

namespace {
// Three flame pictures of .07 seconds make a cycle of .21 seconds, two shield pictures one of .18.
constexpr double FLAME_BEAT = .07, SHIELD_BEAT = .09; // seconds a picture stays
// Seconds within one round: port burns from 0 to .12, starboard from .4 to .52, and for the rest
// of the 1.6 both are dark.
constexpr double LAMP_ROUND = 1.6, LAMP_ON = .12, STARBOARD_AT = .4;
// Seams, stripes, bands and cracks also keep out of this rim, so the edge stays an unbroken bevel.
constexpr double RIM = 1.6; // pixels from the edge that are bent down the most
// The light's direction within the plane of the picture, at length 1, so its dot product with
// another unit vector stays between -1 and 1.
const Vec2 LIGHT = unit({SPACE_LIGHT[0], SPACE_LIGHT[1]});
// From coolest to hottest: a core runs through all five, cracks in a cinder hull use the three in
// the middle.
constexpr Color FIRE[] = {"#5a1a0a", "#b83a10", "#ff8a2a", "#ffd060", "#fff4c0"};
constexpr int RUNES[] = {5, 2, 0, 7, 1, 0, 6, 3, 0, 5}; // a bit for each of three rows

// Both sides are brought to 8 bits a channel, because one caller passes a look's own colour and
// another a colour that went through pack and unpack.
bool dead(Color c) { return to8(fade(c, 1)) == to8(WRECKED) || to8(fade(c, 1)) == to8(STRIPPED); }

// Painters are handed nothing but integers, so a hull travels as the hash of its key and hull_at
// searches the rows for it again.
int index_of(const HullShape &h) { return int(hash(h.key)); }
const HullShape &hull_at(int index) {
  for (const HullShape &h : rows<HullShape>())
    if (index_of(h) == index) return h;
  return hull_shape("skiff");
}

// A hull's pixels seen from a picture of it: the middle is 0, 0 and the nose points along `angle`.
struct Frame {
  int side;
  double angle, size;
  // The half pixel aims at the pixel's middle. Turning back by the angle and dividing by the size
  // gives hull units, so the same spot of plating is found at every heading.
  Vec2 operator()(int x, int y) const { return (Vec2{x + .5, y + .5} - Vec2{side, side} / 2).turned(-angle) / size; }
};
Frame frame_of(double reach, const int *k) { // its last three numbers: size, heading and their count
  double size = k[0] / 100.;
  // The side is even and leaves two spare pixels all round, which the outline needs. A reach of 20
  // at size 1 gives 2 * 20 + 4 = 44.
  return {2 * int(std::ceil(reach * size)) + 4, TAU * k[1] / k[2], size};
}

// What painting asks of a hull for every pixel.
struct Plan {
  struct Side {
    Vec2 from, way, out; // its normal
  };
  // Has to stay ahead of the flags below: members are initialised in the order of declaration, and
  // the flags ask h.
  const HullShape &h;
  std::vector<Side> sides;
  std::vector<Vec2> nozzles;
  double wide = 0; // from the middle to a wing's tip
  bool cargo = h.is("cargo"), organic = h.is("organic"), core = h.is("core"), cinder = h.is("cinder"),
       rust = h.is("rust"), runes = h.is("runes");
  explicit Plan(const HullShape &h) : h(h) {
    for (size_t i = 0; i < h.points.size(); i++) {
      // The modulo closes the outline from the last point to the first. A probe .05 beyond the
      // side's middle tells whether the normal points inward and must be flipped, so the points
      // may run either way round.
      Vec2 a = h.points[i], way = h.points[(i + 1) % h.points.size()] - a, out = unit(Vec2{way.y, -way.x});
      sides.push_back({a, way, h.holds(a + way / 2 + out * .05) ? -out : out});
      wide = max(wide, abs(a.y));
    }
    for (double e : h.engines) nozzles.push_back({h.rear(e), e});
  }
  double depth(Vec2 p, Vec2 &out) const { // how far the nearest side is, and where that faces
    double least = 1e9;
    for (const Side &s : sides) {
      // The clamp keeps the nearest spot on the side itself instead of on its endless line. Two
      // neighbouring points must differ, as the division is by the side's squared length. The
      // result is in hull units; plating multiplies it by the size to get pixels.
      double away = distance(p, s.from + s.way * clamp(dot(p - s.from, s.way) / dot(s.way, s.way), 0, 1));
      if (away < least) least = away, out = s.out;
    }
    return least;
  }
};

struct Skin {
  Ramp body, accent, cargo, glass, stripe;
};
Skin skin_of(const Plan &plan, Color c) {
  const HullShape &h = plan.h;
  double most = max(c.r, max(c.g, c.b)), least = min(c.r, min(c.g, c.b)), vivid = most > 0 ? 1 - least / most : 0;
  // The colour across the wheel, for wing tips.
  auto across = [&](double v) {
    // The strongest channel ends up weakest and the weakest at .9. Orange (1, .5, 0) has vivid 1,
    // clamped to .85, and becomes about (.14, .52, .9), a blue. A grey has most equal to least;
    // the test avoids the division and all three channels become .9.
    return .9 * (1 - clamp(vivid + .25, .45, .85) * (most > least ? (v - least) / (most - least) : 0));
  };
  // Bright colours are darkened first, to leave room for highlights: nothing up to a strongest
  // channel of .72, .096 at .8, and .2 from about .89 on.
  Skin s{.body = material_ramp(darken(c, clamp((most - .72) * 1.2, 0, .2))),
    .accent = material_ramp({across(c.r), across(c.g), across(c.b)}),
    .cargo = material_ramp("#d8902e"),
    .glass = {"#0a1430", "#14306a", "#2a62b0", "#5ab4e8", "#c8f4ff"},
    .stripe = {darken(h.stripe, .6), darken(h.stripe, .4), darken(h.stripe, .2), h.stripe, lighten(h.stripe, .3),
      lighten(h.stripe, .5)}};
  if (dead(c)) {
    s.accent = material_ramp("#5a4a44");
    s.cargo = material_ramp("#5a4630");
    s.stripe = material_ramp(mix(h.stripe, "#3e3a3a", .7));
    s.glass = {"#06070a", "#0c0e14", "#161a22", "#242a34", "#3a4250"};
  }
  // The ship's own colour shows only in the accent here; the body is the same dark ramp whatever
  // the colour.
  if (plan.cinder) {
    s.body = {"#08060a", "#141018", "#221a22", "#342630", "#4a3640", "#6a4a50"};
    s.accent = {"#1a0604", "#3a0e06", darken(c, .6), darken(c, .35), c, lighten(c, .3)};
    s.glass = {"#3a0a04", "#8a1a08", "#e04a10", "#ff9a30", "#fff0b0"};
  }
  return s;
}

// The plating under a pixel: what it is made of, where it faces, how dark its seams are.
Rgba plating(const Plan &plan, const Skin &skin, const Frame &at, Vec2 q, int x, int y) {
  const HullShape &h = plan.h;
  const Ramp &metal = PIX::ramp_colors("metal"), &rust = PIX::ramp_colors("rust");
  Vec2 out;
  // `deep` is in pixels, `off` and `cab` in hull units. `cab` is the rear end of the canopy, where
  // the ribbed part of the spine ends.
  double deep = plan.depth(q, out) * at.size, off = abs(q.y), cab = h.canopy.x - h.glass.x;
  // Two bevels run round the hull, at size 1 the steep one up to 1.6 pixels and a flatter one up
  // to 3. The bay of a cargo hull starts 5 units behind the canopy and has a much thinner spine.
  bool inner = deep >= 2 + at.size, cargo = plan.cargo, bay = cargo && q.x <= cab - 5;
  int seed = int(std::string_view(h.key).size());

  const Ramp *stuff = &skin.body;
  // Plain plating slopes like a roof, away from the middle line on both sides; a cargo hull is
  // flat on top.
  Vec2 lean{0, cargo ? 0 : .45 * sign(q.y)};
  double up = 1;
  if (deep < RIM) {
    lean = out * .9, up = .45;
  } else if (!inner) {
    lean = out * .5, up = .85;
  } else if (off < (bay ? .9 : h.spine)) {
    double side = q.y / h.spine;
    // A rounded ridge: .64 * side * side plus the square of `up` is 1, so the normal keeps its
    // length while it tips from straight up to .8 sideways.
    lean = {0, .8 * side}, up = std::sqrt(max(0, 1 - .64 * side * side));
    if (!plan.organic && !plan.cinder) stuff = &metal;
  }
  // The outer 28 per cent of the half width counts as wing tip. With a wing of 15 that is
  // everything beyond 10.8, as long as it lies behind x = 4.
  if (deep >= RIM && off > .72 * plan.wide && q.x < 4 && !cargo && !plan.organic) stuff = &skin.accent;
  // Containers are 6 units long with gaps of 6: x from -20 to -14, from -8 to -2 and from 4 to 10.
  if (cargo && inner && off > (bay ? 1.9 : h.spine + 1) && mod(int(std::floor((q.x + 20) / 6)), 2) == 0)
    stuff = &skin.cargo;

  // From the hull's directions to the picture's. The light stands still while the ship turns,
  // which is why each heading needs a picture of its own.
  lean = lean.turned(at.angle);
  double lum =
    (lean.x * SPACE_LIGHT[0] + lean.y * SPACE_LIGHT[1] + up * SPACE_LIGHT[2]) / std::hypot(lean.length(), up);
  // Five steps instead of a smooth gradient. Colour 0 of a ramp is not used for plating, and
  // `tone` keeps to 1 to 5 after each change.
  int shade = lum > .9 ? 5 : lum > .76 ? 4 : lum > .45 ? 3 : lum > .1 ? 2 : 1;
  auto tone = [&](int by) { shade = clamp(shade + by, 1, 5); };

  for (double panel : h.panels)
    if (deep >= RIM && off > h.spine && abs(q.x - panel) * at.size < .5) tone(-2);
  // Plates of 6 by 5 units, every other column shifted by 3 like bricks. They are counted in hull
  // units, so a plate keeps its noise value, and with it its tone, at every heading.
  int column = int(std::floor((q.x + 40) / 6)), line = int(std::floor((q.y + 40 + (column % 2 ? 0 : 3)) / 5));
  double plate = PIX::noise(column, line, seed);
  // The address in `stuff` tells which material was chosen. Rust and stripe replace it further
  // down, so this test has to come before them.
  if (stuff == &metal) {
    if (inner && q.x < cab - .5) {
      if (mod(q.x + 1, 5) * at.size < .7)
        tone(-1);
      else if (h.spine >= 4 && abs(off - h.spine / 2) < .55 && q.x > -9 && q.x < 1 && mod(q.x * at.size, 2) < 1)
        shade = 1; // vents
    }
  } else if (stuff == &skin.cargo) {
    double along = mod(q.x + 20, 6);
    // The ends of a container are two steps darker; between them every other pixel row is one step
    // darker, as corrugation.
    tone(along < .6 || along > 5.4 ? -2 : -(mod(q.y * at.size, 2) < 1));
  } else if (inner && (x + y) % 2 == 0) {
    // Applied to half of the pixels in a checkerboard, which looks like half a step of shade. A
    // plate above .86 is lighter, one below .22 darker, the others stay.
    tone((plate > .86) - (plate < .22));
  }
  if (plan.rust && inner && stuff != &metal) {
    // Whole plates rust, and their range lies between the lighter and the darker ones, so a rusty
    // plate is never dithered as well.
    if (plate > .5 && plate < .68) stuff = &rust;
    if (PIX::noise(int(2 * q.x), int(q.y), seed) > .82) tone(-1);
  }
  // Lines just beside the spine, about a pixel wide at any size. They change the material but keep
  // the shade found so far. A stripe colour with no alpha means no stripe.
  if (h.stripe.a && deep >= RIM && abs(off - h.spine - .9) * at.size < .6 && q.x > -12) stuff = &skin.stripe;
  // The square of y bends the bands: 5 units off the middle line they lie 1.5 further back. Each
  // is a dark groove with a lighter edge in front.
  if (plan.organic && deep >= RIM)
    if (double band = mod(q.x + .06 * q.y * q.y, 4); band < 1.4) tone(band < .7 ? -2 : 1);

  Rgba c = (*stuff)[size_t(shade)];
  if (!plan.cinder || deep < RIM) return c;
  double one = std::sin(.45 * q.x + 2 * std::sin(.5 * q.y + seed)) * std::cos(.6 * q.y + .2 * q.x);
  double other = std::sin(.8 * q.y - .35 * q.x + 1.7);
  // Cracks run where one of the two waves passes through zero, and glow hotter the closer a pixel
  // is. Within 3 units of the middle line the second wave is at least .25, above the .2 where
  // glowing ends, so only the first one cracks there.
  double crack = min(1.3 * abs(one), 2.2 * abs(other) + (off < 3 ? .25 : 0));
  return crack < .04 ? to8(FIRE[3]) : crack < .1 ? to8(FIRE[2]) : crack < .2 ? to8(mix(Color(c), FIRE[1], .55)) : c;
}

// What is built onto the plating; clear where there is nothing.
Rgba fittings(const Plan &plan, const Skin &skin, const Frame &at, Vec2 q, int x, int y, bool dead) {
  const HullShape &h = plan.h;
  const Ramp &metal = PIX::ramp_colors("metal");
  // Round things are brighter toward the light, hollow ones away from it.
  auto lit = [&](Vec2 d) { return d.length() > .5 ? dot(unit(d.turned(at.angle)), LIGHT) : 0; };
  auto of = [](const Ramp &r, double shade, int least) { return r[size_t(clamp(int(shade), least, 5))]; };
  // Whatever is tested later covers what came before. If the alpha is still 0 at the end,
  // paint_hull falls back on the plating.
  Rgba c{};

  // Divided by the half axes, the elliptical canopy becomes a circle of radius 1.
  Vec2 g = (q - h.canopy) / h.glass;
  if (plan.organic) {
    for (int side : {-1, 1})
      if (double d = distance(q, h.canopy + Vec2{1.5, 3 * side}) * at.size; d < 1.8) c = to8(d > .7 ? INK : "#e8fff8");
  } else if (double far = g.length(); far > 1) {
  } else if (plan.core) {
    c = to8(FIRE[clamp(int((1 - far) * 5 + .8 * PIX::noise(x, y, 31)), 0, 4)]);
    if (min(abs(g.x - g.y), abs(g.x + g.y)) < .18) c = metal[2]; // struts
  } else {
    double shine = -dot(g.turned(at.angle), LIGHT);
    // `shine` cannot exceed `far`, so the highlight is a crescent between .55 and about .77 of the
    // way out; the rest takes colours 0 to 3.
    c = skin.glass[shine > .55 && far * far < .6 ? 4 : size_t(clamp(int(2 + 1.6 * shine), 0, 3))];
  }

  for (Vec2 t : h.turrets) {
    // In pixels but still along the hull's axes, so the barrel, at d.x above 0, points to the
    // nose.
    Vec2 d = (q - t) * at.size;
    double r = 2.6 * at.size, far = d.length();
    if (far < r)
      c = far > r - 1 ? metal[1] : of(metal, 3.6 - 1.4 * lit(d) - .6 * far / r, 2);
    else if (d.x > 0 && d.x < r + 4 * at.size && abs(d.y) < .75 * at.size)
      c = metal[d.y < 0 ? 4 : 2];
  }
  if (h.dish) {
    Vec2 d = (q - *h.dish) * at.size;
    double r = 7 * at.size, far = d.length();
    if (far < r) c = of(metal, 4.6 + 1.2 * lit(d) - int(4 * far / r) % 2, 2);
    if (far < r && far > r - 1) c = metal[1];
    if (far < 1.2 * at.size) c = metal[0];
  }
  if (double from = h.canopy.x + h.glass.x; plan.runes && !dead && q.x > from + .8 && q.x < 18) {
    int row = int(std::floor(q.y * at.size + .5));
    // The test of the row comes first and keeps the shift within 0 to 2. The lowest bit is row -1,
    // and a 0 leaves an empty column between signs.
    if (abs(row) <= 1 && RUNES[mod(int((q.x - from) * at.size), 10)] >> (row + 1) & 1)
      c = to8(row > 0 ? Color("#c89a3a") : "#ffd27a");
  }
  if (plan.organic) return c;
  for (Vec2 n : plan.nozzles) {
    Vec2 d = (q - n) * at.size;
    // No limit toward the rear is needed, as paint_hull asks only about pixels that the hull
    // holds.
    if (d.x < 2.5 && abs(d.y) < 2.2) c = metal[1];
    if (d.x < 1 && abs(d.y) < 1.2) c = to8(dead ? Color("#0a0a0e") : "#ff9a3a");
  }
  return c;
}

// Numbers: hull, colour, size in hundredths, heading, count.
Canvas paint_hull(const int *k) {
  const Plan plan(hull_at(k[0]));
  Color color = unpack(k[1]);
  const Skin skin = skin_of(plan, color);
  Frame at = frame_of(plan.h.reach(), k + 2);
  return Canvas(paint(at.side, at.side,
                  [&](int x, int y) -> Rgba {
                    Vec2 q = at(x, y);
                    if (!plan.h.holds(q)) return {};
                    Rgba c = fittings(plan, skin, at, q, x, y, dead(color));
                    return c.a ? c : plating(plan, skin, at, q, x, y);
                  }))
    .outline(INK);
}

// Numbers: hull, frame, size in hundredths, heading, count.
Canvas paint_flame(const int *k) {
  const HullShape &h = hull_at(k[0]);
  // The frames 0, 1 and 2 are 11.2, 14 and 16.8 units long. A single engine burns wider than one
  // of several.
  double length = 14 * (.8 + .2 * k[1]), half = h.engines.size() == 1 ? 3.6 : 2.6;
  // The picture is larger than the hull's but has the same middle and an even side too, so both
  // can be laid on the same spot.
  Frame at = frame_of(h.reach() + 1.25 * length, k + 2);
  const Ramp &lava = PIX::ramp_colors("lava");
  Ramp colors{lava[2], lava[3], lava[4], lava[5], "#fff6d0"};
  if (h.is("organic")) colors = {"#1a5a5a", "#2a8a80", "#5ac8b0", "#9af0d8", "#e8fff8"};
  if (h.stripe.a) colors = {"#1a2a8a", "#2a5ad0", "#5aa0ff", "#a8d8ff", "#f0faff"};
  std::vector<Vec2> nozzles;
  // One unit inside the hull, which is drawn over the flame and hides where it starts.
  for (double e : h.engines) nozzles.push_back({h.rear(e) + 1, e});
  return Canvas(paint(at.side, at.side, [&](int x, int y) -> Rgba {
    Vec2 q = at(x, y);
    double hottest = -1;
    for (Vec2 n : nozzles) {
      double along = (n.x - q.x) / length, wide = half * (1 - .85 * along), off = abs(q.y - n.y);
      // Hottest at the nozzle's middle, cooling toward tip and edge. Where two flames overlap the
      // hotter one counts, and -1 marks a pixel that none reaches.
      if (along >= 0 && along <= 1 && off <= wide) hottest = max(hottest, (1 - along) * (1 - .6 * off / wide));
    }
    return hottest < 0 ? Rgba{} : colors[size_t(clamp(int(5 * hottest), 0, 4))];
  }));
}

// Numbers: radius, colour, frame.
Canvas paint_shield(const int *k) {
  constexpr double CELL = 4; // of the honeycomb that it is woven of
  int r = k[0], side = 2 * r + 4, beat = k[2];
  Color c = unpack(k[1]), bright = lighten(c, .5);
  return Canvas(paint(side, side, [&](int x, int y) -> Rgba {
    Vec2 v = Vec2{x + .5, y + .5} - Vec2{side, side} / 2;
    double d = v.length(), edge = std::pow(d / r, 3);
    // The frame shifts this dashed ring by one pixel, so that it seems to run round.
    if (abs(d - r) < .6) return to8((x + y + beat) % 4 ? bright : c);
    if (d >= r - .6) return {};
    if (abs(d - (r - 2)) < .5 && (x + y + beat) % 2 == 0) return to8(fade(c, .45));
    // The cube leaves the middle open: below .3 means within about .67 of the radius.
    if (edge < .3) return {};
    // The nearest of the cells' middles.
    Vec2 p = v + Vec2{beat, 0}, near{1e9, 1e9};
    double step = 1.5 * CELL, high = std::sqrt(3) * CELL;
    // The cells' columns are 1.5 * CELL apart and every other one is shifted by half a cell, so
    // the nearest middle lies in one of the two columns around the pixel.
    for (int i = int(std::floor(p.x / step)); i <= int(std::floor(p.x / step)) + 1; i++) {
      double shift = i % 2 ? high / 2 : 0;
      Vec2 off = p - Vec2{i * step, std::round((p.y - shift) / high) * high + shift};
      if (off.length() < near.length()) near = off;
    }
    // 0 in a cell's middle and 1 on its border, the larger of the distances toward two of its
    // sides; abs covers the others by symmetry. Above .78 is wall, stronger toward the rim.
    double wall = max(abs(near.y), .866 * abs(near.x) + .5 * abs(near.y)) / (.866 * CELL);
    return wall > .78 ? to8(fade(bright, .06 + .45 * edge)) : Rgba{};
  }));
}

// Numbers: size in hundredths, heading.
Canvas paint_turret(const int *k) {
  double size = k[0] / 100.;
  // The barrel's length and two pixels for the outline. The odd side gives the turret a true
  // middle pixel to turn about.
  int m = int(std::ceil(15 * size)) + 2;
  Vec2 way = polar(TAU * k[1] / HEADINGS);
  const Ramp &metal = PIX::ramp_colors("metal");
  Canvas c(2 * m + 1, 2 * m + 1, {m, m});
  c.line({}, way * 15 * size, metal[3], 3).line({}, way * (15 * size - 1), metal[5]);
  c.disc(0, 0, 4.5 * size, metal[2]).disc(-1, -1, 4.5 * size - 1.5, metal[3]).set_px(-2, -2, metal[5]);
  return c.outline(INK);
}

Heading hull_picture(const HullLook &look, double angle) {
  // The numbers must keep the order in which paint_hull reads them. Sizes are rounded to
  // hundredths, so 1.004 and 1 ask for the same picture.
  return heading("ship", {index_of(hull_shape(look.shape)), pack(look.color), int(std::lround(100 * look.size))}, angle,
    HEADINGS, paint_hull);
}
Heading flame_picture(const HullLook &look, int beat, double angle) {
  return heading("ship flame", {index_of(hull_shape(look.shape)), beat, int(std::lround(100 * look.size))}, angle,
    HEADINGS, paint_flame);
}

// In the hull's place, with the node's own turn taken back. `by`: how far the picture at hand is from the right one.
void upright(Draw &d, const Node &of, const Texture &t, double by = 0, Color tint = {}) {
  d.place({}, by - of.world_turn()).pic(t, -floor(t.size() / 2), tint).place();
}

void draw_lamps(Draw &d, const Node &of, const HullLook &look, double angle) {
  // The id shifts each ship's rhythm so that a fleet does not blink as one. Id 10 is 3.7 seconds
  // ahead, .5 into a round, which lights starboard at time 0.
  double beat = mod(now.live + double(of.id % 997) * .37, LAMP_ROUND);
  bool port = beat < LAMP_ON, starboard = beat >= STARBOARD_AT && beat < STARBOARD_AT + LAMP_ON;
  if (!port && !starboard) return;
  Vec2 tip;
  for (Vec2 p : hull_shape(look.shape).points)
    if (p.y < tip.y || (p.y == tip.y && p.x < tip.x)) tip = p;
  // The tip found is the port one, with the least y and on a tie the rearmost. Mirroring it takes
  // for granted that hulls are symmetrical.
  if (starboard) tip.y = -tip.y;
  Vec2 at = round((tip * look.size).turned(angle));
  Color c = port ? Color("#ff4a4a") : "#5aff7a";
  d.place({}, -of.world_turn());
  d.rect({at - Vec2{2, 2}, Vec2{5, 5}}, fade(c, .22)).rect({at - Vec2{1, 1}, Vec2{3, 3}}, fade(c, .6));
  d.rect({at, Vec2{1, 1}}, lighten(c, .7)).place();
}
} // namespace

void draw_ship(Draw &d, const Node &of, const HullLook &look, bool thrusts, bool flash) {
  if (out_of_view(of, 100)) return; // nor is it painted
  // Ships are shown at the nearest heading, not at their exact turn. If the picture at hand
  // belongs to another heading, the difference is made up by turning it.
  double turn = of.world_turn(), snapped = TAU * heading_of(turn) / HEADINGS;
  if (thrusts) {
    Heading h = flame_picture(look, int(now.live / FLAME_BEAT) % 3, turn);
    if (h.tex) upright(d, of, h.tex, snapped - h.angle);
  }
  for (int side : {1, -1}) hull_picture(look, turn + side * TAU / HEADINGS); // ready before it gets there
  Heading h = hull_picture(look, turn);
  if (!h.tex) return;
  if (flash) {
    Pen p(d);
    p.flash = true;
    p.pic(h.tex, {}, snapped - h.angle - turn);
    return;
  }
  upright(d, of, h.tex, snapped - h.angle);
  // The lamps get the snapped angle as well, otherwise they would drift off the wing tips between
  // two headings.
  if (!dead(look.color)) draw_lamps(d, of, look, snapped);
}

void draw_shield(Draw &d, const Node &of, double radius, Color c, double glow) {
  int beat = int(now.live / SHIELD_BEAT) % 2;
  upright(d, of, sprite("ship shield", {int(std::lround(radius)), pack(c), beat}, paint_shield), 0,
    fade({}, clamp(glow, 0, 1)));
}

void draw_turret(Draw &d, const Node &of, double aim, double size) {
  // The node's turn is taken back in `upright`, so `aim` is an angle in the world and not one from
  // the ship's nose.
  upright(d, of, sprite("ship turret", {int(std::lround(100 * size)), heading_of(aim)}, paint_turret));
}

Texture ship_picture(const HullLook &look, int heading) {
  return sprite("ship",
    {index_of(hull_shape(look.shape)), pack(look.color), int(std::lround(100 * look.size)), heading, HEADINGS},
    paint_hull);
}

void paint_ahead(const HullLook &look) {
  for (int i = 0; i < HEADINGS; i++) hull_picture(look, TAU * i / HEADINGS);
  // The three beats have to match the `% 3` in draw_ship. Together with the hulls this asks for 4
  // * HEADINGS pictures for each look.
  for (int beat = 0; beat < 3; beat++) // the first thrust already shows its flame
    for (int i = 0; i < HEADINGS; i++) flame_picture(look, beat, TAU * i / HEADINGS);
}

// In the colours that they have in the game, in eight headings, then under thrust, struck and dead.
static Image sheet() {
  constexpr Color COLORS[] = {"#8aa0b8", "#d06a4a", "#c8b078", "#8ab0ff", "#e8ecf4", "#7fe0c8", "#ff9a4a"};
  std::vector<Image> all;
  for (const HullShape &h : rows<HullShape>()) {
    // all.size() is the number of hulls already done, so ordinary hulls take turns with the first
    // five colours.
    HullLook look{h.key,
      h.is("organic")                    ? COLORS[5]
        : h.is("core") || h.is("cinder") ? COLORS[6]
                                         : COLORS[all.size() % 5]};
    for (int i = 0; i < HEADINGS; i += 4) ship_picture(look, i);
    ship_picture({look.shape, WRECKED}, 4);
    heading("ship flame", {index_of(h), 1, 100}, TAU / 8, HEADINGS, paint_flame);
    // The pictures asked for above have to be finished here, as the drawing reads their sizes to
    // centre them.
    PIX::wait_for_jobs();
    all.push_back(contact::drawing({640, 62}, 2, [&](Draw &d) {
      for (int i = 0; i < 8; i++) {
        Texture t = ship_picture(look, i * HEADINGS / 8);
        d.pic(t, Vec2{30 + 58 * i, 31} - floor(t.size() / 2));
      }
      auto flame = heading("ship flame", {index_of(h), 1, 100}, TAU / 8, HEADINGS, paint_flame).tex;
      Texture t = ship_picture(look, 4), wreck = ship_picture({look.shape, WRECKED}, 4);
      d.pic(flame, Vec2{494, 31} - floor(flame.size() / 2)).pic(t, Vec2{494, 31} - floor(t.size() / 2));
      d.pic(wreck, Vec2{552, 31} - floor(wreck.size() / 2));
      Pen p(d);
      p.flash = true;
      p.pic(t, {610, 31});
    }));
  }
  return contact::column(all);
}
static const Rows<Contact> sheets{{"hulls", sheet}};
