
/*
 * Adds one crawler, drawn from a text anatomy, and ties the letters E to H to the four creatures
 * of the leat.
 */
#include "game/side/enemies/anatomy.hpp"

namespace {
constexpr Anatomy DYKE_RAT = "walker color #5a4a38 belly #a08868 glow #ff6030 w 40 h 22 len 13 tall 4.5 lift 3 "
                             "head sucker eyes 3 back plates tail whip segs 5 seed 77";

const Rows<Kind> kinds{{"dyke_rat", &CRAWLER, 4, {30, 14}, "#5a4a3a", {.speed = 95, .draw = shown<DYKE_RAT>}}};
const Rows<CreatureSet> set{{"leat", {{'E', "dyke_rat"}, {'F', "dipper"}, {'G', "spittlebug"}, {'H', "mud_blenny"}}}};
} // namespace
