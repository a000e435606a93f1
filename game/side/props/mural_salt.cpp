// What stands on the worlds round Saltwake, as large as it was meant to be: a lighthouse without its lamp, houses with
// a second front door for high water, a fork to tune a moon by, and what a very large bird has left behind.
#include "game/fx/contact.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/side/props/mural.hpp"
#include "game/side/props/sculpt.hpp"
using PIX::noise, PIX::snoise;

namespace {
// Turns a Mural, which is a box with numbers and a text, into a picture, with one painter for each
// name in `here`. Painters put their shapes down from back to front, so moving a call changes what
// covers what. Many places are shares of the box, while bricks, planks and stitches have a fixed
// size in pixels. The fork's row alone also names a function that adds a moving node, and that
// node has to use the same shares as its painter.
constexpr int CELL = 32;

// Its tower, over rock that is shaped like it. Its numbers: the first and the last row that stay open, for the door.
Image lighthouse(const Mural &m) {
  constexpr int BAND = 92, EDGE = 20;
  const Ramp white = material_ramp("#9ca49e"), red = material_ramp("#8a4238"), brick = material_ramp("#5a5450"),
             iron = material_ramp("#3c444c");
  int w = m.w(), h = m.h();
  Canvas c(w, h);
  c.rect(EDGE, 0, w - 2 * EDGE, h, [&](double dx, double, int x, int y) {
    double round = .62 - .26 * dx - .2 * dx * dx;
    if (snoise(x / 26., y / 17., 4) + .3 * snoise(x / 6., y / 6., 5) > 1.04) { // the plaster has come off
      // Bricks are 22 wide and 10 high with joints 2 thick, and odd rows are shifted by half a
      // brick. In row 0 an upright joint covers x 0 and 1, in row 1 it covers 11 and 12.
      int row = y / 10;
      bool joint = y % 10 < 2 || (x + row % 2 * 11) % 22 < 2;
      return pick(brick, round - (joint ? .3 : .08), x, y);
    }
    double salt = snoise(x / 3., y / 90., 6) > .8 ? .12 : 0;
    return pick(y / BAND % 2 ? red : white, round + salt + .08 * (noise(x / 3, y / 3, 7) - .5), x, y);
  });
  // The first window stands half a band down, each next one a whole band lower on the other side:
  // at a height of 544 they start at 46, 138, 230, 322 and 414. The 60 rows asked for below leave
  // room for the sill, which ends 41 rows down.
  for (int y = BAND / 2, side = 1; y + 60 < h; y += BAND, side = -side) // windows wind up it with the stairs
    c.rect(w / 2 + 44 * side - 13, y - 4, 26, 40, white[4])
      .rect(w / 2 + 44 * side - 9, y, 18, 36, "#0c141a")
      .rect(w / 2 + 44 * side - 17, y + 36, 34, 5, white[5]);
  c.rect(2, 0, w - 4, 9, tone(iron, .6, 0, .3));
  for (int x = EDGE; x < w - EDGE; x += 28) c.poly({{x + 2., 9.}, {x + 18., 9.}, {x + 10., 24.}}, iron[2]);
  if (m.args.size() > 1) {
    // Both rows belong to the opening, hence the + 1: {9, 11} clears from 288 up to 384. It has to
    // be cut after the windows are painted, since one may lie in it, such as the window at 322.
    // With fewer than two numbers the wall stays whole.
    int from = m.args[0] * CELL, to = (m.args[1] + 1) * CELL;
    c.rect(EDGE - 6, from - 12, w - 2 * EDGE + 12, 12, tone(white, .75, .2, .3));
    c.rect(0, from, w, to - from, Rgba{});
  }
  return c;
}

// Where the lamp hung.
Image lamp_room(const Mural &m) {
  const Ramp iron = material_ramp("#4a545c"), red = material_ramp("#8a4238"), pane = material_ramp("#46626c");
  double w = m.w(), h = m.h(), mid = w / 2;
  Canvas c(m.w(), m.h());
  c.rect(int(mid) - 2, 2, 4, int(.16 * h), iron[3]).line({mid - 20, 12}, {mid + 24, 12}, iron[4], 3);
  c.poly({{mid + 24, 5}, {mid + 36, 12}, {mid + 24, 19}}, iron[4]);
  c.rect(int(.22 * w), int(.36 * h), int(.56 * w), int(.52 * h), [&](double dx, double dy, int x, int y) {
    double shine = mod(x + y, 74) < 16 ? .16 : 0;
    return pick(pane, .34 - .12 * dx + .12 * dy + shine, x, y);
  });
  c.oval({mid, .37 * h}, {.33 * w, .22 * h}, tone(red, .55, .3, .2), -1, 0);
  c.rect(int(.15 * w), int(.36 * h), int(.7 * w), 7, tone(iron, .6, .2, .3));
  for (int k = 0; k <= 4; k++) c.rect(int((.22 + .14 * k) * w) - 2, int(.38 * h), 4, int(.5 * h), iron[2]);
  c.limb({{mid + 12, .38 * h}, {mid + 12, .52 * h}, {mid + 9, .59 * h}, {mid, .61 * h}, {mid - 8, .57 * h}},
    {5, 5, 5, 4, 3},
    "#d8c890"); // a hook, and nothing on it
  c.rect(int(.15 * w), int(.87 * h), int(.7 * w), int(.13 * h), tone(iron, .5, .2, .3));
  c.rect(2, int(.74 * h), int(w) - 4, 3, iron[4]);
  for (int x = 3; x < w; x += int((w - 8) / 6)) c.rect(x, int(.74 * h), 3, int(.26 * h), iron[3]);
  return c.outline(OUTLINE);
}

// Two storeys under a roof, each a third of its height, and a front door to each. Its number picks its paint, its text
// is the number on the doors.
Image tide_house(const Mural &m) {
  constexpr Color WALLS[] = {"#4e7480", "#9a5e48", "#86844e", "#6e6486"},
                  DOORS[] = {"#a84838", "#3a6a78", "#7a3a4a", "#c09a48"};
  int v = m.args.empty() ? 0 : m.args[0] % 4, w = m.w(), h = m.h(), eaves = h / 3, upstairs = 2 * h / 3;
  const Ramp wall = material_ramp(WALLS[v]), wet = material_ramp("#3a4a42"), slate = material_ramp("#3e4854"),
             trim = material_ramp("#a8aa9c"), paint = material_ramp(DOORS[v]);
  Canvas c(w, h);
  c.rect(v % 2 ? int(.2 * w) : int(.68 * w), 4, 24, eaves, tone(material_ramp("#6a4a40"), .5, .2));
  c.rect(14, eaves - 6, w - 28, h - eaves + 6, [&](double dx, double, int x, int y) {
    // At a height of 288 the line lies near 216, give or take a few pixels: below the foot of the
    // upper door at 192 and well above the foot of the lower one at 288.
    double sea = upstairs + 24 + 5 * std::sin(x / 19. + v) + 4 * noise(x / 3, 0, v); // so high it comes
    double shade = .52 - .14 * dx - (y % 11 < 2 ? .2 : 0) + .12 * (noise(x / 46, y / 11, v + 3) - .5);
    if (abs(y - sea) < 2.5 || (y > sea && noise(x / 3, y / 3, 8) > .95)) return pick(trim, .6, x, y); // salt, barnacles
    return pick(y > sea ? wet : wall, shade, x, y);
  });
  c.poly({{2., eaves + 10.}, {.17 * w, 26.}, {.83 * w, 26.}, {w - 2., eaves + 10.}},
    [&](double dx, double dy, int x, int y) {
      int row = y / 9;
      bool joint = y % 9 < 2 || (x + row % 2 * 8) % 16 < 1;
      return pick(
        slate, .56 - .1 * dx - .14 * dy - (joint ? .2 : 0) + .16 * (noise((x + row % 2 * 8) / 16, row, v) - .5), x, y);
    });
  c.rect(2, eaves + 8, w - 4, 5, trim[3]);
  for (int foot : {upstairs, h}) {
    bool up = foot == upstairs;
    // An even paint number puts the upper door on the left and the lower one on the right, an odd
    // one the other way round. The window mirrors its door: at a width of 192 a door at 34 gives a
    // window that ends at 158, which is 34 from the right edge.
    int door = up == (v % 2 == 0) ? w / 4 - 14 : 3 * w / 4 - 14, pane = w - door - 32;
    c.rect(door - 4, foot - 54, 36, 54, trim[up ? 3 : 2]);
    c.rect(door, foot - 50, 28, 50, [&](double dx, double, int x, int y) {
      return pick(paint, (up ? .58 : .36) - .12 * dx - ((x - door) % 7 < 1 ? .2 : 0), x, y);
    });
    c.disc(door + 23, foot - 23, 2, "#e0c070")
      .rect(door + 8, foot - 41, 12, 9, up ? Color("#ffd890") : Color("#1a2a2c"));
    c.rect(door + 9, foot - 66, 11, 11, "#182428"); // a plate, or nobody could read it for salt
    print(c, m.text, {door + 14., foot - 60.}, trim[5], 1);
    c.rect(pane - 4, foot - 54, 40, 34, trim[up ? 3 : 2])
      .rect(pane, foot - 50, 32, 26, up ? Color("#ffcc80") : Color("#16262a"));
    c.rect(pane + 15, foot - 50, 2, 26, trim[2]).rect(pane, foot - 38, 32, 2, trim[2]);
  }
  return c.outline(OUTLINE);
}

// On its rack, for when the street is full. Its text is its name.
Image rowboat(const Mural &m) {
  constexpr Color PAINTS[] = {"#8a4a3a", "#46767c", "#a88a48"};
  const Ramp paint = material_ramp(PAINTS[(m.args.empty() ? 0 : m.args[0]) % 3]), wood = ramp_of(WOOD);
  double w = m.w(), h = m.h();
  Canvas c(m.w(), m.h());
  auto rail = [&](int x) { // it rises to both ends
    // From -1 to 1 across the box. The rail lies at .32 of the height in the middle, .16 at the
    // left end and .05 at the right, the same heights as the upper corners of the polygon below.
    double t = 2 * x / w - 1;
    return h * (.32 - (t < 0 ? .16 : .27) * t * t);
  };
  c.poly({{2, .16 * h}, {.5 * w, .32 * h}, {w - 3, .05 * h}, {.9 * w, .74 * h}, {.76 * w, h - 2}, {.16 * w, h - 2},
           {.06 * w, .7 * h}},
    [&](double dx, double, int x, int y) { // planks that lap over one another; most of the paint has gone from her keel
      double down = y - rail(x), lap = mod(down, 8), low = down / h;
      // The polygon's upper edges are straight and the rail sags below them: a quarter of the way
      // along, the edge is at about .24 of the height and the rail at .28. What lies between stays
      // empty.
      if (down < 0) return Rgba{};
      double bare =
        .6 * snoise(x / 30., 1.4 * std::floor(down / 8), 4) + .4 * snoise(x / 7., y / 4., 5) + .5 * low - .88;
      double shade = .62 - .12 * dx - .3 * low - (lap < 1 ? .3 : lap < 2 ? -.1 : 0) - (down < 8 ? .14 : 0);
      return pick(bare > 0 ? wood : paint, shade + (abs(bare) < .015 ? -.14 : 0), x, y);
    });
  for (int x = 2; x < w - 3; x++) c.rect(x, int(rail(x)), 1, 5, wood[3]).rect(x, int(rail(x)), 1, 2, wood[5]);
  print(c, m.text, {.55 * w, .62 * h}, "#f0e8d0", 1);
  return c.outline(OUTLINE);
}

// Smooth through all points, which are shares of `size`.
std::vector<Vec2> curve(const std::vector<Vec2> &points, Vec2 size) {
  std::vector<Vec2> all;
  int last = int(points.size()) - 1;
  // Beyond either end the end point is repeated, so that the first and the last stretch also have
  // the four points the formula needs.
  auto at = [&](int i) { return points[size_t(clamp(i, 0, last))]; };
  // A Catmull-Rom spline from b to c, bent by their neighbours a and e. Each stretch gives eight
  // points without its end, which is the start of the next, so the very last point is added after
  // the loop. 22 points become 21 * 8 + 1 = 169.
  for (int i = 0; i < last; i++)
    for (double t = 0; t < 1; t += .125) {
      Vec2 a = at(i - 1), b = at(i), c = at(i + 1), e = at(i + 2);
      all.push_back(
        (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - e) * t * t + (b * 3 - a - c * 3 + e) * t * t * t) * .5 * size);
    }
  all.push_back(points.back() * size);
  return all;
}

