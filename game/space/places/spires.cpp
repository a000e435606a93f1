// What the white fleet lives in: a needle through two halos, and a ship without a corner.
#include "game/space/places/structure.hpp"

using enum Finish;

namespace {
// Gives only one half of the hoop at a time: the near one, where q.y is above 0, or the far one.
// That lets spire() put the needle between the two.
Px halo(Vec2 q, Vec2 half, double thick, bool front) { // a hoop round the needle, seen from a little above
  Vec2 k = q / half;
  // How far q is from the ellipse, divided by thick: |k| - 1 over the slope of |k|. Two pixels
  // outside the end of the long axis this gives 2 / thick. Using |k| - 1 alone would make the hoop
  // thicker at its sides than in front, as half.x and half.y differ.
  double off = (k.length() - 1) * k.length() / std::hypot(k.x / half.x, k.y / half.y) / thick;
  if ((q.y > 0) != front || abs(off) > 1) return {};
  if (front && abs(off) < .3 && dash(angle(k) * 40, 1, .35)) return {LAMP};
  return tube(abs(mod(around(k, 12), 1) - .5) < .06 ? ACCENT : HULL, {0, 1}, off, front ? -1 : -2);
}

Px needle(Vec2 q, double R) {
  double up = -q.y / R, wide = up > 0 ? .15 * std::pow(1 - up, .8) : .15 * (1 + .9 * up); // it hangs down, too
  // Has to come before wide is used: above the tip, where up passes 1, pow gets a negative base
  // and gives no number.
  if (up > .97 || up < -.86) return {};
  // The bowl reaches from up = -.29 to .05 and is fullest at -.12, where it adds 1.1 * .17 = .187
  // to a width of about .134.
  if (double bowl = .17 - abs(up + .12); bowl > 0) wide += 1.1 * bowl; // where they receive
  // Near the tip the width falls below .01 radii, so .012 is the least to divide by.
  double side = q.x / R / max(wide, .012);
  if (abs(side) > 1) return {};
  if (abs(side) < .16 && up < .8 && up > -.7 && dash(q.y, 5, 2)) return {LAMP};
  if (dash(up, .16, .012)) return {ACCENT, 0, {.8 * side, 0}};
  return tube(HULL, {1, 0}, side, -1);
}

Px spire(Vec2 q, const Plan &p) {
  double R = p.r, thick = max(1.5, .028 * R);
  const Vec2 low{.74 * R, .2 * R}, high{.36 * R, .09 * R}, at_low = q - Vec2{0, .12 * R},
                                                           at_high = q + Vec2{0, .42 * R};
  // Runs from the viewer backward, and the first hit wins: near halves, beam, needle, far halves.
  // The beam is tested in the first round already, so it crosses over the needle.
  for (bool front : {true, false}) {
    if (!front)
      if (Px n = needle(q, R)) return n;
    if (Px h = halo(at_low, low, thick, front)) return h;
    if (Px h = halo(at_high, high, thick, front)) return h;
    if (abs(at_low.y) < .8 && abs(at_low.x) < low.x) return {METAL, 1};
  }
  return {};
}

Px flagship(Vec2 q, const Plan &p) {
  constexpr double TURN = -.22;
  double R = p.r;
  // From here on v lies along the ship's own axes. What leans is turned back by TURN before it is
  // returned, or the light would fall as if the ship lay level.
  Vec2 v = q.turned(-TURN), k = v / Vec2{.98 * R, .25 * R};
  if (k.length() > 1) { // the bridge stands out over its back
    Vec2 bridge = (v - Vec2{-.32, -.2} * R) / Vec2{.3 * R, .16 * R};
    if (bridge.length() > 1 || v.y > 0) return {};
    if (abs(bridge.y + .45) < .08 && dash(v.x, 4, 2)) return {LAMP};
    Px skin = dome(HULL, bridge, -1);
    return skin.lean = skin.lean.turned(TURN), skin;
  }
  double x = v.x / R;
  if (k.length() > .93 && x < -.55) return {WARM}; // its engines, all round the stern
  // The root bends the rows along with the hull: the row at -.42 lies at -.42 * .8 = -.336 where
  // k.x is .6. It stays real, because k is no longer than 1 here.
  for (double row : {-.42, .1, .34})
    if (abs(k.y - row * std::sqrt(1 - k.x * k.x)) < .035 && x > -.7 && dash(v.x, 4, 2)) return {row > .2 ? WARM : LAMP};
  if (abs(k.y + .16) < .05) return {ACCENT, 0, Vec2{0, -.2}.turned(TURN)};
  Px skin = dome(HULL, k, dash(x + 1, .22, .01) ? -2 : -1);
  return skin.lean = skin.lean.turned(TURN), skin;
}

Px white(Vec2 q, const Plan &p) { return p.variant ? flagship(q, p) : spire(q, p); }

// One look holds both pictures: the id "capital" gives variant 1 and so the flagship, and other
// ids give 0, the spire.
const Rows<StructureLook> here{{.key = "spire", .paint = structure<white>, .variant = [](const Value &info) {
                                  return int(info("id", "") == "capital");
                                }}};
} // namespace
