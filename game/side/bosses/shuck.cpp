// The Shuck: a black dog as large as a calf. It runs into one stone gate and comes at him out of another; then it
// stands there, blown. It leaps, and it howls up lights that drift in on him.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/machines/calls.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Color COAT = "#16141a", LIGHT = "#3a3644", PELT = "#2c2934", EYE = "#ff6a2a", WISP = "#a8f0e0";
constexpr double FEET = 27, AGAIN = .8, RUN = 560, AHEAD = 320; // px before a gate: it already shows in the other one

void lies(Pen &p) { // burnt grass, as high as a dog that sleeps there
  const std::vector<Vec2> DOG = curve(
    {{-76, 2}, {-70, -9}, {-52, -11}, {-44, -26}, {-26, -34}, {0, -31}, {20, -33}, {30, -46}, {35, -60}, {42, -48},
      {50, -47}, {56, -59}, {60, -44}, {68, -34}, {86, -28}, {88, -20}, {70, -15}, {64, -7}, {84, -6}, {86, 2}});
  p.poly(DOG, COAT);
  for (size_t i = 0; i < DOG.size(); i++) { // its tips still glow here and there
    if (DOG[i].y > -4) continue;
    // The tips are 2 to 7 px long over the back and 2 or 3 px from x = 26 on, so that the head
    // keeps its shape. The hash depends on the index alone, so the grass doesn't flicker from
    // frame to frame.
    Vec2 tip = DOG[i] - Vec2{0, 2. + hash(int(i), 5) % (DOG[i].x < 26 ? 6 : 2)};
    p.line(DOG[i] + Vec2{0, 4}, tip, i % 3 ? COAT : LIGHT, 2);
    if (i % 5 == 0) p.dot(tip, EYE);
  }
}

const Sheet SHEET{.key = "shuck",
  .boss_name = "The Shuck",
  .max_hp = 210,
  .size = {96, 54},
  .color = COAT,
  .burst_color = EYE,
  .death_line =
    "The Shuck turns round three times, lies down and isn't there. The grass stays scorched, in the shape of a dog.",
  .machine = "gates",
  .start = {"wake", 1.6},
  .head = {70, 38},
  .tells = {{"crouch", .7}, {"howl", 1.4}},
  .moves = {{.to = "crouch",
              .wind = .7,
              .first = 3,
              .again = 5.5,
              .hurt = 4,
              .n_hurt = 2,
              .near = 480,
              .cry = {"growl", 0, .6}},
    {.to = "howl", .wind = 1.4, .first = 8, .again = 12, .hurt = 8, .near = 480, .cry = {"howl", 0, .6}},
    {.to = "leap", .wind = 1.2, .first = 5, .again = 4, .near = 420, .cry = {"jump", 0, .5}, .on_floor = true}},
  .remains = lies};

