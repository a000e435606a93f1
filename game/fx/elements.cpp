/*
 * Shows what an element does where a shot strikes and where it is fired. element_hit looks the
 * name up in ELEMENTS, starts an effect that calls that row's painter with its progress k, then
 * adds particles, arcs or debris from a chain of branches on the same name. A painter gets all it
 * knows of the hit from Hit, so a new element needs a painter, a row and a branch. element_muzzle
 * stands apart: it has no flash, and a blade gets nothing from it.
 */
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"

namespace {
// The flash where a shot of an element strikes, in blocks of 2 x 2. k runs from 0 to 1, s is its size, `back` the angle
// toward where the shot came from.
struct Hit {
  Color color;
  double s, back;
  int seed;
};

void fire(const Pen &p, const Hit &h, double t, double k) {
  // The root makes the ring rush out and then slow down: at s = 1 the radius is 6 at the start, 17
  // at k = .25 and 28 at the end.
  double r = (6 + 22 * std::sqrt(k)) * h.s, left = 1 - k;
  for (int i = 0; i < 18; i++)
    if (k <= .5 || i % 2 == 0) p.dot(polar(TAU * i / 18 + k, r), fade(mix(Color("#ffe08a"), "#ff6a20", k), left));
  for (int j = 0; j < 4; j++) { // tongues shoot up, lick to the sides and sink
    Vec2 base{(j - 1.5) * 6 * h.s, 4};
    // The factor 6 * k lets a tongue rise from nothing within the first sixth, after which left
    // pulls it down again.
    double high = (16 + 8 * std::sin(2.1 * j)) * h.s * left * min(1, 6 * k), lick = 4 * std::sin(30 * t + j);
    auto tongue = [&](double part, Color c) {
      p.poly({base - Vec2{5 * part, 0}, base + Vec2{5 * part, 0}, base + Vec2{lick * part, -high * part}},
        fade(c, min(2 * left, 1)));
    };
    tongue(1, "#ff6a20");
    tongue(.6, "#fff0a0");
  }
  if (k < .3) p.rect({-2, -2, 4, 4}, {});
}

void ice(const Pen &p, const Hit &h, double, double k) {
  // The arms are full grown at k = .35. From then on min gives exactly 1, which the test for the
  // barbs below relies on. At s = 1 an arm is 16 long.
  double grow = min(1, k / .35), arm = (9 + 7 * h.s) * grow;
  Color light{1, 1, 1, 1 - k}, blue = fade("#9ad8f8", 1 - k);
  int by = k > .6 ? 2 : 1; // at last every other arm
  for (int i = 0; i < 6; i += by) {
    Vec2 d = polar(TAU * i / 6 + PI / 6), tip = d * arm;
    p.line({}, tip, blue).line({}, tip / 2, light);
    if (grow == 1)
      for (double a : {-1., 1.}) p.dot(tip * .7 + d.turned(a * PI / 3) * 3, blue);
  }
  p.dot({-1, -1}, light);
}

void shock(const Pen &p, const Hit &h, double t, double k) {
  // Seeded anew on every call, so the five forks keep their directions and lengths from frame to
  // frame. Only the extra bend at the kink comes from another source and jitters.
  Rng fork(h.seed);
  Color bright = fade(int(t * 60) % 2 ? lighten(h.color, .4) : Color{}, 1 - k);
  for (int i = 0; i < 5; i++) {
    Vec2 d = polar(h.back + fork.real(-1.6, 1.6));
    double length = fork.real(9, 16), bend = fork.real(-.9, .9);
    Vec2 mid = d * (length * h.s), kink = mid + d.turned(bend + p.d->rnd.real(-.4, .4)) * (length * .8 * h.s);
    p.line({}, mid, bright).line(mid, kink, fade(h.color, 1 - k));
  }
}

void blade(const Pen &p, const Hit &h, double, double k) {
  // The cut starts at .4 of its length, is longest at k = .3 and has shrunk to nothing at k = .8,
  // before its life is over.
  double length = (12 + 8 * h.s) * clamp(1 - abs(2 * k - .6), 0, 1);
  for (double a : {PI / 4, 3 * PI / 4}) {
    Vec2 end = polar(h.back + a, length), side = Vec2{end.y, -end.x} * .16;
    p.poly({-end, side, end, -side}, fade(h.color, 1 - k)).line(end * -.8, end * .8, {1, 1, 1, min(2 - 2 * k, 1)});
  }
}

void blast(const Pen &p, const Hit &h, double, double k) {
  if (k < .25) p.disc({}, 7 * h.s, {});
  // The start flips between 0 and 1 with each sixth of the life, so one half of the eighteen
  // places and then the other is lit.
  for (int i = int(6 * k) % 2; i < 18; i += 2)
    p.dot(polar(TAU * i / 18, (6 + 26 * k) * h.s), fade(lighten(h.color, .3), .9 * (1 - k)));
}

struct Element {
  const char *key;
  double life;
  void (*flash)(const Pen &p, const Hit &h, double t, double k);
};
constexpr Element ELEMENTS[] = {
  {"fire", .42, fire}, {"ice", .5, ice}, {"shock", .2, shock}, {"blade", .26, blade}, {"blast", .3, blast}};
} // namespace