// A tuning fork. Whoever left it here had a large piano.
constexpr double TINES[] = {.14, .86}, TINE = .24;
Image fork(const Mural &m) {
  const Ramp steel = material_ramp("#7a84a8");
  double w = m.w(), h = m.h(), t = TINE * w;
  Canvas c(m.w(), m.h());
  auto metal = [&](double dx, double dy, int x, int y) {
    double gleam = .35 * std::exp(-30 * std::pow(dx + .45, 2)), worn = .12 * (snoise(x / 9., y / 40., 4) - .5);
    return pick(steel, .5 - .26 * dx - .1 * dy + gleam + worn, x, y);
  };
  c.limb({{w / 2, .7 * h}, {w / 2, h + 8}}, {.8 * t, .6 * t}, metal);
  c.limb(curve({{TINES[0], .56}, {.17, .64}, {.32, .7}, {.5, .715}, {.68, .7}, {.83, .64}, {TINES[1], .56}}, {w, h}),
    {t}, metal);
  for (double x : TINES) c.rect(int(x * w - t / 2), 3, int(t), int(.57 * h), metal);
  print(c, m.text, {w / 2, .71 * h}, "#1a1c30");
  return c.outline(OUTLINE);
}
// Three thin bars on each side of each tine, shorter and fainter the further out they are. At a
// height of 352 they are about 149, 115 and 81 long, with .37, .24 and .11 as their strongest
// alpha. Their places come from TINES and TINE, as in `fork`, so they follow if the tines are
// moved.
struct Hum : Node { // it hasn't stopped
  double w = 0, h = 0;
  void draw(Draw &d) override {
    double swell = .5 + .5 * std::sin(1.1 * now.live);
    for (double x : TINES)
      for (int side : {-1, 1})
        for (int k = 1; k < 4; k++)
          d.rect({round(x * w + side * (TINE * w / 2 + 5 * k)), 4. + 14 * k, 2, .52 * h - 34 * k},
            fade("#d8e8ff", swell * (.5 - .13 * k)));
  }
};
// The node starts without a size and is given the box here. With any other size than the
// painter's, the bars would stand away from the tines.
void hum(Node &on, const Mural &m) {
  on.add<Hum>([&](Hum &n) { n.w = m.w(), n.h = m.h(); });
}

