// What changes his fall or carries him: wings, the wound spring, the stomp, lines to slide along, pods that fire him.
#include "engine/input/input.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/items.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/objects/blocks.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/lasting.hpp"
#include "game/side/player/rides.hpp"
#include "game/side/player/ways.hpp"
#include "game/side/room/strike.hpp"

namespace {
// Runs the special ways he falls and travels: gliding, fluttering, the spring jump, the stomp,
// sliding along lines and being shot from pods. Each has an entry that sets its state and clears
// what would clash with it, a step that drives velocity or position frame by frame, and an exit
// that hands him back with a fitting speed. The conditions at the entries keep these states apart.
// A stomp also carries damage that grows with the height fallen, and against a boss it sets a
// waiting time before the next one.
constexpr double GLIDE_FALL = 95;
constexpr double SPRING_WIND = .55, SPRING_JUMP = 1.42, SPRING_KEEP = 1.4;
constexpr double STOMP_SPEED = 1150, STOMP_HANG = .09, STOMP_REACH = 70;
constexpr double ZIP_HANG = 26, ZIP_MAX = 860;

// A boss that he strikes throws him up first: who keeps tapping up there would else strike ten times a second, and
// nothing could touch him. What he presses meanwhile comes at the top.
constexpr double RISES = .35;
struct Rebound {
  double top = 0; // when he is there
  // Set once a press has been booked for the top, so that further tapping doesn't book more
  // stomps.
  bool again = false;
};
} // namespace

void Explorer::_glide(double dt, bool was) {
  // Taken and cleared at once: an updraft has to set it anew for each frame it is to lift him.
  double lift = std::exchange(updraft, 0);
  // A glide starts only when he falls. Once begun it may carry him upwards, but just as long as an
  // updraft lifts; without one, rising ends it.
  _gliding = (velocity.y > 0 || (was && lift > 0)) && input::held("jump") && !controls_locked && _stun <= 0 &&
    !jump.plunge && !is_hooked() && !is_wall_gripping() && act.flip <= 0 && GameState::has_ability("glide");
  if (!_gliding) return;
  if (lift > 0)
    velocity.y = toward(velocity.y, -lift, 3000 * dt);
  else if (velocity.y > GLIDE_FALL)
    velocity.y = toward(velocity.y, GLIDE_FALL, 3200 * dt);
  // Sound and feathers belong to the first frame of a glide.
  if (was) return;
  play({.snd = {{"dash", -12, 1.9}},
         .burst = {{.tex = "mote",
           .amount = 6,
           .lifetime = .5,
           .radius = 6,
           .spread = 70,
           .speed = {30, 70},
           .damping = {60, 90},
           .colors = {"#f4f0c8", "#cfe08a", {"#8ab05a", .6}}}}},
    pos - Vec2{0, 26});
}

void Explorer::_flutter_step(double dt) {
  // The checks come before the countdown, so flutter time is spent just while he is really being
  // slowed.
  if (jump.again > 0 || velocity.y <= 0 || !input::held("jump") || controls_locked || _stun > 0 || is_hooked()) return;
  jump.flutter -= dt;
  velocity.y = toward(velocity.y, 20, 4000 * dt);
  // Multiplying by dt makes it about 14 embers a second at any frame rate.
  if (fx_rnd.chance(14 * dt))
    PFX::burst(*parent(), pos + Vec2{fx_rnd.real(-10, 10), 6},
      {.tex = "ember",
        .amount = 1,
        .lifetime = .5,
        .dir = {0, 1},
        .spread = 40,
        .speed = {40, 90},
        .colors = {"#fff0a0", "#ff8a30", {"#ff8a30", 0}}});
  // The sound may play in every other tenth of a second: at .25 left it may, at .35 it may not.
  if (int(jump.flutter * 10) % 2 == 0 && fx_rnd.chance(6 * dt)) Audio::play("dash", -16, 2);
}

