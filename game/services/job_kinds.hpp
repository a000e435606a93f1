// Kinds of jobs. What one asks for, what counts for it and how it is told stands in its row; boards, pages and the
// record know none of them by name:
//   const Rows<JobKind> here{{.key = "mining", .icon = "mining", .asks = what_and_where, .told = so_far}};
#pragma once
#include "game/services/items.hpp"

struct JobKind {
  const char *key; // the "type" of its jobs
  const char *icon = "bounty";
  std::string (*asks)(const Value &def);               // what counts, how much of it and where, as a sentence
  std::string (*told)(const Value &def, int64_t have); // how far one has got, in a few words
  std::string (*terms)(const Value &def) = nullptr;    // where it leads, and what it pays besides

  bool (*counts)(const Value &def, const std::string &event, const Value &info) = nullptr; // one more, see job_event()
  bool once = false;                                    // done at one stroke: `GameState::job_done`
  GameState::Cost (*takes)(const Value &def) = nullptr; // what is handed over; then nothing needs to be counted
  bool delivered = false;                               // handed in at its "destination", on arrival
  int (*there)(const Value &def) = nullptr;             // how many are there at one visit: no job may ask for more
};

namespace GameState {
const JobKind &job_kind(const Value &def);
// What counts, how much of it, where, and where it is handed in; told by somebody who is `here`.
std::string job_asks(const Value &def, const std::string &board, const std::string &here = "");
int job_count(const Value &def);                                                 // how many it asks for
std::string job_so_far(const Value &def, int64_t have, const std::string &what); // "3 / 8 culled"
// The first job held of this kind that counts in this system and isn't done; "" for none.
std::string open_job(const char *kind, const std::function<bool(const Value &def)> &fits = {});
void job_done(const std::string &id);
int64_t jobs_want(const std::string &material);                   // how much all that are held ask for
const Value &held_job(const std::string &id);                     // its record; empty for none
std::vector<std::string> deliveries_to(const std::string &place); // the jobs held that are done on arrival there
std::vector<std::string> living_in(const std::string &room);      // a creature's id for each that stands at a letter
} // namespace GameState
