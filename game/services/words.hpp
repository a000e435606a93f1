// How ids, ranks and numbers are written.
#pragma once
#include "engine/core/text.hpp"

std::string title_case(std::string_view id); // "old_light" is "Old Light"
std::string roman(int n);                    // I to XX
