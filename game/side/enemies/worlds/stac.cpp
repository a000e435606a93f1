// The sea stack and its birds.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
// Four sea-cliff enemies on shared behaviours, of which the sea slater has most of its own. Its
// roll_up, lie_rolled and sea_slater_mood share one timer kept in the creature: a hit starts it,
// the behaviour runs it down, and the mood picks the picture. The other three rows differ only in
// body, volley or swooping.
const Volley FULMAR_SHOTS{.range = 340,
  .reload = 2.4,
  .n = 5,
  .speed = 300,
  .more = 20,
  .loose = .12,
  .shot = {.lifetime = 1, .color = "#e8a040", .radius = 3.5},
  .at = {10, -6},
  .mark = {0, -10},
  .snd = {"hiss", -8, 1.5}};

constexpr Anatomy BONXIE = "glider color #5a4430 belly #8a7058 glow #ffd060 wing_color #6a5038 w 54 h 38 len 9 tall 5 "
                           "span 20 head beak tail barb mottle .4 seed 103";
constexpr Anatomy FULMAR = "pod color #8a8e96 belly #f0f0f0 glow #ff9020 w 30 h 28 tall 8 head maw eyes 2 back crest "
                           "seed 104";

// Struck, the slater rolls up, and little gets through.
struct Rolled {
  // Seconds still to lie rolled. The last step may carry it a little below zero, so zero or less
  // means unrolled.
  double left = 0;
};
// Asking for the factor also starts the timer, so this must run once for a hit and not as a mere
// query. Plain hits at 0, .5, 1 and 1.3 seconds count 1, .35, .35 and 1, as the weakened ones
// don't prolong the roll. A charged hit counts in full and starts the 1.2 seconds anew.
double roll_up(Creature &c, const Impact &hit) {
  double &left = c.own<Rolled>().left;
  if (left > 0 && !hit.charged) {
    play({.dust = {3, 30, 0, "#8a9094"}}, hit.at);
    return .35;
  }
  left = 1.2;
  return 1;
}
// Crawling is skipped while rolled, so braking, falling and sliding are done here; without the
// fall a slater struck in the air would hang there.
void lie_rolled(Creature &c) {
  double &left = c.own<Rolled>().left;
  if (left <= 0) return crawl(c);
  left -= c.dt;
  c.brake(600);
  c.velocity.y = min(c.velocity.y + 1500 * c.dt, c.FALL_MOST);
  c.slide();
}
int sea_slater_mood(Creature &c) { return c.own<Rolled>().left > 0; }
Canvas sea_slater(const Glimpse &m) {
  Sketch s(72, 16);
  // The ball is a whole picture of its own, without legs, feelers or eye.
  if (m.mood) {
    s.ball({0, -3}, {10.5, 10.5}, m.color, .6);
    for (int r : {3, 6, 9})
      s.line({{-r, -3}, {-r * .7, -3 - r * .7}, {0, -3. - r}, {r * .7, -3 - r * .7}, {r, -3}}, darken(m.color, .35));
    return s;
  }
  for (int i : {-1, 1})
    s.line({{-15, 1}, {-24, -4. + i + m.wave(i)}, {-32, -2. + 3 * i + m.wave(i)}}, lighten(m.color, .25))
      .line({{17, 3}, {23, 3. + 2 * i}}, m.color);
  s.legs({-11, -7, -3, 1, 5, 9, 13}, 3, m, m.color, 2, 3).dome({1, 5}, {17, 13}, m.color, .6);
  for (int i = 0; i < 6; i++) s.line({{-10 + 4.5 * i, -5. + abs(i - 2.5)}, {-11 + 4.8 * i, 4}}, darken(m.color, .3));
  return s.eye({-13, 2}, "#c8f0ff");
}
Canvas sandhopper(const Glimpse &m) {
  // A crouch presses the back down while the feet keep their place; in the air the tail end lifts
  // by 3 instead.
  double low = .7 * m.ready, up = m.air ? -3 : 0;
  Sketch s(64, 18);
  s.legs({-7, -3, 1, 5}, 3, m, m.color, 2)
    .line({{-11, -2}, {-19, -9}, {-25, -9 + m.wave()}}, lighten(m.color, .25))
    .line({{-10, -3}, {-15, -12}}, lighten(m.color, .25));
  s.limb({{13, 6 + up}, {10, 0}, {3, -4 + low}, {-5, -3 + low}, {-10, 1 + low}}, {4, 8, 12, 11, 7}, m.color);
  for (int i = 0; i < 5; i++) s.line({{-6 + 4. * i, -8 + abs(i - 1.5) + low}, {-5 + 4. * i, 2}}, darken(m.color, .3));
  return s.limb({{12, 6 + up}, {17, 7 + 2 * up}}, {3, 1.5}, m.color).eye({-10, 0 + low}, "#ffd060");
}

const Rows<Kind> kinds{{"bonxie", &FLYER, 5, {36, 16}, "#5a4636", {.swoops = true, .draw = shown<BONXIE>}},
  {"fulmar", &SPITTER, 4, {26, 24}, "#e8e8e4", {.volley = &FULMAR_SHOTS, .draw = shown<FULMAR>}},
  {"sandhopper", &HOPPER, 4, {28, 18}, "#8a8070", {.draw = painted<sandhopper>}},
  {"sea_slater", &CRAWLER, 5, {34, 16}, "#5a5e62",
    {.speed = 85,
      .turns_on_hit = false,
      .behave = lie_rolled,
      .draw = painted<sea_slater, sea_slater_mood>,
      .hit_factor = roll_up}}};
const Rows<CreatureSet> set{{"stac", {{'E', "sea_slater"}, {'F', "bonxie"}, {'G', "fulmar"}, {'H', "sandhopper"}}}};
} // namespace
