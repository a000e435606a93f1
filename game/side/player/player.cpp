#include "game/side/player/player.hpp"
#include "engine/input/input.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/services/crew.hpp"
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hero.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/rooms/lie.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/surge.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/tonics.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/doors/phase_screen.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"

using GameState::mod_value;

namespace {
constexpr Color DUST = "#d8d2c0", ARRIVAL = "#7ad0ff";
constexpr double COMES_BACK = 2;         // seconds in which nothing harms him
constexpr int FAR_DOWN = 6;              // cells: nobody who only jumped was so high
constexpr double IN_THE_WAY = 10 * TILE; // so much farther he wakes, rather than where a machine works

const char *step_sound(const RoomLook &look) {
  if (among(look.theme, "station city")) return "step_metal";
  for (const char *known : {"step_metal", "step_gravel", "step_snow", "step_soft"})
    if (look.word("step") == known + 5) return known;
  if (look.theme == "ice") return "step_snow";
  if (look.theme == "desert") return "step_soft";
  if (among(look.theme, "jungle garden") && look.inside.empty()) return "step_grass";
  return look.theme == "lava" || look.inside == "cave" || look.word("rocky") == "yes" ? "step_gravel" : "step";
}
const Rows<RoomSetting> settings{{"air", "yes/no: whether one can breathe, if not as everywhere on its world"}};
} // namespace

Explorer::Explorer() {
  layer = 2;
  mask = 1;
  z = 2;
  shapes = {Shape::box(20, 30)};
}

void Explorer::enter() {
  players.join(*this);
  steered.join(*this);
  _apply_mods();
  GameState::mods_changed.on(*this, [this] { _apply_mods(); });
  health_changed.on(*this, [](int health, int) { GameState::ground_health = health; });
  health = GameState::ground_health > 0 ? min(int(GameState::ground_health), max_health) : max_health;
  _laid_aside = 0;
  wounded_at = GameState::_wounded_at;
  gun.button = std::exchange(GameState::_charging, ""), charge = std::exchange(GameState::_charge, 0);
  spawn_point = pos;
  use_crosshair(true);
  body.suit = GameState::suit_color();
  body.light = PFX::light(*this, 24, gun.flash_color, 0);
  body.light.get()->z = 3;
  if (GameState::room_entry.empty() || among(GameState::room_entry, "checkpoint savestate")) face_camera();
  if (Level *l = as<Level>(parent())) {
    _air = GameState::has_air(l->id(), l->file.as_value());
    _planet = l->look.planet;
    _dust_col = l->look.color("dust", mix(l->file.color("ground", "#8a7a5a"), DUST, .55));
    _step_sound = step_sound(l->look);
  }
}
void Explorer::leave() {
  use_crosshair(false);
  if (gun.button != "art") GameState::_charging = gun.button, GameState::_charge = charge;
}

// Places are the middles of cells, and natural ground may reach higher there.
void Explorer::stand_at(Vec2 at) {
  for (int i = 0; i < TILE / 2 && !fits({}, at); i++) at.y--;
  jump_to(at);
  velocity = {};
}

static bool firm(const Level &l, Cell c) { // what falls away under his feet isn't
  return l.grid.is(c.x, c.y, STANDS) && l.grid.at(c.x, c.y) != '%';
}
// Lava or spikes, with no floor over them. What floated there as he was saved has drifted on, or is a crust that soon
// breaks; or he was saved in mid-jump.
static bool over_harm(const Level &l, Cell c) {
  for (; c.y < l.grid.h && !firm(l, c); c.y++)
    if (l.grid.at(c.x, c.y) == '^' || in_lava(c.foot() - Vec2{0, 1})) return true;
  return false;
}
// Air, with neither floor nor pool near below: a lift that carried him waits elsewhere by now, a step may be gone.
static bool over_a_shaft(const Level &l, Cell c) {
  for (int i = 0; i <= FAR_DOWN; i++, c.y++)
    if (c.y >= l.grid.h || firm(l, c) || in_liquid(c.foot() - Vec2{0, 1})) return c.y >= l.grid.h;
  return true;
}
static Vec2 shore(const Level &l, Vec2 from) {
  const PerCell<char> lie = lie_of(l.file);
  Vec2 best = from;
  double least = INFINITY;
  for (int y = 1; y < l.grid.h; y++)
    for (int x = 0; x < l.grid.w; x++) {
      Vec2 at = Cell{x, y}.centre();
      double far = distance(at, from) + (lie.at({x, y}) & MACHINE ? IN_THE_WAY : 0);
      bool open = !l.grid.is(x, y, SOLID) && !l.grid.is(x, y - 1, SOLID) && firm(l, {x, y + 1});
      if (open && far < least && !over_harm(l, {x, y}) && !ray(from, at)) best = at, least = far;
    }
  return best;
}

