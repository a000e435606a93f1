// Its touch hurts more.
#include "game/side/enemies/affix.hpp"

namespace {
const Rows<Affix> here{{.key = "thorned", .name = "Thorned", .suits = hurts_by_touch, .thorns = 1}};
} // namespace
