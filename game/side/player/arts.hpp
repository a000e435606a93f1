// The hunter's arts on foot. Each is a row in the file of what it makes, and is told how it was cast:
//   const Rows<ArtMove> here{{"harrow", [](const Cast &c) { ... c.p, c.power, c.mastered ... }}};
#pragma once
#include "game/side/player/player.hpp"
#include "game/side/shots/shot.hpp"

struct Cast {
  Player &p;
  std::string art, weapon, weave; // weave: "crescent>wildfan", if the last art makes one with it that has a name
  const Value &gun;
  double power; // what the art's own factors multiply
  bool mastered;
  Color color; // of the gun
  int64_t number;

  Vec2 ahead(double x, double y) const { return p.pos + Vec2{x * p.facing, y}; }
  Color tint(Color own, double part) const { return mix(own, color, part); }
  // With the gun's nature and the art's marks; `more` changes it before it joins the room.
  void shot(Vec2 from, Vec2 velocity, double k, double radius, double secs, bool pierces,
    const std::function<void(Shot &)> &more = {}) const;
};

struct ArtMove {
  const char *key;
  void (*cast)(const Cast &c);
  bool (*can)(Player &p) = nullptr;
};
