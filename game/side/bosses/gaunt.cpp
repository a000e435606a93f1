// The Gaunt: a small body on eight stilts, far over his head. One foot follows him and stamps; then it lets itself
// drop, and hangs within reach for a moment. Legs that it sheds go on kicking.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color BODY = "#7a583a", LEG = "#4a3628", OOZE = "#c8b060", DUST = "#a8a090", FOOT = "#e8c890",
                LIGHT = "#c8a070";
// A shed leg lies still for .9 s and kicks for the remaining 7.1 of its 8.
constexpr double HIGH = 210, LOW = 46, STEP_TIME = .28, LIES = 8, KICKS_AFTER = .9, // the last two: a shed leg
  STAMPS = 320,           // px: from further off it walks nearer first
  BESIDE = 40, ROOF = 60; // so much room it has about it
const ShotSpec DRIP{.lifetime = 2.4, .color = OOZE, .radius = 5, .fall = 700},
  SPLASH{.lifetime = 1.6, .color = OOZE, .radius = 5, .fall = 500},
  SPLINTER{.lifetime = 1.6, .color = DUST, .radius = 5, .look = "stone", .fall = 900};

void folded(Pen &p);
const Sheet SHEET{.key = "gaunt",
  .boss_name = "The Gaunt",
  .max_hp = 220,
  .size = {54, 34},
  .color = BODY,
  .burst_color = LIGHT,
  .death_line = "The Gaunt folds up, one leg after another, and is quite small. Downstairs somebody puts away a broom.",
  .flies = true,
  .start = {"stalk", 1.5},
  .head = {0, 16},
  .tells = {{"raise", .75}, {"sag", .6}},
  .moves = {{.to = "sag", .wind = .6, .first = 8, .again = 9, .hurt = 7, .cry = {"web_tear", -6, .5}},
    {.to = "raise", .wind = .75, .first = 2.5, .again = 3, .hurt = 2.2, .cry = {"charge_up", -6, .5}}},
  .blast = {10, {10, 40}, {8, 18}, BODY, OOZE},
  .probe = {.down = 600},
  .slides = false,
  .remains = folded};

Canvas paint_body(const int *k) { // whether its eyes are wide; 2: shut for good
  Ramp hide = material_ramp(BODY), dark = material_ramp(darken(BODY, .3));
  Clay c(96, 72);
  for (int i = 0; i < 8; i++) { // the roots of its legs
    double s = i < 4 ? -1 : 1, n = i % 4;
    c.ball({s * (14 + 5 * n), 4 - 3 * n}, {8, 7}, dark, 4, .4);
  }
  c.lump({{-30, 4}, {-24, -12}, {0, -18}, {24, -12}, {30, 4}, {20, 20}, {0, 25}, {-20, 20}}, hide, 15, .7);
  // Each fold is a dark line with a light one right under it. The term in x² lifts its ends: at x
  // = 24 it is 24 * 24 * .012 = 6.9 px higher than in the middle.
  for (int i = 0; i < 4; i++) // folds of its belly
    for (int x = -24; x < 25; x++)
      c.mark({x * 1., 7 + 4.6 * i - x * x * .012}, {1, 1}, hide[1])
        .mark({x * 1., 8 + 4.6 * i - x * x * .012}, {1, 1}, hide[4]);
  for (int i = 0; i < 16; i++) // hairs
    c.line({-26 + 3.4 * i, -13. + abs(i - 7.5)}, {-29 + 3.8 * i, -21. + abs(i - 7.5) * 1.4}, i % 2 ? dark[2] : hide[4]);
  for (int s : {-1, 1}) {
    if (k[0] == 2) {
      c.line({7. * s - 4, -5}, {7. * s + 4, -5}, INK, 2).line({15. * s - 2, -3}, {15. * s + 2, -3}, INK, 2);
      continue;
    }
    double r = k[0] ? 4.6 : 3.4;
    c.disc(7 * s, -6, r + 1, INK).disc(7 * s, -6, r, "#f0c040").disc(7 * s, -6, 1.4, INK);
    c.disc(15 * s, -4, 2.6, INK).disc(15 * s, -4, 1.6, "#f0c040");
  }
  return c.outline(INK);
}

