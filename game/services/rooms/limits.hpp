// More than any room needs: beyond it lies a slip of the pen, which would take all memory.
#pragma once
#include <string>
#include <vector>

constexpr int MOST_CELLS = 20'000;
constexpr double MOST_NUMBER = 10'000;
int too_large(const std::vector<std::string> &rows); // in which line it gets so, from 1; 0 if it doesn't
