// His clock of movement, the pose that follows from what he does, and when he turns to the camera.
#include "engine/input/input.hpp"
#include "game/fx/fx.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/surge.hpp"
#include "game/services/titles.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/player/cuts.hpp"
#include "game/side/player/explorer.hpp"

namespace {
// Advances his animation clocks each frame, decides when he looks at the camera, and turns his
// state into a Pose of angles for limbs, head, hair and gun. The step in _animate comes first: it
// ages the timers, starts new ones on changes such as a dash ending, and feeds dust, steps and
// ghosts. The pose functions are const and read those timers. One stance out of an ordered table
// shapes the whole body, then an overlay changes hands, blade and knees on top of it. Poses are
// written as if he faced forward, so x values are multiplied by his facing on the way in.
constexpr double STRIDE = 70; // px for both legs
constexpr double PUSHES = 45; // px a second, at most
constexpr double CHEER = 1.3;
constexpr double BRACES = 40; // px a second: whom something shoves so fast plants his feet

// True on the frame in which the clock has just passed a multiple of `secs`, provided it was
// already advanced by dt. With .12 and a frame of .016, a clock of .125 leaves .005 and fires; the
// next, .141, leaves .021 and does not.
bool every(double clock, double secs, double dt) { return mod(clock, secs) < dt; }
// Stops at zero, so the pose code can divide what is left by a full length and never gets a
// negative share.
void run_down(double &t, double dt) { t = max(t - dt, 0); }
} // namespace

void Explorer::_animate(double dt, double dir) {
  body.clock += dt;
  for (double *t : {&sword.t, &act.turn, &act.launch, &act.mantle, &_cast_t, &act.dash_end, &act.stop, &act.mend,
         &act.drink, &act.comm, &act.roar})
    run_down(*t, dt);
  // These run on below zero, so they have to be tested with > 0 before anything is computed from
  // them.
  for (double *t : {&_hurt_t, &act.land, &act.flip, &act.front}) *t -= dt;
  if (_dying) body.dead += dt;
  // The exchange stands first in the condition so that the old value is replaced on each frame,
  // whatever the rest says. The timers set here come after the countdown and so keep their full
  // length for this frame; .14 is also the divisor in overlay_pose.
  if (std::exchange(body.was_dashing, is_dashing()) && !is_dashing() && on_floor) act.dash_end = .14;
  if (std::exchange(body.faced, facing) != facing && on_floor) act.turn = .08;

  // What he pushes gives way in jerks: he goes on running between them.
  double speed = abs(velocity.x);
  // While a direction is held, pace sinks from at most 45 by 300 a second instead of dropping with
  // the speed. After a jolt to zero it takes (45 - 20) / 300, about .08 seconds, to fall under the
  // running threshold of 20, which bridges the gap between two jerks. The cap keeps a sudden halt
  // from full speed just as short.
  body.pace = dir != 0 ? max(speed, min(body.pace, PUSHES) - 300 * dt) : speed;
  bool runs = on_floor && body.pace > 20;
  // Pairs with the .18 in stands(), which turns what is left into a share from 1 to 0.
  if (std::exchange(body.ran, runs) && !runs && on_floor) act.stop = .18;
  if (runs) {
    double was = std::floor(body.stride / PI);
    // The phase grows by a full turn for 70 px of real movement. It uses speed and not pace, so
    // his legs don't cycle while the thing he pushes is stuck.
    body.stride += speed * dt / STRIDE * TAU;
    // Each half turn, 35 px, is one footfall. Comparing the floors before and after catches it at
    // any frame rate, though a frame that spans several gives just one puff.
    if (std::floor(body.stride / PI) != was && _liquid.empty() && !_sliding) {
      _puff(feet() - Vec2{3 * facing, 0}, 1, 25);
      if (speed > .6 * run_speed)
        Audio::play(_step_sound, _step_sound == "step" || _step_sound == "step_metal" ? -5 : -1,
          fx_rnd.real(.85, 1.15) * (_planet == "cinder" ? .8 : 1));
    }
  }
  // Any one of these acts sets the count back to zero, so is_facing_camera has to wait for more
  // than 4 unbroken seconds.
  bool idle = !runs && on_floor && charge <= 0 && gun.flash <= 0 && _cast_t <= 0 && !input::held("move_up") &&
    !input::held("move_down") && input::stick(input::RIGHT).length() < .4;
  body.still = idle ? body.still + dt : 0;
  if (on_floor && _skidding(dir) && every(body.clock, .05, dt)) _puff(feet() + Vec2{6 * facing, 0}, 1, 30);
  // Shoved along without running himself: the dust rises on the side he is being pushed towards.
  bool scrapes = on_floor && !on_wall && !runs && _liquid.empty() && abs(body.shoved) > BRACES;
  if (scrapes && every(body.clock, .12, dt)) _puff(feet() + Vec2{6 * sign(body.shoved), 0}, 1, 20);

  // Hair trails against his movement and along with the wind. The length is capped at 5, which
  // without wind is reached at about 417 px a second; the bounce and flutter below are added after
  // the cap.
  Vec2 sway = (Vec2{1.5 * body.gale, 0} - velocity) * .012;
  if (double l = sway.length(); l > 5) sway *= 5 / l;
  sway.y += runs ? .8 * std::sin(2 * body.stride) : body.gale / 150 * std::sin(14 * body.clock);
  // The exponential makes the easing independent of the frame rate: at 60 frames a second the hair
  // covers about 15% of the remaining way per frame.
  body.hair = mix(body.hair, sway, 1 - std::exp(-10 * dt));
  body.suit = GameState::suit_color();
  body.was_on_floor = on_floor;
  _liquid_was = _liquid;
  // He may touch several areas at once; the first with a surface makes the splash and the break
  // keeps the others from adding theirs.
  if (!_liquid.empty() && speed > 60 && every(body.clock, .12, dt))
    for (auto &[area, wet] : _liquids)
      if (area && wet.surface) {
        _splash(wet, .3);
        break;
      }

  for (Speck &s : body.dust) {
    s.at += s.velocity * dt;
    s.velocity *= std::exp(-4 * dt);
    s.life -= dt;
  }
  std::erase_if(body.dust, [](const Speck &s) { return s.life <= 0; });
  for (Ghost &g : body.ghosts) g.life -= dt;
  std::erase_if(body.ghosts, [](const Ghost &g) { return g.life <= 0; });
  // A ghost lives .18 seconds and one is left each .03, so about six trail him. It is added after
  // the ageing above and keeps its whole life for the next frame, with the pose as the clocks now
  // stand.
  if ((is_dashing() || GameState::_keen > 0) && every(body.clock, .03, dt))
    body.ghosts.push_back({pos, facing, _pose(), .18});
}

