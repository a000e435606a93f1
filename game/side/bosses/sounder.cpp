// The Sounder: a leviathan under a sea of sand that hunts by ear. Who stands still on firm ground isn't there; whom it
// has heard, it leaps out at, or it rises and lobs sand at him.
#include "game/fx/particles.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/bosses/swimmer.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color PLATE = "#b89870", DARK = "#6a5034", MOUTH = "#5a1a1a", TOOTH = "#f0e8d0", SAND = "#d8b880";
// These hang together: the breach starts at 900 upwards under SHEET's gravity of 1500, so it is
// back at its starting height after 2 * 900 / 1500 = 1.2 s. Change one of the three and the
// landing worked out in fight() moves.
constexpr double STILL = 20, FORGETS = 1.5, LISTENS = 6, LEAPS = 1.2; // seconds in the air
constexpr int SEGMENTS = 14;
const ShotSpec SPRAY{.lifetime = 2.5, .color = SAND, .radius = 6, .fall = 900};

const Sheet SHEET{.key = "sounder",
  .boss_name = "The Sounder",
  .max_hp = 160,
  .size = {64, 64},
  .color = PLATE,
  .burst_color = SAND,
  .death_line = "The Sounder comes down across the rocks and lies there. The sand closes over it without a sound.",
  .flies = true,
  .gravity = 1500,
  .machine = "dunesea",
  .start = {"hunt", 3},
  .tells = {{"tell", .9}, {"rise", .6}},
  .opens = {{"breach"}},
  .open_spark = TOOTH,
  .blast = {10, {20, 70}, {10, 24}, SAND, PLATE}};

Canvas paint_head(const int *k) { // how wide its jaws stand, 0 to 3
  double g = 7. * k[0];
  Clay c(152, 132, {76, 66});
  c.oval({-22, 0}, {24, 14 + g}, INK).oval({-20, 0}, {22, 12 + g}, MOUTH).oval({-10, 0}, {14, 6 + .8 * g}, "#2a0a0c");
  for (int i = 0; i < 14; i++) { // rows of teeth all round
    Vec2 way = polar(TAU * i / 14), rim = Vec2{-22, 0} + way * Vec2{21, 11 + g};
    c.line(rim, mix(rim, {-16, 0}, .35), TOOTH, 3).dot(mix(rim, {-16, 0}, .4), TOOTH);
  }
  for (int side : {1, -1}) // two plates of armour close over it like a beak
    c.part({{30, 4. * side}, {34, -20. * side}, {16, -33. * side}, {-12, -32. * side - g * side},
             {-40, -18. * side - g * side}, {-54, -2. * side - g * side}, {-34, -8. * side - g * side},
             {-12, -10. * side - .6 * g * side}},
      side > 0 ? Color(PLATE) : darken(PLATE, .14), 12);
  c.ball({20, 0}, {19, 24}, darken(PLATE, .06), 12);
  c.ball({12, -6}, {13, 14}, lighten(SAND, .1), 3); // the skin that it hears with
  for (double r : {11., 8., 5.}) c.oval({12, -6}, {r, r * 1.08}, r == 8 ? lighten(SAND, .3) : Color(DARK));
  c.oval({12, -6}, {3, 3.4}, TOOTH);
  c.hair(60, {5, 2}, DARK, lighten(PLATE, .3), {-60, -50, 100, 100});
  return c.outline(INK);
}
Canvas paint_segment(const int *k) { // radius, heading in eighths of a turn
  int r = k[0], s = 2 * r + 36;
  Vec2 way = polar(TAU * k[1] / 8), back = Vec2{way.y, -way.x} * (way.x < 0 ? -1. : 1.);
  Clay c(s, s, {s / 2, s / 2});
  c.slab({way * -8 + back * (r - 4), back * (r + 13) - way * 9, way * 7 + back * (r - 4)}, DARK, 3);
  c.ball({}, {r, r}, PLATE, .6 * r);
  for (int y = -r; y <= r; y++)
    for (int x = -r; x <= r; x++) { // the plate behind lies on it
      // The squared cross term bends the seam into an arc: 10 pixels to the side it lies 1.2
      // further back. For r = 20 the dark line runs from 2.8 to 5.2 along the heading, the light
      // edge from there to 7.
      double along = dot({x, y}, way) + .012 * cross({x, y}, way) * cross({x, y}, way);
      if (c.filled(x, y) && std::hypot(x, y) < r - 1)
        c.set_px(x, y,
          PIX::shift(c.get_px(x, y),
            abs(along - .2 * r) < 1.2                ? -.5
              : along > .2 * r && along < .2 * r + 3 ? .25
                                                     : 0));
    }
  return c.outline(INK);
}

