/*
 * Answers questions about the outlines of ships and draws ships as small lit pictures, one for
 * each of a fixed number of headings. A look's hull, colour and size become integers; a painter
 * turns them back, finds the hull with hull_at and asks holds, edge_at and light about its pixels.
 * draw_ship picks the picture for the node's turn and lays flame, hull and lamps over one another
 * in that order. The numbers handed over and the order in which a painter reads them must change
 * together. The rows at the end supply shapes, and the skiff must be among them as the fallback.
 */
#include "game/space/ships/hulls.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/pen.hpp"

namespace {
constexpr double FLAME_BEAT = .07, SHIELD_BEAT = .09; // seconds a picture stays
constexpr double LAMP_ROUND = 1.6, LAMP_ON = .12, STARBOARD_AT = .4;

// The hash stands for the hull among a picture's integers. Two keys with the same hash would show
// the hull whose row comes first.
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
  Vec2 operator()(int x, int y) const { return (Vec2{x + .5, y + .5} - Vec2{side, side} / 2).turned(-angle) / size; }
};
Frame frame_of(double reach, const int *k) { // its last three numbers: size, heading and their count
  double size = k[0] / 100.;
  // The even side puts the middle between four pixels. The hauler's farthest corner is 20.4 away,
  // so at size 1 its picture is 2 * 21 + 4 = 46 pixels wide.
  return {2 * int(std::ceil(reach * size)) + 4, TAU * k[1] / k[2], size};
}

struct Edge {
  double away = 1e9; // from the nearest side of the hull
  Vec2 out;          // that side's normal
};
Edge edge_at(const HullShape &h, Vec2 p) {
  Edge best;
  for (size_t i = 0; i < h.points.size(); i++) {
    Vec2 a = h.points[i], b = h.points[(i + 1) % h.points.size()], way = b - a;
    // Clamped to 0 to 1, the foot of the perpendicular cannot leave the side, so beyond an end the
    // corner itself counts. Neighbouring points must not coincide, or way has no length to divide
    // by.
    Vec2 near = a + way * clamp(dot(p - a, way) / dot(way, way), 0, 1), out = unit(Vec2{way.y, -way.x});
    double away = distance(p, near);
    // On a tie the earlier side is kept, which decides where the plating faces along the line
    // between two sides.
    if (away >= best.away) continue;
    // If a spot .05 from the side's middle is inside the hull, the normal pointed inward and is
    // turned round.
    best = {away, h.holds((a + b) / 2 + out * .05) ? -out : out};
  }
  return best;
}

// Dividing by the length of the normal lets callers pass any `across` and `up` without bringing
// them to length 1.
double light(Vec2 across, double up, double angle) { // of a face that leans so, in the hull's own directions
  Vec2 a = across.turned(angle);
  return (a.x * SPACE_LIGHT[0] + a.y * SPACE_LIGHT[1] + up * SPACE_LIGHT[2]) / std::hypot(a.x, a.y, up);
}
const Vec2 LIGHT = unit({SPACE_LIGHT[0], SPACE_LIGHT[1]});

constexpr int RUNES[] = {5, 2, 0, 7, 1, 0, 6, 3, 0, 5}; // a bit for each of three rows

