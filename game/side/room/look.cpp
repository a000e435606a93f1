/*
 * Turns a room's id, its file and the lines that the worlds data holds for it into the values
 * painters use: planet, kind of place, colours and a terrain style. The `RoomLook` constructor
 * drives it, and its order matters: the planet must stand before any colour is looked up, the
 * place before the sky is chosen, and the ground before the platform and `style_for`. Nearly every
 * choice is a chain of fallbacks in which the first answer wins.
 */
#include "game/side/room/look.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/services/worlds.hpp"

namespace {
using Words = std::vector<std::string_view>;
bool one_of(std::string_view word, const Words &list) {
  return std::find(list.begin(), list.end(), word) != list.end();
}
// Without an underscore `find` gives npos and the whole id comes back; "ashgrave_range" gives
// "ashgrave".
std::string first_word(const std::string &id) { return id.substr(0, id.find('_')); }

constexpr std::pair<const char *, const char *> THEME_WORLDS[] = {{"lava", "cinder"}, {"ice", "myr"},
  {"toxic", "mirefen"}, {"radioactive", "ashgrave"}, {"alien", "ossuary"}, {"station", "station"},
  {"desert", "dustmere"}, {"town", "haven"}, {"city", "vantage"}, {"garden", "glasir"}, {"ancient", "ommu"},
  {"mine", "underhew"}};

const Words CAVE_WORDS{"cave", "cavern", "vault", "cell", "shaft", "tunnel", "crypt"};

// Terrain.
const Words GLOWING{"lava", "radioactive", "toxic", "derelict", "alien", "station", "city", "garden", "mine"};
// Whole ids, compared exactly, unlike the word lists beside them that are looked for inside an id.
const Words WASTE_ROOMS{"ashgrave_range", "ashgrave_mess", "ashgrave_bunkers"};
const Words BUILT_WORDS{"town", "camp", "crash", "wreck", "keepstore", "pump", "_still", "court", "mining", "dial",
  "temple", "works", "outpost", "dock", "mill", "village", "station", "boss"};

// The six turf shades run from dark to light. `sward` hands out pointers into this table.
const Sward SWARDS[] = {
  {"dusk", "#4a3020", .5, "dirt", "#e05a40", {"#1a1408", "#2e2a10", "#4a4418", "#6a6224", "#8e8030", "#c0a848"}},
  {"drizzle", "#4a4e4c", .5, "strata", "#e8e8f0", {"#0e1410", "#1a261e", "#2a3c2e", "#3e5442", "#566e58", "#82a082"}},
  {"fen", "#46301e", .55, "peat", "", {"#1a1a0e", "#2e2e16", "#4a4a22", "#6a6a30", "#8e8a44", "#b8b070"}},
  {"coast", "#5c6064", .6, "strata", "#f0a0c0", {"#141a16", "#24302a", "#3a4a3e", "#56685a", "#7a8c7a", "#a8b8a8"}},
  {"chalk", "#d8d6cc", .88, "chalk", "#a080e0", {"#16240e", "#244016", "#38601e", "#508228", "#74a438", "#b0d068"}},
  {"rim", "#9a948a", .6, "strata", "#f8e060", {"#122010", "#20361a", "#325024", "#466e2e", "#64903c", "#98bc58"}},
  {"fey", "#2a2236", .55, "dirt", "#c8e0ff", {"#0c1216", "#16262c", "#223e40", "#325c56", "#4a8070", "#84bca0"}},
  {"burnt", "#2a1e18", .6, "peat", "#ff8a30", {"#0e0a0a", "#1c1414", "#2e201e", "#463028", "#664430", "#9a6a40"}},
  {"tor", "#6a6c70", .6, "granite", "#f4f8ff", {"#141812", "#242e1e", "#384630", "#52604a", "#76846a", "#aab6a0"}},
  {"stubble", "#7a5e3c", .55, "strata", "#d83020", {"#2a1e0c", "#4a3616", "#6e5424", "#987634", "#c09c4a", "#e8cc7a"}},
  {"brake", "#2e2620", .5, "dirt", "#f0f0ff", {"#10101a", "#1c2030", "#2a3642", "#405256", "#5e7a6c", "#98b49c"}},
};

struct Lean { // the ground of a kind leans toward a colour of its own
  const char *kind;
  Color to;
  double by;
};
constexpr Lean BASES[] = {{"temple", "#535a4c", .6}, {"jungle", "#4c3220", .5}, {"garden", "#4a3424", .55},
  {"silt", "#6a4a2c", .45}, {"mudbrick", "#a87a4c", .5}, {"mine", "#30323e", .4}, {"clot", "#4a1218", .5},
  {"cerebral", "#a8889a", .5}, {"enamel", "#c8bc9c", .5}, {"scalp", "#9a7058", .5}, {"brow", "#6a6458", .5}};

// `planet` is here the first word of the id, not the result of `planet_of`, so words like "temple"
// or "jungle" can turn up as planets. A theme that no branch knows ends as "jungle".
std::string kind_for(const std::string &id, const std::string &theme, const std::string &planet) {
  static const Words OWN{"lava", "ice", "desert", "toxic", "radioactive", "alien", "town", "city", "garden", "mine"};
  if (theme == "ruins") {
    if (planet == "verdant" || planet == "temple" || planet == "jungle") return "temple";
    return planet == "dustmere" ? "sandstone" : "aqueduct";
  }
  if (theme == "station")
    return planet == "rustfang" ? "rusty" : planet == "halcyon" || planet == "derelict" ? "derelict" : "station";
  if (theme == "ancient")
    return planet == "ommu" && (holds(id, "zeduzi") || holds(id, "temple") || holds(id, "granary")) ? "mudbrick"
                                                                                                    : "silt";
  if (one_of(theme, OWN)) return theme;
  return theme == "jungle" && planet == "temple" ? "temple" : "jungle";
}

// Only ground that is green enough grows grass in a town.
bool is_green(Color c) {
  double most = max(c.r, max(c.g, c.b)), range = most - min(c.r, min(c.g, c.b));
  // Black leaves before the division by `most`, and grey, whose range is 0, before the hue is
  // divided by `range`.
  if (most <= 0 || range / most <= .25) return false;
  // The hue counts in sixths of the colour circle. For #4a5a3a green leads with 90 and the range
  // is 32, so it is (58 - 74) / 32 + 2 = 1.5, and a sixth of that is .25: green.
  double hue = most == c.r ? (c.g - c.b) / range : most == c.g ? (c.b - c.r) / range + 2 : (c.r - c.g) / range + 4;
  hue = mod(hue / 6, 1.);
  return hue > .15 && hue < .45;
}
} // namespace

