// Plays a room with the keys, from each way in to each way out: whoever plans finds the way that the room check knows,
// runs and jumps along it, and shoots what comes near. It tells how long that takes, what it costs, and where he got
// stuck: at a machine that he doesn't understand, or at a jump that is too hard.
#include "engine/app.hpp"
#include "engine/input/input.hpp"
#include "game/services/flow.hpp"
#include "game/services/game_state.hpp"
#include "game/services/items.hpp"
#include "game/services/rooms/walk.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/strike.hpp"
#include "tools/rooms/rooms.hpp"
#include <cstring>

namespace {
constexpr double PATIENCE = 90, SIGHT = 330; // seconds from door to door; as far as he shoots
constexpr int TRIES = 30;
constexpr double DT = 1 / 30.;
constexpr const char *WALLS = "#!DRB|kptwhN{}%", *FLOORS = "#!DRB|kptwhN{}%=";
constexpr Skills KNOWS{.double_jump = true};

} // namespace

std::vector<WayIn> ways_of(const RoomFile &room) {
  std::vector<WayIn> all;
  const Grid &grid = room.grid;
  for (size_t n = 0; Cell c : things(grid, "N")) {
    int foot = c.y + grid.run(c.x, c.y) - 1, beside = closed(grid, c.x + 1, foot) || c.x == grid.w - 1 ? -1 : 1;
    all.push_back({"door:" + room.line("door", n++), {c.x + beside, foot}});
  }
  for (size_t n = 0; Cell c : things(grid, "n")) all.push_back({"door:" + room.line("entrance", n++), c});
  for (auto [key, entry, mark] : {std::tuple{"exit_left", "left", "["}, {"exit_right", "right", "]"}})
    if (auto marks = things(grid, mark); room.has(key) && !marks.empty()) all.push_back({entry, marks[0]});
  if (auto ship = things(grid, "SO"); !ship.empty()) all.push_back({"", {ship[0].x + 1, ship[0].y}});
  return all;
}

namespace {

struct Plan {
  int first = 0, then = 0; // where he runs, and later on
  double leap = -1, again = -1, turn = .25;
};
constexpr std::pair<double, double> LEAPS[] = {
  {-1, -1}, {0, -1}, {0, .2}, {0, .3}, {0, .4}, {-1, 0}, {-1, .1}, {.1, -1}, {.1, .4}, {.2, -1}, {.2, .5}};

struct Runner {
  App &app;
  const RoomFile &room;
  Cell goal;
  std::vector<Walk::Moment> way = {};
  size_t at = 0;
  Grid open;    // what he knows to be open by now
  int lost = 0; // steps without getting on
  int tried = 0;
  Vec2 errand = {}; // what he is going to shoot, if nothing leads on
  bool spent = false;
  Plan does = {};
  double clock = -1; // of what he does

  // The room's cells as they stand by now.
  Grid cells() const {
    Grid g = room.grid;
    for (int y = 0; y < g.h; y++)
      for (int x = 0; x < g.w; x++) {
        char c = g.at(x, y);
        auto there = bodies(Shape::circle(4), Cell{x, y}.centre(), 1);
        std::erase_if(there, [](Body *b) { return b->one_way || b->terrain; });
        if (std::strchr("DRB|ktwh{}%", c) && there.empty()) g.set(x, y, ' ');
        if (!std::strchr("#!DRB|ktwh{}%pN=", c) && !there.empty()) g.set(x, y, '#');
      }
    return g;
  }
  Cell cell_of(const Player &p) const { // in a doorway, or where the ground dips, it is the one before it
    Cell c{int(p.pos.x) / TILE, int(p.feet().y - 2) / TILE};
    for (int up : {0, 1})
      for (int dx : {0, -1, 1})
        if (!closed(open, c.x + dx, c.y - up) && open.at(c.x + dx, c.y - up) != 'N') return {c.x + dx, c.y - up};
    return c;
  }
  bool plan(const Player &p) {
    open = cells();
    Grid &now_open = open;
    Cell from = cell_of(p);
    for (bool more = true; more;) { // what bars the way only from its other side opens before him
      Walk walk(now_open, KNOWS);
      walk.go(from, [&](Cell c) { return c == goal; });
      way = walk.way_to(goal), at = 0, lost = 0, clock = -1;
      if (!way.empty()) return true;
      more = false;
      for (int y = 0; y < now_open.h; y++)
        for (int x = 0; x < now_open.w; x++)
          if (char c = now_open.at(x, y);
              (c == '{' && walk.touched({x - 1, y})) || (c == '}' && walk.touched({x + 1, y}))) {
            for (int d = y; now_open.at(x, d) == c; d++) now_open.set(x, d, ' ');
            more = true;
          }
    }
    return false;
  }
  void keep(const char *key, bool down) { down ? app.hold(key) : app.release(key); }

