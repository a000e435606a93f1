// What he holds on to: walls, the clamp's rope, vines; and platforms that let him through.
#include "engine/input/input.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/fx.hpp"
#include "game/services/audio.hpp"
#include "game/services/items.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/rides.hpp"
#include "game/side/player/ways.hpp"
#include "game/side/room/level.hpp"

namespace {
// Speeds in px/s, then times in seconds.
constexpr double WALL_SLIDE = 110, WALL_KICK = 310, WALL_LOCK = .15, WALL_COYOTE = .12;
// HOOK_MIN and HOOK_REACH bound the clamp's rope in px, HOOK_REEL is how fast it is wound in, and
// HOOK_SWING is the push he can give himself.
constexpr double HOOK_REACH = 230, HOOK_MIN = 26, HOOK_REEL = 190, HOOK_SWING = 950;
constexpr double BUMP = 20, BEND = 40; // px of line: from its hold to a bump that doesn't matter; from an edge to him
constexpr Color BRASS = "#ffd27a";

// Up is positive. The stick counts as climbing from half its sideways lean: .5 up with .8 across
// does, .3 with .8 gives 0.
double climbs() { // a stick that he swings with leans a little
  double up = input::axis("move_down", "move_up");
  return abs(up) >= .5 * abs(input::axis("move_left", "move_right")) ? up : 0;
}
} // namespace

// Walls.

bool Explorer::is_wall_gripping() const { return wall.dir && wall.coyote >= WALL_COYOTE - .02 && !on_floor; }

// Runs the wall timers and decides whether he holds on. wall.dir is the side of the wall, 0 for
// none; after contact is lost it stays until wall.coyote runs out, which leaves time for a late
// jump.
void Explorer::_wall_grip(double dt, double dir) {
  wall.coyote -= dt;
  wall.lock -= dt;
  bool unseen = pos.y < 0; // above the room's top, where he would climb without end
  // Here the hold ends at once, with no time left for a late jump. Honey stands in for the missing
  // ability.
  if (on_floor || unseen || !_liquid.empty() || controls_locked || is_hooked() ||
    (honey <= 0 && !GameState::has_ability("wall_grip"))) {
    wall.dir = 0;
    return;
  }
  // The last test is for pushing away: a wall on the right has a normal of -1, and only a `dir` of
  // 1 makes the product negative. The honey limit of -130 lies just beyond the climbing speed of
  // -120, so his own climbing doesn't shake him off.
  if (dir == 0 || !on_wall || velocity.y <= (honey > 0 ? -130 : -60) || wall_normal.x * dir >= 0) {
    if (wall.coyote <= 0) wall.dir = 0;
    if (sign(dir) == wall.dir && is_wall_gripping()) facing = -wall.dir; // over a dent
    return;
  }
  wall.dir = sign(dir);
  wall.coyote = WALL_COYOTE;
  // Tests whether he could move 3 px into the wall from 8 px lower. If so, coyote drops from .12
  // to .09, under the .10 that is_wall_gripping asks for, yet above 0.
  if (honey <= 0 && fits({3 * sign(dir), 0}, pos + Vec2{0, 8})) {
    wall.coyote -= .03; // it recedes under him: good for a jump, not for a hold
    return;
  }
  if (honey > 0) {
    double climb = input::axis("move_down", "move_up");
    // Up climbs at up to 120 px/s at once; down creeps at up to 18; with no input he comes to
    // rest.
    velocity.y = climb > 0 ? -120 * climb : toward(velocity.y, -18 * climb, 2400 * dt);
  } else if (velocity.y > WALL_SLIDE) {
    velocity.y = toward(velocity.y, WALL_SLIDE, 2400 * dt);
  }
  facing = -wall.dir;
  if (velocity.y > 30 && due(wall.scrape, dt, .12)) {
    Audio::play("step_soft", -14, fx_rnd.real(1.5, 1.8));
    body.dust.push_back({pos + Vec2{10 * wall.dir, -9}, {-20 * wall.dir, -15}, .35, 2});
  }
}

void Explorer::_wall_jump() {
  // Taken before wall.dir is cleared below; the direction, the dust and his facing all depend on
  // it.
  int away = -wall.dir;
  Vec2 from = pos - Vec2{10 * away, 0};
  velocity = {away * WALL_KICK, jump_velocity * .95};
  wall.lock = WALL_LOCK;
  jump.off = now.game;
  // Clears what could start a second jump from the same press or the same wall.
  wall.coyote = jump.buffer = act.flip = 0;
  wall.dir = 0;
  facing = _move_facing = away;
  refill_air();
  _puff(from, 5, 60);
  play({.snd = {{"jump", 1, 1.15}, {"step_soft", -6, .8}},
         .burst = {{.tex = "px2",
           .amount = 8,
           .lifetime = .35,
           .dir = {away, -.3},
           .spread = 40,
           .speed = {60, 140},
           .gravity = {0, 400},
           .colors = {fade(_dust_col, .9), fade(_dust_col, .6)}}}},
    from + Vec2{0, 4});
}

