/*
 * Paints one layer of a backdrop into an image whose left and right sides join. paint() sets up
 * size, random source and palette, lets a subclass draw in build(), then derives the window lights
 * and the brightened copy from the finished pixels. The other methods are brushes for build(): a
 * skyline holds the top row of land for each column, some brushes fill the picture beneath it, and
 * others set things on or before it. Later paint covers earlier, so the order of calls decides
 * what stands in front.
 */
#include "game/side/backdrop/scenery.hpp"
#include "game/side/terrain/moves.hpp"
using PIX::dither, PIX::noise, PIX::snoise;

LayerArt Scenery::paint(const LayerSpec &of, const char *palette) {
  spec = of;
  image = Image(spec.w, spec.h);
  w = width = spec.w, h = height = spec.h;
  repeats_x = true, repeats_y = spec.wall;
  // Seeded before build(), so the same spec draws the same numbers; one more or one fewer draw in
  // a painter shifts those that come after it.
  rng.seed(uint64_t(seed = spec.seed));
  std::vector<std::string> keys = split(palette, " "), shining;
  // The star is also cut from the key itself, so that a starred first word could still be looked
  // up for pal. "glass *light" gives the keys glass and light, with light alone in shining.
  for (std::string &key : keys)
    if (begins(key, "*")) shining.push_back(key = key.substr(1));
  pal = colors(keys[0]);
  // Halos leave a second copy of their pixels here. On walls, or with no starred key, there is
  // none, and at_brightest() then returns an empty image.
  if (!shining.empty() && !spec.wall) _lit = Canvas(w, h), _lit.repeats_x = true;
  build();
  // This and at_brightest() compare final pixels, so both must wait for build() and come before
  // image is moved away.
  find_panes();
  Image shine = at_brightest(shining);
  return {std::move(image), std::move(lights), std::move(shine)};
}

// Call it right after painting the window: the pixel at its corner is taken as the lit colour, and
// find_panes() later keeps just the pixels that still match it.
void Scenery::goes_dark(int x, int y, int wide, int high, Color dark) {
  x = mod(x, w);
  lights.push_back({{x, y, wide, high}, dark, false, get_px(x, y)});
}
void Scenery::blinks(int x, int y, Color c) {
  x = mod(x, w);
  lights.push_back({{x, y, 1, 1}, c, true, get_px(x, y)});
}

// Bars, flowers on the sill, mist or the house in front, all painted later, stay when the light goes out.
void Scenery::find_panes() {
  // Each row is cut into runs of the lit colour. x goes one step past the window to close the last
  // run: a window 7 wide from column 10 with a bar at 13 gives panes at 10 and 14, both 3 wide.
  for (LitWindow &l : lights)
    for (int y = int(l.at.y); y < l.at.bottom(); y++)
      for (int x = int(l.at.x), from = x; x <= l.at.right(); x++) {
        if (x < l.at.right() && get_px(x, y) == l.lit) continue;
        if (x > from) l.panes.push_back({from, y, x - from, 1});
        from = x + 1;
      }
  // A window that was painted over completely has no panes left and is dropped.
  std::erase_if(lights, [](const LitWindow &l) { return l.panes.empty(); });
}

Image Scenery::at_brightest(const std::vector<std::string> &keys) {
  std::vector<Rgba> shining; // the brighter half of each ramp
  for (const std::string &key : keys) {
    Ramp r = colors(key);
    // For a ramp of 6 colours these are numbers 3 to 5.
    shining.insert(shining.end(), r.colors.begin() + long(r.size() / 2), r.colors.end());
  }
  bool any = false;
  for (size_t i = 0; i < _lit.image.px.size(); i++) {
    Rgba now = image.px[i], &lit = _lit.image.px[i];
    // Colours are matched exactly, so a pixel of the same colour shines whatever it was painted
    // for.
    bool source = std::find(shining.begin(), shining.end(), now) != shining.end();
    bool shows = now.a && (source || lit == now); // what was painted over it since hides a halo
    any |= shows;
    double k = source ? 1.5 : 1.25;
    lit = shows ? to8(Color(now) * Color{k, k, k}) : Rgba{};
  }
  // If nothing shines, an empty image is returned instead of a blank one of full size.
  return any ? std::move(_lit.image) : Image();
}

