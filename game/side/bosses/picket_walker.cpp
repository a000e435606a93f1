// The Picket Walker: shells on marked ground, a laser along a line that can be seen, and strides with its guns firing.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color BLUE = "#5aa0e0", PLATE = "#d4dae2", MARKED = "#ff5a4a", METAL = "#56607a", LAMP = "#ffd0c0";
// FEET is half the 100 px box height. LOCKS is the time left in the laser state when the aim stops
// following him.
constexpr double FEET = 50, FLIGHT = 1, APART = 110, LOCKS = .35;
const ShotSpec SHELL{.lifetime = 1.6, .color = mix(BLUE, PLATE, .3), .accent = MARKED, .radius = 7, .fall = 900},
  BOLT{.lifetime = 1.6, .color = "#ff7a5a", .accent = "#fff0d0", .radius = 6},
  ROUND{.lifetime = 1.6, .color = BLUE, .accent = PLATE, .radius = 4};

const Sheet SHEET{.key = "picket_walker",
  .boss_name = "Picket Walker",
  .max_hp = 64,
  .size = {56, 100},
  .color = PLATE,
  .burst_color = BLUE,
  .death_line = "UNIT DISABLED. FAULT REPORT FILED FOR THE DUTY OFFICER.",
  .death_speech = true,
  .gravity = 1600,
  .start = {"wake", 1.4},
  .head = {22, 26},
  .tells = {{"mortar", .95}, {"laser", .6}},
  .blast = {8, {}, {14, 24}, BLUE, "#ffb060", {80, 90}},
  .wilt = {.6, .62, .68}};

// It looks to the left.
Canvas paint_hull(const int *k) { // its lamp, 0 to 2; whether its tubes have just fired
  Ramp plate_ = material_ramp(PLATE), metal = material_ramp(METAL), blue = hue_ramp(BLUE, 5);
  Canvas c(116, 84, {62, 50});
  // Shades and outlines one piece by itself before laying it on the hull, so later pieces cover
  // earlier ones with their own edges. part has no origin of its own, hence the shift by minus the
  // hull's.
  auto solid = [&](const std::vector<Vec2> &points, const Ramp &ramp, int seed) {
    Canvas mask(116, 84, {62, 50}), part(116, 84);
    mask.poly(points, INK);
    plate(part, mask, ramp, {.grain = .15, .seed = seed});
    c.put(part.outline(INK), -62, -50);
  };
  for (int i = 0; i < 3; i++) { // tubes, on its back
    int x = 12 + 8 * i;
    c.rect(x, -39, 6, 12, metal[3])
      .rect(x, -39, 2, 12, metal[5])
      .rect(x, -40, 6, 3, k[1] ? Color("#ffd080") : Color("#0c1220"));
  }
  solid({{9, -29}, {38, -29}, {40, -13}, {8, -13}}, plate_, 2);
  c.rect(10, -24, 28, 4, "#e0a020").rect(10, -24, 28, 1, "#ffd060");
  for (int x = 12; x < 38; x += 7) c.line({x * 1., -20}, {x + 3., -24}, INK, 2);
  solid({{-32, -8}, {-22, -20}, {18, -21}, {31, -12}, {31, 6}, {17, 18}, {-17, 17}, {-33, 5}}, plate_, 3);
  c.rect(-31, 1, 62, 4, BLUE).rect(-31, 1, 62, 1, blue[4]).rect(-31, 4, 62, 1, blue[1]);
  for (int x : {-9, 14}) c.line({x * 1., -19}, {x * 1., 0}, plate_[1]).line({x + 1., -19}, {x + 1., 0}, plate_[5]);
  for (auto [x, y] : {std::array{-5, -15}, {10, -15}, {18, -9}, {27, -6}, {-13, 11}, {12, 11}, {24, 8}})
    c.rect(x, y, 2, 2, plate_[1]).set_px(x, y, plate_[5]);
  for (int i = 0; i < 4; i++) c.rect(17 + 3 * i, 8, 2, 5, "#20283a"); // slits
  c.stamp({"XXX.X.X", "X.X.X.X", "XXX.XXX", "X.....X", "X.....X"}, {{'X', blue[2]}}, -4, -11);
  solid({{-36, -9}, {-20, -15}, {-15, -5}, {-34, 0}}, {"#0c1220", "#162238", "#22344e", "#2e4668"}, 5);
  // 0 is a dead lamp, 1 the usual blue, 2 the bright and larger one of the laser.
  Color lamp = k[0] ? k[0] > 1 ? LAMP : Color(blue[4]) : Color("#2a3a50");
  c.disc(-28, -6, k[0] > 1 ? 3.4 : 2.6, lamp).rect(-25, -8, 7, 1, lamp);
  if (k[0]) c.rect(-29, -7, 1, 1, Color{});
  for (int y : {12, 18})
    c.rect(-40 + (y - 12), y, 26, 4, metal[3])
      .rect(-40 + (y - 12), y, 26, 1, metal[5])
      .rect(-41 + (y - 12), y - 1, 3, 6, metal[1]);
  return c.outline(INK);
}
Canvas paint_foot(const int *k) { // whether it is the far one
  Canvas c(44, 24, {22, 10}), mask(44, 24, {22, 10});
  mask.poly({{-17, 5}, {-10, -3}, {8, -4}, {14, 3}, {14, 8}, {-17, 8}}, INK);
  plate(c, mask, material_ramp(k[0] ? darken(PLATE, .35) : darken(PLATE, .08)), {.grain = .2, .seed = 2});
  return c.rect(-17, 6, 32, 3, "#20283a").rect(-8, 0, 12, 1, BLUE).outline(INK);
}

