// What the place sends over the radio, one message at a time.
#include "game/services/lang.hpp"
#include "game/services/leads.hpp"
#include "game/ui/services_menu.hpp"

namespace GameState {
namespace {
constexpr double LETTERS = 90; // typed a second

void build(PageHost &p) {
  // The count of messages lives in ServicesMenu, so this page can only be built by that window.
  auto &window = static_cast<ServicesMenu &>(p);
  std::vector<std::string> all = p.info["comms"].texts();
  // A condition that holds replaces the whole list, and of several the last one in the data wins.
  for (auto &[condition, since] : p.info["comms_later"].items())
    if (holds_true(condition)) all = since.texts();
  p.section("Comms", "comms");
  if (all.empty()) return p.text("No response. Just static on every channel.", DIM);

  // The button only ever counts up and the remainder wraps it: with 3 messages a count of 4 shows
  // "2 / 3". The return above keeps this from dividing by zero.
  size_t n = window.message % all.size();
  LANG::Parts said = LANG::parts(all[n]);
  std::string place = p.info("name", ""), who = said.who.empty() ? place : said.who, text = said.text;
  // Quotes go round what a person says, not round the place's own notices, and not where the text
  // brings them.
  if (who != place && !begins(text, "\"") && !begins(text, "'")) text = "\"" + text + "\"";
  p.inset([&] {
    Control &top = p.into->add(Control::ROW);
    top.gap = 10;
    top.add(Control::PICTURE).icon = UI_ART::icon("comms");
    UI_THEME::label(top, who, STAT).grow_across = true;
    UI_THEME::label(top, format("%d / %d", {n + 1, all.size()}), DIM);
    p.text(text);
    // The text just added is the last child.
    Control &words = *p.into->children().back();
    // Letters appear from none to all: 45 take half a second, while very short and very long texts
    // are held to .2 and 1.2 seconds.
    words.shown = 0;
    anim(words, {.real = true, .always = true})
      .to(clamp(double(length(text)) / LETTERS, .2, 1.2), words.shown, int(length(text)));
    p.text(said.note, DIM);
  });
  if (all.size() > 1)
    p.button({.text = "Next message", .act = [&window] { window.message++; }, .icon = "comms"}).across = BEGIN;
}
const Rows<Page> here{{"comms", "Comms", "comms", build}};
} // namespace
} // namespace GameState
