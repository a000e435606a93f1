// Only from near by, or just hurt, it is to be seen.
#include "game/side/enemies/affix.hpp"

namespace {
constexpr double REACH = 150, SHOWS = 2, FAINT = .14;

void fade_out(Creature &c) {
  bool seen = c._unhurt < SHOWS || c.near(REACH);
  c.tint.a = float(toward(c.tint.a, seen ? 1 : FAINT, (seen ? 4 : 1.2) * c.dt));
}
const Rows<Affix> here{{.key = "shrouded", .name = "Shrouded", .step = fade_out}};
} // namespace
