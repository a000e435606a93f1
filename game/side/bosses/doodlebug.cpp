// The Doodlebug: waits at the bottom of its pit with open jaws, flicks sand at him, and churns the pit so that he
// slides down to it. Now and then it heaves itself out and hunts; buried, only a charged shot reaches it.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Color HIDE = "#c8b090", BRISTLE = "#8a6a4a", JAW = "#5a3020", SAND = "#e8c890";
// FEET is half the 46 px body height, so pos.y + FEET is the ground line. While _out is under
// BURIED, uncharged hits are blocked.
constexpr double FEET = 23, ON_FLOOR = .55, BURIED = .4;
const ShotSpec CLUMP{.lifetime = 3, .color = SAND, .radius = 7, .look = "stone", .fall = 900},
  SPRAY{.lifetime = 2.4, .color = SAND, .radius = 7, .look = "stone", .fall = 500};

const Sheet SHEET{.key = "doodlebug",
  .boss_name = "The Doodlebug",
  .max_hp = 170,
  .size = {110, 46},
  .color = HIDE,
  .burst_color = SAND,
  .death_line = "The Doodlebug sinks, and the sand runs in after it. It's only a hole now. The sign can stay.",
  .start = {"lurk", 1.5},
  .head = {44, 6},
  .tells = {{"ring", .9}, {"heave", .9}},
  .moves = {{.to = "heave", .wind = .9, .first = 9, .again = 12, .hurt = 10, .cry = {"growl", -2, .6}},
    {.to = "ring", .wind = .9, .first = 5, .again = 9, .hurt = 7, .cry = {"hiss", -2, .5}},
    {.to = "snap", .wind = .5, .first = 0, .again = 0, .near = 110, .cry = {"slash", 0, .5}}},
  .blast = {12, {20, 60}, {10, 22}, SAND, HIDE}};

// It looks to the left.
Canvas paint_back(const int *) {
  Ramp hide = hue_ramp(HIDE, 7), dark = material_ramp(BRISTLE);
  Clay c(120, 72);
  for (int i = 0; i < 22; i++) { // bristles
    // Runs from 1.04 to 1.94 PI, which is the upper half because y grows downward. The body is
    // painted afterwards and covers the roots.
    double a = PI * (1.04 + .9 * i / 21);
    Vec2 root = Vec2{4, 18} + polar(a) * Vec2{46, 34};
    c.line(root, root + polar(a + .2 * (i % 3 - 1), 9 + i % 4 * 2), dark[size_t(2 + i % 3)], 2);
  }
  c.lump({{-46, 16}, {-44, -6}, {-18, -22}, {16, -22}, {44, -6}, {54, 16}, {36, 28}, {-30, 28}}, hide, 18, .7);
  for (int i = 0; i < 6; i++) { // rings of its body, each with a row of warts
    double x = -30 + 14 * i;
    for (int y = -20; y < 26; y++) {
      // A parabola around y = 4: no shift there, about 7 px to the right at y = -20, so the ring
      // looks bent around the body.
      double bow = x + .012 * (y - 4) * (y - 4);
      c.mark({bow, y * 1.}, {2, 1}, hide[1]).mark({bow + 2, y * 1.}, {1, 1}, hide[5]);
    }
    for (int j = 0; j < 3; j++)
      c.mark({x + 6, -10. + 11 * j}, {4, 3}, dark[3]).mark({x + 6, -10. + 11 * j}, {2, 1}, hide[6]);
  }
  return c.outline(INK);
}
Canvas paint_head(const int *) {
  Ramp hide = hue_ramp(darken(HIDE, .08), 7);
  Clay c(52, 44);
  c.lump({{-20, -4}, {-14, -14}, {6, -16}, {20, -6}, {18, 12}, {-12, 14}, {-20, 8}}, hide, 9, .6);
  for (int i = 0; i < 6; i++) // eyes in a bunch
    c.disc(-12 + 5 * (i % 3), -8 + 5 * (i / 3), 2.6, INK).dot({-13. + 5 * (i % 3), -9. + 5 * (i / 3)}, "#ffd070");
  return c.crease({4, -14}, {8, 12}, hide).outline(INK);
}
Canvas paint_jaw(const int *) { // its root at the right edge, its teeth below
  Ramp jaw = material_ramp(JAW);
  Clay c(84, 48);
  for (int i = 0; i < 3; i++)
    c.slab({{10. - 15 * i, 2. - i}, {16. - 15 * i, 2. - i}, {8. - 15 * i, 15. - i}}, jaw, 3, .2);
  c.tube({{38, 6}, {18, -6}, {-8, -9}, {-28, -2}, {-37, 12}}, {13, 11, 9, 7, 3}, jaw, 5, .3);
  return c.line({-38, 13}, {-35, 8}, "#e8d8b0", 2).outline(INK);
}

