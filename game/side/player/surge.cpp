// The surge: what it begins with, by the chosen art, how it glows, and its end.
#include "game/services/surge.hpp"
#include "engine/scene/near.hpp"
#include "game/fx/cue.hpp"
#include "game/fx/fx.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/services/audio.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/objects/shade.hpp"
#include "game/side/player/explorer.hpp"
#include "game/side/player/extra.hpp"
#include "game/side/player/lasting.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/strike.hpp"
#include "game/side/shots/shot.hpp"

namespace {
// Begins, shows and ends the surge. Explorer::_surge asks GameState to start it, applies the
// modifiers and calls the opening of the chosen art; _surge_glow then sheds motes while it lasts
// and notices when it is over. GameState knows whether the surge runs, while surge.on is the
// explorer's own note of it, by which the end is handled just once. The openings share helpers for
// light and lightning, and those that deal damage let it grow with rank.
constexpr double REACH = 150, STORM_REACH = 420, ROAR = .45, ENDS_SOON = 1.5;
constexpr int STORM_BOLTS = 8;

int rank() { return int(GameState::hunter_level); }
void flash_hurt(double k) { screen_grade.call(&ScreenGrade::hurt_flash, k); }

// The line is cut into pieces of about 18 px, at least three, and the inner joints are moved by up
// to 7 px each way: 180 px give ten pieces with nine loose joints. Both ends stay exact, so bolts
// join up when storm chains them.
void bolt(Node &room, Vec2 from, Vec2 to) {
  constexpr double LIFE = .3;
  Vec2 way = to - from;
  int n = max(3, int(way.length() / 18));
  std::vector<Vec2> points{{}};
  for (int i = 1; i < n; i++) points.push_back(way * i / n + Vec2{fx_rnd.real(-7, 7), fx_rnd.real(-7, 7)});
  points.push_back(way);
  // The points are captured by value because the drawing goes on after this function has returned.
  // A wide blue glow lies under a thin white core on the same points.
  fx(room, from, {.life = LIFE, .z = 12, .add = true}, [=](Pen &p, double t) {
    p.path(points, {.29, .6, 1, .7 * (1 - t / LIFE)}, 6);
  });
  fx(room, from, {.life = LIFE, .z = 12}, [=](Pen &p, double t) { p.path(points, {1, 1, 1, 1 - t / LIFE}, 2); });
  PFX::sparkle(room, to, "#a8d8ff", 6, 8);
}

// His power breaks out: rings run off, light fades on him.
void flare(Player &p, Color c) {
  constexpr double LIFE = .45;
  fx(*p.parent(), p.pos, {.life = LIFE, .z = 4, .add = true}, [c](Pen &pen, double t) {
    double k = t / LIFE, left = 1 - k, far = ease(k, .4);
    pen.disc({}, 26 * left, fade(c, .5 * left)).ring({}, 8 + 100 * far, fade(c, left), 1 + 5 * left);
    pen.ring({}, 6 + 64 * far, fade(lighten(c, .5), .7 * left), 1 + 3 * left);
    // Every second ray is turned by .3 and ends shorter: when far reaches 1, they end at 102 px
    // and the others at 128.
    for (int i = 0; i < 12; i++) {
      Vec2 way = polar(TAU * i / 12 + .3 * (i % 2));
      pen.line(way * (14 + 60 * far), way * (18 + (i % 2 ? 84 : 110) * far), fade(c, .8 * left), 2);
    }
  });
}

void burst(Player &p) {
  flare(p, "#ffd070");
  play({.snd = {{"powerup", -2, .7}, {"explosion", -4, .8}},
         .burst = {{.tex = "spark_long",
           .amount = 48,
           .lifetime = .5,
           .radius = 10,
           .spread = 180,
           .speed = {180, 420},
           .damping = {300, 600},
           .align = true,
           .colors = {{}, "#fff0c0", "#ffd070", {"#c86a20", .5}},
           .add = true,
           .z = 11}},
         .boom = {30, "#ffd070"},
         .kick = .4,
         .stop = .08},
    p.pos);
  flash_hurt(.4);
  // At rank 8 this passes 4 + 2 = 6 to shot_damage.
  strike(Shape::circle(REACH), p.pos,
    {.creature = p.shot_damage(4 + .25 * rank()),
      .mine = true,
      .fade = .35,
      .shove = {1, -.3},
      .daze = .8,
      .touch = true});
  // Also wipes out the enemy shots within the radius of the blow.
  for (Shot *s : within(enemy_shots, p.pos, REACH, [](Shot &) { return true; })) s->free();
}

// Lightning from one to the next, the nearest first.
void storm(Player &p) {
  play({.snd = {{"powerup", -2, .9}, {"shot_seam", -2, 1.6}}, .kick = .3}, p.pos);
  double amount = p.shot_damage(3 + .25 * rank());
  // A list of its own, from which each creature is removed when struck, so no one is hit twice.
  auto left = creatures_within(p.pos, STORM_REACH);
  Vec2 at = p.pos;
  int bolts = STORM_BOLTS;
  for (; bolts && !left.empty(); bolts--) {
    // Nearest to the last one struck, not to him, so the chain may wander away from where he
    // stands.
    auto next =
      std::min_element(left.begin(), left.end(), [&](Creature *a, Creature *b) { return away(*a, at) < away(*b, at); });
    Creature *c = *next;
    left.erase(next);
    bolt(*p.parent(), at, c->pos);
    c->hurt_later(amount);
    if (!c->boss()) c->daze(.5);
    at = c->pos;
  }
  // Bolts that are left go on to the shades, from the last place struck: after five creatures,
  // three shades at most. exchange gives bolt the old place as its start and keeps the new one for
  // the next.
  for (Shade *s : within(shades, p.pos, STORM_REACH, [](Shade &s) { return !s.gone(); }))
    if (bolts-- > 0) bolt(*p.parent(), std::exchange(at, s->pos), s->pos), s->strike();
}

void aegis(Player &p) {
  flare(p, "#ffe08a");
  p.heal(1);
  play({.snd = {{"shield_up", -2, .8}}, .sparkle = {24, 16, 0, "#ffe08a"}, .kick = .2}, p.pos);
}

// Dazes the creatures that are on screen and can be reached, except bosses. The shades reel
// wherever they are, as no view is tested for them.
void eclipse(Player &p) {
  constexpr Color VIOLET = "#c8a0ff";
  flare(p, VIOLET);
  play({.snd = {{"charge_shot", -2, .5}}, .sparkle = {24, 18}, .kick = .3}, p.pos, VIOLET);
  flash_hurt(.3);
  for (Creature *c : enemy) {
    if (c->boss() || !c->reachable() || !camera() || !camera()->seen().has(c->pos)) continue;
    c->daze(1.4);
    PFX::sparkle(*p.parent(), c->pos, VIOLET, 6, 10);
  }
  for (Shade *s : shades) s->reel(p.pos);
}

// Six homing shots, 60 degrees apart, the first straight up. Rank 10 passes 3 + 1 = 4 to
// shot_damage.
void wildhunt(Player &p) {
  play({.snd = {{"charge_shot", -2, 1.3}}, .kick = .25}, p.pos);
  fire_ring(*p.parent(), p.pos - Vec2{0, 6}, 6, 420,
    {.weapon_id = "blaster",
      .damage = p.shot_damage(3 + .1 * rank()),
      .lifetime = 1.6,
      .color = "#9affd0",
      .accent = {},
      .radius = 7,
      .homing = 9,
      .ghost = true},
    -PI / 2);
}

// This opening is only light and sound; it strikes nobody.
void bloodrush(Player &p) {
  flare(p, "#ff6a5a");
  play({.snd = {{"heartbeat", 0, 1.2}}, .sparkle = {24, 16, 0, "#ff6a5a"}}, p.pos);
  flash_hurt(.5);
}

const Rows<SurgeMove> here{{"burst", "#ffe08a", burst}, {"storm", "#a8d8ff", storm}, {"aegis", "#fff4c8", aegis},
  {"eclipse", "#c8a0ff", eclipse}, {"wildhunt", "#9affd0", wildhunt}, {"bloodrush", "#ff6a5a", bloodrush}};

// A name without a row falls back to burst. That row must stay in the table, as the second lookup
// is not tested for null.
const SurgeMove &chosen() {
  const SurgeMove *m = row<SurgeMove>(GameState::surge_art);
  return m ? *m : *row<SurgeMove>("burst");
}
} // namespace