// Numbers: hull, colour, size in hundredths, heading, count.
Canvas paint_hull(const int *k) {
  const HullShape &h = hull_at(k[0]);
  Color color = unpack(k[1]);
  bool dead = to_hex(color) == to_hex(WRECKED) || to_hex(color) == to_hex(STRIPPED);
  Frame at = frame_of(h.reach(), k + 2);
  Canvas c(at.side, at.side);
  // A colour whose strongest channel is 1 would be darkened by .336 but is held at .2; up to .72
  // it is left alone.
  const Ramp body = material_ramp(darken(color, clamp((max(color.r, max(color.g, color.b)) - .72) * 1.2, 0, .2)));
  const Ramp &metal = PIX::ramp_colors("metal"), &rust = PIX::ramp_colors("rust");
  const Ramp cargo = material_ramp(dead ? Color("#5a4630") : "#d8902e");
  const Ramp glass = dead ? Ramp{"#06070a", "#0c0e14", "#161a22", "#242a34", "#3a4250"}
                          : Ramp{"#0a1430", "#14306a", "#2a62b0", "#5ab4e8", "#c8f4ff"};
  // At size 1 the bevel is 3 pixels wide and at size 2 it is 4, while its steep outer 1.6 pixels
  // stay the same. `cab` is the canopy's rear end: 13 - 3 = 10 for the hauler.
  double bevel = 2 + at.size, cab = h.canopy.x - h.glass.x;
  int seed = int(std::string_view(h.key).size());

  for (int y = 0; y < at.side; y++)
    for (int x = 0; x < at.side; x++) {
      Vec2 q = at(x, y);
      // Pixels outside stay clear, and the outline is drawn at the end around what has been set.
      if (!h.holds(q)) continue;
      Edge edge = edge_at(h, q);
      double deep = edge.away * at.size, off = abs(q.y);
      // On the hauler the bay covers everything up to x = 5. There the spine shrinks to .9 units
      // and the containers start at 1.9 instead of 4.
      bool inner = deep >= bevel, bay = h.is("cargo") && q.x <= cab - 5;

      // Where the plating faces, and what it is made of.
      const Ramp *stuff = &body;
      Vec2 lean{0, h.is("cargo") ? 0 : .45 * sign(q.y)};
      double up = 1;
      if (deep < 1.6) {
        lean = edge.out * .9, up = .45;
      } else if (!inner) {
        lean = edge.out * .5, up = .85;
      } else if (off < (bay ? .9 : h.spine)) {
        double side = q.y / h.spine;
        // Across the spine the normal tips from straight up to .8 sideways and .6 up, always at
        // length 1, so the ridge looks round.
        lean = {0, .8 * side}, up = std::sqrt(max(0, 1 - .64 * side * side));
        stuff = &metal;
      } else if (h.is("cargo") && off > (bay ? 1.9 : h.spine + 1) && mod(int(std::floor((q.x + 20) / 6)), 2) == 0) {
        stuff = &cargo;
      }
      double lum = light(lean, up, at.angle);
      // `shade` may leave the range of 1 to 5 in the steps below, as it is clamped only where the
      // colour is looked up.
      int shade = lum > .9 ? 5 : lum > .76 ? 4 : lum > .45 ? 3 : lum > .1 ? 2 : 1;

      // Seams, ribs and plates.
      for (double panel : h.panels)
        if (deep >= 1.6 && off > h.spine && abs(q.x - panel) * at.size < .5) shade -= 2;
      // Bricks of 6 by 5 units, with every other column shifted by 3. Hull units and a fixed seed
      // keep each plate's noise the same at all headings.
      int px = int(std::floor((q.x + 40) / 6)), py = int(std::floor((q.y + 40 + (px % 2 ? 0 : 3)) / 5));
      double plate = PIX::noise(px, py, seed);
      if (stuff == &metal && q.x < cab - .5 && mod(q.x + 1, 5) * at.size < .7) shade--;
      if (stuff == &cargo) {
        double along = mod(q.x + 20, 6);
        // Either 2 at a container's ends or, between them, 1 on every other pixel row and 0 on the
        // rest.
        shade -= along < .6 || along > 5.4 ? 2 : mod(q.y * at.size, 2) < 1;
      } else if (inner && stuff != &metal) {
        // Only every second pixel changes, so a plate looks half a step lighter or darker.
        if ((x + y) % 2 == 0) shade += (plate > .86) - (plate < .22);
        if (h.is("rust") && plate > .5 && plate < .68) stuff = &rust;
      }
      Rgba px_color = (*stuff)[size_t(clamp(shade, 1, 5))];

      // In units of the canopy's half axes, so `far` up to 1 is glass. Glass, runes and nozzles
      // follow in this order, each covering the plating and whatever came before.
      Vec2 g = (q - h.canopy) / h.glass;
      if (double far = g.length(); far <= 1) {
        double lit = -dot(g.turned(at.angle), LIGHT);
        px_color = lit > .55 && far < .77 ? glass[4] : glass[size_t(clamp(int(2 + 1.6 * lit), 0, 3))];
      }
      if (double from = h.canopy.x + h.glass.x; h.is("runes") && !dead && q.x > from + .8 && q.x < 18) {
        // Rows -1, 0 and 1 lie on the middle line and its two neighbours, one pixel each at any
        // size.
        int row = int(std::floor(q.y * at.size + .5));
        if (abs(row) <= 1 && RUNES[mod(int((q.x - from) * at.size), 10)] >> (row + 1) & 1)
          px_color = to8(row > 0 ? Color("#c89a3a") : Color("#ffd27a"));
      }
      for (double e : h.engines) {
        Vec2 d = (q - Vec2{h.rear(e), e}) * at.size;
        // First the dark housing, then the smaller opening within it, so the order of these two
        // lines matters.
        if (d.x < 2.5 && abs(d.y) < 2.2) px_color = metal[1];
        if (d.x < 1 && abs(d.y) < 1.2) px_color = to8(dead ? Color("#0a0a0e") : Color("#ff9a3a"));
      }
      c.set_px(x, y, px_color);
    }
  return c.outline(INK);
}

