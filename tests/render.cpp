/*
 * Checks drawing at two depths: as the list of what was drawn, which needs no window, and as
 * pixels read back from one. Sketches hang in the one global tree, and a Stage empties it again,
 * so each test needs its Stage for as long as it draws. The tests of pixels open a window
 * themselves and leave off where there is none. The rest looks at the camera, at the gaps in a
 * node and at whether drawing disturbs the course of a game.
 */
#include "engine/app.hpp"
#include "engine/core/core.hpp"
#include "engine/render/kept.hpp"
#include "engine/render/recorded.hpp"
#include "game/services/planes.hpp"
#include <doctest/doctest.h>
#include <thread>

namespace {
struct Sketch : Node { // a node that is only its drawing
  std::function<void(Draw &)> paint;
  // Counts the calls of draw(), which shows whether a kept drawing was really reused.
  int drawn = 0;
  void draw(Draw &d) override {
    drawn++;
    if (paint) paint(d);
  }
};
using Fields = std::function<void(Sketch &)>;
// Both arguments are used up inside the call, so fields may safely be a temporary. The tree owns
// the node, and the reference holds until the tree is cleared.
Sketch &add(
  Node &to, std::function<void(Draw &)> paint, const Fields &fields = [](Sketch &) {}) {
  return to.add<Sketch>([&](Sketch &s) {
    s.paint = std::move(paint);
    fields(s);
  });
}
// The lambda copies both values, since it runs when the frame is drawn, long after this call has
// returned.
std::function<void(Draw &)> block(Rect r, Color c) {
  return [=](Draw &d) { d.rect(r, c); };
}

struct Stage { // an empty tree, and a list of what it draws
  Stage() { screen::keeps_drawn = true; }
  ~Stage() {
    // The tree outlives the test, and its nodes would turn up in the next one.
    tree.clear();
    screen::keeps_drawn = false;
  }
  // Each call draws a new frame, so the counters of the sketches go up with it.
  const std::vector<Drawn> &drawn() {
    screen::draw();
    return screen::drawn();
  }
};

// The corner of the picture as letters: black . red r green g blue b yellow y white w grey -
std::string letters(const Image &image, int w, int h) {
  std::string all;
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) {
      Rgba c = image.get(x, y);
      // Red counts 1, green 2 and blue 4, as an index into the letters below. Yellow has red and
      // green, which makes 3 and so 'y'; magenta is 'm' and cyan 'c'.
      int bits = (c.r > 250) + (c.g > 250) * 2 + (c.b > 250) * 4;
      // Grey is asked first, as equal channels of up to 250 set no bit and would pass for black.
      all += c.r == c.g && c.g == c.b && c.r > 5 && c.r <= 250 ? '-' : ".rgybmcw"[bits];
    }
    all += '\n';
  }
  return all;
}
} // namespace

TEST_CASE("what is drawn lies in the order of planes, z and the tree") {
  Stage s;
  auto named = [](const char *name) { return [=](Draw &d) { d.text(name, {}); }; };
  Sketch &a = add(tree.root, named("a"), [](Sketch &n) { n.z = 5; });
  add(a, named("under"), [](Sketch &n) { n.z = -1; });
  add(a, named("behind"), [](Sketch &n) { n.behind = true; });
  add(a, named("over"));
  add(a, named("fixed"), [](Sketch &n) { n.z = 1, n.z_fixed = true; });
  add(a, named("sky"), [](Sketch &n) { n.plane = Plane::SKY, n.z = 9; });
  add(tree.root, named("b"), [](Sketch &n) { n.z = 2; });
  add(a, named("hidden"), [](Sketch &n) { n.visible = false; });
  std::string order;
  for (const Drawn &d : s.drawn()) order += d.text + " ";
  // z adds up down the tree: under is at 5 - 1 = 4, after b at 2, while fixed keeps its own 1 and
  // comes before b. Behind shares a's 5 but goes ahead of its parent. The plane outweighs z, so
  // sky is first in spite of its 9.
  CHECK(order == "sky fixed b under behind a over ");
}

