#include "game/activities/trades.hpp"
#include "game/activities/activity.hpp"

namespace GameState {
struct Trade {
  const char *id;
  int steps;
};
constexpr Trade TRADES[] = {{"long", 7}, {"runner", 6}, {"archive", 5}, {"bell", 5}, {"glass", 6}, {"knot", 4}};

bool trade_done(const std::string &id) {
  const Trade *t = by_id(TRADES, id);
  return t && trades(id, 0) >= t->steps;
}
} // namespace GameState
