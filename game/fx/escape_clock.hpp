// After some bosses the place is about to blow: so many seconds to reach another room. The clock goes along from room
// to room, with alarms and tremors that come faster as it runs out.
#pragma once
#include <string>

void start_escape(double secs, const std::string &goal_room, const std::string &line = "");
bool escape_running(); // until its clock has faded
void end_escape();     // without a word: another game begins
