// The crew. As many as there are berths count, in the order in which they came aboard.
#pragma once
#include "game/services/record.hpp"

namespace GameState {
FIELD(Value, crew_hired, Value::dict(), CARRY);  // id to true
FIELD(Value, crew_aboard, Value::list(), PLAIN); // ids, by berth
FIELD(Value, crew_loyal, Value::dict(), CARRY);  // id to true
FIELD(double, _crew_call_cd, 0.0, KEEP | UNSAVED); // seconds until they can be called again

const Value &crew_def(const std::string &id);
int crew_berths();
std::string crew_for(const std::string &speaker); // whose name it holds, or ""
std::string hire_blocked(const std::string &id), hire_crew(const std::string &id);
std::string toggle_crew(const std::string &id); // aboard, ashore
std::string crew_good(const std::string &id);
bool crew_cond(const std::string &word);
std::string crew_say(const std::string &id);

// On foot they can be called for help, now and then.
constexpr double CREW_CALL_TIME = 75;
bool crew_call_ready();
double crew_call_frac(); // 1 when it is charged
void crew_called(), tick_crew_call(double delta);
} // namespace GameState
