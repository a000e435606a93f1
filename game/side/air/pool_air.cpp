// What rises from pools and plays on them: heat, embers and smoke over lava, light and mist over all else, spray below
// falls. A set of effects serves a whole stretch, however long it is.
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

namespace {
// LINE is how far below the top of its cell the liquid's surface is drawn, in pixels.
constexpr double LINE = 6, FLICKERS = .12, GLOWS_APART = 2 * TILE;

// One of these serves the whole room. Its effects are set up once, by surface() for level
// stretches and fall() for falling ones; after that, frame() only has the lava lights to change.
struct PoolAir : Node {
  std::vector<std::pair<PFX::Light *, Color>> fires; // and how bright each is at rest
  double flicker = 0;

  void frame(double dt) override {
    // Only lava adds to fires, so in a room without it the timer never even runs.
    if (fires.empty() || (flicker -= dt) > 0) return;
    flicker = FLICKERS;
    for (auto &[light, usual] : fires) {
      // Each factor is applied to the resting colour, not to the current one, so the light can't
      // drift brighter or darker over time. 1 is listed twice to favour the usual brightness.
      double k = fx_rnd.pick(std::vector{.8, .9, 1., 1., 1.12});
      light->tint = {usual.r * k, usual.g * k, usual.b * k, usual.a};
    }
  }

  // Dresses the cells x0 to x1 of row y, both ends included. Most amounts grow with the number of
  // cells, so a long pool looks as dense as a short one.
  void surface(const Liquid &what, int x0, int x1, int y) {
    const Ramp &r = what.ramp;
    bool lava = what.key == std::string_view("lava"), misty = what.key == std::string_view("hydrogen"),
         bright = misty || what.key == std::string_view("acid");
    int cells = x1 - x0 + 1;
    double left = x0 * TILE, wide = cells * TILE, top = y * TILE + LINE;
    Vec2 mid{left + wide / 2, top}, half{wide / 2 - 4, 1};
    // Fills in what an emitter leaves open: the full width of the pool, less 4 pixels at each end,
    // and z 4. A z of 0 counts as unset, so it can't be asked for here.
    auto rises = [&](double up, Emit e) {
      if (e.rect == Vec2{}) e.rect = half;
      if (!e.z) e.z = 4;
      PFX::emitter(*this, mid - Vec2{0, up}, e);
    };
    // The first light is placed even if the pool is a single cell wide; the others follow two
    // tiles apart and stop 16 pixels short of the far end. Liquids that neither burn nor shine
    // skip the loop.
    for (double x = left + TILE; (lava || bright) && (x == left + TILE || x <= left + wide - 16); x += GLOWS_APART) {
      PFX::Light &light = PFX::light(*this, 32, r[4], lava ? .42 : .18);
      light.pos = {x, top + 4}, light.z = -1;
      if (lava) fires.push_back({&light, light.tint});
    }
    if (lava) {
      SCREEN_FX::heat_haze(*this, {left, top - 96, wide, 100});
      rises(0,
        {.amount = 2 * cells,
          .lifetime = .9,
          .spread = 25,
          .speed = {40, 120},
          .gravity = {0, 240},
          .colors = {"#fffbe0", r[5], r[4], r[3], fade(r[2], .7)}});
      rises(0,
        {.tex = "ember",
          .amount = max(2, cells),
          .lifetime = 3.5,
          .preprocess = 3.5,
          .spread = 15,
          .speed = {12, 30},
          .tangent = {-8, 8},
          .colors = {r[5], r[4], r[3], fade(r[2], .6), fade(r[1], 0)}});
      // Lava is done here, so the reflection, ripples and mist below are for the other liquids.
      return rises(8,
        {.tex = "smoke",
          .amount = max(1, cells / 2),
          .lifetime = 4,
          .preprocess = 4,
          .spread = 10,
          .speed = {6, 14},
          .grow = {.8, 2},
          .colors = {fade(r[3], 0), fade(r[2], .18), fade(r[1], .14), fade(r[0], .06)},
          .z = -1});
    }
    SCREEN_FX::reflection(*this, {left + 2, top + 1, wide - 4, .8 * TILE}, lighten(r[5], .3), .4);
    SCREEN_FX::caustics(*this, {left, top - 80, wide, 80}, r[5], bright ? .3 : .2);
    rises(
      3, {.amount = cells, .lifetime = .8, .speed = 0, .colors = PFX::fade_in_out(lighten(r[5], .4), .8), .add = true});
    rises(-2,
      {.tex = "ring",
        .amount = cells,
        .lifetime = .7,
        .spread = 5,
        .speed = {4, 10},
        .colors = {fade(r[4], 0), fade(r[5], .9), fade(r[4], .7)}});
    rises(0,
      {.amount = cells,
        .lifetime = .5,
        .spread = 40,
        .speed = {20, 50},
        .gravity = {0, 200},
        .colors = {r[5], r[4], fade(r[3], .6)}});
    // The direction of drift depends on where the stretch starts, so it stays the same on every
    // visit but differs between pools: x0 3 in row 4 sums to 7, which is odd, and drifts left.
    // Hydrogen's mist sinks slightly, while the others' rises.
    rises(10,
      {.tex = "wisp",
        .amount = max(2, cells),
        .lifetime = 5,
        .preprocess = 5,
        .rect = half + Vec2{0, 4},
        .dir = {(x0 + y) % 2 ? -1. : 1, misty ? .05 : -.15},
        .spread = 8,
        .speed = {3, 7},
        .scale = {1, 2},
        .grow = {.8, 1.3},
        .colors = PFX::fade_in_out(r[misty ? 5 : 4], misty ? .3 : .22)});
  }