// Grown, not written: a clef of crystal, and the lines of its stave in these rows.
Image clef(const Mural &m) {
  const Ramp gem{"#2a1a58", "#4a348a", "#7458b8", "#a08ae0", "#d0c0ff", "#ffffff"};
  double w = m.w(), h = m.h(), thick = .085 * w;
  Canvas c(m.w(), m.h());
  for (int row : m.args)
    for (int x = 0; x < w; x++) {
      // A pixel is set only where the noise is below this, so the lines begin as loose grains and
      // are whole after a third of the width.
      double fades = clamp(3. * x / w, 0, 1);
      if (noise(x, row, 4) < fades)
        c.rect(x, row * CELL + 8 + int(3 * std::sin(x / 40. + row)), 1, 5, gem[size_t(1 + (x / 9 + row) % 3)]);
    }
  auto facets = [&](double dx, double dy, int x, int y) {
    // Facets are cut along both diagonals. The 4000 keeps the second dividend above 0: integer
    // division rounds towards 0, which would otherwise make the facet around x = y twice as wide.
    double cut = noise((x + y) / 17, (x - y + 4000) / 23, 6);
    return pick(gem, .5 - .2 * dx - .16 * dy + .4 * (cut - .5), x, y);
  };
  std::vector<Vec2> line =
    curve({{.47, .69}, {.4, .63}, {.45, .55}, {.6, .53}, {.75, .6}, {.74, .72}, {.56, .79}, {.33, .76}, {.2, .65},
            {.24, .52}, {.42, .39}, {.6, .26}, {.66, .13}, {.59, .03}, {.5, .06}, {.46, .18}, {.5, .4}, {.57, .7},
            {.6, .87}, {.52, .955}, {.4, .94}, {.36, .89}},
      {w, h});
  std::vector<double> widths;
  for (size_t i = 0; i < line.size(); i++)
    widths.push_back(thick * (.75 + .4 * std::sin(9. * double(i) / double(line.size()))));
  c.limb(line, widths, facets);
  c.disc(int(.39 * w), int(.895 * h), .075 * w, facets);
  for (int k = 0; k < 60; k++) { // it glitters
    Vec2 p = line[size_t(noise(k, 1, 9) * double(line.size() - 1))] +
      Vec2{thick * (noise(k, 2, 9) - .5), thick * (noise(k, 3, 9) - .5)} * .6;
    c.rect(int(p.x) - 2, int(p.y), 5, 1, gem[5]).rect(int(p.x), int(p.y) - 2, 1, 5, gem[5]);
  }
  return c.outline(OUTLINE);
}

