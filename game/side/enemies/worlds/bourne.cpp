// The flint beetle wears the stone of its stream.
#include "game/side/enemies/anatomy.hpp"

namespace {
constexpr Anatomy BROWN_HARE = "leaper color #8a6a48 belly #d8c8a8 glow #e0f060 w 40 h 32 leg stout head stalks "
                               "back crest tail club mottle .4 hump 2 seed 41";
constexpr Anatomy FLINT_BEETLE = "walker color #1e1e26 belly #3a3a46 glow #c0d8ff w 38 h 22 tall 5 lift 3 "
                                 "head mandibles back shell shell_color #3a3c4a shell_plates 5 seed 43";
constexpr Anatomy SKYLARK = "glider color #8a7050 belly #c8b090 glow #ffe880 wing_color #a08868 w 34 h 28 len 5 "
                            "tall 3.5 span 12 wings fin head beak tail fan dangle 0 mottle .4 seed 42";

// Its shell is as hard as its stone: one plain shot in three only scratches it.
double glances(Creature &, const Impact &hit) { return !hit.charged && rnd.chance(.3) ? .5 : 1; }

const Rows<Kind> kinds{{"brown_hare", &HOPPER, 5, {28, 22}, "#9a7448", {.draw = shown<BROWN_HARE>}},
  {"flint_beetle", &CRAWLER, 6, {30, 14}, "#22242a", {.speed = 60, .draw = shown<FLINT_BEETLE>, .hit_factor = glances}},
  {"skylark", &FLYER, 2, {22, 10}, "#8a7458", {.swoops = true, .draw = shown<SKYLARK>}}};
const Rows<CreatureSet> set{
  {"bourne", {{'E', "flint_beetle"}, {'F', "skylark"}, {'G', "thistle"}, {'H', "brown_hare"}}}};
} // namespace
