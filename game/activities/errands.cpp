// Jobs that somebody else could have done: things to be found, and things to be taken elsewhere.
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/items.hpp"
#include "game/services/job_kinds.hpp"
#include "game/services/words.hpp"

namespace GameState {
// An id that the shop's items don't know, or a job without an item, comes out as "?" and not as a
// blank in the sentence.
static std::string item_name(const Value &def) { return shop_entry("items", def("item", ""))("name", "?"); }

// Who most often carries it, of those that one can get to.
static const Value &carrier(const std::string &item) {
  // Returned by reference when nothing within reach carries the item, so it has to outlive the
  // call. source() gives a default for whatever it reads from it.
  static const Value NOBODY;
  const Value *best = &NOBODY;
  double most = 0;
  for (auto &[_, beast] : data("bestiary")["creatures"].items()) {
    // Loot may be listed under the bare id or with "reagent:" before it. The better of the two
    // counts: .1 and .3 make .3.
    double chance = max(beast["loot"](item, 0.), beast["loot"]("reagent:" + item, 0.));
    // Since the best starts at 0 and must be beaten outright, a beast that doesn't drop the item
    // can't win, and of two equal ones the first stays.
    if (chance > most && within_reach(beast("home", ""))) best = &beast, most = chance;
  }
  return *best;
}
// Ore is hewn. Whoever waited for a beast to drop some could hunt all day.
static std::string source(const std::string &item) {
  // The beast's sentence is made first, as both answers below end with it.
  const Value &beast = carrier(item);
  std::string like =
    format("like the %s on %s%s.", {beast("name", "?"), amid(beast("home", "?")), in_its_system(beast("home", ""))});
  return item != "keelstone"
    ? "Beasts carry it, " + like
    : format("Blue seams in the rock hold it, on Underhew%s. Now and then a beast carries some, %s",
        {in_its_system("Underhew"), like});
}

// For salvage and gathering, what is asked and what is taken both come from job_count(def), so the
// text and the price can't drift apart. A delivery has no cost to take: it is marked as delivered
// instead.
static const Rows<JobKind> here{
  {.key = "salvage",
    .icon = "salvage",
    .asks =
      [](const Value &def) {
        return format("%d asked: salvage, out of beaten ships and broken asteroids.", {job_count(def)});
      },
    .told = [](const Value &def, int64_t have) { return job_so_far(def, have, "salvage"); },
    .takes =
      [](const Value &def) {
        return Cost{{"scrap", job_count(def)}};
      }},
  {.key = "gather",
    .icon = "salvage",
    .asks =
      [](const Value &def) {
        return format("%d asked: %s. %s", {job_count(def), item_name(def), source(def("item", ""))});
      },
    .told = [](const Value &def, int64_t have) { return job_so_far(def, have, item_name(def)); },
    .takes =
      [](const Value &def) {
        return Cost{{def("item", ""), job_count(def)}};
      }},
  {.key = "delivery",
    .icon = "delivery",
    .asks =
      [](const Value &def) {
        Value to = location(def("destination", ""));
        return format("For %s, %s. It's handed over as soon as you hail them.",
          {amid(to("name", "?")), amid(system_name(to("system", "")))});
      },
    .told = [](const Value &def,
              int64_t) { return "Deliver to " + amid(location(def("destination", ""))("name", "?")); },
    .delivered = true},
};
static const Rows<DataKey> keys{
  {"job.item", "$item: to gather"},
  {"job.destination", "$place: of a delivery"},
};
} // namespace GameState
