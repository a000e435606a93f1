// Surtr: a burning giant behind a fleet. Once that is broken he guards himself with his hands, and the forge in his
// chest is open only while both are broken off. All the ships that the explorer ever met come to help.
#include "game/fx/shake.hpp"
#include "game/space/bosses/boss.hpp"

namespace {
// The fleet comes in eight waves of three. MOST is checked before a wave and not within it, so
// five ships may become eight.
constexpr int FLEET = 24, WAVE = 3, MOST = 6, FRIENDS = 8;
// ARC is half of the sweep: the blade crosses 2.6 radians, about 149 degrees, in SWEEPS seconds.
// BLADE is its length from the hilt, which is HILT away from his middle.
constexpr double HILT = 90, BLADE = 1500, WINDS = 1.6, SWEEPS = 1.4, ARC = 1.3;
constexpr double LANCE = 1.6; // what every hit on him counts
constexpr Color SEAM = "#ff5a1a", HOT = "#ffd27a", ARM = "#26120e", STUMP = "#140a08";

// Two parts, one for each hand: hands has two slots, and place takes index 0 as the left one.
const SpaceSheet SHEET{.key = "surtr",
  .color = "#ff6a2a",
  .parts = {34, 34},
  .part_hull = "hand_hull",
  .part_hp = 160,
  .leaves_wreck = false};

// From dark to light, so r[5] serves for lit edges and r[1] for the shade beside them.
Ramp rock() { return {"#0a0406", "#160a0a", "#26120e", "#3a1c14", "#58281a", "#7c3c22"}; }
const Ramp &lava() { return PIX::ramp_colors("lava"); }

// --- His body, from the front

constexpr int SIDE = 260, MID = SIDE / 2;
// The origin is in the middle, which lets both halves of the body be painted by one loop with s as
// -1 and 1.
Canvas blank() { return Canvas(SIDE, SIDE, {MID, MID}); }

Canvas paint_rock() {
  const Ramp r = rock();
  Canvas c = blank(), body = blank();
  body.poly({{-122, 78}, {-104, 30}, {-80, 14}, {-40, 2}, {40, 2}, {80, 14}, {104, 30}, {122, 78}, {84, 100}, {60, 126},
              {-60, 126}, {-84, 100}},
    INK);
  body.poly({{-24, -70}, {24, -70}, {34, -56}, {37, -36}, {33, -22}, {30, -6}, {22, 10}, {10, 16}, {-10, 16}, {-22, 10},
              {-30, -6}, {-33, -22}, {-37, -36}, {-34, -56}},
    INK);
  // The neck widens from 52 to 96 pixels on its way down and joins head and chest into one shape
  // before dome shades it.
  for (int y = -4; y < 8; y++) body.rect(-26 - 2 * (y + 4), y, 52 + 4 * (y + 4), 1, INK);
  for (int s : {-1, 1})
    for (int i = 0; i < 24; i++) {
      // A horn runs from x 32, y -46 at its root to x 56, y -88 at its tip, while its radius
      // shrinks from 10.5 to 1.5.
      double u = i / 23.;
      body.disc(int(s * (32 + 34 * u - 10 * u * u)), int(-46 - 42 * u), 9 * (1 - u) + 1.5, INK);
    }
  dome(c, body, r, 22, {.3, 391});
  for (int s : {-1, 1}) {
    // Each shoulder plate is a disc with a dome of its own, so it bulges out of the chest instead
    // of sharing its shading.
    Canvas plate = blank();
    dome(c, plate.disc(82 * s, 30, 24, INK), r, 12, {.3, 392 + s});
    for (double a = 0; a <= PI; a += .05) c.dot(Vec2{82 * s, 30} + polar(a, 19), r[5]);
    for (int i = 0; i < 2; i++)
      for (int x = -18 + 3 * i; x <= 18 - 3 * i; x++) {
        int y = 56 + 7 * i - x * x / 60;
        c.set_px(82 * s + x, y, r[5]).set_px(82 * s + x, y + 1, r[1]);
      }
    c.line({24 * s, 24}, {74 * s, 18}, r[5]).line({24 * s, 26}, {74 * s, 20}, r[1]); // chest and ribs
    for (int i = 0; i < 4; i++)
      for (int x = 26; x < 62 - 4 * i; x++) {
        int y = 66 + 13 * i - (x - 26) * (x - 26) / 90;
        // The ribs are curves that may run past the body, so pixels off it are left out.
        if (c.filled(x * s, y)) c.set_px(x * s, y, r[1]).set_px(x * s, y - 1, r[5]);
      }
    c.line({12 * s, -12}, {24 * s, -22}, r[5]).line({13 * s, -6}, {22 * s, -14}, r[1]); // cheeks
  }
  for (int x = -30; x <= 30; x++) {
    int y = int(-40 + .12 * abs(x));
    c.set_px(x, y, r[5]).set_px(x, y + 1, r[4]).rect(x, y + 2, 1, 5, r[0]);
  }
  c.rect(-1, -38, 2, 24, r[5]).rect(1, -38, 1, 24, r[1]).rect(-5, -14, 3, 2, INK).rect(3, -14, 3, 2, INK);
  c.line({-16, 2}, {16, 2}, INK, 2).line({0, 26}, {0, 111}, r[0], 2).line({-2, 26}, {-2, 111}, r[5]);
  Canvas bare = c;
  // Only the neighbour below and the one away from the middle are asked, so tops and inner edges
  // stay dark. A negative remainder is still not zero, so the pattern of every third diagonal
  // holds left of the middle too.
  for (int y = -MID; y < MID; y++) // molten along its lower and outer edges
    for (int x = -MID; x < MID; x++)
      if (bare.filled(x, y) && (!bare.filled(x, y + 1) || !bare.filled(x + (x < 0 ? -1 : 1), y)))
        c.set_px(x, y, lava()[(x + y) % 3 ? 3 : 4]);
  return c.outline(INK);
}

void paint_forge(Canvas &c, bool open, double beat) {
  double r = open ? 22 : 12;
  c.disc(0, 50, r + 3, INK).disc(0, 50, r, lava()[2]).disc(0, 50, r * (.75 + .15 * beat), lava()[4]);
  c.disc(0, 50, r * .45 * beat + 2, lava()[5]).disc(-2, 48, r * .2, "#fff8e0");
  // The grate is painted only while the forge is shut. Its bars droop by a quarter of their
  // distance from the middle and are cut off at the dark ring.
  for (int y : {-8, 0, 8})
    for (int x = -16; x <= 16 && !open; x++)
      if (int low = y + abs(x) / 4; std::hypot(x, low) < r + 3)
        c.rect(x, 50 + low, 1, 3, rock()[3]).set_px(x, 50 + low, rock()[5]);
}

// Tongues of fire, hottest at their root.
void paint_flame(Canvas &c, Vec2 root, double half, double high, double sway) {
  // u is 0 at the root and nears 1 at the tip. Sway grows with its square, so the root stays put
  // while the tip swings; the added .5 keeps the tip from vanishing.
  for (int i = 0; i < high; i++) {
    double u = i / high, w = half * (1 - u) + .5, x = root.x + sway * u * u;
    for (double j = -w; j <= w; j++) c.dot({x + j, root.y - i}, lava()[u < .3 && abs(j) < w / 2 ? 5 : u < .6 ? 4 : 3]);
  }
}

Canvas paint_body(const int *k) { // frame, open
  // The rock doesn't change between frames, so it is painted once, and each picture starts from a
  // copy.
  static const Canvas ROCK = paint_rock();
  // One brightness for each of the four frames that look asks for; more frames there need more
  // entries here.
  constexpr double BEAT[] = {.6, .85, 1, .8};
  int frame = k[0];
  double beat = BEAT[frame];
  Canvas c = ROCK;
  for (int i = 0; i < 16; i++) { // cracks, down over head and chest
    // The dice depend on the crack and the seed but not on the frame, so the cracks stay where
    // they are and only their glow beats.
    auto dice = [i](int seed) { return 2 * PIX::noise(i, seed, 391) - 1; };
    Vec2 at = i < 4 ? Vec2{30 * dice(1), -40 + 20 * dice(2)} : Vec2{100 * dice(1), 54 + 48 * dice(2)};
    double way = PI / 2 + 1.2 * dice(3);
    for (int j = 0; j < 7; j++) {
      way += .6 * dice(10 + j);
      Vec2 to = at + polar(way, 4);
      // A crack ends where the rock does, so it never runs out into the air.
      if (!ROCK.filled(int(to.x), int(to.y))) break;
      // Brightest at its start: at full beat the index goes from 5 down to 4 along the crack, at
      // .6 from 4 down to 3. It can't leave the range 3 to 5.
      c.line(at, to, lava()[2], 3).line(at, to, lava()[size_t(3 + std::lround(2 * beat * (1 - j / 9.)))]);
      if (j == 3 && i % 3 == 0) c.line(to, to + polar(way + 1.2, 6), lava()[3]);
      at = to;
    }
  }
  for (int s : {-1, 1}) {
    c.rect(16 * s - 6, -34, 12, 3, lava()[5]).rect(16 * s - 4, -33, 8, 1, "#ffffff");
    c.rect(16 * s - 5, -31, 10, 1, lava()[3]);
  }
  for (int x = -15 + frame % 2; x < 16; x += 2) c.set_px(x, 3, lava()[size_t(3 + int(2 * beat))]);
  paint_forge(c, k[1], beat);
  for (int x = -84; x <= 84; x += 3) {
    double high = 10 + 12 * (.5 + .5 * std::sin(1.7 * frame + .37 * x)) + 8 * PIX::noise(x, frame, 394);
    for (int i = 0; i < high; i++)
      if (ROCK.filled(x, 126 - i)) c.rect(x, 126 - i, 2, 1, lava()[i < .25 * high ? 5 : i < .55 * high ? 4 : 3]);
  }
  // Eleven flames make the crown. Their roots rise towards the middle, and the middle one gets 6
  // more in height.
  for (int i = 0; i < 11; i++)
    paint_flame(c, {-40 + 8 * i, -62 - 1.5 * (6 - abs(i - 5))}, 5,
      12 + 14 * (.5 + .5 * std::sin(1.6 * frame + 1.3 * i)) + 6 * (i == 5), 4 * std::sin(1.6 * frame + i));
  return c;
}

Canvas paint_hand(const int *k) { // side, broken, frame
  // The three shares add up to 1, so LONG is the full length of a finger.
  constexpr double LONG[] = {32, 38, 36, 28}, SHARE[] = {.42, .33, .25}, WIDE[] = {9, 8, 6}, KNUCKLE[] = {4.5, 4, 3};
  int side = k[0], frame = k[2];
  bool dead = k[1];
  const Ramp r = dead ? material_ramp("#2a1a18") : rock();
  Canvas c(120, 128, {60, 64}), body(120, 128, {60, 64});
  struct Joint {
    Vec2 at;
    double way;
  };
  // Joints, tips and roots are noted while the plain shape is built, because their details must go
  // on after dome has shaded it.
  std::vector<Joint> inner, tips, roots;
  for (int f = 0; f < 4; f++) {
    // side mirrors the hand: it must be 1 or -1, as it also multiplies the bend of the joints and
    // the thumb.
    double way = -PI / 2 + side * (.2 + .42 * f);
    Vec2 at = polar(way, 22);
    roots.push_back({at, way});
    for (int j = 0; j < 3; j++) {
      way += side * (j ? .16 : .2);
      Vec2 to = at + polar(way, LONG[f] * SHARE[j] * (dead ? .8 : 1));
      body.line(at, to, INK, int(WIDE[j])).disc(int(at.x), int(at.y), KNUCKLE[j], INK);
      at = to;
      // A broken finger keeps one joint at .8 of its length: the second is left with 38 * .42 *
      // .8, about 13 pixels.
      if (dead) break;
      if (j < 2) inner.push_back({at, way});
    }
    tips.push_back({at, way});
  }
  body.disc(0, 0, 27, INK);
  const Vec2 thumb[] = {{20 * side, 10}, {28 * side, 24}, {30 * side, 36}};
  if (!dead) body.line({}, thumb[0], INK, 13).line(thumb[0], thumb[1], INK, 13).line(thumb[1], thumb[2], INK, 11);
  dome(c, body, r, 14, {.3, 395 + side});
  if (dead) {
    for (int i = 0; i < 5; i++) c.dot(polar(i * TAU / 5, 14), lava()[i % 2 ? 1 : 2]);
    return c.outline(INK);
  }
  // inner holds two joints for each finger in turn, so i / 2 is the finger and i % 2 the joint.
  // Neighbouring fingers glow in turns.
  for (size_t i = 0; i < inner.size(); i++) {
    auto [at, way] = inner[i];
    Vec2 across = polar(way + PI / 2, i % 2 ? 3 : 4);
    c.line(at - across, at + across, lava()[size_t(3 + (frame + int(i) / 2) % 2)], 2);
  }
  for (auto [at, way] : tips) // claws
    c.line(at, at + polar(way, 6), INK, 4)
      .line(at, at + polar(way, 5), "#3a3040", 2)
      .dot(at + polar(way, 6), "#a89cb8");
  for (auto [at, way] : roots) c.dot(at - Vec2{1, 2}, r[5]).dot(at - Vec2{2, 2}, r[5]);
  c.line(thumb[1] - Vec2{5, 0}, thumb[1] + Vec2{5, 0}, lava()[3], 2);
  c.disc(0, 0, 9, INK).disc(0, 0, 7, lava()[3]).disc(0, 0, 4 + frame, lava()[4]).disc(0, 0, 2, lava()[5]);
  return c.outline(INK);
}

// The fight has two stages. While fleet is set he can't be hurt and only sends ships; afterwards
// he attacks himself, and the hands decide whether his body can be hit. Regrown hands close the
// forge again, so that second stage goes round until he falls.
struct Surtr : SpaceBoss {
  double allies = .5, wave = 1, rain = 4, sweep = 9, flare = 7, grows = 14;
  double sword = 0, from = 0, to = 0; // its angle, and those between which it sweeps
  int sent = 0;
  bool fleet = true; // screens him
  Slot body, hands[2];

