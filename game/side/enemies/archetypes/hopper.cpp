// Frogs that crouch, hop about and pounce.
#include "game/services/audio.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double SEES = 420, GRIP = 900, LEAP = 520, STRUCK_WAIT = .3, LOOKS = 2; // s after he came in
constexpr Vec2 HOP{70, -260};
constexpr Range ACROSS{90, 260};

void spring(Creature &c) {
  c._pounce = true;
  Audio::play("jump", -13, clamp(1.7 - c.size.x / 50, .9, 1.5));
  if (c.kind->leap) c.kind->leap(c);
}
// He is right below the boards that it sits on: it would leap over his head for ever.
bool slip_through(Creature &c) {
  constexpr double BELOW = 40, PASSED = .5; // px; s
  Vec2 him = c.to_foe();
  if (him.y < BELOW || abs(him.x) > ACROSS.from) return false;
  auto under = bodies(Shape::box(c.size.x, 4), c.pos + Vec2{0, c.size.y / 2 + 2}, 1, &c);
  if (under.empty() || !std::all_of(under.begin(), under.end(), [](Body *b) { return drop_through.has(*b); }))
    return false;
  for (Body *b : under) {
    c.ignore(*b);
    after(c, PASSED, [&c, board = Ref<Body>(b)] {
      if (board) c.ignore(*board.get(), false);
    });
  }
  c.velocity = {0, 80};
  return true;
}
bool shore(const Creature &c) { // from dry land it goes into deep water only after him
  Vec2 ahead = c.pos + Vec2{c.direction * 40., 0};
  auto ground = ray(ahead, ahead + Vec2{0, 10 * TILE}, 1, {.skip = &c});
  return !in_liquid(c.pos) && ground && in_liquid(ground->at - Vec2{0, c.size.y / 2});
}
double depth(Vec2 at) { // px below the surface; 0 on dry land
  constexpr double DEEPEST = 10 * TILE, STEP = 8;
  double up = 0;
  while (up < DEEPEST && in_liquid(at - Vec2{0, up})) up += STEP;
  return up;
}
void land_thud(Creature &c) {
  if (!c.on_floor || !c._pounce || c.velocity.y < 0) return;
  c._pounce = false;
  if (c.near(500)) Audio::play("land", -12, clamp(1.5 - c.size.x / 60, .8, 1.3));
  if (c.kind->land) c.kind->land(c);
}

Canvas paint(const int *k) { // colour, pose: 0 to 3 crouching, 4 rising, 5 falling
  Color color = unpack(k[0]);
  int pose = k[1];
  Ramp r = hue_ramp(color), belly = hue_ramp(mix(color, Color("#f0f0a0"), .55), 3);
  bool air = pose > 3, rising = pose == 4;
  double squash = 1 - .25 * min(pose, 3) / 3, rx = 10 + 5 * (1 - squash), ry = 8 * squash, floor = 26;
  Vec2 mid{17, air ? 13 : floor - 3 - ry}, hip = mid + Vec2{6, 2};
  Vec2 knee = mid + (rising ? Vec2{11, 7} : air ? Vec2{10, 5} : Vec2{12, ry / 2});
  Vec2 foot{mid.x +
      (rising   ? 16
          : air ? 7
                : 4),
    floor},
    hand{mid.x - (pose == 5 ? 9 : 7), rising ? mid.y + ry + 2 : floor - (air ? 1 : 0)};
  Canvas c(36, 28);
  c.line(hip, knee, r[1], 4).line(knee, foot, r[1], 2).line(foot - Vec2{4, 0}, foot + Vec2{1, 0}, r[1]);
  c.line(mid + Vec2{-5, 2}, hand, r[1], 2).line(hand - Vec2{2, 0}, hand, r[1]);
  c.oval(mid, {rx, ry}, [&](double dx, double dy, int x, int y) {
    return dy > .25 && dx < .3 ? pick(belly, .8 - .5 * dy, x, y) : pick(r, .6 - .25 * dx - .4 * dy, x, y);
  });
  Vec2 thigh = mid + Vec2{5, .35 * ry};
  c.oval(thigh, {5, 3.7}, tone(r, .55, .3, .4)).line(thigh - Vec2{2, 2}, thigh + Vec2{1, -3}, r[4]);
  for (Vec2 wart : {Vec2{-1, -.6}, {3, -.5}, {7, -.2}})
    c.dot(mid + Vec2{wart.x, wart.y * ry}, r[1]).dot(mid + Vec2{wart.x + 1, wart.y * ry}, r[1]);
  c.line(mid + Vec2{-3, -ry + 1}, mid + Vec2{3, -ry + 1}, r[4]).line(mid + Vec2{-rx + 1, 1}, mid + Vec2{-4, 2}, r[0]);
  int ex = int(mid.x - 7), ey = int(mid.y - ry - 1);
  c.rect(ex, ey, 5, 4, r[3])
    .rect(ex + 1, ey + 1, 3, 2, "#f6f2d6")
    .rect(ex + 1, ey + 1, 2, 2, "#101018")
    .dot({ex + 1, ey + 1}, "#ffffff");
  return c.outline(INK);
}
} // namespace

