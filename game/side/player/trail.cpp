// What he leaves behind: prints in soft ground, and his breath where it is cold.
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"

namespace {
// Leaves footprints on soft ground and puffs of breath in the cold. follow reads the look of the
// room and adds a PlayerTrail only where at least one of the two is wanted. From then on frame
// adds prints and drops those that are too old, and draw paints the rest. New prints go to the end
// of the list, so looking at the first is enough to find what has expired.
constexpr size_t MOST = 70;
constexpr double LIFE = 9, STRIDE = 11;

struct PlayerTrail : Node {
  Color print_color;
  bool cold = false;
  struct Print {
    Vec2 at;
    double born;
    int direction;
  };
  std::vector<Print> prints; // the oldest first
  Vec2 last = NOWHERE;
  bool left = false;
  double breath = 1;

  void frame(double dt) override {
    Player *p = player();
    if (!p) return;
    // A print colour without alpha means that this room takes no prints. Below 20 px a second he
    // leaves none either.
    if (print_color.a > 0 && p->on_floor && abs(p->velocity.x) > 20 && p->liquid_kind().empty()) step_down(*p);
    while (!prints.empty() && now.live - prints[0].born > LIFE) prints.erase(prints.begin());
    if (cold && p->visible && p->liquid_kind().empty() && due(breath, dt, fx_rnd.real(1.8, 2.6)))
      PFX::burst(*parent(), p->pos + Vec2{7 * p->facing, -9},
        {.tex = "smoke",
          .amount = 3,
          .lifetime = 1.1,
          .radius = 1.5,
          .dir = {p->facing, -.4},
          .spread = 20,
          .speed = {8, 16},
          .damping = {6, 10},
          .scale = {.3, .5},
          .grow = {.4, 1},
          .colors = {{"#f0f8ff", .45}, {"#e0f0ff", .3}, {"#d0e4f8", .15}},
          .z = 3});
  }
  void step_down(Player &p) {
    Vec2 feet = p.feet();
    // The next print needs 11 px sideways or more than 4 px of height, so stairs get one on each
    // step.
    if (last != NOWHERE && abs(feet.x - last.x) < STRIDE && abs(feet.y - last.y) <= 4) return;
    auto ground = ray(feet - Vec2{0, 4}, feet + Vec2{0, 5}, 1, {.skip = &p});
    if (!ground || !ground->body || !ground->body.get()->terrain) return; // a lift would leave them hanging in the air
    // Set only when ground was found, so a failed try is repeated in the next step and not a
    // stride later.
    last = feet;
    left = !left;
    if (prints.size() == MOST) prints.erase(prints.begin());
    // left counts as 0 or 1 here and lifts every other print by a pixel, so the two feet make two
    // rows.
    prints.push_back({round(feet - Vec2{0, left}), now.live, sign(p.velocity.x)});
  }
  void draw(Draw &d) override {
    for (const Print &p : prints) {
      double age = now.live - p.born;
      // Fades in three stages, at half and at four fifths of LIFE. The numbers are written out, so
      // they must follow if LIFE changes.
      d.alpha(age < 4.5 ? .8
           : age < 7.2  ? .5
                        : .25)
        .rect({p.at - Vec2{1, 0}, {3, 2}}, print_color)
        .rect({p.at + Vec2{2 * p.direction, 0}, {1, 1}}, darken(print_color, .25));
    }
  }
};

// Ice, desert, sandstone and silt take prints; the cold is decided separately, so a room may have
// both.
void follow(Level &l) {
  const std::string &kind = l.look.style.kind;
  Color print{0, 0, 0, 0};
  if (kind == "ice") print = "#5a7496";
  if (kind == "desert" || kind == "sandstone") print = "#9a6e40";
  if (kind == "silt") print = "#7a5a34";
  bool cold = l.look.planet == "myr" || l.id().find("ice_comet") != std::string::npos;
  if (print.a <= 0 && !cold) return;
  l.add<PlayerTrail>([&](PlayerTrail &t) {
    t.z = 1;
    t.print_color = print;
    t.cold = cold;
  });
}
const Rows<RoomStep> steps{{"trail", RoomStage::EXPLORER, follow}};
} // namespace
