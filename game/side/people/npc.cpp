#include "game/side/people/npc.hpp"
#include "engine/scene/near.hpp"
#include "game/activities/peddler.hpp"
#include "game/services/audio.hpp"
#include "game/services/hero.hpp"
#include "game/services/hud.hpp"
#include "game/services/lang.hpp"
#include "game/services/words.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/player/ways.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"
#include "game/ui/services_menu.hpp"

namespace GameState {
FIELD(Value, lines_told, Value::dict(), PLAIN); // by the hash of the words, when they were last said
FIELD(int64_t, lines_said, 0, PLAIN);
} // namespace GameState

namespace {
constexpr double FEET = 14, PACE = 22, WALK = 26, STROLL = 34;
constexpr double NEAR = 160, ALONE = 260;   // who is further away than this is alone
constexpr double AT_EASE = 30;              // seconds that an errand may take beside the stay
constexpr double CHAT_GAP = 34;             // to a neighbour he has come to see
constexpr double AT_HAND = 60, CALLS = 230; // one can be talked to from here, or visited
constexpr double APART = 24;                // between two who stand
constexpr double CLOSE = 90;                // a beast so near frightens as a shot does
constexpr int STARTLES = 3;                 // then it is only noise
constexpr double HAMMERS = .25;             // seconds between presses: so nobody hears what is said only once
constexpr double TALKS = 2.4, LETTER = .06; // seconds; what a keeper says for the first time is read before he trades

struct Workplace : Node { // at its foot
  double half = 0;
  State how;
};
Group<Workplace> workplaces{"workplace"};
struct {
  const char *kind;
  State how; // a pose
} const WORK[] = {{"campfire", "warm"}, {"hearth", "warm"}, {"console", "type"}, {"shelf", "reach"},
  {"toolrack", "reach"}, {"noticeboard", "reach"}, {"laundry", "reach"}, {"locker", "reach"}, {"table", "handle"},
  {"crates", "handle"}, {"barrel", "handle"}, {"bench", "handle"}, {"anvil", "handle"}, {"forge", "handle"},
  {"loom", "handle"}, {"stall", "handle"}, {"cart", "handle"}, {"workbench", "handle"}, {"dish", "handle"},
  {"pots", "handle"}, {"nets", "handle"}, {"well", "handle"}};

struct {
  const char *item;
  State idle;
  int often;
} const HABITS[] = {{"mug", "sip", 2}, {"book", "read", 3}, {"staff", "lean", 1}, {"hammer", "tap", 2},
  {"wrench", "fiddle", 2}, {"lantern", "raise", 1}, {"basket", "shift", 1}};

std::string services(const std::vector<std::string> &shop) {
  std::vector<std::string> names;
  for (const std::string &id : shop) {
    names.push_back(title_case(id));
    if (id == "trade" && GameState::peddler_here(GameState::space_location)) names.push_back("Peddler");
  }
  return names.empty() ? "" : " (" + join(names, ", ") + ")";
}
} // namespace

void add_workplace(Level &l, std::string_view kind, Vec2 foot, double half_width) {
  for (auto &w : WORK)
    if (kind == w.kind)
      workplaces.join(l.add<Workplace>([&](Workplace &p) { p.pos = foot, p.half = half_width, p.how = w.how; }));
}

void Npc::enter() {
  npcs.join(*this);
  if (own_line.empty() && !lines.empty()) own_line = lines[0];
  _home = pos.x;
  _dice.seed(hash(int(pos.x), int(pos.y))); // the same start on every visit
  _t = _dice.real(0, 10), _dir = _dice.pick({-1, 1}), _next_idle = _dice.real(2, 7);
  UseSpot &s = spot(
    *this, {-28, -20, 56, 40},
    [this] {
      std::string who = speaker();
      who = begins(lower(who), race + " ") ? with_the(who) : amid(who); // "Nahl with a broom" is no name
      return format("Press {interact} to talk to %s%s", {who, services(shop)});
    },
    [this] { now.real < _once + HAMMERS ? void(_once = now.real) : talk(); });
  _spot = &s;
  s.came = [this] {
    _player_near = true;
    if (is("work") && nearest(npcs, pos, AT_HAND, [this](Npc &n) { return &n != this && n.shown(); }))
      return;                   // he goes on home, or whoever he passes could hardly be talked to
    _idle = {}, _idle_left = 0; // whatever he was about, he stays for a talk
    start("wave", .9);
  };
  s.went = [this] {
    _player_near = _opens = false;
    unsay(_said);
  };
}

// Talking.

std::string Npc::speaker() const {
  std::string name = lines.empty() ? "" : LANG::speaker(lines[0], language);
  return name.empty() ? "them" : name;
}

static std::string words_of(const std::string &line) {
  size_t colon = line.find(": ");
  return std::to_string(hash(colon == std::string::npos ? line : line.substr(colon + 2)));
}
bool was_told(const std::string &line) { return GameState::lines_told.has(words_of(line)); }

