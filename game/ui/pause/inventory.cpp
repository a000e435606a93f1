// All that the explorer carries and has become, on one screen.
#include "game/activities/charts.hpp"
#include "game/activities/lodge.hpp"
#include "game/activities/trades.hpp"
#include "game/services/attunements.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/boons.hpp"
#include "game/services/controls.hpp"
#include "game/services/discovery.hpp"
#include "game/services/documents.hpp"
#include "game/services/flow.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/mods.hpp"
#include "game/services/records.hpp"
#include "game/services/ships.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/surge.hpp"
#include "game/services/titles.hpp"
#include "game/services/tonics.hpp"
#include "game/services/words.hpp"
#include "game/ui/badges.hpp"
#include "game/ui/pause_menu.hpp"

namespace GameState {
namespace {
using C = Control;

void none(PageHost &p, const char *text = "None yet") { p.text(text, DIM); }

// The fields are filled by position wherever chips are listed, so their order must stay icon,
// text, colour.
struct Chip {
  const char *icon;
  std::string text;
  Color color;
};
// The chips go into a flowing row of their own, with the same gap across as down, so a long set
// can run on to another line.
void chips(PageHost &p, const std::vector<Chip> &all) {
  C &row = p.into->add(C::FLOW);
  row.gap = row.gap_down = 6;
  row.margin = {0, 3};
  p.inside(row, [&] {
    for (auto &[icon, text, color] : all) p.chip(icon, text, color);
  });
}

// --- Guns
std::string numeral(int n) { return roman(min(n, 5)); }

// What follows a gun's name. A button shows its element as a badge instead.
std::string mark(const std::string &id, const Value &gun, bool badged = false) {
  std::string element = gun("element", ""), text;
  // Null for a gun without an element and for an element that has no entry. In the second case the
  // raw id is shown instead of a name.
  const Element *e = by_id(ELEMENT_NAMES, element);
  if (!element.empty() && !badged) text += "  [" + (e ? e->name : element) + "]";
  // A gun at level 1 is as it was found and gets no mark, while mastery shows from its first step.
  // Level 2 with mastery 1 reads "Mk II  Mastery I". Numerals stop at V, so a level of 7 would
  // read V too.
  if (int level = weapon_level(id); level > 1) text += "  Mk " + numeral(level);
  if (int level = mastery(id); level > 0) text += "  Mastery " + numeral(level);
  return text;
}

// Picking a gun only moves ground_weapon_index. The page is then built anew, and arsenal asks
// current_special_weapon() afresh to see which button is in hand.
void special_gun(PageHost &p, const std::string &id, bool in_hand) {
  const Value &gun = data("ground_weapons")[id];
  C &b = p.into->add(C::BUTTON, gun("name", id) + mark(id, gun, true) + (in_hand ? "  (in hand)" : ""));
  b.icon = UI_ART::weapon_icon(id, gun("color", UI_ART::PLAIN_GUN));
  b.align = Ink::LEFT;
  b.cut = C::WRAP;
  b.tag = id;
  std::string how = Controls::text(gun("about", ""));
  b.tip = in_hand ? how : "Hold this one" + (how.empty() ? "" : ". " + how);
  // The id is copied because the button outlives the call. The list is fetched again at the press,
  // since the index counts within special_weapons() and not within the buttons. It must be set
  // before the rebuild, or the old gun would still be drawn as held.
  b.press = [&p, id] {
    std::vector<std::string> all = special_weapons();
    ground_weapon_index = std::find(all.begin(), all.end(), id) - all.begin();
    changed();
    p.rebuild();
  };
  if (std::string element = gun("element", ""); !element.empty()) {
    // The badge sits halfway down at the right edge, 10 inwards. The margin set below keeps the
    // wrapped name from running under it.
    C &badge = b.add(C::PICTURE);
    badge.icon = UI_ART::element_badge(element);
    badge.anchor = Anchor::point(1, .5, {-10, 0});
    b.margin.right = 28;
  }
  if (in_hand) {
    b.own.frame = UI_THEME::box("button_pressed");
    b.own.text = GLEAM;
  }
}

void arsenal(PageHost &p) {
  auto heading = [](const char *name, const char *action) {
    return format("%s  (%s)", {name, Controls::name_of(action)});
  };
  p.section(heading("Fire", "fire"));
  // The number of children before and after tells whether the loop added anything. Suit gear and
  // cargo find out in the same way whether to say that there is nothing.
  size_t before = p.into->children().size();
  for (const char *id : MAIN_WEAPONS) {
    // The loop follows MAIN_WEAPONS and not the guns owned, so the order stays the same whichever
    // was found first.
    if (!ground_weapons.has(id)) continue;
    const Value &gun = data("ground_weapons")[id];
    p.line(UI_ART::weapon_icon(id, gun("color", UI_ART::PLAIN_GUN)), gun("name", id) + mark(id, gun));
    // The id is a plain pointer here. Making a string of one side compares the letters and not the
    // addresses.
    if (id == std::string("charge")) p.text("Hold either button to charge", DIM);
  }
  if (p.into->children().size() == before) none(p);

  p.section(heading("Special", "special"));
  std::vector<std::string> specials = special_weapons();
  std::string held = current_special_weapon();
  for (const std::string &id : specials) special_gun(p, id, id == held);
  if (specials.empty()) none(p);
  const Value &gun = data("ground_weapons")[held]; // told below them all, so that none moves when another is picked
  if (std::string how = gun("about", ""); !how.empty()) p.text(format("%s: %s", {gun("name", held), how}), DIM);
  if (specials.size() > 1) p.text("Pick one to hold it. {switch_weapon} switches in play.", DIM);
}

// --- The suit

void hunter(PageHost &p) {
  // A hunter without a rank has an empty name, and then the brackets are left out too.
  const char *rank = hunter_rank().name;
  p.section(format("Hunter level %d%s", {hunter_level, *rank ? format("  (%s rank)", {rank}) : ""}));
  p.line("bounty", format("%d / %d to the next level", {hunter_xp, xp_to_next()}), DIM);
  if (rested > 0) p.line("bounty", format("Rested: the next %d experience counts double", {rested}), DIM);

  // Remembers where the links begin, so that the loop below sets wrapping on them alone and not on
  // the lines above.
  size_t before = p.into->children().size();
  p.links(0, 9);
  for (size_t i = before; i < p.into->children().size(); i++) p.into->children()[i]->cut = C::WRAP; // long titles
  // The links from 9 on share one row and widen to fill it.
  C &pair = p.into->add(C::ROW);
  p.inside(pair, [&] { p.links(9); });
  for (auto &b : pair.children()) b->grow_across = true;
}

// The shop's name comes first. Gear that isn't sold there falls back on the name of the
// requirement, less its article: "the torch" would become "Torch".
std::string gear_name(const std::string &id) {
  if (const Value &item = shop_entry("items", id)) return item("name", id);
  std::string name = requirement_name(id);
  for (const char *article : {"the ", "a "})
    if (begins(name, article)) name = name.substr(std::string_view(article).size());
  return capitalize(name);
}
// What isn't worn belongs to the ship.
bool is_suit_gear(const std::string &id) {
  // Gear without an icon of its own counts as the suit's, so nothing drops out of both lists. The
  // translator is worn whatever its icon says.
  const UI_ART::GearIcon *g = UI_ART::gear_icon(id);
  return !g || g->icon == std::string_view("suit") || id == "translator";
}
// Suit and ship call this with opposite answers, so each piece belongs to exactly one of the two
// lists. The ship's half is seen only once there is a ship.
void gear_lines(PageHost &p, bool suit) {
  for (auto &[id, _] : gear.items())
    if (is_suit_gear(id) == suit) {
      p.line(UI_ART::item_icon(id), gear_name(id));
      if (std::string use = data("galaxy")["requirement_unlocks"](id, ""); !use.empty()) p.text(use, DIM);
    }
}

// The ids are in lower case because keys lowers the tone before looking it up. A tone missing here
// gets a grey card.
constexpr struct {
  const char *id;
  Color color;
} KEY_COLORS[] = {{"red", "#ff4a4a"}, {"blue", "#4a8aff"}, {"green", "#4ad86a"}, {"yellow", "#ffd84a"},
  {"purple", "#b06aff"}, {"orange", "#ff9a3a"}, {"white", "#e8ecf4"}};

void keys(PageHost &p) {
  C &row = p.into->add(C::FLOW);
  row.gap = row.gap_down = 6;
  for (auto &[key, _] : keycards.items()) {
    // The last colon parts the place from the tone, so a place may hold colons itself:
    // "dock:b:red" gives "dock:b" and "red". Without any colon both come out as the whole key.
    size_t colon = key.rfind(':');
    std::string place = key.substr(0, colon), tone = key.substr(colon + 1);
    auto *k = by_id(KEY_COLORS, lower(tone));
    p.inside(row, [&] {
      p.chip(UI_ART::icon("keycard", k ? k->color : Color("#c8c8d0")),
        format("%s, %s", {capitalize(tone), location(place)("name", title_case(place))}));
    });
  }
}

void suit(PageHost &p) {
  p.section("Health");
  chips(p,
    {{"health", format("%d", {ground_max_health()}), BAD},
      {"energy_tank", format("%d tank%s, %d/%d pieces", {energy_tanks, plural(energy_tanks), tank_pieces, TANK_PIECES}),
        "#ffb050"},
      {"relic", format("%d", {relics}), STAT}});
  hunter(p);

  p.section("Abilities");
  if (!abilities.size()) none(p);
  // An ability that has no entry in ABILITY_NAMES is passed over without a line.
  for (auto &[id, _] : abilities.items())
    if (const Ability *a = by_id(ABILITY_NAMES, id)) {
      // The text has the form "name: what it does". The part after the colon is read below without
      // a check, so each entry needs one, and a second colon would cut the description short.
      p.line(UI_ART::item_icon(id), split(a->text, ":")[0]);
      p.text(capitalize(trim(split(a->text, ":")[1])) + ".", DIM);
    }
  p.section("Suit gear");
  size_t before = p.into->children().size();
  gear_lines(p, true);
  if (p.into->children().size() == before) none(p);

  // The section appears with the first mod owned, even if none is fitted, so that the empty
  // sockets are noticed.
  if (mods_owned.size()) {
    p.section(format("Relic mods  %d / %d", {mods_fitted.size(), mod_sockets}));
    if (!mods_fitted.size()) none(p, "None fitted (Mods on the pause menu)");
    for (const std::string &id : mods_fitted.texts())
      p.line(UI_ART::icon("mod", mod_def(id)("color", Color("#7cf29a"))), mod_name(id));
  }
  if (keycards.size()) {
    p.section("Keycards");
    keys(p);
  }
}

// --- The ship and its cargo

void ship(PageHost &p) {
  p.section(shop_entry("ships", ship_id)("name", ship_id));
  constexpr struct {
    const char *slot, *section, *icon, *none;
  } SLOTS[] = {{"weapon", "weapons", "weapon", "No weapon"}, {"shield", "shields", "shield", "No shield"},
    {"engine", "engines", "engine", "No engine"}, {"jump", "jump_cores", "jump_core", "No jump core"}};
  // The slot's name and the shop's section differ, as "jump" and "jump_cores" do, so the table
  // carries both. An empty slot shows its own wording, dimmed.
  for (auto &s : SLOTS) {
    std::string id = equipped(s.slot, "");
    p.line(s.icon, id.empty() ? s.none : shop_entry(s.section, id)("name", id), id.empty() ? DIM : TEXT);
  }
  // The utility slot holds a list of ids where the others hold one, so it can't go through the
  // table above.
  for (const std::string &id : equipped["utility"].texts())
    p.line(UI_ART::item_icon(id), shop_entry("utilities", id)("name", id));
  // The hull turns red below half: of 100, 49 is red and 50 is not.
  double most = ship_stats().hull, hull = hull_left(most);
  chips(p,
    {{"repair", format("%d / %d", {hull, most}), hull < most / 2 ? BAD : TEXT},
      {"fuel", format("%d / %d", {fuel, fuel_capacity()}), STAT}});
  // Zero or less means there is no further rank to tell of, and the line ends after the rank's
  // name.
  int next = pilot_next();
  p.line("bounty",
    format(
      "Pilot: %s%s", {pilot_rank_name(), next > 0 ? format(", next rank in %d kill%s", {next, plural(next)}) : ""}),
    pilot_kills ? TEXT : DIM);
  gear_lines(p, false);
}

// The game stands still here: a second one at once would be poured away.
std::string drink(const std::string &id) {
  // A tonic is refused while its full time is still left, 60 seconds if the item names none. After
  // one second of play, 59 are left and another may be drunk. The text returned is the reason for
  // refusing, and an empty one means it worked.
  if (tonic_left(id) >= shop_entry("items", id)("duration", 60.)) return "The last one has only just begun to work.";
  drink_tonic(id);
  return "";
}

// A word on an item in hand, and the button that uses it.
C &use(PageHost &p, const std::string &about, const Action &a) {
  // The button is made inside the lambda but returned from here, so p.inside must run the lambda
  // before it returns, or b would still be null.
  C &row = p.into->add(C::ROW), *b = nullptr;
  row.gap = 8;
  row.margin.left = 40;
  p.inside(row, [&] {
    p.text(about, fade(STAT, .8));
    b = &p.button(a);
  });
  return *b;
}

void cargo(PageHost &p) {
  p.section("Cargo");
  size_t before = p.into->children().size();
  for (auto &[id, n] : items.items()) {
    // An item used up can stay in the table with a count of zero, and it isn't listed.
    if (n(0) <= 0) continue;
    const Value &item = shop_entry("items", id);
    p.line(UI_ART::item_icon(id), format("%s  x%d", {item("name", title_case(id)), n(0)}));
    if (is_tonic(id)) {
      // Rounded up, so a tonic with 0.2 seconds left still reads 1s. It reaches zero only when the
      // effect is over, and then the line goes back to what the tonic does.
      double left = std::ceil(tonic_left(id));
      use(p, left > 0 ? item("stat", "") + format("  (working: %ds)", {left}) : tonic_does(id),
        {.text = is_oil(id)            ? "Apply"
            : item["buff"].has("bait") ? "Open"
                                       : "Drink",
          .act = [id = id] { return drink(id); },
          .tag = id,
          .costs = true});
    }
    if (id == RECALL_FLARE)
      use(p, "Back to your ship's landing pad",
        {.text = "Crack",
          .act =
            [&p] {
              // The page closes before the flare is used. The button is barred unless the explorer
              // is on foot.
              p.close();
              use_recall_flare();
            },
          .barred = !on_foot(),
          .costs = true});
    else if (!is_tonic(id))
      p.text(is_brewed(id) ? "Any trader brews tonics from it." : item("description", ""), DIM);
  }
  for (const Favour &f : favours_carried()) {
    p.line("bag", f.name);
    p.text("For " + f.for_whom, DIM);
  }
  // Only items and favours count towards "Nothing". Commissions and charts come later under their
  // own headings, and coins and scrap are shown even at zero.
  if (p.into->children().size() == before) none(p, "Nothing");
  if (std::vector<std::string> jobs = commission_lines(); !jobs.empty()) {
    p.section("Lodge commissions");
    for (const std::string &job : jobs) p.line("jobs", job);
  }
  if (charts.size()) {
    p.section("Treasure charts");
    for (auto &[_, chart] : charts.items()) p.text(chart_clue(chart), STAT);
  }
  chips(p, {{"coin", format("%d", {credits}), GOLD}, {"salvage", format("%d", {scrap}), TEXT}});
}

// Three columns: guns, suit, then ship and cargo. Without a ship the cargo moves up to the top of
// the third.
void build(PageHost &p) {
  p.into->least.x = 1100;
  p.column([&] { arsenal(p); });
  p.column([&] { suit(p); });
  p.column([&] {
    if (flags.has("has_ship")) ship(p);
    cargo(p);
  });
}
const Rows<PausePage> here{{"inventory", "Inventory", "bag", build, "main", 1}};
} // namespace
} // namespace GameState
