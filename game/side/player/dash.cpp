// The dash and what it passes through, the kick off whoever is near, where he aims and what he holds.
#include "engine/input/input.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/particles.hpp"
#include "game/services/documents.hpp"
#include "game/services/records.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/doors/phase_screen.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/strike.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr double KICKOFF_REACH = 64, KICKOFF_SPEED = 780;
constexpr double UPRIGHT = .15; // who aims straight up doesn't turn round with each tremble of his thumb
constexpr Color SPURS = "#7affd8";

std::vector<PhaseScreen *> screens_touching(const Player &p) {
  std::vector<PhaseScreen *> all;
  for (PhaseScreen *s : phase_screens)
    if (s->rect().meets(Rect{p.pos - Vec2{9, 14}, {18, 28}})) all.push_back(s);
  return all;
}
bool ripple(const Player &p) { // the screens he is in
  auto all = screens_touching(p);
  for (PhaseScreen *s : all) s->phased();
  return !all.empty();
}
} // namespace

void Explorer::_handle_dash() {
  if (input::pressed("dash") || pressed("dash")) dash.buffer = INPUT_BUFFER;
  if (dash.buffer <= 0 || _stomping) return;
  bool ready = GameState::has_ability("dash") && dash.cd <= 0 && (on_floor || air_dash);
  // Who makes for a screen wants to pass it, whoever is near: a kick would end there.
  double way = sign(input::axis("move_left", "move_right")) * dash_speed * dash_time;
  bool passes = ready && way != 0 && screen_ahead(pos, way);
  if (!on_floor && !passes && dash.kickoff_cd <= 0 && GameState::has_ability("kickoff") && _kickoff()) {
    dash.buffer = 0;
    return;
  }
  if (!ready) return;
  dash.buffer = 0;
  _let_go();
  // Off the wall that he holds or has just jumped off, though he still pushes toward it; but through a screen.
  int held = is_wall_gripping() ? wall.dir : !on_floor && wall.lock > 0 ? -sign(velocity.x) : 0;
  dash.off = held && screen_ahead(pos, 16 * held) ? held : -held;
  _face(dash.off);
  if (!dash.off && abs(velocity.x) < 60 && input::axis("move_left", "move_right") == 0)
    _move_facing = facing; // who stands and takes aim dashes where he looks
  wall.dir = 0;
  dash.cd = dash_cooldown;
  act.flip = 0;
  bool both = now.game < jump.off + TOGETHER / 2 && velocity.y < 0;
  if (both && !screen_ahead(pos, _move_facing * dash_speed * dash_time)) { // a leap, which would end at a screen
    velocity.x = _move_facing * max(dash_speed, velocity.x * _move_facing);
  } else {
    _dash_left = dash_time;
    if (!on_floor) air_dash = false;
    if (jump.floor == 0 && now.game < jump.at + TOGETHER / 2) // both at once in mid-air: that jump comes after it
      jump.again = 1, jump.buffer = jump_buffer_time;
    _start_phase();
  }
  _puff(feet() - Vec2{6 * _move_facing, 0}, 4, 50);
  play({.snd = {{"dash", -1}}}, pos);
  PFX::burst(*this, {},
    {.tex = "px1",
      .amount = 14,
      .lifetime = .3,
      .explosive = .2,
      .rect = {4, 12},
      .dir = {-_move_facing, 0},
      .spread = 4,
      .speed = {40, 120},
      .scale = {1, 2},
      .colors = {"#ffffff", "#9fe8ff", {"#5ab0e8", .6}},
      .z = 1});
}

// Flat and without weight. False: it is over, and the step goes on.
bool Explorer::dash_step(double dt) {
  _dash_left -= dt;
  if (_dash_left <= 0 && !_phase_step(dt)) {
    _end_phase();
    return false;
  }
  bool inside = ripple(*this);
  velocity = {_move_facing * dash_speed, 0};
  _gliding = false;
  Vec2 before = pos;
  slide(dt);
  _step_onto(before);
  ask(&PlayerExtra::dashed, *this, _move_facing);
  if (!on_wall || dash_speed <= 0 || inside) return true;
  _dash_left = 0;
  velocity.x = -_move_facing * 60;
  _puff(pos + Vec2{10 * _move_facing, 0}, 4, 40);
  play({.snd = {{"land", -8, 1.3}}, .kick = .08, .punch = {-3 * _move_facing, 0}}, pos);
  return true;
}

void Explorer::_start_phase() {
  phase.t = 0;
  phase.from = pos;
  phase.on = true;
  for (PhaseScreen *s : phase_screens) ignore(*s);
}

// The dash is over, but he may still be in a screen: he flies on, and where there is no way out, back.
bool Explorer::_phase_step(double dt) {
  if (!phase.on || !ripple(*this)) return false;
  if ((phase.t += dt) <= .5) return true;
  pos = phase.from;
  velocity = {};
  return false;
}

