// Steel spikes on a floor or under a ceiling.
#include "game/services/rooms/keys.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
// The teeth are painted pointing up; for a ceiling the finished picture is flipped, shading and
// all.
Canvas paint_spikes(const int *k) {
  const Ramp &m = PIX::ramp_colors("metal");
  const Color STEEL[] = {m[1], m[2], m[3], m[4], m[5], "#e8ecf4"};
  Canvas c(32, 16);
  for (int i = 0; i < 3; i++)
    for (int y = 1; y <= 12; y++)
      for (int x = 0; x < 10; x++) {
        double dx = x - 4.5;
        // Whole-number division sets the half width of the row: at y 2 it is 1, which leaves two
        // pixels, and at y 12 it is 5, which leaves all ten.
        if (abs(dx) > (y + 1) * 5 / 13) continue;
        int shade = dx < -1 ? 4 : dx < .5 ? 3 : dx < 2.5 ? 2 : 1;
        c.set_px(1 + 10 * i + x, y, STEEL[y < 4 && dx < .5 ? 5 : shade]);
      }
  c.rect(0, 13, 32, 3, m[2]).rect(0, 13, 32, 1, m[4]);
  for (int x : {5, 15, 25}) c.set_px(x, 14, m[5]);
  c.outline(INK);
  if (k[0]) c.image = c.image.flip_down();
  return c;
}

struct Spikes : Area {
  bool hanging = false;
  bool more[2] = {}; // beside them: to the left, to the right

  void enter() override {
    mask = 2 | 4;
    // The box reaches 16 px into the cell from pos, downward on a floor and upward under a
    // ceiling.
    shape = Shape::box(26, 16, {0, hanging ? -8 : 8});
  }
  void step(double) override {
    for (Body *b : inside()) {
      double off = b->pos.x - pos.x;
      // At 20 px to the right, with more spikes there, these leave the player to their neighbour.
      // Without a neighbour they still hit him. Creatures are hurt either way.
      bool others = abs(off) > TILE / 2 && more[off > 0]; // those under him throw him, not the last he touches
      if (Player *p = as<Player>(b); p && !others) p->spike_hit(pos, hanging);
      if (Creature *c = as<Creature>(b)) c->hazard_hurt(2);
    }
  }
  // A point glints now and then, each at its own time.
  void draw(Draw &d) override {
    d.pic(sprite("spikes", {hanging}, paint_spikes), Vec2{-16, hanging ? -16 : 0});
    // The pause is 4.2 to 5.8 s and depends on the place, as does the start. The glint lasts .36 s
    // and is larger in its middle third.
    double every = 4.2 + mod(.007 * pos.x, 1.6), t = mod(now.live + .013 * pos.x + .005 * pos.y, every);
    if (t >= .36) return;
    double tooth = int(abs(.37 * pos.x + pos.y)) % 3, r = t >= .12 && t < .24 ? 2 : 1;
    Vec2 at{-11 + 10 * tooth, hanging ? -2 : 1};
    d.rect({at.x - r, at.y, 2 * r + 1, 1}, {1, 1, .92, .95}).rect({at.x, at.y - r, 1, 2 * r + 1}, {1, 1, .92, .95});
    if (r == 2) d.rect({at, {1, 1}}, Color{});
  }
};

const Rows<Legend> here{{"^", "spikes", 0, "", [](Level &l, const Spot &s) {
                           l.add<Spikes>([&](Spikes &k) {
                             k.pos = s.at;
                             for (int i : {0, 1}) k.more[i] = l.grid.at(s.cell.x + 2 * i - 1, s.cell.y) == '^';
                             // With rock both above and below they stand on the floor.
                             k.hanging =
                               l.grid.is(s.cell.x, s.cell.y - 1, SOLID) && !l.grid.is(s.cell.x, s.cell.y + 1, SOLID);
                           });
                         }}};
} // namespace
