// The Drinker: lies under a funnel of sand that runs toward it and drags the explorer along. It snaps at who comes
// near, flings wet sand, and dives: then a mound follows him until it bursts out, lands on its back and lies there
// kicking.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/player/player.hpp"
#include "game/side/player/rides.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color SAND = "#e0b070", WET = "#8a6a4a", JAW = "#2a1e1a", HIDE = "#8a5a32", IVORY = "#e8dcc0";
constexpr double PULL = 62, FALL = 1500, OVER = 140; // so high over its sink nothing is in the way
constexpr double BETWEEN = 30, JAWS = 14, HEAD = 82; // px: its jaws, and its head between them, end below `shows`
constexpr double GETS_OUT = .8; // seconds in which it doesn't snap at who stands in its hole as it comes home
constexpr double LEDGE = 130;   // over its sink: from there and higher the view would end above it
constexpr Vec2 ON_ITS_BACK{128, 92};
const ShotSpec BALL{.lifetime = 2.6, .color = lighten(WET, .15), .radius = 7, .look = "stone", .fall = 900};

void lies(Pen &p);
// The times in `tells` are the same as those given to _set_state for snap_tell, rear and
// burst_tell.
const Sheet SHEET{.key = "drinker",
  .boss_name = "The Drinker",
  .max_hp = 80,
  .size = {128, 150},
  .color = HIDE,
  .burst_color = "#ffd080",
  .death_line =
    "The Drinker folds up at the bottom of its sink. Under it, the sand goes dark and wet, and starts, very slowly, to "
    "fill with water.",
  .flies = true,
  .death_sound = "grub_death",
  .start = {"lurk", 1.2},
  .head = {0, 30},
  .tells = {{"snap_tell", .6}, {"rear", .45}, {"burst_tell", .6}},
  .opens = {{"stranded", 1.5}},
  .open_spark = SAND,
  .blast = {10, {20, 80}, {12, 28}, SAND, WET},
  .slides = false,
  .remains = lies};

