// The Hverwyrm: lives in a hot spring. Below the surface nothing reaches it, and only bubbles tell where it is; then it
// rears up to breathe steam or lime, calls geysers, or leaps across the whole pool.
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/bosses/boss_mark.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr Color CRUST = "#cfc6a4", DARK = "#8a8070", BELLY = "#5a9a94", SPRING = "#7af0e0", STEAM = "#f4fbff",
                LIME = "#d8ccaa";
// S enlarges the head, whose points are written in a smaller drawing's measure; GAP is the way
// between two segments of the neck.
constexpr double POOL_HALF = 300, HUNTS = 260, GAP = 19, S = 1.7;
constexpr double NECK = 140, OVER_IT = 108; // so low that its head is clear of the hearts for somebody in the pool
constexpr double LEAP = 1.5, FOLLOWS = .55; // s: its head, then its body into the water
constexpr double WATER = 28;                // below its mark
constexpr int SEGMENTS = 16;
const ShotSpec JET{.lifetime = .95, .color = {"#f4fbff", .85}, .radius = 6},
  BALL{.lifetime = 3, .color = LIME, .radius = 7, .fall = 620},
  SPOUT{.lifetime = 1.6, .color = STEAM, .radius = 6, .fall = 700},
  DROPS{.lifetime = 1.6, .color = SPRING, .radius = 5, .fall = 500};

const Sheet SHEET{.key = "hverwyrm",
  .boss_name = "The Hverwyrm",
  .max_hp = 84,
  .size = {76, 52},
  .color = "#c8bc9c",
  .burst_color = SPRING,
  .death_line =
    "The lime takes it at last. The Hverwyrm stiffens, grey from snout to tail, and settles into its pool as stone.",
  .flies = true,
  .machine = "liquid",
  .start = {"under", .8},
  .head = {20, 12},
  .tells = {{"rise", .4}},
  .blast = {10, {20, 60}, {10, 18}, CRUST},
  .wilt = {.62, .62, .6},
  .slides = false};

std::vector<Vec2> large(std::vector<Vec2> points) {
  for (Vec2 &p : points) p = p * S;
  return points;
}

Canvas paint_segment(const int *k) { // how far down the neck, 0 to 3
  // These are whole-number divisions: the radius goes 23, 20, 16, 13 from the head down, and the
  // canvas is sized to fit each.
  int r = 23 - 7 * k[0] / 2, w = 2 * r + 8, cx = w / 2, cy = w / 2 + 6;
  Ramp crust = material_ramp(CRUST), belly = material_ramp(BELLY), lit_crust = lit(crust);
  Canvas c(w, w + 8);
  fill_poly(c, {{cx - 5, cy - r + 3}, {cx + 2, cy - r - 7 + k[0]}, {cx + 5, cy - r + 3}}, lit_crust, .1);
  fill_ball(c, {cx, cy}, {.85 * r, r}, lit_crust, .05, .1);
  fill_ball(c, {cx, cy + .5 * r}, {.7 * r, .42 * r}, belly);
  for (int i = 0; i < 3; i++)
    for (int x = int(-.7 * r); x < .7 * r; x++)
      if (int y = int(cy - .55 * r + .34 * r * i); x % 4 && c.filled(cx + x, y))
        c.set_px(cx + x, y, crust[2]).set_px(cx + x, y + 1, crust[5]);
  for (int y = cy - r; y < cy; y++) // moss
    for (int x = 0; x < w; x++)
      if (c.filled(x, y) && PIX::noise(x / 2, y / 2, k[0] + 3) > .7)
        c.set_px(x, y, (x + y) % 3 ? Color("#5a8a3a") : Color("#8ab84a"));
  for (int y = int(cy - .5 * r); y < cy + .5 * r; y++)
    for (int s : {-1, 1})
      if (int x = cx + int(s * .74 * r); c.filled(x, y)) c.set_px(x, y, y % 3 ? SPRING : Color("#c8fff4"));
  return c.outline(INK);
}

