// Creatures of the ice: beetles that burst into splinters, hares that skid, shells of ice that break, icicles that are
// awake. Their splinters fly even when nobody sees them leave.
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Color PALE = "#bfe8ff", HAIL = "#dff4ff", GLASS = "#cdeeff", SNOW = "#e8f4ff", DARK = "#1c3048";
// A four-beat swing: rest, one way, rest, the other. Every index is kept below 4, here or by the
// caller, and adding 2 puts a limb half a cycle behind its neighbour.
constexpr int STEPS[] = {0, 1, 0, -1};
const Ramp &ice() { return PIX::ramp_colors("ice"); }

// Splinters.

Canvas paint_splinter(const int *k) { // colour, radius, which of 16 ways it points
  // The painters here see nothing but the ints in k, so whatever a picture depends on must be
  // packed into the list handed to blit, in the order that the painter reads.
  Color bright = unpack(k[0]), mid = mix(bright, Color(ice()[3]), .6), dark = mix(bright, Color(ice()[2]), .75);
  double r = k[1];
  // The side grows with the radius: at r = 4 it is 23, and the point reaches 2 * r = 8 of the 11
  // pixels on each side of the centre, leaving room for the two outlines.
  int side = int(std::lround(4 * r)) + 7;
  Vec2 along = polar(k[2] * TAU / 16), across = along.turned(PI / 2);
  Canvas c(side, side, {side / 2, side / 2});
  c.poly({along * 2 * r, across * .8 * r, along * -1.6 * r, across * -.8 * r}, [&](double, double, int x, int y) {
    // off is the signed distance from the long axis. The half whose outward side faces up and left
    // is lit, the strip within .6 of the axis is the ridge, and what lies beyond .45 * r is rim.
    double off = dot({x, y}, across);
    bool lit = dot(across * sign(off), {-1, -1}) > 0, rim = abs(off) > .45 * r;
    return abs(off) < .6 ? Color() : lit ? (rim ? mid : bright) : rim ? dark : mid;
  });
  return c.outline(ice()[0]).outline(fade(bright, .3));
}
ShotSpec splinter(Color color, double radius, double secs, double fall = 0) {
  return {.lifetime = secs,
    .color = color,
    .radius = radius,
    .effect = "freeze",
    .fall = fall,
    .always_flies = true,
    .picture = [](Shot &s, Pen &p) {
      p.blit("ice_splinter", {pack(s.color), int(std::lround(s.radius)), s.heading()}, paint_splinter);
    }};
}
ShotSpec icicle() {
  ShotSpec s = splinter(GLASS, 5, 1.6, 800);
  s.on_end = [](Shot &s, Body *met) {
    // With nothing met, or with the player met, it just ends; anything else makes it throw up two
    // shards.
    if (!met || as<Player>(met)) return;
    for (int side : {-1, 1})
      fire(*s.parent(), s.pos - Vec2{0, s.radius + 6}, {160. * side, -180},
        {.lifetime = .8, .color = "#e8f8ff", .radius = 3, .effect = "freeze", .from_player = false, .fall = 900});
  };
  return s;
}

// The frost mite carries its splinters on its back, and throws them when it dies.

