// The Slagbelly: a toad of iron that leaps at him and lashes its tongue along the floor. Its back turns what falls on
// it, except a trip hammer: that one throws it over.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/machines/machine.hpp"

namespace {
// Runs a boss that leaps, strikes along the floor and spits, and that trip hammers can throw on
// its back. SHEET holds its numbers and moves, and fight() switches on the current state, whose
// names must agree with those in SHEET. A leap goes from gather through leap to land(), which
// picks what follows: another leap off a hammer's head, a belch if the leap was in vain, or a
// rest. Apart from that, step() looks for hammers and can cut into whatever it is doing.
// _draw_body() reads the same state and fields.
constexpr Color IRON = "#4a4644", CRUST = "#6a605a", BELLY = "#9a866a", HOT = "#ff8a30", WHITE = "#fff0a0";
// FEET is half the box height of 64, so pos.y + FEET is where it stands. BESIDE must stay greater
// than UNDER, or a hammer that has knocked it aside would catch it again on the next step.
constexpr double FEET = 32, UNDER = 78, HEAD = 64, BESIDE = 104, ASIDE = 112, SHOCK = 110,
                 CARRIES = 1.37; // so much further it leaps than it wants
const ShotSpec WAVE{.lifetime = 1.2, .color = HOT, .radius = 8},
  SLAG{.lifetime = 3, .color = HOT, .accent = "#8a2a10", .radius = 7, .fall = 1000};

// The times under tells equal the wind of the same moves, and land() gives belch its .8 by hand.
// Change one and the others have to follow, or the warning and the move drift apart.
const Sheet SHEET{.key = "anvil_toad",
  .boss_name = "The Slagbelly",
  .max_hp = 300,
  .size = {100, 64},
  .color = IRON,
  .burst_color = HOT,
  .death_line = "The Slagbelly goes from white to red to black, and ticks. At last somebody can use the big anvil.",
  .machine = "hammers",
  .start = {"wake", 1.4},
  .head = {38, 34},
  .tells = {{"gather", .55}, {"swell", .9}, {"belch", .8}},
  .opens = {{"stunned"}},
  .open_spark = WHITE,
  .moves =
    {{.to = "belch", .wind = .8, .first = 9, .again = 8, .cry = {"growl", 0, .5}, .only_hurt = true, .on_floor = true},
      {.to = "swell",
        .wind = .9,
        .first = 5,
        .again = 6,
        .hurt = 4.5,
        .near = 360,
        .cry = {"charge_up", -4, .5},
        .on_floor = true},
      {.to = "gather", .wind = .55, .first = 0, .again = 0, .cry = {"growl", -8, .7}, .on_floor = true}},
  .blast = {12, {}, {10, 20}, WHITE, HOT, {92, 56}}};

// It looks to the left.
Canvas paint_body(const int *k) { // how far it crouches, in halves
  Ramp crust = material_ramp(CRUST), iron = material_ramp(IRON), belly = hue_ramp(BELLY, 6);
  Clay c(148, 100);
  // Each half of a crouch is 4 pixels, so s is 0, 4 or 8. Only the upper points get it; the lower
  // edge stays put, and the body is squashed instead of sinking.
  double s = 4 * k[0];
  for (int i = 0; i < 3; i++) // chimneys
    c.slab({{8. + 16 * i, -14 + s}, {9. + 16 * i, -36 + s + 5 * i}, {6. + 16 * i, -38 + s + 5 * i},
             {20. + 16 * i, -38 + s + 5 * i}, {18. + 16 * i, -36 + s + 5 * i}, {19. + 16 * i, -8 + s}},
      iron, 4, .3);
  c.lump(
    {{-56, 30}, {-58, 4 + s}, {-34, -24 + s}, {0, -32 + s}, {34, -24 + s}, {56, 2 + s}, {58, 30}, {30, 36}, {-30, 36}},
    crust, 24, .8);
  c.lump({{-50, 34}, {-46, 20}, {-10, 16}, {30, 20}, {44, 34}}, belly, 7, .4);
  for (int i = 0; i < 8; i++) c.crease({-36. + 10 * i, 20}, {-38. + 11 * i, 33}, belly);
  for (int i = 0; i < 9; i++) { // plates of iron, riveted on
    // Five plates in the first row and four in the second, the outer ones lower to follow the arch
    // of the back. Plate 7 is the third of the second row: x = -36 + 34 = -2, y = -14 + 15 + 0 =
    // 1, plus s.
    double x = -36 + 17 * (i % 5), y = -14 + 15 * (i / 5) + 5 * abs(i % 5 - 2) + s;
    c.slab({{x - 8, y - 5}, {x + 7, y - 6}, {x + 9, y + 5}, {x - 7, y + 6}}, iron, 0, .4);
    c.dot({x - 5, y - 2}, iron[5]).dot({x + 5, y + 2}, iron[5]);
  }
  return c.outline(INK);
}
// Kept apart from the body so that _draw_body() can let it pulse while the plates stay as they
// are. It has the same canvas size, the same s and the same shift as the body, which keeps the
// cracks in place.
Canvas paint_glow(const int *k) { // the cracks between them
  Canvas c(148, 100, {74, 50});
  double s = 4 * k[0];
  for (int i = 0; i < 6; i++) {
    Vec2 at{-44. + 17 * i, -12 + s + 5 * abs(i - 2.5)};
    for (int j = 0; j < 4; j++) {
      Vec2 to = at + Vec2{6 * (PIX::noise(i, j, 3) - .4), 8};
      c.line(at, to, HOT, 3).line(at, to, WHITE), at = to;
    }
  }
  return c;
}
Canvas paint_head(const int *k) { // whether its mouth is open
  Ramp crust = material_ramp(lighten(CRUST, .04)), iron = material_ramp(IRON);
  Clay c(84, 84);
  for (int i = 0; i < 3; i++) { // eyes on stalks
    double x = -16 + 13 * i, y = i == 1 ? -31 : -26;
    c.tube({{x * .7, -10}, {x, y}}, {8, 8}, crust, 4, .3);
    c.disc(int(x), int(y), 7, INK)
      .disc(int(x), int(y), 6, iron[3])
      .disc(int(x), int(y), 4, HOT)
      .disc(int(x), int(y), 2.6, WHITE);
    c.rect(int(x) - 3, int(y), 7, 1, "#3a1408").rect(int(x) - 5, int(y) - 5, 11, 3, iron[2]);
  }
  // The red of the mouth goes down first; the upper head and the jaw then cover its edges.
  if (k[0]) c.lump({{-32, 6}, {10, 4}, {14, 26}, {-26, 26}}, hue_ramp("#8a2010", 6), 4, .2);
  c.lump({{-36, 2}, {-28, -12}, {-4, -18}, {20, -14}, {30, 2}, {18, 10}, {-30, 10}}, crust, 11, .6);
  c.lump({{-32, k[0] ? 24. : 10}, {16, k[0] ? 20. : 8}, {22, k[0] ? 30. : 20}, {-22, k[0] ? 34. : 21}}, iron, 6, .5);
  for (int i = 0; i < 5; i++)
    c.disc(-24 + 10 * i, -5 - i % 2 * 4, 2, iron[1]).dot({-25. + 10 * i, -6. - i % 2 * 4}, iron[5]);
  return c.outline(INK);
}
Canvas paint_under(const int *) { // on its back
  Ramp belly = hue_ramp(BELLY, 6), iron = material_ramp(IRON);
  Clay c(132, 64);
  c.lump({{-56, -8}, {56, -8}, {48, 20}, {20, 27}, {-20, 27}, {-48, 20}}, iron, 12, .6);
  c.ball({0, -4}, {52, 18}, belly, 12, .4);
  for (int i = -4; i < 5; i++) c.crease({11. * i, -16. + abs(i)}, {10. * i, 10. - abs(i)}, belly);
  return c.outline(INK);
}

struct AnvilToad : Boss {
  // _tongue is how far the tip is past x = 50, from 0 to 300, for the blow and the picture alike.
  // _swell goes from 0 to 1 and lights the throat. _from is set at take-off and read by in_vain().
  double _tongue = 0, _swell = 0, _from = 0; // where it leapt last

