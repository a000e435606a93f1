// What a yard does to the guns that are carried on foot: it bores them, changes their tricks, ascends them once, and
// forges one of its own.
#include "game/services/documents.hpp"
#include "game/services/news.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/words.hpp"
#include "game/ui/services_menu.hpp"

namespace GameState {
namespace {
// Works on the guns that are carried on foot, as a further tab of the shipyard. build shows the
// stock of materials, then the offer to forge the Skarnmaker, then a card for each gun owned.
// gun_card gathers its lines from tricks, charged and ascension, which add to the card they are
// given, so the order of the calls is the order on screen. Credits go into the card's price and
// all other costs into its text, split by only_credits and goods. The actions that can fail return
// the reason, empty on success.
constexpr int MARKS = 5;      // all levels past it are called so
constexpr int FIRST_TALK = 3; // great beasts down: from then on the yard speaks of the Skarnmaker
constexpr Color ASCENDED = "#ffd870", SKARN = "#c8a8ff";

int64_t percent(double part) { return std::lround(100 * part); }
std::string mark(int level) { return "Mk " + roman(min(level, MARKS)); }

// Empty for a cost that is empty or holds credits alone; gun_card then leaves the line out.
std::string goods(const Cost &cost) { // all but the credits
  std::vector<std::string> all;
  for (auto &[what, n] : cost)
    if (what != "credits") all.push_back(format("%d %s (you have %d)", {n, material_name(what), material_count(what)}));
  return join(all, ", ");
}
// A cost without credits gives an empty one, so the card shows no price.
Cost only_credits(const Cost &cost) {
  for (auto &[what, n] : cost)
    if (what == "credits") return {{what, n}};
  return {};
}

void tricks(Card &card, const std::string &id, const Value &gun) {
  // A gun without perk_text has no trick and gets no line. Before the mastery is reached the text
  // tells what is to come, with both tricks if there are two.
  std::string one = gun("perk_text", ""), other = gun("perk_alt_text", "");
  bool two = gun.has("perk_alt");
  if (one.empty()) return;
  if (has_perk(id)) {
    card.lines.push_back({perk_text_of(id) + ".", GOOD});
    // Names the trick that isn't in use: if the gun is in perk_alt the first one is offered,
    // otherwise the second.
    if (two) card.lines.push_back({format("Or, for nothing: %s.", {perk_alt.has(id) ? one : other}), MILD});
  } else if (two)
    card.lines.push_back(
      {format("At mastery %d, a trick of two: %s, or %s.", {perk_mastery(), one, lower(other)}), MILD});
  else
    card.lines.push_back({format("At mastery %d: %s.", {perk_mastery(), one}), MILD});
}

void charged(Card &card, const Value &form) {
  if (!form) return;
  // The same text is a promise in one case and a fact in the other: without "charge" among the
  // owned weapons it says what the gun would do with it.
  bool can = ground_weapons.has("charge");
  card.lines.push_back({format(can ? "Charged, the %s: %s." : "With the Charge Beam, the %s: %s.",
                          {form("name", ""), lower(form("text", ""))}),
    can ? GOOD : MILD});
}

void ascension(Card &card, const std::string &id, const std::string &name) {
  if (ascended.has(id))
    card.lines.push_back(
      {format("Ascended: shots %d%% harder still, and they shimmer gold.", {percent(ASCEND_BONUS)}), ASCENDED});
  // An ascended gun stops here with its line, and one not yet mastered with nothing. What follows
  // is for a mastered gun that can still be ascended.
  if (ascended.has(id) || !has_master(id)) return;
  // Finds one amount in the cost by name, and gives 0 for what the cost doesn't mention. The cost
  // is fetched once and kept in the lambda.
  auto needs = [cost = ascend_cost()](const char *what) {
    for (auto &[id, n] : cost)
      if (id == what) return n;
    return int64_t(0);
  };
  std::string price =
    format("%d credits, %d relics, %d keelstone", {needs("credits"), needs("relics"), needs("keelstone")});
  card.lines.push_back(
    {format("Mastered: ascend it once, for shots %d%% harder for good (%s).", {percent(ASCEND_BONUS), price}), MILD});
  card.actions.push_back({.text = "Ascend",
    .refusal = ascend_blocked(id),
    .act =
      [=] {
        // The toast comes only after a success; the reason is returned either way, so that a
        // refusal can be shown.
        std::string why = ascend_weapon(id);
        if (why.empty())
          toast(
            format("%s ascended: its shots hit %d%% harder for good.", {name, percent(ASCEND_BONUS)}), true, ASCENDED);
        return why;
      },
    .snd = {{"gong", -4, 1.1}},
    .tip = format("Shots %d%% harder for good: %s", {percent(ASCEND_BONUS), price}), // its line may have scrolled away
    .costs = true});
}

void gun_card(PageHost &p, const std::string &id) {
  const Value &gun = data("ground_weapons")[id];
  int level = weapon_level(id), known = mastery(id);
  // An empty cost means that no further level can be bought. That one fact lights the card, turns
  // the tag green and bars the last button.
  Cost cost = weapon_upgrade_cost(id);
  std::string name = gun("name", id), master = gun("master_text", "");
  Card card{.icon = UI_ART::weapon_icon(id, gun("color", UI_ART::PLAIN_GUN)),
    .title = name,
    .tags = {{mark(level), cost.empty() ? GOOD : STAT}},
    .lit = cost.empty()};
  // Level 1 is the gun as found. weapon_mult is a factor, so 1 is taken off for the text: 1.5
  // reads as 50% harder.
  card.lines = {level > 1 ? Line{format("Shots hit %d%% harder than as found.", {percent(weapon_mult(id) - 1)}), GOOD}
                          : Line{"As you found it.", MILD}};
  if (known > 0)
    card.lines.push_back({format("Mastery %d: another %d%% from use.", {known, percent(mastery_mult(id) - 1)}), GOOD});
  tricks(card, id, gun);
  if (!master.empty())
    card.lines.push_back(
      has_master(id) ? Line{master + ".", GOOD} : Line{format("At mastery %d: %s.", {master_mastery(), master}), MILD});
  charged(card, gun["charged"]);
  if (std::string needs = goods(cost); !needs.empty()) card.lines.push_back({mark(level + 1) + ": " + needs, STAT});

  // Switching needs both the mastery for a trick and a second one to switch to.
  if (has_perk(id) && gun.has("perk_alt"))
    card.actions.push_back({.text = "Switch trick", .act = [=] { switch_perk(id); }, .snd = {{"switch", -4, 1.2}}});
  ascension(card, id, name);
  card.price = only_credits(cost);
  // Takes the number of buttons so far, which is the place that the next one will get. With Switch
  // trick and Ascend present it is 2, the third button, Re-bore. It must therefore stand after
  // ascension and just before the last button is added.
  card.priced = card.actions.size();
  if (cost.empty())
    card.actions.push_back({.text = "Fully bored", .barred = true});
  else
    card.actions.push_back({.text = "Re-bore",
      .refusal = weapon_upgrade_blocked(id),
      .act = [=] { return upgrade_weapon(id); },
      .snd = {{"switch", -4, .7}, {"pickup_coin", -6, .8}},
      .costs = true});
  p.card(card);
}

void skarnmaker(PageHost &p) {
  int down = bosses_beaten();
  // Hidden once the gun is owned, and before FIRST_TALK beasts are down. Between that and
  // SKARNMAKER_BOSSES the card shows the progress.
  if (ground_weapons.has("skarnmaker") || down < FIRST_TALK) return;
  const Value &gun = data("ground_weapons")["skarnmaker"];
  p.section("The Skarnmaker", "gun");
  p.card({.icon = UI_ART::weapon_icon("skarnmaker", gun("color", SKARN)),
    .title = gun("name", "The Skarnmaker"),
    .tags = {{format("%d / %d", {min(down, SKARNMAKER_BOSSES), SKARNMAKER_BOSSES}),
      down >= SKARNMAKER_BOSSES ? GOOD : STAT}},
    .lines = {{"Worked from the hearts of great beasts: a slow shot that tears a rift where it bursts. The rift drags "
               "creatures in, gnaws at them, then snaps shut on everything close.",
                MILD},
      {format("Every great beast you've brought down makes it hit %d%% harder (%d so far).",
         {percent(SKARNMAKER_PER_BOSS), down}),
        GOOD},
      {format("Needs %d great beasts down, and %s", {SKARNMAKER_BOSSES, goods(skarnmaker_cost())}), STAT}},
    .price = only_credits(skarnmaker_cost()),
    .actions = {{.text = "Forge",
      .refusal = skarnmaker_blocked(),
      .act =
        [] {
          // An empty reason means that it was forged, and only then is it announced.
          std::string why = forge_skarnmaker();
          if (why.empty()) toast("The Skarnmaker is yours. It's on your special weapons.", true, SKARN);
          return why;
        },
      .snd = {{"gong", -4, .7}, {"powerup", -6, .8}},
      .costs = true}}});
}

void build(PageHost &p) {
  p.relics_held();
  p.text(format("The yard can re-bore the weapons you carry on foot: each level, their shots hit %d%% harder. In your "
                "hold: %d salvage, %d keelstone.",
           {percent(data("shop")["weapon_upgrades"]("damage_per_level", .25)), scrap, material_count("keelstone")}),
    MILD);
  // Leaves before the Skarnmaker, so the forge isn't offered to someone who has no weapon yet.
  if (!ground_weapons.size()) return p.text("You haven't found any weapons yet.", DIM);
  skarnmaker(p);
  p.section("Suit weapons", "gun");
  for (const std::string &id : ground_weapons.texts()) gun_card(p, id);
}
// Registered as a YardPage and not as a Page, so the shipyard's tabs pick it up without naming it.
const Rows<YardPage> here{{{"suit", "Suit guns", "gun", build}, 4}};
} // namespace
} // namespace GameState
