/*
 * Fills a room's pools and makes them act. While the room is built, fill_pools asks wet about each
 * grid cell and hands one Pools node a table with the liquid and flags of every cell; hits,
 * splashes, freezing and drawing all work from that table. In each step creatures and the player
 * are looked up in it and burned or set swimming, and paint draws still pools in two halves,
 * behind and before who swims. Sheets are painted by a liquid's index in LIQUIDS, into which each
 * wet cell points.
 */
#include "game/side/hazards/liquid.hpp"
#include "game/fx/cue.hpp"
#include "game/services/audio.hpp"
#include "game/services/game_state.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/steps.hpp"
#include "game/side/terrain/moves.hpp"
#include "game/side/terrain/terrain.hpp"
#include <cstring>

namespace {
constexpr double WADES = 16;        // px: no deeper than his knees
constexpr int FRAMES = 8, LINE = 5; // of its motion, each second; px from a cell's top to the surface
constexpr int W = 256, H = 64;      // of what the pools repeat
constexpr int FALL = 128;           // of what falls repeat

// The ramps run from dark to light and are read by index up to 5. The first row answers for
// unknown names, and paint gets a row's index by subtracting pointers, so a Pool must point into
// this very table.
const Liquid LIQUIDS[] = {{"acid", {"#06200e", "#0e4a18", "#1c8424", "#3cc030", "#8cf04a", "#e4ffa8"}, true, 1},
  {"lava", {"#1c0404", "#500a06", "#901c08", "#d8420c", "#ff8c1a", "#ffdc50"}, true, 1},
  {"minewater", {"#1a0a04", "#4a1e08", "#86380e", "#c0601a", "#e8983a", "#ffd890"}, true, .3},
  {"silt", {"#1a0c06", "#3e1c0c", "#6a3418", "#9a5428", "#c8844a", "#f0d0a8"}, true},
  {"hydrogen", {"#0a1a2e", "#1a3c64", "#3a74a8", "#6cb0dc", "#b4e2f6", "#f0fcff"}, true, .5},
  {"spring", {"#062a30", "#0e5660", "#1a8a90", "#3cbcbc", "#8ae8de", "#e8fff8"}},
  {"sea", {"#04141e", "#0a3044", "#145a6a", "#2a8888", "#86c8c0", "#f0fbf6"}},
  {"amber", {"#2a1004", "#5a2608", "#9a4a10", "#d8801e", "#ffb840", "#fff0b0"}, false, .6},
  {"blood", {"#1a0206", "#3e060e", "#6a0c16", "#981a20", "#c8443a", "#f0a088"}}};

// Painting.

double wrapped(int x, int y, int cell, int w, int h, int seed) { return soft_noise(x, y, {cell, cell}, w, h, seed); }

// k: which liquid, the frame, whether it is the surface.
Canvas paint_pool(const int *k) {
  const Liquid &l = LIQUIDS[k[0]];
  const Ramp &r = l.ramp;
  bool lava = l.key == std::string_view("lava"), clear = !l.harms || l.key == std::string_view("hydrogen");
  double phase = k[1] * TAU / FRAMES, thick = lava ? .86 : .52;
  Canvas c(W, H);
  for (int y = 0; y < H; y++)
    for (int x = 0; x < W; x++) {
      // The wave swings between 4 and 8 px below the cell's top, and depth counts down from it. On
      // a surface sheet the px above the wave stay transparent, but for spray over the crests.
      int line = 6 + int(std::lround(1.5 * std::sin(x * TAU / 16 + phase))), depth = y % TILE - line;
      if (k[2] && depth < 2) {
        if (depth >= 0) c.set_px(x, y, r[size_t(5 - depth)]);
        if (depth == -1 && line <= 5 && (x + k[1]) % 5 == 0) c.set_px(x, y, fade(r[5], .8)); // spray
        continue;
      }
      Color now;
      double a = thick;
      if (lava) {
        // y and the height are both doubled, so the patches come out flatter and still repeat
        // after H rows.
        double n = .7 * wrapped(x, 2 * y, 16, W, 2 * H, 3) + .3 * wrapped(x, 2 * y, 8, W, 2 * H, 4);
        double pulse = .5 + .5 * std::sin(phase + .15 * (x + y));
        now = r[3];
        // The crust sets in by dither and not at a hard edge: the bound is .14 at n = .65 and .49
        // at .7.
        if (n > .63) // crust
          now = r[n > .7 && PIX::noise(x, y, 5) > .9 ? 1 : PIX::dither(x, y) < 7 * (n - .63) ? 2 : 3];
        else if (n > .59) // and the glow along its rim
          now = r[pulse > .55 ? 5 : 4];
        else if (wrapped(x + 32 * k[1], 4 * y, 8, W, 4 * H, 6) > .78)
          now = r[4];
        if (k[2] && depth < 4) now = mix(now, r[4], .5);
      } else {
        double cloud =
          .6 * wrapped(x, y, 32, W, H, 7) + .3 * wrapped(x, y, 16, W, H, 8) + .1 * wrapped(x, y, 8, W, H, 10);
        now = r[2];
        if (cloud < .36) now = mix(now, r[1], clear ? .35 : .6), a += clear ? 0 : .08;
        if (cloud > .64) now = mix(now, r[3], clear ? .4 : .6);
        // Thin bands along equal cloud values; in eight frames they move by one whole band, which
        // closes the loop.
        if (mod(9 * cloud - k[1] / double(FRAMES), 1.) < .07 && y % 2 == 0) now = r[cloud > .64 ? 4 : 3];
        if (k[2] && depth == 2) now = r[3], a += .2;
        if (k[2] && depth > 2 && depth < 7 && wrapped(x, y, 8, W, H, 9) > .62 && PIX::dither(x, y) < .5)
          now = r[4], a += .15;
      }
      // Two layers of this alpha add up to a: for .64 each is 1 - sqrt(.36) = .4, and .6 * .6
      // leaves .36 to see through. Lava is drawn in one layer and so keeps a as it is.
      c.set_px(x, y, fade(now, lava ? a : 1 - std::sqrt(1 - a))); // the other half lies behind who swims
    }
  return c;
}

// A sheet of streaks; it is drawn sliding down.
Canvas paint_fall(const int *k) {
  const Liquid &l = LIQUIDS[k[0]];
  const Ramp &r = l.ramp;
  bool lava = l.key == std::string_view("lava");
  Canvas c(FALL, FALL);
  for (int x = 0; x < FALL; x++) {
    int strand = x / 3 + (hash(x / 5, 0) % 3 == 0);
    // dice depends on the strand alone, so the columns of one strand share length, shift and dark
    // notch, and painting again gives the same sheet.
    auto dice = [&](int n) { return int(hash(strand, n)); };
    int length = 10 + dice(1) % 34, dark = dice(2) % FALL;
    Color body = r[lava ? 3 : 2];
    for (int y = 0; y < FALL; y++) {
      int v = (y + dice(3)) % FALL;
      Color now = dice(4) % 3 ? body : mix(body, r[1], .25);
      if (v < length)
        now = v >= length - 2 ? Color(r[5]) : v < 4 ? mix(body, r[4], .5) : Color(r[4]);
      else if (mod(v - dark, FALL) < 2)
        now = r[1];
      c.set_px(x, y, fade(now, lava ? .8 : .6));
    }
  }
  return c;
}

Canvas paint_bubble(const int *k) { // k: which liquid, its size
  const Ramp &r = LIQUIDS[k[0]].ramp;
  int m = k[1] + 1;
  Canvas c(2 * m + 1, 2 * m + 1, {m, m});
  if (LIQUIDS[k[0]].key == std::string_view("lava"))
    return c.disc(0, 0, m, fade(r[4], .9)).disc(0, 0, m - 1, r[5]).set_px(0, 0, "#fff6d0");
  c.disc(0, 0, m, fade(r[5], .85));
  if (k[1]) c.disc(0, 0, m - 1, fade(r[3], .35)).set_px(-1, -1, "#f4ffd0");
  return c;
}

// Lava swells, bursts and throws a few drops. `top` is its surface, t the time since it began, of 1.15 s.
void draw_blister(Draw &d, Vec2 top, double t, uint32_t dice) {
  const Ramp &r = liquid("lava").ramp;
  if (t < .6) {
    // Half its width grows by a px each .15 s, from 2 to 5; with 5, the middle is round(3.75) = 4
    // px high.
    int wide = 2 + int(t / .15);
    for (int x = -wide; x <= wide; x++) {
      double high = std::lround(.75 * std::sqrt(wide * wide - x * x));
      if (high > 0)
        d.rect({top + Vec2{x, -high}, {1, high + 1}}, r[abs(x) < wide - 1 ? 2 : 3])
          .rect({top + Vec2{x, -high}, {1, 1}}, r[5]);
    }
    return;
  }
  // The greatest upward speed below is 70 + 17 = 87, which is back at the surface after 87 / 160 =
  // .54 s, just inside the .55 s that are left.
  t -= .6;
  if (t < .12) d.rect({top - Vec2{5, 0}, {11, 1}}, r[5]);
  for (int i = 0; i < 4; i++) {
    double across = (10 + 14 * (i / 2) + dice % (6u + i)) * (i % 2 ? 1 : -1), up = 70 - 14 * (i / 2) + dice % (17u + i);
    Vec2 at = round(top + Vec2{across * t, 160 * t * t - up * t});
    if (at.y < top.y) d.rect({at, t < .25 ? Vec2{2, 2} : Vec2{1, 1}}, r[t < .18 ? 5 : 4]);
  }
}

Canvas paint_floe(const int *k) {
  constexpr Color SHINE = "#ffffff", DARK = "#6a9cbc";
  Ramp ice{"#3e6680", DARK, "#9fd0e8", "#d6f0fa", SHINE};
  Canvas c(TILE, 13);
  for (int y = 0; y < 13; y++)
    for (int x = 0; x < TILE; x++)
      if (y < 10 || (x > 0 && x < TILE - 1))
        c.set_px(
          x, y, y ? pick(ice, .85 - .7 * y / 13 + .25 * (PIX::noise(x / 2, y, 90 + *k) - .5), x, y) : to8(SHINE));
  for (int i : {0, 1}) {
    double x = 4 + std::floor(24 * PIX::noise(i, *k, 93));
    c.line({x, 2}, {x + 3, 10}, DARK);
  }
  return c.outline(INK);
}
} // namespace

