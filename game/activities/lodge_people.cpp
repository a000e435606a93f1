// The people of the hunters' lodge. What the explorer has done since is the first thing that two of them mention.
#include "game/activities/fables.hpp"
#include "game/activities/pip.hpp"
#include "game/activities/vey.hpp"
#include "game/activities/wagers.hpp"
#include "game/services/arts.hpp"
#include "game/services/crew.hpp"
#include "game/services/feats.hpp"
#include "game/services/records.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/ships.hpp"
#include "game/services/surge.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

using namespace std::string_literals;

namespace {
namespace gs = GameState;
// Puts the lodge's people into the room and works out what each has to say from the explorer's
// progress. The room step runs people, which reads the room file's entries, leaves out whoever
// away names, and edits each Npc's lines in a fixed order: talk of the house, a copy kept in
// OwnWords, then remarks in front. Later the talk row builds the lines again from that copy, so a
// remark can change while the explorer stays in the room. Speakers are told apart by the name that
// a line begins with, so a name must be spelled alike in the tables and in the room file.
const char *const ORLA = "Lamp-keeper Orla", *const GARROW = "Old Hunter Garrow";

int record(const char *key) { return gs::records(key, 0); }
// The result of by_id is used without a test, so HUNTER_ARTS has to keep an art with this id.
int lantern() { return gs::by_id(gs::HUNTER_ARTS, "lantern")->level; }
// The first art in table order that has reached rank 3, or null if none has. The remark with {art}
// asks it twice, once to see whether it holds and once for the name.
const gs::HunterArt *practised() {
  for (const gs::HunterArt &art : gs::HUNTER_ARTS)
    if (gs::art_rank(art.id) >= 3) return &art;
  return nullptr;
}

// Of each subject the first line that is true gets said, and the latest subject first.
struct Remark {
  // Compared with the start of an Npc's first line.
  const char *speaker;
  // Groups the rows of one speaker. Only the last subject used is remembered, so rows that share a
  // number must stay together; another speaker's rows in between do no harm.
  int subject;
  gs::When holds;
  const char *line;
};
// Within a subject the narrower case stands before the wider one. With five races won, two lost
// and Vey not aboard, the row for five wins speaks and the row for any win is passed over, though
// it holds too. Between subjects, a row further down is said earlier.
const Remark REMARKS[] = {
  {ORLA, 0, [] { return gs::captain_freed; },
    "She's home, then, and her lantern with her. I've stopped leaving the door on the latch. I hadn't noticed I still "
    "did."},
  {ORLA, 0, [] { return gs::fables_told.has("captain"); },
    "Garrow told you about the captain. He always leaves out that she trimmed a better wick than I do. Mind the "
    "lantern, when you find her. Then mind her."},
  {ORLA, 0, [] { return gs::long_night_wins > 0; },
    "You kept the lamps till morning. I know what that does to the arms. Sit down, and let somebody else look at the "
    "window."},
  {ORLA, 0, [] { return gs::flags.has("boss_unkept"); },
    "It was never kept down there, you know. It was kept company. My grandmother talked to it through the floor. I've "
    "hung the bell back up. Ring it when you're feeling brave."},
  {ORLA, 0, gs::cellar_open,
    "The chain's off the cellar door. I didn't take it off. There's light under it, and I know exactly how much oil we "
    "haven't bought."},
  {ORLA, 1, [] { return gs::feats.has("lamplighter"); },
    "Three with one Lantern! Garrow wrote it down. I merely told everybody."},
  {ORLA, 1, [] { return gs::hunter_level >= lantern() - 2 && gs::hunter_level < lantern(); },
    "You'll soon be carrying a light of your own, the sort that bites. Not yet. You'd singe the coats."},

  {GARROW, 0, [] { return record("night_hearts") > 0; },
    "So the dark has a heart in it. Had. Thirty years I told myself that was the pipes."},
  {GARROW, 0, [] { return gs::long_night_wins == 3; },
    "Three Long Nights, and you still leave by the door. I used the window after my second."},
  {GARROW, 1, [] { return gs::deep_echo_total() >= 3; },
    "You go down to the deep ones, and then you come up again. It's the second half I never got the hang of."},
  {GARROW, 2, [] { return record("long_odds") > 0; },
    "You won at long odds. I'd like it known that I meant those as an insult."},
  {GARROW, 2, [] { return record("wagers") >= 3; },
    "{wagers} wagers you've had off me. I've started betting on the weather. It gloats less."},
  {GARROW, 2, [] { return gs::hunter_level >= gs::WAGER_LEVEL && record("wagers") == 0; },
    "You've never won a bet off me. Every time you land, I put money on you being ordinary. Cost me something, will "
    "you?"},
  {GARROW, 3, [] { return gs::arts_grand() >= int(std::size(gs::HUNTER_ARTS)); },
    "Every art there is, and every one of them grand. There's nothing left to show you but my chair. Not yet."},
  {GARROW, 3, [] { return practised() && gs::arts_grand() == 0; },
    "Your {art} is as good as practice makes it. The last bit isn't practice. Look down my list of challenges, it's in "
    "there somewhere."},
  {GARROW, 4, [] { return gs::feats.has("harrow_five"); },
    "Five with one Harrow. I've known gardeners take longer over a border."},
  {GARROW, 5, [] { return gs::surge_art == "hearthfire" && gs::surge_uses("hearthfire", 0) > 0; },
    "Hearthfire. The old watch used that one, and I'm fairly sure they used it for soup."},
  {GARROW, 6, [] { return gs::king_slain; },
    "The King's dead, and I sleep on my left side again. You don't ask a man why, you just notice he's cheerful."},
  {GARROW, 7, [] { return gs::race_wins + gs::race_losses > 0 && gs::race_wins <= gs::race_losses; },
    "Vey Sallow outran you. She told me. She told Ines. I heard her telling the coats."},
  {GARROW, 7, [] { return gs::race_wins == 5 && !gs::crew_aboard.has("vey_sallow"); },
    "Five times you've beaten the Sallow girl. She's taken to practising. On my stairs."},
  {GARROW, 7, [] { return gs::race_wins > 0 && !gs::crew_aboard.has("vey_sallow"); },
    "You're ahead of Vey Sallow, I hear. She says she's letting you get comfortable."},
  {GARROW, 8, [] { return gs::moot_wins == 1; },
    "You put a champion on his back. Ironside have written to say that the floor was wet. I mopped it myself."},
  {GARROW, 8, [] { return gs::moot_wins == 2; },
    "Two champions down. Somebody from Lowmarsh asked what we feed you. I told the truth, and they were very kind "
    "about it."},
  {GARROW, 8, [] { return gs::moot_wins >= 3; },
    "All three lodges, flat on the floor of this one. In my day we lost to them properly, with speeches."},
  {"Vey Sallow", 0, [] { return gs::vey_landing; },
    "That was today's. I don't do two, I'd have to stretch twice. Land somewhere, and come back."},
  {"Moot-crier Ragna", 0, [] { return gs::grand_moot_won; },
    "I've sent them the name. Greywater have written back to ask how it's pronounced. Loudly, I said."},

  {GARROW, 9, [] { return record("crowned") > 0; },
    "You've been knocking crowns off. I'd hang one up here, but people would ask what it used to fit."},
  {GARROW, 10, gs::surtr_stirring,
    "Ninety-nine. I did say to come back. It's the Rift: it's shut, and it has turned red all the same. You go and "
    "look. I've been told to stay at home."},
};

// The lodgewarden speaks of her house as it is. Of the ruin she says what the room's file has.
const char *const INES = "Lodgewarden Ines";
// Row n - 1 holds both lines for stage n.
const char *const HOUSE[gs::LODGE_TOP][2] = {
  {"Mind the fire. It's been lit four days, and it already thinks it owns the place.",
    "There's soup, there's a bed, and there's a list on the door of what hunters used to bring me. It begins with "
    "mud."},
  {"Brigid has come with her hammer. She's only visiting. Last night she visited with an anvil.",
    "We've racks for forty weapons, and six weapons. I've spaced them out."},
  {"I've had to buy a second kettle. They sit on my benches, they lie about fish, and then they want tea.",
    "Hang up whatever you bring down. There's a nail for everything but the smell."},
  {"Ships set their clocks by us again. I've had two complaints. I've framed them.",
    "Now that there's light up there, I'd like it known that I never promised anybody a ceiling."},
  {"It's finished. I keep walking round with a hammer, looking for something that's wrong.",
    "For thirty years I said 'when it's done'. Now people ask me when what's done, and I have to sit down."},
};
// Leaves everybody but Ines alone, and leaves her alone too while the stage is below 1. It reads
// lines[0], so there must be at least one line.
void speak_of_house(std::vector<std::string> &lines) {
  if (!begins(lines[0], INES) || gs::lodge_stage < 1) return;
  bool known = gs::flags.has("rift_open") && gs::flags.has("watch_charts");
  // With both flags set the room file's lines all go and two remain. With one missing, the file's
  // first line stays in front of the two about the house.
  lines.resize(known ? 0 : 1); // what the Watch left behind comes first, as long as anybody needs it
  // A stage above LODGE_TOP goes on using the last row; stage 3 reads HOUSE[2].
  for (const char *line : HOUSE[min(gs::lodge_stage, gs::LODGE_TOP) - 1]) lines.push_back(INES + ": "s + line);
}

// Puts at most one line for each run of a subject in front of what is there. The list must not be
// empty, as its first line tells who is speaking.
void remark(std::vector<std::string> &lines) {
  std::vector<std::string> said;
  // No row has subject -1, so the first row that holds is never taken for a repeat.
  int subject = -1;
  for (const Remark &r : REMARKS) {
    // The subject is noted only after a row holds, so a row that fails leaves the next one of its
    // subject a chance. The speaker is tested first, which spares the conditions of other people's
    // rows.
    if (!begins(lines[0], r.speaker) || r.subject == subject || !r.holds()) continue;
    subject = r.subject;
    std::string line = replace(r.line, "{wagers}", std::to_string(record("wagers")));
    // practised() may be null, so it is asked only for a line that has the mark. The one row with
    // {art} has already required a practised art.
    if (holds(line, "{art}")) line = replace(line, "{art}", practised()->name);
    said.push_back(r.speaker + ": "s + line);
  }
  // Reversed, so the latest subject leads. With the King dead and one champion beaten, said holds
  // the King and then the champion; the champion is heard first, then the King, then the person's
  // own lines.
  lines.insert(lines.begin(), said.rbegin(), said.rend());
}

// What they say of themselves. A bout in the hall or a tale by the fire is remarked upon at once, not on the next visit.
struct OwnWords : Node {
  // The lines as they were before any remark went in front. Without this copy each talk would pile
  // new remarks on the old ones.
  std::vector<std::string> lines;
};
// The lines are set back to the copy before remark adds to them. Somebody without an OwnWords
// child keeps his lines. It returns false so that the talk goes on as usual.
const Rows<TalkOffer> remarks{{"remarks", -1, [](Npc &who, const std::string &) {
                                 for (Node *c : who.children())
                                   if (auto *own = as<OwnWords>(c)) remark(who.lines = own->lines);
                                 return false;
                               }}};

// Takes the first line of an entry and tells whether its speaker should be left out: Ragna below
// MOOT_LEVEL, Vey until she is beaten, Pip while he has a trip, and whoever is aboard as crew.
bool away(const std::string &line) {
  return (begins(line, "Moot-crier Ragna") && gs::hunter_level < gs::MOOT_LEVEL) ||
    (begins(line, "Vey Sallow") && !gs::vey_beaten) || (begins(line, "Young Hunter Pip") && gs::pip_trip.size() > 0) ||
    gs::crew_aboard.has(gs::crew_for(line));
}

void people(Level &l) {
  for (const std::string &entry : l.file.list("lodge_npc")) { // "13 8 lodge, jobs | Name: line | Name: line"
    size_t bar = entry.find('|');
    Recs where = recs(entry.substr(0, bar), 2);
    // Without a bar there are no lines and so no speaker, and the entry is dropped, as is one
    // whose place can't be read.
    if (where.empty() || bar == entry.npos || away(trim(entry.substr(bar + 1)))) continue;
    add_person(l, l.stand({where[0].i(0), where[0].i(1)}), entry.substr(bar), [&](Npc &n) {
      // What follows the two coordinates names the shop.
      n.shop = {where[0].fields.begin() + 2, where[0].fields.end()};
      speak_of_house(n.lines);
      // The copy is taken after the talk of the house and before the remarks, so it has the one
      // and not the other. Pip gets none, because going back to a copy would lose the trip line
      // that is put in front below.
      if (!begins(n.own_line, "Young Hunter Pip")) n.add<OwnWords>([&](OwnWords &own) { own.lines = n.lines; });
      remark(n.lines);
      if (begins(n.own_line, "Young Hunter Pip") && gs::pip_trips > 0)
        n.lines.insert(n.lines.begin(), "Young Hunter Pip: " + gs::pip_line());
      // Done last, and to the lines only. own_line keeps the old name, which the tests above and
      // the Grand Moot look for.
      if (gs::pip_proven) // "Not young. Just Hunter."
        for (std::string &line : n.lines) line = replace(line, "Young Hunter Pip", "Hunter Pip");
    });
  }
}
const Rows<RoomStep> steps{{"lodge", RoomStage::PEOPLE, people}};
} // namespace
