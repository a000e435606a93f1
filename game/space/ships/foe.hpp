// Hostile ships. Each keeps to a home, fights whoever comes near it, and leaves a wreck and loot:
//   add_foe(space, "raider_skiff", {4700, 1300}, 420, at, [](Foe &f) { f.type.pilot.max_speed *= .85; });
#pragma once
#include "game/space/bolt.hpp"
#include "game/space/ships/hulls.hpp"

struct Trails;

struct FoeType {
  std::string id;
  Value record; // in the galaxy's "enemy_types"
  HullLook look = {};
  Pilot pilot = {};
  double hull = 30, shield = 0;
  double aggro = 700, range = 300; // pixels: from which it fights, and which it likes to keep
  Value weapon = {};
  Guns guns = {};
};

struct Foe : SpaceBody {
  FoeType type;
  std::string wanted; // the job it is hunted for
  Vec2 home;
  double home_radius = 600;
  double hull = 0, shield = 0;
  Signal<> destroyed;

  void enter() override;
  void step(double dt) override;
  void draw(Draw &d) override;
  void take_damage(double amount, const std::string &source, Vec2 at) override;
  std::string known_as() const override { return type.record("name", "hostile ship"); }
  bool drawn_at(Vec2 at) const override;

private:
  Ref<Trails> _trails;
  Vec2 _goal; // where it strolls to, at home
  double _cooldown = 1, _shield_wait = 0, _flash = 0, _glow = 0;
  double _roused = 0; // seconds for which it looks farther: the player has hit it
  int _side = 1;      // the way it circles
  double _swerve = 0;
  bool _fights = false, _thrusts = false;
  void swerve(double chance), die();
};

// Nothing for a type that isn't known. `change`: before it enters.
Foe *add_foe(Node &space, const std::string &type, Vec2 home, double home_radius, Vec2 at,
  const std::function<void(Foe &)> &change = {});
