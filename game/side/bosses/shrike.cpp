// The Thornhanger: a butcher bird with four wings. It hovers out of reach, flings thorns, and swoops; when it misses,
// it lies sprawled on the ground.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/bosses/feathers.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Color GREY = "#8a9098", WHITE = "#c8d0d8", MASK = "#141418", THORN = "#3a2a20", EYE = "#e84040";
// LOSES is greater than AWAY on purpose of calm: a new perch is 230 px from him, and he has to get
// more than 320 px from it before it moves again. LEFT and RIGHT bound the perch around its first
// place.
constexpr double HIGH = 150, AWAY = 230, LOSES = 320, LEFT = 2650, RIGHT = 950, STRIKES = 46;
const ShotSpec SPIKE{.lifetime = 2, .color = lighten(THORN, .25), .radius = 4, .look = "thorn", .fall = 700},
  SHOWER{.lifetime = 2.6, .color = lighten(THORN, .25), .radius = 4, .look = "thorn", .fall = 700};

void lies(Pen &p);
const Sheet SHEET{.key = "shrike",
  .boss_name = "The Thornhanger",
  .max_hp = 270,
  .size = {70, 40},
  .color = GREY,
  .burst_color = WHITE,
  .death_line =
    "The Thornhanger tumbles out of the air onto its own thorns and stays there with all four wings spread, the last "
    "thing in its larder.",
  .flies = true,
  .start = {"perch", 1.2},
  .head = {22, 14},
  .tells = {{"bob", .75}},
  .opens = {{"sprawl", 1.7}, {"swoop", .6}},
  .open_spark = WHITE,
  .blast = {12, {20, 50}, {10, 18}, WHITE, GREY},
  .remains = lies};

// The order has to match the rows of POSES, because a pose is used as an index there.
enum Pose { UP, LEVEL, DOWN, FOLDED, FLAT };
constexpr Spread POSES[] = {{-1, 66, .13}, {-.25, 72, .15}, {.45, 64, .12}, {.9, 40, .06}, {.1, 72, .17}};
// Painter and hit parts both take their wings from here, which keeps the boxes on the picture. For
// LEVEL the hind pair gets a lift of -.25 + .35 = .1 and a span of 72 * .8 = 57.6.
constexpr Spread held_so(int pose, bool hind) { // the hind ones are lower, and smaller
  auto [lift, span, fan] = POSES[pose];
  return {lift + (hind ? .35 : 0), span * (hind ? .8 : 1), fan};
}

// It looks to the left.
Canvas paint_wings(const int *k) { // its pose; whether they are the hind ones
  auto [lift, span, fan] = held_so(k[0], k[1]);
  Canvas c(180, 160, {90, 80});
  for (int s : {1, -1})
    paint_wing(c,
      {.side = s,
        .root = {s * 5., 0},
        .lift = lift,
        .span = span,
        .fan = fan,
        .arm = s > 0 ? Color("#3a3e48")
          : k[1]     ? darken(GREY, .2)
                     : Color(GREY),
        .vane = k[1] ? Color("#26262e") : Color("#34363e")});
  for (int y = -80; y < 80; y++) // white bars across the long feathers
    for (int x = -90; x < 90; x++)
      if (double far = std::hypot(abs(x) - 5., y) / span; far > .62 && far < .72 && c.filled(x, y))
        c.set_px(x, y, PIX::dither(x, y) < .8 ? Color(WHITE) : Color(GREY));
  return c.outline(INK);
}
Canvas paint_body(const int *k) { // whether its beak is open
  Clay c(120, 84, {54, 42});
  Ramp white = lit(material_ramp(darken(WHITE, .08))),
       black = lit(Ramp{"#08080a", "#141418", "#24242c", "#3a3a46", "#5a5a68", "#8a8a98"});
  for (int i = 0; i < 5; i++)
    feather(c, {12, 2. + i}, polar(.1 + .08 * i), 46 - 4 * abs(i - 2), 7, i % 2 ? black : white, 0); // a long tail
  for (int x : {-8, 0, 8}) {                                                                         // three legs
    c.line({x, 12}, {x + 2, 22}, MASK, 3);
    for (int t = -1; t < 2; t++) c.line({x + 2, 22}, {x + 2 + 4 * t, 27}, MASK, 2);
  }
  c.part({{-24, -8}, {-8, -15}, {12, -10}, {24, 2}, {14, 11}, {-6, 16}, {-22, 10}}, GREY, 12);
  for (int i = 0; i < 4; i++) // its breast is pale and barred
    for (int x = -20; x < 8; x++)
      if (int y = int(3 + 3 * i + .02 * (x + 6) * (x + 6)); c.filled(x, y) && c.filled(x, y + 2))
        c.set_px(x, y, white[i % 2 ? 4 : 2]).set_px(x, y + 1, white[3]);
  Vec2 h{-24, -14};
  auto on = [&](double x, double y) { return h + Vec2{x, y}; };
  double g = k[0] ? 5 : 0;
  if (k[0]) c.poly({on(-9, 0), on(-24, 2), on(-9, 7)}, "#8a1a20");
  fill_poly(c, {on(-8, 3), on(-20, 4 + g), on(-8, 8 + g * .4)}, black, 0);
  fill_poly(c, {on(-8, -4), on(-20, -4), on(-27, 1), on(-28, 8), on(-23, 3), on(-8, 4)}, black, .1);
  c.part({on(-12, -2), on(-7, -11), on(6, -13), on(15, -4), on(13, 9), on(-2, 12), on(-11, 7)}, GREY, 9);
  c.slab({on(-14, -4), on(14, -6), on(17, 1), on(-13, 3)}, "#1c1c22", 3); // the mask
  for (int i = 0; i < 3; i++)
    c.disc(int(h.x) - 8 + 7 * i, int(h.y) - 1, 2.6, EYE).set_px(int(h.x) - 9 + 7 * i, int(h.y) - 2, Color("#ffd0c0"));
  return c.outline(INK);
}

