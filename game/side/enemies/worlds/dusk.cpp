// What comes out at nightfall in the woods.
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
// Foot offsets in px for a four-beat walk. Each leg reads one place further on than the last, so
// they don't step together.
constexpr int STEPS[] = {0, 1, 0, -1};

// The barkling's bark comes off with the first two blows; the wood below is soft.

struct Bark {
  // Pieces of bark still on, from 2 down to 0. It also picks the picture.
  int left = 2;
};
double peel(Creature &c, const Impact &) {
  int &left = c.own<Bark>().left;
  // The comma ties the count to the effects, so both happen only while there is bark and the count
  // can't fall below 0.
  if (left)
    play({.snd = {{"impact", -10, 1.4}}, .debris = {4, 90, 0, "#6a4628"}, .sparkle = {6, 8, 0, "#a07850"}},
      c.pos - Vec2{0, 6}),
      left--;
  // Judged after the loss: the first blow leaves 1 and counts .4, the second leaves 0 and already
  // counts 1.3, like those that follow.
  return left ? .4 : 1.3;
}
// These three numbers are all the painter knows of the creature, in the order draw_burl packs
// them.
Canvas paint_burl(const int *k) { // colour, step, bark
  Ramp b = hue_ramp(unpack(k[0])), wood = hue_ramp("#d8b888");
  Canvas c(34, 32, {1, 1});
  for (int i = 0; i < 3; i++) {
    int x = 8 + 7 * i, s = STEPS[(k[1] + i) % 4];
    c.line({x, 22}, {x - 2 + s, 27}, b[0]).line({x - 2 + s, 27}, {x - 4 + s, 28}, b[1]);
  }
  // Bark begins at this column. With both pieces it starts at 6, with one at 14, and 99 lies past
  // the last column, so none is left. The bare wood therefore spreads from the face backwards.
  int bark = k[2] == 2 ? 6 : k[2] == 1 ? 14 : 99; // it has come off before this column
  for (int y = 3; y < 28; y++)
    for (int x = 1; x < 31; x++) {
      double dx = (x - 16) / 13., dy = (y - 15) / 10.5, shade = .55 - .2 * dx - .35 * dy;
      // An ellipse of 13 by 10.5 around (16, 15), its rim made uneven by the two waves.
      if (dx * dx + dy * dy > 1 + .06 * std::sin(.9 * x) + .05 * std::cos(1.1 * y)) continue;
      c.set_px(x, y, x < bark ? pick(wood, shade, x, y) : pick(b, shade - ((x + y / 3) % 4 ? .18 : .38), x, y));
    }
  c.line({4, 17}, {10, 18}, "#2a1408").line({5, 18}, {9, 19}, "#d88a20").dot({6, 20 + k[1] % 2}, "#ffb040");
  return c.disc(8, 11, 1.4, "#ffb040").dot({8, 11}, "#fff0b0").disc(13, 10, 1.2, "#ffb040").outline(INK);
}
void draw_burl(Creature &c, Pen &p) {
  // While it braces the legs are held at one step; otherwise they change eight times a second, a
  // full round every half second.
  p.blit("barkling", {pack(c.color), c._brace > 0 ? 1 : int(8 * c._t) % 4, c.own<Bark>().left}, paint_burl, {0, -3});
}

constexpr Anatomy OWLET =
  "glider color #5a4a68 belly #c8b8d0 glow #ffd040 wing_color #4a3a5a w 40 h 32 len 6 tall 5 span 14 "
  "wings membrane head hood eyes 2 back crest tail fan dangle 2 seed 91";

// The sap spitter's knot swells, then a glob comes down on whom it means.

constexpr double SAP_FALL = 700;
const Volley SAP{.range = 460,
  .reload = 2.4,
  .way =
    [](Creature &, Vec2 to, int) {
      // The flight time grows with the distance: 260 px away gives 1 s, while the clamp keeps near
      // lobs at .6 s and far ones at 1.4 s. SAP_FALL must be the same here and in the shot or the
      // arc misses its mark, and the shot's lifetime of 2.4 s outlasts the longest flight.
      return lob_speed(to - Vec2{0, 12}, clamp(abs(to.x) / 260, .6, 1.4), SAP_FALL);
    },
  .shot = {.lifetime = 2.4, .color = "#ffa830", .radius = 6, .fall = SAP_FALL},
  .at = {0, -12},
  .snd = {"splash", -10, 1.5}};
