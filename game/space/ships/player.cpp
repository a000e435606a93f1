/*
 * Flies and fights the explorer's ship: it turns input into motion, aim and shots, mends the
 * shield, and takes blows until the hull is gone. step() runs the timers down, then goes one of
 * two ways: a cruise of the split drive, or flight under the ship's own engine, which goes on
 * while the drive spools. A scripted scene skips both. The numbers come from stats, which
 * read_stats() renews when the game state changes. Damage passes through take_damage(), where ram,
 * mirror and shield have their say before GameState::ship_hull loses the rest. draw() shows what
 * these left in _charge, _glow and _flash.
 */
#include "game/space/ships/player.hpp"
#include "engine/input/input.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/services/audio.hpp"
#include "game/services/controls.hpp"
#include "game/services/hero.hpp"
#include "game/services/toast_now.hpp"
#include "game/space/bolt.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/hulls.hpp"
#include "game/space/ships/trails.hpp"
#include "game/space/ships/wreck.hpp"
#include <algorithm>

struct Engine {
  const char *trait;
  double thrust = 1.8, speed = 1.5; // what a boost makes of them
  double drain = 40, refill = 18;   // of the boost, a second
  std::vector<Color> exhaust = {};
};

namespace {
const Engine ENGINES[] = {
  {""},
  {.trait = "quick_boost", .refill = 36},
  {.trait = "torch",
    .thrust = 2.2,
    .speed = 1.9,
    .drain = 26,
    .exhaust = {{}, "#e8e0ff", "#b8a0ff", "#7a5ae8", "#3a2a8a"}},
  {.trait = "blink", .exhaust = {{}, "#c8fff8", "#6ae8e0", "#2aa8b8", "#1a5a7a"}},
  {.trait = "strafe", .exhaust = {{}, "#d8f0ff", "#8ac8ff", "#4a88e8", "#2a4a9a"}},
  {.trait = "drift", .exhaust = {{}, "#e0ffe0", "#8ae89a", "#3aa86a", "#1a5a4a"}},
  {.trait = "burner"},
  {.trait = "ram"},
};

constexpr double BODY = 13, BUBBLE = 24, NOSE = 20; // pixels at size 1
constexpr double REVERSE = .6, SIDEWAYS = .85;      // of its thrust
constexpr double BRAKES = 700, COASTS = 35;         // px/s each second: above its top speed, and with the engine off
constexpr double GRIP = 7;                          // of an engine that lets nothing slide
constexpr double HARD_KNOCK = 180, KNOCK_DAMAGE = .06, REBOUND = .5, REELS = 1; // s
constexpr double RAM_DAMAGE = 40, RAM_SPEED_DAMAGE = .12, RAM_ARC = .9;
constexpr double BLINK_DISTANCE = 260, BLINK_COOLDOWN = 2.5, BLINK_COST = 25, BLINK_SAFE = .35, DOUBLE_TAP = .3;
constexpr double TOGETHER = .07; // seconds, as on foot
constexpr double FIRE_GAP = .06, FULL_CHARGE = .95, KIT_HULL = 50;
constexpr Color SHIELD{.5, .8, 1}, MIRROR = "#ffd870", PROW = "#9ad8ff", GHOST = "#e8e8ff";

HullLook look_of(const GameState::ShipStats &s) { return {s.shape, s.color, s.size}; }

// A wedge of ice before the nose. Numbers: size in hundredths, heading.
Canvas paint_prow(const int *k) {
  double size = k[0] / 100., turn = TAU * k[1] / HEADINGS;
  int side = 2 * int(std::ceil(34 * size)) + 4;
  const Ramp &all = PIX::ramp_colors("ice"), ice(std::vector<Rgba>(all.colors.begin() + 2, all.colors.begin() + 6));
  return Canvas(paint(side, side,
                  [&](int x, int y) -> Rgba {
                    // The middle of the pixel is turned back until the nose lies along +x, and
                    // scaled to size 1. So one test serves all headings: the wedge is 10.8 to
                    // either side at x 20 and comes to a point at x 32.
                    Vec2 q = (Vec2{x + .5, y + .5} - Vec2{side, side} / 2).turned(-turn) / size;
                    double half = (32 - q.x) * .9;
                    if (q.x < 20 || q.x > 32 || abs(q.y) > half) return {};
                    return pick(ice, .5 - q.y / max(half, 1) * .35 + (q.x - 20) / 30, x, y);
                  }))
    .outline(INK);
}
} // namespace

double PlayerShip::hull() const { return dead ? 0 : GameState::hull_left(stats.hull); }

