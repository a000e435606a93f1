// Parts for the ship: the yard builds them, fits them and breaks them down.
#include "game/services/documents.hpp"
#include "game/services/ships.hpp"
#include "game/services/words.hpp"
#include "game/space/ships/hulls.hpp"
#include "game/ui/services_menu.hpp"

namespace GameState {
namespace {
// Builds parts, fits them and breaks them down, on three tabs that share the same sections and
// cards. Each tab walks the "shop" data by section, draws a part through part_card, and acts
// through build_part, fit, unfit or break_down. Before a change that shrinks the ship's stores,
// spilt tries it out on the equipped parts to say what would be lost, and the button then asks for
// a yes. The tabs are YardPage rows, which build gathers from wherever they are registered.
constexpr double HULL_REACH = 18; // pixels from the middle of a hull's icon to its farthest point

// id is also the section's key in the "shop" data. It is a plain char pointer, so code that
// compares it with a literal wraps one side in a string_view; a bare == would compare addresses.
struct Section {
  const char *id, *title, *icon;
};
// The order here is the order of the tabs and of the hangar's list.
constexpr Section SECTIONS[] = {{"ships", "Hulls", "ship"}, {"engines", "Engines", "engine"},
  {"jump_cores", "Jump cores", "jump_core"}, {"weapons", "Weapons", "weapon"}, {"shields", "Shields", "shield"},
  {"utilities", "Utilities", "cog"}};
const std::map<std::string, const char *> TRAITS{{"quick_boost", "Quick boost"}, {"strafe", "Strafe ({boost} + steer)"},
  {"torch", "Long boost"}, {"ram", "Ram prow"}, {"burner", "Burning trail"}, {"drift", "No drift"},
  {"blink", "Blink (double-tap {boost})"}};

// A factor of 1.15 gives "   Speed +15%" and .9 gives -10%; one that rounds to no change gives
// nothing. The three spaces in front mark a new group for the line breaking in stats.
std::string percent(const char *what, double factor) {
  int64_t more = std::lround(100 * (factor - 1));
  return more ? format("   %s %+d%%", {what, more}) : "";
}
// Picks the wording by section, and what matches none of the named ones is treated as a utility. A
// charged weapon has to be caught before the plain ones, which show damage per second: 12 damage,
// 2 shots and a cooldown of .5 make 48. The cooldown is held to at least .01 so that a zero can't
// divide.
std::string stats(std::string_view section, const Value &e) {
  auto n = [&](const char *key, double otherwise = 0) { return e(key, otherwise); };
  std::string s;
  if (section == "ships")
    s = format("Hull %d   %d weapon mount%s   %d utility slots   %d crew berths",
          {n("hull"), n("mounts", 1), plural(int64_t(n("mounts", 1))), n("utility", 2),
            n("berths", data("crew")("berths", 2.))}) +
      percent("Speed", n("speed_mult", 1)) + percent("Turning", n("turn_mult", 1));
  else if (section == "weapons" && e("charge", 0.) > 0)
    s = format("%d damage tapped, %d fully charged, pierces", {n("damage"), n("charged_damage")});
  else if (section == "weapons")
    s = format("%d damage per second per mount", {n("damage") * n("shots", 1) / max(n("cooldown", 1), .01)});
  else if (section == "shields")
    s = format("Capacity %d   Recharge %d/s%s", {n("capacity"), n("regen"), e["reflect"] ? "   Reflects shots" : ""});
  else if (section == "engines") {
    // A trait missing from the table prints as nothing. The spaces left at the end of the text are
    // trimmed off below.
    auto trait = TRAITS.find(e("trait", ""));
    s = format("Thrust %d   Speed %d   Turning %.1f   %s",
      {n("thrust"), n("max_speed"), n("turn"), trait == TRAITS.end() ? "" : trait->second});
  } else if (section == "jump_cores")
    s = format("Jump rating %d", {n("jump")});
  else
    s = e["seekers"] ? format("Holds %d Lodestars", {n("seekers")})
      : e["hull"]    ? format("+%d hull", {n("hull")})
                     : e("stat", "Utility");
  // Lines break only between the groups.
  std::string kept;
  // A lone space becomes a no-break space, while a run of three stays as it is. In "Hull 120   2
  // weapon mounts" the line can thus break after 120 but not between "weapon" and "mounts".
  for (size_t i = 0; i < s.size(); i++)
    kept += s[i] == ' ' && s.compare(i, 3, "   ") && (i < 1 || s[i - 1] != ' ') ? "\u00a0" : std::string(1, s[i]);
  return trim(kept);
}

Icon part_icon(const Section &s, const std::string &id, const Value &e) {
  // The scale brings every hull to the same size in its icon: one that reaches 36 units is drawn
  // at 18 / 36, or half. An entry with no known shape falls through to the gear icon, then to the
  // section's own.
  if (const HullShape *hull = row<HullShape>(e("shape", ""))) // the ship itself, nose up
    return ship_picture({hull->key, e("color", Color("#7fe0c8")), HULL_REACH / hull->reach()}, heading_of(-PI / 2));
  return UI_ART::gear_icon(id) ? Icon(UI_ART::item_icon(id)) : Icon(s.icon);
}
Card part_card(const Section &s, const std::string &id, const Value &e) {
  return {.icon = part_icon(s, id, e),
    .title = e("name", id),
    .lines = {{stats(s.id, e), STAT}, {e("description", ""), MILD}}};
}
// The one whose parts show, of those that the yard has anything of.
template <class F> const Section *kind_of_part(PageHost &p, F &&shows) {
  // One matching part is enough to earn its section a tab, hence the break. With no sections the
  // result is null, which callers must check. Otherwise tabs has to return one of the keys given
  // here, as the search below has no answer for another. The pointer leads into SECTIONS, so it
  // stays good after the call.
  std::vector<Choice> kinds;
  for (const Section &s : SECTIONS)
    for (auto &[id, e] : data("shop")[s.id].items())
      if (shows(id, e)) {
        kinds.push_back({s.id, s.title});
        break;
      }
  if (kinds.empty()) return nullptr;
  std::string now = p.tabs("part", kinds);
  return std::find_if(std::begin(SECTIONS), std::end(SECTIONS), [&](const Section &s) { return s.id == now; });
}
// What runs over once this part is out, or the hull has so few slots: it was paid for.
std::string spilt(const std::string &without, int slots) {
  // The equipped parts are saved, changed for a trial and put back. The capacities must be asked
  // in between, while the trial stands, and nothing may return before the restore, or the ship
  // would really lose the parts.
  const Value now = equipped;
  Value &left = equipped.edit("utility");
  left.erase(without);
  while (int(left.size()) > slots) left.erase(left.size() - 1);
  // What is carried less what would still fit: 12 cells against room for 9 is a loss of 3. Zero or
  // less means that nothing spills, and the text stays empty.
  int64_t cells = fuel - fuel_capacity(), seekers = items("lodestar", int64_t(0)) - seeker_capacity();
  equipped = now;
  std::vector<std::string> all;
  if (cells > 0) all.push_back(format("%d fuel cell%s", {cells, plural(cells)}));
  if (seekers > 0) all.push_back(format("%d Lodestar%s", {seekers, plural(seekers)}));
  return all.empty() ? ""
                     : format("%s it costs you %s.", {without.empty() ? "Flying" : "Removing", join(all, " and ")});
}
// Only a hull changes the number of slots, so other sections cost nothing here. A hull that names
// no number counts as having 2, the same default that stats shows.
std::string spilt_by_hull(const Section &s, const Value &hull) {
  return s.id == std::string_view("ships") ? spilt("", hull("utility", 2)) : "";
}
bool slots_full() { return int(equipped["utility"].size()) >= utility_slots(); }

// --- Build

std::string cost_line(const std::string &id) {
  std::vector<std::string> all;
  for (auto &[what, n] : recipe(id))
    all.push_back(what == "credits" ? format("%d cr", {n})
                                    : format("%d %s (have %d)", {n, material_name(what), material_count(what)}));
  return "Build: " + join(all, ", ");
}
// An empty text from build_part means that it was built, and only then is the part fitted. A
// utility with no free slot stays in the hangar.
void build_it(const std::string &id) {
  if (build_part(id).empty() && !(part_category(id) == "utilities" && slots_full())) fit(id);
}

// What a new part has to beat: no yard builds those that the ship came with.
std::string fitted_now(const Section &s) {
  // Several utilities can be fitted at once, so they are listed together with the slots. For the
  // other sections the first fitted part found is the answer.
  if (s.id == std::string_view("utilities")) {
    std::vector<std::string> all;
    for (const std::string &id : equipped["utility"].texts()) all.push_back(part(id)("name", id));
    return format(
      "Fitted now (%d / %d slots): %s", {all.size(), utility_slots(), all.empty() ? "none" : join(all, ", ")});
  }
  for (auto &[id, e] : data("shop")[s.id].items())
    if (fitted(id)) return format("Fitted now: %s   %s", {e("name", id), stats(s.id, e)});
  return "";
}

void build_tab(PageHost &p) {
  // A part that waits on a "boss_" requirement stays out of sight until it is met. Other unmet
  // requirements leave the part on show, with the reason on its button.
  auto shows = [&](const std::string &id, const Value &e) {
    std::string needs = e("requires", "");
    return yard_builds(id, p.info("id", "")) && (!begins(needs, "boss_") || has_requirement(needs));
  };
  const Section *s = kind_of_part(p, shows);
  p.text(format("Bring credits, salvage and materials and the yard builds it. Parts go in your hangar and are fitted "
                "straight away if there's room. In your hold: %d salvage, %d keelstone.",
           {scrap, material_count("keelstone")}),
    MILD);
  if (!s) return;
  p.text(fitted_now(*s), STAT);
  for (auto &[id, e] : data("shop")[s->id].items()) {
    if (!shows(id, e)) continue;
    // The qualifier is needed: the local name is already in scope here and would otherwise be read
    // in its own initializer.
    bool owned = GameState::owned[id](false);
    Card card = part_card(*s, id, e);
    card.lit = owned;
    if (owned) {
      card.tags = {fitted(id) ? Line{"Fitted", GOOD} : Line{"In hangar", STAT}};
      card.actions = {{.text = "Built", .barred = true}};
    } else {
      std::string needs = e("requires", ""), why = build_blocked(id);
      if (!needs.empty() && !has_requirement(needs))
        if (std::string hint = data("galaxy")["requirement_hints"](needs, ""); !hint.empty()) why += ". " + hint;
      card.lines.push_back({cost_line(id), STAT});
      card.price = {{"credits", entry_price(e)}};
      // The loss is worked out only if the hull can be built now, because building also fits it. A
      // loss that isn't empty makes the button ask first.
      std::string loss = why.empty() ? spilt_by_hull(*s, e) : "";
      card.lines.push_back({loss, BAD});
      card.actions = {{.text = "Build",
        .refusal = why,
        .act = [id = id] { build_it(id); },
        .snd = {{"powerup", -10, 1.3}},
        .sure = loss.empty() ? "" : "Build it?",
        .costs = true}};
    }
    p.card(card);
  }
}

// --- Fit

void fit_tab(PageHost &p) {
  const Value &hull = part(ship_id);
  int mounts = hull("mounts", 1), slots = utility_slots();
  // Every section with an entry gets a tab here, even if nothing of it is owned; the check further
  // down then explains the empty list.
  const Section *s = kind_of_part(p, [](const std::string &, const Value &) { return true; });
  p.text(format("%s: 1 engine, 1 jump core, 1 weapon on %d mount%s, 1 shield and %d utility slots. Refitting is free.",
           {hull("name", "Your ship"), mounts, plural(mounts), slots}),
    MILD);
  if (!s) return;
  bool utility = s->id == std::string_view("utilities");
  if (utility) p.section(format("Utilities (%d / %d slots)", {equipped["utility"].size(), slots}), s->icon);
  auto &all = data("shop")[s->id].items();
  if (std::none_of(all.begin(), all.end(), [](auto &part) { return owned[part.first](false); }))
    return p.text(s->id == std::string_view("jump_cores") ? "No jump core yet: the Skipdrive is built at Port Meridian."
                                                          : "Nothing in the hangar. Build one on the Build tab.",
      DIM);
  for (auto &[id, e] : all) {
    if (!owned[id](false)) continue;
    bool on = fitted(id);
    Card card = part_card(*s, id, e);
    card.lit = on;
    if (on) card.tags = {{"Fitted", GOOD}};
    // A fitted utility is weighed for its removal, and a part in the hangar for its fitting, which
    // costs something only with a hull. Any other fitted part can't be taken out, so it has
    // nothing to lose.
    std::string loss = on && utility ? spilt(id, slots) : on ? "" : spilt_by_hull(*s, e);
    card.lines.push_back({loss, BAD});
    // Only utilities can be left out. Other parts are changed by fitting another, so the fitted
    // one just shows a barred button.
    if (on && utility)
      card.actions = {{.text = "Remove", .act = [id = id] { unfit(id); }, .sure = loss.empty() ? "" : "Remove it?"}};
    else
      card.actions = {{.text = on ? "Fitted" : "Fit",
        .refusal = !on && utility && slots_full() ? "No free utility slot. Remove one first." : "",
        .act = [id = id] { fit(id); },
        .sure = loss.empty() ? "" : "Fit it?",
        .barred = on}};
    p.card(card);
  }
}

// --- Hangar

void hangar_tab(PageHost &p) {
  // spare notes any owned part that isn't fitted, any only those that got a card. Together they
  // choose between the two messages for an empty list.
  bool any = false, spare = false;
  p.section("Spare parts", "crate");
  for (const Section &s : SECTIONS)
    for (auto &[id, e] : data("shop")[s.id].items()) {
      if (!GameState::owned[id](false) || fitted(id)) continue;
      spare = true;
      // A part without materials gets no card, yet it has already counted as spare.
      if (!e["materials"].size()) continue;
      any = true;
      std::vector<std::string> back;
      // Half of each material is listed, rounded down: 5 shows as 2. A single piece would show as
      // 0 and is left out, and if nothing remains the button is barred.
      for (auto &[what, n] : e["materials"].items())
        if (n(0) > 1) back.push_back(format("%d %s", {n(0) / 2, material_name(what)}));
      Card card = part_card(s, id, e);
      // Replaces the description, which part_card puts second, after the stats. A change of order
      // there has to be followed here.
      card.lines[1] = {back.empty() ? "Nothing in it worth saving." : "Breaks down into " + join(back, ", "), MILD};
      card.actions = {
        {.text = "Break down", .act = [id = id] { break_down(id); }, .sure = "Break it?", .barred = back.empty()}};
      p.card(card);
    }
  if (!any)
    p.text(spare ? "Nothing to break down. There's nothing worth saving in what came with the ship."
                 : "No spare parts. Everything you own is fitted.",
      DIM);

  // Used afresh for the trophies, so it must be cleared after the spare parts.
  any = false;
  p.section("Trophies", "gem");
  for (auto &[id, item] : data("shop")["items"].items())
    if (item("kind", "") == "trophy" && items[id](0) > 0) {
      any = true;
      p.card({.icon = UI_ART::item_icon(id),
        .title = item("name", id),
        .lines = {{item("description", ""), MILD}},
        .lit = true});
    }
  if (!any)
    p.text("None yet. The red diamonds on the galaxy map are boss arenas: win there and the boss leaves plans for new "
           "parts.",
      DIM);
}

// The numbers run on in the suit guns' row, which registers itself as 4 in the same table.
const Rows<YardPage> parts{{{"build", "Build", "shipyard", build_tab}, 1}, {{"fit", "Fit", "ship", fit_tab}, 2},
  {{"hangar", "Hangar", "crate", hangar_tab}, 3}};

void build(PageHost &p) {
  std::vector<Choice> all;
  for (const YardPage &part : rows<YardPage>()) all.push_back({part.key, part.title, part.icon});
  // The row is used without a check, so tabs must return the key of a registered page. The list
  // comes from the same rows, so a further tab needs only a row of its own.
  row<YardPage>(p.tabs("shipyard", all))->build(p);
}
const Rows<Page> here{{"shipyard", "Shipyard", "shipyard", build}};
} // namespace
} // namespace GameState
