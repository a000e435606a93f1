// Worlds that are no balls, and rings round those that are.
#include "game/services/data_keys.hpp"
#include "game/space/places/globe.hpp"

// Asks for room around the globe, its width and its height each on their own. It can only enlarge
// what is set already, so features that share a globe may call it in whatever order and none takes
// room away from another.
static void reach(Material &globe, double wide, double tall) { // how far it is drawn, in radii
  // Rings ask for 2.2 by 1 and an egg of factor 1.5 for 1.5 by 1.5; together they end at 2.2 by
  // 1.5, unless the globe had more already.
  globe.set("reach", max(globe.num("reach"), wide)).set("tall", max(globe.num("tall"), tall));
}

// Skull and pillow both need this text, and the guard lets it stand twice in one shader. The
// outline joins a round cranium, two cheeks mirrored by abs(u.x), and a jaw below u.y = 0. The jaw
// is .42 wide to each side down to u.y = .36 and narrows from there; its lower edge is curved, at
// .78 in the middle and .78 - .12 * .25 = .75 where u.x is .18. Both passes bend their teeth by
// the same .12 * (u.x / .36)^2, so a change to the chin's curve has to be made there as well.
static constexpr const char *IN_SKULL = R"glsl(
#ifndef IN_SKULL
#define IN_SKULL
bool in_skull(vec2 u) {
  return length((u + vec2(0, .18)) / vec2(.86, .8)) < 1. || length((vec2(abs(u.x), u.y) - vec2(.44, .26)) / vec2(.22, .18)) < 1. ||
    (u.y > 0. && u.y < .78 - .12 * (u.x / .36) * (u.x / .36) && abs(u.x) < .42 - .4 * max(0., u.y - .36));
}
#endif
)glsl";

