/*
 * Builds, runs and draws the great enemies of space and their parts. An arena in a system's data,
 * or the "boss" word, goes through add_space_boss, which ties a registered row to its data entry.
 * The boss then sleeps until the ship comes near or strikes it; from there step() sets foe, way,
 * far and clock, lets the derived fight() choose states with go() and then(), moves, and places
 * the parts. Parts are siblings of the boss in the sector, and they hand their hits back to it,
 * where factor() decides what counts.
 */
#include "game/space/bosses/boss.hpp"
#include "engine/app.hpp"
#include "game/fx/boss_cards.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/leads.hpp"
#include "game/services/planes.hpp"
#include "game/services/toast_now.hpp"
#include "game/space/sector.hpp"
#include "game/space/space_hud.hpp"

namespace {
constexpr double NOTICES = 1300, LEASH = 2400, PULLED_HOME = 200; // pixels; px/s each second
// Wider than NOTICES, so a ship at the border of its sight doesn't start and stop the fight again
// and again.
constexpr double FLED = 2600;                                     // whoever is farther off sees no bar,
constexpr double HOMEWARD = 150;                                  // and it flies home: px/s
constexpr Vec2 SHOWN{820, 420};                                   // so far from the ship it is in the picture,
constexpr double HURRIES = 100;                                   // and so much faster it comes back into it: px/s
constexpr double FIRST_LINE = 2.6, NEXT_LINE = 3.2;               // seconds
constexpr double DRIFTS = 40, LOST = 60;                          // px/s each second that it slows down
// Seconds without a blow until the shield mends, points it then gains each second, and the size of
// the bubble drawn when it holds.
constexpr double SHIELD_WAIT = 4, SHIELD_REGEN = 20, BUBBLE = 118;
constexpr double FLASH = .06, FLASH_REST = .27; // seconds
constexpr double RINGS_EVERY = .1, SEEKS = 650, ESCORT_HOME = 1400, WING = 260;
constexpr Color RIM = "#a83020", SPARK = "#ffb040", CHIP = "#8a8a94", FIRE = "#ffb347", SHIELD{.85, .85, 1};

// Leaves the sector without a boss if none is named, if the required flag isn't set yet, or if a
// boss that comes once is already beaten.
void add_arena(Sector &s) {
  const Value &arena = s.system["arena"];
  std::string id = arena("boss", ""), needs = arena("requires", "");
  if (id.empty() || (!needs.empty() && !GameState::flags.has(needs))) return;
  if (arena("once", false) && GameState::space_boss_beaten(id)) return;
  s.boss = add_space_boss(s, id, arena("pos", Vec2()));
}
const Rows<SpaceBuild> here{{"arena", SpaceStage::FOES, add_arena}};

const Rows<Word> words{
  {"boss", "KEY", "this great one is ahead of the ship", [](const std::string &key) -> std::string {
     Sector *s = sector();
     if (!s || !s->ship) return "nobody flies";
     if (SpaceBoss *old = as<SpaceBoss>(s->boss.get())) {
       // The parts are children of the sector, not of the boss, so freeing the boss alone would
       // leave them behind with a pointer to it.
       for (BossPart *p : old->parts) p->free();
       old->free();
     }
     PlayerShip &p = *s->ship.get();
     s->boss = add_space_boss(*s, key, p.pos + polar(p.turn, 600));
     return s->boss ? "" : "there is no such boss";
   }}};
} // namespace

// Hit test by pixel: the offset from the middle becomes a place in the picture, and more than half
// opaque counts. In a 40 by 40 picture an offset of (0, 0) reads pixel (20, 20). The offset isn't
// turned, as the picture is already painted for its heading.
static bool painted(const Heading &h, Vec2 from_middle) {
  if (!h.tex) return false;
  Vec2 px = from_middle + h.tex.size() / 2;
  return Rect({}, h.tex.size()).has(px) && h.tex.image().get(int(px.x), int(px.y)).a > 128;
}

SpaceBoss *add_space_boss(Node &space, std::string_view key, Vec2 at) {
  const SpaceBossRow *r = row<SpaceBossRow>(key);
  if (!r) return error(format("Unknown space boss %s", {std::string(key)})), nullptr;
  auto boss = r->make();
  // Sheet, entry and home must be set before the node is added: enter() and settle() read them.
  // The space owns the boss; the caller gets a plain pointer.
  boss->sheet = r->sheet;
  boss->entry = GameState::data("galaxy")["space_bosses"][key];
  boss->pos = boss->home = at;
  return &static_cast<SpaceBoss &>(space.add(std::unique_ptr<Node>(std::move(boss))));
}