  // How much longer than elsewhere he flies where he is light.
  static double slow(const Player &p) { return p.jump_velocity / Player::JUMP / p.low_gravity; }
  static double sees(const Player &p) { return 1.4 * slow(p); }
  // He tries in his head what the next moments would bring, and does what gets him furthest along his way.
  double worth(const Player &p, const Plan &plan) const {
    Vec2 at = p.feet(), v = p.velocity;
    bool floor = p.on_floor;
    if (floor && !holds(at)) // on a slope, which smooths a step of the ground
      for (double row : {std::ceil(at.y / TILE), std::floor(at.y / TILE)})
        if (Vec2 there{at.x, row * TILE}; holds(there) && !blocked(there)) {
          at = there;
          break;
        }
    double best = 0;
    for (double t = 0; t < sees(p) + .1; t += DT) {
      double run = (t < plan.turn ? plan.first : plan.then) * p.run_speed;
      v.x = toward(v.x, run, (floor ? p.ground_accel : p.air_accel) * DT);
      if (plan.leap >= 0 && abs(t - plan.leap) < DT / 2 && floor) v.y = p.jump_velocity, floor = false;
      if (plan.again >= 0 && abs(t - plan.again) < DT / 2 && !floor && !spent) v.y = p.double_jump_velocity;
      v.y = min(v.y + p.gravity * DT, p.max_fall_speed);
      Vec2 to = at + Vec2{v.x * DT, 0};
      if (blocked(to)) {
        if (floor && !blocked(to - Vec2{0, TILE}) && is(to - Vec2{0, 1}, "#"))
          to.y -= TILE; // another slope
        else
          to.x = at.x, v.x = 0;
      }
      double down = to.y + v.y * DT;
      if (v.y < 0) {
        if (blocked({to.x, down})) v.y = 0, down = to.y;
        floor = false;
      } else if (double top = std::floor(down / TILE) * TILE; top >= to.y - 3 && top <= down && holds({to.x, top})) {
        down = top, v.y = 0, floor = true;
      } else {
        floor = false;
      }
      at = {to.x, down};
      if (deadly(at)) return -100;
      if (floor || t > sees(p)) best = max(best, progress(at) - 2 * t - (floor ? 0 : 4));
    }
    return best;
  }
  bool is(Vec2 at, const char *chars) const {
    char c = open.at(int(at.x) / TILE, int(at.y) / TILE);
    return c && std::strchr(chars, c);
  }
  bool blocked(Vec2 feet) const { // his body there
    for (double dx : {-9, 8})
      for (double dy : {-29, -15, -1})
        if (is(feet + Vec2{dx, dy}, WALLS)) return true;
    return false;
  }
  bool holds(Vec2 feet) const { return is(feet + Vec2{-9, 1}, FLOORS) || is(feet + Vec2{8, 1}, FLOORS); }
  bool deadly(Vec2 feet) const { return is(feet - Vec2{0, 2}, "^L"); }
  double progress(Vec2 feet) const { // how far along his way that place is
    for (size_t i = way.size(); i-- > at;)
      if (distance(way[i].feet(), feet) < 16) return double(i);
    return double(at) - 1;
  }