  bool open() const { return !fleet && !standing(); }
  // With the fleet about, nothing counts. After it a hit of 10 on a hand counts as 16, and one on
  // his body as 0 while a hand stands and 16 once both are gone.
  double factor(const BossPart *p) override { return !fleet && (p || !standing()) ? LANCE : 0; }
  void held_off() override {
    if (fleet && once("screened"))
      say("Your shots burn up before they reach him. His fleet's fire screens him: break that first.");
  }
  void place(BossPart &p) override {
    double side = p.index ? 1 : -1;
    // A hand swings between 200 and 260 to its own side and never crosses over, which draw_arm
    // relies on to find its shoulder. The index shifts the phase, so the two don't move in step.
    Vec2 at{side * (230 + 30 * std::sin(.9 * t + p.index)), 60 + 50 * std::cos(.7 * t + 2 * p.index)};
    p.pos = pos + at;
    p.aim = angle(at);
  }
  void broke(BossPart &) override {
    if (!standing())
      say("Both hands are broken off at the wrist and the forge in his chest is exposed. Hit it before the hands grow "
          "back.");
  }

  void fight() override {
    keep(800, 40, 0, 0, 20);
    // This comes before the fleet's early return, so friends arrive in both stages.
    if (due(allies, 25)) call_allies();
    // Nothing below runs while the fleet lasts: no sword, no fire, no regrowing and no watch
    // ships.
    if (fleet) return send_fleet();

    double bearing = angle(way);
    swing(bearing);
    if (!in("sweep") && due(rain, hurt ? 3 : 4.5))
      for (int i = 0; i < (hurt ? 4 : 3); i++) {
        double a = bearing + .5 * (i - 1.5);
        shot(pos + polar(a, 110), a, 170,
          {.damage = 12, .lifetime = 7, .color = "#ffb040", .style = "ball", .heavy = true, .homing = .7});
      }
    if (due(flare, hurt ? 6 : 8)) {
      // The ring's first angle is the time, so its gaps of 18 degrees lie elsewhere with each
      // flare.
      ring_of(20, t, 100, 230, {.damage = 9, .lifetime = 4, .color = SEAM});
      play({.snd = {{"explosion", -6, .6}}}, pos);
    }
    if (due(grows, hurt ? 10 : 13)) regrow(7, 50, "#ff8a3a", {"powerup", -10, .5});
    // Each mark works once. If one blow takes him past both limits, both calls go out in the same
    // step.
    for (auto [below, mark] : {std::pair{.6, State("watch1")}, {.3, State("watch2")}})
      if (part < below && once(mark))
        watch_ships("Runes in the fire: Razer watch ships from the far side have followed him through, and they're "
                    "forming on your wing.");
  }

