// Round white seed heads. Who runs through them, or shoots past, sends their seeds off on the breeze.
#include "game/fx/cue.hpp"
#include "game/fx/particles.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/player/player.hpp"

namespace {
// Sets clumps of seed heads on the floor that burst into drifting particles when touched and then
// grow back. The field full carries the whole cycle: step raises it to 1, tests a full head for a
// touch and sets it to 0 after a burst, and draw chooses bud, growing ball or ripe head from it.
// Touch, burst and drawing take the swaying position from the same head function, so the seeds
// leave from where the head is seen.
constexpr double GROWS = 28; // seconds

Canvas paint_head(const int *k) { // stalk, head, shade
  Color stalk = unpack(k[0]), head = unpack(k[1]), shade = unpack(k[2]);
  Canvas c(9, 9, {4, 4});
  c.disc(0, 0, 3.5, fade(shade, .85)).disc(0, -1, 3, fade(head, .9)).rect(-1, -3, 2, 1, Color(1, 1, 1, .9));
  return c.set_px(0, 0, darken(stalk, .3));
}

struct SeedClocks : Living {
  struct Clock {
    Vec2 at;
    double high, lean, phase, full = 1;
    Vec2 head() const { return at + polar(-PI / 2 + lean + .08 * std::sin(1.3 * now.live + phase), high); }
  };
  std::vector<Clock> all;

  bool touched(const Clock &c) const {
    Vec2 head = c.head();
    Player *p = player();
    // The two speed parts must add up to more than 40, so someone standing among the heads or
    // creeping through them leaves them whole.
    if (p && abs(p->pos.x - head.x) < 12 && abs(p->pos.y - head.y) < 30 && abs(p->velocity.x) + abs(p->velocity.y) > 40)
      return true;
    return bool(scare(head, {.shot = 14}));
  }
  void burst(const Clock &c) {
    // A quarter of his sideways speed tilts and quickens the puff: at 160 px/s carried is 40,
    // which makes the direction {62, -50} and the top speed 80.
    double carried = player() ? player()->velocity.x / 4 : 0; // they follow him a little
    Color seed = colors[3];
    PFX::burst(*this, c.head(),
      {.amount = 22,
        .lifetime = 6,
        .life_random = .5,
        .radius = 3,
        .dir = unit({22 + carried, -30 - abs(carried) / 2}),
        .spread = 60,
        .speed = {20, 60 + abs(carried) / 2},
        .gravity = {16, -16}, // the breeze takes them up before they reach the ground
        .damping = {14, 18},
        .tangent = {-5, 5},
        .colors = {fade(seed, .85), fade(seed, .85), fade(seed, .85), fade(seed, .4)},
        .pic = poses("seed", {colors[3], darken(colors[2], .5)}, {{"aaa", ".a.", ".b."}})[0]});
  }
  void step(double dt) override {
    bool heard = false;
    // A head that is still growing is not tested for touch, so it cannot burst again until it is
    // full. The min makes full land on exactly 1, which the comparison in draw relies on.
    for (Clock &c : all)
      if (c.full < 1)
        c.full = min(c.full + dt / GROWS, 1);
      else if (seen.has(c.at) && touched(c)) {
        burst(c);
        c.full = 0;
        // heard lets one sound through in a step, however many heads burst together.
        if (!heard) play({.snd = {{"web_tear", -10, {.6, .75}}}}, c.at);
        heard = true;
      }
  }
  void draw(Draw &d) override {
    for (const Clock &c : all) {
      if (!seen.has(c.at)) continue;
      Vec2 head = round(c.head());
      d.line(c.at, head, colors[0]);
      // Up to one half it is a single bud pixel. Then a ball swells from radius 1 toward 2.5: at
      // .75, after 21 seconds, it is 1.75.
      if (c.full == 1)
        d.pic(
          sprite("seed_clocks", {pack(colors[0]), pack(colors[1]), pack(colors[2])}, paint_head), head - Vec2{4, 4});
      else if (c.full > .5)
        d.disc(head, 1 + 3 * (c.full - .5), mix(Color(colors[0]), Color(colors[2]), .5));
      else
        d.rect({head, {1, 1}}, darken(colors[0], .2));
    }
  }
};

void grow(DecorRoom &r, Rng &rng) {
  Ramp colors = r.look.colors("seed_clocks");
  auto clumps = on_floor(r, rng, {.chance = .35, .apart = {72, 160}, .rise = 3, .over = 28, .patch = 100});
  // burst reads colors[3], so a ramp of fewer than four colours must not get this far.
  if (colors.size() < 4 || clumps.empty()) return;
  r.add<SeedClocks>([&](SeedClocks &n) {
    n.z = 4, n.colors = colors;
    // One spot on the floor yields 3 to 6 stalks within 14 px to both sides, standing at the same
    // height.
    for (Vec2 at : clumps)
      for (int i = int(rng.whole(3, 6)); i > 0; i--)
        n.all.push_back(
          {at + Vec2{double(rng.whole(-14, 14)), 0}, rng.real(9, 17), rng.real(-.18, .18), rng.real(0, 10)});
  });
}
const Rows<Decor> here{{"seed_clocks", 22, FOR_LOOKS | OUTDOORS | NO_BOSS, grow}};
} // namespace
