// The Sexton: a burying beetle with mites on its back. It rams walls until the roof comes down, kicks at who gets
// behind it, and lies dazed after its last ram.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color SHELL = "#343442", BAND = "#e07a20", MITE = "#e8dcb0", RUBBLE = "#8a7a60", RIM = "#6a6a80";
// FEET is half its height of 54, the way from its centre to the ground. KICKS_SOON is how short
// the wait for a kick must be for it to keep its back turned.
constexpr double FEET = 27, KICKS_SOON = .6, STOPS = 140;
const ShotSpec GRIT{.lifetime = 1, .color = RUBBLE, .radius = 5, .look = "stone", .fall = 500},
  MITES{.lifetime = 5.2, .color = MITE, .radius = 4, .look = "shell", .fall = 40};

void lies(Pen &p);
const Sheet SHEET{.key = "sexton",
  .boss_name = "The Sexton",
  .max_hp = 280,
  .size = {124, 54},
  .color = SHELL,
  .burst_color = BAND,
  .death_line =
    "The beetle rolls onto its back, and its mites pour off it into the rubble. Grit trickles down from above and "
    "begins to bury it.",
  .start = {"scuttle", 1.2},
  .head = {62, 6},
  .tells = {{"scrape", .5}, {"kick", .4}},
  .opens = {{"dazed", 1.6}, {"ram", .5}},
  .open_spark = BAND,
  .blast = {12, {20, 60}, {10, 20}, BAND, RUBBLE},
  .remains = lies};

// It looks to the left.
Canvas paint_body(const int *) {
  Ramp shell = material_ramp(SHELL), band = material_ramp(BAND);
  // Two kinds of canvas meet here. c, mask and neck have their origin at (74, 36), part and shield
  // at the corner; hence the + 74 and + 36 below, and the -74 and -36 when they are put onto c.
  Canvas c(148, 72, {74, 36}), mask(148, 72, {74, 36}), part(148, 72), neck(148, 72, {74, 36}), shield(148, 72);
  mask.poly({{-34, 18}, {-38, -2}, {-26, -20}, {6, -27}, {38, -22}, {58, -6}, {62, 12}, {50, 20}}, INK);
  dome(part, mask, shell, 17, {.grain = .15, .seed = 3});
  for (int y = -30; y < 22; y++) // two bands with ragged edges
    for (int x = -36; x < 62; x++) {
      // The same wave moves both edges of a band in opposite ways, so it swells and pinches. The
      // first is 16 px wide where wave is 0 and 10 px where it is 3.
      double wave = 3 * std::sin(y * .5) + 2 * std::sin(y * .23 + 1);
      bool first = x > -22 + wave && x<-6 - wave, second = x> 18 + wave && x < 36 - wave * 1.3;
      if (part.filled(x + 74, y + 36) && (first || second))
        part.set_px(x + 74, y + 36, pick(band, .72 - (y + 26) / 62., x, y));
    }
  c.put(part.outline(INK), -74, -36);
  c.line({4, -26}, {8, 18}, INK).line({5, -25}, {9, 17}, RIM).line({-20, -20}, {20, -25}, lighten(RIM, .3), 2);
  for (int x = -30; x < 58; x += 3)
    c.line({x * 1., 18}, {x - 2., 23. + x % 2 * 2}, "#c8a040"); // golden hair on its edge
  neck.poly({{-62, 4}, {-56, -12}, {-40, -18}, {-32, -8}, {-32, 14}, {-54, 15}}, INK);
  dome(shield, neck, shell, 8, {.grain = .15, .seed = 5});
  c.put(shield.outline(INK), -74, -36).line({-54, -11}, {-42, -15}, RIM, 2);
  return c.outline(INK);
}
Canvas paint_head(const int *) {
  Canvas c(52, 48, {30, 24}), mask(52, 48, {30, 24});
  mask.poly({{12, -10}, {-6, -13}, {-18, -4}, {-18, 8}, {-2, 12}, {12, 10}}, INK);
  dome(c, mask, material_ramp(SHELL), 7, {.grain = .2, .seed = 2});
  c.poly({{-16, 2}, {-28, 4}, {-25, 10}, {-14, 9}}, INK).poly({{-16, 3}, {-26, 5}, {-24, 8}, {-15, 8}}, "#6a5040");
  return c.disc(-4, -5, 5, BAND)
    .disc(-5, -6, 2.5, lighten(BAND, .4))
    .disc(-12, -1, 3, INK)
    .disc(-12, -1, 1.8, "#ffe0a0")
    .outline(INK);
}

Canvas paint_mound(const int *) {
  Canvas c(180, 40, {90, 38}), mask(180, 40, {90, 38});
  mask.poly({{-86, 2}, {-66, -9}, {-44, -15}, {-18, -22}, {8, -20}, {34, -26}, {58, -14}, {86, 2}}, INK);
  dome(c, mask, material_ramp(darken(RUBBLE, .5)), 12, {.grain = .5, .seed = 7});
  return c.outline(INK);
}

