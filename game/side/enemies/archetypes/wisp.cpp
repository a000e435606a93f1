// Glowing spores that keep their distance above the explorer and spit at him.
#include "game/side/enemies/kind.hpp"
#include "game/side/enemies/spacing.hpp"

namespace {
constexpr double SEES = 420, KEEPS = 170, EASE = 2.5, WINDUP = .45;
const Volley SPIT{.reload = 2.2, .speed = 200, .shot = {.lifetime = 2.5, .color = "#d8ff7a", .radius = 5}};

Canvas paint(const int *k) { // colour, how far it has turned, whether it pulses
  Ramp r = hue_ramp(unpack(k[0]));
  double spin = k[1] / 4., pulse = k[2], far = 13.5 + pulse;
  Canvas c(36, 36, {18, 18}), body(36, 36, {18, 18});
  for (int i = 0; i < 5; i++) {
    Vec2 way = polar((i + spin) * TAU / 5 - PI / 2), tip = round(way * (12 + pulse));
    body.line(way * 7, tip, r[1]).disc(int(tip.x), int(tip.y), 1, r[4]).dot(tip, "#f8ffd0");
  }
  body.disc(0, 0, 7.5, tone(r, .62, .3, .38));
  for (Vec2 s : {Vec2{3, -3}, {4, 2}, {-1, 4}, {1, -5}}) body.dot(s, r[1]).dot(s - Vec2{1, 1}, r[4]);
  body.line({-5, -3}, {-3, -5}, "#f8ffd0").rect(-3, -1, 4, 4, "#3a2a10").dot({-2, 0}, "#f8f0c0");
  body.outline(INK);
  for (int y = -18; y < 18; y++) // a halo without an edge
    for (int x = -18; x < 18; x++)
      if (double d = Vec2{x, y}.length();
          d >= 9 && d <= far && PIX::dither(x & 3, y & 3) < .35 + .25 * pulse - .3 * (d - 9) / (far - 9))
        c.set_px(x, y, fade(r[3], .35 + .15 * pulse));
  return c.put(body, -18, -18);
}
// Above him, or at his side where the room ends too soon over his head: it never sinks onto him.
Vec2 place_by(const Creature &c, Vec2 him) {
  Vec2 to = him + polar(-PI / 2 + std::sin(c._angle), KEEPS);
  double high = him.y - HIGHEST;
  if (to.y < HIGHEST) to.x = him.x + (c.pos.x < him.x ? -1 : 1) * std::sqrt(max(KEEPS * KEEPS - high * high, 0));
  return to;
}
} // namespace

void drift_about(Creature &c) {
  if (c._home == Vec2{}) c._home = c.pos;
  Vec2 to = c._home + Vec2{std::sin(1.3 * c._t) * 20, std::cos(1.1 * c._t) * 10};
  if (Mover *p = c.near(SEES) ? c.foe() : nullptr) {
    c._angle += .7 * c.dt;
    to = place_by(c, p->pos);
    c._cooldown -= c.dt;
    if (!c.line_of_sight(*p)) c._cooldown = max(c._cooldown, WINDUP);
    if (c._cooldown <= 0) c._cooldown = c.kind->volley->reload, c.shoot(*c.kind->volley);
  }
  Vec2 way = below_top(to) - c.pos;
  c.steer(way.length() > c.speed ? unit(way) * c.speed : way, EASE);
  part(c);
  face_flight(c);
  c.slide();
}

const Kind WISP{"wisp", nullptr, 2, {18, 18}, "#c6f26b",
  {.speed = 140,
    .flies = true,
    .cooldown = 1.5,
    .volley = &SPIT,
    .made = [](Creature &c) { c._angle = rnd.real(-2.4, -.7); },
    .behave = drift_about,
    .draw =
      [](Creature &c, Pen &p) {
        p.blit("wisp", {pack(c.color), int(c._t * 6.4) % 4, std::sin(5 * c._t) > 0}, paint);
      },
    .tell = [](Creature &c) { return c._tell_from(max(c._cooldown, 0), SEES, WINDUP); }}};
namespace { // only the spores themselves shine, not what drifts about like them
const Rows<Kind> here{{"wisp", &WISP, WISP.max_hp, WISP.size, WISP.color, {.shines = fade(WISP.color, .3)}}};
}
