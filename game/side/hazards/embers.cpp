#include "game/side/hazards/embers.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/particles.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double LIFE = 2.6, HARMLESS = .25;

struct EmberPuddle : Area {
  double _t = 0;
  EmberPuddle() {
    shape = Shape::box(18, 6, {0, -3});
    z = 1;
  }
  void step(double dt) override {
    if ((_t += dt) >= LIFE) return free();
    for (Body *b : _t > HARMLESS ? inside() : std::vector<Body *>())
      if (Player *p = as<Player>(b); p && p->_invulnerable <= 0) p->hurt(1, pos + Vec2{0, 8});
    if (mod(_t, .18) < dt)
      PFX::burst(*parent(), pos + Vec2{fx_rnd.real(-7, 7), -2},
        {.tex = "ember",
          .amount = 1,
          .lifetime = .5,
          .spread = 20,
          .gravity = {0, -30},
          .colors = {"#fff0a0", "#ff9030", {.8, .2, 0, 0}},
          .z = 2});
  }
  void draw(Draw &d) override {
    double k = clamp((LIFE - _t) / .6, 0, 1) * clamp(_t / .15, 0, 1), flicker = k * (.85 + .15 * std::sin(18 * _t));
    d.rect({-9, -2, 18, 2}, {.55, .12, .02, .85 * k})
      .rect({-7, -3, 14, 1}, {1, .45, .1, .8 * flicker})
      .rect({-4, -4, 8, 1}, {1, .85, .4, .7 * flicker});
  }
};
} // namespace

void ember_puddle(Node &room, Vec2 floor) {
  room.add<EmberPuddle>([&](EmberPuddle &e) { e.pos = floor; });
}
