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
  int flutter;      // which way cloth in the wind waves
  int shear(double y) const { return int(std::lround(std::sin(lean / 8.) * (hip.y - y))); } // of a row of the torso
};
Body pose_body(const Build &build, const Pose &pose);
Vec2 snap_aim(Vec2 aim);
Vec2 gun_shoulder(Vec2 aim); // from where a weapon is held out: further forward when it points up, clear of the face

using Stamp = std::vector<const char *>; // letters, see Canvas::stamp

// A head's palette with its eyes: two pixels of dark lid E over the white e and the iris i. Shut, the lid comes down.
Canvas::Palette with_eyes(Canvas::Palette palette, std::string_view eye);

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

  void arm(const Body::Limb &l, const char *inks); // the upper arm, its light, the forearm, the hand, its light
  void leg(const Body::Limb &l, const char *inks, int thick, double boot); // cloth, its light; the boot's dark to light
  void head(const Stamp &rows, std::string_view eye, Vec2 at);
  void loose_hair(std::string_view style); // what hangs from the head and moves
  Canvas finish(const Look &look);         // the outline, or a ghost's shape

private:
  void lay(Canvas &under, double shadow);
};

Canvas::Palette palette(const Look &look);
const Stamp &side_head(std::string_view style), &front_head(std::string_view style);
void hold(Canvas &c, const Pose &pose, Vec2 hand, Vec2 aim); // the weapon
const Build &folk_build(std::string_view name);
Canvas paint_folk(const Body &body, const Look &look, const Pose &pose);
Canvas paint_suit(const Body &body, const Look &look, const Pose &pose); // the hero, and those in plain suits
Canvas paint_suit_front(const Look &look, const Pose &pose);