const Liquid &liquid(std::string_view key) {
  for (const Liquid &l : LIQUIDS)
    if (l.key == key) return l;
  return LIQUIDS[0];
}

const Liquid &liquid_of(const Level &room) {
  return liquid(room.meta("liquid", room.look.world == "myr" ? "hydrogen" : "acid"));
}

// A slab of ice on a pool, for a while.
struct Floe : Body {
  bool lava = false;
  Cell cell;
  double left = 0;
  Floe() {
    one_way = true;
    shapes = {Shape::box(TILE, 10)};
    z = 4;
  }
  // Starts the time and also renews it, as Pools::freeze calls it on a floe that is already there.
  void freeze() {
    left = lava ? 6 : 11;
    Player *p = player(); // who wades there, on a leaf or a log that sinks, stands on it now
    // The slab's top is pos.y - 5. With that at 95, feet at 103 give -8 and he is lifted 8 px;
    // feet at 115 give -20, past WADES, and he stays where he is. Without a player up.y is 0, so
    // the test below fails before it uses p.
    Vec2 up{0, p ? pos.y - 5 - p->feet().y : 0};
    if (up.y < 0 && up.y > -WADES && abs(p->pos.x - pos.x) < TILE / 2 + 10 && p->fits(up, p->pos))
      p->jump_to(p->pos + up), p->velocity.y = 0;
  }
  void enter() override {
    freeze();
    play({.snd = {{"ice_crack", -12, 1.4}},
           .burst = {{.tex = "mote",
             .amount = 10,
             .lifetime = .6,
             .radius = 12,
             .spread = 180,
             .speed = {20, 60},
             .gravity = {0, 120},
             .colors = {"#ffffff", "#bfefff", {"#6ab8e8", .5}}}}},
      pos);
  }
  void step(double dt) override {
    left -= dt;
    if (lava && rnd.chance(3 * dt)) play({.smoke = {1, 20}}, pos + Vec2{rnd.real(-12, 12), 2}, "#cfd8e0");
    if (left > 0) return;
    play({.snd = {{lava ? "ignite" : "ice_crack", -14, 1.3}},
           .burst = {{.tex = "mote",
             .amount = 8,
             .lifetime = .5,
             .radius = 12,
             .dir = {0, 1},
             .spread = 40,
             .speed = {20, 50},
             .gravity = {0, 200},
             .colors = {"#bfefff", {"#6ab8e8", .5}}}}},
      pos);
    free();
  }
  void draw(Draw &d) override {
    // The parity of left * 8 changes eight times a second, which makes four blinks a second near
    // the end.
    d.alpha(left < 1.5 && int(left * 8) % 2 == 0 ? .55 : 1).pic(sprite("floe", {cell.x % 3}, paint_floe), {-16, -6});
  }
};

