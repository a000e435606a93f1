// A posed body and a picture of it in the making, for the painters of people.
#pragma once
#include "game/fx/figure.hpp"

struct Build { // pixels; lean in radians
  double thigh = 6.5, shin = 6.5, torso = 8, neck = 6.5;
  double upper = 5;                    // the upper arm; the forearm is half a pixel shorter
  int back = -3, front = 3, belly = 0; // the edges of a townsperson's torso, and how far it bulges
  double lean = 0, stoop = 0;          // the head sits so much further forward
  double sole = 12.5;                  // the ankles of straight legs below the origin
};

// All places are whole pixels from the origin. Painters use nothing else of a pose, and the texture's key is made of
// the same numbers: equal keys are equal pictures, and a slow movement steps from pixel to pixel instead of trembling.
struct Body {
  struct Limb {
    Vec2 root, joint, end;
  };
  Vec2 hip, shoulder, head;
  Limb far_leg, near_leg, far_arm, near_arm;
  Vec2 aim, sway;   // one of the directions of an 8 pixel square; the wind in steps of two pixels
  int lean, recoil; // lean in eighths
  int shear(double y) const { return int(std::lround(std::sin(lean / 8.) * (hip.y - y))); } // of a row of the torso
};
Body pose_body(const Build &build, const Pose &pose);
Vec2 snap_aim(Vec2 aim);

using Stamp = std::vector<const char *>; // letters, see Canvas::stamp

struct Figure {
  const Body &b;
  Canvas::Palette palette;
  Canvas c{PIXEL::SIZE, PIXEL::SIZE, PIXEL::ORIGIN};

  Color ink(char letter) const;
  void stamp(const Stamp &rows, Vec2 at) { c.stamp(rows, palette, int(at.x), int(at.y)); }
  void leaning(const Stamp &rows, double x, double y); // rows of the torso
  // What f paints lies over the rest, with a line of shadow round it: an arm would be lost on the coat without one.
  template <class F> void part(F f, double shadow = .5) {
    Canvas under = std::exchange(c, {PIXEL::SIZE, PIXEL::SIZE, PIXEL::ORIGIN});
    f();
    lay(under, shadow);
  }

private:
  void lay(Canvas &under, double shadow);
};

Canvas::Palette hero_palette(const Look &look);
const Stamp &hero_head(std::string_view style);
Stamp with_eyes(const Stamp &head, std::string_view eye);
Canvas paint_hero(const Body &body, const Look &look, const Pose &pose);
Canvas paint_hero_front(const Look &look, const Pose &pose);
