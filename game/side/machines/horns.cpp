/*
 * A shot starts a blast of a few seconds, then a pause in which the horn can't be sounded.
 * in_blast() describes the widening stretch of air before the mouth, and first_in() gives each
 * point in it to one horn, so that pushes don't add up. step() counts the times down and moves
 * whoever is there: creatures at a fixed speed, the player through wind on a floor and through his
 * velocity in the air.
 */
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double BLAST = 2.4, WIND = 1.4, PUSH = 540, HALF = 48, WIDENS = .06;
constexpr double ON_FOOT = 270, FOOTING = .55; // px/s; what a floor leaves of any wind
constexpr Color WHITE = "#ffffff";

Canvas paint_plinth(const int *) { // its foot is at 0
  Canvas c(44, 56, {22, 50});
  c.rect(-3, -40, 6, 24, tone(PIX::ramp_colors("metal"), .35, .3));
  c.rect(-16, -18, 32, 18, tone(material_ramp("#4a3420"), .5, .2, .2)).rect(-16, -18, 32, 3, "#7a5a38");
  for (int y : {-12, -8, -4}) c.rect(-14, y, 28, 1, "#2a1c10");
  return c.outline(INK);
}
Canvas paint_horn(const int *) { // it blows to the right; its mouth is 30 px ahead
  const Ramp brass = material_ramp("#c89a40");
  Canvas c(80, 68, {30, 34});
  c.poly({{-10, -5}, {4, -7}, {18, -13}, {30, -26}, {30, 26}, {18, 13}, {4, 7}, {-10, 5}},
    [&](
      double, double dy, int x, int y) { return pick(brass, .62 - .45 * dy + (abs(dy + .45) < .08 ? .3 : 0), x, y); });
  c.rect(28, -27, 4, 54, brass[1]).rect(28, -27, 1, 54, brass[5]).rect(8, -9, 2, 18, brass[1]);
  c.disc(-10, 0, 6, tone(brass, .45, .3, .3)).rect(30, -6, 3, 12, tone(hue_ramp(KNOB), .6, 0, .4));
  return c.outline(INK);
}

// A great horn. Shot at, it blows all before it away, and holds up whoever is falling there.
struct Horn : Machine {
  int way = 1;
  double reach = 16 * TILE, blast = 0, cool = 0, push = 0;

  static Site site(const Rec &r) {
    double n = r.i(3, 16), x = r.r(2) < 0 ? r.i(0) - n : r.i(0);
    return {{{x, r.i(1) - 2, n + 1, 3}}, {{r.i(0), r.i(1) + 1, 1, 1}}, {{x, r.i(1) - 2, n + 1, 3}}, Site::FLIES};
  }
  void read(const Rec &r) { pos = r.foot(), z = -1, way = r.r(2) < 0 ? -1 : 1, reach = TILE * max(r.i(3, 16), 1); }
  void enter() override { knob({9. * way - 25, -66, 50, 52}); }
  Vec2 mouth() const { return pos + Vec2{30 * way, -40}; }
  bool works() const override { return blast > 0; }
  Vec2 heart(Vec2) const override { return mouth(); }
  void use() override {
    if (blast > 0 || cool > 0) return;
    blast = BLAST, push = 0;
    play({.snd = {{"thunder", -4, .45}, {"growl", -2, .35}}, .kick = .2}, mouth());
  }
  // HALF + WIDENS * along gives 48 px above and below at the mouth, and 60 px at 200 px from it.
  bool in_blast(Vec2 at) const {
    double along = (at.x - mouth().x) * way;
    return works() && along > -10 && along < reach && abs(at.y - mouth().y) < HALF + WIDENS * along;
  }
  // The first horn in machines whose blast covers the point wins. The cast relies on the key:
  // whatever shares it must be a Horn.
  bool first_in(Vec2 at) const { // where two of them blow, one has its way
    for (Machine *m : machines)
      if (m->key == key && static_cast<Horn *>(m)->in_blast(at)) return m == this;
    return false;
  }
  void step(double dt) override {
    cool = max(cool - dt, 0);
    if (!works()) return;
    // The pause begins when the blast ends, so at least 2.4 + 1.4 = 3.8 s lie between two shots
    // that sound it.
    if ((blast -= dt) <= 0) blast = 0, cool = WIND;
    if (rnd.chance(30 * dt))
      PFX::burst(*parent(), mouth() + Vec2{10. * way, fx_rnd.real(-20, 20)},
        {.tex = "puff",
          .amount = 1,
          .lifetime = reach / 700,
          .dir = {way, 0},
          .spread = 8,
          .speed = {600, 760},
          .colors = {{1, 1, 1, .35}, {.9, .95, 1, .2}, {1, 1, 1, 0}},
          .z = 3});
    for (Creature *c : enemy)
      if (first_in(c->pos) && !c->happened("horn", mouth(), reach, 0) && !c->boss())
        c->velocity.x = 400 * way, c->shift({400 * way * dt, 0}); // also those that walk on against it
    Player *p = player();
    bool blown = p && first_in(p->pos);
    bool slides = blown && p->on_floor;
    // On a floor push builds up to 270 px/s in about .17 s, and off it it drops to 0. from keeps
    // the value before, so in the air it is above 0 just on the first step.
    double from = std::exchange(push, slides ? toward(push, ON_FOOT, 1600 * dt) : 0);
    if (!blown) return;
    if (slides) {
      // Divided by FOOTING because the floor leaves .55 of it: 270 / .55 = 491 comes out as 270.
      p->wind += way * push / FOOTING * carries(p->pos, way);
      return;
    }
    if (from) p->velocity.x = clamp(p->velocity.x + way * from, -PUSH, PUSH); // over an edge as fast as he came to it
    p->velocity.x = toward(p->velocity.x, way * PUSH, 2400 * dt);
    // Brakes a fall to 40 px/s but leaves a jump alone, whose velocity is negative.
    if (p->velocity.y > 40) p->velocity.y = toward(p->velocity.y, 40, 3000 * dt);
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    p.dir = way;
    Vec2 shake = works() ? Vec2{std::round(d.rnd.real(-1.5, 1.5)), std::round(d.rnd.real(-1.5, 1.5))} : Vec2{};
    p.blit("horn|plinth", {}, paint_plinth, {0, -22}).blit("horn|bell", {}, paint_horn, Vec2{10, -40} + shake);
    if (!works()) return way_mark(p, {44, -40}, {reach, -40});
    for (int i = 0; i < 14; i++) {
      double far = mod(700 * now.live + 97 * i, reach),
             spread = (HALF + WIDENS * far) * (-.85 + 1.7 * mod(.37 * i, 1.));
      p.line({30 + far, -40 + spread}, {30 + far + 40, -40 + spread * 1.02}, fade(WHITE, .4 * (1 - far / reach)), 2);
    }
  }
};
const Rows<RoomSetting> here{
  each<Horn>("horns", "x y way>=-1<=1 reach>=1<=60?: a shot sounds them, and they blow all before them away")};
} // namespace
