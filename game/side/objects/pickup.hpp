// What lies about to be taken: "health" "credits:50" "relic" "ability:dash" "weapon:ice" "mod:pit_belt" ...
//   drop(room, at, "credits:50");   drop(room, at, "relic", {.save_key = key});
#pragma once
#include "engine/physics/physics.hpp"
#include "engine/render/image.hpp"

struct Found {
  std::string save_key = {};              // by which the room remembers that it was taken; none: a passing thing
  std::string message = {}, journal = {}; // of a data core: "room|index"
  std::string loot_from = {};             // the kind of creature that dropped it
};

struct Pickup : Area, Found {
  std::string kind = "relic", story_scene;
  double _t = 0;
  bool _comes = false; // to who can't reach it
  Pickup();
  void enter() override;
  void frame(double dt) override;
  void step(double dt) override;
  void draw(Draw &d) override;
  void met(Body &b) override;
  std::string type() const { return kind.substr(0, kind.find(':')); }
  std::string argument() const;
  Color color() const;
  bool major() const; // worth a detour
  bool placed() const { return !save_key.empty(); }

private:
  Ref<Body> _deck; // what it lies on, and where that was
  Vec2 _deck_at;
  double _hop = 0; // of an orb, over its place
  void _unbury(), _glitter(), _drift(Vec2 to), _lie_over(double reach), _settle(double way);
  bool _pulled(double dt);
  void collect(struct Player &p);
};
inline Group<Pickup> pickups{"pickup"};

Pickup &drop(Node &room, Vec2 at, const std::string &kind, const Found &found = {});
std::string pickup_at(char letter); // what this character of a room places: "ability:dash"; "" if nothing of the kind
int64_t cache_value(const struct Level &room);  // of money hidden there
Texture pickup_art(const Pickup &p, int frame); // of the eight a second in which it moves
