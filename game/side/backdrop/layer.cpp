// A layer of the distance, drawn: where it stands, its animation, and the small life over it.
#include "game/services/record.hpp"
#include "game/side/backdrop/backdrop.hpp"
#include "game/side/backdrop/walls.hpp"
using PIX::dither, PIX::noise;

// Pictures.

namespace {
// A picture of 1280 by 240 counts 307,200, so about nineteen of them fit.
constexpr size_t KEEP = 6'000'000; // pixels of pictures that nobody shows any more, so that going back is free

// The size is in pixels and counts twice where a second picture for the shine belongs to it.
struct Kept {
  std::string key;
  std::shared_ptr<LayerPicture> picture;
  size_t size;
};
std::vector<Kept> kept; // the one used last at the end

// Whatever changes the pixels must be in this key, or two different layers would share one
// picture. Scroll, lift and drift are left out, as they only move it.
std::string key_of(const LayerSpec &s, const std::string &gen) {
  std::string key = format("%s %d %d %d %d %d%d", {gen, s.w, s.h, s.seed, s.frame, s.wall, s.no_views});
  for (const Named &k : s.keys) {
    key += "|" + k.name + " " + number(k.num) + k.word;
    for (Rgba c : k.colors.colors) key += hex(c);
  }
  return key;
}
} // namespace

// Returns at once, with a picture that may still be in the making. Whoever holds it must ask
// ready() before using its textures. Equal specs get the same picture.
std::shared_ptr<LayerPicture> layer_picture(const LayerSpec &spec, const std::string &gen) {
  std::string key = key_of(spec, gen);
  auto known = std::find_if(kept.begin(), kept.end(), [&](const Kept &k) { return k.key == key; });
  if (known != kept.end()) {
    // Moves the one found to the end and keeps the order of the rest, so the front stays the
    // longest unused.
    std::rotate(known, known + 1, kept.end());
    return kept.back().picture;
  }
  // The job holds its own pointer and its own copies of spec and art, so it does not matter that
  // the caller changes spec.frame for the next request meanwhile.
  auto picture = std::make_shared<LayerPicture>();
  const Art *art = row<Art>(gen);
  if (!art)
    error("Nobody paints the layer " + gen);
  else
    PIX::watch(picture->job = work([picture, spec, art] { picture->painted = art->paint(spec, art->palette); }));
  bool shines = art && holds(art->palette, "*");
  kept.push_back({key, picture, size_t(spec.w) * size_t(spec.h) * (1 + shines)});
  size_t all = 0;
  for (const Kept &k : kept) all += k.size;
  // Goes from the oldest on and drops those that nobody but this list holds. The new picture is
  // safe from it, since the local pointer counts too. If the rest are all in use, the sum may stay
  // above KEEP. After an erase the next one slides into place i, so i stays.
  for (size_t i = 0; i < kept.size() && all > KEEP;)
    if (kept[i].picture.use_count() == 1) {
      all -= kept[i].size;
      kept.erase(kept.begin() + long(i));
    } else
      i++;
  return picture;
}

// The job only paints; the textures are made here, on the first call after it is done. The image
// is moved out of painted then, but the lights stay there for draw.
bool LayerPicture::ready() {
  if (!tex && job.done()) {
    tex = Texture(std::move(painted.image));
    if (painted.shine.w) shine = Texture(std::move(painted.shine));
  }
  return bool(tex);
}
// Needs a finished texture. One pixel, the middle of the bottom row, stands for the whole foot.
Color LayerPicture::foot() const { return tex.image().get(tex.w() / 2, tex.h() - 1); }

// Life. All of it follows from the clock, so every layer and every visit agree.

