// Creatures of the crystal caves. They ring when struck, when they die, and by themselves.
#include "game/services/audio.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/machines/machine.hpp"

namespace {
constexpr Color SHARD = "#d8c8ff";
// One walking cycle as sideways leg offsets. Readers add the leg's number to the step and take it
// modulo 4, which puts neighbouring legs a quarter cycle apart.
constexpr int STEPS[] = {0, 1, 0, -1};

// The chime beetle answers each blow with a fan of shards.

struct Ring {
  double left = 0; // until it may again
};
// Named as the beetle's struck handler, so the crawler's own reaction has to be called from here.
// It comes first, and the test for being alive then sees its outcome: a killing blow brings no
// shards. Ring's timer, run down by the beetle's behave, limits the answer to one in .6 s.
void chime(Creature &c, const Impact &hit) {
  CRAWLER.struck(c, hit);
  double &left = c.own<Ring>().left;
  if (!c.alive() || left > 0 || !aimed(hit)) return; // he can't hold back his familiars
  left = .6;
  Audio::play("ice_crack", -10, 1.8);
  // The angles are -36, -72, -108 and -144 degrees, an even fan over its back that leaves out the
  // level directions. Gravity then bends the shards down on both sides.
  for (int i = 1; i <= 4; i++)
    c.fire(c.pos - Vec2{0, 8}, polar(-.2 * i * PI, 190),
      {.lifetime = .9, .color = SHARD, .radius = 3, .look = "splinter", .fall = 600});
}
// Reads nothing but k, so whatever is to change the picture must also go into the list that the
// draw lambda hands to blit.
Canvas paint_beetle(const int *k) { // colour, step, whether it rings
  constexpr struct {
    int x, tall;
    double lean;
    int wide;
  } PRISMS[] = {{12, 6, -.3, 2}, {16, 11, -.1, 3}, {21, 14, .05, 3}, {25, 9, .25, 2}, {28, 5, .45, 2}};
  Ramp shell = hue_ramp("#2e2448"), crystal = hue_ramp(unpack(k[0]));
  Canvas c(38, 34, {1, 1});
  for (int i = 0; i < 6; i++) c.line({9 + 4 * i, 26}, {8 + 4 * i + STEPS[(k[1] + i) % 4], 30}, shell[1]);
  c.oval({19, 27}, {13, 7}, tone(shell, .7, .2, -.2), -1, .05).disc(5, 25, 3, shell[2]);
  c.line({2, 22}, {0, 20}, shell[3]).line({3, 23}, {2, 22}, shell[3]);
  for (auto &p : PRISMS) {
    // Lean is measured from straight up: 0 would put the tip directly above the root, and a
    // positive value tips it to the right.
    Vec2 root{p.x, 21}, tip = root + Vec2{std::sin(p.lean), -std::cos(p.lean)} * p.tall;
    c.line(root, tip, crystal[2], p.wide)
      .line(root - Vec2{1, 0}, tip - Vec2{1, 0}, crystal[4])
      .dot(tip, k[2] ? Color{} : Color(crystal[4]));
  }
  return c.dot({4, 24}, "#ff8ad8").outline(INK);
}

// The glass moth flutters, and bursts.

constexpr double CLOSE = 64; // px: there he has no time to dodge

// A random start for each moth, so that several together don't flutter in step.
struct Flutter {
  double phase = rnd.real(0, TAU);
};
// The push is added after fly has moved the moth, so it tells from the next frame on. The two
// frequencies, 5 and 7.3, don't line up, which keeps the path from settling into a plain loop.
// Multiplying by dt makes it an acceleration, independent of frame rate.
void flutter(Creature &c) {
  double phase = c.own<Flutter>().phase;
  fly(c);
  c.velocity += Vec2{std::cos(5 * c._t + phase), std::sin(7.3 * c._t + phase)} * (360 * c.dt);
}
Canvas paint_moth(const int *k) { // colour, flap
  constexpr double SPREAD[] = {1, .6, .15};
  Ramp g = hue_ramp(unpack(k[0])), body = hue_ramp("#6a5aa8", 4);
  double spread = SPREAD[k[1]];
  Canvas c(36, 36, {14, 18});
  // Each wing is first painted on a pane of its own, since the rim test asks which neighbours are
  // filled. On the shared canvas the other wing would count as a neighbour and the rim would
  // vanish where they overlap.
  auto wing = [&](const std::vector<Vec2> &points, Vec2 vein) { // clear between its rim and its veins
    Canvas pane(36, 36, {14, 18});
    pane.poly(points, g[2]).line(points[0], vein, g[3]).line(points[0], mix(vein, points.back(), .5), g[3]);
    // Bounds stop one pixel short of the pane's edge, so the four neighbours looked up below still
    // lie on it.
    for (int y = -17; y < 17; y++)
      for (int x = -13; x < 21; x++) {
        if (!pane.filled(x, y)) continue;
        // Rim pixels have at least one empty neighbour and stay solid. The inside is faded to .45,
        // with each fifth diagonal at .8 as a glint.
        bool rim = !pane.filled(x - 1, y) || !pane.filled(x + 1, y) || !pane.filled(x, y - 1) || !pane.filled(x, y + 1);
        c.set_px(x, y, rim ? Color(g[4]) : fade(Color(pane.get_px(x, y)), (x + y) % 5 ? .45 : .8));
      }
  };
  wing({{0, 1}, {3, 1 + 7 * spread}, {9, 2 + 9 * spread}, {13, 2 + 4 * spread}, {8, 0}}, {8, 1 + 7 * spread});
  wing({{-1, -1}, {1, -2 - 11 * spread}, {8, -3 - 13 * spread}, {16, -3 - 8 * spread}, {10, 0}}, {8, -2 - 11 * spread});
  c.oval({3, 0}, {7, 2}, [&](double, double dy, int x, int) { return body[(x % 2 ? 1 : 2) + (dy < 0)]; });
  c.disc(-5, 0, 2.4, "#8a7ad0").dot({-6, -1}, {}).line({-6, -2}, {-10, -7}, g[3]).line({-5, -2}, {-7, -8}, g[3]);
  return c.outline(INK);
}

// The resonator hums, then it rings all round.

constexpr double RANGE = 380, HUMS = .8;
// Ten shards, 36 degrees apart. Shot 0 picks a random start and stores it in c._angle, and the
// other nine build on it, so k has to begin at 0 for the circle to be even.
const Volley CIRCLE{.range = RANGE,
  .reload = 3,
  .n = 10,
  .way =
    [](Creature &c, Vec2, int k) {
      if (!k) c._angle = rnd.real(0, TAU);
      return polar(c._angle + k * TAU / 10, 105);
    },
  .shot = {.lifetime = 2.6, .color = SHARD, .look = "splinter"},
  .at = {0, -10},
  .snd = {"charge_ready", -8, .6},
  .faces = Volley::NOBODY};
// While the foe is out of range or sight the cooldown is held at HUMS or more, so whoever steps
// into view gets .8 s of humming before the ring. The clamp follows spit, which keeps a finished
// cooldown from waiting there to fire at once. Range is tested first, before foe() is
// dereferenced.
void hum(Creature &c) {
  spit(c);
  if (!c.near(RANGE) || !c.line_of_sight(*c.foe())) c._cooldown = max(c._cooldown, HUMS);
}
Canvas paint_rods(const int *k) { // colour, lit: 0 to 2
  constexpr int TALL[] = {14, 22, 32, 24, 16};
  Ramp r = hue_ramp(unpack(k[0])), node = hue_ramp("#2a2a44", 4);
  int lit = k[1];
  Canvas c(34, 50, {1, 1});
  c.rect(6, 40, 20, 6, node[1]).rect(6, 40, 20, 1, node[3]).rect(14, 42, 4, 2, lit ? Color("#7ff0ff") : Color(node[2]));
  for (int i = 0; i < 5; i++) {
    int x = 7 + 4 * i, top = 40 - TALL[i];
    c.rect(x, top, 2, TALL[i], r[2]).rect(x + 1, top + 1, 1, TALL[i] - 1, r[1]);
    c.rect(x, top - 1, 2, 2, lit == 2 ? Color{} : Color(r[lit ? 4 : 3]));
  }
  // The outline comes before the sparks beside the rods, which would otherwise be ringed in ink.
  c.outline(INK);
  for (int i = 0; lit == 2 && i < 5; i++)
    c.dot({6 + 4 * i, 38 - TALL[i]}, "#e8e0ff").dot({9 + 4 * i, 37 - TALL[i]}, "#e8e0ff");
  return c;
}
// Works on a copy of the pen with its facing fixed, so the rods aren't mirrored and the caller's
// pen stays as it was. Lit is 2 in the first half second after a volley (cooldown above 2.5 of 3),
// 1 during the last .8 s, and 0 between.
void draw_rods(Creature &c, Pen &body) {
  Pen p = body;
  p.dir = p.faces = 1;
  int lit = c._cooldown > CIRCLE.reload - .5 ? 2 : c._cooldown < HUMS;
  p.blit("resonator", {pack(c.color), lit}, paint_rods, {0, -5});
}

// The beetle's behave runs Ring's timer down before it crawls, and its prisms shine while more
// than .3 of the .6 s is left. The moth's shards leave 2.1 rad apart, almost a third of a turn, so
// aiming one away from a close foe sends the other two wide of him as well. The resonator's tell
// uses the same RANGE and HUMS as hum, so warning and attack stay in step.
const Rows<Kind> kinds{
  {"chime_beetle", &CRAWLER, 3, {28, 18}, "#7a6ad0",
    {.speed = 48,
      .behave = [](Creature &c) { c.own<Ring>().left -= c.dt, crawl(c); },
      .draw =
        [](Creature &c, Pen &p) {
          p.blit("chime_beetle", {pack(c.color), int(8 * c._t) % 4, c.own<Ring>().left > .3}, paint_beetle, {0, -5});
        },
      .struck = chime}},
  {"glass_moth", &FLYER, 1, {20, 16}, "#bfe8ff",
    {.behave = flutter,
      .draw =
        [](Creature &c, Pen &p) {
          p.blit("glass_moth", {pack(c.color), int(16 * c._t) % 3}, paint_moth);
        },
      .death =
        [](Creature &c) { // one shard goes straight up, or away from who is over it or too near to dodge
          Vec2 d = c.to_foe(), way = d.length() < CLOSE || d.y < -abs(d.x) ? aim(d, {}, {0, -1}) : Vec2{0, -1};
          c.fan(c.pos, way, 3, 2.1, 160, {.lifetime = 1, .color = "#e8f8ff", .radius = 3, .look = "splinter"});
        }}},
  {"resonator", &SPITTER, 4, {24, 34}, "#9a8af0",
    {.volley = &CIRCLE,
      .behave = hum,
      .draw = draw_rods,
      .tell = [](Creature &c) { return c._tell_from(c._cooldown, RANGE, HUMS); },
      .tell_at = [](Creature &) { return Vec2{}; }}}};
const Rows<CreatureSet> set{{"crystal",
  {{'E', "chime_beetle"}, {'F', "glass_moth"}, {'G', "resonator"}, {'H', "drift_hopper"}, {'J', "hail_shade"},
    {'M', "floeback"}}}};
} // namespace
