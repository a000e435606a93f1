/*
 * Chooses the picture layers behind a room, colours them by its sky and adds them to the level as
 * nodes. At the DISTANCE stage build() makes an Outlook, takes a list of layers from layers_of(),
 * may put stars and mist into it, and fixes walls that carry things to the room. Then
 * stand_behind() turns the specs into nodes, which build() orders and gives grime, birds and
 * earth. The order of the list matters throughout, since later entries get a higher z. The level
 * of main_floor() serves walls and layers alike.
 */
#include "game/side/backdrop/backdrop.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/props/furniture.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/steps.hpp"

// Colours.

Ramp shades(Color base, double k) {
  // From dark to light, with the base itself third; k scales the distance of the others from it.
  return {PIX::shift(base, -.8 * k), PIX::shift(base, -.42 * k), base, PIX::shift(base, .24 * k)};
}

static double value(Color c) { return max(c.r, max(c.g, c.b)); }

Outlook::Outlook(const RoomLook &look) : RoomLook(look), v(value(look.sky)) {}

// Mixes the sky toward a material, then sets brightness and scales saturation without touching the
// hue. A mix of (.4, .2, .2) with bright .8 and sat .5 becomes (.8, .6, .6): the strongest channel
// lands on bright and the others move halfway to it.
Color Outlook::tone(Color toward, double by, double bright, double sat) const {
  Color c = mix(sky, toward, by);
  double top = value(c), grey = top > 0 ? 1 - min(c.r, min(c.g, c.b)) / top : 0;
  // Black has no hue to keep, and dividing by top would fail below.
  if (top <= 0) return Color{bright, bright, bright};
  // Despite its name grey is the saturation, 0 for a pure grey. The limit of 1 / grey stops at
  // full saturation, where a channel reaches 0 and would otherwise turn negative.
  double keep = grey > 0 ? min(sat, 1 / grey) : 1; // the saturation changes, the hue does not
  bright = clamp(bright, .02, 1);
  auto part = [&](double k) { return (1 - (1 - k / top) * keep) * bright; };
  return {part(c.r), part(c.g), part(c.b)};
}

// Under a bright sky the layers are ever darker silhouettes; at night the far ones are paler than the sky.
double Outlook::bright(Depth depth) const {
  // Indexed by Depth, so the order must follow that enum.
  constexpr double DAY[] = {.76, .5, .32, .5, .36};
  if (v > .45) return DAY[depth] * v;
  // With v = .2 the far layer gets .29, paler than the sky, and the near one .13.
  switch (depth) {
  case AT_FAR: return min(1.1 * v + .07, .46);
  case AT_MID: return .85 * v + .045;
  case AT_NEAR: return .55 * v + .02;
  case AT_WALL: return min(.75 * v + .045, .34);
  default: return .5 * v + .025;
  }
}

Ramp Outlook::dye(Color material, Depth depth, double by, double sat, double contrast) const {
  return shades(tone(material, by, bright(depth), sat), contrast);
}

// The layers of a room.

Layers layers_of(const Outlook &look) {
  // The first match wins: open country, then the world's "always", then the kind of place, unless
  // the planet's recipe covers indoors itself. A planet without a recipe gets the layers of
  // "verdant".
  if (look.place == Place::OUT && !look.word("open").empty()) return open_country(look);
  std::string always = look.word("always"); // some worlds look alike inside and out
  const Recipe *recipe = row<Recipe>(look.planet);
  if (always == "cave") return cave(look);
  if (always == "works") return works(look);
  if (always == "hall") return hall(look);
  if (!recipe || !recipe->indoors) {
    if (look.place == Place::CAVE) return cave(look);
    if (look.place == Place::HALL) return hall(look);
    if (look.place == Place::WORKS) return works(look);
  }
  return (recipe ? recipe : row<Recipe>("verdant"))->layers(look);
}

