// Dark rooms.
#include "game/side/air/dark.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

namespace {
// No blow comes out of the dark unannounced: who winds up, and who then leaps, runs or dives, is seen there. Bosses have
// signs of their own.
double strikes(Creature &c) {
  if (!c.reachable() || c.boss()) return 0;
  bool comes = c._brace > 0 || c._rush > 0 || c._pounce || c._sw_state == "rise"_s || c._sw_state == "dive"_s;
  return comes ? 1 : c._tell_k();
}
std::vector<SCREEN_FX::Darkness::Glow> strikers() {
  constexpr double SHOWS = 80; // px
  std::vector<SCREEN_FX::Darkness::Glow> all;
  for (Creature *c : enemy)
    if (double k = strikes(*c); k > 0) all.push_back({c->world_pos(), max(SHOWS, 1.2 * c->size.x), .9 * k});
  return all;
}
void build(Level &l) {
  if (l.meta("dark") == "true") darken(l, l.explorer.get());
}
const Rows<RoomStep> steps{{"darkness", RoomStage::DARKNESS, build}};
const Rows<RoomSetting> settings{{"dark", "true/false: one sees no further than one's lamp"}};
} // namespace

SCREEN_FX::Darkness &darken(Node &room, Node *explorer) {
  SCREEN_FX::Darkness &dark = SCREEN_FX::darkness(room, explorer);
  dark.more = strikers;
  return dark;
}
