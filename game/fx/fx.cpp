/*
 * Makes a node that hands its age to a drawing and frees itself when its life is over.
 */
#include "game/fx/fx.hpp"

namespace {
struct Shown : Node {
  Fx how;
  Drawing drawing;
  double t = 0, was = 0;

  void enter() override { was = now.live; }
  void frame(double dt) override {
    // Real time is the growth of now.live since the last frame, so `was` must be renewed each
    // time.
    t += how.real ? now.live - was : dt;
    was = now.live;
    if (how.life > 0 && t >= how.life) free();
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    drawing(p, t);
  }
};
} // namespace

Node &fx(Node &parent, Vec2 at, Fx how, Drawing drawing) {
  return parent.add<Shown>([&](Shown &n) {
    n.pos = round(at);
    n.z = how.z;
    n.blend = how.add ? ADD : MIX;
    n.redraw_hz = how.rate;
    n.how = how;
    n.drawing = std::move(drawing);
  });
}
