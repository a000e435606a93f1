// Left alone, it heals.
#include "game/side/enemies/affix.hpp"

namespace {
constexpr double AFTER = 2, HEALS = .06, WANTED_HEALS = .03; // of its health, a second

void heal(Creature &c) {
  if (c.hp >= c.max_hp || c._unhurt <= AFTER) return;
  c.hp = min(c.hp + c.max_hp * (c._poster.empty() ? HEALS : WANTED_HEALS) * c.dt, c.max_hp);
  show_bar(c);
  if (every(c, .4)) PFX::sparkle(*c.parent(), c.anywhere() - Vec2{0, c.size.y / 4}, "#9ae07a", 2, 4);
}
const Rows<Affix> here{{.key = "regrowing", .name = "Regrowing", .step = heal}};
} // namespace
