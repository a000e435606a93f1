// Painting: everything the player sees is painted here, pixel by pixel, once, and kept as a texture.
#pragma once
#include "engine/core/core.hpp"
#include "engine/render/image.hpp"

constexpr Color INK = "#17181e"; // outlines, eyes, dark details

// Colours from dark to light.
struct Ramp {
  std::vector<Rgba> colors;
  Ramp() = default;
  Ramp(std::vector<Rgba> c) : colors(std::move(c)) {}
  Ramp(std::initializer_list<Color> c) {
    for (Color k : c) colors.push_back(to8(k));
  }
  Rgba operator[](size_t i) const { return colors[min(i, colors.size() - 1)]; }
  size_t size() const { return colors.size(); }
};

// How neighbouring colours of a ramp meet: over what part of a band they mix, and where in it.
struct Dither {
  double w = 1, at = .5;
};
constexpr Dither SOFT{.4}, BAND{.45}, SEAM{.3, .85}, EDGE{-.4, 1}, CHECK{.25, .875};

struct Job;

namespace PIX {
// Rooms are dressed by this hash, so it has to be the same for ever, bit for bit: 64-bit arithmetic that wraps.
constexpr double noise(int64_t x, int64_t y, int64_t s = 0) {
  uint64_t n = uint64_t(x) * 374761393u + uint64_t(y) * 668265263u + uint64_t(s) * 2147483647u;
  n = (n ^ uint64_t(int64_t(n) >> 13)) * 1274126177u;
  n ^= uint64_t(int64_t(n) >> 16);
  return double(n & 65535) / 65535;
}
double snoise(double x, double y, int64_t s = 0, double cell = 1); // smooth
constexpr int BAYER[16] = {0, 8, 2, 10, 12, 4, 14, 6, 3, 11, 1, 9, 15, 7, 13, 5};
constexpr double dither(int x, int y) { return (BAYER[(y & 3) * 4 + (x & 3)] + .5) / 16; }

const Ramp &ramp_colors(std::string_view name); // stone moss leaf bark earth lava basalt ice metal sand toxic rust glow
                                                // bone brick slate night
Color shift(Color base, double t);              // -1 darker and bluer, 1 lighter and warmer

// The cache. A key names everything that changes the picture: "orb|12|ff8800ff". What nobody has shown for a while
// may be gone, and is painted again. Makers given to cached_async run on a worker and must not touch the cache.
using Maker = std::function<Image()>;
Texture cached(const std::string &key, const Maker &maker);
Texture cached_async(const std::string &key, const Maker &maker); // nothing until it is painted
bool has(const std::string &key);
Texture put(const std::string &key, Image image);
Texture silhouette(const std::string &key, Color color = {}); // of a cached picture, or nothing
void watch(Job job);                                          // a painting elsewhere, which the next two know of
void wait_for_jobs();                                         // until all that is being painted is ready
void finish_jobs();                                           // the same, and empties the cache
extern bool ahead; // sprites are only ordered from workers, and are nothing yet: for what will be drawn soon
Texture flame(int frame);
Texture orb(int radius, Color color);
} // namespace PIX

// What a rule for a pixel answers: a colour of either kind, or an optional one for nothing.
inline Rgba px(Rgba c) { return c; }
inline Rgba px(Color c) { return to8(c); }
template <class T> Rgba px(const std::optional<T> &c) { return c ? px(*c) : Rgba{}; }

Ramp hue_ramp(Color base, int steps = 5);
Ramp material_ramp(Color base); // six shades; the third is the base itself
Rgba pick(const Ramp &ramp, double shade, int x, int y, Dither how = {});
std::string hex(Color c); // "ff8800ff", as keys hold it

// What a shape is filled with: one colour, or a rule that sees where it is, dx and dy from -1 to 1 over the shape and
// x, y on the canvas. A rule may answer nothing: Rgba{}. A Filler only looks at its rule: make it in the call.
struct Filler {
  Rgba flat{};
  const void *rule = nullptr;
  Rgba (*call)(const void *rule, double dx, double dy, int x, int y) = nullptr;
  consteval Filler(const char *color) : flat(to8(Color(color))) {}
  constexpr Filler(Color c) : flat(to8(c)) {}
  constexpr Filler(Rgba c) : flat(c) {}
  template <class F>
  requires std::is_invocable_v<const F &, double, double, int, int> Filler(const F &f)
    : rule(&f), call([](const void *f, double dx, double dy, int x, int y) {
        return px((*static_cast<const F *>(f))(dx, dy, x, y));
      }) {}
  Rgba operator()(double dx, double dy, int x, int y) const { return rule ? call(rule, dx, dy, x, y) : flat; }
};
// The usual rule: lit from the upper left when across and down are above 0.
struct Tone {
  Ramp ramp;
  double shade, across, down;
  Dither how;
  Rgba operator()(double dx, double dy, int x, int y) const {
    return pick(ramp, shade - across * dx - down * dy, x, y, how);
  }
};
inline Tone tone(Ramp ramp, double shade, double across = 0, double down = 0, Dither how = {}) {
  return {std::move(ramp), shade, across, down, how};
}

