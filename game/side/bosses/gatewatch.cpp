// The Gatewatch: a horned skull in a ring of twelve bones, which take the blows for it. Each can be knocked loose; it
// throws them, widens the ring into a saw, and calls them back.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color BONE = "#efe6cf", VOID = "#b07aff";
constexpr int COUNT = 12;
constexpr double WAKES = 200, RING = 84, SAW = 210, LYING = 5, PULL = 900, GATHER = 560, WHOLE = 2, HALF_VIEW = 320,
                 SEEN = 240;
const ShotSpec ORB{.lifetime = 3, .color = VOID, .radius = 7};

const Sheet SHEET{.key = "gatewatch",
  .boss_name = "The Gatewatch",
  .max_hp = 78,
  .size = {72, 72},
  .color = "#cfc4a8",
  .burst_color = VOID,
  .death_line =
    "The bones settle back onto the shelves of the Watch Hall, in order, each by its name. On the last shelf a lamp "
    "lights itself, and stays lit.",
  .flies = true,
  .death_sound = "bone_collapse",
  .start = {"wake", 1.6},
  .head = {0, 6},
  .tells = {{"saw_tell", .6}, {"gather_tell", .7}},
  .blast = {10, {20, 90}, {10, 24}, VOID, BONE},
  .probe = {.up = 1200},
  .slides = false};

Canvas paint_bone(const int *k) { // whether it glows; whether it is cracked
  Ramp bone = material_ramp(BONE);
  Canvas c(40, 22, {20, 11}), mask(40, 22, {20, 11});
  mask.limb({{-12, 0}, {0, 0}, {12, 0}}, {7, 5, 7}, INK);
  for (int x : {-13, 13}) mask.disc(x, -3, 4, INK).disc(x, 3, 4, INK);
  dome(c, mask, bone, 4, {.grain = .25, .seed = 2});
  if (k[1]) c.line({-2, -4}, {1, 0}, "#5a4a3a").line({1, 0}, {-1, 4}, "#5a4a3a").line({1, 0}, {6, 1}, "#5a4a3a");
  if (k[0])
    for (int x = -10; x <= 10; x += 4) c.rect(x, 0, 2, 1, lighten(VOID, .4));
  return c.outline(k[0] ? darken(VOID, .35) : Color("#2a2028"));
}
Canvas paint_skull(const int *k) { // whether its jaw is open. Seen from the front
  Ramp bone = material_ramp(BONE);
  int gape = k[0] ? 11 : 0;
  Canvas c(128, 112, {64, 52});
  // Each piece is shaded and outlined on a canvas of its own, so that horns, jaw and skull keep
  // separate edges. `part` has its origin in the corner, hence the shift by -64, -52. The calls
  // run from back to front: the skull is laid over the roots of the horns and the top of the jaw.
  auto solid = [&](auto shape, double bias, double round, int seed) {
    Canvas mask(128, 112, {64, 52}), part(128, 112);
    shape(mask);
    dome(part, mask, material_ramp(darken(BONE, bias)), round, {.grain = .25, .seed = seed});
    c.put(part.outline("#1a1020"), -64, -52);
  };
  for (int s : {-1, 1}) { // horns, ringed
    solid(
      [&](Canvas &m) {
        m.limb({{16 * s, -12}, {32 * s, -16}, {44 * s, -28}, {46 * s, -46}}, {15, 12, 8, 2}, INK);
      },
      .3, 6, 3);
    for (int i = 0; i < 6; i++) {
      Vec2 at = mix(Vec2{22 * s, -13}, {44 * s, -34}, i / 6.);
      c.line(at + Vec2{-2 * s, -5 + i * .5}, at + Vec2{3 * s, 4 - i * .5}, bone[1]);
    }
  }
  if (gape)
    c.poly({{-11, 12}, {11, 12}, {9, 22 + gape}, {-9, 22 + gape}}, "#1a0a2a")
      .disc(0, 20, 6, darken(VOID, .4))
      .disc(0, 20, 4.5, VOID)
      .disc(-1, 19, 2, Color{});
  solid(
    [&](Canvas &m) {
      m.poly(
        {{-14, 16 + gape}, {-8, 19 + gape}, {8, 19 + gape}, {14, 16 + gape}, {9, 31 + gape}, {-9, 31 + gape}}, INK);
    },
    .15, 6, 5);
  for (int i = -2; i <= 2; i++) c.rect(4 * i - 1, 15 + gape, 3, 4, bone[5]);
  solid(
    [&](Canvas &m) {
      m.oval({0, -10}, {27, 25}, INK).poly({{-22, 2}, {22, 2}, {13, 17}, {-13, 17}}, INK);
    },
    0, 17, 7);
  for (int i = -3; i <= 3; i++) c.rect(4 * i - 1, 15, 3, 5 - abs(i) / 2, bone[5]).set_px(4 * i + 2, 16, bone[1]);
  for (int s : {-1, 1}) {
    c.oval({11 * s, -6}, {9, 8}, "#140a1e")
      .disc(11 * s, -5, 4, darken(VOID, .3))
      .disc(11 * s, -5, 2.6, VOID)
      .rect(11 * s - 1, -7, 2, 2, Color{});
    c.line({4 * s, -16}, {19 * s, -13}, bone[1], 2).line({4 * s, -17}, {19 * s, -14}, bone[5]);
  }
  c.poly({{0, 1}, {4, 9}, {-4, 9}}, "#2a1e2a").line({7, -34}, {3, -26}, "#7a6a5a").line({3, -26}, {6, -20}, "#7a6a5a");
  return c.outline("#1a1020");
}