struct Sounder : Swimmer {
  Trail _trail;
  double _target = 0, _still = 0, _look = 0, _jaws = .3;
  int _breaches = 0;
  HitPart *_body[SEGMENTS] = {};

  // fight() moves the segments through these pointers, so it relies on the array having been
  // filled here. Index i is segment i + 1 in segment() and in _draw_body(), which keeps hit shape
  // and picture at the same place of the trail.
  bool begin() override {
    if (!Swimmer::begin()) return false;
    for (int i = 0; i < SEGMENTS; i++) _body[i] = &part(segment(i + 1)), _body[i]->touch = 0;
    return true;
  }
  // Tapers towards the tail: 26 for the first segment, and 27 - 14 - 4 = 9 for the fourteenth.
  static int segment(int i) { return 27 - i - i / 3; } // how large it is
  Sounder() { _deep = 70, _open_at = {80, 112}; }      // it passes under rocks
  void settle() override { Swimmer::settle(), mask = 0; }
  // y grows downwards. Hunting at 70 and telling at 60 below the line both count; once it rises or
  // leaps it is no longer submerged, and _blocks() leaves the matter to Boss.
  bool submerged() const { return in("hunt", "tell") && pos.y > line() + 20; }
  bool clear(double x) const { return !level()->solid_at({x, line() + 6}) && !level()->solid_at({x, line() - 40}); }

  void fight() override {
    announce();
    if (foe) listen();
    // listen() may just have put the target where he stands, even if that is ashore, so it is
    // brought back before a state steers by it.
    _target = in_sea(_target, 50);
    if (!in("breach")) pos.x = toward(pos.x, in_sea(pos.x, 40), 400 * dt); // home, from under the shore
    spare(in("rise") || (in("hunt") && pos.y < line() + 40)); // it comes up where he stands, and goes down past him
    ease(_jaws, in("breach") ? 1 : in("spit") ? .6 : .3, 4);
    switch (_state) {
    case "hunt"_s:
      glide({_target, line() + 70}, 220 * rage);
      if (up()) attack();
      break;
    case "tell"_s:
      stop();
      // listen() moves _target in this state too, so noise made now still draws the leap after
      // him: at 300 a second, by up to 270 in the .9 s of a first tell.
      pos = {toward(pos.x, _target, 300 * dt), line() + 60};
      if (chance(40)) PFX::dust(*parent(), {pos.x + rnd.real(-40, 40), line()}, SAND, 2, 50);
      if (!then("breach", 2, {"impact", 0, .5})) break;
      // The landing place is chosen first and the speed follows from it: 90 * 1.2 = 108 ahead,
      // over 1.2 s, is a speed of 90; if in_sea() leaves only 30 ahead, it is 25.
      velocity = {(in_sea(pos.x + 90 * LEAPS * direction, 40) - pos.x) / LEAPS, -900}; // never down into the shore
      burst(6);
      break;
    case "breach"_s:
      // It sets off from 60 below the line, deeper than the 20 that end the leap, so the test for
      // rising is what keeps the leap from ending in its first frame.
      if (velocity.y < 0 || pos.y < line() + 20) break;
      burst(hurt ? 8 : 6);
      velocity = {.3 * velocity.x, 120};
      if (--_breaches > 0)
        _set_state("tell", .6, {"splash", -2, .5});
      else
        _set_state("hunt", hurt ? 2.6 : 3.4, {"splash", -2, .5});
      break;
    case "rise"_s:
      surface(), face();
      if (then("spit", 1, {"dash", -4, .6})) spit();
      break;
    case "spit"_s:
      surface();
      then("hunt", 3);
      break;
    default: lost();
    }
    _look = mix(_look,
      in("breach")           ? std::atan2(velocity.y, abs(velocity.x))
        : in("rise", "spit") ? -.9
                             : 0,
      min(8 * dt, 1));
    uses_gravity = in("breach");
    // The head's new place goes onto the trail first, then each segment is put 21 further along it
    // than the last. The flag is true for those above the sand.
    _trail.push(pos, 4, 120);
    for (int i = 0; i < SEGMENTS; i++) {
      Vec2 at = _trail.place(21 * (i + 1));
      _body[i]->put(at, at.y < line());
    }
  }
  void surface() {
    velocity = {};
    pos.y = toward(pos.y, line() - 30, 400 * dt);
  }
  void listen() {
    bool quiet = foe.body->on_floor && abs(foe.velocity.x) < STILL && player()->liquid_kind().empty();
    for (Shot *s : player_shots) quiet &= !aimed(s->impact()); // his familiars can't keep still
    _still += dt;
    if (!quiet) _still = 0, _target = foe.pos.x;
    if (!in("hunt")) return;
    if (quiet && _still > 2 && once("lost")) toast_now("It's lost you, for now.");
    if (_still > LISTENS) { // then it looks for itself
      // Setting _still to 0 also opens attack() again, which refuses from 1.5 s of quiet on. So
      // even where rocks forbid the rise, it may soon strike at his true place.
      _still = 0, _target = foe.pos.x;
      if (clear(pos.x)) _set_state("rise", .6);
    } else if (_still > FORGETS) {
      _target += 160 * std::sin(.8 * _t) * dt;
    }
  }
  void attack() {
    if (!clear(pos.x)) return _set_state("hunt", .3);
    if (!foe || _still >= FORGETS) return _set_state("hunt", 1);
    velocity = {};
    if (rnd.chance(.35)) return _set_state("rise", .6, {"growl", -4, .5});
    _breaches = hurt ? 2 : 1;
    _set_state("tell", .9, {"charge_up", -4, .5});
  }
  void spit() {
    int n = hurt ? 4 : 3;
    Vec2 from = at(20, -20);
    for (int i = 0; i < n && foe; i++) { // one of them comes down on him, the others beside him
      // With three shots i - n / 2 is -1, 0, 1 and air is .9, 1.05, 1.2, so they are aimed 36 to
      // his left, at him and 48 to his right, and come down one after the other. With four, the
      // third is the one aimed at him.
      double air = .9 + .15 * i;
      lob(from, foe.pos + Vec2{40. * (i - n / 2) * air, 0}, air,
        {.lifetime = 3, .color = SAND, .radius = 7, .fall = 1040 / air});
    }
  }
  void burst(int n) {
    spray(pos.x, n, {120, 320}, {300, 520}, SPRAY);
    play({.dust = {16, 160, 0, SAND}, .kick = .3}, {pos.x, line()});
  }
  bool _blocks(const Impact &hit) override { return (sea && submerged()) || Boss::_blocks(hit); }
  Vec2 _tell_at() override { return sea ? Vec2{0, line() - pos.y} : Vec2{}; }
  void _death_shudder(double k) override { _death_origin.y += .8 * k; }

