#include "game/side/bosses/ring.hpp"
#include "engine/app.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/services/game_state.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/room/level.hpp"
#include "game/ui/hud.hpp"
#include <fstream>

namespace {
constexpr int W = 36, H = 13, POOL = 19;
// What some fights are about, by the floor's row.
const struct {
  const char *key;
  std::string (*records)(int floor);
} PROPS[] = {{"balloons",
               [](int y) {
                 return format("9 %d 6; 27 %d 6", {y, y});
               }},
  {"gas",
    [](int y) {
      return format("8 %d 7; 18 %d 7; 28 %d 7", {y, y, y});
    }},
  {"glim",
    [](int y) {
      return format("7 %d 12 15 %d 2; 28 %d 20 23 %d 2", {y, y - 3, y, y - 3});
    }},
  {"hammers",
    [](int y) {
      return format("10 %d 6 4; 22 %d 6 5 .5", {y, y});
    }},
  {"sluice",
    [](int y) {
      return format("%d %d; 6 %d", {y + 1, y - 3, y - 4});
    }},
  {"withy",
    [](int y) {
      return format("8 %d 1; 27 %d -1", {y, y});
    }},
  {"tide", [](int y) {
     return format("%d %d 20", {y + 1, y - 6});
   }}};
} // namespace

RoomFile ring(const Sheet &sheet) {
  size_t w = size_t(max(sheet.room.x, W)), h = size_t(max(sheet.room.y, H) + 3);
  std::vector<std::string> rows(h, "#" + std::string(w - 2, ' ') + "#");
  for (size_t y : {size_t(0), size_t(1), h - 3, h - 2, h - 1}) rows[y] = std::string(w, '#');
  rows[h - 4] = "#.P" + std::string(w - 4, '.') + "#";
  if (sheet.machine == std::string_view("liquid"))
    for (size_t y : {h - 3, h - 2}) rows[y].replace((w - POOL) / 2, POOL, POOL, '~');
  std::string meta = "\n@@\nname: Ring\ntheme: jungle\ninside: cave\nground: #4a4a34\nsky: #1b2838\nliquid: spring\n";
  for (auto &prop : PROPS)
    if (prop.key == std::string_view(sheet.machine)) meta += prop.key + (": " + prop.records(int(h) - 4)) + "\n";
  return parse_room("jungle_ring", join(rows, "\n") + meta);
}
Cell ring_mark(const RoomFile &ring) { return {ring.grid.w / 2, ring.grid.h - 4}; }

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
      rouse(*row, mark);
    } else if (w.size() != 3 || !level())
      return "say who and where, in a room: rouse thornmaw 30 12";
    else {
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
  std::vector<Image> all;
  std::vector<std::string> seen;
  double began = 0;
  State state;
  for (int i = 0; i < 60 * 60 && !b.freed(); i++) {
    if (i % 300 == 0 && player()) player()->jump_to(Cell{mark.x + (i % 600 ? 5 : -6), mark.y}.foot() - Vec2{0, 15});
    if (i % 400 == 399)
      for (Machine *m : machines) m->use();
    if (i == 60 * 20 || i == 60 * 40) b._damage(b.hp - (i == 60 * 20 ? .45 : .2) * b.max_hp);
    tree.advance(STEP);
    if (state != b._state) state = b._state, began = b._state_time;
    if (b._state_time > .3 * began || std::find(seen.begin(), seen.end(), state.name) != seen.end()) continue;
    seen.push_back(state.name);
    for (Hud *h : hud) h->visible = false;
    if (Camera *c = camera()) {
      c->pos = c->parent()->to_local(b.pos);
      c->snap();
    }
    PIX::wait_for_jobs();
    screen::draw();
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
    std::ofstream file(w[1], std::ios::binary);
    file << write_png(sheet_of(*row));
    return file.flush() ? "" : "\"" + w[1] + "\" cannot be written";
  }}};
const Rows<Contact> here{{"bosses", [] {
                            std::vector<Image> all;
                            for (const BossRow &row : rows<BossRow>()) all.push_back(sheet_of(row));
                            return contact::column(all);
                          }}};
} // namespace