// The mainspring: wound by crouching, it throws him up with the next jump.
void Explorer::_wind_spring(double dt) {
  if (!GameState::gear.has("mainspring")) {
    spring.wound = 0;
    return;
  }
  bool winds = on_floor && _liquid.empty() && !controls_locked && input::held("move_down") && abs(velocity.x) < 40 &&
    abs(input::axis("move_left", "move_right")) < .5;
  // Fully wound. Crouching refreshes the 1.4 seconds, standing uses them up, and leaving the floor
  // loses the spring once the grace time for a jump is over.
  if (spring.wound >= 1) {
    if (winds)
      spring.keep = SPRING_KEEP;
    else if (on_floor)
      spring.keep -= dt;
    if (spring.keep <= 0 || (!on_floor && jump.coyote <= 0)) spring.wound = 0;
  } else if (winds) {
    spring.wound = min(spring.wound + dt / SPRING_WIND, 1);
    // The clicks climb in pitch from .8 towards 1.4 as it tightens.
    if (due(spring.click, dt, .09)) Audio::play("ui_tick", -10, .8 + .6 * spring.wound);
    if (spring.wound < 1) return;
    spring.keep = SPRING_KEEP;
    play({.snd = {{"ui_confirm", -6, 1.4}}, .sparks = {8, 60, 160}}, feet(), "#e8b860");
  } else {
    // Let go too early, it unwinds at 3 a second: half a winding is gone in about .17 seconds.
    spring.wound = max(spring.wound - 3 * dt, 0);
  }
}

// Spends the whole winding. 1.42 times the take-off speed gives about twice the height under the
// same gravity, as height goes with the square.
void Explorer::_sprung() {
  velocity.y = jump_velocity * SPRING_JUMP;
  spring.wound = spring.keep = 0;
  _puff(feet(), 6, 80);
  play({.snd = {{"dash", -2, .7}}, .sparks = {12, 120, 320}}, feet(), "#fff0b0");
}

void Explorer::start_stomp() {
  Rebound &r = own<Rebound>();
  // Still on the way up from a boss. A press .1 seconds after the hit waits the remaining .25 and
  // then counts as one stomp.
  if (double rises = r.top - now.game; rises > 0) {
    if (!std::exchange(r.again, true))
      after(*this, rises, [this] {
        // Cleared first, or the call below would find itself still waiting. The state is checked
        // again because he may have landed, grabbed hold of something or begun another move
        // meanwhile.
        own<Rebound>() = {};
        bool holds_on = is_hooked() || is_zipping() || is_wall_gripping(), busy = _stomping || is_dashing();
        if (!on_floor && _liquid.empty() && !holds_on && !busy && !controls_locked) start_stomp();
      });
    return;
  }
  _stomping = true;
  stomp.hang = STOMP_HANG;
  stomp.time = act.flip = 0;
  // The height from which both hit and landing measure how far he fell.
  stomp.from = pos.y;
  _gliding = false;
  velocity = {};
  play({.snd = {{"charge_up", -10, 1.8}},
         .burst = {{.tex = "mote",
           .amount = 8,
           .lifetime = .3,
           .radius = 10,
           .spread = 180,
           .speed = {20, 50},
           .damping = {80, 120},
           .colors = {"#ffffff", "#ffe8a8", {"#e0a040", .6}},
           .add = true}}},
    pos);
}
void Explorer::_end_stomp() {
  _stomping = false;
  stomp.hang = 0;
}

void Explorer::_stomp_step(double dt) {
  stomp.time += dt;
  if (input::pressed("dash")) _pressed["dash"] = now.game; // it doesn't break the stomp off
  // He stands still in the air for .09 seconds; the sound marks the frame in which the drop is
  // released.
  if (stomp.hang > 0) {
    velocity = {};
    if ((stomp.hang -= dt) <= 0) Audio::play("dash", -6, .6);
    return;
  }
  if (_stun > 0 || controls_locked || stomp.time > 2.5 || !_liquid.empty()) return _end_stomp();
  velocity = {0, STOMP_SPEED};
  if (fx_rnd.chance(.7)) body.dust.push_back({pos + Vec2{fx_rnd.real(-6, 6), -15}, {0, -30}, .2, 2});
  // Tests his feet against a box with some slack: 10 px at each side, 18 above and 6 below. For
  // one 20 wide and 30 high, x must be within 20 of the middle and y between -33 and 21. At 1150
  // px a second he covers about 19 px a frame, so the margin matters.
  auto on = [&](Vec2 middle, Vec2 size) {
    Vec2 to = feet() - middle;
    return abs(to.x) < size.x / 2 + 10 && to.y > -size.y / 2 - 18 && to.y < size.y / 2 + 6;
  };
  // Before the move, so that he strikes whoever stands on the floor instead of landing first.
  // Limbs count like the body, and the first one met ends the step.
  for (Creature *c : enemy) {
    if (!c->reachable()) continue;
    bool met = on(c->pos, c->size);
    for (const Limb &l : limbs(*c)) met |= on(l.box.centre(), l.box.size());
    if (met) return _stomp_hit(*c);
  }
  slide(dt);
  if (pos.y > _fall_limit) {
    _end_stomp();
    hurt(1, pos, true);
  } else if (on_floor) {
    _stomp_land();
  }
}

