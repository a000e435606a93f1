// Relic mods: what the suit carries, all that is owned, and two sets of them to change into.
#include "game/services/mods.hpp"
#include "game/services/crew.hpp"
#include "game/services/documents.hpp"
#include "game/services/news.hpp"
#include "game/services/shards.hpp"
#include "game/services/ships.hpp"
#include "game/services/vows.hpp"
#include "game/services/words.hpp"
#include "game/ui/pause/lines.hpp"

namespace GameState {
namespace {
constexpr int FEW = 10;      // so many need no filter
constexpr double HIGH = 486; // where there is one: its buttons stay under the mouse, however few mods it leaves
constexpr Color MOD = "#7cf29a";
const Cue::Snd CHANGED{"switch", -6, 1.2};

// Tells whether an effect helps. A key marked less is measured against 1 and helps below it, so
// 0.9 is a gain. Of the others, a name ending in "_mult" helps above 1 and the rest above 0. A
// value right on its neutral point counts as no gain.
bool gain(const EffectKey &key, double value) {
  return key.less ? value < 1 : value > (ends(key.key, "_mult") ? 1 : 0);
}
// "all" and "fitted" are answered first; any other filter is compared with the kind of each
// effect. One helpful effect of that kind is enough, so a mod can turn up under several filters. A
// drawback doesn't count, nor does an effect without an EffectKey row.
bool shown(const std::string &id, const std::string &filter) {
  if (filter == "all") return true;
  if (filter == "fitted") return mod_fitted(id);
  for (auto &[name, value] : mod_def(id)["effects"].items()) // it is of each kind that it helps with
    if (auto *key = row<EffectKey>(name); key && filter == key->kind && gain(*key, value(0.))) return true;
  return false;
}

Texture picture(const std::string &id) { return UI_ART::icon("mod", mod_def(id)("color", MOD)); }
std::string names(const Value &mods, const char *between) {
  std::vector<std::string> all;
  for (const std::string &id : mods.texts()) all.push_back(mod_name(id));
  return join(all, between);
}

// --- What the suit carries

void sockets(PageHost &p) {
  Control &grid = p.into->add(Control::GRID);
  grid.columns = 2;
  grid.gap = grid.gap_down = 6;
  p.inside(grid, [&] {
    // Fitted mods fill the first chips and the rest read "Empty": with 3 sockets and 2 mods
    // fitted, the third is the empty one. The loop counts sockets, not mods.
    std::vector<std::string> fitted = mods_fitted.texts();
    for (size_t i = 0; i < size_t(mod_sockets); i++) {
      Control &c =
        i < fitted.size() ? p.chip(picture(fitted[i]), mod_name(fitted[i]), GLEAM) : p.chip("socket", "Empty", DIM);
      c.cut = Control::DOTS;
    }
  });
}

// One line for all fitted mods, each with its drawback in brackets if it has one. With nothing
// fitted the text is empty, which for a SuitLine means nothing to tell.
Line gains() {
  std::vector<std::string> all;
  for (const std::string &id : mods_fitted.texts()) {
    std::string bad = mod_bad(id);
    all.push_back(mod_good(id) + (bad.empty() ? "" : " (" + small_letter(bad) + ")"));
  }
  return {join(all, ". "), STAT};
}

Line sworn() {
  std::vector<std::string> all;
  for (const std::string &id : vows.texts())
    all.push_back(format("%s (%s)", {vow_def(id)("name", id), small_letter(vow_def(id)("text", ""))}));
  return {all.empty() ? "" : "SWORN  " + join(all, ".  "), BAD};
}

// Stays silent until a step is reached or 5 mods are owned. From then on it reads "nothing yet",
// dimmed, so that the next goal can be seen before the first step.
Line resonance() {
  std::vector<std::string> reached;
  for (const Value &step : resonance_steps()) reached.push_back(step("good", ""));
  if (reached.empty() && mods_owned.size() < 5) return {""};
  std::string text = "RESONANCE  " + (reached.empty() ? "nothing yet" : join(reached, ".  "));
  // Without a next step the bracket is left out.
  if (const Value &next = resonance_next())
    text += format("   (at %d mods: %s)", {next("mods", 0), small_letter(next("good", ""))});
  return {text, reached.empty() ? DIM : GLEAM};
}

// Goes through those aboard in their order and stops adding once the berths are full: with 2
// berths and 3 aboard, the third isn't told.
Line crew() {
  std::vector<std::string> all;
  for (const std::string &id : crew_aboard.texts())
    if (int(all.size()) < crew_berths()) // whoever has none is no help
      all.push_back(format("%s (%s%s): %s",
        {crew_def(id)("name", id), lower(crew_def(id)("role", "")), crew_loyal.has(id) ? ", loyal" : "",
          crew_good(id)}));
  return {all.empty() ? "" : "CREW  " + join(all, ".  "), STAT};
}
// suit() goes through the rows of SuitLine and knows none of these functions by name, so another
// file can add a line with rows of its own.
const Rows<SuitLine> lines{{"gains", 1, gains}, {"vows", 2, sworn}, {"resonance", 3, resonance}, {"crew", 5, crew}};

// Only pairs already found are told, lit while active and dim otherwise. An entry with "need" is a
// set and gives numbers, such as "any 3 of 5 pieces"; one without it names its mods, joined by a
// plus.
void pairs(PageHost &p) {
  std::vector<std::string> active = active_pairs();
  for (auto &[id, pair] : data("mods")["pairs"].items()) {
    if (!pairs_found.has(id)) continue;
    bool on = std::find(active.begin(), active.end(), id) != active.end(), set = pair.has("need");
    std::string pieces =
      set ? format("any %d of %d pieces", {pair("need", 0), pair["mods"].size()}) : names(pair["mods"], " + ");
    p.text(format("%s%s (%s): %s",
             {!on      ? ""
                 : set ? "SET  "
                       : "PAIRED  ",
               pair("name", id), pieces, pair("good", "")}),
      on ? GOOD : DIM);
  }
}

void suit(PageHost &p) {
  p.text(format("SOCKETS  %d / %d", {mods_fitted.size(), mod_sockets}), GOLD);
  sockets(p);
  for (const SuitLine &l : rows<SuitLine>()) {
    Line line = l.tell();
    p.text(line.text, line.color);
  }
  pairs(p);
}

// --- What is owned

void sets(PageHost &p) {
  p.row([&] {
    for (int i = 0; i < 2; i++) {
      // The labels count from 1, but wear_mod_set and save_mod_set get 0 or 1. The actions run
      // after this loop is over, so they hold i by copy. An empty set can't be worn, though it can
      // be saved over.
      const Value &set = mod_sets.at(size_t(i));
      p.button({.text = format("Wear set %d", {i + 1}),
        .act = [=] { wear_mod_set(i); },
        .snd = {CHANGED},
        .barred = !set.size(),
        .tip = set.size() ? names(set, ", ") : "Nothing saved yet"});
      p.button({.text = format("Save set %d", {i + 1}),
        .act =
          [=] {
            save_mod_set(i);
            toast(format("Saved your mods as set %d", {i + 1}));
          },
        .snd = {CHANGED},
        .costs = true});
    }
  });
}

void entry(PageHost &p, const std::string &id) {
  // When all sockets are taken, mods not fitted are only dimmed, not barred: choosing one still
  // calls toggle_mod, which answers with the reason.
  bool on = mod_fitted(id), full = int64_t(mods_fitted.size()) >= mod_sockets;
  std::string text = (on ? "Fitted:  " : "") + mod_name(id) + (mods_tuned.has(id) ? "+" : "") + "\n" + mod_good(id);
  if (std::string bad = mod_bad(id); !bad.empty()) text += ".  " + bad;
  if (mod_awake(id)) text += "  (awake)";
  if (int left = mod_awake_left(id)) text += format("  (wakes in %d kill%s)", {left, plural(left)});
  Control &c = p.choice({.text = text,
    .act =
      [id] {
        // An empty answer means it worked and is passed on as it is; only a refusal gets the
        // advice added.
        std::string why = toggle_mod(id);
        return why.empty() ? why : why + ". Take one out first.";
      },
    .snd = {CHANGED},
    .icon = picture(id),
    .tag = id,
    .tip = mod_def(id)("description", ""),
    .on = on,
    .color = !on && full ? DIM : UNSET});
  // Only the first entry built takes this place. owned() clears it beforehand and reads it
  // afterwards to learn whether anything was listed.
  if (!p.first) p.first = &c;
}

void owned(PageHost &p) {
  Control &row = p.into->add(Control::ROW);
  p.inside(row, [&] {
    p.text(format("YOUR MODS  (%d)", {mods_owned.size()}), GOLD);
    p.links();
  });
  Control *back = p.first; // to where one comes from
  if (!mods_owned.size()) return p.text("None yet.", DIM);
  // Sets are offered only when more is owned than fits: with 3 sockets and 3 mods, all can be worn
  // at once and there is nothing to change into.
  if (int64_t(mods_owned.size()) > mod_sockets) sets(p);
  std::string filter = "all";
  // The eleventh mod brings the filter. Below that it stays "all", so the list needs no case of
  // its own.
  if (mods_owned.size() > FEW) {
    p.into->least.y = HIGH;
    std::vector<Choice> all;
    for (const char *kind : {"all", "fitted", "attack", "guard", "moving", "hunting"})
      all.push_back({kind, title_case(kind)});
    filter = p.pick("mods", all);
  }
  p.first = nullptr; // an entry of the list
  p.list([&] {
    // An owned mod whose definition is empty is skipped here but still counted in the heading, so
    // the two numbers can differ.
    auto &all = mods_owned.items();
    for (auto mod = all.rbegin(); mod != all.rend(); ++mod) // the latest first: one comes to fit it
      if (mod_def(mod->first).size() && shown(mod->first, filter)) entry(p, mod->first);
    // Still null after the loop: no entry was added, so the filter left nothing.
    if (!p.first) p.text("None of that kind.", DIM);
  });
  // Puts back what was there before the list. If there was nothing, the first mod listed keeps the
  // place.
  if (back) p.first = back;
}

// Side by side, so that one sees what a mod does to the suit.
void build(PageHost &p) {
  p.into->least.x = 1140;
  p.column([&] { p.list([&] { suit(p); }).gap = 4; });
  p.column([&] { owned(p); });
  if (mods_owned.size()) p.hint("Enter: fit or take out", "A: fit or take out");
}
// Crew aboard is enough for the link to have its text, even with no mod owned, since this page
// tells of them too.
const Rows<PausePage> here{{"mods", "Relic Mods", "mod", build, "main", 4,
  [] { return Link{mods_owned.size() || crew_aboard.size() ? "Mods" : ""}; }}};
} // namespace
} // namespace GameState
