// The HUD with all that it may have to show at once, and the ship in what it does.
#include "engine/input/input.hpp"
#include "game/fx/contact.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"
#include "game/space/space_hud.hpp"

namespace {
// Each step advances the game by STEP and then draws.
void run(int steps) {
  for (int i = 0; i < steps; i++) {
    tree.advance(STEP);
    screen::draw(false); // the view follows the ship with each frame
  }
}
// Puts a fresh sector made from the JSON text in place of the scene and runs it for 90 steps, so
// that the sheets can take player_ship() and sector() from it right away.
void fly_in(const char *system) {
  tree.change([=] {
    GameState::current_scene = GameState::SPACE_SCENE;
    return make<Sector>([=](Sector &s) { s.system = json(system); });
  });
  run(90);
}
Image view() {
  screen::draw();
  return screen::picture();
}

Image hud_sheet() {
  fly_in(R"({"radius": 9000, "locations": [
    {"id": "a", "name": "Port Meridian", "kind": "station", "pos": [-5900, -3200], "color": "#9ab0c8"},
    {"id": "b", "name": "Verdant", "kind": "planet", "pos": [-6400, -3900], "color": "#3f8a4a"},
    {"id": "c", "name": "Wreck of the Huginn", "kind": "wreck", "pos": [-5200, -3300], "color": "#c8ccd4"},
    {"id": "d", "name": "Halcyon Relay", "kind": "station", "pos": [-5600, -3000], "color": "#8a929e"},
    {"id": "e", "name": "Haven", "kind": "planet", "pos": [4000, 2400], "color": "#7ac06a"},
    {"id": "f", "name": "Cinder", "kind": "planet", "pos": [900, 4000], "color": "#c8380c"}]})");
  PlayerShip &p = *player_ship();
  sector()->put_ship({});
  p.velocity = {260, 120};
  SpaceHud &h = *space_hud();
  h.boss_bar("The Gutter King", .9, .6);
  // Ten steps with the boss at .9, then ten at .55 with the ship's hull cut to a fifth: the
  // picture shows both bars ten steps after their drop.
  for (int i = 0; i < 20; i++) {
    if (i == 10) GameState::ship_hull = .2 * p.stats.hull;
    h.boss_bar("The Gutter King", i < 10 ? .9 : .55, .6);
    run(1);
  }
  h.set_banner("Edge of the system.");
  h.announce("THE GUTTER KING\nfirst of his name, and last of his fleet");
  Image all = view();
  // The hull is global state: the fifth set above would otherwise go along into the next sheet.
  GameState::ship_hull = -1;
  return all;
}

// At rest, thrusting, boosting into a curve, strafed by a shot on its shield and on its hull; the split drive spooling,
// torn away, cruising and dropped.
Image flight_sheet() {
  fly_in("{}");
  PlayerShip &p = *player_ship();
  sector()->put_ship({});
  std::vector<Image> rows(2);
  int shown = 0;
  // Runs on, then copies the 250 x 260 pixels around the ship into the next cell, five to a row:
  // the sixth call has shown = 5 and so fills row 1, column 0. The ten calls below fill both rows
  // exactly; an eleventh needs a third row.
  auto show = [&](int steps) {
    run(steps);
    Image &row = rows[size_t(shown / 5)];
    // A row gets its image with its first cell. Cells are 252 apart, which leaves two pixels
    // between pictures.
    if (!row.w) row = Image(5 * 252, 260);
    Image part = view().crop({Vec2{to_view(p.pos)} - Vec2{125, 130}, {250, 260}});
    row.copy(part, {0, 0, 250, 260}, {shown++ % 5 * 252., 0});
  };
  // Sends the first key bound to the action. It counts as held until the same action is sent with
  // false, so each press below has its release further down.
  auto press = [](const char *action, bool down) {
    input::send({.kind = Event::KEY, .code = input::codes(action)[0], .down = down});
  };
  show(5);
  press("move_up", true);
  show(25);
  press("boost", true);
  press("move_right", true);
  show(20);
  press("boost", false);
  p.take_damage(12, "rustfang", p.pos + polar(p.turn + .6, 24));
  show(4);
  // Without a shield the second hit shows on the hull; it also lands closer in, 14 pixels from the
  // middle instead of 24.
  p.shield = 0;
  p.take_damage(12, "rustfang", p.pos + polar(p.turn + .6, 14));
  show(3);
  press("move_right", false);
  p.start_split();
  show(70);
  show(30);
  show(60);
  p.drop_split();
  show(6);
  press("move_up", false);
  show(20);
  GameState::ship_hull = -1;
  return contact::column(rows);
}
const Rows<Contact> here{{"space_hud", hud_sheet}, {"flight", flight_sheet}};
} // namespace
