// The Knotheart: a knot of bark that hangs on its stalk like a pendulum. Its roots strike from below and plough along
// the floor; coughing seeds it opens, and only then its heart shows.
#include "game/fx/effects.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/roots.hpp"
#include "game/side/enemies/affix.hpp"

namespace {
// Runs a boss that moves as a pendulum: the states in fight() choose the attack and the length of
// the stalk, then sway() turns angle and speed into its place. One attack at a time leaves from
// hang and returns there. _open links the rest: the states set what it aims for, _damage() scales
// blows by it, and the picture shows it as a seam. Root strikes go through the shared marks, the
// ploughing arch is just an x along the floor, and seeds pass from flying to lying to bursting
// through the end callbacks of their shots.
constexpr Color BARK = "#5a4630", MOSS = "#6a8a3a", HEART = "#ffd860", SEED = "#f2edd0";
constexpr double ROOT_HIGH = 104, ARCH_HALF = 44, ARCH_HIGH = 50, TOUCH = 80, WIDEST = 1.05, FUSE = .9, SWINGS = 380,
                 LOW = 100;
// Declared ahead, because the specs below name these functions and the functions in turn fire
// those specs.
void lies(Shot &s, Body *met), bursts(Shot &s, Body *met);
const ShotSpec BURR{
  .lifetime = 5, .color = lighten(MOSS, .35), .radius = 7, .look = "none", .fall = 700, .on_end = lies},
  LYING{
    .lifetime = FUSE, .color = lighten(MOSS, .35), .radius = 7, .look = "none", .from_player = false, .on_end = bursts},
  THORN{.lifetime = .9, .color = lighten(MOSS, .35), .radius = 5, .look = "splinter", .from_player = false};

const Sheet SHEET{.key = "knotheart",
  .boss_name = "The Knotheart",
  .max_hp = 60,
  .size = {170, 200},
  .color = BARK,
  .burst_color = HEART,
  .death_line =
    "The knot splits from top to bottom with a crack like a falling tree, and the chamber fills with seeds. Hundreds "
    "of them go up on papery wings toward the light in the roots.",
  .flies = true,
  .death_sound = "knot_split",
  .contact_damage = 0, // round as it is, it sees to that itself
  .room = {22, 17},
  .start = {"hang", 1.4},
  .head = {0, -50},
  .tells = {{"seed_tell", .9}, {"swing_tell", .8}, {"sweep_tell", 1}},
  .blast = {10, {20, 90}, {14, 30}, HEART, MOSS},
  .probe = {.up = 1200},
  .slides = false};

Canvas paint_knot(const int *k) { // how far its seam is open, 0 to 2
  Ramp bark = material_ramp(BARK), moss = material_ramp(MOSS);
  Canvas c(200, 232, {100, 110}), mask(200, 232, {100, 110});
  std::vector<Vec2> egg;
  for (int i = 0; i < 40; i++) {
    Vec2 way = polar(TAU * i / 40);
    // Only the upper half is drawn in, down to .67 of the width at the very top, which makes an
    // egg of the ellipse. The noise dents its edge by up to a twentieth.
    egg.push_back(way * Vec2{84 * (way.y < 0 ? 1 + .33 * way.y : 1), 98} * (1 + .05 * PIX::noise(i, 1, 4)));
  }
  for (int i = 0; i < 7; i++) { // torn roots below, and where the stalk enters
    double x = -54 + 18 * i;
    mask.limb({{x * .9, 74}, {x * 1.1, 96}, {x * 1.3 + 5 * std::sin(3 * i), 116 - abs(i - 3) * 3}}, {15, 9, 2}, INK);
  }
  mask.poly(egg, INK)
    .limb({{0, -108}, {-4, -86}, {-22, -66}}, {18, 24, 34}, INK)
    .limb({{0, -108}, {6, -84}, {26, -64}}, {18, 22, 32}, INK);
  dome(c, mask, bark, 46, {.grain = .5, .seed = 3});
  for (int strand = 0; strand < 17; strand++) { // roots that wind about each other
    double turn = strand * .74, lean = strand % 2 ? 1 : -1;
    for (double t = -1; t < 1; t += .006) {
      double a = turn + lean * t * 1.5, depth = std::cos(a);
      // The strand runs round a barrel; where the cosine is small or negative it is at the rim or
      // behind, and is left out. The test on the mask below keeps its full width inside the shape.
      if (depth < .12) continue;
      Vec2 at{std::sin(a) * 80 * std::sqrt(max(0, 1 - t * t)) * (t < 0 ? 1 + .3 * t : 1), t * 95};
      int x = int(at.x), y = int(at.y);
      if (!mask.filled(x - 3, y) || !mask.filled(x + 4, y)) continue;
      size_t shade = at.x < -20 ? 4 : at.x > 44 ? 2 : 3;
      c.set_px(x - 1, y, bark[shade + 1])
        .set_px(x, y, bark[shade])
        .set_px(x + 1, y, bark[shade])
        .set_px(x + 2, y, bark[0])
        .set_px(x + 3, y, bark[1]);
    }
  }
  for (int y = -108; y < -8; y++) // a cap of moss
    for (int x = -84; x < 84; x++)
      if (c.filled(x, y) && y < -52 + 26 * PIX::snoise(x, y, 7, 9) - abs(x) * .25)
        c.set_px(x, y, pick(moss, .62 - .006 * (y + 90) - .003 * x + .3 * PIX::snoise(x, y, 2, 3), x, y));
  for (auto [x, y, r] : {std::array{-48, -8, 7}, {46, 30, 6}, {-40, 44, 4}})
    c.disc(x, y, r + 2, bark[4]).disc(x, y, r, "#2a1c10").disc(x + 1, y + 1, r - 2, "#140c08");
  // k picks the width directly, so it has to be 0, 1 or 2. Shut, the seam is still a dark line,
  // thanks to the 1 added to half.
  double wide = std::array{0, 9, 24}[size_t(k[0])];
  for (int y = -62; y < 80; y++) {
    double half = wide * std::sqrt(max(0, 1 - std::pow((y - 9) / 71., 2))) + 1, bend = 3 * std::sin(.09 * y);
    for (int x = int(-half - 4); x <= half + 4; x++) {
      double in = abs(x) / half;
      int at = int(x + bend);
      if (in > 1)
        c.set_px(at, y, wide > 0 ? (x < 0 ? bark[5] : bark[1]) : abs(x) < 3 ? bark[1] : Rgba(c.get_px(at, y)));
      else if (wide == 0)
        c.set_px(at, y, Color("#1e140c"));
      else
        c.set_px(at, y,
          in > .86
            ? Color("#3a2410")
            : pick({"#7a3a10", "#b8681a", "#e8a030", HEART, "#fff0a8"}, .92 - .85 * in + .1 * std::sin(.3 * y), at, y));
    }
  }
  if (k[0] == 2)
    for (int i = 0; i < 7; i++) { // winged seeds
      int x = std::array{-9, 6, -3, 11, -12, 2, 8}[size_t(i)], y = -38 + 14 * i;
      c.rect(x - 7, y, 5, 2, SEED)
        .rect(x + 4, y, 5, 2, SEED)
        .rect(x - 2, y - 2, 5, 5, "#7a5a32")
        .set_px(x - 1, y - 1, Color("#b08a52"));
    }
  return c.outline("#1a1008");
}
Canvas paint_arch(const int *) { // a root, ploughing
  Canvas c(120, 70, {60, 60}), mask(120, 70, {60, 60});
  mask.limb({{-44, 6}, {-38, -26}, {-14, -44}, {16, -43}, {38, -24}, {44, 6}}, {22, 19, 17, 17, 19, 22}, INK);
  for (int i = 0; i < 6; i++) {
    double a = PI + PI * (i + .5) / 6;
    Vec2 at = polar(a) * Vec2{42, 44};
    mask.poly({at + polar(a - 1.4, 6), at + polar(a, 17), at + polar(a + 1.4, 6)}, INK);
  }
  dome(c, mask, material_ramp(BARK), 9, {.grain = .5, .seed = 8});
  for (int x = -50; x < 50; x++)
    for (int y = -60; y < -10; y++)
      if (c.filled(x, y) && !c.filled(x, y - 4) && PIX::noise(x / 3, 1, 3) > .35)
        c.set_px(x, y, pick(material_ramp(MOSS), .7, x, y));
  return c.outline("#1a1008");
}
Canvas paint_burr(const int *k) { // about to burst
  Color green = k[0] ? lighten(MOSS, .5) : MOSS;
  Canvas c(26, 26, {13, 13});
  for (int i = 0; i < 10; i++) c.line({}, polar(TAU * i / 10 + .2, 10.5), i % 2 ? darken(SEED, .3) : SEED);
  fill_ball(c, {0, 0}, {7, 7}, material_ramp(green), .1);
  return c.outline(INK);
}
void wears_burr(Shot &s, bool lying) {
  fx(s, {}, {}, [=](Pen &p, double t) {
    // In the air it spins. Lying, it keeps still and starts to blink .5 s into its .9 s fuse, so
    // the burst is announced.
    p.blit("knot_burr", {lying && t > .5 && int(16 * t) % 2}, paint_burr, {}, lying ? 0 : 6 * t);
  });
}
void lies(Shot &s, Body *met) {
  // Only a burr that hits terrain is replaced by a lying one; one that ends on somebody, or just
  // runs out of time, leaves nothing behind.
  if (!met || !met->terrain) return;
  wears_burr(fire(*s.parent(), s.pos - Vec2{0, 3}, {}, LYING), true);
  play({.snd = {{"step_soft", -10, 1.6}}}, s.pos);
}
void bursts(Shot &s, Body *met) {
  // Bursts only when the fuse runs out, not when somebody is met. The five thorns leave from level
  // left over straight up to level right, and fly about 207 px.
  if (met) return;
  for (int i = 0; i < 5; i++) fire(*s.parent(), s.pos - Vec2{0, 4}, polar(PI + i * PI / 4, 230), THORN);
  play({.snd = {{"plink", -8, .8}}, .dust = {4, 50, 0, MOSS}}, s.pos);
}

struct Knotheart : Boss {
  Vec2 _anchor;
  double _stalk = 0, _rest = 0, _swing = 0, _rate = 0; // its length; the angle, to the right, and how fast that grows
  double _open = 0, _next = 0, _arch = 0;
  int _waves = 0, _side = 1; // the wall from which the arch comes

