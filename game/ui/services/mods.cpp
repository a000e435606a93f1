// The tinker: sockets, relic mods and shards for relics and credits.
#include "game/services/mods.hpp"
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hearsay.hpp"
#include "game/services/news.hpp"
#include "game/services/shards.hpp"
#include "game/services/words.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
// Sells and manages what goes into the suit's sockets. build draws one of three tabs: what is
// fitted, what is owned, or what is for sale here. Mods pass through shows and then mod_card,
// while shards get their cards from shard_cards on the first two tabs; the sale tab ends with
// rumours, commissions and the sale of spare relics. The actions change the shared relics,
// credits, mods and shards, and those that can fail return the reason as text, empty on success.
Cost cost_of(const Value &entry) {
  return {{"relics", entry("relics", int64_t(0))}, {"credits", price(entry("credits", 0.))}};
}
// Compared with >= so that a count above the number of sockets is also full.
bool sockets_full() { return int64_t(mods_fitted.size()) >= mod_sockets; }

// One button serves both ways, for mods and shards alike. Full sockets refuse a fitting but not a
// taking out, or a full suit could never be changed.
Action fitting(const std::string &id) {
  bool on = mod_fitted(id);
  return {.text = on ? "Take out" : "Fit",
    .refusal = !on && sockets_full() ? "Every socket is full" : "",
    .act = [=] { return toggle_mod(id); },
    .snd = {{"switch", -6, on ? .9 : 1.3}}};
}

void sockets(PageHost &p) {
  p.section(format("Sockets  %d / %d", {mod_sockets, max_sockets()}), "socket");
  // An empty entry means that there is no further socket. It has to be caught before cost_of,
  // which would read the missing amounts as zero and show a free socket.
  const Value &next = next_socket_cost();
  if (!next.size())
    return void(p.card({.icon = "socket",
      .title = "Every socket fitted",
      .lines = {{"Your suit can't take any more.", MILD}},
      .lit = true}));
  p.card({.icon = "socket",
    .title = "Another socket",
    .lines = {{"Room for one more mod.", MILD}},
    .price = cost_of(next),
    .actions = {{.text = "Fit socket",
      .refusal = mod_blocked("socket"),
      .act = [] { return buy_mod("socket"); },
      .snd = {{"pickup_relic", -2, .9}},
      .costs = true}}});
}

// Gives an empty text for a mod that has nothing to awaken or is awake already. With 3 kills left,
// a good of "Faster shots" and a bad of "Less armour", it reads "Wakes after 3 kills while fitted:
// faster shots, less armour".
std::string awakening(const std::string &id, const Value &mod) {
  const Value &woken = mod["awaken"];
  if (!woken || mod_awake(id)) return "";
  std::string bad = woken("bad", "");
  int64_t left = mod_awake_left(id);
  return format("Wakes after %d kill%s while fitted: %s%s",
    {left, plural(left), small_letter(woken("good", "")), bad.empty() ? "" : ", " + small_letter(bad)});
}

// What was bought in this window stays among what is for sale, so that one sees it fitted.
std::string bought(const std::string &id) { return "bought " + id; }
// The fitted tab asks for nothing but the fitting. An owned mod then shows under "owned", or under
// "sale" if this window carries its bought mark. One not owned shows only under "sale", and only
// if it isn't a found one and its sold_by, if any, agrees with the place's name.
bool shows(PageHost &p, const std::string &id, const Value &mod, const std::string &tab) {
  if (tab == "fitted") return mod_fitted(id);
  if (mods_owned[id](false)) return tab == "owned" || p.info.has(bought(id));
  std::string sold_by = mod("sold_by", ""), place = location(p.info("id", ""))("name", p.info("name", ""));
  return tab == "sale" && !mod("found", false) && (sold_by.empty() || holds(place, sold_by));
}

