// On his own feet: running, jumping, swimming, landing, and sliding down slopes.
#include "engine/input/input.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/services/items.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/lasting.hpp"
#include "game/side/player/ways.hpp"
#include "game/side/room/strike.hpp"

namespace {
constexpr double APEX_BAND = 55, APEX_GRAVITY = .6; // a held jump hangs a little at its top
constexpr double CUT = .4;                          // what is left of a jump's rise when the button is let go
constexpr double PLUNGES = 300;                     // px/s: a starfall that is slower has been caught
constexpr double HOVERS = 40;                       // px/s: a glider slower than that hangs in rising air
constexpr int CORNER_SLIP = 8, LEDGE_POP = 6;       // how far he gives way to a corner over him, to a lip before him
constexpr double SLIDE_MAX = 520, SLIDE_STEEP = .22, SLIDE_KICK = 210, SLIDE_ENDS = 45;
} // namespace

void Explorer::vertical(double dt) {
  bool glided = std::exchange(_gliding, false);
  jump.plunge &= !on_floor && _liquid.empty() && velocity.y > PLUNGES;
  if (on_floor || !_liquid.empty()) refill_air(); // whoever has missed a far jump gets out of the water again
  if (on_floor) {
    if (velocity.y >= 0 && abs(velocity.x) <= run_speed && !down()) kicks.carry = 0; // on his own feet again
    jump.coyote = coyote_time;
    jump.flutter = jump.flutter_time;
  } else if (_liquid == "lava") { // it bears him up
    jump.coyote = coyote_time;
    velocity.y = clamp(velocity.y - 700 * dt, -660, 120);
  } else if (!_liquid.empty()) {
    jump.coyote = coyote_time;
    velocity.y = min(velocity.y + gravity * .4 * dt, 170);
  } else {
    jump.coyote -= dt;
    bool apex = abs(velocity.y) < APEX_BAND && !controls_locked && input::held("jump");
    velocity.y = min(velocity.y + gravity * (apex ? APEX_GRAVITY : 1) * dt, max_fall_speed);
    _glide(dt, glided);
    if (jump.flutter > 0 && !_gliding && !jump.plunge) _flutter_step(dt);
  }
}

// The jump that he has just begun was to be a way down: through the boards he stood on, or a plunge.
bool Explorer::_turned_down() {
  jump.at = -1;
  if (jump.floor == 0) {
    if (!GameState::has_ability("stomp") || !_liquid.empty() || is_wall_gripping()) return false;
    jump.again = 1;
    start_stomp();
    return true;
  }
  double high = std::exchange(pos.y, jump.floor);
  bool drops = !shoots_now() && _drop_through();
  pos.y = high;
  if (drops) velocity.y = 80;
  return drops;
}

void Explorer::_handle_jump(double dt) {
  if (is_hooked() || rope.freed_in == now.steps) return;
  bool downward = _pressed.contains(DROP), pressed = downward || input::pressed("jump"),
       down = downward || Explorer::down();
  double before = velocity.y;
  jump.buffer = pressed ? jump_buffer_time : jump.buffer - dt;
  bool early = jump.buffer > 0 && !shoots_now(); // just before he landed
  if ((pressed || early) && down && on_floor && spring.wound < 1 && _drop_through()) {
    jump.buffer = 0;
    return;
  }
  if (pressed && down && !on_floor && GameState::has_ability("stomp") && _liquid.empty() && !is_wall_gripping()) {
    jump.buffer = 0;
    return start_stomp();
  }
  if (down && now.game < jump.at + TOGETHER && _turned_down()) return;

  if (jump.buffer > 0 && !_liquid.empty()) {
    if (jump.swim_cd <= 0) {
      bool fins = GameState::gear.has("undertow_fins") && _liquid != "lava";
      velocity.y = jump_velocity * (fins ? 1 : .8);
      jump.swim_cd = fins ? .16 : .25;
      jump.buffer = 0, jump.off = now.game;
      _stroke_bubbles();
    }
  } else if (jump.buffer > 0 && jump.coyote > 0) {
    jump.buffer = jump.coyote = 0;
    jump.at = on_floor && !down ? now.game : -1, jump.floor = pos.y, jump.off = now.game;
    act.launch = .1;
    velocity.y = min(velocity.y, jump_velocity * (on_floor && honey > 0 ? .82 : 1)); // it slows nobody whom a pod threw
    if (on_floor) {
      _puff(feet(), 3, 40);
      if (spring.wound >= 1) _sprung();
    }
    play({.snd = {{"jump", 2}}}, pos);
  } else if (jump.buffer > 0 && wall.coyote > 0 && wall.dir) {
    _wall_jump();
  } else if (jump.buffer > 0 && (jump.again > 0 || GameState::god_mode)) {
    if (!GameState::god_mode) jump.again--;
    jump.buffer = 0;
    jump.at = down ? -1 : now.game, jump.floor = 0;
    velocity.y = min(velocity.y, double_jump_velocity);
    act.flip = FLIP_TIME;
    body.ring = feet();
    ask(&PlayerExtra::sprang, *this);
    play({.snd = {{"double_jump", -1}},
           .burst = {{.tex = "mote",
             .amount = 10,
             .lifetime = .4,
             .radius = 4,
             .dir = {0, 1},
             .spread = 50,
             .speed = {60, 140},
             .damping = {150, 250},
             .colors = {"#ffffff", "#9fe8ff", {"#4aa8e8", .7}, {"#2a5ab0", .4}},
             .add = true}}},
      feet());
  }
  if (before >= 0 || velocity.y != before) jump_cut = CUT; // whoever threw him up may spare him the cut until then
  bool let_go = input::released("jump") && !input::held("jump"); // not the press before this one
  if (velocity.y < 0 && jump.uncut <= 0 && let_go) velocity.y *= jump_cut;
}

