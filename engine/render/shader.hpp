#pragma once
#include "engine/render/draw.hpp"

// What is costly and soft may go into a second function of its text, `vec4 sketch()`: it is painted first, for every
// fourth pixel, and paint() finds it by sketched(p).
struct Shader {
  std::string name, text;
  bool sketches = text.find("vec4 sketch()") != text.npos;
};
extern const char *const SHADER_TOP;    // what stands before a shader's text
extern const char *const SHADER_BOTTOM; // and after it
extern const char *const SKETCH_BOTTOM; // or this, for its sketch