// Each bone goes round IN_RING, FLIES, LIES, GATHERS and back. knock() and hurl() send it off,
// step_bone() flies it, lands it and draws it in, and "gather_tell" calls the loose ones home. The
// skull is moved by writing pos directly, and bones in the ring take their places from pos, so
// step_bone() has to run after the state has moved it.
struct Gatewatch : Boss {
  enum Place : uint8_t { IN_RING, FLIES, LIES, GATHERS };
  struct Bone {
    Place place = LIES;
    // For a flying bone spin is a rate, multiplied by _t when drawn; for a lying one it is the
    // angle at which it rests. It is therefore set anew whenever a bone takes off or lands.
    double hp = WHOLE, spin = 0;
    Vec2 at, way;
    HitPart *part = nullptr;
  };
  std::vector<Bone> _bones;
  // _next counts down to the next throw or fan of orbs, and _throws holds how many are left. Both
  // have to be set before "volley" or "orbs" is entered, as next_attack() does.
  double _turn = 0, _speed = 1.1, _radius = 0, _next = 0, _jaw = 0, _fade = 1, _glow = 0;
  int _throws = 0;
  Vec2 _to;

  Vec2 slot(size_t i) const { return pos + polar(_turn + TAU * double(i) / COUNT, _radius); }
  int count(Place there) const {
    return int(std::count_if(_bones.begin(), _bones.end(), [=](const Bone &b) { return b.place == there; }));
  }
  // Bones in flight or on their way back count as loose too, not only those on the floor.
  int loose() const { return COUNT - count(IN_RING); }

