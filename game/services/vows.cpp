// Vows: handicaps sworn of one's own will. Every boss that falls under one pays; enough of them give the oath's mod.
#include "game/services/vows.hpp"
#include "game/services/audio.hpp"
#include "game/services/documents.hpp"
#include "game/services/mods.hpp"
#include "game/services/news.hpp"
#include "game/services/suit_weapons.hpp"

namespace GameState {
// The inner map is used as a set of boss ids, so its size counts different bosses and killing the
// same one again can't raise it.
FIELD(Value, vows_kept, Value::dict(), CARRY); // vow id to {boss id: true}

const Value &vow_def(const std::string &id) { return data("vows")["vows"][id]; }
int vow_oath_at() { return data("vows")("oath_bosses", 3); }
int vow_count(const std::string &id) { return int(vows_kept[id].size()); }
bool vows_open() { return vows.size() || vows_kept.size() || bosses_beaten() > 0; }

void toggle_vow(const std::string &id) {
  // Erasing is tried first, so a sworn vow can be dropped even if the data no longer has it, while
  // a new one must be defined there.
  if (!vows.erase(id) && vow_def(id)) vows.add(id);
  changed();
  mods_changed();
}

// Pays once for each vow in held that is still sworn and not yet kept against this boss, so a vow
// taken up or dropped during the fight earns nothing.
void note_vows(const std::string &boss_id, const Value &held) {
  std::vector<std::string> kept, given;
  for (const std::string &id : held.texts()) {
    if (!vows.has(id) || vows_kept[id].has(boss_id)) continue;
    vows_kept.edit(id).set(boss_id, true);
    relics++;
    std::string name = vow_def(id)("name", id), oath = vow_def(id)("oath", "");
    kept.push_back(name);
    // The count rises by one per new boss, so equality is met on a single kill: at the default 3,
    // the first two bosses pass by, the third gives the mod and a fourth doesn't give it again.
    if (vow_count(id) != vow_oath_at() || oath.empty() || mods_owned.has(oath)) continue;
    give_mod(oath, false);
    given.push_back(format("%s kept %d times: you're given the %s", {name, vow_count(id), mod_name(oath)}));
  }
  if (kept.empty()) return;
  toast(format("Kept the %s: %s",
    {join(kept, ", "), kept.size() == 1 ? "a Razer relic" : format("%d Razer relics", {kept.size()})}));
  // Oath lines are held back until here so that they follow the summary of what was kept.
  for (const std::string &said : given) toast(said);
  Audio::play("powerup", -6, 1.1);
  changed();
}

const Rows<Source> here{{"vows", 10, true, [](Sum &sum) {
                           for (const std::string &id : vows.texts()) sum.add(vow_def(id)["effects"]);
                         }}};
const Rows<DataKey> keys{
  {"vows.oath_bosses", "count>=1: beaten under a vow, until it sets"},
  {"vows.vows", "$=<vow>: each by its id"},
  {"vow.name", "|!"},
  {"vow.text", "|!: what it costs"},
  {"vow.effects", "$effect=value!"},
  {"vow.oath", "$mod!: what it sets into"},
};
const Rows<WordList> words{{"vow", [] { return keys_of(data("vows")["vows"]); }}};
} // namespace GameState
