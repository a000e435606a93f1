// The life of a shot: its flight, what it meets, its end.
#include "game/side/shots/shot.hpp"
#include "engine/render/recorded.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/audio.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/data_keys.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/outline.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/strike.hpp"
#include "game/side/shots/kinds.hpp"
#include <typeinfo>

namespace {
constexpr double ENTRY_GRACE = .6, OFFSCREEN_GRACE = 12, FLIGHT_CAP = 4, ROOM_MARGIN = 48, HEARD = 800;

// The farther off a foe's shot flies or strikes, the fainter: else rooms full of guns drown what happens beside him.
void sound(const Shot &s, const char *id, double db, double pitch) {
  if (s.from_player) return Audio::play(id, db, pitch);
  // With no player, far equals HEARD and nothing is played. At 300 away the sound is 5 dB fainter.
  if (double far = player() ? distance(player()->pos, s.pos) : HEARD; far < HEARD)
    Audio::play(id, db - far / 60, pitch);
}
// Where a cut looks for a body: in its middle, or, of what is larger than a cell, in the part beside the blade.
Vec2 part_beside(const Body &b, Vec2 blade) {
  Rect all;
  // The shape is taken as a copy, because its points are turned in place.
  for (Shape s : b.shapes) {
    for (Vec2 &p : s.points) p = p.turned(b.turn);
    all = join(all, s.bounds());
  }
  Vec2 middle = b.world_pos() + all.centre(), to = blade - middle;
  // Half of what goes beyond one cell: a body no larger than a cell gives 0 and is sought in its
  // middle.
  double wide = max(all.w - TILE, 0) / 2, high = max(all.h - TILE, 0) / 2;
  return middle + Vec2{clamp(to.x, -wide, wide), clamp(to.y, -high, high)};
}
// The long cut passes through rock, and cuts what stands in its way there all the same: not the floor under it.
bool cuts_through(const Shot &s) { return s.ghost && s.from_player && s.effect == "slash"; }
bool passes(const Shot &s, Body &b) {
  if (as<Living>(b.parent())) return true; // a leaf on the water: it would shield all who swim
  if (!cuts_through(s) || b.layer & 4) return false;
  if (!as<Hittable>(&b)) return true;
  // What can be hit must lie in a narrow beam along the blade; what stands outside it, such as the
  // floor beside the cut, is passed.
  auto cut = bodies(beam(s.pos, s.pos + s.flight() * s.radius, .3 * s.radius), {});
  return std::find(cut.begin(), cut.end(), &b) == cut.end();
}
// A gong, a bell, a wheel: everybody walks past it.
bool hangs_there(Body &b) { return b.layer == 4 && !as<Creature>(&b) && !as<HitPart>(&b); }
// A great one's box is larger than what one sees of him: a shot flies on to that. Where nothing shows over or under his
// middle, he lies hidden, and is all box.
bool before_it(const Shot &s, Body &b) {
  constexpr double NEAR = 5;
  if (!s.from_player || s.velocity == Vec2{} || s.effect == "slash" || s.look == "none" || s.struck(b)) return false;
  auto *boss = as<Boss>(whose(b));
  if (!boss) return false;
  double r = s.radius + NEAR, high = boss->size.y * boss->scale.y;
  // Boxes of half side r are laid end to end along this step's way, beginning at the shot, so
  // nothing shown between them is missed.
  for (double on = r, way = s.velocity.length() * STEP; on - r < way; on += 2 * r) // the fastest see their whole step
    if (shown_in(*boss, Rect(s.pos + s.flight() * on, {}).grow(r))) return false;
  return shown_in(*boss, {boss->pos.x - 2, boss->pos.y - high / 2, 4, high});
}
bool touches(const Shot &s, Creature &c, double dt, double reach) {
  // The second look, half a step back, catches a thin creature that a fast shot would jump over.
  if (drawn_at(c, s.pos, reach) || drawn_at(c, s.pos - s.velocity * dt / 2, reach)) return true;
  if (s.look != "crescent") return false;
  Vec2 horn = s.flight().turned(PI / 2) * (1.4 * s.radius); // it cuts with them, too
  return drawn_at(c, s.pos + horn, .6 * s.radius) || drawn_at(c, s.pos - horn, .6 * s.radius);
}
} // namespace

