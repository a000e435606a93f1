// What everything that is carried and worn adds up to.
#include "game/services/surge.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
constexpr size_t ONE_TABLE = 10; // rows; more stand in two

// Reads a multiplier by its distance from 1: 1.25 gives +25%, 0.9 gives -10%, and whatever rounds
// to zero percent reads "normal".
std::string factor(double v) {
  int64_t percent = std::lround((v - 1) * 100);
  return percent ? format("%+d%%", {percent}) : "normal";
}
// Rounds before number() writes it, so 2.34 goes through 23 and comes out as 2.3.
std::string tenths(double v) { return number(std::round(10 * v) / 10); }

// How an effect is written; nothing where it changes nothing.
std::string times(double v) { return abs(v - 1) < 1e-5 ? "" : factor(v); }
// Takes a share, not a percentage: .15 reads 15%. Zero or less gives the empty text, which build()
// takes as a sign to leave the row out.
std::string percent(double v) { return v > 0 ? format("%d%%", {std::lround(100 * v)}) : ""; }
std::string more(double v) { return v > 0 ? "+" + percent(v) : ""; }
std::string amount(double v) { return v > 0 ? "+" + tenths(v) : ""; }
std::string seconds(double v) { return v > 0 ? amount(v) + " s" : ""; }

// The writer has to fit how an effect adds up: times for multipliers, which change nothing at 1,
// the others for sums, which change nothing at 0. The rows of the page follow this order.
constexpr struct {
  const char *effect, *label;
  std::string (*say)(double total);
} EFFECTS[] = {
  {"boss_damage_mult", "Damage to bosses", times},
  {"elite_damage", "Damage to champions and the wanted", more},
  {"charge_time_mult", "Charge time", times},
  {"special_cooldown_mult", "Special cooldown", times},
  {"damage_taken_mult", "Harm taken", times},
  {"invulnerable_mult", "Untouchable after a hit", times},
  {"run_speed_mult", "Run speed", times},
  {"jump_mult", "Jump height", times},
  {"dash_cooldown_mult", "Dash cooldown", times},
  {"loot_mult", "Loot", times},
  {"xp_mult", "Experience", times},
  {"orb_chance", "Health orbs", more},
  {"orb_heal", "Health orb mends", amount},
  {"magnet", "Loot pull", amount},
  {"keen_time", "Keen after a close call", seconds},
  {"shot_chain", "Shots chain to", amount},
  {"shot_bounces", "Shots bounce", amount},
  {"ignite", "Shots that burn", percent},
  {"execute", "Finish off creatures under", percent},
  {"fury_mult", "Fury for the Surge", times},
  {"surge_time", "Surge length", seconds},
};

void build(PageHost &p) {
  // These three stand even when nothing alters them, which is why damage goes through factor() and
  // not times().
  std::vector<Stat> all{{"Health", format("%d", {ground_max_health()})},
    {"Shot damage", factor(mod_value("damage_mult"))},
    {"Critical chance", format("%d%%", {std::lround(100 * mod_value("crit_chance"))})}};
  for (auto &e : EFFECTS)
    if (std::string said = e.say(mod_value(e.effect)); !said.empty()) all.push_back({e.label, said});
  if (surge_known()) all.push_back({"Surge art", surge_def().name});

  p.intro("What everything you carry and wear adds up to, right now.");
  if (all.size() <= ONE_TABLE) return p.table(all, 520);
  // The odd row goes left: 13 rows split into 7 and 6.
  auto half = all.begin() + long(all.size() + 1) / 2;
  // Both tables and the 16 handed to row() come to just this: 472 + 16 + 472 = 960.
  p.into->least.x = 960;
  p.row(
    [&] {
      p.table({all.begin(), half}, 472);
      p.table({half, all.end()}, 472);
    },
    16);
}
const Rows<PausePage> here{{"stats", "Suit", "suit", build, "inventory", 9, [] { return Link{"Stats"}; }}};
} // namespace
} // namespace GameState
