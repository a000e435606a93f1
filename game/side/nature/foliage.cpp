// Large dark clumps before everything else, ferns or tall grass. They fade while the explorer or a creature is behind them.
#include "game/services/hero.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/room/impact.hpp"

namespace {
constexpr double APART = 260, LEAST = .35, FADES = 3; // px; how much of one stays; a second
constexpr int WIDE = 170, HIGH = 72;
enum Kind { FERN, TUSSOCK, CAPS };

// Grass from one root. Spread goes from -1 at the left blade to 1 at the right, and the outer ones
// lean out more and are up to 30 in a hundred shorter. At least ten blades keep n - 1 from being
// zero.
void blades(Canvas &c, int tall, Rng &rng, Color dark, Color mid, Color light) {
  int n = int(rng.whole(10, 15));
  for (int i = 0; i < n; i++) {
    double spread = 2. * i / (n - 1) - 1, r = rng.real(), bend = spread * .022 + (r - .5) * .02;
    int steps = int(tall * (.55 + .45 * r) * (1 - abs(spread) * .3) / 1.5);
    Vec2 at{spread * 5, std::floor(3 * PIX::noise(i, n, 4))}, way = unit({spread * .8, -1});
    for (int s = 0; s < steps; s++) {
      double t = double(s) / steps;
      // The bend grows with t, so a blade is fairly straight at its foot and curls at the tip.
      way = way.turned(bend * (.4 + t));
      Vec2 from = round(at);
      at += way * 1.5;
      c.line(from, round(at), t < (i % 2 ? .1 : .3) ? dark : t < .8 ? mid : light);
    }
  }
}
void fronds(Canvas &c, int tall, Rng &rng, Color dark, Color mid, Color light, bool caps) {
  int n = int(rng.whole(5, 8));
  for (int i = 0; i < n; i++) {
    double spread = 2. * i / (n - 1) - 1;
    int steps = int(tall * (.7 + .3 * (1 - abs(spread))) / 2);
    Vec2 at, way = unit({spread * .75, -1}), down = unit({spread < 0 ? -1 : 1, .6});
    for (int s = 0; s < steps; s++) {
      double t = double(s) / steps;
      // The pull downwards grows with the square of t, so the stem rises first and hangs over at
      // its end. Mixing shortens the vector, hence unit(), which keeps each step 2 px long.
      way = unit(mix(way.turned(spread * .06), down, t * t * .08));
      at += way * 2;
      Vec2 p = round(at), side{-way.y, way.x};
      // Leaflets on every other step, none near foot or tip, and shorter towards the end: at t =
      // .5 there are three dots on either side. Mushrooms have bare stems and get a cap after the
      // loop.
      if (!caps && s % 2 && t > .15 && t < .92)
        for (int k = 0; k <= int(5 * (1 - t)); k++)
          c.dot(p + side * (2 + k) + Vec2{0, k * .5}, dark).dot(p - side * (2 + k) + Vec2{0, k * .5}, mid);
      int w = t < .45 ? 3 : 2;
      c.rect(int(p.x), int(p.y), w, w, caps ? (t < .85 ? dark : light) : t < .7 ? mid : light);
    }
    if (caps) c.rect(int(std::lround(at.x)) - 2, int(std::lround(at.y)) - 1, 5, 2, light);
  }
}
// k: three colours, what grows, how tall, one of several.
Canvas paint_clump(const int *k) {
  // Seeded from k[5] alone, so the same numbers grow the same clump whenever it is painted.
  // Anything else that changes the picture must be in k too.
  Rng rng(uint64_t(k[5]) + 7);
  // The origin is the root, 3 px above the lower edge. draw() puts the picture at 3 - HIGH to
  // match, so both must change together.
  Canvas c(WIDE, HIGH, {WIDE / 2, HIGH - 3});
  if (k[3] == TUSSOCK)
    blades(c, k[4], rng, unpack(k[0]), unpack(k[1]), unpack(k[2]));
  else
    fronds(c, k[4], rng, unpack(k[0]), unpack(k[1]), unpack(k[2]), k[3] == CAPS);
  return c;
}

struct Foliage : Living {
  struct Clump {
    Vec2 at;
    int tall, kind;
    double phase, shows = 1;
  };
  std::vector<Clump> all;
  Kind grows = FERN;

