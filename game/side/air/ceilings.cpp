// Lamps under ceilings, with their cones of light.
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/terrain/contour.hpp"

namespace {
// A place under a roof, high enough over a floor.
struct Ceiling {
  Vec2 at; // on its underside
  double floor;
};
// Looks down each column for rock with something not solid beneath it, so a column with several
// storeys gives several places, the highest first.
std::vector<Ceiling> ceilings(const Level &l, int highest) {
  std::vector<Ceiling> all;
  for (int x = 0; x < l.grid.w; x++)
    for (int y = 1; y < l.grid.h; y++) {
      if (!l.grid.is(x, y, ROCK) || l.grid.is(x, y + 1, SOLID)) continue;
      int floor = l.grid.floor_below(x, y + 1, highest);
      // The floor must be at least three rows below the rock, which leaves two or more open cells
      // between them.
      if (floor < y + 3) continue;
      Vec2 foot = l.floor_at({x, floor - 1});
      all.push_back({{foot.x, l.ceiling_line.y(foot.x, y)}, foot.y});
    }
  return all;
}

// Light in held steps, widening downward, its rim dithered.
Canvas paint_cone(const int *k) {
  int h = k[0];
  return Canvas(paint(72, h, [=](int x, int y) {
    double down = double(y) / h, half = 4 + 30 * down, off = abs(x - 35.5);
    bool odd = (x + y) % 2;
    if (off > half || (off > half - 2 && !odd)) return Color{1, 1, 1, 0};
    // Brightness is counted in steps of .025. Halfway down the middle it comes to about 3.4, so 3
    // steps are painted; where more than half a step is left over, every other pixel gets one
    // more.
    double steps = max(.13 - .09 * down - .04 * off / half, 0) / .025;
    return Color{1, 1, 1, .025 * (std::floor(steps) + (!odd && steps - std::floor(steps) > .5))};
  }));
}

struct Lamp : Node {
  Color color;
  int length = 0;
  bool failing = false;
  void enter() override {
    z = -1;
    blend = ADD;
    PFX::light(*this, 8, color, .8).pos = {0, 2};
  }
  void draw(Draw &d) override {
    // A failing lamp dims twice in quick succession every 2.78 seconds, for .1 and then .06
    // seconds.
    double t = mod(now.live, 2.78);
    bool out = failing && (t < .1 || (t > .18 && t < .24));
    d.pic(sprite("lamp_cone", {length}, paint_cone), Vec2{-36, 0}, fade(color, out ? .1 : 1));
  }
};

void hang_lamps(Level &l) {
  constexpr int APART = 6, MOST = 16;
  const RoomLook &look = l.look;
  // One word holds both colour and options: its first six characters are the colour, and
  // "everywhere" further on allows lamps in caves too.
  std::string kind = look.word("ceiling_lamp", "ffd8a0");
  bool built =
    look.place == Place::HALL || look.place == Place::WORKS || (look.place == Place::CAVE && holds(kind, "everywhere"));
  if (!built || kind == "none" || l.meta("dark") == "true" || !PFX::enabled())
    return; // a dark house has nobody's lamps
  int n = 0;
  // Far enough to the left that the first place found always passes the test for distance.
  double last = -1000;
  std::vector<Ceiling> all = ceilings(l, 11);
  for (size_t i = 0; i < all.size() && n < MOST; i++) {
    // Places come column by column and from the top down, so the last one with the same x is the
    // lowest.
    if (i + 1 < all.size() && all[i + 1].at.x == all[i].at.x) continue; // the lowest of a column
    if (all[i].at.x < last + APART * TILE) continue;
    last = all[i].at.x;
    bool derelict = begins(look.id, "derelict");
    Lamp &lamp = l.add<Lamp>([&](Lamp &m) {
      m.pos = all[i].at;
      m.color = color("#" + kind.substr(0, 6));
      m.length = int(min(all[i].floor - all[i].at.y, 280));
      // Lamps 0, 3, 6 and so on fail in a derelict room; n still has this lamp's own number here.
      m.failing = derelict && n % 3 == 0;
    });
    // The count goes up whether or not moths are added, since it stands left of the &&. Lamps 0,
    // 2, 4 and so on get them.
    if (n++ % 2 == 0 && !derelict) // moths
      PFX::emitter(lamp, {0, 8},
        {.amount = 3,
          .lifetime = 2,
          .preprocess = 2,
          .radius = 6,
          .speed = {0, 4},
          .orbit = {160, 320},
          .radial = {-12, 6},
          .tangent = {-30, 30},
          .colors = {"#e8e0c8", "#c8c0a8", "#e8e0c8"},
          .z = 2});
  }
}

const Rows<RoomStep> steps{{"lamps", RoomStage::AIR, hang_lamps, "weather"}};
} // namespace
