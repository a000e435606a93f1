// Creatures of reef and sand. They open and close: strike them while they are open.
#include "game/services/audio.hpp"
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"

namespace {
// Whoever strikes the tide crab meets its claws next.

constexpr double GUARDS = 1.5;
// Seconds left with the claws up, and seconds until they may go up again. Both start at the same
// strike, with 1.5 and 3.2, so for 1.7 seconds after the claws sink a strike can't raise them.
struct Claws {
  double up = 0, rest = 0;
};
// Both clocks run down here, whatever the crab is doing. With the claws up it keeps turning to its
// foe but stands still, and slide is still called because crawl is skipped.
void walk(Creature &c) {
  Claws &w = c.own<Claws>();
  w.rest -= c.dt, w.up -= c.dt;
  if (w.up <= 0) return crawl(c);
  c.face();
  c.stop();
  c.slide();
}
// This takes the row's struck slot, so the crawler's reaction is called first and the tests below
// see its outcome: a dead or frozen crab raises nothing. A strike during the rest leaves both
// clocks alone.
void raise(Creature &c, const Impact &hit) {
  CRAWLER.struck(c, hit);
  Claws &w = c.own<Claws>();
  if (c.alive() && !c.is_frozen() && w.up <= 0 && w.rest <= 0) w = {GUARDS, 3.2};
}
// Painter and blocking both ask this, so the crab guards just while its claws are seen to be up.
int raised(Creature &c) { return c.own<Claws>().up > 0; }
Canvas crab(const Glimpse &m) {
  // The body, its spots and its eyes all take this off their height, so the crab rises by 3 as one
  // piece.
  double up = 3 * m.mood;
  Sketch s(72, 18, 22);
  s.legs({0, 5, 10, 14}, 2 - up, m, m.color, 2.5, 6);
  s.ball({5, -up}, {13, 7}, m.color, .62).line({{-4, 4 - up}, {5, 6 - up}, {14, 4 - up}}, "#e8c0a0");
  for (int i = 0; i < 5; i++) s.spot({-2 + 4. * i, -3. + i % 2 * 3 - up}, 1.1, darken(m.color, .35));
  for (int x : {-5, -1})
    s.line({{x, -4 - up}, {x - 1, -9 - up}}, darken(m.color, .2), 2).eye({x - 1, -10 - up}, "#f8f0d0");
  auto claw = [&](Vec2 at, double turn, Color shell) { // two fingers, set off from what lies behind
    // The fingers are laid out along way and across it, so a claw can be turned by its angle
    // alone.
    Vec2 way = polar(turn), side = way.turned(PI / 2);
    s.limb({{-4, 3 - up}, mix({-4, 3 - up}, at, .5) + Vec2{-1, 3}, at}, {4, 3.5, 3.5}, darken(shell, .2))
      .spot(at, 5.6, INK);
    for (int k : {-1, 1})
      s.slab({at + side * (3.5 * k), at + way * 5 + side * (6. * k), at + way * 12 + side * (3. * k),
               at + way * 6 + side * (1.5 * k)},
        k < 0 ? shell : darken(shell, .18), .7);
    s.ball(at, {4.4, 4.2}, shell, .66);
  };
  claw(
    m.mood ? Vec2{-12, -1} : Vec2{-11, 1}, m.mood ? -1.9 : PI + .25, m.color); // low before it, or up before its face
  // The second claw is laid last and lighter, so that it stands out as the nearer one.
  claw(m.mood ? Vec2{-16, -7} : Vec2{-16, 4}, m.mood ? -1.4 : PI - .1, lighten(m.color, .14));
  return s;
}

Canvas flea(const Glimpse &m) {
  double low = m.air ? 0 : .75 * m.ready;
  // The hind leg has three poses: folded on the ground with the knee sinking in the crouch,
  // stretched down and back when m.air is 1, and drawn up behind for its other values in the air.
  Vec2 knee = m.air ? Vec2{11, 3} : Vec2{9, -6 + low},
       foot = m.air == 1 ? Vec2{14, 9}
    : m.air              ? Vec2{15, 4}
                         : Vec2{8, 6};
  Sketch s(44, 14, 18);
  s.legs({-5, -1, 3}, 3, m, darken(m.color, .25), 1.5);
  for (int i = 5; i >= 0; i--) // an arch of plates
    s.ball(
      {-6 + 2.8 * i, 1 + low - 4 * std::sin(PI * (i + .7) / 6.6)}, {3.6, 4.5}, lighten(m.color, i % 2 ? 0 : .12), .6);
  s.line({{-8, -1 + low}, {-14, -6 + low + m.wave()}}, darken(m.color, .2))
    .line({{-7, -2 + low}, {-10, -9 + low}}, darken(m.color, .2));
  return s.ball({-8, 2 + low}, {3, 3}, m.color)
    .limb({{6, 2 + low}, knee, foot}, {4.5, 3, 1.5}, darken(m.color, .12))
    .eye({-9, 2 + low}, "#ffffff");
}

constexpr Anatomy SKUA = "glider color #5a4636 belly #8a7462 glow #ffd060 wing_color #6a5240 w 50 h 36 len 8 tall 4.5 "
                         "span 18 head beak tail barb seed 115";

// The barnacles are shut, but for a moment before and after they spout.

const Volley WATER{.range = 420,
  .reload = 2.8,
  .n = 3,
  .way = [](Creature &, Vec2 to, int k) { return lob_speed(to, .44 + .16 * k, 760); },
  .shot = {.lifetime = 2.2, .color = "#bfe8f0", .fall = 760},
  .at = {0, -12},
  .mark = {0, -12},
  .snd = {"splash", -10, 1.3}};
// Seconds open before the spout and after it. Blocking, picture and warning are all tied to OPENS,
// so a change here moves them together.
constexpr double OPENS = .55, SHUTS = .9;
// With a reload of 2.8 the cooldown gives 2 above 2.4, 1 down to 1.9, 0 from there to .55 and 1
// below that. A full round is thus shut for 1.35 seconds.
int open(Creature &c) { // 1; 2 as they spout
  return c._cooldown > WATER.reload - .4 ? 2 : c._cooldown < OPENS || c._cooldown > WATER.reload - SHUTS;
}
Canvas barnacles(const Glimpse &m) {
  Sketch s(52, 22, 24);
  // The big cone stands last so that it is painted over the other two. It alone opens; being at x
  // 0 is what marks it out below.
  struct {
    double x, wide, tall;
  } cones[] = {{-11, 7, 10}, {11, 6, 9}, {0, 11, 18}};
  Color lime = mix(m.color, Color("#e8d8d0"), .45);
  for (auto &b : cones) {
    bool big = b.x == 0;
    double top = 10 - b.tall, mouth = .5 * b.wide + (big ? .6 * m.mood : 0);
    // A point on the cone: k goes across from -1 to 1, t from mouth to foot. On the big one, shut,
    // edge(1, 0) is {5.5, -8} and edge(1, 1) is {11, 11}. Outline, body and plates all use it and
    // so keep together as the mouth widens.
    auto edge = [&](double k, double t) { return Vec2{b.x + k * mix(mouth, b.wide, t), mix(top, 11, t)}; };
    s.shape({edge(-1.12, 0), edge(1.12, 0), edge(1.12, 1), edge(-1.12, 1)}, INK);
    s.slab({edge(-1, 0), edge(1, 0), edge(1, 1), edge(-1, 1)}, lime, .66);
    for (double k : {-.45, .2, .7})
      s.line({edge(k, .1), edge(k * .9, .55), edge(k, 1)}, darken(lime, .5)); // its plates
    s.c.oval({b.x, top}, {mouth, 2}, lighten(lime, .45)).oval({b.x, top}, {mouth - 1.5, 1.2}, Color("#2a2430"));
    if (!big || !m.mood) s.line({{b.x - mouth / 2, top}, {b.x + mouth / 2 - 1, top}}, "#d8b0a0"); // shut
  }
  for (int i = 0; m.mood && i < 5; i++) // its feathers reach out
    s.line(
      {{-2. + i, -8}, {-5. + 2.5 * i, -13. + abs(i - 2) - m.wave(i)}}, i % 2 ? Color("#e8b8a0") : Color("#c88a74"));
  // The jet shows only in mood 2, the first .4 seconds after the shot; the feathers stay out
  // longer.
  if (m.mood == 2)
    s.limb({{0, -8}, {m.wave(), -15}, {0, -22}}, {5, 4, 2}, "#9ad0e0")
      .mark({-4, -20}, "#e8faff")
      .mark({4, -18}, "#e8faff");
  for (int x : {-17, -14, -5, 6, 15, 17})
    s.line({{x, 11}, {x + m.wave(x) / 2, 7. + x % 2}}, x % 2 ? Color("#4e8a4a") : Color("#3a6a3a"));
  return s;
}

// The lantern jelly swims in strokes. Its light goes out for a while once it has thrown it.

constexpr double NEAR = 230, KINDLES = .7, SPENT = 1.8;
constexpr double ARMS = 24; // so far below its middle they reach
// Steers and shoots in one go, as its row has no shared behaviour beneath it. Shooting hangs on
// the cooldown, swimming on a clock shifted by _angle, which is drawn by chance when the creature
// is made so that jellies don't all stroke together.
void swim(Creature &c) {
  // A home of zero counts as not yet set, so the first step takes the place where it hangs.
  if (c._home == Vec2{}) c._home = c.pos;
  c._cooldown -= c.dt;
  // Out of range or sight, the cooldown can't sink below KINDLES. A foe that comes into view
  // therefore gets at least .7 seconds of kindling before the ring flies.
  if (!c.near(NEAR) || !c.line_of_sight(*c.foe()))
    c._cooldown = max(c._cooldown, KINDLES);
  else if (c._cooldown <= 0) {
    c._cooldown = 3.2;
    c.fire_ring(6, 120, {.lifetime = 2, .color = "#bfeeff"}, rnd.real(0, TAU));
    Audio::play("plink", -8, .7);
  }
  // Up at 70 for .32 seconds, then down at 18 for 1.28: the two nearly cancel, so the strokes
  // alone hardly carry it away from home.
  double t = c._t + c._angle, push = mod(t, 1.6) < .32 ? -70 : 18;
  // The place it makes for wanders round home, by 18 sideways and 26 up and down, at two rates so
  // that the path doesn't simply repeat.
  Vec2 to = c._home + Vec2{18 * std::sin(.37 * t), 26 * std::sin(.5 * t)} - c.pos;
  c.velocity.y = mix(c.velocity.y, push + 1.2 * to.y, 3 * c.dt);
  // Keeps the arms off the floor. With 14 left beneath it the limit is 4 * (14 - 24), so it must
  // rise at 40 or more; at exactly 24 it may no longer sink.
  if (auto floor = ray(c.pos, c.pos + Vec2{0, ARMS}, 1, {.skip = &c}))
    c.velocity.y = min(c.velocity.y, 4 * (floor->at.y - c.pos.y - ARMS));
  c.velocity.x = mix(c.velocity.x, .8 * to.x, 2 * c.dt);
  c.slide();
}
double kindled(Creature &c) { return c._tell_from(c._cooldown, NEAR, KINDLES); }
// Packs two things into one mood, from 0 to 5: squeezed with the light about to fly is 1 + 4 = 5.
// It uses the same clock as swim, so the squeeze goes with the stroke. After a throw the cooldown
// of 3.2 must fall below 1.8, which leaves the lamp dark for 1.4 seconds.
int lantern(Creature &c) { // squeezed; twice its light: 0 spent, 1, 2 about to throw it
  return (mod(c._t + c._angle, 1.6) < .4) + 2 * (kindled(c) > 0 ? 2 : c._cooldown < SPENT);
}
Canvas jelly(const Glimpse &m) {
  // Undoes the packing of lantern: 5 gives a squeeze of 1 and a light of 2. Change the two
  // together.
  int squeeze = m.mood % 2, light = m.mood / 2;
  double w = 12 - 2 * squeeze, h = 12 + 3 * squeeze;
  Color flame = light == 2 ? Color("#fff4c0") : light ? Color("#ffd070") : darken(m.color, .35);
  Sketch s(48, 0, 32);
  // The arms go first so that the bell hides their roots. A step shifts the wave by a quarter, so
  // four steps close the loop.
  for (int i = 0; i < 6; i++) {
    std::vector<Vec2> arm;
    for (int k = 0; k < 6; k++)
      arm.push_back({(-1 + .4 * i) * (w - 2) + 1.5 * std::sin(m.step * PI / 2 + i + k), 2 + 3.8 * k});
    s.line(arm, fade(i % 2 ? m.color : darken(m.color, .25), .85));
  }
  s.dome({0, 4}, {w, h}, m.color, .6);
  s.dome({0, 2}, {.62 * w, .72 * h}, darken(m.color, .45), .7); // the lamp in it
  s.spot({0, -1}, 2.4 + .8 * light, darken(flame, .2)).spot({0, -1}, 1.4 + .6 * light, flame);
  for (double k : {-.62, .62}) s.line({{0, 4 - h}, {k * w, -1}, {k * w, 4}}, lighten(m.color, .35));
  for (int i = 0; i < 5; i++) s.ball({(-1 + .5 * i) * (w - 1), 4}, {2, 1.8}, lighten(m.color, .3), .7);
  return s;
}
void draw_jelly(Creature &c, Pen &p) {
  // A spent lamp gives 0 and no halo; otherwise the radius is 21 or 28. It is laid before the body
  // to shine from behind.
  if (int light = lantern(c) / 2) p.halo({0, -1}, 14 + 7 * light, fade("#ffe0a0", .16 * light));
  painted<jelly, lantern>(c, p);
}

constexpr Anatomy TURTLE =
  "walker color #5a6a50 belly #a8a080 glow #ffe080 w 46 h 28 len 14 tall 5 lift 2 legs 2 leg stout "
  "head snout back shell shell_color #6a7a5a shell_plates 5 mottle .3 seed 149";
void draw_turtle(Creature &c, Pen &p) { // with barnacles on its shell
  // The painter works on a copy, since TURTLE is constant, and recolours the shell there.
  // Barnacles go straight onto the canvas in its own pixels, so they don't follow if the Anatomy
  // changes size. They are part of the picture kept for the frame, and the key needs nothing but
  // the frame number.
  auto painter = [](const int *k) {
    Anatomy a = TURTLE;
    a.shell_color = "#8a7a4c";
    Canvas c = a.paint(k[0]);
    // The small light patch leaves a darker edge on the right and below.
    for (Vec2 at : {Vec2{18, 17}, {24, 14}, {32, 15}, {27, 18}})
      c.rect(int(at.x), int(at.y), 3, 2, "#a8a090").rect(int(at.x), int(at.y), 2, 1, "#e8e0d0");
    return c;
  };
  p.blit("reef_turtle", {int(5 * c._t) % 4}, painter, TURTLE.stand(c));
}

// Shut barnacles block all but charged hits. The jelly names no shared behaviour, so its row
// brings its own behave, draw and tell. The crab blocks only when its claws are up and guards
// agrees about the hit.
const Rows<Kind> kinds{{"barnacle_spout", &SPITTER, 3, {28, 22}, "#8a8a84",
                         {.volley = &WATER,
                           .draw = painted<barnacles, open>,
                           .blocks = [](Creature &c, const Impact &hit) { return !open(c) && !hit.charged; },
                           .tell = [](Creature &c) { return c._tell_from(c._cooldown, WATER.range, OPENS); }}},
  {"lantern_jelly", nullptr, 2, {20, 20}, "#8ad8ff",
    {.flies = true,
      .cooldown = 1.2,
      .shines = Color{"#ffe0a0", .3},
      .made = [](Creature &c) { c._angle = rnd.real(0, 6); },
      .behave = swim,
      .draw = draw_jelly,
      .tell = kindled}},
  {"reef_turtle", &SHELLBACK, 5, {36, 20}, "#5a6a48", {.speed = 32, .draw = draw_turtle}},
  {"sand_flea", &HOPPER, 1, {18, 14}, "#c8b890", {.draw = painted<flea>}},
  {"skua", &FLYER, 2, {28, 16}, "#6a5848", {.swoops = true, .draw = shown<SKUA>}},
  {"tide_crab", &CRAWLER, 3, {28, 18}, "#c8503a",
    {.speed = 55,
      .behave = walk,
      .draw = painted<crab, raised>,
      .blocks = [](Creature &c, const Impact &hit) { return raised(c) && c.guards(hit, 1); },
      .struck = raise}}};
const Rows<CreatureSet> set{{"tidal",
  {{'E', "tide_crab"}, {'F', "skua"}, {'G', "barnacle_spout"}, {'H', "sand_flea"}, {'J', "lantern_jelly"},
    {'M', "reef_turtle"}}}};
} // namespace
