// Work: what was taken, what the survey office pays for, and what the board offers.
#include "game/services/jobs.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/crew.hpp"
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/job_kinds.hpp"
#include "game/services/leads.hpp"
#include "game/services/mods.hpp"
#include "game/services/words.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
// What every card of a job begins with.
Card job_card(const Value &def) {
  // Icon, title, type and pay only; taken() and offered() add their own lines and actions.
  return {.icon = job_kind(def).icon,
    .title = def("title", ""),
    .tags = {{title_case(def("type", "")), DIM}},
    .reward = {{"credits", def("reward", int64_t(0))}}};
}

// A kind of job need not have terms; an empty text stands for none.
std::string terms(const Value &def) { return job_kind(def).terms ? job_kind(def).terms(def) : ""; }

// Cards for the jobs in hand, at any board. They can be abandoned anywhere but handed in only
// where they were posted.
void taken(PageHost &p, const std::string &here) {
  std::vector<Value> held;
  for (auto &[_, job] : active_jobs.items()) held.push_back(job);
  // Stable, so within the ready and the unready the jobs keep the order they had.
  std::stable_partition(held.begin(), held.end(), job_ready); // what one came for stands first
  for (const Value &job : held) {
    std::string id = job("id", ""), board = job("board", "");
    const Value &def = job_def(id);
    const JobKind &kind = job_kind(def);
    bool done = job_ready(job);
    Card card = job_card(def);
    card.lit = done;
    card.lines = {{job_progress_text(job), done ? GOOD : STAT}, {terms(def), MILD}, {job_asks(def, board, here), MILD},
      {"From " + location(board)("name", "?"), DIM}};
    // No button for a kind that is delivered, nor away from its own board. At the right board it
    // is there from the start but barred until the job is done.
    if (!kind.delivered && board == here) {
      card.actions.push_back({.text = "Hand in", .act = [=] { complete_job(id); }, .snd = {{"pickup_coin", -2}}});
      card.actions.back().barred = !done;
    }
    card.actions.push_back({.text = "Abandon", .act = [=] { abandon_job(id); }, .sure = "Abandon?"});
    Control &c = p.card(card);
    // The focus goes to the first finished job of this board; later ones find p.first already set.
    // Since each card has "Abandon", there is at least one thing to focus.
    if (done && board == here && !p.first) p.first = p.focusables(c)[0];
  }
}

// Offers all notes in one sale. The price counts each of them, though the text names only the
// first six.
void field_notes(PageHost &p) {
  std::vector<std::string> notes = notes_for_sale(), names;
  if (notes.empty()) return;
  int64_t worth = 0;
  for (const std::string &id : notes) {
    worth += note_value(id);
    if (names.size() < 6) names.push_back(creature(id)("name", id));
  }
  std::string list = join(names, ", ");
  // With 8 notes: six names, then ", and 2 more".
  if (notes.size() > names.size()) list += format(", and %d more", {notes.size() - names.size()});
  p.section("Field notes", "jobs");
  p.card({.icon = "jobs",
    .title = format("Notes on %d creature%s", {notes.size(), plural(int64_t(notes.size()))}),
    .lines = {{format("The survey office pays for what you've learned about %s.", {list}), MILD}},
    .reward = {{"credits", worth}},
    .actions = {{.text = "Sell notes", .act = [] { sell_notes(); }, .snd = {{"pickup_coin", -2, 1.1}}}}});
}

// A rank below 0 is a stranger and gets no discount line. How many jobs are missing is added only
// while there is a next step to reach.
std::string standing(const std::string &here) {
  std::string said = "You're a stranger here.";
  if (standing_rank(here) >= 0) // by its name, also from a ship: nobody lives in "Station"
    said = format("%s counts you %s: %d%% off with everyone in town.",
      {location(here)("name", "This town"), standing_name(here), std::lround(100 * standing_discount())});
  int next = standing_next(here);
  if (next > 0) said += format(" %d more job%s here and they'll think better of you.", {next, plural(next)});
  return said;
}

// Cards for the board's offers. At the limit of jobs they stay readable, and "Accept" gives the
// reason for refusing.
void offered(PageHost &p, const std::string &here) {
  std::vector<std::string> all = jobs_offered(here);
  if (all.empty()) p.text("Nothing posted right now. Check back after you've finished your current work.", DIM);
  int most = data("jobs")("max_active", 3);
  for (const std::string &id : all) {
    const Value &def = job_def(id);
    std::string mod = def("reward_mod", ""), crew = def("crew", "");
    Card card = job_card(def);
    // The line on the mod is left empty when the job pays none or the player owns it, so nobody
    // takes a job for a relic he has.
    card.lines = {{format("%s: \"%s\"", {def("giver", "Posted"), by_now(def, "text")}), MILD},
      {mod.empty() || mods_owned.has(mod) ? "" : format("Also pays: the %s relic mod", {mod_name(mod)}), GOOD},
      {terms(def), STAT}, {job_asks(def, here, here), STAT}};
    // Both wordings are handed the same two values; the one for a loyal hand uses the name alone,
    // as the reward for loyalty is already his.
    if (const Value &who = crew_def(crew); !crew.empty())
      card.lines.push_back({format(crew_loyal.has(crew) ? "%s's own job." : "%s's own job. Do it and they're loyal: %s",
                              {who("name", ""), who("loyal_good", "")}),
        GOOD});
    card.actions = {{.text = "Accept",
      .refusal = int(active_jobs.size()) >= most ? format("You already have %d jobs.", {most}) : "",
      .act = [=] { accept_job(id, here); },
      .tag = "accept|" + id}}; // the focus goes on to the next one, not to "Abandon"
    p.card(card);
  }
}

// Jobs in hand come first, then notes to sell, then the board. The first two sections are missing
// when they would be empty; the board always stands.
void build(PageHost &p) {
  std::string here = p.info("id", "");
  if (active_jobs.size()) {
    p.section(format("Your jobs  %d / %d", {active_jobs.size(), data("jobs")("max_active", 3)}), "jobs");
    taken(p, here);
  }
  field_notes(p);
  p.section("Job board", "jobs");
  // Only a place with a board of its own keeps a standing; elsewhere the line is left out.
  if (data("jobs")["boards"].has(here)) p.text(standing(here), standing_rank(here) < 0 ? DIM : STAT);
  offered(p, here);
}
const Rows<Page> here{{"jobs", "Jobs", "jobs", build}};
} // namespace
} // namespace GameState
