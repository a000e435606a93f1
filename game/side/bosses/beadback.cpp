// Old Beadback: a beaded lizard that is slow while it is cold. From time to time it basks on its warm rock, where it
// can be hurt; then it is hot, and fast, for some seconds.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/room/level.hpp"

namespace {
// Runs a boss whose strength follows its heat. It prowls cold until _bask runs out, walks to its
// rock, basks, and prowls hot until _hot runs out; lunges cut into either kind of prowling and
// return to it. prowl() decides when to whip, drool, lunge or leave for the rock, and fight()
// carries out the rest and keeps the clocks. The rock is a node of its own that outlasts the
// fight: on death the boss hands its place over to it, and the rock draws the sleeper from then
// on.
constexpr Color DARK = "#3e2a26", BEAD = "#e8783a", WARM = "#ffd070", BELLY = "#c8a07a", VENOM = "#e8e0a0",
                ROCK = "#b8502a";
// FEET is half the box height of 34, so pos.y + FEET is the ground under it.
constexpr double FEET = 17, BESIDE = 92; // from whom it has run down it steps back
const ShotSpec DROOL{.lifetime = 2.2, .color = VENOM, .radius = 6, .fall = 900};

// The key is also how the last row of the file knows this boss's mark from those of others.
const Sheet SHEET{.key = "beadback",
  .boss_name = "Old Beadback",
  .max_hp = 230,
  .size = {120, 34},
  .color = DARK,
  .burst_color = BEAD,
  .death_line = "Old Beadback lies down on the warm rock, and the beads go out. There's a towel on it, from years ago.",
  .start = {"cold", 1.5},
  .head = {62, 14},
  .tells = {{"rear", .7}},
  .opens = {{"bask", 1.6}},
  .open_spark = WARM,
  .blast = {12, {20, 60}, {10, 22}, BEAD, DARK},
  .stays = 1};

// It looks to the left. Heat, in quarters, is in its beads.
Color bead(int heat, int i) { return darken(mix(mix(BEAD, DARK, .45), WARM, .22 * heat), i % 2 * .22); }
Canvas paint_body(const int *k) {
  Ramp hide = material_ramp(DARK), belly = hue_ramp(BELLY, 6);
  Clay c(132, 60);
  c.lump({{-56, 6}, {-48, -10}, {-20, -17}, {16, -17}, {46, -10}, {58, 4}, {46, 16}, {0, 20}, {-44, 16}}, hide, 13, .4);
  for (int x = -48; x < 50; x++)
    for (int y = 11; y < 20; y++)
      c.mark({x * 1., y * 1.}, {1, 1}, pick(belly, .95 - .06 * (y - 8) - (x % 7 == 0) * .3, x, y));
  for (int row = 0; row < 5; row++) // beads in bands
    for (int i = 0; i < 17; i++) {
      // Odd rows are shifted by half a bead, and the square term bends each row down towards the
      // ends: nothing at x = 0, almost 9 pixels at x = -50.
      double x = -50 + 6.2 * i + 3 * (row % 2), y = -13 + 5 * row + .0035 * x * x;
      if (!c.filled(int(x) - 3, int(y) - 3) || !c.filled(int(x) + 3, int(y) + 3) || y > 9) continue;
      // Bands are three beads wide, and every other band takes the heat. The ones between stay
      // dark however hot it is.
      bool band = (i / 3) % 2 == 0;
      Color b = band ? bead(k[0], row) : lighten(DARK, .12);
      c.disc(int(x), int(y), 2.6, darken(b, .4)).disc(int(x), int(y), 1.9, b).dot({x - 1, y - 1}, lighten(b, .55));
    }
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // heat; how far its jaw is open; whether it sleeps
  Ramp hide = material_ramp(lighten(DARK, .05)), belly = hue_ramp(BELLY, 6);
  Clay c(100, 84);
  // The jaw comes in steps 0, 1 and 2. Snout and lower jaw each move by g, so at step 2 the tips
  // are 16 pixels further apart than when it is shut.
  double g = 4. * k[1];
  for (int i = 0; i < 9; i++) { // a frill of spines
    double a = -.5 * PI + .2 * (i - 2) + .06 * k[1] * (i - 3), r = 20 + 4. * k[1];
    Vec2 root{14, -2}, tip = root + polar(a, r) * Vec2{1, .95};
    c.line(root, tip, INK, 5).line(root, tip, hide[3], 3);
    c.disc(int(tip.x), int(tip.y), 4, INK).disc(int(tip.x), int(tip.y), 3, bead(k[0], i)).dot(tip - Vec2{1, 1}, WARM);
  }
  c.lump({{14, 4}, {-10, 4 + g * .5}, {-30, 5 + g}, {-26, 12 + g}, {-2, 14 + .4 * g}, {16, 14}}, belly, 5, .4);
  if (k[1]) c.poly({{4, 3}, {-28, 0 - g}, {-28, 6 + g}, {4, 8}}, "#8a2a3a");
  c.lump({{20, -8}, {4, -15}, {-14, -12 - g * .5}, {-34, -4 - g}, {-34, 4 - g}, {-8, 5}, {20, 10}}, hide, 9, .4);
  for (int i = 0; i < 11; i++) {
    double x = 12 - 7 * (i % 6), y = -9 + 5 * (i / 6) - (i % 6) * .2 * g * .4 + abs(i % 6 - 2);
    Color b = i % 3 ? bead(k[0], i) : lighten(DARK, .15);
    if (c.filled(int(x) - 2, int(y) - 2) && x > -26)
      c.disc(int(x), int(y), 2.4, darken(b, .4)).disc(int(x), int(y), 1.7, b).dot({x - 1, y - 1}, lighten(b, .5));
  }
  for (int i = 0; i < 3; i++) {
    int x = -18 + 8 * i, y = int(-5 - (i == 1) - .5 * g * (i == 0));
    if (k[2])
      c.line({x - 3., y * 1.}, {x + 3., y + 1.}, INK, 2);
    else
      c.disc(x, y, 3.2, INK).disc(x, y, 2.2, "#e8c060").rect(x, y - 1, 1, 3, INK);
  }
  return c.outline(INK);
}
Canvas paint_rock(const int *k) { // how hot it is, in quarters
  Ramp rock = hue_ramp(ROCK, 7);
  Clay c(212, 36);
  c.lump({{-100, 12}, {-90, -2}, {-60, -7}, {0, -6}, {58, -8}, {90, -2}, {100, 12}, {0, 14}}, rock, 7, .9);
  for (int i = 0; i < 26; i++)
    c.mark(
      {-86 + 172 * PIX::noise(i, 1, 5), -4 + 12 * PIX::noise(i, 2, 5)}, {4. + i % 4, 1}, i % 2 ? rock[1] : rock[5]);
  for (int x = -84; x < 84; x++) c.mark({x * 1., -5. + (x % 5 == 0)}, {1, 1}, mix("#f0a060", WARM, .2 * k[0]));
  for (int x = 52; x < 76; x++) // somebody's towel
    c.rect(x, -10, 1, 13 + x % 3 / 2, darken(x / 4 % 2 ? Color("#c8c8b8") : Color("#4a7a84"), x % 8 ? 0 : .2));
  return c.outline(INK);
}

// It was here before him, and stays.
struct WarmRock : Node {
  bool hot = false;
  // 0 means nobody; otherwise it is 1 or -1 and goes straight into the pen as its direction.
  int laden = 0; // he lies on it for good, and looks this way
  double _t = 0;
  void enter() override { z = -1; }
  // The place it was given only serves to find the room and a height to start from. The floor is
  // looked for from 60 above that height, at the room's middle.
  void settle() override { // in the middle of the room
    double x = measure(pos).middle();
    pos = {x, floor_y({x, pos.y - 60}, 400, pos.y)};
  }
  void frame(double dt) override { _t += dt; }
  void draw(Draw &d) override {
    Pen p(d, *this);
    p.blit("beadback_rock", {hot ? 4 : 1}, paint_rock, {0, -8});
    // The sleeper is put together from the boss's own painters, cold and with closed eyes, so a
    // change to those shows here too.
    if (laden && !risen()) {
      Pen he = p;
      he.dir = laden, he.faces = -1, he.wash = {.6, .6, .62};
      he.limb({{-46, -22}, {-80, -18}, {-112, -5}}, 25, 6, INK)
        .limb({{-46, -22}, {-80, -18}, {-112, -5}}, 22, 3, darken(DARK, .2))
        .blit("beadback", {0}, paint_body, {0, -24})
        .blit("beadback_head", {0, 0, 1}, paint_head, {58, -20}, .1);
    }
    drift(7, .7, _t, [&](int i, double k) { // the air over it
      double x = -72 + 24 * i;
      for (int j = 0; j < 4; j++)
        p.rect({x + 3 * std::sin(4 * _t + i + j), -18 - 34 * k - 4 * j, 2, 4}, fade(WARM, .5 * std::sin(PI * k)));
    });
  }
};

struct Beadback : Boss {
  // May be empty, at first because it is filled through later(), so each use in this struct tests
  // it.
  Ref<WarmRock> _rock;
  // _heat goes from 0 to 1. _bask and _hot are seconds left: until it wants its rock, and until it
  // cools.
  double _heat = 0, _bask = 7, _hot = 0, _drool = 1, _jaw = 0, _tail = 0, _tongue = 0, _walk = 0;
  int _lunges = 0;

