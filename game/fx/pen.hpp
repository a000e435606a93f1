// Drawing that moves: creatures, bosses, machines, effects. A Pen draws shapes in a body's frame, in whole pixels, with
// the calls of Draw, which can follow one another:
//   p.poly({{-60, 20}, {-40, -30}, {50, -24}}, HIDE).limb(hip, knee, foot, 14, 9, HIDE).raw().disc({48, -12}, 3, EYE);
// The body looks toward +x; one that faces left is mirrored. See-through shapes never cover themselves.
#pragma once
#include "engine/render/draw.hpp"
#include "game/fx/pix.hpp"

struct Pen {
  Draw *d;
  int dir = 1;        // x times dir: -1 faces left
  int grid = 1;       // 2: blocks of 2 x 2 pixels
  bool flash = false; // hit: all that is solid is white
  int faces = 1;      // where its pictures look as they are painted; those of creatures to the left, -1
  Vec2 at;            // where the body's origin lies in the node's pixels: recoil, breath
  Vec2 home;          // where the node stands in its room
  Matrix frame;       // the body's turn
  // Of its pictures: what tints them all, how far a blow tips them, and where to keep the largest one, as it was drawn.
  Color wash;
  double tilt = 0;
  struct Shown {
    Texture tex;
    Vec2 at;
    bool mirrored = false;
  } *largest = nullptr;

  explicit Pen(Draw &d) : d(&d) {}
  Pen(Draw &d, const Node &of) : d(&d), home(of.pos) {}

  // The same pen, changed.
  Pen raw() const;                            // keeps colours in a hit flash
  Pen turned(Vec2 about, double angle) const; // adds to earlier turns
  Pen room(Vec2 origin = {}) const;           // for what stays in the room: neither moved nor mirrored

  // For who is half in the ground or water: what follows only shows inside, until an empty box ends it.
  const Pen &clip(Rect r) const;

  const Pen &rect(Rect r, Color c) const;
  const Pen &box(Rect r, Color c, double w = 1) const; // only its edge, inside r
  const Pen &dot(Vec2 at, Color c) const;              // one pixel
  const Pen &line(Vec2 a, Vec2 b, Color c, double w = 1) const;
  const Pen &path(const std::vector<Vec2> &points, Color c, double w = 1, bool closed = false) const;
  const Pen &disc(Vec2 at, double r, Color c) const;
  const Pen &ring(Vec2 at, double r, Color c, double w = 1) const;
  const Pen &arc(Vec2 at, double r, double from, double to, Color c, double w = 1) const;
  const Pen &poly(const std::vector<Vec2> &points, Color c) const;
  const Pen &text(std::string_view text, Vec2 at, const Ink &ink) const; // never mirrored
  // A picture by its middle, and one of a painter's (see `sprite`).
  const Pen &pic(const Texture &t, Vec2 at = {}, double angle = 0, Color tint = {}, double size = 1) const;
  const Pen &blit(const char *name, std::initializer_list<int> k, Paints painter, Vec2 at = {}, double angle = 0,
    Color tint = {}) const {
    return pic(sprite(name, k, painter), at, angle, tint);
  }

  // Parts of figures.
  const Pen &limb(const std::vector<Vec2> &points, double from, double to, Color c) const; // round, its width changing
  const Pen &limb(Vec2 hip, Vec2 knee, Vec2 foot, double from, double to, Color c) const {
    return limb({hip, knee, foot}, from, to, c);
  }
  // A leg from each hip down to the ground, walking by turns: `phase` is how far the walk is, `stride` 0 stands still.
  const Pen &legs(std::initializer_list<double> hips, double top, double ground, double phase, double stride, double w,
    Color c) const;
  const Pen &dome(Vec2 at, double half, double height, Color c) const; // flat below; hangs if height is negative
  const Pen &blob(Vec2 at, Vec2 half, Color c, double shag = 0, int n = 18) const; // an oval; `shag` makes it ragged
  const Pen &beads(Vec2 from, Vec2 to, int n, double r, Color c) const;
  const Pen &strands(Vec2 from, Vec2 to, int n, double length, double t, Color c, double w = 1) const; // hang and sway
  const Pen &eyes(Vec2 first, Vec2 step, int n, double r, Color c, Color shine) const;
  // On both sides of a figure that is seen from the front: corners, or root and tip, of the right one.
  const Pen &wings(const std::vector<Vec2> &right, Color c, Color edge) const;
  const Pen &feelers(Vec2 root, Vec2 tip, Color c, int barbs = 0) const;
  // Signs.
  const Pen &halo(Vec2 at, double r, Color c) const; // a soft glow; its alpha is that of the middle
  const Pen &stars(Vec2 at, double rx, double ry, int n, double angle, Color c) const; // circling a dazed head
  const Pen &floor_mark(Vec2 at, double half, double k, Color c) const; // a blow will fall here once k is 1

private:
  Vec2 cell(Vec2 v) const { return frame * v / grid; }
  const Pen &fill(Color c) const;
};
