// What all bosses share: their entrance, speech, fury, poise and end.
#include "game/side/bosses/boss.hpp"
#include "game/fx/boss_cards.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/services/audio.hpp"
#include "game/services/events.hpp"
#include "game/services/feats.hpp"
#include "game/services/hud.hpp"
#include "game/services/records.hpp"
#include "game/services/surge.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/bosses/floor_marks.hpp"
#include "game/side/enemies/affix.hpp"
#include "game/side/enemies/harm.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/hazards/patch.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double SEEN_NEAR = 300, LOST_BELOW = 100;
constexpr double DEATH_BLAST_AT = 2.5, DEATH_END_AT = 3.1;
constexpr double FALLS = 900; // pixels at most, once it is struck down
constexpr double POISE_MAX = 100, POISE_REST = 1.6, POISE_DRAIN = 10, POISE_LOCK = 5, STAGGER_TIME = 2.4;
constexpr double FINISHER_MULT = 2.5, ART_FINISHER = 1.4, STOMP_POISE = 30;
constexpr double LINE_TIME = 4.5, INTRO_TIME = 1.3;
constexpr double LONGEST_BLOW = 3;            // s; what takes longer was broken off: it lay open, or was staggered
constexpr Rect SIGNS{{60, 100}, {1160, 440}}; // of the view: there nothing of the game's own hides them
constexpr double BEYOND = 20;                 // px: so near those a head counts as in view
constexpr Color GOLD = "#fff2a0", AMBER = "#ffb040", STARS = "#fff4a0";

std::vector<std::string> unread; // that bosses have just said: who had to fight meanwhile can read it in the log, later

void flash(Color c, double strength) { screen_grade.call(&ScreenGrade::flash_screen, c, strength); }

bool has_case(char32_t c) { return c < 128 ? std::isalpha(int(c)) : lower(utf8(c)) != upper(utf8(c)); }
// In quotes, or mostly in capitals.
bool spoken(const std::string &line) {
  for (const char *quote : {"\"", "'", "\u201c"})
    if (begins(line, quote)) return true;
  int letters = 0, capitals = 0;
  for (char32_t c : chars(line))
    if (has_case(c)) letters++, capitals += upper(utf8(c)) == utf8(c);
  return capitals > .6 * letters;
}

// A bone-white skull whose eyes burn in the boss's colour.
Canvas paint_skull(const int *k) {
  Color eye = unpack(k[0]), bone = "#e8e0d0", shade = "#b8ae98", ink = "#1a1420";
  Canvas c(20, 20);
  c.rect(2, 3, 16, 10, bone)
    .rect(1, 5, 18, 6, bone)
    .rect(4, 13, 12, 4, bone)
    .rect(1, 9, 18, 2, shade)
    .rect(4, 15, 12, 1, shade);
  for (int x : {4, 11}) c.rect(x, 6, 5, 5, ink).rect(x + 1, 7, 3, 3, eye).dot({x + 1, 7}, lighten(eye, .6));
  c.rect(9, 11, 2, 2, ink);
  for (int x = 5; x < 16; x += 2) c.rect(x, 14, 1, 3, ink);
  return c.outline(ink);
}
double saturation(Color c) {
  double most = max(c.r, max(c.g, c.b)), least = min(c.r, min(c.g, c.b));
  return most > 0 ? (most - least) / most : 0;
}
} // namespace

std::vector<const char *> Sheet::states() const {
  std::vector<const char *> all;
  auto add = [&](const char *s) {
    if (std::none_of(all.begin(), all.end(), [&](const char *known) { return State(known) == State(s); }))
      all.push_back(s);
  };
  add(start.state);
  for (const Tell &t : tells) add(t.state);
  for (const Attack &a : moves) add(a.to);
  for (const Opening &o : opens) add(o.state);
  for (const char *s : blocks) add(s);
  if (lies.state) add(lies.state);
  return all;
}
std::unique_ptr<Boss> make_boss(std::string_view key, Vec2 mark) {
  const BossRow *r = row<BossRow>(key);
  if (!r) return nullptr;
  auto b = r->make();
  b->sheet = r->sheet, b->pos = mark - Vec2{0, 12};
  return b;
}