// Buried where it fell, not quite deep enough.
void lies(Pen &p) {
  // Fixing both directions makes it lie the same way whichever way it faced when it died. The
  // mound is painted last, over the body and the roots of the legs.
  p.dir = p.faces = 1;
  p.turned({}, PI).blit("sexton", {}, paint_body, {0, 24}, 0, darken({}, .3));
  for (double x : {-28., 0., 30.}) {
    Vec2 hip{x, -34}, knee = hip + Vec2{x / 4 + 6, -13}, foot = knee + Vec2{-9, -6};
    p.limb({hip, knee, foot}, 9, 4, INK).limb({hip, knee, foot}, 6, 2, SHELL);
  }
  p.blit("sexton_mound", {}, paint_mound, {0, -17});
}

// Scuttle is the hub, and next_attack() leaves it for a kick or for scrape, which leads into ram.
// A ram ends in crash(), which goes back to scrape while _rams lasts and otherwise to dazed, and
// from there to scuttle. direction carries the fight: a kick strikes behind it and a ram goes
// before it, so the places that call face() or flip direction decide which attack can reach him.
struct Sexton : Boss {
  double _head = 0, _ram = 4, _kick = 1, _mites = 6, _steps = 0, _over = 0, _pours = 0;
  int _rams = 0;

  bool behind() const { return foe && sign(dx) != direction && abs(dx) < 260; }
  void fight() override {
    announce();
    _steps += abs(velocity.x) * dt * .08;
    // Mites fly during the other attacks as well. While it is dazed or has no foe, due() isn't
    // reached and _mites stands still.
    if (foe && !in("dazed") && due(_mites, dt * rage, hurt ? 4.5 : 6.5)) {
      for (int i = 0; i < (hurt ? 5 : 3); i++)
        fire(
          pos + Vec2{rnd.real(-30, 30), -30}, polar(-PI / 2 + rnd.real(-.9, .9), 90) + Vec2{sign(dx) * 60, 0}, MITES);
      play({.snd = {{"buzz", -6, 1.4}}}, pos);
    }
    switch (_state) {
    case "scuttle"_s:
      ease(_head, 0, 3);
      if (comes()) break;
      // It doesn't turn towards someone behind it, or the kick would have nobody to hit.
      // next_attack() turns it round when the kick is too far off.
      if (!behind()) face();
      drive(abs(dx) > STOPS ? direction * 110 * rage : 0, 500);
      // Both clocks run in this state alone, so a ram or a daze doesn't bring the next attack
      // nearer.
      _ram -= dt * rage, _kick -= dt * rage;
      if (up() && foe) next_attack();
      break;
    case "kick"_s:
      stop();
      if (up()) throw_grit(), _set_state("scuttle", .5);
      break;
    case "scrape"_s:
      if (comes()) break; // whoever ran on after the first ram sees the second one begin
      stop();
      ease(_head, 1, 2);
      if (every(.2)) play({.dust = {4, 90, 0, RUBBLE}}, at(-50, FEET));
      then("ram", 2.6, {"dash", 2, .6});
      break;
    case "ram"_s:
      _head = 1;
      drive(direction * (hurt ? 520 : 440), 1400);
      if (every(.1)) play({.dust = {3, 80, 0, RUBBLE}}, pos + Vec2{0, FEET});
      if (blocked() || up() || runs_off()) crash();
      break;
    case "dazed"_s:
      brake(600);
      ease(_head, .4, 2);
      then("scuttle", .6);
      break;
    default: lost();
    }
    spare(in("dazed")); // it staggers back from the wall
  }
  bool runs_off() const { // past him and out of the picture: it lies dazed where he can get at it
    return foe && dx * direction < -150 && !in_sight(80);
  }
  // The order is a ranking: a kick at whoever is behind, then a ram, then turning its back on
  // someone close in front. The ram calls face() first, since he may be behind it with the kick
  // not ready.
  void next_attack() {
    if (behind() && _kick <= 0) return _kick = 1.2, _set_state("kick", .4, {"switch", -6, 1.3});
    if (_ram <= 0) {
      _ram = hurt ? 5.5 : 7, _rams = hurt ? 2 : 1;
      face();
      return _set_state("scrape", .8, {"growl", 0, .6});
    }
    if (!behind() && abs(dx) < STOPS && _kick <= 0) { // who stays before it sees it turn its back
      direction = -direction, _kick = 2.5;
      return _set_state("kick", .7, {"switch", -6, 1.3});
    }
    // After a quick kick _kick is 1.2. The .5 s of scuttle that follow take it to about .7 at rage
    // 1, still above .6, so it turns round; with more rage it can fall below .6, and then it
    // waits.
    if (behind() && _kick > KICKS_SOON) face(); // else it waits for him with its back turned
  }
  void throw_grit() {
    for (int i = 0; i < 7; i++)
      fire(at(-60, 14), polar(rnd.real(-.5, -.05), rnd.real(380, 520)) * Vec2{-direction, 1}, GRIT);
    play({.snd = {{"stone_break", -2, 1.2}}}, at(-60, 14));
  }
  void crash() {
    // Stones fall only after a real wall. A ram that ended by time or by running out of the
    // picture skips them but still recoils and counts.
    if (on_wall) {
      play({.snd = {{"explosion", 0, .5}}, .debris = {12, 240, 0, RUBBLE}, .kick = .6}, at(60, 0));
      for (int i = 0; i < (hurt ? 14 : 9); i++)
        let_fall(foe.pos.x + rnd.real(-420, 420),
          {.lifetime = 4,
            .color = RUBBLE,
            .radius = rnd.real(6, 10),
            .look = "stone",
            .fall = 900,
            .hang = rnd.real(.1, .7)});
    }
    velocity.x = -230 * direction; // its head comes out of the wall
    // Hurt, _rams starts at 2: the first crash leaves 1, so it turns and scrapes again, for .5 s
    // instead of .8. The second leaves 0 and it lies dazed. Unhurt, the first crash is the last.
    if (--_rams > 0) return direction = -direction, _set_state("scrape", .5, {"growl", 0, .6});
    _say_next();
    _set_state("dazed", hurt ? 1.9 : 2.4);
  }

