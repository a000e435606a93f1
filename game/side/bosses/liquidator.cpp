// The Liquidator: a grab on two cables, under a trolley that runs along the roof. It stamps where its lens has looked,
// sweeps the floor, drops crates that then stand in the way, and has a magnet for those who keep away.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/floor_marks.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Color PAINT = "#d8a030", LENS = "#ff3a3a", MAGNET = "#7ac8ff", WOOD = "#9a7040", SPARKS = "#ffe080";
// low() keeps the grab's middle 59 px above the floor, and arena.in(..., END) keeps the trolley's
// middle 83 px from either wall. Sway is added after that clamp, so the grab itself may swing
// nearer to a wall.
constexpr double END = 83, BOTTOM = 59; // of the trolley's way, from each wall; of the grab, below its middle
constexpr double LETS_DOWN = 120;       // px from where its sweep begins
// The landing mark waits for the aiming time plus this, so it has to agree with how long a crate
// takes from let_go() to the floor.
constexpr double CRATE_FALLS = .3;      // seconds
constexpr Vec2 EYE{0, -27}, CRATE_SIZE{56, 48};
const ShotSpec WAVE{.lifetime = 2.6, .color = "#ffd27a", .radius = 8},
  SPLINTER{.lifetime = 1.2, .color = "#ffc070", .radius = 5, .from_player = false};

const Sheet SHEET{.key = "liquidator",
  .boss_name = "The Liquidator",
  .max_hp = 84,
  .size = {140, 120},
  .color = "#b08a3a",
  .burst_color = "#ffc050",
  .death_line = "Asset value: nil. Recovery suspended. Notify the receivers. Notify the receivers. Notify the",
  .death_speech = true,
  .flies = true,
  .death_sound = "machine_death",
  .start = {"track", 1.4},
  .head = {0, 27},
  .tells = {{"appraise", .95}, {"sweep_tell", .6}, {"magnet", 1}, {"crate_aim"}},
  .blast = {10, {20, 80}, {14, 30}, "#ffc050", "#ff7a3a"},
  .probe = {.up = 1200},
  .slides = false};

