// Stars, nebulae with their wisps, soot that drifts before them, and dust close by. On the split drive stars become
// streaks.
#include "game/fx/contact.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/services/planes.hpp"
#include "game/space/sector.hpp"
#include "game/space/sky/sky.hpp"
#include "game/space/sky/star.hpp"

namespace {
// A system's backdrop, one node that wraps its contents round a repeating tile. enter() lays out
// stars, nebulae, wisps, dust and veils with dice seeded for the system; frame() then brings the
// shared Sky up to date with clock, camera, speed and warp; draw() reads it and works from far to
// near, since later things cover earlier ones. Large pictures are painted from whole-number keys
// and may come some frames late. The functions after the namespace are noise and picture helpers
// that other skies can use too.
constexpr double NEBULA = .02, VEIL = .17; // how much of the view's way they go along
constexpr int NEBULA_SIDE = 384, VEIL_W = 420, VEIL_H = 250;
constexpr Vec2 DUST_TILE{1600, 1000};
constexpr double A_JUMP = 6000; // px/s: the view was moved, it didn't fly

// Stars.

struct Star {
  Vec2 pos;
  // kind is a row of SHINE and tint an index into paint_star's BASES, both 0 to 4; phase, 0 to 15,
  // shifts the twinkle.
  int kind, tint, phase;
};
struct Layer {
  double factor;
  int count;
  std::string_view kinds; // each a digit
  std::vector<Star> stars = {};
};
// Each digit has the same chance, so a repeated one is likelier: "0001" gives kind 0 three times
// out of four, and TINTS works alike. The farthest has to stay first, as the veils are drawn right
// after it.
const Layer LAYERS[] = {{.04, 220, "0001"}, {.12, 120, "1123"}, {.3, 60, "12334"}};
constexpr int TINTS[] = {0, 0, 1, 1, 2, 2, 3, 4};

// From its middle outward along both axes, at rest, when it flashes, and dimmed: White, Base, Mid, Dark, faint.
constexpr const char *SHINE[][3] = {
  {"D", "M", "D"}, {"B", "B", "D"}, {"B", "B", "M"}, {"BD", "BDD", "Mf"}, {"WBMD", "WBMDD", "WMDf"}};

Canvas paint_star(const int *k) {
  constexpr Color BASES[] = {"#e8ecff", "#a8c8ff", "#ffe8b0", "#ffb08a", "#d0b8ff"};
  int kind = k[0], frame = k[2];
  Color base = BASES[k[1]];
  auto shade = [&](char c) {
    Color dark = darken(base, .65);
    return c == 'W' ? Color() : c == 'B' ? base : c == 'M' ? darken(base, .35) : c == 'D' ? dark : fade(dark, .5);
  };
  Canvas c(9, 9, {4, 4});
  if (kind == 2) c.rect(0, 0, 2, 2, shade(frame == 2 ? 'D' : 'M'));
  if (kind == 4) c.rect(-1, -1, 3, 3, shade(frame == 2 ? 'f' : 'D'));
  const char *line = SHINE[kind][frame];
  for (int i = 0; line[i]; i++)
    for (Vec2 way : {Vec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) c.dot(way * i, shade(line[i]));
  return c;
}

void draw_star(Draw &d, const Sky &sky, const Layer &l, const Star &s) {
  Vec2 p = round(sky.at(s.pos, l.factor));
  if (p.x > VIEW.x + 3 || p.y > VIEW.y + 3) return;
  // The farthest layer, at .04, keeps its points. Speed has to be over 1 so that unit() has a
  // direction. At a warp of 1 tails are 76 pixels long in the nearest layer and 34 in the middle
  // one.
  if (sky.warp > .05 && sky.speed.length() > 1 && l.factor > .1) {
    Vec2 tail = -unit(sky.speed) * (6 + sky.warp * 70 * l.factor / .3);
    double alpha = .45 + .12 * s.kind;
    d.line(p, p + tail, {.85, .92, 1, .35 * alpha}).line(p, p + tail * .4, {.85, .92, 1, alpha});
    if (s.kind > 2) dot(d, p - Vec2{1, 1}, 2, {});
    return;
  }
  // Four beats a second make a round of 4 seconds, with a quarter second of flash and, half a
  // round later, a quarter second dimmed.
  int beat = (int(sky.t * 4) + s.phase) % 16;
  d.pic(sprite("star", {s.kind, s.tint, beat == 0 ? 1 : beat == 8 ? 2 : 0}, paint_star), p - Vec2{4, 4});
}

// Nebulae.

struct Nebula {
  Vec2 pos;
  int look, seed;
  Color tint;
  double since = -1; // when its picture came: it fades in
};

// Keeps the base's saturation and value but draws its hue toward the system's. The greyer that
// color, the less it counts: saturation 0 leaves the base as it is, .2 mixes at .4, and from .4 on
// it is .8.
Color nebula_tint(int look, Color sky) {
  constexpr Color BASES[] = {"#5a2a8c", "#2a5a9c", "#2a8c6a"};
  constexpr double BESIDE[] = {-.07, 0, .1};
  Hue base(BASES[look]), own(sky);
  return mix(BASES[look], Color(Hue(own.h + BESIDE[look], base.s, base.v)), .8 * clamp(own.s * 2.5, 0, 1));
}

Canvas paint_nebula(const int *k) {
  const int look = k[0], seed = k[1], mid = NEBULA_SIDE / 2;
  Color tint = unpack(k[2]);
  const Ramp ramp{{0, 0, 0, 0}, fade(tint, .1), fade(tint, .18), fade(tint, .27), fade(lighten(tint, .2), .36),
    fade(lighten(tint, .45), .5)};
  Rng dice(uint64_t(seed * 31 + look));
  Vec2 lane = polar(dice.real(0, TAU));
  double aside = dice.real(-.3, .3);
  bool has_lane = dice.chance(.7);
  double stretch = dice.real(1, 1.7);
  Vec2 axis = polar(dice.real(0, PI)), across{-axis.y, axis.x};
  auto wave = [&](double x, double y, int s, double cell) { return 2 * cloud(x, y, seed + s, cell, 2) - 1; };

  Canvas c(paint(NEBULA_SIDE, NEBULA_SIDE, [&](int x, int y) -> Rgba {
    Vec2 q{x - mid, y - mid};
    double far = Vec2{dot(q, axis), dot(q, across) * stretch}.length() / mid * 1.05;
    if (far > 1.3) return {};
    far = max(far + .5 * wave(.6 * x, .6 * y + 700, 5, 120), 0);
    if (far >= 1) return {};
    double wx = x + 45 * wave(x, y, 5, 130), wy = y + 45 * wave(x + 300, y, 5, 130), thick = 1 - far * far;
    thick *= clamp((1 - max(abs(q.x), abs(q.y)) / mid) * 5, 0, 1); // nothing is cut off at the picture's edge
    double body = clamp(1.5 * cloud(wx, wy, 77 + look * 13 + seed, 90, 5) - .25, 0, 1), v = body * thick * 2.1 - .5;
    // Bright threads, strongest where the body is thin: full weight up to a body of a third, a
    // fifth of it at 1.
    v += ridge(cloud(wx, wy, seed + 9, 110, 5), 26) * thick * .55 * clamp(1.4 - 1.2 * body, 0, 1);
    if (has_lane) {
      // A dark lane along a wavy line. off is in halves of the picture, so the .7 taken off at its
      // middle has shrunk to nothing .16 * 192 = 31 pixels away.
      double off = dot(q, lane) / mid - aside + .7 * wave(x, y, 13, 110) + .2 * wave(x, y, 14, 25);
      v -= smoothstep(0, 1, 1 - abs(off) / .16) * .7;
    }
    return v > 0 ? pick(ramp, .93 * (1 - std::exp(-v / 1.3)), x, y) : Rgba{}; // only its heart is bright
  }));
  for (int64_t i = dice.whole(2, 5); i > 0; i--) { // young stars light it from within
    // The root spreads them evenly over the disc instead of crowding its middle, and 96 * 1.7 =
    // 163 keeps the farthest inside the half side of 192.
    Vec2 at = polar(dice.real(0, TAU), std::sqrt(dice.real()) * mid / 2) * Vec2{stretch, 1} + Vec2{mid, mid};
    bool large = dice.chance(.5);
    for (Vec2 way : {Vec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
      if (large) c.dot(at + way * 2, mix(SPACE, lighten(tint, .4), .4));
      c.dot(at + way, mix(SPACE, lighten(tint, .5), .6));
    }
    c.dot(at, mix(Color(), lighten(tint, .6), .35));
  }
  return c;
}

struct Wisp {
  size_t nebula;
  double r, a, speed, squash, phase, life;
  int scale;
  Color tint;
  bool flares;
};

void draw_wisp(Draw &d, const Sky &sky, const Wisp &w, const Nebula &n) {
  Vec2 at = sky.at(n.pos + polar(w.a + sky.t * w.speed, w.r) * Vec2{1, w.squash}, NEBULA);
  // k runs through a life from 0 to 1. alpha moves in steps of .02 up to .16 and is 0 at both
  // ends, which hides the jump back: k = .1 gives floor(2.47) * .02 = .04.
  double k = mod(sky.t / w.life + w.phase / TAU, 1), alpha = std::floor(std::sin(k * PI) * .16 / .02) * .02;
  Texture puff = PFX::tex("puff");
  Vec2 size = puff.size() * w.scale;
  // Copies one tile back show the rest of a puff that hangs over the seam of the repeating sky.
  for (double x : {0., SKY_TILE.x})
    for (double y : {0., SKY_TILE.y})
      if (Rect box{round(at) - floor(size / 2) - Vec2{x, y}, size}; box.meets({{}, VIEW}))
        d.pic(puff, box, fade(w.tint, alpha));
  if (w.flares && abs(k - .5) < .15)
    d.pic(PFX::tex("star"), round(at) - Vec2{2, 2},
      fade(mix(Color(), w.tint, .3), std::ceil((1 - abs(k - .5) / .15) * 4) / 4));
}

// Soot: dark clouds between the far stars and the others.

struct Veil {
  Vec2 pos;
  int look, seed;
  bool flip;
};

Canvas paint_veil(const int *k) {
  const int seed = k[1], look = k[0];
  const Ramp soot{
    {0, 0, 0, 0}, fade(darken(SPACE, .25), .28), fade(darken(SPACE, .35), .48), fade(darken(SPACE, .45), .66)};
  double lean = Rng(uint64_t(seed + look)).real(-.5, .5);
  Vec2 half{VEIL_W / 2., VEIL_H / 2.};
  auto wave = [&](double x, double y) { return 2 * cloud(x, y, seed + 17, 110, 2) - 1; };
  Canvas c(paint(VEIL_W, VEIL_H, [&](int x, int y) -> Rgba {
    Vec2 w = (Vec2{x + 90 * wave(x, y), y + 45 * wave(x + 500, y)} - half) / half;
    w.y -= w.x * lean;
    // Soot needs n * (1 - dot(w, w)) above .62 / 2.4 = .26, so it keeps inside the bent ellipse
    // where dot(w, w) is under 1.
    double n = clamp(1.6 * cloud(x, y, 311 + look * 29 + seed, 90) - .3, 0, 1), v = n * (1 - dot(w, w)) * 2.4 - .62;
    return v > 0 ? pick(soot, min(v, .999), x, y) : Rgba{};
  }));
  const Image was = c.image;
  Rgba rim = to8(fade(mix(SPACE, unpack(k[2]), .3), .4));
  // Lit are some of the pixels thicker than the thinnest soot with nothing 4 above them; starting
  // at 4 keeps y - 4 in the picture.
  for (int y = 4; y < VEIL_H; y++) // its upper edge catches a little light
    for (int x = 0; x < VEIL_W; x++)
      if (was.get(x, y).a > soot[1].a && !was.get(x, y - 4).a && PIX::dither(x, y) < .5) c.set_px(x, y, rim);
  return k[3] ? Canvas(c.image.flip()) : c;
}

struct Mote {
  Vec2 pos;
  double depth;
  int shade;
};

void draw_mote(Draw &d, const Sky &sky, const Mote &m) {
  const Color SHADES[] = {{.62, .66, .78, .45}, {.78, .8, .9, .6}, fade(mix(sky.tint, Color(), .5), .5)};
  // The way it goes in 18 ms, cut to 16 pixels below, which is also the margin of the view test.
  // At 600 px/s and depth .8 it is 8.6 pixels: 9 dots, fading from full to .29.
  Vec2 p = sky.at(m.pos, m.depth, DUST_TILE), smear = sky.speed * (-.018 * m.depth);
  if (p.x > VIEW.x + 16 || p.y > VIEW.y + 16) return;
  Color c = SHADES[m.shade];
  if (smear.length() < 1.5) return void(dot(d, round(p), 1, c));
  smear = toward({}, smear, 16);
  int steps = int(std::ceil(smear.length()));
  for (int i = 0; i < steps; i++) dot(d, round(p + smear * i / steps), 1, fade(c, c.a * (1 - .8 * i / steps)));
}

struct Starfield : Node {
  Sky sky;
  std::string kind; // the system's "sky"
  std::vector<Layer> layers;
  std::vector<Nebula> nebulae;
  std::vector<Wisp> wisps;
  std::vector<Veil> veils;
  std::vector<Mote> dust;
  std::optional<Material> deep;
  Node *back = nullptr;
  // The view's middle in the last frame that had a camera. It is empty at first, so the first
  // frame yields no speed.
  std::optional<Vec2> was;

  void enter() override {
    plane = Plane::SKY;
    sky.id = GameState::current_system;
    kind = sector()->system("sky", "");
    sky.tint = GameState::system_info()("color", Color("#7fe0c8"));
    // The draws for stars and nebulae come before those whose number hangs on PFX::density(), so
    // they look the same at any density. A draw put in between shifts whatever follows it.
    Rng dice = sky.dice("sky");
    auto place = [&] { return Vec2{dice.real(0, SKY_TILE.x), dice.real(0, SKY_TILE.y)}; };
    layers.assign(std::begin(LAYERS), std::end(LAYERS));
    for (Layer &l : layers)
      for (int i = 0; i < l.count; i++) {
        Vec2 at = place();
        int star = dice.pick(l.kinds) - '0', tint = dice.pick(TINTS);
        l.stars.push_back({at, star, tint, int(dice.u32() % 16)});
      }
    int first = int(dice.u32() % 3);
    for (int64_t i = dice.whole(4, 7); i > 0; i--) {
      // The looks take turns from a random first, so four nebulae or more show all three: first =
      // 1 with four of them gives 2, 1, 0, 2.
      int look = int(first + i) % 3;
      Vec2 at = place();
      nebulae.push_back({at, look, int(dice.u32() % 100000), nebula_tint(look, sky.tint)});
    }
    for (size_t n = 0; n < nebulae.size(); n++)
      for (int i = int(std::lround(7 * PFX::density())); i > 0; i--)
        wisps.push_back({.nebula = n,
          .r = dice.real(30, 150),
          .a = dice.real(0, TAU),
          .speed = dice.real(.02, .06) * (dice.chance(.5) ? 1 : -1),
          .squash = dice.real(.4, .8),
          .phase = dice.real(0, TAU),
          .life = dice.real(9, 18),
          .scale = int(dice.whole(2, 4)),
          .tint = mix(lighten(nebulae[n].tint, .35), sky.tint, .3),
          .flares = dice.chance(.3)});
    for (int i = int(std::lround(110 * PFX::density())); i > 0; i--) {
      Vec2 at{dice.real(0, DUST_TILE.x), dice.real(0, DUST_TILE.y)};
      double depth = dice.real(.55, .95);
      dust.push_back({at, depth, int(dice.u32() % 3)});
    }
    // Dice of their own, or the density would move the veils through the number of draws before
    // them.
    dice = sky.dice("veils");
    for (int i = 0; i < 4; i++) {
      Vec2 at = place();
      int look = int(dice.u32() % 3);
      bool flip = dice.chance(.5);
      veils.push_back({at, look, int(dice.u32() % 100000), flip});
    }

    deep = deep_sky(sky.tint, sky.id);
    if (deep && kind == "fire") deep->set("tint_b", .55, .08, .06);
    back = &fx(*this, {}, {}, [this](Pen &p, double) {
      deep ? p.d->shaded({{}, VIEW}, *deep) : p.d->rect({{}, VIEW}, SPACE);
    });
    back->behind = true;
    back->coarse = 2; // it is the same in each 2 x 2 pixels
  }

  void frame(double dt) override {
    sky.t += dt;
    sky.warp = sector() ? sector()->warp : 0;
    sky.cam = camera() ? camera()->centre() : Vec2{};
    if (was && dt > 0) {
      Vec2 v = (sky.cam - *was) / dt;
      // A jump counts as rest, so it doesn't smear the dust. The speed eases in: by a sixth of the
      // difference per frame at 60 frames a second, and at once when dt is .1 or more.
      sky.speed = mix(sky.speed, v.length() < A_JUMP ? v : Vec2{}, clamp(10 * dt, 0, 1));
    }
    if (camera()) was = sky.cam;
    if (deep) deep->set("cam", sky.cam * .01).set("warp", sky.warp);
  }

  void draw(Draw &d) override {
    draw_far(d, sky, kind);
    for (Nebula &n : nebulae) {
      Texture t = Slot{}.show("nebula", {n.look, n.seed, pack(n.tint)}, paint_nebula);
      if (!t) continue;
      // Set when the picture first comes, which can be long after enter(), so that the whole fade
      // of .8 seconds is seen.
      if (n.since < 0) n.since = sky.t;
      Vec2 at = round(sky.at(n.pos, NEBULA));
      tiled(d, t, at - t.size() / 2, fade({}, clamp((sky.t - n.since) / .8, 0, 1)));
      if (kind == "squall") draw_lightning(d, sky, n.pos, at, t);
    }
    for (const Wisp &w : wisps) draw_wisp(d, sky, w, nebulae[w.nebula]);
    for (const Layer &l : layers) {
      for (const Star &s : l.stars) draw_star(d, sky, l, s);
      // Compared by address, which works because l refers into layers; with a copy the veils would
      // never be drawn.
      if (&l == &layers[0]) draw_veils(d);
    }
    for (const Mote &m : dust) draw_mote(d, sky, m);
  }

  void draw_veils(Draw &d) {
    for (const Veil &v : veils)
      if (Texture t = Slot{}.show("veil", {v.look, v.seed, pack(sky.tint), v.flip}, paint_veil)) {
        Vec2 at = round(sky.at(v.pos, VEIL)) - floor(t.size() / 2);
        tiled(d, t, at);
      }
  }
};
Image nebulae() {
  return contact::drawing(
    {3 * NEBULA_SIDE, 720}, 1,
    [](Draw &d) {
      for (int i = 0; i < 6; i++)
        d.pic(sprite("nebula", {i % 3, 11 + 7 * i, pack(nebula_tint(i % 3, i < 3 ? Color("#d0d4dc") : "#ffd8a0"))},
                paint_nebula),
          Vec2{i % 3 * NEBULA_SIDE, i / 3 * 336});
    },
    SPACE);
}
const Rows<Contact> sheets{{"nebulae", nebulae}};
const Rows<SpaceBuild> here{{"sky", SpaceStage::SKY, [](Sector &s) { s.add<Starfield>(); }}};
} // namespace

// Copies go one tile left and up but not right or down, so at has to be wrapped to suit. With a
// tile 1600 wide, 1500 gets a second copy at -100, which shows what the seam cut off.
void tiled(Draw &d, const Texture &t, Vec2 at, Color tint, Vec2 tile) {
  for (double x : {at.x, at.x - tile.x})
    for (double y : {at.y, at.y - tile.y})
      if (Rect{Vec2{x, y}, t.size()}.meets({{}, VIEW})) d.pic(t, Vec2{x, y}, tint);
}
// The result is one color longer, with a clear one in front. alpha .1 and step .08 give the others
// .1, .18, .26 and so on.
Ramp gas(const Ramp &colors, double alpha, double step) {
  Ramp out;
  out.colors.push_back({});
  for (size_t i = 0; i < colors.size(); i++)
    out.colors.push_back(to8(fade(Color(colors[i]), alpha + step * double(i))));
  return out;
}
// Each octave has half the weight and half the cell of the one before. Dividing by the weights,
// 1.75 for three, keeps the range of snoise. octaves has to be at least 1, or this is 0 / 0.
// Octave i uses seed + i, so seeds closer together than the octaves share noise.
double cloud(double x, double y, int seed, double cell, int octaves) {
  double sum = 0, all = 0, weight = 1;
  for (int i = 0; i < octaves; i++, weight /= 2, cell /= 2)
    sum += weight * PIX::snoise(x, y, seed + i, cell), all += weight;
  return sum / all;
}
// 1 at .5, falling to 0 at 0 and 1, between which v has to lie. The sharper, the thinner the
// crest: 26 turns .52 into .96^26 = .35.
double ridge(double v, double sharp) { return std::pow(1 - abs(2 * v - 1), sharp); }
void sink(Image &image, double by, double alpha, bool lamps) {
  for (Rgba &p : image.px) {
    // Clear pixels are left as they are; with lamps so are those with a red of 128 or more, which
    // keeps lights lit.
    if (!p.a || (lamps && p.r >= 128)) continue;
    Color c = mix(Color(p), SPACE, by);
    p = to8(fade(c, p.a / 255. * alpha));
  }
}
const Rows<DataKey> keys{
  {"systems.sky", "$sky!: far away, and round its suns"},
};
const Rows<WordList> words{{"sky", [] {
                              auto all = keys_of<FarSky>();
                              // A system's "sky" may name a far sky or something added to suns, so
                              // both lists count. A key may come twice, as "pulsar" does.
                              for (const StarLayer &l : rows<StarLayer>()) all.emplace_back(l.key);
                              return all;
                            }}};
