// A room on foot, from the request to its first frame, and while one is in it.
#include "engine/input/input.hpp"
#include "engine/render/draw.hpp"
#include "game/fx/pix.hpp"
#include "game/services/game_state.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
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
void lanterns() { stand_in("moss_lanterns", {54, 9}); } // dark, with a light at every step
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

// A tide, ten machines, rain and sixty pieces of furniture; the explorer stands among them.
double works() {
  std::vector<std::string> rows(24, "#" + std::string(98, ' ') + "#");
  for (int y : {20, 21, 22, 23}) rows[size_t(y)] = std::string(100, '#');
  for (int x = 60; x < 90; x++) rows[20][size_t(x)] = rows[21][size_t(x)] = ' ';
  rows[19][4] = 'P';
  std::string room = join(rows, "\n") +
    "\n@@\ntheme: jungle\nground: #4a5a3a\nsky: #86b8a0\ntide: 21 17 9\nwheels: 30 12 5 5 9\nzip: 5 9 25 14\n"
    "pendulums: 12 8 6 3; 20 8 6 3\njets: 8 20 3; 16 20 3; 24 20 3\nhammers: 40 19 5 3\ngeyser: 45 19; 50 19\n";
  for (int i = 0; i < 60; i++) room += format("prop: %s %d 19\n", {i % 2 ? "barrel" : "urn", 2 + i * 55 / 60});
  GameState::start();
  enter(parse_room("brinefall_bench", room));
  PIX::wait_for_jobs();
  tree.advance(STEP);
  double secs = median(
    [] {
      for (int i = 0; i < 60; i++) tree.advance(STEP);
    },
    11);
  tree.clear();
  return secs;
}

const Rows<Measure> here{
  {"works", 63, "a second of a room with a tide, ten machines, rain and 60 props", 5, 'N', works},
  {"explorer", 61, "60 steps of the explorer, who runs and jumps", .6, 'N', explorer},
  {"crowd", 16, "whole on-foot room, 60 figures, grade on", 11, 'F', [] { return frame(crowd); }},
  {"town", 17, "a furnished town, grade on", 11, 'F', [] { return frame(town); }},
  {"dock", 17.5, "a harbour with windows onto space, grade on", 11, 'F', [] { return frame(dock); }},
  {"dark", 17.7, "a dark room full of lamps, grade on", 11, 'F', [] { return frame(lanterns); }},
  {"open", 132, "a room of 2,000 cells opened, up to its first frame", 500, 'N', [] { return opened(false); }},
  {"open_again", 133, "the same on the second visit", 160, 'N', [] { return opened(true); }},
};
} // namespace
