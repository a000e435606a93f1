// Titles and scarf dyes: what deeds earn. What was earned once stays earned, whatever becomes of the deed's count.
#include "game/services/titles.hpp"
#include "game/activities/trades.hpp"
#include "game/services/arts.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/feats.hpp"
#include "game/services/jobs.hpp"
#include "game/services/news.hpp"
#include "game/services/records.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/words.hpp"

namespace GameState {
// Two tables, titles and dyes, each pair an id with a test over the game's counters and flags. A
// title or dye counts as earned once its test passes or its id is on record, and _title_watch()
// and check_dyes() write those records and announce what is new. Records are kept apart from the
// tests because a test may turn false again when its counter changes. Of the titles only the worn
// one adds its effects to the modifier sums, while a dye only gives the scarf its colour.
FIELD(Value, titles_won, Value::dict(), CARRY); // id to true: once earned

// Compared with gallery_medal by both the title and the dye called marksman, so the two are earned
// together.
constexpr int GOLD_MEDAL = 3;

// Reads a count from the records by its key, with 0 for a deed that was never counted. "crowned"
// and "wagers" are read this way.
static int64_t record(const char *key) { return records(key, int64_t(0)); }
// Either a counted win or the boss's flag is enough. It is a named function because the lampbearer
// title and the wicklight dye share it as their test.
static bool unkept_down() { return unkept_wins > 0 || flags.has("boss_unkept"); }
// Counts the hunter's arts whose rank is exactly 3. The artmaster title wants three of them, the
// starlit dye just one.
static int arts_mastered() {
  return int(
    std::count_if(std::begin(HUNTER_ARTS), std::end(HUNTER_ARTS), [](auto &art) { return art_rank(art.id) == 3; }));
}

// Each row holds id, name, the deed in words, the reward in words, the test and the effects. The
// reward text is written by hand, so it must be changed along with the numbers: an effect ending
// in _mult is a factor, where 1.08 reads as 8% more and .9 as a tenth less, while others such as
// elite_damage or crit_chance are plain shares, where .2 reads as 20%. The ids are keys in
// titles_won and titles_seen, so a renamed title would lose its record. Row order is also the
// order of titles_earned() and of the announcements.
const Title TITLES[43] = {
  {"last_lister", "Last of the List", "Finish Concord's Last List", "Champions take 20% more",
    [] { return finished_jobs.has("ll_grandfather"); }, {{"elite_damage", .2}}}, // it hangs at Concord Watch
  {"great_hunter", "Great Hunter", "Finish the Lodge's Great Hunts", "Bosses take 8% more",
    [] { return finished_jobs.has("gh_stilt_king"); }, {{"boss_damage_mult", 1.08}}},
  {"grudgebearer", "Grudgebearer", "Settle three grudges", "Champions take 15% more",
    [] { return grudges_settled >= 3; }, {{"elite_damage", .15}}},
  {"pit_champion", "Pit Champion", "Last ten waves in the Pit", "+1 health", [] { return pit_best >= 10; },
    {{"max_health", 1}}},
  {"ringwarden", "Ringwarden", "Win three provings", "After a close call, shots stay critical half a second longer",
    [] { return provings_won >= 3; }, {{"keen_time", .5}}},
  {"rivalbreaker", "Rivalbreaker", "Beat Kestrel Vane three times", "+5% crit chance", [] { return rival_wins >= 3; },
    {{"crit_chance", .05}}},
  {"syndicate_bane", "Syndicate Bane", "Beat Corvin Ashe three times", "Untouchable a quarter longer after a blow",
    [] { return ashe_wins >= 3; }, {{"invulnerable_mult", 1.25}}},
  {"untouched", "the Untouched", "Beat three bosses without taking a hit", "Shots 6% harder",
    [] { return flawless.size() >= 3; }, {{"damage_mult", 1.06}}},
  {"moonhunter", "Moonhunter", "Bring down a moonbeast", "Champions show up half again as often",
    [] { return moonbeasts.size() > 0; }, {{"champion_mult", 1.5}}},
  {"angler", "Angler", "Land a legend fish", "Fish bite sooner, and loot drops 10% more often",
    [] { return legends_landed.size() > 0; }, {{"fish_luck", 1}, {"loot_mult", 1.1}}},
  {"lorekeeper", "Lorekeeper", "Fill twenty bestiary pages", "Studying a creature takes a quarter fewer kills",
    [] { return bestiary.size() >= 20; }, {{"study_kills_mult", .75}}},
  {"relic_warden", "Relic Warden", "Beat the Relic Revenant three times", "Bosses stagger a fifth sooner",
    [] { return revenant_wins >= 3; }, {{"poise_mult", 1.2}}},
  {"apex_hunter", "Apex Hunter", "Bring down five kinds of apex", "+4% crit chance, and champions take 10% more",
    [] { return apexes.size() >= 5; }, {{"crit_chance", .04}, {"elite_damage", .1}}},
  {"swiftblade", "Swiftblade", "Beat three bosses within 45 seconds of the first wound",
    "Bosses stagger 15% sooner and take 5% more", [] { return swift.size() >= 3; },
    {{"poise_mult", 1.15}, {"boss_damage_mult", 1.05}}},
  {"tracker", "Tracker", "Bring home ten quarries", "Loot drops 15% more often", [] { return quarries_taken >= 10; },
    {{"loot_mult", 1.15}}},
  {"ascendant", "Ascendant", "Ascend three suit weapons", "Specials and charged shots are ready a tenth sooner",
    [] { return ascended.size() >= 3; }, {{"special_cooldown_mult", .9}, {"charge_time_mult", .9}}},
  {"go_between", "Go-Between", "See a trade through to its last hand", "Loot drops 5% more often",
    [] {
      // The items are pairs of trade id and state; one finished trade is enough, and with no
      // trades at all the answer is false.
      auto &all = trades.items();
      return std::any_of(all.begin(), all.end(), [](auto &trade) { return trade_done(trade.first); });
    },
    {{"loot_mult", 1.05}}},
  {"nestbreaker", "Nestbreaker", "Break ten brood nests", "Kills teach you 10% more", [] { return nests_broken >= 10; },
    {{"xp_mult", 1.1}}},
  {"skarnwright", "Skarnwright", "Forge the Skarnmaker", "Bosses take 5% more",
    [] { return ground_weapons.has("skarnmaker"); }, {{"boss_damage_mult", 1.05}}},
  {"ghostwalker", "Ghostwalker", "Lay three echoes to rest", "Dash 15% sooner", [] { return echoes.size() >= 3; },
    {{"dash_cooldown_mult", .85}}},
  {"dawnbringer", "Dawnbringer", "Keep eight Long Nights in the lodge cellar",
    "Shots 5% harder, and fury fills a tenth faster", [] { return long_night_wins >= 8; },
    {{"damage_mult", 1.05}, {"fury_mult", 1.1}}},
  {"crownbreaker", "Crownbreaker", "Knock the crowns off ten bosses", "Bosses take 8% more",
    [] { return record("crowned") >= 10; }, {{"boss_damage_mult", 1.08}}},
  {"last_watch", "Last of the Watch", "Bring down the One-Eyed King",
    "Shots 5% harder; bosses and champions take 5% more", [] { return king_slain; },
    {{"damage_mult", 1.05}, {"boss_damage_mult", 1.05}, {"elite_damage", .05}}},
  {"moot_champion", "Champion of the Moot", "Beat every hunter of the Moot",
    "Shots 5% harder, and champions take 10% more", [] { return moot_wins >= MOOT_TOP; },
    {{"damage_mult", 1.05}, {"elite_damage", .1}}},
  {"thornwick_bane", "Thornwick's Bane", "Win five races against Vey Sallow",
    "Champions take 10% more, and loot drops 5% more often", [] { return race_wins >= 5; },
    {{"elite_damage", .1}, {"loot_mult", 1.05}}},
  {"grandmaster", "Grandmaster", "Make every hunter's art grand",
    "Hunter's arts hit 10% harder and cost a tenth less of the gem",
    [] { return arts_grand() == int(std::size(HUNTER_ARTS)); }, {{"art_power_mult", 1.1}, {"art_cost_mult", .9}}},
  {"loomwright", "Loomwright", "Find every named weave",
    "Weaves hit 10% harder and the window for one is a quarter longer",
    [] { return weaves_found.size() >= std::size(NAMED_WEAVES); }, {{"weave_bonus", .1}, {"weave_window_mult", 1.25}}},
  {"sure_thing", "Sure Thing", "Win ten of Garrow's wagers",
    "Loot drops 8% more often, and wagers pay half as much again", [] { return record("wagers") >= 10; },
    {{"loot_mult", 1.08}, {"wager_mult", 1.5}}},
  {"echo_deep", "Echo-Deep", "Lay five deep echoes to rest", "Bosses take 6% more and stagger a tenth sooner",
    [] { return deep_echo_total() >= 5; }, {{"boss_damage_mult", 1.06}, {"poise_mult", 1.1}}},
  {"marksman", "Marksman", "Win gold in the lodge's shooting gallery", "+5% crit chance",
    [] { return gallery_medal >= GOLD_MEDAL; }, {{"crit_chance", .05}}},
  {"garrows_equal", "Garrow's Equal", "Beat old Garrow five times in the ring", "The fury gem fills 15% faster",
    [] { return spar_wins >= SPAR_TOP; }, {{"fury_mult", 1.15}}},
  {"artmaster", "Artmaster", "Master three hunter's arts", "Hunter's arts cost a tenth less of the gem",
    [] { return arts_mastered() >= 3; }, {{"art_cost_mult", .9}}},
  {"wardens_heir", "Warden's Heir", "Pass the First Warden's trial", "Hunter's arts hit 10% harder",
    [] { return warden_wins > 0; }, {{"art_power_mult", 1.1}}},
  {"green_thumb", "Green Thumb", "Grow eight kinds of bloom in Haven's greenhouse", "+1 health",
    [] { return garden_bloomed.size() >= GARDEN_MOD_AT; }, {{"max_health", 1}}},
  {"mentor", "Mentor", "See Hunter Pip to the top rank", "Loot drops 8% more often",
    [] { return pip_rank() >= PIP_TOP; }, {{"loot_mult", 1.08}}},
  {"watch_keeper", "Keeper of the Watch", "Hold the watch's feast at the Hunters' Lodge",
    "Shots 5% harder, +1 health, and 10% more experience", [] { return watch_feasted; },
    {{"damage_mult", 1.05}, {"max_health", 1}, {"xp_mult", 1.1}}},
  {"nightwatch", "Nightwatch", "Have every lamp still lit when a Long Night ends",
    "+1 health, and untouchable a tenth longer after a blow", [] { return long_night_best >= LONG_NIGHT_LAMPS; },
    {{"max_health", 1}, {"invulnerable_mult", 1.1}}},
  {"lampbearer", "Lampbearer", "Bring down the Unkept under the Hunters' Lodge",
    "Shots 5% harder, and 10% more experience", unkept_down, {{"damage_mult", 1.05}, {"xp_mult", 1.1}}},
  {"legend", "Stuff of Legend", "Bring down every one of Garrow's fables", "Champions take 15% more, and +1 health",
    [] { return fables_slain.size() >= 5; }, {{"elite_damage", .15}, {"max_health", 1}}},
  {"skarnwalker", "Skarnwalker", "Reach hunter level 50", "Kills teach you 10% more, and shots 5% harder",
    [] { return hunter_level >= 50; }, {{"xp_mult", 1.1}, {"damage_mult", 1.05}}},
  {"deep_hunter", "Deep Hunter", "Reach hunter level 75", "+1 health, and bosses take 8% more",
    [] { return hunter_level >= 75; }, {{"max_health", 1}, {"boss_damage_mult", 1.08}}},
  {"ninety_nine", "the Ninety-Ninth", "Reach hunter level 99",
    "Shots 10% harder, +1 health, and blows take a tenth less", [] { return hunter_level >= 99; },
    {{"damage_mult", 1.1}, {"max_health", 1}, {"damage_taken_mult", .9}}},
  {"dared", "Daredevil", "Meet all of Garrow's challenges", "Shots 5% harder, and +1 health",
    [] { return feats.size() >= std::size(FEATS); }, {{"damage_mult", 1.05}, {"max_health", 1}}},
};

// An id that is not in the table is never earned, whatever the records say. That is why callers
// may use by_id() without a null check once this returns true. The records are asked first, so the
// test runs only for a title that is not yet on record.
bool title_earned(const std::string &id) {
  const Title *t = by_id(TITLES, id);
  return t && (titles_won.has(id) || titles_seen.has(id) || t->earned());
}
// Goes through the table afresh on each call and runs the test of every title not yet on record.
// The ids are copied out, so a caller may change the records while it loops over them.
std::vector<std::string> titles_earned() {
  std::vector<std::string> earned;
  for (const Title &t : TITLES)
    if (title_earned(t.id)) earned.push_back(t.id);
  return earned;
}
// A worn id that is unknown or not earned gives an empty name, and the null pointer that by_id()
// returns for an unknown id is never followed.
std::string title_name() { return title_earned(title) ? by_id(TITLES, title)->name : ""; }
void wear_title(const std::string &id) {
  // An empty id takes the title off. An id that is not earned leaves the worn one as it is, though
  // the two notices below still go out.
  if (id.empty() || title_earned(id)) title = id;
  // The worn title feeds the modifier sums through the source at the end of the file, so this has
  // to follow the change of title.
  mods_changed();
  changed();
}
// Puts every earned title on record and announces those that are new. A deed whose counter later
// falls back is kept only if this ran while its test still passed.
void _title_watch() {
  for (const std::string &id : titles_earned()) {
    // Must be read before the next line sets the record, or every title would look known and none
    // would be announced. For a fresh title the first pass finds false and gives the toast; the
    // next pass finds true and stays silent.
    bool known = titles_won.has(id) || titles_seen.has(id);
    // Set even for a known title, so that one found only in titles_seen gets its entry in
    // titles_won as well, without a toast.
    titles_won.set(id, true);
    if (known) continue;
    const Title &t = *by_id(TITLES, id);
    // For pit_champion this reads: They're calling you Pit Champion now (+1 health).
    toast(format("They're calling you %s now (%s).", {t.name, small_letter(t.good)}), true);
  }
}

// Each row holds id, name, colour, the deed in words and the test. An empty deed marks a dye that
// is there from the start: its test is simply true and it is never announced. Several dyes are
// lesser steps of a title's deed: ember needs one flawless boss where the untouched title needs
// three, and midnight five Long Nights where dawnbringer needs eight.
const Dye DYES[21] = {
  {"crimson", "Hunter's Crimson", "#d2343e", "", [] { return true; }},
  {"gold", "Hunter's Gold", "#e8b030", "", [] { return true; }},
  {"ember", "Ember", "#ff7a30", "Beat a boss without taking a hit", [] { return flawless.size() > 0; }},
  {"quicksilver", "Quicksilver", "#c8d4e8", "Beat a boss within 45 seconds of the first wound",
    [] { return swift.size() > 0; }},
  {"pale", "Pale", "#eee8f8", "Bring down a pale one", [] { return pales.size() > 0; }},
  {"wisplight", "Wisplight", "#5affc0", "Catch five runwisps", [] { return wisps_caught >= 5; }},
  {"lamplight", "Lamplight", "#ffd27a", "Rebuild the Hunters' Lodge to its great lamp",
    [] { return lodge_stage >= 4; }},
  {"starlit", "Starlit", "#7a8cff", "Master a hunter's art", [] { return arts_mastered() > 0; }},
  {"apex", "Apex Black", "#34303c", "Bring down an apex", [] { return apexes.size() > 0; }},
  {"moonsilver", "Moonsilver", "#a8c0ff", "Bring down a moonbeast", [] { return moonbeasts.size() > 0; }},
  {"deepwater", "Deepwater", "#2a7ab8", "Land a legend fish", [] { return legends_landed.size() > 0; }},
  {"voidsilk", "Voidsilk", "#7a3ac8", "Begin a New Game+", [] { return ng_plus > 0; }},
  {"marksman", "Marksman's Green", "#3a9a4a", "Win gold in the lodge's shooting gallery",
    [] { return gallery_medal >= GOLD_MEDAL; }},
  {"watch_blue", "Watch Blue", "#3a5ac8", "Hold the watch's feast at the Hunters' Lodge", [] { return watch_feasted; }},
  {"wicklight", "Wicklight", "#ffc860", "Bring down the Unkept under the Hunters' Lodge", unkept_down},
  {"hearthgold", "Hearthgold", "#e8a040", "Bring down one of Garrow's fables", [] { return fables_slain.size() > 0; }},
  {"wardenstone", "Wardenstone", "#c8b070", "Pass the First Warden's trial without a scratch",
    [] { return warden_clean; }},
  {"verdant", "Verdant", "#6ac04a", "Grow four kinds of bloom in Haven's greenhouse",
    [] { return garden_bloomed.size() >= GARDEN_DYE_AT; }},
  {"deep_violet", "Deep Violet", "#9a5ae0", "Lay a deep echo to rest at its third depth",
    [] {
      // Each entry pairs an echo's id with a depth, and a missing depth reads as 0. One echo at 3
      // is enough; three echoes at depth 1 are not.
      auto &all = deep_echoes.items();
      return std::any_of(all.begin(), all.end(), [](auto &echo) { return echo.second(0) >= 3; });
    }},
  {"midnight", "Midnight", "#1e2450", "Keep five Long Nights in the lodge cellar", [] { return long_night_wins >= 5; }},
  {"thornwick", "Thornwick Red", "#a8402e", "Beat Vey Sallow in a duel", [] { return vey_beaten; }},
};

// Works as title_earned() does, but dyes_seen is the only record, and an unknown id is false even
// if it stands there.
bool dye_earned(const std::string &id) {
  const Dye *dye = by_id(DYES, id);
  return dye && (dyes_seen.has(id) || dye->earned());
}
std::vector<std::string> dyes_earned() {
  std::vector<std::string> earned;
  for (const Dye &dye : DYES)
    if (dye_earned(dye.id)) earned.push_back(dye.id);
  return earned;
}
// The check is made here, each time the colour is asked for, because wear_dye() takes any id. An
// id that is unknown or not earned shows the suit's own colour.
Color scarf() { return dye_earned(scarf_dye) ? by_id(DYES, scarf_dye)->color : Color("#00000000"); }
// Works as a switch: choosing gold puts it on, choosing gold again takes it off, and choosing
// another dye replaces it.
void wear_dye(const std::string &id) { scarf_dye = scarf_dye == id ? "" : id; }
// The dyes' counterpart of _title_watch(). It must run while a deed's test still passes, since the
// entry made here is what keeps the dye afterwards.
void check_dyes() {
  for (const std::string &id : dyes_earned()) {
    // Skips what is already on record, so each dye is announced at most once for as long as its
    // entry lasts.
    if (dyes_seen.has(id)) continue;
    dyes_seen.set(id, true);
    // Tests the first character of the deed: crimson and gold have none, so they are recorded
    // above without a toast.
    if (const Dye &dye = *by_id(DYES, id); *dye.how) toast_later(format("New scarf dye: %s.", {dye.name}), .5);
  }
}

const Rows<Source> here{{"title", 11, true, [](Sum &sum) {
                           // Looks the worn title up at each sum, so nothing has to be undone when
                           // it is changed. With none worn the check fails and nothing is added.
                           if (title_earned(title)) sum.add(by_id(TITLES, title)->effects);
                         }}};
} // namespace GameState
