// His clock of movement, the pose that follows from what he does, and when he turns to the camera.
#include "engine/input/input.hpp"
#include "game/fx/fx.hpp"
#include "game/services/audio.hpp"
#include "game/services/goods.hpp"
#include "game/services/hunter.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/player/cuts.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double STRIDE = 70; // px for both legs
constexpr double CHEER = 1.3;

bool every(double clock, double secs, double dt) { return mod(clock, secs) < dt; }
void run_down(double &t, double dt) { t = max(t - dt, 0); }
} // namespace

void Player::_animate(double dt, double dir) {
  _anim_t += dt;
  for (double *t : {&_swing_t, &_turn_t, &_launch_t, &_mantle_t, &_cast_t, &_dash_end_t, &_stop_t}) run_down(*t, dt);
  for (double *t : {&_hurt_t, &_land_t, &_flip_t, &_front_hold}) *t -= dt;
  if (_dying) _dead_t += dt;
  if (std::exchange(_was_dashing, is_dashing()) && !is_dashing() && on_floor) _dash_end_t = .14;
  if (std::exchange(_pose_facing, facing) != facing && on_floor) _turn_t = .08;

  double speed = abs(velocity.x);
  bool runs = on_floor && speed > 20;
  if (std::exchange(_ran, runs) && !runs && on_floor) _stop_t = .18;
  if (runs) {
    double was = std::floor(_run_phase / PI);
    _run_phase += speed * dt / STRIDE * TAU;
    if (std::floor(_run_phase / PI) != was && _liquid.empty()) {
      _puff(feet() - Vec2{3 * facing, 0}, 1, 25);
      if (speed > .6 * run_speed)
        Audio::play(_step_sound, _step_sound == "step" || _step_sound == "step_metal" ? -5 : -1,
          fx_rnd.real(.85, 1.15) * (_planet == "cinder" ? .8 : 1));
    }
  }
  bool idle = !runs && on_floor && charge <= 0 && _muzzle <= 0 && _cast_t <= 0 && !input::held("move_up") &&
    !input::held("move_down");
  _still_t = idle ? _still_t + dt : 0;
  if (on_floor && _skidding(dir) && every(_anim_t, .05, dt)) _puff(feet() + Vec2{6 * facing, 0}, 1, 30);

  Vec2 sway = velocity * -.012;
  if (double l = sway.length(); l > 5) sway *= 5 / l;
  if (runs) sway.y += .8 * std::sin(2 * _run_phase);
  _hair = mix(_hair, sway, 1 - std::exp(-10 * dt));
  _suit = GameState::suit_color();
  _was_on_floor = on_floor;
  _liquid_was = _liquid;
  if (!_liquid.empty() && speed > 60 && every(_anim_t, .12, dt))
    for (auto &[area, wet] : _liquids)
      if (area && wet.surface) {
        _splash(wet, .3);
        break;
      }

  for (Speck &s : _dust) {
    s.at += s.velocity * dt;
    s.velocity *= std::exp(-4 * dt);
    s.life -= dt;
  }
  std::erase_if(_dust, [](const Speck &s) { return s.life <= 0; });
  for (Ghost &g : _ghosts) g.life -= dt;
  std::erase_if(_ghosts, [](const Ghost &g) { return g.life <= 0; });
  if ((is_dashing() || GameState::_keen > 0) && every(_anim_t, .03, dt)) _ghosts.push_back({pos, facing, _pose(), .18});
}

void Player::_puff(Vec2 at, int n, double speed) {
  for (int i = 0; i < n; i++)
    _dust.push_back({at + Vec2{fx_rnd.real(-4, 4), 0}, {fx_rnd.real(-1, 1) * speed, -fx_rnd.real(.2, .8) * speed * .6},
      fx_rnd.real(.25, .45), fx_rnd.real(1.5, 3)});
}

