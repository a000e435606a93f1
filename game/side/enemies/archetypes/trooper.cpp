// Soldiers on patrol: they stop to aim, and run to where they last saw the explorer.
#include "game/fx/trooper_art.hpp"
#include "game/services/audio.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr Vec2 SEES{380, 48};
constexpr double HUNT_TIME = 2.2, RELOAD = 1.3, AIMS = .35, HUNTS_FASTER = 1.4, LOOKS_ROUND = .8, TO_THE_SHOOTER = 160;

void patrol(Creature &c) {
  c._cooldown -= c.dt;
  Vec2 d = c.to_foe();
  bool sees = c.foe() && abs(d.x) < SEES.x && abs(d.y) < SEES.y && c.line_of_sight(*c.foe());
  if (sees) c.face();
  bool was = std::exchange(c._lost, !sees && c._hunt > 0);
  if (c._lost && !was && c.near(450)) Audio::play("ui_tick", -12, .7);
  if (sees) {
    c._hunt = HUNT_TIME, c._hunt_x = c.foe()->pos.x;
    c.stop();
    c._aiming += c.dt;
    if (c._cooldown <= 0 && c._aiming > AIMS) {
      c._cooldown = RELOAD;
      c.fire(c.at(14, -4), {c.direction * 380, 0}, {.lifetime = 1.4, .color = "#ff6b6b"});
    }
  } else if (c._aiming = 0; c._hunt > 0) {
    c._hunt -= c.dt;
    double way = c._hunt_x - c.pos.x;
    c.stop();
    if (abs(way) > 12) {
      c.direction = sign(way);
      c.velocity.x = c.direction * c.speed * HUNTS_FASTER;
    } else if (std::fmod(c._hunt, LOOKS_ROUND) < c.dt)
      c.direction = -c.direction;
  } else
    c.velocity.x = c.direction * c.speed;
  bool edge = c.ledge_ahead();
  c.slide();
  if (!sees && (c.on_wall || (c.on_floor && edge))) c.direction = -c.direction, c._hunt = 0;
}

void turn_to_shooter(Creature &c, const Impact &hit) {
  if (!c.alive() || c.is_frozen() || abs(hit.velocity.x) < 1) return;
  int side = -sign(hit.velocity.x);
  if (side == c.direction) return;
  c.direction = side;
  c._hunt = HUNT_TIME, c._hunt_x = c.pos.x + side * TO_THE_SHOOTER;
}

void draw(Creature &c, Pen &p) {
  int pose = abs(c.velocity.x) > 1 ? int(c._t * 8) % 4 : 0;
  if (c._aiming > 0) pose = c._cooldown > RELOAD - .15 ? 6 : c._aiming > .2 && c._cooldown < .3 ? 5 : 4;
  p.blit("trooper", {pack(c.color), pose}, paint_trooper);
  if (!c._lost || c._alert > 0 || !c.alive()) return;
  Vec2 box{-3, -c.size.y / 2 - 16};
  Pen q = p.raw();
  q.dir = 1;
  q.rect({box, {6, 9}}, {.1, .08, .1, .9});
  for (Vec2 dot : {Vec2{1, 0}, {2, 0}, {0, 1}, {3, 1}, {3, 2}, {2, 3}, {1, 4}, {1, 6}})
    q.dot(box + Vec2{1, 1} + dot, "#fff2a8");
}
} // namespace

const Kind TROOPER{.key = "trooper",
  .max_hp = 3,
  .size = {18, 30},
  .color = "#d8dcf0",
  .speed = 70,
  .cooldown = 1,
  .behave = patrol,
  .draw = draw,
  .struck = turn_to_shooter};
namespace {
const Rows<Kind> here{TROOPER};
}
