// Old Smoulder: a salamander in a river of lava. It bursts up under who crosses, and crawls after who stands ashore,
// spitting slag; but there its skin dries, and the longer it stays, the softer it is.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/bosses/floor_marks.hpp"
#include "game/side/bosses/swimmer.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color SLAG = "#2a2220", CRUST = "#5a4a44", BLOTCH = "#ff8a2a", BELLY = "#d8501a", EMBER = "#ffd070",
                ASH = "#7a726c";
constexpr double DEEP = 34, HALF = 20, SHORE = 64, DRIES = 6.5, SOFT_AT = .6,
                 BESIDE = 92; // from whom it has landed on it steps back
// The figure follows from spit(): its middle lump leaves at 460 px/s upwards against SPIT's fall
// of 960, and 460 * 460 / (2 * 960) is about 110 px. Change that speed or fall and this height has
// to change with it.
constexpr double ARC = 110;   // how high its slag flies
constexpr double ASHORE = 48; // from its mark to where it cools
const ShotSpec SPIT{.lifetime = 2.6, .color = BLOTCH, .radius = 7, .fall = 960},
  SPARK{.lifetime = 2.6, .color = EMBER, .radius = 5}, FLARE{.lifetime = 2.6, .color = EMBER, .radius = 6};

const Sheet SHEET{.key = "salamander",
  .boss_name = "Old Smoulder",
  .max_hp = 200,
  .size = {120, 40},
  .color = SLAG,
  .burst_color = BLOTCH,
  .death_line =
    "Old Smoulder drags himself up the shore and cools there, until he is only one more black rock by the ferry.",
  .flies = true,
  .machine = "logs",
  .start = {"wake", 1.6},
  .head = {62, 8},
  .tells = {{"gulp", .7}, {"flare", 1}, {"boil", 1.1}, {"swell", .8}},
  .blast = {12, {20, 60}, {10, 22}, BLOTCH, EMBER}};

// The dryness greys skin and fire in steps, so at 3 the fire is .72 ash. Legs, tail and gills are
// left out; _draw_body adds them, since they move.
Canvas paint_body(const int *k) { // how dry, 0 to 3; whether it gapes; whether it glows
  Color skin = mix(darken(SLAG, .3), ASH, .2 * k[0]), fire = mix(BLOTCH, ASH, .24 * k[0]), hot = k[2] ? EMBER : fire;
  Clay c(196, 92, {98, 46});
  c.part({{-30, -10}, {-4, -17}, {34, -13}, {62, -4}, {64, 10}, {26, 18}, {-16, 18}, {-36, 10}}, skin, 13);
  for (int i = 0; i < 8; i++) { // a ridge of spines
    double x = -22 + 11 * i, high = i % 2 ? 12 : 17;
    c.slab({{x - 6, -11. + abs(i - 2) * .8}, {x + 5, -12 - high + i}, {x + 6, -10. + abs(i - 2) * .8}},
      lighten(skin, .1), 3);
    c.line({x + 5, -11 - high + i}, {x + 3, -5 - high + i}, hot, 2);
  }
  if (k[1])
    c.part({{-36, 4}, {-78, 3}, {-74, 18}, {-52, 24}, {-30, 18}}, darken(skin, .1), 6)
      .poly({{-40, 2}, {-78, 1}, {-72, 13}, {-44, 16}}, "#ffb040")
      .poly({{-44, 5}, {-70, 4}, {-64, 10}, {-48, 12}}, "#fff0a0");
  c.part(
    {{-24, -12}, {-44, -18}, {-66, -14}, {-84, -4}, {-86, 5}, {-70, 9}, {-44, 11}, {-22, 10}}, lighten(skin, .04), 10);
  if (!k[1]) c.line({-85, 5}, {-56, 3}, INK, 2).line({-56, 3}, {-40, 6}, INK, 2);
  for (int i = 0; i < 14; i++) { // cracks, through which it glows
    Vec2 at{-62. + 9.4 * i, -7. + 6. * (i % 3)}, bend = at + Vec2{5, 4. - 2 * (i % 2)},
                                                 end = bend + Vec2{6, i % 2 ? 4. : -4};
    if (!c.filled(int(at.x), int(at.y)) || !c.filled(int(end.x), int(end.y)) || !c.filled(int(end.x), int(end.y) + 3))
      continue;
    c.line(at, bend, darken(fire, .35), 4).line(bend, end, darken(fire, .35), 4);
    c.line(at, bend, fire, 2).line(bend, end, fire, 2).dot(bend, k[2] ? Color("#fffbe0") : mix(EMBER, ASH, .24 * k[0]));
  }
  for (int x = -20; x < 56; x++)
    for (int y = 10; y < 17; y++)
      if (c.filled(x, y) && c.filled(x, y + 2))
        c.set_px(x, y, mix(Color(c.get_px(x, y)), mix(BELLY, ASH, .24 * k[0]), .14 * (y - 9)));
  for (int i = 0; i < 4; i++) c.eye({-72. + 8 * i, -8. - 1.6 * i}, 2.4, EMBER);
  return c.outline(INK);
}

