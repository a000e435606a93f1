// What lives in a room beside creatures: plants that answer whoever walks by, small animals that flee from him. But for
// a hive, none of it matters to a fight. A kind is a file that ends with a row of Decor; its colours stand in the sheets
// of the worlds. It places itself by on_floor(), takes fright by scare(), and draws pictures of letters, many small
// things in a node.
#pragma once
#include "engine/render/particles.hpp"
#include "game/fx/fx.hpp"
#include "game/side/props/decor.hpp"

struct Sow {                 // which places do
  double chance = 1;         // of each that would
  Range apart = 8;           // px from one to the next
  double rise = 4, over = 8; // the ground rises less than that over so many px
  int open = 1;              // free cells above it, or below a ceiling
  double patch = 0;          // in patches of about so many px
};
std::vector<Vec2> on_floor(const DecorRoom &r, Rng &rng, const Sow &how);
// The same under natural ceilings, each place in the middle of its cell, `apart` counted across.
std::vector<Vec2> on_ceiling(const DecorRoom &r, Rng &rng, const Sow &how);

// For what walks: a place so many px along a floor.
inline double length(const Contour::Run &run) { return double(run.ys.size()) * 4; }
Vec2 along(const Contour::Run &run, double s);

struct Shy { // px
  double near = 0;
  double shot = 0;    // of the explorer's shots
  double running = 0; // of himself when he runs
  double high = 0;    // so far above and below; 0 stands for a circle
};
// The nearest of the explorer and his shots within `near`.
std::optional<Vec2> threat(Vec2 at, double near);
std::optional<Vec2> scare(Vec2 at, const Shy &how); // what to flee from

// Pictures in letters, a to f through these colours. They look to the right.
using Letters = std::vector<const char *>;
std::vector<Texture> poses(const char *name, const Ramp &colors, const std::vector<Letters> &letters);
// One of them with its feet here; -1 faces left. What is `sunk` into the ground doesn't show.
void stand(Draw &d, const Texture &pose, Vec2 feet, int face = 1, Color tint = {}, int sunk = 0);

// Insects and birds: toward a place, turning there by a share of `rate` in a second.
struct Flier {
  Vec2 pos, vel;
  void fly(Vec2 to, double speed, double rate, double dt) {
    Vec2 way = to - pos;
    vel = mix(vel, way.length() > speed ? unit(way) * speed : way, clamp(rate * dt, 0, 1));
    pos += vel * dt;
  }
};

struct Living : Node { // many small things in one node, in the room's pixels
  Ramp colors;
  Rect seen; // what to move and draw: the view with a rim
  void settle() override { look(); }
  void frame(double) override { look(); }

private:
  void look() { seen = camera() ? camera()->seen().grow(48) : Rect{}; }
};

int wind(const Level &l); // the way it blows here: -1 to the left, 0 once its gale has dropped for good
// Loose things that meet the ground: moves one, and answers what it struck, with its speed as it came.
std::optional<Touch> tumble(Vec2 &at, Vec2 &speed, double fall, double dt);
