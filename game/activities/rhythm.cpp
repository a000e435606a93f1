// Kills in a steady rhythm sharpen the eye, for who wears the right relic.
#include "game/activities/activity.hpp"
#include "game/services/surge.hpp"

namespace GameState {
FIELD(double, rhythm_at, -100, KEEP | UNSAVED); // the last kill that counted, by the real clock

namespace {
constexpr double GAP = 1.5, KEEN = .6; // seconds

const Rows<PlayerExtra> here{{.key = "rhythm", .felled = [](Player &, Creature &) {
                                if (mod_value("rhythm") <= 0) return;
                                double since = now.live - std::exchange(rhythm_at, now.live);
                                if (since <= GAP) _keen = max(_keen, KEEN);
                              }}};
} // namespace
const Rows<EffectKey> effects{{"rhythm", "attack"}};
} // namespace GameState
