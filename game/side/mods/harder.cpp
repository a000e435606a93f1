// Moments in which shots and cuts hit harder.
#include "game/side/mods/mod.hpp"
#include "game/side/player/player.hpp"
#include "game/side/shots/shot.hpp"

namespace {
constexpr double POUNCE_TIME = .6; // after a dash
struct Pounce {
  double left = 0, spent = -1; // spent: when it was used up
};

void steady(Player &p, ShotSpec &s, const Value &) {
  if (p.health >= p.max_health) s.damage *= 1 + .25 * mod_value("steady");
}
void wound(Player &p, ShotSpec &s, const Value &) { // the longer ago, the more
  s.damage *= 1 + .4 * mod_value("wound") * clamp((now.live - p.wounded_at) / 30, 0, 1);
}
void headlong(Player &p, ShotSpec &s, const Value &) {
  if (p.on_floor && abs(p.velocity.x) > .8 * p.run_speed) s.damage *= 1 + .3 * mod_value("headlong");
}
void loft(Player &p, ShotSpec &s, const Value &) {
  if (!p.on_floor) s.damage *= 1 + .3 * mod_value("loft");
}

void pounce(Player &p, ShotSpec &s, const Value &) { // only the first, and what leaves together with it
  Pounce &pounce = p.own<Pounce>();
  double more = mod_value("pounce");
  if (more <= 0) return;
  if (std::exchange(pounce.left, 0) > 0) pounce.spent = now.game;
  if (pounce.spent == now.game) s.damage *= 1 + .8 * more;
}
void lie_in_wait(Player &p, double dt) {
  double &left = p.own<Pounce>().left;
  left = p.is_dashing() ? p.dash_time + POUNCE_TIME : left - dt;
}

const Rows<PlayerExtra> here{{.key = "steady", .shot = steady}, {.key = "wound", .shot = wound},
  {.key = "headlong", .shot = headlong}, {.key = "loft", .shot = loft},
  {.key = "pounce", .step = lie_in_wait, .shot = pounce}};
const Rows<EffectKey> effects{
  {"headlong", "attack"}, {"loft", "attack"}, {"pounce", "attack"}, {"steady", "attack"}, {"wound", "attack"}};
} // namespace
