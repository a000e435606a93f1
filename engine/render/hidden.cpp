// Much of a frame needn't be painted: what solid pictures hide, as rock does half of the landscape behind it, and the
// air above a picture's own hills. The frame is gone through from front to back, in squares of the view, a bit each;
// large pieces are cut down to those squares in which something of them shows.
#include "engine/render/batches.hpp"
#include "engine/render/texture.hpp"
#include <bit>

namespace {
constexpr int SIDE = 20, ACROSS = 64, DOWN = int(VIEW.y) / SIDE;
constexpr int LARGE = 12; // squares: smaller pieces are shown whole, and hide nothing
static_assert(SIDE * ACROSS == int(VIEW.x) && SIDE * DOWN == int(VIEW.y));

struct Squares {
  uint64_t rows[DOWN]; // from the left on
  uint64_t &operator[](int y) { return rows[size_t(y)]; }
};
uint64_t bits(int from, int to) { return ~0ull >> (64 - (to - from)) << from; }

// Along one axis: what part of its picture a piece shows, and where.
struct Axis {
  double from, to, first, last; // in the view; in the picture, 0 to 1
  double at(double v) const { return mix(first, last, (v - from) / (to - from)); }
};
struct Span {
  int from, to; // pixels of the picture
  bool whole;   // it fills the square
};
// In each square of the view from `least` to `most`. The middles of pixels are what counts.
void spans(Span *out, const Axis &a, double least, double most, int size) {
  constexpr double IN = .25;
  for (int i = int(least / SIDE); i * SIDE < most; i++) {
    double u = a.at(max(i * SIDE, least) + IN) * size, v = a.at(min((i + 1) * SIDE, most) - IN) * size;
    int from = int(std::floor(min(u, v))), count = int(std::floor(max(u, v))) - from + 1, at = mod(from, size);
    out[i] = {at, at + min(count, size), least - IN < i * SIDE && most + IN > (i + 1) * SIDE};
  }
}
} // namespace

void Batches::leave_out_hidden() {
  Squares hidden{};
  std::vector<Vertex> shown; // of a batch, from its last corner to its first
  for (size_t k = all.size(); k-- > 0;) {
    Batch &b = all[k];
    if (b.sheet) continue;
    if (b.what == Batch::SEE) hidden = {}; // its reader may look anywhere
    if (b.what != Batch::PIECES) continue;

    bool plain = b.paint == Batch::PLAIN && !b.material && b.from < 0, cut = false;
    shown.clear();
    for (uint32_t n = b.end; n > b.first; n -= 4) {
      const Vertex *c = &corners[n - 4];
      auto [left, right] = std::minmax({c[0].x, c[1].x, c[2].x, c[3].x});
      auto [top, bottom] = std::minmax({c[0].y, c[1].y, c[2].y, c[3].y});
      double x1 = max(left, b.clip.x), x2 = min(right, b.clip.x + b.clip.w), y1 = max(top, b.clip.y),
             y2 = min(bottom, b.clip.y + b.clip.h);
      cut |= x1 >= x2 || y1 >= y2;
      if (x1 >= x2 || y1 >= y2) continue;

      int from = int(x1 / SIDE), to = int(std::ceil(x2 / SIDE)), first = int(y1 / SIDE),
          last = int(std::ceil(y2 / SIDE)), squares = (to - from) * (last - first), left_over = 0;
      Squares seen, solid; // in these rows
      for (int y = first; y < last; y++) seen[y] = bits(from, to) & ~hidden[y], solid[y] = 0;
      bool large = squares >= LARGE && c[0].y == c[1].y && c[1].x == c[2].x && c[2].y == c[3].y && c[3].x == c[0].x &&
        c[0].color == c[1].color && c[0].color == c[2].color && c[0].color == c[3].color;
      Axis across{c[0].x, c[2].x, c[0].u, c[2].u}, down{c[0].y, c[2].y, c[0].v, c[2].v};
      if (large && plain && !(b.tex && b.tex->painter)) {
        bool covers = !c->adds && c->color.a >= 1, pictured = c->pictured && !b.tex->image.px.empty();
        Span u[ACROSS], v[DOWN];
        spans(u, across, x1, x2, pictured ? b.tex->image.w : 1);
        spans(v, down, y1, y2, pictured ? b.tex->image.h : 1);
        for (int y = first; y < last; y++)
          for (uint64_t left = seen[y]; left; left &= left - 1) {
            int x = std::countr_zero(left);
            auto shows = pictured ? b.tex->shows(u[x].from, v[y].from, u[x].to, v[y].to) : Texture::Data::ALL;
            if (shows == Texture::Data::NOTHING) seen[y] &= ~bits(x, x + 1);
            if (shows == Texture::Data::ALL && covers && u[x].whole && v[y].whole) solid[y] |= bits(x, x + 1);
          }
      }
      for (int y = first; y < last; y++) left_over += std::popcount(seen[y]);
      cut |= !left_over || (large && left_over < squares);
      if (left_over && (!large || left_over == squares))
        for (int i = 3; i >= 0; i--) shown.push_back(c[i]);
      else
        for (int y = first; y < last; y++)
          while (seen[y]) { // as few boxes as come by
            int x = std::countr_zero(seen[y]), end = x + std::countr_one(seen[y] >> x), low = y;
            for (uint64_t row = bits(x, end); low < last && (seen[low] & row) == row; low++) seen[low] &= ~row;
            Vec2 at{max(left, x * SIDE), max(top, y * SIDE)}, to{min(right, end * SIDE), min(bottom, low * SIDE)};
            for (Vec2 p : {Vec2{at.x, to.y}, to, Vec2{to.x, at.y}, at})
              shown.push_back({float(p.x), float(p.y), float(across.at(p.x)), float(down.at(p.y)), c->color,
                c->pictured, c->adds, {}});
          }
      for (int y = first; y < last; y++) hidden[y] |= solid[y];
    }
    if (!cut) continue;
    b.first = uint32_t(corners.size()), b.end = b.first + uint32_t(shown.size());
    corners.insert(corners.end(), shown.rbegin(), shown.rend());
  }
  std::erase_if(all, [](const Batch &b) { return b.what == Batch::PIECES && b.first == b.end; });
}
