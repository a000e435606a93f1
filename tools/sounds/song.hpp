// Pieces that are built alike: two bars to come in by, a verse, the same again with a second voice, and a middle that
// looks elsewhere. Quick pieces play that twice, too, or they would come round too soon.
#pragma once
#include "tools/sounds/score.hpp"

namespace synth {
struct Line { // goes through the whole piece
  Instrument with;
  const char *steps; // of each bar: a figure of the chord's keys; "=" holds the chord
  double low;        // its lowest key
  double db, side = 0;
  const char *in = "i12m"; // the opening, the first verse, the second, the middle
};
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
