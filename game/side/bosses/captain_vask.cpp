// Captain Vask, in a mech that is older than she is. She keeps her distance and fires volleys, lobs grenades, and jumps
// on the explorer with her jets; after that the mech must vent, and is soft. Hurt, she whistles for her crew.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color PELLET = "#ffb347", HULL = "#9a4a2e", STEEL = "#6a6a72", DARK = "#3a3438", GUN = "#4a4a54",
                COAT = "#8a4a32", RED = "#c83a2a", SOOT = "#6a6460";
// FEET is half the height in SHEET, from her middle to the floor. STEEP is in radians, about 52
// degrees, and limits how far the cannon aims up or down.
constexpr double GRIP = 1400, FEET = 62, CREW_EVERY = 14, STEEP = .9;
// Declared early because GRENADE names it, while its body needs SPLINTER from the same list.
void bursts(Shot &s, Body *met);
const ShotSpec BLAST{.lifetime = .9, .color = PELLET, .radius = 4}, WAVE{.lifetime = 1.2, .color = PELLET, .radius = 6},
  SPLINTER{.lifetime = .6, .color = PELLET, .radius = 4, .from_player = false},
  GRENADE{.lifetime = 1, .color = "#c8c8c8", .radius = 7, .look = "shell", .fall = 900, .on_end = bursts};
void bursts(Shot &s, Body *) { // in the air, too
  Vec2 at = s.pos - Vec2{0, 8};
  fire_ring(*s.parent(), at, 10, 230, SPLINTER);
  play({.snd = {{"impact", 0, .5}}, .boom = {30, PELLET}}, at);
}

const Sheet SHEET{.key = "captain_vask",
  .boss_name = "Captain Vask",
  .max_hp = 65,
  .size = {84, 124},
  .color = COAT,
  .burst_color = "#ff8a5a",
  .death_line = "Ha! Not bad, groundling. Tell the long table Vask went down swinging.",
  .death_speech = true,
  .gravity = 1500,
  .start = {"wake", 1.2},
  .head = {70, 24},
  .tells = {{"grenade", .4}, {"jet_prep", .35}, {"crew", .7}},
  .opens = {{"vent", 1.5}},
  .open_spark = "#ffd27a",
  .blast = {10, {20, 80}, {14, 30}, "#ff8a5a", "#ffd166"}};

