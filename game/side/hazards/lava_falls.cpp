/*
 * Sets a stream of lava in a room that goes through dry, drips and pours again and again. On
 * entering, the drop is measured once from the grid and the emitters and light are hung at its
 * foot; each step moves the cycle on and strikes while it pours, and the drawing follows the same
 * phase. works and fallen tie the two together, so the blow reaches as far down as the lava that
 * is seen.
 */
#include "game/services/hero.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"
#include <cstring>

namespace {
constexpr double SECS[] = {3.2, .8, 2.4}; // dry, drips, pours
constexpr double COMES_DOWN = .2;         // s
constexpr Color GLOW = "#ff9a30";

// Lava out of the rock, by turns.
struct LavaFall : Machine {
  Cycle way{SECS};
  double deep = TILE;
  PFX::Light *light = nullptr;
  Emitter *splash = nullptr, *steam = nullptr;

  void read(const Spot &s) {
    pos = s.at - Vec2{0, TILE / 2}, z = 1;
    // The cell sets where in the cycle it starts, so neighbours pour at different times: cell (3,
    // 2) gives 5.1 + 1.8 = 6.9, which wraps to .5 s. 6.4 is the sum of SECS and has to change with
    // it.
    way.skip(mod(1.7 * s.cell.x + .9 * s.cell.y, 6.4));
  }
  void enter() override {
    const Grid &g = level()->grid;
    // One px down lands inside the cell and not on its edge. Each free cell below adds a TILE to
    // deep, until rock, a liquid or '=' ends the walk.
    Cell c = cell_of(pos + Vec2{0, 1});
    while (c.y + 1 < g.h && !g.is(c.x, c.y + 1, SOLID) && !std::strchr("L~=", g.at(c.x, c.y + 1))) c.y++, deep += TILE;
    splash = &PFX::emitter(*this, {0, deep - 4},
      {.tex = "spark",
        .amount = 18,
        .lifetime = .55,
        .rect = {8, 1},
        .spread = 55,
        .speed = {70, 150},
        .gravity = {0, 420},
        .align = true,
        .colors = {Color{}, "#ffe080", "#ff8a20", {"#a83a10", .6}},
        .z = 2});
    steam = &PFX::emitter(*this, {0, deep - 8},
      {.tex = "smoke",
        .amount = 8,
        .lifetime = 1.4,
        .rect = {14, 2},
        .spread = 15,
        .speed = {18, 36},
        .grow = {.5, 1.5},
        .colors = {fade(GLOW, .3), {"#5a4a48", .35}, {"#3a3438", .2}, {"#2a262a", .08}},
        .z = -1});
    light = &PFX::light(*this, 32, "#ff7a20", .55);
    light->pos = {0, deep - 6}, light->z = -1, light->tint.a = 0;
  }
  bool works() const override { return way.at == 2; }
  Vec2 heart(Vec2 near) const override { return {pos.x, clamp(near.y, pos.y, pos.y + deep)}; }
  // Seconds poured over COMES_DOWN: with deep 96, .12 s gives .6 and so 57.6 px. It has a meaning
  // only while it pours; the least is 1, so the strike's box has some height from the first step.
  double fallen() const { return max(min(way.part() * SECS[2] / COMES_DOWN, 1) * deep, 1); } // so far it has come
  void step(double dt) override {
    if (way.step(dt)) {
      if (way.at == 1) PFX::sparks(*parent(), pos + Vec2{0, 4}, "#ff8a20", {0, 1}, 4, 50, 40);
      if (way.at == 2) play({.snd = {{"impact", -18, .6}}}, pos);
    }
    if (works())
      strike(Shape::box(22, fallen(), {0, fallen() / 2}), pos,
        {.player = 1,
          .hazard = true,
          .creature = 3,
          .from = heart(hero() ? hero()->pos : pos),
          .touch = true,
          .fling = {220, 0}});
  }
  void frame(double dt) override {
    splash->emitting = steam->emitting = works() && PFX::enabled();
    light->tint.a = float(toward(light->tint.a, way.at == 2 ? 1 : way.at ? .35 : 0, 3 * dt));
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double t = now.live;
    p.poly({{-14, -4}, {14, -4}, {10, 4}, {-10, 4}}, INK)
      .rect({-9, 0, 18, 3}, fade(GLOW, .9))
      .rect({-6, 3, 12, 2}, "#c04010");
    if (way.at == 1)
      drift(3, 1.7, t, [&](int i, double k) {
        // k squared lets the drops gather speed: at k = .5 they are a quarter of the way down.
        p.rect({-5 + 4 * i, 4 + k * k * (deep - 4), 2, 4}, fade("#ffb040", 1 - .4 * k));
      });
    if (!works()) return void(p.rect({-11, deep - 2, 22, 2}, {0, 0, 0, .3}));
    double grown = fallen();
    p.rect({-10, 0, 20, grown}, "#b83a0c").rect({-8, 0, 15, grown}, "#e8641a").rect({-6, 0, 9, grown}, "#ff9a30");
    drift(7, 3, t, [&](int i, double k) { p.rect({-8 + 2.4 * i, k * max(grown - 12, 0), 2, 12}, "#ffe080"); });
    for (int i = 0; i < 6; i++) {
      double a = 9 * t + 1.3 * i;
      p.rect({15 * std::sin(a) - 1, grown - 5 - 9 * abs(std::cos(a)), 3, 3}, "#ffc050");
    }
    shine(p, {0, grown - 2}, 44, fade(GLOW, .8));
  }
};
const Rows<Legend> here{letter<LavaFall>("f", "lava_falls", "lava that pours down from here in turns")};
} // namespace