// The room stands now.
void Explorer::settle() {
  stand_at(pos);
  bool back = among(GameState::room_entry, "checkpoint savestate");
  if (Level *l = back ? level() : nullptr) {
    bool saved = GameState::room_entry == "savestate";
    if (over_harm(*l, cell_of(pos)) || (saved && over_a_shaft(*l, cell_of(pos)))) stand_at(shore(*l, pos));
    for (int aside : {1, -1, 2, -2}) // something was put there since
      if (Vec2 at = pos + Vec2{aside * TILE, 0}; !fits({}, pos) && fits({}, at)) stand_at(at);
    if (!fits({}, pos) || over_harm(*l, cell_of(pos))) { // what was open as he was saved may be rock by now
      GameState::room_entry = "";
      stand_at(l->spawn());
    }
    spawn_point = pos;
  }
  if (GameState::room_entry == "checkpoint") _rematerialize();
  // Where he was saved a boss may stand again, and bite before the picture shows.
  if (back) _invulnerable = COMES_BACK, _away = true;
}

// Who isn't there to play would be felled again and again by whatever lives beside his checkpoint.
void Explorer::_take_over() {
  constexpr double LONG = 6; // s: by then somebody may sit on him
  bool idled = !std::exchange(_stirred, true) && _room_t > LONG;
  bool back = std::exchange(_away, false);
  if (back || idled) _invulnerable = max(_invulnerable, COMES_BACK / 2);
  if (idled && !back) harm.shine_until = now.live + COMES_BACK / 2; // blinking, he would seem to have been struck
}

bool Player::idles() const { return _away || (!_stirred && distance(pos, spawn_point) < 1.5 * TILE); }

bool Explorer::input(const Event &e) {
  bool pressed = e.down && (e.kind == Event::KEY || e.kind == Event::BUTTON || e.kind == Event::MOUSE);
  bool pushed = e.kind == Event::AXIS && abs(e.value) > .5; // a stick at rest trembles
  if (pressed || pushed || e.kind == Event::MOVE) act.front = body.still = 0;
  if (pressed || pushed) _take_over();
  if (e.kind == Event::MOVE)
    _mouse_aim = true;
  else if (pushed || e.kind == Event::BUTTON ||
    (pressed && e.kind == Event::KEY && (e.code == KEY_UP || e.code == KEY_DOWN)))
    _mouse_aim = false;
  return false;
}

void Explorer::_apply_mods() {
  double light = low_gravity < 1 ? std::sqrt(low_gravity * 1.35) : 1; // jumps rise 1.35 times as high wherever it is
  run_speed = RUN * mod_value("run_speed_mult");
  invulnerable_time = SPARED * mod_value("invulnerable_mult");
  jump_velocity = JUMP * mod_value("jump_mult") * light;
  double_jump_velocity = JUMP_AGAIN * mod_value("jump_mult") * light;
  dash_cooldown = DASH_EVERY * mod_value("dash_cooldown_mult");
  jump.flutter_time = .6 * mod_value("flutter");
  max_health = GameState::ground_max_health();
  int whole = health + _laid_aside;
  health = min(whole, max_health);
  _laid_aside = whole - health;
  health_changed(health, max_health);
  later(*this, [this] { ask(&PlayerExtra::mods_changed, *this); });
}

void Explorer::set_low_gravity(double k) {
  low_gravity = clamp(k, .3, 1);
  gravity = GRAVITY * low_gravity;
  max_fall_speed = MAX_FALL * std::sqrt(low_gravity);
  _apply_mods();
}

double Explorer::shot_damage(double base) const {
  return base * mod_value("damage_mult") * (health <= int(mod_value("last_stand")) ? 2 : 1);
}
double Explorer::charge_time() const {
  return GameState::data("ground_weapons")["charge"]("charge_time", .7) * mod_value("charge_time_mult");
}

void Explorer::refill_air(bool lifted) {
  jump.again = lifted || GameState::has_ability("double_jump");
  air_dash = true;
}
void Explorer::set_fall_limit(double y) { _fall_limit = y; }
void Explorer::_face(double way) {
  if (way == 0) return;
  _move_facing = sign(way);
  if (!_mouse_aim) facing = _move_facing;
}

// No thumb pulls a stick quite straight: who stands there and pushes it mostly up or down doesn't walk off.
static bool stays(const Explorer &p, const char *way, double dir) {
  return p.on_floor && abs(dir) < .5 * input::strength(way);
}

