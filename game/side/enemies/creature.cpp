#include "engine/render/recorded.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/game_state.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/saves.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/enemies/affix.hpp"
#include "game/side/enemies/harm.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/enemies/spacing.hpp"
#include "game/side/enemies/unseen.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/lasting.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/threshold.hpp"

namespace {
constexpr double SHOVE_SPEED = 230, SHOVE_DECAY = 1500, RECOIL_BACK = 40;
constexpr double NOTICE_REACH = 260, NOTICE_EVERY = .25;
constexpr double SIGHT_EVERY = .2;
constexpr double TELL_WINDOW = .45, TELL_REACH = 440, CHIME_GAP = .15;
constexpr double LEVEL_SHOTS = 22; // px over the floor: a standing explorer's fly a little lower, and ground is uneven
constexpr double EYES = 30, KNEE = 24; // px over its feet, as it lifts its head; so much higher it shoots at most
constexpr double GRAZES = 2;           // px: so close to an edge a shot would still strike it
constexpr double WIDE_GAP = 36;        // px between two shots, which then pass on both sides of him
constexpr double AT_HIM = .8;          // cosine: what flies farther off his direction isn't meant for him
constexpr double LOST_BELOW = 600, TURN_AGAIN = .25, GIVES_UP = .8;
constexpr double CRAMPED = 72, LOOKS_ABOUT = 1.2; // px from turn to turn; s that it then stands before it goes back
constexpr double FLICKER_HEARD = 400;
constexpr Vec2 HIM{18, 29};       // as he is drawn
constexpr double BESIDE = 4;      // px: so near it touches him
constexpr double APPEARS = .5;    // s in which who has just come into the room, or the picture, hurts nobody by touch
constexpr double HELD = .2;       // s without a free step: it was in ice, dazed or asleep
constexpr double WALKS_OVER = 2;  // s in which its touch hurts once: it has then gone past who stands still
constexpr double ANEW = .6;       // s without touching him, after which it comes again: a leap, a dive
constexpr int SHINES = 32;        // px
constexpr double TURNS_PAST = 20; // px from its middle
const Cue RAM{.snd = {{"impact", -2, .8}, {"land", -2, .6}}, .kick = .18};

double last_chime = -10; // one for the whole room

template <class T> void inherit(Or<T> &mine, const Or<T> &base) {
  if (!mine.set) mine = base;
}
template <class T> void inherit(T *&mine, T *base) {
  if (!mine) mine = base;
}
// Of each field what the base has, unless the row says it. One that is missing here does not compile.
template <class M> auto fields(M &m) {
  auto &[touch, speed, gravity, lift, tall, flies, notices, shoved, pixels, common, rooted, swoops, rushes, turns,
    cooldown, shines, sound, volley, rush, made, behave, draw, blocks, factor, struck, hurt, death, leap, land, tell,
    tell_at, happened, make] = m;
  return std::tie(touch, speed, gravity, lift, tall, flies, notices, shoved, pixels, common, rooted, swoops, rushes,
    turns, cooldown, shines, sound, volley, rush, made, behave, draw, blocks, factor, struck, hurt, death, leap, land,
    tell, tell_at, happened, make);
}
void inherit(Manner &mine, const Manner &base) {
  std::apply([&](auto &...m) { std::apply([&](auto &...b) { (inherit(m, b), ...); }, fields(base)); }, fields(mine));
}
} // namespace

const Kind *kind_of(std::string_view id) {
  static std::map<std::string, Kind, std::less<>> whole;
  if (auto it = whole.find(id); it != whole.end()) return &it->second;
  const Kind *row = ::row<Kind>(id);
  if (!row) return nullptr;
  Kind k = *row;
  if (k.rush && !k.rushes.set) k.rushes = true;
  for (const Kind *b = row->base; b; b = b->base) inherit(k, *b);
  return &whole.emplace(id, k).first->second;
}
std::unique_ptr<Creature> make_creature(std::string_view id) {
  const Kind *k = kind_of(id);
  if (!k) return nullptr;
  auto c = k->make ? k->make() : make<Creature>();
  c->kind = k;
  return c;
}
Creature *spawn(Node &room, std::string_view id, Vec2 at, const std::function<void(Creature &)> &fields) {
  auto c = make_creature(id);
  if (!c) return warn(format("no creature is called \"%s\"", {id})), nullptr;
  c->pos = at;
  if (fields) fields(*c);
  return &static_cast<Creature &>(room.add(std::move(c)));
}

