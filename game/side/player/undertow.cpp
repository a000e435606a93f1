// An art: a whirl that flies ahead, drags everybody in, and bursts.
#include "engine/scene/near.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/particles.hpp"
#include "game/services/feats.hpp"
#include "game/services/game_state.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/objects/shade.hpp"
#include "game/side/player/arts.hpp"
#include "game/side/player/lasting.hpp"

using GameState::mod_value;

namespace {
// A whirl that flies ahead, draws creatures together and bursts. undertow fills in its speed,
// damage and colour from the cast, and enter stretches reach and pull by the modifiers. act moves
// it for the first .3 seconds and pulls during the second after that; when its life is up, over
// deals the blow and either grants more life for another burst or puts it out. All of them go by
// the clock _t and by life, which come from Lasting.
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
      // The speed falls evenly to nothing over FLY, so 900 px a second carry it about 135 px. The
      // ray looks two steps ahead to stop it short of a wall.
      Vec2 by = velocity * dt * (1 - _t / FLY);
      if (!ray(pos, pos + by * 2)) pos += by;
      return;
    }
    for (Creature *c : creatures_within(pos, reach)) {
      double d = distance(c->pos, pos);
      if (d <= 10 || !(c->boss() ? c->_walks_about : loose(*c))) continue; // what is rooted would never get back
      // The pull weakens with distance: 260 px a second near the middle, 130 at the rim. Bosses
      // feel only 15 percent of it.
      Vec2 by = aim(c->pos, pos) * (speed * (c->boss() ? .15 : 1) * (1 - .5 * d / reach) * dt);
      c->shift({by.x, 0}), c->shift({0, by.y}); // or the ground under it would hold it
      // Renewed at every step, so the daze outlasts the pull by just .15 seconds.
      if (!c->boss()) c->daze(.15);
    }
  }
  void over() override {
    // The second burst has .6 of the force: 5, then 3.
    double amount = damage * (bursts++ ? .6 : 1);
    play({.snd = {{"explosion", -4, .8}},
           .burst = {{.tex = "px2",
             .amount = 26,
             .lifetime = .45,
             .spread = 180,
             .speed = {120, 300},
             .damping = {300, 420},
             .colors = {{}, lighten(color, .4), color, fade(color, 0)},
             .add = true,
             .z = 4}},
           .boom = {.45 * BURST, color},
           .kick = .3,
           .stop = .035},
      pos);
    std::vector<Creature *> struck = creatures_within(pos, BURST);
    for (Creature *c : struck) {
      c->_last_art = true;
      // Falls off to 60 percent at the rim: 5 in the middle, 3 at 120 px.
      c->hurt_later(amount * (1 - .4 * away(*c, pos) / BURST));
      // Who stands exactly in the middle has no direction away from it and is thrown upwards.
      c->_take_shove(aim(pos, c->pos, {0, -1}), true);
    }
    if (struck.size() >= 4) GameState::feat("undertow_four");
    for (Shade *s : within(shades, pos, BURST, [](Shade &s) { return !s.gone(); })) s->strike();
    // A mastered whirl lives .35 seconds longer, goes on pulling in that time and comes back here.
    // bursts is 2 by then, so it ends.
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
      // The specks turn together on a ring that shrinks from .6 of the reach to 12 px, 1.6 times a
      // second, and brighten on the way in.
      Vec2 at = polar(2 * _t + TAU * i / 18) * mix(.6 * reach, 12, k);
      p.rect({at - Vec2{1, 1}, {2, 2}}, fade(lighten(color, .3), .3 + .6 * k));
    }
  }
};
void undertow(const Cast &c) {
  c.p.parent()->add<Undertow>([&](Undertow &u) {
    u.pos = beside(c.p.pos, {14. * c.p.facing, -6});
    u.velocity = {900. * c.p.facing, -40};
    u.damage = 5 * c.power;
    u.color = c.tint("#a070ff", .25);
    u.twice = c.mastered;
  });
}
const Rows<ArtMove> moves{{"undertow", undertow}};
const Rows<EffectKey> effects{{"undertow_pull_mult", "attack"}, {"undertow_reach_mult", "attack"}};
} // namespace