// Specks start within 4 px of the spot and fly outwards and up. With a speed of 25 that is up to
// 25 px a second sideways and 3 to 12 upwards; _animate slows and removes them.
void Explorer::_puff(Vec2 at, int n, double speed) {
  for (int i = 0; i < n; i++)
    body.dust.push_back({at + Vec2{fx_rnd.real(-4, 4), 0},
      {fx_rnd.real(-1, 1) * speed, -fx_rnd.real(.2, .8) * speed * .6}, fx_rnd.real(.25, .45), fx_rnd.real(1.5, 3)});
}

// Also true with no direction held, since 0 times any speed is 0: letting go at more than 140 px a
// second skids just as turning against the movement does.
bool Explorer::_skidding(double dir) const { return abs(velocity.x) > 140 && dir * velocity.x <= 0 && !is_dashing(); }

// The front.

void Explorer::face_camera(double secs) { act.front = secs; }

// Either a request or more than 4 seconds of standing still brings him round, but each of the
// other conditions can veto both.
bool Explorer::is_facing_camera() const {
  return !_dying && _hurt_t <= 0 && !is_dashing() && on_floor && abs(velocity.x) <= 20 && charge <= .1 &&
    gun.flash <= 0 && _liquid.empty() && _cast_t <= 0 && sword.t <= 0 && (act.front > 0 || body.still > 4);
}
// The .08 seconds come from _animate, which sets them when his facing flips on the floor. Anything
// that needs his arms or aim, or a speed of 80 and more, cuts the turn short.
bool Explorer::_pivoting() const { // a turn on the spot
  return act.turn > 0 && on_floor && !_dying && _hurt_t <= 0 && !is_dashing() && !_sliding && charge <= .1 &&
    gun.flash <= 0 && _cast_t <= 0 && !_mouse_aim && abs(velocity.x) < 80;
}

// Stays true for .4 seconds after a shot, so his gun hand doesn't drop between shots. glides() and
// the rope grip in overlay_pose rely on it.
bool Explorer::shoots() const { return charge > .1 || sword.t > 0 || now.live - gun.shot_at < .4; }

