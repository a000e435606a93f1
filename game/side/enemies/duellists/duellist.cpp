/*
 * Runs bouts with named opponents, from the first sight until they yield. A Challenger begins
 * once, by itself or when the player strikes first, and from then on keeps its health on the HUD
 * until it falls or leaves. A Duellist adds the turn of each frame: _behave() makes sure there is
 * a foe, begins the bout, lets duel() decide on the velocity and calls slide() last to move by it.
 * Gunfighter supplies a duel() that keeps its distance, searches for a lost foe and fires in
 * bursts. The sheet at the end draws them without a room.
 */
#include "game/side/enemies/duellists/duellist.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/particles.hpp"
#include "game/services/hud.hpp"
#include "game/services/records.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double BOLT_LIFE = 1.6, LOB_FALL = 900, DROPS = 160, SEEKS = 320, GIVES_UP = .8, DEEP = 250;
constexpr double FIRM = 280; // so far away shots push him no further: he would fight from out of the picture
constexpr Color SHELL = "#ffb060";
} // namespace

void Challenger::begin() {
  begun = true;
  began();
  hud.call(&Hud::set_boss, called, hp, max_hp);
}
// The bout begins before the blow is dealt, so _damage() already finds begun set and shows the new
// health.
void Challenger::take_hit(const Impact &hit) { // also by what came over a wall
  if (!begun && hit.from_player && foe()) begin();
  Creature::take_hit(hit);
}
void Challenger::_damage(double amount) {
  Creature::_damage(amount);
  if (!alive()) return clear_bar();
  if (begun) hud.call(&Hud::set_boss, called, hp, max_hp); // three may fight at once: it shows whom he struck last
}
// Compares names first, so that it doesn't wipe the bar of another who is still fighting.
void Challenger::clear_bar() const {
  for (Hud *h : hud)
    if (h->_boss_name == called) h->set_boss("", 0, 1);
}
void Challenger::leave() {
  clear_bar();
  Creature::leave();
}

void Duellist::enter() {
  no_champion = true;
  Creature::enter();
  PFX::light(*this, 40, color, .2);
  float_tag(*who.of ? format("%s, %s", {who.name, who.of}) : std::string(who.name), who.tint, 22);
}

// This and aim_at() dereference foe(), so ask only once it is known that there is one; _behave()
// checks that before it gets to duel().
bool Duellist::sees() { return near(520) && line_of_sight(*foe()); }
Vec2 Duellist::aim_at() const { return aim(pos, foe()->pos - Vec2{0, 4}, {double(direction), 0}); }

void Duellist::_behave() {
  if (!foe()) {
    uses_gravity ? brake(900) : steer({}, 4);
    return slide();
  }
  if (!begun && (!who.on_sight || sees())) begin();
  // Only a shove away from the foe is dropped; one toward him still counts.
  if (!near(FIRM) && _shoved.x * to_foe().x < 0) _shoved.x = 0;
  if (begun && level() && near(500)) level()->keep_in_view(Rect{pos - size / 2, size}.grow(12));
  _left -= dt;
  duel();
  slide();
}
// Spikes and lava hurt, but win no bout: he leaps out of them.
void Duellist::hazard_hurt(double amount) {
  // At most hp - 1 is passed on: with 5 health left, a tick of 10 becomes 4. He leaps only if the
  // cooldown has started in this call, which means that the tick really landed.
  bool rests = _hazard_cooldown > 0;
  Creature::hazard_hurt(min(amount, max(hp - 1, 0)));
  if (!rests && _hazard_cooldown > 0 && uses_gravity) velocity = {sign(to_foe().x) * 1.6 * speed, -440};
}
void Duellist::go(State s, double secs, Cue::Snd snd) {
  _state = s, _left = secs;
  if (snd.id) play({.snd = {snd}}, pos);
}

void Duellist::_death_fx() {
  PFX::sparkle(*parent(), pos, who.tint, 22, 18);
  PFX::sparkle(*parent(), pos - Vec2{0, 12}, {}, 10, 10);
}
void Duellist::_die() { // he yields
  died();
  free();
}

Shot &Duellist::shoot(Vec2 way, double speed, ShotSpec more) {
  // A field still at its default counts as not set, so the default colour or lifetime can't be
  // asked for on purpose.
  if (more.color == ShotSpec().color) more.color = who.bolt;
  if (more.lifetime == ShotSpec().lifetime) more.lifetime = BOLT_LIFE;
  return fire(pos + Vec2{0, -5} + way * 14, way * speed, more);
}
void Duellist::leap_walls(double want) {
  // Leaps only if the wall stands in the way he wants to go, which is when its normal points
  // against want.
  if (want && on_floor && on_wall && wall_normal.x * want < 0) velocity.y = -440;
}
double Duellist::room_width() const { return level() ? level()->level_size.x : 1024; }

// The sideways part is made positive because the figure is drawn facing right and the pen turns it
// round.
Vec2 Duellist::looks_at() const {
  if (!foe()) return {1, 0};
  Vec2 d = to_foe() - Vec2{0, 4};
  return aim({}, {abs(d.x), d.y});
}
Pose Duellist::pose() { return PERSON::pose(velocity, _t, on_floor, {}, direction); }
void Duellist::_draw_body(Pen &p) {
  Pen q = p;
  q.faces = 1;
  double floor = size.y / 2;
  q.pic(PIXEL::frame(pose(), PERSON::look(who.look)), {0, floor - 27});
  q.at = p.at + Vec2{0, floor - 15};
  gear(q);
}

