// The Emperor: a nymph on the floor, whose arm strikes six cells far, and which jets away on water. At half its health
// it climbs out of its skin, soft, and is a dragonfly: it hawks, rests on the floor, and drops burning eggs.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"

namespace {
constexpr Color NYMPH = "#6a7c46", SHADE = "#3a4428", BODY = "#3ab0e0", THORAX = "#6ac040", WING = "#dcf2ff",
                WATER = "#c8e8f8", EGG = "#f0e080", HOOK = "#d8c070", EYE = "#2a88c8";
// The arm catches between NEAR and FAR, measured from the middle of its body. Stalking, it strikes
// when he is nearer than REACH, but once _dart has run out it jets instead if he is farther than
// SHOOTS_FROM. At 150 either may come, at 90 it can but strike.
constexpr double REACH = 210, SHOOTS_FROM = 110, NEAR = 56, FAR = 280, OVER = 160, POST = 100;
constexpr Vec2 ADULT{120, 30};
const ShotSpec JET{.lifetime = 1, .color = WATER, .radius = 4, .fall = 700},
  GLITTER{.lifetime = .4, .color = WING, .radius = 3},
  BURNING{.lifetime = 2.5, .color = EGG, .accent = "#ff8a30", .radius = 6, .effect = "burn", .fall = 900};

const Sheet SHEET{.key = "emperor",
  .boss_name = "The Emperor",
  .max_hp = 260,
  .size = {104, 34},
  .color = NYMPH,
  .burst_color = BODY,
  .death_line = "The Emperor settles on the water and is carried over the fall. The band plays all four bars.",
  .start = {"stalk", 1.2},
  .head = {40, 6},
  .tells = {{"still", .55}, {"squeeze", .4}, {"blur", .7}},
  .opens = {{"emerge"}, {"rest", 1.4}},
  .open_spark = WING,
  .blast = {12, {20, 60}, {8, 18}, BODY, THORAX}};

// They look to the left.
Canvas paint_nymph(const int *k) { // whether its back is split
  Ramp skin = material_ramp(NYMPH), dark = material_ramp(SHADE);
  Clay c(148, 64);
  for (int i = 0; i < 3; i++) c.slab({{52, -4. + 4 * i}, {68, -8. + 8 * i}, {52, 2. + 4 * i}}, dark, 2, .2); // its tail
  for (int i = 7; i >= 0; i--) {
    double x = -2 + 7.4 * i, r = 16 - 1.1 * i;
    c.ball({x, 4}, {9, r}, i % 2 ? hue_ramp(darken(NYMPH, .12), 7) : skin, 7, .6);
    c.slab({{x, 3 - r}, {x + 8, -3 - r}, {x + 6, 5 - r}}, dark, 0, .2);
  }
  c.lump({{-34, -6}, {-18, -20}, {6, -20}, {18, -8}, {14, 14}, {-20, 18}, {-34, 10}}, skin, 13, .7);
  c.lump({{-22, -17}, {0, -21}, {40, -13}, {46, -7}, {10, -6}, {-16, -8}}, dark, 5, .4); // where its wings will be
  for (int i = 0; i < 4; i++) c.crease({-12. + 4 * i, -16}, {30. + 3 * i, -11. + i}, dark);
  for (int i = 0; i < 22; i++) // mud and weed
    c.mark({-28 + 76 * PIX::noise(i, 1, 4), -14 + 28 * PIX::noise(i, 2, 4)}, {i % 4 + 2., 2},
      i % 3 ? dark[2] : Color("#8aa858"));
  if (k[0])
    c.poly({{-30, -14}, {-10, -22}, {16, -22}, {30, -16}, {8, -13}, {-12, -13}}, "#f0f4e0")
      .line({-22, -15}, {22, -16}, "#a8c8a0", 2);
  return c.outline(INK);
}
Canvas paint_nymph_head(const int *) {
  Ramp skin = material_ramp(lighten(NYMPH, .05));
  Clay c(56, 52);
  c.lump({{-18, -8}, {-6, -15}, {14, -12}, {18, 4}, {10, 15}, {-12, 13}, {-20, 4}}, skin, 9, .5);
  for (int y : {-9, 3})
    c.disc(-10, y, 8, INK)
      .disc(-10, y, 6.6, tone(hue_ramp("#7a8a30", 6), .5, .35, .35))
      .disc(-12, y - 2, 1.8, "#f0ffc0");
  c.line({4, -13}, {-4, -22}, SHADE, 2).line({8, -13}, {6, -23}, SHADE, 2);
  return c.outline(INK);
}
Canvas paint_adult(const int *) {
  Ramp blue = hue_ramp(BODY, 8), green = hue_ramp(THORAX, 8), dark = material_ramp("#2a3a54");
  Clay c(176, 56);
  for (int i = 10; i >= 0; i--) { // its tail, in rings
    double x = -10 + 8.4 * i, r = 9 - .28 * i + (i > 8);
    c.ball({x, 0}, {6.4, r}, i % 3 == 2 ? dark : blue, 5, .2);
    c.mark({x - 4, -r + 2}, {7, 2}, lighten(BODY, .5));
  }
  for (int s : {-1, 1}) c.line({80, 0}, {87, 5. * s}, dark[2], 3);
  c.lump({{-44, -6}, {-32, -17}, {-10, -15}, {0, -4}, {-4, 12}, {-28, 15}, {-44, 8}}, green, 12, .3);
  for (int i = 0; i < 3; i++) c.crease({-36. + 11 * i, -13}, {-30. + 10 * i, 12}, green, 2);
  c.ball({-54, 0}, {13, 12}, green, 8, .3);
  c.disc(-58, -4, 12, INK).disc(-58, -4, 10.6, tone(hue_ramp(EYE, 8), .5, .4, .4)); // it sees everything
  for (int y = -12; y < 5; y += 3)
    for (int x = -67 + (y & 1); x < -49; x += 3)
      if (std::hypot(x + 58, y + 4) < 9) c.set_px(x, y, fade("#0c3a60", 1));
  c.disc(-62, -9, 2.6, "#e8f8ff").poly({{-66, 6}, {-58, 8}, {-62, 13}}, INK);
  return c.outline(INK);
}
Canvas paint_wing(const int *k) { // whether it blurs; its root at the lower edge's left
  Canvas c(64, 124, {32, 62});
  std::vector<Vec2> edge{{-8, 58}, {-20, 20}, {-22, -30}, {-10, -58}, {6, -52}, {14, -14}, {8, 30}, {0, 58}};
  c.poly(soft(edge), [&](double dx, double dy, int x, int y) {
    // Without blur, two slanting grids of pixels become veins, more opaque than the skin between
    // them. The blurred wing has none and lets more through.
    bool vein = !k[0] && ((y + x / 2) % 11 == 0 || (x * 3 + y / 3) % 17 == 0);
    Color tone = mix("#eaf8ff", "#9ad8f0", clamp(.5 + .4 * dx + .3 * dy, 0, 1));
    return fade(vein ? Color("#5a90b0") : tone, k[0] ? .28 : vein ? .8 : .5);
  });
  if (!k[0]) {
    for (size_t i = 0; i + 1 < edge.size(); i++) c.line(edge[i], edge[i + 1], fade("#d8f4ff", .9));
    c.rect(-13, -50, 12, 4, "#2a3a54");
  }
  return c;
}

// As a nymph it goes from stalk by still and mask to the blow, or by squeeze to dart. Once hurt,
// climb and emerge lead to hover, and hover then picks either blur, hawk, land and rest, or eggs,
// and gets its turn again after both. _state_time runs down, and what hangs on then() happens in
// the one step in which a state ends.
struct Emperor : Boss {
  bool _adult = false, _struck = false;
  double _dart = 3.5, _eggs = 4, _mask = 0, _shed = 0, _low = 0, _walk = 0;
  Vec2 _way, _post;
  Arena _air;               // up there its walls may be nearer than on the floor
  HitPart *_soft = nullptr; // who climbs out of it