std::string element_of(const std::string &element, const std::string &effect) {
  if (!element.empty()) return element;
  return effect == "burn" ? "fire" : effect == "freeze" ? "ice" : effect == "slash" ? "blade" : "";
}

void element_hit(Node &parent, Vec2 at, const std::string &element, Color c, Vec2 back, bool big) {
  if (parent.freed() || !parent.in_tree() || !PFX::enabled()) return;
  for (const Element &e : ELEMENTS) {
    if (element != e.key) continue;
    double life = e.life * (big ? 1.3 : 1);
    // A big hit enlarges the flash by 1.5 but the particles below by 1.6. The seed is drawn once
    // here, so that all frames of a shock agree.
    Hit h{c, big ? 1.5 : 1, angle(back), int(fx_rnd.whole(0, 9999))};
    // The painter is called later, when these locals are gone, so it holds copies of them and of
    // the function pointer.
    fx(parent, at, {.life = life, .z = 11}, [=, flash = e.flash](Pen &p, double t) {
      p.grid = 2;
      flash(p, h, t, t / life);
    });
  }
  double s = big ? 1.6 : 1;
  auto n = [&](int amount) { return int(std::lround(amount * s)); };
  if (element == "fire") {
    PFX::burst(parent, at,
      {.tex = "ember",
        .amount = n(7),
        .lifetime = .7,
        .life_random = .5,
        .radius = 4,
        .spread = 70,
        .speed = {20, 70 * s},
        .gravity = {0, -50},
        .damping = {20, 40},
        .colors = {{}, "#ffe08a", "#ff9a3a", "#c84a18", {"#5a1a08", .5}},
        .z = 11});
    PFX::smoke(parent, at - Vec2{0, 4}, "#5a4a50", big ? 4 : 2, 18);
  } else if (element == "ice") {
    PFX::burst(parent, at,
      {.tex = "flake",
        .amount = n(8),
        .lifetime = .8,
        .life_random = .4,
        .radius = 3,
        .dir = back,
        .spread = 100,
        .speed = {40, 110 * s},
        .gravity = {0, 220},
        .damping = {40, 90},
        .spin = {-200, 200},
        .colors = {{}, "#dff6ff", "#9ad8f8", {"#5a9ad0", .5}},
        .z = 11});
  } else if (element == "shock") {
    // The length of back multiplies the reach, so 18 to 34 holds for a unit vector; the flash
    // above takes only its angle.
    for (int i = big ? 3 : 2; i > 0; i--)
      zap(parent, at, at + back.turned(fx_rnd.real(-1.3, 1.3)) * (fx_rnd.real(18, 34) * s), c);
    PFX::burst(parent, at,
      {.amount = n(6),
        .lifetime = .25,
        .spread = 180,
        .speed = {80, 180},
        .damping = {300, 500},
        .colors = {{}, lighten(c, .5), c},
        .add = true,
        .z = 11});
  } else if (element == "blade") {
    PFX::burst(parent, at,
      {.tex = "spark_long",
        .amount = n(4),
        .lifetime = .2,
        .dir = back,
        .spread = 60,
        .speed = {120, 220},
        .damping = {500, 700},
        .align = true,
        .colors = {{}, lighten(c, .4), c},
        .z = 11});
  } else if (element == "blast") {
    PFX::debris(parent, at, darken(c, .3), n(5), 170 * s, 520);
  }
}

void element_muzzle(Node &parent, Vec2 at, const std::string &element, Vec2 aim, Color c) {
  if (!PFX::enabled()) return;
  if (element == "fire")
    PFX::burst(parent, at,
      {.tex = "ember",
        .amount = 4,
        .lifetime = .35,
        .dir = aim,
        .spread = 30,
        .speed = {40, 110},
        .gravity = {0, -80},
        .damping = {120, 200},
        .colors = {"#fff0a0", "#ffb040", "#e05a10", {"#7a2008", .5}},
        .z = 3});
  else if (element == "ice")
    PFX::burst(parent, at,
      {.tex = "mote",
        .amount = 5,
        .lifetime = .45,
        .dir = aim,
        .spread = 50,
        .speed = {20, 70},
        .gravity = {0, 50},
        .damping = {80, 140},
        .colors = {{}, "#cdf2ff", {"#7ac0ea", .5}},
        .z = 3});
  else if (element == "shock")
    zap(parent, at, at + aim.turned(fx_rnd.real(-.8, .8)) * fx_rnd.real(10, 18), c);
  else if (element == "blast")
    PFX::smoke(parent, at, "#8a8090", 2, 16);
}
