// Where a great beast has fallen, somebody of that world comes back. Those for whom the explorer has carried a favour
// visit him at the lodge, two at a time, others on each landing, and bring a little something.
#include "game/activities/activity.hpp"
#include "game/activities/trades.hpp"
#include "game/services/rooms/lie.hpp"
#include "game/services/rooms/room_file.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/objects/recall_pad.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

namespace GameState {
// Holds for the landing, so walking out of the lodge and in again brings no second round of gifts.
FIELD(bool, guest_gifted, false, LANDING);

namespace {
constexpr int GUESTS = 2;
// visit() uses a guest's number as the index here, so GUESTS can't grow without another chair.
constexpr Cell CHAIRS[GUESTS] = {{7, 8}, {22, 8}};

// The texts double as keys. The room is compared with the level's id, and who must match both the
// name that has_traded() is asked for and the start of a favour's for_whom. Rewording a name in
// one place alone would cut that person off from the favour.
struct Wayfarer {
  const char *room, *who; // where the beast fell
  std::vector<const char *> talk;
  const char *after, *visit; // once the favour is done; at the lodge
  int stage = 1;             // of the lodge, for what he has come to see
};
// Every entry needs at least one line of talk, because the line about a finished favour is
// inserted after the first. Those without a number at the end come to the lodge from stage 1.
const Wayfarer WAYFARERS[] = {
  {"delf_deep", "Quarry Foreman Hild",
    {"It's stopped. You'll forgive me, I keep waiting for the next one.",
      "Forty men I had on this face. They can come back Monday. I'll tell them it was a fault in the rock.",
      "You're not on the books, {name}. If anybody asks, you're a fault in the rock."},
    "Your lamp-glass story's gone round the whole quarry. Ivo's teaspoon is in it now. It wasn't, to begin with.",
    "Nice walls. Whose stone is that? No, don't tell me. It's ours."},
  {"tock_movement", "Clockwright Ivo",
    {"Tick. You've stopped the big one. Do you hear? Nothing. I haven't heard nothing since I was a boy.",
      "I shall set it going again, of course. Smaller. With a door.", "Tick. That was me. I do apologise."},
    "Osk writes that his ferry left on time. Twice. He's thinking of giving it up.",
    "Your clock's four minutes fast. I've said nothing. I've only turned it to the wall."},
  {"spate_pool", "Ferryman Osk",
    {"That's him gone, then. Ate two ferries, you know. Never the one with the hole in.",
      "River's lower without him. Or it's lying down.",
      "Hop in when you like, {name}. First crossing's free. So's the "
      "swim, if it comes to that."},
    "I've been on time all week. People thought there'd been a death.", "Dry in here, isn't it? I don't hold with it."},
  {"facet_hall", "Glasscutter Wenna",
    {"Mind your sleeves. It broke into nine thousand and four. I've found nine thousand.",
      "Every piece has a little bit of the hall in it. I shan't sell the ones with you in.",
      "Stand there a moment. No. There. You do take the light well."},
    "I saw Orla's lamp from orbit. I cried on the window. It smeared.",
    "Who cleaned these panes? Nobody, then. I've brought a cloth."},
  {"cirrus_cradle", "Kite-Rigger Senna",
    {"You can let go of the rail! It's only the ordinary wind now!",
      "I've named a kite after you! It's the one that won't come down!"},
    "Aud sent me a compass! It points at me! She says it doesn't, but look!",
    "It's so STILL here! How do you know you're awake?"},
  {"ferrule_pole", "Compass-Maker Aud",
    {"Every needle on this world turned round when it fell. Four hundred apologies, all at once.",
      "North is where it was. I've checked. I'd like you to check, too."},
    "I keep Senna's glass on the sill. It was right about Thursday. I was civil to it.",
    "Your door faces east-south-east. I thought somebody ought to tell you."},
  {"duskhollow_heart", "Lamp-Seller Nell",
    {"You brought your own light, my love. They always do, the ones who come back.",
      "I've a lamp here that only burns for company. It's never been so bright."},
    "I found the door, you know. It was behind the lamps. It's always behind the lamps.",
    "Ooh, Orla keeps a lovely wick. I've come to look at it. I've brought it a friend.", 4},
  {"twain_dial", "Shadow-Reader Pim",
    {"You cast two shadows here. One of them got home before you did.",
      "The great hand has stopped at a quarter to. I've been wondering to what."},
    "I've set the dial by Nell's wick. It's wrong, but it's wrong in such a friendly way.",
    "One hearth, eleven people, one shadow too many. Don't mind it. It's eaten."},
  {"chime_heart", "Tuner Yselle",
    {"Listen. ... No, that was all of it. It's resting.",
      "You fight in three-four, {name}. I thought you'd want to know."},
    "Rolf struck the fork, and the whole Lattice leaned toward him. I've had to retune the floor.",
    "Your stair creaks a fifth. Step over the ninth board and you'd have a tune."},
  {"vazozoze_crown", "Eyrie-Keeper Rolf",
    {"She was bigger than the weather. I'd wave. She never waved, but I felt that she might.",
      "There's an egg. I'm not saying where. I'm saying I've bought a very long ladder."},
    "She's got a daughter. She has. She sat on the house yesterday. I need a new house.",
    "It's low down, isn't it, here? I keep ducking upwards."},
  {"thole_deep", "Ice-Fisher Marit",
    {"Quietly. ... You can talk. It's habit.", "Forty years I fished over that. I thought it was the bottom."},
    "Brann sent the knot back, tied in a seal's whisker. I laughed. Out loud. I lost a pike.",
    "Warm. ... I'll sit by the door."},
  {"skerry_haulout", "Sealer Brann",
    {"HA! Heard it fall from the next island! Thought it was me roof! It was, as well!",
      "You want anything hauled, {name}, you shout! I'll hear! Everybody'll hear!"},
    "Tibb's tied up a MOUNTAIN with that rope! Sent me a drawing! Can't tell which one's Tibb!",
    "WHO'S FOR A SONG? No? I'll start quiet! THIS IS QUIET!"},
  {"scree_bowl", "Rockwarden Tibb",
    {"It's gone to bits. They're all good bits. I've been round and said hello.",
      "That one moved. No. It's just sitting down."},
    "The big one's stopped walking. I think it only wanted somebody to hold the other end.",
    "I've brought a pebble. It's never been anywhere. Can it see the fire?"},
};
std::string says(const Wayfarer &w, const char *line) { return std::string(w.who) + ": " + line; }

// --- Where the beast was

std::optional<Cell> floor_beside(const Level &l, Cell c) {
  // Worked out once for the beast's cell, and may be empty, in which case no column is ruled out
  // for it.
  auto pad = recall_spot(l, c); // nobody stands on it
  const PerCell<char> lie = lie_of(l.file);
  // The first pass looks 3 rows down and refuses wet cells. Only if no column will do does the
  // second go 10 rows down and accept them, so a beast that fell over a deep pool still gets its
  // visitor.
  for (int deep : {3, 10}) // on the bank of a pool, before its bed
    for (int by : {4, -4, 6, -6, 3, -3, 2, -2, 8, -8}) {
      // Columns are tried in order of preference, not of distance: four cells to the right, four
      // to the left, then six, three, two and eight.
      int x = c.x + by;
      // Leaves out the outermost columns and, where there is a pad, its own column and the one on
      // either side.
      if (x < 1 || x >= l.grid.w - 1 || (pad && abs(x - pad->x) < 2)) continue;
      // Goes down from the beast's row and stops at the first solid cell, so it can't find a floor
      // beneath another floor. With c.y at 20 the first pass looks at rows 20 to 22. The cell
      // returned is the open one just above solid ground, and hidden cells are passed over.
      for (int y = c.y; y < c.y + deep && !l.grid.is(x, y, SOLID); y++)
        if (l.grid.is(x, y + 1, SOLID) && !l.hidden({x, y}) && (deep > 3 || !(lie.at(x, y) & WET))) return Cell{x, y};
    }
  // No column had a fit floor. The caller then adds nobody.
  return {};
}
// Says something only to an explorer who has a favour for this very person with him; for others
// the fall passes without a word. Matching on the start lets for_whom go on after the name.
void hears_of_it(const Wayfarer &w) { // whoever carries something for him would look about
  for (const Favour &f : favours_carried())
    if (begins(f.for_whom, w.who))
      toast(format("%s isn't home yet, but news like this travels. Look in again later.", {w.who}));
}
const Rows<AfterBoss> back{{"wayfarer", 5, 7, [](Level &l, const BossMark &m) {
                              // A level that has its own talk after the boss gets no wayfarer, and
                              // no notice either.
                              if (l.has("boss_after_talk")) return;
                              for (const Wayfarer &w : WAYFARERS) {
                                // At the moment of the fall only the notice is given. The person
                                // stands there when this runs again without just_fell, that is, on
                                // a later visit.
                                if (m.just_fell && l.id() == w.room) return hears_of_it(w);
                                // Every other wayfarer's room gives an empty cell and is skipped,
                                // so the search for a floor runs only for the one who belongs
                                // here.
                                auto at = l.id() == w.room ? floor_beside(l, m.cell) : std::nullopt;
                                if (!at) continue;
                                // Holding w by reference is sound because it points into
                                // WAYFARERS, which lasts as long as the program. A copy local to
                                // the loop would not do.
                                add_person(l, l.stand(*at), "", [&w](Npc &n) {
                                  for (const char *line : w.talk) n.lines.push_back(says(w, line));
                                  // Put second, so that the greeting about the beast still comes
                                  // first.
                                  if (has_traded(w.who)) n.lines.insert(n.lines.begin() + 1, says(w, w.after));
                                });
                              }
                            }}};

// --- At the lodge

void visit(Level &l) {
  // The step is not tied to one room, so it has to turn away all but the lodge itself.
  if (l.id() != "haven_lodge") return;
  // Holds pointers into the table, so shuffling moves no texts about. To be listed one needs both
  // a finished favour and a lodge built far enough: Nell waits for stage 4, the great lamp.
  std::vector<const Wayfarer *> due;
  for (const Wayfarer &w : WAYFARERS)
    if (lodge_stage >= w.stage && has_traded(w.who)) due.push_back(&w);
  // A fresh generator from the same seed gives the same order each time the room is entered. That
  // holds while the list is the same: a favour finished in between makes it longer and may change
  // who sits there.
  Rng dice{uint64_t(guest_seed)}; // the same ones for the whole landing
  dice.shuffle(due);
  // With one person due, one chair stays empty; with none, the loop does nothing.
  for (size_t i = 0; i < min(due.size(), size_t(GUESTS)); i++) {
    const Wayfarer &w = *due[i];
    Npc &n = add_person(l, l.stand(CHAIRS[i]), says(w, w.visit) + " | " + says(w, w.after));
    // Skips only the gift. The guests must still be seated each time the room is built.
    if (guest_gifted) continue;
    // About one gift in seven is a relic. Otherwise it is credits by hunter level: 70 at level 6.
    drop(l, n.pos + Vec2{18, -10}, rnd.chance(.15) ? "relic" : format("credits:%d", {40 + 5 * hunter_level}));
  }
  // Set after the loop, so that both guests of the first visit bring something. If nobody was due
  // it stays false, and a favour finished later in the same landing can still earn a gift.
  guest_gifted |= !due.empty();
}
const Rows<RoomStep> steps{{"guests", RoomStage::VISITORS, visit}};
// Rolled on landing and not on entering the lodge, which is what lets visit() seat the same people
// again.
const Rows<Activity> here{{.key = "guests", .landed = [](const std::string &) {
                             guest_seed = rnd.whole(0, 999'999'999); // larger numbers are cut in saves
                           }}};
} // namespace

// Gives the words to add after a person's name while that person can't be met yet, or an empty
// string if nothing stands in the way.
std::string once_safe(const std::string &for_whom) {
  // Orla has no entry among the wayfarers, so she is dealt with here. Stage 4 is reached when the
  // fourth part, the great lamp, has been built.
  if (begins(for_whom, "Lamp-keeper Orla") && lodge_stage < 4) return " (who comes once the great lamp hangs there)";
  // The flag's name is made from the boss named in that room's file, so a wayfarer's room must
  // have a file that names one. People who aren't in the table fall through to the empty string.
  for (const Wayfarer &w : WAYFARERS)
    if (begins(for_whom, w.who) && !flags.has("boss_" + room_file(w.room).text("boss")))
      return " (who comes home once the great beast there has fallen)";
  return "";
}
} // namespace GameState
