// What writing stands on, so that one can read it on any wall: a slab, a tablet, boards, a plate, a standing stone.
#include "game/side/props/mural.hpp"
#include "game/side/props/sculpt.hpp"
using PIX::noise, PIX::snoise;

namespace {
Ramp lit(const Ramp &r, double by) {
  Ramp all;
  for (Rgba c : r.colors) all.colors.push_back(to8(lighten(c, by)));
  return all;
}

// The shadow of a shape falls below it and to its right. `in` says what belongs to it.
template <class F> void throw_shadow(Signboard &s, Rect area, double strength, F in) {
  // The shadow reaches three pixels at most, hence the wider scan. A pixel is as dark as the share
  // of its four shifted samples that hit the shape: two of them give half the strength, which
  // softens the edge.
  for (int y = int(area.y); y < area.bottom() + 4; y++)
    for (int x = int(area.x); x < area.right() + 4; x++) {
      double n = (in(x - 2, y - 3) + in(x - 1, y - 2) + in(x - 3, y - 2) + in(x - 1, y - 1)) / 4.;
      if (n > 0 && !in(x, y)) s.set_px(x, y, Color{0, 0, 0, strength * n});
    }
}
// A plate with bevelled edges: color(x, y, light, shade) also hears how far it is to its lit and to its dark edges.
template <class F> void plate(Signboard &s, double shadow, F color) {
  // The light distance counts from the left or top edge, whichever is nearer, and the shade
  // distance from the right or bottom one. Both are 0 on the edge itself.
  Rect r = s.r;
  throw_shadow(s, r, shadow, [&](int x, int y) { return r.has({x, y}); });
  for (int y = int(r.y); y < r.bottom(); y++)
    for (int x = int(r.x); x < r.right(); x++)
      s.set_px(x, y, color(x, y, int(min(x - r.x, y - r.y)), int(min(r.right() - 1 - x, r.bottom() - 1 - y))));
}
// A crack wanders on from there, as long as in(x, y).
template <class F> void crack(Signboard &s, Rng &rng, Vec2 at, Vec2 way, int steps, const Ramp &ramp, F in) {
  // Each step is one pixel long and turns by at most .45 radians. Steps outside the shape draw
  // nothing but still count. The light pixel beside the dark one makes the crack look cut in.
  for (way = unit(way); steps-- > 0; way = way.turned(rng.real(-.45, .45)), at += way)
    if (int x = int(at.x), y = int(at.y); in(x, y) && in(x + 1, y))
      s.set_px(x, y, ramp[0]), s.set_px(x + 1, y, ramp[4]);
}

void tablet(Signboard &s) {
  Ramp stone = lit(s.m.stone, .12);
  plate(s, .45, [&](int x, int y, int light, int shade) {
    double n = .5 * snoise(.07 * x, .2 * y, s.m.seed + 44) + .2 * noise(x, y, s.m.seed + 45);
    // The lit side is tested first, so the two corners where light and dark edges meet come out
    // light.
    return stone[light == 0 ? 5 : light < 3 ? 4 : shade == 0 ? 0 : shade < 3 ? 1 : n > .3 ? 3 : 2];
  });
}

void panel(Signboard &s) { // a long one is of several plates
  // About 150 pixels to a plate, stretched to fill the width: 400 gives 3 plates of 133, and 200
  // stays one.
  double wide = s.r.w / max(1., std::round(s.r.w / 150));
  plate(s, .45, [&](int x, int y, int light, int shade) -> Color {
    double seam = mod(x - s.r.x, wide),
           n = .65 * snoise(.02 * x, .05 * y, s.m.seed + 51) + .35 * snoise(.1 * x, .3 * y, s.m.seed + 53);
    if (light == 0 || shade == 0 || light == 1 || shade == 1)
      return STEEL_PLATE[light == 0 ? 6 : light == 1 ? 5 : shade];
    if (light > 6 && shade > 6 && seam < 3) return STEEL_PLATE[seam < 1 ? 4 : 1];
    // The middle term grows within 12 pixels of the lower or right edge, so rust gathers there.
    double rust = snoise(.03 * x, .02 * y, s.m.seed + 52) + .3 * max(0, 1 - shade / 12.) - .86; // from below
    return mix(pick({STEEL_PLATE[2], mix(STEEL_PLATE[2], STEEL_PLATE[3], .5), STEEL_PLATE[3]}, n, x, y), RUST_STAINS[1],
      rust > .1 * PIX::dither(x, y) ? .45 : 0);
  });
  for (int x : {int(s.r.x) + 4, int(s.r.right()) - 5})
    for (int y : {int(s.r.y) + 4, int(s.r.bottom()) - 5})
      s.set_px(x, y, STEEL_PLATE[6]).set_px(x + 1, y, STEEL_PLATE[1]).set_px(x + 1, y + 1, STEEL_PLATE[0]);
}

void board(Signboard &s) {
  const Ramp &wood = ramp_of(WOOD);
  // This must come before plate, which reads s.r. The four pixels left free on the right and below
  // hold the shadow.
  s.r = common(s.r.grow(1), {2, 2, s.width - 6, s.height - 6});
  // Boards of about 11 pixels, and at least two of them: a height of 50 gives 4 of 12.5.
  double high = s.r.h / max(2, int(s.r.h) / 11);
  plate(s, .5, [&](int x, int y, int, int shade) {
    int k = int((y - s.r.y) / high);
    double down = y - s.r.y - k * high;
    int grain = snoise(.03 * x, .9 * y + 5 * k, s.m.seed + 49 + k) > .62 ? 4 : 3;
    // Each board but the first opens with a dark gap and a lit edge under it. The first has
    // nothing above it, so it starts with the light.
    int i = down < 1 ? k ? 1 : 5 : down < 2 ? k ? 5 : 4 : down > high - 1.5 ? 2 : grain;
    return wood[size_t(x == s.r.x ? min(i + 1, 5) : shade == 0 ? 1 : i)];
  });
  for (double y = s.r.y + high / 2; y < s.r.bottom(); y += high)
    for (int x : {int(s.r.x) + 3, int(s.r.right()) - 4})
      s.set_px(x, int(y), Color("#1a1410")).set_px(x - 1, int(y) - 1, Color("#8a8a90"));
}

void plaster(Signboard &s) { // thrown on by hand: its edges are ragged and thin
  for (int y = int(s.r.y); y < s.r.bottom(); y++) {
    // Halving y gives two rows the same edge, so the ragged line has coarse steps.
    int left = int(s.r.x) + int(5 * noise(y >> 1, 7, s.m.seed)),
        right = int(s.r.right()) - int(5 * noise(y >> 1, 9, s.m.seed));
    bool rim = y < s.r.y + 2 || y >= s.r.bottom() - 2;
    for (int x = left; x < right; x++) {
      if (rim && noise(x >> 1, y, s.m.seed + 46) > .5) continue;
      double n = .6 * snoise(.08 * x, .12 * y, s.m.seed + 47) + .15 * noise(x, y, s.m.seed + 48);
      s.set_px(x, y, fade(mix(Color{.88, .85, .76}, {.74, .7, .6}, n), min(x - left, right - 1 - x) < 2 ? .6 : .92));
    }
  }
}

// A stone that rises from the floor, wider at its foot; where there is no floor, a slab that came out of the wall.
void rock(Signboard &s) {
  bool stands = s.ground > 0;
  Ramp stone = lit(s.m.stone, stands ? .05 : .08);
  int seed = s.m.seed;
  Rect r = s.r;
  // The top lies 7 above the marks because the corners drop by as much: where across is 1 the
  // outline is back at r.y, give or take the noise. The foot goes 5 below the floor, so that no
  // gap shows.
  double top = r.y - 7, foot = s.ground + 5;
  auto in = [&](int x, int y) -> bool {
    if (stands) {
      double t = (y - top) / max(1, foot - top), across = 2 * (x - r.x) / max(1, r.w) - 1;
      return y <= foot && x >= r.x - 5 * t + 5 * (snoise(.08 * y, 0, seed + 61) - .5) &&
        x < r.right() + 6 * t + 5 * (snoise(.08 * y, 3, seed + 62) - .5) &&
        y >= top + 7 * std::pow(across, 4) + 3 * (snoise(.11 * x, 7, seed + 63) - .5);
    }
    // Fourth powers make a rounded box rather than an ellipse: before the noise it reaches .84 of
    // the half size along the diagonal, where an ellipse stops at .71.
    Vec2 d = (Vec2{x + .5, y + .5} - r.centre()) / (r.size() / 2);
    double ragged = .9 + .16 * snoise(3 * angle(d) + 10, .5, seed + 41);
    return std::pow(d.x, 4) + std::pow(d.y, 4) < std::pow(ragged, 4);
  };
  Rect area = stands ? Rect{r.x - 10, top - 4, r.w + 22, foot - top + 6} : r.grow(2);
  throw_shadow(s, area, .5, in);
  for (int y = max(0, int(area.y)); y < min(area.bottom(), s.height); y++)
    for (int x = max(0, int(area.x)); x < min(area.right(), s.width); x++) {
      if (!in(x, y)) continue;
      // With its first coordinate fixed, the noise changes only down the stone and so makes
      // layers, which the inner noise bends.
      double bed = snoise(0, .16 * (y + 6 * snoise(.05 * x, 1, seed + 64)), seed + 65);
      double n = .5 * bed + .3 * snoise(.1 * x, .12 * y, seed + 67) + .2 * noise(x, y, seed + 66);
      // Neighbours outside the shape make the bevel, lit from the upper left. The first match
      // wins, so an outer pixel is settled before the second ring.
      size_t i = !in(x, y - 1) || !in(x - 1, y) ? 5
        : !in(x, y - 2) || !in(x - 2, y)        ? 4
        : !in(x + 1, y) || !in(x, y + 1)        ? 0
        : !in(x + 2, y) || !in(x, y + 2)        ? 1
        : n > .48                               ? 3
                                                : 2;
      // It starts 8 pixels above the floor: 2 above it the value is 6 / 12 = .5, and at the floor
      // it is held at .6.
      double buried = stands ? clamp((y - s.ground + 8) / 12, 0, .6) : 0; // darker into the earth
      s.set_px(x, y, mix(stone[i], stone[0], buried));
    }
  // The box's column is in the seed, so that stones in one room crack differently. A standing
  // stone cracks twice from its top, a slab once from either end.
  Rng rng(uint64_t(13 * seed + int(s.m.box.x)));
  for (int way : {1, stands ? 1 : -1}) {
    Vec2 from{mix(r.x + 6, r.right() - 6, rng.real()), way > 0 ? stands ? top + 4 : r.y + 1 : r.bottom() - 2};
    crack(s, rng, from, {rng.real(-.4, .4), way}, int(rng.whole(8, stands ? 26 : 14)), stone, in);
  }
}

void slate(Signboard &s) { // in a frame, on two legs
  const Ramp &wood = ramp_of(WOOD);
  Rect r = s.r, frame = r.grow(3);
  int ground = int(s.ground > 0 ? s.ground : r.bottom() + 20);
  throw_shadow(s, frame, .5, [&](int x, int y) { return frame.has({x, y}); });
  for (int x : {int(frame.x) + 5, int(frame.right()) - 7})
    for (int y = int(frame.bottom()); y <= ground + 1; y++) {
      for (int i = 0; i < 3; i++) s.set_px(x + i, y, wood[size_t(3 - i)]);
      if (y >= ground - 1) s.set_px(x + 3, y, Color{0, 0, 0, .35});
    }
  for (int y = int(frame.y); y < frame.bottom(); y++)
    for (int x = int(frame.x); x < frame.right(); x++) {
      if (!r.has({x, y})) {
        bool light = x == frame.x || y == frame.y, shade = x == frame.right() - 1 || y == frame.bottom() - 1;
        s.set_px(x, y, wood[light ? 4 : shade ? 1 : 3]);
        continue;
      }
      double n = .5 * snoise(.06 * x, .09 * y, s.m.seed + 71) + .15 * noise(x, y, s.m.seed + 72);
      double wiped = snoise(.012 * x - .006 * y, .03 * x + .08 * y, s.m.seed + 73); // aslant: what stood there before
      s.set_px(x, y, mix(mix("#2a3034", "#3a4246", n), "#6a7070", .26 * smoothstep(.4, .9, wiped)));
    }
}

const Rows<Backing> here{
  {"rock", rock}, {"tablet", tablet}, {"plaster", plaster}, {"board", board}, {"panel", panel}, {"slate", slate}};
} // namespace

