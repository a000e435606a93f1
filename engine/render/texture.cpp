#include "engine/render/texture.hpp"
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
