// Documents: each read once.
#include "game/services/documents.hpp"
#include "engine/core/files.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/game_state.hpp"
#include "game/services/ships.hpp"
#include "game/services/words.hpp"

std::vector<std::string> keys_of(const Value &dictionary) {
  std::vector<std::string> all;
  for (auto &[key, _] : dictionary.items()) all.push_back(key);
  return all;
}

namespace GameState {
// Merges the main file first and then those of the folder. A bad file adds to the faults and is
// passed over, so the others still count.
Value read_document(const std::string &name, std::vector<std::string> &faults) {
  std::string folder = "data/" + name;
  std::vector<std::string> paths{folder + ".json"};
  for (const std::string &file : files::list(folder, ".json")) paths.push_back(folder + "/" + file);
  Value all;
  std::map<std::string, std::string> from; // which file an id came from
  for (const std::string &path : paths) {
    auto text = files::read(path);
    std::string fault;
    // A file that could not be opened is parsed as empty text, so it ends in the same branch as
    // broken JSON; text then tells the two apart.
    Value v = json(text.value_or(""), &fault);
    if (v.kind() != Value::DICT) {
      faults.push_back(
        !text ? "Could not open " + path : path + " is not valid JSON" + (fault.empty() ? "" : ": " + fault));
      continue;
    }
    // The first holder of an id wins: emplace leaves the earlier entry alone, so the fault can
    // name both files and the later value is dropped.
    auto first = [&](const std::string &id) {
      auto [before, fresh] = from.emplace(id, path);
      if (!fresh) faults.push_back(format("\"%s\" stands both in %s and in %s", {id, before->second, path}));
      return fresh;
    };
    for (auto &[key, part] : v.items()) {
      Value &here = all.edit(key);
      if (part.kind() != Value::DICT && part.kind() != Value::LIST) {
        if (first(key)) here = part;
        continue;
      }
      if (!here) here = part.kind() == Value::DICT ? Value::dict() : Value::list();
      for (auto &[id, item] : part.items())
        if (part.kind() == Value::LIST) {
          // List items without an id cannot clash and are always added.
          std::string own = item("id", "");
          if (own.empty() || first(key + "." + own)) here.add(item);
        } else if (here[id].kind() == Value::LIST && item.kind() == Value::LIST) { // the jobs on a port's board
          for (auto &[_, more] : item.items()) here.edit(id).add(more);
        } else if (first(key + "." + id))
          here.set(id, item);
    }
  }
  return all;
}

// The reference stays good as more documents are read, because a std::map does not move its
// entries. A failed read is kept too, so its faults are reported once and the file is not tried
// again.
const Value &data(const std::string &name) {
  static std::map<std::string, Value> read;
  if (auto i = read.find(name); i != read.end()) return i->second;
  std::vector<std::string> faults;
  Value v;
  // Of the names that hold a folder only the systems' come from saves and the console.
  if (is_id(begins(name, "systems/") ? name.substr(8) : name))
    v = read_document(name, faults);
  else
    faults = {format("Could not open data/%s.json", {name})};
  for (const std::string &fault : faults) error(fault);
  return read[name] = v;
}

const Value &shop_entry(const std::string &category, const std::string &id) { return data("shop")[category][id]; }
} // namespace GameState