  void settle() override { hang(); } // before anybody comes
  bool begin() override { return hang(), true; }
  // Hangs it in the middle of the chamber. The stalk takes what is left of the height after 360
  // px, within limits: a chamber 500 high gives 140, one 600 high would give 240 and gets 190. A
  // _rest other than 0 also tells _draw_body() that this has been done.
  void hang() {
    mask = 0;
    arena = measure({pos.x, floor_y(pos, 900, pos.y) - 60}, SHEET.probe);
    _anchor = {arena.middle(), arena.roof};
    _stalk = _rest = clamp(arena.floor - arena.roof - 360, 120, 190);
    pos = _anchor + Vec2{0, _stalk};
  }
  double wall() const { return _side < 0 ? arena.left : arena.right; }

  void fight() override {
    announce();
    _next -= dt * rage;
    // The seed tell opens it halfway, the gasp fully. low is the stalk that would hold its middle
    // 100 px above the floor when it hangs straight down.
    double want = in("gasp") ? 1 : in("seed_tell") ? .5 : 0, low = arena.floor - _anchor.y - LOW;
    ease(_open, want, want > _open ? 5 : 2.5);
    // Swinging it pays out more the further it is to the side, or it would only be low right in the middle.
    ease(_stalk, in("swing") ? low / std::cos(_swing) : _rest, in("swing") ? 260 : 200);
    switch (_state) {
    case "hang"_s:
      if (up()) next_attack();
      break;
    case "roots"_s:
      if (_waves && _next <= 0 && foe) wave();
      // Ends when the last root has gone, not by the clock; the 6 s given to this state aren't
      // looked at here.
      if (!_waves && marks.empty()) _set_state("hang", 1.1);
      break;
    case "sweep_tell"_s:
      if (rnd.chance(.5))
        PFX::dust(*parent(), {wall() - _side * rnd.real(4, 40), arena.floor - 2}, lighten(BARK, .3), 2, 70);
      if (!then("sweep", 3, {"root_burst", 0, .7})) break;
      _arch = wall();
      play({.kick = .12}, pos);
      break;
    case "sweep"_s:
      _arch -= _side * (hurt ? 780 : 640) * dt;
      if (rnd.chance(.4)) PFX::dust(*parent(), {_arch, arena.floor - 4}, lighten(BARK, .3), 2, 60);
      // It reaches 53 px to either side and 64 up from the floor, so he has to jump it. The point
      // handed over lies 40 px behind the arch, on the side it came from.
      harm(abs(foe.pos.x - _arch) < ARCH_HALF + 9 && foe.pos.y > arena.floor - ARCH_HIGH - 14,
        {_arch + _side * 40, arena.floor});
      if (up() || _arch < arena.left - 40 || _arch > arena.right + 40) _set_state("hang", .9);
      break;
    case "seed_tell"_s:
      if (then("gasp", hurt ? 1.9 : 2.4)) cough();
      break;
    case "gasp"_s: then("hang", .8, {"root_burst", -8, 1.4}); break;
    case "swing_tell"_s:
      // Pushes toward the side it already leans to, so the wind-up adds to the swing and doesn't
      // brake it.
      _rate += (_swing < 0 ? -2 : 2) * dt;
      if (then("swing", 4, {"root_burst", -2, .55})) play({.kick = .2}, pos);
      break;
    case "swing"_s: then("swing_back", 1.6); break;
    case "swing_back"_s:
      // Two things must be true: the time is up, and the stalk is back within 4 px of its rest.
      // Otherwise the next attack would start from too low.
      if (abs(_stalk - _rest) < 4) then("hang", .6);
      break;
    default: lost();
    }
    sway();
    // Comes after sway(), so that the touch is measured where the knot is now.
    harm(distance(foe.pos, pos + Vec2{0, 10}) < TOUCH, pos, 1 + thorns(*this));
  }

