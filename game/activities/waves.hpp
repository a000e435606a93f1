// Creatures called up one after another, for rings and arenas. They and what they split into are a group of their own:
// nobody bears them a grudge.
#pragma once
#include "engine/core/core.hpp"

struct Creature;

inline Group<Creature> called_up{"called_up"};

struct Waves {
  struct Beast {
    std::string kind;
    bool champion = false;
  };
  std::vector<Beast> queue; // the next one first
  int size = 0, out = 0;    // of this wave; alive in the room
  double wait = 0;          // until the next one may come

  void begin(std::vector<Beast> beasts);
  // One step: `call` makes whose turn it is, `gap` seconds apart and never more than `most` at once. True when
  // somebody has fallen.
  bool step(double dt, double gap, int most, const std::function<Creature *(const Beast &)> &call);
  int left() const { return out + int(queue.size()); }
  bool over() const;
  void disband(); // they stay, as ordinary creatures

private:
  std::vector<std::string> _kinds;
  struct Place {
    Vec2 at;
    double age = 0;
  };
  std::vector<Place> _were; // the fighters, a moment ago
  double _empty = 0;        // since when nobody is left: halves come a moment after their whole
};