void Boss::_setup() {
  if (!sheet) return;
  boss_name = sheet->boss_name, death_line = sheet->death_line, death_speech = sheet->death_speech;
  staggerable = sheet->staggerable, burst_color = sheet->burst_color;
  max_hp = sheet->max_hp, size = sheet->size, color = sheet->color, gravity = sheet->gravity;
  uses_gravity = !sheet->flies, contact_damage = sheet->contact_damage, death_sound = sheet->death_sound;
  for (const Attack &a : sheet->moves) _due.push_back(a.first);
  _set_state(sheet->start.state, sheet->start.secs);
}

namespace {
// Whose head is out of the picture shows its signs at the edge, with a point to where it is.
std::optional<Vec2> at_edge(Vec2 head) {
  Vec2 from = ::to_world(SIGNS.at()), to = ::to_world(SIGNS.at() + SIGNS.size()),
       edge{clamp(head.x, from.x, to.x), clamp(head.y, from.y, to.y)};
  return camera() && distance(edge, head) > BEYOND ? std::optional(edge) : std::nullopt;
}
void point_out(const Pen &room, Vec2 edge, Vec2 head, Color c) {
  Vec2 way = aim(edge, head), side = Vec2{-way.y, way.x} * 7, foot = edge + way * 17, tip = edge + way * 28;
  room.poly({tip + way * 3, foot + side * 1.4 - way * 2, foot - side * 1.4 - way * 2}, INK)
    .poly({tip, foot + side, foot - side}, c);
}
// Stars before a head and, darker, behind it.
void circling(const Pen &p, Vec2 at, Vec2 ring, double heft, double t, bool inked = false) {
  double arm = std::floor(heft) + 1;
  for (int i = 0; i < 3; i++) {
    double a = 5 * t + TAU * i / 3;
    Vec2 s = round(at + ring * Vec2{std::cos(a), std::sin(a)});
    bool front = std::sin(a) > 0;
    Color c = front ? STARS : Color("#c8b060", .8);
    Rect across{s - Vec2{arm, 0}, {2 * arm + 1, 1}}, down{s - Vec2{0, arm}, {1, 2 * arm + 1}};
    if (inked) p.rect(across.grow(1), INK).rect(down.grow(1), INK).rect({s - Vec2{2, 2}, {5, 5}}, INK);
    p.rect(across, c).rect(down, c);
    if (heft > 1) p.rect({s - Vec2{1, 1}, {3, 3}}, c);
    if (front) p.dot(s, "#ffffff");
  }
}

struct Afar { // it lies dazed out of the picture, in the frame that is being drawn
  std::optional<Vec2> head;
};
struct Marks : Node { // in the room itself: over the boss's body, and over heather and high grass
  Boss *boss = nullptr;
  void enter() override { plane = WORLD_PLANE, z = 9; }
  void draw(Draw &d) override {
    for (const Mark &m : boss->marks)
      if (m.t < m.wait) Pen(d).floor_mark(m.at, m.half, m.warns(), lighten(boss->burst_color, .3)); // as its ring
    for (const FloorMarks::One &m : boss->own<FloorMarks>().all) Pen(d).floor_mark(m.at, m.half, m.k, m.color);
    auto head = boss->own<Afar>().head;
    if (auto edge = head ? at_edge(*head) : head) { // now is the time to go there
      point_out(Pen(d), *edge, *head, STARS);
      circling(Pen(d), toward(*edge, camera()->centre(), 12), {18, 8}, 3, boss->_t, true);
    }
  }
};
} // namespace

