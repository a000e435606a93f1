// What shots and arts leave in a room: rifts that drag creatures in, the undertow, thorns.
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/pix.hpp"
#include "game/services/hunter.hpp"
#include "game/side/player/arts.hpp"
#include "game/side/player/lasting.hpp"

using GameState::mod_value;

namespace {
std::vector<Color> glowing(Color c, Color end) { return {{}, c, end, fade(end, 0)}; }

// --- The rift

struct Rift : Lasting {
  static constexpr double PULL = 190, GNAW_EVERY = .22, GNAWS = .4, SNAPS = .6; // parts of its reach
  double damage = 2, reach = 110, gnaw = 0;
  Color color = "#c8a8ff", accent = "#6a3aff";

  void enter() override {
    life = 1.1;
    z = 3;
    play({.snd = {{"teleport_in", -4, .55}}}, pos);
    PFX::light(*this, int(std::lround(.9 * reach)), accent, .35);
  }
  void act(double dt) override {
    bool bites = due(gnaw, dt, GNAW_EVERY);
    for (Creature *c : creatures_within(pos, reach)) {
      double d = distance(c->pos, pos);
      if (loose(*c) && !c->is_frozen()) c->_shoved = d < 10 ? Vec2{} : aim(c->pos, pos) * (PULL * (1.5 - d / reach));
      if (bites && d < GNAWS * reach) c->hurt_later(max(.25, damage / 3));
    }
    if (!fx_rnd.chance(dt / .06)) return;
    Vec2 way = polar(fx_rnd.real(0, TAU));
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
    double open = clamp(_t / .12, 0, 1) * clamp((life - _t) / .15, 0, 1), r = .16 * reach * open;
    if (r < 1) return;
    for (double n : {0., .5}) {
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
    p.ring({}, r, fade(color, .9)).rect({-1, -1, 2, 2}, {1, 1, 1, .8});
  }
};
void open_rift(Shot &s, Vec2 at) {
  s.parent()->add<Rift>([&](Rift &r) {
    r.pos = at;
    r.damage = s.damage;
    r.reach = 110 * s.radius / 6;
    r.color = s.color;
    if (s.accent.a > 0) r.accent = s.accent;
  });
}

// --- The undertow

struct Undertow : Lasting {
  static constexpr double FLY = .3, PULL = 1, AGAIN = .35, REACH = 230, BURST = 120, SPEED = 260;
  Vec2 velocity;
  double damage = 5, reach = REACH, speed = SPEED;
  Color color = "#a070ff";
  bool twice = false;
  int bursts = 0;

