// Jobs: taken from a board, counted by what happens on foot and in space, handed in where they were posted.
#include "game/services/jobs.hpp"
#include "game/services/crew.hpp"
#include "game/services/discovery.hpp"
#include "game/services/documents.hpp"
#include "game/services/events.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hud.hpp"
#include "game/services/items.hpp"
#include "game/services/job_kinds.hpp"
#include "game/services/message_log.hpp"
#include "game/services/mods.hpp"
#include "game/services/saves.hpp"
#include "game/services/words.hpp"

namespace GameState {
// Carries jobs from board to reward. Boards offer what jobs_offered() lets through, accept_job()
// puts a small record into active_jobs, and complete_job() takes it out, pays, and raises
// finished_jobs, from which standing and its discount are counted. In between, progress comes by
// one of two ways: job_event() counts what happens, while kinds that take goods are measured
// against the stock whenever somebody asks. What differs between kinds is asked of their JobKind
// row.
constexpr int SECOND = 3; // relics, for a mod that he has already, as for one that he finds

// The index holds only until a job is dropped, for those behind it then move up.
static int place_of(const std::string &id) { // among the jobs held; -1 for none
  for (size_t i = 0; i < active_jobs.size(); i++)
    if (active_jobs.at(i)("id", "") == id) return int(i);
  return -1;
}
// The shared empty value spares callers a test for absence; reading a field of it gives the
// default.
const Value &held_job(const std::string &id) {
  static const Value NONE;
  int i = place_of(id);
  return i < 0 ? NONE : active_jobs.at(size_t(i));
}

const Value &job_def(const std::string &id) { return data("jobs")["jobs"][id]; }
const JobKind &job_kind(const Value &def) {
  // Stands in for a type without a row. Its empty key keeps job_ready() false, and its texts are
  // empty, so callers can use them without a null test.
  static const JobKind UNKNOWN{
    "", "jobs", [](const Value &) { return std::string(); }, [](const Value &, int64_t) { return std::string(); }};
  const JobKind *k = row<JobKind>(def("type", ""));
  return k ? *k : UNKNOWN;
}
int job_count(const Value &def) { return def("count", 1); }
bool job_active(const std::string &id) { return place_of(id) >= 0; }

std::vector<std::string> jobs_offered(const std::string &board_id) {
  auto all = data("jobs")["boards"][board_id].texts();
  // A job is struck off if it is held already, its system isn't shown, it was finished and doesn't
  // repeat, its crew member isn't aboard, the hunter's level is too low, or one of the jobs before
  // it isn't finished. With no jobs listed in "after" the last test passes.
  std::erase_if(all, [](const std::string &id) {
    const Value &def = job_def(id);
    auto before = def["after"].texts();
    std::string crew = def("crew", "");
    return job_active(id) || !system_shown(def("system", "")) || (finished_jobs.has(id) && !def("repeatable", false)) ||
      (!crew.empty() && !crew_aboard.has(crew)) || def("hunter_level", 0) > hunter_level ||
      !std::all_of(before.begin(), before.end(), [](const std::string &job) { return finished_jobs.has(job); });
  });
  return all;
}
bool accept_job(const std::string &id, const std::string &board_id) {
  // Refuses a full list, three by default, and a job already held. The second matters because jobs
  // are found by id, and place_of() would see only the first of two.
  if (int(active_jobs.size()) >= data("jobs")("max_active", 3) || job_active(id)) return false;
  Value job = Value::dict({{"id", id}, {"board", board_id}, {"progress", 0}});
  // If the goods are in hand already, "told" starts out true and check_goods() stays quiet about
  // them.
  active_jobs.add(job.set("told", job_ready(job))); // he stands at the board
  changed();
  return true;
}
static void drop_job(int i) {
  // The title has to be read while the record is still there, since erasing it loses the id.
  std::string title = job_def(active_jobs.at(size_t(i))("id", ""))("title", "");
  active_jobs.erase(size_t(i));
  // The first two are openings of the toasts in tell_done() and wanted_down(). Whoever rewords
  // those has to reword these as well, or old messages will outlive the job.
  for (const char *done : {"Job done: %s.", "Wanted: %s.", "%s done with "}) // where to hand it in
    MessageLog::forget(format(done, {title}));
}
void abandon_job(const std::string &id) {
  if (int i = place_of(id); i >= 0) drop_job(i);
  changed();
}

// Kinds that take goods ignore the stored progress and look at what is owned now, capped at the
// count. Asked for 8, an owner of 5 has 5 and an owner of 12 has 8. Selling goods thus undoes
// progress by itself.
static int64_t have(const Value &job, const Value &def) {
  const JobKind &kind = job_kind(def);
  if (!kind.takes) return job("progress", 0);
  int64_t least = job_count(def);
  for (auto &[material, amount] : kind.takes(def)) least = min(least, material_count(material));
  return least;
}
bool job_ready(const Value &job) {
  const Value &def = job_def(job("id", ""));
  const JobKind &kind = job_kind(def);
  // Delivered kinds are never ready, since arrival ends them and not a board. A kind done at one
  // stroke needs 1, whatever count its definition gives.
  return *kind.key && !kind.delivered && have(job, def) >= (kind.once ? 1 : job_count(def));
}
std::string job_so_far(const Value &def, int64_t have, const std::string &what) {
  // Capped for show, so 11 of 8 reads "8 / 8".
  return format("%d / %d %s", {min(have, job_count(def)), job_count(def), what});
}
// Adds up the demand of all jobs held, met or not: two jobs for 5 and 3 of the same ore want 8.
int64_t jobs_want(const std::string &material) {
  int64_t n = 0;
  for (auto &[_, job] : active_jobs.items())
    if (const Value &def = job_def(job("id", "")); job_kind(def).takes)
      for (auto &[what, amount] : job_kind(def).takes(def)) n += what == material ? amount : 0;
  return n;
}
std::string job_progress_text(const Value &job) {
  const Value &def = job_def(job("id", ""));
  return job_kind(def).told(def, have(job, def));
}

std::string open_job(const char *kind, const std::function<bool(const Value &def)> &fits) {
  for (auto &[_, job] : active_jobs.items()) {
    const Value &def = job_def(job("id", ""));
    // A job that names no system counts everywhere.
    bool here = !def.has("system") || def("system", "") == current_system;
    if (def("type", "") == kind && here && !job_ready(job) && (!fits || fits(def))) return job("id", "");
  }
  return "";
}
void job_done(const std::string &id) {
  // One is enough for kinds marked `once`, see job_ready(). An id that isn't held is passed over.
  if (int i = place_of(id); i >= 0) active_jobs.edit(size_t(i)).set("progress", 1);
}

static std::string board_name(const Value &job, const char *otherwise) {
  return amid(location(job("board", ""))("name", otherwise));
}

static std::string hand_in(const std::string &board, const std::string &here = "") {
  std::string name = location(board)("name", "?");
  return format("Hand it in %s.", {board == here ? "here" : "at " + amid(name) + in_its_system(name)});
}
std::string job_asks(const Value &def, const std::string &board, const std::string &here) {
  const JobKind &kind = job_kind(def);
  // A delivered job ends at its destination, so a sentence about the board would send the player
  // the wrong way.
  return kind.delivered ? kind.asks(def) : kind.asks(def) + " " + hand_in(board, here);
}
static std::string jobs_held() { // for the journal: there may be no board for many a mile
  std::vector<std::string> all;
  for (auto &[_, job] : active_jobs.items()) {
    const Value &def = job_def(job("id", ""));
    std::string terms = job_kind(def).terms ? job_kind(def).terms(def) + " " : "", board = job("board", "");
    // Once a job is ready, its terms and demands give way to where it is handed in.
    all.push_back(
      format("%s. %s", {def("title", ""), job_ready(job) ? "Done. " + hand_in(board) : terms + job_asks(def, board)}));
  }
  return join(all, "\n");
}
static const Rows<HuntNote> journal{{"jobs", 0, jobs_held}};

static void tell_done(const Value &job) {
  toast(
    format("Job done: %s. Hand it in at %s.", {job_def(job("id", ""))("title", ""), board_name(job, "the station")}));
}
void check_goods() {
  // Leaves before "told" is touched, so that news which nobody could see is still due at the next
  // call.
  if (!hud.first()) return; // nobody to tell it
  for (size_t i = 0; i < active_jobs.size(); i++) {
    const Value job = active_jobs.at(i);
    bool ready = job_ready(job);
    // Speaks only when readiness changes. With 5 wanted, going from 4 to 5 tells it and 6 says
    // nothing more; falling to 3 clears the mark, and reaching 5 again tells it anew.
    if (!job_kind(job_def(job("id", ""))).takes || ready == job("told", false)) continue;
    active_jobs.edit(i).set("told", ready); // what was sold or spent has to be found anew
    if (ready) tell_done(job);
  }
}

// One event may move several jobs, each by one. Kinds without a `counts` function never move here.
void job_event(const std::string &event, const Value &info) {
  bool any = false;
  for (size_t i = 0; i < active_jobs.size(); i++) {
    Value job = active_jobs.at(i);
    const Value &def = job_def(job("id", ""));
    const JobKind &kind = job_kind(def);
    int progress = job("progress", 0);
    if (def.has("system") && def("system", "") != current_system) continue;
    // A full job is skipped before its kind is asked, so progress stops at the count and the
    // message below comes once, on the step from 7 to 8 of 8.
    if (!kind.counts || progress >= job_count(def) || !kind.counts(def, event, info)) continue;
    active_jobs.edit(i).set("progress", progress + 1);
    any = true;
    if (progress + 1 == job_count(def)) tell_done(job);
  }
  // Called once after the loop, however many jobs moved.
  if (any) changed();
}

// A beast or a ship with a price on it.
void wanted_down(const std::string &id) {
  // The same beast or ship may fall without its job being held; then nothing is marked or
  // announced.
  if (!job_active(id)) return;
  job_done(id);
  const Value &def = job_def(id);
  hud.call(&Hud::announce, format("%s IS DOWN", {upper(def("elite_name", ""))}));
  toast(format("Wanted: %s. Hand it in at %s.", {def("title", ""), board_name(held_job(id), "the board")}));
  changed();
  autosave();
}

// Once for each time it is done: giving it up and taking it anew earns no more.
int64_t relics_due(const std::string &id) {
  std::string paid = "relics_paid_" + id;
  int64_t done = finished_jobs(id, int64_t(0));
  if (flags.has(paid) && flags(paid, int64_t(-1)) == done) return 0;
  flags.set(paid, done);
  return job_def(id)("relics", int64_t(1));
}

// Standing.

static const Value &ranks() { return data("jobs")["standing"]; }

// Nothing is stored for a board: its standing is the sum of how often each job on its list was
// finished. Repeats count, and a change to the list in the document changes old standings too.
int standing_jobs(const std::string &board_id) {
  int done = 0;
  for (const std::string &job : data("jobs")["boards"][board_id].texts()) done += finished_jobs(job, 0);
  return done;
}
// -1 means below the first rank. Callers have to test for it before they use it as an index.
int standing_rank(const std::string &board_id) { return reached(standing_jobs(board_id), ranks(), "jobs") - 1; }
std::string standing_name(const std::string &board_id) {
  int rank = standing_rank(board_id);
  return rank < 0 ? "Stranger" : ranks().at(size_t(rank))("name", "");
}
int standing_next(const std::string &board_id) {
  const Value &next = ranks().at(size_t(standing_rank(board_id) + 1));
  // Past the last rank there is no next row, which gives 0. With 5 jobs done and 8 needed it gives
  // 3.
  return next ? next("jobs", 0) - standing_jobs(board_id) : 0;
}
double standing_discount() {
  // In space the last station visited sets the discount, on the ground the current place. price()
  // asks this for every price.
  int rank = standing_rank(in_space() ? last_station : space_location);
  return rank < 0 ? 0 : ranks().at(size_t(rank))("discount", 0.);
}
// Needs a rank of at least 0, which holds because complete_job() calls it only after a rise.
static void tell_standing(const std::string &board_id) {
  const Value &rank = ranks().at(size_t(standing_rank(board_id)));
  std::string said = format("%s now counts you %s: %d%% off in town",
    {location(board_id)("name", board_id), rank("name", ""), std::lround(rank("discount", 0.) * 100)});
  int gift = rank("relics", 0);
  // The flag names the board and not the rank, so each board gives one gift: at the first rank
  // told here that has relics to give.
  std::string given = "standing_gift_" + board_id;
  if (gift > 0 && !flags.has(given)) {
    flags.set(given, true);
    relics += gift;
    said += format(", and a gift of %d relic%s", {gift, plural(gift)});
  }
  toast(said);
}

// Pays the reward itself and returns the amount only for telling, so a caller mustn't add it
// again. A result of 0 means refused, or a job without a reward.
int64_t complete_job(const std::string &id) {
  int i = place_of(id);
  if (i < 0) return 0;
  // The record is copied because drop_job() erases it below, while its board is still needed.
  const Value job = active_jobs.at(size_t(i)), &def = job_def(id);
  const JobKind &kind = job_kind(def);
  std::string board = job("board", ""), crew = def("crew", ""), mod = def("reward_mod", "");
  // Delivered kinds pass without being ready, as job_ready() is never true for them; whoever calls
  // this on arrival picks them by deliveries_to().
  if (!kind.delivered && !job_ready(job)) return 0;
  if (kind.takes) pay(kind.takes(def));
  drop_job(i);
  // Has to be read before the finished count goes up, or the rise in rank could not be seen.
  int rank = standing_rank(board);
  finished_jobs.set(id, finished_jobs(id, 0) + 1);
  if (standing_rank(board) > rank) tell_standing(board);
  int64_t reward = def("reward", int64_t(0));
  credits += reward;
  // Loyalty is won once; a repeated job for the same crew member skips both message and refresh.
  if (!crew.empty() && !crew_loyal.has(crew)) {
    crew_loyal.set(crew, true);
    toast(format("%s is loyal now: %s", {crew_def(crew)("name", ""), crew_good(crew)}));
    mods_changed();
  }
  // A mod that is owned already turns into relics, so the reward isn't lost.
  if (!mod.empty() && mods_owned.has(mod)) { // bought meanwhile, or from an earlier journey
    relics += SECOND;
    toast(format("Another %s: you take it apart for %d relics", {mod_name(mod), SECOND}));
  } else if (!mod.empty()) {
    give_mod(mod);
    toast("Relic mod: " + mod_name(mod));
  }
  discover("job");
  changed();
  return reward;
}
// Gives ids and not positions, so a caller can complete them one after another while active_jobs
// shrinks.
std::vector<std::string> deliveries_to(const std::string &place) {
  std::vector<std::string> all;
  for (auto &[_, job] : active_jobs.items()) {
    const Value &def = job_def(job("id", ""));
    if (job_kind(def).delivered && def("destination", "") == place) all.push_back(job("id", ""));
  }
  return all;
}
const Rows<DataKey> keys{
  {"jobs.max_active", "count>=1: so many jobs at once"},
  {"jobs.standing", "<rank>...: what a board counts one, from few jobs to many"},
  {"rank.name", "|!: \"a regular\""},
  {"rank.jobs", "count>=1!: of its jobs done"},
  {"rank.discount", "part<=1: off all prices in town"},
  {"rank.relics", "count: a gift, once"},
  {"jobs.boards", "$place=$job...: what hangs there; lists of several files go on"},
  {"jobs.jobs", "$=<job>: each by its id"},
  {"job.type", "$job_kind!: what is to be done"},
  {"job.title", "|!: as it stands on the board"},
  {"job.giver", "|!: who asks"},
  {"job.text", "|!: in their own words"},
  {"job.text_later", "$condition=|: and instead, once that is true"},
  {"job.reward", "credits!: paid at the board"},
  {"job.reward_mod", "$mod: paid, too"},
  {"job.count", "count>=1: so many of them; no more than are there at one visit"},
  {"job.system", "$system: only there"},
  {"job.elite_name", "|: what the wanted one is called"},
  {"job.relics", "count: what a wanted one drops, or a trial pays"},
  {"job.repeatable", "yes: it comes again"},
  {"job.hunter_level", "level: for nobody below"},
  {"job.crew", "$crew: only with them aboard, who are loyal afterwards"},
  {"job.after", "$job...: only once all of these are done"},
};
// Job ids are read from the document, but kinds come from the JobKind rows, so a new kind needs a
// row before a job can name it.
const Rows<WordList> words{{"job", [] { return keys_of(data("jobs")["jobs"]); }}, {"job_kind", keys_of<JobKind>}};
} // namespace GameState
