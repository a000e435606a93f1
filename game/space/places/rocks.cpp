// Where outlaws live: hulls tied together, and a rock with guns on it.
#include "game/space/places/structure.hpp"

using enum Finish;
using PIX::noise, PIX::snoise;

namespace {
struct Scrap { // in parts of the radius
  Vec2 at, half;
  double turn;
  Finish stuff;
  int ahead; // where its nose is, along x
};
// Order matters: the first hull lies over the others, is the one with a bridge, and has no girder
// of its own, since it sits in the middle.
constexpr Scrap RAFT[] = {{{0, 0}, {.42, .22}, .3, HULL, 1}, {{-.35, -.3}, {.3, .14}, -.8, RUST, -1},
  {{.35, .32}, {.32, .15}, 1.1, METAL, 1}, {{-.3, .38}, {.22, .12}, .2, HULL, -1},
  {{.4, -.35}, {.2, .13}, -.4, METAL, 1}};

Px scrap_hull(const Scrap &s, int i, Vec2 q, double R) {
  // Undoes the hull's turn, so the tests below work along its own axes; leans are turned back by
  // s.turn before they are returned.
  Vec2 h = s.half * R, v = (q - s.at * R).turned(-s.turn);
  // The taper starts at 55% of the half length and is 1 at the nose, where 38% of the width is
  // left. For the first hull at R = 100 it starts 23 pixels out, and the half width falls from 22
  // to about 8.
  double nose = s.ahead * v.x, taper = clamp((nose - .55 * h.x) / (.45 * h.x), 0, 1), narrow = h.y * (1 - .62 * taper);
  if (nose > -h.x - 4 && nose < -h.x && abs(v.y) < .7 * h.y && mod(v.y + h.y, .5 * h.y) > .12 * h.y) // engine bells
    return {METAL, nose < -h.x - 2.4 ? -1 : 0, {-.4 * s.ahead, 0}, .9};
  if (taper > 0 && abs(v.x) <= h.x) {
    // Has to come before the slab, which would fill the corners the taper cuts off.
    if (abs(v.y) > narrow) return {};
    if (abs(v.y) > narrow - 2) return {s.stuff, 0, unit(Vec2{.55 * s.ahead, sign(v.y)}).turned(s.turn) * .8, .6};
  }
  Px skin = slab(s.stuff, v, h, 2.5, 0, s.turn);
  if (!skin) {
    // Off the hull, a spike 10 pixels long sticks out at either end, from 2 pixels to a point.
    double spike = (abs(v.x) - h.x) / 10;
    return spike > 0 && spike < 1 && abs(v.y) < 2 * (1 - spike) ? Px{METAL, 1} : Px{};
  }
  bool top = skin.up > .9;
  if (i == 0) { // the largest has a bridge
    if (abs(v.x) < .4 * h.x && v.y > h.y - 5) return {RED};
    Vec2 b = v - Vec2{.35 * h.x, -.1 * h.y};
    if (Px house = slab(METAL, b, {.22 * h.x, .45 * h.y}, 2, 1, s.turn))
      return house.up > .9 && abs(b.y + .15 * h.y) < 1 && dash(b.x, 4, 2) ? Px{LAMP} : house;
    // Slightly larger than the house, so a dark seam is left round it.
    if (abs(b.x) < .27 * h.x && abs(b.y) < .53 * h.y) return {METAL, -2};
  }
  if (top && dash(v.x + 5 * i, 14, 1)) return skin.shade = -2, skin;
  if (double x = mod(v.x + 4.5, 9); top && h.y > 6 && abs(v.y + .45 * h.y) < 1 && x > 3 && x < 5.5)
    return {noise(int((v.x + 4.5) / 9), i, 61) > .3 ? WARM : DARK};
  if (top) { // plates
    // The same shift and width as the seam test above, so a plate keeps one shade from seam to
    // seam: -1, 0 or 1.
    int px = int(std::floor((v.x + 5 * i) / 14)), py = int(std::floor(v.y / 7));
    skin.shade = dash(v.y, 7, .6) && noise(px, py, 63) > .4 ? -1 : int(3 * noise(px, py, 62 + i)) - 1;
  }
  if (snoise(v.x / 2, v.y / 2, i) > .64) skin.stuff = RUST;
  return skin;
}

Px junk(Vec2 q, const Plan &p) {
  for (int i = 0; i < 5; i++)
    if (Px hull = scrap_hull(RAFT[i], i, q, p.r)) return hull;
  // Girders are reached only where no hull is, and run from the middle to the middle of each outer
  // hull.
  for (int i = 1; i < 5; i++) { // girders
    Arm a = arm(q, angle(RAFT[i].at));
    if (a.along < 0 || a.along > RAFT[i].at.length() * p.r || abs(a.across) >= 2.2) continue;
    if (abs(a.across) > 1.2) return {METAL, 0, a.side * (.7 * sign(a.across)), .7};
    return {METAL, dash(a.along, 6, 1) ? -1 : 0};
  }
  return {};
}

Px rockfort(Vec2 q, const Plan &p) {
  // The outline swings between .69 and .95 of R, as the two waves add at most .13 either way.
  double R = p.r, r = q.length(), a = angle(q), edge = R * (.82 + .08 * std::sin(3 * a + 1) + .05 * std::sin(7 * a));
  // Turrets and dock are tested before the outline because they stick out past it.
  for (int i = 0; i < 3; i++) { // turrets on the rim
    double way = i * TAU / 3 - .6;
    Vec2 v = (q - polar(way, .93 * edge)).turned(-way), k = v / (.07 * R);
    if (v.x > .06 * R && v.x < .22 * R && abs(v.y) < 1.6) return {METAL, v.y < 0 ? 1 : -1, {0, v.y < 0 ? -.3 : .3}, .9};
    if (k.length() < 1) return {METAL, 1, k.turned(way) * .8, std::sqrt(1 - dot(k, k))};
    if (Px base = slab(RUST, v, {.1 * R, .085 * R}, 2, 0, way)) {
      if (min(abs(v.x), abs(v.y) + .2) < 1) base.shade = -1;
      return base;
    }
  }
  if (Vec2 m = q - Vec2{.7 * edge, .15 * R}; m.x > 0 && m.x < .5 * R && abs(m.y) < 3) { // a dock
    if (m.x > .46 * R) return {LAMP};
    return dash(m.x, 7, 1) ? Px{METAL, -1} : Px{METAL, 0, {0, abs(m.y) > 1.5 ? .5 * sign(m.y) : 0.}, .85};
  }
  if (r > edge) return {};

  // The lumps bend the lean of the surface, not its outline, and grow from nothing at the middle.
  Vec2 k = q / edge, lump{snoise(q.x / 9, q.y / 9, 21) - .5, snoise(q.x / 9 + 7, q.y / 9, 22) - .5};
  Vec2 kk = k + lump * (.35 * k.length());
  Px rock{HULL, 0, kk, std::sqrt(max(.04, 1 - min(dot(kk, kk), .96)))};
  auto marked = [&](Finish m, int shade) { return rock.stuff = m, rock.shade = shade, rock; };

  Vec2 hall = q - Vec2{.05 * R, .15 * R}, in{abs(hall.x), abs(hall.y)};
  for (int i = 0; i < 4; i++) { // armour
    auto dice = [i](int n) { return noise(i, n, 6); };
    Vec2 v = (q - Vec2{dice(11) - .5, dice(12) - .5} * R).turned(.5 - dice(15));
    // Distance to the plate's nearest edge, negative outside. The outermost pixel is darkest;
    // rivets and the upper half are one step brighter.
    double rim = min(R * (.1 + .08 * dice(13)) - abs(v.x), R * (.07 + .06 * dice(14)) - abs(v.y));
    if (rim < 0 || hall.length() < .4 * R) continue;
    return marked(RUST, rim < 1 ? -2 : (rim < 2.2 && dash(v.x + v.y, 5, 1)) || v.y < 0);
  }
  // Nested boxes round the hall, the innermost first: red slot, dark opening, then the frame with
  // stripes along its top and bottom.
  if (in.x < .28 * R && in.y < .1 * R) return {in.y < .04 * R && in.x < .22 * R ? RED : DARK};
  if (in.x < .34 * R && in.y < .15 * R)
    return in.y > .12 * R && dash(hall.x + hall.y, 8, 4) ? Px{ACCENT} : Px{RUST, hall.y < 0 ? 1 : -1};
  // The last noise is taken for blocks of 15 by 10 pixels, so windows come in clusters; the one
  // below then picks lit or dark for single windows.
  if (hall.length() < .62 * R && in.y > .2 * R && dash(hall.y, 10, 1) && dash(hall.x, 5, 2) &&
    noise(int(hall.x / 15), int(hall.y / 10), 3) > .68)
    return {noise(int(hall.x / 5), int(hall.y / 10), 4) > .25 ? WARM : DARK};

  int bump = 0;
  for (int i = 0; i < 7; i++) { // craters
    Vec2 v = q - Vec2{noise(i, 1, 5) - .5, noise(i, 2, 5) - .5} * (1.3 * R);
    double size = R * (.07 + .07 * noise(i, 3, 5));
    // The first crater that holds the point settles it and ends the loop. A rim only sets the
    // bump, so a later crater can still cut into it.
    if (v.length() < size) {
      bump = v.x + v.y < 0 ? -1 : 0;
      break;
    }
    if (v.length() < size + 1.5) bump = 1;
  }
  // Grain and cracks fill just what the craters left flat, including the unshaded half of a
  // crater's floor.
  if (!bump) {
    double grain = snoise(q.x / 4, q.y / 4, 8);
    // Adding 400 keeps the sum positive near the middle; int() rounds toward zero and would
    // otherwise make a double-width band there.
    if (int(q.x + q.y + 400) % 2 == 0) bump = grain > .7 ? 1 : grain < .28 ? -1 : 0;
    double crack = abs(9 * std::sin(.11 * q.x + .07 * q.y) + 6 * snoise(q.x / 6, q.y / 6, 9) - .3 * q.y);
    if (dash(crack, 23, .9) && r < edge - 3) bump = -2;
  }
  // Bare rock sits one step darker than its bump says: 1 becomes 0, and a crack's -2 becomes -3.
  return marked(HULL, bump - 1);
}

void work_lamps(Draw &d, const Location &of, double) { // three, of which one is dark by turns
  // The dark lamp changes three times a second: the first at t = 0, then the third, then the
  // second.
  for (int i = 0; i < 3; i++)
    if ((int(of.t * 3) + i) % 3)
      d.pic(PIX::orb(2, lighten(of.accent(), .2)), round(polar(i * 2.1 + .4, .7 * of.radius)) - Vec2{3, 3});
}

const Rows<StructureLook> here{
  {.key = "junk", .paint = structure<junk>, .lights = work_lamps, .places = "rustfang_den"},
  {.key = "rockfort", .paint = structure<rockfort>, .lights = work_lamps, .places = "rustfang_hold"}};
} // namespace
