// What a trader buys and sells, and the tonics he lets one brew.
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/job_kinds.hpp"
#include "game/services/jobs.hpp"
#include "game/services/ships.hpp"
#include "game/services/tonics.hpp"
#include "game/services/words.hpp"
#include "game/side/player/player.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
// An id without a name of its own in the shop's data is shown as it stands.
std::string shop_name(const std::string &id) { return data("shop")["items"][id]("name", id); }
int64_t held(const std::string &id) { return items[id](int64_t(0)); }

// --- To him

// Nobody sells by mistake what he has gathered for somebody.
Line promised(const std::string &material) {
  // With no job asking for the material, the text is empty.
  int64_t n = jobs_want(material);
  return {n ? format("Your jobs ask for %d.", {n}) : "", GOLD};
}

// Who is told to keep some can do so.
std::vector<Action> ways_to_sell(int64_t n, const std::function<void(int64_t)> &sell) {
  // The action keeps its own copies of sell and sold, since it is pressed long after this call has
  // returned. The amount is therefore the one that stood when the card was made. Nothing to sell
  // bars the button.
  auto way = [&](const char *text, int64_t sold) {
    return Action{.text = text, .act = [=] { sell(sold); }, .snd = {{"pickup_coin", -2, 1.1}}, .barred = !n};
  };
  std::vector<Action> all{way("Sell all", n)};
  // Half rounds down: of 5 it sells 2. Of 1 it would sell none, so a single piece gets no such
  // button.
  if (n > 1) all.push_back(way("Sell half", n / 2));
  return all;
}

void sell(PageHost &p) {
  int64_t each = data("shop")("scrap_value", int64_t(10));
  p.section("Sell", "salvage");
  // Salvage is a counter and no item in the bag, so it has a card apart from the loop below. The
  // card stands there even at 0, with its button barred.
  p.card({.icon = "salvage",
    .title = "Salvage",
    .tags = {{format("Have %d", {scrap}), STAT}},
    .lines = {{format("You have %d unit%s, %d credits each.", {scrap, plural(scrap), each}), MILD},
      {"Keep some: gear, ships and drives are made from it.", MILD}, promised("scrap")},
    .reward = {{"credits", scrap * each}},
    .actions = ways_to_sell(scrap, [=](int64_t sold) { scrap -= sold, add_credits(sold * each); })});
  const Value &plate = shop_entry("utilities", "keelstone_plating")["materials"];
  for (auto &[id, item] : data("shop")["items"].items()) {
    int64_t n = held(id), worth = item("value", int64_t(10));
    if (item("kind", "") != "material" || !n) continue;
    // Only one use is named. What serves both tonics and plating is said to be for tonics.
    std::string keep = is_brewed(id) ? "tonics brewed" : plate.has(id) ? "hull plate made" : "";
    p.card({.icon = UI_ART::item_icon(id),
      .title = shop_name(id),
      .tags = {{format("Have %d", {n}), STAT}},
      .lines = {{format("You have %d, %d credits each.", {n, worth}) +
                    (keep.empty() ? "" : format(" Keep some if you want %s.", {keep})),
                  MILD},
        promised(id)},
      .reward = {{"credits", n * worth}},
      .actions = ways_to_sell(n, [=](int64_t sold) {
        // What is sold leaves through pay(), as the price of a purchase does in give(). The
        // credits come at the worth that was read when the card was made.
        pay({{id, sold}}), add_credits(sold * worth);
      })});
  }
}

// --- From him

std::string blocked(const std::string &id, const Value &item, const Value &place) {
  // The first reason found is the one shown, so the order here decides what a customer reads.
  // Materials come first; credits are not looked at, since offer() tests them last.
  for (auto &[what, n] : item["materials"].items())
    if (material_count(what) < n(int64_t(0))) return "Not enough " + material_name(what);
  std::string here = place("id", ""), kind = item("kind", "consumable"), needs = item("requires", "");
  // Without a "standing" the rank is -1 and the test is skipped, while 0 is a real rank. Goods
  // that ask for 2 are refused at rank 1, and the text names entry 2 of the list of standings.
  if (int rank = item("standing", -1); rank >= 0 && standing_rank(here) < rank)
    return format("Sold only to the %s's friends: be %s here",
      {location(here)("kind", "") == "station" ? "station" : "town",
        lower(data("jobs")["standing"].at(size_t(rank))("name", ""))});
  if (!needs.empty() && !has_requirement(needs)) return "Needs " + amid(requirement_name(needs));
  if (kind == "fuel" && fuel >= fuel_capacity()) return "Tank full";
  if (kind != "ammo") return "";
  // The missing launcher is told before a full rack.
  if (item("needs", "") == "launcher" && !has_launcher()) return "Needs a Lodestar Rack fitted (built at shipyards)";
  return held(id) >= seeker_capacity() ? "Rack full" : "";
}