// It looks to the right.
Canvas paint_head(const int *k) { // its jaw, 0 to 2; whether it is hurt
  // How far the lower jaw hangs, in the drawing's own measure: 0, 5 or 10 before S. Each point of
  // the jaw and gullet adds its share of it.
  double g = 5 * k[0];
  Ramp crust = lit(material_ramp(CRUST)), dark = lit(material_ramp(DARK)), belly = lit(material_ramp(BELLY));
  constexpr Color GULLET = "#0a1412";
  Canvas c(129, 108);
  auto part = [&](std::vector<Vec2> points, const Ramp &ramp, double bias = 0, double bevel = .3) {
    fill_poly(c, large(std::move(points)), ramp, bias, bevel);
  };
  auto line = [&](Vec2 a, Vec2 b, Color color, int w = 1) { c.line(a * S, b * S, color, w); };
  part({{30, 22}, {16, 8}, {10, 4}, {16, 14}, {26, 28}}, dark);
  part({{24, 22}, {4, 12}, {0, 26}, {4, 40}, {24, 36}}, belly, -.05, .15); // gills
  for (Vec2 to : {Vec2{4, 12}, {0, 26}, {4, 40}, {10, 18}, {8, 34}})
    line({24, 29}, to, dark[1], 2), line({24, 28}, to, dark[3]);
  part({{26, 34}, {44, 36}, {68, 38 + g}, {72, 41 + g}, {64, 45 + g}, {40, 44 + g / 2}, {26, 42}}, dark);
  // The gullet and teeth are painted after the lower jaw and before the upper head, so the crust
  // covers their upper edge.
  if (g > 0) {
    part({{36, 34}, {70, 35}, {68, 38 + g}, {40, 38 + g / 2}}, {GULLET, "#14302c", "#2a6a62"}, -.2, 0);
    for (int x = 46; x <= 61; x += 3) c.rect(int(x * S), int((36.5 + .5 * g) * S), 2, 2, SPRING);
    for (int x = 42; x <= 67; x += 5) {
      c.rect(int(x * S), int(35 * S), 2, 4, "#f4f0e0").set_px(int(x * S), int(35 * S) + 4, Color("#d8d0b8"));
      c.rect(int((x + 2) * S), int((36 + .8 * g) * S), 2, 3, "#f4f0e0");
    }
  }
  part({{20, 22}, {34, 16}, {50, 18}, {66, 24}, {74, 30}, {72, 35}, {46, 35}, {24, 38}, {18, 32}}, crust, .04);
  part({{38, 18}, {26, 6}, {20, 3}, {26, 12}, {32, 24}}, crust, .1);
  part({{33, 20}, {50, 19}, {57, 24}, {48, 25}, {36, 24}}, crust, .22, .2); // a heavy brow
  for (auto [a, b] : {std::pair<Vec2, Vec2>{{28, 26}, {30, 36}}, {{56, 25}, {54, 34}}, {{64, 26}, {62, 34}}})
    line(a, b, crust[0]), line(a + Vec2{.7, 0}, b + Vec2{.7, 0}, crust[3]);
  for (int i = 0; i < 26; i++) // moss and lime
    if (int x = int(S * 22 + PIX::noise(i, 1, 3) * 62), y = int(S * 19 + PIX::noise(i, 2, 3) * 12);
        c.filled(x, y) && c.filled(x, y - 2))
      c.set_px(x, y, i % 3 ? Color("#6a9a42") : Color("#9ac85a")).set_px(x + 1, y, Color("#5a8a3a"));
  if (k[1])
    for (auto [a, b] : {std::pair<Vec2, Vec2>{{30, 22}, {36, 33}}, {{50, 24}, {57, 34}}, {{62, 26}, {67, 33}}})
      line(a, b, darken(SPRING, .4), 3), line(a, b, SPRING);
  for (int i = 0; i < 4; i++) { // barbels
    Vec2 root{30 + 5 * i, 42.5 + g / 4}, tip{27 + 5 * i, 51 + 4 * (i % 2) + g / 4};
    line(root, tip, "#3a7a5a", 2);
    c.rect(int(tip.x * S), int(tip.y * S), 2, 3, "#6ac87a");
  }
  fill_ball(c, Vec2{44, 27} * S, {7, 5}, {GULLET, "#14302c"});
  c.rect(int(42.4 * S), int(25.8 * S), 6, 4, SPRING)
    .rect(int(44 * S), int(25.8 * S), 2, 4, GULLET)
    .rect(int(42.6 * S), int(25.8 * S), 2, 1, Color{});
  c.rect(int(68 * S), int(30 * S), 3, 2, GULLET);
  return c.outline(INK);
}