Creature::Creature() {
  layer = 4;
  mask = 1 | THRESHOLD;
}

void Creature::_setup() {
  if (!kind) return;
  auto take = [](auto &field, const auto &row) {
    if (row.set) field = row.value;
  };
  max_hp = kind->max_hp, size = kind->size, color = kind->color;
  take(contact_damage, kind->contact_damage), take(speed, kind->speed);
  take(gravity, kind->gravity), take(bar_lift, kind->bar_lift), take(notices, kind->notices);
  take(can_shove, kind->can_shove), take(pixel_group, kind->pixel_group), take(swoops, kind->swoops);
  take(rushes, kind->rushes), take(turns_on_hit, kind->turns_on_hit), take(_cooldown, kind->cooldown);
  if (kind->flies.set) uses_gravity = !kind->flies;
  if (kind->no_champion) no_champion = true;
  if (kind->rush) _rush_cd = kind->rush->rest;
  if (kind->death_sound) death_sound = kind->death_sound;
  if (Color c = kind->shines; kind->shines.set) PFX::light(*this, SHINES, fade(c, 1), c.a).behind = true;
  if (kind->made) kind->made(*this);
}

void Creature::enter() {
  enemy.join(*this);
  _setup();
  max_hp *= GameState::ng_hp_mult() * GameState::danger_hp_mult();
  hp = max_hp;
  if (!boss()) roll_elite();
  double tall = max(size.y, kind ? double(kind->tall) : 0);
  if (uses_gravity) tall = max(tall, LEVEL_SHOTS); // or they would pass over all that is low
  reach_up(*this, tall);
}
void reach_up(Creature &c, double tall) {
  if (c.shapes.empty() || c.shapes[0].bounds().h != tall) c.resize(c.size.x, tall, {0, (c.size.y - tall) / 2});
}

std::string Creature::creature_id() const { return kind ? kind->key : ""; }
bool Creature::boss() const { return dynamic_cast<const Boss *>(this); }
Mover *Creature::foe() const { return player(); }
Vec2 Creature::to_foe() const { return foe() ? foe()->pos - pos : Vec2{}; }
// Who has just come in, or woken, and still stands there may look round: nobody comes for him yet but whom he hurts.
// Nor does anybody until he touches a key, or whoever has left his seat would die there again and again.
static bool looks_round(const Creature &c) {
  constexpr double MOMENT = 6, STIRS = 1.5 * TILE;
  Player *p = player();
  if (!p || c.boss()) return false;
  return p->idles() || (p->_room_t < MOMENT && distance(p->pos, p->spawn_point) < STIRS && c.hp >= c.max_hp);
}
bool answers(const Creature &c) {
  constexpr double MINDS = 3; // s
  return c.hp < c.max_hp && c._unhurt < MINDS;
}
bool unseen(const Creature &c) { return camera() && !camera()->seen().has(c.pos) && !answers(c); }
// Bosses show their signs at the picture's edge, and duellists mind their own distance.
static bool holds_back(const Creature &c) { return c.kind && c.kind->behave && !c.boss() && unseen(c); }
bool Creature::near(double reach) const { return foe() && distance(foe()->pos, pos) < reach && !looks_round(*this); }
bool Creature::line_of_sight(const Node &target) {
  if (&target == foe() && (looks_round(*this) || holds_back(*this))) return false;
  if (_los_t < 0 || _t - _los_t >= SIGHT_EVERY) {
    _los_t = _t;
    // Who stands on the floor looks over what is as high as a knee.
    Vec2 eyes{pos.x, min(pos.y, pos.y + size.y / 2 - EYES)};
    _los_ok = !ray(pos, target.pos, 1, {.skip = this}) ||
      (uses_gravity && !boss() && !ray(pos, eyes, 1, {.skip = this}) &&
        !ray(eyes, target.pos - Vec2{0, 8}, 1, {.skip = this}));
  }
  return _los_ok;
}
bool Creature::ground_below(double x, double reach) const {
  Vec2 from{x, pos.y - 8};
  return !in_tree() || ray(from, from + Vec2{0, reach}, 1, {.skip = this});
}

void Creature::step(double delta) {
  dt = delta;
  pixel_upkeep();
  if (_corpse >= 0)
    corpse_step();
  else
    live();
}

