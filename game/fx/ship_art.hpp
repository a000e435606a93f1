// The two ships of the story in side view, facing right, at any length.
#pragma once
#include "game/fx/pix.hpp"

constexpr int RUNE_FRAMES = 8; // after which the light has run once along the hull

struct Skid {
  bool overgrown = false, legs = true, flame = false;
};
Image skidbladnir(int length, int frame, Skid how = {});
Vec2 skid_origin(int length); // drawn at minus this, a landed one has its feet 20 pixels below where it stands

Image huginn(int length, int frame); // 3 frames
