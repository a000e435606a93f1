/*
 * Turns layers into finished sound in two stages, at two rates. play works at FAST, 128000 samples
 * a second, and adds each repeat of a layer into the caller's buffer, so that layers pile up
 * there. hear then brings the buffer down to RATE and mixes in the echo, with an `ear` that makes
 * the two sides differ. level, end and close count in RATE, so they belong after hear. level and
 * end take all channels at once, which keeps them in balance and equally long.
 */
#include "tools/sounds/synth.hpp"

namespace synth {
namespace {
constexpr double FAST = RATE * OVER;

// Lets pass what lies below its edge or above it.
struct Filter {
  // `one` and `two` carry the state from sample to sample. set changes only the factors, so the
  // edge can glide while a wave runs through.
  double one = 0, two = 0, a = 0, b = 0, c = 0, damp = 1;
  void set(double hz, double ring) {
    // The tangent runs off to infinity at half of FAST, so the edge stops at .45 of it, 57600 Hz.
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
  double tail = max(l.secs - l.attack - l.hold, 1e-9), end = std::exp(-l.fall);
  double curve = 1, less = std::exp(-l.fall / tail / FAST);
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
    // Taking off the mean keeps the wave centred: at width .25 it swings between 1.5 and -.5,
    // which evens out to 0.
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
    double fading = max(t - l.attack - l.hold, 0) / tail;
    // Between exact values, one in 16 samples, `curve` is just multiplied by `less`, which is
    // cheaper and leaves rounding errors no time to grow. A curve of 1 means that the fade begins
    // here.
    if (fading > 0) curve = curve == 1 || i % 16 == 0 ? std::exp(-l.fall * fading) : curve * less;
    // exp(-4) is still .018, so `end` is taken off and the rest stretched to reach 0 at the
    // layer's close. With a fall of 0 that would divide 0 by 0, hence the straight line.
    double fade = l.fall ? (curve - end) / (1 - end) : 1 - fading;
    if (l.tremolo.depth) fade *= 1 - l.tremolo.depth * (.5 - .5 * std::cos(TAU * l.tremolo.hz * t));
    out[from + i] += float(v * min(t / l.attack, 1) * fade * level);
  }
}

Samples thin(const Samples &over) {
  constexpr int HALF = 12 * OVER; // a windowed sinc: nothing above what RATE can hold comes through
  static const std::vector<double> weights = [] {
    std::vector<double> w(2 * HALF + 1);
    double sum = 0;
    for (int i = -HALF; i <= HALF; i++) {
      double x = PI * i / OVER * .92, sinc = i ? std::sin(x) / x : 1;
      sum += w[size_t(i + HALF)] = sinc * (.5 + .5 * std::cos(PI * i / (HALF + 1)));
    }
    // The weights add up to 1, so a steady level comes through unchanged.
    for (double &v : w) v /= sum;
    return w;
  }();
  Samples out(over.size() / OVER);
  for (size_t i = 0; i < out.size(); i++) {
    double sum = 0;
    // Before the start, `at` wraps round to a huge number, so the one comparison with the size
    // guards both ends.
    for (int j = -HALF; j <= HALF; j++)
      if (size_t at = i * OVER + size_t(j); at < over.size()) sum += over[at] * weights[size_t(j + HALF)];
    out[i] = float(sum);
  }
  return out;
}

// Echoes that fall on each other ever closer, and grow dull on the way. Low notes have none, or all turns to mud.
Samples room(Samples dry, double secs, int side) {
  double low = 0;
  for (float &v : dry) {
    low += (v - low) * TAU * 220 / RATE;
    v -= float(low);
  }
  Samples out(dry.size() + size_t(secs * RATE));
  for (int length : {811, 863, 929, 1021, 1087, 1151, 1213, 1289}) {
    std::vector<double> ring(size_t(length + side * 17));
    // `back` is what one trip round the ring leaves, chosen so that .001 is left after `secs`. For
    // 811 samples and 2 seconds that is about .92 a trip.
    double back = std::pow(.001, double(ring.size()) / RATE / secs), dull = 0;
    for (size_t i = 0; i < out.size(); i++) {
      double &v = ring[i % ring.size()];
      out[i] += float(v / 8);
      dull = mix(v, dull, .35);
      v = (i < dry.size() ? dry[i] : 0) + dull * back;
    }
  }
  // These rings blur the echoes in time but let all pitches through equally loud: .75 is 1 - .5 *
  // .5, and the two must change together.
  for (int length : {401, 317, 163}) {
    std::vector<double> ring(size_t(length + side * 11));
    for (size_t i = 0; i < out.size(); i++) {
      double &v = ring[i % ring.size()], in = out[i], was = v;
      out[i] = float(was * .75 - in * .5);
      v = in + was * .5;
    }
  }
  return out;
}

double loudest(const Samples &s, double secs) { // for so long
  const size_t part = size_t(secs * RATE);
  double most = 1e-9, sum = 0, deep = 0;
  std::vector<double> heard(s.size() + part); // low notes seem softer than they are
  for (size_t i = 0; i < s.size(); i++) {
    deep += (s[i] - deep) * TAU * 200 / RATE;
    heard[i] = pow(s[i] - .7 * deep, 2);
  }
  // A sliding sum: each step adds the newest value and drops the one that leaves the window. A
  // sound shorter than the window is still divided by all of it, and so counts as softer.
  for (size_t i = 0; i < heard.size(); i++) {
    sum += heard[i] - (i >= part ? heard[i - part] : 0);
    most = max(most, sum / double(part));
  }
  return 10 * std::log10(most);
}
} // namespace

double amp(double db) { return std::pow(10, db / 20); }

double Glide::at(double k) const {
  if (from == to) return from;
  // An `early` of 0 would divide 0 by 0 here. With 4, the glide is .88 of the way at half time.
  if (early) k = (1 - std::exp(-early * k)) / (1 - std::exp(-early));
  // Between positive values it moves by equal ratios, as the ear hears pitch: halfway from 1400 to
  // 200 lies 529, not 800. A ratio can't reach or cross 0, so other glides go straight.
  return from > 0 && to > 0 ? from * std::pow(to / from, k) : mix(from, to, k);
}

void play(const Layer &l, Samples &out, double at, double pitch, double level) {
  // The seed comes from the times and the pitch alone, so the same call gives the same samples
  // again.
  Rng dice(hash(int64_t(at * 1000), int64_t(l.at * 1000), int64_t(l.hz.from)));
  for (int i = 0; i < l.again.times; i++) {
    double loose = i ? l.again.loose : 0, late = dice.real(-loose, loose), off = 1 + dice.real(-loose, loose);
    once(l, out, at + l.at + (i + late) * l.again.gap, pitch * off, level * amp(l.db + i * l.again.db), dice);
  }
}

Samples hear(const Samples &played, double echo, double secs, int ear) {
  Samples s = thin(played);
  if (!echo) return s;
  Samples wet = room(s, secs, ear);
  s.resize(wet.size());
  for (size_t i = 0; i < s.size(); i++) s[i] += float(wet[i] * echo);
  return s;
}

void level(Channels &all, double db, double secs) {
  double most = -99;
  for (Samples &s : all) {
    double rest = 0;
    for (float &v : s) { // no wave stands beside the middle
      rest += (v - rest) * TAU * 20 / RATE;
      v -= float(rest);
    }
    most = max(most, loudest(s, secs));
  }
  // One gain, taken from the loudest channel, serves them all. Up to .7 a sample keeps its shape;
  // above that it bends and stays within .95, so that 1 becomes about .91.
  for (Samples &s : all)
    for (float &v : s) {
      double x = std::abs(v * amp(db - most)), held = x < .7 ? x : .7 + .25 * std::tanh((x - .7) / .25);
      v = float(std::copysign(held, v));
    }
}

void end(Channels &all) {
  constexpr size_t FADE = RATE / 200;
  size_t n = 0;
  // `n` carries over from channel to channel, so the cut falls after the last audible sample of
  // them all.
  for (Samples &s : all)
    for (size_t i = n; i < s.size(); i++)
      if (std::abs(s[i]) > .001) n = i + 1;
  for (Samples &s : all) {
    s.resize(n);
    for (size_t i = 0; i < FADE && i < n; i++) s[n - 1 - i] *= float(i) / FADE;
  }
}

void close(Samples &s, double secs) {
  size_t n = size_t(secs * RATE);
  // In a ring of 16 seconds, 512000 samples, sample 520000 is added to sample 8000, as if the
  // round before were still sounding.
  for (size_t i = n; i < s.size(); i++) s[i % n] += s[i];
  s.resize(n);
}
} // namespace synth
