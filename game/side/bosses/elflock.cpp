// The Elflock: a ball of tangled hair. It lashes along a line, flings clumps and rolls from wall to wall, always in
// this order; after the last wall it is dizzy.
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"

namespace {
constexpr Color HAIR = "#8a5a2a", GOLD = "#d8a860", DARK = "#3a2410", EYE = "#ffe8a0";
// R is half the box and also turns speed into spin. FLIES is the time a clump needs to come down:
// thrown from 44 above the centre at 520 upwards with a fall of 620, it is about 24 below the
// centre after 1.8.
constexpr double R = 55, REACH = 380, FLIES = 1.8;
const ShotSpec CLUMP{.lifetime = 3, .color = darken(GOLD, .2), .radius = 8, .look = "stone", .fall = 620};

const Sheet SHEET{.key = "elflock",
  .boss_name = "The Elflock",
  .max_hp = 420,
  .size = {2 * R, 2 * R},
  .color = HAIR,
  .burst_color = GOLD,
  .death_line = "The tangle comes undone, strand after strand. There is nothing inside.",
  .start = {"wake", 1.4},
  .head = {16, 8},
  .tells = {{"windup"}, {"tell_lash", .75}, {"fling"}, {"canopy", .9}},
  .opens = {{"dizzy", 1.6}},
  .open_spark = GOLD,
  .blast = {12, {20, 60}, {12, 24}, GOLD, HAIR}};

Canvas paint_ball(const int *k) { // how far it has turned, 0 to 11
  // Twelve pictures make a full turn, 30 degrees apart. The curls alone turn; the ball beneath
  // keeps its shading and its grain.
  double turn = k[0] * TAU / 12;
  Ramp hair = material_ramp(HAIR);
  Canvas c(156, 156, {78, 78}), mask(156, 156, {78, 78});
  mask.disc(0, 0, R - 2, INK);
  dome(c, mask, hair, 24, {.grain = .5, .seed = 3});
  for (int i = 0; i < 95; i++) { // curls, each a hook of a few strokes
    // Steps of 2.4 radians, close to the golden angle, with a square root for the radius spread
    // the curls evenly without visible rows.
    double a = turn + 2.4 * i, r = std::sqrt(i / 95.) * (R + 3), bend = i % 2 ? .55 : -.55;
    Vec2 at = polar(a, r), way = polar(a + PI / 2 + i % 3 * .5);
    // Taken from where the curl is now, so the light stays at the upper left while the hair turns
    // under it.
    double light = .5 - .35 * at.y / R - .2 * at.x / R;
    Color now =
      i % 5 == 0 ? DARK : mix(darken(i % 3 ? HAIR : GOLD, .35), lighten(i % 3 ? HAIR : GOLD, .25), clamp(light, 0, 1));
    for (int j = 0; j < 6; j++) {
      Vec2 next = at + way * 4.6;
      c.line(at + Vec2{0, 1}, next + Vec2{0, 1}, DARK, 3).line(at, next, now, 2);
      way = way.turned(bend * (.5 + .18 * j)), at = next;
    }
  }
  return c.outline(INK);
}

// Each attack starts from sit through next_attack() and comes back to sit, the roll by way of
// dizzy. _spin is set by the states and added up in _angle, which turns the drawn ball.
struct Elflock : Boss {
  double _spin = 0, _angle = 0;
  int _turn = 0, _bounces = 0;
  Vec2 _aim;