void Creature::live() {
  _t += dt;
  _bar_t = max(_bar_t - dt, 0);
  _flash -= dt, _unhurt += dt;
  _hit_recoil = toward(_hit_recoil, {}, RECOIL_BACK * dt);
  _hazard_cooldown -= dt;
  if (!_asleep) elite_step();
  if (freed()) return;
  if (now.steps % 30 == 0 && !boss() && level() && level()->level_size.y > 0 &&
    pos.y > level()->level_size.y + LOST_BELOW)
    return free();
  if (endure()) return;
  if (_beat <= -1) return void(_beat += 1 + quickened()); // slowed: it misses this step
  auto fall = [this] {
    if (uses_gravity) velocity.y = min(velocity.y + gravity * dt, FALL_MOST);
  };
  fall();
  if (_reel > 0) {
    _reel -= dt;
    velocity.x = 0;
    if (!uses_gravity) velocity.y = 0;
    slide();
  } else {
    _behave();
    _beat += quickened();
    if (_beat >= 1 && !is_frozen() && hp > 0 && !freed())
      _beat--, fall(), _behave(); // it leaps as high and as far as ever, only quicker
  }
  if (freed() || hp <= 0) return;
  if ((uses_gravity ? abs(velocity.x) : velocity.length()) > 5) _walks_about = true;
  shove_slide();
  notice();
  chime();
  contact();
}

void Creature::_behave() { kind && kind->behave ? kind->behave(*this) : slide(); }

bool Creature::guards(const Impact &hit, double steep) const {
  return !hit.charged && sign(hit.velocity.x) == -direction && hit.velocity.y <= steep * abs(hit.velocity.x);
}

// Being pushed. Who is rooted to the spot never is.
bool Creature::movable() const { return !boss() && can_shove && _walks_about && !is_frozen() && !_untouchable; }
void Creature::_take_shove(Vec2 push, bool charged) {
  if (!movable()) return;
  _shoved = push * (SHOVE_SPEED * (charged ? 2 : 1) / weight());
  if (charged) _reel = .3 / weight();
}
void Creature::shove_slide() {
  if (_shoved == Vec2{}) return;
  Vec2 by = _shoved * dt;
  _shoved = toward(_shoved, {}, SHOVE_DECAY * dt);
  if (uses_gravity) {
    by.y = 0;
    if (on_floor && fits({0, 6 + abs(by.x)}, pos + by)) return; // not over a ledge
  }
  if (auto hit = shift(by)) _shoved = _shoved - hit->normal * dot(_shoved, hit->normal);
}

void Creature::untouchable(bool yes) {
  if (yes == _untouchable) return;
  _untouchable = yes;
  if (yes) _touch = contact_damage;
  contact_damage = yes ? 0 : _touch;
  take_layer();
}
void Creature::take_layer() {
  layer = _untouchable ? 0 : is_frozen() && !boss() ? 1 | 4 : 4;
  if (Player *p = player(); layer & 1 && p && !p->fits({}, p->pos)) layer = 4; // nobody freezes in with it
}

bool Creature::happened(State what, Vec2 at, double reach, double damage) {
  return kind && kind->happened && kind->happened(*this, what, at, reach, damage);
}
// A blast reaches a body, or a part of it that is far from its middle: a long neck's head, a wyrm's tail.
static bool within(const Creature &c, Vec2 at, double reach) {
  if (distance(c.pos, at) < reach + .4 * max(c.size.x, c.size.y)) return true;
  auto all = limbs(c);
  return std::any_of(all.begin(), all.end(), [&](const Limb &l) { return distance(l.box.centre(), at) < reach; });
}
void tell_creatures(State what, Vec2 at, double reach, double damage) {
  for (Creature *c : enemy)
    if (!c->happened(what, at, reach, damage) && damage > 0 && c->reachable() && within(*c, at, reach))
      lose(*c, damage);
}

void Creature::notice() {
  if (_alert > 0) _alert = max(_alert - dt, 0);
  if (_alert >= 0 || boss() || !notices || !contact_damage) return;
  if (!due(_alert_look, dt, NOTICE_EVERY) || !near(NOTICE_REACH) || ray(pos, foe()->pos, 1, {.skip = this})) return;
  _alert = NOTICE_TIME;
  _hit_recoil = {0, -3};
}

