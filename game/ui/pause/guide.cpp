// The field guide, and the topics of rules that everybody lives by.
#include "game/services/guide.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/boons.hpp"
#include "game/services/discovery.hpp"
#include "game/services/mods.hpp"
#include "game/services/shards.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/surge.hpp"
#include "game/services/titles.hpp"
#include "game/services/vows.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
// For topics that are listed from the start. It gives them the same kind of condition as the
// others, so build can call met() on each row without a special case.
bool always() { return true; }
// This asks only whether the flag is there, and the inventory page uses the same flag to decide
// whether to show the ship.
bool ship() { return flags.has("has_ship"); }
// Any flag whose name begins with "boss_" will do, whatever its value. A new boss needs no change
// here as long as its flag keeps that prefix, and a flag for anything else mustn't begin with it.
bool any_boss() {
  // Bound once, so that the begin and the end of the search belong to the same container.
  auto &all = flags.items();
  return std::any_of(all.begin(), all.end(), [](auto &flag) { return begins(flag.first, "boss_"); });
}

// Each row has a key, a number, the condition for showing it and its text. The key is both the
// heading the player reads and what build looks the text up by, so no two topics may share one,
// and rewording it changes both. Figures in the texts, such as the four levels between boons, are
// written out and not read from the rules, so a change to a rule must be carried over by hand.
// Names in braces, such as {surge}, are handed to p.text as they stand.
const Rows<Topic> topics{
  {"Relic mods", 1, [] { return relics > 0 || mods_owned.size(); },
    "Relics are pieces of Razer hull. A tinker takes them for mods and for sockets, and each mod fills a socket. Fit "
    "and change them wherever you are, from the pause menu. Some do more when they're fitted together, some wake after "
    "enough kills, and from the fifth on they begin to hum along."},
  {"Weaknesses", 2, always,
    "Most creatures mind one thing more than the rest: fire, cold, shock, blades or blasts. The right one hits half as "
    "hard again, the wrong one only half as hard. What you find out is written up in the bestiary."},
  {"Staggering bosses", 3, any_boss,
    "Blow after blow wears down a boss's balance, charged shots and blades most of all. Give it no rest, or it finds "
    "its feet again. When it reels, strike once with all you have: the first charged shot, cut or art lands two and a "
    "half times as hard."},
  {"Reactions", 7,
    [] { return flags.has("reaction_thermal") || flags.has("reaction_flashover") || ground_weapons.size() > 2; },
    "Cold on a burning creature, or fire on a frozen one, hits twice as hard and puts both out. Shock or a blast on a "
    "burning one sets off the flames round it. The same thing over and over does something, too: the fourth cut tears "
    "wounds open, the third blast leaves a creature reeling, the fourth shock leaps to its neighbours."},
  {"Tonics and reagents", 8, always,
    "Creatures leave reagents, and any trader brews them into tonics for nothing. {tonic} drinks the kind you carry "
    "most of{|, with Down once you have the Mag Line}. Tonics work for a minute or more, and only while you're on "
    "foot."},
  {"The bestiary", 9, [] { return bestiary.size() > 0; },
    "Beat ten of a kind and you've studied them: your shots hit them 15% harder. Beat thirty and you've mastered them: "
    "25% harder, they drop more, and their page says what the old hunters knew. Survey offices buy your notes. Study "
    "every creature of a world and you're given its mark."},
  {"Jobs and standing", 10, always,
    "The boards in the ports post work, and you can hold three jobs at a time. Hand them in where you took them; a "
    "delivery goes where it's addressed. Every job makes your name in that town. From the second on its people charge "
    "you less, and friends are shown what's under the counter."},
  {"Champions", 11, always,
    "Now and then one of a kind stands out: larger, gold about the edges, with a trait that its name gives away. It "
    "takes three times the beating, and it was guarding something."},
  {"Clean release", 12, [] { return ground_weapons.has("charge"); },
    "Hold a charge until it's full and let go at once, in the blink after the flash. A clean shot hits a third "
    "harder."},
  {"Close calls", 13, [] { return has_ability("dash"); },
    "Dash through a blow or a shot at the last moment and time holds its breath. For a second and a half after that, "
    "every shot you fire is critical."},
  {"The Razer Blade", 14, [] { return ground_weapons.has("sword"); },
    "Strike again as a cut ends and the next one follows it. The third is slow, wide, and twice as hard. In mid-air, "
    "strike down at whatever is under you."},
  {"Suit guns", 15, [] { return ground_weapons.size() > 1; },
    "A shipyard can re-bore the guns you carry, and each level hits a quarter harder. Use does the rest: after 60, 200 "
    "and 500 kills a gun sits better in your hand. The second step teaches it a trick. The third masters it, and then "
    "it can be ascended, once."},
  {"Hunter level", 16, always,
    "Kills and finds teach you. Each level gives a point for a step along one of the paths, which you take from the "
    "inventory. A kind you've beaten often has less to teach. Go and meet something new."},
  {"Titles", 20, [] { return !titles_earned().empty(); },
    "Do something worth a name and you'll be given one. You can wear one at a time, and it gives you a small edge. The "
    "others wait in the inventory."},
  {"Boons", 26, [] { return boons.size() || boon_offer.size(); },
    "Every four hunter levels you're offered three boons in the inventory, and you keep one for good. A pact gives "
    "something and takes something. Hold the two boons that a bond needs and it turns up in your next offer."},
  {"The Surge", 27, surge_known,
    "Hits, kills and even the blows you take fill the fury gem. When it's full press {surge}: it burns for six "
    "seconds, in the way of the art you chose in the inventory. Kills while it burns hold it longer."},
  {"Discovery", 51, [] { return rooms_seen.size() >= 3; },
    "New rooms, secrets, logs, relics and finished jobs teach you as kills do, and the higher your level, the more. "
    "Some walls are hollow. Knock."},
  {"The Skarnmaker", 53, [] { return bosses_beaten() >= 3; },
    "Bring down eight kinds of great beast, and a shipyard can forge the Skarnmaker out of what they left: a slow shot "
    "that tears a rift where it bursts. Every great beast, before and after, makes it hit harder."},
  {"Relic shards", 56, [] { return shards.size() > 0; },
    "Shards are mods with strengths of their own, no two alike. You can carry twelve. A tinker breaks them down for "
    "relics, sets them afresh, or refines them by a grade, which adds a strength."},
  {"Vows", 66, vows_open,
    "On the page of your mods you can swear vows. Each makes the hunt harder, and pays a relic for every new boss that "
    "falls under it. Keep one against three bosses and you're given its oath, a mod."},
  {"Critical hits", 67, [] { return mod_value("crit_chance") > 0; },
    "Now and then a shot lands where it hurts, and hits twice as hard. Mods, tonics and boons make it likelier."},
  {"Crew and pilot rank", 68, ship,
    "Each of your crew needs a berth and helps in their own way; a larger hull has more of them. Every ship you bring "
    "down makes you a better pilot, and with each rank your own ship flies and fights a little better."},
  {"New Game+", 69, [] { return ng_plus > 0 || flags.has("game_finished"); },
    "Once the story has ended, the title's list of games lets you begin it again. Your level, your relics and mods and "
    "all that you've learnt come along; guns and credits stay behind. Creatures have half as much health again, "
    "champions come more often, and each round adds as much."},
};