bool Player::_skidding(double dir) const { return abs(velocity.x) > 140 && dir * velocity.x <= 0 && !is_dashing(); }

// The front.

void Player::face_camera(double secs) { _front_hold = secs; }

bool Player::is_facing_camera() const {
  return !_dying && _hurt_t <= 0 && !is_dashing() && on_floor && abs(velocity.x) <= 20 && charge <= .1 &&
    _muzzle <= 0 && _liquid.empty() && _cast_t <= 0 && _swing_t <= 0 && (_front_hold > 0 || _still_t > 4);
}
bool Player::_pivoting() const { // a turn on the spot
  return _turn_t > 0 && on_floor && !_dying && _hurt_t <= 0 && !is_dashing() && !_sliding && charge <= .1 &&
    _muzzle <= 0 && _cast_t <= 0 && !_mouse_aim && abs(velocity.x) < 80;
}

void Player::cheer(double delay) { // while a card slows the game
  if (_dying) return;
  _cheer_from = now.real + delay;
  _cheer_until = _cheer_from + CHEER;
}

// The gun sinks when he stands beside people, unless it was just used.
void Player::_be_calm(double dt) {
  if (!on_floor || abs(velocity.x) > 20) return;
  bool calm = false;
  if (abs(aim.y) < .2 && now.real - _shot_at > 1.5 && !input::held("fire"))
    for (Npc *n : npcs) calm |= abs(n->pos.x - pos.x) < 90 && abs(n->pos.y - pos.y) < 50;
  _calm = toward(_calm, calm, (calm ? 2.5 : 12) * dt);
}

Look Player::_look() const {
  return {.hero = true,
    .suit = _suit,
    .skin = GameState::skin_color,
    .hair = GameState::hair_color,
    .style = GameState::hair_style,
    .helmet = !_air,
    .pack_light = _air ? Color("#7fffa0") : Color("#5fd8ff"),
    .scarf = GameState::scarf(),
    .metal = GameState::hunter_rank().metal};
}

// The pose.

Pose Player::_pose() const {
  std::string gun = GameState::current_ground_weapon();
  Vec2 ahead{aim.x * facing, aim.y};
  Pose p{.aim = gun.empty() ? Vec2{} : ahead,
    .recoil = _muzzle > .07 ? 4.
      : _muzzle > 0         ? 2.
                            : 0.,
    .gun_color = GameState::data("ground_weapons")[gun]("color", Color("#ffe08a")),
    .gun_kind = gun,
    .head_tilt = ahead.y * .3,
    .grounded = on_floor,
    .hair = {_hair.x * facing, _hair.y},
    .eye = mod(_anim_t, 3.4) > 3.27 ? "closed" : "open"};
  _body_pose(p);
  if (!_dying) _overlay_pose(p);
  return p;
}

