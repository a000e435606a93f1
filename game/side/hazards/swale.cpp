/*
 * Burns a strip of gorse column by column, again and again. settle() finds the ground of the
 * columns and has to run before anything can burn, since top() answers 0 until then. After that a
 * single clock, t, drives everything: front() turns it into the distance the fire has run, and
 * burning() and grown() work out the state of a column from that. step() uses them for harm,
 * sounds and embers, draw() for stumps, plants and flames, so what is seen and what hurts stay
 * together.
 */
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/terrain/contour.hpp"

namespace {
constexpr double RUNS = 210, TELL = 1.5, BURNS = 1.1, SHORTEST = 4.5, LEDGE = 70; // px/s, seconds, px
constexpr Color GORSE = "#3a5a24", DARK = "#22361a", LIT = "#5a7e34", BLOOM = "#f0c838", BUD = "#fff0a0",
                CHAR = "#1a1410", FLAME[] = {"#ff5a1a", "#ffb030", "#fff0a0"};

Canvas paint_gorse(const int *k) { // how high, whether it flowers, its form
  int h = k[0];
  Canvas c(18, 26, {9, 25});
  for (int i = -3; i <= 3; i++) {
    // The middle stem is the tallest; the outermost lose about half their height. The noise
    // depends on the form, so a form looks the same whenever it is painted.
    double lean = 1.9 * i + PIX::noise(i, k[2], 4) * 2 - 1, top = -h * (1 - .055 * i * i - .2 * PIX::noise(i, k[2], 5));
    c.line({.9 * i, 0}, {lean, top}, i % 2 ? DARK : GORSE, 2)
      .line({lean, top + 2}, {lean, top - 1}, i < 0 ? LIT : GORSE);
    for (int j = 1; j < 4; j++) // thorns
      c.dot(mix(Vec2{.9 * i, 0}, Vec2{lean, top}, j / 4.) + Vec2{j % 2 ? 2. : -2, -1}, j % 2 ? GORSE : LIT);
    if (k[1] && i % 2 == 0) c.rect(int(lean) - 1, int(top), 2, 2, BLOOM).set_px(int(lean) - 1, int(top), BUD);
  }
  return c;
}

// A creature bends it down as it goes through, and so does what lies in it, or nobody would see them.
constexpr int BENT = 6; // px
// A pickup counts by its centre, a creature by its feet, which must be within 14 px of the ground.
// Creatures without gravity bend nothing.
bool trodden(Vec2 at) {
  for (Pickup *p : pickups)
    if (abs(p->pos.x - at.x) < 15 && abs(p->pos.y - at.y) < 28) return true;
  for (Creature *c : enemy)
    if (c->uses_gravity && abs(c->pos.x - at.x) < c->size.x / 2 + 6 && abs(c->pos.y + c->size.y / 2 - at.y) < 14)
      return true;
  return false;
}

// A strip of gorse. Fire runs over it again and again, and it grows back in between.
struct Swale : Machine {
  int from = 0, to = 0, way = 1;
  // t is the time since the cycle began, hurt the time until the fire may hurt the player again.
  double period = 8, t = 0, hurt = 0;
  bool warned = false;
  std::vector<double> tops; // of the ground in each column; 0: none of it