Canvas paint_mite(const int *k) { // colour, step, shine
  Ramp legs = material_ramp(unpack(k[0])), body = hue_ramp(unpack(k[0]));
  body.colors.resize(4), body.colors[0] = to8("#1c2c58");
  int step = k[1], shine = k[2];
  Canvas c(38, 28, {19, 17});
  for (int i = 0; i < 4; i++) {
    int x = -9 + 6 * i, s = STEPS[(step + 2 * i) % 4];
    Vec2 knee{x + 1, 2 - abs(s)};
    c.line({x - 1, 4}, knee, legs[1], 2).line(knee, {x + 2 + s, 9}, legs[2]);
  }
  c.oval({0, 3}, {12.5, 5.6}, [&](double dx, double dy, int x, int y) {
    return y < 1 && PIX::noise(x, y, 7) > .78 ? ice()[5] : pick(body, .45 - .3 * dx - .5 * dy, x, y);
  });
  for (int x : {-4, 4}) c.line({x, 0}, {x, 6}, legs[2]);
  c.oval({-13, 3}, {4.4, 4}, tone({"#141e44", "#22386a", "#33528a"}, .6, .25, .3));
  c.dot({-18, 5}, legs[4]).dot({-17, 6}, legs[4]);
  c.stamp({" b ", "bwb", " d "}, {{'b', "#7fe8ff"}, {'w', {}}, {'d', ice()[3]}}, -17, 0);
  for (Vec2 tip : {Vec2{-7, -12}, {7, -11}, {0, -16}}) {
    int lift = tip.x == 0 && shine;
    for (int y = int(tip.y); y <= -1; y++) {
      // Each crystal widens from nothing at the tip to 5 on either side at y -1, since lround
      // takes 4.5 up. The tips must stay above -1: a tip at -1 would divide by zero.
      int half = int(std::lround(4.5 * (y - tip.y) / (-1 - tip.y)));
      for (int x = -half; x <= half; x++) {
        int shade = x == 0 ? 5 : x == half ? 2 : y >= -2 || x > 0 ? 3 : 4;
        c.set_px(int(tip.x) + x, y, ice()[size_t(min(shade + lift, 5))]);
      }
    }
  }
  c.outline(INK);
  if (shine == 2) c.rect(-1, -18, 2, 1, Color{}).rect(0, -19, 1, 1, Color{});
  return c;
}
void draw_mite(Creature &c, Pen &p) {
  // Rounds to 0, 1 or 2; with four steps that makes twelve pictures for a colour instead of a new
  // one each frame.
  int shine = int(std::lround(1 + std::sin(3 * c._t)));
  p.blit("frost_mite", {pack(c.color), int(c._t * 12) % 4, shine}, paint_mite, {0, -3});
}
void burst(Creature &c) {
  // The middle splinter leans away from the foe. It leaves at 300 against a fall of 800, so it
  // rises for .375 seconds and about 56 pixels, and comes down on the far side from him.
  double aside = c.to_foe().x > 0 ? -60 : 60; // whoever jumped on it comes down again where he was
  for (Vec2 way : {Vec2{-140, -240}, {aside, -300}, {140, -240}})
    c.fire(c.at(0, -c.size.y / 2), way, splinter(PALE, 4, 1, 800));
}

// The drift hopper finds no grip where it lands, and sits sunk in the snow before it leaps.

constexpr double GRIP = 380, BURIED = .6, SKIDS = 30;

void skid(Creature &c) {
  // A _wait that has grown means that hop has just set a new pause, so the extra .1 is added once
  // for each pause and not in every frame.
  double before = c._wait;
  hop(c, GRIP);
  if (c._wait > before) c._wait += .1;
}
Canvas paint_hare(const int *k) { // colour, pose: 0 sitting, 1 in the air, 2 skidding, 3 buried; ears
  Ramp r = hue_ramp(unpack(k[0]));
  int pose = k[1], ears = k[2], lean = pose == 1 ? 3 : pose == 2 ? -1 : 0;
  Canvas c(28, 34, {14, 23});
  auto ear = [&](Vec2 root, Vec2 tip, Color color) {
    c.line(root, tip, color, 3)
      .line(mix(root, tip, .15), mix(root, tip, .7), "#9ac8f0")
      .line(mix(root, tip, .82), tip, "#34486a", 2);
  };
  ear({-4, -6}, {-7 + lean, -19 + ears}, r[3]);
  ear({3, -7}, {4 + lean, -20 + 1 - ears}, r[2]);
  std::array<Vec2, 2> feet{Vec2{-6, 9}, {4, 9}};
  if (pose == 1) feet = {Vec2{2, 10}, {8, 8}};
  if (pose == 2) feet = {Vec2{-9, 9}, {-2, 10}};
  for (Vec2 f : feet) c.rect(int(f.x) - 3, int(f.y) - 1, 7, 2, r[2]).rect(int(f.x) - 2, int(f.y) - 1, 4, 1, r[3]);
  c.disc(0, 0, 11, [&](double, double, int x, int y) {
    if (std::hypot(x, y) > 9.4 + 1.6 * PIX::noise(x, y, 3)) return Rgba{};
    return pick(r, .62 - .028 * x - .042 * y, x, y, SOFT);
  });
  for (Vec2 at : {Vec2{2, -4}, {5, 1}, {-1, 3}, {4, 6}}) c.dot(at, r[1]).dot(at + Vec2{1, 0}, r[1]);
  c.rect(-6, -4, 2, 3, "#1a2c44").rect(-6, -4, 1, 1, Color{}).rect(-10, 0, 2, 1, "#9ac8f0").dot({-9, 1}, "#9ac8f0");
  c.dot({-8, 3}, r[2]).outline(INK);
  // Rubs out the lower rows, feet included, after the outline is drawn, so no dark line closes the
  // cut; draw_hare then lays the snow drift over it.
  if (pose == 3) c.rect(-14, 4, 28, 7, Rgba{});
  return c;
}
Canvas paint_drift(const int *) {
  Ramp r{"#7a9ab8", "#a8c4dc", "#d6e8f6", SNOW, Color{}};
  Canvas c(34, 11);
  c.poly({{1, 11}, {6, 3}, {13, 1}, {21, 2}, {28, 4}, {33, 11}},
    [&](double, double, int x, int y) { return pick(r, .9 - (x - 10) / 68. - y / 22., x, y, SOFT); });
  return c.outline(INK).dot({10, 3}, {}).dot({18, 3}, {});
}
void draw_hare(Creature &c, Pen &p) {
  // The poses are ranked: in the air, then skidding, then buried, then sitting. In liquid snow is
  // false, so on the floor there it can only sit.
  bool snow = c.on_floor && !in_liquid(c.pos), skids = snow && abs(c.velocity.x) > SKIDS;
  bool buried = snow && !skids && c._wait < BURIED;
  int pose = !c.on_floor ? 1 : skids ? 2 : buried ? 3 : 0;
  p.blit("drift_hopper", {pack(c.color), pose, std::sin(4 * c._t) > 0}, paint_hare, {0, buried ? 1. : -5});
  if (buried) p.blit("snow_drift", {}, paint_drift, {0, 5});
  for (int i = 0; skids && i < 3; i++) { // it throws up snow
    Vec2 at{-sign(c.velocity.x) * c.direction * (10. + 5 * i), 8 - 2 * i - abs(std::sin(20 * c._t + i)) * 3};
    p.disc(at, 2 - .5 * i, fade(SNOW, .9 - .25 * i));
  }
}

