// The Black Reacher: a swan with a neck that reaches. It hisses before it strikes, rears before it rushes, and once it
// is hurt it beats its wings over him. It keeps away from the withies, for a rod that whips up beside it lays it flat.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/bosses/floor_marks.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"

namespace {
// Runs a boss through timed states: from gliding it picks a neck strike, a rush along the ground
// or a flight that ends in a drop, and each leads back to gliding. As it goes, fight() moves _neck
// and _wings, which head() and lift() turn into a place and an angle. Both the hit parts and
// _draw_body() read these, so what is struck and what is seen agree. A withy going off breaks the
// chain through happened(), which lays it flat and open to heavier blows.
constexpr Color BLACK = "#26262e", SHEEN = "#4a4a66", BILL = "#d82a2a", TIP = "#f0e8d8", WET = "#b8d8e0";
constexpr double FEET = 28, NEAR = 140, PAD = 90, OVER = 120;
constexpr Vec2 ROOT{26, -22}; // of its neck
const Ramp COAL{"#07070b", "#101016", "#1a1a24", "#262634", "#3a3a50", "#5e5e80"},
  FAR{"#050508", "#0a0a10", "#12121a", "#1a1a24", "#262634", "#3a3a50"};
const ShotSpec SPRAY{.lifetime = 2, .color = WET, .radius = 6, .fall = 900},
  FEATHER{
    .lifetime = 2.2, .color = lighten(SHEEN, .4), .accent = SHEEN, .radius = 5, .hang = .3}; // one sees it come loose

void lies(Pen &p);
// The windows in tells equal the seconds that these states are given further down, so _tell_k()
// runs from 0 to 1 over the whole state; change one and the other must follow. Lying flat doubles
// the harm, and its clock is steady: rage does not shorten it.
const Sheet SHEET{.key = "black_cob",
  .boss_name = "The Black Reacher",
  .max_hp = 300,
  .size = {90, 56},
  .color = BLACK,
  .burst_color = BILL,
  .death_line = "The Black Reacher folds its neck under a wing and stays on the bank. Nobody puts up a board for it.",
  .gravity = 1500,
  .machine = "withy",
  .start = {"glide", 2},
  .head = {40, 66},
  .tells = {{"hiss", .7}, {"rear", .9}, {"poise", .6}},
  .opens = {{"flat", 2, true}},
  .open_spark = TIP,
  .blast = {8, {}, {10, 16}, SHEEN, BILL, {80, 48}},
  .remains = lies};

// It looks to the left.
Canvas paint_body(const int *) {
  Ramp sheen = hue_ramp(SHEEN, 6);
  Clay c(132, 76);
  c.lump({{34, -8}, {62, -30}, {58, -16}, {64, -12}, {44, 6}}, COAL, 6); // its tail
  c.poly({{56, -27}, {62, -30}, {59, -20}}, BILL);
  c.lump({{-50, -8}, {-34, -22}, {0, -24}, {34, -20}, {52, -8}, {40, 14}, {8, 24}, {-28, 22}, {-48, 10}}, COAL, 15, .4);
  for (int row = 0; row < 4; row++) // feathers lie over one another
    for (int i = 0; i < 8; i++) {
      double x = -24 + 9 * i + 4 * (row % 2), y = -14 + 8 * row;
      for (int j = -4; j <= 4; j++) c.mark({x + j, y + 5 - .25 * j * j}, {1, 1}, sheen[row % 2 ? 2 : 3]);
      c.mark({x, y - 1}, {1, 4}, sheen[1]);
    }
  return c.outline(INK);
}
Canvas paint_wing(const int *k) { // whether it is the far one; its root lies at the lower left
  const Ramp &black = k[0] ? FAR : COAL;
  Ramp sheen = hue_ramp(darken(SHEEN, k[0] ? .45 : .15), 6);
  Clay c(116, 84);
  for (int i = 0; i < 8; i++) { // quills
    Vec2 root{-30. + 6 * i, 14. - 5 * i}, tip{4. + 7 * i, 34. - 9.5 * i};
    c.tube({root, mix(root, tip, .5) + Vec2{4, 1}, tip}, {9, 9, 3}, i % 2 ? sheen : black, 4, .2);
    c.line(tip - Vec2{5, -1}, tip, TIP, 2);
  }
  c.lump({{-54, 30}, {-40, 4}, {-8, -18}, {34, -36}, {44, -28}, {20, -6}, {-14, 18}, {-40, 36}}, black, 8, .4);
  for (int i = 0; i < 12; i++) c.mark({-42. + 7 * i, 20. - 4.4 * i + 3 * (i % 2)}, {5, 1}, sheen[4]);
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // whether its bill gapes
  Ramp bill = hue_ramp(BILL, 6);
  Clay c(68, 48);
  double g = k[0] ? 8 : 1.5;
  c.slab({{2, -1}, {-28, 3 + g}, {-25, 6 + g}, {0, 8}}, bill, 3, .1);
  if (k[0]) c.poly({{2, 0}, {-18, 0}, {-16, 5}, {2, 5}}, "#4a0c14");
  c.slab({{4, -8}, {-12, -7}, {-31, 1 - g * .5}, {-28, 3 - g * .3}, {2, 2}}, bill, 3, .1);
  c.line({-30, 1 - g * .5}, {-25, 0 - g * .5}, TIP, 2);
  c.lump({{-6, -8}, {2, -14}, {18, -12}, {24, 0}, {18, 10}, {2, 10}, {-6, 4}}, COAL, 8, .3);
  for (int i : {0, 1}) { // eyes on stalks
    Vec2 root{4. + 8 * i, -11}, eye{1. + 10 * i, -20. + i};
    c.line(root, eye, INK, 4).line(root, eye, SHEEN, 2);
    c.disc(int(eye.x), int(eye.y), 4, INK)
      .disc(int(eye.x), int(eye.y), 3, BILL)
      .disc(int(eye.x) - 1, int(eye.y) - 1, 1, TIP);
  }
  return c.outline(INK);
}

// The root stays put while the wing turns, because the arm of {50, -24} from it to the picture's
// middle is turned by the same angle. fight() repeats this sum for the hit part, so both must
// change together.
void draw_wing(const Pen &p, bool far, Vec2 root, double a) { // x counts backward, as it spreads
  Pen w = p;
  w.dir = -p.dir, w.faces = 1;
  w.blit("cob_wing", {far}, paint_wing, root + Vec2{50, -24}.turned(a), a);
}
void draw_neck(Pen &p, const std::vector<Vec2> &neck) {
  p.limb(neck, 21, 13, INK).limb(neck, 18, 10, lighten(BLACK, .04));
  for (size_t i = 1; i < neck.size(); i++) {
    Vec2 way = unit(neck[i] - neck[i - 1]), side{way.y, -way.x};
    if (side.y > 0) side = side * -1;
    p.line(neck[i - 1] + side * 4, neck[i] + side * 4, SHEEN, 3);
    if (i % 2) p.line(neck[i] + side * 6, neck[i] + side * 12 - way * 3, BILL, 2);
  }
}
void lies(Pen &p) { // its head is under a wing
  p.blit("cob_body", {}, paint_body, {0, -22});
  draw_neck(p, {{26, -36}, {38, -44}, {44, -54}, {40, -65}, {28, -70}, {15, -66}, {5, -56}, {-4, -44}, {-14, -34}});
  draw_wing(p, false, {-14, -38}, .5);
}

struct BlackCob : Boss {
  // _neck runs from 1, drawn back, through 0 to -1, stretched out; _wings from 0, folded, to 1,
  // raised. _slap times both the spray of the rush and the feathers of the flight; _walk is the
  // phase of the legs, in radians.
  double _home = 0, _neck = 0, _wings = 0, _slap = 0, _walk = 0;
  State _last;