void Explorer::_end_phase() {
  _dash_left = 0;
  if (!std::exchange(phase.on, false)) return;
  if (!screens_touching(*this).empty()) pos = phase.from;
  for (PhaseScreen *s : phase_screens) ignore(*s, false);
}

bool Explorer::_kickoff() {
  double best = KICKOFF_REACH;
  Shot *shot = nullptr;
  Creature *creature = nullptr;
  auto beyond_rock = [&](Vec2 at, double half) {
    auto wall = ray(pos, at, 1, {.skip = this, .one_way = false});
    return wall && distance(wall->at, at) > half;
  };
  for (Shot *s : enemy_shots)
    if (double d = distance(s->pos, pos); d < best && !beyond_rock(s->pos, 2)) best = d, shot = s;
  for (Creature *c : enemy) {
    double half = max(c->size.x, c->size.y) / 2, d = distance(c->pos, pos) - half; // from its edge
    if (c->reachable() && d < best && !beyond_rock(c->pos, half)) best = d, creature = c, shot = nullptr;
  }
  if (!shot && !creature) return false;

  Vec2 at = shot ? shot->pos : creature->pos;
  Vec2 way{input::axis("move_left", "move_right"), input::axis("move_up", "move_down")};
  way = way.length() < .3 ? ::aim(at, pos, {0, -1}) : unit(way);
  _let_go();
  _gliding = false;
  velocity = way * KICKOFF_SPEED;
  toss(velocity.y);
  kicks.carry = .4;
  dash.kickoff_cd = .22;
  refill_air();
  _invulnerable = max(_invulnerable, .25);
  act.flip = FLIP_TIME;
  _face(way.x);
  if (shot) {
    fire(*parent(), at, way * -720,
      {.weapon_id = "kickoff",
        .damage = max(3, 3 * shot->damage),
        .lifetime = .9,
        .color = SPURS,
        .accent = "#ffffff",
        .radius = 6,
        .homing = 2.5});
    shot->free();
  } else {
    batter(*creature, 2, -way, .8);
  }
  _puff(at, 5, 70);
  play({.snd = {{"impact", -4, 1.5}, {"jump", -2, 1.3}}, .sparkle = {14, 12}, .kick = .12, .stop = .06}, at, SPURS);
  GameState::note_count("kickoffs");
  return true;
}

void Explorer::_handle_aim(double dir) {
  Vec2 stick = input::stick(input::RIGHT);
  if (stick.length() > .4) {
    _mouse_aim = false;
    gun.aimed_at = now.game;
    _set_free_aim(stick);
  } else if (now.game < gun.aimed_at + TOGETHER) {
    _set_free_aim(aim); // one hand lets go of stick and trigger: the shot still goes where he aimed
  } else if (_mouse_aim) {
    if (Vec2 to = input::mouse_world() - pos + Vec2{0, 4}; to.length() > 4) _set_free_aim(to);
  } else if (input::held("move_up")) {
    aim = unit({dir != 0 ? facing : 0, -1});
  } else if (down() && (!on_floor || (dir != 0 && !_sliding))) { // who slides would shoot the ground before him
    aim = unit({dir != 0 ? facing : 0, 1});
  } else {
    aim = {facing, 0};
  }
}
void Explorer::_set_free_aim(Vec2 way) {
  if (way == Vec2{}) return;
  aim = unit(way);
  if (aim.x * facing < -UPRIGHT) facing = -facing;
}

void Explorer::_handle_weapons(double dt) {
  const Value &guns = GameState::data("ground_weapons");
  if (pressed("switch_weapon") && GameState::special_weapons().size() > 1) {
    GameState::cycle_ground_weapon();
    const Value &next = guns[GameState::current_special_weapon()];
    play(
      {.snd = {{"switch", -10, 1.4}}, .sparkle = {6, 5}}, pos + Vec2{9 * facing, -1}, next("color", Color("#ffe08a")));
    if (gun.button == "special") gun.button = "", charge = 0;
    toast_now(next("name", ""));
  }
  // A hunter's art takes both buttons until they are let go.
  if (gun.button == "art") {
    if (!input::held("fire") && !input::held("special")) gun.button = "";
    return;
  }
  for (const char *button : {"fire", "special"})
    if (pressed(button) && ask(&PlayerExtra::fires, *this, button)) {
      gun.button = "art";
      charge = 0;
      return;
    }
  std::string special = GameState::current_special_weapon();
  bool blaster = GameState::ground_weapons.has("blaster");
  if (blaster) _handle_button("fire", guns["blaster"], "blaster", pressed("fire"), dt);
  if (special.empty()) special = "blaster";
  if (blaster || special != "blaster") _handle_button("special", guns[special], special, pressed("special"), dt);
}
