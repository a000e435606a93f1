// Three who come for the explorer in the wilds: Kestrel Vane with a repeater, Corvin Ashe behind his wards, and Vey
// Sallow, who flies.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/records.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/duellists/arms.hpp"
#include "game/side/enemies/duellists/duellist.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/shelter.hpp"

using namespace GameState;

namespace {
// Kestrel fights as a plain Gunfighter, Ashe adds wards and a lobbed shell to that, and Vey has a
// duel() of her own, in the air. Ashe's shell ends in a static function that is handed no Ashe, so
// it asks the group that he joined in enter(). Vey steers to a perch beside the explorer, and
// leaves it to dive, or to jump to a free place when a wall has kept him out of sight. The table
// at the end joins kinds to fighters and lets health grow with the records.
constexpr Duellist::Who KESTREL{"kestrel", "Kestrel Vane", "bounty hunter", "#9ff0c8", "#7fffc0", true},
  ASHE{"ashe", "Corvin Ashe", "Grey Syndicate", "#d8d0f0", "#7fffc0", true},
  VEY{"vey", "Vey Sallow", "Thornwick Lodge", "#ffb8a0", "#ff9a6a"};

// --- His wards turn three shots, or one charged; his shells burst

struct Ashe : Gunfighter {
  // Seconds, seconds and a distance. Each win takes .3 off EVERY: after two, a shell comes every
  // 2.6 seconds.
  static constexpr double EVERY = 3.2, FALLS = .9, REACH = 46;
  double _lob = 1.5;
  using Gunfighter::Gunfighter;
  void enter() override;
  void duel() override {
    Gunfighter::duel();
    _lob -= dt;
    if (!begun || _lob > 0) return;
    _lob = EVERY - .3 * double(ashe_wins);
    lob(FALLS, {.on_end = bursts});
    play({.snd = {{"shot_seam", -6, .8}}}, pos);
  }
  static void bursts(Shot &s, Body *);
};
Group<Ashe> ashe{"ashe"};

// Without join() the group would be empty, and bursts() would return before its explosion.
void Ashe::enter() {
  ashe.join(*this);
  Gunfighter::enter();
  take_affix("warded");
}
void Ashe::bursts(Shot &s, Body *) {
  if (!ashe.first()) return; // nobody left to set it off
  explosion(s.pos, 40, s.color);
  play({.snd = {{"explosion", -8, 1.2}}}, s.pos);
  if (Player *p = player(); p && distance(p->pos, s.pos) < REACH && !sheltered(s.pos)) p->hurt(1, s.pos);
}

// --- She keeps to one side above him, changes it, and dives

struct Vey : Duellist {
  static constexpr Color FIRE = "#ffc870";
  static constexpr double TOP = 40; // higher up nobody sees her
  double _dive = 3.5, _fan = 2.5, _swap = 3, _blind = 0;
  int _side = 1, _walled = 0;
  bool _low = false;
  Repeat _burst;
  using Duellist::Duellist;

