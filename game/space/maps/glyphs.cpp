/*
 * Draws the signs and lines of both maps as squares on a grid of art pixels, mostly through dot,
 * which does the snapping. Nothing is remembered between calls, so whatever pulses or turns needs
 * its beat, radius or angle from the caller. glyph and arrow give inked a rule that names the
 * colour of a cell, or none, and inked adds the dark rim. Only length_inside draws nothing: it
 * measures how much of a line a rectangle covers.
 */
#include "game/space/maps/glyphs.hpp"

namespace {
constexpr Color ROCK = "#8a8494", ROCK_SHADE = "#6a6474", LAMP = "#ff8a4a";

// A row needs exactly nine characters, as glyph reads columns 0 to 8 without a check. The system's
// map asks for "station_" and the key of the station's look, or for the kind of the place, so the
// keys here must match those.
struct Glyph {
  const char *key;
  const char *rows[9]; // # in the place's colour, r rock, l lamps
  bool spins = false;  // a quarter with each beat
};
const Rows<Glyph> glyphs{
  {"station_ring",
    {".........", "...###...", "..#...#..", ".#..#..#.", ".#.###.#.", ".#..#..#.", "..#...#..", "...###...",
      "........."}},
  {"station_gate",
    {"....#....", "...#.#...", "....#....", ".#..#..#.", "#.#####.#", ".#..#..#.", "....#....", "...#.#...",
      "....#...."}},
  {"station_watch",
    {"....#....", "....#....", "....#....", "...###...", "#########", "...###...", "....#....", "....#....",
      "....#...."}},
  {"station_post",
    {".........", ".#.....#.", "..#...#..", "...###...", "...###...", "...###...", "..#...#..", ".#.....#.",
      "........."}},
  {"station_cross",
    {".........", "...###...", "....#....", ".#..#..#.", ".#######.", ".#..#..#.", "....#....", "...###...",
      "........."}},
  {"station_junk",
    {".........", "..#....#.", "...#..#..", ".####....", "..####...", ".....###.", "......#..", ".........",
      "........."}},
  {"station_rockfort",
    {".........", ".........", "..rrrrr..", ".rrrrrrr.", ".rrlllrr.", ".rrrrrrr.", "..rrrrr..", ".........",
      "........."}},
  {"station_derelict",
    {".........", "...##....", "..#......", ".#.......", ".#..#..#.", ".#.....#.", "..#...#..", ".....#...",
      "........."}},
  {"station_observatory",
    {".........", ".....#...", "....#....", "..#####..", "..#####..", "...#.....", "..#......", ".#.......",
      "........."}},
  {"station_fungal",
    {".........", ".........", "...#..#..", "..#.##...", ".#######.", ".#.#.##..", "....#....", ".........",
      "........."}},
  {"station_dish",
    {".........", "..#...#..", ".##...##.", ".........", ".#######.", ".........", "....##...", "....#....",
      "........."}},
  {"station_leviathan",
    {".........", ".........", "....#....", ".#.####..", "..######.", ".#.###...", "....#....", ".........",
      "........."}},
  {"station_razer",
    {".........", ".#.....#.", "..#...#..", "...###...", "...###...", "...###...", "..#...#..", ".#.....#.",
      "........."}},
  {"station_lab",
    {".........", "....#....", ".##...##.", "....#....", "...###...", "....#....", ".##...##.", "....#....",
      "........."}},
  {"station_spire",
    {"....#....", "....#....", "...#.#...", "...###...", "...#.#...", "..#####..", "...#.#...", "...###...",
      "....#...."}},
  {"wreck",
    {".........", ".......#.", ".##......", "..#.##...", ".....#...", "...#.....", ".#....##.", ".........",
      "........."}},
  {"anomaly",
    {".........", "...###...", "......#..", ".......#.", "....#....", ".#.......", "..#......", "...###...",
      "........."},
    true},
};

// A shape of 9 x 9 art pixels round a place, by a rule for each, with ink all round it.
template <class F> void inked(Draw &d, Vec2 at, F rule) {
  // The whole rim goes down before the first coloured cell, or the ink of one cell would cover its
  // neighbours. The rule is thus asked twice for a cell and has to answer the same both times.
  at = map::snap(at);
  for (bool ink : {true, false})
    for (int y = -4; y <= 4; y++)
      for (int x = -4; x <= 4; x++)
        if (std::optional<Color> c = rule(x, y); c && ink)
          map::dot(d, at + Vec2{x - 1, y - 1} * map::PX, INK, {3, 3});
        else if (c)
          map::dot(d, at + Vec2{x, y} * map::PX, *c);
}
} // namespace

