// A hole in the air where the shot ends: it drags creatures in, and snaps shut.
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/hero.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/lasting.hpp"
#include "game/side/shots/shot.hpp"

namespace {
std::vector<Color> glowing(Color c, Color end) { return {{}, c, end, fade(end, 0)}; }

struct Rift : Lasting {
  // PULL is a speed and GNAW_EVERY a time in seconds; GNAWS and SNAPS are multiplied by reach.
  static constexpr double PULL = 190, GNAW_EVERY = .22, GNAWS = .4, SNAPS = .6; // parts of its reach
  static constexpr double WIDE = 180;
  double damage = 2, reach = 110, gnaw = 0;
  Color color = "#c8a8ff", accent = "#6a3aff";

  void enter() override {
    life = 1.1;
    z = 3;
    play({.snd = {{"teleport_in", -4, .55}}}, pos);
    PFX::light(*this, int(std::lround(.9 * reach)), accent, .35);
  }
  void act(double dt) override {
    // Asked once a step, before the loop: all creatures near enough are bitten together, however
    // many there are.
    bool bites = due(gnaw, dt, GNAW_EVERY);
    for (Creature *c : creatures_within(pos, reach)) {
      double d = away(*c, pos);
      // The pull grows toward the middle: 95 at the full reach, about 268 at 10 of 110. Nearer
      // than 10 the shove is cleared, or the creature would be thrown back and forth across the
      // centre.
      if (loose(*c) && !c->is_frozen()) c->_shoved = d < 10 ? Vec2{} : aim(c->pos, pos) * (PULL * (1.5 - d / reach));
      // A bite is a third of the damage but no less than .25, and needs d below 44 at a reach of
      // 110.
      if (bites && d < GNAWS * reach) c->hurt_later(max(.25, damage / 3));
    }
    // The chance follows dt, so about one burst comes every .06 seconds at any step length.
    if (!fx_rnd.chance(dt / .06)) return;
    Vec2 way = polar(fx_rnd.real(0, TAU));
    // Motes begin at .6 to 1 of the reach and fly inward; in .35 seconds they cover .56 to .77 of
    // it.
    PFX::burst(*parent(), pos + way * (reach * fx_rnd.real(.6, 1)),
      {.tex = "px1",
        .amount = 2,
        .lifetime = .35,
        .dir = -way,
        .spread = 10,
        .speed = {1.6 * reach, 2.2 * reach},
        .colors = glowing(color, accent),
        .add = true,
        .z = 3});
  }
  void over() override { // it snaps shut
    play({.snd = {{"explosion", -2, .7}},
           .burst = {{.tex = "px2",
             .amount = 22,
             .lifetime = .5,
             .spread = 180,
             .speed = {120, 260},
             .damping = {250, 350},
             .colors = glowing(color, accent),
             .add = true,
             .z = 4}},
           .boom = {.45 * reach, color},
           .kick = .2},
      pos);
    explosion(pos, .25 * reach, {});
    for (Creature *c : creatures_within(pos, SNAPS * reach)) c->hurt_later(2 * damage);
    free();
  }
  void show(Pen &p) override {
    // It opens within .12 seconds and closes in the last .15 of its life; fully open at a reach of
    // 110, r is 17.6.
    double open = clamp(_t / .12, 0, 1) * clamp((life - _t) / .15, 0, 1), r = .16 * reach * open;
    if (r < 1) return;
    for (double n : {0., .5}) {
      // Two rings shrink from the full reach to the hole, half a round apart, so one is midway
      // when the other starts again.
      double k = std::fmod(1.6 * _t + n, 1);
      p.ring({}, mix(reach, r, k), fade(color, .35 * k * open));
    }
    p.disc({}, r + 3, fade(accent, .55)).disc({}, r, "#0a0614");
    for (int arm = 0; arm < 4; arm++)
      for (int i = 0; i < 12; i++) {
        double f = i / 12., size = i < 3 ? 3 : 2;
        Vec2 at = polar(-6 * _t + arm * PI / 2 + 2.6 * f) * (r + 2 + .45 * reach * open * f);
        p.rect({at - Vec2{size / 2, size / 2}, {size, size}},
          fade(i < 2  ? Color()
              : i % 2 ? lighten(accent, .3)
                      : color,
            1 - .9 * f));
      }
    p.ring({}, r, fade(color, .9));
    if (reach < WIDE)
      p.rect({-1, -1, 2, 2}, {1, 1, 1, .8});
    else
      look_in(p, r);
  }
  void look_in(Pen &p, double r) { // somebody on the far side
    // Here r is at least 1, so wide is at least 1 and the divisions by it below hold.
    double wide = std::round(.7 * r), lids = .4 * r * envelope(_t, .25, .15, .35, .15);
    double to = hero() ? clamp((hero()->pos.x - pos.x) / 60, -1, 1) * .35 * wide : 0;
    for (double x = -wide; x <= wide; x++) {
      // The lids fall off as a parabola to nothing at both corners, and the iris, a circle about
      // .32 r in radius, is cut off by them.
      double high = std::round(lids * (1 - x * x / wide / wide)), off = abs(x - std::round(to)),
             iris = std::round(min(high, std::sqrt(max(.1 * r * r - off * off, 0))));
      p.rect({x, -high, 1, 2 * high}, lighten(color, .5));
      p.rect({x, -iris, 1, 2 * iris}, off < 2 ? Color("#0a0614") : accent);
    }
  }
};
void open_rift(Shot &s) {
  s.parent()->add<Rift>([&](Rift &r) {
    r.pos = s.pos;
    r.damage = s.damage;
    // A shot of radius 6 gives a reach of 110; from a radius of about 9.8 on it passes WIDE, and
    // the eye shows.
    r.reach = 110 * s.radius / 6;
    r.color = s.color;
    if (s.accent.a > 0) r.accent = s.accent;
  });
}
// Entered under both ended and faded, so it opens whether the shot hits something or runs out in
// the air.
const Rows<ShotEffect> here{{.key = "rift", .near = true, .ended = open_rift, .faded = open_rift}};
} // namespace
