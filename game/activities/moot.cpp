// The Moot: champions of three other lodges, one bout a landing, in the hall of the explorer's own. Who has been beaten
// there may drop in on him in the wilds, as a friend.
#include "game/activities/activity.hpp"
#include "game/activities/bout.hpp"
#include "game/activities/vey.hpp"
#include "game/fx/float_text.hpp"
#include "game/fx/particles.hpp"
#include "game/services/documents.hpp"
#include "game/services/feats.hpp"
#include "game/services/hud.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/duellists/duellist.hpp"
#include "game/side/people/ally.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

namespace GameState {
// Stages the bouts that Ragna calls and brings beaten champions back as friends. Talking to her
// runs call, which picks a Champion and sends him in through enter_ring; when he yields, yielded
// pays and moves the count of wins on. That count is also the place in the MOOT table of the next
// champion, so the table's order is the order of the challenges. With all of them beaten,
// rematches take turns, and the Grand Moot can bring them in together. Friends go another way:
// pick_friend chooses one on arrival, and drop_in places him in a room that has enough for two.
FIELD(bool, moot_landing, false, LANDING);
FIELD(bool, _moot_over, false, LANDING | UNSAVED); // she has said so
// Above 0 it also tells yielded that a champion belongs to the Grand Moot.
FIELD(int64_t, _grand_left, 0, LANDING | UNSAVED); // champions of the Grand Moot who still stand
// A place in MOOT, or -1 for nobody.
FIELD(int64_t, _friend, -1, LANDING | UNSAVED);    // who may drop in
FIELD(bool, _friend_out, false, LANDING | UNSAVED);

namespace {
constexpr int GRAND_LEVEL = 30, GRAND_PAY = 3000;
constexpr double FRIEND_CHANCE = .22;
constexpr const char *CRIER = "Moot-crier Ragna";
constexpr Color SHINE = "#ffe0a0";

struct Champion {
  const char *look, *name, *lodge;
  // The hunter's level below which this champion won't come for a first bout.
  int level;
  const char *kind, *mod;
  int pay;
  // meet and won belong to the first victory, again and yield to rematches, and yield to the Grand
  // Moot as well. joins and parts are for the friend in the wilds.
  const char *meet, *won, *again, *yield, *joins, *parts;
};
constexpr Champion MOOT[MOOT_TOP] = {
  {"oskar", "Oskar Hale", "Ironside Lodge", 12, "moot_shield", "ironside_buckler", 500,
    "Oskar Hale: 'This door has stood in front of my lodge for ninety years. I took it off the hinges for you.'",
    "Oskar Hale: 'Round the back. Ninety years, and you're the first to try round the back. Here. It's a small door, "
    "but it shuts.'",
    "Oskar Hale: 'I've been turning on the spot all week. My wife says the floor has gone.'",
    "Oskar Hale: 'Down. Good. I like it down here, it's out of the draught.'",
    "Oskar Hale: 'Get behind me. There's room for two, if you breathe in.'",
    "Oskar Hale: 'That's them shut out. Mind the step.'"},
  {"sefa", "Sefa Wren", "Lowmarsh Lodge", 18, "moot_trapper", "lowmarsh_wire", 700,
    "Sefa Wren: 'Don't mind me. Walk about. Anywhere you like.'",
    "Sefa Wren: 'You looked at the floor. Nobody looks at the floor. Take the wire, then, and don't ask it to be "
    "rope.'",
    "Sefa Wren: 'I've moved one since you last looked. Just the one.'",
    "Sefa Wren: 'That's me tied off. Help me pick these up, somebody's supper will end in them.'",
    "Sefa Wren: 'I was here already. I've been here since breakfast. Go on, I'll hold their feet.'",
    "Sefa Wren: 'All gathered in. Mind where you tread on the way out. No, left.'"},
  {"hakon", "Hakon Grey", "Greywater Lodge", 24, "moot_blade", "greywater_edge", 900, "Hakon Grey: 'Draw. Slowly.'",
    "Hakon Grey: 'Well fought.' He thinks about it. 'Keep this.'", "Hakon Grey: 'Once more.'",
    "Hakon Grey: 'Yours. Again.'", "Hakon Grey: 'Need help?'", "Hakon Grey: 'All done.'"},
};
// GREEN takes name, lodge and level, in that order.
constexpr const char *HAD = "Moot-crier Ragna: 'That was today's bout! I've a voice to rest and a floor to mop. Land "
                            "somewhere, come back, and I'll have another lined up!'",
                     *BUSY = "Moot-crier Ragna: 'I only do the shouting! Face the other way!'",
                     *GREEN = "Moot-crier Ragna: 'I've asked %s of the %s! The answer was: \"Level %d, or I'm not "
                              "putting my boots on.\" I've left out the laughing!'",
                     *PROCLAIMED = "Moot-crier Ragna: 'Ironside, down! Lowmarsh, down! Greywater, down! I give you the "
                                   "Champion of the Moot, and will somebody give me some water!'",
                     *GRAND =
                       "Moot-crier Ragna, at the top of her lungs: 'The Grand Moot! Ironside! Lowmarsh! Greywater! All "
                       "against Garrow's lodge, and Garrow's lodge has brought its pup! To yielding, all of you. "
                       "BEGIN!'",
                     *GRAND_OVER =
                       "Moot-crier Ragna, in what is left of a whisper: 'All three. At once. I've shouted for "
                       "thirty years, and now there's nothing louder to say. Take the horn. You'll need it "
                       "to call me.'";

// Null if the hunter is too low for the next champion. Once all are beaten the turn moves with
// each rematch won: a guest_seed of 4 and no rematches gives 4 % 3 = 1, Sefa, and the one after is
// Hakon.
const Champion *next() { // whom she would bring
  if (moot_wins >= MOOT_TOP) return &MOOT[(moot_bouts + guest_seed) % MOOT_TOP];
  const Champion &c = MOOT[moot_wins];
  return hunter_level >= c.level ? &c : nullptr;
}
bool grand_due() { // with Pip there
  return moot_wins >= MOOT_TOP && pip_proven && !pip_trip.size() && hunter_level >= GRAND_LEVEL && !grand_moot_won;
}

std::string grand_yield(const Champion &c) {
  note_count("duels");
  // The first two to yield only say their line. The last one brings the feat, the horn and the
  // pay.
  if (--_grand_left > 0) return c.yield;
  grand_moot_won = true;
  feat("grand_moot");
  give_once("ragnas_horn");
  return format("%s (%d credits, and Ragna's Horn.)", {GRAND_OVER, GRAND_PAY}) + grant({.credits = GRAND_PAY});
}
std::string yielded(const Champion &c, bool clean) {
  // Champions of the Grand Moot arrive with this same callback, so they are sorted out before any
  // single bout is counted.
  if (_grand_left > 0) return grand_yield(c);
  note_count("duels");
  if (clean) moot_clean++, feat("moot_clean");
  int64_t purse = c.pay;
  std::string said = c.won;
  // Compares addresses, which works because c is an entry of MOOT itself. The count is tested
  // first, so nothing is read past the end of the table.
  if (moot_wins < MOOT_TOP && &c == &MOOT[moot_wins]) {
    moot_wins++;
    said += format(" (%d credits, and the %s.)", {purse, data("mods")["mods"][c.mod]("name", "?")});
    give_once(c.mod);
    if (moot_wins == MOOT_TOP) said = said + " " + PROCLAIMED;
  } else {
    // The first rematch won pays 350, the tenth and all later ones 800. Both the purse and the
    // words set above are replaced.
    purse = 300 + 50 * min(++moot_bouts, 10);
    said = c.yield + format(" (%d credits.)", {purse});
  }
  return said + grant({.credits = purse});
}

// --- She calls them in

void cry(Npc &who, const std::string &text) {
  who.say(text);
  hud.call(&Hud::show_log, text, Speaker());
}
// The callback keeps a reference to c, so c must be an entry of MOOT and not a passing copy. The
// cried text is copied, to be taken back when the bout is over.
Creature *enter_ring(const Champion &c, Vec2 at, const std::string &greets, const std::string &cried) {
  Creature *he = bout(nullptr, c.kind, at, [&c](bool clean) { return yielded(c, clean); },
    {.greets = greets,
      .over = [cried] { unsay(cried); }, // nobody is told to begin after the end
      .landing = &moot_landing});
  PFX::sparkle(*he->parent(), at, SHINE, 12, 14);
  return he;
}
void grand_moot(Npc &who, Vec2 him) {
  // Set before anybody enters, as yielded goes by it.
  _grand_left = MOOT_TOP;
  double w = level()->level_size.x;
  std::array spots{.2 * w, .5 * w, .8 * w};
  // Furthest from the explorer first, so the earliest champions in the table get the most
  // distance.
  std::sort(spots.begin(), spots.end(), [&](double a, double b) { return abs(a - him.x) > abs(b - him.x); });
  for (int i = 0; i < MOOT_TOP; i++) {
    // A spot closer than 160 is exchanged for one across from him. In a hall 1000 wide with him at
    // 500, those at 200 and 800 stay and the middle one moves.
    double x = abs(spots[size_t(i)] - him.x) < 160 ? across_from(him, 200).x : spots[size_t(i)];
    Creature *c = enter_ring(MOOT[i], {clamp(x, 100, w - 100), him.y - 30}, "", GRAND);
    // Lowers the most he can have as well as what he has, so each starts whole at 70%.
    c->hp = c->max_hp *= .7;
    if (FloatLabel *tag = c->_tag.get()) tag->offset.y -= 12 * i; // so near each other, no name covers another
  }
  // He goes for duellists and nothing else.
  Node &pip = add_ally(*who.parent(), him - Vec2{0, 6},
    {"pip", [](const Creature &c) { return dynamic_cast<const Duellist *>(&c) != nullptr; },
      "Hunter Pip: 'I've got your back! I've got everyone's back! Mostly yours!'",
      "Hunter Pip: 'We WON. Did you see? Garrow, did you SEE?'"});
  // The Pip who stands about in the hall makes way for the one who fights.
  for (Npc *n : npcs)
    if (begins(n->own_line, "Young Hunter Pip")) step_aside(*n, pip);
  play({.snd = {{"gong", -4, .9}}}, him);
  cry(who, GRAND);
}
// True means that Ragna has dealt with the talk; false leaves it to go on in the ordinary way.
bool call(Npc &who, const std::string &name) {
  if (name != CRIER || hunter_level < MOOT_LEVEL) return false;
  if (bout_on()) return cry(who, BUSY), true;
  const Champion *c = next();
  if (moot_landing || !c) {
    // The refusal is cried once a landing. After that the flag is already set, and she talks
    // normally.
    if (std::exchange(_moot_over, true)) return false; // she's off duty, and talks like other people
    // Held within the table, since after the last win the count is one past its end.
    const Champion &waits = MOOT[clamp(moot_wins, 0, MOOT_TOP - 1)];
    cry(who, moot_landing ? HAD : format(GREEN, {waits.name, waits.lodge, waits.level}));
    return true;
  }
  Vec2 him = player() ? player()->pos : who.pos;
  // Comes after the test of the landing, so the Grand Moot too needs one whose bout hasn't been
  // had.
  if (grand_due()) return grand_moot(who, him), true;
  bool again = moot_wins >= MOOT_TOP;
  std::string text = again
    ? format("Moot-crier Ragna: 'Back by popular demand: %s! To yielding. Begin!'", {c->name})
    : format("Moot-crier Ragna: 'For Garrow's lodge, the new hunter! For the %s, %s! Bout's to yielding. Begin!'",
        {c->lodge, c->name});
  enter_ring(*c, {across_from(him, 300).x, who.pos.y - 30}, again ? c->again : c->meet, text);
  cry(who, text);
  return true;
}
const Rows<TalkOffer> talk{{"moot", 3, call}};

// --- A friend drops in, where there is enough for two

void pick_friend(const std::string &room, bool first) {
  if (!first || begins(room, "haven") || !moot_wins || _race_landing || !wild_world(this_world())) return;
  // Wins follow the table's order, so drawing below the count finds only beaten champions: with
  // two wins, Oskar or Sefa.
  if (befalls(FRIEND_CHANCE)) _friend = rnd.whole(0, min(moot_wins, MOOT_TOP) - 1);
}
void drop_in(Level &l) {
  Player *p = l.explorer.get();
  // A room without enough for two leaves the choice standing, so he may still come in a later one.
  // Once he has come, it's over for this landing.
  if (!p || _friend < 0 || _friend_out || !enough_for_two(l)) return;
  _friend_out = true;
  const Champion &c = MOOT[_friend];
  add_ally(l, {clamp(p->pos.x, 96, l.level_size.x - 96), p->pos.y - 6}, {c.look, fair_game, c.joins, c.parts});
}
const Rows<Activity> here{{.key = "friend", .order = 12, .arrived = pick_friend}};
const Rows<RoomStep> steps{{"friend", RoomStage::VISITORS, drop_in, "race"}};
// The level in the text is written out and must follow GRAND_LEVEL.
const Rows<Topic> topic{{"The Moot", 43, [] { return moot_wins > 0; },
  "Three lodges send their champions to yours, one bout each landing, and Moot-crier Ragna calls them in. They yield "
  "at the end, and so may you. Whoever you have beaten may turn up beside you in the wilds. At level 30, with Pip "
  "proven, she'll call all three at once."}};
} // namespace
} // namespace GameState
