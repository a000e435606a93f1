/*
 * Counts kills in quick succession as flames and turns them into bonuses. feed() adds one per kill
 * and restarts the single countdown they share; burn_down() runs it off and puts them all out
 * together. The `good` row reads the count whenever a sum is made, so nothing has to be undone
 * when they go out.
 */
#include "game/activities/fervor.hpp"
#include "game/activities/activity.hpp"

namespace GameState {
FIELD(double, _fervor_left, 0, KEEP | UNSAVED);

static double burns() { return 4 * mod_value("fervor_time_mult"); }
int fervor_max() { return 5 + int(mod_value("fervor_max")); }
double fervor_frac() { return _fervor > 0 ? clamp(_fervor_left / max(burns(), .01), 0, 1) : 0; }

namespace {
void feed(Player &, Creature &) { // what the kill taught was reckoned before
  int64_t had = _fervor, most = fervor_max();
  _fervor = min(had + 1, most);
  _fervor_left = burns();
  // Gets past here just when this kill fills the row: going from 4 to 5 of 5 sounds, while a kill
  // at 5 merely renews the time.
  if (_fervor < most || had >= most) return;
  play({.snd = {{"powerup", -10, 1.6}}}, {});
  hint("fervor_seen", "Full fervor: shots do more while the kills keep coming");
}
void burn_down(Player &, double dt) {
  if (_fervor > 0 && (_fervor_left -= dt) <= 0) _fervor = 0, _fervor_left = 0;
}
const Rows<PlayerExtra> here{{.key = "fervor", .step = burn_down, .felled = feed}};
const Rows<Source> good{{"fervor", 20, false, [](Sum &sum) {
                           if (_fervor <= 0) return;
                           if (sum.key == "loot_mult") sum.times(1 + .05 * double(_fervor));
                           // Not ==, since fervor_max() may fall below the flames already lit;
                           // feed() trims them at the next kill.
                           if (sum.key == "damage_mult" && _fervor >= fervor_max()) sum.times(1.1);
                         }}};
const Rows<Topic> topic{{"Fervor", 65, [] { return flags.has("fervor_seen") || hunter_level > 2; },
  "Every kill lights a flame beside your health, and four seconds without one put them all out. Each flame brings a "
  "fifth more experience and a little more loot. With the whole row lit your shots hit a tenth harder."}};
} // namespace
const Rows<EffectKey> effects{{"fervor_max", "attack"}, {"fervor_time_mult", "attack"}};
} // namespace GameState