namespace {
constexpr double FADE_IN = .4;

void draw_bird(Draw &d, Vec2 at, bool gliding, bool up, Color c) {
  auto px = [&](int x, int y, int w = 1) { d.rect({at.x + x, at.y + y, w, 1}, c); };
  px(0, 0);
  // With wings up the bird is a small V. Beating down or gliding it is a flat bar of five pixels
  // whose tips hang one lower.
  if (up && !gliding)
    px(-1, -1), px(1, -1), px(-2, -2), px(2, -2);
  else
    px(-2, 0, 5), px(-3, 1), px(3, 1);
}

// Every half minute a few birds cross the sky behind a leader.
void draw_birds(Draw &d, Rect view, Color c) {
  // The number of the half minute feeds the noise, so a flight keeps its traits while it lasts and
  // the next one gets others.
  int slot = int(now.live / 30);
  auto n = [&](int k) { return noise(slot, k, 433); };
  // They start up to 8 seconds late and need 16 to 22, together 30 at most, so a flight is over
  // before its slot ends and never breaks off in mid-air.
  double t = std::fmod(now.live, 30) - 8 * n(1), cross = 16 + 6 * n(2);
  if (t < 0 || t > cross) return;
  int dir = n(3) < .5 ? -1 : 1;
  double way = (view.w + 120) * t / cross;
  Vec2 leader{
    dir > 0 ? view.x - 60 + way : view.right() + 60 - way, view.y + view.h * (.04 + .08 * n(4)) + 3 * std::sin(.8 * t)};
  for (int i = 0; i < 3 + int(5 * n(5)); i++) {
    // Whole division makes pairs: 0, 1, 1, 2, 2, 3, 3. Odd and even birds take opposite sides,
    // which gives the wedge behind the leader.
    double rank = (i + 1) / 2, own = noise(i, 6, 433);
    Vec2 at = leader + Vec2{-dir * rank * (9 + 3 * own), (i % 2 ? 1 : -1) * rank * 5 + 2 * noise(i, 7, 433)};
    // One beat takes .84 seconds, half of it with wings up. The 3 * i sets neighbours half a beat
    // apart.
    double beat = std::fmod(now.live / .14 + 3 * i, 6);
    draw_bird(d, round(at), int(now.live / 1.1 + i) % 4 == 0, beat < 3, c);
  }
}

void draw_meteor(Draw &d, Rect view) {
  constexpr double SLOT = 11, LASTS = .55, SPEED = 300;
  int slot = int(now.live / SLOT);
  auto n = [&](int k) { return noise(slot, k, 917); };
  // Time goes in steps of .04 seconds, so the meteor jumps like drawn frames. With a delay of 6 at
  // most it is gone long before the slot of 11 ends.
  double t = std::floor((std::fmod(now.live, SLOT) - 6 * n(3)) / .04) * .04;
  if (t < 0 || t > LASTS) return;
  Vec2 dir = unit({n(5) < .5 ? -1 : 1, .42 + .3 * n(7)});
  Vec2 start = view.at() + Vec2{view.w * (.2 + .6 * n(9)), view.h * (.06 + .22 * n(11))};
  Vec2 head = round(start + dir * SPEED * t);
  // Full light is reached after .12 seconds. In the last .12 it falls, down to a quarter and not
  // to nothing.
  double life = min(1, min(t / .12, (LASTS - t) / .16 + .25));
  int tail = 6 + int(64 * min(t, .25));
  // The tail fades in three steps, not smoothly. With 22 pixels the one at 11 has two thirds of
  // the light, and the one at 19 has none and is skipped.
  for (int i = 0; i < tail; i++)
    if (double a = std::floor(3 * (1 - double(i) / tail) + .5) / 3 * life; a > 0)
      d.rect({round(head - dir * i), {1, 1}}, {.9, .95, 1, .85 * a});
  d.rect({head.x - 1, head.y, 3, 1}, {1, 1, 1, life / 2}).rect({head.x, head.y - 1, 1, 3}, {1, 1, 1, life / 2});
}

// What shines swells and fades, one stretch of the country after another.
void draw_shine(Draw &d, const Texture &shine, Rect over) {
  constexpr double STRIP = 8, SPEED = 1.3, MOST = .8;
  constexpr int WAVES = 6; // across the picture
  double w = shine.w();
  // Strips begin at multiples of 8 in the layer, not at the edge of the view, or the swell would
  // jitter while scrolling.
  for (double x = std::floor(over.x / STRIP) * STRIP; x < over.right(); x += STRIP) {
    // A whole number of waves fits the picture, so the swell meets itself where the picture
    // repeats.
    double swell = .5 + .5 * std::sin(SPEED * now.live + TAU * WAVES * x / w);
    d.tile(shine, {x, over.y, STRIP, over.h}, {mod(x, w), 0}, {1, 1, 1, MOST * swell});
  }
}

// Damp and soot on a back wall: the same blots at the same places for ever.
Canvas paint_blot(const int *k) {
  // k holds the size, the shape and whether it runs. The radius is 28, 44 or 64, and s differs for
  // each pair of size and shape.
  int r = 28 + 16 * k[0] + 4 * (k[0] == 2), s = 31 * k[1] + k[0];
  bool runs = k[2];
  Canvas c(2 * r, runs ? 4 * r : 2 * r + r / 2);
  auto fill = [&](int x, int y) {
    // The fill is about 1 in the middle and 0 at the edge. Coarse and fine noise shift that edge,
    // which makes it ragged.
    double ragged = .62 + .3 * noise(x / 7, y / 7, s) + .18 * noise(x / 3, y / 3, s + 5);
    return 1 - Vec2{x + .5 - r, 1.15 * (y + .5 - r)}.length() / (r * ragged);
  };
  for (int y = 0; y < 2 * r; y++)
    for (int x = 0; x < 2 * r; x++) {
      double f = fill(x, y);
      if (f <= 0 || (f < .05 && dither(x, y) > .5)) continue;
      double a = f > .5 && noise(x / 4, y / 4, s + 9) > .55 ? .8 : f < .12 && dither(x, y) < .5 ? 1 : .55;
      // Painted in white with varying alpha, so that the tint in draw_grime decides the colour.
      c.set_px(x, y, Color{1, 1, 1, a});
    }
  Rng rng(uint64_t(977 * s + 13));
  for (int i = 0, n = int(rng.whole(2, 4)) + 3 * runs; i < n; i++) {
    // Looks for the lower edge of the blot from below, so that a drip hangs on to it and does not
    // start in the air.
    int x = int(rng.whole(r / 2, 2 * r - r / 2 - 1)), y0 = 2 * r - 1;
    while (y0 > 0 && fill(x, y0) <= .1) y0--;
    // Short drips end within r / 2, which is the spare room under a plain blot. On a blot that
    // runs, every second one may reach down almost to the end of the taller canvas.
    int length = int(rng.whole(r / 4, runs && i % 2 == 0 ? c.height - y0 - 1 : r / 2));
    for (int y = y0; y < y0 + length; y++)
      if (double gone = double(y - y0) / length; gone < .6 || dither(x, y) > 2.5 * (gone - .6))
        c.set_px(x, y, Color{1, 1, 1, gone < .2 ? .9 : .6});
  }
  return c;
}
void draw_grime(Draw &d, Rect view, int seed) {
  constexpr int CELL = 120, MARGIN = 80;
  for (int cy = int(std::floor((view.y - MARGIN) / CELL)); cy * CELL <= view.bottom() + MARGIN; cy++)
    for (int cx = int(std::floor((view.x - MARGIN) / CELL)); cx * CELL <= view.right() + MARGIN; cx++) {
      // The cell and the seed alone decide about the blot, so nothing has to be stored. Different
      // bits choose its place, size and shape.
      int k = int(hash(cx, cy, seed));
      if (k % 5 > 1) continue;
      Texture blot = sprite("grime", {(k >> 18) % 3, (k >> 21) % 4, (k >> 24) % 4 == 0}, paint_blot);
      d.pic(blot, Vec2{CELL * cx + (k >> 4) % 80, CELL * cy + (k >> 11) % 80}, Color{0, 0, .02, .2});
    }
}
} // namespace

