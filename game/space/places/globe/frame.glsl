R"glsl(
// The frame of all worlds. Before it stand what the world's style and features say; see globe.hpp.
uniform vec2 quad, sun_dir;
uniform float radius, spin, cloud_spin, seed, atmo, pulse, twinkle, flash_t, beam_lit;
uniform vec3 eclipse; // a moon's shadow: where, and how wide
uniform vec4 accent;
uniform sampler2D palette;

vec3 p, pc, n, t, s, L, c;
vec2 d;
float lum, g, bump, D;
int m;
bool solid, airy; // whether the body reaches this far; whether air lies round it
vec4 front;       // what hides it

float hash3(vec3 q) {
  q = fract(.3183099 * q + .1) * 17.;
  return fract(q.x * q.y * q.z * (q.x + q.y + q.z));
}
float noise3(vec3 q) {
  vec3 i = floor(q), f = fract(q);
  f = f * f * (3. - 2. * f);
  vec2 o = vec2(0, 1);
  return mix(mix(mix(hash3(i), hash3(i + o.yxx), f.x), mix(hash3(i + o.xyx), hash3(i + o.yyx), f.x), f.y),
    mix(mix(hash3(i + o.xxy), hash3(i + o.yxy), f.x), mix(hash3(i + o.xyy), hash3(i + o.yyy), f.x), f.y), f.z);
}
float fbm(vec3 q) {
  float sum = 0., weight = .5;
  for (int i = 0; i < 5 + none; i++, weight *= .5, q = q * 2.03 + vec3(1.7, 9.2, 3.1)) sum += weight * noise3(q);
  return sum / .97;
}
float ridge(vec3 q) { return 1. - abs(2. * noise3(q) - 1.); } // 1 along thin winding lines
float cloud(vec3 q, vec3 from, float f, float off) {
  q = f * q + from + off;
  q += .95 * (vec3(noise3(1.3 * q + 3.1), noise3(1.3 * q + 8.3), noise3(1.3 * q + 5.7)) - .5);
  q.y *= 1.7;
  return fbm(q) + .035 * (hash3(floor(.9 * radius * pc) + from) - .5);
}
float crater(vec3 q, float freq, float chance) { // 0 in the middle of one, 1 at its rim
  q = freq * q + seed * vec3(7.3, 3.1, 5.7);
  vec3 home = floor(q);
  float near = 9.;
  for (int i = 0; i < 27 + none; i++) {
    vec3 cell = home + vec3(i % 3, i / 3 % 3, i / 9) - 1.;
    if (hash3(cell + 3.3) > chance) continue;
    vec3 at = cell + vec3(hash3(cell), hash3(cell + 7.1), hash3(cell + 13.7));
    near = min(near, distance(q, at) / (.22 + .3 * hash3(cell + 21.3)));
  }
  return near;
}
vec2 chart() { return vec2(atan(p.z, p.x), asin(clamp(p.y, -1., 1.))); } // longitude and latitude
float away(vec3 k) { return acos(clamp(dot(p, k), -1., 1.)); }            // from a place on the ground, as an angle
vec2 around(vec3 k) {                                                     // the same as a map of what lies near it
  vec3 east = normalize(cross(vec3(0, 1, 0), k));
  return vec2(dot(p, east), dot(p, cross(k, east)));
}
float lit(float base, float k, float low, float high) { return clamp(base + k * lum, low, high); }
float seg(vec2 q, vec2 a, vec2 b) { // to a line from a to b
  return distance(q, a + (b - a) * clamp(dot(q - a, b - a) / dot(b - a, b - a), 0., 1.));
}
vec3 pal(int column, int shade) { return texelFetch(palette, ivec2(column, clamp(shade, 0, 5)), 0).rgb; }
vec3 tilted(vec3 v) { return vec3(cos(.3) * v.x + sin(.3) * v.y, cos(.3) * v.y - sin(.3) * v.x, v.z); }
vec3 about_axis(vec3 v, float a) { return vec3(cos(a) * v.x + sin(a) * v.z, v.y, cos(a) * v.z - sin(a) * v.x); }

