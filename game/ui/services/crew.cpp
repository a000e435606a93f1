// Whoever can be hired here, and who rides along.
#include "game/services/crew.hpp"
#include "game/fx/figure.hpp"
#include "game/services/documents.hpp"
#include "game/services/records.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
constexpr Color SAID = "#e8d8b0";

// Somebody without a look of their own gets the suit icon instead.
Texture face(const std::string &id, bool dim) {
  const Look *look = PERSON::crew(id);
  return look ? UI_ART::face(*look, dim) : UI_ART::icon("suit", dim ? DIM : GOLD);
}

void for_hire(PageHost &p) {
  std::string id = crew_for(p.info("name", ""));
  // The section is left out altogether where nobody waits or the one who did has signed on.
  if (id.empty() || crew_hired.has(id)) return;
  const Value &who = crew_def(id);
  p.section("For hire", "suit");
  // Full berths only add a warning here; whether the hire is refused is for hire_blocked() to say.
  p.card({.icon = face(id, false),
    .title = who("name", id),
    .tags = {{who("role", ""), STAT}},
    .lines = {{who("good", ""), GOOD}, {who("text", ""), MILD},
      {int(crew_aboard.size()) >= crew_berths() ? "Every berth is full: they'd wait ashore for now." : "", BAD}},
    .price = {{"credits", price(who("credits", 0.))}},
    .actions = {{.text = "Hire",
      .refusal = hire_blocked(id),
      .act = [=] { return hire_crew(id); },
      .snd = {{"pickup_coin", -2, .9}},
      .costs = true}}});
}

// The card of one hired hand, in one of four states: out hunting, aboard and helping, aboard
// without a berth, or ashore. The first that fits gives the tag, so a trip hides the rest.
void member(PageHost &p, const std::string &id, const Value &who) {
  auto order = crew_aboard.texts();
  // Place in the order of boarding, from 0. Only the first crew_berths() help: with two berths the
  // third aboard has place 2 and gets "No berth: no help". Whoever is ashore gets the size of the
  // list, which is why helps asks for aboard as well.
  auto place = std::find(order.begin(), order.end(), id) - order.begin();
  bool aboard = crew_aboard.has(id), helps = aboard && place < crew_berths(), loyal = crew_loyal.has(id);
  bool out = id == "pip" && pip_trip.size(); // for the lodge
  // The face is dimmed and the card unlit for anyone who doesn't help, so the useful ones stand
  // out.
  Card card{.icon = face(id, !helps),
    .title = who("name", id),
    .tags = {out ? Line{"Out hunting", DIM}
        : helps  ? Line{"Aboard", GOOD}
        : aboard ? Line{"No berth: no help", BAD}
                 : Line{"Ashore", DIM},
      {who("role", ""), STAT}},
    .lines = {{crew_good(id), helps ? GOOD : MILD},
      loyal ? Line{"Loyal", GOLD}
            : Line{format("Has a job of their own on the %s board, while aboard. Loyal: %s",
                     {who("home", "?"), who("loyal_good", "")}),
                DIM}},
    .lit = helps};
  // Only those actually on the ship have something to say.
  if (std::string said = crew_say(id); aboard && !out && !said.empty())
    card.lines.push_back({"\"" + said + "\"", SAID});
  // Full berths stop someone from coming aboard, never from going ashore, or a full ship could not
  // change its crew.
  bool full = !aboard && int(crew_aboard.size()) >= crew_berths();
  card.actions = {{.text = aboard ? "Send ashore" : "Bring aboard",
    .refusal = full ? "Every berth is full" : "",
    .act = [=] { return toggle_crew(id); },
    .snd = {{"switch", -6, 1.2}}}};
  p.card(card);
}

// The offer comes first, then the hired. Nobody hired ends the page with a hint instead of cards.
void build(PageHost &p) {
  for_hire(p);
  p.section(format("Your crew  %d / %d aboard", {crew_aboard.size(), crew_berths()}), "ship");
  if (!crew_hired.size())
    return p.text("Nobody's signed on yet. People in the port towns will join for a fee; each one rides in a berth and "
                  "helps out in their own way.",
      DIM);
  // Walks the data and not the hired list, so the cards keep their order whatever the order of
  // hiring.
  for (auto &[id, who] : data("crew")["crew"].items())
    if (crew_hired.has(id)) member(p, id, who);
}
const Rows<Page> here{{"crew", "Crew", "suit", build}};
} // namespace
} // namespace GameState