// A ragged strip of fur through these points.
void ruff(Clay &c, const std::vector<Vec2> &along, Vec2 way, double far, Color col) {
  // Smooths the points, then walks along them twice. On the way out even points stick out by .15
  // of far and odd ones by .6 or more, which makes the tufts; on the way back the line lies 6 px
  // on the other side and closes the shape.
  std::vector<Vec2> line = curve(along, false), edge;
  for (size_t i = 0; i < line.size(); i++)
    edge.push_back(line[i] + way * (i % 2 ? far * (.6 + .4 * PIX::noise(int(i), 1)) : .15 * far));
  for (size_t i = line.size(); i-- > 0;) edge.push_back(line[i] - way * 6);
  c.slab(edge, col, 3);
}
Canvas paint_body(const int *) {
  Clay c(156, 104, {78, 52});
  ruff(c, {{-36, 6}, {-14, 10}, {10, 0}, {34, 6}}, {.3, 1}, 9, darken(PELT, .25));
  ruff(c, {{-40, -22}, {-18, -30}, {10, -22}, {40, -16}}, {.5, -1}, 13, LIGHT);
  c.part({{-42, -24}, {-22, -31}, {4, -23}, {28, -24}, {44, -14}, {46, 0}, {34, 7}, {14, -2}, {-10, 7}, {-30, 12},
           {-46, 2}, {-50, -12}},
    PELT, 14);
  c.hair(130, {10, 3}, darken(PELT, .3), lighten(PELT, .12));
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // how wide its mouth is, 0 to 2
  double g = 5. * k[0];
  Clay c(116, 88, {58, 44});
  ruff(c, {{14, 16}, {30, 8}, {36, -8}, {24, -20}}, {1, -.3}, 12, LIGHT);
  c.part({{8, -12}, {24, -20}, {38, -8}, {34, 14}, {12, 15}}, PELT, 10);
  c.slab({{8, -12}, {20, -33}, {24, -10}}, darken(PELT, .25), 3);
  // The red of the mouth goes in before both jaws, which then cover its edges. With g at 0, 5 or
  // 10 the lower jaw drops and the upper one stays.
  if (k[0]) c.poly({{-36, 4}, {0, 4}, {0, 12}, {-32, 8 + g}}, "#5a1418");
  c.part({{4, 8}, {-16, 8 + .6 * g}, {-36, 6 + g}, {-34, 11 + g}, {-12, 14 + .6 * g}, {8, 14}}, darken(PELT, .1), 4);
  c.part({{18, 8}, {16, -10}, {4, -18}, {-10, -15}, {-22, -6}, {-40, -5}, {-44, 2}, {-36, 7}, {-14, 8}, {2, 12}},
    lighten(PELT, .05), 9);
  c.slab({{-3, -13}, {5, -34}, {12, -12}}, PELT, 3);
  for (int i = 0; i < 6; i++) c.line({-36. + 6 * i, 5}, {-35. + 6 * i, 9. + (i == 1 ? 5 : i % 2 * 2)}, "#f0e8d0", 2);
  c.disc(-41, -3, 3, INK);
  c.hair(40, {8, 2}, darken(PELT, .3), lighten(PELT, .14), {-14, -16, 44, 28});
  c.line({-18, -12}, {-4, -9}, INK, 3);
  c.disc(-9, -7, 4.4, INK).disc(-9, -7, 3.2, EYE).disc(-10, -8, 1.2, "#fff0c0");
  return c.outline(INK);
}

void draw_wisp(Shot &s, Pen &p) { // a flame, with somebody in it
  double sway = 3 * std::sin(9 * s._shot_age);
  p.halo({}, 16, fade(WISP, .5));
  for (auto [k, c] : {std::pair{1.25, Color(INK)}, {1., darken(WISP, .35)}, {.65, Color(WISP)}})
    p.poly(
      {Vec2{-7, 1} * k, Vec2{-5, -6} * k, Vec2{sway, -15 * k}, Vec2{5, -6} * k, Vec2{7, 1} * k, Vec2{0, 7} * k}, c);
  for (int x : {-3, 1}) p.rect({x * 1., -2, 2, 3}, INK);
}

// Lope is the hub, where choose() picks crouch, howl or leap. Crouch turns into run, and a run
// ends in blown unless again() grants another crouch; the others come back to lope directly. Gates
// matter during a run: pass_gate() moves it from one to the other and starts _cool, while
// gate_ahead() finds the exit early and keeps it in _comes, so that _draw_body can show eyes there
// before it arrives.
struct Shuck : Boss {
  double _stride = 0, _cool = 0, _low = 0;
  Vec2 _comes = NOWHERE; // out of that gate
  HitPart *_head = nullptr, *_back = nullptr;

