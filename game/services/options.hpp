// The player's settings.
#pragma once
#include "engine/core/value.hpp"

namespace Options {
Value get_value(std::string_view key); // nothing for one that does not exist
void set_value(std::string_view key, Value v);
} // namespace Options
