// The Mother Lode: a mine beast under a crust that turns shots. Firedamp that bursts beside it splits the crust, seam
// charges stick to it, and its mouth is soft while it attacks. Later it digs, and at last it sheds its crystals.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/record.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/floor_marks.hpp"
#include "game/side/enemies/harm.hpp"
#include "game/side/machines/calls.hpp"

namespace {
constexpr Color ROCK = "#44445a", HIDE = "#8a6a70", KEEL = "#3a9ad8", SHINE = "#8ae0ff", HOT = "#ff9a3a",
                GRAVEL = "#9a968c";
// HALF and FEET are half of the size in SHEET, 196 by 104, and have to change with it. SCORCH is
// how many seconds a burst keeps the crust open.
constexpr double HALF = 98, FEET = 52, FAST = 1400, SCORCH = 4.2;
const ShotSpec STONE{.lifetime = 2.4, .color = GRAVEL, .radius = 6, .look = "stone", .fall = 900},
  SHARD{.lifetime = 2, .color = KEEL, .accent = SHINE, .radius = 5, .fall = 700};

void lies(Pen &p);
// The tells repeat times set elsewhere: .55 for windup and .3 for the first throw in
// next_attack(), .8 for erupt in the under state. Change them together, or warning and blow come
// apart.
const Sheet SHEET{.key = "mother_lode",
  .boss_name = "The Mother Lode",
  .max_hp = 64,
  .size = {196, 104},
  .color = ROCK,
  .burst_color = KEEL,
  .death_line =
    "The Mother Lode sinks down on its legs and the light goes out of its crust. The chamber is quiet except "
    "for the vents, and the drip.",
  .gravity = 1500,
  .room = {32, 14},
  .start = {"wake", 2.4},
  .head = {96, 8},
  .tells = {{"windup", .55}, {"erupt", .8}, {"spit", .3}, {"belch", .5}},
  .blast = {12, {}, {14, 34}, KEEL, GRAVEL, {190, 80}},
  .wilt = {.5, .5, .55},
  .probe = {.side = 3000},
  .remains = lies};

// The order counts: the painters take a tone >= SHED for a lost crust, and SCORCHED or BARE for
// glowing seams.
enum Tone { CRUST, SCORCHED, SHED, BARE }; // the last one is both

// The sides run straight to the neck, at .7 of the length, then close at the tip; w is half the
// width. With foot {0, 0}, tip {0, -10} and w 4, out is {4, 0} and gets flipped to {-4, 0}, which
// keeps the bright face on the left.
void crystal(Canvas &c, Vec2 foot, Vec2 tip, double w, bool flares) {
  Vec2 along = unit(tip - foot), out = Vec2{-along.y, along.x} * w, neck = mix(foot, tip, .7);
  if (out.x > 0) out = -out; // the lit side
  c.poly({foot + out, neck + out, tip, neck - out, foot - out}, "#1e5a8a")
    .poly({foot + out, neck + out, tip, neck + out * .1, foot + out * .1}, flares ? Color("#ffd0a0") : SHINE)
    .poly({foot - out * .4, neck - out * .4, tip, neck - out, foot - out}, "#123a64")
    .line(neck + out * .6, tip, "#e8fcff");
}
// It looks to the left.
Canvas paint_body(const int *k) { // its tone; whether its seams pulse
  bool hot = k[0] == SCORCHED || k[0] == BARE, shed = k[0] >= SHED;
  Ramp rock = material_ramp(shed ? mix(ROCK, HIDE, .3) : ROCK), hide = material_ramp(HIDE);
  Canvas c(244, 148, {122, 92}), mask(244, 148, {122, 92}), part(244, 148);
  // Half an ellipse that peaks at u = .48, where y is 30 - 92 = -62, and comes down to 30 at u =
  // 1. Crystals, plates and cracks are all placed by it. The max keeps rounding from putting a
  // negative number under the root.
  auto top = [](double u) { // of its back, from 0 to 1
    double k = (u - .48) / .52;
    return 30 - 92 * std::sqrt(max(1 - k * k, 0));
  };
  if (!shed) // crystals behind the ridge
    for (int i = 0; i < 12; i++) {
      double u = .1 + i * .07, x = -100 + 200 * u, tall = 16 + 22 * PIX::noise(i, 1, 41) * (1 - abs(u - .48));
      crystal(
        c, {x, top(u) + 10}, {x + (u - .48) * 40 + 8 * (PIX::noise(i, 2, 41) - .5), top(u) - tall}, 4.5, hot && k[1]);
    }
  std::vector<Vec2> edge;
  for (int i = 0; i <= 28; i++) edge.push_back({-100 + 200 * i / 28., top(i / 28.) + (i % 4 ? 0 : 5)});
  edge.push_back({98, 40}), edge.push_back({-94, 40});
  mask.poly(edge, INK);
  dome(part, mask, rock, 22, {.grain = .55, .seed = 3});
  if (shed) { // raw hide under a rim of rock
    Canvas skin(244, 148, {122, 92});
    std::vector<Vec2> inner;
    for (int i = 1; i < 28; i++) inner.push_back({-100 + 200 * i / 28., top(i / 28.) + 14 + 4 * PIX::noise(i, 5, 2)});
    inner.push_back({88, 34}), inner.push_back({-86, 34});
    skin.poly(inner, INK);
    dome(part, skin, hide, 20, {.grain = .3, .seed = 4});
  }
  c.put(part.outline(INK), -122, -92);
  for (int i = 1; i < 7; i++) { // plates
    double u = i / 7., x = -100 + 200 * u, from = top(u) + 2;
    for (double y = from; y < 38; y++) {
      int at = int(x + (y - from) * (u - .5) * .35 + 3 * std::sin(y * .12 + i));
      if (!c.filled(at, int(y))) continue;
      // In hot seams one row of four is pale. The pulse adds 3 to y, which moves the pale rows
      // down by one: row 4 without it, row 5 with it.
      Color seam = hot ? int(y + 3 * k[1]) % 4 ? HOT : Color("#fff0c0") : Color(rock[0]);
      c.rect(at, int(y), 3, 1, seam).set_px(at + 3, int(y), rock[5]);
    }
  }
  for (int i = 0; i < (hot ? 10 : 0); i++) { // cracks that glow
    double u = .1 + .085 * i, x = -100 + 200 * u;
    for (int j = 0; j < 6; j++)
      c.line({x + (j % 2) * 5, top(u) + 12 + 7 * j}, {x + ((j + 1) % 2) * 5, top(u) + 19 + 7 * j},
        j % 2 ? HOT : Color("#ffd080"), 2);
  }
  for (int i = 0; i < 15; i++) { // smaller ones on the near side, or their stumps
    double u = .12 + .055 * i, x = -100 + 200 * u, y = top(u) + 16 + 26 * PIX::noise(i, 6, 9);
    if (!c.filled(int(x), int(y))) continue;
    if (shed)
      c.rect(int(x) - 3, int(y) - 3, 7, 5, "#1e5a8a").rect(int(x) - 2, int(y) - 3, 3, 2, SHINE);
    else
      crystal(c, {x, y}, {x + (u - .48) * 26, y - 11 - 9 * PIX::noise(i, 7, 9)}, 3.5, hot && k[1]);
  }
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // its mouth, 0 to 3; its tone
  double open = k[0] / 3., r = mix(7, 23, open);
  bool hot = k[1] == SCORCHED || k[1] == BARE;
  Ramp rock = material_ramp(k[1] >= SHED ? mix(ROCK, HIDE, .35) : lighten(ROCK, .04));
  Canvas c(100, 104, {48, 54}), mask(100, 104, {48, 54}), part(100, 104);
  mask.poly({{-34, -18}, {-20, -36}, {8, -42}, {36, -34}, {40, 30}, {10, 38}, {-18, 34}, {-34, 18}}, INK);
  dome(part, mask, rock, 15, {.grain = .5, .seed = 8});
  c.put(part.outline(INK), -48, -54);
  c.line({-18, -33}, {28, -36}, rock[5], 2).line({-16, -29}, {26, -32}, rock[0], 2);
  for (int i = 0; i < 3; i++)
    c.disc(2 + 10 * i, -23 + i, 3, "#08080c").disc(2 + 10 * i, -23 + i, 1.8, hot ? HOT : SHINE);             // eyes
  c.oval({-18, 2}, {mix(15, 20, open), r + 8}, rock[1]).oval({-18, 1}, {mix(13, 18, open), r + 6}, rock[3]); // lips
  fill_ball(c, {-19, 2}, {mix(8, 15, open), r},
    hot ? Ramp{"#2a0806", "#5a1a08", "#a83a10", "#ff8a3a"} : Ramp{"#0a0608", "#1c0c10", "#3a1818", "#5a2a20"}, -.1);
  for (int i = 0; i < 14; i++) {
    double a = TAU * i / 14;
    Vec2 rim = Vec2{-19, 2} + polar(a) * Vec2{mix(9, 16, open), r + 1}, tip = mix(rim, {-19, 2}, .42),
         n = unit(tip - rim).turned(PI / 2) * 2.6;
    c.poly({rim + n, rim - n, tip}, i % 2 ? Color("#d8d0b8") : Color("#f4ecd4"));
  }
  for (int i = 0; i < 3; i++) crystal(c, {8. + 10 * i, -36}, {12. + 14 * i, -54 + 3. * i}, 3.5, hot);
  return c.outline(INK);
}

void lies(Pen &p) { // down on its legs
  // Here y is counted from the floor, hence the FEET taken off. The chin would reach 38 + 18 - 52
  // = 4, so the clip ends at 1 and cuts it.
  p.clip({-200, -240, 400, 241});
  p.blit("mother_lode", {SHED, 0}, paint_body, {0, -2 - FEET})
    .blit("lode_head", {1, SHED}, paint_head, {78, 18 - FEET})
    .clip({});
}

// fight() runs the states, shots and blows come in through take_hit(), and seam charges and
// firedamp through happened(). _damage() moves _phase on as health falls. While _scorch is above
// 0, fight() returns before its states, so an open crust halts whatever attack was going on.
struct MotherLode : Boss {
  enum Phase { WHOLE, DEEP, SHEDS } _phase = WHOLE;
  // _mouth runs from 0, shut, to 1, and _sink from 0, on the floor, to 1, buried. _scorch, _next
  // and _roof are timers in seconds, _steps is the phase of the legs, and _to is the x where it
  // will break out.
  double _mouth = 0, _scorch = 0, _sink = 0, _next = 0, _roof = 3, _steps = 0, _to = 0;
  int _shots = 0;

