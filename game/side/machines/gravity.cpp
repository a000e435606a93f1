/*
 * Weakens gravity for the player and for each creature that uses it, the player by a setting
 * renewed whenever it differs, creatures by one lasting change to their own value, and lets dust
 * hang in view of the camera.
 */
#include "game/side/enemies/creature.hpp"
#include "game/side/machines/machine.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/room/look.hpp"

namespace {
// All that falls there falls more slowly.
struct Gravity : Machine {
  double share = 1, dust = 0;
  std::unordered_map<uint64_t, bool> met;

  void read(const Rec &r) { share = clamp(r.r(0), .3, 1); }
  bool works() const override { return true; }
  void step(double) override {
    if (Player *p = player(); p && p->low_gravity != share) p->set_low_gravity(share);
    // Steps come again and again, so met keeps the ids already dealt with: without it a share of
    // .5 would become .25 on the second step.
    for (Creature *c : enemy)
      if (c->uses_gravity && met.insert({c->id, true}).second) c->gravity *= share;
  }
  void frame(double dt) override { // dust doesn't settle there
    if (!due(dust, dt, .2) || !camera()) return;
    Rect seen = camera()->seen();
    Vec2 at = seen.at() + Vec2{fx_rnd.real(0, seen.w), fx_rnd.real(0, seen.h)};
    if (level()->solid_at(at)) return;
    PFX::burst(*parent(), at,
      {.tex = "px2",
        .amount = 2,
        .lifetime = 5,
        .rect = {30, 10},
        .spread = 30,
        .speed = {4, 14},
        .spin = {-40, 40},
        .colors = PFX::fade_in_out(lighten(level()->look.ground, .5), .7),
        .z = 2});
  }
};
const Rows<RoomSetting> here{each<Gravity>("gravity", "share<=1: of the usual pull, .3 at least")};
} // namespace
