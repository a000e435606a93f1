// The oldest of its kind. Of each kind that he has mastered there is one.
#include "game/activities/activity.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/elite.hpp"

namespace GameState {
FIELD(bool, _apex_landing, false, LANDING | UNSAVED);

namespace {
constexpr double CHANCE = .05;
constexpr Color AMBER = "#ffd870";
constexpr Rise APEX{3, 1.4, .2, {1.12, 1, .8}, 30, AMBER, .25};

// The dice are rolled last, only for a mastered kind whose apex hasn't fallen yet, over a world
// where somebody may come.
bool due(Creature &c) {
  std::string kind = c.creature_id();
  return !_apex_landing && !apexes.has(kind) && mastered(kind) && sought() && rnd.chance(CHANCE);
}
void make(Creature &c) {
  // Set before anything else is done, so `due` turns down all others while it holds.
  _apex_landing = true;
  c._make_champion();
  rise(c, APEX);
  motes(c, 8, 1, {.5, .5}, 25, {10, 26}, {{1, 1, 1, 0}, "#ffe8a0", {"#ffb040", 0}});
  c.float_tag(c.hud_title(), AMBER);
  toast_now(format("An apex %s is about: the oldest of its kind", {c.name()}), true, AMBER);
  point_to(c);
}
void down(Creature &c) {
  // The kind is noted on the apex's death, not when it appears, so one that was left alive can
  // come again on a later landing.
  apexes.set(c.creature_id(), true);
  drop_relics(c, 2);
  play({.snd = {{"powerup", -2, .85}}}, c.pos);
  // `grant` hands over the shard while the text is being made, and brings its own blank, hence no
  // space before the last %s.
  toast(format("The apex %s is down: two relics.%s", {c.name(), grant({.shard = 1, .tier = 2})}));
}
const Rows<Elite> here{{.key = "apex", .order = 2, .title = "Apex ", .due = due, .make = make, .down = down}};
// The page's condition holds once the first apex is down.
const Rows<Topic> topic{{"Apexes", 22, [] { return apexes.size() > 0; },
  "Of every kind you've mastered, the oldest is still out there: half again as large, three times as tough, with a "
  "glow like old brass. There's only ever one. It leaves two relics and a fine shard."}};
} // namespace
} // namespace GameState
