/*
 * Builds the material for a sky's slowly moving gas clouds, in two hues made from one tint.
 * deep_sky takes the tint apart with Hue, moves it round the colour circle, turns it back into
 * Color and hands it to the shader with a seed from the key. The shader bends one layer of noise
 * by another and cuts the result into a few dithered steps; nothing here sets its cam and warp.
 */
#include "game/fx/screen_fx.hpp"
#include "game/space/sky/sky.hpp"

static const char *GAS = R"glsl(
uniform vec2 cam, seed;
uniform vec3 tint_a, tint_b, base;
uniform float strength, warp;
float gas(vec2 p, int octaves) { return fbm(p, octaves, .5, vec2(17.3, 9.1)) / (1. - exp2(-float(octaves))) * .97; }
vec4 paint() {
  vec2 cell = floor(frag / 2.), p = cell / 650. + cam / 13. + seed;
  float t = .004 * time;
  vec2 q = vec2(gas(p + vec2(0, t), 3), gas(p + vec2(5.2, 1.3) - t, 3));
  float body = gas(1.6 * p + 4. * q, 5), detail = gas(5. * p + 2. * q + 3.7, 3);
  float lanes = smoothstep(.5, .75, gas(3.2 * p - q + 11., 3));
  float dense = smoothstep(.5, .92, .8 * body + .35 * detail) * (1. - .85 * lanes);
  float core = smoothstep(.78, 1., .65 * body + .45 * detail) * (1. - lanes);
  dense = floor(5. * dense * dense + dither(cell)) / 5.;
  core = floor(3. * core + dither(cell + 2.)) / 3.;
  vec3 hue = mix(tint_a, tint_b, smoothstep(.3, .7, q.x));
  vec3 c = base + strength * (hue * dense + .8 * mix(hue, vec3(1, .95, .85), .4) * core);
  return vec4(c * (1. - .5 * warp), 1);
}
)glsl";

std::optional<Material> deep_sky(Color tint, const std::string &key, double strength) {
  if (!SCREEN_FX::enabled()) return {};
  uint32_t h = hash(key);
  Hue own(tint);
  // The hash's lowest bit picks the side. h may leave 0 to 1 here, since the way back to Color
  // wraps it.
  Color a = Hue(own.h, clamp(own.s * 1.2, .5, .95), .9), b = Hue(own.h + (h % 2 ? -.3 : .3), clamp(own.s, .5, .9), .85);
  Material m(SCREEN_FX::shader("deep sky", GAS));
  m.set("seed", Vec2{h % 997, h / 997 % 997} * .37).set("strength", strength);
  return m.set("tint_a", a.r, a.g, a.b).set("tint_b", b.r, b.g, b.b).set("base", SPACE.r, SPACE.g, SPACE.b);
}

Hue::Hue(Color c) {
  v = max(c.r, max(c.g, c.b));
  double range = v - min(c.r, min(c.g, c.b));
  s = v > 0 ? range / v : 0;
  if (range > 0)
    h = mod(v == c.r ? (c.g - c.b) / range : v == c.g ? (c.b - c.r) / range + 2 : (c.r - c.g) / range + 4, 6.) / 6;
}
Hue::operator Color() const {
  // Pure red (h 0, s 1, v 1) has k at 5, 3 and 1, which gives 1, 0 and 0.
  auto channel = [this](int n) {
    double k = mod(n + h * 6, 6.);
    return v - v * s * clamp(min(k, 4 - k), 0, 1);
  };
  return {channel(5), channel(3), channel(1)};
}
