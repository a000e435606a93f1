// ./rooms                      checks all rooms
// ./rooms jungle_              those whose ids begin so
// ./rooms jungle_gate gate.png paints one, whole, as it looks to whoever lands there
#include "engine/app.hpp"
#include "game/services/game_state.hpp"
#include "game/side/room/level.hpp"
#include "game/ui/hud.hpp"
#include "tools/rooms/rooms.hpp"
#include <fstream>
#include <iostream>

static int paint(const std::string &id, const std::string &file) {
  if (!room_exists(id)) return std::cerr << "There is no room \"" << id << "\".\n", 2;
  App app({.display = true, .game = true});
  app.run(1);
  RoomFile lit = room_file(id);
  for (const char *key : {"dark", "dark_until_lodge", "enter_cutscene"}) lit.meta.erase(key);
  set_room(lit);
  GameState::enter_level(id);
  app.run(2);
  Level *room = level();
  if (Player *p = room->explorer.get()) p->free(), room->explorer = {};
  hud.call(&Hud::free);
  Camera &eye = room->add<Camera>();
  Vec2 size = room->level_size;
  Image all(int(size.x), int(size.y));
  for (double y = 0; y < size.y; y += VIEW.y)
    for (double x = 0; x < size.x; x += VIEW.x) {
      eye.pos = Vec2{x, y} + VIEW / 2;
      app.steps(2);
      all.copy(app.picture(), {{}, VIEW}, {x, y});
    }
  std::ofstream out(file, std::ios::binary);
  out << write_png(all);
  if (!out.flush()) return std::cerr << "\"" << file << "\" cannot be written.\n", 2;
  return 0;
}

int main(int argc, char **argv) {
  if (argc > 2) return paint(argv[1], argv[2]);
  RoomCheck check;
  std::string prefix = argc > 1 ? argv[1] : "", wrong = check.list(true, prefix), open = check.list(false, prefix);
  if (!open.empty()) std::cout << "Still open:\n" << open << "\n";
  std::cout << (wrong.empty() ? "No faults.\n" : "To mend:\n" + wrong);
  return wrong.empty() ? 0 : 1;
}