  double _rage() const override { return _phase == SHEDS ? 1.35 : _phase == DEEP ? 1.12 : 1; }
  Vec2 mouth() const { return at(94, 8); }
  bool under() const { return _sink > .6; }
  void gape(double to) { ease(_mouth, to, 4); }
  // At four or more, next_attack() no longer draws belch. A belch adds two, so it can bring the
  // count to five by itself.
  int clouds() const { return int(machines_of("firedamp", pos).size()); }
  void stamp() { // every vent puffs
    for (Machine *m : machines_of("vents", pos)) m->use();
  }
  void cave_in(int n, double x, double spread) {
    for (int i = 0; i < n; i++)
      let_fall(x + rnd.real(-spread, spread),
        {.lifetime = 5,
          .color = GRAVEL,
          .radius = rnd.real(8, 12),
          .look = "stone",
          .fall = 900,
          .hang = rnd.real(.85, 1.35)});
  }

  void fight() override {
    announce();
    _scorch -= dt, _next -= dt;
    spare(in("burrow", "dazed") || _scorch > 0); // there is less and less of it, or it lies open
    _steps += abs(velocity.x) * dt * .07;
    if (_phase == SHEDS && !in("wake", "burrow", "under", "erupt") && due(_roof, dt, rnd.real(2.2, 3.4)))
      cave_in(2, foe.pos.x, 260);
    if (_scorch > 0) {
      brake(FAST);
      // The time is held at .05 or more, so the state can't run out while the crust is open, and
      // goes on once it closes.
      _state_time = max(_state_time, .05);
      ease(_sink, 0, 4.5); // it heaves itself out of the floor again
      return gape(.6);
    }
    // take_hit() counts the mouth as open above .45. The yawn in wake stops at .3 and stays below
    // that, while dazed, spit, belch and rise go well past it.
    gape(in("dazed", "spit", "belch") ? 1 : in("rise") ? .8 : in("wake") && _state_time < 1.2 ? .3 : 0);
    switch (_state) {
    case "wake"_s:
      stop();
      then("rest", .4);
      break;
    case "rest"_s:
      if (comes()) break;
      if (rested(FAST)) next_attack();
      break;
    case "crawl"_s:
      face();
      velocity.x = 80 * direction * rage;
      if (up() || on_wall || abs(dx) < 90) _set_state("rest", .5);
      break;
    case "windup"_s:
      drive(-40 * direction, 600);
      then("charge", 2.2, {"impact", 0, .4});
      break;
    case "charge"_s:
      velocity.x = 330 * direction * rage;
      // arena.in() pulls an x back to 6 px inside the walls, so a front edge that comes back
      // changed has met one: with a wall at 1000 and its middle at 897, 995 becomes 994. Running
      // out of time ends in a slam as well.
      if (up() || blocked() || arena.in(pos.x + direction * HALF, 6) != pos.x + direction * HALF) slam();
      break;
    case "dazed"_s:
      brake(FAST);
      then("rest", .4);
      break;
    case "spit"_s:
      brake(FAST);
      // The first throw comes after .3 s and the others .42 s apart, so four of them take 1.56 of
      // the state's 1.6 s. Without a foe none is used up, and it waits here.
      if (_shots && _next <= 0 && foe && _mouth > .6) _shots--, _next = .42, spit();
      if (!_shots) then("rest", .6);
      break;
    case "belch"_s:
      brake(FAST);
      if (_shots && _mouth > .85) _shots = 0, belch();
      then("rest", .8);
      break;
    case "burrow"_s:
      stop();
      // A full _sink ends this state, after about .8 s, and not its time of 2 s. untouchable()
      // then stays on until erupt() or death takes it off.
      ease(_sink, 1, 1.3);
      puffs(24, HALF, 26);
      if (_sink >= 1) untouchable(true), _set_state("under", 1.8);
      break;
    case "under"_s:
      velocity.x = abs(dx) > 6 ? sign(dx) * 230 * rage : 0;
      puffs(9, 30, 12);
      // _to is fixed here and doesn't follow the foe any more, which leaves .8 s to get off the
      // mark. HALF keeps the whole body clear of the walls.
      if (then("erupt", .8, {"impact", -4, .35})) _to = arena.in(foe.pos.x, HALF);
      break;
    case "erupt"_s:
      // Near the mark the speed is just what one tick needs, so it stops on _to without swinging
      // past: 3 px at a dt of 1/60 give 180. From farther off it is held to 400.
      velocity.x = clamp((_to - pos.x) / dt, -400, 400);
      puffs(20, 60, 24);
      if (up()) erupt();
      break;
    case "rise"_s:
      stop();
      ease(_sink, 0, 4.5);
      if (_sink <= 0) _set_state("rest", .7);
      break;
    default: lost();
    }
  }
  void next_attack() {
    bool digs = _phase != WHOLE, sheds = _phase == SHEDS;
    // A weight of 0 takes an attack out of the draw: belch among enough clouds, crawl within 360
    // px, burrow while the crust is whole. spit has no condition, so the draw can't come up empty.
    switch (State(any({{"spit"}, {"belch", double(clouds() < 4)}, {"windup", 1. + sheds},
      {"crawl", double(abs(dx) > 360)}, {"burrow", 2. * digs}}))) {
    case "spit"_s:
      _shots = digs ? 4 : 3, _next = .3;
      if (once("spit")) toast_now("Its mouth is open");
      return _set_state("spit", 1.6, {"growl", -4, .5});
    case "belch"_s: _shots = 1; return _set_state("belch", 1.5, {"growl", -2, .35});
    case "crawl"_s: return _set_state("crawl", 2.6);
    case "burrow"_s: return _set_state("burrow", 2, {"impact", -2, .3});
    default: face(), _set_state("windup", .55, {"growl", 0, .6});
    }
  }
  void slam() {
    velocity = {-90. * direction, -200};
    explosion(at(HALF, 10), 60, GRAVEL);
    play({.snd = {{"impact", 8, .3}}, .debris = {12, 260, 0, GRAVEL}, .kick = .45}, at(HALF, 10));
    cave_in(_phase == WHOLE ? 4 : 6, foe.pos.x, 420);
    stamp();
    _set_state("dazed", 1.5);
  }
  void spit() {
    for (int i = 0; i < 3; i++) {
      // The longer a stone flies, the higher it goes, so the three land one after another. The 900
      // has to equal STONE.fall, or they miss their aim.
      double secs = .55 + .12 * i;
      fire(mouth(), lob_speed(foe.pos - mouth(), secs, 900) + Vec2{rnd.real(-30, 30), rnd.real(-20, 20)}, STONE);
    }
    play({.snd = {{"impact", -6, .8}}}, mouth());
  }
  void belch() {
    for (int i : {0, 1})
      firedamp(*parent(), mouth() + Vec2{direction * (10. + 30 * i), -10. - 14 * i},
        {54, 7.5, {direction * (95. + 40 * i), -14}});
    play({.snd = {{"enemy_death", -2, .35}}}, mouth());
    stamp();
    if (!GameState::flags.has("told_firedamp")) GameState::flags.set("told_firedamp", true), toast_now("Firedamp!");
  }
  void erupt() {
    untouchable(false);
    // At .85 it still counts as under(); rise brings it below .6 in about .06 s, and from then on
    // it can be hit.
    velocity = {}, _sink = .85;
    Vec2 foot{pos.x, arena.floor - 8};
    explosion(foot, 90, GRAVEL);
    play({.snd = {{"impact", 8, .4}}, .debris = {14, 300, 0, GRAVEL}, .kick = .5}, foot);
    for (int i = -3; i <= 3; i++) fire(foot, polar(-PI / 2 + .28 * i, rnd.real(360, 460)), STONE);
    cave_in(3, pos.x, 300);
    _set_state("rise", .6);
  }
  void puffs(double per_second, double wide, double r) {
    if (chance(per_second)) explosion({pos.x + rnd.real(-wide, wide), arena.floor - 4}, r, fade(GRAVEL, .7));
  }

