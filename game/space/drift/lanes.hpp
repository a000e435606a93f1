// Trade lanes: straight ways that join a system's ports, its other stops and the jump beacon, as short as can be. Ships
// keep to the right of them, between two rows of buoys, and wait in line before the stations.
#pragma once
#include "engine/render/draw.hpp"
#include "game/space/body.hpp"

struct Location;
struct Sector;
struct Friend;

struct Lanes : Node {
  struct Stop {
    const Location *place; // none: the jump beacon
    Vec2 at;
    double radius;
    std::vector<size_t> next;               // where lanes lead from here
    Vec2 queue;                             // of a station: which way its line stretches
    std::vector<Ref<SpaceBody>> waits = {}; // in it, the first at the head
    double docks = 0;                       // seconds until it looks whether somebody can dock
    bool beacon() const { return !place; }
    bool station() const;
    Vec2 slot(size_t i) const;
  };
  std::vector<Stop> stops; // the beacon comes last; none at all where a system has no port
  std::vector<std::pair<size_t, size_t>> ways;
  double t = 0;

  // `side`: pixels to the right of whoever flies from a to b.
  Vec2 on_way(size_t a, size_t b, double k, double side) const;
  Vec2 arrival(size_t at, Vec2 from, double side) const;      // where a run from there ends
  bool join_queue(size_t at, SpaceBody &ship);                // refused when it is full
  int place_in_queue(size_t at, const SpaceBody &ship) const; // -1: not in it

  void step(double dt) override;
  void draw(Draw &d) override;

private:
  void draw_way(Draw &d, Rect seen, Vec2 a, Vec2 b), draw_beacon(Draw &d, Vec2 at);
};
double to_lane(Vec2 at); // how far the nearest lane is; with none, farther than anything
Texture lane_buoy(Color light, bool lit);
void drop_in(Node &space, Vec2 at, Vec2 way, Color c); // somebody jumps in there
