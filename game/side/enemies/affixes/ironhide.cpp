// Only weaknesses land in full.
#include "game/side/enemies/affix.hpp"

namespace {
const Rows<Affix> here{{.key = "ironhide", .name = "Ironhide", .yields = [](Creature &, double factor) {
                          return factor > 1 ? factor : factor / 2;
                        }}};
} // namespace