// An attack that is coming shows, and is heard.
double Creature::_tell_from(double cooldown, double reach, double window) const {
  return near(reach) && cooldown < window ? clamp(1 - cooldown / window, 0, 1) : 0;
}
double Creature::_tell_k() {
  if (kind && kind->tell) return kind->tell(*this);
  return hp > 0 && _cooldown > 0 ? _tell_from(_cooldown, TELL_REACH, TELL_WINDOW) : 0;
}
Vec2 Creature::_tell_at() {
  if (kind && kind->tell_at) return kind->tell_at(*this);
  return std::isnan(_cooldown) ? Vec2{} : round({direction * size.x * .35, -size.y * .2});
}
void Creature::chime() {
  bool on = _tell_k() > 0;
  if (on && !_tell_was && !boss() && now.real - last_chime > CHIME_GAP) {
    Audio::play("charge_up", -16, 1.7);
    last_chime = now.real;
  }
  _tell_was = on;
}

// His body against ours, a little smaller. A boss's large box is round above, and in the air below, too; and nobody is
// hurt where it shows nothing: before a horse that rears, beside a walker's legs.
static bool meets(const Creature &c, const Player &him) {
  double tall = c.size.y; // or less: some draw themselves in
  if (!c.boss() && !c.shapes.empty()) tall = min(tall, c.shapes[0].bounds().h);
  Vec2 scale = c.world_scale(), half = Vec2{max(c.size.x - 4, 8), max(tall - 4, 8)} * scale * .5,
       to = him.pos - c.pos - Vec2{0, (c.size.y - tall) / 2} * scale,
       gap{max(abs(to.x) - 10, 0), max(abs(to.y) - 15, 0)};
  if (gap.x >= half.x || gap.y >= half.y) return false;
  if (!c.boss()) return true;
  return ((to.y > 0 && c.on_floor) || (gap / half).length() < 1) &&
    shown_in(c, Rect(him.pos - HIM / 2, HIM).grow(BESIDE));
}

// Touching the explorer.
namespace {
struct Beheld {
  double since = 0, free = 0; // its age as it came into the picture; as it was last free to act
};
struct Touched {
  double at = -WALKS_OVER, met = 0; // its age as it hurt him, as it was last on him
};
} // namespace
void Creature::contact() {
  Player *p = player();
  Beheld &seen = own<Beheld>();
  // Whoever falls from high up would land on it before he could see it, and ice bursts under whoever stands on it.
  bool held = _t - std::exchange(seen.free, _t) > HELD;
  if (held || (camera() && !camera()->seen().has(pos))) seen.since = _t;
  if (!p || !meets(*this, *p)) return;
  if (p->is_cannonball() && !_untouchable) {
    if (now.game - _cannon_t < .8 && _cannon_t >= 0) return;
    _cannon_t = now.game;
    play(RAM, pos);
    PFX::sparks(*parent(), pos, "#ffd890", unit(p->velocity), 10, 260, 90);
    if (!boss()) _take_shove(unit(unit(p->velocity) * 420 + Vec2{0, -160}) * 1.6, true);
    return _damage(boss() ? 3 : 6);
  }
  if (!contact_damage || (!boss() && (p->idles() || _t - seen.since < APPEARS))) return;
  Touched &last = own<Touched>();
  if (_t - std::exchange(last.met, _t) > ANEW) last.at = -WALKS_OVER;
  if (!boss() && _t - last.at < WALKS_OVER) return;
  bool open = p->_invulnerable <= 0;
  p->hurt(contact_damage + thorns(*this), pos);
  if (!open || p->_invulnerable <= 0) return; // it did not land
  last.at = _t;
  ask(&PlayerExtra::touched, *p, *this);
  if (hp <= 0) return;
  ask(&Affix::touched, *this);
  int away = sign(pos.x - p->pos.x);
  _take_shove({1.3 * (away ? away : -direction), 0}, false);
}

