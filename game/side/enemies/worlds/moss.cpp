// The peat leech loops along, with hunger at both ends.
#include "game/side/enemies/sketch.hpp"

namespace {
Canvas peat_leech(const Glimpse &m) {
  // Two poses make the loop: gathered, 20 long with a high arch, and stretched, 28 long and nearly
  // flat.
  double arch = m.step % 2 ? 3 : 11, half = m.step % 2 ? 14 : 10;
  std::vector<Vec2> spine;
  // The sine is 0 at both ends, so they stay on the ground at 3 while the middle rises, to -8 when
  // gathered.
  for (int i = 0; i < 7; i++) spine.push_back({half * (i / 3. - 1), 3 - arch * std::sin(PI * i / 6)});
  Sketch s(48, 12);
  s.limb(spine, {7, 8, 8, 8, 8, 8, 7}, m.color);
  for (size_t i = 0; i < 6; i++) s.line({spine[i] - Vec2{0, 2}, spine[i + 1] - Vec2{0, 2}}, "#7a9a4a");
  // Both ends go over the finished body; the mouth at the front grows when near does.
  s.ball(spine[6] + Vec2{1, 1}, {4.5, 3.5}, m.color)
    .ball(spine[0], {5, 4}, lighten(m.color, .1))
    .spot(spine[0] - Vec2{3, -1}, 1.5 + m.near(), "#c83a3a");
  return s.mark(spine[0] - Vec2{1, 2}, "#e8f0a0").mark(spine[0] - Vec2{-1, 2}, "#e8f0a0");
}

const Rows<Kind> kinds{{"peat_leech", &CRAWLER, 5, {28, 12}, "#1a1a14", {.speed = 60, .draw = painted<peat_leech>}}};
const Rows<CreatureSet> set{{"moss", {{'E', "peat_leech"}, {'F', "marsh_light"}, {'G', "vine_weevil"}, {'H', "newt"}}}};
} // namespace