// From wake or rest it goes into mortar, laser or stride, and these lead back to rest.
// next_attack() prepares what the chosen state uses up: the targets and their marks, the number of
// bolts, or the delay of the guns.
struct PicketWalker : Boss {
  std::vector<double> _targets; // in the order in which they are shelled
  double _next = 0, _tread = 0, _guns = 0, _recoil = 0, _squat = 0, _dish = 0, _puff = 0, _steps = 0;
  int _bolts = 0;
  Vec2 _aim;
  bool _locked = false;

  // This must match the picture: the hull is drawn at y -16 with its lamp 6 px higher, and sinks
  // 10 px in a full squat. The shot and the sight line both start here.
  Vec2 eye() const { return at(28, -22 + 10 * _squat); } // its lamp
  Vec2 pod() const { return at(-22, -50 + 10 * _squat); }

  void fight() override {
    announce();
    ease(_recoil, 0, 30), ease(_puff, 0, 4);
    ease(_squat, in("mortar"), 4);
    _dish += (in("laser") ? 4 : 1.4) * dt;
    if (!in("stride")) brake(1200);
    switch (_state) {
    case "wake"_s:
    case "rest"_s:
      face();
      if (up()) next_attack();
      break;
    case "mortar"_s:
      // _next does not run until the wind-up is over, and starts at 0, so the first shell leaves
      // at once and the others .12 apart, faster with rage.
      if (!up() || (_next -= dt * rage) > 0) break;
      if (_targets.empty()) return _set_state("rest", .8);
      _next = .12;
      shell(_targets.back());
      _targets.pop_back();
      break;
    case "laser"_s:
      if (_state_time > LOCKS) {
        // The aim closes a share of its distance to him: at 60 frames a second a twelfth per
        // frame. The min keeps a long frame from carrying it past him.
        if (foe) _aim = mix(_aim, foe.pos, min(5 * dt, 1));
        // Clearing _locked here lets the lock's sound play again for a second bolt; the exchange
        // below plays it once per lock.
        direction = _aim.x > pos.x ? 1 : -1, _locked = false;
      } else if (!std::exchange(_locked, true))
        play({.snd = {{"charge_ready", -4, 1.5}}}, pos);
      if (!up()) break;
      fire(eye(), aim(eye(), _aim) * 820, BOLT);
      _recoil = 6;
      play({.snd = {{"charge_shot", -4, 1.3}}, .kick = .1}, eye());
      // When hurt it fires two bolts. The second charge lasts .9 instead of 1.3, so the aim
      // follows him for .55 and then holds still for LOCKS.
      if (--_bolts > 0)
        _set_state("laser", .9);
      else
        _set_state("rest", .8);
      break;
    case "stride"_s:
      velocity.x = 150 * rage * direction;
      _steps += 6 * rage * dt;
      if (due(_tread, dt * rage, .5))
        play({.snd = {{"step", -4, .5}}, .dust = {4, 50, 0, "#8a8a90"}}, pos + Vec2{0, FEET});
      if (foe && in_sight() && due(_guns, dt * rage, .55)) burst();
      // The last test is true within 50 px of the arena's edge if it is heading outward. With the
      // edge at 0, x = 30 and direction -1 it gives (50 - 30) * -1 = -20 and stops it; with
      // direction 1 it may walk on.
      if (up() || blocked() || (arena.in(pos.x, 50) - pos.x) * direction < 0) _set_state("rest", .7);
      break;
    default: lost();
    }
    // A stride starts with 2.4 on the clock, so this covers its first .6.
    spare(in("stride") && _state_time > 1.8); // who stands at its feet sees it set off
  }
  void next_attack() {
    face();
    switch (State(in_sight(40) ? any({{"mortar"}, {"laser"}, {"stride"}}) : "stride")) { // into the picture first
    case "mortar"_s: {
      int n = hurt ? 5 : 3;
      _targets.clear(), _next = 0;
      // Three targets lie around him at -110, 0 and 110 px, each moved by up to 16, then held 30
      // px inside the arena.
      for (int i = 0; i < n; i++)
        _targets.push_back(arena.in(foe.pos.x + (i - (n - 1) / 2.) * APART + rnd.real(-16, 16), 30));
      rnd.shuffle(_targets);
      // shell() takes targets from the back of the shuffled list, so mark i belongs to target n -
      // 1 - i. Its wait adds the wind-up, i gaps of .12 and the flight: 1.95, 2.07 and 2.19 s at
      // rage 1. Change these numbers together with those in fight().
      for (int i = 0; i < n; i++)
        marks.push_back({.at = {_targets[size_t(n - 1 - i)], arena.floor},
          .wait = (.95 + .12 * i) / rage + FLIGHT,
          .half = 18,
          .kind = -1});
      return _set_state("mortar", .95, {"door", -6, .6});
    }
    case "laser"_s:
      _bolts = hurt ? 2 : 1, _aim = at(300, 40), _locked = false;
      return _set_state("laser", 1.3, {"charge_up", -8, 1.2});
    default: _guns = .5, _set_state("stride", 2.4, {"switch", -6, .5});
    }
  }
  void shell(double x) {
    lob(pod(), {x, arena.floor - 6}, FLIGHT, SHELL);
    // The mark is found by exact comparison, which works because its x was copied from the same
    // target without arithmetic. Its wait is then set anew, counted from the mark's own clock at
    // the moment of firing.
    for (Mark &m : marks) // from now on it comes down, whatever befalls the walker
      if (m.at.x == x) m.loose = true, m.wait = m.t + FLIGHT * (1 + hurry);
    _puff = 1;
    play({.snd = {{"blaster", -4, .5}}, .smoke = {4, 30, 0, "#c8ccd4"}}, pod());
  }
  void burst() {
    Vec2 from = at(38, 2), way = aim(from, foe.pos);
    // Two rounds at the same speed, one 18 px ahead of the other, fly as a pair in line. The
    // caller has checked that there is a foe.
    for (double ahead : {0., 18.}) fire(from + way * ahead, way * 380, ROUND);
    play({.snd = {{"blaster", -6, 1.2}}}, from);
  }
  // It is fully squat from k = 2/3 on, which lowers the hull and bends the knees in _draw_body.
  void _death_shudder(double k) override { Boss::_death_shudder(k), _squat = min(1.5 * k, 1); }