  // It lies among its bones until somebody comes near, by whichever door.
  void settle() override {
    arena = measure(pos);
    mask = 0;
    pos.y = arena.floor - 30;
    untouchable(true);
    _bones.resize(COUNT);
    for (size_t i = 0; i < COUNT; i++) {
      Bone &b = _bones[i];
      b.at = {arena.in(pos.x + rnd.real(-90, 90), 20), arena.floor - LYING}, b.spin = rnd.real(-.4, .4);
      // The callback keeps the index and looks the bone up at each hit, so it doesn't depend on
      // the address of an element of _bones.
      b.part = &part(13, [this, i](const Impact &hit) { return knock(_bones[i], hit); });
      b.part->put(b.at, false);
    }
  }
  bool begin() override {
    // It wakes when he comes within 200 px, and otherwise once _t has reached 2.5.
    if (!near(WAKES) && _t < 2.5) return false;
    for (Bone &b : _bones) b.place = GATHERS;
    play({.snd = {{"bone_rattle", 2, .8}}}, pos);
    return true;
  }
  bool knock(Bone &b, const Impact &hit) {
    // True lets the blow go on; false, at the end, means that the bone has taken it. Only a bone
    // in the ring protects the skull.
    if (b.place != IN_RING) return true; // it shields nothing
    // A bone holds 2. A plain shot leaves 1, which is drawn as a crack, and a second one knocks it
    // off; a charged shot or a blade does it in one blow.
    b.hp -= hit.charged || hit.blade() ? 2 : 1;
    play({.snd = {{"plink", -2, 1.3}},
           .sparks = {4, 120, 60, BONE, {}, hit.velocity == Vec2{} ? Vec2{0, -1} : -unit(hit.velocity)}},
      hit.at);
    if (b.hp <= 0) {
      b.place = FLIES, b.way = aim(pos, b.at) * 160 - Vec2{0, 120}, b.spin = rnd.real(-10, 10);
      play({.snd = {{"impact", -6, 1.5}}}, b.at);
    }
    if (hit.ricochet) hit.ricochet();
    return false;
  }

  void fight() override {
    announce();
    _next -= dt;
    _turn += _speed * dt;
    // The ring first draws in to .8 * 84 = 67 px as a warning, then widens to 210.
    ease(_radius, in("saw") ? SAW : in("saw_tell") ? .8 * RING : RING, 260);
    ease(_jaw, in("orbs"), 5);
    ease(_fade, in("blink_out") ? 0 : 1, 3);
    ease(_glow, in("gather_tell"), in("gather_tell") ? 2 : 1);
    Vec2 home = into_sight({arena.in(foe.pos.x, 140), arena.floor - 230 + 18 * std::sin(1.7 * _t)});
    switch (_state) {
    case "wake"_s:
      pos = toward(pos, {pos.x, home.y}, 120 * dt);
      then("drift", .8);
      break;
    case "drift"_s:
      ease(_speed, 1.1, 3);
      if (foe) pos = toward(pos, home, 110 * dt);
      if (up()) next_attack();
      break;
    case "volley"_s:
      _speed = 2.4;
      if (_next > 0) break;
      // The last throw also sets _next, so the ring waits that long before it drifts again. With
      // nobody there nothing is thrown, and the state holds.
      if (!_throws)
        _set_state("drift", 1);
      else if (foe)
        hurl();
      break;
    case "gather_tell"_s:
      if (rnd.chance(.08)) play({.snd = {{"bone_rattle", -4, {.9, 1.15}}}}, pos);
      if (!then("gather", 2, {"dash", -2, .7})) break;
      // Also catches bones that are still in the air, not only those on the floor.
      for (Bone &b : _bones)
        if (b.place != IN_RING) b.place = GATHERS;
      break;
    case "gather"_s:
      // Ends as soon as no bone is on its way, or when the time is up. In the second case the
      // stragglers are put straight into the ring, and step_bone() sets them on their slots.
      if (count(GATHERS) && !up()) break;
      for (Bone &b : _bones) // but not those that were just knocked off again
        if (b.place == GATHERS || b.place == IN_RING) b.place = IN_RING, b.hp = WHOLE;
      _set_state("drift", .7);
      break;
    case "saw_tell"_s: // the ring draws in, stops and turns back
      ease(_speed, -1.5, 6);
      if (then("saw", 3.2, {"dash", 0, .5})) play({.kick = .15}, pos);
      break;
    case "saw"_s:
      ease(_speed, 4.2, 8);
      // At its lowest the skull is 126 px above the floor, so the ring of 210 meets the floor 168
      // px to either side (126² + 168² = 210²). Whoever stands between those two points is inside
      // the saw. The skull follows at only 70 px/s, which leaves time to keep up with it.
      if (foe)
        pos =
          toward(pos, {arena.in(foe.pos.x, SAW), clamp(foe.pos.y - 40, arena.roof + SAW, arena.floor - 126)}, 70 * dt);
      then("drift", 1.2);
      break;
    case "orbs"_s:
      if (_next > 0) break;
      if (!_throws)
        _set_state("drift", .9);
      else if (foe) {
        _throws--, _next = .55;
        fan(pos + Vec2{0, 18}, aim(pos + Vec2{0, 18}, foe.pos), 5, .22, 250, ORB);
        play({.snd = {{"shot_ice", -2, .5}}}, pos);
      }
      break;
    case "blink_out"_s:
      // The jump waits until it has all but faded out. Leaving the state then lets _fade rise
      // again at the new place.
      if (_fade > .01) break;
      pos = _to;
      PFX::sparkle(*parent(), pos, VOID, 10, 30);
      _set_state("drift", .9, {"charge_ready", -4, .6});
      break;
    default: lost();
    }
    // The second half covers both sides of the blink: it can't be struck from the moment it is
    // half gone until it is half back.
    untouchable(in("wake") || _fade < .5);
    for (size_t i = 0; i < COUNT; i++) step_bone(i);
  }

