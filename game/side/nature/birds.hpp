// A flock on the ground, as those see it who hunt it.
#pragma once
#include "game/side/nature/nature.hpp"

struct Flock : Living {
  virtual bool grazing() const = 0;
  virtual Vec2 middle() const = 0; // where on the ground it is
  virtual void flee(Vec2 from) = 0;
  void enter() override;
};
inline Group<Flock> flocks{"flock"};
inline void Flock::enter() { flocks.join(*this); }
