// How the Sunmaw and what grows in its well are painted.
#pragma once
#include "game/fx/solid.hpp"

namespace garden {
constexpr Color SUN = "#fff4c0", GOLD = "#ffd35a", SAP = "#b6ff5a", GLOW = "#5affd8", PETAL = "#ff7a9a";
enum Hour { DAY, NIGHT, BLOOM };
constexpr double LEAF[] = {330, 290, 250}; // how long leaves are

Canvas head(const int *k);    // the hour; how open, 0 to 5
Canvas heart(const int *k);   // the hour; how open; whether it swells
Canvas leaf(const int *k);    // which length; whether it's night. Its root is on the left
Canvas roots(const int *k);   // as wide as the well's floor; its ground is 30 px above the lower edge
Canvas bud(const int *k);     // of the lash: whether it's night; how it glows, 0 to 2
Canvas fruit(const int *k);   // how ripe, 0 to 3
Canvas bramble(const int *k); // how tall, 1 to 4; whether it withers
} // namespace garden
