/*
 * Stacks of logs that burn for a while once used and lift the player on hot air. use() starts the
 * burn timer, and strength(), caught() and blaze() derive from it how the fire grows and dies.
 * step() uses these for the reach of the flames and the speed of the lift, draw() for the picture,
 * so both fade together. When the timer runs out, a second one, cold, has to reach COOLS before
 * the logs can be lit again.
 */
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"

namespace {
// BURN, DYING and COOLS are seconds, RISE is px a second, HALF and FLAMES are px.
constexpr double BURN = 9, DYING = 2, COOLS = 1, RISE = 330, HALF = 30, FLAMES = 70;
constexpr double CATCHES = .8; // seconds: who shoots with the logs round him lights them, and has to get out
constexpr Color FIRE[] = {"#fff4c0", "#ffc040", "#ff6a1a"};

Canvas paint_stack(const int *k) { // k: it has burned. Its foot is at 0
  Canvas c(88, 96, {44, 84});
  Ramp fresh = material_ramp("#6a4428"), char_ = material_ramp("#2a2018"), stone = material_ramp("#5a524a");
  // Outer logs come first, so the steeper inner ones lie over them.
  for (int i = 3; i >= 0; i--)
    for (int side : {-1, 1}) {
      Vec2 foot{(6 + 7 * i) * side, -12}, tip{(2 + 1.5 * i) * side, -78 + 10 * i};
      const Ramp &wood = k[0] ? char_ : fresh;
      c.line(foot, tip, INK, 9)
        .line(foot, tip, wood[i % 2 ? 2 : 3], 6)
        .line(foot - Vec2{2, 0}, tip - Vec2{2, 0}, wood[4], 1);
      c.disc(int(foot.x), int(foot.y), 3, k[0] ? Color("#1a120c") : Color("#c8a070"));
    }
  if (!k[0]) c.rect(-14, -48, 28, 4, "#8a6a3a").rect(-14, -48, 28, 1, "#c8a868");
  c.rect(-34, -8, 68, 8, tone(stone, .35, 0, .2));
  for (int x : {-30, -18, -6, 6, 18, 30}) fill_ball(c, {double(x), -8}, {7.5, 7.5}, stone);
  return c.outline(INK);
}

// Logs in a ring of stones. A shot kindles them: hot air over the flames carries him up and holds him there.
struct Beacon : Machine {
  // Starts fully cooled, so the first shot kindles it without a wait.
  double high = 9 * TILE, burn = 0, cold = COOLS;
  bool burned = false;
  PFX::Light *glow = nullptr;
  inline static Struck burnt; // one pause for all of them

