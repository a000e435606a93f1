// The explorer on foot.
#pragma once
#include "engine/physics/physics.hpp"

struct Player : Mover {
  int health = 5, max_health = 5;
  double run_speed = 230;
  int facing = 1;
  bool controls_locked = false; // a sequence holds him
  Vec2 spawn_point;             // where he is put back after a fall
  double _invulnerable = 0;     // seconds left in which nothing hurts him
  bool _dying = false;
  double _riposte = 0; // seconds left of the stance
  Signal<int, int> health_changed;

  Player();
  void enter() override;
  void step(double dt) override;
  void frame(double dt) override;
  void draw(Draw &d) override;
  void heal(int points);
  void heal_full() { heal(max_health); }
  void spike_hit(Vec2 at, bool hanging); // hurt, and thrown clear
  virtual void hurt(int /*amount*/, Vec2 /*from*/, bool /*respawn*/ = false, bool /*hazard*/ = false) {}
  virtual void level_up() {}
  virtual void cheer(double /*delay*/ = 0) {}

private:
  double _t = 0; // of his movements
};
inline Group<Player> players{"player"};
inline Player *player() { return players.first(); }
