#include "game/side/room/finds.hpp"
#include "game/services/activities.hpp"
#include "game/side/room/look.hpp"

std::optional<Cell> free_spot(const Level &l, double away) {
  constexpr int TRIES = 10;
  Player *p = l.explorer.get();
  std::optional<Cell> spot;
  for (int i = 0; i < TRIES; i++) {
    Cell c = GameState::_chart_spot(l.id(), rnd);
    if (c.x < 0) break;
    spot = c;
    if (!p || distance(l.floor_at(c), p->pos) > away) break;
  }
  return spot;
}

namespace {
void scatter_finds(Level &l) {
  if (l.look.people) return;
  bool due = false;
  for (const ChanceFind &f : rows<ChanceFind>()) {
    if (f.otherwise && due) continue;
    due = f.due(l);
    if (!due) continue;
    if (auto at = free_spot(l)) f.place(l, *at);
  }
}

const Rows<RoomStep> steps{{"finds", 16, scatter_finds}};
} // namespace
