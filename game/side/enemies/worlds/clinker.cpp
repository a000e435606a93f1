// The forge toad: a natterjack that has moved into the embers.
#include "game/side/enemies/anatomy.hpp"

namespace {
constexpr Anatomy FORGE_TOAD = "leaper color #3a3634 belly #6a5a50 glow #ff7020 w 42 h 32 len 11 tall 7.5 leg stout "
                               "back vents back plates mottle .5 hump 2 seed 143";

const Rows<Kind> kinds{{"forge_toad", &HOPPER, 7, {34, 22}, "#4a4440", {.draw = shown<FORGE_TOAD>}}};
const Rows<CreatureSet> set{
  {"clinker", {{'E', "bucket_crab"}, {'F', "smoke_bat"}, {'G', "fumarole"}, {'H', "forge_toad"}}}};
} // namespace