namespace map {
double length_inside(Rect r, Vec2 a, Vec2 b) {
  // The part of the line inside, as fractions of its length; each cut narrows it by one axis. From
  // (0, 5) to (100, 5) through x 20 to 50 and y 0 to 10 leaves .2 to .5, so 30.
  double from = 0, to = 1;
  auto cut = [&](double at, double way, double low, double high) {
    // A line along this axis can't cross its two sides, and dividing by way would fail. It is
    // either between them, which cuts nothing, or outside, where -1 leaves nothing for max() at
    // the end.
    if (way == 0) {
      if (at < low || at > high) to = -1;
      return;
    }
    double enters = (low - at) / way, leaves = (high - at) / way;
    // min and max sort the two crossings, since a line running left or up meets the high side
    // first.
    from = max(from, min(enters, leaves)), to = min(to, max(enters, leaves));
  };
  cut(a.x, b.x - a.x, r.x, r.right());
  cut(a.y, b.y - a.y, r.y, r.bottom());
  return max(to - from, 0) * distance(a, b);
}

// Only the position is snapped, downwards: {7, 4.5} becomes {6, 4}. A size with fractions would
// leave the grid.
void dot(Draw &d, Vec2 at, Color c, Vec2 size) { d.rect({snap(at), size * PX}, c); }

void picture(Draw &d, const Texture &t, Vec2 middle, Color tint) {
  // floor() puts the middle column of an odd picture on the spot: one 17 wide starts 8 art pixels
  // to the left.
  d.pic(t, Rect{snap(middle - floor(t.size() / 2) * PX), t.size() * PX}, tint);
}

void words(Draw &d, const std::string &text, Vec2 middle, int size, Color c) {
  // Text keeps to whole pixels of the view, not to art pixels. Its outline takes the alpha of c,
  // so both fade together.
  double w = std::ceil(text_width(text, size));
  d.text(text, round(middle - Vec2{w, line_height(size)} / 2),
    {.size = size, .color = c, .outline = 4, .outline_color = fade(INK, .85 * c.a)});
}

void blip(Draw &d, Vec2 at, int r, Color c) {
  at = snap(at);
  // The ink is one art pixel larger on each side: an r of 3 gives a square of 6 on one of 8.
  dot(d, at - Vec2{r + 1, r + 1} * PX, INK, Vec2{2 * r + 2, 2 * r + 2});
  dot(d, at - Vec2{r, r} * PX, c, Vec2{2 * r, 2 * r});
}

void orb(Draw &d, Vec2 at, int r, Color c) {
  at = snap(at);
  for (int y = -r - 1; y <= r; y++)
    for (int x = -r - 1; x <= r; x++) {
      // The middle lies on the corner between four pixels, so each is measured from its own
      // centre. That makes the ball 2 * r wide and even on all sides.
      Vec2 v{x + .5, y + .5};
      // About 1 at the upper left rim and -1 at the lower right; the steps at .35 and -.35 split
      // the ball into light, plain and dark.
      double lit = -(v.x + v.y) / (1.4 * r);
      if (v.length() > r + .9) continue;
      dot(d, at + Vec2{x, y} * PX,
        v.length() > r ? INK
          : lit > .35  ? lighten(c, .25)
          : lit > -.35 ? c
                       : darken(c, .45));
    }
  dot(d, at - Vec2{1, 1} * std::ceil(r / 2.) * PX, fade({}, .85));
}

void glyph(Draw &d, Vec2 at, const std::string &key, Color c, int beat) {
  const Glyph *g = row<Glyph>(key);
  if (!g) return blip(d, at, 3, c);
  inked(d, at, [&](int x, int y) -> std::optional<Color> {
    // On the beat the picture is read a quarter turned, so what was at the right shows below. The
    // light is worked out from x and y on the map and stays at the upper left while the shape
    // turns.
    char cell = g->spins && beat ? g->rows[4 - x][y + 4] : g->rows[y + 4][x + 4];
    bool lit = x + y < 0;
    if (cell == '.') return {};
    return cell == 'l' ? LAMP : cell == 'r' ? lit ? ROCK : ROCK_SHADE : lit ? lighten(c, .25) : c;
  });
}

void arrow(Draw &d, Vec2 at, double turn, Color c) {
  inked(d, at, [&](int x, int y) -> std::optional<Color> {
    // Instead of turning the shape, each cell is turned back and held against one that points
    // right: a triangle up to 4.6, with a notch 2 deep at its tail. The lighter half therefore
    // turns with the arrow.
    Vec2 v = Vec2{x, y}.turned(-turn); // nose to the right
    bool in = abs(v.y) < (4.6 - v.x) * .48 && v.x > -3.6 + max(2 - abs(v.y), 0);
    return in ? std::optional(v.y < 0 ? lighten(c, .3) : c) : std::nullopt;
  });
}

void orbit(Draw &d, Vec2 middle, Vec2 body, Color c) {
  double r = distance(middle, body), at = angle(body - middle);
  int dots = max(24, int(r * 1.2));
  for (int i = 0; i < dots; i++) {
    // 1 beside the body and 0 opposite. From .8 on, 36 degrees to either side, the line is whole;
    // elsewhere each third dot is left out.
    double a = i * TAU / dots, near = 1 - abs(turn_between(a, at)) / PI;
    if (i % 3 < 2 || near >= .8) dot(d, middle + polar(a, r), fade(c, c.a * (.35 + .65 * near * near)));
  }
}

void brackets(Draw &d, Vec2 at, double half, Color c) {
  // half is snapped too, so that all four corners fall on the grid.
  at = snap(at), half = snap({half, half}).x;
  for (bool ink : {true, false})
    for (Vec2 side : {Vec2{-1, -1}, {-1, 1}, {1, -1}, {1, 1}})
      for (int i = 0; i < 3; i++)
        for (Vec2 arm : {Vec2{i, 0}, {0, i}}) {
          Vec2 cell = at + side * (Vec2{half, half} - arm * PX);
          // The rim here is one pixel of the view, half as wide as that of inked. The cast gives
          // both branches the same type, void.
          ink ? (void)d.rect(Rect{cell, {PX, PX}}.grow(1), INK) : dot(d, cell, c);
        }
}

void ring(Draw &d, Vec2 middle, double r, Color c, bool dashed) {
  // This puts the dots some 4 pixels apart, so a ring that isn't dashed still looks dotted; below
  // a radius of 16 the minimum of 24 moves them closer.
  int dots = max(24, int(r * 1.5));
  for (int i = 0; i < dots; i++)
    if (!dashed || i % 6 < 3) dot(d, middle + polar(i * TAU / dots, r), c);
}

void remnant(Draw &d, Vec2 middle) {
  constexpr Color COLORS[] = {"#a23a52", "#9a7aff", "#e0705a"};
  for (int i = 0; i < 72; i++) {
    // The second number picks a separate noise for gaps, radius and streaks. None depends on time,
    // so the cloud keeps its shape from one drawing to the next.
    if (PIX::noise(i, 1, 51) < .25) continue;
    double a = i * TAU / 72, r = 30 + 5 * (PIX::noise(i, 0, 51) - .5) + 2 * std::sin(3 * a + 1);
    dot(d, middle + polar(a, r), fade(COLORS[i % 3], .6));
    for (int k = 0; k < 3 && PIX::noise(i, 2, 51) > .8; k++)
      dot(d, middle + polar(a, r - 4 - 4 * k), fade(COLORS[i % 3], .35 - .1 * k));
  }
}
} // namespace map