// Stuck in the ground by its quill, where it fell. With a 1 it leans the other way.
Image feather(const Mural &m) {
  const Ramp dark = material_ramp("#4a4238"), pale = material_ramp("#a89a80"), quill = material_ramp("#c8b890");
  double w = m.w(), h = m.h(), wide = .24 * min(w, h);
  bool left = !m.args.empty() && m.args[0];
  Canvas c(m.w(), m.h());
  // A quadratic Bezier curve. It starts at 1.02 of the height, just under the box, which buries
  // the tip of the quill. To lean left, only x is mirrored.
  auto at = [&](double t) {
    Vec2 p = Vec2{.07, 1.02} * ((1 - t) * (1 - t)) + Vec2{.2, .32} * (2 * t * (1 - t)) + Vec2{.93, .08} * (t * t);
    return Vec2{left ? 1 - p.x : p.x, p.y} * Vec2{w, h};
  };
  // So many that neighbouring barbs start less than half a pixel apart; far fewer would leave gaps
  // between them.
  int steps = int(3 * (w + h));
  for (int i = 0; i < steps; i++) {
    double t = double(i) / steps;
    if (t < .2) continue;
    Vec2 p = at(t), ahead = at(t + .01) - p, along = ahead / ahead.length(), out{-along.y, along.x};
    // u runs from 0 to just under 1 over the vane, after a fifth of bare quill. The vane has no
    // width at its start, is widest near u = .37 and shrinks away at the tip. With u above 1 the
    // sine would be negative and its power not a number.
    double u = (t - .2) / .8, vane = std::pow(std::sin(PI * std::pow(u, .7)), .6);
    for (int side : {-1, 1}) {
      int barb = int(t * 150), tuft = int(t * 17);
      // One side is narrower, by .62, and the test turns round with the lean, because mirroring
      // also swaps the sides. Some tufts are cut to .72, which notches the edge.
      double reach = wide * vane * (side * (left ? -1 : 1) > 0 ? .62 : 1) * (noise(tuft, side, 3) > .78 ? .72 : 1) *
        (.95 + .1 * noise(barb, side, 4));
      double band = std::sin(23 * t + 1.5 * side) + .5 * (noise(barb / 2, side, 5) - .5);
      Vec2 end = p + out * (side * reach) + along * (.75 * reach);
      // A barb also leans forward, which makes it 1.25 times as long as `reach`, so steps of .6
      // become .75 of a pixel and leave no holes. The floor of 1 avoids a division by 0 where the
      // vane begins.
      for (double k = 0; k < 1; k += .6 / max(reach, 1)) {
        Vec2 q = mix(p, end, k);
        double shade = .56 - .2 * k + (side < 0 ? .08 : -.06) + .2 * (noise(barb, side, 6) - .5);
        // The limit sinks from .35 at the shaft to nearly -.15 at the end of the barb, so the pale
        // bands widen outwards.
        c.set_px(int(q.x), int(q.y), pick(band > .35 - .5 * k ? pale : dark, shade, int(q.x), int(q.y)));
      }
    }
  }
  std::vector<Vec2> shaft;
  for (double t = 0; t <= 1; t += .04) shaft.push_back(at(t));
  std::vector<double> widths;
  for (size_t i = 0; i < shaft.size(); i++) widths.push_back(11 - 9. * double(i) / double(shaft.size()));
  c.limb(shaft, widths, tone(quill, .6, .3, .3));
  return c.outline(OUTLINE);
}

