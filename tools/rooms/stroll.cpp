// Somebody spends an evening on a world: lands again and again, wanders from room to room, fells what he meets, takes
// what lies about and notes what there is to use. What the log tells him and what he earns is printed, a landing each,
// and at the end how often each message came.
#include "engine/app.hpp"
#include "engine/core/files.hpp"
#include "engine/core/log.hpp"
#include "engine/input/input.hpp"
#include "game/services/controls.hpp"
#include "game/services/flow.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/game_state.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"
#include "tools/hunter.hpp"
#include "tools/rooms/rooms.hpp"
#include <algorithm>
#include <iostream>

namespace {
constexpr int ROOMS = 6; // of a landing

std::vector<std::string> behind_doors(const std::string &room) {
  std::vector<std::string> all;
  for (const WayIn &way : ways_of(room_file(room)))
    if (way.entry.starts_with("door:") && room_exists(way.entry.substr(5))) all.push_back(way.entry.substr(5));
  return all;
}

struct Stroller {
  App app{{.game = true, .seed = 7}};
  std::vector<std::string> told;
  std::set<std::string> offers; // of this landing
  bool sloppy = false;          // he overlooks one find in four

  Stroller() {
    app.run(1);
    GameState::reset();
    for (const char *known : {"double_jump", "dash"}) GameState::unlock_ability(known);
    GameState::ground_weapons.add("blaster");
    log_sink = [this, was = log_sink](const LogLine &line) {
      if (line.kind == LogKind::GAME) told.push_back(line.text);
      was(line);
    };
  }
  bool on_foot() {
    for (int i = 0; i < 600 && (GameState::_fading || !player()); i++) app.steps(1);
    return level() && player();
  }
  void go_to(Vec2 at) {
    if (player()) player()->jump_to(at), app.steps(8);
  }
  // One after the other, as one meets them; each fight takes its moment.
  void fight() {
    std::vector<Ref<Creature>> all;
    for (Creature *c : enemy) all.push_back(c);
    for (auto &c : all) {
      if (!c || !c.get()->alive() || !player()) continue;
      go_to(c.get()->pos - Vec2{40, 20});
      app.steps(40);
      if (c) c.get()->_damage(99999);
      app.steps(30);
      if (player()) player()->heal_full();
    }
    std::vector<Ref<Pickup>> lies;
    for (Pickup *p : pickups) lies.push_back(p);
    for (auto &p : lies)
      if (p && (!sloppy || p.get()->major() || !p.get()->placed() || rnd.chance(.75))) go_to(p.get()->pos);
  }
  void note_offers(Node &in) {
    for (Node *part : in.children()) {
      if (auto *s = as<UseSpot>(part); s && s->use && s->shape.on)
        if (std::string does = Controls::text(s->prompt()); offers.insert(does).second)
          told.push_back("[" + does + "]");
      note_offers(*part);
    }
  }
  // Every room that a door leads to, once in a life.
  void visit_all(std::set<std::string> &seen) {
    if (!on_foot()) return;
    std::vector<std::pair<std::string, std::string>> open{{level()->id(), ""}};
    for (size_t i = 0; i < open.size(); i++) {
      auto [id, entry] = open[i];
      if (!seen.insert(id).second) continue;
      if (i) GameState::enter_room(id, entry);
      if (!on_foot()) return;
      app.steps(60);
      fight();
      if (room_file(id).has("boss")) app.steps(60 * 8), fight();
      for (const std::string &next : behind_doors(id)) open.push_back({next, "door:" + id});
    }
  }
  void wander() {
    std::string from;
    for (int n = 0; n < ROOMS && on_foot(); n++) {
      app.steps(120);
      fight();
      if (!level()) return;
      note_offers(*level());
      std::string here = level()->id();
      std::vector<std::string> on = behind_doors(here);
      std::erase_if(on, [](const std::string &id) { return room_file(id).has("boss"); });
      if (on.size() > 1) std::erase(on, from);
      if (on.empty()) return;
      from = here;
      GameState::enter_room(on[size_t(rnd.whole(0, int(on.size()) - 1))], "door:" + from);
      app.steps(5);
    }
  }
  void take_off(const std::string &place) {
    GameState::enter_space(place);
    for (int n = 0; n < 60 || GameState::_fading; n++) app.steps(1);
  }
};
} // namespace