  // Dresses one falling column from row y0 to y1, both included: splashes at the foot, smoke or
  // mist above them, and drops along the whole height.
  void fall(const Liquid &what, int x, int y0, int y1) {
    const Ramp &r = what.ramp;
    bool lava = what.key == std::string_view("lava");
    double mid = x * TILE + TILE / 2, high = (y1 - y0 + 1) * TILE;
    Vec2 foot{mid, (y1 + 1) * TILE - 4};
    PFX::emitter(*this, foot,
      {.amount = 10,
        .lifetime = .6,
        .rect = {12, 2},
        .spread = 50,
        .speed = {40, 110},
        .gravity = {0, 300},
        .colors = {lava ? Color("#fffbe0") : Color(r[5]), r[5], r[4], r[3]},
        .z = 4});
    if (lava) {
      SCREEN_FX::heat_haze(*this, {mid - 48, y0 * TILE, 96, high}, .7);
      PFX::emitter(*this, foot,
        {.tex = "smoke",
          .amount = 4,
          .lifetime = 2.5,
          .preprocess = 2.5,
          .rect = {10, 2},
          .spread = 20,
          .speed = {14, 26},
          .grow = {.8, 2.2},
          .colors = {fade(r[4], .25), fade(r[2], .2), fade(r[1], .12), fade(r[0], 0)},
          .z = 4});
    } else {
      PFX::emitter(*this, foot - Vec2{0, 6},
        {.tex = "puff",
          .amount = 4,
          .lifetime = 3,
          .preprocess = 3,
          .rect = {14, 4},
          .spread = 60,
          .speed = {8, 18},
          .scale = {.5, .8},
          .grow = {.6, 1.2},
          .colors = PFX::fade_in_out(r[5], .25),
          .z = 4});
    }
    // The emitter sits halfway down and its rect reaches half the height each way, so drops start
    // anywhere along the fall.
    PFX::emitter(*this, {mid, y0 * TILE + high / 2},
      {.amount = max(2, y1 - y0 + 1),
        .lifetime = .5,
        .rect = {16, high / 2},
        .dir = {0, 1},
        .spread = 30,
        .speed = {60, 120},
        .gravity = {0, 300},
        .colors = {r[5], fade(r[4], .7)},
        .z = 4});
  }
};

// f(from, to) of every stretch of 0 to n in which what(i) stays the same liquid.
template <class What, class F> void stretches(int n, What what, F f) {
  // Liquids are compared by address, and null means none, which ends a stretch without starting
  // another.
  const Liquid *now = nullptr;
  // The loop runs one step past the end, where here is null, to close a stretch that reaches the
  // edge. For A, A, none, B it calls f(A, 0, 1), then f(B, 3, 3).
  for (int i = 0, from = 0; i <= n; i++) {
    const Liquid *here = i < n ? what(i) : nullptr;
    if (here == now) continue;
    if (now) f(*now, from, i - 1);
    now = here, from = i;
  }
}

// Goes through the grid twice, along rows for surface cells and down columns for falling ones, so
// that each unbroken stretch becomes one call. Without pools, or with effects off, no node is
// added.
void add_pool_air(Level &l) {
  const Pools *p = pools.first();
  if (!p || !PFX::enabled()) return;
  PoolAir &air = l.add<PoolAir>([](PoolAir &) {});
  for (int y = 0; y < l.grid.h; y++)
    stretches(
      l.grid.w, [&](int x) { return p->cells.at(x, y).top ? p->cells.at(x, y).liquid : nullptr; },
      [&](const Liquid &what, int from, int to) { air.surface(what, from, to, y); });
  for (int x = 0; x < l.grid.w; x++)
    stretches(
      l.grid.h, [&](int y) { return p->cells.at(x, y).falling ? p->cells.at(x, y).liquid : nullptr; },
      [&](const Liquid &what, int from, int to) { air.fall(what, x, from, to); });
}
const Rows<RoomStep> steps{{"pool_air", RoomStage::AIR, add_pool_air, "machines"}};
} // namespace