// --- Parts

void BossPart::enter() {
  z = -1;
  moves = shows_hits = true;
  shapes = {Shape::circle(radius)};
  reshape();
  foes.join(*this);
}
void BossPart::take_damage(double amount, const std::string &source, Vec2 at) {
  // Its own side can't hurt it. The boss does the reckoning, since a part without hit points
  // passes the blow on to the hull.
  if (source != faction) boss->part_hit(*this, amount, at);
}
std::string BossPart::known_as() const { return boss->known_as(); }
bool BossPart::yields() { return boss->heeds() && boss->factor(this) > 0; }
// Fingers and spikes reach beyond its circle. What only covers the hull stays as narrow as that.
bool BossPart::drawn_at(Vec2 at) const { return max_hp > 0 && !broken && painted(_last, at - pos); }
// The part stays in the sector and in the boss's list, so indexes hold and restore() can bring it
// back. Without a layer and outside the group of foes it is no longer a target.
void BossPart::break_off() {
  broken = true;
  layer = 0;
  foes.leave(*this);
}
void BossPart::restore() {
  broken = false;
  hp = max_hp;
  layer = FOE;
  foes.join(*this);
}
void BossPart::draw(Draw &d) {
  Pen p(d);
  if (Heading h = boss->look(*this); h.tex) _last = h; // or it would be gone while the next picture is painted
  p.flash = flash > 0 && !broken;
  if (_last.tex) p.pic(_last.tex);
  p.flash = false;
  boss->draw_glow(p, *this);
}

// --- The boss

bool SpaceBoss::heeds() const { return far < (engaged && !astray(pos + way) ? FLED : NOTICES); }
bool SpaceBoss::astray(Vec2 at) const { return distance(at, home) > LEASH; }

void SpaceBoss::enter() {
  foes.join(*this);
  faction = entry("faction", "rustfang");
  z = -1;
  moves = shows_hits = true;
  turn = sheet->turn;
  hull = max_hull = entry("hull", 1000.);
  shield = max_shield = entry("shield", 0.);
  shapes = {sheet->box.w > 0 ? Shape::box(sheet->box.w, sheet->box.h, sheet->box.centre()) : Shape::circle(radius())};
  reshape();
  // Whatever follows is for bosses with jets; setup that all of them need belongs above this.
  if (sheet->jets.empty()) return;
  Emit plume{.tex = "px2",
    .amount = 14 * int(sheet->jets.size()),
    .lifetime = .32,
    .local = true,
    .points = sheet->jets,
    .dir = {-1, 0},
    .spread = 8,
    .speed = {80, 140},
    .colors = {"#fff0b0", "#ffb040", "#d8501a", {"#5a2a1a", .5}},
    .z = -1};
  if (sheet->cold) plume.colors = {"#e0f6ff", "#7fb8ff", "#3a6ad8", {"#2a3a8a", .5}};
  PFX::emitter(*this, {}, plume);
}

void SpaceBoss::settle() {
  // Without a part_hull key the parts get 0 hit points: they never break, and part_hit sends their
  // blows to the hull.
  double hp = sheet->part_hull ? entry(sheet->part_hull, sheet->part_hp) : 0;
  for (double r : sheet->parts)
    parts.push_back(&parent()->add<BossPart>([&](BossPart &p) {
      p.boss = this;
      // Read before push_back adds this part, so the first gets 0.
      p.index = int(parts.size());
      p.radius = r;
      p.hp = p.max_hp = hp;
      p.faction = faction;
      p.wait = rnd.real(.5, 1.5);
      p.pos = pos;
      place(p);
    }));
  if (!sheet->parts_below) return;
  const auto &all = parent()->children();
  // Looked up before any part is moved, since moving them changes the order of the children.
  int below = int(std::find(all.begin(), all.end(), this) - all.begin());
  for (BossPart *p : parts) parent()->place_child(*p, below);
}

void SpaceBoss::place_parts() {
  for (BossPart *p : parts) {
    place(*p);
    p->velocity = velocity; // whoever shoots at it aims by this
  }
}