const Named *Scenery::find(std::string_view key) const {
  for (const Named &k : spec.keys)
    if (k.name == key) return &k;
  return nullptr;
}
// A key that exists but has no colours counts as missing; num() and word() below return whatever a
// found key holds.
Ramp Scenery::colors(std::string_view key, const Ramp &otherwise) const {
  const Named *k = find(key);
  return k && k->colors.size() ? k->colors : otherwise;
}
Color Scenery::color(std::string_view key, Color otherwise) const {
  const Named *k = find(key);
  return k && k->colors.size() ? Color(k->colors[0]) : otherwise;
}
double Scenery::num(std::string_view key, double otherwise) const {
  const Named *k = find(key);
  return k ? k->num : otherwise;
}
std::string Scenery::word(std::string_view key, const char *otherwise) const {
  const Named *k = find(key);
  return k ? k->word : otherwise;
}

// The picture spans across by down whole cells, and the noise repeats after as many, so it joins
// on all four sides.
double Scenery::cloud(int x, int y, int across, int down, int s) const {
  return soft_noise(double(x) / w * across, double(y) / h * down, across, down, s);
}
// The cell width is adjusted until a whole number fits: at a width of 1280, wide 60 gives 21 cells
// of about 61. It joins at the sides but not from foot to head.
double Scenery::along(double x, double wide, double y, int s) const {
  int across = max(1, int(std::lround(w / wide)));
  return soft_noise(x / w * across, y, across, 1 << 20, s);
}

bool Scenery::meets(const char *boxes, Rect r) const {
  for (const std::string &box : split(word(boxes), ";")) {
    auto n = split(box, " ");
    if (n.size() < 4) continue;
    double wide = ::real(n[2]), high = ::real(n[3]);
    // Starting one picture to the left, and likewise one above, also catches boxes that reach over
    // the seam. With w 1280, a box at 1270 that is 40 wide is tried at -10 as well.
    for (double x = mod(::real(n[0]), double(w)) - w; x < r.right(); x += w)
      for (double y = mod(::real(n[1]), double(h)) - h; y < r.bottom(); y += h)
        if (Rect{x, y, wide, high}.meets(r)) return true;
  }
  return false;
}
bool Scenery::covered(Rect r) const { return meets("hung", r); }
bool Scenery::behind(Rect r) const { return r.h > 0 && meets("ledges", r); }

// Land.

Tops Scenery::skyline(double base, const std::vector<Wave> &waves, bool ridged) {
  // One phase for each wave, drawn before the columns, or the line would be mere noise.
  std::vector<double> phases;
  for (size_t i = 0; i < waves.size(); i++) phases.push_back(rng.real(0, TAU));
  Tops tops(size_t(w), 0);
  for (int x = 0; x < w; x++) {
    double y = base;
    for (size_t i = 0; i < waves.size(); i++) {
      double turn = waves[i].cycles * x / w;
      // Waves only lift the line above base, by their full height at most: base 100 and height 24
      // stay within 76 to 100. cycles must be whole for the ends to meet. Ridged waves turn half
      // as fast, because abs() folds the sine into two humps.
      y -= waves[i].height *
        (ridged ? 1 - abs(std::sin(PI * turn + phases[i])) : .5 + .5 * std::sin(TAU * turn + phases[i]));
    }
    tops[size_t(x)] = int(y);
  }
  return tops;
}

void Scenery::peak(Tops &tops, int x, double height, double half, double rough) {
  // lean shifts the summit aside by up to .35 of half, while the whole breadth stays 2 * half.
  double lean = .7 * (noise(x, 3, seed + 11) - .5), left = half * (1 + lean), right = half * (1 - lean);
  for (int dx = -int(left); dx <= int(right); dx++) {
    int column = mod(x + dx, w);
    double t = 1 - abs(dx) / (dx < 0 ? left : right);
    // Beyond the foot t is negative, and pow() with a broken exponent would yield no number.
    if (t <= 0) continue;
    // t * (1 - t) is 0 at summit and foot, so the ridges leave the height alone.
    double ridge = (1 - abs(2 * snoise(.09 * column, 5 * x, seed + 12) - 1)) * .48 * t * (1 - t);
    double y = h - height * (.85 * std::pow(t, 1.35) + .15 * t + ridge) + (noise(column / 3, x, seed) - .5) * rough;
    // A smaller y is higher, so a peak can raise the line but not lower it, and several merge.
    tops[size_t(column)] = min(tops[size_t(column)], int(y));
  }
}