// The clamp: it holds to rock, and pulls creatures closer.

namespace {
// `at` is NOWHERE when nothing was caught. With a `creature` it is to be yanked; otherwise `body`
// is the rock that the rope will hang from.
struct Catch {
  Vec2 at, normal;
  Creature *creature = nullptr;
  Ref<Body> body = {};
  explicit operator bool() const { return at != NOWHERE; }
};

bool aims(const Explorer &p) { return p._mouse_aim || input::stick(input::RIGHT).length() > .4; }
// Without an aim he throws ahead and up, at about 57 degrees. An aim steeper than .3 downward
// becomes one of about 31 degrees upward on the same side.
Vec2 throw_way(const Explorer &p) {
  Vec2 way = aims(p) ? p.aim : unit({p.facing * .55, -.84});
  return way.y > .3 ? unit({way.x != 0 ? sign(way.x) : p.facing, -.6}) : way; // never down
}

// Tries directions in order and takes the first that catches. A creature that can't be moved
// blocks its direction, while other things off layer 1 are passed over by a second ray that sees
// rock alone.
Catch find_catch(const Explorer &p) {
  Vec2 from = p.pos - Vec2{0, 6};
  auto try_way = [&](Vec2 way, bool rock) -> Catch {
    auto hit = ray(from, from + way * HOOK_REACH, 1 | 4, {.skip = &p});
    if (!hit) return {NOWHERE, {}};
    if (auto *c = as<Creature>(hit->body.get()); c && enemy.has(*c))
      return c->movable() ? Catch{hit->at, hit->normal, c} : Catch{NOWHERE, {}};
    if (Body *b = hit->body.get(); b && !(b->layer & 1)) { // an urn, a switch, a boss's wing: it slips off them
      hit = ray(from, from + way * HOOK_REACH, 1, {.skip = &p});
      if (!hit) return {NOWHERE, {}};
    }
    // Rock holds if he is out of liquid, it is at least 32 px away, no more than 8 px below the
    // throwing point, and inside the room's top.
    bool holds =
      rock && p._liquid.empty() && distance(hit->at, from) >= HOOK_MIN + 6 && hit->at.y <= from.y + 8 && hit->at.y > 0;
    return {holds ? hit->at : NOWHERE, hit->normal, nullptr, hit->body};
  };
  Vec2 way = throw_way(p);
  // Straight first, then ever wider to either side, up to .55 radians, so the catch nearest to his
  // aim wins.
  for (double turn : {0., -.18, .18, -.36, .36, -.55, .55})
    if (Catch c = try_way(way.turned(turn * p.facing), true)) return c;
  // The throw without an aim goes steeply up and would miss a creature in front of him, so these
  // near-level tries look for creatures and refuse rock.
  if (!aims(p))
    for (double lift : {0., -.15, .12})
      if (Catch c = try_way(unit({p.facing, lift}), false)) return c;
  return {NOWHERE, {}};
}
bool still_there(const Body *b) { // a ledge may fade, a block be shot away
  return b && std::any_of(b->shapes.begin(), b->shapes.end(), [](const Shape &s) { return s.on; });
}
// `body` must not be null. The spot is kept in the body's own space, from which _hold_rope finds
// the hold again when the body moves.
void hang(Explorer &p, Vec2 at, const Ref<Body> &body) {
  p._hook = at;
  p.rope.held = body, p.rope.spot = body.get()->to_local(at);
  p.rope.length = max(distance(p.pos, at), HOOK_MIN);
}
} // namespace