// Takes the whole price, credits and materials together, and then hands the goods over by their
// kind. It tests nothing itself: the refusal and the bar that offer() puts on the button stand
// before it.
void give(const std::string &id, const Value &item) {
  Cost cost{{"credits", entry_price(item)}};
  for (auto &[what, n] : item["materials"].items()) cost.push_back({what, n(int64_t(0))});
  pay(cost);
  std::string kind = item("kind", "consumable");
  if (kind == "fuel") return void(add_fuel(1));
  if (kind == "gear") return void(gear.set(id, true));
  // Consumables, tonics and ammo all end up in the bag.
  if (kind != "upgrade") return add_item(id);
  // This flag is what offer() reads to call an upgrade with "once" owned.
  flags.set("bought_" + id, true);
  if (id != "energy_tank") return;
  energy_tanks++;
  mods_changed(); // he may stand right here, and what it adds is full
  if (Player *p = player()) p->heal(1);
}

// The pattern in each is filled with the amount needed, the name and the amount in hand, in that
// order. A need of 3 with 5 in hand gives "3", the name and "(5)" for the brewing pattern.
std::string needed(const Value &materials, const char *each) {
  std::vector<std::string> all;
  for (auto &[what, n] : materials.items())
    all.push_back(format(each, {n(0), material_name(what), material_count(what)}));
  return join(all, ", ");
}
// One ingredient that is no fish, or one that is held, makes this false. An empty recipe counts as
// true, which hides a tonic that can only be brewed.
bool only_fish(const Value &recipe) { // of which there is none in the bag
  for (auto &[what, _] : recipe.items())
    if (!data("shop")["items"][what]("fish", false) || held(what)) return false;
  return true;
}

// These words have to match the keys of the tabs in build(). Kinds not named here fall to the
// supplies, even trophies and materials, which offer() then leaves out.
std::string shelf(const std::string &kind) {
  return kind == "tonic" ? "tonics" : kind == "gear" || kind == "upgrade" ? "gear" : "supplies";
}
void offer(PageHost &p, const std::string &id, const Value &item) {
  std::string kind = item("kind", "consumable");
  const Value &brew = item["brew"];
  bool brew_only = item("brew_only", false);
  if (kind == "trophy" || kind == "material" || (brew_only && only_fish(brew))) return;
  // Goods without "sold_at" are sold everywhere; the others only where the place's id is in it.
  if (item.has("sold_at") && !item["sold_at"].has(p.info("id", ""))) return;

  // An upgrade without "once" never counts as owned, however often it was bought.
  bool owned =
    (kind == "gear" && gear[id](false)) || (kind == "upgrade" && item("once", false) && flags.has("bought_" + id));
  Card card{
    .icon = UI_ART::item_icon(id), .title = item("name", id), .lines = {{item("description", ""), MILD}}, .lit = owned};
  if (kind == "consumable" || kind == "tonic") card.tags = {{format("Have %d", {held(id)}), STAT}};
  if (kind == "fuel") card.tags = {{format("Tank %d / %d", {fuel, fuel_capacity()}), STAT}};
  if (kind == "ammo") card.tags = {{format("Have %d / %d", {held(id), seeker_capacity()}), STAT}};
  if (owned) card.tags.push_back({"Owned", GOOD});
  if (kind == "tonic") card.lines.push_back({tonic_does(id), STAT});
  if (brew) {
    bool can = can_brew(id);
    card.lines.push_back({"Brew from " + needed(brew, "%d %s (%d)"), can ? GOOD : DIM});
    card.actions.push_back(
      {.text = "Brew", .act = [=] { brew_tonic(id); }, .snd = {{"splash", -8, 1.4}}, .barred = !can, .costs = true});
  }
  if (!brew_only) {
    if (item["materials"] && !owned)
      card.lines.push_back({"Made from " + needed(item["materials"], "%d %s (you have %d)"), STAT});
    if (!owned && item["materials"]("scrap", int64_t(0)) > scrap)
      card.lines.push_back({"Beaten ships and broken asteroids leave salvage.", MILD});
    // The price is tested only when nothing else stands in the way, so a lack of credits never
    // hides another reason.
    std::string why = owned ? "" : blocked(id, item, p.info);
    int64_t cost = entry_price(item);
    // The index of the Buy button, taken just before it is added: 0 on a plain card, 1 where Brew
    // stands before it.
    if (!owned) card.price = {{"credits", cost}}, card.priced = card.actions.size();
    if (why.empty() && !owned && credits < cost) why = "Not enough credits";
    card.actions.push_back({.text = owned ? "Owned" : "Buy",
      .refusal = why,
      .act = [=] { give(id, item); },
      .snd = {{"pickup_coin", -4, .8}},
      .barred = owned,
      .costs = true});
  }
  p.card(card);
}

// Whoever carries salvage starts at the selling tab, anybody else at the supplies.
void build(PageHost &p) {
  std::string now = p.tabs("trade",
    {{"sell", "Sell", "salvage"}, {"supplies", "Supplies", "crate"}, {"tonics", "Tonics", "tonic"},
      {"gear", "Gear", "suit"}},
    scrap ? "sell" : "supplies");
  if (now == "sell") return sell(p);
  for (auto &[id, item] : data("shop")["items"].items())
    if (shelf(item("kind", "consumable")) == now) offer(p, id, item);
  // offer() may drop every item of a shelf, so what counts is whether a card was made.
  if (p.into->children().empty()) p.text("Nothing of that kind here.", DIM);
}
// A place lists this page by naming "trade" among its services.
const Rows<Page> here{{"trade", "Trade", "trade", build}};
} // namespace
} // namespace GameState
