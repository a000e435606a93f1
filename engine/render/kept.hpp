// A picture that a shader paints on the graphics card, and that stays until the shader's inputs change: for what is
// costly and seldom moves. Show it whole, in its own pixels.
#pragma once
#include "engine/render/draw.hpp"

struct Kept {
  const Texture &show(const Material &m, Vec2 size);
  explicit operator bool() const { return bool(_tex); } // it has been shown

private:
  Texture _tex;
};