  void duel() override {
    for (double *t : {&_dive, &_fan, &_swap, &_cooldown}) *t -= dt;
    Mover &p = *foe();
    if (!fits({}, pos)) jet_round(p); // under a low roof she came into the rock
    face();
    if (in("dive")) {
      // Nothing here steers her in a dive: she keeps the velocity from its start, good for about
      // 220 in .55 seconds, or 260 when angry, unless floor or wall ends it sooner.
      if (up() || on_floor || on_wall) go("fly", 0);
      return;
    }
    if (_dive <= 0 && near(380)) {
      _dive = angry() ? rnd.real(2.4, 3.4) : rnd.real(3.4, 4.6);
      velocity = aim(pos, p.pos - Vec2{0, 6}) * (angry() ? 470 : 400);
      PFX::sparkle(*parent(), pos, FIRE, 8, 10);
      return go("dive", .55, {"dash", -2, .85});
    }
    if (_swap <= 0) _swap = rnd.real(2.5, 4), _side = -_side;
    bool clear = line_of_sight(p);
    if (clear)
      _walled = 0, _blind = 0;
    else if ((_blind += dt) > 1.2) { // a wall between them: another side, another height, at last right round it
      _side = -_side, _low = !_low, _blind = 0;
      // Tried from the second change on, so after some 2.4 seconds without sight. If it finds no
      // place, _walled stays, and it is tried again at the next change.
      if (++_walled >= 2 && jet_round(p)) _walled = 0;
    }
    Vec2 perch = p.pos + Vec2{_side * (_low ? 130. : 200), (_low ? -60 : -140) + 22 * std::sin(1.7 * _t)};
    perch = {clamp(perch.x, 96, room_width() - 96), max(perch.y, TOP)};
    // Slows down near the perch, so as not to fly past it: at speed 180 this begins 60 away, and
    // at 30 she wants 90.
    steer(aim(pos, perch) * min(speed, 3 * distance(pos, perch)), 3);

    if (clear && _cooldown <= 0 && !_burst.left) {
      _cooldown = angry() ? 1.3 : 1.7;
      _burst = {3};
    }
    // Not tied to clear: a burst once begun goes on when he is out of sight. A dive just holds it
    // up.
    if (_burst.due(dt, .13)) bolt(aim_at().turned(rnd.real(-.05, .05)));
    if (angry() && clear && _fan <= 0) {
      _fan = 2.6;
      for (int k = -2; k <= 2; k++) bolt(aim(pos, p.pos).turned(.22 * k));
    }
  }
  void bolt(Vec2 way) {
    shoot(way, 440);
    play({.snd = {{"blaster", -8, 1.1}}}, pos);
  }
  // Takes the first place in the list that isn't too high, has room for her and 8 more, and has
  // nothing between it and the explorer. If there is none it returns false and she stays where she
  // is.
  bool jet_round(const Mover &p) {
    for (Vec2 by : {Vec2{200, -140}, {-200, -140}, {130, -60}, {-130, -60}, {0, -160}, {90, -100}, {-90, -100},
           {260, -40}, {-260, -40}, {130, -24}, {-130, -24}}) { // the last in low passages
      Vec2 to = p.pos + by;
      if (to.y < TOP || !bodies(Shape::box(size.x + 8, size.y + 8), to).empty() || ray(to, p.pos)) continue;
      play({.snd = {{"dash", -4, 1.2}}, .sparkle = {10, 12, 0, FIRE}}, pos);
      jump_to(to);
      velocity = {};
      PFX::sparkle(*parent(), pos, FIRE, 10, 12);
      return true;
    }
    return false;
  }

  Pose pose() override { return arms::flying(_t, velocity, looks_at(), in("dive")); }
  void gear(Pen &p) override { arms::harness(p, _t, in("dive")); }
};

const Rows<Kind> here{{"rival", nullptr, 24, {18, 30}, "#7fd8b0",
                        {.speed = 110,
                          .bar_lift = 8,
                          .tall = 40,
                          .cooldown = 1.5,
                          .death_sound = "teleport_out",
                          .made = [](Creature &c) { c.max_hp += 10 * double(rival_wins); },
                          .make = duellist<Gunfighter, KESTREL>}},
  {"rival_ashe", nullptr, 46, {18, 30}, "#b8b0c8",
    {.speed = 85,
      .bar_lift = 8,
      .tall = 35,
      .cooldown = 1.5,
      .death_sound = "teleport_out",
      .made = [](Creature &c) { c.max_hp += 14 * double(ashe_wins); },
      .make = duellist<Ashe, ASHE>}},
  {"vey_duel", nullptr, 40, {22, 42}, "#a8402e",
    {.speed = 180,
      .bar_lift = 8,
      .flies = true,
      .cooldown = 1,
      .death_sound = "teleport_out",
      .made =
        [](Creature &c) {
          // Sum first, then factor: 40 with hunter_level 10, ng_plus 0 and vey_rematches 2 gives
          // (40 + 30) * 1.5 = 105.
          c.max_hp = (c.max_hp + 3 * double(hunter_level) + 30 * double(ng_plus)) * (1 + .25 * double(vey_rematches));
        },
      .make = duellist<Vey, VEY>}}};
} // namespace
