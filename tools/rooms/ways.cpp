// The whole journey on foot, from the opening scene on: through doors, over edges, by ship. What is found on the way
// opens more of it, until nothing new opens. What then was never reached is out of reach for players, too.
#include "engine/core/files.hpp"
#include "game/services/game_state.hpp"
#include "game/side/room/level.hpp"
#include "tools/rooms/rooms.hpp"
#include "tools/rooms/walk.hpp"
#include <cstring>

namespace {
using Room = RoomCheck::Room;

struct Journey {
  RoomCheck &check;
  std::set<std::string> have; // ids of flags, abilities, weapons and gear; keys with their world
  struct Visit {
    const Room *room;
    Grid grid; // what was opened is blank
    std::vector<Cell> starts;
    std::vector<Cell> left; // things that nobody has reached yet
    bool fresh = false, tried = false;
  };
  std::map<std::string, Visit> visits;
  bool changed = false;

  void find(const std::string &kind) { // "ability:dash", "artifact"
    changed |= have.insert(kind.substr(kind.find(':') + 1)).second;
  }
  void play(const std::string &cutscene) {
    const Value &scene = GameState::data("story")["cutscenes"][cutscene];
    for (const std::string &flag : scene["grant_flags"].texts()) find(flag);
    if (std::string gun = scene("grant_ground_weapon", ""); !gun.empty()) find(gun), find("gun");
    if (scene.has("grant_ship")) find("has_ship");
    if (!have.contains("seen " + cutscene)) {
      find("seen " + cutscene);
      go_to(scene("next", ""));
    }
  }
  void go_to(const std::string &target) {
    if (begins(target, "cutscene:")) play(target.substr(9));
    if (begins(target, "level:")) enter(target.substr(6), "");
    if (begins(target, "space") || begins(target, "system:")) find("space");
  }

  // Where somebody stands who comes by this way: "left", "right", "door:temple_camp" or "".
  static Cell arrival(const Room &room, const std::string &way) {
    const Grid &grid = room.file.grid;
    auto first = [&](std::string_view chars) {
      auto all = things(grid, chars);
      return all.empty() ? Cell{-1, -1} : all.back();
    };
    Cell door{-1, -1}, any{-1, -1};
    for (auto [chars, key] : {std::pair{"N", "door"}, {"n", "entrance"}})
      for (size_t n = 0; Cell c : things(grid, chars)) {
        Cell beside = c;
        if (*chars == 'N') {
          beside.y += grid.run(c.x, c.y) - 1;
          bool right = c.x == 0 ||
            (c.x < grid.w - 1 && !grid.is(c.x + 1, beside.y, SOLID) &&
              (grid.is(c.x - 1, beside.y, SOLID) || c.x < grid.w / 2));
          beside.x += right ? 1 : -1;
        }
        if (any.x < 0) any = beside;
        if (way == "door:" + room.file.line(key, n++)) door = beside;
      }
    Cell ship = first("SO"), edge = first(way == "left" ? "[" : way == "right" ? "]" : "");
    if (ship.x >= 0) ship.x++;
    for (Cell c : {door, edge, first("P"), ship, any, first("["), first("]")})
      if (c.x >= 0) return c;
    return {2, 2};
  }

  void enter(const std::string &id, const std::string &way) {
    auto r = check.rooms.find(id);
    if (r == check.rooms.end()) return;
    Visit &v = visits[id];
    if (!v.room) {
      v.room = &r->second;
      v.grid = r->second.file.grid;
      v.left = things(v.grid, "NnTYUuKC&Z$*+rbVxSA0123456789");
      if (std::string scene = r->second.file.text("enter_cutscene"); !scene.empty()) play(scene);
    }
    Cell c = arrival(r->second, way);
    if (std::find(v.starts.begin(), v.starts.end(), c) != v.starts.end()) return;
    v.starts.push_back(c);
    v.fresh = changed = true;
  }