  static Site site(const Rec &r) {
    double x = r.i(0), y = r.i(1), h = max(r.i(2, 9), 3);
    return {{{x, y - h + 1, 1, h}}, {{x, y + 1, 1, 1}}, {{x - 1, y - h + 1, 3, h}}, Site::FLIES};
  }
  // Default and least height must agree with those in site(), or the room kept free for the column
  // would not match its reach.
  void read(const Rec &r) { pos = r.foot(), z = -1, high = TILE * max(r.i(2, 9), 3); }
  void enter() override {
    body = &knob({-26, -68, 52, 64});
    glow = &PFX::light(*this, 96, "#ff9a40", .6);
    glow->pos = {0, -40}, glow->visible = false;
  }
  bool works() const override { return burn > 0; }
  // Stays at 1 until the last 2 s; with 1 s left it is .5.
  double strength() const { return clamp(burn / DYING, 0, 1); }
  double caught() const { return min((BURN - burn) / CATCHES, 1); }
  // The flames grow in the first .8 s and sink to .4 before they go out, not to nothing. With 1 s
  // left this gives .7.
  double blaze() const { return caught() * (.4 + .6 * strength()); }
  Vec2 heart(Vec2 near) const override { // of its hot air
    return {clamp(near.x, pos.x - HALF, pos.x + HALF), clamp(near.y, pos.y - high, pos.y - FLAMES / 2)};
  }
  void use() override {
    // cold also runs while it burns, but is set back to 0 when the fire goes out, so the pause
    // counts from there.
    if (works() || cold < COOLS) return;
    burn = BURN, burned = true;
    play({.snd = {{"charge_ready", -6, .6}, {"hiss", -8, .7}}, .sparkle = {16, 20, 0, FIRE[1]}}, pos - Vec2{0, 24});
  }
  void step(double dt) override {
    cold += dt;
    // The shape is on only while the logs are unlit.
    body->shapes[0].on = !works();
    glow->visible = works();
    if (!works()) return;
    if ((burn -= dt) <= 0) {
      burn = cold = 0;
      return play({.snd = {{"hiss", -10, 1.2}}, .dust = {8, 60, 0, {.4, .36, .34, .7}}}, pos - Vec2{0, 16});
    }
    // They rise at about 250 px a second, so a lifetime of high / 260 carries them close to the
    // top of the column.
    if (rnd.chance(10 * dt))
      PFX::burst(*parent(), pos + Vec2{fx_rnd.real(-16, 16), -30},
        {.tex = "ember",
          .amount = 1,
          .lifetime = high / 260,
          .spread = 6,
          .speed = {220, 280},
          .colors = {FIRE[0], FIRE[1], {.8, .3, 0, 0}},
          .z = 3});
    double flames = FLAMES * blaze(); // they sink as they die
    // No harm until the fire has fully caught, which leaves time to get out. The box goes from the
    // tips of the flames to 4 px below the foot: with flames of 70 it is 74 high.
    if (caught() == 1)
      strike(Shape::box(2 * HALF, flames + 4), pos - Vec2{0, flames / 2 - 2},
        {.player = 1, .rest = .8, .from = pos + Vec2{0, 10}}, &burnt);
    Player *p = player();
    // The lift begins above the full height of the flames and goes on 20 px past the top, so that
    // he is still held if he overshoots.
    if (!p || abs(p->pos.x - pos.x) >= HALF || p->pos.y > pos.y - FLAMES || p->pos.y < pos.y - high - 20) return;
    // The lift weakens over the last 64 px: 32 px below the top it is half of RISE, at the top 0,
    // where he hovers. As the fire dies it weakens as a whole.
    double wants = -RISE * strength() * clamp((p->pos.y - pos.y + high) / 64, 0, 1);
    // Only slows a fall or speeds a climb; whoever already rises faster is not braked.
    if (p->velocity.y > wants) p->velocity.y = toward(p->velocity.y, wants, 2600 * dt);
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double t = now.live + pos.x, k = strength();
    if (!works()) way_mark(p, {0, -84}, {0, -high});
    p.pic(sprite("beacon", {burned}, paint_stack), {0, -36});
    if (!works()) {
      // The embers fade over 6 s, longer than the logs need before they can be lit again.
      if (burned && cold < 6)
        for (int i = 0; i < 6; i++)
          p.disc(
            {-15 + 6. * i, -6 - 3. * (i % 2)}, 2.5, fade(FIRE[2], (1 - cold / 6) * (.5 + .5 * std::sin(5 * t + i))));
      return;
    }
    for (int i = 0; i < 4; i++) { // the air shimmers
      std::vector<Vec2> line;
      for (double y = -FLAMES; y > -high; y -= 12)
        line.push_back({-HALF + 6 + i * (2 * HALF - 12) / 3 + 4 * std::sin(.05 * y + 6 * t + i), y});
      if (line.size() > 1) p.path(line, {1, .85, .6, .22 * k}, 2);
    }
    shine(p, {0, -34}, 70, {1, .55, .15, .35 * k});
    double full = (84 + 12 * std::sin(11 * t)) * blaze();
    // From the widest and darkest flame to the bright core, so that the smaller ones are painted
    // over the larger.
    for (auto [wide, share, c] : {std::tuple{10., 1., FIRE[2]}, {7., .7, FIRE[1]}, {3.5, .4, FIRE[0]}})
      for (int i = 0; i < 5; i++) {
        double x = -24 + 12 * i, h = share * max(16, full * (.6 + .4 * std::sin(17 * t + 1.9 * i))),
               sway = 4 * share * std::sin(8 * t + i);
        p.poly({{x - wide, -4}, {x - .8 * wide, -4 - .3 * h}, {x + sway, -4 - h}, {x + .8 * wide, -4 - .3 * h},
                 {x + wide, -4}},
          c);
      }
  }
};
const Rows<RoomSetting> here{
  each<Beacon>("bale", "x y high>=3<=60?: stacks of logs; once a shot has lit one, its hot air carries him up")};
} // namespace
