// What creatures suffer: ice, fire, a daze, a mark. Each is a file in `statuses/` that ends with its row:
//   const Rows<Status> here{{.key = "tar", .order = 6, .hurry = -.5, .draw = drips}};
// Whoever brings it about says for how long, and anybody may ask: c.suffer("tar", 4);  if (c.suffers("tar")) ...
// What else it remembers is its bearer's: c.own<Tar>().drops++.
#pragma once
#include "engine/core/rows.hpp"
#include "game/fx/particles.hpp"
#include "game/side/enemies/creature.hpp"

struct Status {
  const char *key;
  double order = 0;    // they are drawn in it; the first that holds a creature does, the first that colours it does
  bool always = false; // its time runs on while the creature sleeps, is held or can't be reached
  double hurry = 0;    // how much more often it acts; below 0: how much less
  void (*hold)(Creature &c) = nullptr;          // all that it does in a step
  void (*step)(Creature &c) = nullptr;          // besides what it does anyway
  double (*opens)(const Impact &hit) = nullptr; // how much more a blow does

  Color (*wash)(const Creature &c) = nullptr; // over its own colours; who has one is drawn only where it shows
  const Emit *fx = nullptr;                   // from its body, `rect` as a part of its size
  double height = 0;                          // over its head, where its bar makes room
  void (*draw)(Creature &c, Pen &p, const Rect &box) = nullptr; // over it
};
