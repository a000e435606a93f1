// A pale one, rare as moonlight. It won't stay long.
#include "game/activities/activity.hpp"
#include "game/fx/particles.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/feats.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/objects/pickup.hpp"

namespace GameState {
namespace {
constexpr int LEVEL = 2;
constexpr double CHANCE = .006, STAY = 40, QUICK = 15;
constexpr Color PALE = "#f0f4ff";

// The roll comes last, so it is made only for a known creature and a hunter of level 2 or more.
// Loot bonuses raise it: a loot_mult of 1.33 turns .006 into about .008.
bool due(Creature &c) {
  return hunter_level >= LEVEL && creature(c.creature_id()) && rnd.chance(CHANCE * mod_value("loot_mult"));
}
void make(Creature &c) {
  // Assigns from right to left: a max_hp of 100 becomes 150, and hp is then filled to 150.
  c.hp = c.max_hp *= 1.5;
  cast(c, {.16, .18, .28}, {.98, .99, 1});
  motes(c, 6, .8, {.5, .5}, 180, {2, 8}, {{1, 1, 1, 0}, PALE, fade(PALE, 0)});
  point_to(c);
  after(c, .8, [&c] {
    if (c.hp > 0)
      toast_now(format("A pale %s! Rare as moonlight, and it won't stay long.", {c.name()}), true, "#e8f0ff");
  });
  // Hung on the creature itself, which the lambda holds by reference. The hp test keeps one that
  // has just been killed from slipping away.
  after(c, STAY, [&c] {
    if (c.hp > 0)
      slip_away(c, {.snd = {{"pickup_relic", -10, .6}}, .sparkle = {18, 16, 0, PALE}}, "The pale one slips away.");
  });
}
void down(Creature &c) {
  std::string kind = c.creature_id();
  // A first_hurt below zero earns no feat, whatever the clock says.
  if (c.first_hurt >= 0 && now.live - c.first_hurt <= QUICK) feat("pale_quick");
  drop_relics(c, 2);
  drop(*c.parent(), c.pos - Vec2{0, 20}, format("credits:%d", {150 + 25 * hunter_level}));
  PFX::sparkle(*c.parent(), c.pos, PALE, 20, 16);
  // Asked before pales is set, or no kill would count as the first.
  bool first = !pales.has(kind);
  pales.set(kind, true);
  note_count("pales");
  toast(format("A pale %s brought down: two relics and a purse of credits.%s",
    {c.name(), first ? " The bestiary marks it." : ""}));
}
const Rows<Elite> here{{.key = "pale", .order = 4, .due = due, .make = make, .down = down}};
const Rows<Topic> topic{{"Pale ones", 49, [] { return pales.size() > 0; },
  "Once in a great while a creature is white as chalk. It leaves after forty seconds, and takes two relics and a purse "
  "along unless you stop it."}};
} // namespace
} // namespace GameState
