/*
 * Makes clouds of gas that a vent breathes out, and lets one burning cloud light the next. Vent
 * counts down, then puff() calls firedamp(), which adds a Cloud to the vent's parent. The Cloud
 * drifts and thins by itself until a shot or a neighbour's blast calls use(), which does no more
 * than start a fuse; step() runs the fuse down and calls burst(). Because of that pause a chain
 * goes off cloud by cloud and not inside one call.
 */
#include "game/fx/effects.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/calls.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/shelter.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr Color HAZE = "#d8e070";
constexpr double FUSE = .05, THIN = .15;

Canvas paint_puff(const int *k) { // size, one of two
  int r = 6 * k[0];
  Canvas c(2 * r + 3, 2 * r + 3, {r + 1, r + 1});
  for (int y = -r; y <= r; y++)
    for (int x = -r; x <= r; x++) {
      double far = std::hypot(x, 1.25 * y) / r;
      if (far > 1 || PIX::dither(x + 2 * k[1], y) > 1.6 * (1 - far) + .1) continue;
      Color now = far > .6 ? darken(HAZE, .25) : HAZE;
      if (y < -.4 * r && far > .55 && far < .85) now = lighten(HAZE, .3);
      c.set_px(x, y, fade(now, .22 + .28 * (1 - far)));
    }
  return c;
}

// A cloud that any shot of his sets off, and that sets off others.
struct Cloud : Machine, Gas {
  // lit counts the seconds on the fuse; below 0 it isn't burning.
  double age = 0, lit = -1;
  int seed = int(fx_rnd.whole(0, 996));
  Cloud() { key = "firedamp", z = 3; }
  // Grows in over .5 s and fades over the last 1.5 s. With a life of 5.5 it is above THIN, and so
  // can be lit, from about .08 s to 5.27 s.
  double thick() const { return clamp(age / .5, 0, 1) * clamp((life - age) / 1.5, 0, 1); }
  bool works() const override { return lit < 0 && thick() > THIN; }
  Vec2 heart(Vec2 near) const override { return toward(pos, near, radius); }
  void use() override {
    if (works()) lit = 0;
  }
  void step(double dt) override {
    age += dt;
    // A lit cloud neither moves nor dies of age. In steps of .02 s it bursts on the third, at .06.
    if (lit >= 0) {
      if ((lit += dt) > FUSE) burst();
      return;
    }
    pos += drift * dt;
    drift = toward(drift, {0, -6}, 30 * dt);
    // Comes after the pull upward, which would otherwise set it creeping into the rock again.
    if (drift.y < 0 && level()->solid_at(pos - Vec2{0, .55 * radius})) drift.y = 0; // under a ceiling
    if (age >= life) return free();
    // A thinner cloud is a smaller target: with radius 40 a shot must pass within 34 px at full
    // thickness, within 17 px at half.
    for (Shot *s : player_shots)
      if (s->weapon_id != "seam_charge" && s->passed(pos) < .85 * radius * thick() && aimed(s->impact())) return use();
  }
  void burst() {
    free();
    double reach = 1.15 * radius;
    explosion(pos, 1.6 * radius, "#ffb040");
    explosion(pos + Vec2{fx_rnd.real(-10, 10), -8}, .9 * radius, "#fff0a0");
    play({.snd = {{"explosion", -4, .85}},
           .smoke = {8, 40, 0, "#4a4040", {0, -10}},
           .burst = {{.tex = "ember",
             .amount = 24,
             .lifetime = 1,
             .radius = .6 * radius,
             .spread = 70,
             .speed = {60, 180},
             .gravity = {0, 120},
             .colors = {Color{}, "#fff0a0", "#ffb040", "#e05a10", {"#5a2010", .5}},
             .z = 5}}},
      pos);
    // sheltered() spares only the player; creatures, clouds and kegs hear of the blast either way.
    if (!sheltered(pos)) strike(Shape::circle(reach), pos, {.player = 1, .hazard = true});
    tell_creatures("firedamp", pos, reach, damage);
    // This only lights their fuses. Its own lit is 0 or more by now, so it can't light itself
    // again if it is still in the list.
    for (Machine *m : machines_of("firedamp", pos, radius)) m->use();
    for (Machine *m : machines_of("kegs", pos, reach + 16)) m->use();
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    for (int i = 0; i < 4 && thick() > 0; i++) {
      double a = seed + 1.7 * i + age * (.35 + .07 * i) * (i % 2 ? -1 : 1);
      // A radius of 40 gives sizes 4, 3, 3 and 3. Whole sizes from 3 to 12 in two forms make 20
      // pictures at most.
      int size = int(clamp(std::floor(radius * (.62 - .07 * i) / 6), 3, 12));
      p.blit("firedamp", {size, i % 2}, paint_puff, Vec2{std::cos(a), .6 * std::sin(a)} * (.32 * radius), 0,
        fade({}, thick() * (i ? .7 : .85)));
    }
    if (lit >= 0) p.disc({}, radius, fade("#fff0a0", .7));
  }
};

