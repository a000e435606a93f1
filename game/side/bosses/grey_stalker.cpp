// The Grey Stalker: a heron on four legs that stands in a pool and stabs at him. A stab that misses sticks in the mud;
// others shove his lily pads under. It blows him away with its wings, and later stoops on him from above.
#include "game/fx/particles.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/clay.hpp"
#include "game/side/enemies/affix.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
// Draws and runs a wading boss whose head moves on its own: _head is an offset from pos, eased
// towards a pose or a target. fight() steps the states: stalk() picks an attack, cock() fixes the
// aim, peck() hits along the neck, and strike_end() leads to stuck or recover, after which
// next_stab() stabs again or returns to stalk. The gust returns to stalk by itself, while the
// flight runs through rise and stoop with gravity off. _wing, from 0 to 1, steers both the wings'
// hit part and their picture, so the drawing follows what the fight has set.
constexpr Color GREY = "#6a8086", DARK = "#34444a", LIGHT = "#d8e0e4", CREST = "#1a1e24", BEAK = "#e8c040",
                RED = "#e04838", MUD = "#3a3020", WATER = "#a8b880", LEG = "#4a5a58";
// S scales the offsets of head and neck. FEET is half the sheet's height of 190, and the legs and
// the landing splash are placed by it, so the two have to change together.
constexpr double S = 1.35, FEET = 95, REACH = 320, STAB = .22, GUST = 300;

// The names in tells and opens are states that fight() switches on, and the tell times repeat
// those that stalk() passes for cock, gust and rise. Change them in both places.
const Sheet SHEET{.key = "grey_stalker",
  .boss_name = "The Grey Stalker",
  .max_hp = 180,
  .size = {60, 190},
  .color = GREY,
  .burst_color = LIGHT,
  .death_line =
    "The Grey Stalker folds itself up and settles into the dark water. After a while the frogs begin again.",
  .contact_damage = 0,
  .machine = "pads",
  .start = {"wake", 1.6},
  .tells = {{"cock", .75}, {"gust", 1.6}, {"rise", .8}},
  .opens = {{"stuck"}},
  .open_spark = LIGHT,
  .blast = {10, {20, 60}, {10, 22}, LIGHT, GREY}};

