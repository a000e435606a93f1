/*
 * Adds up a board's finished jobs, turns the sum into a rank, and reads from that rank the
 * discount at space_location.
 */
#include "game/services/people.hpp"

namespace GameState {
static const Value &ranks() { return data("jobs")["standing"]; }

int standing_jobs(const std::string &board_id) {
  int done = 0;
  for (auto &[_, job] : data("jobs")["boards"][board_id].items()) done += finished_jobs(job(""), 0);
  return done;
}
// Comes to -1 below the first rank, which standing_discount must catch before using it as an
// index.
int standing_rank(const std::string &board_id) { return reached(standing_jobs(board_id), ranks(), "jobs") - 1; }
double standing_discount() {
  int rank = standing_rank(space_location);
  return rank < 0 ? 0 : ranks().at(size_t(rank))("discount", 0.);
}
} // namespace GameState
