/*
 * Catches a player who comes close, holds him, and launches him along an aim that is fixed or
 * sweeps to and fro. step() does the catching and fires by itself in one mode; otherwise the use
 * spot calls fire(). The held reference decides which half of step() runs, and both ways out,
 * fire() and let_go(), clear it and start a short rest. The theme of the level picks between two
 * looks, which differ in picture and colours but not in the launch.
 */
#include "game/side/machines/machine.hpp"
#include "game/side/player/rides.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"
#include "game/side/room/mech.hpp"

namespace {
constexpr double CATCH = 26, CLEAR = 40, SPEED = 900, SWEEP = 40, REST = .45, AUTO = .25;
struct Look {
  Color spark, dust;
};
constexpr Look TUBE{"#ffd890", "#c8c0b0"}, PUFF{"#d8f0a0", "#c8e090"};

Canvas paint_barrel(const int *k) { // k: how wide it swells, somebody is in it. It looks to the right
  const Ramp steel = material_ramp("#7a7e90");
  int swell = k[0];
  Canvas c(56, 44, {24, 22});
  c.poly({{-14, -11 - swell}, {18, -9 - swell}, {18, 9 + swell}, {-14, 11 + swell}}, tone(steel, .6, .1, .4));
  for (int x : {-8, 3}) c.rect(x, -10 - swell, 3, 20 + 2 * swell, "#e0c040").rect(x, 4, 3, 6 + swell, "#8a7020");
  c.rect(16, -9 - swell, 4, 18 + 2 * swell, "#1a1a22");
  if (k[1]) c.rect(17, -6, 2, 12, "#ffd060");
  return c.outline(INK);
}
Canvas paint_bulb(const int *k) {
  const Ramp skin = material_ramp("#a8b860");
  double r = 14 + k[0];
  Canvas c(60, 48, {26, 24});
  c.line({-22, 0}, {-8, 0}, "#4a6a2a", 6).line({-22, -1}, {-8, -1}, "#7a9a48", 2);
  fill_ball(c, {2, 0}, {r, r}, skin);
  for (int i : {-1, 0, 1}) c.line({2 - .75 * r, 7. * i}, {2 - .2 * r, 9. * i}, skin[1]);
  return c.disc(int(r), 0, 5, skin[0]).disc(int(r), 0, 3, k[1] ? Color("#e8ffa0") : Color("#2a3a14")).outline(INK);
}

// Swallows whoever comes near, and shoots him out along its aim.
struct Pod : LaunchPod {
  double angle = -45, aim = 0, t = 0, since = 0, rest = 0, kick = 0, swell = 0;
  enum { JUMP, SWEEPS, BY_ITSELF } mode = JUMP;
  bool tube = false, wait_clear = false;
  Ref<Player> held;
  UseSpot *_says = nullptr; // to whoever sits in it what the key does

