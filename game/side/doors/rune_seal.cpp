// A block of carved stone that only a blade breaks. Those that touch it follow, one after the other.
#include "game/fx/cue.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/runes.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/record.hpp"
#include "game/services/remind.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/mech.hpp"

namespace {
constexpr Color GLOW = "#7fffd4", CUT = "#1e5a50";
constexpr double SPREAD = .07, NEAR = 1.1 * TILE;

// k[0] is the packed stone colour. Light falls from the upper left: with the noise at its middle,
// shade drops from .55 in the first corner to about .14 in the last. The slab is 34 wide for a
// block of 32, one pixel over on each side.
Canvas paint_slab(const int *k) {
  Ramp r = material_ramp(mix(unpack(k[0]), "#b8b4a4", .5));
  Canvas c(34, 34);
  c.rect(0, 0, 34, 34, [&](double, double, int x, int y) {
    double shade = .55 + (PIX::noise(x / 3, y / 3, 71) - .5) * .2 + (PIX::noise(x, y, 72) - .5) * .05 - (x + y) / 160.;
    return pick({r[1], r[2], r[3], r[4]}, shade, x, y, SOFT);
  });
  c.rect(0, 0, 34, 1, r[5]).rect(0, 0, 1, 34, r[5]).rect(0, 33, 34, 1, r[0]).rect(33, 0, 1, 34, r[0]);
  for (int at : {3, 30}) c.rect(3, at, 28, 1, "#2a8a78").rect(at, 3, 1, 28, "#2a8a78");
  return c;
}

Canvas paint_rune(const int *k) { // which; whether it glows
  return Canvas(Runes::rune_image(Runes::FUTHARK[k[0]], 18, k[1] ? GLOW : CUT, 2));
}

struct RuneSeal : Node {
  std::string save_key;
  Color stone;
  double _t = 0;
  bool _split = false;
  Body *_block = nullptr;

  void enter() override;
  void cut();
  void frame(double dt) override { _t += dt; }
  void draw(Draw &d) override {
    Cell cell = cell_of(pos);
    // The rune follows from the cell, so a seal shows the same one at each visit: cell 3, 2 gives
    // 15 + 22 = 37, rune 13.
    int rune = mod(5 * cell.x + 11 * cell.y, 24);
    // The glow moves in sixths, between 1/6 and 5/6.
    double breath = std::floor(6 * (.55 + .35 * std::sin(1.6 * _t))) / 6;
    d.pic(sprite("runeseal", {pack(stone)}, paint_slab), Vec2{-17, -17});
    for (int glows : {0, 1}) { // the cut is dark, or nobody could read it in pale ice
      const Texture t = sprite("runeseal|rune", {rune, glows}, paint_rune);
      d.pic(t, floor(t.size() * -.5), {1, 1, 1, glows ? breath : 1});
    }
  }
};
Group<RuneSeal> seals{"rune_seal"};

void RuneSeal::enter() {
  seals.join(*this);
  // Starting the clock by place keeps neighbouring seals from breathing in step.
  _t = mod(.013 * pos.x + .007 * pos.y, TAU);
  PFX::light(*this, 40, GLOW, .18);
  _block = &target(
    *this, {-16, -16, 32, 32},
    [this](const Impact &hit) {
      if (hit.blade()) return cut();
      play({.sparks = {4, 90, 80, GLOW}}, hit.at);
      if (hit.ricochet) hit.ricochet();
      if (hit.from_player)
        remind("The runes turn shots away. The Razer Blade would break them." +
          (GameState::ground_weapons.has("sword") ? "" : " " + GameState::where_found("sword")));
    },
    1);
}

void RuneSeal::cut() {
  // A seal can be called more than once, by the blade and by several neighbours' timers; only the
  // first call counts.
  if (_split || freed()) return;
  _split = true;
  GameState::collected.set(save_key, true);
  play({.snd = {{"stone_break", -2, 1.15}}, .sparkle = {10, 14, 0, GLOW}, .boom = {16, GLOW}}, pos);
  PFX::debris(*parent(), pos, stone, 8, 160, 600, true);
  // _split is already set here, so the chain can't turn back. In a row of three cut at one end,
  // the seals break at 0, .07 and .14 seconds. Each one saves its own key when its turn comes.
  for (RuneSeal *s : seals)
    if (!s->_split && distance(s->pos, pos) < NEAR) after(*s, SPREAD, [s] { s->cut(); });
  // It stops blocking and vanishes at once, though the node itself lives on for another .14
  // seconds.
  _block->shapes[0].on = visible = false;
  after(*this, .14, [this] { free(); });
}

const Rows<Legend> here{{"w", "a seal that a blade breaks", SAVED, "", [](Level &l, const Spot &s) {
                           l.add<RuneSeal>([&](RuneSeal &r) {
                             r.pos = s.at;
                             r.save_key = s.key;
                             r.stone = l.look.ground;
                           });
                         }}};
} // namespace