void folded(Pen &p) { // quite small
  // Six legs, as many as are left of the eight once it has shed two.
  for (int i = 0; i < 6; i++) {
    double x = 9. * i - 22, side = i < 3 ? -1 : 1;
    std::vector<Vec2> leg{{x * .5, -12}, {x + 16 * side, -34. - 3 * (i % 3)}, {x + 5 * side, 0}};
    p.limb(leg, 8, 5, INK).limb(leg, 5, 2, i % 2 ? darken(LEG, .35) : Color(LEG));
  }
  p.blit("gaunt", {2}, paint_body, {0, -12}, 0, {.7, .7, .72});
}

// The feet stand in the room and the body hangs over them: the states set pos.x and _height, and
// pos.y follows from _floor - _height at the end of fight(). walk() lets the feet catch up with
// the body, except for the one at _stamp, which "raise" and "slam" move themselves. shed() takes
// legs out of _legs and leaves them in _shed as hazards on the floor.
struct Gaunt : Boss {
  struct Leg {
    double rest, foot; // from its body; in the room
    // t runs from 0 to 1 during a step from `from` to `to`, and is -1 while the foot stands.
    double from = 0, to = 0, t = -1, lift = 0;
  };
  struct Shed {
    double x, left = LIES;
    bool kicks() const { return left < LIES - KICKS_AFTER; } // first it only lies there
  };
  std::vector<Leg> _legs;
  std::vector<Shed> _shed;
  double _floor = 0, _height = HIGH, _stamp_x = 0, _drip = 1;
  // _stamp is an index into _legs, or -1 when no foot is raised. Removing a leg shifts the
  // indices, so that may only happen while it is -1.
  int _stamp = -1, _stamps = 0, _lost = 0;

  bool begin() override {
    _floor = floor_y(pos, 600, pos.y + 16);
    _height = high(pos.x);
    mask = 0;
    for (int i = 0; i < 8; i++) {
      // The feet rest 36, 70, 104 and 138 px out, the first four legs on the left and the others
      // on the right.
      double rest = (i < 4 ? -1 : 1) * (36 + 34. * (i % 4));
      _legs.push_back({rest, pos.x + rest});
    }
    pos.y = _floor - _height;
    return true;
  }
  // Looks up from just above the floor at three places, 40 px apart, and stays ROOF below the
  // lowest rock it meets. Rock 200 px over the floor gives 140; none within 270 px gives the full
  // 210. However low the rock, the result isn't less than LOW.
  double high(double x) const { // over the doors the rock hangs low
    double most = HIGH;
    for (double side : {-BESIDE, 0., BESIDE})
      if (auto roof = ray({x + side, _floor - LOW}, {x + side, _floor - HIGH - ROOF}, 1, {.one_way = false}))
        most = min(most, _floor - roof->at.y - ROOF);
    return max(most, LOW);
  }

