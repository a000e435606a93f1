/*
 * Runs Garrow's tales from the telling to the reward. tell_one() picks the next tale and a world
 * where one has hunted, and writes both into fables_told; from then on fable_hunted() answers with
 * it, and no other is told until it has ended. rise_up() looks at each room as it is set up and
 * puts the beast into one on that world. When it falls, fable_slain() marks it ended and pays,
 * which frees next() to offer another. The journal, the hunt notes and the cellar door only read
 * that same state, and tell_anew() winds it back for a new life.
 */
#include "game/activities/fables.hpp"
#include "engine/scene/near.hpp"
#include "game/activities/activity.hpp"
#include "game/activities/beasts.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/toast_now.hpp"
#include "game/services/words.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/people/ally.hpp"
#include "game/side/people/npc.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/point_out.hpp"
#include "game/side/room/steps.hpp"
#include "game/ui/pause/lines.hpp"

namespace GameState {
// Counts only rooms where the beast might have come, until ROOMS is reached.
FIELD(int64_t, fable_rooms, 0, LANDING);     // on its world, so far
// Empty until a beast has really been placed. After that, other rooms are passed over.
FIELD(std::string, fable_room, "", LANDING); // where it rose, as which creature: there it does so again
FIELD(std::string, fable_kind, "", LANDING);

namespace {
// COUNT has to match the rows of FABLES, and WATCH_LOG is sized by it. ROOMS is the wild room in
// which the beast may first rise, and MOD_AT the number of ended tales that earns a mod.
constexpr int COUNT = 5, ROOMS = 2, MOD_AT = 3; // each of the five carries a page
constexpr const char *GARROW = "Old Hunter Garrow";

// The order is the order of telling, since next() stops at the first untold one. Each tale needs
// exactly one %s, for the world.
const Fable FABLES[] = {
  {"ironjaw", "Old Ironjaw", 6, {"ironhide", "bloodthirsty"}, "mirrored", "#b8c4d0",
    "We shot it eleven times. It healed over them, and kept the bullets. Then it bit Halvard and looked the better for "
    "it, which Halvard took personally. Last seen on %s, chewing."},
  {"lanterneater", "The Lantern-Eater", 9, {"shrouded", "blinking"}, "grasping", "#9affe0",
    "You don't see it. You see your light getting shorter. We'd chase it up the path, and it would be breathing behind "
    "us down the path. In the end I threw my lantern at it and walked home by feel. That was %s. It'll be hungry."},
  {"thornmother", "Mother Thornback", 12, {"thorned", "commanding"}, "warded", "#8ad070",
    "She'd children, and they minded her. I've not seen that before or since. We went in with knives. You only hug a "
    "hedge once. She was on %s when we stopped looking. Keep your hands off her."},
  {"cinderwidow", "The Cinder Widow", 15, {"molten", "volatile"}, "vengeful", "#ff8a4a",
    "There was a husband. He went out, and she didn't. The ground stays lit where she's walked, and when she goes she "
    "goes all at once. I was standing too near a smaller one. It's why I've the one eyebrow. Look on %s, and look from "
    "a distance."},
  {"stormson", "The Storm's Son", 18, {"stormcaller", "frenzied"}, "blinking", "#8ac8ff",
    "Everybody runs from thunder. That's what he likes about people. It comes down where you were going. And the more "
    "you hurt him, the less he stops to think. We left him on %s and wrote 'bad weather' in the log."},
};
// These two stand apart from FABLES so that they count neither towards the five nor towards the
// log's pages. They are told apart by address, so hand on references to them and not copies.
const Fable CAPTAIN{"captain", "The Hollow Captain", 18, {"shrouded", "frenzied"}, "", "#c8b8ff",
  "I had a captain once. One night she took her lantern down the cellar stair, to see what was putting out the others. "
  "Those shades you've been swatting, they answer to somebody. And now there's a light going about on %s, at the "
  "height she used to carry hers."},
  KING{"king", "The One-Eyed King", 20, {"ironhide", "vengeful"}, "", "#ffd060",
    "This one isn't a tale. It's where my other eye is. I was nineteen, and I'd been told to wait. He has only the one "
    "himself, I saw to that much. He's on %s. I'm coming along. Don't argue, I've packed a flask."};

constexpr const char *KING_DOWN =
  "Old Hunter Garrow: That's him. Thirty-one years. You keep the eye, I've got used to the gap.";

// Page i shows once i + 1 fables are ended, in whichever order they fell.
constexpr const char *WATCH_LOG[COUNT] = {
  "Nobody goes down the cellar stair after second bell. Not for coal, not for a bet. By order. (Below, in pencil: "
  "What's down there? Below that: Coal.)",
  "It has a name now. Cook calls it the Unkept, since nobody ever sat up with it. The shades are its doing. It won't "
  "cross lit ground, so four lamps hold it. We have stopped calling it the draught.",
  "Ironjaw on the ridge, the Widow in the valley: each came in a week when a lamp had failed below. The Captain thinks "
  "that it dreams them. Then with every one that's ended it would have less to dream with. We've nobody left to send.",
  "No money from the town since spring. Eleven of us, now four. Oil for the window or oil for the cellar, not both. "
  "Cook's girl has taken over the wick. She says that somebody should be seen to be up. (In another hand: My "
  "grandmother. O.)",
  "Last page. The lamps down there light when they are struck. A stone will do, a shot is better. Hurt it where the "
  "light falls, in the dark it only mends. We went down one at a time. Don't. Keep the key, keep the lamp, keep the "
  "watch. Keep each other.",
};

// The Captain and the King each have a flag of their own. The others are looked up by id among the
// slain.
bool ended(const Fable &f) {
  return &f == &CAPTAIN ? captain_freed : &f == &KING ? king_slain : fables_slain.has(f.id);
}
bool all_ended() { return int(fables_slain.size()) >= COUNT; }

// Nothing is offered while a tale is still being hunted. The five come first, then the Captain,
// who also asks for a long night won, and the King only after her.
const Fable *next() { // that he would tell
  if (lodge_stage < 1 || fable_hunted()) return nullptr;
  // Returns at the first untold tale whether it may be told or not, so none is skipped. A hunter
  // of level 10 who has ended Ironjaw and the Lantern-Eater waits for 12, and hears nothing from
  // further down the list.
  for (const Fable &f : FABLES)
    if (!fables_told.has(f.id)) return hunter_level >= f.level && hunt_worlds.size() ? &f : nullptr;
  if (!captain_freed && !fables_told.has("captain") && long_night_wins > 0 && all_ended()) return &CAPTAIN;
  if (captain_freed && !king_slain && !fables_told.has("king") && hunter_level >= KING.level) return &KING;
  return nullptr;
}

std::string tell_one() {
  // Catches the case that the gun dropped by the fifth beast was left lying. It comes before any
  // new tale, so the Captain's waits for one more talk.
  if (all_ended() && !ground_weapons.has("fablebane")) {
    give_ground_weapon("fablebane", false);
    return "That's all five. I've nothing left to frighten you with. So you'd better have this: my old captain's "
           "longgun. She called it the Fablebane. We said that was showing off. She said, wait.";
  }
  const Fable *f = next();
  if (!f) return "";
  auto &hunted = hunt_worlds.items();
  // If no hunted world is within reach, the filter below is dropped and all of them may be named.
  bool any = std::any_of(hunted.begin(), hunted.end(), [](auto &w) { return within_reach(w.first); });
  std::vector<std::string> worlds, fresh;
  for (auto &[world, _] : hunted) {
    if (any && !within_reach(world)) continue; // he hunted there before he began anew
    worlds.push_back(world);
    bool used = false;
    // Worlds that another tale has named are used only when no fresh one is left. Hunted on three
    // with tales on two of them, he names the third.
    for (auto &[id, told] : fables_told.items()) used |= told("") == world;
    if (!used) fresh.push_back(world);
  }
  // next() asks for hunted worlds only in the case of the five, so the list can still be empty
  // here. Nothing has been recorded yet, and the tale stays untold.
  if (worlds.empty()) return "";
  std::string world = rnd.pick(fresh.empty() ? worlds : fresh);
  // From this line on the tale counts as hunted. The world is kept with it, for rise_up() and the
  // journal to read.
  fables_told.set(f->id, world);
  changed();
  return (fable_rounds > 0 ? "You've heard this one. It's back, and bigger than last time. " : "") +
    format(f->tale, {amid(world)}) + format(" (%s waits on %s%s.)", {f->name, amid(world), in_its_system(world)});
}
// Answers false when somebody else is speaking or Garrow has nothing to tell, and then nothing is
// said or played.
const Rows<TalkOffer> talk{{"fable", 5, [](Npc &who, const std::string &name) {
                              std::string said = begins(name, GARROW) ? tell_one() : "";
                              if (said.empty()) return false;
                              who.say(name + ": " + said);
                              play({.snd = {{"pickup_data", -6}}}, who.pos);
                              return true;
                            }}};

// --- On its world it rises

constexpr double RIFLE = 560, RIFLE_EVERY = 2.2;
// Compares the row that raised the creature, not its kind or title, since any kind that lives on
// the world may be the beast.
bool is_fable(const Creature &c) { return c.raised == row<Elite>("fable"); }

// Looks every .8 seconds. He is moved only if the King is within RIFLE of the explorer but not of
// him, and then to where the explorer stood at the look before, which is known to be firm ground.
struct Follows : Node { // Garrow, to where the explorer has stood, so that his rifle reaches the King
  double _t = 0;
  // NOWHERE means that the last look found no ground fit for him, and he stays where he is.
  Vec2 _stood = NOWHERE;
  void step(double dt) override {
    Player *p = player();
    auto &he = static_cast<Npc &>(*parent());
    // Stands before the early returns, so that his words change even if the explorer is gone.
    if (king_slain) he.lines = {KING_DOWN};
    if (!p || !due(_t, dt, .8)) return;
    Creature *king = nearest(enemy, p->pos, RIFLE, [](Creature &c) { return is_fable(c); });
    if (king && _stood != NOWHERE && distance(he.pos, king->pos) > RIFLE) {
      he.stand_at(_stood);
      play({.dust = {8, 60, 0, "#b8a890"}}, he.pos + Vec2{0, 12});
    }
    Body *under = p->on_floor ? p->floor() : nullptr; // not on what moves on without him
    // Noted after the move above, so he goes to the earlier footing and not on top of the
    // explorer. Standing on anything but terrain, or on nothing, clears it.
    _stood = under && under->terrain ? p->pos + Vec2{0, 1} : NOWHERE;
  }
};
// Tries 40 to either side, then 64. A spot must lie more than 48 from the room's edges, have no
// wall between it and the explorer, and have a floor within 48 below. If none will do, it's the
// explorer's own place.
Vec2 beside_him(const Level &l, const Player &p) { // on the ground, and in no door
  constexpr double EDGE = 48;
  for (double by : {-40., 40., -64., 64.})
    if (Vec2 at = p.pos + Vec2{by, 0}; at.x > EDGE && at.x < l.level_size.x - EDGE && !ray(p.pos, at))
      if (auto floor = ray(at, at + Vec2{0, 48})) return floor->at - Vec2{0, TILE / 2};
  return p.pos;
}
void come_along(Level &l, Player &p) { // he has waited long enough
  Npc &he = add_person(l, beside_him(l, p),
    "Old Hunter Garrow: That's him. He's put on weight. | Old Hunter Garrow: You do the running. I'll do the "
    "remembering. | Old Hunter Garrow: Leave the last one to you, shall I? I've thought about it, and I'd only gloat.");
  he.add<Follows>();
  // Answers where the shot goes, or nothing if he holds his fire. The flag lives in the lambda, so
  // his boast comes with the first shot only.
  give_rifle(he, RIFLE_EVERY, [spoke = false](Vec2 from) mutable -> std::optional<Vec2> {
    Creature *king = nearest(enemy, from, RIFLE, [](Creature &c) { return is_fable(c) && c.reachable(); });
    // Each shot takes 3.5% of full health, and he stops at one and a half shots from the end. With
    // 200 health that is 7 a shot, and no more from 10.5 down, so his own shot shouldn't be the
    // one that kills.
    double bite = king ? .035 * king->max_hp : 0;
    if (!king || king->hp <= 1.5 * bite) return {}; // the last blow is the explorer's
    king->hurt_later(bite);
    if (!std::exchange(spoke, true)) toast("Old Hunter Garrow: Ha! Still got it. Go on, hunter. Go on!");
    return king->pos;
  });
}
bool may_wait_here(const Level &l) { // not where nothing can rise, nor on a head that gets up and leaves
  Value place = this_world();
  return unclaimed(l) && !place.has("hidden_after") && !place.has("hidden_until");
}
// Does two jobs: it notes worlds as hunted, and it places the beast of the tale being hunted. The
// checks run from the cheap and general to those that change something, so mind the order when
// adding one.
void rise_up(Level &l) {
  Player *p = l.explorer.get();
  std::string kind = this_world()("kind", ""), world = first_part(l.meta("name"));
  std::vector<std::string> kinds = kinds_here();
  // In the room where it rose before, the beast comes back as the same kind, without counting
  // rooms again.
  bool again = fable_room == l.id();
  // Only rooms without people, on planets and moons, will do. A room with no kinds of its own
  // passes if the beast rose here, as the kind is kept in fable_kind.
  if (!p || l.look.people || (kind != "planet" && kind != "moon") || (kinds.empty() && !again)) return;
  // Comes before the question whether a tale is on, so that worlds gather for later tellings too.
  if (!world.empty() && may_wait_here(l)) hunt_worlds.set(world, true);
  const Fable *f = fable_hunted();
  // The hunted tale must have named this world, and a beast that has risen in another room bars
  // this one.
  if (!f || fables_told(f->id, "") != world || (!again && !fable_room.empty())) return;
  bool goes_on = again && room_entry == "savestate"; // he saved in the midst of the hunt
  // The counter moves only if everything before it has passed, so a room that may_come() refuses
  // doesn't count. The first fit room makes 1 and stops here, the second makes 2 and goes on.
  if ((!goes_on && !may_come(l)) || (!again && ++fable_rooms < ROOMS)) return;
  if (!again) {
    // Prefers kinds that can use both of the tale's traits. If there are none, any kind of the
    // place will do.
    auto able = kinds_here([f](const Creature &c) { return can_use(c, f->traits[0]) && can_use(c, f->traits[1]); });
    fable_kind = rnd.pick(able.empty() ? kinds : able);
  }
  Creature *c = great_beast(l, fable_kind, "fable", 360);
  if (!c) return; // the next room may have a place for it
  // Written only once the beast stands. Had great_beast() found no place, fable_room would stay
  // empty and the next fit room would try again.
  fable_room = l.id();
  if (f == &KING) come_along(l, *p);
  // A second later the beast may have moved or be gone, so its position is copied now. The tale
  // may be held by pointer, as it lies in a constant table.
  after(l, 1, [f, at = c->pos] {
    toast_now(f == &KING
        ? std::string("Old Hunter Garrow: There he is. Good evening, Your Majesty. You'll not remember me.")
        : format("%s, from Garrow's tale, is here.", {f->name}));
    point_out({Rect(at, {})}, "Look further %s.");
  });
}
const Rows<RoomStep> steps{{"fables", RoomStage::VISITORS, rise_up, "guests"}};

// --- What is written about it

void journal(PageHost &p) {
  // Gathered first, so that the heading appears only if there is something to put under it.
  std::vector<const Fable *> told;
  for (const Fable &f : FABLES)
    if (fables_told.has(f.id)) told.push_back(&f);
  if (fables_told.has("captain")) told.push_back(&CAPTAIN);
  if (told.empty()) return;
  p.section("Garrow's tales");
  for (const Fable *f : told)
    p.text(
      format("%s%s: '%s'", {f->name, ended(*f) ? "  (ended)" : "", format(f->tale, {amid(fables_told(f->id, ""))})}),
      ended(*f) ? DIM : STAT);
}
void log_pages(PageHost &p) {
  if (!watch_pages()) return;
  p.section("The watch's log");
  // watch_pages() is capped at COUNT, which keeps the index inside the log.
  for (int i = 0; i < watch_pages(); i++) p.text(format("'%s'", {WATCH_LOG[i]}), STAT);
}
const Rows<JournalPart> parts{{"tales", 2, journal}, {"watch log", 3, log_pages}};
// The two cases can't meet, as next() is empty while a tale is being hunted.
const Rows<HuntNote> notes{{{"fable", 3, [] {
                               if (const Fable *f = fable_hunted())
                                 return format("%s waits on %s%s (one of Garrow's fables).",
                                   {f->name, amid(fables_told(f->id, "")), in_its_system(fables_told(f->id, ""))});
                               return std::string(next() ? "Old Garrow has a tale for you at the lodge." : "");
                             }}}};
const Rows<HavenNews> news{{{"fable", 6, [] { return std::string(next() ? "Garrow has a tale to tell you" : ""); }}},
  {{"cellar", 7, [] {
      // Goes quiet once the flag boss_unkept is set.
      return std::string(cellar_open() && !flags.has("boss_unkept") ? "the lodge's cellar door stands unchained" : "");
    }}}};

// In a second life he goes on, or begins again once all are ended.
void tell_anew() {
  // Erasing makes the tale untold, so Garrow will tell it again and pick a world anew. This
  // happens whether or not the five are ended.
  if (const Fable *f = fable_hunted()) fables_told.erase(f->id); // it may wait on a world that is out of reach again
  if (!all_ended()) return;
  // make() reads the rounds for health, damage and the second trait. Emptying the slain also sets
  // the log's pages back to none, and with them the cellar door. The flags of the Captain and the
  // King aren't touched here, so next() won't offer a tale of theirs that has ended.
  fable_rounds++;
  fables_slain = Value::list();
  fables_told = Value::dict();
}
void grown(int64_t from) {
  // Speaks up only if this growth is what opened the tale. From 8 to 9 brings word of the
  // Lantern-Eater, from 9 to 10 doesn't repeat it.
  if (const Fable *f = next(); f && f->level > from)
    toast_later("Old Garrow has a new tale for you, back at the lodge.");
}
const Rows<Activity> here{{.key = "fables", .grown = grown, .renewed = tell_anew}};
const Rows<Topic> topic{{"Garrow's fables", 38, [] { return fables_told.size() > 0; },
  "Garrow knows of beasts that the old watch never brought down. Each tale names a world where you've hunted: land "
  "there, and in the second wild room it'll be waiting. They have two traits each, and a trick of their own. Every one "
  "of the five carries a page of the watch's log."}};
} // namespace

// The Captain comes first, and the King isn't among them. The pointers go to constant tables and
// stay good for as long as the program runs.
std::vector<const Fable *> fables() {
  std::vector<const Fable *> all{&CAPTAIN};
  for (const Fable &f : FABLES) all.push_back(&f);
  return all;
}
// Only one tale is told at a time, so the first that is told and not ended is the one.
const Fable *fable_hunted() {
  for (const Fable &f : FABLES)
    if (fables_told.has(f.id) && !ended(f)) return &f;
  for (const Fable *f : {&CAPTAIN, &KING})
    if (fables_told.has(f->id) && !ended(*f)) return f;
  return nullptr;
}

// Marks the tale ended before it pays, and answers "" without paying if it had ended already, so a
// second call is harmless to the purse.
std::string fable_slain(const Fable &f) {
  if (ended(f)) return "";
  if (&f == &CAPTAIN) {
    captain_freed = true;
    int64_t purse = 1200 + 60 * hunter_level;
    grant({.credits = purse, .relics = 3, .levels = 1});
    return format(
             "The Hollow Captain drops to her knees and the shade-stuff burns off her. %d credits, three relics, and a "
             "lot of experience.",
             {purse}) +
      grant_mods("captain", " Her watch lantern is still lit: the %s.");
  }
  if (&f == &KING) {
    king_slain = true;
    int64_t purse = 1500 + 60 * hunter_level;
    give_once("kings_eye");
    grant({.credits = purse, .relics = 3, .levels = 1});
    return format("%s (%d credits, three relics, a lot of experience, and the King's Eye.)", {KING_DOWN, purse});
  }
  fables_slain.add(f.id);
  note_count("fables");
  // At level 10 that makes 300 + 400 = 700 credits. The Captain and the King pay more per level,
  // and on a higher base.
  int64_t purse = 300 + 40 * hunter_level;
  int n = int(fables_slain.size());
  std::string said =
    format("%s is down. Garrow will want to hear it: %d credits, and a deal of experience.", {f.name, purse});
  said += " It was carrying a page of the old watch's log (the journal keeps it).";
  // Sees the page just added above. It is true from the fifth fable on, and only if the lodge is
  // built up far enough.
  if (cellar_open()) said += " The last page. Under the Hunters' Lodge, a chain falls away from the cellar door.";
  said += grant({.credits = purse, .levels = 1, .shard = 1, .tier = 3});
  // Equal and not at least, so that each of these comes once in a round.
  if (n == MOD_AT)
    said += grant_mods("fable", " Three of Garrow's fables ended: he'll want you to have the %s.", MOD_AT);
  if (n == COUNT)
    said += ground_weapons.has("fablebane")
      ? " Every one of Garrow's fables beaten again. They'll be back, and tougher."
      : " Every one of Garrow's fables beaten. Beside the last lies an old watch longgun: the Fablebane.";
  return said;
}

int watch_pages() { return min(int(fables_slain.size()), COUNT); }
bool cellar_open() { return watch_pages() == COUNT && lodge_stage >= LODGE_TOP; }
// An empty answer lets one through, which goes for every other door as well. With all pages found
// and the door still shut, only the lodge's stage can be wanting, and the last line says so.
std::string door_shut(const std::string &target) {
  if (target != "haven_lodge_cellar" || cellar_open()) return "";
  return !watch_pages()     ? "A low iron door, chained shut. The chain's older than Haven."
    : watch_pages() < COUNT ? "The cellar door, chained shut. The watch's log has more to say first."
                            : "The cellar door, chained shut. Ines wants the lodge above it whole again first.";
}
} // namespace GameState
