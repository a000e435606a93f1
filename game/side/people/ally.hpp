// Other hunters who fight beside the explorer for as long as there is somebody to fight.
#pragma once
#include "engine/core/core.hpp"

struct Creature;
struct Node;
struct Npc;

struct AllyPlan {
  const char *who;                    // oskar sefa hakon pip
  bool (*foe)(const Creature &c);     // against these
  std::string meets = {}, parts = {}; // what is said
};
Node &add_ally(Node &room, Vec2 at, const AllyPlan &plan);

// Old Garrow only shoots. `strike` hits somebody in reach of where he stands and answers where, or nothing.
Node &give_rifle(Npc &he, double every, std::function<std::optional<Vec2>(Vec2 from)> strike);
