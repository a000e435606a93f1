// Bosses that live in a room's water, sand or lava. Their mark may stand ashore, where what they leave can be reached.
#pragma once
#include "game/side/bosses/boss.hpp"
#include "game/side/machines/waters.hpp"

struct Swimmer : Boss {
  Waters *sea = nullptr; // nothing in a room without any
  double lo = 0, hi = 0; // its shores
  double line() const { return sea->y; }
  double in_sea(double x, double shore) const {
    return hi - lo < 2 * shore ? (lo + hi) / 2 : clamp(x, lo + shore, hi - shore);
  }
  bool over_sea(double x, double shore = 0) const { return x > lo - shore && x < hi + shore; }
  void spray(double x, int n, Range across, Range up, const ShotSpec &s); // to both sides, where it breaks the surface

  void settle() override;
  void step(double dt) override;
  bool begin() override { return sea; }

protected:
  double _deep = 60;     // it waits so far below the surface
  Vec2 _open_at{-6, 20}; // rock from so far to so far below the surface is shore
};