Canvas paint_head(const int *k) { // how wide its jaws are, 0 to 3
  double open = std::array{0., .35, .7, 1.}[size_t(k[0])];
  Ramp hide = material_ramp(HIDE), jaw = material_ramp(lighten(JAW, .14));
  // c, skull and mask have their origin at the bottom middle, `part` at its top left corner. Hence
  // the +90 and about +124 for what is drawn on `part`, and the -90, -124 when it is put onto c.
  Canvas c(180, 124, {90, 124}), skull(180, 124, {90, 124});
  for (int s : {-1, 1}) { // hooked, with teeth inside
    Canvas mask(180, 124, {90, 124}), part(180, 124);
    std::vector<Vec2> way;
    for (Vec2 v : {Vec2{18, -44}, {42 + 12 * open, -60}, {56 + 18 * open, -80}, {56 + 22 * open, -97},
           {44 + 22 * open, -110}, {30 + 20 * open, -110}})
      way.push_back(v * Vec2{s, 1});
    mask.limb(way, {20, 19, 15, 11, 7, 2}, INK);
    dome(part, mask, jaw, 8, {.grain = .25, .seed = 3});
    // A tooth at each inner joint; the root and the thin tip get none.
    for (int i = 1; i < 5; i++) {
      Vec2 at = way[size_t(i)] - Vec2{s * 6, 0};
      part.poly({at + Vec2{90, 120}, at + Vec2{90. - s * 9, 126}, at + Vec2{90, 128}}, IVORY);
    }
    c.put(part.outline(INK), -90, -124);
  }
  skull.oval({0, -28}, {56, 34}, INK).rect(-60, -14, 120, 14, INK);
  Canvas part(180, 124);
  dome(part, skull, hide, 26, {.grain = .5, .seed = 5});
  c.put(part.outline(INK), -90, -124);
  for (int i = 0; i < 40; i++) { // bristles
    double a = PI + PI * (i + .5) / 40;
    Vec2 at = Vec2{0, -28} + polar(a) * Vec2{56, 34};
    c.line(at, at + polar(a + .2 * std::sin(i)) * (4 + i % 3 * 2), hide[1]);
  }
  // Specks fall at fixed noise positions, and those outside the painted shape are dropped.
  for (int i = 0; i < 60; i++)
    if (int x = int(-50 + 100 * PIX::noise(i, 1, 6)), y = int(-56 + 48 * PIX::noise(i, 2, 6)); c.filled(x, y))
      c.rect(x, y, 2, 1, hide[i % 2 ? 1 : 5]);
  c.limb({{-34, -34}, {-16, -44}, {16, -44}, {34, -34}}, {5, 8, 8, 5}, hide[2])
    .line({-30, -38}, {-14, -47}, hide[5])
    .line({-14, -47}, {14, -47}, hide[5]);
  for (auto [x, y, r] : {std::array{-27, -33, 3}, {-15, -37, 4}, {-5, -34, 3}, {6, -34, 3}, {16, -37, 4}, {28, -33, 3}})
    c.disc(x, y, r + 1, "#3a0806").disc(x, y, r, "#ff5a2a").set_px(x - 1, y - 1, Color("#ffd0a0"));
  int gape = 5 + 4 * k[0];
  c.oval({0, -52}, {11 + 3 * open, gape / 1.6}, "#a85040").oval({0, -52}, {8 + 3 * open, gape / 2.2}, "#2a0c0a");
  return c;
}
Canvas paint_belly(const int *) { // on its back, its head to the left
  Ramp hide = material_ramp(HIDE), pale = material_ramp("#d8b484");
  Canvas c(168, 96, {84, 56}), hull(168, 96, {84, 56}), belly(168, 96, {84, 56});
  hull.oval({8, 4}, {60, 32}, INK).oval({-52, 6}, {23, 21}, INK);
  dome(c, hull, hide, 22, {.grain = .5, .seed = 5});
  belly.oval({10, -6}, {50, 22}, INK);
  dome(c, belly, pale, 16, {.grain = .3, .seed = 2});
  // A dark line with a light one 1 px beside it makes a seam that looks pressed in.
  for (int i = 0; i < 7; i++)
    c.line({-30 + 13 * i, -24}, {-36 + 15 * i, 14}, pale[1]).line({-29 + 13 * i, -24}, {-35 + 15 * i, 14}, pale[5]);
  for (int s : {-1, 1})
    c.limb({{-66, 4 + 8. * s}, {-78, 2 + 16. * s}, {-80, -2 + 24. * s}}, {9, 7, 2}, lighten(JAW, .1));
  for (int i = 0; i < 3; i++) c.disc(-60 + 8 * i, 16 - i, 2.5, "#ff5a2a");
  return c.outline(INK);
}
Canvas paint_rim(const int *) { // the lip of the sink, before it
  Ramp sand = material_ramp(darken(SAND, .12));
  return Canvas(paint(220, 34, [&](int x, int y) -> std::optional<Rgba> {
    // The upper edge of the sand: y = 8 in the middle and 32 at both ends, before the ripples.
    // Pixels above it stay empty, so the head shows behind the rim.
    double dx = (x - 110) / 110., crest = 32 - 24 * (1 - dx * dx) - 3 * std::sin(.3 * x) - 2 * PIX::snoise(x, 0, 3, 7);
    if (y < crest) return {};
    return pick(sand, y - crest < 2 ? .95 : .72 - (y - crest) / 50 + .12 * std::sin(.5 * (y - crest) + .1 * x), x, y);
  }));
}

void lies(Pen &p) { // water, at the bottom of its sink
  p.dome({0, 4}, 92, 9, darken(WET, .25))
    .dome({0, 4}, 70, 8, "#4a7a92")
    .rect({-44, -3, 34, 1}, "#a8d0e0")
    .rect({8, -2, 26, 1}, "#a8d0e0");
}

// From "lurk" it goes through snap_tell and snap, through rear, fling and sink, or through dive,
// tunnel, burst_tell, airborne, stranded and return, and then lurks again. It moves itself:
// fight() writes pos from ground(), in the tunnel as well as in the air.
struct Drinker : Boss {
  // The floor point under the place where it was put. It comes back to exactly this point after
  // each dive.
  Vec2 _sink;
  // _rise goes from -1 (under the sand) to 1 (reared up), _jaw from 0 to 1. _next is the time to
  // the next ball and _rest the time until it may snap again. _grains and _puff pace the sand, and
  // _flail is the phase of its kicking legs.
  double _rise = -1, _jaw = 0, _next = 0, _rest = 0, _grains = 0, _puff = 0, _flail = 0;
  int _balls = 0;
  // Set once a snap has hit, so that he isn't hurt and thrown again in each frame of it.
  bool _struck = false;

