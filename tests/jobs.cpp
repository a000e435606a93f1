/*
 * Takes jobs from the board to the reward, using the game's own job data, and checks what the
 * player is told and paid. A case typically starts a fresh game, picks a job by type or id,
 * accepts it, brings about what it asks for through events, items or kills, and completes it; the
 * last case only reads texts. Everything works on the global GameState, so the system, level or
 * items that a case sets beforehand decide what the calls after it do.
 */
#include "game/services/jobs.hpp"
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/items.hpp"
#include "game/services/job_kinds.hpp"
#include "game/services/mods.hpp"
#include "game/services/words.hpp"
#include "game/side/enemies/creature.hpp"
#include "tests/started.hpp"
#include <doctest/doctest.h>

namespace GameState {
namespace {
// Jobs that need a crew, an earlier job or a hunter level are passed over, so a new game can
// accept the result at once. FAIL ends the case, so the return after it is never reached.
std::string job_of(const char *type) { // the first of its kind that anybody may take
  for (auto &[id, def] : data("jobs")["jobs"].items())
    if (def("type", "") == type && !def.has("crew") && !def.has("after") && !def.has("hunter_level")) return id;
  FAIL("no such job");
  return "";
}
std::string board_of(const std::string &job) {
  for (auto &[board, jobs] : data("jobs")["boards"].items())
    if (jobs.has(job)) return board;
  FAIL("nobody posts it");
  return "";
}
// Records are searched by the id inside them, not by their key. A reference needs something
// lasting to refer to, so for a job that isn't held the whole collection comes back; the callers'
// default of -1 then keeps it apart from a held job with progress 0.
const Value &held(const std::string &job) {
  for (auto &[_, record] : active_jobs.items())
    if (record("id", "") == job) return record;
  return active_jobs;
}
} // namespace

TEST_CASE("a hunt counts only its own creatures, is told once, and pays") {
  Started s;
  std::string job = job_of("hunt"), board = board_of(job);
  const Value &def = job_def(job);
  int count = def("count", 0);
  auto offered = [&] {
    auto all = jobs_offered(board);
    return std::count(all.begin(), all.end(), job);
  };
  CHECK(offered() == 1);
  CHECK(accept_job(job, board));
  CHECK(!accept_job(job, board));
  CHECK(offered() == 0);
  job_event("hunt", Value::dict({{"creature", "nobody"}}));
  CHECK(held(job)("progress", -1) == 0);
  // An unready job pays 0 and stays held, since the hunt goes on with it below.
  CHECK(complete_job(job) == 0);
  // Two creatures too many: with a count of 5, seven fall, yet the text must stop at 5 / 5 and the
  // message must come only once.
  for (int i = 0; i < count + 2; i++) job_event("hunt", Value::dict({{"creature", def["creatures"].at(0)}}));
  CHECK(job_progress_text(held(job)) == format("%d / %d culled", {count, count}));
  REQUIRE(s.said.size() == 1);
  CHECK(s.said[0] == format("Job done: %s. Hand it in at %s.", {def("title", ""), location(board)("name", "")}));
  CHECK(complete_job(job) == def("reward", 0));
  CHECK(credits == def("reward", 0));
  CHECK(complete_job(job) == 0);
  // The flag compares as 1 or 0: a finished job is back on the board only if it is repeatable.
  CHECK(offered() == def("repeatable", false));
}

TEST_CASE("the hunt that finishes a list is posted last") { // it earns the title for all of them
  for (std::string last : {"gh_stilt_king", "ll_grandfather"}) {
    Started s;
    // High enough that the hunter level isn't what keeps the last hunt off the board.
    hunter_level = 99;
    std::string board = board_of(last), list = last.substr(0, 3);
    int others = 0;
    for (auto &[id, _] : data("jobs")["jobs"].items()) {
      // The prefix, such as "gh_", is compared before board_of is called, because that fails the
      // case for a job nobody posts.
      if (id == last || !begins(id, list) || board_of(id) != board) continue;
      // Asked anew before each of the others is finished, so the last hunt is shown to stay away
      // with none, one, two and three of them done.
      auto posted = jobs_offered(board);
      CHECK(std::count(posted.begin(), posted.end(), last) == 0);
      finished_jobs.set(id, 1);
      others++;
    }
    auto now = jobs_offered(board);
    CHECK(others == 4);
    CHECK(std::count(now.begin(), now.end(), last) == 1);
  }
}

TEST_CASE("a bounty holds in its own system") {
  Started s;
  std::string job = job_of("bounty");
  const Value &def = job_def(job);
  accept_job(job, "haven");
  Value kill = Value::dict({{"faction", def["faction"]}, {"enemy", def["enemy"]}});
  // The same kill is sent twice and only the system changes in between, so nothing else can make
  // the second one count.
  current_system = "elsewhere";
  job_event("kill", kill);
  CHECK(held(job)("progress", -1) == 0);
  current_system = def("system", "");
  job_event("kill", kill);
  CHECK(held(job)("progress", -1) == 1);
}

TEST_CASE("as many jobs as hands, and what was asked for is handed over") {
  Started s;
  std::string job = job_of("gather"), item = job_def(job)("item", "");
  int count = job_def(job)("count", 0);
  // Together with the gathering job these make three, which is the limit: "c" is refused until "a"
  // is given up.
  for (const char *other : {"a", "b"}) CHECK(accept_job(other, "haven"));
  CHECK(accept_job(job, "haven"));
  CHECK(!accept_job("c", "haven"));
  abandon_job("a");
  CHECK(accept_job("c", "haven"));
  items.set(item, count - 1);
  CHECK(!job_ready(held(job)));
  s.said.clear();
  // Each n is the amount to end up with, so add_item gets the difference, which is negative on the
  // way to 0. With a count of 5 he goes from 4 to 5, to 0 and to 6: done, undone and done again,
  // hence two messages. The short run lets the game notice each change. Handing over 5 then leaves
  // 1.
  for (int n : {count, 0, count + 1}) add_item(item, n - items(item, 0)), s.app.run(.1);
  CHECK(job_ready(held(job)));
  REQUIRE(s.said.size() == 2); // and again once he has found it anew
  CHECK(s.said[0] == format("Job done: %s. Hand it in at Haven.", {job_def(job)("title", "")}));
  complete_job(job);
  CHECK(items(item, 0) == 1);
}

TEST_CASE("a relic mod that a job promises is worth relics to whoever has it already") {
  Started s;
  accept_job("old_bellows", "quench_dock");
  // Given before the job is completed, so the promised mod would be his second and has to turn
  // into relics.
  give_mod("bellows", false);
  add_item("ember_gland", 8);
  int64_t had = relics;
  CHECK(complete_job("old_bellows") > 0);
  CHECK(relics > had);
}

TEST_CASE("a wanted beast is looked for in its own room until it falls") {
  Started s;
  std::string job;
  // There is no break, so the last wanted job in the data is the one used.
  for (auto &[id, def] : data("jobs")["jobs"].items())
    if (def("type", "") == "wanted") job = id;
  const Value &def = job_def(job);
  std::string beast = def("creature", "");
  accept_job(job, "haven");
  CHECK(wanted_here(beast) == "");
  current_level = def("level", "");
  CHECK(wanted_here(beast) == job);
  CHECK(wanted_here("nobody") == "");
  // He is still in the right room and still holds the job; only the beast's fall ends the search.
  wanted_down(job);
  CHECK(wanted_here(beast) == "");
  CHECK(job_progress_text(held(job)) == "Down");
  CHECK(complete_job(job) > 0);
}

TEST_CASE("of two trials for one room the easier runs, and a quick run does for both") {
  for (bool quick : {true, false}) {
    Started s;
    flags.set("has_ship", true);
    accept_job("vey_seconds", "haven");
    accept_job("three_in_eighteen", "haven");
    god_mode = true;
    s.enter("verdant_landing");
    for (int i = 0; i < 3; i++) {
      Creature *c = enemy.first();
      REQUIRE(c);
      c->take_hit({.at = c->pos, .damage = 400});
      // Three kills have two gaps between them: 1 second in all when quick, 12 when slow. The slow
      // run is enough for three_in_eighteen alone.
      s.app.run(quick ? .5 : 6);
    }
    CHECK(job_ready(held("three_in_eighteen")));
    CHECK(job_ready(held("vey_seconds")) == quick);
  }
}

TEST_CASE("a town thinks better of who works for it, and gives its friends one gift") {
  Started s;
  // space_location is set along with board because standing_discount is given no board and goes by
  // where he is.
  std::string job = job_of("delivery"), board = space_location = board_of(job);
  std::string other = data("jobs")["boards"][board].at(0)("");
  REQUIRE(other != job);
  CHECK(standing_name(board) == "Stranger");
  CHECK(standing_discount() == 0);
  for (bool again : {false, true})
    for (auto &[_, rank] : data("jobs")["standing"].items()) {
      CAPTURE(rank("name", ""));
      // One job short of the rank, all booked on another job of this board: if a rank needs 3,
      // other stands at 2 and completing job makes 3. This replaces the old tally, so the second
      // round climbs the same ranks again, now without gifts.
      finished_jobs = Value::dict({{other, rank("jobs", 0) - 1}});
      CHECK(standing_next(board) == 1);
      relics = 0;
      s.said.clear();
      accept_job(job, board);
      complete_job(job);
      CHECK(standing_name(board) == rank("name", ""));
      CHECK(standing_discount() == rank("discount", 0.));
      CHECK(relics == (again ? 0 : rank("relics", 0)));
      REQUIRE(!s.said.empty());
      CHECK(holds(s.said[0], ", and a gift of ") == (relics > 0));
    }
  double friends = standing_discount();
  // With no place to go by, the discount has to come from last_station.
  current_scene = SPACE_SCENE, space_location = "", last_station = board; // hailed on the way past
  CHECK(standing_discount() == friends);
  // 0 means that no higher rank is left.
  CHECK(standing_next(board) == 0);
}

TEST_CASE("who is sent to another star is told which one") {
  Started s;
  current_system = "redgate"; // where nothing is asked for, and nobody lives
  // Each job that isn't of a delivered kind must name the star of the board that posts it, since
  // he reads it from another system.
  for (auto &[board, posted] : data("jobs")["boards"].items())
    for (const std::string &job : posted.texts())
      if (!job_kind(job_def(job)).delivered)
        CHECK_MESSAGE(holds(job_asks(job_def(job), board), amid(system_name(location(board)("system", "")))), job);
  for (auto &[id, _] : data("galaxy")["systems"].items())
    for (auto &[_, place] : system(id)["locations"].items()) {
      // A place needs no hint if it requires nothing or stays hidden until the game is finished.
      // For the others, the text from lacking must name at least one star, whichever it is.
      bool told = !place.has("requires") || place("hidden_until", "") == "game_finished";
      for (auto &[_, star] : data("galaxy")["systems"].items())
        told |= holds(lacking(place).where, amid(star("name", "?")));
      CHECK_MESSAGE(told, place("name", ""));
    }
}
} // namespace GameState
