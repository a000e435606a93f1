// What skies add to their suns: a flare in the lens, the beams and the remnant of a pulsar, rays, the rails of an
// orrery, and the stream of gas between two that are too close.
#include "game/fx/fx.hpp"
#include "game/fx/grade.hpp"
#include "game/space/sector.hpp"
#include "game/space/sky/sky.hpp"
#include "game/space/sky/star.hpp"

using PIX::snoise;

namespace {
// These functions hang drawings on a sun as nodes of their own. The table at the end pairs a sky's
// key with a function that takes the sun, in some cases tests whether it qualifies, and hands fx()
// a drawing, straight or through behind(). What is tested or copied while adding (pulsar, orbit,
// donor, center) has to be set by then. The drawings read the rest through a reference to the sun,
// so they follow its changes but must not outlive it. Costly pictures come from paint functions
// fed with whole numbers, packed colors among them.
Node &behind(Star &s, Fx how, Drawing drawing) {
  Node &n = fx(s, {}, how, std::move(drawing));
  n.behind = true;
  return n;
}

// The lens.

Canvas paint_ghost(const int *k) {
  int r = k[0], kind = k[1];
  Color tint = unpack(k[2]);
  return Canvas(paint(2 * r + 3, 2 * r + 3, [&](int x, int y) -> Rgba {
    double d = Vec2{x - r - 1, y - r - 1}.length();
    if (d > r + .3) return {};
    if (kind == 1) return to8(d < .4 * r ? Color() : tint); // a bright dot
    if (kind == 2) return d > r - 1.2 ? to8(tint) : Rgba{}; // a thin ring
    // Solid out to .6 r, then ever fewer pixels until none are left at r: for r = 10, a pixel 8
    // from the middle is set where the dither is under .5.
    return PIX::dither(x, y) < 1 - (d - .6 * r) / (.4 * r) ? to8(fade(tint, .6)) : Rgba{};
  }));
}
void add_flare(Star &s) {
  constexpr double FAR = 1100;
  Node &n = fx(s, {}, {.z = 4, .add = true}, [&s](Pen &p, double) {
    if (!camera()) return;
    Vec2 to_view = camera()->centre() - s.pos;
    // beyond runs from the sun's limb to the middle of the view. The floor makes k go in quarters:
    // at 500 it is floor(.545 * 4) / 4 = .5, and past 825 it is already 0.
    double beyond = to_view.length() - s.shown, k = std::floor(clamp(1 - beyond / FAR, 0, 1) * 4) / 4;
    // The second test ends the flare once the middle of the view is well inside the sun, and keeps
    // a zero to_view away from unit().
    if (k <= 0 || beyond < -.2 * s.shown) return;
    Vec2 edge = unit(to_view) * s.shown, span = to_view - edge;
    constexpr struct {
      double at;
      int r, kind;
    } GHOSTS[] = {{.55, 10, 0}, {.85, 4, 1}, {1.15, 18, 0}, {1.4, 7, 1}, {1.8, 26, 2}};
    // A ghost at 1 would sit in the middle of the view; smaller values lie toward the sun, larger
    // ones past it. With shown = 120 and the view 620 away, .55 lands 120 + 275 = 395 from the
    // sun.
    for (auto &g : GHOSTS) {
      Color tint = g.kind == 2 ? Color("#8ad8ff") : mix(s.corona, Color(), .3);
      Texture t = sprite("flare", {g.r, g.kind, pack(tint)}, paint_ghost);
      p.d->pic(t, round(edge + span * g.at) - floor(t.size() / 2), fade({}, .5 * k));
    }
  });
  n.z_fixed = true;
}

// Pulsar.

Canvas paint_remnant(const int *k) {
  // Holds the gas of suns up to a radius of about 355: k[1] is half the radius, so it ends at 1.35
  // * 1.75 * 177 = 418 pixels from the middle.
  constexpr int MID = 420;
  const int seed = k[0];
  const double shell_r = 1.75 * k[1];
  Color tint = unpack(k[2]);
  const Ramp thin{"#5a1e3a", "#a23a52", "#e0705a", "#ffc6a0"};
  const Ramp thick{darken(tint, .55), darken(tint, .2), lighten(tint, .25), "#f0e8ff"};
  // 1 where the noise passes .5 and falling steeply to both sides, which makes thin lines of soft
  // blobs: at sharp 7, .6 gives .8^7 = .21.
  auto thread = [](double v, double sharp) { return std::pow(1 - 2 * abs(v - .5), sharp); };
  return Canvas(paint(2 * MID, 2 * MID, [&](int x, int y) -> Rgba {
    Vec2 v{x - MID, (y - MID) * 1.18};
    double d = v.length(), a = angle(v);
    if (d > 1.35 * shell_r) return {};
    // The first noise is read along a circle of cos and sin, so it closes on itself where the
    // angle jumps from PI to -PI.
    double wobble =
      .32 * (snoise(3 * std::cos(a) + 9, 3 * std::sin(a) + 9, seed) - .5) + .18 * (snoise(x, y, seed + 5, 22) - .5);
    double rr = d / shell_r - wobble, w = 2 * snoise(x / 34. + 3, y / 34., seed + 11);
    double spokes = thread(snoise((a + PI) * shell_r / 13 + .6 * w, d / 46, seed + 19), 6);
    double tangle = thread(snoise(x / 16. + w, y / 16. - w, seed + 17), 7),
           fine = thread(snoise(x / 7. + 2 * w, y / 7., seed + 23), 7);
    double shell = std::exp(-std::pow((rr - .95) / .13, 2)), inside = clamp(1 - rr, 0, 1), b = PIX::dither(x, y);
    double dense = 1.5 * max(spokes, .8 * tangle) * (.15 + 1.3 * shell + .45 * inside) * clamp(4 * (1.12 - rr), 0, 1) +
      .5 * fine * shell;

    double wind = std::pow(clamp(1 - d / (.7 * shell_r), 0, 1), 1.4) * (.7 + .5 * snoise(x, y, seed + 31, 30));
    int blown = clamp(int(5 * wind + .8 * b), 0, 5);
    Color c = fade(mix(Color("#8ab4ff"), Color(), .1 * blown), .075 * blown);
    if (double level = 4 * dense + .9 * b - .4; level >= 1) {
      // Level picks one of four colors, and the next one where the glow lies beneath: 3.2 gives 2,
      // or 3 with glow. The alpha then is .33 plus half the glow's, which c still holds here.
      int i = min(clamp(int(level) - 1, 0, 3) + (blown > 0), 3);
      c = fade(Color((snoise(x, y, seed + 41, 60) > .5 ? thick : thin)[size_t(i)]), .12 + .07 * i + .5 * c.a);
    }
    return c.a > 0 ? to8(c) : Rgba{};
  }));
}
void add_remnant(Star &s) {
  if (!s.pulsar) return;
  int seed = int(hash(GameState::current_system + "|remnant") & 65535);
  Node &n = behind(s, {.z = -1, .add = true}, [&s, seed](Pen &p, double) {
    const Texture t = Slot{}.show("remnant", {seed, int(s.radius / 2), pack(s.corona)}, paint_remnant);
    // show() can come back with nothing, and then this frame goes without. Twice the size makes up
    // for the halved radius in the key.
    if (t) p.d->pic(t, Rect{-t.size(), t.size() * 2});
  });
  n.behind = false; // its z already does that
}

void add_beams(Star &s) {
  constexpr double LENGTH = 46000;
  behind(s, {.add = true}, [&s, swept = false](Pen &p, double) mutable {
    if (camera()) { // it dazzles as it passes
      Vec2 to = camera()->centre() - s.pos;
      // Modulo PI the two opposite beams count as one: with the beam at 3.15 and the view at angle
      // 0, off is .008, so the one that points back dazzles too.
      double off = abs(std::remainder(s.beam() - angle(to), PI));
      bool over = off < .03 && to.length() > 4 * s.shown;
      // swept lives on in the drawing from frame to frame, so a pass flashes once and not for as
      // long as the beam lies over the view.
      if (over && !swept) screen_grade.call(&ScreenGrade::flash_screen, mix(s.corona, Color(), .6), .22);
      swept = over;
    }
    // Widest and faintest first. As they add up, the middle gets .07 + .09 + .12 + .2 = .48 and
    // the edge .07.
    constexpr std::pair<double, double> BANDS[] = {{1, .07}, {.62, .09}, {.34, .12}, {.12, .2}};
    double flicker = int(12 * s.t) % 3 ? .85 : 1;
    for (double back : {0., PI}) {
      Vec2 dir = polar(s.beam() + back), side{-dir.y, dir.x}, base = dir * (.9 * s.shown), tip = dir * LENGTH;
      for (auto [f, alpha] : BANDS) {
        Color c = mix(s.corona, Color(), .6 - .5 * f), near = fade(c, alpha * flicker),
              far = fade(c, .4 * alpha * flicker);
        Vec2 in = side * (10 * f), out = side * (26 + LENGTH * .045 * f);
        p.d->poly({base + in, tip + out, tip - out, base - in}, {near, far, far, near});
      }
      Color core{1, 1, 1, .5 * flicker};
      p.d->poly({base + side * 3, dir * (LENGTH / 4), base - side * 3}, {core, fade(core, 0), core});
    }
  });
}

// Rays.

void add_rays(Star &s) {
  constexpr double LENGTH = 30000;
  struct Ray {
    double angle, width, alpha, reach, phase;
  };
  if (s.orbit != 0) return;
  Rng dice(hash(GameState::current_system + "|rays"));
  std::vector<Ray> rays;
  double a = dice.real(0, TAU);
  // stop leaves .1 before the first ray comes round again; as a ray is at most .09 wide, the last
  // can't overlap it.
  for (double stop = a + TAU - .1; a < stop; a += dice.real(.04, .22)) {
    double width = dice.real(.02, .09), alpha = dice.real(.02, .05), reach = dice.real(.5, 1);
    rays.push_back({a + width / 2, width, alpha, reach, dice.real(0, TAU)});
    a += width;
  }
  behind(s, {.add = true, .rate = 15}, [&s, rays](Pen &p, double) {
    Color warm = mix(s.color, "#ff9a5a", .4);
    for (const Ray &r : rays) {
      double alpha = r.alpha * (.75 + .25 * std::sin(.15 * s.t + r.phase)), base = 1.1 * s.radius,
             tip = LENGTH * r.reach;
      // Two pieces make the light fall fast, then slowly: to .55 in the first 35 % of the way, to
      // 0 over the rest. For radius 120 and reach 1, mid is 132 + .35 * 29868 = 10586.
      double mid = mix(base, tip, .35);
      Vec2 u = polar(r.angle - r.width / 2), v = polar(r.angle + r.width / 2);
      Color near = fade(warm, alpha), half = fade(warm, .55 * alpha), none = fade(warm, 0);
      p.d->poly({u * base, u * mid, v * mid, v * base}, {near, half, half, near});
      p.d->poly({u * mid, u * tip, v * tip, v * mid}, {half, none, none, half});
    }
  });
}

// Rails, on which the worlds of an orrery run.

void add_rails(Star &s) {
  if (s.orbit != 0 || !sector()) return;
  std::vector<Vec2> worlds;
  for (auto &[_, place] : sector()->system["locations"].items())
    if (among(place("kind", "planet"), "planet moon")) worlds.push_back(place("pos", Vec2()) - s.center);
  behind(s, {}, [&s, worlds, hub = 1.7 * s.radius](Pen &p, double) {
    constexpr Color BRASS = "#c8a050";
    Vec2 eye = s.to_local(camera()->centre());
    double seen = VIEW.length() / 2 + 40; // of thousands of ticks only those in the view are drawn
    p.d->ring({}, hub, fade(BRASS, .32), 10, 256).ring({}, hub + 9, fade(darken(BRASS, .5), .3), 3, 256);
    for (Vec2 at : worlds) {
      // half is how far to each side of the view's direction a ring is drawn: with seen = 600 and
      // r = 6000 it is asin(.1) * 1.1 = .11. Rings no larger than seen are taken whole.
      double r = at.length(), half = r > seen ? std::asin(min(seen / r, 1)) * 1.1 : PI, mid = angle(eye);
      Vec2 way = unit(at);
      p.d->line(way * (hub + 10), way * (r - 8), fade(darken(BRASS, .3), .14), 8);
      p.d->line(way * (hub + 10), way * (r - 8), fade(lighten(BRASS, .2), .12), 2);
      // The spokes come before this test, since one can cross the view where its ring doesn't.
      if (abs(eye.length() - r) > seen) continue;
      p.d->arc({}, r, mid - half, mid + half, fade(BRASS, .12), 14);
      p.d->arc({}, r - 6, mid - half, mid + half, fade(lighten(BRASS, .3), .18), 2);
      double step = TAU / clamp(int(TAU * r / 90), 60, 1200);
      // Counted from angle 0 and not from mid, so the ticks stay in place while the view moves.
      for (int i = int(std::floor((mid - half) / step)); i * step < mid + half; i++) {
        Vec2 u = polar(i * step);
        p.d->line(u * (r + 8), u * (r + 8 + (mod(i, 6) ? 10 : 24)), fade(BRASS, .16), 3);
      }
    }
  });
}

// A stream of gas from the other sun, which lands on this one's limb and wraps round it.

void draw_stream(Draw &d, const Star &s) {
  constexpr int STEPS = 90;
  double radius = s.donor("radius", 100.), t = s.t;
  Color theirs = s.donor("color", Color("#ff6a4a")), ours = lighten(s.color, .25);
  // The other sun isn't looked up: it is taken to be half a turn away with the same period, and
  // its document has to agree or the stream misses it.
  Vec2 to = orbit_place(s.center, s.donor("orbit", 0.), s.phase + PI, t, s.period) - s.pos;
  double far = to.length();
  if (far < s.radius + radius + 10) return;
  Vec2 dir = to / far, side{dir.y, -dir.x}, start = to; // the other one hides its broad end
  Vec2 land = dir.turned(-1.1) * (1.02 * s.radius);
  Vec2 bend = to * .45 - side * (.16 * far);
  // A quadratic Bezier curve: 0 is the other sun's middle, 1 the landing point, and bend pulls it
  // aside.
  auto curve = [&](double k) { return mix(mix(start, bend, k), mix(bend, land, k), k); };

  std::vector<Vec2> at,
    out; // the middle line, and how far the gas reaches from it: to where that would run if it were still
  for (int i = 0; i <= STEPS; i++) {
    double k = double(i) / STEPS, wobble = .5 * std::sin(14 * k - 1.3 * t) + .3 * std::sin(31 * k + .7 * t);
    // (1 - k) stills the sway toward the end, so the gas keeps landing on the same spot of the
    // limb.
    at.push_back(curve(k) + side * (wobble * .12 * radius * (1 - k)));
    double wide = mix(.6 * radius, .07 * s.radius, std::pow(k, .6)) * (1 + .15 * std::sin(19 * k - 2 * t));
    // The curve's direction at k: its derivative but for a factor of 2, which unit() makes
    // irrelevant.
    Vec2 way = unit(mix(bend - start, land - bend, k));
    out.push_back(Vec2{way.y, -way.x} * wide);
  }
  for (auto [wide, alpha] : {std::pair{1.6, .3}, {.8, .22}, {.3, .2}, {.08, .22}})
    for (size_t i = 0; i < STEPS; i++) {
      Color a = fade(mix(theirs, ours, double(i) / STEPS), alpha), b = fade(mix(theirs, ours, (i + 1.) / STEPS), alpha);
      for (double f : {wide, -wide})
        d.poly({at[i], at[i + 1], at[i + 1] + out[i + 1] * f, at[i] + out[i] * f}, {a, b, fade(b, 0), fade(a, 0)});
    }
  for (int k = 0; k < 6; k++) { // clots that flow down it
    // A clot takes 20 seconds from one end to the other and then starts anew, with the six a sixth
    // of the way apart.
    double at = mod(.05 * t + k / 6., 1), w = mix(.12 * radius, .03 * s.radius, at);
    d.disc(curve(at), 2 * w, fade(mix(theirs, Color(), .3 * at), .06))
      .disc(curve(at), w, fade(mix(theirs, Color(), .5 * at), .12));
  }
  std::vector<Vec2> arc;
  // Three quarters of a turn from the landing point, sinking from 1.08 to 1.04 of the radius.
  for (int i = 0; i <= 48; i++) arc.push_back(polar(angle(land) - 1.5 * PI * i / 48, s.radius * (1.08 - .04 * i / 48)));
  for (double w : {.12, .05}) d.path(arc, fade(lighten(s.color, .3), .07), w * s.radius);
  d.disc(land, .18 * s.radius, {1, .95, .85, .12});
}
void add_stream(Star &s) {
  if (s.donor) behind(s, {.add = true, .rate = 30}, [&s](Pen &p, double) { draw_stream(*p.d, s); });
}

const Rows<StarLayer> here{{"pulsar", 0, add_remnant}, {"", 1, add_flare}, {"pulsar", 2, add_beams},
  {"rays", 3, add_rays}, {"orrery", 4, add_rails}, {"", 5, add_stream}};
} // namespace
