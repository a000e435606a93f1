/*
 * Breaks a picture into square pieces that fly apart and fall. shatter asks solid_cells for the
 * squares worth showing, takes a random choice of them and gives each a start and a speed in a new
 * Shards node. That node first shows the whole picture flickering, then moves and draws the
 * pieces, and frees itself after LIFE.
 */
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"

namespace {
constexpr double LIFE = .9, HOLD = .09; // it flickers for a moment before it breaks
constexpr size_t MOST = 28;

struct Chunk {
  Rect part; // of the picture
  Vec2 pos, vel;
  double turn = 0, spin = 0;
};

// The squares that hold enough of the picture. Worked out once for each, which is kept so that its address stays its
// own.
const std::vector<Rect> &solid_cells(const Texture &t) {
  static std::unordered_map<const void *, std::pair<Texture, std::vector<Rect>>> known;
  if (known.size() > 300) known.clear();
  auto &[of, cells] = known[t.data.get()];
  // A kept texture marks the entry as worked out, even when no square was solid enough.
  if (of) return cells;
  of = t;
  // A picture 32 pixels long gets squares of 6; tiny ones never go below 3.
  int side = max(3, int(std::ceil(max(t.w(), t.h()) / 6.)));
  for (int y = 0; y < t.h(); y += side)
    for (int x = 0; x < t.w(); x += side) {
      int w = min(side, t.w() - x), h = min(side, t.h() - y), n = 0;
      for (int i = 0; i < w * h; i++) n += t.image().get(x + i % w, y + i / w).a > 127;
      // A third of the square must be opaque: 12 pixels of a 6 by 6 one. Squares cut off at the
      // border are judged by their own size.
      if (n * 3 >= w * h) cells.push_back({x, y, w, h});
    }
  return cells;
}

struct Shards : Node {
  Texture tex;
  int way = 1; // -1: mirrored
  std::vector<Chunk> chunks;
  double t = 0;

  void frame(double dt) override {
    if ((t += dt) >= LIFE) return free();
    if (t < HOLD) return;
    for (Chunk &c : chunks) {
      c.vel = c.vel * (1 - 1.5 * dt) + Vec2{0, 520 * dt};
      c.pos += c.vel * dt;
      c.turn += c.spin * dt;
    }
  }
  void draw(Draw &d) override {
    if (t < HOLD) {
      Vec2 jolt{int(t * 60) % 2 ? -1 : 1, t > HOLD / 2 ? -1 : 0};
      double lit = int(t * 45) % 2 ? 1 : 1.6;
      d.place(jolt, 0, {way, 1}).pic(tex, -floor(tex.size() / 2), {lit, lit, lit});
      return;
    }
    double k = t / LIFE;
    if (k > .66 && int(t * 30) % 2 == 0) return; // blinks out
    for (const Chunk &c : chunks)
      d.place(round(c.pos), std::round(c.turn / (PI / 2)) * PI / 2, {way, 1})
        .part(tex, c.part, {-floor(c.part.size() / 2), c.part.size()}, {1, 1, 1, k < .5 ? 1 : .75});
  }
};
} // namespace

void shatter(Node &parent, const Texture &tex, Vec2 at, bool mirrored, Vec2 push, double size) {
  if (!tex || !PFX::enabled()) return;
  // A copy, because the shuffle below must not reorder the kept list.
  std::vector<Rect> cells = solid_cells(tex);
  if (cells.empty()) return;
  fx_rnd.shuffle(cells);
  cells.resize(min(cells.size(), MOST));
  parent.add<Shards>([&](Shards &s) {
    s.pos = round(at);
    s.z = 11;
    s.scale = {size, size};
    s.tex = tex;
    s.way = mirrored ? -1 : 1;
    for (const Rect &c : cells) {
      Vec2 from = (c.centre() - tex.size() / 2) * Vec2{s.way, 1};
      // A piece from the very centre has no direction of its own, so it goes roughly upwards.
      Vec2 out = from.length() > .5 ? unit(from) : Vec2{0, -1}.turned(fx_rnd.real(-1, 1));
      Vec2 vel = out * fx_rnd.real(70, 170) - Vec2{0, fx_rnd.real(40, 110)} + push * .3;
      s.chunks.push_back({c, from, vel, 0, fx_rnd.real(-9, 9)});
    }
  });
}
