// The farthest things: what the system's sky is known for, or a great ringed world, and always a galaxy.
#include "game/fx/contact.hpp"
#include "game/space/sky/sky.hpp"

namespace {
constexpr double GIANT = .6; // how often a sky without a word of its own has one

struct Giant {
  int seed = 0, r = 0;
  Vec2 pos = {};
  bool rings = false;
  Color color = {};
};

// Rings round x, y: those that pass behind the globe, or those before it.
void paint_rings(Canvas &c, Vec2 mid, double r, Color base, bool front) {
  // Distances from the middle in radii of the globe; TILT is how flat the circle looks.
  constexpr double TILT = .22, INNER = 1.3, OUTER = 1.74, GAP = 1.5, FAINT = 1.62;
  Color own = mix(base, "#e8e0d0", .5);
  for (int y = 0; y < c.height; y++)
    for (int x = 0; x < c.width; x++) {
      Vec2 d = Vec2{x + .5, y + .5} - mid;
      // Dividing by TILT makes the ellipse a circle again: with r 100, a point 33 px below the
      // middle has rho 33 / 22 = 1.5, where the gap begins.
      double rho = Vec2{d.x / r, d.y / (r * TILT)}.length();
      // The half below the middle passes before the globe, the half above behind it, so two calls
      // make up the whole ring.
      if ((d.y > 0) != front || rho < INNER || rho > OUTER || (rho > GAP && rho < GAP + .05)) continue;
      double alpha = (.55 + .25 * std::sin(60 * rho)) * (rho > FAINT ? .6 : 1);
      // Thin parts also lose every second pixel, like a chequerboard.
      if (alpha < .5 && (x + y) % 2 == 0) continue;
      Color k = darken(own, front ? .15 : .4);
      c.set_px(x, y, fade(!front && d.x < -.4 * r ? lighten(k, .1) : k, alpha));
    }
}

Canvas paint_giant(const int *k) {
  // Rings reach 1.74 r from the middle, and r + 4 of padding leaves 2 r + 4 for them on each side.
  int seed = k[0], r = k[1], pad = k[2] ? r + 4 : 3;
  Color base = unpack(k[3]);
  const double LIGHT[] = {-.655, -.454, .605};
  Canvas c(2 * (r + pad), 2 * r + 8);
  Vec2 mid{c.width / 2., c.height / 2.};
  // The far half has to come before the globe and the near half after it, as each covers what is
  // there.
  if (k[2]) paint_rings(c, mid, r, base, false);

  Rng dice{uint64_t(seed)};
  double storm_lat = dice.real(.25, .5) * (dice.chance(.5) ? 1 : -1), storm_lon = dice.real(-.7, .2), hue = Hue(base).h;
  Color zone = mix(base, "#efe2c4", .42), belt = mix(darken(base, .3), "#7a4a3a", .18);
  Color storm = hue < .16 || hue > .88 ? mix(base, "#d8583a", .45) : mix(base, "#f4f0ff", .4);
  for (int y = 0; y < c.height; y++)
    for (int x = 0; x < c.width; x++) {
      Vec2 d = (Vec2{x + .5, y + .5} - mid) / r;
      double far = dot(d, d);
      if (far > 1) continue;
      // nz is how far the ball bulges towards the viewer at this pixel. The night side would be
      // negative and is cut to 0.
      double nz = std::sqrt(1 - far), lit = clamp(d.x * LIGHT[0] + d.y * LIGHT[1] + nz * LIGHT[2], 0, 1);
      double lat = std::asin(d.y), lon = std::atan2(d.x, nz);
      // Waves that bend the bands below, so they don't run as straight stripes.
      double churn = std::sin(9 * lon + 1.5 * std::sin(25 * lat + seed) + seed) * std::sin(4 * lon - 11 * lat) * .5 +
        .12 * std::sin(23 * lon + 40 * lat + .3 * seed);
      double band = std::sin(13 * (lat + .08 * churn) + seed) + .55 * std::sin(29 * (lat - .05 * churn) + 1.7 * seed);
      Color tone = band > .45 ? zone : band < -.5 ? belt : base;
      if (min(abs(band - .45), abs(band + .5)) < .12) tone = mix(tone, base, .5);
      double s = Vec2{(lon - storm_lon) / .32, (lat - storm_lat) / .13}.length();
      if (s < 1) tone = s < .35 ? lighten(storm, .15) : s < .7 ? storm : lighten(zone, .15);
      // Light falls into quarters, and the dither decides between two: lit .5 gives .655 * 4 =
      // 2.62, which ends as 2 or 3. The .999 keeps full light from reaching a fifth step.
      double step = std::floor(clamp(1.15 * lit + .08, 0, 1) * 4 + PIX::dither(x, y) * .999) / 4;
      Color k8 = darken(tone, .82 * (1 - step));
      if (step > .9) k8 = lighten(k8, .08);
      if (lit < .05) k8 = mix(k8, "#05060c", .55);
      // A thin bright rim, on the lit side only.
      if (far > .88 && lit > .2) k8 = mix(k8, lighten(base, .6), far > .95 ? .5 : .22);
      c.set_px(x, y, fade(mix(k8, "#0a0c18", .25), .9));
    }
  if (k[2]) paint_rings(c, mid, r, base, true);
  return c;
}

Canvas paint_galaxy(const int *k) {
  double tilt = k[1] / 100.;
  Color base = unpack(k[2]);
  Canvas c(150, 96);
  Vec2 mid{75, 48};
  Rng dice{uint64_t(k[0])};
  for (int arm : {0, 1})
    for (int i = 0; i < 700; i++) {
      // Along an arm t goes from 0 to 3.4, r from about 9 to 47 and the angle a little over one
      // turn. The second arm starts half a turn on.
      double t = i / 700. * 3.4, r = 4 + std::exp(.62 * t) * 5.2, a = 2 * t + arm * PI + dice.real(-.25, .25);
      Vec2 at = mid + (Vec2{std::cos(a), .42 * std::sin(a)} * (r + dice.real(-3, 3))).turned(tilt);
      Color own = mix(base, "#a8c8ff", dice.real() * .4);
      c.set_px(int(at.x), int(at.y), fade(own, .25 + .5 * clamp(1 - r / 70, .15, 1) * dice.real()));
    }
  for (int y = 0; y < c.height; y++)
    for (int x = 0; x < c.width; x++) {
      Vec2 q = (Vec2{x + .5, y + .5} - mid).turned(-tilt) / Vec2{14, 7};
      double step = std::floor((1 - q.length()) * 3 + PIX::dither(x, y) * .999) / 3;
      if (q.length() > 1 || step <= 0) continue;
      // Keeps the stronger alpha of arm and core, or the core's faint edge would cut holes into
      // the arms.
      c.set_px(x, y, fade(mix(Color("#fff4e0"), base, .3), max(c.get_px(x, y).a / 255., .25 + .65 * step)));
    }
  return c;
}

Image worlds() {
  return contact::drawing(
    {1280, 640}, 1,
    [](Draw &d) {
      for (int i = 0; i < 6; i++) {
        Color c = Hue(.17 * i, .35, .45);
        int r = 80 + 8 * i;
        Texture t = sprite("giant", {17 * i + 3, r, i % 2, pack(c)}, paint_giant);
        d.pic(t, Vec2{215. + 425 * (i % 3), 160. + 310 * (i / 3)} - t.size() / 2);
        d.pic(sprite("galaxy", {i, 20 * i - 60, pack(mix(c, "#d8c8ff", .6))}, paint_galaxy),
          Vec2{425. * (i % 3), 310. * (i / 3)});
      }
    },
    SPACE);
}
const Rows<Contact> sheets{{"giants", worlds}};
} // namespace

