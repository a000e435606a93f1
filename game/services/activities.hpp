// The rules of hunts, events and side activities, which everybody asks. Those that are not open yet stand here whole
// and answer that nothing is due; one that opens leaves its declaration and moves into a file of its own.
#pragma once
#include "game/services/game_state.hpp"

struct Cell;

namespace GameState {
bool moon_here(), omen_here(), omen_here_on(const std::string &location_id);
void note_link(const std::string &from, const std::string &to); // a way walked
void note_count(const std::string &key);                        // one more in the records
std::string door_shut(const std::string &target);               // why a room's door won't open, or ""
int fervor_max();                                               // so many stacks, and no more
void feat(const std::string &id);                               // one of Garrow's challenges is met
std::string pay_text(const Cost &pay);                          // "600 credits, 1 relic"
// An open cell of a room, over three of level rock and with room to stand about; {-1, -1} if there is none.
Cell _chart_spot(const std::string &level_id, Rng &rng);

// Hunter levels at which they open, and what it takes.
constexpr int ECHO_LEVEL = 10, DEEP_ECHO_LEVEL = 15, RACE_LEVEL = 10;
constexpr double RACE_CHANCE = .3;
constexpr int WAGER_LEVEL = 6, MOOT_LEVEL = 12;
constexpr int LODGE_TOP = 5, PIP_TOP = 5, MOOT_TOP = 3, LONG_NIGHT_LAMPS = 4, GARDEN_DYE_AT = 4, GARDEN_MOD_AT = 8;

#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"

// Landing cycle and chance rolls.
inline void _roll_quarry(const std::string &location_id) { quarry = Value::dict(); }
inline void _quarry_kill(const std::string &id) {}
inline bool apex_due(const std::string &id) { return false; }
inline void apex_down(const std::string &id) {}
inline bool pale_due() { return false; }
inline void pale_down(const std::string &id) {}
inline bool glimmer_due(const Value &level_meta) { return false; }
inline bool nest_due(const Value &level_meta) { return false; }
inline std::string cache_due(const Value &level_meta) { return ""; }
inline std::vector<std::string> meals_here(const std::string &place_id) { return {}; }
inline int meal_price(const std::string &id) { return 0; }
inline std::string eat_meal(const std::string &id) { return ""; }

// Shrine and blessings.
inline bool shrine_due(const Value &level_meta) { return false; }
inline std::vector<std::string> shrine_offer() { return {}; }
inline void take_blessing(const std::string &id) {}

// Proving ring.
inline bool proving_due(const Value &level_meta) { return false; }
inline Value proving_won(const std::string &trial = "endurance") { return {}; }

// Lodge rebuilding, hearth and commissions.
inline Value lodge_next() { return {}; }
inline std::string lodge_blocked() { return ""; }
inline std::string lodge_build() { return ""; }
inline std::string lodge_cost_text(const Value &stage) { return ""; }
inline std::string lodge_dish() { return ""; }
inline std::string lodge_feed() { return ""; }
inline int commission_count(const std::string &key) { return 0; }
inline int commission_progress(const Value &c) { return 0; }
inline bool commission_done(const Value &c) { return false; }
inline void fill_commissions() {}
inline std::string commission_text(const Value &c) { return ""; }
inline void tick_commissions(double delta) {}
inline std::string claim_commission(int i) { return ""; }

// Runwisp race.
inline std::string wisp_target(const std::string &from) { return ""; }
inline bool wisp_due(const std::string &level_id, const Value &level_meta) { return false; }
inline std::string wisp_start(const std::string &from) { return ""; }
inline bool wisp_running() { return false; }
inline std::string wisp_target_now() { return ""; }
inline std::string wisp_next(const std::string &from) { return ""; }
inline void tick_wisp(double delta) {}
inline Value wisp_arrived(const std::string &level_id) { return {}; }

// Fishing.
inline bool fishable(const std::string &look) { return false; }
inline std::string roll_bite(const std::string &water) { return ""; }
inline double bite_window(const std::string &catch_id) { return 0; }
inline std::string land_fish(const std::string &catch_id) { return ""; }

// Echoes, deep echoes and the night's heart.
inline bool echo_due(const std::string &boss_id) { return false; }
inline std::string echo_beaten(const std::string &boss_id) { return ""; }
inline bool deep_echo_due(const std::string &boss_id) { return false; }
inline int deep_echo_depth(const std::string &boss_id) { return 1; }
inline int deep_echo_total() { return 0; }
inline std::string deep_echo_beaten(const std::string &boss_id) { return ""; }
inline std::string night_heart_down() { return ""; }

// Wagers, kill styles and the landing debrief.
inline void roll_wager() {}
inline bool wager_open() { return false; }
inline std::string wager_text(const Value &w = {}) { return ""; }
inline void wager_kill(const std::vector<std::string> &styles) {}
inline std::vector<std::string> styles_mastered() { return {}; }
inline double style_fury(const std::vector<std::string> &styles) { return 1; }
inline void note_styles(const std::vector<std::string> &styles) {}
inline std::string landing_debrief() { return ""; }

// Treasure charts, floor spots and dig spots.
inline std::vector<std::string> _chart_rooms() { return {}; }
inline std::string new_chart() { return ""; }
inline std::string chart_clue(const Value &chart) { return ""; }
inline Value chart_here(const std::string &level_id) { return {}; }
inline std::vector<std::string> dig_chart(const Value &chart) { return {}; }

// Crowned bosses and the swift and flawless kills.
inline std::vector<std::string> boss_traits(const std::string &boss_id) { return {}; }
inline void crowned_boss_beaten(const std::vector<std::string> &traits) {}
inline void note_swift(const std::string &boss_id, double seconds) {}
inline void note_flawless(const std::string &boss_id, int hits_at) {}

// The Pit.
inline std::string pit_call_for(int n) { return ""; }
inline int pit_purse(int n) { return 0; }
inline std::string pit_prize(int n) { return ""; }
inline Value pit_next_prize() { return {}; }
inline std::string pit_prize_name(const std::string &prize) { return ""; }
inline std::string pit_cleared(int n) { return ""; }
inline Value pit_wave(int n) { return {}; }

// Timed trials.
inline std::string trial_here() { return ""; }
inline void tick_trial(double delta) {}
inline void _trial_kill() {}

// Familiar growth.
inline bool familiar_out() { return false; }
inline int familiar_level() { return 1; }
inline int familiar_next() { return 0; }
inline void _familiar_kill() {}

// The wandering peddler and the Hunter's Moon roll.
inline void roll_peddler(const std::string &system_id) { peddler = Value::dict(); }
inline bool peddler_here(const std::string &location_id) { return false; }
inline std::string peddler_item_name(const Value &entry) { return ""; }
inline std::string peddler_blocked(int i) { return ""; }
inline std::string peddler_buy(int i) { return ""; }
inline void roll_hunters_moon(const std::string &system_id) { hunters_moon = "", _moon_told = moonbeast_out = false; }

// Omens and the Hunter's Moon.
inline void roll_omen(const std::string &system_id) { omen = omen_world = ""; }
inline bool moonbeast_due() { return false; }
inline void moonbeast_down() {}

// Fervor and the records counters.
inline int fervor() { return 0; }
inline double fervor_time() { return 0; }
inline double fervor_frac() { return 0; }
inline void fervor_kill() {}
inline void tick_fervor(double delta) {}
inline void note_hit(double dealt) {}
inline void note_run(int run) {}
inline void note_boss_time(const std::string &boss_id, double seconds) {}

// Vey Sallow's races and duels.
inline bool race_due(const Value &level_meta, int count) { return false; }
inline bool race_duel_due() { return false; }
inline std::string race_line(const std::string &kind) { return ""; }
inline double race_every() { return 1.15; }
inline std::string race_over(int you, int her, bool fled = false) { return ""; }
inline std::string duel_line(const std::string &kind) { return ""; }
inline std::string vey_duel_won() { return ""; }
inline bool vey_rematch(const std::string &who) { return false; }
inline std::string vey_rematch_won() { return ""; }

// Rival hunters Kestrel Vane and Corvin Ashe.
inline bool rival_due() { return false; }
inline std::string rival_line(const std::string &kind) { return ""; }
inline void rival_beaten() {}
inline bool ashe_due() { return false; }
inline std::string ashe_line(const std::string &kind) { return ""; }
inline void ashe_beaten() {}

// The Moot, the Grand Moot and Moot friends.
inline int moot_next() { return -1; }
inline std::string moot_why() { return ""; }
inline Value moot_call(const std::string &who) { return {}; }
inline double moot_hp(int i) { return 0; }
inline std::string moot_line(int i, const std::string &kind) { return ""; }
inline std::string moot_won(int i, bool clean) { return ""; }
inline bool grand_moot_due() { return false; }
inline void roll_friend() {}
inline bool friend_due(const Value &level_meta, int count) { return false; }
inline std::string friend_line(int i, bool leaving) { return ""; }

// Townsfolk trade chains, wayfarers and lodge guests.
inline std::string trade_with(const std::string &who) { return ""; }
inline Value trade_items() { return {}; }
inline bool trade_done(const std::string &id) { return false; }
inline std::string wayfarer_after(const std::string &who) { return ""; }
inline std::vector<std::string> lodge_guests_due() { return {}; }

// Grudges.
inline void note_grudge(const std::string &kind) {}
inline bool grudge_here(const std::string &kind) { return false; }
inline std::string grudge_title() { return ""; }
inline int grudge_settled() { return 0; }

// Spoor trails and bait.
inline bool spoor_due(const std::string &level_id, const Value &level_meta) { return false; }
inline std::string spoor_start(const std::string &from, const std::string &script_path, const std::string &beast) {
  return "";
}
inline bool spoor_running() { return false; }
inline std::string spoor_target() { return ""; }
inline std::string spoor_next(const std::string &from) { return ""; }
inline std::string spoor_done(const std::string &creature_id) { return ""; }
inline bool bait_due(const Value &level_meta) { return false; }
inline std::string bait_done(const std::string &creature_id) { return ""; }

// Hunt notes.
inline std::vector<std::string> hunt_notes() { return {}; }

// Garrow's fables, the watch log and the cellar door.
inline Value fable_def(const std::string &id) { return {}; }
inline void note_hunt_world(const std::string &world) {}
inline Value fable_active() { return {}; }
inline Value fable_next() { return {}; }
inline std::string fable_tell(const std::string &speaker) { return ""; }
inline bool fable_due(const std::string &level_id, const Value &level_meta) { return false; }
inline std::string fable_slain(const std::string &id) { return ""; }
inline void retell_fables() {}
inline std::string fable_line() { return ""; }
inline std::vector<std::string> watch_pages() { return {}; }
inline bool cellar_open() { return false; }

// The Long Night.
inline std::string long_night_done(int lit, int downed, const std::string &weather) { return ""; }

// Greenhouse garden and wild blooms.
inline bool bloom_due(const Value &level_meta) { return false; }
inline std::string bloom_name(const std::string &world) { return ""; }
inline Color bloom_color(const std::string &world) { return {}; }
inline void take_cutting(const std::string &world) {}
inline Value _garden_bed(int i) { return {}; }
inline std::string garden_plant(int i) { return ""; }
inline void garden_tick() {}
inline bool garden_ready(int i) { return false; }
inline std::string garden_pick(int i) { return ""; }

// Shooting gallery.
inline std::string gallery_done(int score) { return ""; }

// Pip's hunts and proving.
inline int pip_rank() { return 1; }
inline std::vector<std::string> pip_places() { return {}; }
inline std::string pip_send(const std::string &home) { return ""; }
inline void pip_tick() {}
inline std::string pip_line() { return ""; }
inline std::string pip_spoils_text() { return ""; }
inline std::string pip_claim() { return ""; }
inline bool pip_proving(const std::string &who) { return false; }
inline std::string pip_proving_line() { return ""; }
inline std::string pip_proving_won(bool clean) { return ""; }

// The First Warden's trial.
inline std::string warden_line(const std::string &kind) { return ""; }
inline std::string warden_blocked() { return ""; }
inline std::string warden_won(bool clean) { return ""; }

// Haven news and the watch's feast.
inline std::string haven_news() { return ""; }
inline bool watch_feast_due() { return false; }
inline void watch_feast() {}

// The Relic Revenant, dread champions and kill rhythm.
inline bool revenant_due() { return false; }
inline void revenant_beaten() {}
inline double dread_chance() { return 0; }
inline void rhythm_kill() {}

// The trophy wall's mounts, kept with every save.
inline Value mounts() { return kept_trophies; }
#pragma GCC diagnostic pop
} // namespace GameState
