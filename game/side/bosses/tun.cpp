// The Tun: a water bear as large as a cart. It stabs and spits slush; hurt too much, it dries into a barrel that
// nothing harms, and is soft as it swells again.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"

namespace {
constexpr Color SKIN = "#c8a888", DARK = "#8a7058", DRY = "#6a5848", FROST = "#d8f0ff", SLUSH = "#a8c8d8",
                CLAW = "#3a2a20";
// FEET is half the height of PLUMP. COOLS is how much _heat drains away in a second.
constexpr double FEET = 32, COOLS = 3;
constexpr Vec2 PLUMP{130, 64}, BARREL{86, 56};
const ShotSpec LUMP{.lifetime = 2, .color = SLUSH, .radius = 6, .look = "stone", .fall = 900},
  RING{.lifetime = 2.6, .color = FROST, .radius = 5, .look = "seed"},
  SPOUT{.lifetime = 1.8, .color = FROST, .radius = 7, .look = "seed", .fall = 900};

void lies(Pen &p);
const Sheet SHEET{.key = "tun",
  .boss_name = "The Tun",
  .max_hp = 260,
  .size = PLUMP,
  .color = SKIN,
  .burst_color = FROST,
  .death_line =
    "The Tun shrivels to a small dry barrel and rolls a little way over the ice. Water bears are hard to kill. It can "
    "wait like that until the comet next passes the sun.",
  .start = {"waddle", 1.2},
  .head = {62, 12},
  .tells = {{"pucker", .55}, {"gulp", .6}, {"dry", .8}},
  .opens = {{"dry", .15}, {"tun", .15}, {"swell", 1.8}},
  .open_spark = SLUSH,
  .moves = {{.to = "gulp", .wind = .6, .first = 3.5, .again = 4, .hurt = 3},
    {.to = "pucker", .wind = .55, .first = 0, .again = 0, .near = 170}},
  .blast = {12, {20, 60}, {10, 20}, FROST, SKIN},
  .remains = lies};

// It looks to the left.
Canvas paint_body(const int *k) { // how dry it is, 0 to 4; how it breathes or swells, 0 to 3
  // Dried right out, with k = {4, 0}, it is .58 as wide and .7 as high: a half width of 62 shrinks
  // to 36.
  double d = k[0] / 4., w = 1 - .42 * d + .05 * k[1], h = 1 - .3 * d + .06 * k[1];
  Color skin = mix(SKIN, DRY, d);
  Ramp ramp = material_ramp(skin);
  Clay c(164, 108, {82, 54});
  c.grain = .2 + .4 * d;
  // Heights shrink towards y = 20, so the belly stays down as it dries. With h = .7, 20 stays 20
  // and -34 becomes about -18.
  auto at = [&](double x, double y) { return Vec2{x * w, y * h + 20 * (1 - h)}; };
  c.part(
    {at(-62, 2), at(-50, -20), at(-22, -32), at(12, -34), at(44, -24), at(62, 0), at(54, 20), at(10, 25), at(-36, 23)},
    skin, 24 - 8 * d);
  for (int i = 0; i < 6; i++) // its rings: soft rolls, or the hoops of a barrel
    for (int y = -40; y < 30; y++) {
      // The rings wave by 4 px when it is plump and straighten as d nears 1. Testing a pixel on
      // either side keeps them from painting outside the body.
      double x = (-42 + 17 * i) * w + (1 - d) * 4 * std::cos(y * .07);
      if (int px = int(x); c.filled(px - 1, y) && c.filled(px + 3, y))
        c.set_px(px, y, ramp[0]).set_px(px + 1, y, ramp[size_t(d > .5 ? 0 : 1)]).set_px(px + 2, y, ramp[5]);
    }
  if (d < .5)
    c.spots(26, 2, lighten(skin, .16));
  else
    for (int i = 0; i < 26; i++) { // wrinkles, and frost
      int x = int((PIX::noise(i, 1) - .5) * 96 * w), y = int((PIX::noise(i, 2) - .5) * 40);
      if (c.filled(x - 4, y) && c.filled(x + 4, y))
        c.line({x - 3, y}, {x + 3, y + i % 3 - 1}, i % 4 ? Color(ramp[0]) : Color(FROST));
    }
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // how its mouth puckers, 0 to 3; whether the stylets are out
  Ramp skin = material_ramp(SKIN);
  // The origin is far to the right to leave room for the stylets, which reach 92 px to the left.
  // They are drawn first, so the head hides their roots.
  Clay c(136, 60, {100, 30});
  if (k[1])
    for (int s : {-1, 1}) c.line({-22, 2}, {-92, 2 + 6 * s}, INK, 5).line({-22, 2}, {-91, 2 + 6 * s}, "#f0e8d8", 3);
  c.part({{-20, -9}, {-2, -19}, {18, -18}, {26, 0}, {18, 18}, {-2, 18}, {-20, 11}}, SKIN, 13);
  for (int y = -20; y < 20; y++)
    if (int x = int(10 + 3 * std::cos(y * .08)); c.filled(x, y)) c.set_px(x, y, skin[1]).set_px(x + 1, y, skin[5]);
  double r = 5 + 1.6 * k[0];
  c.ball({-21 - k[0], 1}, {6. + k[0], r + 3}, DARK, 4).oval({-23 - k[0], 1}, {3. + k[0] * .5, r - 1}, "#3a1a18");
  c.disc(-6, -8, 4, INK).disc(-7, -9, 1.2, Color{}).disc(3, -10, 3, INK).disc(2, -11, 1, Color{});
  return c.outline(INK);
}

void lies(Pen &p) { p.blit("tun_body", {4, 0}, paint_body, {46, -27}, .12); } // a small dry barrel

// It waddles, stabs and spits until it has to dry, then goes through dry, tun and swell in that
// order and back to waddle. _dry moves smoothly from 0 to 1 for the picture, while grow() is
// called once at each change of the box.
struct Tun : Boss {
  double _dry = 0, _rear = 0, _heat = 0, _walk = 0, _stabbed = 0;
  double _moist = 12; // so long it lasts, unless it is hurt too much