// A picture being painted. Calls can follow one another; all places count from the origin; writing replaces, never
// blends.
struct Canvas {
  Image image;
  int width, height, ox, oy;
  bool repeats_x = false, repeats_y = false; // what leaves at one edge comes in at the other
  Canvas(int w, int h, Vec2 origin = {}) : image(w, h), width(w), height(h), ox(int(origin.x)), oy(int(origin.y)) {}
  explicit Canvas(Image painted) : image(std::move(painted)), width(image.w), height(image.h), ox(0), oy(0) {}
  operator Image() && { return std::move(image); }
  operator Image() const & { return image; }

  Canvas &set_px(int x, int y, Rgba c) {
    image.set(within(x + ox, width, repeats_x), within(y + oy, height, repeats_y), c);
    return *this;
  }
  Canvas &set_px(int x, int y, Color c) { return set_px(x, y, to8(c)); }
  Rgba get_px(int x, int y) const {
    return image.get(within(x + ox, width, repeats_x), within(y + oy, height, repeats_y));
  }
  bool filled(int x, int y) const { return get_px(x, y).a > 0; }
  Canvas &dot(Vec2 at, Color c) { return set_px(int(std::lround(at.x)), int(std::lround(at.y)), c); }

  // Letters through a palette: {"..ab", ".abb"}, {{'a', RED}, {'b', LIGHT}}. What the palette lacks is left alone.
  struct Swatch {
    char letter;
    Color color;
  };
  using Palette = std::vector<Swatch>;
  Canvas &stamp(const std::vector<const char *> &rows, const Palette &palette, int x = 0, int y = 0, bool flip = false);
  Canvas &rect(int x, int y, int w, int h, const Filler &fill);
  Canvas &line(Vec2 a, Vec2 b, Color c, int size = 1);
  Canvas &disc(int cx, int cy, double radius, const Filler &fill);
  Canvas &oval(Vec2 at, Vec2 half, const Filler &fill, double from = -1,
    double to = 1); // from and to: only that part of its height
  Canvas &poly(const std::vector<Vec2> &points, const Filler &fill);
  Canvas &limb(
    const std::vector<Vec2> &points, const std::vector<double> &widths, const Filler &fill); // round, tapering
  Canvas &outline(Color c);                       // one pixel round all that is there
  Canvas &silhouette(Color c);                    // all that is there in one colour
  Canvas &put(const Canvas &other, int x, int y); // over what is there, where it has pixels

private:
  static int within(int v, int size, bool repeats) {
    return repeats && unsigned(v) >= unsigned(size) ? mod(v, size) : v;
  }
};

// A picture by a rule for each pixel: f(x, y).
template <class F> Image paint(int w, int h, F f) {
  Image image(w, h);
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++) image.px[size_t(y) * size_t(w) + size_t(x)] = px(f(x, y));
  return image;
}

// Colours as numbers of a sprite's key.
inline int pack(Color c) {
  Rgba k = to8(c);
  return int(uint32_t(k.r) << 24 | uint32_t(k.g) << 16 | uint32_t(k.b) << 8 | k.a);
}
inline Color unpack(int c) {
  uint32_t k = uint32_t(c);
  return Rgba{uint8_t(k >> 24), uint8_t(k >> 16), uint8_t(k >> 8), uint8_t(k)};
}

// A picture that depends on some whole numbers, painted once for each set of them. The painter sees nothing else, so a
// key can't miss what it uses: sprite("crawler", {pack(color), frame}, paint_crawler).
using Paints = Canvas (*)(const int *k);
Texture sprite(const char *name, std::initializer_list<int> k, Paints painter);

// The same, painted by a worker: shows the last picture until the new one is ready.
struct Slot {
  Texture last;
  const Texture &show(const char *name, std::initializer_list<int> k, Paints painter);
};

// One of `count` headings round the circle, painted by workers: the nearest that is ready, and its angle. The painter's
// last two numbers are the heading's index and the count.
struct Heading {
  Texture tex;
  double angle = 0;
};
Heading heading(const char *name, std::initializer_list<int> k, double angle, int count, Paints painter);
