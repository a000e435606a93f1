// What drawing costs, without the way to the window.
#include "engine/render/card.hpp"
#include "game/fx/grade.hpp"
#include "tools/bench/bench.hpp"
#include <epoxy/gl.h>

// Fills the tree with build() and gives the median time to walk, batch and paint it. If the screen
// doesn't open it returns NAN and builds nothing; opening is tried once, and the outcome holds for
// later calls. The tree is cleared after the timing, so no scene is left for the next.
double frame(void (*build)()) {
  static const std::string fault = screen::open("bench", true);
  if (!fault.empty()) return NAN;
  build();
  // glFinish() waits until the card is done; without it the time could end while drawing still
  // goes on.
  auto once = [] {
    static Layer picture;
    static Batches batches;
    walk_tree(picture);
    batches.make(picture);
    card::paint(batches);
    glFinish();
  };
  once(); // shaders and pictures reach the card
  double secs = median(once, 15);
  tree.clear();
  return secs;
}

namespace {
struct Sketch : Node {
  std::function<void(Draw &)> paint;
  void draw(Draw &d) override { paint(d); }
};
// fields runs while the node is being added, so it may refer to locals. paint stays in the node
// and runs later, so what it needs must be copied or static.
Sketch &add(
  Node &to, std::function<void(Draw &)> paint, std::function<void(Sketch &)> fields = [](Sketch &) {}) {
  return to.add<Sketch>([&](Sketch &s) {
    s.paint = std::move(paint);
    fields(s);
  });
}

// Remainder and quotient are whole numbers: spot(45, 40, {32, 28}) is column 5, row 1, at {160,
// 28}.
Vec2 spot(int i, int columns, Vec2 gap) { return Vec2{i % columns, i / columns} * gap; }

void full_picture() {
  static const Texture t = Image(int(VIEW.x), int(VIEW.y), {90, 120, 200, 255});
  add(tree.root, [](Draw &d) { d.pic(t, Vec2{}); });
}
void pixels() {
  add(tree.root, [](Draw &d) {
    for (int i = 0; i < 20000; i++) d.rect({spot(i, 200, {6, 7}), Vec2{1, 1}}, "#ffd27a");
  });
}
void sprites() {
  for (int i = 0; i < 1000; i++)
    add(tree.root, [t = Texture(Image(24, 24, {200, uint8_t(i), 90, 255})), i](Draw &d) {
      d.pic(t, spot(i, 40, {32, 28}));
    });
}
void figures() {
  // Works in cells of 2 x 2: frag.x 4.5 and 5.5 both read at 5. A nearly empty cell turns dark if
  // a neighbour's alpha is at least .6, which draws the outline; a filled one is dimmed to .72
  // where its right or lower neighbour has less than that.
  static Material outline(shader("bench outline", R"(
    vec4 cell(vec2 by) {
      vec4 c = screen((floor(frag / 2.) + .5 + by) * 2.);
      return vec4(c.rgb / max(c.a, .001), c.a);
    }
    vec4 paint() {
      vec4 c = cell(vec2(0));
      float right = cell(vec2(1, 0)).a, under = cell(vec2(0, 1)).a, left = cell(vec2(-1, 0)).a, over = cell(vec2(0, -1)).a;
      if (c.a < .03) return vec4(.1, .08, .13, step(.6, max(max(left, right), max(over, under))));
      return vec4(floor(c.rgb * 10. + .5) / 10. * (min(right, under) < .6 ? .72 : 1.), c.a);
    })"));
  for (int i = 0; i < 20; i++)
    add(
      tree.root,
      [](Draw &d) {
        d.disc({}, 24, "#60c070").disc({6, -6}, 4, "#ffffff");
      },
      [&](Sketch &s) {
        s.pos = spot(i, 10, {120, 200}) + Vec2{60, 100}, s.filter = &outline;
      });
}
void readers() {
  // Shifts each row sideways by -2 to 2 whole steps of px, since floor() gets values from -1.5 to
  // 2.5.
  static Material haze(shader("bench haze", R"(
    vec4 paint() { return screen(frag + vec2(floor(sin(floor(frag.y / px) * .55 + time) * 2. + .5) * px, 0)); })"));
  for (int i = 0; i < 10; i++) {
    Vec2 at{i * 120, 300};
    add(tree.root, [=](Draw &d) { d.rect({at, Vec2{100, 60}}, "#ff8040"); });
    add(
      tree.root,
      [=](Draw &d) {
        d.rect({at, Vec2{100, 60}}, {});
      },
      [](Sketch &s) { s.material = &haze, s.reads_screen = true; });
  }
}
void grade() { SCREEN_FX::grade(tree.root, "verdant"); }

double nodes() {
  for (int i = 0; i < 3000; i++)
    add(
      tree.root,
      [](Draw &d) {
        d.rect({0, 0, 9, 9}, "#ffffff").disc({4, 4}, 3, "#ff0000").line({}, {9, 9}, "#00ff00");
      },
      [&](Sketch &s) {
        // z runs from 0 to 6 over and over, so the nodes aren't added in its order.
        s.pos = spot(i, 60, {20, 14}), s.z = i % 7;
      });
  double secs = median([] {
    static Layer picture;
    walk_tree(picture);
  });
  tree.clear();
  return secs;
}

const Rows<Measure> here{
  {"F", 0, "one full-screen textured quad", 0, 'F', [] { return frame(full_picture); }},
  {"pixels", 10, "20,000 one-pixel rectangles recorded and drawn", 9, 'F', [] { return frame(pixels); }},
  {"sprites", 11, "1,000 sprites with 1,000 textures", 8, 'F', [] { return frame(sprites); }},
  {"grade", 12, "the screen grade", 5, 'F', [] { return frame(grade); }},
  {"readers", 13, "10 screen readers, each with its copy", 3, 'F', [] { return frame(readers); }},
  {"figures", 14, "20 filtered figures, apart", 3, 'F', [] { return frame(figures); }},
  {"nodes", 15, "3,000 nodes walked, sorted, recorded, 3 shapes each", 3, 'N', nodes},
};
} // namespace