// Moves.
void Creature::face() { // who is right over or under it doesn't have it turn to and fro
  if (double x = to_foe().x; abs(x) > min(size.x / 2, TURNS_PAST)) direction = sign(x);
}
static bool belt_ahead(const Creature &c, Vec2 toe, double v) { // that it can't walk against
  auto there = bodies(Shape::box(12, 12), toe, 1, &c);
  return std::any_of(there.begin(), there.end(), [&](Body *b) { return -b->belt.x * c.direction > v; });
}
// On a hillside the ground ahead lies lower the wider the body is, and is no ledge.
bool Creature::ledge_ahead(double drop) const {
  Vec2 half = size / 2 * scale, toe = pos + Vec2{direction * (half.x + 2), 0}, mid = (pos + toe) / 2;
  if (belt_ahead(*this, toe + Vec2{0, half.y}, max(speed, abs(velocity.x)))) return true;
  // On a slope its front is in the air, the more so the longer it is.
  double falls = on_floor ? max(floor_normal.x * direction / -floor_normal.y, 0) : 0, gap = 0;
  if (auto ground = ray(mid, mid + Vec2{0, half.y + drop}, 1, {.skip = this})) gap = ground->at.y - pos.y - half.y;
  return !ray(toe, toe + Vec2{0, half.y + drop + 2 * max(half.x * falls, gap)}, 1, {.skip = this});
}
// Where somebody stands and talks, or looks round, no common animal walks about.
static bool people_ahead(const Creature &c) {
  constexpr Vec2 SHY{90, 48};
  auto ahead = [&](const Node &n) {
    Vec2 d = n.pos - c.pos;
    return d.x * c.direction > 0 && abs(d.x) < SHY.x && abs(d.y) < SHY.y;
  };
  if (c.elite()) return false;
  for (Npc *n : npcs)
    if (ahead(*n)) return true;
  return looks_round(c) && ahead(*player());
}
void Creature::patrol(double v) {
  struct Turn {
    double x = INFINITY;
  };
  _turned -= dt;
  bool ends = blocked() || (on_floor && ledge_ahead()) || people_ahead(*this);
  if ((ends && _turned <= 0) || _turned < -GIVES_UP) {
    direction = -direction, _turned = TURN_AGAIN;
    ends = on_floor && ledge_ahead();
    if (abs(std::exchange(own<Turn>().x, pos.x) - pos.x) < CRAMPED && !hurries()) _turned += LOOKS_ABOUT;
  }
  const Creature *leads = right_before(*this, .7 * size.x); // whom it would walk in step with
  bool waits = leads && leads->direction == direction && abs(leads->velocity.x) > 5;
  bool stands = ends || waits || _turned > TURN_AGAIN; // there may be no room to walk at all
  velocity.x = stands ? 0 : direction * v;
  double from = pos.x;
  slide();
  if (_turned < 0) _turned = min(_turned + 3 * (pos.x - from) * direction / max(v, 1), 0); // a belt may hold it up
}
void Creature::keep_range(double near, double far, double v, double a) {
  double dx = to_foe().x;
  drive(abs(dx) < near ? -sign(dx) * v : abs(dx) > far ? sign(dx) * v : 0, a);
}
void Creature::steer(Vec2 want, double rate) { velocity = mix(velocity, want, min(rate * dt, 1)); }
void Creature::hover(Vec2 to, double v, double rate) { steer(distance(pos, to) > 4 ? aim(pos, to) * v : Vec2{}, rate); }
bool Creature::chance(double per_second) const { return rnd.real() < per_second * dt; }
void Creature::volley(const Volley &v) {
  stop();
  slide();
  _cooldown -= dt;
  if (!foe()) return;
  if (v.faces == Volley::HIM) face();
  if (!near(v.range) || !(v.blind ? !unseen(*this) : line_of_sight(*foe()))) {
    _cooldown = max(_cooldown, .5);
    return;
  }
  if (v.faces == Volley::HIM_IN_SIGHT) face();
  if (_cooldown > 0) return;
  _cooldown = v.reload;
  shoot(v);
}

// It comes back wherever it has drifted to, also into him: then he has a moment to get away.
struct Returned {
  int touch = 0; // its contact damage, until it hurts again
};
const Flicker &flicker(Creature &c, double solid, double gone, double pitch) {
  Flicker &f = c.own<Flicker>();
  int &touch = c.own<Returned>().touch;
  if (f.left < 0) f.left = rnd.real(1, solid); // or a pack would fade as one
  if (touch && f.left < solid - APPEARS) c.contact_damage = std::exchange(touch, 0);
  if ((f.left -= c.dt) > 0) return f;
  c.untouchable(!c.untouchable());
  f.left = c.untouchable() ? gone : solid;
  if (!c.untouchable()) touch = std::exchange(c.contact_damage, 0);
  if (c.near(FLICKER_HEARD)) play({.snd = {{c.untouchable() ? "teleport_out" : "teleport_in", -16, pitch}}}, c.pos);
  return f;
}

// Shots.

