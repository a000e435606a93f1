
/*
 * Stocks one world with creatures. The anatomies are texts that shown<> turns into draw functions,
 * kinds joins each to a base behaviour and its numbers, and set gives letters to creature names.
 * The link is by name alone, so a kind renamed in one table must be renamed in the other.
 */
#include "game/side/enemies/anatomy.hpp"

namespace {
constexpr Anatomy BROOD_WEEVIL = "walker color #1a1a22 belly #3a3440 glow #e0a030 w 40 h 26 len 12 head snout "
                                 "back shell shell_color #3a3428 shell_plates 3 seed 29";
constexpr Anatomy FIELD_MOUSE = "leaper color #a07a48 belly #e0c898 glow #ff9040 w 36 h 28 len 8 tall 6 leg stout "
                                "head snout back nodes tail whip mottle .3 seed 27";
constexpr Anatomy GRAIN_MOTH = "glider color #9a8a68 belly #d0c0a0 glow #fff8c0 wing_color #b8a880 w 38 len 5 "
                               "tall 3.5 span 12 wings twin head stalks dangle 3 seed 28";

const Rows<Kind> kinds{{"brood_weevil", &CRAWLER, 8, {34, 16}, "#2a1e18", {.speed = 60, .draw = shown<BROOD_WEEVIL>}},
  {"field_mouse", &HOPPER, 3, {22, 14}, "#a8743a", {.draw = shown<FIELD_MOUSE>}},
  {"grain_moth", &FLYER, 2, {22, 14}, "#c8a870", {.draw = shown<GRAIN_MOTH>}}};
const Rows<CreatureSet> set{
  {"ushar", {{'E', "brood_weevil"}, {'F', "grain_moth"}, {'G', "needle_cactus"}, {'H', "field_mouse"}}}};
} // namespace
