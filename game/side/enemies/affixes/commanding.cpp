// It drives on those around it; with its fall they falter.
#include "game/services/news.hpp"
#include "game/side/enemies/affix.hpp"

namespace {
// LASTS must stay above the .25 s between two rounds of rally, or the drive would lapse in
// between.
constexpr double REACH = 190, LASTS = .4, DAZED = 1.6;

void rally(Creature &c) {
  if (!every(c, .25)) return;
  for (Creature *o : enemy)
    if (o != &c && !o->_champion && !o->boss() && distance(o->pos, c.pos) < REACH) o->suffer("rally", LASTS);
}
void falter(Creature &c) {
  int n = 0;
  for (Creature *o : enemy) {
    // Whoever is no longer under the rally when the leader falls is spared, and so are bosses.
    if (o == &c || !o->suffers("rally") || o->boss()) continue;
    o->recover("rally");
    o->daze(DAZED);
    n++;
  }
  if (n) toast("The packleader falls, and the pack falters.");
}
const Rows<Affix> here{{.key = "commanding", .name = "Packleader", .step = rally, .fell = falter}};
} // namespace