// All look to the left.
Canvas paint_hull(const int *) {
  Ramp hull = material_ramp(HULL), steel = material_ramp(STEEL), skin = hue_ramp("#d8a888", 6),
       coat = material_ramp(COAT), red = material_ramp(RED);
  Canvas c(136, 128, {68, 74});
  auto solid = [&](const std::vector<Vec2> &points, const Ramp &ramp, int seed, bool round = false) {
    // The mask has the hull's origin and takes its points as they are. The part has none, so it is
    // put back by -68, -74.
    Canvas mask(136, 128, {68, 74}), part(136, 128);
    mask.poly(points, INK);
    if (round)
      dome(part, mask, ramp, 9, {.grain = .25, .seed = seed});
    else
      plate(part, mask, ramp, {.grain = .3, .seed = seed});
    c.put(part.outline(INK), -68, -74);
  };
  // The farther tank first, so that the nearer one overlaps it.
  for (int i : {1, 0}) { // a pair of tanks on her back
    int x = 30 + 11 * i;
    solid({{x - 5, -28}, {x - 3, -33}, {x + 3, -33}, {x + 5, -28}, {x + 5, 14}, {x - 5, 14}}, steel, 3 + i, true);
    c.rect(x - 4, -14, 9, 4, RED).rect(x - 4, -14, 9, 1, lighten(RED, .4)).rect(x - 3, 15, 7, 5, "#241c1c");
  }
  solid({{-14, 20}, {22, 20}, {14, 34}, {-8, 34}}, material_ramp(DARK), 2);
  // Vask herself, from the chest up, behind a low rim.
  solid({{-12, -20}, {-9, -34}, {12, -35}, {17, -20}}, coat, 5, true);
  solid({{6, -36}, {18, -33}, {17, -24}, {5, -27}}, steel, 6);
  c.line({-6, -33}, {6, -20}, "#2a1418", 3);
  fill_ball(c, {1, -44}, {9, 10}, skin, .12);
  fill_poly(c, {{-9, -46}, {-6, -56}, {6, -57}, {12, -48}, {12, -44}, {-9, -47}}, red, .1); // a scarf, and its tail
  fill_poly(c, {{10, -49}, {22, -47}, {30, -40}, {20, -42}, {11, -43}}, red, -.05);
  c.line({-9, -46}, {12, -42}, "#141018", 2)
    .rect(-6, -45, 5, 5, "#141018")
    .rect(2, -44, 3, 2, "#fff4e0")
    .rect(2, -44, 2, 2, "#2a1410");
  c.line({-7, -36}, {-2, -36}, "#8a4a40").set_px(-1, -37, Color("#8a4a40"));
  c.line({-16, -22}, {-16, -60}, GUN, 3)
    .line({-16, -60}, {22, -62}, GUN, 3)
    .line({22, -62}, {24, -24}, GUN, 3)
    .line({-16, -61}, {22, -63}, lighten(GUN, .4));
  c.rect(0, -67, 5, 5, "#ff5a3a").rect(1, -66, 2, 2, "#ffd0c0");
  solid({{-30, -8}, {-24, -22}, {22, -23}, {32, -8}, {28, 20}, {-22, 23}}, hull, 7);
  solid({{8, -20}, {22, -21}, {30, -8}, {26, 18}, {10, 19}}, steel, 8);
  // Painted only where the hull is filled, so that the band ends at its edge. The sum x + y starts
  // at -12, hence mod() and not %: negative remainders would all be below 5 and the stripes would
  // run together.
  for (int x = -24; x < 10; x++) // a hazard band, a grinning jaw
    for (int y = 12; y < 18; y++)
      if (c.filled(x, y)) c.set_px(x, y, mod(x + y, 10) < 5 ? Color("#d8a020") : Color("#241c1c"));
  c.poly({{-26, -7}, {-2, -10}, {0, 2}, {-6, 8}, {-20, 8}}, "#e8e0d0").line({-25, 0}, {-2, -2}, INK, 2);
  for (int i = 0; i < 5; i++) c.line({-22 + 4.5 * i, -5}, {-21 + 4.2 * i, 6}, INK);
  for (auto [x, y] : {std::array{-22, -18}, {-8, -19}, {6, -19}, {13, -14}, {24, -4}, {13, 13}})
    c.rect(x, y, 2, 2, hull[1]).set_px(x, y, hull[5]);
  return c.outline(INK);
}
Canvas paint_cannon(const int *k) { // whether it has just fired
  Ramp gun = material_ramp(GUN), brass = hue_ramp("#c8a050", 5);
  Canvas c(128, 44, {64, 22}), mask(128, 44, {64, 22});
  mask.poly({{-42, -6}, {20, -8}, {20, 8}, {-42, 6}}, INK);
  plate(c, mask, gun, {.grain = .2, .seed = 3});
  c.line({-40, -3}, {18, -5}, gun[5]).line({-40, 4}, {18, 5}, gun[1]);
  for (int x : {-34, -16, 4}) c.rect(x, -8, 5, 16, brass[2]).rect(x, -8, 2, 16, brass[4]).rect(x, 5, 5, 3, brass[0]);
  fill_poly(c, {{-50, -9}, {-41, -7}, {-41, 7}, {-50, 9}}, brass, .1);
  c.rect(-50, -5, 2, 10, "#140c0c");
  fill_ball(c, {24, 0}, {13, 12}, lit(material_ramp(STEEL)), .05, .2);
  c.disc(24, 0, 4, gun[1]).disc(23, -1, 2, gun[4]);
  c.outline(INK);
  if (k[0])
    for (int i = 0; i < 9; i++) {
      // Nine tongues in a fan about the muzzle, .3 apart, by turns 12 and 7 long. The middle one,
      // i = 4, is a long one and points straight out to the left.
      Vec2 way = polar(PI + (i - 4) * .3) * (i % 2 ? 7 : 12);
      c.line({-51, 0}, Vec2{-51, 0} + way, i % 2 ? Color("#ffe08a") : Color("#ff7a2a"), 3)
        .line({-51, 0}, Vec2{-51, 0} + way * .6, "#ffffff", 2);
    }
  return c;
}