// They look to the left.
Canvas paint_body(const int *k) { // whether its wings lie on its back
  Clay c(168, 104, {84, 52});
  c.part({{40, -2}, {62, 6}, {80, 22}, {60, 20}, {36, 14}}, DARK, 5); // its tail
  c.part({{-44, -20}, {-26, -31}, {6, -28}, {38, -12}, {54, 4}, {34, 16}, {2, 20}, {-28, 12}, {-46, -4}}, GREY, 14);
  for (int row = 0; row < 4; row++) // breast feathers, one over another
    for (int i = 0; i < 7; i++) {
      // Odd rows are shifted by 6, half the spacing of 12, so the feathers lie like tiles. One is
      // drawn only if both its ends are on the body, or it would stick out over the edge.
      Vec2 at{-36. + 12 * i + 6 * (row % 2), -12. + 8 * row + i};
      if (c.filled(int(at.x) - 5, int(at.y) + 4) && c.filled(int(at.x) + 5, int(at.y) + 4))
        c.line(at + Vec2{-5, 0}, at + Vec2{0, 4}, darken(GREY, .3))
          .line(at + Vec2{0, 4}, at + Vec2{5, 0}, darken(GREY, .3))
          .line(at + Vec2{-4, -1}, at + Vec2{0, 2}, lighten(GREY, .25));
    }
  if (k[0]) {
    for (int i = 5; i >= 0; i--) // long feathers first
      c.part({{-14. + 4 * i, -22. + 4 * i}, {24. + 5 * i, -18. + 5 * i}, {66. - 3 * i, 4. + 3 * i},
               {20. + 2 * i, -8. + 5 * i}},
        i % 2 ? Color(DARK) : lighten(DARK, .1), 4);
    c.part({{-32, -20}, {-14, -31}, {16, -27}, {34, -10}, {10, -6}, {-18, -8}}, lighten(DARK, .14), 8);
  }
  return c.outline(INK);
}
Canvas paint_wing(const int *) { // spread, up and back from its middle
  Clay c(280, 280, {140, 140});
  auto feathers = [&](int n, double from, double apart, double root, double far, double wide, Color col) {
    for (int i = n - 1; i >= 0; i--) {
      Vec2 way = polar(from + apart * i), side{-way.y, way.x};
      // Feathers get shorter with the square of their distance from the middle one. With n = 9 and
      // far = 134, the first is 4 away and loses .08 * 16 / 9 = .14, so it ends near 115.
      double end = far * (1 - .02 * (i - n / 2) * (i - n / 2) / n * 4);
      c.part({way * root - side * wide * .6, way * .6 * end - side * wide, way * .9 * end - side * wide * .6, way * end,
               way * .9 * end + side * wide * .6, way * .6 * end + side * wide, way * root + side * wide * .6},
        i % 2 ? col : lighten(col, .07), 5);
      c.line(way * root, way * .94 * end, darken(col, .35));
    }
  };
  feathers(9, -1.75, .2, 30, 134, 10, DARK);
  feathers(8, -1.7, .22, 14, 84, 10, mix(DARK, GREY, .6));
  c.part({{-8, 2}, {-8, -18}, {2, -32}, {15, -30}, {26, -18}, {28, -2}, {18, 7}}, GREY, 12);
  c.hair(40, {6, -7}, darken(GREY, .2), lighten(GREY, .2), {-8, -40, 44, 44});
  return c.outline(INK);
}
Canvas paint_head(const int *k) { // how far its beak is open
  Clay c(124, 60, {62, 30});
  // An open beak gives g = 4: the tip of the lower half drops by 4 and that of the upper half
  // rises by 2.
  double g = 4. * k[0];
  for (int i = 0; i < 3; i++)
    c.part({{6, -6. + i}, {26, -12. + 4 * i}, {54. - 6 * i, -13. + 8 * i}, {26, -7. + 4 * i}, {8, -1. + i}}, CREST, 3);
  c.slab({{-10, 2}, {-58, 3 + g}, {-10, 7}}, darken(BEAK, .2), 3)
    .slab({{-8, -5}, {-60, 1 - .5 * g}, {-10, 3}}, BEAK, 3);
  c.line({-12, 1}, {-54, 1 - .4 * g}, "#8a5a20");
  c.part({{-18, -2}, {-8, -8}, {6, -8}, {16, -1}, {12, 6}, {-4, 7}, {-16, 4}}, LIGHT, 6);
  c.part({{-14, -6}, {-2, -9}, {10, -8}, {18, -3}, {4, -4}}, CREST, 3);
  for (int i = 0; i < 4; i++)
    c.disc(-10 + 5 * (i % 2), -1 + 4 * (i / 2), 1.8, INK)
      .dot({-10. + 5 * (i % 2), -1. + 4 * (i / 2)}, RED)
      .dot({-9. + 5 * (i % 2), -1. + 4 * (i / 2)}, RED);
  return c.outline(INK);
}

struct GreyStalker : Boss {
  Vec2 _aim, _head{0, -100};
  // _gust and _fly count down to the next gust and flight, faster with rage. _home is the height
  // it stands at, 0 while unknown, and _folds is how far it has sunk in death.
  double _gust = 6, _fly = 9, _wing = 0, _home = 0, _walk = 0, _folds = 0;
  int _stabs = 0;
  Struck _pecked;

