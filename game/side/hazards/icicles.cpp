/*
 * Hangs clusters of spikes under suitable roofs and runs each through hanging, shivering, falling,
 * lying broken and growing back. place() picks a look by room and sets place, form and length,
 * which must be there before enter() shapes the body by it. After that step() drives the state.
 * use() starts the fall, whether it is called from outside or by the end of the shiver, and fall()
 * ends in shatter(). left is the one timer of the states that wait.
 */
#include "game/side/machines/machine.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/objects/watch_lamp.hpp"
#include "game/side/player/rides.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double SPIKE = 6, WARN = .6, GONE = 14, GROWS = 3, FALLS = 1500, FASTEST = 900, SIGHT = 7 * TILE, CALM = 96;
constexpr int MOST = 14;

struct Look {
  const char *key;
  bool trap; // it drops by itself; others only when they are shot
  Ramp colors;
};
// The order counts: look_of() picks by index, paint_spike() is handed the index, and draw() lets
// only index 0 drip.
const Look LOOKS[] = {{"ice", true, {"#3a6a8a", "#8ac8e8", "#e0f4ff", "#ffffff"}},
  {"crystal", true, {"#5a3a8a", "#a888e0", "#ece0ff", "#ffffff"}},
  {"rock", false, {"#2a2420", "#5a5048", "#8a7e70", "#b8ac98"}}};

// No look means no icicles. facet is tested before the style, so it gets crystal even where the
// style is ice.
const Look *look_of(const RoomLook &room) {
  if (room.place == Place::HALL || room.place == Place::WORKS) return nullptr;
  if (room.world == "facet") return &LOOKS[1];
  if (room.style.kind == "ice" || among(room.world, "twain thole skerry")) return &LOOKS[0];
  bool cave =
    room.place == Place::CAVE && among(room.style.kind, "desert sandstone mine travertine silt jungle temple");
  return cave ? &LOOKS[2] : nullptr;
}

Canvas paint_spike(const int *k) { // of which look, how long, its form; the root is at 0
  const Ramp &r = LOOKS[k[0]].colors;
  bool rock = !LOOKS[k[0]].trap;
  int length = k[1];
  double wide = rock ? 7 : 6;
  Canvas c(20, length + 2, {10, 0});
  for (int y = 0; y < length; y++) {
    // A cone: with wide at 6 and a length of 30 it is 6 px across halfway down, and 1 px at the
    // tip.
    double half = max(wide * (1 - double(y) / length), .5);
    if (rock) half += (y / 6 + k[2]) % 2 ? .8 : 0; // ledges
    int left = int(std::lround(-half)), w = max(int(std::lround(2 * half)), 1);
    for (int i = 0; i < w; i++) {
      double x = (i + .5) / w;
      size_t shade = i == w - 1 && w > 2 ? 0 : x < .35 ? 2 : 1;
      if (shade == 1 && PIX::noise(i / 2, y / 5, k[2]) > .7) shade = 2;
      c.set_px(left + i, y, r[shade]);
    }
    if (half > 2 && y % 9 < 5) c.set_px(left + 1, y, r[3]);
  }
  return c.outline(darken(r[0], .45)).rect(-10, 0, 20, 1, Rgba{});
}

// Spikes under a roof. Who walks below sees them shiver, then fall; a shot brings them down at once.
struct Icicle : Machine {
  enum { HANGS, SHIVERS, FALLS_NOW, LIES, GROWS_BACK } state = HANGS;
  const Look *look = &LOOKS[0];
  int length = 30, form = 0;
  double left = 0, speed = 0, fallen = 0, armed = 1;
  bool safe = false; // it hung over him when he came

