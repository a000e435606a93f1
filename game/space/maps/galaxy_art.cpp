/*
 * Draws the galaxy's map from the stars and lanes that GalaxyMap holds, and changes neither. The
 * paint functions make pictures pixel by pixel and see only the ints listed at the sprite() call,
 * as k, so whatever alters a picture, be it a packed colour, a radius or a beat, must be in that
 * list. draw_chart works from back to front: band, scattered stars, halos, lanes, their tags,
 * running lights, stars, words. What moves there follows the chart's t, while add_far_away puts
 * drifting particles behind it.
 */
#include "game/fx/particles.hpp"
#include "game/services/galaxy.hpp"
#include "game/space/maps/galaxy.hpp"
#include "game/space/maps/glyphs.hpp"
#include "game/ui/theme.hpp"

using map::dot, map::picture, map::words, map::PX;

namespace {
constexpr Color OPEN = GOOD, SHUT = BAD, PICKED = "#ffe08a", HERE, PURPLE = "#5a4a9a";
constexpr Color DIAMOND = "#ff5a4a", BEATEN = "#ffc860";
constexpr int STAR = 6, FAR_STAR = 4; // their radius; of one where nobody has been

// The band of the galaxy, with a lane of dust in it. It fills the view at twice its size.
Canvas paint_band(const int *k) {
  int w = k[0], h = k[1];
  Vec2 middle{.5 * w, .55 * h}, along = polar(-.32), across{along.y, -along.x};
  return Canvas(paint(w, h, [&](int x, int y) -> Color {
    Vec2 v = Vec2{x, y} - middle;
    // s runs along the band and off across it. d counts off in half widths of the band, 14% of the
    // height, so 1 - d * d below reaches 0 at the edges.
    double s = dot(v, along), off = dot(v, across), d = off / (.14 * h);
    double lumps =
      .65 + .35 * std::sin(.045 * s) * std::sin(.017 * s + 1.3) + .25 * (PIX::snoise(x / 9., y / 9., 3) - .5);
    // The grain turns a fraction into a mix of two whole steps: a dense of .5 gives 1.5, so a
    // grain of .2 ends at step 1 and one of .8 at step 2.
    double dense = (1 - d * d) * lumps, grain = PIX::dither(x, y);
    if (dense <= 0) return fade({}, 0);
    int step = int(3 * dense + .999 * grain);

    double wide = .011 * h + 5 * PIX::snoise(x / 7., y / 7., 7);
    double bends = 4 * std::sin(.03 * s) + 7 * std::sin(.011 * s + 1) + 10 * (PIX::snoise(x / 16., y / 16., 5) - .5);
    // 0 in the middle of the dust lane and 1 at its edge, which the grain frays below. The dust is
    // black, thinner outwards, and lies only where the band has a step to darken.
    double from_lane = abs(off + bends) / wide;
    double dust =
      smoothstep(-.4, .15, std::sin(.021 * s) * std::sin(.047 * s + 2) + .6 * (PIX::snoise(x / 11., y / 11., 9) - .5));
    if (step >= 1 && from_lane < 1 - .6 * grain && dust > .9 * PIX::dither(x + 3, y) + .05)
      return {0, 0, 0, mix(.13, .04, from_lane) * dust};
    // The threshold follows dense, so stars thin out with the band. The closer a value comes to
    // it, the brighter its star, from .12 to .42; max() guards the division where the threshold is
    // nearly 0.
    double star = PIX::noise(x, y, 11), stars = .035 * dense;
    if (star < stars) return fade({}, .12 + .3 * star / max(stars, .001));
    return fade("#9a9ad8", .035 * step);
  }));
}

Canvas paint_halo(const int *k) {
  constexpr int R = 34;
  Color c = mix(unpack(k[0]), PURPLE, .35);
  return Canvas(paint(2 * R + 1, 2 * R + 1, [&](int x, int y) -> Color {
    // Whole-number division: a block of 6 by 6 pixels shares one noise value, so the edge breaks
    // up in chunks. k[1] shifts the noise and its seed, which gives halos of one colour different
    // shapes.
    double ragged = .75 + .5 * PIX::noise(x / 6 + 13 * k[1], y / 6, 5 + k[1]);
    double near = max(1 - Vec2{x - R, y - R}.length() / (R * ragged), 0);
    return fade(c, .06 * int(3 * near * near + .999 * PIX::dither(x, y)));
  }));
}

Canvas paint_star(const int *k) {
  Color c = unpack(k[0]);
  // The glow ends 6 pixels beyond the disc. With the middle at glow + 1 there is a free pixel on
  // each side: a radius of 6 makes a picture 27 wide.
  int r = k[1], glow = r + 6;
  Ramp all = material_ramp(c), lit{std::vector(all.colors.begin() + 2, all.colors.end())};
  return Canvas(paint(2 * glow + 3, 2 * glow + 3, [&](int x, int y) -> Rgba {
    Vec2 v{x - glow - 1, y - glow - 1}, n = v / r;
    double far = v.length();
    // Lit from the upper left: the shade is .95 at that rim, .85 in the middle and -.25 at the
    // lower right rim.
    if (far <= r + .3) return pick(lit, .85 - .6 * dot(n, {.6, .8}) - .5 * dot(n, n), x, y);
    // The glow keeps one alpha and thins out by having fewer pixels, from .6 of them at the disc
    // to none at its end.
    bool glows = far < glow && .6 * (1 - (far - r) / (glow - r)) > PIX::dither(x, y);
    return glows ? to8(fade(c, .22)) : Rgba{};
  }));
}

// An arena. Its core beats.
Canvas paint_diamond(const int *k) {
  Ramp ramp = material_ramp(unpack(k[0]));
  return Canvas(paint(17, 17,
                  [&](int x, int y) -> Rgba {
                    // Steps across plus steps down make a diamond, not a disc. It stops at 7 of
                    // the 8 pixels from the middle to the border, which leaves room for the
                    // outline.
                    int far = abs(x - 8) + abs(y - 8);
                    if (far > 7) return {};
                    if (far <= 2 + k[1]) return to8(Color("#fff4e0"));
                    return ramp[x < 8 && y <= 8 ? 4 : x >= 8 && y >= 8 ? 2 : 3];
                  }))
    .outline(INK);
}

Canvas paint_ring(const int *k) {
  int r = k[0];
  return Canvas(paint(2 * r + 3, 2 * r + 3, [&](int x, int y) {
    // The bool serves as alpha, 1 on the line and 0 off it.
    return fade(unpack(k[1]), abs(Vec2{x - r - 1, y - r - 1}.length() - r) < .55);
  }));
}

void draw_lane(Draw &d, const GalaxyMap::Lane &l) {
  Color c = fade(l.open ? OPEN : SHUT, l.from_here ? .85 : .3);
  Vec2 way = l.b->at - l.a->at;
  // One dot for each art pixel of the way, and at least one, as two stars on the same spot would
  // otherwise divide by 0. Shut lanes show five dots, then skip five.
  int dots = max(int(way.length() / PX), 1);
  double wide = l.open && l.from_here ? 2 : 1;
  for (int i = 0; i <= dots; i++)
    if (l.open || i / 5 % 2 == 0) dot(d, l.a->at + way * i / dots, c, {wide, wide});
}

// Three lights run out along what can be flown from here.
void draw_pips(Draw &d, const GalaxyMap::Lane &l, double t) {
  // Needs a lane with one end here, as draw_chart makes sure; the lights then run outwards
  // whichever end that is.
  Vec2 from = l.a->here ? l.a->at : l.b->at, to = l.a->here ? l.b->at : l.a->at;
  for (int i = 0; i < 3; i++) {
    // Dividing by the length gives the same speed on each lane, 60 pixels per unit of t: over 120
    // pixels a light takes 2. The sine is 0 at both ends, so its leap back to the start doesn't
    // show.
    double k = mod(60 * t / max(distance(from, to), 1) + i / 3., 1.), bright = std::sin(PI * k);
    Vec2 at = mix(from, to, k);
    dot(d, at - Vec2{PX, PX}, {.5, 1, .7, .25 * bright}, {3, 3});
    dot(d, at, {.85, 1, .9, .9 * bright});
  }
}

void draw_worlds(Draw &d, const GalaxyMap::Star &s, double t) {
  int w = 0;
  for (auto &[_, place] : GameState::system(s.id)["locations"].items()) {
    if (place("kind", "") != "planet" || !GameState::place_shown(place)) continue;
    // w counts only the planets shown. Outer ones are slower, .6 and then .4, and start 2.4
    // radians apart; the hash gives each star's planets their own start. w must go up after this
    // line, in the radius below.
    double a = t * .6 / (1 + .5 * w) + 2.4 * w + hash(s.id) % 628 / 100.;
    Vec2 at = s.at + polar(a) * Vec2{1, .45} * (20 + 5 * w++);
    dot(d, at - Vec2{PX, PX}, fade(INK, .7), {4, 4});
    dot(d, at - Vec2{1, 1}, lighten(place("color", Color("#a0a0a8")), .2), {3, 3});
  }
}

void draw_twinkle(Draw &d, const GalaxyMap::Star &s, Color c, double t) {
  constexpr int REACH[] = {2, 3, 4, 5, 5, 4, 3, 2};
  // The hash shifts the start within the eight steps, so that neighbouring stars don't twinkle in
  // step.
  int reach = REACH[(int(4 * t) + hash(s.id) % 8) % 8];
  for (int i = 0; i < reach; i++)
    for (Vec2 way : {Vec2{-1, 0}, {1, 0}, {0, -1}, {0, 1}})
      dot(d, s.at + way * PX * (STAR + 1 + i), fade(mix(c, {}, .6), .75 * (1 - double(i) / reach)));
}

void draw_star(Draw &d, const GalaxyMap::Star &s, double t) {
  Color c = s.info("color", Color());
  int beat = map::beat(t), r = s.visited ? STAR : FAR_STAR;
  // Arenas end here: they get no second sun, worlds or twinkle, and aren't dimmed when masked.
  if (s.arena) return picture(d, sprite("map_diamond", {pack(s.beaten ? BEATEN : DIAMOND), beat}, paint_diamond), s.at);
  Color tint = fade({}, s.masked ? .45 + .3 * beat : 1);
  auto sun = [&](Color c, int r, Vec2 by) {
    picture(d, sprite("map_star", {pack(c), r}, paint_star), s.at + by, tint);
  };
  if (s.info.has("binary")) {
    sun(c, r, {-6, -4});
    sun(s.info("binary", Color()), max(r - 2, 2), {10, 6});
  } else
    sun(c, r, {});
  if (!s.visited) return;
  if (const SkyMark *mark = row<SkyMark>(GameState::system(s.id)("sky", ""))) mark->draw(d, s.at, c, t);
  draw_worlds(d, s, t);
  draw_twinkle(d, s, c, t);
}

void draw_words(Draw &d, const GalaxyMap::Star &s) {
  // Each line said moves the next one down by 11, so a line left out leaves no gap.
  double below = 38;
  auto say = [&](const char *text, Color c) {
    words(d, text, s.at + Vec2{0, below}, 10, c);
    below += 11;
  };
  if (s.beaten)
    say(GameState::system(s.id)["arena"]("once", false) ? "BEATEN" : "BEATEN - REMATCH", "#ffd870");
  else if (s.arena)
    say("BOSS ARENA", SHUT);
  if (s.here) say("YOU ARE HERE", fade({}, .7));
  if (s.lead && !s.here) say("LEAD", GOLD);
  words(d, s.label, s.label_at, FONT_SIZE, {.92, .95, 1});
}
} // namespace

