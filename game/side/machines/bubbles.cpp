/*
 * A spring blows bubbles at intervals, and each rises as a platform that he can ride. Spring only
 * counts down and adds a Bubble beside itself in the tree, with foot and speed set; from then on
 * the bubble moves, ages and bursts on its own. Its deck is both what he stands on and how it
 * knows that it is ridden.
 */
#include "game/side/machines/machine.hpp"

namespace {
constexpr double R = 30, BEARS = 3.2, OLDEST = 14, NEAR = 1400;
constexpr Color SKIN = "#c8f0ec", RIM = "#f0fffc";

// Carries whoever stands on it, until it bursts: under a roof, over the top of the room, or after a while.
struct Bubble : Machine {
  Vec2 foot;
  double rise = 80, age = 0, ridden = 0, sway = 0;

  void enter() override {
    // The deck is a strip along the top, narrower than the bubble, so its round sides do not hold
    // him.
    body = &deck(*this, {-.8 * R, -R, 1.6 * R, 8});
    pos = foot - Vec2{0, R};
  }
  bool works() const override { return true; }
  Vec2 heart(Vec2) const override { return pos; }
  void use() override {
    play({.dust = {8, 120, 180, fade(SKIN, .6)}, .sparkle = {14, R, 0, SKIN}}, pos);
    play({.snd = {{"plink", -4, {.7, .9}}}, .near = NEAR}, pos);
    free();
  }
  void step(double dt) override {
    bool rider = rides(*body); // boards let him through, and the bubble with him
    // Time ridden adds up over several rides; stepping off does not reset it.
    age += dt, ridden += dt * rider;
    // X is worked out from foot each time, so the sway cannot drift, while y builds on the last
    // height.
    carry_to(*this, {foot.x + 10 * std::sin(2.2 * now.game + sway), pos.y - rise * dt}, 0);
    // Looks 6 pixels past its top and skips its own deck, which the ray would otherwise meet.
    auto roof = ray(pos, pos - Vec2{0, R + 6}, 1, {.skip = body, .one_way = !rider});
    if (ridden > BEARS || age > OLDEST || pos.y < -R || roof) use();
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double strain = clamp(ridden / BEARS, 0, 1);
    Vec2 shake{std::round(2 * strain * std::sin(60 * now.live)), 0},
      size = Vec2{1 + .08 * strain, 1 - .08 * strain} * R;
    p.blob(shake, size, fade(SKIN, .22 + .12 * strain));
    std::vector<Vec2> rim;
    for (int i = 0; i < 28; i++) rim.push_back(shake + polar(TAU * i / 28) * size);
    p.path(rim, {.1, .35, .4, .45}, 4, true).path(rim, fade(RIM, .9), 1.5, true); // it shows on pale skies, too
    p.arc(shake + Vec2{-3, -4}, .75 * R, 1.05 * PI, 1.45 * PI, {1, 1, 1, .85}, 2.5)
      .disc(shake + Vec2{11, 11}, 3, {1, 1, 1, .4});
    // Cracks show after 1.92 seconds of riding, as a warning before it bursts at 3.2.
    if (strain > .6)
      p.line(shake + Vec2{-6, -24}, shake + Vec2{4, -16}, {1, 1, 1, .7})
        .line(shake + Vec2{4, -16}, shake + Vec2{1, -8}, {1, 1, 1, .7});
  }
};

Canvas paint_mound(const int *) {
  const Ramp sinter = material_ramp("#c8b89a");
  Canvas c(60, 14, {30, 10});
  fill_poly(c, {{-26, 1}, {-19, -6}, {19, -6}, {26, 1}}, sinter);
  return c.rect(-15, -6, 30, 3, "#5ab0b8").rect(-12, -6, 14, 1, "#c0f0f0").outline(INK);
}
// A spring that blows bubbles large enough to ride on.
struct Spring : Machine {
  double period = 1, rise = 80, wait = 0;

  static Site site(const Rec &r) {
    double x = r.i(0), y = r.i(1);
    // The last column runs from 35 rows above the spring, or from the top of the room, down to the
    // spring's row: for y = 10 rows 0 to 10, for y = 50 rows 15 to 50.
    return {{{x - 1, y - 2, 3, 3}}, {{x, y + 1, 1, 1}}, {{x - 1, max(y - 35, 0.), 3, min(y, 35.) + 1}}};
  }
  void read(const Rec &r) {
    // A random first wait keeps springs with the same period from blowing together.
    pos = r.foot(), z = 1, period = max(r.r(2), 1), rise = max(r.r(3, 80), 1), wait = rnd.real(.2, period);
  }
  void use() override { wait = 0; }
  void step(double dt) override {
    if (!due(wait, dt, period)) return;
    parent()->add<Bubble>(
      [&](Bubble &b) { b.key = "bubble", b.z = 1, b.foot = pos, b.rise = rise, b.sway = rnd.real(0, TAU); });
    play({.snd = {{"drip", -10, {.6, .8}}}, .near = NEAR}, pos);
    play({.sparkle = {6, 10, 0, SKIN}}, pos - Vec2{0, 6});
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    // In the last .8 seconds a bubble swells at the mouth, so he can see the next one coming.
    double t = now.live, swells = clamp(1 - wait / .8, 0, 1);
    if (swells > 0) p.disc({0, -6 - 8 * swells}, 12 * swells, fade(SKIN, .45));
    for (int k = 0; k < 4; k++) {
      // Small rings climb 42 pixels, widening and fading out before they start again at the
      // bottom.
      double y = mod(26 * t + 11 * k, 42.);
      p.ring({8 * std::sin(t + 2 * k), -8 - y}, 2 + .08 * y, {1, 1, 1, .5 * (1 - y / 42)});
    }
    p.blit("spring", {}, paint_mound, {0, -3});
  }
};
const Rows<RoomSetting> here{
  each<Spring>("bubbles", "x y seconds>=1<=60 speed>=10<=600?: blows bubbles, which carry him up until they burst")};
} // namespace
