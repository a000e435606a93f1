// The rules of hunts, events and side activities, which everybody asks. Those that are not open yet stand here whole
// and answer that nothing is due; one that opens leaves its declaration and moves into a file of its own.
#pragma once
#include "game/services/game_state.hpp"

struct Cell;

namespace GameState {
FIELD(Value, peddler, Value::dict(),
  PLAIN); // the wandering peddler of this system: {"at": port location id, "stock": list of offers}
FIELD(std::string, blessing, "", PLAIN);    // the shrine blessing in force; cleared on landing and on leaving for space
FIELD(Value, echoes, Value::dict(), PLAIN); // boss echoes laid to rest, boss id to true
FIELD(Value, charts, Value::list(), PLAIN); // treasure charts held, each {"level", "x", "y"}
FIELD(int64_t, charts_dug, 0, PLAIN);       // treasure charts dug up
FIELD(int64_t, pit_best, 0, CARRY);         // best wave reached in the Pit
FIELD(int64_t, rival_wins, 0, CARRY);       // wins over the rival hunter (3 end the rivalry)
FIELD(Value, moonbeasts, Value::dict(), CARRY);  // Hunter's Moon beasts slain, location id to true
FIELD(std::string, hunters_moon, "", PLAIN);     // location under the Hunter's Moon in this system
FIELD(std::string, omen, "", PLAIN);             // omen rolled on the last jump
FIELD(std::string, omen_world, "", PLAIN);       // location where the omen holds
FIELD(int64_t, familiar_kills, 0, CARRY);        // kills made by familiars (familiar levels)
FIELD(bool, _shrine_landing, false, LANDING);    // a shrine was rolled on this landing
FIELD(int64_t, provings_won, 0, CARRY);          // proving grounds won
FIELD(bool, _proving_landing, false, LANDING);   // a proving ground was rolled on this landing
FIELD(bool, _glimmer_landing, false, LANDING);   // a glimmer was rolled on this landing
FIELD(bool, _cache_landing, false, LANDING);     // a cache was rolled on this landing
FIELD(std::string, meal, "", PLAIN);             // meal in force; it lasts one further landing
FIELD(bool, meal_fresh, false, PLAIN);           // the meal was eaten since the last landing and survives the next one
FIELD(Value, apexes, Value::dict(), CARRY);      // apex creatures brought down, creature id to true
FIELD(bool, _apex_landing, false, LANDING);      // an apex appeared on this landing
FIELD(Value, quarry, Value::dict(), PLAIN);      // this landing's quarry {"kind", "world", "got"}; empty when none
FIELD(int64_t, quarries_taken, 0, CARRY);        // quarries completed
FIELD(int64_t, lodge_stage, 0, CARRY);           // stages of the hunters' lodge rebuilt (0 to 5)
FIELD(Value, commissions, Value::list(), PLAIN); // open lodge commissions, each {"key", "base"}
FIELD(double, _commission_t, 0.0, KEEP);         // seconds until the next check of the commissions
FIELD(bool, _lodge_fed, false, LANDING);         // the lodge meal was taken on this landing
FIELD(Value, pales, Value::dict(), CARRY);       // pale creatures brought down, creature id to true
FIELD(int64_t, nests_broken, 0, CARRY);          // brood nests broken
FIELD(int64_t, _nests_landing, 0, LANDING);      // brood nests placed on this landing (a per-landing limit applies)
FIELD(int64_t, wisps_caught, 0, PLAIN);          // runwisps caught
FIELD(Value, links_walked, Value::dict(),
  PLAIN); // room links walked, key to true; the key is the room left, ">" and the room entered
FIELD(
  Value, _wisp, Value::dict(), LANDING); // the runwisp under way {"target", "left", "time", "steps"}; empty when none
FIELD(bool, _wisp_landing, false, LANDING);          // a runwisp was started on this landing
FIELD(Value, _wisp_ok, Value::dict(), KEEP);         // room id to whether a runwisp may pass through it (cache)
FIELD(int64_t, fish_caught, 0, CARRY);               // fish caught
FIELD(Value, legends_landed, Value::dict(), CARRY);  // legendary fish landed, fish id to true
FIELD(Value, deep_echoes, Value::dict(), PLAIN);     // boss id to deep echoes of it beaten
FIELD(Value, _deep_landing, Value::dict(), LANDING); // bosses whose deep echo appeared on this landing, id to true
FIELD(int64_t, wager_streak, 0, PLAIN);              // wagers won in a row (broken by a landing whose wager was lost)
FIELD(Value, _wager, Value::dict(), PLAIN); // this landing's wager {"id", "need", "got", "won", "hits", "long"}
FIELD(Value, _tally, Value::dict(), PLAIN); // this landing's tally {"kills", "xp", "credits", "relics", "best"}
FIELD(int64_t, _pit_wave, 0, KEEP);         // the Pit's current wave
FIELD(std::string, _pit_call, "", KEEP);    // the Pit's current call ("" or a call id such as "blood")
FIELD(Value, _trial, Value::dict(),
  KEEP); // the trial under way {"job", "level", "kills", "left", "failed"}; empty when none
FIELD(bool, _moon_told, false, KEEP);        // the Hunter's Moon was announced on foot in this system
FIELD(bool, _rival_landing, false, LANDING); // a rival hunter appeared on this landing
FIELD(int64_t, race_wins, 0, CARRY);         // races won
FIELD(int64_t, race_losses, 0, CARRY);       // races lost
FIELD(bool, vey_beaten, false, CARRY);       // the duellist Vey was beaten
FIELD(int64_t, vey_rematches, 0, CARRY);     // rematches won against Vey
FIELD(bool, _vey_landing, false, LANDING);   // Vey was met on this landing
FIELD(bool, _race_landing, false, LANDING);  // a race is on for this landing
FIELD(int64_t, _race_rooms, 0, LANDING);     // rooms walked on this landing toward the race
FIELD(bool, _race_out, false, LANDING);      // the race opponent has appeared on this landing
FIELD(int64_t, moot_wins, 0, CARRY);         // Moot champions beaten
FIELD(int64_t, moot_bouts, 0, CARRY);        // Moot bouts fought
FIELD(int64_t, moot_clean, 0, CARRY);        // Moot bouts won without being hit
FIELD(bool, _moot_landing, false, LANDING);  // the Moot crier was met on this landing
FIELD(int64_t, _friend, -1, LANDING);        // index of the Moot friend visiting on this landing; -1 none
FIELD(bool, _friend_out, false, KEEP);       // the Moot friend has appeared on this landing
FIELD(bool, grand_moot_won, false, CARRY);   // the grand Moot was won
FIELD(int64_t, _grand_left, 0, LANDING);     // bouts left in the grand Moot under way
FIELD(int64_t, ashe_wins, 0, CARRY);         // wins over the hunter Ashe
FIELD(bool, moonbeast_out, false, KEEP);     // the Hunter's Moon beast has appeared in this system
FIELD(int64_t, _fervor, 0, KEEP);            // fervor stacks
FIELD(double, _fervor_left, 0.0, KEEP);      // seconds until the fervor stacks lapse
FIELD(int64_t, guest_seed, 0, KEEP); // random number rolled on every landing that picks lodge guests and Moot opponents
FIELD(bool, _guest_gifted, false, LANDING);  // the lodge guest's gift was given on this landing
FIELD(Value, trades, Value::dict(), PLAIN);  // trade chain id to steps done
FIELD(Value, records, Value::dict(), CARRY); // counters and bests kept by the activities
FIELD(int64_t, troves_broken, 0, PLAIN);     // troves broken
FIELD(Value, grudge, Value::dict(),
  PLAIN); // the creature that downed the player and took credits {"kind", "world", "name", "rank", "purse"}
FIELD(int64_t, grudges_settled, 0, CARRY);         // grudges settled
FIELD(bool, grudge_out, false, LANDING);           // the grudge creature has appeared on this landing
FIELD(Value, kept_trophies, Value::list(), CARRY); // the lodge trophy wall's mounts, refreshed before every slot save
FIELD(int64_t, spar_wins, 0, CARRY);               // sparring wins
FIELD(bool, _spar_landing, false,
  LANDING); // a sparring bout was won on this landing (no second bout until the next landing)
FIELD(
  Value, pip_trip, Value::dict(), PLAIN); // the companion's hunting trip under way {"home", "left"}; empty when none
FIELD(Value, pip_spoils, Value::dict(),
  PLAIN); // spoils of a finished trip waiting to be handed over {"home", "credits", "items", "relics"}
FIELD(int64_t, pip_trips, 0, CARRY);                // hunting trips completed
FIELD(bool, pip_proven, false, CARRY);              // the young hunter's proving duel was won
FIELD(bool, _pip_landing, false, LANDING);          // the proving duel was offered on this landing
FIELD(int64_t, _pip_tries, 0, KEEP);                // times the proving duel was offered this run
FIELD(int64_t, spoor_hunts, 0, CARRY);              // spoor trails run to ground
FIELD(Value, _spoor, Value::dict(), LANDING);       // this landing's spoor trail {"target", "script", "name", "found"}
FIELD(bool, _spoor_landing, false, LANDING);        // a spoor trail was rolled on this landing
FIELD(int64_t, warden_wins, 0, CARRY);              // First Warden trials won
FIELD(bool, warden_clean, false, CARRY);            // a First Warden trial was won without being hit
FIELD(bool, _warden_landing, false, LANDING);       // the warden trial was offered on this landing
FIELD(bool, watch_feasted, false, CARRY);           // the watch's feast was held
FIELD(Value, cuttings, Value::dict(), CARRY);       // world id to bloom cuttings held for the greenhouse
FIELD(Value, garden, Value::list(), CARRY);         // the greenhouse beds, each {} or {"world", "grown"}
FIELD(Value, garden_bloomed, Value::dict(), CARRY); // world id to blooms harvested from the greenhouse
FIELD(bool, _bloom_landing, false, LANDING);        // a wild bloom was placed on this landing
FIELD(int64_t, gallery_best, 0, CARRY);             // best shooting-gallery score
FIELD(int64_t, gallery_medal, 0, CARRY);            // shooting-gallery medal reached, 0 to 3
FIELD(int64_t, revenant_wins, 0, CARRY);            // wins over the relic revenant
FIELD(bool, _revenant_landing, false, LANDING);     // the revenant appeared on this landing
FIELD(int64_t, _rhythm_ms, -100000, KEEP); // clock time in milliseconds of the last kill counted by the "rhythm" effect
FIELD(bool, captain_freed, false, CARRY);  // the captain's fable was ended
FIELD(bool, king_slain, false, CARRY);     // the fable king was slain
FIELD(Value, fables_told, Value::dict(), CARRY);  // fable id to the world it was told for
FIELD(Value, fables_slain, Value::list(), CARRY); // fable ids whose beast is slain
FIELD(int64_t, fable_rounds, 0, CARRY); // times the fables were told anew (each New Game+ after all were slain)
FIELD(
  Value, hunt_worlds, Value::dict(), CARRY); // worlds where a hunt took place, id to true (fables are told for them)
FIELD(int64_t, _fable_rooms, 0, LANDING);    // rooms walked on this landing toward the fable beast
FIELD(bool, _fable_out, false, LANDING);     // the fable beast has appeared on this landing
FIELD(int64_t, unkept_wins, 0, CARRY);       // wins over the Unkept
FIELD(int64_t, long_night_best, 0, CARRY);   // most lamps kept lit in a Long Night
FIELD(int64_t, long_night_wins, 0, CARRY);   // Long Nights kept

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
