// The Pit, where creatures are let in by waves.
#include "game/activities/activity.hpp"

namespace GameState {
FIELD(std::string, _pit_call, "", KEEP); // what the crowd wants of this wave

static const Rows<Source> calls{{"blood call", 17, false, [](Sum &sum) {
                                   if (sum.key == "damage_taken_mult" && _pit_call == "blood") sum.times(2);
                                 }}};
} // namespace GameState
