// The speed table. Every row is a ratio to a unit timed right beside it, so that it means the same on every machine:
// F is one full-screen textured quad drawn, N a million calls of the painters' noise. Both are processor time, of all
// cores together, so that it makes no odds what else the machine is doing. What is no time but memory is in megabytes,
// M. The units are rows too, with "F", "N" and "M" for keys and no limit.
//   const Rows<Measure> here{{"walkers", 60, "one step of 300 walkers over 460 solids", 1.5, 'N', [] { return
//   median([&] { ... }); }}};
#pragma once
#include "engine/core/core.hpp"

struct Measure {
  const char *key;
  double order;
  const char *what;
  double limit;            // in units
  char unit;               // 'F', 'N' or 'M'
  double (*run)();         // processor seconds that one of it takes, or its megabytes
  const char *reason = ""; // shown where it is over its limit and has to be
};
double median(const std::function<void()> &once, int runs = 5); // processor seconds of the middle run
double median_of(std::vector<double> seconds);
// The same for a drawn frame of what `build` puts into the tree; nan where there is no OpenGL.
double frame(void (*build)());