void Explorer::_handle_hook(double dt) {
  // A rope with `longest` above 0 is a vine's. Testing that too catches a vine that has vanished
  // while he hung on it, so that _hold_vine can let go. Vines come before the ability check and
  // don't need it.
  if (rope.vine || (is_hooked() && rope.longest > 0)) return _hold_vine(dt);
  if (!GameState::has_ability("grapple")) return;
  bool thrown = pressed("grapple");
  if (is_hooked()) {
    if (!still_there(rope.held.get()) || !_liquid.empty() || _stun > 0 || distance(pos, _hook) > HOOK_REACH * 1.6)
      return _let_go();
    if (input::pressed("jump")) return _let_go(!on_floor); // from the floor he jumps as ever
    if (thrown) {
      _let_go();
      // A short wait, so that the press that let go isn't followed by a new throw at once.
      rope.cd = .12;
      return;
    }
    double reel = climbs();
    // Up shortens the rope: at 60 steps a second, full reel takes in about 3 px a step.
    double length = clamp(rope.length - reel * HOOK_REEL * dt, HOOK_MIN, HOOK_REACH);
    if (abs(std::exchange(rope.length, length) - length) > .1 && now.steps % 6 == 0)
      Audio::play("ui_tick", -16, reel > 0 ? .8 : .6);
    // What has come between him and the hold decides. While he hangs, a hit within 20 px of the
    // hold is ignored; one 30 px above him makes him let go, unless it is a one-way board; one 90
    // px above him becomes the new hold.
    if (due(rope.sight, dt, .1))
      if (auto hit = ray(pos - Vec2{0, 6}, _hook, 1, {.skip = this})) {
        bool hangs = !on_floor && pos.y > _hook.y;
        if (distance(hit->at, _hook) <= (hangs ? BUMP : 6)) return;
        bool near = hit->at.y > pos.y - BEND;
        if (hangs && near && hit->body.get()->one_way) return; // boards let him through
        if (!hangs || near) return _let_go();
        hang(*this, hit->at, hit->body); // it has caught on an edge: he swings from there
        Audio::play("plink", -12, .6);
      }
    return;
  }

  // The search can take ten tries, so the preview is renewed every fourth step. A real throw
  // searches again below, as the preview may be out of date.
  if (now.steps % 4 == 0) {
    Catch c = find_catch(*this);
    rope.preview = c.at;
    rope.preview_enemy = c.creature;
  }
  if (!thrown || rope.cd > 0 || is_dashing()) return;
  rope.cd = .2;
  rope.at = input::pressed("use_tonic") ? now.game : -1;
  Catch c = find_catch(*this);
  if (!c) {
    rope.flick = .18;
    rope.flick_to = throw_way(*this) * (HOOK_REACH * .8) - Vec2{0, 6};
    Audio::play("dash", -12, 2.2);
  } else if (c.creature) {
    _yank(*c.creature, c.at);
  } else {
    hang(*this, c.at, c.body);
    wall.dir = 0;
    _dash_left = jump.buffer = 0;
    play({.snd = {{"plink", -2, .5}, {"dash", -10, 1.8}}, .sparks = {6, 110, 60, BRASS, {}, c.normal}, .kick = .06},
      _hook);
  }
}

void Explorer::_yank(Creature &c, Vec2 at) {
  rope.flick = .14;
  rope.flick_to = at - pos;
  // Leads to a place beside him on the creature's own side, 30 px clear of its edge, so it isn't
  // pulled into him.
  Vec2 pull = pos + Vec2{side_of(c.pos) * (c.size.x / 2 + 30), 0} - c.pos;
  // The speed that a braking of 1500 px/s² uses up over just this distance: 120 px needs 600 px/s.
  // Heavy ones get .6 of it.
  c._shoved = unit(pull) * (std::sqrt(2 * 1500 * pull.length()) * (c.weight() >= 1.6 ? .6 : 1));
  c._reel = .7 / c.weight();
  c._damage(.5);
  play({.snd = {{"plink", -2, .7}, {"impact", -8, 1.4}}, .sparks = {5, 110, 60, BRASS, {}, ::aim(at, pos)}}, at);
}

// Works on velocity alone; _hold_rope corrects the position. The push is strongest when he hangs
// straight below the hold and falls to a fifth beside or above it, so he can't drive himself round
// with full force.
void Explorer::_swing(double dt, double dir) {
  Vec2 r = pos - _hook;
  if (r.length() < 1) return;
  Vec2 out = unit(r);
  if (dir != 0) {
    Vec2 along{out.y, -out.x};
    velocity += along * (sign(along.x * dir) * HOOK_SWING * clamp(out.y, .2, 1) * dt);
  }
  velocity *= 1 - .18 * dt;
  if (double v = velocity.length(); v > 900) velocity *= 900 / v;
  // On a taut rope the outward part of his speed is removed. Inward speed stays, so the rope can
  // go slack.
  if (r.length() >= rope.length - 1) velocity -= out * max(dot(velocity, out), 0);
}

