// Somebody spends an evening on a world: lands again and again, wanders from room to room, fells what he meets, takes
// what lies about and uses what there is to use. What the log tells him and what he earns is printed, a landing each,
// and at the end how often each message came.
#include "engine/app.hpp"
#include "engine/core/log.hpp"
#include "engine/input/input.hpp"
#include "game/services/controls.hpp"
#include "game/services/game_state.hpp"
#include "game/services/goods.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/mech.hpp"
#include "tools/rooms/rooms.hpp"
#include <algorithm>
#include <iostream>

namespace {
constexpr int ROOMS = 6; // of a landing

struct Stroller {
  App app{{.game = true, .seed = 7}};
  std::vector<std::string> told;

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
      if (p) go_to(p.get()->pos);
  }
  // Whatever he may use is used, but for what leads away.
  void use(Node &in) {
    std::vector<Ref<UseSpot>> all;
    std::function<void(Node &)> look = [&](Node &n) {
      for (Node *part : n.children()) {
        if (auto *s = as<UseSpot>(part); s && s->use && s->shape.on) all.push_back(s);
        look(*part);
      }
    };
    look(in);
    for (auto &s : all) {
      if (!s || !player() || !level()) continue;
      std::string does = Controls::text(s.get()->prompt());
      if (!offers.insert(does).second) continue;
      told.push_back("[" + does + "]");
    }
  }
  std::set<std::string> offers; // of this landing
  void wander() {
    std::string from;
    for (int n = 0; n < ROOMS && on_foot(); n++) {
      app.steps(120);
      fight();
      if (!level()) return;
      use(*level());
      RoomFile room = room_file(level()->id());
      std::vector<std::string> on;
      for (const WayIn &way : ways_of(room))
        if (way.entry.starts_with("door:") && room_exists(way.entry.substr(5)) &&
          !room_file(way.entry.substr(5)).has("boss"))
          on.push_back(way.entry.substr(5));
      if (on.size() > 1) std::erase(on, from);
      if (on.empty()) return;
      from = room.id;
      GameState::enter_room(on[size_t(rnd.whole(0, int(on.size()) - 1))], "door:" + from);
      app.steps(5);
    }
  }
};
} // namespace

int stroll(const std::string &place, int landings) {
  Stroller s;
  std::map<std::string, int> often;
  for (int i = 1; i <= landings; i++) {
    auto credits = GameState::credits, relics = GameState::relics;
    s.told.clear(), s.offers.clear();
    GameState::land_on(place);
    s.wander();
    GameState::enter_space(place);
    for (int n = 0; n < 60 || GameState::_fading; n++) s.app.steps(1);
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