  void fight() override {
    announce();
    _angle += _spin * dt;
    // The other states stand still, so _aim, taken when the lash is announced, still fits when it
    // strikes.
    if (!in("roll", "sit", "dizzy")) stop();
    switch (_state) {
    case "wake"_s: then("sit", .8); break;
    case "sit"_s:
      if (comes()) {
        // Speed over radius makes it roll without slipping.
        _spin = velocity.x / R;
        break;
      }
      brake(900);
      ease(_spin, .4, 4);
      face();
      if (up() && foe) next_attack();
      break;
    case "windup"_s:
      ease(_spin, 14 * direction, 22);
      // This counts the walls it may turn back from. With 1 it turns at the first wall and is
      // dizzy at the second; with 2 it takes a third.
      if (then("roll", 4, {"dash", 0, .5})) _bounces = hurt ? 2 : 1;
      break;
    case "roll"_s:
      velocity.x = direction * (hurt ? 560. : 480), _spin = velocity.x / R;
      if (blocked())
        bounce();
      else
        then("dizzy", 1.4);
      // Should it not run out of walls within the 4 given to the roll, it ends here, with a
      // shorter daze than the 1.8 from bounce().
      break;
    case "dizzy"_s:
      brake(900);
      ease(_spin, 0, 10);
      then("sit", .5);
      break;
    case "tell_lash"_s: then("lash", .3, {"slash", 0, .7}); break;
    case "lash"_s:
      // The harm reaches as far as the drawn strand, since both use lashed(). Within 44 of its
      // centre the lash misses him.
      if (distance(foe.pos, pos) > .8 * R) harm_along(pos, mix(pos, _aim, lashed()), 22);
      then("sit", .7);
      break;
    case "fling"_s:
      if (!up()) break;
      // Three clumps are aimed 110 apart, the middle one at him. With dx at 360 their speeds are
      // about 139, 200 and 261.
      for (int n = hurt ? 5 : 3, i = 0; i < n; i++)
        fire(pos - Vec2{0, 44}, {clamp((dx + (i - (n - 1) / 2.) * 110) / FLIES, -480, 480), -520}, CLUMP);
      _set_state("sit", .9, {"dash", -4, 1.2});
      break;
    case "canopy"_s:
      ease(_spin, 3, 6);
      then("sit", .8);
      break;
    default: lost();
    }
    spare(in("dizzy"));
  }
  void next_attack() {
    const char *moves[] = {"windup", "tell_lash", "fling", "canopy"};
    // _turn is raised before it is used, so the first attack is the lash and not the roll. The
    // canopy joins the round once it is hurt.
    switch (State(moves[++_turn % (hurt ? 4 : 3)])) {
    case "windup"_s: return _set_state("windup", .8, {"charge_up", -4, .6});
    case "tell_lash"_s:
      // The aim is fixed now and runs the full REACH however near he is, which leaves him the
      // windup to step out of the line.
      _aim = pos + aim(pos, foe.pos) * REACH;
      return _set_state("tell_lash", .75, {"web_tear", -6, .7});
    case "fling"_s: return _set_state("fling", .5, {"switch", -6, .8});
    default: // three locks of it come down where he stands
      // The marks wait .95 and the state lasts .9, so the locks strike when it is already sitting
      // again.
      for (int i : {-1, 0, 1})
        marks.push_back(
          {.at = {arena.in(foe.pos.x + 120 * i, 20), arena.floor}, .wait = .95, .live = .5, .half = 20, .high = 900});
      _set_state("canopy", .9, {"hiss", -4, .6});
    }
  }
  // Out and back within .3: full length at the middle, and at least .4 of it at either end.
  double lashed() const { return max(std::sin(PI * clamp(_state_time / .3, 0, 1)), .4); } // of the way it aimed
  void bounce() {
    play({.snd = {{"impact", 0, .6}}, .dust = {14, 180, 0, GOLD}, .kick = .35}, at(R, 0));
    direction = -direction;
    if (--_bounces >= 0) return;
    stop();
    _set_state("dizzy", 1.8);
  }
  void falls(const Mark &m) override { play({.snd = {{"impact", -4, .8}}, .dust = {8, 120, 0, GOLD}}, m.at); }

