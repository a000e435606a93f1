// What people tell: where a mod that nobody sells is to be had, and what the explorer has done.
#include "game/services/hearsay.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/documents.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/jobs.hpp"
#include "game/services/mods.hpp"
#include "game/services/records.hpp"
#include "game/services/rooms/room_file.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/vows.hpp"
#include "game/services/words.hpp"
#include <set>

namespace GameState {
namespace {
// By the key that marks such a mod. {mod} is its name, {n} the key's value, [Delf] the system where Delf lies, for
// whoever is elsewhere.
struct Marker {
  // The key is looked up in each mod's own record. The rumour may leave any placeholder out, and
  // {bosses} stands for vow_oath_at().
  const char *key, *rumour;
};
// A mod that bears two of these keys keeps the rumour of the later row, since each one heard
// overwrites the last. Some lines leave out {mod} on purpose of effect: the listener then hears of
// a deed, not of a name.
constexpr Marker MARKERS[] = {
  {"region",
    "The hunters who know every creature of {n} wear {mod}. Ask how they got it and they'll look at their boots."},
  {"moon", "Under the Hunter's Moon there's a silver beast about, and it carries {mod}. So says a man who ran."},
  {"echo", "Great beasts leave echoes. Lay {n} of them to rest and they leave you something better: {mod}."},
  {"proving", "There are rings of rune stones in the wilds. Win {n} trials in them, and the last ring gives up {mod}."},
  {"king", "The old watch-keeper lost an eye. It hasn't stopped looking for somebody."},
  {"duel",
    "Beat that racer often enough and one day she stops running and draws. What she's wearing then is worth having."},
  {"race", "Vey Sallow never gives anything away. Beat her {n} times, and she'll drop {mod} by accident, near you."},
  {"moot", "The lodges send their best to the Hunters' Lodge. Put all of them on their backs and you'll wear {mod}."},
  {"spar", "Old Garrow keeps something in his pocket. Beat him {n} times in the ring and it's yours: {mod}."},
  {"crowned",
    "Whoever begins the hunt all over again meets the great beasts with crowns on. Knock off {n}, and there's gold "
    "enough for {mod}."},
  {"nightheart", "Keep enough Long Nights, and one morning something down there stops beating and lets you carry it."},
  {"captain", "A captain walked into the dark with a lantern. The lantern's still lit. Nobody says that about her."},
  {"fable", "Garrow's stories have teeth. Hunt down {n} of them, and he'll tear something out of the book: {mod}."},
  {"spoor", "Follow {n} trails to the very end, and your fingers will have learnt something by themselves: {mod}."},
  {"warden",
    "There's a statue under the lodge's watch window. It gives {mod} to whoever is still standing afterwards."},
  {"garden", "Tove has more greenhouse than green. Bring her cuttings of {n} wild blooms, and she'll part with {mod}."},
  {"pip", "Send the lodge's youngster out hunting often enough, and you'll be given {mod}. Say thank you. Mean it."},
  {"wisp", "Runwisps can be caught, if you're rude about it. After {n}, you'll find {mod} in your hand."},
  {"ashe",
    "The Syndicate has a man in grey out looking for you. Beat him three times, and he'd give you {mod}. With a bow."},
  {"revenant", "Carry relics enough, and an old warden gets up to count them. Break him, and keep {mod}."},
  {"pit", "They keep {mod} over the bar on Dustmere[Dustmere]. It's for whoever lasts {n} waves in the Pit."},
  {"vow", "Some promises set hard. Bring down {bosses} great beasts under one, and the {n} turns into {mod}."},
};
// The trade is the key in `trades` that shows the errand has begun. The rumour only gets {mod}
// filled in and its bracket resolved; {n} would stay as it is written.
struct Errand {
  const char *mod, *trade, *rumour;
  const char *room = ""; // whoever gives it comes home there once the beast has fallen
};
// Three of these have a room, so their rumours carry a warning until the boss of that room has
// fallen. The others leave it empty and are told the same way throughout.
constexpr Errand ERRANDS[] = {
  {"hespers_locket", "long",
    "Odalys, who keeps the bees in Haven, has a jar that wants carrying. It won't stop there. Jars don't."},
  {"kembles_loupe", "archive",
    "Kemble, at the landing on Calder[Calder], has somebody else's ledger. He'd like it to be your problem."},
  {"hraesvelg_pinion", "glass",
    "Senna rigs kites on Cirrus[Cirrus]. She has caught a storm in a jar and doesn't know who wants it. Somebody does.",
    "cirrus_cradle"},
  {"pells_knot", "knot",
    "Marit fishes through the ice on Thole[Thole], and ties a knot that nobody can undo. She'd let you carry it.",
    "thole_deep"},
  {"orlas_lamp_glass", "bell",
    "Hild's bell cracked, down in the quarry on Delf[Delf]. She's giving the bronze away, if you'll walk.",
    "delf_deep"},
  {"lane_wings", "runner",
    "Smuggler Kit, in the Rustfang Den[Rustfang Den], has a parcel that mustn't be opened. Hand to hand to hand it "
    "goes, and at the end there's {mod}."},
};

// Writes a place as the markers do: its name in running text, then the bare name in brackets. The
// bracket stays in the stored rumour, because what becomes of it is settled when somebody asks.
std::string named(const std::string &place) { return amid(place) + "[" + place + "]"; }

// Goes through rooms, creatures, jobs, markers and errands in that order and keeps one rumour for
// each mod. A later source replaces an earlier one, so the order is also the precedence: an
// errand's words win over those of a boss that holds the same mod.
Value find_sources() {
  Value found = Value::dict();
  // {mod} is filled in here for all sources alike, so the format calls below pass it through
  // untouched and fill in only their %s.
  auto hear = [&](const std::string &id, const std::string &rumour) {
    found.set(id, replace(rumour, "{mod}", with_the(mod_name(id))));
  };
  for (const std::string &id : all_rooms()) {
    const RoomFile &file = room_file(id);
    std::string boss = file.text("boss"), name = file.text("name", "the deep");
    // "Delf - The Quarry" becomes "Delf, the Quarry" before amid, and "[Delf]" is put behind it. "
    // - The " has to go first, or the plain " - " would match and leave a capital "The". A name
    // without " - " goes into the bracket whole, as find answers npos and substr then takes
    // everything.
    std::string room = amid(replace(replace(name, " - The ", ", the "), " - ", ", ")) +
      format("[%s]", {name.substr(0, name.find(" - "))});
    std::string beast = boss.empty() ? "whatever lairs there" : amid(creature(boss)("name", "the beast"));
    // The rewards are a list with commas, such as "mod:pells_knot, other"; trimming lets a space
    // follow the comma, and substr(4) cuts off "mod:". The inner id is the reward's and hides the
    // room's.
    for (const std::string &reward : split(file.text("boss_reward"), ","))
      if (std::string id = trim(reward);
          begins(id, "mod:") && mod_def(id.substr(4))("found", false)) // others are sold, too
        hear(id.substr(4),
          format("Down in %s, %s is sitting on {mod}. Has been for years. Bring a chair, or a gun.", {room, beast}));
  }
  // The chance plays no part in the telling. When several kinds carry the same mod, the last one
  // read is the one people talk about.
  for (auto &[_, kind] : data("bestiary")["creatures"].items())
    for (auto &[loot, chance] : kind["loot"].items())
      if (begins(loot, "mod:"))
        hear(loot.substr(4),
          format("Every so often some %s from %s turns up with {mod} inside it. Nobody asks it how.",
            {lower(kind("name", "creature")), named(kind("home", "somewhere"))}));
  for (auto &[id, job] : data("jobs")["jobs"].items()) {
    std::string mod = job("reward_mod", ""), place;
    if (mod.empty()) continue;
    // The search goes on after a match, so of several boards with this job the last one is named.
    for (auto &[board, posted] : data("jobs")["boards"].items())
      if (posted.has(id)) place = board;
    hear(mod,
      format("The board at %s gives {mod} to whoever finishes \"%s\".",
        {named(location(place)("name", "some port")), job("title", "a job")}));
  }
  for (auto &[id, mod] : data("mods")["mods"].items())
    for (const Marker &m : MARKERS) {
      // The type of the mark decides what {n} becomes. A number is written out; a text is tried as
      // a vow's id first, and where no vow gives a name the text itself is used, which is how a
      // region passes through.
      const Value &mark = mod[m.key]; // a number, the name of a region or the id of a vow
      if (!mark) continue;
      std::string n = mark.is_number() ? number(mark(0.)) : vow_def(mark(""))("name", mark(""));
      hear(id, replace(replace(m.rumour, "{n}", n), "{bosses}", std::to_string(vow_oath_at())));
    }
  // An errand whose mod is not in the data is passed over, so no rumour names a mod that cannot be
  // had.
  for (const Errand &e : ERRANDS)
    if (mod_def(e.mod)) hear(e.mod, e.rumour);
  return found;
}

// Reads every room, so not before somebody asks.
const Value &sources() {
  // Filled by the first call and kept from then on; an empty result is tried again at the next
  // call. Whatever depends on the explorer's whereabouts or deeds must therefore be added in
  // mod_rumour and not in the stored text.
  static Value found;
  if (!found.size()) found = find_sources();
  return found;
}
} // namespace

// Works on a copy of the stored rumour, so the bracket is there again for the next asker. A mod
// without a source gives "".
std::string mod_rumour(const std::string &id) {
  std::string said = sources()(id, "");
  // Only the first bracket is resolved, so a rumour can hold one at most. Without "[" from is npos
  // and the comparison fails; the second test catches a "[" that is never closed.
  if (size_t from = said.find('['), to = said.find(']'); from < to && to != said.npos) {
    std::string star = in_its_system(said.substr(from + 1, to - from - 1));
    // The comma closes the insertion when the sentence runs on: "from Delf[Delf] turns up" needs
    // one, "on Calder[Calder], has" brings its own. said[to + 1] is read before replace changes
    // the text, and at the very end it is the terminating zero, which is valid to read.
    said.replace(from, to + 1 - from, star + (!star.empty() && said[to + 1] == ' ' ? "," : ""));
  }
  // Asked anew each time, so the warning vanishes as soon as the boss's flag is set.
  for (const Errand &e : ERRANDS)
    if (id == e.mod && *e.room && !flags.has("boss_" + room_file(e.room).text("boss")))
      said += " Not while the great beast is about, though.";
  return said;
}
static bool carried(const std::string &mod) { // he has the first thing already, and was told for whom
  return std::any_of(
    std::begin(ERRANDS), std::end(ERRANDS), [&](auto &e) { return e.mod == mod && trades.has(e.trade); });
}
// Answers ids, whose words come from mod_rumour. Left out are mods already owned, those whose
// errand is under way, and those of a region where he has not studied a single creature.
std::vector<std::string> mod_rumours() {
  // The homes of all creatures studied so far. One studied kind is enough to open its region's mod
  // to talk, though not to earn it.
  std::set<std::string> hunted; // of other worlds' marks nobody speaks to him yet
  for (auto &[id, _] : bestiary.items())
    if (studied(id)) hunted.insert(creature(id)("home", ""));
  std::vector<std::string> all;
  for (auto &[id, _] : sources().items())
    if (std::string region = mod_def(id)("region", "");
        !mods_owned.has(id) && !carried(id) && (region.empty() || hunted.contains(region)))
      all.push_back(id);
  return all;
}

// Built afresh from the present state at each call, in the order below; it is empty for somebody
// who has done none of this.
std::vector<std::string> renown_lines() {
  std::vector<std::string> all;
  // Adds one line at most. The greater deed replaces the plain one and counts even when the plain
  // condition fails: a pit_best of 7 gives the first line of the Pit, 12 only the second.
  auto told = [&](bool deed, const std::string &line, bool greater = false, const std::string &better = "") {
    if (deed || greater) all.push_back(greater ? better : line);
  };
  // An ascended weapon stays on record without being carried, so the glow also asks for it among
  // ground_weapons.
  bool glowing = false; // the gun's fame outlasts the gun
  for (auto &[gun, _] : ascended.items()) glowing |= ground_weapons.has(gun);
  // Only the first legend on record is named. The empty text doubles as the sign that there is
  // none, which the fishing line below tests.
  std::string fish = legends_landed.size() ? legends_landed.items()[0].first : "";
  told(pit_best >= 3, format("Wave %d in the Pit, I hear. All the money was on two.", {pit_best}), pit_best >= 10,
    format("%d waves in the Pit! Mags has stopped taking bets on you. She sells tickets.", {pit_best}));
  told(grudges_settled > 0,
    "Something had your purse, and you went back for it. Good. They talk to each other, you know.",
    grudges_settled >= 3, "I hear the beasts have stopped robbing you. Word gets round, out there.");
  told(ashe_wins >= 3, "That Syndicate man left on foot. He was very polite about you.");
  told(rival_wins > 0, "You put Kestrel Vane on her back? She says she slipped.", rival_wins >= 3,
    "Three times you've put Vane on her back? She owes me for a window. No hurry.");
  told(echoes.size() >= 3, "There was singing in the old dens at night, and now there isn't. Was that you? Thank you.",
    deep_echo_total() >= 3,
    "They say you go back down to the deep ones, and they lie still after. I'd not have the nerve.");
  told(moonbeasts.size() > 0,
    "You had the silver one, under the Hunter's Moon? My gran saw it once. It's the only thing she never talked "
    "about.");
  // A landed legend is told even with fewer than 15 fish. Its line is put together in any case,
  // since arguments are evaluated before told decides.
  told(fish_caught >= 15, "You're the one who fishes. Standing there. With all that going on behind you.",
    !fish.empty(),
    format("You landed %s, they say. My brother's been after that fish for nine years. I haven't told him.",
      {shop_entry("items", fish)("name", "it")}));
  told(provings_won >= 3, "Those rings of stones in the wilds, I thought they were for sheep. You fight in them?");
  told(charts_dug >= 3, "You dig holes, I'm told, in the right places. I only ever manage the first part.");
  told(flawless.size() >= 3, "Three great beasts and not a scratch on you? Sit down. You're making me nervous.");
  told(ground_weapons.has("skarnmaker"), "Is that the one they forged out of the big beasts? It looked at my dog.");
  told(apexes.size() > 0, "You met the oldest one of the lot, and now it's the second oldest's turn.",
    apexes.size() >= 3,
    format("%d apexes! There's nothing left out there that's older than my mother.", {apexes.size()}));
  told(nests_broken >= 10, "I used to lie awake listening to them hatch. Now I sleep. The neighbours don't. I snore.");
  told(glowing, "Your gun's glowing. No, leave it. It's nice to have something to read by.");
  told(finished_jobs.has("ll_grandfather"), "You finished Concord's Last List. I'd stopped believing it had an end.");
  // The Stilt King's line takes the place of the Skyfather's once both jobs are finished.
  told(finished_jobs.has("gh_skyfather"), "The Skyfather's down? Then I can hang the washing out again.",
    finished_jobs.has("gh_stilt_king"), "You felled the Stilt King. They've roofed a barn with one shin.");
  told(hunter_level >= 15 && lodge_stage > 0, "I know that face. It's on the wall at the lodge, next to the coats.");
  told(bestiary.size() >= 40,
    "Forty kinds of creature, and you've written them all down? What do they eat? No. Don't say.");
  return all;
}
// The same keys that MARKERS looks up, and mod.trade besides, whose words stand in ERRANDS. The
// text before the colon tells what kind of value the key takes.
const Rows<DataKey> keys{
  {"mod.region", "$home: given to who knows all its creatures"},
  {"mod.moon", "yes: the beast of the Hunter's Moon has it"},
  {"mod.echo", "count: given for so many echoes"},
  {"mod.proving", "count: for so many trials in rune rings"},
  {"mod.king", "yes: the old watch-keeper has it"},
  {"mod.duel", "yes: Vey Sallow wears it"},
  {"mod.race", "count: for so many races won"},
  {"mod.moot", "yes: somebody at the Moot wears it"},
  {"mod.spar", "count: for so many bouts with Garrow"},
  {"mod.crowned", "count: for so many crowns"},
  {"mod.nightheart", "yes: after the Long Nights"},
  {"mod.captain", "yes: the Hollow Captain carries it"},
  {"mod.fable", "count: for so many fables"},
  {"mod.spoor", "count: for so many trails"},
  {"mod.warden", "yes: the lodge's warden leaves it"},
  {"mod.garden", "count: for so many kinds of bloom"},
  {"mod.pip", "yes: Pip brings it"},
  {"mod.wisp", "count: for so many runwisps"},
  {"mod.ashe", "yes: the man in grey gives it"},
  {"mod.revenant", "yes: a revenant drops it"},
  {"mod.pit", "waves: the prize of the Pit"},
  {"mod.trade", "yes: handed on by people"},
  {"mod.vow", "$vow: it grows out of this vow"},
};
} // namespace GameState
