// Wrecks: the Huginn, hulks, a graveyard of girders, and convoys that never arrived.
#include "game/space/places/structure.hpp"
#include "game/space/ships/hulls.hpp"

using enum Finish;
using PIX::noise, PIX::snoise;

namespace {
// The Huginn: broken in two, with a bent spar and a loose dish.
Px huginn(Vec2 q, const Plan &p) {
  double R = p.r;
  for (int piece : {0, 1}) {
    // Each half is moved and turned into a frame of its own, where it is a plain slab along x.
    // Half 0 is tested first and lies on top.
    Vec2 v = piece ? (q - Vec2{-.35 * R, .15 * R}).turned(.5) : (q - Vec2{.25 * R, -.12 * R}).turned(-.35),
         half{.5 * R, .17 * R};
    // Only the end at the break is shortened, by a coarse and a fine noise along y. The slab is
    // the same on both sides, so the other end keeps its full length.
    if (piece ? v.x >= 0 : v.x < 0) half.x -= 6 * snoise(v.y / 3, .5, piece) + 2 * snoise(v.y, 3.5, piece + 9);
    Px skin = slab(HULL, v, half);
    if (!skin) continue;
    double torn = piece ? half.x - v.x : half.x + v.x; // how far the break is
    if (torn < 5) {
      // Torn decks every 4 pixels, with gaps between them. In the gaps the loop goes on, so the
      // other half can show through.
      if (double deck = mod(v.y, 4); deck < 2.5) return {METAL, deck < 1.5 ? 0 : -2};
      continue;
    }
    // Soot gets thinner away from the break: at .6 R from it a whole 1 is taken off.
    double soot = snoise(v.x / 6 + 50, v.y / 2 + 50, 5 + piece) + .5 - torn / (.6 * R);
    if (skin.up > .9) {
      if (soot > .75) return {METAL, soot > .9 ? -2 : -1};
      if (soot > .68 && PIX::dither(int(q.x), int(q.y)) > .5) return {RUST, -1};
      if (dash(v.x, 8, 1)) return {METAL, -1};
      if (abs(v.y) < 1 && dash(v.x, 7, 2)) return {DARK};
      if (abs(abs(v.y) - .5 * half.y) < .6) return {ACCENT, -1};
    }
    double plate = noise(int(std::floor(v.x / 8)), int(std::floor(v.y / 5)), 77 + piece);
    // The tests count as 0 or 1: the second half is a step darker, and a few plates are a step
    // lighter or darker. Half 1 with a plate of .95 gets -1 - 1 = -2.
    skin.shade = -piece + (plate < .06) - (plate > .9);
    return skin;
  }
  Vec2 c = q - Vec2{-.1 * R, -.05 * R};
  if (double k = (c.length() - .62 * R) / 4; angle(c) > .5 && angle(c) < 1.9 && abs(k) < 1)
    return abs(k) < .3 && dash(angle(c) * 30, 1, .4) ? Px{DARK} : tube(HULL, unit(c), k, -1);
  if (Vec2 k = (q - Vec2{.55 * R, .35 * R}) / (.14 * R); k.length() < 1) return {METAL, 0, k * -.5, .8};
  return {};
}

// Hulks.

enum Hulk { ALIEN, THREE_ALIENS, HAULER, FREIGHTER };
int hulk_kind(const Value &info) {
  // Takes the type, else the id; what it doesn't know is ALIEN. The result comes back to hulk as
  // the plan's variant.
  std::string type = info("type", info("id", ""));
  return type == "watch_wreckage"  ? THREE_ALIENS
    : type == "shoal_hauler_wreck" ? HAULER
    : type == "drifting_freighter" ? FREIGHTER
                                   : ALIEN;
}
// Of the same build as the explorer's own ship.
Px alien(Vec2 q, double k, double turn) { // k: pixels to a unit of its outline
  // s is in units of the outline and v in pixels along the same axes. Thus the shape grows with k,
  // while seams and plates keep their size.
  Vec2 s = q.turned(turn) / k, v = s * k;
  Vec2 ragged{snoise(q.x / 5, q.y / 5, 41) - .5, snoise(q.x / 5, q.y / 5, 43) - .5};
  static const HullShape &outline = hull_shape("wayfinder");
  // The place that is looked up is shifted by noise, not the outline itself, which frays the edge.
  if (!outline.holds(s + ragged * 3)) return {};
  Px skin{HULL, 0, Vec2{0, .45 * sign(s.y)}.turned(-turn)};
  auto marked = [&](Finish m, int shade) { return skin.stuff = m, skin.shade = shade, skin; };
  if (abs(s.y) < 2.4 && s.x > -7.5) {
    if (abs(s.y) < .35 && dash(v.x, 14, 2) && noise(int(v.x / 14), 0, 21) > .45) return {LAMP};
    return tube(METAL, Vec2{0, 1}.turned(-turn), s.y / 2.4, dash(v.x, 12, 1) ? -1 : 0);
  }
  // Three gashes, each a line y = ax + b. At s.x = 10 the first lies at 7.2: a pixel at 7.3 is in
  // the dark cut, one at 7.8 on its bright lip.
  for (double groove : {.32 * s.x + 4, -.22 * s.x - 6.5, .12 * s.x - 10})
    if (double off = s.y - groove; off > -.45 && off < .8) return marked(HULL, off < .45 ? -3 : 1);
  if (noise(int(v.x / 16), int(v.y / 12), 5) > .6) { // its ribs show
    if (dash(v.x, 8, 2)) return marked(METAL, 0);
    return dash(v.y, 11, 1.5) ? marked(METAL, -1) : Px{DARK};
  }
  if (snoise(v.x / 6, v.y / 6, 9) > .82) return marked(RUST, -1);
  // Every other row of plates is shifted by 6, half a plate, as in a brick wall.
  bool seam = dash(v.x + (dash(v.y, 20, 10) ? 6 : 0), 12, 1) || dash(v.y, 10, 1);
  return marked(HULL, seam ? -2 : -1);
}

Px freighter(Vec2 q, double R) { // grain rises from the fourth of its holds
  constexpr double TURN = .45;
  Vec2 s = q.turned(TURN);
  double hl = .9 * R, hw = .22 * R;
  if (Px bridge = slab(HULL, s + Vec2{.78 * hl, 0}, {.1 * R, 1.15 * hw}, 2, 1, -TURN))
    return abs(s.x + .72 * hl) < 1 && abs(s.y) < .8 * hw ? Px{DARK} : bridge;
  // The bow narrows over the last fifth of the half length, to 45% of the width. With R = 100 half
  // the width is 22 at first and about 16 at s.x = 81.
  double w = hw * (1 - .55 * clamp((s.x - .8 * hl) / (.2 * hl), 0, 1));
  if (abs(s.x) > hl || abs(s.y) > w) return {};
  if (abs(s.y) > w - 2) return {HULL, 0, Vec2{0, .8 * sign(s.y)}.turned(-TURN), .6};
  // The place counted in holds, of which eight lie between -.62 and .74 of the half length. The
  // ship's middle gives 3.6, so it falls in the fourth, one of the two dark ones.
  double hold = (s.x + .62 * hl) / (1.36 * hl) * 8, in = mod(hold, 1);
  if (hold > 0 && hold < 8 && abs(s.y) < w - 3) {
    int i = int(hold);
    if (in < .12 || in > .88) return {METAL, -1};
    if (i == 3 || i == 6) return {DARK};
    return {i % 3 == 1 ? RUST : ACCENT, dash(s.y, 4, 1) ? -1 : 0};
  }
  return {HULL, snoise(s.x / 3, s.y / 3, 91) >= .72 ? -1 : 0};
}

Px hauler(Vec2 q, double R) { // something took a bite out of it
  constexpr double TURN = -.5;
  double k = R / 21;
  Vec2 s = q.turned(TURN) / k, bite = s - Vec2{2, -11};
  // In units of which 21 make the radius. Half the width is 10 amidships, 7 at x = 14 and at x =
  // -18, and 4 at either end.
  double wide = 10 - max(0, max(.75 * (s.x - 10), 1.5 * (-16 - s.x))); // it narrows at both ends
  if (s.x > 18 || s.x < -20 || abs(s.y) > wide || bite.length() < 8) return {};
  // The centre of the bite lies just outside the hull, so it is open to the side; this is its torn
  // edge.
  if (bite.length() < 9.2) return {METAL, dash(angle(bite) * 9, 1, .3) ? 1 : -2};
  double side = 10 - abs(s.y), end = min(s.x + 20, 18 - s.x);
  // The nearer edge decides which way the border faces.
  if (min(side, end) < 1.2)
    return {HULL, 0, (side < end ? Vec2{0, .8 * sign(s.y)} : Vec2{.8 * sign(s.x), 0}).turned(-TURN), .6};
  if (abs(s.y) < 3) return {METAL, dash(s.x * k, 10, 1) ? -1 : 0};
  double in = mod(s.x + 20, 12); // six with containers, six without
  if (in >= 6 || abs(s.y) <= 4) return {HULL, -1};
  bool dark = in < .7 || in > 5.3 || mod(s.y * k, 2) >= 1;
  return {snoise(.5 * s.x, 1.5 * s.y, 5) > .66 ? RUST : METAL, dark ? -1 : 0};
}

Px hulk(Vec2 q, const Plan &p) {
  constexpr struct {
    Vec2 at;
    double size, turn;
  } THREE[] = {{{-.64, -.1}, 1, .12}, {{0, .08}, .9, .5}, {{.62, -.02}, 1.06, .28}};
  switch (p.variant) {
  case HAULER: return hauler(q, p.r);
  case FREIGHTER: return freighter(q, p.r);
  case THREE_ALIENS:
    for (auto &h : THREE)
      if (Px hull = alien(q - h.at.turned(-.35) * p.r, .4 * p.r / 20.5 * h.size, h.turn)) return hull;
    return {};
  default: return alien(q, p.r / 20.5, .4);
  }
}

// Seven girders on a spiral.
Px graveyard(Vec2 q, const Plan &p) {
  constexpr double RAIL = 3.2;
  constexpr Finish STUFF[] = {RUST, METAL, HULL};
  for (int i = 0; i < 7; i++) {
    double R = p.r, turn = 1.7 * i;
    // Each girder lies further out and is a little shorter. With R = 100 the first is 15 from the
    // middle and 34 to each side, the last 81 and 25.
    Vec2 v = (q - polar(2.4 * i, R * (.15 + .11 * i))).turned(-turn), h{R * (.34 - .015 * i), .12 * R};
    Px skin = slab(STUFF[i % 3], v, h, 2, i % 2 ? -1 : 0, turn);
    if (!skin) continue;
    // The last 6 pixels are ragged: each row of pixels ends at a place of its own, fixed by the
    // noise.
    if (double torn = v.x - (h.x - 6); torn > 0 && 6 * noise(int(v.y), i, 71) < torn) continue;
    // The first part rises and falls between 0 and span, the height between the rails; the second
    // is the pixel's height above the lower limit. Where they are equal lies the middle of the
    // brace, so it runs from rail to rail and back.
    double span = 2 * h.y - 2 * RAIL, zigzag = abs(mod(v.x + h.x, 2 * span) - span) - (v.y + h.y - RAIL);
    bool chord = abs(v.y) > h.y - RAIL, plate = v.x < -h.x + 3;
    if (chord && abs(v.y) < h.y - .8) return {skin.stuff, -1, Vec2{0, -.6 * sign(v.y)}.turned(turn), .8};
    if (!chord && !plate) {
      // The open parts of a girder show those that come after it.
      if (abs(zigzag) >= 2) continue;
      return {skin.stuff, dash(v.x, 6, 1) ? -1 : 0};
    }
    if (snoise(v.x / 2, v.y / 2, i + 3) > .66) skin.stuff = RUST;
    return skin;
  }
  return {};
}

struct Hauler {
  Vec2 at; // in parts of the radius, as its size
  double length, width, turn;
  bool broken;
};
constexpr Hauler CONVOY[] = {
  {{-.22, -.32}, .95, .24, .35, false}, {{.38, .1}, .85, .22, -1.1, true}, {{-.28, .45}, .7, .2, 2.75, false}};

Px laden(const Hauler &h, int i, Vec2 q, double R) {
  double pitch = max(4, .09 * R), engine = max(3, .064 * R), hl = .5 * h.length * R, hw = .5 * h.width * R;
  Vec2 v = (q - h.at * R).turned(-h.turn);
  // The hull parts at its middle, with a gap of 4 pixels. The rear is shifted and turned by
  // changing v, so all that follows draws it as if the ship were whole.
  if (h.broken && v.x < 2) {
    if (v.x >= -2) return {};
    v = (v - Vec2{-6, 5}).turned(.35);
  }
  if (Px e = slab(METAL, v + Vec2{hl + engine / 2, 0}, {engine / 2, .7 * hw}, 1.5, -1, h.turn)) return e;
  // Only the front half of the round cab is made here; behind it the hull takes over.
  if (Vec2 cab = (v - Vec2{hl, 0}) / hw; cab.x > 0 && cab.length() < 1) {
    if (cab.x > .45 && cab.x < .75 && abs(cab.y) < .4) return {DARK};
    Px round = dome(HULL, cab);
    // The dome was shaded in the ship's frame, so its lean must be turned back like the slabs'.
    return round.lean = round.lean.turned(h.turn), round;
  }
  Px skin = slab(HULL, v, {hl, hw}, 2, 0, h.turn);
  if (!skin) return {};
  if (abs(v.y) < 1.5) return {METAL, -1};
  // One number for each container, from its place, its side and the ship. With R = 100, 20 pixels
  // from the stern, on the side of positive y of ship 1, it is 2 * 2 + 1 + 17 = 22; 3 * 22 leaves
  // 1 by 5, so RUST.
  int pod = int(std::floor((v.x + hl) / pitch)) * 2 + (v.y > 0) + 17 * i;
  double x = mod(v.x + hl, pitch);
  if (x < 1 || abs(abs(v.y) - hw) < 1) return skin.shade = -1, skin;
  if (noise(pod, i, 41) < .2) { // an empty slot
    Vec2 b{x / pitch - .5, (abs(v.y) - 1.5) / (hw - 1.5) - .5};
    // Equal distances from both middle lines give the two diagonals: a cross brace in the empty
    // slot.
    return abs(abs(b.x) - abs(b.y)) < .09 ? Px{METAL, -2} : Px{DARK};
  }
  constexpr Finish LOADS[] = {ACCENT, RUST, HULL, RUST, ACCENT};
  skin.stuff = LOADS[mod(3 * pod, 5)];
  skin.shade = snoise(v.x / 3 + 40 * i, v.y / 3, 43) > .74 ? -2 : dash(abs(v.y), 2, 1) && x > 1.5 ? -1 : 0;
  skin.shade += x < 2;
  return skin;
}

Px convoys(Vec2 q, const Plan &p) {
  double R = p.r;
  for (int i = 0; i < 3; i++)
    if (Px hull = laden(CONVOY[i], i, q, R)) return hull;
  constexpr Finish LOADS[] = {ACCENT, RUST, HULL};
  for (int k = 0; k < 6; k++) { // what fell off
    // The noise depends on k alone, so the boxes lie in the same places for each pixel and each
    // picture. The hulls were tested first and cover them.
    double turn = noise(k, 3, 47) * TAU;
    Vec2 v = (q - Vec2{noise(k, 1, 47) - .5, noise(k, 2, 47) - .5} * (1.6 * R)).turned(-turn);
    if (Px box = slab(LOADS[k % 3], v, {max(2, .05 * R), max(1.5, .036 * R)}, 1.2, 0, turn)) return box;
  }
  return {};
}

const Rows<StructureLook> here{{.key = "huginn", .paint = structure<huginn>},
  {.key = "hulk", .paint = structure<hulk>, .variant = hulk_kind, .places = "the_shepherd"},
  {.key = "graveyard", .paint = structure<graveyard>},
  {.key = "convoys", .paint = structure<convoys>, .places = "scrapfall"}};
} // namespace
