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
  static void cast(Draw &d, const Node &n, double w, double half) {
    constexpr double STEEP = -.5;            // of a surface: walls have none
    if (!n.visible || n.tint.a <= 0) return; // he has gone aboard, or fades from sight
    Vec2 from = n.pos + Vec2{0, half - 2};
    for (Body *b : bodies(Shape::circle(0), from, 1))
      if (b->terrain && !b->one_way) return; // he is under the ground
    auto floor = ray(from, from + Vec2{0, REACH}, 1, {.skip = dynamic_cast<const Body *>(&n)});
    if (!floor || floor->normal.y > STEEP) return;
    double near = 1 - (floor->at.y - from.y) / REACH;
    if (near <= LEAST) return;
    w = max(4, 2 * std::round(w * (.5 + .5 * near) / 2));
    Vec2 at = round(floor->at);
    Color c{.02, .02, .05, (near > .6 ? .32 : .18) * n.tint.a};
    d.rect({at.x - w / 2, at.y - 1, w, 1}, c).rect({at.x - w / 2 + 2, at.y, w - 4, 1}, c);
  }
  void draw(Draw &d) override {
    if (Node *p = hero()) cast(d, *p, 14, 15);
    if (!camera()) return;
    Rect seen = camera()->seen().grow(64);
    for (Npc *n : npcs)
      if (seen.has(n->pos) && n->shop.empty()) cast(d, *n, 14, 15); // a keeper's would lie on the front of his counter
    int left = MOST; // a buried or faded one has none: nothing would stand over it
    for (Creature *c : enemy)
      if (!c->untouchable() && seen.has(c->pos) && left-- > 0) cast(d, *c, .7 * c->size.x, c->size.y / 2);
  }
};
const Rows<RoomStep> here{{"contact_shadows", RoomStage::LIGHT, [](Level &l) {
                             if (SCREEN_FX::enabled()) l.add<ContactShadows>([](ContactShadows &s) { s.z = 1; });
                           }}};
} // namespace