// Only pixels already filled are painted, so the stripes keep to the plate's outline. The slant
// comes from i + j: row 0 is paint in columns 0 to 5, row 1 in columns 0 to 4, one further left
// with each row.
void hazard_band(Canvas &c, int x, int y, int w, int h) {
  for (int j = 0; j < h; j++)
    for (int i = 0; i < w; i++)
      if (c.filled(x + i, y + j)) c.set_px(x + i, y + j, mod(i + j, 12) < 6 ? PAINT : Color("#1e1a20"));
}
Canvas paint_trolley(const int *k) { // how its wheels stand
  Ramp steel = PIX::ramp_colors("metal"), paint = material_ramp(darken(PAINT, .12));
  Canvas c(164, 60, {82, 30}), mask(164, 60, {82, 30});
  for (int x : {-56, -28, 28, 56}) {
    c.disc(x, -16, 9, steel[1]).disc(x, -16, 7, steel[3]).disc(x, -16, 3, steel[5]);
    // The spoke runs right through the hub, so four steps of an eighth turn are the whole cycle: a
    // fifth step would look like the first.
    c.line(Vec2{x, -16} - polar(k[0] * PI / 4, 6), Vec2{x, -16} + polar(k[0] * PI / 4, 6), steel[1]);
  }
  mask.poly({{-70, -10}, {70, -10}, {64, 12}, {-64, 12}}, INK);
  plate(c, mask, paint, {.grain = .3, .seed = 3});
  hazard_band(c, -66, 5, 132, 6);
  c.rect(-24, 12, 48, 12, steel[2]).rect(-24, 12, 48, 1, steel[4]);
  for (int i = 0; i < 8; i++) c.rect(-22 + 6 * i, 14, 3, 9, steel[4]);
  for (int x : {-62, 55}) c.rect(x, -6, 7, 7, "#ff6a3a").rect(x, -6, 3, 2, "#ffd0b0");
  return c.outline("#140e14");
}
Canvas paint_grab(const int *k) { // how open its claws are, 0 to 2; its lens is lit; its magnet is on
  Ramp steel = PIX::ramp_colors("metal"), paint = material_ramp(darken(PAINT, .1));
  Canvas c(196, 150, {98, 70});
  // Each part is outlined on a canvas of its own before it is laid on the grab, so parts that
  // overlap keep a dark edge between them. The outline at the end goes round the whole only.
  auto solid = [&](const std::vector<Vec2> &points, const Ramp &ramp, int seed) {
    Canvas mask(196, 150, {98, 70}), part(196, 150);
    mask.poly(points, INK);
    plate(part, mask, ramp, {.grain = .3, .seed = seed});
    c.put(part.outline("#140e14"), -98, -70);
  };
  // Half-turns of the claw by frame: .12, .42 and .72 radians. The lower bone turns back by .6
  // less this, so a shut claw hooks inward by .48 and a wide one leans outward by .12.
  double spread = .12 + .3 * k[0];
  for (int s : {-1, 1}) // two claws of two fingers
    for (int j : {1, 0}) {
      Vec2 root{s * (20. + 26 * j), 10}, knee = root + Vec2{0, 30}.turned(-s * (spread + .12 * j)),
                                         tip = knee + Vec2{0, 26}.turned(s * (.6 - spread));
      Canvas mask(196, 150, {98, 70}), part(196, 150);
      mask.limb({root, knee, tip}, {17, 14, 6}, INK);
      dome(part, mask, j ? material_ramp("#5a5a66") : material_ramp("#7e7e8c"), 7, {.grain = .25, .seed = 5 + j});
      c.put(part.outline("#140e14"), -98, -70);
      c.disc(int(knee.x), int(knee.y), 4, steel[1]).disc(int(knee.x) - 1, int(knee.y) - 1, 2, steel[5]);
    }
  c.rect(-50, 4, 100, 11, steel[1]); // the coil
  for (int i = 0; i < 12; i++)
    c.rect(-47 + 8 * i, 5, 6, 9, k[2] ? (i % 2 ? MAGNET : lighten(MAGNET, .5)) : Color(steel[i % 2 ? 2 : 3]));
  solid({{-22, -64}, {22, -64}, {26, -48}, {-26, -48}}, material_ramp("#6a6a76"), 2);
  fill_ball(c, {0, -57}, {9, 9}, {steel[1], steel[2], steel[3], steel[4], steel[5]}, .1);
  c.disc(0, -57, 3, steel[1]);
  solid({{-58, -50}, {58, -50}, {66, -36}, {66, -6}, {56, 5}, {-56, 5}, {-66, -6}, {-66, -36}}, paint, 7);
  hazard_band(c, -60, -5, 120, 9);
  for (int s : {-1, 1}) {
    c.rect(s > 0 ? 34 : -56, -38, 22, 14, steel[1]);
    for (int i = 0; i < 3; i++) c.rect(s > 0 ? 36 : -54, -36 + 4 * i, 18, 2, "#d8d0c0");
    for (int y : {-45, -14}) c.rect(s * 60 - 1, y, 3, 3, paint[1]).set_px(s * 60 - 1, y, paint[5]);
  }
  Color lens = k[1] ? LENS : darken(LENS, .38);
  c.disc(0, -27, 18, "#1a1018")
    .disc(0, -27, 16, steel[3])
    .disc(0, -27, 14, "#1a1018")
    .disc(0, -27, 12, darken(lens, .4))
    .disc(0, -27, 8, lens)
    .disc(0, -27, 4, lighten(lens, k[1] ? .7 : .25))
    .rect(-7, -34, 4, 3, Color{});
  return c.outline("#140e14");
}
Canvas paint_crate(const int *) {
  Ramp wood = material_ramp(WOOD), steel = PIX::ramp_colors("metal");
  Canvas c(56, 48);
  // Every eighth row is a dark seam, which makes six planks of the 48 rows. Odd planks are .12
  // lighter, and all darken a little toward the right.
  for (int y = 0; y < 48; y++)
    for (int x = 0; x < 56; x++)
      c.set_px(x, y,
        y % 8 == 0 ? wood[1]
                   : pick(lit(wood), .62 + (y / 8 % 2 ? .12 : 0) - .2 * PIX::snoise(x, y, 7, 5) - x * .003, x, y));
  // A brace from the lower left corner to the upper right, in whole numbers: column 0 starts at
  // row 47, column 55 at 47 - 47 = 0.
  for (int i = 0; i < 56; i++) c.rect(i, 47 - i * 48 / 56, 1, 4, wood[2]).rect(i, 46 - i * 48 / 56, 1, 1, wood[5]);
  c.rect(8, 20, 40, 8, PAINT).rect(8, 28, 40, 1, "#8a5a18").rect(8, 20, 40, 1, lighten(PAINT, .4));
  for (int i = 0; i < 6; i++) c.rect(12 + 6 * i, 23, 4, 2 + i % 2, "#2a2228");
  for (int x : {0, 48})
    for (int y : {0, 40}) c.rect(x, y, 8, 8, steel[3]).rect(x, y, 8, 1, steel[5]).rect(x + 3, y + 3, 2, 2, steel[5]);
  c.rect(0, 0, 56, 2, steel[4]).rect(0, 46, 56, 2, steel[2]);
  return c.outline("#140e14");
}

