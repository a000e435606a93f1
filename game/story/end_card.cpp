// The last picture: the title between ice and fire, and what the player did to reach it.
#include "game/fx/pixel_font.hpp"
#include "game/fx/runes.hpp"
#include "game/services/discovery.hpp"
#include "game/services/suit_weapons.hpp"
#include "game/story/tableau.hpp"
#include "game/title/title_art.hpp"

namespace {
Canvas paint_rune(const int *k) {
  auto rune = Runes::SKARNVELDUR[k[0]];
  Canvas c(Runes::rune_image(rune, 22, fade(GOLD, .25), 4));
  return c.put(Canvas(Runes::rune_image(rune, 22, lighten(GOLD, .25), 2)), 1, 1);
}
// The key holds text and colour, so a pair is painted once. Plates fade through the tint given to
// pic rather than through the colour, which would ask for another image at every step of the fade.
Texture words(const std::string &text, Color c) {
  return PIX::cached("end_card|" + text + hex(c), [&] { return PixelFont::text_image(text, c, {0, 0, 0, .8}); });
}

void plates(const View &v, double y) {
  // Shown as hours and minutes with the seconds dropped: 7384 seconds read 2:03.
  int64_t secs = int64_t(GameState::play_time);
  const struct {
    const char *label;
    std::string value;
    Color color;
  } PLATES[] = {
    {"TIME", format("%d:%02d", {secs / 3600, secs / 60 % 60}), FROST},
    {"LEVEL", std::to_string(GameState::hunter_level), GLEAM},
    {"CREATURES", std::to_string(GameState::creatures_beaten()), GOLD},
    {"BOSSES", std::to_string(GameState::all_bosses_beaten()), FIRE},
  };
  for (int i = 0; i < 4; i++) {
    auto &[label, value, color] = PLATES[i];
    // Plate i waits .3 + .25 * i seconds and takes .35 to appear, so the last is complete at 1.4.
    // Meanwhile it drops 4 pixels into place.
    double k = clamp((v.t - .3 - .25 * i) / .35, 0, 1), a = stepped(k, 6);
    if (!a) continue;
    Pen p = v.here({104 * (i - 1.5), y + 70 - std::round(4 * (1 - k))});
    p.rect({-44, -16, 88, 34}, {.02, .03, .07, .75 * a}).box({-44, -16, 88, 34}, fade(color, .45 * a));
    p.rect({-42, -16, 84, 1}, fade(color, .8 * a));
    p.pic(words(label, fade(color, .85)), {0, -7}, 0, {1, 1, 1, a}).pic(words(value, {}), {0, 8}, 0, {1, 1, 1, a}, 2);
  }
}

void the_end(const View &v) {
  // When the panel before showed this same picture, the title and runes stand at once instead of
  // fading in again. The mark in the raw words calls for the plates, and the title then climbs 30
  // pixels to make room.
  bool carried = v.before == "the_end", tally = holds(v.words, "{tally}");
  double in = carried ? 1 : clamp(v.t / 1.2, 0, 1);
  double top = -40 - (tally ? std::round(30 * smoothstep(0, .6, v.t)) : 0);
  Texture title = title_letters(mod(.3 * v.t, 1.8));
  double seam = top + title.h() + 6;
  v.pic(ice_disc(150), {-330, 60}, 0, {1, 1, 1, .5 * in});
  for (const Texture &t : {fire_disc(150), fire_glow(150)}) v.pic(t, {330, 60}, 0, {1, 1, 1, .5 * in});
  v.light({-110, seam - 36}, {260, 90}, fade(FROST, .2 * in)).light({110, seam - 36}, {260, 90}, fade(FIRE, .2 * in));
  v.d->pic(title, floor({title.w() / -2., top + std::round(6 * (1 - in))}), {1, 1, 1, stepped(in, 8)});
  // The seam grows outwards from the middle, left from column -1 and right from 0, so the two
  // halves don't overlap.
  for (int i = 0; i < int(220 * in); i++) {
    double k = i / 220., a = .8 * (1 - k);
    v.dot({-1 - i, seam}, fade(mix(GLEAM, FROST, k), a)).dot({i, seam}, fade(mix(GLEAM, FIRE, k), a));
  }
  constexpr double APART = 3;
  std::vector<Texture> runes;
  // Starts one gap short because the loop adds a gap with each rune, while n runes have only n - 1
  // between them.
  double wide = -APART;
  for (int i = 0; i < int(std::size(Runes::SKARNVELDUR)); i++)
    runes.push_back(sprite("end_rune", {i}, paint_rune)), wide += runes.back().w() + APART;
  double x = std::floor(-wide / 2);
  for (int i = 0; i < int(runes.size()); i++) {
    double shown = carried ? 1 : clamp(1.5 * v.t - .6 - .2 * i, 0, 1),
           shimmer = .8 + .2 * max(0, std::sin(1.4 * v.t - .55 * i));
    v.d->pic(runes[size_t(i)], Vec2{x, seam + 7}, {1, 1, 1, stepped(shown * shimmer, 8)});
    x += runes[size_t(i)].w() + APART;
  }
  if (tally) plates(v, seam);
}

const Rows<Tableau> here{{"the_end", the_end, {SNOWFALL}}};
} // namespace
