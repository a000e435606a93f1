#include "game/ui/icons.hpp"
#include "game/fx/pix.hpp"

namespace UI_ART {
Texture icon(const std::string &name, Color tint) {
  return PIX::cached("ui|icon|" + name + "|" + hex(tint), [=] {
    Ramp r = hue_ramp(tint.a > 0 ? fade(tint, 1) : Color("#66728e"));
    Canvas c(16, 16);
    c.rect(3, 3, 10, 10, r[2]).rect(3, 3, 10, 1, r[4]).rect(3, 3, 1, 10, r[4]);
    c.rect(12, 4, 1, 9, r[1]).rect(4, 12, 9, 1, r[1]).outline(INK);
    return c.image.enlarge(2);
  });
}
const GearIcon *gear_icon(std::string_view) { return nullptr; }
Texture item_icon(const std::string &id) {
  const GearIcon *g = gear_icon(id);
  return g ? icon(g->icon, color(g->tint, UNTINTED)) : icon("crate");
}
Texture weapon_icon(const std::string &id, Color tint) { return icon(id == "charge" ? "charge" : "gun", tint); }
} // namespace UI_ART