// Shows his driest picture with the mouth shut and no glow, under a dark tint. It shares key and
// painter with the living boss, so a change to paint_body changes the rock too.
struct BlackRock : Node { // by the ferry
  void enter() override { tint = {.38, .38, .42}; }
  void settle() override {
    pos.x += ASHORE;
    pos.y = floor_y(pos - Vec2{0, 20}, 400, pos.y);
  }
  void draw(Draw &d) override { Pen(d, *this).blit("salamander", {3, 0, 0}, paint_body, {0, -14}); }
};

// Two loops start in "swim". Under a foe over the lava it goes boil, erupt, swim; for a foe ashore
// it goes swell, leap, crawl, where gulp and flare return to crawl until back() sends it through
// dive into swim. surface() picks the loop and fixes _target, which the warning and the rise then
// share. While it lies under, _swim holds its x and lie() writes pos from it; in the air and
// ashore pos leads, and _swim is set again on the way back in.
struct Salamander : Swimmer {
  Vec2 _target, _mark; // where he leaps; where he will lie
  double _swim = 0, _sunk = 1, _dry = 0, _gait = 0, _flare = 4, _throat = 0, _ashore = 0;
  int _spits = 0;
  uint32_t _meets = 0;

  Salamander() { _deep = DEEP; }
  HitPart *_ends[2] = {}; // its tail, its head: they leave its box as it leaps

  void settle() override { _mark = pos, Swimmer::settle(); }
  // Without a sea it declines before it saves its mask or grows parts. _meets is what fight() puts
  // back after leap() has set mask to 0.
  bool begin() override {
    if (!sea) return false;
    _swim = pos.x, _meets = mask;
    for (HitPart *&end : _ends) end = &part(18), end->touch = 0;
    return true;
  }
  double under() const { return line() + DEEP; }
  // Called on each step of the four lying states, so there only _swim moves it, and speed left
  // over from a jump can't carry it off its depth.
  void lie() { pos = {_swim, under()}, velocity = {}; }
  void embers(Vec2 at, int n, double speed, double spread) {
    PFX::sparks(*parent(), at, EMBER, {0, -1}, n, speed, spread);
  }

