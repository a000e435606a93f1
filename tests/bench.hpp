// A room from a few lines of text, without a window: mechanisms and creatures are then rows of a table.
//   Bench b({"#          #", "#          #", "############"}, "storm: 3");
//   b.player(2, 1).hold("move_right").run(30);
#pragma once
#include "engine/physics/physics.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/impact.hpp"
#include "game/side/room/level.hpp"
#include "tests/started.hpp"

struct Bench : Started {
  Level *level = nullptr;
  Player *explorer = nullptr;
  Bench(const std::vector<std::string> &rows, const std::string &meta = "", const std::string &id = "verdant_test")
    : Bench(parse_room(id, join(rows, "\n") + "\n@@\ntheme: jungle\ntiles: temple\n" + meta)) {}
  explicit Bench(const RoomFile &room) {
    GameState::field("_cache_landing")->set(true); // nothing solid lies about by chance
    set_room(room);
    GameState::current_level = room.id;
    tree.change([] { return make<Level>(); });
    app.steps(1);
    GameState::current_scene = GameState::SIDE_SCENE;
    level = side_level.first();
    explorer = ::player();
  }
  Bench &player(int x, int y) { // standing in this cell
    explorer->jump_to(Cell{x, y}.foot() - Vec2{0, 15});
    return *this;
  }
  Bench &hold(const char *action) { return app.hold(action), *this; }
  Bench &release(const char *action) { return app.release(action), *this; }
  Bench &press(const char *action) { return app.press(action), *this; }
  Bench &run(int steps, bool seen = true) { return app.steps(steps, seen), *this; }
  Bench &come_back() { // a later visit, with a room and an explorer made anew
    GameState::enter_room(level->id(), "");
    run(60);
    level = side_level.first();
    explorer = ::player();
    return *this;
  }
};

// A blow on whatever can be struck there.
inline int strike(Vec2 at, Impact hit = {}) {
  hit.at = at;
  int struck = 0;
  for (Body *b : bodies(Shape::circle(4), at, 1 | 4))
    if (auto *h = as<Hittable>(b)) h->take_hit(hit), struck++;
  return struck;
}
inline bool solid(Vec2 at) { return !bodies(Shape::circle(4), at, 1).empty(); }
// This letter for each cell that is still solid, a dot for the others.
inline std::string which_stand(const std::vector<Cell> &cells, char c) {
  std::string all;
  for (Cell cell : cells) all += solid(cell.centre()) ? c : '.';
  return all;
}
