// How the beasts of Garrow's tales fight: as their kind does, with two traits, and each with a trick of its own that
// comes as its health falls.
#include "game/activities/activity.hpp"
#include "game/activities/beasts.hpp"
#include "game/activities/fables.hpp"
#include "game/fx/particles.hpp"
#include "game/services/hud.hpp"
#include "game/services/saves.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/air/dark.hpp"
#include "game/side/enemies/affix.hpp"
#include "game/side/hazards/lightning.hpp"
#include "game/side/hazards/patch.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/objects/shade.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/shelter.hpp"

namespace GameState {
namespace {
// MET is how near one must come for an unhurt beast to count as met. ROAR_REACH is how far a roar
// hurts.
constexpr double MET = 280, ROAR_REACH = 110;

// It must hang on a Creature, as c() casts the parent without asking. make() adds it and sets the
// tale, which step() reads each time.
struct Beast : Node { // on it, and at work whatever ails it
  const Fable *tale = nullptr;
  // Also the place in TRICKS: so many rows of this tale are behind it, and the next one is waited
  // for.
  size_t _tricks = 0; // that it has shown
  bool _met = false;
  // Below 0 means that nothing is being wound up.
  double _winds = -1; // seconds until it does what it shows
  void (*_looses)(Beast &b) = nullptr;
  Ref<SCREEN_FX::Darkness> _dark;
  bool _room_is_dark = false; // and stays so
  Creature &c() { return static_cast<Creature &>(*parent()); }
  void step(double dt) override;
  // A darkness that belonged to the room only gets its reach back. One that the beast brought goes
  // with it.
  void leave() override {
    if (_dark && _room_is_dark)
      _dark.get()->reach_mult = 1;
    else if (_dark)
      _dark.get()->free();
  }
};

// Only sets the clock: step() counts it down and calls looses once. There is room for one at a
// time, so a new wind-up replaces one still running.
void wind_up(Beast &b, double secs, void (*looses)(Beast &b)) { // so that one can still get away
  b._winds = secs, b._looses = looses;
  play({.snd = {{"charge_up", -4, .5}}}, b.c().pos);
}
void roars(Beast &b) {
  Vec2 at = b.c().pos;
  play({.snd = {{"thunder", -2, .6}},
         .burst = {{.tex = "mote",
           .amount = 30,
           .lifetime = .3,
           .radius = 33,
           .spread = 180,
           .speed = {300, 420},
           .colors = {{}, b.tale->color, fade(b.tale->color, 0)},
           .add = true}},
         .kick = .4},
    at);
  // Judged when the roar comes and not when it was wound up, so stepping back beyond 110 or behind
  // shelter within those .8 seconds is enough.
  if (b.c().near(ROAR_REACH) && !sheltered(at)) player()->hurt(1, at);
}
void roar(Beast &b) { wind_up(b, .8, roars); }

// Spawns n of the beast's own kind in a row centred on it, 34 apart: three stand at -34, 0 and 34,
// two at -17 and 17. Each is marked no_champion, so that the young stay plain.
void brood(Beast &b, int n) {
  Creature &c = b.c();
  for (int i = 0; i < n; i++)
    spawn(*c.parent(), c.creature_id(), c.pos + Vec2{(i - (n - 1) / 2.) * 34, -8},
      [](Creature &c) { c.no_champion = true; });
  PFX::sparkle(*c.parent(), c.pos, b.tale->color, 16, 20);
}
void first_brood(Beast &b) { brood(b, 3); }
void second_brood(Beast &b) {
  brood(b, 2);
  toast_now("Mother Thornback calls her brood.");
}

// Hurts within 64 unless sheltered, then lays embers at the feet, 30 apart and centred: six reach
// from -75 to 75, nine from -120 to 120. The height takes in the scale, since make() enlarges the
// beast.
void flare(Beast &b, int embers) {
  Creature &c = b.c();
  play({.snd = {{"explosion", -4, 1.1}}, .boom = {70, "#ff9040"}, .kick = .35}, c.pos);
  if (c.near(64) && !sheltered(c.pos)) player()->hurt(1, c.pos);
  for (int i = 0; i < embers; i++)
    lay(*c.parent(), "ember_puddle", c.pos + Vec2{(i - (embers - 1) / 2.) * 30, c.size.y / 2 * c.scale.y - 2});
}
void burns(Beast &b) {
  // A wind-up takes a plain function that gets only the beast, so the number of embers is written
  // into a lambda that captures nothing.
  wind_up(b, .6, [](Beast &b) { flare(b, 6); });
}
void burns_out(Beast &b) {
  wind_up(b, .6, [](Beast &b) { flare(b, 9); });
  toast_now("The Cinder Widow burns brighter as she dies.");
}

void call_watch(Beast &b) {
  for (Vec2 by : {Vec2{-60, -50}, {0, -70}, {60, -50}}) raise_shade(*b.c().parent(), b.c().pos + by);
  toast_now("The Hollow Captain calls her watch out of the dark.");
}

// Six strikes walk outwards on the foe's side, one every .3 seconds, from 50 to 350 away from the
// beast. All the points are fixed now, at the foe's present height, so one can outrun them. The
// calls hold the room and a point, not the beast.
void walk_storm(Beast &b) {
  Creature &c = b.c();
  if (!c.foe()) return;
  toast_now("The Storm's Son calls the sky down after you.");
  int side = c.to_foe().x < 0 ? -1 : 1;
  for (int i = 0; i < 6; i++)
    after(*c.parent(), .3 * i,
      [&room = *c.parent(), at = Vec2{c.pos.x + side * (50. + 60 * i), c.foe()->pos.y - 10}] { call_down(room, at); });
}

// A room that is dark already keeps its darkness, and the beast merely borrows it. Otherwise it
// brings its own, if there is a foe to centre it on and screen effects are on. leave() needs to
// know which it was.
void eat_light(Beast &b) {
  if (SCREEN_FX::Darkness *night = SCREEN_FX::darkened.first()) {
    b._dark = *night, b._room_is_dark = true;
    return;
  }
  if (!b.c().foe() || !SCREEN_FX::enabled()) return;
  b._dark = darken(*b.c().parent(), b.c().foe());
  toast_now("The light goes thin. It's eating it.");
}
// Without a darkness from eat_light() there is no reach to shrink, and nothing is said.
void eat_more(Beast &b) {
  if (!b._dark) return;
  b._dark.get()->reach_mult = .6;
  toast_now("It's eating your light now. Your own glow shrinks round you.");
}

// Rows of one tale must stand in the order they come, highest part first, because step() stops at
// the first that isn't due. A part of 2 is due at once, as health is at most 1. The King has no
// rows and fights by his traits alone.
const struct {
  const char *tale;
  double below; // this part of its health
  void (*does)(Beast &b);
} TRICKS[] = {{"ironjaw", .67, roar}, {"ironjaw", .34, roar}, {"thornmother", 2, first_brood},
  {"thornmother", .5, second_brood}, {"cinderwidow", .5, burns}, {"cinderwidow", .2, burns_out},
  {"captain", .67, call_watch}, {"captain", .34, call_watch}, {"stormson", .67, walk_storm},
  {"stormson", .34, walk_storm}, {"lanterneater", 2, eat_light}, {"lanterneater", .5, eat_more}};

void Beast::step(double dt) {
  Creature &beast = c();
  if (!beast.alive()) return;
  double left = beast.hp / beast.max_hp;
  // Once met, it stays met: a wound from afar counts as much as coming near.
  _met |= left < 1 || beast.near(MET);
  if (_met && !left_behind(beast)) // it takes the bar from nobody
    for (Hud *h : hud)
      if (h->_boss_name.empty() || h->_boss_name == beast.title) h->set_boss(beast.title, beast.hp, beast.max_hp);
  // Below half health the wait for the next storm is cut to 2.25 at most. Stormcaller is this
  // tale's first trait, which a retelling leaves alone, so it is there to be found.
  if (tale->id == std::string_view("stormson") && left < .5) {
    double &storm = beast.own<Stormcaller>()._trait_storm_t;
    storm = min(storm, 2.25);
  }

  // n counts this tale's rows only, and the first _tricks of them are skipped. One trick starts
  // per step: a blow from full health to .3 sets off Ironjaw's first roar now and his second on
  // the next step.
  size_t n = 0;
  for (auto &t : TRICKS) {
    if (t.tale != std::string_view(tale->id) || n++ < _tricks) continue;
    if (left >= t.below) break;
    _tricks++;
    return t.does(*this);
  }
  if (_winds < 0) return;
  _winds -= dt;
  // Blinks as a warning, lit for half of every .16 seconds: about five times in a roar's .8.
  if (mod(_winds, .16) < .08) beast._flash = .05;
  if (_winds < 0) _looses(*this);
}

// Needs a tale that is told and not ended, as it reads fable_hunted() unasked. rise_up() has seen
// to that before it calls for the beast.
void make(Creature &c) {
  const Fable &f = *fable_hunted();
  c._make_champion(f.traits[0]); // or chance would give it another
  make_great(c);
  bool anew = fable_rounds > 0;
  // From the second round on, the retold trait takes the place of the second one. The Captain and
  // the King have an empty one and keep what they had.
  c.take_affix(anew && *f.retold ? f.retold : f.traits[1]);
  c.contact_damage += anew;
  // Weak kinds are lifted to a floor that grows with the hunter. At level 10 and a multiplier of
  // 1, a kind with 40 health gets max(64, 90) = 90. Two rounds later that is 135, and from the
  // fourth round on it stays at double.
  c.max_hp = max(1.6 * c.max_hp, double(50 + 4 * hunter_level) * ng_hp_mult());
  c.hp = c.max_hp *= 1 + .25 * double(min(fable_rounds, 4));
  c.scale = {1.5, 1.5};
  c.pos.y -= .1 * c.size.y;
  Color glow = mix(Color(), f.color, .35);
  c.tint = {glow.r * 1.15, glow.g * 1.15, glow.b * 1.15};
  if (f.id == std::string_view("captain")) { // all shade, but for her lantern
    c.tint = {.46, .4, .64};
    PFX::light(c, 70, f.color, .5).pos = {0, -.7 * c.size.y};
    motes(c, 14, 1.4, {.5, .5}, 20, {10, 26}, {{.1, .08, .16, 0}, {.1, .08, .16, .7}, {.3, .25, .45, 0}});
  } else {
    PFX::light(c, int(std::lround(max(c.size.x, c.size.y))) + 34, f.color, .28).behind = true;
  }
  c.title = std::string(f.name) + (anew ? ", Retold" : "");
  c.float_tag(c.title, lighten(f.color, .3));
  // The tale is pointed to, not copied: it lies in the constant tables of fables.cpp and outlasts
  // any creature.
  c.add<Beast>([&](Beast &b) { b.tale = &f; });
}

// The order matters. fable_slain() marks the tale as ended, so whatever asks how many were ended
// before this one has to come first.
void down(Creature &c) {
  const Fable *f = fable_hunted();
  if (!f) return;
  Node &room = *c.parent();
  great_fell(c);
  drop(room, c.pos - Vec2{0, 20}, "relic");
  // Four ended before this one makes it the fifth. The level keeps out the King, who is at 20, and
  // the id keeps out the Captain, who shares 18 with the Storm's Son.
  if (fables_slain.size() == 4 && f->level <= 18 && f->id != std::string_view("captain") &&
    !ground_weapons.has("fablebane"))
    drop(room, c.pos + Vec2{24, -16}, "weapon:fablebane");
  toast(fable_slain(*f), true, f->color);
  const char *line = f->id == std::string_view("captain") ? "Laid to rest"
    : f->id == std::string_view("king")                   ? "Garrow's last hunt"
                                                          : "One of Garrow's tales, ended";
  hud.call(&Hud::boss_result, c.title, std::string(line));
  play({.stop = .12}, c.pos);
}
const Rows<Elite> here{{.key = "fable", .make = make, .down = down}};
} // namespace
} // namespace GameState