// A world found for the id wins over the theme; the table counts only when there is none, and
// "verdant" when that fails too.
std::string planet_of(const std::string &room_id, const std::string &theme) {
  std::string world = worlds::of(room_id);
  for (auto [known, of_theme] : THEME_WORLDS)
    if (world.empty() && theme == known) return of_theme;
  return world.empty() ? "verdant" : world;
}

// The room's own setting comes first, then the "place" line of the worlds data, then a cave word
// in the id, and last the theme. An unknown word in either of the first two just falls through to
// the next.
Place place_of(const std::string &room_id, const std::string &theme, const std::string &inside) {
  constexpr std::pair<const char *, Place> SAID[] = {
    {"cave", Place::CAVE}, {"home", Place::HALL}, {"hall", Place::HALL}, {"works", Place::WORKS}, {"out", Place::OUT}};
  const std::string *known = worlds::said(room_id, "place");
  for (auto [word, place] : SAID)
    if (inside == word) return place;
  for (auto [word, place] : SAID)
    if (known && *known == word) return place;
  for (auto word : CAVE_WORDS)
    if (holds(room_id, word)) return Place::CAVE;
  return theme == "ruins" ? Place::HALL : Place::OUT;
}

// Null for an unknown key, and for the empty one that `style_for` passes when a room has no sward.
const Sward *sward(std::string_view key) {
  for (const Sward &s : SWARDS)
    if (key == s.key) return &s;
  return nullptr;
}

