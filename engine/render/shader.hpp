#pragma once
#include "engine/render/draw.hpp"

struct Shader {
  std::string name, text;
};
extern const char *const SHADER_TOP;    // what stands before a shader's text
extern const char *const SHADER_BOTTOM; // and after it
