// One frame as the graphics card gets it: a list of pieces, and what to do with them in turn.
#pragma once
#include "engine/render/recorded.hpp"

struct Vertex {
  float x, y, u, v; // on the sheet; in the picture
  Color color;
  uint8_t pictured, adds; // takes the picture's colour; lights up what is there instead of covering it
  uint8_t unused[2];
};

// All is drawn a little to the lower right: what ends in the very middle of a pixel, as thin lines and centred texts
// do, then always falls on the same side.
constexpr double NUDGE = 1 / 128.;

struct Box { // whole pixels
  int x = 0, y = 0, w = 0, h = 0;
  bool operator==(const Box &) const = default;
  bool meets(Box o) const { return x < o.x + o.w && o.x < x + w && y < o.y + o.h && o.y < y + h; }
};

struct Batch {
  enum What : uint8_t {
    PIECES,
    CLEAR, // the clip's part of the sheet
    SEE,   // the sheet is copied, for shaders that read the screen
  } what = PIECES;
  enum Paint : uint8_t {
    PLAIN,    // or through `material`
    ENLARGED, // a sheet as it is
  } paint = PLAIN;
  int sheet = 0; // 0 is the frame; what is drawn apart goes to the next one, what is apart within it to the one after
  int from = -1; // the sheet that is the picture, in place of `tex`
  int from_coarse = 1;
  Box clip = {};
  Texture::Data *tex = nullptr;
  bool repeats = false;
  bool pictures = false; // each piece takes the picture's colours, and covers what is there
  const Material *material = nullptr;
  Color tint = {};             // of a material's result
  Matrix to_node = {};         // from the view, for a material
  int coarse = 1;              // how many of the view's pixels one of the sheet's is
  uint32_t first = 0, end = 0; // corners
};

struct Batches {
  std::vector<Vertex> corners;
  std::vector<Batch> all;
  void make(const Layer &picture);

private:
  struct On {         // where drawing goes at the moment
    Matrix host = {}; // from the layer's pixels to the view's
    Color tint = {};
    Rect clip = {{}, VIEW}; // in the view
    int sheet = 0, coarse = 1;
  };
  int _seen = -1;             // the sheet that was copied last, if nothing was drawn on it since
  std::vector<Rect> _on_seen; // but these, by those who saw it
  void layer(const Layer &l, const On &on);
  void leave_out_hidden();
  void drawing(const Item &i, const On &on);
  std::deque<Box> drawn_apart(const Layer &l, size_t from, const On &on);
  void add(Batch b, const On &on, Rect clip, const Corner *c, size_t n, const Matrix &place, Color tint, bool adds);
};
