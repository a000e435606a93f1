// ./duels thornmaw, or somebody who challenges him, like ./duels vey_duel. Two players, both a quarter of a second late
// and a little off in their aim, come in by a door of the boss's room and fight him with the weapon and the health of
// that point of the journey. One only shoots and jumps, on easy. The other answers the signs, on normal: he looks ahead
// where shots, marks and bodies will be, and goes where the least of them meets him. What they could see is told in
// parts of a hundred: the boss, the signs of his attacks, the boss while he lies open, their own feet. So is how many
// shots struck that were aimed at his eye as he announced something, and how many of all counted for more. A third
// player only stands there and shoots, in each place where one can stand; he tells where hardly anything meets him.
// Then come attacks that never met anybody, and what was wrong after the boss had been stopped (measures.cpp). Without a
// name it lists whom it knows.
// ./duels thornmaw out.png paints what the second player sees: the boss when they meet, and the end of each of its
// states.
#include "engine/app.hpp"
#include "engine/input/input.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/services/flow.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/game_state.hpp"
#include "game/services/items.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/bosses/ring.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/space/bosses/boss.hpp"
#include "tools/duels/duels.hpp"
#include "tools/hunter.hpp"
#include <cstdio>
#include <deque>
#include <fstream>
#include <set>

namespace {
constexpr int LATE = 15;            // steps
constexpr double PATIENCE = 60 * 5; // seconds; then the fight counts as lost
constexpr double TRIES = 1.5;       // seconds that he sticks to what he aims at
constexpr double OFF = .07;         // radians, to either side
constexpr int LIVES = 2;            // everybody has a medkit with him
constexpr int ENDLESS = 90;         // tanks
constexpr int TAP = 11;             // steps from shot to shot: a finger, not a machine
constexpr double WALK = 12;         // seconds from the door until he must have met the boss
constexpr double STANDS = 60;    // seconds in each place, for who only stands there; the boss is hurt in half of them
constexpr int FEW = 1;           // blows in that time, of which nobody falls
constexpr int APART = 4;         // columns from place to place
constexpr int RIM = 3;           // rows that a place may lie below him
constexpr double HIGH = 100;     // over the floor: there the row is told, too
constexpr double IN_SIGHT = 280; // so near he comes, to see whom he fights
constexpr double OVER_BAR = 564; // of the view: what is lower lies behind the boss's name
constexpr double REACHES = 3.5;  // seconds after its sign in which a blow belongs to an attack
constexpr int OFTEN = 4;         // attacks, of which one should have met somebody
constexpr double DEEP = 60;      // of lava, or of a lake that freezes over him

// Bosses whose worlds don't tell how far one has come by then.
const struct {
  int danger;
  const char *bosses;
} ELSEWHERE[] = {{10, "razer_sentinel brood_queen"},
  {12, "captain_vask overseer gut_warden picket_walker runaway_rig specimen_seven sporemother frost_wyrm cinder_golem"},
  {16, "warden headsman"}, {20, "unkept"}, {28, "keystone_engine"}};

// People who challenge him, once he has made a name for himself.
const struct {
  int danger;
  const char *name;
} PEOPLE[] = {{2, "rival"}, {8, "rival_ashe"}, {8, "garrow_spar"}, {12, "vey_duel"}, {16, "moot_shield"},
  {20, "moot_trapper"}, {24, "moot_blade"}, {24, "pip_proving"}, {32, "first_warden"}};

std::string world_of(const std::string &room) { return room.substr(0, room.find('_')); }

std::map<std::string, int> dangers() { // of all bosses
  std::map<std::string, int> all;
  for (const std::string &id : all_rooms())
    if (std::string boss = room_file(id).text("boss"); !boss.empty())
      all[boss] = GameState::location(world_of(id))("danger", 0);
  for (auto &[danger, bosses] : ELSEWHERE)
    for (const std::string &boss : split(bosses, " ")) all[boss] = danger;
  return all;
}
int danger_of(const std::string &boss, int &beaten) {
  for (auto &[danger, name] : PEOPLE)
    if (name == boss) return beaten = danger, danger;
  auto all = dangers();
  int danger = all[boss];
  beaten = int(std::count_if(all.begin(), all.end(), [&](auto &other) { return other.second < danger; }));
  return danger;
}

// Two in three of those before are beaten by then, and left a tank each.
void equip(int danger, int beaten) {
  GameState::unlock_ability("double_jump");
  if (danger > 0) GameState::unlock_ability("dash");
  GameState::ground_weapons.add("blaster");
  for (auto &[from, weapon] : {std::pair{5, "fire"}, {7, "ice"}, {19, "sword"}})
    if (danger >= from) GameState::ground_weapons.add(weapon);
  for (const std::string &weapon : GameState::ground_weapons.texts()) // bored as far as he could pay for
    for (int level = 0; level < min(danger / 12, 4); level++) {
      GameState::credits = GameState::scrap = 10000;
      GameState::add_item("keelstone", 10);
      GameState::upgrade_weapon(weapon);
    }
  GameState::energy_tanks = beaten * 2 / 3;
  GameState::hunter_level = min(99, 1 + danger * 5 / 4);
  spend_points();
}

// What the words of a fight tell him to use, while the boss has more than that part of its health.
const struct {
  const char *boss;
  double above;
  const char *weapon;
  bool near = false;
} TOLD[] = {{"first_director", .66, "fire"}, {"first_director", .33, "sword", true}, {"first_director", 0, "ice"}};

struct Threat {
  Vec2 at, velocity;
  Vec2 half;
  double fall = 0, from = 0, until = 1e9; // seconds from now in which it hurts
};
struct Sight { // what there was to see in a step
  Vec2 boss, velocity, half;
  std::vector<Threat> threats;
};

Sight look(const Creature &boss) {
  Sight s{boss.pos, boss.velocity, boss.size / 2, {}};
  if (boss.contact_damage > 0) s.threats.push_back({boss.pos, boss.velocity, boss.size / 2 + Vec2{6, 6}});
  for (Node *part : boss.children())
    if (auto *p = dynamic_cast<HitPart *>(part); p && p->touch && !p->shapes.empty())
      s.threats.push_back({p->world_pos(), {}, {20, 20}});
  for (Creature *c : enemy)
    if (c != &boss && c->reachable()) s.threats.push_back({c->pos, c->velocity, c->size / 2 + Vec2{4, 4}});
  for (Shot *shot : enemy_shots)
    if (shot->hang <= .3)
      s.threats.push_back({shot->pos, shot->velocity, {shot->radius + 4, shot->radius + 4}, shot->fall});
  if (auto *b = dynamic_cast<const Boss *>(&boss))
    for (const Mark &m : b->marks)
      s.threats.push_back({m.at - Vec2{0, m.high / 2}, {}, {m.half + 6, m.high / 2}, 0, m.wait - m.t - .05,
        m.wait - m.t + max(m.live, .25)});
  return s;
}

struct Move {
  int dir = 0;
  bool jump = false, dash = false;
};
constexpr Move MOVES[] = {{0}, {-1}, {1}, {0, true}, {-1, true}, {1, true}, {-1, false, true}, {1, false, true}};

bool lies_open(const Boss &b) {
  return b.sheet && std::any_of(b.sheet->opens.begin(), b.sheet->opens.end(), [&](const Opening &o) {
    return o.factor > 1 && b.in(o.state);
  });
}

struct Fighter {
  App &app;
  Creature &boss;
  enum How { SHOOTS, ANSWERS, STANDS_THERE } how;
  Arena a = measure(boss.pos);
  std::deque<Sight> seen = {};
  Move now_does = {};
  int choice_left = 0;
  int tries = 0;                        // of other ways, in vain so far; every second one with another weapon, near by
  double wounded = -1, hp = 0, off = 0; // when a shot of his last told; what it had then; his aim's fault
  // What he shoots at. Who sees that nothing tells tries whatever else can be struck.
  Vec2 target(const Sight &s) {
    if (boss.hp < hp || wounded < 0) wounded = double(now.steps) * STEP;
    hp = boss.hp;
    auto &b = static_cast<const Boss &>(boss);
    for (auto &t : TOLD)
      if (boss.creature_id() == t.boss && hp > t.above * boss.max_hp && !lies_open(b)) {
        tries = t.near ? 3 : 1;
        if (GameState::current_special_weapon() != t.weapon && now.steps % 20 == 0) app.press("switch_weapon");
        return s.boss + s.velocity * (LATE * STEP);
      }
    double vain = double(now.steps) * STEP - wounded;
    if (int n = int(vain / 2 / TRIES); n != tries) {
      if ((tries = n) % 2) app.press("switch_weapon");
    }
    std::vector<Vec2> others;
    if (vain > TRIES)
      for (Node *in : {static_cast<Node *>(level()), static_cast<Node *>(&boss)})
        for (Node *thing : in->children())
          if (dynamic_cast<Hittable *>(thing) && thing != &boss) others.push_back(thing->world_pos());
    if (others.empty() || std::fmod(vain, 2 * TRIES) < TRIES) return s.boss + s.velocity * (LATE * STEP);
    return others[size_t(vain / 2 / TRIES) % others.size()];
  }

