// The hunter's own progress: levels, surge and arts, honours, boons, vows, discoveries, titles, Garrow's challenges.
// What can be refused answers the reason, "" when it is done.
#pragma once
#include "game/services/game_state.hpp"

namespace GameState {
FIELD(int64_t, hunter_xp, 0, CARRY);            // toward the next level
FIELD(int64_t, rested, 0, PLAIN);               // so much further experience counts double
FIELD(Value, attuned, Value::dict(), CARRY);    // path id to steps taken
FIELD(Value, honours, Value::dict(), CARRY);    // id to points spent
FIELD(Value, boons, Value::list(), CARRY);      // taken, by id
FIELD(Value, boon_offer, Value::list(), CARRY); // ids to choose from
FIELD(Value, vows, Value::list(), CARRY);       // sworn, by id

FIELD(std::string, surge_art, "burst", CARRY);    // the chosen one
FIELD(Value, surge_uses, Value::dict(), CARRY);   // id to uses
FIELD(Value, art_uses, Value::dict(), CARRY);     // id to uses
FIELD(double, _fury, 0.0, PLAIN);                 // 0 to 1, then it can burn
FIELD(double, _surge_left, 0.0, PLAIN);           // seconds
FIELD(Value, weaves_found, Value::dict(), CARRY); // key to true

FIELD(int64_t, _hits_taken, 0, KEEP);         // blows that hurt; compared before and after
FIELD(double, _keen, 0.0, KEEP);              // seconds in which every hit is critical
FIELD(Value, flawless, Value::dict(), CARRY); // bosses beaten without being hit, id to true
FIELD(Value, swift, Value::dict(), CARRY);    // bosses beaten soon, id to true

FIELD(Value, rooms_seen, Value::dict(), PLAIN);  // id to true
FIELD(std::string, title, "", CARRY);            // the one worn
FIELD(Value, titles_seen, Value::dict(), CARRY); // id to true: looked at or announced
FIELD(std::string, scarf_dye, "", CARRY);        // the one worn; "": the suit's own colour
FIELD(Value, dyes_seen, Value::dict(), CARRY);   // id to true
FIELD(Value, feats, Value::dict(), CARRY);       // id to true

// Hunter levels. Each past the first gives a point: for an attunement while steps are left, then for an honour.
struct HunterRank {
  const char *name;
  int level;
  Color metal; // of the suit's pauldron; transparent for none
};
constexpr HunterRank HUNTER_RANKS[] = {{"", 1, "#00000000"}, {"Bronze", 8, "#c8884a"}, {"Cobalt", 16, "#4a86f0"},
  {"Starmetal", 24, "#c890ff"}, {"Sunmetal", 32, "#ffcc4a"}, {"Voidsteel", 45, "#8a9ec8"}, {"Rimefire", 60, "#7fffd4"},
  {"Emberheart", 75, "#ff6a3a"}, {"Skarnforged", 90, "#c058ff"}, {"Ymirbone", 99, "#f4f0e8"}};
constexpr int SURTR_LEVEL = 99;
const HunterRank &hunter_rank();
int64_t xp_to_next();
double kill_xp_mult(const std::string &id); // a kind killed often teaches less
void gain_xp(int64_t amount);
int danger(); // of this world
double danger_hp_mult(), danger_xp_mult();
int danger_hit(); // points that each blow costs more

// The surge: fighting fills the gem with fury, a full one burns for some seconds. The arts are paid from it too.
struct SurgeArt {
  const char *id, *name;
  int level;
  const char *good;
  Effects effects; // while it burns
};
extern const SurgeArt SURGE_ARTS[7];
constexpr int SURGE_LEVEL = 3;
constexpr double SURGE_TIME = 6;                                       // seconds that it burns at first
constexpr double SURGE_KILL = .09, SURGE_HIT = .012, SURGE_HURT = .08; // fury for a kill, a hit landed, a blow taken
constexpr double KEEN_TIME = 1.5; // seconds after a close call in which every shot is critical
constexpr double SURGE_RATE = .6; // on the special's cooldown while it burns
bool surge_known(), surge_ready(), surging();
std::vector<std::string> surge_arts_known();
constexpr int SURGE_PRACTICE[] = {12, 30}; // uses for ranks II and III
const SurgeArt &surge_def();               // the chosen one
int surge_rank(const std::string &id);
bool surge_guard(); // blows glance off
double fury_frac(), surge_left();
bool pick_surge_art(const std::string &id), start_surge();
void add_fury(double amount);
bool spend_fury(double cost); // free while the surge burns
void surge_kill(), tick_surge(double delta);

// Hunter's arts: a motion of the stick, then fire. Mastered, and with its challenge met, an art is grand.
struct HunterArt {
  const char *id, *name;
  int level;
  const char *motion; // a letter each: Forward, Back, Down, Up
  double cost;        // of the gem
  const char *good, *flourish;
  const char *feat;
  int feat_hits = 0; // creatures that one cast has to strike for it; 0: somebody else sees the deed
};
extern const HunterArt HUNTER_ARTS[10];
constexpr Color ART_TINT = "#ffb040"; // of news about arts and surges
std::vector<std::string> hunter_arts_known();
constexpr int ART_PRACTICE[] = {15, 40};     // uses for ranks II and III
std::string art_keys(const std::string &id); // "Down, Forward, then fire"
int art_rank(const std::string &id);
double art_cost(const std::string &id), art_power(const std::string &id);
bool art_grand(const std::string &id);
int arts_grand();
int64_t new_cast(); // its number, for all shots of the cast
void art_struck(const std::string &art, int64_t cast, uint64_t creature);
void note_art(const std::string &id);
void _grand_toast(const std::string &id);

// A different art straight after another is a weave; some pairs have names.
struct Weave {
  const char *id, *name, *good; // id: the first art, ">", the second
};
extern const Weave NAMED_WEAVES[9];
void weave_art(), named_weave(const std::string &id);

// Honours.
constexpr int HONOUR_CAP = 10;
struct Honour {
  const char *id, *name, *good, *key;
  double per; // each point's share
  int cap = HONOUR_CAP;
  bool deep = false; // opens when the others are full
};
constexpr Honour HONOURS[] = {
  {"edge", "Edge", "shots 1% harder", "damage_mult", .01},
  {"fortune", "Plunder", "loot 1.5% more often", "loot_mult", .015},
  {"insight", "Insight", "1.5% more experience", "xp_mult", .015},
  {"ferocity", "Ferocity", "fury fills 2% faster", "fury_mult", .02},
  {"bulwark", "Bulwark", "blows take 1% less", "damage_taken_mult", -.01, 17, true},
  {"slayer", "Slayer", "bosses take 1.5% more", "boss_damage_mult", .015, 17, true},
};
int64_t honour_points();
int honour_cap(const std::string &id);
bool honour_open(const std::string &id), honour_room();
std::string take_honour(const std::string &id);

// Attunements: paths of steps, bought one after another.
int64_t attune_total(), attune_spent(), attune_points();
const Value &attune_step(const std::string &path_id); // the next; empty at the end
std::string attune(const std::string &path_id);
void unattune();

constexpr Color BOND_TINT = "#7fe0d0";
// Boons, one every few levels out of three, and the bonds that open to who holds the right ones.
const Value &boon_def(const std::string &id);
bool is_bond(const std::string &id);
std::vector<std::string> bonds_open();
int64_t boon_every(), boons_due();
void _roll_boons();
std::string take_boon(const std::string &id);

// Vows: handicaps that pay when a boss falls under them.
const Value &vow_def(const std::string &id);
bool vows_open();
void toggle_vow(const std::string &id);
int vow_count(const std::string &id), vow_oath_at();           // different bosses; how many of them give the oath's mod
void note_vows(const std::string &boss_id, const Value &held); // held: `vows` at the boss's first wound

// Discovery: "room" "world" "secret" "log" "relic" "tank" "job".
int64_t discover_xp(const std::string &kind);
void discover(const std::string &kind);
constexpr double GILDED_CHANCE = .03;
int troves_for(const std::string &room_id, const Value &room_meta);
std::vector<std::string> trove_loot(bool gilded = false); // kinds of pickup
double trove_relic_chance();
void _seed_rooms_seen(); // for saves that lack it
int64_t creatures_beaten();
std::string hunt_tally();

// Titles, of which one is worn, and dyes for the scarf.
struct Title {
  const char *id, *name, *how, *good;
  When earned;
  Effects effects;
};
extern const Title TITLES[43];
bool title_earned(const std::string &id);
std::vector<std::string> titles_earned();
std::string title_name(); // of the one worn, or ""
void wear_title(const std::string &id);
void _title_watch();
struct Dye {
  const char *id, *name;
  Color color;
  const char *how; // "" for those that come with the suit
  When earned;
};
extern const Dye DYES[21];
bool dye_earned(const std::string &id);
std::vector<std::string> dyes_earned();
Color scarf(); // transparent: the suit's own colour
void wear_dye(const std::string &id);
void check_dyes();

// Old Garrow: a spar on each landing, and thirty challenges.
constexpr int SPAR_TOP = 5;
std::string spar_line(const std::string &kind); // "meet" or "beaten"
std::string spar_blocked(), spar_won();
struct Feat {
  const char *id, *name, *say;
  int credits, relics;
};
extern const Feat FEATS[30];
void feat(const std::string &id); // one of them is met
} // namespace GameState