struct Petrified : Node { // it lies in its pool
  void enter() override { z = -1, tint = SHEET.wilt; }
  void draw(Draw &d) override {
    if (risen()) return;
    Pen p(d, *this);
    // Nothing is drawn from 4 below the water line downwards, so the ends of the arch seem to
    // stand in the pool. WATER is measured from the mark, where this node has to be placed.
    p.clip({-300, -300, 600, 300 + WATER + 4});
    // From the tail to the head, so that each segment covers the one behind it. The arch spans 168
    // and rises 74, and i / 3 picks thinner segments towards the tail.
    for (int i = 9; i >= 0; i--) { // an arch, and its chin on the water
      double a = PI * i / 9;
      p.blit("hver_seg", {i / 3}, paint_segment, Vec2{-40, WATER + 14} + Vec2{84, -74} * polar(a), a - PI / 2);
    }
    p.blit("hver_head", {0, 0}, paint_head, {84, WATER - 22}, .1);
    p.clip({});
  }
};

// A round goes from under to rise, then one or two attacks (steam, lime, call), then sink and
// under again; at times breach takes the place of all that. _surface and _middle are fixed on
// entering, and every height and reach is counted from them. _from and _to must be set before a
// leap, and _trail gets a point each step for the body to follow.
struct Hverwyrm : Boss {
  double _surface = 0, _middle = 0, _jaw = 0;
  Vec2 _from;       // where it rose, or where a leap begins
  double _to = 0;   // and ends
  int _attacks = 0; // left before it sinks
  Repeat _shots;
  Trail _trail;

  void enter() override { // it lies in the water, right under its mark
    // Taken before pos is moved: _death_blast gets back to the mark through _surface - WATER and
    // _middle.
    _middle = pos.x, _surface = pos.y + WATER;
    pos.y = _surface + 60;
    // With no mask it collides with nothing, so it can pass through the ground around the pool.
    mask = 0;
    Boss::enter();
    untouchable(true);
  }
  void step(double delta) override {
    Boss::step(delta);
    // The point lies above him, not above the beast: 140 + 108 = 248 over the surface, so the view
    // already has room for the head before it comes up.
    if (Player *p = player(); p && _announced && !_dying) // where its head comes up, also while it is dazed
      level()->keep_in_view({p->pos.x, _surface - NECK - OVER_IT, 1, 1});
  }
  bool begin() override {
    lie_down({-4, 0});
    // It waits until he is within 300 + 260 = 560 of it, or until 1.6 s have gone by with him
    // there.
    return foe && (abs(dx) < POOL_HALF + 260 || _t > 1.6);
  }
  void lie_down(Vec2 step) { // its body behind it
    // The furthest point goes in first and the head's own place last, since a trail runs from the
    // oldest point to the newest.
    for (int i = 48; i-- > 0;) _trail.push(pos + step * i, 0);
  }
  // The state lasts LEAP + FOLLOWS = 2.05 s and its time counts down: this gives 0 at the start, 1
  // with .55 s left, and about 1.37 at the end.
  double leapt() const { return 1 + (FOLLOWS - _state_time) / LEAP; } // 1: its head is in again
  // Starts 30 below the surface and is 200 above it halfway. Past k = 1 the sine turns negative,
  // so the path goes on down into the water.
  Vec2 leap(double k) const { return {mix(_from.x, _to, k), _surface + 30 - 230 * std::sin(PI * k)}; }
  // These states share the arched neck that stands on _from; the others draw the body along
  // _trail.
  bool reared() const { return in("rise", "steam", "lime", "call", "sink"); }
  Vec2 sway() const { return {_from.x + 12 * std::sin(2 * _t), _surface - NECK + 6 * std::sin(3.1 * _t)}; }
  Vec2 mouth() const { return at(50, 12); }

