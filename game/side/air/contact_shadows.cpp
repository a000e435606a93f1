// A thin shadow under everybody who stands or comes down: without it bodies seem to hang before the ground.
#include "game/fx/grade.hpp"
#include "game/services/hero.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

namespace {
constexpr double REACH = 72, LEAST = .05; // px below the feet; how near the floor has to be, 0 to 1
constexpr int MOST = 24;                  // creatures

struct ContactShadows : Node {
  struct Shadow {
    Vec2 at;
    double w, near;
  };
  std::vector<Shadow> all;

  void cast(const Node &n, double w, double half) {
    constexpr double STEEP = -.5; // of a surface: walls have none
    constexpr double BURIED = .5; // px: the ray began in the ground
    if (!n.visible) return;       // he has gone aboard
    Vec2 from = n.pos + Vec2{0, half - 2};
    auto floor = ray(from, from + Vec2{0, REACH}, 1, {.skip = dynamic_cast<const Body *>(&n)});
    if (!floor || floor->normal.y > STEEP || floor->at.y - from.y < BURIED) return;
    double near = 1 - (floor->at.y - from.y) / REACH;
    if (near > LEAST) all.push_back({round(floor->at), max(4, 2 * std::round(w * (.5 + .5 * near) / 2)), near});
  }
  void step(double) override {
    all.clear();
    if (Node *p = hero()) cast(*p, 14, 15);
    if (!camera()) return;
    Rect seen = camera()->seen().grow(64);
    for (Npc *n : npcs)
      if (seen.has(n->pos) && n->shop.empty()) cast(*n, 14, 15); // a keeper's would lie on the front of his counter
    int left = MOST;
    for (Creature *c : enemy)
      if (seen.has(c->pos) && left-- > 0) cast(*c, .7 * c->size.x, c->size.y / 2);
  }
  void draw(Draw &d) override {
    for (const Shadow &s : all) {
      Color c{.02, .02, .05, s.near > .6 ? .32 : .18};
      d.rect({s.at.x - s.w / 2, s.at.y - 1, s.w, 1}, c).rect({s.at.x - s.w / 2 + 2, s.at.y, s.w - 4, 1}, c);
    }
  }
};
const Rows<RoomStep> here{{"contact_shadows", RoomStage::LIGHT, [](Level &l) {
                             if (SCREEN_FX::enabled()) l.add<ContactShadows>([](ContactShadows &s) { s.z = 1; });
                           }}};
} // namespace
