/*
 * Finds how the people of a place build and what style their houses have, each from a table. Both
 * look-ups ask the world's sheet for the room's own word, can fall back on the theme, and end in a
 * default, so a word or theme that nobody listed still gets an answer. What a row of materials
 * leaves out keeps the default of Make.
 */
#include "game/side/props/make.hpp"
#include "game/services/worlds.hpp"

namespace {
const Rows<Make> here{
  {.key = "timber", .crust = MOSS},
  {.key = "snow", .crust = SNOW, .flag = REDPAINT, .tent = {REDPAINT, HAZARD}},
  {.key = "adobe", .rubble = SANDSTONE, .cairn = SANDSTONE, .tent = {PLASTER, CLOTH}},
  {.key = "reed", .crust = MOSS, .cairn = SANDSTONE},
  {.key = "swamp",
    .rubble = MUD,
    .crust = MOSS,
    .cairn = MUD,
    .suit = HAZARD,
    .flag = HAZARD,
    .locker = {HAZARD, METAL},
    .pipes = {REBAR, REDPAINT}},
  {.key = "mine", .rubble = SHALE, .cairn = SHALE, .suit = HAZARD, .locker = {HAZARD, METAL}, .pipes = {IRON, METAL}},
  {.key = "dig", .rubble = CHALK, .cairn = CHALK, .flag = PLASTER, .tent = {PLASTER, CLOTH}, .pipes = {IRON, METAL}},
  {.key = "forge",
    .frame = IRON,
    .rubble = BASALT,
    .cairn = BASALT,
    .console = IRON,
    .locker = {IRON, IRON},
    .pipes = {IRON, METAL}},
  {.key = "war",
    .frame = OLIVE,
    .wooden = false,
    .rubble = CONCRETE,
    .cairn = CONCRETE,
    .suit = OLIVE,
    .flag = OLIVE,
    .console = OLIVE,
    .tent = {OLIVE, OLIVE},
    .locker = {OLIVE, OLIVE},
    .pipes = {STEEL, OLIVE}},
  {.key = "scrap",
    .frame = REDPAINT,
    .wooden = false,
    .rubble = CONCRETE,
    .suit = STEEL,
    .flag = REDPAINT,
    .console = REDPAINT,
    .tent = {REDPAINT, BLANKET},
    .locker = {REDPAINT, STEEL},
    .pipes = {REBAR, REDPAINT}},
  {.key = "steel",
    .frame = STEEL,
    .wooden = false,
    .rubble = CONCRETE,
    .suit = STEEL,
    .console = STEEL,
    .locker = {TEAL, STEEL}},
};
} // namespace

const Make &make_for(const std::string &room_id, const std::string &theme) {
  const std::string *own = worlds::said(room_id, "make");
  const Make *m = row<Make>(own ? *own : "");
  // A word without a row counts as no word. The two fallback rows are dereferenced unchecked, so
  // "steel" and "timber" must stay in the table.
  return m ? *m : *row<Make>(among(theme, "station city radioactive") ? "steel" : "timber");
}

std::string_view colony_for(const std::string &room_id, const std::string &theme) {
  constexpr struct {
    const char *look, *themes;
  } LOOKS[] = {{"town", ""}, {"lava", "lava"}, {"ice", ""}, {"desert", ""}, {"garden", "toxic"},
    {"country", "garden jungle desert ancient ice"}}; // where no settlers came, people build as they always did
  const std::string *own = worlds::said(room_id, "colony");
  // The first row that matches wins, so the order of LOOKS counts. A theme need not share its
  // look's name: "garden" stands in the row of "country", and "toxic" in that of "garden".
  for (auto &l : LOOKS)
    if ((own && *own == l.look) || among(theme, l.themes)) return l.look;
  return "alien";
}
