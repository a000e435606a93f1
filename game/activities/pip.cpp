/*
 * Runs an errand with three states: Pip is at home, out on a trip, or back with a haul. send
 * starts a trip from the lodge page, walked counts it down by the rooms the player enters and
 * turns it into pip_spoils, and claim pays these out and may raise the rank. pip_trip and
 * pip_spoils are not both filled between calls, and the page and the journal note go by which one
 * is. At the top rank, with both empty, talking to Pip can start a proving bout, until pip_proven
 * is set.
 */
#include "game/activities/pip.hpp"
#include "game/activities/activity.hpp"
#include "game/activities/bout.hpp"
#include "game/activities/lodge.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/documents.hpp"
#include "game/services/hero.hpp"
#include "game/services/words.hpp"
#include "game/side/people/npc.hpp"

namespace GameState {
// Its address goes to bout as .landing. While it is true, proving offers no further bout and
// pip_line asks for another landing.
FIELD(bool, _pip_landing, false, LANDING | UNSAVED); // a proving was fought
FIELD(int64_t, _pip_tries, 0, KEEP | UNSAVED);

namespace {
constexpr int ROOMS = 10, STAGE = 3;        // his own rooms that a trip takes
constexpr size_t BUTTONS = 6, IN_A_ROW = 5; // with more worlds than that their buttons are short
constexpr const char *NAME = "Young Hunter Pip";

// Indexed by rank less one. The array has PIP_TOP places whatever is listed, so raising PIP_TOP
// without adding lines would leave null pointers at the end.
constexpr const char *RANKS[PIP_TOP] = {
  "I found the way home by myself! Twice. The first time I'd only got as far as the gate.",
  "Ines lets me sharpen things now. I've sharpened nearly all of them.",
  "I can tell what it was from what it left on the path. I can also tell when to stop telling people.",
  "Garrow asked me which way the wind was. He asked me! I said north. It was north!",
  "Rank five! Garrow says there isn't a six. I've started one.",
};
constexpr const char *PROVING[] = {"Young Hunter Pip: 'It's my proving! You do everything you do, and I'll do it back, "
                                   "only shorter!'",
  "Young Hunter Pip: 'Again? Please? I know what I did wrong! I know nearly all the things I did wrong!'"};
constexpr const char *AGAIN = "Pip wants another go, after your next landing.";
constexpr double TEA = 4; // seconds: whoever yielded wakes first
constexpr const char *PROVEN =
  "Young Hunter Pip, flat on their back: 'Did you SEE? I did your jump!' Garrow looks at the ceiling for a while. "
  "'Up you get, Hunter,' he says. Not young. Just Hunter. Pip asks if there's room on your ship for somebody who has "
  "already packed.";

std::vector<std::string> reagents(const std::string &home) { // of all that lives there, met or not
  std::vector<std::string> all;
  for (auto &[id, kind] : data("bestiary")["creatures"].items()) {
    if (first_part(kind("home", "")) != home) continue;
    // "reagent:" is 8 characters long, so substr(8) leaves the bare item id. Repeats are dropped,
    // which gives each item the same odds in walked, however many creatures carry it.
    for (auto &[loot, chance] : kind["loot"].items())
      if (std::string item = begins(loot, "reagent:") ? loot.substr(8) : "";
          !item.empty() && std::find(all.begin(), all.end(), item) == all.end())
        all.push_back(item);
  }
  return all;
}
std::vector<std::string> places() {
  std::vector<std::string> all;
  for (auto &[id, kills] : bestiary.items())
    if (std::string home = first_part(creature(id)("home", "")); !home.empty() && !reagents(home).empty())
      all.push_back(home);
  std::sort(all.begin(), all.end());
  // unique drops only equal neighbours, so the sort has to come first.
  all.erase(std::unique(all.begin(), all.end()), all.end());
  return all;
}

void send(const std::string &home) {
  // One trip at a time, and none while a haul waits, because walked would overwrite pip_spoils.
  if (pip_trip.size() || pip_spoils.size()) return;
  pip_trip = Value::dict({{"home", home}, {"left", ROOMS}});
  toast(format("\"Back before you know it!\" Pip runs off toward %s.", {amid(home)}));
  for (Npc *n : npcs)
    if (begins(n->own_line, NAME))
      after(*n, .2, [n] { // once the window is shut
        play({.snd = {{"dash", -6, 1.3}}, .dust = {12, 110, 0, "#b8a890"}}, n->pos + Vec2{0, 12});
        n->free();
      });
}
void walked(const std::string &from, const std::string &to) {
  // Steps into Haven don't count, nor does a move that ends in the room it began in. A trip of 10
  // ends on the tenth step that counts.
  if (!pip_trip.size() || from == to || begins(to, "haven")) return;
  int left = pip_trip("left", 1) - 1;
  pip_trip.set("left", left);
  if (left > 0) return;
  int r = pip_rank();
  std::string home = pip_trip("home", "");
  Value items = Value::dict();
  // Integer division: 1 item at rank 1, 2 at ranks 2 and 3, 3 at ranks 4 and 5. The same item may
  // be picked again, which raises its count.
  if (auto all = reagents(home); !all.empty())
    for (int i = 0; i < 1 + r / 2; i++) {
      const std::string &item = rnd.pick(all);
      items.set(item, items(item, 0) + 1);
    }
  // At rank 1 that is 120 credits plus a roll from 0 to 60, and a 12% chance of a relic; at rank 5
  // it is 280 plus the roll, and 60%.
  pip_spoils = Value::dict({{"home", home}, {"credits", 80 + 40 * r + rnd.whole(0, 60)}, {"items", items},
    {"relics", rnd.chance(.12 * r) ? 1 : 0}});
  pip_trip = Value::dict();
  toast_later("Pip's back at the Hunters' Lodge with a haul for you.", 1);
}
// Pip says so at once, not only on the next visit.
void now_says(const std::string &before, const std::string &after) {
  for (Npc *n : npcs)
    for (std::string &line : n->lines) line = replace(line, before, after);
}
std::string haul() {
  std::vector<std::string> parts{format("%d credits", {pip_spoils("credits", 0)})};
  for (auto &[id, n] : pip_spoils["items"].items())
    parts.push_back(format("%s x%d", {data("shop")["items"][id]("name", id), n(0)}));
  if (pip_spoils("relics", 0)) parts.push_back("a Razer relic");
  return join(parts, ", ");
}
std::string claim() {
  if (!pip_spoils.size()) return "";
  // Taken before anything changes: now_says has to look for the words Pip was given, and pip_line
  // answers differently once the spoils are gone.
  const std::string told = pip_line();
  // Emptied at once, so a second press finds nothing and the haul can't be paid twice.
  const Value spoils = std::exchange(pip_spoils, Value::dict());
  int before = pip_rank();
  for (auto &[id, n] : spoils["items"].items()) add_item(id, n(0));
  pip_trips++;
  now_says(told, pip_line());
  note_count("pip");
  grant({.credits = spoils("credits", 0), .relics = spoils("relics", 0)});
  int rank = pip_rank();
  if (rank == before) return "\"There you go! I only dropped it once!\"";
  // Reached only when the rank has just changed, so the charm comes on arriving at the top and not
  // with later hauls.
  std::string charm = rank == PIP_TOP ? grant_mods("pip", " Pip gives you their charm.") : "";
  if (!charm.empty()) return "\"I made this. It's for teachers. You're the teacher.\"" + charm;
  return format("\"I didn't get lost AT ALL!\" Pip is a better hunter now: rank %d of %d.", {rank, PIP_TOP});
}

// --- The proving

std::string proven(bool) {
  // Answers with nothing if pip_proven was set already, so the duel is counted and Pip signed on
  // just once.
  if (std::exchange(pip_proven, true)) return "";
  now_says(NAME, "Hunter Pip");
  note_count("duels");
  sign_on("pip");
  changed();
  return PROVEN;
}
bool proving(Npc &who, const std::string &name) {
  if (!begins(name, NAME) || pip_proven || _pip_landing || pip_rank() < PIP_TOP || pip_trip.size() ||
    pip_spoils.size() || bout_on())
    return false;
  // The first try passes 0 for the greeting, the next one 1. The text in .over is settled TEA
  // seconds later, so it is empty if Pip has been proven by then.
  return bout(&who, "pip_proving", across_from(hero() ? hero()->pos : who.pos, 260) - Vec2{0, 20}, proven,
    {.greets = line(PROVING, _pip_tries++),
      .over = [] { tell_later(TEA, [] { return _pip_landing && !pip_proven ? AGAIN : ""; }); },
      .landing = &_pip_landing});
}
const Rows<TalkOffer> talk{{"pip", 2, proving}};

// --- At the lodge

void hunts(PageHost &p) {
  Line rank{format("Pip's rank %d of %d. %s",
              {pip_rank(), PIP_TOP,
                pip_rank() < PIP_TOP ? format("Every %d trips they get better at it.", {PIP_HAULS})
                                     : "As good as Garrow ever was, Garrow says."}),
    MILD};
  Icon icon = UI_ART::icon("bounty", "#c87838");
  if (pip_spoils.size()) {
    p.card({.icon = icon,
      .title = format("Pip's back from %s", {amid(pip_spoils("home", "?"))}),
      .lines = {{haul(), GOOD}, rank},
      .actions = {{.text = "Take the haul", .act = [] { toast(claim()); }, .snd = {{"pickup_coin", -4, 1.1}}}},
      .lit = true});
  } else if (pip_trip.size()) {
    p.card({.icon = icon,
      .title = format("Pip's out hunting in %s", {amid(pip_trip("home", "?"))}),
      .lines = {
        {format("Back after %d more room%s of your own hunting.", {pip_trip("left", 0), plural(pip_trip("left", 0))}),
          MILD},
        rank}});
  } else {
    std::vector<std::string> homes = places();
    bool many = homes.size() > BUTTONS;
    std::vector<Action> ways;
    // Each action takes its own copy of home, as homes is gone by the time a button is pressed.
    for (const std::string &home : homes)
      ways.push_back({.text = many ? home : "Send to " + home,
        .act = [home] { send(home); },
        .snd = {{"dash", -6, 1.2}},
        .tag = "pip " + home});
    p.card({.icon = icon,
      .title = "Send Pip hunting",
      .lines = {{format(
                   "Pip goes where you've hunted and brings back credits, that place's reagents, and now and then a "
                   "relic. Back after %d rooms of your own hunting.",
                   {ROOMS}),
                  MILD},
        rank, {homes.empty() ? "Beat some creatures first, so Pip knows where to go." : "", DIM}},
      .actions = many ? std::vector<Action>() : ways});
    // Only with more than six homes, when the card itself got no buttons: seven homes make a row
    // of five and a row of two.
    for (size_t from = 0; many && from < ways.size(); from += IN_A_ROW)
      p.row([&] {
        for (size_t i = from; i < min(from + IN_A_ROW, ways.size()); i++) p.button(ways[i]);
      });
  }
}
const Rows<LodgePage> page{{"pip", 4, "Pip's hunts", "bounty", STAGE, hunts}};
const Rows<Activity> here{{.key = "pip", .order = 3, .moved = walked}};
const Rows<HuntNote> notes{{{"pip", 7, [] {
                               if (pip_trip.size())
                                 return format("Pip is out hunting on %s: back in %d room%s.",
                                   {amid(pip_trip("home", "?")), pip_trip("left", 0), plural(pip_trip("left", 0))});
                               // Spelled out as std::string because both returns of the lambda
                               // must have the same type.
                               return std::string(
                                 pip_spoils.size() ? "Pip is back at the lodge with a haul for you." : "");
                             }}}};
// Shares its key with the hunt note above, so waits_in_haven leaves it out of the journal while
// that note speaks.
const Rows<HavenNews> news{
  {{"pip", 1, [] { return std::string(pip_spoils.size() ? "Pip is back with a haul" : ""); }}}};
const Rows<Topic> topic{{"Pip's hunts", 36, [] { return pip_trips > 0 || pip_trip.size() > 0; },
  "Once the lodge has a trophy hall, Pip can be sent hunting where you've hunted yourself. Ten rooms of your own later "
  "there's a haul waiting with Ines. Every third one makes Pip better at it, up to rank five, and then Pip will want "
  "to prove something."}};
} // namespace

// The order decides: a waiting haul comes before a proving that has to be repeated, and both come
// before the rank's own line.
std::string pip_line() {
  if (pip_spoils.size()) return "I'm back! Ines has the haul, because of what I did with the last one.";
  if (_pip_landing && !pip_proven)
    return "Garrow says that one didn't count! Land somewhere and come back, and we'll do it again!";
  return line(RANKS, pip_rank() - 1);
}
} // namespace GameState