// It falls, crushes, and then is ground to stand on until it breaks.
struct Crate : Mover, Hittable {
  // Seconds left, counted from the moment it is let go, the fall included.
  double life = 9;
  // At rest on something; has already struck the player, which it may do once; throws splinters
  // when it breaks.
  bool lies = false, crushed = false, bursts = false;
  Crate() {
    // Being on the layer it also collides with, a crate can rest on another, and the ray in
    // borne() finds floor and crates alike.
    layer = mask = 1, z = 1, moves = true;
    shapes = {Shape::box(CRATE_SIZE.x, CRATE_SIZE.y)};
  }
  void enter() override;
  void step(double dt) override {
    // smash() frees the crate, so nothing may follow it in this step.
    if ((life -= dt) <= 0) return smash();
    // Support is tested anew in each step. When the crate below breaks, this one stops lying and
    // falls again by the same rules.
    if (lies && borne()) return;
    lies = false;
    velocity.y = min(velocity.y + 1700 * dt, 900);
    // Before the move, so that he is out of the way when the crate slides down to where he stood.
    crush();
    slide(dt);
    if (!on_floor) return;
    lies = true, velocity = {};
    // A bad landing breaks it at once: too near another crate, too high on a pile, or with nothing
    // under its middle. Clearing bursts first keeps this break free of splinters.
    if (shuts_in() || !borne()) return bursts = false, smash(); // whoever dodged it has had no sign of more
    play(
      {.snd = {{"land", 0, .6}, {"impact", -8, .7}}, .dust = {8, 90, 0, "#8a8070", {0, CRATE_SIZE.y / 2}}, .kick = .12},
      pos);
  }
  bool borne() const { // under its middle, not by a corner only
    // The ray is 28 px long: half the crate's height, 24, and 4 of slack.
    return bool(ray(pos, pos + Vec2{0, CRATE_SIZE.y / 2 + 4}, 1, {.skip = this}));
  }
  bool shuts_in() const; // no room is left for him beside it, or the pile is too high to jump over
  void crush() {         // and he is pushed out to his side
    Player *p = player();
    Vec2 d = p ? p->pos - pos : Vec2{};
    // He must be below its middle by less than 46 px and within 36 px to the side, and the crate
    // must be falling at 120 or more. From rest it needs about .07 seconds for that.
    if (!p || crushed || velocity.y < 120 || abs(d.x) >= 36 || d.y <= 0 || d.y >= 46) return;
    crushed = true;
    p->hurt(2, pos);
    // He ends 42 px from its middle, clear of its half width of 28. At 10 px to the right he is
    // moved 32 further right; exactly in the middle he also goes right.
    p->shift({(d.x < 0 ? -1 : 1) * (42 - abs(d.x)), 0});
  }
  void take_hit(const Impact &hit) override {
    // Plain shots leave it whole; a charged one breaks it.
    if (hit.charged) smash();
  }
  void smash() {
    // Old age, a charged hit, the sweep and the stamp can all break a crate, so a second call on
    // one that is already freed must do nothing.
    if (freed()) return;
    Node &room = *parent();
    play({.snd = {{"impact", -4, 1.1}}}, pos);
    PFX::debris(room, pos, WOOD, 10, 220, 600, true), PFX::debris(room, pos, "#5a5a62", 4, 160, 600);
    // Six splinters in steps of PI / 5 from straight left, over the top, to straight right. None
    // goes down into the floor.
    for (int i = 0; bursts && i < 6; i++) ::fire(room, pos, polar(-PI + i * PI / 5, 260), SPLINTER);
    free();
  }
  // In its last 1.5 seconds the tint changes every tenth of a second, as a warning that it is
  // about to break.
  void draw(Draw &d) override {
    Pen p(d, *this);
    p.blit(
      "freight_crate", {}, paint_crate, {}, 0, life < 1.5 && int(10 * life) % 2 == 0 ? Color{1.4, .7, .6} : Color{});
  }
};
Group<Crate> crates{"freight_crate"};
// Defined down here because it needs the group, which in turn needs the finished type. The boss
// and shuts_in() find crates through this group only.
void Crate::enter() { crates.join(*this); }
bool Crate::shuts_in() const {
  for (Crate *c : crates) {
    if (c == this || !c->lies) continue;
    // gap is the free space between the two sides. A lying crate 70 px away leaves 14, under the
    // 26 he needs, so the new one breaks if they are at about the same height. With no gap they
    // share a column: one crate lies 48 px lower and is allowed, a second lies 96 lower, beyond
    // the limit of 72.
    double gap = abs(c->pos.x - pos.x) - CRATE_SIZE.x, below = c->pos.y - pos.y;
    if (gap > 0 ? gap < 26 && abs(below) < CRATE_SIZE.y / 2 : below > 1.5 * CRATE_SIZE.y) return true;
  }
  return false;
}

