// Drawing. Everything works without a window: it is recorded and dropped.
#pragma once
#include "engine/render/text.hpp"
#include "engine/scene/node.hpp"

// A shader's text gives `vec4 paint()`. It may use: uv (0 to 1 over the shape or picture), at (the node's pixels), frag
// (view pixels from the top left), view (the view's size), px (one art pixel), time, color (of the shape or corner),
// tex (the picture drawn), pic(uv) (its colour there), screen(p) (what was drawn so far at view pixel p), dither(cell)
// (the 4 x 4 threshold, 0 up to 1). Its own inputs are plain `uniform` lines. The tint is multiplied in afterwards. A
// fault in the text goes to the log, and the node draws plainly.
struct Shader;
const Shader *shader(const std::string &name, const std::string &text); // made once for each name

struct Material {
  const Shader *shader = nullptr;
  struct Input {
    std::string name;
    int parts = 1;             // 1 to 4 numbers each
    std::vector<float> values; // more than `parts` of them: an array
    Texture texture;
  };
  std::vector<Input> inputs;
  Material() = default;
  Material(const Shader *s) : shader(s) {}
  Material &set(std::string_view name, double v);
  Material &set(std::string_view name, Vec2 v);
  Material &set(std::string_view name, Color v);                      // vec4
  Material &set(std::string_view name, double a, double b, double c); // vec3
  Material &set(std::string_view name, const std::vector<float> &values, int parts = 1);
  Material &set(std::string_view name, Texture t);
  double num(std::string_view name) const; // the first number last set; 0 without one
};

struct Frame { // a nine-patch: corners keep their size, the rest stretches
  Texture tex;
  double corner = 4;
  double pixel = 1; // how large its own pixels are drawn
};

struct Matrix {              // a place, a turn, a size and a lean in one
  Vec2 x{1, 0}, y{0, 1}, at; // where one pixel right and one pixel down lead; where 0, 0 lies
  static Matrix of(Vec2 at, double turn = 0, Vec2 scale = {1, 1}, double lean = 0);
  Vec2 operator*(Vec2 p) const { return x * p.x + y * p.y + at; }
  Matrix operator*(const Matrix &in) const { return {x * in.x.x + y * in.x.y, x * in.y.x + y * in.y.y, *this * in.at}; }
  Rect operator*(Rect r) const; // the box round it
  Matrix inverse() const;       // of one without area: nothing but zeros
  bool operator==(const Matrix &) const = default;
};

// What a node draws, in its own pixels. Calls can follow one another: d.rect(...).line(...).
struct Draw {
  Draw &rect(Rect r, Color c);
  Draw &box(Rect r, Color c, double w = 1); // only its edge, inside r
  Draw &line(Vec2 a, Vec2 b, Color c, double w = 1);
  Draw &path(const std::vector<Vec2> &points, Color c, double w = 1, bool closed = false);
  Draw &disc(Vec2 at, double r, Color c);
  Draw &ring(Vec2 at, double r, Color c, double w = 1, int n = 0); // n corners; 0: as many as it needs
  Draw &arc(Vec2 at, double r, double from, double to, Color c, double w = 1);
  // May be concave. Without area, or crossing itself, it draws nothing.
  Draw &poly(const std::vector<Vec2> &points, Color c);
  Draw &poly(const std::vector<Vec2> &points, const std::vector<Color> &colors);
  Draw &pic(const Texture &t, Vec2 at, Color tint = {});
  Draw &pic(const Texture &t, Rect to, Color tint = {});
  Draw &part(const Texture &t, Rect from, Rect to, Color tint = {}); // a negative width or height of `to` mirrors
  Draw &tile(const Texture &t, Rect over, Vec2 start = {}, Color tint = {}); // start: which of its pixels is top left
  Draw &nine(const Frame &f, Rect r, Color tint = {});
  Draw &text(std::string_view text, Vec2 at, const Ink &ink = {});
  Draw &shaded(Rect r, const Material &m, Color tint = {});
  Draw &node(Node &n); // a detached node as a picture, with its children

  // Where the following calls draw, seen from the node: replaces what was set before, never adds to it. It leans by so
  // many pixels to the right for each one down.
  Draw &place(Vec2 at = {}, double turn = 0, Vec2 scale = {1, 1}, double lean = 0);
  Draw &through(const Matrix &m); // the same, from a matrix
  Draw &box_clip(Rect r);         // until the next call; an empty box ends it
  Draw &alpha(double a);          // for the following calls; replaces, too
  // Where `place`, `alpha` and `box_clip` start from, until the next call: a control draws in its own pixels so. Seen
  // from the node; an empty clip sets none.
  Draw &within(Vec2 at = {}, double alpha = 1, Rect clip = {});

  Rng &rnd; // for drawing alone

  Draw(struct Recorded &out, Rng &rnd);

private:
  struct Recorded &_out;
  Matrix _from, _at; // where this pen's pixels begin; where it draws now
  Rect _part, _clip; // what it may draw on; what it draws on now
  float _full = 1, _alpha = 1;
  void begin(int kind, Color c, const Texture &t = {}, std::string_view text = {});
  struct Corner *corners(int pieces, const Texture &t = {}, bool repeats = false, int material = -1);
  void quad(Corner *to, Rect r, Rect from, Color c);
  Draw &strip(const Vec2 *points, size_t count, Color c, double w, bool closed);
};

constexpr Vec2 VIEW{1280, 720};

// The view of the world. Its place in the world is the goal; its local `pos` is the look offset.
struct Camera : Node {
  double zoom = 1;
  double follow = 0; // closes that much of the gap a second; 0: at once
  Rect limits;       // an empty one sets none; a room smaller than the view is centred
  Vec2 shake;
  Vec2 centre() const; // after smoothing and limits, without the shake
  Rect seen() const;   // what part of the world is in view
  void snap();         // to its goal at once: after teleports
  void enter() override;
  void settle() override;
  void frame(double dt) override;
  void leave() override;
  void follow_goal(); // drawing begins with it

private:
  Vec2 _at;
  double _owed = 0; // time not yet followed
};
Camera *camera(); // the scene's, or none
Vec2 to_view(Vec2 world);
Vec2 to_world(Vec2 view);

// What was drawn, for tests and tools.
struct Drawn {
  enum Kind : uint8_t { SHAPE, PICTURE, TEXT, SHADED } kind;
  Rect bounds; // in view pixels
  Color color;
  int plane;
  uint64_t node;
  std::string text; // of a TEXT
  Texture tex;
};

namespace screen {
// Opens the window or, with `hidden`, a picture without one. Answers "" or one clear sentence: all goes on, unseen.
std::string open(const char *title, bool hidden);
void close();
bool is_open();
void draw(bool paint = true);      // the whole tree, once; unpainted it is only recorded, which is much faster
const std::vector<Drawn> &drawn(); // by the last draw(), in the order of painting; only kept when asked for:
extern bool keeps_drawn;
Image picture(); // the frame as the player sees it, 1280 x 720; empty without a display
void fullscreen(bool yes);
Vec2 from_window(Vec2 p); // window pixels to view pixels
void *window();           // for input
} // namespace screen
