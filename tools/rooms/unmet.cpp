// ./rooms unmet: what was built, and nothing brings to a player. Met is what a room or a document names, what stands at
// a room's letters, and what the code asks for by name.
#include "engine/core/files.hpp"
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hearsay.hpp"
#include "game/services/worlds.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/props/prop.hpp"
#include "game/space/places/globe.hpp"
#include "tools/rooms/rooms.hpp"
#include <filesystem>
#include <iostream>

namespace {
// Whose row says that it is rare needs no room.
template <class T> std::vector<std::string> common() {
  std::vector<std::string> all;
  for (const T &r : rows<T>()) {
    std::string_view told;
    if constexpr (requires { r.form; })
      told = r.form;
    else
      told = r.help;
    if (told.find("(rare") == told.npos) all.emplace_back(r.key);
  }
  return all;
}

struct Sort {
  const char *title;
  std::vector<std::string> lists;              // under which they are named; the first knows them all...
  bool by_code = false;                        // the code asks for some by name
  std::vector<std::string> (*all)() = nullptr; // ...or this does
};
const Sort SORTS[] = {
  {"Creatures", {"creature", "boss"}, true, keys_of<Kind>},
  {"Machines and other settings", {"setting"}, false, common<RoomSetting>},
  {"Letters", {"letter"}, false, common<Legend>},
  {"Props", {"prop"}, true, keys_of<Prop>},
  {"Murals", {"mural"}},
  {"Windows", {"window"}},
  {"Hulls", {"hull"}, true},
  {"Great ships", {"great_ship"}, true},
  {"Looks of planets", {"globe"}, false, keys_of<GlobeStyle>},
  {"What lies on planets", {"feature"}, false, keys_of<Feature>},
  {"Music", {"track"}, true},
  {"Scenes", {"cutscene"}, true},
  {"Pictures of the story", {"picture"}},
  {"Items", {"item", "material", "reagent"}, true},
  {"Mods", {"mod"}, true},
};

void look_at_rooms(Mentioned &named) {
  RoomCheck all(RoomCheck::game(), " "); // reads them, and checks none
  for (auto &[id, room] : all.rooms) {
    std::string set = room.file.text("enemy_set", room.file.text("theme"));
    for (const std::string &cells : room.file.grid.rows)
      for (char c : cells) {
        named["letter"].insert(std::string(1, c));
        if (auto *l = legend(c); l && l->bits & CREATURE) named["creature"].insert(creature_at(c, set));
      }
    for (const RoomCheck::Line &line : room.lines) {
      named["setting"].insert(line.key);
      if (begins(line.key, "lodge_")) named["setting"].insert(line.key.substr(6)); // a piece of the lodge
      const RoomSetting *m = row<RoomSetting>(line.key);
      if (!m) continue;
      KeyForm form(m->form);
      for (const Rec &r : recs(line.value.substr(0, line.value.find('|')), 1))
        for (size_t i = 0; i < r.fields.size() && !form.fields.empty(); i++) {
          const KeyForm::Field &f = form.fields[std::min(i, form.fields.size() - 1)];
          if (f.name[0] == '$') named.add(f.name.substr(1), r.fields[i].substr(0, r.fields[i].find('@')));
        }
    }
  }
}

void look_at_worlds(Mentioned &named) {
  for (auto &[_, sheet] : worlds::sheets())
    if (auto tune = sheet.find("music"); tune != sheet.end()) named["track"].insert(tune->second);
  for (auto &[id, _] : GameState::data("galaxy")["systems"].items())
    for (auto &[_, place] : GameState::system(id)["locations"].items()) {
      if (!among(place("kind", ""), "planet moon")) continue;
      const GlobeStyle &style = globe_style(place);
      named["globe"].insert(style.key);
      for (auto &[key, _] : place.items()) named["feature"].insert(key);
      for (const std::string &key : split(style.has, " ")) named["feature"].insert(key);
    }
}

// Sold, brewed or caught; given by somebody of whom people tell.
void look_at_goods(Mentioned &named) {
  for (auto &[id, item] : GameState::data("shop")["items"].items())
    if (item.has("price") || item.has("brew") || item.has("fish")) named["item"].insert(id);
  for (auto &[id, mod] : GameState::data("mods")["mods"].items())
    if (!mod("found", false) || !GameState::mod_rumour(id).empty()) named["mod"].insert(id);
}

// Texts of the code that are no row's own name, and don't stand at a letter of a set that some room may have.
std::set<std::string> said_in_code() {
  std::set<std::string> all;
  for (auto &entry : std::filesystem::recursive_directory_iterator(files::root() + "/game")) {
    if (entry.is_directory()) continue;
    std::string text = *files::read(entry.path().lexically_relative(files::root()).string());
    for (size_t from = text.find('"'); from != text.npos; from = text.find('"', from + 1)) {
      size_t end = text.find('"', from + 1);
      if (end == text.npos) break;
      std::string_view before = std::string_view(text).substr(0, from);
      if (!before.ends_with('{') && !before.ends_with("', ") && !before.ends_with(".key = "))
        for (const std::string &word : split(text.substr(from + 1, end - from - 1), " :")) all.insert(word);
      from = end;
    }
  }
  return all;
}
} // namespace

int tell_unmet() {
  Mentioned named;
  document_faults(&named);
  look_at_rooms(named);
  look_at_worlds(named);
  look_at_goods(named);
  std::set<std::string> code = said_in_code();
  for (const Sort &s : SORTS) {
    std::vector<std::string> unmet;
    for (std::string key : s.all ? s.all() : row<WordList>(s.lists[0])->all()) {
      if (ends(key, "@")) key.pop_back();
      bool met = s.by_code && code.count(key);
      for (const std::string &list : s.lists) met |= named[list].count(key) > 0;
      if (!met) unmet.push_back(key);
    }
    if (!unmet.empty()) std::cout << s.title << ": " << join(unmet, " ") << "\n";
  }
  return 0;
}
