// Light and air in front of what is already drawn, in whole pixels and held steps, so that it stays pixel art.
// Rectangles are in the parent's pixels. With screen effects off the first four add nothing and answer nothing.
#pragma once
#include "engine/render/kept.hpp"
#include "game/fx/grade.hpp"

namespace SCREEN_FX {
// A shader that may also use the words of noise.glsl: hash2, vnoise, fbm, steps.
const Shader *shader(const std::string &name, const std::string &text);

Node *heat_haze(Node &parent, Rect over, double strength = 1);              // most at its lower edge
Node *caustics(Node &parent, Rect over, Color tint, double strength = .25); // light thrown up from water below it
Node *reflection(Node &parent, Rect in, Color tint, double strength = .35); // of what stands above its upper edge
Node *lensing(Node &parent, double horizon, double reach = 5);              // bends the sky round the parent

// A dark room, lit round the explorer and by the glows that things carry. Rooms have it with screen effects off as well:
// one finds one's way by these lights.
struct Darkness : Node {
  Ref<Node> player;
  double reach_mult = 1; // of the explorer's own light
  double darkness = .96; // of what no light reaches
  struct Glow {
    Vec2 at;
    double reach, strength;
  };
  std::vector<Glow> (*more)() = nullptr; // what else can be seen in this frame
  void enter() override;
  void draw(Draw &d) override;

private:
  Kept _cells;
};
inline Group<Darkness> darkened{"darkened"};
Darkness &darkness(Node &room, Node *player);
} // namespace SCREEN_FX
