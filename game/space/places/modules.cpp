// Stations of few large parts: a tube full of growth, a field of dishes, a laboratory, a tamed leviathan, a telescope.
#include "game/space/places/structure.hpp"

using enum Finish;
using PIX::noise, PIX::snoise;

namespace {
// Takes the squared lean of the face. With a lean of .8 * k the callers pass .64 * k * k, so at
// the rim, k = 1, this gives .6, and .8 and .6 make a vector of length 1. The floor of .05 keeps
// the root real past the edge.
double rise(double v) { return std::sqrt(max(.05, 1 - v)); } // how far a curved face still looks up

// Like the other painters here, it answers for one point q, in pixels from the middle. The first
// part that covers q returns, so the order of the tests is the order from front to back, and an
// empty Px means nothing is there.
Px fungal(Vec2 q, const Plan &p) {
  double R = p.r;
  for (int i = 0; i < 11; i++) { // caps, by turns below and above
    int side = i % 2 ? -1 : 1;
    Vec2 at{-.8 + .16 * i + .05 * noise(i, 3, 81), side * (.08 + .16 * noise(i, 5, 81))};
    // Offset in cap radii, so 1 is the cap's edge. The radius runs from .05 to .16 of R with the
    // noise.
    Vec2 k = (q - at * R) / (R * (.05 + .11 * noise(i, 1, 81)));
    if (k.length() > 1) continue;
    if (k.length() > .8 && k.y * side > .1) return {LAMP}; // its gills glow
    return dome(snoise(q.x / 2, q.y / 2, 82) > .72 ? ACCENT : HULL, k, 1);
  }
  for (int i = 0; i < 5; i++) { // threads
    // Distance outward from near the tube's skin. Threads go by turns up and down, swaying with
    // the sine and slanting by .3.
    double down = q.y * (i % 2 ? 1 : -1) - .17 * R, x = q.x - R * (-.6 + .3 * i);
    if (down > 0 && down < R * (.35 + .2 * noise(i, 7, 81)) && abs(x - 3 * std::sin(.18 * down + i) - .3 * down) < .8)
      return {HULL, -1};
  }
  Vec2 h = q / Vec2{.9 * R, .2 * R};
  // A tube with rounded ends: up to .75 just the height counts, beyond it the rest is stretched so
  // that h.x = 1 gives exactly 1. Outside it there is only the dock on the left, which may be
  // empty too.
  if (Vec2{max(0, abs(h.x) - .75) / .25, h.y}.length() > 1) {
    Px dock = slab(METAL, q + Vec2{.94 * R, 0}, {.08 * R, .13 * R}, 1.5, -1);
    return dock && abs(q.y) < .09 * R && q.x < -.99 * R ? Px{DARK} : dock;
  }
  if (h.x > .82 && h.x < .9 && abs(h.y) < .5) return {h.y < -.2 ? WARM : DARK};
  if (abs(abs(h.y) - .45) < .1 && abs(h.x) < .72 && dash(q.x, 4, 1.5)) return {DARK};
  // The last term favours the middle of the tube, so the growth thins out toward the ends.
  double growth = .7 * snoise(q.x / 5, q.y / 5, 83) + .3 * snoise(q.x / 2, q.y / 2, 84) + .25 * (1 - abs(h.x));
  Px skin{METAL, dash(q.x, 12, 1) ? -1 : 0, {h.x > .75 ? 2.4 * (h.x - .75) : 0., .8 * h.y}, rise(.64 * h.y * h.y)};
  if (growth > .66) skin.stuff = HULL, skin.shade = growth > .72;
  return skin;
}

Px dish(Vec2 q, const Plan &p) {
  double R = p.r;
  const Vec2 dishes[] = {{-.55 * R, -.32 * R}, {0, .34 * R}, {.55 * R, -.32 * R}}, feed{.18, 0};
  for (int i = 0; i < 3; i++) {
    double r = (i == 1 ? .3 : .26) * R;
    // Dishes are seen at a slant, .72 as wide as high; k is 1 at the rim. The horn is measured
    // from the feed, which sits a little right of the middle.
    Vec2 k = (q - dishes[i]) / Vec2{.72 * r, r}, horn = k - feed;
    double far = k.length();
    if (far >= 1) continue;
    if (horn.length() < .13) return horn.length() < .06 ? Px{DARK} : Px{METAL, 1, {.3, -.3}, .9};
    // Three struts, a third of a turn apart, run from the horn to just short of the rim. They are
    // tested before rim and bowl because they cross both.
    for (int s = 0; s < 3; s++)
      if (Arm a = arm(horn, s * TAU / 3 + .5); a.along > 0 && abs(a.across) < .035 && far < .96) return {METAL};
    if (far > .88) return {HULL, 1, k * .8, .6};
    int groove = abs(far - .6) < .03 || abs(far - .35) < .03;
    // A bowl is hollow, so it leans against k where the rim above leans along it. Grooves and the
    // left part each take one step off the shade.
    return {HULL, -groove - (k.x < -.2), k * -.7, .7};
  }
  if (abs(q.y) < 3 && abs(q.x) < .95 * R) return {METAL, dash(q.x, 8, 1) ? -1 : 0, {0, .7 * q.y / 3}, .7};
  // Masts run from the beam to each dish; the product of the heights keeps them on the dish's own
  // side.
  for (Vec2 at : dishes)
    if (abs(q.x - at.x) < 1.5 && q.y * at.y > 0 && abs(q.y) < abs(at.y)) return {METAL};
  if (Vec2 v{abs(q.x) - .95 * R, q.y}; abs(v.x) < .1 * R && abs(v.y) < .3 * R)
    return dash(q.y, 5, 1) || abs(v.x) < .8 ? Px{METAL, -1} : Px{PANEL, 0, {-.35, -.45}, .82};
  return slab(ACCENT, q, {.16 * R, .12 * R});
}

// Six capsules round a core. The second and the fifth are dead: smoke leaves the station there.
Px lab(Vec2 q, const Plan &p) {
  double R = p.r, r = q.length();
  // .7 * (c.x + c.y) is roughly the distance from a diagonal running down to the left, and the
  // sine makes the line sag to and fro.
  if (Vec2 c = q - Vec2{-.2 * R, .2 * R}; c.x < 0 && c.y > 0 && c.length() < .95 * R) // a loose tether
    if (abs(.7 * (c.x + c.y) - 3 * std::sin(.12 * c.length())) < .9) return {METAL, int(c.length()) % 4 ? 0 : -1};
  for (int i = 0; i < 6; i++) {
    Arm a = arm(q, i * TAU / 6 + .3);
    if (a.along > .2 * R && a.along < .45 * R && abs(a.across) < 3)
      return {METAL, dash(a.along, 5, 1) ? -1 : 0, a.side * .3, .9};
    Vec2 v{a.along - .64 * R, a.across};
    double half = .14 * R;
    // A capsule: a straight part .11 * R to either side, then round ends of .14 * R, so it reaches
    // .25 * R from its middle.
    Vec2 e{max(0, abs(v.x) - .11 * R) / half, v.y / half};
    if (e.length() >= 1) continue;
    // Worked out along the capsule's own axes, then turned back, so that one sun lights all six
    // from the same side.
    Vec2 lean = Vec2{.8 * sign(v.x) * e.x, -.8 * e.y}.turned(i * TAU / 6 + .3);
    Px skin{HULL, abs(v.x) > .25 * R - 2.5 ? -1 : 0, lean, rise(dot(lean, lean))};
    // End rings and the curved flanks are done here; what follows is the window strip alone.
    if (skin.shade || abs(v.y) >= .55 * half) return skin;
    if (i == 1 || i == 4) return abs(v.y - .4 * v.x) < .8 ? Px{HULL, 1} : Px{DARK};
    return {abs(v.y) <= .15 * half && int(v.x) % 3 == 0 ? WARM : LAMP};
  }
  if (r >= .3 * R) return {};
  if (abs(r - .19 * R) < 1 && mod(around(q, 16), 2) < 1) return {DARK};
  return r < 2 ? Px{RED} : dome(r > .24 * R ? ACCENT : HULL, q / (.3 * R));
}

Px leviathan(Vec2 q, const Plan &p) { // its mouth is on the right: what it feeds on flows in there
  double R = p.r, L = 1.05 * R, u = q.x / L;
  // The tail: t grows from 0 at the body to 1 at the tip. The inner bound grows with it, which
  // opens the notch of the fork.
  if (u > -1.12 && u < -.82) {
    double t = (-u - .82) / .3;
    if (abs(q.y) > R * t * .12 - 1 && abs(q.y) < R * (.06 + .32 * t))
      return {HULL, abs(q.y) > R * (.04 + .3 * t) ? -1 : 0, {-.3, .5 * sign(q.y)}, .8};
  }
  // Multiplying q.y by side folds the lower half over the upper, so one shape gives both fins.
  for (int side : {-1, 1})
    if (Vec2 f{q.x - .25 * R, side * q.y - .26 * R};
        f.y > 0 && f.y < .34 * R && f.x > -.42 * R + .2 * f.y && f.x < -.9 * f.y)
      return {HULL, dash(f.x + f.y, 6, 1) ? -1 : 0, {-.2, .4 * side}, .85};
  if (abs(u) > 1) return {};
  // The power of 6 makes the head blunt, the 2 makes the rear an ellipse, and the last factor
  // thins the rear further. For R = 100 and u = 0 it is 36 * .96, about 35 pixels.
  double half = .36 * R * std::sqrt(max(0, 1 - std::pow(abs(u), u > 0 ? 6 : 2))) * (.6 + .4 * clamp(u + .9, 0, 1));
  // This comes before the division by half, which would otherwise meet zero at the very ends.
  if (abs(q.y) > half || half < 1) return {};
  double ky = q.y / half;
  Px skin{HULL, 0, {-.4 * u, .8 * ky}, rise(.64 * ky * ky)};
  auto marked = [&](Finish m, int shade) { return skin.stuff = m, skin.shade = shade, skin; };

  // The mouth opens from u = .6 on: at .8 the jaw is .52 of the half height to either side of the
  // mouth line at ky = .1, and it stops growing at .75.
  double jaw = min(2.6 * (u - .6), .75), lip = abs(ky - .1);
  if (jaw > 0 && lip < jaw) {
    if (jaw - lip < .12) return marked(ACCENT, 1);
    if (dash(q.x, 3, 1) && lip > .6 * jaw) return marked(ACCENT, -1);
    return {u < .72 && lip < .5 * jaw ? u < .66 ? WARM : RED : DARK};
  }
  if (Vec2 eye = q - Vec2{.5 * L, -.4 * half}; eye.length() < 3.5) return eye.y > -.5 ? Px{LAMP} : marked(HULL, -2);
  if (abs(ky + .15) < .12 && dash(q.x, 9, 1.6) && u > -.7 && u < .6) return {LAMP};
  if (ky > .35) return marked(ACCENT, dash(q.y, 3, 1) ? -1 : 0);
  if (ky < -.75 && dash(q.x, 7, 2)) return marked(HULL, 1);
  if (ky < .1 && noise(int(q.x), int(q.y), 85) > .93) return marked(ACCENT, 1);
  if (ky < .3) { // barnacles
    // One barnacle at most for each cell of 7 by 6 pixels. The dice depend on the cell alone, so
    // its pixels agree on where it sits and whether it is there.
    Vec2 cell = floor(q / Vec2{7, 6});
    auto dice = [&](int s) { return noise(int(cell.x), int(cell.y), s); };
    Vec2 at = (cell + Vec2{.25 + .5 * dice(86), .25 + .5 * dice(87)}) * Vec2{7, 6};
    double size = 1.7 - .5 * (ky + 1);
    if (size > .5 && distance(q, at) < size && dice(88) > .25) return marked(ACCENT, 0);
  }
  return skin;
}

Px observatory(Vec2 q, const Plan &p) {
  double R = p.r;
  const Vec2 dir{-.86, .5}, side{.5, .86};
  // Inside .78 * R the tube has a constant radius of .1 * R; beyond, it flares, to about .16 * R
  // at the mouth.
  double along = dot(q, dir), across = dot(q, side), tube_r = .1 * R + .35 * max(0, along - .78 * R);
  if (along > .2 * R && along < .95 * R && abs(across) < tube_r) {
    double k = across / tube_r;
    if (along > .86 * R) return abs(k) < .65 ? Px{DARK} : Px{METAL, 1, side * (.8 * k), .6};
    return tube(METAL, side, k, dash(along, .16 * R, 1.6) ? -1 : 0);
  }
  Vec2 h = (q - Vec2{.1 * R, -.02 * R}) / Vec2{.78 * R, .26 * R};
  // The cube keeps the hull nearly full height for most of its length and rounds it off late.
  if (abs(h.x) <= 1 && Vec2{std::pow(abs(h.x), 3), h.y}.length() <= 1) {
    Px skin{HULL, 0, {.4 * h.x, .85 * h.y}, rise(.72 * h.y * h.y)};
    if (h.y > .18 && h.y < .48 && abs(h.x) < .86) { // a lit gallery
      // Pixel column from the hull's left end. Each seventh is a post, and the noise takes the
      // column, so a dark patch is one whole strip and not speckles.
      int col = int((h.x + 1) * .78 * R);
      if (col % 7 == 0) return skin.shade = -2, skin;
      return {h.y > .3 && col % 7 == 3 && noise(col, 0, 707) > .35 ? DARK : WARM};
    }
    if (h.y < -.55 && abs(h.x) < .7 && dash((h.x + 1) * 9, 1, .35)) return {METAL, 0, {0, -.6}, .8};
    if (dash((h.x + 1) * 5, 1, .05))
      skin.shade = -1;
    else if (abs(h.x) > .92)
      skin.stuff = ACCENT;
    return skin;
  }
  // Two fins, turned half a radian up and down, that narrow as they go out.
  for (int f : {0, 1}) {
    Arm a = arm(q - Vec2{.82 * R, (-.05 + .1 * f) * R}, f - .5);
    if (a.along > 0 && a.along < .32 * R && abs(a.across) < .07 * R * (1 - a.along / (.4 * R)))
      return {ACCENT, dash(a.along, 3, 1) ? -1 : 0, {0, f ? .3 : -.3}, .9};
  }
  if (distance(q, {.3 * R, -.5 * R}) < 2.2) return {RED};
  if (abs(q.x - .3 * R) < 1 && q.y > -.48 * R && q.y < -.24 * R) return {METAL, 0, {.6, 0}, .8};
  return {};
}

const Rows<StructureLook> here{{"fungal", structure<fungal>}, {"dish", structure<dish>}, {"lab", structure<lab>},
  {"leviathan", structure<leviathan>}, {"observatory", structure<observatory>}};
} // namespace
