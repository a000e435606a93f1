// What drifts round places: air, steam, ice, embers, sparks, wreckage.
#include "game/fx/particles.hpp"
#include "game/services/data_keys.hpp"
#include "game/space/places/location.hpp"

namespace {
const std::vector<Color> SPARKS{{}, "#ffe8a0", {"#ff9a3a", .5}};

// It moves with the place, and is in full flow when one arrives.
void drift(Location &to, Emit row, Vec2 at = {}) {
  // All effects here come through this function, so this one test switches them all off.
  if (!PFX::enabled()) return;
  row.local = true;
  // Overrides whatever the row says. A whole lifetime has to have passed before as many motes fade
  // as are born: 14 seconds for the chunks of a wreck.
  row.preprocess = row.lifetime;
  PFX::emitter(to, at, std::move(row));
}
// The point decides the manner, too. At zero, sparks fly to all sides from the middle; elsewhere
// they leave outwards in a cone of 25 degrees. Zero has to be tested before unit(), as it has no
// direction.
void sparks(Location &to, int amount, double in, Range speed, std::vector<Color> colors = SPARKS, Vec2 at = {}) {
  drift(to,
    {.tex = "spark",
      .amount = amount,
      .lifetime = .4,
      .radius = in,
      .dir = at == Vec2{} ? Vec2{0, -1} : unit(at),
      .spread = at == Vec2{} ? 180. : 25.,
      .speed = speed,
      .align = true,
      .colors = std::move(colors),
      .add = true,
      .z = 2},
    at);
}
// Cuts off the fraction, then keeps to the limits. For haze, a third of the radius within 16 to
// 90: radius 60 gives 20 motes, 30 gives 16 rather than 10, and 300 gives 90 rather than 100.
int share(double of, int least, int most) { return clamp(int(of), least, most); }

// --- Worlds

void add_haze(Location &to, const Value &) {
  // The ring lies three pixels outside the edge, and the motes mostly go round with it, so the
  // haze hugs the world instead of leaving it.
  drift(to,
    {.amount = share(to.radius / 3, 16, 90),
      .lifetime = 6,
      .radius = to.radius + 3,
      .ring = true,
      .speed = {0, 3},
      .orbit = {2, 4},
      .colors = PFX::fade_in_out(lighten(to.color(), .5), .45),
      .z = 1});
}

void add_steam(Location &to, const Value &) {
  Color c = to.info("steam_color", Color("#f4f8f8"));
  // Wide, slow puffs make the body of the steam. They start a little inside the edge and at no
  // alpha, so that they seem to come off the ground and don't pop up in the open.
  drift(to,
    {.tex = "smoke",
      .amount = share(.6 * to.radius, 24, 100),
      .lifetime = 5,
      .radius = .94 * to.radius,
      .ring = true,
      .speed = {1, 3},
      .radial = {3, 8},
      .tangent = {-2, 2},
      .grow = {1.4, 3.2},
      .colors = {fade(c, 0), fade(c, .2), fade(c, .12), fade(c, 0)},
      .z = 1});
  // Small specks over the puffs, quicker outwards and brighter, which give the steam a grain.
  // Their number has limits of its own, 20 to 90.
  drift(to,
    {.tex = "px2",
      .amount = share(.6 * to.radius, 20, 90),
      .lifetime = 3.5,
      .radius = .98 * to.radius,
      .ring = true,
      .speed = {1, 3},
      .radial = {6, 14},
      .tangent = {-5, 5},
      .colors = {fade(c, 0), fade(lighten(c, .3), .55), fade(c, 0)},
      .z = 1});
}

void add_spores(Location &to, const Value &) {
  Color c = lighten(to.accent(), .2);
  // The spores proper: their number follows the radius, 80 at 100, and they add light. On the way
  // they shift towards violet before they fade.
  drift(to,
    {.tex = "px2",
      .amount = share(.8 * to.radius, 40, 160),
      .lifetime = 8,
      .radius = .96 * to.radius,
      .ring = true,
      .speed = {1, 5},
      .radial = {3, 10},
      .tangent = {-4, 4},
      .scale = {1, 2},
      .colors = {fade(c, 0), fade(c, .7), fade(mix(c, "#e8c0ff", .5), .45), fade(c, 0)},
      .add = true,
      .z = 1});
  // A faint veil under them, of ten puffs whatever the size of the world.
  drift(to,
    {.tex = "smoke",
      .amount = 10,
      .lifetime = 7,
      .radius = .94 * to.radius,
      .ring = true,
      .speed = {1, 3},
      .radial = {4, 9},
      .grow = {1, 3},
      .colors = {fade(c, 0), fade(c, .16), fade(c, 0)},
      .z = 1});
}

void add_shed_ice(Location &to, const Value &) {
  // Few and slow, in fixed number: pieces, not a cloud. Each begins at its own angle and tumbles
  // either way, so that the same texture doesn't show as such.
  drift(to,
    {.tex = "chunk",
      .amount = 14,
      .lifetime = 9,
      .radius = .95 * to.radius,
      .ring = true,
      .speed = {0, 2},
      .radial = {5, 12},
      .spin = {-60, 60},
      .angle = {0, 360},
      .colors = {{"#dff4ff", 0}, "#bfe6ff", "#8ac8f0", {"#5a98c8", 0}},
      .z = 1});
  drift(to,
    {.tex = "px2",
      .amount = 20,
      .lifetime = 6,
      .radius = .97 * to.radius,
      .ring = true,
      .speed = {0, 2},
      .radial = {3, 9},
      .colors = {{"#ffffff", 0}, {"#e8f8ff", .8}, {"#a8d8f8", 0}},
      .z = 1});
}

void add_plume(Location &to, const Value &) { // a geyser at the pole
  // The vent sits .3 radians off the top, and the jet leans .35 further, so it leaves the ground
  // at a slant. Both emitters below share the vent and the direction and have to stay together.
  Vec2 pole = Vec2{0, -1}.turned(.3), lean = pole.turned(.35);
  drift(to,
    {.tex = "smoke",
      .amount = 70,
      .lifetime = 7,
      .radius = .06 * to.radius,
      .dir = lean,
      .spread = 7,
      .speed = {8, 18},
      .colors = {{"#ffffff", .3}, {"#f4f8ff", .3}, {"#dfe8f0", .16}, {"#c8d4e0", 0}},
      .z = 1},
    pole * (.96 * to.radius));
  // Drops at about twice the speed of the vapour, in a wider cone and one layer further forward,
  // so that they show against it.
  drift(to,
    {.tex = "px2",
      .amount = 14,
      .lifetime = 4,
      .radius = .06 * to.radius,
      .dir = lean,
      .spread = 12,
      .speed = {16, 34},
      .colors = {"#ffffff", {"#e8f4ff", .8}, {"#b8d8f0", 0}},
      .z = 2},
    pole * (.96 * to.radius));
}

void add_bores(Location &to, const Value &) {
  // Three fixed bearings in radians, spaced unevenly. Dust and sparks both start at .97 of the
  // radius, just within the edge.
  for (double a : {-2.2, -.3, 1.6}) {
    Vec2 at = polar(a, .97 * to.radius);
    drift(to,
      {.tex = "px2",
        .amount = 18,
        .lifetime = 2.2,
        .radius = 2,
        .dir = polar(a),
        .spread = 10,
        .speed = {18, 45},
        .colors = {"#e8d0a0", "#a08a6a", {"#6a5a48", .6}, {"#4a4038", 0}},
        .z = 1},
      at);
    // Passing the point makes these sparks fly outwards with the dust; without it they would burst
    // from the middle of the world.
    sparks(to, 3, 1, {40, 90}, SPARKS, at);
  }
}

void add_embers(Location &to, const Value &burns) {
  // Any one of three reasons will do: the value itself, the volcanic look, or this one id. So
  // saying no doesn't put out a volcanic world. The look is compared in lower case, the id as it
  // stands.
  if (!burns(false) && lower(to.info("look", "")) != "volcanic" && to.id() != "cinder") return;
  drift(to,
    {.tex = "ember",
      .amount = 30,
      .lifetime = 2.5,
      .radius = .9 * to.radius,
      .ring = true,
      .speed = {10, 30},
      .radial = {10, 25},
      .colors = {"#fff0a0", "#ffb040", "#e05a10", {"#5a2010", .5}, {"#2a1008", 0}},
      .z = 1});
}

// --- Stations, wrecks, rifts

void add_station_air(Location &to, const Value &look) {
  // The look picks one branch. One that isn't named below, or none at all, gets the exhaust and
  // welding of the last; a dish gets nothing.
  std::string is = lower(look(""));
  double r = to.radius;
  // Shared by the looks whose motes go to all sides. The layer decides the blending, too: on layer
  // 2 they add light, on 1 they don't.
  auto motes = [&](int amount, double life, double in, Range speed, std::vector<Color> colors, int z) {
    return Emit{.amount = amount,
      .lifetime = life,
      .radius = in,
      .spread = 180,
      .speed = speed,
      .colors = std::move(colors),
      .add = z == 2,
      .z = z};
  };
  if (is == "fungal") {
    drift(to, motes(40, 6, .5 * r, {4, 12}, PFX::fade_in_out(lighten(to.accent(), .3), .6), 1));
  } else if (is == "razer") {
    drift(to, motes(14, 3, .15 * r, {6, 16}, PFX::fade_in_out(lighten(to.accent(), .3), .8), 2));
  } else if (is == "leviathan") { // it feeds
    // The motes start in a box 1.5 r to the right and fly left, towards the body. In two seconds
    // at 14 to 26 they cover 28 to 52 pixels.
    drift(to,
      {.amount = 24,
        .lifetime = 2,
        .rect = {.3 * r, .4 * r},
        .dir = {-1, 0},
        .spread = 12,
        .speed = {14, 26},
        .colors = PFX::fade_in_out("#d8d0e8", .45),
        .z = 1},
      {1.5 * r, 0});
  } else if (is == "lab") { // it leaks
    // Two leaks exactly opposite each other, at 60 and 240 degrees plus .3 radians, so about 77
    // and 257. Each blows outwards from .8 r.
    for (double a : {deg(60) + .3, deg(240) + .3})
      drift(to,
        {.tex = "smoke",
          .amount = 8,
          .lifetime = 3,
          .radius = 2,
          .dir = polar(a),
          .spread = 25,
          .speed = {6, 16},
          .grow = {.4, 1.5},
          .colors = PFX::fade_in_out(lighten(to.accent(), .6), .25),
          .z = 1},
        polar(a, .8 * r));
  } else if (is != "dish") { // exhaust, and somebody welding
    drift(to,
      {.tex = "smoke",
        .amount = 6,
        .lifetime = 4,
        .radius = .6 * r,
        .ring = true,
        .speed = {8, 20},
        .radial = {4, 10},
        .grow = {.5, 1.6},
        .colors = PFX::fade_in_out("#c8d8e8", .18),
        .z = 1});
    sparks(to, 5, .5 * r, {20, 60});
  }
}

void add_wreckage(Location &to, const Value &type) {
  double r = to.radius;
  // A quarter of the radius in pieces, between 12 and 40. They start all over the wreck and a
  // little beyond it, and barely move, so they look like a cloud of debris that stays.
  drift(to,
    {.tex = "chunk",
      .amount = share(r / 4, 12, 40),
      .lifetime = 14,
      .radius = 1.1 * r,
      .spread = 180,
      .speed = {2, 6},
      .orbit = {-1, 1},
      .spin = {-40, 40},
      .angle = {0, 360},
      .colors = PFX::fade_in_out(mix(to.accent(), "#8a8a94", .5), .9),
      .z = 1});
  sparks(to, 6, .6 * r, {30, 90}, {{}, "#bfe8ff", {"#5aa8ff", .5}});
  // Everything below is for this one type; other wrecks are done here.
  if (type("") != "drifting_freighter") return;
  // The grain leaves at right angles to the hull, as direction and point are turned by the same
  // -.45. Along the hull, 3.5 / 8 is the middle of the fourth of eight parts: .4375 * 1.36 - .62
  // is -.025, so with r = 100 the hold lies 2.25 pixels from the middle. Should the hull be drawn
  // otherwise, these numbers have to follow.
  drift(to, // grain, out of its fourth hold
    {.amount = 90,
      .lifetime = 12,
      .radius = .08 * r,
      .dir = Vec2{0, -1}.turned(-.45),
      .spread = 25,
      .speed = {3, 9},
      .colors = {{"#e8c878", 0}, {"#e8c878", .9}, {"#c8a050", .6}, {"#a08040", 0}},
      .z = 1},
    Vec2{.9 * r * (3.5 / 8 * 1.36 - .62), 0}.turned(-.45));
}

void add_swirl(Location &to, const Value &) { // into the rift
  Color c = lighten(to.accent(), .35);
  // The motes have no speed of their own: the negative radial pull takes them in while the orbit
  // carries them round. The pull grows with the radius, as the ring does, so a large rift draws
  // them in at the same relative pace. They are strongest late on their way and gone at its end.
  drift(to,
    {.tex = "px2",
      .amount = 110,
      .lifetime = 3,
      .radius = 2.2 * to.radius,
      .ring = true,
      .speed = 0,
      .orbit = {30, 50},
      .radial = {-.5 * to.radius, -.35 * to.radius},
      .colors = {fade(c, 0), fade(c, .5), c, {}},
      .add = true,
      .z = 1});
}

constexpr double LAST = 9; // over the place and all that hangs on it
// The value of the row's key is what the function is handed: add_station_air reads it as a look,
// add_wreckage as a type, add_embers as a yes or no.
const Rows<Dressing> here{{"haze", "planet moon", add_haze, LAST, true}, {"steam", "planet moon", add_steam, LAST},
  {"spores", "planet moon", add_spores, LAST}, {"shed", "planet moon", add_shed_ice, LAST},
  {"plume", "planet moon", add_plume, LAST}, {"bores", "planet moon", add_bores, LAST},
  {"embers", "planet moon", add_embers, LAST, true}, {"look", "station", add_station_air, LAST, true},
  {"type", "wreck", add_wreckage, LAST, true}, {"swirl", "anomaly", add_swirl, LAST, true}};
const Rows<DataKey> keys{
  {"place.steam", "yes: it rises from it..."},
  {"place.steam_color", "#: ...in this colour"},
  {"place.spores", "yes: they drift away"},
  {"place.shed", "yes: ice comes off it"},
  {"place.plume", "yes: something blows out of it"},
  {"place.bores", "yes: drills are at it"},
  {"place.embers", "yes: sparks rise from it"},
  {"place.type", "$: what kind of wreck it is"},
};
} // namespace
