/*
 * Puts round stones on the crests of a room and lets them roll. Place chooses the spots when the
 * room is decorated. A Boulder sleeps until it is shot or pushed; then its step adds forces to the
 * Ball, slides it, crushes creatures in its way and puts it back to sleep once it lies still. The
 * Boulder node stays where it was placed and only its Ball child moves, so heart() gives the true
 * place in the room.
 */
#include "engine/input/input.hpp"
#include "game/side/bosses/boss.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/machines/stones.hpp"
#include "game/side/player/player.hpp"
#include "game/side/props/decor.hpp"
#include "game/side/room/finds.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double R = 11, GRAVITY = 1470, ROLLS = 980, PUSH = 300, CRUSHES = 120, FASTEST = 650, APART = 400, DROP = 18;

struct Ball : Mover, Hittable {
  std::function<void(const Impact &)> struck;
  void take_hit(const Impact &hit) override { struck(hit); }
};

// A round stone at rest on a crest. Shoved or shot it rolls, and crushes what it meets; him it never hurts.
struct Boulder : Machine {
  Ball *ball = nullptr;
  Ramp colors;
  int left = 4; // blows that it stands
  double spin = 0, still = 0;
  bool awake = false;
  Struck crushed;

  Boulder() { key = "boulders", z = 1; }
  void enter() override {
    body = ball = &add<Ball>([&](Ball &b) {
      b.shapes = {Shape::circle(R)};
      b.layer = 1, b.mask = 1 | 2;
      b.steepest = deg(75);
      b.struck = [this](const Impact &hit) { hit_by(hit); };
    });
  }
  void settle() override { // it never begins wedged in, nor in a fight
    if (bosses.first()) return free();
    // Any solid body near it, or anything else that is no Mover, makes it give up its place.
    for (Body *b : bodies(Shape::circle(R + 14), pos - Vec2{0, 4}, 1 | 4, ball))
      if (!b->terrain && (b->layer & 1 || !as<Mover>(b))) return free(); // urns count, animals don't
  }
  bool works() const override { return awake; }
  Vec2 heart(Vec2) const override { return pos + ball->pos; }
  void hit_by(const Impact &hit) {
    // A hit without a direction of its own pushes it to the right.
    Vec2 push = hit.velocity.length() > 1 ? unit(hit.velocity) : Vec2{1, 0};
    awake = true, still = 0;
    // Y points down, so the min gives a hop of at least 20 upwards, even for a shot from above.
    ball->velocity += Vec2{140 * push.x, min(40 * push.y, -20)};
    play({.snd = {{"land", -6, .7}}, .sparks = {4, 60, 140, colors[2], push * -R, push * -1}}, heart({}));
    if ((left -= hit.charged ? 2 : 1) <= 0) use();
  }
  void use() override {
    if (level()->look.planet == "mycel") { // it was a puffball
      for (int i = 0; i < 4; i++)
        PFX::dust(*parent(), heart({}) + Vec2{fx_rnd.real(-8, 8), fx_rnd.real(-6, 4)}, colors[2], 8, 60);
      play({.snd = {{"dash", -8, .5}},
             .burst = {{.tex = "px1",
               .amount = 24,
               .lifetime = 2.2,
               .speed = {10, 50},
               .gravity = {0, -6},
               .colors = {fade(colors[3], .9), fade(colors[3], .6), fade(colors[3], 0)},
               .z = 4}}},
        heart({}));
      return free();
    }
    for (int i = 0; i < 3; i++)
      PFX::sparks(*parent(), heart({}) + Vec2{fx_rnd.real(-6, 6), fx_rnd.real(-6, 6)}, colors[1], {0, -1}, 6, 80, 110);
    play({.snd = {{"land", 0, .5}}, .debris = {8, 120, 0, colors[1]}, .kick = .15}, heart({}));
    free();
  }
  void step(double dt) override {
    int pushed = 0;
    if (Player *p = player(); p && !p->controls_locked) { // whoever walks against it pushes it, uphill too
      Vec2 off = heart({}) - p->pos;
      // The product is positive only if he steers towards the stone, so standing beside it or
      // walking away does not push.
      if (abs(off.x) < R + 12 && abs(off.y) < 20 && input::axis("move_left", "move_right") * off.x > 0)
        pushed = sign(off.x), awake = true, still = 0, ball->velocity.x += pushed * PUSH * dt;
    }
    if (!awake) return;
    Vec2 &v = ball->velocity;
    v.y += GRAVITY * dt;
    // The x of the floor's normal points downhill. At .5 the slope pulls with 490, more than the
    // 300 of a push, so the pull is left out while he pushes uphill.
    if (double down = ball->floor_normal.x; ball->on_floor && pushed * down >= 0) // or a steep bank would stop him dead
      v.x += down * ROLLS * dt;
    v.x *= 1 - .3 * dt;
    if (v.length() > FASTEST) v = unit(v) * FASTEST;
    // Kept from before the slide, which may change the speed at a wall; the rebound and the search
    // for a door need it.
    double ran = v.x;
    if (Player *p = player(); p && !pushed) { // it pushes him along, and does not stay on his head
      Vec2 off = p->pos - heart({});
      if (off.x * v.x > 0 && abs(off.x) < R + 13 && abs(off.y) < R + 13) p->shift({v.x * dt, 0});
      // Rolls out from under him, away from the side on which he stands.
      if (ball->floor() == p) v.x -= (off.x < 0 ? -1 : 1) * PUSH * dt;
    }
    ball->slide(dt);
    if (ball->on_wall) {
      v.x = -.08 * ran;
      if (pushed) // a door that it would keep him from
        for (Body *b : bodies(Shape::circle(4), heart({}) + Vec2{sign(ran) * (R + 4), 0}, 1, ball))
          if (!b->terrain) return use();
    }
    // Distance over radius, so it turns as a stone that rolls without slipping.
    spin += v.x * dt / R;
    // The blow grows with speed, from about 2.9 at 120 to 6.6 at 650. Each one that lands costs
    // the stone a quarter of its speed.
    if (double fast = v.length(); fast >= CRUSHES &&
        strike(Shape::circle(R + 3), heart({}),
          {.creature = 2 + fast / 140, .shove = {1, -.7}, .daze = 1, .rest = .5, .touch = true}, &crushed)) {
      v *= .75;
      play({.snd = {{"land", -2, .6}}, .kick = .12}, heart({}));
    }
    // It has to lie nearly still on the floor for .6 seconds without a break, so the top of a
    // bounce does not put it to sleep.
    still = ball->on_floor && v.length() < 12 ? still + dt : 0;
    if (still > .6) awake = false, v = {};
    if (heart({}).y > level()->level_size.y + 200) free();
  }
  void draw(Draw &d) override {
    Pen p(d, *this);
    p.rect(Rect(ball->pos + Vec2{-.8 * R, R - 2}, {1.6 * R, 3}), {0, 0, 0, .25});
    round_stone(p, ball->pos, R, spin, colors);
  }
};