// The floeback's shield of ice turns four shots, then it is gone.

struct Shield {
  int left = 4;
};
bool shielded(Creature &c, const Impact &hit) {
  // With none left, or for a hit that guards doesn't cover, nothing is stopped. Otherwise one is
  // used up, and the hit that takes the last is turned as well. The third sound number climbs
  // through 1.1, 1.2 and 1.3 as the shield wears.
  int &left = c.own<Shield>().left;
  if (!left || !c.guards(hit, .8)) return false;
  if (--left)
    play({.snd = {{"ice_crack", -8, 1.4 - .1 * left}}}, c.pos);
  else
    play({.snd = {{"ice_crack", -2, .8}}, .debris = {8, 140, 0, GLASS}, .boom = {22, GLASS}}, c.at(12, -4));
  return true;
}
Canvas paint_floe(const int *k) { // colour, what is left of its shield, step
  Ramp r = material_ramp(unpack(k[0])), shell = lit(r), face = lit(shell);
  int left = k[1], step = k[2];
  Canvas c(44, 32, {22, 17});
  for (int i = 0; i < 2; i++) {
    int x = 16 * i - 8, s = STEPS[(step + 2 * i) % 4], lift = s && i == step % 2;
    c.rect(x - 3 + s, 6, 6, 6 - lift, r[1])
      .rect(x - 3 + s, 6, 2, 6 - lift, r[2])
      .rect(x - 4 + s, 11 - lift, 7, 1, r[2]);
  }
  for (int x = -14; x <= 14; x++)
    for (int y = -10; y <= 7; y++) {
      double dx = x / 14.5, dy = (y - 7) / 17.5;
      if (dx * dx + dy * dy <= 1)
        c.set_px(x, y, y >= 5 ? r[1] : pick(shell, .5 - .35 * dx - .04 * (y + 2), x, y, SOFT));
    }
  c.line({-12, 4}, {12, 4}, r[0]).dot({-13, 4}, r[1]).dot({13, 4}, r[1]);
  // Only good for x from -9 to 9: beyond that the root is of a negative number and gives NaN. It
  // runs from 7 at the ends to -4 in the middle (-3.5, rounded away from zero).
  auto arc = [](int x) { return std::round(7 - 10.5 * std::sqrt(1 - x * x / 81.)); };
  for (int x = -9; x <= 9; x++) c.dot({x, arc(x)}, r[1]);
  for (int x : {-9, -3, 3, 9}) c.line({x, arc(x)}, {1.4 * x, 3}, r[1]);
  for (int x : {-3, 3}) c.line({x, arc(x)}, {x + sign(x), -9}, r[1]);
  c.line({-11, -1}, {-7, -6}, r[4]);
  for (int x = -11; x <= 7; x++) { // snow on its back
    // Looks down for the shell's upper edge. The columns from -11 to 7 all cross the shell, which
    // spans -14 to 14, so the search ends; it relies on finding paint in every column.
    int top = -10;
    while (!c.filled(x, top)) top++;
    int deep = x < -9 || x > 5 ? 1 : PIX::noise(x, 0, 5) > .5 ? 3 : 2;
    for (int j = 0; j < deep; j++) c.set_px(x, top + j, j == 0 || x < -3 ? SNOW : Color("#a8c4dc"));
  }
  c.disc(-14, 4, 5.3, tone(face, .62, .25, .35, SOFT));
  if (!left) c.stamp({"ab", "bc", "c "}, {{'a', ice()[5]}, {'b', ice()[4]}, {'c', ice()[3]}}, -13, -6);
  if (!left) c.stamp({"ab", "c "}, {{'a', ice()[5]}, {'b', ice()[4]}, {'c', ice()[3]}}, -9, 1);
  if (left) {
    // The glass comes after the body and head: where something is painted it tints that by .6, and
    // elsewhere it lays down nearly solid ice.
    c.poly({{-20, -2}, {-10, -15}, {-2, -13}, {-4, 7}, {-14, 9}}, [&](double, double, int x, int y) {
      Color glass = pick(lit(lit(ice())), .45 - .035 * (x + 11) - y / 30., x, y, SOFT);
      return c.filled(x, y) ? mix(Color(c.get_px(x, y)), glass, .6) : fade(glass, .85);
    });
    c.line({-19, -2}, {-10, -14}, ice()[5]).line({-10, -14}, {-3, -12}, ice()[5]).line({-10, -13}, {-13, 7}, ice()[4]);
    const std::pair<Vec2, Vec2> cracks[] = {
      {{-8, -11}, {-12, -2}}, {{-12, -2}, {-18, 3}}, {{-12, -2}, {-6, 6}}, {{-9, -6}, {-4, -8}}};
    // Shows 0, 1 and 2 cracks with 4, 3 and 2 left, and all four with the last.
    for (int i = 0; i < (left == 1 ? 4 : 4 - left); i++) c.line(cracks[i].first, cracks[i].second, "#1e4a7a");
  }
  c.rect(-17, 2, 2, 2, DARK).dot({-17, 2}, {}).line({-18, 6}, {-16, 6}, r[1]); // it looks through its ice
  return c.outline(INK);
}
void draw_floe(Creature &c, Pen &p) {
  p.blit("floeback", {pack(c.color), c.own<Shield>().left, int(c._t * 8) % 4}, paint_floe, {0, -1});
}

