// What passes behind a window onto space: ships now and then, and where something went wrong, somebody who drifts.
#pragma once
#include "game/side/props/windows.hpp"

struct Passing : Node {
  Rect box; // the opening
  bool drift = false, has_planet = false;
  std::shared_ptr<LayerPicture> planet;
  void show_ship(double at = 0), show_body(double at = 0); // from there on its way, 0 to 1
  bool ship_passes() const { return _ship.at >= 0; }
  bool body_passes() const { return _body.at >= 0; }

  void enter() override;
  void frame(double dt) override;
  void draw(Draw &d) override;

private:
  struct Pass {
    double at = -1, wait = 0, high = 0, spin = 0;
    int dir = 1, length = 0;
    bool go(double dt, double secs);
  };
  Pass _ship, _body;
  void draw_ship(Draw &d, Vec2 shift) const;
};
inline Group<Passing> space_window{"space_window"};
