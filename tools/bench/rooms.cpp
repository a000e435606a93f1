// A room on foot, from the request to its first frame, and while one is in it.
#include "engine/input/input.hpp"
#include "game/fx/pix.hpp"
#include "game/services/game_state.hpp"
#include "game/side/people/npc.hpp"
#include "tools/bench/bench.hpp"

namespace {
// The first real room, in a world of its own: nothing of it was ever painted.
RoomFile new_world() {
  static int n = 0;
  RoomFile room = room_file("jungle_crash");
  room.id = format("jungle_bench%d", {++n});
  room.meta["ground"] = to_hex(Color{.3 + .002 * n, .34, .22});
  room.meta["sky"] = to_hex(Color{.2 + .002 * n, .28, .36});
  return room;
}
void enter(const RoomFile &room) {
  set_room(room);
  GameState::current_level = room.id;
  tree.change([] {
    GameState::current_scene = GameState::SIDE_SCENE;
    return make<Level>();
  });
  tree.advance(0);
}

double opened(bool again) {
  if (std::string fault = screen::open("bench", true); !fault.empty()) return NAN;
  GameState::start();
  std::vector<double> secs;
  for (int i = 0; i < 5; i++) {
    RoomFile room = new_world();
    if (again) enter(room), PIX::wait_for_jobs();
    secs.push_back(median(
      [&] {
        enter(room);
        screen::draw();
      },
      1));
  }
  PIX::wait_for_jobs();
  tree.clear();
  return median_of(secs);
}

// Sixty in one view is more than any room has.
void crowd() {
  GameState::start();
  enter(new_world());
  Rect seen = camera()->seen();
  for (int i = 0; i < 60; i++)
    add_person(*level(), seen.at() + Vec2{i % 15 * 42 + 20, i / 15 * 80 + 40}, format("Neighbour %d: Hm.", {i}));
  PIX::wait_for_jobs();
  tree.advance(1);
}

void stand_in(const char *room, Cell at) {
  GameState::start();
  enter(room_file(room));
  tree.advance(STEP);
  player()->jump_to(at.centre()), camera()->pos = at.centre(), camera()->snap();
  PIX::wait_for_jobs();
  tree.advance(1);
}
void town() { stand_in("haven_port", {62, 13}); } // full of houses, lamps and people
void dock() { stand_in("meridian_dock", {15, 11}); }

// Back and forth with jumps, for a second; all else stands still.
double explorer() {
  GameState::start();
  GameState::reset();
  enter(room_file("jungle_crash"));
  PIX::wait_for_jobs();
  tree.advance(STEP);
  Player &p = *player();
  int key = input::codes("move_right")[0], jump = input::codes("jump")[0], n = 0;
  double secs = median(
    [&] {
      for (int i = 0; i < 60; i++, n++) {
        if (n % 40 == 0) input::send({.code = key, .down = n % 80 == 0});
        if (n % 25 == 0) input::send({.code = jump, .down = n % 50 == 0});
        input::begin_step();
        p.step(STEP);
        input::end_step();
      }
    },
    21);
  input::release_all();
  tree.clear();
  return secs;
}

const Rows<Measure> here{
  {"explorer", 61, "60 steps of the explorer, who runs and jumps", .6, 'N', explorer},
  {"crowd", 16, "whole on-foot room, 60 figures, grade on", 11, 'F', [] { return frame(crowd); }},
  {"town", 17, "a furnished town, grade on", 11, 'F', [] { return frame(town); }},
  {"dock", 17.5, "a harbour with windows onto space, grade on", 11, 'F', [] { return frame(dock); }},
  {"open", 132, "a room of 2,000 cells opened, up to its first frame", 320, 'N', [] { return opened(false); }},
  {"open_again", 133, "the same on the second visit", 160, 'N', [] { return opened(true); }},
};
} // namespace
