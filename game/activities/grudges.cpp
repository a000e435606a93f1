/*
 * Keeps a single record of the creature that last put the explorer down, with the credits it took.
 * note_grudge() writes that record, raising the rank if the same kind fells him again in the same
 * place. Later due() looks for a creature of that kind there, make() turns it into a named
 * champion, and down() pays out and empties the record. The flag grudge_out ties these together:
 * while it is set, no second creature can take the role.
 */
#include "game/activities/grudges.hpp"
#include "game/activities/activity.hpp"
#include "game/services/bestiary.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/words.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/room/point_out.hpp"

namespace GameState {
FIELD(bool, grudge_out, false, LANDING | UNSAVED); // it is alive in this room

namespace {
// PURSE_MOST limits what one defeat takes, not what the purse may grow to. At a share of .15 it
// starts to tell above 10000 credits.
constexpr int TOP = 3, PURSE_MOST = 1500, BOUNTY = 150;
constexpr double PURSE = .15;
constexpr Color SETTLED = "#ff9a8a";
constexpr const char *NAMES[] = {"Old Scar", "Grinmaw", "the Widowmaker", "Notch-ear", "Gutripper", "Ninefangs",
  "the Longtooth", "Rot-eye", "Ironhide", "the Patient One", "Halfjaw", "the Ashen", "Bonesaw", "Splitlip",
  "the Quiet Death"};

std::string called() { // "The Longtooth, glow moth"
  return format("%s, %s", {capitalize(grudge("name", "")), lower(creature(grudge("kind", ""))("name", "creature"))});
}

// By where one lands: a world may go by another name once somebody has got up from it.
bool lives_here() { return location(grudge("world", ""))("level", "") == this_world()("level", ""); }
// An empty record is ruled out first. Setting grudge_out in make() is what stops a second creature
// of the same kind from being picked.
bool due(Creature &c) { return grudge.size() && !grudge_out && grudge("kind", "") == c.creature_id() && lives_here(); }
void make(Creature &c) {
  int rank = grudge("rank", 1);
  grudge_out = true;
  c._make_champion();
  // The first two factors grow with rank: 1.4 and 1.2 at rank 1, 1.8 and 1.3 at rank 3.
  rise(c, {1.2 + .2 * rank, 1.15 + .05 * rank, .08, {1.15, .86, .82}, 18, "#ff5a4a", .18});
  c.title = called();
  c.float_tag(c.title, "#ff8a7a");
  after(c, 2.6, [&c] { // not before one is told who has the credits
    // It may have been killed within those 2.6 seconds. By then down() has emptied the record, and
    // called() would have no name to give.
    if (!c.alive()) return;
    int purse = grudge("purse", 0);
    toast_now(format("%s, is here. It remembers you.%s",
                {called(), purse > 0 ? format(" It still has your %d credits.", {purse}) : ""}),
      true, SETTLED);
    point_out({Rect(c.pos, {})});
  });
}
void down(Creature &c) {
  // Read out before the record is emptied below, as is the name that called() puts in the message.
  // At rank 2 with 400 in the purse he gets 3 relics, 300 credits and his 400 back.
  int64_t rank = grudge("rank", int64_t(1)), purse = grudge("purse", int64_t(0));
  std::string said = format("Score settled. %s, is down for good: %d relics and %d credits%s.",
    {called(), 1 + rank, BOUNTY * rank, purse > 0 ? format(", and your %d back", {purse}) : ""});
  grudge = Value::dict();
  grudge_out = false;
  grudges_settled++;
  drop_relics(c, int(1 + rank));
  play({.kick = .3}, c.pos);
  said += grant({.credits = BOUNTY * rank + purse, .shard = rank >= 2 ? 1. : 0, .tier = rank >= TOP});
  toast(said, true, SETTLED);
}
// If it is lost rather than killed, only the flag is cleared. The record and its purse stay, so
// due() can choose another.
const Rows<Elite> here{{.key = "grudge", .order = 1, .due = due, .make = make, .down = down, .lost = [](Creature &) {
                          grudge_out = false;
                        }}};
const Rows<HuntNote> notes{
  {{"grudge", 2.5, [] {
      if (!grudge.size()) return std::string();
      std::string world = location(grudge("world", ""))("name", "its world");
      int purse = grudge("purse", 0);
      return format("%s, is on %s%s%s.",
        {called(), amid(world), in_its_system(world), purse > 0 ? format(", with %d of your credits", {purse}) : ""});
    }}}};
const Rows<Topic> topic{{"Grudges", 55, [] { return grudges_settled > 0 || grudge.size(); },
  "Whatever puts you down makes off with some of your credits, and is proud of it. It'll be waiting on that world, "
  "larger and with a name. Each time it gets you it grows. Settle the score and all of it is yours again, with "
  "interest."}};
} // namespace

void note_grudge(const std::string &kind) {
  if (!creature(kind) || space_location == ANOMALY_SITE) return; // what drifts away would keep his purse
  // With 4000 credits it takes 600; with 20000 the share would be 3000 and is cut to 1500. The old
  // purse is read here because the record may be replaced just below.
  int64_t held = grudge("purse", int64_t(0)), take = min(int64_t(double(credits) * PURSE), PURSE_MOST);
  // The same kind in the same place keeps its name and gains a rank, up to TOP. Anything else
  // starts again at rank 1 under a new name.
  if (grudge("kind", "") == kind && lives_here())
    grudge.set("rank", min(grudge("rank", 1) + 1, TOP));
  else
    grudge = Value::dict({{"kind", kind}, {"world", space_location}, {"name", rnd.pick(NAMES)}, {"rank", 1}});
  // Set after either branch, as a new record has no purse yet. What an earlier creature held thus
  // passes to the new one and isn't lost.
  grudge.set("purse", held + take);
  grudge_out = false;
  credits -= take;
  changed();
  // Below 7 credits the share rounds down to nothing. The grudge is still noted, but no theft is
  // announced.
  if (take > 0)
    toast_later(format("%s, made off with %d of your credits. It's on %s.",
                  {called(), take, amid(this_world()("name", "this world"))}),
      2.5);
}
} // namespace GameState
