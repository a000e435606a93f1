/*
 * Draws the moving background of the title screen, and the name with its runes that goes over it.
 * Nearly everything is a function of the clock t and an index, worked out anew in each drawing;
 * what is kept are the star places rolled in enter() and the particle emitters added there. Costly
 * pictures are painted under a cache key and then just placed and faded. The picture has half the
 * screen's width and height and is doubled by scale, and its layers go from the sky forward to the
 * seam.
 */
#include "game/title/title_art.hpp"
#include "game/fx/contact.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pixel_font.hpp"
#include "game/fx/planet_disc.hpp"
#include "game/fx/runes.hpp"

namespace {
constexpr Color ICE = "#9fe8ff", FIRE = "#ffab4a", GLEAM = "#fff4d6", GOLD = "#e8c46a", NIGHT = "#03040a";
constexpr int W = int(VIEW.x) / 2, H = int(VIEW.y) / 2, CX = W / 2, RING_R = 146, SHINES = 24, STARS = 160;
constexpr double METEOR_EVERY = 7.3, METEOR_TIME = .7;
const Vec2 RING_AT{CX, std::floor(.36 * H)};

Image paint_sky() {
  const Ramp cold{NIGHT, "#06101e", "#0b1c30", "#12304a", "#1c4462"},
    warm{NIGHT, "#1a0a08", "#2e1208", "#4a1c0a", "#6a2a0e"};
  return paint(W, H, [&](int x, int y) {
    double u = double(x) / W, v = double(y) / H;
    // Ice reaches from the left to u = .476 and fire from u = .524 to the right, so a strip of
    // plain night stays between them, where the seam runs.
    double ice = max(0, 1 - 2.1 * u) * (1 - .45 * v), fire = max(0, 2.1 * u - 1.1) * (.55 + .5 * v);
    double cloud = .65 * PIX::snoise(x, 2 * y, 5, 48) + .35 * PIX::snoise(x, 2 * y, 6, 17),
           lift = .75 + 1.25 * max(0, cloud - .47);
    return ice > fire ? pick(cold, clamp(ice * lift, 0, .99), x, y) : pick(warm, clamp(fire * lift, 0, .99), x, y);
  });
}
Image paint_ring() { // two dotted circles
  constexpr int R = RING_R + 12;
  Canvas c(2 * R + 1, 2 * R + 1, {R, R});
  for (int r : {RING_R + 11, RING_R - 11})
    for (int i = 0, n = int(TAU * r); i < n; i++)
      if (i % 3) c.dot(polar(TAU * i / n, r), fade(GOLD, .12));
  return c;
}
Texture rune(const char *id, int height, Color c, int thick = 1) {
  // The key names every argument that changes the picture; a further one must go in too, or the
  // cache would hand back the wrong picture.
  return PIX::cached(format("title|rune|%s|%d|%s|%d", {id, height, hex(c), thick}),
    [=] { return Runes::rune_image(id, height, c, thick); });
}

Canvas paint_letters(const int *shine) {
  return Canvas(PixelFont::big_text(
    "SKARNVELDUR", 2,
    [shine = *shine, ramps = std::map<int, Ramp>()](int x, int y, int w, int h, int edge) mutable -> Color {
      // A slanted band that moves right as shine grows: on the top row it begins at u = shine / 24
      // and is 1.2 / 14, about .09 of the word, wide. The v term moves it left further down.
      double u = double(x) / w, v = double(y) / h, band = 14 * (u - double(shine) / SHINES) + 1.5 * v;
      auto [ramp, fresh] = ramps.try_emplace(x);
      if (fresh) ramp->second = material_ramp(u < .5 ? mix(ICE, GLEAM, 2 * u) : mix(GLEAM, FIRE, 2 * u - 1));
      if (shine >= 0 && band > 0 && band < 1.2) return band < .6 ? Color() : ramp->second[5];
      double shade = .95 - .6 * v + (edge > 0 ? .35 : edge < 0 ? -.4 : 0);
      // The + 1 and the clamp leave out colour 0: half way down and off the edges, shade is .65,
      // so 2.6 is cut to 2 and gives 3, or 4 with enough dither.
      return ramp->second[size_t(clamp(int(4 * shade + .9 * PIX::dither(x, y)) + 1, 1, 5))];
    },
    INK, 5, "#2a1a44", true));
}
} // namespace