void Boss::enter() {
  pixel_group = true;
  bosses.join(*this);
  Creature::enter();
  add<Marks>([this](Marks &m) { m.boss = this; });
  Color c = burst_color;
  _aura = PFX::emitter(*this, {},
    {.tex = "mote",
      .amount = int(clamp(size.x * size.y / 80, 14, 70)),
      .lifetime = 1.6,
      .life_random = .4,
      .rect = size * .45,
      .spread = 20,
      .speed = {8, 24},
      .colors = PFX::fade_in_out(lighten(c, .3), .7),
      .add = true});
  _smoke = PFX::emitter(*this, {},
    {.tex = "smoke",
      .amount = 12,
      .emitting = false,
      .lifetime = 1.3,
      .rect = size * .25,
      .spread = 25,
      .speed = {15, 35},
      .grow = {.5, 1.4},
      .colors = {{"#ffb040", .45}, {"#5a5050", .5}, {"#3a3438", .35}, {"#2a262a", .15}},
      .z = -1});
  _sparks = PFX::emitter(*this, {},
    {.tex = "spark",
      .amount = 8,
      .emitting = false,
      .lifetime = .45,
      .rect = size * .25,
      .spread = 70,
      .speed = {60, 140},
      .gravity = {0, 300},
      .align = true,
      .colors = {"#ffffff", "#ffe080", c, darken(c, .4)}});
}

bool Boss::in_view() const {
  if (echo || near(SEEN_NEAR) || !camera()) return true; // an echo was called
  return camera()->seen().grow(-min(size.x, size.y) / 4).has(pos);
}

void Boss::step(double delta) {
  dt = delta;
  pixel_upkeep();
  if (_dying || !_noticed) _flash -= dt; // live() does not run: the last blow would leave it white
  if (_dying) return death_step();
  if (!_noticed && !(_noticed = in_view())) {
    velocity = {0, uses_gravity ? min(velocity.y + gravity * dt, FALL_MOST) : 0};
    return slide();
  }
  if (dazed() && sheet && !sheet->slides) velocity = {}; // who sets its own place stays there while dazed
  if (held()) {
    for (Mark &m : marks) m.t += dt * (m.loose || m.t >= m.wait); // what stands already burns out
    _felled |= uses_gravity && !on_floor;
  }
  live();
  if (_dying || freed()) return;
  // Nothing rises from it out of the rock; and the sign of an attack stands alone.
  const bool out = !untouchable() || !level() || !level()->solid_at(pos);
  if (_aura) _aura.get()->emitting = out && _tell_k() <= 0;
  if (!_announced) return;
  let_out();
  if (uses_gravity && (!sheet || sheet->slides) && level() && pos.y > level()->level_size.y + LOST_BELOW)
    pos = room_for(pos.x), velocity = {}; // the doors wait for its end: nothing may take it out of its room
  if (level() && near(500)) level()->keep_in_view(Rect{pos - size / 2, size}.grow(12));
  if (staggerable) poise_tick();
  left = hp / max_hp;
  if (_smoke) _smoke.get()->emitting = out && left < .4;
  if (_sparks) _sparks.get()->emitting = out && left < .25;
  double edge = left >= .4 ? .1 : mod(now.live, .8) < .25 ? .24 : .12;
  screen_grade.call(&ScreenGrade::set_edge, darken(burst_color, .3), edge, "boss");
}

void Boss::_behave() {
  foe = {pos, {}, player()};
  if (foe) foe.pos = foe.body->pos, foe.velocity = foe.body->velocity;
  dx = foe.pos.x - pos.x, left = hp / max_hp, rage = _rage(), hurt = left < .5;
  bool slides = !sheet || sheet->slides;
  if (!_begun) {
    arena = measure(pos, sheet ? sheet->probe : Probe{});
    if (!(_begun = begin())) {
      if (slides) slide();
      return;
    }
    _boss_hits_at = GameState::_hits_taken; // who is struck before he strikes was touched, too
  }
  _pace = rage;
  if (sheet)
    for (const Opening &o : sheet->opens)
      if (o.steady && in(o.state)) _pace = 1;
  _state_time -= dt * _pace;
  _slid = false;
  step_marks();
  _felled &= on_floor;
  if (in_sight(40)) _unseen = 0;
  size_t flying = enemy_shots.size();
  fight();
  if (std::exchange(_felled, false)) // in a leap: it wakes long after it came down, and no blow comes of that any more
    for (Shot *s : enemy_shots) flying ? void(flying--) : s->free();
  if (!_slid && slides && !_dying) slide();
  if (!_dying) touch_parts();
}

