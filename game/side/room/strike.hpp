// Blows without a shot: "every creature in this box takes so much and flies back". And the questions that fights ask of
// a room: who is nearest, where is the floor.
//   strike(Shape::box(168, 74), feet, {.creature = 3, .mine = true, .fade = .4, .shove = {1, -.3}, .daze = 1});
#pragma once
#include "engine/physics/physics.hpp"

struct Creature;

struct Blow {
  int player = 0; // points for the explorer; `hazard`: dodging doesn't help
  bool hazard = false, respawn = false;
  double creature = 0;
  bool mine = false;  // the explorer's own: falls at the end of the step; otherwise it is the room that hurts
  bool bosses = true; // struck too
  double fade = 0;    // the share that is lost at the rim
  Vec2 shove = {};    // x counts away from the middle; as from a charged shot
  double daze = 0;    // never a boss
  double burn = 0;
  double rest = 0;               // seconds in which the same one is not struck again: needs a Struck
  std::optional<Vec2> from = {}; // where it comes from, if not from the middle
  const Creature *spare = nullptr;
  bool touch = false;   // meets whoever touches the shape with any part of his body, not only with his middle
  bool anew = false;    // also a creature that a hazard has only just hurt
  const char *art = ""; // of the hunter's arts: whom it strikes counts for this cast
  int64_t cast = 0;
  // The explorer's speed afterwards, hurt or not: x away from `from`, y at least so far up. 0 leaves it as it was.
  Vec2 fling = {};
};
struct Struck : std::unordered_map<uint64_t, double> {}; // who, and until when

// Answers how many creatures it met.
int strike(const Shape &shape, Vec2 at, const Blow &blow, Struck *struck = nullptr);
// The explorer's boot, on one of them: the damage falls at the end of the step; a boss is never dazed.
void batter(Creature &c, double amount, Vec2 shove, double daze);
Shape beam(Vec2 from, Vec2 to, double half);

// That can be struck: in plain sight; rather so, but else behind rock.
Creature *nearest_seen(Vec2 at, double reach), *nearest_creature(Vec2 at, double reach);

// The rock round a place; platforms one can jump through don't count.
double floor_y(Vec2 at, double reach, double miss);
struct Probe {
  double side = 2400, up = 400, down = 400, inset = 0;
};
struct Arena {
  double left = 0, right = 0, floor = 0, roof = 0;
  double middle() const { return (left + right) / 2; }
  double in(double x, double margin = 0) const { // keeps it between the walls
    return right - left < 2 * margin ? middle() : clamp(x, left + margin, right - margin);
  }
};
Arena measure(Vec2 at, const Probe &how = {});