namespace {
// A cell is wet if it says so, and so is a thing that stands under the surface.
char wet(const Grid &g, int x, int y) {
  auto liquid = [&](int x, int y) {
    char c = g.at(x, y);
    return c == '~' || c == 'L' ? c : char(0);
  };
  if (char c = liquid(x, y)) return c;
  // The test for 0 is needed because strchr also finds the 0 that ends its string.
  auto opens = [&](int x) { return g.at(x, y) && std::strchr("DRBkth%", g.at(x, y)); };
  auto beyond = [&](int side) { // of a door under water
    int to = x;
    while (opens(to)) to += side;
    return liquid(to, y);
  };
  // Such a cell is wet if the first other cells to its left and right hold the same liquid; if
  // not, the tests below still decide.
  if (char c = opens(x) ? beyond(-1) : char(0); c && c == beyond(1)) return c;
  if (g.is(x, y, SOLID) || std::strchr("= Nn[]SAO?:", g.at(x, y))) return 0;
  if (char c = liquid(x, y - 1)) return c;
  // With no liquid above, a thing is wet only between two cells of the same one: '~' and '~' give
  // '~', but '~' and 'L' give 0.
  return liquid(x - 1, y) == liquid(x + 1, y) ? liquid(x - 1, y) : 0;
}

void fill_pools(Level &l) {
  const Grid &g = l.grid;
  const Liquid &lava = liquid("lava"), &other = liquid_of(l);
  PerCell<Pool> cells(g);
  bool any = false;
  for (int y = 0; y < g.h; y++)
    for (int x = 0; x < g.w; x++) {
      char c = wet(g, x, y);
      if (!c) continue;
      Pool &p = cells(x, y);
      // Liquid beside a free dry cell counts as falling, and so is neither surface nor top: it
      // can't be frozen. The room's edge is not free.
      auto open = [&](int x) { return x >= 0 && x < g.w && !wet(g, x, y) && !g.is(x, y, SOLID) && g.at(x, y) != 'N'; };
      p.lava = c == 'L';
      p.liquid = p.lava ? &lava : &other;
      p.falling = open(x - 1) || open(x + 1);
      p.surface = !p.falling && !wet(g, x, y - 1);
      p.top = p.surface && !g.is(x, y - 1, SOLID);
      any = true;
    }
  // A room without a wet cell gets no Pools, so pools.first() has to be tested for null.
  if (any) l.add<Pools>([&](Pools &p) { p.cells = std::move(cells); });
}
const Rows<RoomStep> steps{{"pools", RoomStage::WALLS, fill_pools}};

std::string runs_out(const RoomFile &room, const Rec &r) {
  auto is_wet = [&](int x, int y) { return wet(room.grid, x, y) != 0; };
  auto dry = [&](int x, int y) {
    return !closed(room.grid, x, y) && room.grid.at(x, y) != 'N' && !is_wet(x, y) && !is_wet(x, y - 1);
  };
  int x = r.i(0), y = r.i(1);
  // A single column with liquid above and none beside it may hang free; a wider one counts as a
  // pool and needs its walls.
  bool falls = is_wet(x, y - 1) && !is_wet(x - 1, y) && !is_wet(x + 1, y);
  bool leaks = !falls && (dry(x - 1, y) || dry(x + 1, y) || dry(x, y + 1));
  return leaks ? "runs out; a pool has rock left, right and below" : "";
}
const Rows<Legend> letters{{.key = "~", .help = "liquid; which one says \"liquid\"", .wrong = runs_out},
  {.key = "L", .help = "lava", .wrong = runs_out}};
const Rows<RoomSetting> settings{{"liquid", "$liquid: what is in its pools"}};
const Rows<WordList> words{{"liquid", [] {
                              std::vector<std::string> all;
                              for (const Liquid &l : LIQUIDS) all.push_back(l.key);
                              return all;
                            }}};
} // namespace

