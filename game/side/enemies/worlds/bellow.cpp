
/*
 * Describes a single crawling beast as a text of body traits, gives it a row of its own, and puts
 * it in a set beside three others.
 */
#include "game/side/enemies/anatomy.hpp"

namespace {
constexpr Anatomy SEAL_PUP = "walker color #8a8e96 belly #e8e8e0 glow #202030 w 40 len 13 lift 1 legs 2 leg stout "
                             "head sucker eyes 3 back plates tail fan hump 2 taper .25 seed 55";

const Rows<Kind> kinds{{"seal_pup", &CRAWLER, 7, {32, 16}, "#e8e6e0", {.speed = 55, .draw = shown<SEAL_PUP>}}};
const Rows<CreatureSet> set{{"bellow", {{'E', "seal_pup"}, {'F', "bonxie"}, {'G', "fulmar"}, {'H', "sea_slater"}}}};
} // namespace
