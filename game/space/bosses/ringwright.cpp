// The Ringwright: a molten heart within a wheel of eight iron blocks. The heart can always be hurt, where a shot gets
// between them; and the wheel clenches.
#include "game/fx/effects.hpp"
#include "game/services/past.hpp"
#include "game/space/bosses/boss.hpp"

namespace {
constexpr int BLOCKS = 8, HEART = 34;
// GAP lies just outside the heart's radius of 34, so spokes and bolts begin clear of it.
constexpr double WIDE = 150, CLENCHED = 72, GAP = 40; // of the wheel; where its spokes begin
// CLOSES and HOLDS are moments counted from the start of the clench, not lengths: it closes until
// .35, stays shut until .95 and is wide again at CLENCH. squeeze divides by the differences, so
// they must keep rising.
constexpr double CLOSES = .35, HOLDS = .95, CLENCH = 1.9, REACH = 30;
constexpr Color FIRE{1, .55, .2}, BRIGHT{1, .85, .5}, GOLD = "#ffc860";

// There must be as many parts as BLOCKS, since place spaces them by that number.
const SpaceSheet SHEET{.key = "ringwright",
  .color = "#ffb050",
  .parts = {26, 26, 26, 26, 26, 26, 26, 26},
  .part_hull = "block_hull",
  .part_hp = 80};

Canvas paint_heart(const int *k) { // frame, hot
  // The iron rim reaches HEART + 3, and the margin of 5 leaves room for the outline around it.
  constexpr int M = HEART + 5, SIDE = 2 * M;
  const Ramp &lava = PIX::ramp_colors("lava"), &rock = PIX::ramp_colors("basalt");
  double spin = k[0] * TAU / 16;
  // The cage has a canvas of its own, so that dome shades the iron and leaves the lava flat.
  Canvas c(SIDE, SIDE), cage(SIDE, SIDE);
  c.disc(M, M, HEART, [&](double, double, int x, int y) -> Rgba {
    // The noise is read at turned coordinates, so the pattern spins with the frame; adding 200
    // keeps them positive.
    Vec2 v{x - M, y - M}, q = v.turned(spin) + Vec2{200, 200};
    double d = v.length(), far = d / HEART, swirl = .5 + .5 * std::sin(3 * (angle(v) + spin + .09 * d));
    double heat = 1 - .8 * std::pow(far, 1.5) + .2 * swirl + .35 * (PIX::snoise(q.x, q.y, 11, 4) - .5) + .3 * k[1];
    // Dividing by 1.4 evens out the two weights. The last term takes .63 off at the middle and
    // adds .27 at the rim, so with noise at .6 the rim gets .87 and crusts over, while the middle
    // stays molten.
    double crust = (PIX::snoise(q.x, q.y, 23, 5) + .4 * PIX::snoise(q.x, q.y, 24, 2.5)) / 1.4 + .9 * (far - .7);
    if (!k[1] && crust > .8) return rock[crust > .86 && v.x + v.y < 0 ? 3 : 2];
    if (!k[1] && crust > .76) return lava[5];
    return heat > 1.05 ? to8(Color("#fffbe8")) : lava[heat > .9 ? 5 : heat > .72 ? 4 : heat > .5 ? 3 : 2];
  });
  for (int i = 0; i < 4; i++)
    for (int s = 6; s <= HEART + 2; s++) {
      Vec2 at = polar(i * TAU / 4 + TAU / 8 + .12 * std::sin(.12 * s), s);
      cage.disc(M + int(std::lround(at.x)), M + int(std::lround(at.y)), 2, INK);
    }
  for (int y = 0; y < SIDE; y++)
    for (int x = 0; x < SIDE; x++)
      if (double d = std::hypot(x - M, y - M); d >= HEART - 2 && d <= HEART + 3) cage.set_px(x, y, INK);
  dome(c, cage, rock, 2.5, {.2, 6});
  for (int i = 0; i < 4; i++) {
    Vec2 at = Vec2{M, M} + polar(i * TAU / 4 + TAU / 8, HEART);
    c.dot(at + Vec2{1, 1}, rock[1]).dot(at, rock[5]);
  }
  return c.outline(INK);
}

Canvas paint_block(const int *k) { // hot, broken, heading, count
  return lay(k + 2, [k](double lies) {
    bool hot = k[0], broken = k[1];
    const Ramp iron = material_ramp(broken ? Color("#3a3438") : Color("#6a6e78")), &lava = PIX::ramp_colors("lava");
    Canvas c(64, 72), body(64, 72);
    // Half the prow's height: 14 where it joins the block at x 42, and 2 at its last column, x 59.
    auto half = [](int x) { return int(14 * (1 - (x - 42) / 20.)); }; // of its prow
    body.rect(10, 10, 32, 52, INK).rect(4, 18, 8, 36, INK);
    for (int x = 42; x < 60; x++) body.rect(x, 36 - half(x), 1, 2 * half(x) + 1, INK);
    plate(c, body, iron, {.1, broken ? 9 : 8, lies});
    // A broken block is finished here, so hot makes no difference to it; look passes hot as false
    // then, which spares a second picture of the same thing.
    if (broken) {
      c.line({14, 12}, {30, 40}, INK, 2).line({30, 40}, {22, 60}, INK, 2);
      return c.set_px(28, 37, lava[4]).set_px(24, 50, lava[3]);
    }
    plate(c, Canvas(64, 72).rect(14, 14, 24, 44, INK), iron, {.2, 12, lies});
    for (int x : {12, 39})
      for (int y : {12, 59}) c.set_px(x + 1, y + 1, iron[1]).set_px(x, y, iron[5]);
    c.rect(11, 18, 1, 36, iron[1]);
    c.rect(32, 30, 4, 4, INK).rect(32, 30, 4, 1, iron[1]).rect(33, 40, 2, 2, iron[1]);
    for (int y = 18; y < 54; y++) // the side that faces the heart glows
      for (int x = 4; x < 12; x++) {
        // Heat fades from 1 at the inner edge to 0 at x 11, and to .55 of that at the top. At y
        // 36, x 6 gives .71 and is solid; x 8 gives .43 and only every other pixel is painted.
        double heat = (1 - (x - 4) / 7.) * (.55 + .45 * (1 - abs(y - 36) / 18.));
        if (heat > .5 || (heat > .3 && (x + y) % 2)) c.set_px(x, y, lava[heat > .75 ? 5 : heat > .5 ? 3 : 2]);
      }
    for (int i = 0; i < 4; i++) {
      int y = 16 + 11 * i;
      c.rect(21, y - 1, 5, 9, "#a8602a").rect(22, y, 1, 7, GOLD);
      c.set_px(23, y + i % 3, GOLD).set_px(24, y + 1 + 3 * (i % 2), GOLD).set_px(21, y + 5, GOLD);
    }
    if (!hot) return c;
    Canvas glow = c;
    for (int y = 0; y < 72; y++)
      for (int x = 0; x < 64; x++)
        if (c.filled(x, y) && !(c.filled(x - 1, y) && c.filled(x + 1, y) && c.filled(x, y - 1) && c.filled(x, y + 1)))
          glow.set_px(x, y, lava[4]);
    return glow;
  });
}

// fight turns wheel, squeeze changes wide, and place derives the blocks from those two, so nothing
// else needs to move them. Broken blocks keep their place, and the hole they leave goes round with
// the wheel.
struct Ringwright : SpaceBoss {
  double spark = 2.5, clench = 9, pour = 6, reforge = 14, ember = 12;
  double wheel = 0, wide = WIDE; // how far it is turned, and how wide it is
  int sense = 1;
  Slot heart;

