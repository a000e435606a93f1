// The Comb Queen: a giant bee. She dives with her sting, which holds her fast in whatever it strikes, calls her drones,
// and has honey drip from the roof.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
// Paints and drives a flying boss as a set of states. From hovering, choose() leads to a curl, a
// brood or a rain; a curl leads to a dive, which ends stuck in a surface or times out, and both
// ends meet in after_sting(). begin() has to run first, since fight() uses _tail without a check.
// _target and _curl are shared: the curl settles where she dives, and _draw_body() leans and bends
// her by the same two values.
constexpr Color GOLD = "#e8b020", RUSSET = "#8a4a1a", VELVET = "#2a1a10", HONEY = "#f0a020", WING{.85, .92, 1, .4};
const ShotSpec DRIP{.lifetime = 3, .color = HONEY, .radius = 6, .fall = 800};

const Sheet SHEET{.key = "comb_queen",
  .boss_name = "The Comb Queen",
  .max_hp = 200,
  .size = {110, 56},
  .color = GOLD,
  .burst_color = HONEY,
  .death_line = "The Comb Queen settles on her comb and folds her wings. The hive falls quiet.",
  .flies = true,
  .start = {"wake", 1.6},
  .head = {32, 4},
  .tells = {{"curl", .75}, {"brood", .6}},
  .opens = {{"stuck"}},
  .open_spark = HONEY,
  .moves = {{.to = "brood", .wind = 1, .first = 6, .again = 11, .hurt = 8, .cry = {"hiss", 0, .5}},
    {.to = "curl", .wind = .75, .first = 3, .again = 6, .hurt = 4.5, .n_hurt = 2, .cry = {"hiss", -2, .8}},
    {.to = "rain", .wind = 2.4, .first = 9, .again = 12, .hurt = 9}},
  .blast = {12, {20, 60}, {10, 22}, HONEY, GOLD},
  .lies = {"wake"}};

// She looks to the left.
Canvas paint_segment(const int *k) { // how far back, 0 to 5
  double r = 17 - 1.8 * k[0];
  Ramp ramp = k[0] % 2 ? material_ramp(lighten(VELVET, .1)) : hue_ramp(GOLD, 6);
  Canvas c(int(2 * r) + 8, int(2 * r) + 8, {int(r) + 4, int(r) + 4}),
    mask(int(2 * r) + 8, int(2 * r) + 8, {int(r) + 4, int(r) + 4});
  mask.oval({0, 0}, {.85 * r, r}, INK);
  dome(c, mask, ramp, .7 * r, {.grain = .25, .seed = k[0]});
  for (int i = 0; i < 9; i++) { // down
    Vec2 at = polar(-PI + i * PI / 8, r - 1) * Vec2{.85, 1};
    c.line(at, at * 1.14, ramp[4]);
  }
  return c.outline(INK);
}
Canvas paint_fore(const int *) { // thorax and head
  Ramp fur = material_ramp(RUSSET), head = material_ramp(lighten(VELVET, .12)), gold = hue_ramp(GOLD, 6);
  // part and face count from their corner, c and the masks from 56, 32. That is why the strokes on
  // part add this offset and put() takes it off again.
  Canvas c(92, 60, {56, 32}), mask(92, 60, {56, 32}), part(92, 60);
  mask.oval({0, 0}, {22, 20}, INK);
  dome(part, mask, fur, 14, {.grain = .5, .seed = 3});
  // Turning by 2.4 radians a step, with a square root for the radius, spreads the strokes evenly
  // instead of crowding the middle. Of the 60, 40 are russet, 10 gold and 10 dark.
  for (int i = 0; i < 60; i++) { // fur
    Vec2 at = polar(2.4 * i, std::sqrt(i / 60.) * 20) + Vec2{56, 32};
    part.line(at, at + Vec2{3, -2}, i % 3 ? fur[4] : i % 2 ? gold[4] : fur[1]);
  }
  c.put(part.outline(INK), -56, -32);
  for (int x : {-20, -17, 17}) c.limb({{x * 1., -14}, {x - 1., 0}, {x * 1., 13}}, {3, 5, 3}, gold[4]); // a collar
  Canvas skull(92, 60, {56, 32}), face(92, 60);
  skull.poly({{-20, -12}, {-32, -14}, {-42, -6}, {-43, 6}, {-36, 13}, {-22, 11}}, INK);
  dome(face, skull, head, 8, {.grain = .2, .seed = 5});
  c.put(face.outline(INK), -56, -32);
  fill_ball(c, {-31, -3}, {7, 8}, {"#3a1a2a", "#5a2a44", "#8a4a68", "#c87a98"}, .05, .2);
  for (int i = 0; i < 9; i++) c.set_px(-35 + i % 3 * 3, -7 + i / 3 * 4, Color("#3a1a2a"));
  c.rect(-34, -8, 2, 2, Color{}).line({-42, 8}, {-46, 14}, gold[3], 2).line({-37, 12}, {-39, 17}, gold[3], 2);
  for (int i = 0; i < 5; i++)
    c.poly(
      {{-38 + 4. * i, -14}, {-36 + 4. * i, -20. - i % 2 * 3}, {-34 + 4. * i, -13}}, gold[size_t(4 - i % 2)]); // a crown
  return c.outline(INK);
}

