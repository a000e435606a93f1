/*
 * Puts a room's boss on its mark, or what its defeat has left there. place() chooses by the flag
 * "boss_" plus the id: with the flag set it sets down the AfterBoss rows at once, without it it
 * adds a boss whose defeated signal leads to fall(). fall() then spreads those rows over time,
 * with the autosave and the story behind them. A second flag ending in "_escape" remembers that
 * the run out of the room has begun, so that it can be taken up again on return. The tables near
 * the end tie these functions and the checks on a room's text to their keys.
 */
#include "game/side/bosses/boss_mark.hpp"
#include "game/activities/crowns.hpp"
#include "game/fx/escape_clock.hpp"
#include "game/services/discovery.hpp"
#include "game/services/documents.hpp"
#include "game/services/flow.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/rooms/lie.hpp"
#include "game/services/saves.hpp"
#include "game/services/spoils.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/objects/recall_pad.hpp"
#include "game/side/room/level.hpp"
#include <cstring>

namespace {
// The order matters: the pad comes at 2 s, the save at 2.5 and the scene at 3.5, so the save
// already holds the defeat when the scene begins.
constexpr double SAVED_AFTER = 2.5, STORY_AFTER = 3.5, STORY_ON_RETURN = .5; // seconds
constexpr double APART = 56, CLEAR = 120, ASIDE = 100;                       // pixels

std::string flag_of(const std::string &boss) { return "boss_" + boss; }

// Drops empty pieces, so positions may shift; run_for_it() uses plain split() for the cries, where
// an empty piece must keep its place.
std::vector<std::string> parts(const std::string &text, const char *at) {
  std::vector<std::string> all;
  for (const std::string &part : split(text, at))
    if (std::string p = trim(part); !p.empty()) all.push_back(p);
  return all;
}

// The first time only, the place is about to blow: "90 jungle_crash | Run!"
void run_for_it(Level &l, const std::string &flag, bool still = false) {
  // With "90 jungle_crash | Run!" said[0] gives the words "90" and "jungle_crash", and said[1] is
  // the cry. Fewer than two words means that nothing blows up here.
  auto said = split(l.meta("boss_escape"), "|"), words = parts(said[0], " ");
  if (words.size() < 2) return;
  bool over = GameState::rooms_seen.has(words[1]) || GameState::flags.has("late_" + words[1]);
  // At the fall a set "_escape" flag prevents a second start. On return (still) that flag is
  // ignored: the run begins again with its full time unless its goal was seen or the "late_" flag
  // is set.
  if (still ? over : GameState::flags.has(flag + "_escape")) return;
  GameState::flags.set(flag + "_escape", true);
  EscapeWords lines;
  // The order of the pieces after the first bar: said[1] goes to cry, said[2] to clear, said[3] to
  // late. Missing ones keep their defaults, further ones are ignored.
  std::string *all[] = {&lines.cry, &lines.clear, &lines.late};
  for (size_t i = 1; i < said.size() && i <= std::size(all); i++) *all[i - 1] = trim(said[i]);
  start_escape(real(words[0]), words[1], lines);
}

// The defeat is saved before its scene of the story plays. Who leaves or quits in between sees it on coming back.
void tell_story(Level &l, double secs) {
  std::string scene = l.meta("boss_cutscene");
  if (!scene.empty() && !GameState::flags.has("seen_" + scene))
    after(l, secs, [=] { GameState::play_cutscene(scene); }); // a pause holds it up
}

// mark is a copy, and the timers copy it again after just_fell is set, since this call is long
// over when they run. Rows with NEXT_VISIT (-1) are left out here.
void fall(Level &l, BossMark mark) {
  run_for_it(l, flag_of(mark.id));
  mark.just_fell = true;
  for (const AfterBoss &a : rows<AfterBoss>())
    if (a.secs >= 0) after(l, a.secs, [&l, &a, mark] { a.place(l, mark); });
  after(l, SAVED_AFTER, GameState::autosave);
  tell_story(l, STORY_AFTER);
}

// Who left the game in the middle of the fight may have stood where it begins: he wakes beside it, not inside.
void keep_clear(const Level &l, const Spot &s, Vec2 half) {
  // For a boss of 80 x 70 px, half is {40, 35} and its length about 53, so a saved place within
  // some 173 px of the mark is moved.
  if (GameState::room_entry != "savestate" || distance(GameState::savestate_pos, s.at) > half.length() + CLEAR) return;
  const PerCell<char> lie = lie_of(l.file);
  auto beside = [&](Cell c) { return !(lie.at(c) & WET) && abs(c.centre().x - s.at.x) > half.x + CLEAR; };
  // Tries the mark's own column, then ten to the right, then ten to the left. If none gives a dry
  // spot far enough aside, the saved place stays as it was.
  for (int off : {0, 10, -10}) // toward the middle of the room, unless there is a wall
    if (auto c = recall_spot(l.grid, {s.cell.x + off, s.cell.y}, beside)) {
      GameState::savestate_pos = c->centre();
      return;
    }
}

void place(Level &l, const Spot &s) {
  BossMark mark{l.meta("boss", "thornmaw"), s.cell, s.at};
  bool beaten = GameState::flags.has(flag_of(mark.id));
  if (beaten) tell_story(l, STORY_ON_RETURN);
  // A set "_escape" flag counts as having got out only when he came in by some other way than a
  // savestate.
  bool fled = GameState::flags.has(flag_of(mark.id) + "_escape") && GameState::room_entry != "savestate";
  if (beaten && !fled) // he quit before he was out, or died as it fell
    after(l, STORY_ON_RETURN, [&l, mark] { run_for_it(l, flag_of(mark.id), true); });
  auto boss = beaten ? nullptr : make_boss(mark.id, s.at);
  if (!boss) {
    // All rows at once, whatever their secs, and with just_fell still false.
    for (const AfterBoss &a : rows<AfterBoss>()) a.place(l, mark);
    return;
  }
  keep_clear(l, s, boss->sheet ? boss->sheet->size / 2 : Vec2{});
  auto crown = GameState::boss_traits(mark.id);
  boss->defeat_flag = flag_of(mark.id);
  boss->music_track = l.meta("boss_music");
  boss->lines = parts(l.meta("boss_lines"), "|");
  boss->defeated.on(l, [&l, mark](Vec2) { fall(l, mark); });
  // The pointer is given away in the next line, but the crown is put on after the boss is in the
  // room.
  Boss &b = *boss;
  l.add(std::move(boss));
  if (crown.empty()) return;
  b.crown(crown);
  b.beaten.on(l, [mark, crown] { // in one go, so that it pays no second time
    GameState::flags.set(flag_of(mark.id), true);
    GameState::crowned_boss_beaten(crown);
  });
}

// Lies on the floor behind the room's things and hides while a boss is up. It draws the sheet's
// own remains or, without those, the boss's lying body.
struct Remains : Node {
  const Sheet *sheet = nullptr;
  int looks = 1;
  std::unique_ptr<Boss> body;
  void enter() override { z = -1, tint = {.8, .8, .83}; }
  void settle() override { pos.y = floor_y(pos - Vec2{0, 20}, 400, pos.y); }
  void draw(Draw &d) override {
    if (risen()) return;
    Pen p(d, *this);
    p.dir = looks, p.faces = -1;
    if (sheet->remains) return sheet->remains(p);
    // Made at the first draw and never added to the room, so it is only a picture. tint.a is kept
    // because lay_remains() may still be fading it in.
    if (!body) body = make_boss(sheet->key, pos), tint = Color{.55, .55, .58, tint.a}; // nobody takes it for alive
    body->draw_lying(p);
  }
};

void lay_again(Level &l, const BossMark &m) {
  const BossRow *boss = row<BossRow>(m.id);
  if (!boss || !boss->sheet) return;
  Vec2 at = m.at + Vec2{l.has("boss_after_talk") ? ASIDE : 0, 0};          // who tells of it stands on its mark
  later(l, [&l, at, sheet = boss->sheet] { lay_remains(l, *sheet, at); }); // before the room's wheels and banners
}

std::string no_place_for(const RoomFile &room, const Rec &r) { // at its mark
  Cell z{r.i(0), r.i(1)};
  if (!room.has("boss")) return "needs a line \"boss\" that says who it is";
  bool floor = false;
  for (int d = 1; d <= 4; d++)
    floor |= closed(room.grid, z.x, z.y + d) || std::strchr("~L", room.grid.at(z.x, z.y + d));
  if (!floor) return "needs rock or a pool at most 4 rows below it";
  return recall_spot(room.grid, z) ? "" : "leaves no floor for the recall pad, 2 to 12 columns toward the middle";
}
std::string no_home_for(const RoomFile &room, const Rec &r) {
  // Stands in for an id without a row or sheet, so that the checks below need no test for null.
  static const Sheet ANY{};
  const BossRow *row = ::row<BossRow>(r.w(0));
  const Sheet &sheet = row && row->sheet ? *row->sheet : ANY;
  std::string machine = sheet.machine;
  // The first reason that applies is the answer; an empty string means that the room will do.
  return things(room.grid, "Z").size() != 1               ? "it needs one mark Z in its room"
    : !room.has("boss_music") || !room.has("boss_reward") ? "it needs \"boss_music\" and \"boss_reward\""
    : room.has("talk") || room.has("shop")                ? "nobody lives with a boss"
    : room.has("boss_cutscene") && room.has("boss_escape")
    ? "its \"boss_escape\" would run while \"boss_cutscene\" plays; let the room that one escapes to play it"
    : room.grid.w < sheet.room.x || room.grid.h < sheet.room.y
    ? format("it needs a room of %d x %d cells", {sheet.room.x, sheet.room.y})
    : !machine.empty() && !room.has(machine) ? format("it needs \"%s\"", {machine})
                                             : "";
}

const Rows<Legend> here{{"Z", "the boss", 0, "", place, nullptr, no_place_for}};
const Rows<RoomSetting> settings{{.key = "boss", .form = "$boss: who lives at Z", .wrong = no_home_for},
  {"boss_music", "$track @boss: the fight's"}, {"boss_lines", "| @boss: what it says, line by line"},
  {"boss_reward", "$pickup... @boss: what it guards"},
  {"boss_escape",
    "seconds $room | @boss: once it is gone, the place blows up unless one gets there; what is cried; and, each after "
    "another |, what is said of who got out and of who didn't"},
  {"boss_cutscene", "$cutscene @boss: plays once it is gone"}};
const Rows<WordList> words{{"boss", [] {
                              std::vector<std::string> all;
                              for (auto &[id, creature] : GameState::data("bestiary")["creatures"].items())
                                if (creature("boss", false)) all.push_back(id);
                              return all;
                            }}};
// The secs of -1 keep lay_again out of fall(); it runs when place() finds the boss beaten.
const Rows<AfterBoss> after_all{{"remains", -1, NEXT_VISIT, lay_again},
  {"pad", 1, 2, [](Level &l, const BossMark &m) { place_recall_pad(l, m.cell, m.just_fell); }}};
} // namespace