// Caprock over a cliff over a skirt of rubble.
void Scenery::mesa(Tops &tops, int cx, int half, int high) {
  // step is 0 in a third of the cases, which means no ledge; otherwise its sign chooses the side.
  int cliff = dice(high / 3, high / 2), step = dice(-1, 1) * dice(10, 26), own = dice(0, 999);
  for (int dx = -half - 200; dx <= half + 200; dx++) {
    int x = mod(cx + dx, w), side = dx < 0 ? -1 : 1;
    double out = abs(dx) - half - 6 * noise(side + 3, 0, own), top = h - high + 3 * noise(x / 9, 1, own), y = top;
    if (out > 0 && side * step > 0) y += cliff / 3., out = max(out - abs(step), 0.); // a lower ledge on one side
    // The cliff falls 5 rows a column, then the rubble takes over and steepens outward. With cliff
    // 40 it ends 8 columns out; at 28 columns the drop is 40 + 20 * .612, about 52 rows before the
    // noise.
    if (out > 0)
      y += min(5 * out, double(cliff)) + max(out - cliff / 5., 0.) * (.5 + .004 * out) +
        4 * noise(x / 2, 3, own) * min(1, out / 3);
    tops[size_t(x)] = min(tops[size_t(x)], int(y));
  }
}

void Scenery::land(const Tops &tops, const Ramp &ramp, const LandLook &how) {
  auto top = [&](int x) { return tops[size_t(mod(x, w))]; };
  std::vector<uint8_t> faces(size_t(w), 0); // which columns begin on a lit one
  bool lit = true;
  // Light comes from the left, so land that rises to the right is lit. The 60 columns before the
  // seam are walked first just to find the right state for column 0; their own entries are written
  // again at the end.
  for (int x = -60; x < w; x++) { // a level stretch goes on as the slope before it, also across the seam
    int slope = top(x - 3) - top(x + 3), broad = top(x - 9) - top(x + 9);
    if (broad > 2 || (broad >= 0 && slope > 3)) lit = true;
    if (broad < -2 || (broad <= 0 && slope < -3)) lit = false;
    faces[size_t(mod(x, w))] = lit;
  }
  for (int x = 0; x < w; x++) {
    int t = max(top(x), 0), slope = top(x - 3) - top(x + 3);
    for (int y = t; y < h; y++) {
      int deep = y - t;
      // Bends are set at knots 11 rows apart and blended between them. The sine shifts the knots
      // from column to column, in whole turns, so they form no level bands and still meet at the
      // seam.
      double at = (y + 24 * std::sin(TAU * 5 * x / w)) / 11, knot = std::floor(at);
      double bend = mix(noise(int(knot), 14, seed), noise(int(knot) + 1, 14, seed), at - knot);
      double wind = min(deep * .6, 18) * (2 * bend - 1); // ridges zigzag on their way down
      // Light is read from a column up to 18 aside, and that makes the border between lit and dark
      // zigzag.
      lit = faces[size_t(mod(x + int(wind), w))];
      int on = x - deep + int(wind); // smooth slopes turn from the light aslant
      double soft = how.smooth ? clamp(.5 + .03 * (top(on - 14) - top(on + 14)), 0, 1) : 0;
      // Flat faces use two shades, .62 and .38. Smooth land slides between them: level ground is
      // .5, and a rise of 17 rows over 28 columns already gives the full .62.
      double shade = how.smooth ? mix(.38, .62, soft) : lit ? .62 : .38, fade = 1 - deep / max(60, .7 * (h - t));
      if (how.beds) {
        double bed = snoise(.4, (y + 3 * std::sin(TAU * 3 * x / w)) / 5, seed + 41);
        shade += bed > .62 ? .2 : bed < .3 ? -.18 : 0;
        // Further down, the dark side is lifted by .2 again, from a depth that varies with the
        // column.
        if (!lit && deep > 22 + 40 * snoise(.11 * x, 0, seed + 42)) shade += .2;
      } else if (fade > 0 && !how.smooth) {
        double streak = snoise(.33 * x, .05 * y, seed + 13);
        if (streak > .68 - .1 * fade && dither(x, y) < 1.4 * fade) shade -= .25;
        if (lit && streak < .18 && dither(x, y) < .8 * fade) shade += .25;
      }
      // The top row overrides whatever was worked out above, so the outline stays crisp.
      if (deep == 0 || (deep == 1 && lit && slope > 2)) shade = lit ? .9 : .62;
      Rgba c = pick(ramp, shade, x, y, SEAM);
      if (how.snow.a > 0) {
        double uneven = how.smooth ? snoise(x, 5, seed, 9) : noise(x / 2, 5, seed);
        // Snow is 6 to 12 rows deep, but stops snow_line rows above the foot: with h 250 and a
        // line of 60, a top at 185 gets at most 5 rows and one at 190 none.
        int cap = min(6 + int(6 * uneven), h - how.snow_line - t);
        if (deep < cap && (deep < cap - 2 || dither(x, y) < .5))
          c = to8(mix(how.snow, ramp[2], how.smooth ? .45 * (1 - soft) : lit ? 0 : .45));
      }
      set_px(x, y, c);
    }
  }
  if (how.mist.a > 0) mist(how.deep, how.mist);
}

