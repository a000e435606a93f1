// Life under water that can be fished: dark fish that keep away from the explorer, weed that gives way to him, and now
// and then a silver leap.
#include "game/fx/cue.hpp"
#include "game/services/hero.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double SCARE = 64, LEAP = .7; // px, seconds
constexpr int LEAST = 6;                // cells of water

struct PoolFish : Living {
  struct Fish : Flier {
    Vec2 want;
    int size;
    // `flees` is the seconds of flight left and stops at 0; `waits` may run below it while the
    // fish is still on its way.
    double phase, flees = 0, waits = 1;
  };
  struct Weed {
    Vec2 foot;
    double high, phase;
  };
  std::vector<Fish> all;
  std::vector<Weed> weed;
  std::vector<Cell> home; // where they swim
  std::vector<Vec2> tops; // where they may leap
  // Not zero in cells where fish may be: the deeper ones if a pool has enough, else all of it.
  PerCell<char> swims;
  Vec2 from, to;
  // Below 0 there is no leap; from 0 to 1 it is the share of the arc done.
  double leap = -1, next = 9; // how far it is; seconds to the next one

  bool in_water(Vec2 p) const {
    Cell c = cell_of(p);
    // In the topmost cell a fish must stay more than 8 px below the cell's upper edge, so its back
    // doesn't break the surface.
    return swims.at(c) && (swims.at(c.x, c.y - 1) || p.y > c.y * TILE + 8);
  }
  // Tries twelve points around the fish and keeps the best: the farthest from `away`, or a random
  // one when nothing threatens. Dry points score -1 and can't win, so if all are dry the fish
  // stays where it is.
  void choose(Fish &f, const Node *away) {
    double best = -1;
    Vec2 found = f.pos;
    for (int i = 0; i < 12; i++) {
      Vec2 p = f.pos + Vec2{fx_rnd.real(-90, 90), fx_rnd.real(-24, 24)};
      double good = !in_water(p) ? -1 : away ? distance(p, away->pos) : fx_rnd.real();
      if (good > best) best = good, found = p;
    }
    f.want = found;
  }
  void splash(Vec2 at, int n) { play({.sparks = {n, 65, 45, "#e8f8ff"}}, at); }
  void leap_on(double dt) {
    if (leap >= 0) {
      if ((leap += dt / LEAP) < 1) return;
      leap = -1;
      splash(to, 5);
      play({.snd = {{"land", -22, 1.8}}}, to);
      return;
    }
    if ((next -= dt) > 0 || all.empty() || tops.size() < 2) return;
    // Set before the tests below, so a try that fails also waits 8 to 20 seconds.
    next = fx_rnd.real(8, 20);
    from = fx_rnd.pick(tops), to = from + Vec2{fx_rnd.chance(.5) ? TILE : -TILE, 0};
    // The leap must start at least 24 px inside the view and land on open water. Comparing exactly
    // works because both points are made from whole cells.
    if (!seen.grow(-72).has(from) || std::find(tops.begin(), tops.end(), to) == tops.end()) return;
    leap = 0;
    splash(from, 4);
  }
  void step(double dt) override {
    leap_on(dt);
    Node *p = hero();
    for (Fish &f : all) {
      if (!seen.has(f.pos)) continue;
      f.flees = max(f.flees - dt, 0), f.waits -= dt;
      // Choosing only when `flees` has run out keeps the fish from changing its mind each step; if
      // he is still near after 1.2 s, it chooses again.
      if (p && !f.flees && distance(p->pos, f.pos) < SCARE) choose(f, p), f.flees = 1.2;
      if (distance(f.pos, f.want) < 3 && f.waits <= 0) choose(f, nullptr), f.waits = fx_rnd.real(.8, 3.5);
      Vec2 was = f.pos;
      f.fly(f.want, f.flees ? 110 : 18, f.flees ? 6 : 1.5, dt);
      // fly() has already moved it, so a fish that left the water is put back, turned round at 30%
      // of its speed and given a new goal. This keeps it in the water whatever the goal was.
      if (!in_water(f.pos)) f.pos = was, f.vel *= -.3, choose(f, nullptr);
    }
  }
  void draw(Draw &d) override {
    constexpr Color WEED{.08, .26, .12, .6}, FISH{.02, .05, .08, .55}, SILVER = "#c8d8e0";
    double t = now.live;
    Node *p = hero();
    for (const Weed &w : weed) {
      if (!seen.has(w.foot)) continue;
      // Without a hero 99 fails the test of 24 px below, so `p` isn't read when null.
      double dx = p ? w.foot.x - p->pos.x : 99;
      // Pushes the weed away from him, more the closer he is: 8 px to his right gives (24 - 8) *
      // .5 = 8 px at the tip.
      double push = abs(dx) < 24 && p->pos.y > w.foot.y - w.high - 16 ? sign(dx) * (24 - abs(dx)) * .5 : 0;
      for (int i = 0; i < int(w.high / 2); i++) {
        double u = 2 * i / w.high, y = w.foot.y - 2 * i - 2;
        // `u` goes from 0 at the foot toward 1 at the tip. Squared, it keeps the root still and
        // bends the top most.
        double x = std::round(w.foot.x + (3 * std::sin(1.3 * t + w.phase + 2.2 * u) + push) * u * u);
        d.rect({x, y, 1, 2}, WEED);
        // Leaves start at the fourth piece, on every other one, and change sides: 3 to the left, 5
        // to the right.
        if (i > 1 && i % 2) d.rect({i % 4 == 1 ? x + 1 : x - 2, y + 1, 2, 1}, WEED);
      }
    }
    for (const Fish &f : all) {
      if (!seen.has(f.pos)) continue;
      Vec2 at = round(f.pos);
      int side = f.vel.x < 0 ? -1 : 1, wag = int(std::lround(std::sin(t * (f.flees ? 14 : 5) + f.phase)));
      double half = f.size / 2.;
      d.rect({at.x - std::floor(half), at.y, f.size, 1}, FISH)
        .rect({at.x - std::floor(half) + 1, at.y - 1, f.size - 2., 1}, FISH);
      for (int y : {-1, 1}) d.rect({std::floor(at.x - side * (half + 1)), at.y + y + wag, 1, 1}, FISH);
    }
    if (leap < 0) return;
    // Rises 22 px at the middle of the way and comes back to the surface at both ends.
    Vec2 at = mix(from, to, leap) - Vec2{0, 22 * std::sin(PI * leap)};
    int side = to.x < from.x ? -1 : 1;
    // From 1 through 0 to -1, so the nose points up at first, level at the top and down at the
    // end.
    double tilt = std::cos(PI * leap);
    for (int k = -2; k <= 2; k++)
      d.rect(
        {round(at + Vec2{side * k, -.8 * k * tilt}), {1, abs(k) < 2 ? 2 : 1}}, k < 0 ? darken(SILVER, .3) : SILVER);
    d.rect({round(at + Vec2{-3 * side, 2 * tilt - 1}), {1, 3}}, darken(SILVER, .3));
  }
};