  void next_attack() {
    int n = loose();
    bool calls = n >= 4;
    double tricks = hurt && !calls;
    // With four or more bones loose all other weights are 0, so it is sure to call them back.
    // Below that volley and saw weigh 1 each, the call 1 if any bone is loose, and orbs and blink
    // 1 each once it is hurt. Hurt and with two bones loose, each of the five has one chance in
    // five.
    switch (State(any({{"volley", double(!calls)}, {"saw_tell", double(!calls)}, {"gather_tell", calls ? 2. : n > 0},
      {"orbs", tricks}, {"blink_out", tricks}}))) {
    case "volley"_s: _throws = left <= .5 ? 4 : 3, _next = .45; return _set_state("volley", 3, {"bone_rattle", 0, 1.2});
    case "saw_tell"_s: return _set_state("saw_tell", .6, {"charge_up", -6, .5});
    case "orbs"_s: _throws = 2, _next = .5; return _set_state("orbs", 3, {"charge_up", -6, 1.1});
    case "blink_out"_s:
      // It goes a third of the room's width from the middle, to the side where he is not.
      _to = {arena.middle() + (foe && foe.pos.x > arena.middle() ? -.33 : .33) * (arena.right - arena.left),
        arena.floor - 240};
      // arena.in(foe.pos.x, HALF_VIEW) is the middle of the view, held off the walls. SEEN is 80
      // px less than half the view, so the skull arrives well inside the edge.
      if (foe) // never out of his sight, also where the view ends at a wall
        _to.x = clamp(_to.x, arena.in(foe.pos.x, HALF_VIEW) - SEEN, arena.in(foe.pos.x, HALF_VIEW) + SEEN);
      PFX::sparkle(*parent(), pos, VOID, 10, 30);
      return _set_state("blink_out", 2, {"dash", -4, 1.6});
    default: _set_state("gather_tell", .7);
    }
  }
  void hurl() { // the one nearest to him
    Bone *best = nullptr;
    for (Bone &b : _bones)
      if (b.place == IN_RING && (!best || distance(b.at, foe.pos) < distance(best->at, foe.pos))) best = &b;
    // _next isn't touched here, so with no bone left to throw the volley ends on the next step.
    if (!best) return void(_throws = 0);
    Vec2 goal = foe.pos + Vec2{.3 * foe.velocity.x, 0};
    best->place = FLIES, best->spin = rnd.real(-14, 14);
    // The flight time follows the distance within limits: 210 px take .5 s, 126 px would take .3
    // and get .45. lob_speed() is given PULL because step_bone() pulls the bone down with it; if
    // the two differed, throws would miss their goal.
    best->way = lob_speed(goal - best->at, clamp(distance(goal, best->at) / 420, .45, 1.1), PULL);
    _throws--, _next = .32;
    play({.snd = {{"dash", -6, 1.4}}}, best->at);
  }
  void step_bone(size_t i) {
    Bone &b = _bones[i];
    if (b.place == IN_RING) b.at = slot(i);
    if (b.place == FLIES) {
      b.way.y += PULL * dt;
      b.at += b.way * dt;
      // At a wall it is set back inside and returns with half its sideways speed.
      if (double x = arena.in(b.at.x, 10); x != b.at.x) b.at.x = x, b.way.x *= -.5;
      if (b.at.y >= arena.floor - LYING) {
        b.place = LIES, b.at.y = arena.floor - LYING, b.spin = rnd.real(-.3, .3);
        play({.snd = {{"step_soft", -8, {1.5, 1.9}}}, .dust = {3, 40, 0, darken(BONE, .3)}}, b.at);
      }
    }
    if (b.place == GATHERS) {
      // The slot moves on while the bone flies to it, at about 84 * 1.1 = 92 px/s when drifting.
      // GATHER has to stay well above that, or the bone would trail behind and not come within the
      // 12 px that count as home.
      b.at = toward(b.at, slot(i), GATHER * dt);
      if (distance(b.at, slot(i)) < 12) b.place = IN_RING, b.hp = WHOLE;
    }
    // Drawing in again after its saw, the ring spares whoever stood safely inside.
    b.part->touch = !in("wake") && (b.place != IN_RING || in("saw") || _radius <= RING);
    // A lying bone is switched off, so it neither hurts nor stops a shot; so is every bone during
    // a blink and in death.
    b.part->put(b.at, b.place != LIES && _fade > .5 && !_dying);
  }

