// What both maps are drawn with: whole art pixels, each two by two on the view.
#pragma once
#include "engine/render/draw.hpp"
#include "game/fx/pix.hpp"

namespace map {
constexpr double PX = 2;
inline Vec2 snap(Vec2 at) { return floor(at / PX) * PX; }
inline int beat(double t) { return mod(int(3 * t), 2); } // what pulses does so together
inline Rect around(Vec2 middle, Vec2 size) { return {middle - size / 2, size}; }
double length_inside(Rect r, Vec2 a, Vec2 b); // of the line from a to b

void dot(Draw &d, Vec2 at, Color c, Vec2 size = {1, 1}); // size in art pixels, from its upper left
void picture(Draw &d, const Texture &t, Vec2 middle, Color tint = {});
void words(Draw &d, const std::string &text, Vec2 middle, int size, Color c); // outlined

// Signs of the system's map. Sizes are pixels of the view, but for a blip's and an orb's art pixels.
void blip(Draw &d, Vec2 at, int r, Color c);                             // a square in ink
void orb(Draw &d, Vec2 at, int r, Color c);                              // a lit ball
void glyph(Draw &d, Vec2 at, const std::string &key, Color c, int beat); // "wreck", "station_gate"; a blip for others
void arrow(Draw &d, Vec2 at, double turn, Color c);
void orbit(Draw &d, Vec2 middle, Vec2 body, Color c); // brightest where the body is
void brackets(Draw &d, Vec2 at, double half, Color c);
void ring(Draw &d, Vec2 middle, double r, Color c, bool dashed = true);
void remnant(Draw &d, Vec2 middle); // what a star threw off when it became a pulsar
} // namespace map
