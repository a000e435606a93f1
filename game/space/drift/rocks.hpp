// Drifting rocks: stone, fuel ice, and plates torn from hulls. They break into smaller ones, and those into loot.
#pragma once
#include "engine/render/draw.hpp"
#include "game/space/body.hpp"

struct Sector;

struct Rock : SpaceBody {
  enum Kind : uint8_t { STONE, ICE, PLATE } kind = STONE;
  double radius = 40;
  bool target = false; // somebody has practised on it
  Vec2 field;          // it never strays far from here
  double field_radius = 800;
  double passes = 0; // so far beside the middle it comes back
  Vec2 way_in() const;

  void enter() override;
  void step(double dt) override;
  void draw(Draw &d) override;
  void take_damage(double amount, const std::string &source, Vec2 at) override;

private:
  double _left = 0, _spin = 0;
  Material _look;
  void crumble();
};

struct Field {
  Vec2 centre;
  double radius;
  int count;
  Rock::Kind kind = Rock::STONE;
  bool targets = false;
  double least = 18, most = 55, slowest = 10, fastest = 45; // of its rocks: radius, px/s
};
void add_field(Sector &s, const Field &f);