// Mist thickens downward through the dither: with 40 rows, at 20 above the foot some .575 of the
// pattern is covered. The last two rows are covered wholly, so the layer ends in one colour. Empty
// pixels stay empty.
void Scenery::mist(int rows, Color c) {
  Rgba full = to8(c);
  for (int y = max(h - rows, 0); y < h; y++)
    for (int x = 0; x < w; x++)
      if (filled(x, y) && (1.15 * (y - h + rows) / rows > dither(x, y) || y >= h - 2)) set_px(x, y, full);
}

// Things.

void Scenery::body(
  int top, int foot, const Ramp &ramp, double grain, const std::function<Vec2(double t)> &middle_and_half) {
  int beds = max(1, int(std::lround(h / 26.))); // on a wall its grooves go on from the picture's foot to its head
  for (int y = top; y < foot; y++) {
    auto [middle, half] = middle_and_half((y - top) / max(1., double(foot - top)));
    // to is kept at from or beyond, so even a half of 0 leaves one pixel; u then takes .3, which
    // avoids a division by 0.
    int from = int(std::lround(middle - half)), to = max(int(std::lround(middle + half)) - 1, from);
    for (int x = from; x <= to; x++) {
      double u = to > from ? double(x - from) / (to - from) : .3;
      double down = y + 6 * noise(x, 1, seed);
      double groove =
        repeats_y ? soft_noise(.45 * x, down * beds / h, 1 << 20, beds, seed) : snoise(.45 * x, down / 26, seed);
      // Shade falls from .8 at the left to .18 at the right, before the grain. From 3 pixels of
      // width on, the last column is darker still.
      double shade = .8 - .62 * u + 2 * grain * (groove - .5);
      set_px(x, y, pick(ramp, x == to && to > from + 1 ? .05 : shade, x, y, SEAM));
    }
  }
}
void Scenery::body(
  double x, int top, int foot, double upper, double lower, const Ramp &ramp, double grain, double bend) {
  // The foot stays at x and the head moves by bend, mostly in the upper part.
  body(top, foot, ramp, grain, [=](double t) { return Vec2{x + bend * (1 - t) * (1 - t), mix(upper, lower, t)}; });
}

void Scenery::blob(Vec2 at, Vec2 half, const Ramp &ramp, double light) {
  oval(at, half, [&](double dx, double dy, int x, int y) {
    return pick(ramp, .5 - .27 * dx - .32 * dy - .1 * (dx * dx + dy * dy) + light, x, y, SEAM);
  });
}

void Scenery::slab(int x, int y, int wide, int high, const Ramp &ramp) {
  rect(x, y, wide, high, ramp[2]);
  rect(x + wide - max(2, wide / 4), y, max(2, wide / 4), high, ramp[1]);
  // Last, so that the lit edge runs over the shaded side too.
  rect(x, y, wide, 1, ramp[3]);
}

void Scenery::leaves(Vec2 at, Vec2 half, const Ramp &ramp, double light) {
  int s = dice(0, 9999);
  for (int y = int(at.y - half.y) - 2; y <= int(at.y + half.y) + 2; y++)
    for (int x = int(at.x - half.x) - 2; x <= int(at.x + half.x) + 2; x++) {
      // Leaves are small cells, each of one tone; those at the rim stick out or are missing.
      int row = int(std::floor(y / 2.)), column = int(std::floor((x + (row & 1)) / 3.));
      // One value for each cell moves both its rim and its tone: .9 makes it brighter by .1 and
      // more likely to be missing at the edge.
      double leaf = noise(column, row, s);
      double dx = (x - at.x) / half.x, dy = (y - at.y) / half.y, d = dx * dx + dy * dy + .5 * (leaf - .5);
      if (d > 1) continue;
      set_px(x, y, pick(ramp, .46 - .2 * dx - .36 * dy + .26 * (leaf - .5) + light, x, y, SEAM));
    }
}

