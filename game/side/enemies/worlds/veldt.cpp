// The grass sea.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
// Shared by the beetle's ball and the dust it gives off when hit, so the two match.
constexpr Color DUNG = "#6a4a2a";
const Volley SPITTING_COBRA_SHOTS{.range = 400,
  .reload = 2.2,
  .n = 3,
  .speed = 380,
  .more = -40,
  .shot = {.lifetime = 1.8, .color = "#c8e070"},
  .at = {6, -12},
  .mark = {0, -14},
  .snd = {"hiss", -8, 1.2}};

constexpr Anatomy SPITTING_COBRA = "serpent color #b09060 belly #e0d0a8 glow #c8e070 h 34 tall 4.5 legs 6 frill "
                                   "pattern bands seed 141";
constexpr Anatomy SPRINGBOK = "leaper color #b07040 belly #f0e8d8 glow #202020 w 40 h 36 len 9 leg stilt head horn "
                              "back crest tail fan seed 111";
constexpr Anatomy VULTURE = "glider color #3a2e28 belly #6a5a50 glow #ff6060 wing_color #4a3a32 w 66 h 44 len 11 "
                            "tall 5 span 25 head snout tail fan dangle 3 seed 112";

// It is always reared up, and rises further before it spits.
void draw_cobra(Creature &c, Pen &p) {
  // The lambda captures nothing, so step and ready are passed as ints. ready lifts rear from .7 at
  // 0 to .85 at 2 and 1 at 4, on a copy because the anatomy is constexpr.
  Glimpse m = Glimpse::of(c);
  p.blit(
    "spitting_cobra", {m.step, m.ready},
    [](const int *k) {
      Anatomy a = SPITTING_COBRA;
      a.rear = .7 + .075 * k[1];
      return a.paint(k[0], k[1], 4);
    },
    SPITTING_COBRA.stand(c));
}

// Its ball takes most of what comes from the front.
double shielded(Creature &c, const Impact &hit) {
  // A hit is frontal when it lands on the side the beetle faces. Charged hits and hits from behind
  // return before the dust is played, so dung flies just when the ball softens a blow, 10 to 4.
  if (hit.charged || sign(hit.at.x - c.pos.x) != c.direction) return 1;
  play({.dust = {4, 40, 0, DUNG}}, hit.at);
  return .4;
}
Canvas dung_beetle(const Glimpse &m) {
  Sketch s(60, 22);
  s.legs({3, 8, 13}, 4, m, m.color, 2.5, 3)
    .dome({9, 8}, {11, 15}, m.color, .62)
    .line({{9, -6}, {10, 6}}, darken(m.color, .4))
    .line({{3, -2}, {6, -5}}, lighten(m.color, .5));
  s.ball({-14, 1}, {10, 10}, DUNG, .58);
  // The spots sit a fifth of a turn apart and a step turns them by a twentieth, so after four
  // steps the ball looks the same again and its rolling shows no seam.
  for (int i = 0; i < 5; i++) s.spot(Vec2{-14, 1} + polar(TAU * i / 5 - m.step * PI / 10, 6), 2, darken(DUNG, .3));
  return s.limb({{0, 0}, {-6, -4}}, {3, 2}, m.color).ball({1, 1}, {5, 4.5}, m.color, .6).eye({0, 0}, "#ffd060");
}

const Rows<Kind> kinds{{"dung_beetle", &CRAWLER, 5, {36, 22}, "#1e3a2a",
                         {.speed = 55, .draw = painted<dung_beetle>, .hit_factor = shielded}},
  {"spitting_cobra", &SPITTER, 5, {28, 30}, "#b89060", {.volley = &SPITTING_COBRA_SHOTS, .draw = draw_cobra}},
  {"springbok", &HOPPER, 5, {30, 28}, "#c87a3a", {.draw = shown<SPRINGBOK>}},
  {"vulture", &FLYER, 5, {40, 18}, "#4a3a30", {.swoops = true, .draw = shown<VULTURE>}}};
const Rows<CreatureSet> set{
  {"veldt", {{'E', "dung_beetle"}, {'F', "vulture"}, {'G', "spitting_cobra"}, {'H', "springbok"}}}};
} // namespace