  std::vector<double> shores = {}; // how far it is from each half cell to dry ground
  double to_shore(double x) {
    constexpr double STEP_BY = TILE / 2;
    if (shores.empty()) {
      double far = 1e3;
      auto harms = [](Vec2 at) { return in_lava(at) || (level()->has("frostlake") && in_liquid(at)); };
      for (double at = 0; at < level()->level_size.x; at += STEP_BY)
        shores.push_back(far = harms({at, a.floor + DEEP}) ? far + STEP_BY : 0);
      for (size_t i = shores.size() - 1; i-- > 0;) shores[i] = min(shores[i], shores[i + 1] + STEP_BY);
    }
    return shores[size_t(clamp(x / STEP_BY, 0, double(shores.size() - 1)))];
  }

  // What a move would cost in the next moments: his own flight is known, that of all else goes on as it was seen.
  double cost(const Player &p, const Sight &s, const Move &m) {
    Vec2 at = p.pos, v = p.velocity;
    double floor = p.on_floor ? p.pos.y : max(p.pos.y, a.floor - 15), late = LATE * STEP, sum = 0;
    if (m.jump) v.y = p.on_floor ? Player::JUMP : GameState::has_ability("double_jump") ? Player::JUMP_AGAIN : v.y;
    for (double t = 0; t < .8; t += .05) {
      double run = m.dash && t < .16 ? p.dash_speed : p.run_speed;
      at.x = clamp(at.x + m.dir * run * .05, a.left + 12, a.right - 12);
      v.y = m.dash && t < .16 ? 0 : v.y + p.gravity * .05;
      at.y = min(at.y + v.y * .05, floor);
      if (m.dash && t < .2) continue; // nothing meets him
      for (const Threat &x : s.threats) {
        double then = t + late;
        if (then < x.from || then > x.until) continue;
        Vec2 there = x.at + x.velocity * then + Vec2{0, x.fall * then * then / 2};
        double dx = abs(there.x - at.x) - x.half.x - 9, dy = abs(there.y - at.y) - x.half.y - 14;
        double gap = max(dx, dy);
        if (gap < 0)
          sum += 10 * (1 - t * .6);
        else if (gap < 26)
          sum += 2 * (1 - gap / 26) * (1 - t * .6);
      }
    }
    double away = abs(at.x - s.boss.x) - s.half.x;
    if (abs(at.x - s.boss.x) > IN_SIGHT) sum += 1;
    if (double far = to_shore(at.x); far > 0) sum += 3 + far / 50;
    sum += abs(away - (tries % 4 == 3 ? 20 : 150)) / 200 + (min(at.x - a.left, a.right - at.x) < 60 ? .6 : 0) +
      (m.dash      ? 1.5
          : m.jump ? .3
                   : 0);
    return sum;
  }