// The hail shade gathers until it is dark, then it rains.

const Volley RAIN{.reload = 2.6,
  .n = 3,
  .way =
    [](Creature &, Vec2 to, int k) {
      // The rain leans towards the foe but by no more than 120: with him 100 to the right the base
      // is 60, and the three drops go at -10, 60 and 130.
      return Vec2{clamp(.6 * to.x, -120, 120) + 70 * (k - 1), 60};
    },
  .shot = splinter(HAIL, 4, 2.2, 500),
  .at = {0, 8},
  .apart = 6};

Canvas paint_cloud(const int *k) { // colour, puff, how dark it has gathered
  int gather = k[2];
  double p = STEPS[k[1]] * 1.5;
  Ramp r = hue_ramp(mix(unpack(k[0]), Color("#4a6888"), .4 * gather));
  Canvas c(34, 26, {17, 13});
  struct {
    Vec2 at;
    double r;
  } lobes[] = {{{-7, 2}, 6 + .5 * p}, {{7, 2}, 6 - .5 * p}, {{0, 3}, 6}, {{-3, -3}, 7}, {{4, -4}, 6.5 + .4 * p}};
  for (auto &l : lobes)
    c.oval(l.at, {l.r, l.r}, [&](double dx, double dy, int x, int y) {
      // The order of lobes matters: only the first three, the low ones, get the darker rim
      // underneath.
      bool under = &l < lobes + 3 && std::hypot(dx, dy) > .8 && dy > .1;
      return pick(r, .62 - .22 * dx - .42 * dy - (under ? .25 : 0), x, y, SOFT);
    });
  for (int x = -10; x <= 9; x++)
    for (int y = 4; y <= 7; y++)
      if (y == 7 || !c.filled(x, y)) c.set_px(x, y, r[1]);
  c.stamp({"d....d", "dd..dd", "gd..dg", "dd..dd"},
    {{'d', DARK}, {'g', gather == 2 ? Color("#e8fbff") : Color("#7fa8d0")}}, -6, -5);
  c.stamp({".dddd.", "d....d"}, {{'d', DARK}}, -6, 1).outline(INK);
  for (int x : {-6, 0, 6})
    if (gather == 2) c.dot({x, 8}, {}).dot({x, 9}, "#9fd8ff");
  return c;
}
void draw_cloud(Creature &c, Pen &p) {
  for (int i = 0; i < 3; i++) {
    double y = mod(20 * c._t + 6 * i, 14.);
    p.rect({-6. + 6 * i, std::round(8 + y), y < 7 ? 2. : 1, y < 7 ? 2. : 1}, HAIL);
  }
  // Nothing gathers until the cooldown is below .8. The 2.99 keeps the result at 0, 1 or 2: a
  // cooldown of .4 gives 1, and one at or below zero gives 2, where a factor of 3 would give a
  // stage that the painter doesn't know.
  int gather = int(clamp(1 - c._cooldown / .8, 0, 1) * 2.99);
  p.blit("hail_shade", {pack(c.color), int(c._t * 1.9) % 4, gather}, paint_cloud);
}

