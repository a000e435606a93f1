// Other hunters, who take the place of one of a room's creatures: first Kestrel Vane, then Corvin Ashe.
#include "game/activities/activity.hpp"
#include "game/side/bosses/boss.hpp"

namespace GameState {
FIELD(bool, _rival_landing, false, LANDING);

namespace {
constexpr int WINS = 3; // end it
constexpr double CHANCE = .15, FAR = 260;

struct Rival {
  const char *kind;
  int level;
  int64_t &wins;
};

void come(Level &l) {
  Player *p = l.explorer.get();
  const Rival r = rival_wins < WINS ? Rival{"rival", 4, rival_wins} : Rival{"rival_ashe", 10, ashe_wins};
  if (!p || bosses.size() || !kind_of(r.kind)) return;
  if (_rival_landing || r.wins >= WINS || hunter_level < r.level || !wild_world(this_world())) return;
  std::vector<Creature *> walkers;
  for (Creature *c : enemy) {
    if (c->creature_id() == "revenant") return; // one at a time
    if (c->uses_gravity && !champions.has(*c) && !wanted.has(*c) && distance(c->pos, p->pos) > FAR)
      walkers.push_back(c);
  }
  if (walkers.size() < 2 || !rnd.chance(CHANCE)) return;
  _rival_landing = true;
  Creature *c = rnd.pick(walkers);
  spawn(l, r.kind, c->pos - Vec2{0, 4});
  c->free();
}
const Rows<RoomStep> here{{"rivals", 14.2, come}};
} // namespace
} // namespace GameState
