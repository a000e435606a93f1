// Furniture, ruins and buildings are first shaped, then lit. Each pixel of a Sculpt has a material and a shade; the
// light falls on it from the upper left when it is rendered:
//   Sculpt s(28, 40);
//   s.lathe(14, 2, 40, .46, WOOD, [](double t) { return 9.5 + 2.5 * std::sin(t * PI); });
//   return s.render(7 * how.v + 23);
// Details that the light doesn't touch go on the canvas: panes, flames, writing.
#pragma once
#include "game/fx/pix.hpp"

enum Mat : uint8_t {
  STONE,
  WOOD,
  HEART,
  CLAY,
  GLAZE,
  CLOTH,
  CLOTH_BLUE,
  METAL,
  ROPE,
  HULL,
  BASALT,
  IRON,
  OBSIDIAN,
  SLAG,
  ASH,
  ICE,
  SNOW,
  STEEL,
  PAINT,
  TEAL,
  PLASTER,
  WASH,
  MUD,
  SHALE,
  SANDSTONE,
  LOESS,
  CHALK,
  CONCRETE,
  CRYSTAL,
  REBAR,
  AGAVE,
  OLIVE,
  HAZARD,
  REDPAINT,
  WICKER,
  BRASS,
  BLANKET,
  COPPER,
  VERDIGRIS,
  PEEL,
  PAPER, // shapes are of these
  MOSS,
  LEAF, // and this only grows on them
  BARE
};
const Ramp &ramp_of(Mat m);                         // six shades
std::optional<Mat> material(std::string_view name); // "sandstone"
std::vector<std::string> materials();               // the names of all that shapes can be of

constexpr Color OUTLINE = "#0b0f0c"; // rooms are darker than space

struct Sculpt {
  int w, h;
  Mat cap; // moss or snow, which lies on what is mossy
  Sculpt(int w, int h, Mat cap = BARE);

  // Shades go from 0 to 1. Later shapes replace earlier ones.
  Sculpt &px(int x, int y, double shade, Mat m);
  Sculpt &rect(int x, int y, int w, int h, double shade, Mat m);
  Sculpt &line(Vec2 a, Vec2 b, double shade, Mat m, int n = 0); // n pixels along it; 0: as many as it needs
  Sculpt &blob(Vec2 at, Vec2 half, double shade, Mat m, double rough = 0, int seed = 0);
  Sculpt &post(double cx, int top, int foot, double half, double shade, Mat m); // a round one; ends above `foot`
  Sculpt &barrel(int from, int to, double cy, double half, double shade, Mat m, int seed = 0); // lies
  // Anything round that stands: half its width, t going from 0 at its top to 1 at its foot.
  Sculpt &lathe(double cx, int top, int foot, double shade, Mat m, const std::function<double(double t)> &half);

  Sculpt &cut(int x, int y, int w = 1, int h = 1);               // seams
  Sculpt &clear(int x, int y, int w = 1, int h = 1);             // holes
  Sculpt &add(int x, int y, double shade, int w = 1, int h = 1); // lighter or darker
  Sculpt &mossy(bool on = true);                                 // the next shapes
  bool filled(int x, int y) const;                               // and no seam

  // On the ground the lowest rows are darker.
  Canvas render(int seed, bool ground = true) const;

private:
  struct Px {
    float shade = -1;
    Mat m = STONE;
    bool mossy = false, seam = false;
  };
  std::vector<Px> _all;
  bool _mossy = false;
  Px *at(int x, int y) { return x < 0 || y < 0 || x >= w || y >= h ? nullptr : &_all[size_t(y * w + x)]; }
  const Px *at(int x, int y) const { return const_cast<Sculpt *>(this)->at(x, y); }
};

// A small stencil font of 3 x 5 pixels, for digits, "HBDM" and "-". `paint` sees each pixel of it.
void stencil(std::string_view text, int x, int y, int advance, const std::function<void(int x, int y)> &paint);