void PlayerShip::enter() {
  space_player.join(*this);
  steered.join(*this);
  faction = "player";
  layer = SHIP;
  mask = FOE | ROCK;
  shows_hits = true;
  // Must come before the shield is filled, which needs the maximum found here.
  read_stats();
  shield = stats.shield;
  aim = turn;
  // Remembered so that a mouse lying still doesn't count as moved in the first take_aim().
  _mouse = input::mouse();
  GameState::changed.on(*this, [this] { read_stats(); });
}
void PlayerShip::leave() { use_crosshair(false); }

// Also while a yard works on it: another hull, engine or size has another fire.
void PlayerShip::read_stats() {
  GameState::ShipStats was = std::exchange(stats, GameState::ship_stats());
  shield = min(shield, stats.shield);
  // Trails and shape are kept unless something they depend on has changed; else any change of the
  // game state would cut the trails off. On the first call _engine is null, so all of it is built.
  if (_engine && was.shape == stats.shape && was.size == stats.size && was.trait == stats.trait) return;
  // The nameless first row serves for a trait that has no row of its own, so _engine is never null
  // from here on.
  _engine = ENGINES;
  for (const Engine &e : ENGINES)
    if (stats.trait == e.trait) _engine = &e;
  shapes = {Shape::circle(BODY * stats.size)};
  reshape();
  if (Trails *t = _trails.get()) t->free();
  _trails = add_trails(*this, look_of(stats), _engine->exhaust);
  paint_ahead(look_of(stats));
}

void PlayerShip::step(double dt) {
  if (dead) return;
  if (sector()->scripted) { // somebody else steers; its engine is on
    _thrusts = true;
    return _trails.get()->run({.thrust = 1});
  }
  _flash -= dt;
  _glow = max(_glow - 2 * dt, 0);
  _tapped += dt;
  _blink_wait -= dt;
  _phase -= dt;
  _reels -= dt;
  jammed -= dt;
  if (input::pressed("split_drive")) split ? drop_split() : void(start_split());
  if (input::pressed("use_repair")) mend_hull();
  // In a cruise neither fly_on() nor fire() runs, so the guns stay silent and _cooldown stands
  // still. take_aim() goes on, to keep a turret turning.
  if (split == CRUISING) return take_aim(), cruise(dt);
  // False comes just once, in the step in which the ship tears away. The cruise itself moves it
  // from the next step on.
  if (split == SPOOLING && !spool_up(dt)) return;
  fly_on(dt);
  if (dead) return;
  take_aim();
  fire(dt);
  if (input::pressed("space_secondary")) launch();
  mend_shield(dt);
}

// --- Flight

// A window took what was pushed in it. Whoever still does as it closes wants to be off.
static double pushed(const char *action) {
  auto &codes = input::codes(action);
  // The action reads as not held though its key is down: that press belonged to a window. It
  // counts as a full push of 1, while a stick gives its own strength.
  bool taken = !input::held(action) && std::any_of(codes.begin(), codes.end(), input::key_held);
  return taken ? 1 : input::strength(action);
}