void GalaxyMap::add_far_away() {
  auto drift = [this](Emit e) {
    // Running a whole lifetime ahead fills the sky at once; otherwise it would be empty when the
    // map opens.
    e.rect = VIEW / 2, e.dir = {1, -.2}, e.spread = 15, e.speed = {3, 10}, e.preprocess = e.lifetime;
    PFX::emitter(*this, VIEW / 2, e).behind = true;
  };
  drift({.tex = "px2", .amount = 70, .lifetime = 12, .colors = PFX::fade_in_out("#8aa0d8", .35)});
  drift({.tex = "wisp", .amount = 10, .lifetime = 16, .scale = {3, 5}, .colors = PFX::fade_in_out(PURPLE, .12)});
  drift({.tex = "star", .amount = 14, .lifetime = 3, .colors = PFX::fade_in_out("#fff6d0", .8)});
}

void GalaxyMap::draw_chart(Draw &d) {
  d.pic(sprite("galaxy_band", {int(VIEW.x / PX), int(VIEW.y / PX)}, paint_band), Rect{{}, VIEW});
  // A fixed seed, made anew for each drawing, puts the stars in the same places each time. One
  // more roll in the loop would move them all.
  Rng dice(7);
  for (int i = 0; i < 180; i++) {
    Vec2 at = Vec2{dice.real(), dice.real()} * VIEW;
    double side = dice.chance(.2) ? 2 : 1;
    dot(d, at, fade({}, dice.real(.1, .4)), {side, side});
  }
  for (const Star &s : stars)
    if (!s.arena && !s.masked)
      picture(d, sprite("map_halo", {pack(s.info("color", Color())), int(hash(s.id) % 4)}, paint_halo), s.at);

  // Lanes take three rounds, so that no line crosses a tag of another lane and the lights run over
  // both.
  for (const Lane &l : lanes) draw_lane(d, l);
  for (const Lane &l : lanes)
    if (l.tag_at)
      words(d, format("Drive %d", {l.drive}), *l.tag_at, 10, fade(l.open ? OPEN : SHUT, l.from_here ? .85 : .4));
  for (const Lane &l : lanes)
    if (l.open && l.from_here) draw_pips(d, l, t);

  for (const Star &s : stars) {
    draw_star(d, s, t);
    // At 10 or 11 this ring fits inside the picked one at 14, so a star can wear both.
    if (s.here) picture(d, sprite("map_ring", {10 + map::beat(t), pack(HERE)}, paint_ring), s.at);
    if (s.id == picked) picture(d, sprite("map_ring", {14, pack(PICKED)}, paint_ring), s.at);
  }
  // In a round of their own, or a star drawn later could cover its neighbour's words.
  for (const Star &s : stars) draw_words(d, s);
}
const Rows<DataKey> keys{{"star.binary", "#: a second sun, on the map"}};
