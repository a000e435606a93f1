/*
 * Fills the room up to one row with a current that pushes a swimmer sideways, and in its lava form
 * burns him as well. read() sets the strength and the look, flow() moves the surface, and pull()
 * and foam() act on what is in it or on it. The sign of lean is the direction throughout, and kind
 * alone tells lava from water once read() is done.
 */
#include "game/services/game_state.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/hazards/liquid.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/player.hpp"
#include "game/side/room/level.hpp"
#include "game/side/terrain/moves.hpp"

namespace {
constexpr double CURRENT = 150;

// Rafts of crust with a hot rim, sparser further down, and brighter streaks between them.
Canvas paint_crust(const int *) {
  constexpr int W = int(Waters::GRAIN.x), H = int(Waters::GRAIN.y);
  constexpr Color CRUST = "#3a1408", RIM = "#fff0a0", SEAM = "#ffb040";
  Canvas c(W, H);
  for (int y = 0; y < H; y++)
    for (int x = 0; x < W; x++) {
      auto noise = [&](double wide, double high, int seed) { return soft_noise(x, y, {wide, high}, W, H, seed); };
      // The last term lowers raft by up to .12 with depth, which makes the crust sparser: at the
      // top the noise must exceed .6 to give a raft, from y = 110 on it must exceed .72.
      double left = 1 - double(y) / H, raft = .65 * noise(64, 12, 7) + .35 * noise(16, 6, 8) - .12 * min(y / 110., 1),
             streak = .8 * noise(32, 3, 9) + .2 * noise(8, 3, 10), crack = noise(8, 4, 11);
      if (raft > .6)
        c.set_px(x, y,
          raft > .64 && crack > .46 && crack < .53 ? fade(SEAM, .75 * left)
                                                   : fade(CRUST, (raft > .64 ? .8 : .5) * left));
      else if (raft > .575)
        c.set_px(x, y, fade(RIM, .55 * left));
      else if (streak > .7)
        c.set_px(x, y, fade(RIM, (.14 + 1.2 * (streak - .7)) * left));
      else if (streak < .26)
        c.set_px(x, y, fade(CRUST, .18 * left));
    }
  return c;
}

// A current that carries him along. One of lava burns him, too.
struct River : Waters {
  double still = 0, burns_again = 0;

  // Whoever swims comes up wherever there is water.
  static Site site(const Rec &r) { return r.w(2) == "lava" ? Site{} : Site{.carries = {{0, r.i(0), 1000, 1000}}}; }
  void read(const Rec &r) {
    // A flow of 0 leaves the surface half rough, and from 1 up, either way, it is fully rough.
    still = line(r.i(0)), lean = r.r(1, 1), foams = .07, rough = .5 + .5 * min(abs(lean), 1);
    ramp = {"#0a2a34", "#2a7080", "#6ac0c8", "#f0fcff"};
    if (r.w(2) == "lava")
      kind = "lava", thick = .96, ramp = {"#6a1808", "#d8501a", "#ffb040", "#fff0a0"}, grain = paint_crust;
  }
  bool molten() const { return kind == "lava"; }
  void flow(double) override { y = still + 1.5 * std::sin(.8 * now.game); }
  void pull(Player &p, double) override {
    // Adds to the pull instead of setting it, so other pulls in the same step still count. A flow
    // of 2 gives 300 times what carries() returns, and 90 times that with the fins.
    if (!slack(p.pos, lean))
      p.magnet_pull += lean * CURRENT * carries(p.pos, lean) * (GameState::gear.has("undertow_fins") ? .3 : 1);
    // Water ends here: it gives a hint if it flows at all and does no harm. What follows is for
    // lava only.
    if (!molten()) return lean ? hint_now("river_seen", "The river's carrying you!") : void();
    hint_now("lava_river_seen", "A river of lava!");
    if (burns(p, true, burns_again)) p.hurt(1, p.pos + Vec2{0, 20}, false, true);
  }
  void foam(Vec2 at) override {
    if (molten())
      PFX::sparks(*parent(), at, ramp[3], unit({.3 * sign(lean), -1}), 1, 90, 30);
    else
      PFX::sparks(*parent(), at, ramp[3], unit({1. * sign(lean), -.6}), 2, 80 * abs(lean), 24);
  }
};
// However many records it has, a room has one river.
const Rows<RoomSetting> here{
  {"river", "y flow>=-4<=4? water/lava?: a current up to this row; below 0 it runs to the left",
    [](Level &l, const Recs &all) {
      l.add<River>([&](River &r) {
        // Boulder::wet() compares this key to let stones roll through a river, so the two must
        // stay the same.
        r.key = "river";
        r.read(all[0]);
      });
    },
    River::site}};
} // namespace