static void use_medkit(Explorer &e) {
  if (e.health >= e.max_health) {
    if (e.act.mend <= 0) toast_now("You aren't hurt."); // or it was pressed twice
    return;
  }
  if (!GameState::use_item("medkit")) return toast_now("No medkits left. Any trader sells them.");
  int healed = e.max_health - e.health;
  e.heal_full();
  e.act.mend = .45;
  float_text(e.pos - Vec2{0, 24}, format("+%d", {healed}), "#7fff9a");
  play({.snd = {{"pickup_health", 0, .85}}}, e.pos);
  toast_now("Medkit used");
}

void Explorer::step(double dt) {
  _laid_aside = 0;
  for (double *t :
    {&dash.cd, &dash.buffer, &phase.cd, &harm.close_cd, &_invulnerable, &_kick_guard, &_stun, &gun.cd, &gun.flash})
    *t -= dt;
  GameState::_keen = max(GameState::_keen - dt, 0);
  pace = 1, wading = WADING;
  ask(&PlayerExtra::step, *this, dt);
  // What blows adds to these in each step, also while a dash or a pod carries him.
  double gust = std::exchange(wind, 0), pull = std::exchange(magnet_pull, 0);
  if (_dying) _sputter(dt);

  _liquid = liquid_kind();
  double dir = controls_locked || _stun > 0 ? 0 : input::axis("move_left", "move_right");
  if (dir != 0 || input::held("fire") || input::held("special")) _take_over(); // the key was held all along
  if (_away) _invulnerable = max(_invulnerable, .06);
  if (stays(*this, "move_down", dir)) dir = 0; // nor turn round; up he aims aslant
  bool dashes = _dash_left > 0 || phase.on;
  _face(dashes && dash.off ? dash.off : dir);
  for (const char *action : {"fire", "special", "switch_weapon", "grapple", "jump", "use_medkit", "crew_call", "surge"})
    if (input::pressed(action)) _pressed[action] = now.game;
  if (to_drink()) _pressed.erase("grapple"), _pressed["use_tonic"] = now.game;
  if (!gun.button.empty() && gun.button != "art") gun.let_go |= input::released(gun.button.c_str());
  if (_dash_left > 0 && !controls_locked && input::pressed("jump")) {
    jump.buffer = jump_buffer_time;
    if (down() && !(on_floor && floor() && !drop_through.has(*floor())))
      _pressed[DROP] = now.game;
    else if (screen_ahead(pos, _move_facing * dash_speed * _dash_left))
      ; // he passes it first
    else if (on_floor)
      _dash_left = 0, velocity.x = _move_facing * dash_speed; // he jumps in this very step, with all of its speed
    else if (dash.off && wall.coyote > 0 && _dash_left > dash_time - TOGETHER / 2) // both at once, off a wall
      _dash_left = 0, wall.dir = -dash.off, dash.cd = 0, dash.buffer = INPUT_BUFFER;
  }

  if (dashes && dash_step(dt)) return _animate(dt, dir);
  if (_stomping) {
    _stomp_step(dt);
    return _animate(dt, 0);
  }
  for (double *t : {&ride.cd, &dash.kickoff_cd, &jump.uncut}) *t -= dt;
  bool sinks = !_liquid.empty() && velocity.y >= 0; // a pod under water still throws him out of it
  if (is_in_pod() || is_zipping() || is_hooked() || sinks) jump.uncut = kicks.carry = 0; // caught in flight
  if (is_in_pod()) {
    _pod_step();
    if (is_in_pod() && !controls_locked && pressed("use_medkit")) use_medkit(*this), _pressed.erase("use_medkit");
    return _animate(dt, 0);
  }
  if (is_zipping()) {
    _zip_step(dt, dir);
    if (is_zipping() && !controls_locked) {
      _handle_aim(dir);
      _handle_weapons(dt);
      item_keys(pressed("use_tonic")); // he has a hand free
      _pressed.clear();
    }
    return _animate(dt, 0);
  }
  ordinary(dt, dir, gust, pull);
  _animate(dt, dir);
}