// The first thing that holds shapes the whole body.
void Player::_body_pose(Pose &p) const {
  double t = _anim_t, f = facing, vx = velocity.x, vy = velocity.y, speed = abs(vx);
  double dir = controls_locked ? 0 : input::axis("move_left", "move_right");

  if (_dying) {
    double reel = 1 - clamp(_dead_t / .14, 0, 1), k = smoothstep(.1, .38, _dead_t),
           slump = smoothstep(.42, .85, _dead_t);
    p.lean = -.45 * reel + .4 * slump;
    p.bob = 6 * k + slump;
    p.legs = {mix(.3, 1.35, k), mix(.4, 1.4, k), mix(.1, .05, k), mix(.5, 1.65, k)};
    p.arm_back = {mix(1.6, .15, k), mix(.3, .1, k)};
    p.arm_front = {mix(1.8, .35 - .2 * slump, k), .15};
    if (p.aim != Vec2{}) p.aim = mix(Vec2{1, 0}, Vec2{.35, 1}, k);
    p.recoil = 0;
    p.eye = _dead_t < .3 ? "hurt" : "dead";
    p.head_tilt = -.5 * reel + .7 * k + .6 * slump;
    p.hair = {3 * reel, -reel + 2 * slump};
  } else if (_hurt_t > 0) {
    double k = clamp(_hurt_t / HURT_TIME, 0, 1), flail = .25 * std::sin(40 * _hurt_t) * k;
    p.lean = -.15 - .3 * k;
    p.legs = {.35 + .2 * k, .5 + .3 * k, .05, .6 + .3 * k};
    p.arm_back = {1.4 + 1.1 * k + flail, .3};
    p.arm_front = {1 + 1.2 * k - flail, .4};
    p.eye = "hurt";
    p.head_tilt = -.5 * k;
    p.hair = {4 * k, -1};
    if (k > .35) p.aim = {};
  } else if (_stomping) {
    bool hangs = _stomp_hang > 0;
    p.lean = 0;
    p.legs = hangs ? std::array{1.4, 2.2, 1., 2.} : std::array{.05, .1, -.05, .1};
    p.arm_back = hangs ? std::array{1., 1.4} : std::array{2.8, .2};
    p.arm_front = hangs ? std::array{1.2, 1.4} : std::array{3., .2};
    p.aim = {};
    if (!hangs) p.gun_kind = "", p.hair = {0, -3};
  } else if (_sliding) {
    double k = clamp(speed / 400, 0, 1), wobble = .12 * k * std::sin(22 * t);
    p.lean = -.45 - .1 * k;
    p.bob = 4;
    p.legs = {1.3, .1, .2, 1.7};
    p.arm_back = {-2.2 + wobble, .3};
    p.arm_front = {1.5 + wobble, .3};
    p.hair = {-3 - 2 * k, -1};
  } else if (is_dashing() && on_floor) {
    p.lean = .55;
    p.bob = 2;
    p.legs = {1.1, .7, -1.1, .35};
    p.arm_back = {-1.5, .3};
    p.hair = {-5, 0};
  } else if (is_dashing()) {
    p.lean = .45;
    p.legs = {1, 1.3, -.4, 1};
    p.arm_back = {-1.7, .2};
    p.hair = {-5, -1};
  } else if (is_zipping()) {
    double z = clamp(vx / 700, -.45, .45) * f;
    p.lean = -.6 * z;
    p.legs = {.45 + z, .8, -.25 + z, .7};
    p.arm_back = {3, .1};
    p.hair = {-clamp(vx / 150, -4, 4) * f, -1};
  } else if (is_hooked() && !on_floor) {
    double pump = clamp(vx / 420, -1, 1) * f;
    p.lean = clamp(vx / 600, -.5, .5) * f;
    p.legs = {.5 + .5 * pump, .9 - .4 * pump, -.2 + .5 * pump, .7 - .3 * pump};
    p.arm_front = {3, .1};
    p.aim = {};
    p.hair = {-clamp(vx / 120, -4, 4) * f, -1};
  } else if (is_wall_gripping()) {
    double climb = std::sin(10 * t), scrape = vy > 60 ? .18 * std::sin(16 * t) : 0;
    p.lean = -.15;
    p.legs = {.9 + scrape, 1.3, .2 - scrape, 1};
    p.arm_back = {-2.4, .5};
    p.arm_front = {.9, .5};
    p.hair = {0, vy > 60 ? -3 : -2};
    if (vy < -20) {
      p.legs = {.9 + .35 * climb, 1.3, .3 - .35 * climb, 1.1};
      p.arm_back = {-2.5 + .4 * climb, .4};
      p.arm_front = {2.4 - .5 * climb, .5};
    }
  } else if (_gliding) {
    double sway = .12 * std::sin(3 * t), dangle = .25 * std::sin(1.7 * t);
    p.lean = clamp(vx / 900, -.25, .25) * f + .4 * sway;
    p.legs = {.25 + sway, .35 + dangle, -.15 - sway, .4 - dangle};
    p.arm_back = {3.3, -.1};
    p.arm_front = {3.4, -.15};
    p.aim = {};
    p.gun_kind = "";
    p.head_tilt = -.15;
  } else if (!_liquid.empty() && !on_floor) {
    double a = mod(1.6 * t, 1.), kick = std::sin(16 * t), tread = std::sin(9 * t);
    if (speed > 70) {
      p.lean = 1.05;
      p.legs = {-.75 + .25 * kick, .1, -1.1 - .25 * kick, .15};
      p.arm_front = {mix(3, .2, a), .2};
      p.arm_back = {mix(.2, 3, a), .2};
      p.head_tilt = -.6;
      p.hair = {-3, 0};
    } else {
      p.lean = .15;
      p.legs = {.4 + .4 * tread, .8, -.2 - .4 * tread, .7};
      p.arm_back = {1.6 + .6 * tread, .6};
      p.arm_front = {1.6 - .6 * tread, .6};
    }
    if (_liquid == "lava") p.eye = "hurt";
  } else if (!on_floor) {
    double k = clamp((vy + 150) / 450, 0, 1), fast = clamp((vy - 450) / 300, 0, 1);
    p.lean = mix(.12, 0, k);
    p.legs = {
      mix(.75, .25 - .15 * fast, k), mix(1.4, .45 - .3 * fast, k), mix(-.35, -.15, k), mix(.7, .3 - .2 * fast, k)};
    p.arm_back = {mix(2.3, 1.6 + fast, k), mix(.3, .5, k)};
    p.arm_front = {mix(-.6, 1.3 + .3 * fast, k), mix(.4, .2, fast)};
    if (_launch_t > 0 && vy < 0) {
      double l = _launch_t / .1;
      p.legs = {mix(.75, .15, l), mix(1.4, .15, l), mix(-.35, -.3, l), mix(.7, .35, l)};
      p.arm_back = {mix(2.3, 2.7, l), .2};
      p.arm_front = {mix(-.6, 1.9, l), .4};
      p.lean = .05;
    }
    if (_flip_t > 0) {
      p.spin = f * TAU * ease(1 - _flip_t / FLIP_TIME, -1.6);
      p.legs = {1.4, 2.2, 1, 2};
      p.arm_back = {1, 1.4};
      p.arm_front = {1.2, 1.4};
      p.aim = {};
    }
  } else if (_skidding(dir)) {
    p.lean = -.3;
    p.legs = {.65, .1, -.35, .8};
    p.arm_back = {1.4, .3};
    p.arm_front = {1.2, .3};
  } else if (speed > 20) {
    p = ART::run_pose(_run_phase, clamp(speed / run_speed, .3, 1), p);
  } else {
    double breath = std::sin(2.6 * t), c = smoothstep(0, 1, _calm);
    p.bob = breath > .4;
    p.arm_back = {.12 + .03 * breath, .25};
    p.arm_front = {-.08, .3};
    p.lean = .025 * std::sin(.8 * t);
    if (c > 0 && p.aim != Vec2{}) {
      p.aim = mix(p.aim, Vec2{.74, .67}, c);
      p.head_tilt = mix(p.head_tilt, .08, c);
    }
    if (double k = _stop_t / .18; k > 0) {
      p.lean = -.16 * k;
      p.bob = std::round(1.5 * k);
      p.legs = {.45 * k + .1, .2, -.3 * k - .1, .4 * k + .1};
      p.arm_back = {.12 + .6 * k, .3};
      p.arm_front = {-.08 + .7 * k, .3};
      p.hair = {3 * k, 0};
    }
  }
}

