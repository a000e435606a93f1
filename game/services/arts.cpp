// Hunter's arts and the weaves made of them: what is known, practised, found. The explorer on foot casts them.
#include "game/services/arts.hpp"
#include "game/services/feats.hpp"
#include "game/services/items.hpp"
#include "game/services/news.hpp"
#include "game/services/records.hpp"
#include "game/services/surge.hpp"
#include "game/services/words.hpp"

namespace GameState {
// Works out which arts a hunter has, what each costs and how hard it hits, and rewards practice,
// deeds and pairs. Rank and grandness aren't stored: they follow from art_uses and feats on each
// call, so cost and power change with them at once. new_cast gives a number that art_struck takes
// back with each creature hit, and enough different creatures on one number earn the art's feat.
// note_art counts a use and tells of a new rank, while weave_art and named_weave count pairs and
// reward them.
FIELD(int64_t, _cast_n, 0, KEEP | UNSAVED);                // the number of the last cast
FIELD(Value, _cast_hits, Value::dict(), KEEP | UNSAVED);   // cast to the creatures it has hit; the last 12
FIELD(Value, _weave_times, Value::list(), KEEP | UNSAVED); // of the last 6 seconds

constexpr Color WEAVE = "#ff7ad0";
constexpr double GRAND_POWER = .2, GRAND_COST = .05;
constexpr size_t CASTS_KEPT = 12;
constexpr double WEAVES_WITHIN = 6; // seconds, for three

// The size must match the rows: a missing one would be filled with zeros, and its level 0 would
// let hunter_arts_known build a string from a null id. Rows that leave out the last number get
// feat_hits 0, so art_struck passes them over.
const HunterArt HUNTER_ARTS[10] = {
  {"crescent", "Crescent", 5, "DF", .3,
    "A great crescent of light rolls out ahead, through everything in its way, four times as hard as a shot.",
    "a second crescent rolls along behind the first.", "crescent_four", 4},
  {"wildfan", "Wildfan", 9, "BDF", .25, "Seven shots fan out at once, each half again as hard as the gun's own.",
    "nine shots instead of seven.", "wildfan_five", 5},
  {"riposte", "Riposte", 11, "UF", .2,
    "A ring of gold light holds round you for a moment: a blow or a shot that meets it is turned back on whoever sent "
    "it, five times as hard as a shot, and you're unhurt.",
    "the ring holds longer, and the first thing it turns back mends you.", "riposte_three"},
  {"skyward", "Skyward", 13, "DU", .3,
    "Three pillars of light burst upward in front of you, through everything above, and the kick lifts you off your "
    "feet.",
    "five pillars instead of three.", "skyward_three", 3},
  {"starfall", "Starfall", 17, "UD", .3,
    "In the air only: you plunge straight down and land in a blast that hurts and throws back everything along the "
    "ground, five times as hard as a shot.",
    "a wave rolls out each way along the ground from where you land.", "starfall_three"},
  {"tempest", "Tempest", 21, "DBF", .4,
    "Twelve shots burst out all around you at once, each nearly twice as hard as the gun's own.",
    "a second, slower ring follows the first.", "tempest_six", 6},
  {"dawnbreak", "Dawnbreak", 25, "FDF", .5,
    "A lance of dawn light runs the length of the room ahead, through everything, six times as hard as a shot, "
    "breaking wards and glass skins and dazing what it passes.",
    "two more lances fan out above and below it.", "sunrise"},
  {"undertow", "Undertow", 28, "BUF", .45,
    "A mote of dark light flies a little way ahead and holds, dragging every creature near it in for a moment (bosses "
    "only lean), then bursts, five times as hard as a shot.",
    "it drags again and bursts a second time.", "undertow_four"},
  {"lantern", "Lantern", 32, "DUF", .4,
    "A lantern of hunter's light hangs where you stand for six seconds, shooting at every creature it can see, each "
    "shot half again as hard as the gun's own. Only one burns at a time.",
    "it burns for ten seconds and shoots two creatures at a time.", "lamplighter"},
  {"harrow", "Harrow", 36, "FBF", .35,
    "A strip of thorns of light springs up along the ground ahead of you for five seconds, cutting whatever walks "
    "through it, bosses too, over and over.",
    "the strip is longer and lasts eight seconds.", "harrow_five", 5},
};

// Order counts in the id: "crescent>wildfan" has a name, "wildfan>crescent" has none. The last
// column is only wording, so a change there alters no numbers.
const Weave NAMED_WEAVES[9] = {
  {"crescent>wildfan", "Silver Fan", "the fan's shots go through everything"},
  {"wildfan>tempest", "Thousand Cuts", "the ring's shots seek"},
  {"skyward>starfall", "Meteor", "the plunge lands half again as hard, with waves along the ground"},
  {"riposte>dawnbreak", "Answered Dawn", "the lance hits half again as hard and gives back a third of the gem"},
  {"tempest>undertow", "Maelstrom", "the undertow drags and bursts twice"},
  {"undertow>crescent", "Breaker", "the crescent leaves what it passes reeling"},
  {"dawnbreak>lantern", "Lighthouse", "the lantern's shots go through everything"},
  {"undertow>harrow", "Briar Pit", "the thorns spring up as if mastered, longer and lasting longer"},
  {"lantern>riposte", "Vigil", "the ring holds twice as long while the lantern burns"},
};

// Goes by level alone and keeps the table's order: at level 12 it gives crescent, wildfan and
// riposte (5, 9, 11).
std::vector<std::string> hunter_arts_known() {
  std::vector<std::string> known;
  for (const HunterArt &art : HUNTER_ARTS)
    if (art.level <= hunter_level) known.push_back(art.id);
  return known;
}
std::string art_keys(const std::string &id) {
  const HunterArt *art = by_id(HUNTER_ARTS, id);
  std::string keys;
  // "DBF" becomes "Down, Back, Forward, then fire"; an unknown id has no motion and leaves just
  // "then fire".
  for (const char *m = art ? art->motion : ""; *m; m++)
    keys += *m == 'F' ? "Forward, " : *m == 'B' ? "Back, " : *m == 'D' ? "Down, " : "Up, ";
  return keys + "then fire";
}

// An art never used, or an unknown id, has 0 uses and so rank 1; 20 uses give rank 2.
int art_rank(const std::string &id) { return 1 + reached(art_uses(id, 0), ART_PRACTICE); }
bool art_grand(const std::string &id) {
  const HunterArt *art = by_id(HUNTER_ARTS, id);
  return art && art_rank(id) == 3 && feats.has(art->feat);
}
int arts_grand() {
  return int(
    std::count_if(std::begin(HUNTER_ARTS), std::end(HUNTER_ARTS), [](auto &art) { return art_grand(art.id); }));
}
double art_cost(const std::string &id) {
  const HunterArt *art = by_id(HUNTER_ARTS, id);
  if (!art) return 0;
  // Ranks and grandness take off fixed shares before the multiplier. The cheapest, riposte, goes
  // from .2 to .2 - .1 - .05 = .05 when grand, so a base cost of .15 or less would end up free or
  // negative.
  return (art->cost - .05 * (art_rank(id) - 1) - (art_grand(id) ? GRAND_COST : 0)) * mod_value("art_cost_mult");
}
double art_power(const std::string &id) {
  // The bonuses add up and don't compound: rank 3 and grand make 1 + .5 + .2 = 1.7 before the
  // multiplier.
  return (1 + .25 * (art_rank(id) - 1) + (art_grand(id) ? GRAND_POWER : 0)) * mod_value("art_power_mult");
}

int64_t new_cast() { return ++_cast_n; }
void art_struck(const std::string &id, int64_t cast, uint64_t creature) {
  const HunterArt *art = by_id(HUNTER_ARTS, id);
  if (!art || !art->feat_hits || feats.has(art->feat)) return;
  std::string key = std::to_string(cast);
  // Creatures are keys, so several shots of one cast that hit the same creature count once: a
  // wildfan needs five different ones.
  _cast_hits.edit(key).set(std::to_string(creature), true);
  if (int(_cast_hits[key].size()) >= art->feat_hits) feat(art->feat);
  while (_cast_hits.size() > CASTS_KEPT) _cast_hits.erase(size_t(0));
}

void note_art(const std::string &id) {
  const HunterArt *art = by_id(HUNTER_ARTS, id);
  if (!art) return;
  // Read before the use is counted, since the rank is derived from the count and the step up would
  // otherwise go unseen.
  int was = art_rank(id);
  art_uses.set(id, art_uses(id, 0) + 1);
  note_count("arts");
  int rank = art_rank(id);
  if (rank == was) return;
  toast(format("%s, rank %s: a quarter harder, and cheaper on the gem.%s",
          {art->name, roman(rank), rank == 3 ? std::string(" Mastered: ") + art->flourish : ""}),
    true, ART_TINT);
  // Reached only when the rank has just changed, so this is for a feat earned before mastery.
  if (art_grand(id)) _grand_toast(id);
}
// The id must be that of an art in the table, as its row is read without a check; note_art has
// made sure of it.
void _grand_toast(const std::string &id) {
  toast_later(format("%s is grand: a fifth harder again and cheaper on the gem. Garrow: 'Now that's how my teacher did "
                     "it.'",
                {by_id(HUNTER_ARTS, id)->name}),
    2.2);
}

void weave_art() {
  note_count("weaves");
  Value recent = Value::list();
  // Only times still within the window are carried over, then this weave joins them. Weaves at 10,
  // 13 and 15.5 seconds earn the feat; at 10, 13 and 17 the first is 7 seconds old and drops out,
  // leaving two.
  for (auto &[_, t] : _weave_times.items())
    if (now.live - t(0.) <= WEAVES_WITHIN) recent.add(t);
  _weave_times = recent.add(now.live);
  if (_weave_times.size() >= 3) feat("weave_three");
  if (!surging()) _fury = min(1, _fury + .1);
  if (flags.has("weave_seen")) return;
  flags.set("weave_seen", true);
  toast("Weave! A different art straight after another hits harder and gives back some fury.", true, WEAVE);
}

void named_weave(const std::string &id) {
  const Weave *weave = by_id(NAMED_WEAVES, id);
  // Most pairs have no name, so an unknown id is ordinary and does nothing.
  if (!weave) return;
  note_count("named_weaves");
  // Repeats still count towards named_weaves above, but the relic and credits come once for each
  // pair.
  if (weaves_found.has(id)) return;
  weaves_found.set(id, true);
  relics++;
  toast(
    format("A named weave: %s! (%s.) Garrow pays 400 credits and a relic for the trick.", {weave->name, weave->good}),
    true, WEAVE);
  add_credits(400); // says that things changed
}
// These names must stay the same as those art_cost and art_power ask mod_value for.
const Rows<EffectKey> effects{{"art_cost_mult", "attack", LESS}, {"art_power_mult", "attack"}};
} // namespace GameState
