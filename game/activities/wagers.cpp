/*
 * Bets on what the explorer does between two landings. On landing, forget clears _wager; on
 * arrival, offer draws a row of WAGERS and writes it there; count adds the kills that fit, and win
 * marks it won and pays. The order matters, since offer does nothing while _wager holds something:
 * a won wager stays there and keeps a second one away until the next landing. The tables at the
 * end tie these functions to landings, kills, notes and records.
 */
#include "game/activities/wagers.hpp"
#include "game/activities/activity.hpp"
#include "game/fx/float_text.hpp"
#include "game/services/arts.hpp"
#include "game/services/feats.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/services/surge.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"
#include "game/ui/pause/lines.hpp"

namespace GameState {
FIELD(int64_t, wager_streak, 0, PLAIN); // won in a row
FIELD(std::string, _last_wager, "", UNSAVED);

namespace {
constexpr double LONG_CHANCE = .12;

// What a kill was like: its styles, and how the last blow fell.
struct Kill {
  const Creature &c;
  bool is(const char *style) const { return std::find(c._styles.begin(), c._styles.end(), style) != c._styles.end(); }
};
struct Wager {
  const char *id, *text;
  int need;
  bool (*counts)(const Kill &k);
  When offered = [] { return true; };
  // Needed where the plain text has no number in it: a Rampage is asked for once, but three times
  // at long odds.
  const char *several = nullptr; // at long odds, if there is but one else
};
const Wager WAGERS[] = {
  {"aerial", "%d kills in the air", 4, [](const Kill &k) { return k.is("Aerial"); }},
  {"surge", "%d kills while you surge", 6, [](const Kill &) { return surging(); },
    [] { return hunter_level >= SURGE_LEVEL && !surge_arts_known().empty(); }},
  {"untouched", "%d kills in a row without taking a hit", 8, [](const Kill &) { return true; }},
  {"rampage", "a Rampage (four kills in a quick run)", 1, [](const Kill &k) { return k.is("Rampage"); },
    [] { return true; }, "%d Rampages (four kills in a quick run, each time)"},
  {"hunt", "%d creatures", 18, [](const Kill &) { return true; }},
  {"triple", "%d Triples or better", 3, [](const Kill &k) { return k.is("Triple") || k.is("Rampage"); }},
  {"charged", "%d kills with a charged blast", 5, [](const Kill &k) { return k.c._last_charged; },
    [] { return ground_weapons.has("charge"); }},
  {"close", "%d kills at point blank", 5, [](const Kill &k) { return k.is("Point Blank"); }},
  {"arts", "%d kills with your hunter's arts", 4, [](const Kill &k) { return k.c._last_art; },
    [] { return !hunter_arts_known().empty(); }},
  {"far", "%d Long Shots (a kill from far off)", 3, [](const Kill &k) { return k.is("Long Shot"); }},
  {"lantern", "%d kills by a Lantern you've hung", 3, [](const Kill &k) { return k.c._lantern_id != 0; },
    [] { return hunter_level >= by_id(HUNTER_ARTS, "lantern")->level; }},
};

std::string whose() { return _wager("long", false) ? "Garrow's long odds" : "Garrow's wager"; }
bool open() { return _wager.size() && !_wager("won", false); }
// For "untouched", the hits stored at the last counted kill are compared with those taken by now.
// With 5 got and 2 hits stored, a third hit makes this 0 at once, though "got" still says 5 until
// the next kill writes 1.
int so_many() { // by now: a run without a hit ends with the hit, not with the next kill
  bool broken = _wager("id", "") == "untouched" && _wager("hits", int64_t(0)) != _hits_taken;
  return broken ? 0 : _wager("got", 0);
}

void forget(const std::string &) { // one that was lost ends the run
  // Has to come before the wager is emptied, because open() reads it; the other way round no loss
  // would ever end the streak.
  if (open()) wager_streak = 0;
  _wager = Value::dict();
}

void offer(const std::string &room, bool first) {
  if (!first || begins(room, "haven") || _wager.size() || hunter_level < WAGER_LEVEL || !sought()) return;
  if (space_location == ANOMALY_SITE) return; // a handful of creatures, and they don't come back
  std::vector<const Wager *> all;
  // Leaves out the wager drawn last, so the same one doesn't come twice running. The list can't be
  // empty, as several rows are offered under any conditions and at most one of them is left out.
  for (const Wager &w : WAGERS)
    if (w.offered() && _last_wager != w.id) all.push_back(&w);
  const Wager &w = *rnd.pick(all);
  _last_wager = w.id;
  // A need of 1 stays 1 whatever ng_plus is. With ng_plus at 2, "aerial" asks for 6, and long odds
  // make that 12.
  int64_t need = w.need > 1 ? w.need + ng_plus : 1;
  // Read before the flag is set below, or the introduction would never be told. It also keeps long
  // odds out of the very first wager.
  bool known = lodge_stage >= 1 || flags.has("garrow_bets"); // the first note says who he is
  flags.set("garrow_bets", true);
  bool odds = known && rnd.chance(LONG_CHANCE + mod_value("wager_long"));
  if (odds) need = need == 1 ? 3 : 2 * need;
  _wager =
    Value::dict({{"id", w.id}, {"need", need}, {"got", 0}, {"won", false}, {"hits", _hits_taken}, {"long", odds}});
  // The lambda keeps a copy of the wager and compares it when its time comes. If a kill has been
  // counted, the wager won or a new landing made, the two differ and it gives back an empty text.
  tell_later(3.6, [offered = _wager, known] {
    if (!(offered == _wager) || !_tally.size()) return std::string();
    return format(!known ? "A note on your seat. One Old Hunter Garrow, of the Lodge in Haven, bets you can't do "
                           "this: %s before you lift off."
        : _wager("long", false) ? "Garrow offers long odds: %s before you lift off."
                                : "Garrow's wager: %s before you lift off.",
      {wager_text()});
  });
}

void win(Vec2 at) {
  bool odds = _wager("long", false);
  // From here open() is false, so further kills no longer count and the next landing leaves the
  // streak alone.
  _wager.set("won", true);
  note_count("wagers");
  wager_streak++;
  records.set("wager_streak", max(records("wager_streak", int64_t(0)), wager_streak));
  // Every fifth win brings a relic and long odds bring one too, so a tenth win at long odds brings
  // two.
  int64_t won = records("wagers", int64_t(0)), relics_won = (won % 5 == 0) + odds;
  // The streak adds a tenth for each win before this one, up to half as much again from the sixth
  // on. At hunter level 10, with wager_mult at 1, a third win in a row at long odds pays 450 * 3 *
  // 1.2 = 1620.
  int64_t purse = std::llround(double(200 + 25 * hunter_level) * mod_value("wager_mult") * (odds ? 3 : 1) *
    (1 + .1 * double(min(wager_streak - 1, 5))));
  grant({.credits = purse, .relics = relics_won, .levels = odds ? .5 : .25, .tallied = true});
  if (odds) note_count("long_odds");
  if (won == 3) feat("wagered");
  if (wager_streak >= 5) feat("hot_hand");

  std::string pay = format("%d credits", {purse});
  if (relics_won) pay += relics_won == 1 ? " and a Razer relic" : format(" and %d Razer relics", {relics_won});
  if (wager_streak >= 2) pay += format(" (%d in a row)", {wager_streak});
  play({.snd = {{"pickup_coin", -2, 1.4}}}, at);
  toast(format("%s won (%s). He'll pay %s.", {odds ? "Long odds" : "Garrow's wager", wager_text(), pay}), true);
}

void count(Player &p, Creature &c) {
  if (!open()) return;
  const Wager &w = *by_id(WAGERS, _wager("id", ""));
  if (!w.counts({c})) return;
  // so_many must be asked before the hits are stored below, since it compares the old number with
  // the new one. After a hit it gives 0, so this kill is the first of a new run.
  int got = so_many() + 1, need = _wager("need", 1);
  _wager.set("got", got).set("hits", _hits_taken);
  if (got >= need) return win(p.pos);
  if (std::string_view(w.id) != "hunt") float_text(p.pos - Vec2{0, 30}, format("wager %d/%d", {got, need}), "#e8c070");
  // Halves are rounded down: of 5 it speaks up at 2. The kill that wins has returned above and
  // doesn't get here.
  if (need >= 4 && got == need / 2) toast(format("Garrow's wager: halfway (%d of %d)", {got, need}));
}

std::string so_far() {
  return open() && on_foot() ? format("%s: %s before you lift off (%d so far).", {whose(), wager_text(), so_many()})
                             : "";
}

const Rows<Activity> here{{.key = "wager", .order = 1, .landed = forget, .arrived = offer}};
const Rows<PlayerExtra> kills{{.key = "wager", .order = 1, .felled = count}};
const Rows<HuntNote> notes{{{"wager", 5, so_far}}};
// Stays on the page after a win, because the wager is kept until the next landing.
const Rows<RecordLine> record{{"Garrow's wager here", 1, [] {
                                 if (!_wager.size()) return std::string();
                                 return wager_text() + (open() ? format("  (%d so far)", {so_many()}) : "  (won)");
                               }}};
const Rows<Topic> topic{{"Garrow's wagers", 41, [] { return records("wagers", 0) > 0 || _wager.size(); },
  "On each landing in the wilds Garrow bets you can't do something before you lift off. Win and he pays, and more for "
  "every win in a row. Now and then he offers long odds: more to do, for three times the purse and a relic."}};
} // namespace

std::string wager_text() {
  const Wager *w = by_id(WAGERS, _wager("id", ""));
  if (!w) return "";
  // Falls back on the row's own need if the wager has none stored.
  int need = _wager("need", w->need);
  return format(need > 1 && w->several ? w->several : w->text, {need});
}
// Both are read through mod_value: wager_long is added to the chance of long odds, wager_mult
// multiplies the purse.
const Rows<EffectKey> effects{{"wager_long", "hunting"}, {"wager_mult", "hunting"}};
} // namespace GameState
