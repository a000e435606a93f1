// They dart about the tips of reeds, hover, and now and then sit down on one.
#include "game/side/machines/waters.hpp"
#include "game/side/nature/nature.hpp"

namespace {
constexpr double SCARE = 56, FAR = 120; // px; the longest dart
const Ramp BLUE{"#1a4ac0", "#40c0ff", "#e8f8ff"};
// Wings up, down, at rest. a body, b lit, c wings.
const std::vector<Letters> POSES{
  {".cccc...", "ccc.ccc.", "..aaaabb"}, {"ccc.ccc.", "..aaaabb"}, {".cc.cc..", "..aaaabb"}};

Vec2 as_far(Vec2 from, Vec2 to) { // through no rock, and never under water
  // If rock is in the way the goal becomes a point 8 px off its surface. After that it is lifted
  // in steps of 8 px until it is out of the water.
  if (auto met = ray(from, to, 1, {.one_way = false})) to = met->at + met->normal * 8;
  while (in_liquid(to)) to.y -= 8;
  return to;
}

struct Dragonflies : Living {
  struct Fly {
    Vec2 pos, from, to;
    // secs is how long the present dart takes, rest how long it stays afterwards. place() fills
    // the fields by position, so their order matters.
    double way = 1, secs = 0, rest = 1, phase = 0; // way: 1 at rest
    bool sits = false;
  };
  std::vector<Fly> all;
  std::vector<Vec2> perches;
  std::vector<Texture> pics;

  // Sets the goal and the times, and step() does the moving. A frightened one goes 90 to 160 px
  // sideways from the danger and hovers there, without looking for a perch.
  void dart(Fly &f, std::optional<Vec2> away) {
    f.from = f.pos, f.way = 0, f.sits = false;
    if (away) {
      int side = f.pos.x < away->x ? -1 : 1;
      f.to = as_far(f.pos, f.pos + Vec2{side * fx_rnd.real(90, 160), fx_rnd.real(-30, 6)});
      f.secs = fx_rnd.real(.25, .4), f.rest = fx_rnd.real(2.5, 4);
      return;
    }
    f.sits = fx_rnd.chance(.25);
    // One that means to sit aims 1 px above the tip, the others somewhere above and around it.
    f.to = fx_rnd.pick(perches) + (f.sits ? Vec2{0, -1} : Vec2{fx_rnd.real(-24, 24), fx_rnd.real(-34, -8)});
    double far = distance(f.pos, f.to);
    // A dart cut short ends in the open air, so it must not sit there. The same goes for a goal
    // that as_far() has moved.
    if (far > FAR) f.to = toward(f.pos, f.to, FAR), f.sits = false, far = FAR;
    if (Vec2 open = as_far(f.pos, f.to); open != f.to) f.to = open, f.sits = false;
    // About 260 px a second: 52 px take .2 seconds. The lower bound also keeps secs above zero, by
    // which step() divides.
    f.secs = clamp(far / 260, .08, .45), f.rest = f.sits ? fx_rnd.real(2, 5) : fx_rnd.real(.4, 2.2);
  }
  void step(double dt) override {
    for (Fly &f : all) {
      if (f.way < 1) {
        f.way = min(f.way + dt / f.secs, 1);
        f.pos = mix(f.from, f.to, CUBIC_OUT(f.way));
        continue;
      }
      auto from = f.secs < .31 ? threat(f.pos, SCARE) : std::nullopt;
      double t = now.live;
      // The sway is added to the goal, not to the last position, so it cannot drift away however
      // long it hovers.
      if (!f.sits) f.pos = f.to + Vec2{1.2 * std::sin(1.7 * t + f.phase), .8 * std::sin(2.3 * t + f.phase)};
      if ((f.rest -= dt) <= 0 || from) dart(f, from);
    }
  }
  void draw(Draw &d) override {
    for (const Fly &f : all) {
      if (!seen.has(f.pos)) continue;
      bool flies = !f.sits || f.way < 1;
      stand(d, pics[flies ? size_t(std::sin(now.live * 60 + f.phase) > 0) : 2], f.pos, f.to.x < f.from.x ? -1 : 1);
    }
  }
};

void place(DecorRoom &r, Rng &rng) {
  if (r.perches.size() < 5) return;
  Ramp colors = r.look.colors("dragonflies");
  if (colors.size() < 3) colors = BLUE;
  r.add<Dragonflies>([&](Dragonflies &n) {
    n.z = 4, n.perches = r.perches;
    n.pics = poses("dragonflies", {colors[0], colors[1], fade(mix(colors[2], colors[1], .45), .8)}, POSES);
    // A tenth as many as there are perches, from 2 to 6: 35 perches give 3. They begin at way 1,
    // hovering beside a reed, and dart when their rest is over.
    for (int i = int(clamp(r.perches.size() / 10, 2u, 6u)); i > 0; i--) {
      Vec2 reed = rng.pick(r.perches), at = as_far(reed, reed + Vec2{rng.real(-20, 20), rng.real(-30, -6)});
      n.all.push_back({at, at, at, 1, 0, rng.real(.5, 3), rng.real(0, TAU)});
    }
  });
}
const Rows<Decor> here{{"dragonflies", 61, FOR_LOOKS, place}};
} // namespace
