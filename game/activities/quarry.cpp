// The day's quarry: on landing the hunt may name one of the world's own creatures.
#include "game/activities/activity.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/job_kinds.hpp"
#include "game/services/rooms/room_file.hpp"
#include "game/services/words.hpp"
#include "game/side/enemies/creature.hpp"

namespace GameState {
// On landing, name_one empties this record and may fill it with a creature kind, the place, a goal
// and a count of zero. A felled creature then goes through count, which checks kind and place,
// raises the count and pays out at the goal. An empty record is the one sign that no quarry is on,
// so the delayed message, the hunt note and the counting each have to cope with it.
FIELD(Value, quarry, Value::dict(), PLAIN); // {"kind", "world", "need", "got"}, or empty

namespace {
constexpr int NEED = 5, FEWEST = 3, LEVEL = 2; // fewer than that of a kind are left in peace
constexpr double CHANCE = .5;
constexpr Color LEAF = "#c8e890";

int need() { return quarry("need", NEED); }
std::string many() { return several(lower(creature(quarry("kind", ""))("name", "creature"))); }

void name_one(const std::string &place) {
  quarry = Value::dict();
  const Value world = location(place);
  if (hunter_level < LEVEL || !wild_world(world) || !rnd.chance(CHANCE)) return;
  std::string name = world("name", "");
  std::map<std::string, int> standing; // its own creatures, as many as its rooms hold
  for (const std::string &room : all_rooms())
    if (first_part(level_name(room)) == name)
      for (const std::string &id : living_in(room))
        if (first_part(creature(id)("home", "")) == name) standing[id]++;
  // Kinds with three or four standing stay in the draw and get a smaller goal below; one with two
  // drops out.
  std::erase_if(standing, [](auto &s) { return s.second < FEWEST; });
  if (standing.empty()) return;
  // The return above matters here: with nothing standing the upper bound would be -1 and there
  // would be no entry to name.
  auto &[kind, n] = *std::next(standing.begin(), rnd.whole(0, int(standing.size()) - 1));
  // The goal can't exceed what was counted: 4 standing asks for 4, 9 standing asks for 5.
  quarry = Value::dict({{"kind", kind}, {"world", place}, {"need", min(n, NEED)}, {"got", 0}});
  // Reads the record when called, not now, so a quarry that is gone by then gives an empty text.
  auto text = [] {
    return quarry.size() == 0 ? ""
                              : format("Today's quarry on %s: %d %s. Bring them down before you leave.",
                                  {world_name(quarry("world", "")), need(), many()});
  };
  tell_later(2.2, text, true, LEAF);
}

void count(Player &, Creature &c) {
  if (c.creature_id() != quarry("kind", "") || space_location != quarry("world", "")) return;
  int got = quarry("got", 0) + 1;
  quarry.set("got", got);
  if (got < need()) return toast(format("Quarry: %d / %d", {got, need()}));
  // Emptied before the reward, so one more kill of that kind no longer matches and can't pay
  // twice.
  quarry = Value::dict();
  quarries_taken++;
  // At hunter level 5 this is 60 + 100 = 160 credits, with 20 + 20 = 40 experience beside it.
  int64_t purse = 60 + 20 * hunter_level;
  grant({.credits = purse, .relics = 1, .xp = 20 + 4 * hunter_level});
  play({.snd = {{"powerup", -6, 1.1}}}, c.pos);
  toast(format("Quarry taken: %d credits, a Razer relic, and a lesson", {purse}), true, LEAF);
}

std::string so_far() {
  if (!quarry.size() || !on_foot()) return "";
  return format(
    "Quarry on %s: %d of %d %s brought down.", {world_name(quarry("world", "")), quarry("got", 0), need(), many()});
}

const Rows<Activity> here{{.key = "quarry", .order = 5, .landed = name_one}};
const Rows<PlayerExtra> kills{{.key = "quarry", .felled = count}};
const Rows<HuntNote> notes{{{"quarry", 1, so_far}}};
const Rows<Topic> topic{{"The quarry", 23, [] { return hunter_level >= LEVEL; },
  "On some landings the hunt names a creature of that world, and how many of it. Bring them down before you lift off, "
  "and you're paid credits, a relic and a lesson."}};
} // namespace
} // namespace GameState