  // With all twelve bones off the ring at once, blows on the skull count half as much again.
  double _hit_mult(const Impact &hit) override { return Boss::_hit_mult(hit) * (loose() == COUNT ? 1.5 : 1); }
  void _death_started() override {
    for (Bone &b : _bones)
      if (b.place != LIES) b.place = FLIES, b.way = aim(pos, b.at) * 200 - Vec2{0, 150}, b.spin = rnd.real(-10, 10);
  }
  void _death_shudder(double k) override {
    // The bones thrown out by _death_started() are still moved from here, so that they fall and
    // come to rest while it dies.
    for (size_t i = 0; i < _bones.size(); i++) step_bone(i);
    _fade = 1 - .6 * k;
    ease(_death_origin.y, arena.floor - 30, 300); // the skull settles, too
  }

  void _draw_body(Pen &p) override {
    Pen room = p.room(), still = p;
    still.dir = still.faces = 1;
    still.wash.a = float(_fade);
    bool asleep = _untouchable && !_announced;
    for (size_t i = 0; i < _bones.size(); i++) {
      const Bone &b = _bones[i];
      bool held = b.place == IN_RING || b.place == GATHERS;
      if (held && _fade > .3) room.line(pos, b.at, fade(VOID, .14 * _fade));
      double turn = held ? _turn + TAU * double(i) / COUNT + PI / 2 : b.place == FLIES ? _t * b.spin : b.spin;
      bool glows = b.place == GATHERS || (b.place == LIES && _glow > .3) || in("saw", "saw_tell");
      // The angle is rounded to steps of PI / 12, which is 15 degrees: 40 degrees gives 2.67, then
      // 3, and is drawn at 45. Lying bones get the inverse of _fade as their alpha to cancel the
      // wash, so they stay visible on the floor while the skull blinks; the .1 keeps the division
      // away from zero.
      still.blit("gate_bone", {glows, b.place == IN_RING && b.hp < WHOLE}, paint_bone, b.at - pos,
        std::round(turn * 12 / PI) * PI / 12, b.place == LIES ? Color{1, 1, 1, 1 / max(_fade, .1)} : Color{});
    }
    if (asleep) still.wash = {.7, .7, .75};
    if (!asleep) still.halo({0, -4}, 44, fade(VOID, .2 * _fade));
    still.blit("gatewatch", {_jaw > .5}, paint_skull, {0, asleep ? 4 : 2 * std::sin(2 * _t)});
    if (!asleep && loose() == COUNT) draw_daze(still, {0, -50});
  }
};
const Rows<BossRow> here{boss<Gatewatch>(SHEET)};
} // namespace
