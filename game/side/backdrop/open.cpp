// Open country, as the file of a world describes it: a sky with what hangs there, then the layers of its line "open".
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/backdrop/landmarks.hpp"
using PIX::dither, PIX::noise;

namespace {
// Turns a world's settings into a list of layers: sky, sun, moon, giant, clouds, then one layer
// for each part of "open", with the landmarks slipped in before the first near one. The haze
// colour is carried from part to part, so their order matters. A name's ending picks the scroll
// rate here, and that rate later sets the "size" key which some painters use to choose between a
// far and a near look. Seeds are given out last, when the list is complete.
Vec2 scroll_of(const std::string &layer) { return ends(layer, "_far") ? FAR : ends(layer, "_mid") ? MID : NEAR; }
} // namespace

Layers open_country(const Outlook &o) {
  Ramp sky = o.colors("sky");
  Color air = o.color("air", sky[2]), haze = air;
  Layers all{o.sky_layer(sky[2], {{"top", Color(sky[0])}, {"clouds", o.num("clouds")}})};

  auto hang = [&](const char *gen, double x, double y, double side, Color c, bool rings = false) {
    // A body that isn't there is dropped here: a moon of size 0 gives 720 * 0 + 16 = 16, and a sun
    // of "0" gives 0.
    if (side < 17) return;
    // The lift places the bottom edge, counted from row 360. For y = .28 and side 130 it is
    // -194.2, which puts the centre on row 100.8. The single value is the left edge, kept at 0 or
    // more.
    all.push_back({.gen = gen,
      .w = int(side),
      .h = int(side),
      .scroll = SKY,
      .lift = 360 * (y - 1) + side / 2,
      .keys = {{"sun", c}, {"color", c}, {"glare", mix(sky[2], c, .5)}, {"deep", Color(sky[0])}, {"rings", rings}},
      .screen = true,
      .fill = false,
      .single = max(0, 640 * x - side / 2)});
  };
  // The defaults keep the indexes below valid. A moon that is given needs three words; the sun's
  // second word may be left out and is then .22.
  auto sun = split(o.word("sun", "0"), " "), moon = split(o.word("moon", "0 0 0"), " ");
  hang("sun", sun.size() > 1 ? real(sun[1]) : .22, .28, 130 * real(sun[0]), sky[3]);
  hang("planet", real(moon[0]), real(moon[1]), 720 * real(moon[2]) + 16, mix("#c0c8d8", sky[1], .3));
  if (o.num("giant") >= .5) hang("planet", .72, .2, 250, mix("#e0c0a8", sky[1], .45), true);
  if (o.num("clouds") > .2)
    all.push_back({.gen = "overcast",
      .w = 1024,
      .h = 300,
      .scroll = SKY,
      .lift = -60,
      .keys = {{"color", o.color("cloud_col", sky[3])}, {"under", Color(sky[1])}, {"much", o.num("clouds")}},
      .screen = true,
      .fill = false,
      .drift = 3});

  Vec2 last;
  bool marked = false;
  for (const std::string &line : split(o.word("open"), ";")) {
    // In order: name, height, lift, haze colour without its #, amount of haze, and then extras.
    // The first five must be there; the example gives h = 170, lift = 60 and "pines" as an extra.
    auto f = split(trim(line), " "); // moor_far 170 60 6a5a74 .55 pines
    const Art *art = row<Art>(f[0]);
    Vec2 scroll = scroll_of(f[0]);
    // Tested before scroll is shifted below, since a shifted value would no longer equal NEAR. The
    // haze used here is still that of the layer before, which stands just behind the landmarks.
    if (scroll == NEAR && !marked && !o.word("mark").empty()) { // what one knows the world by
      const Landmark *mark = row<Landmark>(split(o.word("mark"), " ")[0]);
      Ramp built = o.colors("built"), rock = o.colors("rock"), ground = mark && mark->afloat ? o.colors("sea") : rock;
      all.push_back({.gen = "landmarks",
        .w = 1536,
        .h = 240,
        .scroll = {.4, .46},
        .lift = 8,
        .keys = {{"pal", in_haze(built.size() ? built : rock, haze, .4)}, {"ground", in_haze(ground, haze, .4)},
          {"kinds", o.word("mark")}, {"gap", 200}},
        .fill = false});
      marked = true;
    }
    // Two neighbours with the same rate would move as one picture, so the second gets a little
    // more speed.
    if (scroll == last) scroll += Vec2{.07, .08};
    last = scroll, haze = color("#" + f[3]);
    LayerSpec s{.gen = f[0], .w = 1536, .h = int(real(f[1])), .scroll = scroll, .lift = real(f[2])};
    for (const std::string &key : split(art ? art->palette : "", " ")) {
      // A star marks colours that give light themselves: it is cut from the key, and the ramp goes
      // in without haze.
      bool shines = begins(key, "*");
      Ramp ramp = o.colors(key.substr(shines));
      s.keys.push_back({key.c_str() + shines, shines ? ramp : in_haze(ramp, haze, real(f[4]))});
    }
    // A lift of h - 360 puts the top edge on row 0, whatever lift the line asked for.
    if (among(f[0], "arms_far vault_far")) s.screen = true, s.fill = false, s.lift = s.h - 360; // they hang from above
    s.keys.push_back({"mist", mix(haze, air, .6)});
    s.keys.push_back({"size", s.scroll.x < MID.x ? .6 : s.scroll.x < NEAR.x ? 1. : 1.7});
    if (f.size() > 5) s.keys.push_back({"with", join({f.begin() + 5, f.end()}, " ")});
    all.push_back(std::move(s));
  }
  // Four variants of each world: most rooms find their pictures painted already.
  for (size_t i = 0; i < all.size(); i++) all[i].seed = 1 + int(o.seed % 4 + 4 * i);
  return all;
}

namespace {
// Banks of cloud over sun and moon: lit above, thinner toward the horizon, nearly closed when there are many.
struct Overcast : Scenery {
  void build() override {
    Color lit = color("color"), under = mix(lit, color("under"), .5);
    double much = num("much");
    auto thick = [&](int x, int y) {
      // up is 1 at the top and near 0 at the bottom. With much = .5 the start value is -.51 at the
      // top and about -.72 at the bottom, so low clouds need stronger noise to show.
      double up = 1 - double(y) / h, bank = -.82 + .42 * much + .1 * up - .3 * clamp(.35 - up, 0, 1);
      bank += .55 * cloud(x, y, 5, 7, seed);
      // The two finer shapes weigh .3 and .15, together the .45 tested here; below that the sum
      // stays under zero. The same reasoning gives .15 further down.
      if (bank < -.45) return bank; // the finer shapes can't make up for it
      bank += .3 * cloud(x, y, 13, 18, seed + 1);
      return bank < -.15 ? bank : bank + .15 * cloud(x, y, 37, 44, seed + 2);
    };
    for (int y = 0; y < h; y++)
      for (int x = 0; x < w; x++) {
        double here = thick(x, y);
        // Cover just above zero is broken up by the dither pattern, so that clouds fray instead of
        // ending in a hard line.
        if (here * 16 < dither(x, y)) continue;
        // Thinner cover one pixel left and three up means that this pixel lies on the upper left
        // rim.
        bool edge = thick(x - 1, y - 3) < here - .012; // where it turns to the light
        double solid = here > .12 ? .85 : here > .05 ? .62 : .38;
        set_px(x, y, fade(edge ? lit : mix(lit, under, clamp(here * 5, .2, 1)), solid));
      }
  }
};

const Rows<Art> here{{"overcast", "", art<Overcast>}};
} // namespace