  void fight() override {
    announce();
    // _heat is damage taken lately. At 10 damage a second it gains 7, and passes 30 after a little
    // over 4 seconds; below 3 a second it drains as fast as it comes.
    _heat = max(_heat - COOLS * dt, 0), _stabbed -= dt;
    _walk += abs(velocity.x) * dt * .09;
    switch (_state) {
    case "waddle"_s:
      ease(_dry, 0, 1), ease(_rear, 0, 3);
      if (comes(160)) break;
      if (foe) face();
      // The sine makes it lurch between 14 and 70 px/s before rage. Within 120 px of him it aims
      // for a standstill.
      drive(foe && abs(dx) > 120 ? direction * 70 * (.6 + .4 * std::sin(5 * _t)) * rage : 0, 300);
      _moist -= dt * rage;
      // _moist drains in waddle alone and is refilled as drying begins. Either cause, lost
      // moisture or too much _heat, waits for the state's time to run out.
      if (up() && foe && (_moist <= 0 || _heat > (hurt ? 22 : 30)))
        _moist = hurt ? 9 : 13, _set_state("dry", .8, {"hiss", 0, .5});
      else
        choose("waddle", .05);
      break;
    case "pucker"_s:
      brake(600);
      ease(_rear, 1, 2.5);
      // The state is already waddle when stab() runs, so _stabbed has to keep the stylets in the
      // picture for another .2 seconds. The harm is done once, in that call.
      if (then("waddle", .9, {"slash", 0, .7})) stab();
      break;
    case "gulp"_s:
      stop();
      ease(_rear, .5, 2);
      if (up() && foe) spit();
      break;
    case "dry"_s:
      stop();
      // Cleared so that the damage which drove it in here can't send it back as soon as it has
      // swollen.
      _heat = 0;
      ease(_rear, 0, 4), ease(_dry, 1, 1.4);
      if (then("tun", hurt ? 2.4 : 3)) grow(BARREL);
      break;
    case "tun"_s:
      stop();
      _dry = 1;
      if (every(.9)) {
        fire_ring(hurt ? 10 : 8, 220, RING, _t);
        play({.snd = {{"shot_ice", -6, .7}}}, pos);
      }
      if (!then("swell", 1.6, {"splash", 2, .5})) break;
      grow(PLUMP);
      if (hurt) erupt();
      break;
    case "swell"_s:
      stop();
      ease(_dry, 0, .8);
      if (then("waddle", .6)) _dry = 0, _say_next();
      break;
    default: lost();
    }
    spare(in("swell")); // it grows again, slower than its box
  }
  void stab() {
    _stabbed = .2;
    harm_along(at(90, 0), at(130, 14), 26);
    play({.dust = {5, 100, 0, FROST}}, at(145, 14));
  }
  void spit() {
    for (int k = 0; k < 5; k++) {
      ShotSpec lump = LUMP;
      // The aims are 30 px apart, from 60 left of him to 60 right, and the middle one freezes.
      // lump is a fresh copy each time, so the others keep the look of LUMP.
      if (k == 2) lump.effect = "freeze", lump.color = FROST;
      lob(at(70, -20), foe.pos + Vec2{(k - 2) * 30, 0}, .7 + .08 * k, lump);
    }
    _set_state("waddle", .9, {"splash", 0, .7});
  }
  void erupt() { // the ice round it cracks, and soon water comes through
    play({.debris = {12, 220, 0, FROST, {0, 30}}, .kick = .4}, pos);
    // This only sets the marks; the water itself is fired by falls(). arena.in() keeps them 12 px
    // inside the edge.
    for (int i = 0; i < 8; i++)
      marks.push_back(
        {.at = {arena.in(pos.x + rnd.real(-160, 160), 12), pos.y + FEET}, .wait = .6, .half = 11, .high = 40});
  }
  void falls(const Mark &m) override { fire(m.at - Vec2{0, 8}, {rnd.real(-80, 80), rnd.real(-480, -320)}, SPOUT); }
  void _damage(double amount) override {
    // Hits while it is dry or swelling aren't counted towards the next drying.
    if (!in("dry", "tun", "swell")) _heat += amount;
    Boss::_damage(amount);
  }

