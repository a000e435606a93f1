// The fire of a ship's engines: flames, smoke and a wake that stays in space; the puffs it steers with; and what a blow
// strikes from it. Each small ship carries one, and tells it in every step what its engines do.
#pragma once
#include "game/space/body.hpp"
#include "game/space/ships/hulls.hpp"

struct Trails : Node {
  HullLook look;
  std::vector<Color> heat; // of the flames, five of them, hottest first
  struct Engines {
    double thrust = 0; // -1 to 1
    bool boosts = false;
    double strafe = 0, turn = 0; // to starboard; without a turn it watches the ship's own
    double hurt = 0;             // 0 to 1: from .6 on it smokes
  };
  void run(const Engines &now);
  void shield_hit(Vec2 at, double radius, Color c), hull_hit(Vec2 at);
  void enter() override;

private:
  struct Puff;
  static const Puff PUFFS[];
  std::vector<struct Emitter *> _puffs; // those that it needed so far
  std::vector<Vec2> _nozzles, _wake;
  Vec2 _root; // between the nozzles
  Node *_glow = nullptr;
  double _turn = 0, _wake_width = 0;
  bool _burns = false;
  void puff(int which, bool on), lay_wake(bool on, size_t most);
};
Trails &add_trails(SpaceBody &to, const HullLook &look, std::vector<Color> heat = {});

// A band along these points, the oldest first. `at` answers how wide it is at a part of its length, and its colour.
struct Band {
  double width;
  Color color;
};
void ribbon(Draw &d, const std::vector<Vec2> &points, const std::function<Band(double k)> &at);

void burning_wake(Node &space, Vec2 at, const std::string &faction = "player"); // for a while it hurts who stays in it
