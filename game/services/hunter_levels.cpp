// Hunter levels: what kills and finds teach, all that a level brings, and how dangerous this world is.
#include "game/services/hunter_levels.hpp"
#include "game/services/arts.hpp"
#include "game/services/attunements.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/boons.hpp"
#include "game/services/documents.hpp"
#include "game/services/events.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/hud.hpp"
#include "game/services/news.hpp"
#include "game/services/records.hpp"
#include "game/services/ships.hpp"
#include "game/services/surge.hpp"
#include "game/side/player/player.hpp"

namespace GameState {
// Turns experience into hunter levels and scales fights by the danger of the current place.
// gain_xp() is the way in: it applies the multiplier and the night's rest, takes the cost of each
// level off hunter_xp, and hands the old level to announce_levels() once the new one stands.
// hunter_level, hunter_xp, rested and relics are shared with the rest of the game. Kill worth and
// danger multipliers are worked out afresh on each call and store nothing.
FIELD(double, _xp_part, 0.0, UNSAVED); // of a point: small shares of small kills add up
constexpr Color BOON = "#ffd870";

// The last row whose level is reached wins, so the table has to stay in rising order. Its nameless
// first row is the fallback.
const HunterRank &hunter_rank() {
  const HunterRank *reached = HUNTER_RANKS;
  for (const HunterRank &r : HUNTER_RANKS)
    if (r.level <= hunter_level) reached = &r;
  return *reached;
}

// With the defaults level 1 costs 20 + 12 = 32 and level 2 costs 44. The floor of 1 keeps the loop
// in gain_xp() from running on a cost of zero or less.
int64_t xp_to_next() {
  const Value &doc = data("attunements");
  int64_t step = doc("xp_step", int64_t(12)), curve = doc("xp_curve", int64_t(0));
  return max(1, doc("xp_base", int64_t(20)) + step * hunter_level + curve * hunter_level * hunter_level);
}

// With a wear of 10 the first kill teaches in full, the eleventh 10 / (10 + 10) = half. Bosses
// never wear, and a wear of 0 turns the rule off.
double kill_xp_mult(const std::string &id) {
  const Value &doc = data("attunements");
  double wear = doc("xp_wear", 0.), least = doc("xp_wear_floor", .2);
  if (wear <= 0 || creature(id)("boss", false)) return 1;
  if (danger() > 0) least = max(least, doc("xp_wear_floor_deep", .5));
  double before = double(max(0, bestiary(id, int64_t(0)) - 1)); // this kill is counted already
  return max(least, wear / (wear + before));
}

int danger() { return location(space_location)("danger", 0); }
// No change up to danger 20; at 35 health is doubled.
double danger_hp_mult() { return 1 + max(0, danger() - 20) / 15.; }
double danger_xp_mult() { return 1 + max(0, danger() - 20) / 12.; }
// Whole steps of 25 past 20: danger 44 still adds nothing, 45 adds one point.
int danger_hit() { return max(0, (danger() - 20) / 25); }

void call_to_rift() {
  if (!surtr_stirring()) return;
  after(tree.root, 3, [] { // not into the pictures of the story's end
    // Without a HUD it asks again in three seconds, and the test of the story is made anew each
    // time.
    if (!hud.first()) return call_to_rift();
    toast(
      "Garrow, on the Lodge channel: 'Go and look at the Rift. It's still shut, but it's turned red and it's giving "
      "off heat. And Skidbladnir's runes have been flickering all night.'");
  });
}

static void announce_levels(int64_t from) {
  // Leaves out the old level and takes in the new one, so a jump from 7 to 9 still tells what came
  // at 8.
  auto crossed = [from](int64_t level) { return from < level && level <= hunter_level; };
  toast(format(hunter_level - 1 > attune_total() ? "Hunter level %d: fully mended, a Razer relic and an honour"
                                                 : "Hunter level %d: fully mended, and a point to attune",
    {hunter_level}));
  for (const SurgeArt &art : SURGE_ARTS)
    if (art.level > SURGE_LEVEL && crossed(art.level)) toast(format("A new surge art: %s", {art.name}), true, ART_TINT);
  for (const HunterArt &art : HUNTER_ARTS)
    if (crossed(art.level)) toast(format("A hunter's art: %s. %s", {art.name, art_keys(art.id)}), true, ART_TINT);
  if (crossed(SURGE_LEVEL))
    toast("The suit learns to surge: fighting fills its fury (the gem beside your health). Full, press {surge}", true,
      ART_TINT);
  tell(&Activity::grown, from);
  if (crossed(SURTR_LEVEL)) call_to_rift();

  // Read before the roll, so that an offer still waiting from an earlier level isn't announced
  // twice.
  bool had_offer = boon_offer.size();
  _roll_boons();
  if (Player *p = player()) p->level_up();
  for (const HunterRank &r : HUNTER_RANKS)
    if (r.level > 1 && crossed(r.level))
      toast(format("%s rank: the suit's pauldron is re-plated in %s.", {r.name, lower(r.name)}), true, r.metal);
  if (!had_offer && boon_offer.size()) {
    auto offer = boon_offer.texts();
    if (std::any_of(offer.begin(), offer.end(), is_bond))
      toast("A boon to choose, and a bond among them", true, BOND_TINT);
    else
      toast("A boon to choose: three on offer", true, BOON);
  }
}

void gain_xp(int64_t amount) {
  if (amount <= 0) return;
  double due = double(amount) * mod_value("xp_mult") + _xp_part;
  amount = max(1, std::llround(due));
  // The rounding error goes into the next gain: 1.3 gives 1 and carries .3, then 1.3 + .3 gives 2
  // and carries -.4. The clamp limits the debt when a tiny share was lifted to 1.
  _xp_part = clamp(due - double(amount), -.5, .5);
  if (_tally.size()) _tally.set("xp", _tally("xp", int64_t(0)) + amount);
  if (int64_t extra = min(rested, amount); extra > 0) {
    rested -= extra;
    amount += extra;
    if (!rested) toast("You've hunted off the night's rest.");
  }
  hunter_xp += amount;
  int64_t from = hunter_level;
  // The cost is asked anew on each round because it grows with the level. By the defaults 80
  // points at level 1 pay 32 and 44, which leaves level 3 with 4 points.
  for (int64_t need; hunter_xp >= (need = xp_to_next());) {
    hunter_xp -= need;
    hunter_level++;
    if (hunter_level - 1 > attune_total()) relics++;
  }
  if (hunter_level == from) return;
  announce_levels(from);
  changed();
}
const Rows<DataKey> keys{
  {"attunements.xp_base", "xp: to the second level"},
  {"attunements.xp_step", "xp: more for each"},
  {"attunements.xp_curve", "xp: and so much more, squared"},
  {"attunements.xp_wear", "kills: after so many more a kind teaches half as much"},
  {"attunements.xp_wear_floor", "part<=1: the least that it teaches"},
  {"attunements.xp_wear_floor_deep", "part<=1: the same below deep ground"},
  {"place.danger", "level: of what lives there"},
};
const Rows<EffectKey> effects{{"xp_mult", "hunting"}};
} // namespace GameState