// The steps build on each other: the kind is settled first, then the base colour, where a later
// rule replaces an earlier one, then the flags, and last the ramp and key made from the results.
TerrainStyle style_for(
  const std::string &id, const std::string &theme, Color ground, const std::string &tiles, bool hall, bool cave) {
  auto said = [&](const char *key) {
    const std::string *line = worlds::said(id, key);
    return line ? *line : "";
  };
  TerrainStyle s;
  s.hall = hall;
  // `planet` and `kind` are references into `s`, so changing `kind` further down changes the style
  // itself.
  const std::string &planet = s.planet = first_word(id);
  std::string &kind = s.kind = tiles.empty() ? kind_for(id, theme, planet) : tiles;
  bool soft = kind == "garden" || kind == "jungle"; // earth that things grow in

  Color base = ground;
  s.grassy = soft || kind == "temple" || kind == "travertine";
  for (const Lean &b : BASES)
    if (kind == b.kind) base = mix(ground, b.to, b.by);
  // A green ground in a town is taken for its grass: the soil below becomes brown.
  if (kind == "town" && is_green(ground)) {
    base = "#7a6a58";
    s.grassy = true;
  }
  // Both kinds end as desert here, before `sandy` and `glow` are read from the kind, so former
  // lava doesn't glow.
  if (planet == "lightkeep" && (kind == "lava" || kind == "desert")) {
    kind = "desert";
    base = mix(ground, "#4a4a56", .4);
  }
  bool sandy = kind == "desert" || kind == "sandstone";
  bool springs = !said("springs").empty();
  s.waste = kind == "radioactive" && one_of(id, WASTE_ROOMS);
  // The first word of the line is the crust; it is kept only if the line also suits this kind.
  if (std::string crust = said("crust"); among(kind, crust)) s.crust = crust.substr(0, crust.find(' '));
  if (springs && kind == "travertine") s.grassy = false;
  if (soft) s.fungal = !said("fungal").empty(), s.heath = said("heath"), s.sward = said("sward");
  // Mixes from `ground` again, not from `base`, so the sward's colour replaces the lean of the
  // kind instead of adding to it.
  if (const Sward *w = sward(s.sward)) base = mix(ground, w->base, w->amount);

  std::string natural = said("wild"); // "yes", or what else counts as natural ground there
  s.wild = natural == "yes";
  // Without a plain "yes" the ground must be of a natural kind, the theme not a built one, and the
  // id free of every word in `BUILT_WORDS`.
  if (!s.wild && (soft || sandy || kind == "silt" || among(kind, natural)) &&
    !one_of(theme, {"ruins", "city", "station", "town"}))
    s.wild = std::none_of(BUILT_WORDS.begin(), BUILT_WORDS.end(), [&](auto word) { return holds(id, word); });
  s.dressed = planet == "calder" && kind == "travertine";
  if (s.dressed) base = mix(ground, "#e0dcd2", .8);
  if (s.dressed || hall) s.grassy = s.wild = false;
  // Set only for soft earth that would still be grassy, so halls, fungal ground and caves of other
  // rock keep it false.
  if (cave && s.grassy && soft && !s.fungal) {
    s.cave = true;
    s.grassy = false;
  }
  std::string borrowed = said("borrows");
  if (s.sward.empty() && !s.fungal && s.heath.empty()) s.turf = borrowed;
  if (!springs && !hall && !s.dressed)
    s.vines = kind == "temple" ? .6 : kind == "jungle" ? .3 : kind == "garden" ? .35 : kind == "travertine" ? .25 : 0;
  s.glow = one_of(kind, GLOWING);
  if (kind == "alien" || kind == "mine" || s.sward == "chalk") s.size = 512;
  s.r = material_ramp(base);

  // Must come after the last change of `kind` and `base`. The planet joins only in some cases
  // below, so rooms of different planets can share a key.
  s.key = kind + "|" + hex(base).substr(0, 6);
  if (s.waste) s.key += "|waste";
  if (!s.crust.empty() || kind == "garden" || (kind == "alien" && planet == "marrowfall")) s.key += "|" + planet;
  if (s.fungal) s.key += "|fungal";
  if (!s.heath.empty()) s.key += "|heath" + planet;
  if (s.wild) s.key += "|wild";
  if (hall) s.key += "|hall";
  if (!s.sward.empty()) s.key += "|" + s.sward;
  if (!borrowed.empty()) s.key += "|t" + borrowed;
  if (s.dressed) s.key += "|dressed";
  if (s.cave) s.key += "|cave";
  return s;
}

