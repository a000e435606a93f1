#include "game/services/hero.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/shots/kinds.hpp"

namespace {
constexpr double WARN = 1, ASIDE = 150, DEEP = 436; // of a roof 13 cells over the floor
constexpr double GRIT = 900, ROCK_FALL = 1300;      // px a second, and per second squared
constexpr Color PALE = "#d8d2c4";

Canvas paint_crack(const int *) {
  Canvas c(24, 12, {12, 6});
  const std::vector<Vec2> WAY{{-10, 0}, {-5, 3}, {-1, 0}, {3, 4}, {9, 1}};
  for (int lower : {1, 0})
    for (size_t i = 1; i < WAY.size(); i++)
      c.line(WAY[i - 1] + Vec2{0, lower}, WAY[i] + Vec2{0, lower}, lower ? Color("#6a6a76") : Color("#0a0a10"));
  return c.rect(-2, 2, 3, 2, "#3a3a46");
}

// A cracked patch of ceiling: whoever comes by below gets a rock, but first some grit.
struct RoofFall : Machine {
  double rest = rnd.real(.5, 2), warn = -1, floor = 90; // how far it is down there
  double lands = 0;                                     // the rock under way: when
  void read(const Spot &s) { pos = s.at - Vec2{0, TILE / 2}; }
  void use() override {
    if (warn >= 0) return;
    warn = 0;
    if (auto below = ray(pos + Vec2{0, 4}, pos + Vec2{0, DEEP + TILE})) floor = below->at.y - pos.y;
    play({.snd = {{"impact", -14, .45}}}, pos);
    PFX::burst(*this, {0, 2},
      {.tex = "smoke",
        .amount = 4,
        .lifetime = 1.2,
        .rect = {10, 1},
        .dir = {0, 1},
        .spread = 40,
        .speed = {6, 18},
        .grow = {.4, 1},
        .colors = {{"#a8a49a", .45}, {"#8a8680", .3}, {"#6a6660", .12}},
        .z = 1});
  }
  bool works() const override { return warn >= 0; }
  void step(double dt) override {
    if (works()) {
      if ((warn += dt) < WARN) return;
      warn = -1, rest = rnd.real(4.5, 7);
      lands = now.live + std::sqrt(2 * floor / ROCK_FALL);
      PFX::debris(*parent(), pos + Vec2{0, 4}, "#8a8680", 5, 60);
      parent()->add<FallingRock>([&](FallingRock &r) { r.pos = pos + Vec2{0, 8}; });
      return;
    }
    rest -= dt;
    Node *p = hero();
    if (rest <= 0 && p && abs(p->pos.x - pos.x) < ASIDE && p->pos.y > pos.y && p->pos.y < pos.y + DEEP) use();
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    p.blit("roof_crack", {}, paint_crack, {0, 2});
    if (works() ? GRIT * warn > floor : now.live < lands) // it patters where the rock comes down
      drift(9, 3, now.live, [&](int i, double k) {
        p.rect({(6 + 14 * k) * std::sin(1.7 * i), floor - 2 - 12 * std::sin(PI * k), 2, 2}, fade(PALE, 1 - .5 * k));
      });
    if (!works()) return;
    double deep = max(60 + 30 * warn, min(GRIT * warn, floor)); // down to him, or he wouldn't see it
    drift(7 + int(deep / 30), min(3.2, 500 / deep), now.live, [&](int i, double k) {
      p.rect({7 * std::sin(2.3 * i), 2 + k * deep, i % 3 ? 1 : 2, i % 3 ? 2 : 3}, fade(PALE, 1 - .4 * k));
    });
    if (int(18 * now.live) % 2) p.rect({-6, 0, 12, 1}, {"#cfc8b8", .7});
  }
};
const Rows<Legend> here{letter<RoofFall>("v", "roof_falls", "a cracked ceiling that drops rocks on whoever passes")};
} // namespace