int stroll(const std::string &place, int landings) {
  if (!room_exists(GameState::location(place)("level", "")))
    return std::cerr << "One can't land on \"" << place << "\".\n", 2;
  Stroller s;
  std::map<std::string, int> often;
  for (int i = 1; i <= landings; i++) {
    auto credits = GameState::credits, relics = GameState::relics;
    s.told.clear(), s.offers.clear();
    GameState::land_on(place);
    s.wander();
    s.take_off(place);
    std::cout << format("%d: level %d, %d credits, %d relics\n",
      {i, GameState::hunter_level, GameState::credits - credits, GameState::relics - relics});
    for (const std::string &line : s.told) {
      std::cout << "   " << line << "\n";
      often[line]++;
    }
  }
  std::vector<std::pair<int, std::string>> most;
  for (auto &[line, n] : often) most.push_back({n, line});
  std::sort(most.rbegin(), most.rend());
  std::cout << "\nHow often:\n";
  for (auto &[n, line] : most) std::cout << format("%4d  ", {n}) << line << "\n";
  return 0;
}

// The whole road: each place in the order of its danger, every room that a door leads to, every find but one in four.
// Bosses fall; what is needed to land is bought, and the gun is bored for what is left.
namespace {
constexpr int64_t PURSE = 400; // that he keeps

struct Landing {
  double danger;
  std::string id;
  const Value *place;
};
// A station is as far away as the tamest world beside it.
std::vector<Landing> landings() {
  std::vector<Landing> all;
  for (const std::string &file : files::list("data/systems", ".json")) {
    const Value &places = GameState::system(file.substr(0, file.size() - 5))["locations"];
    double least = 1e9;
    for (auto &[_, p] : places.items())
      if (double d = p("danger", 0.); d > 0) least = min(least, d);
    if (file == "threshold.json") least = 0;
    for (auto &[_, p] : places.items())
      if (p["services"].has("land") && room_exists(p("level", "")))
        all.push_back({p("danger", 0.) > 0 ? p("danger", 0.) : least, p("id", ""), &p});
  }
  std::stable_sort(all.begin(), all.end(), [](const Landing &a, const Landing &b) { return a.danger < b.danger; });
  return all;
}

std::string equip_for(const Value &place) {
  std::string lacks;
  for (const std::string &id : place["requires"].texts()) {
    const Value &item = GameState::data("shop")["items"][id];
    if (GameState::has_requirement(id)) continue;
    if (!item) {
      lacks += " " + id;
      GameState::flags.set(id, true);
      continue;
    }
    int64_t cost = GameState::entry_price(item);
    for (auto &[what, n] : item["materials"].items())
      if (GameState::material_count(what) < n(0))
        lacks += format(" %d %s", {n(0) - GameState::material_count(what), what});
    if (GameState::credits < cost) lacks += format(" %d credits for %s", {cost - GameState::credits, id});
    GameState::credits = max<int64_t>(0, GameState::credits - cost);
    GameState::gear.set(id, true);
  }
  return lacks;
}
} // namespace

int follow_road() {
  Stroller s;
  s.sloppy = true;
  std::set<std::string> seen;
  std::cout << "danger place               level health guns bored   credits  relics  missing\n";
  for (auto &[danger, id, place] : landings()) {
    std::string lacks = equip_for(*place);
    while (GameState::weapon_upgrade_blocked("blaster").empty() &&
      GameState::credits > PURSE + GameState::weapon_upgrade_cost("blaster")[0].second)
      if (!GameState::upgrade_weapon("blaster").empty()) break;
    spend_points();
    std::cout << format("%6d %-20s %4d %5d %5d %5d %9d %7d %s\n",
      {int(danger), id, GameState::hunter_level, GameState::ground_max_health(), int(GameState::ground_weapons.size()),
        GameState::weapon_level("blaster"), GameState::credits, GameState::relics, lacks});
    std::cout.flush();
    GameState::current_system = GameState::location(id)("system", "");
    GameState::land_on(id);
    s.visit_all(seen);
    s.take_off(id);
  }
  return 0;
}