  void fight() override {
    announce();
    ease(_jaw, in("steam", "lime", "call"), 5);
    if (reared()) face();
    double k = 0;
    switch (_state) {
    case "under"_s:
      // It keeps 40 to 52 below the surface, and never further than HUNTS from the middle, however
      // far off he stands.
      pos = {toward(pos.x, clamp(foe.pos.x, _middle - HUNTS, _middle + HUNTS), 230 * rage * dt),
        _surface + 46 + 6 * std::sin(3 * _t)};
      if (!up()) break;
      if (foe && rnd.chance(.3)) {
        breach();
        break;
      }
      // _from stays put for the whole round: the foot of the neck and the swaying are measured
      // from it.
      _from = pos, _attacks = left <= .7 ? 2 : 1;
      splash(pos.x, 1);
      _set_state("rise", .6, {"stone_break", -6, .5});
      break;
    case "rise"_s:
      // The .6 is the length given to _set_state for rise; with another length k would not run
      // from 0 to 1. The same goes for the .5 in sink.
      k = smoothstep(0, 1, 1 - _state_time / .6);
      pos = {_from.x + 8 * std::sin(2 * _t), mix(_surface + 30, _surface - NECK, k)};
      if (up()) next_attack();
      break;
    case "steam"_s:
      pos = sway();
      if (foe && _shots.due(dt, .07))
        fire(mouth(), aim(mouth(), foe.pos).turned(rnd.real(-.22, .22)) * rnd.real(250, 320), JET);
      // It needs both: the shots must be spent and the time must be up, so a longer volley at low
      // health is not cut short.
      if (!_shots.left && up()) after_attack();
      break;
    case "lime"_s:
      pos = sway();
      if (foe && _shots.due(dt, .3)) lob(mouth(), foe.pos + Vec2{rnd.real(-90, 90), 0}, 1.1, BALL);
      if (!_shots.left && up()) after_attack();
      break;
    case "call"_s:
      pos = sway();
      if (up()) after_attack();
      break;
    case "sink"_s:
      pos.y = mix(_surface - NECK, _surface + 46, smoothstep(0, 1, 1 - _state_time / .5));
      if (then("under", rnd.real(.9, 1.4))) splash(pos.x, .8);
      break;
    case "breach"_s: {
      // Whether it was above the water is noted before it moves, so the splash and drops come
      // once, in the step in which the head goes under.
      bool over = pos.y < _surface;
      // The head itself stops at the end of the leap and no deeper than 60, while _trail below
      // gets the whole path. That draws the rest of the body over the same arch and in after it.
      pos = {leap(min(leapt(), 1)).x, min(leap(leapt()).y, _surface + 60)};
      if (over && pos.y >= _surface) {
        splash(pos.x, 1.2);
        fan({pos.x, _surface - 6}, {0, -1}, 7, PI / 7, 220, DROPS);
      }
      then("under", 1 - FOLLOWS);
      break;
    }
    default: lost();
    }
    // It can be hit only while its middle is less than 8 below the surface, which also covers the
    // start of rise and the end of sink and breach.
    untouchable(in("under") || pos.y > _surface + 8);
    spare(in("rise", "sink")); // who stands over its bubbles may still run
    _trail.push(in("breach") ? leap(leapt()) : pos);
  }