void place(DecorRoom &r, Rng &rng) {
  const Pools *water = pools.first();
  const Grid &g = r.level.grid;
  if (!water || !among(r.level.meta("liquid"), "sea spring amber")) return;
  auto wet = [&](int x, int y) { return water->cells.at(x, y).liquid && !water->cells.at(x, y).falling; };
  auto fish = std::make_unique<PoolFish>();
  PerCell<char> met(g);
  fish->z = 4, fish->swims = PerCell<char>(g);
  for (int y = 0; y < g.h; y++)
    for (int x = 0; x < g.w; x++) {
      // Must come before the test of `met`, since the flood marks a whole pool at its first cell
      // and the rest of it is skipped below.
      if (wet(x, y) && water->cells.at(x, y).top) fish->tops.push_back({x * TILE + TILE / 2, y * TILE + 8});
      if (!wet(x, y) || met.at(x, y)) continue;
      std::vector<Cell> body, deep;
      g.flood({x, y}, wet, [&](Cell c) {
        met(c.x, c.y) = 1;
        body.push_back(c);
        if (!water->cells.at(c).surface) deep.push_back(c);
      });
      if (body.size() < LEAST) continue;
      // Fish keep below the surface where at least three such cells exist; a shallow pool is used
      // whole.
      const std::vector<Cell> &home = deep.size() >= 3 ? deep : body;
      for (Cell c : home) fish->swims(c.x, c.y) = 1;
      for (Cell c : body) {
        // Weed roots on the bottom, and only where there is water above it too.
        if (wet(c.x, c.y + 1) || !wet(c.x, c.y - 1)) continue;
        int depth = 0;
        while (wet(c.x, c.y - depth)) depth++;
        // Up to three stalks a cell, taller in deeper water: two cells allow 32 px, four or more
        // are held to 46.
        for (int k = 0; k < 3; k++)
          if (rng.chance(.55))
            fish->weed.push_back({{c.x * TILE + 4 + 10 * k + double(rng.whole(0, 5)), (c.y + 1) * TILE},
              rng.real(10, min(8 + 12 * depth, 46)), rng.real(0, TAU)});
      }
      // One fish for six cells, but two at least and five at most: 6 cells give 2, 18 give 3, 30
      // give 5.
      for (int i = int(clamp(body.size() / 6, 2u, 5u)); i > 0; i--) {
        Cell c = rng.pick(home);
        PoolFish::Fish f;
        // At least 14 px down in its cell, past the 8 that in_water() asks for, so a fish starts
        // in the water.
        f.pos = f.want = Vec2{c.x * TILE + rng.real(6, 26), c.y * TILE + rng.real(14, 26)};
        f.size = int(rng.whole(4, 7)), f.phase = rng.real(0, TAU), f.waits = rng.real(0, 2);
        fish->all.push_back(f);
      }
    }
  if (!fish->all.empty()) r.level.add(std::move(fish));
}
const Rows<Decor> here{{"pool_fish", 65, FOR_LOOKS, place}};
} // namespace