  // _low is its height on the floor and has to be stored first, as high() reads it and _air is
  // measured at that height. _post, where it sheds its skin, is 100 higher than _low unless the
  // roof pushes it down.
  bool begin() override {
    _soft = &part(0), _soft->shapes = {Shape::box(34, 72)}, _soft->touch = 0;
    _low = pos.y;
    _post = {arena.middle(), max(pos.y - POST, arena.roof + 80)};
    _air = measure({arena.middle(), high()});
    return true;
  }
  double side(double x) const { return arena.in(x, 60); }
  double high() const { return max(_low - OVER, arena.roof + 50); }
  void step(double delta) override { // who strikes it out of the air has it on the floor
    if (held()) {
      uses_gravity = true;
      if (_adult && !in("rest")) _set_state("land", 1.6);
    }
    Boss::step(delta);
  }
  void fight() override {
    announce();
    uses_gravity = _adult ? in("rest") : !in("climb", "emerge");
    _walk += abs(velocity.x) * dt * .1;
    // The change waits for stalk or dart, so a blow or a jet that has been announced is still
    // carried out.
    if (!_adult && hurt && in("stalk", "dart")) {
      _say_next();
      _set_state("climb", 3, {"buzz", -6, .4});
    }
    _dart -= dt * rage;
    bool weak = left <= .25;
    Vec2 to = foe ? foe.pos : pos;
    switch (_state) {
    case "stalk"_s:
      ease(_mask, 0, 4);
      if (foe) face();
      drive(abs(dx) > 120 ? direction * 70 * rage : 0, 300);
      if (!up() || !foe) break;
      if (_dart <= 0 && abs(dx) > SHOOTS_FROM)
        _dart = 4, _set_state("squeeze", .55, {"charge_up", -8, 1.5});
      else if (abs(dx) < REACH) {
        // The middle is at 168 and the half width is 112, so the mark covers 56 to 280 before it,
        // just what strike() tests. At a rage of 1 its wait of .65 outlasts the .55 of still,
        // which leaves the arm a moment to shoot out.
        marks.push_back(
          {.at = at((NEAR + FAR) / 2, 17), .wait = .65 / rage, .half = (FAR - NEAR) / 2, .high = 50, .kind = -1});
        _set_state("still", .55, {"hiss", -8, 1.6});
      }
      break;
    case "still"_s:
      brake(800);
      if (then("mask", .5, {"slash", 0, .8})) _struck = false;
      break;
    case "mask"_s:
      stop();
      ease(_mask, 1, 10);
      // The blow falls when the arm is at full length, and _struck, cleared on the way in, lets it
      // fall once although mask lasts longer.
      if (_mask >= 1 && !std::exchange(_struck, true)) strike();
      then("stalk", 1);
      break;
    case "squeeze"_s:
      stop();
      if (!then("dart", .7, {"splash", 0, .8})) break;
      velocity.x = direction * 520;
      for (int i = 0; i < 6; i++) fire(at(-56, 0), {-direction * rnd.real(200, 340), rnd.real(-160, -40)}, JET);
      break;
    case "dart"_s:
      brake(500);
      if (up() || on_wall) _set_state("stalk", .6);
      break;
    case "climb"_s:
      ease(_mask, 0, 4);
      // It flies straight to _post and counts as there within 8 pixels. If something keeps it
      // away, the 3 seconds of climb run out and it sheds its skin where it is.
      velocity = distance(pos, _post) > 8 ? aim(pos, _post) * 220 : Vec2{};
      if (distance(pos, _post) > 8 && !up()) break;
      velocity = {};
      _set_state("emerge", 3.2, {"web_tear", 0, .6});
      break;
    case "emerge"_s:
      velocity = {};
      // _shed rises from 0 to 1 while the time runs down: with 1.6 of 3.2 seconds left it is .5.
      // The soft part and the drawing both follow it, so they stay together.
      _shed = 1 - clamp(_state_time / 3.2, 0, 1);
      if (!then("hover", 1.2, {"buzz", 2, .6})) break;
      _adult = true, color = BODY, grow(ADULT);
      _say_next();
      play({.sparkle = {20, 40, 0, WING}, .kick = .15}, pos);
      break;
    case "hover"_s: {
      // It aims above him, swaying up to 220 to either side, and the place is held inside the
      // floor arena first and then inside _air. The velocity below is pulled towards that place
      // and may change by 900 a second, which makes it drift and not snap.
      Vec2 over{_air.in(side(to.x + 220 * std::sin(.9 * _t)), 64), high() + 30 * std::sin(2.3 * _t)};
      if (ray(to, {to.x, over.y})) over.x = toward(to.x, arena.middle(), 500); // under the rock of a doorway: from afar
      velocity = toward(velocity, (over - pos) * 2.5, 900 * dt);
      if (foe) face();
      _eggs -= dt * rage;
      if (!up()) break;
      // _eggs runs down in hover and nowhere else. After a run of eggs it takes five seconds of
      // hovering, fewer with rage, before the next; until then the end of hover means a dive.
      if (_eggs <= 0)
        _eggs = 5, _set_state("eggs", 1.4, {"buzz", -2, .8});
      else
        _set_state("blur", .7, {"buzz", 0, 1.3});
      break;
    }
    case "blur"_s:
      velocity = toward(velocity, {}, 900 * dt);
      if (foe) face();
      // The line of the dive is settled here and not changed in hawk, so he can step out of it.
      // Without a foe _way is zero, and hawk waits on the spot for 1.4 seconds at the longest.
      if (then("hawk", 1.4, {"dash", 0, .6})) _way = foe ? dive_at(to) : Vec2{};
      break;
    case "hawk"_s:
      velocity = _way * 760 * rage;
      if (chance(20)) fire(pos, {rnd.real(-40, 40), rnd.real(-40, 40)}, GLITTER);
      if (!up() && !on_floor && !on_wall && !on_ceiling && abs(side(pos.x) - pos.x) < 20) break;
      velocity = {};
      _set_state("land", weak ? 1.1 : 1.6);
      break;
    case "land"_s:
      velocity = {0, 260};
      // The rest gets what is left of the time. From 1.6 it may fall for .6 seconds, and from 1.1,
      // when weak, for .1. Then rest begins with about a second and goes on falling if there is no
      // floor yet.
      if (on_floor || _state_time < 1) _set_state("rest", _state_time, {"land", -4, 1.2});
      break;
    case "rest"_s:
      velocity = {0, on_floor ? 0. : 260};
      then("hover", weak ? 1 : 1.6);
      break;
    case "eggs"_s:
      if (blocked()) direction = -direction;
      // side() clamps, so looking one pixel ahead tells whether it is at the limit: at the left
      // one side(pos.x - 1) gives back pos.x itself, and it turns right. These tests come after
      // blocked() and so have the last word.
      if (pos.x <= side(pos.x - 1)) direction = 1;
      if (pos.x >= side(pos.x + 1)) direction = -1;
      velocity = {direction * 220., 0};
      if (every(.2)) fire(at(-50, 10), {0, 80}, BURNING);
      then("hover", .8);
      break;
    default: lost();
    }
    spare(in("climb", "emerge", "land", "rest", "hover")); // it leaves him alone
    _soft->put(at(14, 2 - 50 * _shed), in("emerge"));
  }
  void strike() { // whom it catches it pulls near
    Vec2 tip = at(REACH, -6);
    double far = dx * direction;     // all along its arm: beside its head nobody is safe, either
    // over is positive when he is higher than the tip, as y grows downwards: 20 above it he goes
    // free, 20 below he is caught. far is negative behind its back and so falls under NEAR.
    double over = tip.y - foe.pos.y; // one can leap over it
    if (!foe || far < NEAR || far > FAR || over > 16 || over < -50) return;
    harm(true, tip);
    foe.body->velocity += {-direction * 240., -120};
  }