// Each row joins a key to pieces of shader text and, where the globe needs values or room, a set
// function. The shape pieces work on d, the pixel's offset from the middle: egg stretches d
// itself; shard, rubble, femur and skull put an outline of their own into solid and clear airy;
// rings and islands write a colour into front. The form pieces change n, t or lum, and the pass
// pieces recolour c. A return in a piece ends the function that it is pasted into. The order
// values don't follow the list: tumble has .2 but stands after shard, which has OVER_AIR + 2.
static const Rows<Feature> here{
  {.key = "egg", // [how much longer, along which angle]
    .order = 0,
    .needs = "uniform vec3 egg;",
    .set =
      [](Material &globe, const Value &info) {
        // Without a number the factor is 1, which leaves a ball: the shape piece then adds d times
        // 1 / 1 - 1, which is nothing.
        double longer = info["egg"].at(0)(1.);
        // The angle is given in degrees and is 0 if left out. The shader takes dot(d, egg.xy) as
        // the distance along the axis, which holds only because polar gives a vector of length 1
        // here.
        Vec2 way = polar(deg(info["egg"].at(1)(0.)));
        // The shader divides by the third number, so it is kept at .1 or more; 0 would have no
        // quotient and a negative factor would turn the shape round. With factor 1.5 along x, a
        // pixel at 1.5 radii gets 1.5 + 1.5 * (1 / 1.5 - 1) = 1 and so counts as the rim, while
        // distances across the axis stay as they are. A factor of .5 flattens instead: the rim
        // then lies at half a radius.
        globe.set("egg", way.x, way.y, max(longer, .1));
        // The axis may lie at any angle, so the full factor is asked for both ways instead of
        // working out the true width and height. A factor below 1 doesn't shrink a reach that is
        // larger already.
        reach(globe, longer, longer);
      },
    .shape = "d += dot(d, egg.xy) * (1. / egg.z - 1.) * egg.xy;"},
  {.key = "rings",
    .order = .1,
    .needs = R"glsl(
uniform vec4 ring_color;
float ringlet(float r) { // how dense it is there; below 0: nothing
  return r < 1.3 || r > 2.15 || (r > 1.68 && r < 1.76) ? -1. : hash2(vec2(floor(18. * r), seed));
}
)glsl",
    .set =
      [](Material &globe, const Value &info) {
        // Alpha doubles as the switch between the two ways of colouring. At 0, the default, the
        // shader keeps the palette's columns 5 and 6; above 0 it takes this colour, times .3 + .22
        // * shade with shade held to 0 to 4, so shade 2 gives .74, then a little more where the
        // ring is dense and less where it is thin. A colour with alpha 0 therefore counts as none.
        globe.set("ring_color", info("ring_color", Color(0, 0, 0, 0)));
        // ringlet() finds nothing beyond 2.15 radii, so 2.2 leaves a small margin. The shape piece
        // divides d.y by .3 to get onto the rings' plane, so they rise at most .3 * 2.15 = .645
        // radii and a height of 1 is enough. The form piece, which darkens the globe where the
        // rings stand before the sun, writes the same tilt as (0, .954, -.3), a vector of length
        // 1. Change the tilt in both, or the shadow no longer fits the rings.
        reach(globe, 2.2, 1);
      },
    .shape = R"glsl(
  vec2 far = vec2(d.x, d.y / .3); // on the rings' own plane
  float r = length(far) / radius, dense = ringlet(r), fine = hash2(vec2(floor(47. * r), seed + 3.));
  if (dense < 0. || abs(fract(5. * r) - .5) <= .06 || (d.y <= 0. && length(d) <= radius)) return;
  if ((dense < .3 && D > .5) || (r > 2. && D > .75)) return;
  int shade = 1 + int(2.7 * dense) + int(fine > .82) - int(fine < .15) - int(r < 1.4 || r > 2.);
  if (dot(far, sun_dir) < 0. && abs(far.x * sun_dir.y - far.y * sun_dir.x) < .95 * radius) shade -= 2;
  front = vec4(pal(dense > .5 ? 6 : 5, shade), 1);
  if (ring_color.a > 0.)
    front.rgb = ring_color.rgb * (.3 + .22 * float(clamp(shade, 0, 4))) * (dense > .5 ? 1.08 : .92);
  if (shade >= 2 && hash2(floor(uv * quad) + twinkle) > .993) front = vec4(1);
)glsl",
    .form = R"glsl(
  const vec3 plane = vec3(0, .954, -.3);
  float slope = dot(L, plane), k = abs(slope) > .001 ? -dot(n, plane) / slope : 0.;
  vec3 hit = n + k * L; // where the sun's ray comes through them
  float dense = ringlet(length(vec2(hit.x, dot(hit, vec3(0, .3, .954)))));
  if (k > 0. && lum > 0. && dense >= 0.) lum *= dense < .3 ? .5 : .15;
)glsl"},
  {.key = "shard",
    .order = OVER_AIR + 2,
    .pass = "if (broken_edge() - length(d) < 2.) c *= .55;",
    .needs = R"glsl(
const float SIDE = 6.2831853 / 7.;
float side() { return floor((atan(d.y, d.x) + 3.1415927) / SIDE); }
vec2 corner(float k) {
  float a = k * SIDE - 3.1415927;
  return radius * (.6 + .4 * hash2(vec2(mod(k, 7.), seed + 5.))) * vec2(cos(a), sin(a));
}
float broken_edge() { // how far it is, in this direction
  vec2 a = corner(side()), b = corner(side() + 1.) - a, way = normalize(d);
  return (a.x * b.y - a.y * b.x) / (way.x * b.y - way.y * b.x);
}
)glsl",
    .still = true,
    .shape = "solid = length(d) <= broken_edge(), airy = false;",
    .form = R"glsl(
  float a = (side() + .5) * SIDE - 3.1415927, lean = .35 + .4 * hash2(vec2(side(), seed + 8.));
  vec3 face = length(d) < .3 * radius ? vec3(0, 0, 1) : normalize(vec3(lean * cos(a), lean * sin(a), 1));
  lum = mix(lum, dot(face, L), .75);
)glsl"},
  {.key = "tumble", .order = .2, .still = true, .lively = true, .form = R"glsl(
  float a = .12 * time;
  t.yz = vec2(cos(a) * t.y - sin(a) * t.z, sin(a) * t.y + cos(a) * t.z);
)glsl"},
  {.key = "rubble",
    .order = 20,
    .pass = R"glsl(
  for (float size = 7.; size < 20.; size += 8.) { // great boulders, and lesser ones between them
    vec3 cell = floor(size * p);
    vec3 q = fract(size * p) - .5 - .3 * (vec3(hash3(cell + seed), hash3(cell + seed + 1.), hash3(cell + seed + 2.)) - .5);
    float r = length(q) / (.32 + .16 * hash3(cell + seed + 3.)), light = r * dot(normalize(q + .0001), L * vec3(1, -1, 1));
    if (r >= 1.) continue;
    c *= (light > .35 ? 1.3 : light < -.35 ? .7 : 1.) * (.9 + .2 * hash3(cell + seed + 4.));
    return;
  }
  c *= .62;
)glsl",
    .still = true,
    .shape = R"glsl(
  float lump = 0., a = atan(d.y, d.x);
  for (float i = 0.; i < 9.; i++) {
    float off = abs(mod(a - 6.2831853 * hash2(vec2(i, seed + 21.)) + 3.1415927, 6.2831853) - 3.1415927);
    float wide = .25 + .3 * hash2(vec2(i, seed + 22.)), high = .08 + .1 * hash2(vec2(i, seed + 23.));
    lump = max(lump, high * sqrt(max(0., 1. - off * off / (wide * wide))));
  }
  solid = length(d) <= radius * min(.8 + lump, .98), airy = false;
)glsl"},
  {.key = "femur",
    .order = 11,
    .pass = R"glsl(
  vec2 b = in_bone(d / radius);
  if (b.y >= .09 || abs(b.y) >= .2) return;
  for (float k = 0.; k < 4.; k++) { // ribs of something smaller, grown into it
    vec2 middle = vec2(-.4 + .26 * k + .06 * (hash2(vec2(k, seed)) - .5), .08);
    float edge = abs(length((b - middle) * vec2(2.2, 1)) - .1 - .03 * hash2(vec2(k, seed + 3.)));
    if (edge < .009)
      c = vec3(.93, .9, .84) * lit(.55, .6, .3, 1.1);
    else if (edge < .02)
      c *= .72;
  }
)glsl",
    .needs = R"glsl(