  void settle() override {
    later(*this, [this] { _rock = lasting<WarmRock>(*parent(), pos); });
  }
  // Negative if the rock is to the left. Without a rock it is 0, so to_rock takes itself for
  // arrived and it basks where it stands.
  double off_rock() const { return _rock ? _rock.get()->pos.x - pos.x : 0; }
  // Made in begin() and moved at the end of each fight(). It sits at 70, beyond the box's half
  // width of 60, and rises by 12 with the open jaw just as the drawn head does.
  HitPart *_head = nullptr; // outside its box

  bool begin() override { return _head = &part(22), _head->touch = 0, true; }
  void fight() override {
    announce();
    ease(_tail, 0, 2.5), ease(_tongue, 0, 3);
    if (chance(.8)) _tongue = 1;
    spare(in("bask"), in("lunge") ? 2 : 1);
    _walk += abs(velocity.x) * dt * .1;
    // One clock at a time: _bask waits until _hot is used up, and both rest on the way to the rock
    // and on it. Rage hastens only the wish to bask.
    if (!in("to_rock", "bask")) _hot > 0 ? _hot -= dt : _bask -= dt * rage; // lunging it cools as well
    switch (_state) {
    case "cold"_s:
    case "hot"_s: prowl(in("hot")); break;
    case "rear"_s:
      brake(900);
      ease(_jaw, 1, 3);
      // The speed is set once, and the lunge lasts .35 seconds: at most about 147 pixels hot and
      // 112 cold.
      if (then("lunge", .35, {"slash", 0, .6})) velocity.x = direction * (_heat > .5 ? 420 : 320);
      break;
    case "lunge"_s:
      ease(_jaw, 0, 6);
      if (!up() && !on_wall) break;
      stop();
      // prowl() sets the count. From 3 it goes to 2 and 1, each with a short new rear, and at 0 it
      // rests. By now the state no longer says whether it was hot, so _heat has to.
      if (--_lunges > 0 && foe)
        face(), _set_state("rear", .3);
      else
        _set_state(_heat > .5 ? "hot" : "cold", 1);
      break;
    case "to_rock"_s:
      direction = off_rock() < 0 ? -1 : 1;
      drive(direction * 90 * rage, 400);
      // Arrived within 14 pixels, or out of the 5 seconds that prowl() gave it: either way it
      // basks, so something in its path cannot keep it walking forever.
      if (abs(off_rock()) > 14 && !up()) break;
      stop(), _say_next();
      _set_state("bask", hurt ? 2.2 : 3, {"hiss", -8, .5});
      break;
    case "bask"_s:
      stop();
      // A third per second fills the heat in the 3 seconds of a full bask. Once hurt it basks only
      // 2.2, which is why the heat is set to 1 when it gets up.
      ease(_heat, 1, 1 / 3.), ease(_jaw, 0, 3);
      if (!then("hot", 1, {"growl", -2, .9})) break;
      _heat = 1, _bask = hurt ? 10 : 12, _hot = hurt ? 9 : 7;
      // prowl() whips only with _tail at 0, and it sinks by 2.5 per second, so this holds the whip
      // back for .4 seconds.
      _tail = 1; // it turns round to whoever struck it from behind, before it whips
      play({.sparks = {14, 140, 90, BEAD}, .kick = .2}, pos);
      break;
    default: lost();
    }
    if (_rock) _rock.get()->hot = in("bask");
    _head->put(at(70, -6 - 12 * _jaw));
  }
  void prowl(bool hot) {
    ease(_heat, hot, hot ? .5 : .25), ease(_jaw, 0, 3);
    if (comes(175)) return;
    // Has to come before face() below: after that he would never be behind it. The blow lands only
    // if he is less than 42 above it and less than 70 below.
    if (hot && foe && dx * direction < 0 && abs(dx) < 110 && _tail <= 0) { // who stands behind it
      _tail = 1;
      double over = pos.y - foe.pos.y; // one can leap over it
      harm(over < 42 && over > -70, at(-60, 0));
      play({.snd = {{"slash", -4, .5}}, .dust = {6, 90, 0, ROCK}}, at(-70, FEET));
    }
    if (foe) face();
    // Nearer than 92 it moves at 100. Further off the speed follows the heat, from 40 when cold to
    // 175 when hot, times rage.
    keep_range(BESIDE - 16, BESIDE, abs(dx) < BESIDE ? 100 : (40 + 135 * _heat) * rage, 500);
    if (hot && due(_drool, dt * rage, hurt ? .6 : .9)) fire(at(62, 4), {direction * rnd.real(60, 180), -200}, DROOL);
    // Asked before the lunge, so a cold lizard whose time has come goes to its rock even with him
    // in reach.
    if (!hot && _bask <= 0 && up()) return _set_state("to_rock", 5);
    if (foe && up() && abs(dx) < (hot ? 240 : 160) && abs(foe.pos.y - pos.y) < 80) {
      _lunges = !hot ? 1 : hurt ? 3 : 2;
      return _set_state("rear", hot ? .45 : .7, {"hiss", -2, .7});
    }
    // It does not go cold at once: from .6 the heat falls by .25 per second and is gone after 2.4.
    if (hot && _hot <= 0) _heat = .6, _set_state("cold", 1);
  }

