/*
 * Throws up whoever falls onto the top of a mushroom. No deck is made for it: step() compares
 * positions and falling speeds itself, then sets an upward velocity, a fixed one for creatures and
 * for the player one worked out from the height in the record. Each throw sets squash, which fades
 * within a third of a second and shapes both the picture and works().
 */
#include "engine/input/input.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/nature/stalks.hpp"
#include "game/side/player/player.hpp"
#include "game/side/player/ways.hpp"

namespace {
constexpr double CREATURES = 669, DEEPEST = 2400, ELSE = 6 * TILE;
constexpr Color CAP = "#d86aa8", SPOT = "#ffe8f4", GLOW = "#a8ffe0";

Canvas paint_cap(const int *k) { // half its width, how far it is squashed, 0 to 4
  // Each stage is 2 px wider to either side and 3 px lower: at 4 the cap is 14 high instead of 26.
  int half = k[0] + 2 * k[1], high = 26 - 3 * k[1];
  const Ramp skin = material_ramp(CAP);
  Canvas c(2 * half + 8, 60, {half + 4, 34}), mask(2 * half + 8, 60, {half + 4, 34});
  c.poly({{-.9 * half, 0}, {.9 * half, 0}, {.35 * half, 9}, {-.35 * half, 9}}, skin[1]); // gills
  for (int i = -4; i <= 4; i++) c.line({.2 * half * i, 0}, {.08 * half * i, 8}, skin[3]);
  std::vector<Vec2> dome_{{double(half), 2}, {-double(half), 2}};
  for (int i = 0; i <= 16; i++) dome_.push_back(polar(PI + PI * i / 16) * Vec2{double(half), double(high)});
  dome(c, mask.poly(dome_, INK), skin, 16, {.grain = .1});
  for (int i = 0; i < 6; i++) {
    Vec2 at = polar(PI + PI * (.12 + .15 * i)) * Vec2{.72 * half, (.45 + .25 * (i % 2)) * high};
    c.oval(at, {4. + i % 3, 3. + i % 2}, SPOT);
  }
  return c.outline(INK);
}

// A giant mushroom that throws up whoever falls on it: higher with the jump held, highest after a plunge.
struct Cap : Machine {
  double wide = TILE, high = 8, squash = 0, foot = ELSE;

  static Site site(const Rec &r) {
    double x = r.i(0), y = r.i(1), w = max(r.i(2), 1), h = r.i(3, 8);
    return {
      {{x, y - h, w, h}}, {{x + std::floor(w / 2), y + 1, 1, 75}}, {{x - 1, y - h - 2, w + 2, h + 2}}, Site::FLIES};
  }
  void read(const Rec &r) {
    wide = TILE * max(r.i(2), 1), high = r.i(3, 8), z = -1;
    pos = {r.i(0) * TILE + wide / 2, r.i(1) * TILE};
  }
  void settle() override {
    if (auto floor = ray(pos + Vec2{0, 20}, pos + Vec2{0, DEEPEST}, 1, {.one_way = false})) foot = floor->at.y - pos.y;
  }
  bool works() const override { return squash > 0; }
  void step(double dt) override {
    squash = max(squash - 3 * dt, 0);
    for (Creature *c : enemy)
      if (c->uses_gravity && c->velocity.y > 60 && abs(c->pos.x - pos.x) < wide / 2 && abs(c->pos.y + 14 - pos.y) < 16)
        c->velocity.y = -CREATURES, squash = .7;
    Player *p = player();
    if (!p || p->velocity.y <= 40) return;
    Vec2 feet = p->feet() - pos;
    // From 2 px above the top to 22 below: a fall of 1200 px a second covers 20 in a sixtieth, and
    // is still caught.
    if (abs(feet.x) > wide / 2 + 8 || feet.y < -2 || feet.y > 22) return;
    bool plunges = p->_stomping;
    // Holding down doesn't let a plunge through, and it doesn't count while the controls are
    // locked or he shoots.
    if (!plunges && !p->controls_locked && input::strength("move_down") > .5 && !shoots_now()) return; // drops through
    p->_stomping = false;
    // For high = 8 that is 8 cells, 9.5 with the jump held and 14.8 after a plunge.
    double tiles = plunges ? 1.6 * high + 2 : high + 1.5 * input::held("jump");
    // He is put at a fixed height first, so that it makes no difference how deep he fell. The toss
    // is the speed that gravity uses up over the wanted height, with .4 of a cell to spare.
    p->jump_to({p->pos.x, pos.y - 16});
    p->toss(-std::sqrt(2 * p->gravity * (tiles + .4) * TILE));
    squash = 1;
    Vec2 at{p->pos.x, pos.y};
    play(
      {.snd = {{"land", -4, .6}, {"jump", -6, .7}}, .dust = {6, 70, 0, SPOT}, .sparkle = {8, 20, 0, GLOW, {0, 6}}}, at);
    if (plunges) play({.sparkle = {24, 40, 0, GLOW}, .kick = .3}, at);
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    double t = now.live, wobble = 3 * std::sin(18 * t) * squash, sink = 6 * squash + 12;
    int stalk = int(clamp(.16 * wide, 10, 22)), tall = int(foot - 12);
    if (!works()) way_mark(p, {0, -30}, {0, -high * TILE});
    // Reaches from 12 px below the top to the floor: with foot at 192 it is 180 tall and its
    // middle lies at 102.
    p.pic(sprite("cap|stalk", {stalk, tall, int(pos.x) % 17 - 8}, paint_stalk), {0, 12 + tall / 2.});
    shine(p, {0, sink - 10}, wide * .6 + 14, fade(GLOW, .16 + .08 * std::sin(2 * t + pos.x)));
    p.blit("cap", {int(wide / 2) + 10, int(4 * squash)}, paint_cap, {0, sink - 4 + wobble});
  }
};
const Rows<RoomSetting> here{
  each<Cap>("caps", "x y wide>=1<=40 high>=1<=60?: mushrooms that throw up, so many cells, whoever falls on them")};
} // namespace
