// After some bosses the place is about to blow: so many seconds to reach another room. The clock goes along from room
// to room, with alarms and tremors that come faster as it runs out.
#pragma once
#include <string>

struct EscapeWords { // what else is said, where no blast doors are
  std::string cry = {}, clear = "Behind you the blast doors slam and the whole place shudders.",
              late =
                "The blast tears through the decks around you. A failsafe bulkhead slams shut behind you and holds.";
};
constexpr double ESCAPE_FOOT = 128; // how far down the screen its plate reaches
void start_escape(double secs, const std::string &goal_room, const EscapeWords &words = {});
bool escape_running(); // until its clock has faded
void end_escape();     // without a word: another game begins
