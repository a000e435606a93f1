/*
 * Sets a peddler down at a random port after about half of all jumps, if the system has one, with
 * a stock drawn on the spot, and sells it from a page of cards. come fills the peddler field, and
 * an empty one means that she is away. mat draws a card for each entry, and its button calls buy,
 * which checks the entry again, takes the price and hands over the goods. Sold entries stay in the
 * stock, marked, because cards and purchases go by position.
 */
#include "game/activities/peddler.hpp"
#include "game/activities/activity.hpp"
#include "game/activities/charts.hpp"
#include "game/services/documents.hpp"
#include "game/services/mods.hpp"
#include "game/services/tonics.hpp"
#include "game/services/words.hpp"
#include "game/ui/page.hpp"

namespace GameState {
// With no peddler about, "at" reads as "", so an empty port has to be refused or it would match.
bool peddler_here(const std::string &port) { return !port.empty() && peddler("at", "") == port; }

namespace {
constexpr double CHANCE = .5, MOD_CHANCE = .35;
constexpr int TONICS = 2, FULL = 200, RARE_FULL = 900; // what a tonic costs that has no price; one that nobody sells
constexpr double RELIC = 900, GRAB = 350, CHART = 400, REAGENTS = 180, RARE_MOD = 1600, OFF = .7;
constexpr int BUNDLE = 3, MOD_RELICS = 8;
constexpr int GRAB_CREDITS[] = {150, 250, 400, 600, 900};

const Value &item(const std::string &id) { return data("shop")["items"][id]; }
std::vector<std::string> all_items(bool (*wanted)(const Value &item)) {
  std::vector<std::string> all;
  for (auto &[id, item] : data("shop")["items"].items())
    if (wanted(item)) all.push_back(id);
  return all;
}
std::vector<std::string> reagents() {
  return all_items([](const Value &item) { return item("reagent", false); });
}
// Prices come in unscaled; PRICE_SCALE goes on here, once, and the result is rounded to whole
// credits. relics is a second price on top, 0 for everything but a mod.
Value entry(const char *kind, double price, const std::string &id = "", int count = 1, int relics = 0) {
  return Value::dict({{"kind", kind}, {"id", id}, {"count", count},
    {"price", int64_t(std::lround(price * PRICE_SCALE))}, {"relics", relics}, {"sold", false}});
}

Value stock() {
  Value mat = Value::list();
  auto tonics = all_items([](const Value &item) { return item("kind", "") == "tonic"; });
  // Shuffled and then cut to the first two, so the same tonic can't lie there twice.
  rnd.shuffle(tonics);
  for (size_t i = 0; i < min(tonics.size(), size_t(TONICS)); i++) {
    const Value &tonic = item(tonics[i]);
    double full = tonic("price", tonic("brew_only", false) ? RARE_FULL : FULL); // a chowder is no elixir
    // A pair costs 70% of twice the full price, rounded to tens after scaling. The scale is
    // divided out again because entry multiplies by it. With a scale of 1, a full price of 235
    // gives 329, then 330.
    mat.add(entry("tonic", std::round(full * 2 * OFF * PRICE_SCALE / 10) * 10 / PRICE_SCALE, tonics[i], 2));
  }
  if (auto all = reagents(); !all.empty()) mat.add(entry("reagent", REAGENTS, rnd.pick(all), BUNDLE));
  mat.add(entry("relic", RELIC)).add(entry("grab", GRAB)).add(entry("chart", CHART));
  if (auto mods = rare_mods(); !mods.empty() && rnd.chance(MOD_CHANCE))
    mat.add(entry("mod", RARE_MOD, rnd.pick(mods), 1, MOD_RELICS));
  return mat;
}

void come(const std::string &system_id) {
  // Emptied before the roll, so the old stock is gone after a jump whether or not she turns up
  // again.
  peddler = Value::dict();
  if (!rnd.chance(CHANCE)) return;
  std::vector<std::string> ports;
  for (auto &[_, place] : system(system_id)["locations"].items())
    if (place("port", false)) ports.push_back(place("id", ""));
  if (ports.empty()) return;
  peddler = Value::dict({{"at", rnd.pick(ports)}, {"stock", stock()}});
  tell_later(5, [] {
    return peddler.size()
      ? format("A peddler's beacon is lit at %s", {amid(location(peddler("at", ""))("name", "a port"))})
      : "";
  });
}
const Rows<Activity> here{{.key = "peddler", .order = 3, .jumped = come}};
const Rows<HuntNote> notes{{{"peddler", 4.2, [] {
                               return peddler.size() ? format("Old Wen has her mat down at %s, until you jump.",
                                                         {amid(location(peddler("at", ""))("name", "a port"))})
                                                     : "";
                             }}}};

// --- Buying

std::string label(const Value &e) {
  std::string id = e("id", "");
  switch (State(e("kind", "").c_str())) {
  case "tonic"_s:
  case "reagent"_s: return format("%s x%d", {item(id)("name", id), e("count", 1)});
  case "relic"_s: return "A Razer relic";
  case "grab"_s: return "Wen's grab-bag";
  case "chart"_s: return "A treasure chart";
  case "mod"_s: return mod_name(id);
  }
  return "?";
}
// Gives the first reason that holds, in this order, or nothing if the sale can go ahead. A sold
// entry says "Sold" even to someone who is short of credits.
std::string blocked(const Value &e) {
  std::string kind = e("kind", "");
  int64_t asked = e("relics", int64_t(0));
  return first_of({{!e, "Gone"}, {e("sold", false), "Sold"}, {credits < e("price", int64_t(0)), "Not enough credits"},
    {relics < asked, format("Needs %d Razer relics", {asked})},
    {kind == "mod" && mods_owned.has(e("id", "")), "You have it"},
    {kind == "chart" && charts.size() >= CHART_MAX, format("You carry %d charts already", {CHART_MAX})}});
}

// One roll cut into bands: 40% credits, 25% a tonic, 21% reagents, 14% a relic. With no reagents
// in the shop data the third band falls through to the relic, which then has 35%. It hands over
// what it names, so call it once for each sack.
std::string grab_bag() {
  double r = rnd.real();
  auto all = reagents();
  if (r < .4) {
    int n = rnd.pick(GRAB_CREDITS);
    add_credits(n);
    return format("%d credits", {n});
  }
  if (r < .65) {
    std::string id = random_tonic();
    add_item(id);
    return item(id)("name", id);
  }
  if (r < .86 && !all.empty()) {
    std::string id = rnd.pick(all);
    add_item(id, BUNDLE);
    return format("%s x%d", {item(id)("name", id), BUNDLE});
  }
  relics++;
  return "a Razer relic";
}

std::string buy(int i, std::string &got) { // answers a refusal
  const Value e = peddler["stock"].at(size_t(i));
  // Checked at the press of the button too, since the refusal on the card dates from when it was
  // drawn.
  if (std::string why = blocked(e); !why.empty()) return why;
  // The chart is made before anything is paid, because new_chart can come back empty. Then the
  // sale is refused with no credits taken and the entry still unsold.
  std::string id = e("id", ""), kind = e("kind", ""), clue = kind == "chart" ? new_chart() : "";
  if (kind == "chart" && clue.empty()) return "Wen turns the oilcloth over. It's blank. \"Not that one, then.\"";
  credits -= e("price", int64_t(0));
  relics -= e("relics", int64_t(0));
  peddler.edit("stock").edit(size_t(i)).set("sold", true);
  // grab_bag pays out right here, after the price is gone: at a scale of 1, a sack of 400 credits
  // bought for 350 leaves him 50 up. Tonics, reagents, relics and mods are handed over below.
  got = kind == "grab" ? grab_bag() : kind == "chart" ? format("a chart (%s)", {clue}) : amid(label(e));
  if (kind == "tonic" || kind == "reagent") add_item(id, e("count", int64_t(1)));
  if (kind == "relic") relics++;
  if (kind == "mod") give_mod(id, false);
  changed();
  return "";
}

// --- Her mat

constexpr const char *GREETINGS[] = {
  "Old Wen has her mat down between two crates, out of the wind. She moves a kettle so you can see all of it. \"Look "
  "with your eyes first. Then your purse.\"",
  "Wen is asleep against a bollard, one hand on the sack. She opens an eye when your shadow reaches the mat. \"I "
  "counted them. I always count them.\"",
  "Three children are being told the price of a brass frog. Wen waves them off. \"You look like you pay.\"",
  "Wen is packing up, or was. She unrolls the mat again with her foot. \"The boat leaves when I'm on it. Go on.\"",
};

Card goods(const Value &entry) {
  std::string id = entry("id", "");
  // Both are looked up for every entry, though only the tonic case reads item and only the mod
  // case reads mod.
  const Value &item = data("shop")["items"][id], &mod = mod_def(id);
  Card c{.title = label(entry)};
  switch (State(entry("kind", "").c_str())) {
  case "tonic"_s:
    c.icon = UI_ART::item_icon(id);
    c.lines = {{item("description", ""), MILD}, {tonic_does(id), STAT},
      {item("brew_only", false) ? "Nobody sells this. Wen doesn't say where she got it." : "", GOOD}};
    break;
  case "reagent"_s:
    c.icon = UI_ART::item_icon(id);
    // "Three" is BUNDLE in words: change them together.
    c.lines = {{"Three of them, done up in string. Any trader brews tonics from reagents for nothing.", MILD}};
    break;
  case "relic"_s:
    c.icon = "relic";
    c.lines = {{"A fragment of Razer hull, still faintly warm. Tinkers take them for mods and sockets.", MILD}};
    break;
  case "chart"_s:
    c.icon = "book";
    c.lines = {{"A square of oilcloth with a room's outline scratched on it and an X. \"Somebody buried something. I'd "
                "go myself but my knees.\"",
                 MILD},
      {"Leads to a cache in a room you've walked: credits, relics, a tonic, maybe more.", STAT}};
    break;
  case "grab"_s:
    c.icon = "crate";
    c.lines = {{"A knotted sack. Credits, a tonic, reagents or, if you're lucky, a relic. \"No refunds.\"", MILD}};
    break;
  case "mod"_s:
    c.icon = UI_ART::icon("mod", mod("color", Color("#7cf29a")));
    c.lines = {{mod("description", ""), MILD}, {mod("good", ""), GOOD}, {mod("bad", ""), BAD},
      {"A relic mod. Creatures carry it now and then; Wen got hers some other way.", STAT}};
    break;
  }
  return c;
}

void mat(PageHost &p) {
  // Picked by a hash of the port's id, so the greeting stays the same each time the page is drawn
  // there.
  p.text(GREETINGS[hash(peddler("at", "")) % std::size(GREETINGS)], MILD);
  p.section("On the mat", "trade");
  const Value stock = peddler["stock"];
  auto &all = stock.items();
  // Shown only if something on the mat asks for relics, sold or not.
  if (std::any_of(all.begin(), all.end(), [](auto &e) { return e.second("relics", 0) > 0; }))
    p.line("relic", format("You carry %d relic%s.", {relics, plural(relics)}), STAT);
  for (int i = 0; i < int(stock.size()); i++) {
    const Value &entry = stock.at(size_t(i));
    Card card = goods(entry);
    bool sold = entry("sold", false);
    // What was bought is kept in the page's info under the entry's position, "got 0" for the
    // first, so the next drawing can show it in place of the description.
    std::string got = format("got %d", {i});
    card.lit = sold;
    if (p.info.has(got)) card.lines = {{p.info(got, ""), GOOD}};
    if (sold)
      card.tags = {{"Sold", DIM}};
    else
      card.price = {{"relics", entry("relics", int64_t(0))}, {"credits", entry("price", int64_t(0))}};
    card.actions = {{.text = sold ? "Sold" : "Buy",
      .refusal = sold ? "" : blocked(entry),
      .act =
        [&p, i, got] {
          std::string what, why = buy(i, what);
          if (why.empty()) p.info.set(got, format("You got: %s.", {what}));
          return why;
        },
      .snd = {{"pickup_coin", -4, .8}},
      .barred = sold,
      .costs = true}};
    p.card(card);
  }
}
const Rows<Page> wen{{"peddler", "Peddler", "trade", mat}};
const Rows<Topic> topic{{"The wandering peddler", 63, [] { return flags.has("has_ship"); },
  "Old Wen puts down her mat at some port or other, and is gone after your next jump. Her tonics are cheap, her charts "
  "are true, and now and then she has a relic mod that only creatures carry."}};
} // namespace
} // namespace GameState