  void step() {
    Player *p = player();
    seen.push_back(look(boss));
    if (int(seen.size()) <= LATE || !p) return;
    seen.pop_front();
    const Sight &s = seen.front();
    // He aims where it is, as he thinks, and taps.
    Vec2 to = target(s) - p->pos;
    if (now.steps % 20 == 0) off = rnd.real(-OFF, OFF);
    Event move{.kind = Event::MOVE};
    move.at = to_view(p->pos + to.turned(off));
    input::send(move);
    const char *gun = tries % 2 ? "special" : "fire";
    app.release(tries % 2 ? "fire" : "special");
    now.steps % TAP < 6 ? app.hold(gun) : app.release(gun);

    if (how == STANDS_THERE || choice_left-- > 0) return;
    Move next;
    if (how == ANSWERS) {
      double best = 1e9;
      for (const Move &m : MOVES) {
        if (m.dash && !GameState::has_ability("dash")) continue;
        if (m.jump && now_does.jump && !p->on_floor && p->velocity.y < 0) continue;
        if (double c = cost(*p, s, m); c < best) best = c, next = m;
      }
    } else { // who has it before him jumps; who has it on him steps back
      double dx = s.boss.x - p->pos.x;
      if (abs(dx) - s.half.x < 70) next.dir = -sign(dx);
      if (abs(dx) > IN_SIGHT) next.dir = sign(dx);
      for (const Threat &x : s.threats)
        if (distance(x.at, p->pos) < 110) next.jump = p->on_floor;
    }
    if (double far = to_shore(p->pos.x); far > 0 && !p->liquid_kind().empty()) // he swims out
      next = {to_shore(p->pos.x + TILE) < far ? 1 : -1, true};
    act(next);
    choice_left = how == ANSWERS ? 5 : 10;
  }
  void act(const Move &m) {
    m.dir < 0 ? app.hold("move_left") : app.release("move_left");
    m.dir > 0 ? app.hold("move_right") : app.release("move_right");
    app.release("jump"), app.release("dash");
    Player *p = player();
    if (m.jump || (m.dir && p->on_floor && p->on_wall)) app.hold("jump"); // over what stands in his way
    if (m.dash) app.hold("dash");
    now_does = m;
  }
};

struct Result {
  double secs = 0, left = 1;
  int lost = 0, health = 5;
  bool won = false;
};

struct Views {
  Share body, sign, open, feet;
  struct Attack {
    int begun = 0, met = 0;
  };
  std::map<std::string, Attack> attacks; // by the state that announces them
  Attack *last = nullptr;
  double since = 0;
  bool telling = false;

