/*
 * Builds hostile ships from the galaxy's records and runs them from step to step until they fall.
 * add_foe fills in the type and lets the caller change it; enter then copies hull and shield from
 * it into the live values. Each step decides anew whether the ship fights the player or strolls
 * about its home, then steers, circles and shoots. Timers link the parts: take_damage sets those
 * for flash, shield and anger, step runs them down, and draw shows them. A last hit leads from
 * take_damage to die, which frees the ship.
 */
#include "game/space/ships/foe.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/services/documents.hpp"
#include "game/services/jobs.hpp"
#include "game/space/drift/loot.hpp"
#include "game/space/ships/player.hpp"
#include "game/space/ships/trails.hpp"
#include "game/space/ships/wreck.hpp"
#include "game/space/space_hud.hpp"

namespace {
constexpr double BODY = 13, BUBBLE = 24, NOSE = 18; // pixels at size 1
constexpr double LEASH = 2.5;                       // home radii: it follows nobody farther
// With a home radius of 600 it breaks off beyond 1500 pixels from home, and goes no farther
// outward from 1200.
constexpr double HALTS = .8;                        // of that way
// For a range of 300: beyond 360 it closes in at full thrust, within 180 it backs off, and in
// between it creeps and circles.
constexpr double FAR = 1.2, CLOSE = .6;             // of the range it likes to keep
constexpr double BACK_OFF = -.6, CREEP = .25, STROLL = .5, AT_HOME = 80;
constexpr double ROUSED = 6;                   // seconds after a hit
constexpr double CIRCLES = 160;                // px/s each second, sideways
constexpr double LINED_UP = .2, IN_RANGE = .9; // radians; of its weapon's range
constexpr double IN_SIGHT = -10;               // pixels beyond the view's edge
constexpr double TELL = .35, READIES = .12;    // seconds before a shot that one sees it coming; that it holds one back
constexpr double POSTER = 1400;                // so near a wanted ship has a bar
// Seconds without a hit before the shield recovers, and points it regains each second.
constexpr double SHIELD_WAIT = 3, SHIELD_REGEN = 10;
constexpr Color SHIELD{.6, .85, 1};

int roll(const Value &range, int least, int most) { return int(rnd.whole(range.at(0)(least), range.at(1)(most))); }

// What the record leaves out gets a default here. The record itself is kept, because faction, name
// and loot are read from it later.
FoeType read_type(const std::string &id, const Value &r) {
  FoeType t{.id = id, .record = r};
  t.look = {r("shape", "skiff"), r("color", Color("#d06a4a")), r("size", 1.)};
  t.pilot = {.turn = r("turn", 3.), .thrust = r("thrust", 400.), .max_speed = r("max_speed", 300.)};
  t.hull = r("hull", 30.), t.shield = r("shield", 0.);
  t.aggro = r("aggro", 700.), t.range = r("preferred_range", 300.);
  t.weapon = GameState::shop_entry("weapons", r("weapon", "pulse_blaster"));
  t.guns = {.mounts = r("mounts", 1), .damage = r("damage_mult", 1.), .cooldown = r("cooldown_mult", 1.)};
  return t;
}
} // namespace

Foe *add_foe(Node &space, const std::string &type, Vec2 home, double home_radius, Vec2 at,
  const std::function<void(Foe &)> &change) {
  const Value &record = GameState::data("galaxy")["enemy_types"][type];
  if (!record) return error(format("Unknown enemy type %s", {type})), nullptr;
  return &space.add<Foe>([&](Foe &f) {
    f.type = read_type(type, record);
    f.home = home;
    f.home_radius = home_radius;
    f.pos = at;
    f.turn = rnd.real(0, TAU);
    // Last, so that it can overrule everything above, the type's own numbers included.
    if (change) change(f);
  });
}

// Must come after any change to the type: hull and shield start full from it, and body, guns and
// trails take their size or look from it.
void Foe::enter() {
  foes.join(*this);
  faction = type.record("faction", "rustfang");
  mask = SHIP | FOE | ROCK;
  shapes = {Shape::circle(BODY * type.look.size)};
  reshape();
  hull = type.hull, shield = type.shield;
  type.guns.size = type.look.size;
  _goal = home;
  _side = rnd.chance(.5) ? 1 : -1;
  shows_hits = true;
  _trails = add_trails(*this, type.look);
  paint_ahead(type.look);
}

// Ships push one another as circles, or their wings would lock. A shot strikes nose, wings and tail as well.
bool Foe::drawn_at(Vec2 at) const {
  const HullShape &hull = hull_shape(type.look.shape);
  // Turns the point back and scales it to the drawing at size 1. The circle of its reach rules out
  // most points cheaply before the exact outline is asked.
  Vec2 q = (at - pos).turned(-turn) / type.look.size;
  return q.length() <= hull.reach() && hull.holds(q);
}

// Sets the time until the next change of mind and perhaps turns the circling round. A chance of 1
// turns it for certain, as a hit does.
void Foe::swerve(double chance) {
  _swerve = rnd.real(1.8, 3.6);
  if (rnd.chance(chance)) _side = -_side;
}

