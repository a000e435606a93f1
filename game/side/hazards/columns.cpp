/*
 * Makes basalt columns that shoot up out of the floor. basalt_column finds the foot, which may be
 * that of a column already standing there, and adds a Column to the room. From then on its step
 * leads it by the clock t through warning, rise, stand and sinking, until it frees itself. The
 * height up, worked out there, also places the deck one stands on and decides how much of the
 * picture is drawn.
 */
#include "game/side/machines/calls.hpp"

namespace {
constexpr double WIDE = 30, RISE = .16, SINK = 60;

Canvas paint_column(const int *k) { // k: its height
  int h = k[0];
  Canvas c(38, 2 * h + 8, {19, h + 4}), mask(38, 2 * h + 8, {19, h + 4});
  plate(c, mask.poly({{-15, 0}, {-15, -h + 4}, {-9, -h}, {9, -h}, {15, -h + 4}, {15, 0}}, INK),
    material_ramp("#3c3f4a"), {.grain = .3});
  for (int x : {-8, 6}) c.line({x, -h + 2}, {x, 0}, "#22242c").line({x + 1, -h + 2}, {x + 1, 0}, "#5a5e6c");
  for (int y = -h + 22; y < -6; y += 26) c.line({-15, y}, {15, y + 2}, "#1a1c22");
  return c.rect(-9, -h, 18, 2, "#8a94a4").rect(-7, -h + 6, 2, 12, "#5a9a7a").outline(INK);
}

// A pillar that shoots up out of the floor, lifts who is above it, stands for a while and sinks back.
struct Column : Machine {
  double height = 96, stand = 3.2, tell = .7, t = 0, up = 0;
  double from = 0; // so high stands one already, out of which it grows
  Column() { key = "columns", z = 9; }
  void enter() override {
    body = &deck(*this, {-WIDE / 2, 0, WIDE, height}, false);
    // Nothing to bump into until it breaks through.
    body->shapes[0].on = false;
  }
  bool works() const override { return up > 0; }
  void step(double dt) override {
    double was = up;
    t += dt;
    if (t < tell) {
      // About 18 puffs a second, whatever the length of a step.
      if (rnd.chance(18 * dt))
        PFX::dust(*parent(), pos + Vec2{fx_rnd.real(-15, 15), -2 - from}, {.85, .9, .95, .6}, 1, 30);
      return;
    }
    // With the usual numbers it is half up, 48, at .78 seconds, full at .86, and sinks from 4.06
    // on, which takes 1.6 seconds.
    up = t < tell + RISE + stand ? mix(from, height, min((t - tell) / RISE, 1)) : up - SINK * dt;
    if (up <= 0) return free();
    // True only in the step in which it breaks through, so the blow falls once.
    if (!was) {
      z = 1; // until then its mark showed over high grass
      play({.snd = {{"stone_break", -4, .7}}, .dust = {8, 120, 0, "#5a5c64"}, .kick = .15}, pos - Vec2{0, from});
      // Reaches from 20 above the new top to 10 below the old one: for a height of 96 out of the
      // bare floor, from -116 to 10.
      strike(Shape::box(WIDE + 20, height - from + 30, {0, -(height + from) / 2 - 5}), pos,
        {.player = 1, .from = pos + Vec2{0, 20 - from}, .fling = {0, -620}});
      body->shapes[0].on = true;
    }
    // The body is held by its middle, so this puts its top at -up.
    body->move_to({0, height / 2 - up});
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    if (t < tell) {
      double k = t / tell;
      p.floor_mark({0, -from}, WIDE / 2, k, {.8, .9, 1});
      for (int i = 0; i < 3; i++) {
        // Bubbles climb 26 and fade to nothing on the way, then start again at the bottom.
        double y = -mod(50 * t + 9 * i, 26.);
        p.disc({-8 + 8 * i, y - from}, 2 + 2 * k, {1, 1, 1, .25 * (1 + y / 26)});
      }
    }
    if (up <= 0) return;
    Texture all = sprite("column", {int(height)}, paint_column); // as much of it as is out of the floor
    double shown = std::ceil(up) + 1;
    // Takes the picture from its top row down and cuts it off at the floor, so the column seems to
    // slide out of it.
    d.part(all, {0, 3, all.w(), shown}, {-19, -shown, all.w(), shown});
  }
};
} // namespace

void basalt_column(Node &room, Vec2 foot, double height, double stand, double tell) {
  double from = 0;
  // Looks for a standing column under the foot and takes the one with the lowest base. The new one
  // starts from that base and out of it: called on top of a 96 column, it grows from 96 to 192. A
  // third call leaves it at 192, since twice the height is the limit.
  for (Machine *m : machines_of("columns", foot, 2 * height))
    if (Column *under = as<Column>(m); under && under->up > 0 && abs(under->pos.x - foot.x) <= WIDE / 2)
      if (double top = under->pos.y - foot.y; top > from) from = top, foot.x = under->pos.x;
  foot.y += from;
  room.add<Column>([&](Column &c) {
    c.pos = foot, c.from = from, c.height = max(from, min(from + height, 2 * height)), c.stand = stand, c.tell = tell;
  });
}
