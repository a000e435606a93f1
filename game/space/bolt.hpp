// Shots in space. Whoever fires says what a shot does and how it looks; it finds its mark, strikes and ends by itself.
//   shoot(*parent(), pos, polar(turn, 460), {.damage = 80, .color = "#ffcf5a", .faction = faction, .heavy = true});
// Ships with a gun from the shop use fire_guns, which also knows their mounts, their fan and their sound.
#pragma once
#include "game/fx/pix.hpp"
#include "game/space/body.hpp"

struct BoltSpec {
  double damage = 10, lifetime = 1;
  Color color = {};
  std::string faction = "player";
  std::string style = "bolt"; // a BoltLook
  bool pierce = false;        // strikes each on its way once
  bool heavy = false;         // a missile: flame, smoke, a bigger blast
  bool flies_on = false;      // until it is well out of sight, whatever its lifetime
  double homing = 0;          // radians a second toward the nearest target
  double seeks = 700;         // which it sees so far away
};

struct Bolt : Area, BoltSpec {
  Vec2 velocity;
  Vec2 from;    // where it left the gun
  double t = 0; // since then
  Bolt();
  void enter() override;
  void step(double dt) override;
  void met(Body &b) override;
  void draw(Draw &d) override;

private:
  std::vector<Vec2> _smoke; // where a heavy one was, oldest first
  std::vector<Ref<SpaceBody>> _struck;
  const struct BoltLook *_look = nullptr;
  SpaceBody *target() const;
  bool struck(const SpaceBody &b) const;
  void fly(Vec2 way);
};
Bolt &shoot(Node &space, Vec2 from, Vec2 velocity, const BoltSpec &spec);

// Painted for each of 32 headings: the painter sees colour, frame, heading and 32.
struct BoltLook {
  const char *key;
  Paints paint;
  double blast = 8; // where it strikes
  int frames = 1;
  double rate = 0; // of its frames, each second
};

struct Guns {
  int mounts = 1;
  double size = 1, damage = 1, cooldown = 1; // the ship's; the last two are factors
  std::optional<double> aim = {};            // its heading, without one
};
// Fires a shop's weapon once for the ship's faction. Answers the seconds until it may do so again.
double fire_guns(SpaceBody &ship, const Value &weapon, const Guns &guns);