bool meets_drawn(Shot &s, double dt, double reach) {
  for (Creature *c : enemy) {
    if (!c->reachable() || s.struck(*c)) continue;
    // met() may end the shot or turn it away, so both are checked before the next creature. One
    // that pierces goes on, and the answer stays false though it has struck.
    if (touches(s, *c, dt, reach)) s.met(*c);
    if (s.freed() || s._bounced) return true;
  }
  return false;
}

Creature *whose(Body &b) {
  auto *part = as<HitPart>(&b);
  // A part without a struck of its own stands for its parent. Otherwise the body itself is tried,
  // and the answer is null if it is no creature.
  return as<Creature>(part && !part->struck ? part->parent() : &b);
}

Shot::Shot() { sweeps = true; }

bool Shot::struck(const Owner &o) const { return std::find(_hit.begin(), _hit.end(), o.id) != _hit.end(); }
Vec2 Shot::flight(Vec2 otherwise) const { return velocity == Vec2{} ? otherwise : unit(velocity); }
// Directions are counted from the right: out of 8, 45 degrees gives 1, and straight up gives -2,
// which mod brings to 6.
int Shot::heading(int of) const { return mod(int(std::lround(angle(velocity) / TAU * of)), of); }
double Shot::passed(Vec2 at) const {
  Vec2 way = velocity * STEP, from = pos - way;
  // k picks the nearest point on the way of the last step, held between its two ends. The max
  // keeps a standing shot from dividing by zero.
  double k = clamp(dot(at - from, way) / max(dot(way, way), 1), 0, 1);
  return distance(from + way * k, at) - (effect == "slash" ? radius : 0);
}
// The blow holds a Ref in its ricochet, so calling it after the shot is gone does nothing.
Impact Shot::impact() {
  return {.at = pos,
    .effect = effect,
    .weapon_id = weapon_id,
    .ricochet =
      [s = Ref<Shot>(this)] {
        if (s) s.get()->ricochet();
      },
    .velocity = velocity,
    .damage = damage,
    .from_player = from_player,
    .charged = charged,
    .heavy = heavy,
    .swing = swing,
    .element = GameState::shot_element(effect, weapon_id, from_player),
    .color = color,
    .art = art,
    .cast = cast,
    .daze = daze,
    .lantern = lantern,
    .shot = this};
}
ShotSpec sting(ShotSpec s) {
  // flies_on must be off: step() would keep topping the lifetime up to .2, and the sting would
  // outlast its .07 seconds.
  s.look = "none", s.lifetime = .07, s.ghost = true, s.flies_on = false;
  return s;
}
Shot &Shot::bear(Vec2 from, Vec2 v, const ShotSpec &spec, bool knows) {
  Shot &s = fire(*parent(), from, v, spec);
  // With knows the new shot takes over the list of those already struck, and spares them.
  if (knows) s._hit = _hit;
  return s;
}

bool Shot::_begins_at(Body &b) const {
  if (!player() || !hangs_there(b)) return false;
  // It looks for the hanging thing at the player, not at the shot: what he stands in front of must
  // not stop his own fire.
  auto there = bodies(Shape::circle(1), player()->pos - Vec2{0, 4}, 4);
  return std::find(there.begin(), there.end(), &b) != there.end();
}
bool Shot::_held_fire() const {
  // Kinds derived from Shot, and all shots while there is a boss, are never held back; the typeid
  // test lets plain shots alone go further.
  if (always_flies || typeid(*this) != typeid(Shot) || bosses.first()) return false;
  if (camera() && !camera()->seen().grow(OFFSCREEN_GRACE).has(pos)) return true;
  return player() && (player()->_room_t < ENTRY_GRACE || player()->idles());
}
bool Shot::_left_room() const {
  // Without a level the size is zero and nothing counts as outside. Otherwise the bounds reach 192
  // above the room, but 48 below and to the sides.
  Vec2 room = level() ? level()->level_size : Vec2{};
  return room != Vec2{} && // what is thrown high comes down again
    !Rect{-ROOM_MARGIN, -4 * ROOM_MARGIN, room.x + 2 * ROOM_MARGIN, room.y + 5 * ROOM_MARGIN}.has(pos);
}

