// Jobs. One that is held is a record in `active_jobs`: its id, its board, its progress.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(Value, active_jobs, Value::list(), PLAIN);   // each {"id", "board", "progress"}
FIELD(Value, finished_jobs, Value::dict(), PLAIN); // id to how often

const Value &job_def(const std::string &id);
std::vector<std::string> jobs_offered(const std::string &board_id);
bool job_active(const std::string &id);
bool accept_job(const std::string &id, const std::string &board_id);
void abandon_job(const std::string &id);
bool job_ready(const Value &job);
std::string job_progress_text(const Value &job);
// "kill" with the ship's "faction" and "enemy"; "ore"; "hunt" with the "creature"; or what else a kind of job counts.
void job_event(const std::string &kind, const Value &info = {});
void check_goods(); // tells of each job for which he has all now that it asks him to bring
bool wants_ore();
std::string wanted_here(const std::string &creature_id), wanted_ship_here(); // the job, or ""
void wanted_down(const std::string &job_id);
int64_t relics_due(const std::string &job_id); // that a wanted one drops, or a trial pays; asking takes them
int64_t complete_job(const std::string &id);   // the credits paid

// Jobs done for a board make a name in its town.
int standing_jobs(const std::string &board_id), standing_rank(const std::string &board_id); // -1: a stranger
std::string standing_name(const std::string &board_id);
int standing_next(const std::string &board_id); // jobs until the next rank, 0 at the top
double standing_discount();                     // off all prices where the ship is, or whom it has hailed
} // namespace GameState