  bool _blocks(const Impact &hit) override { return !hit.charged && _scorch <= 0 && _phase != SHEDS; } // but its mouth
  // The order of the cases decides the damage. A hit of 10 costs 10 anywhere on a split crust,
  // 12.5 in the open mouth and 6 on the bare hide; on the whole crust a charged one costs 1 and
  // others fly off. While the crust is split, the mouth gives nothing extra.
  void take_hit(const Impact &hit) override {
    if (_dying || !reachable() || under()) return;
    _noticed |= hit.from_player;
    // A charge only sticks here. Its damage comes later, as "seam" in happened().
    if (hit.weapon_id == "seam_charge") return;
    if (turned(hit)) return;
    auto hurt = [&](double amount, Color c) {
      play({.snd = {{"enemy_hit", -6, .7}}, .boom = {10, c}}, hit.at);
      lose(*this, hit, amount);
    };
    if (_scorch > 0) return hurt(hit.damage, HOT);
    if (_mouth > .45 && meets(hit, mouth(), 46)) return hurt(1.25 * hit.damage, HOT);
    if (_phase == SHEDS) return hurt(.6 * hit.damage, HIDE);
    play({.snd = {{"plink", 0, hit.charged ? .7 : 1}}, .boom = {hit.charged ? 12. : 6, SHINE}}, hit.at);
    if (hit.charged) return lose(*this, hit, 1);
    if (hit.ricochet) hit.ricochet();
  }
  void hazard_hurt(double) override {}
  bool happened(State what, Vec2 at, double reach, double damage) override {
    // off is how far the burst lies outside the box on each axis. One that is 100 px above the
    // middle with a reach of 30 is 48 px off the box, yet it counts by the second test, since 100
    // < 30 + .4 * 196.
    Vec2 off{max(abs(at.x - pos.x) - HALF, 0), max(abs(at.y - pos.y) - FEET, 0)};
    bool near = off.length() <= reach || distance(at, pos) < reach + .4 * size.x; // above her back, too
    if (_dying || under() || !near) return false;
    if (what == "seam"_s) return _damage(damage * (_scorch > 0 || _phase == SHEDS ? 1.5 : 1)), true;
    if (what != "firedamp"_s) return false;
    // This is read before the timer is set, so only the burst that splits the crust runs on to the
    // end. Another within the 4.2 s costs 4 points and leaves at the return below.
    bool closed = _scorch <= 0;
    if (closed) _scorch = SCORCH; // more of it doesn't hold it, or it would never attack
    _damage(4);
    if (!closed || _dying || hp <= 0) return true;
    play({.snd = {{"enemy_death", 2, .4}}, .kick = .2}, pos);
    toast_now("Its crust splits open!");
    _mouth = .8;
    for (Shot *rock : enemy_shots) // those that still hang stay up there
      if (rock->hang > 0) rock->free();
    marks.clear();
    // The attack gives way to a rest, which fight() holds open until the crust has closed.
    if (in("charge", "windup", "spit", "belch", "crawl")) _set_state("rest", .3);
    if (in("burrow")) _set_state("rise", .3); // or it would stay in the floor up to its middle
    return true;
  }
  void _damage(double amount) override {
    Boss::_damage(amount);
    if (hp <= 0 || _dying) return;
    // The lower limit goes first, because health under 30% is under 60% too. Of 64 points the
    // limits are 19.2 and 38.4.
    if (hp < .3 * max_hp && _phase != SHEDS)
      shed();
    else if (hp < .6 * max_hp && _phase == WHOLE) {
      _phase = DEEP;
      toast_now("The Mother Lode starts to dig");
      for (Machine *m : machines_of("vents", pos)) m->pace = 1.4;
    }
  }
  void shed() {
    _phase = SHEDS, _scorch = 0;
    explosion(pos, 150, SHINE);
    play({.snd = {{"impact", 8, .25}, {"ice_crack", 2, .5}}, .debris = {20, 320, 0, KEEL}, .kick = .5}, pos);
    for (int i = 0; i < 14; i++) fire(pos - Vec2{0, 20}, polar(-PI + i * PI / 13, rnd.real(260, 360)), SHARD);
    toast_now("IT SHEDS THE SEAM", true, "#ff8a6a");
    cave_in(5, pos.x, 500);
    // Not while it is in the floor: rest doesn't ease _sink, so it would stay stuck there. The dig
    // runs on to rise instead.
    if (_sink <= 0) _set_state("rest", .9);
  }
  double _tell_k() override {
    // The tell fills up in the last .3 s before each throw; of the .42 s between two throws, the
    // first .12 s show nothing.
    return in("spit") && !_dying ? (_shots ? clamp(1 - _next / .3, 0, 1) : 0) : _scorch > 0 ? 0 : Boss::_tell_k();
  }
  Vec2 _tell_at() override { return in("erupt") ? Vec2{_to - pos.x, 20} : Boss::_tell_at(); }
  void _death_started() override { untouchable(false), _sink = 0, _scorch = 0; }
  void _death_shudder(double k) override { Boss::_death_shudder(k), _mouth = mix(_mouth, .3, k), _sink = .1 * k; }