// Negative hit points count as 0, so a part's overkill doesn't eat into the rest. With parts
// counted, a hull of 500 out of 1000, one whole part of 100 and one broken give 600 / 1200 = .5.
// The floor of 1 avoids a division by zero.
double SpaceBoss::health() const {
  double now = max(hull, 0), all = max_hull;
  if (sheet->bar_counts_parts)
    for (BossPart *p : parts) now += max(p->hp, 0), all += p->max_hp;
  return clamp(now / max(all, 1), 0, 1);
}

void SpaceBoss::step(double step) {
  if (dying) return;
  dt = step;
  t += dt;
  // These run on below zero on purpose: light_up() measures the rest between two flashes by how
  // far below it is.
  _flash -= dt, _ring -= dt, _line_wait -= dt;
  _glow = max(_glow - 2 * dt, 0);
  if (_line_wait <= 0 && !_lines.empty()) {
    std::string text = _lines.front();
    _lines.erase(_lines.begin());
    _line_wait = NEXT_LINE;
    toast_now(text);
  }
  // Fetched anew in each step and null once the ship is dead, so fight() and its helpers may use
  // foe unchecked, but nothing outside the fight may.
  foe = player_ship();
  if (foe && foe->dead) foe = nullptr;
  way = foe ? foe->pos - pos : Vec2{};
  far = way.length();
  if (!engaged && foe && far < NOTICES) wake();
  if (!engaged) {
    velocity = toward(velocity, {}, DRIFTS * dt);
    return place_parts();
  }

  bool near = heeds();
  if (near) clock += dt; // the fight waits for him: all that fell due would come at once
  // Unlike clock, this runs on while the ship is away, so a state can run out before the fight
  // resumes.
  _state_time -= dt;
  part = health();
  hurt = part < .5;
  // True only when near changes: the old _fled equals the new near just as the ship leaves or
  // returns. In the first step of a fight both differ, so the music that wake() began isn't
  // started again.
  if (foe && std::exchange(_fled, !near) == near) // its music is left behind, too
    Audio::music(near ? entry("music", "boss_space") : GameState::system()("music", ""), 3, true);
  // The red rim at the edge of the screen: none while the ship is away, faint down to 35 % health,
  // and below that a pulse that is strong for .25 of every .8 seconds.
  double edge = !near ? 0 : part >= .35 ? .1 : mod(t, .8) < .25 ? .24 : .12;
  screen_grade.call(&ScreenGrade::set_edge, RIM, edge, "boss");
  if (!foe && _state_time <= 0) _state = ""; // its last blow doesn't hang in the air
  if (!foe)
    velocity = toward(velocity, {}, LOST * dt);
  else if (near)
    fight();
  else
    velocity = toward(velocity, aim(pos, home) * min(distance(pos, home), HOMEWARD), PULLED_HOME * dt);
  if (dying) return; // by its own doing: a ram against a ship that throws blows back

  // Any blow that reaches the shield starts the wait of 4 seconds anew. After it, 20 points a
  // second: 100 lost points take 5 seconds.
  if (max_shield > 0 && (_shield_wait -= dt) <= 0) shield = min(shield + SHIELD_REGEN * dt, max_shield);
  // Comes on top of whatever speed fight() chose, so no attack carries it away from its arena for
  // long.
  if (astray(pos)) velocity += aim(pos, home) * PULLED_HOME * dt;
  pos += velocity * dt;
  // After the boss has moved, or the parts would trail one step behind it.
  place_parts();
  speak();
  // A shield of -1 tells the bar that this boss has none.
  if (SpaceHud *h = near ? space_hud() : nullptr)
    h->boss_bar(name(), health(), max_shield > 0 ? shield / max_shield : -1);
}

// Callers check engaged first; a second call would repeat the card, the music and the log.
void SpaceBoss::wake() {
  engaged = true;
  play({.snd = {{"thunder", -3, .6}}, .kick = .35, .flash = {.4, "#ffd0b0"}}, {}); // from as far as it notices him
  Audio::music(entry("music", "boss_space"), .8);
  std::string title = entry("title", "");
  boss_intro(name() + (title.empty() ? "" : ", " + title), entry("color", sheet->color)).plane =
    Plane::SERVICES - 1; // a map that opens lies over it
  log(format("%s - %s", {name(), title}));
  _line_wait = FIRST_LINE;
  speak();
}

// --- Words

