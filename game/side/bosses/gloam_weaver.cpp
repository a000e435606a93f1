// The Gloam Weaver: a spider whose web spans her chamber. She runs along its threads, lets herself down over the
// explorer and drops; lying on the floor afterwards she is soft.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/room/level.hpp"

namespace {
// Runs a boss fight in a web of eight threads that spans the room. Web casts the threads out to
// the rock; GloamWeaver moves and shoots along them, and Strands draws them again, slack, when she
// is dead. Each frame fight() acts on _state, and from "hub" next_attack() picks what follows: a
// run out and back, a drop to the floor, young, or beads along two threads. The anchors must be
// spun before a thread is drawn or chosen, so settle() does that before the fight begins.
constexpr Color AMBER = "#ffb040", SILK = "#e8e0d0", BODY = "#3a2a3a", LEG = "#5a4050";
constexpr int THREADS = 8;
void drips(Shot &s, Body *met);
const ShotSpec SPIT{.lifetime = 2.2, .color = SILK, .radius = 6, .look = "bubble"},
  DUST{.lifetime = 1.4, .color = SILK, .radius = 6},
  DRIP{.lifetime = 2, .color = AMBER, .radius = 5, .from_player = false, .fall = 700},
  BEAD{.color = AMBER, .radius = 5, .on_end = drips};
// The sideways speed is cut to .3 and DRIP's own fall does the rest: a bead going 300 to the right
// leaves a drop drifting at 90. A bead that met a body leaves none.
void drips(Shot &s, Body *met) { // off the thread, onto whoever stands below
  if (!met) fire(*s.parent(), s.pos, {.3 * s.velocity.x, 0}, DRIP);
}

// The seconds under tells match those with which "lower", "pluck" and "brood" are entered below,
// so change them in pairs.
const Sheet SHEET{.key = "gloam_weaver",
  .boss_name = "The Gloam Weaver",
  .max_hp = 112,
  .size = {76, 52},
  .color = BODY,
  .burst_color = AMBER,
  .death_line = "The Gloam Weaver folds her legs and drops out of her web. The strands hang slack, and the dusk light "
                "comes through them.",
  .flies = true,
  .death_sound = "thornmaw_death",
  .start = {"wake", 1.6},
  .head = {0, 8},
  .tells = {{"lower", 1}, {"pluck", .8}, {"brood", .8}},
  .opens = {{"floored"}},
  .open_spark = AMBER,
  .blast = {10, {20, 60}, {10, 22}, AMBER, SILK},
  .slides = false};

Canvas paint_body(const int *k) { // how bright the mark on her back is, 0 to 2
  Ramp hide = material_ramp(lighten(BODY, .16)), head = material_ramp(lighten(BODY, .24));
  Color mark = k[0] == 0 ? darken(AMBER, .4) : k[0] == 1 ? AMBER : Color("#ffe8b0");
  Canvas c(92, 70, {46, 35}), mask(92, 70, {46, 35});
  mask.oval({10, -4}, {29, 24}, INK).oval({33, 4}, {8, 6}, INK);
  dome(c, mask, hide, 24, {.grain = .4, .seed = 5});
  for (int x = -18; x < 38; x++) // bands of short hair
    for (int y = -28; y < 20; y++)
      if (c.filled(x, y) && int(std::floor(.5 * x + .22 * (y + 4) * (y + 4) / 8)) % 7 == 0 && PIX::noise(x, y, 2) > .3)
        c.set_px(x, y, hide[1]);
  // The bristles stand on the upper half of the body's oval, so centre and radii must match the
  // first oval of the mask.
  for (int i = 0; i < 26; i++) {
    double a = PI + PI * i / 25;
    Vec2 root = Vec2{10, -4} + polar(a) * Vec2{29, 24};
    c.line(root, root + polar(a) * (2 + 3 * PIX::noise(i, 1, 4)), hide[2]);
  }
  // An hourglass, which lights up.
  c.poly({{2, -22}, {18, -22}, {12, -13}, {18, -3}, {2, -3}, {8, -13}}, darken(mark, .5));
  c.poly({{4, -21}, {16, -21}, {11, -13}, {16, -4}, {4, -4}, {9, -13}}, mark);
  c.rect(8, -19, 4, 2, lighten(mark, .5)).rect(8, -7, 4, 1, lighten(mark, .5));
  Canvas front(92, 70, {46, 35}), face(92, 70, {46, 35});
  face.oval({-22, 5}, {15, 12}, INK);
  dome(front, face, head, 12, {.grain = .3, .seed = 8});
  c.put(front.outline(INK), -46, -35);
  for (auto [x, y, r] : {std::array{-31, 2, 2}, {-26, 0, 3}, {-19, 0, 2}, {-29, 7, 1}, {-24, 6, 1}, {-34, 6, 1}})
    c.disc(x, y, r + .6, INK).disc(x, y, r, "#ff6a3a").set_px(x - 1, y - 1, Color("#ffe0c0"));
  for (int x : {-30, -23})
    c.poly({{x - 2, 13}, {x + 3, 13}, {x - 1, 23}}, "#c8b8a0")
      .set_px(x - 1, 14, Color("#fff4e0"))
      .line({x + 2, 14}, {x, 21}, "#7a6a5a");
  return c.outline(INK);
}

struct Web {
  Vec2 _hub;
  std::vector<Vec2> _anchors; // where its threads meet rock: left and right by turns, then the roof
  // Casts six threads sideways and then two up, which gives the THREADS anchors that the loops
  // below count on. Clearing first lets it run again, as it does from both settle() and begin().
  void spin(const Arena &a) {
    _anchors.clear();
    double high = a.floor - a.roof, half = a.middle() - a.left;
    _hub = {a.middle(), a.roof + .3 * high};
    // Where the ray finds no rock within 2400 the arena's own measure stands in, so an anchor is
    // added either way and the indices hold.
    auto anchor = [&](Vec2 from, Vec2 way, Vec2 otherwise) {
      auto rock = ray(from, from + way * 2400, 1, {.one_way = false});
      _anchors.push_back(rock ? rock->at : otherwise);
    };
    // Left comes before right, so even indices are left and odd ones right: 0 and 1 are the
    // highest on the walls, 4 and 5 the lowest. The roof adds 6 and 7 in the same order.
    for (double part : {.12, .45, .72})
      for (int side : {-1, 1}) {
        Vec2 from{_hub.x, a.roof + part * high};
        anchor(from, {side, 0}, from + Vec2{side * half, 0});
      }
    for (int side : {-1, 1}) {
      double x = _hub.x + side * .6 * half;
      anchor({x, _hub.y}, {0, -1}, {x, a.roof});
    }
  }
};
struct Strands : Node, Web { // what is left of it
  double _t = 0;
  void enter() override { z = -1; }
  // The room is measured from pos, so pos may be cleared only afterwards. It is cleared because
  // the anchors are places in the room, while the pen draws from pos.
  void settle() override { spin(measure(pos, SHEET.probe)), pos = {}; }
  void frame(double dt) override { _t += dt; }
  void draw(Draw &d) override {
    if (risen()) return; // she has spun another
    Pen p(d, *this);
    auto sags = [&](int a, int b, double by) { // from one hold to the next
      Vec2 from = _anchors[size_t(a)], to = _anchors[size_t(b)];
      p.path(curve({from, mix(from, to, .5) + Vec2{3 * std::sin(.7 * _t + a), by}, to}, false), fade(SILK, .4));
    };
    // The two upper wall holds on each side hang from that side's roof hold, 6 or 7; the lowest
    // pair keeps only its torn ends.
    for (int side : {0, 1}) sags(side, 6 + side, 44), sags(2 + side, 6 + side, 70);
    sags(6, 7, 120);
    for (int i = 0; i < THREADS; i++) { // torn ends
      Vec2 from = _anchors[size_t(i)], way{i % 2 ? -1. : 1., 1};
      p.path(curve({from, from + Vec2{9, 30} * way, from + Vec2{12 + 4 * std::sin(_t + i), 70. + 9 * i} * way}, false),
        fade(SILK, .5));
    }
  }
};

struct GloamWeaver : Boss, Web {
  Vec2 _from, _to, _top; // of her way; where her thread hangs
  double _steps = 0, _glow = .3;
  bool _spits = false;
  int _plucked[2] = {-1, -1};

