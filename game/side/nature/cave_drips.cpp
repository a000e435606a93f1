// Drops swell under the roof of a cave, fall, and are heard.
#include "game/fx/cue.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double FALL = 700, DEEPEST = 900, LEAST = 60; // px/s2; px

struct CaveDrips : Living {
  struct Drip {
    Vec2 at;
    double every, secs; // a drop each; since this one began to swell
    double floor = 0, fallen = 0, speed = 0;
  };
  std::vector<Drip> all;
  Color color;

  void look_down(Drip &d) { // what it fell on may be gone by now, or the water higher
    auto below = ray(d.at + Vec2{0, 4}, d.at + Vec2{0, DEEPEST});
    d.floor = below ? below->at.y : d.at.y + DEEPEST;
    for (const Surface &s : surfaces(*level()))
      if (s.left <= d.at.x && d.at.x < s.right && s.y > d.at.y) d.floor = min(d.floor, s.y);
  }
  void settle() override { // now all that may catch them is there
    Living::settle();
    for (Drip &d : all) look_down(d);
    std::erase_if(all, [](const Drip &d) { return d.floor - d.at.y <= LEAST; });
  }
  void splash(Vec2 at) {
    play({.snd = {{"drip", -14, {.85, 1.25}}},
           .burst = {{.amount = 3,
             .lifetime = .35,
             .life_random = 0,
             .spread = 35,
             .speed = {40, 90},
             .gravity = {0, .6 * FALL},
             .colors = {fade(color, .85), fade(color, .4)},
             .z = 1}},
           .near = 420},
      at);
    fx(*this, at, {.life = .5}, [c = color](Pen &p, double t) {
      double half = std::floor(2 + 12 * t);
      p.rect({-half, -1, 2 * half + 1, 1}, fade(c, .5 - t));
    });
  }
  void step(double dt) override {
    for (Drip &d : all) {
      if ((d.secs += dt) < d.every) continue;
      if (!d.fallen) look_down(d);
      d.speed += FALL * dt, d.fallen += d.speed * dt;
      if (d.at.y + d.fallen < d.floor) continue;
      if (seen.has({d.at.x, d.floor})) splash({d.at.x, d.floor});
      d.secs = d.fallen = d.speed = 0;
    }
  }
  void draw(Draw &draw) override {
    for (const Drip &d : all) {
      if (d.at.x < seen.x || d.at.x > seen.right()) continue;
      double k = min(d.secs / d.every, 1), w = std::ceil(1.5 + 1.5 * k), h = std::ceil(1.5 + 2.5 * k);
      if (!d.fallen) {
        draw.rect({d.at.x - std::floor(w / 2), d.at.y, w, h}, fade(color, .55 + .35 * k));
        if (k > .6) draw.rect({d.at.x, d.at.y + 1, 1, 1}, {1, 1, 1, .8});
        continue;
      }
      double y = std::round(d.at.y + d.fallen), tail = clamp(d.speed * .012, 2, 6);
      draw.rect({d.at.x - 1, y, 2, 3}, fade(color, .95)).rect({d.at.x, y - tail, 1, tail}, fade(color, .35));
    }
  }
};

void place(DecorRoom &r, Rng &rng) {
  constexpr size_t MOST = 8;
  std::string how = r.look.word("drips");
  auto places = on_ceiling(r, rng, {.chance = .4, .apart = 6 * TILE, .open = 3});
  if (how == "no" || places.empty()) return;
  r.add<CaveDrips>([&](CaveDrips &n) {
    n.z = 1, n.color = r.look.style.grassy ? Color("#c8e4c0") : "#cfe6f4";
    for (size_t i = 0; i < min(places.size(), MOST); i++) {
      double every = rng.real(2.5, 6) * (how == "seldom" ? 3 : 1);
      n.all.push_back({places[i] - Vec2{0, 1}, every, rng.real(0, every)});
    }
  });
}
const Rows<Decor> here{{"cave_drips", 96, IN_CAVES | NO_MARK, place}};
} // namespace
