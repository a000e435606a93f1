// What moves in space and can be struck: ships, rocks, bosses and their parts. All of them lie beside one another in
// the sector, so that `pos` is the place of each.
#pragma once
#include "engine/physics/physics.hpp"
#include "engine/scene/near.hpp"
#include <string>

struct SpaceBody : Mover {
  enum Layer : uint32_t { SHIP = 2, FOE = 4, ROCK = 8, FRIEND = 16 }; // no shot meets a friend
  std::string faction;                                                // whose shots do it no harm
  bool shows_hits = false;     // it draws by itself where it was struck: shots leave their sparks to it
  SpaceBody() { layer = FOE; } // an Area and a ray find it by this; `mask` is what it bumps into
  // `source` is a faction, "impact" for a collision, or "hazard" for suns, clouds and black holes.
  virtual void take_damage(double /*amount*/, const std::string & /*source*/, Vec2 /*at*/) {}
  virtual std::string known_as() const { return "hostile ship"; } // to sensors
  virtual bool yields() { return true; } // to blows, as it is now: shots that seek, and friends, pass over who doesn't
  virtual bool drawn_at(Vec2 /*at*/) const { return false; } // where its picture reaches beyond its shapes
  // Moves by its velocity up to the first touch and springs back from that with a part of its speed.
  std::optional<Touch> fly(double dt, double bounce);
};
inline Group<SpaceBody> foes{"space_enemy"}, friends{"space_friendly"}, rocks{"asteroid"};

// The player's side fights whatever the galaxy calls hostile, and everybody it doesn't know.
bool on_our_side(const std::string &faction);

// How a ship that thinks for itself flies.
struct Pilot {
  double turn = 3, thrust = 400, max_speed = 300;
  double cone = 1; // radians off its course within which it uses its engine
  double drag = 40, bounce = .5;
};
// One step toward a place: turns, thrusts, moves. Answers the angle that is still missing; `touched` tells of a
// collision.
double steer(SpaceBody &b, Vec2 aim, double throttle, const Pilot &p, double dt);
// Where to aim so that a shot of this speed meets it.
Vec2 lead(Vec2 from, const SpaceBody &target, double shot_speed);
