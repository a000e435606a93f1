// Small mushrooms in caves, which light up when somebody passes, and send out spores.
#include "game/fx/particles.hpp"
#include "game/side/nature/nature.hpp"

namespace {
constexpr Shy STIRS{.near = 70, .shot = 40};
constexpr double FLARE = .2, FADE = 3.5; // seconds to full light, and back

const std::vector<Letters> CAPS{{
                                  "....cc......",
                                  "...bbbb.....",
                                  "..bbbbbb....",
                                  "....aa..cc..",
                                  "....a..bbbb.",
                                  ".cc.a...aa..",
                                  "bbbba...a...",
                                  ".a..a...a...",
                                  ".a..a...a...",
                                },
  {
    "........ccc.",
    ".......bbbbb",
    "..c......a..",
    ".bbb.....a..",
    "..a..cc..a..",
    "..a.bbbb.a..",
    "..a..a...a..",
    "..a..a...a..",
  },
  {
    "...ccc......",
    "..bbbbb.....",
    ".bbbbbbb.c..",
    "....a...bbb.",
    "....a....a..",
    "....a....a..",
  }};

struct GlowCaps : Living {
  // stirred keeps the answer of the last step, so that step() can tell when somebody has just
  // come.
  struct Cluster {
    Vec2 at;
    size_t look;
    double phase, lit = 0;
    bool stirred = false;
  };
  std::vector<Cluster> all;
  // The same shapes in two sets of colours, both indexed by look. draw() lays one over the other,
  // so they must come from the same letters.
  std::vector<Texture> dim, bright;

  // A node of its own because its light is added to what is there, while the caps are drawn as
  // usual. It reads the clusters of its parent and keeps none itself.
  struct Halo : Node {
    const GlowCaps *of = nullptr;
    void draw(Draw &d) override {
      Texture glow = PFX::tex("glow32");
      for (const Cluster &c : of->all) {
        // A dark cluster has a halo of 32 px that breathes between .09 and .19. At full light it
        // is 42 px and .3 stronger.
        double r = 32 + 10 * c.lit, shine = .14 + .05 * std::sin(now.live * 1.3 + c.phase) + .3 * c.lit;
        if (of->seen.has(c.at)) d.pic(glow, Rect(c.at - Vec2{r, r + 6}, {2 * r, 2 * r}), fade(of->colors[2], shine));
      }
    }
  };
  void enter() override {
    add<Halo>([&](Halo &h) { h.of = this, h.blend = ADD, h.behind = true; });
  }
  void step(double dt) override {
    for (Cluster &c : all) {
      // One that still glows goes on out of view, or it would be found just as bright on coming
      // back.
      if (!c.lit && !seen.has(c.at)) continue;
      bool was = c.stirred;
      c.stirred = bool(scare(c.at - Vec2{0, 10}, STIRS));
      // Spores come at the moment of stirring, and not again until the light is below .4. From
      // full light that takes about 2.1 seconds of quiet, so running to and fro does not fill the
      // air.
      if (c.stirred && !was && c.lit < .4)
        PFX::burst(*this, c.at - Vec2{0, 4},
          {.amount = 25,
            .lifetime = 2.2,
            .rect = {6, 1},
            .spread = 20,
            .speed = {12, 26},
            .tangent = {-6, 6},
            .colors = {colors[2], fade(colors[2], .7), fade(colors[2], .35)}});
      // stirred serves as the goal, 1 or 0. Light comes in .2 seconds and goes in 3.5.
      c.lit = toward(c.lit, c.stirred, dt / (c.stirred ? FLARE : FADE));
    }
  }
  void draw(Draw &d) override {
    for (const Cluster &c : all) {
      if (!seen.has(c.at)) continue;
      stand(d, dim[c.look], c.at);
      // The bright picture goes over the dim one as strongly as it is lit, so the colours pass
      // smoothly from one to the other.
      if (c.lit > 0) stand(d, bright[c.look], c.at, 1, {1, 1, 1, c.lit});
    }
  }
};

void grow(DecorRoom &r, Rng &rng) {
  Ramp colors = r.look.colors("glow_caps");
  auto places = on_floor(r, rng, {.chance = .07, .apart = {40, 96}});
  if (colors.size() < 3 || places.empty()) return;
  r.add<GlowCaps>([&](GlowCaps &g) {
    g.z = 3, g.colors = colors;
    // The dim set has just a touch of the glowing third colour, in its caps. The bright set is
    // built around that colour, the same one that halo and spores use.
    g.dim = poses("glow_caps", {mix(colors[0], colors[1], .2), colors[1], mix(colors[1], colors[2], .5)}, CAPS);
    g.bright = poses("glow_caps", {colors[0], colors[2], lighten(colors[2], .6)}, CAPS);
    for (Vec2 at : places) g.all.push_back({at, size_t(rng.whole(0, int(CAPS.size()) - 1)), rng.real(0, TAU)});
  });
}
const Rows<Decor> here{{"glow_caps", 92, IN_CAVES | NO_MARK, grow}};
} // namespace
