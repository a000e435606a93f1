// An iron gate with its bolt on one side: it opens for good to whoever comes from there, and makes a short way back.
#include "game/fx/contact.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/pix.hpp"
#include "game/services/hero.hpp"
#include "game/services/news.hpp"
#include "game/services/record.hpp"
#include "game/services/remind.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"

namespace {
constexpr Color IRON = "#5a5e66", IRON_LIT = "#9aa0aa", IRON_DARK = "#2a2c32", BOLT = "#e0b050";
constexpr double REACH = 1.1 * TILE;

// draw_gate moves the picture up by the same amount, so row 0 of the canvas stays at the top of
// the opening, with room above for the lintel.
constexpr int MARGIN = 5; // of the picture above its opening

// k holds the height in cells, the side of the bolt (0 for none) and the pixels risen so far. The
// bars shorten from below, as if drawn up into the lintel: with h at 96 and a lift of 24, bar is
// 72.
Canvas paint_gate(const int *k) {
  int tiles_high = k[0], bolt_side = k[1], lift = k[2], h = TILE * tiles_high, bar = h - lift;
  Canvas c(42, h + MARGIN + 1, {21, MARGIN});
  if (bar > 1)
    for (int x : {-12, -5, 2, 9})
      c.rect(x, 0, 4, bar, IRON)
        .rect(x, 0, 1, bar, IRON_LIT)
        .rect(x + 3, 0, 1, bar, IRON_DARK)
        .rect(x + 1, bar - 2, 2, 2, IRON_LIT);
  // The crossbars climb with the lift, and one that has reached the top is left out.
  for (int y = TILE / 2 - lift; y < bar - 4; y += TILE)
    if (y > 0) c.rect(-14, y - 2, 28, 4, IRON_DARK).rect(-14, y - 2, 28, 1, IRON_LIT);
  if (bolt_side) {
    int y = h - TILE / 2, x = bolt_side < 0 ? -18 : 0;
    c.rect(x, y - 3, 18, 6, "#6a5020")
      .rect(x, y - 3, 18, 2, BOLT)
      .rect(bolt_side < 0 ? -18 : 14, y - 6, 4, 12, darken(BOLT, .2));
  }
  return c.rect(-16, -3, 32, 5, IRON_DARK).rect(-16, -3, 32, 1, IRON_LIT).outline(INK);
}
void draw_gate(Draw &d, int tiles_high, int bolt_side, double open) { // no side: the bolt is drawn
  // Rounded down to an even number, which halves the different pictures asked of sprite: h 96 and
  // open .27 give 25.92, then 25, then 24.
  int h = TILE * tiles_high, lift = int(h * open) / 2 * 2;
  d.pic(sprite("latch_gate", {tiles_high, bolt_side, lift}, paint_gate), Vec2{-21, -h / 2 - MARGIN});
}

struct LatchGate : Node {
  std::string save_key;
  int tiles_high = 1, bolt_side = 1; // 1: opens from its right
  Body *_bars = nullptr;
  bool _opening = false;
  double _open = 0;

  void enter() override {
    z = 1;
    double h = TILE * tiles_high;
    _bars = &target(
      *this, {-12, -h / 2, 24, h},
      [](const Impact &hit) {
        play({.sparks = {3, 80, 70, IRON_LIT}}, hit.at);
        if (hit.ricochet) hit.ricochet();
      },
      1);
  }
  void step(double) override {
    Node *p = hero();
    if (!p || _opening) return;
    // Measured from gate to hero, so a bolt_side of -1 asks him to stand on the left.
    Vec2 d = p->pos - pos;
    if (abs(d.y) > TILE * tiles_high / 2. + 8 || abs(d.x) > REACH) return;
    if (sign(d.x) == bolt_side)
      open();
    else
      remind("Bolted on the other side. There must be a way round.");
  }
  // Relies on _bars from enter. Once _opening is set, step returns early, so this runs once, and
  // draw leaves out the bolt. The shape goes off at once: the way is clear while the bars still
  // rise.
  void open() {
    _opening = true;
    GameState::collected.set(save_key, true);
    _bars->shapes[0].on = false;
    play({.snd = {{"gate", -2, .8}}, .sparks = {6, 90, 80, BOLT}}, pos + Vec2{10 * bolt_side, 0});
    play({.dust = {8, 30, 180, "#a09888"}}, pos - Vec2{0, TILE * tiles_high / 2.});
    toast("The bolt shoots back. A way through.");
  }
  void frame(double dt) override {
    // The whole rise takes 1 / 1.6 = .625 seconds.
    if (_opening) _open = min(_open + 1.6 * dt, 1);
  }
  void draw(Draw &d) override { draw_gate(d, tiles_high, _opening ? 0 : bolt_side, SINE(_open)); }
};

void place(Level &l, const Spot &s) {
  l.add<LatchGate>([&](LatchGate &g) {
    g.pos = s.at;
    g.save_key = s.key;
    g.tiles_high = s.height;
    g.bolt_side = s.c == '{' ? -1 : 1;
  });
}
const Rows<Legend> here{{"{", "a gate that opens from its left side", RUN | SAVED, "", place},
  {"}", "a gate that opens from its right side", RUN | SAVED, "", place}};

const Rows<Contact> sheet{{"latch_gates", [] {
                             return contact::drawing({300, 120}, 3, [](Draw &d) {
                               // Two shut gates, bolted left and right, then four without a bolt,
                               // open by .25, .5, .75 and 1.
                               for (int i = 0; i < 6; i++)
                                 draw_gate(d.within({30 + 48 * i, 60}), 3, i == 0 ? -1 : i == 1, max(i - 1, 0) / 4.);
                             });
                           }}};
} // namespace