// Tuning needs an owned mod and buying one that isn't owned, so the two never compete for the
// card's single price. Texts that don't apply are put in as empty lines.
void mod_card(PageHost &p, const std::string &id, const Value &mod) {
  bool mine = mods_owned[id](false), tuned = mods_tuned[id](false);
  bool tunes = mine && !tuned && mod["tuned"];
  Card card{.icon = UI_ART::icon("mod", mod("color", Color("#7cf29a"))),
    .title = mod("name", id),
    .lines = {{mod_good(id), GOOD}, {tunes ? "Tuned: " + mod("tuned_good", "") : "", STAT}, {mod_bad(id), BAD},
      {mod("description", ""), MILD}, {awakening(id, mod), STAT}},
    .lit = mod_fitted(id)};
  // The shop matters only while the mod is still to be bought, so an owned one loses this tag.
  if (!mine && mod.has("sold_by")) card.tags.push_back({"Only here", GOLD});
  if (tuned) card.tags.push_back({"Tuned", GOLD});
  if (mine) card.tags.push_back(card.lit ? Line{"Fitted", GOOD} : Line{"Owned", STAT});
  if (tunes) {
    card.price = cost_of(tune_cost(id));
    card.actions.push_back({.text = "Tune",
      .refusal = tune_blocked(id),
      .act = [=] { return tune_mod(id); },
      .snd = {{"pickup_relic", -2, 1.3}},
      .costs = true});
  }
  if (mine)
    card.actions.push_back(fitting(id));
  else {
    card.price = cost_of(mod);
    card.actions.push_back({.text = "Buy",
      .refusal = mod_blocked(id),
      .act =
        [=, &p] {
          std::string why = buy_mod(id);
          // The mark goes into the window's own info, where shows looks for it. It is set only on
          // an empty reason, as a refused purchase must not count as bought.
          if (why.empty()) p.info.set(bought(id), true);
          return why;
        },
      .snd = {{"pickup_relic", -2, 1.1}},
      .costs = true});
  }
  p.card(card);
}

void shard_cards(PageHost &p, bool only_fitted) {
  auto &all = shards.items();
  // Leaves before the heading if no shard would pass the filter below. With no shards at all
  // none_of is true as well, so that case needs no test of its own.
  if (std::none_of(all.begin(), all.end(), [&](auto &s) { return !only_fitted || mod_fitted(s.first); })) return;
  p.section(format("Relic shards  %d / %d", {shards.size(), SHARD_MAX}), "relic");
  for (auto &[id, shard] : shards.items()) { // its name changes with its traits: the focus knows it by its id
    // The grade is clamped to 0 to 3 before it picks a row of SHARD_TIERS, so a stray value in the
    // shard can't read outside those four.
    int again = reforge_cost(id), finer = refine_cost(id), left = SHARD_TIERS[clamp(shard("shard", 0), 0, 3)].relics;
    bool on = mod_fitted(id);
    if (only_fitted && !on) continue;
    Card card{.icon = UI_ART::icon("mod", shard("color", Color("#b8b0a0"))),
      .title = shard("name", id),
      .lines = {{shard("good", ""), GOOD}},
      .lit = on};
    if (on) card.tags = {{"Fitted", GLEAM}};
    // Each action takes its own copy of the id, since it runs long after this loop has moved on.
    card.actions = {fitting(id),
      {.text = format("Reforge (%d relic%s)", {again, plural(again)}),
        .act = [id = id] { return rework_shard(id); },
        .snd = {{"switch", -4, .7}, {"pickup_relic", -6, 1.3}},
        .tag = id + "|again",
        .barred = relics < again,
        .tip = "Roll its traits afresh, at the same grade",
        .costs = true}};
    // A refining cost of zero or less means no button at all, rather than a barred one.
    if (finer > 0)
      card.actions.push_back({.text = format("Refine (%d relics)", {finer}),
        .act = [id = id] { return rework_shard(id, true); },
        .snd = {{"pickup_artifact", -4, 1.2}},
        .tag = id + "|finer",
        .barred = relics < finer,
        .tip = "Raise it a grade (one more trait, and stronger), rolled afresh",
        .costs = true});
    card.actions.push_back({.text = format("Break (+%d)", {left}),
      .act = [id = id] { break_shard(id); },
      .snd = {{"stone_break", -4, 1.3}},
      .sure = "Break it?",
      .tip = format("Break it down for %d relic%s", {left, plural(left)}),
      .costs = true});
    // The tags go on last because back() is the Break button only once that has been added,
    // whether or not Refine stands before it. fitting sets no tag, so the first button gets its
    // own here.
    card.actions[0].tag = id + "|fit", card.actions.back().tag = id + "|break";
    p.card(card);
  }
}