  void place(BossPart &p) override {
    p.aim = wheel + p.index * TAU / BLOCKS;
    p.pos = pos + polar(p.aim, wide);
  }

  void fight() override {
    keep(520, 55, 0, 0, 40);
    // In radians a second: a full turn takes about 16.5 seconds, or 11.4 once hurt. sense is 1 or
    // -1 and gives the direction.
    double rate = (hurt ? .55 : .38) * sense;
    switch (_state) {
    case "clench_wind"_s:
      rate *= .3;
      then("clench", CLENCH, {"impact", 2, .4});
      break;
    // _state_time runs down, and squeeze wants the time gone by.
    case "clench"_s: squeeze(CLENCH - _state_time); break;
    default:
      if (due(clench, hurt ? 10 : 13)) go("clench_wind", 1.5, {"powerup", -8, .5});
    }
    wheel += rate * dt;
    // Scaling the chance by dt makes it turn about once in nine seconds on average, whatever the
    // length of a step.
    if (hurt && rnd.chance(dt / 9)) sense = -sense;

    if (in("") && due(spark, hurt ? 2.6 : 3.4)) { // between the blocks, and where one is missing
      const BoltSpec hot{.damage = 7, .lifetime = 4.5, .color = "#ffb04a"};
      // Half a block's angle, 22.5 degrees, puts these eight bolts midway between blocks. Each
      // broken block adds one along its own lane, so with two gone ten bolts fly.
      ring_of(BLOCKS, wheel + .5 * TAU / BLOCKS, GAP, 230, hot);
      for (BossPart *p : parts)
        if (p->broken) shot(pos + polar(p->aim, GAP), p->aim, 230, hot);
      play({.snd = {{"blaster", -8, .4}}}, pos);
    }
    double to = angle(way);
    // This sits outside the switch, so the balls come during a clench too.
    if (part < .6 && due(pour, 8))
      for (double off : {-.5, .5})
        shot(pos + polar(to, GAP), to + off, 90,
          {.damage = 10, .lifetime = 8, .color = "#ff7a2a", .style = "ball", .heavy = true, .homing = .5});
    if (due(reforge, 16)) regrow(0, 40, GOLD, {"powerup", -10, .8});
    if (hurt && due(ember, 22) && escorts.size() < 2)
      for (int i = 0; i < 2; i++) escort("ember_drone", pos + polar(rnd.real(0, TAU), WIDE + 90));
  }
  // It strikes whom the wheel passes over as it closes.
  void squeeze(double since) {
    // The old width tells closing from holding and opening, and marks where this step's sweep
    // began.
    double before = wide;
    // From 150 to 72, a pause, and back: .175 seconds in, half of the closing is done and the
    // wheel is 111 wide.
    wide = since < CLOSES ? mix(WIDE, CLENCHED, since / CLOSES)
      : since < HOLDS     ? CLENCHED
                          : mix(CLENCHED, WIDE, clamp((since - HOLDS) / (CLENCH - HOLDS), 0, 1));
    // The band covers the whole step, so a fast wheel can't jump over anyone: closing from 111 to
    // 107 strikes between 77 and 141. Only distance counts, so standing in the gap of a missing
    // block doesn't help. strikes_once comes last, so that a miss doesn't use up the blow.
    if (wide < before && far > wide - REACH && far < before + REACH && strikes_once()) {
      harm(16, foe->pos);
      foe->velocity += ::aim(pos, foe->pos) * 420;
    }
    // Ends on the exact width, as the last step may stop a little short of it.
    if (then("", 0)) wide = WIDE;
  }

