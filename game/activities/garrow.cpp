// Old Garrow: a spar on every landing, and the thirty challenges that he pays for.
#include "game/activities/lodge.hpp"
#include "game/services/arts.hpp"
#include "game/services/documents.hpp"
#include "game/services/feats.hpp"
#include "game/services/guide.hpp"
#include "game/services/mods.hpp"
#include "game/services/news.hpp"
#include "game/services/records.hpp"

namespace GameState {
// A win's purse is PURSE times its number, so the first three wins pay 250, 500 and 750. Once
// spar_wins has reached SPAR_TOP, every further win pays a flat LATER_PURSE.
constexpr int PURSE = 250, LATER_PURSE = 200;

constexpr const char *MEET[SPAR_TOP] = {
  "Old Hunter Garrow: 'Boots laced? Good. Now show me which end of that you hold.'",
  "Old Hunter Garrow: 'You've learnt something. So have I. Come on.'",
  "Old Hunter Garrow: 'I've been up since four, thinking about your left side.'",
  "Old Hunter Garrow: 'No more being polite, then. I'm told it's bad for the knees.'",
  "Old Hunter Garrow: 'I've one trick left. I was saving it for somebody good.'",
};
constexpr const char *BEATEN[SPAR_TOP] = {
  "Old Hunter Garrow: 'Hm. That floor's uneven. I laid it myself.'",
  "Old Hunter Garrow: 'Twice. I'd blame the light, but you paid for it.'",
  "Old Hunter Garrow: 'I saw that one coming. I just couldn't get there in time.'",
  "Old Hunter Garrow: 'My teacher used to do that to me. I'd forgotten how little I liked it.'",
  "Old Hunter Garrow: 'That's all I know, and you know it too. The button's off the coat I wore on the last watch. It "
  "looks better on you.'",
};

constexpr const char *MEET_SINCE =
                       "Old Hunter Garrow: 'I've nothing left to teach you. So we'll just have to enjoy it.'",
                     *BEATEN_SINCE = "Old Hunter Garrow: 'Down again. It's a good floor. I know it quite well by now.'";

// Any kind other than "meet" gets the beaten lines. The line follows spar_wins as it stands at the
// call, so callers must mind whether they have already raised it.
std::string spar_line(const std::string &kind) {
  bool meets = kind == "meet";
  // This has to come before the lookup below, as both tables end at index SPAR_TOP - 1.
  if (spar_wins >= SPAR_TOP) return meets ? MEET_SINCE : BEATEN_SINCE;
  return (meets ? MEET : BEATEN)[max(spar_wins, 0)];
}
std::string spar_blocked() {
  return first_of({{lodge_stage < 1, "Garrow isn't at the lodge yet"},
    {spar_landing, "Garrow's catching his breath. Come back after your next landing."}});
}
// Sets the flag that spar_blocked() reads, so a win shuts off further spars until it is cleared.
// The returned text is Garrow's line with the pay in brackets.
std::string spar_won() {
  spar_landing = true;
  note_count("spars");
  // Picked before spar_wins goes up: on the first win the count is still 0 and gives BEATEN[0].
  // Taken after the increment, that line would be skipped and the last win would get BEATEN_SINCE.
  std::string said = spar_line("beaten");
  if (spar_wins >= SPAR_TOP) {
    credits += LATER_PURSE;
    return said + format(" (%d credits)", {LATER_PURSE});
  }
  // The count rises first and then multiplies, so the first win pays 250 * 1 and not nothing.
  int64_t purse = PURSE * ++spar_wins;
  credits += purse;
  std::string pay = format("%d credits", {purse});
  // Even wins add a relic: the second, the fourth and so on up to SPAR_TOP. The comma keeps both
  // the relic and its mention under the one condition.
  if (spar_wins % 2 == 0) relics++, pay += " and a Razer relic";
  // Reached once, on the win that brings the count to SPAR_TOP, since later wins return above.
  // Mods already owned are neither given again nor named.
  if (spar_wins == SPAR_TOP)
    for (auto &[id, mod] : data("mods")["mods"].items())
      if (mod.has("spar") && !mods_owned.has(id)) give_mod(id), pay += format(" and %s, a relic mod", {mod_name(id)});
  return said + " (" + pay + ")";
}

static void challenges(PageHost &p) { // those that are met come last
  // Two passes over the same list, and a feat matches in exactly one of them, so none is shown
  // twice or left out.
  for (bool met : {false, true})
    for (const Feat &f : FEATS)
      if (feats.has(f.id) == met)
        p.card({.icon = UI_ART::icon("bounty", met ? Color("#ffd27a") : Color("#8a7a6a")),
          .title = f.name,
          .tags = {{met ? "Done" : "", GOOD}},
          .lines = {{f.say, met ? GOOD : STAT},
            {"Pays " + pay_text({{"credits", f.credits}, {"relics", f.relics}}), MILD}},
          .lit = met});
}
// The 1 before the function is the lodge stage from which build() in lodge.cpp shows this tab, the
// same stage that spar_blocked() and the topic below ask for.
static const Rows<LodgePage> page{{"challenges", 3, "Garrow's challenges", "bounty", 1, challenges}};
static const Rows<Topic> topic{{"Garrow's challenges", 35, [] { return lodge_stage >= 1; },
  "Garrow keeps a list of thirty things that he has seen done once, or says he has. It hangs at the lodge. Do one, "
  "wherever you are, and he pays credits and relics for it. Some also make one of your hunter's arts grand."}};
} // namespace GameState
