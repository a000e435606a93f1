/*
 * Builds a closed room as text from what a boss's sheet asks for, parses it, and finds the cell
 * where the boss stands. The word "rouse" puts a boss there to play against, or into the present
 * room at a given cell. "bout" and the contact sheet run a simulated fight in the same room
 * instead: `fight` photographs the states, `sheet_of` lays the pictures out in a grid. The room
 * must be set before the level is entered, since the level is named by the room's id alone.
 */
#include "game/side/bosses/ring.hpp"
#include "engine/app.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/services/flow.hpp"
#include "game/services/hud.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include <fstream>

namespace {
// The least width and the least row of the floor; a sheet may ask for more, not for less.
constexpr int W = 36, H = 13;
// What some fights are about: how wide and deep the floor is open below the mark, and the room's settings, in which y
// is the row above the floor.
const struct Prop {
  // Matched against the sheet's `machine`; a boss whose word isn't listed gets the bare room.
  const char *key;
  Cell pit = {};
  const char *settings = "";
} PROPS[] = {{"liquid", {19, 2}}, {"balloons", {}, "balloons: 9 y 6; 27 y 6"},
  {"gas", {}, "gas: 8 y 7; 18 y 7; 28 y 7"}, {"tide", {}, "tide: y+1 y-6 20"},
  {"glim", {}, "glim: 7 y 12 15 y-3 2; 28 y 20 23 y-3 2"}, {"hammers", {}, "hammers: 10 y 6 4; 22 y 6 5 .5"},
  {"sluice", {}, "sluice: y+1 y-3; 6 y-4"}, {"withy", {}, "withy: 8 y 1; 27 y -1"}, {"sweep", {}, "sweep: 6"},
  {"dunesea", {26, 5}, "dunesea: y"}, {"frostlake", {26, 4}, "frostlake: y 9"},
  {"pads", {26, 2}, "bog: y\npads: 9 15 20 26"}, {"beam", {}, "beam: 3 y-5 0\nmirrors: 20 y-5 0; 20 3 0"},
  {"river", {24, 3}, "river: y 0\nlogs: 11 18 24"}, {"logs", {20, 3}, "river: y 0 lava\nlogs: 12 18 24"},
  {"bale", {}, "bale: 8 y; 18 y; 28 y"}, {"gates", {}, "gates: 6 y 24 y; 13 y 30 y"},
  {"hagstones", {}, "hagstones: 7 y; 29 y"}, {"candles", {}, "candles: 9 y-1 1; 26 y-1 1"},
  {"grain", {}, "grain: 16 y 3; 26 y 2 -1"}, {"horns", {}, "horns: 2 y 1; 33 y -1"},
  {"watch_lamp", {},
    "watch_lamp: 5 y-4\nwatch_lamp: 12 y-4\nwatch_lamp: 19 y-4\nwatch_lamp: 26 y-4\nwatch_lamp: 32 y-4"},
  {"buoys", {22, 8}, "river: y 0\nbuoys: 9 y 1 5; 24 y 1 5"}};

// Puts the row in place of each y that begins a word, with its offset added: for y 12, "tide: y+1
// y-6 20" becomes "tide: 13 6 20".
std::string at_row(std::string_view settings, int y) {
  std::string all;
  for (size_t i = 0; i < settings.size(); i++) {
    // A y inside a word, as in "withy", has no space before it and is copied. The settings must
    // not begin with y, as there is no character before it to look at.
    if (settings[i] != 'y' || settings[i - 1] != ' ') {
      all += settings[i];
      continue;
    }
    size_t end = settings.find_first_not_of("+-0123456789", i + 1);
    all += std::to_string(y + std::atoi(std::string(settings.substr(i + 1, end - i - 1)).c_str()));
    // Steps back by one, as the loop steps on. `min` covers a y at the very end of the text, where
    // the search finds nothing.
    i = min(end, settings.size()) - 1;
  }
  return all;
}
} // namespace

RoomFile ring(const Sheet &sheet) {
  const Prop *prop = nullptr;
  for (const Prop &p : PROPS)
    if (p.key == std::string_view(sheet.machine)) prop = &p;
  Cell pit = prop ? prop->pit : Cell{};
  size_t w = size_t(max(sheet.room.x, W)), floor = size_t(max(sheet.room.y, H)), deep = size_t(pit.y);
  // At least one solid row stays below the pit, and three rows where there is none: 13 + 3 = 16
  // rows for the plain room, 13 + 9 = 22 for the buoys.
  std::vector<std::string> rows(floor + max(deep + 1, 3), "#" + std::string(w - 2, ' ') + "#");
  for (size_t y = 0; y < rows.size(); y++)
    if (y < 2 || y >= floor) rows[y] = std::string(w, '#');
  rows[floor - 1] = "#.P" + std::string(w - 4, '.') + "#";
  // The pit is cut in the middle: 19 wide in 36 columns begins at column 8. It is filled with
  // liquid only if the prop has no settings; otherwise it is left open for what they name.
  for (size_t y = 0; y < deep; y++)
    rows[floor + y].replace((w - size_t(pit.x)) / 2, size_t(pit.x), size_t(pit.x), *prop->settings ? '.' : '~');
  std::string meta = "\n@@\nname: Ring\ntheme: jungle\ninside: cave\nground: #4a4a34\nsky: #1b2838\nliquid: spring\n";
  if (prop) meta += at_row(prop->settings, int(floor) - 1);
  return parse_room("jungle_ring", join(rows, "\n") + meta);
}
// The floor is looked for in column 1, beside the wall, since in the middle there may be a pit; so
// the mark hangs above the pit at the height of the ground.
Cell ring_mark(const RoomFile &ring) { return {ring.grid.w / 2, ring.grid.floor_below(1, 2) - 1}; }