void PlayerShip::fly_on(double dt) {
  const Engine &e = *_engine;
  double way = input::axis("move_left", "move_right"), thrust = pushed("move_up") - pushed("move_down"), strafe = 0;
  bool held = input::held("boost"), wants = held && thrust > 0;
  // With this engine the held key makes the turning axis push sideways, so the ship keeps its
  // heading until the key is let go.
  if (held && stats.trait == "strafe") std::swap(strafe, way);
  // Without _dry an empty boost would flicker: one step of refill lifts it above 0, and the next
  // step would burn that again. Letting go of the key or of the thrust clears it.
  if (!wants) _dry = false;
  bool boosts = wants && boost > 0 && !_dry;
  if (boosts && !_boosts)
    play({.snd = {{"dash", -3, .6}}, .kick = .06, .punch = polar(turn, -4)}, pos);
  else if (wants && !boosts && _boosts)
    _dry = true, Audio::play("plink", -8, .6);
  _boosts = boosts;
  if (stats.trait == "blink" && input::pressed("boost")) {
    if (_tapped < DOUBLE_TAP) blink();
    _tapped = 0;
  }

  // The speed before the engine adds to it, needed below to tell what it may not exceed.
  double was = velocity.length();
  turn += way * stats.turn * dt;
  Vec2 ahead = polar(turn), starboard{-ahead.y, ahead.x};
  velocity += ahead * (thrust * stats.thrust * (boosts ? e.thrust : 1) * (thrust < 0 ? REVERSE : 1) * dt);
  velocity += starboard * (strafe * stats.thrust * SIDEWAYS * dt);
  // Draws the velocity toward its part along the nose, so the sideways slide dies away: at 60
  // steps a second some 12% of it goes in each. The min keeps a long step from overshooting.
  if (stats.trait == "drift") velocity = mix(velocity, ahead * dot(velocity, ahead), min(GRIP * dt, 1));
  double top = stats.max_speed * (boosts ? e.speed : 1);
  // A ship already too fast, from a boost or a knock, keeps that speed here and may still bend its
  // course. Then the brakes take off the excess: falling from 450 to a top of 300 takes about .2
  // s.
  velocity = toward({}, velocity, max(was, top)); // no engine lifts it above
  if (velocity.length() > top) velocity = toward(velocity, unit(velocity) * top, BRAKES * dt);
  if (thrust == 0 && strafe == 0) velocity = toward(velocity, {}, COASTS * dt);

  _thrusts = thrust > 0 || strafe != 0;
  _trails.get()->run({thrust, boosts, strafe, way, 1 - hull() / max(stats.hull, 1)});
  boost = clamp(boost + (boosts ? -e.drain : e.refill) * dt, 0, 100);
  ramming = boosts && stats.trait == "ram";
  if (boosts && stats.trait == "burner" && due(_fire_drop, dt, FIRE_GAP))
    burning_wake(*parent(), pos - ahead * NOSE * stats.size);

  // Kept because fly() changes the velocity when the ship rebounds, and the damage depends on the
  // speed it came with.
  Vec2 before = velocity;
  auto met = fly(dt, REBOUND);
  if (!met) return;
  SpaceBody *other = as<SpaceBody>(met->body.get());
  // A ram that meets a foe deals its damage and costs the ship no knock: at 500 px/s that is 40 +
  // .12 * 500 = 100. Anything else it hits falls through to the knock below.
  if (ramming && other && foes.has(*other)) {
    other->take_damage(RAM_DAMAGE + RAM_SPEED_DAMAGE * before.length(), faction, met->at);
    explosion(met->at, 26, PROW);
    Audio::play("impact", -2, .6);
  } else if (double hit = -dot(before, met->normal); hit > HARD_KNOCK) {
    take_damage(hit * KNOCK_DAMAGE, "impact", pos);
  }
}

// Through whatever lies between.
void PlayerShip::blink() {
  // Checked before anything is shown or spent, so a refused blink leaves boost and timers as they
  // are.
  if (_blink_wait > 0 || boost < BLINK_COST) return;
  Vec2 ahead = polar(turn);
  std::vector<Vec2> way;
  for (int i = 0; i < 24; i++) way.push_back(ahead * (BLINK_DISTANCE * i / 23));
  explosion(pos, 22, GHOST);
  // The points run from the ship to where it will be, measured from its old place, so this has to
  // come before jump_to().
  PFX::burst(*parent(), pos,
    {.tex = "px2",
      .amount = 48,
      .lifetime = .45,
      .points = way,
      .spread = 180,
      .speed = {5, 30},
      .colors = {{}, GHOST, "#9a9aff", {"#4a4ab0", .4}},
      .add = true,
      .z = 2});
  jump_to(pos + ahead * BLINK_DISTANCE);
  explosion(pos, 30, GHOST);
  // Comes out along the nose at no less than top speed, whatever way it slid before.
  velocity = ahead * max(velocity.length(), stats.max_speed);
  boost -= BLINK_COST;
  _blink_wait = BLINK_COOLDOWN;
  _phase = BLINK_SAFE;
  Audio::play("teleport_out", -6, 1.4);
}

// --- Guns

// Along the nose; with a turret, wherever the mouse or the right stick points.
void PlayerShip::take_aim() {
  bool turret = GameState::has_turret();
  if (turret != _turret) use_crosshair(_turret = turret);
  if (input::mouse() != _mouse) _by_mouse = true, _mouse = input::mouse();
  if (Controls::pad()) _by_mouse = false;
  // The nose is the answer unless something below overrides it; the old aim is kept for the moment
  // after the stick is let go.
  double was = std::exchange(aim, turn);
  if (!turret) return;
  if (Vec2 stick = input::stick(input::RIGHT); stick.length() > .4)
    aim = angle(stick), _by_stick = now.game;
  else if (now.game < _by_stick + TOGETHER)
    aim = was; // one hand lets go of stick and trigger: the shot still goes where he aimed
  else if (Vec2 to = input::mouse_world() - pos; _by_mouse && to.length() > 8)
    aim = angle(to);
}

