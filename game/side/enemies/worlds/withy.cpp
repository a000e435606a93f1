
/*
 * Registers the grass snake, a crawler drawn from its anatomy string, and the withy set that ties
 * four map letters to creature names.
 */
#include "game/side/enemies/anatomy.hpp"

namespace {
constexpr Anatomy GRASS_SNAKE = "serpent color #5a6a30 belly #d8d070 glow #f0e040 w 50 h 24 tall 4.5 legs 10 "
                                "head snout pattern bands seed 122";

const Rows<Kind> kinds{{"grass_snake", &CRAWLER, 5, {36, 10}, "#4a5a2a", {.speed = 80, .draw = shown<GRASS_SNAKE>}}};
const Rows<CreatureSet> set{
  {"withy", {{'E', "grass_snake"}, {'F', "dipper"}, {'G', "bog_frog"}, {'H', "stick_stalker"}}}};
} // namespace