std::vector<Surface> surfaces(const Level &room, int cells, double deep) {
  const Grid &g = room.grid;
  std::vector<Surface> all;
  auto look_along = [&](double y, auto depth, auto look) { // of a column, none where there is no surface
    Surface s{y, 0, 0, 0, ""};
    auto end = [&] {
      if (!s.look.empty() && s.right - s.left >= cells * TILE) all.push_back(s);
      s.look = "";
    };
    for (int x = 0; x <= g.w; x++) {
      double d = x < g.w ? depth(x) : 0;
      // look is asked only where the depth is above 0, which for pools means that the cell has a
      // liquid to name. A column shallower than deep gives "" and splits the surface: depths 50,
      // 20, 50 with deep 30 make two.
      std::string l = d > 0 && d >= deep ? look(x) : "";
      if (l != s.look) end();
      if (l.empty()) continue;
      if (s.look.empty()) s = {y, double(x * TILE), 0, d, l};
      s.right = (x + 1) * TILE, s.deep = min(s.deep, d);
    }
    end();
  };
  if (const Pools *p = pools.first())
    for (int y = 0; y < g.h; y++)
      look_along(
        y * TILE + LINE,
        [&](int x) {
          int foot = y;
          while (p->cells.at(x, y).top && p->cells.at(x, foot).liquid) foot++;
          return foot > y ? (foot - y) * TILE - LINE : 0;
        },
        [&](int x) { return std::string(p->cells.at(x, y).liquid->key); });
  for (const Waters *w : waters) {
    int row = cell_of({0, w->y}).y;
    if (w->kind.empty()) continue;
    look_along(
      w->y,
      [&](int x) {
        int foot = g.is(x, row - 1, SOLID) || g.is(x, row, SOLID) ? -1 : g.floor_below(x, row);
        return foot < 0 ? 0 : foot * TILE - w->y;
      },
      [&](int) { return std::string(w->kind == "lava" ? "lava" : w->key); });
  }
  return all;
}

