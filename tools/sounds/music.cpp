// The game's music, written as notes: "D5:2 A4 -:1" is a D for two beats, an A for as long, a rest for one.
#include "tools/sounds/synth.hpp"

using namespace synth;

namespace {
struct Note {
  double beat, beats, key; // a piano's, 69 is the A of 440 Hz
};
std::vector<Note> read(const std::string &text, double beat = 0) {
  std::vector<Note> all;
  double beats = 1;
  for (const std::string &word : split(text, " ")) {
    size_t colon = word.find(':');
    if (colon != std::string::npos) beats = real(word.substr(colon + 1));
    constexpr int WHITE[] = {9, 11, 0, 2, 4, 5, 7};
    if (word[0] != '-') {
      int half = word[1] == '#' ? 1 : word[1] == 'b' ? -1 : 0, octave = word[half ? 2 : 1] - '0';
      all.push_back({beat, beats, 12. * (octave + 1) + WHITE[word[0] - 'A'] + half});
    }
    beat += beats;
  }
  return all;
}

// An instrument's layers sound as many times higher as the note; it is told how long that lasts.
using Instrument = std::vector<Layer> (*)(double secs);

struct Player {
  Samples &out;
  int ear;
  double bpm;
  Rng hand = Rng(7); // no two notes are struck alike