// Numbers: hull, frame, size in hundredths, heading, count.
Canvas paint_flame(const int *k) {
  const HullShape &h = hull_at(k[0]);
  double length = 14 * (.8 + .2 * k[1]), half = h.engines.size() == 1 ? 3.6 : 2.6;
  // A quarter of the flame's length is kept in reserve beyond the hull's reach, so the tip is not
  // cut off at any heading.
  Frame at = frame_of(h.reach() + 1.25 * length, k + 2);
  const Ramp &lava = PIX::ramp_colors("lava");
  const Ramp colors = h.stripe.a ? Ramp{"#1a2a8a", "#2a5ad0", "#5aa0ff", "#a8d8ff", "#f0faff"}
                                 : Ramp{Color(lava[2]), lava[3], lava[4], lava[5], "#fff6d0"};
  return Canvas(paint(at.side, at.side, [&](int x, int y) -> Rgba {
    Vec2 q = at(x, y);
    double hottest = -1;
    for (double e : h.engines) {
      // `along` is 0 at the nozzle and 1 at the tip, where the flame has narrowed to 15 per cent
      // of its width.
      double along = (h.rear(e) + 1 - q.x) / length, wide = half * (1 - .85 * along), off = abs(q.y - e);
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
    if (abs(d - r) < .6) return to8((x + y + beat) % 4 ? bright : c);
    if (d >= r - .6) return {};
    if (abs(d - (r - 2)) < .5 && (x + y + beat) % 2 == 0) return to8(fade(c, .45));
    // Clear up to about two thirds of the radius: with 20 pixels the honeycomb starts some 13.4
    // from the middle.
    if (edge < .3) return {};
    // The nearest of the cells' middles.
    Vec2 p = v + Vec2{beat, 0}, near{1e9, 1e9};
    double step = 1.5 * CELL, high = std::sqrt(3) * CELL;
    for (int i = int(std::floor(p.x / step)); i <= int(std::floor(p.x / step)) + 1; i++) {
      double shift = i % 2 ? high / 2 : 0;
      // `i` picks a column and the rounding the nearest cell within it; the closer of the two
      // candidates is kept.
      Vec2 off = p - Vec2{i * step, std::round((p.y - shift) / high) * high + shift};
      if (off.length() < near.length()) near = off;
    }
    double wall = max(abs(near.y), .866 * abs(near.x) + .5 * abs(near.y)) / (.866 * CELL);
    return wall > .78 ? to8(fade(bright, .06 + .45 * edge)) : Rgba{};
  }));
}

// Numbers: size in hundredths, heading.
Canvas paint_turret(const int *k) {
  double size = k[0] / 100.;
  // At size 1 this is 17, so the picture has 35 pixels a side and the turret's axis is exactly
  // pixel 17, 17.
  int m = int(std::ceil(15 * size)) + 2;
  Vec2 way = polar(TAU * k[1] / HEADINGS);
  const Ramp &metal = PIX::ramp_colors("metal");
  Canvas c(2 * m + 1, 2 * m + 1, {m, m});
  c.line({}, way * 15 * size, metal[3], 3).line({}, way * (15 * size - 1), metal[5]);
  c.disc(0, 0, 4.5 * size, metal[2]).disc(-1, -1, 4.5 * size - 1.5, metal[3]).set_px(-2, -2, metal[5]);
  return c.outline(INK);
}

Heading hull_picture(const HullLook &look, double angle) {
  return heading("ship", {index_of(hull_shape(look.shape)), pack(look.color), int(std::lround(100 * look.size))}, angle,
    HEADINGS, paint_hull);
}

// In the hull's place, with the node's own turn taken back. `by`: how far the picture at hand is from the right one.
void upright(Draw &d, const Node &of, const Texture &t, double by = 0, Color tint = {}) {
  d.place({}, by - of.world_turn()).pic(t, -floor(t.size() / 2), tint).place();
}

void draw_lamps(Draw &d, const Node &of, const HullLook &look, double angle) {
  // Each id starts elsewhere in the round, so ships side by side blink at different moments.
  double beat = mod(now.live + double(of.id % 997) * .37, LAMP_ROUND);
  bool port = beat < LAMP_ON, starboard = beat >= STARBOARD_AT && beat < STARBOARD_AT + LAMP_ON;
  if (!port && !starboard) return;
  Vec2 tip;
  // The search starts from 0, 0 and looks for the least y, on a tie the rearmost point: -4, -15
  // for the wayfinder.
  for (Vec2 p : hull_shape(look.shape).points)
    if (p.y < tip.y || (p.y == tip.y && p.x < tip.x)) tip = p;
  if (starboard) tip.y = -tip.y;
  Vec2 at = round((tip * look.size).turned(angle));
  Color c = port ? Color("#ff4a4a") : "#5aff7a";
  d.place({}, -of.world_turn());
  d.rect({at - Vec2{2, 2}, Vec2{5, 5}}, fade(c, .22)).rect({at - Vec2{1, 1}, Vec2{3, 3}}, fade(c, .6));
  d.rect({at, Vec2{1, 1}}, lighten(c, .7)).place();
}
} // namespace