const Pool *Pools::at(Vec2 point) const {
  Cell c = cell_of(point);
  const Pool &p = cells.at(c);
  // In a surface cell the first 8 px still count as air, though the line is drawn higher.
  return p.liquid && (!p.surface || point.y >= c.y * TILE + 8) ? &p : nullptr;
}

const Pool *Pools::crossed(Vec2 from, Vec2 to) const {
  Cell c = cell_of(to);
  double line = c.y * TILE + LINE;
  // Only the cell of `to` is looked at, and only a way down counts: with the cell's top at 320 the
  // line is 325, so 322 to 326 crosses it and 326 to 330 does not. A floe there stands in the way.
  return cells.at(c).top && !_floes.at(c) && from.y < line && to.y >= line ? &cells.at(c) : nullptr;
}

bool Pools::freeze(Vec2 at) {
  Cell c = cell_of(at);
  if (!cells.at(c).top) return false;
  if (_floes.all.empty()) _floes = PerCell<Ref<Floe>>(level()->grid);
  for (int x = c.x - 1; x <= c.x + 1; x++) {
    if (!cells.at(x, c.y).top) continue;
    if (Floe *f = _floes.at(x, c.y).get())
      f->freeze(), play({.sparkle = {6, 12}}, f->pos, "#dff6ff");
    else
      _floes(x, c.y) = &level()->add<Floe>([&](Floe &f) {
        f.lava = cells.at(x, c.y).lava;
        f.cell = {x, c.y};
        // The slab's top, 5 px above pos, is thus level with the cell's top.
        f.pos = {x * TILE + TILE / 2, c.y * TILE + LINE};
      });
  }
  Audio::play("ice_crack", -6);
  return true;
}

