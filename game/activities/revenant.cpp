// Whoever carries a hoard of relics over a wild world is counted by an old warden.
#include "game/activities/activity.hpp"
#include "game/side/bosses/boss.hpp"

namespace GameState {
FIELD(bool, _revenant_landing, false, LANDING);

namespace {
constexpr int HOARD = 12, LEVEL = 5;
constexpr double CHANCE = .25;

void rise_up(Level &l) {
  Player *p = l.explorer.get();
  if (!p || bosses.size() || !kind_of("revenant") || _revenant_landing || relics < HOARD || hunter_level < LEVEL ||
    !wild_world(this_world()) || !rnd.chance(CHANCE))
    return;
  _revenant_landing = true;
  spawn(l, "revenant", p->pos + Vec2{p->facing * 260, -110});
}
const Rows<RoomStep> here{{"revenant", 14.1, rise_up}};
} // namespace
} // namespace GameState
