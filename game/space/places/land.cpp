// What nature has made of a world.
#include "game/services/data_keys.hpp"
#include "game/space/places/globe.hpp"

// Each pass is the body of a shader function that changes the colour c in place, so a bare return
// leaves the ground as it was. Noise and hashes take seed, which shifts the pattern. Heaps stay
// inside their grid cell: the middle moves at most .2 from the cell's middle and the body's radius
// is .2, together .4 of the .5 there is. In the caldera, r is the distance in crater sizes, with
// noise of up to .06 either way, and its rings are tested from the inside out. The early return at
// 1.12 fits the last ring, as 1.12 - .06 = 1.06.
static const Rows<Feature> here{
  {.key = "molten", // lava churns
    .order = .5,
    .pass = R"glsl(
  if (m != 5) return;
  float heat = .7 * noise3(9. * p + seed + vec3(0, .02 * time, 0)) + .3 * noise3(24. * p + 2. * seed);
  if (heat > .62 - .08 * D)
    c = mix(c, vec3(1, .92, .55), .55);
  else if (heat < .38 + .08 * D)
    c *= vec3(.78, .5, .4);
)glsl"},
  {.key = "folds", .order = 1, .pass = R"glsl(
  float w = fract(9. * (.7 * noise3(3.2 * p + seed) + .3 * noise3(7. * p + 2. * seed)));
  if (w < .14)
    c *= .6;
  else if (w < .26 && lum > 0.)
    c = mix(c, 1.22 * c + .03, .6);
)glsl"},
  {.key = "heaps", .order = 2, .pass = R"glsl(
  vec3 cell = floor(13. * p) + seed;
  if (hash3(cell) <= .55) return;
  vec3 q = fract(13. * p) - .5 - .4 * (vec3(hash3(cell + 1.), hash3(cell + 2.), hash3(cell + 3.)) - .5);
  float r = length(q), u = dot(normalize(q + .0001), L * vec3(1, -1, 1));
  if (r < .2)
    c = c * (u > .25 ? 1.35 : u > -.25 ? 1.05 : .75) + .03;
  else if (r < .34 && u < -.2)
    c *= .55;
)glsl"},
  {.key = "pillars", .order = 3, .pass = R"glsl(
  vec3 cell = floor(11. * p) + seed;
  if (hash3(cell + 21.) <= .62) return;
  vec3 q = fract(11. * p) - .5 - .3 * (vec3(hash3(cell + 4.), hash3(cell + 5.), hash3(cell + 6.)) - .5);
  q -= p * dot(q, p); // on the ground
  vec3 off = L * vec3(-1, 1, -1);
  off = normalize(off - p * dot(off, p) + .0001);
  float along = dot(q, off);
  if (length(q) < .13)
    c = c * (along < 0. ? 1.35 : .85) + .05;
  else if (along > 0. && along < .6 && length(q - off * along) < .1 - .08 * along)
    c *= .45;
)glsl"},
  {.key = "hair", .order = 7, .pass = R"glsl(
  float k = fract(26. * dot(p, normalize(vec3(.3, 1, .2))) + 4. * noise3(2.5 * p + seed) + 1.2 * noise3(6. * p + seed + 7.));
  if (k < .22)
    c *= .62;
  else if (k > .86 && lum > 0.)
    c = 1.2 * c + .03;
)glsl"},
  {.key = "heartbeat",
    .order = 13,
    .pass = R"glsl(
  float h = fract(.8 * time), thump = exp(-14. * h) + (h >= .2 ? .7 * exp(-14. * (h - .2)) : 0.);
  float a = away(normalize(vec3(-.2, .15, 1)));
  c *= 1. + .3 * thump * (1. - a / 3.2);
  if (abs(a - 2.6 * h) < .05 && h < .8) c = mix(c, vec3(1, .35, .3) * max(lum + .4, .3), .35 * (1. - h));
  if (a < .12) c = mix(c, vec3(1, .3, .25), min(.4 + .5 * thump, 1.));
)glsl",
    .lively = true},
  {.key = "caldera",
    .order = 15,
    .pass = R"glsl(
  const float SIZE = .62;
  vec3 k = normalize(vec3(.15, -.1, 1));
  float a = away(k), light = lit(.4, .75, .15, 1.1), r = a / SIZE + .12 * (noise3(9. * p + seed) - .5);
  if (a >= 1.12 * SIZE) return;
  vec2 way = around(k), sun = normalize(vec2(dot(vec3(L.x, -L.y, 0), normalize(cross(vec3(0, 1, 0), k))),
    dot(vec3(L.x, -L.y, 0), cross(k, normalize(cross(vec3(0, 1, 0), k))))) + .0001);
  bool tooth = fract(24. * atan(way.y, way.x) / 6.2831853) >= .5;
  float wall = -dot(normalize(way + .0001), sun) * smoothstep(.35, .95, r);
  if (r < lake) {
    c = vec3(.1, .27, .56) * light * (.9 + .2 * noise3(40. * p));
    if (r > lake - .04) c = mix(c, vec3(.5, .7, .85) * light, .5);
    if (lake > .6 && r > lake - .1 && hash3(floor(60. * p) + seed + flash_t) > .8) c = vec3(.9, .95, 1) * light; // surf
    if (lake < .6 && a < .06 * SIZE) c = vec3(.6, .55, .4) * light; // an island
  } else if (r < .92) {
    c = mix(c, mix(vec3(.22, .45, .2), vec3(.42, .62, .3), noise3(18. * p + seed)) * light, .75) * (1. + .35 * wall);
  } else if (r < (tooth ? 1.09 : 1.)) {
    c = rim.rgb * light * (tooth ? 1.2 : .95) * (1. + .3 * wall);
  } else if (r < 1.06) {
    c *= .7;
  }
)glsl",
    .needs = "uniform float lake; uniform vec4 rim;",
    .set = [](Material &globe,
             const Value &info) { globe.set("lake", info("lake", .36)).set("rim", info("rim", Color(.6, .56, .5))); }},
  {.key = "crack", .order = 18, .pass = R"glsl(
  float off = abs(p.y + .12 * (noise3(7. * p + seed) - .5) + .04 * (noise3(23. * p + seed) - .5));
  float heat = .75 + .35 * max(lum, 0.);
  if (off < .022)
    c = heat * (off <= .008 ? vec3(1, .9, .55) : vec3(1, .55, .15));
  else if (off < .06 && D <= .8)
    c = mix(c, vec3(.9, .3, .08) * heat, .6 * (1. - (off - .022) / .038));
)glsl"},
  {.key = "grikes", .order = 19, .pass = R"glsl(
  vec2 at = chart() * vec2(4, 5);
  at.x += .5 * mod(floor(at.y), 2.) + .25 * (noise3(6. * p + seed) - .5);
  vec2 f = min(fract(at), 1. - fract(at)) * vec2(2.2, 3);
  float edge = min(f.x, f.y);
  if (edge < .06)
    c *= .35;
  else if (edge < .11 && lum > 0.)
    c = 1.18 * c + .04;
  else if (hash2(floor(at) + seed + 3.) > .85)
    c *= .9;
)glsl"},
  {.key = "geode", .order = 21, .pass = R"glsl(
  float off = abs(dot(p, normalize(vec3(.3, 1, .4))) + .22 * (noise3(4. * p + seed) - .5) + .08 * (noise3(11. * p + seed) - .5));
  float wide = .09 + .07 * noise3(2. * p + seed + 5.), k = off / wide;
  if (k < .8) {
    c = accent.rgb * (.45 + .75 * max(lum, .15)) * (1.25 - .6 * k);
    if (hash3(floor(70. * p) + seed) > .8) c = mix(c, vec3(1), .5);
  } else if (k < 1.) {
    c *= .3;
  } else if (off < wide + .03) {
    c *= .55;
  }
)glsl"},
  {.key = "braids", .order = 25, .pass = R"glsl(
  float near = min(abs(noise3(vec3(2, 9, 2) * p + seed) - .5), abs(noise3(vec3(3, 13, 3) * p + seed + 3.) - .5));
  if (near < .018) c = mix(c, vec3(.55, .78, .92) * (.45 + .75 * max(lum, 0.)), .8);
)glsl"},
  {.key = "twotone", .order = 28, .pass = R"glsl(
  float v = p.x + .4 * (noise3(3. * p + seed) - .5) + .15 * (noise3(9. * p + seed) - .5);
  if (D > (v + .06) / .12) c = c * vec3(.42, .38, .36) + vec3(.02, .015, .01);
)glsl"},
  {.key = "scar", .order = 29, .pass = R"glsl(
  vec3 k = normalize(vec3(.35, -.25, .9));
  vec2 way = normalize(-around(k) + .00001);
  float a = away(k), size = .36 * (1. + .16 * (noise3(vec3(4. * way, seed + 9.)) - .5));
  if (a < .82 * size) {
    c = mix(.4 * c, vec3(.165 * (c.r + c.g + c.b)), .5) * (noise3(14. * p + seed) > .55 ? 1.25 : 1.);
    if (hash3(floor(90. * p) + seed) > .93) c = mix(c, accent.rgb, .45);
    if (a < .18 * size) c = mix(c, .6 * accent.rgb, .35);
  } else if (a < size) {
    float rim = (a / size - .82) / .18;
    c = mix(c, accent.rgb, rim > .35 && rim < .8 ? .7 : .3);
  } else if (a < 3.2 * size) {
    float far = (a / size - 1.) / 2.2, ray = .6 * noise3(vec3(3. * way, seed)) + .4 * noise3(vec3(9. * way, seed + 4.));
    if (ray > .55 + .25 * far - .08 * D) c = mix(c, dot(c, vec3(.3, .5, .2)) * vec3(1.05, 1.05, 1), .8 * (1. - far));
  }
)glsl"},
  {.key = "grooves", .order = 30, .pass = R"glsl(
  float w = fract(4.5 * p.y + seed);
  if (w < .2)
    c *= .55;
  else if (w < .3 && lum > 0.)
    c = mix(c, 1.3 * c + .04, .7);
)glsl"},
};
const Rows<DataKey> keys{
  {"place.folds", "yes: long soft folds"},
  {"place.heaps", "yes: heaps of scrap"},
  {"place.pillars", "yes: columns that throw shadows"},
  {"place.hair", "yes: it grows hair"},
  {"place.heartbeat", "yes: a light beats in it"},
  {"place.caldera", "yes: a crater with a lake..."},
  {"place.lake", "size: ...this large"},
  {"place.rim", "#: ...with such a rim"},
  {"place.crack", "yes: one goes right through"},
  {"place.grikes", "yes: pavement with cracks"},
  {"place.geode", "yes: open, and full of crystals"},
  {"place.braids", "yes: rivers in many arms"},
  {"place.twotone", "yes: each half of another colour"},
  {"place.scar", "yes: something hit it"},
  {"place.grooves", "yes: something scratched it"},
};