// From "rest", next_attack() picks what follows. "walk" leads to "blast" and its volleys,
// "jet_prep" to "jet", land() and "vent"; "grenade" and "crew" act as they end. All of them come
// back to "rest". The head and the barrel are parts of their own that fight() moves along with
// her, so begin() must have fetched them.
struct CaptainVask : Boss {
  // _next is the time to the next volley, _crew the time until she may whistle again: it starts at
  // 0, so the first call waits only for her to be hurt. _steps is the phase of her legs and grows
  // with the way she has gone, so that the feet keep pace; a full stride is about 100.
  double _next = 0, _crew = 0, _steps = 0;
  int _volleys = 0;
  HitPart *_head = nullptr, *_barrel = nullptr; // outside her box

  bool begin() override {
    _head = &part(17), _barrel = &part(11);
    return _head->touch = _barrel->touch = 0, true;
  }
  void fight() override {
    announce();
    // Runs down in all states and on below zero, which does no harm as it is only compared with 0.
    _crew -= dt;
    bool far = in("rest") && comes(); // she fights where he sees her
    if (far) _steps += abs(velocity.x) * dt / 16;
    // The jet is left out, or the brake would eat the sideways speed she steers with in the air.
    if (!far && !in("walk", "jet")) brake(GRIP);
    switch (_state) {
    case "wake"_s:
    case "rest"_s:
      face();
      if (up()) next_attack();
      break;
    case "walk"_s: // she keeps about so far off
      face();
      // Out of sight she hurries to him at 240, from 220 away she comes at 150, and nearer she
      // backs off at 150. With dx = -300 in sight that is -150, toward him; with dx = 100 it is
      // -150 as well, but away.
      velocity.x = foe ? sign(dx) * (!in_sight(40) ? 240 : abs(dx) >= 220 ? 150 : -150) : 0;
      _steps += abs(velocity.x) * dt / 16;
      // The walk goes on past its time until he is in sight. A wall ends it at once, so that she
      // does not keep pushing against it.
      if ((!up() || !in_sight(40)) && !on_wall) break;
      // The .3 before the first volley is the same .3 over which _tell_k() warns of it.
      _volleys = left > .4 ? 2 : 4, _next = .3;
      _set_state("blast", 1, {"switch", -4, .7});
      break;
    case "blast"_s:
      _next -= dt;
      if (_volleys && _next <= 0 && foe) volley();
      // Both have to be over, the volleys and the state's second. Two volleys are out after .72,
      // and she waits for the rest; four take .3 + 3 * .42 = 1.56, longer than the state, and the
      // count keeps her in it.
      if (!_volleys) then("rest", .6);
      break;
    case "grenade"_s:
      // then() is true only in the frame in which it changes the state, so the throw happens once.
      if (then("rest", .65, {"slash", -6, 1.3}))
        for (int k = 0; k < (left > .4 ? 1 : 2); k++) {
          ShotSpec grenade = GRENADE;
          grenade.lifetime += .15 * k;
          // The speed grows with his distance: at dx = 200, facing right, the first flies at 180
          // and the second at 260. The second also lives .15 longer, so they burst one after the
          // other.
          fire(at(-12, -70), {.9 * dx + 80 * k * direction, -420}, grenade);
        }
      break;
    case "jet_prep"_s:
      if (int(20 * _t) % 2 == 0) PFX::sparks(*parent(), at(-32, 20), "#ffb040", {0, 1}, 2, 90, 40);
      if (!then("jet", 1.4, {"ignite", 0, .6})) break;
      // Sets both parts, so she goes straight up. Against a gravity of 1500 that carries her about
      // 200 high and takes 1.04 seconds back to the same floor.
      velocity = {0, -780};
      play({.smoke = {5, 40, 0, SOOT}, .kick = .06}, pos + Vec2{0, FEET});
      break;
    case "jet"_s: // coming down she steers over him
      // Only on the way down, and at full speed from 180 to the side. Under 180 she slows as she
      // comes over him.
      if (velocity.y > 0) velocity.x = clamp(2 * dx, -360, 360);
      // The time runs down from 1.4, so the floor counts only after .6 seconds. Before that, the
      // floor she has just left could pass for a landing.
      if (on_floor && _state_time < .8) land();
      break;
    case "vent"_s:
      if (int(14 * _t) % 2 == 0) PFX::smoke(*parent(), at(-34, -40), "#d8d8e0", 2, 50);
      then("rest", .4);
      break;
    case "crew"_s:
      if (then("rest", .8, {"door", -2, .8}))
        for (int side : {-1, 1})
          if (Creature *c = summon("trooper", {arena.in(pos.x + 260 * side, 48), max(pos.y - 180, arena.roof + 30)}))
            PFX::smoke(*parent(), c->pos, SOOT, 5, 30);
      break;
    default: lost();
    }
    // After the switch, so that a state entered in this frame already counts.
    spare(in("vent")); // soft, and to be struck from near by
    _head->put(at(2, -72)), _barrel->put(at(72, -28));
  }

