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
  std::optional<Material> &by = _tex.data->painter;
  if (by && by->shader == m.shader && std::ranges::equal(by->inputs, m.inputs, same)) return _tex;
  by = m;
  _tex.data->stale = true;
  return _tex;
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
