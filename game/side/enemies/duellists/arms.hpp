// What other hunters carry, whether they fight against the explorer or beside him. They look toward +x, and 0, 0 is the
// belt.
#pragma once
#include "game/fx/figure.hpp"
#include "game/fx/pen.hpp"

namespace arms {
void shield(const Pen &p, Vec2 top = {9, -18}, double high = 31);  // Oskar Hale's, nearly as tall as he is
void coil(const Pen &p);                                           // Sefa Wren's cord
void blade(const Pen &p, Vec2 hilt = {5, -3}, Vec2 tip = {21, 9}); // Hakon Grey's
// Vey Sallow flies.
void harness(const Pen &p, double t, bool dives = false);
Pose flying(double t, Vec2 velocity, Vec2 aim, bool dives = false);
} // namespace arms
