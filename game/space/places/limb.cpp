// What stands on a world's edge or leads in to it: a lighthouse, chimneys, a lane of lamps.
#include "game/fx/fx.hpp"
#include "game/services/data_keys.hpp"
#include "game/space/drift/lanes.hpp"
#include "game/space/places/location.hpp"

namespace {
// A quarter turn that keeps the length, so multiples of the result are pixels sideways: {1, 0}
// becomes {0, -1}.
Vec2 port(Vec2 out) { return {out.y, -out.x}; }

void add_lighthouse(Location &to, const Value &degrees) {
  constexpr double TURN = 9, LENGTH = 1400, EARLY = 1.5; // seconds, pixels; seconds until it points straight out
  constexpr Color LIGHT = "#fff2cc";
  // The angle is read once, here; the drawing function below keeps copies and doesn't look at the
  // record again.
  double from = deg(degrees(0.));
  Vec2 out = polar(from), at = out * (to.radius + 2);
  fx(to, {}, {.z = 1, .add = true}, [=](Pen &p, double t) {
    // At t = EARLY the beam points straight out, and 1.6 + .3 is clamped to 1. A quarter turn
    // later the dot product is 0 and .3 is left; from about -.19 on the strength is 0, so the beam
    // fades out just after it dips behind the edge instead of crossing the world.
    double a = from + TAU * (t - EARLY) / TURN, strength = clamp(1.6 * dot(polar(a), out) + .3, 0, 1);
    // Three wedges from wide and faint to narrow and bright lie over one another, which makes the
    // middle brightest. Their far corners have no alpha, so the beam has no visible end.
    if (strength > 0)
      for (auto [spread, alpha] : {std::pair{.07, .1}, {.035, .16}, {.012, .3}})
        p.d->poly({at, at + polar(a - spread, LENGTH), at + polar(a + spread, LENGTH)},
          {fade(LIGHT, alpha * strength), fade(LIGHT, 0), fade(LIGHT, 0)});
    // The lamp itself keeps half its glow while the beam is turned away.
    double flare = .5 + .5 * strength;
    p.disc(at, 7, fade(LIGHT, .25 * flare))
      .disc(at, 3, fade(LIGHT, .8 * flare))
      .rect({round(at) - Vec2{1, 1}, {2, 2}}, {});
  });
}

// Everything is placed along out and side, so one routine serves a stack at any angle. The foot is
// a distance from the world's middle, and j shifts the phases so that neighbours don't puff in
// step.
void draw_stack(const Pen &p, Vec2 out, double foot, double height, int j, double t) {
  constexpr Color IRON[] = {"#141318", "#25222a", "#38333c"}, FIRE[] = {"#7a2410", "#d05a18", "#ffb040", "#fff0b0"};
  Vec2 base = out * foot, tip = base + out * height, side = port(out);
  for (int k = 0; k < 14; k++) { // smoke, lit from below while it is fresh
    // The 14 puffs share one cycle of 1 / .35, nearly 3 seconds, a fourteenth apart. One that
    // reaches life 1 starts again at the tip, by then faded to nothing.
    double life = mod(.35 * t + k / 14. + .31 * j, 1.);
    Vec2 drift = side * (.5 * life * life * height + 3 * std::sin(2.3 * k + t));
    p.disc(round(tip + out * (6 + .9 * life * height) + drift), 3 + 9 * life,
      life < .15 ? Color(.5, .26, .14, .5) : Color(.22, .21, .24, .42 * (1 - life)));
  }
  int slices = int(height / 2);
  for (int s = 0; s < slices; s++) {
    // The width tapers from 10 pixels at the foot to 6 at the tip. Slices are about 2 pixels apart
    // but 2.5 tall, and this overlap closes the gaps on slanted stacks.
    double k = double(s) / slices, half = mix(5., 3., k);
    Vec2 at = base + out * (k * height), left = at - side * half, right = at + side * half, up = out * 2.5;
    p.poly({left, right, right + up, left + up}, IRON[1]);
    p.line(left, left + up, IRON[2], 1.5).line(right, right + up, IRON[0], 1.5);
    // Subtracting 6 * k makes the glimmer run up the stack.
    if (s % 3 == 0 && k > .1)
      p.rect({round(at - Vec2{1, 1}), {2, 2}}, fade(FIRE[k < .6 ? 1 : 2], .6 + .4 * std::sin(2 * t - 6 * k + j)));
  }
  double flare = 1 + .25 * std::sin(17 * t + 3 * j) * std::sin(7 * t);
  p.disc(tip, 9 * flare, fade(FIRE[1], .25)).disc(tip, 5 * flare, FIRE[2]).disc(tip, 2.5 * flare, FIRE[3]);
  for (int k = 0; k < 6; k++) {
    // The whole part of age numbers the spark's life and seeds its sideways drift. At age 2.4 it
    // is life number 2, .4 through; the drift holds until age 3 and then a new one is drawn.
    double age = .8 * t + k / 6. + .17 * j, life = mod(age, 1.);
    Vec2 at = tip + out * (40 * life) + side * ((PIX::noise(k, j, int64_t(age)) - .5) * 30 * life);
    p.rect({round(at), {2, 2}}, fade(FIRE[life < .5 ? 2 : 1], 1 - life));
  }
}
void add_stacks(Location &to, const Value &angles) {
  fx(to, {}, {.rate = 20}, [angles, r = to.radius](Pen &p, double t) {
    // One stack for each angle in the list. Heights go .34, .42, .5 of the radius and round again,
    // since 7 * j % 3 gives 0, 1, 2. The foot lies 6 pixels inside the edge, where the body hides
    // it because the effect is drawn behind.
    for (int j = 0; j < int(angles.size()); j++)
      draw_stack(p, polar(deg(angles.at(size_t(j))(0.))), r - 6, r * (.34 + .08 * (7 * j % 3)), j, t);
  }).behind = true;
}

void add_lane(Location &to, const Value &degrees) {
  constexpr int PAIRS = 9;
  constexpr double APART = 70, HALF = 46; // from pair to pair, and from the lane's middle
  constexpr Color GATE = "#ff5a4a";
  Vec2 out = polar(deg(degrees(0.))), side = port(out);
  // Pair i, side s (-1 or 1). The lane widens outward: 46 pixels from the middle at the first
  // pair, 46 * 1.48 = 68 at the ninth.
  auto buoy = [=, from = to.radius + 70](
                int i, int s) { return out * (from + APART * i) + side * (HALF * (1 + .06 * i) * s); };
  fx(to, {}, {}, [=, lamp = lighten(to.accent(), .3)](Pen &p, double t) {
    // Runs from 0 to 12 in two seconds, though there are just 9 pairs; the surplus is a pause
    // before the next run.
    double chase = mod(6 * t, PAIRS + 3);
    for (int s : {-1, 1})
      for (int i = 0; i < PAIRS; i++) {
        // Two of three dots are lit, and the dark one moves to a lower k with each step, toward
        // the world. The last pair has no successor, hence the test on i.
        for (int k = 0; k < 6 && i + 1 < PAIRS; k++) // they march
          if ((k + int(4 * t)) % 3)
            p.rect({round(mix(buoy(i, s), buoy(i + 1, s), (k + .5) / 6)), {2, 1}}, fade(lamp, .25));
        // The outermost pair is the gate and blinks once a second. For the others the light runs
        // inward: chase 1 lights pair 7, chase 8 lights pair 0.
        bool gate = i == PAIRS - 1, lit = gate ? int(2 * t) % 2 == 0 : abs(PAIRS - 1 - i - chase) < .8;
        Vec2 at = round(buoy(i, s));
        if (lit) p.disc(at, 10, fade(gate ? GATE : lamp, .25));
        // From here to the end of the loop body t is the picture, not the time, so whatever needs
        // the time has to be worked out above.
        Texture t = lane_buoy(gate ? GATE : lamp, lit);
        p.d->pic(t, at - floor(t.size() / 2));
      }
  });
}

const Rows<Dressing> here{{"lighthouse", "planet moon", add_lighthouse, 2}, {"stacks", "planet moon", add_stacks, 3},
  {"lane", "planet moon", add_lane, 5}};
const Rows<DataKey> keys{
  {"place.lighthouse", "degrees: one stands there"},
  {"place.stacks", "degrees...: chimneys"},
  {"place.lane", "degrees: buoys that way"},
};
} // namespace
