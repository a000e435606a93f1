// The painted scenes of the story. A panel of data/story.json names one by its "art"; a file paints some and ends with
// their rows:
//   void rift(const View &v) { v.pic(world, {-170, 18}).light({0, 5}, {40, 90}, VIOLET); }
//   const Rows<Tableau> here{{"rift", rift, {{.tex = "px2", .amount = 90, .radius = 260, .ring = true}}}};
#pragma once
#include "game/fx/particles.hpp"
#include "game/fx/pen.hpp"

constexpr Color FROST = "#9fe8ff", FIRE = "#ffab4a", GLEAM = "#fff4d6", GOLD = "#e8c46a", TEAL = "#7fffd4";

struct Moment {
  double t = 0;                // seconds since the panel was shown
  double lasting = 0;          // and since the picture was, which may stay for several panels
  int panel = 0;               // its number in the cutscene
  std::string cutscene, words; // whose panel it is; what it says, with "{tally}" still in it
  std::string before = {};     // what the panel before it showed
};

// A pen in art pixels, each two by two on the screen, over a sky of stars. 0, 0 is the heart of the picture; the text
// lies below row 120. A scene depends on the moment alone: nothing is remembered from frame to frame.
struct View : Pen, Moment {
  static constexpr Rect ALL{-320, -136, 640, 360};
  View(Draw &d, const Moment &m) : Pen(d), Moment(m) {}
  int turn(double fps, int count) const { return int(t * fps) % count; } // which picture of an animation
  Pen here(Vec2 spot) const { return room(floor(spot)); } // for small things drawn round their own middle
  // A soft oval of light that melts away in steps. Its alpha is that of the middle.
  const View &light(Vec2 at, Vec2 half, Color c) const;
  // A picture as wide as the whole view, or as a part of it that is seen from nearby.
  const View &backdrop(const char *name, Paints painter) const;
};

Texture ice_disc(int r), fire_disc(int r), fire_glow(int r), jungle_disc(int r); // worlds from afar; what glows on one
Texture skid_flight(const View &v, int length);                                  // Skidbladnir under way
Texture own_ship(const View &v, int length); // and whatever else the explorer flies by now
// Daylight from a hole above, and the dust in it: from near this column at the top, wider and further right below.
void light_shaft(const View &v, double x, double top, double bottom, double strength);
// Stars that rush past who falls or climbs.
inline const Emit STREAKS{.tex = "spark_long",
  .amount = 30,
  .lifetime = 1.2,
  .dir = {-.894, .447},
  .spread = 2,
  .speed = {240, 400},
  .align = true,
  .colors = PFX::fade_in_out("#c8d8ff", .45)};
inline const Emit GOLDEN_MOTES{.tex = "mote",
  .amount = 40,
  .lifetime = 6,
  .spread = 25,
  .speed = {8, 24},
  .colors = PFX::fade_in_out(GOLD, .6),
  .add = true};
inline const Emit SNOWFALL{.tex = "flake",
  .amount = 40,
  .lifetime = 9,
  .dir = {.4, 1},
  .spread = 25,
  .speed = {8, 22},
  .colors = PFX::fade_in_out("#e8f6ff", .6)};

struct Tableau {
  const char *key;
  void (*paint)(const View &v);
  // What drifts through it, in screen pixels, its own pixels doubled. Without a radius or rect it comes from
  // everywhere, otherwise from the heart of the picture.
  std::vector<Emit> drifting = {};
  int zoom = 1; // 2: seen from nearby, in pixels twice as large, so that people fill it
};

// One of them with its sky, its particles and the dark that it emerges from: all of a panel but the text.
struct Picture : Node {
  std::string art;
  Moment moment;
  double dark = 1;                                             // how much of it is still covered
  const Tableau *tableau() const { return row<Tableau>(art); } // none: only the sky
  void enter() override;
  void frame(double dt) override;
};
