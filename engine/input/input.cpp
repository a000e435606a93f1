#include "engine/input/input.hpp"
namespace input {
void begin_step() {}
void end_step() {}
void begin_frame() {}
void end_frame() {}
} // namespace input
