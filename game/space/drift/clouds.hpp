// Clouds that hide, burn or jam, and black holes.
#pragma once
#include "engine/render/draw.hpp"

struct Hazard : Node {
  Value info; // its record in the system's file
  bool hole = false;
  double radius = 800;      // of a cloud, or of a black hole's horizon
  Vec2 pull(Vec2 at) const; // px/s each second; none of a cloud
  bool holds(Vec2 at) const { return distance(at, pos) < radius; }

  void enter() override;
  void step(double dt) override;
  void draw(Draw &d) override;

private:
  Material _look;
  double _t = 0, _tick = 0, _rumble = 0, _side = 0;
  bool _warned = false;
  void warn_once(const std::string &text), add_air(), add_gas();
  void step_hole(double dt), step_cloud(double dt);
};
inline Group<Hazard> hazards{"space_hazard"};