  void fight() override {
    announce();
    if (!in("leap")) mask = _meets;
    // hidden() waits until _sunk passes .5. After a dive it climbs from a low value, so the body
    // still shows for a moment; an eruption sets it to 1 outright and is hidden at once.
    ease(_sunk, in("wake", "swim", "boil", "swell"), in("swim") ? 3 : 9);
    ease(_dry, in("crawl", "gulp", "flare"), in("swim") ? 1 : 1 / DRIES);
    ease(_throat, in("gulp"), in("gulp") ? 1 / .7 : 2);
    switch (_state) {
    case "wake"_s:
      lie();
      then("swim", 2.2);
      break;
    case "swim"_s:
      if (foe) {
        double to = in_sea(foe.pos.x, SHORE);
        _swim = toward(_swim, to, (hurt ? 240 : 190) * rage * dt);
        direction = to > _swim ? 1 : -1;
      }
      lie();
      _gait += 6 * dt;
      if (chance(16)) embers({_swim + rnd.real(-50, 50), line()}, 1, 90, 30);
      if (up() && foe) surface();
      break;
    case "boil"_s:
    case "swell"_s:
      // The swim may have stopped short of the mark, so it hurries there during the warning. The
      // rise starts from _target and not from _swim, and so comes where the embers showed it.
      _swim = toward(_swim, in_sea(_target.x, SHORE), 400 * dt);
      lie();
      if (chance(30)) embers({in_sea(_target.x, SHORE) + rnd.real(-30, 30), line()}, 2, 200, 40);
      if (up()) in("boil") ? erupt() : leap();
      break;
    case "erupt"_s:
      if (velocity.y < 0 || pos.y < under()) break;
      _sunk = 1, _swim = in_sea(pos.x, SHORE);
      embers({pos.x, line()}, 12, 240, 60);
      _set_state("swim", 2);
      break;
    case "leap"_s:
      // The product is zero or negative once it is level with its mark or past it; from there it
      // should come straight down and not overshoot.
      if ((_target.x - pos.x) * velocity.x <= 0) stop();
      if (velocity.y > 0 && pos.y < _target.y - 10) mask = _meets; // it came up through the bank's edge
      if (landed() && mask && _state_time < .9) {
        _spits = 0, _ashore = hurt ? 5.5 : 6.5;
        play({.dust = {10, 140, 0, CRUST}, .kick = .2}, at(0, HALF));
        _set_state("crawl", 1, {"land", 0, .5});
      } else if (pos.y > max(line(), _target.y + 10)) // staggered as it leapt: it fell back in
        _set_state("dive", 3);
      else if (up())
        back();
      break;
    case "crawl"_s: crawl(); break;
    case "gulp"_s:
      brake(600);
      if (foe && up()) spit(hurt ? 5 : 3);
      break;
    case "flare"_s:
      stop();
      if (chance(30)) embers(pos + Vec2{rnd.real(-50, 50), -10}, 2, 120, 40);
      if (!up()) break;
      fire_ring(14, 240, FLARE, rnd.real(0, TAU));
      play({.kick = .2}, pos);
      _set_state("crawl", 1, {"explosion", -4, .8});
      break;
    case "dive"_s:
      if (pos.y < line() && !up()) break;
      _swim = in_sea(pos.x, SHORE);
      embers({_swim, line()}, 14, 260, 60);
      _set_state("swim", hurt ? 2.4 : 3, {"ignite", 0, .5});
      break;
    default: lost();
    }
    contact_damage = !hidden() && !in("dive"); // who rides a log over it is safe until it comes up
    // The lying states set pos by hand and need no gravity. leap() reads gravity before this line
    // runs again and gets the 1400 left by the swell, the same value that then pulls on the
    // flight; if the two differed, the lob would miss its mark.
    uses_gravity = !in("wake", "swim", "boil", "swell"), gravity = in("erupt") ? 1600 : 1400;
    for (int i : {0, 1}) {
      Vec2 end = Vec2{i ? 62. : -62, 2}.turned(rears());
      _ends[i]->put(at(end.x, end.y), !hidden());
    }
  }
  // Radians, taken from the vertical speed. In an eruption it is -1.2 while it rises at 500 px/s
  // or faster, 0 at the top and up to 1.2 on the way down. The hit parts and the picture both use
  // it.
  double rears() const {
    return in("erupt")     ? -1.2 * clamp(-velocity.y / 500, -1, 1)
      : in("leap", "dive") ? clamp(velocity.y / 900, -.7, .7)
                           : 0;
  }
  void surface() {
    if (over_sea(foe.pos.x, -10)) {
      _target = {in_sea(foe.pos.x, SHORE), line()};
      return _set_state("boil", hurt ? .9 : 1.1, {"ignite", -4, .6});
    }
    double x = measure({foe.pos.x, line() - 44}).in(foe.pos.x, size.x / 2); // a wall would push it out of its mark
    // It takes the bank on his side of the lava's middle. The mark stays at least 70 px from the
    // edge, 10 more than half its length of 120, so its box lies wholly on land.
    x = foe.pos.x < (lo + hi) / 2 ? min(x, lo - 70) : max(x, hi + 70);
    _target = {x, floor_y({x, line() - 140}, 340, line()) - HALF};
    _set_state("swell", .8, {"ignite", -4, .6});
  }
  // It starts 34 px under the line; 760 px/s against a gravity of 1600 lifts it about 180 px and
  // brings it back after about .95 s. Depth ends the state, not the second given here.
  void erupt() {
    pos = {in_sea(_target.x, SHORE), under()}, velocity = {0, -760};
    fire_ring(hurt ? 8 : 6, 260, SPARK, rnd.real(0, TAU));
    play({.kick = .25}, pos);
    _set_state("erupt", 1, {"impact", 0, .5});
  }
  void leap() {
    pos = {in_sea(_target.x, SHORE), line() - 44};
    velocity = lob_speed(_target - Vec2{0, 30} - pos, .8, gravity);
    direction = _target.x > pos.x ? 1 : -1, mask = 0;
    embers(pos, 16, 300, 50);
    play({.kick = .2}, pos);
    _set_state("leap", 2.5, {"dash", -2, .5});
  }
  void crawl() {
    if (foe) face();
    keep_range(BESIDE - 16, BESIDE, abs(dx) < BESIDE ? 100 : (hurt ? 95 : 75) * rage, 400);
    if (over_sea(pos.x + .3 * velocity.x, 20)) stop(); // it never walks back into the lava
    _gait += abs(velocity.x) * dt * .08;
    _flare -= dt * rage, _ashore -= dt * rage;
    if (_ashore <= 0) return back();
    // _flare also runs down before it is hurt, so the first ring may follow at once when that
    // happens. At least .6 s is kept on _ashore, or it would turn for the lava straight after the
    // flare.
    if (hurt && _flare <= 0) {
      _flare = 6, _ashore = max(_ashore, .6);
      return _set_state("flare", 1, {"charge_up", -2, .5});
    }
    // Unhurt and with rage 1 it lands with 6.5 s to spend: the first gulp comes below 4.6, after
    // about 1.9 s of crawling, the second below 2.8. The clock stands still during a gulp, because
    // crawl() isn't called then.
    if (!foe || _spits >= 2 || _ashore >= (hurt ? 4 : 4.6) - 1.8 * _spits) return;
    _spits++, _ashore = max(_ashore, .6);
    _set_state("gulp", .7, {"growl", -8, .7});
  }
  void spit(int n) {
    Vec2 mouth = at(64, -8);
    bool under_lintel = bool(ray(foe.pos, foe.pos - Vec2{0, ARC}, 1, {.one_way = false})); // no arc comes down there
    for (int i = 0; i < n; i++) {
      double off = i - (n - 1) / 2.;
      // Neighbouring lumps aim 70 px apart, reckoned over .9 s, and the outer ones fly steeper.
      // The clamp at 560 px/s limits the reach to about 504 px in that time.
      Vec2 arc{clamp((foe.pos.x - mouth.x + 70 * off) / .9, -560, 560), -460. - 30 * abs(i - n / 2)};
      fire(mouth, under_lintel ? aim(mouth, foe.pos).turned(.2 * off) * 380 : arc, SPIT);
    }
    _set_state("crawl", 1, {"enemy_shot", -2, .5});
  }
  void back() {
    double to = in_sea(pos.x + (pos.x < lo ? 220 : -220), SHORE);
    velocity = {(to - pos.x) / .7, -520};
    direction = to > pos.x ? 1 : -1;
    _set_state("dive", 3, {"dash", -4, .5});
  }