Canvas paint_stump(const int *k) { // colour, how far its knot has swollen
  Ramp b = hue_ramp(lighten(unpack(k[0]), .1));
  double knot = 3.5 + 1.2 * k[1];
  Canvas c(36, 34, {1, 1});
  c.line({6, 30}, {1, 31}, b[1], 2).line({28, 30}, {32, 31}, b[1], 2);
  for (int y = 4; y <= 30; y++) {
    // The trunk widens downwards, from a half width of about 7 at the top to 16 at the foot, with
    // a ripple of up to 1 px.
    double half = 7 + .35 * (y - 4) + std::sin(.7 * y);
    for (int x = int(std::ceil(17 - half)); x <= 17 + half; x++)
      c.set_px(
        x, y, pick(b, .6 - .4 * (x - 17 + half) / (2 * half) - (y - 4) / 50. - ((2 * x + y) % 5 ? 0 : .12), x, y));
  }
  c.oval({17, 5}, {7.5, 3}, tone(hue_ramp("#a87c50"), .6, .2, .2))
    .oval({17, 5}, {4.5, 1.6}, b[3])
    .oval({17, 5}, {3, 1}, "#c8a070"); // where it was cut
  c.disc(17, 13, knot + 1.5, "#2a1408").disc(17, 13, knot, darken("#ffa830", .3 - .1 * k[1]));
  return c.disc(16, 12, knot / 2, "#ffe0a0").outline(INK);
}
void draw_stump(Creature &c, Pen &body) {
  // A copy, so that forcing it to face one way leaves the caller's pen alone. The stump never
  // mirrors when the spitter turns.
  Pen p = body;
  p.dir = p.faces = 1;
  // The knot swells over the last .6 s of the cooldown: step 1 from .4 s, step 2 from .2 s. At 0
  // the sum gives 3, which the clamp brings back to the last picture.
  int swell = clamp(int(3 * (1 - clamp(c._cooldown / .6, 0, 1))), 0, 2);
  p.blit("sap_spitter", {pack(c.color), swell}, paint_stump, {0, -4});
}

// The stick stalker is a twig until somebody comes near.

