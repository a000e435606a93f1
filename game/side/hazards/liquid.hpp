// What fills the pools of a room: water that one swims in, acid and lava that burn, and the ice that a cold shot makes
// of their surface.
#pragma once
#include "engine/scene/node.hpp"
#include "game/fx/pix.hpp"
#include "game/services/rooms/grid.hpp"

struct Liquid {
  const char *key;
  Ramp ramp;
  bool harms = false;
  double light = 0; // that it throws on the rock round it
};
const Liquid &liquid(std::string_view key);        // "acid" for a name that is none
const Liquid &liquid_of(const struct Level &room); // in its "~" cells

struct Surface { // open water over whole columns; `deep`, px, it is everywhere
  double y, left, right, deep;
  std::string look; // "spring"; of a machine its key, "river"
};
// All of them that are at least so many cells wide, without what is shallower.
std::vector<Surface> surfaces(const Level &room, int cells = 1, double deep = 0);

bool burns(const struct Player &p, bool lava, double &again); // now; and when it may do so again

struct Pools;
struct Floe;
inline Group<Pools> pools{"pools"};

struct Pool {                     // a cell of one
  const Liquid *liquid = nullptr; // nothing: dry
  bool lava = false;
  bool surface = false, falling = false;
  bool top = false; // a surface under open air: shots splash here, and can freeze it
};

struct Pools : Node {
  PerCell<Pool> cells;
  const Pool *at(Vec2 point) const;              // the liquid that this point is in
  Cell touched(Vec2 at, Vec2 half) const;        // by a body so large: the worst of them; outside the room when dry
  const Pool *crossed(Vec2 from, Vec2 to) const; // the pool whose surface something has just fallen through
  bool freeze(Vec2 at);                          // floes form on the top struck and beside it

  Pools() { z = 3; }
  void enter() override;
  void step(double dt) override;
  void draw(Draw &d) override;
  void paint(Draw &d, bool behind) const; // half of it: behind or before who swims

private:
  PerCell<Ref<Floe>> _floes;
  mutable Slot _looks[2][2]; // of lava and the other, below and on top
  double _burns_again = 0;
};