void PlayerShip::fire(double dt) {
  _cooldown -= dt;
  const Value &gun = stats.weapon;
  bool held = input::held("space_fire") && _cooldown <= 0;
  Guns guns{.mounts = stats.mounts, .size = stats.size, .aim = aim};
  double full = gun("charge", 0.);
  if (full <= 0) {
    _charge = 0; // a yard may have changed the gun in the middle of it
    // What the timer ran past zero is carried over, but no more than one step of it, or a long
    // pause would be paid back as a burst. With a gap of .04 s at 60 steps a second, shots come
    // after 3 and then 2 steps instead of 3 each time.
    if (held)
      _cooldown = max(_cooldown, -dt) + fire_guns(*this, gun, guns); // or a quick gun would lose a step each time
    return;
  }
  if (held) {
    _charge = min(_charge + dt, full);
  } else if (_charge > 0) {
    // Reached when the trigger is let go. The damage grows with the square of the charge and is
    // handed on as a multiple of the gun's own: with 30 and 150, half a charge gives 60, so 2, and
    // a full one 5.
    double t = std::exchange(_charge, 0) / full, least = gun("damage", 30.), most = gun("charged_damage", 150.);
    guns.damage = (least + (most - least) * t * t) / max(least, 1);
    _cooldown = fire_guns(*this, gun, guns);
    if (t <= FULL_CHARGE) return;
    velocity -= polar(aim, 90);
    play({.snd = {{"charge_shot", -2}}, .kick = .22, .punch = polar(aim, 5)}, pos);
  }
}

void PlayerShip::launch() {
  // Asked before use_item(), so that without a launcher the stock isn't touched.
  if (!GameState::has_launcher()) return toast_now("No launcher fitted.");
  if (!GameState::use_item("lodestar")) return toast_now("Out of Lodestars.");
  Vec2 ahead = polar(turn), tube = pos + ahead * NOSE * stats.size;
  PFX::smoke(*parent(), tube, "#8a8a94", 4, 30);
  shoot(*parent(), tube, ahead * 460 + velocity * .5,
    {.damage = 80, .lifetime = 4, .color = "#ffcf5a", .heavy = true, .homing = 5, .seeks = 1100});
  Audio::play("seeker");
}

// --- Shield and hull

void PlayerShip::mend_shield(double dt) {
  _shield_wait -= dt;
  if (_shield_wait <= 0 && jammed <= 0) shield = min(shield + stats.shield_regen * dt, stats.shield);
  if (stats.shield <= 0) return;
  // Remembers that the shield was under half, so the sound comes once, when it is full again, and
  // not after each scratch.
  if (shield < stats.shield / 2) _shield_low = true;
  if (!_shield_low || shield < stats.shield) return;
  _shield_low = false;
  Audio::play("shield_up", -6);
}

void PlayerShip::mend_hull() {
  // A whole hull turns back before use_item() is called.
  if (hull() >= stats.hull) return toast_now("The hull is whole.");
  if (!GameState::use_item("repair_kit")) return toast_now("No repair kits left. Any trader sells them.");
  double mended = hull() + KIT_HULL;
  // With room for 120, a hull of 40 is stored as 90, while one of 90 would reach 140 and is stored
  // as -1.
  GameState::ship_hull = mended < stats.hull ? mended : -1; // whole, and so with plating bolted on later
  play({.snd = {{"pickup_health", -2, .75}}, .sparkle = {18, 18, 0, "#7fff9a"}}, pos);
  toast_now("Repair kit used: +50 hull");
}

void PlayerShip::reflect(double amount, Vec2 at) {
  Vec2 out = unit(at - pos);
  _glow = 1;
  later(*this, [=, this] { // the blow may have come in the middle of a contact
    shoot(*parent(), at + out * 6, out * 900, {.damage = amount, .lifetime = .9, .color = "#ffe08a"});
  });
}

