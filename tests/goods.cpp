/*
 * Checks what the hunter can buy, find, wear and use up: prices, mods, shards, guns, tonics and
 * the parts of a ship. The tests set credits, relics and the like directly in the shared record,
 * call the trade, and read the answer, where an empty text means that it worked and any other text
 * is the refusal. Effects are read back through mod_value, where everything worn or drunk comes
 * together. Many ids and numbers are taken from the game's documents at run time, so that a change
 * of goods need not break a test. Refusals are tried in the order in which they are checked, with
 * one obstacle removed at a time.
 */
#include "game/services/documents.hpp"
#include "game/services/jobs.hpp"
#include "game/services/mods.hpp"
#include "game/services/shards.hpp"
#include "game/services/ships.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/tonics.hpp"
#include "game/services/words.hpp"
#include "tests/started.hpp"
#include <doctest/doctest.h>

namespace GameState {
namespace {
// A mod of one's own making, fitted.
void wear(const std::string &id, const Value &def) {
  // Written straight into the record, past buying and past the check for a free socket. The
  // definition, the ownership and the fitting are three separate entries, and all three are set
  // here.
  shards.set(id, def);
  mods_owned.set(id, true);
  mods_fitted.add(id);
}
Value effects(std::initializer_list<std::pair<std::string, Value>> all) {
  return Value::dict({{"effects", Value::dict(all)}});
}
// The first of a document's entries that fits.
template <class F> std::string find(const Value &all, F fits) {
  // Picks goods by what they can do and not by their id. FAIL ends the test, so the empty text
  // after it is never handed out.
  for (auto &[id, entry] : all.items())
    if (fits(id, entry)) return id;
  FAIL("no such entry");
  return "";
}
} // namespace

TEST_CASE("prices are whole, and what lies about is worth half") {
  Started s;
  // A plain price is five times the value, and the second argument takes the place of the five.
  CHECK(price(7) == 35);
  CHECK(price(12, 1) == 12);
  wear("shard_a", effects({{"price_mult", 1.1}}));
  CHECK(price(10) == 55);
  // 7 * 5 * 1.1 is 38.5, which is rounded to 39.
  CHECK(price(7) == 39);
  const Value &boards = data("jobs")["boards"], &best = data("jobs")["standing"].items().back().second;
  space_location = boards.items().at(0).first;
  // The giver of the first board is credited with as many jobs as the best standing asks for. The
  // discount is then taken off the 1100 that the worn mod makes of 1000.
  finished_jobs.set(boards[space_location].at(0)(""), best("jobs", 0));
  CHECK(price(1000, 1) == std::lround(1100 * (1 - best("discount", 0.))));
  // Halves are rounded up, so a single credit is not lost and 3 give 2. A loss is passed on whole.
  for (auto [lay, got] : {std::pair{1, 1}, {3, 2}, {0, 0}, {-5, -5}}) CHECK(found_credits(lay) == got);
}

TEST_CASE("effects add or multiply, by what a mod has become") {
  Started s;
  CHECK(mod_value("damage_mult") == 1);
  CHECK(mod_value("max_health") == 0);
  Value def = effects({{"damage_mult", 1.2}, {"max_health", 1}, {"ship_hull", 10}});
  def.set("tuned", Value::dict({{"damage_mult", 1.5}}));
  def.set("awaken", Value::dict({{"kills", 2}, {"good", "It hums"}, {"effects", Value::dict({{"damage_mult", 2}})}}));
  mod_sockets = 1;
  wear("shard_a", def);
  wear("shard_b", effects({{"damage_mult", .5}, {"max_health", 2}}));
  // 1.2 * .5 for the damage, 1 + 2 for the health. Tuning puts 1.5 in place of the 1.2, which
  // makes .75, and awakening puts 2 there, which makes 1.
  CHECK(mod_value("damage_mult") == doctest::Approx(.6));
  CHECK(mod_value("max_health") == 3);
  CHECK(mod_value("ship_hull") == 10);
  mods_tuned.set("shard_a", true);
  CHECK(mod_value("damage_mult") == .75);
  _mod_kill();
  CHECK(s.said.empty());
  // The second kill awakens it. The third must say nothing more, so there is one message in the
  // end.
  _mod_kill();
  _mod_kill();
  CHECK(s.said == std::vector<std::string>{"The shard_a awakens: It hums"});
  CHECK(mod_value("damage_mult") == 1);
  mods_fitted.add("revenant_core");
  relics = 35;
  CHECK(mod_value("damage_mult") == doctest::Approx(1.2));
}

TEST_CASE("sockets and mods are bought, and a full suit takes no more") {
  Started s;
  std::string plain =
    find(data("mods")["mods"], [](auto &, auto &mod) { return mod.has("relics") && !mod.has("needs"); });
  std::string other = find(data("mods")["mods"], [&](auto &id, auto &mod) { return id != plain && !mod.has("needs"); });
  // Relics are asked for before credits, so the first refusal names them though both are lacking.
  CHECK(buy_mod(plain) == format("Needs %d relics", {mod_def(plain)("relics", 0)}));
  relics = 1000;
  CHECK(buy_mod(plain) == "Not enough credits");
  // Exactly the price, so that the 0 below shows that no more and no less was taken.
  credits = price(mod_def(plain)("credits", 0.));
  CHECK(buy_mod(plain) == "");
  CHECK(credits == 0);
  CHECK(relics == 1000 - mod_def(plain)("relics", 0));
  CHECK(buy_mod(plain) == "Owned");
  CHECK(toggle_mod(other) == "Not owned");
  give_mod(other);
  // The bought mod has fitted itself and fills the socket. One that is given stays in the bag when
  // there is no room.
  CHECK(!mod_fitted(other));
  CHECK(toggle_mod(other) == "Every socket is full");
  save_mod_set(3);
  CHECK(toggle_mod(plain) == "");
  CHECK(toggle_mod(other) == "");
  // The set was saved while the first mod was worn and brings it back in place of the other. The
  // numbers 0 and -1 hold no set and change nothing.
  wear_mod_set(3);
  CHECK(mods_fitted == Value::list({plain}));
  wear_mod_set(0);
  wear_mod_set(-1);
  CHECK(mods_fitted == Value::list({plain}));

  credits = 1000000;
  hunter_level = 99;
  while (mod_sockets < max_sockets()) REQUIRE(buy_mod("socket") == "");
  // The loop before this requires each purchase to work. A refusal ends the test there instead of
  // looping for ever.
  CHECK(buy_mod("socket") == "All sockets fitted");
}

TEST_CASE("a pairing wants all its pieces, a set only some; each is told once") {
  Started s;
  mod_sockets = 9;
  for (bool is_set : {false, true}) {
    // What has a need is a set and works with that many of its pieces. A pairing has none and
    // wants them all.
    std::string id = find(data("mods")["pairs"], [&](auto &, auto &pair) { return pair.has("need") == is_set; });
    const Value &pair = mod_pair(id);
    int need = pair("need", int(pair["mods"].size()));
    auto pieces = pair["mods"].texts();
    mods_fitted.clear();
    for (int i = 0; i < need; i++) {
      // Checked before each piece goes on, so the pairing must not show while one is still
      // lacking.
      CHECK(active_pairs().empty());
      mods_owned.set(pieces[size_t(i)], true);
      CHECK(toggle_mod(pieces[size_t(i)]) == "");
    }
    CHECK(active_pairs() == std::vector{id});
    // One piece off and on again completes it a second time, and it must not be announced twice.
    CHECK(toggle_mod(pieces[0]) == "");
    CHECK(toggle_mod(pieces[0]) == "");
    REQUIRE(s.said.size() == 1);
    CHECK(s.said[0] == (is_set ? "Set found: " : "Pairing found: ") + pair("name", "") + ". " + pair("good", ""));
    s.said.clear();
    auto &[key, value] = pair["effects"].items().at(0);
    double with = mod_value(key);
    toggle_mod(pieces[0]);
    CHECK(mod_value(key) != with);
  }
}

TEST_CASE("whole mods resonate, shards never do") {
  Started s;
  int most = data("mods")["resonance"].at(0)("mods", 0);
  // With no sockets the made-up mods are owned but not worn, so ownership alone makes them
  // resonate.
  mod_sockets = 0;
  // Gives one mod fewer than the first step needs. The shard after it must not make up the number,
  // so nothing is said and the next step still asks for the same.
  for (int i = 1; i < most; i++) give_mod("mod" + std::to_string(i));
  CHECK(roll_shard(0) == "shard_1");
  CHECK(s.said.empty());
  CHECK(resonance_next()("mods", 0) == most);
  give_mod("last");
  roll_shard(0);
  REQUIRE(s.said.size() == 1);
  CHECK(begins(s.said[0], format("Your relics resonate (%d mods): ", {most})));
  auto &[key, value] = resonance_steps().back()["effects"].items().at(0);
  CHECK(mod_value(key) == value(0.));
}

TEST_CASE("a gun is found, bored, mastered, and ascends once") {
  Started s;
  const Value &rules = data("shop")["weapon_upgrades"];
  auto levels = int(rules["levels"].size());
  CHECK(upgrade_weapon("blaster") == "Not found yet");
  give_ground_weapon("blaster");
  CHECK(upgrade_weapon("blaster") == "Not enough credits");
  credits = scrap = relics = 1000000;
  // The first level needs no Keelstone, so it works here. The next one is refused for the lack of
  // it.
  CHECK(upgrade_weapon("blaster") == "");
  CHECK(credits == 1000000 - price(rules["levels"].at(0)("credits", 0.)));
  CHECK(upgrade_weapon("blaster") == "Not enough Keelstone");
  items.set("keelstone", 1000);
  while (weapon_level("blaster") <= levels) REQUIRE(upgrade_weapon("blaster") == "");
  CHECK(upgrade_weapon("blaster") == "Fully bored");
  double bored = weapon_mult("blaster");
  // Each level adds its share to 1 instead of multiplying what was there before.
  CHECK(bored == doctest::Approx(1 + rules("damage_per_level", 0.) * levels));

  CHECK(ascend_weapon("blaster") == format("Master it first (mastery %d)", {master_mastery()}));
  for (int rank = 1; rank <= master_mastery(); rank++) {
    // One kill short of the rank. The first kill below reaches it and the second must add no
    // message, so there are as many messages as ranks.
    weapon_kills.set("blaster", rules["mastery_kills"].at(size_t(rank - 1))(0) - 1);
    _weapon_kill();
    _weapon_kill();
    CHECK(mastery("blaster") == rank);
    CHECK(int(s.said.size()) == rank);
    CHECK(has_perk("blaster") == (rank >= perk_mastery()));
  }
  CHECK(begins(s.said[0], "Blaster mastery I: its shots hit 5% harder"));
  CHECK(holds(s.said[1], perk_text_of("blaster")));
  CHECK(holds(s.said.back(), ". Mastered: "));
  CHECK(ascend_weapon("blaster") == "");
  CHECK(ascend_weapon("blaster") == "Ascended");
  // Ascending adds .2 to the multiplier and doesn't multiply it.
  CHECK(weapon_mult("blaster") == doctest::Approx(bored + .2));
  std::string first = perk_text_of("blaster");
  // There are two perks to choose from, so switching twice comes back to the first.
  switch_perk("blaster");
  CHECK(perk_text_of("blaster") != first);
  switch_perk("blaster");
  CHECK(perk_text_of("blaster") == first);

  give_ground_weapon("rapid");
  for (const char *gun : {"blaster", "rapid"}) { // the special learns by each kill, a main gun by its own
    int main = weapon_kills("blaster", 0), special = weapon_kills("rapid", 0);
    _last_gun = gun;
    _weapon_kill();
    // gun is a bare pointer, so it is made a string to compare the letters. The main gun learns
    // only when it fired last, the special in hand each time.
    CHECK(weapon_kills("blaster", 0) == main + (gun == std::string("blaster")));
    CHECK(weapon_kills("rapid", 0) == special + 1);
  }
}

TEST_CASE("tonics run out together, and the next one is what there is most of") {
  Started s;
  auto with = [](const char *key) {
    return find(data("shop")["items"], [=](auto &, auto &item) { return item["buff"].has(key); });
  };
  std::string strong = with("damage_mult"), oil = with("infuse_fire"), bait = with("bait");
  CHECK(is_oil(oil));
  CHECK(!is_oil(strong));
  CHECK(!drink_tonic(strong));
  CHECK(!drink_tonic("medkit"));
  // The medkit and the bait are the most plentiful but are never offered. Between the two with 3
  // the strong one comes first, and while it works the oil is next.
  items = Value::dict({{"medkit", 9}, {bait, 9}, {strong, 3}, {oil, 3}, {with("infuse_ice"), 1}});
  CHECK(next_tonic() == strong);
  CHECK(drink_tonic(strong));
  CHECK(next_tonic() == oil);
  CHECK(mod_value("damage_mult") > 1);
  double full = tonic_left(strong);
  tick_tonics(10);
  CHECK(tonic_left(strong) == full - 10);
  // Drinking again fills the time up to the full measure and doesn't add to what was left.
  drink_tonic(strong);
  CHECK(tonic_left(strong) == full);
  CHECK(drink_tonic(oil));
  CHECK(next_tonic() == ""); // the other oil would wipe it off
  add_item("customs_seal");
  CHECK(next_tonic() == ""); // only traders mind it
  // The oil has 1 left and the other its full time, so one long tick ends both. Each is announced,
  // but the change is signalled once, so listeners reckon anew a single time.
  _tonics.set(oil, 1);
  s.said.clear();
  int told = 0;
  Node listener;
  mods_changed.on(listener, [&] { told++; });
  tick_tonics(full);
  CHECK(s.said.size() == 2);
  CHECK(told == 1);
  CHECK(active_tonics().empty());
  CHECK(mod_value("damage_mult") == 1);
  // Two of the strong one have been drunk and one of the oil, which leaves 1 against 2.
  CHECK(next_tonic() == oil);
  CHECK(is_tonic(random_tonic()));

  std::string brewed = find(data("shop")["items"], [](auto &, auto &item) { return item["brew"].size() > 1; });
  items = shop_entry("items", brewed)["brew"];
  Value all = items;
  std::string last = all.items().back().first;
  // One piece short of the last ingredient is enough to refuse. With everything there the brewing
  // uses it all up, and the brew alone is left.
  items.set(last, all(last, 0) - 1);
  CHECK(!brew_tonic(brewed));
  items = all;
  CHECK(brew_tonic(brewed));
  CHECK(items == Value::dict({{brewed, 1}}));
}

TEST_CASE("shards of each grade keep to their measure") {
  Started s;
  for (int tier = 0; tier < 4; tier++)
    for (int i = 0; i < 300; i++) {
      // A grade beyond the top counts as the top one. 300 rolls for each grade are there to meet
      // the rare effects and the ends of their ranges.
      std::string id = roll_shard(tier == 3 ? 7 : tier);
      const Value shard = mod_def(id);
      CAPTURE(shard("name", ""));
      CAPTURE(shard("good", ""));
      CHECK(shard["effects"].size() == size_t(tier + 1));
      CHECK(begins(shard("name", ""), SHARD_TIERS[tier].name));
      CHECK(holds(shard("name", ""), " of ") == (tier > 0));
      // A shard without this effect gives an empty value and skips the checks. A factor of .88 has
      // to read as "take 12% less harm".
      if (const Value &taken = shard["effects"]["damage_taken_mult"]) {
        CHECK(taken(0.) >= .88);
        CHECK(taken(0.) <= .96);
        CHECK(holds(lower(shard("good", "")), format("take %d%% less harm", {std::lround(100 - taken(0.) * 100)})));
      }
      if (const Value &health = shard["effects"]["max_health"]) CHECK(health(0.) == 1);
      // Broken at once, or the bag would be full after twelve and later rolls would give nothing.
      CHECK(break_shard(id) == SHARD_TIERS[tier].relics);
    }
  CHECK(mods_fitted.size() == 0);
  // The numbers go on from the 1200 rolled above, though all of those are broken. A grade below
  // the lowest still gives a shard.
  CHECK(roll_shard(-2) == "shard_1201");
}

TEST_CASE("shards are commissioned, reworked and broken, and twelve fill the bag") {
  Started s;
  // The work is checked first, then the relics, and the hunter's level keeps back the third.
  CHECK(commission_blocked(0) == "No such work");
  CHECK(commission_blocked(4) == "No such work");
  CHECK(commission_blocked(1) == "Not enough relics");
  relics = 1000;
  CHECK(commission_blocked(3) == "Hunter level 15 first");
  std::string id = commission_shard(1);
  CHECK(relics == 980);
  CHECK(mod_fitted(id));
  CHECK(begins(shard_said(id), "A relic shard: the Fine "));
  CHECK(rework_shard(id, true) == "");
  CHECK(rework_shard(id, true) == "");
  // The commission cost 20. The first reworking takes 10 and the second 14, which leaves 956, and
  // a third is refused.
  CHECK(relics == 980 - 10 - 14);
  CHECK(rework_shard(id, true) == "Already Razer-wrought");
  CHECK(rework_shard("shard_99") == "No such shard");
  relics = 0;
  CHECK(rework_shard(id) == "Needs 8 relics");
  while (!roll_shard(0).empty()) continue;
  // The loop before this rolls until an empty id says that the bag is full.
  CHECK(shards.size() == SHARD_MAX);
  relics = 1000;
  CHECK(commission_blocked(1) == "You carry as many shards as you can");
  CHECK(break_shard(id) == 3);
  CHECK(!mods_owned.has(id));
  CHECK(commission_blocked(1) == "");
  // It is gone by now, and breaking it again must not pay a second time.
  CHECK(break_shard(id) == 0);
}

TEST_CASE("parts are built, fitted, taken out and broken down") {
  Started s;
  const Value &shop = data("shop");
  CHECK(ship_stats().hull == 100);
  CHECK(build_part("reserve_tank") == "Not enough credits");
  credits = 1000000;
  CHECK(build_part("reserve_tank") == "Not enough salvage");
  scrap = 1000;
  items.set("keelstone", 1000);
  for (auto &[id, entry] : shop["utilities"].items()) {
    std::string needs = entry("requires", "");
    // Where something is required, the part is refused by name first. The flag set after it then
    // opens the way.
    if (!needs.empty()) CHECK(build_part(id) == "Needs " + amid(requirement_name(needs)));
    flags.set(needs, true);
    CHECK(build_part(id) == "");
  }
  CHECK(build_part("reserve_tank") == "Already in your hangar");
  CHECK(fit("skipdrive") == "Not in your hangar");
  CHECK(fit("reserve_tank") == "");
  CHECK(fit("lodestar_rack") == "");
  // Fitting what is already fitted works and takes no second place: the plating is refused because
  // the tank and the rack fill both slots.
  CHECK(fit("lodestar_rack") == "");
  CHECK(fit("keelstone_plating") == "No free utility slot");
  fuel = 6;
  add_item("lodestar", 4);
  unfit("reserve_tank");
  // Without the tank the ship holds 4, so 2 of the 6 are lost. The lodestars stay until the rack
  // that carries them is taken out as well.
  CHECK(fuel == 4);
  CHECK(items("lodestar", 0) == 4);
  unfit("lodestar_rack");
  CHECK(!items.has("lodestar"));
  CHECK(fit("keelstone_plating") == "");
  CHECK(ship_stats().hull == 100 + shop_entry("utilities", "keelstone_plating")("hull", 0));

  CHECK(break_down("keelstone_plating") == "Only spare parts can be broken down");
  CHECK(break_down("ion_drive") == "Only spare parts can be broken down");
  int64_t had = scrap;
  CHECK(break_down("reserve_tank") == "");
  // Half the scrap it was built from comes back, rounded down.
  CHECK(scrap == had + shop_entry("utilities", "reserve_tank")["materials"]("scrap", 0) / 2);
  CHECK(!owned.has("reserve_tank"));
}

TEST_CASE("a smaller hull drops what was fitted last") {
  Started s;
  // A ship that doesn't say how many utility slots it has counts as having two.
  auto slots = [](int least) { return [=](auto &, const Value &ship) { return ship("utility", 2) >= least; }; };
  std::string big = find(data("shop")["ships"], slots(3));
  owned.set(big, true);
  for (const char *id : {"lodestar_rack", "keelstone_plating", "reserve_tank"}) owned.set(id, true);
  ship_hull = 20;
  CHECK(fit(big) == "");
  // The 20 left of the old hull is not carried over to the new one.
  CHECK(ship_hull == -1);
  for (const char *id : {"lodestar_rack", "keelstone_plating", "reserve_tank"}) CHECK(fit(id) == "");
  fuel = 8;
  CHECK(fit("wayfinder") == "");
  // The wayfinder has two places, so the tank, fitted last, comes off. Its fuel goes with it, from
  // 8 down to 4.
  CHECK(equipped["utility"] == Value::list({"lodestar_rack", "keelstone_plating"}));
  CHECK(fuel == 4);
}

TEST_CASE("a pilot's rank shows in the ship") {
  Started s;
  const Value &ranks = data("shop")["pilot_ranks"];
  int first = pilot_next();
  CHECK(first == ranks.at(1)("kills", 0));
  for (int i = 0; i < first; i++) {
    // Nothing is said up to the last kill that the rank asks for, so the message comes exactly at
    // that number.
    CHECK(s.said.empty());
    record_space_kill();
  }
  CHECK(s.said == std::vector{format("Pilot rank: %s. %s", {ranks.at(1)("name", ""), ranks.at(1)("good", "")})});
  auto &[key, value] = ranks.at(1)["effects"].items().at(0);
  CHECK(mod_value(key) == value(0.));
  pilot_kills = 1000000;
  // Past the highest rank there is no next one to count towards, and 0 says so.
  CHECK(pilot_next() == 0);
  CHECK(pilot_rank_name() == ranks.items().back().second("name", ""));
}

TEST_CASE("a great thing in space leaves its trophy once") {
  Started s;
  std::string boss = find(data("galaxy")["space_bosses"], [](auto &, auto &b) { return b.has("trophy"); });
  CHECK(win_space_boss(boss));
  // The first trophy is taken away, so that a second one would show in the bag.
  items.clear();
  CHECK(!win_space_boss(boss));
  CHECK(items.size() == 0);
}
} // namespace GameState
