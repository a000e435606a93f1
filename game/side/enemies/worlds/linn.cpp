// Behind the falls.
#include "game/side/enemies/anatomy.hpp"

namespace {
// At 300 for 1.3 seconds a shot covers 390, a little more than the range of 340, so one fired from
// the limit can still arrive. Keep that margin when changing speed, lifetime or range.
const Volley FIRE_SALAMANDER_SHOTS{.range = 340,
  .reload = 2.6,
  .n = 2,
  .fan = .2,
  .speed = 300,
  .shot = {.lifetime = 1.3, .color = "#f0d020", .radius = 3.5, .effect = "burn"},
  .at = {12, -5},
  .mark = {0, -8},
  .snd = {"hiss", -10, 1.2}};

constexpr Anatomy FIRE_SALAMANDER = "pod color #1e1e22 belly #e8c020 glow #ffe020 w 36 h 22 len 13 tall 5 head maw "
                                    "eyes 2 back nodes seed 130";
constexpr Anatomy GREY_WAGTAIL = "glider color #7a8088 belly #f0e060 glow #ffffa0 wing_color #8a9098 w 36 h 28 len 6 "
                                 "tall 3 span 12 wings fin head snout tail whip dangle 0 seed 78";
constexpr Anatomy POOL_FROG = "leaper color #3a7a3a belly #d0e0a0 glow #ffd020 h 26 len 9 tall 5 leg stout back sail "
                              "seed 131";
constexpr Anatomy WATER_SHREW = "walker color #1e2028 belly #a8b0c0 glow #60e0ff h 20 len 10 tall 4 lift 2 head snout "
                                "eyes 4 tail whip seed 79";

// The draw function takes its anatomy as a template argument, so each description has to stay a
// constexpr constant. The volley is held by address and must live as long as this table.
const Rows<Kind> kinds{{"fire_salamander", &SPITTER, 5, {30, 12}, "#18161a",
                         {.volley = &FIRE_SALAMANDER_SHOTS, .draw = shown<FIRE_SALAMANDER>}},
  {"grey_wagtail", &FLYER, 2, {24, 10}, "#7a8490", {.swoops = true, .draw = shown<GREY_WAGTAIL>}},
  {"pool_frog", &HOPPER, 3, {24, 14}, "#5a9a3a", {.draw = shown<POOL_FROG>}},
  {"water_shrew", &CRAWLER, 4, {26, 12}, "#1a1a20", {.speed = 125, .draw = shown<WATER_SHREW>}}};
// Creatures are named by string here, so a rename in the table above has to be repeated.
const Rows<CreatureSet> set{
  {"linn", {{'E', "water_shrew"}, {'F', "grey_wagtail"}, {'G', "fire_salamander"}, {'H', "pool_frog"}}}};
} // namespace
