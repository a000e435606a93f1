// What a Texture shares: its image, and its copy on the graphics card once it has been drawn.
#pragma once
#include "engine/render/draw.hpp"
#include <optional>

struct Texture::Data : std::enable_shared_from_this<Data> {
  const Image image;
  const Sampling how;
  unsigned handle = 0;             // the card's name for it; 0 until it is first drawn
  unsigned window = 0;             // which opening of the window that name belongs to
  unsigned scene = 0;              // which one showed it last
  std::optional<Material> painter; // which the card paints it by, over the image
  bool stale = true;               // and has yet to, or again
  Data(Image image, Sampling how) : image(std::move(image)), how(how) {}
  Data(const Data &) = delete;
  ~Data();
  enum Shows : uint8_t { NOTHING, PARTS, ALL };          // ALL: and nothing of what lies behind
  Shows shows(int left, int top, int right, int bottom); // of that part, which may go on into the next copy

private:
  struct Blocks {
    uint32_t open = 0, empty = 0;
  };
  std::vector<Blocks> _blocks; // of a few pixels: how many there are from the upper left on
};

// The last copy of a texture may end on any thread, but only the main one may speak to the card: it collects here what
// is to be released. Names from an earlier window went with it.
std::vector<unsigned> released_textures(unsigned window);
