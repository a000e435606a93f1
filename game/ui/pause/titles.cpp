// The names that were earned, of which one is worn.
#include "game/services/titles.hpp"
#include "game/services/words.hpp"
#include "game/ui/badges.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
void build(PageHost &p) {
  p.intro("Out here they give you names for what you've done. Wear one and it gives you a small edge, like a mod that "
          "needs no socket. One at a time.");
  for (const std::string &id : titles_earned()) {
    // The pointer is followed unchecked, so each id that can be earned needs its row in TITLES.
    const Title &t = *by_id(TITLES, id);
    bool worn = id == title;
    // The act keeps its own copy of worn as it was at build time: choosing the worn title passes
    // an empty id and takes it off, any other puts that one on.
    p.choice({.text = format("%s%s:  %s", {worn ? "Worn:  " : "", t.name, t.good}),
      .act = [=] { wear_title(worn ? "" : id); },
      .snd = {{"switch", -6, worn ? 1.2 : .9}},
      .icon = UI_ART::title_medal(worn),
      .tag = id,
      .on = worn,
      .color = worn ? GOLD : UNSET,
      .note = {format("For: %s.", {small_letter(t.how)}), DIM}});
    // Being listed counts as seen, and that is what ends the "(new)" and the gold in link().
    titles_seen.set(id, true);
  }
  p.hint("Enter: wear or take off", "A: wear or take off");
}
Link link() {
  std::vector<std::string> earned = titles_earned();
  if (earned.empty()) return {};
  // One unseen title is enough to mark the whole link as new.
  bool fresh = std::any_of(earned.begin(), earned.end(), [](auto &id) { return !titles_seen.has(id); });
  std::string worn = title_name();
  return {(worn.empty() ? "Titles" : "Title: " + worn) + (fresh ? " (new)" : ""), fresh ? GOLD : UNSET};
}
const Rows<PausePage> here{{"titles", "Titles", "book", build, "inventory", 4, link}};
} // namespace
} // namespace GameState
