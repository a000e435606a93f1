// What somebody has built, dug, sown or left on a world, large enough to be seen from space.
#include "game/services/data_keys.hpp"
#include "game/space/places/globe.hpp"

// Draws large works on a globe, one table row for each, as GLSL that changes the colour c of the
// current point. Many rows cut the surface into cells with floor() and hash the cell with seed, so
// a world keeps the same pits, stones and fields from frame to frame. Some tint what lies beneath,
// while others, such as the horse, gears and comb, replace it, so a row's order decides what stays
// visible. The horse brings its own distance functions in needs, and its pass relies on them being
// below 0 inside the outline.
static const Rows<Feature> here{
  {.key = "pits", .order = 4, .pass = R"glsl(
  vec2 at = chart() * vec2(1.8, 2.2), cell = floor(at) + seed;
  if (hash2(cell + 11.) <= .4) return;
  vec2 f = fract(at) - .5 + .3 * (vec2(hash2(cell), hash2(cell + 4.)) - .5);
  float r = max(abs(f.x), abs(f.y)) / (.24 + .14 * hash2(cell + 6.)), down = 4. * (1. - r);
  if (r >= 1.) return;
  float step = min(floor(down), 3.), sunward = dot(normalize(f + .0001), vec2(-sun_dir.x, sun_dir.y));
  c *= (.95 - .2 * step) * vec3(1, .95, .9) * (fract(down) < .15 ? 1.25 : 1.);
  if (r > .35) c *= sunward > .25 ? .6 : sunward < -.25 ? 1.18 : 1.;
  if (step == 3. && lum < -.05 && hash2(floor(20. * f) + cell) > .9) c = vec3(1, .75, .4);
)glsl"},
  {.key = "spiral", // a road that winds from pole to pole
    .order = 5,
    .pass = R"glsl(
  if (p.y < -.88) c = mix(c, vec3(.62, .6, .56) * (.4 + .8 * max(lum, 0.)), .7);
  if (p.y <= -.93 || p.y >= .85) return;
  float k = abs(fract(6. * chart().y / 3.1415927 + chart().x / 6.2831853) - .5);
  if (k > .455)
    c = mix(c, vec3(.86, .76, .56) * (.35 + .8 * max(lum, 0.)), .75);
  else if (k > .43)
    c *= .7;
)glsl"},
  {.key = "horse", // cut into chalk
    .order = 6,
    .pass = R"glsl(
  vec3 k = normalize(vec3(-.2, -.1, 1));
  vec2 u = around(k) * vec2(1, -1) / .48;
  if (dot(p, k) <= .55) return;
  if (horse(u) < 0.)
    c = vec3(.97, .96, .9) * lit(.55, .6, .3, 1.);
  else if (length(u * vec2(.85, 1.2)) < 1. + .7 * (noise3(9. * p + seed) - .5))
    c = vec3(.36, .52, .26) * (.85 + .3 * noise3(30. * p + seed)) * lit(.45, .6, .25, 1.);
)glsl",
    .needs = R"glsl(
float leg(vec2 u, vec2 hip, vec2 knee, vec2 hoof) { return min(seg(u, hip, knee), seg(u, knee, hoof)) - .032; }
float horse(vec2 u) { // below 0 within its lines
  if (distance(u, vec2(.76, .42)) < .035) return 1.; // its eye
  float b = clamp(u.x / .56, -1., 1.);
  float h = max(abs(u.y - .05 + .25 * u.x * u.x) - .03 - .08 * (1. - b * b), abs(u.x) - .56);
  h = min(h, seg(u, vec2(.46, .1), vec2(.66, .4)) - .05);
  h = min(h, seg(u, vec2(.64, .42), vec2(.92, .36)) - .045 - .03 * clamp(3. * (.8 - u.x), 0., 1.));
  h = min(h, seg(u, vec2(.7, .5), vec2(.66, .62)) - .025);
  h = min(h, leg(u, vec2(.4, -.02), vec2(.54, -.22), vec2(.46, -.46)));
  h = min(h, leg(u, vec2(.28, -.04), vec2(.22, -.24), vec2(.3, -.46)));
  h = min(h, leg(u, vec2(-.3, -.04), vec2(-.42, -.24), vec2(-.34, -.46)));
  h = min(h, leg(u, vec2(-.44, -.02), vec2(-.6, -.22), vec2(-.7, -.44)));
  return min(h, seg(u, vec2(-.54, .1), vec2(-.84, .26)) - .03);
}
)glsl"},
  {.key = "wall", .order = 8, .pass = R"glsl(
  float w = dot(p, normalize(vec3(.25, 1, .35))) + .03 * (noise3(5. * p + seed) - .5);
  if (w > .03) c = mix(c, c * vec3(.7, .78, .95), .6); // beyond it
  if (abs(w) < .022)
    c = vec3(.82, .8, .74) * (.35 + .75 * max(lum, 0.)) * (abs(w) > .012 && fract(40. * chart().x) >= .5 ? .8 : 1.);
  else if (w > .022 && w < .045)
    c *= .55;
)glsl"},
  {.key = "stone_rings", .order = 9, .pass = R"glsl(
  vec3 cell = floor(3.5 * p + seed);
  if (hash3(cell + 13.) <= .55) return;
  vec3 q = fract(3.5 * p + seed) - .5 - .3 * (vec3(hash3(cell + 1.), hash3(cell + 2.), hash3(cell + 3.)) - .5);
  float off = abs(length(q) - .26);
  if (abs(fract(9. * atan(q.y, q.x + q.z) / 6.2831853) - .5) <= .22) return; // between two stones
  if (off < .06)
    c = vec3(.88, .88, .84) * lit(.45, .7, .2, 1.1);
  else if (off < .1 && dot(q, L * vec3(1, -1, 1)) < 0.)
    c *= .65;
)glsl"},
  {.key = "gears",
    .order = 10,
    .pass = R"glsl(
  for (float i = 0.; i < 3.; i++) {
    vec3 k = normalize(vec3(hash2(vec2(i, seed + 40.)) - .5, 1.2 * (hash2(vec2(i, seed + 41.)) - .5), .9));
    if (i == 1.) k = normalize(vec3(-k.x, k.y, -.6));
    float size = .24 + .1 * hash2(vec2(i, seed + 42.));
    if (dot(p, k) < cos(1.3 * size)) continue;
    vec2 q = around(k) / size;
    float r = length(q), a = (atan(q.y, q.x) + (i == 1. ? -.2 : .2) * time / size) / 6.2831853;
    bool tooth = fract(18. * a) >= .5, spoke = fract(6. * a + .07) >= .85;
    if (r < .2 || (r < .82 && spoke) || (r > .82 && r < (tooth ? 1.1 : 1.)))
      c = vec3(.86, .66, .3) * lit(.4, .75, .15, 1.15) * (r < .2 ? 1.15 : fract(18. * a) < .1 ? .8 : 1.);
    else if (r < .82)
      c = vec3(.08, .05, .03);
    else if (r < 1.2)
      c *= .6;
  }
)glsl",
    .lively = true},
  {.key = "teeth", .order = 12, .pass = R"glsl(
  vec3 axis = normalize(vec3(.2, 1, .1)), east = normalize(cross(axis, vec3(0, 0, 1)));
  float lat = asin(clamp(dot(p, axis), -1., 1.)), lon = atan(dot(p, cross(axis, east)), dot(p, east));
  for (float row = 0.; row < 2.; row++) {
    float off = lat - (row == 0. ? .32 : -.28), f = 9. * lon / 3.1415927 + .5 * row, cell = floor(f);
    if (abs(off) >= 1.6 * .21) continue;
    vec2 q = vec2((fract(f) - .5) / (.44 + .04 * hash2(vec2(cell, row + seed))), off / .21);
    vec2 far = abs(vec2(q.x, (q.y < 0.) == (row == 0.) ? q.y : .8 * q.y));
    float r = pow(far.x * far.x * far.x + far.y * far.y * far.y, 1. / 3.);
    if (r >= 1.25) continue;
    if (r >= 1.) { // gum
      c = mix(c, vec3(.72, .52, .52) * lit(.35, .7, .15, 1.), .7);
      continue;
    }
    vec2 slope = q * r * .9;
    for (float i = 0.; i < 4.; i++) {
      vec2 cusp = q - vec2(i < 2. ? -.42 : .42, mod(i, 2.) < 1. ? -.38 : .38);
      slope += cusp / max(length(cusp), .001) * max(.34 - length(cusp), 0.) * 1.6;
    }
    float shade = floor(5. * (.92 + .5 * dot(slope, normalize(vec2(-L.x, L.y)))) + .999 * D) / 5.;
    c = mix(vec3(.92, .86, .68), vec3(.8, .7, .5), hash2(vec2(cell, 7. + row))) * lit(.6, .6, .25, 1.15) *
      clamp(shade, .45, 1.25);
    if (r > .9)
      c *= .7;
    else if ((abs(q.x) < .06 && abs(q.y) < .55) || (abs(q.y) < .05 && abs(q.x) < .6))
      c *= .9;
    if (hash2(vec2(cell, row + 31.)) > .8 && abs(q.x - .2 + .4 * q.y) < .05) c *= .6; // a cracked one
  }
)glsl"},
  {.key = "shell", // plates all round, and light within
    .order = 16,
    .pass = R"glsl(
  vec2 at = chart() * vec2(6, 7.5);
  at.x += .5 * mod(floor(at.y), 2.);
  vec2 f = fract(at), edge = min(f, 1. - f) * vec2(2, 2.3);
  float seam = min(edge.x, edge.y), tone = hash2(floor(at) + seed + 7.), worn = noise3(3. * p + 2. * seed);
  float light = lit(.3, .8, .12, 1.15), glow = .85 + .15 * sin(.7 * time + 6. * tone), night = clamp(.4 - lum, 0., 1.);
  const vec3 inside = vec3(1, .86, .5);
  c = mix(vec3(.6, .54, .4), vec3(.76, .68, .48), .5 * (tone + worn)) * light * (.94 + .12 * noise3(40. * p + seed));
  c = mix(c, c * vec3(.8, .86, .78), smoothstep(.55, .7, worn));
  if (f.x > .3 && f.x < .7 && f.y > .35 && f.y < .65) c *= .95;
  if (seam < .07)
    c = mix(.55 * c, .85 * glow * inside, .35 + .65 * night);
  else if (seam < .13 && night > .2)
    c = mix(c, .8 * inside, .4 * night);
  else if (tone > .93)
    c = mix(c, inside, .85) * glow;
  else if (tone < .05)
    c = fract(3. * (f.x + f.y)) >= .5 ? .5 * inside : .45 * c;
  float open = asin(clamp(-t.y, -1., 1.)) - 1. + .06 * (noise3(10. * p + seed) - .5); // at the pole
  if (open > 0.)
    c = mix(1.1 * inside, vec3(1, .97, .85), clamp(6. * open, 0., 1.));
  else if (open > -.05)
    c = vec3(.3, .24, .14) * light;
)glsl",
    .still = true,
    .shape = "airy = false;"},
  {.key = "comb", .order = 17, .pass = R"glsl(
  vec3 q = 2.4 * p + 1.6 * vec3(noise3(4. * p + seed), noise3(4. * p + seed + 7.), noise3(4. * p + seed + 13.));
  float v = .8 * noise3(q + 3.1 * seed) + .25 * noise3(9. * p + seed) - .55;
  if (v <= 0.) return;
  const vec2 grid = vec2(1, 1.7320508);
  vec2 at = 16. * chart(), a = mod(at, grid) - grid / 2., b = mod(at - grid / 2., grid) - grid / 2.;
  if (dot(b, b) < dot(a, a)) a = b;
  float off = max(dot(abs(a), normalize(grid)), abs(a.x)), h = hash2(floor(2. * (at - a) + .5) + seed);
  if (off > .34 + .08 * clamp(v / .05, 0., 1.))
    c = vec3(.95, .82, .5);
  else if (h > .8)
    c = vec3(.96, .9, .7);
  else if (h < .06)
    c = vec3(.2, .12, .04);
  else
    c = mix(vec3(.78, .48, .08), vec3(.95, .66, .12), h) * (off < .15 && lum > .3 ? 1.25 : 1.);
  c *= lit(.35, .8, .15, 1.15);
)glsl"},
  {.key = "fields",
    .order = 22,
    .pass = R"glsl(
  vec2 at = chart() * vec2(9, 11), cell = floor(at) + seed, f = fract(at);
  float h = hash2(cell), light = lit(.25, .85, .1, 1.);
  vec3 crop = field_color.rgb * (h > .82 ? vec3(.59, .6, .72) : mix(vec3(1), vec3(.73, .71, .67), h));
  if (hash2(cell + 1.) > .5) crop *= fract(4. * at.x) >= .5 ? 1.03 : .93; // furrows
  c = mix(c, crop * light, .6);
  if (f.x < .04 || f.y < .05) {
    if (dot(field_color.rgb, vec3(.33)) < .3) // paddies stand in water
      c = (lum >= .3 ? vec3(.48, .6, .68) : vec3(.22, .32, .38)) * light;
    else
      c *= .85;
  }
  if (f.x < .09 && f.y < .11 && hash2(cell + 2.) > .7) c = vec3(.92, .9, .82) * light;
)glsl",
    .needs = "uniform vec4 field_color;",
    .set = [](Material &globe, const Value &info) { globe.set("field_color", info("field_color", Color("#d9b25c"))); }},
  {.key = "terraces", .order = 23, .pass = R"glsl(
  float k = 16. * (.65 * noise3(2.6 * p + seed) + .35 * noise3(6. * p + 1.3 * seed)), w = fract(k);
  float b = hash2(vec2(floor(k), seed));
  vec3 vines = b > .8 ? vec3(.68, .5, .2) : mix(vec3(.42, .38, .17), vec3(.56, .22, .13), b);
  c = mix(c, vines * (fract(4. * k) < .35 ? .78 : 1.) * lit(.25, .85, .1, 1.), .65);
  if (w < .1)
    c = mix(c, c * (lum > 0. ? 1.35 : .9) + .02, .8);
  else if (w > .9)
    c *= .7;
)glsl"},
};
// Most of these only switch a row on; its sizes and spots come from constants and the seed.
// place.field_color does more than tint: the fields shader weighs it with .33 for each channel,
// and below .3 the borders between fields turn to water instead of just darkening. The default
// #d9b25c gives about .63 and stays dry, while a dark green such as #305020 gives about .21 and
// makes paddies. It is read only by the fields row, so without place.fields it does nothing.
const Rows<DataKey> keys{
  {"place.pits", "yes: open mines"},
  {"place.spiral", "yes: a road from pole to pole"},
  {"place.horse", "yes: one cut into chalk"},
  {"place.wall", "yes: one all round"},
  {"place.stone_rings", "yes: large ones"},
  {"place.gears", "yes: they turn"},
  {"place.teeth", "yes: in rows"},
  {"place.shell", "yes: plates all round, and light within"},
  {"place.comb", "yes: cells of wax"},
  {"place.fields", "yes: sown ones..."},
  {"place.field_color", "#: ...in this colour"},
  {"place.terraces", "yes: steps in its hills"},
};
