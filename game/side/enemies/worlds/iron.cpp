// The iron fields: everything is drawn to everything.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/sketch.hpp"
#include "game/side/player/player.hpp"

namespace {
// Defines four creatures as table rows that pair a base kind, or none, with behaviour, painter and
// callbacks. The mast alone keeps state of its own: its behaviour winds up a charge, and the
// painter's mood, the tell and the hurt callback work on that same number. The others add one
// trick to a base kind: a pull on the player, sparks on landing, a cloud that changes with the
// swoop.
constexpr Color ARC = "#8affc8", IRON = "#4a4e5c";

// The mast charges for a second and discharges. Whoever lets a hazard strike it sets it off.
struct Charge {
  // Seconds of charge, below 1 between frames; 0 means not yet begun.
  double k = 0;
};
constexpr Vec2 TOP{0, -34};
// Runs sight, cooldown and charge in that order, returning early from each. With no foe it leaves
// before touching the charge, which then keeps its value.
void charge_up(Creature &c) {
  double &k = c.own<Charge>().k;
  c.stop();
  c.slide();
  if (!c.foe()) return;
  Vec2 top = c.pos + TOP, way = c.foe()->pos - Vec2{0, 10} - top;
  if (way.length() > 460 || !c.line_of_sight(*c.foe())) {
    // Losing the foe drops the charge and leaves at least .5 s of cooldown: 2 stays 2, while .1
    // becomes .5.
    k = 0, c._cooldown = max(c._cooldown, .5);
    return;
  }
  c.direction = way.x > 0 ? 1 : -1;
  if ((c._cooldown -= c.dt) > 0) return;
  // k is 0 just on the first frame of a charge, so the sound plays once.
  if (k == 0) play({.snd = {{"charge_up", -12, 1.6}}}, c.pos);
  if ((k += c.dt) < 1) return;
  k = 0, c._cooldown = 2.8;
  Vec2 aim = ::aim({}, way);
  c.fan(top + aim * 10, aim, 3, .22, 440, {.lifetime = .9, .color = ARC, .look = "lance"});
  play({.snd = {{"thunder", -14, 2}}, .sparks = {8, 180, 60, ARC, {}, aim}}, top);
}
Canvas coil_mast(const Glimpse &m) { // mood: how many bands are lit
  Sketch s(40, 40, 20);
  s.limb({{-1, 10}, {-9, 19}}, {4, 4}, IRON)
    .limb({{1, 10}, {9, 19}}, {4, 4}, IRON)
    .limb({{0, 17}, {0, -30}}, {5, 5}, IRON);
  for (int i = 0; i < 5; i++) {
    double y = 10 - 8. * i;
    bool lit = i < m.mood;
    s.slab({{-7, y - 2}, {7, y - 2}, {7, y + 2}, {-7, y + 2}}, lit ? ARC : m.color)
      .line({{-6, y - 2}, {5, y - 2}}, lit ? Color("#e8fff4") : lighten(m.color, .4));
  }
  return s.ball({0, -32}, {5, 5}, m.mood ? ARC : Color("#4a8a7a"), .6).mark({-2, -34}, "#e8fff4");
}
int coil_mast_mood(Creature &c) { return int(5 * c.own<Charge>().k); }
// A hazard's hit is halved and clears the cooldown, leaving about .05 s of charge to go. charge_up
// still has the last word: with the foe out of range or sight it puts k back to 0.
double discharged(Creature &c, double amount) { // by a hazard
  if (c._by_hazard) c._cooldown = 0, c.own<Charge>().k = .95, amount /= 2;
  return amount;
}

// The lodeback draws the explorer in.
constexpr double REACH = 230, LETS_REST = 8; // px; px/s for each px: near it he comes to rest, and doesn't tremble
void draw_in(Creature &c) {
  crawl(c);
  Vec2 way = -c.to_foe();
  // Inside 20 px the rest term below would turn negative and push the player away, so the pull
  // stops there.
  if (!c.near(INFINITY) || !c.alive() || abs(way.x) >= REACH || abs(way.x) <= 20 || abs(way.y) >= 90) return;
  // Added, so that several pulls sum. At 200 px the first term wins with about 81, at 30 px the
  // second with 80; they meet near 44 px, where the pull peaks at about 190.
  player()->magnet_pull += sign(way.x) * min(60 + 160 * (1 - abs(way.x) / REACH), LETS_REST * (abs(way.x) - 20));
  if (c.chance(10)) play({.sparks = {1, 160, 20, ARC, {}, {double(sign(way.x)), 0}}}, c.foe()->pos - Vec2{0, 12});
}
// Blocks an uncharged hit that travels against the way it faces. A hit falling straight down has
// sign 0 and gets through.
bool head_on(Creature &c, const Impact &hit) { return !hit.charged && sign(hit.velocity.x) == -c.direction; }
Canvas lodeback(const Glimpse &m) {
  bool glows = m.step == 0;
  Sketch s(56, 20);
  s.legs({-8, 0, 8}, 4, m, m.color, 2.5, 3);
  for (int i = 0; i < 7; i++)
    s.line(
      {{-7 + 3.5 * i, -6}, {-8 + 4. * i, -13. - i % 2 * 2 + abs(i - 3)}}, i % 2 ? Color("#a8acc0") : Color("#6a6e80"));
  s.dome({2, 6}, {14, 16}, m.color, .62).slab({{-17, -2}, {-10, -4}, {-10, 5}, {-17, 5}}, darken(m.color, .1));
  for (int x : {-3, 3, 9}) s.spot({x, -2}, 1.6, glows ? ARC : Color("#4a8a7a"));
  return s.eye({-14, 0}, ARC);
}

// The hopper strikes sparks to both sides as it comes down from a pounce.
void strike_sparks(Creature &c) {
  for (int side : {-1, 1}) c.fire(c.pos + Vec2{16. * side, -6}, {300. * side, 0}, {.lifetime = .7, .color = "#ffb060"});
  play({.sparks = {10, 180, 80, "#ffb060"}, .kick = .08, .near = 500}, c.pos + Vec2{0, 6});
}
Canvas slag_hopper(const Glimpse &m) {
  Vec2 knee = m.air == 1 ? Vec2{12, 9}
    : m.air              ? Vec2{15, 2}
                         : Vec2{15, 0. + m.ready},
       foot = m.air == 1 ? Vec2{14, 16}
    : m.air              ? Vec2{21, 8}
                         : Vec2{9, 10};
  Color hot = m.step % 2 ? Color("#ffb060") : Color("#ff8030");
  // The shell shrinks by low while the eye and the upper cracks sink with it, so they stay on its
  // surface.
  double low = .7 * m.ready;
  Sketch s(56, 22);
  s.limb({{-8, 4}, {-10, 10}}, {4, 3}, m.color).dome({0, 7}, {14, 15 - low + (m.air ? 2 : 0)}, m.color, .62);
  s.line({{-2, -6 + low}, {1, -3 + low}}, hot, 2).line({{5, -4 + low}, {8, -1}}, hot, 2).line({{0, 1}, {3, 3}}, hot, 2);
  s.limb({{5, 4}, knee, foot}, {7, 5, 3}, m.color).line({{-13, 3}, {-7, 4}}, INK);
  return s.eye({-8, -2 + low}, "#ffd080");
}

// A cloud of filings, which gathers before it swoops.
void draw_swarm(Creature &c, Pen &p) {
  bool rises = c._sw_state == "rise"_s, dives = c._sw_state == "dive"_s;
  double tight = rises ? .55 : dives ? .8 : 1;
  if (rises) p.ring({}, 14, fade(ARC, .5));
  for (int i = 0; i < 34; i++) {
    // 7 * i % 13 groups as (7 * i) % 13, which scatters the radii over 4 to 16 before tightening:
    // i = 2 gives 5.
    double a = 2.399 * i + c._t * (1.6 + .3 * (i % 5)), r = (4 + 7 * i % 13) * tight;
    Vec2 at{1.3 * r * std::cos(a), .8 * r * std::sin(1.1 * a)};
    // Filings lag up to 12 px behind the dive; the direction factor turns the velocity into the
    // frame the creature is drawn in.
    if (dives) at += unit(c.velocity * Vec2{c.direction, 1}) * -4. * (i % 4);
    p.rect({at, {i % 3 ? 2. : 3., 2}}, i % 4 ? i % 2 ? Color("#30323e") : Color("#6a6e80") : Color("#b8bcd0"));
  }
  p.disc({3, 0}, 2, ARC).dot({4, 0}, INK);
}

const Rows<Kind> kinds{{"coil_mast", nullptr, 4, {20, 40}, "#a8603a",
                         {.tall = 56,
                           .rooted = true,
                           .cooldown = 1.8,
                           .behave = charge_up,
                           .draw = painted<coil_mast, coil_mast_mood>,
                           .hurt = discharged,
                           .tell = [](Creature &c) { return c.own<Charge>().k; },
                           .tell_at = [](Creature &) { return TOP; }}},
  {"filing_swarm", &FLYER, 2, {26, 22}, "#3a3e4c", {.swoops = true, .draw = draw_swarm}},
  {"lodeback", &CRAWLER, 5, {32, 20}, "#4a4e5c",
    {.speed = 40, .behave = draw_in, .draw = painted<lodeback>, .blocks = head_on}},
  {"slag_hopper", &HOPPER, 4, {28, 22}, "#5a4a44", {.draw = painted<slag_hopper>, .land = strike_sparks}}};
const Rows<CreatureSet> set{
  {"iron", {{'E', "lodeback"}, {'F', "filing_swarm"}, {'G', "coil_mast"}, {'H', "slag_hopper"}}}};
} // namespace