// Counts how often a line from p toward greater x crosses the outline; an odd count is inside. At
// 0, 0 the wayfinder's is crossed once, at x = 20. At -10, 0, in the notch of its stern, it is
// crossed at -7 and at 20, so that spot is outside.
bool HullShape::holds(Vec2 p) const {
  bool in = false;
  for (size_t i = 0, j = points.size() - 1; i < points.size(); j = i++) {
    Vec2 a = points[i], b = points[j];
    // Points on a side or corner count as inside, whichever side of the hull they are on. `rear`
    // relies on this to find a corner exactly.
    if (abs(cross(b - a, p - a)) < 1e-9 && dot(p - a, p - b) <= 0) return true;
    // A corner at p's own height counts for just one of its ends' two cases, and a level side
    // never passes this test, so the division by b.y - a.y is never by 0.
    if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (b.x - a.x) * (p.y - a.y) / (b.y - a.y)) in = !in;
  }
  return in;
}
// The farthest corner is enough, since no spot on a straight side is farther out than both of its
// ends. The circle therefore holds the hull at every heading.
double HullShape::reach() const {
  double far = 0;
  for (Vec2 p : points) far = max(far, p.length());
  return far;
}
// Walks forward from x = -30 in steps of .25 and stops at the first held spot. The wayfinder gives
// -7 at y = 0; the hauler's edge at y = 5 is -19.33, found as -19.25. A line that misses the hull
// gives 0.
double HullShape::rear(double y) const {
  for (double x = -30; x < 30; x += .25)
    if (holds({x, y})) return x;
  return 0;
}

const HullShape &hull_shape(std::string_view key) {
  const HullShape *h = row<HullShape>(key);
  // The skiff's row is used without a test, so it must not be removed or renamed.
  return h ? *h : *row<HullShape>("skiff");
}

// Rounds to the nearest heading; just under a full turn rounds up to HEADINGS, which the modulo
// brings back to 0.
int heading_of(double angle) { return mod(int(std::lround(angle / TAU * HEADINGS)), HEADINGS); }

