// Suns. They circle the middle that the system names, burn ships that come near, and tint the edge of the view before
// they do. What a sky adds to its suns is a row: const Rows<StarLayer> here{{"rays", 2, add_rays}};
// With "" for its key it is asked for every sun, and may go by what the system's document says of it all,
// sector()->system("sky", ""), or of this sun, s.info("radius", 120.).
#pragma once
#include "engine/render/kept.hpp"

struct Star : Node {
  Value info;                       // of this one, in the system's "stars"
  double radius = 120, shown = 120; // its heat goes by the first; a pulsar shows much smaller
  double orbit = 0, period = 300, phase = 0;
  Vec2 center;
  Color color, corona;
  Material globe;
  bool pulsar = false;
  Value donor; // another sun, whose gas it draws to itself
  double t = 0;
  std::string name() const { return info("name", ""); }
  double beam() const { return TAU * t / 6.5; } // where a pulsar's beam points; the other one points back
  Rect name_box() const;                        // in the view; nothing where the instruments lie over it
  void enter() override;
  void step(double dt) override;
  void frame(double dt) override;
  void draw(Draw &d) override;

private:
  double _heat = 0; // seconds until it burns again
  Kept _ground;
  void place(), burn(), glare();
};
inline Group<Star> stars{"space_star"};
Vec2 orbit_place(Vec2 center, double orbit, double phase, double t, double period);
Material small_star(const Star &of, double radius, double side); // for maps

struct StarLayer {
  const char *key; // a system's "sky", or "" for every sun
  double order;
  void (*add)(Star &to);
  static constexpr bool SHARED_KEYS = true;
};