TEST_CASE("tint and opacity multiply down the tree, past white") {
  Stage s;
  Sketch &a = add(tree.root, nullptr, [](Sketch &n) { n.tint = {1.9, 1.9, 1.9, .5}; });
  add(a, block({10, 20, 30, 40}, {.4, .4, .4}), [](Sketch &n) { n.tint.a = .5, n.pos = {1, 2}, n.scale = {2, 2}; });
  const Drawn d = s.drawn().at(0);
  // 1.9 * .4 is .76. A tint cut off at white would leave .4.
  CHECK(d.color.r == doctest::Approx(.76));
  CHECK(d.color.a == doctest::Approx(.25));
  // The place is 1 + 2 * 10 and 2 + 2 * 20, and the size is doubled.
  CHECK(d.bounds == Rect{21, 42, 60, 80});
}

TEST_CASE("a drawing that is kept is drawn again only when asked or due") {
  Stage s;
  Sketch &once = add(tree.root, block({0, 0, 1, 1}, {}), [](Sketch &n) { n.redraw = ONCE; });
  Sketch &slow = add(tree.root, block({0, 0, 1, 1}, {}), [](Sketch &n) { n.redraw_hz = 10; });
  for (int i = 0; i < 60; i++) {
    tree.advance(STEP);
    // Moving a node is no reason to draw it again: the kept drawing has to appear at the new
    // place.
    once.pos.x = i;
    CHECK(s.drawn()[0].bounds.x == i);
  }
  CHECK(once.drawn == 1);
  // 60 steps are one second, in which 10 Hz makes ten drawings.
  CHECK(slow.drawn == 10);
  once.dirty();
  // dirty() only asks for it, and the drawing happens with the next frame.
  s.drawn();
  CHECK(once.drawn == 2);
}

