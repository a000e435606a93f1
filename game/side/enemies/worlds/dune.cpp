// The great dunes: whoever lives here goes through the sand as often as over it.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
constexpr Color SAND = "#d8b880";
constexpr double LETS_GO = .5; // s: whoever stands where one comes up has a moment to get away

constexpr Anatomy DUNE_JERBOA = "leaper color #c09860 belly #f0d8a8 glow #40e0a0 w 34 h 34 len 6 tall 6 leg stilt "
                                "head stalks tail whip seed 52";
constexpr Anatomy SAND_SKINK = "serpent color #c0a070 belly #e8d0a0 glow #202020 w 46 h 18 legs 8 head snout "
                               "pattern spots seed 144";

// It kicks sand behind itself as it pounces.
void kick_sand(Creature &c) {
  // The leap arrives with its velocity already set, so this stretches the pounce by 1.3 before the
  // direction is read from it. The sand starts 10 px behind and flies the other way at 220, which
  // over its .5 s is 110 px.
  c.velocity.x *= 1.3;
  int way = sign(c.velocity.x);
  c.fire(c.pos + Vec2{-10. * way, 6}, {-220. * way, -120}, {.lifetime = .5, .color = SAND, .radius = 3, .fall = 600});
}

// The gritmouth comes up only to spit.
struct Surfaced {
  // Seconds it will still stay up, and seconds it has been up without a break.
  double left = 0, since = 0;
};
void lurk(Creature &c) {
  // The names are bound by reference, so writing to them changes the state kept for this creature
  // between frames.
  auto &[up, since] = c.own<Surfaced>();
  double before = c._cooldown;
  spit(c);
  // A jump in the cooldown of more than 1 across spit() is taken as a shot and holds it up for .9
  // s. In the last half second before the next shot, .3 is renewed every frame, so it shows itself
  // first. The max keeps a shorter hold from cutting a longer one and stops the timer at 0.
  up = max(up - c.dt, c._cooldown > before + 1 ? .9 : c._cooldown < .5 ? .3 : 0);
  since = up > 0 ? since + c.dt : 0;
  // Going under sets since back to 0, so every surfacing gives a fresh half second before touching
  // it hurts.
  c.contact_damage = since > LETS_GO;
  reach_up(c, up > 0 ? c.size.y : 9); // the mound
}
int gritmouth_mood(Creature &c) { return c.own<Surfaced>().left > 0; }
Canvas gritmouth(const Glimpse &m) {
  Sketch s(44, 22, 20);
  if (m.mood) {
    Vec2 head{-1, -6. - m.ready};
    s.limb({{0, 10}, {1, 2}, head}, {13, 11, 12}, m.color);
    for (int y : {6, 2}) s.line({{-5, y}, {5, y + 1}}, darken(m.color, .35));
    s.ball(head, {10, 9}, m.color, .62).spot(head - Vec2{2, 0}, 4.5 + .6 * m.ready, "#5a1a1a");
    for (int i = 0; i < 8; i++)
      s.line({head - Vec2{2, 0} + polar(i * PI / 4, 5.5), head - Vec2{2, 0} + polar(i * PI / 4, 3.5)}, "#f0e8d0");
  }
  // The mound comes after the body so that it hides the lower end, and it sinks from 7 to 5 while
  // the body stands in it.
  s.dome({0, 11}, {14, m.mood ? 5. : 7.}, darken(SAND, .25), .7);
  return m.mood ? s : s.spot({0, 6}, 2.5, "#3a1010");
}

// Struck, the skink dives and swims on through the sand.
struct Dive {
  // Above 0 it is the time left under the sand. The start value means a newly placed skink hurts
  // from its first frame, with no grace to wait out.
  double left = -LETS_GO; // below 0: since it came up
};
void splash(Creature &c) { play({.dust = {6, 60, 0, c.color}}, c.pos + Vec2{0, 6}); }
void swim(Creature &c) {
  double &left = c.own<Dive>().left;
  // Read before the timer is lowered, so the frame in which the dive runs out still moves and
  // splashes below instead of crawling.
  bool under = left > 0;
  left -= c.dt;
  c.contact_damage = left < -LETS_GO;
  if (!under) return crawl(c);
  c.velocity.x = c.direction * 180;
  c.slide();
  if (c.on_wall) c.direction = -c.direction;
  // Ending the dive here lets the check below splash in the same frame, and the grace time counts
  // from this moment.
  if (c.velocity.y > 200) left = 0; // over a ledge there is no sand
  if (left <= 0) splash(c);
}
void dive(Creature &c, const Impact &hit) {
  CRAWLER.struck(c, hit);
  double &left = c.own<Dive>().left;
  // A blow during a dive doesn't renew it, so .9 s at 180 px/s, about 162 px, is the limit.
  if (!c.alive() || c.is_frozen() || left > 0) return;
  left = .9;
  splash(c);
}
void draw_skink(Creature &c, Pen &p) {
  if (c.own<Dive>().left <= 0) return shown<SAND_SKINK>(c, p);
  Color ripple = lighten(c.color, .3);
  double w = 9 + 2 * std::sin(20 * c._t);
  p.dome({0, 6}, w, 4, darken(c.color, .2))
    .arc({0, 8}, w + 1, PI, TAU, ripple, 2)
    .dot({w + 4, 4}, ripple)
    .dot({-w - 6, 3}, ripple);
}

Canvas dust_kite(const Glimpse &m) {
  // At ready 2 the wings are drawn in to half their span, from 22 to 11 px a side, before the
  // swoop.
  double k = m.ready == 2 ? .5 : 1, flap = 3 * m.wave();
  Sketch s(64, 0, 24);
  s.line({{0, 5}, {3, 10}, {1, 15}, {4, 21 + m.wave()}}, darken(m.color, .3), 2)
    .ball({4, 22 + m.wave()}, {3, 3}, "#e8a060");
  s.slab({{-22 * k, -flap}, {0, -7}, {22 * k, flap}, {0, 6}}, m.color)
    .line({{-20 * k, -flap}, {0, -1}, {20 * k, flap}}, lighten(m.color, .35));
  s.line({{0, -6}, {0, 5}}, lighten(m.color, .35));
  return s.eye({-4, 1}, "#ffd27a").eye({4, 1}, "#ffd27a");
}

// Both blocks hooks test the same timers that the drawing does, so a creature turns blows aside
// exactly while its picture shows it in the sand. Change one test and the other must follow.
const Rows<Kind> kinds{
  {"dune_jerboa", &HOPPER, 3, {20, 24}, "#d8b088", {.draw = shown<DUNE_JERBOA>, .leap = kick_sand}},
  {"dust_kite", &FLYER, 3, {36, 14}, "#a07858", {.swoops = true, .draw = painted<dust_kite>}},
  {"gritmouth", &SPITTER, 3, {22, 22}, "#b89870",
    {.behave = lurk,
      .draw = painted<gritmouth, gritmouth_mood>,
      .blocks = [](Creature &c, const Impact &) { return c.own<Surfaced>().left <= 0; }}},
  {"sand_skink", &CRAWLER, 3, {30, 12}, "#c8a070",
    {.speed = 95,
      .behave = swim,
      .draw = draw_skink,
      .blocks = [](Creature &c, const Impact &) { return c.own<Dive>().left > 0; },
      .struck = dive}}};
const Rows<CreatureSet> set{
  {"dune", {{'E', "sand_skink"}, {'F', "dust_kite"}, {'G', "gritmouth"}, {'H', "dune_jerboa"}}}};
} // namespace
