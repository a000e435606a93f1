// Documents, and the small questions that everybody asks of the galaxy and the shop.
#include "engine/core/files.hpp"
#include "game/services/game_state.hpp"
#include "game/services/goods.hpp"
#include "game/services/words.hpp"

std::vector<std::string> keys_of(const Value &dictionary) {
  std::vector<std::string> all;
  for (auto &[key, _] : dictionary.items()) all.push_back(key);
  return all;
}

namespace GameState {
static const Value NOTHING;

Value read_document(const std::string &name, std::vector<std::string> &faults) {
  std::string folder = "data/" + name;
  std::vector<std::string> paths{folder + ".json"};
  for (const std::string &file : files::list(folder, ".json")) paths.push_back(folder + "/" + file);
  Value all;
  std::map<std::string, std::string> from; // which file an id came from
  for (const std::string &path : paths) {
    auto text = files::read(path);
    std::string fault;
    Value v = json(text.value_or(""), &fault);
    if (v.kind() != Value::DICT) {
      faults.push_back(
        !text ? "Could not open " + path : path + " is not valid JSON" + (fault.empty() ? "" : ": " + fault));
      continue;
    }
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

const Value &system(std::string id) { return data("systems/" + (id.empty() ? current_system : id)); }
const Value &system_info(std::string id) { return data("galaxy")["systems"][id.empty() ? current_system : id]; }
std::string system_name(const std::string &id) {
  if (const Value &name = system_info(id)["name"]) return name("");
  return system(id)("name", title_case(id));
}

Value location(const std::string &id) {
  if (id == ANOMALY_SITE) return anomaly_location();
  static std::map<std::string, Value> all;
  if (all.empty())
    for (auto &[system_id, info] : data("galaxy")["systems"].items())
      // Systems without a document yet are hidden, and asking for it would only log an error.
      if (files::exists("data/systems/" + system_id + ".json"))
        for (auto &[_, place] : system(system_id)["locations"].items()) {
          Value v = place;
          all[place("id", "")] = v.set("system", system_id);
        }
  auto i = all.find(id);
  return i == all.end() ? Value() : i->second;
}

const Value &faction(const std::string &id) { return data("galaxy")["factions"][id]; }

bool system_shown(const std::string &id) {
  std::string after = data("galaxy")["systems"][id]("after", "");
  return after.empty() || flags.has(after);
}

const Value &lane(const std::string &a, const std::string &b) {
  if (!system_shown(a) || !system_shown(b)) return NOTHING;
  for (auto &[_, l] : data("galaxy")["lanes"].items()) {
    std::string from = l("a", ""), to = l("b", "");
    if ((from == a && to == b) || (from == b && to == a)) return l;
  }
  return NOTHING;
}

std::string drive_name(int rating) {
  return data("galaxy")["drive_names"](std::to_string(rating), "a better jump drive");
}
const Value &shop_entry(const std::string &category, const std::string &id) { return data("shop")[category][id]; }

int fuel_capacity() {
  for (auto &[_, part] : equipped["utility"].items())
    if (part("") == "reserve_tank") return 8;
  return 4;
}
int jump_cost(const Value &lane) { return lane("fuel", lane("drive", 1)); }
int add_fuel(int amount) {
  int64_t added = clamp(amount, 0, max(fuel_capacity() - fuel, 0));
  fuel += added;
  changed();
  return int(added);
}
int jump_rating() {
  int rating = shop_entry("jump_cores", equipped("jump", ""))("jump", 0);
  return flags.has("rift_open") ? max(rating, 3) : rating;
}

// Anomaly sites.

const Value &anomaly_def(const std::string &type) {
  for (auto &[_, def] : data("anomalies")["anomalies"].items())
    if (def("id", "") == type) return def;
  return NOTHING;
}
bool anomaly_cleared(const std::string &type) { return flags.has("boss_" + anomaly_def(type)("boss", "")); }
std::vector<std::string> anomalies_left() {
  std::vector<std::string> left;
  for (auto &[_, def] : data("anomalies")["anomalies"].items())
    if (!anomaly_cleared(def("id", ""))) left.push_back(def("id", ""));
  return left;
}

static Vec2 anomaly_spot(const std::string &system_id) {
  const Value &doc = system(system_id);
  struct Clear {
    Vec2 at;
    double r;
  };
  std::vector<Clear> clear{{system_info(system_id)("arrival", Vec2()), 900}};
  for (auto &[_, l] : doc["locations"].items()) clear.push_back({l("pos", Vec2()), l("radius", 100.) + 600});
  for (auto &[_, f] : doc["asteroid_fields"].items()) clear.push_back({f("center", Vec2()), f("radius", 0.) + 250});
  for (auto &[_, h] : doc["hazards"].items()) clear.push_back({h("center", h("pos", Vec2())), h("radius", 800.) + 250});
  double r = doc("radius", 5200.);
  Vec2 at;
  for (int tries = 0; tries < 60; tries++) {
    at = polar(rnd.real(0, TAU), rnd.real(.25, .75) * r);
    if (std::all_of(clear.begin(), clear.end(), [&](Clear &c) { return distance(at, c.at) > c.r; })) break;
  }
  return round(at);
}

void roll_anomaly(const std::string &system_id, bool force, const std::string &kind) {
  anomaly = Value::dict();
  auto kinds = kind.empty() ? anomalies_left() : std::vector{kind};
  if (kinds.empty() || (!force && !rnd.chance(data("anomalies")("chance", .4)))) return;
  std::string type = rnd.pick(kinds);
  anomaly = Value::dict({{"type", type}, {"system", system_id}, {"pos", anomaly_spot(system_id)}});
}

Value anomaly_location() {
  const Value &def = anomaly_def(anomaly("type", ""));
  if (!def) return {};
  Value site = Value::dict({{"id", ANOMALY_SITE}, {"type", def("id", "")}, {"system", anomaly("system", "")},
    {"pos", anomaly("pos", Vec2())}, {"services", Value::list({"land", "comms"})}, {"faction", ""}});
  for (const char *key : {"name", "kind", "look", "radius", "color", "accent", "description", "comms", "level", "tail",
         "bores", "rubble", "pits", "palette", "geode", "crack", "dark", "steam", "steam_color", "glitter"})
    if (def.has(key)) site.set(key, def[key]);
  if (anomaly_cleared(def("id", "")))
    site.set("description", def("description", "") + " You've already dealt with what was inside.");
  return site;
}
const Rows<DataKey> keys{
  {"galaxy.start_system", "$system!"},
  {"galaxy.start_location", "$place!"},
  {"galaxy.systems", "$=<star>: each by its id; data/systems/ID.json holds what is there"},
  {"star.name", "|!"},
  {"star.color", "#!: on the map"},
  {"star.map_pos", "x,y!"},
  {"star.arrival", "x,y!: where ships come in"},
  {"star.description", "|!"},
  {"star.cache_value", "credits: hidden money in its rooms"},
  {"star.after", "$: nobody sees it before this flag is set"},
  {"star.unknown", "yes: not on the map until one has been there"},
  {"galaxy.lanes", "<lane>..."},
  {"lane.a", "$system!"},
  {"lane.b", "$system!"},
  {"lane.drive", "rating>=1!: that a jump core needs"},
  {"lane.fuel", "cells: if not as many"},
  {"galaxy.drive_names", "$=|: by rating"},
  {"galaxy.factions", "$=<faction>: each by its id"},
  {"faction.name", "|!"},
  {"faction.color", "#!"},
  {"faction.hostile", "yes!"},
  {"anomalies.chance", "part<=1: for one in a system"},
  {"anomalies.anomalies", "<anomaly+place>...: places that come and go"},
  {"anomaly.boss", "$creature!: once it is dead, the place is done"},
  {"systems.locations", "<place>...!"},
  {"place.id", "$!"},
  {"place.name", "|!"},
  {"place.description", "|!"},
  {"place.comms", "|...!: what they say when hailed"},
  {"place.pos", "x,y: from the middle of the system"},
  {"place.faction", "$faction/: whose it is"},
};
const Rows<WordList> words{{"system", [] { return keys_of(data("galaxy")["systems"]); }},
  {"faction", [] { return keys_of(data("galaxy")["factions"]); }},
  {"place", [] {
     std::vector<std::string> all;
     for (auto &[id, _] : data("galaxy")["systems"].items())
       for (auto &[_, place] : system(id)["locations"].items()) all.push_back(place("id", ""));
     return all;
   }}};
} // namespace GameState