  void settle() override {
    mask = 0;
    _sink = pos = {pos.x, measure(pos).floor};
    // Holds until fight() runs and sets it anew in each frame from hidden().
    untouchable(true);
  }
  bool begin() override {                   // it sleeps in its sink until somebody is well inside
    arena = measure(_sink - Vec2{0, OVER}); // walls over the funnel
    // Taken 300 px to the left of the sink, so that it is the level of the ground beside it and
    // not the bottom of the funnel.
    arena.floor = floor_y(_sink - Vec2{300, 300}, 600, _sink.y - 96);
    // The fight begins when he is 160 px past the left wall, or after 2 s in any case.
    return _t > 2 || (foe && foe.pos.x > arena.left + 160);
  }
  // Looks down from OVER above the sink, so it finds the surface even while pos is under it.
  double ground(double x) const { return floor_y({x, _sink.y - OVER}, 400, arena.floor); }
  // The tilt over 40 px: ground 10 px lower on the right gives atan(10 / 40), about .24 rad.
  double slope(double x) const { return angle({40, ground(x + 20) - ground(x - 20)}); }
  bool hidden() const { return in("tunnel", "burst_tell", "return"); }
  bool at_home() const { return !hidden() && !in("airborne", "stranded", "dive"); }
  // Close to the sink sideways and also low. Somebody jumping high over it doesn't count.
  bool near_hole(double reach) const { return foe && abs(foe.pos.x - _sink.x) < reach && foe.pos.y > arena.floor - 60; }
  double _tell_k() override { // before each ball anew
    // Fills during the last .3 s before a ball: with _next at .15 it is half full. After the last
    // ball it stays at 0.
    return in("fling") && !_dying ? (_balls && _next > 0 ? clamp(1 - _next / .3, 0, 1) : 0) : Boss::_tell_k();
  }
  // Relative to pos. In the tunnel pos lies 60 px under the ground, so the sign goes 84 px up, to
  // stand 24 px over the mound.
  Vec2 _tell_at() override { return {0, hidden() ? ground(pos.x) - 24 - pos.y : -30}; }
  double feet() const { return foe.pos.y + 15; }
  bool far_off() const { return foe && !in_sight(60); }
  // Gives -32 with _rise at -1 (nothing to see), 40 at 0 and 112 at 1. The picture, the bite and
  // the touch damage all go by this height.
  double shows() const { return 40 + 72 * clamp(_rise, -1, 1); } // so much of its head stands out of the hole
  Vec2 mouth() const { return pos - Vec2{0, 20 + 60 * max(_rise, 0)}; }

