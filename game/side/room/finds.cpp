#include "game/side/room/finds.hpp"
#include "game/services/items.hpp"
#include "game/services/record.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/rooms/lie.hpp"
#include "game/services/rooms/walk.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/props/furniture.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/mech.hpp"
#include "game/side/room/steps.hpp"
#include <cstring>

std::vector<Cell> level_spots(const std::string &level_id, int besides) {
  const Grid &g = room_file(level_id).grid;
  const PerCell<char> lie = lie_of(room_file(level_id));
  auto all = [&](int x, int y, int high, const char *of) { // three cells across
    for (int i = 0; i < 3 * high; i++)
      if (!std::strchr(of, g.at(x + i % 3, y + i / 3, '#'))) return false;
    return true;
  };
  const bool slick = room_file(level_id).has("slick");
  auto slides_off = [&](int x, int y) { // where a slope of ice begins
    for (int side : {-2, 2})
      if (slick && g.at(x + side, y, '#') != '#' && g.at(x + side, y + 1, ' ') == '#') return true;
    return false;
  };
  PerCell<char> joined(g); // a chamber to which nothing leads is out of reach
  bool any = false;
  for (int y = 0; y < g.h; y++)
    for (int x = 0; x < g.w; x++)
      if (!joined.at(x, y) && !std::strchr(" .=:#!%^~L", g.at(x, y)))
        any = g.flood(
          {x, y}, [&](int i, int j) { return joined.in(i, j) && !closed(g, i, j); },
          [&](Cell c) { joined(c.x, c.y) = true; });
  std::vector<Cell> spots;
  for (int y = 2; y < g.h; y++)
    for (int x = 3; x < g.w - 3; x++)
      if ((joined.at(x, y - 1) || !any) && !(lie.at(x, y - 1) & (MACHINE | WET | FLOODS | ROLLS) & ~besides) &&
        all(x - 1, y, 1, "#") && all(x - 1, y - 2, 2, " .") && !slides_off(x, y))
        spots.push_back({x, y - 1});
  return spots;
}

static std::vector<Cell> taken; // by the finds of the present room

bool by_a_find(Cell c) { // two cells apart nothing overlaps
  return std::any_of(taken.begin(), taken.end(), [c](Cell t) { return abs(t.x - c.x) < 2 && abs(t.y - c.y) < 2; });
}
static bool open_now(const Level &l, Cell c) { // neither behind false rock nor in a door, a machine or an urn
  auto there = bodies(Shape::box(TILE - 4, TILE / 2), c.centre() - Vec2{0, 6}, 1 | 4);
  return l.covers.at(c) < 0 && std::all_of(there.begin(), there.end(), [](Body *b) { return as<Mover>(b); });
}
static void add_spots(const Node &in, std::vector<Rect> &all) {
  for (Node *part : in.children()) {
    if (auto *s = as<UseSpot>(part); s && s->use && !s->modest) {
      Rect box = s->shape.bounds();
      all.push_back({box.at() + s->world_pos(), box.size()});
    }
    add_spots(*part, all);
  }
}
static bool meets(const Level &l, Cell c, bool things) { // somebody's things, or where he reads, talks, boards his ship
  static std::vector<Rect> furnished, used;
  static uint64_t room = 0; // as it was when one first asked
  if (std::exchange(room, l.Node::id) != l.Node::id) {
    furnished.clear(), used.clear();
    for (const PlacedProp &p : furniture(l))
      if (!(p.bits & HANGS)) furnished.push_back(p.box);
    add_spots(l, used);
  }
  Rect cell = Rect{Vec2(c.x, c.y) * TILE, {TILE, TILE}}.grow(4);
  const std::vector<Rect> &all = things ? furnished : used;
  return std::any_of(all.begin(), all.end(), [&](Rect r) { return r.meets(cell); });
}
bool key_at(const Level &l, Cell c) { return meets(l, c, false); }
static bool busy(const Level &l, Cell c) { return meets(l, c, true) || key_at(l, c); }
static bool by_a_door(const Level &l, Cell c) { // where he comes in another time
  constexpr Vec2 NEAR{90, 96};
  return std::any_of(l.ways.begin(), l.ways.end(), [&](const Level::Way &w) {
    Vec2 d = c.centre() - w.at;
    return abs(d.x) < NEAR.x && abs(d.y) < NEAR.y;
  });
}
bool stands_free(const Level &l, Cell c, bool clear) {
  return !by_a_find(c) && !(clear && busy(l, c)) && open_now(l, c);
}

