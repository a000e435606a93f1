// It falls in two, and both halves live.
#include "game/side/enemies/affix.hpp"

namespace {
void split(Creature &c) {
  if (!c._walks_about || c.boss()) return; // there is only one of those
  play({.snd = {{"enemy_hit", -2, .7}}, .smoke = {6, 30, 0, darken(c.color, .3)}}, c.pos);
  for (int side : {-1, 1}) {
    Vec2 at = c.pos + Vec2{side * max(.4 * c.size.x, 8), -4};
    // Kind and place are copied now, since `c` may be gone when this runs. The room is held by
    // reference and has to last until then.
    later(*c.parent(), [side, at, id = c.creature_id(), &room = *c.parent()] {
      Creature *half = spawn(room, id, at, [](Creature &c) { c.no_champion = true; });
      // The maximum shrinks first and the half starts full: 50 becomes 30 for both.
      half->hp = half->max_hp *= .6;
      half->scale = half->scale * .8;
      half->direction = side;
      half->_walks_about = true;
      half->_take_shove({side, -.4}, false);
    });
  }
}
const Rows<Affix> here{{.key = "splitting", .name = "Splitting", .suits = gets_about, .fell = split}};
} // namespace