constexpr double UNFOLDS = .4;
// It goes from still to unfold to lunge and back to still. One timer, left, serves both unfold and
// lunge; rest keeps it a twig for a while after a lunge, even with somebody beside it.
struct Stalk {
  State state = "still";
  double left = 0, rest = 0;
};
void stalk(Creature &c) {
  Stalk &s = c.own<Stalk>();
  // Both run on in every state and may go far below 0; only whether they are above it matters.
  s.left -= c.dt, s.rest -= c.dt;
  switch (s.state) {
  case "still"_s:
    c.stop();
    if (Vec2 d = c.to_foe(); s.rest > 0 || !c.foe() || abs(d.x) >= 120 || abs(d.y) >= 40) break;
    // It turns here and not again before the lunge, so whoever gets past it during the .4 s of
    // unfolding is missed.
    c.face();
    s.state = "unfold", s.left = UNFOLDS;
    Audio::play("hiss", -10, 1.6);
    break;
  case "unfold"_s:
    c.stop();
    if (s.left > 0) break;
    s.state = "lunge", s.left = .35;
    c.velocity = {420. * c.direction, -120};
    break;
  default:
    c.brake(900);
    // Both must hold: a lunge that leaves a ledge lasts until it lands, and one that lands early
    // still runs out its .35 s.
    if (s.left <= 0 && c.on_floor) s.state = "still", s.rest = 1.4;
  }
  // The breaks above leave only the switch, so every state ends here, and the twig also falls and
  // settles while still.
  c.slide();
}
Canvas paint_stick(const int *k) { // colour, pose: 0 still, 1 unfolding, 2 lunging
  constexpr int LEAN[] = {0, 4, 14};
  Ramp b = hue_ramp(lighten(unpack(k[0]), .16));
  double lean = LEAN[k[1]];
  // Leaning moves the head forward and down by half as much: (22, 8) still, (18, 10) unfolding,
  // (8, 15) lunging.
  Vec2 foot{22, 50}, head{22 - lean, 8 + lean / 2};
  Canvas c(42, 54, {1, 1});
  for (int i : {0, 1}) {
    Vec2 hip = mix(foot, head, .25 + .2 * i), knee = hip + Vec2{6 + 3 * i, -4};
    c.line(hip, hip + Vec2{-5, -3}, b[0]).line(hip + Vec2{-5, -3}, {hip.x - 8, 50}, b[0]);
    c.line(hip, knee, b[1]).line(knee, {hip.x + 9 + 3 * i, 50}, b[1]);
  }
  // Upright, the stick is 42 rows high, so 43 points that include both ends leave no gap.
  for (int i = 0; i < 43; i++) {
    Vec2 at = round(mix(foot, head, i / 42.));
    c.dot(at, b[2]).dot(at + Vec2{1, 0}, b[1]);
    if (i % 13 == 6) c.dot(at + Vec2{2, 0}, b[3]);
  }
  Vec2 arm = mix(foot, head, .85);
  if (k[1])
    c.line(arm, arm + Vec2{-9, -6}, b[3]).line(arm + Vec2{-9, -6}, arm + Vec2{-15, 2}, b[3]);
  else
    c.line(arm, arm + Vec2{-1, -12}, b[2]);
  c.disc(int(head.x), int(head.y), 1.8, b[2])
    .line(head, head + Vec2{-5, -6}, b[1])
    .line(head, head + Vec2{-2, -7}, b[1]);
  // The eye lights up only once it moves; until then nothing gives the twig away.
  return k[1] ? c.dot(head - Vec2{1, 0}, "#ffd060").outline(INK) : c.outline(INK);
}
void draw_stick(Creature &c, Pen &p) {
  State state = c.own<Stalk>().state;
  bool unfolds = state == "unfold"_s;
  // While unfolding it shakes a pixel to either side, changing 30 times a second.
  p.blit("stick_stalker",
    {pack(c.color),
      state == "still"_s ? 0
        : unfolds        ? 1
                         : 2},
    paint_stick, {unfolds ? (int(30 * c._t) % 2 ? -1. : 1) : 0, -2});
}

// The stalker has no shared behaviour to fall back on, hence the null; stalk does all its moving
// and attacking.
const Rows<Kind> kinds{
  {"barkling", &CRAWLER, 4, {26, 22}, "#7a5434", {.speed = 46, .draw = draw_burl, .hit_factor = peel}},
  {"dusk_owlet", &FLYER, 2, {22, 20}, "#8a6a4a", {.swoops = true, .draw = shown<OWLET>}},
  {"sap_spitter", &SPITTER, 3, {26, 24}, "#5a3a22",
    {.tall = 30,
      .cooldown = 1.8,
      .volley = &SAP,
      .draw = draw_stump,
      .tell = [](Creature &c) { return c._tell_from(c._cooldown, SAP.range, .5); }}},
  {"stick_stalker", nullptr, 3, {16, 44}, "#6a5a3a",
    {.notices = false, .behave = stalk, .draw = draw_stick, .tell = [](Creature &c) {
       const Stalk &s = c.own<Stalk>();
       // Divides by the same constant that started the timer, so the warning climbs from 0 to 1
       // just as the lunge begins; with .1 s left it is .75.
       return s.state == "unfold"_s ? clamp(1 - s.left / UNFOLDS, 0, 1) : 0;
     }}}};
const Rows<CreatureSet> set{{"dusk",
  {{'E', "barkling"}, {'F', "dusk_owlet"}, {'G', "sap_spitter"}, {'H', "stick_stalker"}, {'J', "burr_hopper"},
    {'M', "shellback"}}}};
} // namespace
