// Worlds as seen from space: a lit globe in whole pixels, turning in steps. Each world has a shader of its own, made of
// a frame that all share, of the text of its one style, and of those of the features that its record names.
#pragma once
#include "engine/render/kept.hpp"

// The ground. Its text is the body of a function that sees
//   vec3 p, pc   the place on the turning ground and in the turning clouds, both of length 1; p.y is the latitude
//   float lum    the light there, -1 to 1; below 0 it is night
//   vec3 s       the world's own offset into all noise;  float g  a grain of one pixel, -.5 to .5
// and sets `int m`, the column of the palette (at first 2), and `float bump`, more or less light.
// Also at hand: hash3, noise3, fbm, ridge, cloud, crater, chart (longitude and latitude) and the words of noise.glsl.
struct GlobeStyle {
  const char *key; // what a record's "look" says, in small letters
  const char *ground;
  const char *worlds = "";                // those that have it without saying so, by id
  std::vector<const char *> palette = {}; // eight; "!" before a colour: it glows
  bool dyed = false;                      // in the colours of the world's record, if that has any
  double air = 4;                         // pixels of it round the globe
  double clouds = 0;                      // how dense they must be to throw shadows; 0: never
  const char *water = "";                 // columns that mirror the sun: "0 1"
  const char *glows = "5";                // columns that no night darkens
  const char *has = "";                   // features that come with it
};

// What lies on the lit globe, in order; a record's key of the same name asks for it. Its text is the body of a function
// that changes `vec3 c`, the colour of the pixel. Beside what the ground sees it has vec3 n (where the pixel faces),
// vec3 t (the same, before the world's turn), vec2 d (pixels from the middle), int m and float D (the pixel's dither).
// Words for it: lit (a light factor), away and around (from a place on the ground), seg (from a line), vec4 accent.
constexpr double OVER_AIR = 100; // from this order on it lies over the world's air, too
struct Feature {
  const char *key;
  double order;
  const char *pass = "";
  const char *needs = "";                                    // inputs and functions of its own
  void (*set)(Material &globe, const Value &info) = nullptr; // what its inputs hold
  bool still = false;                                        // such a world doesn't turn
  bool lively = false;                                       // it moves by `time`, more often than worlds turn
  // Of worlds that are no balls. `shape` runs for each pixel: it may move `d`, and set `bool solid` and `airy` (is
  // there ground, is there air round it) and `vec4 front` (what hides all that). `form` may then turn n and t, and
  // change lum.
  const char *shape = "", *form = "";
};

const GlobeStyle &globe_style(const Value &info); // by "look", then by id; a moon's or a rocky one's otherwise
Vec2 sunward(Vec2 at, double radius); // where the light of a body comes from: its system's sun, or the upper left
Material make_globe(const Value &info, double radius);
Vec2 globe_size(const Material &globe); // of the rectangle that it is drawn in
void draw_globe(Draw &d, const Material &globe, Vec2 middle = {}, double size = 1, Color tint = {});
void show_globe(Draw &d, const Node &of, Kept &picture, const Material &globe); // the same in space, in its middle
void turn_globe(Material &globe, const Value &info, double t); // to where it stands after so many seconds
// A small copy for maps and windows: {radius 8, air at most 1}. It keeps its light, its colours and its features.
Material shrink(Material globe, double radius);
Material fit(Material globe, double side); // as large as a square of so many pixels holds
