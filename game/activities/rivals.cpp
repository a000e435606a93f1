// Other hunters, who take the place of one of a room's creatures: first Kestrel Vane, then Corvin Ashe.
#include "game/activities/activity.hpp"
#include "game/activities/bout.hpp"
#include "game/services/rooms/lie.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/elite.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

namespace GameState {
// When a room gets its visitors, come picks which rival is due, looks for a creature on foot whose
// place can be taken, and starts a bout there. Losing the bout costs the rival a purse and relics,
// while beaten raises the tally that chooses the next greeting, the next parting line and, in the
// end, the next rival. The flag holds it to one rival a landing.
FIELD(bool, _rival_landing, false, LANDING | UNSAVED);

namespace {
constexpr int WINS = 3; // end it
constexpr double CHANCE = .15, FAR = 260;

// Wins is a reference to a counter kept elsewhere, so even a const Rival can raise its tally. Both
// line tables are indexed by that tally and need one entry for each of the WINS meetings.
struct Rival {
  const char *kind;
  int level;
  int64_t &wins;
  const char *meet[WINS], *beaten[WINS];
  void (*parts)(); // after the last time
};
const Rival KESTREL{"rival", 4, rival_wins,
  {"Kestrel Vane: 'Stand still. You're worth eleven hundred upright and nine lying down, and I've a docking fee due.'",
    "Kestrel Vane: 'You've gone up. Fourteen hundred. I told them it was the hair.'",
    "Kestrel Vane: 'Two thousand, and they're asking for you in one piece. Don't make me do arithmetic.'"},
  {"Kestrel Vane: 'Take the purse. I'll put it down as expenses.'",
    "Kestrel Vane: 'That's twice. There's a form for once.'",
    "Kestrel Vane: 'I've done the sum. Hunting you costs more than you pay. Have you a berth free? I'll want the one "
    "with a wall.'"},
  [] { sign_on("kestrel_vane"); }},
  ASHE{"rival_ashe", 10, ashe_wins,
    {"Corvin Ashe: 'Good afternoon. The Grey Syndicate would like Miss Vane back. I am to ask politely first. That was "
     "it.'",
      "Corvin Ashe: 'Good afternoon again. I have been spoken to about last time. Quite gently, which was worse.'",
      "Corvin Ashe: 'Good evening. I'm here on my own account today. Nobody has paid for this. It's rather bracing.'"},
    {"Corvin Ashe: 'I do beg your pardon. I appear to have lost. Do keep the purse, it's company money.'",
      "Corvin Ashe: 'Thank you, I can see myself out. Would you say there were two of you? It reads better.'",
      "Corvin Ashe: 'Well, that's my notice handed in. The cufflink was the Syndicate's. One does not return a thing "
      "in that state.'"},
    [] {
      // An empty answer means that no mod was given, and then nothing is shown.
      if (std::string said = grant_mods("ashe", "Relic mod: %s"); !said.empty()) toast(said);
    }};

// The line is chosen by the tally before it goes up: the third defeat uses index 2, makes the
// tally 3 and so runs parts.
std::string beaten(const Rival &r) {
  std::string said = line(r.beaten, r.wins++);
  if (r.wins >= WINS) r.parts();
  changed();
  return said;
}

void come(Level &l) {
  Player *p = l.explorer.get();
  // Ashe is looked at only once Kestrel has lost three times. When he has too, the test of wins
  // below ends it for good.
  const Rival &r = rival_wins < WINS ? KESTREL : ASHE;
  if (!p || _rival_landing || r.wins >= WINS || hunter_level < r.level || !may_come(l)) return;
  std::vector<Creature *> walkers;
  // Leaves out flyers, champions, wanted creatures, those in liquid and those within 260 px of the
  // explorer.
  for (Creature *c : enemy)
    if (c->uses_gravity && !champions.has(*c) && !wanted.has(*c) && distance(c->pos, p->pos) > FAR &&
      !in_liquid(c->pos))
      walkers.push_back(c);
  // With two or more, at least one other walker remains after the swap.
  if (walkers.size() < 2 || !befalls(CHANCE)) return;
  // Worked out after the roll, so a room that gets no rival skips this work.
  const PerCell<char> reach = in_reach(l), lie = lie_of(l.file);
  std::erase_if(walkers, [&](Creature *c) { // or they would never meet, or under water
    // A position is the middle of the body, so this looks 4 px above the feet: for a creature 40
    // px high, 16 px below its middle.
    Cell at = cell_of(c->pos + Vec2{0, c->size.y / 2 - 4});
    return !reach.at(at) || lie.at(at) & (WET | FLOODS);
  });
  if (walkers.empty()) return;
  // Set only now, when a place is certain; a room that failed above doesn't use up the landing.
  _rival_landing = true;
  Creature *place = rnd.pick(walkers);
  // Example: a creature 30 px high gives way to a rival of 46, so the middle moves by (30 - 46) /
  // 2 - 2 = -10 and the feet end 2 px above where the old ones were.
  Vec2 at = place->pos + Vec2{0, (place->size.y - kind_of(r.kind)->size.y) / 2 - 2}; // on its feet
  // The callback outlives this call and keeps a reference to r, which holds because both rivals
  // are constants of the file, not locals.
  Creature *c = bout(nullptr, r.kind, at, [&r](bool) { return beaten(r); }, {.greets = line(r.meet, r.wins)});
  c->died.on(*c, [c] {
    drop_relics(*c, 2, 20);
    drop(*c->parent(), c->pos - Vec2{0, 14}, "credits:500");
  });
  // Freed last, since its position and size were needed to place the rival.
  place->free();
}
const Rows<RoomStep> here{{"rivals", RoomStage::VISITORS, come, "revenant"}};
const Rows<Topic> topics{{"The rival hunter", 18, [] { return rival_wins > 0; },
                           "Kestrel Vane hunts hunters. Now and then, on a wild world, she stands where a creature "
                           "should be. Each time you beat her she leaves her purse and two relics, and each time she "
                           "comes back quicker. Three times will do."},
  {"The Syndicate's hunter", 19, [] { return ashe_wins > 0; },
    "Corvin Ashe wants to know who took Kestrel Vane off the boards. Three wards stand round him: each turns one plain "
    "shot, a charged one breaks them all, and they grow back while you admire the view. His shells come down where "
    "you were."}};
} // namespace
} // namespace GameState