  void _draw_body(Pen &p) override {
    // stride is 0 or 1 and scales the steps, so the feet stand still in other states. The hull
    // bobs at twice the rate of the legs, once for each foot.
    double stride = in("stride") && !_dying,
           sink = 10 * _squat + (stride ? 1.5 * std::sin(2 * _steps) : .8 * std::sin(2 * _t));
    Vec2 hull{-_recoil, -16 + sink};
    auto leg = [&](bool far) { // its knees bend backward
      double a = _steps + (far ? PI : 0), step = stride * 17 * std::sin(a), lift = stride * 9 * max(std::cos(a), 0);
      // The hip hangs on the hull but the ankle is measured from the ground, so a squat lowers the
      // body while the feet stay put and the knee gives way backward.
      Vec2 hip = hull + Vec2{far ? 2. : -8, 14}, ankle{(far ? 6. : -4) + step, FEET - 9 - lift},
           knee = mix(hip, ankle, .5) + Vec2{-16 - 5 * _squat, -2 + 3 * _squat};
      Color steel = darken(METAL, far ? .35 : 0), armour = darken(PLATE, far ? .35 : .05);
      p.limb({hip, knee}, 13, 10, INK)
        .limb({hip, knee}, 10, 7, armour)
        .limb({knee, ankle}, 9, 7, INK)
        .limb({knee, ankle}, 6, 4, steel);
      p.line(mix(knee, ankle, .2) + Vec2{1, 0}, mix(knee, ankle, .8) + Vec2{1, 0}, lighten(steel, .3));
      p.disc(knee, 6.5, INK).disc(knee, 5, steel).disc(knee, 2.2, far ? darken(BLUE, .3) : lighten(BLUE, .3));
      p.blit("picket_foot", {far}, paint_foot, ankle + Vec2{2, 2});
    };
    leg(true);
    // The dish turns.
    double turn = std::cos(_dish), wide = max(2, 15 * abs(turn));
    Vec2 mast = hull + Vec2{-4, -40};
    p.line(hull + Vec2{-4, -16}, mast, INK, 5).line(hull + Vec2{-4, -16}, mast, METAL, 3);
    // The dish is a flat disc seen from the side: its width follows the cosine of its turn, never
    // under 2 px, and the sign of the sine tells whether the bright face or the dark back shows.
    p.blob(mast, {wide + 1.5, 8.5}, INK)
      .blob(mast, {wide, 7}, std::sin(_dish) > 0 ? Color("#f4f8fc") : darken(PLATE, .3));
    if (wide > 5 && std::sin(_dish) > 0) p.blob(mast, {wide - 4, 4}, darken(PLATE, .15)).disc(mast, 1.5, BLUE);
    p.blit("picket_walker", {in("laser") ? 2 : !_dying, _puff > .3}, paint_hull, hull);
    leg(false);
    if (in("laser") && !_dying) draw_sight(p.room());
  }
  void draw_sight(const Pen &room) {
    Vec2 way = aim(eye(), _aim), end = eye() + way * 1400;
    if (auto rock = ray(eye(), end, 1, {.one_way = false})) end = rock->at;
    // Once locked, the line blinks ten times a second.
    if (_locked && int(20 * _t) % 2) return;
    Color c = _locked ? Color("#fff4e0") : fade(MARKED, .75);
    room.line(eye(), end, c, _locked ? 2 : 1).rect({end.x - 2, end.y - 2, 4, 4}, c).halo(eye(), 12, fade(MARKED, .5));
  }
};
const Rows<BossRow> here{boss<PicketWalker>(SHEET)};
} // namespace
