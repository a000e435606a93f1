// Rooted pods that turn to the explorer and spit.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"

namespace {
// Describes a rooted shooter whose spit hands each frame to the creature's volley with the Volley
// of its kind, so a kind that uses spit must set one. burst is another firing routine: it keeps a
// Repeat on the creature and calls the given shoot for a series of three. The drawing turns
// _cooldown into a mouth that opens as the next shot nears.
const Volley ACID{
  .range = 440, .reload = 2.2, .speed = 260, .shot = {.lifetime = 2, .color = "#b6ff5a", .radius = 5}, .at = {10, -10}};

constexpr double GAPE[] = {.18, .38, .58, .8};
Canvas paint(const int *k) { // colour, how far its mouth is open, sway
  Color color = unpack(k[0]);
  int open = k[1];
  Ramp r = hue_ramp(color), leaf = hue_ramp(darken(color, .15));
  Canvas c(40, 40);
  for (int s : {-1, 1})
    for (int i = 0; i <= 13; i++) {
      double mid = 34 - 4 * std::sin(i / 12. * PI) + .1 * i, thick = 3 - .4 * abs(i - 5);
      for (int j = int(std::floor(mid - thick)); j <= mid + thick; j++)
        c.set_px(20 + s * i, j, pick(leaf, (s < 0 ? .75 : .55) - .12 * (j - mid), 20 + s * i, j));
      c.set_px(20 + s * i, int(mid), leaf[i > 9 ? 2 : 1]);
    }
  for (int y = 18; y <= 35; y++)
    for (int x = 0; x < 5; x++) c.set_px(18 + x - (y < 26), y, r[y % 4 ? (x == 0 ? 3 : x < 3 ? 2 : 1) : size_t(x < 2)]);
  // Head and hinge take the same sway, so the mouth stays in its place in the head.
  Vec2 head{16, 12 + k[2]}, hinge{18, 13 + k[2]};
  c.oval(head, {10.5, 10},
    [&](double dx, double dy, int x, int y) { return pick(r, .6 - .3 * dx - .35 * dy - (x % 5 ? 0 : .14), x, y); });
  c.line(head + Vec2{-5, -7}, head + Vec2{1, -8}, r[4]);
  for (Vec2 s : {Vec2{3, -4}, {5, 1}, {2, 5}}) c.dot(head + s, "#e0e070");
  for (int y = 0; y < 26; y++)
    for (int x = 4; x < 18; x++) {
      // The mouth is cut into pixels already drawn, so it can't spill outside the plant.
      if (!c.filled(x, y)) continue;
      double turn = angle(Vec2{hinge.x - x, y - hinge.y}), wide = GAPE[open];
      if (abs(turn) >= wide) continue;
      bool lip = abs(turn) > wide - .16, tooth = open && x % 3 == 0 && abs(turn) > wide - .34;
      c.set_px(x, y,
        lip       ? (turn < 0 ? Color("#d86a6a") : Color("#a84a4a"))
          : tooth ? Color("#f4ecd8")
                  : Color("#2a1a1a"));
    }
  if (open == 2) c.dot(hinge - Vec2{5, 0}, "#b6ff5a").dot(hinge - Vec2{6, -1}, "#b6ff5a");
  if (open == 3) c.disc(int(hinge.x) - 6, int(hinge.y), 1.5, "#b6ff5a").dot(hinge - Vec2{7, 1}, "#f4ffc0");
  return c.outline(INK);
}
} // namespace

void burst(Creature &c, double reach, double rest, double gap, void (*shoot)(Creature &c, int left)) {
  Repeat &shots = c.own<Repeat>();
  c.stop();
  c.slide();
  c._cooldown -= c.dt;
  if (!c.foe()) return;
  c.face();
  // A series once begun isn't stopped by distance or a lost line of sight; those only hold back
  // the next one, by at least .5 s. _cooldown keeps running meanwhile, so rest counts from the
  // start of the series.
  if (shots.left > 0) {
    if (shots.due(c.dt, gap)) shoot(c, shots.left);
  } else if (!c.near(reach) || !c.line_of_sight(*c.foe()))
    c._cooldown = max(c._cooldown, .5);
  else if (c._cooldown <= 0)
    c._cooldown = rest, shots = {3, 0};
}

void spit(Creature &c) { c.volley(*c.kind->volley); }

const Kind SPITTER{"spitter", nullptr, 3, {24, 30}, "#3f9a5a",
  {.rooted = true, .cooldown = 1.5, .volley = &ACID, .behave = spit, .draw = [](Creature &c, Pen &p) {
     // Shut until the last second of the wait: a _cooldown of .5 gives 1.5, rounded to pose 2, and
     // 0 gives 3, the last entry of GAPE.
     int open = int(std::lround(clamp(1 - c._cooldown, 0, 1) * 3));
     p.blit("spitter", {pack(c.color), open, int(2 * c._t) % 2}, paint);
   }}};
namespace {
const Rows<Kind> here{SPITTER};
}
