/*
 * Counts kills by style in the records and rewards them. As a creature falls, note adds one to
 * each of its styles, keeps the landing's best and announces a mastery. Mastery isn't stored
 * anywhere: it's worked out from the counts whenever damage, fury or a feat asks for it. The list
 * of words serves as both ranking and full set, so a new word also raises what the two feats
 * demand.
 */
#include "game/activities/styles.hpp"
#include "game/activities/activity.hpp"
#include "game/services/feats.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/ui/pause/lines.hpp"

namespace GameState {
// The later in the list the better, of those that make a landing's best.
constexpr const char *STYLE_WORDS[] = {
  "Double", "Triple", "Rampage", "Aerial", "Zipline", "Plunge", "Hazard", "Last Gasp", "Point Blank", "Long Shot"};
constexpr int STYLE_MASTER = 40;
constexpr double STYLE_MASTER_DAMAGE = .01, STYLE_FURY = 1.5;

// The index is the rank. -1 lies below them all, so a first great style beats an empty best.
static int place(std::string_view style) { // -1: none that one masters
  auto at = std::find(std::begin(STYLE_WORDS), std::end(STYLE_WORDS), style);
  return at == std::end(STYLE_WORDS) ? -1 : int(at - STYLE_WORDS);
}
static std::vector<std::string> done(int times) {
  std::vector<std::string> all;
  for (const char *style : STYLE_WORDS)
    if (records["styles"](style, 0) >= times) all.push_back(style);
  return all;
}
std::vector<std::string> styles_mastered() { return done(STYLE_MASTER); }
// One mastered style among them is enough, and more don't add up.
double style_fury(const std::vector<std::string> &styles) {
  const Value &times = records["styles"];
  return std::any_of(
           styles.begin(), styles.end(), [&](auto &s) { return place(s) >= 0 && times(s, 0) >= STYLE_MASTER; })
    ? STYLE_FURY
    : 1;
}

namespace {
void note(Player &, Creature &c) {
  if (c._styles.empty()) return;
  for (const std::string &style : c._styles) {
    bool great = style == "Rampage" || style == "Last Gasp" || style == "Long Shot";
    // Only these three can become the best, and only over a lower one: Long Shot (9) replaces Last
    // Gasp (7), not the other way round.
    if (great && _tally.size() && place(style) > place(_tally("best", ""))) _tally.set("best", style);
    int times = records["styles"](style, 0) + 1;
    records.edit("styles").set(style, times);
    // Equal, not at least, so it's told once, at the fortieth.
    if (times == STYLE_MASTER && place(style) >= 0)
      toast_later(
        format("Style mastered: %s. Its kills stoke the fury faster, and every shot bites a little harder.", {style}),
        .4);
  }
  if (styles_mastered().size() == std::size(STYLE_WORDS)) feat("stylist");
  if (done(1).size() == std::size(STYLE_WORDS)) feat("repertoire");
}

std::string favourites() { // three of them
  std::vector<std::pair<int, std::string>> all;
  for (auto &[style, times] : records["styles"].items()) all.push_back({times(0), style});
  // Stable, so styles with equal counts keep the order of the records.
  std::stable_sort(all.begin(), all.end(), [](auto &a, auto &b) { return a.first > b.first; });
  std::vector<std::string> said;
  for (size_t i = 0; i < min(all.size(), 3); i++) said.push_back(format("%s %d", {all[i].second, all[i].first}));
  return join(said, ", ");
}

const Rows<RecordLine> lines{
  {"Style kills", 2, favourites}, {"Styles mastered", 3, [] { return join(styles_mastered(), ", "); }}};
const Rows<PlayerExtra> here{{.key = "styles", .order = 2, .felled = note}};
const Rows<Source> good{{"styles", 22, false, [](Sum &sum) {
                           // Three styles mastered make it 1 + .01 * 3 = 1.03.
                           if (sum.key == "damage_mult")
                             sum.times(1 + STYLE_MASTER_DAMAGE * double(styles_mastered().size()));
                         }}};
const Rows<Topic> topic{{"Style kills", 25, [] { return hunter_level >= 3; },
  "How you bring a thing down counts: in the air, from close by or far off, two or three in a breath. It teaches you "
  "more and stokes your fury. After forty of a style you've mastered it, and all your shots hit 1% harder."}};
} // namespace
} // namespace GameState