  HitPart *_neck_parts[2] = {}; // its neck's middle, its head
  HitPart *_wing = nullptr;

  bool begin() override {
    for (HitPart *&p : _neck_parts) p = &part(18), p->touch = 0;
    _wing = &part(0), _wing->shapes = {Shape::box(104, 50)}, _wing->touch = 0;
    return _home = pos.x, true;
  }
  void step(double delta) override {
    // Must precede Boss::step(), which notes a held boss as felled only if gravity pulls at it in
    // the air. Going to "land" also keeps fight() from switching gravity off again once it is
    // free.
    if (held() && in("beat", "poise")) uses_gravity = true, _set_state("land", 1.5); // struck out of the air
    Boss::step(delta);
  }
  Vec2 head() const { // x counts forward
    if (in("flat")) return ROOT + Vec2{44, 32};
    // One number bends the neck both ways. At rest the head is at {40, -68}, fully drawn back at
    // {22, -60}, fully stretched at {82, -2}, give or take a sway of 2.
    double back = max(_neck, 0), out = max(-_neck, 0);
    return ROOT + Vec2{14 - 18 * back + 42 * out, -46 + 8 * back + 66 * out + 2 * std::sin(2 * _t)};
  }
  void fight() override {
    announce();
    uses_gravity = !in("beat", "poise");
    // In the other states it keeps its direction, so a strike or a rush goes to the side he was on
    // when the warning ended.
    if (in("glide", "hiss", "rear") && foe) face();
    _walk += abs(velocity.x) * dt * .12;
    switch (_state) {
    case "glide"_s: {
      ease(_neck, 0, 3), ease(_wings, 0, 3);
      // It haunts the middle between its home and him: 400 and 600 give 500. Each withy closer
      // than PAD then shifts the goal by 120 px toward the side it already stands on.
      double to = foe ? (_home + foe.pos.x) / 2 : _home;
      for (Machine *rod : machines_of("withy", pos))
        if (double off = pos.x - rod->heart(pos).x; abs(off) < PAD) to += off < 0 ? -120 : 120;
      to = into_sight({to, pos.y}).x;
      drive(clamp((to - pos.x) / 20, -1, 1) * (in_sight() ? 90 : 200), 400);
      if (!up() || !foe) break;
      // _state_time runs on below zero, so if it cannot get into sight it attacks all the same
      // once the clock is 4 past its end.
      if (in_sight() || _state_time < -4) next_attack(); // it glides into sight first
      break;
    }
    case "hiss"_s:
      brake(800);
      _neck = _tell_k();
      // then() is true in one tick only, so the lunge is a single push, given after brake() so
      // that it starts whole.
      if (then("strike", .35, {"slash", -2, .6})) velocity.x = 640 * rage * direction;
      break;
    case "strike"_s:
      _neck = -1;
      brake(1600);
      harm_along(at(ROOT.x, ROOT.y), at(head().x, head().y), 16);
      then("glide", hurt ? 1.6 : 2.2);
      break;
    case "rear"_s:
      brake(800);
      _wings = _tell_k(), _neck = .5 * _wings;
      then("rush", 1.5, {"dash", -4, .8});
      break;
    case "rush"_s:
      _wings = .5 + .5 * std::sin(18 * _t), _neck = -.35;
      velocity.x = 440 * rage * direction;
      if (due(_slap, dt, .22)) {
        fire(at(-30, 10), {-direction * rnd.real(40, 120), rnd.real(-420, -300)}, SPRAY);
        play({.snd = {{"splash", -8, 1.2}}, .dust = {3, 90, 0, WET}}, at(-36, FEET));
      }
      if (up() || blocked()) stop(), _set_state("glide", hurt ? 1.4 : 2);
      break;
    case "beat"_s: {
      _wings = .5 + .5 * std::sin(10 * _t);
      Vec2 over = (foe ? foe.pos : Vec2{_home, pos.y}) - Vec2{0, OVER};
      steer((Vec2{arena.in(over.x, 60), max(over.y, arena.roof + 70)} - pos) * 2, 2);
      if (foe && abs(dx) < 420) player()->wind += sign(dx) * 240; // of its wings
      if (due(_slap, dt, .5))
        for (int i : {-1, 0, 1}) fire(pos + Vec2{0, 20}, {120. * i, 320}, FEATHER);
      then("poise", .6);
      break;
    }
    case "poise"_s: // whoever is under it sees that it comes down
      _wings = .5 + .5 * std::sin(14 * _t);
      steer({}, 8);
      then("land", 1.5);
      break;
    case "land"_s:
      ease(_wings, 0, 2);
      brake(400);
      // The clock is the way out where it touches no ground, as over a pit; without it the state
      // would not end.
      if (!landed() && !up()) break;
      play({.snd = {{"land", 0, .6}}, .dust = {10, 120, 0, WET}, .kick = .15}, pos + Vec2{0, FEET});
      _set_state("glide", 1.2);
      break;
    case "flat"_s:
      brake(600);
      _wings = .15;
      then("glide", .8);
      break;
    default: lost();
    }
    spare(in("flat")); // also whom it drops upon
    // Stands after the switch, which moves _neck and _wings; placed earlier, the parts would lag a
    // tick behind the picture.
    Vec2 at_neck = mix(ROOT, head(), .5);
    _neck_parts[0]->put(at(at_neck.x, at_neck.y)), _neck_parts[1]->put(at(head().x + 8, head().y));
    Vec2 middle = Vec2{-10, -20} + Vec2{50, -24}.turned(lift()); // it spreads backward
    // The box is level, but the painted wing already climbs by about .53 along its length, from
    // {-54, 30} to {44, -28}, so that much comes off the turn.
    _wing->turn = -direction * (lift() - .53);
    _wing->put(at(-middle.x, middle.y));
  }
  void next_attack() {
    const char *next = any({{"hiss"}, {"rear"}, {"beat", hurt ? 1. : 0}});
    // Up close the hiss overrules the draw, though this rule does not force it twice in a row.
    // _last keeps the final choice, while Boss::any() remembers its own draw.
    if (abs(dx) < NEAR && _last != "hiss"_s) next = "hiss";
    _last = next;
    stop();
    switch (_last) {
    case "hiss"_s: return _set_state("hiss", .7, {"hiss", -2, 1.3});
    case "rear"_s: return _set_state("rear", .9, {"growl", -2, 1.6});
    default: velocity.y = -420, _set_state("beat", 2.6, {"dash", -2, .6});
    }
  }
  bool happened(State what, Vec2, double, double) override {
    // caught() comes last in the test because it changes the state and deals harm as it answers.
    if (what != "withy"_s || !_announced || !caught("flat", 3.2)) return false;
    // It may be hit in flight, where gravity is off until fight() runs next.
    uses_gravity = true;
    velocity = {-direction * 160., -260};
    play({.snd = {{"growl", 0, 1.2}}, .debris = {10, 160, 0, SHEEN}, .kick = .25}, pos);
    return true;
  }