void Explorer::_stomp_hit(Creature &c) {
  _end_stomp();
  // Measured before he is thrown up again: 4, plus 1 for each 160 px fallen, up to 8 from 640 px.
  double amount = shot_damage(4 + clamp((pos.y - stomp.from) / 160, 0, 4));
  if (auto *boss = as<Boss>(&c)) {
    later(c, [boss, amount] { boss->stomped(amount); });
    own<Rebound>().top = now.game + RISES;
  } else
    batter(c, amount, {0, 1}, 1.6);
  velocity.x = 0, toss(jump_velocity * .95);
  refill_air();
  // The larger of the two, so that a longer protection isn't cut short.
  _invulnerable = max(_invulnerable, .3);
  play({.snd = {{"impact", -2, 1.2}, {"explosion", -10, 1.6}}, .boom = {14}, .stop = .05, .punch = {0, 4}}, feet(),
    "#ffd890");
}

void Explorer::_stomp_land() {
  Vec2 at = pos + Vec2{0, 14};
  double fallen = pos.y - stomp.from;
  auto flat = [&](int side) {
    return Emit{.tex = "px2",
      .amount = 14,
      .lifetime = .45,
      .dir = {side, -.3},
      .spread = 16,
      .speed = {154, 238},
      .damping = {210, 280},
      .colors = {fade(_dust_col, .9), fade(_dust_col, .6), fade(_dust_col, 0)}};
  };
  play({.snd = {{"impact", 0, .7}, {"explosion", -6, 1.2}},
         .burst = {flat(-1), flat(1),
           {.tex = "mote",
             .amount = 10,
             .lifetime = .35,
             .rect = {10, 1},
             .spread = 60,
             .speed = {40, 110},
             .damping = {120, 200},
             .colors = {"#ffffff", "#ffe8a8", {"#e0a040", 0}},
             .add = true}},
         .kick = .3,
         .stop = .04,
         .punch = {0, -6}},
    at);
  // Gentler than a direct hit: 2 plus 1 for each 200 px, at most 5. A fall of 500 px gives 4.5.
  double amount = shot_damage(2 + clamp(fallen / 200, 0, 3));
  land_on(at, STOMP_REACH, amount);
  strike(Shape::box(2 * STOMP_REACH, 66, {0, -9}), at,
    {.creature = amount, .mine = true, .fade = .5, .shove = {1, -.4}, .daze = 1.4, .touch = true});
  act.land = act.land_max = .26;
  // If blocks gave way he is still stomping, without a new pause in the air. Otherwise it ends
  // here, and a jump pressed on the way down is put into the buffer to follow at once.
  if (stomp_blocks(at)) { // and on, through it
    stomp.hang = 0;
    if (fits({0, 2}, pos)) pos.y += 2; // not with one foot still on solid ground
  } else {
    _end_stomp();
    velocity = {};
    if (pressed("jump")) jump.buffer = jump_buffer_time;
    ask(&PlayerExtra::landed, *this, 0.); // a starfall that he overtook
  }
}

bool Explorer::can_catch_zip() const {
  // Rising at 260 or faster he passes the line. Holding down refuses it too, except while the
  // controls are locked.
  return ride.cd <= 0 && gravity > 0 && !on_floor && !is_hooked() && !_stomping && !is_dashing() && !phase.on &&
    !_dying && _hurt_t <= 0 && velocity.y > -260 && _liquid.empty() && (controls_locked || !down());
}

void Explorer::ride_zip(ZipLine &line, double s, double speed) {
  _zip = line;
  ride.along = s;
  ride.speed = clamp(speed, -ZIP_MAX, ZIP_MAX);
  _gliding = false;
  act.flip = ride.whir = jump.buffer = 0;
  refill_air();
  pos = line.point(s) + Vec2{0, ZIP_HANG};
  play({.snd = {{"land", -12, 1.6}}, .kick = .05}, pos);
}

