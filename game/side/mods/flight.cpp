// Shots that glance off walls, hop over to the next creature, lean toward one, catch fire.
#include "game/side/mods/mod.hpp"
#include "game/side/shots/shot.hpp"

namespace {
void guide(Player &, ShotSpec &s, const Value &gun) {
  if (s.charged || s.swing >= 0 || among(gun("pattern", ""), "lob sticky")) return;
  s.bounces += int(mod_value("shot_bounces"));
  s.chain += int(mod_value("shot_chain"));
  s.homing += mod_value("shot_homing");
}
void ignite(Player &, ShotSpec &s, const Value &) {
  if (!s.charged && s.effect.empty() && rnd.chance(mod_value("ignite"))) s.effect = "burn";
}
const Rows<PlayerExtra> here{{.key = "shot_homing", .shot = guide}, {.key = "ignite", .shot = ignite}};
const Rows<EffectKey> effects{{"shot_bounces", "attack"}, {"shot_chain", "attack"}, {"shot_homing", "attack"}};
} // namespace
