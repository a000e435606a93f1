// The Pangolith: curls up and rolls after him, faster downhill; a fast roll into a wall shakes boulders loose. Where it
// comes to rest it lies on its back, dizzy.
#include "game/fx/particles.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/machines/calls.hpp"

namespace {
constexpr Color SLATE = "#6a7078", DARK = "#3a3e46", PALE = "#a8b0b8", RUST = "#a86a3a", BELLY = "#d8b898";
// FEET is half the 56 px box height, so pos.y + FEET is the lower edge of the box; change the two
// together. The ball is drawn around a point BALL above that edge, 6 px above pos.
constexpr double BALL = 34, FEET = 28;
constexpr double HARD = 240, BANK = 24; // px/s that shake stones loose; px up a slope: a bowl's side is a wall to it
const ShotSpec STONE{.lifetime = 2.6, .color = RUST, .radius = 6, .look = "stone", .fall = 900},
  RIPPLE{.lifetime = 1.4, .color = PALE, .radius = 5, .fall = 700};

const Sheet SHEET{.key = "pangolith",
  .boss_name = "The Pangolith",
  .max_hp = 190,
  .size = {96, 56},
  .color = SLATE,
  .burst_color = PALE,
  .death_line = "The Pangolith uncurls and lies still. Somewhere above, the last stone of the slide comes to rest.",
  .start = {"wake", 1.8},
  .head = {58, -8},
  .tells = {{"rattle", .9}},
  .opens = {{"dizzy"}},
  .open_spark = BELLY,
  .blocks = {"rattle", "roll"},
  .blast = {10, {20, 60}, {10, 22}, PALE, RUST},
  .lies = {"dizzy"}};

// A plate that points along an angle, rusty at its tip.
void scale(Canvas &c, Vec2 at, double angle, double s, double light) {
  Ramp ramp = material_ramp(mix(DARK, PALE, clamp(light, 0, 1)));
  Vec2 f = polar(angle), n = f.turned(PI / 2);
  // With s = 10 the plate reaches 9.5 px ahead of its point, 7 behind and 6.5 to either side. It
  // is filled dark at full size, then again 16% smaller, which leaves a dark rim.
  std::vector<Vec2> kite{
    at + f * (s * .95), at + n * (s * .65) - f * (s * .2), at - f * (s * .7), at - n * (s * .65) - f * (s * .2)};
  c.poly(kite, darken(DARK, .45));
  for (Vec2 &v : kite) v = mix(v, at, .16);
  fill_poly(c, kite, ramp, 0, .35);
  c.line(mix(at, kite[0], .5), kite[0], RUST, 2).line(at - f * (s * .4), at + f * (s * .3), ramp[5]);
}
Canvas paint_ball(const int *k) { // how far it has turned, 0 to 15
  double turn = k[0] * TAU / 16;
  Canvas c(88, 88, {44, 44});
  c.disc(0, 0, BALL, DARK);
  // The light goes by where a plate sits, not by the turn, so it stays at the upper left while the
  // ball rolls: .82 at the top of the rim, .18 at the bottom.
  auto lit = [](Vec2 at) { return .5 - .32 * at.y / BALL - .18 * at.x / BALL; };
  scale(c, polar(turn + 2.2, BALL + 1), turn + 2.2 + PI / 2, 9, .7);
  // From the outside in, so that inner plates overlap outer ones. r * .1 starts the rings at
  // different angles, which keeps their plates from lining up.
  for (auto [r, n, s] : {std::tuple{29., 13, 10.}, {20., 9, 9.5}, {11., 6, 8.5}})
    for (int i = 0; i < n; i++) {
      double a = turn + TAU * i / n + r * .1;
      scale(c, polar(a, r), a + PI / 2, s, lit(polar(a, r)));
    }
  return c.disc(0, 0, 5, darken(BELLY, .3)).outline(INK);
}
Canvas paint_walker(const int *k) { // which scales are raised, 0 to 2
  Canvas c(156, 84, {78, 42}), tail(156, 84, {78, 42}), body(156, 84, {78, 42});
  tail.limb({{30, 4}, {50, 12}, {68, 18}}, {26, 17, 6}, INK);
  dome(c, tail, material_ramp(darken(SLATE, .25)), 8, {.grain = .2, .seed = 2});
  c.outline(INK);
  for (int i = 4; i >= 0; i--) scale(c, {38. + 7 * i, 3. + 3.4 * i}, .5, 9.5 - i, .5 - .05 * i);
  body.poly({{-40, 4}, {40, 2}, {40, 16}, {26, 22}, {-30, 22}, {-42, 14}}, INK);
  dome(c, body, material_ramp(darken(BELLY, .2)), 8, {.grain = .2, .seed = 3});
  for (int x = -34; x < 36; x += 8) c.line({x * 1., 14}, {x + 2., 20}, darken(BELLY, .45));
  Canvas back(156, 84, {78, 42});
  std::vector<Vec2> edge;
  for (int i = 0; i <= 14; i++) edge.push_back(Vec2{0, 10} + polar(PI + PI * i / 14) * Vec2{44, 33});
  back.poly(edge, INK);
  dome(c, back, material_ramp(DARK), 12, {.grain = .2, .seed = 4});
  for (int row = 0; row < 4; row++) { // they overlap toward the tail
    double r = 1 - .22 * row;
    for (int i = 0, n = 9 - 2 * row; i < n; i++) {
      double a = PI * (i + .5) / n;
      // Frame 0 raises none. Frame 1 lifts the plates where i + row is even, frame 2 those where
      // it is odd, so switching between the two makes them rattle.
      bool up = (i + row + k[0]) % 2 && k[0];
      Vec2 at{-39 * r * std::cos(a), 9 - 29 * r * std::sin(a)};
      scale(c, at - Vec2{0, up ? 3. : 0}, up ? -1. : mix(-.9, .55, double(i) / max(n - 1, 1)), 10.5,
        .45 + .12 * row + .16 * std::sin(a));
    }
  }
  return c.outline(INK);
}
Canvas paint_head(const int *) {
  Canvas c(64, 44, {38, 22}), mask(64, 44, {38, 22});
  mask.poly({{20, -10}, {2, -14}, {-16, -6}, {-32, 6}, {-32, 11}, {-12, 12}, {18, 11}}, INK);
  dome(c, mask, material_ramp(lighten(SLATE, .08)), 8, {.grain = .25, .seed = 5});
  for (int i = 0; i < 3; i++) scale(c, {14. - 11 * i, -8. + 2.5 * i}, -.3, 8 - i, .75);
  return c.disc(-9, 1, 3, INK)
    .disc(-10, 0, 1.2, "#ffd890")
    .disc(-31, 8, 2.6, DARK)
    .line({-28, 11}, {-14, 10}, DARK)
    .outline(INK);
}

// Its round is trundle, rattle, roll, dizzy and trundle again. fight() sets the speed by state,
// lets slide() move it, and then deals with what a roll has struck.
struct Pangolith : Boss {
  double _fling = 2.6, _turn = 0, _hop = 0, _steps = 0;
  double _lean = 0, _sink = 0; // of its picture, where the ground slopes
  bool _shook = false;         // in this roll it has struck the bowl's side