// The icicle mimic sleeps under its ceiling until somebody comes near.

const Volley ICICLE{.reload = 1.5,
  .way =
    [](Creature &, Vec2, int) {
      return Vec2{0, 40};
    },
  .shot = icicle(),
  .at = {0, 13},
  .snd = {"ice_crack", -12, 1.5}};
constexpr double WAKES = 200, OPENS = .6;

struct Sleep {
  double awake = 0;
};
void wake(Creature &c) {
  // Only awake is a reference; before, in the same declaration, is a plain copy, and so keeps the
  // value from before this frame's change.
  double &awake = c.own<Sleep>().awake, before = awake;
  // Moves to 1 near a foe and back to 0 away from him, at 3 a second, so OPENS is passed after .2
  // seconds. The sound plays on the upward crossing only, once for each waking.
  awake = toward(awake, c.near(WAKES), 3 * c.dt);
  if (before <= OPENS && awake > OPENS) Audio::play("ice_crack", -18, 1.9);
  drip(c);
}
Canvas paint_icicle(const int *k) { // colour, how awake, wiggle, drip
  Ramp r = hue_ramp(unpack(k[0]));
  int awake = k[1], drip = k[3];
  Canvas c(28, 30, {14, 10});
  for (int i = 0; awake && i < 4; i++) {
    int x = -8 + 5 * i, w = (i + k[2]) % 2 ? -1 : 1;
    c.line({x, -7}, {x + w, -9}, r[0]).dot({x + 2 * w, -10}, r[0]);
  }
  c.poly({{-9, -4}, {9, -4}, {-1.5, 16. + drip}}, [&](double, double, int x, int y) {
    double t = (y + 4.) / (19 + drip), mid = -2 * t;
    return r[x < mid - 6 * (1 - t) ? 4 : x < mid - 1 ? 3 : x > mid + 3 * (1 - t) ? 1 : 2];
  });
  c.line({-4, -2}, {-2, 11}, "#f0fbff").line({2, 0}, {1, 6}, ice()[5]);
  c.line({-10, -3}, {-9, 2}, r[3]).line({9, -3}, {9, 1}, r[2]);
  for (int x = -11; x <= 10; x++)
    for (int y = -7; y <= (PIX::noise(x, 0, 11) > .6 ? -2 : -3); y++)
      c.set_px(x, y, y < -5 || x < 0 ? SNOW : Color("#b4d2ec"));
  c.dot({-7, -6}, {}).dot({3, -6}, {});
  for (int x : {-6, 0})
    if (awake == 2)
      c.stamp({"wdd", "ddd", ".d."}, {{'w', {}}, {'d', DARK}}, x, -1);
    else if (awake)
      c.rect(x, 0, 3, 1, DARK);
  return c.outline(INK);
}
void draw_icicle(Creature &c, Pen &p) {
  double a = c.own<Sleep>().awake;
  int awake = a > OPENS ? 2 : a > .05;
  p.blit("icicle_mimic", {pack(c.color), awake, awake && int(c._t * 9 / PI) % 2, std::sin(2 * c._t) > 0}, paint_icicle,
    {0, 5});
}