// States.
void Boss::_set_state(State s, double secs, Cue::Snd snd) {
  _state = s, _state_time = secs;
  if (snd.id) play({.snd = {snd}}, pos);
}
bool Boss::then(State s, double secs, Cue::Snd snd) { return up() && (_set_state(s, secs, snd), true); }
bool Boss::again(State s, double secs, Cue::Snd snd) {
  if (_repeats <= 0) return false;
  _repeats--;
  _set_state(s, secs, snd);
  return true;
}
bool Boss::once(State what) {
  if (std::find(_done.begin(), _done.end(), what.id) != _done.end()) return false;
  _done.push_back(what.id);
  return true;
}
bool Boss::every(double period) const {
  return std::floor(_state_time / period) != std::floor((_state_time + dt * _pace) / period);
}
bool Boss::choose(const char *idle, double wait) {
  // Only while it roams, and through blows that come whenever he is near: they hold up nothing else.
  double past = _strikes ? min(_t - _strikes, LONGEST_BLOW) : dt;
  _strikes = 0;
  for (double &t : _due) t -= past * rage;
  if (!up()) return false;
  bool lands = false;
  for (size_t i = 0; foe && i < _due.size(); i++) {
    const Attack &a = sheet->moves[i];
    if (_due[i] > 0 || abs(dx) > a.near || abs(dx) < a.far) continue;
    if ((a.only_hurt && !hurt) || !may(a.to)) continue;
    if (a.on_floor && !on_floor) {
      lands = true;
      continue;
    }
    _due[i] = hurt && a.hurt ? a.hurt : a.again;
    if (!a.again && a.near < 1e9) _strikes = _t;
    _repeats = (hurt && a.n_hurt ? a.n_hurt : a.n) - 1;
    _set_state(a.to, a.wind, a.cry);
    return true;
  }
  if (!lands) _set_state(idle, wait); // or who hops all the time would hardly ever be down when its moment comes
  return false;
}
const char *Boss::any(std::initializer_list<Choice> of) {
  auto weight = [&](const Choice &c) { return max(c.weight - (State(c.name) == State(_last_any)), 0); };
  double sum = 0;
  for (const Choice &c : of) sum += weight(c);
  double at = rnd.real() * sum;
  for (const Choice &c : of)
    if ((at -= weight(c)) < 0) return _last_any = c.name;
  for (const Choice &c : of) // there is only the last one
    if (c.weight > 0) return _last_any = c.name;
  return _last_any = of.begin()->name;
}
bool Boss::caught(const char *state, double secs, double harm) {
  if (in(state) || _dying || hp <= 0) return false;
  _set_state(state, secs);
  _damage(harm);
  return true;
}
void Boss::lost() const {
  check_failed(format("%s knows its state \"%s\"", {boss_name, _state.name}).c_str(), __FILE__, __LINE__);
}
double Boss::_tell_k() {
  if (hp <= 0 || _dying || !sheet) return 0;
  for (const Tell &t : sheet->tells)
    if (in(t.state)) return clamp(1 - _state_time / t.window, 0, 1);
  return 0;
}
Vec2 Boss::_tell_at() { return sheet ? round(Vec2{direction * sheet->head.x, -sheet->head.y}) : Vec2{}; }

// Entrance and speech.
void Boss::show_bar() { hud.call(&Hud::set_boss, boss_name, max(hp, 0), max_hp); }
void Boss::announce() {
  if (std::exchange(_announced, true)) return;
  _intro_at = _t;
  show_bar();
  hud.call(&Hud::set_boss_tint, burst_color);
  if (echo)
    toast(upper(boss_name), true, "#ff8a6a");
  else {
    boss_intro(boss_name, burst_color);
    if (level()) level()->look_toward(pos, INTRO_TIME);
  }
  if (!music_track.empty()) {
    _stage_music = Audio::current_music;
    Audio::music(music_track, .8);
  }
  flash(lighten(burst_color, .2), .5);
  play({.snd = {{"thunder", -3, .7}}, .kick = .35}, pos);
  _say_next();
}
void Boss::_say_next() {
  if (_lines_said >= lines.size()) return;
  std::string line = trim(lines[_lines_said++]);
  Color eyes = saturation(burst_color) > .25 ? burst_color : Color("#ff4a3a");
  hud.call(&Hud::show_log, line, spoken(line) ? Speaker(sprite("skull_face", {pack(eyes)}, paint_skull)) : Speaker());
  unread.push_back(line);
  after(tree.root, LINE_TIME, [line, here = tree.scene->id] {
    unsay(line);
    if (std::erase(unread, line) && tree.scene && tree.scene->id == here) toast(line);
  });
}