Cell Pools::touched(Vec2 at, Vec2 half) const {
  Cell worst{-1, -1};
  int most = 0;
  // Acid scores 3 below and 4 on its surface, lava 7 and 8: lava outweighs the rest, and within
  // one liquid the surface wins. The lower corners come first and keep a tie.
  for (Vec2 corner : {Vec2{-1, 1}, {1, 1}, {-1, -1}, {1, -1}})
    if (const Pool *p = this->at(at + half * corner))
      if (int bad = 1 + p->surface + 2 * p->liquid->harms + 4 * p->lava; bad > most)
        worst = cell_of(at + half * corner), most = bad;
  return worst;
}

// A burn spares him like any blow, and a ward against lava makes that longer. Who runs on through a door may be in it
// before he sees it: he has a moment to get out.
bool burns(const Player &p, bool lava, double &again) {
  constexpr double JUST_IN = 1;
  if (now.game < again || p._invulnerable > 0 || (p._room_t < JUST_IN && !GameState::room_entry.empty())) return false;
  // Written only when he does burn. With an invulnerable_time of 1 and a ward of .5, lava waits
  // 1.5 s and acid 1 s; .5 s is the least before the ward counts.
  again = now.game + max(.5, p.invulnerable_time) * (lava ? 1 + GameState::mod_value("lava_ward") : 1);
  return true;
}

void Pools::step(double) {
  // burns is not asked for creatures: hazard_hurt is called in every step that finds them in a
  // harmful liquid.
  for (Creature *c : enemy)
    if (const Pool &p = cells.at(touched(c->pos, c->size / 2)); p.liquid && p.liquid->harms)
      c->hazard_hurt(p.lava ? 3 : 1);

  Player *p = player();
  if (!p) return;
  Cell cell = touched(p->pos, {10, 14});
  const Pool &in = cells.at(cell);
  Body *under = p->on_floor ? p->floor() : nullptr;
  bool borne = under && !under->terrain && !at(p->pos + Vec2{0, 4}); // on a lily pad only his feet get wet
  // Borne over harmless water he counts as out of it; over a harmful one he stays in and goes on
  // to the burn.
  if (!in.liquid || (borne && !in.liquid->harms)) return p->exit_liquid(*this);
  const Ramp &r = in.liquid->ramp;
  p->enter_liquid(*this, {in.liquid->key, {r[5], r[4], r[3]}, in.top, cell.y * TILE + double(LINE)});
  if (!in.liquid->harms || (!in.lava && GameState::gear.has("hazard_suit"))) return;
  // burns has to come last, as its yes already sets the next time.
  if (burns(*p, in.lava, _burns_again)) p->hurt(1, p->pos + Vec2{0, 16}, false, true);
}

