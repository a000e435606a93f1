// Stations built round a hub: ring, cross, gate, watch, post, razer, and the broken ring of a derelict.
#include "game/space/places/structure.hpp"

using enum Finish;

namespace {
constexpr Px SKIN{HULL}, FRAME{METAL};
constexpr double SMALL = 50; // in portraits a rim of its full width would fill the ring
// Scales widths given in pixels: at radius 25 it is .5, so a rim of 6.5 becomes 3.25; from SMALL
// on they stay as they are.
double slim(double radius) { return min(radius / SMALL, 1); }

// The middle is rounded before the corner is taken from it, so the lamp sits on whole pixels while
// the station turns.
void lamp(Draw &d, Vec2 at, int r, Color c) { d.pic(PIX::orb(r, c), round(at) - Vec2{r + 1, r + 1}); }
void beacon(Draw &d, const Location &of, double turn) {
  // Lit for the first half of each second.
  if (mod(of.t, 1) < .5) lamp(d, polar(turn, of.radius - 4), 2, "#ff6b6b");
}

// Ring.

Px pod(const Arm &s, double R, int i) { // a dock at the end of each spoke
  // u runs along the spoke from the middle of the dock, v is the distance from the spoke's axis.
  // With R = 100 the dock reaches from 74 to 98.
  double u = s.along - .86 * R, v = abs(s.across);
  Px p = slab(ACCENT, {u, s.across}, {.12 * R, .1 * R});
  // Outside the dock this returns the empty pixel, on its sloping edge the bare slab. Only the
  // flat top gets the details below.
  if (!p || p.up < .9) return s.out(p);
  if (u > .12 * R - 4 && v < 3) return v < 1.2 && u > .12 * R - 2.5 ? Px{DARK} : Px{METAL, 1};
  if (v < .8) return {WARM};
  if (v < 2) return FRAME;
  // A row of windows on either side of the axis.
  if (abs(v - .065 * R) < .8 && dash(u, 3, 1.5)) {
    // A fixed number for each window, so that it keeps its light from frame to frame. Window 2 on
    // the far side of spoke 1 gives 2 * 5 + 3 + 1 = 14, which leaves 5: LAMP. The floor keeps
    // windows apart on both sides of u = 0.
    int w = mod(int(std::floor(u / 3)) * 5 + i * 3 + (s.across > 0), 9);
    return {w == 0 ? DARK : w < 3 ? WARM : LAMP};
  }
  // Counted from the inner edge, so the seams cut the dock into three equal plates.
  if (dash(u + .12 * R, .08 * R, .8)) return {ACCENT, -1};
  return p;
}

Px ring(Vec2 q, const Plan &p) {
  // The variant picks the spokes by its remainder by 4 and the inner ring by that by 3. The row at
  // the end gives 0 to 11, in which each pairing comes once.
  constexpr int SPOKES[] = {4, 3, 6, 4};
  int spokes = SPOKES[p.variant % 4];
  double R = p.r, r = q.length(), hub = .28 * R, rim = 6.5 * slim(R), spoke = 3.5 * slim(R);
  // The first part that claims a pixel wins, so the parts are tested from the top down: hub,
  // docks, spokes, rim, inner ring, panels.
  if (r < hub) {
    if (r < .1 * R) return {LAMP};
    return dome(HULL, q / hub, abs(mod(around(q, 8), 1) - .5) < .08 ? -1 : 0);
  }
  for (int i = 0; i < spokes; i++) {
    Arm s = arm(q, i * TAU / spokes);
    if (Px dock = pod(s, R, i)) return dock;
    // The spoke starts 2 pixels under the hub and ends at .76 R under the dock, which begins at
    // .74 R, so no gap shows at either end.
    if (s.along > hub - 2 && s.along < .76 * R && abs(s.across) < spoke) return tube(METAL, s.side, s.across / spoke);
  }
  if (double off = r - .78 * R; abs(off) < rim) { // the rim: 16 sections, and two rows of windows
    // The 64 added keeps the cell above zero; otherwise int() would round towards zero and the
    // remainder below could be negative.
    double joint = mod(around(q, 16), 1), cell = around(q, 64) + 64;
    if (joint < .07 || joint > .93) return tube(ACCENT, q / r, off / rim);
    // Small rings go without windows, as their rim is narrower than these two rows were laid out
    // for.
    if (abs(abs(off) - 2) < .9 && R >= SMALL) {
      if (mod(cell, 1) >= .45) return {METAL, -2};
      // Of 13 steps one is dark, three are warm and the rest are bright: cell 2 of the inner row
      // gives 14 % 13 = 1, so WARM.
      int h = (7 * int(cell) + (off > 0 ? 3 : 0)) % 13;
      return {h == 0 ? DARK : h < 4 ? WARM : LAMP};
    }
    return tube(HULL, q / r, off / rim, abs(off) < .5 ? -1 : 0);
  }
  if (double off = r - .52 * R; p.variant % 3 == 1 && abs(off) < 3.5) { // a second one inside
    double cell = around(q, 40) + 40;
    if (abs(off) < .8 && mod(cell, 1) < .45) return {5 * int(cell) % 7 < 3 ? WARM : LAMP};
    return tube(mod(around(q, 12), 1) < .08 ? ACCENT : HULL, q / r, off / 3.5);
  }
  // Only with four spokes do these diagonals lie midway between them; with three or six the loop
  // doesn't run.
  for (int i = 0; spokes == 4 && i < 4; i++) { // panels toward the sun
    Arm s = arm(q, TAU / 8 + i * TAU / 4);
    double v = abs(s.across);
    if (s.along < hub || s.along > .62 * R) continue;
    if (v < 1) return {METAL, -1};
    // Leaves a gap beside the boom and another at the hub, through which space shows.
    if (v < 2 || v > .12 * R || s.along < hub + 4) continue;
    if (dash(s.along, 5, 1) || dash(v, 4, 1)) return {METAL, -1, {-.3, -.3}, .9};
    return {PANEL, 0, {-.35, -.45}, .82};
  }
  return {};
}
void ring_lights(Draw &d, const Location &of, double turn) { // four lamps chase round the rim
  beacon(d, of, turn);
  constexpr double TAIL[] = {1, .75, .45, .2};
  // The head moves ten steps a second, one round in 1.6 seconds.
  int head = int(of.t * 10) % 16;
  for (int i = 0; i < 4; i++) {
    // The half step of PI / 16 puts the lamps in the middle of the rim's sections, not on the
    // joints. mod wraps the tail: with the head at 1 the last lamp is at -2, which becomes 14. The
    // 7 pixels clear the rim's 6.5.
    Vec2 at = round(polar(turn + mod(head - i, 16) * TAU / 16 + PI / 16, .78 * of.radius + 7));
    Color c = fade(i ? lighten(of.accent(), .3) : Color(), TAIL[i]);
    d.rect({at - Vec2{2, 2}, Vec2{4, 4}}, fade(c, .4 * TAIL[i])).rect({at - Vec2{1, 1}, Vec2{2, 2}}, c);
  }
}

// Derelict: half of it stripped, a mast still standing.

Px mast(Vec2 q, double R) {
  Arm s = arm(q, -PI / 4);
  if (s.along < .3 * R || s.along > 1.02 * R) return {};
  // Two dishes side by side at the tip, tested before the rails so that they cover them.
  for (int side : {-1, 1})
    if (Vec2 k = Vec2{s.along - .97 * R, s.across - side * .07 * R} / (.06 * R); k.length() < 1)
      return {METAL, k.length() > .6 ? 0 : -1, s.out(k * .6), .75};
  if (abs(abs(s.across) - 3) < .9) return {METAL, 0, s.side * (.5 * sign(s.across)), .85};
  // The brace changes its slant every 5 pixels, which makes a zigzag. At 32 along it passes
  // through .5 across (32 + .5 leaves 2.5), at 37 through -.5.
  int way = mod(int(std::floor(s.along / 5)), 2) ? -1 : 1;
  if (abs(s.across) < 3 && abs(mod(s.along + way * s.across, 5) - 2.5) < .6) return {METAL, -1};
  return {};
}

Px derelict(Vec2 q, const Plan &p) {
  double R = p.r, r = q.length(), a = mod(angle(q), TAU), hub = .28 * R, rim = 5 * slim(R), spoke = 3.5 * slim(R);
  // A dish lies over hub and ring alike, so it is tested first. Its rim leans outwards and its
  // inside the other way, which makes it look hollow.
  if (Vec2 k = (q - Vec2{-.15 * R, -.12 * R}) / (.16 * R); k.length() < 1)
    return k.length() > .8 ? Px{METAL, 0, k * .7, .6} : k.length() < .18 ? Px{METAL, 1} : Px{METAL, -1, k * -.5, .8};
  if (Px m = mast(q, R)) return m;
  if (r < hub) {
    if (r < .1 * R) return {DARK};
    if (r > .72 * hub && mod(around(q, 14), 1) < .5) return dome(GOLD, q / hub);
    return dome(HULL, q / hub, abs(mod(around(q, 8), 1) - .5) < .08 ? -1 : 0);
  }
  for (int i = 0; i < 4; i++) {
    Arm s = arm(q, i * TAU / 4);
    // This spoke is broken off at half the radius. The `continue` stands before the dock, so that
    // goes with it.
    if (i == 1 && s.along > .5 * R) continue;
    if (Px box = slab(ACCENT, {s.along - .86 * R, s.across}, {.12 * R, .1 * R})) {
      if (box.up > .85 && dash((s.along + s.across) / 7, 1, .5)) box.stuff = GOLD; // torn foil
      return s.out(box);
    }
    // Here only a piece of the spoke is missing; the dock beyond it stays.
    bool torn = i == 3 && s.along > .45 * R && s.along < .55 * R;
    if (s.along > hub - 2 && s.along < .76 * R && abs(s.across) < spoke && !torn)
      return tube(METAL, s.side, s.across / spoke);
  }
  double off = r - .78 * R;
  // Two stretches of the rim are gone, given in radians. They need `a` between 0 and TAU, hence
  // the mod at the top. This test also keeps off / rim below 1 for tube.
  if (abs(off) >= rim || (a > 2.2 && a < 2.9) || (a > 5 && a < 5.3)) return {};
  if (abs(off) < 1 && mod(around(q, 48), 1) < .4) return {DARK};
  return tube(HULL, q / r, off / rim, -1);
}
void derelict_lights(Draw &d, const Location &of, double turn) {
  // One step in eleven, at seven steps a second: a flash of a seventh of a second about every 1.6
  // seconds. It must come before the early return, which belongs to the red lamp alone.
  if (int(of.t * 7) % 11 == 0) lamp(d, {.25 * of.radius, 0}, 1, "#ffd27a");
  if (mod(of.t, 2.4) >= .5) return;
  // The same angle as the mast's, just beyond its tip, so the lamp turns with it.
  Vec2 top = round(polar(turn - PI / 4, 1.04 * of.radius));
  lamp(d, top, 2, "#ff4a3a");
  d.disc(top, 7, {1, .3, .2, .12});
}

// Cross: a fortress.

Px crosses(Vec2 q, const Plan &p) {
  double R = p.r;
  if (Px core = slab(ACCENT, q, {.24 * R, .24 * R}, 3)) {
    // abs folds the four corners into one, so one test finds all four turrets. The signs are put
    // back for dome, or all would be shaded like the same corner.
    if (Vec2 k = (Vec2{abs(q.x), abs(q.y)} - Vec2{.17 * R, .17 * R}) / (.045 * R); k.length() < 1)
      return k.length() < .35 ? Px{RED} : dome(METAL, {k.x * sign(q.x), k.y * sign(q.y)});
    double r = q.length(), top = .13 * R;
    if (r < .05 * R) return {LAMP};
    if (r < top) return dome(HULL, q / top, abs(mod(around(q, 6), 1) - .5) < .07 ? -1 : 0);
    if (r < 1.25 * top) return {METAL, -2};
    if (core.up > .9 && dash(q.x + q.y, 7, 1)) core.shade = -1;
    return core;
  }
  for (int i = 0; i < 4; i++) {
    Arm s = arm(q, i * TAU / 4);
    // The core reaches to .24 R and was tested first, so the arms begin hidden under it.
    if (s.along < .2 * R) continue;
    double u = s.along - .87 * R, v = abs(s.across);
    if (Px tower = slab(ACCENT, {u, s.across}, {.07 * R, .16 * R}, 2.5)) {
      if (Vec2{u, v}.length() < 3.5) return {PALE};
      if (max(abs(u), v) < .035 * R) return {ACCENT, 1};
      // The slab was made in the arm's own directions; `out` turns its lean into those of the
      // picture, so that all four arms are lit from one side.
      if (tower.up < .9) return tower.shade = -1, s.out(tower);
      return abs(v - .11 * R) < 1.5 && int(u) % 3 == 0 ? Px{RED} : tower;
    }
    if (s.along > .81 * R) continue;
    Px hall = slab(HULL, {s.along - .5 * R, s.across}, {.31 * R, .11 * R}, 2.5);
    if (!hall) continue;
    if (hall.up < .9) return s.out(hall);
    if (dash(s.along, 18, 2)) return {METAL, -1};
    if (v < 1.5) return {ACCENT, -1};
    double row = abs(v - .055 * R), cx = mod(s.along, 6);
    // Each 6 pixels hold two panes, at 1 and 3, with metal at 2 and 4.
    if (row < 2 && cx >= 1 && cx < 5) {
      if (int(cx) % 2 == 0) return {METAL, -2};
      // Numbers each window by place, side and arm. At 31 along, on the far side of arm 1, that is
      // 5 * 2 + 1 + 31 = 42, and 7 * 42 + 3 = 297 divides by 9: WARM. One in nine does.
      int cell = int(s.along / 6) * 2 + (s.across > 0) + 31 * i;
      return {(7 * cell + 3) % 9 == 0 ? WARM : DARK};
    }
    return row < 3 ? Px{HULL, -1} : hall;
  }
  return {};
}
void searchlights(Draw &d, const Location &of, double turn) {
  constexpr Color WARMTH{1, .97, .85};
  constexpr double SPREAD = .11;
  for (int i = 0; i < 4; i++) {
    Vec2 dir = polar(turn + i * TAU / 4), from = dir * (.87 * of.radius);
    // Two slow waves of different pace, so the sway doesn't plainly repeat. Together they turn the
    // beam by at most 1 radian to either side, and i sets the four apart.
    Vec2 aim = dir.turned(.75 * std::sin(of.t * .45 + i * 1.9) + .25 * std::sin(of.t * .17 + i));
    double length = of.radius * (2.6 + .4 * std::sin(of.t * .3 + i * 2.3));
    // A triangle from the tower's middle that fades to nothing at its far end. The second,
    // narrower one on top makes a brighter core.
    auto beam = [&](double wide, double far, double alpha) {
      d.poly({from, from + aim.turned(-SPREAD * wide) * length * far, from + aim.turned(SPREAD * wide) * length * far},
        {fade(WARMTH, alpha), fade(WARMTH, 0), fade(WARMTH, 0)});
    };
    beam(1, 1, .16);
    beam(.4, .8, .12);
    d.disc(from, 3, fade(WARMTH, .9));
  }
  beacon(d, of, turn);
}

// Gate: four hoops to fly through.

Px gate(Vec2 q, const Plan &p) {
  double R = p.r, hoop = .22 * R, rim = max(1, .023 * R), body = .24 * R;
  for (int i = 0; i < 4; i++) {
    Vec2 v = q - polar(i * TAU / 4, .74 * R);
    // k is the distance from the hoop's middle line in parts of half its width: -1 to 1 is the
    // hoop, below that its opening, above it outside.
    double far = v.length(), k = (far - hoop) / rim, part = mod(around(v, 12), 1);
    if (abs(k) < 1) {
      if (abs(k) < .35 && part < .14) return {LAMP};
      return tube(part < .25 ? ACCENT : METAL, v / far, k);
    }
    if (k > 0) continue;
    // Three thin rings in the opening, left out on small gates where they would run together.
    if (R > 50 && far > 3 && mod(far / (hoop - rim) * 3, 1) < .12) return {LAMP};
    if (far < max(.8, .014 * R)) return {WARM};
  }
  for (int i = 0; i < 4; i++) {
    Arm s = arm(q, i * TAU / 4);
    double k = s.across / max(1, .022 * R);
    // The strut ends at .52 R, just where the hoop begins (.74 R - .22 R).
    if (s.along < .2 * R || s.along > .52 * R || abs(k) >= 1) continue;
    return abs(k) > .66 && dash(s.along, 6, 2) ? Px{METAL, -2} : Px{METAL, 0, s.side * (.7 * k), .75};
  }
  for (int i = 0; i < 4; i++) {
    Arm s = arm(q, TAU / 8 + i * TAU / 4);
    double u = s.along - .5 * R;
    if (Px box = slab(HULL, {u, s.across}, {.09 * R, .07 * R}))
      return abs(u) < .05 * R && abs(s.across) < 1.5 ? Px{WARM} : box;
    if (s.along > .18 * R && s.along < .42 * R && abs(s.across) < 1.2) return {METAL, -1};
  }
  double oct = octagon(q);
  // The lower limit keeps very small pictures from dividing by almost nothing.
  Vec2 n = q / max(body, 1);
  if (oct > body) return {};
  if (abs(oct - .72 * body) < 1.2) return mod(around(q, 24), 1) < .5 ? Px{WARM} : Px{HULL, -2};
  if (oct < .3 * body) return {ACCENT, 0, n * .4, .9};
  return {HULL, dash(oct, .25 * body, 1) ? -1 : 0, n * .6, .8};
}
void gate_lights(Draw &d, const Location &of, double turn) { // a ripple in each, and a spark that runs round it
  for (int i = 0; i < 4; i++) {
    Vec2 c = round(polar(turn + i * TAU / 4, .74 * of.radius));
    // k grows from 0 to 1 while the ring shrinks from the hoop to the middle and brightens. With a
    // radius of 100 and k = .5 it is 10 pixels wide from its centre. The four are a quarter of a
    // round apart.
    double hoop = .22 * of.radius, k = mod(of.t * .6 + i * .25, 1);
    if (double r = (hoop - 2) * (1 - k); r > 2) d.ring(c, r, fade(lighten(of.accent(), .4), .45 * k), 1, 32);
    d.disc(c, hoop - 2, fade(of.accent(), .05 + .03 * std::sin(of.t * 3 + i)));
    int head = int(of.t * 8 + i * 3) % 12;
    d.rect({round(c + polar(head * TAU / 12 + turn, hoop)) - Vec2{1, 1}, Vec2{2, 2}}, {});
  }
}

// Watch: a drum with four long arms.

Px watch(Vec2 q, const Plan &p) {
  double R = p.r, r = q.length(), drum = .36 * R, reach = .92 * R;
  if (r < drum) {
    if (r < .1 * R) return {LAMP};
    if (min(abs(r - .62 * drum), abs(r - .82 * drum)) < 1) return mod(around(q, 36), 1) < .5 ? Px{LAMP} : Px{HULL, -2};
    Vec2 k = q / drum;
    // The height follows from the lean so that both make a vector of length 1: .7 squared is the
    // .49. At the drum's edge about .71 is left.
    return {abs(r - .4 * drum) < .8 ? ACCENT : HULL, 0, k * .7, std::sqrt(max(.05, 1 - .49 * dot(k, k)))};
  }
  for (int i = 0; i < 4; i++) {
    Arm s = arm(q, TAU / 8 + i * TAU / 4);
    // Half the arm's width, tapering outwards: with R = 100 it is 14 at the drum, 8.5 halfway at
    // 64 and 3 at the tip, and never below 1.5.
    double w = max(1.5, mix(.14 * R, .03 * R, (s.along - drum) / (reach - drum))), v = abs(s.across);
    if (s.along < drum - 2 || s.along > reach || v >= w) continue;
    if (Vec2{s.along - .98 * reach, v}.length() < max(.8, .028 * R)) return {LAMP};
    double core = max(1.5, .018 * R), pitch = max(8, .08 * R);
    Px skin{HULL, 0, s.side * (.6 * s.across / w), .8};
    if (v < core && dash(s.along, pitch, .38 * pitch)) return {DARK};
    // From the axis outwards, the first that fits wins: core, edge, slanting seams, a line of
    // lights.
    if (v < core + 1)
      skin.stuff = METAL;
    else if (abs(v - w) < 1.2)
      skin.stuff = ACCENT;
    else if (dash(s.along + .5 * v, 1.5 * pitch, .9))
      skin.shade = -1;
    else if (abs(v - .55 * w) < .6 && dash(s.along, 3, 1.2))
      return {LAMP};
    return skin;
  }
  for (int i = 0; i < 4; i++) {
    Arm s = arm(q, i * TAU / 4);
    if (Vec2 k = Vec2{s.along - .62 * R, s.across} / (.06 * R); k.length() < 1) return {METAL, 1, s.out(k * .6), .7};
    if (s.along > drum && s.along < .6 * R && abs(s.across) < 1) return FRAME;
  }
  return {};
}

// Post: an octagon with four dishes.

Vec2 facet(Vec2 q) { // which side of an octagon looks that way
  double straight = max(abs(q.x), abs(q.y));
  // Compares how far q lies along a diagonal and along an axis. (10, 6) gives 11.3 against 10, so
  // a diagonal side; (10, 2) gives 8.5, so a straight one.
  if (.7071 * (abs(q.x) + abs(q.y)) > straight) return Vec2{sign(q.x), sign(q.y)} * .7071;
  return abs(q.x) > abs(q.y) ? Vec2{sign(q.x), 0} : Vec2{0, sign(q.y)};
}

Px post(Vec2 q, const Plan &p) {
  double R = p.r, oct = octagon(q), body = .42 * R, r = q.length();
  if (oct <= body) {
    if (body - oct < 4) return {HULL, 0, facet(q) * .7, .7};
    // The angle to the ridge times r is a length in pixels, so the ridges are equally thin from
    // the middle to the edge.
    double roof = around(q, 8), ridge = abs(mod(roof, 1) - .5) * TAU / 8 * r; // how far the next ridge is
    if (ridge < .8 && oct > .24 * body) return {HULL, -1};
    Px skin{HULL, 0, polar(std::round(roof) * TAU / 8) * .5, .85};
    if (oct > .6 * body && oct < .78 * body) {
      // Sixteen fields, every other one in the accent; the half added moves their borders by half
      // a field.
      if (mod(int(std::floor((angle(q) + PI) / TAU * 16 + .5)), 2) == 0) skin.stuff = ACCENT;
      return skin;
    }
    if (dash(oct, .3 * body, 1)) return skin.shade = -1, skin;
    if (oct >= .24 * body) return skin;
    if (oct < 2.5) return {RED};
    return {oct > .19 * body ? METAL : HULL, 0, q * (1.2 / max(body, 1)), .8};
  }
  for (int i = 0; i < 4; i++) {
    Arm s = arm(q, TAU / 8 + i * TAU / 4);
    double knuckle = max(2.5, .05 * R), v = abs(s.across), joint = max(abs(s.along - .62 * R), v);
    // The larger of the two distances makes the knuckle square.
    if (joint < knuckle) return {METAL, joint < knuckle - 1 ? 1 : -1, {0, -.3}, .95};
    // The lean points inwards, so the dish looks hollow. It hides the end of the rod below, which
    // runs on beneath it.
    if (Vec2 k = Vec2{s.along - .86 * R, s.across} / (.13 * R); k.length() < 1)
      return k.length() * .13 * R < 2 ? Px{RED} : Px{HULL, 1, s.out(k * -.6), .8};
    if (s.along > .8 * body && s.along < .82 * R && v < 2.2)
      return {METAL, v < 1 ? 0 : -1, s.side * (.5 * sign(s.across)), .85};
  }
  if (abs(q.y + .05 * R) < 1.2 && q.x > -.95 * R && q.x < -body) return {METAL, 0, {0, -.4}, .9};
  return {};
}

// Razer: nothing that people built.

Px razer(Vec2 q, const Plan &p) {
  double R = p.r, r = q.length(), side = .5 * R, oct = octagon(q);
  for (int i = 0; i < 4; i++) {
    Arm s = arm(q, TAU / 8 + i * TAU / 4);
    if (s.along < .5 * R || s.along > .92 * R) continue;
    if (s.along > .82 * R && abs(s.across) < .07 * R)
      return Vec2{s.along - .87 * R, s.across}.length() < .6 * .07 * R ? Px{LAMP} : Px{METAL, 1, s.dir * .6, .8};
    if (abs(s.across) < 2) return {METAL, dash(s.along, 6, 1) ? -1 : 0, s.side * (.4 * s.across), .85};
  }
  Px frame = slab(METAL, q, {.58 * R, .58 * R});
  // A larger square without a smaller one leaves a frame 4 pixels wide, open to what lies inside.
  if (frame && !slab(METAL, q, {.58 * R - 4, .58 * R - 4}, 1)) {
    bool corner = min(abs(q.x), abs(q.y)) > .58 * R - 5;
    frame.shade = corner ? 1 : dash(q.x + q.y, 5, 1) ? -1 : 0;
    return frame;
  }
  if (oct > side) return {};
  Px skin = side - oct < 3 ? Px{HULL, 0, facet(q) * .8, .6} : SKIN;
  if (r < .12 * side) return {LAMP};
  // q / r has length 1, so this groove leans evenly towards the middle. The lamp before it has
  // taken the pixels where r is near zero.
  if (r < .22 * side) return {HULL, -2, q * (-.7 / r), .7};
  // Two bands of signs: how far out, how many, and a seed of its own for each. Every third sign is
  // left out, and the noise lights the same ones each time.
  for (auto [at, count, seed] : {std::array{.45, 16., 4.}, {.72, 24., 7.}}) {
    int rune = int((angle(q) + PI) / TAU * count);
    if (abs(oct / side - at) < .035 && rune % 3 != 2)
      return PIX::noise(rune, int(seed), 91) > .72 ? Px{LAMP} : Px{HULL, -2, skin.lean, skin.up};
  }
  for (int i = 0; i < 8; i++) {
    Arm s = arm(q, i * TAU / 8);
    if (s.along > .25 * side && s.along < .88 * side && abs(s.across) < .8) skin.shade = -1;
  }
  if (PIX::snoise(q.x / 2, q.y / 2, 92) > .78) skin.shade = -1;
  return skin;
}

const Rows<StructureLook> here{
  {.key = "ring",
    .paint = structure<ring>,
    .frames = 32,
    .lights = ring_lights,
    .variant = [](const Value &info) { return int(hash(info("id", "")) % 12); }},
  {.key = "derelict", .paint = structure<derelict>, .lights = derelict_lights, .places = "halcyon_relay"},
  {.key = "cross", .paint = structure<crosses>, .frames = 8, .lights = searchlights, .places = "bastion_nine"},
  {.key = "gate", .paint = structure<gate>, .lights = gate_lights, .places = "meridian_gate"},
  {.key = "watch", .paint = structure<watch>, .places = "concord_watch"},
  {.key = "post", .paint = structure<post>, .places = "range_control"},
  {.key = "razer", .paint = structure<razer>},
};
} // namespace
