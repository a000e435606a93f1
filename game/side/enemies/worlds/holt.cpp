// The copse on the fell.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/thrown.hpp"

namespace {
constexpr Color SPORES = "#a8885a";
const Volley PUFFBALL_SHOTS{.range = 380,
  .reload = 2.8,
  .n = 3,
  .larger = 1,
  .way =
    [](Creature &, Vec2 to, int k) {
      // k - 1 adds -50, 0 and 50 sideways, so the three puffs spread around the aim. The 380 is
      // the shot's own .fall and must follow it.
      return thrown(to, 300 + 30 * k, 380, 260) + Vec2{50. * (k - 1), 0};
    },
  .shot = {.lifetime = 2.8, .color = SPORES, .radius = 6, .fall = 380},
  .at = {0, -12},
  .snd = {"splash", -14, 1.6},
  .faces = Volley::NOBODY};

constexpr Anatomy FELL_HARE = "leaper color #8a5a34 belly #c8a070 glow #f0e060 w 40 h 32 leg stout back crest "
                              "back plates tail whip mottle .45 hump 3 seed 4";
constexpr Anatomy HEDGEPIG = "walker color #6e4a2e belly #a08060 glow #ffb040 w 38 h 26 len 12 lift 3 head mandibles "
                             "eyes 4 back quills segs 4 mottle .3 seed 11";
constexpr Anatomy ROOK = "glider color #26222e belly #4a4250 glow #e8e0a0 wing_color #3a2e3a w 44 h 34 span 17 "
                         "head beak eyes 3 tail barb seed 7";

void puff(Creature &c, const Impact &) { play({.dust = {6, 50, 0, SPORES}}, c.pos - Vec2{0, 10}); }
void sputter(Creature &c) {
  // A cooldown that jumps up by more than 1 means that spit has just fired and set the 2.8 reload,
  // so spores fly with the shot and not in every frame. The reload has to stay above 1 for this to
  // work.
  double before = c._cooldown;
  spit(c);
  if (c._cooldown > before + 1) play({.dust = {8, 60, 0, SPORES}}, c.pos - Vec2{0, 12});
}
Canvas puffball(const Glimpse &m) {
  // The centre sits r above y 10, so the ball swells upwards from fixed ground; the hole below
  // uses the same r to stay at the top, 10 - 2 * r.
  double r = 11 + .4 * m.ready + .4 * m.wave();
  Sketch s(52, 24);
  s.line({{-8, 10}, {10, 10}}, "#5a4028", 2)
    .ball({0, 10 - r}, {r * 1.35, r}, m.color, .62)
    .line({{-9, -4}, {-4, -8}}, "#ffffff");
  for (int i = 0; i < 5; i++) s.spot({-8 + 4. * i, 5. + i % 2 * 2}, 1.2, darken(m.color, .3));
  if (m.ready > 2) s.c.oval({0, 10 - 2 * r + 1}, {4, 1.5}, Color("#6a5030"));
  return s.eye({-5, 0}, "#c8a860").eye({3, 0}, "#c8a860");
}

// Struck in front, the hedgepig rolls up.
struct Ball {
  double left = 0;
};
bool frontal(const Creature &c, const Impact &hit) { return sign(hit.at.x - c.pos.x) == c.direction; }
double curl(Creature &c, const Impact &hit) {
  double &left = c.own<Ball>().left;
  // A blow is halved only when it starts the curl. Later blows count in full and don't restart the
  // 1.2 seconds.
  if (left > 0 || hit.charged || !frontal(c, hit)) return 1;
  left = 1.2;
  return .5;
}
void roll_up(Creature &c) {
  double &left = c.own<Ball>().left;
  // left runs on below zero while it walks, which is fine because curl and the drawing only ask
  // whether it is above zero.
  if ((left -= c.dt) <= 0) return crawl(c);
  c.brake(400);
  c.slide();
}
Canvas quills(const Glimpse &m) {
  Sketch s(40, 18);
  for (int i = 0; i < 22; i++) {
    // .14 is about half the gap between quills (TAU / 22, or .286), so odd steps put quills where
    // the gaps were and the ball seems to shiver.
    Vec2 d = polar(TAU * i / 22 + .14 * (m.step % 2));
    s.line({Vec2{0, -2} + d * 6, Vec2{0, -2} + d * (11. + i % 3)}, i % 2 ? Color("#b08a5a") : Color("#5a3a22"), 2)
      .mark(Vec2{0, -2} + d * (12. + i % 3), "#ffb040");
  }
  return s.ball({0, -2}, {8.5, 8.5}, m.color);
}
void draw_hedgepig(Creature &c, Pen &p) { c.own<Ball>().left > 0 ? painted<quills>(c, p) : shown<HEDGEPIG>(c, p); }

const Rows<Kind> kinds{{"fell_hare", &HOPPER, 5, {28, 26}, "#9a7a52", {.draw = shown<FELL_HARE>}},
  {"hedgepig", &CRAWLER, 4, {28, 18}, "#7a5a3a",
    {.speed = 55, .behave = roll_up, .draw = draw_hedgepig, .hit_factor = curl}},
  {"puffball", &SPITTER, 5, {30, 24}, "#ece4cc",
    {.volley = &PUFFBALL_SHOTS, .behave = sputter, .draw = painted<puffball>, .struck = puff}},
  {"rook", &FLYER, 3, {28, 16}, "#1e1e2a", {.swoops = true, .draw = shown<ROOK>}}};
const Rows<CreatureSet> set{{"holt", {{'E', "hedgepig"}, {'F', "rook"}, {'G', "puffball"}, {'H', "fell_hare"}}}};
} // namespace