// The rime spire's spikes grow until it throws them.

const Volley SPIKES{
  .range = 440, .reload = 2.8, .n = 3, .fan = .35, .speed = 240, .shot = splinter(PALE, 5, 1.8), .at = {6, -10}};

Canvas paint_spire(const int *k) { // colour, how far the spikes have grown, shimmer
  Ramp r = hue_ramp(unpack(k[0])), crystal = lit(r);
  int grown = k[1];
  // Growth 0 to 4 becomes .15 to 1. A full spike ends at x -3 - 4 - 12 = -19, next to the canvas's
  // left edge at -20, so longer spikes need a wider canvas.
  double g = .15 + .85 * grown / 4;
  Canvas c(40, 40, {20, 20});
  auto fill = [&](const std::vector<Vec2> &points, const Ramp &ramp, bool ridge = false) {
    c.poly(points, [&](double dx, double dy, int x, int y) {
      return pick(ramp, ridge ? (dx < 0 ? .65 : .2) - .15 * dy : .2 - .2 * dx - .2 * dy, x, y, SOFT);
    });
  };
  fill({{-13, 15}, {-8, 7}, {8, 7}, {13, 15}}, {Color(ice()[0]), Color(ice()[1]), Color(ice()[2]), "#4a6c98"});
  c.line({-8, 7}, {2, 7}, "#c8e4f6").line({3, 7}, {8, 7}, ice()[4]);
  fill({{-11, 9}, {-12, 2}, {-8, 8}}, crystal);
  fill({{8, 9}, {11, 3}, {12, 10}}, crystal);
  fill({{-6, 10}, {-4, -13}, {.5, -19}, {5, -13}, {7, 10}}, crystal, true);
  c.line({0, 8}, {0, -17}, k[2] ? Color{} : Color(ice()[5])).line({-3, -11}, {-4, 6}, ice()[5]);
  c.line({-6, 9}, {6, 9}, r[1]);
  c.stamp({"ddd", "gwd", ".d."}, {{'d', "#1a3050"}, {'g', "#3fb8ff"}, {'w', {}}}, -3, -14);
  Color tint = mix(PALE, Color{}, .5 * g);
  for (int i = 0; i < 3; i++) {
    Vec2 root{-3, -6 + 6 * i}, tip = root + Vec2{-4 - 12 * g, (i - 1) * 4 * g};
    c.poly(
      {root + Vec2{1, -3}, tip, root + Vec2{1, 3}}, tone({Color(r[2]), Color(r[3]), tint, tint}, .6, .1, .3, SOFT));
    c.line(root, mix(root, tip, .8), grown == 4 ? Color{} : Color(ice()[5]));
  }
  c.outline(INK);
  for (int i = 0; grown == 4 && i < 3; i++) {
    int y = -6 + 6 * i + 3 * (i - 1);
    c.rect(-18, y, 2, 1, Color{}).rect(-17, y - 1, 1, 1, Color{});
  }
  return c;
}
void draw_spire(Creature &c, Pen &p) {
  // The first .15 of the reload shows no growth; the rest is spread over four stages. With 1.4 of
  // 2.8 left, (.5 - .15) / .85 * 4 is 1.65, so 2. Using SPIKES.reload keeps the picture in time
  // with the shot.
  int grown = int(std::lround((clamp(1 - c._cooldown / SPIKES.reload, .15, 1) - .15) / .85 * 4));
  p.blit("rime_spire", {pack(c.color), grown, std::sin(3 * c._t) > .3}, paint_spire);
}

// The wraithling fades in and out of the world.

