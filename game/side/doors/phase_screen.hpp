// A screen of violet light, solid to all but a dash. The one who dashes ignores the screens of the room, tells those he
// is in, and sees to it that he comes out again.
#pragma once
#include "engine/physics/physics.hpp"
#include "game/side/room/impact.hpp"

struct PhaseScreen : Body, Hittable {
  bool top_end = false, bottom_end = false; // of its column
  double _ripple = 0;
  void enter() override;
  Rect rect() const { return {pos - Vec2{16, 16}, {32, 32}}; }
  void phased(); // somebody is passing through
  void take_hit(const Impact &hit) override;
  void step(double dt) override;
  void frame(double dt) override { _ripple = toward(_ripple, 0, 1.8 * dt); }
  void draw(Draw &d) override;
};
inline Group<PhaseScreen> phase_screens{"phase_screen"};
bool screen_ahead(Vec2 from, double way); // who dashes so far would pass one
