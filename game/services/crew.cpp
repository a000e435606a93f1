// The crew: hired in port, at work while aboard, loyal for a favour, and never short of a remark.
#include "game/services/crew.hpp"
#include "game/services/arts.hpp"
#include "game/services/documents.hpp"
#include "game/services/feats.hpp"
#include "game/services/records.hpp"
#include "game/services/ships.hpp"
#include "game/services/suit_weapons.hpp"

namespace GameState {

namespace {
// What a remark may be about.
struct Deed {
  // Also the word that crew_cond() looks up. The empty one is always true, which keeps a member's
  // plain lines open at any time.
  const char *id;
  When done;
};
// The conditions are functions, so they read the state of the game when asked and not when the
// table is made.
constexpr Deed DEEDS[] = {
  {"", [] { return true; }},
  {"coup", [] { return feats.has("coup"); }},
  {"grand", [] { return arts_grand() > 0; }},
  {"crowned", [] { return records("crowned", 0) > 0; }},
  {"night", [] { return long_night_wins > 0; }},
  {"broke", [] { return credits < 300; }},
  {"rich", [] { return credits >= 5000; }},
  {"bosses5", [] { return bosses_beaten() >= 5; }},
  {"level30", [] { return hunter_level >= 30; }},
  {"wagers", [] { return records("wagers", 0) >= 3; }},
  {"ngplus", [] { return ng_plus > 0; }},
  {"harrow", [] { return feats.has("harrow_five"); }},
  {"vey", [] { return race_wins + race_losses > 0; }},
  {"king", [] { return king_slain; }},
  {"moot", [] { return moot_wins >= MOOT_TOP; }},
};

// `crew` is a member's id, and `deed` an id from DEEDS or "" for a plain line. A deed that isn't
// in DEEDS would never be true, and its line never said.
struct Remark {
  const char *crew, *deed, *line;
};
// The order within one member counts, since crew_say() picks by position: a line put in between
// changes which one is heard. "{level}" and "{bosses}" are filled in there as well.
constexpr Remark CREW_TALK[] = {
  {"kestrel_vane", "coup", "I heard how you finished that one: still reeling, and with an art. I'd have used a gun."},
  {"kestrel_vane", "crowned", "You knocked a crown off. I used to be paid by the crown. Don't tell me the number."},
  {"kestrel_vane", "grand",
    "So one of those arts is grand now. I've had the plain kind pointed at me. Keep it facing away."},
  {"kestrel_vane", "broke", "We're poor again. There's a price on my old wing leader. I'm only mentioning it."},
  {"kestrel_vane", "vey",
    "You raced Vey Sallow? I did, once. I stopped for lunch. So did she, as it turned out, at the finish."},
  {"kestrel_vane", "", "I like to sit with my back to the wall. You've only the one wall, so I've brought a chair."},

  {"jory_brand", "rich",
    "With money like that you could buy a bigger gun. I'm not hinting. I've left the drawing on your bunk."},
  {"jory_brand", "bosses5", "I paint the big ones on the barrel as they go down. We're going to need a longer barrel."},
  {"jory_brand", "",
    "I've cleaned the guns. I've cleaned your guns. I've cleaned the kettle, and it pulls to the left."},

  {"edda_vin", "broke",
    "Under three hundred credits. I counted twice, and the second time there were fewer, so I stopped."},
  {"edda_vin", "rich", "Don't look straight at it. Money's shy. It hears footsteps and turns into engines."},
  {"edda_vin", "vey", "Sallow usually charges people to race her. You ran for nothing. I've sent her an invoice."},
  {"edda_vin", "wagers", "Garrow has paid out again. I keep a page for him. It's headed 'Gifts'."},
  {"edda_vin", "",
    "There are eleven spoons aboard. There were twelve. I'm not accusing anyone. I'm looking at people."},

  {"pip", "moot", "You beat the whole Moot! I told everybody that I taught you. They laughed. But I told them!"},
  {"pip", "king", "Is it true he had one eye? Did it look at you? Garrow won't say. He went and sat on the step."},
  {"pip", "rich", "We could buy all the sausages. Not some. All. I've done the sum."},
  {"pip", "", "I sleep with my boots on, so I'm always ready. My feet are terrible."},

  {"vey_sallow", "moot", "You flattened three lodges, and none of them was mine. I'd call that tact."},
  {"vey_sallow", "king",
    "So the old king's down. Everyone asks how. Nobody asks how long it took. How long did it take?"},
  {"vey_sallow", "grand", "That art of yours is grand now. Still slow on the way out. I'd take the flourish off."},
  {"vey_sallow", "rich", "Money's only weight. Put it in both pockets and we'll race again."},
  {"vey_sallow", "",
    "I've been round your ship nine times. There's a draught by the hatch, and a lovely corner at the galley."},

  {"tobin_reyes", "moot",
    "They talk about you at the Moot. I said I was your pilot. I've never been bought so much soup."},
  {"tobin_reyes", "king",
    "A lad from my wing went looking for that king. Came home with one boot and no story. You've earned a story."},
  {"tobin_reyes", "grand",
    "I saw you do the grand one, from the cockpit. I clapped. Then I remembered what I'd been holding."},
  {"tobin_reyes", "ngplus", "Have we done all this before? I keep turning before you tell me to."},
  {"tobin_reyes", "level30", "I used to worry about you when you landed. Now I worry about the planet."},
  {"tobin_reyes", "", "She drifts a little to the left. I think there's something over there she likes."},

  {"pell_hask", "moot", "Three champions, three limps. You found every one. I was watching your feet, not theirs."},
  {"pell_hask", "harrow", "I walked along that Harrow afterwards. Five, in a row. You could have planted beans in it."},
  {"pell_hask", "night",
    "You kept a Long Night. The things down there leave no tracks. I looked. I'd rather they did."},
  {"pell_hask", "bosses5",
    "{bosses} great beasts, and not one heard you coming. The ship they heard. I've spoken to Wex."},
  {"pell_hask", "", "Somebody walks round the hold at night. Size nine, heavy on the heel. It's me. I checked."},

  {"ansel_kroy", "king", "That eye you took off the king. It followed me to breakfast. I'd like it kept in the hold."},
  {"ansel_kroy", "coup",
    "One stroke, while it was reeling. I couldn't have placed it better, and I have a certificate. Had."},
  {"ansel_kroy", "night",
    "After a Long Night people need tea, a blanket and someone talking about nothing. I've been practising."},
  {"ansel_kroy", "", "You're perfectly healthy. I'll keep looking."},

  {"nyx_arrow", "moot", "They blew the horn for you at the Moot, and the shield joined in. A third above. I let it."},
  {"nyx_arrow", "crowned",
    "Crowned things ring. Did you hear it when the crown came off? A little flat. I've tuned us away from it."},
  {"nyx_arrow", "rich",
    "Gold has one note and won't stop playing it. There's a good deal of it in the hold. I've moved my bunk."},
  {"nyx_arrow", "", "Don't talk near the port emitter today. It's in a mood, and it's learning words."},

  {"wex_dunmore", "level30", "{level} levels, and you still slam the hatch. The hatch is level one. Be fair."},
  {"wex_dunmore", "ngplus", "I'd swear I've fixed this bolt before. It says so, on the bolt. In my writing."},
  {"wex_dunmore", "", "If something's rattling, I'm in there with it. If I'm rattling, send tea."},
};

// What they have counted to when they first say so is said in words.
std::string so_many(int64_t n) { return n == 5 ? "Five" : n == 30 ? "Thirty" : std::to_string(n); }

// Adds up what the crew does for the player. Only as many count as the ship has berths, from the
// front of the list: with three aboard and two berths the third stays listed but adds nothing. A
// loyal member's "loyal" effects replace the usual ones and aren't added to them.
void fold(Sum &sum) {
  int left = crew_berths();
  for (auto &[_, id] : crew_aboard.items())
    if (left-- > 0) sum.add(crew_def(id(""))[crew_loyal.has(id("")) ? "loyal" : "effects"]);
}
const Rows<Source> here{{"crew", 3, true, fold}};
} // namespace

const Value &crew_def(const std::string &id) { return data("crew")["crew"][id]; }
// The ship's own number comes first, then the one for all ships in the crew document, then 2. It
// changes with the ship, while crew_aboard isn't shortened here.
int crew_berths() { return shop_entry("ships", ship_id)("berths", data("crew")("berths", 2)); }
// The speaker's text must hold the member's whole name, and may say more around it. The first
// match in the document's order wins.
std::string crew_for(const std::string &speaker) {
  for (auto &[id, member] : data("crew")["crew"].items())
    if (holds(speaker, member("name", "?"))) return id;
  return "";
}

// The reason why not, or "" if nothing stands in the way. Having exactly the price is enough.
std::string hire_blocked(const std::string &id) {
  return first_of({{crew_hired.has(id), "Already on your books"},
    {credits < price(crew_def(id)("credits", 0.)), "Not enough credits"}});
}
std::string hire_crew(const std::string &id) {
  // Asked again here, so a caller that didn't ask first can't pay twice for one member or spend
  // more than there is. Nothing has changed yet when it returns.
  if (std::string why = hire_blocked(id); !why.empty()) return why;
  credits -= price(crew_def(id)("credits", 0.));
  crew_hired.set(id, true);
  // With every berth taken they are hired all the same and wait ashore, until toggle_crew() brings
  // them in.
  if (int(crew_aboard.size()) < crew_berths()) crew_aboard.add(id);
  changed();
  // After the lists are changed, as the crew is one of the sources that effects are summed from.
  mods_changed();
  return "";
}
// Sends ashore whoever is aboard, and otherwise tries to bring them in. Answers "" when it's done
// or the reason why not, in which case nothing has changed and no signal goes out.
std::string toggle_crew(const std::string &id) {
  // Leaving comes first and has no conditions, so it also works when the ship has fewer berths
  // than people.
  if (!crew_aboard.erase(id)) {
    if (!crew_hired.has(id)) return "Not hired";
    // Not just "equal": after a move to a smaller ship there can be more aboard than it has
    // berths.
    if (int(crew_aboard.size()) >= crew_berths()) return "Every berth is full";
    crew_aboard.add(id);
  }
  changed();
  mods_changed();
  return "";
}
// Chooses by loyalty as fold() does, so that the words shown belong to the effects that count.
std::string crew_good(const std::string &id) { return crew_def(id)(crew_loyal.has(id) ? "loyal_good" : "good", ""); }

// False for a word that has no row in DEEDS, true for "".
bool crew_cond(const std::string &word) {
  const Deed *deed = by_id(DEEDS, word);
  return deed && deed->done();
}
// What this member says now, or "" if they have no line. Calling it again gives the same line as
// long as the game's state is the same, since nothing is left to chance.
std::string crew_say(const std::string &id) {
  std::vector<const char *> lines, plain;
  // Lines about a deed that is done are kept apart from the plain ones, which are open to
  // everybody at any time.
  for (const Remark &r : CREW_TALK)
    if (id == r.crew && crew_cond(r.deed)) (*r.deed ? lines : plain).push_back(r.line);
  // Plain lines are heard only while no deed applies. Mixed in, they would push aside what the
  // player has just done.
  if (lines.empty()) lines = plain;
  if (lines.empty()) return "";
  // Moves on by one with each level or boss. Say the Moot is beaten and there is money: Pip then
  // has two lines, and at level 30 with 5 bosses 35 % 2 is 1, the second, about sausages. The list
  // can't be empty here, or this would divide by zero.
  std::string said = lines[size_t(hunter_level + bosses_beaten()) % lines.size()];
  // Pell's line about the beasts ends with this sentence, which makes sense only with Wex aboard.
  // The space before it goes too, so none is left at the end. It must match the table's wording to
  // the letter.
  if (!crew_aboard.has("wex_dunmore")) said = replace(said, " I've spoken to Wex.", "");
  // The lines with these numbers open at 30 levels and 5 bosses, so they start with "Thirty" and
  // "Five"; later counts are put in figures.
  return replace(replace(said, "{level}", so_many(hunter_level)), "{bosses}", so_many(bosses_beaten()));
}

// The call for help.

bool crew_call_ready() { return _crew_call_cd <= 0 && flags.has("has_ship") && crew_aboard.size(); }
// With 15 of the 75 seconds left it is 1 - 15 / 75 = 0.8.
double crew_call_frac() { return clamp(1 - _crew_call_cd / CREW_CALL_TIME, 0, 1); }
// Only starts the wait. Whether a call is allowed is for the caller to ask of crew_call_ready()
// beforehand.
void crew_called() { _crew_call_cd = CREW_CALL_TIME; }
// Stops at 0, so a long frame leaves nothing below it.
void tick_crew_call(double delta) { _crew_call_cd = max(_crew_call_cd - delta, 0); }
// Keys without a "!" may be left out, and the code above has an answer for them: 2 berths, and a
// price worked out from 0 credits.
const Rows<DataKey> keys{
  {"crew.berths", "count: in a ship that says nothing"},
  {"crew.crew", "$=<member>: each by their id"},
  {"member.name", "|!"},
  {"member.role", "|!: \"Gunner\""},
  {"member.home", "|!: where people say to look"},
  {"member.text", "|!: what they say of themselves"},
  {"member.credits", "credits: to hire them; nothing if they come by themselves"},
  {"member.good", "|!: their effects, in words"},
  {"member.effects", "$effect=value!: aboard"},
  {"member.loyal_good", "|!: the same once they are loyal"},
  {"member.loyal", "$effect=value!: in place of the others"},
};
// The ids are read from the document when the list is asked for, so a new member there needs no
// change here.
const Rows<WordList> words{{"crew", [] { return keys_of(data("crew")["crew"]); }}};
} // namespace GameState