  void sway() { // it leans toward him; swinging, it pumps
    double length = max(_stalk, 40);
    // A pendulum's pull: the shorter the stalk, the quicker the beat. At 190 px a small swing
    // takes about 2.3 s there and back. The floor of 40 keeps the division within bounds.
    _rate -= 1400 / length * std::sin(_swing) * dt;
    if (in("hang") && foe) _rate += clamp(dx / 600, -1, 1) * .4 * dt;
    if (in("swing")) _rate += (_rate < 0 ? -1.6 : 1.6) * dt;
    // Strong damping calms it while it hangs; in a swing little is lost and the push above wins,
    // so it climbs until WIDEST throws it back. That limit, about 60 degrees, also keeps the
    // cosine in fight() well away from 0.
    _rate *= 1 - (in("swing") ? .15 : .9) * dt;
    _swing += _rate * dt;
    if (abs(_swing) > WIDEST) _swing = clamp(_swing, -WIDEST, WIDEST), _rate *= -.6;
    pos = _anchor + Vec2{std::sin(_swing), std::cos(_swing)} * _stalk;
    // Held inside the chamber last, since the stalk lags behind the angle and could otherwise dip
    // it into the floor.
    pos = {arena.in(pos.x, 100), min(pos.y, arena.floor - LOW)};
  }