  void settle() override { // it stands among the pads; its mark may be ashore
    auto pads = machines_of("pads", pos);
    // Takes the middle one of the list, index 2 of 4 or 5. Without pads it stays where it was put.
    if (!pads.empty()) pos.x = pads[pads.size() / 2]->pos.x;
    for (Machine *m : pads) ignore(*m->body);
  }
  Vec2 rest() const { return Vec2{30. * direction, -78 + 3 * std::sin(3 * _t)} * S; }
  // Goes a share of the way that is left, so the head starts fast and then slows. The min stops it
  // from shooting past the target on a long step.
  void reach(Vec2 to, double rate) { _head = mix(_head, to, min(rate * dt, 1)); }
  // A target beyond most is cut to that length on the same line. At rate 22 less than 1% of the
  // way is left after STAB seconds, so the beak has arrived when strike_end() looks at its tip.
  void thrust(double most) { // its beak, at where he was
    Vec2 way = _aim - pos;
    reach(way.length() > most ? unit(way) * most : way, 22);
  }
  Vec2 neck() const { return at(14 * S, -32 * S); }
  Vec2 _tell_at() override { return _head; }

  HitPart *_skull = nullptr, *_fan = nullptr; // its wings, once they are spread behind it
  bool begin() override {
    _skull = &part(20), _fan = &part(66);
    _skull->touch = _fan->touch = 0;
    return true;
  }
  void step(double delta) override {
    // rise turns gravity off and the landing in stoop turns it on again. A hold in mid-air skips
    // that landing, so gravity has to come back here or it would hang there.
    if (held() && in("rise", "stoop")) uses_gravity = true, _set_state("stalk", 2); // struck out of the air
    Boss::step(delta);
  }
  void fight() override {
    announce();
    // Taken once, the first time it stands on the floor, as a mark for where a stoop has to end.
    if (_home == 0 && on_floor) _home = pos.y;
    switch (_state) {
    case "wake"_s:
      stop();
      reach(rest(), 4);
      then("stalk", 2.6);
      break;
    case "stalk"_s: stalk(); break;
    case "cock"_s:
      brake(400);
      reach(Vec2{-6. * direction, -62} * S, 8);
      then("stab", STAB, {"slash", 0, .6});
      break;
    case "stab"_s:
      thrust(REACH);
      peck();
      if (up()) strike_end();
      break;
    case "stuck"_s:
      stop();
      // It trembles around the place where it struck. There is no reach() here, since easing
      // towards rest() would draw the beak out before the time is up.
      _head += {rnd.real(-.6, .6), rnd.real(-.6, .6)};
      if (!up()) break;
      play({.dust = {6, 60, 0, MUD}}, pos + _head);
      next_stab();
      break;
    case "recover"_s:
      reach(rest(), 8);
      if (up()) next_stab();
      break;
    case "gust"_s:
      stop();
      ease(_wing, 1, 4);
      reach(rest() + Vec2{-10. * direction, 6}, 4);
      if (_state_time < 1.2) blow();
      then("stalk", 1.4);
      break;
    case "rise"_s:
      uses_gravity = false, _wing = 1;
      // The leap begins at -520 and slows to a steady climb of -40 in about half a second: 480 /
      // 900 = .53.
      velocity.y = toward(velocity.y, -40, 900 * dt);
      if (foe) drive(sign(dx) * 220, 300);
      if (pos.y < into_sight(pos, 90).y) velocity.y = max(velocity.y, 0);
      reach(rest(), 5);
      // Without a foe the test stops before then(), so it stays in rise and the next line never
      // reads a missing foe.
      if (!foe || !then("stoop", 1.6, {"dash", 0, .7})) break;
      _aim = foe.pos, velocity = dive_at(_aim - Vec2{0, 40}) * 560;
      direction = velocity.x > 0 ? 1 : -1;
      break;
    case "stoop"_s:
      // .4 is over the .2 at which the wings count as spread, but under the .5 that beat() needs,
      // so they are held still in the dive.
      _wing = .4;
      thrust(90);
      peck();
      // The dive ends on the floor, when its time is up, or when it falls below _home. The last
      // keeps it from sinking deeper than it stood if no floor stops it.
      if (!on_floor && !up() && !(_home && velocity.y > 0 && pos.y > _home)) break;
      uses_gravity = true;
      velocity = {.2 * velocity.x, 0};
      play({.sparks = {14, 200, 70, WATER}, .kick = .2}, at(0, FEET - 20));
      _set_state("stalk", 2, {"splash", -2, .6});
      break;
    default: lost();
    }
    _skull->put(pos + _head);
    _fan->scale = Vec2{1, 1} * max(_wing, .1);
    Vec2 middle = Vec2{4, -44} + Vec2{-48, -46}.turned(beat() + .17) * _wing;
    _fan->put(at(middle.x, middle.y), _wing > .2);
  }
  void stalk() {
    ease(_wing, 0, 3);
    reach(rest(), 5);
    _walk += abs(velocity.x) * dt * .06;
    if (comes()) return;
    if (foe) face();
    drive(abs(dx) < 160 ? 0 : direction * (hurt ? 70 : 50) * rage, 200);
    if (blocked()) stop();
    // Both run down even without a foe, and _fly also while it is unhurt, so the first flight may
    // come as soon as it is hurt. Flight is tried before gust, and gust before the stab.
    _gust -= dt * rage, _fly -= dt * rage;
    if (!foe) return;
    if (hurt && _fly <= 0) {
      _fly = 11, velocity = {120. * direction, -520};
      return _set_state("rise", .8, {"dash", -2, .5});
    }
    if (_gust <= 0 && abs(dx) < 420) {
      _gust = hurt ? 7 : 9;
      return _set_state("gust", 1.6, {"charge_up", -4, .6});
    }
    if (!up() || (abs(dx) > REACH + 60 && !blocked())) return; // from further off it wades on, and is seen
    _stabs = hurt ? 2 : 1;
    cock(.75);
  }
  void cock(double secs) {
    // The aim is taken here and not again before the stab, so he can step out of it while the neck
    // is drawn back.
    _aim = foe.pos + Vec2{0, 18}; // through him, into whatever he stands on
    direction = _aim.x > pos.x ? 1 : -1;
    _set_state("cock", secs);
  }
  // The hit runs from 40% of the way along the neck to 20 past the head, so standing close under
  // the neck's root is not struck.
  void peck() {
    Vec2 head = pos + _head, beak = head + unit(head - neck()) * 20;
    strike(beam(mix(neck(), head, .4), beak, 20), {},
      {.player = 1 + thorns(*this), .rest = .8, .from = neck(), .fling = {300, -160}}, &_pecked);
  }
  void strike_end() {
    Vec2 tip = pos + _head;
    // Pads near the tip are used whether or not the beak sticks afterwards, so one stab can do
    // both.
    for (Machine *m : machines_of("pads", tip))
      if (Vec2 off = m->heart(tip) - tip; abs(off.x) < 60 && abs(off.y) < 50) {
        m->use();
        play({.sparks = {6, 140, 50, WATER}}, tip);
      }
    // Looks 10 further along the line from body to head, because the tip may stop just short of
    // the ground.
    if (!level()->solid_at(tip + unit(_head) * 10)) return _set_state("recover", .5);
    play({.debris = {8, 120, 0, MUD}, .kick = .15}, tip);
    hint_now("stalker_stuck_seen", "Its beak's stuck in the mud!");
    _set_state("stuck", 1.8, {"impact", -4, .8});
  }
  void next_stab() {
    // With _stabs = 2 the first call leaves 1 and cocks again, with a shorter warning; the second
    // leaves 0 and goes back to stalk.
    if (--_stabs > 0 && foe) return cock(.45);
    _set_state("stalk", hurt ? 2 : 2.8);
  }
  void blow() {
    // The push fades with distance: 300 right beside it, 150 at 300 away and 40 at 520, where it
    // stops.
    if (foe && abs(dx) < 520) player()->magnet_pull += sign(dx) * GUST * (1 - abs(dx) / 600); // also who wades
    if (chance(24)) PFX::sparks(*parent(), at(rnd.real(40, 300), rnd.real(-40, 60)), LIGHT, {direction, 0}, 1, 220, 8);
  }