void draw_ship(Draw &d, const Node &of, const HullLook &look, bool thrusts, bool flash) {
  double turn = of.world_turn(), snapped = TAU * heading_of(turn) / HEADINGS;
  int hull = index_of(hull_shape(look.shape)), size = int(std::lround(100 * look.size));
  if (thrusts) {
    int beat = int(now.live / FLAME_BEAT) % 3;
    Heading h = heading("ship flame", {hull, beat, size}, turn, HEADINGS, paint_flame);
    // `h.angle` is the heading of the picture at hand. Turning it by the rest keeps the ship
    // pointing the right way even if it is a neighbour's picture.
    if (h.tex) upright(d, of, h.tex, snapped - h.angle);
  }
  for (int side : {1, -1}) hull_picture(look, turn + side * TAU / HEADINGS); // ready before it gets there
  Heading h = hull_picture(look, turn);
  // Without a picture nothing more is drawn, not even lamps, which would hang in empty space.
  if (!h.tex) return;
  if (flash) {
    Pen p(d);
    p.flash = true;
    // The same turn as in `upright`, written out because the flash goes through a Pen. The lamps
    // are left out of it.
    p.pic(h.tex, {}, snapped - h.angle - turn);
    return;
  }
  upright(d, of, h.tex, snapped - h.angle);
  if (to_hex(look.color) != to_hex(WRECKED) && to_hex(look.color) != to_hex(STRIPPED)) draw_lamps(d, of, look, snapped);
}

void draw_shield(Draw &d, const Node &of, double radius, Color c, double glow) {
  int beat = int(now.live / SHIELD_BEAT) % 2;
  // The glow is passed on as the alpha of the tint, clamped so that values outside 0 to 1 do no
  // harm.
  upright(d, of, sprite("ship shield", {int(std::lround(radius)), pack(c), beat}, paint_shield), 0,
    fade({}, clamp(glow, 0, 1)));
}

void draw_turret(Draw &d, const Node &of, double aim, double size) {
  upright(d, of, sprite("ship turret", {int(std::lround(100 * size)), heading_of(aim)}, paint_turret));
}

Texture ship_picture(const HullLook &look, int heading) {
  return sprite("ship",
    {index_of(hull_shape(look.shape)), pack(look.color), int(std::lround(100 * look.size)), heading, HEADINGS},
    paint_hull);
}

void paint_ahead(const HullLook &look) {
  // Uses the same hull_picture as draw_ship, so the numbers asked for here are the ones that
  // drawing asks for later.
  for (int i = 0; i < HEADINGS; i++) hull_picture(look, TAU * i / HEADINGS);
}

static Image sheet() {
  std::vector<Image> all;
  for (const HullShape &h : rows<HullShape>())
    all.push_back(contact::drawing({640, 68}, 2, [&](Draw &d) {
      for (int i = 0; i < 8; i++) {
        Texture t = ship_picture({h.key, "#8aa0b8", 1}, i * HEADINGS / 8);
        d.pic(t, Vec2{36 + 72 * i, 34} - floor(t.size() / 2));
      }
    }));
  return contact::column(all);
}
static const Rows<Contact> sheets{{"hulls", sheet}};

// Units are pixels at size 1, with the nose toward greater x and port toward lesser y. `glass`
// holds half axes, `spine` half a width, `engines` the y of each nozzle and `panels` the x of each
// seam. Points must mirror across y = 0 for the starboard lamp to sit on a wing, and sterns must
// stay in front of x = -30, where `rear` starts.
static const Rows<HullShape> here{
  {.key = "wayfinder",
    .points = {{20, 0}, {6, -5}, {-4, -15}, {-12, -12}, {-7, 0}, {-12, 12}, {-4, 15}, {6, 5}},
    .canopy = {7, 0},
    .glass = {4.5, 2.2},
    .spine = 3,
    .engines = {0},
    .panels = {-1},
    .skin = "runes"},
  {.key = "skiff",
    .points = {{20, 0}, {8, -4}, {2, -10}, {-6, -15}, {-10, -11}, {-14, -13}, {-12, -4}, {-16, 0}, {-12, 4}, {-14, 13},
      {-10, 11}, {-6, 15}, {2, 10}, {8, 4}},
    .canopy = {4, 0},
    .glass = {3.5, 1.8},
    .spine = 2.4,
    .engines = {0},
    .skin = "rust"},
  {.key = "hauler",
    .points = {{18, -4}, {18, 4}, {10, 10}, {-16, 10}, {-20, 4}, {-20, -4}, {-16, -10}, {10, -10}},
    .canopy = {13, 0},
    .glass = {3, 3},
    .spine = 3,
    .engines = {-5, 5},
    .panels = {4, -3, -10},
    .skin = "cargo"},
};