// Two loops start from "lurk": ring, churn and perhaps snap, or heave, hunt, back and dig. `then`
// gives true in the frame in which the state changes, so what hangs on it happens once.
struct Doodlebug : Boss {
  // _home is the x of its pit. _out goes from 0 (buried) to 1 (on its feet), _jaw from 0 (shut) to
  // 1 (wide), _pull from 0 to 1. _flick is the time to the next sand.
  double _home = 0, _out = 0, _jaw = 0, _pull = 0, _flick = 1;

  bool begin() override { return _home = pos.x, true; }
  void dust(double per_second, double wide, double speed) {
    if (chance(per_second)) play({.dust = {2, speed, 0, SAND}}, pos + Vec2{rnd.real(-wide, wide), FEET - 4});
  }
  void fight() override {
    announce();
    // Eased and not set, so the pull swells as the churning starts and fades after it has ended.
    ease(_pull, in("churn") ? (hurt ? 1 : .75) : 0, 2);
    // The pull goes toward the pit and not toward the boss. Standing 50 px to the right of it
    // gives 8 * -50 = -400, clamped to -300; with _pull at .75 and his feet on the floor, about
    // -124 remains.
    if (foe && _pull > 0)
      player()->magnet_pull = clamp(8 * (_home - foe.pos.x), -300, 300) * _pull * (foe.body->on_floor ? ON_FLOOR : 1);
    switch (_state) {
    case "lurk"_s:
      ease(_out, 0, 2);
      _jaw = .35 + .25 * std::sin(3 * _t);
      // Its speed falls with the distance: 20 px from home it wants 60 px/s. This also brings it
      // back after a lunge, or after digging in elsewhere.
      drive(3 * (_home - pos.x), 600);
      if (foe) face();
      if (foe && due(_flick, dt * rage, hurt ? .8 : 1.2)) flick();
      choose("lurk", 0);
      break;
    case "ring"_s:
      stop();
      ease(_jaw, .9, 2);
      dust(20, 70, 60);
      then("churn", hurt ? 3.2 : 2.6);
      break;
    case "churn"_s:
      stop();
      _jaw = .6 + .4 * std::sin(12 * _t);
      dust(30, 120, 120);
      // Goes straight to the snap without `choose`, so it checks the height itself, with the same
      // 120 px as may().
      if (foe && abs(dx) < 120 && abs(foe.pos.y - pos.y) < 120)
        face(), _set_state("snap", .5, {"slash", 0, .5});
      else
        then("lurk", 1.2);
      break;
    case "snap"_s:
      // _state_time counts down from .5, so the jaws open in the first half and close in the
      // second.
      ease(_out, .55, 4), ease(_jaw, _state_time > .25, 10); // they open wide, then they meet
      // A lunge of 120 px/s for .2 s, about 24 px, while the jaws close.
      velocity.x = _state_time < .25 && _state_time > .05 ? direction * 120 : 0;
      // The bite counts once the jaws have shut, within 28 px of a point 76 px before it. He can
      // still get away while they are closing.
      harm(_jaw <= 0 && distance(foe.pos, at(76, -4)) < 28, pos);
      then("lurk", 1);
      break;
    case "heave"_s:
      stop();
      ease(_out, 1, 1.2);
      _hit_recoil = {rnd.real(-2, 2), 0};
      dust(30, 60, 140);
      if (then("hunt", 4.5, {"impact", 0, .5})) spray();
      break;
    case "hunt"_s:
      _out = 1, _jaw = .5 + .3 * std::sin(6 * _t);
      if (foe) face();
      // Within 60 px it stops pushing, so that it doesn't run to and fro beneath him.
      drive(abs(dx) < 60 ? 0 : direction * (hurt ? 150 : 115) * rage, 500);
      if (foe && due(_flick, dt * rage, 1.4)) flick();
      then("back", 4);
      break;
    case "back"_s:
      // Full speed down to 100 px from home, then slower: 2 * 50 = 100 px/s at 50 px.
      drive(clamp(2 * (_home - pos.x), -200, 200), 600);
      // Below 8 px/s it keeps its direction, or it would flicker from side to side as it comes to
      // rest.
      if (abs(velocity.x) > 8) direction = velocity.x < 0 ? -1 : 1;
      // When the time is up it digs in wherever it stands, and "lurk" pulls it the rest of the
      // way.
      if (abs(_home - pos.x) < 12 || up()) _set_state("dig", .8, {"stone_slide", -6, 1.2});
      break;
    case "dig"_s:
      stop();
      ease(_out, 0, 1.4);
      dust(30, 50, 120);
      then("lurk", 1.5);
      break;
    default: lost();
    }
    if (in("hunt", "back") && on_floor && blocked() && abs(velocity.x) < 20)
      velocity.y = -340;      // up the steps of its pit
    spare(in("back", "dig")); // it only wants to go home
  }
  bool may(State to) const override { return to != "snap"_s || abs(foe.pos.y - pos.y) <= 120; }
  // CLUMP falls at 900, so a clump thrown up at 520 is back at its own height after about 1.16 s.
  // By then .85 * dx has carried it nearly all the way to him, give or take the random 60 px/s.
  void flick() {
    Vec2 head = at(40, -10 - 20 * _out);
    for (int i = 0; i < (hurt ? 3 : 2); i++)
      fire(head, {clamp(.85 * dx, -420, 420) + rnd.real(-60, 60), -520 - rnd.real(0, 120)}, CLUMP);
    play({.snd = {{"swing", -8, .7}}, .dust = {5, 80, 0, SAND}}, head);
  }
  void spray() {
    fan(pos - Vec2{0, 20}, {0, -1}, hurt ? 9 : 7, .28, 380, SPRAY);
    play({.dust = {24, 200, 0, SAND}, .kick = .35}, pos);
  }
  // A charged hit gets past the sand, but Boss::_blocks can still refuse it.
  bool _blocks(const Impact &hit) override { return (_out < BURIED && !hit.charged) || Boss::_blocks(hit); }

