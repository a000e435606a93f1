/*
 * Settles how the doors of a room look and paints them. look_for picks a family of material, by
 * the name asked for or else by the room's theme and id, tints it with the colour of the ground
 * and builds the ramps. A room step keeps the result in the level's door_look, and draw_hatch
 * paints a sliding door from such a look. lock_badge stands apart and makes a small padlock.
 */
#include "game/side/hatch_art.hpp"
#include "game/side/level.hpp"

namespace {
struct Family {
  const char *name;
  Color light, base, second;    // without an alpha the second is the base
  double lean, second_lean = 0; // how far they take on the ground's colour
};
constexpr Family FAMILIES[] = {
  {"steel", "#4ee08a", "#485066", "#00000000", .3},
  {"iron", "#78e06a", "#46383a", "#d8420c", .2},
  {"stone", "#58dcc0", "#8c8474", "#00000000", .6},
  {"wood", "#8ae070", "#6e4a2a", "#485066", .12},
  {"root", "#b4f060", "#5c3c22", "#2e7a2e", .25, .3},
  {"ice", "#7af0d8", "#3a80c8", "#00000000", .15},
  {"bone", "#60f0b0", "#b4a48e", "#9a4a6a", .2, .35},
};
// A theme that isn't listed gets steel. Each second name has to be in FAMILIES, as the result of
// the lookup is used without a check.
constexpr std::pair<const char *, const char *> BY_THEME[] = {{"lava", "iron"}, {"ruins", "stone"},
  {"ancient", "stone"}, {"desert", "stone"}, {"mine", "wood"}, {"town", "wood"}, {"jungle", "root"}, {"garden", "root"},
  {"toxic", "root"}, {"ice", "ice"}, {"alien", "bone"}};

const Family *family(std::string_view name) {
  for (const Family &f : FAMILIES)
    if (name == f.name) return &f;
  return nullptr;
}
} // namespace

DoorLook HATCH_ART::look_for(const RoomLook &room, const std::string &wanted) {
  const Family *f = family(wanted);
  bool living = begins(room.id, "anomaly_leviathan");
  // Without a known family asked for, later lines overrule earlier ones: theme first, then the
  // rooms known by the start of their id.
  if (!f) {
    f = &FAMILIES[0];
    for (auto &[theme, name] : BY_THEME)
      if (room.theme == theme) f = family(name);
    if (living) f = family("bone");
    if (begins(room.id, "anomaly_mining")) f = family("wood");
    if (begins(room.id, "mirefen_pump") || begins(room.id, "mirefen_gristle")) f = &FAMILIES[0];
  }
  // A copy, so that the variants below can change its colours.
  Family k = *f;
  DoorLook look{k.name, living ? "flesh" : room.style.kind, {}, {}, k.light, ""};
  if (look.family == "steel" && look.variant == "rusty") k.base = "#6e4428", k.lean = .15;
  if (look.family == "steel" && look.variant == "derelict") k.base = "#3c4252", k.lean = .2;
  if (look.family == "bone" && living) k.base = "#b06a6a", k.second = "#c45a6a", k.second_lean = .3;
  // Steel with a lean of .3 takes three tenths of its colour from the ground.
  Color base = mix(k.base, room.ground, k.lean);
  if (look.family == "stone") base = lighten(base, .08);
  // A clear second colour falls back on the base, already tinted.
  Color second = k.second.a > 0 ? mix(k.second, room.ground, k.second_lean) : base;
  look.m = material_ramp(base);
  look.m2 = material_ramp(second);
  // Holds the finished colours too, so rooms of one family on different ground don't share a key.
  look.key = format("%s|%s|%s|%s", {look.family, look.variant, to_hex(base), to_hex(second)});
  return look;
}

void HATCH_ART::draw_hatch(
  Draw &d, int tiles_high, const DoorLook &look, Color light, double open, double t, Mark mark) {
  // The leaf hangs from the top and draws upwards. With h at 96 it is 88 long when shut and 44 at
  // half open.
  double h = TILE * tiles_high, top = -h / 2, shown = std::round((h - 8) * (1 - open));
  d.rect({-16, top, 32, h}, "#0b0d14");
  d.rect({-12, top + 4, 24, shown}, look.m[3]).rect({-12, top + 4, 2, shown}, look.m[4]);
  // The blinking strip sits at the foot of the leaf and goes once too little of it is left.
  if (shown > 12) d.rect({-3, top + shown - 8, 6, 3}, lighten(light, .15 + .15 * std::sin(9 * t)));
  if (mark == BARRED && open < .02)
    for (double y : {-h / 4, h / 4}) d.rect({-18, y, 36, 5}, look.m[5]);
  // Posts, lintel and sill come last, to cover the ends of leaf and bars.
  for (int s : {-1, 1}) d.rect({s < 0 ? -19 : 14, top, 5, h}, look.m[2]);
  d.rect({-20, top - 6, 40, 10}, look.m[3])
    .rect({-20, top + h - 4, 40, 10}, look.m[2])
    .rect({-6, top - 3, 12, 3}, light);
}

Image HATCH_ART::lock_badge(Color c) {
  return Canvas(13, 15)
    .rect(3, 1, 7, 7, "#c8ccd8")
    .rect(5, 3, 3, 4, Rgba{})
    .rect(1, 6, 11, 8, "#e4e6ee")
    .rect(5, 8, 3, 4, c);
}

namespace {
const Rows<RoomStep> here{
  {"door_look", -1, [](Level &l) { l.door_look = HATCH_ART::look_for(l.look, l.meta("doors")); }}};
}
