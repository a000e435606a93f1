// How creatures are hurt.
#include "game/fx/effects.hpp"
#include "game/fx/float_text.hpp"
#include "game/services/people.hpp"
#include "game/side/enemies/boss.hpp"

namespace {
constexpr double BURN_TIME = 3, FREEZE_TIME = 4, BAR_TIME = 2.5, HAZARD_COOLDOWN = .5;
}

bool Creature::_blocks(const Impact &hit) { return kind && kind->blocks && kind->blocks(*this, hit); }
double Creature::_hit_mult(const Impact &hit) {
  return GameState::element_mult(creature_id(), hit.element) * GameState::study_mult(creature_id()) * _finisher_mult;
}

void Creature::take_hit(const Impact &hit) {
  Vec2 way = hit.velocity.length() > 1 ? unit(hit.velocity) : Vec2{0, -1};
  Vec2 at = hit.swing >= 0 ? mix(pos, hit.at, .35) : hit.at;
  if (_frozen <= 0 && _boss_daze <= 0 && _blocks(hit)) {
    play({.snd = {{"plink"}}, .boom = {5, "#ffffff"}}, at);
    if (hit.velocity.length() > 1) _take_shove(way * .4, false);
    if (hit.ricochet) hit.ricochet();
  } else {
    double factor = kind && kind->hit_factor ? kind->hit_factor(*this, hit) : 1;
    if (factor != 1 && hit.shot.get()) hit.shot.get()->damage *= factor;
    double dealt = hit.damage * factor * _hit_mult(hit);
    _death_push = way * (hit.charged ? 420 : 260);
    if (hit.from_player) damage_number(at, dealt, _hit_kind, this, hit.heavy);
    _damage(dealt);
    if (hp > 0) {
      _hit_recoil = way * (hit.charged ? 5 : 3);
      _take_shove(way, hit.charged || hit.heavy);
      if (hit.effect == "burn") _burn = BURN_TIME;
      if (hit.effect == "freeze") freeze(FREEZE_TIME);
    }
  }
  if (kind && kind->struck) kind->struck(*this, hit);
}

void Creature::hazard_hurt(double amount) {
  if (_hazard_cooldown > 0 || hp <= 0) return;
  _hazard_cooldown = HAZARD_COOLDOWN;
  _by_hazard = true;
  _damage(amount);
  _by_hazard = false;
}

void Creature::_damage(double amount) {
  if (hp <= 0) return;
  if (kind && kind->hurt) amount = kind->hurt(*this, amount);
  hp -= amount;
  if (_flash <= -.06) _flash = .08;
  _unhurt = 0;
  _bar_t = BAR_TIME;
  if (hp > 0) return play({.snd = {{"enemy_hit", 0, 1 + .25 * (1 - clamp(hp / max_hp, 0, 1))}}}, pos);
  count_kill();
  play({.snd = {{death_sound.c_str()}}}, pos);
  _death_fx();
  _die();
}
