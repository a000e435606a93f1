// How the game's music is written.
//   Notes: "D5:2 A4 -:1" is a D for two beats, an A for as long, a rest for one.
//   Chords, one for each bar: "Dm7 G F/A".
//   Figures: "0.21" plays the first of some keys, rests, and plays the third and the second.
#pragma once
#include "tools/sounds/synth.hpp"

namespace synth {
using Keys = std::vector<double>; // a piano's, 69 is the A of 440 Hz
struct Note {
  double beat, beats, key;
};
std::vector<Note> read(const std::string &text, double beat = 0);

struct Chord {
  int bass; // 0 is a C
  std::vector<int> tones;
  Keys above(double lowest, size_t n) const; // its first n notes from there on
  double low(double lowest = 33) const;      // its bass, the first from there on
  Keys ground(double lowest) const;          // that, the fifth or what the chord has near it, the octave, half a step
};
std::vector<Chord> chords(const std::string &text);

// An instrument's layers sound as many times higher as the note; it is told how long that lasts.
using Layers = std::vector<Layer>;
using Instrument = Layers (*)(double secs);
// What sings,
Layers flute(double), whistle(double), reed(double), strings(double), choir(double), accordion(double), brass(double),
  lead(double), siren(double);
// what is plucked or struck,
Layers harp(double), bell(double), glass(double), piano(double), kalimba(double), lute(double), blip(double);
// what lies below,
Layers pad(double), deep(double), growler(double);
// and drums.
Layers drum(double), snare(double), tick(double), conga(double), shaker(double), taiko(double), crash(double);

struct Player {
  Samples &out;
  int ear;
  double bpm;
  std::vector<Chord> bars = {};
  double meter = 4;  // beats in a bar
  Rng hand = Rng(7); // no two notes are struck alike

  // `side` is from -1, left, to 1.
  void play(Instrument with, const Note &n, double db, double side = 0);
  void play(Instrument with, const std::vector<Note> &notes, double db, double side = 0);
  void together(Instrument with, const Keys &all, double beat, double beats, double db);
  void figure(
    Instrument with, const Keys &of, const std::string &steps, double beat, double step, double db, double side = 0);
  std::vector<Note> under(std::vector<Note> tune) const; // a second voice, from the chords
};
} // namespace synth