// Returns the top of the row with the most rock that has no rock above it. On a tie the lower row
// wins, because of >=; without any such row it is two tiles above the bottom.
double main_floor(const Level &l) {
  double best = l.level_size.y - 2 * TILE;
  int most = 0;
  for (int y = 1; y < l.grid.h; y++) {
    int n = 0;
    for (int x = 0; x < l.grid.w; x++) n += l.grid.is(x, y, ROCK) && !l.grid.is(x, y - 1, ROCK);
    if (n && n >= most) most = n, best = y * TILE;
  }
  return best;
}

namespace {

Color air(const Outlook &look) { return lighten(mix(look.sky, look.color("air", "#d8e4e8"), .55), .15); }

// What the weather adds outdoors: stars by night, mist before the first ridges.
void add_air(Layers &layers, const Outlook &look) {
  double light = .2126 * look.sky.r + .7152 * look.sky.g + .0722 * look.sky.b;
  Layers all;
  int mists = 0;
  for (LayerSpec &s : layers) {
    // What is needed of the spec is read before it is moved into the new list.
    Vec2 scroll = s.scroll;
    int high = s.h;
    bool ridge = !s.wall && (scroll == FAR || scroll == MID), sky = s.gen == "sky";
    all.push_back(std::move(s));
    // The darker the sky, the stronger the stars: at a light of .21 glow is .5, and from .42 on
    // there are none.
    if (sky && light < .42 && look.word("stars", "yes") == "yes")
      all.push_back({.gen = "night_stars",
        .w = 640,
        .h = 720,
        .scroll = {.03, .02},
        .lift = 120,
        .keys = {{"glow", 1 - light / .42}},
        .screen = true,
        .fill = false,
        .frames = 2,
        .frame_secs = .9});
    // Only the first two ridges get mist. It follows its ridge in the list and scrolls 15 percent
    // faster, so it slides before it.
    if (ridge && mists++ < 2) {
      bool near = scroll == MID;
      all.push_back({.gen = "mist",
        .w = 512,
        .h = high,
        .scroll = scroll * 1.15,
        .lift = near ? -2. : 16.,
        .keys = {{"air", air(look)}, {"near", near}},
        .fill = false,
        .drift = near ? 9. : 4.});
    }
  }
  layers = std::move(all);
}

} // namespace

std::vector<BackdropLayer *> stand_behind(Node &on, const Level &level, const Layers &layers) {
  std::vector<BackdropLayer *> all;
  double ground = main_floor(level);
  for (const LayerSpec &spec : layers)
    all.push_back(&on.add<BackdropLayer>([&](BackdropLayer &l) {
      l.spec = spec;
      // A spec without a seed gets the room's plus its place in the list, so layers differ from
      // each other but stay the same for the room. Only the node's copy is changed.
      if (!spec.seed) l.spec.seed = int(level.look.seed & 65535) + int(all.size());
      if (spec.single >= 0) l.spec.single += spec.scroll.x * level.level_size.x / 2; // in its middle as meant
      l.ground = ground;
      l.room_height = level.level_size.y;
    }));
  return all;
}