  bool begin() override {
    _head = &part(22), _back = &part(24);
    _head->touch = _back->touch = 0;
    return true;
  }
  void fight() override {
    announce();
    _cool = max(_cool - dt, 0);
    _stride += abs(velocity.x) * dt * .05;
    ease(_low, in("crouch") ? 1 : in("blown") ? .5 : 0, 6);
    switch (_state) {
    case "wake"_s:
      stop();
      then("lope", 1.5);
      break;
    case "lope"_s:
      if (comes(420)) break;
      if (foe) face();
      if (abs(dx) < 110)
        brake(1400); // before it runs into him
      else
        drive(direction * (hurt ? 190 : 150) * rage, 600);
      choose("lope", .5);
      // The jump is made here, in the step in which choose() picks it, because the leap state just
      // waits for the landing. It aims by distance: 200 px away gives 280 px/s, and beyond about
      // 371 px the clamp holds it at 520.
      if (in("leap")) velocity = {clamp(1.4 * dx, -520, 520), -560}, mark_landing(48);
      break;
    case "crouch"_s:
      brake(900);
      if (foe) face();
      // It turns after him up to the end of the crouch. The run keeps that direction, so he can
      // get past it once it has started.
      then("run", 2.2, {"dash", 0, .5});
      break;
    case "run"_s:
      velocity.x = direction * RUN * rage;
      if (chance(20)) play({.dust = {2, 90, 0, LIGHT}}, at(-40, 24));
      // The gate comes before the test for a wall, so a run that reaches both goes through instead
      // of ending there.
      pass_gate();
      if (!blocked() && !up()) break;
      if (again("crouch", .4)) return;
      play({.kick = .2}, pos);
      _set_state("blown", 1.3);
      break;
    case "blown"_s:
      brake(1400);
      then("lope", 1);
      break;
    case "leap"_s:
      if (!landed() || _state_time >= 1) break;
      stop();
      play({.dust = {12, 140, 0, LIGHT}, .kick = .25}, at(0, 24));
      _set_state("lope", .8, {"impact", 0, .6});
      break;
    case "howl"_s:
      stop();
      if (every(.45)) light();
      then("lope", 1);
      break;
    default: lost();
    }
    // Worked out after the switch, so it fits the state just entered. While _cool runs there is no
    // exit to show, since pass_gate() would refuse it too.
    _comes = in("crouch", "run") && _cool <= 0 ? gate_ahead() : NOWHERE;
    // _cool starts at .8 on leaving a gate, so _cool > .75 covers about the first .05 s after it.
    spare(in("blown") || (in("run") && _cool > AGAIN - .05)); // also whoever stands in the gate that it comes out of
    _head->put(in("howl") ? pos + _tell_at() : at(68, -34 + 18 * _low));
    _back->put(at(4, -26 + 9 * _low));
  }
  Vec2 _tell_at() override { return in("howl") ? Vec2{56. * direction, -54} : Boss::_tell_at(); }
  Vec2 gate_ahead() const { // where it will come out
    for (Machine *gate : machines_of("gates", pos)) {
      // The gate is asked for its place from a point 160 px ahead, half of AHEAD. It counts if it
      // lies in the running direction, less than 320 px off and within 40 px of its feet in
      // height.
      Vec2 foot = gate->heart(at(AHEAD / 2, FEET)), way = foot - at(0, FEET);
      if (way.x * direction > 0 && abs(way.x) < AHEAD && abs(way.y) < 40) return other_gate(foot);
    }
    return NOWHERE;
  }
  void pass_gate() { // out of the other one, running on
    // Without this wait it would still stand beside the second gate on the next step and could be
    // sent straight back.
    if (_cool > 0) return;
    Vec2 feet = at(0, FEET);
    for (Machine *gate : machines_of("gates", feet, 60)) {
      Vec2 foot = gate->heart(feet);
      if (abs(foot.x - pos.x) >= 20 || abs(foot.y - feet.y) >= 40) continue;
      PFX::sparkle(*parent(), pos, WISP, 18, 30);
      // It comes out 30 px beyond the gate with its speed untouched. pos is its centre, so FEET
      // lifts it onto the ground, with 1 px to spare.
      pos = other_gate(foot) + Vec2{30. * direction, -FEET - 1};
      _cool = AGAIN;
      return play({.snd = {{"teleport_in", -4, .8}}, .sparkle = {18, 30, 0, WISP}}, pos);
    }
  }
  void light() { // it rises beside him, where there is room, and sinks in on him
    // Flight time follows from distance, and fall from time. Unhurt at 190 px that is 2 s and a
    // fall of 30, so the light climbs gently and then sinks to him. The longest flight, 300 / 95
    // or about 3.2 s, still fits into the lifetime of 3.5.
    double side = rnd.chance(.5) ? 1 : -1, away = rnd.real(140, 300), secs = away / (hurt ? 120 : 95), fall = 60 / secs;
    // If the arena would have to push the starting point inwards, the light takes his other side.
    if (double x = foe.pos.x + side * away; arena.in(x, 8) != x) side = -side;
    Vec2 way{-side * away, -4};
    fire(foe.pos - way, lob_speed(way, secs, fall),
      {.lifetime = 3.5, .color = WISP, .radius = 6, .look = "stone", .fall = fall, .picture = draw_wisp});
  }
  void _death_blast() override {
    for (int i = 0; i < 12; i++)
      explosion(pos + polar(TAU * i / 12, rnd.real(20, 60)), rnd.real(10, 22), i % 3 ? LIGHT : EYE);
  }

