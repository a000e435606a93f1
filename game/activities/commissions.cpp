// The lodge's board: three things that somebody wants done, each counted from when it was pinned up.
#include "game/activities/activity.hpp"
#include "game/activities/lodge.hpp"
#include "game/services/discovery.hpp"
#include "game/services/message_log.hpp"
#include "game/services/words.hpp"

namespace GameState {
// "base" is the counter's standing when the commission was pinned up, so progress is the present
// count less base.
FIELD(Value, commissions, Value::list(), PLAIN); // each {"key", "base"}, and "told" once it is done

namespace {
constexpr size_t SLOTS = 3;

// A row of the table below. id is also the key in the pinned entries and, where count is null, the
// name of the record that counts, so renaming one cuts off what already hangs on the board.
struct Commission {
  const char *id, *say;
  int need;
  Cost pay;
  int64_t (*count)();
  int level = 1, stage = 0; // of the hunter, of the lodge
  const char *gear = nullptr;
};

// Rows that stop early take the defaults: hunter level 1, lodge stage 0 and no gear asked.
const Commission COMMISSIONS[] = {
  {"troves", "Break %d troves", 6, {{"credits", 300}, {"scrap", 5}}, [] { return troves_broken; }},
  {"creatures", "Beat %d creatures", 40, {{"credits", 300}, {"scrap", 6}}, creatures_beaten},
  {"champions", "Bring down %d champions", 2, {{"credits", 500}, {"relics", 1}}, nullptr},
  {"nests", "Break %d brood nests", 2, {{"credits", 400}, {"keelstone", 2}}, [] { return nests_broken; }, 2},
  {"wisps", "Catch %d runwisp", 1, {{"credits", 450}, {"keelstone", 2}}, nullptr, 2},
  {"surges", "Let loose %d surges", 3, {{"credits", 350}, {"scrap", 4}}, nullptr, 3},
  {"arts", "Use %d hunter's arts", 5, {{"credits", 350}, {"keelstone", 1}}, nullptr, 5},
  {"quarries", "Take %d quarry", 1, {{"credits", 400}, {"relics", 1}}, [] { return quarries_taken; }, 2},
  {"fish", "Land %d fish", 3, {{"credits", 300}, {"scrap", 3}}, [] { return fish_caught; }, 1, 0, "angler_rod"},
  {"weaves", "Weave %d hunter's arts together", 3, {{"credits", 450}, {"relics", 1}}, nullptr, 9},
  {"spars", "Beat Garrow in %d spars", 2, {{"credits", 350}, {"scrap", 4}}, nullptr, 1, 1},
  {"gallery", "Shoot %d rounds in the lodge's gallery", 2, {{"credits", 300}, {"keelstone", 2}}, nullptr, 1, 3},
};
// What counts for it; without a counter of its own, the record of that name.
int64_t count(const Commission &c) { return c.count ? c.count() : records(c.id, int64_t(0)); }

// One that hangs on the board. A kind that is no longer known counts for nothing.
struct Pinned {
  // Has to be declared before got: members are initialised in this order, and got reads kind.
  const Commission *kind;
  int got;
  // With 40 creatures asked and a base of 100, a count of 125 gives 25, and one of 150 is cut to
  // 40. That cut lets done test for equality.
  Pinned(const Value &entry)
    : kind(by_id(COMMISSIONS, entry("key", ""))),
      got(kind ? int(clamp(count(*kind) - entry("base", int64_t(0)), 0, kind->need)) : 0) {}
  bool done() const { return kind && got == kind->need; }
  std::string text() const { return format(kind->say, {kind->need}); }
};

// Drops entries of an unknown kind, then tops the board up to SLOTS at random from what he
// qualifies for. Afterwards each entry has a kind, which board relies on when it reads kind->need.
void fill() {
  std::vector<const Commission *> all;
  // From the end, so that an erased entry doesn't shift the ones still to be looked at.
  for (size_t i = commissions.size(); i-- > 0;)
    if (!Pinned(commissions.at(i)).kind) commissions.erase(i);
  auto &held = commissions.items();
  for (const Commission &c : COMMISSIONS) {
    bool there = std::any_of(held.begin(), held.end(), [&](auto &e) { return e.second("key", "") == c.id; });
    if (!there && hunter_level >= c.level && lodge_stage >= c.stage && (!c.gear || gear.has(c.gear))) all.push_back(&c);
  }
  rnd.shuffle(all);
  // The base is taken now, so what he did before doesn't count. Once the slots are full, the rest
  // of the shuffled kinds are passed over.
  for (const Commission *c : all)
    if (commissions.size() < SLOTS) commissions.add(Value::dict({{"key", c->id}, {"base", count(*c)}}));
}

void hand_in(size_t i) {
  const Pinned c(commissions.at(i));
  if (!c.done()) return;
  // What isn't one of the three purses is handed to add_item by its name, as "keelstone" is.
  for (auto &[what, n] : c.kind->pay) {
    if (what == "credits")
      credits += n;
    else if (what == "scrap")
      scrap += n;
    else if (what == "relics")
      relics += n;
    else
      add_item(what, n);
  }
  // Built like the start of the toast in watch; change one wording and the other has to follow.
  MessageLog::forget(format("Commission done: %s.", {c.text()}));
  // Erased before fill runs, so its slot is free and the same kind may be drawn again, with a new
  // base.
  commissions.erase(i);
  note_count("commissions");
  grant({.levels = 1 / 6.});
  fill();
}

void watch(Player &, double dt) { // about once a second
  static double wait = 0;
  // With an empty board the clock stands still, since the size is tested first.
  if (!commissions.size() || (wait -= dt) > 0) return;
  wait = 1;
  for (size_t i = 0; i < commissions.size(); i++) {
    const Pinned c(commissions.at(i));
    // "told" sits in the entry itself, so a finished commission is announced once and not every
    // second.
    if (!c.done() || commissions.at(i)("told", false)) continue;
    commissions.edit(i).set("told", true);
    toast(format("Commission done: %s. Hand it in to Ines at the lodge.", {c.text()}));
  }
}

void board(PageHost &p) {
  fill();
  for (size_t i = 0; i < commissions.size(); i++) {
    const Pinned c(commissions.at(i));
    Card card{.icon = UI_ART::icon("jobs", c.done() ? Color("#ffd27a") : Color("#a8b0c0")),
      .title = c.text(),
      .lines = {{format("%d / %d", {c.got, c.kind->need}), c.done() ? GOOD : STAT},
        {format("Pays %s, and some experience", {pay_text(c.kind->pay)}), MILD}},
      .lit = c.done()};
    if (c.done()) card.actions = {{.text = "Hand in", .act = [i] { hand_in(i); }, .snd = {{"pickup_coin", -4, 1.1}}}};
    p.card(card);
  }
}

const Rows<PlayerExtra> here{{.key = "commissions", .walked = watch}};
const Rows<LodgePage> page{{"board", 2, "Commissions", "jobs", 0, board}};
const Rows<HavenNews> news{{{"commissions", 3, [] {
                               auto &all = commissions.items();
                               auto n =
                                 std::count_if(all.begin(), all.end(), [](auto &e) { return Pinned(e.second).done(); });
                               return !n  ? std::string()
                                 : n == 1 ? "a commission to hand in on the lodge board"
                                          : format("%d commissions to hand in on the lodge board", {n});
                             }}}};
const Rows<HuntNote> notes{{{"commissions", 13, [] {
                               std::vector<std::string> all;
                               for (auto &[_, entry] : commissions.items())
                                 if (Pinned c(entry); c.kind)
                                   all.push_back(format("%s (%d of %d)", {c.text(), c.got, c.kind->need}));
                               return all.empty() ? "" : "For the lodge: " + in_words(all) + ".";
                             }}}};
const Rows<Topic> topic{{"Commissions", 32, [] { return commissions.size() > 0; },
  "Ines keeps a board with three commissions. What you do counts from the moment one is pinned up. Hand it in at the "
  "lodge for credits, materials and a lesson, and she'll pin up another."}};
} // namespace

// This may run before fill has cleared the board, hence the test for a known kind.
std::vector<std::string> commission_lines() {
  std::vector<std::string> all;
  for (auto &[_, entry] : commissions.items())
    if (Pinned c(entry); c.kind)
      all.push_back(format("%s  %d/%d%s", {c.text(), c.got, c.kind->need, c.done() ? "  (hand in)" : ""}));
  return all;
}
} // namespace GameState
