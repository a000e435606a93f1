#include "game/activities/bout.hpp"
#include "game/services/hunter.hpp"

namespace GameState {
Creature *bout(Npc *who, const char *kind, Vec2 at, std::function<std::string(bool clean)> won, Color tint) {
  Level *l = level();
  Creature *fighter = l && kind_of(kind) ? spawn(*l, kind, at) : nullptr;
  if (!fighter) return nullptr;
  if (who) who->visible = false;
  fighter->died.on(*fighter, [=, person = Ref<Npc>(who), hits = _hits_taken] {
    if (Npc *n = person.get()) n->visible = true;
    if (std::string said = won(_hits_taken == hits); !said.empty()) toast(said, true, tint);
  });
  return fighter;
}
} // namespace GameState
