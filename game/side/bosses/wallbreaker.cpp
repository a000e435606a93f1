// The Wallbreaker: a ram bound with iron. It charges until its horns stick in the wall, stamps, and bellows for
// boulders; below half its health the iron bursts, and it charges twice.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/machines/calls.hpp"
#include "game/side/player/player.hpp"

namespace {
// Runs a charging boss whose moves come in a fixed order. fight() sends it from idle into the move
// next_attack() chooses; a charge ends in crash(), which either turns it round for a second run or
// leaves it stuck in the wall. Once it is hurt enough burst() sets _free, and from then on
// charges, boulders and waves are stronger and the painters leave off the iron. _draw_body() poses
// legs, body and head from the state and the distance run.
constexpr Color WOOL = "#7a7264", IRON = "#3a3c46", HORN = "#c8b898", EYE = "#ff6a3a", FACE = "#3a342e";
constexpr double FEET = 55, WIDE = 150;
// Where the hind feet stand from the body's middle. The drawing and _tell_at() both turn about
// this point when it rears.
constexpr Vec2 HIND{-46, FEET};
const ShotSpec STAMP{.lifetime = 2.4, .color = HORN, .radius = 10},
  BIT{.lifetime = 1, .color = lighten(IRON, .3), .radius = 6, .look = "stone", .fall = 700};

const Sheet SHEET{.key = "wallbreaker",
  .boss_name = "The Wallbreaker",
  .max_hp = 480,
  .size = {WIDE, 110},
  .color = WOOL,
  .burst_color = HORN,
  .death_line =
    "The ram's knees give, and it goes down in the yard like a gate. Beyond the wall the giants fall silent.",
  .room = {32, 15},
  .start = {"wake", 1.4},
  .head = {78, 22},
  .tells = {{"paw"}, {"rear"}, {"bellow"}},
  .opens = {{"stuck", 1.6}},
  .open_spark = HORN,
  .blast = {12, {20, 70}, {14, 26}, HORN, WOOL},
  .lies = {"idle"}};

// It looks to the left.
Canvas paint_body(const int *k) { // whether its iron has burst
  Ramp wool = material_ramp(WOOL), iron = material_ramp(IRON);
  Canvas c(172, 112, {86, 56}), mask(172, 112, {86, 56});
  mask.oval({4, 0}, {66, 38}, INK);
  // Discs of radius 9, 11 and 13 in turn around the oval make the edge of the wool uneven.
  for (int i = 0; i < 22; i++)
    mask.disc(int(4 + 66 * std::cos(TAU * i / 22)), int(38 * std::sin(TAU * i / 22)), 9 + i % 3 * 2, INK);
  dome(c, mask, wool, 24, {.grain = .45, .seed = 3});
  for (int i = 0; i < 90; i++) { // curls
    Vec2 at{130 * PIX::noise(i, 1, 6) - 60, 78 * PIX::noise(i, 2, 6) - 39};
    // A curl is drawn only if both sides of it lie on the wool, so none hangs over the edge.
    if (!c.filled(int(at.x) - 6, int(at.y)) || !c.filled(int(at.x) + 6, int(at.y) + 5)) continue;
    c.line(at + Vec2{-4, 1}, at + Vec2{-1, -3}, wool[5], 2)
      .line(at + Vec2{-1, -3}, at + Vec2{4, -1}, wool[4], 2)
      .line(at + Vec2{4, -1}, at + Vec2{2, 3}, wool[1], 2)
      .line(at + Vec2{2, 3}, at + Vec2{-2, 2}, wool[0]);
  }
  c.outline(INK);
  for (int x0 : {-34, 6, 44}) // bands, riveted; or what is left of them
    for (int y = -48; y < 48; y++) {
      // With the iron burst, the middle of each band is left out and only stubs remain at the top
      // and bottom.
      if (k[0] && (y > -22 && y < 30)) continue;
      for (int i = 0; i < 8; i++)
        if (int x = x0 + i + int(.004 * y * y * (x0 - 4) / 40.); c.filled(x, y))
          c.set_px(x, y, i == 0 ? iron[5] : i == 7 ? iron[0] : y % 12 == 0 && i > 2 && i < 5 ? iron[5] : iron[3]);
    }
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // whether its horns are bare; whether its eye is shut
  Ramp face = material_ramp(FACE), horn = material_ramp(HORN), iron = material_ramp(IRON), wool = material_ramp(WOOL);
  Canvas c(104, 100, {56, 46}), mask(104, 100, {56, 46}), part(104, 100);
  mask.poly({{20, -22}, {0, -26}, {-18, -18}, {-34, 10}, {-36, 20}, {-24, 24}, {-4, 14}, {22, 16}}, INK);
  dome(part, mask, face, 11, {.grain = .3, .seed = 4});
  // part was made without an origin, so its points count from the corner. Shifting by -56, -46
  // lines it up with c; coil is handled the same way below.
  c.put(part.outline(INK), -56, -46);
  c.line({-34, 14}, {-26, 13}, INK, 2).disc(-32, 18, 2, INK).line({-30, 23}, {-18, 19}, face[0], 2);
  c.disc(-13, -5, 4.6, INK)
    .disc(-13, -5, 3, k[1] ? face[1] : EYE)
    .rect(-14, -6, 3, 2, k[1] ? face[1] : Color("#ffe0a0"))
    .line({-21, -11}, {-6, -10}, face[5], 2);
  for (int i = 0; i < 9; i++) fill_ball(c, {-8. + 4.4 * i, -24. - i % 2 * 3}, {6, 5}, wool, .05, .2); // a fringe
  Canvas curl(104, 100, {56, 46}), coil(104, 100);
  std::vector<Vec2> way;
  std::vector<double> widths;
  for (int i = 0; i <= 22; i++) { // a horn, wound
    // The horn winds a little more than one full turn, while its radius shrinks from 30 to about 9
    // and its width from 21 to about 6.
    double a = -PI * .6 + i * .31, r = 30 - .95 * i;
    way.push_back(Vec2{8, 2} + polar(a, r)), widths.push_back(21 - .7 * i);
  }
  curl.limb(way, widths, INK);
  dome(coil, curl, k[0] ? horn : iron, 8, {.grain = .25, .seed = 7});
  for (size_t i = 1; i < way.size(); i++) {
    // Rings across the horn: each line runs from the centre of the winding outwards, .45 of the
    // width to either side, and so stays inside the edge.
    Vec2 out = unit(way[i] - Vec2{8, 2}) * (widths[i] * .45);
    coil.line(
      way[i] - out + Vec2{56, 46}, way[i] + out + Vec2{56, 46}, k[0] ? horn[1] : iron[i % 3 ? 1 : 5], i % 3 ? 1 : 2);
  }
  c.put(coil.outline(INK), -56, -46);
  return c.outline(INK);
}

struct Wallbreaker : Boss {
  // _kneels goes from 0, standing, to 1, down. It starts at 1, so a ram drawn as dying without
  // passing through _death_started() already lies on the ground.
  double _paw = 0, _steps = 0, _kneels = 1; // as it falls
  int _turn = 0;
  // _free stays set once the iron is off. _again means that the next crash is followed by another
  // charge.
  bool _free = false, _again = false; // of its iron

