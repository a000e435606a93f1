/*
 * Paints a run of ':' columns that carries rock as one weathered pillar, cut from the level's own
 * rock pattern. stack_of_rock answers for a single cell: it climbs to the top of that column and
 * checks that ROCK lies on it. The leftmost top cell of a run also measures the run, has paint
 * build the texture and places it once behind the rest; the other cells just get true, so a stack
 * isn't painted twice.
 */
#include "game/side/props/stacks.hpp"
#include "game/fx/fx.hpp"
#include "game/services/rooms/keys.hpp"
#include "game/side/terrain/terrain.hpp"

namespace {
constexpr int FLARE = 24, SUNK = 12; // px: how far it spreads at its ends, and how deep they stand in the rock
constexpr double FAR_OFF = .2;       // one walks before it

// Wide below, wider under what it carries, and uneven all the way: each side by itself.
double half_width(int wide, double y, double high, int side, int seed) {
  double waist = 15 * wide + (wide > 1 ? 0 : 2);
  // The test for t > 0 matters: past the reach t turns negative, and its square would widen the
  // stone again towards the middle.
  auto ease = [](double t) { return t > 0 ? t * t : 0; };
  // Below half the height, so the two flares don't meet: a height of 100 gives 45, and the upper
  // flare shrinks from 24 px at y 0 to 6 at y 22.5.
  double reach = min(high * .45, 72.);
  return waist + FLARE * ease(1 - y / reach) + .6 * FLARE * ease(1 - (high - y) / reach) +
    7 * (PIX::snoise(int(y), side * 97, seed, 26) - .5) + 4 * (PIX::snoise(int(y), side * 53, seed, 7) - .5);
}

Texture paint(const Level &l, Cell top, int wide, int rows) {
  const Image &rock = pattern_of(l.look.style).color;
  const Ramp &r = l.look.style.r;
  int w = wide * TILE + 2 * FLARE, h = rows * TILE + 2 * SUNK, seed = int(hash(top.x, top.y) % 1000);
  int left = top.x * TILE - FLARE, high = top.y * TILE - SUNK;
  Canvas c(w, h);
  for (int y = 0; y < h; y++) {
    double from = w / 2. - half_width(wide, y, h, 0, seed), to = w / 2. + half_width(wide, y, h, 1, seed);
    for (int x = max(0, int(from)); x < min(w, int(to)); x++) {
      double across = (x - from) / (to - from), dots = .08 * (PIX::dither(x, y) - .5);
      // Sampled by level pixels, not by the canvas's own, so the grain doesn't start anew with
      // each stack.
      Color k = rock.get(mod(left + x, rock.w), mod(high + y, rock.h));
      double shade = across + dots;
      k = shade < .16 ? lighten(k, .1) : shade > .86 ? darken(k, .3) : shade > .68 ? darken(k, .14) : k;
      bool edge = x == int(from) || x == int(to) - 1;
      c.set_px(x, y, darken(edge ? Color(r[0]) : k, FAR_OFF));
    }
  }
  return Texture(std::move(c.image));
}
} // namespace

bool stack_of_rock(Level &l, Cell column) {
  if (l.meta("columns") != "rock") return false;
  const Grid &g = l.grid;
  auto first = [&](int x, int y) { return g.at(x, y) == ':' && g.is(x, y - 1, ROCK); };
  Cell top = column;
  while (g.at(top.x, top.y - 1) == ':') top.y--;
  if (!first(top.x, top.y)) return false;
  if (top.y != column.y || first(top.x - 1, top.y)) return true;
  int wide = 1, floor = g.floor_below(top.x, top.y);
  while (first(top.x + wide, top.y)) wide++;
  // With no floor below, the stack runs to the grid's last row.
  int rows = (floor < 0 ? g.h : floor) - top.y;
  Texture art = paint(l, top, wide, rows);
  fx(l, Vec2{top.x + wide / 2., top.y + rows / 2.} * TILE, {.z = -1}, [=](Pen &p, double) { p.pic(art); }).redraw =
    ONCE;
  return true;
}

namespace {
const Rows<RoomSetting> settings{{"columns", "rock/built: of what those are that carry a table of rock"}};
} // namespace
