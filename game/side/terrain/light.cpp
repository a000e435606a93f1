/*
 * Shades, tints and lights ground pixels by where they lie in the room. The constructor works out
 * once, for each cell, how deep it lies in rock and how much lava or pool light reaches it.
 * fall_on blends these values between cells, breaks them into a few dithered steps, and puts wear
 * and depth on the pixel before the light. It changes no member, so pieces painted in parallel can
 * share one object.
 */
#include "game/side/terrain/light.hpp"

namespace {
constexpr double REACH = 5.5; // cells, of a pool's light
constexpr Color LAVA{1, .45, .15};
} // namespace

GroundLight::GroundLight(const Grid &g, const TerrainStyle &s, Color pool)
  : _seed(int(hash(s.key) % 997)), _built(among(s.kind, "station derelict rusty city")), _lava(s.kind == "lava"),
    _step(s.kind == "travertine" ? .25 : .18), _cold(s.kind == "ice" ? .22 : .06), _spots(g), _pool(pool) {
  if (const Sward *grass = sward(s.sward))
    if (std::string_view bed = grass->pattern; bed == "peat" || bed == "strata" || bed == "chalk") _blotch = {172, 40};

  std::vector<Cell> open;
  PerCell<int> steps(g, -1);
  auto reach = [&](int x, int y, int n) {
    if (!steps.in(x, y) || steps.at(x, y) >= 0) return;
    steps(x, y) = n;
    // Rock touching the air stays at 0, two steps in gives (2 - 1.2) / 2.2 = .36, and from four
    // steps on it is 1.
    _spots(x, y).depth = float(clamp((n - 1.2) / 2.2, 0, 1));
    open.push_back({x, y});
  };
  for (int y = 0; y < g.h; y++)
    for (int x = 0; x < g.w; x++)
      if (!g.is(x, y, ROCK)) reach(x, y, 0);
  // The list grows while it is walked: hence the index and the copied cell, as push_back may move
  // the storage.
  for (size_t i = 0; i < open.size(); i++) {
    Cell c = open[i];
    for (int y = c.y - 1; y <= c.y + 1; y++)
      for (int x = c.x - 1; x <= c.x + 1; x++) reach(x, y, steps.at(c) + 1);
  }

  for (int y = 0; y < g.h; y++)
    for (int x = 0; x < g.w; x++) {
      char c = g.at(x, y);
      auto same = [&](int dx, int dy) { return g.at(x + dx, y + dy) == c; };
      // A liquid cell with its like on all four sides is skipped, so light starts from the pool's
      // rim.
      if ((c != '~' && c != 'L') || (same(-1, 0) && same(1, 0) && same(0, -1) && same(0, 1))) continue;
      _lit = true;
      for (int j = max(y - 5, 0); j <= min(y + 5, g.h - 1); j++)
        for (int i = max(x - 5, 0); i <= min(x + 5, g.w - 1); i++) {
          float &light = c == 'L' ? _spots(i, j).lava : _spots(i, j).pool;
          light = max(light, float(1 - std::hypot(i - x, j - y) / REACH));
        }
    }
}

void GroundLight::fall_on(Rgba &color, Rgba &glow, int x, int y, bool molten) const {
  auto wave = [&](Vec2 cell, int more = 0) { return PIX::snoise(x / cell.x, y / cell.y, _seed + more); };
  double grain = PIX::dither(x, y);
  auto here = [&](float Spot::*f) { return _spots.smooth({x + .5, y + .5}, [f](const Spot &s) { return s.*f; }); };
  if (_lava && !molten && glow.a && .75 * wave({150, 150}) + .25 * wave({41, 41}) + (grain - .5) * .12 < .5) {
    color = to8(darken(color, .8)); // cooled
    glow = {};
  }

  double k = 1;
  if (_built) {
    double m = .65 * wave({96, 96}) + .35 * wave({28, 28}) + (grain - .5) * .1;
    k -= .1 * (m > .58) + .08 * (m > .7);
    int lane = x / 2; // where water runs down
    if (PIX::noise(lane, 7, _seed) > .9 && grain <= .75 && PIX::snoise(lane * 3.1, y / 40., _seed) > .62) k -= .09;
  } else {
    double n = .65 * wave(_blotch) + .35 * wave(_blotch * .32, 1);
    k += .08 * clamp(std::lround((n - .5) * 2.4 + grain - .5), -1, 1);
  }
  // Half steps: whole ones would speckle pale rock.
  double level = int(clamp(here(&Spot::depth) + (wave({7, 7}) - .5) * .22, 0, 1) * 6 + grain * .999) / 2.;
  // At level 3 and a step of .18 the rock keeps 1 - .54 = .46 of its brightness, before wear.
  double dark = k * (1 - level * _step);
  Color c = color;
  c = {c.r * dark * (1 - .6 * _cold * level), c.g * dark, c.b * min(1, dark + _cold * min(1, level)), c.a};

  auto lit = [&](double light, Color by, double most) { // in three steps, like everything painted
    // A light of .5 gives 1.5, which the grain turns into one or two thirds.
    double steps = int(clamp(light, 0, 1) * 3 + grain * .999) / 3.;
    if (steps <= 0 || most <= 0) return;
    Color to{c.r * (.7 + .9 * by.r) + .06 * by.r, c.g * (.7 + .9 * by.g) + .06 * by.g,
      c.b * (.7 + .9 * by.b) + .06 * by.b, c.a};
    c = mix(c, to, most * steps);
    if (!glow.a) glow = to8(fade(lighten(c, .12), .5 * steps)); // it breathes
  };
  if (_lit) {
    // Lava goes first: where both lights reach a dark pixel, the glow is lava's and the pool only
    // tints.
    lit(here(&Spot::lava) * .88, LAVA, .6);
    lit(here(&Spot::pool) * .88, _pool, .45 * _pool.a);
  }
  color = to8(c);
}