  void step(double delta) override { // who stops it in the air has it on its back
    // Sinks to 40 px over the ground, the same height at which "airborne" lands it.
    if (held() && in("airborne")) pos.y = toward(pos.y, ground(pos.x) - 40, 600 * delta);
    Boss::step(delta);
    Player *p = _announced && !_dying ? player() : nullptr;
    if (p && level() && p->on_floor && p->pos.y < _sink.y - LEDGE) // from the ledge by the door he looks down on it
      level()->look_toward({pos.x, _sink.y}, .3);
  }
  void fight() override {
    if (!_announced) {
      announce();
      play({.snd = {{"thornmaw_death", -4, 1.4}}, .kick = .3}, pos);
      sand(_sink, 30, {120, 260}, 40);
    }
    _rest -= dt;
    double want = in("rear", "fling") ? 1 : in("snap_tell", "snap") ? .35 : in("dive") ? -1 : 0;
    // It comes up faster than it goes down.
    ease(_rise, want, want > _rise ? 5 : 3);
    ease(_jaw, in("snap_tell") ? 1 : in("rear", "sink") ? .35 : in("lurk") ? .25 + .15 * std::sin(3 * _t) : 0, 7);
    if (at_home()) drag();
    switch (_state) {
    case "lurk"_s:
      // The snap comes before any other attack, but not before _rest has run out: 2.2 s after a
      // snap, GETS_OUT after a return.
      if (near_hole(150) && _rest <= 0)
        _set_state("snap_tell", .6, {"plink", -2, .45});
      else if (up())
        next_attack();
      break;
    case "snap_tell"_s:
      // What follows runs once, in the frame in which the snap begins.
      if (!then("snap", .3, {"impact", 0, .5})) break;
      _struck = false;
      play({.kick = .2}, pos);
      break;
    case "snap"_s: // it throws him out of the sink
      // His feet must be lower than the top of its head, so a jump over the jaws clears them.
      if (!_struck && near_hole(95) && feet() > _sink.y - shows()) {
        _struck = true;
        harm(true, pos - Vec2{0, 20}, 2);
        fling(*player(), {foe.pos.x < _sink.x ? -380. : 380., -560});
      }
      if (then("lurk", .9)) _rest = 2.2;
      break;
    case "rear"_s:
      // Nothing in "fling" looks at the 9 s. It ends by its balls: .6 s after _next has run out
      // behind the last one.
      if (then("fling", 9)) _balls = left > .4 ? 3 : 5, _next = .1;
      break;
    case "fling"_s:
      _next -= dt;
      if (_balls && _next <= 0 && foe) spit();
      if (!_balls && _next <= -.6) _set_state("sink", .5);
      break;
    case "sink"_s: then("lurk", 1); break;
    case "dive"_s: then("tunnel", 1.8); break;
    case "tunnel"_s:
      if (far_off()) _state_time = 1.8; // its time begins where he sees the mound
      // Stays 70 px away from the walls, and goes twice as fast while he can't see it.
      if (foe) pos.x = toward(pos.x, arena.in(foe.pos.x, 70), (left > .4 ? 230 : 300) * (far_off() ? 2 : 1) * dt);
      pos.y = ground(pos.x) + 60;
      rumble(false);
      // The tunnel lasts 1.8 s and _state_time counts down, so it can't burst out under him in the
      // first .6 s, even if he stands right over it.
      if (up() || (foe && _state_time < 1.2 && abs(dx) < 20)) _set_state("burst_tell", .6, {"hiss", -4, .55});
      break;
    case "burst_tell"_s:
      rumble(true);
      if (up()) burst();
      break;
    case "airborne"_s:
      // Gravity by hand. Starting at 760 px/s against 1500, it rises for about half a second, some
      // 190 px.
      velocity.y += FALL * dt;
      pos += velocity * dt;
      _flail += dt;
      // It starts 10 px over the ground, already lower than the landing height of 40. Without the
      // test for falling it would land in its first frame.
      if (velocity.y <= 0 || pos.y < ground(pos.x) - 40) break;
      pos.y = ground(pos.x) - 40, velocity = {};
      play({.snd = {{"impact", -2, .4}}, .dust = {14, 140, 0, SAND, {0, 40}}, .kick = .3}, pos);
      _set_state("stranded", 2.6);
      break;
    case "stranded"_s:
      _flail += dt;
      if (then("return", 1.4, {"hiss", -6, .7})) sand({pos.x, ground(pos.x)}, 14, {80, 200}, 30);
      break;
    case "return"_s:
      pos.x = toward(pos.x, _sink.x, 360 * dt), pos.y = ground(pos.x) + 60;
      rumble(false);
      // Waits for both: the time must be up and it must be within 4 px of the sink. Then pos is
      // set exactly.
      if (!up() || abs(pos.x - _sink.x) > 4) break;
      // _rise starts at -1, so that the head grows out of the sand and isn't suddenly there.
      pos = _sink, _rise = -1, _rest = GETS_OUT;
      sand(_sink, 16, {80, 200}, 30);
      _set_state("lurk", 1);
      break;
    default: lost();
    }
    // On its back it is lower, 92 px and not 150. The comparison keeps resize from being called in
    // each frame.
    if (Vec2 all = in("airborne", "stranded") ? ON_ITS_BACK : SHEET.size; size != all) size = all, resize(all.x, all.y);
    untouchable(hidden());
    spare(in("return", "stranded", "rear"));
    // With _rise at 0 the jaws hurt up to 40 - 14 = 26 px over the sink, and the head between them
    // not at all (40 - 82 is below 0). Reared up it is 98 and 30 px.
    double high = shows() - (abs(dx) < BETWEEN ? HEAD : JAWS);
    if ((at_home() || in("dive")) && (high <= 0 || feet() < pos.y - high)) contact_damage = 0;
  }

