// Settings that rooms name already, but nobody reads yet. Whoever builds one takes its row along to his own file.
#include "game/side/room/keys.hpp"

static const Rows<Mech> here{{"night_watch", "x y: the bell of the night watch", AHEAD}};
