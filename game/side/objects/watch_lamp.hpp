// The Watch's iron lanterns. What hates light smothers them, and a shot lights them again.
#pragma once
#include "engine/physics/physics.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/side/room/impact.hpp"

struct WatchLamp : Body, Hittable {
  bool lit = true;
  bool lights(Vec2 at) const { return lit && distance(at, pos) < 150; }
  void smother(double k); // how far it is put out; 1: altogether
  void snuff();
  void rekindle();

  void enter() override;
  void settle() override;
  void leave() override;
  void draw(Draw &d) override;
  void take_hit(const Impact &) override { rekindle(); }

private:
  double _chain = 0; // px up to the roof, if one is near
  double _gutter = 0, _began = fx_rnd.real(0, 5);
  PFX::Light *_flame = nullptr, *_ember = nullptr;
  void show();
};
inline Group<WatchLamp> watch_lamps{"watch_lamp"};