// Kept as two points on the live clock instead of a countdown. With a delay of .5 he cheers from
// .5 to 1.8 seconds after the call; a second call replaces the first.
void Explorer::cheer(double delay) { // while a card slows the game
  if (_dying) return;
  act.cheer_from = now.live + delay;
  act.cheer_until = act.cheer_from + CHEER;
}

// The gun sinks when he stands beside people, unless it was just used.
void Explorer::be_calm(double dt) {
  // In the air or on the move the calm is left where it was, neither rising nor sinking.
  if (!on_floor || abs(velocity.x) > 20) return;
  bool calm = false;
  if (abs(aim.y) < .2 && now.live - gun.shot_at > 1.5 && !input::held("fire") && !input::held("special"))
    for (Npc *n : npcs) calm |= abs(n->pos.x - pos.x) < 90 && abs(n->pos.y - pos.y) < 50;
  // The gun takes .4 seconds to sink fully but under a tenth of a second to come back up, so he is
  // quickly ready. stands() turns this value into the lowered aim.
  body.calm = toward(body.calm, calm, (calm ? 2.5 : 12) * dt);
}

Look Explorer::_look() const {
  // The suit colour is the copy that _animate refreshes each frame; the other colours and the rank
  // are read here directly.
  return {.hero = true,
    .suit = body.suit,
    .skin = GameState::skin_color,
    .hair = GameState::hair_color,
    .style = GameState::hair_style,
    .helmet = !_air,
    .pack_light = _air ? Color("#7fffa0") : Color("#5fd8ff"),
    .scarf = GameState::scarf(),
    .metal = GameState::hunter_rank().metal};
}

// The pose.

Pose Explorer::_pose() const {
  // May be empty. Then the aim below stays the zero vector, which throughout the poses means that
  // no gun is held out.
  std::string held = GameState::current_ground_weapon();
  bool blasts = (charge > .1 && gun.button == "fire") || now.live - gun.main_at < .4;
  if (held == "sword" && blasts && sword.t <= 0) held = "blaster"; // no shot comes out of a blade
  // Into his own frame, where positive x is in front of him: aiming left while facing left, -1
  // times -1, gives 1. It turns negative when he aims behind his back.
  Vec2 ahead{aim.x * facing, aim.y};
  // The values that stances and overlays start from; what they don't touch remains. The eye closes
  // for the last .13 seconds of each 3.4.
  Pose p{.aim = held.empty() ? Vec2{} : ahead,
    .recoil = gun.flash > .07 ? 4.
      : gun.flash > 0         ? 2.
                              : 0.,
    .gun_color = GameState::data("ground_weapons")[held]("color", Color("#ffe08a")),
    .gun_kind = held,
    .head_tilt = ahead.y * .3,
    .grounded = on_floor,
    .hair = {body.hair.x * facing, body.hair.y},
    .eye = mod(body.clock, 3.4) > 3.27 ? "closed" : "open"};
  // The stance has to come first because it may replace the whole pose, as runs() does, and would
  // wipe out what the overlay did. A dying body gets no overlay, so no timer still running can
  // move its limbs.
  body_pose(p);
  if (!_dying) overlay_pose(p);
  return p;
}

