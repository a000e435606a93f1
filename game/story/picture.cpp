/*
 * Builds and draws the picture behind a story panel as a stack of child nodes. Picture::enter adds
 * the sky, then the scene whose row matches the art's name, then its particles and the dust, and
 * last the veil, so that what is added later lies over what came before. Sky, scenery and veil
 * hold a pointer back to the Picture and read its state when they draw, while Picture::frame moves
 * the clocks on. The View helpers and the world and ship sprites that the scene files share are
 * painted here too.
 */
#include "game/fx/planet_disc.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/fx/ship_art.hpp"
#include "game/services/ships.hpp"
#include "game/space/ships/hulls.hpp"
#include "game/story/tableau.hpp"

namespace {
constexpr Color NIGHT = "#04050b";
constexpr int W = int(View::ALL.w), H = int(View::ALL.h);
// Comes to {640, 272}: with the nodes scaled by two, art pixel -320, -136 lands on the screen's 0,
// 0.
constexpr Vec2 HEART = View::ALL.at() * -2; // on the screen
constexpr double EMERGES = .45;
const Emit DUST{.tex = "px1",
  .amount = 30,
  .lifetime = 10,
  .dir = {1, -.3},
  .spread = 20,
  .speed = {4, 12},
  .colors = PFX::fade_in_out("#a8b8d8", .4)};

// The corners are always darker; a new picture dissolves in cell by cell.
const char *VEIL = R"(
uniform float dark;
vec4 paint() {
  float cell = dither(floor(frag / 2.0));
  float far = length((frag / view - 0.5) * vec2(view.x / view.y, 1));
  float corner = floor(clamp((far - 0.55) * 1.6, 0.0, 1.0) * 3.0 + cell * 0.999) / 3.0 * 0.55;
  return vec4(0.016, 0.02, 0.043, cell < dark ? 1.0 : corner);
}
)";

Canvas paint_sky(const int *) { // a band of nebula from the left down to the right, and stars
  static const Ramp nebula{NIGHT, "#080a1a", "#0e1028", "#181438"};
  Canvas c(paint(W, H, [](int x, int y) {
    double cloud = .7 * PIX::snoise(x, y + x / 3, 17, 70) + .3 * PIX::snoise(x, y, 18, 24);
    // On the left edge the band peaks at .3 of the height, row 108, on the right at .55, row 198.
    // It falls to zero a third of the height, 120 rows, to either side.
    double band = 1 - 3 * abs(double(y) / H - .3 - .25 * x / W);
    return pick(nebula, (cloud - .35) * 1.6 * max(band, 0), x, y);
  }));
  for (int i = 0; i < 260; i++) {
    auto n = [i](int k) { return PIX::noise(i, k, 33); };
    int x = int(n(7) * W), y = int(n(8) * H);
    c.set_px(x, y, mix(Color(c.get_px(x, y)), {.8, .85, 1}, .25 + .6 * n(9)));
  }
  return c;
}

Canvas paint_light(const int *k) {
  constexpr int STEPS = 7;
  Vec2 half{k[0], k[1]};
  return Canvas(paint(2 * k[0], 2 * k[1], [half](int x, int y) {
    // Distance counts in half widths and half heights, which makes the circle an oval. Half way
    // out near is .5, so .25 * 7 gives 1.75 and the dither picks between one and two sevenths.
    double near = max(1 - ((Vec2{x + .5, y + .5} - half) / half).length(), 0);
    return fade({}, std::floor(near * near * STEPS + PIX::dither(x, y) * .999) / STEPS);
  }));
}

struct Sky : Node {
  Picture *picture = nullptr;
  void draw(Draw &d) override {
    View v(d, picture->moment);
    v.backdrop("story_sky", paint_sky);
    for (int i = 0; i < 14; i++) { // some of the stars twinkle
      if (std::sin(1.9 * v.t + 2.7 * i) <= .7) continue;
      Vec2 at = floor(View::ALL.at() + Vec2{PIX::noise(i, 1, 41) * W, PIX::noise(i, 2, 41) * .75 * H});
      v.rect({at.x - 1, at.y, 3, 1}, {1, 1, 1, .4}).rect({at.x, at.y - 1, 1, 3}, {1, 1, 1, .4}).dot(at, {});
    }
  }
};
struct Scenery : Node {
  // Picture::enter adds this node only when the art has a row, and draw counts on that: art has to
  // go on naming a row for as long as the node lives.
  Picture *picture = nullptr;
  void draw(Draw &d) override { picture->tableau()->paint({d, picture->moment}); }
};
struct Veil : Node {
  Picture *picture = nullptr;
  Material look{SCREEN_FX::shader("story_veil", VEIL)};
  void draw(Draw &d) override {
    // Rounded up to eighths, so a dark of .01 still covers .125 of the cells and the last of them
    // clear when frame has brought it to exactly 0.
    look.set("dark", std::ceil(picture->dark * 8) / 8);
    d.shaded({{}, VIEW}, look);
  }
};
} // namespace

