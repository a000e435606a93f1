// What both maps are drawn with: whole art pixels, each two by two on the view.
#pragma once
#include "engine/render/draw.hpp"
#include "game/fx/pix.hpp"

namespace map {
constexpr double PX = 2;
inline Vec2 snap(Vec2 at) { return floor(at / PX) * PX; }
inline int beat(double t) { return mod(int(3 * t), 2); } // what pulses does so together
inline Rect around(Vec2 middle, Vec2 size) { return {middle - size / 2, size}; }

void dot(Draw &d, Vec2 at, Color c, Vec2 size = {1, 1}); // size in art pixels, from its upper left
void picture(Draw &d, const Texture &t, Vec2 middle, Color tint = {});
void words(Draw &d, const std::string &text, Vec2 middle, int size, Color c); // outlined; middle of its first line
double length_inside(Rect r, Vec2 a, Vec2 b);                                 // of the line from a to b
} // namespace map