  Vec2 _tell_at() override { return mix(Boss::_tell_at(), Vec2{0, 8}, _dry); } // it draws in its head
  void _draw_body(Pen &p) override {
    bool swells = in("swell"), moves = abs(velocity.x) > 5, dried = _dry > .75;
    double swell = swells ? .5 + .5 * std::sin(10 * _t) : 0, lift = 12 * _rear, jolt = in("tun") ? int(30 * _t) % 2 : 0;
    auto leg = [&](int i, bool far) {
      // Far legs step half a cycle apart from near ones. A foot is raised while the cosine is
      // positive, which is just when the sine carries it forwards; for the other half it stays
      // down and goes back. Rearing lifts the front foot alone, i = 0.
      double a = 1.6 * _walk + 1.7 * i + (far ? PI : 0), x = (40 - 27 * i) * (1 - .4 * _dry);
      Vec2 hip{x, 10 - lift * (2 - i) * .35},
        foot{x + 5 + (moves ? 7 * std::sin(a) : 0),
          FEET - 6 - (moves ? 5 * max(std::cos(a), 0) : 0) - (i ? 0 : 1.7 * lift)};
      sinew(p, {hip, foot}, 17 * (1 - .4 * _dry), 13 * (1 - .4 * _dry), darken(SKIN, far ? .3 : .05));
      for (int t = 0; t < 3; t++) p.line(foot + Vec2{1. + 4 * t, 3}, foot + Vec2{5. + 4 * t, 6}, CLAW, 2);
    };
    if (!dried)
      for (int i = 0; i < 4; i++) leg(i, true);
    bool out = in("pucker") ? _state_time < .06 : in("waddle") && _stabbed > 0; // then its head comes down
    Pen q = p.turned({-40, 20}, out ? 0 : -.16 * _rear);
    int body = int(std::lround(4 * _dry));
    q.blit("tun_body",
      {body,
        swells    ? int(3.4 * swell)
          : moves ? int(_walk) % 2
                  : int(2 * _t) % 2},
      paint_body, {jolt, -1 + 9 * _dry});
    if (!dried) {
      q.blit("tun",
        {in("pucker")    ? int(3 * _rear)
            : in("gulp") ? 2 + int(12 * _t) % 2
                         : int(1.5 * _t) % 2,
          out},
        paint_head, {76 - 22 * _dry, out ? 0 : -4 - 6 * _rear + std::sin(2 * _t)}, out ? .14 : 0);
      // Near legs go over the body and head, far ones were drawn under them. Past .75 dry there
      // are neither legs nor head.
      for (int i = 0; i < 4; i++) leg(i, false);
    }
    if (in("tun") && !_dying)
      drift(8, 1.2, _t, [&](int i, double k) {
        p.disc(polar(TAU * i / 8 + _t, 30 + 26 * k) * Vec2{1, .6}, 2.5 * (1 - k) + .5, fade(FROST, 1 - k));
      });
    if (swells) draw_daze(p, {40, -46});
  }
};
// This has to stand after SHEET, since such objects in one file are initialised from top to
// bottom. The unnamed namespace lets each boss file use the names here and SHEET for its own.
const Rows<BossRow> here{boss<Tun>(SHEET)};
} // namespace