void Boss::crown(const std::vector<std::string> &traits) {
  if (traits.empty()) return;
  std::vector<std::string> names;
  for (const std::string &t : traits) {
    names.push_back(affix_name(t));
    take_affix(t);
  }
  boss_name += ", " + join(names, " and ");
  crowned.join(*this);
  if (_announced) show_bar();
}
// With its crown it would be too long a name for a sentence, and for the card of its end.
static std::string without_crown(const Boss &b) {
  return crowned.has(b) ? b.boss_name.substr(0, b.boss_name.rfind(", ")) : b.boss_name;
}

// Harm.
bool Boss::_blocks(const Impact &hit) {
  if (sheet)
    for (const char *s : sheet->blocks)
      if (in(s)) return true;
  return Creature::_blocks(hit);
}
double Boss::_hit_mult(const Impact &hit) {
  double k = Creature::_hit_mult(hit);
  if (sheet)
    for (const Opening &o : sheet->opens)
      if (in(o.state)) {
        if (o.factor > 1 && sheet->open_spark != UNSET) PFX::sparkle(*parent(), hit.at, sheet->open_spark, 6, 8);
        return k * o.factor;
      }
  return k;
}

bool Boss::turned(const Impact &hit) {
  _noticed |= hit.from_player; // whoever strikes it from afar has woken it
  return hit.from_player && ask(&Affix::turns, *this, hit, hit.at);
}
void Boss::take_hit(const Impact &hit) {
  _noticed |= hit.from_player;
  bool art = !hit.art.empty(), dazed = this->dazed();
  bool his = hit.from_player && aimed(hit); // it ends the daze, and a familiar's knife would be there first
  bool finishes = dazed && !_finisher_spent && his && (hit.charged || hit.effect == "slash" || art);
  double before = hp;
  if (finishes) _finisher_spent = true, _finisher_mult = FINISHER_MULT * (art ? ART_FINISHER : 1);
  Creature::take_hit(hit);
  _finisher_mult = 1;
  if (hp >= before) {
    if (finishes) _finisher_spent = false; // a ward took it: the next one counts
    return;
  }
  if (finishes) {
    finish_fx();
    if (art) {
      GameState::_fury = min(GameState::_fury + .25, 1);
      GameState::feat("coup");
      float_text(pos - Vec2{0, 40}, "Coup!", AMBER);
    }
  }
  if (dazed) return;
  double poise = hit.charged ? 15 : hit.effect == "slash" ? 10 : 4;
  gain_poise(poise + (_hit_kind == "crit" ? 6 : _hit_kind == "weak" ? 3 : 0));
}

void Boss::_damage(double amount) {
  Creature::_damage(amount * GameState::mod_value("boss_damage_mult"));
  if (hp <= 0 || _dying) return;
  fury();
  if (!_announced) return;
  show_bar();
  size_t due = min(1 + size_t(clamp(1 - hp / max_hp, 0, 1) * 3), lines.size());
  if (_lines_said < due) _say_next();
}

void Boss::fury() {
  int stage = hp < .4 * max_hp ? 2 : hp < .7 * max_hp ? 1 : 0;
  if (stage <= _fury_shown || !_announced) return;
  _fury_shown = stage;
  Color c = burst_color;
  flash(lighten(c, .3), .25 + .1 * stage);
  play({.snd = {{"thunder", -6. + 2 * stage, .9}},
         .burst = {{.tex = "mote",
           .amount = 24 + 12 * stage,
           .lifetime = .6,
           .radius = .3 * max(size.x, size.y),
           .ring = true,
           .speed = 0,
           .radial = {900, 1200},
           .colors = {"#ffffff", lighten(c, .3), c, fade(c, 0)},
           .add = true}},
         .kick = .25 + .1 * stage,
         .stop = .07 + .02 * stage},
    pos);
  _hit_recoil = {0, -3. - stage};
}

