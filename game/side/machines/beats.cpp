/*
 * Makes ledges come and go in step. They keep no timers of their own: beat() derives the phase
 * from the shared clock, and works() turns it into there or not there. The step copies that answer
 * to the body when it changes, and draw reads it again, so what is seen and what is solid agree.
 */
#include "game/side/machines/calls.hpp"
#include "game/side/room/level.hpp"

namespace {
// All in seconds: the whole beat, the flicker before a ledge goes, and the filling up before it
// returns.
constexpr double PERIOD = 2.4, WARN = .35, BACK = .6;
constexpr Color CRYSTAL = "#b890ff", CORE = "#f0e0ff", DIM = "#6a4aa0";

Canvas paint_ledge(const int *k) { // k: its width
  int w = k[0];
  Canvas c(w + 4, 36, {2, 4});
  const Ramp ramp = material_ramp(CRYSTAL);
  for (int i = 0; i < w / 16; i++) // teeth
    fill_poly(c, {{16 * i + 2, 10}, {16 * i + 14, 10}, {16 * i + 9, 20 + 3 * (i % 3)}}, ramp, -.15);
  c.rect(0, 0, w, 12, [&](double, double dy, int x, int y) { // facets
    int facet = int(hash(x / 11, y / 6)) % 3;
    return pick(ramp, .55 - .25 * dy + .1 * facet, x, y);
  });
  return c.rect(0, 0, w, 2, CORE).outline(INK);
}

// Ledges of crystal, solid for half of a beat that all of them share.
struct Ledge : Machine {
  double wide = 0;
  bool second = false; // the half of the beat in which it is there

  static Site site(const Rec &r) {
    double w = max(r.i(2), 1);
    return {{{r.i(0), r.i(1) - 2, w, 3}}, {}, {{r.i(0), r.i(1) - 1, w, 1}}};
  }
  void read(const Rec &r) {
    pos = Vec2{r.i(0), r.i(1)} * TILE, z = 1, wide = TILE * max(r.i(2), 1), second = r.i(3) != 0;
  }
  void enter() override { drop_through.join(*(body = &deck(*this, {0, 0, wide, 12}))); }
  // At 3 seconds the beat is .6 / 2.4 = .25, so ledges of the first half are solid and those of
  // the second are not.
  bool works() const override { return (beat() < .5) != second; }
  Vec2 heart(Vec2) const override { return pos + Vec2{wide / 2, 6}; }
  void step(double) override {
    // Past this line a change has just happened, so works() tells whether the ledge appeared or
    // went.
    if (body->shapes[0].on == works()) return;
    body->shapes[0].on = works();
    PFX::sparkle(*parent(), heart({}), CRYSTAL, works() ? 6 : 10, .4 * wide);
    play({.snd = {{"plink", works() ? -16. : -12., works() ? 1.6 : 1.1}}, .near = 700}, heart({}));
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    // Left is the time to the next change, from 1.2 seconds down to 0. At beat .375 it is .3, so
    // an absent ledge is half filled.
    double left = (.5 - mod(beat(), .5)) * PERIOD, grows = works() ? 0 : clamp(1 - left / BACK, 0, 1);
    if (works()) {
      // Switches between dim and bright 30 times a second.
      bool dim = left < WARN && int(left * 30) % 2 == 0;
      p.pic(sprite("beats", {int(wide)}, paint_ledge), {wide / 2, 14}, 0, dim ? Color{1, 1, 1, .35} : Color{});
      return;
    }
    p.rect({0, 0, wide, 12}, fade(DIM, .16)).box({0, 0, wide, 12}, fade(CRYSTAL, .4));
    if (grows > 0) p.rect({wide * (1 - grows) / 2, 2, wide * grows, 8}, fade(CRYSTAL, .15 + .35 * grows));
  }
};
const Rows<RoomSetting> here{
  each<Ledge>("beats", "x y wide>=1<=60 phase>=0<=1?: ledges that are there in every other half of a beat")};
} // namespace

// From 0 up to, but not including, 1.
double beat() { return mod(now.live, PERIOD) / PERIOD; }