  void next_attack() {
    // The swing has a weight only when it is hurt and he is within 380 px of the middle; otherwise
    // 0 keeps it out of the draw.
    switch (State(any({"roots", "sweep_tell", "seed_tell",
      {"swing_tell", hurt && abs(foe.pos.x - arena.middle()) < SWINGS ? 1. : 0}}))) {
    case "roots"_s: _waves = hurt ? 4 : 3, _next = .2; return _set_state("roots", 6);
    case "sweep_tell"_s: // it runs toward his half
      _side = foe && foe.pos.x >= arena.middle() ? -1 : 1;
      return _set_state("sweep_tell", 1, {"root_burst", -10, .5});
    case "seed_tell"_s: return _set_state("seed_tell", .9, {"hiss", -4, .6});
    default: _set_state("swing_tell", .8, {"rumble", -4, .8});
    }
  }
  void wave() {
    _waves--, _next = hurt ? .75 : 1;
    // Leads him by .35 s of his own speed: at 200 px/s that is 70 px, and from about 257 on it
    // stays at 90. When hurt, three roots come up 120 px apart; each is 62 wide, which leaves gaps
    // of 58 to stand in.
    double x = foe.pos.x + clamp(foe.velocity.x * .35, -90, 90);
    for (int side = hurt ? -1 : 0; side <= (hurt ? 1 : 0); side++)
      marks.push_back({.at = {arena.in(x + 120 * side, 44), arena.floor},
        .wait = .75,
        .live = .8,
        .half = 22 + 9,
        .high = ROOT_HIGH});
    play({.snd = {{"root_burst", -12, 1.5}}}, pos);
  }
  void falls(const Mark &m) override {
    play({.snd = {{"root_burst", -2, {.9, 1.1}}}, .dust = {8, 120, 0, lighten(BARK, .3)}, .kick = .06}, m.at);
  }
  void cough() {
    int n = hurt ? 7 : 5;
    double toward = clamp(dx / 500, -1, 1);
    for (int i = 0; i < n; i++) {
      // Spreads the burrs evenly from -1 to 1: five give -1, -.5, 0, .5 and 1. Leaning the whole
      // fan toward him adds at most 120 px/s.
      double k = (i - (n - 1) / 2.) / ((n - 1) / 2.);
      wears_burr(
        fire(pos + Vec2{0, 70}, {300 * k + 120 * toward + rnd.real(-30, 30), -260 - rnd.real(0, 120)}, BURR), false);
    }
    play({.snd = {{"shot_seed", 0, .6}, {"hiss", -2, 1.3}},
           .burst = {{.tex = "mote",
             .amount = 16,
             .lifetime = .8,
             .radius = 10,
             .dir = {0, 1},
             .spread = 80,
             .speed = {60, 160},
             .damping = {80, 140},
             .colors = {SEED, HEART, lighten(MOSS, .3)}}}},
      pos + Vec2{0, 70});
  }