// Painted from back to front: thorns under it, wings, body, then three more thorns over the body,
// so that it looks run through.
void lies(Pen &p) { // on its thorns
  for (int i = 0; i < 4; i++) p.limb({{-30. + 22 * i, 4}, {-26. + 22 * i, -20}}, 8, 2, THORN);
  p.blit("shrike_wings", {FLAT, 1}, paint_wings, {-10, -27}, .1)
    .blit("shrike_wings", {FLAT, 0}, paint_wings, {0, -30}, .1);
  p.blit("shrike", {1}, paint_body, {-6, -25}, .1);
  for (int i = 0; i < 3; i++) p.limb({{-19. + 20 * i, -22}, {-17. + 20 * i, -42. - 5 * (i % 2)}}, 5, 1, THORN);
}

// It hovers at _perch until _swoop runs out, bobs as a warning and dives at _goal. A hit sends it
// straight to rise; a miss uses up one of _swoops and, after the last, leaves it in sprawl before
// it rises. It flies without gravity, so each state writes velocity itself. find_perch() is called
// before a rise, so the climb already heads for the new place.
struct Shrike : Boss {
  Vec2 _home, _perch, _goal;
  double _fling = 1.5, _swoop = 4, _beat = 0;
  int _swoops = 0;
  WingParts _fore, _hind;