  void enter() override {
    key = "icicles", z = 1;
    body = &knob({-6, 0, 12, double(length)});
  }
  bool works() const override { return state == FALLS_NOW; }
  Vec2 heart(Vec2) const override { return pos + Vec2{0, fallen + length}; }
  void use() override {
    if (state > SHIVERS) return;
    state = FALLS_NOW, speed = fallen = 0;
    // Stays off until the spike hangs again, so nothing can hit it while it falls or lies.
    body->shapes[0].on = false;
    play({.snd = {{"plink", -6, look->trap ? 1.6 : .7}}, .debris = {3, 40, 0, look->colors[2]}}, pos);
  }
  void step(double dt) override {
    Player *p = player();
    Vec2 to = p ? p->pos - pos : NOWHERE;
    // Decided once, a second after it starts. If he is within 96 px to either side then, this
    // spike never drops on him by itself; only a call of use() from outside still brings it down.
    if (armed > 0 && (armed -= dt) <= 0) safe = abs(to.x) < CALM;
    switch (state) {
    case HANGS:
      // at_rest() comes last because p may be null: to is NOWHERE then, and the distance tests
      // have to fail first.
      if (!look->trap || armed > 0 || safe || abs(to.x) >= 18 || to.y <= 0 || to.y >= SIGHT || at_rest(p->pos)) break;
      state = SHIVERS, left = WARN;
      play({.snd = {{"ui_tick", -8, .4}}, .dust = {2, 20, 180, look->colors[2]}}, pos + Vec2{0, 2});
      break;
    case SHIVERS:
      if ((left -= dt) <= 0) use();
      break;
    case FALLS_NOW: fall(dt); break;
    case LIES:
      if ((left -= dt) <= 0) state = GROWS_BACK, left = GROWS;
      break;
    case GROWS_BACK:
      if ((left -= dt) <= 0) state = HANGS, fallen = 0, body->shapes[0].on = true;
    }
  }
  void fall(double dt) {
    speed = min(speed + FALLS * dt, FASTEST);
    Vec2 tip = heart({});
    // Looks as far ahead as this step will move it and 1 px more, so it can't slip through a thin
    // floor: at 900 px/s and .01 s that is 10 px.
    auto ground = ray(tip, tip + Vec2{0, speed * dt + 1});
    Shape box = Shape::box(16, length + 14, {0, 1 - length / 2.});
    // Creatures come first; if it meets one, the player goes unhurt. His own test covers, for a
    // length of 30, from 36 px above the tip to 8 px below.
    bool met = strike(box, tip, {.creature = SPIKE, .bosses = false, .touch = true, .anew = true});
    Player *p = player();
    if (!met && p &&
      Rect(tip + Vec2{-8, -length - 6.}, {16, length + 14.}).meets(Rect(p->pos - Vec2{10, 15}, {20, 30})))
      met = true, p->hurt(1, tip - Vec2{0, 30}, false, true);
    // Leaving the level at the bottom ends the fall too, or it would go on for ever.
    if (met || ground || tip.y > level()->level_size.y) return shatter(ground && !met ? ground->at : tip);
    fallen += speed * dt;
  }
  void shatter(Vec2 at) {
    state = LIES, left = GONE;
    play({.snd = {{"stone_break", -10, look->trap ? 1.8 : 1}}, .debris = {7, 160, 0, look->colors[1]}}, at);
    play({.debris = {4, 120, 0, look->colors[2]}}, at);
  }
  void draw(Draw &d) override {
    if (state == LIES || (camera() && !camera()->seen().grow(80).has(pos + Vec2{0, fallen}))) return;
    Pen p(d, *this);
    double t = now.live, shake = state == SHIVERS ? std::round(1.4 * std::sin(70 * t)) : 0;
    int long_ = state == GROWS_BACK ? max(int(length * (1 - left / GROWS)), 2) : length;
    int which = int(look - LOOKS);
    d.pic(sprite("icicle", {which, long_, form}, paint_spike), Vec2{shake - 10, std::round(fallen)});
    if (!look->trap || state > SHIVERS) return;
    if (double g = mod(.4 * t + .013 * pos.x, 1.) / .3; g < 1) // a glint runs down it
      p.rect({std::round(-4 + 4 * g) + shake, std::round(.8 * g * length), 1, 3}, {});
    if (double q = mod(.5 * t + .1 * pos.x, 1.); which == 0 && q < .15)
      p.rect({0, length + std::round(40 * q), 1, 2}, fade(look->colors[2], .8));
  }
};

void place(DecorRoom &r, Rng &rng) {
  const Look *look = look_of(r.look);
  if (!look) return;
  int made = 0;
  for (Vec2 roof : on_ceiling(r, rng, {.chance = .5, .apart = 4 * TILE, .open = 3})) {
    const Contour &line = r.level.ceiling_line;
    Cell c = cell_of(roof - Vec2{0, 4});
    while (!line.has(c) && c.y > 0) c.y--;
    // MOST is tested once for each cluster, so 13 can still become 16. Both neighbours need a
    // ceiling line because the spikes spread sideways.
    if (made >= MOST || !line.has({c.x - 1, c.y}) || !line.has({c.x + 1, c.y})) continue;
    if (by_a_find({c.x, r.level.grid.floor_below(c.x, c.y + 1) - 1})) continue; // who kneels there stays under them
    bool hides = false; // what else hangs there: a lantern, a vine
    for (WatchLamp *w : watch_lamps) hides |= abs(w->pos.x - roof.x) < TILE && abs(w->pos.y - roof.y) < 2 * TILE;
    for (Node *n : r.level.children()) hides |= as<Vine>(n) && distance(n->pos, roof) < TILE;
    if (hides) continue;
    for (int i = 0, n = int(rng.whole(1, 3)); i < n; i++, made++)
      r.add<Icicle>([&](Icicle &spike) {
        // Three spikes hang at -1, 0 and 1 times 11 to 14 px, two at half that to either side.
        double x = std::round(roof.x + (i - (n - 1) / 2.) * rng.real(11, 14));
        spike.pos = {x, std::round(line.y(x, c.y)) - 2};
        spike.look = look, spike.form = int(rng.whole(0, 5));
        // The one at n / 2 keeps its full length; beside it, 30 to 46 px becomes 22 to 34.
        spike.length = int(rng.real(30, 46) * (i == n / 2 ? 1 : .75));
      });
  }
}
const Rows<Decor> here{{"icicles", 91, NO_MARK, place}};
} // namespace
