// Threads with small lights under the roofs of caves. They go out when somebody comes near or shoots past.
#include "game/fx/particles.hpp"
#include "game/services/hero.hpp"
#include "game/side/nature/nature.hpp"
#include "game/side/room/level.hpp"

namespace {
// Hangs clusters of short luminous threads from cave ceilings and dims them when the hero or a
// shot comes close. place() picks ceiling spots once and fills the patches. After that step()
// moves the `lit` of the worms between 0 and 1, and draw() turns it into brightness. Both skip
// patches outside `seen`, whose timers stand still meanwhile.
constexpr double NEAR = 90;
constexpr Shy HUSHES{.shot = 70};

struct GlowWorms : Living {
  struct Worm {
    Vec2 top;
    double length, phase, lit = 1;
  };
  struct Patch {
    Vec2 at;
    std::vector<Worm> worms;
    double hush = 0;
  };
  std::vector<Patch> all;

  void step(double dt) override {
    Node *p = hero();
    for (Patch &patch : all) {
      if (!seen.has(patch.at)) continue;
      // A shot hushes the whole patch for 4 seconds, while the hero dims just those worms whose
      // tips hang within NEAR of him.
      patch.hush = scare(patch.at, HUSHES) ? 4 : max(patch.hush - dt, 0);
      for (Worm &w : patch.worms) {
        bool near = p && distance(p->pos, w.top + Vec2{0, w.length}) < NEAR;
        // Full light is gone .25 s after a shot and in about .6 s near the hero, but takes 4 s to
        // come back.
        w.lit = clamp(w.lit + dt * (patch.hush > 0 ? -4 : near ? -1.6 : .25), 0, 1);
      }
    }
  }
  void draw(Draw &d) override {
    Texture glow = PFX::tex("glow8");
    double t = now.live;
    Color light = colors[0], thread = colors[1];
    for (const Patch &patch : all) {
      if (!seen.has(patch.at)) continue;
      for (const Worm &w : patch.worms) {
        double sway = std::sin(.9 * t + w.phase) * w.length * .04;
        Vec2 tip = round(w.top + Vec2{sway, w.length});
        d.line(w.top, tip, fade(thread, .18));
        // One dot for each full 6 px, moved by its share of the sway: a thread of 22 px gets
        // three, at 3, 9 and 15 px.
        for (int k = 0; k < int(w.length / 6); k++)
          d.rect({w.top.x + std::round(sway * 6 * k / w.length), w.top.y + 6 * k + 3, 1, 1}, fade(thread, .3));
        double a = w.lit * (.75 + .25 * std::sin(1.1 * t + w.phase));
        if (w.lit > .02)
          d.pic(glow, Rect(tip - Vec2{5, 5}, {11, 11}), fade(light, .5 * a))
            .rect({tip, {1, 1}}, fade(lighten(light, .4), a));
      }
    }
  }
};

void place(DecorRoom &r, Rng &rng) {
  constexpr size_t MOST = 7;
  Ramp colors = r.look.colors("glow_worms");
  auto places = on_ceiling(r, rng, {.chance = .45, .apart = 5 * TILE, .open = 3});
  // draw() reads colors[0] and colors[1], so a shorter ramp has to stop here.
  if (colors.size() < 2 || places.empty()) return;
  const Level &l = r.level;
  r.add<GlowWorms>([&](GlowWorms &n) {
    n.z = 1, n.blend = ADD, n.colors = colors;
    for (size_t i = 0; i < min(places.size(), MOST); i++) {
      GlowWorms::Patch p{places[i], {}};
      // Half a tile up, to get the row of the roof cell that the ceiling line is asked about
      // below.
      int row = cell_of(places[i] - Vec2{0, TILE / 2}).y;
      for (int k = int(rng.whole(6, 14)); k > 0; k--) {
        double x = places[i].x + double(rng.whole(-30, 30));
        Cell roof{int(x) / TILE, row};
        if (l.ceiling_line.has(roof) && !l.hidden({roof.x, row + 1}))
          p.worms.push_back({{x, std::round(l.ceiling_line.y(x, row)) - 1}, rng.real(4, 22), rng.real(0, TAU)});
      }
      // Tries that met no roof, or a hidden cell, added no worm, so a patch can end up too thin to
      // show.
      if (p.worms.size() >= 3) n.all.push_back(p);
    }
  });
}
const Rows<Decor> here{{"glow_worms", 95, IN_CAVES | NO_MARK, place}};
} // namespace