  void settle() override { // she sits in her web before anybody comes
    arena = measure(pos, sheet->probe);
    begin();
  }
  bool begin() override { return spin(arena), true; }
  double ground() const { return arena.floor - size.y / 2; }

  void go(State how, Vec2 to, double secs, Cue::Snd snd = {nullptr}) {
    _from = pos, _to = to;
    _set_state(how, secs, snd);
  }
  // secs must be what go() was given, since the way covered is read from the time left: at .45 of
  // .9 she is halfway. The smoothstep softens both ends.
  void scuttle(double secs) {
    pos = mix(_from, _to, smoothstep(0, 1, 1 - _state_time / secs));
    _steps += 22 * dt;
  }
  // Closes a share of the gap each frame; the clamp keeps a long frame from carrying her past the
  // spot.
  void sit(double sway, double rate) { // at the hub, or as near to it as he sees her
    pos = mix(pos, into_sight(_hub, 50) + Vec2{sway, 0}, clamp(rate * dt, 0, 1));
    _steps += 3 * dt;
  }

  void fight() override {
    announce();
    ease(_glow, in("brood", "pluck", "floored") ? 1 : .35, 2);
    switch (_state) {
    case "wake"_s:
      sit(0, 2);
      then("hub", 1);
      break;
    case "hub"_s:
      sit(10 * std::sin(1.3 * _t), 4);
      if (up()) next_attack();
      break;
    case "run"_s:
      scuttle(.9);
      if (!up()) break;
      // _spits is set for the way out alone. Reading it clears it, so the run home, which uses
      // this same state, ends in "hub" and not in another volley.
      if (!std::exchange(_spits, false)) return _set_state("hub", 1.2);
      if (foe) {
        fan(pos, aim(pos, foe.pos), 3, .22, 260, SPIT);
        play({.snd = {{"enemy_shot", -4, .7}}}, pos);
      }
      go("run", _hub, .9);
      break;
    case "cross"_s:
      scuttle(.6);
      then("lower", 1, {"charge_up", -6, .6});
      break;
    // The pace of 60 a second, for one second, is the 60 that next_attack() takes off the fall.
    // She shakes for the last .4 s before the drop.
    case "lower"_s:
      pos = {_top.x + (_state_time < .4 ? 2 * std::sin(40 * _t) : 0), toward(pos.y, _top.y + 70, 60 * dt)};
      then("drop", 2, {"dash", -4, .5});
      break;
    // The min() stops her at the floor however long the frame is; should the time run out first,
    // land() sets her down all the same.
    case "drop"_s:
      pos.y = min(pos.y + 900 * rage * dt, ground());
      if (up() || pos.y >= ground()) land();
      break;
    case "floored"_s: then("climb", 1.2); break;
    // _state_time runs down from 1.2, so the mix starts at the floor and ends at _top, which must
    // still hold the place she dropped from.
    case "climb"_s:
      pos = mix(_top, {_top.x, ground()}, clamp(_state_time / 1.2, 0, 1));
      _steps += 10 * dt;
      if (up()) go("run", _hub, .9);
      break;
    case "brood"_s:
      if (!then("hub", 1.6, {"hiss", -4, .8})) break;
      for (int i = 0; i < (hurt ? 3 : 2); i++)
        if (Creature *young = summon("crawler", pos + Vec2{rnd.real(-40, 40), 30}))
          young->color = "#5a3a4a", young->velocity = {rnd.real(-160, 160), -100};
      break;
    case "pluck"_s:
      if (then("hub", 1, {"shot_seam", -4, .7})) beads();
      break;
    default: lost();
    }
    spare(in("floored", "climb")); // it lies there, and only goes back up
  }

