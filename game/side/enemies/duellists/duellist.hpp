// Duellists: people who fight the explorer. They know no rules: they keep their distance, show what is coming, strike,
// and yield. Who sent them, what is said and what is won stands with whoever arranges the bout, see bout.hpp.
#pragma once
#include "game/fx/figure.hpp"
#include "game/side/enemies/creature.hpp"
#include "game/side/enemies/kind.hpp"

// Somebody with a name, who has the HUD's bar from the moment the two have met.
struct Challenger : Creature {
  std::string called;
  explicit Challenger(std::string called) : called(std::move(called)) {}
  bool begun = false;
  Signal<> began;
  void begin();
  void leave() override;
  void take_hit(const Impact &hit) override;
  void _damage(double amount) override;

private:
  void clear_bar() const;
};

struct Duellist : Challenger {
  struct Who {
    const char *look, *name, *of; // "Kestrel Vane, bounty hunter"
    Color tint, bolt;
    bool on_sight = false; // the bout begins once they see each other; otherwise at once
  };
  const Who who;
  explicit Duellist(const Who &who) : Challenger(who.name), who(who) {}
  State _state = "walk";
  double _left = 0; // of the state
  void go(State s, double secs, Cue::Snd snd = {nullptr});
  bool in(State s) const { return _state.id == s.id; }
  bool up() const { return _left <= 0; }

  virtual void duel() = 0; // moves and strikes, with the explorer there; the slide follows
  virtual Pose pose();
  virtual void gear(Pen &) {} // what he carries; he looks toward +x, his belt is at 0, 0

  bool sees();
  bool angry() const { return hp < max_hp / 2; }
  Vec2 feet() const { return pos + Vec2{0, size.y / 2 * scale.y}; }
  Vec2 aim_at() const;
  Shot &shoot(Vec2 way, double speed, ShotSpec more = {}); // a bolt of his colour, unless `more` has its own
  void leap_walls(double want);                            // who wants to go on and can't hops
  double room_width() const;

  void enter() override;
  void _behave() override;
  void hazard_hurt(double amount) override;
  void _death_fx() override;
  void _die() override;
  void _draw_body(Pen &p) override;

protected:
  Vec2 looks_at() const; // the way he aims, for his pose
};

// Bolts in threes from a middle distance, and a hop back from who comes too close.
struct Gunfighter : Duellist {
  using Duellist::Duellist;
  Repeat _burst;
  double _hop = 0, _held = 0; // until he may; so long something has held him up
  int _seeks = 0;             // which way, while he can't see the explorer
  void duel() override;
  Pose pose() override;
  void lob(double secs, const ShotSpec &more = {}); // comes down on him after so long
};

template <class T, const Duellist::Who &WHO> std::unique_ptr<Creature> duellist() { return std::make_unique<T>(WHO); }
