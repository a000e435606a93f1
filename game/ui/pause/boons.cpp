// The boon on offer, those taken, and the bonds between them.
#include "game/services/boons.hpp"
#include "game/services/documents.hpp"
#include "game/services/news.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
constexpr Color BOON = "#ffd870", PACT = "#ff9a8a";
constexpr size_t TOLD = 7; // with what they do; more are only named

// An entry without a name is shown by its id, so the list always has as many parts as ids.
std::string names(const Value &ids, const char *between) {
  std::vector<std::string> all;
  for (const std::string &id : ids.texts()) all.push_back(boon_def(id)("name", id));
  return join(all, between);
}

void offer(PageHost &p) {
  p.section("Choose one");
  for (const std::string &id : boon_offer.texts()) {
    const Value &boon = boon_def(id);
    // A bond is tested before a pact, both in the wording and in the colour, so a boon that is
    // both is shown as a bond with the boons it needs.
    bool bond = is_bond(id), pact = boon("pact", false);
    std::string name = boon("name", id), good = boon("good", "");
    // The action runs after this loop has moved on, so it captures copies of the id and the name
    // rather than references.
    p.choice({.text = bond ? format("%s  (bond of %s)\n%s", {name, names(boon["needs"], " and "), good})
                           : format("%s%s:  %s", {name, pact ? "  (pact)" : "", good}),
      .act =
        [=] {
          // An empty answer means the boon was taken, and only then does the toast appear.
          // Otherwise the text is the reason why not, and it is handed back to the button.
          std::string why = take_boon(id);
          if (why.empty()) toast(format("Boon taken: %s", {name}));
          return why;
        },
      .snd = {{"powerup", -6, 1.2}},
      .icon = "relic",
      .tag = id,
      .costs = true,
      .color = bond ? BOND_TINT
        : pact      ? PACT
                    : BOON});
  }
}

void taken(PageHost &p) {
  if (!boons.size()) return;
  p.section("Taken");
  // Seven boons are still told one to a line with what they do. From the eighth on they shrink to
  // a single line of names.
  if (boons.size() > TOLD) return p.text(names(boons, ", "));
  for (const std::string &id : boons.texts())
    p.text(format("%s: %s", {boon_def(id)("name", id), boon_def(id)("good", "")}));
}

// A bond is listed as soon as one of the boons it needs is held, so the player can see what to
// look for.
void bonds(PageHost &p) {
  std::vector<std::string> all;
  for (auto &[id, bond] : data("attunements")["bonds"].items()) {
    std::vector<std::string> needs = bond["needs"].texts();
    auto held = std::count_if(needs.begin(), needs.end(), [](auto &need) { return boons.has(need); });
    if (!held) continue;
    // The first state that fits is told: held, on offer, then ready. With one of two needs held
    // none fits, and the bond stands without a remark.
    all.push_back(format("%s (%s)%s",
      {bond("name", id), names(bond["needs"], " + "),
        boons.has(id)                 ? ", held"
          : boon_offer.has(id)        ? ", on offer now"
          : held == int(needs.size()) ? ", ready for your next offer"
                                      : ""}));
  }
  if (all.empty()) return;
  p.section("Bonds in reach");
  p.text(join(all, "; "), DIM);
}

void build(PageHost &p) {
  int64_t every = boon_every();
  // The division drops the remainder, so this is the next multiple strictly above the present
  // level. With a boon every 4 levels, level 9 gives 12, and level 8 gives 12 as well, not 8. It
  // is told only while nothing is on offer.
  std::string next = format(" The next boon comes at hunter level %d.", {(hunter_level / every + 1) * every});
  p.intro(
    format("Every %d hunter levels the hunt offers you three boons, and you keep one for good. Pacts give something "
           "and take something. Hold the two boons a bond needs and the bond turns up in your next offer.",
      {every}) +
    (boon_offer.size() ? "" : next));
  if (boon_offer.size()) offer(p);
  taken(p);
  bonds(p);
  if (boon_offer.size()) p.hint("Enter: take this boon", "A: take this boon");
}
// A waiting offer comes before the count of boons held. With no offer and no boons the text is
// empty.
Link link() {
  if (boon_offer.size()) return {"Boons (one to choose)", GOLD};
  return {boons.size() ? format("Boons (%d)", {boons.size()}) : ""};
}
const Rows<PausePage> here{{"boons", "Boons", "relic", build, "inventory", 2, link}};
} // namespace
} // namespace GameState