  // Folded gives .72, half raised -.115, fully raised -.95: the smaller the angle, the higher the
  // wing.
  double lift() const { return mix(.72, -.95, _wings); }
  Vec2 _tell_at() override { return head() * Vec2{direction, 1}; }
  void _draw_body(Pen &p) override {
    bool flat = in("flat"), flies = in("beat", "poise"), gapes = in("strike", "hiss") || flat;
    Pen q = flat ? p.turned({0, 12}, .06) : p;
    double bob = flies ? 3 * std::sin(10 * _t) : abs(velocity.x) > 5 ? abs(std::sin(_walk)) * -2 : 0;
    // Boss::draw() empties the list of floor marks in every frame, so this one has to be added
    // anew each time.
    if (in("poise") && !_dying) floor_mark(*this, {pos.x, floor_y(pos, 600, arena.floor)}, size.x / 2 + 8, _tell_k());
    auto leg = [&](int i, bool far) {
      double a = _walk + i * PI / 2;
      // The foot lifts while cos(a) is above 0, which is just when sin(a) carries it forward; on
      // the way back it stays down.
      Vec2 hip{-18. + 12 * i, 8 + bob}, foot{hip.x + 8 * std::sin(a), FEET - 2 - 4 * max(std::cos(a), 0)};
      if (flies) foot = hip + Vec2{-15, 9 + std::sin(6 * _t + i)};
      Color c = darken(BILL, far ? .6 : .3);
      q.limb({hip, foot}, 7, 6, INK).limb({hip, foot}, 4, 3, c);
      q.poly({foot + Vec2{-3, -4}, foot + Vec2{12, 2}, foot + Vec2{-4, 2}}, INK)
        .poly({foot + Vec2{-2, -3}, foot + Vec2{10, 1}, foot + Vec2{-3, 1}}, c);
    };
    auto wing = [&](bool far) { draw_wing(q, far, {far ? -14. : -10., -20 + bob}, lift() - (far ? .12 : 0)); };
    if (_wings > .1) wing(true);
    leg(0, true), leg(2, true), leg(1, false), leg(3, false);
    q.blit("cob_body", {}, paint_body, {0, -8 + bob});
    std::vector<Vec2> neck;
    // Only the root bobs with the body, not the head; the curve between them takes up the
    // difference.
    Vec2 root = ROOT + Vec2{0, bob}, to = head();
    for (int i = 0; i <= 12; i++) {
      double u = i / 12., v = 1 - u;
      neck.push_back(root * (v * v * v) + (root + Vec2{22, -10}) * (3 * v * v * u) +
        (to + Vec2{-22, 8}) * (3 * v * u * u) + to * (u * u * u));
    }
    draw_neck(q, neck);
    q.blit("cob_head", {gapes}, paint_head, to + Vec2{9, 1}, _neck < 0 ? .12 : flat ? .35 : 0);
    wing(false);
    if (flat) draw_daze(p, {40, -40});
  }
};
const Rows<BossRow> here{boss<BlackCob>(SHEET)};
} // namespace
