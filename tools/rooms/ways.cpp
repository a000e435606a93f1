// The whole journey on foot, from the opening scene on: through doors, over edges, by ship. What is found on the way
// opens more of it, until nothing new opens. What then was never reached is out of reach for players, too.
#include "engine/core/files.hpp"
#include "engine/core/work.hpp"
#include "game/services/documents.hpp"
#include "game/services/items.hpp"
#include "game/services/rooms/upheaval.hpp"
#include "game/services/rooms/walk.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/room/look.hpp"
#include "tools/rooms/rooms.hpp"
#include <cstring>

namespace {
using Room = RoomCheck::Room;

struct Journey {
  RoomCheck &check;
  std::set<std::string> have = {}; // ids of flags, abilities, weapons and gear; keys with their world
  const Room *only = nullptr;      // somebody who has everything looks round in this room alone
  struct Visit {
    const Room *room;
    Grid grid;              // what was opened is blank
    std::vector<Held> held; // where stairs and machines take people along
    std::vector<Cell> starts;
    std::set<std::pair<int, int>> stood;              // where he got to
    std::vector<Cell> left;                           // things that nobody has reached yet
    std::set<std::string> missed;                     // with any of these there would be more to reach
    bool fresh = false, tried = false, sides = false; // it was walked through its open edges
    bool changed = false;                             // its trees were felled, its pools drained
  };
  std::map<std::string, Visit> visits = {};
  struct Fall { // into whatever lies in a room, by who comes there for the first time
    const Room *room;
    Grid cells;
    Skills skills;
    std::vector<Held> held;
    std::vector<Cell> starts;
    Grid before = {};    // or by who stood there when it changed
    std::string by = {}; // what changed it
  };
  std::vector<Fall> falls = {};
  bool changed = false;

  std::set<std::string> missed = {}; // what the room that is explored just now asked for in vain
  bool has(const std::string &id) {
    bool is = only || have.contains(id);
    if (!is) missed.insert(id);
    return is;
  }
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
    if (r == check.rooms.end() || (only && id != only->id())) return;
    Visit &v = visits[id];
    if (!v.room) {
      v.room = &r->second;
      v.grid = r->second.file.grid;
      v.held = carried(r->second.file);
      v.left = things(v.grid, "NnTYUuKC&Z$*+rbVxSA0123456789");
      if (std::string scene = r->second.file.text("enter_cutscene"); !scene.empty()) play(scene);
    }
    Cell c = arrival(r->second, way);
    if (v.stood.contains({c.x, c.y}) || std::find(v.starts.begin(), v.starts.end(), c) != v.starts.end()) return;
    v.starts.push_back(c);
    v.fresh = changed = true;
  }

