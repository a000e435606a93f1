// The points of hunter levels: steps along the paths and, once all are walked, honours.
#include "game/services/attunements.hpp"
#include "game/services/documents.hpp"
#include "game/services/hunter_levels.hpp"
#include "game/services/words.hpp"
#include "game/ui/badges.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
constexpr Color FAINT = "#5a6070"; // the picture of a step not taken yet
const Cue::Snd FORGOT{"switch", -6, .8}, STEP_TAKEN{"powerup", -8, 1.4}, HONOURED{"powerup", -8, 1.6};

// Steps are walked strictly in order, so one count per path is enough to tell the state of each.
// With two taken, steps 0 and 1 are walked, step 2 is next, and step 3 onward stays still.
void path_column(PageHost &p, const std::string &id, const Value &path) {
  Color tint = path("color", Color());
  p.text(upper(path("name", id)), tint);
  int i = 0, taken = attuned(id, 0);
  for (auto &[_, step] : path["steps"].items()) {
    int level = step("level", 0); // of a technique
    // The count moves on inside the second test, after walked has read it, so both tests see the
    // same step. Swapping the two would put walked one step out.
    bool walked = i < taken, next = i++ == taken;
    // A step with a level above the hunter's shows that level in place of what it does.
    std::string good = level > hunter_level ? format("Opens at level %d", {level}) : step("good", "");
    Control &c = p.choice({.text = step("name", "?") + "\n" + good,
      .act = [id] { return attune(id); },
      .snd = {STEP_TAKEN},
      .icon = UI_ART::path_icon(id, walked ? tint : FAINT, level > 0),
      .tag = id, // so the focus goes on along its path
      .tip = step("text", ""),
      .on = walked,
      .color = walked                 ? tint
        : next && attune_points() > 0 ? TEXT
                                      : DIM,
      .still = !next});
    // The focus starts on the next step of the first path that still has one, whether or not there
    // is a point to spend. A path walked to its end leaves p.first to a later column.
    if (next && !p.first) p.first = &c;
  }
}

// One row holds either the plain honours or the deep ones, so build calls this once for each kind.
void honour_row(PageHost &p, bool deep) {
  p.row([&] {
    for (const Honour &h : HONOURS) {
      if (h.deep != deep) continue;
      int64_t taken = honours(h.id, int64_t(0));
      // An honour is open with a point to spend, room below its own cap, and honour_open's
      // consent. A closed one is only drawn dim and not barred, so a press still reaches
      // take_honour.
      bool open = honour_points() > 0 && taken < h.cap && honour_open(h.id);
      Control &c = p.button({.text = format("%s %d/%d\n%s each", {h.name, taken, h.cap, capitalize(h.good)}),
        .act = [id = h.id] { return take_honour(id); },
        .snd = {HONOURED},
        .tag = h.id,
        .color = open ? TEXT : DIM});
      c.align = Ink::LEFT;
      // The path columns are built before this row, so an honour gets the first focus only when no
      // path has a next step left.
      if (open && !p.first) p.first = &c;
    }
  });
}

void build(PageHost &p) {
  const Value &paths = data("attunements")["paths"];
  p.into->least.x = paths.size() > 3 ? 1140 : 894;
  // The first level gives no point, hence the one taken off. Past is how many earned levels go
  // beyond attune_total(): if that were 30, level 30 gives -1 and hides the honours, and level 31
  // gives 0 and shows them.
  int64_t points = attune_points(), past = hunter_level - 1 - attune_total();
  p.above([&] {
    Control &row = p.into->add(Control::ROW);
    p.inside(row, [&] {
      p.text(format("HUNTER LEVEL %d     %d point%s to spend     %d / %d to the next level",
               {hunter_level, points, plural(points), hunter_xp, xp_to_next()}),
        GOLD);
      p.button({.text = "Unlearn all",
        .act =
          [&p] {
            p.grab(nullptr); // it begins anew, at the first step
            unattune();
          },
        .snd = {FORGOT},
        .sure = "All of them?",
        .barred = !attuned.size(),
        .costs = true});
    });
  });
  for (auto &[id, path] : paths.items()) p.column([&] { path_column(p, id, path); });
  if (past >= 0) {
    p.text(format("Every path is open to you. Each level from here pays a Razer relic and an honour (%d to spend):",
             {honour_points()}),
      STAT);
    honour_row(p, false);
    // The deep honours wait until the levels past the paths could have filled every plain one. Six
    // plain honours at a cap of 5 would ask for 30 levels. It is levels that count here, not
    // honours taken.
    int64_t plain = std::count_if(std::begin(HONOURS), std::end(HONOURS), [](auto &h) { return !h.deep; });
    if (past >= plain * HONOUR_CAP) honour_row(p, true);
  }
  p.hint("Enter: take the next step", "A: take the next step");
}
Link link() {
  // Points for steps are told before honours, and honours only while honour_room() holds. With
  // neither to spend the link is the bare word, without the gold.
  int64_t points = attune_points(), honours = honour_room() ? honour_points() : 0;
  if (points > 0) return {format("Attune (%d point%s)", {points, plural(points)}), GOLD};
  if (honours > 0) return {format("Attune (%d honour%s)", {honours, plural(honours)}), GOLD};
  return {"Attune"};
}
const Rows<PausePage> here{{"attune", "Attune", "mod", build, "inventory", 1, link}};
} // namespace
} // namespace GameState