RoomLook::RoomLook(const RoomFile &room, const Value &location) {
  id = room.id;
  world = first_word(id);
  theme = room.text("theme", "jungle");
  planet = planet_of(id, theme);
  inside = trim(room.text("inside"));
  place = place_of(id, room.text("theme"), inside);
  home = inside == "home";
  has_windows = !room.list("window").empty();
  boss = room.has("boss");
  people = room.has("shop") || room.has("talk");
  // `style` is still empty here, so these lookups can't reach the lines of the room's ground kind.
  Ramp rock = colors("rock"), heaven = colors("sky"), usual = colors("room");
  // The file's own colour, else the first "room" colour, else the third of the rock, else the
  // location's accent.
  ground = room.color("ground",
    usual.size()        ? Color(usual[0])
      : rock.size() > 2 ? Color(rock[2])
                        : location("accent", Color("#4a5a3a")));
  platform = lighten(ground, .35);
  Color dark = "#1b2838"; // of caves and halls, toward what shines in their rock
  if (Ramp glow = colors("glow"); heaven.size() && glow.size() > 2) {
    dark = mix(dark, glow[2], .7);
    // Scales the brightest channel to .23 and keeps the hue: (.1, .46, .2) gets k = .5 and becomes
    // (.05, .23, .1).
    double k = .23 / max(dark.r, max(dark.g, dark.b));
    dark = {dark.r * k, dark.g * k, dark.b * k};
  }
  sky = room.color("sky",
    usual.size() > 1                             ? Color(usual[1])
      : heaven.size() > 1 && place == Place::OUT ? Color(heaven[1])
                                                 : dark);
  bool hall = inside == "hall" || inside == "works" || home;
  style = style_for(id, theme, ground, room.text("tiles"), hall, inside == "cave");
  seed = hash(id);
}

// A line that exists but is empty still counts as an answer and ends the search.
std::string RoomLook::word(std::string_view key, std::string_view otherwise) const {
  if (auto *line = worlds::said(id, key)) return *line;
  for (const std::string &name : {planet, "ground " + style.kind})
    if (auto *line = worlds::line(name, key)) return *line;
  return std::string(otherwise);
}
// May hold any number of colours, none included, so callers check the size before they index.
Ramp RoomLook::colors(std::string_view key) const {
  Ramp all;
  for (const std::string &c : split(word(key), " "))
    if (!c.empty()) all.colors.push_back(to8(::color("#" + c)));
  return all;
}
Color RoomLook::color(std::string_view key, Color otherwise) const {
  Ramp all = colors(key);
  return all.size() ? Color(all[0]) : otherwise;
}

// A new word for "inside" also needs a row in `SAID`, or `place_of` passes over it.
const static Rows<RoomSetting> settings{
  {"theme",
    "jungle/ruins/station/lava/ice/desert/toxic/radioactive/alien/town/city/garden/mine/ancient: what it is like"},
  {"tiles", "$ground: what its rock is made of, if not what goes with the theme"},
  {"ground", "#: the colour of its rock"}, {"sky", "#: the colour of its sky, or of its far wall"},
  {"inside", "home/hall/works/cave/out: what kind of place it is, if its id doesn't tell"}};
