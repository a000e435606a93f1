/*
 * Keeps a texture's image together with its state on the card, and answers how opaque a part of it
 * is. Kept::show() reuses one texture for a painted material and marks it stale only when
 * something changed. A dying Data doesn't release its handle itself but leaves it in a locked
 * list, which released_textures() empties.
 */
#include "engine/render/texture.hpp"
#include "engine/render/kept.hpp"
#include <mutex>

namespace {
struct Released {
  std::mutex lock;
  std::vector<std::pair<unsigned, unsigned>> all; // window, handle
};
Released &released() {
  static auto *r = new Released; // never destroyed: textures in statics end after it would have
  return *r;
}
} // namespace

Texture::Texture(Image image, Sampling how) : data(std::make_shared<Data>(std::move(image), how)) {}

const Image &Texture::image() const {
  static const Image none;
  return data ? data->image : none;
}
int Texture::w() const { return image().w; }
int Texture::h() const { return image().h; }

const Texture &Kept::show(const Material &m, Vec2 size) {
  if (!_tex || _tex.size() != size) _tex = Image(int(size.x), int(size.y));
  auto same = [](const Material::Input &a, const Material::Input &b) {
    return a.name == b.name && a.values == b.values && a.texture == b.texture;
  };
  // Must be bound after _tex may have been replaced, or it would refer to the old data.
  std::optional<Material> &by = _tex.data->painter;
  if (by && by->shader == m.shader && std::ranges::equal(by->inputs, m.inputs, same)) return _tex;
  by = m;
  _tex.data->stale = true;
  return _tex;
}

Texture::Data::Shows Texture::Data::shows(int left, int top, int right, int bottom) {
  constexpr int N = 4; // pixels along a block's side
  int across = (image.w + N - 1) / N, down = (image.h + N - 1) / N;
  // Row and column 0 stay zero, so sums at the edges need no special case.
  auto sum = [&](int x, int y) -> Blocks & { return _blocks[size_t(y) * size_t(across + 1) + size_t(x)]; };
  if (_blocks.empty()) {
    _blocks.resize(size_t(across + 1) * size_t(down + 1));
    for (int y = 0; y < down; y++)
      for (int x = 0; x < across; x++) {
        int least = 255, most = 0;
        for (int j = y * N; j < min(y * N + N, image.h); j++)
          for (int i = x * N; i < min(x * N + N, image.w); i++) {
            int a = image.px[size_t(j) * size_t(image.w) + size_t(i)].a;
            least = min(least, a), most = max(most, a);
          }
        Blocks &b = sum(x + 1, y + 1), &l = sum(x, y + 1), &u = sum(x + 1, y), &lu = sum(x, y);
        // Each entry counts all blocks above and to the left of it, so four corners give the count
        // in any rectangle.
        b = {l.open + u.open - lu.open + (least < 255), l.empty + u.empty - lu.empty + !most};
      }
  }
  // The part past the edge is asked for again from 0, in the next copy; unlike answers make PARTS.
  if (right > image.w) {
    Shows a = shows(left, top, image.w, bottom), b = shows(0, top, min(right - image.w, image.w), bottom);
    return a == b ? a : PARTS;
  }
  if (bottom > image.h) {
    Shows a = shows(left, top, right, image.h), b = shows(left, 0, right, min(bottom - image.h, image.h));
    return a == b ? a : PARTS;
  }
  // Rounds outwards to whole blocks: 3 to 9 becomes blocks 0, 1 and 2. Pixels outside the part may
  // thus turn ALL or NOTHING into PARTS, never the other way.
  int x = left / N, y = top / N, x2 = (right + N - 1) / N, y2 = (bottom + N - 1) / N;
  const Blocks &a = sum(x, y), &b = sum(x2, y), &c = sum(x2, y2), &d = sum(x, y2);
  if (c.open + a.open == b.open + d.open) return ALL;
  return c.empty + a.empty - b.empty - d.empty == uint32_t((x2 - x) * (y2 - y)) ? NOTHING : PARTS;
}

Texture::Data::~Data() {
  if (!handle) return;
  std::lock_guard guard(released().lock);
  released().all.push_back({window, handle});
}

std::vector<unsigned> released_textures(unsigned window) {
  std::lock_guard guard(released().lock);
  std::vector<unsigned> handles;
  for (auto [from, handle] : released().all)
    if (from == window) handles.push_back(handle);
  released().all.clear();
  return handles;
}
