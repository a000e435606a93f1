// ./rooms                      checks all rooms and documents, and plays the journey through the rooms
// ./rooms jungle_              checks those whose ids begin so, each by itself
// ./rooms jungle_gate gate.png paints one, whole, as it looks to whoever lands there, and a plan of it below
// ./rooms lazy jungle_gate     tells what somebody meets there who only holds one key
// ./rooms play jungle_gate     plays it with the keys from each way in to each way out, and tells how that went
// ./rooms stroll verdant 100   lands there so many times, wanders about, and tells what came and what it paid
// ./rooms road                 follows the journey from landing to landing, and tells what one has by then
// ./rooms new jungle_pond 60x20 left=jungle_gate right=jungle_ship inside=cave
//                              begins one: a closed frame with its doors. Any setting may follow
// ./rooms keys                 tells what all letters and settings of their files mean, and all keys of documents
// ./rooms unmet                names all that was built and nothing brings to a player
#include "engine/app.hpp"
#include "engine/core/files.hpp"
#include "game/fx/contact.hpp"
#include "game/services/flow.hpp"
#include "game/services/hud.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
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
  // The camera stays inside, as in play: the far landscape looks different from below the ground.
  for (double y = 0; y < size.y; y += VIEW.y)
    for (double x = 0; x < size.x; x += VIEW.x) {
      Vec2 at{min(x, max(size.x - VIEW.x, 0)), min(y, max(size.y - VIEW.y, 0))};
      eye.pos = at + VIEW / 2;
      app.steps(2);
      all.copy(app.picture(), {{}, VIEW}, at);
    }
  RoomCheck check(RoomCheck::game(), id);
  const RoomCheck::Room &known = check.rooms.at(id);
  std::ofstream out(file, std::ios::binary);
  out << write_png(contact::column({all, plan_of(known.file, reach_in(check, known))}));
  if (!out.flush()) return std::cerr << "\"" << file << "\" cannot be written.\n", 2;
  return 0;
}

static int tell_keys() {
  std::cout << "Letters, each one cell of 32 x 32 pixels:\n";
  for (const Legend &l : rows<Legend>())
    std::cout << "  " << l.key << "  " << l.help << (*l.list ? format("; each has its own line \"%s\"", {l.list}) : "")
              << "\n";
  std::cout << "\nSettings, a line \"key: value\" each:\n";
  std::map<std::string_view, const RoomSetting *> keys;
  for (const RoomSetting &m : rows<RoomSetting>()) keys[m.key] = &m;
  for (auto &[key, m] : keys) {
    KeyForm form(m->form);
    std::string written = format("%s: %s", {key, shown(form, m->build)}), help = form.help;
    if (m->many()) help += "; a line for each";
    if (m->build && !m->many() && form.fields[0].name == "x") help += "; several apart by \";\"";
    std::cout << "  " << written
              << (written.size() > 34 ? "\n" + std::string(38, ' ') : std::string(36 - written.size(), ' ')) << help
              << "\n";
  }
  std::cout << "\nDocuments, each key below what it belongs to:\n";
  std::string of;
  for (const DataKey &k : rows<DataKey>()) {
    std::string key = k.key, own = key.substr(0, key.find('.')), form = k.form;
    if (own != std::exchange(of, own)) std::cout << "  " << own << "\n";
    if (key != own) std::cout << "    " << key.substr(own.size() + 1) << "  " << form << "\n";
  }
  std::cout << "\nWords:\n";
  for (const WordList &w : rows<WordList>()) std::cout << "  " << w.key << ": " << join(w.all(), " ") << "\n";
  return 0;
}

static int begin(const std::vector<std::string> &words) {
  std::string id = words[0], path = id_path("data/levels/", id, ".txt");
  auto size = split(words.size() > 1 ? words[1] : "", "x");
  Cell cells = size.size() == 2 ? Cell{int(whole(size[0])), int(whole(size[1]))} : Cell{0, 0};
  if (path.empty() || cells.x < 20 || cells.y < 12 || cells.x > 400 || cells.y > 400)
    return std::cerr << "Write ./rooms new ID 60x20, with 20x12 cells at least and 400x400 at most.\n", 2;
  if (room_exists(id)) return std::cerr << "There is a room \"" << id << "\" already.\n", 2;
  std::vector<std::pair<std::string, std::string>> said;
  for (size_t i = 2; i < words.size(); i++) {
    size_t equals = words[i].find('=');
    if (equals == std::string::npos) return std::cerr << "\"" << words[i] << "\" is no setting=value.\n", 2;
    said.push_back({words[i].substr(0, equals), words[i].substr(equals + 1)});
  }
  std::ofstream out(files::root() + "/" + path);
  out << begin_room(id, cells, said);
  if (!out.flush()) return std::cerr << "\"" << path << "\" cannot be written.\n", 2;
  std::cout << path << "\n";
  return 0;
}

static int tell_faults(const std::string &wrong) {
  std::cout << (wrong.empty() ? "No faults." : "To mend:\n" + trim(wrong)) << "\n";
  return wrong.empty() ? 0 : 1;
}

int main(int argc, char **argv) {
  std::vector<std::string> words(argv + 1, argv + argc);
  if (words.size() > 1 && words[0] == "new") return begin({words.begin() + 1, words.end()});
  if (words.size() > 1 && words[0] == "lazy") {
    if (!room_exists(words[1])) return std::cerr << "There is no room \"" << words[1] << "\".\n", 2;
    return std::cout << lazy_run(words[1]), 0;
  }
  if (words.size() > 1 && words[0] == "play") {
    if (!room_exists(words[1])) return std::cerr << "There is no room \"" << words[1] << "\".\n", 2;
    return std::cout << play_room(words[1]), 0;
  }
  if (words.size() > 1 && words[0] == "stroll") return stroll(words[1], words.size() > 2 ? int(whole(words[2])) : 10);
  if (words.size() > 1 && !words[1].ends_with(".png"))
    return std::cerr << "\"" << words[1] << "\" is no picture: ./rooms jungle_gate gate.png.\n", 2;
  if (words.size() > 1) return paint(words[0], words[1]);
  std::string only = words.empty() ? "" : words[0];
  if (only == "road") return follow_road();
  if (only == "keys") return tell_keys();
  if (only == "unmet") return tell_unmet();
  if (only == "documents") return tell_faults(join(document_faults(), "\n"));
  RoomCheck check(RoomCheck::game(), only);
  if (!only.empty() &&
    std::none_of(check.rooms.begin(), check.rooms.end(), [&](auto &r) { return begins(r.first, only); }))
    return std::cerr << "There is no room \"" << only << "\"; the nearest is \"" << nearest(only, all_rooms())
                     << "\".\n",
           2;
  std::string wrong = check.list(true), open = check.list(false);
  if (only.empty()) wrong += join(document_faults(), "\n");
  if (!open.empty()) std::cout << "Still open:\n" << open << "\n";
  return tell_faults(wrong);
}