// A state machine over a few numbers: states change the trolley's place, the cable's length and
// the swing, and hang() turns these into pos at the end of each step. From "track" next_attack()
// picks a sweep, a round of crates, a stamp, or the magnet, which leads into a stamp. All of them
// come back to "track".
struct Liquidator : Boss {
  // _rail is the trolley's height in the room, and 0 means not yet set up. _x and _v are the
  // trolley's place and speed, _drop the length let down from the rail, _sway and _sway_v the
  // grab's swing to the side. _claw and _magnet are eased for drawing, and _magnet also scales the
  // pull.
  double _rail = 0, _x = 0, _v = 0, _drop = 90, _sway = 0, _sway_v = 0, _claw = 0, _magnet = 0, _grind = 0, _goal = 0;
  // Which way it sweeps, and how many stamps and crates are still to come in the present attack.
  int _dir = 1, _stamps = 0, _crates = 0;
  bool _carries = false;

  // Both heights are lengths below the rail, not places in the room. With the rail at 100 and the
  // floor at 600, mid() is 210 and low() is 441.
  double mid() const { return (arena.floor - _rail) * .42; }
  double low() const { return arena.floor - _rail - BOTTOM; }

  void settle() override { // at the end far from him
    // Until this has run, _rail is 0, and begin() and _draw_body() both take that as a sign to do
    // nothing. The arena has to be measured first, since the rail hangs from its roof.
    later(*this, [this] {
      mask = 0, arena = measure(pos, SHEET.probe);
      _rail = arena.roof + 26;
      _x = player() && player()->pos.x > arena.middle() ? arena.left + END : arena.right - END;
      pos = {_x, _rail + _drop};
    });
  }
  bool begin() override { // it waits there until somebody is well inside
    if (!_rail) return false;
    // A foe less than 220 px from either wall keeps it waiting, but only while _t is below 2; then
    // it begins anyway.
    if (!foe || (min(foe.pos.x - arena.left, arena.right - foe.pos.x) < 220 && _t < 2)) return false;
    flash_lens();
    return true;
  }
  void run_to(double x, double most) {
    // The wanted speed is four times the distance, up to the limit, so the trolley slows as it
    // arrives: 30 px away it wants 120 px a second. Each change of speed kicks the grab the
    // opposite way.
    double want = clamp(4 * (arena.in(x, END) - _x), -most, most), was = _v;
    _v = toward(_v, want, 1400 * dt);
    _sway_v -= .012 * (_v - was) / dt;
    _x += _v * dt;
  }
  void lower(double to, double speed) { _drop = toward(_drop, to, speed * dt); }
  void flash_lens() {
    PFX::sparkle(*parent(), pos + EYE, LENS, 6, 10);
    play({.snd = {{"charge_ready", -6, 1.6}}}, pos);
  }

