// It feeds on whom it touches.
#include "game/side/enemies/affix.hpp"

namespace {
void feed(Creature &c) {
  // A fifth of full health for each touch, capped: with 45 of 50 it ends at 50, not at 55.
  c.hp = min(c.hp + .2 * c.max_hp, c.max_hp);
  play({.snd = {{"heartbeat", -6, 1.3}}, .burst = {PFX::pixels(10, {"#ff8a8a", "#d02030", {"#501018", 0}})}}, c.pos);
  show_bar(c);
}
const Rows<Affix> here{{.key = "bloodthirsty", .name = "Bloodthirsty", .suits = hurts_by_touch, .touched = feed}};
} // namespace
