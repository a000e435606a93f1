// A posed body and its picture in the making, for the painters of people.
#pragma once
#include "game/fx/figure.hpp"

namespace PIXEL {
struct Build { // pixels; lean in radians
  const char *name = "";
  double thigh = 6.5, shin = 6.5, torso = 8;
  double upper = 5;                    // the upper arm; the forearm is half a pixel shorter
  int back = -3, front = 3, belly = 0; // the edges of a townsperson's torso, and how far it bulges
  double lean = 0, stoop = 0;          // how much further forward the head sits
};

// All places are whole pixels from the origin. Painters see no other numbers of a pose, and the texture's key is made
// of these: equal keys are equal pictures, and a slow movement steps from pixel to pixel instead of trembling.
struct Joints {
  struct Limb {
    Vec2 root, joint, end;
  };
  Vec2 hip, shoulder, head;
  Limb far_leg, near_leg, far_arm, near_arm;
  Vec2 aim, sway;           // one of the directions of an 8 pixel square; the wind in steps of two pixels
  int lean = 0, recoil = 0; // lean in eighths
  int flutter = 0;          // which way cloth in the wind waves
  int shear(double y) const { return int(std::lround(std::sin(lean / 8.) * (hip.y - y))); } // of a row of the torso
};
Joints joints(const Build &build, const Pose &pose);
Vec2 snap_aim(Vec2 aim);
Vec2 gun_shoulder(Vec2 aim); // from where a weapon is held out: further forward when it points up, clear of the face

using Stamp = std::vector<const char *>; // letters, see Canvas::stamp
struct Piece {                           // a head, a hat, a gun: where it goes, and its rows
  const char *name;
  int x, y;
  Stamp rows;
};
template <class T, size_t N> const T *named(const T (&list)[N], std::string_view name, const T *otherwise = nullptr) {
  for (const T &i : list)
    if (name == i.name) return &i;
  return otherwise;
}

Canvas::Palette palette(const Look &look); // the same letters for everybody
// Eyes are two pixels of dark lid E over the white e and the iris i. Shut, the lid comes down.
Canvas::Palette with_eyes(Canvas::Palette palette, std::string_view eye);

struct Figure {
  Joints at;
  Canvas::Palette palette;
  Canvas c{SIZE, SIZE, ORIGIN};

  Color ink(char letter) const;
  void stamp(const Stamp &rows, Vec2 corner) { c.stamp(rows, palette, int(corner.x), int(corner.y)); }
  void put(const Piece &p, Vec2 from) { stamp(p.rows, from + Vec2{p.x, p.y}); }
  void leaning(const Stamp &rows, double x, double y); // rows of the torso
  // What f paints lies over the rest and throws a line of shadow on it: an arm would be lost on the coat without one.
  template <class F> void part(F f) { part(.5, f); }
  template <class F> void part(double shadow, F f) {
    Canvas under = std::exchange(c, {SIZE, SIZE, ORIGIN});
    f();
    lay(under, shadow);
  }

  void arm(const Joints::Limb &l, const char *inks); // the upper arm, its light, the forearm, the hand, its light
  void leg(
    const Joints::Limb &l, const char *inks, int thick, double boot); // cloth, its light; the boot's dark to light
  void head(const Piece &head, std::string_view eye);
  void loose_hair(std::string_view style); // what hangs from the head and moves
  Canvas finish(const Look &look);         // the outline, or a ghost's shape

private:
  void lay(Canvas &under, double shadow);
};

const Piece &side_head(std::string_view style), &front_head(std::string_view style);
void hold(Canvas &c, const Pose &pose, Vec2 hand, Vec2 aim); // the weapon
const Build &folk_build(std::string_view name);
Canvas paint_folk(const Joints &at, const Look &look, const Pose &pose);
Canvas paint_suit(const Joints &at, const Look &look, const Pose &pose); // the hero, and those in plain suits
Canvas paint_suit_front(const Look &look, const Pose &pose);
} // namespace PIXEL
