// What ships, rocks and wrecks leave: it floats, flies to the explorer's ship when that is near, and is gone after a
// while.
#pragma once
#include "engine/scene/node.hpp"
#include <string>

struct LootKind;
constexpr double LOOT_LIFE = 40; // seconds

struct Loot : Node {
  std::string kind = "scrap"; // credits scrap fuel keelstone ore
  int amount = 1;
  Vec2 velocity;
  double t = 0;
  void enter() override;
  void step(double dt) override;
  void draw(Draw &d) override;
  void take(); // it is the explorer's, and gone

private:
  const LootKind *_kind = nullptr;
};
inline Group<Loot> loot{"space_loot"};

void drop_loot(Node &space, Vec2 at, const std::string &kind, int amount = 1);
void gather_loot(); // all that still floats: before a scene changes by itself
