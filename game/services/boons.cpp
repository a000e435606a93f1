// Boons: every few levels one out of three. Who holds the right ones is offered a bond between them.
#include "game/services/boons.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/feats.hpp"
#include "game/services/game_state.hpp"
#include "game/services/news.hpp"

namespace GameState {
constexpr size_t ON_OFFER = 3;
constexpr int BOUND_AT = 3; // bonds held at once, for Garrow's challenge

static const Value &all(const char *kind) { return data("attunements")[kind]; }

// Boons are looked up before bonds, so one call serves every id that `boons` may hold.
const Value &boon_def(const std::string &id) {
  const Value &boon = all("boons")[id];
  return boon ? boon : all("bonds")[id];
}
bool is_bond(const std::string &id) { return all("bonds").has(id); }

std::vector<std::string> bonds_open() {
  std::vector<std::string> open;
  for (auto &[id, bond] : all("bonds").items()) {
    auto needs = bond["needs"].texts();
    if (!boons.has(id) && std::all_of(needs.begin(), needs.end(), [](auto &need) { return boons.has(need); }))
      open.push_back(id);
  }
  return open;
}
int64_t boon_every() { return max(1, data("attunements")("boon_every", int64_t(4))); }
// Bonds fill places too, since they are held in the same list. At level 13, with one every 4
// levels and 2 held, 13 / 4 gives 3 and 1 is due.
int64_t boons_due() { return hunter_level / boon_every() - int64_t(boons.size()); }

void _roll_boons() {
  // An offer stands until something is taken from it, so calling this again doesn't reroll it.
  if (boon_offer.size() || boons_due() <= 0) return;
  std::vector<std::string> offer = bonds_open(), pool;
  rnd.shuffle(offer);
  // At most one bond, picked by the shuffle, and it goes in front, so the cut to ON_OFFER can't
  // drop it. Boons fill the rest; with few left the offer is shorter.
  if (offer.size() > 1) offer.resize(1);
  for (auto &[id, boon] : all("boons").items())
    if (!boons.has(id) && boon("level", 0) <= hunter_level) pool.push_back(id);
  rnd.shuffle(pool);
  offer.insert(offer.end(), pool.begin(), pool.end());
  if (offer.size() > ON_OFFER) offer.resize(ON_OFFER);
  boon_offer = offer;
}

// Answers "" when taken, else the reason. The boon must be added and the offer emptied before
// _roll_boons(), which counts what is held and leaves a standing offer alone. If another is due,
// its offer follows at once.
std::string take_boon(const std::string &id) {
  if (!boon_offer.has(id)) return "Not on offer";
  boons.add(id);
  boon_offer = Value::list();
  if (is_bond(id)) {
    const Value &bond = boon_def(id);
    toast(format("A bond: %s. %s.", {bond("name", id), bond("good", "")}), true, BOND_TINT);
    Audio::play("powerup", -4, 1.2);
    auto held = boons.texts();
    if (std::count_if(held.begin(), held.end(), is_bond) >= BOUND_AT) feat("bound");
  }
  _roll_boons();
  changed();
  mods_changed();
  return "";
}

const Rows<Source> here{{"boons", 9, true, [](Sum &sum) {
                           for (const std::string &id : boons.texts()) sum.add(boon_def(id)["effects"]);
                         }}};
const Rows<DataKey> keys{
  {"attunements.boons", "$=<boon>: one is chosen from a few of them"},
  {"attunements.bonds", "$=<boon>: two boons wake each"},
  {"boon.name", "|!"},
  {"boon.good", "|!: its effects, in words"},
  {"boon.level", "level: for nobody below"},
  {"boon.pact", "yes: it costs something"},
  {"boon.needs", "$boon...: the two of a bond"},
  {"boon.effects", "$effect=value!"},
};
const Rows<WordList> words{{"boon", [] { return keys_of(data("attunements")["boons"]); }}};
} // namespace GameState