void Foe::step(double dt) {
  // These run on below zero. Tests ask for <= 0 or > 0, and take_damage reads how long ago a flash
  // ended.
  _flash -= dt, _cooldown -= dt, _shield_wait -= dt, _roused -= dt;
  _glow = max(_glow - 2 * dt, 0);
  if (_shield_wait <= 0) shield = min(shield + SHIELD_REGEN * dt, type.shield);

  PlayerShip *p = player_ship();
  // A missing or dead player counts as endlessly far, so _fights can't be true then and *p may be
  // read below.
  double far = p && !p->dead ? distance(p->pos, pos) : 1e9, throttle = STROLL;
  if (!wanted.empty() && far < POSTER && space_hud())
    space_hud()->boss_bar(GameState::job_def(wanted)("elite_name", ""), clamp(hull / max(type.hull, 1), 0, 1),
      type.shield > 0 ? shield / type.shield : -1);
  Vec2 to = _goal;
  bool in_sight = !out_of_view(*this, IN_SIGHT); // or one would be shot at from nowhere: it comes nearer first
  // A hit by the player doubles how far it sees, say from 700 to 1400, but not the leash, which is
  // measured from the ship's own place.
  _fights = far < type.aggro * (_roused > 0 ? 2 : 1) && distance(pos, home) < LEASH * home_radius;
  if (_fights) {
    to = lead(pos, *p, type.weapon("speed", 800.));
    // Out of sight comes before too close: a ship beyond the view's edge always comes nearer, even
    // when it is within its range.
    throttle = far > FAR * type.range || !in_sight ? 1 : far < CLOSE * type.range ? BACK_OFF : CREEP;
    // Where its way ends it stays and shoots, or it would turn to and fro across the line.
    bool halts = distance(pos, home) > HALTS * LEASH * home_radius && dot(pos - home, to - pos) > 0;
    if (throttle == CREEP || halts) { // it circles while it shoots
      if ((_swerve -= dt) <= 0) swerve(.6);
      // A sideways push, added to the velocity on top of what steer does.
      velocity += polar(turn + PI / 2, _side * CIRCLES * dt);
    }
    // Replaces even full thrust, so that a ship at the end of its leash brakes however far off the
    // player is.
    if (halts) throttle = BACK_OFF;
  } else if (distance(pos, _goal) < AT_HOME || !touched.empty()) { // or two would push each other for ever
    // A random place in its home circle. The player's whereabouts don't matter here.
    _goal = home + polar(rnd.real(0, TAU), rnd.real() * home_radius);
  }

  // Steers first, since both the trails and the aim below need how far the nose is off.
  double off = steer(*this, to, throttle, type.pilot, dt);
  _thrusts = off < type.pilot.cone && throttle > 0;
  _trails.get()->run({.thrust = off < type.pilot.cone ? throttle : 0,
    .boosts = throttle >= 1 && _fights,
    .hurt = 1 - hull / max(type.hull, 1)});
  // A bump turns the circling round, so it doesn't press on against what it touched.
  if (!touched.empty()) _side = -_side;

  // Measured to the point it aims at, not to the player: a weapon range of 800 allows shots up to
  // 720 pixels.
  bool lined_up = _fights && in_sight && off < LINED_UP && distance(pos, to) < IN_RANGE * type.weapon("range", 800.);
  // Out of line the wait never falls below READIES, so coming into line doesn't fire at once but
  // leaves a moment of warning. A shot answers how long to wait for the next.
  if (!lined_up)
    _cooldown = max(_cooldown, READIES);
  else if (_cooldown <= 0)
    _cooldown = fire_guns(*this, type.weapon, type.guns);
}

void Foe::take_damage(double amount, const std::string &source, Vec2 at) {
  // Shots of its own side do nothing, and one that is down already can't die twice.
  if (source == faction || hull <= 0) return;
  _shield_wait = SHIELD_WAIT;
  if (source == "player") _roused = ROUSED;
  // Pushed away from the point of impact: 10 damage gives 40 px/s at size 1 and 20 at size 2. A
  // hit at the very middle has no direction and is left out.
  if (distance(at, pos) > 1) velocity += aim(at, pos) * (clamp(4 * amount, 10, 70) / max(type.look.size, .5));
  if (shield > 0) {
    // What the shield can't hold goes on to the hull: a hit of 8 on a shield of 5 costs 3 points
    // of hull.
    double held = min(shield, amount);
    shield -= held, amount -= held;
    _glow = 1;
    _trails.get()->shield_hit(at, BUBBLE * type.look.size, SHIELD);
    if (amount <= 0) return play({.snd = {{"shield_hit", -9, 1.25}}}, pos);
  }
  hull -= amount;
  // _flash has to sink to -.06 before it is set again, so under steady fire it is white for about
  // half the time.
  if (_flash <= -.06) _flash = .06; // and itself in between, or quick guns would leave it white
  _trails.get()->hull_hit(at);
  if (rnd.chance(.3)) swerve(1);
  // Nothing may follow this, as the ship is freed in it.
  if (hull <= 0) return die();
  play({.snd = {{"enemy_hit", -3, .85 + .25 * (1 - hull / type.hull)}}}, pos);
}