  void next_attack() {
    // The weight of call is 0 until half its health is gone; from then on all three are equally
    // likely.
    switch (State(any({{"steam", 2}, {"lime", 2}, {"call", left < .5 ? 2. : 0}}))) {
    case "steam"_s: _shots = {left <= .4 ? 20 : 14, .2}; return _set_state("steam", 1.2, {"enemy_hit", -4, .5});
    case "lime"_s: _shots = {left <= .4 ? 5 : 3, .2}; return _set_state("lime", 1.1, {"hiss", -6, .9});
    default:
      // One geyser under him and one 150 to either side. The search starts 20 above his middle and
      // goes down 420; where it finds no floor it gives NAN, and that geyser is left out.
      for (int side : {0, -1, 1}) {
        Vec2 from = foe.pos + Vec2{150 * side, -20};
        if (double y = floor_y(from, 420, NAN); foe && !std::isnan(y))
          marks.push_back({.at = {from.x, y}, .wait = 1, .half = 18});
      }
      _set_state("call", 1, {"charge_up", -2, .4});
    }
  }
  void after_attack() {
    // The count goes down first: from 2 it leaves 1, so another attack follows, and from 1 it
    // leaves 0, so it sinks.
    if (--_attacks > 0) return next_attack();
    _set_state("sink", .5);
  }
  void breach() { // from the far end of the pool, over his half
    // With him right of the middle, side is -1: it leaps from 270 left of the middle to 270 right
    // of it, facing right.
    int side = foe.pos.x > _middle ? -1 : 1;
    direction = -side;
    _from = pos = {_middle + side * 270, _surface + 30}, _to = _middle - side * 270;
    // The old trail still leads to where it was hunting. Without a new one the body would stretch
    // across the pool from there; this lays it outwards from the starting point and slightly
    // deeper.
    _trail = {};
    lie_down({side * 6, .4});
    splash(pos.x, 1.2);
    // The warning lies where the head comes down, nine tenths along the leap, so _from and _to
    // have to be set by now. At a rage of 1 it waits 1.425 s, just short of the 1.5 s that the
    // head is in the air.
    marks.push_back({.at = {leap(.9).x, _surface}, .wait = .95 * LEAP / rage, .half = 95, .kind = -1}); // and its drops
    _set_state("breach", LEAP + FOLLOWS, {"dash", -2, .45});
  }
  void falls(const Mark &geyser) override {
    for (int i = 0; i < 9; i++) {
      // The speeds up differ by as much as 200, which pulls the nine drops apart into a column.
      Shot &s = fire(geyser.at + Vec2{rnd.real(-10, 10), -4}, {rnd.real(-30, 30), -rnd.real(420, 620)}, SPOUT);
      if (i % 2) s.color = SPRING;
    }
    splash(geyser.at.x, .7, geyser.at.y);
    play({.snd = {{"hiss", -4, .6}}}, geyser.at);
  }
  void splash(double x, double k) { splash(x, k, _surface); }
  void splash(double x, double k, double y) {
    // k makes it larger, louder and deeper at once: at 1.2 there are 21 drops and 7 puffs, and the
    // pitch is .54.
    play({.snd = {{"splash", -10 + 8 * k, .9 - .3 * k}},
           .burst = {{.tex = "px2",
                       .amount = int(18 * k),
                       .lifetime = .8,
                       .rect = {24 * k, 2},
                       .spread = 50,
                       .speed = {120 * k, 300 * k},
                       .gravity = {0, 700},
                       .colors = {{}, "#c8f4ff", SPRING, "#4ab0b8"},
                       .z = 5},
             {.tex = "smoke",
               .amount = int(6 * k),
               .lifetime = 1.4,
               .rect = {20 * k, 2},
               .spread = 40,
               .speed = {20, 50},
               .grow = {.6, 1.8},
               .colors = {{"#f4fbff", .5}, {"#f4fbff", .3}, {"#f4fbff", 0}},
               .z = 5}}},
      {x, y});
  }

