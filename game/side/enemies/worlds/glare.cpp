// Creatures of the fierce sun: what it warms, and what opens to it.
#include "game/services/audio.hpp"
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"

namespace {
constexpr Color BEAM = "#fff4c0";

// A point counts as lit when heart gives that very point back, compared exactly. Only the first
// glare found for the place is asked.
bool sunlit(Vec2 at) { // without a glare, a room is as bright as day everywhere
  auto suns = machines_of("glare", at);
  return suns.empty() || suns[0]->heart(at) == at;
}

// The glint lizard is quick in the light, and slow and soft in the shade.

constexpr Anatomy COLD = "walker color #4a6a7a belly #a0b8b0 glow #fff0a0 w 42 h 20 len 13 tall 3.5 lift 2 head snout "
                         "back plates tail whip seed 145";
constexpr Anatomy WARM = "walker color #6a8aa0 belly #c0d8d0 glow #ffffff w 42 h 20 len 13 tall 3.5 lift 3 head snout "
                         "back plates back nodes tail whip seed 145";
// 1 is fully warm, which is how it starts, and 0 fully cold.
struct Blood {
  double warm = 1;
};
void bask(Creature &c) {
  double &warm = c.own<Blood>().warm;
  // Warmth moves by 1.5 a second toward 1 or 0, so crossing from light to shade takes two thirds
  // of a second to tell in full.
  warm = toward(warm, sunlit(c.pos - Vec2{0, 4}), 1.5 * c.dt);
  // Speed and the leave to rush are set before crawl so that they hold for this very step. Half
  // warm gives a speed of 57.
  c.speed = mix(24, 90, warm);
  c.rushes = warm > .5;
  crawl(c);
}
void draw_lizard(Creature &c, Pen &p) {
  double warm = c.own<Blood>().warm;
  int step = int(c._t * mix(4, 14, warm)) % 4, mouth = WARM.pose(c).open;
  // The same .5 that lets it rush also picks the picture, so a lizard in warm colours is one that
  // may charge. The cold picture leaves the mouth out of its key.
  if (warm > .5)
    p.blit(
      "glint_warm", {step, mouth}, [](const int *k) { return WARM.paint(k[0], k[1]); }, WARM.stand(c));
  else
    p.blit(
      "glint_cold", {step}, [](const int *k) { return COLD.paint(k[0]); }, COLD.stand(c));
  if (warm > .5 && blink(c._t, 1.3, 1.1)) p.dot({4, -9}, {}).dot({3, -10}, {}).dot({5, -10}, {}).dot({4, -11}, {});
}

// The heliomoth's wings flare as it dives.

Canvas moth(const Glimpse &m) {
  // At full readiness the wings stop beating, hold still at a lift of 3 and turn nearly white.
  bool dives = m.ready == 4;
  Color wing = dives ? Color("#fff8dc") : m.color;
  double lift = dives ? 3 : 9 * m.wave();
  Sketch s(60, 0, 24);
  for (int i : {1, 0}) {
    Vec2 root{-1. + 4 * i, -1}, tip = root + Vec2{9. + 3 * i, -11 + lift - 2 * i};
    s.slab({root, mix(root, tip, .55) - Vec2{4, 1}, tip, tip + Vec2{2, 5}, root + Vec2{13, 0}, root + Vec2{9, 3}},
      i ? darken(wing, .3) : wing, .68);
    if (!i) s.line({root, tip}, darken(wing, .3)).spot(mix(root, tip, .7) + Vec2{1, 2}, 1.8, "#ffb040");
  }
  s.limb({{-9, 0}, {-2, 0}, {10, 2}}, {4, 6, 2}, "#4a382c");
  s.line({{-10, -2}, {-14, -7}}, "#4a382c").line({{-8, -2}, {-9, -8}}, "#4a382c");
  return s.ball({-9, 0}, {3, 3}, "#6a5240").eye({-10, 0}, "#ffb040");
}

// The heliotrope opens to the light, and sends it back along the line that it shows.

constexpr double AIMS = .7, REACH = 420;
// open and aim both run from 0 to 1. way is a unit direction, and counts only while aim is above
// 0.
struct Lens {
  double open = 0, aim = 0;
  Vec2 way{-1, 0};
};
// Goes through opening, waiting, aiming and firing in that order, and returns early at whichever
// isn't done yet.
void shine(Creature &c) {
  Lens &l = c.own<Lens>();
  c.stop();
  c.slide();
  l.open = toward(l.open, sunlit(c.pos - Vec2{0, 16}), 2 * c.dt);
  Vec2 eye = c.pos - Vec2{0, 18}, to = c.foe() ? c.foe()->pos - Vec2{0, 10} - eye : Vec2{};
  // Losing the foe, the light or the line of sight throws the aim away, so it has to start over.
  // The cooldown stands still meanwhile, since it is only counted further down.
  if (!c.foe() || l.open < .8 || to.length() > REACH || !c.line_of_sight(*c.foe())) {
    l.aim = 0;
    return;
  }
  c.direction = to.x > 0 ? 1 : -1;
  if ((c._cooldown -= c.dt) > 0) return;
  // The direction is taken once, as the aim begins, and not corrected after, so whoever sees the
  // line has .7 to step out of it.
  if (l.aim <= 0) {
    l.way = aim({}, to);
    Audio::play("charge_up", -12, 1.6);
  }
  if ((l.aim += c.dt / AIMS) < 1) return;
  l.aim = 0, c._cooldown = 2.6;
  c.fire(eye + l.way * 10, l.way * 620, {.lifetime = .8, .color = BEAM});
  Audio::play("shot_seam", -8, 1.6);
}
// 2.99 and not 3, so that a fully open flower gives 2 and doesn't run into the 3 added for aiming.
// Open and aiming gives 5, which the painter splits again into 5 % 3 = 2 and "above 2".
int opened(Creature &c) { return int(2.99 * c.own<Lens>().open) + 3 * (c.own<Lens>().aim > 0); }
Canvas heliotrope(const Glimpse &m) {
  int open = m.mood % 3;
  Sketch s(52, 28, 24);
  for (int i : {-2, 2, -1, 1}) s.leaf({0, 13}, {i * 6., 4. + 3 * abs(i)}, 6, i % 2 ? m.color : darken(m.color, .2), .6);
  s.limb({{0, 13}, {m.wave() / 2, 2}, {0, -14}}, {4, 3, 3}, m.color);
  Vec2 head{0, -16};
  double spread[] = {.12, .32, .52}, long_ = 8 + 2 * open;
  // From the outermost petals inward, so the middle one, 3, ends on top. The more open, the wider
  // the spread and the longer the petals.
  for (int i : {0, 6, 1, 5, 2, 4, 3}) {
    Vec2 way = polar(-PI / 2 + (i - 3) * spread[open]);
    s.leaf(head + way * 2, head + way * (long_ + i % 2), 5, i % 2 ? Color("#f0d070") : Color("#e8d8a8"), .7);
  }
  s.dome({0, -12}, {5, 4}, darken(m.color, .1), .6);
  if (open == 2)
    s.ball(head, {4, 4}, m.mood > 2 ? Color{} : Color("#c88a2a"), .8).spot(head, 2, m.mood > 2 ? Color{} : BEAM);
  return s;
}
void draw_heliotrope(Creature &c, Pen &p) {
  const Lens &l = c.own<Lens>();
  // The pen draws in the creature's own facing, so the world direction is turned to match; the ray
  // below needs it unturned.
  Vec2 way{l.way.x * c.direction, l.way.y}, eye{0, -18};
  if (l.aim > 0) { // as far as its light will fly
    auto rock = ray(c.pos + eye, c.pos + eye + l.way * REACH, 1, {.skip = &c});
    double far = rock ? distance(rock->at, c.pos + eye) : REACH;
    // The length is measured in the world, so it is divided by the scale that the pen applies. The
    // line grows brighter and up to twice as thick as the aim fills.
    p.line(eye, eye + way * (far / c.scale.x), fade(BEAM, .15 + .5 * l.aim), 1 + l.aim);
  }
  painted<heliotrope, opened>(c, p);
}

// The heliotrope has no base kind, so shine does all its moving and attacking. The lizard takes
// 1.3 of a hit once its warmth is under .3, somewhat later than its colours turn.
const Rows<Kind> kinds{
  {"glint_lizard", &CRAWLER, 3, {30, 14}, "#c89a5a",
    {.behave = bask,
      .draw = draw_lizard,
      .hit_factor = [](Creature &c, const Impact &) { return c.own<Blood>().warm < .3 ? 1.3 : 1; }}},
  {"heliomoth", &FLYER, 2, {26, 16}, "#e8d8b0", {.swoops = true, .draw = painted<moth>}},
  {"heliotrope", nullptr, 3, {24, 28}, "#6a7a3a",
    {.bar_lift = 16,
      .tall = 42,
      .rooted = true,
      .cooldown = 2,
      .behave = shine,
      .draw = draw_heliotrope,
      .tell = [](Creature &c) { return c.own<Lens>().aim; },
      .tell_at =
        [](Creature &) {
          return Vec2{0, -18};
        }}}};
const Rows<CreatureSet> set{{"glare",
  {{'E', "glint_lizard"}, {'F', "heliomoth"}, {'G', "heliotrope"}, {'H', "drift_hopper"}, {'J', "hail_shade"},
    {'M', "floeback"}}}};
} // namespace
