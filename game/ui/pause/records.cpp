// What the hunt has come to, in numbers.
#include "game/services/records.hpp"
#include "game/services/arts.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/discovery.hpp"
#include "game/services/words.hpp"
#include "game/ui/pause/lines.hpp"

namespace GameState {
namespace {
constexpr size_t FASTEST = 8;          // bosses told
constexpr int DEEPEST = 6, FABLES = 5; // FABLES: of a round

// Hunts and activities keep their own records; here they are read by name, so that nobody here has to know them.
Value kept(const char *name) {
  // A field that nobody has registered gives an empty Value. count() then falls back to 0 and
  // shown() to "", so a missing activity does no harm here.
  const Field *f = field(name);
  return f ? f->get() : Value();
}
int64_t count(const char *name) { return kept(name)(int64_t(0)); }
// Unlike count(), which reads a whole field as a number, this reads one key inside the field
// "records".
int64_t noted(const char *key) { return kept("records")(key, int64_t(0)); }
std::string shown(int64_t n, const char *text = "%d") { return n > 0 ? format(text, {n}) : ""; }

// Cuts off fractions and has no third part: 125.9 gives 2:05 and 3700 gives 61:40. build() passes
// play_time divided by 60, so 7500 also reads 2:05, one unit higher.
std::string time(double secs) { return format("%d:%02d", {int64_t(secs) / 60, int64_t(secs) % 60}); }

std::string hit() {
  // Rounded to a tenth before anything is decided: 0.04 becomes 0 and is left out, 9.96 becomes 10
  // and reads "10". Below ten a tenth is shown only if there is one, as in "3.3" but "4".
  double most = std::round(10 * kept("records")("hit", 0.)) / 10;
  if (most <= 0) return "";
  return most >= 10 || most == std::floor(most) ? format("%d", {std::lround(most)}) : format("%.1f", {most});
}
std::string wagers() {
  int64_t best = noted("wager_streak");
  return shown(noted("wagers")) + (best > 1 ? format("  (best run: %d in a row)", {best}) : "");
}
std::string races() {
  // One loss is enough for this line, unlike those that wait for a win.
  int64_t won = count("race_wins"), lost = count("race_losses");
  return won + lost > 0 ? format("%d won, %d lost", {won, lost}) : "";
}
std::string moot() {
  // Bouts are added to the wins, but only after a first win: 3 wins, 4 bouts and 2 clean ones read
  // "7  (2 untouched)".
  int64_t won = count("moot_wins"), clean = count("moot_clean");
  return won > 0 ? format("%d", {won + count("moot_bouts")}) + shown(clean, "  (%d untouched)") : "";
}
std::string spars() {
  // spar_wins decides whether the line appears; the number is the noted total, or spar_wins where
  // no total was noted.
  int64_t first = count("spar_wins"), all = noted("spars");
  return first > 0 ? format("%d", {all ? all : first}) : "";
}
std::string gallery() {
  constexpr const char *MEDALS[] = {"", " (bronze)", " (silver)", " (gold)"};
  int64_t best = count("gallery_best");
  // The medal is kept within 0 to 3, as it is an index into the four names.
  return best > 0 ? format("%d%s", {best, MEDALS[clamp(int(count("gallery_medal")), 0, 3)]}) : "";
}
std::string nights() {
  // This kept hides the function of the same name within nights(); count() still uses the
  // function.
  int64_t kept = count("long_night_wins"), lamps = count("long_night_best");
  return kept > 0 ? format("%d (best dawn: %d lamp%s lit)", {kept, lamps, plural(lamps)}) : "";
}
std::string deep_echoes() {
  int64_t all = 0;
  int deepest = 0;
  // The Value gets a name so that it lives as long as the loop over its items. Counts of 2, 1 and
  // 7 give "10 (deepest: VI)": the sum is whole, the depth stops at DEEPEST.
  for (const Value echoes = kept("deep_echoes"); auto &[_, n] : echoes.items())
    all += n(int64_t(0)), deepest = max(deepest, n(0));
  return all > 0 ? format("%d (deepest: %s)", {all, roman(min(deepest, DEEPEST))}) : "";
}

void build(PageHost &p) {
  std::vector<Stat> all{{"Time on the hunt", time(play_time / 60)}, {"Hunter level", format("%d", {hunter_level})},
    {"Creatures beaten", format("%d", {creatures_beaten()})}, {"Champions beaten", shown(noted("champions"))},
    {"Hardest hit", hit()}, {"Longest run of quick kills", noted("run") > 1 ? shown(noted("run")) : ""},
    {"Pale ones brought down", shown(noted("pales"))}, {"Runwisps caught", shown(noted("wisps"))},
    {"Hunter's arts used", shown(noted("arts"))}, {"Arts woven together", shown(noted("weaves"))},
    {"Surges let loose", shown(noted("surges"))}};
  for (const RecordLine &line : rows<RecordLine>()) all.push_back({line.key, line.tell()});
  // These follow the lines that activities add themselves. For the fables, 2 full rounds and 3
  // slain in this one make 2 * 5 + 3 = 13.
  all.insert(all.end(),
    {{"Most creatures in one landing", shown(noted("landing_best"))}, {"Garrow's wagers won", wagers()},
      {"Races against Vey Sallow", races()}, {"Bouts won at the Moot", moot()},
      {"Troves broken", shown(count("troves_broken"))}, {"Brood nests broken", shown(count("nests_broken"))},
      {"Quarries taken", shown(count("quarries_taken"))}, {"Garrow's challenges met", shown(noted("feats"))},
      {"Hunter's arts made grand", shown(arts_grand())}, {"Spars won against Garrow", spars()},
      {"Best round in the lodge's gallery", gallery()}, {"Furthest wave in the Pit", shown(count("pit_best"))},
      {"Long Nights kept", nights()}, {"Echoes laid to rest", shown(int64_t(kept("echoes").size()))},
      {"Deep echoes laid down", deep_echoes()},
      {"Garrow's fables ended", shown(int64_t(kept("fables_slain").size()) + FABLES * count("fable_rounds"))},
      {"Fish landed", shown(count("fish_caught"))}, {"Ships shot down", shown(count("pilot_kills"))}});
  p.table(all);

  // The time comes first in the pair, so plain sorting puts the fastest first and settles ties by
  // id.
  std::vector<std::pair<double, std::string>> fastest;
  for (const Value bosses = kept("records")["boss"]; auto &[id, secs] : bosses.items())
    fastest.push_back({secs(0.), id});
  if (fastest.empty()) return;
  std::sort(fastest.begin(), fastest.end());
  // Only ever shortens: 12 bosses become 8, while 3 stay 3 instead of being padded with empty
  // entries.
  fastest.resize(min(fastest.size(), FASTEST));
  p.section("Fastest wins");
  std::vector<Stat> times;
  // Rounded up here, so 61.2 seconds read 1:02. The order was settled by the exact times.
  for (auto &[secs, id] : fastest)
    times.push_back({creature(id)("name", id), time(std::ceil(secs)), swift.has(id) ? GOLD : DIM});
  p.table(times);
}
const Rows<PausePage> here{
  {"records", "Records", "book", build, "inventory", 10, [] { return Link{creatures_beaten() > 0 ? "Records" : ""}; }}};
} // namespace
} // namespace GameState
