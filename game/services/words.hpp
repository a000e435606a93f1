// How ids, ranks and numbers are written.
#pragma once
#include "engine/core/text.hpp"

std::string roman(int n);                    // I to XX
