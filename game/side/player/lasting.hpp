// What stands in a room for some seconds and then fades: rifts, thorns, lanterns.
#pragma once
#include "game/fx/pen.hpp"

struct Body;
struct Creature;
struct Player;

struct Lasting : Node {
  double life = 1, _t = 0;
  bool out = false; // fading: it does nothing more
  virtual void act(double dt) = 0;
  virtual void show(Pen &p) = 0;
  virtual void over() { put_out(); } // its time is up
  void put_out(double secs = .3);
  void step(double dt) override;
  void draw(Draw &d) override;
};

// What of a boss is struck as its body is, wherever it hangs: a head, a wing, a tail.
struct Limb {
  Body *body;
  Rect box; // in the room
};
std::vector<Limb> limbs(const Creature &c);
// Bodies have a size: from a place to the nearest part of one, past its skin. A crawler is all skin.
Vec2 way_to(const Creature &c, Vec2 from);
double away(const Creature &c, Vec2 from);
std::vector<Creature *> creatures_within(Vec2 at, double reach); // that can be struck, nearest first
Vec2 beside(Vec2 him, Vec2 by);                                  // what hangs there stays on his side of a wall
std::optional<Vec2> ground_at(Vec2 at, double up, double down);  // no further off; none inside a wall
bool parted(Vec2 foot, Vec2 next);                               // by a closed door or a wall, not by a step or a slope
bool can_aim(Vec2 from, const Creature &c);                      // no wall between them
Vec2 uphill(const Player &p); // ahead: level, but along a hill that he stands before, which would swallow what flies so
bool loose(const Creature &c); // may be dragged about: not what is rooted to floor or ceiling