// As high as a house, in its nest. Somebody was worried about the draught and has knitted.
Image egg(const Mural &m) {
  const Ramp shell = material_ramp("#a8a894"), spot = material_ramp("#6a5a4a"), twig = ramp_of(WOOD);
  const Ramp wool[] = {material_ramp("#a84a3a"), material_ramp("#c8b480"), material_ramp("#4a6e7a")};
  double w = m.w(), h = m.h(), mid = w / 2;
  Canvas c(m.w(), m.h());
  c.oval({mid, .5 * h}, {.37 * w, .47 * h}, [&](double dx, double dy, int x, int y) {
    if (dy < -.05 + .05 * std::sin(x / 9.)) {
      bool speck = snoise(x / 9., y / 7., 5) > .74;
      return pick(speck ? spot : shell, .6 - .3 * dx - .22 * dy, x, y);
    }
    double u = mod(x, 12) - 6, v = mod(y + .9 * (6 - abs(u)), 9) / 9; // a stitch is a V
    // The wool changes every 27 rows, which is three stitches of 9, and the first colour comes
    // round again after 81.
    const Ramp &yarn = wool[(y / 27) % 3];
    return pick(yarn, .42 + .3 * (1 - std::pow(2 * v - 1, 2)) - .26 * dx - .1 * dy, x, y);
  });
  for (int k = 0; k < 90; k++) {
    double x = w * noise(k, 1, 7), y = h * (.8 + .16 * noise(k, 2, 7)), long_ = 30 + 60 * noise(k, 3, 7),
           tilt = .5 * (noise(k, 4, 7) - .5);
    // The twigs cross the foot of the egg, so they come after it. An end that tilts too low is
    // held 5 pixels above the bottom of the box.
    auto end = [&](int side) { return Vec2{x + side * long_ / 2, min(y + side * tilt * long_, h - 5)}; };
    c.line(end(-1), end(1), twig[size_t(1 + 4 * noise(k, 5, 7))], 3);
  }
  return c.outline(OUTLINE);
}

const Rows<Contact> sheets{
  {"murals_salt", [] {
     return mural_sheet({{"lighthouse", 9, 17, {9, 11}}, {"lamp_room", 7, 6}, {"tide_house", 6, 9, {0}, "7"},
       {"tide_house", 6, 9, {1}, "8"}, {"rowboat", 4, 1, {1}, "IF"}, {"fork", 4, 11, {}, "A"},
       {"clef", 16, 17, {3, 6, 9, 12, 15}}, {"egg", 6, 6}, {"feather", 15, 12}, {"feather", 9, 14, {1}}});
   }}};

const Rows<MuralKind> here{{"lighthouse", lighthouse}, {"lamp_room", lamp_room}, {"tide_house", tide_house},
  {"rowboat", rowboat}, {"fork", fork, hum}, {"clef", clef}, {"feather", feather}, {"egg", egg}};
} // namespace
