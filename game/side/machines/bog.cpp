/*
 * Water whose surface sways slowly by one pixel around a fixed row, and which brakes whoever wades
 * in it.
 */
#include "game/services/record.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/player.hpp"

namespace {
// Thick water that holds back who wades in it.
struct Bog : Waters {
  double still = 0;
  void read(const Rec &r) {
    still = line(r.i(0)), kind = "minewater", thick = .68, rough = .25, foams = .5;
    ramp = {"#080c08", "#1e2a1a", "#4a5a3a", "#a8b880"};
  }
  void flow(double) override { y = still + std::sin(.42 * now.game); }
  void pull(Player &p, double dt) override {
    // Only sideways speed is braked, towards zero and never past it; the fins cut the braking to
    // under a third.
    p.velocity.x = toward(p.velocity.x, 0, (GameState::gear.has("undertow_fins") ? 120 : 380) * dt);
  }
  void foam(Vec2 at) override { PFX::sparks(*parent(), at, ramp[3], {0, -1}, 1, 30, 20); }
};
const Rows<RoomSetting> here{each<Bog>("bog", "y: thick water up to this row")};
} // namespace
