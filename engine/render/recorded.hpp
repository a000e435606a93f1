// What nodes have drawn, in their own pixels, until the frame is put together from it.
#pragma once
#include "engine/render/draw.hpp"
#include <deque>

constexpr Rect EVERYWHERE{-1e9, -1e9, 2e9, 2e9};

struct Corner { // four make a piece: the triangles 0 1 2 and 0 2 3
  float x, y, u, v;
  Color color;
};

struct Layer;

struct Stretch {  // pieces that share all that a batch depends on
  size_t end = 0; // the first corner after it
  Texture tex;    // none: plain shapes
  bool repeats = false;
  int material = -1;                  // of Recorded::materials
  std::shared_ptr<const Layer> nodes; // a detached node, in place of pieces
  Rect clip = EVERYWHERE;
  bool joins(const Stretch &o) const {
    return tex == o.tex && repeats == o.repeats && material == o.material && !nodes && !o.nodes && clip == o.clip;
  }
};

struct Recorded {
  std::vector<Corner> corners;
  std::vector<Stretch> runs;
  std::vector<Material> materials;
  Rect bounds;
  double at = 0;     // when, on the clock that drawings read
  bool lasts = true; // false: it shows a detached node, which may change or end

  struct Note { // a call, for Drawn
    Drawn::Kind kind;
    size_t first; // its first corner; it ends where the next one begins
    Color color;
    Texture tex;
    std::string text;
    std::shared_ptr<const Layer> nodes;
  };
  bool noted = false;
  std::vector<Note> notes;

  void clear();
  void finish();
  Corner *add(int n, Stretch like);
};

// A node's own drawing, or a subtree that is drawn apart, at its place in the order.
struct Item {
  std::shared_ptr<const Recorded> drawing = {};
  std::unique_ptr<Layer> inside = {};
  Matrix place = {}; // from its own pixels to the view's
  Color tint = {};
  Blend blend = MIX;
  const Material *material = nullptr;
  bool reads_screen = false;
  // Of a subtree:
  const Material *filter = nullptr;
  int coarse = 1;
  int plane = 0;
  uint64_t node = 0;
};

struct Layer {
  std::vector<Item> items;
  std::vector<uint64_t> order;    // plane, z, index: sorted, what is painted first comes first
  std::deque<Material> materials; // of detached nodes, which may be gone when the frame is painted
  Item &add(int plane, int z, Item item);
  void sort();
  const Item &at(size_t k) const { return items[order[k] & 0xffffff]; }
  Rect bounds() const;
};

Rect box_of(const Corner *c, size_t n);
Matrix world_in_view();
// The whole tree, in place of what was there; or one detached node as a picture.
void walk_tree(Layer &to);
void walk_detached(Node &n, const Matrix &place, Color tint, Layer &to);
// Whether its last picture, or one of its children's, shows something there; sparks, smoke and glows are nothing.
// Of a node that hasn't been drawn lately nobody can say: then it does.
bool shown_in(const Node &n, Rect world);
void list_drawn(const Layer &layer, const Matrix &host, Color tint, std::vector<Drawn> &out);