  void next_attack() {
    // Comes before the other choices: she does not attack someone out of sight but walks to him
    // first.
    if (foe && !in_sight(40)) return _set_state("walk", .4);
    // With one of the crew still about, two more may join it; with two, she does not call.
    if (hurt && _crew <= 0 && boss_minions.size() < 2) {
      // Counted from the whistle, not from when they arrive.
      _crew = CREW_EVERY;
      toast_now("Vask whistles through her teeth. \"Boarders! Over the side!\"");
      return _set_state("crew", .7, {"switch", -2, 1.6});
    }
    // Equal weights, so one chance in three for each.
    switch (State(any({{"walk", 2}, {"grenade", 2}, {"jet_prep", 2}}))) {
    case "walk"_s: return _set_state("walk", .85);
    case "grenade"_s: return _set_state("grenade", .4, {"step_metal", -4, .7});
    default: _set_state("jet_prep", .35, {"charge_up", -6, .6});
    }
  }
  // Needs a foe; fight() checks for one before it calls.
  void volley() {
    _volleys--, _next = .42;
    Vec2 muzzle = at(76, -26), way = aim(muzzle, foe.pos);
    // Dropping the sign of x folds the aim to the front, then the angle is held within STEEP and
    // mirrored to her side. If he is straight below, 1.57 becomes .9, and she fires forward and
    // down.
    way = polar(clamp(angle({abs(way.x), way.y}), -STEEP, STEEP)) * Vec2{direction, 1}; // out of the barrel, not back
    // Five pellets, .13 apart, up to .26 to either side of the aim, so the outer ones may pass
    // STEEP. Their speeds differ, which pulls the volley apart in depth.
    for (int i = -2; i <= 2; i++) fire(muzzle, way.turned(.13 * i) * rnd.real(330, 400), BLAST);
    play({.snd = {{"blaster", -2, .6}}}, pos);
  }
  void land() {
    play({.snd = {{"impact", 2, .6}}, .dust = {10, 100, 0, SOOT}, .kick = .1}, pos + Vec2{0, FEET});
    // From 8 above the soles, not from within the floor.
    waves(pos + Vec2{0, FEET - 8}, 44, 260, WAVE);
    _set_state("vent", 1.3, {"hiss", -2, .7});
  }
  double _tell_k() override { // before each volley anew
    // After a volley _next is .42, so the tell stays at 0 for .12 seconds and then climbs: at .15
    // it is .5. With no volleys left it is 0.
    return in("blast") && !_dying ? (_volleys && _next > 0 ? clamp(1 - _next / .3, 0, 1) : 0) : Boss::_tell_k();
  }
  Vec2 _tell_at() override { // where it will come from: her hand, her jets, her lips
    // These points repeat places in _draw_body(): the grenade is drawn 11 above a hand at (-24,
    // -84), which gives -95. Move them together.
    if (in("grenade")) return {-24. * direction, -95};
    if (in("jet_prep")) return {-36. * direction, 14};
    return in("crew") ? Vec2{4. * direction, -68} : Boss::_tell_at();
  }
  void _death_shudder(double k) override {
    Boss::_death_shudder(k);
    if (rnd.chance(.12)) explosion(at(-size.x / 2, -size.y / 2 + 40), 12, "#ffd166");
  }

