// Its touch hurts more.
#include "game/side/enemies/affix.hpp"

namespace {
const Rows<Affix> here{{.key = "thorned", .name = "Thorned", .made = [](Creature &c) { c.contact_damage++; }}};
} // namespace