  double _tell_k() override { // its jaws meet before the end of it
    // Fills while _state_time falls from .5 to .2 (half full at .35) and drops to 0 as soon as the
    // jaws have shut.
    return in("snap") && !_dying ? (_jaw > 0 ? clamp((.5 - _state_time) / .3, 0, 1) : 0) : Boss::_tell_k();
  }
  void _death_shudder(double k) override { // in its hole it sinks
    Boss::_death_shudder(k);
    // min, so that a body already buried doesn't come up again. Away from its pit it dies above
    // ground.
    if (abs(pos.x - _home) < 60) _out = min(_out, 1 - k);
  }
  void _draw_body(Pen &p) override {
    double sink = 34 * (1 - _out), step = abs(velocity.x) > 10;
    // Cuts off what lies under the ground line, so the sunken body needs no mask of its own.
    p.clip({-160, -160, 320, 160 + FEET});
    if (_out > .05) {
      auto leg = [&](int i, bool far) {
        double a = 12 * _t + i * 2 + far * PI;
        Vec2 hip{-24. + 20 * i, 8 + sink},
          foot{hip.x - 16 + 7 * step * std::sin(a), FEET - 2 - 4 * step * max(std::cos(a), 0) + sink};
        Vec2 knee{mix(hip.x, foot.x, .5) - 8, hip.y - 8};
        p.limb({hip, knee, foot}, 9, 5, INK).limb({hip, knee, foot}, 6, 3, darken(BRISTLE, far ? .45 : .2));
      };
      for (int i = 0; i < 3; i++) leg(i, true);
      p.blit("doodle_back", {}, paint_back, {-12, -6 + sink});
      for (int i = 0; i < 3; i++) leg(i, false);
    }
    double rise = .5 * sink;
    // The head sinks half as far as the body, 17 px at most, and so the jaws still look out of the
    // sand.
    Vec2 head{38, 4 + rise};
    Pen looks = p.turned(head, -.8 * (1 - _out)); // up, as long as it is buried
    auto jaw = [&](bool far) {
      double a = (far ? -1 : 1) * (.1 + .75 * _jaw);
      // The picture is set 34 px out along its own angle, so the jaw swings about its root and not
      // its middle.
      looks.blit("doodle_jaw", {}, paint_jaw, head + Vec2{8, far ? -3. : 5} + Vec2{34, 0}.turned(a - .15), a - .15);
    };
    jaw(true);
    looks.blit("doodle_head", {}, paint_head, head);
    jaw(false);
    p.clip({});
    if (_out > .9) return;
    // The sand lies over the rest, and runs while it churns.
    Ramp sand = hue_ramp(SAND, 6);
    double high = (1 - _out);
    // Three heaps, each narrower and lower than the last: -92 to 92, -80 to 76, -68 to 60. The
    // ripple stands still while _pull is 0, and all of it flattens as `high` goes to 0.
    for (int layer = 0; layer < 3; layer++) {
      std::vector<Vec2> heap{{-92. + 12 * layer, FEET + 2}};
      for (int i = 0; i <= 16; i++) {
        double u = i / 16., x = mix(-92. + 12 * layer, 92 - 16 * layer, u);
        heap.push_back({x,
          FEET - 1 - (15 - 4 * layer) * std::sin(PI * u) * high +
            (2 + 2 * _pull) * std::sin(9 * _t * (_pull > 0) + i + layer) * high});
      }
      heap.push_back({92. - 16 * layer, FEET + 2});
      p.raw().poly(heap, layer == 0 ? Color(sand[2]) : layer == 1 ? Color(sand[3]) : Color(sand[4]));
    }
    if (_pull > 0)
      for (int i = 0; i < 12; i++) { // it runs down from both sides
        // k runs from 0 to 1 again and again, taking a grain from 170 px out to 30 px. The .37
        // keeps the twelve out of step.
        double k = mod(1.4 * _t + i * .37, 1), x = (i % 2 ? 1 : -1) * mix(170, 30, k);
        p.rect({x, FEET - 4 - 10 * (1 - k), 6, 2}, fade(SAND, _pull));
      }
  }
};
const Rows<BossRow> here{boss<Doodlebug>(SHEET)};
} // namespace
