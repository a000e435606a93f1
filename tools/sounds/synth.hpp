// A small synthesiser. A sound is a few layers, each of them one wave that glides, is filtered and fades:
//   {.wave = PULSE, .hz = {1400, 200, 4}, .secs = .15, .low = {7000, 900}}
#pragma once
#include "engine/core/core.hpp"

namespace synth {
constexpr int RATE = 32000;
using Samples = std::vector<float>;

enum Wave : uint8_t {
  PURE,     // a sine, round: thumps, bells, bass
  TRIANGLE, // soft: melodies
  SAW,      // bright
  PULSE,    // hollow, thin at a small width
  NOISE     // a new random value `hz` times a second: few of them crackle, many hiss
};
struct Glide { // from one value to another over the layer's life, the higher `early` the sooner, below 0 late
  double from, to, early;
  constexpr Glide(double v) : from(v), to(v), early(0) {}
  constexpr Glide(double from, double to, double early = 0) : from(from), to(to), early(early) {}
  double at(double k) const;
};
struct Swing {
  double depth = 0, hz = 6;
};
struct Again { // the whole layer, so many times in all, `gap` seconds apart, each by `db` louder than the one before
  int times = 1;
  double gap = .05, db = 0;
  double loose = 0; // by what part the gaps and the pitch differ, as with falling stones
};
struct Layer {
  Wave wave = PURE;
  Glide hz = 440;
  std::vector<double> steps = {}; // semitones above hz, one after the other
  double at = 0, secs = .2, db = 0;
  double attack = .002, hold = 0, fall = 4; // seconds to its full level and there; how steeply it fades then
  Glide low = 0, high = 0;                  // only what lies below and above passes; 0: all
  double ring = .7;                         // how much the filters ring at their edge
  double width = .5;                        // of a PULSE
  Glide fm = 0; // how much a second wave, `ratio` times as fast, bends this one: metal and bells
  double ratio = 2;
  Swing vibrato = {}, tremolo = {}; // depth in semitones; from 0 to 1
  double drive = 0;                 // distortion
  Again again = {};
};

// Adds a layer that begins so many seconds into `out`, which grows as needed. It has OVER times as many samples as the
// finished sound, which keeps high notes clean.
constexpr int OVER = 4;
void play(const Layer &l, Samples &out, double at = 0, double pitch = 1, double level = 1);
double amp(double db);

// From what was played to what is heard: in a room whose echo lasts so many seconds, and is so loud.
Samples hear(const Samples &played, double echo, double secs, int ear = 0);
using Channels = std::vector<Samples>;
void level(Channels &all, double db, double secs); // as loud as that for so many seconds, where it is loudest
void end(Channels &all);                           // where silence begins
void close(Samples &s, double secs);               // to a ring: what lasts longer goes on at the start

struct Effect {
  const char *key;
  std::vector<Layer> layers;
  double db = 0;   // beside the others
  double room = 0; // how much of it one hears
};
constexpr double BED = 16; // seconds until a place's own sounds begin again
struct Bed : Effect {};
struct Track {
  const char *key;
  std::function<void(Samples &out, int ear)> compose; // 0 is the left one
  double db = 0, room = 0;
};
} // namespace synth