  void enter() override {
    life = FLY + PULL;
    reach *= mod_value("undertow_reach_mult");
    speed *= mod_value("undertow_pull_mult");
    z = 5;
    PFX::light(*this, 90, color, .5);
    PFX::emitter(*this, {},
      {.tex = "mote",
        .amount = 18,
        .lifetime = .6,
        .rect = {30, 30},
        .speed = {0, 4},
        .colors = PFX::fade_in_out(lighten(color, .3), .8),
        .add = true,
        .z = 4});
    play({.snd = {{"teleport_in", -6, .7}}}, pos);
  }
  void act(double dt) override {
    if (_t < FLY) { // it slows, and halts before walls
      Vec2 by = velocity * dt * (1 - _t / FLY);
      if (!ray(pos, pos + by * 2)) pos += by;
      return;
    }
    for (Creature *c : creatures_within(pos, reach)) {
      double d = distance(c->pos, pos);
      if (d <= 10 || (!c->boss() && !loose(*c))) continue;
      c->shift(aim(c->pos, pos) * (speed * (c->boss() ? .15 : 1) * (1 - .5 * d / reach) * dt));
      if (!c->boss()) c->_daze(.15);
    }
  }
  void over() override {
    double amount = damage * (bursts++ ? .6 : 1);
    play({.snd = {{"explosion", -4, .8}},
           .burst = {{.tex = "px2",
             .amount = 26,
             .lifetime = .45,
             .spread = 180,
             .speed = {120, 300},
             .damping = {300, 420},
             .colors = glowing(lighten(color, .4), color),
             .add = true,
             .z = 4}},
           .boom = {.45 * BURST, color},
           .kick = .3,
           .stop = .035},
      pos);
    std::vector<Creature *> struck = creatures_within(pos, BURST);
    for (Creature *c : struck) {
      c->_last_art = true;
      double d = distance(c->pos, pos);
      c->hurt_later(amount * (1 - .4 * d / BURST));
      c->_take_shove(d > 0 ? aim(pos, c->pos) : Vec2{0, -1}, true);
    }
    if (struck.size() >= 4) GameState::feat("undertow_four");
    if (twice && bursts < 2)
      life += AGAIN;
    else
      put_out(.25);
  }
  void show(Pen &p) override {
    double r = 7 + 1.5 * std::sin(18 * _t), k = std::fmod(1.6 * _t, 1);
    p.disc({}, r + 3, fade(color, .35)).disc({}, r, "#14081e");
    if (_t < FLY || out) return;
    for (int i = 0; i < 18; i++) {
      Vec2 at = polar(2 * _t + TAU * i / 18) * mix(.6 * reach, 12, k);
      p.rect({at - Vec2{1, 1}, {2, 2}}, fade(lighten(color, .3), .3 + .6 * k));
    }
  }
};
void undertow(const Cast &c) {
  c.p.parent()->add<Undertow>([&](Undertow &u) {
    u.pos = c.ahead(14, -6);
    u.velocity = {900. * c.p.facing, -40};
    u.damage = 5 * c.power;
    u.color = c.tint("#a070ff", .25);
    u.twice = c.mastered;
  });
}

// --- Thorns

Canvas paint_thorns(const int *k) { // how far they have grown, 0 to 3
  Ramp moss = PIX::ramp_colors("moss");
  Canvas c(48, 30);
  for (int stalk = 0; stalk < 6; stalk++) {
    double high = (6 + 6 * k[0]) * (stalk % 2 ? 1 : .75), lean = (stalk - 2.5) * 5;
    Vec2 at{6. + 7 * stalk, 29}, last = at;
    for (int i = 1; i <= 8; i++) {
      double f = i / 8.;
      Vec2 next = at + Vec2{lean * f * f, -high * f};
      for (int w = 0; w < (i <= 3 ? 2 : 1); w++)
        c.line(last + Vec2{double(w), 0}, next + Vec2{double(w), 0}, moss[i % 2 ? 4 : 3]);
      if (i == 1 || i == 4 || i == 7) c.dot(next + Vec2{2, 0}, "#f4ecd4");
      last = next;
    }
    c.dot(last - Vec2{0, 1}, "#f4ecd4");
  }
  return c.outline(INK);
}

struct Thorns : Lasting {
  static constexpr double SPROUTS = .15, WILTS = .6;
  Area *ground = nullptr;
  void enter() override {
    life = 3.2;
    z = 1;
    ground = &add<Area>([](Area &a) {
      a.mask = 4;
      a.shape = Shape::box(44, 22, {0, -10});
    });
    PFX::dust(*parent(), pos - Vec2{0, 2}, "#6a5a3a", 8, 60);
    after(*this, life - WILTS, [this] {
      PFX::burst(*parent(), pos - Vec2{0, 10},
        {.tex = "leaf",
          .amount = 6,
          .lifetime = .9,
          .rect = {9, 3},
          .spread = 60,
          .speed = {10, 40},
          .gravity = {0, 90},
          .colors = {"#8ab84a", "#6a8a3a", {"#4a5a2a", .5}},
          .z = 2});
    });
  }
  void act(double) override {
    if (_t < SPROUTS) return;
    for (Body *b : ground->inside())
      if (auto *c = as<Creature>(b)) c->hazard_hurt(1);
  }
  void over() override { free(); }
  void show(Pen &p) override {
    if (_t > life - WILTS && int(12 * _t) % 2 == 0) return;
    p.blit("thornpatch", {min(int(_t / .05), 3)}, paint_thorns, {0, -13});
  }
};

const Rows<Leaving> leavings{
  {"rift", open_rift}, {"thorns", [](Shot &s, Vec2 at) { s.parent()->add<Thorns>([&](Thorns &t) { t.pos = at; }); }}};
const Rows<ArtMove> moves{{"undertow", undertow}};
} // namespace