  Skills skills() const {
    return {have.contains("double_jump"), have.contains("dash"), have.contains("glide"), have.contains("wall_grip"),
      have.contains("grapple")};
  }
  // Where stairs and machines take people along.
  static std::vector<Cell> carried(const RoomFile &file) {
    std::vector<Cell> cells;
    auto add = [&](double x, double y, double w, double h) {
      for (int cy = int(max(y, 0)); cy < min(y + h, file.grid.h); cy++)
        for (int cx = int(max(x, 0)); cx < min(x + w, file.grid.w); cx++) cells.push_back({cx, cy});
    };
    auto way = [&](Vec2 from, Vec2 to) {
      for (double k = 0; k <= 1; k += .02) add(std::floor(mix(from.x, to.x, k)), std::ceil(mix(from.y, to.y, k)), 1, 2);
    };
    auto each = [&](const char *key, auto box) {
      for (const Rec &r : recs(file.text(key), 2)) box(r, r.r(0), r.r(1), r.r(2));
    };
    each("strands", [&](auto &, double x, double y, double long_) { add(x - 1, y, 3, long_); });
    each("wheels",
      [&](auto &, double x, double y, double wide) { add(x - wide - 1, y - wide - 2, 2 * wide + 3, 2 * wide + 3); });
    each("caps", [&](auto &r, double x, double y, double wide) { add(x, y - r.r(3, 8), wide, r.r(3, 8) + 1); });
    each("bubbles", [&](auto &, double x, double y, double) { add(x, 0, 1, y + 1); });
    each("balloons", [&](auto &, double x, double y, double rise) { add(x - 1, y - rise - 3, 3, rise + 4); });
    each("buoys", [&](auto &, double x, double y, double swing) { add(x, y - swing - 1, 3, swing + 1); });
    each("glim", [&](auto &r, double, double, double from) { add(from, r.r(4) - 1, r.r(3) - from + 1, 1); });
    for (const char *ledges : {"beats", "fey", "candles"})
      each(ledges, [&](auto &, double x, double y, double wide) { add(x, y - 1, wide, 1); });
    each("rockers", [&](auto &, double x, double y, double half) { add(x - half, y - 2, 2 * half + 1, 3); });
    each("withy", [&](auto &r, double x, double y, double) { add(r.sign(2) < 0 ? x - 10 : x, y - 8, 11, 9); });
    each("pods", [&](auto &, double x, double y, double) { add(x - 10, y - 8, 21, 10); });
    each(
      "fell", [&](auto &r, double x, double y, double trunk) { add(r.sign(3) < 0 ? x - trunk : x, y, trunk + 1, 1); });
    each("updraft", [&](auto &, double from, double to, double top) { add(from, top, to - from + 1, file.grid.h); });
    for (const char *ropes : {"zip", "down"})
      each(ropes, [&](auto &r, double x, double y, double to) { way({x, y}, {to, r.r(3)}); });
    for (const std::string &line : file.list("stairs"))
      for (const Rec &r : recs(line, 4)) way({r.r(0), r.r(1) - 2}, {r.r(2), r.r(3) - 2});
    for (const std::string &line : file.list("lift"))
      for (const Rec &r : recs(line, 4))
        for (size_t n = 3; n < r.fields.size(); n++)
          add(r.r(0), min(r.r(2), r.r(n)) - 2, r.r(1) - r.r(0) + 1, abs(r.r(2) - r.r(n)) + 2);
    for (Cell c : things(file.grid, "a"))
      for (int y = c.y; !closed(file.grid, c.x, y); y--) add(c.x, y, 1, 1);
    return cells;
  }
  // The cells as they are for somebody who keeps out of harm, or for one who has fallen into it.
  Grid cells(const Visit &v, bool careful) const {
    Grid g = v.grid;
    std::string liquid = v.room->file.text("liquid");
    bool harmless =
      liquid == "spring" || liquid == "sea" || liquid == "amber" || liquid == "blood" || have.contains("hazard_suit");
    for (std::string &row : g.rows)
      for (char &c : row) {
        if (c == '~' && careful && !harmless) c = 'L';
        if (!careful) c = c == '^' ? ' ' : c == 'L' ? '~' : c;
      }
    return g;
  }