void SpaceBoss::speak() {
  double now = health();
  const Value all = GameState::value_now(entry, "lines");
  for (size_t i = 0; i < all.size(); i++) {
    double from = all.at(i).at(0)(1.);
    if ((from < now && from < .99) || std::find(_said.begin(), _said.end(), i) != _said.end()) continue;
    _said.push_back(i);
    _lines.push_back(all.at(i).at(1)(""));
  }
}
void SpaceBoss::say_next(const std::string &text) { _lines.insert(_lines.begin(), text); }
// Goes to the front and clears the wait, so it shows in the next step. Of two calls in one step
// the later text comes first.
void SpaceBoss::say(const std::string &text) {
  say_next(text);
  _line_wait = 0;
}

// --- Blows that it takes

// White for a moment, and then itself for longer: under a fleet's fire one would see nothing else.
static void light_up(double &flash) {
  // From .06 down to -.27 is .33 seconds, so steady fire gives about three flashes a second.
  if (flash <= -FLASH_REST) flash = FLASH;
}

void SpaceBoss::rings(Vec2 at) {
  if (_ring > 0) return;
  _ring = RINGS_EVERY;
  play({.snd = {{"plink", -6, {.9, 1.1}}}, .boom = {6, "#e8ecf4"}}, at);
}

// The factor comes first, then the shield, then the hull: 80 at a factor of .5 is 40, a shield of
// 30 takes 30, and the hull loses 10. A factor of 0 ends it before the shield's wait is touched.
void SpaceBoss::take_damage(double amount, const std::string &source, Vec2 at) {
  if (source == faction || dying) return;
  if (!engaged) wake();
  double k = factor(nullptr);
  if (k < 1) rings(at);
  if (k <= 0) return held_off();
  amount *= k;
  if (max_shield > 0) {
    _shield_wait = SHIELD_WAIT;
    if (double held = min(shield, amount); held > 0) shield -= held, amount -= held, _glow = 1;
  }
  if (amount <= 0) return play({.snd = {{"enemy_hit", -6, 1.2}}}, at);
  hull -= amount;
  light_up(_flash);
  play({.snd = {{"enemy_hit", -3, .6}}}, at);
  PFX::sparks(*parent(), at, SPARK, ::aim(pos, at), 8, 170, 70);
  PFX::debris(*parent(), at, CHIP, 3, 90, 0);
  if (hull <= 0) die();
}

// While it has parts to break, a shot at one of them must get past its hull.
bool SpaceBoss::drawn_at(Vec2 at) const { return !(sheet->part_hull && standing()) && painted(_last, at - pos); }

void SpaceBoss::part_hit(BossPart &p, double amount, Vec2 at) {
  if (dying || p.broken) return;
  if (!engaged) wake();
  double k = factor(&p);
  if (k < 1) rings(at);
  if (k <= 0) return held_off();
  // Passed on unscaled, because take_damage applies the hull's own factor. The empty source keeps
  // it from being taken for friendly fire.
  if (p.max_hp <= 0) return take_damage(amount, "", at); // it only makes the hull longer
  p.hp -= amount * k;
  light_up(p.flash);
  PFX::sparks(*parent(), at, SPARK, ::aim(p.pos, at), 6, 150, 70);
  play({.snd = {{"enemy_hit", -3, .8}}}, at);
  if (p.hp > 0) return;
  p.break_off();
  // By the fight's clock, which regrow() compares with; it must be set before broke(), which may
  // already look at it.
  p.fell = clock;
  PFX::debris(*parent(), p.pos, CHIP, 14, 180, 0, true);
  PFX::smoke(*parent(), p.pos, "#4a4248", 6, 30);
  play({.snd = {{"enemy_death", 0, .7}, {"explosion", -4, .9}}, .boom = {60, FIRE}, .kick = .3, .stop = .05}, p.pos);
  broke(p);
}

// --- Words of the fights

