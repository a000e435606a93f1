
/*
 * Defines three creature kinds purely as data and groups kinds into a set. Each Anatomy text is
 * drawn through shown in the kinds table, and the set refers to kinds by name, so a renamed kind
 * must be renamed in both. Each letter in the set stands for one kind.
 */
#include "game/side/enemies/anatomy.hpp"

namespace {
constexpr Anatomy MOUNTAIN_HARE = "leaper color #b4bece belly #ffffff glow #202028 w 40 h 32 len 9 leg stout "
                                  "head horn back crest tail club seed 34";
constexpr Anatomy PTARMIGAN = "walker color #b8c2d0 belly #c8ccd8 glow #ff4060 w 34 len 9 legs 2 leg stout head beak "
                              "back quills seed 35";
constexpr Anatomy RIME_BUNTING = "glider color #a0aec4 belly #ffffff glow #60a0ff wing_color #a8b8cc w 34 h 28 len 5 "
                                 "tall 3.5 span 11 wings fin head beak eyes 1 dangle 0 seed 36";

const Rows<Kind> kinds{{"mountain_hare", &HOPPER, 4, {26, 20}, "#f0f0f4", {.draw = shown<MOUNTAIN_HARE>}},
  {"ptarmigan", &CRAWLER, 6, {26, 20}, "#f0f0ec", {.speed = 70, .draw = shown<PTARMIGAN>}},
  {"rime_bunting", &FLYER, 2, {18, 10}, "#e8ecf0", {.draw = shown<RIME_BUNTING>}}};
const Rows<CreatureSet> set{
  {"graupel", {{'E', "ptarmigan"}, {'F', "rime_bunting"}, {'G', "thunderhead"}, {'H', "mountain_hare"}}}};
} // namespace
