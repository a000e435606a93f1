// What the console does with a game: gifts, journeys, save states, facts and the rules of play.
#include "engine/core/files.hpp"
#include "game/services/actions.hpp"
#include "game/services/console.hpp"
#include "game/services/documents.hpp"
#include "game/services/flow.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/rooms/room_file.hpp"
#include "game/services/saves.hpp"
#include "game/services/ships.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/side/player/player.hpp"

namespace GameState {
namespace {
using Console::Words;

Words keys(const Value &dictionary) {
  Words all;
  for (auto &[key, _] : dictionary.items()) all.push_back(key);
  return all;
}
// For lists whose items carry their id inside, where keys() serves dictionaries named by id.
Words ids(const Value &list) {
  Words all;
  for (auto &[_, item] : list.items()) all.push_back(item("id", ""));
  return all;
}
Words location_ids() {
  Words all;
  // The names of the files are the ids of the systems: cutting the 5 letters of ".json" turns
  // "abc.json" into "abc", which system() then looks up.
  for (const std::string &file : files::list("data/systems", ".json"))
    for (const std::string &place : ids(system(file.substr(0, file.size() - 5))["locations"])) all.push_back(place);
  return all;
}
Words state_names() {
  Words all;
  for (const StateFile &s : save_states()) all.push_back(s.name);
  return all;
}

// One kind of thing that `give` knows: `ids` feeds Tab, `give` does the work. A new row in GIFTS
// is enough for both, since give() and to_give() walk the same table.
struct Gift {
  const char *kind;
  Words (*ids)();
  std::string (*give)(const std::string &id, int64_t count); // "": given, and that is all to be said
};
// For kinds counted by amount Tab has nothing to offer. Their second word is the amount itself,
// and the count behind it goes unused.
constexpr auto NO_IDS = [] { return Words{}; };
// Clamped before the cast, so a huge number can't overflow int: 5000000000 becomes 1000000000. A
// minus is passed on.
int amount(const std::string &text) { return int(clamp(whole(text), -1'000'000'000, 1'000'000'000)); }
const Gift GIFTS[] = {
  {"weapon", [] { return keys(data("ground_weapons")); },
    [](const std::string &id, int64_t) -> std::string {
      if (!data("ground_weapons").has(id)) return format("No weapon '%s'. Tab lists them.", {id});
      give_ground_weapon(id);
      return "";
    }},
  {"ability",
    [] {
      Words all;
      for (const Ability &a : ABILITY_NAMES) all.push_back(a.id);
      return all;
    },
    [](const std::string &id, int64_t) -> std::string {
      if (!by_id(ABILITY_NAMES, id)) return format("No ability '%s'. Tab lists them.", {id});
      unlock_ability(id);
      return "";
    }},
  {"gear", [] { return keys(data("galaxy")["requirement_names"]); },
    [](const std::string &id, int64_t) -> std::string {
      gear.set(id, true);
      // gear is written directly here, with no function of its own in between, so the change has
      // to be announced by hand.
      changed();
      return "";
    }},
  {"part",
    [] {
      Words all;
      for (const PartSlot &p : PART_SLOTS)
        for (const std::string &id : keys(data("shop")[p.section])) all.push_back(id);
      return all;
    },
    [](const std::string &id, int64_t) {
      // A part without a category is unknown, and this must be asked before it is marked as owned.
      if (part_category(id).empty()) return format("No ship part '%s'. Tab lists them.", {id});
      // Owned first, then fitted: if fit() answers a reason against it, the part is still the
      // player's and the reply says why it stays in the hangar.
      owned.set(id, true);
      std::string why = fit(id);
      return format("Gave part %s%s.", {id, why.empty() ? ", fitted" : format(" (in the hangar: %s)", {why})});
    }},
  {"item", [] { return keys(data("shop")["items"]); },
    [](const std::string &id, int64_t count) -> std::string {
      add_item(id, count);
      return "";
    }},
  {"credits", NO_IDS,
    [](const std::string &n, int64_t) {
      add_credits(amount(n));
      return format("+%d credits.", {amount(n)});
    }},
  {"salvage", NO_IDS,
    [](const std::string &n, int64_t) {
      add_scrap(amount(n));
      return format("+%d salvage.", {amount(n)});
    }},
  {"fuel", NO_IDS,
    [](const std::string &n, int64_t) {
      add_fuel(amount(n));
      // Tells what is in the tank afterwards, not what was added.
      return format("Fuel: %d cells.", {fuel});
    }},
};

// Finds the row by its kind and hands it the second word. The count is 1 unless a third word is
// there: "give item <id> 3" passes 3. A row that answers "" gets the common "Gave ..." reply.
std::string give(const Words &args) {
  if (args.size() < 2) return "Usage: give <weapon|ability|gear|part|item|credits|salvage|fuel> <id or amount> [count]";
  for (const Gift &g : GIFTS)
    if (g.kind == args[0]) {
      std::string said = g.give(args[1], args.size() > 2 ? amount(args[2]) : 1);
      return said.empty() ? format("Gave %s %s.", {args[0], args[1]}) : said;
    }
  return format("Can't give a '%s'.", {args[0]});
}
// Gets the words between `give` and the one being typed. With none it lists the kinds; with
// "weapon" it lists weapons; an unknown kind gives an empty list, and Tab does nothing.
Words to_give(const Words &args) {
  Words all;
  for (const Gift &g : GIFTS) {
    if (args.empty()) all.push_back(g.kind);
    if (!args.empty() && g.kind == args[0]) return g.ids();
  }
  return all;
}

std::string state(const Words &args) {
  // `state` alone lists. Saving and loading without a name use the "quick" slot, the one of F5 and
  // F9.
  std::string does = args.empty() ? "list" : args[0], name = args.size() > 1 ? args[1] : "quick";
  if (does == "save") return save_state(name);
  if (does == "load") return load_state(name);
  if (does == "list") {
    std::string all;
    for (const StateFile &s : save_states()) all += format("\n  %-12s %-28s %s", {s.name, s.place, s.saved});
    return all.empty() ? "No save states yet. Press F5 or type 'state save <name>'." : "Save states:" + all;
  }
  if (does != "delete") return "Usage: state <save|load|list|delete> [name]";
  // The fallback to "quick" doesn't hold for deleting: the name has to be typed, so that nobody
  // loses that slot by leaving it out.
  if (args.size() < 2) return "Usage: state delete <name>";
  return format(delete_save_state(name) ? "Deleted '%s'." : "No save state '%s'.", {name});
}

// A flag may hold a truth, a number or a text, so it is asked for as each of them, with a fallback
// that means off. One is enough: true, 2 and "met" are on.
bool is_on(const Value &v) { return v(false) || v(0.) != 0 || !v("").empty(); }

// Together with the console's own table this makes one list; the numbers decide the place, so
// these fall between "save" at 4 and "quit" at 22. Commands that leave the scene call
// Console::close() first, which takes back the pause that opening it brought.
const Rows<Console::Command> here{
  {"god", 5, "god", "Toggle god mode: no damage, endless double jumps (also F3).",
    [](const Words &) {
      god_mode = !god_mode;
      changed();
      return format("God mode %s.", {god_mode ? "ON: no damage, endless double jumps" : "OFF"});
    }},
  {"unlock", 6, "unlock", "Unlock every weapon, ability and gear, +10000 credits (also F1).",
    [](const Words &) -> std::string {
      dev_unlock_all();
      return "Everything unlocked, +10000 credits.";
    }},
  {"give", 7, "give <weapon|ability|gear|item|credits|fuel> <id or amount> [count]",
    "Give yourself something. Tab completes ids.", give, to_give},
  {"heal", 8, "heal", "Refill health on foot and the ship's hull.",
    [](const Words &) -> std::string {
      ground_health = -1;
      ship_hull = -1;
      // Players in the scene carry their own health, so each is healed by what it lacks: one with
      // 60 of 100 gets 40.
      for (Player *p : players) p->heal(p->max_health - p->health);
      return "Healed.";
    }},
  {"warp", 10, "warp <room>", "Go to a room. Tab completes room names.",
    [](const Words &args) -> std::string {
      if (args.empty()) return "Usage: warp <room>. Type rooms to list them.";
      // Asked before the console closes, so a mistyped name leaves it open with the reply in view.
      if (!room_exists(args[0])) return format("No room '%s'. Type rooms to list them.", {args[0]});
      Console::close();
      enter_level(args[0]);
      return "";
    },
    [](const Words &) { return all_rooms(); }},
  {"rooms", 11, "rooms [filter]", "List rooms, optionally only those containing the filter.",
    [](const Words &args) {
      Words all = all_rooms();
      if (!args.empty()) std::erase_if(all, [&](const std::string &id) { return !holds(id, args[0]); });
      return join(all, "  ");
    }},
  {"space", 12, "space [location]", "Launch into space, optionally next to a location.",
    [](const Words &args) -> std::string {
      // Set whatever the story has reached, so the flight starts with the flag on. It stays on
      // afterwards.
      flags.set("has_ship", true);
      Console::close();
      enter_space(args.empty() ? "" : args[0]);
      return "";
    },
    [](const Words &) { return location_ids(); }},
  {"land", 12, "land <location>", "Land there, as a ship does: a new day for hunts and finds.",
    [](const Words &args) -> std::string {
      if (args.empty() || !location(args[0])) return "Usage: land <location>. Tab lists them.";
      Console::close();
      // The system has to be changed before landing, as the place may lie in another one. A
      // location that names no system leaves the current one.
      current_system = location(args[0])("system", current_system);
      land_on(args[0]);
      return "";
    },
    [](const Words &) { return location_ids(); }},
  {"jump", 12, "jump <system>", "Jump to a system, with all that a jump brings.",
    [](const Words &args) -> std::string {
      if (args.empty() || !system_info(args[0])) return "Usage: jump <system>. Tab lists them.";
      // Only after the name is checked, so a wrong one changes no flag.
      flags.set("has_ship", true);
      Console::close();
      jump_to(args[0]);
      return "";
    },
    [](const Words &) { return keys(data("galaxy")["systems"]); }},
  {"level", 12, "level <n>", "Set the hunter level.",
    [](const Words &args) -> std::string {
      // Without a number, or with one below 1, it only tells the level. Higher ones stop at 99:
      // "level 150" sets 99.
      if (args.empty() || whole(args[0]) < 1) return format("Hunter level %d.", {hunter_level});
      hunter_level = min(whole(args[0]), 99);
      changed();
      return format("Hunter level %d.", {hunter_level});
    }},
  {"anomaly", 13, "anomaly [type]",
    "Put an anomaly in this system (a random uncleared one, or the type named) and launch next to it.",
    [](const Words &args) -> std::string {
      std::string type = args.empty() ? "" : args[0];
      // A type that is named must exist but may have been cleared before; only the random choice
      // needs one that is left.
      if (!type.empty() && !anomaly_def(type)) return format("No anomaly called '%s'.", {type});
      if (type.empty() && anomalies_left().empty()) return "Every anomaly is cleared. Name one to visit it again.";
      flags.set("has_ship", true);
      // Before enter_space(), which is sent to the anomaly's site: the anomaly has to be in the
      // system by then.
      roll_anomaly(current_system, true, type);
      Console::close();
      enter_space(ANOMALY_SITE);
      return "";
    },
    [](const Words &) { return ids(data("anomalies")["anomalies"]); }},
  {"where", 14, "where", "Say where you are.",
    [](const Words &) {
      return format("Scene: %s   Room: %s   System: %s   Location: %s   God mode: %s",
        {current_scene.empty() ? "?" : current_scene, current_level, current_system, space_location,
          god_mode ? "on" : "off"});
    }},
  {"state", 15, "state <save|load|list|delete> [name]",
    "Save states for testing: snapshot where you are and everything you have (F5 saves, F9 loads the 'quick' slot).",
    state,
    [](const Words &args) {
      // The first word is one of the four verbs; behind it come the names of the states there are.
      return args.empty() ? Words{"save", "load", "list", "delete"} : state_names();
    }},
  {"flag", 16, "flag <name> [on|off]", "Show or set a story flag. 'flag' alone lists them.",
    [](const Words &args) {
      if (args.empty()) return join(keys(flags), "  ");
      if (args.size() > 1) {
        // Any second word but "off" turns the flag on. Off erases it and doesn't store false, so
        // the flag also vanishes from the list and from Tab.
        args[1] == "off" ? void(flags.erase(args[0])) : void(flags.set(args[0], true));
        changed();
      }
      return format("%s: %s", {args[0], is_on(flags[args[0]]) ? "on" : "off"});
    },
    [](const Words &) { return keys(flags); }},
  {"difficulty", 17, "difficulty <easy|normal|hard>", "Change difficulty (also F2).",
    [](const Words &args) -> std::string {
      // The id is checked against DIFFICULTIES before it is stored, so difficulty_info() below has
      // an entry to find.
      if (args.empty() || !by_id(DIFFICULTIES, args[0])) return "Usage: difficulty <easy|normal|hard>";
      difficulty = args[0];
      changed();
      return format("Difficulty: %s.", {difficulty_info().name});
    },
    [](const Words &) {
      Words all;
      for (const Difficulty &d : DIFFICULTIES) all.push_back(d.id);
      return all;
    }},
  {"speed", 18, "speed <x>", "Game speed: 0.25 for slow motion, 1 for normal.",
    [](const Words &args) {
      if (args.empty()) return format("Game speed is %.2f.", {now.scale});
      // Kept between .05 and 4: "speed 0" gives .05, so time goes on, and "speed 10" gives 4. The
      // reply shows the value after clamping.
      now.scale = clamp(real(args[0]), .05, 4);
      return format("Game speed %.2f.", {now.scale});
    }},
  {"title", 21, "title", "Back to the title screen.",
    [](const Words &) -> std::string {
      // Closed first, so the title doesn't start under the pause and the panel of the console.
      Console::close();
      go_to("title");
      return "";
    }},
};
} // namespace
} // namespace GameState
