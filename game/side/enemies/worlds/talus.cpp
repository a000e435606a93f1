// The scree: whoever is small throws stones, whoever is round rolls.
#include "game/side/enemies/anatomy.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/thrown.hpp"

namespace {
// Four mountain enemies, two of them with a behaviour of their own that falls back on crawl when
// it has nothing else to do. The pika runs two clocks, one to the next stone and one for its
// whistle. The rollbug goes from crawling to rolling to lying dizzy, and its picture and its
// blocking both read the same Rolling state.
constexpr Color PLATE = "#6a7078";

constexpr Anatomy CRAG_KITE = "glider color #7a4a30 belly #a0a0a0 glow #ffe0a0 wing_color #8a5a3a w 52 h 36 tall 4 "
                              "span 19 head beak tail fan seed 107";
constexpr Anatomy IBEX = "leaper color #7a7872 belly #b0aca4 glow #ffd040 w 40 h 36 len 9 tall 8 leg stout head horn "
                         "back plates tail club hump 3 mottle .3 seed 106";
constexpr Anatomy PIKA = "walker color #7a7876 belly #b8b4ae glow #ffb040 w 32 len 8 lift 2 legs 2 leg stout "
                         "head stalks back plates hump 2 taper .3 seed 117";

// The pika throws a stone, and whistles after it.
struct Whistle {
  double left = 0;
};
void throw_stones(Creature &c) {
  double &whistle = c.own<Whistle>().left;
  // Both clocks run in each step, whistling or not, so stones come at least 2.2 seconds apart and
  // the .5 of standing still is part of that wait.
  c._cooldown -= c.dt, whistle -= c.dt;
  if (c._cooldown <= 0 && c.near(360) && c.line_of_sight(*c.foe())) {
    c._cooldown = 2.2, whistle = .5;
    // It turns before the paw's place is taken, so that the stone leaves on the foe's side.
    c.face();
    Vec2 paw = c.at(8, -6);
    // The 900 given to thrown is the stone's own fall; change one without the other and the arc
    // misses.
    c.fire(
      paw, thrown(c.foe()->pos - paw, 300, 900), {.lifetime = 2, .color = "#8a867c", .look = "stone", .fall = 900});
    play({.snd = {{"plink", -10, 2.2}}}, c.pos);
  }
  if (whistle <= 0) return crawl(c);
  c.stop();
  c.slide();
}
void draw_pika(Creature &c, Pen &p) {
  bool whistles = c.own<Whistle>().left > 0;
  // The painter sees only the two numbers of the key, so whatever alters the picture must be in
  // it. Holding the frame at 0 while it whistles leaves five pictures in all.
  p.blit(
    "pika", {whistles ? 0 : int(c._t * 10) % 4, whistles}, [](const int *k) { return PIKA.paint(k[0], 4 * k[1]); },
    PIKA.stand(c) - Vec2{0, whistles ? 3. : 0});
}

// The rollbug curls up and rolls, downhill if it can. After that it is dizzy.
struct Rolling {
  // Curl and dizzy are seconds left; turned is the angle rolled so far, in radians.
  double curl = 0, dizzy = 0, turned = 0;
};
void roll(Creature &c) {
  Rolling &r = c.own<Rolling>();
  if (r.dizzy > 0) {
    r.dizzy -= c.dt;
    c.brake(600);
    return c.slide();
  }
  if (r.curl > 0) {
    r.curl -= c.dt;
    // The floor's normal leans downhill, so a slope with x at .5 pulls with 700 against the 160
    // toward the foe. Below about .11 the foe wins.
    if (c.on_floor) c.velocity.x += (1400 * c.floor_normal.x + 160 * sign(c.to_foe().x)) * c.dt;
    // The speed is kept from before the slide, which may lose it against a wall: 300 into the wall
    // comes back as 150 the other way.
    double pace = c.velocity.x = clamp(c.velocity.x, -460, 460);
    c.slide();
    if (c.on_wall) c.velocity.x = -pace / 2;
    // Distance over a radius of 8 gives the angle.
    r.turned += c.velocity.x * c.dt / 8;
    // For the first of its 3 seconds it may be slow without stopping, so that it can get going or
    // turn round.
    if (r.curl <= 0 || (r.curl < 2 && abs(c.velocity.x) < 30)) r.curl = 0, r.dizzy = 1.2;
  } else if (c.near(420) && c.to_foe().y > -8 && c.line_of_sight(*c.foe())) {
    r.curl = 3;
    c.face();
    c.velocity.x = 120 * c.direction;
    play({.snd = {{"land", -10, .8}}}, c.pos);
  } else
    crawl(c);
}
int rollbug_mood(Creature &c) { // 1 to 8: rolling; 9: on its back
  const Rolling &r = c.own<Rolling>();
  // A picture stands for PI / 4 of turning, and direction makes the angle count relative to the
  // way it faces.
  return r.dizzy > 0 ? 9 : r.curl > 0 ? 1 + mod(int(r.turned * c.direction * -4 / PI), 8) : 0;
}
Canvas rollbug(const Glimpse &m) {
  Sketch s(48, 16);
  if (m.mood && m.mood < 9) {
    s.ball({0, -1}, {9, 9}, m.color, .6);
    // Five spokes turned by eighths of a circle give eight pictures that all differ.
    for (int i = 0; i < 5; i++)
      s.line({{0, -1}, Vec2{0, -1} + polar(TAU * i / 5 - m.mood * PI / 4, 8)}, darken(m.color, .4));
    return s;
  }
  bool back = m.mood == 9;
  if (back)
    for (int i = 0; i < 5; i++) s.line({{-7 + 4. * i, 1}, {-8 + 4. * i + m.wave(i), -6}}, "#8a8e96", 2);
  else
    s.legs({-7, -2, 3, 8}, 3, m, "#6a6e76", 2);
  for (int i = 5; i >= 0; i--) {
    double tall = 9 - 1.1 * abs(i - 2.5);
    s.ball({4.2 * i - 9, back ? 3. : 6 - tall}, {3.4, tall}, i % 2 ? m.color : lighten(m.color, .15), .6);
  }
  s.ball({-12, back ? 2. : 3}, {4, 3.5}, darken(m.color, .1)).line({{-14, 1}, {-18, -3}}, m.color);
  return back ? s.line({{-14, 1}, {-11, 3}}, INK).line({{-11, 1}, {-14, 3}}, INK) : s.eye({-13, 2}, "#ffd060");
}

// The rollbug blocks hits while curl runs and none while dizzy, so the 1.2 seconds on its back are
// the opening after a roll.
const Rows<Kind> kinds{{"crag_kite", &FLYER, 3, {32, 16}, "#a86a3a", {.swoops = true, .draw = shown<CRAG_KITE>}},
  {"ibex", &HOPPER, 4, {26, 26}, "#b0a898", {.draw = shown<IBEX>, .leap = [](Creature &c) { c.velocity.x *= 1.15; }}},
  {"pika", &CRAWLER, 2, {22, 16}, "#9a9088", {.speed = 70, .cooldown = 1.6, .behave = throw_stones, .draw = draw_pika}},
  {"rollbug", &CRAWLER, 3, {26, 16}, "#6a7078",
    {.speed = 40,
      .rushes = false,
      .behave = roll,
      .draw = painted<rollbug, rollbug_mood>,
      .blocks = [](Creature &c, const Impact &) { return c.own<Rolling>().curl > 0; }}}};
const Rows<CreatureSet> set{{"talus", {{'E', "pika"}, {'F', "crag_kite"}, {'G', "rollbug"}, {'H', "ibex"}}}};
} // namespace
