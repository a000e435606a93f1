/*
 * Throws boulders at the player from outside the view. Barrage counts down, picks a spot near the
 * player and calls throw_boulder, which finds the floor there and a starting point with a free
 * path. The Thrown then follows a curve set by time alone, until it lands and strikes or is shot
 * to pieces. It needs from and to before enter runs, and it frees itself either way.
 */
#include "game/services/game_state.hpp"
#include "game/side/machines/calls.hpp"
#include "game/side/machines/stones.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double FLIGHT = 1.5, BLAST = 58;
constexpr Color STONE = "#8a8478";
const Ramp COLORS{"#4a4640", "#8a8478", "#c8c0b0", "#6a6a5a"};

// Flies in from far off, onto a place that its shadow marks. Shots break it on its way.
struct Thrown : Machine {
  Vec2 from, to;
  double t = 0;
  int hits = 2;

  Thrown() { key = "thrown_boulder", z = 3; }
  double k() const { return min(t / FLIGHT, 1); }
  Vec2 on_way(double k) const {
    // The sine is zero at both ends, so the path starts at from and ends at to. With a fall of
    // 820, k = .5 gives .3625 * 820 - 140, about 157 below the start: slow at first, then steep.
    return {mix(from.x, to.x, k), mix(from.y, to.y, .55 * k * k + .45 * k) - 140 * std::sin(PI * k)};
  }
  bool meets_rock() const {
    // The last of the 32 pieces is left out, as it ends on the floor and would count as rock.
    for (int i = 1; i < 32; i++)
      if (ray(on_way((i - 1) / 32.), on_way(i / 32.))) return true;
    return false;
  }
  bool works() const override { return true; }
  void use() override {
    play({.snd = {{"stone_break", -4, 1.3}}, .dust = {8, 120, 180, STONE}, .debris = {12, 220, 0, STONE}}, pos);
    free();
  }
  void enter() override {
    pos = from;
    body = &target(*this, {-20, -20, 40, 40}, [this](const Impact &hit) {
      if ((hits -= hit.charged ? 2 : 1) <= 0) return use();
      Audio::play("impact", -10, 1.4);
    });
    body->shapes = {Shape::circle(20)};
    body->reshape();
  }
  void step(double dt) override {
    t += dt;
    pos = on_way(k());
    if (k() >= 1) land();
  }
  void land() {
    strike(Shape::circle(BLAST), to - Vec2{0, 20},
      {.player = 1, .hazard = true, .creature = 6, .bosses = false, .from = to});
    play({.dust = {16, 200, 0, STONE}, .debris = {10, 260, 0, STONE}}, to);
    play({.snd = {{"stone_break", 0, {.5, .7}}, {"impact", -2, .5}}, .kick = .25, .near = 700}, to);
    free();
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    // Drawing is relative to pos, so the shadow is shifted back to stay at the landing place while
    // the boulder moves.
    Vec2 spot = to - pos - Vec2{0, 2}, back = aim(to, from);
    p.blob(spot, {14 + 34 * k(), 3 + 7 * k()}, {0, 0, 0, .15 + .4 * k()});
    if (k() > .3) p.arc(spot, 10 + 30 * k(), PI, TAU, {1, .85, .6, .9 * (k() - .3)}, 2);
    for (int i = 0; i < 5; i++)
      p.disc(back * (24. + 12 * i) + Vec2{2 * std::sin(9 * t + i), 2 * std::cos(7 * t + i)}, 5 - i,
        fade(STONE, .5 - .09 * i));
    round_stone(p, {}, 21, 5 * t, COLORS);
    if (hits < 2) p.line({-8, -2}, {-1, 3}, INK, 2).line({-1, 3}, {4, 6}, INK, 2).line({-1, 3}, {3, -7}, INK);
  }
};

// Somebody out of sight throws boulders at him.
struct Barrage : Machine {
  double every = 4.5, next = 2.5;
  int side = 1;
  std::string until; // the flag that is set once nobody is there any more

  void read(const Rec &r) { every = max(r.r(0, 4.5), 1.5), side = r.w(1) == "left" ? -1 : 1, until = r.w(2); }
  void settle() override {
    if (GameState::flags.has(until)) free();
  }
  void use() override { next = 0; }
  void step(double dt) override {
    Player *p = player();
    // Without a player the count runs on, so a throw is due as soon as there is one.
    if ((next -= dt) > 0 || !p) return;
    next = every * rnd.real(.75, 1.25);
    // The wait has been renewed by now, so a throw refused here is dropped, not put off.
    if (at_rest(p->pos)) return;
    // Leads him by half a second of his speed: at 200 that is 100 ahead, and the scatter makes it
    // 10 to 190.
    double ahead = clamp(.5 * p->velocity.x, -160, 160) + rnd.real(-90, 90);
    throw_boulder(*level(), clamp(p->pos.x + ahead, 48, level()->level_size.x - 48), side);
  }
};
const Rows<RoomSetting> here{each<Barrage>("barrage",
  "seconds>=1.5<=600? right/left? $?: boulders are thrown at him, from the right or the \"left\", until that flag is "
  "set")};
} // namespace

Machine *throw_boulder(Node &room, double x, int side) {
  auto floor = ray({x, -40}, {x, level()->level_size.y + 40});
  if (!floor || floor->at.y < 40) return nullptr; // a roof over it
  Audio::play("dash", -10, .45);
  return &room.add<Thrown>([&](Thrown &b) {
    b.to = floor->at, b.from = b.to + Vec2{760. * side, -820};
    // Four tries take the sideways distance from 760 to 0, which is straight down; that last path
    // is used untested.
    for (int i = 0; i < 4 && b.meets_rock(); i++) b.from.x -= 190 * side; // steeper, past the roof beside it
  });
}