// What bursts out of the ground begins just above it, or it would end there at once.
static void leave_ground(Shot &s) {
  if (s.velocity.y > 0) return;
  // The ray begins two radii above, so it finds the floor even when the shot starts inside it; the
  // shot is then set 1 clear of the surface.
  auto ground = ray(s.pos - Vec2{0, 2 * s.radius}, s.pos + Vec2{0, s.radius}, 1, {.one_way = false});
  if (ground && ground->normal.y < -.5) s.pos.y = ground->at.y - s.radius - 1;
}

void Shot::enter() {
  // First of all, so a shot held back joins no group and makes no sound or flash.
  if (!from_player && _held_fire()) return free();
  hug |= effect == "roll";
  // Before the shape is made, because _squeeze() may lessen radius and move pos.
  if (from_player && !ghost && effect != "slash") _squeeze();
  if (!from_player && !ghost) leave_ground(*this);
  // Where the player stood at the last step; step() moves a swing along by the difference.
  if (player()) _hand = player()->pos;
  shape = Shape::circle(radius);
  // Ghosts lose the 1 for rock. The long cut keeps it, because it must still meet what stands in
  // the rock's layer, and passes() then sorts out the rest.
  mask = from_player ? (ghost && !cuts_through(*this) ? 4 : 1 | 4) : (ghost ? 2 : 1 | 2);
  (from_player ? player_shots : enemy_shots).join(*this);
  if (!from_player) {
    sound(*this, "enemy_shot", -5, fx_rnd.real(.9, 1.1) * (fall > 0 ? .8 : 1));
    _spawn_flash();
  }
  if (effect == "slash" || look == "none") return;
  bool dark = !from_player && SCREEN_FX::darkened.first(); // there whatever strikes shines a little
  if ((dark || !among(look, "stone seed bone thorn shell bubble")) && !surges()) {
    bool wet = !from_player && fall > 0 && effect.empty(); // slop and spit keep their colour
    double glow = dark ? .45 : wet ? .06 : look == "cloud" ? .12 : charged ? .45 : .3;
    PFX::light(*this, int(std::lround(4 * radius)) + 8, color, glow);
  }
  _pfx_trail();
}

// In a passage as high as himself what is thick would end on the rock at once: it flies along the middle.
void Shot::_squeeze() {
  Vec2 reach{0, TILE};
  // Both roof and floor must lie within one cell of the middle, else there is room enough and
  // nothing changes.
  auto roof = ray(pos, pos - reach), ground = ray(pos, pos + reach);
  if (!roof || !ground) return;
  double top = roof->at.y + 1, bottom = ground->at.y - 1;
  if (bottom - top < TILE / 2) return; // it starts in a crack, or in the rock
  // At most half the free height, which keeps 1 clear of the rock on either side; the clamp below
  // then always has a valid range.
  radius = min(radius, (bottom - top) / 2);
  pos.y = clamp(pos.y, top + radius, bottom - radius);
}
void Shot::_spawn_flash() {
  PFX::burst(*parent(), pos,
    {.tex = "px2",
      .amount = 5,
      .lifetime = .2,
      .radius = radius / 2,
      .dir = velocity.length() < 1 ? Vec2{0, -1} : flight(),
      .spread = 40,
      .speed = {60, 130},
      .damping = {300, 500},
      .colors = {{}, lighten(color, .4), color, fade(color, .4)},
      .z = 3});
}
void Shot::_pfx_trail() {
  if (effect == "burn")
    PFX::emitter(*this, {},
      {.tex = "ember",
        .amount = 8,
        .lifetime = .4,
        .radius = .6 * radius,
        .spread = 180,
        .speed = {5, 20},
        .gravity = {0, -40},
        .colors = {"#fff0a0", "#ffb040", "#e05a10", {"#7a2008", .6}},
        .z = -1});
  else if (effect == "freeze")
    PFX::emitter(*this, {},
      {.tex = "mote",
        .amount = 7,
        .lifetime = .45,
        .radius = .6 * radius,
        .spread = 180,
        .speed = {4, 14},
        .gravity = {0, 60},
        .colors = {{}, "#bfefff", {"#6ab8e8", .6}},
        .z = -1});
  else if (!from_player)
    PFX::emitter(*this, {},
      {.amount = 5,
        .lifetime = .25,
        .radius = .5 * radius,
        .spread = 180,
        .speed = {2, 8},
        .colors = {lighten(color, .3), color, fade(darken(color, .3), .5)},
        .z = -1});
}