Walk walk_here(const Level &l, Cell from) {
  constexpr const char *GIVES_WAY = "{}DRB|kwht%!"; // gates, doors and weak rock, of which some may be open by now
  const RoomFile &room = room_file(l.id());
  Grid open = room.grid;
  for (int y = 0; y < open.h; y++)
    for (int x = 0; x < open.w; x++)
      if (std::strchr(GIVES_WAY, open.at(x, y)) && bodies(Shape::box(8, 8), Cell{x, y}.centre(), 1).empty())
        open.set(x, y, ' ');
  using GameState::has_ability;
  const Skills skills{has_ability("double_jump"), has_ability("dash"), has_ability("glide"), has_ability("wall_grip"),
    has_ability("grapple")};
  const std::vector<Held> held = carried(room);
  for (;;) { // a bolt on his side he draws
    Walk walk(open, skills, held);
    walk.go(from);
    bool more = false;
    for (int y = 0; y < open.h; y++)
      for (int x = 0; x < open.w; x++) {
        char c = open.at(x, y);
        if ((c != '{' || !walk.touched({x - 1, y})) && (c != '}' || !walk.touched({x + 1, y}))) continue;
        open.set(x, y, ' ');
        more = true;
      }
    if (!more) return walk;
  }
}
PerCell<char> in_reach(const Level &l) {
  static PerCell<char> all;
  static std::pair<uint64_t, double> when; // one asks for many finds at once
  if (std::exchange(when, {l.Node::id, now.live}) == when) return all;
  const Grid &g = room_file(l.id()).grid;
  Player *p = l.explorer.get();
  all = PerCell<char>(g, !p);
  if (!p) return all;
  const Walk walk = walk_here(l, cell_of(p->pos));
  for (int y = 0; y < g.h; y++)
    for (int x = 0; x < g.w; x++) all(x, y) = walk.stood({x, y});
  return all;
}

std::optional<Cell> free_spot(const Level &l, double away) {
  constexpr int FEW = 4;
  constexpr double MEETS_HIM = 8, FAR = 4, ALONE = 2, CLEAR = 1, BEST = MEETS_HIM + FAR + ALONE + CLEAR;
  Player *p = l.explorer.get();
  const PerCell<char> here = in_reach(l);
  std::vector<Cell> all = level_spots(l.id());
  rnd.shuffle(all);
  // Shut in a closet he has a key, or he would not be there.
  bool roams = std::count_if(all.begin(), all.end(), [&](Cell c) { return here.at(c); }) >= FEW;
  std::optional<Cell> best;
  double most = -1;
  for (Cell c : all) {
    if (!open_now(l, c)) continue;
    double far = p && away > 0 ? min(distance(l.floor_at(c), p->pos) / away, 1) : 1;
    double good = MEETS_HIM * ((!roams || here.at(c)) && far > .5) + FAR * far + ALONE * !by_a_find(c) +
      CLEAR * !(busy(l, c) || by_a_door(l, c));
    if (good > most) best = c, most = good;
    if (good == BEST) break;
  }
  return best;
}

namespace GameState {
FIELD(Value, finds_left, Value::dict(), LANDING); // "room|kind" to its cell, and what its dice began with
}
static std::string left_as(const std::string &room, const char *key) { return room + "|" + key; }
void find_used(const char *key) { GameState::finds_left.erase(left_as(level()->id(), key)); }
void stand_behind(Level &l, Node &find) {
  auto &all = l.children();
  l.place_child(find, int(std::find_if(all.begin(), all.end(), as<Creature>) - all.begin()));
}

namespace {
void put(Level &l, const ChanceFind &f, Cell at, int64_t seed) {
  taken.push_back(at);
  Rng others = rnd;
  if (f.stays) rnd.seed(uint64_t(seed)); // the same on every visit
  f.place(l, at);
  if (f.stays) rnd = others;
}
void scatter_finds(Level &l) {
  taken.clear();
  if (l.look.people) return;
  for (const ChanceFind &f : rows<ChanceFind>()) // what waits here keeps its place from those that come only now
    if (const Value left = GameState::finds_left[left_as(l.id(), f.key)]; left.size() == 3)
      taken.push_back({left.at(0)(0), left.at(1)(0)});
  const bool back = GameState::room_entry == "savestate"; // in a game that goes on he finds what he left, and no more
  bool due = false;
  for (const ChanceFind &f : rows<ChanceFind>()) {
    std::string id = left_as(l.id(), f.key);
    if (const Value left = GameState::finds_left[id]; left.size() == 3) {
      due = true;
      put(l, f, {left.at(0)(0), left.at(1)(0)}, left.at(2)(int64_t(0)));
      continue;
    }
    if (back || (f.otherwise && due)) continue;
    due = f.due(l);
    if (!due) continue;
    if (auto at = f.spot ? f.spot(l) : free_spot(l)) {
      int64_t seed = f.stays ? rnd.whole(0, 999'999) : 0;
      if (f.stays) GameState::finds_left.set(id, Value::list({at->x, at->y, seed}));
      put(l, f, *at, seed);
    }
  }
}

const Rows<RoomStep> steps{{"finds", RoomStage::FINDS, scatter_finds, "runwisp"}};
} // namespace
