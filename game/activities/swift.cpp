// Great beasts that fall soon, or never touch the hunter, pay once each for it.
#include "game/activities/activity.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/words.hpp"
#include "game/side/enemies/creature.hpp"

namespace GameState {
namespace {
constexpr double SWIFT_TIME = 45;

void judge(Player &, Creature &c) {
  std::string boss = c.creature_id(), name = amid(creature(boss)("name", "it"));
  // Below zero there's no first wound to count from.
  if (!c.boss() || c.boss_first < 0) return;
  // The two are equal when he has taken no hit since the beast noted his count. Each kind pays
  // once, and one kill can earn both this and the swift relic, three in all.
  if (c._boss_hits_at == _hits_taken && !flawless.has(boss)) {
    flawless.set(boss, true);
    grant({.relics = 2});
    play({.snd = {{"powerup", -4, 1.3}}}, c.pos);
    toast(format("Flawless: %s never touched you. Two Razer relics.", {name}));
  }
  // Exactly 45 still counts. The time is told rounded up, so 44.2 reads as 45 and never as more
  // than the limit.
  if (double secs = now.live - c.boss_first; secs <= SWIFT_TIME && !swift.has(boss)) {
    swift.set(boss, true);
    grant({.relics = 1});
    toast(format("Swift: %s down in %d seconds. A Razer relic.", {name, int(std::ceil(secs))}));
  }
}
const Rows<PlayerExtra> here{{.key = "swift", .felled = judge}};
const Rows<Topic> topic{{"Swift kills", 24, [] { return swift.size() > 0; },
  "A great beast that falls within 45 seconds of its first wound leaves a relic more. One that never touches you "
  "leaves two. Each pays once for either."}};
} // namespace
} // namespace GameState
