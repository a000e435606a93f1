#include "game/ui/icons.hpp"
#include "engine/core/core.hpp"
#include "game/fx/figure.hpp"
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

Texture portrait(const Value &place, const Look *keeper, bool eyes_shut) {
  if (keeper)
    return PIX::cached("ui|portrait|keeper|" + PIXEL::_look_key(*keeper) + (eyes_shut ? "|shut" : ""),
      [=] { return FOLK::bust(*keeper, eyes_shut ? "closed" : "open").enlarge(4); });
  Color base = place("color", Color("#8aa0c8"));
  return PIX::cached("ui|portrait|" + hex(base), [=] {
    Canvas c(40, 40);
    c.rect(0, 0, 40, 40, "#070a16").disc(20, 20, 14, tone(hue_ramp(base), .5, .35, .35));
    return c.image.enlarge(2);
  });
}
} // namespace UI_ART
