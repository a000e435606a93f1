// Pictures: images that painters fill, textures that are drawn.
#pragma once
#include "engine/core/values.hpp"
#include <memory>
#include <optional>

// RGBA, straight alpha. Reading outside gives nothing, writing outside is ignored. Workers may paint.
struct Image {
  int w = 0, h = 0;
  std::vector<Rgba> px;
  Image() = default;
  Image(int w, int h, Rgba fill = {}) : w(max(w, 0)), h(max(h, 0)), px(size_t(this->w) * size_t(this->h), fill) {}
  bool in(int x, int y) const { return x >= 0 && y >= 0 && x < w && y < h; }
  Rgba get(int x, int y) const { return in(x, y) ? px[size_t(y) * w + x] : Rgba{}; }
  void set(int x, int y, Rgba c) { // replaces, alpha included
    if (in(x, y)) px[size_t(y) * w + x] = c;
  }
  void set(int x, int y, Color c) { set(x, y, to8(c)); }
  void blend(int x, int y, Color c);                 // over what is there
  void fill(Rect r, Color c);                        // replaces
  void copy(const Image &from, Rect part, Vec2 to);  // replaces
  void blend(const Image &from, Rect part, Vec2 to); // over what is there
  bool empty() const;                                // nothing visible at all
  Rect used() const;                                 // the box round all that is visible
  Image flip() const;                                // left to right
  Image flip_down() const;
  Image enlarge(int times) const;
  Image resize(int w, int h) const; // nearest
  Image crop(Rect r) const;
  bool operator==(const Image &) const = default;
};
std::optional<Image> read_png(std::string_view bytes);
std::string write_png(const Image &image);

struct Sampling {
  bool smooth = false; // nearest otherwise
  bool repeat = false;
};

// Shared and never changed: copies are the same picture. Uploaded when first drawn; may end on any thread, also after
// the window has gone.
struct Texture {
  struct Data;
  std::shared_ptr<Data> data;
  Texture() = default;
  Texture(Image image, Sampling how = {});
  explicit operator bool() const { return data != nullptr; }
  const Image &image() const; // of no texture: an empty one
  int w() const, h() const;
  Vec2 size() const { return {w(), h()}; }
  bool operator==(const Texture &) const = default;
};
