// Whoever carries a hoard of relics over a wild world is counted by an old warden.
#include "game/activities/activity.hpp"
#include "game/services/documents.hpp"
#include "game/services/mods.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

namespace GameState {
// As a room is set up, rise_up tests the hoard, the hunter's level and the chance, then spawns one
// revenant and sets this flag, which keeps a second from coming on the same landing. Its death
// runs beaten, which scatters relics, may add a mod and tells of both in one message.
FIELD(bool, _revenant_landing, false, LANDING | UNSAVED);

namespace {
constexpr int HOARD = 12, LEVEL = 5;
constexpr double CHANCE = .25;

void beaten(Creature &c) {
  // Raised after use: the first win drops 3 relics, the second 4.
  drop_relics(c, int(3 + revenant_wins++));
  std::string said = "The Revenant comes apart, and its relics scatter.";
  // Passes over mods that give_once refuses and stops at the first it grants, so a win brings one
  // at most.
  for (auto &[id, mod] : data("mods")["mods"].items()) // one each time
    if (mod.has("revenant") && give_once(id)) {
      said += format(" In the rubble: the %s (a relic mod).", {mod_name(id)});
      break;
    }
  changed();
  toast(said);
}
void rise_up(Level &l) {
  Player *p = l.explorer.get();
  if (!p || _revenant_landing || relics < HOARD || hunter_level < LEVEL) return;
  // The roll comes last, and a failed one leaves the flag unset, so a later room may try again.
  if (!may_come(l) || !befalls(CHANCE)) return;
  _revenant_landing = true;
  Creature *c = spawn(l, "revenant", p->pos + Vec2{p->facing * 260, -110});
  c->died.on(*c, [c] { beaten(*c); });
}
const Rows<RoomStep> here{{"revenant", RoomStage::VISITORS, rise_up, "fables"}};
const Rows<Topic> topic{{"The Relic Revenant", 54, [] { return revenant_wins > 0; },
  "Carry twelve relics or more over a wild world, and something made of stone may come to count them. A thin line "
  "shows where its shots will go. Every fifth hit it's suddenly on your other side. It carries relics of its own, one "
  "more each time, and now and then a mod."}};
} // namespace
} // namespace GameState