void hop(Creature &c) { hop(c, GRIP); }
void hop(Creature &c, double grip) {
  land_thud(c);
  if (c.on_floor) {
    c.brake(grip);
    if ((c._wait -= c.dt) <= 0) {
      bool close = c.near(SEES) && (!player() || player()->_room_t > LOOKS);
      if (close)
        c.face();
      else if (grip >= GRIP && (!c.ground_below(c.pos.x + c.direction * 60) || shore(c))) // who skids minds no drop
        c.direction = -c.direction;
      c.velocity = {c.direction * HOP.x, HOP.y};
      if (close && !slip_through(c)) pounce(c, LEAP, ACROSS), spring(c);
      c._wait = rnd.real(.7, 1.3);
    }
  }
  climb_on(c, ACROSS.from);
  c.slide();
  if (c.on_wall && !c._pounce) c.direction = -c.direction;
}
void pounce(Creature &c, double up, Range across) {
  constexpr double ABOVE = 24, HUMP = 12, SPARES = 1.6, USUAL = 1400, BANK = TILE;
  double far = abs(c.to_foe().x);
  bool struck = player() && now.live - player()->wounded_at < SPARES;
  // The nearer he is the lower it stays, or it would leap over him for ever; but not below a ledge, and whoever was just
  // struck it does leap over, and so lets go of him.
  bool open = c.fits({c.direction * 16., 0}, c.pos) || c.fits({c.direction * 16., -HUMP}, c.pos);
  double least = up / 2 * std::sqrt(min(c.gravity / USUAL, 1)); // as high a leap where things weigh less
  if (!struck && c.to_foe().y > -ABOVE && open) up = clamp(far / across.from * c.gravity / 2, least, up);
  // Out of a liquid it comes as high as from dry land, and onto the bank; but no higher than he swims in there.
  if (double sunk = depth(c.pos) - depth(c.pos + c.to_foe()); sunk > 0)
    up = std::sqrt(up * up + 2 * c.gravity * (sunk + BANK));
  c.velocity = {c.direction * clamp(far * c.gravity / (2 * up), across.from, across.to), -up};
}
void climb_on(Creature &c, double across) {
  if (!c.on_floor && c._pounce && c.velocity.x == 0) c.velocity.x = c.direction * across;
}

const Kind HOPPER{"hopper", nullptr, 2, {22, 20}, "#6fbf4a",
  {.behave = hop,
    .draw =
      [](Creature &c, Pen &p) {
        int pose = !c.on_floor ? (c.velocity.y < 0 ? 4 : 5) : int(std::lround(clamp(1 - c._wait, 0, 1) * 3));
        p.blit("hopper", {pack(c.color), pose}, paint, {0, -4});
      },
    .struck =
      [](Creature &c, const Impact &) {
        if (c.alive() && !c.is_frozen()) c._wait = min(c._wait, STRUCK_WAIT);
      }}};
namespace {
const Rows<Kind> here{HOPPER};
}