void Explorer::horizontal(double dt, double dir) {
  if (on_floor && jump.uncut > 0) jump.uncut = kicks.carry = 0; // a pod's shot ends here: he steers his next jump
  bool sliding = _slide_step(dt, dir);
  bool along = dir == 0 || dir * velocity.x >= 0, against = dir * velocity.x < 0;
  double rate = on_floor ? ground_accel : air_accel;
  if (!on_floor && along) rate *= jump.uncut > 0 ? 0 : kicks.carry > 0 ? .12 : 1; // what threw him carries him on
  double ice = on_floor ? slick : 0;
  if (on_floor && dir == 0)
    rate = mix(ground_friction, 90, ice);
  else if (against)
    rate += on_floor ? mix(ground_friction, 160, ice) : air_accel * .5;
  else if (ice > 0)
    rate = mix(rate, ground_accel * .35, ice);

  if (is_hooked() && !on_floor) return _swing(dt, dir);
  if (_stun > 0 || wall.lock > 0 || sliding) return;
  haste = max(haste - dt, 0);
  double top = run_speed * pace * (haste > 0 ? 1.4 : 1);
  if (!_liquid.empty()) {
    bool fins = GameState::gear.has("undertow_fins");
    if (fins && _liquid != "lava")
      top *= 1.25;
    else if (!fins)
      top *= wading;
  }
  if (on_floor && honey > 0) top *= .55;
  if (ice > 0) {
    top *= 1 + .45 * ice;
    if (dir * velocity.x > 0) top = max(top, abs(velocity.x)); // it doesn't brake who is faster
    velocity.x += floor_normal.x * 900 * ice * dt;
  }
  velocity.x = toward(velocity.x, dir * top, rate * dt);
}

// What the move met, as `speed` was before it.
void Explorer::contacts(Vec2 before, Vec2 speed, double dir) {
  if (on_ceiling && speed.y < -200) {
    if (!_corner_slip(before, speed.y) && speed.y < -350) {
      for (int i = 0; i < 4; i++)
        body.dust.push_back({pos - Vec2{fx_rnd.real(-6, 6), 15}, {fx_rnd.real(-30, 30), fx_rnd.real(10, 40)}, .35, 2});
      play({.snd = {{"land", -12, 1.5}}}, pos);
    }
  } else if (dir != 0 && on_wall && !on_floor && velocity.y > -120 && _liquid.empty()) {
    if (!_ledge_pop(dir) && _gliding && abs(velocity.y) < HOVERS) _slip_under(dir);
  }
  if (dir != 0 && velocity.y >= 0 && !is_hooked()) _step_onto(before);
}

bool Explorer::_corner_slip(Vec2 before, double rise) {
  int back = velocity.x < 0 ? 1 : -1; // first the way he came
  for (int by = 2; by <= CORNER_SLIP; by += 2)
    for (Vec2 side : {Vec2{by * back, 0}, Vec2{-by * back, 0}})
      if (fits(side, before) && fits({0, -6}, before + side)) {
        pos = before + side;
        velocity.y = rise;
        return true;
      }
  return false;
}

bool Explorer::_ledge_pop(double dir) {
  Vec2 on{3 * sign(dir), 0};
  for (int lift = 2; lift <= LEDGE_POP; lift += 2)
    if (fits({0, -lift}, pos) && fits(on, pos - Vec2{0, lift})) {
      pos += on - Vec2{0, lift};
      velocity.y = 0;
      act.mantle = .12;
      return true;
    }
  return false;
}

// Rising air holds him against a roof that slopes down ahead: he slides along under it.
void Explorer::_slip_under(double dir) {
  Vec2 on{2 * sign(dir), 0};
  for (int down = 1; down <= LEDGE_POP; down++)
    if (fits({0, down}, pos) && fits(on, pos + Vec2{0, down})) {
      pos += on + Vec2{0, down};
      return;
    }
}