// Whatever needs the ship's place, look or parent comes first. destroyed is sent while the ship
// still exists; free is last.
void Foe::die() {
  double size = type.look.size;
  Node &space = *parent();
  explosion(pos, 40 * size);
  leave_wreck(*this, type.look);
  play({.snd = {{"enemy_death", 0, .7}}}, pos);
  play({.kick = clamp(.12 * size, .1, .35), .stop = .03, .near = 700}, pos);

  const Value &r = type.record;
  int credits = roll(r["credits"], 10, 20), pieces = int(rnd.whole(2, 4));
  // Shared out in whole numbers: 17 credits in 3 pieces are 5 each. A piece is worth at least 1.
  for (int i = 0; i < pieces; i++) drop_loot(space, pos, "credits", max(1, credits / pieces));
  for (int i = roll(r["scrap"], 0, 1); i > 0; i--) drop_loot(space, pos, "scrap");
  for (int i = roll(r["fuel"], 0, 0); i > 0; i--) drop_loot(space, pos, "fuel");

  GameState::job_event("kill", Value::dict({{"faction", faction}, {"enemy", type.id}}));
  // _roused is above 0 for six seconds after the player's latest hit; that decides whose kill it
  // was.
  if (_roused > 0) GameState::record_space_kill(); // patrols bring some down, too
  if (!wanted.empty()) {
    for (int64_t i = GameState::relics_due(wanted); i > 0; i--) GameState::add_relic();
    GameState::wanted_down(wanted);
  }
  destroyed();
  free();
}

void Foe::draw(Draw &d) {
  const HullLook &look = type.look;
  draw_ship(d, *this, look, _thrusts, _flash > 0);
  if (_glow > 0) draw_shield(d, *this, BUBBLE * look.size, SHIELD, .8 * _glow);

  // Undoes the ship's turn, so that star and bar stay level on the screen.
  d.place({}, -world_turn());
  // A star at its nose grows, and flickers just before it fires.
  if (double k = 1 - _cooldown / TELL; _fights && k > 0 && k < 1 && (k <= .85 || int(now.live * 30) % 2)) {
    // k goes from 0 to 1 in the last .35 seconds. At a cooldown of .07 it is .8, so the arms are
    // round(1 + 3.2) = 4 pixels long and the star 9 wide.
    Vec2 nose = round(polar(world_turn(), NOSE * look.size));
    double arm = std::round(1 + 4 * k);
    Color c = fade(lighten(look.color, .6), .5 + .5 * k);
    d.rect({nose - Vec2{arm, 0}, Vec2{2 * arm + 1, 1}}, c).rect({nose - Vec2{0, arm}, Vec2{1, 2 * arm + 1}}, c);
    d.rect({nose - Vec2{1, 1}, Vec2{3, 3}}, {1, 1, 1, .6 + .4 * k});
  }
  if (hull < type.hull) {
    // The frame takes a pixel on each side: at size 1 and half its hull, 14 of the 28 inside are
    // filled.
    double wide = std::round(30 * look.size), left = std::round((wide - 2) * clamp(hull / type.hull, 0, 1));
    Vec2 at{-std::floor(wide / 2), std::round(-26 * look.size)};
    d.rect({at, Vec2{wide, 4}}, INK).rect({at + Vec2{1, 1}, Vec2{left, 2}}, "#c8303a");
    d.rect({at + Vec2{1, 1}, Vec2{left, 1}}, "#ff7a6a");
  }
  d.place();
}
// The craft keys are shared with the friendly types, whose entry names them too.
const Rows<DataKey> keys{
  {"galaxy.enemy_types", "$=<craft+enemy>"},
  {"enemy.faction", "$faction!"},
  {"enemy.hull", "points!"},
  {"enemy.shield", "points"},
  {"enemy.mounts", "count>=1: guns"},
  {"enemy.damage_mult", "factor"},
  {"enemy.cooldown_mult", "factor"},
  {"enemy.preferred_range", "pixels: to what it shoots at"},
  {"enemy.credits", "least,most!: it drops"},
  {"enemy.scrap", "least,most!"},
  {"enemy.fuel", "least,most"},
  {"craft.name", "|!"},
  {"craft.shape", "$hull: its drawing"},
  {"craft.color", "#!"},
  {"craft.size", "factor"},
  {"craft.thrust", "pixels"},
  {"craft.turn", "radians: a second"},
  {"craft.max_speed", "pixels!: a second"},
  {"craft.weapon", "$part"},
  {"craft.aggro", "pixels: how far it sees"},
};
const Rows<WordList> words{{"enemy", [] { return keys_of(GameState::data("galaxy")["enemy_types"]); }}};
