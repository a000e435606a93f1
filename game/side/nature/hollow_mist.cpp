// Low mist in the hollows of the ground. It clears round the explorer, and swirls where he runs or shoots through it.
#include "game/fx/pix.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/player/player.hpp"
#include "game/side/shots/shot.hpp"

namespace {
// Finds dips in the outline of the ground and fills them with shaded mist. place() runs find()
// over the outlines, which gives each hollow a box and a strip of ground depths for the shader.
// step() adds short-lived swirls where the player or shots move inside a box, and ages them.
// draw() paints the mist in view with a gap round the player, then the swirls on top.
constexpr int PX = 4; // from one height of the ground to the next
constexpr size_t MOST_SWIRLS = 40;

// Works in blocks of 4 by 3 px measured from the box's corner. `ground` has one texel for each 4
// px, and the added 2 hits its middle: p.x 8 in a box 80 wide reads at .125, the centre of the
// third of 20. Mist shows between the waving top and that depth, and thins out over 40 px at the
// box's sides.
const char *const MIST = R"(
uniform sampler2D ground; // how deep it lies below the box's top
uniform vec4 box;
uniform vec2 clear; // it parts round this place
uniform float phase;
vec4 paint() {
  vec2 p = floor((at - box.xy) / vec2(4., 3.)) * vec2(4., 3.), q = box.xy + p;
  float floor_ = texture(ground, vec2((p.x + 2.) / box.z, .5)).r * 255.;
  float top = 4. + 2. * sin(.03 * q.x + .5 * time + phase) + 2. * sin(.011 * q.x - .3 * time);
  float edge = clamp(min(p.x, box.z - p.x) / 40., 0., 1.), deep = clamp((p.y - top) / 10., 0., 1.);
  float drift = .5 + .5 * sin(.05 * q.x - .6 * time + .1 * q.y + phase);
  float parts = max(0., 1. - length((q - clear) / vec2(16., 22.)));
  float a = (.16 + .2 * deep) * (.7 + .3 * drift) * edge * (1. - parts);
  return p.y < top || p.y > floor_ ? vec4(0.) : vec4(color.rgb, a);
}
)";

struct Hollow {
  Rect box; // from a little above the mist's top down to its floor
  Texture ground;
  double phase;
};
// Where the ground dips and rises again. `fill` says how full of mist such a place is.
void find(const Contour::Run &run, double fill, std::vector<Hollow> &all) {
  constexpr int RIM = 10, LOW = 30, FAR = 90, LEAST = 12; // heights
  constexpr double WALL = 120, DEEP = 14;                 // px
  const std::vector<double> &ys = run.ys;
  int n = int(ys.size());
  // y grows downwards, so a larger value is lower ground.
  auto y = [&](int k) { return ys[size_t(k)]; };
  for (int k = RIM; k < n - RIM; k++) {
    auto near = ys.begin() + max(k - LOW, 0), end = ys.begin() + min(k + LOW + 1, n);
    // Only a point with nothing lower within 30 heights, or 120 px, to either side can be the
    // floor.
    if (std::any_of(near, end, [&](double other) { return other > y(k) + .01; })) continue;
    // a and b climb the two sides until the ground falls again by more than half a pixel or the
    // wall is high enough.
    int a = k, b = k;
    while (a > 0 && y(a - 1) <= y(a) + .5 && y(k) - y(a - 1) < WALL) a--;
    while (b < n - 1 && y(b + 1) <= y(b) + .5 && y(k) - y(b + 1) < WALL) b++;
    // The lower of the two rims counts, as mist would flow out over it.
    double depth = y(k) - max(y(a), y(b));
    if (depth >= DEEP && b - a >= LEAST) {
      // Shallow hollows still get a visible layer: with fill .5 and depth 40 it is 29 px, not 20.
      double top = y(k) - max(depth * fill, 34 * fill + 12);
      int from = k, to = k;
      while (from > 0 && y(from - 1) > top && k - from < FAR) from--;
      while (to < n - 1 && y(to + 1) > top && to - k < FAR) to++;
      b = max(b, to);
      if (to - from >= 6) {
        // The height matches the strip: the floor's value, y(k) + 2 - box.y, is just y(k) + 6 -
        // top.
        Rect box{run.x(size_t(from)) - 2, top - 4, PX * (to - from + 1), y(k) + 6 - top};
        Image ground = paint(to - from + 1, 1, [&](int x, int) {
          // One byte holds the depth in px, which the shader gets back by multiplying with 255.
          return Rgba{uint8_t(clamp(y(from + x) + 2 - box.y, 0, 255)), 0, 0, 255};
        });
        all.push_back({box, Texture(ground), 1.7 * double(all.size())});
      }
    }
    // Goes on behind this hollow, or its flat floor would be found once more.
    k = b;
  }
}

struct HollowMist : Living {
  struct Swirl {
    Vec2 at;
    int spin;
    double secs = 0;
  };
  std::vector<Hollow> all;
  std::vector<Swirl> swirls;
  Color color;

  void stir(Vec2 at, int spin) {
    for (const Hollow &h : all)
      if (h.box.has(at)) swirls.push_back({at, spin});
    // The oldest swirl stands first and makes room for the new one.
    if (swirls.size() > MOST_SWIRLS) swirls.erase(swirls.begin());
  }
  void step(double dt) override {
    Player *p = player();
    // The chance grows with dt, so it comes to about ten swirls a second at any frame rate.
    if (p && p->velocity.length() > 40 && fx_rnd.chance(10 * dt))
      stir(p->pos + Vec2{fx_rnd.real(-8, 8), fx_rnd.real(-14, 2)}, sign(p->velocity.x));
    for (Shot *s : player_shots)
      if (fx_rnd.chance(20 * dt)) stir(s->pos, fx_rnd.chance(.5) ? -1 : 1);
    for (Swirl &s : swirls) s.secs += dt;
    std::erase_if(swirls, [](const Swirl &s) { return s.secs > 2; });
  }
  void draw(Draw &d) override {
    // Without a player the gap is put far outside the room, where it clears nothing.
    Vec2 clear = player() ? player()->pos - Vec2{0, 12} : Vec2{-1e4, -1e4};
    for (const Hollow &h : all) {
      if (!seen.meets(h.box)) continue;
      Material m(shader("hollow_mist", MIST));
      m.set("ground", h.ground).set("box", {float(h.box.x), float(h.box.y), float(h.box.w), float(h.box.h)}, 4);
      d.shaded(h.box, m.set("clear", clear).set("phase", h.phase), color);
    }
    for (const Swirl &s : swirls)
      for (int k = 0; k < 6; k++) {
        // Six dots, .9 radians apart, circle outwards from 3 to 17 px in their two seconds while
        // they fade.
        Vec2 way = polar(s.spin * (3 * s.secs + .9 * k), 3 + 7 * s.secs);
        d.rect({round(s.at + way * Vec2{1, .6}), {2, 2}}, fade(color, .22 * (1 - s.secs / 2)));
      }
  }
};

void place(DecorRoom &r, Rng &) {
  std::vector<std::string> words = split(r.look.word("hollow_mist"), " "); // its colour, and how full hollows are
  if (words.size() < 2) return;
  std::vector<Hollow> all;
  for (const Contour::Run &run : r.line) find(run, real(words[1]), all);
  if (!all.empty())
    r.add<HollowMist>([&](HollowMist &n) { n.z = 5, n.all = all, n.color = ::color("#" + words[0]); });
}
const Rows<Decor> here{{"hollow_mist", 21, FOR_LOOKS | OUTDOORS | NO_BOSS, place}};
} // namespace
