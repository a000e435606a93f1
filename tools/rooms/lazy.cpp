// The lazy runner: who gets from one side of a room to the other with one key held, or jumping in rhythm, without a
// shot, has learnt nothing there.
#include "engine/app.hpp"
#include "game/services/flow.hpp"
#include "game/services/game_state.hpp"
#include "game/services/items.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "tools/rooms/rooms.hpp"
#include <cstring>

namespace {
constexpr double PATIENCE = 60;

// Seconds until he is out of the room; 0 if he never is.
double runs_through(App &app, const std::string &id, const std::string &from, bool right, bool jumps) {
  while (GameState::_fading) app.steps(1);
  GameState::reset();
  GameState::unlock_ability("double_jump");
  GameState::enter_room(id, from);
  app.run(1.5);
  if (level()) level()->leaving = true; // only his way counts, not where it leads
  app.hold(right ? "move_right" : "move_left");
  double took = 0;
  for (double t = 0; t < PATIENCE && !took; t += STEP) {
    if (jumps) std::fmod(t, .7) < .35 ? app.hold("jump") : app.release("jump");
    app.steps(1);
    Player *p = player();
    if (!p || p->_dying) break;
    double edge = right ? level()->level_size.x - p->pos.x : p->pos.x;
    if (edge < 1.6 * TILE) took = t;
  }
  for (const char *key : {"move_right", "move_left", "jump"}) app.release(key);
  return took;
}
} // namespace

std::string lazy_run(const std::string &id) {
  App app({.game = true});
  app.run(1);
  const RoomFile &room = room_file(id);
  std::string told;
  std::vector<std::pair<std::string, bool>> ways; // how one comes in, and whether he then goes right
  for (auto [key, entry] : {std::pair{"exit_left", "left"}, {"exit_right", "right"}})
    if (room.has(key)) ways.push_back({entry, entry == std::string("left")});
  auto doors = things(room.grid, "N");
  for (size_t n = 0; n < doors.size(); n++)
    ways.push_back({"door:" + room.line("door", n), doors[n].x < room.grid.w / 2});
  for (auto &[entry, right] : ways)
    for (bool jumps : {false, true})
      if (double secs = runs_through(app, id, entry, right, jumps)) {
        told += format("Whoever comes by %s and holds one key%s is through in %.0f s.\n",
          {entry, jumps ? ", jumping in rhythm," : "", secs});
        break;
      }
  // The longest stretch without anything to shoot, take, open or read.
  std::vector<bool> busy(size_t(room.grid.w));
  for (const std::string &row : room.grid.rows)
    for (size_t x = 0; x < row.size() && x < busy.size(); x++) busy[x] = busy[x] || !std::strchr(" .#!=:~", row[x]);
  int longest = 0, from = 0, at = 0;
  for (int x = 0; x <= room.grid.w; x++)
    if (x == room.grid.w || busy[size_t(x)]) {
      if (x - at > longest) longest = x - at, from = at;
      at = x + 1;
    }
  if (longest > 20) told += format("Nothing happens from column %d to %d.\n", {from, from + longest - 1});
  return told.empty() ? "Nobody gets through with one key held.\n" : told;
}