// Over what lies knee-high between it and the explorer, if it aims at him.
static Vec2 over_knee(const Creature &c, Vec2 from, Vec2 v, const ShotSpec &s) {
  if (!c.uses_gravity || c.boss() || !c.foe() || s.fall > 0 || s.ghost || s.hug || v == Vec2{}) return from;
  Vec2 to = c.foe()->pos - from;
  if (dot(unit(v), unit(to)) < AT_HIM) return from; // a fan keeps together, also where it strikes the ground before him
  for (double up = 0; up <= KNEE && !ray(from, from - Vec2{0, up + s.radius}, 1, {.skip = &c}); up += 4)
    if (Vec2 rim = from - Vec2{0, up - s.radius - GRAZES}; !ray(rim, rim + to, 1, {.skip = &c}))
      return from - Vec2{0, up};
  return from;
}
// What it lobs at him would end on a low roof, or on a ledge between them: then it throws flatter, or higher.
static Vec2 past_rock(const Creature &c, Vec2 from, Vec2 v, const ShotSpec &s) {
  Vec2 to = c.to_foe() + c.pos - from;
  if (s.fall <= 0 || v.y >= 0 || c.boss() || !c.foe() || v.x * to.x <= 0) return v;
  auto place = [&](Vec2 v, double t) { return v * t + Vec2{0, s.fall * t * t / 2}; };
  double secs = to.x / v.x;
  Vec2 end = place(v, secs);
  if (distance(end, to) > 2 * TILE) return v; // it isn't meant for him
  auto meets = [&](Vec2 thrown, double secs) -> std::optional<Touch> {
    constexpr int PARTS = 10;
    Vec2 at = from;
    for (int i = 1; i < PARTS; i++) { // the last one ends on him, or on his ground
      Vec2 next = from + place(thrown, secs * i / PARTS);
      for (double side : {-s.radius, s.radius})
        if (auto hit = ray(at + Vec2{0, side}, next + Vec2{0, side}, 1, {.skip = &c})) return hit;
      at = next;
    }
    return {};
  };
  constexpr double TRIED[] = {1, .85, .7, .55, .4, 1.2, 1.4, 1.7};
  for (double part : TRIED) {
    Vec2 way = lob_speed(end, part * secs, s.fall);
    if (part * secs < s.lifetime && !meets(way, part * secs)) return way;
  }
  for (double part : TRIED) { // at least not against the roof
    Vec2 way = lob_speed(end, part * secs, s.fall);
    if (auto hit = meets(way, part * secs); !hit || hit->normal.y < .3) return way;
  }
  return v;
}
Shot &Creature::fire(Vec2 from, Vec2 v, ShotSpec spec) {
  spec.from_player = false;
  spec.always_flies |= answers(*this);
  from = over_knee(*this, from, v, spec);
  v = past_rock(*this, from, v, spec);
  if (v.length() > 1 && _hit_recoil.length() < 3) _hit_recoil = _hit_recoil - unit(v) * 1.5;
  return ::fire(*parent(), from, v, spec);
}
void Creature::fan(Vec2 from, Vec2 aim, int n, double gap, double speed, const ShotSpec &spec) {
  for (int k = 0; k < n; k++) fire(from, aim.turned((k - (n - 1) / 2.) * gap) * speed, spec);
}
void Creature::shoot(const Volley &v) {
  Vec2 from = at(v.at.x, v.at.y), to = foe() ? foe()->pos + v.mark * Vec2{1. * direction, 1} - from : Vec2{};
  Vec2 aim = ::aim({}, to, {double(direction), 0});
  // Far off he stands in the gap of an even fan. Now and then one of its shots is meant for him.
  if (v.n % 2 == 0 && v.fan * to.length() > WIDE_GAP && rnd.chance(.5)) aim = aim.turned(v.fan / 2 * rnd.pick({-1, 1}));
  ShotSpec shot = v.shot;
  for (int k = 0; k < v.n; k++) {
    double side = k - (v.n - 1) / 2.;
    Vec2 way =
      v.way ? v.way(*this, to, k) : aim.turned(side * v.fan + rnd.real(-v.loose, v.loose)) * (v.speed + k * v.more);
    shot.radius = v.shot.radius + k * v.larger;
    fire(from + Vec2{side * v.apart, 0}, way, shot);
  }
  if (v.snd.id) play({.snd = {v.snd}}, pos);
}
void Creature::fire_ring(int n, double speed, const ShotSpec &spec, double turned) {
  for (int k = 0; k < n; k++) fire(pos, polar(turned + TAU * k / n, speed), spec);
}