void Explorer::_zip_step(double dt, double dir) {
  ZipLine &line = *_zip.get();
  Vec2 u = line.unit();
  if (input::pressed("dash")) dash.buffer = INPUT_BUFFER; // with a jump: a leap off it
  // Speed is signed along the line's direction, so a line that runs downwards speeds him up and
  // one that climbs slows him down.
  ride.speed += gravity * u.y * .8 * dt;
  // sign(u.x) turns left and right into along and against the line. On steep lines, where neither
  // means much, steering does nothing.
  if (abs(u.x) > .3) ride.speed += dir * sign(u.x) * 260 * dt;
  ride.speed = clamp(ride.speed * (1 - .1 * dt), -ZIP_MAX, ZIP_MAX);
  velocity = u * ride.speed;
  if (abs(velocity.x) > 10) _face(velocity.x);
  // Leaves without _zip_off, so the knock isn't given the line's exit speed, and the line stays
  // out of reach a little longer.
  if (_hurt_t > 0) { // knocked off
    _zip = nullptr;
    ride.cd = .5;
    return;
  }
  if (!controls_locked && down() && !shoots_now()) return _zip_off(DROPS); // nobody is caught with it held
  if (!controls_locked && input::pressed("jump")) return _zip_off(KICKS);

  double s = ride.along + ride.speed * dt;
  Vec2 to = line.point(s) + Vec2{0, ZIP_HANG};
  // Tried before he is moved: at an obstacle he drops from the last place where he fitted, with
  // 30% of his speed.
  if (!fits(to - pos, pos)) {
    ride.speed *= .3;
    return _zip_off(DROPS);
  }
  pos = to;
  ride.along = s;
  double k = abs(ride.speed) / ZIP_MAX;
  if (k * ZIP_MAX > 220 && due(ride.whir, dt, .8)) Audio::play("zip_line", -14 + 6 * k, .8 + .5 * k);
  // The chance grows with speed, at 600 px a second about 15 times a second, and the sparks fly
  // backwards.
  if (k * ZIP_MAX > 380 && fx_rnd.chance(dt * abs(ride.speed) / 40))
    play({.sparks = {2, 160, 40, UNSET, {}, u * -sign(ride.speed) + Vec2{0, .5}}}, line.point(s), "#ffd890");
  if (s <= 0 || s >= line.length()) _zip_off(ARRIVES);
}

void Explorer::_zip_off(ZipEnd how) {
  // Has to be read before the line is let go. The pause after it keeps him from catching the same
  // line again at once.
  velocity = _zip.get()->unit() * ride.speed;
  _zip = nullptr;
  ride.cd = .35;
  if (how == KICKS) {
    // An upward speed is added to the jump, a downward one is dropped: 100 px a second downhill
    // costs him no height.
    velocity = {velocity.x * 1.08, min(velocity.y, 0) + jump_velocity * .85};
    refill_air();
    jump.buffer = 0, jump.off = now.game;
    _puff(pos - Vec2{0, 20}, 4, 50);
    Audio::play("jump", 0, 1.15);
  } else if (how == ARRIVES) {
    velocity.y = min(velocity.y, 0) - 160;
    Audio::play("ui_tick", -8, .6);
  } else {
    Audio::play("ui_tick", -10, .5);
  }
}

bool Explorer::can_enter_pod() const {
  return !is_in_pod() && !is_zipping() && !is_hooked() && !_stomping && !is_dashing() && !_dying && _hurt_t <= 0 &&
    !controls_locked;
}
void Explorer::enter_pod(LaunchPod &pod) {
  _pod = pod;
  _gliding = false;
  velocity = {};
  // Presses from before he got in are dropped.
  jump.buffer = 0;
  gun.buffer.clear();
}
void Explorer::_pod_step() {
  LaunchPod &pod = *_pod.get();
  pos = pod.pos;
  velocity = {};
  if (controls_locked) return;
  if (input::pressed("jump")) return pod.fire();
  if (!pushed("move_down")) return;
  // Let go of before the pod is told, so he no longer counts as inside when it answers.
  _pod = nullptr;
  pod.let_go(*this);
  if (fits({0, 6}, pod.pos)) pos.y += 6; // or it stands on the floor
}
void Explorer::pod_fire(Vec2 speed) {
  _pod = nullptr;
  velocity = speed;
  on_floor = false; // he may have walked in
  kicks.carry = 1.2;
  // Also the longest time that he can count as a cannonball.
  jump.uncut = 1.4;
  jump.buffer = jump.coyote = 0; // or a second press would bend a flat shot upward
  refill_air();
  _invulnerable = max(_invulnerable, .2);
  act.flip = FLIP_TIME;
  _face(speed.x);
}
// The cast isn't checked, so `p` has to be an Explorer.
void fling(Player &p, Vec2 speed, double secs) {
  p.velocity = speed;
  static_cast<Explorer &>(p).kicks.carry = secs;
}
// Ends with the floor, with a speed of 420 or less, or when `jump.uncut` has run out.
bool Explorer::is_cannonball() const { return jump.uncut > 0 && !on_floor && velocity.length() > 420 && !is_in_pod(); }
