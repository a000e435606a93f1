// What exploring pays: new rooms and secrets, hidden troves, and at the end of the story the tally of the whole hunt.
#include "game/services/discovery.hpp"
#include "game/fx/float_text.hpp"
#include "game/services/arts.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/documents.hpp"
#include "game/services/events.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/news.hpp"
#include "game/services/records.hpp"
#include "game/services/ships.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/titles.hpp"
#include "game/services/words.hpp"
#include "game/side/player/player.hpp"

namespace GameState {
namespace {
constexpr double AFTER_ARRIVAL = 3.2; // seconds until a room's own name has faded
// Base chances before the "loot_mult" modifier: at a multiplier of 1 a plain trove holds a relic 2
// times in 100, a gilded one 30 times.
constexpr double TROVE_RELIC = .02, GILDED_RELIC = .3;
constexpr size_t BESTS_TOLD = 7;

struct Find {
  const char *id;
  int xp, per_level;
  const char *label;
};
constexpr Find DISCOVER_XP[] = {{"room", 3, 1, "New ground"}, {"world", 12, 3, "New world"},
  {"secret", 8, 2, "Secret found"}, {"log", 3, 1, "Log read"}, {"relic", 4, 1, "Relic"}, {"tank", 10, 2, "Energy tank"},
  {"job", 10, 3, "Job done"}};

std::string credits_lie(int64_t n) { return format("credits:%d", {n}); }
} // namespace

// Pay grows with the hunter level: a secret at level 5 gives 8 + 2 * 5 = 18. An unknown kind gives
// 0, which discover() takes as nothing to tell or pay.
int64_t discover_xp(const std::string &kind) {
  const Find *find = by_id(DISCOVER_XP, kind);
  return find ? find->xp + find->per_level * hunter_level : 0;
}
static void _discover_text(const Player &p, const std::string &said) {
  if (!p._dying) float_text(p.world_pos() - Vec2(0, 14), said, "#ffe48a");
}
// The experience is paid at once, even when there is no player; only the floating text needs one.
// An amount above 0 also proves that the kind is in the table, so its label can be read without a
// null check.
void discover(const std::string &kind) {
  int64_t xp = discover_xp(kind);
  if (xp <= 0) return;
  std::string said = format("%s  +%d xp", {by_id(DISCOVER_XP, kind)->label, xp});
  Player *p = player();
  bool arriving = kind == "room" || kind == "world";
  // The text is captured by value, since this lambda runs after the call that made it has
  // returned.
  if (p && arriving) after(*p, AFTER_ARRIVAL, [=] { _discover_text(*p, said); }); // not in the next room
  if (p && !arriving) _discover_text(*p, said);
  gain_xp(xp);
}

// The count comes from a hash of the id and not from a roll, so it does not change when the same
// room is asked about again. A remainder of 2, for example, gives 4 troves.
int troves_for(const std::string &room_id, const Value &room_meta) {
  if (room_id.empty() || begins(room_id, "temple") || room_meta("theme", "") == "town") return 0;
  for (const char *key : {"boss", "pit", "shop", "talk", "people"})
    if (room_meta.has(key)) return 0;
  return 2 + int(hash(room_id) % 3);
}
double trove_relic_chance() { return TROVE_RELIC * mod_value("loot_mult"); }
std::vector<std::string> trove_loot(bool gilded) {
  std::vector<std::string> loot;
  if (gilded) {
    loot = {credits_lie(40 + 12 * hunter_level), format("salvage:%d", {rnd.whole(2, 4)})};
    if (rnd.chance(GILDED_RELIC * mod_value("loot_mult"))) loot.push_back("relic");
    return loot;
  }
  // One roll settles the main find: credits below .55, one salvage from there up to .8, neither
  // above. Health and a relic have rolls of their own and can come on top.
  if (double r = rnd.real(); r < .55)
    loot.push_back(credits_lie(4 + 2 * hunter_level + rnd.whole(0, 5)));
  else if (r < .8)
    loot.push_back("salvage:1");
  if (Player *p = player(); p && p->health < p->max_health && rnd.chance(.45)) loot.push_back("health");
  if (rnd.chance(trove_relic_chance())) loot.push_back("relic");
  // No trove breaks open with nothing: if every roll failed, a few credits stand in, 7 of them at
  // level 5.
  if (loot.empty()) loot.push_back(credits_lie(2 + hunter_level));
  return loot;
}

// Dyes are checked on every arrival, in known rooms too. An unseen room pays once, as "world" in
// place of "room" when it is the first of the landing; a first room already seen pays nothing.
static void see(const std::string &room, bool first) {
  check_dyes();
  if (room.empty() || rooms_seen.has(room)) return;
  rooms_seen.set(room, true);
  discover(first ? "world" : "room");
}
static const Rows<Activity> here{{.key = "discovery", .order = 9, .arrived = see}};

void _seed_rooms_seen() {
  rooms_seen = Value::dict();
  // A key such as "cave:12" yields the room "cave". Several marks in one room fall together on one
  // key, and a key without a colon is kept whole.
  for (auto &[key, _] : collected.items()) rooms_seen.set(key.substr(0, key.find(':')), true);
  if (!current_level.empty()) rooms_seen.set(current_level, true);
}

int64_t creatures_beaten() {
  int64_t n = 0;
  for (auto &[_, kills] : bestiary.items()) n += kills(int64_t(0));
  return n;
}

int all_bosses_beaten() {
  int n = bosses_beaten();
  for (auto &[id, _] : data("galaxy")["space_bosses"].items()) n += space_boss_beaten(id);
  return n;
}
std::string hunt_tally() {
  std::string title = title_name();
  int64_t t = int64_t(play_time), bosses = all_bosses_beaten();
  std::string said =
    format("%s: %d:%02d on the hunt, hunter level %d. %d creature%s beaten and %d boss%s brought down.",
      {title.empty() ? player_name : player_name + ", " + title, t / 3600, t / 60 % 60, hunter_level,
        creatures_beaten(), plural(creatures_beaten()), bosses, bosses == 1 ? "" : "es"});

  std::vector<std::string> bests;
  // Keeps a line only if its number is above 0 and fewer than BESTS_TOLD are held, so the order of
  // the calls below is their priority: an eighth good one is dropped. Callers pass 0 to leave a
  // line out.
  auto best = [&](int64_t n, const char *text, const char *many = "s") {
    if (n > 0 && bests.size() < BESTS_TOLD) bests.push_back(format(text, {n, n == 1 ? "" : many}));
  };
  double hit = records("hit", 0.);
  int64_t run = records("run", int64_t(0));
  best(hit >= 1 ? std::llround(hit) : 0, "a hardest hit of %d");
  // A single kill is no run, so 1 is left out like 0.
  best(run > 1 ? run : 0, "a run of %d quick kills");
  best(records("wisps", int64_t(0)), "%d runwisp%s caught");
  best(fish_caught, "%d fish landed");
  best(int64_t(fables_slain.size()), "%d of Garrow's fables ended");
  best(spoor_hunts, "%d trail%s run to ground");
  best(int64_t(garden_bloomed.size()), "%d kind%s of bloom grown in Haven");
  best(long_night_wins, "%d Long Night%s kept");
  best(deep_echo_total(), "%d deep echo%s laid down", "es");
  best(arts_grand(), "%d hunter's art%s made grand");
  best(records("wagers", int64_t(0)), "%d of Garrow's wagers won");
  best(records("crowned", int64_t(0)), "%d crown%s knocked off");
  if (!bests.empty()) said += " Best of all: " + in_words(bests) + ".";

  // The warden and the captain are told of only once the lodge is whole, even if they were won
  // earlier.
  if (lodge_stage >= LODGE_TOP) {
    said += " The Hunters' Lodge stands whole again, and its lamp is lit.";
    if (warden_wins > 0) said += " The first warden named you heir to the watch.";
    if (captain_freed) said += " Garrow's captain rests at last, and you carry her lantern.";
  } else if (lodge_stage > 0)
    said += " The Hunters' Lodge has its fire back.";
  return said;
}
} // namespace GameState
