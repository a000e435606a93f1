// Two shades rise where it fell.
#include "game/side/enemies/affix.hpp"
#include "game/side/objects/shade.hpp"

namespace {
const Rows<Affix> here{
  {.key = "vengeful", .name = "Vengeful", .fell = [](Creature &c) {
     for (int side : {-1, 1})
       later(*c.parent(), [&room = *c.parent(), at = c.pos + Vec2{16. * side, -12}] { raise_shade(room, at); });
   }}};
} // namespace