  bool in_sight(const Visit &v, const Walk &walk, Cell c) const {
    for (int y = c.y - 8; y <= c.y + 8; y++)
      for (int x = c.x - 10; x <= c.x + 10; x++) {
        bool clear = walk.touched({x, y});
        for (double k = 0; clear && k < 1; k += .05)
          clear = !v.grid.is(int(std::round(std::lerp(x, c.x, k))), int(std::round(std::lerp(y, c.y, k))), SOLID);
        if (clear) return true;
      }
    return false;
  }
  // Opens what is in reach and can be opened by now.
  bool open_up(Visit &v, const Walk &walk) {
    bool any = false;
    auto with = [&](std::initializer_list<const char *> ids) {
      return std::any_of(ids.begin(), ids.end(), [&](const char *id) { return have.contains(id); });
    };
    std::string world = planet_of(v.room->id(), "");
    auto switches = things(v.grid, "&");
    bool lit =
      with({"gun"}) && std::all_of(switches.begin(), switches.end(), [&](Cell c) { return in_sight(v, walk, c); });
    for (int y = 0; y < v.grid.h; y++)
      for (int x = 0; x < v.grid.w; x++) {
        char c = v.grid.at(x, y);
        bool left = walk.touched({x - 1, y}), right = walk.touched({x + 1, y}),
             beside = left || right || walk.touched({x, y - 1}) || walk.touched({x, y + 1}), opens = false;
        switch (c) {
        case '|': opens = lit; break;
        case '{': opens = left; break;
        case '}': opens = right; break;
        case 'R': opens = beside && have.contains("red " + world); break;
        case 'B': opens = beside && have.contains("blue " + world); break;
        case 'D': opens = beside && with({"charge"}); break;
        case 'k': opens = beside && with({"stomp", "seam_charge"}); break;
        case 't': opens = beside && with({"fire"}); break;
        case 'w': opens = beside && with({"sword", "sickle"}); break;
        case 'h': opens = beside && with({"gun"}); break;
        default: continue;
        }
        if (!opens) continue;
        any = true;
        for (int d = y; v.grid.at(x, d) == c; d++) v.grid.set(x, d, ' '); // the rest of its column goes with it
      }
    return any;
  }

  void reach(Visit &v, Cell c) {
    const RoomFile &file = v.room->file;
    auto line = [&](std::string_view chars, const char *key) {
      auto all = things(file.grid, chars);
      return file.line(key, size_t(std::find(all.begin(), all.end(), c) - all.begin()));
    };
    switch (char what = file.grid.at(c.x, c.y); what) {
    case 'N': return enter(line("N", "door"), "door:" + file.id);
    case 'n': return enter(line("n", "entrance"), "door:" + file.id);
    case 'S':
    case 'A': return go_to(file.text("exit", "space"));
    case 'Y': return find(trim(split(line("Y", "datacore"), "|")[0]));
    case 'V': return find("artifact");
    case 'r':
    case 'b': return find((what == 'r' ? "red " : "blue ") + planet_of(file.id, ""));
    case 'x': return find(file.text("find"));
    case 'Z':
      find("boss_" + file.text("boss"));
      for (const std::string &kind : split(file.text("boss_reward"), ",")) find(trim(kind));
      if (file.has("boss_cutscene")) play(file.text("boss_cutscene"));
      return;
    default:
      static const std::map<char, const char *> GIFTS{{'0', "translator"}, {'1', "double_jump"}, {'2', "dash"},
        {'3', "charge"}, {'4', "rapid"}, {'5', "fire"}, {'6', "ice"}, {'7', "triple"}, {'8', "sword"},
        {'9', "hazard_suit"}};
      if (auto gift = GIFTS.find(what); gift != GIFTS.end()) find(gift->second);
    }
  }
  bool waits(const Visit &v, Cell c) const { // for something that isn't there yet
    const RoomFile &file = v.room->file;
    std::string flag = file.text(is_ship(v, c) ? "exit_requires" : "lock_hatches_until");
    return (is_ship(v, c) || std::strchr("Nn", file.grid.at(c.x, c.y))) && !flag.empty() && !have.contains(flag);
  }
  static bool is_ship(const Visit &v, Cell c) { return std::strchr("SA", v.room->file.grid.at(c.x, c.y)); }

  void explore(Visit &v) {
    const Room &room = *v.room;
    const Grid &grid = room.file.grid;
    std::optional<Walk> walk;
    do {
      walk.emplace(cells(v, true), skills(), carried(room.file));
      for (Cell c : v.starts) walk->go(c);
      std::erase_if(v.left, [&](Cell c) {
        char what = grid.at(c.x, c.y);
        bool near = what == '&' || what == 'Z' ? in_sight(v, *walk, c) : walk->touched(c);
        for (int y = c.y; what == 'N' && grid.at(c.x, y) == 'N'; y++)
          near |= walk->touched({c.x - 1, y}) || walk->touched({c.x + 1, y});
        if (!near || waits(v, c)) return false;
        reach(v, c);
        return true;
      });
    } while (open_up(v, *walk));
    for (int y = 0; y < grid.h; y++) {
      if (walk->touched({0, y})) enter(room.file.text("exit_left"), "right");
      if (walk->touched({grid.w - 1, y})) enter(room.file.text("exit_right"), "left");
    }
    if (!std::exchange(v.tried, true)) look_for_traps(v);
  }

