R"glsl(
// What the game's shaders share beside the engine's own words. With `none` in its condition a loop stays one: compilers
// write the others out, and large shaders then take a second and many megabytes.
uniform int none = 0;
float hash2(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
float vnoise(vec2 p) { // smooth, 0 to 1
  vec2 i = floor(p), f = fract(p);
  f *= f * (3. - 2. * f);
  return mix(mix(hash2(i), hash2(i + vec2(1, 0)), f.x), mix(hash2(i + vec2(0, 1)), hash2(i + 1.), f.x), f.y);
}
// The first octave weighs .5. Each is turned, or what they have in common with the grid would show.
float fbm(vec2 p, int octaves, float gain, vec2 offset) {
  float sum = 0., weight = .5;
  for (int i = 0; i < octaves + none; i++, weight *= gain, p = mat2(1.6, 1.25, -1.25, 1.6) * p + offset)
    sum += weight * vnoise(p);
  return sum;
}
// v held in n steps that are dithered where they meet: effects keep the grain of painted pixels.
float steps(float v, float n, vec2 cell) { return floor(v * n + .2 + .6 * dither(cell)) / n; }
float steps(float v, float n) { return steps(v, n, floor(frag / px)); }
#line 1
)glsl"