  void fight() override {
    announce();
    // Taken before slide(), because the bounce, the slam and the landing below are judged by the
    // speed it came with.
    bool flew = !on_floor;
    double fell = velocity.y, ran = velocity.x;
    spare(in("dizzy"));
    // The box is 64 px wide in a roll and 96 otherwise. When it widens again beside a wall it
    // would reach into it, so x is then held 50 px away from either side.
    if (double wide = in("roll") ? 2 * BALL - 4 : SHEET.size.x; wide != size.x) {
      grow({wide, size.y});
      pos.x = measure(pos).in(pos.x, wide / 2 + 2); // between the walls up here: the bowl's floor is narrower
    }
    switch (_state) {
    case "wake"_s:
      stop();
      then("trundle", 3.6);
      break;
    case "trundle"_s:
      if (foe) face();
      drive(direction * (hurt ? 110 : 80) * rage, 400);
      _steps += abs(velocity.x) * dt * .1;
      // In the air or without a foe the && stops before due(), so the count stands still. fling()
      // reads foe.pos and relies on this test.
      if (foe && on_floor && due(_fling, dt * rage, hurt ? 2.2 : 3)) fling();
      if (on_floor) then("rattle", .9, {"charge_up", -2, .5});
      break;
    case "rattle"_s:
      brake(600);
      if (then("roll", hurt ? 6.5 : 4.8, {"dash", 0, .5})) _hop = 1.2, velocity.x = 220 * direction, _shook = false;
      break;
    case "roll"_s:
      // In the air it neither steers nor ends the roll, even when its time is up.
      if (!on_floor) break;
      // The normal leans downhill: floor_normal.x = .4 adds 600 px/s per second, more than the 420
      // that pull it toward him, so a slope can carry it away from him. On the flat his pull alone
      // counts.
      velocity.x = clamp(velocity.x + (floor_normal.x * 1500 + (foe ? sign(dx) * 420 : 0)) * dt, -600, 600);
      if (hurt && (_hop -= dt * rage) <= 0 && abs(velocity.x) > 160) _hop = 1.6, velocity.y = -440;
      if (abs(velocity.x) > 200 && chance(12))
        play({.dust = {2, 50, 0, PALE}}, pos + Vec2{-sign(velocity.x) * 17, FEET});
      // Time alone does not end a roll; its speed must also have dropped below 260.
      if (!up() || abs(velocity.x) >= 260) break;
      stop();
      hint_now("pangolith_dizzy_seen", "It's dizzy, belly up!");
      play({.dust = {10, 90, 0, PALE}}, pos + Vec2{0, FEET});
      _set_state("dizzy", 2.6, {"impact", -2, .5});
      break;
    case "dizzy"_s:
      brake(800);
      if (then("trundle", hurt ? 3 : 4)) _fling = 1.2;
      break;
    default: lost();
    }
    slide();
    lie();
    if (on_wall && in("trundle")) stop();
    if (!in("roll")) return;
    // A wall sends it back at 55% of its speed: in at 400 px/s, out at 220. A bank counts as
    // struck when it climbs, so that normal and speed oppose, with its feet more than 24 px above
    // the arena's floor. _shook is tested last, so it is set when all the rest holds, and a bank
    // shakes stones loose once in a roll.
    if (on_wall) {
      if (abs(ran) > HARD) slam();
      velocity.x = -.55 * ran;
    } else if (on_floor && floor_normal.x * ran < 0 && pos.y + FEET < arena.floor - BANK && abs(ran) > HARD &&
      !std::exchange(_shook, true))
      slam();
    if (flew && on_floor && fell > 300 && hurt) {
      waves(pos + Vec2{0, 20}, 28, 300, RIPPLE);
      play({.dust = {10, 120, 0, PALE}, .kick = .25}, pos + Vec2{0, FEET});
    }
    // Rolling without slipping: distance over radius, so 340 px/s turns it by 10 radians a second.
    _turn += velocity.x * dt / BALL;
  }
  void lie() { // on the ground: on a slope only a corner of its box touches that
    // The lean is the angle between the ground under both ends of the box, probed 2 px inside its
    // edges. In the air ground() gives the height of the feet, so lean and sink ease back to 0.
    double half = size.x / 2 - 2, feet = pos.y + FEET;
    auto ground = [&](double x) { return on_floor ? floor_y(pos + Vec2{x, 0}, FEET + size.x, feet) : feet; };
    double lean = std::atan2(ground(half) - ground(-half), 2 * half), round = in("roll") * BALL;
    ease(_lean, lean, 4);
    // On a slope a ball's centre rests BALL / cos(lean) above the ground right below it, so it
    // sinks by less than the gap: at .5 radians about 4.7 px less. Outside a roll, round is 0 and
    // the whole gap counts.
    ease(_sink, max(ground(0) - feet - round * (1 / std::cos(lean) - 1), 0), 160);
  }
  void fling() {
    // Five stones are aimed 70 px apart, from -140 to 140 around him, seven from -210 to 210.
    // Flight times differ, 1.2 s for the first of five and 1.12 for the third, so they don't all
    // land at once.
    int n = hurt ? 7 : 5;
    for (int i = 0; i < n; i++)
      lob(pos - Vec2{0, 20}, foe.pos + Vec2{(i - (n - 1) / 2.) * 70, 0}, 1.1 + .04 * abs(i - n / 2.),
        STONE); // up to the doors
    play({.snd = {{"enemy_shot", -2, .6}}}, pos);
  }
  void slam() {
    play({.snd = {{"impact", 0, .5}}, .debris = {10, 160, 0, SLATE}, .kick = .45}, pos);
    for (int i = 0; i < (hurt ? 2 : 1); i++) {
      double x = !i && foe ? foe.pos.x + rnd.real(-120, 120) : pos.x + rnd.real(-260, 260), low = pos.y - 40;
      auto roof = ray({x, low}, {x, low - 460});
      double from = roof ? roof->at.y + 30 : low - 440;
      // A stone needs room to fall: under a roof 200 px above low it starts 170 up, but under one
      // 130 above it would start at 100 and is left out.
      if (from < low - 120) drop_boulder(*parent(), {x, from}, rnd.real(14, 20), rnd.real(-60, 60));
    }
  }