// Nobody repeats himself while he has something else to say, on a later visit neither: what was never said comes first,
// then what was said longest ago.
static const std::string &next_of(const std::vector<std::string> &lines) {
  auto last_said = [](const std::string &line) { return GameState::lines_told(words_of(line), int64_t(0)); };
  const std::string &next =
    *std::min_element(lines.begin(), lines.end(), [&](auto &a, auto &b) { return last_said(a) < last_said(b); });
  GameState::lines_told.set(words_of(next), ++GameState::lines_said);
  return next;
}

void Npc::say(const std::string &text) {
  _said = text;
  for (Npc *n : npcs) n->_opens = false; // one listens to one of them at a time
  Audio::play("talk", -2, .8 + hash(speaker()) % 100 / 200.);
  hud.call(&Hud::show_log, text, Speaker(face(), face(true)));
}

void Npc::talk() {
  if (_opens) return trade(); // who presses again has heard enough
  _talk_left = TALKS;
  if (is("work")) _idle = {}, _idle_left = 0; // he stays, or he would take his words along
  catch_up(*level(), *this);                  // it may have happened before his eyes
  std::string name = speaker();
  if (!lines.empty()) {
    for (const TalkOffer &o : rows<TalkOffer>())
      if (o.take(*this, name)) return void(_once = now.real);
    size_t told = GameState::lines_told.size();
    std::string words = replace(next_of(lines), "{name}", GameState::player_name);
    say(LANG::show(words, language));
    if (GameState::lines_told.size() > told && !shop.empty()) _talk_left = max(TALKS, LETTER * double(length(words)));
  }
  if (!shop.empty()) lines.empty() ? trade() : void(_opens = true);
}
void Npc::trade() {
  _opens = false;
  open_shop(*this);
}

// Life between talks.

void Npc::start(State idle, double secs) {
  if (scientist && idle.id == "wave"_s) return; // his hands are full
  _idle = idle, _idle_left = secs;
}

void Npc::turn_to(double x) {
  if (x != pos.x) _facing = sign(x - pos.x);
}

void Npc::heard_shot(Vec2 from) {
  Vec2 d = from - pos;
  if (_startle_cd > 0 || _startles >= STARTLES || _talk_left > 0 || is("work") || is("pace")) return;
  if (abs(d.x) > 170 || abs(d.y) > 90) return;
  _startles++;
  _startle_cd = 1.6;
  start("startle", .65);
  if (abs(d.x) > 2) turn_to(from.x);
}

// The explorer stands there. In a hop or a shot, the key for that would choose something in the window.
static bool listens() {
  Player *p = player();
  return p && p->on_floor && abs(p->velocity.x) < 20 && !shoots_now();
}

void Npc::step(double dt) {
  walking = false;
  if (!shown()) return;
  _t += dt, _startle_cd -= dt, _idle_left -= dt;
  _talk_left = max(_talk_left - dt, 0);
  if (_opens && _talk_left <= 0 && _spot->near && listens()) trade();
  _prompt = toward(_prompt, _player_near, 5 * dt);
  if (_startle_cd < -12) _startles = 0;
  auto prowls = [](Creature &c) { return c.reachable() && c._alert >= 0; };
  if (Creature *beast = _startle_cd <= 0 ? nearest(enemy, pos, CLOSE, prowls) : nullptr) heard_shot(beast->pos);

  Node *p = hero();
  double gap = p ? distance(pos, p->pos) : INFINITY;
  bool alone = gap > ALONE, strolls = wander > 0 && !_player_near;
  if (_idle_left <= 0) {
    _idle = {};
    if ((_next_idle -= dt) <= 0 && (!strolls || _pause > 0)) pick_idle(alone);
  }
  if (gap < 220 && !_noticed) {
    _noticed = true;
    if (!_player_near && !is("wave") && !is("work")) start("notice", .5);
  }
  if (gap > 340) _noticed = false;
  Npc *partner = _partner.get();
  if (_reply > 0 && (_reply -= dt) <= 0 && partner && gap > 200) {
    turn_to(partner->pos.x);
    _talk_left = _dice.real(1.6, 2.6);
    _idle = {}, _idle_left = 0;
  }

  if (is("work"))
    errand(dt, alone);
  else if (is("pace"))
    pace(dt, alone);
  else if (strolls && gap > NEAR)
    stroll(dt);
  else if (!alone)
    turn_to(p->pos.x);
  else if (partner && (_talk_left > 0 || is("listen")))
    turn_to(partner->pos.x);
}

