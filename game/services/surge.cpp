// The surge: the fury gem, and what burns when it is full.
#include "game/services/surge.hpp"
#include "game/services/audio.hpp"
#include "game/services/news.hpp"
#include "game/services/records.hpp"
#include "game/services/words.hpp"
#include "game/side/player/player.hpp"

namespace GameState {
// Fury fills a gem from 0 to 1; when it is full, start_surge() empties it and starts a clock, and
// while that clock runs the chosen art's effects join the modifier sums. add_fury() and
// spend_fury() work on the gem, surge_kill() and tick_surge() on the clock. While surging() holds,
// no fury is gained and costs are waived. Uses are counted for each art and set its rank.
constexpr double SURGE_MAX = 10; // seconds, the most that kills make of it
// For each rank above the first: rank 3 burns 1 + .15 * 2 = 1.3 times as long and multiplies
// damage by 1.1.
constexpr double SURGE_RANK_TIME = .15, SURGE_RANK_DAMAGE = .05;

// The first art is what surge_def() falls back on. The ids "aegis" and "bloodrush" are also
// compared as text below, so a new id must be changed there too.
const SurgeArt SURGE_ARTS[7] = {
  {"burst", "Razer Burst", SURGE_LEVEL,
    "A ring of force hurts and throws back everything close and blows their shots away. Then: shots 35% harder, guns "
    "faster, run quicker.",
    {{"damage_mult", 1.35}, {"run_speed_mult", 1.12}}},
  {"storm", "Stormcall", 8,
    "Lightning leaps between up to eight creatures in sight. Then: every shot jumps to another creature, and hits 20% "
    "harder.",
    {{"damage_mult", 1.2}, {"shot_chain", 1}}},
  {"aegis", "Aegis", 12,
    "Mends a point of health. Then: blows glance off you while it burns, and shots hit 15% harder.",
    {{"damage_mult", 1.15}, {"run_speed_mult", 1.08}}},
  {"bloodrush", "Bloodrush", 16, "No burst. Then: shots 60% harder, and every kill mends a point of health.",
    {{"damage_mult", 1.6}}},
  {"eclipse", "Eclipse", 20,
    "A dark ring dazes every creature in sight. Then: every kill bursts into four shots that fly on, and shots hit 25% "
    "harder.",
    {{"damage_mult", 1.25}}},
  {"wildhunt", "Wild Hunt", 24,
    "Six hunting lights run down creatures in sight, each three shots' worth. Then: shots seek a little and hit 20% "
    "harder.",
    {{"damage_mult", 1.2}, {"shot_homing", 2}}},
  {"hearthfire", "Hearthfire", 30,
    "Three embers wheel round you while it burns, scorching and setting alight whatever they touch. Then: shots hit "
    "20% harder, and you run a little quicker.",
    {{"damage_mult", 1.2}, {"run_speed_mult", 1.06}}},
};

bool surge_known() { return hunter_level >= SURGE_LEVEL; }
bool surging() { return _surge_left > 0; }
bool surge_ready() { return surge_known() && _fury >= 1 && !surging(); }
double fury_frac() { return _fury; }
double surge_left() { return _surge_left; }

std::vector<std::string> surge_arts_known() {
  std::vector<std::string> known;
  for (const SurgeArt &art : SURGE_ARTS)
    if (art.level <= hunter_level) known.push_back(art.id);
  return known;
}
const SurgeArt &surge_def() {
  const SurgeArt *art = by_id(SURGE_ARTS, surge_art);
  return art ? *art : SURGE_ARTS[0];
}
bool pick_surge_art(const std::string &id) {
  const SurgeArt *art = by_id(SURGE_ARTS, id);
  // The effects are read from the chosen art at each sum, so a change during a surge would swap
  // them halfway.
  if (!art || art->level > hunter_level || surging()) return false;
  surge_art = id;
  return true;
}
int surge_rank(const std::string &id) { return 1 + reached(surge_uses(id, 0), SURGE_PRACTICE); }
bool surge_guard() { return surging() && surge_art == "aegis"; }

void add_fury(double amount) {
  if (!surge_known() || surging() || _fury >= 1) return;
  // At .09 a kill and a multiplier of 1, eleven kills make .99 and the twelfth is cut to 1.
  _fury = min(1, _fury + amount * mod_value("fury_mult"));
  if (_fury >= 1) Audio::play("shield_up", -6, 1.3);
}
bool spend_fury(double cost) {
  if (surging()) return true;
  // The margin forgives rounding: .2995 still pays a cost of .3, and max() then stops at zero.
  if (_fury + .001 < cost) return false;
  _fury = max(0, _fury - cost);
  return true;
}

bool start_surge() {
  if (!surge_ready()) return false;
  const SurgeArt &art = surge_def();
  int rank = surge_rank(art.id);
  note_count("surges");
  _fury = 0;
  // Extra seconds count before the rank factor: one more at rank 2 gives 7 * 1.15 = 8.05.
  _surge_left = (SURGE_TIME + mod_value("surge_time")) * (1 + SURGE_RANK_TIME * (rank - 1));
  surge_uses.set(art.id, surge_uses(art.id, 0) + 1 + int(mod_value("surge_practice")));
  if (int now = surge_rank(art.id); now > rank)
    toast_later(format("%s rises to rank %s: it burns longer and hits harder.", {art.name, roman(now)}), 1.2);
  return true;
}
void surge_kill() {
  if (!surging()) return;
  // The cap turns 9.8 seconds into 10, but the outer max() keeps a surge that is already longer:
  // 11 stays 11.
  _surge_left = max(_surge_left, min(SURGE_MAX, _surge_left + .5 + .1 * mod_value("surge_time")));
  if (Player *p = player(); p && surge_art == "bloodrush" && p->health < p->max_health) p->heal(1);
}
void tick_surge(double delta) { _surge_left = max(0, _surge_left - delta); }

const Rows<Source> here{{"surge", 18, true, [](Sum &sum) {
                           if (!surging()) return;
                           sum.add(surge_def().effects);
                           // Rank raises damage alone; without this test it would scale run speed
                           // as well.
                           if (sum.key == "damage_mult")
                             sum.times(1 + SURGE_RANK_DAMAGE * (surge_rank(surge_def().id) - 1));
                         }}};
const Rows<EffectKey> effects{{"fury_mult", "attack"}, {"surge_practice"}, {"surge_time", "attack"}};
} // namespace GameState
