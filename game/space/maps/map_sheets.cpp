// Both maps with as much on them as there can be.
#include "engine/input/input.hpp"
#include "game/fx/contact.hpp"
#include "game/services/documents.hpp"
#include "game/space/maps/galaxy.hpp"
#include "game/space/maps/glyphs.hpp"
#include "game/space/sector.hpp"

namespace {
// Starts a sector in the given system, lets it run, opens one map by its key and returns the
// picture. The action needs at least one key bound to it, as the first is pressed.
Image map_of(
  const char *system, const char *action, const std::function<void()> &learn = [] {}) {
  GameState::current_system = system;
  tree.change([] {
    GameState::current_scene = GameState::SPACE_SCENE;
    return make<Sector>();
  });
  auto run = [](int steps) {
    for (int i = 0; i < steps; i++) {
      tree.advance(STEP);
      screen::draw(false);
    }
  };
  run(120);
  // Must come before the key: the galaxy's map takes its stars as they are when it opens and
  // wouldn't notice later flags.
  learn();
  Event key{.kind = Event::KEY, .code = input::codes(action)[0], .down = true};
  input::send(key);
  run(30);
  screen::draw();
  Image all = screen::picture();
  // Lets go of the key and closes the map with Escape, so that the next call doesn't start with
  // either.
  key.down = false;
  input::send(key);
  input::send({.kind = Event::KEY, .code = KEY_ESCAPE, .down = true});
  input::send({.kind = Event::KEY, .code = KEY_ESCAPE});
  return all;
}

Image galaxy_sheet() {
  Image early = map_of("threshold", "galaxy_map");
  // Put back after the second picture, or the stars marked below would stay known and visited for
  // the sheets that follow.
  Value flags = GameState::flags;
  Image whole = map_of("twofold", "galaxy_map", [] {
    int i = 0;
    for (auto &[id, info] : GameState::data("galaxy")["systems"].items()) {
      GameState::flags.set(info("after", "known"), true);
      // Stars 0, 5, 10 and so on stay unvisited, so both sorts are on the sheet.
      if (i++ % 5) GameState::flags.set("visited_" + id, true);
    }
  });
  GameState::flags = flags;
  return contact::column({early, whole});
}
Image system_sheet() { return contact::column({map_of("threshold", "system_map"), map_of("twofold", "system_map")}); }
Image signs_sheet() {
  return contact::drawing({320, 110}, 4, [](Draw &d) {
    int i = 0;
    // The last key has no glyph and shows the blip drawn in its place. 18 keys fill two rows of
    // nine.
    for (const char *key :
      {"station_ring", "station_gate", "station_watch", "station_post", "station_cross", "station_junk",
        "station_rockfort", "station_derelict", "station_observatory", "station_fungal", "station_dish",
        "station_leviathan", "station_razer", "station_lab", "station_spire", "wreck", "anomaly", "no such"}) {
      map::glyph(d, {18 + 34 * (i % 9), 20 + 30 * (i / 9)}, key, "#9ab0c8", 0);
      i++;
    }
    for (i = 0; i < 8; i++) map::arrow(d, {18 + 24 * i, 84}, i * TAU / 16, "#7cf29a");
    map::orb(d, {216, 84}, 5, "#c86a3a");
    map::orb(d, {240, 84}, 3, "#c8c8d0");
    map::brackets(d, {280, 84}, 18, "#ffe08a");
  });
}
const Rows<Contact> here{{"map_signs", signs_sheet}, {"galaxy_map", galaxy_sheet}, {"system_map", system_sheet}};
} // namespace