// Poise: enough blows in a row stagger it; who then strikes hard strikes harder.
void Boss::gain_poise(double by) {
  if (!staggerable || _dying || hp <= 0 || dazed() || _poise_lock > 0) return;
  _poise += by * GameState::mod_value("poise_mult");
  _poise_rest = POISE_REST;
  if (_poise >= POISE_MAX) stagger();
}
void Boss::stagger() {
  _finisher_spent = false;
  _poise = 0;
  _poise_lock = POISE_LOCK + STAGGER_TIME;
  daze(STAGGER_TIME);
  velocity.x = 0;
  flash("#fff2c0", .25);
  play({.snd = {{"impact", 0, .6}, {"shield_down", -4, .8}},
         .burst = {{.tex = "spark",
           .amount = 22,
           .lifetime = .4,
           .spread = 180,
           .speed = {160, 320},
           .damping = {400, 600},
           .align = true,
           .colors = {"#ffffff", GOLD, "#ffc040", fade("#ffc040", 0)},
           .add = true}},
         .kick = .35,
         .stop = .08},
    pos);
  toast_now(format("%s is staggered!", {without_crown(*this)}));
}
void Boss::finish_fx() {
  recover("daze", .25);
  flash("#ffd27a", .4);
  play({.snd = {{"impact", 2, .5}, {"charge_shot", -2, .7}},
         .burst = {{.tex = "spark",
           .amount = 36,
           .lifetime = .55,
           .spread = 180,
           .speed = {200, 420},
           .damping = {400, 600},
           .align = true,
           .colors = {"#ffffff", GOLD, AMBER, fade(AMBER, 0)},
           .add = true}},
         .kick = .5},
    pos);
  if (SHAKE::enabled() && now.scale == 1) SHAKE::slow(.25, .35);
}
void Boss::stomped(double amount) {
  if (_dying || hp <= 0) return;
  if (dazed() && !_finisher_spent) {
    _finisher_spent = true;
    lose(*this, amount * FINISHER_MULT);
    return finish_fx();
  }
  lose(*this, amount);
  gain_poise(STOMP_POISE);
}
void Boss::poise_tick() {
  _poise_lock = max(_poise_lock - dt, 0);
  if (!dazed() && (_poise_rest -= dt) <= 0) _poise = max(_poise - POISE_DRAIN * dt, 0);
  double shown = 0;
  for (Boss *b : bosses) // two who share a bar: the one who is nearer to it
    if (b->_announced && !b->_dying) shown = max(shown, b->dazed() ? 1 : b->_poise / POISE_MAX);
  if (abs(shown - _poise_shown) < .01) return;
  _poise_shown = shown;
  hud.call(&Hud::set_boss_poise, shown, shown == 1);
}

