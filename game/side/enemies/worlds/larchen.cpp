// The larch woods in snow.
#include "game/side/enemies/anatomy.hpp"

namespace {
// Four snow creatures are described as text in Anatomy constants and drawn through shown<>, so
// there are no painters here. Their moves come from base kinds; the beetle alone adds a volley,
// two lobbed shots.
const Volley BARK_BEETLE_SHOTS{.range = 380,
  .reload = 2.4,
  .n = 2,
  .way =
    [](Creature &, Vec2 to, int k) {
      // The 900 repeats the shot's fall below, so change both together. Shot 0 is thrown 20 px/s
      // further left and shot 1 as much further right, which parts the pair by 40 px/s.
      return lob_speed(to, .7, 900) + Vec2{k ? 20 : -20, 0};
    },
  .shot = {.lifetime = 1.8, .color = "#e8a030", .radius = 4.5, .fall = 900},
  .at = {10, -6},
  .snd = {"hiss", -10, 1.5}};

// The literals join without a gap, so the space ending the first one keeps 4 and seed apart.
constexpr Anatomy BARK_BEETLE = "pod color #3a2418 belly #6a4a30 glow #ff9020 w 30 len 8 tall 10 back vents segs 4 "
                                "seed 33";
constexpr Anatomy GREAT_GREY_OWL = "glider color #6a6a70 belly #a8a8a8 glow #ffd040 wing_color #5a5a62 w 48 h 38 "
                                   "len 9 tall 6 span 19 head sucker tail fan mottle .5 seed 30";
constexpr Anatomy PINE_MARTEN = "walker color #7a3a20 belly #e0c8a0 glow #80ffb0 w 44 h 22 len 15 tall 4 legs 4 "
                                "leg stout eyes 3 back fronds tail whip mottle .2 seed 31";
constexpr Anatomy SNOWSHOE_HARE = "leaper color #aab6c8 belly #f4f4f8 glow #4080ff w 40 h 32 len 9 leg stout "
                                  "head stalks back plates mottle .15 seed 32";

const Rows<Kind> kinds{
  {"bark_beetle", &SPITTER, 5, {26, 16}, "#3a2618", {.volley = &BARK_BEETLE_SHOTS, .draw = shown<BARK_BEETLE>}},
  {"great_grey_owl", &FLYER, 4, {30, 18}, "#8a8a86", {.swoops = true, .draw = shown<GREAT_GREY_OWL>}},
  {"pine_marten", &CRAWLER, 5, {34, 14}, "#6a3a1e", {.speed = 110, .draw = shown<PINE_MARTEN>}},
  {"snowshoe_hare", &HOPPER, 3, {24, 18}, "#f4f4f0", {.draw = shown<SNOWSHOE_HARE>}}};
const Rows<CreatureSet> set{
  {"larchen", {{'E', "pine_marten"}, {'F', "great_grey_owl"}, {'G', "bark_beetle"}, {'H', "snowshoe_hare"}}}};
} // namespace