struct CombQueen : Boss {
  Vec2 _target;
  double _curl = 0, _home = 0;
  HitPart *_tail = nullptr; // it reaches out behind her

  // Her hover height without a foe is taken before anything moves her. The comma in the return
  // sets it and then yields true.
  bool begin() override {
    _tail = &part(12), _tail->touch = 0;
    return _home = pos.y - 120, true;
  }
  // The share is capped at 1 so that a long frame can't overshoot v. At rate 2.5 and 60 frames a
  // second it is about 4% a frame.
  void ease_to(Vec2 v, double rate) { velocity = mix(velocity, v, min(rate * dt, 1)); }
  // Limits when a brood may start, not how many it brings: with two drones out she may still call
  // two more.
  bool may(State s) const override { return s != "brood"_s || boss_minions.size() < (hurt ? 4u : 3u); }
  void fight() override {
    announce();
    ease(_curl, in("curl", "dive", "stuck"), in("curl", "dive", "stuck") ? 2 : 3);
    switch (_state) {
    case "wake"_s:
      ease_to({0, -60}, 2);
      then("hover", 1.5);
      break;
    case "hover"_s: {
      face();
      Vec2 to = foe ? foe.pos + Vec2{-170. * direction, -130} : Vec2{pos.x, _home};
      to = {arena.in(to.x, 60), max(to.y, arena.roof + 50) + 20 * std::sin(2 * _t)};
      // Her speed is twice the distance up to a cap, so she slows as she arrives: 50 px away gives
      // 100 a second before rage. The cap is higher out of sight, to bring her back sooner.
      ease_to(aim(pos, to) * min(2 * distance(pos, to), (in_sight(80) ? 200 : 340) * rage), 2.5);
      if (in_sight(80)) choose("hover", .6);
      break;
    }
    case "curl"_s: // she draws back
      face();
      ease_to({-40. * direction, -50}, 4);
      // Follows him through the whole wind-up and then stays as it is. The dive isn't steered, so
      // he can step out of its line.
      _target = foe ? foe.pos : pos + Vec2{0, 200};
      if (then("dive", 1.6, {"dash", 0, .5})) velocity = dive_at(_target) * 640;
      break;
    case "dive"_s:
      if (on_floor || on_wall || on_ceiling)
        strike_fast();
      else if (up())
        after_sting();
      break;
    case "stuck"_s:
      velocity = {}, _hit_recoil = {rnd.real(-2, 2), 0};
      if (up()) after_sting();
      break;
    case "brood"_s:
      ease_to({}, 4);
      if (!up()) break;
      for (int i = 0; i < (hurt ? 3 : 2); i++) summon("drone_bee", pos + Vec2{rnd.real(-60, 60), rnd.real(-30, 10)});
      _set_state("hover", 1.2);
      break;
    case "rain"_s: {
      Vec2 to = foe ? foe.pos + Vec2{220 * std::sin(1.5 * _t), -150} : Vec2{pos.x, _home};
      ease_to(toward(Vec2{}, to - pos, 220), 2);
      if (every(.3)) rain(1, 220, DRIP);
      then("hover", 1);
      break;
    }
    default: lost();
    }
    spare(in("stuck"));
    // Curled, her abdomen hangs beneath her and not behind, so this part is off until she has
    // nearly straightened.
    _tail->put(at(-64, 4), _curl < .3);
  }
  void strike_fast() {
    velocity = {};
    play({.dust = {14, 160, 0, HONEY}, .kick = .3}, pos + Vec2{0, 22});
    _set_state("stuck", 1.6, {"impact", 0, .6});
  }
  void after_sting() {
    velocity = {0, -260};
    if (!again("curl", .75, {"hiss", -2, .8})) _set_state("hover", 1.4);
  }

