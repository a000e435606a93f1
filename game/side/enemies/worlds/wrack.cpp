// Between the tides: whoever lives here waits for the water.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/machines/machine.hpp"

namespace {
constexpr Anatomy MUDSKIPPER = "walker color #5a6a68 belly #b0b8a8 glow #f0e040 w 40 h 22 len 12 tall 4.5 lift 2 "
                               "legs 2 leg stout head stalks back sail tail fan gills seed 148";
constexpr Anatomy STORM_PETREL = "glider color #222228 belly #3a3a44 glow #ffffff wing_color #2a2a32 w 36 h 28 len 5 "
                                 "tall 3.5 span 12 wings fin head snout tail fan seed 113";

bool wet(const Creature &c) { // in a pool, or below the tide
  for (Pools *p : pools)
    if (p->at(c.pos)) return true;
  // A tide's heart gives the height of its surface at this place. y grows downwards, so a greater
  // y is under water.
  for (Machine *tide : machines_of("tide", c.pos))
    if (c.pos.y > tide->heart(c.pos).y) return true;
  return false;
}

// Spits only while wet, and then takes a further dt off the cooldown, so the anemone is a quicker
// shot than a plain spitter.
void feed(Creature &c) {
  if (wet(c)) {
    spit(c);
    c._cooldown -= c.dt;
    return;
  }
  // On the dry the cooldown is held at .8 or more, so returning water isn't met with a shot at
  // once.
  c._cooldown = max(c._cooldown, .8);
  c.stop();
  c.slide();
}
int anemone_mood(Creature &c) { return wet(c); }
Canvas anemone(const Glimpse &m) {
  Color arm = "#ff8aa0";
  Sketch s(64, 22, 20);
  if (m.mood)
    for (int i : {0, 8, 1, 7, 2, 6, 3, 5, 4}) {
      double a = -PI + PI * (i + .5) / 9 + .12 * m.wave(i);
      Vec2 tip = Vec2{0, 0} + polar(a, i % 2 ? 20 : 17);
      s.limb({{0, 0}, polar(a, 9), tip}, {4, 3, 2}, i % 2 ? arm : lighten(arm, .25)).ball(tip, {2, 2}, "#ffe0e8", .75);
    }
  // The body comes after the arms and hides where they meet.
  s.ball({0, 6}, {12, 6}, darken(m.color, .2))
    .ball({0, 2}, {10, 9}, m.color, .6)
    .line({{-6, -1}, {-5, 6}}, lighten(m.color, .3));
  // Drawn in, the arms are five knobs in a low arch: y is -4 at the ends and -6 in the middle.
  if (!m.mood)
    for (int i = 0; i < 5; i++) s.ball({-6 + 3. * i, -6. + abs(i - 2)}, {1.8, 1.8}, lighten(m.color, .3), .7);
  return s.eye({-4, 3}, "#ffe0a0").eye({4, 3}, "#ffe0a0");
}

struct Flip {
  // Seconds until the next leap may come. It runs on below zero while the skipper is dry or nobody
  // is near.
  double rest = 1.5;
};
void flip(Creature &c) {
  // A reference into the creature's own state, so that the countdown lasts from step to step.
  double &rest = c.own<Flip>().rest;
  rest -= c.dt;
  bool under = wet(c), leaps = under && rest <= 0 && c.near(300);
  if (leaps) {
    rest = 2.4;
    c.face();
    c.velocity = {220. * c.direction, -560};
    play({.snd = {{"splash", -12, 1.4}}}, c.pos);
  }
  // Water slows sinking to 160; the upward speed of a leap is negative and passes untouched.
  if (under) c.velocity.y = min(c.velocity.y, 160);
  // The whole || is the condition. After a leap rest falls from 2.4, so for the first .8 seconds
  // in the air it just slides and crawl can't spoil the arc.
  leaps || (!c.on_floor && rest > 1.6) ? c.slide() : crawl(c);
}

// A rising tide is what the petrel lives for.
void patter(Creature &c) {
  // Each rising tide takes another half dt off both timers before fly gets to see them; two rising
  // tides add up.
  for (Machine *tide : machines_of("tide", c.pos))
    if (tide->phase() == "rise"_s) c._sw_t -= c.dt / 2, c._sw_cd -= c.dt / 2;
  fly(c);
}

// The clam lies buried until somebody walks over it.
struct Buried {
  // Whether it is buried. Behaviour, picture, blocking and landing all go by this one state.
  bool now = true;
  // Seconds on the floor left until it digs in; zero or less means that no count is running.
  double dig = 0;
};
void ambush(Creature &c) {
  Buried &b = c.own<Buried>();
  Vec2 feet = c.pos + Vec2{0, 12};
  // Set anew each step, so a buried clam does no harm to whoever walks over it.
  c.contact_damage = !b.now;
  // Buried it reaches up 8 instead of its full 30.
  reach_up(c, b.now ? 8 : c.size.y);
  if (b.now) {
    c.stop();
    c.slide();
    // Comes out once somebody is within 170. With _wait at 0 the hop of the next step has no pause
    // left over.
    if (!c.near(170)) return;
    b.now = false, c._wait = 0;
    play({.snd = {{"land", -8, 1.4}}, .dust = {8, 80, 0, c.color}}, feet);
    return;
  }
  hop(c);
  // Landing sets dig to 1.2, and only time on the floor uses it up. A hop before that halts the
  // count, and the next landing starts it afresh.
  if (b.dig <= 0 || !c.on_floor || (b.dig -= c.dt) > 0) return;
  b.now = true;
  play({.dust = {5, 50, 0, c.color}}, feet);
}
int razor_clam_mood(Creature &c) { return c.own<Buried>().now; }
Canvas razor_clam(const Glimpse &m) {
  // How far the upper end is pushed down while the foot stays at 15: buried 22, in the air 0,
  // otherwise a slight crouch before the hop.
  double down = m.mood ? 22 : m.air ? 0 : .7 * m.ready;
  Sketch s(40, 30, 20);
  s.slab({{-4, -18 + down}, {4, -18 + down}, {6, -12 + down}, {5, 15}, {-5, 15}, {-6, -12 + down}}, m.color, .62);
  // Ribs pushed below the foot are left out; buried, only the first one remains, at 10.
  for (int y = -12; y < 14; y += 5)
    if (y + down < 13) s.line({{-5, y + 2 + down}, {4, y + down}}, darken(m.color, .3));
  s.line({{0, -16 + down}, {0, 13}}, lighten(m.color, .5));
  if (m.mood) return s.dome({0, 15}, {12, 5}, darken(m.color, .35), .7);
  return s.ball({0, 13}, {4.5, 3}, "#e8a888").eye({-3, -8 + down}, "#ffb080").eye({3, -8 + down}, "#ffb080");
}

// A dry anemone and a buried clam turn away hits that aren't charged; wet or dug out they can be
// hurt by either sort.
const Rows<Kind> kinds{{"anemone", &SPITTER, 5, {26, 22}, "#c83a4a",
                         {.behave = feed,
                           .draw = painted<anemone, anemone_mood>,
                           .blocks = [](Creature &c, const Impact &hit) { return !wet(c) && !hit.charged; }}},
  {"mudskipper", &CRAWLER, 3, {30, 16}, "#7a8a5a", {.speed = 70, .behave = flip, .draw = shown<MUDSKIPPER>}},
  {"razor_clam", &HOPPER, 4, {16, 30}, "#c8b89a",
    {.behave = ambush,
      .draw = painted<razor_clam, razor_clam_mood>,
      .blocks = [](Creature &c, const Impact &hit) { return c.own<Buried>().now && !hit.charged; },
      .land = [](Creature &c) { c.own<Buried>().dig = 1.2; }}},
  {"storm_petrel", &FLYER, 2, {24, 16}, "#3a3a48", {.swoops = true, .behave = patter, .draw = shown<STORM_PETREL>}}};
const Rows<CreatureSet> set{
  {"wrack", {{'E', "mudskipper"}, {'F', "storm_petrel"}, {'G', "anemone"}, {'H', "razor_clam"}}}};
} // namespace