// What his hands do meanwhile, and how the floor takes him.
void Player::_overlay_pose(Pose &p) const {
  bool free = _hurt_t <= 0 && !is_dashing();
  auto eased = [](double left, double over) { return min(1, left / over); };
  if (_mend_t > 0 && free) {
    double k = eased(_mend_t, .15);
    p.arm_front = {mix(.1, .7, k), mix(.3, 2.3, k)};
    p.aim = {};
    p.head_tilt = .5 * k;
  }
  if (double left = _cheer_until - now.real; now.real >= _cheer_from && left > 0 && free) {
    double up = min(1, min(left / .2, (CHEER - left) / .15));
    p.aim = unit(mix(Vec2{1, 0}, Vec2{.62, -.8}, up));
    p.arm_back = {mix(.12, 3.25, up), mix(.25, -.15, up)};
    p.head_tilt = -.45 * up;
    p.lean = -.06 * up;
  }
  if (_roar_t > 0 && free) {
    double k = eased(_roar_t, .12);
    p.arm_front = {mix(.1, -.7, k), mix(.3, .2, k)};
    p.arm_back = {mix(.12, -.9, k), mix(.25, .2, k)};
    p.lean = -.12 * k;
    p.head_tilt = -.7 * k;
    p.aim = {};
    if (k > .5) p.eye = "hurt";
  }
  if (_comm_t > 0 && free && _drink_t <= 0) {
    double k = eased(_comm_t, .12);
    p.arm_front = {mix(.1, 2.5, k), mix(.3, 1.7, k)};
    p.aim = {};
    p.head_tilt = .25 * k;
  }
  if (_drink_t > 0 && free) {
    double k = eased(_drink_t, .12);
    p.arm_front = {mix(.1, 1.6, k), mix(.3, 1.5, k)};
    p.aim = {};
    p.head_tilt = -.6 * k;
  }
  if (_cast_t > 0 && free) {
    _cast_pose(p, 1 - _cast_t / CAST_TIME);
  } else if (_dash_end_t > 0 && on_floor && _hurt_t <= 0) {
    double k = _dash_end_t / .14;
    p.lean = -.25 * k;
    p.legs = {.6, .2, -.4, .5};
    p.arm_back = {.9 * k, .3};
    p.arm_front = {.8 * k, .3};
    p.bob = 1;
  }
  bool sword = p.gun_kind == "sword" && p.aim != Vec2{};
  if (sword && _swing_t > 0 && _hurt_t <= 0)
    _swing_pose(p);
  else if (sword && abs(p.aim.y) < .3)
    p.aim = polar(angle(p.aim) - .85 * (p.aim.x < 0 ? -1 : 1)); // the blade rests, raised
  if (_muzzle > .07 && on_floor && abs(velocity.x) < 20 && _hurt_t <= 0) p.lean -= .07;
  if (_mantle_t > 0) {
    p.lean = .3;
    p.legs = {1.3, 1.9, .2, .7};
    p.arm_front = {.8, -.6};
    p.arm_back = {.5, -.4};
    p.bob = 1;
  }
  if (_land_t > 0 && _hurt_t <= 0) {
    double k = _land_t / max(_land_max, .01);
    if (_land_max > .2) {
      p.bob += 5 * k;
      p.legs = {.9, 1.9 * k + .4, -.5, 1.6 * k + .3};
      p.lean = .3 * k;
      p.arm_back = {.9 * k, .4};
      p.head_tilt = .4 * k;
    } else {
      p.bob += 3 * k;
      p.legs = {.6, 1 + .5 * k, -.3, 1 + .4 * k};
    }
  }
}

