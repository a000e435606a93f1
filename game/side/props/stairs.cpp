// Flights of stone steps, "stairs: 2 10 6 8": from the foot's corner of the grid to the top's. One walks on a straight
// slope under them.
#include "engine/render/draw.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/terrain/moves.hpp"
#include "game/side/terrain/on_ground.hpp"

namespace {
constexpr int RISE = 8;

// Numbers: width, height, the way it rises, the stone, how much deeper than the others its highest step is.
Canvas paint_stairs(const int *k) {
  int w = k[0], h = k[1], way = k[2], steps = max(1, int(std::lround(double(h) / RISE)));
  const Ramp stone = material_ramp(mix(unpack(k[3]), "#8a8070", .25)), &moss = PIX::ramp_colors("moss");
  Canvas c(w + k[4], h);
  for (int x = 0; x < c.width; x++) {
    int step = min(x * steps / w, steps - 1), from = x - (step * w + steps - 1) / steps, tread = h - RISE * (step + 1);
    for (int y = max(tread, 0); y < h; y++) {
      int at = way > 0 ? x : c.width - 1 - x, d = y - tread;
      double shade = d < 2 ? .9 : d == 2 ? .65 : .5;
      if (d > 2 && d < RISE && from < 2) shade = way > 0 ? .25 : .7;
      if (d >= 2 && d < RISE && !from) shade = .05; // the riser
      if (d >= RISE && brick(x, y, 16, RISE, 8).joint) shade = .2;
      shade += .18 * (PIX::noise(at / 2, y / 2, 51) - .5);
      bool mossy = d < 2 && PIX::noise(at / 2, step, 52) > .8;
      c.set_px(at, y, mossy ? moss[3 + size_t(2 * PIX::noise(at, y, 53))] : pick(stone, shade, at, y));
    }
  }
  return c;
}

struct Stairs : Node {
  Vec2 foot, top;
  int deeper = 0;
  Color stone;
  void settle() override { // whoever runs down them must not fly off
    for (Player *p : players) p->snap = max(p->snap, 10);
  }
  void draw(Draw &d) override {
    int way = sign(top.x - foot.x);
    Texture flight =
      sprite("stairs", {int(abs(top.x - foot.x)), int(foot.y - top.y), way, pack(stone), deeper}, paint_stairs);
    d.pic(flight, {min(foot.x, top.x + way * deeper), top.y});
  }
};

void build(Level &l) {
  for (const std::string &line : l.file.list("stairs"))
    for (const Rec &r : recs(line, 4)) {
      Vec2 foot = Vec2{r.i(0), r.i(1)} * TILE, top = Vec2{r.i(2), r.i(3)} * TILE;
      if (foot.x == top.x || foot.y <= top.y) {
        warn("\"stairs: " + line + "\" in " + l.id() + " lead nowhere: the foot is given first, then the top");
        continue;
      }
      // Where the rock that it was built on ends with it, its back wall covers that rough side.
      int way = sign(top.x - foot.x), inside = r.i(2) - (way > 0), low = r.i(1) - 1;
      int deeper = l.grid.is(inside, low, SOLID) && !l.grid.is(inside + way, low, SOLID) ? RISE : 0;
      Node &flight = l.add<Stairs>([&](Stairs &s) {
        s.foot = foot, s.top = top, s.deeper = deeper, s.stone = l.look.ground;
        s.redraw = ONCE;
      });
      lay_on_ground(l, flight);
      l.add<Body>([&](Body &b) {
        b.terrain = true;
        b.shapes = {Shape::poly({foot, top, {top.x, foot.y}})};
        if (deeper)
          b.shapes.push_back(Shape::box(deeper, foot.y - top.y, {top.x + way * deeper / 2., (top.y + foot.y) / 2}));
      });
    }
}
const Rows<RoomStep> here{{"stairs", RoomStage::WAYS, build}};
const Rows<RoomSetting> settings{{.key = "stairs",
  .form = "x y x y+: a flight from its foot to its top, by the corners of cells",
  .site = [](const Rec &r) -> Site {
    return {.carries = along({r.i(0), r.i(1) - 1}, {r.i(2), r.i(3) - 1}, 2)};
  },
  .wrong = [](const RoomFile &, const Rec &r) -> std::string {
    return r.i(0) == r.i(2) || r.i(1) <= r.i(3) ? "it leads nowhere: give the foot first, then the top" : "";
  }}};
} // namespace
