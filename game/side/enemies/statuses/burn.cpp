// It burns, a little every half second.
#include "game/side/enemies/status.hpp"

namespace {
constexpr double EVERY = .5, DAMAGE = .5;
struct Burning {
  double tick = 0;
};
const Emit EMBERS{.tex = "ember",
  .amount = 10,
  .lifetime = .6,
  .rect = {.4, .25},
  .spread = 20,
  .speed = {20, 50},
  .colors = {"#fff0a0", "#ffb040", "#e05a10", {"#5a2010", .5}},
  .z = 1};

void step(Creature &c) { // below the ground it only smoulders: nobody dies unseen
  // Being reachable is asked first, so the tick stands still below the ground and no damage is
  // saved up for its return.
  if (c.reachable() && due(c.own<Burning>().tick, c.dt, EVERY)) c._damage(DAMAGE);
}
Color wash(const Creature &c) { return int(c._t * 10) % 2 ? Color{1.12, .92, .82} : Color{1.25, .86, .7}; }
void draw(Creature &c, Pen &p, const Rect &box) {
  // The three flames stand a third of the width apart, at -10, 0 and 10 for a box of 30, each one
  // frame ahead of its left neighbour.
  for (int i = 0; i < 3; i++)
    p.pic(PIX::flame(int(c._t * 12) + i), {std::round(-box.w / 3 + i * box.w / 3), box.y - 2});
}
const Rows<Status> here{
  {.key = "burn", .order = 2, .step = step, .wash = wash, .fx = &EMBERS, .height = 7, .draw = draw}};
} // namespace
