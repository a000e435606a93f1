// Tonics, oils and bait: drunk, they work until their clock runs out. It runs only while the explorer is on foot.
#include "game/services/tonics.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/guide.hpp"
#include "game/services/items.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/player/player.hpp"

namespace GameState {
// Tonics are shop items whose buff joins the modifier sums while their id stands in _tonics with
// seconds left. drink_tonic() uses up an item and starts its clock, tick_tonics() runs the clocks
// down and drops what is spent, and brew_tonic() trades materials for a new item. Whenever the set
// of running tonics changes, mods_changed() must follow, since the sums depend on it.
static const Value &item(const std::string &id) { return shop_entry("items", id); }
// What does nothing in a fight is opened on purpose, from the bag: bait, and the seal that only traders mind.
static bool waits(const std::string &id) { return item(id)["buff"].has("bait") || item(id)["buff"].has("price_mult"); }

bool is_tonic(const std::string &id) { return item(id)("kind", "") == "tonic"; }
// Known by its effects: a tonic with at least one whose name begins with "infuse_".
bool is_oil(const std::string &id) {
  auto &buff = item(id)["buff"].items();
  return is_tonic(id) && std::any_of(buff.begin(), buff.end(), [](auto &e) { return begins(e.first, "infuse_"); });
}
double tonic_left(const std::string &id) { return _tonics(id, 0.); }
std::string tonic_does(const std::string &id) {
  int64_t secs = item(id)("duration", int64_t(60));
  // Whole minutes are shown as such: 120 gives 2 min, but 90 gives 90 s.
  return item(id)("stat", "") + (secs % 60 ? format("  (%d s)", {secs}) : format("  (%d min)", {secs / 60}));
}
std::vector<std::string> active_tonics() {
  std::vector<std::string> all;
  for (auto &[id, left] : _tonics.items()) all.push_back(id);
  return all;
}

bool drink_tonic(const std::string &id) {
  if (!is_tonic(id) || !use_item(id)) return false;
  // Asked before the clock is set, while a running tonic can still be told from a new one;
  // drinking it again heals nothing.
  int hearty = tonic_left(id) > 0 ? 0 : item(id)["buff"]("max_health", 0);
  if (is_oil(id)) // it is wiped over the last one
    for (const std::string &on : active_tonics())
      if (is_oil(on)) _tonics.erase(on);
  // Sets the clock instead of adding to it: a 60-second tonic with 20 left goes back to 60, not
  // 80.
  _tonics.set(id, item(id)("duration", 60.));
  Audio::play("pickup_health", -6, .7);
  toast_now(format("%s: %s", {item(id)("name", id), item(id)("stat", "")}));
  mods_changed();
  if (Player *p = player(); p && hearty > 0) p->heal(hearty); // what it adds is full
  changed();
  return true;
}

bool can_brew(const std::string &id) {
  const Value &brew = item(id)["brew"];
  // An item without a recipe has nothing it is short of, so the size must be tested too.
  return brew.size() && short_of(brew).empty();
}
bool is_brewed(const std::string &material) {
  auto &all = data("shop")["items"].items();
  return std::any_of(all.begin(), all.end(), [&](auto &tonic) { return tonic.second["brew"].has(material); });
}
bool brew_tonic(const std::string &id) {
  if (!can_brew(id)) return false;
  pay(item(id)["brew"]);
  add_item(id);
  return true;
}

std::string random_tonic() {
  std::vector<std::string> all;
  for (auto &[id, entry] : data("shop")["items"].items())
    if (is_tonic(id) && !entry("brew_only", false)) all.push_back(id);
  return all.empty() ? "" : rnd.pick(all);
}
// Picks the tonic he carries most of, leaving out those that are running or wait for the bag. On a
// tie the first one found stays.
std::string next_tonic() {
  std::string best;
  int most = 0;
  auto on = active_tonics();
  bool oiled = std::any_of(on.begin(), on.end(), is_oil); // another would wipe it off
  for (auto &[id, count] : items.items())
    if (count(0) > most && is_tonic(id) && !waits(id) && !_tonics.has(id) && !(oiled && is_oil(id)))
      best = id, most = count(0);
  return best;
}

// Builds a new set instead of erasing from the one it walks. A clock with exactly delta left has
// run out, and a smaller set tells that something ended.
void tick_tonics(double delta) {
  Value running = Value::dict();
  for (auto &[id, left] : _tonics.items())
    if (left(0.) > delta)
      running.set(id, left(0.) - delta);
    else
      toast_now(format("%s wore off", {item(id)("name", id)}));
  bool over = running.size() < _tonics.size();
  _tonics = running;
  if (!over) return;
  mods_changed();
  changed();
}

// True for an oil in the bag or one at work, so the topic holds after the last is applied.
static bool any_oil() {
  auto carried = [](auto &i) { return is_oil(i.first); };
  auto &bag = items.items(), &on = _tonics.items();
  return std::any_of(bag.begin(), bag.end(), carried) || std::any_of(on.begin(), on.end(), carried);
}
const Rows<Topic> topic{{"Weapon oils", 48, any_oil,
  "An oil gives your plain shots an element: fire, cold, shock or blast. It lasts two minutes. Brew one from what "
  "creatures leave, look up in the bestiary what your quarry minds, and apply it before you go in."}};
const Rows<Source> here{{"tonics", 5, true, [](Sum &sum) {
                           for (auto &[id, left] : _tonics.items()) sum.add(item(id)["buff"]);
                         }}};
const Rows<DataKey> keys{
  {"item.stat", "|: what a tonic does, in words"},
  {"item.buff", "$effect=value: for a while"},
  {"item.duration", "seconds>=1: so long"},
  {"item.brew", "$item=count: what it is brewed from"},
  {"item.brew_only", "yes: nobody sells it"},
};
} // namespace GameState