  void _draw_body(Pen &p) override {
    // A volley sets _next to .42, so the recoil shows for .14 seconds after it, and the muzzle
    // flash, which wants more than .34, for .08.
    bool flies = in("jet") && !on_floor, walks = in("walk", "rest") && abs(velocity.x) > 10,
         recoils = in("blast") && _next > .28, vents = in("vent");
    // Lowers hull, arm and hips but not the feet, so the knees bend when she crouches before a
    // jump.
    double sink = flies ? -2
      : vents           ? 5
      : in("jet_prep")  ? 9
      : in("blast")     ? 3
                        : std::round(std::sin(2.5 * _t)),
           hip = 10 + sink;
    auto leg = [&](int side) {
      // The two legs are half a stride apart. The foot lifts while the cosine is above zero, which
      // is just when the sine carries it forward; on the way back it stays on the ground.
      double a = _steps + (side > 0 ? PI : 0),
             step = walks ? 15 * std::sin(a)
        : recoils         ? 8 * side
                          : 0,
             lift = walks ? max(std::cos(a), 0) * 9
        : flies           ? 16 + 4 * side
                          : 0;
      Vec2 top{9 * side, hip}, foot{17 * side + step - (flies ? 9 : 0), FEET - 4 - lift},
        knee = mix(top, foot, .5) + Vec2{12, -3};
      double dim = side < 0 ? 0 : .3;
      p.limb({top, knee}, 17, 14, INK)
        .limb({top, knee}, 14, 11, darken(HULL, dim))
        .line(top + Vec2{-2, 1}, knee - Vec2{2, 2}, lighten(HULL, .35 - dim), 2);
      p.limb({knee, foot}, 12, 11, INK)
        .limb({knee, foot}, 9, 8, darken(STEEL, dim))
        .line(top - Vec2{8, -2}, mix(knee, foot, .7) - Vec2{5, 0}, darken(GUN, dim), 3);
      p.disc(knee, 7, INK).disc(knee, 5.5, darken(STEEL, dim)).disc(knee + Vec2{1, -1}, 2, lighten(STEEL, .5 - dim));
      p.poly({foot + Vec2{-12, 4}, foot + Vec2{-8, -6}, foot + Vec2{5, -7}, foot + Vec2{18, 4}}, INK)
        .poly({foot + Vec2{-10, 2}, foot + Vec2{-6, -4}, foot + Vec2{4, -5}, foot + Vec2{14, 2}}, darken(DARK, dim / 2))
        .rect({foot.x - 10, foot.y + 2, 25, 2}, darken(STEEL, dim));
    };
    // In the air they burn while she rises and a little past the top, and are out while she drops.
    if (in("jet_prep") || (flies && velocity.y < 60))
      for (int i = 0; i < 2; i++) { // its jets
        Vec2 at{-31 - 11 * i, 11 + sink};
        double length = (in("jet_prep") ? 12 : 34) + 8 * std::sin(50 * _t + 2 * i);
        p.poly({at + Vec2{-6, 0}, at + Vec2{6, 0}, at + Vec2{0, length}}, "#ff7a2a")
          .poly({at + Vec2{-4, 0}, at + Vec2{4, 0}, at + Vec2{0, length * .7}}, "#ffd166")
          .poly({at + Vec2{-2, 0}, at + Vec2{2, 0}, at + Vec2{0, length * .4}}, "#fff6c0");
      }
    // Drawn from back to front: far leg, claw arm, near leg, then the hull over the tops of them,
    // and the cannon last.
    leg(1);
    bool throws = in("grenade"); // its other arm, a claw
    Vec2 shoulder{-14, -26 + sink}, hand = throws ? Vec2{-24, -84 + sink} : Vec2{-20, 14 + sink},
                                    elbow = mix(shoulder, hand, .5) + Vec2{-10, 0};
    p.limb(shoulder, elbow, hand, 13, 10, INK).limb(shoulder, elbow, hand, 10, 7, darken(STEEL, .25));
    for (int i = -1; i < 2; i++) p.line(hand, hand + Vec2{6 * i, throws ? -9 : 9}, GUN, 3);
    if (throws)
      p.disc(hand - Vec2{0, 11}, 7, INK)
        .disc(hand - Vec2{0, 11}, 5.5, "#9a9aa2")
        .disc(hand - Vec2{0, 17}, 2, int(20 * _t) % 2 ? Color("#ff5a3a") : Color("#ffe08a"));
    leg(-1);
    p.blit("vask_hull", {}, paint_hull, {0, -24 + sink});
    if (vents) { // the exhaust glows
      double k = .55 + .45 * std::sin(16 * _t);
      p.rect({-44, -52 + sink, 20, 32}, "#140a08").rect({-41, -49 + sink, 14, 26}, fade("#ff8c26", k));
      for (int i = 0; i < 3; i++) p.rect({-41, -46 + 8. * i + sink, 14, 3}, fade("#ffe69a", k));
    }
    p.blit("vask_cannon", {recoils && _next > .34}, paint_cannon, {42. - (recoils ? 8 : 0), -28 + sink},
      vents       ? .22
        : recoils ? -.06
                  : 0);
  }
};
const Rows<BossRow> here{boss<CaptainVask>(SHEET)};
} // namespace
