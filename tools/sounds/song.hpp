// Pieces that are built alike, from parts of a few bars: lines go through all of them, and somebody sings.
#pragma once
#include "tools/sounds/score.hpp"

namespace synth {
struct Line {
  Instrument with;
  // Of each bar: a figure of the chord's keys, where "#" is all of them at once; "=" holds the chord. "0..0|0.00" takes
  // turns. The bass has its own note, the fifth, the octave, and half a step above it.
  const char *steps;
  double low; // its lowest key
  double db, side = 0;
  const char *in = "i12m"; // the parts it plays in
};
struct Voice {
  Instrument with;
  const char *notes;
  double db, side = 0;
  bool below = false; // sings a second voice to these notes
};
struct Part {
  char name;
  const char *bars; // their chords
  std::vector<Voice> voices;
};
struct Score {
  double bpm, meter;
  std::vector<Part> parts;
  std::vector<Line> chords, bass, drums;
};
void play(const Score &score, Samples &out, int ear);

// What is hummed on a world: two bars to come in by, a verse, the same again with a second voice, and a middle that
// looks elsewhere. Quick pieces go on, or they would come round too soon.
struct Song {
  const char *key;
  double bpm, meter;
  const char *bars[3]; // the chords of opening, verse and middle
  const char *verse, *middle;
  Instrument sings, answers, joins; // the verse, the middle, and below the second verse
  std::vector<Line> chords, bass, drums;
};
Track piece(const Song &song);
} // namespace synth
