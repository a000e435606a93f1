// It explodes when it dies.
#include "game/side/enemies/affix.hpp"
#include "game/side/room/shelter.hpp"

namespace {
constexpr double REACH = 64;

void burst(Creature &c) {
  explosion(c.pos, 70, "#ff9040");
  play({.snd = {{"explosion", -4, 1.1}}, .kick = .35}, c.pos);
  if (c.near(REACH) && !sheltered(c.pos)) player()->hurt(1, c.pos);
}
const Rows<Affix> here{{.key = "volatile", .name = "Volatile", .fell = burst}};
} // namespace