  void _draw_body(Pen &p) override {
    if (_untouchable) { // a mound that follows him, then cracks where it will come up
      Pen room = p.room();
      if (in("erupt")) floor_mark(*this, {_to, arena.floor}, HALF, _tell_k(), HOT);
      for (int i = -4; i <= 4; i++) {
        double up = (in("erupt") ? 16 : 11) * (1 - i * i / 22.) + 3 * abs(std::sin(11 * _t + i));
        room.dome({pos.x + 15 * i, arena.floor}, 13, up + 2, INK)
          .dome({pos.x + 15 * i, arena.floor}, 12, up, i % 2 ? Color("#5a5a66") : Color("#6a6a78"));
      }
      return;
    }
    // 128 is enough to hide the ridge: it is drawn at -62 - 14 = -76 and ends up at 52, which is
    // FEET, where the clip below cuts everything off.
    double low = in("windup") ? 4 : 0, by = 1.5 * std::sin(3 * _t) + low + _sink * 128;
    p.clip({-260, -300, 520, 300 + FEET});
    auto legs = [&](bool far) {
      for (int i = 0; i < 6; i++) {
        // walks is 0 or 1 and stills the legs when it stands. The far legs are half a turn off,
        // and the max keeps a foot on the floor for half of its round.
        double a = _steps + i * 1.4 + (far ? PI : 0), walks = abs(velocity.x) > 5 && on_floor,
               lift = walks * 7 * max(std::cos(a), 0);
        Vec2 hip{72. - 29 * i + (far ? 8 : 0), 26 + by},
          foot{hip.x + 8 + walks * 9 * std::sin(a), FEET - 2 - lift + _sink * 128},
          knee = mix(hip, foot, .45) + Vec2{9, -4};
        Color c = darken(ROCK, far ? .45 : .15);
        p.limb({hip, knee}, 14, 11, INK)
          .limb({knee, foot}, 11, 7, INK)
          .limb({hip, knee}, 11, 8, c)
          .limb({knee, foot}, 8, 4, c);
        p.line(hip + Vec2{-2, 0}, knee + Vec2{-2, 0}, lighten(c, .2), 2)
          .disc(foot, 4, INK)
          .disc(foot, 2.6, darken(c, .2));
      }
    };
    legs(true);
    Tone tone = _phase == SHEDS ? (_scorch > 0 ? BARE : SHED) : _scorch > 0 ? SCORCHED : CRUST;
    p.blit("mother_lode", {tone, _scorch > 0 && int(8 * _t) % 2}, paint_body, {0, by - 14});
    if (_scorch > 0) p.halo({0, by - 10}, 90 + 8 * std::sin(9 * _t), fade(HOT, .25));
    legs(false);
    if (_mouth > .4) p.halo({94, 8 + by}, 44, fade(HOT, .3 * _mouth));
    p.blit("lode_head", {int(std::lround(3 * _mouth)), tone}, paint_head, {78, 6 + by + 1.5 * std::sin(3 * _t + 1)});
    p.clip({});
    if (in("dazed")) draw_daze(p, {70, -66});
  }
};
const Rows<BossRow> here{boss<MotherLode>(SHEET)};
} // namespace