Canvas paint_vent(const int *k) { // k: it hisses
  const Ramp &slate = PIX::ramp_colors("slate");
  Ramp crust = hue_ramp("#c8b840", 4);
  Canvas c(30, 20, {15, 10});
  for (int x = -12; x <= 12; x++)
    for (int y = int(std::lround(2.4 * abs(x) / 6. - 5)); y < 1; y++) c.set_px(x, y, slate[y < -1 ? 3 : 2]);
  c.rect(-6, -2, 13, 2, k[0] ? Color("#8a8a30") : Color("#08080c")).rect(-6, 0, 13, 1, "#08080c");
  for (int x : {-8, -7, -6, -4, 2, 5, 6, 7}) c.set_px(x, -3, crust[size_t(x + 8) % 4]);
  return c.outline(INK);
}

// A crack in the floor that breathes it out.
struct Vent : Machine {
  double every = 5, wait = 0, hiss = 0;
  void read(const Spot &s) { pos = s.at + Vec2{0, TILE / 2}, z = 1; }
  void enter() override {
    wait = rnd.real(1, every);
    PFX::emitter(*this, {0, -5},
      {.tex = "smoke",
        .amount = 3,
        .lifetime = 2.5,
        .preprocess = 2.5,
        .rect = {5, 1},
        .spread = 15,
        .speed = {6, 14},
        .grow = {.3, 1},
        .colors = PFX::fade_in_out("#d8d07a", .18)});
  }
  // pos lies on the edge between two cells; 1 px up makes cell_of() pick the vent's own and not
  // the one below.
  void settle() override { pos = level()->floor_at(cell_of(pos - Vec2{0, 1})); }
  bool works() const override { return hiss > 0; }
  void step(double dt) override {
    hiss -= dt;
    if ((wait -= dt * pace) > 0) return;
    wait = every + rnd.real(-.8, .8);
    puff(1);
  }
  // Leaves wait as it is, so its next breath still comes on time. The cloud is 48 px instead of
  // 40.
  void use() override { puff(1.2); }
  void puff(double size) {
    hiss = .6;
    play({.snd = {{"hiss", -8, {.9, 1.1}}}, .near = 700}, pos);
    PFX::burst(*parent(), pos - Vec2{0, 5},
      {.amount = 10,
        .lifetime = .35,
        .rect = {6, 1},
        .spread = 25,
        .speed = {60, 140},
        .gravity = {0, 300},
        .colors = {"#fff0a0", "#e8c84a", "#8a7a3a"},
        .z = 2});
    // Two clouds within 140 px are enough, whichever vent they came from; with those about, a
    // breath only hisses.
    int near = 0;
    for (Machine *m : machines) near += m->key == std::string_view("firedamp") && distance(m->pos, pos) < 140;
    if (near < 2) firedamp(*parent(), pos + Vec2{rnd.real(-4, 4), -34}, {40 * size, 5.5, {rnd.real(-8, 8), -36}});
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    p.blit("gas_vent", {works()}, paint_vent);
    if (works())
      drift(5, 2.6, now.live, [&](int i, double k) {
        p.rect({3 * k * std::sin(7 * now.live + i), -6 - 34 * k, 2, 2}, fade("#e8f090", .7 * (1 - k)));
      });
  }
};
const Rows<Legend> here{letter<Vent>("g", "vents", "a vent that breathes out gas; shots set it off")};
} // namespace

// Assigns just the Gas part, so age, lit and seed keep their starting values. The cloud frees
// itself, so don't hold on to the reference.
Machine &firedamp(Node &room, Vec2 at, const Gas &gas) {
  return room.add<Cloud>([&](Cloud &c) { static_cast<Gas &>(c) = gas, c.pos = at; });
}
