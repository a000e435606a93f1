/*
 * A rock falls as a foe's shot, yet hurts creatures too, and breaks up on what it meets. Contacts
 * come to _on_body_entered(), which deals with ore and creatures itself and leaves the rest to
 * Shot; both ways end in this pop(). Bosses and ore are passed without breaking.
 */
#include "game/fx/cue.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/objects/blocks.hpp"
#include "game/side/shots/kinds.hpp"

namespace {
constexpr double CRUSH = 2;

Canvas paint(const int *k) { // size, eighths of a turn
  const Ramp &slate = PIX::ramp_colors("slate");
  Ramp stone{slate[2], slate[3], slate[4], slate[5]};
  int size = k[0], half = size + 1;
  Canvas c(2 * size + 3, 2 * size + 3, {half, half});
  for (int y = -half; y <= half; y++)
    for (int x = -half; x <= half; x++) {
      double edge = .92 * size * (1 + .22 * std::sin(3 * (std::atan2(y, x) - k[1] * PI / 4) + 1));
      if (std::hypot(x, y) <= edge) c.set_px(x, y, pick(stone, .6 - (x + y) / (3. * size), x, y));
    }
  return c.outline(INK);
}
} // namespace

FallingRock::FallingRock() {
  from_player = false;
  fall = 1300;
  lifetime = 3;
  color = "#8a8a96";
  radius = 8;
  // Already downward, so Shot::enter() does not lift it off the ground as it does with shots that
  // burst upward.
  velocity = {0, 30};
}
void FallingRock::enter() {
  Shot::enter();
  // After Shot::enter(), which would overwrite it with 1 | 2.
  mask = 1 | 2 | 4;
}
void FallingRock::_on_body_entered(Body &b) {
  if (is_ore(b)) return;
  Creature *c = whose(b);
  if (!c) return Shot::_on_body_entered(b);
  if (c->boss() || freed()) return;
  c->hazard_hurt(CRUSH);
  pop();
}
void FallingRock::pop() {
  if (freed() || !in_tree()) return;
  play({.snd = {{"stone_break", -4, .8}},
         .dust = {8, 60, 0, "#a8a49a", {0, radius}},
         .debris = {8, 140, 0, "#8a867c"},
         .boom = {2.2 * radius, "#9a968c"}},
    pos);
  free();
}
void FallingRock::draw(Draw &d) {
  if (_bounced) return Shot::draw(d);
  Texture t = sprite("rock", {clamp(int(std::lround(radius)), 5, 16), int(8 * _shot_age) % 4}, paint);
  d.pic(t, floor(t.size() * -.5));
}
