// Light and wear by the place in the room: rock darkens away from the air, pools throw their light on it, blotches and
// grime lie over it, so that no two stretches of one material are alike.
#pragma once
#include "game/side/room/look.hpp"

struct GroundLight {
  GroundLight(const Grid &cells, const TerrainStyle &style, Color pool);
  // The pixel of the room as it is seen, and what of it glows. What is molten has not cooled.
  void fall_on(Rgba &color, Rgba &glow, int x, int y, bool molten) const;

private:
  int _seed;
  bool _built, _lava;   // a hull or a street; rock whose fissures have cooled in places
  double _step, _cold;  // how much darker each step inward, and how blue
  Vec2 _blotch{72, 72}; // long ones lie along beds
  struct Spot {
    float depth = 1, lava = 0, pool = 0;
  };
  PerCell<Spot> _spots;
  Color _pool;       // its light
  bool _lit = false; // there is some, of either kind
};