// Paints from back to front: the galaxy, then what is registered for this kind, then perhaps a
// giant. The rolls are taken in a fixed order, so a new one in between changes every sky after it.
void draw_far(Draw &d, const Sky &sky, const std::string &kind) {
  Rng dice = sky.dice("far");
  Giant g{.seed = int(dice.u32() % 997)};
  g.pos = {dice.real(200, 1848), dice.real(150, 1130)};
  g.r = int(dice.whole(80, 130));
  g.rings = dice.chance(.45);
  double hue = Hue(sky.tint).h + dice.real(-.25, .25), full = dice.real(.25, .45);
  g.color = Hue(hue, full, dice.real(.38, .52));

  auto hang = [&](const Texture &t, Vec2 pos) {
    if (t) tiled(d, t, round(sky.at(pos, FAR_AWAY)) - floor(t.size() / 2));
  };
  // Dice of its own, so its rolls don't shift those of the giant.
  Rng other = sky.dice("galaxy"); // behind all else
  int seed = int(other.u32() % 997), tilt = int(other.whole(-60, 60));
  hang(Slot{}.show("galaxy", {seed, tilt, pack(mix(sky.tint, "#d8c8ff", .6))}, paint_galaxy), g.pos + Vec2{1024, 576});

  bool known = false;
  // Doesn't stop at the first match: "lanes" and "comets" each have a row with lights and another
  // with a picture, and both are drawn.
  for (const FarSky &f : rows<FarSky>()) {
    if (f.key != kind) continue;
    known |= f.paint || f.draw;
    Vec2 at = round(VIEW * Vec2{.5, .36} + f.lift - sky.cam * FAR_AWAY);
    if (f.paint) {
      Texture t = Slot{}.show(f.key, {int(dice.u32() % 997)}, f.paint);
      // Without its picture the row's draw is skipped too, as it would have nothing to sit on.
      if (!t) continue;
      at = round(at - t.size() * f.size / 2);
      d.pic(t, Rect{at, t.size() * f.size}, fade({}, f.alpha));
    }
    // With a picture, `at` is its upper left corner by now; without one it is still the middle of
    // the spot.
    if (f.draw) f.draw(d, sky, at);
  }
  // The roll is only taken when no row has painted or drawn anything.
  if (!known && dice.chance(GIANT))
    hang(Slot{}.show("giant", {g.seed, g.r, g.rings, pack(g.color)}, paint_giant), g.pos);
}