  void next_attack() {
    // When he is far off it dives without drawing lots. Otherwise the weights are 2 to 1 for
    // rearing, and even once it has less than 70% of its health.
    bool dives = far_off() || State(any({{"rear", 2}, {"dive", left < .7 ? 2. : 1}})) == "dive"_s;
    sand(_sink, dives ? 24 : 8, dives ? Range{150, 320} : Range{50, 110}, 20);
    if (dives)
      _set_state("dive", .6, {"hiss", -2, .45});
    else
      _set_state("rear", .45, {"hiss", -6, .6});
  }
  void sand(Vec2 at, int n, Range speed, double wide) {
    PFX::burst(*parent(), at,
      {.tex = "px2",
        .amount = n,
        .lifetime = .9,
        .radius = wide,
        .spread = 40,
        .speed = speed,
        .gravity = {0, 700},
        .colors = {lighten(SAND, .2), SAND, WET},
        .z = 3});
  }
  void drag() { // the sand runs toward it, and takes him along
    if (due(_grains, dt, .06)) {
      int side = rnd.chance(.5) ? 1 : -1;
      // Starts at least 120 px out, on either side. The 130 keeps the upper bound over the lower
      // one in a narrow room.
      double x = _sink.x + side * rnd.real(120, max((arena.right - arena.left) * .48, 130));
      PFX::burst(*parent(), {x, arena.floor - 2},
        {.tex = "px1",
          .amount = 3,
          .lifetime = .6,
          .rect = {6, 1},
          .dir = {-side, 0},
          .spread = 6,
          .speed = {50, 90},
          .colors = {lighten(SAND, .2), SAND, fade(SAND, .4)},
          .z = 3});
    }
    double far = _sink.x - foe.pos.x;
    // Drags only who stands on the floor and can steer, so a jump frees him. The 6 px in the
    // middle keep him from being pushed to and fro. Below 40% of its health the pull is 62 * 1.6,
    // about 99 px/s.
    if (foe && foe.body->on_floor && !player()->controls_locked && foe.pos.y > arena.floor - 40 && abs(far) >= 6)
      foe.body->shift({sign(far) * PULL * (left < .4 ? 1.6 : 1) * dt, 0});
  }
  void spit() {
    // Rage shortens the pause between two balls.
    _next = .42 / rage, _balls--;
    _jaw = 1;
    lob(mouth(), foe.pos + Vec2{rnd.real(-60, 60), 0}, .85, BALL);
    play({.snd = {{"splash", -6, .7}}}, pos);
  }
  void rumble(bool strong) {
    if (!due(_puff, dt, strong ? .05 : .1)) return;
    PFX::burst(*parent(), {pos.x + rnd.real(-30, 30), ground(pos.x) - 2},
      {.tex = "px2",
        .amount = strong ? 4 : 2,
        .lifetime = .5,
        .rect = {10, 1},
        .spread = strong ? 25. : 60,
        .speed = strong ? Range{90, 200} : Range{30, 70},
        .gravity = {0, 500},
        .colors = {lighten(SAND, .15), SAND},
        .z = 3});
    if (strong) play({.snd = {{"step_soft", -8, {.4, .6}}}, .kick = .05}, pos);
  }
  void burst() {
    // Kept before pos changes, because the sand, the balls and the hit all belong to the hole and
    // not to the body.
    Vec2 hole{pos.x, ground(pos.x)};
    pos = hole - Vec2{0, 10}, velocity = {0, -760}, _flail = 0;
    play({.snd = {{"explosion", -4, .55}}, .kick = .4}, pos);
    sand(hole, 40, {200, 420}, 24);
    for (int side : {-1, 1}) fire(hole + Vec2{20 * side, -10}, {160 * side, -420}, BALL);
    // Hits him within 60 px of the hole to either side, unless he is 80 px or more above it.
    harm(abs(foe.pos.x - hole.x) < 60 && foe.pos.y > hole.y - 80, hole + Vec2{0, 20});
    _set_state("airborne", 2);
  }

