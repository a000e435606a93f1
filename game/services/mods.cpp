// Relic mods: bought, found, fitted into sockets, tuned, awoken; their pairings, and the hum of many.
#include "game/services/mods.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/items.hpp"
#include "game/services/news.hpp"
#include "game/services/shards.hpp"
#include "game/services/words.hpp"

namespace GameState {
// Whether a mod is awake is worked out from this count, which stops growing once the mod has
// woken.
FIELD(Value, mod_wake_kills, Value::dict(), CARRY); // mod id to kills made toward its awakening

// The prefix alone tells a shard from a whole mod; `whole_mods` relies on it as well.
const Value &mod_def(const std::string &id) { return begins(id, "shard_") ? shards[id] : data("mods")["mods"][id]; }
std::string mod_name(const std::string &id) { return mod_def(id)("name", id); }
bool mod_fitted(const std::string &id) { return mods_fitted.has(id); }

// With 50 kills needed and 20 made, 30 are left. A mod that can't awaken gives 0 too, so 0 alone
// doesn't mean awake.
int mod_awake_left(const std::string &id) {
  const Value &awaken = mod_def(id)["awaken"];
  return awaken.size() ? max(0, awaken("kills", 1) - mod_wake_kills(id, 0)) : 0;
}
bool mod_awake(const std::string &id) { return mod_def(id)["awaken"].size() && !mod_awake_left(id); }
// Awake goes before tuned, and tuned before plain, in the same order as in `effects`, so that the
// words fit the numbers.
std::string mod_good(const std::string &id) {
  const Value &mod = mod_def(id);
  if (mod_awake(id)) return mod["awaken"]("good", "");
  return mod(mods_tuned.has(id) && mod.has("tuned_good") ? "tuned_good" : "good", "");
}
// An awake mod doesn't fall back on its old drawback: without one of its own, the text is empty.
std::string mod_bad(const std::string &id) { return (mod_awake(id) ? mod_def(id)["awaken"] : mod_def(id))("bad", ""); }

void _mod_kill() {
  auto worn = mods_fitted.texts();
  // Mods beyond the last socket stay in the list but gather no kills.
  worn.resize(min(worn.size(), size_t(mod_sockets)));
  for (const std::string &id : worn) {
    if (!mod_awake_left(id)) continue;
    mod_wake_kills.set(id, mod_wake_kills(id, 0) + 1);
    // The count is asked before and after the kill, so the news comes once, with the kill that
    // brings it to 0. By then `mod_good` already gives the awakened text.
    if (mod_awake_left(id)) continue;
    toast(format("%s awakens: %s", {capitalize(with_the(mod_name(id))), mod_good(id)}));
    Audio::play("powerup", -4, 1.1);
    mods_changed();
  }
}

// Pairings need all their pieces, sets only some.

const Value &mod_pair(const std::string &id) { return data("mods")["pairs"][id]; }
// Without "need" every piece must be fitted. A set of five with a "need" of 3 works with any
// three.
static bool active(const Value &pair) {
  int worn = 0;
  for (auto &[_, id] : pair["mods"].items()) worn += mod_fitted(id(""));
  return worn >= pair("need", int(pair["mods"].size()));
}
std::vector<std::string> active_pairs() {
  std::vector<std::string> all;
  for (auto &[id, pair] : data("mods")["pairs"].items())
    if (active(pair)) all.push_back(id);
  return all;
}
static void find_pairs() {
  for (const std::string &id : active_pairs()) {
    // Taking a piece out and fitting it again doesn't tell of the pair a second time.
    if (pairs_found.has(id)) continue;
    pairs_found.set(id, true);
    const Value &pair = mod_pair(id);
    toast(format("%s found: %s. %s", {pair.has("need") ? "Set" : "Pairing", pair("name", id), pair("good", "")}));
  }
}

// Many whole mods resonate.

int whole_mods() {
  auto &all = mods_owned.items();
  // Owning is enough here: resonance doesn't ask what is fitted.
  return int(std::count_if(all.begin(), all.end(), [](auto &mod) { return !begins(mod.first, "shard_"); }));
}
std::vector<Value> resonance_steps() {
  std::vector<Value> all;
  for (auto &[_, step] : data("mods")["resonance"].items())
    if (whole_mods() >= step("mods", 0)) all.push_back(step);
  return all;
}
// The number of steps reached serves as the index of the next, so the data must list them by
// rising "mods".
const Value &resonance_next() { return data("mods")["resonance"].at(resonance_steps().size()); }

// Buying, tuning, fitting.

int max_sockets() { return int(data("mods")["sockets"].size()); }
// The sockets he has are the index: with one socket, entry 1 is the price of the second. Past the
// last entry the cost is empty, which `mod_blocked` takes for all fitted.
const Value &next_socket_cost() { return data("mods")["sockets"].at(size_t(mod_sockets)); }

static Refusal short_of_relics(const Value &cost) {
  int need = cost("relics", 0);
  return {relics < need, format("Needs %d relic%s", {need, plural(need)})};
}
static Refusal short_of_credits(const Value &cost) {
  return {credits < price(cost("credits", 0.)), "Not enough credits"};
}
// Credits go through `price` and relics don't, just as in the two refusals above. If these
// differed, he could be charged something other than what was checked.
static void pay_tinker(const Value &cost) {
  pay({{"relics", cost("relics", 0)}, {"credits", price(cost("credits", 0.))}});
}

// Why it can't be bought, or "" if it can. A mod's definition is its own price list, so sockets
// and mods share the checks.
std::string mod_blocked(const std::string &id) {
  bool socket = id == "socket";
  const Value &cost = socket ? next_socket_cost() : mod_def(id);
  std::string gun = cost("needs", "");
  int level = cost("level", 0);
  // The first reason that holds is the answer. The empty cost must be among them, as it names no
  // relics, credits or level that could stop the sale.
  return first_of({{!cost.size(), "All sockets fitted"}, {!socket && mods_owned.has(id), "Owned"},
    {!gun.empty() && !ground_weapons.has(gun), "Needs " + with_the(data("ground_weapons")[gun]("name", gun))},
    {level > hunter_level, format("Needs hunter level %d", {level})}, short_of_relics(cost), short_of_credits(cost)});
}
std::string buy_mod(const std::string &id) {
  if (std::string why = mod_blocked(id); !why.empty()) return why;
  bool socket = id == "socket";
  // Paid before the socket is added: `next_socket_cost` goes by `mod_sockets` and would then give
  // the price of the one after.
  pay_tinker(socket ? next_socket_cost() : mod_def(id));
  if (socket)
    mod_sockets++;
  else
    give_mod(id, false);
  // `give_mod` was told to leave this call out, so a purchase makes it once, whether of a socket
  // or a mod.
  changed();
  return "";
}

const Value &tune_cost(const std::string &id) {
  return data("mods")[mod_def(id)("found", false) ? "tune_cost_found" : "tune_cost"];
}
std::string tune_blocked(const std::string &id) {
  // Once awake, a mod uses its awakened effects in place of the tuned ones, so tuning would buy
  // nothing.
  return first_of({{!mod_def(id)["tuned"].size(), "Can't be tuned"}, {mods_tuned.has(id), "Tuned"},
    {mod_awake(id), "It's awake, and past tuning"}, {!mods_owned.has(id), "Not owned"}, short_of_relics(tune_cost(id)),
    short_of_credits(tune_cost(id))});
}
std::string tune_mod(const std::string &id) {
  if (std::string why = tune_blocked(id); !why.empty()) return why;
  pay_tinker(tune_cost(id));
  mods_tuned.set(id, true);
  changed();
  mods_changed();
  return "";
}

void give_mod(const std::string &id, bool announce) {
  // Counted before the mod is added, to notice a step being crossed. A shard or a mod he already
  // owns doesn't raise the count and so brings no such news.
  size_t before = resonance_steps().size();
  mods_owned.set(id, true);
  if (auto steps = resonance_steps(); steps.size() > before)
    toast(
      format("Your relics resonate (%d mods): %s", {steps.back()("mods", 0), small_letter(steps.back()("good", ""))}));
  // A free socket takes it at once. One already fitted isn't added again, since `fold_mods` would
  // count it twice.
  if (int64_t(mods_fitted.size()) < mod_sockets && !mod_fitted(id)) mods_fitted.add(id);
  // `announce` holds back only this call; `mods_changed` follows either way, as the effects may
  // differ.
  if (announce) changed();
  mods_changed();
}

std::string toggle_mod(const std::string &id) {
  // Erasing doubles as the question whether it was fitted. Taking out needs no further check,
  // while fitting needs the mod and a free socket.
  if (!mods_fitted.erase(id)) {
    if (!mods_owned.has(id)) return "Not owned";
    if (int64_t(mods_fitted.size()) >= mod_sockets) return "Every socket is full";
    mods_fitted.add(id);
    find_pairs();
  }
  changed();
  mods_changed();
  return "";
}

// Empty sets fill the gap up to the index: with two sets kept, saving to 3 adds two before it
// writes.
void save_mod_set(int i) {
  while (int(mod_sets.size()) <= i) mod_sets.add(Value::list());
  mod_sets.edit(size_t(i)) = mods_fitted;
}
void wear_mod_set(int i) {
  Value set = mod_sets.at(size_t(i));
  // An empty set is no outfit: what he wears stays as it is.
  if (!set.size()) return;
  mods_fitted.clear();
  // A set may be older than what he owns now, so mods since lost are left out, and fitting stops
  // when the sockets are full.
  for (const std::string &id : set.texts())
    if (mods_owned.has(id) && int64_t(mods_fitted.size()) < mod_sockets) mods_fitted.add(id);
  find_pairs();
  changed();
  mods_changed();
}

// What they add up to. The key is looked up first, since most sources lack it.

static const Value &effects(const std::string &id) {
  // One table replaces another, they don't add up: an effect of 2 that is 3 when tuned counts as
  // 3, not 5.
  const Value &mod = mod_def(id);
  if (mod["awaken"].has("effects") && mod_awake(id)) return mod["awaken"]["effects"];
  return mod[mods_tuned.has(id) ? "tuned" : "effects"];
}
static void fold_mods(Sum &sum) {
  for (auto &[_, id] : mods_fitted.items()) sum.add(effects(id("")));
}
static void fold_pairs(Sum &sum) {
  for (auto &[_, pair] : data("mods")["pairs"].items())
    if (pair["effects"].has(sum.key) && active(pair)) sum.add(pair["effects"]);
}
// Every step reached adds its share, not just the highest: with steps at 5 and 10, twelve mods get
// both.
static void fold_resonance(Sum &sum) {
  for (auto &[_, step] : data("mods")["resonance"].items())
    if (step["effects"].has(sum.key) && whole_mods() >= step("mods", 0)) sum.add(step["effects"]);
}
static void fold_revenant_core(Sum &sum) {
  // One percent for each relic he holds, up to 20: five give 1.05, twenty or more 1.2. Spending
  // relics lowers it.
  if (sum.key == "damage_mult" && mod_fitted("revenant_core")) sum.times(1 + .01 * double(min(relics, 20)));
}
const Rows<Source> here{{"mods", 1, true, fold_mods}, {"mod pairs", 2, true, fold_pairs},
  {"resonance", 6, false, fold_resonance}, {"revenant core", 14, false, fold_revenant_core}};
const Rows<DataKey> keys{
  {"mods.start_sockets", "count"},
  {"mods.relic_value", "credits: for which one is sold"},
  {"mods.tune_cost", "$material=count: of a mod that is sold"},
  {"mods.tune_cost_found", "$material=count: of all others"},
  {"mods.sockets", "<socket>...: what each costs"},
  {"socket.credits", "credits"},
  {"socket.relics", "count"},
  {"socket.level", "level: for nobody below"},
  {"mods.resonance", "<chord>...: what many of them do together"},
  {"chord.mods", "count>=1!: owned"},
  {"chord.good", "|!: its effects, in words"},
  {"chord.effects", "$effect=value!"},
  {"mods.pairs", "$=<pair>: what goes well together"},
  {"pair.name", "|!"},
  {"pair.mods", "$mod...!"},
  {"pair.need", "count>=1: so many of them will do"},
  {"pair.good", "|!: its effects, in words"},
  {"pair.effects", "$effect=value!"},
  {"mods.mods", "$=<mod>: each by its id"},
  {"mod.name", "|!"},
  {"mod.color", "#!"},
  {"mod.description", "|!"},
  {"mod.good", "|!: what it gives, in words"},
  {"mod.bad", "|: what it costs, in words"},
  {"mod.effects", "$effect=value!"},
  {"mod.tuned", "$effect=value: in place of the others once it is tuned"},
  {"mod.tuned_good", "|: the same, in words"},
  {"mod.awaken", "<awaken>: what it does after enough kills"},
  {"awaken.kills", "kills>=1!"},
  {"awaken.good", "|!: its effects, in words"},
  {"awaken.effects", "$effect=value!"},
  {"mod.relics", "count: its price"},
  {"mod.credits", "credits: its price"},
  {"mod.needs", "$gun: only sold to who has it"},
  {"mod.level", "level: for nobody below, to whom it would be of no use yet"},
  {"mod.sold_by", "|: only where the name holds this word"},
  {"mod.found", "yes: nobody sells it"},
};
// The ids come from the data alone, without shards; the "mod:" conditions of the leads are built
// from them.
const Rows<WordList> words{{"mod", [] { return keys_of(data("mods")["mods"]); }}};
} // namespace GameState