  // `side` is from -1, left, to 1.
  void play(Instrument with, const Note &n, double db, double side = 0) {
    double late = hand.real(0, .012), hard = hand.real(-1.5, 1), hz = 440 * std::pow(2, (n.key - 69) / 12);
    double level = amp(db + hard) * std::sqrt(.5 + (ear ? side : -side) / 2);
    double wide = ear ? 1.0005 : 1; // the ears beat against each other a little
    for (const Layer &l : with(n.beats * 60 / bpm)) synth::play(l, out, n.beat * 60 / bpm + late, hz * wide, level);
  }
  void play(Instrument with, const std::vector<Note> &notes, double db, double side = 0) {
    for (const Note &n : notes) play(with, n, db, side);
  }
};

std::vector<Layer> pad(double secs) {
  double swell = min(secs * .4, 1.2);
  return {
    {.wave = SAW, .hz = .998, .secs = secs + 1.2, .attack = swell, .hold = secs - swell, .fall = 2, .low = {500, 1100}},
    {.wave = SAW,
      .hz = 1.003,
      .secs = secs + 1.2,
      .attack = swell,
      .hold = secs - swell,
      .fall = 2,
      .low = {900, 600}}};
}
std::vector<Layer> harp(double) {
  return {{.hz = 1, .secs = 1.8, .fall = 5, .fm = {1.5, .02, 3}, .ratio = 3},
    {.wave = TRIANGLE, .hz = 1, .secs = .9, .db = -5, .fall = 5}};
}
std::vector<Layer> bell(double) {
  return {
    {.hz = 1, .secs = 3, .fall = 5, .fm = {2.2, .1, 3}, .ratio = 3.5}, {.hz = 2, .secs = 1.5, .db = -12, .fall = 5}};
}
std::vector<Layer> deep(double secs) {
  return {{.hz = 1, .secs = secs + .4, .attack = .03, .hold = secs * .7, .fall = 2},
    {.wave = TRIANGLE, .hz = 1, .secs = secs + .3, .db = -6, .attack = .03, .hold = secs * .5, .fall = 3}};
}
std::vector<Layer> flute(double secs) {
  double rise = min(.09, secs / 4);
  return {{.wave = TRIANGLE,
            .hz = 1,
            .secs = secs + .25,
            .attack = rise,
            .hold = secs - rise,
            .fall = 2,
            .vibrato = {.13, 4.8}},
    {.hz = 2,
      .secs = secs + .2,
      .db = -15,
      .attack = rise * 1.5,
      .hold = secs - rise * 1.5,
      .fall = 2,
      .vibrato = {.13, 4.8}},
    {.wave = NOISE,
      .hz = 60,
      .secs = secs + .1,
      .db = -27,
      .attack = .03,
      .hold = secs * .3,
      .fall = 2,
      .low = 5000,
      .high = 1200}};
}

// Home: slow chords under a harp, and a tune that sets out twice.
void title(Samples &out, int ear) {
  Player p{out, ear, 72};
  struct Bar {
    const char *bass, *chord; // the harp climbs through the chord, low to high
  };
  const Bar DM{"D2", "D3 A3 E4 F4 A4"}, BB{"Bb1", "Bb2 F3 D4 F4 A4"}, F{"F2", "F3 C4 G4 A4 C5"},
    C{"C2", "C3 G3 D4 E4 G4"}, GM{"G1", "G2 D3 A3 Bb3 D4"}, AM{"A1", "A2 E3 G3 C4 E4"}, SUS{"A1", "A2 E3 A3 D4 E4"};
  const std::vector<Bar> intro{DM, BB, DM, SUS}, away{DM, BB, F, C, DM, BB, GM, SUS}, far{BB, C, AM, DM, GM, C, F, SUS};
  std::vector<Bar> bars = intro;
  for (auto *part : {&away, &far, &away}) bars.insert(bars.end(), part->begin(), part->end());

  constexpr int CLIMB[] = {0, 1, 2, 3, 4, 3, 2, 1}, TURN[] = {0, 2, 1, 3, 4, 2, 3, 1};
  for (size_t b = 0; b < bars.size(); b++) {
    double at = 4. * double(b);
    std::vector<Note> chord = read(bars[b].chord);
    if (b) p.play(deep, {at, 3.6, read(bars[b].bass)[0].key}, b < 4 ? -14 : -11);
    for (size_t i = 1; i < 4; i++) p.play(pad, {at, 4, chord[i].key}, b < 4 ? -25 : -23, (double(i) - 2) * .6);
    for (int i = 0; i < 8; i++) {
      double key = chord[size_t((b % 2 ? TURN : CLIMB)[i])].key, loud = i % 4 ? -15 : -12;
      p.play(harp, {at + i / 2., .5, key + 12 * (b % 4 == 3 && i == 4)}, loud - (b < 2 ? 3 : 0), -.35 + i * .1);
    }
  }

  const char *HOPE = "A4:1 D5:2 E5:1 F5:3 E5:.5 D5 C5:1 D5 A4:2 G4:3 -:1 "
                     "A4:1 D5:2 E5:1 F5:2 A5 G5:2 F5:1 D5 E5:3.5";
  const char *FAR = "D5:1.5 F5:.5 A5:2 G5:3 E5:1 C5:1.5 E5:.5 G5:2 F5:2 E5:1 D5 "
                    "Bb4:1.5 D5:.5 F5:2 E5:3 C5:1 A4:1 C5 F5:2 E5:2 D5:1 E5";
  const char *UNDER = "F4:1 A4:2 C5:1 D5:3 C5:.5 Bb4 A4:1 A4 F4:2 E4:3 -:1 "
                      "F4:1 A4:2 C5:1 D5:2 F5 D5:2 D5:1 Bb4 A4:3.5";
  p.play(flute, read(HOPE, 16), -11, .15);
  p.play(bell, read(FAR, 48), -12, -.25);
  p.play(flute, read(HOPE, 80), -11, .15);
  p.play(flute, read(UNDER, 80), -17, -.4);
  for (double beat : {0., 30., 46., 78.}) p.play(bell, {beat, 2, 81}, -23, .5);
}

std::vector<Layer> drum(double) {
  return {{.hz = {2.6, .75, 6}, .secs = .28, .fall = 5, .drive = .5},
    {.wave = NOISE, .hz = 250, .secs = .02, .db = -12, .low = 4000}};
}
std::vector<Layer> snare(double) {
  return {{.hz = {3.4, 2.4, 4}, .secs = .12, .db = -4},
    {.wave = NOISE, .hz = 500, .secs = .17, .fall = 5, .low = {9000, 4000}, .high = 900}};
}
std::vector<Layer> tick(double) { return {{.wave = NOISE, .hz = 700, .secs = .05, .fall = 5, .high = 6500}}; }
std::vector<Layer> growler(double secs) {
  return {{.wave = SAW,
            .hz = 1,
            .secs = secs + .03,
            .attack = .004,
            .hold = secs * .5,
            .fall = 3,
            .low = {1800, 450},
            .ring = 1.6,
            .drive = 1.2},
    {.hz = 1, .secs = secs + .03, .db = 1, .attack = .004, .hold = secs * .5}};
}
std::vector<Layer> brass(double secs) {
  return {
    {.wave = SAW, .hz = .997, .secs = secs + .2, .attack = .03, .hold = secs * .6, .fall = 3, .low = {3600, 1200}},
    {.wave = SAW, .hz = 1.004, .secs = secs + .2, .attack = .03, .hold = secs * .6, .fall = 3, .low = {3000, 900}}};
}
std::vector<Layer> blip(double secs) {
  return {{.wave = PULSE, .hz = 1, .secs = secs + .08, .attack = .003, .fall = 4, .low = {5200, 1500}, .width = .25}};
}
std::vector<Layer> siren(double secs) {
  return {{.wave = TRIANGLE,
            .hz = {1, 1.4983, -1},
            .secs = secs,
            .attack = .1,
            .hold = secs * .6,
            .fall = 2,
            .vibrato = {.2, 7}},
    {.wave = SAW,
      .hz = {1, 1.4983, -1},
      .secs = secs,
      .db = -12,
      .attack = .1,
      .hold = secs * .6,
      .fall = 2,
      .low = 2200}};
}

// Get out: a bass that never rests, and half a step that will not resolve.
void alarm(Samples &out, int ear) {
  Player p{out, ear, 150};
  constexpr int BARS = 34;
  const char *ROOTS[] = {"D2", "D2", "Eb2", "D2", "F2", "Eb2", "G2", "A2"};
  for (int b = 0; b < BARS; b++) {
    double at = b * 4;
    int part = b < 2 ? 0 : (b - 2) / 8; // four times eight bars, each with more
    bool turns = b > 1 && (b - 2) % 8 == 7;
    double root = read(ROOTS[b < 2 ? 0 : (b - 2) % 8])[0].key;
    constexpr int PULSE_OF[] = {0, 0, 12, 0, 0, 1, 0, 12};
    for (int i = 0; i < 8; i++) p.play(growler, {at + i / 2., .42, root + PULSE_OF[i]}, i % 4 ? -12 : -9);
    for (double beat : {0., 1.5, 2., 3.5})
      if (b > 1 || beat == 0) p.play(drum, {at + beat, 1, 33}, beat == 3.5 ? -6 : -2);
    if (b > 1)
      for (double beat : {1., 3.}) p.play(snare, {at + beat, 1, 57}, -5, .1);
    if (turns)
      for (double beat : {2.5, 2.75, 3.25, 3.5, 3.75}) p.play(snare, {at + beat, 1, 57}, 2 * beat - 14, .2);
    if (b > 1)
      for (int i = 0; i < 8; i++) p.play(tick, {at + i / 2., .5, 69}, i % 2 ? -6 : -11, .4);
    if (b % 2 == 0) p.play(siren, {at, 7, 74}, b < 2 ? -16 : -23, b % 4 ? -.6 : .6);
    if (part % 2 == 1 || part == 2)
      for (int i = 0; i < 16; i++) {
        constexpr int RUN[] = {0, 7, 12, 19, 12, 7, 19, 12};
        p.play(blip, {at + i / 4., .22, root + 24 + RUN[i % 8]}, -17 - i % 4, i % 2 ? .6 : -.6);
      }
  }
  const char *CALL = "D4:1.5 D4:.5 F4:1 A4 Ab4:3 -:1 G4:1.5 G4:.5 Bb4:1 G4 A4:3 -:1 "
                     "C5:1.5 C5:.5 A4:1 F4 G4:2 Bb4 D5:1.5 Bb4:.5 G4:1 Bb4 A4:2 C#5";
  const char *BELOW = "A3:1.5 A3:.5 D4:1 F4 D4:3 -:1 Eb4:1.5 Eb4:.5 G4:1 Eb4 F4:3 -:1 "
                      "A4:1.5 A4:.5 F4:1 C4 Eb4:2 G4 Bb4:1.5 G4:.5 D4:1 G4 E4:2 A4";
  for (int part : {0, 2, 3}) {
    p.play(brass, read(CALL, 8 + part * 32), part == 3 ? -15 : -17, .25);
    p.play(brass, read(BELOW, 8 + part * 32), -21, -.35);
  }
}

const Rows<Track> here{{"title", title, 0, .4}, {"alarm", alarm, 1, .12}};
} // namespace