vec4 air(float r) {
  float k = (r - radius) / max(atmo, .001), side = .5 + .5 * dot(normalize(d), normalize(L.xy));
  float strength = (1. - k) * (.15 + .85 * side), dawn = clamp(1. - abs(side - .47) / .09, 0., 1.) * (1. - k);
  if (strength <= D + .1 && dawn <= D + .25) return vec4(0);
  vec3 sky = pal(7, strength > .6 ? 4 : 3);
  return vec4(dawn > .2 ? mix(sky, mix(vec3(1, .62, .38), pal(7, 4), .3), min(dawn, .8)) : sky, 1);
}

void sky_over_ground() { // clouds have a lit side, and throw shadows
  if (CLOUDS <= 0.) return;
  if (m != 6) {
    if (D < .75 && cloud(pc + .09 * L, s, 3., 11.) > CLOUDS) c *= .72;
    return;
  }
  if (D > .5 && cloud(pc, s, 3., 11.) - CLOUDS < .025) c *= .86;
  c *= .78 + .22 * clamp(1.4 * lum + .3, 0., 1.);
  vec3 cell = 5. * pc + s;
  if (lum >= .08 || hash3(floor(cell) + vec3(.37 * flash_t, 1.3, 2.9)) <= .993) return;
  float far = length(fract(cell) - .5); // lightning, far down
  if (far < .22)
    c = vec3(.92, .96, 1);
  else if (far < .42 && D < .6)
    c = mix(c, vec3(.7, .8, 1), .6);
}

vec4 paint() {
  d = floor(uv * quad) + .5 - quad / 2.;
  D = dither(floor(uv * quad));
  L = normalize(vec3(.876 * sun_dir, .48));
  s = seed * vec3(1, 1.7, .6);
  solid = airy = true, front = vec4(0);
  shapes();
  float r = length(d);
  if (front.a > 0.) return front;
  if (r > radius) return airy && r <= radius + atmo ? air(r) : vec4(0);
  if (!solid) return vec4(0);

  n = vec3(d / radius, sqrt(max(0., 1. - dot(d, d) / (radius * radius))));
  t = tilted(n);
  lum = dot(n, L);
  forms();
  if (eclipse.z > 0. && lum > 0.) {
    float e = distance(d, eclipse.xy), edge = (e - eclipse.z) / (.4 * eclipse.z);
    if (e < eclipse.z)
      lum *= .1;
    else if (edge < 1. && hash2(floor(d) + seed) < 1. - edge)
      lum *= .45;
  }
  p = about_axis(t, spin);
  pc = about_axis(t, cloud_spin);
  g = noise3(p * radius / 4. + s) - .5;
  m = 2, bump = 0.;
  ground();

  float v = 6. * clamp(.85 * lum + .3 + bump, 0., .999);
  c = pal(m, int(v) + int(smoothstep(.3, .7, fract(v)) > D));
  if (mirrors(m)) {
    float glint = pow(max(reflect(-L, n).z, 0.), 18.);
    if (glint > .8 * D + .15) c = mix(c, vec3(1, .98, .9), glint > .6 ? .7 : .4);
  }
  sky_over_ground();
  float dusk = 1. - abs(lum + .04) / .1;
  if (atmo > 0. && dusk > D)
    c = mix(c, c * mix(vec3(1.35, .85, .7), 1.3 * pal(7, 3), .35) + vec3(.05, .02, 0), .38);
  if (!glows(m) && (-lum - .12) / .4 > .9 * D) c *= .7;
  features();
  if (atmo > 0.) {
    float limb = .85 * pow(1. - n.z, 2.6) * (.25 + .75 * clamp(lum + .3, 0., 1.));
    if (limb > D) c = mix(c, pal(7, 3), .6);
    if (r > radius - 1.5 && lum > .1) c = pal(7, 4);
  }
  over_air();
  c = mix(c, vec3(1, .97, 1), beam_lit * (.35 + .4 * n.z));
  return vec4(c, 1);
}
)glsl"