// The picture grows downwards until a standing stone fits. A box 4 cells high with a foot of 192
// makes it 210 high instead of 152; the floor is then at 204 and the stone ends at 209.
Signboard::Signboard(const Mural &m, const Image &marks)
  : Canvas(m.w() + 2 * MARGIN, max(m.h() + 2 * MARGIN, m.foot > 0 ? int(m.foot) + 18 : 0)), m(m),
    ground(m.foot > 0 ? m.foot + MARGIN : -1) {
  Rect used = m.fill ? Rect{-2, -2, m.w() + 4, m.h() + 4} : marks.used();
  if (!m.fill) used = {used.x - 9, used.y - 7, used.w + 18, used.h + 14};
  r = common(used.moved({MARGIN, MARGIN}), {2, 2, width - 6, height - 6});
}

Image on_backing(const Mural &m, const Image &marks) {
  const Backing *backing = row<Backing>(m.backing);
  if (!backing || marks.empty()) return marks;
  Signboard s(m, marks);
  backing->paint(s);
  std::optional<Color> other; // where one wouldn't see its own
  if (m.backing == "plaster" && among(m.kind, "chalk pencil")) other = Color{.16, .13, .11};
  if (m.backing == "board" && m.kind == "paint") other = Color{"#f0643c"};
  // The marks were drawn to the size of the box, so they move by MARGIN into the larger picture. A
  // replaced colour takes over each mark's alpha, and so its soft edges.
  for (int y = 0; y < marks.h; y++)
    for (int x = 0; x < marks.w; x++)
      if (Color c = marks.get(x, y); c.a > 0) s.image.blend(x + MARGIN, y + MARGIN, fade(other.value_or(c), c.a));
  return s;
}