const float LIE = .55; // how it lies
vec2 in_bone(vec2 u) { return vec2(cos(LIE) * u.x + sin(LIE) * u.y, cos(LIE) * u.y - sin(LIE) * u.x); }
vec4 swell(vec4 bone, vec2 q) { // a knob, if it stands out of what is there
  float deep = 1. - length(q);
  return deep > max(bone.w, 0.) ? vec4(.9 * q, sqrt(max(.05, 1. - .81 * dot(q, q))), deep) : bone;
}
vec4 femur() { // where its surface faces, and how deep within its outline: below 0 outside
  vec2 b = in_bone(d / radius);
  vec4 bone = vec4(0, 0, 1, -1);
  float wide = .19 + .05 * pow(abs(b.x) / .62, 4.), v = b.y / wide;
  if (abs(b.x) < .62 && abs(v) < 1.) bone = vec4(0, .9 * v, sqrt(max(.05, 1. - .81 * v * v)), 1. - abs(v));
  for (float side = -1.; side < 2.; side += 2.) {
    bone = swell(bone, (b - vec2(.64, .13 * side)) / .22);
    bone = swell(bone, (b - vec2(-.64, .104 * side)) / .19);
  }
  bone.xy = vec2(cos(LIE) * bone.x - sin(LIE) * bone.y, sin(LIE) * bone.x + cos(LIE) * bone.y);
  return bone;
}
)glsl",
    .still = true,
    .shape = "solid = femur().w > 0., airy = false;",
    .form = R"glsl(
  n = femur().xyz;
  lum = dot(n, L);
  t = normalize(mix(tilted(n), normalize(vec3(1.2 * d / radius, 1)), .75));
)glsl"},
  {.key = "skull",
    .order = 14,
    .pass = R"glsl(
  vec2 u = d / radius;
  float light = lit(.35, .8, .1, 1.1);
  for (float side = -1.; side < 2.; side += 2.) { // eyes, and the town that was built round them
    vec2 q = u - vec2(.34 * side, .1);
    float r = length(q / vec2(.21, .17)), a = atan(q.y, q.x), ring = 12. * (r - 1.);
    if (r < 1.) {
      float deep = smoothstep(.6, 1., r) * (dot(q, sun_dir) < 0. ? 1. : .3);
      c = vec3(.03, .03, .05) + vec3(.06, .06, .08) * deep;
      if (r < .12) c += vec3(.5, 1, .85) * .25;
    } else if (r < 1.45) {
      vec2 block = vec2(floor(7. * a) + (side > 0. ? 31. : 0.), floor(ring) + seed);
      float h = hash2(block);
      if (h > .45) {
        c = mix(vec3(.42, .42, .48), vec3(.6, .58, .55), h) * light;
        if (fract(7. * a) < .15 || fract(ring) < .2) c *= .6;
        if (h > .93 && fract(21. * a) < .4 && hash2(vec2(block.x, floor(.5 * flash_t))) > .3) c = accent.rgb;
      } else if (r < 1.08) {
        c *= .55;
      }
    }
    vec2 cheek = (u - vec2(.42 * side, .33)) / vec2(.17, .07);
    if (length(cheek) < 1.) c *= cheek.y < 0. ? 1.12 : .74;
  }
  float down = (u.y - .3) / .24; // the nose
  if (down > 0. && down < 1.) {
    float wide = .085 * pow(max(sin(3.1415927 * min(1.25 * down, 1.)), 0.), .7) + .01;
    if (abs(u.x) < wide)
      c = down > .65 && abs(u.x) < .009 ? vec3(.6, .58, .55) * light : vec3(.04, .04, .06);
    else if (abs(u.x) < wide + .025 && u.x * sun_dir.x > 0.)
      c *= .7;
  }
  float y = u.y + .12 * (u.x / .36) * (u.x / .36); // teeth
  if (y > .6 && y < .775 && abs(u.x) < .36) {
    float f = fract(asin(clamp(u.x / .4, -1., 1.)) / .15 + .5), round_ = 2. * abs(f - .5);
    c = vec3(.92, .9, .84) * max(light, .7) * (1. - .35 * round_ * round_) * (y < .625 ? .72 : 1.) * (y > .75 ? .82 : 1.);
    if (f < .05 || f > .96) c = vec3(.1, .1, .12);
  } else if (y > .56 && y <= .6 && abs(u.x) < .38) {
    c *= .78;
  }
  if (u.y > -.16 && u.y < -.08 && abs(abs(u.x) - .34) < .24) c *= 1.08;
  if (u.y > .45 && D > .3 && !in_skull(u + vec2(0, .05))) c *= .6;
)glsl",
    .needs = IN_SKULL,
    .still = true,
    .shape = "solid = in_skull(d / radius), airy = false;"},
  {.key = "pillow", // where such a head has lain
    .order = 14.5,
    .pass = R"glsl(
  vec2 u = d / (.84 * radius);
  if (in_skull(u)) {
    c *= vec3(.5, .64, .82);
    if (!in_skull(u + .07 * sun_dir)) c *= .5; // the wall that the sun doesn't reach, and the one opposite
    if (!in_skull(u - .07 * sun_dir)) c *= 1.9;
    float y = u.y + .12 * (u.x / .36) * (u.x / .36);
    if (y > .58 && y < .74 && abs(u.x) < .36 && fract(u.x / .09) > .3) c *= .6; // down to the teeth
    if (length((vec2(abs(u.x), u.y) - vec2(.34, .1)) / vec2(.19, .15)) < 1.) c *= 1.35;
  } else if (in_skull(.94 * u)) {
    c = mix(c, vec3(1), .35);
  }
)glsl",
    .needs = IN_SKULL,
    .still = true},
  {.key = "islands", // they float, and there is no globe
    .order = .3,
    .set = [](Material &globe, const Value &) { reach(globe, 1.35, 1.5); },
    .lively = true,
    .shape = R"glsl(
  solid = airy = false;
  for (float i = 0.; i < 8.; i++) {
    vec2 middle = (vec2(hash2(vec2(i, seed + 1.)), hash2(vec2(i, seed + 2.))) - .5) * vec2(1.5, 1.1) * radius;
    middle.y += floor(2. * sin(.4 * time + 1.7 * i) + .5);
    vec2 q = (d - middle) / (radius * (.16 + .2 * hash2(vec2(i, seed + 3.))) * (i == 0. ? 1.6 : 1.));
    float rough = .12 * (hash2(vec2(floor(8. * q.x), i + seed)) - .5), x = abs(q.x);
    if (q.y > -.32 && q.y < 0. && x < sqrt(max(0., 1. - q.y * q.y / .1024)) + rough) {
      front.rgb = accent.rgb * (q.y < -.18 ? 1.15 : .9) * (q.x * sun_dir.x > .3 ? 1.1 : 1.);
      front = vec4(front.rgb * (hash2(floor(d / 2.) + i) >= .5 ? 1. : .85), 1);
    } else if (q.y >= 0. && q.y < 1.05 && x < (1. - q.y) * (.95 + 2. * rough)) {
      float shade = .55 + .35 * clamp(.3 + 1.6 * q.x * sun_dir.x, 0., 1.);
      if (fract(5. * q.y + .3 * hash2(vec2(floor(3. * q.x), i))) < .18) shade *= .8;
      front = vec4(vec3(.58, .52, .47) * shade, 1);
    } else if (q.y >= .6 && q.y < 1.7) {
      for (float k = 0.; k < 4.; k++) { // roots
        float root = .7 * (hash2(vec2(i, k + seed + 9.)) - .5) + .04 * sin(6. * q.y + k);
        if (abs(q.x - root) < .035 && q.y < 1.1 + .6 * hash2(vec2(i, k + 20.)) && abs(root) < 1.05 - min(q.y, .95))
          front = vec4(.28, .22, .18, 1);
      }
    }
  }
  float mist = noise3(vec3(.04 * d.x + .05 * time, .04 * d.y, seed)) - .62;
  if (front.a == 0. && mist > 0. && D < 4. * mist * (1. - smoothstep(.5 * radius, .95 * radius, length(d))))
    front = vec4(.92, .94, 1, .22);
)glsl"},
};
// Every feature above has its entry here under "place." and its key, and ring_color has one too,
// though it is no feature but a value that the set function of rings reads. A renamed key has to
// be changed in both tables. Only egg takes numbers, by position: first the factor, then the
// degrees.
const Rows<DataKey> keys{
  {"place.egg", "factor,degrees: it is that much longer, along this angle"},
  {"place.rings", "yes: of ice..."},
  {"place.ring_color", "#: ...or of this colour"},
  {"place.shard", "yes: a splinter, no ball"},
  {"place.tumble", "yes: it rolls"},
  {"place.rubble", "yes: a heap that holds together"},
  {"place.femur", "yes: a bone"},
  {"place.skull", "yes: one, with a pillow's dent"},
  {"place.pillow", "yes: where a head has lain"},
  {"place.islands", "yes: they float, and there is no globe"},
};