std::vector<BossMark::Reward> BossMark::rewards(const Level &l) const {
  std::vector<Reward> left;
  for (auto &[kind, key, place] : GameState::spoils_left(l.file)) {
    // place counts steps of 56 px from the mark: 1 lies 56 px to the right of it, -1 as far to the
    // left.
    Vec2 lies = at + Vec2{place * APART, -8};
    Cell c = cell_of(lies);
    int down = 0; // who is marked in the air leaves it on the ground, though on no pool's
    auto air = [](char at) { return at == ' ' || at == '.'; };
    while (down < 4 && air(l.grid.at(c.x, c.y + 1 + down))) down++;
    // With two cells of air and then ground, down is 2 and the reward sinks two tiles. Over
    // anything that doesn't bear, or after four cells of air, it stays at the mark's height.
    if (l.grid.is(c.x, c.y + 1 + down, STANDS)) lies.y += down * TILE;
    left.push_back({kind, key, lies});
  }
  return left;
}

bool risen() {
  Boss *echo = bosses.first();
  return echo && echo->visible;
}
void lay_remains(Node &room, const Sheet &sheet, Vec2 near, int looked) {
  if (!sheet.remains && !sheet.lies.state) return;
  Remains &left = lasting<Remains>(room, near);
  // Remains that were there already only change their sheet, without fading in anew; looked = 0
  // shows new ones at once, too.
  if (std::exchange(left.sheet, &sheet) || !looked) return;
  left.looks = looked, left.tint.a = 0, anim(left).to(.5, left.tint.a, 1);
}
