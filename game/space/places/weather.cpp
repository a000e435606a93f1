// Weather, ice, and what shines at night.
#include "game/services/data_keys.hpp"
#include "game/space/places/globe.hpp"

// Paints weather and night lights over a globe, one table row for each effect. A row's GLSL
// changes the colour c of the current point, mostly by how brightly it is lit (lum), and several
// return early to leave c alone. Comparing a strength with D lets thin fog or dust touch some
// points and miss others. The order matters: "locked" replaces the colour of the dark side
// outright, so storm and fires, which must show there, have higher numbers. Rows that need values
// from the data declare uniforms in needs and fill them in set.
static const Rows<Feature> here{
  {.key = "glitter",
    .order = 24,
    .pass = "if (lum > .1 && hash3(floor(120. * p) + floor(3. * twinkle) + seed) > .985) c = vec3(1);"},
  {.key = "fog", // true, or its colour
    .order = 26,
    .pass = R"glsl(
  float k = clamp((cloud(pc, vec3(2.3 * seed), 3., 41.) - fog_cover) / .2, 0., 1.);
  if (k > .8 * D) c = mix(c, fog_color.rgb * (.35 + .7 * max(lum, 0.)), .3 + .4 * k);
)glsl",
    .needs = "uniform vec4 fog_color; uniform float fog_cover;",
    .set =
      [](Material &globe, const Value &info) {
        // Both names must match the uniforms declared in needs, as GLSL knows them by name only.
        // The key "fog" does two jobs: it turns the row on and may carry the colour, with this
        // pale green for when it is a plain yes. The shader reads only rgb, so the alpha of a
        // given colour has no effect.
        globe.set("fog_color", info("fog", Color(.72, .85, .5))).set("fog_cover", info("fog_cover", .45));
      }},
  {.key = "duststorm", .order = 27, .pass = R"glsl(
  float far = acos(clamp(dot(pc, normalize(vec3(-.4, .15, .9))), -1., 1.));
  float w = clamp((.95 - far + .9 * (cloud(pc, vec3(1.7 * seed), 2.2, 23.) - .5)) / .35, 0., 1.);
  if (w <= D) return;
  vec3 dust = noise3(vec3(3, 22, 3) * pc + seed) >= .55 ? vec3(.98, .88, .68) : vec3(.86, .7, .5);
  c = mix(c, dust * (.4 + .75 * max(lum, 0.)), .45 + .45 * w);
)glsl"},
  {.key = "locked", // one side always has day
    .order = 31,
    .pass = R"glsl(
  if (lum >= .1) {
    c = mix(c, vec3(1, .97, .88), clamp(.9 * (lum - .1), 0., .6));
  } else if (lum >= -.03) {
    if (D < .75) c = mix(c, vec3(.34, .44, .26), .65);
  } else {
    c = mix(vec3(.16, .22, .32), vec3(.42, .54, .7), clamp(2.5 * bump + .55 + .2 * n.z, 0., 1.));
    if (abs(hash3(floor(18. * p + seed)) - .5) < .04) c *= .7;
    if (lum < -.35 && D > .8) c *= .85;
  }
)glsl",
    .still = true},
  {.key = "storm", .order = 32, .pass = R"glsl(
  vec3 q = 4. * pc + seed * vec3(3.1, 1, .4), f = fract(q) - .5;
  if (hash3(floor(q) + vec3(.53 * flash_t, 4.1, .7)) <= .975) return;
  if (abs(f.x + .3 * f.y + .2 * abs(fract(3. * f.y + seed) - .5)) < .035 && abs(f.y) < .42)
    c = vec3(.95, .97, 1);
  else if (D < 1. - 2.3 * length(f))
    c = mix(c, vec3(.6, .75, 1), .5);
)glsl"},
  {.key = "fires", // 1 dots, 2 lines, 3 and 4 the same in green, 5 cities and their roads
    .order = 33,
    .pass = R"glsl(
  if (lum >= .02) return;
  float dark = clamp(5. * (.02 - lum), 0., 1.);
  bool green = fires >= 3.;
  vec3 bright = green ? vec3(.75, 1, .6) : vec3(1, .78, .35), dull = green ? vec3(.25, .85, .45) : vec3(1, .5, .2);
  if (fires == 5.) {
    float town = noise3(3. * p + seed + 31.), dense = clamp(4. * (town - .52), 0., 1.);
    vec3 lamp = floor(90. * p + seed);
    bool road = town > .4 && abs(noise3(4. * p + seed + 37.) - .5) < .008 && hash3(lamp + 3.) > .35;
    if (road || hash3(lamp) > 1. - .7 * dense) {
      vec3 shine = hash3(lamp + 5.) > .8 ? vec3(1, .95, .8) : hash3(lamp + 6.) > .5 ? vec3(1, .8, .45) : vec3(.95, .62, .3);
      c = mix(c, shine, dark * (.55 + .45 * dense));
    } else if (dense > .5 && D < dense - .4) {
      c = mix(c, vec3(.5, .35, .2), .35 * dark);
    }
  } else if (fires == 1. || fires == 3.) {
    vec3 q = p * (green ? 14. : 26.) + seed, cell = floor(q);
    if (hash3(cell) > (green ? .93 : .965) && length(fract(q) - .5) < (green ? .36 : .3))
      c = mix(c, hash3(cell + vec3(floor(.5 * flash_t), 0, 0)) > .4 ? bright : dull, dark);
  } else {
    float off = abs(noise3(5. * p + seed) - .5);
    if (off < .012 + .006 * hash3(floor(40. * p) + floor(.5 * flash_t)) && dark > .5 * D)
      c = mix(c, off < .006 ? bright : dull, dark);
  }
)glsl",
    .needs = "uniform float fires;",
    .set = [](Material &globe, const Value &info) { globe.set("fires", info("fires", 1)); }},
  {.key = "aurora", .order = OVER_AIR + 1, .pass = R"glsl(
  if (atmo <= 0. || lum >= .12) return;
  float lon = chart().x, off = abs(p.y) - .76 - .04 * sin(3. * lon + seed) - .02 * sin(7. * lon - .11 * flash_t);
  float ripple = .72 + .18 * sin(5. * lon + .37 * flash_t + 2. * seed) + .3 * (noise3(vec3(26. * lon, seed, .15 * flash_t)) - .5);
  float glow = (off < 0. ? 1. + off / .03 : 1. - off / .1) * ripple * clamp(4. * (.12 - lum), 0., 1.) * 1.3;
  if (glow <= D) return;
  vec3 shine = off > .05 ? vec3(.95, .5, .85) : off > -.01 && glow > .9 ? vec3(.8, 1, .85) : vec3(.35, 1, .62);
  c = mix(c, shine, glow > .8 ? .85 : .55);
)glsl"},
};
const Rows<DataKey> keys{
  {"place.glitter", "yes: its ground sparkles"},
  {"place.fog", "yes/#: in this colour"},
  {"place.fog_cover", "part<=1: how much of it lies under fog"},
  {"place.duststorm", "yes"},
  {"place.locked", "yes: one side always has day"},
  {"place.storm", "yes: lightning"},
  {"place.storm_later", "$condition=yes: and instead, once that is true"},
  {"place.fires", "kind>=1<=5: lights at night: 1 dots, 2 lines, 3 and 4 the same in green, 5 cities with roads"},
  {"place.aurora", "yes: over the poles"},
};