// Boards, leaves and decks have no side that would hold him: who comes a little low would slip through under them.
void Explorer::_step_onto(Vec2 before) {
  if (!through.boards.empty()) return;
  auto in = [&](Body *b, const Shape &shape, Vec2 at) {
    std::vector<Body *> there = bodies(shape, at, mask, this);
    return std::find(there.begin(), there.end(), b) != there.end();
  };
  for (Body *b : bodies(shapes[0], pos, mask, this)) {
    if (!b->one_way || ignores(*b) || in(b, shapes[0], before)) continue;
    Vec2 up;
    while (up.y >= -LEDGE_POP && in(b, Shape::box(20, 30), pos + up)) up.y--;
    if (up.y < -LEDGE_POP || !fits(up, pos)) continue;
    pos += up;
    velocity.y = 0;
    return;
  }
}

void Explorer::landed(double fall) {
  ask(&PlayerExtra::landed, *this, fall);
  act.flip = 0;
  if (fall > 60) _land_on_ice();
  if (fall <= 260) return;
  act.land = act.land_max = fall >= 560 ? .24 : .14;
  _puff(feet(), 6, 70);
  if (!_liquid.empty()) return;
  play({.snd = {{"land", -3 + clamp((fall - 260) / 80, 0, 5), 1.1 - clamp(fall / 2000, 0, .3)}}}, pos);
  if (fall <= 420) return;
  play({.burst = {{.tex = "px2",
          .amount = 10,
          .rect = {6, 1},
          .spread = 85,
          .speed = {50, 110},
          .gravity = {0, 220},
          .damping = {60, 120},
          .colors = {fade(_dust_col, .9), fade(_dust_col, .6), fade(_dust_col, .3)}}},
         .kick = .18,
         .punch = {0, -3}},
    feet() - Vec2{0, 1});
  if (_planet == "cinder") play({.sparks = {6, 110, 70}}, feet(), "#ff8c1a");
}

void Explorer::_land_on_ice() {
  for (const Touch &t : touched)
    if (auto *c = as<Creature>(t.body.get()); c && c->is_frozen() && t.normal.y < -.5) {
      play({.snd = {{"ice_crack", -9, {1.4, 1.7}}}, .sparkle = {6, 8}}, feet(), "#dff4ff");
      return;
    }
}

bool Explorer::_slide_step(double dt, double dir) {
  kicks.carry -= dt;
  if (!_liquid.empty() || controls_locked || _stun > 0 || is_hooked() || is_dashing() || _dying || !on_floor ||
    !down()) {
    if (_sliding && !on_floor && _liquid.empty()) kicks.carry = .45;
    _sliding = false;
    kicks.spared.clear();
    return false;
  }
  Vec2 n = floor_normal;
  bool steep = abs(n.x) >= SLIDE_STEEP;
  if (!_sliding) {
    bool hopped = kicks.carry > 0 && abs(velocity.x) > SLIDE_ENDS && dir * velocity.x >= 0; // off a bump on the way
    if (!hopped && (!steep || dir * n.x < 0)) return false;
    _sliding = true;
    _puff(feet(), 4, 50);
    play({.snd = {{"land", -12, 1.6}}}, pos);
  }
  if (abs(n.x) > .05) velocity.x += n.x * gravity * 1.15 * dt;
  velocity.x = clamp(toward(velocity.x, 0, (steep ? 90 : 420) * dt), -SLIDE_MAX, SLIDE_MAX);
  double speed = abs(velocity.x);
  if (!steep && speed < SLIDE_ENDS) return _sliding = false;
  if (speed > 10) _face(velocity.x);
  if (speed >= SLIDE_KICK) _slide_kick();
  if (fx_rnd.chance(dt * speed / 18))
    body.dust.push_back({feet() + Vec2{6 * sign(velocity.x), 0},
      {-velocity.x * fx_rnd.real(.1, .3), -fx_rnd.real(20, 60)}, fx_rnd.real(.25, .45), fx_rnd.real(1.5, 3)});
  return true;
}

void Explorer::_slide_kick() {
  int ahead = sign(velocity.x);
  for (Creature *c : enemy) {
    Vec2 to = c->pos - pos;
    double reach = max(22, c->size.x / 2 + 10) + abs(velocity.x) * STEP; // before it touches him
    if (!c->reachable() || to.x * ahead < -6 || abs(to.x) > reach || abs(way_to(*c, pos).y) > 22 ||
      kicks.spared[c->id] > now.game)
      continue;
    kicks.spared[c->id] = now.game + .6;
    _kick_guard = .3;
    batter(*c, shot_damage(1.5 + abs(velocity.x) / 400), {ahead, -.9}, .9);
    velocity.x *= .7;
    _puff(c->pos, 5, 70);
    play({.snd = {{"land", -4, .8}}, .kick = .1}, pos);
  }
}
