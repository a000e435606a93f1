// Particles of this game: the pictures they are made of, how many the player wants, bursts that many effects share, and
// glows, which also light up the dark.
//   PFX::burst(room, at, {.tex = "mote", .amount = 18, .speed = {40, 90}, .colors = {"#fff0a0", {"#e05a10", .5}}});
// Pictures: px1 px2 px3 mote star spark spark_long drop flake leaf leaf2 ring chunk chunk_big ember puff smoke wisp
// glow8 glow16 glow32 glow64. All are white or grey, for the colours to tint.
#pragma once
#include "engine/render/particles.hpp"

namespace PFX {
double density(); // by the player's setting: 1, less, or 0
inline bool enabled() { return density() > 0; }
Texture tex(const std::string &name);

// One that lasts. Without particles it is there, but hidden and still.
Emitter &emitter(Node &parent, Vec2 at, Emit row);
// One that ends by itself; nothing without particles, or once the parent has gone.
Emitter *burst(Node &parent, Vec2 at, Emit row);
std::vector<Color> fade_in_out(Color c, double peak = 1); // for Emit::colors
// Glowing bits that fly to all sides: for `burst` and for cues.
Emit pixels(int n, std::vector<Color> colors, Range speed = {60, 160}, double lifetime = .35);
Emit rising(int n, Color pale, Color deep); // motes off the explorer's body

void sparks(Node &parent, Vec2 at, Color c, Vec2 dir = {0, -1}, int n = 8, double speed = 120, double spread = 70);
void dust(Node &parent, Vec2 at, Color c, int n = 4, double speed = 40, bool up = true); // up, or to all sides
void debris(Node &parent, Vec2 at, Color c, int n = 8, double speed = 140, double gravity = 420, bool big = false);
void sparkle(Node &parent, Vec2 at, Color c, int n = 12, double radius = 10);
void smoke(Node &parent, Vec2 at, Color c, int n = 5, double speed = 25);
void impact(Node &parent, Vec2 at, Color c, double size = 1); // a star for three frames, where something struck

// A glow, carried by what it is added to. In dark rooms its light reaches further than it shows.
struct Light : Node {
  Texture tex;
  void enter() override;
  void draw(Draw &d) override;
};
inline Group<Light> lights{"lights"};
Light &light(Node &on, int radius, Color c, double strength = .5);
} // namespace PFX