// Its end: three seconds by the real clock, whatever the card does to time.
void Boss::clear_the_field() {
  for (Shot *s : enemy_shots) s->free();
  for (Area *a : patches) a->free();
  for (Creature *c : boss_minions) c->die();
}
void Boss::_die() {
  _dying = true;
  for (const std::string &line : std::exchange(unread, {})) toast_now(line); // it says nothing more once it has fallen
  toast_now(death_speech ? "\"" + death_line + "\"" : death_line);           // the card goes before one has read it
  count_kill();
  beaten();
  if (is_frozen()) _thaw_burst();
  for (const char *what : {"ice", "burn", "mark"}) recover(what); // nothing of it hides how it falls
  hp = 0, velocity = {}, layer = 0, contact_damage = 0;
  hud.call(&Hud::set_boss, "", 0, 1);
  hud.call(&Hud::show_log, "", Speaker());
  screen_grade.call(&ScreenGrade::set_edge, Color("#000000"), 0, "boss");
  clear_the_field();
  marks.clear();
  for (auto &p : _parts)
    if (p) p.get()->layer = 0;
  _death_started();
  if (_aura) _aura.get()->emitting = false;
  if (_sparks) _sparks.get()->emitting = false;
  if (_smoke) _smoke.get()->emitting = true;
  _death_start = now.live, _death_origin = pos;
  if (level()) level()->look_toward(pos, DEATH_BLAST_AT + .5); // it may hang high above him
  _card = boss_death(format("%s HAS FALLEN", {upper(without_crown(*this))}), death_line, burst_color, death_speech);
}
void Boss::death_step() {
  _t += dt;
  double t = now.live - _death_start, big = max(size.x, size.y);
  clear_the_field();
  if (player()) player()->_invulnerable = max(player()->_invulnerable, .09);
  Color dark = darken(burst_color, .45);
  if (!_blasted) {
    // Who is struck down in mid-leap, on a wall or as he tries his wings falls first: his last words tell of the
    // ground. Over a pit he stays, and where a pool would hide him.
    bool walks = uses_gravity || (sheet && !sheet->flies),
         falls = walks && mask && !on_floor && (!sheet || sheet->slides) && !in_liquid(_death_origin);
    if (falls && floor_y(_death_origin, FALLS, 0) > 0) {
      pos = _death_origin;
      velocity = {0, min(velocity.y + gravity * dt, FALL_MOST)};
      slide();
      _death_origin = pos;
    }
    double k = min(t / DEATH_BLAST_AT, 1), s = 2 + 6 * k;
    pos = _death_origin + Vec2{rnd.real(-s, s), rnd.real(-s, s) / 2};
    tint = mod(t, .2) < .07 ? Color{1.8, 1.8, 1.8} : Color{};
    if (t >= _next_blast) {
      _next_blast = t + rnd.real(.14, .26);
      Vec2 at = anywhere();
      explosion(at, rnd.real(24, 46), burst_color);
      play({.snd = {{"explosion", -10, {1, 1.4}}}, .debris = {5, 180, 0, dark}}, at);
    }
    _death_shudder(k);
    if (t < DEATH_BLAST_AT) return;
    _blasted = true;
    pos = _death_origin;
    explosion(pos, 1.4 * big, "#ffffff");
    explosion(pos, 2.6 * big, burst_color);
    play({.snd = {{"explosion", 0, .7}}, .sparkle = {24, big / 2, 0, burst_color}}, pos);
    PFX::debris(*parent(), pos, dark, int(clamp(big / 4, 10, 28)), 320, 420, true);
    // Its largest part flies to pieces, if that is much of it.
    Vec2 part = _last_sprite.tex.size();
    if (!(sheet && sheet->lies.state) && part.x * part.y >= .35 * size.x * size.y)
      shatter(*parent(), _last_sprite.tex, pos + _last_sprite.at * scale, _last_sprite.mirrored, {}, scale.y);
    if (_smoke) _smoke.get()->emitting = false;
    if (_card) _card.get()->flash();
    _death_blast();
    if (sheet) lay_remains(*parent(), *sheet, pos, direction);
    visible = false;
  }
  if (t < DEATH_END_AT || GameState::_fading) return; // the record may be another game's by now
  _over = true;
  if (!defeat_flag.empty()) GameState::flags.set(defeat_flag, true), GameState::changed();
  if (!music_track.empty() && _announced) Audio::music(_stage_music, 3.5, true);
  defeated(pos);
  died();
  free();
}
void Boss::_death_shudder(double k) {
  if (sheet && sheet->wilt != UNSET) tint = tint * mix(Color(), sheet->wilt, k);
}
void Boss::_death_blast() {
  if (!sheet) return;
  auto &b = sheet->blast;
  for (int i = 0; i < b.n; i++) {
    Vec2 off =
      b.box == Vec2{} ? polar(TAU * i / b.n, b.ring.pick(rnd)) : Vec2{rnd.real(-.5, .5), rnd.real(-.5, .5)} * b.box;
    explosion(pos + off, b.size.pick(rnd), i % 2 && b.b != UNSET ? b.b : b.a);
  }
}
void Boss::draw_lying(Pen p) {
  if (!_dying) _setup();
  _dying = on_floor = hurt = true, _state = sheet->lies.state;
  p.at.y += sheet->lies.sinks - size.y / 2;
  _draw_body(p);
}
// Whoever leaves or quits while it falls has still won.
void Boss::grant_win() const {
  if (_dying && !_over && !defeat_flag.empty()) GameState::flags.set(defeat_flag, true);
}
void Boss::leave() {
  if (_dying && _card) _card.get()->restore_time();
  if (!_dying && _announced) hud.call(&Hud::set_boss, "", 0, 1);
  Creature::leave();
}

