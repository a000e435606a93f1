/*
 * Counts the creatures that fall while a familiar is out, and turns that count into a level that
 * all familiars share. feed() is called as something falls, raises the count and announces a new
 * level. The level isn't stored but worked out from familiar_kills each time.
 */
#include "game/activities/familiars.hpp"
#include "game/activities/activity.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/words.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/ui/pause/lines.hpp"

namespace GameState {
// Level n begins at entry n - 1, so the list must rise. 45 kills are past 0 and 40, which is level
// 2.
constexpr int FAMILIAR_LEVELS[] = {0, 40, 120, 260, 480}; // kills
// Looked up by level. The first two stay empty: there is no level 0, and nobody grows into level
// 1.
constexpr const char *GROWN[] = {"", "", "they hit harder and come quicker", "the wisps spit two bolts",
  "the blade sweeps wider",
  "they awaken. The wisp looses lances, the blade cuts in a flurry, the mote mends two at a time, the moth ranges far "
  "and the beetle throws shots back"};

bool familiar_out() {
  return std::any_of(std::begin(FAMILIAR_KEYS), std::end(FAMILIAR_KEYS), [](auto *key) { return mod_value(key) > 0; });
}
int familiar_level() { return reached(double(familiar_kills), FAMILIAR_LEVELS); }
int familiar_next() {
  int level = familiar_level();
  // The entry at the present level is where the next one begins: with 45 kills, 120 - 45 = 75 to
  // go.
  return level < int(std::size(FAMILIAR_LEVELS)) ? FAMILIAR_LEVELS[level] - int(familiar_kills) : 0;
}

static void feed(Player &, Creature &c) {
  if (!creature(c.creature_id()) || !familiar_out()) return;
  int was = familiar_level();
  familiar_kills++;
  int level = familiar_level();
  // Compared before and after the kill, so the toast comes only on the one that crosses a
  // threshold.
  if (level == was) return;
  toast(format("Your familiars grow (level %d): %s", {level, GROWN[level]}));
  play({.snd = {{"powerup", -8, 1.5}}}, {});
}
static const Rows<PlayerExtra> here{{.key = "familiars", .felled = feed}};
static Line so_far() {
  int next = familiar_next();
  return {!familiar_out()
      ? ""
      : format("FAMILIARS  level %d%s",
          {familiar_level(),
            next ? format("   (grows again in %d kill%s)", {next, plural(next)}) : "   (fully grown)"}),
    STAT};
}
static const Rows<SuitLine> line_of_suit{{"familiars", 4, so_far}};
static const Rows<Topic> topic{{"Familiars", 17, [] { return familiar_out() || familiar_kills > 0; },
  "Some relic mods come with company: a wisp that shoots, a blade, a mote that mends, a moth that fetches, a beetle "
  "that eats shots. All of them grow as things fall around you, as long as at least one is out to see it."}};
} // namespace GameState