  Skills skills() { return {has("double_jump"), has("dash"), has("glide"), has("wall_grip"), has("grapple")}; }
  // The cells as they are for somebody who keeps out of harm, or for one who has fallen into it.
  Grid cells(const Visit &v, bool careful) { return cells(v, v.grid, careful); }
  Grid cells(const Visit &v, Grid g, bool careful) {
    std::string liquid = v.room->file.text("liquid");
    bool harmless =
      liquid == "spring" || liquid == "sea" || liquid == "amber" || liquid == "blood" || has("hazard_suit");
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
  // What everybody has who comes here first: most powers can be passed by, unless one can't land without them, and the
  // boots come with the ship at the latest. By itself a room doesn't tell.
  Skills least(const Room &room) {
    bool lie_here = !things(room.file.grid, "1").empty() || room.file.text("find") == "ability:double_jump",
         boots = has("double_jump") && (only || lie_here || has("has_ship"));
    return {.double_jump = boots,
      .dash = !only && has("dash"),
      .glide = have.contains("glide to land on " + planet_of(room.id(), ""))};
  }
  void note_change(const Visit &v, const Change &c, const std::string &by) {
    falls.push_back(
      {v.room, cells(v, c.after, false), least(*v.room), v.held, v.starts, cells(v, c.before, false), by});
  }
  // Opens what is in reach and can be opened by now.
  bool open_up(Visit &v, const Walk &walk) {
    Grid before = v.grid;
    std::string floors; // on which somebody could stand
    bool any = false;
    auto with = [&](std::initializer_list<const char *> ids) {
      return std::any_of(ids.begin(), ids.end(), [&](const char *id) { return has(id); });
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
        case 'R': opens = beside && has("red " + world); break;
        case 'B': opens = beside && has("blue " + world); break;
        case 'D': opens = beside && with({"charge"}); break;
        case 'k': opens = beside && with({"stomp", "seam_charge"}); break;
        case 't': opens = beside && with({"fire"}); break;
        case 'w': opens = beside && with({"sword", "sickle"}); break;
        case 'h': opens = beside && with({"gun"}); break;
        default: continue;
        }
        if (!opens) continue;
        any = true;
        if (walk.stood({x, y - 1})) floors = c;
        for (int d = y; v.grid.at(x, d) == c; d++) v.grid.set(x, d, ' '); // the rest of its column goes with it
      }
    if (!floors.empty()) note_change(v, {before, v.grid}, floors);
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
    case 'r':
    case 'b': return find((what == 'r' ? "red " : "blue ") + planet_of(file.id, ""));
    case 'x': return find(file.text("find"));
    case 'Z':
      find("boss_" + file.text("boss"));
      for (const std::string &kind : split(file.text("boss_reward"), ",")) find(trim(kind));
      if (file.has("boss_cutscene")) play(file.text("boss_cutscene"));
      return;
    default: find(pickup_at(what));
    }
  }
  bool waits(const Visit &v, Cell c) { // for something that isn't there yet
    const RoomFile &file = v.room->file;
    std::string flag = file.text(is_ship(v, c) ? "exit_requires" : "lock_hatches_until");
    return (is_ship(v, c) || std::strchr("Nn", file.grid.at(c.x, c.y))) && !flag.empty() && !has(flag);
  }
  static bool is_ship(const Visit &v, Cell c) { return std::strchr("SA", v.room->file.grid.at(c.x, c.y)); }

  void explore(Visit &v) {
    const Room &room = *v.room;
    const Grid &grid = room.file.grid;
    if (v.tried && v.changed && v.sides && v.left.empty() && things(v.grid, "|{}RBDktwh").empty())
      return; // nothing more to learn
    std::optional<Walk> walk;
    do {
      walk.emplace(cells(v, true), skills(), v.held);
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
    for (int y = 0; y < grid.h; y++)
      for (int x = 0; x < grid.w; x++)
        if (walk->stood({x, y})) v.stood.insert({x, y});
    v.sides = true;
    for (auto [x, exit, entry] : {std::tuple{0, "exit_left", "right"}, {grid.w - 1, "exit_right", "left"}}) {
      bool there = !room.file.has(exit);
      for (int y = 0; y < grid.h && !there; y++) there = walk->touched({x, y});
      if (there) enter(room.file.text(exit), entry);
      v.sides &= there;
    }
    if (!std::exchange(v.tried, true)) falls.push_back({&room, cells(v, false), least(room), v.held, v.starts});
    if (has("gun") && !std::exchange(v.changed, true))
      for (const RoomCheck::Line &l : room.lines)
        if (const Upheaval *s = row<Upheaval>(l.key))
          for (const Change &c : s->changes(v.grid, recs(l.value, KeyForm(row<RoomSetting>(l.key)->form).needed)))
            note_change(v, c, l.key);
  }

  // Whoever comes to a room for the first time gets out again from wherever he can fall. This takes longest by far.
  void look_for_traps() {
    std::vector<std::vector<RoomCheck::Fault>> found(falls.size());
    each(int(falls.size()), [&](int i) { found[size_t(i)] = traps(falls[size_t(i)]); });
    for (auto &faults : found) check.faults.insert(check.faults.end(), faults.begin(), faults.end());
  }
  std::vector<RoomCheck::Fault> traps(const Fall &fall) const {
    const Room &room = *fall.room;
    const Grid &grid = room.file.grid;
    std::vector<RoomCheck::Fault> faults;
    auto tell = [&](int y, const char *text, int x) { faults.push_back({room.id(), y + 1, !only, format(text, {x})}); };
    bool changed = !fall.by.empty();
    Walk from(fall.cells, fall.skills, fall.held), all = changed ? Walk(fall.before, fall.skills, fall.held) : from;
    for (Cell c : fall.starts) all.go(c);
    for (int y = 0; y < grid.h; y++)
      for (auto [x, way] : {std::pair{0, "exit_left"}, {grid.w - 1, "exit_right"}})
        if (!changed && all.stood({x, y}) && !room.file.has(way))
          tell(y, "one can climb to the room's edge in column %d; make the side higher", x);
    std::vector<bool> known(size_t(grid.w * grid.h));
    auto out = [&](Cell c) -> bool {
      return known[size_t(c.y * grid.w + c.x)] || c == fall.starts[0] || (c.x == 0 && room.file.has("exit_left")) ||
        (c.x == grid.w - 1 && room.file.has("exit_right")) ||
        std::strchr("NnSAZ", grid.at(c.x, c.y)) || // a boss leaves a beam that leads to the ship
        grid.at(c.x + 1, c.y) == 'N' || grid.at(c.x - 1, c.y) == 'N';
    };
    for (int y = 0; y < grid.h; y++)
      for (int x = 0; x < grid.w; x++) {
        if (!all.stood({x, y}) || known[size_t(y * grid.w + x)]) continue;
        from.forget();
        if (!from.go({x, y}, out)) {
          if (from.moments.empty()) continue; // now there is no room for him
          if (changed)
            tell(y, ("\"" + fall.by + "\" shuts in for good whoever is in column %d just then").c_str(), x);
          else
            tell(y,
              only ? "whoever gets to column %d gets out again only with more than a double jump"
                   : "whoever gets to column %d never gets out again",
              x);
          return faults;
        }
        // So does whoever stands on his way, or a walk away.
        for (int i = from.last(); i >= 0; i = from.moments[size_t(i)].before)
          if (const Walk::Moment &m = from.moments[size_t(i)]; !m.phase)
            known[size_t((m.y * 4 - 1) / TILE * grid.w + min(m.x / 4, grid.w - 1))] = true;
        for (int to = x; !changed && to < grid.w && all.stood({to, y}); to++) known[size_t(y * grid.w + to)] = true;
      }
    return faults;
  }

  // Whoever can't beat a boss gets back to his ship the way he came: the boss's own doors stay shut.
  void look_for_ways_home() {
    struct Stop { // just inside one of a room's ways
      const RoomFile *room;
      WayIn way;
      Grid cells;
      std::set<std::string> on = {}; // the ways that he gets to from there
      std::vector<Stop *> next = {};
      bool came = false, back = false;
    };
    std::vector<Stop> stops;
    for (auto &[id, v] : visits)
      if (!v.room->file.has("lock_hatches_until"))
        for (const WayIn &w : ways_of(v.room->file)) stops.push_back({&v.room->file, w, cells(v, false)});
    each(int(stops.size()), [&](int i) {
      Stop &s = stops[size_t(i)];
      RoomFile room = *s.room;
      room.lists.erase("zip"), room.meta.erase("zip"); // it leads only down
      Walk walk(s.cells, {.double_jump = true}, carried(room));
      walk.go(s.way.at);
      for (const WayIn &w : ways_of(room))
        if (walk.touched(w.at) || room.num("gravity", 1) < 1) s.on.insert(w.entry); // he jumps higher in light rooms
    });
    for (Stop &s : stops)
      for (Stop &to : stops)
        for (auto [exit, side, entry] : {std::tuple{"", "door:" + to.room->id, "door:" + s.room->id},
               {"exit_left", "left", "right"}, {"exit_right", "right", "left"}})
          if (to.way.entry == entry && s.on.contains(side) && (!*exit || s.room->text(exit) == to.room->id))
            s.next.push_back(&to);
    for (bool more = true; std::exchange(more, false);)
      for (Stop &s : stops) {
        bool ship = !things(s.room->grid, "S").empty(), came = s.came || (ship && s.way.entry.empty()),
             back = s.back || (ship && s.on.contains(""));
        for (Stop *to : s.next) {
          back |= to->back;
          if (came && !to->came) to->came = more = true;
        }
        more |= came != s.came || back != s.back;
        s.came = came, s.back = back;
      }
    for (const Stop &s : stops)
      if (s.came && !s.back)
        check.add(check.rooms.at(s.room->id), 0,
          format("whoever can't beat the boss ahead never gets back to his ship from %s", {at(s.way.at)}));
  }

  void run() {
    for (changed = true; std::exchange(changed, false);) {
      for (auto &[id, v] : visits)
        if (std::exchange(v.fresh, false) ||
          std::any_of(v.missed.begin(), v.missed.end(), [&](const std::string &m) { return have.contains(m); })) {
          missed.clear();
          explore(v);
          v.missed = missed;
        }
      const auto &records = GameState::WATCH_RECORDS;
      if (!only && std::all_of(std::begin(records), std::end(records), [&](auto id) { return has(id); }))
        find("watch_charts");
      if (!only && has("space")) {
        for (auto &[none, site] : GameState::data("anomalies")["anomalies"].items()) enter(site("level", ""), "ship");
        for (const std::string &file : files::list("data/systems", ".json")) {
          std::string system = file.substr(0, file.size() - 5),
                      after = GameState::data("galaxy")["systems"][system]("after", "");
          if (!after.empty() && !has(after)) continue;
          const Value &arena = GameState::data("systems/" + system)["arena"];
          if (std::string boss = arena("boss", ""), wakes = arena("requires", "");
              !boss.empty() && (wakes.empty() || has(wakes))) {
            find("space_boss_" + boss);
            if (std::string end = GameState::data("galaxy")["space_bosses"][boss]("ending", ""); !end.empty())
              find("game_finished"), play(end), play("surtr_rising"); // which waits for level 99
          }
          for (auto &[none, place] : GameState::data("systems/" + system)["locations"].items()) {
            auto needs = place["requires"].texts();
            if (std::all_of(needs.begin(), needs.end(),
                  [&](const std::string &id) { return has(id) || GameState::data("shop")["items"].has(id); })) {
              std::string level = place("level", "");
              for (const std::string &id : needs) find(id + " to land on " + planet_of(level, ""));
              enter(level, "ship");
              if (std::string through = place("through", "");
                  begins(through, "system:") && has(place("through_flag", "")))
                find("visited_" + through.substr(7));
            }
          }
        }
      }
    }
  }
};