  Vec2 _body_offset() override { return Boss::_body_offset() + Vec2{0, _sink}; }
  void _draw_body(Pen &level) override {
    // The ball gets a pen without lean or mirroring, since _turn already carries the sign of the
    // roll and its light must stay at the upper left.
    Pen still = level, p = level.turned({0, FEET}, _lean * direction);
    still.dir = still.faces = 1;
    if (in("roll") && !_dying) {
      if (abs(velocity.x) > 260)
        for (int i = 1; i < 4; i++)
          still.line({-sign(velocity.x) * (BALL + 6. * i), -20. + 13 * i},
            {-sign(velocity.x) * (BALL + 14. + 14 * i), -20. + 13 * i}, fade(PALE, .5), 2);
      return void(still.blit("pangolith_ball", {int(mod(_turn * 16 / TAU, 16))}, paint_ball, {0, FEET - BALL}));
    }
    if (in("dizzy") || _dying) { // on its back
      Pen over = p.turned({}, PI);
      over.blit("pangolith", {0}, paint_walker, {0, -6});
      for (int i = 0; i < 4; i++) {
        Vec2 root{-26. + 17 * i, -8}, foot = root + Vec2{5 * std::sin(10 * _t + i), -16. - 3 * std::cos(10 * _t + i)};
        p.limb({root, foot}, 10, 8, INK).limb({root, foot}, 7, 5, DARK);
        for (int j : {-1, 0, 1}) p.line(foot + Vec2{3. * j, 0}, foot + Vec2{4. * j, -5}, BELLY, 2);
      }
      p.blit("pangolith_head", {}, paint_head, {52, 12 + std::sin(3 * _t)}, .5);
      draw_daze(p, {30, -36});
      return;
    }
    bool rattles = in("rattle");
    double shake = rattles ? 1.5 * std::sin(60 * _t) : 0, walks = abs(velocity.x) > 10;
    auto leg = [&](double x, double phase, bool far) {
      // The foot is lifted while cos(a) is positive, which is when sin(a) grows and carries it
      // forward; on the way back it stays down. walks is 0 or 1, so a slow body keeps its feet
      // still.
      double a = 2 * _steps + phase;
      Vec2 hip{x, 10}, foot{x + walks * 7 * std::sin(a), FEET - 3 - walks * max(std::cos(a), 0) * 5};
      Color c = darken(DARK, far ? .35 : 0);
      p.limb({hip, foot}, 15, 11, INK).limb({hip, foot}, 12, 8, c);
      for (int j = 0; j < 3; j++) p.line(foot + Vec2{2. * j, 0}, foot + Vec2{5. + 2 * j, 3}, BELLY, 2);
    };
    leg(-18, 1.6, true), leg(28, 4.7, true);
    p.blit("pangolith_head", {}, paint_head, {52 - 10 * _tell_k(), 4 + 6 * _tell_k()});
    p.blit("pangolith", {rattles ? 1 + int(30 * _t) % 2 : 0}, paint_walker, {shake, -3});
    leg(-28, 0, false), leg(18, PI, false);
  }
};
const Rows<BossRow> here{boss<Pangolith>(SHEET)};
} // namespace