void Scenery::thicket(const Tops &tops, const Ramp &ramp, double light) {
  int s = dice(0, 9999);
  for (int x = 0; x < w; x++)
    for (int y = max(tops[size_t(x)], 0); y < h; y++) {
      // The columns of cells are counted round, so that the pattern goes on across the seam. w
      // must be at least 3.
      int row = y / 2, column = (x + (row & 1)) / 3 % (w / 3);
      double deep = clamp((y - tops[size_t(x)]) / 40., 0, 1), shade = .5 - .4 * deep + light;
      shade += .3 * (noise(column, row, s) - .5);
      set_px(x, y, pick(ramp, shade * min((h - 1 - y) / 28., 1), x, y, SEAM)); // what lies below it is of one colour
    }
}

void Scenery::crown(Vec2 at, Vec2 half, const Ramp &ramp, double light) {
  // A dark mass behind, so that gaps between the clumps show shade and not sky.
  leaves(at + Vec2{0, half.y * .15}, half * .8, ramp, light - .3);
  // Clumps from the back to the front: the upper ones catch the light, the lower ones lie in their shade.
  int n = 3 + int(half.x / 6);
  for (int row = 0; row < 3; row++)
    for (int i = 0; i < n - row % 2; i++) {
      // The middle row has one clump fewer, set between those of the others: with n 5 the outer
      // rows run from -1 to 1, the middle one from -.75 to .75. up flattens the rows toward the
      // sides and so rounds the crown.
      double along = n > 1 ? 2. * (i + .5 * (row % 2)) / (n - 1) - 1 : 0, up = 1 - .75 * along * along;
      Vec2 size = Vec2{real(.3, .46), real(.34, .5)} * min(half.x, half.y * 1.5);
      Vec2 spot{along * (half.x - size.x * .8), (row - 1.1) * half.y * .5 * up + real(-.1, .1) * half.y};
      leaves(at + spot, {size.x, size.y * .75}, ramp, light + .12 - .13 * row - .08 * along);
    }
}

void Scenery::stroke(Vec2 a, Vec2 b, Color c, int size, double sag) {
  if (sag == 0) {
    line(a, b, c, size);
    return;
  }
  Vec2 last = a;
  for (int i = 1; i <= 24; i++) {
    double t = i / 24.;
    // The middle hangs exactly sag below the straight line, and a quarter of the way along it is
    // .75 of that.
    Vec2 next = mix(a, b, t) + Vec2{0, 4 * sag * t * (1 - t)};
    line(last, next, c, size);
    last = next;
  }
}

// Waves of 96 pixels: a length that is a multiple of that goes on where it began.
void Scenery::vine(Vec2 at, int length, double sway, double phase, Color stem, Color leaf) {
  for (int i = 0; i < length; i++) {
    int x = int(std::lround(at.x + sway * std::sin(TAU * i / 96 + phase))), y = int(at.y) + i;
    set_px(x, y, stem);
    // A leaf every 8 rows, by turns left and right: rows 3, 11, 19.
    if (i % 8 != 3) continue;
    int side = i % 16 < 8 ? -1 : 1;
    set_px(x + side, y, leaf), set_px(x + 2 * side, y + 1, leaf), set_px(x + side, y + 1, leaf);
  }
}

// Call it after what it should light, since empty pixels are passed over. The same colour goes
// into both pictures, and at_brightest() uses that to tell whether the halo was painted over
// since.
void Scenery::halo(Vec2 at, double r, Color c, double strength) {
  for (int y = int(at.y - r); y <= at.y + r; y++)
    for (int x = int(at.x - r); x <= at.x + r; x++)
      if (double d = distance({x, y}, at) / r; d < 1 && filled(x, y) && .6 * (1 - d) > dither(x, y)) {
        Rgba lit = to8(mix(get_px(x, y), c, strength));
        set_px(x, y, lit), _lit.set_px(x, y, lit);
      }
}

