// A cachemaw: a treasure chest that hops, and is sorry for nothing.
#include "game/activities/activity.hpp"
#include "game/services/bestiary.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/objects/pickup.hpp"

namespace {
// Runs as the kind's death. At hunter level 4 the credits come to 180; they fall 10 px to the
// right and the relic 10 px to the left, both into the parent. What grant returns is added to the
// message.
void coughs_up(Creature &c) {
  using namespace GameState;
  drop(*c.parent(), c.pos + Vec2{-10, -10}, "relic");
  drop(*c.parent(), c.pos + Vec2{10, -10}, format("credits:%d", {80 + 25 * hunter_level}));
  toast("The cachemaw coughs up what it swallowed." + grant({.shard = .25, .tier = 0}));
}

void draw(Creature &c, Pen &p) {
  Pen q = p;
  // A copy of the pen is fixed to face one way, so the chest isn't mirrored when it turns, and the
  // caller's pen stays as it was.
  q.faces = 1;
  // In the air it gapes by 6 rising and 4 falling. On the floor the lid lifts from 0 to 2 as _wait
  // sinks from 1 to 0, so it opens a little beforehand: at .5 it is 1.
  int open = !c.on_floor ? (c.velocity.y < 0 ? 6 : 4) : int(std::lround(2 * clamp(1 - c._wait, 0, 1)));
  int step = c.on_floor && abs(c.velocity.x) > 5 ? int(8 * c._t) % 2 : 0;
  Color wood = c.color, dark = "#3a2414", light = lighten(wood, .18), iron = "#8a8070", edge = "#4a443c";
  for (int s : {0, 1})
    q.rect({s ? 4. : -8, 5 - (s == step ? 0. : 1), 4, 3}, "#4a2a3a").rect({s ? 3. : -9, 8, 6, 2}, "#2a1420");
  double lid = -3 - open;
  q.rect({-12, -3, 24, 9}, dark)
    .rect({-11, -2, 22, 7}, wood)
    .rect({-11, -2, 22, 1}, light)
    .rect({-11, 2, 22, 1}, darken(wood, .25));
  if (open) {
    q.rect({-11, lid, 22, open + 1.}, "#2a0a10");
    // The floor allows at most 2, so the tongue shows only in the air.
    if (open >= 3) q.rect({-3, -4, 9, 3}, "#c04a5a").rect({3, -3, 5, 3}, "#a03a4a");
    for (int i = 0; i < 5; i++) {
      double x = -9.5 + 4.4 * i;
      // Teeth are as long as the gap, up to 3 px, so a lid barely open doesn't show them whole.
      q.poly({{x, lid}, {x + 3, lid}, {x + 1.5, lid + min(open, 3.)}}, "#f0e8d0");
      q.poly({{x + 1, -2}, {x + 4, -2}, {x + 2.5, -2 - min(open, 3.)}}, "#d8ceb0");
    }
  }
  q.poly({{-12, lid}, {12, lid}, {12, lid - 3}, {9, lid - 7}, {-9, lid - 7}, {-12, lid - 3}}, dark);
  q.poly({{-11, lid - 1}, {11, lid - 1}, {11, lid - 3}, {8, lid - 6}, {-8, lid - 6}, {-11, lid - 3}}, light);
  q.rect({-9, lid - 3, 18, 1}, wood);
  for (int x : {-8, 5})
    q.rect({double(x), lid - 7, 3, 7}, iron).rect({double(x), -3, 3, 9}, iron).rect({x + 2., -3, 1, 9}, edge);
  q.rect({8, lid - 4, 2, 2}, "#ffd040").rect({8, lid - 4, 1, 1}, "#fff2a8"); // its one eye
}

const Rows<Kind> here{{"cachemaw", &HOPPER, 10, {24, 18}, "#6a4a2a",
  {.pixel_group = true,
    .no_champion = true,
    .death_sound = "bone_collapse",
    .made = [](Creature &c) { c._wait = .35; },
    .draw = draw,
    .death = coughs_up}}};
const Rows<Topic> topic{{"Old supply caches", 21, [] { return GameState::bestiary.has("cachemaw"); },
  "Old caches still stand about in the wilds, with credits in them and now and then a relic. One in a few has teeth. A "
  "cachemaw leaps at once, and gives back everything it ever swallowed if you insist."}};
} // namespace