  void frame(double dt) override {
    Living::frame(dt);
    std::vector<Vec2> who;
    if (Node *p = hero()) who.push_back(p->pos);
    // Creatures out of view are left out, and the hero counts wherever he is, if there is one.
    for (Creature *c : enemy)
      if (seen.has(c->pos)) who.push_back(c->pos);
    for (Clump &c : all) {
      bool behind = std::any_of(who.begin(), who.end(), [&](Vec2 at) {
        // For a clump 40 px tall this is 46 px to either side, from 70 above its root to 20 below.
        return abs(at.x - c.at.x) < c.tall * .9 + 10 && at.y > c.at.y - c.tall - 30 && at.y < c.at.y + 20;
      });
      // From full to LEAST takes about .22 seconds, and as long to come back, so nothing jumps
      // when somebody walks by.
      c.shows = toward(c.shows, behind ? LEAST : 1, FADES * dt);
    }
  }
  void draw(Draw &d) override {
    for (const Clump &c : all) {
      // Half a picture more than the view, or a clump would vanish while its leaves still reach
      // in.
      if (!seen.grow(WIDE / 2).has(c.at)) continue;
      d.place(c.at, 0, {1, 1}, .03 * std::sin(now.live * 1.2 + c.phase));
      d.pic(sprite("foliage", {pack(colors[0]), pack(colors[1]), pack(colors[2]), grows, c.tall, c.kind}, paint_clump),
        Vec2{-WIDE / 2, 3 - HIGH}, {1, 1, 1, c.shows});
    }
  }
};

void grow(DecorRoom &r, Rng &rng) {
  constexpr int SHAPES = 4;
  // Fungal rooms come first and bring their own colours. Grass needs exactly three colours of its
  // own, otherwise it is ferns.
  bool fungal = r.look.style.fungal, tussock = !fungal && r.look.colors("tussock").size() == 3;
  Ramp colors = fungal ? Ramp{"#140a18", "#2a1830", "#4a3050"} : r.look.colors(tussock ? "tussock" : "foliage");
  if (colors.size() < 3) return;
  std::vector<Vec2> places =
    on_floor(r, rng, {.chance = .06, .apart = {.6 * APART, 1.5 * APART}, .rise = 14, .over = 24});
  std::erase_if(places, [&](Vec2 at) { // it would hide an urn, or what strikes or carries
    // Looks at three places across the width of a clump, half a tile above the floor, and one
    // machine is enough to refuse it.
    for (int x : {-24, 0, 24})
      if (r.lie.at(cell_of(at + Vec2{x, -TILE / 2})) & MACHINE) return true;
    if (!machines_of("boulders", at, 56).empty()) return true;
    auto there = bodies(Shape::box(56, 24), at - Vec2{0, 14}, 4);
    // Things that can be hit but do not move by themselves would stay hidden; what moves comes out
    // again.
    return std::any_of(there.begin(), there.end(), [](Body *b) { return as<Hittable>(b) && !as<Mover>(b); });
  });
  if (places.empty()) return;
  r.add<Foliage>([&](Foliage &f) {
    f.z = 8, f.colors = colors, f.grows = fungal ? CAPS : tussock ? TUSSOCK : FERN;
    for (Vec2 at : places) {
      // Even heights halve the number of different pictures. The tallest is 58 px, which fits into
      // HIGH.
      int tall = int(tussock ? rng.whole(15, 25) : rng.whole(16, 29)) * 2;
      f.all.push_back({at + Vec2{0, 2}, tall, int(rng.whole(0, SHAPES - 1)), rng.real(0, TAU)});
    }
  });
}
const Rows<Decor> here{{"foliage", 73, FOR_LOOKS | OUTDOORS, grow}};
} // namespace
