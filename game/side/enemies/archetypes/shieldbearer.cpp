// Soldiers behind a tall shield, who lob grenades over it. They turn slowly: get behind them.
#include "game/services/audio.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/enemies/spacing.hpp"
#include "game/side/enemies/unseen.hpp"

namespace {
// Drives a slow shield carrier that faces, approaches and lobs at its foe. advance starts each
// frame from a standstill, then lets the foe's place decide between turning and walking, and
// _cooldown when to throw; ledge and crowding checks correct the velocity before slide moves the
// body. Pace keeps the turn and footstep timers between frames. The drawing reads _cooldown too,
// to choose the arm pose.
constexpr Vec2 SEES{420, 200};
constexpr double TURN_TIME = 1.1, RELOAD = 2, TREAD = .55, GRENADE_FALL = 900, ROOM = 26, ELBOWS = 20;
constexpr double RAISES = .4;  // seconds with the grenade in its hand, before it throws
constexpr double ARRIVES = .5; // seconds from its coming into the picture to its first throw, at least

struct Pace {
  double turning = 0, tread = 0;
};

void advance(Creature &c) {
  Pace &p = c.own<Pace>();
  c._cooldown -= c.dt;
  c.stop();
  if (Vec2 d = c.to_foe(); c.near(SEES.length()) && abs(d.x) < SEES.x && abs(d.y) < SEES.y) {
    // A foe exactly overhead has sign 0 and counts as in front, which keeps 0 out of direction.
    if (sign(d.x) && sign(d.x) != c.direction) {
      if ((p.turning += c.dt) >= TURN_TIME) {
        c.direction = sign(d.x), p.turning = 0;
        if (abs(d.x) < 360) Audio::play("door", -12, 1.3);
      }
    } else {
      // A moment with the foe in front starts the 1.1 s over, so one who crosses back in time
      // doesn't get it to turn.
      p.turning = 0;
      if (abs(d.x) > 60 && !right_before(c, ROOM)) {
        c.velocity.x = c.direction * c.speed;
        if (due(p.tread, c.dt, TREAD) && abs(d.x) < 300) Audio::play("step", -16, .6);
      }
    }
    if (unseen(c)) c._cooldown = max(c._cooldown, ARRIVES);
    if (c._cooldown <= 0) {
      c._cooldown = RELOAD;
      // Farther throws fly longer: 260 px takes 1 s, 100 px is raised to .5 and 420 px cut to 1.2,
      // which stays within the grenade's lifetime of 2.
      double secs = clamp(abs(d.x) / 260, .5, 1.2);
      c.fire(c.at(-4, -c.size.y / 2), lob_speed(d, secs, GRENADE_FALL),
        {.lifetime = 2, .color = "#ffb347", .radius = 5, .fall = GRENADE_FALL});
    }
  } else
    c._cooldown = max(c._cooldown, RAISES + c.id * 37 % 60 / 60.); // each its own, or a squad would throw as one
  if (c.on_floor && c.ledge_ahead()) c.stop();
  // A belt carries them all to its end: there they back off from one another.
  double behind = c.pos.x - c.direction * (c.size.x / 2 + 2);
  // Comes after the ledge stop, so one halted at an edge can still back off; the ground test
  // behind keeps it from stepping off the other side.
  if (c.velocity.x == 0 && c.on_floor && shares_spot(c, ELBOWS) && c.ground_below(behind, c.size.y))
    c.velocity.x = -c.direction * c.speed;
  c.slide();
}

constexpr int STRIDE[] = {0, 2, 0, -2};
Canvas paint(const int *k) { // colour, walk, arm: 0 down, 1 raised with a grenade, 2 after the throw
  int walk = k[1], arm = k[2];
  Ramp a = material_ramp(unpack(k[0])), steel = material_ramp("#8b95a6"), suit = material_ramp("#3a3f52");
  Ramp plate = lit(a), shield = lit(steel);
  Canvas c(40, 40);
  auto leg = [&](int x, int shade, int lift) {
    c.rect(x, 26, 4, 6 - lift, suit[size_t(shade)])
      .rect(x, 32 - lift, 4, 4, a[size_t(shade + 1)])
      .set_px(x, 32 - lift, a[5]);
    c.rect(x - 1, 36 - lift, 5, 2, suit[size_t(shade)]);
  };
  leg(22 - STRIDE[walk], 1, walk == 1);
  leg(16 + STRIDE[walk], 2, walk == 3);
  if (arm == 0) c.line({25, 16}, {26, 21}, a[2], 3).line({26, 21}, {25, 24}, suit[3], 3);
  if (arm == 1) {
    c.line({25, 16}, {29, 12}, a[2], 3).line({29, 12}, {31, 8}, suit[3], 3);
    c.disc(31, 6, 2.5, "#c8642a").set_px(31, 6, Color("#ffd080")).set_px(32, 3, Color("#fff2b0"));
  }
  for (int y = 13; y <= 26; y++)
    for (int x = 13 + (y > 23); x <= 27 - (y > 23 ? y - 23 : 0); x++)
      c.set_px(x, y, pick(plate, .8 - .035 * (x - 13) - .02 * (y - 13), x, y, SOFT));
  c.rect(14, 24, 12, 2, suit[2]).set_px(19, 24, Color("#d8b860")).line({15, 15}, {19, 14}, a[5]);
  c.disc(25, 15, 3, tone(plate, .6, .3, .3, SOFT));
  c.oval({20, 10}, {6.5, 6}, tone(plate, .65, .3, .35, SOFT), -1, .6);
  c.line({14, 13}, {26, 13}, a[1])
    .line({15, 7}, {20, 5}, a[5])
    .rect(14, 9, 7, 1, "#ffdd66")
    .rect(14, 10, 7, 1, "#c88a30");
  c.set_px(15, 9, Color("#fff8d0")).line({20, 3}, {24, 5}, a[5]);
  if (arm == 2) c.line({24, 15}, {22, 8}, a[2], 3).line({22, 8}, {17, 3}, suit[3], 3);
  for (int y = 6; y <= 35; y++)
    for (int x = 3; x <= 11; x++) {
      if (y < 8 && (x == 3 || x == 11)) continue;
      double k = x == 3 ? .98 : x == 11 ? .15 : .72 - .25 * (x - 7) / 4 - .01 * (y - 6);
      c.set_px(x, y, pick(shield, k, x, y, SOFT));
    }
  c.line({7, 9}, {7, 32}, steel[5])
    .line({8, 9}, {8, 32}, steel[2])
    .line({5, 6}, {9, 6}, steel[5])
    .line({3, 35}, {11, 35}, steel[1]);
  for (int y : {10, 20, 30}) c.set_px(4, y, steel[1]).set_px(10, y, steel[5]);
  c.line({5, 15}, {7, 18}, a[3], 2).line({9, 15}, {7, 18}, a[2], 2);
  return c.outline(INK);
}
} // namespace

const Kind SHIELDBEARER{"shieldbearer", nullptr, 4, {20, 32}, "#b8865a",
  {.speed = 40,
    .cooldown = 1.5,
    .behave = advance,
    .draw =
      [](Creature &c, Pen &p) {
        int walk = abs(c.velocity.x) > 1 ? int(c._t * 8) % 4 : 0;
        // The wait runs down from 2, so above 1.75 it has just thrown and below .4 it raises the
        // next one. The starting 1.5 and the idle wait, at most about 1.38, stay under 1.75, or it
        // would show a throw that didn't happen.
        int arm = c._cooldown > 0 && c._cooldown < RAISES ? 1 : c._cooldown > RELOAD - .25 ? 2 : 0;
        p.blit("shieldbearer", {pack(c.color), walk, arm}, paint);
      },
    .blocks = [](Creature &c, const Impact &hit) { return c.guards(hit, .9); }}};
namespace {
const Rows<Kind> here{SHIELDBEARER};
}
