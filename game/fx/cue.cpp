/*
 * Spreads one Cue over particles, blast, sounds, camera and the flash of the screen. What is seen
 * in the scene comes first and at any distance; after that `near` may end the call, and the rest
 * is only for a player close enough.
 */
#include "game/fx/cue.hpp"
#include "game/fx/effects.hpp"
#include "game/fx/grade.hpp"
#include "game/fx/particles.hpp"
#include "game/fx/shake.hpp"
#include "game/services/audio.hpp"
#include "game/services/hero.hpp"

namespace {
constexpr double IN_VIEW = 700, SOFTER = 60, UNHEARD = 36; // pixels; pixels for each dB; dB

// What lies beyond the picture is heard from afar; without a place it sounds everywhere.
double loss(Vec2 at) {
  Node *p = hero();
  // At 1300 pixels this is (1300 - 700) / 60 = 10 dB; from 2860 on it reaches UNHEARD and play()
  // drops the sounds. A cue at exactly 0, 0 counts as one without a place.
  return p && at != Vec2{} ? max(distance(p->pos, at) - IN_VIEW, 0) / SOFTER : 0;
}
} // namespace

void play(const Cue &cue, Vec2 at, Color tint) {
  if (!tree.scene) return;
  Node &scene = *tree.scene;
  auto color = [&](Color c) { return c == UNSET ? tint : c; };
  auto spray = [&](const Cue::Spray &s, double speed, double spread, auto kind) {
    // A 0 in the row takes the default given for that kind, so neither speed nor spread can be set
    // to 0 itself.
    if (s.n > 0) kind(at + s.at, color(s.color), s.n, s.speed ? s.speed : speed, s.spread ? s.spread : spread);
  };
  spray(cue.sparks, 120, 70, [&](Vec2 at, Color c, int n, double speed, double spread) {
    PFX::sparks(scene, at, c, cue.sparks.dir, n, speed, spread);
  });
  spray(cue.dust, 40, 80,
    [&](Vec2 at, Color c, int n, double speed, double spread) { PFX::dust(scene, at, c, n, speed, spread < 180); });
  spray(
    cue.debris, 140, 0, [&](Vec2 at, Color c, int n, double speed, double) { PFX::debris(scene, at, c, n, speed); });
  spray(cue.smoke, 25, 0, [&](Vec2 at, Color c, int n, double speed, double) { PFX::smoke(scene, at, c, n, speed); });
  spray(
    cue.sparkle, 10, 0, [&](Vec2 at, Color c, int n, double radius, double) { PFX::sparkle(scene, at, c, n, radius); });
  for (const Emit &e : cue.burst) PFX::burst(scene, at, e);
  if (cue.boom.size > 0) explosion(at, cue.boom.size, color(cue.boom.color));

  // Without a hero there is no distance to check, and the rest is played.
  if (cue.near > 0 && hero() && distance(hero()->pos, at) > cue.near) return;
  if (double softer = loss(at); softer < UNHEARD)
    for (const Cue::Snd &s : cue.snd) Audio::play(s.id, s.db - softer, s.pitch.pick(fx_rnd));
  if (cue.kick > 0) SHAKE::kick(cue.kick);
  if (cue.punch != Vec2{}) SHAKE::punch(cue.punch, cue.punch.length());
  if (cue.flash.strength > 0) screen_grade.call(&ScreenGrade::flash_screen, color(cue.flash.color), cue.flash.strength);
  if (cue.stop > 0) SHAKE::hit_stop(cue.stop);
}