  // Whoever comes here for the first time gets out again from wherever he can fall.
  void look_for_traps(const Visit &v) {
    const Room &room = *v.room;
    const Grid &grid = room.file.grid;
    const Walk still(cells(v, false), skills(), carried(room.file));
    Walk all = still;
    for (Cell c : v.starts) all.go(c);
    for (int y = 0; y < grid.h; y++)
      for (auto [x, way] : {std::pair{0, "exit_left"}, {grid.w - 1, "exit_right"}})
        if (all.stood({x, y}) && !room.file.has(way))
          check.add(room, y + 1, format("one can climb to the room's edge in column %d; make the side higher", {x}));
    std::vector<bool> known(size_t(grid.w * grid.h));
    auto out = [&](Cell c) -> bool {
      return known[size_t(c.y * grid.w + c.x)] || c == v.starts[0] || (c.x == 0 && room.file.has("exit_left")) ||
        (c.x == grid.w - 1 && room.file.has("exit_right")) || std::strchr("NnSA", grid.at(c.x, c.y)) ||
        grid.at(c.x + 1, c.y) == 'N' || grid.at(c.x - 1, c.y) == 'N';
    };
    for (int y = 0; y < grid.h; y++)
      for (int x = 0; x < grid.w; x++) {
        if (!all.stood({x, y}) || known[size_t(y * grid.w + x)]) continue;
        Walk from = still;
        if (!from.go({x, y}, out)) {
          check.add(room, y + 1, format("whoever gets to column %d never gets out again", {x}));
          return;
        }
        for (int to = x; to < grid.w && all.stood({to, y}); to++) known[size_t(y * grid.w + to)] = true; // a walk away
      }
  }

  void tell(const std::string &id) {
    for (Cell c : visits[id].left)
      check.add(check.rooms[id], c.y + 1,
        format("%s in column %d is out of reach, even with all that is found by then",
          {std::string(1, check.rooms[id].file.grid.at(c.x, c.y)), c.x}));
  }

  void run() {
    for (changed = true; std::exchange(changed, false);) {
      for (auto &[id, v] : visits)
        if (std::exchange(v.fresh, false) || !v.left.empty()) explore(v);
      if (have.contains("space"))
        for (const std::string &file : files::list("data/systems", ".json")) {
          std::string system = file.substr(0, file.size() - 5),
                      after = GameState::data("galaxy")["systems"][system]("after", "");
          if (!after.empty() && !have.contains(after)) continue;
          for (auto &[none, place] : GameState::data("systems/" + system)["locations"].items()) {
            auto needs = place["requires"].texts();
            if (std::all_of(needs.begin(), needs.end(),
                  [&](const std::string &id) { return have.contains(id) || GameState::data("shop")["items"].has(id); }))
              enter(place("level", ""), "ship");
          }
        }
    }
  }
};
} // namespace

void check_ways(RoomCheck &check) {
  Journey journey{check, {}, {}};
  journey.play("intro");
  journey.run();
  for (auto &[id, room] : check.rooms) {
    if (journey.visits.contains(id)) continue;
    // One whose neighbours are not built yet is tried by itself, from each of their doors.
    Journey alone{check, journey.have, {}};
    for (const RoomCheck::Line &l : room.lines)
      if ((l.key == "door" || l.key == "entrance" || begins(l.key, "exit_")) && !check.rooms.contains(l.value))
        alone.enter(id, l.key == "exit_left" ? "left" : l.key == "exit_right" ? "right" : "door:" + l.value);
    bool waits = alone.visits.contains(id);
    check.add(room, 0,
      waits ? "nobody gets here before its neighbours are built" : "no way leads here from the opening scene", !waits);
    if (!waits) continue;
    alone.run();
    alone.tell(id);
  }
  for (auto &[id, visit] : journey.visits) journey.tell(id);
}