void Npc::pick_idle(bool alone) {
  _next_idle = _dice.real(3, 7);
  if (wander == 0 && !_player_near && abs(pos.x - _home) > 1) { // somebody stopped him on his way
    _leg = HOME, _host = nullptr;
    return start("work", AT_EASE);
  }
  std::vector<State> all{"look", "shift", "look", "shift"};
  auto add = [&](State idle, int often) { all.insert(all.end(), size_t(often), idle); };
  if (!scientist) add("scratch", 1);
  for (auto &h : HABITS)
    if (look().item == h.item) add(h.idle, h.often);
  Npc *neighbour = nullptr;
  if (alone && wander == 0) {
    bool keeps = !shop.empty(); // he stays behind his counter, and others come to him
    if (!keeps && !scientist) add("pace", 1);
    if (!keeps && !std::exchange(_sought, true)) find_work();
    if (_work.id && !taken(_work_x)) add("work", 2);
    neighbour = free_neighbour(keeps ? AT_HAND : CALLS);
    if (neighbour) add("chat", 2);
  }

  State idle = _dice.pick(all);
  switch (idle) {
  case "chat"_s:
    if (abs(neighbour->pos.x - pos.x) <= AT_HAND) {
      chat(*neighbour);
      break;
    }
    neighbour->_next_idle = max(neighbour->_next_idle, abs(neighbour->pos.x - pos.x) / WALK + 1); // he waits
    [[fallthrough]];
  case "work"_s:
    _visits = idle.id == "chat"_s;
    _host = _visits ? neighbour : nullptr;
    _goal = _visits ? beside(*neighbour) : _work_x;
    _leg = SET_OUT;
    start("work", AT_EASE);
    break;
  case "pace"_s:
    _pace = _dice.pick({-1, 1}) * _dice.real(6, 12);
    start(idle, 2.4);
    break;
  case "look"_s:
    if (alone) _facing = -_facing;
    [[fallthrough]];
  default: start(idle, _dice.real(.9, 1.6));
  }
}

void Npc::find_work() {
  double nearest = INFINITY;
  for (Workplace *w : workplaces) {
    Vec2 d = pos - w->pos;
    if (abs(d.x) < 24 || abs(d.x) > 150 || abs(d.x) >= nearest || abs(d.y + 20) > 40) continue;
    double side = -sign(d.x), x = w->pos.x - side * (w->half + 6);
    if (taken(x)) continue;
    nearest = abs(d.x);
    _work = w->how, _work_side = side, _work_x = x;
  }
}

// Somebody else stands there, or is on his way.
bool Npc::taken(double x) const {
  for (Npc *n : npcs) {
    bool comes = n->is("work") && n->_leg != HOME && abs(n->_goal - x) < APART;
    if (n != this && abs(n->pos.y - pos.y) < 30 && (comes || abs(n->_home - x) < APART)) return true;
  }
  return false;
}
double Npc::beside(const Npc &host) const { return host.pos.x + (host.pos.x > pos.x ? -CHAT_GAP : CHAT_GAP); }

Npc *Npc::free_neighbour(double reach) {
  for (Npc *n : npcs) {
    Vec2 d = n->pos - pos;
    bool idle = !n->_idle.id || n->is("look") || n->is("shift");
    if (n != this && abs(d.x) < reach && abs(d.y) < 30 && idle && !n->_player_near && n->wander == 0 && n->shown() &&
      (abs(d.x) <= AT_HAND || !taken(beside(*n))))
      return n;
  }
  return nullptr;
}

// Tells him something; his answer follows. Gives the seconds that it takes.
double Npc::chat(Npc &with) {
  double secs = _dice.real(1.6, 2.6);
  _partner = with, with._partner = this;
  turn_to(with.pos.x);
  _talk_left = secs;
  with.start("listen", secs);
  with._reply = secs + .2;
  with._next_idle = max(with._next_idle, secs + 4);
  return secs;
}

// Toward x; true once he is there. Nobody walks off an edge or into a wall: then he just stands.
bool Npc::walk(double x, double speed, double dt) {
  if (abs(x - pos.x) <= .5) return true;
  turn_to(x);
  Vec2 next{toward(pos.x, x, speed * dt), pos.y}, ahead{next.x + 6 * _facing, pos.y};
  auto floor = ray(next, next + Vec2{0, FEET + 14});
  if (!floor || ray(pos, ahead, 1, {.one_way = false})) return false;
  pos = {next.x, floor->at.y - FEET};
  walking = true;
  return false;
}

void Npc::stroll(double dt) {
  if (_pause > 0) {
    _pause -= dt;
  } else if (walk(_home + _dir * wander, STROLL, dt) || !walking) {
    _dir = -_dir;
    _pause = _dice.real(1, 2.5);
  } else if (_dice.chance(.15 * dt)) {
    _pause = _dice.real(.8, 2);
  }
}

void Npc::pace(double dt, bool alone) {
  if (!alone) _idle_left = min(_idle_left, 1.2); // back to his place
  walk(_home + (_idle_left > 1.2 ? _pace : 0), PACE, dt);
}

// The idle's time is only there to end an errand that went wrong.
void Npc::errand(double dt, bool alone) {
  Npc *host = _host.get();
  if (!alone || (_visits && !host)) _leg = HOME;
  switch (_leg) {
  case SET_OUT:
    if (host) _goal = beside(*host);
    if (walk(_goal, WALK, dt)) {
      _leg = THERE;
      _idle_left = AT_EASE + (host ? 2 * chat(*host) + 1.5 : _dice.real(4, 7));
    } else if (!walking) {
      _leg = HOME;
    }
    break;
  case THERE:
    if (host)
      turn_to(host->pos.x);
    else
      _facing = _work_side;
    if (_idle_left < AT_EASE) _leg = HOME, _idle_left = AT_EASE;
    break;
  case HOME:
    if (walk(_home, WALK, dt) || !walking) _idle = {}, _idle_left = 0;
  }
}