  void fight() override {
    announce();
    velocity = {};
    // These are the states in which no foot is raised, so _stamp can't end up pointing at another
    // leg.
    if (in("stalk", "low", "rise")) shed();
    switch (_state) {
    case "stalk"_s:
      if (foe) face();
      // Within 30 px of him it stands still, which keeps it from turning to and fro above his
      // head. walk_on() is called with 0 all the same, since it also sets the height.
      walk_on(abs(dx) > 30 ? direction * (!in_sight(40) ? 170 : hurt ? 95 : 70) * rage * dt : 0);
      if (due(_drip, dt * rage, hurt ? .7 : 1)) fire(pos + Vec2{rnd.real(-10, 10), 14}, {rnd.real(-40, 40), 40}, DRIP);
      if (!choose("stalk", 0)) break;
      // One stamp, one more when hurt, and one more with six legs or fewer, so three at most. For
      // the drop the mark waits .6 + .25 s, the length of "sag" and "drop" together, both
      // shortened by rage.
      if (in("raise"))
        _stamps = (hurt ? 2 : 1) + (_legs.size() <= 6), raise();
      else
        marks.push_back({.at = {pos.x, _floor}, .wait = (.6 + .25) / rage, .half = 40, .kind = -1});
      break;
    case "sag"_s: // its knees give way
      _hit_recoil = {rnd.real(-2, 2), 0};
      ease(_height, high(pos.x) - 24, 40);
      then("drop", .25, {"impact", -2, .6});
      break;
    case "raise"_s: {
      Leg &leg = _legs[size_t(_stamp)];
      if (_state_time > .3 && foe) ease(_stamp_x, foe.pos.x, 380); // then the place is set
      // raise() put this mark last in the list, so it is the one that has to move along with the
      // foot.
      if (!marks.empty()) marks.back().at.x = _stamp_x;
      ease(leg.foot, _stamp_x, 900), ease(leg.lift, 170, 600);
      if (chance(20)) play({.dust = {2, 40, 0, DUST}}, {_stamp_x + rnd.real(-24, 24), _floor - 2});
      then("slam", .12);
      break;
    }
    case "slam"_s:
      // At 1600 px/s the foot falls its 170 px in .11 s, so it is down before the .12 s of "slam"
      // are over and the blow lands.
      ease(_legs[size_t(_stamp)].lift, 0, 1600);
      if (up()) stamp();
      break;
    case "drop"_s:
      // Even from the full 210 the fall to 46 takes 164 / 1400 = .12 s, well within the .25 s of
      // this state.
      ease(_height, LOW, 1400);
      if (up()) splash();
      break;
    case "low"_s:
      _height = LOW + 6 * std::sin(6 * _t);
      then("rise", .9, {"growl", -6, 1.4});
      break;
    case "rise"_s:
      ease(_height, high(pos.x), 240);
      then("stalk", .8);
      break;
    default: lost();
    }
    walk();
    spare(in("drop")); // who stands under it is only splashed, and has time to leave
    pos.y = _floor - _height;
    if (level()) level()->keep_in_view({pos.x - 30, pos.y - 62, 60, 80}); // its face, below what is said
    for (Shed &s : _shed) {
      harm(s.kicks() && abs(foe.pos.x - s.x) < 60 && foe.pos.y > _floor - 50, {s.x, _floor});
      s.left -= dt;
    }
    std::erase_if(_shed, [](const Shed &s) { return s.left <= 0; });
  }
  // Keeps it from raising a foot against somebody 320 px away or further.
  bool may(State to) const override { return to != "raise"_s || abs(dx) < STAMPS; }
  void raise() { // the foot that is nearest to him
    _stamp_x = foe.pos.x, _stamp = 0;
    for (int i = 0; i < int(_legs.size()); i++)
      if (abs(_legs[size_t(i)].foot - foe.pos.x) < abs(_legs[size_t(_stamp)].foot - foe.pos.x)) _stamp = i;
    // Breaks off a step that is under way. walk() skips this leg, so a t left at 0 or more would
    // stay there, and no other foot on that side would be free to step.
    _legs[size_t(_stamp)].t = -1;
    marks.push_back({.at = {_stamp_x, _floor}, .wait = (.75 + .12) / rage, .half = 30, .high = 70, .kind = -1});
  }
  void stamp() {
    Vec2 at{_stamp_x, _floor};
    // Given up before the state is chosen, because raise() below may pick a new foot; otherwise
    // walk() takes this one back under the body.
    _legs[size_t(_stamp)].lift = 0, _stamp = -1;
    harm(abs(foe.pos.x - at.x) < 30 && foe.pos.y > _floor - 70, at, hurt ? 2 : 1);
    for (int s : {-1, 1}) fire(at - Vec2{0, 8}, {200. * s, -260}, SPLINTER);
    play({.snd = {{"stone_break", -2, .8}}, .dust = {12, 160, 0, DUST}, .kick = .3}, at);
    if (--_stamps > 0 && foe && abs(dx) < STAMPS)
      _set_state("raise", .75, {"charge_up", -6, .5}), raise();
    else
      _set_state("stalk", 1);
  }
  void splash() {
    _height = LOW;
    fan(pos + Vec2{0, 10}, {0, -1}, 6, PI / 6, 240, SPLASH);
    play({.snd = {{"splash", -4, .7}}, .dust = {18, 180, 0, DUST}, .kick = .35}, {pos.x, _floor});
    _set_state("low", hurt ? 1.8 : 1.5);
  }
  // The height is eased toward what the new place allows, and pos.x moves only once it is low
  // enough for it. Toward open room it walks on at once and rises as it goes.
  void walk_on(double by) { // under hanging rock it ducks first
    double to = arena.in(pos.x + by, BESIDE);
    ease(_height, high(to), 160);
    if (_height <= high(to)) pos.x = to;
  }
  void walk() { // on each side one foot at a time
    for (int i = 0; i < int(_legs.size()); i++) {
      Leg &l = _legs[size_t(i)];
      if (i == _stamp) continue;
      if (l.t >= 0) {
        l.t = min(l.t + dt / STEP_TIME, 1);
        l.foot = mix(l.from, l.to, l.t), l.lift = 36 * std::sin(PI * l.t);
        if (l.t >= 1) l.t = -1, l.lift = 0, play({.snd = {{"land", -20, 1.5}}}, {l.foot, _floor});
        continue;
      }
      // A foot is wanted 30 px ahead of its resting place. Once it is more than 70 off it steps 20
      // beyond that point, so walking straight on it stands for about 90 px of the body's way
      // before it steps again.
      double to = pos.x + l.rest + direction * 30;
      // A product above 0 means the same side, so a foot waits while another on its side is in the
      // air.
      bool free =
        std::none_of(_legs.begin(), _legs.end(), [&](const Leg &o) { return o.rest * l.rest > 0 && o.t >= 0; });
      if (abs(l.foot - to) > 70 && free) l.from = l.foot, l.to = to + direction * 20, l.t = 0;
    }
  }
  void shed() {
    // None may go at first, one once it is hurt, and two below a quarter of its life. Each call
    // takes a single leg, so after one heavy blow past both limits the second goes on a later
    // step.
    if (_lost >= (left < .25 ? 2 : hurt ? 1 : 0)) return;
    _lost++;
    size_t i = size_t(rnd.whole(0, int(_legs.size()) - 1));
    _shed.push_back({_legs[i].foot});
    _legs.erase(_legs.begin() + int(i));
    _say_next();
    play({.snd = {{"web_tear", -2, .6}}, .debris = {8, 120, 0, LEG}}, pos);
  }