  void _draw_body(Pen &p) override {
    if (!sea) return;
    Pen room = p.room();
    for (int i = SEGMENTS; i > 0; i--) {
      Vec2 at = _trail.place(21 * i), way = _trail.place(21 * i - 12) - at;
      // & 7 folds the negative eighths round: -1 becomes 7.
      room.blit("sounder_part", {segment(i), int(std::lround(angle(way) * 8 / TAU)) & 7}, paint_segment, at);
      if (double deep = at.y - line(); deep > 6 && deep < 120 && i % 2) // its ridge cuts the sand
        room.poly({{at.x - 10, line() + 3}, {at.x - 3 * direction, line() - 18 + i}, {at.x + 10, line() + 3}}, INK)
          .poly({{at.x - 7, line() + 3}, {at.x - 3 * direction, line() - 14 + i}, {at.x + 7, line() + 3}}, DARK);
    }
    if (submerged()) { // it heaves up the sand above it, most of all before it leaps
      double k = _tell_k(), high = 9 + 3 * std::sin(8 * _t) + 16 * k;
      room.dome({pos.x, line() + 4}, 46 + 12 * k, high + 2, darken(SAND, .35))
        .dome({pos.x, line() + 4}, 44 + 12 * k, high, SAND)
        .dome({pos.x - 10, line() + 1}, 24, .6 * high, lighten(SAND, .3));
    }
    // At rest .3 gives picture 1, spitting .6 gives 2, leaping 1 gives 3.
    p.blit("sounder", {int(std::lround(3 * _jaws))}, paint_head, {}, _look);
  }
};
const Rows<BossRow> here{boss<Sounder>(SHEET)};
} // namespace