  void read(const Rec &r) {
    from = min(r.i(0), r.i(1)), to = max(r.i(0), r.i(1)), z = 2;
    // The phase is a share of the period and stays below 1, so t starts inside the cycle.
    period = max(r.r(2, 8), SHORTEST), way = r.sign(3), t = clamp(r.r(4), 0, .99) * period;
  }
  void settle() override {
    const Level &l = *level();
    // The right end is clamped against the left one already clamped, so at least one column
    // remains.
    from = int(clamp(from, 0, l.grid.w - 1)), to = int(clamp(to, from, l.grid.w - 1));
    std::vector<double> found;
    for (int x = from; x <= to; x++) {
      // Falls from the top of the level through the middle of the column, so a roof is found
      // before the ground under it.
      auto ground = ray({x * TILE + 16, 0}, {x * TILE + 16, l.level_size.y}, 1, {.one_way = false});
      found.push_back(ground ? std::round(ground->at.y) : 0);
    }
    // Heights are compared in found while tops is changed; otherwise a column already struck out
    // would alter the result for its neighbours.
    tops = found;
    for (int i = 0, n = int(found.size()); i < n; i++) { // ledges and roofs above it don't burn
      // The lowest ground within six columns on either side; y grows downward, so it is the
      // largest value. With 640 there, a top at 560 lies more than LEDGE above it and is struck
      // out, while one at 576 stays.
      double low = *std::max_element(found.begin() + max(i - 6, 0), found.begin() + min(i + 7, n));
      if (found[size_t(i)] < low - LEDGE) tops[size_t(i)] = 0;
    }
  }
  double wide() const { return (to - from + 1) * TILE; }
  // Negative during the warning. At t 2.5 the fire has run 210 px.
  double front() const { return (t - TELL) * RUNS; }
  // Distance from the end where the fire starts to the middle of the column, whichever way it
  // runs.
  double along(int x) const { return way > 0 ? (x - from + .5) * TILE : (to - x + .5) * TILE; }
  double top(int x) const { return x < from || x > to || tops.empty() ? 0 : tops[size_t(x - from)]; }
  // With the front at 300 and the column at 90 the fire came 1 s ago and still burns; BURNS ends
  // it at 1.1 s.
  double burning(int x) const { // for so long; below 0 it isn't
    double since = (front() - along(x)) / RUNS;
    return front() >= 0 && since >= 0 && since <= BURNS ? since : -1;
  }
  double grown(int x) const {
    if (front() >= max(along(x), 0)) return 0;
    // The time since it went out in the cycle before, against half the period. With period 8, t 1
    // and a column 840 px along, 2.4 s have passed of 4, which gives .6.
    return clamp((t + period - TELL - along(x) / RUNS - BURNS) / max(1, .5 * period), 0, 1);
  }
  // The front runs on 231 px past the end, so that the last column has time to burn out.
  bool works() const override { return front() >= 0 && front() < wide() + BURNS * RUNS; }
  State phase() const override { return t < TELL ? "tell" : works() ? "fire" : "char"; }
  Vec2 heart(Vec2 near) const override {
    int x = int(clamp(near.x / TILE, from, to));
    if (works()) { // the nearest column in flames
      // Columns without fire are infinitely far, so x stays where it was if none is in flames.
      auto far = [&](int c) { return burning(c) < 0 ? INFINITY : abs(c * TILE + 16 - near.x); };
      for (int c = from; c <= to; c++)
        if (far(c) < far(x)) x = c;
    }
    return {x * TILE + 16, top(x) ? top(x) - 16 : near.y};
  }
  void use() override { // it catches
    // Skips the warning and starts the run from its first column; a fire already running is left
    // alone.
    if (!works()) t = TELL;
  }
  void step(double dt) override {
    if ((t += dt) >= period) t -= period, warned = false;
    hurt -= dt;
    Player *p = player();
    if (!p) return;
    // Limits sounds, smoke and embers to a player within 900 px. The harm below does not depend on
    // it.
    bool near = p->pos.x > from * TILE - 900 && p->pos.x < (to + 1) * TILE + 900;
    int first = way > 0 ? from : to, here = cell_of(p->pos).x;
    if (near && t < TELL && top(first)) {
      // Scaled by dt, this gives about 14 puffs a second at whatever step length.
      if (rnd.chance(14 * dt))
        play({.smoke = {1, 40, 0, {.35, .32, .3, .7}}}, {first * TILE + 16 + rnd.real(-14, 14), top(first) - 6});
      if (!warned && t > .6) warned = true, Audio::play("charge_up", -10, .5);
    } else if (near && front() >= 0 && front() < wide() && rnd.chance(5 * dt)) {
      Audio::play("hiss", -14, .6);
    }
    // The flames reach 56 px above the ground when they come and 26 px when they die; halfway
    // through it is 41.
    if (hurt <= 0 && top(here) && burning(here) >= 0 && p->pos.y > top(here) - 56 + 30 * burning(here) / BURNS &&
      p->pos.y < top(here) + 8)
      hurt = .7, p->hurt(1, {p->pos.x - 20 * way, top(here) + 10});
    // Embers fly in the first .15 s of a column, in which the front moves about 32 px, so they
    // mark its edge.
    for (int x = from; x <= to && near; x++)
      if (double since = burning(x); top(x) && since >= 0 && since < .15 && fx_rnd.chance(.5))
        PFX::burst(*parent(), {x * TILE + fx_rnd.real(4, 28), top(x) - 6},
          {.tex = "ember",
            .amount = 2,
            .lifetime = .7,
            .spread = 30,
            .speed = {40, 110},
            .gravity = {0, -60},
            .colors = {FLAME[2], FLAME[1], {.6, .2, 0, 0}},
            .z = 3});
  }
  void draw(Draw &d) override {
    Rect seen = camera() ? camera()->seen().grow(TILE) : Rect{{}, level()->level_size};
    Pen p(d, *this);
    int first = way > 0 ? from : to;
    for (int x = max(from, int(seen.x / TILE)); x <= min(to, int(seen.right() / TILE)); x++) {
      double y = top(x), since = burning(x), left = x * TILE;
      if (!y) continue;
      // ground_line is asked by row, so this goes down from the surface to the first closed cell.
      // Stems and flames then stand on the slope at their own x.
      int row = cell_of({0, y + 2}).y;
      while (!closed(level()->grid, x, row)) row++;
      auto ground = [&](double px) { return std::round(level()->ground_line.y(px, row)); };
      if (since < 0) {
        double g = grown(x);
        for (int i = 0; i < 4 && g <= .05; i++) {
          double at = left + 4 + 8 * i, foot = ground(at);
          p.line({at, foot + 1}, {at + 1 - 2 * (i % 2), foot - 4 - 3 * (i % 2)}, CHAR, 2);
        }
        for (int i = 0; i < 3 && g > .05; i++) {
          double at = left + 6 + 10 * i;
          // The form comes from a hash of column and index, so a plant keeps its shape from frame
          // to frame. Half grown it is 14 px high, in full 22.
          int form = int(hash(x, i) % 5), high = trodden({at, y}) ? BENT : int(6 + 16 * g);
          p.blit("gorse", {high, g > .6, form}, paint_gorse, {at, ground(at) - 11});
        }
        if (x == first && t < TELL && t > .3) { // it smoulders where the fire will begin
          double glow = .35 + .3 * std::sin(23 * t);
          shine(p, {left + 16, y - 6}, 26, fade(FLAME[0], glow * min(t, 1)));
          for (int i = 0; i < 3; i++) p.disc({left + 8 + 8 * i, y - 5 - 2 * (i % 2)}, 1.5, fade(FLAME[1], glow + .3));
        }
        continue;
      }
      // Before the flicker the flames sink from 48 to 18 px. Adding x keeps columns from
      // flickering in step.
      double k = 1 - since / BURNS, high = (18 + 30 * k) * (.8 + .2 * std::sin(30 * now.live + x));
      shine(p, {left + 16, y - 10}, 40, {1, .5, .1, .5 * k});
      for (int i = 0; i < 3; i++) {
        double at = left + 6 + 10 * i, foot = ground(at) + 1,
               h = high * (.7 + .3 * std::sin(23 * now.live + 1.7 * x + i)), lean = 6 * way * k;
        p.poly({{at - 6, foot}, {at + 6, foot}, {at + lean, foot - h}}, FLAME[0])
          .poly({{at - 4, foot}, {at + 4, foot}, {at + .7 * lean, foot - .7 * h}}, FLAME[1])
          .poly({{at - 2, foot}, {at + 2, foot}, {at + .4 * lean, foot - .4 * h}}, FLAME[2]);
      }
    }
  }
};

// Row 0 is where the search for ground begins, so a closed cell there would be taken for the
// ground.
std::string roofed(const RoomFile &room, const Rec &r) {
  for (int x = min(r.i(0), r.i(1)); x <= max(r.i(0), r.i(1)); x++)
    if (closed(room.grid, x, 0)) return "burns only under open sky";
  return "";
}
const Rows<RoomSetting> here{[] {
  RoomSetting m = each<Swale>(
    "swale", "x x seconds>=4.5<=600 way>=-1<=1? phase>=0<=1?: gorse in these columns, over which fire runs");
  m.wrong = roofed;
  return m;
}()};
} // namespace