void SpaceBoss::go(State s, double secs, Cue::Snd snd) {
  _state = s;
  _state_time = secs;
  _struck = false;
  if (snd.id) play({.snd = {snd}}, pos);
}
// Answers true only in the step that changes the state, so a fight can hang on it what should
// happen once.
bool SpaceBoss::then(State s, double secs, Cue::Snd snd) {
  if (_state_time > 0) return false;
  return go(s, secs, snd), true;
}
// Between least and the outer limit it aims to stand still. With most = 500, speed = 120 and the
// ship 480 straight below, the limit is the picture's 420, and it comes at 120 + 60 = 180 px/s.
void SpaceBoss::keep(double most, double speed, double least, double back, double pull) {
  double v = far > min(most, in_picture()) ? speed + hurry() : far < least ? -back : 0;
  if (hurry() > 0 || velocity.length() > speed) pull = HURRIES; // nor does it slide on, over the ship
  velocity = toward(velocity, unit(way) * v, pull * dt);
}
// Where the line to the ship would cross the edge of the picture: 820 when level, 420 when
// upright, about 594 on the diagonal. The .01 keeps a level or upright line from dividing by zero.
double SpaceBoss::in_picture() const {
  Vec2 to = unit(way);
  return min(SHOWN.x / max(abs(to.x), .01), SHOWN.y / max(abs(to.y), .01));
}
double SpaceBoss::hurry() const { return clamp(far - in_picture(), 0, HURRIES); }
// Faction and sight are overwritten here, whatever the caller put into its copy of the spec.
void SpaceBoss::shot(Vec2 from, double angle, double speed, BoltSpec spec) {
  spec.faction = faction;
  spec.seeks = SEEKS;
  shoot(*parent(), from, polar(angle, speed), spec);
}
void SpaceBoss::ring_of(int n, double first, double from, double speed, const BoltSpec &spec) {
  for (int i = 0; i < n; i++) {
    double a = first + TAU * i / n;
    shot(pos + polar(a, from), a, speed, spec);
  }
}
// Finds the point of the ray nearest to the ship's middle, held between its two ends. With a
// length of 600 and a half width of 20, a ship 300 along and 15 aside is hit; one 700 along is
// measured from the end and missed.
bool SpaceBoss::strike_line(Vec2 from, double angle, double length, double half, double damage) {
  Vec2 along = polar(angle), at = from + along * clamp(dot(foe->pos - from, along), 0, length);
  if (_struck || distance(at, foe->pos) > half) return false;
  _struck = true;
  return harm(damage, at), true;
}
void SpaceBoss::escort(const std::string &type, Vec2 at) {
  if (!GameState::data("galaxy")["enemy_types"].has(type)) return;
  Foe *f = add_foe(*parent(), type, pos, ESCORT_HOME, at);
  escorts.join(*f);
  explosion(at, 18, f->type.record("color", Color()));
}
void SpaceBoss::ally(const std::string &type, Vec2 at, Cue::Boom flash, std::vector<Vec2> strolls) {
  if (!GameState::data("galaxy")["friendly_types"].has(type)) return;
  add_friend(*parent(), type, at, [&](Friend &f) { f.strolls = std::move(strolls); });
  explosion(at, flash.size, flash.color);
}
// Needs foe, so call it from fight(). Both get the boss's present place to stroll to.
void SpaceBoss::watch_ships(const std::string &said) {
  say(said);
  for (int i = 0; i < 2; i++) ally("watch_ship", foe->pos + polar(rnd.real(0, TAU), WING), {40, "#7fffd4"}, {pos});
}
int SpaceBoss::standing() const {
  return int(std::count_if(parts.begin(), parts.end(), [](BossPart *p) { return !p->broken; }));
}
bool SpaceBoss::once(State what) {
  if (std::find(_done.begin(), _done.end(), what) != _done.end()) return false;
  return _done.push_back(what), true;
}
// Brings back one part a call, the first in the list that is due, with full hit points. The clock
// stands still while the ship is away, so nothing regrows meanwhile.
BossPart *SpaceBoss::regrow(double down, double size, Color c, Cue::Snd snd) {
  for (BossPart *p : parts)
    if (p->broken && clock - p->fell >= down) {
      p->restore();
      play({.snd = {snd}, .boom = {size, c}}, p->pos);
      return p;
    }
  return nullptr;
}

// --- Its picture

