// The sky of a star system: what lies behind the flight, each thing at its own distance. It works in pixels of the
// view. A system's "sky" names what hangs in its far distance; the same word may also change its suns (star.hpp).
//   const Rows<FarSky> here{{"river", river, .55, 1, {0, 150}}, {.key = "lamps", .draw = lamps}};
#pragma once
#include "engine/render/draw.hpp"
#include "game/fx/pix.hpp"

constexpr Color SPACE = "#04050b";
constexpr Vec2 SKY_TILE{2048, 1280}; // it repeats
constexpr double FAR_AWAY = .012;    // how much of the view's way the farthest things go along

struct Sky {
  Vec2 cam, speed; // the view's middle in the world, and how fast that moves
  double t = 0, warp = 0;
  std::string id; // the system's
  Color tint;
  // Where a place of the tile shows now.
  Vec2 at(Vec2 place, double factor, Vec2 tile = SKY_TILE) const {
    Vec2 p = place - cam * factor;
    return {mod(p.x, tile.x), mod(p.y, tile.y)};
  }
  Rng dice(const char *what) const { return Rng(hash(id + "|" + what)); } // the same on every visit
};
void tiled(Draw &d, const Texture &t, Vec2 at, Color tint = {}, Vec2 tile = SKY_TILE); // each copy that is in view
inline void dot(Draw &d, Vec2 at, double side, Color c) { d.rect({at, Vec2{side, side}}, c); }

struct FarSky {
  const char *key;        // a system's "sky"
  Paints paint = nullptr; // a picture, by a seed of the system's own; it hangs a little above the view's middle,
  double alpha = 1, size = 1;
  Vec2 lift = {};                                           // or so far from there
  void (*draw)(Draw &d, const Sky &sky, Vec2 at) = nullptr; // anew each frame; `at`: the picture's corner
  double order = 0;
  static constexpr bool SHARED_KEYS = true; // a sky may have several, one before the other
};
void draw_far(Draw &d, const Sky &sky, const std::string &kind);
void draw_lightning(
  Draw &d, const Sky &sky, Vec2 place, Vec2 at, const Texture &cloud); // in a nebula; `at`: its middle

// Gas: the shades of a ramp, ever denser, after nothing at all. For `pick`.
Ramp gas(const Ramp &colors, double alpha, double step);
double cloud(double x, double y, int seed, double cell, int octaves = 4); // 0 to 1, mostly about a half
double ridge(double v, double sharp); // 1 where v is a half: the edges between clouds are threads
void sink(Image &image, double by, double alpha, bool lamps = false); // into the distance; lamps stay bright

struct Hue {
  double h = 0, s = 0, v = 0;
  Hue(double h, double s, double v) : h(mod(h, 1.)), s(s), v(v) {}
  explicit Hue(Color c);
  operator Color() const;
};

// Slowly churning gas over the colour of space; also behind the maps. Nothing without screen effects.
std::optional<Material> deep_sky(Color tint, const std::string &key, double strength = .3);
