// Fish leap from wide water, more often while the explorer stands still. One that he strikes may leave some health.
#include "game/fx/cue.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/objects/pickup.hpp"
#include "game/side/player/player.hpp"
#include "game/side/shots/shot.hpp"

namespace {
// Makes fish jump out of water in arcs that are fixed at the start. place() keeps the waters that
// are wide enough; step() counts down to leap(), which checks the path and adds a fish, and then
// moves the fish under FALL. A shot knocks a fish back, and land() makes the splash and now and
// then leaves a health pickup. draw() turns a fish's speed into one of 32 headings for its sprite.
constexpr double FALL = 420;       // px/s2
constexpr int POOL = 4, RIVER = 5; // cells that they need
constexpr double SECS_TO_NEXT_ORB = 20;
constexpr int HALF = 12;

struct Look {
  const char *key; // of the water
  Color back, belly, fin;
};
const Rows<Look> looks{{"spring", "#c8502a", "#f4c890", "#e8e0d0"}, {"sea", "#3a5a78", "#d8e4ec", "#8aa8c0"},
  {"blood", "#2a1a20", "#d8c0b8", "#6a2a30"}, {"river", "#4a5a2a", "#c8c09a", "#8a3a3a"}};

// k: back, belly, fin, length, where its tail is, which way it heads of 32.
Canvas paint_fish(const int *k) {
  Color back = unpack(k[0]), belly = unpack(k[1]), fin = unpack(k[2]);
  Vec2 f = polar(TAU * k[5] / 32), s{-f.y, f.x};
  int n = k[3], flick = k[4];
  Canvas c(2 * HALF + 1, 2 * HALF + 1, {HALF, HALF});
  for (int i = 0; i <= 2 * n; i++) {
    // No width at the nose, widest a little before the middle, and nothing from about .87 on,
    // where the thin stem of the tail begins.
    double u = i / (2. * n), half = 3.4 * std::sin(min(1.15 * u, 1) * PI);
    // The sign of s.y tells which side points up in the picture, so the back stays on top whether
    // the fish heads left or right.
    for (int o = -int(half); o <= int(half); o++)
      c.dot(f * (n / 2. - u * n) + s * o, o * (s.y < 0 ? -1 : 1) < 0 ? back : belly);
  }
  Vec2 tail = f * -(n / 2. + 1);
  for (int to : {-1, 1})
    c.dot(tail + s * (to * 2 + flick) - f, fin).dot(tail + s * (to * 3 + flick) - f * 2, fin).dot(tail + s * to, fin);
  return c.dot(f * (n / 2. - 2) - s * (s.y < 0 ? -1 : 1), INK);
}

struct LeapingFish : Living {
  struct Fish {
    Vec2 at, speed;
    double water;
    const Look *look;
    int length;
    bool hit = false;
  };
  std::vector<Surface> water;
  std::vector<Fish> all;
  // `orb` counts down the seconds until a struck fish may leave health again.
  double wait = 1.5, orb = 0;
  Rng dice{1};

