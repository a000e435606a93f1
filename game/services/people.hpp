// The world around the explorer: what he learns of its creatures, what people ask of him, pay him and say of him.
// What can be refused answers the reason, "" when it is done.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
FIELD(Value, bestiary, Value::dict(), CARRY);      // creature id to kills
FIELD(Value, bestiary_loot, Value::dict(), CARRY); // creature id to {kind of pickup: true}
FIELD(Value, active_jobs, Value::list(), PLAIN);   // each {"id", "board", "progress"}
FIELD(Value, finished_jobs, Value::dict(), PLAIN); // id to how often
FIELD(Value, crew_hired, Value::dict(), CARRY);    // id to true
FIELD(Value, crew_aboard, Value::list(), PLAIN);   // ids, by berth
FIELD(Value, crew_loyal, Value::dict(), CARRY);    // id to true
FIELD(double, _crew_call_cd, 0.0, KEEP);           // seconds until they can be called again

// The bestiary. Enough kills study a kind, and shots hit it harder; more master it. Bosses are never studied.
const Value &creature(const std::string &id); // its entry; empty when unknown
int study_kills(), master_kills();
bool studied(const std::string &id), mastered(const std::string &id);
double study_mult(const std::string &id);
void record_kill(const std::string &id); // the one way in which a creature's death reaches the rules
void note_loot(const std::string &id, const std::string &kind);

// Elements: a kind may be weak to one and resist another.
struct Element {
  const char *id, *name;
};
constexpr Element ELEMENT_NAMES[] = {
  {"fire", "Fire"}, {"ice", "Cold"}, {"shock", "Shock"}, {"blade", "Blade"}, {"blast", "Blast"}};
std::string shot_element(const std::string &effect, const std::string &weapon_id, bool from_player); // "" for none
double element_mult(const std::string &id, const std::string &element);
bool learn_element(const std::string &id, const std::string &what); // "weak" or "resist"; false when it is known
bool knows_element(const std::string &id, const std::string &what);

// Who has studied all of a region wears its mark. Notes on what was studied sell once.
std::string region_mark(const std::string &home);
bool region_studied(const std::string &home);
void _check_region_mark(const std::string &home);
std::vector<std::string> notes_for_sale();
int note_value(const std::string &id);
int64_t sell_notes();

// Jobs. One that is held is a record in `active_jobs`: its id, its board, its progress.
const Value &job_def(const std::string &id);
std::vector<std::string> jobs_offered(const std::string &board_id);
bool job_active(const std::string &id);
bool accept_job(const std::string &id, const std::string &board_id);
void abandon_job(const std::string &id);
bool job_ready(const Value &job);
std::string job_progress_text(const Value &job);
// "kill" with the ship's "faction" and "enemy"; "ore"; "hunt" with the "creature".
void job_event(const std::string &kind, const Value &info = {});
bool wants_ore();
std::string wanted_here(const std::string &creature_id), wanted_ship_here(); // the job, or ""
void wanted_down(const std::string &job_id);
int64_t complete_job(const std::string &id); // the credits paid

// Jobs done for a board make a name in its town.
int standing_jobs(const std::string &board_id), standing_rank(const std::string &board_id); // -1: a stranger
std::string standing_name(const std::string &board_id);
int standing_next(const std::string &board_id); // jobs until the next rank, 0 at the top
double standing_discount();                     // off all prices where the ship is

// The crew. As many as there are berths count, in the order in which they came aboard.
const Value &crew_def(const std::string &id);
int crew_berths();
std::string crew_for(const std::string &speaker); // whose name it holds, or ""
std::string hire_blocked(const std::string &id), hire_crew(const std::string &id);
std::string toggle_crew(const std::string &id); // aboard, ashore
std::string crew_good(const std::string &id);
bool crew_cond(const std::string &word);
std::string crew_say(const std::string &id);

// On foot they can be called for help, now and then.
constexpr double CREW_CALL_TIME = 75;
bool crew_call_ready();
double crew_call_frac(); // 1 when it is charged
void crew_called(), tick_crew_call(double delta);

// Where the story goes next, and the journal.
Value current_lead(); // with "where_name" and "system"; empty when there is none
bool lead_done(const Value &lead);
bool _lead_conds(const Value &conds);
void check_lead();
void journal_add(const std::string &room_id, const std::string &kind, int index); // "log" or "core"

// Hearsay: where mods are to be had, and what people tell of the explorer.
std::string mod_rumour(const std::string &id);
std::vector<std::string> mod_rumours(); // the mods not owned that somebody talks about
std::vector<std::string> renown_lines();
} // namespace GameState