void TitleArt::enter() {
  scale = {2, 2};
  for (int i = 0; i < STARS; i++) stars.push_back({fx_rnd.real(), fx_rnd.real()});
  Node &over = add<Node>([](Node &n) { n.scale = {.5, .5}; }); // particles are measured in the screen's pixels
  PFX::emitter(over, RING_AT * 2,
    {.tex = "px1",
      .amount = 70,
      .lifetime = 4,
      .preprocess = 4,
      .radius = 2. * RING_R,
      .ring = true,
      .spread = 25,
      .speed = {8, 22},
      .tangent = {-6, 6},
      .scale = 2,
      .colors = {fade(GOLD, 0), fade(GOLD, .8), GLEAM, fade(GOLD, .7), fade(GOLD, .3)},
      .add = true});
  PFX::emitter(over, {-20, .35 * VIEW.y},
    {.tex = "flake",
      .amount = 30,
      .lifetime = 9,
      .preprocess = 9,
      .rect = {40, .35 * VIEW.y},
      .dir = {1, .25},
      .spread = 15,
      .speed = {30, 60},
      .tangent = {-5, 5},
      .scale = 2,
      .colors = {fade(ICE, 0), fade(lighten(ICE, .4), .7), fade(ICE, .6), fade(ICE, .3), fade(ICE, 0)}});
  PFX::emitter(over, {.94 * VIEW.x, VIEW.y + 10},
    {.tex = "ember",
      .amount = 36,
      .lifetime = 7,
      .preprocess = 7,
      .rect = {.12 * VIEW.x, 20},
      .dir = {-.8, -1},
      .spread = 20,
      .speed = {30, 70},
      .tangent = {-8, 8},
      .scale = 2,
      .colors = {"#fff0a0", "#ffc040", FIRE, "#d8501c", {"#7a2008", .5}, {"#3a1008", 0}}});
  PFX::emitter(over, VIEW / Vec2{2, 2},
    {.tex = "spark",
      .amount = 14,
      .lifetime = .5,
      .rect = {4, VIEW.y / 2},
      .spread = 180,
      .speed = {20, 60},
      .scale = 2,
      .align = true,
      .colors = {"#ffffff", GLEAM, fade(GLEAM, .4)},
      .add = true});
}

void TitleArt::draw(Draw &d) {
  sky(d);
  worlds(d);
  ring(d, RING_AT);
  drifts(d);
  seam(d);
}

void TitleArt::sky(Draw &d) {
  d.pic(PIX::cached("title|sky", paint_sky), Vec2{});
  for (int i = 0; i < int(stars.size()); i++) {
    // Stars go left at 2, 4.5 or 7 pixels a second, the faster ones brighter, and mod brings them
    // in again at the right.
    double x = std::floor(mod(stars[size_t(i)].x * W - t * (2 + 2.5 * (i % 3)), double(W)));
    bool bright = std::sin(1.7 * t + 2.3 * i) > .6;
    d.rect({x, std::floor(stars[size_t(i)].y * H), 1, 1}, {1, 1, 1, .2 + .15 * (i % 3) + (bright ? .3 : 0)});
  }
  // Now and then a star falls.
  int n = int(t / METEOR_EVERY);
  // Falling star n sets out at n * 7.3 and lasts .7; t = 7.5 gives n = 1 and s = .29. Its path
  // comes from noise on n, so it stays the same from frame to frame and is drawn afresh for the
  // next star.
  double s = (t - n * METEOR_EVERY) / METEOR_TIME;
  if (s >= 1) return;
  auto chance = [n](int k) { return PIX::noise(n, k, 91); };
  Vec2 way = unit({chance(3) < .5 ? 1 : -1, .45});
  Vec2 head = floor(Vec2{W * (.15 + .6 * chance(1)), H * (.05 + .25 * chance(2))} + way * (.3 * W * s));
  double f = s < .7 ? 1 : .5;
  for (int j = 0; j < 18; j++)
    d.rect({floor(head - way * j), {1, 1}}, fade(GLEAM, (1 - j / 18.) * f * (j < 6 ? .9 : .45)));
  d.rect({head - Vec2{1, 0}, {3, 1}}, {1, 1, 1, .5 * f}).rect({head - Vec2{0, 1}, {1, 3}}, {1, 1, 1, .5 * f});
}

void TitleArt::worlds(Draw &d) {
  constexpr double THROB[] = {.55, .7, .85, 1, .85, .7};
  Vec2 ice = floor(Vec2{.04 * W, -.08 * H}) - Vec2{112, 112}, fire = floor(Vec2{.97 * W, 1.12 * H}) - Vec2{126, 126};
  d.pic(PIX::cached("world|ice|112", [] { return ice_world(112); }), ice);
  d.pic(PIX::cached("world|fire|126", [] { return fire_world(126); }), fire);
  // The cracks lie over the unchanged world, so the throbbing needs no new picture, just another
  // alpha: six values, five a second. The index needs a t that isn't negative.
  d.pic(PIX::cached("world|fire_cracks|126", [] { return fire_cracks(126); }), fire, {1, 1, 1, THROB[int(5 * t) % 6]});
}

void TitleArt::ring(Draw &d, Vec2 centre) {
  // RING_R + 12 is the middle of the picture in paint_ring() and must change together with it.
  d.pic(PIX::cached("title|ring", paint_ring), centre - Vec2{RING_R + 12, RING_R + 12});
  for (int i = 0; i < 24; i++) {
    Texture r = rune(Runes::FUTHARK[i], 15, GOLD);
    double a = .12 + .12 * max(0, std::sin(.9 * t - .5 * i));
    d.pic(r, round(centre + polar(TAU * i / 24 + .04 * t, RING_R) - r.size() / Vec2{2, 2}), {1, 1, 1, stepped(a, 16)});
  }
}

