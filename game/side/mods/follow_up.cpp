// What comes after a hit: wax that drips on it, a critical one that leaps over, the end of whoever is nearly done for.
#include "game/side/enemies/creature.hpp"
#include "game/side/mods/mod.hpp"

namespace {
constexpr double DRIPS_AFTER = .8, WAX = .35;
const Cue EXECUTED{.snd = {{"slash", -4, .7}}, .sparks = {12, 0, 0, "#ff5a4a"}, .stop = .04};

void drip(Player &, Creature &c) {
  double wax = mod_value("drip");
  if (wax <= 0) return;
  PFX::sparkle(*c.parent(), c.pos - Vec2{0, .4 * c.size.y}, "#ffd860", 3, c.size.x / 4);
  after(c, DRIPS_AFTER, [&c, wax] {
    if (!c.alive()) return;
    PFX::dust(*c.parent(), c.pos + Vec2{0, .4 * c.size.y}, "#f0e4c8", 2);
    c._damage(WAX * wax);
  });
}
void leap(Player &, Creature &c, double dealt, bool crit) {
  if (int n = crit ? int(mod_value("crit_chain")) : 0; n > 0) c._storm_arc(dealt / 2, n);
}
void execute(Player &, Creature &c, double, bool) {
  if (!c.alive() || c.boss() || !c._poster.empty() || c.hp >= c.max_hp * mod_value("execute")) return;
  play(EXECUTED, c.pos);
  c._damage(c.hp + .01);
}
const Rows<PlayerExtra> here{
  {.key = "drip", .struck = drip}, {.key = "crit_chain", .harmed = leap}, {.key = "execute", .harmed = execute}};
const Rows<EffectKey> effects{{"crit_chain", "attack"}, {"drip", "attack"}, {"execute", "attack"}};
} // namespace