  void splash(Vec2 at, int n) {
    drops(at, n);
    fx(*this, at, {.life = .9}, [](Pen &p, double t) {
      double k = t / .9, half = std::floor(4 + 14 * k);
      p.rect({-half, 0, 2 * half, 1}, {1, 1, 1, .55 * (1 - k)})
        .rect({3 - half, 2, 2 * half - 6, 1}, {1, 1, 1, .27 * (1 - k)});
    });
  }
  void drops(Vec2 at, int n) {
    play({.burst = {{.amount = 2 * n,
            .lifetime = .6,
            .rect = {3, 0},
            .spread = 25,
            .speed = {60, 130},
            .gravity = {0, FALL},
            .colors = {{.85, .95, 1, .8}, {.85, .95, 1, .4}},
            .z = 5}}},
      at);
  }
  void leap() {
    const Surface &s = dice.pick(water);
    double left = s.left + TILE, right = s.right - TILE, x = dice.real(left + 12, right - 12);
    // Giving up here costs a whole turn, as step() has already set the next wait.
    if (Player *p = player()) {
      Vec2 d = p->pos - Vec2{x, s.y};
      if (d.length() > 900 || (abs(d.x) < 40 && abs(d.y) < 60)) return;
    }
    // The rise follows from the speed: 210 px/s lasts one second and reaches 52.5 px.
    double reach = dice.real(30, 70) * (dice.chance(.5) ? -1 : 1), up = dice.real(150, 230);
    if (x + reach < left || x + reach > right) reach = -reach;
    // Looks just below the surface, both where the fish comes out and where it falls back.
    for (double at : {x, x + reach}) // ice or a leaf lies there
      if (!bodies(Shape::circle(4), {at, s.y + 4}, 1).empty()) return;
    // HALF is added so that the fish's body, not just its middle, has room under the roof. Two
    // straight rays to this point stand in for the arc.
    Vec2 top{reach / 2, -up * up / (2 * FALL) - HALF};
    if (ray({x, s.y - 2}, Vec2{x, s.y} + top) || ray({x + reach, s.y - 2}, Vec2{x, s.y} + top)) return; // a low roof
    const Look *look = row<Look>(s.look);
    // The speed to the side is the reach divided by the time of flight, so the fish comes down
    // `reach` px away: 60 px with a rise of 210 px/s gives 60 px/s.
    all.push_back(
      {{x, s.y}, {reach / (2 * up / FALL), -up}, s.y, look ? look : row<Look>("river"), int(dice.whole(14, 20))});
    splash({x, s.y}, 2);
  }
  void land(const Fish &f) {
    Vec2 at{f.at.x, f.water};
    splash(at, f.hit ? 4 : 3);
    play({.snd = {{"splash", f.hit ? -11. : -16., {1.5, 1.9}}}, .near = 700}, at);
    // Health needs a struck fish, the pause to be over, and luck of two in five.
    if (!f.hit || orb > 0 || !dice.chance(.4)) return;
    orb = SECS_TO_NEXT_ORB;
    drop(*parent(), at - Vec2{0, 14}, "health");
    play({.snd = {{"plink", -8, 1.3}}}, at);
  }
  void step(double dt) override {
    Player *p = player();
    orb = max(orb - dt, 0);
    // While the player is nearly still the wait runs 1.8 times as fast: 3.6 s pass in 2.
    wait -= dt * (p && p->velocity.length() < 10 ? 1.8 : 1);
    if (wait <= 0 && all.size() < 3) {
      wait = dice.real(2, 5.5);
      leap();
    }
    // The test also moves the fish; erase_if calls it once for each. land() must not change `all`,
    // which is being rearranged here.
    std::erase_if(all, [&](Fish &f) {
      f.speed.y += FALL * dt, f.at += f.speed * dt;
      if (!f.hit && scare(f.at, {.shot = 12})) {
        // Sent back the other way and up with at least 60 px/s. `hit` stops further shots from
        // doing so again.
        f.hit = true, f.speed = {-.6 * f.speed.x, min(f.speed.y, -60)};
        play({.snd = {{"plink", -14, .8}}}, f.at);
      }
      // A fish starts at the water's height, so one that still rises mustn't count as landed.
      if (f.speed.y <= 0 || f.at.y < f.water) return false;
      land(f);
      return true;
    });
  }
  void draw(Draw &d) override {
    for (const Fish &f : all) {
      double a = angle(f.speed) + (f.hit ? 20 * now.live : 0);
      // mod() brings negative angles into 0 to 31: straight up is -8 and becomes 24. The flick is
      // -1, 0 or 1, which keeps the number of different sprites small.
      int heading = int(mod(std::lround(a / TAU * 32), 32)), flick = int(std::lround(1.2 * std::sin(30 * now.live)));
      d.pic(sprite("leaping_fish",
              {pack(f.look->back), pack(f.look->belly), pack(f.look->fin), f.length, flick, heading}, paint_fish),
        round(f.at) - Vec2{HALF, HALF});
    }
  }
};

void place(DecorRoom &r, Rng &rng) {
  std::vector<Surface> water;
  for (const Surface &s : surfaces(r.level, POOL))
    if (among(s.look, "spring sea blood") || (s.look == "river" && s.right - s.left >= RIVER * TILE))
      water.push_back(s);
  if (water.empty()) return;
  r.add<LeapingFish>([&](LeapingFish &n) { n.z = 5, n.water = water, n.dice = rng; });
}
const Rows<Decor> here{{"leaping_fish", 66, FOR_LOOKS | NO_BOSS, place}};
} // namespace