  void _draw_body(Pen &p) override {
    if (_adult)
      draw_adult(p);
    else
      draw_nymph(p);
  }
  void draw_nymph(Pen &p) {
    bool climbs = in("climb", "emerge"), walks = abs(velocity.x) > 5 && !climbs;
    auto leg = [&](int i, bool far) {
      double a = 2 * _walk + 2.1 * i + far * PI;
      Vec2 hip{-2. + 15 * i, 4}, foot{hip.x + 16 + 8 * walks * std::sin(a), 15 - 5 * walks * max(std::cos(a), 0)};
      Vec2 knee{hip.x + 12, -9};
      Color c = darken(SHADE, far ? .3 : -0.);
      p.limb({hip, knee, foot}, 8, 5, INK).limb({hip, knee, foot}, 5, 3, lighten(c, far ? 0 : .15));
    };
    for (int i = 0; i < 3; i++) leg(i, true);
    // The arm under its head, folded until it strikes.
    double shake = in("still") ? 2 * std::sin(40 * _t) : 0, reach = 24 + 178 * _mask;
    // Folded, reach is 24. At a _mask of 1 it is 202, which puts the tip 248 before the middle and
    // the hooks at 267, a little inside FAR.
    Vec2 hinge{46 + shake, 9}, joint = hinge + Vec2{.45 * reach, 3 - 2 * _mask}, tip = hinge + Vec2{reach, -2};
    p.limb({hinge, joint, tip}, 13, 8, INK)
      .limb({hinge, joint, tip}, 10, 5, SHADE)
      .line(hinge - Vec2{0, 2}, joint - Vec2{0, 2}, NYMPH, 3);
    p.disc(joint, 6, INK).disc(joint, 4.6, NYMPH);
    for (int s : {-1, 1})
      p.limb({tip, tip + Vec2{9, 9. * s}, tip + Vec2{19, 4. * s}}, 7, 3, INK)
        .limb({tip, tip + Vec2{9, 9. * s}, tip + Vec2{19, 4. * s}}, 5, 1, HOOK);
    p.blit("emperor_nymph", {in("emerge")}, paint_nymph, {-6, -2});
    if (in("emerge")) { // somebody else climbs out of it
      double up = 50 * _shed;
      p.halo({6, -20 - up * .6}, 40, fade(WING, .4));
      p.limb({{-4, -12}, {4, -16 - up * .5}, {12, -16 - up}}, 20, 16, INK)
        .limb({{-4, -12}, {4, -16 - up * .5}, {12, -16 - up}}, 17, 13, "#d8e8c0");
      for (int s : {-1, 1}) {
        Vec2 root{6, -18 - up * .7}, end = root + Vec2{s * 34 * _shed - 8, -22 * _shed + 8 * std::sin(3 * _t + s)};
        p.limb({root, end}, 7, 10 * _shed + 2, fade({}, .7)).line(root, end, "#a8d0e0", 2);
      }
      p.disc({18, -20 - up}, 11, INK)
        .disc({18, -20 - up}, 9.6, "#c8e0b0")
        .disc({21, -22 - up}, 6.5, EYE)
        .dot({19, -25 - up}, {});
      draw_daze(p, {10, -56 - up});
    }
    for (int i = 0; i < 3; i++) leg(i, false);
    p.blit("emperor_nymph_head", {}, paint_nymph_head, {44 + shake, 0});
  }
  void draw_adult(Pen &p) {
    bool rests = in("rest") || (in("land") && on_floor), blurs = in("blur", "hawk");
    double beat = rests ? 0 : std::sin((blurs ? 60 : 30) * _t);
    // x is taken as positive because the pen already mirrors it by the way it faces; a dive to the
    // left would otherwise turn it over.
    double tilt = in("hawk") ? clamp(angle(Vec2{abs(_way.x), _way.y}), -.9, .9) : in("blur") ? -.2 * _tell_k() : 0;
    Pen q = p.turned({}, tilt);
    auto wings = [&](bool far) {
      for (int i : {0, 1}) { // two on each side, beating against each other
        // The second wing of a side beats against the first: at a beat of 1 the near pair stand at
        // .4 and -1.15, at a beat of -1 at -.7 and -.05. At rest beat is 0 and they lie at -1.25
        // and -1.45.
        double a = rests ? -1.25 - .2 * i : (far ? .5 : -.15) - .45 * i + (i ? -1 : 1) * .55 * beat;
        Vec2 root{20. - 13 * i, -10};
        // The offset from the root is turned by the same angle as the picture; otherwise the wing
        // would come loose from the thorax as it beats.
        q.blit("emperor_wing", {blurs}, paint_wing, root + Vec2{2, -58}.turned(a), a);
        if (blurs) q.blit("emperor_wing", {1}, paint_wing, root + Vec2{2, -58}.turned(-a * .8), -a * .8);
      }
    };
    wings(true);
    for (int i = 0; i < 3; i++) {
      Vec2 hip{24. + 7 * i, 10}, foot = hip + (rests ? Vec2{2. + 4 * i, 5} : Vec2{8, 9});
      q.limb({hip, mix(hip, foot, .5) + Vec2{5, 0}, foot}, 4, 3, INK);
    }
    q.blit("emperor_adult", {}, paint_adult, {0, 1.2 * std::sin(3 * _t)});
    wings(false);
    if (rests) draw_daze(p, {40, -30});
  }
};
const Rows<BossRow> here{boss<Emperor>(SHEET)};
} // namespace