  void _death_shudder(double k) override { // onto its back; its riders leave it, and grit comes down
    // The roll is over when k reaches 1/6, and the rest of the shudder shows it on its back. _over
    // also thins out the riders and lifts the body in an arc while it turns.
    _over = clamp(6 * k, 0, 1), _head = .4;
    if (!due(_pours, dt, .12)) return;
    PFX::debris(*parent(), pos + Vec2{rnd.real(-50, 50), 8}, MITE, 3, 110);
    PFX::debris(*parent(), pos + Vec2{rnd.real(-60, 60), -150}, RUBBLE, 5, 30);
  }

  Vec2 _tell_at() override { return {direction * (in("kick") ? -58. : 62), -6}; } // over what strikes

  void _draw_body(Pen &level) override {
    Pen p = level.turned({}, PI * _over);
    p.at.y -= 34 * std::sin(PI * _over);
    bool moves = abs(velocity.x) > 10 && !_dying;
    double bob = moves ? 1.5 * std::sin(2 * _steps) : std::sin(2 * _t), kick = in("kick") ? _tell_k() : 0;
    auto leg = [&](int i, bool far) {
      double a = _steps * 2 + 2.1 * i + (far ? PI : 0);
      // The foot is lifted while the cosine is positive, which is when the sine carries it
      // forwards, so it slides back on the ground. Far legs run half a turn apart from near ones.
      Vec2 hip{30. - 28 * i, 8 + bob},
        foot{hip.x + (1 - i) * 19 + moves * 9 * std::sin(a), FEET - 2 - moves * 6 * max(std::cos(a), 0)};
      if (i == 2 && kick > 0) foot += Vec2{-26 * kick, -16 * kick};
      if (in("dazed")) foot.x += (1 - i) * 12;
      if (_dying) foot.x += 6 * std::sin(14 * _t + 2 * i + far);
      Vec2 knee = mix(hip, foot, .5) + Vec2{(1 - i) * 10., -14};
      Color c = darken(SHELL, far ? .35 : -.0);
      p.limb({hip, knee}, 10, 8, INK)
        .limb({knee, foot}, 8, 4, INK)
        .limb({hip, knee}, 7, 5, lighten(c, .08))
        .limb({knee, foot}, 5, 2, lighten(c, .08))
        .line(hip - Vec2{0, 2}, knee - Vec2{0, 2}, RIM);
      for (int j = 0; j < 3; j++)
        p.line(mix(knee, foot, .3 + .25 * j), mix(knee, foot, .3 + .25 * j) + Vec2{-3, -3}, INK);
    };
    for (int i = 0; i < 3; i++) leg(i, true);
    Vec2 head{58 + 4 * _head, 4 + 8 * _head + bob};
    for (int i : {0, 1}) { // clubs on its feelers
      Vec2 tip = head + Vec2{22. - 5 * i, -20 + 12 * _head + 3 * std::sin(4 * _t + i)};
      p.path({head + Vec2{6, -6}, head + Vec2{14, -16 + 8 * _head}, tip}, INK, 3)
        .disc(tip, 5, INK)
        .disc(tip, 3.6, BAND);
    }
    p.blit("sexton_head", {}, paint_head, head, .35 * _head);
    p.blit("sexton", {}, paint_body, {2, -2 + bob});
    // The row gets shorter as _over grows. When _mites falls below .6 the riders hop three times
    // as high, a warning that the next ones are about to fly.
    for (int i = 0; i < 16 * (1 - _over); i++) { // its riders
      double x = -30 + 5.4 * i,
             y = -24 + .012 * (x + 6) * (x + 6) + bob - 2 * abs(std::sin(7 * _t + 1.7 * i)) * (_mites < .6 ? 3 : 1);
      p.disc({-x, y}, 2.8, INK).disc({-x, y}, 1.8, MITE);
    }
    for (int i = 0; i < 3; i++) leg(i, false);
    if (in("dazed")) draw_daze(p, {54, -36});
  }
};
const Rows<BossRow> here{boss<Sexton>(SHEET)};
} // namespace
