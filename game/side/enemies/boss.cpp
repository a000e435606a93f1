/*
 * Builds bosses from their rows and runs what their fights share. make_boss hands over the sheet,
 * which has to be there before the boss enters, because Creature::enter calls _setup and that
 * copies the sheet into the fields. From then on _behave refreshes what is known of the foe, lets
 * the state's clock run and leaves the moves to fight(). Several methods only pass the call on to
 * Creature.
 */
#include "game/side/enemies/boss.hpp"
#include "game/services/game_state.hpp"

std::unique_ptr<Boss> make_boss(std::string_view key) {
  const BossRow *r = row<BossRow>(key);
  if (!r) return nullptr;
  auto b = r->make();
  b->sheet = r->sheet;
  return b;
}

void Boss::_setup() {
  if (!sheet) return;
  boss_name = sheet->boss_name, death_line = sheet->death_line, death_speech = sheet->death_speech;
  staggerable = sheet->staggerable, burst_color = sheet->burst_color;
  max_hp = sheet->max_hp, size = sheet->size, color = sheet->color, gravity = sheet->gravity;
  uses_gravity = !sheet->flies, contact_damage = sheet->contact_damage, death_sound = sheet->death_sound;
  _set_state(sheet->start.state, sheet->start.secs);
}
void Boss::enter() {
  bosses.join(*this);
  Creature::enter();
}
void Boss::step(double dt) { Creature::step(dt); }
void Boss::leave() {}
void Boss::take_hit(const Impact &hit) { Creature::take_hit(hit); }
void Boss::_behave() {
  // Without a player it is its own foe, so dx is 0 and fight() still has a place to aim at.
  foe = player() ? Foe{player()->pos, player()->velocity, player()} : Foe{pos, {}, nullptr};
  dx = foe.pos.x - pos.x, rage = _rage(), hurt = hp < max_hp / 2;
  // Rage shortens states: at 1.5 one of 3 s is over after 2.
  _state_time -= dt * rage;
  _slid = false;
  fight();
  if (!_slid && (!sheet || sheet->slides)) slide();
}
bool Boss::_blocks(const Impact &hit) { return Creature::_blocks(hit); }
double Boss::_hit_mult(const Impact &hit) { return Creature::_hit_mult(hit); }
void Boss::_damage(double amount) { Creature::_damage(amount); }
void Boss::_die() {
  // A second call ends here, so defeated and died go out once. The flag is set first, for
  // listeners that read it.
  if (std::exchange(_dying, true)) return;
  if (!defeat_flag.empty()) GameState::flags.set(defeat_flag, true);
  defeated(pos);
  died();
  free();
}
double Boss::_tell_k() { return 0; }
Vec2 Boss::_body_offset() { return Creature::_body_offset(); }
void Boss::draw_daze(Pen &p, Vec2 at) { Creature::draw_daze(p, at); }
void Boss::_set_state(State s, double secs, Cue::Snd snd) {
  _state = s, _state_time = secs;
  if (snd.id) play({.snd = {snd}}, pos);
}
bool Boss::then(State s, double secs, Cue::Snd snd) { return up() ? _set_state(s, secs, snd), true : false; }
// Traits after the second are ignored.
void Boss::crown(const std::vector<std::string> &traits) {
  if (!traits.empty()) _affix = traits[0];
  if (traits.size() > 1) _affix2 = traits[1];
}
