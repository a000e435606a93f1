#include "game/space/maps/glyphs.hpp"

namespace map {
void dot(Draw &d, Vec2 at, Color c, Vec2 size) { d.rect({snap(at), size * PX}, c); }

void picture(Draw &d, const Texture &t, Vec2 middle, Color tint) {
  d.pic(t, Rect{snap(middle - floor(t.size() / 2) * PX), t.size() * PX}, tint);
}

void words(Draw &d, const std::string &text, Vec2 middle, int size, Color c) {
  double w = std::ceil(text_width(text, size));
  d.text(text, round(middle - Vec2{w, line_height(size)} / 2),
    {.size = size, .color = c, .outline = 4, .outline_color = fade(INK, .85 * c.a)});
}

double length_inside(Rect r, Vec2 a, Vec2 b) {
  double from = 0, to = 1;
  auto cut = [&](double at, double way, double low, double high) {
    if (way == 0) {
      if (at < low || at > high) to = -1;
      return;
    }
    double enters = (low - at) / way, leaves = (high - at) / way;
    from = max(from, min(enters, leaves)), to = min(to, max(enters, leaves));
  };
  cut(a.x, b.x - a.x, r.x, r.right());
  cut(a.y, b.y - a.y, r.y, r.bottom());
  return max(to - from, 0) * distance(a, b);
}
} // namespace map