  // Going by _rise as well as by the state, it can still be hit after a fling until its head has
  // sunk below .3.
  bool buried() const { return in("lurk", "sink", "dive") && _rise < .3 && !_dying; }
  bool _blocks(const Impact &hit) override { return buried() || Boss::_blocks(hit); }
  void take_hit(const Impact &hit) override { // low in its sink, the sand swallows them
    if (!buried()) return Boss::take_hit(hit);
    play({.snd = {{"step_soft", -6, 1.4}}, .dust = {5, 70, 0, SAND}}, hit.at);
    // A hit may come without a shot. If there is one, it ends here and doesn't fly on through the
    // sand.
    if (Shot *s = hit.shot.get()) s->pop();
  }
  void _death_started() override { // what explodes on it does so over the sand
    // Lifts it out of the tunnel and has it drawn on its back; otherwise a mound would be dying.
    // The new state also makes the next line leave its size alone.
    if (hidden()) pos.y = ground(pos.x) - 40, _state = "stranded";
    if (!in("airborne", "stranded")) size.y = 60;
  }
  void _death_blast() override {
    Boss::_death_blast();
    // After the blast, so that it still bursts where it died.
    pos = _sink; // what is left of it is there
  }
  void _death_shudder(double k) override {
    // Killed in the air, it still falls to the ground while it shakes, and the lines for the sink
    // are left out.
    if (in("airborne", "stranded")) return ease(_death_origin.y, ground(pos.x) - 40, 500);
    _rise = mix(.6, .2, k);
    if (rnd.chance(.3))
      PFX::burst(*parent(), _sink + Vec2{rnd.real(-60, 60), -2},
        {.tex = "px2",
          .amount = 3,
          .lifetime = .6,
          .spread = 30,
          .speed = {40, 100},
          .gravity = {0, 400},
          .colors = {"#c8e8ff", "#6aa8d8", {"#3a6a9a", .6}},
          .z = 3});
  }

  void _draw_body(Pen &p) override {
    Pen room = p.room(), still = p;
    // Its pictures aren't mirrored, whichever way it faces.
    still.dir = still.faces = 1;
    if (hidden()) { // a mound, and cracks once it stops
      double k = in("burst_tell") ? _tell_k() : 0, h = 10 + 8 * k + std::sin(30 * _t);
      Pen on = p.room({pos.x, ground(pos.x) + 1}).turned({}, slope(pos.x));
      on.dome({}, 46 + 10 * k, h, darken(SAND, .25)).dome({-3, 0}, 38 + 8 * k, .75 * h, SAND);
      // The test for k is part of the loop, so a mound that still moves has no cracks.
      for (int i = -2; i <= 2 && k > 0; i++) on.line({0, -.6 * h}, {18. * i, -.2 * h}, fade(WET, k), 2);
      return;
    }
    if (in("airborne", "stranded")) {
      if (in("stranded")) still = still.turned({0, 40}, slope(pos.x));
      auto legs = [&](bool near) {
        for (int i = 0; i < 4; i++) {
          double kick = 9 * std::sin(18 * _flail + 1.8 * i + (near ? 0 : 2)), x = -26 + 22 * i + (near ? 0 : 9);
          still.limb({x, -14}, {x + kick * .7, -36}, {x + 1.8 * kick, -52}, 11, 4, INK)
            .limb({x, -14}, {x + kick * .7, -36}, {x + 1.8 * kick, -52}, 8, 2, near ? HIDE : darken(HIDE, .35));
        }
      };
      // The far legs before the belly and the near ones after it, so the body lies between them.
      legs(false);
      still.blit("drinker_belly", {}, paint_belly, {0, -4});
      legs(true);
      if (in("stranded")) draw_daze(still, {-54, -34});
      return;
    }
    double out = shows();
    // The window ends at pos.y, and what is lower than the sink's surface is cut off.
    if (out > 0) room.clip({pos.x - 120, pos.y - 150, 240, 150}).d->place();
    // 62 is half the height of the picture, so its top edge comes to lie `out` px above pos.
    if (out > 0) still.blit("drinker", {clamp(int(std::lround(3 * _jaw)), 0, 3)}, paint_head, {0, 62 - out});
    room.clip({});
    still.blit("drinker_rim", {}, paint_rim, {0, -8});
  }
};
const Rows<BossRow> here{boss<Drinker>(SHEET)};
} // namespace