  void look(Boss &b, bool struck) {
    Rect view = camera()->seen();
    if (!b.sheet || !b.reachable()) return;
    bool seen = view.has(b.pos);
    body.add(seen);
    feet.add(to_view(player()->pos + Vec2{0, 15}).y < OVER_BAR);
    since += STEP;
    bool told = telling;
    if (telling = b._tell_k() > 0; telling) sign.add(view.has(b.pos + b._tell_at()));
    if (telling && !told) last = &attacks[b._state.name], last->begun++, since = 0;
    if (struck && last && since < REACHES) last->met++;
    if (lies_open(b)) open.add(seen);
  }
  std::string vain() const { // attacks that never met anybody
    std::string all;
    for (auto &[state, a] : attacks)
      if (a.begun >= OFTEN && !a.met) all += " " + state;
    return all.empty() ? all : all.substr(1);
  }
};

Result duel(const std::string &key, bool answers, uint64_t seed, Views &views) {
  Ring r(key, answers ? "normal" : "easy", seed);
  Result is;
  is.health = GameState::ground_max_health();
  GameState::energy_tanks = ENDLESS; // he is healed at once, and his wounds counted
  if (!r.boss) return is;
  Fighter f{r.app, *r.boss.get(), answers ? Fighter::ANSWERS : Fighter::SHOOTS};
  double began = -1;
  while (is.secs < PATIENCE && !r.down() && player()) {
    player()->heal_full();
    int before = player()->health;
    f.step();
    r.app.steps(1, false);
    if (!player() || !r.boss) break;
    Creature &boss = *r.boss.get();
    is.lost += max(0, before - player()->health);
    if (began < 0 && boss.hp < boss.max_hp) began = is.secs;
    if (began < 0 && abs(is.secs - WALK) < STEP / 2) r.stand(r.beside);
    if (r.great && began >= 0) views.look(static_cast<Boss &>(boss), player()->health < before);
    is.secs += STEP;
    is.left = boss.hp / boss.max_hp;
    if (is.lost >= 10 * is.health) break;
  }
  is.won = r.down() && is.lost < LIVES * is.health;
  if (r.down()) is.left = 0;
  is.secs -= max(began, 0);
  return is;
}
// Of three fights.
std::string told(const std::string &key, bool answers, Views &views) {
  constexpr int TIMES = 3;
  double secs = 0, lost = 0, left = 0;
  int won = 0, health = 0;
  for (int i = 0; i < TIMES; i++) {
    Result r = duel(key, answers, uint64_t(i + 1), views);
    secs += r.secs / TIMES, lost += double(r.lost) / TIMES, left += r.left / TIMES, won += r.won, health = r.health;
  }
  return format("%d of %d, %.0f s, %.1f of %d", {won, TIMES, secs, lost, health}) +
    (left > .01 ? format(", %d%% left", {int(100 * left)}) : "");
}

// Where he can be shot with hardly a blow in return: columns, and rows of what is high up.
std::string safe_places(const std::string &key) {
  Ring r(key, "normal", 1);
  GameState::energy_tanks = ENDLESS;
  if (!r.boss || !r.great) return "";
  Fighter f{r.app, *r.boss.get(), Fighter::STANDS_THERE};
  std::vector<Vec2> places = r.doors;
  for (double x = f.a.left + TILE; x < f.a.right; x += APART * TILE) // the ground, ledges, machines
    for (double y = f.a.roof + 24; y < f.a.floor + RIM * TILE; y += TILE / 2) {
      if (!bodies(Shape::circle(10), {x, y}, 1).empty()) continue;
      auto under = ray({x, y}, {x, f.a.floor + 2 * RIM * TILE}, 1);
      if (!under) break;
      y = under->at.y;
      places.push_back({x, y - 20});
    }
  std::string safe;
  for (Vec2 at : places) {
    r.stand(at);
    if (r.boss) r.boss.get()->hp = r.boss.get()->max_hp;
    double dealt = 0;
    int blows = 0;
    for (double t = 0; t < STANDS && blows <= FEW && player() && !r.down(); t += STEP) {
      player()->heal_full();
      double before = player()->_invulnerable;
      f.step();
      r.app.steps(1, false);
      if (!player() || !r.boss) return safe;
      blows += player()->_invulnerable > before; // also one that his suit took
      Creature &boss = *r.boss.get();
      double whole = boss.max_hp * (t < STANDS / 2 ? 1 : .45);
      dealt += max(whole - boss.hp, 0);
      boss.hp = whole;
    }
    if (blows <= FEW && dealt > 0)
      safe += format(at.y < f.a.floor - HIGH ? " %d/%d" : " %d", {int(at.x / TILE), int(at.y / TILE)});
  }
  return safe.empty() ? "none" : safe.substr(1);
}
// What he sees, half as large, each state of the boss once.
Image views_of(const std::string &key) {
  Ring r(key, "normal", 1, true);
  GameState::energy_tanks = ENDLESS;
  std::vector<Image> all;
  std::set<std::string> seen;
  if (!r.boss || !r.great) return {};
  auto &boss = static_cast<Boss &>(*r.boss.get());
  Fighter f{r.app, boss, Fighter::ANSWERS};
  State state;
  double whole = 0;
  bool met = false;
  for (int i = 0; i < 60 * 90 && !r.down() && player(); i++) {
    player()->heal_full();
    f.step();
    tree.advance(STEP);
    screen::draw(false); // only pictures are painted
    if (!player() || r.down()) break;
    if (!met && camera()->seen().has(boss.pos)) met = true, take(all, r.app, "met");
    if (!met && i == int(60 * WALK)) r.stand(r.beside);
    boss.hp = max(boss.hp, boss.max_hp * (i < 60 * 30 ? .55 : i < 60 * 60 ? .35 : .1));
    if (!(state == boss._state)) state = boss._state, whole = boss._state_time;
    if (met && boss._state_time <= max(.3 * whole, .1) && seen.insert(state.name).second) take(all, r.app, state.name);
  }
  return sheet_of(all);
}
} // namespace