void Scenery::plume(Vec2 at, double width, const Ramp &ramp, double lean) {
  double size = width / 2;
  // Each puff is 1.14 times the last and sits higher, so the loop ends near the picture's head.
  for (int k = 0; at.y - size > 2; k++) {
    Ramp thin = ramp; // toward the picture's head, or it would end there as if cut
    // Alpha falls in steps of a fifth over the last 48 rows: 30 rows below the head it is .6.
    for (Rgba &c : thin.colors) c.a = uint8_t(c.a * min(1, std::ceil((at.y - size) / 12) / 5));
    blob(at + Vec2{real(-1, 1) * size * .3, 0}, {size, size * .8}, thin, .02 * k);
    for (int side : {-1, 1}) {
      double part = size * real(.35, .6);
      blob(at + Vec2{side * real(.5, .8), real(-.6, .5)} * size, {part, part * .8}, thin, .02 * k - .04 * side);
    }
    at += Vec2{lean * size * (.4 + .12 * k), -size * 1.1};
    size *= 1.14;
  }
}

// Open country.

Ramp in_haze(const Ramp &ramp, Color air, double thick) {
  Ramp all = ramp;
  for (Rgba &c : all.colors) c = to8(mix(Color(c), air, thick));
  return all;
}

// Call it before the land is painted, which then covers the feet set 2 rows deep.
void Scenery::crests(const Tops &tops) {
  double size = num("size", 1);
  // Just a pointer to the caller's line, for foot(): tops must live as long as anyone asks foot().
  _line = &tops;
  for (const std::string &word : split(word("with"), " "))
    if (const Crest *c = row<Crest>(word))
      march(int(c->least * size), int(c->most * size), [&] {
        int at = x, foot = tops[size_t(mod(at, w))];
        // Where the line has left the picture at the top, nothing is planted.
        if (foot > 0) c->paint(*this, at, foot + 2, size * real(.8, 1.25));
        return 1;
      });
}

// Takes the lowest ground under the whole breadth, so that a wide thing on a slope does not hover
// at one side. crests() must have set _line first.
int Scenery::foot(double x, double half) const {
  int low = 0;
  for (int i = int(x - half); i <= x + half; i++) low = max(low, (*_line)[size_t(mod(i, w))]);
  return low + 2;
}

LandLook Scenery::hazy(int deep) const {
  LandLook how{.mist = color("mist"), .deep = deep, .smooth = true};
  if (among("snow", word("with"))) how.snow = pal[pal.size() - 1], how.snow_line = h / 4;
  return how;
}

void Scenery::ground(const Tops &tops, const Ramp &ramp, double grain) {
  int s = dice(0, 9999);
  for (int x = 0; x < w; x++) {
    int top = tops[size_t(x)], slope = tops[size_t(mod(x - 5, w))] - tops[size_t(mod(x + 5, w))];
    for (int y = max(top, 0); y < h; y++) {
      int deep = y - top;
      double blot = .7 * cloud(x, y, w / 24, h / 9, s) + .3 * cloud(x, y, w / 6, h / 4, s + 1) - .5;
      double even = min((h - 1 - y) / 24., 1); // below its foot it goes on in one colour: no edge may show there
      // Light fades to about a third 30 rows down, and slopes that rise to the right get up to .16
      // more. even fades all of it out toward the foot, leaving .2.
      double shade = .2 + even * ((.34 + .02 * clamp(slope, -8, 8)) * std::exp(-deep / 30.) + grain * 2 * blot);
      set_px(x, y, deep < 2 && slope > -5 ? ramp[deep ? 3 : 4] : pick(ramp, shade, x, y, SEAM));
    }
  }
}

void Scenery::patches(const Tops &from, const Ramp &ramp, double much, double size) {
  int s = dice(0, 9999), across = max(1, int(w / size)), down = max(1, int(2.5 * h / size));
  for (int x = 0; x < w; x++)
    for (int y = max(from[size_t(x)], 0) + 1; y < h; y++) {
      double foot = max(1 - (h - 1 - y) / 32., 0); // as ground() does, they leave the foot to one colour
      // Where foot is 0, much sets the share: with .36 the noise has to exceed .64. In the last 32
      // rows foot grows to 1 and takes the patches away.
      double thick = .75 * cloud(x, y, across, down, s) + .25 * noise(x / 2, y / 2, s) - 1 + much - foot;
      if (thick > 0) set_px(x, y, pick(ramp, .35 + 2 * thick + .3 * (noise(x / 2, y, s + 1) - .5), x, y, SEAM));
    }
}