  void _death_shudder(double k) override { // its legs fold up, and it comes down between them
    Boss::_death_shudder(k);
    if (_floor > 0) ease(_death_origin.y, _floor - 18, 150);
    // The feet draw in to .3 of their resting distance, the outermost from 138 to 41 px.
    for (Leg &l : _legs) ease(l.foot, pos.x + .3 * l.rest, 60);
    if (k >= 1) _last_sprite = {}; // it stays whole
  }
  void _draw_body(Pen &p) override {
    if (!_announced) return;
    Pen still = p;
    still.dir = 1;
    double floor = _floor - pos.y;
    auto limb = [&](Vec2 root, Vec2 knee, Vec2 foot, bool far) {
      Color c = darken(LEG, far ? .35 : 0);
      still.limb({root, knee}, 11, 8, INK)
        .limb({knee, foot}, 8, 5, INK)
        .limb({root, knee}, 8, 5, c)
        .limb({knee, foot}, 5, 2, c);
      if (!far)
        still.line(root - Vec2{1, 1}, knee - Vec2{1, 1}, lighten(LEG, .25), 2)
          .line(knee - Vec2{1, 0}, foot - Vec2{1, 0}, lighten(LEG, .2));
      still.disc(knee, 5, INK).disc(knee, 4, lighten(c, .12)).disc(knee - Vec2{1, 1}, 1.5, lighten(c, .35));
    };
    if (!_dying)
      for (const Shed &s : _shed) {
        // s.x in the sine sets each leg at its own point of the kick, so that two of them don't
        // move in step. Before it kicks, the fixed -.7 keeps its knee low.
        double kick = s.kicks() ? .5 * std::sin(18 * _t + s.x) : -.7, x = s.x - pos.x;
        limb({x - 50, floor - 4}, {x + 6, floor - 30 - 18 * kick}, {x + 60, floor - 3 - 10 * abs(kick)}, false);
      }
    auto leg = [&](const Leg &l, bool stamps, bool far) {
      Vec2 root{sign(l.rest) * 16, 3}, foot{l.foot - pos.x, floor - l.lift - 2};
      // The knee stands above both the hip and the foot, higher for the outer legs: 66 + .25 * 138
      // = 100 px for the outermost, 75 for the innermost.
      Vec2 knee{root.x + .42 * (foot.x - root.x), min(root.y, foot.y) - 66 - .25 * abs(l.rest)};
      limb(root, knee, foot, far);
      if (stamps) still.halo(foot, 16, fade(FOOT, .5)).disc(foot, 7, INK).disc(foot, 5.5, FOOT);
    };
    // The first pass draws the legs with even numbers, darker, as the far ones, and the second the
    // near ones over them. The raised leg is left out of both and drawn after the body, so that
    // nothing hides the foot that is about to fall.
    for (int pass : {0, 1})
      for (int i = 0; i < int(_legs.size()); i++)
        if (bool far = i % 2 == 0; far == !pass && i != _stamp) leg(_legs[size_t(i)], false, far);
    still.blit("gaunt", {in("sag", "low", "drop")}, paint_body, {0, 2 * std::sin(2 * _t)});
    if (_stamp >= 0) leg(_legs[size_t(_stamp)], true, false);
  }
};
const Rows<BossRow> here{boss<Gaunt>(SHEET)};
} // namespace
