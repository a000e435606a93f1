#include "game/ui/bars.hpp"
#include "engine/physics/physics.hpp"

bool over_somebody(Rect r) {
  Vec2 from = to_world(r.at()), size = to_world(r.at() + r.size()) - from;
  auto there = bodies(Shape::box(size.x, size.y), from + size / 2, 2 | 4);
  return std::any_of(there.begin(), there.end(), [](Body *b) { return as<Mover>(b); });
}

// Four bands, each fainter than the one outside it. They run round the corners and into each other in a dither.
static const char *RIM = R"(
uniform float strength;
vec4 paint() {
  vec2 cell = floor(frag / 4.0), edge = min(cell * 4.0, view - 4.0 - cell * 4.0);
  float band = max(64.0 - length(max(64.0 - edge, 0.0)), 0.0) / 16.0;
  band = floor(band + dither(cell));
  return vec4(0.85, 0.08, 0.12, band < 4.0 ? (0.5 - 0.11 * band) * strength : 0.0);
}
)";

void red_rim(Draw &d, double k) {
  Material rim(shader("red rim", RIM));
  d.shaded({{}, VIEW}, rim.set("strength", k));
}