namespace {
Boss &rouse(const BossRow &row, Cell mark) {
  return static_cast<Boss &>(level()->add(make_boss(row.key, mark.centre())));
}

const Rows<Word> words{{"rouse", "KEY [X Y]", "a boss, in place of the room's; without a cell, in a room of its own",
  [](const std::string &line) -> std::string {
    auto w = split(line, " ");
    const BossRow *row = ::row<BossRow>(w[0]);
    if (!row || !row->sheet) return "no boss is called \"" + w[0] + "\"";
    if (w.size() == 1) {
      RoomFile room = ring(*row->sheet);
      Cell mark = ring_mark(room);
      set_room(room);
      GameState::enter_level(room.id);
      while (GameState::_fading && !quitting()) play_on(1);
      play_on(15);
      if (!level()) return "no game has begun";
      rouse(*row, mark);
    } else if (w.size() != 3 || !level())
      return "say who and where, in a room: rouse thornmaw 30 12";
    else {
      // The old bosses are freed and a step is played before the new one comes, so that they don't
      // meet.
      for (Boss *b : bosses) b->free();
      play_on(1);
      rouse(*row, {int(whole(w[1])), int(whole(w[2]))});
    }
    play_on(1);
    return "";
  }}};

// A minute with an explorer who stands there: a picture of each state that the boss comes to, shortly before it ends.
constexpr Vec2 SHOWN{320, 240};
constexpr int ACROSS = 5;

// Needs a player for its foe; the level is made directly, without the fade that "rouse" has to
// wait for.
std::vector<Image> fight(const BossRow &row) {
  GameState::god_mode = true;
  RoomFile room = ring(*row.sheet);
  Cell mark = ring_mark(room);
  GameState::current_level = room.id;
  set_room(room);
  tree.change([] { return make<Level>(); });
  tree.advance(STEP);
  Boss &b = rouse(row, mark);
  b.echo = true; // no card before it
  Ref<Boss> there(b);
  std::vector<Image> all;
  std::vector<std::string> seen;
  double began = 0;
  State state;
  for (int i = 0; i < 60 * 60; i++) {
    // Every 5 s the explorer is moved, in turn to 6 cells left and 5 cells right of the mark, so
    // that the boss has to turn.
    if (i % 300 == 0 && player()) player()->jump_to(Cell{mark.x + (i % 600 ? 5 : -6), mark.y}.foot() - Vec2{0, 15});
    if (i % 400 == 399)
      for (Machine *m : machines) m->use();
    // After 20 s its health is brought to .45 of the full, after 40 s to .2, so that later phases
    // show, too: 27 and then 12 of 60.
    if (i == 60 * 20 || i == 60 * 40) b._damage(b.hp - (i == 60 * 20 ? .45 : .2) * b.max_hp);
    tree.advance(STEP);
    // Must come before `b` is read again, as the step may have removed it.
    if (!there) break;
    if (state != b._state) state = b._state, began = b._state_time;
    // A state that began with 1.6 s is taken once .48 s or less are left, and each name only once.
    // One that is cut short before that waits for its next turn.
    if (b._state_time > .3 * began || std::find(seen.begin(), seen.end(), state.name) != seen.end()) continue;
    seen.push_back(state.name);
    for (Hud *h : hud) h->visible = false;
    if (Camera *c = camera()) {
      c->pos = c->parent()->to_local(b.pos);
      c->snap();
    }
    // Sprites still being painted would be missing from the picture.
    PIX::wait_for_jobs();
    screen::draw();
    // In the view at half size: the boss in the middle, but the cut kept inside the view.
    Vec2 at = to_view(b.pos) / 2 - SHOWN / 2, most = VIEW / 2 - SHOWN;
    at = round(Vec2{clamp(at.x, 0, most.x), clamp(at.y, 0, most.y)});
    Image one = screen::picture().resize(int(VIEW.x / 2), int(VIEW.y / 2)).crop({at, SHOWN});
    Image name = PixelFont::text_image(state.name, "#ffffff", INK);
    one.blend(name, {0, 0, name.w, name.h}, {4, 4});
    all.push_back(one);
  }
  GameState::god_mode = false;
  return all;
}
Image sheet_of(const BossRow &row) {
  std::vector<Image> all = fight(row);
  // Rounded up to whole rows: 7 pictures give (7 + 4) / 5 = 2. None give a height of 0, by which
  // "bout" knows that there was no fight.
  Image sheet(ACROSS * int(SHOWN.x), int(all.size() + ACROSS - 1) / ACROSS * int(SHOWN.y));
  for (int i = 0; i < int(all.size()); i++)
    sheet.copy(all[size_t(i)], {{}, SHOWN}, Vec2{i % ACROSS, i / ACROSS} * SHOWN);
  return sheet;
}
const Rows<Word> pictures{{"bout", "KEY FILE", "a fight with that boss, as a picture of each of its states",
  [](const std::string &line) -> std::string {
    auto w = split(line, " ");
    const BossRow *row = ::row<BossRow>(w[0]);
    if (w.size() != 2 || !row || !row->sheet) return "say who and where to: bout thornmaw out.png";
    if (!screen::is_open()) return "there is no display to draw on";
    Image sheet = sheet_of(*row);
    if (!sheet.h) return "nobody is there to fight; begin with: new Mara";
    std::ofstream file(w[1], std::ios::binary);
    file << write_png(sheet);
    // A file that didn't open fails here as well, so one test covers both.
    return file.flush() ? "" : "\"" + w[1] + "\" cannot be written";
  }}};
const Rows<Contact> here{{"bosses", [] {
                            std::vector<Image> all;
                            for (const BossRow &row : rows<BossRow>()) all.push_back(sheet_of(row));
                            return contact::column(all);
                          }}};
} // namespace
