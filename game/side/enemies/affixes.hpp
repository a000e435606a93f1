// Traits by which a champion, a wanted beast or a crowned boss fights differently.
#pragma once
#include "engine/core/core.hpp"

struct Trait {
  const char *key, *name;
};
// The key is what code compares, the name what is shown. One does not follow from the other:
// "commanding" shows as "Packleader".
constexpr Trait AFFIXES[] = {{"ironhide", "Ironhide"}, {"volatile", "Volatile"}, {"regrowing", "Regrowing"},
  {"thorned", "Thorned"}, {"warded", "Warded"}, {"frenzied", "Frenzied"}, {"splitting", "Splitting"},
  {"commanding", "Packleader"}, {"grasping", "Grasping"}, {"blinking", "Blinking"}, {"molten", "Molten"},
  {"bloodthirsty", "Bloodthirsty"}, {"stormcaller", "Stormcalling"}, {"shrouded", "Shrouded"}, {"mirrored", "Mirrored"},
  {"vengeful", "Vengeful"}};
constexpr int AFFIX_WARD_MAX = 3;
// Looks for the exact key; an unknown one gives back `otherwise`, so a caller can choose what to
// show instead.
inline std::string affix_name(std::string_view key, std::string_view otherwise = "") {
  for (const Trait &t : AFFIXES)
    if (t.key == key) return t.name;
  return std::string(otherwise);
}