  // The numbers are weights: unhurt and with fewer than three young, a run has 2 parts of 4; hurt,
  // 2 of 6. A weight of 0 takes an attack out of the draw.
  void next_attack() {
    switch (State(any(
      {{"run", 2}, {"drop", hurt ? 2. : 1}, {"brood", boss_minions.size() < 3 ? 1. : 0}, {"pluck", hurt ? 1. : 0}}))) {
    case "run"_s: {
      // With no foe each anchor counts as 0 away, and min_element gives the first, the upper left
      // one.
      auto far = [&](Vec2 a) { return foe ? distance(a, foe.pos) : 0; };
      Vec2 to = *std::min_element(_anchors.begin(), _anchors.end(), [&](Vec2 a, Vec2 b) { return far(a) < far(b); });
      _spits = true; // from where he sees her: the roof may be above the picture
      return go("run", into_sight(mix(_hub, to, .85), 36), .9, {"step_soft", -2, .6});
    }
    case "drop"_s: {
      _top = {arena.in(foe ? foe.pos.x : _hub.x, 50), _hub.y};
      // The mark has to run out as she lands: .6 s to cross and 1 to sink, then the fall. With
      // ground() 540 below _top and rage at 1 that is 1.6 + 480 / 900, about 2.13 s.
      double falls = (ground() - _top.y - 60) / (900 * rage);
      marks.push_back({.at = {_top.x, arena.floor}, .wait = 1.6 / rage + falls, .half = 40, .kind = -1});
      return go("cross", _top, .6);
    }
    case "brood"_s: return _set_state("brood", .8, {"hiss", -6, .5});
    default:
      _plucked[0] = int(rnd.whole(0, THREADS - 1));
      // Adding 1 to 7 and wrapping can't give the first thread again: 6 + 5 is 11, which wraps to
      // 3.
      _plucked[1] = int(_plucked[0] + rnd.whole(1, THREADS - 1)) % THREADS;
      _set_state("pluck", .8, {"plink", -2, .4});
    }
  }
  void land() {
    pos.y = ground();
    play({.snd = {{"impact", 0, .6}}, .dust = {12, 90, 0, SILK, {0, 22}}, .punch = {0, 8}}, pos);
    waves(pos + Vec2{0, 20}, 40, 240, DUST);
    _set_state("floored", 1.5);
  }
  void beads() { // run along the two threads that she has plucked
    for (int &i : _plucked) {
      Vec2 way = aim(_hub, _anchors[size_t(i)]);
      ShotSpec bead = BEAD;
      for (int j = 0; j < 5; j++) { // each a little farther than the last
        // On a thread 600 long the beads live .4, .8, 1.2, 1.6 and 2 s, so the places where
        // drips() lets a drop fall are spread along it.
        bead.lifetime = distance(_hub, _anchors[size_t(i)]) / 300 * (j + 1) / 5;
        fire(_hub + way * (30 + 18 * j), way * 300, bead);
      }
      i = -1;
    }
  }