const View &View::light(Vec2 at, Vec2 half, Color c) const {
  // 55 becomes 52, and whatever is below 4 becomes 4, so a light that has shrunk to nothing still
  // has a picture.
  auto size = [](double v) { return max(int(v / 4) * 4, 4); }; // few pictures serve all that grows and shrinks
  int w = size(half.x), h = size(half.y);
  d->pic(sprite("story_light", {w, h}, paint_light), round(at) - Vec2{w, h}, c);
  return *this;
}
const View &View::backdrop(const char *name, Paints painter) const {
  Texture t = sprite(name, {}, painter);
  d->pic(t, ALL.at() * (t.w() / ALL.w));
  return *this;
}

// The painter captures nothing and takes the radius from the sprite's key, so each radius gets a
// picture of its own. The discs below work alike.
Texture ice_disc(int r) {
  return sprite("ice_world", {r}, [](const int *r) { return Canvas(ice_world(*r)); });
}
Texture fire_disc(int r) {
  return sprite("fire_world", {r}, [](const int *r) { return Canvas(fire_world(*r)); });
}
Texture fire_glow(int r) {
  return sprite("fire_cracks", {r}, [](const int *r) { return Canvas(fire_cracks(*r)); });
}
Texture jungle_disc(int r) {
  return sprite("jungle_world", {r}, [](const int *r) { return Canvas(jungle_world(*r)); });
}
Texture skid_flight(const View &v, int length) {
  return sprite("skid_flight", {length, v.turn(8, RUNE_FRAMES)},
    [](const int *k) { return Canvas(skidbladnir(k[0], k[1], {.legs = false, .flame = true})); });
}

Texture own_ship(const View &v, int length) {
  if (GameState::ship_id == "wayfinder") return skid_flight(v, length);
  GameState::ShipStats s = GameState::ship_stats();
  return ship_picture({s.shape, s.color, .5 * length / hull_shape(s.shape).reach()}, heading_of(0));
}

void light_shaft(const View &v, double x, double top, double bottom, double strength) {
  double lean = .18 + .02 * std::sin(.7 * v.t);
  // Half the width grows from 16 at the top to 62 at the bottom. The height divides here, so
  // bottom has to lie below top.
  auto half = [&](double y) { return 16 + 46 * (y - top) / (bottom - top); };
  for (double y = top; y < bottom; y++)
    for (auto [part, a] : {std::pair{1., .05}, {.75, .045}, {.5, .05}}) {
      double w = std::floor(part * half(y));
      v.d->rect({std::floor(x + (y - top) * lean) - w, y, 2 * w, 1}, fade(GLEAM, a * strength));
    }
  for (int i = 0; i < 26; i++) {
    auto n = [i](int k) { return PIX::noise(i, k, 71); };
    // A mote takes 20 to 50 seconds to fall. Its alpha follows sin(PI * k), which is zero at both
    // ends, so the jump back to the top is not seen.
    double k = mod(n(3) + v.t * (.02 + .03 * n(4)), 1.), y = mix(top, bottom, k);
    double at = x + lean * (y - top) + 1.6 * half(y) * (n(5) - .5) + 3 * std::sin(.8 * v.t + i);
    v.dot({at, y}, fade(GLEAM, (std::sin(2 * v.t + 1.7 * i) > .3 ? .75 : .35) * std::sin(PI * k)));
  }
}

void Picture::enter() {
  coarse = 2;
  add<Sky>([this](Sky &s) { s.picture = this, s.pos = HEART, s.scale = {2, 2}; });
  auto drift = [this](Emit e) {
    bool everywhere = !e.radius && e.rect == Vec2{};
    if (everywhere) e.rect = VIEW / 2;
    // Runs the emitter one lifetime ahead, so that the air is already full in the first frame.
    e.preprocess = e.lifetime;
    e.scale = 2;
    PFX::emitter(*this, everywhere ? VIEW / 2 : HEART, e);
  };
  if (const Tableau *t = tableau()) {
    add<Scenery>([&](Scenery &s) { s.picture = this, s.pos = HEART, s.scale = Vec2{2, 2} * t->zoom; });
    for (const Emit &e : t->drifting) drift(e);
  }
  drift(DUST);
  if (SCREEN_FX::enabled()) add<Veil>([this](Veil &v) { v.picture = this; });
}
void Picture::frame(double dt) {
  moment.t += dt, moment.lasting += dt;
  dark = max(dark - dt / EMERGES, 0);
}
