// Guns on a floor or under a ceiling, which swing their barrel round before they fire.
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/enemies/unseen.hpp"

namespace {
constexpr double SEES = 460, WINDUP = .45, RELOAD = 1.6, LINED_UP = .97, SWING = 6;

// The clock runs down before anything else is checked, so a reload goes on while nobody is in
// sight.
void aim_and_fire(Creature &c) {
  c.velocity = {};
  c._cooldown -= c.dt;
  if (!c.foe()) return;
  // Out of reach, unseen or behind rock: at least .45 s stay on the clock, so whoever steps into
  // view is not shot at once.
  if (!c.near(SEES) || unseen(c) || ray(c.pos, c.foe()->pos, 1, {.skip = &c})) {
    c._cooldown = max(c._cooldown, WINDUP);
    return;
  }
  Vec2 way = aim(c.pos, c.foe()->pos);
  // Each step takes a share of the angle still missing, a tenth of it at a dt of 1/60, so the
  // barrel slows as it comes round. The cap of 1 keeps a long step from swinging past.
  c._aim = polar(angle(c._aim) + turn_between(angle(c._aim), angle(way)) * min(SWING * c.dt, 1));
  // .97 is the cosine of about 14 degrees. The shot then leaves along the barrel, not along the
  // exact line to the foe.
  if (c._cooldown > 0 || dot(c._aim, way) < LINED_UP) return;
  c._cooldown = RELOAD;
  c.fire(c.pos + c._aim * 16, c._aim * 330, {.lifetime = 1.6, .color = "#ff5a5a"});
}

constexpr Color GLOW[] = {"#5a1a22", "#a02a30", "#e04040", "#ff6a5a"};
Canvas paint(const int *k) { // colour, whether it hangs, which of 16 ways it points, how ready it is
  Color color = unpack(k[0]);
  int s = k[1] ? -1 : 1, ready = k[3];
  Ramp m = material_ramp(color), dark = material_ramp(darken(color, .35)), gun = material_ramp("#4a505e"),
       shell = lit(m);
  Canvas c(44, 44);
  Vec2 mid{22, 22 - 2 * s};
  int plate = s > 0 ? 24 : 14;
  c.rect(9, plate, 26, 6, dark[3])
    .rect(9, s > 0 ? plate : plate + 5, 26, 1, dark[4])
    .rect(9, s > 0 ? plate + 5 : plate, 26, 1, dark[1]);
  for (int x = 10; x < 34; x++)
    for (int y = plate + 2; y < plate + 4; y++) c.set_px(x, y, mod(x - y, 4) < 2 ? Color("#c8a030") : Color("#2a2620"));
  for (int x : {11, 17, 26, 32}) c.set_px(x, plate + (s > 0 ? 1 : 4), dark[5]);
  // 16 ways, 22.5 degrees apart. Of the barrel's two long sides, up is the one higher in the
  // picture, so the light stays on top wherever it points.
  Vec2 way = polar(TAU * k[2] / 16), side = way.turned(PI / 2) * 1.5, up = side.y < 0 ? side : -side;
  c.line(mid + side, mid + side + way * 15, gun[2], 2).line(mid - side, mid - side + way * 15, gun[2], 2);
  c.line(mid, mid + way * 14, gun[1]).line(mid + up, mid + up + way * 15, gun[4]);
  Vec2 muzzle = round(mid + way * 16);
  c.disc(int(muzzle.x), int(muzzle.y), 1.6, gun[3]);
  for (int y = -9; y <= 9; y++)
    for (int x = -10; x <= 10; x++) {
      double dx = x / 9.5, dy = y / 9.;
      // The dome is cut off towards the plate: standing it keeps rows -9 to 4, hanging -4 to 9.
      if (dx * dx + dy * dy > 1 || y * s > 4) continue;
      int px = int(mid.x) + x, py = int(mid.y) + y;
      c.set_px(px, py, y * s == 4 ? m[1] : pick(shell, .62 - .3 * dx - .35 * dy, px, py, SOFT));
    }
  for (int x : {-4, 4})
    for (int y = -6; y <= 6; y++)
      if (y * s < 4) {
        int bow = int(mid.x) + x + (abs(y) < 4 ? sign(x) : 0);
        c.set_px(bow, int(mid.y) + y, m[1]).set_px(bow - 1, int(mid.y) + y, m[4]);
      }
  c.line(mid + Vec2{-5, -5}, mid + Vec2{-1, -7}, m[5]);
  for (int x : {-7, 7}) c.dot(mid + Vec2{x, 2 * s}, m[5]);
  c.disc(int(mid.x), int(mid.y), 3.5, INK).disc(int(mid.x), int(mid.y), 2.5, GLOW[ready]);
  // Only 0 and 1 reach ready + 1, so the index stays inside GLOW.
  c.dot(mid - Vec2{1, 1}, ready > 1 ? Color("#ffd0c0") : GLOW[ready + 1]);
  if (ready == 3) c.dot(mid, "#fff0e0");
  return c.outline(INK);
}
} // namespace

const Kind TURRET{"turret", nullptr, 3, {26, 16}, "#9aa0ae",
  {.flies = true, .rooted = true, .cooldown = 1, .behave = aim_and_fire, .draw = [](Creature &c, Pen &p) {
     Pen q = p; // it is bolted down: never mirrored
     q.dir = -1;
     // An angle of -90 degrees is -4 steps, which wrap round to 12.
     int way = int(mod(std::lround(angle(c._aim) / (TAU / 16)), 16));
     // Readiness climbs from 0 to 3 over the last second: with .45 s left it is .55 * 3 = 1.65,
     // rounded to 2.
     q.blit("turret", {pack(c.color), c.ceiling, way, int(std::lround(clamp(1 - c._cooldown, 0, 1) * 3))}, paint);
   }}};
namespace {
const Rows<Kind> here{TURRET};
}