// A cut: the body goes with the blade, the third one with all its weight.
void Player::_swing_pose(Pose &pose) const {
  double drive = std::sin(clamp((_swing_len + SWING_HOLD - _swing_t) / _swing_len, 0, 1) * PI / 2);
  bool heavy = _swing_cut == FINISHER;
  pose.aim = _swing_aim(pose.aim);
  pose.recoil = 0;
  pose.lean = .4 * pose.lean + (_swing_cut == 1 ? mix(.15, -.12, drive) : mix(-.12, .2, drive) * (heavy ? 1.6 : 1));
  pose.head_tilt = pose.aim.y * .25;
  pose.arm_back = {mix(.6, -1.2, drive), .4};
  if (!heavy || !on_floor) return;
  pose.bob += std::round(2 * drive);
  pose.legs = {.75, .6, -.55, .3};
}

// A hunter's art leaves both hands; p runs from 0 to 1.
void Player::_cast_pose(Pose &pose, double p) const {
  double out = ease(clamp(2.5 * p, 0, 1), .4); // the reach is done early
  pose.aim = {};
  pose.gun_kind = "";
  switch (hash(_cast_id)) {
  case "crescent"_s:
    pose.lean = .15 * out;
    pose.arm_front = {mix(2.8, 1.3, out), .1};
    pose.arm_back = {mix(1, -.8, out), .3};
    pose.legs = {.7, .5, -.45, .5};
    break;
  case "wildfan"_s:
    pose.lean = -.1;
    pose.arm_front = {mix(.5, 2, out), .1};
    pose.arm_back = {mix(.5, -2, out), .1};
    pose.legs = {.45, .3, -.4, .3};
    break;
  case "skyward"_s:
    pose.arm_front = {mix(1, 3.05, out), .05};
    pose.arm_back = {mix(1, 2.95, out), .05};
    pose.head_tilt = -.8;
    pose.legs = {.4, 1, -.2, .9};
    break;
  case "tempest"_s: {
    double sway = std::sin(3 * PI * p);
    pose.arm_front = {1.6 + .9 * sway, .1};
    pose.arm_back = {-1.6 + .9 * sway, .1};
    pose.hair = {-4 * sway, -1};
    pose.legs = {.35, .3, -.3, .3};
    break;
  }
  case "dawnbreak"_s:
    pose.lean = .35 * out;
    pose.arm_front = {1.57 - .35 * out, 0};
    pose.arm_back = {-1.2 * out, .3};
    pose.legs = {.9 * out + .2, .6, -.9 * out, .3};
    pose.bob = 2 * out;
    pose.hair = {-3 * out, 0};
    break;
  case "undertow"_s: {
    double pull = std::sin(PI * p);
    pose.lean = .2 * pull - .1;
    pose.arm_front = {1.4 + .2 * pull, 1 - .9 * pull};
    pose.arm_back = {.6, .8};
    pose.legs = {.6, .4, -.4, .4};
    break;
  }
  case "harrow"_s:
    pose.lean = .35 * out;
    pose.bob = 4 * out;
    pose.arm_front = {.4, .2};
    pose.arm_back = {-.5, .3};
    pose.legs = {.9, 1.9 * out + .3, -.5, 1.6 * out + .2};
    pose.head_tilt = .5 * out;
    break;
  case "lantern"_s:
    pose.arm_front = {mix(.5, 1.8, out), .3};
    pose.head_tilt = -.4;
    pose.legs = {.3, .2, -.2, .2};
    break;
  case "riposte"_s: {
    bool struck = p >= .5;
    pose.lean = struck ? .3 : -.15;
    pose.arm_front = struck ? std::array{1.57, 0.} : std::array{2.2, 1.2};
    pose.arm_back = struck ? std::array{-1., .3} : std::array{1.5, 1.4};
    pose.legs = struck ? std::array{1., .6, -.8, .3} : std::array{.6, .6, -.4, .5};
    pose.bob = 1;
    break;
  }
  case "starfall"_s: {
    double down = clamp((p - .35) / .3, 0, 1);
    pose.arm_front = {mix(3, .6, down), .1};
    pose.arm_back = {mix(2.9, .5, down), .1};
    pose.lean = .25 * down;
    pose.head_tilt = -.7 + 1.1 * down;
    pose.bob = 2 * down;
    break;
  }
  default:
    pose.lean = .1 * out;
    pose.arm_front = {1.57, 0};
    pose.arm_back = {-.6 * out, .3};
  }
}
