#include "engine/app.hpp"
Game game{.name = "Skarnveldur"};