void Scenery::tufts(const Tops &tops, const Ramp &ramp, double much, int least, int most) {
  int s = dice(0, 9999);
  for (int x = 0; x < w; x++) {
    double here = snoise(x, 0, s, 7) * .7 + .3 * noise(x, 1, s);
    if (here > much + .25) continue;
    int high = dice(least, most), lean = dice(-1, 1);
    // Blades curve with the square of their height: one of 12 rows leans 5 columns at its tip.
    for (int i = 0; i < high; i++)
      set_px(x + lean * i * i / max(2 * high, 1), tops[size_t(x)] - i, pick(ramp, .3 + .6 * i / high, x, i, SEAM));
  }
}

void Scenery::crystal(Vec2 foot, Vec2 tip, double half, const Ramp &ramp) {
  Vec2 shoulder = mix(foot, tip, .8), out{half, 0};
  // The whole body is laid down dark, then the left face is painted lighter over it, so the two
  // share an edge without a gap.
  poly({tip, shoulder + out, foot + out, foot - out, shoulder - out}, tone(ramp, .38, 0, .3, SEAM));
  poly({tip, shoulder - out * .2, foot, foot - out, shoulder - out}, tone(ramp, .62, 0, .3, SEAM));
  stroke(tip, shoulder - out, ramp[ramp.size() - 1]), stroke(shoulder - out, foot - out, ramp[ramp.size() - 1]);
}

void Scenery::boulder(Vec2 at, double r, const Ramp &ramp) {
  constexpr int SIDES = 9;
  std::vector<Vec2> rim;
  double turn = real(0, TAU);
  for (int i = 0; i < SIDES; i++) rim.push_back(at + polar(turn + TAU * i / SIDES, r * real(.82, 1.08)) * Vec2{1, .82});
  Vec2 top = at + Vec2{real(-.3, .1), real(-.45, -.2)} * r; // where its planes meet
  for (int i = 0; i < SIDES; i++) {
    // Each plane has one light, by the way it faces: straight up gives .8, straight down .12,
    // before the small random part.
    Vec2 a = rim[size_t(i)], b = rim[size_t((i + 1) % SIDES)], out = unit((a + b) / 2 - top);
    poly({top, a, b}, tone(ramp, clamp(.46 - .2 * out.x - .34 * out.y + real(-.06, .06), 0, 1), .05, .08, SEAM));
  }
}

void Scenery::sea(int horizon, const Ramp &ramp, Color foam) {
  int s = dice(0, 9999);
  for (int y = horizon; y < h; y++) {
    double near = double(y - horizon) / max(h - horizon, 1), long_wave = mix(60, 220, near);
    // As the sea nears the foot, the swell settles at .5, which is too low for foam as well.
    double calm = smoothstep(.75, .97, near); // what is below the picture has one colour
    for (int x = 0; x < w; x++) {
      // Rows that share a wave number share a swell: about one row at the horizon, five near the
      // viewer.
      int wave = int((y + 9 * near * cloud(x, 0, 14, 1, s - 1)) / (1 + 4 * near)); // none is as straight as a ruler
      double swell = mix(cloud(x, 0, max(int(w / long_wave), 2), 1, s + wave), .5, calm);
      double shade = .78 - .5 * near + .42 * (swell - .5);
      bool crest = swell > .8 - .06 * near && noise(x / 3, y, s) > .35;
      set_px(x, y,
        crest && y > horizon ? to8(mix(Color(pick(ramp, shade, x, y, SEAM)), foam, .3 + .4 * near))
                             : pick(ramp, shade, x, y, SEAM));
    }
  }
  rect(0, horizon, w, 1, ramp[ramp.size() - 1]);
}

void Scenery::fall(Vec2 from, double wide, int length, const Ramp &ramp) {
  int s = dice(0, 9999);
  for (int i = 0; i < length; i++) {
    double half = wide / 2 * (1 + .25 * i / length);
    for (int x = int(from.x - half); x <= from.x + half; x++) {
      double side = abs(x - from.x) / max(half, 1);
      // Noise is stretched downward, so that it makes streaks of falling water; the middle is
      // brighter than the sides.
      double shade = .85 - .4 * side + .7 * (snoise(x * .8, i * .07, s) - .5);
      if (side > .8 && noise(x, i / 3, s) > .6) continue; // it frays
      set_px(x, int(from.y) + i, pick(ramp, shade, x, i, SEAM));
    }
  }
}
