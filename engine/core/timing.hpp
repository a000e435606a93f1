// Small clocks that a thing keeps for itself, counted in its own steps.
#pragma once
#include "engine/core/values.hpp"

// Counts down; at 0 it is armed again with `next` and answers true.
inline bool due(double &t, double dt, double next) {
  if ((t -= dt) > 0) return false;
  t = next;
  return true;
}

// "Five shots, one every 0.2 s": Repeat r{5}; if (r.due(dt, .2)) fire();
struct Repeat {
  int left = 0;
  double t = 0;
  bool due(double dt, double gap) { return left > 0 && ::due(t, dt, gap) ? left--, true : false; }
};

// A hazard that goes through its phases for ever: constexpr double JET[] = {2, .7, 1.5}; Cycle c{JET};
// step() is true when a phase begins; `at` tells which, `left` how long it still lasts.
struct Cycle {
  const double *secs;
  int count, at = 0;
  double left;
  template <int N> Cycle(const double (&phases)[N]) : secs(phases), count(N), left(phases[0]) {}
  void skip(double t) {
    while (t > 0) {
      double d = min(t, left);
      step(d);
      t -= d;
    }
  }
  bool step(double dt) {
    if ((left -= dt) > 1e-9) return false;
    at = (at + 1) % count;
    left += secs[at];
    return true;
  }
  bool start() { return at || left <= 0 ? false : (left = 0, true); } // of one that rests in an endless first phase
  double part() const { return std::isinf(left) ? 0 : 1 - left / secs[at]; } // how much of the phase is over, 0 to 1
  double between(std::initializer_list<double> all) const { // a number for the beginning of each phase, eased
    return mix(all.begin()[at], all.begin()[(at + 1) % count], smoothstep(0, 1, part()));
  }
};

// A state's name, hashed by the compiler: switch (_state) { case "rear"_s: ... }. Two equal cases do not compile.
struct State {
  uint32_t id = 0;
  const char *name = "";
  constexpr State() = default;
  constexpr State(const char *name) : id(hash(name)), name(name) {}
  constexpr operator uint32_t() const { return id; }
};
constexpr uint32_t operator""_s(const char *name, size_t n) { return hash({name, n}); }

// Pictures from a start time, in place of animations that must be stopped and started.
inline bool blink(double t, double period, double shut) { return mod(t, period) >= shut; }
inline double stepped(double k, int n) { return std::floor(clamp(k, 0, 1) * n) / n; }
inline double envelope(double t, double delay, double in, double stay, double out) {
  t -= delay;
  if (t <= 0) return 0;
  if (t < in) return t / in;
  t -= in + stay;
  return t < 0 ? 1 : out > 0 ? clamp(1 - t / out, 0, 1) : 0;
}
// n motes that drift for ever, spread evenly: f(i, k), k running from 0 to 1 for each.
template <class F> void drift(int n, double rate, double t, F f) {
  for (int i = 0; i < n; i++) f(i, mod(t * rate + double(i) / n, 1.0));
}