void Explorer::ordinary(double dt, double dir, double gust, double pull) {
  for (double *t : {&jump.swim_cd, &rope.cd, &rope.vine_cd, &rope.flick}) *t -= dt;
  _room_t += dt;
  if (controls_locked) { // or a held shot or a late jump would come as soon as he is free
    charge = jump.buffer = 0, gun.button = "";
    _pressed.clear(), gun.buffer.clear();
  }
  _wind_spring(dt);
  vertical(dt);
  _update_drop(dt);
  _wall_grip(dt, dir);
  if (!controls_locked) {
    bool drinks = pressed("use_tonic");                              // before the line is thrown or let go
    bool first = on_floor && !is_hooked() && input::pressed("jump"); // with the line: he jumps, and hangs on it
    if (first) _handle_jump(dt);
    _handle_hook(dt);
    if (!first) _handle_jump(dt);
    _handle_dash();
    _handle_aim(dir);
    _handle_weapons(dt);
    item_keys(drinks);
  }
  _pressed.clear();
  // What he took, called or was set runs only while he is on his own feet.
  GameState::tick_tonics(dt);
  GameState::tick_crew_call(dt);
  GameState::tick_surge(dt);
  _surge_glow(dt);
  ask(&PlayerExtra::walked, *this, dt);

  horizontal(dt, stays(*this, "move_up", dir) ? 0 : dir);
  Vec2 before = pos, speed = velocity;
  double push = pull + (_liquid.empty() ? gust * (on_floor ? .55 : _gliding ? 1.8 : 1) : 0);
  if (_dying || is_wall_gripping()) push = 0; // he holds on
  body.gale = _liquid.empty() ? gust : 0, body.shoved = push;
  if (on_floor && abs(push) > 20) act.front = body.still = 0; // nobody poses while a gale shoves him along
  slide(dt, {push, 0});
  if (is_hooked()) _hold_rope();
  contacts(before, speed, dir);
  if (on_floor && !body.was_on_floor) landed(speed.y);
  if (pos.y > _fall_limit) hurt(1, pos, true);
}

// In a dash or a stomp he has no hand free: what is pressed meanwhile comes right after it.
bool Explorer::pressed(const char *action) const {
  constexpr double RECENT = .4; // s: longer than a dash, and than most stomps
  auto at = _pressed.find(action);
  return at != _pressed.end() && (input::held(action) || now.game - at->second < RECENT);
}

bool Explorer::down() {
  return input::held("move_down") && input::strength("move_down") >= .5 * abs(input::axis("move_left", "move_right"));
}

// On a pad the Mag Line has the same key: then Down and the key drinks, and the key alone throws.
bool Explorer::to_drink() const {
  if (!input::pressed("use_tonic")) return now.game < rope.at + TOGETHER && down() && !GameState::next_tonic().empty();
  if (!input::pressed("grapple") || !(is_hooked() || GameState::has_ability("grapple"))) return true;
  return down() && !is_hooked();
}

static bool carries_tonic() {
  auto &bag = GameState::items.items();
  return std::any_of(bag.begin(), bag.end(), [](auto &i) { return i.second(0) > 0 && GameState::is_tonic(i.first); });
}
void Explorer::item_keys(bool drinks) {
  if (pressed("use_medkit") && !_dying) use_medkit(*this);
  if (drinks && std::exchange(rope.at, -1) > now.game - TOGETHER) _let_go(); // thrown by mistake
  if (drinks || input::pressed("use_tonic")) {
    if (std::string tonic = GameState::next_tonic(); tonic.empty()) {
      if (drinks)
        toast_now(carries_tonic() ? "No tonic for now. What's left waits in your inventory."
                                  : "No tonics left. Any trader sells and brews them.");
    } else if (drinks)
      GameState::drink_tonic(tonic), act.drink = .5;
    else if (GameState::has_ability("grapple"))
      hint_now("tonic_key_told", "{grapple} throws the Mag Line. Down and {tonic} drinks a tonic.");
  }
  if (pressed("crew_call") && !_dying) {
    if (GameState::crew_call_ready()) {
      if (ask(&PlayerExtra::calls_crew, *this)) {
        GameState::crew_called();
        act.comm = .7;
      }
    } else if (GameState::flags.has("has_ship") && GameState::crew_aboard.size()) {
      toast_now("The comm's still warming up.");
    } else if (GameState::crew_hired.size()) {
      toast_now("Nobody's aboard just now.");
    }
  }
  if (!pressed("surge") || _dying) return;
  if (GameState::surge_ready())
    _surge();
  else if (GameState::surge_known() && !GameState::surging())
    hint_now("surge_told", "The fury gem beside your health isn't full yet. Hits fill it.");
}

void Explorer::_rematerialize() {
  harm.shine_until = now.live + .7;
  play({.snd = {{"checkpoint", -6, .8}}, .sparkle = {18, 16}}, pos, ARRIVAL);
  light_pillar(*parent(), feet(), ARRIVAL);
  PFX::burst(*parent(), feet(),
    {.tex = "mote",
      .amount = 16,
      .lifetime = .7,
      .rect = {10, 2},
      .spread = 4,
      .speed = {60, 140},
      .colors = {"#ffffff", "#bfefff", {"#7ad0ff", .6}, {"#2a5ab0", 0}},
      .add = true});
}
const Rows<EffectKey> effects{{"dash_cooldown_mult", "moving", LESS}, {"flutter", "moving"},
  {"invulnerable_mult", "guard"}, {"jump_mult", "moving"}, {"last_stand", "attack"}, {"run_speed_mult", "moving"},
  {"charge_time_mult", "attack", LESS}};
