// The grounds of worlds. Columns of a palette: 5 glows at night, 6 is cloud or ice, 7 the air.
#include "game/space/places/globe.hpp"

static const Rows<GlobeStyle> here{
  {.key = "jungle",
    .ground = R"glsl(
  float h = fbm(2. * p + s);
  if (h < .37) {
    m = h < .34 ? 0 : 1;
  } else {
    float wood = fbm(8. * p + s + 3.);
    m = h > .68 ? 5 : wood > .62 ? 4 : wood > .48 ? 3 : 2;
    if (ridge(4. * p + s + 9.) > .965) m = 1; // rivers
    bump = .25 * g;
  }
  if (cloud(pc, s, 3., 11.) > .64) m = 6, bump = .05;
)glsl",
    .worlds = "verdant",
    .palette = {"#1c3e6a", "#2a7a8a", "#24502c", "#3f8a4a", "#76b23a", "#7a6040", "#e8f0ec", "#8ad0a0"},
    .clouds = .64,
    .water = "0",
    .glows = "4 5"},
  {.key = "haven",
    .ground = R"glsl(
  float h = fbm(2.2 * p + s);
  if (h < .5) {
    m = h < .47 ? 0 : 1;
  } else {
    m = fbm(7. * p + s + 7.) + .8 * (h - .55) > .5 ? 2 : 3;
    if (h > .54 && fract(22. * h) < .12) bump = -.12; // hills
    if (h < .62 && fbm(14. * p + s + 4.) > .6) m = lum >= -.05 ? 4 : g < -.05 ? 2 : 5; // towns
  }
  if (cloud(pc, s, 3., 11.) > .63) m = 6;
)glsl",
    .worlds = "haven",
    .palette = {"#1e4e8a", "#3a98b0", "#3e8a50", "#7ac06a", "#e8d8a0", "!#ffd870", "#f0f4f8", "#9ad8f0"},
    .clouds = .63,
    .water = "0",
    .glows = "4 5"},
  {.key = "rocky",
    .ground = R"glsl(
  float h = fbm(2.4 * p + s);
  m = h > .6 ? 4 : h > .5 ? 3 : h > .44 ? 2 : h > .41 ? 1 : 0;
  bump = .25 * g;
  if (h > .5 && ridge(4. * p + s + 6.) > .95) m = 4, bump = .15; // mountains
  float hole = h > .44 ? crater(p, 4., .2) : 9.;
  if (hole < 1.) m = hole > .78 ? 4 : 2, bump = hole > .78 ? .12 : -.08;
  if (h > .44 && ridge(7. * p + s + 2.) > .988) m = 5;
  if (abs(p.y) > .88 + .07 * fbm(6. * p + s)) m = 6;
  if (atmo > 0. && cloud(pc, s, 3., 11.) > .72) m = 6;
)glsl",
    .clouds = .72},
};