  // The state is set directly to drop what the drawing goes by, such as the lean, the clip and the
  // daze of a stuck queen.
  void _death_started() override { uses_gravity = true, _curl = 0, _state = "wake"; } // she settles on her comb
  void _draw_body(Pen &p) override {
    bool dives = in("dive", "stuck");
    // x is multiplied by direction because she is drawn facing one way and mirrored; the angle has
    // to be in the drawing's terms.
    Vec2 way = dives ? unit(_target - pos) * Vec2{direction, 1} : Vec2{1, 0};
    double lean = dives ? clamp(angle(way), -.4, 1) * .5 : .06 * std::sin(2 * _t);
    Pen q = p.turned({}, lean);
    auto wings = [&](bool near) {
      double beat = _dying ? 34 : in("stuck") ? 3 * std::sin(9 * _t) : 13 * std::sin(70 * _t + (near ? 0 : 1.2));
      for (int i : {0, 1}) {
        Vec2 root{8. - 12 * i + (near ? 0 : 4), -16}, tip{-18. - 22 * i, -58 + 16. * i + beat},
          out{-38. - 14 * i, -40 + 16. * i + beat};
        q.poly({root, tip, out, {root.x - 12, root.y + 4}}, fade(WING, near ? .5 : .3))
          .line(root, tip, fade({}, .6))
          .line(root, out, fade({}, .5))
          .line(mix(root, tip, .5), out, fade({}, .35));
      }
    };
    // Set on p and not on the leaning q, so that the cut stays level with the floor.
    if (in("stuck"))
      p.clip({-200, floor_y(pos, 120, pos.y + 40) - pos.y - 300, 400, 300}); // her sting is in the ground
    wings(false);
    // Her abdomen swings under her as she curls.
    Vec2 at{-12, 3};
    double a = PI + .15 * std::sin(2.2 * _t);
    std::vector<std::pair<Vec2, double>> rings;
    // At full curl the six turns of .34 add up to 2.04 radians: the chain sets out straight back
    // and ends pointing down and forward, under her. The sting goes on from the last angle.
    for (int i = 0; i < 6; i++) rings.push_back({at, a}), a -= .34 * _curl, at += polar(a, 11);
    Vec2 sting = at + polar(a, 16);
    q.limb({at, sting}, 8, 3, INK).limb({at, sting}, 5, 1, "#c8b8a0");
    if (in("curl")) q.halo(sting, 10 + 12 * _tell_k(), fade(HONEY, .6));
    // From the last ring to the first, so that the nearer ones overlap. A straight abdomen points
    // at PI and needs no turn, hence the subtraction.
    for (int i = 6; i-- > 0;)
      q.blit("comb_segment", {i}, paint_segment, rings[size_t(i)].first, rings[size_t(i)].second - PI);
    for (int i = 0; i < 3; i++) { // legs hang
      Vec2 hip{14. - 9 * i, 13}, knee = hip + Vec2{4, 11}, foot = knee + Vec2{-5 + 2 * std::sin(3 * _t + i), 11};
      q.limb({hip, knee, foot}, 6, 4, INK)
        .limb({hip, knee, foot}, 3, 2, lighten(VELVET, .15))
        .disc(knee, 3, i ? VELVET : GOLD);
    }
    q.blit("comb_queen", {}, paint_fore, {6, -3});
    for (int i : {0, 1})
      q.path({{36. + 4 * i, -16}, {46. + 5 * i, -27}, {56. + 4 * i, -26 + 2 * std::sin(4 * _t + i)}}, INK, 2);
    wings(true);
    p.clip({});
    if (in("stuck")) draw_daze(p, {30, -42});
  }
};
const Rows<BossRow> here{boss<CombQueen>(SHEET)};
} // namespace