// As in other waters, half of it lies behind all who swim, or they would get lost in it.
struct HalfPools : Node {
  const Pools *pools = nullptr;
  void draw(Draw &d) override { pools->paint(d, true); }
};
void Pools::enter() {
  ::pools.join(*this);
  // z on the right is that of the Pools, 3, so this half gets -4; a change to the one moves the
  // other.
  add<HalfPools>([&](HalfPools &h) { h.pools = this, h.z = -1 - z; });
}
void Pools::draw(Draw &d) {
  paint(d, false);
  if (!player()) return;
  Cell c = cell_of(player()->feet() - Vec2{0, 2});
  if (!cells.at(c).lava) return;
  while (cells.at(c.x, c.y - 1).lava) c.y--;
  show_sunk(d, c.y * TILE + LINE + 3);
}

void Pools::paint(Draw &d, bool behind) const {
  Rect seen = camera() ? camera()->seen() : Rect{{}, level()->level_size};
  int frame = int(now.game * FRAMES) % FRAMES;
  // Two by two is enough, as fill_pools gives a room only lava and one other liquid.
  const Texture *looks[2][2] = {}; // as _looks, asked for once a frame
  for (int y = int(seen.y / TILE); y <= seen.bottom() / TILE; y++)
    for (int x = int(seen.x / TILE); x <= seen.right() / TILE; x++) {
      const Pool &p = cells.at(x, y);
      if (!p.liquid || (behind && (p.lava || p.falling))) continue;
      int which = int(p.liquid - LIQUIDS);
      Rect cell{x * TILE, y * TILE, TILE, TILE};
      if (p.falling) {
        // The offset into the sheet shrinks by 32 px a second, which slides the streaks down; 128
        // px come round in 4 s.
        d.tile(sprite("fall", {which}, paint_fall), cell, {x * TILE % FALL, mod(y * TILE - now.game * 32, FALL)});
        continue;
      }
      bool roofed = p.surface && level()->grid.is(x, y - 1, ROCK), line = p.surface && !roofed;
      const Texture *&t = looks[p.lava][line];
      if (!t) {
        Slot &look = _looks[p.lava][line];
        if (!look.last) look.last = sprite("pool", {which, frame, line}, paint_pool); // no dry pool comes into view
        t = &look.show("pool", {which, frame, line}, paint_pool);
      }
      if (!*t) continue;
      // Banks stay before it, and it fills the hollows under a roof.
      for (int up = roofed; up >= 0; up--) {
        Rect to = cell.moved({0, -up * TILE});
        d.part(*t, {x % (W / TILE) * TILE, mod(y - up, H / TILE) * TILE, TILE, TILE}, to);
        if (level()->ground && !behind) level()->ground->draw_part(d, to);
      }
      if (behind) continue;
      uint32_t dice = hash(x, y);
      // way runs from 0 to 3 in 6 s, and the bubble shows only below 1, or below .7 in a surface
      // cell, where it ends short of the line. The largest size, from .75 on, is thus seen only in
      // deeper cells.
      if (double way = mod(now.game / 2 + dice % 300 / 100., 3.); way < (p.surface ? .7 : 1)) {
        int size = way < .35 ? 0 : way < .75 ? 1 : 2;
        Vec2 at{x * TILE + 6 + dice % 20, (y + 1) * TILE - std::lround(TILE * way)};
        d.pic(sprite("bubble", {which, size}, paint_bubble), at - Vec2{size + 1, size + 1});
      }
      // The cell's hash gives it a period of 3.2 to 5.6 s and a start of its own, so blisters
      // don't rise together; 1.15 s is the length that draw_blister is made for.
      if (double t = mod(now.game + dice % 97, 3.2 + dice % 5 * .6); p.lava && p.top && dice % 9 > 3 && t < 1.15)
        draw_blister(d, {x * TILE + 7 + dice % 18, y * TILE + 6}, t, dice);
    }
}
const Rows<EffectKey> effects{{"lava_ward", "guard"}};
