// Bats: the plain ones hang about above the explorer and dive at him, others drift after him.
#include "game/services/audio.hpp"
#include "game/side/enemies/kind.hpp"
#include "game/side/enemies/spacing.hpp"
#include "game/side/enemies/unseen.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"

namespace {
constexpr double LOOKS = 2; // s after he came in
constexpr double SEES = 330, HOME_SPEED = 70, CHASE = 150, PERCH_SPEED = 110, EASE = 3;
constexpr double RISE = .35, DIVE = .75, DIVE_SPEED = 270, CLIMB = .7, BREAKS_AWAY = .12;
constexpr double SURFACES = 90; // px/s

bool sees(const Creature &c) { return c.near(SEES) && (!player() || player()->_room_t > LOOKS || c.hp < c.max_hp); }
Vec2 bob(const Creature &c) { return c._home + Vec2{0, std::sin(2 * c._t) * 12}; }
Vec2 perch(const Creature &c) { // above the explorer and to one side, each its own
  return {70 + double(c.id * 37 % 60), 70 + double(c.id * 53 % 50)};
}
Vec2 over(const Creature &c, Vec2 him) { // on its own side of him, if it sees him from there
  Vec2 at = perch(c);
  double side = c.pos.x < him.x ? -at.x : at.x;
  for (double high : {1., .5}) // lower under boards
    for (double x : {side, -side, 0.})
      if (Vec2 to = him + Vec2{x, -high * at.y}; !ray(him, to, 1, {.skip = &c})) return to;
  return him + Vec2{side, -at.y};
}

struct Swims {
  bool yes = false; // it began under water
};
bool skims(Creature &c) { // who lives in the air doesn't follow him under water, and a tide lifts it
  if (c.own<Swims>().yes || !in_liquid(c.pos + Vec2{0, c.size.y / 2})) return false;
  c.velocity.y = min(c.velocity.y, in_liquid(c.pos) ? -SURFACES : 0);
  return true;
}

// Boards between it and where it wants to go would hold it up there for ever, and bubbles carry it to the sky.
void slip_through(Creature &c, Vec2 to) {
  if (Body *boards = c.floor(); boards && boards->one_way && to.y > c.pos.y + TILE) c.ignore(*boards);
}

void swoop(Creature &c) {
  c._sw_t -= c.dt, c._sw_cd -= c.dt;
  Mover *p = sees(c) ? c.foe() : nullptr;
  auto turn_to = [&](const char *state, double secs) { c._sw_state = state, c._sw_t = secs; };
  auto dive = [&] {
    c.velocity = (c.foe() ? aim(c.pos, c.foe()->pos - Vec2{0, 4}) : unit({100, 60})) * DIVE_SPEED;
    c.direction = c.velocity.x >= 0 ? 1 : -1;
  };
  switch (c._sw_state) {
  case "rise"_s:
    c.steer({-c.direction * 30., c.pos.y > HIGHEST ? -70. : 0}, 6);
    if (c._sw_t <= 0) dive(), turn_to("dive", DIVE);
    break;
  case "dive"_s: {
    bool held = c.on_wall || c.on_floor || c.on_ceiling;
    if (held && c._sw_t > DIVE - BREAKS_AWAY)
      dive(); // by a bump of the roof under which it hung
    else if (held || c._sw_t <= 0)
      turn_to("climb", CLIMB);
    break;
  }
  case "climb"_s:
    c.steer({c.velocity.x / 2, c.pos.y > HIGHEST ? -110. : 0}, 3.5);
    if (c._sw_t <= 0) turn_to("", 0), c._sw_cd = rnd.real(.5, 1);
    break;
  default:
    slip_through(c, p ? p->pos : c._home);
    if (!p) {
      c.hover(bob(c), HOME_SPEED, EASE);
      part(c);
      break;
    }
    c.hover(below_top(over(c, p->pos)), PERCH_SPEED, EASE);
    part(c);
    c.face();
    if (c._sw_cd <= 0 && !unseen(c) && !ray(c.pos, p->pos, 1, {.skip = &c})) {
      turn_to("rise", RISE);
      Audio::play("dash", -16, 1.8);
    }
  }
  bool strikes = c._sw_state == "rise"_s || c._sw_state == "dive"_s; // it keeps its eyes on him as it pulls back
  if (!strikes && abs(c.velocity.x) > 10) c.direction = sign(c.velocity.x);
  if (skims(c) && c._sw_state == "dive"_s) turn_to("climb", CLIMB);
  c.slide();
}

constexpr int TIP[] = {-13, -6, 2, -6};
Canvas paint(const int *k) {
  Ramp r = hue_ramp(unpack(k[0]));
  double tip = TIP[k[1]];
  Canvas c(48, 32, {24, 16});
  for (int s : {-1, 1}) {
    Vec2 shoulder{4 * s, -2}, elbow{11 * s, -5 + .45 * tip}, end{21 * s, tip}, a{16 * s, 3 + .35 * tip},
      b{10 * s, 4 + .15 * tip};
    c.poly({shoulder, elbow, end, a + Vec2{-s, -2}, a, b + Vec2{2 * s, -1}, b, {5 * s, 4}}, r[1]);
    c.line(elbow, a, r[2]).line(elbow, b, r[2]);
    c.line(shoulder + Vec2{0, 1}, elbow + Vec2{0, 1}, r[2]).line(elbow + Vec2{0, 1}, end + Vec2{0, 1}, r[2]);
    c.line(shoulder, elbow, r[3]).line(elbow, end, r[3]).dot(elbow, r[4]);
    for (int i = 0; i < 4; i++)
      c.rect(s < 0 ? -6 + i / 2 : 2 + i / 2, -7 - i, 4 - i, 1, r[s < 0 ? (i > 1 ? 3 : 2) : i > 1 ? 2 : 1]);
  }
  c.oval({0, 0}, {7.5, 7}, tone(r, .55, .28, .38));
  for (int x : {-3, 0, 3}) c.set_px(x, 7, r[1]);
  c.line({-5, -4}, {-1, -5}, r[4]);
  c.rect(-5, -2, 4, 4, "#e8b040")
    .rect(-4, -2, 2, 2, "#fff8d0")
    .rect(-4, -1, 2, 2, "#2a1408")
    .set_px(-5, -2, Color("#ffe08a"));
  c.line({-6, 3}, {0, 4}, r[0]).set_px(-5, 4, Color("#f4ecd8")).set_px(-2, 5, Color("#f4ecd8"));
  return c.outline(INK);
}
} // namespace

void fly(Creature &c) {
  if (c._home == Vec2{}) c._home = c.pos, c.own<Swims>().yes = in_liquid(c.pos);
  if (c.swoops) return swoop(c);
  Vec2 to = sees(c) ? c.foe()->pos : bob(c);
  slip_through(c, to);
  c.hover(to, sees(c) ? CHASE : HOME_SPEED, EASE);
  part(c);
  skims(c);
  face_flight(c);
  c.slide();
}

const Kind FLYER{"flyer", nullptr, 1, {22, 14}, "#9a6bd0",
  {.flies = true, .behave = fly, .draw = [](Creature &c, Pen &p) {
     p.blit("flyer", {pack(c.color), int(c._t * (c._sw_state == "rise"_s ? 24 : 11.5)) % 4}, paint);
   }}};
namespace {
const Rows<Kind> here{{"flyer", &FLYER, 1, {22, 14}, "#9a6bd0", {.swoops = true}}}; // kinds on it hover
}