Ring::Ring(const std::string &key, const char *difficulty, uint64_t seed, bool display)
  : app({.display = display, .game = true, .seed = seed}), great(row<BossRow>(key)) {
  app.run(1);
  GameState::reset();
  int beaten, danger = danger_of(key, beaten);
  equip(danger, beaten);
  GameState::difficulty = difficulty;

  RoomFile room = ring(*(great ? great : row<BossRow>("thornmaw"))->sheet);
  for (const std::string &id : all_rooms())
    if (room_file(id).text("boss") == key && !things(room_file(id).grid, "Z").empty()) room = room_file(id);
  bool home = room.has("boss");
  Cell mark = home ? things(room.grid, "Z")[0] : ring_mark(room);
  if (!home) set_room(room);
  if (std::string world = world_of(room.id); home && GameState::location(world)) GameState::space_location = world;
  GameState::enter_level(room.id);
  while (GameState::_fading) app.steps(1);
  if (!great) boss = spawn(*level(), key, {mark.centre().x, floor_y(mark.centre(), 400, mark.centre().y) - 30});
  if (great && !home) level()->add(make_boss(key, mark.centre()));
  for (int side : {-7, 7, -5, 5}) // where he can stand, also on the rim of a hollow
    if (Vec2 at = Cell{mark.x + side, mark.y - 4}.centre(), under = Cell{mark.x + side, mark.y + 2}.centre();
        Rect{{}, level()->level_size}.has(at) && bodies(Shape::circle(10), at, 1).empty() &&
        (level()->solid_at(under) || !in_lava(under))) {
      beside = {at.x, floor_y(at, 400, at.y) - 15};
      break;
    }
  if (home) {
    for (const Level::Way &way : level()->ways) doors.push_back(way.at);
    for (Vec2 edge : {level()->spawns.left, level()->spawns.right})
      if (edge != Vec2{}) doors.push_back(edge);
  }
  if (doors.empty()) doors = {beside};
  stand(doors[seed % doors.size()]);
  app.steps(2);
  if (great) boss = bosses.first();
}
void Ring::stand(Vec2 at) { player()->stand_at({at.x, floor_y(at, 400, at.y) - 15}); }
bool Ring::down() const {
  auto *b = dynamic_cast<Boss *>(boss.get());
  return !boss || !boss.get()->alive() || (b && b->dying());
}