  void fight() override {
    announce();
    // Leg phase grows with the ground covered, so the gait keeps pace with the speed.
    _steps += abs(velocity.x) * dt * .045;
    if (hurt && once("iron")) burst();
    // Those three states handle their own speed; in the others it has to stand still.
    if (!in("charge", "idle", "paw")) stop();
    switch (_state) {
    case "wake"_s: then("idle", .6); break;
    case "idle"_s:
      if (comes()) break;
      brake(900);
      face();
      if (up() && foe) next_attack();
      break;
    case "paw"_s:
      _paw += 12 * dt;
      if (!in_sight(-40) && comes()) break; // whoever ran on after the first charge sees the second one begin
      stop();
      then("charge", 2.4, {"dash", 2, .4});
      break;
    case "charge"_s: {
      velocity.x = direction * (_free ? 600. : 500);
      // The tip of the horns, 82.5 ahead of the middle. arena.in() gives back a different number
      // when that lies outside the room, so the edge counts as a wall even where nothing solid
      // blocks the way.
      double nose = pos.x + direction * .55 * WIDE;
      if (blocked() || arena.in(nose) != nose)
        crash();
      else
        then("idle", .6);
      break;
    }
    case "stuck"_s:
      // Turns it away from the wall it was stuck in.
      if (then("idle", .6)) direction = -direction;
      break;
    case "bellow"_s:
      if (!up()) break;
      // The spots lie evenly on both sides of him: 75 either way for two, 75 and 225 for four,
      // each up to 30 off. No boulder is aimed straight at him, so in open ground standing still
      // leaves a gap of at least 45.
      for (int n = _free ? 4 : 2, i = 0; i < n; i++)
        if (double x = arena.in(foe.pos.x + (i - (n - 1) / 2.) * 150 + rnd.real(-30, 30), 40);
            !throw_boulder(*parent(), x))
          let_fall(x, {.lifetime = 5, .color = "#8a8070", .radius = 15, .fall = 900, .hang = .3 + .1 * i}); // indoors
      _set_state("idle", 1);
      break;
    case "rear"_s:
      if (up()) stamp(), _set_state("idle", .8);
      break;
    default: lost();
    }
    // Stands after the switch, so it holds from the very tick in which the horns stick.
    spare(in("stuck"));
  }
  void next_attack() { // always in the same order: he can learn it
    // Counted up before the tests. The order is rear, bellow, paw, paw, bellow, paw, rear, paw,
    // paw, rear, bellow, paw, and then it repeats every twelve turns.
    _turn++;
    if (_turn % 3 == 0 || _turn % 4 == 0) return _again = _free, _set_state("paw", .8, {"switch", -4, .4});
    if (_turn % 3 == 1) return _set_state("rear", .65, {"charge_up", -6, .35});
    _set_state("bellow", .9, {"thunder", -2, .6});
  }
  void crash() {
    play({.snd = {{"impact", 2, .4}, {"stone_break", 0, .5}}, .debris = {14, 260, 0, HORN}, .kick = .5}, at(75, -10));
    stop();
    // exchange() reads _again and clears it in one go. With the iron off, the first crash turns it
    // round to paw for .45 s, and the second finds the flag cleared and leaves it stuck for 2.2 s.
    // With the iron on, it sticks at the first.
    if (!std::exchange(_again, false)) return _set_state("stuck", 2.2);
    direction = -direction;
    _set_state("paw", .45, {"switch", -4, .4});
  }
  void stamp() {
    Vec2 foot = pos + Vec2{0, FEET - 10};
    play({.snd = {{"impact", 2, .45}}, .dust = {16, 180, 0, HORN}, .kick = .45}, foot);
    waves(foot, 60, _free ? 440 : 360, STAMP);
  }
  void burst() {
    _free = true;
    // max() keeps any longer protection he already has.
    if (foe) player()->_invulnerable = max(player()->_invulnerable, .6); // bits fly past who broke it
    _say_next();
    for (int i = 0; i < 6; i++)
      fire(pos + Vec2{rnd.real(-40, 40), -30}, {rnd.real(-200, 200), rnd.real(-320, -160)}, BIT);
    play({.snd = {{"stone_break", 2, .7}}, .debris = {12, 260, 0, IRON}, .kick = .4}, pos);
  }

