// Dyes for the scarf.
#include "game/services/titles.hpp"
#include "game/ui/badges.hpp"
#include "game/ui/page.hpp"

namespace GameState {
namespace {
// Names are written in their colour; those of dark ones much lighter, or they would look as if they weren't earned yet.
Color ink(Color c) { return .2126 * c.r + .7152 * c.g + .0722 * c.b < .3 ? lighten(c, .5) : c; }

void build(PageHost &p) {
  p.intro("The long scarf takes a dye. Two come with it; the rest you earn out on the hunt. Choose one, or choose it "
          "again to go back to the suit's own.");
  for (const Dye &dye : DYES) {
    bool earned = dye_earned(dye.id), worn = dye.id == scarf_dye;
    Texture swatch = UI_ART::scarf_swatch(dye.color, earned);
    if (!earned) {
      p.choice({.text = format("%s:  %s.", {dye.name, dye.how}), .icon = swatch, .color = DIM, .still = true});
      continue;
    }
    p.choice({.text = (worn ? "Worn:  " : "") + std::string(dye.name),
      .act = [id = dye.id] { wear_dye(id); },
      .snd = {{"switch", -4, 1.2}},
      .icon = swatch,
      .tag = dye.id,
      .on = worn,
      .color = ink(dye.color)});
    dyes_seen.set(dye.id, "seen");
  }
  p.hint("Enter: wear", "A: wear");
}
Link link() {
  std::vector<std::string> dyes = dyes_earned();
  bool fresh = std::any_of(dyes.begin(), dyes.end(),
    [](auto &id) { return *by_id(DYES, id)->how && dyes_seen(id, "") != "seen"; }); // news of it only sets a flag
  const Dye *dye = scarf().a > 0 ? by_id(DYES, scarf_dye) : nullptr;
  return {format("Scarf: %s%s", {dye ? dye->name : "the suit's own", fresh ? " (new)" : ""}),
    dye ? lighten(dye->color, .2) : UNSET, UI_ART::scarf_swatch(dye ? dye->color : Color("#d8384a"), true)};
}
const Rows<PausePage> here{{"scarf", "Scarf", "suit", build, "inventory", 5, link}};
} // namespace
} // namespace GameState