  static Site site(const Rec &r) {
    Site s{.open = {{r.i(0), r.i(1), 1, 1}}, .how = Site::FLIES};
    Vec2 speed = polar(deg(r.r(2))) * SPEED;
    // Follows the flight in steps of .02 s and notes the cell at each, until gravity has used up
    // the upward speed. Aimed level or down the loop does not run at all, and the pod carries
    // nobody anywhere.
    for (double t = 0; speed.y + Player::GRAVITY * t < 0; t += .02) { // as far as he rises
      Vec2 at = r.mid() + speed * t + Vec2{0, Player::GRAVITY * t * t / 2};
      s.carries.push_back({std::floor(at.x / TILE), std::floor(at.y / TILE), 1, 1});
    }
    return s;
  }
  void read(const Rec &r) {
    // angle stays in degrees as the middle of the sweep, while aim is in radians and is what the
    // shot and the picture use.
    pos = r.mid(), z = 2, angle = r.r(2), aim = deg(angle);
    mode = r.w(3) == "sweep" ? SWEEPS : r.w(3) == "auto" ? BY_ITSELF : JUMP;
  }
  void enter() override {
    tube = among(level()->look.theme, "station city ship") || level()->piece_rect("hull").w > 0;
    if (mode == BY_ITSELF) return;
    _says = &spot(
      *this, {-20, -20, 40, 40}, [] { return "Press {jump} to fire, {down} to climb out"; }, [this] { fire(); });
    // The spot is there from the start but switched off; step() turns it on only while somebody is
    // held.
    _says->shape.on = false;
  }
  const Look &look() const { return tube ? TUBE : PUFF; }
  void step(double dt) override {
    if (_says) _says->shape.on = bool(held);
    t += dt, rest -= dt, kick = max(kick - 4 * dt, 0), swell = max(swell - 3 * dt, 0);
    // Swings 40 degrees to either side of the set angle, once to and fro in about 2.9 s. It goes
    // on while somebody is inside, so the moment of firing picks the direction.
    if (mode == SWEEPS) aim = deg(angle + SWEEP * std::sin(2.2 * t));
    if (held) {
      since += dt;
      if (!tube && rnd.chance(3 * dt)) play({.sparkle = {1, 8, 0, "#e8ffa0"}}, pos + polar(aim, 16));
      if (mode == BY_ITSELF && since > AUTO) fire();
      return;
    }
    Player *p = player();
    if (!p || rest > 0) return;
    double far = distance(p->pos, pos);
    // After let_go() he must get farther than 40 px away before the pod takes him again within 26.
    // Without this, whoever climbs out would be swallowed again as soon as the rest is over.
    if (far > CLEAR) wait_clear = false;
    if (wait_clear || far >= CATCH || !p->can_enter_pod()) return;
    held = p, since = 0, swell = 1;
    p->enter_pod(*this);
    play({.snd = {{"land", -6, .7}, {"switch", -12, 1.4}}}, pos);
  }
  void fire() override {
    Player *p = held.get();
    if (!p) return;
    // held is cleared before he is moved, so a let_go() during the launch finds nobody to release
    // and does not set wait_clear.
    held = nullptr, rest = REST, kick = 1;
    Vec2 way = polar(aim);
    p->jump_to(pos + way * 22);
    p->pod_fire(way * SPEED);
    play({.snd = {{"explosion", -10, 1.5}, {"dash", -4, .8}},
           .sparks = {10, 260, 90, look().spark, way * 20, way},
           .dust = {8, 90, 180, look().dust, way * 18},
           .kick = .12},
      pos);
  }
  void let_go(Player &p) override {
    if (held.get() == &p) held = nullptr, rest = REST, wait_clear = true;
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    Vec2 way = polar(aim);
    // Rounding to whole pixels keeps the number of different pictures small: the catch gives 3,
    // the breathing up to 1.2 more, so wide runs from 0 to 4.
    int wide = int(std::lround(3 * swell + (held ? .6 + .6 * std::sin(10 * now.live) : 0)));
    if (tube) p.disc({}, 18, INK).disc({}, 16.5, "#4a4c58").ring({}, 14, "#8a8c9c", 2);
    p.pic(tube ? sprite("pod|barrel", {wide, bool(held)}, paint_barrel)
               : sprite("pod|bulb", {wide, bool(held)}, paint_bulb),
      way * (4 - 4 * kick), aim);
    if (tube)
      for (int i = 0; i < 3; i++)
        p.rect(Rect(way * (8. * i - 10) - Vec2{1, 1}, {3, 3}),
          held || int(5 * now.live) % 3 == i ? Color("#ffd060") : Color("#4a4030"));
    int dots = held ? 14 : 4; // where the shot goes
    for (int i = 0; i < dots; i++) {
      double s = .04 + .045 * i;
      // Starts 22 px out, where fire() puts him, and flies at the same SPEED; 750 * s * s is the
      // fall under 1500 px per second squared. The last of 14 dots is .625 s ahead, the last of 4
      // only .175 s.
      Vec2 at = way * (22 + SPEED * s) + Vec2{0, 750 * s * s};
      if (held) p.disc(at, 3 - .12 * i, {0, 0, 0, .35 - .02 * i});
      p.disc(at, 2.2 - .1 * i, {1, .92, .6, held ? .85 - .05 * i : .35 - .08 * i});
    }
  }
};
const Rows<RoomSetting> here{each<Pod>("pods",
  "x y degrees sweep/auto?: shoot out whoever comes near, at 0 to the right, at -90 up; \"auto\" by themselves")};
} // namespace