  double rears() { return in("rear") ? -.38 * _tell_k() : 0; } // about its hind feet
  Vec2 _tell_at() override {
    // _draw_body() turns an unmirrored figure, but this point is in the world, so both the pivot
    // and the angle take the sign of direction. Without that the sign would part from the head as
    // it rears to the left.
    Vec2 hind = HIND * Vec2{direction, 1};
    return hind + (Boss::_tell_at() - hind).turned(direction * rears());
  }

  // The state is set by hand so that no pose from a charge or a bellow lingers, and _kneels starts
  // again at 0 for the shudder to raise; it is fully down at k = .6.
  void _death_started() override { _state = "idle", velocity.x = 0, _kneels = 0; }
  void _death_shudder(double k) override { Boss::_death_shudder(k), _kneels = smoothstep(0, .6, k); }

  void _draw_body(Pen &p) override {
    bool runs = in("charge"), moves = runs || abs(velocity.x) > 60, stuck = in("stuck");
    double rise = in("rear") ? _tell_k() : 0,
           nod = _dying ? 14 * _kneels
      : in("paw")       ? 10
      : runs            ? 14
      : stuck           ? 12
      : in("bellow")    ? -10 * _tell_k()
                        : 2 * std::sin(2 * _t),
           bob = _dying ? 25 * _kneels
      : runs            ? 4 * std::sin(2 * _steps)
                        : std::sin(2 * _t);
    bool bare = _free || (_dying && !_announced); // as it lies there, too
    Pen q = p.turned(HIND, rears());
    auto leg = [&](double x, double phase, bool far, bool front) {
      // The foot is lifted only while the cosine is positive, which is when it swings forward; on
      // the way back it stays on the ground and pushes.
      double a = _steps + phase, step = moves ? 22 * std::sin(a) : 0, lift = moves ? max(std::cos(a), 0) * 14 : 0;
      Vec2 hip{x, 18 + bob}, foot{x + step, FEET - 7 - lift};
      if (front && !far && in("paw")) foot += Vec2{-10 + 10 * std::sin(_paw), -6 - 6 * std::cos(_paw)};
      // Comes last, so rearing overrides the stride and tucks both front feet up under the body.
      if (front && rise > 0) foot = hip + Vec2{18 + 10 * rise, 16 - 8 * rise};
      Vec2 knee = mix(hip, foot, .5) + Vec2{front ? 5. : -7, 0};
      Color c = darken(FACE, far ? .3 : -.0);
      q.limb({hip, knee}, 22, 15, INK)
        .limb({knee, foot}, 14, 12, INK)
        .limb({hip, knee}, 19, 12, mix(c, WOOL, far ? .2 : .45))
        .limb({knee, foot}, 11, 9, c);
      q.poly({foot + Vec2{-8, -1}, foot + Vec2{8, -1}, foot + Vec2{11, 8}, foot + Vec2{-10, 8}}, INK)
        .poly({foot + Vec2{-6, 0}, foot + Vec2{6, 0}, foot + Vec2{9, 6}, foot + Vec2{-8, 6}}, IRON)
        .line(foot + Vec2{-5, 1}, foot + Vec2{5, 1}, lighten(IRON, .4));
    };
    // The order gives the depth: far legs, body, near legs, then the head over all. Phases about
    // half a turn apart set the front pair against the hind pair.
    leg(42, .6, true, true), leg(-40, 3.7, true, false);
    q.blit("wallbreaker", {bare}, paint_body, {-4, -12 + bob});
    leg(32, 0, false, true), leg(-50, 3.1, false, false);
    q.blit("ram_head", {bare, _dying}, paint_head, {70 + (stuck ? std::sin(40 * _t) : 0), -20 + nod + bob},
      in("bellow")          ? -.25 * _tell_k()
        : runs || in("paw") ? .3
                            : 0);
    if (in("paw") && !_dying)
      drift(4, 1.5, _t, [&](int i, double k) {
        p.disc({104 + 20 * k, 2. + 3 * i - 10 * k}, 3 + 6 * k, fade("#e8e4dc", .4 * (1 - k)));
      });
    if (stuck) draw_daze(p, {50, -78});
  }
};
const Rows<BossRow> here{boss<Wallbreaker>(SHEET)};
} // namespace