namespace {
// What he is about, as his poses ask for it.
struct Moment {
  const Explorer &e;
  // body_pose fills these by position, so their order must match there: clock, facing, velocity,
  // the larger of real speed and pace, and the direction held, which is 0 while the controls are
  // locked.
  double t, f, vx, vy, speed, dir;
  bool back() const { return vx * f < 0; } // he shoots one way and moves the other
};
// Three overlapping phases on the time since death: a jerk back that fades by .14 seconds, the
// collapse from .1 to .38, and a final slump from .42 to .85. After that the values stay put,
// however long body.dead goes on counting.
void dies(Pose &p, const Moment &m) {
  double reel = 1 - clamp(m.e.body.dead / .14, 0, 1), k = smoothstep(.1, .38, m.e.body.dead),
         slump = smoothstep(.42, .85, m.e.body.dead);
  p.lean = -.45 * reel + .4 * slump;
  p.bob = 6 * k + slump;
  p.legs = {mix(.3, 1.35, k), mix(.4, 1.4, k), mix(.1, .05, k), mix(.5, 1.65, k)};
  p.arm_back = {mix(1.6, .15, k), mix(.3, .1, k)};
  p.arm_front = {mix(1.8, .35 - .2 * slump, k), .15};
  // Without a gun in hand the aim must remain zero, or one would appear to be held out.
  if (p.aim != Vec2{}) p.aim = mix(Vec2{1, 0}, Vec2{.35, 1}, k);
  p.recoil = 0;
  p.eye = m.e.body.dead < .3 ? "hurt" : "dead";
  p.head_tilt = -.5 * reel + .7 * k + .6 * slump;
  p.hair = {3 * reel, -reel + 2 * slump};
}
// k is the share of the hurt time still left, so the pose is strongest at the blow and relaxes.
// The flail is added to one arm and taken from the other.
void reels(Pose &p, const Moment &m) {
  double k = clamp(m.e._hurt_t / HURT_TIME, 0, 1), flail = .25 * std::sin(40 * m.e._hurt_t) * k;
  p.lean = -.15 - .3 * k;
  p.legs = {.35 + .2 * k, .5 + .3 * k, .05, .6 + .3 * k};
  p.arm_back = {1.4 + 1.1 * k + flail, .3};
  p.arm_front = {1 + 1.2 * k - flail, .4};
  p.eye = "hurt";
  p.head_tilt = -.5 * k;
  p.hair = {4 * k, -1};
  // The gun stays hidden for the first 65% of the time and then returns.
  if (k > .35) p.aim = {};
}
// Two poses: tucked while he hangs, then stretched out for the plunge. `stomp.hang` is the switch,
// so a stomp that goes on through broken blocks keeps the second.
void stomps(Pose &p, const Moment &m) {
  bool hangs = m.e.stomp.hang > 0;
  p.lean = 0;
  p.legs = hangs ? std::array{1.4, 2.2, 1., 2.} : std::array{.05, .1, -.05, .1};
  p.arm_back = hangs ? std::array{1., 1.4} : std::array{2.8, .2};
  p.arm_front = hangs ? std::array{1.2, 1.4} : std::array{3., .2};
  p.aim = {};
  if (!hangs) p.gun_kind = "", p.hair = {0, -3};
}
// Lean, wobble and hair grow with speed up to 400 px a second. Hair flows against the movement, so
// its sign flips when he slides backwards.
void slides(Pose &p, const Moment &m) {
  double k = clamp(m.speed / 400, 0, 1), wobble = .12 * k * std::sin(22 * m.t);
  p.lean = -.45 - .1 * k;
  p.bob = 4;
  p.legs = {1.3, .1, .2, 1.7};
  p.arm_back = {-2.2 + wobble, .3};
  p.arm_front = {1.5 + wobble, .3};
  p.hair = {(m.back() ? 1 : -1) * (3 + 2 * k), -1};
}
void dashes(Pose &p, const Moment &m) {
  p.lean = m.back() ? -.35 : .55;
  p.bob = 2;
  p.legs = {1.1, .7, -1.1, .35};
  p.arm_back = {-1.5, .3};
  p.hair = {m.back() ? 5. : -5, 0};
}
void dashes_in_air(Pose &p, const Moment &m) {
  p.lean = m.back() ? -.3 : .45;
  p.legs = {1, 1.3, -.4, 1};
  p.arm_back = {-1.7, .2};
  p.hair = {m.back() ? 5. : -5, -1};
}
// The feet swing ahead and the body leans the other way. The clamp is reached at 315 px a second,
// .45 times 700, well below the top speed of a line.
void rides(Pose &p, const Moment &m) {
  double z = clamp(m.vx / 700, -.45, .45) * m.f;
  p.lean = -.6 * z;
  p.legs = {.45 + z, .8, -.25 + z, .7};
  p.arm_back = {3, .1};
  p.hair = {-clamp(m.vx / 150, -4, 4) * m.f, -1};
}
void swings(Pose &p, const Moment &m) {
  double pump = clamp(m.vx / 420, -1, 1) * m.f;
  p.lean = clamp(m.vx / 600, -.5, .5) * m.f;
  p.legs = {.5 + .5 * pump, .9 - .4 * pump, -.2 + .5 * pump, .7 - .3 * pump};
  p.hair = {-clamp(m.vx / 120, -4, 4) * m.f, -1};
}
// The base is hanging on. Sliding down faster than 60 adds a shake to the legs, and climbing
// faster than 20 replaces legs and arms with alternating reaches.
void clings(Pose &p, const Moment &m) {
  double climb = std::sin(10 * m.t), scrape = m.vy > 60 ? .18 * std::sin(16 * m.t) : 0;
  double behind = m.e.wall.dir * m.f > 0 ? -1 : 1; // the wall is, unless he aims that way
  p.lean = -.15;
  p.legs = {.9 + scrape, 1.3, .2 - scrape, 1};
  p.arm_back = {-2.4 * behind, .5 * behind};
  p.arm_front = {.9, .5};
  p.hair = {0, m.vy > 60 ? -3 : -2};
  if (m.vy < -20) {
    p.legs = {.9 + .35 * climb, 1.3, .3 - .35 * climb, 1.1};
    p.arm_back = {(-2.5 + .4 * climb) * behind, .4 * behind};
    p.arm_front = {2.4 - .5 * climb, .5};
  }
}
// Sway and dangle run at different rates so that legs and body don't move in step. The gun goes
// away unless shoots() holds.
void glides(Pose &p, const Moment &m) {
  double sway = .12 * std::sin(3 * m.t), dangle = .25 * std::sin(1.7 * m.t);
  p.lean = clamp(m.vx / 900, -.25, .25) * m.f + .4 * sway;
  p.legs = {.25 + sway, .35 + dangle, -.15 - sway, .4 - dangle};
  p.arm_back = {3.3, -.1};
  p.arm_front = {3.4, -.15};
  if (!m.e.shoots()) p.aim = {}, p.gun_kind = "";
  p.head_tilt = -.15;
}
void swims(Pose &p, const Moment &m) {
  // a goes from 0 to 1 1.6 times a second. The arms mix between the same two ends in opposite
  // directions, so one reaches forward while the other pulls.
  double a = mod(1.6 * m.t, 1.), kick = std::sin(16 * m.t), tread = std::sin(9 * m.t);
  if (m.speed > 70 && !m.back()) {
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
  if (m.e._liquid == "lava") p.eye = "hurt";
}
void falls(Pose &p, const Moment &m) {
  // k leads from the rise to the fall: 0 at 150 px a second upwards, .5 at 75 downwards, 1 at 300.
  // `fast` begins at 450 and is full at 750.
  double k = clamp((m.vy + 150) / 450, 0, 1), fast = clamp((m.vy - 450) / 300, 0, 1);
  p.lean = mix(.12, 0, k);
  p.legs = {
    mix(.75, .25 - .15 * fast, k), mix(1.4, .45 - .3 * fast, k), mix(-.35, -.15, k), mix(.7, .3 - .2 * fast, k)};
  p.arm_back = {mix(2.3, 1.6 + fast, k), mix(.3, .5, k)};
  p.arm_front = {mix(-.6, 1.3 + .3 * fast, k), mix(.4, .2, fast)};
  // The second leg figures fade back to the rising pose above as the timer runs out. They repeat
  // its numbers, .75, 1.4, -.35 and .7, so change both together or the legs will jump.
  if (m.e.act.launch > 0 && m.vy < 0) {
    double l = m.e.act.launch / .1;
    p.legs = {mix(.75, .15, l), mix(1.4, .15, l), mix(-.35, -.3, l), mix(.7, .35, l)};
    p.arm_back = {mix(2.3, 2.7, l), .2};
    p.arm_front = {mix(-.6, 1.9, l), .4};
    p.lean = .05;
  }
  if (m.e.act.flip > 0) {
    // One whole turn towards the side he faces. It ends at a full circle, so dropping the spin
    // when the timer is over causes no jump.
    p.spin = m.f * TAU * ease(1 - m.e.act.flip / FLIP_TIME, -1.6);
    p.legs = {1.4, 2.2, 1, 2};
    p.arm_back = {1, 1.4};
    p.arm_front = {1.2, 1.4};
    p.aim = {};
  }
}
void skids(Pose &p, const Moment &) {
  p.lean = -.3;
  p.legs = {.65, .1, -.35, .8};
  p.arm_back = {1.4, .3};
  p.arm_front = {1.2, .3};
}
void runs(Pose &p, const Moment &m) {
  // Going backwards the phase is negated and the same steps play in reverse. The effort never
  // falls below .3, which keeps the steps visible when just his pace makes him run.
  p = ART::run_pose(m.back() ? -m.e.body.stride : m.e.body.stride, clamp(m.speed / m.e.run_speed, .3, 1), p);
  if (m.back()) p.lean = -.08;
}
void stands(Pose &p, const Moment &m) {
  double breath = std::sin(2.6 * m.t), c = smoothstep(0, 1, m.e.body.calm);
  // A truth value used as a number: the body moves by exactly one pixel as he breathes.
  p.bob = breath > .4;
  p.arm_back = {.12 + .03 * breath, .25};
  p.arm_front = {-.08, .3};
  p.lean = .025 * std::sin(.8 * m.t);
  if (c > 0 && p.aim != Vec2{}) {
    p.aim = mix(p.aim, Vec2{.74, .67}, c);
    p.head_tilt = mix(p.head_tilt, .08, c);
  }
  // The recoil of a sudden halt, fading over .18 seconds. The rounding keeps bob in whole pixels:
  // 2 at the very start, 1 until a third is left, then 0.
  if (double k = m.e.act.stop / .18; k > 0) {
    p.lean = -.16 * k;
    p.bob = std::round(1.5 * k);
    p.legs = {.45 * k + .1, .2, -.3 * k - .1, .4 * k + .1};
    p.arm_back = {.12 + .6 * k, .3};
    p.arm_front = {-.08 + .7 * k, .3};
    p.hair = {3 * k, 0};
  }
}

void braces(Pose &p, const Moment &m) { // against what shoves him
  stands(p, m);
  // Positive when he faces what pushes him. Shoved to the right while facing right gives -1, so he
  // leans backwards, which is again against the push.
  double k = clamp(abs(m.e.body.shoved) / 110, 0, 1), against = -sign(m.e.body.shoved) * m.f;
  p.lean = .28 * k * against;
  p.bob = 1;
  p.legs = {.5 * k + .1, .5, -.5 * k - .1, .25};
  p.arm_back = {-.5 * against * k, .5};
}

// The first that holds shapes the whole body.
struct Stance {
  bool (*holds)(const Moment &m);
  void (*shape)(Pose &p, const Moment &m);
};
// The order decides, special before general. Dashing on the floor precedes dashing as such, and
// swimming and gliding precede plain falling, which would catch them too. The last entry holds for
// everyone, so some stance is always found.
const Stance STANCES[] = {
  {[](const Moment &m) { return m.e._dying; }, dies},
  {[](const Moment &m) { return m.e._hurt_t > 0; }, reels},
  {[](const Moment &m) { return m.e._stomping; }, stomps},
  {[](const Moment &m) { return m.e._sliding && !m.e.is_dashing() && !m.e.is_zipping(); }, slides},
  {[](const Moment &m) { return m.e.is_dashing() && m.e.on_floor; }, dashes},
  {[](const Moment &m) { return m.e.is_dashing(); }, dashes_in_air},
  {[](const Moment &m) { return m.e.is_zipping(); }, rides},
  {[](const Moment &m) { return m.e.is_hooked() && !m.e.on_floor; }, swings},
  {[](const Moment &m) { return m.e.is_wall_gripping(); }, clings},
  {[](const Moment &m) { return m.e._gliding; }, glides},
  {[](const Moment &m) { return !m.e._liquid.empty() && !m.e.on_floor; }, swims},
  {[](const Moment &m) { return !m.e.on_floor; }, falls},
  {[](const Moment &m) { return m.e._skidding(m.dir); }, skids},
  {[](const Moment &m) { return m.speed > 20; }, runs},
  {[](const Moment &m) { return abs(m.e.body.shoved) > BRACES; }, braces},
  {[](const Moment &) { return true; }, stands},
};

// A hunter's art leaves both hands. `p` runs from 0 to 1, `out` is how far they have reached, which is done early.
struct Cast {
  const char *id;
  void (*shape)(Pose &pose, double p, double out);
};
// The entry with the empty id has to stay last, because the search stops there. Gestures that
// reach and hold use `out`; those that move through the whole cast use `p`.
const Cast CASTS[] = {
  {"crescent",
    [](Pose &pose, double, double out) {
      pose.lean = .15 * out;
      pose.arm_front = {mix(2.8, 1.3, out), .1};
      pose.arm_back = {mix(1, -.8, out), .3};
      pose.legs = {.7, .5, -.45, .5};
    }},
  {"wildfan",
    [](Pose &pose, double, double out) {
      pose.lean = -.1;
      pose.arm_front = {mix(.5, 2, out), .1};
      pose.arm_back = {mix(.5, -2, out), .1};
      pose.legs = {.45, .3, -.4, .3};
    }},
  {"skyward",
    [](Pose &pose, double, double out) {
      pose.arm_front = {mix(1, 3.05, out), .05};
      pose.arm_back = {mix(1, 2.95, out), .05};
      pose.head_tilt = -.8;
      pose.legs = {.4, 1, -.2, .9};
    }},
  {"tempest",
    [](Pose &pose, double p, double) {
      // One and a half swings: to one side at p = 1/6, to the other at 1/2, back at 5/6, and at
      // rest at both ends.
      double sway = std::sin(3 * PI * p);
      pose.arm_front = {1.6 + .9 * sway, .1};
      pose.arm_back = {-1.6 + .9 * sway, .1};
      pose.hair = {-4 * sway, -1};
      pose.legs = {.35, .3, -.3, .3};
    }},
  {"dawnbreak",
    [](Pose &pose, double, double out) {
      pose.lean = .35 * out;
      pose.arm_front = {1.57 - .35 * out, 0};
      pose.arm_back = {-1.2 * out, .3};
      pose.legs = {.9 * out + .2, .6, -.9 * out, .3};
      pose.bob = 2 * out;
      pose.hair = {-3 * out, 0};
    }},
  {"undertow",
    [](Pose &pose, double p, double) {
      // Strongest in the middle of the cast and zero at both ends.
      double pull = std::sin(PI * p);
      pose.lean = .2 * pull - .1;
      pose.arm_front = {1.4 + .2 * pull, 1 - .9 * pull};
      pose.arm_back = {.6, .8};
      pose.legs = {.6, .4, -.4, .4};
    }},
  {"harrow",
    [](Pose &pose, double, double out) {
      pose.lean = .35 * out;
      pose.bob = 4 * out;
      pose.arm_front = {.4, .2};
      pose.arm_back = {-.5, .3};
      pose.legs = {.9, 1.9 * out + .3, -.5, 1.6 * out + .2};
      pose.head_tilt = .5 * out;
    }},
  {"lantern",
    [](Pose &pose, double, double out) {
      pose.arm_front = {mix(.5, 1.8, out), .3};
      pose.head_tilt = -.4;
      pose.legs = {.3, .2, -.2, .2};
    }},
  {"riposte",
    [](Pose &pose, double p, double) {
      // No blending here: guard for the first half, then the thrust in a single frame.
      bool struck = p >= .5;
      pose.lean = struck ? .3 : -.15;
      pose.arm_front = struck ? std::array{1.57, 0.} : std::array{2.2, 1.2};
      pose.arm_back = struck ? std::array{-1., .3} : std::array{1.5, 1.4};
      pose.legs = struck ? std::array{1., .6, -.8, .3} : std::array{.6, .6, -.4, .5};
      pose.bob = 1;
    }},
  {"starfall",
    [](Pose &pose, double p, double) {
      // The hands stay up until p = .35 and are down by .65.
      double down = clamp((p - .35) / .3, 0, 1);
      pose.arm_front = {mix(3, .6, down), .1};
      pose.arm_back = {mix(2.9, .5, down), .1};
      pose.lean = .25 * down;
      pose.head_tilt = -.7 + 1.1 * down;
      pose.bob = 2 * down;
    }},
  {"",
    [](Pose &pose, double, double out) {
      pose.lean = .1 * out;
      pose.arm_front = {1.57, 0};
      pose.arm_back = {-.6 * out, .3};
    }},
};
} // namespace

void Explorer::body_pose(Pose &p) const {
  Moment m{*this, body.clock, double(facing), velocity.x, velocity.y, max(abs(velocity.x), body.pace),
    controls_locked ? 0 : input::axis("move_left", "move_right")};
  for (const Stance &s : STANCES)
    if (s.holds(m)) return s.shape(p, m);
}

// What his hands do meanwhile, and how the floor takes him.
void Explorer::overlay_pose(Pose &p) const {
  bool free = _hurt_t <= 0 && !is_dashing();
  // Full strength until `over` seconds are left, then a fade to nothing: with .15, a timer at .6
  // gives 1 and at .075 gives .5. From here on later blocks overwrite earlier ones, so their order
  // is a ranking.
  auto eased = [](double left, double over) { return min(1, left / over); };
  // While he shoots the other arm takes the rope, and the gun stays out.
  if ((is_hooked() || rope.flick > 0) && free) { // a hand has the rope
    (shoots() ? p.arm_back : p.arm_front) = {on_floor ? 2.6 : 3, .1};
    if (!shoots()) p.aim = {};
  }
  if (act.mend > 0 && free) {
    double k = eased(act.mend, .15);
    p.arm_front = {mix(.1, .7, k), mix(.3, 2.3, k)};
    p.aim = {};
    p.head_tilt = .5 * k;
  }
  if (double left = act.cheer_until - now.live; now.live >= act.cheer_from && left > 0 && free) {
    // Up within .15 seconds of the start and down again in the last .2, whichever share is
    // smaller. At .075 seconds in, that is .5.
    double up = min(1, min(left / .2, (CHEER - left) / .15));
    p.aim = unit(mix(Vec2{1, 0}, Vec2{.62, -.8}, up));
    p.arm_back = {mix(.12, 3.25, up), mix(.25, -.15, up)};
    p.head_tilt = -.45 * up;
    p.lean = -.06 * up;
  }
  if (act.roar > 0 && free) {
    double k = eased(act.roar, .12);
    p.arm_front = {mix(.1, -.7, k), mix(.3, .2, k)};
    p.arm_back = {mix(.12, -.9, k), mix(.25, .2, k)};
    p.lean = -.12 * k;
    p.head_tilt = -.7 * k;
    p.aim = {};
    if (k > .5) p.eye = "hurt";
  }
  // Drinking needs the same arm and goes before this.
  if (act.comm > 0 && free && act.drink <= 0) {
    double k = eased(act.comm, .12);
    p.arm_front = {mix(.1, 2.5, k), mix(.3, 1.7, k)};
    p.aim = {};
    p.head_tilt = .25 * k;
  }
  if (act.drink > 0 && free) {
    double k = eased(act.drink, .12);
    p.arm_front = {mix(.1, 1.6, k), mix(.3, 1.5, k)};
    p.aim = {};
    p.head_tilt = -.6 * k;
  }
  if (_cast_t > 0 && free) {
    // The timer counts down, so this runs from 0 to 1 as the cast table expects.
    _cast_pose(p, 1 - _cast_t / CAST_TIME);
  } else if (act.dash_end > 0 && on_floor && _hurt_t <= 0) {
    double k = act.dash_end / .14;
    p.lean = -.25 * k;
    p.legs = {.6, .2, -.4, .5};
    p.arm_back = {.9 * k, .3};
    p.arm_front = {.8 * k, .3};
    p.bob = 1;
  }
  // Read only now, because the blocks above may have cleared the aim or put the weapon away; a
  // busy hand then neither swings nor rests the blade.
  bool armed = p.gun_kind == "sword" && p.aim != Vec2{};
  if (armed && sword.t > 0 && _hurt_t <= 0)
    _swing_pose(p);
  else if (armed && abs(p.aim.y) < .3)
    p.aim = polar(angle(p.aim) - .85 * (p.aim.x < 0 ? -1 : 1)); // the blade rests, raised
  if (gun.flash > .07 && on_floor && abs(velocity.x) < 20 && _hurt_t <= 0) p.lean -= .07;
  if (act.mantle > 0) {
    p.lean = .3;
    p.legs = {1.3, 1.9, .2, .7};
    p.arm_front = {.8, -.6};
    p.arm_back = {.5, -.4};
    p.bob = 1;
  }
  // Depth follows what is left of this landing's own length. Running on, he just dips; a length
  // above .2, such as the .26 of a stomp, bends him into a deep crouch; otherwise the knees give a
  // little. The bob is added to the stance's, not put in its place.
  if (act.land > 0 && on_floor && _hurt_t <= 0) {
    double k = act.land / max(act.land_max, .01);
    if (abs(velocity.x) > 60) { // he runs on
      p.bob += 3 * k;
    } else if (act.land_max > .2) {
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
void Explorer::_swing_pose(Pose &pose) const {
  // Starts fast and slows down. It is 0 while length plus hold is left, about .71 halfway through
  // the cut, and 1 once just the hold remains, so the blade rests at its end for that long.
  double drive = std::sin(clamp((sword.length + SWING_HOLD - sword.t) / sword.length, 0, 1) * PI / 2);
  bool heavy = sword.cut == FINISHER;
  pose.aim = _swing_aim(pose.aim);
  pose.recoil = 0;
  pose.lean = .4 * pose.lean + (sword.cut == 1 ? mix(.15, -.12, drive) : mix(-.12, .2, drive) * (heavy ? 1.6 : 1));
  pose.head_tilt = pose.aim.y * .25;
  pose.arm_back = {mix(.6, -1.2, drive), .4};
  // Other cuts, and any cut in the air, keep the legs of the stance, so he can strike while
  // running.
  if (!heavy || !on_floor) return;
  pose.bob += std::round(2 * drive);
  pose.legs = {.75, .6, -.55, .3};
}

// Both hands are emptied first. `out` gets to its end at p = .4, since 2.5 times that is 1, and
// the gesture is held from there.
void Explorer::_cast_pose(Pose &pose, double p) const {
  pose.aim = {};
  pose.gun_kind = "";
  for (const Cast &c : CASTS) // the last is for those without a gesture of their own
    if (!*c.id || c.id == _cast_id) return c.shape(pose, p, ease(clamp(2.5 * p, 0, 1), .4));
}