namespace {
// Where windows, murals and trophies hang, in the pixels of a wall that stands still and so much lower.
std::string hung_on(const Level &l, double lower) {
  constexpr Vec2 SHELVES{12, 5};
  std::string all;
  auto add = [&](Vec2 cell, Vec2 cells) {
    // Each box is written as "x y w h;" with 16 px to spare on all sides. If nothing hangs the
    // text stays empty, which build() tests.
    Rect box = Rect{cell * TILE, cells * TILE}.grow(16);
    all += format("%d %d %d %d;", {box.x, box.y + lower, box.w, box.h});
  };
  for (const char *list : {"window", "mural"})
    for (const std::string &line : l.file.list(list))
      for (const Rec &r : recs(split(line, "|")[0], 5))
        add({double(r.i(1)), double(r.i(2))}, {r.i(3) - r.i(1) + 1., r.i(4) - r.i(2) + 1.});
  for (const Rec &r : recs(l.meta("trophies"), 2)) add({double(r.i(0)), double(r.i(1))}, SHELVES);
  for (Cell door : things(l.file.grid, "n")) add({double(door.x), door.y - 1.}, {1, 2});
  return all;
}

// Rock, ledges, hatches and high furniture before it: nothing hangs half behind them.
std::string stands_before(const Level &l, double lower) {
  constexpr int RIM = 8, LEDGE = 14, HIGH = 60, WIDE = 30;
  const Grid &g = l.grid;
  std::string all;
  auto hides = [&](int x, int y) { return g.is(x, y, SOLID) || among(std::string(1, g.at(x, y)), "N ?"); };
  auto begins = [&](int x, int y) { return hides(x, y) && !hides(x, y - 1); };
  auto down = [&](int x, int y) {
    int n = 0;
    while (hides(x, y + n)) n++;
    return n;
  };
  for (int y = 0; y < g.h; y++)
    for (int x = 0, wide; x < g.w; x += wide) {
      bool ledge = g.at(x, y) == '=';
      int high = begins(x, y) ? down(x, y) : 0;
      // Neighbouring columns that begin in the same row and are equally high become one box. At
      // least 1, so that the loop moves on.
      wide = 1;
      while (ledge ? g.at(x + wide, y) == '=' : high && begins(x + wide, y) && down(x + wide, y) == high) wide++;
      // A solid box gives up 8 px above and below, so things may reach a little behind its rims; a
      // ledge counts for its upper 14 px.
      if (ledge || high)
        all += format("%d %d %d %d;",
          {x * TILE, y * TILE + (ledge ? 0 : RIM) + lower, wide * TILE, ledge ? LEDGE : high * TILE - 2 * RIM});
    }
  for (const PlacedProp &p : furniture(l))
    if (p.bits & AFLOAT || (!(p.bits & HANGS) && p.box.h >= HIGH && p.box.w >= WIDE))
      all += format("%d %d %d %d;", {p.box.x, p.box.y + lower, p.box.w, p.box.h});
  return all;
}

void build(Level &level) {
  Outlook look(level.look);
  bool open = look.place == Place::OUT && look.planet != "station" && look.planet != "rustfang";
  Layers layers = layers_of(look);
  if (open) add_air(layers, look);
  for (LayerSpec &s : layers) { // what hangs on a wall goes with it, and a home is too small for a wall that moves
    double lower = wall_shift(s, main_floor(level));
    std::string hung = hung_on(level, lower);
    // Left alone are layers that are no wall or scroll in some other way, and, outside a home,
    // walls with nothing on them.
    if ((hung.empty() && !look.home) || !s.wall || (s.scroll != WALL && s.scroll != PILLARS)) continue;
    // Has to come before the scroll is overwritten in the next line.
    if (s.scroll == PILLARS) s.w = max(s.w, int(level.level_size.x));
    s.scroll = {1, 1}, s.no_views = look.has_windows;
    s.keys.push_back({"hung", hung});
    s.keys.push_back({"ledges", stands_before(level, lower)});
  }

  int z = -60;
  BackdropLayer *nearest = nullptr;
  for (BackdropLayer *l : stand_behind(level, level, layers)) {
    const LayerSpec &s = l->spec;
    l->z = z++;
    // Walls fixed above now scroll by 1 and no longer match WALL, so they get no grime here.
    if (s.stains && s.scroll == WALL) l->grime = s.seed;
    if (s.gen == "sky" && open && look.v > .42 && look.word("birds") == "yes")
      l->birds = PIX::shift(look.sky, -.6) * Color{.55, .55, .55};
    // The last one that fits stays, which is the foremost; without one there is no earth.
    if (!s.wall && s.fill && s.scroll.x >= .4) nearest = l;
  }
  if (std::string under = look.word("under", "strata"); nearest && under != "plain")
    nearest->earth = layer_picture({.gen = under, .w = 1024, .h = 360}, under);
}
const Rows<RoomStep> here{{"backdrop", RoomStage::DISTANCE, build}};
} // namespace