  bool begin() override {
    for (WingParts *wings : {&_fore, &_hind}) wings->grow(*this, POSES[LEVEL].span);
    // y grows downwards, so max takes the lower of the two: 150 px above its start, but at least
    // 40 px under the roof. find_perch() later changes x alone.
    _home = pos, _perch = {pos.x, max(pos.y - HIGH, arena.roof + 40)};
    return true;
  }
  void find_perch() { // on its own side of him
    double x = foe.pos.x + (pos.x < foe.pos.x ? -AWAY : AWAY);
    _perch.x = arena.in(clamp(x, _home.x - LEFT, _home.x + RIGHT), 50);
  }
  void fight() override {
    announce();
    _beat += dt * (in("swoop") ? 3 : in("rise") ? 22 : 15);
    Vec2 perch = _perch + Vec2{0, 12 * std::sin(2 * _t)};
    switch (_state) {
    case "perch"_s:
      if (foe && abs(foe.pos.x - _perch.x) > LOSES) find_perch();
      // The gap is cut to 260 px and then tripled: far away it flies at 780 px/s, and at 20 px
      // from the perch at 60. So it slows down by itself and follows the gentle sway.
      velocity = toward({}, perch - pos, 260) * 3;
      if (foe) face();
      _swoop -= dt * rage;
      if (foe && in_sight() && due(_fling, dt * rage, hurt ? 1.3 : 1.9)) {
        for (int k = 0; k < (hurt ? 3 : 2); k++) lob(at(20, 0), foe.pos + Vec2{(k - .5) * 60, 0}, .7, SPIKE);
        play({.snd = {{"plink", -2, .7}}}, pos);
      }
      // then() stands last in the condition, so the bob starts only with _swoop run out and him in
      // sight, and begin_swoops() runs once, together with the change of state.
      if (_swoop <= 0 && foe && in_sight() && then("bob", .75, {"hawk_cry", -6, 1.5})) begin_swoops();
      break;
    case "bob"_s:
      velocity = toward({}, perch - pos, 260) * 4;
      // The goal is taken when the bob ends and stays fixed during the dive, so he can still step
      // aside.
      if (up() && foe) _goal = foe.pos, _set_state("swoop", 1.4, {"dash", 2, 1});
      break;
    case "swoop"_s: swoop(); break;
    case "sprawl"_s:
      velocity = {0, 200};
      if (then("rise", 1.4, {"hiss", -2, 1.4})) find_perch();
      break;
    case "rise"_s:
      velocity = toward(velocity, toward({}, perch - pos, 420) * 2, 1400 * dt);
      if (up() || distance(pos, perch) < 20) _set_state("perch", .8);
      break;
    default: lost();
    }
    spare(in("sprawl", "rise")); // on its way back to its perch it strikes nobody
    _fore.put(*this, held_so(pose(0), false), tilt()), _hind.put(*this, held_so(pose(1), true), tilt());
  }
  void begin_swoops() {
    _swoop = hurt ? 4.5 : 6, _swoops = hurt ? 2 : 1;
    if (!hurt) return;
    play({.snd = {{"growl", 2, 1.6}}}, pos);
    rain(6, 300, SHOWER);
  }
  void swoop() {
    Vec2 to = _goal - Vec2{0, 10} - pos;
    velocity = toward(velocity, unit(to) * (hurt ? 640 : 560), 2600 * dt);
    direction = velocity.x > 0 ? 1 : -1;
    // The strike is tested here by distance, 46 px from centre to centre. While he is invulnerable
    // it doesn't count, and the dive goes on as a miss. A hit throws him up and onwards and drops
    // the swoops that were left.
    if (foe && player()->_invulnerable <= 0 && distance(pos, foe.pos) < STRIKES) { // else it has missed him
      harm(true, pos);
      foe.body->velocity = {520. * direction, -520};
      find_perch();
      return _set_state("rise", 1.2, {"slash", 2, .8});
    }
    if (to.length() > 30 && !on_floor && !up()) return;
    // Hurt, _swoops is 2: the first miss leaves 1, so it hops up and dives at where he is now. The
    // second leaves 0 and it lies sprawled. Unhurt, one miss is enough.
    if (--_swoops > 0 && foe) {
      _goal = foe.pos;
      velocity = {.4 * velocity.x, -360};
      return _set_state("swoop", 1.2);
    }
    velocity = {};
    play({.dust = {12, 120, 0, WHITE, {0, 16}}, .kick = .3}, pos);
    _say_next();
    _set_state("sprawl", hurt ? 1.6 : 2, {"impact", 0, .8});
  }

  Pose pose(int hind) const {
    constexpr Pose BEAT[] = {UP, LEVEL, DOWN, LEVEL};
    // Adding 2 of the 4 steps puts the hind pair half a beat behind: when the fore wings are UP,
    // the hind ones are DOWN. At 15 a second _beat gives about 2.4 beats.
    return in("sprawl") ? FLAT : in("swoop") ? FOLDED : BEAT[int(_beat / PI * 2 + 2 * hind) % 4];
  }
  double tilt() {
    // abs keeps the angle between straight up and straight down whichever way it flies; direction
    // does the mirroring.
    return in("swoop") ? clamp(angle({abs(velocity.x), velocity.y}), -.9, .9)
      : in("sprawl")   ? .1
      : in("bob")      ? .35 * _tell_k() * std::sin(18 * _t) - .15
                       : -.12;
  }
  // With gravity on it drops out of the air, and "sprawl" gives it the flat wings for the fall.
  void _death_started() override { uses_gravity = true, _state = "sprawl"; }
  void _draw_body(Pen &p) override {
    bool down = in("sprawl"), swoops = in("swoop");
    Pen q = p.turned({}, tilt());
    if (down) q.at.y -= 5;
    q.blit("shrike_wings", {pose(1), 1}, paint_wings, {-10, -2});
    q.blit("shrike_wings", {pose(0), 0}, paint_wings, {0, -5});
    q.blit("shrike", {swoops || in("bob") || down}, paint_body, {-6, 0});
    if (down) draw_daze(p, {24, -30});
  }
};
const Rows<BossRow> here{boss<Shrike>(SHEET)};
} // namespace