  Vec2 _tell_at() override { // the sign of the sweep stands where it will break out, often beyond the picture
    // The caller expects a place relative to the body, hence the pos taken off at the end.
    return in("sweep_tell") ? Vec2{wall() - _side * 24, arena.floor - 24} - pos : Boss::_tell_at();
  }
  // Shut it takes half of a blow, half open 1.25 times, wide open twice: 10 becomes 5, 12.5 or 20.
  // As _open moves gradually, so does this.
  void _damage(double amount) override { Boss::_damage(amount * (.5 + 1.5 * _open)); }
  void take_hit(const Impact &hit) override {
    if (_open < .3) play({.snd = {{"plink", -8, .7}}}, hit.at); // the bark rings
    Boss::take_hit(hit);
  }
  void seeds(int n, double life) {
    PFX::burst(*parent(), pos + Vec2{rnd.real(-30, 30), rnd.real(-20, 40)},
      {.tex = "mote",
        .amount = n,
        .lifetime = life,
        .radius = double(n),
        .spread = 90,
        .speed = {40, 150},
        .damping = {10, 30},
        .colors = {SEED, SEED, HEART, lighten(MOSS, .4)},
        .z = 4});
  }
  void _death_shudder(double k) override {
    // fight() no longer sets the seam by now, so it is eased open here; seeds come more often as k
    // grows.
    ease(_open, 1, 2);
    if (rnd.chance(.25 + .5 * k)) seeds(3, 1.6);
  }
  void _death_blast() override {
    Boss::_death_blast();
    seeds(60, 3);
  }

