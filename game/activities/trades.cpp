/*
 * Runs chains of favours in which each person takes the last one's gift and hands on another. The
 * only state is a number per chain in trades: how many hands are done, which is also the index of
 * the hand that waits. Talking to somebody goes through trade_with, which moves a chain on by one
 * and returns what they say. Notes, inventory and the questions about finished chains read the
 * same number, so nothing else has to be kept in step.
 */
#include "game/activities/trades.hpp"
#include "game/activities/activity.hpp"
#include "game/services/mods.hpp"
#include "game/services/words.hpp"
#include "game/side/people/npc.hpp"

namespace GameState {
namespace {
constexpr Color STRAW = "#ffd27a";

// An empty gives marks the last hand, which pays out instead of handing on. who has to match the
// name that talk passes in, letter for letter. to is only shown to the player and never compared,
// so whoever renames a person must change it in the hand before as well.
struct Hand { // who takes what came before, and gives this on
  const char *who, *gives, *to, *says;
};
// id is the key under which the progress is kept, and that progress is a bare index into hands.
// Another id starts the chain afresh, and a hand put in or taken out shifts everybody who is
// halfway through. mod, relics and credits are paid at the last hand.
struct Trade {
  const char *id, *name, *mod;
  int relics, credits;
  std::vector<Hand> hands;
};
// Somebody may stand in a chain twice, as Archivist Kemble does at both ends of his. With 0 hands
// done he gives the ledger, with 4 done he takes the rubbing. In between, at 1 to 3, the chain
// waits for someone else and he has nothing to trade.
const Trade TRADES[] = {
  {"long", "The long trade", "hespers_locket", 2, 600,
    {{"Beekeeper Odalys", "Jar of Haven Honey", "Barkeep Mags, in the Dustmere bar",
       "A jar for Mags, on Dustmere. Carry it slowly. It hasn't forgotten the bees."},
      {"Barkeep Mags", "Bottle of Dust-Cutter", "Harbourmaster Ebba, in Saltwick on Brinefall",
        "Honey! I've a regular who's been hoarse since the war. Here, the good bottle. It's for Ebba's harbour cats. "
        "She says it's for the cats."},
      {"Harbourmaster Ebba", "Brass Spyglass", "Pigeon Keeper Ruth, on the Haven rooftops",
        "For the cats. Yes. Take my spyglass to Ruth, will you? From the end of the pier I could see right into her "
        "kitchen. It was making me a worse person."},
      {"Pigeon Keeper Ruth", "Silver Whistle", "Shot-firer Juno Tarr, at the Underhew pithead",
        "There he is! Two chimneys along, pretending to be a gull. I shan't need the whistle now. Juno Tarr might. "
        "She's only got 'Mind out', and it's never quite in time."},
      {"Shot-firer Juno Tarr", "Keelstone Geode", "Glass-Mender Tove, in Haven's greenhouse",
        "WHAT? Oh, a whistle! LOVELY! This fell out of the wall after the last one. Give it to Tove, she likes things "
        "you can see through! YOU CAN'T SEE THROUGH ANYTHING DOWN HERE!"},
      {"Glass-Mender Tove", "Keelstone Reading Lens", "Old Widow Hesper, in Haven",
        "Hold still. Not you, the stone. There: two faces, flat as a Sunday. Hesper has a letter she's been meaning to "
        "read since before I was born."},
      {"Old Widow Hesper", "", "",
        "Oh. He says he's sorry. Sixty years I've had that down as a shopping list. You take the locket, dear. I know "
        "what's in it now, and it would like to see somewhere else."}}},
  {"runner", "The smuggler's run", "lane_wings", 2, 800,
    {{"Smuggler Kit", "Kit's Sealed Parcel", "Customs Officer Dray, at Meridian Gate customs",
       "Don't shake it, don't sniff it, don't look interesting anywhere near it. It's for Officer Dray. Yes, at "
       "customs. Yes, I know what customs is."},
      {"Customs Officer Dray", "A Slice of Birthday Cake", "Cadet Ruiz, on Concord Watch's deck",
        "Contents: one cake. Duty payable: one slice. It's my birthday, and that is not to be repeated. Take a piece "
        "to Cadet Ruiz. She has the deck that never gets cake."},
      {"Cadet Ruiz", "Spent Signal Flare", "Lark, in Vantage's Block Nine",
        "Cake! Sir! Is it an order? I've got nothing to give you, I'm a cadet. I've got the flare I wasn't meant to "
        "let off. Lark collects them. Lark collects everything, sir."},
      {"Lark", "Old Lane Chart", "Lane Pilot Corvin, on Meridian Gate's deck",
        "Ooh, burnt on one side only. Swap you! It's a lane chart, and it's got a lane on it that isn't there. The "
        "pilot at the Gate goes funny when you say its name. I've tried it three times."},
      {"Lane Pilot Corvin", "Corvin's Academy Wings", "Off-duty Pilot Sabine, on Concord Watch's deck",
        "The Sabine Cut. We weren't supposed to name it. We weren't supposed to fly it. Give her my wings, and don't "
        "tell me what she says. Tell me what her face does."},
      {"Off-duty Pilot Sabine", "", "",
        "He kept the chart? He told them he'd eaten it. I'll hold on to his wings, then. You have mine. They're from "
        "the same afternoon, and I've been off duty ever since."}}},
  {"archive", "The archivist's errand", "kembles_loupe", 3, 500,
    {{"Archivist Kemble", "Saltwick Harbour Ledger", "Old Seff, in Saltwick on Brinefall",
       "Item: one harbour ledger, misfiled, sixty years. Item: one apology. Both to Old Seff, in Saltwick. Sign here. "
       "And here. That one was only to see your hand."},
      {"Old Seff", "Sixty-Year Debt Chit", "Sledge Driver Tamsin, at the Glasir landing",
        "That's my writing. That's my debt! One sledge, off a Tamsin. She'll be a granddaughter by now. You take her "
        "the chit. I'd go meself, only I owe folk all along the way."},
      {"Sledge Driver Tamsin", "Sunpear Cutting", "Junior Clerk Fenwick, in the relics office on Calder",
        "Gran said he'd pay. Every night, where other people have a prayer. I've no change on me. Have this, it grows "
        "for anyone who fusses. Is there anybody who fusses?"},
      {"Junior Clerk Fenwick", "Charcoal Rune Rubbing", "Archivist Kemble, at the Calder landing",
        "A plant? For the office? There's a form for... There isn't a form. There is no FORM! Quickly, take this "
        "rubbing to Kemble, before somebody asks me which drawer I had it from."},
      {"Archivist Kemble", "", "",
        "So that's what it says. 'Return to shelf nine.' Item: four worlds, sixty years, one library book. Do keep my "
        "loupe. I believe I've looked closely enough."}}},
  {"bell", "The quarry bell", "orlas_lamp_glass", 3, 700,
    {{"Quarry Foreman Hild", "Cracked Bell Bronze", "Clockwright Ivo, in Tock's Movement",
       "Fifty years it said dong. Last week it said clank. Good bronze, though. Take it to Ivo, he'll find it lighter "
       "work."},
      {"Clockwright Ivo", "Little Escapement Wheel", "Ferryman Osk, at the Kelpie's Pool on Spate",
        "Tick. Pardon me. Clank, in B flat. That's a dozen good wheels and a teaspoon. Tick. One's for Osk. His ferry "
        "leaves when it feels like it, and so, I gather, does Osk."},
      {"Ferryman Osk", "Spate River Pearl", "Glasscutter Wenna, in Facet's Prism Hall",
        "So now I'll know how late I am. I liked it better as a mystery. River gave me this. I'd given it a boot "
        "first, so we're square. Wenna'll know what it's looking at."},
      {"Glasscutter Wenna", "Clear-Cut Lamp-Glass", "Lamp-keeper Orla, at the Hunters' Lodge",
        "Don't breathe. Look: six colours, and one that hasn't made up its mind. I'll cut to match. This pane's done, "
        "it's for Orla's lamp. You may breathe when you're outside."},
      {"Lamp-keeper Orla", "", "",
        "It fits. It never fitted, you know, not in my grandmother's day. Look at the hill. It's turned its chair "
        "right round. You take the old glass. It's used to being carried about at night."}}},
  {"glass", "The storm-glass", "hraesvelg_pinion", 3, 800,
    {{"Kite-Rigger Senna", "Senna's Storm-Glass", "Compass-Maker Aud, at the Pole on Zevezud",
       "Hold it up! See the bit of cloud in there? That's tomorrow! Aud says weather hasn't got a direction. Run and "
       "show her! Well, glide!"},
      {"Compass-Maker Aud", "A True Compass Needle", "Lamp-Seller Nell, in Duskhollow's Old Hollow",
        "It points north when it's cross. I stand corrected, by two degrees. Take a needle in return. It has never "
        "been wrong, and it's hard to live with. Nell gets lost in her own shop."},
      {"Lamp-Seller Nell", "Hollow-Moss Wick", "Shadow-Reader Pim, at the Dial on Twain",
        "It's pointing at the door, my love. I've been looking for that door since spring. Have a moss wick. Burns "
        "green, and never tells on you. Pim's always a shadow short."},
      {"Shadow-Reader Pim", "Brass Shadow-Rule", "Tuner Yselle, in the heart of Chime's Lattice",
        "Light it. Ah. By this lamp it's ten past two. By that sun it's noon. One of them has been lying to me for "
        "years. Take my rule. It only measures what isn't there. Yselle does the same by ear."},
      {"Tuner Yselle", "Lattice Tuning Fork", "Eyrie-Keeper Rolf, at Hraesvelg's Crown on Vazozoze",
        "Shh. There. A hair flat, as anything is that's been loved. This fork isn't. Strike it for Rolf, at the Crown. "
        "Then stand well back. Something up there knows the note."},
      {"Eyrie-Keeper Rolf", "", "",
        "Did you hear? She answered! Thirty years I've wished her good morning. And she's dropped one. She never drops "
        "them. I'd say it's for you. I'd say it has to be, I'm not climbing out there."}}},
  {"knot", "The fisher's knot", "pells_knot", 2, 600,
    {{"Ice-Fisher Marit", "Marit's Knotted Line", "Sealer Brann, at the Haul-Out on Skerry",
       "Quietly. ... No, it's gone. Take Brann this line. There's a knot in it that I can't undo and he can't tie. Go "
       "the way you came. It held you once."},
      {"Sealer Brann", "Spliced Haul Rope", "Rockwarden Tibb, in the Bowl on Scree",
        "HA! That's me father's knot! Look at it! He took that to the bottom with him! Here's rope, four days' "
        "splicing, for little Tibb. Tibb's small. Tibb's rocks AREN'T!"},
      {"Rockwarden Tibb", "Drilled Garnet Weights", "Net-mender Pell, in Saltwick on Brinefall",
        "Ta. That's the big one tied up, then. It walks. Only at night. Only downhill. I drilled these so they'd have "
        "something to think about. Pell's nets float, I heard."},
      {"Net-mender Pell", "", "",
        "Garnets, on a net. The fish will dress for dinner. Now, that line. Over, back, under itself, and don't look "
        "at it. There. That's the one he lost. You keep it, it's in my fingers now."}}},
};

// Serves both the toast at the handover and the list of what he carries, so the two always read
// alike.
std::string whom(const Hand &h) { // and where: it may be weeks until he gets there
  std::string star = system_told(h.to);
  // The comma comes only with a star to name. once_safe brings its own leading space, or nothing
  // at all.
  return h.to + (star.empty() ? "" : ", in " + star) + once_safe(h.to);
}

// The first chain that waits for him goes on by one hand.
std::string trade_with(const std::string &who) {
  for (const Trade &t : TRADES) {
    // With 2 hands done in the long trade, hands[2], Ebba, is the one who waits, and what he
    // carries is hands[1].gives, the Bottle of Dust-Cutter. A chain not begun reads as 0 and waits
    // for its first hand.
    size_t done = size_t(trades(t.id, 0));
    // The length is checked first: in a finished chain done equals the size, and hands[done] would
    // lie past the end.
    if (done >= t.hands.size() || who != t.hands[done].who) continue;
    const Hand &h = t.hands[done];
    // From here on the chain waits for the next hand, so speaking to the same person again neither
    // gives nor pays twice.
    trades.set(t.id, int64_t(done + 1));
    if (*h.gives) {
      // The first hand takes nothing, so there's nothing to say he gave, and hands[done - 1] would
      // lie before the start.
      std::string gave = done ? format("Gave %s. Got: ", {with_the(t.hands[done - 1].gives)}) : "Got: ";
      toast(format("%s%s. For %s", {gave, h.gives, whom(h)}), false, STRAW);
    } else {
      // When give_once says no, the mod is left out of the message, but relics and credits are
      // paid all the same.
      std::string mod = give_once(t.mod) ? mod_name(t.mod) + " (a relic mod), " : ""; // or he has it from before
      toast(format("%s is done: %s%d Razer relics and %d credits", {t.name, mod, t.relics, t.credits}), true, STRAW);
      grant({.credits = t.credits, .relics = t.relics});
    }
    play({.snd = {{"pickup_relic", -4, 1.1}}}, {});
    changed();
    // Every hand in the table has something to say, which is why an empty answer can stand for no
    // trade at all.
    return h.says;
  }
  // Nobody waits for this person: no chain was moved, and nothing was given or paid.
  return "";
}
const Rows<TalkOffer> talk{{"trade", 4, [](Npc &who, const std::string &name) {
                              // Asking is doing: trade_with moves the chain on and pays, so it's
                              // called once and its answer kept. False means that nothing changed
                              // hands.
                              std::string said = trade_with(name);
                              if (said.empty()) return false;
                              who.say(name + ": " + said);
                              who.start("wave", .9);
                              return true;
                            }}};
const Rows<HuntNote> notes{{{"trades", .5, [] {
                               std::vector<std::string> all;
                               // One line for each chain under way, so several favours can be
                               // carried at once. Without any the note is empty.
                               for (const Favour &f : favours_carried())
                                 all.push_back(format("%s: for %s.", {f.name, f.for_whom}));
                               return join(all, "\n");
                             }}}};
// Shows from the first gift on, as trade_with is what puts an entry into trades. It stays after
// the chains are finished, since their counts are kept.
const Rows<Topic> topic{{"Trades", 29, [] { return trades.size() > 0; },
  "People on one world have what somebody on another has always wanted, and you have a ship. Whoever hands you "
  "something says who it's for, and your inventory remembers. The last hand in the chain gives you something to "
  "keep."}};
} // namespace

bool trade_done(const std::string &id) {
  // An unknown id finds no trade and counts as not done. At least, not equal, so a count beyond
  // the last hand still reads as finished.
  const Trade *t = by_id(TRADES, id);
  return t && size_t(trades(id, 0)) >= t->hands.size();
}
bool has_traded(const std::string &who) {
  // Chains under way don't count for anybody in them: Mags may have had her honey long ago, but
  // she's only true here once Hesper has read her letter. Then all seven of that chain are, the
  // one who began it included.
  for (const Trade &t : TRADES)
    if (trade_done(t.id) && std::any_of(t.hands.begin(), t.hands.end(), [&](auto &h) { return who == h.who; }))
      return true;
  return false;
}
std::vector<Favour> favours_carried() {
  std::vector<Favour> all;
  // A chain has one thing on its way at a time, the gift of the last hand done. In the fisher's
  // knot with 2 done that's hands[1], the Spliced Haul Rope for Rockwarden Tibb. At 0 nothing has
  // been given yet, and at the full count the last gift has been delivered, so both are left out.
  for (const Trade &t : TRADES)
    if (size_t done = size_t(trades(t.id, 0)); done > 0 && done < t.hands.size())
      all.push_back({t.hands[done - 1].gives, whom(t.hands[done - 1])});
  return all;
}
} // namespace GameState