void Explorer::_hold_rope() {
  if (Body *b = rope.held.get()) _hook = b->to_world(rope.spot); // lifts and wheels take him along
  Vec2 r = pos - _hook, out = unit(r);
  double over = r.length() - rope.length;
  if (over <= .5) return;
  // Moves him back by the excess: 104 px away on a rope of 100 means 4 px towards the hold.
  shift(out * -over);
  velocity -= out * max(dot(velocity, out), 0);
}

// Vines.

bool Explorer::can_catch_vine() const {
  // vine_cd is set on letting go, so he doesn't catch the vine he has just left.
  return rope.vine_cd <= 0 && !on_floor && !is_hooked() && !is_zipping() && !_stomping && !is_dashing() &&
    !controls_locked && !_dying && _stun <= 0 && !down();
}
// `length` must be above 0, since _handle_hook and _let_go know a vine by it.
void Explorer::catch_vine(Vine &vine, Vec2 anchor, double length) {
  _hook = anchor;
  rope.vine = vine;
  rope.longest = length;
  rope.length = max(distance(pos, anchor), HOOK_MIN); // who hangs below its end is drawn in
  wall.dir = 0;
  _dash_left = jump.buffer = 0;
  Audio::play("land", -14, 1.6);
  hint_now("vine_told", "{move}{ swing| swings}, {up} and {down} climb, {jump} lets go.");
}

void Explorer::_hold_vine(double dt) {
  if (!rope.vine || !_liquid.empty() || _stun > 0 || on_floor) return _let_go();
  if (input::pressed("jump")) return _let_go(true);
  if (input::pressed("grapple") || (pushed("move_down") && rope.length >= rope.longest - .5)) return _let_go();
  // Someone caught below the end has a rope longer than the vine. This limit shrinks at 190 px/s
  // until it meets `longest`: 30 px too many take about ten steps.
  double most = max(rope.longest, rope.length - HOOK_REEL * dt);
  // For a vine shorter than 34 px the lower bound gives way, or it would lie above the upper one.
  double length = clamp(rope.length - climbs() * HOOK_REEL * .8 * dt, min(HOOK_MIN + 8, rope.longest), most);
  if (abs(std::exchange(rope.length, length) - length) > .1 && now.steps % 8 == 0) Audio::play("step_soft", -16, 1.3);
}

// With `kick` he jumps off, without it he just drops. The vine is told his speed before the kick
// changes it.
void Explorer::_let_go(bool kick) {
  if (!is_hooked()) return;
  _hook = NOWHERE;
  rope.held = nullptr;
  if (rope.longest > 0) {
    if (Vine *v = rope.vine.get()) v->released(velocity);
    rope.vine = nullptr;
    rope.longest = 0;
    rope.vine_cd = .35;
  }
  if (!kick) return Audio::play("ui_tick", -10, .5);
  rope.freed_in = now.steps, jump.off = now.game;
  velocity.x *= 1.1;
  // A fall is cancelled, a rise is kept: falling at 200 gives -300, rising at 200 gives -500.
  toss(min(velocity.y, 0) - 300); // a tap keeps all of his swing
  refill_air();
  jump.buffer = 0;
  _puff(pos, 4, 50);
  Audio::play("jump", 0, 1.2);
}

// Platforms.

bool Explorer::_drop_through() {
  // Looks just under his feet. The narrow probe refuses if something solid carries him; the wider
  // one gathers the boards to ignore.
  auto under = [&](double wide) { return bodies(Shape::box(wide, 4), pos + Vec2{0, 17}, 1, this); };
  for (Body *b : under(18))
    if (!drop_through.has(*b)) return false;
  // If no board is added, the drop is refused and he isn't nudged down.
  size_t before = through.boards.size();
  for (Body *b : under(22)) // also those that only a toe touches: they would hold him
    if (drop_through.has(*b) && !ignores(*b)) ignore(*b), through.boards.push_back(b);
  if (through.boards.size() == before) return false;
  // One clock serves all the boards and starts anew with each drop. Without coyote he can't jump
  // off the board he is leaving.
  through.t = jump.coyote = 0;
  velocity.y = max(velocity.y, 80);
  pos.y += 2;
  _puff(feet(), 3, 30);
  return true;
}

void Explorer::_update_drop(double dt) {
  if (through.boards.empty()) return;
  through.t += dt;
  std::erase_if(through.boards, [&](const Ref<Body> &r) {
    Body *b = r.get();
    // A board stays ignored until he is well below it or .8 s are over: for one at 200, until his
    // `pos.y` passes 223. Collision has to be restored before the entry goes, as nothing else here
    // remembers it.
    if (b && through.t <= .8 && pos.y - 15 <= b->pos.y + 8) return false;
    if (b) ignore(*b, false);
    return true;
  });
}
