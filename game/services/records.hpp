// What hunts and activities have come to, for all who go by it: titles, townsfolk, the crew, the pages of the pause
// menu. An activity writes its own; what nobody else asks for stands in its file.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(Value, records, Value::dict(), CARRY); // how often things were done, by key, and the bests that follow
void note_count(const std::string &key);     // once more
void note_hit(double dealt);                 // "hit": the hardest
void note_run(int run);                      // "run": the longest of quick kills
void note_boss_time(const std::string &boss, double secs); // "boss": the quickest, by boss

// Of fights with bosses.
FIELD(int64_t, _hits_taken, 0, KEEP);         // blows that hurt; compared before and after
FIELD(Value, flawless, Value::dict(), CARRY); // beaten without being hit, id to true
FIELD(Value, swift, Value::dict(), CARRY);    // beaten soon, id to true

// Of this landing: {"kills", "xp", "credits", "relics", "best"}; empty in space.
FIELD(Value, _tally, Value::dict(), UNSAVED);

// Brought down, by kind or place, and how often.
FIELD(Value, apexes, Value::dict(), CARRY);
FIELD(Value, pales, Value::dict(), CARRY);
FIELD(Value, moonbeasts, Value::dict(), CARRY);
FIELD(Value, echoes, Value::dict(), PLAIN);
FIELD(Value, deep_echoes, Value::dict(), PLAIN); // boss to how often
int deep_echo_total();
FIELD(int64_t, quarries_taken, 0, CARRY);
FIELD(int64_t, grudges_settled, 0, CARRY);
FIELD(int64_t, nests_broken, 0, CARRY);
FIELD(int64_t, spoor_hunts, 0, CARRY);
FIELD(int64_t, revenant_wins, 0, CARRY);
FIELD(int64_t, unkept_wins, 0, CARRY);

// Found, dug up, caught and grown.
FIELD(int64_t, charts_dug, 0, PLAIN);
FIELD(int64_t, troves_broken, 0, PLAIN);
FIELD(int64_t, wisps_caught, 0, PLAIN);
FIELD(int64_t, fish_caught, 0, CARRY);
FIELD(Value, legends_landed, Value::dict(), CARRY); // legendary fish
FIELD(Value, garden_bloomed, Value::dict(), CARRY); // world to blooms from the greenhouse
constexpr int GARDEN_DYE_AT = 4, GARDEN_MOD_AT = 8;

// Won from other hunters, and in rings, pits and galleries.
FIELD(int64_t, rival_wins, 0, CARRY);
FIELD(int64_t, ashe_wins, 0, CARRY);
FIELD(int64_t, race_wins, 0, CARRY);
FIELD(int64_t, race_losses, 0, CARRY);
FIELD(bool, vey_beaten, false, CARRY);
FIELD(int64_t, vey_rematches, 0, CARRY);
FIELD(int64_t, moot_wins, 0, CARRY); // champions beaten
FIELD(int64_t, moot_bouts, 0, CARRY);
FIELD(int64_t, moot_clean, 0, CARRY);
FIELD(bool, grand_moot_won, false, CARRY);
constexpr int MOOT_LEVEL = 12, MOOT_TOP = 3;
FIELD(int64_t, provings_won, 0, CARRY);
FIELD(int64_t, pit_best, 0, CARRY); // wave
FIELD(int64_t, spar_wins, 0, CARRY);
constexpr int SPAR_TOP = 5;
FIELD(bool, spar_landing, false, LANDING);
FIELD(int64_t, gallery_best, 0, CARRY);
FIELD(int64_t, gallery_medal, 0, CARRY); // 3: gold
FIELD(int64_t, warden_wins, 0, CARRY);
FIELD(bool, warden_clean, false, CARRY);
FIELD(int64_t, familiar_kills, 0, CARRY);

// At the lodge.
FIELD(int64_t, lodge_stage, 0, CARRY); // parts rebuilt
FIELD(bool, watch_feasted, false, CARRY);
FIELD(int64_t, long_night_best, 0, CARRY); // lamps still lit
FIELD(int64_t, long_night_wins, 0, CARRY);
constexpr int LODGE_TOP = 5, LONG_NIGHT_LAMPS = 4;
FIELD(Value, fables_told, Value::dict(), CARRY);  // id to the world it was told for
FIELD(Value, fables_slain, Value::list(), CARRY); // ids
FIELD(int64_t, fable_rounds, 0, CARRY);           // how often they were told anew
FIELD(Value, hunt_worlds, Value::dict(), CARRY);  // where he has hunted: they are told for these
FIELD(bool, captain_freed, false, CARRY);
FIELD(bool, king_slain, false, CARRY);
FIELD(Value, kept_trophies, Value::list(), CARRY); // the wall's mounts, as of the last save

// Under way.
FIELD(Value, trades, Value::dict(), PLAIN);     // chain to steps done
FIELD(Value, pip_trip, Value::dict(), PLAIN);   // {"home", "left"}; empty while Pip is at the lodge
FIELD(Value, pip_spoils, Value::dict(), PLAIN); // {"home", "credits", "items", "relics"}, waiting to be handed over
FIELD(int64_t, pip_trips, 0, CARRY);            // hauls collected
constexpr int PIP_TOP = 5, PIP_HAULS = 3;       // ranks; hauls for one
int pip_rank();
FIELD(bool, pip_proven, false, CARRY);        // won the proving duel
FIELD(Value, cuttings, Value::dict(), CARRY); // world to blooms carried for the greenhouse
FIELD(Value, garden, Value::list(), CARRY);   // its beds, each {} or {"world", "grown"}
FIELD(int64_t, guest_seed, 0, KEEP);          // draws the guests and bouts of a landing
} // namespace GameState