void Shot::step(double dt) {
  // A hanging shot stays in place and meets nothing here. Its age runs on, its lifetime does not.
  if (hang > 0) {
    hang -= dt;
    _shot_age += dt;
    return;
  }
  // A shot that was turned away falls on as a mere scrap: all that is bound to live is skipped for
  // it.
  bool live = !_bounced;
  // Circling shots leave here, so fall, homing and the lifetime below don't touch them.
  if (orbit > 0) {
    _orbit_on(dt);
    if (live && !freed()) meets_drawn(*this, dt, radius);
    return;
  }
  if (live) _rehit_tick(dt);
  if (freed()) return;
  // True means that it has ended or been turned away, so the rest of the step must not go on with
  // it.
  if (live && from_player && meets_drawn(*this, dt, radius)) return;
  if (live && zap_every > 0 && due(_zap_t, dt, zap_every)) _zap();
  if (live && split_after > 0 && _shot_age >= split_after) return _split_fan();

  // Speed changes before place, so the fall and the turn toward a target count in this same step.
  velocity.y += fall * dt;
  if (live && homing > 0 && _shot_age < homes) _home_in(dt);
  Vec2 before = pos;
  pos += velocity * dt;
  // exchange hands out the old place and keeps the new: if he went from 100 to 103, the blade
  // moves 3 along.
  if (swing >= 0 && player()) pos += player()->pos - std::exchange(_hand, player()->pos); // on a cart, too
  if (live && hug) _roll_on(dt);
  if (ghost && rnd.chance(24 * dt)) _ghost_dust();
  if (velocity.y > 0 && effect != "freeze" && effect != "slash") _dip(before);
  if (live && from_player && (charged || effect == "slash")) _cut_shots();

  lifetime -= dt;
  _shot_age += dt;
  if (live && from_player && effect == "freeze" && velocity.y > 0) // who wades or swims shoots along the water
    for (Pools *p : pools)
      if (!p->at(before) && p->freeze(pos)) return pop();
  if (live && accent.a > 0) _update_motes(dt);
  if (live && flies_on) {
    // Never runs out by itself: it goes without any effect after 4 seconds of age, or outside the
    // room.
    lifetime = max(lifetime, .2);
    if (_shot_age >= FLIGHT_CAP || _left_room()) return free();
  }
  if (lifetime > 0) return;
  // A shot that zaps ends as if it had hit, with all that pop() does.
  if (live && zap_every > 0) return pop();
  const ShotEffect *does = from_player ? row<ShotEffect>(effect) : nullptr;
  // The first that fits wins: the effect's own fading, then on_end with nothing struck, then a
  // puff. Shots that fall get no puff.
  if (live && does && does->faded)
    does->faded(*this);
  else if (live && on_end)
    on_end(*this, nullptr);
  else if (live && effect != "slash" && look != "none" && fall == 0)
    _fizzle();
  free();
}

void Shot::_fizzle() {
  PFX::burst(*parent(), pos,
    {.amount = radius >= 8 ? 8 : 4,
      .lifetime = .25,
      .radius = .6 * radius,
      .dir = flight({0, -1}),
      .spread = 60,
      .speed = {20, 60},
      .damping = {100, 200},
      .colors = {{}, color, fade(color, .3)},
      .z = 3});
}