  // The tongue runs level, so swell is ruled out when he is 80 or more above or below it.
  bool may(State s) const override { return s != "swell"_s || abs(foe.pos.y - pos.y) < 80; }
  void step(double delta) override {
    if (_announced && !_dying) meet_hammers(); // also dazed or frozen: they would press it through the floor
    Boss::step(delta);
  }
  void meet_hammers() {
    // A head reaches from foot.y - HEAD down to foot.y, and it counts when that overlaps the toad.
    // With the toad at y = 500, foot.y has to lie between 464 and 596, and foot.x less than 78 to
    // either side.
    for (Machine *h : machines_of("hammers", pos, 2 * UNDER))
      if (Vec2 foot = h->heart(pos);
          h->works() && abs(foot.x - pos.x) < UNDER && foot.y > pos.y - FEET - 4 && foot.y - HEAD < pos.y + FEET) {
        double side = pos.x < foot.x ? -1 : 1;
        // It goes to the side it is already on, unless something stands there. The tested box is 4
        // smaller each way, so that merely touching the floor does not count as being blocked.
        if (!bodies(Shape::box(size.x - 4, size.y - 4), {foot.x + side * BESIDE, pos.y}, 1).empty()) side = -side;
        pos.x = foot.x + side * BESIDE; // knocked out from under it
        // Only lash draws the tongue back in, and this may have cut lash short, so it is cleared
        // here.
        velocity = {side * 60, -180}, _tongue = 0;
        if (caught("stunned", 3.2, 0))
          play({.snd = {{"impact", 2, .5}}, .sparkle = {20, 30, 0, WHITE}, .kick = .5}, pos - Vec2{0, FEET});
      }
  }
  void fight() override {
    announce();
    ease(_swell, in("swell", "belch"), 3);
    // Leap must keep its speed and sit slows down by itself; the rest stand still. This comes
    // before the switch, so the speed that gather sets at take-off is not wiped out.
    if (!in("leap", "sit")) stop();
    switch (_state) {
    case "wake"_s: then("sit", .8); break;
    case "sit"_s:
      brake(1600);
      if (choose("sit", 0)) face();
      break;
    case "gather"_s:
      // What follows the break runs once, on the step in which the state changes to leap. From the
      // ground, dx = 200 gives a speed of 300. If he is above, it aims 112 short of him: (200 -
      // 112) / 1.37 is about 64, so the speed is about 96. With him above at dx = 50 the sum is
      // negative and it leaps away from him.
      if (!then("leap", 3, {"jump", 0, .4})) break;
      _from = pos.x;
      // Right under the hammer that he rides, its slag would never get to him.
      velocity = {1.5 * clamp(above() ? (dx - (dx < 0 ? -ASIDE : ASIDE)) / CARRIES : dx, -380, 380), -640};
      play({.dust = {10, 110, 0, CRUST}}, pos + Vec2{0, FEET});
      mark_landing(SHOCK); // the ground will shake so far
      break;
    case "leap"_s:
      // The state time runs down from 3, so landing counts only after .15 seconds. Before that it
      // may still be touching the floor it pushes off from.
      if (_state_time < 2.85 && landed()) land();
      break;
    case "swell"_s: then("lash", .7, {"slash", 0, .5}); break;
    case "lash"_s:
      // Out and back in one half wave: 0 with .7 seconds left, the full 300 with .35 left, and 0
      // again at the end.
      _tongue = 300 * std::sin(PI * clamp(1 - _state_time / .7, 0, 1));
      if (_tongue > 20) harm_along(at(40, 18), at(50 + _tongue, 18), 34);
      if (then("sit", 1)) _tongue = 0;
      break;
    case "belch"_s:
      if (!then("sit", .8, {"explosion", -4, .7})) break;
      // If the leap was in vain, six of the nine pieces are lobbed at him and numbers 0, 3 and 6
      // scatter as usual. Otherwise all nine scatter.
      for (int i = 0; i < 9; i++)
        if (in_vain() && i % 3)
          lob(at(40, -20), foe.pos + Vec2{rnd.real(-40, 40), 0}, rnd.real(1.05, 1.25), SLAG);
        else
          fire(at(40, -20), {rnd.real(-360, 360), rnd.real(-700, -480)}, SLAG);
      play({.kick = .2}, pos);
      break;
    case "stunned"_s:
      if (chance(6)) play({.dust = {1, 30, 0, CRUST}}, pos + Vec2{rnd.real(-40, 40), -10});
      then("sit", .5);
      break;
    default: lost();
    }
    spare(in("stunned"));
  }
  void land() {
    stop();
    Vec2 foot = pos + Vec2{0, FEET};
    waves(foot - Vec2{0, 10}, 50, 260, WAVE);
    // The same 110 that was marked at take-off, so the mark tells the truth about how far the
    // shock goes.
    harm(abs(dx) < SHOCK && abs(foe.pos.y - foot.y) < 60, foot);
    play({.snd = {{"impact", 0, .5}}, .dust = {16, 160, 0, IRON}, .kick = .45}, foot);
    // Feet higher than the middle of a head mean that it has come down on top. It hops off towards
    // him and is in leap again, so land() will run once more; the waves and the shock of this
    // landing have already gone out.
    for (Machine *h : machines_of("hammers", pos, 2 * UNDER))
      if (Vec2 under = h->heart(pos);
          abs(under.x - pos.x) < UNDER && foot.y < under.y - HEAD / 2) { // it slips off a head
        velocity = {dx < 0 ? -280. : 280, -200};
        return _set_state("leap", 3);
      }
    if (in_vain()) return _set_state("belch", .8, {"growl", 0, .5});
    _set_state("sit", hurt ? .6 : .9);
  }
  bool above() const { return foe && foe.body->on_floor && foe.pos.y < pos.y - 60; } // he stands out of its reach
  // For example, it took off at x = 400 and comes down at 420 while he is 200 away: it moved less
  // than 40, and he is beyond 150.
  bool in_vain() const { return above() || (abs(pos.x - _from) < 40 && abs(dx) > SHOCK + 40); } // a hammer held it up
  bool _blocks(const Impact &hit) override {                                                    // its back is an anvil
    // Only what falls faster than 120 and more steeply than it flies sideways is turned. A hit at
    // {50, 300} is blocked, while one at {300, 200} is left to the common rule, as is every hit
    // while it is stunned.
    return (!in("stunned") && hit.velocity.y > max(120, abs(hit.velocity.x))) || Boss::_blocks(hit);
  }