void SpaceBoss::draw_flames(Pen &p, double half, Color outer, Color core) const {
  for (size_t i = 0; i < sheet->jets.size(); i++) {
    Vec2 at = sheet->jets[i] + Vec2{2, 0};
    double length = 4 + 2 * ((int(14 * t) + 3 * int(i)) % 3), thin = max(1, half - 2);
    p.rect({at - Vec2{length + 2, half}, Vec2{length + 2, 2 * half + 1}}, fade(outer, .5));
    p.rect({at - Vec2{length, thin}, Vec2{length, 2 * thin + 1}}, core);
  }
}
void SpaceBoss::draw_warning(Pen &p, Vec2 from, double angle, double length) const {
  Pen along = p.turned(from, angle);
  Color c{1, .27, .25, beat(12, 2) ? .85 : .45};
  // Dashes of 12 with gaps of 12 repeat every 24 pixels, so the start can wrap there without a
  // jump as they march at 60 px/s.
  for (double x = int(60 * t) % 24; x < length; x += 24) along.rect({from + Vec2{x, -1}, Vec2{12, 3}}, c);
}
void SpaceBoss::draw_charge(Pen &p, Vec2 at, double k, double most, Color c) const {
  // Grows in quarters rather than smoothly: with most = 12, a k of .6 gives 2 + .5 * 12 = 8
  // pixels.
  double r = 2 + std::floor(4 * clamp(k, 0, 1)) / 4 * most;
  p.disc(at, r + 3, fade(c, .25)).disc(at, r, fade(c, .75)).disc(at, r / 2, {});
  drift(10, 1.4, t, [&](int i, double k) {
    p.rect({at + polar(i * TAU / 10 - 1.5 * t, 5 * most * (1 - k) + r) - Vec2{1, 1}, Vec2{2, 2}}, fade(c, .4 + .6 * k));
  });
}
void SpaceBoss::draw_ray(Pen &p, Vec2 from, double angle, double length, const Ray &r) const {
  // Thins by the time left in the state, so it belongs in the state that fires the ray. A band of
  // 20 shrinks to 12 and then 6 in the last two tenths; none gets narrower than 2.
  double left = _state_time, thin = left > .2 ? 1 : left > .1 ? .6 : .3, shiver = beat(30, 2) ? 0 : 2;
  Pen along = p.turned(from, angle);
  auto band = [&](double x, double far, double wide, Color c) {
    wide = std::round(max(wide * thin, 2));
    along.rect({from + Vec2{x, -std::floor(wide / 2)}, Vec2{far, wide}}, c);
  };
  band(0, length, r.wide + 2 * shiver, r.glow);
  band(0, length, r.mid + shiver, r.light);
  band(0, length, r.core, {});
  // Eight streaks race outward, evenly spaced. Wrapping at length - 22 keeps each 22 long streak
  // within the ray, so the ray must be longer than that.
  for (int i = 0; i < 8; i++) band(mod(2200 * t + length * i / 8, length - 22), 22, r.mid + 4, fade(r.light, .8));
  p.disc(from, .7 * r.wide * thin + shiver, fade(r.glow, .5)).disc(from, .35 * r.wide * thin, {});
}

void SpaceBoss::draw(Draw &d) {
  Pen p(d);
  draw_under(p);
  d.place();
  if (Heading h = look(); h.tex) _last = h;
  if (_last.tex) {
    // The hull's picture is already painted for its heading, so the node's own turn is taken back,
    // or it would be turned twice.
    Pen over = p.turned({}, -turn);
    over.pic(_last.tex, {}, 0, wash());
    over.flash = true;
    if (_flash > 0) over.pic(_last.tex, {}, 0, {1, 1, 1, .7});
    if (_glow > 0) draw_shield(d, *this, BUBBLE, SHIELD, .7 * _glow);
  }
  draw_over(p);
  d.place();
}
// The share before a line is health() from 0 to 1, which includes the parts if the sheet counts
// them in the bar. A radius shapes the body only where the sheet has no box.
const Rows<DataKey> keys{
  {"systems.arena", "<arena>: where a great one waits"},
  {"star.arena", "$space_boss: the same; nothing else comes to such a system"},
  {"arena.boss", "$space_boss!"},
  {"arena.pos", "x,y!"},
  {"arena.requires", "$: only once this flag is set"},
  {"arena.once", "yes: it doesn't come again"},
  {"galaxy.space_bosses", "$=<great>"},
  {"great.name", "|!"},
  {"great.title", "|!"},
  {"great.faction", "$faction!"},
  {"great.color", "#!"},
  {"great.radius", "pixels!"},
  {"great.hull", "points!"},
  {"great.shield", "points"},
  {"great.music", "$track: the fight's"},
  {"great.lines", "part,|...!: what it says when so much of its hull is left"},
  {"great.lines_later", "$condition=part,|...: and instead, once that is true"},
};
const Rows<WordList> bosses{{"space_boss", keys_of<SpaceBossRow>}};