  void strand(const Pen &room, const std::vector<Vec2> &way, double w) const {
    room.limb(way, w + 4, 5, INK).limb(way, w, 3, HAIR);
    std::vector<Vec2> lit = way;
    for (Vec2 &v : lit) v += {-1, -1.5};
    room.limb(lit, w / 3, 1, GOLD);
  }
  void _draw_body(Pen &p) override {
    Pen still = p, room = p.room();
    still.dir = still.faces = 1;
    for (const Mark &m : marks) { // hanging locks; by the walls the roof is lower
      auto over = ray(m.at - Vec2{0, R}, {m.at.x, arena.roof - 10}, 1, {.one_way = false});
      bool strikes = m.t >= m.wait; // it is down as long as it hurts
      // While it warns, the lock creeps down by .18 of the way at most if warns() stays within 1.
      // Once it strikes, it touches the floor as long as stands() is .4 or more.
      double roof = over ? over->at.y : arena.roof, k = strikes ? min(2.5 * m.stands(), 1) : .18 * m.warns(),
             end = mix(roof, m.at.y, k);
      std::vector<Vec2> way;
      for (int i = 0; i <= 10; i++)
        way.push_back({m.at.x + 7 * std::sin(6 * _t + i * .8), mix(roof - 10, end, i / 10.)});
      for (int s : {-1, 0, 1}) {
        std::vector<Vec2> side = way;
        for (Vec2 &v : side) v.x += 9 * s;
        strand(room, side, 9);
      }
    }
    double breath = in("sit", "wake", "dizzy") ? 1.5 * std::sin(2.4 * _t) : 0;
    for (int i = 0; i < 9; i++) { // stray ends
      double a = _angle + TAU * i / 9;
      still.path({polar(a, R - 8), polar(a + .12, R + 9), polar(a + .34 + .08 * std::sin(5 * _t + i), R + 17)}, INK, 4)
        .path({polar(a, R - 8), polar(a + .12, R + 9), polar(a + .34 + .08 * std::sin(5 * _t + i), R + 17)},
          i % 2 ? GOLD : HAIR, 2);
    }
    // mod keeps the picture within 0 to 11 when it has rolled to the left: an angle of -1 gives
    // -1.91, which becomes 10.09 and so picture 10.
    still.blit("elflock", {int(mod(_angle * 12 / TAU, 12))}, paint_ball, {0, breath});
    if (in("tell_lash") && !_dying) { // where it will strike
      // One dot in three is left out, and the gaps run towards the ball as time passes.
      for (int i = 5; i < 24; i++)
        if ((i + int(14 * _t)) % 3) room.disc(mix(pos, _aim, i / 24.), 1.5, fade(GOLD, .8));
    } else if (in("lash")) {
      double out = lashed();
      std::vector<Vec2> way;
      // The wave is nothing at the ball and widens to 10 at the tip, so the strand stays rooted.
      Vec2 across = unit(_aim - pos).turned(PI / 2);
      for (int i = 0; i <= 12; i++)
        way.push_back(mix(pos, _aim, out * i / 12.) + across * (10 * std::sin(i * .9 + 30 * _t) * i / 12.));
      strand(room, way, 13);
    }
    // Two eyes peer out; they stay upright.
    for (int i : {0, 1}) {
      Vec2 eye{8. + 19 * i, -8 + breath};
      p.blob(eye, {8, 7}, "#140a04");
      if (in("dizzy")) {
        p.line(eye - Vec2{4, 4}, eye + Vec2{4, 4}, EYE, 2).line(eye - Vec2{4, -4}, eye + Vec2{4, -4}, EYE, 2);
      } else
        p.blob(eye + Vec2{1, mod(_t, 3.7) < .12 ? 0. : -1}, {3.6, mod(_t, 3.7) < .12 ? .6 : 3.6}, EYE)
          .dot(eye + Vec2{2, -1}, "#140a04");
    }
    if (in("dizzy")) draw_daze(p, {0, -R - 16});
  }
};
const Rows<BossRow> here{boss<Elflock>(SHEET)};
} // namespace
