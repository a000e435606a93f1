/*
 * Lets the explorer rebuild the lodge part by part, and feeds him there. Nearly everything follows
 * from lodge_stage, the number of parts built: it is the index of the next part to buy, the count
 * of effects that apply, and the measure of which tabs the page shows. The page goes through
 * build() to house(), which draws the hearth and the parts, and raise_walls() then pays, raises
 * the count and shows the result. Other pages join in by adding LodgePage rows, which build()
 * gathers.
 */
#include "game/activities/lodge.hpp"
#include "game/activities/activity.hpp"
#include "game/activities/cantina.hpp"
#include "game/services/flow.hpp"
#include "game/services/hunter_levels.hpp"

namespace GameState {
// Set by eating and read by the button, so the meal and the bed can be had once a landing.
FIELD(bool, lodge_fed, false, LANDING);

namespace {
struct Stage {
  const char *name;
  Cost cost;
  const char *good;
  Effects effects;
  const char *said;
};
// Rows stand in the order of building, and a stage is only a count, so moving one changes what
// counts as built. The names must begin with "The ", since the news cuts off four characters. What
// the explorer reads and what he gets are written separately: "Shots 5% harder" goes with 1.05,
// and both must be changed together.
const Stage LODGE_STAGES[LODGE_TOP] = {
  {"The hearth", {{"credits", 3000}, {"scrap", 15}}, "+1 health", {{"max_health", 1}},
    "The chimney coughs up thirty years of birds' nests, and draws. Ines lights the first fire herself, and looks at "
    "nobody while she does."},
  {"The armoury", {{"credits", 6500}, {"keelstone", 5}}, "Shots 5% harder", {{"damage_mult", 1.05}},
    "Racks along the wall, a forge, and a smith who has walked over from the shipyard with her own hammer. She says "
    "she's only visiting."},
  {"The trophy hall", {{"credits", 10000}, {"relics", 20}}, "10% more experience", {{"xp_mult", 1.1}},
    "Benches, a long table, the first antlers over the door. By evening there are hunters on all the benches, and "
    "every one of them is lying about a fish."},
  {"The great lamp", {{"credits", 17500}, {"relics", 25}, {"keelstone", 10}},
    "Loot 10% more often, and a point more from every health orb", {{"loot_mult", 1.1}, {"orb_heal", 1}},
    "The great lamp goes up on its chain, and the lodge turns out to have corners. Garrow takes his hat off. It's just "
    "the heat, he says."},
  {"The watch window", {{"credits", 27500}, {"relics", 35}, {"keelstone", 15}},
    "+3% crit chance, and the fury gem fills 10% faster", {{"crit_chance", .03}, {"fury_mult", 1.1}},
    "The watch window goes back in, pane by pane. Under it they set the first warden's statue on her feet again. The "
    "lodge is finished."},
};
// Null once all is built, which every caller has to allow for. Without the test the index would
// run past the last row.
const Stage *next_stage() { return lodge_stage < LODGE_TOP ? &LODGE_STAGES[lodge_stage] : nullptr; }

const Rows<Source> good{{"lodge", 8, true, [](Sum &sum) {
                           // Adds up the parts already built: at stage 2 that is the extra health
                           // and the 1.05 on damage. The min keeps a count that is too high inside
                           // the table.
                           for (int i = 0; i < min(lodge_stage, LODGE_TOP); i++) sum.add(LODGE_STAGES[i].effects);
                         }}};
const Rows<HavenNews> news{{{"lodge", 4, [] {
                               const Stage *s = next_stage();
                               // Stays silent when nothing is left to build or something is still
                               // short of the cost.
                               if (!s || !short_of(s->cost).empty()) return std::string();
                               return format("Ines can build the lodge's %s", {lower(s->name + 4)}); // without "The "
                             }}}};
const Rows<HuntNote> notes{
  {{"rested", 12, [] { return rested > 0 ? format("Rested: the next %d experience counts double.", {rested}) : ""; }}}};

// --- Its pages

void hearth(PageHost &p) {
  // Takes the first dish unasked, so the lodge's menu must not be empty. The button's action keeps
  // a reference to it and runs after this function has returned, so the dish has to outlast the
  // page.
  const Dish &dish = *menu("haven_lodge")[0];
  auto feed = [&dish] {
    lodge_fed = true;
    // Topped up, not added to: with 300 left and 500 to the next level it becomes 500, while 700
    // left stays 700.
    rested = max(rested, xp_to_next());
    eat(dish);
  };
  p.card({.icon = UI_ART::icon("bowl", "#c86a3a"),
    .title = format("By the hearth: %s", {dish.name}),
    .lines = {{dish.good, GOOD}, {"On the house, once a landing. It lasts through your next landing too.", MILD},
      {pushes_out(dish), MILD},
      {format("And a night's sleep by the fire: the next %d experience you earn counts double.", {xp_to_next()}),
        GOOD}},
    .actions = {{.text = lodge_fed ? "Fed already" : "Eat", // whoever had the same in port still gets his bed
      .act = feed,
      .snd = {{"pickup_health", -4, .9}},
      .tag = "hearth",
      .barred = lodge_fed}}});
}

void raise_walls(PageHost &p) {
  // A reference into the table, so it still means the part just paid for after lodge_stage has
  // gone up. It may be followed without a test because only the card of the next part carries the
  // button that leads here.
  const Stage &s = *next_stage();
  pay(s.cost);
  lodge_stage++;
  // Comes after the count has risen, because the lodge's share of the effects is worked out from
  // it.
  mods_changed();
  changed();
  play({.snd = {{"powerup", -4}}}, {});
  p.close();
  // If the page was opened away from the lodge, he is only told. Otherwise the room is entered
  // afresh, and the words wait until he is there.
  if (current_level != "haven_lodge") return toast(s.said);
  enter_room("haven_lodge", "door:haven_port"); // where one sees it
  toast_later(s.said);
}
void house(PageHost &p) {
  p.text("Bring the old lodge back a part at a time. Each part built stays built, and does you good wherever you hunt.",
    MILD);
  // The first part is the hearth, so before that there is nothing to eat by.
  if (lodge_stage > 0) hearth(p);
  p.section("The lodge", "relic");
  for (int i = 0; i < LODGE_TOP; i++) {
    const Stage &s = LODGE_STAGES[i];
    bool built = i < lodge_stage;
    Card card{.icon = UI_ART::icon("relic", built ? Color("#ffd27a") : Color("#8a7a6a")),
      .title = s.name,
      .tags = {{built ? "Built" : "", GOOD}},
      .lines = {{s.good, built ? GOOD : STAT}},
      .lit = built};
    if (!built) card.price = s.cost;
    // Compared by address, so just one card gets a button and the parts can only be built in
    // order. Once all are built next_stage() is null and no card matches.
    if (&s == next_stage())
      card.actions = {{.text = "Build", .refusal = short_of(s.cost), .act = [&p] { raise_walls(p); }, .costs = true}};
    p.card(card);
  }
}
// Stage 0 makes this tab available from the start. Without it there would be no way to build the
// first part.
const Rows<LodgePage> first{{"house", 1, "The lodge", "relic", 0, house}};

// Gathers the tabs that the lodge is ready for, then looks up the chosen one by its key and lets
// it fill the page. At stage 0 Garrow's challenges are left out; from stage 1 they are offered
// beside the house.
void build(PageHost &p) {
  std::vector<Choice> all;
  for (const LodgePage &part : rows<LodgePage>())
    if (lodge_stage >= part.stage) all.push_back({part.key, part.title, part.icon});
  row<LodgePage>(p.tabs("lodge", all))->build(p);
}
const Rows<Page> page{{"lodge", "The Lodge", "relic", build}};
const Rows<Topic> topic{{"The Hunters' Lodge", 31, [] { return flags.has("room_haven_lodge"); },
  "The old lodge in Haven can be rebuilt, a part at a time, with Lodgewarden Ines. Each part stays, and makes you "
  "stronger wherever you are. By the hearth there's a meal for you on every landing, and a bed: whoever has slept "
  "there learns twice as much for a while."}};
} // namespace
} // namespace GameState