void TitleArt::drifts(Draw &d) { // frost and embers, toward the seam
  for (int i = 0; i < 60; i++) {
    // p is the share of the way from the screen's edge to 5 pixels before the middle. It jumps
    // from 1 back to 0, but sin(PI * p) is lowest at both ends, so the speck is dim when it leaps.
    double p = mod(.618 * i + t * (.05 + .012 * (i % 5)), 1.),
           y = H * mod(.377 * i, 1.) + 9 * std::sin(.8 * t + i) - 15 * p;
    d.rect({std::floor(p * (CX - 5)), std::floor(y), 1 + i % 2, 1},
      fade(lighten(ICE, .4), std::sin(PI * p) >= .5 ? .8 : .3));
    p = mod(.437 * i + t * (.06 + .015 * (i % 4)), 1.),
    y = H * mod(.291 * i + .1, 1.) - 45 * p + 5 * std::sin(1.3 * t + i);
    double mid = std::sin(PI * p);
    Color c = mid > .5 ? lighten(FIRE, .2 * (i % 3)) : Color("#d8501c");
    d.rect({std::floor(W - p * (CX - 5)), std::floor(y), 1, 1 + i % 2}, fade(c, mid < .3 ? .4 : .9));
  }
}

void TitleArt::seam(Draw &d) {
  int pulse = int(4 * t) % 4;
  for (int y = 0; y < H; y++) {
    double x = CX + std::round(3 * std::sin(.04 * y + 1.5 * t) + 1.5 * std::sin(.14 * y - 2.3 * t));
    d.rect({x - 6, y, 13, 1}, fade(GLEAM, .04 + .01 * pulse))
      .rect({x - 2, y, 5, 1}, fade(GLEAM, .12))
      .rect({x, y, 1, 1}, fade(GLEAM, .85));
  }
  for (int k = 0; k < 7; k++) {
    // floor(at) moves the sparkle to another height just when mod(at, 1) wraps; swell is 0 there,
    // so it leaps as a single faint pixel.
    double at = .7 * t + .37 * k, swell = std::sin(PI * mod(at, 1.)), r = std::round(5 * swell);
    double y = std::floor(H * mod(.53 * k + .29 * std::floor(at), 1.));
    Color c = fade(GLEAM, swell > .5 ? .8 : .4);
    d.rect({CX - r, y, 2 * r + 1, 1}, c).rect({CX, y - r, 1, 2 * r + 1}, c);
  }
}

Texture title_letters(double gleam) {
  // A gleam of 1 or more gives -1, the word without a band. draw_title_name() runs it up to 1.6 at
  // .35 a second, so the sweep takes about 2.9 seconds and the pause 1.7.
  return sprite("title_letters", {gleam < 1 ? int(SHINES * gleam) : -1}, paint_letters);
}
void draw_title_name(Draw &d, double width, double t) {
  double in = stepped(t / 1.4, 8);
  Texture name = title_letters(mod(.35 * t, 1.6));
  d.pic(name, {std::floor((width - name.size().x) / 2), 6 + std::round(6 * (1 - in))}, {1, 1, 1, in});
  std::vector<Texture> runes;
  double wide = -6;
  for (const char *id : Runes::SKARNVELDUR)
    runes.push_back(rune(id, 13, lighten(GOLD, .3))), wide += runes.back().size().x + 6;
  double x = std::floor((width - wide) / 2);
  for (int i = 0; i < int(runes.size()); i++) {
    // Rune i comes in from .8 + .12 * i on, within .3, and then pulses between .55 and 1 of its
    // strength.
    double a = clamp((t - .8 - .12 * i) / .3, 0, 1) * (.55 + .45 * max(0, std::sin(1.6 * t - .6 * i)));
    Color tint{1, 1, 1, stepped(a, 8)};
    d.pic(rune(Runes::SKARNVELDUR[i], 13, fade(GOLD, .3), 3), {x - 1, 52}, tint).pic(runes[size_t(i)], {x, 53}, tint);
    x += runes[size_t(i)].size().x + 6;
  }
}

static const Rows<Contact> sheet{{"title", [] {
                                    std::vector<Image> all;
                                    for (double t : {3., 8.5}) {
                                      auto art = make<TitleArt>([=](TitleArt &a) { a.t = t; });
                                      // enter() isn't called, so the stars are rolled here and no
                                      // emitters are added. Neither time shows a gleam or a
                                      // falling star: at 8.5 the gleam is 1.375 and s is 1.71,
                                      // both past 1.
                                      for (int i = 0; i < STARS; i++)
                                        art->stars.push_back({fx_rnd.real(), fx_rnd.real()});
                                      all.push_back(contact::drawing(VIEW / Vec2{2, 2}, 1, [&](Draw &d) {
                                        art->draw(d);
                                        d.place({95, 40});
                                        draw_title_name(d, 450, t);
                                      }));
                                    }
                                    return contact::column(all);
                                  }}};