  // Set for the pose: _draw_body() then sprawls her legs, while _death_shudder() brings her down
  // to the floor.
  void _death_started() override { _state = "floored"; }
  void _death_shudder(double k) override { Boss::_death_shudder(k), ease(_death_origin.y, ground(), 420); }
  void _death_blast() override {
    Boss::_death_blast();
    lasting<Strands>(*parent(), _hub);
  }
  void _draw_body(Pen &p) override {
    if (_anchors.empty()) return;
    Pen room = p.room(), still = p;
    still.dir = still.faces = 1;
    for (int i = 0; i < THREADS; i++) {
      Vec2 to = _anchors[size_t(i)];
      bool plucked = in("pluck") && (i == _plucked[0] || i == _plucked[1]);
      if (plucked)
        room.line(_hub, to, fade(AMBER, .5 + .4 * std::sin(30 * _t)), 3).line(_hub, to, "#ffe8b0");
      else
        room.line(_hub, to, fade(SILK, .4));
      // Stepping by two stays on one side: 0, 2, 4, 6 and back to 0 on the left, the odd ones on
      // the right.
      for (double part : {.3, .55, .8}) {
        Vec2 a = mix(_hub, to, part), b = mix(_hub, _anchors[size_t(i + 2) % THREADS], part);
        room.path({a, mix(a, b, .5) + Vec2{0, 9 * part}, b}, fade(SILK, .2));
      }
    }
    bool floored = in("floored");
    if (!_dying && in("lower", "drop", "floored", "climb")) room.line(_top, pos - Vec2{0, 20}, fade(SILK, .8));
    double tremble = in("brood") ? std::sin(50 * _t) : 0;
    for (bool near : {false, true})
      for (int i = 0; i < 4; i++)
        for (int s : {-1, 1}) {
          if (i % 2 != near) continue;
          double phase = _steps + 1.7 * i + (s < 0 ? PI : 0), reach = floored ? 20 : 38;
          Vec2 root{s * (6 + 3 * i) - 4, 2 * i};
          Vec2 knee = root + Vec2{s * (.5 * reach + 5 * i), -40 + 9 * i + 4 * std::sin(phase)};
          Vec2 foot = root + (floored ? Vec2{18 * s, 20} : Vec2{s * (reach + 9 * i), 24 + 2 * i + 3 * std::cos(phase)});
          Color c = near ? LEG : darken(LEG, .3);
          still.limb(root, knee, foot, 9, 4, INK).limb(root, knee, foot, 6, 2, c).disc(knee, 3, lighten(c, .2));
        }
    // The resting glow of .35 gives picture 1 and the full glow 3, clamped to 2; the .3 she starts
    // with gives 0, so her mark is dark until the fight.
    still.blit("gloam_weaver", {clamp(int(3 * _glow), 0, 2)}, paint_body, {tremble, floored ? 2 : -4});
    if (floored) draw_daze(still, {0, -40});
  }
};
const Rows<BossRow> here{boss<GloamWeaver>(SHEET)};
const Rows<AfterBoss> strands{{"slack strands", 6, NEXT_VISIT, [](Level &l, const BossMark &m) {
                                 if (m.id == SHEET.key) lasting<Strands>(l, m.at);
                               }}};
} // namespace