// At most two in a room, on its steepest crests.
void place(DecorRoom &room, Rng &) {
  Ramp colors = room.look.colors("boulder");
  // The stone uses colors up to index 3, so a shorter ramp means no boulders here.
  if (colors.size() < 4) return;
  const Grid &g = room.level.grid;
  // Wants no machine at the spot, nothing but the listed signs in a box of nine by four cells, and
  // empty space right above the crest.
  auto clear = [&](Cell c) {
    if ((room.lie.at(c) | room.lie.at(c.x, c.y - 1)) & MACHINE) return false;
    for (int y = c.y - 3; y <= c.y; y++)
      for (int x = c.x - 4; x <= c.x + 4; x++) {
        char at = g.at(x, y, '?');
        if (!holds(" #~=EFGHJMQW", std::string(1, at)) || (y < c.y && abs(x - c.x) <= 1 && at != ' ')) return false;
      }
    return true;
  };
  struct Spot {
    Vec2 at;
    double drop;
  };
  std::vector<Spot> spots;
  for (const Contour::Run &run : room.line)
    for (int k = 10, n = int(run.ys.size()); k + 10 < n; k++) {
      auto y = [&](int i) { return run.ys[size_t(clamp(i, 0, n - 1))]; };
      // The deeper of the two sides counts: heights 200 here, 210 and 222 to the sides give a drop
      // of 22, enough for DROP.
      double drop = max(y(k + 16), y(k - 16)) - y(k), x = run.x(size_t(k));
      bool crest = true;
      // A crest has no higher ground within six samples; the .01 lets flat tops pass.
      for (int i = k - 6; i <= k + 6; i++) crest &= y(i) >= y(k) - .01;
      if (crest && drop >= DROP && clear(cell_of({x, y(k) + 2}))) spots.push_back({{x, y(k) - R - 1}, drop});
    }
  std::stable_sort(spots.begin(), spots.end(), [](const Spot &a, const Spot &b) { return a.drop > b.drop; });
  std::vector<Vec2> taken;
  // Drawn from the room's id, so a room gets the same stones each time.
  uint32_t dice = hash(room.level.id());
  for (const Spot &s : spots) {
    if (taken.size() == 2) break;
    // These tests concern the second stone only: it must lie 400 away, and a third of the dice
    // values rule it out.
    if (!taken.empty() && (distance(taken[0], s.at) < APART || (dice + 1) % 3 == 0)) continue;
    if (by_a_find(cell_of(s.at))) continue; // it would lie before a shrine
    taken.push_back(s.at);
    room.level.add<Boulder>([&](Boulder &b) { b.pos = s.at, b.colors = colors; });
  }
}
const Rows<Decor> here{{"boulders", 70, 0, place}};
} // namespace