// The list holds the topics whose conditions are met at this moment, and nothing remembers which
// were shown before. A topic can therefore go away again: "Relic mods" shows with one relic in
// hand, and is gone once that relic is spent if no mod is owned.
void build(PageHost &p) {
  // Both halves of a Pick are the topic's key, so what the list shows is also what comes back when
  // an entry is picked. A shorter label would have to change one half only and leave the key for
  // the lookup.
  std::vector<Pick> all;
  // This goes through rows<Topic>() and not the table above by name. The conditions are run here
  // on each build, so they should stay cheap and change nothing.
  for (const Topic &t : rows<Topic>())
    if (t.met()) all.push_back({t.key, t.key});
  p.into->least.x = 940;
  // The callback gets the key of the picked entry and writes that topic's heading, rule and text.
  // It holds the page by reference, so the page must outlive the list. It captures nothing of the
  // local vector, which is gone when build returns.
  p.browse(all, [&p](const std::string &key) {
    p.section(key);
    // A thin gold rule under the heading: two high, as wide as the width the canvas hands in, and
    // faded to 35%.
    p.canvas(2, [](Draw &d, double w) { d.rect({0, 0, w, 2}, fade(GOLD, .35)); });
    // The lookup is dereferenced unchecked. That holds because the keys on offer were gathered
    // from the same rows just before.
    p.text(row<Topic>(key)->text);
  });
  p.hint("Up/Down: pick", "D-pad: pick");
}
// The row stops short of the number and the link function that the arts, attune and boons pages
// give, so those fields keep their defaults.
const Rows<PausePage> here{{"guide", "Field Guide", "book", build, "journal"}};
} // namespace
} // namespace GameState