  bool warns() const { return in("clench_wind"); }
  Heading look() override {
    return upright(heart.show("ringwright's heart", {beat(6, 4), in("clench_wind", "clench")}, paint_heart));
  }
  Heading look(const BossPart &p) override {
    // draw_under blinks by the same beat, so blocks and warning rings flash together.
    return heading(
      "ringwright's block", {warns() && !p.broken && beat(10, 2) == 0, p.broken}, p.aim, HEADINGS, paint_block);
  }
  void draw_under(Pen &p) override {
    bool lit = warns() && beat(10, 2) == 0;
    // The rings stand at 42 and 180, the innermost and outermost distances that squeeze can
    // strike.
    if (warns()) // where the wheel will pass
      for (double r : {CLENCHED - REACH, WIDE + REACH}) p.ring({}, r, {1, .27, .25, lit ? .85 : .45}, 2);
    p.ring({}, wide, fade(FIRE, lit ? .75 : .3), 2);
    // The spoke stops 24 short of the block's middle. That leaves 86 when wide but only 8 when
    // clenched, and then the running spark is skipped.
    double span = wide - 24 - GAP;
    for (BossPart *b : parts) {
      if (b->broken) continue;
      Vec2 along = polar(b->aim);
      for (double r = GAP; r <= wide - 24; r += 10) p.rect({along * r, Vec2{2, 2}}, {1, .78, .38, .55});
      if (span <= 20) continue;
      // Rounding down to tens makes the spark hop from dot to dot of its spoke; the index staggers
      // the spokes.
      double run = std::floor(mod((warns() ? 220 : 110) * t + 37 * b->index, span) / 10) * 10;
      for (auto [size, c] : {std::pair{6, fade(FIRE, .3)}, {4, fade(BRIGHT, .85)}, {2, Color(1, 1, .9)}})
        p.rect({along * (GAP + run) - Vec2{size / 2, size / 2}, Vec2{size, size}}, c);
    }
    int pulse = beat(warns() ? 8 : 3, 4);
    p.disc({}, 58 + 3 * pulse, {1, .5, .18, .05 + .02 * pulse})
      .disc({}, 48 + 2 * pulse, {1, .5, .18, .1 + .04 * pulse});
  }
};
const Rows<SpaceBossRow> here{space_boss<Ringwright>(SHEET)};
// The name after the dot is the part_hull of SHEET; change both together.
const Rows<DataKey> keys{
  {"great.block_hull", "points"},
};
const Rows<GameState::Past> past{
  {"trophy_anvilwarden", "trophy_ringwright", "items"}, {"space_boss_anvilwarden", "space_boss_ringwright", "flags"}};
} // namespace