  void fight() override {
    announce();
    // These become frames when drawn: 1 rounds to the widest, .6 to the middle one, and .2 is
    // still shut.
    double claw = in("sweep_tell", "sweep", "crate_fetch", "stuck") ? 1 : in("magnet") ? .6 : in("track") ? .2 : 0;
    ease(_claw, claw, 5);
    ease(_magnet, in("magnet"), 3);
    spare(in("stuck"), in("sweep", "stamp") ? 2 : 1); // then it lies open, and nothing in it moves
    double x = foe.pos.x;
    switch (_state) {
    case "track"_s:
      lower(mid() - 20, 360); // over whoever stands on a crate
      if (foe) run_to(x, 200);
      if (up()) next_attack();
      break;
    case "sweep_tell"_s:
      run_to(_goal, 520);
      lower(abs(_x - _goal) < LETS_DOWN ? low() : mid() - 20, 700); // or it would come down on whom it hung over
      // The wait goes on until it is at the end of its way and also down, so the sweep can't begin
      // in mid-air. Only then is then() asked at all.
      if (abs(_x - _goal) >= 6 || abs(_drop - low()) >= 2) break;
      grind();
      if (then("sweep", 4, {"dash", 0, .5})) play({.kick = .15}, pos);
      break;
    case "sweep"_s:
      // Moved directly, not by run_to(), so it neither speeds up nor slows down on the way.
      _x += _dir * 470 * rage * dt;
      grind();
      smash(102, 120);
      // The sweep ends by place, not by time. As long as clamping changes nothing it is still on
      // its way; the first step past the end makes the two differ, and hang() then puts it back.
      if (_x == arena.in(_x, END)) break;
      _v = 0, _sway_v += 260 * _dir;
      play(
        {.snd = {{"impact", 0, .6}}, .sparks = {12, 220, 120, SPARKS, {_dir * 78, 10}, {-_dir, -.5}}, .kick = .3}, pos);
      // The state changes before hang() runs, so the swing given just above is kept. In "sweep" it
      // would be set to zero.
      _set_state("track", .9);
      break;
    case "crate_fetch"_s: // up to the rail
      lower(40, 600);
      // The timer counts only once the grab is up at the rail, so a crate can't be fetched
      // halfway.
      if (_drop > 41 || !then("crate_aim", .75, {"plink", -4, .5})) break;
      _carries = true;
      // The wait covers the aiming and the fall: 1.05 seconds at a rage of 1, .9 at 1.25. let_go()
      // marks it loose when the crate leaves.
      marks.push_back({.at = {pos.x, arena.floor}, .wait = .75 / rage + CRATE_FALLS, .half = 36, .kind = -1});
      break;
    case "crate_aim"_s:
      lower(mid() - 60, 500);
      // Aims a quarter second ahead of him: at 400 and running at 200, he is met at 450.
      if (foe) run_to(x + .25 * foe.velocity.x, 340);
      // The mark follows the grab, swing included, because the crate drops from pos and not from
      // the trolley.
      if (!marks.empty()) marks.back().at.x = pos.x;
      if (!up()) break;
      let_go();
      // With three crates the count goes 2, 1, 0: it fetches twice more and then returns to
      // "track".
      --_crates > 0 ? _set_state("crate_fetch", .25) : _set_state("track", 1);
      break;
    case "appraise"_s:
      lower(mid() - 80, 400);
      // The state's time counts down, so it follows him until .28 is left and then holds still.
      // That gives him the moment to step out from under it.
      if (foe && _state_time > .28) run_to(x, 420);
      then("stamp", 1, {"dash", -2, .4});
      break;
    case "stamp"_s:
      lower(low(), 1300);
      if (abs(_drop - low()) >= 1) break;
      slam();
      // With two stamps the first leaves it stuck for .45 and then looking again; the last leaves
      // it open for 1.3.
      _set_state("stuck", --_stamps > 0 ? .45 : 1.3);
      break;
    case "stuck"_s:
      if (up()) _stamps > 0 ? _set_state("appraise", .5) : _set_state("track", .8);
      break;
    case "magnet"_s:
      lower(mid() + 40, 300);
      if (foe) run_to(x, 90), pull();
      // Coming from the magnet the look is shorter than usual, and next_attack() hasn't set the
      // count, so it is set to one here.
      if (then("appraise", .45)) _stamps = 1;
      break;
    default: lost();
    }
    hang();
  }
  // Runs last in fight(), so whatever a state did to _x, _drop or _sway shows in the same step.
  // Out of its strikes the grab is a damped spring, swinging once in a little over two seconds and
  // at most 60 px to a side.
  void hang() { // stiff while it strikes
    _x = arena.in(_x, END);
    if (in("sweep", "sweep_tell", "stamp", "stuck"))
      _sway = toward(_sway, 0, 400 * dt), _sway_v = 0;
    else
      _sway_v += (-9 * _sway - 2.2 * _sway_v) * dt, _sway = clamp(_sway + _sway_v * dt, -60, 60);
    pos = {_x + _sway, _rail + _drop};
  }

