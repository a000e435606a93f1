/*
 * Moves a room's water between two lines and drags swimmers along while it does. The base calls
 * flow(), which steps the cycle and derives y and lean from its phase; pull() and foam() then act
 * on that lean.
 */
#include "game/services/record.hpp"
#include "game/services/toast_now.hpp"
#include "game/side/machines/waters.hpp"
#include "game/side/player/player.hpp"

namespace {
constexpr double SHARES[] = {.36, .06, .16, .24, .18}, CURRENT = 150, EBB = .8;
constexpr double DRAWS_BACK = .8 * TILE, BEGINS = .08; // of its round, which begins at low water
const State NAMES[] = {"low", "tell", "rise", "high", "fall"};

// The sea comes and goes. Before it comes it draws back; while it moves it carries swimmers along.
struct Tide : Waters {
  double low = 0, high = 0, secs[5];
  int way = -1; // of the flood
  Cycle round{SHARES};

  static Site site(const Rec &r) { return {.carries = {{0, r.i(1), 1000, r.i(0) - r.i(1) + 2}}}; }
  void read(const Rec &r) {
    low = line(r.i(0)), high = line(r.i(1)), way = r.r(3) > 0 ? 1 : -1, foams = .08;
    // The shares add up to 1: a round of 100 s has 36 low, 6 of warning, 16 rising, 24 high and 18
    // falling.
    for (int i = 0; i < 5; i++) secs[i] = SHARES[i] * max(r.r(2), 8);
    round = Cycle(secs);
    round.skip(BEGINS * max(r.r(2), 8));
  }
  bool works() const override { return lean != 0; }
  State phase() const override { return NAMES[round.at]; }
  void flow(double dt) override {
    // A dt of 0, as from Waters::enter(), places the line without moving the cycle on.
    if (dt && round.step(dt)) turns();
    // y grows downward, so low + DRAWS_BACK lies below low water.
    y = round.between({low, low, low + DRAWS_BACK, high, high});
    lean = phase() == "rise"_s ? way : phase() == "fall"_s ? -way : 0;
  }
  void turns() {
    switch (phase()) {
    case "tell"_s:
      Audio::play("thunder", -12, .6);
      return hint_now("tide_seen", "The sea's drawing back... the tide's coming in!");
    case "rise"_s: return play({.snd = {{"splash", -4, .5}}, .kick = .15}, {});
    case "fall"_s: return Audio::play("splash", -10, .7);
    }
  }
  void pull(Player &p, double) override {
    // The ebb pulls with .8 of CURRENT, 120 instead of 150.
    if (!GameState::gear.has("undertow_fins") && !slack(p.pos, lean))
      p.magnet_pull += lean * CURRENT * carries(p.pos, lean) * (phase() == "fall"_s ? EBB : 1);
  }
  void foam(Vec2 at) override {
    if (lean) PFX::sparks(*parent(), at, ramp[3], {lean, -1}, 2, 90, 30);
  }
};
const Rows<RoomSetting> here{
  each<Tide>("tide", "y y seconds>=8<=600 flow>=-4<=4?: the sea comes up from the first row to the second")};
} // namespace
