// Where the garden grows over the clockwork.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/sketch.hpp"

namespace {
constexpr Color BRASS = "#c08a34";
const Volley PIPE_ORCHID_SHOTS{.range = 460,
  .reload = 2.8,
  .n = 3,
  .fan = .22,
  .speed = 280,
  .shot = {.lifetime = 1.8, .color = "#c8e890", .radius = 3},
  .at = {0, -20},
  .snd = {"dash", -12, 1.6}};

// Struck, it draws its head in and rolls away on its gear.
struct Curl {
  double left = 0;
};
void curl(Creature &c, const Impact &) {
  double &left = c.own<Curl>().left;
  // A hit during the roll changes nothing, so striking again cannot prolong it. The turn towards
  // the foe is made here because turns_on_hit is off in kinds.
  if (!c.alive() || left > 0) return;
  left = 1.6;
  if (c.foe()) c.face();
}
void roll(Creature &c) {
  double &left = c.own<Curl>().left;
  if (left <= 0) return crawl(c);
  left -= c.dt;
  // Holds 150 while more than 1 second is left, which is the first .6 of the roll, then slows
  // evenly: 75 at .5, 0 at the end.
  c.velocity.x = c.direction * 150 * clamp(left, 0, 1);
  c.slide();
  if (c.blocked()) c.direction = -c.direction;
}
int gearback_mood(Creature &c) { return c.own<Curl>().left > 0 ? 1 + int(c._t * 16) % 4 : 0; }
Canvas gearback(const Glimpse &m) {
  // mood is 0 when walking and 1 to 4 when rolling. Ten teeth stand PI / 5 apart and a frame turns
  // them PI / 20, so four frames move them one gap and the loop closes.
  double turn = m.mood ? -m.mood * PI / 20 : 0;
  Vec2 hub{2, -3};
  Sketch s(56, 22);
  if (!m.mood)
    s.legs({-6, 2, 9}, 5, m, "#7a8a5a", 5)
      .limb({{-8, 4}, {-14, 3}}, {7, 7}, "#8a9a5a")
      .ball({-15, 2}, {5.5, 5}, "#8a9a5a", .6);
  for (int i = 0; i < 10; i++)
    s.limb({hub + polar(turn + TAU * i / 10, 10), hub + polar(turn + TAU * i / 10, 15)}, {5, 4}, darken(BRASS, .2));
  s.ball(hub, {12.5, 12.5}, BRASS, .6).ball(hub, {5, 5}, "#5a3a14", .5).spot(hub, 2, "#e8c070");
  if (m.mood) return s;
  s.dome(hub + Vec2{0, -6}, {10, 7}, m.color, .6)
    .ball(hub + Vec2{-7, -8}, {3, 2.5}, lighten(m.color, .15))
    .ball(hub + Vec2{6, -9}, {2.5, 2.5}, m.color);
  return s.eye({-17, 1}, "#ffd060");
}
Canvas pipe_orchid(const Glimpse &m) {
  Color pipe = "#7a9a6a";
  // The petals fold up as ready rises: neighbours stand .55 apart at 0 and about .18 at 4.
  double open = .55 * (1 - .17 * m.ready);
  Sketch s(44, 36);
  s.leaf({3, 17}, {13, 6}, 7, "#5a8a3a")
    .leaf({-3, 17}, {-13, 8}, 7, "#5a8a3a")
    .slab({{-6, -13}, {6, -13}, {7, 18}, {-7, 18}}, pipe, .6)
    .line({{-4, -10}, {-4, 15}}, lighten(pipe, .35), 2);
  for (int y : {-2, 8}) s.line({{-6, y}, {6, y}}, "#8a5a1e", 2);
  // Outer petals first and the middle one last, so it lies on top.
  for (int i : {0, 4, 1, 3, 2})
    s.leaf({0, -15}, Vec2{0, -15} + polar(open * (i - 2) - PI / 2, 14), 6, i % 2 ? m.color : lighten(m.color, .3), .66);
  return s.slab({{-8, -15}, {8, -15}, {7, -11}, {-7, -11}}, "#a8701e")
    .spot({0, -17}, 2.5, "#e85a9a")
    .eye({-3, 3}, "#ffe0f0")
    .eye({3, 3}, "#ffe0f0");
}

// The gear blocks while more than .3 of the roll is left. After that a hit is no longer blocked,
// yet curl still ignores it until the roll is over.
const Rows<Kind> kinds{{"gearback", &CRAWLER, 5, {34, 22}, "#5a7a3a",
                         {.speed = 45,
                           .tall = 29,
                           .turns_on_hit = false,
                           .behave = roll,
                           .draw = painted<gearback, gearback_mood>,
                           .blocks = [](Creature &c, const Impact &) { return c.own<Curl>().left > .3; },
                           .struck = curl}},
  {"pipe_orchid", &SPITTER, 3, {20, 36}, "#e0c8e8",
    {.tall = 46, .volley = &PIPE_ORCHID_SHOTS, .draw = painted<pipe_orchid>}}};
const Rows<CreatureSet> set{
  {"verge", {{'E', "gearback"}, {'F', "cog_moth"}, {'G', "pipe_orchid"}, {'H', "spring_jack"}}}};
} // namespace