  // The state is set directly so that the last picture has standing legs and no daze, even if it
  // died in a dive or stuck.
  void _death_started() override { _wing = 0, _state = "stalk"; }
  void _death_shudder(double k) override { // it folds itself up
    Boss::_death_shudder(k);
    reach(Vec2{34. * direction, -34} * S, 3);
    // Only the change since the last call is added, so the body sinks 70 in all: at k = .5 it is
    // 35 down. The feet are drawn higher by _folds and so stay on the ground.
    double by = 70 * k - _folds;
    _folds += by, _death_origin.y += by;
  }

  double beat() const { return _wing > .5 ? .45 * std::sin(12 * _t) : 0; }
  void _draw_body(Pen &p) override {
    bool flies = in("rise", "stoop");
    auto leg = [&](int i) { // like reeds
      double k = i - 1.5, w = in("stalk") ? 8 * std::sin(_walk + 1.6 * i) : 0;
      Vec2 hip{15 * k + 2, -16}, foot = flies ? Vec2{-74. - 9 * i, 24. + 3 * i} : Vec2{31 * k + w, FEET - 2 - _folds},
                                 knee = mix(hip, foot, .48) + (flies ? Vec2{0, 6} : Vec2{-9 - .5 * _folds, 0});
      Color c = i % 2 ? LEG : darken(LEG, .35);
      sinew(p, {hip, mix(hip, knee, .5)}, 11, 6, c), sinew(p, {hip, knee}, 5, 4, c), sinew(p, {knee, foot}, 4, 3, c);
      p.disc(knee, 4.6, INK).disc(knee, 3.2, lighten(c, .25));
      for (int j : {-1, 0, 1}) p.line(foot, foot + (flies ? Vec2{-7, 2. * j} : Vec2{7. * j + 3, 2}), INK, 2);
    };
    leg(0), leg(2);
    auto wing = [&](bool far) {
      p.pic(sprite("stalker_wing", {}, paint_wing), {far ? 10. : -2., -44}, beat() + (far ? .35 : 0),
        far ? Color{.6, .62, .66} : Color{}, _wing);
    };
    if (_wing > .2) wing(true);
    // The pen already mirrors the picture by direction, while _head is in room terms, so its x is
    // turned back here.
    Vec2 base{14 * S, -33 * S}, head = _head * Vec2{direction, 1}, bend = mix(base, head, .5) + Vec2{-22, 12};
    std::vector<Vec2> way;
    // Nine points on a curve that starts at the neck's root, is pulled towards bend and ends at
    // the head.
    for (int i = 0; i <= 8; i++) way.push_back(mix(mix(base, bend, i / 8.), mix(bend, head, i / 8.), i / 8.));
    sinew(p, way, 21, 9, GREY);
    for (Vec2 &v : way) v += {1, 2};
    p.path(way, LIGHT, 2);
    // The folded wings show below .5 and the spread ones above .2, so in between both are drawn
    // and the change has no gap.
    p.blit("stalker", {_wing < .5}, paint_body, {4, -30});
    for (int i = 0; i < 4; i++) // plumes at its breast
      sinew(p, {{42. - 5 * i, -34}, {44. - 7 * i + 2 * std::sin(2 * _t + i), -10. + 5 * i}}, 3, 1, LIGHT);
    leg(1), leg(3);
    bool strikes = in("cock", "stab", "stuck", "stoop");
    p.blit("stalker_head", {in("cock", "gust")}, paint_head, head, strikes ? angle(head - bend) : .12);
    if (_wing > .2) wing(false);
    if (in("stuck")) draw_daze(p, head - Vec2{0, 34});
  }
};
const Rows<BossRow> here{boss<GreyStalker>(SHEET)};
} // namespace