TEST_CASE("pictures show what was drawn, in every window") {
  // Where a pixel is empty, this paints red as strong as the fullest of its four neighbours.
  // Covered pixels stay as they are.
  static Material outline(shader("test outline", R"(
    vec4 paint() {
      vec4 c = screen(frag);
      float near = max(max(screen(frag + vec2(1, 0)).a, screen(frag - vec2(1, 0)).a),
                       max(screen(frag + vec2(0, 1)).a, screen(frag - vec2(0, 1)).a));
      return c.a > 0. ? c : vec4(1, 0, 0, near);
    })"));
  // Turns the red it finds into grey, so red and white come out white, while black, green and blue
  // come out black.
  static Material see(shader("test see", "vec4 paint() { return vec4(screen(frag).rrr, 1); }"));
  // The undeclared name is meant to stop this from compiling.
  static Material fault(shader("test fault", "vec4 paint() { return nothing; }"));
  // Red and green come from the chosen entry of the list. Blue is lit only if other is blue and
  // one is red, which tells the two textures apart.
  static Material inputs(shader("test inputs", R"(
    uniform vec3 list[3];
    uniform int which = 1;
    uniform sampler2D one, other;
    vec4 paint() { return vec4(list[which].xy, texture(other, vec2(.5)).b * texture(one, vec2(.5)).r, 1); })"));
  // The static materials and pictures live through both windows, so the second has to build its
  // own copies of them.
  static Image stripes(3, 1);
  stripes.set(0, 0, "#ff0000"), stripes.set(1, 0, "#00ff00"), stripes.set(2, 0, "#0000ff");
  static const Texture rgb = stripes;

  struct Case {
    const char *what;
    std::function<void(Node &)> build;
    const char *shows;
  };
  const Case cases[] = {
    {"whoever reads the screen sees what was drawn before, not after",
      [](Node &n) {
        add(n, block({0, 0, 2, 1}, "#ff0000"));
        add(n, block({0, 0, 4, 1}, {}), [](Sketch &s) { s.material = &see, s.reads_screen = true; });
        add(n, block({3, 0, 1, 1}, "#ff0000"));
      },
      "ww.r\n"},
    {"readers that touch do not share what they see",
      [](Node &n) {
        add(n, block({0, 0, 1, 1}, "#ff0000"));
        for (int i = 0; i < 2; i++)
          add(
            n,
            [i](Draw &d) {
              d.rect({0, i, 2, 2}, {});
            },
            [](Sketch &s) { s.material = &see, s.reads_screen = true; });
        add(n, block({0, 0, 4, 3}, {}), [](Sketch &s) { s.material = &see, s.reads_screen = true; });
      },
      "w...\n....\n....\n"},
    {"a filter works on a subtree as a whole; its glows stay out and follow",
      [](Node &n) {
        Sketch &figure = add(n, block({0, 0, 2, 1}, "#0000ff"), [](Sketch &s) {
          s.pos = {1, 1};
          s.filter = &outline;
        });
        add(figure, block({2, 0, 1, 1}, "#0000ff"));
        // It lands at 1 + 4 = 5, right beside the outline, and has no red rim of its own.
        add(figure, block({0, 0, 1, 1}, "#00ff00"), [](Sketch &s) { s.blend = ADD, s.pos = {4, 0}; });
      },
      ".rrr...\nrbbbrg.\n.rrr...\n"},
    {"a tiling that starts off the picture has no seam",
      [](Node &n) { add(n, [](Draw &d) {
                      // Picture column 0 is the sixth of the tiling, and 5 % 3 is 2, the blue
                      // stripe. The second row starts one stripe in, with green.
                      d.tile(rgb, {-5, 0, 12, 1}).tile(rgb, {0, 1, 7, 1}, {1, 0});
                    }); },
      "brgbrgb\ngbrgbrg\n"},
    {"a crown leaves its notches open; lines and knots are no polygons",
      [](Node &n) {
        add(n, [](Draw &d) {
          d.poly({{0, 0}, {2, 3}, {4, 0}, {6, 3}, {8, 0}, {8, 4}, {0, 4}}, "#ffff00");
          // A flat triangle and a crossed outline must draw nothing. Any red in the picture would
          // give them away.
          d.poly({{0, 0}, {4, 0}, {8, 0}}, "#ff0000").poly({{0, 0}, {8, 4}, {8, 0}, {0, 4}}, "#ff0000");
        });
      },
      "........\ny..yy..y\nyyyyyyyy\n"},
    {"thin lines on whole pixels fill the row below and the column to the right",
      [](Node &n) { add(n, [](Draw &d) {
                      // A whole number is the border between two pixels, so a line there could
                      // fall to either side. This settles which.
                      d.line({0, 1}, {4, 1}, "#ff0000").line({2, 0}, {2, 3}, "#0000ff");
                    }); },
      "..b.\nrrbr\n..b.\n"},
    {"a shader with a fault leaves the node plain",
      [](Node &n) {
        add(n, block({0, 0, 2, 1}, "#00ff00"), [](Sketch &s) { s.material = &fault; });
      },
      "gg.\n"},
    {"a shader's inputs are the material's, or as its text has them",
      [](Node &n) {
        add(n, [](Draw &d) {
          Material m = inputs;
          m.set("list", {1, 0, 0, 0, 1, 0, 1, 1, 0}, 3);
          // The copy takes which = 2, so m itself still has the 1 of the shader's text. Unset
          // textures count as white here, which lights the blue in both pixels.
          d.shaded({0, 0, 1, 1}, Material(m).set("which", 2)).shaded({1, 0, 1, 1}, m);
          Texture red = stripes.crop({0, 0, 1, 1}), blue = stripes.crop({2, 0, 1, 1});
          // m is changed between two drawings of one frame, so each has to keep the inputs that it
          // was given at its call.
          d.shaded({2, 0, 1, 1}, m.set("other", blue).set("one", red));
          d.shaded({3, 0, 1, 1}, m.set("other", red).set("one", blue));
        });
      },
      "wccg\n"},
    {"a kept picture changes with its inputs",
      [](Node &n) {
        // which goes up with each drawing. Two frames are drawn, so the picture has to end on the
        // second entry, green.
        add(n, [kept = Kept(), which = 0](Draw &d) mutable { // red, then green
          Material m = inputs;
          m.set("list", {1, 0, 0, 0, 1, 0}, 3).set("one", Texture(stripes.crop({2, 0, 1, 1}))).set("which", which++);
          d.pic(kept.show(m, {2, 1}), Vec2{1, 0});
        });
      },
      ".gg.\n"},
    {"drawn coarsely, one pixel is four",
      [](Node &n) {
        // A coarse pixel is filled if its middle is covered. The second has its middle at 3,
        // within 3.2, so four columns fill where single pixels would give three.
        add(n, block({0, 0, 3.2, 2}, "#00ff00"), [](Sketch &s) { s.coarse = 2; });
      },
      "gggg.\ngggg.\n.....\n"},
    {"a filter over it still works in single pixels",
      [](Node &n) {
        add(n, block({2, 2, 2, 2}, "#00ff00"), [](Sketch &s) { s.coarse = 2, s.filter = &outline; });
      },
      "......\n..rr..\n.rggr.\n.rggr.\n..rr..\n"},
    {"a detached node is a picture",
      [](Node &n) {
        add(n, [](Draw &d) {
          Material own = outline; // gone, as the figure, before the frame is painted
          auto figure = make<Sketch>([&](Sketch &s) { s.paint = block({0, 0, 2, 1}, "#00ff00"), s.filter = &own; });
          add(*figure, block({0, 0, 1, 1}, "#0000ff"), [](Sketch &s) { s.z = -1; });
          // place() sets the spot anew and does not add to the last one: the second figure starts
          // at 5, not at 6.
          d.place({1, 1}).node(*figure).place({5, 1}).node(*figure);
        });
      },
      ".rr..rr.\nrggrrggr\n.rr..rr.\n"},
  };

  Stage s;
  // Drawn at column 20, out of the compared corner, just so that each window has a texture to give
  // up.
  Texture passing = stripes;
  std::vector<std::string> faults;
  log_sink = [&](const LogLine &line) { faults.push_back(line.text); };
  for (int window = 0; window < 2; window++) { // all comes back after the first was closed
    // An empty answer means that the window is open, otherwise it says why not.
    std::string why = screen::open("tests", true);
    if (!why.empty()) {
      MESSAGE("Pictures are not looked at. " << why);
      break;
    }
    faults.clear();
    for (const Case &c : cases) {
      CAPTURE(std::string(c.what));
      c.build(tree.root);
      add(tree.root, [&](Draw &d) { d.pic(passing, Vec2{20, 0}); });
      // One frame would neither show a kept picture change nor tell a fault logged once from one
      // logged each time.
      for (int frame = 0; frame < 2; frame++) screen::draw();
      std::string shows = c.shows;
      CHECK(
        letters(screen::picture(), int(shows.find('\n')), int(std::count(shows.begin(), shows.end(), '\n'))) == shows);
      tree.clear();
    }
    CHECK(faults.size() == 1); // once for each fault, not for each frame
    // exchange() leaves passing empty, so the thread holds the last copy and drops it while the
    // window is still open.
    std::thread([t = std::exchange(passing, {})]() mutable { t = {}; }).join(); // any thread may drop the last copy
    passing = stripes;
    screen::close();
  }
  // The sink refers to faults, which ends with this test.
  log_sink = nullptr;
}

TEST_CASE("what lies behind solid pictures shows through their gaps, and nowhere else") {
  Stage s;
  if (!screen::open("tests", true).empty()) return;
  // A fixed seed gives the same eight pictures on each run, so a failure can be repeated.
  Rng dice(3);
  auto whole = [&](int least, int most) { return int(dice.whole(least, most)); };
  for (int round = 0; round < 8; round++) {
    Image expected(int(VIEW.x), int(VIEW.y), {0, 0, 0, 255}); // put together pixel by pixel
    for (int i = 0; i < 10; i++) {
      Image art(whole(90, 400), whole(90, 400));
      // i goes into the blue channel, so a wrong pixel tells which picture it came from.
      Rgba c{uint8_t(whole(0, 255)), uint8_t(whole(0, 255)), uint8_t(i), 255};
      for (int k = 0; k < 6; k++) art.fill({whole(-90, 300), whole(-90, 300), whole(9, 300), whole(9, 300)}, c);
      int size = whole(1, 2), x = whole(-99, 900), y = whole(-99, 500), w = whole(60, 700), h = whole(60, 500);
      Vec2 start{whole(0, 300), whole(0, 300)};
      // Pictures 3 and 7 are drawn with no opacity. What lies behind them must not be skipped as
      // hidden.
      bool clear = i % 4 == 3; // it hides nothing
      // Later pictures overwrite earlier ones wherever they have a pixel. u / size repeats each
      // pixel when enlarged, and the remainder wraps the tiling.
      for (int v = 0; v < h * size && !clear; v++)
        for (int u = 0; u < w * size; u++)
          if (Rgba p = art.get((u / size + int(start.x)) % art.w, (v / size + int(start.y)) % art.h); p.a)
            expected.set(x + u, y + v, p);
      // art is moved away here, so the expected pixels had to be read from it first.
      add(tree.root, [=, t = Texture(std::move(art))](Draw &d) {
        d.place({x, y}, 0, {size, size}).tile(t, {0, 0, w, h}, start, {1, 1, 1, clear ? 0 : 1});
      });
    }
    screen::draw();
    CHECK(screen::picture() == expected);
    tree.clear();
  }
  screen::close();
}

TEST_CASE("the camera follows, keeps to its limits and stands on whole pixels") {
  Stage s;
  Node &body = tree.root.add<Node>();
  Camera &c = body.add<Camera>([](Camera &c) { c.follow = 6, c.zoom = 2, c.pos = {10, 0}; });
  // At zoom 2 the camera sees 640 by 360, centred on its own x of 10: 10 - 320 is -310.
  CHECK(c.seen() == Rect{-310, -180, 640, 360});
  auto frame = [] { tree.advance(STEP), screen::draw(); };
  frame();
  body.pos = {100.3, 0};
  frame();
  // A follow of 6 covers 6 / 60, a tenth of the way, in one step.
  CHECK(c.centre().x == doctest::Approx(10 + 100.3 / 10));
  Vec2 corner = to_view({0, 0});
  CHECK(corner == round(corner));
  CHECK(distance(to_world(to_view({7, 9})), {7, 9}) < 1e-9);
  c.snap();
  c.shake = {3, 0};
  // Shaking moves the picture but not the centre.
  CHECK(c.centre().x == doctest::Approx(110.3));
  c.limits = {0, 0, 500, 1000}; // narrower than the view, and higher
  // The level is narrower than the 640 seen, so x is its middle, 250. It is high enough, so y only
  // stops at half of 360.
  CHECK(c.centre() == Vec2{250, 180});
}

TEST_CASE("a game takes the same course with and without a display, however often it is drawn") {
  struct Hopper : Sketch {
    void step(double) override { pos += {rnd.real(-1, 1), rnd.real(-1, 1)}; }
    // The drawing takes its dice from d.rnd. Taken from rnd, they would shift the steps that
    // follow, and the two runs would part.
    void draw(Draw &d) override { d.disc({d.rnd.real(), 0}, d.rnd.real(1, 9), "#ffffff"); }
  };
  Vec2 ends[2];
  for (bool display : {false, true}) {
    App app{{.display = display}};
    Hopper &h = tree.root.add<Hopper>();
    for (int i = 0; i < 10; i++) {
      app.run(1);
      // These frames come on top of those that the app draws, so the second run draws more often.
      if (display) screen::draw(false);
    }
    ends[display] = h.pos;
  }
  CHECK(ends[0] == ends[1]);
}

TEST_CASE("Between a node's legs it shows nothing, wherever it stands and however it is turned") {
  Stage stage;
  Image gate(30, 20, to8(Color("#ffffff")));
  gate.fill({10, 0, 10, 20}, {0, 0, 0, 0});
  Sketch &s = add(
    tree.root,
    [t = Texture(gate)](Draw &d) {
      // The shadow fills the gap at .2, which is still too faint to count as showing something.
      d.pic(t, {0, 0}).rect({10, 0, 10, 20}, {0, 0, 0, .2}); // and its shadow
    },
    [](Sketch &s) {
      s.pos = {100, 50}, s.scale = {-1, 1};
    });
  // Mirrored about x = 100, the gate covers 70 to 100 and its gap 80 to 90. The second box lies in
  // that gap, the first in a leg.
  Rect leg{72, 52, 7, 12}, between{82, 52, 7, 12};
  // Until the node has been drawn its pixels are not known, and the answer is yes.
  CHECK(shown_in(s, between)); // nobody has looked yet
  screen::draw(false);
  CHECK(shown_in(s, leg));
  CHECK(!shown_in(s, between));
}
