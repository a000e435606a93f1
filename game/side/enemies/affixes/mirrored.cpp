// By turns a mirror throws shots back. A charged one breaks it.
#include "game/services/feats.hpp"
#include "game/side/enemies/affix.hpp"

namespace {
constexpr double EVERY = 4, LASTS = 1.3, WARNS = .45;
constexpr Color BRIGHT{1.35, 1.45, 1.7};

void shine(Creature &c) {
  // These are references to _mirror_t and _mirror_on, so what is set here is what turn() finds.
  auto &[until, on] = c.own<Mirrored>();
  double before = until;
  on = max(on - c.dt, 0);
  until -= c.dt;
  if (before > WARNS && until <= WARNS) Audio::play("shield_up", -10, 1.9);
  // From one rise to the next: 4 s down and 1.3 s up make 5.3.
  if (until <= 0) until = EVERY + LASTS, on = LASTS;
  c.sheen = on > 0 ? BRIGHT : Color();
  if ((on > 0 || until <= WARNS) && every(c, .12))
    PFX::sparkle(*c.parent(), c.anywhere(), "#e8f0ff", on > 0 ? 3 : 1, 4);
}
bool turn(Creature &c, const Impact &hit, Vec2 at) {
  double &on = c.own<Mirrored>()._mirror_on;
  if (on <= 0) return false;
  if (hit.charged) {
    // Only the mirror goes; its clock runs on, so the next one comes at its usual time. Returning
    // false lets the charged shot land.
    on = 0;
    GameState::feat("shatterpoint");
    play({.snd = {{"ice_crack", -4, 1.3}}, .burst = {PFX::pixels(14, {{}, "#d8e8ff", {"#d8e8ff", 0}})}}, at);
    return false;
  }
  play({.snd = {{"plink", -2, 1.6}}, .sparkle = {4, 6, 0, "#e8f0ff"}}, at);
  if (hit.ricochet) hit.ricochet();
  return true;
}
const Rows<Affix> here{{.key = "mirrored", .name = "Mirrored", .step = shine, .turns = turn}};
} // namespace