void take(std::vector<Image> &all, App &app, const std::string &name) {
  app.steps(1);
  Image one = app.picture().resize(int(VIEW.x / 2), int(VIEW.y / 2)), label = PixelFont::text_image(name, {}, INK);
  one.blend(label, {0, 0, label.w, label.h}, {VIEW.x / 4, 4});
  all.push_back(one);
}
Image sheet_of(const std::vector<Image> &all) {
  constexpr int ACROSS = 4;
  Image sheet(ACROSS * int(VIEW.x / 2), int(all.size() + ACROSS - 1) / ACROSS * int(VIEW.y / 2));
  for (size_t i = 0; i < all.size(); i++) sheet.copy(all[i], {{}, VIEW / 2}, Vec2{i % ACROSS, i / ACROSS} * (VIEW / 2));
  return sheet;
}

int main(int argc, char **argv) {
  if (argc < 2) {
    for (const BossRow &b : rows<BossRow>())
      if (b.sheet) std::puts(b.key);
    for (auto &[_, name] : PEOPLE) std::puts(name);
    for (const SpaceBossRow &b : rows<SpaceBossRow>()) std::puts(b.key);
    return 0;
  }
  std::string key = argv[1];
  bool flies = row<SpaceBossRow>(key);
  if (flies && argc < 3) return std::puts(flown(key).c_str()), 0;
  int beaten, danger = danger_of(key, beaten);
  if (!flies && !danger && (!row<BossRow>(key) || !row<BossRow>(key)->sheet))
    return std::fprintf(stderr, "no boss is called \"%s\"\n", argv[1]), 2;
  if (argc > 2) {
    std::ofstream file(argv[2], std::ios::binary);
    file << write_png(flies ? seen_in_flight(key) : views_of(key));
    return file.flush() ? 0 : 1;
  }
  Views v;
  std::string easy = told(key, false, v), normal = told(key, true, v);
  Aimed shots = aimed(key);
  std::string safe = safe_places(key), after = left_behind(key), vain = v.vain();
  std::printf("%-18s %6d   %-30s %-30s %4s %5s %4s %4s %4s %4s   %s", argv[1], danger, easy.c_str(), normal.c_str(),
    v.body.told().c_str(), v.sign.told().c_str(), v.open.told().c_str(), v.feet.told().c_str(),
    shots.eye.told().c_str(), shots.more.told().c_str(), safe.c_str());
  if (!vain.empty()) std::printf("; in vain: %s", vain.c_str());
  if (!after.empty()) std::printf("; %s", after.c_str());
  std::puts("");
}
