// Feathery plants that snap shut when somebody comes near, and open again once all is quiet.
#include "game/fx/cue.hpp"
#include "game/services/hero.hpp"
#include "game/side/nature/nature.hpp"

namespace {
constexpr Shy SHY{.near = 54, .shot = 36, .high = 40};
constexpr double SHUTS = .12, OPENS = 1.8, WAITS = 2.2; // seconds
constexpr int STAGES = 5, KINDS = 6;                    // pictures between shut and open; of different growth
constexpr int WIDE = 72, HIGH = 40;

// k: stem, leaf, lit leaf, flower or 0, which of the kinds, how far open it is.
Canvas paint_plant(const int *k) {
  Color stem = unpack(k[0]), leaf = unpack(k[1]), lit = unpack(k[2]), flower = unpack(k[3]);
  double open = double(k[5]) / STAGES;
  // The dice hang on the kind and not on how far open it is. So a plant keeps the same fronds,
  // heights and leanings through its stages and seems to move.
  Rng rng(uint64_t(k[4]) + 40);
  Canvas c(WIDE, HIGH, {WIDE / 2, HIGH - 2});
  int n = int(rng.whole(3, 5));
  for (int f = 0; f < n; f++) {
    double high = rng.real(14, 26), rest = rng.real(-.4, .4) + (f - (n - 1) / 2.) * .3;
    // Shutting makes each frond lean 2.4 times as far and droop further to its own side. Fully
    // open, both extras are gone.
    double lean = rest * (1 + (1 - open) * 1.4), droop = (1 - open) * .9 * (rest < 0 ? -1 : 1);
    int parts = int(high / 3);
    Vec2 at;
    for (int s = 0; s < parts; s++) {
      double u = double(s + 1) / parts;
      Vec2 way = polar(-PI / 2 + lean * u + droop * u * u), side{-way.y, way.x}, next = at + way * 3;
      c.line(round(at), round(next), stem);
      at = next;
      if (!s) continue;
      // Leaflets stand up to about 5 px from the stem when open, and .6 when shut, which lays them
      // against it.
      double spread = (2 + (1 - u) * 2.5) * open + .6;
      for (int to : {-1, 1}) {
        c.dot(at + side * (to * spread) + way * (1 - open), s % 2 ? leaf : lit);
        if (open > .5) c.dot(at + side * (to * spread * .5), leaf);
      }
    }
    // The flower sits at the tip of the first frond, and not on a plant that is nearly shut.
    if (!f && k[3] && open > .3)
      for (Vec2 o : {Vec2{0, -1}, {-1, 0}, {1, 0}, {0, 0}, {0, 1}, {-1, -1}, {1, -1}})
        c.dot(at + o * (open * 1.5), o == Vec2{} ? lighten(flower, .5) : flower);
  }
  return c;
}

struct Fronds : Living {
  struct Plant {
    Vec2 at;
    int kind;
    bool blooms;
    // quiet starts beyond WAITS, so a new plant does not count as just disturbed.
    double open = 1, quiet = 99; // 0 shut; seconds since it was disturbed
  };
  std::vector<Plant> all;

  void step(double dt) override {
    bool heard = false;
    for (Plant &p : all) {
      // Open ones out of view have nothing to do. Shut ones go on, so they can open while nobody
      // looks.
      if (!seen.has(p.at) && p.open == 1) continue;
      if (scare(p.at - Vec2{0, 12}, SHY)) {
        Node *who = hero();
        // One rustle a step however many shut together, and just from plants that are still well
        // open. Otherwise one held shut would rustle in each step.
        if (p.open > .6 && !heard && who && distance(who->pos, p.at) < 300) {
          play({.snd = {{"step_grass", -16, 1.7}}}, p.at);
          heard = true;
        }
        // Shuts from full in .12 seconds. Being disturbed again starts the wait anew, and opening
        // then takes 1.8.
        p.quiet = 0, p.open = max(p.open - dt / SHUTS, 0);
      } else if ((p.quiet += dt) > WAITS)
        p.open = min(p.open + dt / OPENS, 1);
    }
  }
  void draw(Draw &d) override {
    for (const Plant &p : all) {
      if (!seen.has(p.at)) continue;
      int flower = p.blooms && colors.size() > 3 ? pack(colors[3]) : 0;
      // The sway shrinks as the plant shuts, and p.at.x sets neighbours a little apart in time.
      d.place(p.at, 0, {1, 1}, .05 * p.open * std::sin(now.live * 1.6 + p.at.x * .05));
      // Rounding up gives stages 0 to 5, with 0 for a plant wholly shut: open at .05 is stage 1
      // already. So one plant needs six pictures at most.
      d.pic(sprite("fronds",
              {pack(colors[0]), pack(colors[1]), pack(colors[2]), flower, p.kind, int(std::ceil(p.open * STAGES))},
              paint_plant),
        Vec2{-WIDE / 2, 2 - HIGH});
    }
  }
};

void grow(DecorRoom &r, Rng &rng) {
  Ramp colors = r.look.colors("fronds");
  auto places = on_floor(r, rng, {.chance = .5, .apart = {20, 36}, .rise = 5, .patch = 80});
  if (colors.size() < 3 || places.empty()) return;
  r.add<Fronds>([&](Fronds &f) {
    f.z = 4, f.colors = colors;
    for (Vec2 at : places) f.all.push_back({at, int(rng.whole(0, KINDS - 1)), rng.chance(.3)});
  });
}
const Rows<Decor> here{{"fronds", 20, FOR_LOOKS | OUTDOORS | NO_BOSS, grow}};
} // namespace
