// Air that rises: it lifts whoever glides in it. Out of vents in the floor, up through whole shafts, and over warm
// ground, where it also breaks a fall.
#include "game/services/galaxy.hpp"
#include "game/services/items.hpp"
#include "game/services/remind.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"
#include "game/side/props/decor.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color SHADE{.15, .18, .3, .3}; // beside each streak, or pale skies would hide it
constexpr double VENT = 330, SHAFT = 420, THERMAL = 240, BUOY = 900, SINK = 160, WARM_HEIGHT = 5 * TILE;

// Of all the air he is in the strongest lifts him.
void lift(double speed) { player()->updraft = max(player()->updraft, speed); }
// Who hops into air that so plainly rises, and falls back, hears what it would take.
void miss_wings() {
  // Speaks up only while he is falling and lacks the ability; standing or rising he hears nothing.
  if (player()->on_floor || player()->velocity.y <= 0 || GameState::has_ability("glide")) return;
  remind("The air rises here, but not with you. The Wingseed would ride it. " + GameState::where_found("glide"));
}

// A column of air over one spot in the floor. enter() measures how high it reaches, and the lift,
// the motes and the streaks all go by that height.
struct Vent : Machine {
  double high = TILE;
  Color tint = "#f0e0c0";
  static Site site(const Rec &r) { return {.carries = {{r.i(0), 0, 1, r.i(1) + 1}}, .how = Site::GLIDES}; }
  void read(const Spot &s) { pos = s.at, z = 2; }
  void enter() override {
    Cell c = cell_of(pos);
    const Grid &g = level()->grid; // up to where he is still in the picture
    // Climbs a cell at a time to the first rock or '=' ledge, or until near the room's top. If the
    // fourth cell up is the first solid one, high ends at 4 * TILE.
    while (high < pos.y - TILE && !g.is(c.x, c.y - int(high / TILE), SOLID) && g.at(c.x, c.y - int(high / TILE)) != '=')
      high += TILE;
    const std::string &theme = level()->look.theme;
    if (among(theme, "jungle garden ruins")) tint = "#e8f0c8";
    if (theme == "toxic") tint = "#c8f0a0";
    if (theme == "ice") tint = "#e0f0ff";
    if (theme == "city") tint = "#f0e8d8";
    // Motes rise at about 120 px/s, so a life of high / 120 takes them to the top: 3 s for 360 px.
    // Preprocessing for as long fills the column from the start.
    PFX::emitter(*this, {0, 14},
      {.tex = "mote",
        .amount = int(10 + 3 * high / TILE),
        .lifetime = high / 120,
        .preprocess = high / 120,
        .rect = {17, 2},
        .spread = 4,
        .speed = {100, 140},
        .colors = {fade(tint, .95), fade(tint, .6), fade(tint, .2)},
        .add = true});
  }
  bool works() const override { return true; }
  void step(double) override {
    Player *p = player();
    if (!p || abs(p->pos.x - pos.x) >= 30) return;
    // How deep he is below the top of the column. The lift is nothing there and full from 64 px
    // down; at 32 it is 165, so it dies away toward the top instead of ending at a stroke.
    double under = p->pos.y - pos.y - 16 + high;
    if (under > -8 && under < high) lift(VENT * clamp(under / 64, 0, 1)), miss_wings();
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    p.rect({-22, 13, 44, 3}, "#1a120a").rect({-18, 13, 36, 1}, fade(tint, .8));
    for (int x = -18; x < 18; x += 6) p.rect({x, 14, 3, 2}, "#3a2e22");
    shine(p, {0, 12}, 40, fade(tint, .35 + .1 * std::sin(1.6 * now.live)));
    drift(9, 150 / high, now.live, [&](int i, double k) {
      Vec2 at{-18 + 4.5 * (5 * i % 9) + 3 * std::sin(2 * now.live + 1.7 * i), 16 - k * high};
      Vec2 tip = at - Vec2{2 * std::sin(3 * now.live + i), 22};
      p.line(round(at) + Vec2{2, 0}, round(tip) + Vec2{2, 0}, fade(SHADE, .3 * (1 - k)), 2)
        .line(round(at), round(tip), fade(tint, .8 * (1 - k)), 2);
    });
  }
};

