// Who visits the lodge is drawn anew on each landing.
#include "game/activities/activity.hpp"

namespace GameState {
static const Rows<Activity> here{{.key = "guests", .landed = [](const std::string &) {
                                    guest_seed = rnd.whole(0, 999'999'999); // larger numbers are cut in saves
                                  }}};
}