std::string way_in(const RoomCheck::Line &l) { // by which one comes from where this line leads
  return l.key == "exit_left" ? "left" : l.key == "exit_right" ? "right" : "door:" + l.value;
}
} // namespace

// Somebody looks round in this room alone, with everything that there is to find.
static Journey look_round(RoomCheck &check, const Room &room) {
  Journey alone{.check = check, .only = &room};
  alone.enter(room.id(), "");
  for (const RoomCheck::Line &l : room.lines)
    if (is_way(l.key)) alone.enter(room.id(), way_in(l));
  alone.run(); // opens whatever can be opened
  return alone;
}
PerCell<int> reach_in(RoomCheck &check, const Room &room) {
  PerCell<int> reach(room.file.grid);
  for (bool later : {true, false}) {
    Journey alone = look_round(check, room);
    const Journey::Visit &v = alone.visits[room.id()];
    Walk walk(
      later ? alone.cells(v, true) : room.file.grid, later ? alone.skills() : Skills{.double_jump = true}, v.held);
    for (Cell c : v.starts) walk.go(c);
    for (int y = 0; y < reach.h; y++)
      for (int x = 0; x < reach.w; x++)
        if (walk.touched({x, y})) reach(x, y) = later ? 1 : 2;
  }
  return reach;
}
static std::string thing(const Room &room, Cell c) {
  return format("%s in column %d is out of reach", {std::string(1, room.file.grid.at(c.x, c.y)), c.x});
}