  void swim(const Player &p) {
    for (size_t i = way.size(); i-- > at;)
      if (distance(way[i].feet(), p.feet()) < 30) {
        if (i > at) lost = 0;
        at = i;
        break;
      }
    Vec2 to = way[min(at + 5, way.size() - 1)].feet() - p.feet();
    keep("move_left", to.x < -4), keep("move_right", to.x > 4), keep("move_down", false);
    to.y < -2 && now.steps % 16 < 8 ? app.hold("jump") : app.release("jump");
    clock = -1;
    shoot(p);
  }
  // What he has decided he does, until it brings him back to his feet.
  void step(const Player &p) {
    if (p.on_floor) spent = false;
    if (double i = progress(p.feet()); i > double(at)) at = size_t(i), lost = 0;
    lost++;
    if (!p.liquid_kind().empty()) return swim(p);
    bool flies = does.leap >= 0 || does.again >= 0;
    if (clock < 0 || clock > sees(p) || (p.on_floor && clock > (flies ? max(does.leap, 0) + .1 : .08))) {
      double best = -1e9;
      clock = 0;
      for (int first : {-1, 0, 1})
        for (int then : {-1, 0, 1})
          for (auto [leap, again] : LEAPS)
            for (double turn : {.15, .3, .5})
              if (Plan plan{first, then, leap, again * slow(p), turn * slow(p)}; first != then || turn == .3)
                if (double w = worth(p, plan); w > best) best = w, does = plan;
    }
    int way_now = clock < does.turn ? does.first : does.then;
    keep("move_left", way_now < 0), keep("move_right", way_now > 0);
    bool leap = does.leap >= 0 && abs(clock - does.leap) < STEP / 2 && p.on_floor,
         again = does.again >= 0 && abs(clock - does.again) < STEP / 2 && !p.on_floor && !spent,
         drops = p.on_floor && at + 2 < way.size() && way[at + 2].y > way[at].y && way[at + 2].x == way[at].x;
    if (leap || again || drops) app.release("jump");
    keep("move_down", drops);
    if (leap || again || drops) app.hold("jump");
    spent |= again;
    if (!leap && !again && !drops && p.velocity.y >= 0) app.release("jump");
    clock += STEP;
    shoot(p);
  }
  void aim_at(Vec2 at) {
    Event aim{.kind = Event::MOVE};
    aim.at = to_view(at);
    input::send(aim);
  }
  void shoot(const Player &p) {
    Creature *c = nearest_creature(p.pos, SIGHT);
    if (c) aim_at(c->pos);
    keep("fire", c && now.steps % 11 < 6);
  }
  // Nothing leads on: he goes to something that a shot may move, as near as he gets, and shoots it.
  void seek(const Player &p) {
    std::vector<Vec2> all;
    for (Node *thing : level()->children())
      if (dynamic_cast<Hittable *>(thing) && !dynamic_cast<Creature *>(thing)) all.push_back(thing->world_pos());
    if (all.empty()) return;
    errand = all[size_t(tried++) % all.size()];
    Walk walk(open, KNOWS);
    walk.go(cell_of(p));
    double best = 1e9;
    Cell there;
    for (int y = 0; y < open.h; y++)
      for (int x = 0; x < open.w; x++)
        if (double d = distance(Cell{x, y}.centre(), errand); d < best && walk.stood({x, y})) best = d, there = {x, y};
    way = walk.way_to(there), at = 0, lost = 0, clock = -1;
  }
  void do_errand() {
    for (const char *key : {"move_left", "move_right", "jump", "move_down"}) app.release(key);
    aim_at(errand);
    for (int i = 0; i < 90; i++) keep("fire", i % 11 < 6), app.steps(1);
    errand = {}, way.clear();
  }
};

std::string play(const RoomFile &room, const WayIn &from, const WayIn &to) {
  App app({.game = true});
  app.run(1);
  GameState::reset();
  GameState::_fading = false; // the last run may have ended in a doorway
  for (const char *known : {"double_jump", "dash"}) GameState::unlock_ability(known);
  GameState::ground_weapons.add("blaster");
  GameState::energy_tanks = 90; // healed at once; what he loses is counted
  GameState::enter_room(room.id, from.entry);
  for (int i = 0; i < 600 && GameState::_fading; i++) app.steps(1);
  app.run(.8);
  std::string told = format("%s to %s: ", {from.entry.empty() ? "the ship" : from.entry, to.entry});
  if (!level() || !player()) return told + "nobody is there\n";
  level()->leaving = true; // only his way counts, not where it leads
  if (level()->id() != room.id) return told + format("he came out in %s\n", {level()->id()});
  Runner r{.app = app, .room = room, .goal = to.at, .open = room.grid};
  int hits = 0, tries = 0;
  double secs = 0;
  for (; secs < PATIENCE; secs += STEP) {
    Player *p = player();
    if (!p) break;
    if (distance(p->feet(), to.at.foot()) < 1.3 * TILE)
      return told +
        format("%.0f s, %d hits%s\n", {secs, hits, tries > 6 ? format(", lost his way %d times", {tries}) : ""});
    bool there = r.at + 1 >= r.way.size();
    if ((there || r.lost > 90) && (p->on_floor || r.way.empty())) {
      if (++tries > 3 * TRIES) break; // each search takes its time
      if (r.errand != Vec2{} && there) r.do_errand(), secs += 1.5;
      r.errand = {};
      if (!r.plan(*p)) {
        if (tries > TRIES)
          return told +
            format("no way on from column %d, row %d without a machine or a find\n",
              {int(p->pos.x) / TILE, int(p->pos.y) / TILE});
        r.seek(*p);
      }
      if (r.way.empty()) {
        app.steps(30), secs += 30 * STEP; // something may come by
        continue;
      }
    }
    int before = p->health;
    r.step(*p);
    app.steps(1);
    if (!player()) break;
    hits += max(0, before - player()->health);
    player()->heal_full();
  }
  Player *p = player();
  return told +
    (p ? format("stuck at column %d, row %d\n", {int(p->pos.x) / TILE, int(p->pos.y) / TILE}) : "he was lost\n");
}
} // namespace

std::string play_room(const std::string &id) {
  RoomFile room = room_file(id);
  room.meta.erase("enter_cutscene");
  set_room(room);
  std::string told;
  auto ways = ways_of(room);
  for (const WayIn &from : ways)
    for (const WayIn &to : ways)
      if (&from != &to && !to.entry.empty()) told += play(room, from, to);
  return told.empty() ? "It has one way only.\n" : told;
}
