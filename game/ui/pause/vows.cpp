// Vows to swear and break.
#include "game/services/vows.hpp"
#include "game/services/documents.hpp"
#include "game/services/mods.hpp"
#include "game/services/words.hpp"
#include "game/ui/badges.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
// One row, which both swears and breaks the vow. Owning the oath mod turns the note from progress,
// such as 2 of 5, to a plain count beside the oath in hand, since there is nothing more to earn
// towards it.
void entry(PageHost &p, const std::string &id, const Value &vow) {
  bool sworn = vows.has(id);
  std::string oath = vow("oath", "");
  bool held = mods_owned.has(oath);
  p.choice({.text = format("%s%s:  %s", {sworn ? "Sworn:  " : "", vow("name", id), vow("text", "")}),
    .act = [id] { toggle_vow(id); },
    .snd = {{"switch", -6, sworn ? 1.2 : .9}},
    .icon = UI_ART::vow_seal(sworn, held),
    .tag = id,
    .on = sworn,
    .color = sworn ? BAD : UNSET,
    .note = {held ? format("Kept %d times. You hold the %s.", {vow_count(id), mod_name(oath)})
                  : format("Kept %d of %d for the %s (%s).",
                      {vow_count(id), vow_oath_at(), mod_name(oath), small_letter(mod_good(oath))}),
      held ? GOOD : DIM}});
}

void build(PageHost &p) {
  p.into->least.x = 920;
  // The number of bosses is filled in from vow_oath_at(), but the 15 and 10 percent are typed into
  // the text, so whoever changes those rules has to change the words too. The doubled signs print
  // as one.
  p.intro(
    format("Swear a vow and hold it from a boss's first wound to its fall. Each boss beaten under a vow pays a Razer "
           "relic, once per vow. Keep a vow against %d different bosses and you're given its oath, a relic mod. "
           "While sworn, every vow also makes kills teach 15%% more and creatures drop loot 10%% more often, so a "
           "hard road pays all the way. Vows hold until you break them here.",
      {vow_oath_at()}));
  for (auto &[id, vow] : data("vows")["vows"].items()) entry(p, id, vow);
  p.hint("Enter: swear or break", "A: swear or break");
}
// Three states: empty text while vows aren't open, plain "Vows" with none sworn, and "Vows (2
// sworn)" with two.
Link link() { return {!vows_open() ? "" : vows.size() ? format("Vows (%d sworn)", {vows.size()}) : "Vows"}; }
const Rows<PausePage> here{{"vows", "Vows", "book", build, "mods", 8, link}};
} // namespace
} // namespace GameState