// Fills a block of columns from a given row down to the room's bottom. No streaks are stored:
// their places follow from the clock and a hash.
struct Shaft : Machine {
  Rect air;
  double hiss = 0;
  static Site site(const Rec &r) {
    double wide = r.i(1) - r.i(0) + 1;
    return {.open = {{r.i(0), r.i(2), wide, 1}}, .carries = {{r.i(0), r.i(2), wide, 1000}}, .how = Site::GLIDES};
  }
  // Still in cells; enter() turns them into px, with the level's height to reach down to.
  void read(const Rec &r) { air = Rect(r.i(0), r.i(2), r.i(1) - r.i(0) + 1, 0), z = -1; }
  void enter() override { air = {air.x * TILE, air.y * TILE, air.w * TILE, level()->level_size.y - air.y * TILE}; }
  Vec2 heart(Vec2 near) const override {
    return {clamp(near.x, air.x, air.right()), clamp(near.y, air.y, air.bottom())};
  }
  bool works() const override { return true; }
  void step(double dt) override {
    Player *p = player();
    if (!p || !air.has(p->pos)) return;
    // Unlike in a vent, at least a quarter is left at the top edge: 105 there, 210 at 48 px down,
    // all 420 from 96.
    lift(SHAFT * clamp((p->pos.y - air.y) / 96, .25, 1));
    miss_wings();
    if ((hiss -= dt) <= 0 && p->is_gliding()) Audio::play("hiss", -18, 1.6), hiss = 1.1;
  }
  void draw(Draw &d) override {
    Rect seen = common(camera() ? camera()->seen() : air, air);
    if (seen.w <= 0 || seen.h <= 0) return;
    Pen p(d, *this);
    // Rows start at multiples of TILE in the room, so they stay put as the camera moves. Each
    // strip lies inside the last one, and their faint tints add up.
    for (double y = std::floor(seen.y / TILE) * TILE; y < seen.bottom(); y += TILE) // paler toward its middle
      for (double in = 0; in < air.w / 2; in += TILE / 2.)
        p.rect({air.x + in, y, air.w - 2 * in, TILE}, {.9, .97, 1, .035 * clamp((y - air.y) / 96 + .3, 0, 1)});
    int n = int(air.w / TILE) * int(max(air.h / 60, 4)); // streaks that rise, each at its own speed
    for (int i = 0; i < n; i++) {
      // The hash gives streak i the same speed, 160 to 319, and the same offset in each frame; mod
      // brings it back to the bottom.
      double speed = 160 + hash(i, 1) % 160, y = air.bottom() - mod(now.live * speed + hash(i, 2) % 9999, air.h);
      double x = air.x + 6 + hash(i, 3) % unsigned(air.w - 12), shows = clamp((y - air.y) / 96, 0, 1);
      if (!seen.grow(32).has({x, y})) continue;
      x += 3 * std::sin(.03 * y + i);
      p.line({x + 2, y + 2}, {x + 2, y + speed / 8}, fade(SHADE, .25 * shows), 2)
        .line({x, y}, {x, y + speed / 8}, {1, 1, 1, .35 * shows}, 2)
        .line({x, y}, {x, y + speed / 20}, {1, 1, 1, .6 * shows});
    }
  }
};

struct Thermal : Node {
  Ramp colors; // the air, its motes, its fluff
  bool inside = false;
  void step(double dt) override {
    Player *p = player();
    double under = p ? p->pos.y - pos.y + WARM_HEIGHT : 0;
    // exchange() hands back the last step's value, so the sound below comes on entering and not in
    // each step.
    bool was = std::exchange(inside, p && !p->on_floor && abs(p->pos.x - pos.x) < 22 && p->pos.y < pos.y && under > 20);
    if (!inside) return;
    double k = clamp(under / 48, 0, 1);
    lift(THERMAL * k);
    if (double &fall = p->velocity.y; fall > 0) {
      // Two brakes in turn. With k = 1 and dt = 1/60 the first takes a fall of 400 to 385 and the
      // second takes that to 345. The second stops at SINK; below 160 the first alone goes on
      // toward 0.
      fall = max(fall - BUOY * k * dt, 0);
      fall = min(fall, max(SINK, fall - 2400 * dt));
    }
    if (!was) play({.snd = {{"updraft", -8, {.9, 1.1}}}}, pos);
  }
  void draw(Draw &d) override {
    if (camera() && !camera()->seen().grow(WARM_HEIGHT).has(pos)) return;
    Pen p(d, *this);
    for (int i = 0; i < 3; i++) { // the air trembles
      std::vector<Vec2> line;
      for (double y = 0; y <= WARM_HEIGHT; y += 8)
        line.push_back({12. * (i - 1) + 4 * std::sin(.07 * y - 3 * now.live + 2 * i), -y});
      p.path(line, fade(colors[0], .13));
    }
    drift(26, .35, now.live, [&](int i, double k) {
      bool fluff = i % 5 == 0;
      double x = int(hash(i, 7) % 35) - 17 + std::sin(3 * now.live + i) * (fluff ? 6 : 3);
      Color c = fade(colors[fluff ? 2 : 1], .9 * min(1, 4 * (1 - k)));
      p.rect({x, -2 - k * WARM_HEIGHT, fluff ? 2 : 1, fluff ? 2 : 1}, c);
    });
  }
};

// Tries spots along the ground and places at most MOST, each more than APART px to the right of
// the one before.
void warm(DecorRoom &r, Rng &rng) {
  constexpr int REACH = 22, CLEAR = 7, MOST = 3;
  constexpr double APART = 700;
  Ramp colors = r.look.colors("thermals");
  // Thermal::draw() reads colors 0 to 2.
  if (colors.size() < 3) return;
  const Grid &g = r.level.grid;
  double last = -INFINITY;
  int made = 0;
  for (const Contour::Run &run : r.line)
    for (size_t k = 10; k + 10 < run.ys.size() && made < MOST; k += 4) {
      Vec2 foot = round(Vec2{run.x(k), run.ys[k]});
      if (foot.x - last <= APART || abs(run.ys[k - 4] - run.ys[k + 4]) >= 6 || !rng.chance(.12)) continue;
      bool clear = true;
      for (int up = 1; up <= CLEAR; up++)
        for (int dx : {-REACH, 0, REACH}) {
          Cell c = cell_of(foot + Vec2{dx, -up * TILE});
          clear &= g.at(c.x, c.y, '#') == ' ';
        }
      if (!clear) continue;
      r.add<Thermal>([&](Thermal &t) { t.pos = foot, t.z = 3, t.colors = colors; });
      // With the loop's own 4 the search goes on 60 entries further.
      last = foot.x, made++, k += 56;
    }
}

const Rows<Legend> vents{letter<Vent>("a", "vents", "a vent: rising air for whoever glides", GROUNDED)};
const Rows<RoomSetting> here{each<Shaft>("updraft", "x x y: air rises between these columns up to this row")};
const Rows<Decor> thermals{{"thermals", 85, FOR_LOOKS | OUTDOORS | NO_BOSS, warm}};
} // namespace