// Each shop tells the same until the explorer owns another mod.
void rumours(PageHost &p) {
  std::vector<std::string> all = mod_rumours();
  if (all.empty()) return;
  // The seed is the shop's name with the number of mods owned: "Anvil" with 4 gives "Anvil4", and
  // a fifth mod makes it "Anvil5". Redrawing the page therefore doesn't reshuffle the rumours.
  Rng dice(hash(p.info("name", "") + std::to_string(mods_owned.size())));
  Card card{.icon = UI_ART::icon("mod", GOLD), .title = "Heard round the shop"};
  for (int i = 0; i < 2 && !all.empty(); i++) {
    size_t at = size_t(dice.whole(0, int64_t(all.size()) - 1));
    card.lines.push_back({mod_rumour(all[at]), MILD});
    // A told rumour is taken out so that the second draw can't repeat it. If there was just one,
    // the list is now empty and the loop ends before it draws from nothing.
    all.erase(all.begin() + long(at));
  }
  p.section("Rumours", "mod");
  p.card(card);
}

void commissions(PageHost &p) {
  // Stays hidden until there are relics enough for the first grade on offer, or a shard is held
  // already.
  if (relics < SHARD_COMMISSION[1] && !shards.size()) return;
  p.section("Commission a shard", "gem");
  for (int tier = 1; tier < 4; tier++) {
    // A grade that begins with "Razer" keeps its capital in the middle of the sentence; the others
    // are put in lower case.
    std::string name = SHARD_TIERS[tier].name, grade = begins(name, "Razer") ? name : lower(name);
    p.card({.icon = "gem",
      .title = name + " shard",
      .tags = {{format("%d relics", {SHARD_COMMISSION[tier]}), STAT}},
      .lines = {{format("Old Razer pieces set into a new %s shard, its strengths rolled fresh.", {grade}), MILD}},
      .actions = {{.text = "Commission",
        .refusal = commission_blocked(tier),
        .act = [=] { toast(shard_said(commission_shard(tier))); },
        .snd = {{"powerup", -6, 1.2}},
        .costs = true}}});
  }
}

void build(PageHost &p) {
  std::string tab =
    p.tabs("market", {{"fitted", "Fitted", "socket"}, {"owned", "Owned", "mod"}, {"sale", "For sale", "coin"}}, "sale");
  p.relics_held();
  p.text(
    "Bring relics and the tinker wires them into your suit. Each mod fills a socket, and some do more when they're "
    "fitted together.",
    MILD);
  if (tab != "owned") sockets(p);
  p.section("Mods", "mod");
  // mod_card doesn't report back, so the number of children before and after the loop tells
  // whether any card was added.
  size_t before = p.into->children().size();
  for (auto &[id, mod] : data("mods")["mods"].items())
    if (shows(p, id, mod, tab)) mod_card(p, id, mod);
  if (p.into->children().size() == before) p.text(tab == "sale" ? "You have all that is sold here." : "None yet.", DIM);
  // Shards are shown on the fitted and owned tabs, and everything below this line belongs to the
  // sale tab.
  if (tab != "sale") return shard_cards(p, tab == "fitted");
  rumours(p);
  commissions(p);
  if (!relics) return;
  int64_t worth = data("mods")("relic_value", int64_t(150));
  p.section("Spare relics", "relic");
  p.card({.icon = "relic",
    .title = "Sell a relic",
    .tags = {{format("Have %d", {relics}), STAT}},
    .lines = {{format("The tinker pays %d credits for one. Keep what you need for sockets and tuning.", {worth}),
      MILD}},
    .reward = {{"credits", worth}},
    .actions = {{.text = "Sell one",
      .act =
        [=] {
          // The count is checked again at the press, since the button may outlive the last relic.
          // Both halves hang on the one test, so no credits come without a relic given up.
          if (relics > 0) relics--, add_credits(worth);
        },
      .snd = {{"pickup_coin", -2, 1.1}},
      .costs = true}}});
}
const Rows<Page> here{{"mods", "Relic mods", "mod", build}};
} // namespace
} // namespace GameState
