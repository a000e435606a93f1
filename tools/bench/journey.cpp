// What the game has grown to after an evening of play: it shall fit into small machines, and stay there.
#include "game/fx/pix.hpp"
#include "game/services/documents.hpp"
#include "game/services/game_state.hpp"
#include "game/side/room/level.hpp"
#include "game/space/sector.hpp"
#include "tools/bench/bench.hpp"
#include <fstream>
#include <unistd.h>

namespace {
constexpr size_t EACH = 8; // every eighth room

template <class Scene> void visit(const std::string &kind) {
  tree.change([kind] {
    GameState::current_scene = kind;
    return make<Scene>();
  });
  for (int i = 0; i < 60; i++) { // long enough for what the last one showed to go
    tree.advance(STEP);
    PIX::wait_for_jobs();
    if (i % 20 == 0) screen::draw();
  }
}

double megabytes() { // nan where the system doesn't tell
  double all = NAN, resident = NAN;
  std::ifstream("/proc/self/statm") >> all >> resident;
  return resident * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

double journey() {
  if (std::string fault = screen::open("bench", true); !fault.empty()) return NAN;
  GameState::start();
  std::vector<std::string> rooms = all_rooms();
  for (size_t i = 0; i < rooms.size(); i += EACH) {
    GameState::current_level = rooms[i];
    visit<Level>(GameState::SIDE_SCENE);
  }
  for (auto &[id, _] : GameState::data("galaxy")["systems"].items()) {
    GameState::current_system = id;
    GameState::space_location = "";
    visit<Sector>(GameState::SPACE_SCENE);
  }
  double grown = megabytes();
  tree.clear();
  return grown;
}

// Before all others, which would add to it.
const Rows<Measure> here{{"M", 0, "a megabyte of memory", 0, 'M', [] { return 1.; }},
  {"journey", 1, "memory after 54 rooms and all star systems", 500, 'M', journey}};
} // namespace
