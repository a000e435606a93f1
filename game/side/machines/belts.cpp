/*
 * A strip of floor that carries what stands on it by giving its body a surface speed. Use flips
 * way and frost sets cold; step then eases run towards the wanted speed and hands it to the body.
 * The distance rolled so far drives the pictures, so they slow down, stop and turn back with the
 * belt.
 */
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"

namespace {
constexpr double SPEED = 120, HIGH = 7, HUB = 18, AGAIN = .6;
enum Look { RUBBER, ORE, LOGS };

// Three spokes look the same after a third of a turn, so six pictures cover the whole motion.
Canvas paint_hub(const int *k) { // k: how far it has turned, of six
  const Ramp &m = PIX::ramp_colors("metal");
  Canvas c(16, 16, {8, 8});
  c.disc(0, 0, 5, tone(m, .55, .3, .3));
  for (int i = 0; i < 3; i++) c.line({0, 0}, polar(TAU * (i + k[0] / 6.) / 3, 4), m[1]);
  return c.disc(0, 0, 1, KNOB).outline(INK);
}

// A floor that runs. A shot at one of its ends turns it round, frost stops it for a while.
struct Belt : Machine {
  double wide = 0, run = 0, rolled = 0, cold = 0; // run: -1 to 1
  int way = 1;
  Toggle hubs;
  Look look = LOGS;

  static Site site(const Rec &r) {
    return {.open = {{r.i(0), r.i(1) - 1, r.i(2), 1}}, .rock = {{r.i(0), r.i(1), r.i(2), 1}}};
  }
  void read(const Rec &r) {
    // Pos is the middle of the strip, whose underside lies on the top edge of row y.
    wide = TILE * max(r.i(2), 2), pos = Vec2{r.i(0), r.i(1)} * TILE + Vec2{wide / 2, -HIGH / 2}, z = 1;
    // Begins at full speed instead of easing in.
    run = way = r.sign(3);
  }
  void enter() override {
    if (among(level()->look.theme, "station city")) look = RUBBER;
    if (level()->look.theme == "mine") look = ORE;
    double half = wide / 2, low = HIGH / 2;
    body = &target(
      *this, {-half, -low, wide, HIGH},
      [this](const Impact &hit) {
        // Frost comes first, so it works anywhere on the belt and never turns it round.
        if (hit.effect == "freeze") return freeze(hit.at);
        if (at_hub(hit) && hubs.turns(hit, AGAIN)) use();
      },
      1);
    // The ends slope over 8 pixels instead of standing upright.
    body->shapes = {Shape::poly({{-half, low}, {half, low}, {half - 8, -low}, {8 - half, -low}})};
    body->reshape();
  }
  // A shot from over the belt meets its top before the hub that it was aimed at.
  bool at_hub(const Impact &hit) const {
    double in = wide / 2 - HUB, x = hit.at.x - pos.x;
    // Extends a falling shot's line to the middle height of the belt. With wide = 160 the hub zone
    // starts at 62: a hit at x = 50, 3.5 above the middle, with velocity {300, 70} is aimed at 65
    // and counts.
    double aimed = hit.velocity.y > 0 ? x + hit.velocity.x * max(pos.y - hit.at.y, 0) / hit.velocity.y : x;
    // The outer limit rejects flat shots that would have passed well beyond the end.
    return abs(x) >= in || (abs(aimed) >= in && abs(aimed) <= wide / 2 + HUB);
  }
  void freeze(Vec2 at) {
    if (cold <= 0) Audio::play("ice_crack", -6, .8);
    PFX::sparkle(*parent(), at, "#bfe8ff", 8, 20);
    // A further hit renews the frost but does not add to it.
    cold = FROST;
  }
  void use() override {
    way = -way;
    Audio::play("switch", -6, .7), Audio::play("impact", -10, .6);
    for (int side : {-1, 1})
      PFX::sparks(*parent(), pos + Vec2{side * (wide / 2 - 8), -4}, "#ffd060", {0, -1}, 4, 120, 60);
  }
  bool works() const override { return abs(run) > .3; }
  void step(double dt) override {
    cold = max(cold - dt, 0);
    // Frost stops a full run in a sixth of a second; turning from 1 to -1 takes .8 seconds.
    run = toward(run, cold > 0 ? 0 : way, (cold > 0 ? 6 : 2.5) * dt);
    rolled += SPEED * run * dt;
    body->belt = {SPEED * run, 0};
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    // Each pattern repeats every 16 pixels, so the remainder is enough, and it stays in range when
    // rolled is negative.
    double half = wide / 2, low = HIGH / 2, from = -half + 8, to = half - 8, scroll = mod(rolled, 16.);
    p.poly({{-half - 1, low + 1}, {half + 1, low + 1}, {half - 7, -low - 1}, {7 - half, -low - 1}}, INK);
    Rect face(from, -low, to - from, HIGH);
    switch (look) {
    case RUBBER: // arrows say which way it runs
      p.rect(face, "#3a3c44").rect({from, -low, face.w, 2}, "#5f6274");
      for (double x = from + scroll; x < to - 6; x += 16) {
        // The arrows follow run, not way, so they flip when the belt really changes direction.
        double tip = run > 0 ? x + 5 : x, back = run > 0 ? x : x + 5;
        p.poly({{back, -2}, {tip, .5}, {back, 3}}, "#e0c040");
      }
      break;
    case ORE:
      p.rect(face, "#2e2a28");
      for (double x = from + scroll - 6; x < to - 10; x += 16)
        if (x > from) p.rect({x, -low, 12, 5}, "#6a5a48").rect({x, -low, 12, 1}, "#a08c6c").dot({x + 4, -1}, "#8ad0f0");
      break;
    case LOGS:
      for (double x = from + 4; x < to - 2; x += 8) {
        Vec2 at{x, 0};
        p.disc(at, 3.5, "#4a3420").disc(at, 2.5, "#8a6844").line(at, at + polar(rolled / 4, 3), "#d0ac7c");
      }
    }
    if (cold > 0) frost(p, {from, -low, face.w, HIGH}, cold / FROST);
    for (int side : {-1, 1}) p.blit("belt|hub", {int(mod(rolled / 5, 6.))}, paint_hub, {side * (half - 6), 1});
    int n = int(wide / TILE), lit = int(6 * now.live) % 3; // lights that chase the way it runs
    for (int i = 0; i < n; i++) {
      // Counts from the other end when the belt runs left, so that the chase goes left too.
      bool on = works() && (run > 0 ? i : n - 1 - i) % 3 == lit;
      p.rect({(i + .5) * TILE - half - 1, low - 1, 3, 2}, on ? Color("#ffd060") : Color("#4a4030"));
    }
  }
};
const Rows<RoomSetting> here{
  each<Belt>("belts", "x y tiles>=2<=200 dir>=-1<=1?: a floor that runs; y is the floor's own row")};
} // namespace