  void call_allies() {
    // At most four come at once, and only up to FRIENDS: with six about, two come. The size is
    // made an int first, since with more than eight an unsigned difference would wrap round
    // instead of going below 0.
    for (int i = 0, n = clamp(FRIENDS - int(friends.size()), 0, 4); i < n; i++) {
      Vec2 at = foe->pos + polar(rnd.real(0, TAU), rnd.real(300, 500));
      ally(i % 2 ? "concord_patrol" : "wake_hunter", at, {30, "#7fe09a"}, {pos + polar(rnd.real(0, TAU), 400), at});
    }
    if (once("allies"))
      say("Ships drop out of split all round you: Lodge hunters, Concord patrols, Free Traders with guns bolted on. "
          "'Hold the gate!'");
  }
  void send_fleet() {
    // Both tests are needed: escorts are also gone for a moment between waves, and at the very
    // start.
    if (sent >= FLEET && !escorts.size()) {
      fleet = false;
      say("His fleet is broken and the fire screening him dies down. Surtr brings his hands up to guard.");
      return SHAKE::kick(.5);
    }
    if (sent >= FLEET || escorts.size() >= MOST || !due(wave, 3)) return;
    // sent counts over the whole fight, so ships 4, 9, 14 and 19 are hulks and the other twenty
    // are brands. They appear in the arc below him.
    for (int i = 0; i < WAVE && sent < FLEET; i++, sent++)
      escort(sent % 5 == 4 ? "muspel_hulk" : "muspel_brand", pos + polar(rnd.real(.4, 2.7), rnd.real(180, 300)));
  }
  void swing(double bearing) {
    switch (_state) {
    case "sweep_aim"_s:
      if (then("sweep", SWEEPS, {"charge_shot", 3, .35})) SHAKE::kick(.3);
      break;
    case "sweep"_s:
      // The time runs down from SWEEPS, so the fraction goes from 0 to 1. The sweep of 2.6 radians
      // is less than half a turn, so the short way from one end to the other is also the one
      // meant; a larger ARC could upset that.
      sword = from + turn_between(from, to) * (1 - clamp(_state_time / SWEEPS, 0, 1));
      strike_line(pos + polar(sword, HILT), sword, BLADE, 30, 34);
      then("", 0);
      break;
    default:
      // At rest the sword follows its target by at most .8 radians a second.
      sword += clamp(turn_between(sword, bearing), -.8 * dt, .8 * dt);
      if (!seen() || !due(sweep, hurt ? 8 : 11)) break;
      double side = rnd.chance(.5) ? 1 : -1;
      // The bearing is taken once, here, and not followed any more: with bearing 0 and side 1 it
      // goes from -1.3 to 1.3. The blade passes the middle 1.6 + .7 = 2.3 seconds later, which is
      // the time there is to get away.
      from = sword = bearing - ARC * side;
      to = bearing + ARC * side;
      say("Surtr lifts the sword. Get out from under it!");
      go("sweep_aim", WINDS, {"charge_up", -2, .4});
    }
  }

