/*
 * A hit or another machine's blow lights a fuse; when step() has burnt it down, blow() strikes all
 * around and calls use() on kegs, firedamp and crates in reach, so one keg can set off a row.
 * light() is the one way in, and fuse tells whether it is lit: 0 or more means yes.
 */
#include "game/fx/effects.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/shelter.hpp"

namespace {
constexpr double BLAST = 92, FUSE = .7;
enum Look { DRUM, POWDER, GOURD };
constexpr Color SHELL[] = {"#a83a2a", "#4a3a2a", "#8aa040"};

Canvas paint_keg(const int *k) { // look, lit
  Canvas c(34, 46, {17, 23}), mask(34, 46, {17, 23});
  switch (k[0]) {
  case DRUM:
    dome(c, mask.rect(-11, -14, 22, 28, INK), material_ramp("#b8402e"), 7);
    for (int y : {-11, 9}) c.rect(-11, y, 22, 2, "#7a2a20");
    c.rect(
      -11, -4, 22, 7, [](double, double, int x, int y) { return mod(x + y, 8) < 3 ? Color(INK) : Color("#e0c040"); });
    c.rect(-4, -17, 8, 3, "#6a6a74");
    break;
  case POWDER:
    dome(c, mask.poly({{-8, -14}, {8, -14}, {11, -4}, {11, 4}, {8, 14}, {-8, 14}, {-11, 4}, {-11, -4}}, INK),
      material_ramp("#6a5238"), 7);
    for (int y : {-10, -1, 8})
      c.rect(-11, y, 22, 2, [](double dx, double, int, int) { return mix(Color("#5a5a66"), "#1e1e24", .5 + .5 * dx); });
    c.disc(0, 4, 4, "#d8c8a0").rect(-1, 2, 2, 3, KNOB);
    break;
  case GOURD:
    fill_ball(c, {0, 2}, {12, 12}, material_ramp("#8aa040"));
    for (int x : {-6, 0, 6}) c.line({x, -7}, {x * 1.3, 0}, "#5a7a2a").line({x * 1.3, 0}, {x, 12}, "#5a7a2a");
    c.rect(-1, -15, 2, 6, "#4a6a2a").disc(0, 3, 3, k[1] ? Color("#fff0a0") : Color("#ff8a30"));
  }
  if (k[0] != GOURD) c.line({2, -15}, {5, -19}, "#8a7a5a").dot({5, -20}, KNOB);
  return c.outline(INK);
}

// A barrel of something that goes off soon after it was hit, and takes others with it.
struct Keg : Machine {
  double fuse = -1; // below 0: not lit
  Look look = GOURD;

  static Site site(const Rec &r) { return {{{r.i(0), r.i(1), 1, 1}}, {{r.i(0), r.i(1) + 1, 1, 1}}}; }
  void read(const Rec &r) { pos = r.foot() - Vec2{0, 14}, z = 1; }
  void enter() override {
    if (among(level()->look.theme, "station city ship") || level()->look.place == Place::WORKS ||
      level()->piece_rect("hull").w > 0)
      look = DRUM;
    // Comes last, so that a mine gets powder even where the test above chose the drum; with
    // neither it stays a gourd.
    if (level()->look.theme == "mine") look = POWDER;
    body = &target(
      *this, {-11, -14, 22, 28},
      [this](const Impact &hit) {
        // A freezing hit doesn't light it, nor one for which aimed() is false.
        if (hit.effect != "freeze" && aimed(hit)) light(FUSE);
      },
      1 | 4);
  }
  void settle() override {
    // Sets it on the first ground met between 48 px above and 54 px below its middle, 14 px being
    // half its height; with no ground there it stays put.
    if (auto floor = ray(pos - Vec2{0, 48}, pos + Vec2{0, 54}, 1, {.skip = body}))
      pos.y = floor->at.y - 14, body->reshape();
  }
  // Shorter than after a hit, and random, so kegs caught in the same blast go off at different
  // moments.
  void use() override { light(rnd.real(.15, .3)); }
  bool works() const override { return fuse >= 0; }
  void light(double secs) {
    // Further hits neither shorten nor restart a fuse that burns.
    if (works()) return;
    fuse = secs;
    Audio::play("ignite", -6, 1.3), Audio::play("hiss", -10, 1.6);
  }
  void step(double dt) override {
    if (!works()) return;
    if (rnd.chance(20 * dt)) PFX::sparks(*parent(), pos - Vec2{0, 18}, "#ffd060", {0, -1}, 1, 90, 40);
    if ((fuse -= dt) < 0) blow();
  }
  void blow() {
    free(); // nobody lights it again
    explosion(pos, 46, "#ffb040");
    for (int i = 0; i < 4; i++)
      explosion(pos + Vec2{fx_rnd.real(-26, 26), fx_rnd.real(-26, 10)}, fx_rnd.real(14, 22), "#ff8a3a");
    play({.snd = {{"explosion", 0, .85}}, .smoke = {10, 50, 0, "#5a5048"}, .kick = .4}, pos);
    PFX::debris(*parent(), pos, SHELL[look], 12, 260, 600, true);
    strike(Shape::circle(BLAST), pos, {.creature = 12, .shove = {1, -.7}, .touch = true, .anew = true});
    // The player is spared where sheltered() holds, and has the smaller circle: .75 * 92 = 69 px,
    // against 92 for creatures.
    if (!sheltered(pos)) strike(Shape::circle(.75 * BLAST), pos, {.player = 1});
    // Reach in multiples of BLAST: about 129 px for kegs, 92 for firedamp and 147 for crates.
    for (auto [key, reach] : {std::pair{"kegs", 1.4}, {"firedamp", 1.}, {"crates", 1.6}})
      for (Machine *m : machines_of(key, pos, reach * BLAST)) m->use();
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    // Flips 14 times a second, and 28 times in the last .3 s.
    p.flash = works() && int((fuse < .3 ? 28 : 14) * now.live) % 2;
    double throb = works() ? 1 + .08 * std::sin(30 * now.live) : 1;
    p.pic(sprite("keg", {look, works()}, paint_keg), {}, 0, {}, throb);
  }
};
const Rows<RoomSetting> here{each<Keg>("kegs", "x y: go off soon after they were hit")};
} // namespace