void check_alone(RoomCheck &check, const Room &room) {
  Journey alone = look_round(check, room);
  for (Cell c : alone.visits[room.id()].left) check.add(room, c.y + 1, thing(room, c));
  alone.look_for_traps();
}

void check_journey(RoomCheck &check) {
  Journey journey{check};
  journey.play("intro");
  journey.run();
  std::set<std::string> reached;
  for (auto &[id, visit] : journey.visits) reached.insert(id);
  // Then on from doors that lead to rooms which nobody has built yet.
  for (auto &[id, room] : check.rooms)
    for (const RoomCheck::Line &l : room.lines)
      if (!reached.contains(id) && is_way(l.key) && !check.rooms.contains(l.value)) journey.enter(id, way_in(l));
  journey.run();
  journey.look_for_traps();
  journey.look_for_ways_home();
  // One shut door, one line: it names the first room that stays closed, and counts those behind it.
  std::set<std::string> told;
  auto behind = [&](const std::string &first) {
    std::vector<std::string> all{first};
    told.insert(first);
    for (size_t i = 0; i < all.size(); i++)
      for (auto &[id, room] : check.rooms)
        for (const RoomCheck::Line &l : room.lines)
          if (!journey.visits.contains(id) && is_way(l.key) && l.value == all[i] && told.insert(id).second)
            all.push_back(id);
    size_t n = all.size() - 1;
    return n ? format(", nor to %d %s behind it", {n, n > 1 ? "rooms" : "room"}) : "";
  };
  for (bool at_door : {true, false})
    for (auto &[id, room] : check.rooms) {
      if (journey.visits.contains(id) || told.contains(id)) continue;
      std::string from;
      for (const RoomCheck::Line &l : room.lines)
        if (is_way(l.key) && journey.visits.contains(l.value)) from = l.value;
      if (from.empty() != at_door)
        check.add(room, 0,
          (at_door ? format("nobody gets here from \"%s\"", {from}) : "no way leads here from the opening scene") +
            behind(id));
    }
  for (auto &[id, room] : check.rooms)
    if (journey.visits.contains(id) && !reached.contains(id))
      check.warn(room, 0, "nobody gets here before its neighbours are built");
  for (auto &[id, visit] : journey.visits) {
    const Room &room = *visit.room;
    auto never = visit.left.empty() ? std::vector<Cell>() : look_round(check, room).visits[room.id()].left;
    for (Cell c : visit.left)
      if (std::find(never.begin(), never.end(), c) != never.end())
        check.add(room, c.y + 1, thing(room, c));
      else if (reached.contains(id))
        check.warn(room, c.y + 1, thing(room, c) + " until something is found that no room holds yet");
  }
}
