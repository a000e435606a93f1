/*
 * Pays for challenges, each a single time. Whoever sees one met calls feat() with its id; the row
 * found in FEATS gives the reward, and the mark set in feats bars a second payment. The credits
 * and relics are added at once, while the message about them is queued. Last come the hunter's
 * arts, since a feat can be what one of them was waiting for to become grand.
 */
#include "game/services/feats.hpp"
#include "game/services/arts.hpp"
#include "game/services/game_state.hpp"
#include "game/services/items.hpp"
#include "game/services/news.hpp"
#include "game/services/records.hpp"

namespace GameState {
// The ids are what feats stores, so a renamed one would count as not done and pay again. The size
// is fixed here and in the header: a row too many does not compile, but a row too few does and
// leaves one with null pointers at the end.
const Feat FEATS[30] = {
  {"clean_spar", "Not a scratch", "Beat Garrow in a spar without taking a hit", 600, 1},
  {"clean_gallery", "Friendly fire", "Win silver in the gallery without shooting a painted hunter", 500, 1},
  {"wisp_spare", "Wisp-quick", "Catch a runwisp with half its time still left", 500, 1},
  {"starfall_three", "Comet", "Land a Starfall on three creatures at once", 600, 1},
  {"weave_three", "Weaver", "Weave three times inside six seconds", 600, 1}, // which takes four arts
  {"pale_quick", "Pale and quick", "Bring down a pale one inside fifteen seconds of first hurting it", 900, 2},
  {"riposte_three", "Turnabout", "Turn back three blows or shots with one Riposte", 600, 1},
  {"unbroken_watch", "Unbroken watch", "Keep a Long Night without a single lamp going out", 900, 2},
  {"shatterpoint", "Shatterpoint", "Crack a Mirrored champion's glass with a charged shot", 500, 1},
  {"sunrise", "Sunrise", "Run three creatures through with one Dawnbreak", 700, 1},
  {"undertow_four", "Riptide", "Catch four creatures in one Undertow burst", 800, 1},
  {"coup", "Coup", "Finish a staggered boss with a hunter's art", 600, 1},
  {"harrow_five", "Thornfield", "Cut five creatures with one Harrow", 700, 1},
  {"crescent_four", "Moonrise", "Run four creatures through with one Crescent", 500, 1},
  {"wildfan_five", "Fan Dance", "Strike five creatures with one Wildfan", 500, 1},
  {"skyward_three", "Updraft", "Strike three creatures with one Skyward", 600, 1},
  {"tempest_six", "Eye of the Storm", "Strike six creatures with one Tempest", 700, 1},
  {"lamplighter", "Lamplighter", "Let one Lantern fell three creatures", 800, 1},
  {"repertoire", "Full repertoire", "Make a kill of every style at least once", 1500, 2},
  {"gold_rush", "Gold rush", "Catch three gilded champions before they slip away", 900, 1},
  {"hot_hand", "Hot hand", "Win five of Garrow's wagers in a row", 1500, 2},
  {"wagered", "Gambler's nerve", "Win three of Garrow's wagers", 600, 1},
  {"still_deep", "Still waters", "Lay a deep echo to rest without taking a hit", 1000, 2},
  {"bound", "Bound", "Hold three bonds at once", 700, 1},
  {"shut_out", "Shut out", "Win a race against Vey Sallow without letting her take a single kill", 800, 1},
  {"grand_moot", "The Grand Moot", "Stand against all three lodges at once, with Hunter Pip", 1500, 2},
  {"moot_clean", "Untouched at the Moot", "Win a bout at the Moot without being hit", 900, 1},
  {"thornwick_equal", "Thornwick's equal", "Beat Vey Sallow in three rematches at the lodge", 1200, 2},
  {"stylist", "Stylist", "Master every style of kill", 2500, 3},
  {"unseen", "Unseen", "Ambush a great beast at a trail's end and bring it down without taking a hit", 800, 1},
};

// Can be called each time the deed is done: an unknown id or a feat already marked returns before
// anything is paid or told.
void feat(const std::string &id) {
  const Feat *f = by_id(FEATS, id);
  if (!f || feats.has(id)) return;
  feats.set(id, true);
  credits += f->credits;
  relics += f->relics;
  note_count("feats");
  std::string pay = pay_text({{"credits", f->credits}, {"relics", f->relics}});
  // Must be read before the flag is set in the next line, or the longer text that introduces
  // Garrow would not be shown. A lodge with its first stage rebuilt counts as knowing him already.
  bool known = lodge_stage > 0 || flags.has("garrow_bets"); // the first time one is told who pays
  flags.set("garrow_bets", true);
  toast_later(format(known ? "Garrow's challenge: %s! %s."
                           : "%s! One Old Hunter Garrow, of the Lodge in Haven, pays for seeing that done: %s.",
                {f->name, pay}),
    .6);
  // Only arts tied to this feat are looked at, and art_grand() has the last word, so the feat
  // alone does not bring the message.
  for (const HunterArt &art : HUNTER_ARTS)
    if (art.feat == id && art_grand(art.id)) _grand_toast(art.id);
}
} // namespace GameState
