// Soldiers on patrol: they stop to aim, and run to where they last saw the explorer.
#include "game/fx/trooper_art.hpp"
#include "game/services/audio.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/enemies/spacing.hpp"
#include "game/side/enemies/unseen.hpp"

namespace {
constexpr Vec2 SEES{380, 48};
constexpr double SPEED = 380, STEEPEST = 130; // px/s of a shot: forward, up or down
constexpr double CLOSE = 60;                  // px: no nearer to him than that
constexpr double STAIR = 8;                   // px: higher it doesn't walk up, but may see over it
constexpr double HUNT_TIME = 2.2, RELOAD = 1.3, AIMS = .35, HUNTS_FASTER = 1.4, LOOKS_ROUND = .8, TO_THE_SHOOTER = 160;

struct Hunt {
  double left = 0, x = 0; // where it saw him last
  bool lost = false;
};

// Who shares a spot with another, or isn't in the picture yet, moves up to him, unless he would only run against something
// there.
bool comes_nearer(Creature &c) {
  bool outside = camera() && !camera()->seen().grow(-c.size.x).has(c.pos);
  return (outside || shares_spot(c)) && abs(c.to_foe().x) > CLOSE && !c.ledge_ahead() &&
    c.fits({c.direction * STAIR, 0}, c.pos - Vec2{0, STAIR});
}

void patrol(Creature &c) {
  Hunt &h = c.own<Hunt>();
  c._cooldown -= c.dt;
  Vec2 d = c.to_foe();
  bool sees = c.near(SEES.length()) && abs(d.x) < SEES.x && abs(d.y) < SEES.y &&
    (unseen(c) ? !ray(c.pos, c.foe()->pos, 1, {.skip = &c}) : c.line_of_sight(*c.foe()));
  if (sees) c.face();
  bool was = std::exchange(h.lost, !sees && h.left > 0);
  if (h.lost && !was && c.near(450)) Audio::play("ui_tick", -12, .7);
  if (sees) {
    h.left = HUNT_TIME, h.x = c.foe()->pos.x;
    bool moves_up = comes_nearer(c);
    c.velocity.x = moves_up ? c.direction * c.speed : 0;
    c._aiming = moves_up ? 0 : c._aiming + c.dt;
    if (c._cooldown <= 0 && c._aiming > AIMS) {
      c._cooldown = RELOAD;
      double down = clamp((d.y + 4) / max(abs(d.x), 40) * SPEED, -STEEPEST, STEEPEST);
      c.fire(c.at(14, -4), {c.direction * SPEED, down}, {.lifetime = 1.4, .color = "#ff6b6b"});
    }
  } else if (c._aiming = 0; h.left > 0) {
    h.left -= c.dt;
    double way = h.x - c.pos.x;
    c.stop();
    if (abs(way) > 12) {
      c.direction = sign(way);
      c.velocity.x = c.direction * c.speed * HUNTS_FASTER;
    } else if (std::fmod(h.left, LOOKS_ROUND) < c.dt)
      c.direction = -c.direction;
  } else
    c.velocity.x = c.direction * c.speed;
  bool edge = c.ledge_ahead();
  c.slide();
  if (!sees && (c.blocked() || (c.on_floor && edge))) c.direction = -c.direction, h.left = 0;
}

void turn_to_shooter(Creature &c, const Impact &hit) {
  if (!c.alive() || c.is_frozen() || abs(hit.velocity.x) < 1) return;
  int side = -sign(hit.velocity.x);
  if (side == c.direction) return;
  c.direction = side;
  c.own<Hunt>() = {HUNT_TIME, c.pos.x + side * TO_THE_SHOOTER};
}

void draw(Creature &c, Pen &p) {
  int pose = abs(c.velocity.x) > 1 ? int(c._t * 8) % 4 : 0;
  if (c._aiming > 0) pose = c._cooldown > RELOAD - .15 ? 6 : c._aiming > .2 && c._cooldown < .3 ? 5 : 4;
  p.blit("trooper", {pack(c.color), pose}, paint_trooper);
  if (!c.own<Hunt>().lost || c._alert > 0 || !c.alive()) return;
  Vec2 box{-3, -c.size.y / 2 - 16};
  Pen q = p.raw();
  q.dir = 1;
  q.rect({box, {6, 9}}, {.1, .08, .1, .9});
  for (Vec2 dot : {Vec2{1, 0}, {2, 0}, {0, 1}, {3, 1}, {3, 2}, {2, 3}, {1, 4}, {1, 6}})
    q.dot(box + Vec2{1, 1} + dot, "#fff2a8");
}
} // namespace

const Kind TROOPER{"trooper", nullptr, 3, {18, 30}, "#d8dcf0",
  {.speed = 70, .cooldown = 1, .behave = patrol, .draw = draw, .struck = turn_to_shooter, .tell = [](Creature &c) {
     return c._aiming > 0 ? c._tell_from(max(c._cooldown, AIMS - c._aiming), SEES.x) : 0;
   }}};
namespace {
const Rows<Kind> here{TROOPER};
}
