/*
 * Carries a deck up and down on a cosine swell, with a bell and a lamp fixed above it. One clock
 * drives it: step() advances t, up() turns it into a height, and the deck, the bell, the light and
 * the drawing take their place from that. Ringing fills a second timer, flare, which works(), the
 * light and the lamp's glow read until it runs out.
 */
#include "game/fx/particles.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double FLARE = 2.2, AGAIN = 1, BELL = 52, TOP = 84; // px over its deck
constexpr Color LAMP = "#fff4c0";

Canvas paint_hull(const int *) { // its deck is at 0
  const Ramp red = material_ramp("#b8342a");
  Canvas c(104, 76, {52, 6}), mask(104, 76, {52, 6});
  dome(c, mask.poly({{-44, 4}, {44, 4}, {46, 18}, {38, 30}, {-38, 30}, {-46, 18}}, INK), red, 14, {.grain = .15});
  c.rect(-45, 17, 90, 4, "#3a2a2a").rect(-45, 17, 90, 1, "#6a5248");
  c.rect(-48, 0, 96, 6, tone(PIX::ramp_colors("metal"), .3, 0, .4));
  for (int i = 0; i < 5; i++) c.disc(-38 + 19 * i, 3, 1.5, "#d8b050");
  return c.rect(-2, 30, 4, 36, "#2a2226").outline(INK); // its chain
}
Canvas paint_bell(const int *) {
  const Ramp brass = material_ramp("#c8a040");
  Canvas c(32, 36, {16, 16});
  c.disc(0, 11, 3, INK).poly({{-5, -12}, {5, -12}, {8, -2}, {11, 8}, {-11, 8}, {-8, -2}}, tone(brass, .6, .35, .1));
  return c.rect(-12, 6, 24, 3, brass[1]).rect(-12, 6, 24, 1, brass[4]).rect(-2, -14, 4, 3, KNOB).outline(INK);
}

// An iron buoy on the swell. Its deck carries who stands there; a shot rings its bell, and the lamp flares.
struct Buoy : Machine {
  double swing = 0, period = 6, t = 0, flare = 0;
  bool rising = false;
  Body *bell = nullptr;
  PFX::Light *glow = nullptr; // by night one rings, looks and jumps

  static Site site(const Rec &r) {
    double x = r.i(0), y = r.i(1), up = r.i(2);
    return {{{x, y - up - 2, 3, up + 3}}, {}, {{x, y - up, 3, up + 1}}};
  }
  // pos is the deck's middle at the lowest point of its ride. The phase is a share of the period:
  // .25 of 8 seconds starts t at 2, and 1 wraps round to 0.
  void read(const Rec &r) {
    pos = Vec2{r.i(0) * TILE + 48, (r.i(1) + 1) * TILE}, z = 1, swing = TILE * r.i(2), period = max(r.r(3, 6), 3);
    t = mod(r.r(4), 1.) * period;
  }
  // 0 at t = 0 and the full swing at half the period: 64 px over 8 seconds gives 32 at t = 2 and
  // 64 at t = 4.
  double up() const { return swing * (.5 - .5 * std::cos(TAU * t / period)); }
  void enter() override {
    body = &deck(*this, {-48, -up(), 96, 20}, false);
    bell = &knob({-14, -up() - BELL - 15, 28, 30});
    glow = &PFX::light(*this, 80, LAMP, .6);
  }
  bool works() const override { return flare > 0; }
  Vec2 heart(Vec2) const override { return pos - Vec2{0, up() + BELL}; }
  void use() override {
    // After a ring flare has to fall from 2.2 to 1.2, which takes one second, before the next one
    // counts; that one fills it up again while the lamp is still lit.
    if (flare > FLARE - AGAIN) return;
    flare = FLARE;
    play({.snd = {{"gong", -4, 1.4}}, .sparkle = {12, 16, 0, LAMP}}, heart({}));
  }
  void step(double dt) override {
    double was = up();
    t = mod(t + dt, period), flare = max(flare - dt, 0);
    // rising still holds the direction before this step, so the sound can come only on the first
    // step down from a crest. Equal heights on both sides of the crest leave the flag alone.
    if (up() < was && rising && rnd.chance(.6)) play({.snd = {{"gong", -16, 1.6}}}, pos);
    if (up() != was) rising = up() > was;
    // Both bodies are placed by their middles: the deck is 20 px high, so 10 under its top.
    body->move_to({0, 10 - up()});
    bell->move_to({0, -up() - BELL});
    glow->pos = {0, -up() - TOP}, glow->visible = works();
  }
  void draw_swell(const Pen &p) const { // the wave that lifts it
    constexpr int HALF = 144;
    const Ramp &water = liquid_of(*level()).ramp;
    for (int x = -HALF; x < HALF; x += 2) {
      // With up() at 40 the wave is 40 px high in the middle, 20 at x = 72 and 0 at its edge.
      double side = std::cos(PI / 2 * x / HALF), high = std::round(up() * side * side);
      if (high < 2) continue;
      p.rect({x, -high, 2, high + 2}, fade(water[1], .8)).rect({x, -high, 2, min(high, 9)}, fade(water[2], .8));
      p.rect({x, -high, 2, 2}, water[water.size() - 1]);
    }
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    draw_swell(p);
    // Full light while flare is above 1, then it fades over the last second.
    double y = -up(), k = clamp(flare, 0, 1), sway = 3 * std::sin(1.3 * now.live + pos.x);
    constexpr Color IRON = "#3a2a2a", SHEEN = "#7a6258";
    Vec2 top{sway, y - 70};
    for (int side : {-1, 1}) {
      p.line({26. * side, y}, top + Vec2{8. * side, 0}, IRON, 4)
        .line({26. * side - 1, y}, top + Vec2{8. * side - 1, 0}, SHEEN);
      p.line({14. * side, y}, top + Vec2{4. * side, 0}, IRON, 2);
    }
    p.rect({top.x - 13, top.y - 7, 26, 7}, INK).rect({top.x - 12, top.y - 6, 24, 2}, SHEEN);
    shine(p, top - Vec2{0, 14}, 20 + 30 * k, fade(LAMP, .2 + .05 * std::sin(2 * now.live) + .5 * k));
    p.disc(top - Vec2{0, 14}, 7, INK).disc(top - Vec2{0, 14}, 5.5, k > 0 ? LAMP : Color("#b0a068"));
    p.blit("buoy|bell", {}, paint_bell, {1.5 * sway, y - BELL + 2}, .3 * k * std::sin(9 * now.live));
    p.blit("buoy|hull", {}, paint_hull, {0, y + 32});
  }
};
const Rows<RoomSetting> here{each<Buoy>(
  "buoys", "x y swing>=1<=40 seconds>=3<=600? phase>=0<=1?: buoys that rise and sink; a shot rings their bell")};
} // namespace