  void next_attack() {
    bool weak = left <= .4;
    // The magnet has no weight until less than .66 of its health is left. "appraise" is handled by
    // the default case.
    switch (State(any({"sweep_tell", "crate_fetch", "appraise", {"magnet", left < .66 ? 1. : 0}}))) {
    case "sweep_tell"_s:
      // It starts at the end away from him and sweeps toward him: with him right of the middle, it
      // goes to the left end first.
      _dir = foe && foe.pos.x > arena.middle() ? 1 : -1;
      _goal = _dir > 0 ? arena.left + END : arena.right - END;
      return _set_state("sweep_tell", .6, {"ui_tick", -2, .5});
    case "crate_fetch"_s: _crates = weak ? 4 : 3; return _set_state("crate_fetch", .3);
    case "magnet"_s: return _set_state("magnet", 2, {"charge_ready", -2, .5});
    default:
      _stamps = weak ? 2 : 1;
      flash_lens();
      _set_state("appraise", .95);
    }
  }
  void grind() {
    if (!due(_grind, dt, .05)) return;
    PFX::sparks(*parent(), {pos.x + rnd.real(-62, 62), arena.floor - 2}, SPARKS, unit({-_dir, -1}), 3, 200, 60);
    if (rnd.chance(.3)) play({.snd = {{"step_metal", -6, {.5, .7}}}}, pos);
  }
  void smash(double reach, double high) {
    // Measured from middle to middle. The sweep's 120 takes crates centred 24 and 72 px above the
    // floor, so a pile of two goes at once; the stamp's 1e4 stands for any height.
    for (Crate *c : crates)
      if (abs(c->pos.x - pos.x) < reach && c->pos.y > arena.floor - high) c->smash();
  }
  void let_go() {
    _carries = false;
    if (!marks.empty()) marks.back().loose = true;
    // The crate appears 80 px below the grab, about where the carried picture hung, so the change
    // from picture to body is hardly seen. Only below .33 of its health do they burst.
    parent()->add<Crate>([&](Crate &c) { c.pos = pos + Vec2{0, 80}, c.bursts = left < .33; });
    play({.snd = {{"plink", -2, .45}}}, pos);
  }
  void slam() {
    Vec2 foot{pos.x, arena.floor};
    play({.snd = {{"impact", 2, .45}, {"land", 0, .5}},
           .sparks = {14, 260, 120, SPARKS},
           .dust = {16, 160, 0, "#9a9088"},
           .kick = .45,
           .punch = {0, 6}},
      foot);
    waves(foot - Vec2{0, 9}, 78, 360, WAVE);
    smash(108, 1e4);
  }
  void pull() { // sideways, and up, but never down
    Vec2 d = pos - foe.pos;
    // The pull weakens with distance: half at 350 px, and never under a quarter, which it reaches
    // at 525. _magnet makes it grow and fade smoothly.
    double k = clamp(1 - d.length() / 700, .25, 1) * _magnet;
    foe.body->shift({sign(d.x) * 150 * k * dt, 0});
    foe.body->shift({0, min(0, d.y) * .6 * k * dt});
    if (rnd.chance(.5))
      PFX::burst(*parent(), foe.pos + Vec2{rnd.real(-14, 14), rnd.real(-16, 16)},
        {.tex = "mote",
          .amount = 1,
          .lifetime = .35,
          .dir = unit(d),
          .spread = 5,
          .speed = {180, 260},
          .colors = {{}, MAGNET, fade(MAGNET, .3)},
          .add = true,
          .z = 3});
  }

