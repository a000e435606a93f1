// A blow, as what it strikes sees it. Shots and blades give it to every body that can be hit:
//   if (auto *h = as<Hittable>(&body)) h->take_hit({.at = pos, .weapon_id = "blaster", .ricochet = [this] { ... }});
#pragma once
#include "engine/core/core.hpp"

struct Shot;

struct Impact {
  Vec2 at = {};
  std::string effect = {}, weapon_id = {};
  std::function<void()> ricochet = {}; // turns the shot into a harmless spark; unset for what is no shot
  Vec2 velocity = {};                  // where it was going; without one it pushes straight up
  double damage = 1;
  bool from_player = true, charged = false, heavy = false;
  int swing = -1; // of a sword's cut, which one
  std::string element = {};
  Color color = {};
  // Of the hunter's arts: which one, of which cast, for how long it dazes; the lantern that fired.
  std::string art = {};
  int64_t cast = 0;
  double daze = 0;
  uint64_t lantern = 0;
  Ref<Shot> shot = {};
  bool blade() const { return effect == "slash" || weapon_id == "sword"; }
};

struct Hittable {
  virtual ~Hittable() = default;
  virtual void take_hit(const Impact &hit) = 0;
  virtual bool lets_through() const { return false; } // the shot flies on, whatever it is
};