void PlayerShip::take_damage(double amount, const std::string &source, Vec2 at) {
  if (dead || source == faction || GameState::god_mode || _phase > 0) return;
  if (sector()->scripted || GameState::_fading) return; // it is on its way out
  if (source == "impact") {
    if (_reels > 0) return;
    // A ship grinding along a rock pays for one knock a second at most.
    _reels = REELS;
  }
  // A blow at the very middle has no direction, so there is no side to test against the prow and
  // no way to throw it back.
  bool hazard = source == "hazard", shot = !hazard && source != "impact", off_centre = distance(at, pos) > 1;
  // The prow covers .9 radians, about 52 degrees, to each side of the nose. What it stops doesn't
  // even hold up the shield's mending.
  if (ramming && off_centre && source != "impact" && abs(turn_between(turn, angle(at - pos))) < RAM_ARC) {
    explosion(at, 8, PROW);
    return Audio::play("plink", -8);
  }
  // The mirror works while the shield holds at least this share: with .5 and a shield of 100, from
  // 50 up. The full blow goes back, and half of it still goes on to the shield.
  if (stats.reflect > 0 && shot && off_centre && shield >= stats.shield * stats.reflect) {
    reflect(amount, at);
    amount /= 2;
  }
  // Each blow that gets this far starts the wait anew, hazards too, though these leave a spooling
  // drive alone.
  _shield_wait = stats.shield_delay;
  if (split == SPOOLING && !hazard) drop_split("Hit! The split drive lost its spool.");
  if (shield > 0) {
    // The shield takes what it can and the hull gets the rest: 30 against a shield of 20 leaves
    // 10.
    double held = min(shield, amount);
    shield -= held;
    amount -= held;
    if (shield <= 0) {
      _shield_low = true;
      Audio::play("shield_down", -2);
    } else if (!hazard) {
      Audio::play("shield_hit", -4);
    }
    _glow = 1;
    _trails.get()->shield_hit(at, BUBBLE * stats.size, stats.reflect > 0 ? MIRROR : SHIELD);
    SHAKE::kick(.12);
  }
  if (amount <= 0) return;

  _flash = .08;
  if (!hazard) {
    _trails.get()->hull_hit(at);
    SHAKE::kick(clamp(amount / 25, .15, .5));
    SHAKE::punch(::aim(pos, at), clamp(amount / 6, 2, 6));
    // Real time, at least .4 s apart, so that a hail of shots doesn't freeze the game.
    if (now.real - _stopped > .4) SHAKE::hit_stop(.04), _stopped = now.real;
    screen_grade.call(&ScreenGrade::hurt_flash, clamp(amount / 20, .4, 1));
  }
  // Must not fall below 0, since -1 stands for a whole hull.
  GameState::ship_hull = max(hull() - amount, 0);
  if (GameState::ship_hull > 0) return Audio::play("player_hit", -2, .9);
  Audio::play("player_death", 0, .85);
  die();
}

void PlayerShip::die() {
  dead = true;
  // Set directly and not through drop_split(), which would add its own sound, sparks and push.
  // Listeners still hear of it.
  if (split) split_changed(split = OFF);
  SHAKE::kick(.9);
  leave_wreck(*this, look_of(stats));
  explosion(pos, 70);
  visible = false;
  layer = 0;
  destroyed();
}

// --- Its picture

// World and ship are both drawn on whole pixels, and the view follows the ship: rounded apart they would shiver by one.
static Vec2 steady(Vec2 pos) {
  Camera *c = camera();
  if (!c) return {};
  // Finds the whole pixel of the view where the ship belongs, then the place in the world that
  // lands there once the view is rounded too. With ship and view both at 100.6 and half a view of
  // 240, the view begins at -139 and the ship is drawn at 101, so at 240; at 100.4 it is -140 and
  // 100, again 240.
  Vec2 on_screen = round(pos - c->centre()) - round(c->shake);
  return on_screen + VIEW / 2 + round(c->centre() + c->shake - VIEW / 2) - pos;
}

void PlayerShip::draw(Draw &d) {
  d.within(to_local(pos + steady(pos)));
  draw_ship(d, *this, look_of(stats), _thrusts, _flash > 0);
  if (_turret) draw_turret(d, *this, aim, stats.size);
  if (_glow > 0) draw_shield(d, *this, BUBBLE * stats.size, stats.reflect > 0 ? MIRROR : SHIELD, .8 * _glow);
  // Takes the ship's turn back, as the prow is painted for its heading and the orb is placed by an
  // angle of the world.
  d.place({}, -world_turn());
  if (ramming) {
    Texture prow = sprite("ship prow", {int(std::lround(100 * stats.size)), heading_of(turn)}, paint_prow);
    d.pic(prow, -::floor(prow.size() / 2));
  }
  if (_charge > 0) {
    double t = _charge / stats.weapon("charge", 1.);
    Texture orb = PIX::orb(2 + int(std::lround(5 * t)), t < 1 ? Color("#f4f0ff") : Color("#fff6d0"));
    d.pic(orb, round(polar(aim, 24 * stats.size)) - ::floor(orb.size() / 2));
  }
  d.place().within();
}