Canvas paint_wraith(const int *k) { // colour, fade, sway
  constexpr double ALPHA[] = {.9, .55, .22};
  Color color = unpack(k[0]);
  Ramp r = hue_ramp(color);
  double sw = 3 * STEPS[k[2]];
  Canvas c(44, 30, {22, 14});
  auto tail = [&](const std::vector<Vec2> &points, int n) {
    c.poly(points, [&](double, double, int x, int y) {
      // The tail thins out to the right: whole up to x 2, .6 at 11 and never below .45.
      return fade(Color(pick(r, .8 - .025 * y - .15 * n - x / 133., x, y, SOFT)), clamp(1.1 - x / 22., .45, 1));
    });
  };
  tail({{-3, 1}, {7, 1}, {15, 11 + sw}, {9, 9}, {5, 11 + sw / 2}, {0, 6}}, 0);
  tail({{3, -2}, {10, 4}, {19, 2 - sw}, {13, 0}, {16, -3 - sw / 2}}, 1);
  c.poly({{-8, -2}, {-6, -8}, {0, -10}, {6, -8}, {8, -2}, {7, 5}, {3, 7}, {-2, 5}, {-7, 5}},
    [&](double, double, int x, int y) { return pick(r, .85 - .025 * (x + 8) - .026 * (y + 10), x, y, SOFT); });
  c.line({3, -7}, {5, 3}, r[1]).line({6, -5}, {7, 2}, r[1]).oval({-3, -3}, {3.8, 3.4}, "#0c1430");
  for (int x : {-5, -2}) c.dot({x, -4}, {}).dot({x, -3}, "#5fc8ff");
  Vec2 hand{-13, std::round(3 + sw / 2)};
  c.line({-6, 2}, hand, r[2], 2).line({-6, 1}, hand + Vec2{1, -1}, r[3]);
  for (Vec2 finger : {Vec2{-2, -1}, {-2, 1}, {-1, 2}}) c.dot(hand + finger, r[4]);
  c.outline(INK);
  for (int y = -14; y < 16; y++)
    for (int x = -22; x < 22; x++) {
      Rgba px = c.get_px(x, y);
      // A sparse dithered halo fills empty pixels within 14 of the centre. This pass comes last so
      // that outline and halo fade with the body. x & 3 stays within 0 to 3 for negative x, which
      // % would not.
      if (!px.a && std::hypot(x, y) < 14 && PIX::dither(x & 3, y & 3) < .1) px = to8(fade(color, .35));
      px.a = uint8_t(px.a * ALPHA[k[1]]);
      c.set_px(x, y, px);
    }
  return c;
}
void draw_wraith(Creature &c, Pen &p) {
  // While the flicker warns, every other twentieth of c._t shows the half-faded picture. It is
  // tested before untouchable, so the blinking shows whether the wraithling is solid or faded at
  // the time.
  bool between = c.own<Flicker>().warns() && int(20 * c._t) % 2 == 0;
  int faded = between ? 1 : c.untouchable() ? 2 : 0;
  p.blit("wraithling", {pack(c.color), faded, int(c._t * 3.8) % 4}, paint_wraith);
}

// A kind with its own .behave does the base motion itself: skid calls hop, wake calls drip, and
// the wraithling calls fly after its flicker.
const Rows<Kind> kinds{{"frost_mite", &CRAWLER, 2, {26, 18}, "#5a86b0", {.draw = draw_mite, .death = burst}},
  {"drift_hopper", &HOPPER, 2, {22, 20}, "#d6e6f2",
    {.behave = skid,
      .draw = draw_hare,
      .leap =
        [](Creature &c) {
          pounce(c, 520, {200, 200});
        }}},
  {"floeback", &SHELLBACK, 4, {32, 22}, "#4f6f8c", {.speed = 40, .draw = draw_floe, .blocks = shielded}},
  {"hail_shade", &WISP, 2, {22, 16}, "#9fb8d0", {.volley = &RAIN, .draw = draw_cloud}},
  {"icicle_mimic", &LEECH, 2, {22, 14}, "#9ccdee",
    {.speed = 40, .volley = &ICICLE, .behave = wake, .draw = draw_icicle}},
  {"rime_spire", &SPITTER, 3, {24, 30}, "#6fa8d6", {.cooldown = 1.8, .volley = &SPIKES, .draw = draw_spire}},
  {"wraithling", &FLYER, 1, {22, 16}, "#cfe8ff",
    {.behave = [](Creature &c) { flicker(c, 2.4, 1.2), fly(c); }, .draw = draw_wraith}}};
const Rows<CreatureSet> set{{"ice",
  {{'E', "frost_mite"}, {'F', "wraithling"}, {'G', "rime_spire"}, {'H', "drift_hopper"}, {'I', "icicle_mimic"},
    {'J', "hail_shade"}, {'M', "floeback"}}}};
} // namespace