  Vec2 _tell_at() override { return {direction * 38., -30}; }
  // The tint goes to red over the first half and on to near black over the second. Both halves
  // give the same red at k = .5, so there is no jump.
  void _death_shudder(double k) override {
    on_floor = false; // the hammer that bears it may go down
    // As iron cools.
    tint = tint * (k < .5 ? mix(Color(), "#ff5030", 2 * k) : mix(Color("#ff5030"), "#2c2428", 2 * k - 1));
  }
  void _draw_body(Pen &p) override {
    double glow = .6 + .4 * std::sin(4 * _t);
    // On its back it is another picture altogether, so this branch draws everything itself and
    // returns.
    if (in("stunned")) {
      for (int i = 0; i < 4; i++) {
        Vec2 root{-36. + 24 * i, 2}, foot = root + Vec2{7 * std::sin(10 * _t + 2 * i) + (i < 2 ? -9 : 9), -32};
        Vec2 knee = mix(root, foot, .5) + Vec2{i < 2 ? -8. : 8, 0};
        p.limb({root, knee, foot}, 17, 9, INK).limb({root, knee, foot}, 14, 6, CRUST);
        for (int j = -1; j < 2; j++) p.line(foot, foot + Vec2{5. * j, -6}, IRON, 3);
      }
      p.blit("toad_under", {}, paint_under, {0, 6});
      return draw_daze(p, {0, -48});
    }
    bool flies = in("leap") && !on_floor;
    double crouch = in("gather") ? _tell_k() : 0;
    int low = int(std::lround(2 * crouch));
    // Taken from the rounded low and not from crouch, so that legs and head move in the same steps
    // of 4 as the painted body.
    double c = 4 * low;
    auto leg = [&](Vec2 hip, Vec2 knee, Vec2 foot, double w, bool far) {
      p.limb({hip, knee, foot}, w + 3, w * .6 + 3, INK)
        .limb({hip, knee, foot}, w, w * .6, darken(CRUST, far ? .4 : .12));
      for (int i = 0; i < 3; i++)
        p.line(foot + Vec2{-1, 1}, foot + Vec2{5. + 4 * i, 3. - i * flies * 2}, far ? darken(IRON, .3) : IRON, 4);
    };
    auto hind = [&](bool far) {
      double x = far ? 8 : 0;
      if (flies)
        leg({-30 + x, 10}, {-52 + x, 26}, {-78 + x, 34}, 20, far);
      else
        leg({-26 + x, 20}, {-54 + x, 2 + c}, {-50 + x, FEET - 3}, 20, far);
    };
    // Far legs, then body, head and near legs: the order alone decides what covers what.
    hind(true);
    if (flies)
      leg({26, 14}, {38, 22}, {52, 12}, 14, true);
    else
      leg({32, 14 + c}, {46, 18 + c}, {44, FEET - 3}, 14, true);
    p.blit("toad_body", {low}, paint_body, {-4, 0});
    p.blit("toad_glow", {low}, paint_glow, {-4, 0}, 0, fade({}, glow));
    if (_swell > .05) // its throat glows
      p.halo({44, 10 + c}, 24 + 18 * _swell, fade(HOT, .5 * _swell))
        .disc({44, 10 + c}, 9 + 11 * _swell, INK)
        .disc({44, 10 + c}, 8 + 10 * _swell, mix(HOT, WHITE, _swell * .6))
        .disc({41, 6 + c}, 3 + 5 * _swell, WHITE);
    if (_tongue > 2) {
      Vec2 from{40, 18}, to{50 + _tongue, 18};
      p.line(from, to, INK, 13).line(from, to, "#c03020", 10).line(from - Vec2{0, 2}, to - Vec2{0, 2}, HOT, 3);
      p.disc(to, 13, INK).disc(to, 11, "#e04030").disc(to - Vec2{2, 3}, 5, WHITE);
    }
    p.blit("toad_head", {in("lash", "belch") && (in("lash") || _tell_k() > .7)}, paint_head,
      {40, -4 + c + (in("belch") ? -4 * _tell_k() : 0)});
    hind(false);
    if (flies)
      leg({22, 18}, {36, 30}, {50, 24}, 15, false);
    else
      leg({22, 16 + c}, {38, 20 + c}, {34, FEET - 3}, 15, false);
    drift(6, .9, _t, [&](int i, double k) { // smoke
      p.disc({-12. - 16 * (i % 3) + 4 * std::sin(_t + i), -38. + c + 5 * (i % 3) - 26 * k}, 3 + 6 * k,
        fade("#4a4642", .45 * (1 - k)));
    });
    for (int i = 0; i < 3; i++) p.rect({-22. - 16 * i + 5, -40. + c + 5 * i, 10, 3}, fade(HOT, glow));
  }
};
const Rows<BossRow> here{boss<AnvilToad>(SHEET)};
} // namespace