  // The neck's points from the head down: an arch where it rears, else along the way that it came.
  std::vector<Vec2> neck() const {
    std::vector<Vec2> points;
    if (!reared()) {
      // The first segment lies 1.6 * 19 = 30.4 behind the middle of the head, to leave room for
      // the head's picture; the rest follow every 19.
      for (int i = 0; i < SEGMENTS; i++) points.push_back(_trail.place(GAP * (i + 1.6)));
      return points;
    }
    // A curve from the head through bend to the foot, which stands behind it and 40 under water.
    // Turning round changes direction, and with it the side on which the neck arches.
    Vec2 foot{_from.x - direction * 46, _surface + 40}, bend{pos.x - direction * 70, mix(pos.y, foot.y, .45)};
    // The two straight legs are a little longer than the curve, so the segments sit no wider than
    // GAP on average. Fully reared this is about 209, which gives some ten segments; early in rise
    // there are fewer.
    double length = distance(pos, bend) + distance(bend, foot);
    for (int i = 1; i <= SEGMENTS && GAP * i <= length; i++) {
      double t = GAP * i / length;
      points.push_back(mix(mix(pos, bend, t), mix(bend, foot, t), t));
    }
    return points;
  }
  void _death_blast() override {
    Boss::_death_blast();
    // A node of its own, so that the stone stays when the boss is gone.
    lasting<Petrified>(*parent(), {_middle, _surface - WATER});
  }
  void _draw_body(Pen &p) override {
    Pen room = p.room();
    for (const Mark &m : marks)
      drift(5, 3, _t, [&](int i, double k) {
        room.disc(m.at + Vec2{(i - 2) * 6, -18 * k}, 2 + 1.5 * (1 - k), fade(SPRING, .8 * (1 - k)));
      });
    if (in("under") && (foe || _announced)) // only these tell where it is
      drift(11, 1.2, _t, [&](int i, double k) {
        Vec2 at{pos.x + (i - 5) * 7 + 4 * std::sin(5 * _t + i), _surface - 1 - 10 * k};
        // The middle bubble starts at 5 and the outermost at 2, so the thickest foam marks the
        // place of its head.
        double r = (1 - k) * (5 - .6 * abs(i - 5));
        room.disc(at, 1 + r, fade("#e8fff8", .9 * (1 - k))).disc(at + Vec2{-1, -1}, r / 2, fade({}, 1 - k));
      });
    // Sunk, it is not drawn at all. The three states named here cross the surface, so they go on
    // being drawn and are cut off by the clip instead.
    if (_untouchable && !in("breach", "rise", "sink")) return;

    // Everything lower than 4 below the surface is cut off. The clip has to be lifted again before
    // the foam, or it would stay on for whatever this pen draws next.
    room.clip({pos.x - 700, _surface - 600, 1400, 604});
    Pen q = p;
    q.faces = 1;
    std::vector<Vec2> points = neck();
    // From the tail up, so the segments nearer the head cover those behind. Each is turned towards
    // its neighbour on the head's side, and the first towards the head itself.
    for (size_t i = points.size(); i-- > 0;) {
      // Turns a place in the room into one beside pos, mirrored with direction, since the pen
      // draws it mirrored again.
      auto own = [&](Vec2 at) { return (at - pos) * Vec2{direction, 1}; };
      Vec2 at = own(points[i]), way = (i ? own(points[i - 1]) : Vec2{}) - at;
      q.blit("hver_seg", {int(i) / 4}, paint_segment, at, angle(way));
    }
    double nod = in("lime") ? -.35
      : in("call")          ? -.5 + .05 * std::sin(30 * _t)
      : in("steam")         ? .2
      : in("breach")        ? angle({.55, -std::cos(PI * leapt())})
                            : 0;
    // The jaw's opening, 0 to 1, becomes one of three pictures, with steps at .25 and .66; below
    // half health the cracked head is used.
    q.blit("hver_head", {_jaw > .66 ? 2 : _jaw > .25, left < .5}, paint_head, {}, nod);
    room.clip({});
    if (reared()) // foam where it breaks the surface
      drift(6, 1.4, _t, [&](int i, double k) {
        room.disc({_from.x - direction * 40 + (i - 2.5) * 11, _surface - 1 - 3 * k}, 2 + 4 * (1 - k),
          fade("#e8fff8", .8 * (1 - k)));
      });
  }
};
const Rows<BossRow> here{boss<Hverwyrm>(SHEET)};
// For a later visit: the row looks for this boss's own mark by its id and lays the same stone
// there, at the place that _death_blast used.
const Rows<AfterBoss> stone{{"stone wyrm", 6, NEXT_VISIT, [](Level &l, const BossMark &m) {
                               if (m.id == SHEET.key) lasting<Petrified>(l, m.at);
                             }}};
} // namespace