Creature *Boss::summon(std::string_view kind, Vec2 at) {
  if (const Kind *k = kind_of(kind)) at = free_place(at, k->size);
  Creature *c = spawn(*parent(), kind, at, [](Creature &c) { c.no_champion = true; });
  if (!c) return nullptr;
  boss_minions.join(*c);
  Color glow = saturation(burst_color) > .2 ? burst_color : Color("#bfefff");
  explosion(at, 18, {"#ffffff", .6});
  PFX::burst(*parent(), at,
    {.tex = "mote",
      .amount = 18,
      .lifetime = .35,
      .radius = 22,
      .ring = true,
      .speed = 0,
      .radial = {-70, -50},
      .colors = {fade(glow, 0), "#ffffff", glow, fade(glow, 0)},
      .add = true});
  c->tint.a = 0;
  anim(*c).to(.25, c->tint.a, 1);
  return c;
}

// Its body rises as it shows itself, sways while dazed, leans back before a blow.
Vec2 Boss::_body_offset() {
  Vec2 by = Creature::_body_offset();
  if (hp <= 0 || _dying) return by;
  double k = _t - _intro_at;
  if (k < .25)
    by.y += std::round(k / .25 * 3);
  else if (k < .95)
    by += Vec2{int(k * 30) % 2 ? 1 : -1, -4};
  else if (k < INTRO_TIME)
    by.y -= std::round((INTRO_TIME - k) / .35 * 4);
  if (dazed()) return by + Vec2{std::round(std::sin(3 * _t) * 2), 2};
  double tell = _tell_k(), heft = clamp(max(size.x, size.y) / 40, 1, 3);
  return by + Vec2{-sign(to_foe().x) * std::round(tell * heft), std::round(tell * 2 * heft)};
}
void Boss::draw(Draw &d) {
  own<FloorMarks>().all.clear();
  own<Afar>().head = {};
  Creature::draw(d);
  if (double k = held() ? 0 : _tell_k(); k > 0) draw_sign(Pen(d, *this), k);
}
// A ring closes round its head, and is shut when the blow comes.
void Boss::draw_sign(Pen p, double k) {
  double heft = clamp(max(size.x, size.y) / 40, 1, 3), r = mix(7 + 11 * heft, 3 + 2 * heft, k);
  Color c = lighten(burst_color, .3);
  Vec2 at = _tell_at(), head = pos + (_body_offset() + at) * scale;
  p.at = round(_body_offset());
  if (auto edge = at_edge(head)) {
    p = p.room(), at = *edge, r = mix(15, 5, k);
    point_out(p, at, head, c);
  }
  p.ring(at, r, fade(INK, .8), 4).ring(at, r, c, 2);
}
void Boss::draw_daze(Pen &p, Vec2 at) {
  if (_dying) return;
  double heft = clamp(max(size.x, size.y) / 40, 1, 3);
  Vec2 head = pos + (p.at + p.frame * at * Vec2{p.dir, 1}) * scale;
  if (_announced && camera() && !camera()->seen().has(head)) own<Afar>().head = head;
  circling(p.raw(), at, {10 + 7 * heft, 3 + 2 * heft}, heft, _t);
}
const Rows<EffectKey> effects{{"boss_damage_mult", "attack"}, {"poise_mult", "attack"}};
const Rows<Activity> wins{{.key = "falling bosses", .saving = [] { bosses.call(&Boss::grant_win); }}};
