// A blow, as what it strikes sees it. Shots and blades give it to every body that can be hit:
//   if (auto *h = as<Hittable>(&body)) h->take_hit({.at = pos, .weapon_id = "blaster", .ricochet = [this] { ... }});
#pragma once
#include "engine/core/core.hpp"

struct Impact {
  Vec2 at = {};
  std::string effect = {}, weapon_id = {};
  std::function<void()> ricochet = {}; // turns the shot into a harmless spark; unset for what is no shot
  bool charged = false;
  bool blade() const { return effect == "slash" || weapon_id == "sword"; }
};

struct Hittable {
  virtual ~Hittable() = default;
  virtual void take_hit(const Impact &hit) = 0;
};
