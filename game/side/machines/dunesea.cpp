#include "game/services/game_state.hpp"
#include "game/services/news.hpp"
#include "game/side/machines/waters.hpp"

namespace {
constexpr double SINKS = 200, DRIFTS = 105;

// Sand that swallows who steps on it, and may drift.
struct DuneSea : Waters {
  double still = 0;
  void read(const Rec &r) {
    still = line(r.i(0)), lean = r.r(1) ? sign(r.r(1)) : 0, kind = "minewater", look = "sand";
    thick = .96, rough = .35, foams = .25, ramp = {"#4a3018", "#a07848", "#d8b880", "#f8ecc8"};
  }
  void flow(double) override { y = still + std::sin(.42 * now.game); }
  void pull(Player &p, double dt) override {
    bool fins = GameState::gear.has("undertow_fins");
    p.velocity.y = min(p.velocity.y + (fins ? 260 : 420) * dt, SINKS);
    p.magnet_pull += lean * DRIFTS * (fins ? .5 : 1);
    hint("dunesea_seen", "Sinksand!");
  }
  void foam(Vec2 at) override { PFX::dust(*parent(), at, ramp[3], 2, 30); }
};
const Rows<Mech> here{each<DuneSea>("dunesea", "y drift?: sand up to this row, which swallows who steps on it", 108)};
} // namespace