  // --- His picture

  Heading look() override { return upright(body.show("surtr", {beat(7, 4), open()}, paint_body)); }
  Heading look(const BossPart &p) override {
    // Each hand has its own slot. A broken one doesn't move, so its frame is held at 0.
    return upright(
      hands[p.index].show("surtr's hand", {p.index ? 1 : -1, p.broken, p.broken ? 0 : beat(6, 2)}, paint_hand));
  }
  void draw_glow(Pen &p, const BossPart &of) override {
    for (int i = 0; i < 5 && !of.broken; i++) p.rect({polar(i * TAU / 5 + .5 * t, 14), Vec2{2, 2}}, "#ffdc50");
  }
  void draw_under(Pen &p) override {
    // Adding r to the phase makes the three rings waver apart from each other.
    if (fleet)
      for (double r : {150., 135., 120.}) p.ring({}, r + 4 * std::sin(4 * t + r), {1, .45, .1, .18}, 6);
    for (BossPart *h : parts) draw_arm(p, *h);
    if (!in("sweep_aim", "sweep")) { // held upright
      // The grip is the blade's line carried on behind the guard by .14 of its length, and across
      // stands nearly at right angles to it.
      const Vec2 guard{150, 0}, tip{180, -210}, grip = mix(guard, tip, -.14), across{18, 2.6};
      p.limb({guard, tip}, 18, 4, fade(SEAM, .5)).limb({guard, tip}, 8, 2, HOT).line(grip, guard, INK, 8);
      p.line(grip, guard, "#58281a", 4).line(guard - across, guard + across, INK, 8);
      p.line(guard - across, guard + across, SEAM, 4);
    }
  }
  void draw_arm(Pen &p, const BossPart &h) {
    // All points are measured from his middle. With the hand at 230, 60 the wrist is at 198, 54,
    // and the elbow hangs about 34 below the midpoint, at 134, 76.
    Vec2 hand = h.pos - pos, shoulder{70 * sign(hand.x), 30}, wrist = mix(hand, shoulder, .2);
    Vec2 elbow = mix(shoulder, wrist, .5) + Vec2{0, 34 + 6 * std::sin(1.3 * t + h.index)};
    Color skin = h.broken ? STUMP : ARM, lit = h.broken ? Color("#1e0e0a") : Color("#4a2216");
    auto bone = [&](Vec2 a, Vec2 b, double from, double to) {
      Vec2 up = polar(angle(b - a) + PI / 2);
      // Turned to point up the screen, so that the light falls on the upper side of both arms,
      // whichever way they reach.
      if (up.y > 0) up = -up;
      // low and high are fractions of the width from -.5 to .5, and more widens the band in
      // pixels. The ink goes first and 2 wider, so it is left showing as the outline.
      auto band = [&](double low, double high, Color c, double more = 0) { // parts of its width above the middle
        p.poly({a + up * (low * from - more), b + up * (low * to - more), b + up * (high * to + more),
                 a + up * (high * from + more)},
          c);
      };
      band(-.5, .5, INK, 2);
      band(-.5, .5, skin);
      band(.15, .5, lit);
      band(-.5, -.25, "#160a08");
      if (!h.broken) p.line(mix(a, b, .1), mix(a, b, .85), fade(SEAM, .55 + .3 * std::sin(4 * t + from)), 2);
    };
    bone(shoulder, elbow, 30, 22);
    bone(elbow, wrist, 22, 16);
    // The disc covers the seam where the two bones meet at an angle.
    p.disc(elbow, 13, INK).disc(elbow, 11, skin).disc(elbow - Vec2{2, 3}, 6, lit);
    if (!h.broken) p.disc(elbow, 3, fade(HOT, .5 + .4 * std::sin(4 * t)));
  }
  void draw_over(Pen &p) override {
    p.disc({0, 50}, open() ? 32 : 22, fade(SEAM, open() ? .22 : .12));
    Vec2 hilt = polar(sword, HILT);
    if (in("sweep_aim")) { // where it will pass
      for (double a : {from, to}) draw_warning(p, polar(a, HILT), a, BLADE);
      // Fifty marks show the danger: while d grows by 300 they cross the arc once, so they form
      // five slanting rows. At d 330 the mark is a tenth of the way across and 450 out.
      for (int d = 0; d < 1500; d += 30) {
        double a = from + turn_between(from, to) * (d % 300) / 300.;
        p.rect({polar(a, 120 + d) - Vec2{3, 3}, Vec2{6, 6}}, {1, .3, .2, beat(12, 2) ? .85 : .45});
      }
      p.line(hilt, hilt + polar(sword, 260), fade(HOT, .8), 6);
    }
    // Hilt, angle and length are those of strike_line in swing, so the picture shows where it
    // burns.
    if (in("sweep")) draw_ray(p, hilt, sword, BLADE, {44, 20, 6, {1, .45, .1, .35}, {1, .7, .3, .85}});
  }
};
const Rows<SpaceBossRow> here{space_boss<Surtr>(SHEET)};
// The name after the dot must stay the same as part_hull in SHEET.
const Rows<DataKey> keys{
  {"great.hand_hull", "points"},
};
} // namespace
