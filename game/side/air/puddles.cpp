// Puddles in the dips of natural ground. Rain rings on them and steps splash; ice cracks under his feet.
#include "game/services/audio.hpp"
#include "game/services/hero.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/nature/nature.hpp"

namespace {
// Deepest first: find() stops at the first depth that fits, and it takes the first entry as the
// most that ground may lie below a surface.
constexpr double DEPTHS[] = {5, 4, 3, 2, 1.5}, RING = .6, DRIPS = .06; // px, seconds, rings a second from a roof
constexpr int REACH = 30, WIDER = 44, LEAST = 3, CRACKS = 10;          // samples of the ground
enum Kind { WATER, ICE, OOZE };

struct Puddles : Living {
  struct Puddle {
    double left, right, y;
    std::vector<double> floor; // for every 4 px
    std::vector<std::pair<double, int>> cracks = {};
    double rain = 0; // rings a second for 24 px
  };
  struct Ring {
    double x, y, reach, age = 0;
  };
  struct Splash {
    Vec2 at, speed;
    double left = .5;
  };
  std::vector<Puddle> all;
  std::vector<Ring> rings;
  std::vector<Splash> drops;
  Kind kind = WATER;
  double stood = NAN; // where his feet were
  Color tint;

  // Takes local low points, y growing downward, and lays a surface over each where the ground
  // rises through it on both sides. With samples 100, 103, 106, 104, 100 the low point is 106; at
  // depth 5 the surface lies at 101, the three middle samples are under it and the puddle is 12 px
  // wide.
  void find(const Contour::Run &run) {
    const std::vector<double> &ys = run.ys;
    int n = int(ys.size()), shore = 0; // where the last one ends: none reaches into another
    auto y = [&](int i) { return ys[size_t(i)]; };
    for (int k = 1; k < n - 1; k++) {
      // Of a flat bottom only the first sample passes, so a dip is tried once.
      if (y(k) <= y(k - 1) || y(k) < y(k + 1)) continue;
      for (double deep : DEPTHS) {
        double top = y(k) - deep;
        int a = k, b = k, reach = deep > 3 ? REACH : WIDER;
        while (a > shore && y(a - 1) > top && k - a < reach) a--;
        while (b < n - 1 && y(b + 1) > top && b - k < reach) b++;
        // Meeting the shore of the puddle before, or stopping by reach alone with the ground still
        // too low, counts as well; then a shallower depth is tried.
        if (a == shore || b == n - 1 || y(a - 1) > top || y(b + 1) > top) continue;            // it would run out
        if (*std::max_element(&ys[size_t(a)], &ys[size_t(b)] + 1) > top + DEPTHS[0]) continue; // into a deeper dip
        if (b - a + 1 >= LEAST) {
          double left = run.x(size_t(a)) - 2;
          all.push_back({left, left + 4 * (b - a + 1), std::round(top), {ys.begin() + a, ys.begin() + b + 1}});
          k = shore = b;
        }
        // A depth that fits ends the search even when the puddle was too narrow, since a shallower
        // surface would cover no more samples.
        break;
      }
    }
  }
  void frame(double dt) override {
    Living::frame(dt);
    Rng &dice = fx_rnd;
    // Rain is a rate for 24 px: at 1.6 a puddle 48 px wide gets about 3.2 rings a second.
    for (const Puddle &p : all)
      if (in_view(p) && dice.chance(p.rain * dt * (p.right - p.left) / 24))
        rings.push_back({dice.real(p.left + 2, p.right - 2), p.y, dice.real(4, 9)});
    if (Node *he = hero()) tread(he->pos + Vec2{0, 15}, dt);
    for (Ring &r : rings) r.age += dt;
    for (Splash &s : drops) s.speed.y += 360 * dt, s.at += s.speed * dt, s.left -= dt;
    std::erase_if(rings, [](const Ring &r) { return r.age >= RING; });
    std::erase_if(drops, [](const Splash &s) { return s.left <= 0; });
  }
  bool in_view(const Puddle &p) const { // and no tide stands over it
    return p.right > seen.x && p.left < seen.right() && p.y > seen.y && p.y < seen.bottom() &&
      !in_liquid({(p.left + p.right) / 2, p.y - 2});
  }
  void tread(Vec2 feet, double dt) {
    // stood is replaced in each call, on a puddle or not, so this measures one frame's movement.
    // In the first call it is NAN, the comparison fails and nothing splashes.
    bool moves = abs(feet.x - std::exchange(stood, feet.x)) > .6;
    for (Puddle &p : all) {
      if (feet.x < p.left || feet.x > p.right || abs(p.y - feet.y) > 6 || !in_view(p)) continue;
      Rng &dice = fx_rnd;
      if (kind == ICE) {
        // Distance is checked against the newest crack only; walking back over older ones can add
        // more until CRACKS is reached.
        if (p.cracks.size() >= CRACKS || (!p.cracks.empty() && abs(p.cracks.back().first - feet.x) <= 12)) return;
        p.cracks.push_back({std::round(feet.x), int(dice.whole(0, 2))});
        Audio::play("ice_crack", -14, dice.real(1.3, 1.7));
      } else if (moves && dice.chance(14 * dt)) {
        for (int i = 0; i < 3; i++)
          drops.push_back({{feet.x + dice.real(-4, 4), p.y}, {dice.real(-40, 40), dice.real(-70, -30)}});
        rings.push_back({feet.x, p.y, 10});
      }
      return;
    }
  }
  void draw(Draw &d) override {
    Color shine = fade(lighten(tint, .55), .85);
    double t = now.live;
    for (const Puddle &p : all) {
      if (!in_view(p)) continue;
      double wide = p.right - p.left;
      for (size_t i = 0; i < p.floor.size(); i++) {
        // The surface was rounded, so a sample near the rim can lie at or above it; such a column
        // is not drawn.
        double x = p.left + 4. * double(i), deep = p.floor[i] - p.y;
        if (deep > 0) d.rect({x, p.y, 4, std::ceil(deep)}, fade(darken(tint, clamp(deep / 10, 0, .35)), .85));
        if (deep > .5) d.rect({x, p.y, 4, 1}, shine);
      }
      // The path is 30 px longer than the puddle, which hides the glint between passes: 40 px of
      // water make a loop of 70 px, about 7.8 seconds at 9 px/s. The left edge sets the phase, so
      // that puddles do not glint in step.
      if (double x = std::round(mod(9 * t + .37 * p.left, wide + 30) - 15); x > 0 && x < wide - 3)
        d.rect({p.left + x, p.y, 3, 1}, {1, 1, 1, .9});
      // Two arms leave the crack in steps of 2 px while y flips between 0 and 1; form lengthens
      // and offsets them. Pixels too near the rim are dropped.
      for (auto [at, form] : p.cracks)
        for (int side : {-1, 1})
          for (int i = 0, y = 0; i <= 2 + form; i++, y = (i + form) % 2)
            if (double x = at + side * (2 * i + form % 2); x >= p.left + 1 && x <= p.right - 2)
              d.rect({x, p.y + y, 2, 1}, fade(darken(tint, .62), .95));
      if (kind == ICE) { // a flaw in it, seen also before anybody has trodden there
        double x = p.left + std::round(mod(1.7 * p.left, max(wide - 6, 1))) + 3;
        d.rect({x, p.y + 1, 1, 1}, fade(darken(tint, .4), .8)).rect({x + 1, p.y + 2, 2, 1}, fade(darken(tint, .4), .8));
      }
      // A bubble shows for .3 of a cycle of 1.25 seconds, while its place creeps along at 3 px/s.
      if (double x = std::round(mod(3 * t + p.left, max(wide - 2, 1))) + 1;
          kind == OOZE && mod(.8 * t + .13 * p.left, 1.) < .3)
        d.rect({p.left + x, p.y - 1, 2, 1}, fade(lighten(tint, .4), .9));
    }
    for (const Ring &r : rings) {
      double k = r.age / RING, wide = std::round(2 + k * r.reach), x = std::round(r.x);
      Color c{1, 1, 1, .7 * (1 - k)};
      d.rect({x - wide, r.y, 1, 1}, c).rect({x + wide, r.y, 1, 1}, c);
      if (k < .3) d.rect({x, r.y - 1, 1, 1}, c);
    }
    for (const Splash &s : drops) d.rect({round(s.at), {1, 1}}, fade(shine, clamp(s.left / .3, 0, 1)));
  }
};

// The ground is asked before the place, so ice and ooze win over rain; ice keeps a rate of 0.
void place(DecorRoom &r, Rng &) {
  Puddles found;
  double rain = 0;
  const std::string &ground = r.look.style.kind, &world = r.look.world;
  if (ground == "ice")
    found.kind = ICE, found.tint = "#c8e4f4";
  else if (ground == "toxic")
    found.kind = OOZE, rain = .05, found.tint = "#5aa020";
  else if (r.look.place == Place::OUT && among(world, "brinefall vazozoze vantage"))
    rain = 1.6;
  else if (r.look.place == Place::CAVE && !among(world, "cinder ashgrave dustmere") &&
    among(ground, "jungle garden travertine mine silt alien"))
    rain = DRIPS;
  else
    return;
  if (found.kind == WATER) found.tint = mix(r.look.sky, "#5a7a98", .6);
  for (const Contour::Run &run : r.line) found.find(run);
  if (found.all.empty()) return;
  // A roof can only lower the rate: 1.6 becomes .06, while the .05 of ooze and the 0 of ice stay.
  for (Puddles::Puddle &p : found.all)
    p.rain = r.lie.at(cell_of({(p.left + p.right) / 2, p.y - 8})) & ROOFED ? min(rain, DRIPS) : rain;
  r.add<Puddles>([&](Puddles &p) { p.z = 1, p.kind = found.kind, p.tint = found.tint, p.all = std::move(found.all); });
}
const Rows<Decor> here{{"puddles", 50, 0, place}};
} // namespace
