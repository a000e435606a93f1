/*
 * Keeps the GLSL that surrounds a shader's own text, the shaders by name, and the inputs of
 * materials. The top part declares what the text may use; a bottom part supplies main(), which
 * fills those globals before calling paint() or sketch().
 */
#include "engine/render/shader.hpp"

// In screen(), 1.2 of the width reads at .8. In dither(), cell 1, 0 has fine 2 and rough 0, hence
// 8.5 / 16. The closing #line makes faults count lines from the shader's own text.
const char *const SHADER_TOP = R"(#version 330 core
in vec4 uv_; // z: takes the picture's colour; w: lights up what is there instead of covering it
in vec4 color_;
out vec4 out_;
uniform vec2 view;
uniform float px, time;
uniform sampler2D tex, seen_, sketch_;
uniform vec4 tint_;
uniform vec2 right_, down_, origin_; // from the view to the node
uniform float coarse_;
uniform bool kept_; // a picture is painted, whose colours are not multiplied by their alpha
uniform vec2 seen_size_;
vec2 uv, at, frag;
vec4 color;
bool multiplied_ = false;
vec4 pic(vec2 p) { return uv_.z > .5 ? texture(tex, p) : vec4(1.); }
vec4 screen(vec2 p) { // mirrored beyond its edges, which would else be drawn out into streaks
  return texture(seen_, 1. - abs(1. - abs(p / seen_size_)));
}
vec4 sketched(vec2 p) { return texture(sketch_, p / view); }
float dither(vec2 cell) {
  ivec2 c = ivec2(floor(cell));
  int fine = (c.x & 1) * 2 ^ (c.y & 1) * 3, rough = (c.x & 2) ^ (c.y >> 1 & 1) * 3; // a table would be slower
  return (float(fine * 4 + rough) + .5) / 16.;
}
#line 1
)";
// Colour leaves multiplied by alpha, unless it already is or kept_ is set. An alpha of 0 beside a
// colour that isn't black is what adds light.
const char *const SHADER_BOTTOM = R"(
void main() {
  uv = uv_.xy;
  color = color_;
  frag = gl_FragCoord.xy * coarse_;
  at = right_ * frag.x + down_ * frag.y + origin_;
  vec4 c = clamp(paint() * tint_, 0., 1.);
  out_ = vec4(multiplied_ || kept_ ? c.rgb : c.rgb * c.a, uv_.w > .5 ? 0. : c.a);
}
)";
// Runs at half size: pixel 3 stands for view pixel 6. No tint is applied.
const char *const SKETCH_BOTTOM = R"(
void main() {
  uv = uv_.xy;
  color = color_;
  frag = floor(gl_FragCoord.xy) * 2. + .5; // the first pixel of four
  at = right_ * frag.x + down_ * frag.y + origin_;
  out_ = sketch();
}
)";

// Map entries never move, so the pointer stays good. For a known name the new text is ignored.
const Shader *shader(const std::string &name, const std::string &text) {
  static std::map<std::string, Shader> all;
  return &all.try_emplace(name, Shader{name, text}).first->second;
}

// The reference holds only until another input is added, which may move the vector.
static Material::Input &input(Material &m, std::string_view name) {
  for (Material::Input &i : m.inputs)
    if (i.name == name) return i;
  return m.inputs.emplace_back(Material::Input{std::string(name), 1, {}, {}});
}
Material &Material::set(std::string_view name, const std::vector<float> &values, int parts) {
  Input &i = input(*this, name);
  i.parts = parts;
  i.values = values;
  return *this;
}
// The vector is spelled out because bare braces would choose this same overload and recurse
// forever.
Material &Material::set(std::string_view name, double v) { return set(name, std::vector<float>{float(v)}); }
Material &Material::set(std::string_view name, Vec2 v) { return set(name, {float(v.x), float(v.y)}, 2); }
Material &Material::set(std::string_view name, Color v) { return set(name, {v.r, v.g, v.b, v.a}, 4); }
Material &Material::set(std::string_view name, double a, double b, double c) {
  return set(name, {float(a), float(b), float(c)}, 3);
}
Material &Material::set(std::string_view name, Texture t) {
  input(*this, name).texture = std::move(t);
  return *this;
}
double Material::num(std::string_view name) const {
  for (const Input &i : inputs)
    if (i.name == name && !i.values.empty()) return i.values[0];
  return 0;
}
