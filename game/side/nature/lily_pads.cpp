// Lily pads on spring water. They bear the explorer, and sink slowly under him.
#include "game/fx/cue.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/player/player.hpp"

namespace {
// Floats pads on spring water that carry the player and give way under him. place() scatters them,
// enter() gives each pad a one-way body, and step() moves these bodies by how far the pads are
// pushed down. `sunk` is the depth from his own weight, `drawn` the depth borrowed from the pad he
// stands on, and the larger one counts. draw() follows the bodies, so picture and footing agree.
constexpr double WIDE = 26, SINKS = 12, DEEPEST = 12, BESIDE = 48; // px, px/s
constexpr Color DARK = "#123a1a", MID = "#2a6a2a", LIGHT = "#4a9a3a", PETAL = "#f0a8c8", HEART = "#ffe070";
constexpr int NOTCHES = 5;

Canvas paint_pad(const int *k) { // where its notch is, whether it flowers
  Canvas c(28, 10, {14, 7});
  // Five notches from -.6 to .6 radians, all on the right half, which is why pixels with x <= 0
  // aren't tested.
  double turn = .3 * (k[0] - NOTCHES / 2);
  for (int y = -2; y <= 2; y++) {
    // Half an ellipse: 13 px wide in the middle row and 10 in the outer ones. The 4 * y below
    // undoes the flattening before the angle is taken.
    int half = int(std::lround(13 * std::sqrt(1 - y * y / 9.)));
    for (int x = -half; x <= half; x++)
      if (x <= 0 || abs(turn_between(turn, angle({x, 4 * y}))) >= .22)
        c.set_px(x, y, y == 2 || abs(x) >= half ? DARK : y == -2 || (y == -1 && abs(x) < half - 2) ? LIGHT : MID);
  }
  if (k[1]) c.rect(-7, -3, 5, 2, PETAL).rect(-6, -5, 3, 2, PETAL).set_px(-5, -4, HEART);
  return c;
}

struct LilyPads : Living {
  struct Pad {
    Vec2 at;
    int notch;
    bool flowers;
    double phase, sunk = 0, drawn = 0; // by him, and by the one beside it
    Body *body = nullptr;
    double deep() const { return max(sunk, drawn); }
  };
  std::vector<Pad> all;

  // step() and draw() use p.body without a test, so this must have run before them.
  void enter() override {
    for (Pad &p : all)
      p.body = &add<Body>([&](Body &b) {
        b.pos = p.at, b.one_way = b.moves = true;
        b.shapes = {Shape::box(WIDE - 4, 4)};
      });
  }
  void step(double dt) override {
    Body *under = player() ? player()->floor() : nullptr;
    // Bodies aren't null after enter(), so a player in the air matches no pad.
    auto his = std::find_if(all.begin(), all.end(), [&](const Pad &p) { return p.body == under; });
    for (Pad &p : all) {
      bool stands = under == p.body;
      if (stands && !p.sunk) play({.snd = {{"step_soft", -12, .7}}}, p.at);
      // Starts from the larger depth, or a pad already drawn down would jump up as he steps on it.
      // It takes one second to the full 12 px and rises twice as fast.
      p.sunk = stands ? min(max(p.sunk, p.drawn) + SINKS * dt, DEEPEST) : max(p.sunk - 2 * SINKS * dt, 0);
      // Those beside his go down with it, or whoever runs on would slip through them.
      bool beside = his != all.end() && !stands && p.at.y == his->at.y && abs(p.at.x - his->at.x) < BESIDE;
      // Ten times the sinking speed, 120 px/s, so a neighbour has caught up before he gets there.
      p.drawn =
        beside ? toward(p.drawn, min(his->sunk + 1, DEEPEST), 10 * SINKS * dt) : max(p.drawn - 2 * SINKS * dt, 0);
      // The pad bobs by .6 px only while it isn't pushed down at all.
      p.body->move_to(p.at + Vec2{0, p.deep() ? p.deep() : .6 * std::sin(1.4 * now.game + p.phase)});
    }
  }
  void draw(Draw &d) override {
    for (const Pad &p : all) {
      if (!seen.has(p.at)) continue;
      double deep = p.deep() / DEEPEST;
      // The flower goes once the pad is half down, and the pad fades to .45 at its deepest.
      d.pic(sprite("lily_pads", {p.notch, p.flowers && deep < .5}, paint_pad), round(p.body->pos) - Vec2{14, 7},
        {1, 1, 1, 1 - .55 * deep});
    }
  }
};

void place(DecorRoom &r, Rng &rng) {
  std::vector<LilyPads::Pad> all;
  if (!among(r.look.style.kind, "jungle garden temple travertine")) return;
  // One try for each cell, leaving out the first and last of the surface. Surfaces with another
  // look fail the loop's condition at once.
  for (const Surface &s : surfaces(r.level, 3))
    for (double x = s.left + TILE; s.look == "spring" && x < s.right - TILE; x += TILE)
      if (rng.chance(.45))
        all.push_back({{std::round(x + TILE / 2 + rng.real(-6, 6)), s.y}, int(rng.whole(0, NOTCHES - 1)),
          rng.chance(.3), rng.real(0, TAU)});
  if (!all.empty()) r.add<LilyPads>([&](LilyPads &n) { n.z = 6, n.all = all; });
}
const Rows<Decor> here{{"lily_pads", 30, OUTDOORS, place}};
} // namespace