  bool spent() const { return in("stuck") && _stamps <= 0; }
  bool _blocks(const Impact &hit) override {
    // While sweeping it stops plain hits on its leading side, except within the top 24 px of the
    // body: the limit is 36 above the middle, and the body reaches 60. Charged hits, and those
    // from behind, go through.
    return in("sweep") && !hit.charged && sign(hit.at.x - pos.x) == _dir && hit.at.y > pos.y - .3 * size.y;
  }
  // Only the last stamp of an attack leaves it open to half as much damage again; in the short
  // pause between two stamps it takes the usual amount.
  void _damage(double amount) override { Boss::_damage(amount * (spent() ? 1.5 : 1)); }
  void _death_started() override { // and no crate bursts on whoever has won
    _claw = 1, _magnet = 0, _carries = false;
    smash(1e4, 1e4);
  }
  void _death_shudder(double k) override { // it sags
    // Each call closes a share of what is left, so it sinks ever more slowly: 200 px above its
    // lowest, with k at .5, it moves 8. The origin moves along with it.
    double by = (low() - _drop) * .08 * k;
    _drop += by, _death_origin.y += by;
    if (rnd.chance(.25)) PFX::sparks(*parent(), {_x + rnd.real(-40, 40), _rail}, SPARKS, {0, 1}, 3, 160, 60);
  }

  void _draw_body(Pen &p) override {
    if (!_rail) return;
    // room draws in the room's coordinates, for rails and cables; q draws from the grab's middle
    // and is never mirrored.
    Pen room = p.room(), q = p;
    q.dir = q.faces = 1;
    room.faces = 1;
    Ramp steel = PIX::ramp_colors("metal");
    room.rect({arena.left, _rail - 18, arena.right - arena.left, 20}, "#140e14")
      .rect({arena.left, _rail - 17, arena.right - arena.left, 4}, steel[3])
      .rect({arena.left, _rail - 17, arena.right - arena.left, 1}, steel[5])
      .rect({arena.left, _rail - 12, arena.right - arena.left, 8}, steel[1])
      .rect({arena.left, _rail - 3, arena.right - arena.left, 4}, steel[2]);
    for (double x = arena.left + 8; x < arena.right - 16; x += 24)
      room.line({x, _rail - 5}, {x + 12, _rail - 12}, steel[2], 2);
    // Each cable is drawn twice, wide and dark and then thin and light, which gives it an outline.
    // It ends at pos, so it leans as the grab swings.
    for (int s : {-1, 1})
      room.line({_x + 12 * s, _rail + 16}, pos + Vec2{8. * s, -60}, "#141018", 5)
        .line({_x + 12 * s, _rail + 16}, pos + Vec2{8. * s, -60}, "#6a6a78", 2);
    // The wheels take one step for each 6 px travelled and repeat after 24, so they turn with the
    // trolley and backward when it goes left.
    room.blit("liq_trolley", {mod(int(std::floor(_x / 6)), 4)}, paint_trolley, {_x, _rail});
    if (in("appraise") && !_dying) { // its look narrows onto the place
      double k = _tell_k(), w = 60 - 46 * k, down = arena.floor - pos.y;
      q.poly({EYE + Vec2{-3, 0}, EYE + Vec2{3, 0}, {w, down}, {-w, down}}, fade(LENS, .12 + .25 * k));
      floor_mark(*this, {pos.x, arena.floor}, 70, k, LENS);
    }
    if (_magnet > .05)
      for (int i = 0; i < 3; i++) {
        // Three rings, 30 px apart, grow from 40 to 130. They fade to nothing by 130, so the jump
        // back to 40 isn't seen.
        double r = 40 + mod(90 * _t + 30 * i, 90);
        q.ring({0, 10}, r, fade(MAGNET, .75 * _magnet * (1 - (r - 40) / 90)), 3);
      }
    // Only a picture: there is no body to touch until let_go() adds one.
    if (_carries) q.blit("freight_crate", {}, paint_crate, {0, 78});
    q.blit("liq_grab", {clamp(int(std::lround(2 * _claw)), 0, 2), in("appraise", "stamp"), _magnet > .3}, paint_grab,
      {0, 5}, -.002 * _sway);
    if (spent()) draw_daze(q, {0, -76});
  }
};
const Rows<BossRow> here{boss<Liquidator>(SHEET)};
} // namespace
