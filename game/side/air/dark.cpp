// Dark rooms.
#include "game/fx/pix.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/planes.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

namespace {
constexpr int SIDE = 260;    // of the plain veil's picture
constexpr double SCALE = 10; // view pixels for each of its own

// What dark rooms have where screen effects are off: a hole round the explorer.
struct Veil : Node {
  Texture tex = Texture(paint(SIDE, SIDE,
                          [](int x, int y) {
                            double r = std::hypot(x + .5 - SIDE / 2., y + .5 - SIDE / 2.) / (SIDE / 2.);
                            double k = r < .09 ? r / .09 * .1
                              : r < .2         ? mix(.1, .94, (r - .09) / .11)
                                               : mix(.94, .97, min((r - .2) / .8, 1));
                            return Color{0, 0, 0, k};
                          }),
    {.smooth = true});
  Veil() { plane = Plane::DARKNESS; }
  void draw(Draw &d) override {
    if (Player *p = player()) d.pic(tex, Rect{to_view(p->world_pos()), {}}.grow(SIDE * SCALE / 2));
  }
};

void darken(Level &l) {
  if (l.meta("dark") != "true") return;
  if (SCREEN_FX::enabled())
    SCREEN_FX::darkness(l, l.explorer.get());
  else
    l.add<Veil>();
}
const Rows<RoomStep> steps{{"darkness", RoomStage::DARKNESS, darken}};
const Rows<RoomSetting> settings{{"dark", "true/false: one sees no further than one's lamp"}};
} // namespace
