#include "game/fx/planet_disc.hpp"

namespace {
// A pixel of the disc. Patterns are laid out by `on`, the place on the globe: toward the limb they draw together.
struct Spot {
  int x, y;
  Vec2 on;
  double lit;  // how far it faces the sun, -1 to 1
  double deep; // pixels from the limb
  size_t shade(double light, int top) const { return size_t(clamp(6 * light + .8 * PIX::dither(x, y), 0, top)); }
  bool rim(double wide, double from) const { return deep < min(wide, 10 * (lit - from)); } // the lit edge tapers
  double noise(int seed, double cell) const { return PIX::snoise(on.x, on.y, seed, cell); }
};
constexpr double ROUND = .92; // a whole globe's limb would be too fine for pixels
template <class F> Canvas disc(int r, const double (&sun)[3], F f) {
  double length = std::hypot(sun[0], sun[1], sun[2]), R = r - .5; // with room for an outline
  return Canvas(paint(2 * r + 1, 2 * r + 1, [&](int x, int y) {
    Vec2 d = Vec2{x - r, y - r} / R;
    double k = d.length();
    if (k > 1) return Rgba{};
    double lit = (d.x * sun[0] + d.y * sun[1] + std::sqrt(1 - k * k) * sun[2]) / length;
    return px(f(Spot{x, y, d * (k > 0 ? R * std::asin(ROUND * k) / k : R), lit, R * (1 - k)}));
  }));
}

// The crust is broken into plates, each round one of the points that are strewn one to a square.
struct Plate {
  double near = 1e9, next = 1e9; // how far its point is, and that of the next plate
  int64_t id = 0;
  double crack() const { return next - near; } // 0 between two plates
};
Plate plate(Vec2 on, double size, int seed) {
  Plate p;
  int64_t gx = int64_t(std::floor(on.x / size)), gy = int64_t(std::floor(on.y / size));
  for (int64_t y = gy - 1; y <= gy + 1; y++)
    for (int64_t x = gx - 1; x <= gx + 1; x++) {
      Vec2 point = Vec2{x + .15 + .7 * PIX::noise(x, y, seed), y + .15 + .7 * PIX::noise(x, y, seed + 1)} * size;
      double d = distance(point, on);
      if (d < p.near)
        p = {d, p.near, x * 7919 + y};
      else
        p.next = min(p.next, d);
    }
  return p;
}
double plate_size(int r, double most) { return min(.6 * r, most); }

constexpr double LOWER_RIGHT[] = {.7, .55, .45}, UPPER_LEFT[] = {-.6, -.55, .58};
} // namespace

Image ice_world(int r) {
  static const Ramp ice{"#0a1222", "#142a46", "#22486c", "#3a7098", "#76b4d4", "#c8f0ff"};
  return disc(r, LOWER_RIGHT, [r](const Spot &s) {
    if (s.rim(3, .2)) return ice[5];
    Plate p = plate(s.on, plate_size(r, 22), 5);
    size_t i = s.shade(.6 * s.lit + .08 + .2 * (PIX::noise(p.id, 0, 5) - .5), 5);
    return ice[p.crack() < 1.6 ? max(i, 2u) - 2 : p.crack() < 3 ? i + 1 : i];
  }).outline(INK);
}

Image fire_world(int r) {
  static const Ramp rock{"#0e0606", "#1c0c0a", "#2e130e", "#46200f", "#6a3014", "#c25424"};
  return disc(r, UPPER_LEFT, [r](const Spot &s) {
    if (s.rim(3, .15)) return rock[5];
    Plate p = plate(s.on, plate_size(r, 26), 9);
    return rock[s.shade(.55 * s.lit + .12 + .18 * (PIX::noise(p.id, 1, 9) - .5) - p.near / 60, 4)];
  }).outline(INK);
}
Image fire_cracks(int r) {
  return disc(r, UPPER_LEFT, [r](const Spot &s) -> Color {
    Plate p = plate(s.on, plate_size(r, 26), 9);
    if (s.deep < 2 || PIX::noise(p.id, 3, 9) < .3) return {0, 0, 0, 0};
    if (p.crack() < 1) return "#ffd070";
    if (p.crack() < 2) return "#e8641c";
    return {.75, .25, .08, p.crack() < 3 && PIX::dither(s.x, s.y) > .5 ? .6 : 0};
  });
}

Image jungle_world(int r) {
  static const Ramp green{"#08140e", "#0e2616", "#163c1e", "#215826", "#357a2e", "#5ea040"};
  return disc(r, UPPER_LEFT, [](const Spot &s) -> Color {
    double dither = PIX::dither(s.x, s.y);
    if (s.rim(2.5, 0)) return "#7ff0e0";          // air
    if (dither > 1 + 4 * s.lit) return "#060e0a"; // night
    double cloud = .7 * PIX::snoise(s.on.x / 3 + s.on.y, 2 * s.on.y, 11, 24) + .3 * s.noise(12, 7);
    if (cloud > .7 && s.lit > .1) return cloud > .76 && s.lit > .3 ? Color("#d8ece6") : "#8aaaa2";
    if (cloud > .67 && s.lit > .1 && dither > .5) return "#6a8a80";
    double land = .65 * s.noise(3, 22) + .35 * s.noise(4, 9), river = .7 * s.noise(7, 30) + .3 * s.noise(8, 13);
    if (abs(river - .5) < .015) return s.lit > .2 ? Color("#3a8aa8") : "#1a4a60";
    return green[s.shade(.65 * s.lit + .2 + .45 * (land - .5), 5)];
  }).outline(INK);
}