// The order matters: GameState must be surging before the modifiers are applied, and they must be
// in force before the opening deals its damage. Nothing happens when the surge can't start.
void Explorer::_surge() {
  if (!GameState::start_surge()) return;
  _apply_mods();
  surge.on = true;
  act.roar = ROAR;
  chosen().begin(*this);
}

void Explorer::_surge_glow(double dt) {
  if (!GameState::surging()) {
    // True only in the first step after the end. The modifiers are applied again then, now without
    // the surge.
    if (!std::exchange(surge.on, false)) return;
    _apply_mods();
    return Audio::play("shield_down", -8, 1.2);
  }
  surge.on = true; // it may have begun in another room
  if (!due(surge.fx, dt, .06)) return;
  Color c = chosen().tint;
  // In the last 1.5 seconds the motes lose the art's tint in the middle of their life, which tells
  // him that the end is near.
  PFX::burst(*parent(), pos + Vec2{rnd.real(-8, 8), rnd.real(-12, 12)},
    {.tex = "mote",
      .amount = 2,
      .lifetime = .5,
      .spread = 20,
      .speed = {20, 60},
      .colors = {{}, GameState::surge_left() < ENDS_SOON ? Color{} : c, fade(c, .4)},
      .add = true,
      .z = 1});
}

// Four shots, to both sides and slantwise upwards, each starting 6 px out from the given place.
// They take their damage from the player, so without one there are none.
void eclipse_burst(Vec2 at) {
  Player *p = player();
  if (!p) return;
  for (double a : {0., -45., -135., 180.}) {
    Vec2 way = polar(deg(a));
    fire(*p->parent(), at + way * 6, way * 480,
      {.weapon_id = "blaster",
        .damage = p->shot_damage(2),
        .lifetime = .5,
        .color = "#c8a0ff",
        .accent = {},
        .radius = 5});
  }
}
