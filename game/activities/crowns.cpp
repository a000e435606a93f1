/*
 * Draws the traits that a boss wears in New Game+ and rewards its fall. The draw hashes boss,
 * cycle and slot instead of rolling, so it comes out the same however often it is asked for.
 */
#include "game/activities/crowns.hpp"
#include "game/activities/activity.hpp"
#include "game/services/documents.hpp"
#include "game/services/mods.hpp"
#include "game/services/words.hpp"

namespace GameState {
constexpr const char *BOSS_TRAITS[] = {"frenzied", "molten", "stormcaller", "mirrored", "thorned"};

std::string crown_trait(int n) { return BOSS_TRAITS[size_t(n) % std::size(BOSS_TRAITS)]; }
std::vector<std::string> boss_traits(const std::string &boss) {
  std::vector<std::string> pool(std::begin(BOSS_TRAITS), std::end(BOSS_TRAITS)), crown;
  if (boss.empty()) return {};
  // One trait in the first cycle, two from the second on. What is drawn leaves the pool, so no
  // trait comes twice.
  for (int64_t i = 0; i < min(ng_plus, 2); i++) {
    auto at = pool.begin() + hash(format("crown:%s:%d:%d", {boss, ng_plus, i})) % pool.size();
    crown.push_back(*at);
    pool.erase(at);
  }
  return crown;
}

void crowned_boss_beaten(const std::vector<std::string> &traits) {
  if (traits.empty()) return;
  int64_t n = int64_t(traits.size());
  note_count("crowned");
  std::string said = format("A crowned boss: it leaves %d Razer relic%s besides.", {n, plural(n)});
  int64_t crowns = records("crowned", int64_t(0));
  // "at" may lie below the present count, so a mod that he still lacks is made up for later.
  for (auto &[id, mod] : data("mods")["mods"].items())
    if (int64_t at = mod("crowned", int64_t(0)); at > 0 && at <= crowns && !mods_owned.has(id)) {
      give_mod(id, false);
      said += format(" Its crown makes %d: the %s.", {at, mod_name(id)});
    }
  grant({.relics = n});
  toast_later(said, 3);
}
} // namespace GameState
