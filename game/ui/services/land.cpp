// The way down to the place that was hailed.
#include "game/services/flow.hpp"
#include "game/services/galaxy.hpp"
#include "game/services/leads.hpp"
#include "game/services/ships.hpp"
#include "game/services/words.hpp"
#include "game/ui/services_menu.hpp"

namespace GameState {
namespace {
// Offers the landing on the place that the window shows. build first asks what is still lacking;
// if anything is, it prints the requirement and where to get it, and stops. Otherwise way_down
// picks the words, and the button beside the picture hands the place's id to the landing. The
// tables at the end register the page and the keys that it reads from the data.
struct Way {
  std::string button, line;
};
// The first match wins. A place that surtr_due picks out beats its own "through" words, and those
// need both the "through" key and the flag that through_flag names.
Way way_down(const Value &place) {
  if (surtr_due(place("id", ""))) return {"Fly to the burning Rift", "Something on the far side is tearing at it."};
  if (place.has("through") && flags.has(place("through_flag", "")))
    return {by_now(place, "through_label"), by_now(place, "through_text")};
  return {place("land_label", "Land on " + amid(place("name", ""))), "Your ship can set down here."};
}

void build(PageHost &p) {
  // The cast is unchecked, so the host of this page has to be a ServicesMenu: show_view, descend
  // and close come from there.
  auto &window = static_cast<ServicesMenu &>(p);
  p.section("Landing", "land");
  if (const Lacking lack = lacking(p.info); !lack.what.empty()) {
    p.text("You can't land here yet.");
    p.text("Requires: " + lack.what, BAD);
    p.text(lack.where, DIM);
    return;
  }

  Way way = way_down(p.info);
  Control &row = p.into->add(Control::ROW);
  row.gap = 24;
  Control &frame = row.add(Control::MARGIN);
  frame.own.frame = UI_THEME::box("inset");
  Control &picture = frame.add(Control::PICTURE);
  picture.least = {160, 160};
  window.show_view(picture, 160);
  Control &words = row.add(Control::COLUMN);
  words.down = CENTRE;
  words.gap = 12;
  p.inside(words, [&] {
    p.text(way.line, GOOD);
    Control &b = p.button({.text = way.button,
      .act =
        [&window, id = p.info("id", "")] {
          // With no descend set, the landing happens at once. Otherwise the window closes first
          // and land_on is passed along as a callback, with its own copy of the id.
          if (!window.descend) return land_on(id);
          window.close();
          window.descend(id, [id] { land_on(id); });
        },
      .icon = "land"});
    b.least = {260, 48};
    b.across = BEGIN;
  });
}
const Rows<Page> here{{"land", "Land", "land", build}};
} // namespace
const Rows<DataKey> keys{
  {"place.level", "$room: where one lands"},
  {"place.requires", "$requirement...: for landing"},
  {"place.through_label", "|: on the button, once one may go through"},
  {"place.through_label_later", "$condition=|: and instead, once that is true"},
  {"place.through_text", "|: beside it"},
  {"place.through_text_later", "$condition=|: and instead, once that is true"},
};
} // namespace GameState