  // Both tests are needed: _sunk is still high when a rise begins, and the state alone would hide
  // it while it is still slipping under.
  bool hidden() const { return _sunk > .5 && in("wake", "swim", "boil", "swell"); }
  bool _blocks(const Impact &hit) override { return hidden() || Boss::_blocks(hit); }
  double _hit_mult(const Impact &hit) override {
    return Boss::_hit_mult(hit) * (in("crawl") && _dry > SOFT_AT ? 1.5 : 1);
  }
  Vec2 _tell_at() override {
    return hidden() && sea ? Vec2{in_sea(_target.x, SHORE) - pos.x, line() - pos.y} : Boss::_tell_at();
  }

  void _death_started() override {
    // The state is set directly, so hidden() turns false and the dying body is drawn whole instead
    // of as a row of spines.
    if (hidden()) pos.y = line() - HALF / 2, _state = "dive"; // what burns him to death down there brings him up
  }
  void _death_blast() override {
    Swimmer::_death_blast();
    lasting<BlackRock>(*parent(), _mark);
  }
  void _draw_body(Pen &p) override {
    if (!sea) return;
    if (hidden()) { // only its spines, and where it will come up
      Pen room = p.room();
      for (int i = 0; i < 7; i++) {
        double x = _swim + 17. * (i - 3), high = 19 - 2 * abs(i - 3) + 3 * std::sin(8 * _t + i);
        room.poly({{x - 8, line() + 4}, {x - 3 * direction, line() - high}, {x + 8, line() + 4}}, INK)
          .poly({{x - 6, line() + 4}, {x - 3 * direction, line() + 3 - high}, {x + 6, line() + 4}}, CRUST)
          .line({x - 3 * direction, line() + 4 - high}, {x - 1, line() - 4}, BLOTCH, 2);
      }
      if (in("boil", "swell")) {
        double x = in_sea(_target.x, SHORE), k = mod(3 * _t, 1.);
        room.halo({x, line()}, 44, fade(EMBER, .5)).arc({x, line() + 2}, 14 + 30 * k, PI, TAU, fade(EMBER, 1 - k), 3);
        if (in("swell")) floor_mark(*this, _target + Vec2{0, HALF}, size.x / 2, _tell_k(), BLOTCH);
      }
      return;
    }
    // A factor of 3.9 instead of 4 keeps a full _dry of 1 at step 3, the last one the painter is
    // made for. The steps change near .26, .51 and .77.
    int dry = int(3.9 * _dry);
    bool glows = in("flare", "erupt");
    Color skin = mix(darken(SLAG, .2), ASH, .2 * dry);
    if (glows) p.halo({}, 90, fade(BLOTCH, .35));
    Pen q = p.turned({}, rears());
    std::vector<Vec2> tail;
    // The sway grows with i from nothing at the root, so the tail stays joined to the body.
    for (int i = 0; i <= 5; i++) tail.push_back({-50. - 13 * i, 4 + 1.4 * i * std::sin(.7 * _gait + .7 * i + 2 * _t)});
    sinew(q, tail, 26, 3, skin);
    for (int i = 1; i < 5; i++) q.disc(tail[size_t(i)], 4 - .6 * i, mix(BLOTCH, ASH, .24 * dry));
    auto leg = [&](int i, bool far) {
      double step = 8 * std::sin(_gait + 2.1 * i + (far ? PI : 0));
      Vec2 hip{-40. + 32 * i, 8}, foot{hip.x + 7 + step, HALF - 2 - max(step, 0) * .4};
      Color c = far ? darken(skin, .3) : skin;
      sinew(q, {hip, {hip.x - 4, 14}, foot}, 10, 6, c);
      for (int j = 0; j < 3; j++) q.line(foot + Vec2{0, 0}, foot + Vec2{4. + 3 * j, 2. - j}, INK, 2);
    };
    for (int i = 0; i < 3; i++) leg(i, true);
    if (_throat > .05)
      q.disc({54, 16}, 8 + 10 * _throat, INK)
        .disc({54, 16}, 6 + 10 * _throat, mix(BLOTCH, EMBER, _throat))
        .halo({54, 16}, 24, fade(EMBER, .5 * _throat));
    q.blit("salamander", {dry, in("gulp") && _state_time < .25, glows}, paint_body);
    for (int i = 0; i < 3; i++) { // gills
      double sway = 3 * std::sin(4 * _t + i);
      Vec2 root{30. + 3 * i, -10. + 6 * i}, tip = root + Vec2{-20. + 3 * i, -19. + 9 * i + sway};
      q.limb({root, mix(root, tip, .5) - Vec2{0, 4}, tip}, 6, 3, INK)
        .limb({root, mix(root, tip, .5) - Vec2{0, 4}, tip}, 3, 1, BELLY)
        .disc(tip, 3, EMBER);
    }
    for (int i = 0; i < 3; i++) leg(i, false);
  }
};
const Rows<BossRow> here{boss<Salamander>(SHEET)};
// The test of the key leaves the marks of other bosses alone.
const Rows<AfterBoss> rock{{"black rock", 6, NEXT_VISIT, [](Level &l, const BossMark &m) {
                              if (m.id == SHEET.key) lasting<BlackRock>(l, m.at);
                            }}};
} // namespace
