// Where great beasts fell, their echoes wait.
#pragma once

namespace GameState {
int deep_echo_total(); // laid to rest, of all bosses
}