// The layer.

double wall_shift(const LayerSpec &s, double ground) { return s.gen == "long_wall" ? Wall::STOREY - 12 - ground : 0; }

void BackdropLayer::enter() {
  // At least one picture, even if frames is 0. The number of the frame is part of the key, so it
  // is set before each request and put back afterwards.
  for (int f = 0; f < max(spec.frames, 1); f++) {
    spec.frame = f;
    _frames.push_back(layer_picture(spec, spec.gen));
  }
  spec.frame = 0;
  if (spec.up.empty()) return;
  LayerSpec above = spec;
  above.h = spec.up_h, above.wall = true;
  _up = layer_picture(above, spec.up);
}

void BackdropLayer::frame(double dt) {
  bool ready = !_up || _up->ready();
  // ready() stands first on purpose: the other way round, one late picture would keep the later
  // ones from being asked and from getting their textures.
  for (auto &f : _frames) ready = f->ready() && ready;
  // Stays as it is until all pictures are there, then rises to 1 within FADE_IN. While the game
  // itself fades, it jumps to 1 so that two fades do not overlap. draw relies on this before it
  // touches a texture.
  if (ready) _shown = GameState::_fading ? 1 : min(1, _shown + dt / FADE_IN);
  _drift += spec.drift * dt;
}

void BackdropLayer::draw(Draw &d) {
  // The view in the layer's own pixels. It moves by whole pixels of the screen, or it would crawl. What belongs to the
  // sky keeps its size in wide views.
  double zoom = camera() ? camera()->zoom : 1, own = spec.screen ? 2 : zoom, grown = own / zoom;
  Vec2 size = VIEW / own, corner = ::to_world({});
  Vec2 gone = round(Vec2{corner.x * spec.scroll.x - _drift, corner.y * spec.scroll.y} * zoom) / own;
  Rect view{gone, size};
  // Puts the point gone of the layer on the corner of the view, so everything below can draw in
  // the layer's own coordinates.
  d.place(to_local(corner) - gone * grown, 0, {grown, grown});
  if (_shown <= 0) {
    if (spec.fill_up.a > 0 && spec.screen) d.rect(view, spec.fill_up); // the sky's own colour until then
    return;
  }
  d.alpha(_shown);

  // Runs forth and back without showing the ends twice: four frames give 0, 1, 2, 3, 2, 1. A
  // single frame must skip this, as the divisor would be 0.
  size_t n = _frames.size(), step = n > 1 ? size_t(now.live / spec.frame_secs) % (2 * n - 2) : 0;
  LayerPicture &picture = *_frames[step < n ? step : 2 * n - 2 - step];
  const Texture &tex = picture.tex;
  double w = tex.w(), h = tex.h();
  // Where the ground is in the layer while it is in the middle of the view.
  double usual = clamp(ground - size.y / 2 - 16, 0, max(0, room_height - size.y));
  // With ground 400, a view 200 high and a tall room, usual is 284. A scroll of .28 gives 195, and
  // there the layer's ground meets the real one.
  double level = std::floor(ground - usual * (1 - spec.scroll.y));
  if (spec.wall) {
    d.tile(tex, view, {mod(view.x, w), mod(view.y + wall_shift(spec, level), h)});
    if (grime >= 0) draw_grime(d, view, grime);
    return;
  }

  // The foot stands `lift` above the ground. However far up or down the view goes, some of the layer stays in it.
  double foot = spec.screen
    ? view.bottom() + spec.lift
    : clamp(level - spec.lift, view.y + std::floor(.62 * size.y), view.bottom() + std::floor(.4 * h));
  double head = foot - h;
  // One copy at a fixed place. It leaves here, so it gets no filling, birds or lights.
  if (spec.single >= 0) {
    d.pic(tex, Vec2{std::floor(spec.single), head});
    return;
  }
  if (double high = head - view.y; high > 0) {
    Rect above{view.x, view.y, size.x, high};
    // Aligned from below: 100 rows above a picture 64 high start at its row 28, so its last row
    // ends exactly at head.
    if (_up)
      d.tile(_up->tex, above, {mod(view.x, w), mod(-high, _up->tex.h())});
    else if (spec.fill_up.a > 0)
      d.rect(above, spec.fill_up);
  }
  d.tile(tex, {view.x, head, size.x, h}, {mod(view.x, w), 0});
  if (picture.shine) draw_shine(d, picture.shine, {view.x, head, size.x, h});
  if (spec.gen == "night_stars") draw_meteor(d, view);
  if (birds.a > 0) draw_birds(d, view, birds);

  int first = int(std::floor(view.x / w)), last = int(std::floor(view.right() / w));
  // The lights are kept once per picture but drawn for each copy in view. The copy goes into the
  // hash, so that neighbours do not blink in step.
  for (int copy = first; copy <= last; copy++)
    for (size_t i = 0; i < picture.painted.lights.size(); i++) {
      const LitWindow &l = picture.painted.lights[i];
      Vec2 from{copy * w, head}, at = from + l.at.at();
      if (l.blinks) {
        // Lit for .36 of every 2 seconds, with a shift of its own for each lamp.
        if (std::fmod(now.live + hash(copy, int(i)) % 2000 / 1000., 2) > .36) continue;
        d.rect({at.x - 1, at.y, 3, 1}, fade(l.color, .35)).rect({at.x, at.y - 1, 1, 3}, fade(l.color, .35));
        d.rect({at, {1, 1}}, l.color);
      } else if (hash(copy, int(i), int64_t(now.live / 2.5)) % 9 == 0)
        for (const Rect &pane : l.panes) d.rect({from + pane.at(), pane.size()}, l.color);
    }

  if (spec.fill && foot < view.bottom()) {
    Rect below{view.x, foot, size.x, view.bottom() - foot};
    d.rect(below, picture.foot());
    // The beds may still be in the making, and then the plain colour of the foot stands alone.
    // They are laid once and not repeated downwards.
    if (earth && earth->ready()) {
      const Texture &beds = earth->tex;
      d.tile(beds, {below.x, below.y, below.w, min(below.h, beds.h())}, {mod(view.x, beds.w()), 0});
    }
  }
}
