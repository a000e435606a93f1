// What is learnt of creatures: by bringing them down, by what hurts them; and what the notes are worth.
#include "game/services/bestiary.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/jobs.hpp"
#include "game/services/mods.hpp"
#include "game/services/news.hpp"
#include "game/services/records.hpp"
#include "game/services/suit_weapons.hpp"

namespace GameState {
// Marks the pages already paid for: sell_notes() sets an entry and notes_for_sale() skips it, so a
// creature's notes bring credits once.
FIELD(Value, notes_sold, Value::dict(), CARRY); // creature id to true
// Single facts learnt apart from kills. knows_element() takes either this or study, so an entry
// here counts even for a kind with no kills.
FIELD(Value, weak_known, Value::dict(), CARRY); // creature id to {"weak", "resist"}
// A floor under insight(): the level reached at a kill is written down, so a threshold that rises
// later, as when a mod comes off, doesn't take it back.
FIELD(Value, learnt, Value::dict(), CARRY);     // creature id to 1, studied, or 2, mastered: for good

static const Value &rules() { return data("bestiary"); }
static bool is_boss(const std::string &id) { return creature(id)("boss", false); }

const Value &creature(const std::string &id) { return rules()["creatures"][id]; }
// Rounds up, at least 1, so that nobody has studied a kind at zero kills. With 10 kills and a
// multiplier of .75 the product 7.5 gives 8. The 1e-6 keeps a product that floating point leaves a
// hair above 7 from becoming 8.
int study_kills() { return max(1, int(std::ceil(rules()("study_kills", 10) * mod_value("study_kills_mult") - 1e-6))); }
int master_kills() { return study_kills() * rules()("master_kills_mult", 3); }
// 0 for unknown, 1 for studied, 2 for mastered: the higher of the stored level and what the kills
// are worth now. With thresholds of 10 and 30, 12 kills give 1, but a stored 2 stays 2. Bosses
// stop at 0, so studied() and study_mult() never reward them.
static int insight(const std::string &id) {
  if (!creature(id) || is_boss(id)) return 0;
  int kills = bestiary(id, 0);
  return max(learnt(id, 0), kills >= master_kills() ? 2 : kills >= study_kills() ? 1 : 0);
}
bool studied(const std::string &id) { return insight(id) >= 1; }
bool mastered(const std::string &id) { return insight(id) >= 2; }

static double study_bonus() { return rules()("study_bonus", .15); }
// The bonuses add up and don't multiply: by the fallback values a studied kind takes 1.15 and a
// mastered one 1 + .15 + .1 = 1.25.
double study_mult(const std::string &id) {
  if (!studied(id)) return 1;
  return 1 + study_bonus() + (mastered(id) ? rules()("master_bonus", .1) : 0);
}

void note_loot(const std::string &id, const std::string &kind) { bestiary_loot.edit(id).set(kind, true); }

// n counts this kill too; knew and knows are the levels before and after it. The first kill is
// tested first, so it is told as a new entry even where one kill is enough to study the kind.
static void tell_kill(const std::string &id, int n, int knew, int knows) {
  bool boss = is_boss(id);
  // Only the first kill of a boss that brings the count to exactly SKARNMAKER_BOSSES tells this;
  // killing the same boss again doesn't repeat it.
  if (boss && n == 1 && bosses_beaten() == SKARNMAKER_BOSSES && !ground_weapons.has("skarnmaker"))
    toast(format("%d great beasts down. A shipyard could forge you something out of what they left: the Skarnmaker",
            {SKARNMAKER_BOSSES}),
      true, "#c8a8ff");
  std::string name = creature(id)("name", id);
  if (n == 1)
    toast("Bestiary: " + name);
  else if (knows == knew)
    return;
  else if (knows == 2)
    toast(format("Mastered the %s: your shots hit them harder still, they give up more loot, and the bestiary has a "
                 "hunter's note",
      {lower(name)}));
  else
    toast(format("Studied the %s: your shots hit them %d%% harder", {lower(name), std::lround(study_bonus() * 100)}));
}
// An unknown id changes nothing. Otherwise the order matters: `knew` is read before learnt is
// written, and the kills are stored before insight(), which reads them back.
void record_kill(const std::string &id) {
  const Value &kind = creature(id);
  if (!kind) return;
  if (_tally.size()) _tally.set("kills", _tally("kills", 0) + 1);
  // `knew` comes from learnt, not from insight(). If a mod lowers the threshold from 10 to 8 while
  // 8 kills stand, the ninth kill still finds 0 here and 1 below, and the player is told.
  int n = bestiary(id, 0) + 1, knew = learnt(id, 0);
  bestiary.set(id, n);
  int knows = insight(id);
  if (knows) learnt.set(id, knows);
  _weapon_kill();
  _mod_kill();
  job_event("hunt", Value::dict({{"creature", id}}));
  tell_kill(id, n, knew, knows);
  // Not only when this kill made it studied: a mod that makes studying quicker may have done so before.
  if (studied(id)) _check_region_mark(kind("home", ""));
}

// Elements.

std::string shot_element(const std::string &effect, const std::string &weapon_id, bool from_player) {
  // The effect of a shot outranks its weapon: a freezing shot from a weapon of fire counts as ice.
  if (effect == "burn") return "fire";
  if (effect == "freeze") return "ice";
  if (effect == "slash") return "blade";
  if (weapon_id.empty()) return "";
  std::string own = data("ground_weapons")[weapon_id]("element", "");
  // Oils only fill in for a weapon without an element of its own, and only for the player. The
  // first in the order of ELEMENT_NAMES wins: with fire and ice both infused it is fire.
  if (own.empty() && from_player)
    for (const Element &e : ELEMENT_NAMES) // oils
      if (mod_value(std::string("infuse_") + e.id) > 0) return e.id;
  return own;
}
double element_mult(const std::string &id, const std::string &element) {
  const Value &kind = creature(id);
  // The empty element must be caught first, for a kind without a weakness reads as "" and would
  // match it. Weakness is tested before resistance.
  return element.empty()            ? 1
    : element == kind("weak", "")   ? rules()("weak_mult", 1.5)
    : element == kind("resist", "") ? rules()("resist_mult", .5)
                                    : 1;
}
// Looks at weak_known alone, so for a kind known by study this still answers true once.
bool learn_element(const std::string &id, const std::string &what) {
  if (weak_known[id].has(what)) return false;
  weak_known.edit(id).set(what, true);
  return true;
}
// Bosses can't be studied, so a single kill tells all about them.
bool knows_element(const std::string &id, const std::string &what) {
  return weak_known[id].has(what) || (is_boss(id) ? bestiary(id, 0) > 0 : studied(id));
}

// Region marks.

std::string region_mark(const std::string &home) {
  // The first mod of this region in the order of the data. has() keeps mods without a region from
  // matching an empty home.
  for (auto &[id, mod] : data("mods")["mods"].items())
    if (mod.has("region") && mod("region", "") == home) return id;
  return "";
}
// Bosses don't count. `any` keeps a home without ordinary creatures from passing as studied just
// because nothing failed the test.
bool region_studied(const std::string &home) {
  bool any = false;
  for (auto &[id, kind] : rules()["creatures"].items()) {
    if (kind("boss", false) || kind("home", "") != home) continue;
    if (!studied(id)) return false;
    any = true;
  }
  return any;
}
// Runs after kills, so the short tests come first and the walk over all creatures last. An owned
// mark ends it before anything is given again.
void _check_region_mark(const std::string &home) {
  std::string mark = region_mark(home);
  if (mark.empty() || mods_owned.has(mark) || !region_studied(home)) return;
  give_mod(mark, false);
  toast(format("You know every creature of %s: the %s (a relic mod)", {home, mod_name(mark)}));
  Audio::play("powerup", -4);
}

// Field notes.

std::vector<std::string> notes_for_sale() {
  std::vector<std::string> all;
  for (auto &[id, kind] : rules()["creatures"].items())
    if (!notes_sold.has(id) && (kind("boss", false) ? bestiary(id, 0) > 0 : studied(id))) all.push_back(id);
  return all;
}
int note_value(const std::string &id) { return rules()(is_boss(id) ? "boss_note_value" : "note_value", 80); }
// The list is made before the first page is marked, so marking doesn't disturb the loop. Two pages
// at 80 bring 160, and a second call brings 0.
int64_t sell_notes() {
  int64_t sum = 0;
  for (const std::string &id : notes_for_sale()) {
    sum += note_value(id);
    notes_sold.set(id, true);
  }
  if (sum > 0) add_credits(sum);
  return sum;
}
const Rows<DataKey> keys{
  {"bestiary.study_kills", "kills>=1: until one knows a kind"},
  {"bestiary.master_kills_mult", "factor>=1: so many times that to master it"},
  {"bestiary.study_bonus", "part: more damage to kinds one knows"},
  {"bestiary.master_bonus", "part: the same again"},
  {"bestiary.weak_mult", "factor: from what it can't stand"},
  {"bestiary.resist_mult", "factor: from what it shrugs off"},
  {"bestiary.note_value", "credits: for a page of notes"},
  {"bestiary.boss_note_value", "credits: the same of a great beast"},
  {"bestiary.creatures", "$=<creature>: each by its id"},
  {"creature.name", "|!: as in \"Beat 3 more ... to study them\""},
  {"creature.home", "|!: the name of its world"},
  {"creature.color", "#: of its page"},
  {"creature.weak", "$element"},
  {"creature.resist", "$element"},
  {"creature.loot", "$loot=chance<=1: what it may drop"},
  {"creature.text", "|!: at once"},
  {"creature.lore", "|: once one knows it"},
  {"creature.boss", "yes: a great beast"},
};
// Functions, not ready lists, so the data is read when a list is asked for and not while the
// program starts.
const Rows<WordList> words{{"creature", [] { return keys_of(rules()["creatures"]); }},
  {"home",
    [] {
      std::vector<std::string> all;
      for (auto &[_, kind] : rules()["creatures"].items()) all.push_back(kind("home", ""));
      return all;
    }},
  {"element",
    [] {
      std::vector<std::string> all;
      for (auto &element : ELEMENT_NAMES) all.push_back(element.id);
      return all;
    }},
  {"loot", [] {
     std::vector<std::string> all{"relic", "salvage", "keelstone"};
     for (const std::string &id : keys_of(data("shop")["items"])) all.push_back("reagent:" + id);
     for (const std::string &id : keys_of(data("mods")["mods"])) all.push_back("mod:" + id);
     return all;
   }}};
// shot_element() builds the infuse names from an element's id, so the two must agree. For
// study_kills_mult less is better: .8 turns 10 kills into 8.
const Rows<EffectKey> effects{{"infuse_blast", "attack"}, {"infuse_fire", "attack"}, {"infuse_ice", "attack"},
  {"infuse_shock", "attack"}, {"study_kills_mult", "hunting", LESS}};
} // namespace GameState
