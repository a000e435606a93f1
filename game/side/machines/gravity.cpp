#include "game/side/machines/machine.hpp"

namespace {
// All that falls there falls more slowly.
struct Gravity : Machine {
  double share = 1;
  std::unordered_map<uint64_t, bool> met;

  void read(const Rec &r) { share = clamp(r.r(0), .3, 1); }
  bool works() const override { return true; }
  void step(double) override {
    if (Player *p = player(); p && p->low_gravity != share) p->set_low_gravity(share);
    for (Creature *c : enemy)
      if (c->uses_gravity && met.insert({c->id, true}).second) c->gravity *= share;
  }
};
const Rows<Mech> here{each<Gravity>("gravity", "share<=1: of the usual pull, .3 at least", 102)};
} // namespace