void Shot::met(Body &b) {
  // He is not entered in _hit, so the shot can still strike him once it reaches what is seen of
  // him.
  if (before_it(*this, b)) return forget(b);
  _on_body_entered(b);
}
void Shot::_on_body_entered(Body &b) {
  auto *hit = as<Hittable>(&b);
  auto *him = as<Player>(&b);
  if (orbit > 0 && !hit) return;
  // A shot turned away ends at the first body it meets and hurts nobody.
  if (_bounced) return free();
  if (struck(b)) return;
  bool ground = !hit && !him;
  if (passes(*this, b)) return;
  // A swing skips what lies behind the blade by more than .45 of its radius, 9 for a radius of 20.
  // It is not noted as struck, so the blade may still come round to it.
  if (swing >= 0 && hit && velocity != Vec2{} && dot(part_beside(b, pos) - pos, flight()) < -.45 * radius) return;
  // The three are tried in this order, and the first to succeed keeps the shot flying. A glance
  // needs bounces left.
  if (ground && (_rolls_over() || _grazes() || (bounces > 0 && _glance()))) return forget(b);

  // Once the shot has begun at one hanging thing, _past lets it by all others, too.
  if (hit && hangs_there(b) && (_past || (as<Machine>(b.parent()) && !aimed(impact())))) return;
  Creature *creature = whose(b);
  if (creature && struck(*creature)) creature = nullptr; // in another place
  // Noted before the blow and the effect, so shots that the effect bears with this list, as split
  // does, spare this body.
  _hit.push_back(b.id);
  if (from_player && hit) {
    Impact blow = impact();
    if (cuts_through(*this) && b.layer & 1) blow.ricochet = {}; // a gate that stands doesn't hold it up
    hit->take_hit(blow);
    if (creature) {
      if (const ShotEffect *does = row<ShotEffect>(effect); does && does->hit) does->hit(*this, *creature);
      if (Player *p = player()) ask(&PlayerExtra::met, *p, *this, *creature);
      if (chain > 0) _arc_on(*creature);
    }
    // All these fly on without pop(), or have ended already; an effect may have freed the shot
    // just above.
    if (freed() || _bounced || (pierce && creature) || cuts_through(*this) || hit->lets_through()) return;
    if (_past = _begins_at(b); _past) return;
  } else if (!from_player && him) {
    him->hurt(1, pos);
    // It flies through one who dashes; as he is in _hit by now, it won't strike him later either.
    if (him->is_dashing()) return;
  }
  if (ground && effect == "slash") {
    // A cut rings on rock but does not end there.
    if (swing < 0 || _blade_in(b)) _clang();
    return;
  }
  if (ground) {
    // Terrain has no node of its own to carry the mark, so the room takes it; hence the turn from
    // room to local coordinates.
    Node &marked = b.terrain ? *parent() : b; // soot goes along with a lift, and ends with what breaks
    scorch(marked, marked.to_local(parent()->to_world(pos + flight() * radius)), color, big());
    _surface_bits();
  }
  // Set just for this call, so on_end learns what was met; when pop() is called from elsewhere it
  // gets null.
  _against = &b;
  pop();
  _against = nullptr;
}

void Shot::pop() {
  // Effects and on_end may lead back here, and a shot must not end twice.
  if (freed() || !in_tree()) return;
  if (from_player && shards > 0) _shatter();
  // Shards and ended belong to the player's shots alone; on_end runs for foes' shots as well. All
  // come before free(), while the parent is still at hand.
  if (const ShotEffect *does = row<ShotEffect>(effect); from_player && does && does->ended) does->ended(*this);
  if (on_end) on_end(*this, _against);
  sound(*this, "impact", from_player ? 0 : -6, radius < 8 ? 1 : .7);
  PFX::sparks(*parent(), pos, color, back(), charged ? 10 : 5, charged ? 160 : 110, 75);
  explosion(pos, effect == "slash" ? 8 : 2.5 * radius, color);
  element_hit(*parent(), pos, element_of(element, effect), color, back(), big());
  if (accent.a > 0) explosion(pos, 1.4 * radius, accent);
  free();
}

void Shot::ricochet() {
  if (effect == "slash") return free();
  int away = velocity.x > 0 ? -1 : 1;
  _bounced = true;
  // Back against its flight and upward; with a fall of 1100 it drops again within its .45 seconds.
  velocity = {away * rnd.real(160, 240), -rnd.real(220, 320)};
  fall = 1100;
  lifetime = .45;
  color = mix(color, Color("#c8ccd4"), .5);
  // Rock alone from now on, no creature or player; the push of 6 below takes it clear of what
  // turned it away.
  mask = 1;
  pos.x += 6 * away;
}

// What the room is made of decides what flies off it.
std::string surface_of(const Level *level) {
  if (!level) return "rock";
  // A room that names no tiles of its own is judged by its theme.
  std::string theme = level->meta("theme"), tiles = level->meta("tiles", theme);
  if (among(tiles, "clot cerebral gut sinew scalp marrow flesh pulse")) return "flesh";
  if (among(tiles, "ice rime frost") || theme == "ice") return "ice";
  if (among(tiles, "station city metal rusty town_metal") || among(theme, "station city")) return "metal";
  if (among(tiles, "desert sandstone sand dune") || theme == "desert") return "sand";
  return "rock";
}

