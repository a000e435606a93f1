// Bosses, as the room sees them that they live in.
//   const Rows<BossRow> here{{"thornmaw", [] { return std::unique_ptr<Boss>(make<Thornmaw>()); }}};
#pragma once
#include "engine/physics/physics.hpp"

struct Boss;
inline Group<Boss> bosses{"boss"};

struct Boss : Mover {
  std::string boss_name, defeat_flag, music_track;
  std::vector<std::string> lines; // that it speaks
  double max_hp = 1, hp = 1;
  Signal<Vec2> defeated; // where it fell, once its flag is set
  void enter() override { bosses.join(*this); }
  virtual void crown(const std::vector<std::string> & /*traits*/) {}
};

struct BossRow {
  const char *key;
  std::unique_ptr<Boss> (*make)();
};