void Gunfighter::duel() {
  if (!begun) return brake(900); // they haven't met
  Vec2 d = to_foe();
  bool clear = sees(), wades = in_liquid(feet());
  // Looks down from a point ahead, and reaches further if the foe is below: 100 px lower makes it
  // 160 + 100 = 260 under him. Ground beneath liquid counts only if he is wading already.
  auto firm = [&](double far, double up = 8) { // neither a well there nor a pond; down to him he jumps
    Vec2 from{pos.x + far, pos.y - up};
    auto ground = ray(from, from + Vec2{0, up + DROPS + max(d.y, 0)}, 1, {.skip = this});
    return ground && (wades || !in_liquid(ground->at - Vec2{0, 4}));
  };
  face();
  if (clear) {
    _seeks = 0;
    keep_range(150, 260, speed, 900);
  } else { // over his head, or with rock between them: up and down until they see each other
    // The direction is taken anew only at the start of a search or when the foe is over 320 px to
    // the side. Nearer than that he keeps to it, or he would turn on the spot under a foe
    // overhead.
    if (!_seeks || abs(d.x) > SEEKS) _seeks = direction, _held = 0;
    direction = _seeks;
    drive(velocity.y > DEEP ? 0 : _seeks * speed, 900); // down to the ground that he saw there
  }
  if (on_floor && velocity.x != 0 && !firm(24 * sign(velocity.x))) stop();
  if (!clear) {
    if (firm(90 * direction, 90)) leap_walls(direction);
    // Below a quarter of his speed he counts as stuck; after .8 s of it he tries the other way.
    _held = abs(velocity.x) < speed / 4 ? _held + dt : 0;
    if (_held > GIVES_UP) _seeks = -_seeks, _held = 0;
  }
  // Hops back from a foe closer than 110 px, but only if there is firm ground 90 px behind him.
  if ((_hop -= dt) <= 0 && clear && on_floor && abs(d.x) < 110 && firm(-90 * direction)) {
    _hop = 1.4;
    velocity = {-direction * speed * 1.6, -420};
  }
  _aiming = clear ? .5 : 0;
  _cooldown -= dt;
  if (clear && _cooldown <= 0 && !_burst.left) {
    // Each win shortens the pause: after two it is 1.3 s.
    _cooldown = 1.7 - .2 * double(GameState::rival_wins);
    _burst = {3};
  }
  // Stands outside the test for clear, so a burst once begun is fired to its end even if the foe
  // slips out of sight.
  if (_burst.due(dt, .14)) {
    shoot(aim_at().turned(rnd.real(-.06, .06)), 430);
    play({.snd = {{"blaster", -8, .8}}}, pos);
  }
}
Pose Gunfighter::pose() { return PERSON::pose(velocity, _t, on_floor, _aiming > 0 ? looks_at() : Vec2{}, direction); }
// Rising at half of LOB_FALL * secs brings the shell back to the height of the throw after secs.
// The sideways speed is capped at 320, so in 1 s a foe 400 px away is out of reach.
void Gunfighter::lob(double secs, const ShotSpec &more) {
  ShotSpec shell = more;
  shell.lifetime = BOLT_LIFE, shell.color = SHELL, shell.radius = 5, shell.fall = LOB_FALL;
  fire(at(10, -14), {clamp(to_foe().x / secs, -320, 320), -LOB_FALL * secs / 2}, shell);
}

// --- All of them, from the first look to the blow, beside the explorer

namespace {
const struct {
  const char *kind;
  std::vector<const char *> states;
} ALL[] = {{"rival", {"aim"}}, {"rival_ashe", {"aim"}}, {"vey_duel", {"dive"}}, {"garrow_spar", {"aim"}},
  {"first_warden", {"wind", "rise", "fall"}}, {"moot_shield", {"slam", "rush", "open"}}, {"moot_trapper", {}},
  {"moot_blade", {"guard", "tell", "cut", "rest"}}, {"pip_proving", {"aim"}}};
constexpr Vec2 CELL{70, 74};
// The explorer, three common poses and up to four states fill a row. A fifth state for one of them
// needs a larger number here.
constexpr int MOST = 8;

Image sheet() {
  std::vector<Image> rows;
  for (auto &[kind, states] : ALL)
    rows.push_back(contact::drawing({CELL.x * MOST, CELL.y}, 2, [&](Draw &d) {
      d.rect({0, CELL.y - 8, CELL.x * MOST, 8}, "#3a3e44");
      Look hero;
      hero.hero = true;
      d.pic(PIXEL::frame({}, hero), Vec2{CELL.x / 2, CELL.y - 23} + PIXEL::OFFSET);
      for (int i = 0; i < int(states.size()) + 3; i++) {
        auto c = make_creature(kind);
        Duellist &he = static_cast<Duellist &>(*c);
        // Called by hand, since he is never put into a scene.
        he._setup();
        he.direction = i == 1 ? -1 : 1;
        he._t = .4 + .1 * i, he._left = .2;
        // Column 0 stands, 1 runs to the left, 2 is in the air, and the rest show the listed
        // states. Those without gravity are never on the floor and are drawn 8 px higher.
        he.on_floor = he.uses_gravity && i != 2;
        if (i == 1) he.velocity.x = he.direction * he.speed;
        if (i == 2) he.velocity.y = -200;
        if (i > 2) he._state = states[size_t(i - 3)], he._aiming = .5;
        Pen p(d);
        p.dir = he.direction, p.faces = -1;
        p.at = {CELL.x * (i + 1.5), CELL.y - 8 - he.size.y / 2 - (he.on_floor ? 0 : 8)};
        he._draw_body(p);
      }
    }));
  return contact::column(rows);
}
const Rows<Contact> here{{"duellists", sheet}};
} // namespace
