#include "tools/sounds/synth.hpp"

namespace {
constexpr double FAST = RATE * OVER;

// Lets pass what lies below its edge or above it.
struct Filter {
  double one = 0, two = 0, a = 0, b = 0, c = 0, damp = 1;
  void set(double hz, double ring) {
    double g = std::tan(PI * clamp(hz, 10, FAST * .45) / FAST);
    damp = 1 / ring;
    a = 1 / (1 + g * (g + damp)), b = g * a, c = g * b;
  }
  void step(double in, double &low, double &high) {
    double rest = in - two, band = a * one + b * rest;
    low = two + b * one + c * rest;
    one = 2 * band - one, two = 2 * low - two;
    high = in - damp * band - low;
  }
};

void once(const Layer &l, Samples &out, double at, double pitch, double level, Rng &dice) {
  size_t from = size_t(at * FAST), n = size_t(l.secs * FAST);
  if (out.size() < from + n) out.resize(from + n);
  Filter below, above;
  double phase = 0, second = 0, held = dice.real(-1, 1), hz = 0, bend = 0;
  for (size_t i = 0; i < n; i++) {
    double t = i / FAST, k = t / l.secs;
    if (i % 16 == 0) { // what glides does so in steps too small to hear
      double up = l.steps.empty() ? 0 : l.steps[size_t(k * double(l.steps.size()))];
      up += l.vibrato.depth * std::sin(TAU * l.vibrato.hz * t);
      hz = l.hz.at(k) * pitch * std::pow(2, up / 12);
      bend = l.fm.at(k) / TAU;
      if (l.low.from) below.set(l.low.at(k), l.ring);
      if (l.high.from) above.set(l.high.at(k), l.ring);
    }
    phase += hz / FAST;
    if (phase >= 1) held = dice.real(-1, 1), phase -= std::floor(phase);
    double p = phase;
    if (bend) {
      second += hz * l.ratio / FAST;
      p += bend * std::sin(TAU * second);
      p -= std::floor(p);
    }
    double v = 0;
    switch (l.wave) {
    case PURE: v = std::sin(TAU * p); break;
    case TRIANGLE: v = 4 * std::abs(p - .5) - 1; break;
    case SAW: v = 2 * p - 1; break;
    case PULSE: v = (p < l.width ? 1 : -1) - (2 * l.width - 1); break;
    case NOISE: v = held; break;
    }
    if (l.drive) v = std::tanh(v * (1 + l.drive));
    double low, high;
    if (l.low.from) {
      below.step(v, low, high);
      v = low;
    }
    if (l.high.from) {
      above.step(v, low, high);
      v = high;
    }
    double fading = max(t - l.attack - l.hold, 0) / max(l.secs - l.attack - l.hold, 1e-9);
    double end = std::exp(-l.fall), fade = l.fall ? (std::exp(-l.fall * fading) - end) / (1 - end) : 1 - fading;
    double swing = 1 - l.tremolo.depth * (.5 - .5 * std::cos(TAU * l.tremolo.hz * t));
    out[from + i] += float(v * min(t / l.attack, 1) * fade * swing * level);
  }
}
} // namespace

double amp(double db) { return std::pow(10, db / 20); }

double Glide::at(double k) const {
  if (from == to) return from;
  if (early) k = (1 - std::exp(-early * k)) / (1 - std::exp(-early));
  return from > 0 && to > 0 ? from * std::pow(to / from, k) : mix(from, to, k);
}

void play(const Layer &l, Samples &out, double at, double pitch, double level) {
  Rng dice(hash(int64_t(at * 1000), int64_t(l.at * 1000), int64_t(l.hz.from)));
  for (int i = 0; i < l.again.times; i++) {
    double loose = i ? l.again.loose : 0, late = dice.real(-loose, loose), off = 1 + dice.real(-loose, loose);
    once(l, out, at + l.at + (i + late) * l.again.gap, pitch * off, level * amp(l.db + i * l.again.db), dice);
  }
}
