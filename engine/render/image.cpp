/*
 * Holds the pixel work on images and their passage to and from PNG. Rectangles are first cut down
 * to whole pixels inside the images, so the row loops need no check per pixel. Copying and
 * blending between images share one clipping helper and differ only in what they do with a row;
 * flips and resizing share another that asks where each new pixel comes from. Colours keep
 * straight alpha throughout, so blending has to divide by the resulting alpha.
 */
#include "engine/render/image.hpp"
#include <cstring>
#include <png.h>

// Source over destination, both with straight alpha.
static Rgba over(Color top, Rgba below) {
  if (top.a >= 1 || !below.a) return to8(top);
  if (top.a <= 0) return below;
  Color b = below;
  // The part of the lower colour that still shows. With both alphas .5, rest is .25 and a is .75,
  // so the top colour weighs two thirds. The returns above keep a over 0 for the division.
  float rest = b.a * (1 - top.a), a = top.a + rest;
  auto m = [&](float x, float y) { return (x * top.a + y * rest) / a; };
  return to8(Color{m(top.r, b.r), m(top.g, b.g), m(top.b, b.b), a});
}

void Image::blend(int x, int y, Color c) {
  if (in(x, y)) px[size_t(y) * w + x] = over(c, px[size_t(y) * w + x]);
}

namespace {
// Both edges are rounded down, so rectangles that share an edge neither overlap nor leave a gap:
// .6 to 1.4 covers pixel 0 alone. The far edge is never below the near one.
struct Block { // whole pixels, x1 and y1 outside
  int x0, y0, x1, y1;
  Block(Rect r, int w, int h)
    : x0(int(clamp(std::floor(r.x), 0, w))), y0(int(clamp(std::floor(r.y), 0, h))),
      x1(int(clamp(std::floor(r.right()), x0, w))), y1(int(clamp(std::floor(r.bottom()), y0, h))) {}
};

// f(source row, destination row, width) for the part that lies inside both images.
template <class F> void overlap(const Image &from, Rect part, Image &to, Vec2 at, F f) {
  Block s(part, from.w, from.h);
  // Taken from the unclipped corners, so that clipping moves nothing: part.x 2 drawn at -3 gives
  // dx -5, and reading starts at column 5, which lands on column 0.
  int dx = int(std::floor(at.x) - std::floor(part.x)), dy = int(std::floor(at.y) - std::floor(part.y));
  int x0 = max(s.x0, -dx), x1 = min(s.x1, to.w - dx);
  for (int y = max(s.y0, -dy); x0 < x1 && y < min(s.y1, to.h - dy); y++)
    f(&from.px[size_t(y) * from.w + x0], &to.px[size_t(y + dy) * to.w + x0 + dx], x1 - x0);
}

template <class F> Image remade(int w, int h, F from) { // from(x, y): the pixel that comes here
  Image out(w, h);
  for (int y = 0; y < out.h; y++)
    for (int x = 0; x < out.w; x++) out.px[size_t(y) * out.w + x] = from(x, y);
  return out;
}
} // namespace

void Image::fill(Rect r, Color c) {
  Block b(r, w, h);
  for (int y = b.y0; y < b.y1; y++) std::fill_n(&px[size_t(y) * w + b.x0], b.x1 - b.x0, to8(c));
}

void Image::copy(const Image &from, Rect part, Vec2 to) {
  // Rows would otherwise be read after being overwritten. The temporary is another object, so this
  // recurses only once.
  if (&from == this) return copy(Image(from), part, to);
  overlap(from, part, *this, to, [](const Rgba *s, Rgba *d, int n) { std::copy_n(s, n, d); });
}

void Image::blend(const Image &from, Rect part, Vec2 to) {
  if (&from == this) return blend(Image(from), part, to);
  overlap(from, part, *this, to, [](const Rgba *s, Rgba *d, int n) {
    for (int i = 0; i < n; i++)
      if (s[i].a) d[i] = s[i].a == 255 ? s[i] : over(s[i], d[i]);
  });
}

bool Image::empty() const {
  return std::none_of(px.begin(), px.end(), [](Rgba c) { return c.a; });
}

Rect Image::used() const {
  int x0 = w, y0 = h, x1 = 0, y1 = 0;
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++)
      if (px[size_t(y) * w + x].a) x0 = min(x0, x), x1 = max(x1, x + 1), y0 = min(y0, y), y1 = y + 1;
  // Any visible pixel makes x1 at least 1, so 0 means none was found.
  return x1 ? Rect{x0, y0, x1 - x0, y1 - y0} : Rect{};
}

Image Image::flip() const {
  return remade(w, h, [this](int x, int y) { return px[size_t(y) * w + (w - 1 - x)]; });
}
Image Image::flip_down() const {
  return remade(w, h, [this](int x, int y) { return px[size_t(h - 1 - y) * w + x]; });
}
Image Image::enlarge(int times) const { return resize(w * times, h * times); }
Image Image::resize(int nw, int nh) const {
  // A source without width or height gives an empty result, as there is no pixel to read. Going
  // from 4 columns to 2 reads columns 0 and 2.
  return remade(w ? nw : 0, h ? nh : 0,
    [&](int x, int y) { return px[size_t(int64_t(y) * h / nh) * w + size_t(int64_t(x) * w / nw)]; });
}
Image Image::crop(Rect r) const {
  Image out(int(r.w), int(r.h));
  out.copy(*this, r, {});
  return out;
}

std::optional<Image> read_png(std::string_view bytes) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return {};
  png.format = PNG_FORMAT_RGBA;
  // A damaged header may claim any size; nothing the game reads comes near this one.
  Image image;
  if (uint64_t(png.width) * png.height <= 1u << 26) image = Image(int(png.width), int(png.height));
  // An image over the limit is still empty here and counts as a failure.
  bool read = !image.px.empty() && png_image_finish_read(&png, nullptr, image.px.data(), 0, nullptr);
  png_image_free(&png);
  if (!read) return {};
  return image;
}

std::string write_png(const Image &image) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = png_uint_32(image.w), png.height = png_uint_32(image.h), png.format = PNG_FORMAT_RGBA;
  png_alloc_size_t size = 0;
  std::string out;
  // Without a buffer this only finds the size; the second call writes.
  if (!png_image_write_to_memory(&png, nullptr, &size, 0, image.px.data(), 0, nullptr)) return {};
  out.resize(size);
  if (!png_image_write_to_memory(&png, out.data(), &size, 0, image.px.data(), 0, nullptr)) return {};
  return out;
}
