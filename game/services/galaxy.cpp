// The small questions that everybody asks of the galaxy.
#include "game/services/galaxy.hpp"
#include "engine/core/files.hpp"
#include "game/services/documents.hpp"
#include "game/services/items.hpp"
#include "game/services/leads.hpp"
#include "game/services/spoils.hpp"
#include "game/services/words.hpp"
#include "game/services/worlds.hpp"

namespace GameState {
// Looks up systems, places, lanes, factions and rooms in the game's documents and weighs them
// against the record, such as flags and current_system. Fixed places come from a table that
// location() builds once. The one changing place is the anomaly: roll_anomaly() writes its type,
// system and position to the record, and anomaly_location() makes a place of that, which
// location() returns under ANOMALY_SITE. Functions that return a reference answer with NOTHING
// when they find no match, and callers can test that as false.
static const Value NOTHING{};

const Value &system(std::string id) { return data("systems/" + (id.empty() ? current_system : id)); }
const Value &system_info(std::string id) { return data("galaxy")["systems"][id.empty() ? current_system : id]; }
// The galaxy's entry is asked first, so a star named there needs no document of its own. The last
// resort is the id in title case.
std::string system_name(const std::string &id) {
  if (const Value &name = system_info(id)["name"]) return name("");
  return system(id)("name", title_case(id));
}
// The anomaly is answered before the table, because it changes with each roll while the table is
// filled only once. An unknown id gives an empty Value, on which lookups fall back to their
// defaults.
Value location(const std::string &id) {
  if (id == ANOMALY_SITE) return anomaly_location();
  static std::map<std::string, Value> all;
  if (all.empty())
    for (auto &[system_id, info] : data("galaxy")["systems"].items())
      // Systems without a document yet are hidden, and asking for it would only log an error.
      if (files::exists("data/systems/" + system_id + ".json"))
        for (auto &[_, place] : system(system_id)["locations"].items()) {
          Value v = place;
          // Keyed by the place's id alone, so ids have to be unique across all systems; of two
          // alike the later one would win.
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
// The two flags frame a span: hidden_until opens it and hidden_after closes it. A place with both
// shows only while the first is set and the second isn't. An empty key sets no limit.
bool place_shown(const Value &place) {
  std::string until = place("hidden_until", ""), after = place("hidden_after", "");
  return (until.empty() || flags.has(until)) && (after.empty() || !flags.has(after));
}
// A lane runs both ways, so a and b may come in either order. If either end is still hidden, the
// lane is too.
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

// The room's own "air" overrules what is said of its world. " No " is trimmed and lowered to "no"
// and means none; any value other than the three refused here counts as air, even an empty one.
bool has_air(const std::string &room_id, const Value &room_meta) {
  if (room_meta.has("air")) {
    std::string air = lower(trim(room_meta("air", "")));
    return air != "no" && air != "false" && air != "0";
  }
  return !worlds::said(room_id, "airless");
}
bool wild_world(const Value &place) {
  std::string kind = place("kind", "");
  return (kind == "planet" || kind == "moon") && place("id", "") != "haven";
}
// A room without a theme isn't a town, so it counts as wild unless it has "inside".
bool wild_room(const Value &room_meta) { return room_meta("theme", "") != "town" && !room_meta.has("inside"); }
std::string level_name(const std::string &room_id) {
  return room_exists(room_id) ? room_file(room_id).text("name", room_id) : room_id;
}

// Anomaly sites.

const Value &anomaly_def(const std::string &type) {
  for (auto &[_, def] : data("anomalies")["anomalies"].items())
    if (def("id", "") == type) return def;
  return NOTHING;
}
// Rests on the boss's flag alone: a boss "worm" is looked up as "boss_worm". Loot left behind
// makes no difference here; anomalies_left() asks for that separately.
bool anomaly_cleared(const std::string &type) { return flags.has("boss_" + anomaly_def(type)("boss", "")); }
static bool anything_left(const Value &def) { return !spoils_left(room_file(def("level", ""))).empty(); }
std::vector<std::string> anomalies_left() { // whoever left before he took what was guarded finds his way back
  std::vector<std::string> left;
  for (auto &[_, def] : data("anomalies")["anomalies"].items())
    if (!anomaly_cleared(def("id", "")) || anything_left(def)) left.push_back(def("id", ""));
  return left;
}
// Gathers circles to keep clear of, then tries random points until one lies outside them all. The
// margins added to each radius are the distance kept from its edge.
static Vec2 anomaly_spot(const std::string &system_id) {
  const Value &doc = system(system_id);
  struct Clear {
    Vec2 at;
    double r;
  };
  std::vector<Clear> clear{{system_info(system_id)("arrival", Vec2()), 900}};
  // With no radius given, a place keeps 100 + 600 = 700 around it free.
  for (auto &[_, l] : doc["locations"].items()) clear.push_back({l("pos", Vec2()), l("radius", 100.) + 600});
  for (auto &[_, f] : doc["asteroid_fields"].items()) clear.push_back({f("center", Vec2()), f("radius", 0.) + 250});
  // The larger of radius and reach counts: a radius of 300 with a reach of 900 keeps 900 + 250 =
  // 1150 free.
  for (auto &[_, h] : doc["hazards"].items()) // a black hole pulls from afar
    clear.push_back({h("center", h("pos", Vec2())), max(h("radius", 800.), h("reach", 0.)) + 250});
  for (auto &[_, z] : doc["spawn_zones"].items()) // or one would come back up in the middle of a raid
    clear.push_back({z("center", Vec2()), z("radius", 600.) + 600});
  for (auto &[_, w] : doc["capital_wrecks"].items()) clear.push_back({w("at", Vec2()), 700});
  double r = doc("radius", 5200.);
  Vec2 at;
  // With the default radius of 5200 a point lies 1300 to 3900 from the middle. The tries are
  // bounded so that a crowded system can't hang the game; if all 60 fail, the last point stands.
  for (int tries = 0; tries < 60; tries++) {
    at = polar(rnd.real(0, TAU), rnd.real(.25, .75) * r);
    if (std::all_of(clear.begin(), clear.end(), [&](Clear &c) { return distance(at, c.at) > c.r; })) break;
  }
  return round(at);
}
std::string description_of(const Value &place) { return by_now(place, "description"); }
static std::pair<std::string, Value> place_called(const std::string &name) { // and its system, "" if there is none
  for (auto &[id, _] : data("galaxy")["systems"].items())
    for (auto &[_, place] : system(id)["locations"].items())
      if (place("name", "") == name) return {id, place};
  return {};
}
std::string in_its_system(const std::string &place_name) {
  std::string star = place_called(place_name).first;
  return star.empty() || star == current_system ? "" : ", in " + amid(system_name(star));
}
// Searches from the end and skips finds inside longer words. In "Port or Portal" the name "Port"
// is first found at 8, where an "a" follows, and then at 0, which is the answer. If there is none
// it returns npos.
static size_t last_named(const std::string &words, const std::string &name) { // as a word of its own
  size_t at = words.rfind(name);
  while (at != words.npos) {
    size_t end = at + name.size();
    if ((!at || !std::isalpha(uint8_t(words[at - 1]))) && (end >= words.size() || !std::isalpha(uint8_t(words[end]))))
      break;
    // At 0 the search has to stop: at - 1 would wrap round to npos and start again from the end.
    at = at ? words.rfind(name, at - 1) : words.npos;
  }
  return at;
}
// The place named furthest to the right decides the system. An empty answer means that the text
// names a system itself, names no known place, or means the current system.
std::string system_told(const std::string &words) {
  std::string meant;
  size_t last = 0;
  for (auto &[id, info] : data("galaxy")["systems"].items()) {
    if (holds(words, info("name", id))) return ""; // it says so itself
    // meant.empty() lets a first find at position 0 count, which at > last alone would refuse.
    for (auto &[_, place] : system(id)["locations"].items())
      if (size_t at = last_named(words, place("name", "")); at != words.npos && (meant.empty() || at > last))
        last = at, meant = id;
  }
  return meant.empty() || meant == current_system ? "" : amid(system_name(meant));
}
std::string where_found(const std::string &requirement) {
  std::string hint = data("galaxy")["requirement_hints"](requirement, "Look for it at a trader or shipyard.");
  std::string star = system_told(hint);
  return star.empty() ? hint : format("%s That's in %s.", {hint, star});
}
// what and where are filled together, so their entries keep the same order. Both stay empty when
// every requirement is met, which is how within_reach() tests it.
Lacking lacking(const Value &place) {
  std::vector<std::string> what, where;
  for (const std::string &id : place["requires"].texts())
    if (!has_requirement(id)) {
      what.push_back(amid(requirement_name(id)));
      where.push_back(where_found(id));
    }
  return {join(what, ", "), join(where, " ")};
}
// The visited flag is the one jump_to() sets on arrival.
bool within_reach(const std::string &place_name) {
  auto [star, place] = place_called(place_name);
  return flags.has("visited_" + star) && place_shown(place) && lacking(place).what.empty();
}
// The old anomaly is cleared first, so a failed roll leaves the system without one. A given kind
// skips anomalies_left() and may thus be one that is already done, but it still has to pass the
// chance unless force is set.
void roll_anomaly(const std::string &system_id, bool force, const std::string &kind) {
  anomaly = Value::dict();
  auto kinds = kind.empty() ? anomalies_left() : std::vector{kind};
  if (kinds.empty() || (!force && !rnd.chance(data("anomalies")("chance", .4)))) return;
  std::string type = rnd.pick(kinds);
  // The spot is stored with the roll, so the site stays where it is however often
  // anomaly_location() is asked.
  anomaly = Value::dict({{"type", type}, {"system", system_id}, {"pos", anomaly_spot(system_id)}});
}
// With no anomaly rolled the type is empty, no definition matches and the answer is an empty
// Value.
Value anomaly_location() {
  const Value &def = anomaly_def(anomaly("type", ""));
  if (!def) return {};
  Value site = Value::dict({{"id", ANOMALY_SITE}, {"type", def("id", "")}, {"system", anomaly("system", "")},
    {"pos", anomaly("pos", Vec2())}, {"services", Value::list({"land", "comms"})}, {"faction", ""}});
  // Only keys that the definition has are copied, so readers still get their own defaults for the
  // others. "level" is among them, which lets land_on() treat the site like any other place.
  for (const char *key :
    {"name", "kind", "sort", "look", "radius", "color", "accent", "description", "comms", "comms_later", "level",
      "tail", "bores", "rubble", "pits", "palette", "geode", "crack", "dark", "steam", "steam_color", "glitter"})
    if (def.has(key)) site.set(key, def[key]);
  // Has to follow the copying, which would put the plain description back.
  if (anomaly_cleared(def("id", "")))
    site.set("description",
      def("description", "") +
        (anything_left(def) ? " You've dealt with what was inside. What it guarded still lies there."
                            : " You've already dealt with what was inside."));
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
  {"star.description_later", "$condition=|: and instead, once that is true"},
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
  {"place.description_later", "$condition=|: and instead, once that is true"},
  {"place.comms", "|...!: what they say when hailed"},
  {"place.comms_later", "$condition=|...: and instead, once that is true; of several the last one counts"},
  {"place.pos", "x,y: from the middle of the system"},
  {"place.faction", "$faction/: whose it is"},
};
// Worked out from the documents when asked. The targets listed in flow.cpp are built from "system"
// and "place", so a new star or place turns up there by itself.
const Rows<WordList> words{{"system", [] { return keys_of(data("galaxy")["systems"]); }},
  {"faction", [] { return keys_of(data("galaxy")["factions"]); }},
  {"place", [] {
     std::vector<std::string> all;
     for (auto &[id, _] : data("galaxy")["systems"].items())
       for (auto &[_, place] : system(id)["locations"].items()) all.push_back(place("id", ""));
     return all;
   }}};
} // namespace GameState
