// The windswept upland: what rolls, what rides the wind, and what puts its horns against it.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"

namespace {
// The crag ram lowers its horns and runs until it meets a wall, which brings stones down, or a ledge.
constexpr Anatomy CRAG_RAM = "walker color #8a7a62 belly #c8b898 glow #e0e0ff w 48 h 36 len 13 tall 7.5 lift 5 legs 2 "
                             "leg stout head horn back quills back plates tail club mottle .3 hump 4 taper .3 seed 97";
// A run of 9 at speed 340 would carry it some 3000, so in practice the ground ends the rush and
// not the clock.
const Rush BUTT{.run = 9, .speed = 340, .edge = Rush::ENDS, .runs = {"dash", -6, .7}};
const ShotSpec STONE{.lifetime = 2.4, .color = "#a08a70", .radius = 5, .look = "stone", .fall = 900};

// Time left in the daze. The behaviour counts it down, and both the drawing and the hit factor
// read it.
struct Dazed {
  double left = 0;
};
// Crawl does the walking and the rushing; this only watches for the moment when a rush ends, and
// adds the daze and the stones. While dazed, it skips crawl altogether, so no new rush can begin.
void butt(Creature &c) {
  double &dazed = c.own<Dazed>().left;
  if (dazed > 0) {
    dazed -= c.dt;
    c.stop();
    return c.slide();
  }
  // Must be read before crawl, which may end the rush: only a rush that was on before and is over
  // after counts as just ended.
  bool ran = c._rush > 0;
  crawl(c);
  if (!ran || c._rush > 0) return;
  // A wall stuns it for 1.6; a rush that ended in any other way, as at a ledge, costs it only .5
  // and brings down no stones.
  dazed = c.blocked() ? 1.6 : .5;
  if (!c.blocked()) return;
  play({.snd = {{"impact", -4, .8}}, .punch = {4. * c.direction, 0}}, c.pos);
  for (int i = 0; i < 4; i++) { // off a ledge, if there is one over it
    // Looks upward from the ram's own height to the chosen start, 140 to 180 above. If a roof is
    // in between, the stone starts 10 below it and not inside or beyond the rock.
    Vec2 under = c.at(-rnd.real(4, 40), 0), from = under - Vec2{0, rnd.real(140, 180)};
    if (auto roof = ray(under, from)) from.y = roof->at.y + 10;
    c.fire(from, {rnd.real(-20, 20), 60}, STONE);
  }
}

// Works on a copy, as the head's height is the one thing that varies. The levels are 0 for
// walking, 3 for lowered to charge and 4 for dazed.
Canvas paint_ram(const int *k) { // step; how low its head is
  Anatomy a = CRAG_RAM;
  a.head_y = k[1];
  return a.paint(k[0], k[1] == 3 ? 4 : 0);
}
void draw_ram(Creature &c, Pen &p) {
  bool dazed = c.own<Dazed>().left > 0;
  int low = dazed ? 4 : c._rush > 0 || c._brace > 0 ? 3 : 0, step = int(c._t * (c._rush > 0 ? 14 : 7)) % 4;
  // A dazed ram is held at step 0, so its legs stand still while the stars go round.
  p.blit("crag_ram", {dazed ? 0 : step, low}, paint_ram, CRAG_RAM.stand(c));
  if (dazed) p.stars({12, -22}, 9, 3, 3, 5 * c._t, "#fff2b0");
}

// The wind rolls the tumbler before it, and tosses it.
struct Spin {
  double angle = 0;
};
void tumble(Creature &c) {
  double push = gale(c.pos); // also while he shelters from it
  // Below a push of 30 the tumbler keeps its own way and turns at walls. Above it the wind sets
  // the direction every time, and a turn at a wall would be undone at once.
  bool blown = abs(push) > 30;
  if (blown) c.direction = sign(push);
  // A push of 100 makes 50 + 160 = 210 out of its own speed of 50. The wind also adds to the
  // height of its tosses below.
  c.drive(c.direction * (c.speed + 1.6 * abs(push)), 400);
  if (c.on_floor && c.chance(1.5)) c.velocity.y = -220 - abs(push);
  c.slide();
  if (c.blocked() && !blown) c.direction = -c.direction, c.velocity.x = 40 * c.direction;
  // Distance over radius, the 11 being half its width of 22, so it rolls without slipping: a full
  // turn takes about 69 of ground.
  c.own<Spin>().angle += c.velocity.x * c.dt / 11;
}
// Gives the turn as one of 16 pictures, 0 to 15. The tumbler below multiplies it by an eighth of
// PI, so the two numbers must change together.
int turned(Creature &c) { return mod(int(c.own<Spin>().angle * -c.direction * 8 / PI), 16); }
Canvas tumbler(const Glimpse &m) {
  double turn = -m.mood * PI / 8;
  // The fixed seed throws the same straws in every picture, so that only the turn differs;
  // otherwise the ball would boil as it rolls.
  Rng dice(77);
  Ramp r = hide_ramp(m.color);
  Sketch s(44, 22);
  s.spot({0, 0}, 8, r[0]);
  for (int i = 0; i < 26; i++) {
    double a = dice.real(0, TAU) + turn, b = a + dice.real(1.2, 2.6), from = dice.real(5, 12), to = dice.real(5, 12);
    double bend = i % 2 ? 10 : 2; // every other one right through the ball
    s.line({polar(a, from), polar((a + b) / 2, bend), polar(b, to)}, r[size_t(1 + i % 3)]);
    if (i % 4 == 0) s.mark(polar(a, from + 2), r[4]);
  }
  for (int k = 0; k < 3; k++) s.spot(polar(turn + 2.1 * k, 7), 1.4, "#d8c890");
  return s;
}

Canvas gale_ray(const Glimpse &m) {
  // Readiness draws the wings in to .6 of their span. In the tail, each joint takes the wave a
  // phase later, so the beat travels down it.
  double beat = 7 * m.wave(), span = m.ready ? .6 : 1;
  Sketch s(72, 0, 24);
  s.limb({{10, 1}, {18, 2 + m.wave(1)}, {26, 1 + 2 * m.wave(2)}, {32, -1 + 2 * m.wave(3)}}, {3, 2, 1.5, 1}, m.color);
  s.slab({{-6, -1}, {4, -9 * span - beat}, {11, -7 * span - beat}, {9, 0}}, darken(m.color, .3));
  s.slab({{-16, -1}, {-9, -5}, {2, -5}, {12, 0}, {3, 4}, {-9, 4}}, m.color, .62)
    .line({{-14, 2}, {-5, 4}, {6, 3}}, "#d8e0e8");
  s.slab({{-8, 0}, {2, 11 * span + beat}, {9, 8 * span + beat}, {9, 1}}, lighten(m.color, .12), .6);
  for (int i = 0; i < 4; i++) s.mark({-5 + 4. * i, -3. + i % 2}, lighten(m.color, .5));
  return s.eye({-12, -1}, "#c8f0ff");
}

// The ram turns hits from the side it is rushing toward, and takes half as much again while dazed;
// its tell climbs from 0 to 1 as the brace runs down. The tumbler neither rushes nor turns when
// hit, since its direction belongs to the wind.
const Rows<Kind> kinds{
  {"crag_ram", &CRAWLER, 5, {34, 26}, "#c8bca4",
    {.speed = 40,
      .rush = &BUTT,
      .behave = butt,
      .draw = draw_ram,
      .blocks = [](Creature &c, const Impact &hit) { return c._rush > 0 && sign(hit.at.x - c.pos.x) == c.direction; },
      .hit_factor = [](Creature &c, const Impact &) { return c.own<Dazed>().left > 0 ? 1.5 : 1; },
      .tell = [](Creature &c) { return c._brace > 0 ? 1 - c._brace / BUTT.windup : 0; }}},
  {"gale_ray", &FLYER, 2, {30, 12}, "#5a6a8a", {.swoops = true, .draw = painted<gale_ray>}},
  {"tumbler", &CRAWLER, 2, {22, 22}, "#9a9080",
    {.speed = 50, .rushes = false, .turns_on_hit = false, .behave = tumble, .draw = painted<tumbler, turned>}}};
const Rows<CreatureSet> set{
  {"gale", {{'E', "tumbler"}, {'F', "gale_ray"}, {'G', "needle_cactus"}, {'H', "sedge_locust"}, {'J', "crag_ram"}}}};
} // namespace
