// The grounds of worlds. Columns of a palette: 5 glows at night, 6 is cloud or ice, 7 the air.
#include "game/space/places/globe.hpp"

// Each ground sets m, the palette's column, and bump, the relief. Later lines overrule earlier
// ones, so the order counts: in jungle h = .7 gives 5, a river makes that 1, and a cloud above
// both makes it 6, which is why clouds come last there. Where a row has .clouds, it repeats the
// threshold that its ground compares cloud() with, .64 for jungle, so change both together. Water
// and glows name columns by number, and moving a colour in the palette means changing them and the
// ground too. Every palette has eight colours, and the grounds choose among 0 to 6.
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
    .palette = {"#3a3430", "#5a4c42", "#7a6652", "#9a8262", "#b89c78", "#e0c890", "#e8f0f0", "#a8b8c8"},
    .dyed = true,
    .clouds = .72},
  {.key = "volcanic",
    .ground = R"glsl(
  float h = fbm(2.5 * p + s);
  m = fbm(9. * p + s + 2.) > .6 ? 2 : h > .5 ? 1 : 0;
  bump = .3 * g;
  float crack = .6 * ridge(3. * p + s + 5.) + .4 * ridge(7. * p + s) - .9 + .02 * pulse;
  if (crack > 0.) m = crack > .06 ? 5 : crack > .03 ? 4 : 3;
  if (h < .3) m = h < .26 ? 4 : 3; // lakes of lava
  if (lum > -.2 && cloud(pc, s, 4., 11.) > .66) m = 6; // plumes
)glsl",
    .worlds = "cinder",
    .palette = {"#2e1c1a", "#4c302a", "#7a3420", "!#c8380c", "!#ff9a2a", "!#ffe070", "#4a3a3c", "#e07040"},
    .glows = "4 5",
    .has = "molten"},
  {.key = "ice",
    .ground = R"glsl(
  float h = fbm(2.4 * p + s), region = fbm(1.1 * p + s + 21.), rift = ridge(4. * p + s + 5.);
  m = h > .56 ? 3 : h > .44 ? 2 : 1;
  bump = .2 * g;
  if (region > .47 && rift > .93)
    m = rift <= .955 ? 0 : fbm(1.5 * p + s + 8.) > .62 - .06 * pulse ? 4 : 5;
  else if (region > .36 && region < .5 && ridge(11. * p + s + 13.) > .975)
    m--;
  if (cloud(pc, s, 3., 11.) > .66) m = 6;
)glsl",
    .worlds = "myr",
    .palette = {"#3a6a9a", "#7fa8d0", "#bfe4ff", "#f0faff", "!#7ff0ff", "#2a4a7a", "#e8f4ff", "#b8e8ff"},
    .glows = "4 5",
    .has = "aurora"},
  {.key = "toxic",
    .ground = R"glsl(
  float h = fbm(3. * p + s), fog = fbm(vec3(2, 6, 2) * pc + s + 11.);
  m = fbm(10. * p + s + 4.) > .62 ? 3 : h > .55 ? 2 : h > .45 ? 1 : 0;
  bump = .3 * g;
  if (h < .38 && noise3(18. * p + s) > .62 - .04 * pulse) m = 4; // pools
  if (fog > .66) m = fog > .71 ? 6 : 5;
)glsl",
    .worlds = "mirefen",
    .palette = {"#26361a", "#46621e", "#6a8a2a", "#5a4a2a", "!#b6ff5a", "#9aaa50", "#d0e488", "#b6e05a"},
    .glows = "4 5"},
  {.key = "desert",
    .ground = R"glsl(
  float h = fbm(2.2 * p + s), dune = fract(p.y * clamp(radius / 7., 6., 18.) + 3. * fbm(4. * p + s));
  m = dune < .35 ? 2 : 3;
  if (dune < .12) bump = -.1;
  if (h > .62) m = h > .68 ? 0 : 1;
  if (h < .34) m = 4;
  if (ridge(4. * p + s + 6.) > .97) m = 0; // canyons
  if (distance(p, normalize(vec3(.3, -.2, .9))) < .06) m = lum >= 0. ? 1 : g < 0. ? 0 : 5; // its one town
  if (cloud(pc, s, 3., 11.) > .68) m = 6;
)glsl",
    .worlds = "dustmere",
    .palette = {"#5a3a22", "#8a6a3a", "#c8a060", "#e8c888", "#f2e2bc", "!#ffcc66", "#d8b878", "#f0c890"},
    .clouds = .68,
    .glows = "4 5"},
  {.key = "irradiated",
    .ground = R"glsl(
  float h = fbm(2.6 * p + s), hole = crater(p, 6., .5);
  m = h > .55 ? 3 : h > .45 ? 2 : 1;
  bump = .3 * g;
  if (hole < .7)
    m = hole < .3 && h < .5 ? 4 : 5;
  else if (hole < 1.)
    m = 0, bump -= .1;
  else if (hole < 1.2)
    bump += .15;
  if (ridge(6. * p + s + 3.) > .975 - .01 * pulse) m = 4;
  if (cloud(pc, s, 3.5, 11.) > .68) m = 6;
)glsl",
    .worlds = "ashgrave",
    .palette = {"#34342c", "#626252", "#94946a", "#b8b050", "!#e0ff5a", "#26261e", "#c8d080", "#d8f070"},
    .air = 2,
    .glows = "4 5"},
  {.key = "bone",
    .ground = R"glsl(
  float h = fbm(2.4 * p + s), pit = crater(p, 5., .4);
  m = h > .52 ? 2 : 1;
  bump = .25 * g;
  vec3 q = vec3(p.x + .5 * fbm(2. * p + s), 3. * p.y, p.z);
  float rib = abs(fract(3. * atan(q.z, q.x) + .4 * q.y) - .5);
  if (h > .42 && rib < .06)
    m = 3, bump = .25;
  else if (h > .42 && rib < .1)
    bump = -.25;
  if (pit < 1.)
    m = pit < .25 && hash3(floor(5. * p)) > .6 ? 4 : 5;
  else if (pit < 1.2)
    m = 3;
  if (ridge(9. * p + s) > .97) m = 0;
)glsl",
    .worlds = "ossuary",
    .palette = {"#3a2a4a", "#7a6a8a", "#b8b0a0", "#ece4d4", "!#7fffd4", "#24183a", "#d8d0c0", "#a898c0"},
    .air = 0,
    .glows = "4 5"},
  {.key = "gas",
    .ground = R"glsl(
  float lon = atan(p.z, p.x);
  float lat = p.y + .22 * (fbm(3. * p + s) - .5) + .06 * (fbm(vec3(9, 3, 9) * p + 1.7 * s) - .5);
  float v = lat * (3.4 + 1.6 * fract(.37 * seed)) + .35 * sin(6. * lat + 2.1 * seed) + .5, band = fract(v);
  if (min(band, 1. - band) < .12 && // bands catch on one another
    .5 * sin(7. * lon + 2.3 * floor(v) + 30. * lat + seed) + noise3(14. * p + s) - .5 > .35)
    band = fract(band + (band < .5 ? .15 : -.15));
  m = int(4. * band);
  bump = .25 * (noise3(vec3(6, 40, 6) * p + s) - .5) + .08 * (noise3(18. * p + s) - .5);
  float south = .2 + .25 * fract(.71 * seed), from = lon - 6.28 * fract(.53 * seed);
  vec2 q = vec2(sin(from), 1.7 * (p.y + south)); // the great storm
  float r = length(q);
  if (cos(from) > 0. && r < .13) m = r < .05 ? 4 : sin(2. * atan(q.y, q.x) + 60. * r) > .2 ? 3 : 2;
  for (float k = 1.2; k < 3.; k += .55) // and its four children
    if (cos(from - k) > 0. && length(vec2(sin(from - k), 1.6 * (p.y - .6 * south))) < .035) m = 4;
)glsl",
    .worlds = "glasswater",
    .palette = {"#2a5a8a", "#4a88b0", "#6fa8c8", "#a8d8f0", "#e8f8ff", "#5a7a98", "#bfe0f2", "#a8e0ff"},
    .glows = "4 5",
    .has = "rings"},
  {.key = "spire",
    .ground = R"glsl(
  bool night = lum < -.05;
  m = fbm(6. * p + s) > .56 ? 1 : 2;
  if (fbm(2.2 * p + s) < .4) {
    m = 5;
  } else {
    float tower = noise3(p * radius / 5. + s);
    if (tower > .78)
      m = night ? 4 : 3, bump = .2;
    else if (tower > .72)
      bump = -.12;
    if (night && hash3(floor(p * radius / 4.)) > .97) m = 4;
  }
  if (cloud(pc, s, 3., 11.) > .68) m = 6;
)glsl",
    .worlds = "ascension_spire",
    .palette = {"#7a7a9c", "#a8a8c4", "#d8d8f0", "#ffffff", "!#9fa8ff", "#3e4c80", "#f0f0ff", "#c8ccff"},
    .clouds = .68,
    .glows = "4 5"},
  {.key = "moon",
    .ground = R"glsl(
  float h = fbm(3. * p + s), hole = crater(p, 5., .42);
  m = h > .55 ? 2 : h > .45 ? 1 : 0;
  bump = .2 * g;
  if (hole < 1.) {
    m = hole < .6 ? 1 : 2, bump -= .12 * (1. - hole);
  } else if (hole < 1.15) {
    m = 4, bump += .06;
  } else {
    float small = crater(p, 11., .3);
    if (small < 1.) m = small > .75 ? 3 : 1;
  }
)glsl",
    .palette = {"#7fb8d0", "#a8d0e8", "#cfefff", "#4e7e9e", "#f0fcff", "#2a4a6a", "#e8f8ff", "#cfefff"},
    .dyed = true,
    .air = 0,
    .glows = "4 5"},
  {.key = "city",
    .ground = R"glsl(
  m = 0;
  if (fbm(2. * p + s) >= .38) {
    vec2 at = 6. * chart() * radius / 40., f = fract(at);
    m = hash3(vec3(floor(at), 1) + s) > .45 ? 1 : 2;
    if (min(f.x, f.y) < .2)
      m = 2, bump = -.12; // streets
    else if (noise3(p * radius / 6. + s) > .72)
      m = 3, bump = .22;
    if (fbm(4. * p + s + 3.) > .64) m = 5; // rust
    if (lum < -.05 && hash3(floor(p * radius / 3.) + 1.7) > .988) m = 4;
  }
  if (cloud(pc, s, 3., 5.) > .7) m = 6; // smog
)glsl",
    .worlds = "vantage",
    .palette = {"#0e121c", "#24242c", "#383842", "#62626c", "!#ffb040", "#54382c", "#6e6a62", "#c08a6a"},
    .glows = "4 5"},
  {.key = "shell",
    .ground = R"glsl(
  bool night = lum < -.05;
  vec2 at = 5. * chart();
  at.x += .5 * mod(floor(at.y), 2.);
  vec2 cell = floor(at), f = min(fract(at), 1. - fract(at));
  float edge = min(f.x, f.y);
  bool open = hash3(vec3(cell, 4) + s) > .72;
  m = hash3(vec3(cell, 9) + s) > .5 ? 2 : 3;
  bump = .12 * (hash3(vec3(cell, 2) + s) - .5) + .08 * g;
  if (open) { // one sees the gardens inside
    m = edge > .32 || night ? 5 : fbm(12. * p + s) > .5 ? 4 : 6;
    if (night && edge < .12) m = 0;
    bump = -.1;
  }
  if (edge < .06)
    m = 1, bump = -.15;
  else if (edge < .1 && !open)
    bump += .12;
)glsl",
    .worlds = "glasir",
    .palette = {"#2a2418", "#5a5040", "#b0a68a", "#d8d0b4", "#4a9a3a", "!#ffd35a", "#8ac85a", "#ffe8a0"},
    .glows = "4 5"},
  {.key = "cradle",
    .ground = R"glsl(
  float h = fbm(2.1 * p + s), river = ridge(3.2 * p + s + 4.);
  m = h > .6 ? 3 : 2;
  bump = .2 * g + (h > .6 ? .12 : 0.);
  if (h < .3) {
    m = 0, bump = 0.;
  } else if (river > .93 && h < .62) {
    m = river > .985 ? 1 : 4, bump = .1 * g;
    if (lum < -.05 && hash3(floor(p * radius / 3.) + 2.3) > .94) m = 5; // people live along rivers
  } else if (h < .34) {
    m = 4;
  } else if (h < .5 && fbm(5. * p + s + 7.) > .7) {
    m = 6, bump = -.05;
  }
  if (cloud(pc, s, 3., 13.) > .72) m = 6;
)glsl",
    .worlds = "ommu",
    .palette = {"#2a5a7a", "#3a80a8", "#c89a5a", "#8a6a44", "#4a8a3a", "!#ffb860", "#efe6d4", "#f0c890"},
    .glows = "4 5"},
  {.key = "mine",
    .ground = R"glsl(
  float h = fbm(2.8 * p + s), pit = crater(p, 4., .35), step = fract(4. * pit);
  m = h > .58 ? 3 : h > .46 ? 2 : 1;
  bump = .3 * g;
  if (pit < 1.) {
    m = step < .5 ? 1 : 2, bump = step < .2 ? .2 : -.12;
    if (pit < .2) m = 0;
    if (pit < .4 && lum < .05 && hash3(floor(40. * p) + s) > .55) m = 5;
  }
  if (ridge(5. * p + s + 2.) > .982 && fbm(1.6 * p + s + 5.) > .5) m = 4; // ore
  if (fbm(vec3(2, 6, 2) * pc + s + 11.) > .68) m = 6;
)glsl",
    .worlds = "underhew",
    .palette = {"#121218", "#24262e", "#383a46", "#585a66", "!#5ac8ff", "!#ffb44a", "#5e5664", "#8a86a0"},
    .glows = "4 5"},
  {.key = "garden",
    .ground = R"glsl(
  float h = fbm(2.2 * p + s);
  if (h < .45) {
    m = h < .42 ? 0 : 1;
  } else {
    float wet = fbm(5. * p + s + 7.);
    m = h > .66 ? 4 : wet > .58 ? 2 : wet > .46 ? 3 : 4;
    if (ridge(4.5 * p + s + 9.) > .968) m = 1;
    if (lum < -.05 && hash3(floor(34. * p) + s) > .93) m = 5;
    bump = .25 * g;
  }
  if (abs(p.y) > .86 + .08 * fbm(6. * p + s)) m = 6;
  if (cloud(pc, s, 3., 11.) > .64) m = 6, bump = .05;
)glsl",
    .palette = {"#1e4a7a", "#3a8aa8", "#2e6a3e", "#6a9a4a", "#b0a468", "!#ffd890", "#f0f6f8", "#a0d8f0"},
    .dyed = true,
    .clouds = .64,
    .water = "0"},
  {.key = "ocean",
    .ground = R"glsl(
  float h = fbm(2.6 * p + s), chain = ridge(3. * p + s + 4.);
  m = h < .5 ? 0 : 1;
  if (h > .6 || (chain > .9 && h > .5)) {
    m = h > .66 ? 4 : 3, bump = .2 * g;
    if (lum < -.05 && hash3(floor(30. * p) + s) > .85) m = 5;
  } else if (h > .56 || (chain > .86 && h > .46)) {
    m = 2;
  }
  vec3 eye = pc - normalize(vec3(sin(3.1 * seed), .3 * cos(1.7 * seed), cos(3.1 * seed)));
  float far = length(eye);
  bool storm = far > .05 && far < .55 && fbm(vec3(1.5 * atan(eye.z, eye.x) + 9. * far, 4. * pc.y, 3. * far) + s) > .52;
  if (storm || cloud(pc, s, 3.4, 11.) > .66) m = 6, bump = .05;
)glsl",
    .palette = {"#143a6e", "#1e5a94", "#3a9ab0", "#5a8a4e", "#a89a6a", "!#ffd890", "#eef4f8", "#8ac8f8"},
    .dyed = true,
    .clouds = .66,
    .water = "0 1"},
  {.key = "lava",
    .ground = R"glsl(
  float h = fbm(2.4 * p + s), seam = ridge(5. * p + s + 3.);
  m = h > .56 ? 3 : h > .46 ? 2 : 1;
  bump = .35 * g;
  if (seam > .94)
    m = 5, bump = .1;
  else if (seam > .9)
    m = 4;
  if (h < .34) { // crust floats on it
    float crust = .7 * noise3(10. * p + s + 7.) + .3 * noise3(23. * p + s) - 5. * (.34 - h);
    m = crust > .5 ? 0 : crust > .45 ? 4 : 5;
  } else if (h < .37) {
    m = 0;
  }
)glsl",
    .palette = {"#1c1416", "#2e2022", "#46302e", "#624440", "!#ff7a1a", "!#ffd050", "#8a7a78", "#d05a30"},
    .dyed = true,
    .air = 2,
    .has = "molten"},
  {.key = "barren",
    .ground = R"glsl(
  float h = fbm(2.6 * p + s), hole = crater(p, 3.5, .45), small = crater(p, 9., .3);
  m = h > .6 ? 3 : h > .48 ? 2 : 1;
  bump = .3 * g;
  if (hole < 1.) m = hole > .8 ? 4 : hole < .45 ? 0 : 1, bump = hole > .8 ? .15 : -.1;
  if (small < 1.) m = small > .75 ? 3 : 1;
  if (abs(p.y) > .82 + .1 * fbm(5. * p + s)) m = 6;
  if (lum < -.05 && hash3(floor(26. * p) + s) > .975) m = 5;
)glsl",
    .palette = {"#2e2a2e", "#4a4448", "#666064", "#868082", "#b0aaa6", "!#ffc870", "#e0e8ee", "#9098a8"},
    .dyed = true,
    .air = 1},
};
