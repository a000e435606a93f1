// It explodes when it dies: what is left of it glows for a moment first, so that whoever cut it down can get away.
#include "game/fx/fx.hpp"
#include "game/side/enemies/affix.hpp"
#include "game/side/room/shelter.hpp"

namespace {
constexpr double REACH = 64, FUSE = .5;
constexpr Color BLAST = "#ff9040", HOT = "#ffe8a0";

void explode(Vec2 at) {
  explosion(at, 70, BLAST);
  play({.snd = {{"explosion", -4, 1.1}}, .kick = .35}, at);
  if (Player *p = player(); p && distance(p->pos, at) < REACH && !sheltered(at)) p->hurt(1, at);
}
void burst(Creature &c) {
  Node &room = *c.parent();
  play({.snd = {{"charge_up", -8, 1.6}}}, c.pos);
  fx(room, c.pos, {.life = FUSE, .z = 3}, [](Pen &p, double t) {
    double k = t / FUSE;
    p.ring({}, REACH, fade(BLAST, .25 + .5 * k), 2).disc({}, 4 + 9 * k, BLAST).disc({}, 2 + 6 * k, HOT);
  });
  after(room, FUSE, [at = c.pos] { explode(at); });
}
const Rows<Affix> here{{.key = "volatile", .name = "Volatile", .fell = burst}};
} // namespace
