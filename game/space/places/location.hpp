// A place in a star system: what one can hail, and land on. Its record in the system's file says all about it.
#pragma once
#include "engine/render/kept.hpp"

struct Location : Node {
  Value info;
  double radius = 100;
  Material globe; // of a planet or moon; nothing else has a shader here
  double t = 0;   // seconds since the ship came
  bool hailed = false;
  std::string id() const { return info("id", ""); }
  std::string name() const { return info("name", ""); }
  std::string kind() const { return info("kind", "planet"); }
  Color color() const { return info("color", Color()); }
  Color accent() const { return info("accent", Color("#888888")); }
  bool world() const { return among(kind(), "planet moon"); } // one dives down to it, and rises from it
  double hail_range() const { return info("hail_reach", radius + 260); }
  bool holds(Vec2 at) const { return distance(at, pos) <= radius + 20; } // a click there means it
  void enter() override;
  void frame(double dt) override;
  void draw(Draw &d) override;

private:
  Kept _picture; // of the globe
};
void draw_name(Draw &d, const Location &of); // in its own pixels
Rect name_box(const Location &of); // in the view: below it or above, or nothing where the instruments lie over both

// What a place is made of, by its kind: const Rows<PlaceKind> here{{"station", add_station}};
struct PlaceKind {
  const char *key;
  void (*build)(Location &to);
};
// What hangs on it, if its record has the key, and that isn't false: {"queue", "station", add_queue}. In their order
// they lie over one another.
struct Dressing {
  const char *key, *kinds;
  void (*add)(Location &to, const Value &how);
  double order = 0;
  bool always = false; // every such place has it
};