  void _draw_body(Pen &p) override {
    bool runs = in("run"), howls = in("howl"), leaps = in("leap");
    double gait = runs || in("lope") ? std::sin(_stride) : 0, low = 9 * _low,
           bound = runs ? 4 * std::sin(2 * _stride) : 0;
    Pen q = p.turned({}, leaps ? clamp(velocity.y / 1400, -.4, .4) : runs ? .05 * std::sin(2 * _stride) : 0);
    // Drawn in room space, since the other gate has nothing to do with where the dog stands or how
    // it is tilted.
    if (_comes != NOWHERE && !held() && !_dying) // its eyes, in the other gate
      for (int i : {-1, 1}) {
        Vec2 eye = _comes + Vec2{6. * i, -34};
        p.room().halo(eye, 14, fade(EYE, .6)).disc(eye, 4, INK).disc(eye, 3, EYE);
      }
    auto leg = [&](int i) {
      bool fore = i > 1, near = i % 2;
      // Near and far legs swing against each other, and so do fore and hind ones in their lift.
      // lift is scaled by gait, so a dog that stands keeps its feet down.
      double swing = (near ? 1 : -1) * gait * (runs ? 26 : 15) + (leaps ? (fore ? 24 : -24) : 0),
             lift = max((fore ? 1 : -1) * (near ? 1 : -1) * std::cos(_stride), 0) * abs(gait) * 9;
      Vec2 hip{fore ? (near ? 36. : 30) : (near ? -34. : -28), -14 + low + bound}, foot{hip.x + swing, FEET - 3 - lift},
        knee = mix(hip, foot, .5) + Vec2{fore ? 4. : -11., 1};
      Color c = near ? PELT : darken(COAT, .1);
      sinew(q, {hip, knee}, fore ? 15 : 19, 8, c), sinew(q, {knee, foot}, 8, 5, c);
      q.blob(foot + Vec2{3, 0}, {7, 4}, INK);
    };
    leg(0), leg(2);
    double wag = 4 * gait + 2 * std::sin(2 * _t);
    sinew(q, {{-44, -28 + low}, {-62, -24 + low + wag}, {-78, -34 + low + 2 * wag}}, 10, 3, PELT);
    q.blit("shuck", {}, paint_body, {0, -18 + low + bound});
    leg(1), leg(3);
    // These places agree closely with where fight() puts the head part: in a howl both use 56 and
    // -54, and otherwise both sink by 18 px at full _low. Move one and the other has to follow.
    Vec2 head = howls ? Vec2{56, -54} : Vec2{64, -34 + 2 * low + bound};
    // Blown, it pants: the mouth changes between 1 and 2 six times a second.
    int mouth = howls ? 2 : in("blown") ? 1 + int(6 * _t) % 2 : runs || leaps ? 2 : in("crouch") ? 1 : 0;
    double turn = howls ? -.85 : in("blown") ? .2 : 0;
    q.blit("shuck_head", {mouth}, paint_head, head, turn);
    Vec2 eye = head + Vec2{9, -7}.turned(turn);
    bool glares = in("crouch", "run", "howl");
    q.halo(eye, glares ? 22 : 12, fade(EYE, glares ? .7 : .4));
    if (runs) // it leaves a line of red on the dark
      for (int i = 1; i < 6; i++)
        q.line(eye - Vec2{12. * i - 8, 0}, eye - Vec2{12. * i + 4, 0}, fade(EYE, .5 - .08 * i), 2);
    if (in("blown"))
      drift(3, .75, _t, [&](int, double k) {
        p.disc(head + Vec2{40 + 18 * k, 8 - 30 * k}, 3 + 5 * k, fade({}, .35 * (1 - k)));
      });
  }
};
const Rows<BossRow> here{boss<Shuck>(SHEET)};
} // namespace