  void _death_shudder(double k) override { // he gets there
    Boss::_death_shudder(k), ease(_heat, 0, 1);
    if (_rock) ease(_death_origin.x, _rock.get()->pos.x, 300);
    // Written directly and not through _set_state(): this is only to make it look as if it basks,
    // raised onto the rock and with closed eyes.
    if (abs(off_rock()) < 60) _state = "bask";
    if (k >= 1) _last_sprite = {}; // he stays whole
  }
  // From here the rock shows him. The direction is handed over so that he goes on looking the same
  // way.
  void _death_blast() override {
    Boss::_death_blast();
    if (_rock) _rock.get()->laden = direction, _rock.get()->hot = false;
  }
  void _draw_body(Pen &p) override {
    int heat = int(std::lround(4 * _heat));
    bool basks = in("bask");
    // It climbs 9 pixels over the rock's edge: nothing at 100 from the middle, 4.5 at 80, all of
    // it from 60 inwards. Other states do not raise it, even if it crosses the rock.
    double lie = basks ? 3 : 0,
           on_rock = (in("bask", "to_rock") ? clamp(1 - (abs(off_rock()) - 60) / 40, 0, 1) : 0) * -9;
    if (_heat > .5) p.halo({0, on_rock}, 74, fade(BEAD, .16 * _heat));
    Vec2 root{-46, 2 + lie + on_rock}, tip{-108, 6 - 26 * _tail + 3 * std::sin(3 * _t) + on_rock},
      mid = mix(root, tip, .5) + Vec2{0, 5 - 14 * _tail};
    p.limb({root, mid, tip}, 25, 6, INK).limb({root, mid, tip}, 22, 3, lighten(DARK, .06));
    for (int i = 0; i < 8; i++) {
      double u = i / 8.;
      // The tail is two straight pieces, each taking half of u. Bead 2 has u = .25 and sits
      // halfway between root and mid.
      Vec2 at = u < .5 ? mix(root, mid, 2 * u) : mix(mid, tip, 2 * u - 1);
      p.disc(at - Vec2{0, 4 - 4 * u}, 3.4 - 1.6 * u, bead(heat, i / 2));
      p.disc(at + Vec2{0, 3 - 3 * u}, 3 - 1.4 * u, bead(heat, i / 2 + 1));
    }
    auto leg = [&](int i, bool far) {
      bool walks = abs(velocity.x) > 5;
      // The three legs of a side are about a third of a turn apart, and the far ones half a turn
      // from the near. A foot is lifted only while it swings forward and stays down on the way
      // back. _walk grows with the distance covered, so the steps keep pace with the speed.
      double a = 2 * _walk + i * 2.1 + far * PI;
      Vec2 hip{-36. + 36 * i, 6 + lie + on_rock},
        foot{hip.x + 8 + 8 * walks * std::sin(a), FEET - 2 - 4 * walks * max(std::cos(a), 0) + on_rock};
      Color c = darken(lighten(DARK, .1), far ? .4 : 0);
      p.limb({hip, foot + Vec2{-9, -6}, foot}, 13, 8, INK).limb({hip, foot + Vec2{-9, -6}, foot}, 10, 5, c);
      for (int j = 0; j < 3; j++) p.line(foot, foot + Vec2{5. + 2 * j, 2. - 2 * j}, far ? darken(BELLY, .4) : BELLY, 2);
    };
    for (int i = 0; i < 3; i++) leg(i, true);
    p.blit("beadback", {heat}, paint_body, {0, lie + on_rock - 1});
    for (int i = 0; i < 3; i++) leg(i, false);
    Vec2 head{58, -3 - 12 * _jaw + lie + on_rock};
    if (_tongue > 0 && !basks) {
      Vec2 from = head + Vec2{28, 4}, to = from + Vec2{16 * _tongue, 0};
      p.line(from, to, "#c03a6a", 3).line(to, to + Vec2{5, -4}, "#c03a6a", 2).line(to, to + Vec2{5, 4}, "#c03a6a", 2);
    }
    p.blit("beadback_head", {heat, int(std::lround(2 * _jaw)), basks}, paint_head, head, -.2 * _jaw + (basks ? .1 : 0));
    if (basks && !_dying)
      drift(3, .6, _t, [&](int, double k) {
        Vec2 z{74 + 20 * k, -30 - 34 * k + on_rock};
        p.path({z, z + Vec2{8, 0}, z + Vec2{0, 8}, z + Vec2{8, 8}}, fade(WARM, 1 - k), 2);
      });
  }
};
const Rows<BossRow> here{boss<Beadback>(SHEET)};
// On a later visit there is no boss to set the rock, so this puts it back at his mark with him on
// it, looking in direction 1.
const Rows<AfterBoss> rock{{"warm rock", 6, NEXT_VISIT, [](Level &l, const BossMark &m) {
                              if (m.id == SHEET.key) lasting<WarmRock>(l, m.at).laden = 1;
                            }}};
} // namespace
