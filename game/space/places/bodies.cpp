// Bodies of other kinds, and what is as large as they are: companions, rifts, lenses of ice, an arm that holds a world.
#include "game/fx/fx.hpp"
#include "game/fx/screen_fx.hpp"
#include "game/services/galaxy.hpp"
#include "game/space/places/globe.hpp"
#include "game/space/places/location.hpp"
#include "game/space/sky/star.hpp"

namespace {
// --- A moon that goes round its world and throws its shadow on it

struct Companion : Node {
  // Has to be set before enter() runs, which reads the world's radius, id and position through it;
  // add_companion does so in its setup call.
  Location *of = nullptr;
  Value how;
  double radius = 0;
  Material globe;
  Kept picture;

  // Describes the moon as a value, as a place would be, and has make_globe build it. The
  // description has no "kind", so columns() takes the colour exactly as given instead of varying
  // it by id. The world's own position is passed on, so that both bodies are lit from the same
  // side.
  void enter() override {
    radius = how("radius", .35 * of->radius);
    Value info = Value::dict(
      {{"id", of->id() + "moon"}, {"look", "moon"}, {"color", how("color", Color("#9a9a8a"))}, {"pos", of->pos}});
    globe = make_globe(info, radius);
    // Sets position, depth and spin at once, so that nothing depends on a frame having run before
    // the first draw.
    frame(0);
  }
  void frame(double) override {
    // The period counts as at least one second, which also rules out a division by zero. With the
    // defaults and a world of radius 50, far is 110; after 15 seconds a is a quarter turn, so the
    // moon stands at (0, 35), in front of its world.
    double a = TAU * of->t / max(how("period", 60.), 1) + how("phase", 0.), far = how("dist", 2.2) * of->radius;
    pos = round({std::cos(a) * far, std::sin(a) * far * .32}); // seen nearly from the side
    // Half of the round is spent behind the world. The same sign decides below whether a shadow
    // can fall, as a moon behind its world throws none on the side one sees.
    z = std::sin(a) < 0 ? -1 : 1;
    // Advances four times a second, as turn_globe does, by a fraction of the picture's width. The
    // lower bound of 1 covers a globe without a "quad", for which globe_size gives zero.
    globe.set("spin", std::floor(4 * of->t) / max(globe_size(globe).x, 1));
    // A world of clear ice has had its globe emptied by add_lens, so there is no shader to take
    // the shadow.
    if (!of->globe.shader) return;
    // The shadow is shifted from the moon away from the sun, by .12 of the orbit: 13.2 pixels
    // where far is 110. It counts while its circle still touches the world's disc, so for radii of
    // 50 and 17.5 up to a distance of 67.5. Otherwise all three inputs go back to zero, or the
    // last shadow would stay on the ground.
    Vec2 shadow = pos - sunward(of->pos, of->radius) * (.12 * far);
    bool falls = z > 0 && shadow.length() < of->radius + radius;
    of->globe.set(
      "eclipse", falls ? std::round(shadow.x) : 0, falls ? std::round(shadow.y) : 0, falls ? .9 * radius : 0);
  }
  void draw(Draw &d) override { show_globe(d, *this, picture, globe); }
};
void add_companion(Location &to, const Value &how) {
  to.add<Companion>([&](Companion &c) { c.of = &to, c.how = how; });
}

// --- The light of a pulsar, which sweeps over its worlds

void add_flash(Location &to, const Value &) {
  // Other skies have no beam to follow, so no node is added for them.
  if (GameState::system()("sky", "") != "pulsar") return;
  struct Flash : Node {
    Location *of = nullptr;
    void frame(double) override {
      Star *s = stars.first();
      if (!s) return;
      // The remainder by half a turn makes both beams count alike and gives the angle to the
      // nearer one, from 0 to a quarter turn. A difference of 3.13 comes out as .0116, which is
      // still within the brightest step.
      double off = abs(std::remainder(s->beam() - angle(of->pos - s->pos), PI)); // it has two beams
      // Four fixed levels instead of a smooth curve, so the input changes just when the beam
      // crosses one of these angles.
      of->globe.set("beam_lit", off < .012 ? 1 : off < .03 ? .55 : off < .05 ? .22 : 0);
    }
  };
  to.add<Flash>([&](Flash &f) { f.of = &to; });
}

// --- A brass arm, reaching in from nowhere

constexpr Color BRASS[] = {"#3a2c16", "#6a5028", "#a8844a", "#e0c890"};

// Builds the arm from slices four pixels long, from 1.25 r outwards to about 31 r; for r = 40 that
// is 300 slices. dir has to be a unit vector, since it serves as the measure of length and, turned
// by a right angle, of width.
void draw_shaft(const Pen &p, const Node &of, Vec2 dir, double r, double w) {
  // Slices are picked by their distance from the middle of the view, in the node's own space.
  // Without a camera the middle of the shaft stands in for it, and 16 r around that takes in every
  // slice.
  Vec2 side{dir.y, -dir.x}, eye = camera() ? of.to_local(camera()->centre()) : dir * (16 * r);
  // The 4 w on top are for the thickness: the joints reach 1.7 times the half width, which itself
  // grows to 1.5 w, so 2.55 w at the most.
  double seen = camera() ? VIEW.length() / 2 + 4 * w : 16 * r; // it is many times as long as the view
  int n = int(30 * r / 4);
  auto each = [&](int first, int step, auto draw) {
    for (int i = first; i < n; i += step) {
      // Opaque for the first .55 of the length, then evenly down to nothing: at t = .775 alpha is
      // .5. The same alpha thins out whole slices two lines on.
      double t = double(i) / n, alpha = t < .55 ? 1 : 1 - (t - .55) / .45;
      Vec2 c = dir * (1.25 * r + 4 * i);
      if (distance(c, eye) > seen || PIX::dither(i, 3) > 1.05 * alpha) continue; // its far end falls apart
      draw(c, w * (1 + .5 * t), alpha);
    }
  };
  // Each quad is as long as the step between two slices, so that the shaft has no gaps. The bright
  // strip goes on one edge and the dark one on the other, which makes the flat shape look round.
  each(0, 1, [&](Vec2 c, double half, double alpha) {
    Vec2 left = c - side * half, right = c + side * half;
    p.poly({left, right, right + dir * 4, left + dir * 4}, fade(BRASS[1], alpha));
    p.rect({round(left), {3, 2}}, fade(BRASS[3], .8 * alpha))
      .rect({round(right - side * 2), {3, 2}}, fade(BRASS[0], alpha));
  });
  // Joints sit 70 slices, or 280 pixels, apart, the first 140 pixels from the start. They come
  // after the plates because they have to lie over them.
  each(35, 70, [&](Vec2 c, double half, double alpha) {
    p.disc(c, 1.7 * half, fade(BRASS[0], alpha))
      .disc(c - side * (.3 * half), 1.35 * half, fade(BRASS[2], alpha))
      .disc(c - side * (.6 * half), .5 * half, fade(BRASS[3], alpha));
  });
  // The collar is drawn last and covers the blunt start of the shaft, which begins just beyond it
  // at 1.25 r.
  Vec2 collar = dir * (1.22 * r);
  p.disc(collar, 1.9 * w, BRASS[0]).disc(collar - side * (.3 * w), 1.5 * w, BRASS[2]);
}
// A finger is a line through eleven points that turns by bend and comes nearer by in, both spread
// evenly over its length. The wide dark line goes first, so that the narrow bright one leaves an
// outline on both sides.
void draw_claw(const Pen &p, double angle, double r, double w) {
  auto finger = [&](double bend, double in) {
    std::vector<Vec2> joints;
    for (int k = 0; k <= 10; k++) joints.push_back(polar(angle + bend * k / 10, r * (1.12 - in * k / 10)));
    p.path(joints, BRASS[0], .95 * w).path(joints, BRASS[2], .5 * w).disc(joints.back(), .5 * w, BRASS[3]);
  };
  // Two fingers go round the rim, 1.25 radians to either side, ending at 1.05 r and so just
  // outside the disc. The third goes straight in to .7 r and lies over the face of the world.
  finger(1.25, .07), finger(-1.25, .07), finger(0, .42);
}
// Over what lies in front of the world.
struct NameTag : Node {
  Location *of = nullptr;
  void draw(Draw &d) override { draw_name(d, *of); }
};
void add_name(Location &to) {
  to.add<NameTag>([&](NameTag &n) { n.of = &to, n.z = 1; });
}
void add_arm(Location &to, const Value &degrees) {
  // Below a radius of about 27 the width stays at 6 pixels, so that a small world isn't held by a
  // thread. Angle, radius and width are copied into the drawing functions, which run after this
  // call is over.
  double a = deg(degrees(0.)), r = to.radius, w = max(6, .22 * r);
  Node &shaft = fx(to, {}, {.z = -1}, [=, &to](Pen &p, double) { draw_shaft(p, to, polar(a), r, w); });
  Node &claw = fx(to, {}, {.z = 1}, [=](Pen &p, double) { draw_claw(p, a, r, w); });
  // The shaft passes behind the world and the claw before it, which is what makes it look held.
  shaft.behind = true;
  // The claw depends on neither time nor camera, so one drawing does. The shaft picks its slices
  // by the camera and can't be kept like that.
  claw.redraw = ONCE;
  add_name(to);
}

// --- A world of clear ice: one sees the sky through it, upside down

struct Lens : Node {
  // For a pixel at d from the middle the screen is read at -d * (1 + 1.6 * (1 - k * k)), hence
  // upside down. At the rim that is the mirrored point itself; halfway out, at k = .5, it lies 2.2
  // times as far on the other side, so the sky is squeezed together. Outside the radius nothing is
  // painted.
  Material ice{SCREEN_FX::shader("lens world", R"glsl(
uniform vec2 quad, sun_dir;
uniform float radius;
vec4 paint() {
  vec2 d = floor(uv * quad) + .5 - quad / 2.;
  float k = length(d) / radius, light = dot(d / radius, sun_dir);
  if (k > 1.) return vec4(0);
  vec3 c = mix(screen(frag - px * d * (2. + 1.6 * (1. - k * k))).rgb * 1.25, vec3(.62, .8, .95), .18 + .25 * k * k);
  if (length(d) > radius - 1.5)
    c = light > 0. ? vec3(.9, .97, 1) : vec3(.35, .5, .65);
  else if (k > .78 && light > .55)
    c = mix(c, vec3(.95, 1, 1), .55);
  if (hash2(floor(floor(uv * quad) / 2.)) > .985) c = mix(c, vec3(.85, .95, 1), .6);
  return vec4(c, 1);
}
)glsl")};
  void draw(Draw &d) override { draw_globe(d, ice); }
};
void add_lens(Location &to, const Value &) {
  double r = std::round(to.radius);
  // The ice takes the place of the world's own globe. Code that still wants to set something on
  // that globe has to look for a shader first, as the companion does.
  to.globe = {};
  to.add<Lens>([&](Lens &l) {
    l.reads_screen = true;
    // The picture is two pixels larger than the disc on every side, and the radius is whole, so
    // the shader's cells fall on whole pixels.
    l.ice.set("radius", r).set("quad", Vec2{2 * r + 4, 2 * r + 4});
    l.ice.set("sun_dir", sunward(to.pos, to.radius));
  });
  add_name(to);
}

// --- Rifts: a whirlpool, or a tear with fire behind it

const char *RIFT = R"glsl(
uniform vec2 quad;
uniform float radius, flash_t, torn;
uniform sampler2D palette;
float P;
vec2 d, cell;
vec4 slot(int i) { return i < 1 ? vec4(0) : vec4(texelFetch(palette, ivec2(min(i, 7), 0), 0).rgb, 1); }
int level(float v) { return int(floor(v)) + int(fract(v) > dither(cell)); }

vec4 whirl() {
  float r0 = length(d) / radius, a = atan(d.y, d.x);
  vec2 u = normalize(d);
  float reach = .78 + .34 * vnoise(2.6 * u + vec2(.05 * P, 3)) + .12 * vnoise(7. * u - vec2(1, .08 * P));
  float r = r0 / min(reach, 1.);
  if (r0 > 1. || r > 1.) return vec4(0);
  float turn = fract(5. * a / 6.2831853 + 3.4 * r - .125 * P + .5 * vnoise(d / 14.));
  float arm = pow(1. - 2. * abs(turn - .5), 1.4) * (.65 + .5 * vnoise(d / 7. + vec2(.07 * P, 0)));
  float v = 1.7 * arm * pow(1. - r, .8) * (.7 + .6 * vnoise(d / 9. + .1 * P)) - .08;
  float tall = abs(d.y) / (.75 * radius); // a crack runs down through it
  if (tall < 1.) {
    float off = abs(d.x - 10. * (vnoise(vec2(d.y / 6., .5 * P)) - .5) - 6. * sin(d.y / 17.)) - 6. * (1. - tall);
    if (off < 2.) return slot(off < -3. ? 7 : off < 0. ? 6 : 5);
  }
  return hash2(cell + P) > .995 ? slot(7) : slot(min(level(5. * v), 5));
}

vec4 gash() {
  float y = d.y / (.96 * radius), bow = max(1. - y * y, 0.), w = .38 * torn * radius * pow(bow, .8);
  float x = d.x - .06 * radius * sin(d.y / 23.) - .05 * radius * (vnoise(vec2(d.y / 9., 4)) - .5), side = x < 0. ? 0. : 1.;
  float edge = w * (1. + .16 * (hash2(vec2(floor(d.y / 2.), side)) - .5) +
    .5 * (vnoise(vec2(d.y / 7., 5. * side + 1.)) - .5) + .6 * (vnoise(vec2(d.y / 19., 8. * side + 3.)) - .5));
  x = abs(x);
  float lip = (2. + 4. * vnoise(vec2(d.y / 11., 3. * side + 9.))) * min(w / 6., 1.), out_ = x - edge;
  if (x < edge) { // fire, rising
    vec2 q = vec2(d.x / 10., d.y / 13. + .35 * P);
    float f = .6 * vnoise(q) + .4 * vnoise(2.3 * q + vec2(7, 7)), heat = 1. - x / max(edge, 1.);
    return slot(clamp(level(5. * clamp(.75 * heat * heat + .55 * f - .18, 0., 1.) + 2.2), 1, 7));
  }
  if (out_ < lip)
    return out_ < 1. ? slot(6) : hash2(cell) > .8 ? slot(1) : vec4(texelFetch(palette, ivec2(0), 0).rgb, 1);
  float row = floor(d.y - out_ * (hash2(vec2(floor(d.y / 3.), side + 4.)) - .5) * .7); // threads of what was torn
  float thread = .14 * radius * hash2(vec2(row, side + 7.)), along = (out_ - lip) / max(thread, .001);
  if (w > 4. && along < 1. && hash2(vec2(row, side + 2.)) > .84) return slot(along < .4 ? 3 : 2);
  float glow = max(1. - out_ / (.32 * radius), 0.) * bow;
  if (glow > .15 && hash2(floor(vec2(cell.x, cell.y + 2. * P) / 2.)) > .992) return slot(6);
  return slot(level(1.7 * glow * glow * (.8 + .4 * vnoise(d / 12. + vec2(0, .2 * P)))));
}

vec4 paint() {
  cell = floor(uv * quad), d = cell + .5 - quad / 2., P = flash_t;
  return torn > 0. ? gash() : whirl();
}
)glsl";

void add_rift(Location &to) {
  bool torn = to.info("torn", false);
  Color c = to.color(), accent = to.accent();
  // Place in this list is meaning: the shader picks colours by number. Number 0 comes out
  // transparent through slot() and is read directly for the dark lip of a tear; 1 to 5 are the
  // arms of a whirl, 5 to 7 its crack. In a tear, 2 to 7 are the fire from cool to hot. Between
  // two numbers level() dithers: 2.3 gives 3 on pixels whose threshold is below .3, else 2.
  std::vector<Color> slots{
    "#0a0618", darken(accent, .7), darken(accent, .45), accent, darken(c, .2), c, lighten(c, .5), {}};
  if (torn) slots = {"#0a0618", darken(c, .8), darken(c, .6), darken(c, .3), c, mix(c, accent, .5), accent, "#fff6e0"};
  to.globe = Material(SCREEN_FX::shader("rift", RIFT));
  // This input is both switch and measure: above zero paint() takes the tear, at zero the whirl.
  // Fully open, a tear of radius 50 is about 19 pixels wide to each side of its middle, before its
  // edge is roughened.
  to.globe.set("radius", std::round(to.radius)).set("torn", torn ? to.info("ajar", 1.) : 0.);
  // The name holds all that the slots depend on: both colours and the kind of rift. Whatever else
  // comes to change a slot has to go into it, or two rifts would share one palette.
  to.globe.set("palette", PIX::cached("rift|" + hex(c) + hex(accent) + (torn ? "torn" : ""), [&] {
    return paint(8, 1, [&](int x, int) { return slots[size_t(x)]; });
  }));
  // Here for what size_to does within it: it sets the "quad" by which paint() finds its cells.
  to.globe = shrink(to.globe, std::round(to.radius));
}

const Rows<PlaceKind> kinds{{"anomaly", add_rift}};
const Rows<Dressing> here{{"lens", "planet moon", add_lens, -4}, {"companion", "planet moon", add_companion, -3},
  {"arm", "planet moon", add_arm, -2}, {"flash", "planet moon", add_flash, -1, true}};
const Rows<DataKey> keys{
  {"place.companion", "<companion>: a moon that nobody lands on"},
  {"companion.radius", "pixels>=1"},
  {"companion.color", "#"},
  {"companion.dist", "radii: of its world, away"},
  {"companion.period", "seconds: for a round"},
  {"companion.phase", "radians: where it begins"},
  {"place.arm", "degrees: one holds it from there"},
  {"place.lens", "yes: of clear ice"},
  {"place.torn", "yes: a rift, and not a whirl"},
  {"place.ajar", "part<=1: how far it is open; else wide"},
  {"place.ajar_later", "$condition=part<=1: and instead, once that is true"},
};
} // namespace
