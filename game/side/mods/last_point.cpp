// Down to the last point of health, or past it: a second wind, and time itself may help.
#include "game/fx/shake.hpp"
#include "game/services/mods.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/mods/mod.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double SLOW = .35, EVERY = 30;
constexpr Waits REAL{.real = true, .always = true};
constexpr Color GREEN = "#7fe09a", SAND = "#f0d890";

struct LastPoint { // in this room
  int winds_used = 0;
  double rest = 0, slow = 0; // of the glass; seconds of the slow world that are left
};

// The amount is how often it may save him, cut to a whole number: 1.9 still means once. It leaves
// him at exactly 1 health, the value that turn_glass asks for.
void second_wind(Player &p, bool) {
  int &used = p.own<LastPoint>().winds_used;
  if (p.health > 0 || used >= int(mod_value("second_wind"))) return;
  used++;
  p.health = 1;
  // max, so that a longer protection already running is not cut short.
  p._invulnerable = max(p._invulnerable, 2);
  play({.snd = {{"pickup_health", -2, .7}},
         .sparkle = {20, 14, 0, GREEN},
         .burst = {{.tex = "mote",
           .amount = 18,
           .lifetime = .7,
           .spread = 180,
           .speed = {40, 120},
           .damping = {60, 120},
           .colors = {{}, GREEN, fade(GREEN, .4)}}}},
    p.pos);
  toast_now("Second wind");
}

void mend(Player &p) {
  if (p._dying || mod_value("clutch_mend") <= 0 || p.health >= p.max_health) return;
  p.health_changed(++p.health, p.max_health);
  Audio::play("pickup_health", -4, 1.2);
}
// Answers a wound that leaves exactly 1 health, then not again until rest has counted 30 s down.
void turn_glass(Player &p, bool) {
  double hold = mod_value("clutch_time"), &rest = p.own<LastPoint>().rest;
  if (p.health != 1 || hold <= 0 || rest > 0) return;
  rest = EVERY;
  play({.snd = {{"heartbeat", 0, .8}, {"shield_up", -4, .6}},
         .burst = {PFX::rising(24, "#fff0c0", SAND)},
         .flash = {.45, SAND}},
    p.pos);
  // hold is in real seconds but this runs in the slowed world's: 4 s at .35 are 1.4 s there.
  p._invulnerable = max(p._invulnerable, p.invulnerable_time + hold * SLOW);
  if (GameState::mod_fitted("razer_hourglass"))
    hint_now("clutch_seen", "The Razer Hourglass turns: the world slows.");
  else
    hint_now("sand_seen", "The blessing's sand runs: the world slows.");
  // Both delays run on real time, since the world's own is about to slow. He may die during the
  // first, so _dying is asked again before anything slows; mend asks for itself after the second.
  after(
    p, .08,
    [&p, hold] {
      if (p._dying) return;
      SHAKE::slow(SLOW, hold);
      p.own<LastPoint>().slow = SLOW * hold;
      after(
        p, hold, [&p] { mend(p); }, REAL);
    },
    REAL);
}
// slow counts the world's seconds, so dividing by SLOW gives back real ones: .7 left means 2 more
// real seconds. Below .05 the rest is dropped, and a scale other than 1 is left alone.
void rest(Player &p, double dt) {
  LastPoint &l = p.own<LastPoint>();
  l.rest -= dt, l.slow -= dt;
  if (l.slow > .05 && now.scale == 1 && !p._dying) SHAKE::slow(SLOW, l.slow / SLOW); // it ran out behind a menu
}

const Rows<PlayerExtra> here{{.key = "second_wind", .wounded = second_wind},
  {.key = "clutch_time", .order = 1, .step = rest, .wounded = turn_glass}};
const Rows<EffectKey> effects{{"clutch_mend"}, {"clutch_time", "guard"}, {"second_wind", "guard"}};
} // namespace
