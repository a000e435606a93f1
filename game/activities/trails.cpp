// The ways he has walked, over which trails and races lead.
#include "game/activities/activity.hpp"

namespace GameState {
FIELD(Value, links_walked, Value::dict(), PLAIN); // "from>to" to true

static const Rows<Activity> here{{.key = "trails", .moved = [](const std::string &from, const std::string &to) {
                                    if (!from.empty() && !to.empty() && from != to)
                                      links_walked.set(from + ">" + to, true);
                                  }}};
} // namespace GameState