  void _draw_body(Pen &p) override {
    if (!_rest) return;
    Pen room = p.room(), still = p;
    still.dir = still.faces = 1;
    std::vector<Vec2> stalk;
    // The knot tilts by half the angle of the swing, and the stalk has to end at its tilted top.
    // The same half is used for the picture below.
    Vec2 top = pos + Vec2{0, -100}.turned(-_swing / 2);
    for (int i = 0; i <= 10; i++)
      stalk.push_back(
        mix(_anchor - Vec2{0, 6}, top, i / 10.) + Vec2{std::sin(i * PI / 10) * 10 * clamp(_rate, -1, 1), 0});
    room.path(stalk, "#1a1008", 19).path(stalk, darken(BARK, .3), 15).path(stalk, BARK, 9);
    // Moved 3 px to the left for the last, thin stroke, which puts the light on one edge of the
    // stalk.
    for (Vec2 &v : stalk) v.x -= 3;
    room.path(stalk, lighten(BARK, .25), 2);

    if (_open > .05) still.halo({0, 10}, 60 + 30 * _open, fade(HEART, .35 * _open));
    double shiver = in("swing_tell", "seed_tell") ? std::round(1.5 * std::sin(50 * _t)) : 0;
    // The three pictures match the states: .5 in the seed tell shows the narrow seam, the gasp the
    // wide one. The tilt is rounded to steps of PI / 32, so that only a few turned pictures are
    // needed.
    still.blit("knotheart",
      {_open < .25     ? 0
          : _open < .7 ? 1
                       : 2},
      paint_knot, {shiver, 0}, std::round(-_swing / 2 * 32 / PI) * PI / 32);
    if (in("gasp") && _open > .8) draw_daze(still, {0, -104});

    draw_roots(p, marks, BARK, int(ROOT_HIGH), .09);
    if (in("sweep_tell")) { // the ground heaves where it will break out
      double k = _tell_k(), x = wall() - _side * 24;
      room.dome({x, arena.floor}, 30 + 16 * k, 4 + 12 * k + std::sin(40 * _t), darken(BARK, .2))
        .dome({x, arena.floor}, 22 + 12 * k, 2 + 8 * k, BARK);
      for (int i = 0; i < 3; i++)
        room.poly({{x - _side * (34 + 22 * i), arena.floor - 12}, {x - _side * (48 + 22 * i), arena.floor - 7},
                    {x - _side * (34 + 22 * i), arena.floor - 2}},
          fade(HEART, k * (int(8 * _t) % 3 == i ? .9 : .35)));
    }
    if (in("sweep")) {
      for (int i = 0; i < 13; i++)
        room.rect({_arch + _side * (20 + 12 * i), arena.floor - 3, 7, 3}, fade(darken(BARK, .1), .8 - .05 * i));
      // The clip ends at the floor, so the feet of the arch stay hidden as it shakes. It is lifted
      // again right after, or later drawing in the room would be cut too.
      room.clip({_arch - 70, arena.floor - 80, 140, 80})
        .blit("knot_arch", {}, paint_arch, {_arch, arena.floor - 22 + 2 * std::sin(30 * _t)})
        .clip({});
    }
  }
};
const Rows<BossRow> here{boss<Knotheart>(SHEET)};
} // namespace