void Shot::_surface_bits() {
  Node &room = *parent();
  int n = big() ? 6 : 3;
  Color ground = level() ? level()->look.ground : Color("#8a7a6a");
  std::string surface = surface_of(level());
  if (surface == "ice") {
    PFX::sparkle(room, pos, "#e8f8ff", n + 2, 6);
    PFX::debris(room, pos, "#bfe6ff", n, 120, 520);
    sound(*this, "ice_crack", -14, fx_rnd.real(1.6, 2));
  } else if (surface == "metal") {
    PFX::sparks(room, pos, "#ffe8a0", back(), 2 * n, 200, 55);
    sound(*this, "step_metal", -12, fx_rnd.real(1.6, 1.9));
  } else if (surface == "flesh") {
    PFX::debris(room, pos, "#8a1a22", n + 2, 110, 620);
    PFX::dust(room, pos, {"#c84a4a", .6}, 2, 20);
  } else if (surface == "sand") {
    PFX::dust(room, pos, lighten(ground, .2), n + 2, 45);
  } else {
    PFX::debris(room, pos, lighten(ground, .15), n, 130, 560);
    PFX::dust(room, pos, lighten(ground, .3), 2, 25);
  }
}

// A falling shot splashes where it enters a pool.
void Shot::_dip(Vec2 from) {
  Pools *all = pools.first();
  // Both ends of the step are given, so a fast shot splashes even if it has gone deep in one step.
  const Pool *pool = all ? all->crossed(from, pos) : nullptr;
  if (!pool) return;
  const Ramp &r = pool->liquid->ramp;
  Color crest = pool->lava ? Color("#fffbe0") : Color(r[5]);
  // The splash sits 4 below the top of the cell it came to, wherever in that cell the shot is.
  Vec2 at{pos.x, cell_of(pos).y * TILE + 4.};
  PFX::burst(*parent(), at,
    {.tex = "px2",
      .amount = radius >= 8 ? 16 : 10,
      .lifetime = .55,
      .rect = {4, 1},
      .dir = {.002 * velocity.x, -1},
      .spread = 28,
      .speed = {80, 170},
      .gravity = {0, 480},
      .colors = {crest, r[4], r[3]},
      .z = 4});
  PFX::burst(*parent(), at + Vec2{0, 1},
    {.amount = 8,
      .lifetime = .3,
      .rect = {2, 1},
      .spread = 80,
      .speed = {50, 110},
      .gravity = {0, 600},
      .colors = {r[5], r[4]},
      .z = 4});
  if (pool->lava) PFX::smoke(*parent(), at, mix(Color(r[2]), Color("#2a2020"), .5), 2, 20);
}

void fan(Node &room, Vec2 from, Vec2 aim, int n, double gap, double speed, const ShotSpec &spec) {
  // The fan lies evenly about aim: three shots with a gap of .2 go at -.2, 0 and .2, two at -.1
  // and .1 with none in the middle.
  for (int k = 0; k < n; k++) fire(room, from, aim.turned((k - (n - 1) / 2.) * gap) * speed, spec);
}
void fire_ring(Node &room, Vec2 from, int n, double speed, const ShotSpec &spec, double turned) {
  // Dividing by n and not n - 1 keeps the last shot from falling on the first: four stand a
  // quarter turn apart.
  for (int k = 0; k < n; k++) fire(room, from, polar(turned + TAU * k / n, speed), spec);
}
Shot &lob(Node &room, Vec2 from, Vec2 to, double secs, const ShotSpec &spec) {
  // The throw is reckoned with the fall of this same spec; with another fall it would miss to.
  return fire(room, from, lob_speed(to - from, secs, spec.fall), spec);
}

// The names an effect may have: all rows entered by the effects, and three that the code of Shot
// handles by name.
const Rows<WordList> words{{"shot_effect", [] {
                              std::vector<std::string> all = keys_of<ShotEffect>();
                              for (const char *own : {"burn", "freeze", "roll"}) all.emplace_back(own); // need no file
                              return all;
                            }}};
