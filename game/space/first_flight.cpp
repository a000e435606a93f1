// Whoever flies for the first time is told what he needs, once he needs it, by the buttons of what he holds.
#include "game/services/leads.hpp"
#include "game/services/news.hpp"
#include "game/services/toast_now.hpp"
#include "game/space/sector.hpp"
#include "game/space/ships/player.hpp"

namespace {
constexpr double FIRST = 1.5, SETTLED = 8; // seconds: how one flies; and then where to
constexpr double LOOK = .5;                // seconds between two looks around
constexpr double OUT_OF_SIGHT = 900, LONG_WAY = 2600;
constexpr double HURT = .5;  // of the hull
constexpr double STILL = 10; // pixels a second: he hasn't found out how one thrusts
constexpr const char *STEERING = "{W thrusts, S brakes, A and D turn, Space fires|The left stick thrusts, brakes and "
                                 "turns, RT fires}.";
constexpr const char *HAILS = "{interact} hails a port: it mends ships, trades, and posts work that pays. You can land "
                              "there, too.";

struct FirstFlight : Node {
  double t = 0, wait = LOOK;
  bool first = !GameState::flags.has("space_tutorial");
  void enter() override {
    if (!first) return;
    MessageLog::pass(); // or news from the ground would push it out
    after(*this, FIRST, [] { toast_now(STEERING); });
  }
  void leave() override { // on foot other keys do other things
    for (const char *told : {STEERING, HAILS}) MessageLog::forget(told);
  }
  void step(double dt) override {
    if (!sector()->listens()) return;
    const PlayerShip &p = *player_ship();
    if (p.hull() < HURT * p.stats.hull && GameState::items("repair_kit", 0) > 0) // a duel is where he needs it most
      hint_now(
        "repair_told", "Your hull won't mend by itself. {repair} uses a repair kit, even in the middle of a fight.");
    if (sector()->duels()) return;
    t += dt;
    if (!due(wait, dt, LOOK) || t < SETTLED) return;
    if (std::exchange(first, false) && p.velocity.length() < STILL) {
      t = 0; // where to, he needs only then
      return toast_now(STEERING);
    }
    const Location *to = sector()->place(GameState::current_lead()("where", ""));
    double far = to ? distance(to->pos, p.pos) : 0;
    if (far > OUT_OF_SIGHT)
      hint("map_told", "{system_map} opens the map: the place where your lead takes you is marked there.");
    if (far > LONG_WAY && !p.split && sector()->split_blocked().empty())
      hint("split_told", "That's a long way. {split_drive} starts the split drive, and stops it.");
    if (GameState::jump_rating() > 0)
      hint("jump_told",
        "Your drive reaches other stars: fly out to the edge of the system, any edge. There {Tab|L3, then "
        "Y,} opens the galaxy map, and you jump.");
    for (const Location *l : sector()->places)
      if (l->info("port", false) && distance(l->pos, p.pos) < l->hail_range()) hint("hail_told", HAILS);
  }
};

const Rows<SpaceBuild> here{{"first_flight", SpaceStage::ARRIVAL, [](Sector &s) { s.add<FirstFlight>(); }}};
} // namespace
